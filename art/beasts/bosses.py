"""The bosses that have legs."""
from beasts.parts import BOSS, Parts, bite, capsule, cheeks, ear, face, leaves, limb, paws
from kit.ink import *


# --- bosses on two legs (painted at half size) -------------------------------------------------------------------


def bear_king():
    """Bandaged fists, honey on the belly, and a crown that was made for someone smaller."""
    p = Parts(BOSS)
    fur, light, dark = '#5B4C55', '#76656B', '#43373F'
    cape = p('back')
    cape.form('M112 96Q160 78 212 96Q246 140 252 206L234 198L222 212L204 202L186 212L168 204L148 212L130 202'
                          'L110 212L96 198L78 204Q84 140 112 96z', 'red', 6, 3)
    cape.brush((120, 120, 104, 160, 100, 194, 5), (214, 120, 228, 160, 232, 194, 5), c='redD')
    for name, x in (('legL', 130), ('legR', 192)):
        a = p(name).form(path('M% 172q26 -12 48 0q6 22 4 38q-2 12-14 12h-34q-14-2-10-16q6-12 6-34z', x - 24), fur, 5, 2)
        a.line(path('M% 214v7M% 215v6M% 214v7', x - 18, x - 8, x + 2), 2.4, 'paper2')
    for name, x0, x1, x2, k in (('armL', 104, 80, 72, -1), ('armR', 220, 246, 250, 1)):
        limb(p, name, x0, 112, 20, x1, 142, 17, fur, 5, hi=2)
        a = limb(p, name.replace('arm', 'fore'), x1, 142, 16, x2, 178, 22, fur, 6, hi=2)
        a.form(path('M% 152q20 8 40 -2l2 12q-22 12-44 2z', x1 - 21 + 2 * k), 'white', 3, lw=2.6)
        a.form(path('M% 164q20 8 44 -2l0 12q-22 12-44 2z', x2 - 20 - k), 'white', 3, lw=2.6)
        a.line(path('M% 190v10M% 192v10M% 190v9', x2 - 10, x2, x2 + 10), 2.6, dark)
    body = p('body')
    body.form('M106 108Q122 88 162 88Q204 88 218 110Q242 156 224 192Q206 210 162 210Q118 210 100 192Q82 154 106 108z',
              fur, 10, 5, inside=area(ell(158, 170, 48, 40), light))
    body.form('M118 110Q160 142 206 108Q196 140 162 142Q130 142 118 110z', 'goldL', 3, lw=2.6)
    pot = p('front').cord('M92 170Q160 196 232 168', 9, 4, 'red')
    pot.form('M134 172Q124 198 146 208H178Q200 198 190 172z', 'woodL', 5, 3, lw=2.8)
    pot.form('M130 162H194Q200 172 192 176Q188 190 182 190Q178 188 178 180Q168 178 166 186Q164 200 158 200'
             'Q152 198 152 184'
             'Q146 176 142 186Q136 188 134 176Q126 172 130 162z', 'gold', 3, 3, lw=2.8)
    for name, x in (('earL', 112), ('earR', 198)):
        body_ear = p(name).form(ell(x, 36, 15), fur, 4, 2)
        body_ear.flat(ell(x - 1, 38, 8), 'blush')
    head = p('head')
    head.form('M98 72Q98 28 154 26Q212 28 212 74Q214 112 154 114Q94 112 98 72z', fur, 8, 4)
    head.flat(ell(121, 61, 12, 14) + ell(172, 61, 13, 15), '#A08C8E')
    head.form('M112 88Q114 70 142 70Q172 72 172 90Q170 110 142 110Q114 108 112 88z', 'sand', 4, 2, lw=2.6)
    head.flat('M128 76Q141 70 155 76Q153 88 141 88Q130 88 128 76z', 'ink').flat(ell(136, 77, 4, 2.2), 'white')
    head.line('M141 88v6M141 94q-8 9-18 2M141 94q10 9 20 0', 2.6)
    head.flat('M126 97l3 7 5-5zM150 98l5 7 3-8z', 'white')
    cheeks(head, (108, 86), (190, 86))
    face(p, (122, 60, 6.5), (172, 60, 7.5), fierce=6)
    crown = p('top').form('M134 30L126 4L142 14L154 -6L166 14L184 4L176 30Q154 38 134 30z', 'gold', 4, 3)
    crown.form(ell(155, 20, 5), 'red', 2, lw=2.2)
    crown.form(ell(207, 12, 8, 6), 'goldL', 2, lw=2.2).line('M205 7v10M210 7v10', 2.6)
    crown.form('M204 6q-10-12 0-14q8 4 4 14q4-12 12-8q2 8-10 10z', 'white', 0, lw=2, heavy=0)
    bite(p, 142, 102, 15)
    return p


