"""Things that figures hold, ride and pull faces with. Drawn in place on the human canvas (256 x 320, soles at 128,300);
parts may run up to 64 px over its edge."""
from kit.ink import *
from people import held
from people.body import H, W
from rigs.baking import bodies


def gear():
    """{part: SVG text}"""
    parts = {}

    def p(name):
        parts[name] = Art(W, H, 5.5, prefix='p' + name)
        return parts[name]
    p('shadow').flat(ell(130, 299, 50, 13), 'shade', .28)
    for draw in grimaces, in_the_hand, on_the_ground, motion:
        draw(p)
    return bodies(parts)


def grimaces(p):
    """Every face can wear them: they lie where the open eyes and the mouth do."""
    p('eyesShut').brush((93, 121, 103, 131, 112, 122, 3.6), (131, 122, 141, 132, 151, 121, 3.6))
    p('eyesHappy').brush((93, 127, 103, 112, 113, 127, 4.2), (131, 127, 141, 112, 152, 127, 4.2))
    p('eyesHurt').line('M95 115l14 8l-14 7M149 115l-14 8l14 7', 4.5)
    p('mouthOh').form(ell(120, 149, 5.5, 6.5), 'redD', 0, 0, 3.5, 0)
    p('mouthWah').form('M109 144q11 3 22-1q0 14-11 14t-11-13z', 'redD', 0, 0, 3.5,
                       0).flat('M114 154q6-5 12 0q-6 4-12 0z', 'redL')


def in_the_hand(p):
    """The business end is up; tools and weapons are those of people/held.py."""
    things = dict(sword=held.sword(), spear=held.spear(), hammer=held.hammer(), axe=held.axe(), broom=held.broom(low=326),
                  bow=held.bow(), bowDrawn=held.bow(drawn=True))
    for name, thing in things.items():
        p(name).add(*bodies(thing).values())
    p('cup').form('M150 226h34q0 27-17 27t-17-27z', 'white', 4, 0, 4.5,
                  inside='<path d="M150 240q17 8 34 0" stroke="%s" stroke-width="5" fill="none"/>' % C['jade'])
    p('talisman').form('M157 246L153 200L178 198L178 246z', 'goldL', 3, 0,
                       4).line('M161 208h12M167 208v26M161 220q6-6 12 0t-12 10', 3.4, 'red')


def on_the_ground(p):
    a = p('flySword')                                    # ridden; points to the lower left
    a.form('M-6 330Q20 306 62 300L188 282L194 302L70 326Q30 336 -6 330z', '#DDE8EA', 0, 0, 5,
           inside='<path d="M-10 332Q60 318 198 292V320H-10z" fill="%s" opacity=".8"/>' % C['slateL'])
    a.form('M184 270q12-4 18 2l8 36q-10 8-20 4z', 'gold', 3, 0, 4.5)
    a.form('M206 280l34-5 3 15-34 6z', 'woodD', 0, 0, 4.5).form(ell(246, 282, 8), 'jade', 2, 0, 4)
    a.line('M254 284q14 2 22 12', 4.5, 'red')
    a = p('flySwordUp')                                  # the same for the back view: points to the upper left
    a.form('M0 262Q30 262 68 276L190 304L184 322L62 298Q24 288 0 262z', '#DDE8EA', 0, 0, 5,
           inside='<path d="M-4 264Q60 292 190 314V340H-10z" fill="%s" opacity=".8"/>' % C['slateL'])
    a.form('M188 294q12 0 16 8l-8 32q-12 2-18-4z', 'gold', 3, 0, 4.5)
    a.form('M202 310l32 8-4 15-32-8z', 'woodD', 0, 0, 4.5).form(ell(238, 328, 8), 'jade', 2, 0, 4)
    p('mat').form(ell(128, 298, 62, 17), 'sand', 5, 0, 5,
                  inside='<path d="%s%s" fill="none" stroke="%s" stroke-width="3"/>' % (ell(128, 297, 46, 11),
                                                                                        ell(128, 297, 26, 6), C['soil']))
    a = p('doll')                                        # paper helper that carries the beaten home
    a.form('M94 262Q92 232 128 230Q164 232 162 262Q160 282 150 284H106Q96 282 94 262z', 'white', 6, 0, 5)
    a.flat(ell(112, 256, 4, 5.5) + ell(134, 256, 4, 5.5), 'ink')
    a.flat(ell(104, 265, 5, 3) + ell(143, 265, 5, 3), 'blush').line('M119 264q4 4 8 0', 3)
    a.form('M118 230l10-8 10 8-10 10z', 'red', 0, 0, 3.5)
    for k, x in (('L', 112), ('R', 144)):
        p('dollArm' + k).form('M%s 250q-7-2-7-14v-18q0-8 7-8t7 8v18q0 12-7 14z' % (x + (24 if k == 'R' else -24)),
                              'white', 3, 0, 4.5)
        p('dollFoot' + k).form('M%s 280h14v14q0 6-7 6h-9q-6-3 2-8z' % (x - 7), 'white', 3, 0, 4.5)


