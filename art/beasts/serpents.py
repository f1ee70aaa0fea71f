"""Serpents and dragons: a chain of short pieces along a curve."""
import math

from beasts.parts import BOSS, Parts, bite, capsule, cheeks, face
from kit.ink import *


def along(points, count, step):
    """count + 1 points at equal steps on the smooth curve through the points, measured back from its end (the neck)."""
    fine = spline(points, 16)
    out, at, i = [fine[-1]], fine[-1], len(fine) - 2
    while len(out) <= count:
        d = math.dist(at, fine[i])
        if d >= step:
            at = tuple(p + (q - p) * step / d for p, q in zip(at, fine[i]))
            out.append(at)
        elif i:
            i -= 1
        else:                                      # the curve is too short: go on straight
            a, b = fine[0], fine[1]
            k = 1000 / (math.dist(a, b) or 1)
            fine[0] = a[0] + (a[0] - b[0]) * k, a[1] + (a[1] - b[1]) * k
    return out[::-1]


def chain(p, curve_points, radii, step, colour, belly, mark=None):
    """The body of a serpent: ink0, seg0, ... The ink of a piece lies below its neighbours, so they melt into one."""
    p.spine = curve_points, len(radii) - 1, step
    points = along(*p.spine)
    for i, (a, b) in enumerate(zip(points, points[1:])):
        r, q = radii[i], radii[i + 1]
        p('ink%d' % i).flat(capsule(*a, r + p.lw / 2, *b, q + p.lw / 2), 'ink')
        nx, ny = (b[1] - a[1]) / step, (a[0] - b[0]) / step              # towards the belly
        low = capsule(a[0] + nx * r * .95, a[1] + ny * r * .95, r * .6, b[0] + nx * q * .95, b[1] + ny * q * .95,
                      q * .6)
        light = capsule(a[0] - nx * r * .62, a[1] - ny * r * .62, r * .12, b[0] - nx * q * .62, b[1] - ny * q * .62,
                        q * .12)
        inside = area(low, belly) + area(light, 'glow', .5)
        if mark and i % 2:
            inside += area(ell(a[0] - nx * r * .3, a[1] - ny * r * .3, r * .34), mark)
        d = capsule(*a, r - p.lw / 2, *b, q - p.lw / 2)
        piece = p('seg%d' % i).add('<clipPath id="s%d"><path d="%s"/></clipPath>' % (i, d)).flat(d, colour)
        piece.g('clip-path="url(#s%d)"' % i).add(inside).end()


def taper(count, tail, middle, neck):
    """Radii that grow from the tail to the middle and shrink a little to the neck."""
    out = []
    for i in range(count + 1):
        u = i / count
        growing = (middle - tail) * math.sin(min(1, u * 1.7) * math.pi / 2)
        out.append(tail + growing - max(0, u - .6) / .4 * (middle - neck))
    return out


def snake():
    p = Parts()
    skin, belly = 'violet', 'goldL'
    chain(p, [(300, 176), (282, 204), (230, 214), (160, 212), (122, 196), (146, 176), (196, 172), (208, 150),
              (172, 142), (128, 158),
              (108, 150)], taper(17, 4, 17, 14), 21, skin, belly, 'jade')
    hood = p('mane').form('M70 66Q24 84 30 128Q42 170 92 184L122 184Q170 170 180 128Q184 84 138 66z', skin, 9, 4)
    hood.form('M84 110H126Q140 150 120 184H92Q70 150 84 110z', belly, 0, lw=3.6, heavy=0)
    hood.line('M82 140q22 8 46 0M84 154q20 8 42 0M90 168q14 6 30 0', 3.4, 'gold')
    for x in (54, 156):
        hood.flat(ell(x, 128, 9, 13), 'jade').flat(ell(x, 128, 4, 7), 'ink')
    head = p('head')
    head.form('M54 92Q58 50 102 48Q148 50 152 92Q148 128 102 132Q58 128 54 92z', skin, 8, 5, cls='k1',
              inside=area('M50 108Q100 120 156 106V140H50z', 'goldL') + area('M102 50l12 14-12 16-12-16z', 'jade'))
    head.cord('M90 126v14l-8 10M90 140l7 10', 7, 3, 'red')
    head.brush((66, 110, 92, 124, 140, 108, 4.5))
    head.flat('M74 113l4 12 6-10zM116 116l5 12 6-13z', 'white').line('M74 113l4 12 6-10M116 116l5 12 6-13', 2.6)
    cheeks(head, (66, 104), (142, 102))
    face(p, (80, 90, 8.5), (124, 90, 9.5), slit=True, fierce=8)
    bite(p, 96, 122, 17)
    return p


