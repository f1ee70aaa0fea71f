"""Animals and small spirits."""
from beasts.parts import Parts, bite, capsule, cheeks, ear, face, limb, paws
from kit.ink import *


# --- four legs ---------------------------------------------------------------------------------------------------

def fox(colour='#F3E6CF', tip='jade', dark='#D9C2A0', sock=None, tail_tip=None, sly=False):
    """Classes: k1 the fur, k2 the tips."""
    p = Parts()
    tail, body = p('tail'), p('body')
    tail.form('M196 172Q226 168 234 142Q240 116 222 94Q252 92 264 66Q300 96 290 140Q278 186 222 190Q204 188 196 172z',
              colour, 9, 4, cls='k1',
              inside=area('M210 84Q240 110 262 104Q282 108 300 132V50H210z', tail_tip or tip, cls='k2'))
    tail.brush((216, 178, 252, 174, 266, 140, 4), (244, 120, 250, 134, 244, 150, 3), c=dark)
    body.form('M108 150Q130 138 170 142Q214 146 214 176Q212 202 184 204Q140 208 118 198Q100 180 108 150z',
              colour, 10, cls='k1', inside=area('M96 160q20 20 16 50h-30z', 'white'))
    ear(p, 'earL', 'M64 84Q56 44 66 30Q94 44 104 72z', 'M70 74Q66 54 70 46Q86 56 92 70z', colour, tip)
    ear(p, 'earR', 'M120 70Q136 38 158 30Q164 62 150 96z', 'M130 72Q140 54 150 48Q152 66 144 84z', colour, tip)

    head = p('head')
    head.form('M50 112Q54 66 106 64Q158 66 162 112L176 130L158 136Q142 162 106 162Q70 162 56 138L36 132z',
              colour, 8, 4, cls='k1', inside=area('M40 132Q72 124 98 138Q130 122 172 130V170H40z', 'white'))
    head.flat('M92 134h14q-2 8-7 8t-7-8z', 'ink')
    cheeks(head, (66, 136), (138, 136))
    if sly:
        head.brush((99, 142, 92, 154, 74, 146, 3.4), (99, 142, 112, 156, 130, 142, 3.4))
        head.flat('M112 149l4 8 5-10z', 'white').line('M112 150l4 7 5-9', 2.4)
        face(p, (80, 118, 8), (124, 118, 9), fierce=7)
    else:
        head.flat('M99 70q8 10 6 24q-10-2-12-14q0-8 6-10zM111 72q10 6 8 18q-8 2-10-4z', tip, cls='k2')
        head.line('M99 142q-2 8-10 6M99 142q3 8 11 5', 3)
        face(p, (80, 116, 8), (124, 116, 9))
    paws(p, colour, dark, sock or tip)
    return p


def red_fox():
    """A chicken thief with a neckerchief."""
    fur = mix('red', .45, 'gold')
    p = fox(fur, 'woodD', mix(fur, .25), 'woodD', 'white', sly=True)
    scarf = p('mane')
    scarf.form('M126 176L146 170L168 190L150 190L152 208L132 190z', 'jadeD', 3, lw=4)
    scarf.form('M62 150Q104 182 152 148L156 164Q106 200 66 166z', 'jade', 5, lw=4.5)
    scarf.flat(ell(84, 170, 3) + ell(104, 175, 3) + ell(124, 171, 3), 'white')
    return p


def boar():
    p = Parts()
    fur, dark, nose = 'soil', 'soilD', '#DFA08A'
    p('tail').cord('M230 150Q252 150 254 134Q252 122 242 126Q236 136 252 140Q266 142 270 130', 11, 4.5, fur)
    p('body').form('M104 150Q114 104 176 106Q236 112 238 164Q238 206 196 208Q140 212 114 200Q94 184 104 150z',
                   fur, 12, 4, cls='k1', inside=area('M90 176Q160 200 244 172V220H90z', mix(fur, .3, 'sand')))
    p('mane').form('M106 96L104 56L124 76L136 46L152 76L172 56L178 86L200 74L202 100L222 96L216 122Q170 100 122 128z',
                   'woodD', 5, cls='k2')
    ear(p, 'earL', 'M62 88Q36 76 30 54Q58 50 84 70z', 'M62 80Q46 72 42 61Q60 60 74 70z', fur, nose)
    ear(p, 'earR', 'M130 68Q152 46 176 50Q174 78 152 92z', 'M140 72Q154 58 166 57Q164 72 151 83z', fur, nose)
    head = p('head')
    head.form('M46 112Q52 62 106 60Q160 64 164 114Q162 162 108 164Q56 164 46 112z', fur, 9, 4, cls='k1')
    head.brush((88, 72, 96, 84, 90, 96, 4), (104, 68, 108, 82, 104, 96, 5), (120, 72, 120, 84, 116, 96, 4), c='woodD')
    cheeks(head, (140, 134))
    head.form('M40 148Q26 138 28 112Q40 128 58 134z', 'white', 3, lw=4)
    head.form('M104 158Q126 146 124 118Q110 132 94 138z', 'white', 3, lw=4)
    head.form('M42 136Q44 112 74 112Q106 114 106 138Q104 162 74 162Q44 162 42 136z', nose, 6, 3, lw=4.5)
    head.flat(ell(63, 136, 5, 8) + ell(84, 136, 5, 8), 'redD')
    face(p, (72, 98, 7), (124, 98, 8), fierce=7)
    bite(p, 76, 168, 13)
    paws(p, fur, dark, 'woodD')
    return p