def tiger_sage():
    """A learned tiger: horsetail whisk, moustache, and reading glasses."""
    p = Parts(BOSS, tail=(122, 192), propR=(250, 186))
    fur, robe, trim = '#E39A4A', 'slateD', 'gold'
    p('tail').tube('M130 192Q44 216 32 170Q30 146 42 130Q50 110 32 96', 17, fur)
    p['tail'].line('M32 96l1 1', 17).line('M36 116L52 124M28 142L44 146M26 168L42 166M36 188L46 178M60 208L62 192', 6)
    for name, x in (('legL', 134), ('legR', 182)):
        p(name).form(path('M% 190h36v18q4 14-10 14h-28q-14-2-8-14q10-6 10-18z', x - 18), 'ink2', 3)
        p[name].form(path('M% 214h40q2 8-8 8h-26q-10 0-6-8z', x - 24), 'white', 2, lw=2.6)
    for name, x0, x1, x2, k in (('armL', 112, 88, 72, -1), ('armR', 210, 234, 250, 1)):
        limb(p, name, x0, 116, 15, x1, 140, 16, robe, 4, hi=2)
        a = p(name.replace('arm', 'fore'))
        a.form(capsule(x1 + 4 * k, 150, 11, x2, 172, 13), fur, 3)
        a.line(path('M% 178v6M% 179v6', x2 - 5, x2 + 3), 2.4)
        a.form(path('M% 126q% -4 % 12l% 26q% 10 % 24q% 4 % -12l% -42q% -14 % -8z', x1 - 12 * k, 16 * k, 24 * k, 12 * k,
                    -14 * k, -34 * k, -14 * k, -16 * k, 0, 2 * k, 10 * k), robe, 5, 2,
               inside=stroke(path('M% 164q% 8 % 26', x1 + 26 * k, -18 * k, -46 * k), 10, trim))
    body = p('body')
    body.form('M114 104Q160 90 208 104Q238 160 240 204Q202 218 160 214Q116 218 82 204Q88 156 114 104z', robe, 9, 4,
              inside=stroke('M78 202Q160 222 246 202', 14, trim) + area('M146 150H178L190 220H134z', 'slate'))
    body.form('M122 104L160 150L200 104L190 98L160 128L132 98z', 'white', 3, lw=2.6)
    body.form('M100 148Q160 168 222 148L226 162Q160 182 96 162z', trim, 3, 2, lw=2.8)
    body.form(ell(162, 165, 15), 'white', 0, lw=2.8, heavy=0)
    body.flat('M162 151A14 14 0 0 1 162 179A7 7 0 0 1 162 165A7 7 0 0 0 162 151z', 'ink')
    body.flat(ell(162, 158, 2.4), 'ink').flat(ell(162, 172, 2.4), 'white')
    for name, x, d in (('earL', 112, -4), ('earR', 200, 4)):
        p(name).form(ell(x, 46, 14), fur, 4, 2).flat(ell(x - d * .4, 48, 7.5), 'white')
    head = p('head')
    head.form('M100 78Q102 36 154 34Q208 36 210 80L222 94L210 98L214 110L196 108Q180 120 154 120Q128 120 114 108L96 110'
              'L100 98L86 94z', fur, 7, 4,
              inside=area('M80 96Q112 86 136 94Q154 84 176 94Q200 86 230 96V126H80z', 'white'))
    head.brush((98, 74, 110, 78, 118, 76, 5), (96, 84, 106, 88, 116, 86, 5), (212, 74, 200, 78, 190, 76, 5),
               (214, 84, 204, 88, 194, 86, 5), (140, 50, 154, 46, 168, 50, 5), (142, 59, 154, 56, 166, 59, 5),
               (154, 42, 157, 54, 154, 68, 5))
    head.form('M136 88h20q-2 10-10 10t-10-10z', 'redL', 0, lw=2.6, heavy=0)
    head.line('M146 98v5M146 103q-8 8-16 3M146 103q10 8 18 2', 2.6)
    head.brush((138, 100, 110, 98, 92, 128, 4), (154, 100, 186, 98, 208, 128, 4))
    cheeks(head, (112, 94), (192, 92))
    face(p, (126, 74, 6.5), (172, 74, 7.5), iris='jade', fierce=4)
    p['eyes'].line(ell(126, 76, 14) + ell(173, 76, 15) + 'M140 74Q149 68 158 74', 3, 'goldD')
    p['eyesShut'].line(ell(126, 76, 14) + ell(173, 76, 15) + 'M140 74Q149 68 158 74', 3, 'goldD')
    hat = p('top')
    hat.form(capsule(100, 30, 3.4, 212, 18, 3.4), 'wood', 0).form(ell(214, 18, 6), 'jade', 2, 2, lw=2.6)
    hat.form('M126 40Q106 22 114 2Q134 6 142 32zM186 40Q206 22 198 2Q178 6 170 32z', trim, 3, 2)
    hat.form('M134 40Q130 6 156 -14Q182 6 178 40Q156 46 134 40z', 'goldL', 4, 2)
    hat.form(ell(156, 20, 7), 'jade', 3, 2, lw=2.6)
    hat.form('M118 36Q156 48 194 36L192 48Q156 58 120 48z', trim, 3, 2)
    whisk = p('propR').form(capsule(250, 186, 3.4, 250, 122, 3.4), 'wood', 0, lw=2.8, heavy=0)
    whisk.form('M242 122Q232 96 246 74Q272 62 290 92Q300 128 286 160Q280 140 274 150Q276 122 264 112Q262 130 258 122z',
               'white', 4, lw=2.8)
    whisk.brush((252, 84, 276, 84, 284, 130, 2.4), (254, 96, 270, 96, 276, 128, 2.4), c='paper3')
    whisk.form(ell(250, 122, 8, 6), trim, 2, lw=2.6)
    bite(p, 146, 110, 13)
    return p