def flame_serpent():
    """赤焰蛟: a river dragon in flames, with arms too short to scratch itself."""
    p = Parts(BOSS, clawA=(190, 132), clawB=(250, 130))
    p.thick = 14
    skin, belly, fire = 'red', 'goldL', 'gold'
    chain(p, [(322, 108), (318, 150), (286, 186), (226, 204), (156, 204), (122, 180), (152, 154), (212, 142),
              (232, 100), (196, 66),
              (146, 74), (124, 90)], taper(24, 5, 24, 20), 21, skin, belly, 'redD')
    x, y = along(*p.spine)[0]
    p('tail').g('transform="translate(%.1f %.1f)"' % (x, y))
    p['tail'].form('M0 8Q-30 0 -26 -34Q-16 -26 -12 -32Q-18 -60 4 -80Q6 -56 18 -48Q26 -54 24 -64Q44 -36 28 -8'
                   'Q18 8 0 8z', fire, 5, 3,
                   inside=area('M0 10Q-12 -10 0 -24Q8 -20 12 -36Q26 -14 12 10z', 'white')).end()
    for name, x, k in (('clawA', 190, 1), ('clawB', 252, .9)):
        a = p(name)
        a.form(path('M% 128Q% 140 % 160L% 172L% 176L% 186L% 176L% 184L% 166Q% 146 % 136z', x, x - 22, x - 30, x - 46,
                    x - 34,
                              x - 36, x - 26, x - 20, x - 16, x - 4, x + 14), skin if k == 1 else 'redD', 4, 2)
        a.brush((x - 18, 144, x - 22, 152, x - 24, 162, 3), c=belly)
    mane = p('mane')
    mane.form('M120 20Q140 -12 176 -14Q164 4 172 14Q192 -2 216 4Q196 20 200 32Q222 26 238 42Q214 48 212 60'
              'Q232 66 236 86Q212 82 202 92'
              'Q214 106 208 124Q186 108 172 122Q162 140 140 142Q96 80 120 20z', fire, 8, 4,
              inside=area('M130 24Q148 4 158 8Q152 24 166 30Q182 20 192 22Q178 38 188 48Q204 48 212 54Q192 62 192 72'
                           'Q198 84 196 92Q178 88 166 104H110z', 'redL'))
    head = p('head')
    head.form('M150 28Q168 -6 202 -8Q190 8 192 18Q182 34 166 44zM112 26Q108 -10 134 -26Q134 -8 142 2Q144 18 136 32z',
              belly, 4, 3)
    head.form('M60 76Q62 54 84 44Q104 20 140 26Q178 34 178 74Q178 112 142 122Q112 130 84 122Q48 116 34 106Q24 88 40 78'
              'Q48 72 60 76z', skin, 7, 4,
              inside=area('M20 102Q80 106 110 98Q150 100 184 84V136H20z', belly))
    head.brush((36, 102, 86, 112, 148, 94, 4))
    head.flat('M44 104l4 12 7-11zM64 106l4 9 6-9zM84 106l5 11 7-12zM106 103l5 9 6-11z', 'white')
    head.line('M44 104l4 12 7-11M64 106l4 9 6-9M84 106l5 11 7-12M106 103l5 9 6-11', 2.2)
    head.form('M30 92Q22 78 34 72Q48 66 52 78Q64 74 68 84Q64 94 52 92Q40 98 30 92z', 'redL', 3, 2, lw=2.8)
    head.flat(ell(38, 84, 3, 4) + ell(56, 85, 3, 3.6), 'redD')
    head.cord('M34 94Q6 92 -6 116Q-14 132 -30 130M60 96Q52 128 28 140Q18 146 16 158', 7, 3, fire)
    cheeks(head, (142, 96))
    face(p, (82, 64, 8), (128, 62, 10), slit=True, fierce=9)
    p('top').form('M60 52Q70 36 98 58L92 64Q78 50 66 60zM154 48Q134 28 110 56L116 62Q134 44 152 56z', fire, 2, lw=2.8)
    bite(p, 78, 118, 22)
    return p