def motion(p):
    """Made visible, without ink; and what is worked on."""
    p('slash').flat('M60 96Q-14 170 34 262Q60 300 108 306Q60 276 50 220Q40 150 60 96z', 'white',
                    .92).flat('M40 150Q18 210 56 262Q44 214 40 150z', 'jadeL', .9)
    a = p('thrust')
    a.brush((110, 214, 40, 206, -50, 214, 9), c='white', op=.92)
    a.brush((100, 228, 50, 226, -10, 228, 4), (100, 200, 50, 198, -14, 200, 4), c='jadeL', op=.9)
    p('punch').flat('M24 214l16-8-4-20 16 10 12-16 4 20 20-2-12 14 14 14-20 2-2 20-14-14-16 12 2-20z', 'white',
                    .92).flat(ell(54, 212, 9), 'goldL')
    a = p('ring')
    a.line(ell(128, 292, 74, 24), 7, 'jadeL', .95).line(ell(128, 292, 58, 17), 3.5, 'white', .95)
    a.brush((60, 284, 50, 260, 62, 240, 4), (196, 284, 206, 258, 192, 238, 4), (128, 310, 128, 316, 128, 322, 3),
            c='white', op=.9)
    a = p('orb').flat(ell(128, 200, 26), 'jadeL', .55).flat(ell(128, 200, 17), 'white', .9)
    a.brush((98, 186, 112, 168, 136, 170, 3.5), (158, 214, 146, 232, 122, 230, 3.5), c='white', op=.95)
    a = p('spark')
    a.brush((128, 300, 122, 284, 108, 274, 4), (134, 298, 134, 280, 138, 266, 4), (142, 300, 156, 288, 168, 286, 4),
            (120, 304, 106, 300, 94, 300, 3.4), c='goldL')
    a.brush((126, 294, 124, 284, 118, 280, 2), (138, 294, 142, 286, 148, 282, 2), c='white')
    p('dust').flat(ell(104, 294, 12, 9) + ell(120, 290, 13, 11) + ell(138, 292, 14, 10) + ell(154, 296, 10, 7), 'white', .8)
    p('heart').form('M128 60q-26-18-18-34q10-12 18 0q8-12 18 0q8 16-18 34z', 'red', 3, 3, 4.5)
    p('steam').line('M162 222q-6-8 0-14t0-14M174 220q-5-7 0-12t0-12', 3.4, 'white', .95)
    a = p('bundle').form('M84 196q0-10 10-12l62-4q14 2 14 14v26q0 12-12 13l-62 3q-12-2-12-14z', 'woodL', 6, 4, 5,
                         inside='<path d="M104 176l2 66M146 176l2 66" stroke="%s" stroke-width="8"/>' % C['red'])
    a.line('M84 210q40 6 86-4', 3.4, 'woodD')
    a = p('log').form('M30 300l2-40q22-12 46 0l2 40q-25 14-50 0z', 'soil', 6, 0, 5)
    a.form(ell(55, 262, 23, 9.5), 'woodL', 0, 0, 4.5).line('M44 262q10-5 20 0', 3, 'soil')
    p('anvil').form('M14 256h76l-4 14q-16 4-18 10l4 20H34l4-20q-4-8-18-10z', 'slate', 6, 3, 5)
