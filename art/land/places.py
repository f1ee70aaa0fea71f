"""What the places of the modes are built from: skies, ranges, light, stages, props and level markers.

`stages.py` puts them together. Sky and ranges are drawn from black to white: a sprite's `dark` colours the black and its
`color` the white, so one picture serves dawn and night.
"""
import math
import random
from functools import partial

from kit.ink import *
from land import nature, props
from land.nature import bumps

FOLDER = 'places'


def sheet(a):
    return path('M0 0h%v%h%z', a.w, a.h, -a.w)


def fading(a, start):
    """Opens a group that dissolves between `start` (a part of the height) and the lower edge."""
    fill = gradient(a, 'fade', (start, '#FFFFFF', 1), (.99, '#FFFFFF', 0))
    return a.add('<mask id="foot">%s</mask>' % area(sheet(a), fill)).g('mask="url(#foot)"')


def blurred(a, width):
    a.add('<filter id="blur" filterUnits="userSpaceOnUse" x="0" y="0" width="%d" height="%d">'
          '<feGaussianBlur stdDeviation="%s"/></filter>' % (a.w, a.h, width))
    return a.g('filter="url(#blur)"')


# --- air and light -----------------------------------------------------------------------------------------------

def sky():
    """One unit wide and 3.2 high; its foot fades into the land."""
    a = sized(160, 512, (80, 512))
    return a.flat(sheet(a), gradient(a, 'g', (.3, '#000000', 1), (.62, '#606060', 1), (.86, '#FFFFFF', 1),
                                     (.9, '#FFFFFF', 1), (1, '#FFFFFF', 0)))


def depth():
    """The air around what floats: one unit square, black above and white below."""
    a = Art(160, 160)
    return a.flat(sheet(a), gradient(a, 'g', (.15, '#000000', 1), (.85, '#FFFFFF', 1)))


def glow():
    a = Art(160, 160)
    stops = [(n / 6, '#FFFFFF', round((1 - n / 6) ** 2, 3)) for n in range(7)]
    return a.flat(sheet(a), gradient(a, 'g', *stops, kind='radial'))


def mist():
    a = Art(480, 120)
    return blurred(a, 11).flat(ell(230, 66, 190, 15) + ell(170, 52, 80, 16) + ell(320, 72, 110, 14), '#FFFFFF').end()


def beams():
    """Sunlight that falls from the upper left."""
    a = Art(320, 400)
    fill = gradient(a, 'g', (0, '#FFFFFF', 0), (.25, '#FFFFFF', 1), (1, '#FFFFFF', 0))
    return blurred(a, 6).flat('M20 10h22L170 390h-56zM66 10h10L222 370h-24zM98 10h26L304 350h-52z', fill).end()


def moon():
    a = Art(400, 400)
    a.flat(sheet(a), gradient(a, 'g', (.3, '#FFFFFF', .5), (.55, '#FFFFFF', .14), (1, '#FFFFFF', 0), kind='radial'))
    return a.flat(ell(200, 200, 76), '#FFFFFF')


def cloud_band():
    """Repeats from side to side."""
    a = Collage(1000, 260)
    for x, y, kind, k in ((190, 80, 1, .7), (520, 190, 0, .7), (790, 100, 1, .8)):
        a.put(CLOUDS[kind], x, y, k, x > 600)
    return a


CLOUDS = [partial(nature.cloud, kind) for kind in range(2)]


# --- mountains ---------------------------------------------------------------------------------------------------

def ridge(x, foot, w, h, r):
    """The outline of one rock from its left foot over the summit to its right foot, in shoulders."""
    def flank(side):
        points, n = [], r.randint(3, 4)
        for i in range(n):
            out, down = (i + r.uniform(.75, 1.1)) / n, (i + r.uniform(.1, .4)) / n
            points += [(x + side * w * out ** 1.15 * .86, foot - h * (1 - down * .95 - .02)),
                       (x + side * w * (out ** 1.15 * .86 + .09), foot - h * max(0, 1 - down - .62 / n))]
        return points + [(x + side * w * 1.1, foot)]
    return flank(-1)[::-1] + [(x + r.uniform(-.06, .06) * w, foot - h * 1.03)] + flank(1)


def rounded(points):
    d = 'M' + xy(points[0])
    for p, q, s in zip(points, points[1:], points[2:]):
        d += path('L%Q% %', (q[0] + (p[0] - q[0]) * .3, q[1] + (p[1] - q[1]) * .3), q,
                  (q[0] + (s[0] - q[0]) * .3, q[1] + (s[1] - q[1]) * .3))
    return d + 'L' + xy(points[-1])