def wolf():
    p = Parts()
    fur, dark = 'slateL', 'slate'
    p('tail').form('M198 158Q232 140 262 154Q300 172 304 222L286 208L280 226L264 206L252 214Q214 200 196 182z',
                   fur, 8, 4, cls='k1', inside=area('M262 184L318 170V240H240z', 'slateD', cls='k2'))
    p('body').form('M108 148Q130 132 172 138Q218 142 220 174Q216 196 188 198Q140 206 118 198Q98 180 108 148z',
                   fur, 10, cls='k1', inside=area('M100 130H230V158Q210 146 190 160Q170 146 150 160Q130 146 100 156z',
                                                   dark))
    ear(p, 'earL', 'M58 92Q44 40 56 14Q86 34 100 74z', 'M64 78Q56 50 60 34Q78 48 88 72z', dark, 'slateD')
    ear(p, 'earR', 'M118 72Q134 32 164 14L162 36L170 42Q166 70 152 98z', 'M128 72Q140 46 156 36Q156 62 146 84z',
        dark, 'slateD')
    head = p('head')
    head.form('M48 106Q54 62 106 60Q160 62 164 106L186 118L168 128L182 146L158 146L158 162L134 158Q106 172 80 160'
              'L58 164L58 148L34 150L44 130L24 122z', fur, 8, 4, cls='k1',
              inside=area('M20 126Q56 116 74 128L98 116L124 126Q150 114 190 126V180H20z', 'white')
              + area('M98 50L74 66L98 106L124 66z', dark))
    head.form('M66 140Q68 120 92 118Q118 120 122 140Q116 162 92 162Q70 160 66 140z', 'white', 4, lw=3.6)
    head.flat('M76 122Q92 114 106 122Q104 136 91 137Q78 136 76 122z', 'ink').flat(ell(86, 123, 4, 2.4), 'white')
    head.line('M91 137v9M91 146q-8 8-17 1M91 146q10 8 20 0', 3.2)
    head.flat('M76 148l4 10 5-8zM100 150l5 9 4-11z', 'white').line('M76 148l4 10 5-8M100 150l5 9 4-11', 2.4)
    head.brush((132, 82, 138, 104, 132, 130, 4.5), c='redL')
    face(p, (74, 106, 7.5), (126, 106, 8.5), fierce=9)
    bite(p, 92, 152, 16)
    paws(p, fur, dark, 'white', 'ink')
    return p