def elder_tree():
    """Ten thousand years old, with lodgers."""
    p = Parts(BOSS, head=(162, 190), top=(162, 84), back=(162, 84), eyes=(160, 116))
    bark, dark = 'soil', 'soilD'
    crown = p('back')
    for x, y, k, c in ((92, 56, 1.25, 'leafD'), (236, 54, 1.25, 'leafD'), (164, 30, 1.35, 'leafD'),
                       (120, 34, 1.1, 'leaf'), (208, 34, 1.1, 'leaf'), (70, 78, .8, 'leaf'), (256, 78, .8, 'leaf')):
        leaves(crown, x, y, k, c)
    for name, x, k in (('legL', 122, -1), ('legR', 200, 1)):
        root = path('M% 176Q% 196 % 208Q% 214 % 222L% 216L% 224L% 214L% 222Q% 200 % 176z', x - 18 * k, x - 16 * k,
                    x - 24 * k,
                    x - 32 * k, x - 28 * k, x - 10 * k, x + 4 * k, x + 18 * k, x + 46 * k, x + 24 * k, x + 22 * k)
        p(name).form(root, bark, 5)
    for name, x0, x1, x2, k in (('armL', 102, 66, 44, -1), ('armR', 222, 258, 282, 1)):
        limb(p, name, x0, 112, 14, x1, 132, 10, bark, 4, hi=2)
        a = p(name.replace('arm', 'fore'))
        if k < 0:                                  # the left hand is a spear of wood
            a.form('M58 122Q78 122 78 138Q66 168 28 216Q34 166 50 134z', bark, 4, 2)
            a.brush((62, 136, 56, 156, 40, 190, 4), c=dark)
        else:
            a.form('M250 126Q266 120 270 136L280 166L296 158L288 176L300 186L284 186L284 204L272 188L258 200L264 178z',
                   bark, 4, 2)
        leaves(a, x1 + 4 * k, 130, .42, 'leaf', lw=2.6)
    body = p('body')
    body.form('M110 74Q162 54 216 74Q210 96 222 116Q214 160 232 196Q196 214 162 206Q126 214 92 196Q110 160 102 116'
              'Q116 96 110 74z',
              bark, 10, 5)
    body.brush((122, 84, 128, 100, 118, 116, 5), (204, 84, 198, 100, 208, 116, 5), (112, 140, 118, 170, 106, 194, 5),
               (212, 140, 206, 170, 218, 194, 5), (140, 186, 146, 196, 142, 206, 4), (182, 186, 178, 196, 184, 206, 4),
               c=dark)
    body.form(ell(206, 168, 10, 12), 'woodD', 0, lw=2.8, heavy=0)          # somebody lives here
    body.flat(ell(202, 168, 2.6, 3.4) + ell(210, 168, 2.6, 3.4), 'goldL')
    for x, y, k in ((100, 176, 1), (110, 184, .7)):
        body.form(path('M% %h%v%h%z', x - 3 * k, y, 6 * k, 10 * k, -6 * k), 'white', 0, lw=2.2)
        body.form(path('M% %q% % % %z', x - 12 * k, y, 12 * k, -18 * k, 24 * k, 0), 'red', 3 * k, lw=2.6)
    head = p('head')
    head.form('M152 108Q140 124 142 136Q154 146 170 138Q172 122 164 108z', 'woodL', 3, 2, lw=2.8)
    head.form('M122 146Q158 158 200 144Q196 180 158 180Q126 178 122 146z', 'woodD', 0, heavy=0)
    head.flat('M132 149l5 11 8-9zM152 152l5 10 8-10zM176 150l6 11 7-13zM140 178l6-10 8 11zM166 180l6-12 9 9z', 'sand')
    head.form('M126 146Q110 176 118 200Q132 196 134 214Q150 200 160 216Q172 200 186 212Q188 194 202 198Q210 172 196 146'
              'Q196 178 160 182Q128 178 126 146z', 'grassD', 5, 2, lw=2.8)
    eyes = p('eyes')
    for x, k in ((130, 1), (188, -1)):
        eyes.form(ell(x, 116, 15, 13), 'woodD', 0, lw=2.8, heavy=0).flat(ell(x, 118, 8, 9), 'gold')
        eyes.flat(ell(x, 119, 3, 6), 'ink').flat(ell(x - 3, 114, 2.6, 3), 'white')
        eyes.form(path('M% 96Q% 92 % 114Q% 106 % 112z', x - 24 * k, x + 4 * k, x + 18 * k, x, x - 22 * k), 'leaf', 3,
                  lw=2.8)
    p('eyesShut').brush((116, 116, 130, 126, 146, 118, 5), (174, 118, 188, 126, 204, 116, 5))
    top = p('top')
    for x, y, k, c in ((110, 76, .95, 'leafD'), (214, 74, .95, 'leafD'), (162, 66, 1.15, 'leaf')):
        leaves(top, x, y, k, c)
    top.form('M196 34Q218 44 244 32Q242 52 220 52Q200 52 196 34z', 'woodL', 3, lw=2.8)
    top.form('M206 36Q202 12 218 10Q234 10 236 22L246 26L236 30Q236 42 220 42Q208 42 206 36z', 'blue', 3, 2, lw=2.8)
    top.flat(ell(226, 21, 2.4), 'ink').form('M236 22l10 4-10 4z', 'gold', 0, lw=2)
    bite(p, 160, 162, 38)
    return p


