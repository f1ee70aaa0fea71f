"""The mountain of the sect: rock in the blue and green of old scrolls, falling water, soft clouds.

`sect.py` sets these around the map; the first screen (`screens.py`) paints with the same verbs.
"""
import math
import random
import re
from functools import cache, partial

from kit.ink import *
from land import nature
from land.nature import bumps, limb, mass
from land.places import around, fading, ridge, rounded

FOLDER = 'scenery'
HAZE = '#D5E4DA'                                       # the colour of the air, and of the sky behind all
NEEDLES = '#4E8467'
ROCK = {                                               # summit and shoulder, each when low and when tall; waist; foot; light; fold
    '青': ('#86B496', '#3F8CA0', '#A9C39A', '#6FB09E', '#C3C8A2', '#D8C49C', '#E6F2C4', '#1F4658'),
    '赤': ('#C47A56', '#9C4440', '#D08C60', '#C46E4E', '#DCA070', '#E6BE8E', '#FFDCA0', '#5A2030'),
    '幽': ('#5C7498', '#3C4478', '#6884A0', '#546C98', '#7490A8', '#8CA8B4', '#B4DCE4', '#141C44')}


def downwards(a, top, bottom, *stops):
    """A fill that runs from the height `top` to `bottom`, whatever it fills."""
    return gradient(a, a.new_id(), *stops, run='gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="%d" y2="%d"' % (top, bottom))


def haze(a, x, y, rx, ry, c='white', op=.8):
    """A patch of mist or light without an edge."""
    return a.flat(ell(x, y, rx, ry), gradient(a, a.new_id(), (0, c, op), (.45, c, op * .66), (.75, c, op * .2), (1, c, 0), kind='radial'))


# --- what grows on rock ------------------------------------------------------------------------------------------

@cache
def old_pine(pale=0, air=HAZE, lw=5):
    """It leans out to the right, with flat fans of needles."""
    def draw():
        a = sized(400, 300, (110, 284), lw)
        mass(a, limb(110, 290, 86, 220, 150, 170, 30, 20) + limb(146, 174, 200, 130, 168, 66, 21, 9)
             + limb(140, 180, 220, 160, 320, 190, 14, 6) + limb(172, 140, 120, 140, 74, 124, 11, 5)
             + limb(182, 116, 230, 116, 270, 112, 10, 5), '#7A5548', 4, lw * .8)
        for x, y, w, h in ((322, 190, 58, 22), (250, 172, 48, 20), (72, 128, 56, 22), (268, 114, 62, 24), (130, 92, 50, 21),
                           (208, 78, 56, 23), (166, 52, 54, 24)):
            nature.pad(a, x, y, w, h, NEEDLES, '#28503F')
        a.out = [re.sub(r'(?<=")#[0-9A-F]{6}', lambda m: mix(m.group(), pale, air), a.body())]
        return a
    return draw


def shrub(a, x, y, size, c, ink, seed):
    lobes = ((-.8, .15, .7), (.85, .2, .62), (0, -.1, 1))
    for n, (dx, dy, k) in enumerate(lobes):
        d = bumps(x + dx * size, y + dy * size, size * k, size * k * .6, 8, .4, seed + n)
        a.form(d, c, size * .14, size * .08, 0, 0).line(d, 2.8, ink)


# --- rock --------------------------------------------------------------------------------------------------------

def tor_outline(x, foot, w, h, r, top):
    """From the left foot over the summit to the right foot, and the ledges on the way. top: the summit's part of w."""
    lean, ledges = r.uniform(-.12, .12) * w, []

    def flank(side):
        n = max(2, round(h / 170))
        points, half = [(x + side * w, foot - w * .12)], w
        for i in range(n):
            t = (i + r.uniform(.65, 1)) / n * (1 - .3 * w / h)
            middle, step = x + lean * t, w * (1 - top) / n
            points.append((middle + side * half * r.uniform(.9, 1.02), foot - h * t + step * .5))
            half -= step * r.uniform(.7, 1.2)
            points.append((middle + side * half, foot - h * t - step * .25))
            ledges.append(points[-1])
        return points
    left, right = flank(-1), flank(1)
    tilt = r.uniform(-.12, .12) * w
    summit = [(x + lean - w * top * .6, foot - h + tilt), (x + lean + w * top * .5, foot - h - tilt)]
    return left + summit + right[::-1], ledges