def lynx():
    p = Parts()
    fur, dark = 'sand', 'soil'
    p('tail').form('M200 158Q222 124 246 122Q264 126 258 144Q244 168 214 182z', fur, 6, 3, cls='k1',
                   inside=area('M234 100H280V160L240 142z', 'woodD', cls='k2'))
    spots = ''.join(ell(x, y, 6, 4.5) for x, y in ((150, 152), (170, 160), (190, 152), (206, 166), (180, 176),
                                                   (158, 174)))
    p('body').form('M108 150Q130 134 174 138Q218 144 218 176Q214 202 186 204Q140 208 118 198Q100 180 108 150z',
                   fur, 10, cls='k1', inside=area(spots, dark) + area('M92 160q26 20 20 50h-30z', 'white'))
    ear(p, 'earL', 'M56 92Q46 52 58 34Q88 50 100 74z', 'M64 80Q58 60 62 50Q78 60 86 72z', fur, 'woodD',
        (60, 42, 48, 24, 52, 4, 7))
    ear(p, 'earR', 'M120 72Q136 46 158 34Q166 62 154 94z', 'M130 74Q142 58 152 51Q154 68 146 82z', fur, 'woodD',
        (156, 42, 170, 26, 170, 4, 7))
    head = p('head')
    head.form('M48 110Q54 64 106 62Q158 64 164 110Q166 124 178 132L164 138L176 156L154 154L150 170L126 160'
              'Q106 166 86 160L62 170L58 154L36 156L48 138L34 132Q48 124 48 110z', fur, 8, 4, cls='k1',
              inside=area('M20 140Q60 124 98 140Q140 124 190 138V180H20z', 'white'))
    head.brush((88, 70, 92, 82, 86, 94, 5), (104, 66, 106, 80, 102, 94, 6), (122, 70, 120, 82, 118, 92, 5), c=dark)
    head.brush((52, 122, 58, 128, 66, 128, 3.4), (160, 120, 152, 128, 144, 128, 3.4), c=dark)
    head.form('M90 132h18q-1 9-9 10t-9-10z', 'blush', 0, lw=3, heavy=0)
    head.line('M99 142q-2 9-12 7M99 142q3 9 13 6', 3)
    head.line('M72 142L46 138M72 148L48 152M128 142L154 138M128 148L152 152', 2.6)
    face(p, (78, 114, 9), (124, 114, 10), iris='jade', slit=True, fierce=5)
    paws(p, fur, mix(fur, .25, 'soil'), 'white', 'ink')
    return p


def turtle():
    """An old gentleman who carries a mossy boulder."""
    p = Parts()
    skin, dark = 'grassD', 'leaf'
    p('tail').form('M234 178Q258 180 270 200Q246 206 226 198z', skin, 3, lw=4.5)
    plates = 'M138 100L150 134L124 166M150 134L196 132L216 98M196 132L222 166M176 90V72M124 166L96 160M222 166L256 158'
    shell = p('body')
    shell.form('M104 176Q170 196 246 174Q256 194 236 202Q170 216 112 200Q96 192 104 176z', 'paper2', 6)
    shell.form('M94 172Q92 92 172 78Q254 84 258 168Q256 186 178 190Q98 190 94 172z', 'stone', 14, 6, cls='k1',
               inside=stroke(plates, 5, 'stoneD') + area('M80 60H280V96Q250 92 236 110Q222 92 204 104Q190 84 170 98'
                                                          'Q150 86 140 104Q128 98 120 112L80 120z', 'leaf', cls='k2'))
    shell.form('M206 86Q196 62 206 48Q222 58 216 84zM214 84Q222 62 242 58Q242 78 222 88z', 'jade', 3, lw=4)
    head = p('head')
    head.form('M44 120Q46 80 92 78Q138 80 140 122Q138 162 92 164Q46 162 44 120z', skin, 8, 5, cls='k1',
              inside=area('M40 138Q92 126 144 138V170H40z', 'grassL'))
    head.flat(ell(78, 130, 2.6, 3.4) + ell(92, 130, 2.6, 3.4), 'ink')
    head.brush((62, 142, 86, 154, 116, 140, 4))
    cheeks(head, (56, 134), (122, 134))
    head.form('M76 158Q86 170 80 192Q102 186 104 158Q90 164 76 158z', 'white', 3, lw=4)
    face(p, (66, 112, 7), (108, 112, 8))
    brows = p('top')
    for x, k in ((66, -1), (108, 1)):              # heavy lids and bushy brows
        p['eyes'].form(path('M% 110Q% 92 % 110z', x - 11, x, x + 11), skin, 0, lw=3, heavy=0)
        brows.form(path('M% 96Q% 84 % 94Q% 100 % 112Q% 102 % 104z', x - 12 * k, x, x + 14 * k, x + 22 * k, x + 20 * k,
                        x + 10 * k, x - 12 * k), 'white', 0, lw=3.2, heavy=0)
    bite(p, 88, 150, 12)
    paws(p, skin, dark, 'leaf', 'ink')
    return p