def titan():
    """A guardian of stone that the pigeons like."""
    p = Parts(BOSS, head=(161, 92), propR=(265, 192))
    rock, dark, light = 'stone', 'stoneD', 'stoneL'
    rune = 'jade'
    for name, x in (('legL', 126), ('legR', 198)):
        a = p(name).form(path('M% 176h40l4 22h-48z', x - 20), dark, 4)
        a.form(path('M% 194h48l6 28h-62z', x - 25), rock, 6, 3).line(path('M% 206h20', x - 12), 3, rune)
    for name, x0, x1, x2 in (('armL', 88, 66, 62), ('armR', 236, 260, 264)):
        a = limb(p, name, x0, 110, 12, x1, 142, 11, dark, 4)
        a.form(poly([(x0 - 27, 94), (x0 - 12, 76), (x0 + 16, 76), (x0 + 28, 96), (x0 + 20, 122), (x0 - 20, 122)]),
               rock, 6, 3)
        a.line(path('M% 100l10-10 10 10-10 10z', x0 - 10), 3, rune)
        a = p(name.replace('arm', 'fore'))
        a.form(poly([(x1 - 16, 136), (x1 + 16, 136), (x2 + 24, 166), (x2 - 24, 166)]), rock, 5, 3)
        a.form(poly([(x2 - 23, 168), (x2 + 23, 168), (x2 + 24, 190), (x2 + 12, 200), (x2 - 14, 200), (x2 - 24, 188)]),
               light, 5, 2)
        a.line(path('M% 182v16M% 182v16', x2 - 8, x2 + 7), 2.8, dark)
    body = p('body')
    body.form('M92 84L130 70H196L232 84L228 140L206 182L196 190H128L116 182L96 140z', rock, 10, 5,
              inside=area('M116 170H206V200H116z', dark) + area('M80 60H170L150 84L130 80L118 96L104 90L88 108z',
                                                                'leaf', op=.9))
    body.line('M104 126L134 134M220 124L190 134M212 90l-10 16 8 12', 3, dark)
    body.form('M162 96L186 120L162 150L138 120z', 'goldL', 0, lw=2.8, heavy=0)
    body.flat('M162 104L178 120L162 140L146 120z', 'jadeL').flat('M162 104L146 120L162 122z', 'white')
    body.form('M126 164h74v14h-74z', dark, 3, lw=2.8).form('M150 160h26v22h-26z', 'gold', 3, 2, lw=2.8)
    head = p('head')
    head.form('M114 46L126 26H194L208 46L204 82L188 94H134L118 82z', rock, 7, 4,
              inside=area('M110 20H212V44H110z', light))
    head.form('M152 22h18l4 40-12 10-14-10z', light, 4, 2, lw=2.8)
    head.line('M138 82h14M160 82h10M178 82h8', 3.4).line('M196 50l-8 8 6 10', 2.6, dark)
    eyes = p('eyes')
    for x in (134, 186):
        eyes.form(path('M% 54h26l-2 14h-22z', x - 13), 'slateD', 0, lw=2.8, heavy=0).flat(ell(x, 61, 7, 5), 'jadeL')
        eyes.flat(ell(x - 1, 60, 3, 2.6), 'white')
    eyes.form('M116 44L150 54V62L118 54zM206 44L172 54V62L204 54z', dark, 0, lw=2.8)
    p('eyesShut').brush((122, 62, 134, 66, 148, 62, 5), (174, 62, 186, 66, 200, 62, 5))
    bird = p('top').form('M168 14Q184 16 200 4L196 16L206 20Q196 32 178 30Q160 28 168 14z', 'white', 4, 2, lw=2.6)
    bird.form('M160 10Q160 -4 172 -4Q184 -4 184 10Q182 20 172 20Q162 18 160 10z', 'white', 3, 2, lw=2.6)
    bird.flat(ell(168, 6, 2.2), 'ink').form('M161 8l-8 3 8 4z', 'gold', 0, lw=2)
    sword = p('propR')
    sword.form('M256 190L250 60L266 34L280 60L276 190z', light, 6, 3, inside=area('M266 20V200H290V20z', rock))
    sword.form('M238 178h54l-6 14h-42z', 'gold', 4, 2).form(capsule(265, 196, 6, 265, 212, 6), 'woodD', 0)
    sword.line('M262 70v14M262 94v14M262 118v14', 4, rune).line('M276 96l-8 8 6 10', 2.6, dark)
    bite(p, 160, 88, 13)
    return p