def far_range(seed):
    """Ink wash: three rows of summits, each paling downwards."""
    a, r = sized(1000, 440, (500, 440)), random.Random(seed)
    fading(a, .6)
    for row, (grey, high, count) in enumerate((('#909090', 350, 3), ('#505050', 270, 4), ('#101010', 190, 4))):
        fill = gradient(a, 'g%d' % row, (0, grey, 1), (.85, '#FFFFFF', 1))
        for n in r.sample(range(count), count):
            x = 240 + 520 * (n + r.uniform(-.16, .16)) / (count - 1)
            a.flat(rounded(ridge(x, 440, r.uniform(130, 180), high * r.uniform(.6, 1), r)) + 'z', fill)
    return a.end()


def volcano():
    """A crag with a burning mouth."""
    top, middle, low = '#9C4A40', '#CC7F58', '#E6BE8E'
    a = sized(600, 480, (300, 430))
    a.flat(ell(300, 110, 190, 110), gradient(a, 'heat', (0, '#FFB050', .8), (1, '#FFB050', 0), kind='radial'))
    body = 'M20 480L96 380l26-8 44-96 22-12 44-134q68 22 136 0l34 110 26 20 36 110 30 14 86 96'
    lava = 'M262 136q40 10 78 0q-16 50 6 96t-4 120q30 50 14 128h-46q22-70-4-124q-12-60-14-110q-30 40-34 120q-26-70 6-140z'
    folds = brush(226, 190, 200, 270, 196, 350, 6) + brush(384, 200, 392, 290, 420, 380, 6)
    inside = area('M340 130L380 300 370 480H600V130z', 'shade', .2) + area(folds, 'ink', .4)
    inside += area(lava, gradient(a, 'lava', (0, 'goldL', 1), (.6, '#E8854A', 1)))
    fading(a, .78).form(body + 'z', gradient(a, 'g', (0, mix(top, .3), 1), (.6, middle, 1), (1, low, 1)), 0, 5, 0, 0,
                        inside=inside)
    return a.line(body, 3.6).form(ell(300, 130, 68, 15), 'goldL', 0, 0, 3.6, 0).end()


def bare_tree():
    a = sized(250, 290, (120, 268)).shadow(130, 270, 56, 13)
    limbs = ((118, 268, 84, 190, 130, 130, 34, 18), (128, 138, 160, 90, 140, 24, 19, 4), (112, 180, 60, 170, 28, 104, 15, 4),
             (132, 128, 190, 140, 226, 84, 13, 4), (144, 92, 100, 80, 84, 40, 10, 3), (66, 156, 72, 120, 62, 92, 8, 3),
             (190, 120, 184, 90, 194, 60, 7, 3))
    nature.mass(a, ''.join(nature.limb(*limb) for limb in limbs), '#7A6458', 4)
    return a


# --- ways --------------------------------------------------------------------------------------------------------

def dab():
    """Trodden earth, one unit wide; a way is a row of them."""
    a = Art(200, 140)
    return blurred(a, 5).flat(bumps(100, 70, 76, 47, 9, .14, 2), '#FFFFFF').end()


def flagstone(seed):
    a, r = Art(110, 70), random.Random(seed)
    corners = [around(55, 32, r.uniform(38, 48), turn + r.uniform(-14, 14)) for turn in range(0, 360, 60)]
    a.flat(poly([(x + 1, y + 6) for x, y in corners], .06), 'stoneD', .75)
    return a.form(poly(corners, .06), 'stoneL', 0, 3, 0, 0)


def bridge(deck, rail):
    """Wide enough for five abreast, and as steep as the road of a field."""
    a = sized(720, 520, (360, 280))

    def at(across, along, up=0):
        return 360 + across * 240 + along * 90, 280 - along * 180 - 26 * (1 - along * along) - up
    rows = [n / 7 - 1 for n in range(15)]
    a.flat(poly([at(-1, -1, -10), at(1.1, -1, -10), at(1.16, 0, -50), at(1.08, 1, -10)]), 'shade', .25)
    a.form(poly([*(at(1, t) for t in rows), *(at(1.04, t, -20) for t in rows[::-1]), at(-1, -1, -14), at(-1, -1)], 0),
           mix(deck, .4), 0, 0, 3.5, 0)
    for n, (t, u) in enumerate(zip(rows, rows[1:])):
        board = poly([at(-1, t), at(1, t), at(1, u), at(-1, u)], .003)
        a.flat(board, mix(deck, n * 5 % 3 * .07, 'white')).line(board, 2.4, mix(deck, .35))
    for side in (-.97, .97):
        a.tube(curve([at(side, t, 40) for t in rows]), 8, rail, 3)
        for t in (1, .5, 0, -.5, -1):
            a.tube(path('M%L%', at(side, t), at(side, t, 54)), 11, rail, 3).form(ell(*at(side, t, 62), 8), 'gold', 0, 2, 3, 0)
    return a


# --- stages ------------------------------------------------------------------------------------------------------