def salamander():
    p = Parts()
    skin, belly = mix('red', .3, 'gold'), 'goldL'
    tail = p('tail')
    tail.form('M262 108Q240 84 254 56Q262 66 268 64Q266 40 282 24Q284 46 298 58Q316 84 294 108Q280 120 262 108z',
              'red', 5, lw=4.5, inside=area('M268 112Q256 90 272 78Q284 84 290 72Q300 96 286 114z', 'goldL'))
    tail.form('M192 168Q246 180 262 148Q268 126 262 104L288 104Q298 150 272 182Q240 210 196 196z', skin, 8, 3, cls='k1')
    p('mane').form('M128 154Q118 132 130 112Q136 122 144 122Q144 102 160 92Q162 110 172 118Q178 104 192 102'
                   'Q188 120 198 130'
                   'Q208 122 218 128Q206 140 208 160Q166 146 128 154z', 'red', 4, lw=4.5,
                   inside=area('M138 160Q134 140 146 134Q152 140 158 124Q168 140 178 132Q188 142 196 140'
                                'Q194 150 200 160z', 'gold'))
    p('body').form('M102 164Q130 146 180 150Q226 158 226 182Q220 206 172 206Q120 208 106 196Q94 180 102 164z', skin, 8,
                   4,
                   cls='k1', inside=area('M90 190Q160 196 236 182V216H90z', belly))
    head = p('head')
    head.form('M34 134Q36 112 50 106Q50 82 72 82Q92 84 94 100Q104 98 112 100Q114 78 136 78Q158 80 158 104'
              'Q170 114 170 134'
              'Q168 166 102 168Q36 166 34 134z', skin, 8, 4, cls='k1', inside=area('M30 142Q100 158 176 140V176H30z',
                                                                                    belly))
    head.brush((44, 138, 96, 160, 162, 134, 5))
    head.flat(ell(84, 126, 2.4, 3.2) + ell(98, 126, 2.4, 3.2), 'ink')
    head.flat(ell(120, 120, 5, 4) + ell(134, 126, 4, 3) + ell(62, 122, 4.5, 3.4), 'redD', .6)
    cheeks(head, (50, 142), (148, 142))
    head.form('M66 150Q64 166 72 174Q80 168 80 152z', 'red', 0, lw=3, heavy=0)
    face(p, (72, 102, 9.5), (134, 99, 10.5), slit=True, fierce=5)
    bite(p, 98, 152, 22)
    paws(p, skin, mix(skin, .25), 'redD')
    return p


# --- birds -------------------------------------------------------------------------------------------------------

def eagle():
    """Feathers like blades."""
    p = Parts()
    iron, dark = 'slate', 'slateD'
    p('tail').form('M196 164L282 150L270 166L292 172L270 182L280 198L208 196z', dark, 5, cls='k2')
    for name, x in (('legA', 140), ('legC', 168)):
        leg = p(name).cord('M%s 192v20' % x, 13, 6, 'gold')
        leg.form('M%s 208h14q4 4 5 14l-8-3-5 4-6-4-6 4-5-4-7 2q2-10 18-13z' % (x - 7), 'gold', 3, lw=4)
    p('wingB').form('M150 150Q160 108 206 84L204 104L228 98L218 118L238 118L212 150Q184 166 156 162z', dark, 5,
                    cls='k2')
    p('body').form('M106 150Q130 126 176 134Q222 146 224 174Q212 206 164 208Q116 208 104 182Q98 164 106 150z', iron, 10,
                   cls='k1', inside=area('M90 150L116 168L120 188L134 184L142 204L90 220z', 'stoneL'))
    p('crest').form('M98 70Q112 46 148 40L142 54L172 50L160 66L186 72L166 82L178 98L140 100z', 'white', 5)
    head = p('head')
    head.form('M50 116Q50 64 104 60Q158 62 164 112L176 132L160 134L164 152L146 150L138 166L122 158L104 170L90 158'
              'L72 162'
              'Q50 146 50 116z', 'white', 8, 4, cls='k1')
    head.form('M60 122Q74 108 100 112Q112 126 104 138Q90 136 82 144Q84 160 70 168Q52 148 60 122z', 'gold', 5, 3, lw=4.5)
    head.line('M70 136Q88 128 104 136', 3).flat(ell(76, 122, 3.4, 2.4), 'ink')
    face(p, (76, 101, 7), (126, 103, 9), fierce=11)
    wing = p('wing')
    wing.form('M152 150Q178 124 218 132Q262 138 300 166L268 168L288 184L254 182L266 200L230 192L232 206Q180 200 160 178'
              'Q148 164 152 150z', iron, 7, 3, cls='k1',
              inside=area('M214 120Q206 160 226 216H320V120z', 'slateL', cls='k2'))
    wing.line('M268 168Q244 160 226 158M254 182Q236 174 222 172M230 192L216 184', 3.4)
    wing.brush((170, 150, 184, 142, 202, 144, 5), c='slateL')
    return p