def puppet():
    """A clockwork guardian of wood and bronze: friend, not foe, so it smiles."""
    p = Parts(BOSS)
    wood, dark, bronze, patina = 'woodL', 'wood', 'gold', 'jade'
    key = p('back').form(capsule(216, 120, 5, 262, 96, 5), bronze, 2)
    key.form('M254 100Q242 74 262 66Q276 64 276 82Q292 72 300 86Q302 106 274 108z', bronze, 4, 2)
    key.flat(ell(264, 80, 5) + ell(286, 91, 5), 'soilD')
    for name, x in (('legL', 132), ('legR', 192)):
        a = p(name).form(ell(x, 182, 12), bronze, 4)
        a.form(path('M% 188h28l4 16h-36z', x - 14), wood, 4, 2)
        a.form(path('M% 202h44q8 20-4 20h-44q-12-2-8-10z', x - 24), patina, 5, 2)
    for name, x0, x1, x2 in (('armL', 100, 76, 66), ('armR', 224, 248, 258)):
        a = limb(p, name, x0, 112, 11, x1, 140, 10, wood, 3, hi=2).form(ell(x0, 108, 15), bronze, 4, 2)
        a = p(name.replace('arm', 'fore')).form(ell(x1, 142, 10), bronze, 3)
        a.form(poly([(x1 - 10, 150), (x1 + 10, 150), (x2 + 16, 172), (x2 - 16, 172)]), wood, 4, 2)
        a.form(round_rect(x2 - 24, 170, 48, 32, 10), patina, 6, 3)
        a.line(path('M% 180v20M% 180v20', x2 - 8, x2 + 8), 2.8, 'jadeD')
    body = p('body')
    body.form('M108 100Q162 78 216 100Q232 140 212 178Q162 200 112 178Q92 140 108 100z', wood, 10, 5,
              inside=stroke('M134 80Q120 140 136 200M190 80Q204 140 188 200', 3, dark)
              + stroke('M90 116Q162 136 236 116', 10, bronze)
              + stroke('M90 168Q162 190 236 168', 10, bronze))
    body.form(ell(162, 146, 21), bronze, 4, 2, lw=2.8).form(ell(162, 146, 13), 'jadeL', 0, lw=2.6, heavy=0)
    body.line('M162 136v20M152 146h20', 3, patina).flat(ell(157, 141, 3), 'white')
    head = p('head')
    head.form('M100 60Q100 22 160 20Q222 22 222 62Q218 98 160 100Q104 98 100 60z', dark, 7, 3)
    head.form('M108 60Q112 32 154 32Q198 32 202 62Q198 94 154 94Q112 92 108 60z', 'white', 5, lw=2.8)
    head.flat(ell(122, 74, 8) + ell(186, 74, 8), 'redL')
    head.line('M140 78Q154 90 168 78', 3).line('M134 94V78M174 94V78', 2.6, 'ink2')
    face(p, (134, 62, 6.5), (174, 62, 7), iris='jade')
    top = p('top').form('M142 18h36l-4 34-14 8-14-8z', 'goldL', 3, lw=2.8)
    top.line('M160 24v24M152 30h16M153 40q7-5 14 0', 3, 'red')
    top.form('M92 66Q84 66 84 56Q84 40 98 40L104 66zM230 66Q238 66 238 56Q238 40 224 40L218 66z', bronze, 3, 2)
    top.form('M150 20Q148 2 160 -4Q172 2 170 20z', 'red', 3, 2)
    bite(p, 154, 84, 11)
    return p


def mandrill_king():
    """Painted like an opera face, with a peach in his hand."""
    p = Parts(BOSS, propL=(50, 192), tail=(216, 184))
    fur, dark, beard = '#7D7350', '#5C5440', 'goldL'
    p('tail').form('M212 176Q246 176 250 148Q250 134 240 130Q246 116 260 128Q272 150 256 180Q236 200 212 194z', fur, 4,
                   2)
    for name, x in (('legL', 130), ('legR', 192)):
        a = p(name).form(path('M% 170h46q6 20 0 38h-40q-8-20-6-38z', x - 22), fur, 5)
        a.form(path('M% 204q20-8 40 0q8 18-6 18h-42q-14-4-6-12q10-2 14-6z', x - 18), 'slate', 3, lw=2.8)
    for name, x0, x1, x2, k in (('armL', 98, 62, 58, -1), ('armR', 226, 262, 266, 1)):
        limb(p, name, x0, 112, 21, x1, 138, 16, fur, 5, hi=2)
        a = p(name.replace('arm', 'fore'))
        a.form(path('M% 128Q% 120 % 136Q% 160 % 180L% 174L% 188L% 176L% 184L% 172Q% 150 % 128z', x1 - 18, x1, x1 + 18,
                    x2 + 24,
                    x2 + 24, x2 + 14, x2 + 8, x2, x2 - 10, x2 - 22, x2 - 22, x1 - 18), fur, 5, 2)
        a.form(path('M% 176q18-8 36 0q6 22-8 26h-22q-12-6-6-26z', x2 - 18), 'slate', 4, 2, lw=2.8)
        a.line(path('M% 190v12M% 190v12', x2 - 5, x2 + 6), 2.6, 'slateD')
    body = p('body')
    body.form('M104 102Q162 78 222 102Q242 150 220 190Q162 212 106 190Q84 150 104 102z', fur, 10, 4,
              inside=area(ell(160, 164, 40, 34), 'sand'))
    body.form('M98 178Q162 204 228 178L236 204L220 198L212 212L196 202L180 214L162 204L144 214L128 202L112 212L104 198'
              'L88 204z',
              'leaf', 5, 2, lw=2.8)
    body.form('M106 176Q162 200 220 176L222 186Q162 210 104 186z', 'red', 3, lw=2.8)
    mane = p('mane')
    mane.form('M80 64L68 48L88 44L84 24L106 28L112 8L132 18L152 0L172 16L194 6L202 26L224 24L222 44L242 50L230 66'
              'L244 84'
              'L228 90L234 110L214 110L206 128L188 122L176 144L160 130L144 144L132 122L114 128L108 110L88 110L92 92'
              'L74 86z',
              fur, 7, 3)
    for name, x in (('earL', 94), ('earR', 220)):
        p(name).form(ell(x, 70, 11, 13), 'pink', 3, 2)
    head = p('head')
    head.form('M104 66Q104 30 158 28Q212 30 212 68Q212 90 194 104Q180 122 158 122Q134 122 122 104Q104 90 104 66z',
              dark, 6, 3)
    head.form('M112 98Q108 130 132 130L140 146L154 134L170 146L178 130Q204 128 202 96Q158 120 112 98z', beard, 5, 2,
              lw=2.8)
    head.flat(ell(126, 59, 14, 13) + ell(186, 59, 14, 13), '#C9B98A')
    head.form('M140 54Q110 66 112 88Q116 108 142 106L140 80zM168 54Q200 66 200 88Q196 108 170 106L170 80z', 'blue', 4,
              2, lw=2.8)
    head.line('M118 82Q124 76 134 76M118 92Q126 86 134 87M194 82Q188 76 178 76M194 92Q186 86 178 87', 3.4, 'waterL')
    head.form('M142 48Q155 42 168 48L170 82Q182 92 176 102Q156 112 134 102Q128 92 140 82z', 'red', 4, 3, lw=2.8)
    head.flat(ell(146, 98, 4.4, 3.4) + ell(164, 98, 4.4, 3.4), 'redD')
    head.line('M126 114Q156 126 188 112', 3).flat('M134 116l5 12 6-9zM170 118l6 11 5-13z', 'white')
    head.line('M134 116l5 12 6-9M170 118l6 11 5-13', 2.2)
    face(p, (126, 58, 6.5), (186, 58, 7), fierce=7)
    top = p('top')
    for x, y, turn, c in ((112, 34, -50, 'leaf'), (132, 24, -26, 'jade'), (156, 20, 0, 'leaf'), (180, 24, 26, 'jade'),
                          (200, 34, 50, 'leaf')):
        top.g('transform="translate(%s) rotate(%s)"' % (xy((x, y)), turn))
        top.form('M0 8Q-16 -10 0 -34Q16 -10 0 8z', c, 3, 2).end()
    top.form('M102 42Q156 16 212 42L208 52Q156 30 106 52z', 'gold', 3, 2, lw=2.8)
    top.form(ell(156, 30, 7), 'red', 2, 2, lw=2.6)
    peach = p('propL').form('M50 222Q20 214 26 190Q34 174 52 184Q68 172 78 188Q84 212 50 222z', 'pink', 5, 3,
                            inside=area('M50 224Q20 214 28 196Q50 206 76 196V226z', 'redL'))
    peach.form('M52 186Q58 168 76 168Q74 184 52 186z', 'leaf', 2, lw=2.6)
    bite(p, 156, 120, 17)
    return p