def around(x, y, radius, turn):
    return x + radius * math.cos(math.radians(turn)), y + radius * math.sin(math.radians(turn)) / 2


def dais():
    """A round stage of dressed stone, 8 units wide; places tint it."""
    x, y, radius = 650, 330, 636
    a, r = sized(1300, 720, (x, y)), random.Random(1)
    at = partial(around, x, y)
    a.flat(ell(x + 6, y + 62, radius + 4, radius / 2), 'shade', .22)
    a.form(path('M% %v40a% % 0 0 0 % 0v-40z', x - radius, y, radius, radius / 2, 2 * radius),
           gradient(a, 'side', (0, '#C9C3B2', 1), (1, '#8F8A86', 1), run=''), 0, 0, 4)
    a.line(''.join(path('M%v38', at(radius, turn)) for turn in range(5, 180, 10)), 3, 'stoneD')
    a.form(ell(x, y, radius, radius / 2), '#F1ECDD', 0, 0, 4, 0)
    a.flat(ell(x, y, radius - 58, radius / 2 - 29), '#BDB6A3')
    for inner, outer, count in ((490, 572, 40), (404, 486, 32), (318, 400, 26)):
        for n in range(count):
            start, end = (n + inner % 3 / 3) * 360 / count + .25, (n + 1 + inner % 3 / 3) * 360 / count - .25
            a.flat(path('M%A% % 0 0 1 %L%A% % 0 0 0 %z', at(outer, start), outer, outer / 2, at(outer, end),
                        at(inner, end), inner, inner / 2, at(inner, start)),
                   r.choice(('#DFD9C7', '#DAD3C0', '#E4DECD', '#D5CFBD')))
    a.flat(ell(x, y, 314, 157), '#E9E4D4')
    fret = ''.join(path('M%L%L%L%L%L%', at(590, t), at(622, t), at(622, t + 3.4), at(600, t + 3.4), at(600, t + 1.6),
                        at(611, t + 1.6)) for t in range(0, 360, 5))
    a.line(fret, 2.6, '#B5AC94')
    for turn in (28, 112, 200, 305):
        a.line(path('M%l18 8-6 10 24 7', at(r.uniform(380, 500), turn)), 2.2, 'stoneD', .55)
    return a


def inlay(draw):
    """A white emblem for the middle of a stage: drawn round, laid flat."""
    a = Art(640, 320).g('transform="translate(320 160) scale(1 .5)"')
    a.line(ell(0, 0, 304), 9, '#FFFFFF').line(ell(0, 0, 286), 3, '#FFFFFF')
    draw(a, lambda n, d, **more: [a.g('transform="rotate(%s)"' % (i * 360 / n)).add(
        stroke(d, more['w'], '#FFFFFF') if more else area(d, '#FFFFFF')).end() for i in range(n)])
    return a.end()


def trigrams(a, _):
    a.line(ell(0, 0, 150), 6, '#FFFFFF')
    a.add('<path fill="#FFFFFF" fill-rule="evenodd" d="M0-150a150 150 0 0 1 0 300a75 75 0 0 1 0-150a75 75 0 0 0 0-150z%s"/>'
          % (ell(0, 75, 20) + ell(0, -75, 20)))
    for n in range(8):
        bars = ''.join(path('M-46 %h92' if n >> i & 1 else 'M-46 %h34m24 0h34', -192 - i * 28) for i in range(3))
        a.g('transform="rotate(%s)"' % (n * 45)).line(bars, 13, '#FFFFFF').end()


def lotus(a, turned):
    turned(8, 'M-30-80Q-96-180 0-268Q96-180 30-80M0-110V-210', w=7)
    a.g('transform="rotate(22.5)"')
    turned(8, 'M0-272q34 30 0 66q-34-36 0-66z')
    a.end().line(ell(0, 0, 76), 7, '#FFFFFF')
    turned(6, ell(0, -40, 12))


def sun(a, turned):
    turned(12, 'M-22-128q-22-50 14-78q16-24 4-62q54 44 20 86q-14 24 8 54z')
    a.line(ell(0, 0, 108), 9, '#FFFFFF').flat(ell(0, 0, 80), '#FFFFFF')


def cloud_ring(a, turned):
    turned(6, 'M-84-170q-40-50 14-66q20-44 70-26q50-18 70 26q54 16 14 66q-34 14-42-16q4-22 22-14M-84-170q34 14 42-16'
              'q-4-22-22-14M-28-196Q0-150 28-196', w=8)
    turned(4, 'M0-112q56 56 0 96q-56-40 0-96z')