def dove(c='white', dark='slateL', accent='slate', beak='gold', lw=5):
    """The messenger; other colours make other birds."""
    p = Parts(lw)
    p('tail').form('M200 160Q240 160 272 148L268 166L276 172L262 180L264 190Q230 198 204 190z', dark, 5, 0, cls='k2')
    for name, x in (('legA', 140), ('legC', 168)):
        leg = p(name).cord('M%s 192v22' % x, 11, 4.5, 'redL')
        leg.form('M%s 212h8q4 4 4 10h-24q0-6 12-10z' % (x - 5), 'redL', 2, 0, 4)
    p('wingB').form('M150 150Q166 118 214 104L208 122L222 126L206 140L212 148Q184 164 156 162z', dark, 5, 0, cls='k2')
    p('body').form('M108 150Q130 130 172 138Q220 148 222 174Q212 204 164 206Q118 206 106 180Q100 164 108 150z', c, 10,
                   0,
                   cls='k1')
    head = p('head')
    head.form('M54 118Q54 64 106 62Q158 64 160 116Q158 160 108 162Q58 160 54 118z', c, 8, 4, cls='k1',
              inside=area('M50 100Q104 66 164 104V50H50z', dark, .9, 'k2'))
    head.form('M82 132Q96 124 112 132Q106 150 94 154Q84 146 82 132z', beak, 3, 2, 4, 0).line('M84 138q12 4 26 0', 3)
    head.flat(ell(68, 138, 8, 4.5) + ell(136, 138, 9, 4.5), 'blush', .7)
    p('crest').form('M104 68Q96 44 112 34Q114 46 120 50Q126 38 138 38Q130 54 130 68z', accent, 3, 0, 4.5, cls='k3')
    face(p, (80, 114, 8), (124, 114, 9))
    wing = p('wing')
    wing.form('M154 150Q176 132 212 142Q246 152 262 176L242 176L246 188L224 184L220 196Q176 194 160 176'
              'Q150 164 154 150z',
              c, 7, 3, cls='k1', inside=area('M216 130L270 160V200H206z', accent, cls='k2'))
    wing.line('M186 172q16 6 32 4', 3.5)
    return p


# --- spirits on two legs -----------------------------------------------------------------------------------------

def tree_sprite():
    """A cheeky stump with a sapling on top."""
    p = Parts(head=(156, 180), top=(160, 92), mouth=(157, 158))
    bark, dark, wood = 'wood', 'woodD', 'sand'
    for name, x in (('legL', 134), ('legR', 186)):
        p(name).form(path('M% 180h28q2 18 14 28q8 12-6 14h-16l-6-6-6 6h-20q-10-4-2-14q14-10 14-28z', x - 14), bark, 5)
    for name, x0, x1, x2, k in (('armL', 104, 78, 62, -1), ('armR', 210, 236, 252, 1)):
        limb(p, name, x0, 138, 9, x1, 150, 8, bark, 3)
        fore = limb(p, name.replace('arm', 'fore'), x1, 150, 8, x2, 176, 6, bark, 3)
        fore.form(path('M% 178q% -2 % 24q% -2 % -24z', x2, -16 * k, -6 * k, 16 * k, 6 * k), 'leaf', 3, lw=4)
        fore.form(path('M% 178q% -6 % 14q% 8 % -14z', x2, 18 * k, 26 * k, -18 * k, -26 * k), 'jade', 3, lw=4)
    body = p('body')
    body.form('M112 92Q160 80 208 92Q206 140 216 176Q222 196 196 196Q160 202 126 196Q98 196 106 176Q114 140 112 92z',
              bark, 10, 4, cls='k1')
    body.brush((124, 112, 122, 140, 118, 166, 5), (200, 108, 200, 140, 206, 170, 5), (146, 176, 150, 186, 146, 196, 4),
               (180, 172, 180, 182, 184, 192, 4), c=dark)
    body.form(ell(160, 92, 48, 14), wood, 0, lw=4.5, heavy=0).line(ell(158, 92, 28, 7) + ell(156, 92, 11, 3), 3, 'soil')
    body.form('M206 150q20-8 26 6q-10 10-26 8z', 'redL', 3, lw=4)
    head = p('head').form('M132 152Q156 164 182 150Q180 172 158 174Q136 174 132 152z', 'redD', 0, lw=4, heavy=0)
    head.flat('M142 156l5 9 6-7zM168 155l4 9 5-11z', 'white')
    cheeks(head, (122, 148), (196, 146))
    face(p, (134, 130, 10), (180, 130, 11), fierce=8)
    bite(p, 157, 163, 27)
    top = p('top').cord('M160 92Q156 70 162 54', 12, 4.5, 'leaf')
    top.form('M160 64Q130 66 116 42Q146 32 160 64z', 'leaf', 4, 2, lw=4.5)
    top.form('M162 58Q162 28 192 18Q202 50 162 58z', 'jade', 4, 2, lw=4.5)
    return p