# --- bosses on four legs (painted at half size) ------------------------------------------------------------------

def ninetails():
    p = Parts(BOSS)
    fur, tip, dark = 'white', 'violet', '#E4D3CB'
    for i in range(9):
        turn = -34 + i * 14                        # a fan, the last ones in front
        a = p('tail%d' % i).g('transform="rotate(%s 204 168)"' % num(turn))
        a.form('M196 172Q168 120 178 74Q186 38 206 14Q232 40 236 84Q236 132 214 172z', fur if i % 2 else dark, 7, 3,
               inside=area('M160 66L184 56L196 72L208 54L222 70L244 58V0H160z', tip)
               + area('M160 40L206 24L250 40V0H160z', 'pink'))
        a.end()
    p('body').form('M108 150Q130 136 172 140Q216 144 216 174Q212 202 184 204Q140 208 118 198Q100 180 108 150z', fur, 8,
                   3)
    ruff = p('mane').form('M70 138L84 186L100 172L112 200L126 176L144 190L152 160L166 150L150 120z', fur, 6, 2)
    ruff.cord('M86 164Q112 180 142 158', 6, 3, 'red')
    ruff.form(ell(112, 176, 8), 'gold', 3, 2, lw=2.6)
    ruff.line('M112 184v10', 3, 'red')
    ear(p, 'earL', 'M62 88Q48 32 58 8Q92 30 104 72z', 'M70 76Q60 46 64 26Q84 44 90 70z', fur, 'violet')
    ear(p, 'earR', 'M118 70Q136 26 166 8Q172 50 152 96z', 'M130 72Q144 42 158 28Q160 56 146 84z', fur, 'violet')
    head = p('head')
    head.form('M50 110Q54 64 106 62Q158 64 162 110L182 128L162 134Q142 162 104 164Q68 162 54 136L30 132z', fur, 7, 3,
              inside=area('M30 136Q72 140 98 154Q132 138 182 132V170H30z', '#F6E3DC'))
    head.form('M106 68Q92 82 100 98Q102 90 106 88Q110 90 112 98Q120 82 106 68z', 'red', 0, lw=0, heavy=0)
    head.flat(ell(88, 84, 3.4) + ell(124, 84, 3.4), 'red')
    head.brush((50, 122, 60, 126, 72, 124, 3.4), (48, 130, 58, 134, 70, 130, 3.4), (160, 118, 150, 124, 138, 122, 3.4),
               (162, 126, 152, 132, 140, 129, 3.4), c='red')
    head.flat('M92 134h12q-1 7-6 7t-6-7z', 'ink').line('M98 141q-4 8-13 4M98 141q5 8 16 2', 2.6)
    head.flat('M94 146h8q-1 5-4 5t-4-5z', 'red')
    face(p, (78, 112, 8), (122, 112, 9), iris='violet', fierce=4)
    p['eyes'].brush((64, 114, 60, 106, 52, 102, 4), (136, 112, 142, 104, 152, 98, 4), c='red')
    top = p('top')
    top.form('M132 66Q120 48 134 42Q136 28 150 34Q164 26 168 40Q182 46 172 58Q174 72 158 72Q144 80 132 66z', 'redL', 4,
             2, lw=2.8)
    top.form(ell(152, 54, 7), 'goldL', 2, lw=2.4).cord('M170 64Q182 76 178 94', 5, 2.4, 'gold')
    top.form(ell(178, 97, 4.5, 6), 'red', 2, lw=2.2)
    paws(p, fur, dark, 'violet')
    bite(p, 98, 148, 11)
    return p