def hanging_rock():
    """What a stage that floats stands on; the pivot is the middle of the stage."""
    a, r = sized(1000, 900, (500, 20)), random.Random(4)
    fill = gradient(a, 'g', (0, '#8C8880', 1), (.5, '#B9B4A4', 1), (1, '#D5D2C6', 1))
    fading(a, .62)
    for x, w, h in ((500, 230, 850), (320, 170, 660), (690, 170, 700), (150, 112, 420), (850, 112, 450), (420, 130, 520),
                    (600, 120, 480), (250, 100, 380), (760, 100, 390)):
        points = [(px, 40 - py) for px, py in ridge(x, 0, w, h, r)]
        side = area(poly(points[len(points) // 2:] + [(x + w * .2, 40), (x, h * .5)], .04), 'shade', .24)
        a.form(rounded(points) + 'z', fill, 0, 0, 3.6, 0, inside=side)
    return a.end()


def step():
    """One floating slab, across a way that runs to the upper right."""
    a = sized(480, 310, (240, 128))
    left, back = (14, 66), (118, 14)
    right, front = (466, 188), (362, 240)
    a.form(poly([left, front, right, (462, 222), (364, 282), (300, 262), (250, 256), (190, 204), (120, 184), (18, 104)]),
           '#8F8A86', 6, 0, 4)
    a.form(poly([left, back, right, front]), '#E4DECD', 0, 4, 4, 0)
    a.line('M62 66L118 38L418 188L362 216z', 2.6, '#B5AC94')
    return a.line('M216 116q20-16 40 0t-4 20q-16 0-14-10', 3, '#B5AC94')


def way_arrow():
    """Lies on the ground and points to the upper right."""
    a = Art(200, 110).g('transform="translate(100 55) scale(1 .5) rotate(-45)"')
    return a.form('M-56-16H0V-48L62 0L0 48V16H-56z', 'goldL', 0, 0, 7, 0).end()


def lanterns():
    """A rope of lanterns between two poles."""
    a = sized(640, 400, (320, 380))
    for x in (20, 620):
        a.shadow(x + 2, 382, 16, 6).tube(path('M% 380V30', x), 9, 'redD').form(ell(x, 24, 9), 'gold', 0, 2, 3.5, 0)
    props.lamp_string(a, 20, 44, 620, 44, 5, 60, 1)
    return a


def marker(face, trim, locked=False):
    """A level on a world map: a tablet on a round foot. The game writes the number on it."""
    a = sized(176, 170, (88, 136)).shadow(94, 146, 68, 20)
    a.form('M28 130v10a60 22 0 0 0 120 0v-10z', 'stone', 4, 0, 4).form(ell(88, 130, 60, 22), 'stoneL', 0, 3, 4, 0)
    a.tube('M58 128V96M118 128V96', 9, 'stoneD' if locked else 'woodD', 3.5)
    a.form(plaque(16, 40, 144, 66, 10), face, 5, 3, 4).line(plaque(24, 48, 128, 50, 7), 2.5, trim)
    a.form('M6 30q22 4 34-14h96q12 18 34 14q-4 14-20 14H26Q10 44 6 30z', mix(face, .4), 4, 2, 4)
    a.line('M44 16H132', 6, trim)
    if locked:
        a.line('M79 112v-6a9 9 0 0 1 18 0v6', 4).form(round_rect(73, 110, 30, 22, 5), 'gold', 3, 0, 3.5, 0)
    return a


PICTURES = {
    '天幕': sky, '深空': depth, '柔光': glow, '雾': mist, '光束': beams, '月': moon, '云带': cloud_band,
    '远岭_1': partial(far_range, 1), '远岭_2': partial(far_range, 5),
    '土痕': dab, **{'踏石_%d' % n: partial(flagstone, n) for n in (1, 2, 3)},
    '木桥': partial(bridge, '#CFA572', 'red'), '石桥': partial(bridge, '#C4BBA8', 'stoneD'),
    '石台': dais, '悬岩': hanging_rock, '石阶': step, '路引': way_arrow,
    '纹_八卦': partial(inlay, trigrams), '纹_莲': partial(inlay, lotus), '纹_日': partial(inlay, sun),
    '纹_云': partial(inlay, cloud_ring),
    **{'塔_' + root: draw for root, draw in props.TOWER.items()},
    **{'旗_%d' % (n + 1): draw for n, draw in enumerate(props.FLAGS)},
    '火盆': props.brazier, '鬼火盆': props.GHOST_FIRE, '草人': props.dummy, '兵器架': props.weapon_rack,
    '大鼓': props.drum, '巨剑': props.stuck_sword, '灵晶': props.crystal, '灯柱': props.pillar,
    '紫晶': partial(props.crystal, 'violet', '#CDB4E2'), '龙骨': props.dragon_bones, '龙首': props.dragon_skull,
    '火山': volcano, '枯树': bare_tree, '孤舟': props.boat, '灯绳': lanterns,
    '关卡_普通': partial(marker, 'jadeD', 'goldL'), '关卡_困难': partial(marker, 'redD', 'goldL'),
    '关卡_未开': partial(marker, 'stoneD', 'stoneL', True),
}