def stone_spirit():
    """A boulder with floating fists."""
    p = Parts(foreL=(66, 152), foreR=(254, 152), head=(156, 180), mouth=(156, 168), top=(190, 66))
    rock, dark = 'stone', 'stoneD'
    for name, x in (('legL', 136), ('legR', 188)):
        p(name).form(path('M% 186l8-8h22l10 10 4 34h-46z', x - 20), dark, 5)
    for name, x in (('foreL', 66), ('foreR', 254)):
        fist = p(name).form(poly([(x - 26, 140), (x - 10, 126), (x + 16, 128), (x + 26, 146), (x + 20, 172),
                                  (x - 4, 178), (x - 24, 168)]), rock, 7, 3)
        fist.line(path('M% 152l2 20M% 152l1 20', x - 8, x + 6), 3.4, dark).flat(ell(x, 138, 6, 5), 'jade')
    body = p('body')
    body.form('M92 122L120 76L172 62L214 84L234 132L226 180L192 202L130 202L96 176z', rock, 14, 6, cls='k1',
              inside=area('M120 60H230L222 104Q206 92 196 108Q182 90 166 104Q150 86 138 102Q124 92 104 112L90 90z',
                           'leaf'))
    body.line('M216 130l-12 14 8 16M112 172l12 8-2 12', 3.6, dark)
    body.form('M178 66Q164 44 180 34Q186 24 196 34Q212 32 208 46Q216 60 200 62Q190 74 178 66z', 'pink', 3, lw=4)
    body.flat(ell(193, 49, 6), 'gold')
    head = p('head').form('M126 164l12-6 12 6 12-7 12 7 14-8-6 18-50 2z', dark, 0, lw=3.6, heavy=0)
    cheeks(head, (112, 154), (204, 152))
    eyes = p('eyes')
    for x in (132, 182):
        eyes.form(path('M% 122h30l-2 24h-26z', x - 15), 'soilD', 0, lw=3.6, heavy=0)
        eyes.flat(ell(x, 135, 7, 8), 'jade').flat(ell(x - 2, 132, 3, 3.6), 'white')
    eyes.form('M108 118L152 126L150 114L116 106zM206 114L162 126L164 112L198 102z', dark, 0, lw=4)
    p('eyesShut').brush((118, 138, 132, 144, 148, 138, 5), (168, 138, 184, 144, 198, 138, 5))
    bite(p, 156, 172, 24)
    return p


def water_ghost():
    """Wet hair, a lotus leaf for a hat, and always a little puddle."""
    p = Parts(head=(158, 138), top=(158, 70), tail=(164, 190), mouth=(158, 124))
    skin, robe, hair = 'waterL', 'waterD', mix('leafD', .4, 'ink')
    tail = p('tail').flat(ell(170, 220, 74, 13), 'water', .9).flat(ell(150, 217, 26, 4), 'white', .7)
    tail.form('M120 170Q160 190 206 168Q212 196 240 198Q262 196 258 178Q280 200 256 216Q214 232 166 212'
              'Q128 198 120 170z',
              robe, 8, cls='k1')
    back = p('back')
    back.form('M104 84Q160 40 212 86Q234 140 222 196L206 180L196 204L180 184L160 206L144 184L126 200L118 178L100 190'
              'Q88 140 104 84z', hair, 8)
    for name, x0, x1, k in (('armL', 116, 84, -1), ('armR', 204, 232, 1)):
        limb(p, name, x0, 146, 13, x1, 142, 15, robe, 4)
        fore = p(name.replace('arm', 'fore'))
        fore.form(path('M% 158q% 12 % 34q% 2 % -16z', x1 - 4 * k, 20 * k, 14 * k, -8 * k, -8 * k), skin, 2, lw=4)
        fore.form(path('M% 126q% -2 % 18l% 26l% -6l% 8l% -10q% -20 % -36z', x1 - 8 * k, 24 * k, 28 * k, 2 * k, -10 * k,
                       -8 * k, -8 * k, -12 * k, -4 * k), robe, 4, lw=4.5)
    p('body').form('M126 130Q160 120 196 130Q210 160 210 184Q164 202 118 184Q114 156 126 130z', robe, 8, 3, cls='k1',
                   inside=stroke('M140 124L162 150L186 124', 9, 'white'))
    head = p('head')
    head.form('M106 92Q108 50 158 48Q208 50 210 94Q206 140 156 142Q110 138 106 92z', skin, 8, 4)
    head.form('M150 118Q158 112 166 118Q168 132 158 132Q148 132 150 118z', 'slateD', 0, lw=3.6, heavy=0)
    cheeks(head, (122, 116), (190, 114))
    face(p, (134, 98, 9), (178, 98, 10), iris='waterD')
    bite(p, 158, 126, 13)
    top = p('top')
    top.form('M108 66Q130 60 152 64Q154 92 138 120Q142 96 130 90Q126 118 104 134Q96 100 108 66zM170 62Q204 60 212 84'
             'Q222 112 214 142Q202 120 196 94Q186 92 170 62z', hair, 4, lw=4.5)
    top.form('M82 70Q100 26 160 22Q224 26 236 66Q220 78 208 70Q192 84 176 74Q160 86 142 76Q124 86 110 74Q96 82 82 70z',
             'leaf', 8, 4, inside=stroke('M160 20L110 78M160 20L142 82M160 20L178 82M160 20L212 76', 3.6, 'leafD'))
    top.form('M154 24Q154 8 168 4L174 10Q164 14 166 26z', 'leafD', 0, lw=4)
    top.form('M222 84q10 14 0 20q-10-4 0-20z', 'water', 0, lw=3.4)
    return p