def curl(x, y, r, k=1):
    """A spiral line."""
    return path('M% %a% % 0 1 % % %a% % 0 1 % % %', x + r, y, r, r, k > 0, -r * 1.6, -r * .5, r * .6, r * .6, k > 0,
                r * .9, r * .4)


def nian():
    """The new year's monster, dragging the firecrackers it is afraid of."""
    p = Parts(BOSS, tail2=(290, 80))
    fur, mane, dark = 'red', 'gold', 'redD'
    tail = p('tail')
    tail.form('M200 172Q240 178 244 146Q222 140 228 116Q206 106 222 86Q214 62 240 58Q246 34 268 46Q292 36 294 62'
                          'Q314 74 298 94Q312 116 288 126Q288 180 206 198z', mane, 7, 3)
    tail.line(curl(250, 78, 12) + curl(276, 100, 10) + curl(258, 124, 9), 3.4, 'goldD')
    crackers = p('tail2').cord('M288 78Q318 80 308 178', 6, 2.6, 'goldL')
    for i in range(5):
        y = 116 + i * 12
        for x in (300 - i * .6, 320 - i * 1.2):
            crackers.form(round_rect(x - 7, y, 14, 9, 2), 'red', 2, lw=2.4)
            crackers.line(path('M% %v7', x - 4, y + 1), 2, 'goldL')
    body = p('body')
    body.form('M104 148Q130 128 178 134Q228 140 228 174Q224 206 188 208Q138 212 114 200Q96 180 104 148z', fur, 9, 4,
                          inside=area('M90 186Q160 196 236 180V220H90z', 'goldL'))
    body.line(curl(178, 162, 10) + curl(206, 168, 8), 3.4, 'goldL')
    curls = p('mane')
    curls.form('M40 70Q24 50 46 40Q46 18 70 24Q82 4 104 16Q126 2 140 20Q166 14 170 38Q194 44 186 68Q206 86 190 104'
                           'Q206 126 184 138Q186 162 162 162Q154 184 132 176Q114 192 98 178Q74 188 66 168Q40 170 40 146'
                           'Q16 138 28 116Q10 94 32 84Q28 74 40 70z', mane, 8, 4)
    curls.line(''.join(curl(x, y, 10, k) for x, y, k in ((50, 56, 1), (166, 56, -1), (182, 92, -1), (176, 128, -1),
                                                        (36, 104, 1), (46, 144, 1), (150, 162, -1), (84, 30, 1),
                                                        (130, 32, -1))), 3.4, 'goldD')
    ear(p, 'earL', 'M60 80Q34 72 28 46Q56 46 80 66z', 'M58 72Q44 64 40 54Q56 56 68 66z', fur, 'goldL')
    ear(p, 'earR', 'M136 64Q158 44 184 44Q180 72 154 84z', 'M146 68Q158 56 172 53Q166 68 154 76z', fur, 'goldL')
    head = p('head')
    head.form('M48 104Q52 56 106 54Q162 56 166 106Q172 160 108 164Q42 160 48 104z', fur, 8, 4)
    head.form('M54 134Q52 116 78 120Q98 108 118 120Q148 114 152 134Q150 164 102 166Q58 164 54 134z', 'white', 5, 2,
              lw=2.8)
    head.form('M66 142Q102 154 140 140Q138 164 102 166Q70 164 66 142z', dark, 0, lw=2.8, heavy=0)
    head.flat('M72 144l5 13 8-10zM90 148l4 8 6-8zM106 148l4 8 6-9zM122 146l6 12 8-16z', 'white')
    head.flat('M84 162q16-12 36 0q-18 6-36 0z', 'redL')
    head.form('M78 120Q82 106 100 106Q118 106 122 120Q112 130 100 130Q86 130 78 120z', 'jade', 4, 2, lw=2.8)
    head.flat(ell(92, 121, 3.4, 2.6) + ell(108, 121, 3.4, 2.6), 'jadeD')
    cheeks(head, (58, 126), (154, 124))
    eyes = p('eyes')
    for x, w in ((76, 14), (130, 15)):
        eyes.form(ell(x, 94, w), 'white', 3, lw=2.8).flat(ell(x - 2, 96, w * .5, w * .6), 'ink')
        eyes.flat(ell(x - 5, 92, w * .2), 'white')
    eyes.form('M54 84Q62 66 94 84Q92 92 84 88Q68 78 54 84zM154 84Q144 64 114 84Q116 92 124 88Q140 76 154 84z', 'jade',
              2, lw=2.8)
    p('eyesShut').form('M60 94L86 98L62 106M146 94L118 98L144 106', fur, 0, lw=5, heavy=0)
    top = p('top').form('M90 60Q88 24 100 -8Q120 22 120 60Q104 68 90 60z', 'goldL', 5, 3)
    top.line('M92 44Q104 50 118 44M94 28Q104 34 115 28M96 14Q102 18 109 14', 3, 'goldD')
    paws(p, fur, dark, mane, 'ink')
    bite(p, 102, 152, 26)
    return p