def bone_dragon():
    """幽冥骨龙: nothing but bones, and a lantern on the tail, for the underworld is dark."""
    p = Parts(BOSS, wingA=(212, 112), wingB=(182, 98))
    p.flies = True
    bone, dark, ghost = 'stoneL', 'stone', 'waterD'
    p.spine = [(326, 108), (302, 126), (280, 164), (240, 178), (208, 156), (202, 120), (170, 96), (124, 100)], 15, 19.5
    points = along(*p.spine)
    for i, (a, b) in enumerate(zip(points, points[1:])):
        turn = math.degrees(math.atan2(a[1] - b[1], a[0] - b[0]))        # 0: the neck lies to the left
        size = .6 + .65 * math.sin(min(1, i / 9) * math.pi / 2)
        art = p('seg%d' % i).g('transform="translate(%.1f %.1f) rotate(%.1f) scale(%.2f)"' % (*a, turn, size))
        if 5 <= i <= 11:
            long = 48 - abs(i - 8) * 5
            art.form(path('M-18 4Q-32 % -8 %Q% % -8 %Q-18 % -4 6z', long * .6, long, -2, long + 5, long - 8,
                          long * .5), dark, 3, lw=3)
        art.form('M-14 -4L-8 -26L0 -8z', dark, 2, lw=3)
        art.form('M4 -10Q-10 -14 -22 -10Q-30 -4 -24 2Q-30 8 -22 12Q-10 14 4 12Q10 4 4 0Q10 -6 4 -10z', bone, 4, 3,
                 lw=3.2).end()
    for name, k in (('wingB', .9), ('wingA', 1)):
        wing = p(name)
        wing.g('transform="translate(%s) rotate(-24) scale(%s)"' % (xy((212, 112) if k == 1 else (182, 98)), k))
        wing.form('M4 0Q30 -50 26 -92Q70 -92 124 -62L112 -48L124 -30L104 -26L108 -6L84 -8L78 12L58 -2L40 14L30 2z',
                  ghost if k == 1 else 'slate', 7, 3, inside=area(ell(76, -44, 9, 6) + ell(60, -20, 5, 7), 'slateD'))
        wing.cord('M26 -88L78 10M26 -88L106 -8M26 -88L122 -32', 7, 3, bone)
        wing.form(capsule(0, 0, 7, 26, -88, 5), bone, 3, 2).form('M22 -88L14 -108L34 -94z', bone, 2, lw=2.8).end()
    x, y = along(*p.spine)[0]
    lamp = p('tail').g('transform="translate(%.1f %.1f)"' % (x, y)).line('M0 0V16', 5)
    lamp.form('M-14 26h28l4 8-4 30h-28l-4-30z', 'waterL', 4, lw=2.8)
    lamp.form('M-23 28Q0 2 23 28L18 34H-18z', 'slateD', 3, lw=2.8)
    lamp.form('M-17 62h34v8h-34z', 'slateD', 2, lw=2.8).flat('M0 35Q12 48 6 57Q0 63 -6 57Q-10 48 0 35z', 'jade').end()
    p('mane').form('M120 44Q140 12 174 8Q166 24 174 32Q194 22 212 32Q194 42 194 54Q212 60 216 76Q194 74 184 86'
                   'Q186 102 174 116'
                   'Q156 104 140 116Q104 90 120 44z', 'jade', 6, 3, inside=area('M120 52Q146 28 154 32Q152 46 166 48'
                                                                                 'Q178 44 184 48Q172 60 178 70'
                                                                                 'Q164 80 160 96H110z', 'jadeL'))
    jaw = p('jaw').form('M46 112Q70 128 110 116L146 98L152 112Q132 138 96 142Q58 144 42 128z', dark, 5, 2)
    jaw.form('M52 116l4-12 7 13zM74 120l5-12 7 11zM98 118l4-11 8 8z', 'white', 0, lw=2.4)
    head = p('head')
    head.form('M140 30Q160 2 200 4Q226 8 232 30Q204 22 188 34Q176 48 162 54zM108 24Q112 -8 146 -22Q166 -28 178 -18'
              'Q152 -8 144 8Q142 22 132 34z', dark, 5, 3)
    head.form('M34 84Q42 66 68 62Q78 30 120 24Q164 26 168 68Q170 100 148 110L132 102L120 114L106 104L88 112L72 106'
              'L56 112Q32 108 34 84z', bone, 8, 4)
    head.form('M50 110l4 14 8-14zM74 108l5 12 7-11zM92 110l5 14 9-16z', 'white', 0, lw=2.4)
    head.flat('M44 82q6-6 8 2q-2 8-8 6zM60 78q8-4 8 4q-4 8-9 4z', 'ink')
    head.line('M146 44l-10 10 8 10-6 10', 2.8, 'stoneD')
    eyes = p('eyes')
    for x, y, w in ((88, 68, 13), (132, 68, 15)):
        eyes.form(ell(x, y, w, w * 1.1), 'slateD', 0, lw=2.8, heavy=0).flat(ell(x - 1, y + 2, w * .5), 'jadeL')
        eyes.flat(ell(x - 2, y, w * .22), 'white')
    p('top').form('M70 54Q80 44 106 62L102 70Q84 56 74 62zM156 50Q138 42 114 62L118 70Q138 54 154 60z', bone, 2, lw=2.8)
    p('eyesShut').form(ell(88, 68, 13, 14) + ell(132, 68, 15, 16), 'slateD', 0, lw=2.8, heavy=0)
    p['eyesShut'].brush((78, 68, 88, 76, 98, 68, 4), (120, 68, 132, 77, 144, 68, 4), c='jadeL')
    return p