# --- spider ------------------------------------------------------------------------------------------------------

def ice_spider():
    """Legs in pairs: 1 and 2 to the left, 3 and 4 to the right, the far ones behind the body."""
    p = Parts()
    shell, dark = 'waterL', 'water'
    legs = (                                       # name, hip, knee, foot
        ('far1', (126, 140), (74, 84), (44, 190)), ('far2', (122, 150), (52, 112), (22, 206)),
        ('far3', (200, 140), (252, 84), (284, 190)), ('far4', (204, 150), (274, 112), (306, 206)),
        ('near1', (122, 164), (64, 142), (50, 222)), ('near2', (130, 176), (92, 164), (84, 230)),
        ('near3', (206, 164), (264, 142), (280, 222)), ('near4', (196, 176), (236, 164), (246, 230)))
    for name, hip, knee, foot in legs:
        leg = p(name).form(capsule(*knee, 6.5, *foot, 2), 'slate', 2, lw=4.5)
        leg.form(capsule(*hip, 7, *knee, 8), dark if name[0] == 'f' else shell, 3, lw=4.5)
    back = p('back')
    back.form('M136 80L112 40L146 54L154 8L182 46L210 10L212 54L246 36L226 84z', 'water', 6, 4,
              inside=area('M154 0L168 90H130zM210 4L200 90H260z', 'waterD', op=.7))
    back.form('M108 114Q112 62 176 60Q242 62 246 116Q242 166 176 168Q112 164 108 114z', shell, 10, 6, cls='k1')
    back.line('M190 72v32M176 88h28M180 78l20 20M200 78l-20 20', 3.6, 'white')
    head = p('head')
    head.form('M100 150Q102 106 156 104Q212 106 214 152Q210 200 158 202Q104 198 100 150z', shell, 9, 5, cls='k1',
              inside=area('M90 120L112 132L126 118L142 134L158 118L176 134L190 118L204 130L226 112V90H90z', 'white'))
    head.form('M136 188q-4 20 8 26q8-8 6-26zM162 188q-2 18 8 26q12-6 8-26z', 'blue', 0, lw=4)
    head.flat(ell(118, 138, 4.5) + ell(134, 127, 5) + ell(176, 127, 5) + ell(194, 138, 4.5), 'ink')
    cheeks(head, (116, 176), (196, 176))
    face(p, (134, 158, 11), (176, 158, 12), iris='blue', fierce=7)
    return p


# --- 帝江: a sack with six feet and four wings, without a face -----------------------------------------------------