def taotie():
    """Mostly mouth. The skull opens at its hinge behind; gullet and tongue lie between."""
    p = Parts(BOSS)
    hide, dark, trim = 'jade', 'jadeD', 'gold'
    tail = p('tail').form('M232 178Q270 184 280 156Q268 140 284 126Q304 134 302 160Q294 206 234 204z', hide, 5, 2)
    tail.form('M276 136Q262 116 280 104Q286 92 300 100Q316 108 308 128Q300 144 276 136z', trim, 4, 2)
    for name, x, c in (('legA', 98, hide), ('legB', 128, dark), ('legC', 206, hide), ('legD', 232, dark)):
        a = p(name).form(path('M% 184h38q4 16 4 26q0 12-12 12h-28q-14-2-10-14q8-10 8-24z', x - 18), c, 4, 2)
        a.line(path('M% 214v7M% 215v6M% 214v7', x - 16, x - 7, x + 2), 2.4, 'goldL')
    gullet = p('gullet').form('M52 130Q60 60 160 58Q250 62 254 134Q250 180 156 184Q58 180 52 130z', 'redD', 0, heavy=0)
    gullet.flat('M90 134Q100 92 164 92Q224 96 232 140Q200 170 150 168Q104 166 90 134z', '#5E1D1C')
    gullet.form('M72 150Q88 122 136 130Q182 124 204 152Q180 178 136 178Q90 176 72 150z', 'redL', 5, 3, lw=2.8)
    gullet.brush((138, 136, 132, 152, 138, 172, 4), c='red')
    body = p('body')                               # the lower jaw with the belly
    body.form('M44 138Q64 150 96 148Q160 156 222 146Q246 144 260 128Q278 168 250 196Q208 214 154 212Q86 212 56 190'
              'Q34 166 44 138z',
              hide, 10, 4, inside=area('M70 176Q150 192 236 172Q230 216 150 216Q84 214 70 176z', 'goldL'))
    body.form('M56 146l8-24 14 26zM92 149l9-18 12 19zM128 152l9-16 12 16zM164 152l9-18 13 16zM202 149l12-24 12 20z',
              'white', 2, lw=2.8)
    body.line('M90 190q8 6 18 4M196 190q10 2 18-4', 3, 'goldD')
    bib = p('bib').form('M76 160Q146 178 216 158Q214 198 146 210Q84 198 76 160z', 'white', 5, 2, lw=2.8)
    bib.flat(ell(118, 182, 8, 6) + ell(128, 192, 4) + ell(168, 178, 5, 4), 'red')
    bib.line('M104 172Q146 184 190 171', 3, 'redL')
    p('horns').form('M92 66Q52 62 44 30Q42 4 66 4Q84 8 78 24Q70 18 64 24Q66 42 108 44z', trim, 5, 3)
    p['horns'].form('M208 62Q254 62 266 30Q270 2 244 2Q226 6 232 22Q242 16 246 24Q240 42 196 42z', trim, 5, 3)
    p['horns'].line('M52 42l16-8M66 56l12-12M258 42l-16-8M244 56l-12-12', 3, 'goldD')
    head = p('head')                               # the upper jaw
    head.form('M40 134Q36 44 148 40Q262 44 264 130Q246 146 222 144Q160 152 100 148Q58 150 40 134z', hide, 10, 5,
              inside=stroke('M150 36V86M120 60Q128 46 140 56M182 60Q174 46 162 56M228 70Q250 78 246 104M226 88'
                            'Q238 92 234 104', 5, dark))
    head.form('M66 146l9 22 13-21zM104 148l9 17 12-17zM142 149l8 15 11-15zM176 148l9 17 12-18zM214 145l12 22 11-25z',
              'white', 2, lw=2.8)
    head.line('M42 134Q60 149 100 147Q160 151 222 143Q246 145 262 130', 3.4)
    head.form('M112 118Q112 96 138 96Q166 96 166 118Q154 132 138 132Q122 132 112 118z', trim, 5, 3, lw=2.8)
    head.flat(ell(128, 118, 5, 6) + ell(149, 118, 5, 6), 'redD')
    cheeks(head, (66, 122), (220, 120))
    eyes = p('eyes')
    for x, w in ((92, 17), (188, 18)):
        eyes.form(ell(x, 88, w), 'goldL', 4, lw=2.8).flat(ell(x - 2, 91, w * .48, w * .58), 'ink')
        eyes.flat(ell(x - 6, 86, w * .2), 'white')
    eyes.form('M66 72Q84 56 116 82L110 90Q88 70 68 84zM214 72Q196 54 162 82L168 90Q192 68 212 84z', dark, 3, lw=2.8)
    p('eyesShut').brush((74, 88, 92, 106, 110, 90, 6), (168, 90, 188, 106, 208, 88, 6))
    return p