def tor(a, x, foot, w, h, seed, pale=0, air=HAZE, top=.42, lw=4, shrubs=True, blue=1, rock='青'):
    """One tower of rock, 2w wide: azurite above, malachite, then ochre. `pale` is its distance. Gives its summit."""
    r = random.Random(seed)

    def far(c):
        return mix(c, pale, air)
    points, ledges = tor_outline(x, foot, w, h, r, top)
    outline, middle, ink = rounded(points), len(points) // 2, far('#2B3536')
    high = min(blue, h / 520)
    low_top, tall_top, low_shoulder, tall_shoulder, waist, base, light, fold = ROCK[rock]
    fill = downwards(a, foot - h, foot, (0, far(mix(low_top, high, tall_top)), 1), (.26, far(mix(low_shoulder, high, tall_shoulder)), 1),
                     (.6, far(waist), 1), (1, far(base), 1))
    summit = tuple((p + q) / 2 for p, q in zip(points[middle - 1], points[middle]))
    inside, strokes = '', ''
    # Slabs that stand before one another: light on their left, a fold of shadow on their right.
    for across, tall in ((.52, .8), (-.5, .7), (.08, .93), (-.2, .5), (.42, .38)):
        sx, sw, sh = x + across * w * (1.25 - tall * .6), w * r.uniform(.26, .4), h * tall * r.uniform(.88, 1)
        slab, _ = tor_outline(sx, foot + 30, sw, sh + 30, r, .35)
        edge = rounded(slab)
        gone = partial(downwards, a, foot - sh, foot - sh * .1)
        inside += '<g transform="translate(%s 6)">%s</g>' % (num(sw * .42), area(edge + 'z', gone((0, far(fold), .42), (1, far('#4A4658'), .16))))
        inside += area(edge + 'z', fill) + area(edge + 'z', gone((0, far(light), .4), (.5, 'glow', .08), (1, 'glow', 0)))
        inside += stroke(rounded(slab[len(slab) // 2 - 2:]), lw * .66, gone((0, ink, .8), (1, ink, .12)))
        for _ in range(round(sh / 90)):
            px, py, long = sx + r.uniform(-.6, .6) * sw, foot - sh * r.uniform(.15, .8), r.uniform(26, 70)
            strokes += brush(px, py, px + r.uniform(-5, 5), py + long / 2, px + r.uniform(-3, 9), py + long, lw * .7)
    inside += area(strokes, ink, .3)
    body = outline + path('Q% %Q% %z', (x + w * .6, foot + w * .2), (x, foot + w * .24), (x - w * .6, foot + w * .2), points[0])
    a.form(body, fill, w * .2, 4, 0, 0, inside=inside, shade_colour=far('#27405A'), shade_op=.24, glow_op=.4)
    a.line(outline, lw, ink)
    for px, py in r.sample(ledges, min(len(ledges), round(h / 240))) if shrubs and rock == '青' else ():
        shrub(a, px, py + 4, r.uniform(15, 23), far(r.choice(('leaf', NEEDLES, '#8DB377'))), ink, seed)
    return summit


def crowned(a, x, foot, w, h, seed, pale=0, pine=0, air=HAZE, **more):
    """A tor with a pine of this size on top; a negative one leans to the left."""
    px, py = tor(a, x, foot, w, h, seed, pale, air, **more)
    if pine:
        a.put(old_pine(pale, air, 6.5), px, py + 12, abs(pine), pine < 0)
        shrub(a, px, py + 10, 19, mix('leaf', pale, air), mix('ink', pale, air), seed)


def stage(w, h, foot):
    a = Collage(w, h)
    a.pivot = w / 2, foot
    return a


def scree(a, places, seed):
    """Boulders and bushes where rock meets the ground."""
    r = random.Random(seed)
    for n, (x, y) in enumerate(places):
        tor(a, x, y - 6, r.uniform(34, 48), r.uniform(56, 100), seed + n, top=.6, shrubs=False)
        shrub(a, x + r.choice((-40, 40)), y - 4, r.uniform(22, 28), r.choice(('leaf', '#8DB377', 'leaf', '#F2BDB6')), 'ink', n)


# Towers from back to front: x, half width, height, distance, pine.
CLIFFS = (((450, 150, 640, .3, 0), (270, 120, 560, .18, -.42), (640, 130, 520, .18, 0), (130, 88, 270, .06, 0), (770, 90, 250, .06, .38),
           (380, 128, 470, 0, .5), (560, 104, 300, 0, 0), (260, 84, 200, 0, 0), (450, 88, 170, 0, 0)),
          ((560, 150, 600, .28, .4), (330, 140, 480, .2, 0), (760, 96, 330, .1, 0), (150, 100, 330, .08, -.42), (600, 116, 400, 0, 0),
           (330, 120, 290, 0, -.48), (470, 96, 190, 0, 0)))


def cliff(kind):
    """It stands on the land. The pivot is its front corner, from which it reaches 7 cells to either side."""
    a = haze(stage(900, 1000, 976), 450, 830, 450, 170, 'leafD', .9)
    for n, (x, w, h, pale, pine) in enumerate(CLIFFS[kind]):
        foot = 930 - abs(x - 450) * .5 - pale * 420
        crowned(a, x, foot, w, h, kind * 20 + n, pale, pine)
        if pale > .15:
            haze(a, x, foot - h * .3, w * 1.25, h * .3, op=.6)
    scree(a, ((100, 786), (790, 790), (220, 846), (660, 856), (350, 912), (530, 930)), kind * 9)
    return a


PEAKS = (((330, 140, 800, .2, 0), (180, 104, 560, .1, -.4), (470, 110, 620, .08, .4), (320, 116, 420, 0, 0), (100, 70, 270, 0, 0), (530, 76, 300, 0, 0)),
         ((400, 104, 640, .2, 0), (260, 116, 740, .04, .52), (460, 90, 380, 0, 0), (170, 84, 340, 0, -.36)),
         ((220, 140, 520, .2, 0), (430, 136, 600, .12, -.4), (130, 90, 300, 0, 0), (330, 126, 350, 0, .42), (520, 84, 260, 0, 0)))


def peak(kind):
    """It stands in the clouds: its foot dissolves."""
    a = stage(640, 900, 800)
    fading(a, .7)
    for n, (x, w, h, pale, pine) in enumerate(PEAKS[kind]):
        crowned(a, x, 900, w, h, 50 + kind * 10 + n, pale, pine)
    return a.end()


CRAGS = (((350, 130, 480, .16, 0), (220, 104, 400, .06, -.3), (450, 76, 260, .06, .3), (290, 100, 240, 0, 0), (110, 58, 170, 0, 0), (490, 58, 160, 0, 0)),
         ((370, 74, 420, .16, 0), (250, 84, 470, .04, .36), (150, 62, 250, 0, 0), (340, 76, 220, 0, 0), (450, 62, 180, 0, -.26)),
         ((210, 104, 340, .12, .3), (390, 104, 290, .08, 0), (295, 96, 200, 0, 0), (110, 62, 150, 0, 0), (490, 62, 140, 0, 0)))


def crag(kind, rock):
    """A small mountain for the places of the modes; its foot dissolves."""
    a = stage(600, 560, 510)
    fading(a, .82)
    for n, (x, w, h, pale, pine) in enumerate(CRAGS[kind]):
        crowned(a, x, 560, w, h + 20, 90 + kind * 10 + n, pale, pine * (rock == '青'), ROCK[rock][5], rock=rock, lw=3.6,
                top=.4 if rock == '青' else .2)
    return a.end()


def wash(a, left, right, foot, high, c, seed, air=HAZE):
    """A far range in one wet stroke, which runs out downwards."""
    r, x = random.Random(seed), left
    while x < right:
        h = high * r.uniform(.5, 1) * (.55 + .45 * math.sin((x - left) / (right - left) * math.pi))
        w = min(high * r.uniform(.34, .5), x - left + 100, right - x + 100)
        points = ridge(x, foot, w, h, r)
        a.flat(rounded(points) + 'z', downwards(a, foot - h, foot, (0, c, 1), (.55, mix(c, .55, air), .85), (1, air, 0)))
        x += w * r.uniform(.7, 1.1)
    return a


def far_range(seed):
    a = sized(1000, 400, (500, 400))
    return wash(wash(a, 170, 860, 390, 360, '#9DBFC2', seed), 120, 880, 400, 240, '#739FAA', seed + 1)


def rim(fall=False):
    """The land's front rim, 4 cells long: rock that goes down into the clouds. Mirror it for the other side."""
    a = sized(380, 620, (190, 94))
    fading(a, .55)
    for n, (x, w) in enumerate(((70, 52), (150, 58), (230, 56), (306, 54))):
        top = x * .5 - 4
        tor(a, x, 640, w, 640 - top, 80 + n, .05, top=.96, shrubs=False, blue=.15)
    for n, (x, w, h) in enumerate(((110, 54, 400), (270, 60, 330), (190, 52, 250))):
        tor(a, x, 640, w, h, 90 + n, shrubs=n == 1, blue=.6)
    for n in range(6):
        x = 52 + n * 55
        if not (fall and 1 <= n <= 4):
            shrub(a, x, x * .5 + 10, 21 + n * 7 % 5, ('#8DB377', 'leaf')[n % 2], 'ink', n)
    if fall:
        water(a, 190, 88, 620, 66, .5)
    return a.end()


def altar():
    """The round of white stone in the middle of the court: slabs, a band of jade, a lotus."""
    a, r = Art(840, 430), random.Random(2)
    at, joint = partial(around, 420, 210), '#A9A28C'
    a.flat(ell(420, 216, 412, 206), '#857F70').form(ell(420, 210, 410, 205), '#F3EEDD', 0, 0, 0, 0)
    a.line(''.join(path('M%L%', at(384, t), at(410, t)) for t in range(0, 360, 10)), 2, joint)
    a.flat(ell(420, 210, 384, 192), '#6FA996').line(ell(420, 210, 384, 192) + ell(420, 210, 338, 169), 3, 'gold')
    a.line(''.join(path('M%L%L%L%L%L%', at(348, t), at(374, t), at(374, t + 5.4), at(354, t + 5.4), at(354, t + 2.6), at(364, t + 2.6))
                   for t in range(0, 360, 8)), 2.6, '#D9EEDC')
    a.flat(ell(420, 210, 336, 168), joint)
    for n in range(24):
        start, end = n * 15 + .3, n * 15 + 14.7
        a.flat(path('M%A335 167 0 0 1 %L%A276 138 0 0 0 %z', at(335, start), at(335, end), at(276, end), at(276, start)),
               r.choice(('#EBE5D2', '#E3DCC7', '#F0EBDA')))
    a.flat(ell(420, 210, 273, 136), '#CFE0CC').g('transform="translate(420 210) scale(1 .5)"')
    for turn, k, c in [(n * 30 + 15, 1, '#E6EFDC') for n in range(12)] + [(n * 30, .86, '#F8F4E4') for n in range(12)]:
        petal = 'M-24-110Q-84-200 0-266Q84-200 24-110z'
        a.g('transform="rotate(%s) scale(%s)"' % (turn, k)).flat(petal, c).line(petal, 3.6, '#8FB5A0').end()
    return a.flat(ell(0, 0, 112), '#EBD9A4').line(ell(0, 0, 112), 4, 'gold').end()


# --- water -------------------------------------------------------------------------------------------------------

def water(a, x, top, bottom, w, slope=0):
    """A sheet of falling water, 2w wide at its lip."""
    sheet = path('M%Q% %Q% %H%Q% %z', (x - w, top - w * slope), (x, top - 16), (x + w, top + w * slope), (x + w * 1.2, top + 90),
                 (x + w * 1.35, bottom), x - w * 1.35, (x - w * 1.2, top + 60), (x - w, top - w * slope))
    r, dark, light = random.Random(top), '', ''
    for i in range(22):
        t, y = r.uniform(-1, 1), r.uniform(top - 30, bottom - 120)
        mark = brush(x + t * w, y, x + t * w * 1.12, y + 90, x + t * w * 1.18, y + r.uniform(140, 260), r.uniform(3, 8))
        dark, light = (dark + mark, light) if i % 3 == 0 else (dark, light + mark)
    fill = downwards(a, top, bottom, (0, '#7CC3CB', 1), (.14, '#BFE8E6', 1), (.6, '#DDF4EF', 1), (1, '#FFFFFF', 1))
    a.form(sheet, fill, 0, 0, 0, 0, inside=area(dark, '#6DB5C4', .6) + area(light, '#FFFFFF', .9))
    return a.line(sheet, 3, downwards(a, top, bottom, (0, '#2F5F70', .9), (.8, '#2F5F70', 0)))


def waterfall():
    """A cliff with a fall and its pool."""
    a = haze(stage(900, 1000, 976), 450, 830, 450, 170, 'leafD', .9)
    crowned(a, 470, 700, 170, 660, 31, .36)
    haze(a, 450, 380, 260, 130)
    tor(a, 450, 820, 170, 480, 33, .08, top=.8, shrubs=False)
    haze(a, 450, 620, 150, 290, '#23485A', .75)
    a.form(bumps(450, 872, 200, 76, 11, .1, 3), downwards(a, 800, 950, (0, '#C9EEE8', 1), (1, '#62B2BC', 1)), 0, 0, 3.5, 0)
    water(a, 450, 340, 846, 52)
    for n, tower in enumerate(((270, 790, 124, 590, .06, .5), (640, 780, 130, 530, .06, -.44), (125, 770, 86, 270, 0, 0),
                               (780, 770, 84, 300, 0, 0), (270, 830, 84, 250, 0, 0), (640, 826, 78, 190, 0, 0))):
        crowned(a, *tower[:4], 40 + n, *tower[4:])
    haze(a, 450, 812, 170, 70, '#FFFFFF', .9)
    scree(a, ((130, 800), (760, 812), (236, 880), (668, 890)), 4)
    for n, (x, y, w) in enumerate(((310, 932, 28), (356, 948, 20), (584, 936, 26), (536, 952, 17))):
        tor(a, x, y, w, w * 1.3, n, top=.6, lw=3.4, shrubs=False)
    return a


def rush(frame, frames=6):
    """What moves in a fall: streaks, foam and rings. The pivot is that of its cliff."""
    a, r = sized(300, 644, (150, 640)), random.Random(2)
    for _ in range(16):
        t, y = r.uniform(-1, 1), (r.random() + frame / frames / 2) % .5
        for part in y, y + .5:
            x, top = 150 + t * (42 + 20 * part), 10 + 420 * part
            a.brush((x, top, x, top + 30, x + t * 2, top + 44 + 44 * part, 4.5), c='#FFFFFF' if t * 100 % 3 > 1 else '#8CCAD2',
                    op=round(min(1, part * 6) * .85, 2))
    for ring in range(2):
        t = (ring + frame / frames) / 2
        a.line(path('M% 520a% % 0 0 0 % 0', 90 - 80 * t, 60 + 80 * t, 20 + 42 * t, 120 + 160 * t), 3.5, '#FFFFFF', round(1 - t, 2))
    for n in range(9):
        size = 19 + 6 * math.sin(2 * math.pi * (frame / frames + n * .37))
        a.flat(ell(78 + n * 18, 508 - size * .5 + n % 2 * 9, size, size * .8), '#FFFFFF', .9)
    return a


# --- clouds ------------------------------------------------------------------------------------------------------

@cache
def billow(seed, light='#FFFDF4', dusk='#C9DEDC'):
    """Heaped cloud, lit from above; below and at its ends it turns into mist. Only briefly: what its solid part hides is not painted."""
    def draw():
        a, r = sized(760, 300, (380, 170)), random.Random(seed)
        ends = gradient(a, 'ends', (0, '#FFFFFF', 0), (.12, '#FFFFFF', 1), (.88, '#FFFFFF', 1), (1, '#FFFFFF', 0), run='')
        a.add('<mask id="sides">%s</mask>' % area('M0 0h760v300H0z', ends)).g('mask="url(#sides)"')
        fading(a, .72)
        for middle, half, crest in ((r.uniform(330, 430), 210, 44), (r.uniform(200, 260), 190, 112), (r.uniform(500, 560), 190, 126),
                                    (r.uniform(340, 420), 170, 178)):
            lobes, x = [], middle - half
            while x < middle + half:
                out = abs(x - middle) / half
                size = r.uniform(36, 56) * (1 - out * .45)
                lobes.append((x, crest + size + 74 * out ** 1.6 - r.uniform(0, 22), size))
                x += size * 1.25
            heap = ''.join(ell(x, y, s * 1.15, s) for x, y, s in lobes)
            foot = poly([(lobes[0][0] - 70, 300), *(lobe[:2] for lobe in lobes), (lobes[-1][0] + 70, 300)], 0)
            fill = downwards(a, crest, crest + 170, (0, light, 1), (.35, light, 1), (1, dusk, 1))
            a.line(heap, 4, downwards(a, crest, crest + 110, (0, mix(dusk, .22, 'slate'), .8), (1, dusk, 0))).flat(heap, fill)
            a.flat(foot, fill)
            x, y, s = max(lobes, key=lambda lobe: lobe[2])
            a.line(path('M%c% % %s% %', (x - s * .7, y + s * .1), (s * .1, -s * .8), (s * 1.2, -s * .7), (s * 1.1, -s * .05),
                        (-s * .7, s * .3), (-s * .5, -s * .12)), 3.4, mix(dusk, .16, 'slate'), .7)
        return a.end().end()
    return draw


def spray():
    return haze(Art(128, 128), 64, 64, 64, 64, '#FFFFFF', .9)


PICTURES = {
    '崖_1': partial(cliff, 0), '崖_2': partial(cliff, 1), '飞瀑': waterfall,
    **{'水帘_%d' % (n + 1): partial(rush, n) for n in range(6)},
    **{'峰_%d' % (n + 1): partial(peak, n) for n in range(3)},
    **{'%s峰_%d' % (rock, n + 1): partial(crag, n, rock) for rock in ROCK for n in range(3)},
    '远岭_1': partial(far_range, 3), '远岭_2': partial(far_range, 8),
    '崖岸': rim, '崖岸_瀑布': partial(rim, True),
    '云_1': billow(1), '云_2': billow(4), '水雾': spray, '坛': altar,
}