FLAME = 'M160 84Q126 74 132 44Q140 52 146 50Q142 26 164 8Q168 30 180 36Q186 30 186 22Q204 52 186 76Q176 86 160 84z'
DIJIANG = {                                        # skin: (sack, dark, wings, ribbon, crest, emblem)
    'jichu': ('goldL', 'gold', 'white', 'red', 'M132 80Q118 56 126 40Q142 50 150 44Q160 30 172 44Q186 50 196 40'
                                               'Q202 60 188 80z',
              ell(160, 150, 22) + ell(160, 150, 10)),
    'huo': ('redL', 'red', 'goldL', 'redD', FLAME,
            'M160 176Q132 170 138 146Q144 150 148 148Q146 132 162 120Q166 138 176 142Q188 170 160 176z'),
    'shui': ('water', 'waterD', 'waterL', 'blue', 'M160 82Q126 78 130 54Q136 34 160 8Q182 36 188 56Q190 78 160 82z',
             'M160 120Q184 148 180 162Q174 178 160 178Q144 178 140 162Q138 148 160 120z'),
    'mu': ('grass', 'leaf', 'jadeL', 'leafD', 'M156 82Q118 70 112 34Q146 34 158 62Q164 26 204 18Q210 62 166 82z',
           'M160 178Q130 164 140 134Q148 124 164 120Q184 150 160 178z'),
    'jin': ('paper2', 'paper3', 'stoneL', 'gold', 'M128 80L118 36L142 56L160 22L178 56L202 36L192 80z',
            'M160 122l28 28-28 28-28-28zM160 138l12 12-12 12-12-12z'),
    'tu': ('earth', 'soil', 'sand', 'soilD', 'M126 82L122 56L138 34L154 48L166 20L188 34L198 60L192 82z',
           'M160 124L190 174H130zM160 146L146 168H174z'),
    'lei': ('#C9B3DA', 'violet', 'white', 'gold', 'M150 82L158 54L136 56L168 6L164 38L190 34L166 82z',
            'M168 118L136 154H156L148 182L184 142H164z'),
    'guang': ('white', 'goldL', 'white', 'gold', 'M118 40a42 16 0 1 0 84 0a42 16 0 1 0-84 0z'
              'M134 40a26 7 0 1 1 52 0a26 7 0 1 1-52 0z',
              'M160 116l8 24 24 10-24 10-8 24-8-24-24-10 24-10z'),
    'an': (mix('violet', .6), 'slateD', 'slate', 'redD', 'M184 82Q134 84 128 46Q132 20 158 8Q146 40 166 54'
                                                         'Q184 62 204 46Q206 70 184 82z',
           'M172 122Q144 126 146 152Q152 176 182 174Q146 190 132 158Q130 124 172 122z'),
    'fen': ('pink', 'blush', 'white', 'red', 'M160 82Q140 90 128 76Q112 70 122 54Q116 36 138 36Q146 18 160 30'
                                             'Q174 18 182 36'
            'Q204 36 198 54Q208 70 192 76Q180 90 160 82z',
            'M160 178Q126 154 136 134Q148 122 160 138Q172 122 184 134Q194 154 160 178z'),
}


def dijiang(skin='jichu'):
    sack, dark, wing, ribbon, crest, emblem = DIJIANG[skin]
    p = Parts()
    for i in range(6):
        x, front = 112 + i * 19, i % 2 == 0
        leg = p('leg%d' % (i + 1))
        leg.form(capsule(x, 190, 9, x, 206 if front else 200, 8), sack if front else dark, 3, lw=4.5)
        leg.form(path('M% %h22q4 0 4 6q0 7-8 7h-18q-10-4 0-13z', x - 14, 208 if front else 202), ribbon, 2, lw=4.5)
    feathers = 'M0 0Q-14 -40 -52 -52L-46 -36L-68 -34L-56 -20L-72 -10L-52 -2L-56 12Q-24 22 0 0z'
    for name, x, y, k, turn in (('wingA', 104, 132, 1, 0), ('wingB', 218, 132, -1, 0), ('wingC', 112, 112, 1.05, 38),
                                ('wingD', 210, 112, -1.05, -38)):
        near = name in ('wingA', 'wingB')
        a = p(name).g('transform="translate(%s) rotate(%s) scale(%s %s)"' % (xy((x, y)), turn, k, abs(k)))
        a.form(feathers, wing if near else mix(wing, .18), 6, lw=5, heavy=0 if k < 0 else None)
        a.line('M-14 -10Q-30 -24 -40 -26M-14 -4Q-34 -10 -46 -9', 3.4, dark).end()
    p('crest').form(crest, dark, 6, 3)
    body = p('body')
    body.form('M124 92Q160 102 196 92Q240 116 240 158Q236 202 160 204Q84 202 80 158Q82 116 124 92z', sack, 14, 6,
              inside=stroke('M130 96Q112 116 110 136M190 96Q210 116 212 136M160 100v12', 4, dark))
    body.form('M122 78Q160 90 198 78Q206 90 198 100Q160 112 122 100Q114 90 122 78z', ribbon, 4, lw=4.5)
    body.flat(ell(104, 158, 9, 5) + ell(216, 156, 9, 5), 'blush', .6)
    p('mark').add('<path d="%s" fill="%s" fill-rule="evenodd" stroke="%s" stroke-width="3.6"/>' % (emblem, col(ribbon),
                                                                                                   C['ink']))
    return p
