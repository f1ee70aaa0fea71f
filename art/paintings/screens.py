"""The large pictures: first screen, loading screen, draws, shop, seasons, events, towers, story, application icon.

A picture is a stage: `Scene` paints sky, peaks, mist and light; figures, buildings and things come from the library.
`Scene(w, h, 'card')` clips the picture to round corners with an ink rim, 'cloud' to an uneven patch without a rim.
"""
from functools import cache, partial

from people import body
import buildings
from people import clothes
from land import decorations
from people import faces
from land import props
from people import hair
from ui import items
from paintings import keyart
from land import nature
from kit import ornament
from paintings import portraits
from land import scenery
from beasts import STILLS as BEASTS
from kit.ink import *

FOLDER = 'screens'
N, D, ITEMS = nature.PICTURES, decorations.PICTURES, items.PICTURES
SCREEN = 1080, 2340


# --- the stage ---------------------------------------------------------------------------------------------------

class Scene(Collage):
    """A picture with a background; `edge`: None (up to the border), 'card' or 'cloud'."""

    def __init__(self, w, h, edge=None, ground='white'):
        super().__init__(w, h)
        self.edge = edge
        if edge:
            d = round_rect(5, 5, w - 10, h - 10, 26) if edge == 'card' else cloud_patch(w, h)
            self.add('<clipPath id="edge"><path d="%s"/></clipPath>' % d).g('clip-path="url(#edge)"')
            self.rim = d
        if ground:
            self.flat(path('M0 0h%v%h%z', w, h, -w), ground)

    def body(self):
        if self.edge:
            edge, self.edge = self.edge, None
            self.end()
            if edge == 'card':
                self.line(self.rim, 6)
        return super().body()

    def stand(self, figure, x, y, k=1, flip=False):
        """Places a figure; the larger it is, the finer are its outlines."""
        return self.put(thin(figure, .62 if k > 2 else .8), x, y, k, flip)

    def band(self, y, c, op=1, wave=14, seed=1):
        """Everything below y in one colour, with a softly waved upper edge."""
        r, n = random.Random(seed), 5
        step = (self.w + 200) / n
        d = path('M-20 %', y)
        for i in range(n):
            d += path('q% % % 0', step / 2, r.choice((-1, 1)) * r.uniform(wave, 2 * wave), step)
        return self.flat(d + path('V%H-20z', self.h + 200), c, op)

    def sky(self, top, *bands):
        """The sky: its upper colour, then (y, colour) downwards, melting into each other."""
        ends = [y for y, _ in bands[1:]] + [self.h]
        stops = [(round((y + min(end - y, 400) / 2) / self.h, 3), c, 1) for (y, c), end in zip(bands, ends)]
        return self.flat(path('M-20 0H%V%H-20z', self.w + 180, self.h), gradient(self, self._new_id(), (0, top, 1), *stops))

    def halo(self, x, y, rx, ry=None, c='goldL', op=.5):
        """Light without an edge; it has lost half its strength at rx."""
        return ornament.halo(self, x, y, rx * 1.8, ry and ry * 1.8, c, min(1, op * 1.5))

    def sun(self, x, y, r, c='#FFF3CF', halo='goldL'):
        return self.halo(x, y, r * 1.6, c=halo, op=.6).flat(ell(x, y, r), c)

    def rays(self, x, y, r, n=14, c='goldL', op=.35, spread=.5):
        """Soft shafts of light around a point."""
        return ornament.beams(self, x, y, r * .8, (c,), min(1, op * 3.2 * spread), n)

    def peaks(self, y, c, *places):
        """Far mountains in wet ink: (x, kind 0 to 2, scale, mirrored) on the line y."""
        for x, kind, k, *flip in places:
            self.put(far_peak(kind, c), x, y, k, bool(flip))
        return self

    def mist(self, *places, c='white', curl='slateL', op=.95):
        """Clouds: (x, y, kind 0 to 3, scale, mirrored)."""
        for x, y, kind, k, *flip in places:
            self.put(puff(kind, c, curl, op), x, y, k, bool(flip))
        return self

    def sparks(self, *places, c='white'):
        """Four-pointed stars: (x, y, size)."""
        for place in places:
            ornament.twinkle(self, *place, c)
        return self


def cloud_patch(w, h):
    """An uneven patch in the middle of the canvas, like a wash of colour on paper."""
    r, pts, n = random.Random(w * 7 + h), [], 26
    for i in range(n):
        t = 2 * math.pi * i / n
        k = r.uniform(.93, 1)
        x, y = (math.copysign(abs(f(t)) ** .55, f(t)) for f in (math.cos, math.sin))
        pts.append((w / 2 + x * k * (w / 2 - 4), h / 2 + y * k * (h / 2 - 4)))
    mids = [((p[0] + q[0]) / 2, (p[1] + q[1]) / 2) for p, q in zip(pts, pts[1:] + pts[:1])]
    return 'M' + xy(mids[-1]) + ''.join(path('Q% %', p, m) for p, m in zip(pts, mids)) + 'z'


# the canvas of each kind of far mountain, and its summits from the back: x, height, half the width
PEAKS = (((480, 420), ((140, 250, 120), (350, 220, 120), (242, 380, 150))),
         ((300, 480), ((206, 300, 80), (140, 440, 96), (84, 220, 72))),
         ((640, 300), ((500, 190, 130), (180, 200, 160), (350, 260, 130))))


@cache
def far_peak(kind, c):
    """Summits that are darkest at the top and dissolve in mist at their foot."""
    def draw():
        (w, h), summits = PEAKS[kind]
        a, r = Art(w, h), random.Random(kind)
        a.pivot = w / 2, h - 30
        for x, height, half in summits:
            ridge = [(x + half * u / 9 + r.uniform(-4, 4), h - height * (1 - abs(u / 9) ** 1.55) + r.uniform(-.05, .05) * height * (abs(u) > 1))
                     for u in range(-9, 10)]
            mids = [((p[0] + q[0]) / 2, (p[1] + q[1]) / 2) for p, q in zip(ridge, ridge[1:])]
            d = 'M' + xy(ridge[0]) + ''.join(path('Q% %', p, m) for p, m in zip(ridge, mids)) + 'L' + xy(ridge[-1]) + 'z'
            folds = ''.join(brush(px, py + 8, px + (x - px) * .25 - 8, py + height * .14, px + (x - px) * .1, py + height * r.uniform(.2, .36), 4)
                            for px, py in mids[5:14:2])
            a.form(d, gradient(a, a._new_id(), (0, mix(c, .1, 'slateD'), 1), (.5, c, .9), (.96, c, 0)), 0, 0, 0, 0,
                   inside=area(folds, mix(c, .4, 'lacquerD'), .2))
        return a
    return draw


@cache
def puff(kind, c='white', curl='slateL', op=.95):
    return partial(nature.cloud, kind, c, curl, op)


@cache
def thin(drawing, k=.62):
    """The same drawing with finer outlines, for what is shown large."""
    def draw():
        a = drawing()

        def finer(m):
            return m.group(1) + num(float(m.group(2)) * k) + '"'
        a.out = [re.sub(r'(<use [^>]*stroke="#2E2622"[^>]* stroke-width=")([\d.]+)"', finer, a.body())]
        return a
    return draw


@cache
def afloat(drawing, k=1):
    """The same drawing without its shadow on the ground, its outlines k times as wide; its pivot is its middle."""
    def draw():
        a = thin(drawing, k)() if k != 1 else drawing()
        a.out = [re.sub(r'<path [^>]*fill="#3A2850" opacity="0\.2\d?"/>', '', a.body(), count=1)]
        a.pivot = a.w / 2, a.h / 2
        return a
    return draw


def house(name):
    """A building of the library; while one is missing, the main hall stands in for it."""
    return buildings.PICTURES.get(name) or buildings.PICTURES['宗门大殿']


def between(points, i, f):
    """A point on the smooth curve through all points, the part f of the way from number i to the next."""
    a, b, c, d = (points[max(0, min(len(points) - 1, i + j))] for j in (-1, 0, 1, 2))
    return tuple(.5 * (2 * q + (r - p) * f + (2 * p - 5 * q + 4 * r - t) * f * f + (3 * q - p - 3 * r + t) * f ** 3)
                 for p, q, r, t in zip(a, b, c, d))


# --- people ------------------------------------------------------------------------------------------------------

def outfit(code):
    """The skins of a special disciple by his name, or of a look such as 'gg 2 4/1 3 3': the sex and the numbers of
    hair, clothes, eyes and brows, where 4/1 stands for number 1 of quality 4."""
    kinds = (hair, 'toufa'), (clothes, 'yifu'), (faces, 'yanj'), (faces, 'meim')
    if ' ' not in code:
        found = [table.SKINS.get('%s_1_1_%s_1' % (code, kind)) for table, kind in kinds]
        return [faces.HEADS[code + '_1_1_tou_1'], *(skin for skin in found if skin)]
    sex, *numbers = code.split()
    skins = []
    for (table, kind), number in zip(kinds, numbers):
        quality, n = number.split('/') if '/' in number else (1, number)
        skins.append(table.SKINS['%s_1_%s_%s_%s' % (sex, quality, kind, n)])
    return skins


def wear(code, *more, view='front', shadow=True, lap=None, near=False, **pose):
    """A dressed figure as a drawing, its pivot between the soles. more: mouths by name, skins, things in the hand.
    lap: a colour; the figure sits cross-legged. near: the left arm is before the body, as the right one always is.
    All else turns the joints by so many degrees: armR=-60."""
    def draw():
        parts = body.head(view=view, man=code.startswith('gg'))
        for skin in (faces.smile, *outfit(code), *more):
            parts.update((faces.SKINS['嘴_' + skin] if isinstance(skin, str) else skin)(view=view))
        if lap:
            parts = {name: art for name, art in parts.items() if not name.startswith(('leg', 'shin', 'foot'))}
            parts['skirt'] = crossed_legs(lap)
        a = body.figure(parts, view, pose, shadow)
        for name in ('handL', 'armL', 'foreL') if near else ():
            a.g(body.turn(name, pose)).add(parts[name].body()).end()
        a.pivot = 128, 298
        return a
    return draw


def crossed_legs(c):
    """Takes the place of skirt and legs."""
    a = body.part('skirt').form('M96 222H160Q190 240 190 268H66Q66 240 96 222z', c, 5, 0, 5)
    left = 'M52 262Q54 244 76 246Q128 252 172 264Q184 278 168 286Q110 292 66 282Q50 276 52 262z'
    right = 'M204 262Q202 244 180 246Q128 252 84 266Q74 280 90 287Q146 292 190 282Q206 276 204 262z'
    for shin, fold in (left, (72, 262, 110, 262, 150, 274, 3.5)), (right, (184, 262, 146, 262, 106, 276, 3.5)):
        a.form(shin, c, 5, 3, 5, inside=area(brush(*fold), mix(c, .45)))
    return a


BOY = 'gg 2 1 1 1'                                     # the last disciple of the sect


# --- the first screen --------------------------------------------------------------------------------------------

# The screen is the middle of ROOM, so that a layer may move by 80 pixels to every side; for tablets the layers go on for
# 180 more on both sides. The disciple stands with his soles at (490, 1956) of the screen; `start` shows all at rest.
ROOM = 1240, 2500
DAWN = '#FFF5E4'
MORNING = '#F6DFC4'                                    # the air


def layer(paint):
    """A layer as a picture of its own."""
    return paint(Scene(*ROOM, ground=None))


def morning_clouds(a, *places):
    """Each (x, y, scale)."""
    for n, (x, y, k) in enumerate(places):
        a.put(scenery.billow((1, 4)[n % 2], '#FFF9EC', '#F0CDB8'), x, y, k, n % 3 == 1)
    return a


def start_sky(a):
    a.flat('M-200 0H1440V2500H-200z', scenery.downwards(
        a, 0, 2100, (0, '#4F97AE', 1), (.2, '#8CC2C6', 1), (.36, '#DCE6CC', 1), (.48, '#FBDFA8', 1), (.62, '#F7BE96', 1), (1, MORNING, 1)))
    scenery.haze(a, 640, 1010, 760, 640, '#FFEBB0', .9)
    a.flat(ell(640, 1000, 262), scenery.downwards(a, 740, 1260, (0, '#FFFDEB', 1), (1, '#FFE3A0', 1)))
    for x, y, w, op in (120, 800, 420, .7), (1100, 720, 400, .6), (980, 930, 330, .7), (260, 250, 480, .25), (1080, 330, 380, .25):
        scenery.haze(a, x, y, w, 24, 'white', op)
    return a


def start_far(a):
    for foot, high, c, seed in (1480, 620, '#D9B5AC', 2), (1640, 600, '#A9AEB8', 6):
        scenery.wash(a, -260, 330, foot, high, c, seed, MORNING)
        scenery.wash(a, 960, 1560, foot, high, c, seed + 1, MORNING)
    for x, w, h in (-110, 140, 900), (60, 120, 700), (1360, 140, 940), (1200, 116, 660):
        scenery.tor(a, x, 2050, w, h, x, .56, MORNING)
    return morning_clouds(a, (60, 1620, 1.2), (1200, 1600, 1.2), (-40, 1800, 1.4), (1280, 1790, 1.4))


def crag(a, x, top, w, bottom, fill='#8FAB9F', seed=1, grow=1.2, cap='grassD', lw=6):
    """A pillar of rock with facets, w wide at its top and `grow` times as wide at its foot, with a meadow on top."""
    r, n = random.Random(seed), max(3, round((bottom - top) / 170))
    rows = []
    for i in range(n + 1):
        t = i / n
        half = w / 2 * (1 + (grow - 1) * t) * (1 + r.uniform(-.1, .1) * (i > 0))
        y = top + (bottom - top) * t + r.uniform(-20, 20) * (0 < i < n)
        light, dark = x - half * r.uniform(.2, .45), x + half * r.uniform(.3, .6)
        rows.append([(x - half, y), (light, y + 14), (dark, y + 10), (x + half, y)])
    left, light, dark, right = ([row[k] for row in rows] for k in range(4))
    cracks = ''.join(brush(x, y + 20, x + r.uniform(-8, 24), y + 70, x + r.uniform(-6, 16), y + r.uniform(100, 170), 10)
                     for x, y in light[:-1] + dark[:-1])
    inside = area(poly(left + light[::-1], 0), 'glow', .36) + area(poly(dark + right[::-1], 0), 'shade', .22)
    inside += area(cracks, mix(fill, .5, 'slateD'), .6)
    a.form(poly(left + right[::-1], .02, seed=seed), fill, 0, 0, lw, inside=inside)
    if cap:
        h = w * .13
        d = path('M% %q% % % %q% % % %', x - w / 2 - 8, top,
                 w * .2, -h * 1.5, w * .55, -h, w * .4, -h * .2, w * .45 + 16, h)
        steps = 5
        for i in range(steps):                         # the overhanging turf
            d += path('q% % % %', -w / steps / 2, r.uniform(16, 30), -(w + 16) / steps, 0 if i else h * .4)
        a.form(d + 'z', cap, 5, 0, lw - 1)
    return a


def stairs(a, points, w0, w1, n=38):
    """Steps along a curve from below (w0 wide) to above (w1 wide); they get smaller with the distance."""
    steps = []
    for i in range(n + 1):
        t = 1 - (1 - i / n) ** 1.25
        k = min(t * (len(points) - 1), len(points) - 1.001)
        steps.append((*between(points, int(k), k % 1), w0 + (w1 - w0) * t))
    for (x, y, w), (_, above, _) in zip(steps[-2::-1], steps[:0:-1]):
        rise = y - above + 2
        a.flat(round_rect(x - w / 2 + 8, y - rise + 8, w, rise, 4), 'shade', .2)
        a.form(round_rect(x - w / 2, y - rise, w, rise, 4), '#C4B79C', 0, 0, 3, 0,
               inside=area(path('M% %h%v%h%z', x - w / 2, y - rise, w, rise * .55, -w), '#FBF0D6'))
    return a


@cache
def pillar(seed=5, w=210, h=900, fill='#88A599'):
    """A single crag; its pivot is the middle of its meadow."""
    def draw():
        a = Art(w + 80, h + 60)
        a.pivot = a.w / 2, 50
        return crag(a, a.w / 2, 50, w, h, fill, seed)
    return draw


def start_sect(a):
    """The mountain with its long stair and its fall, and the ruined hall on top."""
    rock = partial(scenery.crowned, a, air=MORNING, lw=5)
    rock(275, 1900, 170, 1010, 33, .36, -.42, top=.3)
    rock(1020, 1900, 190, 900, 36, .3, top=.5)
    scenery.water(a, 1030, 1130, 1800, 27)
    scenery.tor(a, 1140, 1900, 100, 820, 7, .24, MORNING)
    for x, y in (975, 1132), (1074, 1128):
        scenery.shrub(a, x, y, 22, mix('leaf', .3, MORNING), mix('ink', .3, MORNING), x)
    scenery.haze(a, 640, 1560, 760, 300, DAWN, .95)
    rock(640, 2300, 380, 1070, 3, top=.7, blue=.7)
    a.form(nature.bumps(640, 1262, 276, 100, 17, .12, 5), '#A9C686', 8, 4, 4)
    a.put(N['桃树_大'], 430, 1240, .62).put(house('废弃的宗门大殿'), 640, 1240, .56).put(N['桃树'], 868, 1290, .52, True)
    for n, turn in enumerate((8, 28, 50, 72, 128, 150, 172)):
        x, y = 640 + 272 * math.cos(math.radians(turn)), 1268 + 100 * math.sin(math.radians(turn))
        scenery.shrub(a, x, y, 24 + n % 3 * 4, ('leaf', scenery.NEEDLES, '#8DB377')[n % 3], 'ink', n)
    rock(850, 2300, 140, 790, 8, pine=.56)
    rock(390, 2300, 130, 720, 12)
    a.put(N['桃树'], 388, 1596, .62)
    stairs(a, [(610, 2100), (600, 1990), (700, 1870), (715, 1750), (600, 1620), (560, 1510), (600, 1420), (572, 1335)], 170, 58, 40)
    for x, y, k in (500, 1530, .4), (622, 1514, .4), (622, 1790, .54), (806, 1780, .54):
        scenery.haze(a, x, y - 86 * k, 130 * k, 130 * k, '#FFE29A', .9)
        scenery.shrub(a, x, y + 10, 56 * k, 'leaf', 'ink', x)
        a.put(D['石灯笼'], x, y, k)
    return a


def start_clouds(a):
    """The sea of clouds between the mountain and the ledge."""
    return morning_clouds(a, (110, 1720, .9), (1170, 1770, .9), (170, 1930, 1.15), (1100, 1950, 1.2), (-120, 2040, 1.3), (1380, 2050, 1.3),
                          (330, 2110, 1.2), (960, 2120, 1.2))


def start_near(a):
    """The ledge before the stair, an old pine, and the clouds behind the start button."""
    scenery.tor(a, 1230, 2500, 170, 640, 5, lw=6)
    a.put(scenery.old_pine(), 1215, 1890, .9, True)
    scenery.tor(a, 30, 2500, 180, 560, 9, lw=6)
    a.put(thin(N['桃树_大'], .8), 60, 1962, 1.05)
    scenery.tor(a, 560, 2500, 270, 480, 14, top=.9, lw=6, shrubs=False)
    a.form(nature.bumps(560, 2030, 252, 54, 15, .12, 2), '#A9C686', 9, 4, 6)
    broken_gate(a, 560, 2022)
    for x, y, c in (330, 2040, 'leaf'), (776, 2046, '#F2BDB6'), (738, 2066, 'leaf'):
        scenery.shrub(a, x, y, 30, c, 'ink', x)
    a.flat('M-200 2140H1440V2500H-200z', scenery.downwards(a, 2140, 2290, (0, DAWN, 0), (1, DAWN, 1)))
    morning_clouds(a, (90, 2210, 1.2), (1160, 2220, 1.2), (-150, 2260, 1.2), (1400, 2260, 1.2), (620, 2290, 1.4))
    return a.flat('M-200 2230H1440V2500H-200z', scenery.downwards(a, 2230, 2320, (0, DAWN, 0), (1, DAWN, 1)))


def broken_gate(a, x, y):
    """Two posts are left of the mountain gate, and a corner of its roof."""
    a.form(path('M% %l7 -250h28l7 250z', x - 168, y), '#A9604D', 9, 4, 6)
    a.form(path('M% %l9 -128l12 -16 8 18 12 -20 6 20 4 128z', x + 118, y), '#A9604D', 9, 4, 6)
    a.form(path('M% %h124l12 9-14 8 12 11H%z', x - 196, y - 222, x - 196), '#8A4A3E', 5, 3, 6)
    tiles = ''.join(stroke(path('M% %l% 46', x - 172 + i * 26, y - 272, i * 4 - 12), 5, '#47685F') for i in range(4))
    roof = path('M% %q40 -8 50 -52h96l14 12-12 12 16 12-8 16z', x - 230, y - 218)
    a.form(roof, '#6F958A', 7, 4, 6, inside=tiles)
    for left in x - 178, x + 110:
        a.form(path('M% %h66l6 28h-78z', left, y - 10), 'stone', 6, 3, 6)
    return a


# the last disciple, seen from behind: broom in hand, he looks up at the sect


def flying_crane(a, x, y, k=1, wing=0, flip=False):
    """A crane on the wing; `wing` from -1 (down) to 1 (up)."""
    a.g('transform="translate(%s) scale(%s %s)"' % (xy((x, y)), -k if flip else k, k))
    a.line('M40 6Q74 16 104 10M40 10Q72 24 100 20', 5)
    feathers = 'M-14 0Q-6 -60 34 -92Q30 -76 38 -74Q34 -60 44 -58Q38 -42 46 -36Q36 -10 26 2z'
    tips = area('M0 -110H70V-20L44 -22L30 -64L14 -70z', 'ink')
    for near in (0, 1):
        beat = num(wing * (1 if near else .8))
        a.g('transform="translate(%d 0) scale(1 %s) rotate(%d)"' % (8 - 14 * near, beat, 14 * near))
        a.form(feathers, 'white' if near else 'paper2', 0, 0, 5, 0, inside=tips).end()
        if not near:
            a.form('M-96 -16Q-84 -28 -72 -20Q-54 -2 -30 -8Q0 -22 36 -2Q58 6 66 16Q40 20 14 18Q-26 22 -48 6'
                   'Q-66 -8 -78 -10z', 'white', 5, 0, 5)
            a.form('M40 0Q60 2 78 14Q60 22 36 16z', 'ink', 0, 0, 0, 0).flat('M-92 -20Q-84 -28 -74 -22L-80 -16z', 'red')
            a.line('M-94 -16L-122 -10', 5.5, 'goldD').flat(ell(-84, -15, 2.6), 'ink')
    return a.end()


@cache
def crane(wing=1):
    """One crane, its pivot in the middle of the body."""
    a = Art(280, 240, 5)
    a.pivot = 140, 130
    return flying_crane(a, 140, 130, 1, wing)


def crane_strip():
    """Four frames of 280 x 240 pixels: the wings up, level, down, level."""
    a = Art(1120, 240, 5)
    for n, wing in enumerate((1, .45, -.7, .45)):
        flying_crane(a, 140 + 280 * n, 130 + (0, -4, -10, -4)[n], 1, wing)
    return a


# --- the title, easy to replace: one picture ---------------------------------------------------------------------

# each character in a field of 240 x 240; a stroke is a row of points (x, y, width)
CHARACTERS = {
    '重': (((170, 14, 30), (128, 34, 18), (70, 44, 6)), ((24, 76, 20), (120, 66, 13), (214, 62, 24)),
          ((62, 98, 20), (66, 130, 14), (72, 168, 16)),
          ((62, 104, 14), (130, 94, 12), (184, 96, 24), (176, 132, 18), (168, 168, 12)),
          ((74, 132, 10), (120, 128, 9), (168, 128, 10)), ((74, 162, 12), (120, 160, 10), (168, 160, 12)),
          ((124, 38, 16), (122, 120, 18), (124, 212, 20)), ((52, 192, 14), (120, 186, 11), (190, 186, 18)),
          ((12, 226, 22), (120, 214, 16), (230, 218, 30))),
    '振': (((14, 84, 16), (56, 76, 12), (98, 66, 18)),
          ((62, 20, 24), (64, 110, 18), (62, 196, 20), (50, 214, 12), (28, 194, 4)),
          ((8, 160, 20), (50, 142, 14), (100, 114, 4)), ((122, 48, 18), (170, 38, 12), (222, 34, 22)),
          ((124, 48, 18), (122, 120, 18), (106, 176, 14), (74, 224, 4)), ((140, 78, 12), (170, 72, 10), (204, 68, 16)),
          ((130, 110, 14), (180, 102, 11), (232, 96, 20)),
          ((150, 112, 16), (150, 160, 16), (148, 206, 22), (178, 184, 5)),
          ((214, 118, 18), (196, 140, 11), (176, 152, 4)),
          ((166, 112, 10), (186, 168, 18), (212, 206, 32), (238, 214, 6))),
    '山': (((118, 20, 30), (120, 110, 22), (118, 196, 24)),
          ((36, 90, 26), (42, 140, 18), (40, 204, 24), (120, 204, 16), (196, 194, 18)),
          ((200, 74, 28), (204, 140, 20), (200, 222, 24))),
    '门': (((50, 16, 10), (66, 32, 22), (82, 52, 30)), ((36, 74, 26), (42, 140, 20), (38, 226, 26)),
          ((104, 52, 16), (160, 42, 14), (208, 42, 30), (206, 130, 20), (204, 214, 24), (190, 226, 14), (158, 200, 4))),
}


def ink_stroke(points):
    """One stroke of the brush through points (x, y, width), with round ends."""
    dots = [between(points, i, k / 4) for i in range(len(points) - 1) for k in range(4)] + [points[-1]]
    left, right = [], []
    for i, (x, y, w) in enumerate(dots):
        a, b = dots[max(i - 1, 0)], dots[min(i + 1, len(dots) - 1)]
        d = math.hypot(b[0] - a[0], b[1] - a[1]) or 1
        nx, ny = -(b[1] - a[1]) / d * w / 2, (b[0] - a[0]) / d * w / 2
        left.append((x + nx, y + ny))
        right.append((x - nx, y - ny))
    out = left + right[::-1]
    mids = [((p[0] + q[0]) / 2, (p[1] + q[1]) / 2) for p, q in zip(out, out[1:] + out[:1])]
    return 'M' + xy(mids[-1]) + ''.join(path('Q% %', p, m) for p, m in zip(out, mids)) + 'z'


def title():
    """重振山门 in brush strokes, with a red seal after the last character: inside 门 it would read 问."""
    a = Art(1080, 330, 0)
    letters, places = '', ((18, 40, 1.08), (272, 26, 1.02), (520, 50, .98), (750, 34, 1.02))
    for strokes, (x, y, k) in zip(CHARACTERS.values(), places):
        place = 'translate(%s) scale(%s)' % (xy((x, y)), num(k))
        letters += '<path transform="%s" d="%s"/>' % (place, ''.join(map(ink_stroke, strokes)))
    a.add('<defs><g id="letters">%s</g></defs>' % letters)
    for c, w in (('goldD', 32), ('white', 25), (scenery.downwards(a, 0, 240, (0, '#27585C', 1), (.7, 'ink', 1)), 5)):
        a.g('fill="%s" stroke="%s" stroke-width="%d"' % (col(c), col(c), w)).use('letters').end()
    a.g('transform="translate(168 70)"').form('M836 146Q864 141 897 145Q901 176 897 208Q866 212 836 208Q832 176 836 146z', 'red', 0, 0, 0, 0)
    return a.line('M866 154V160M847 171V162H885V171M856 173H877M848 183H885M866 183V201M856 191L851 198M876 191L882 198', 4.5, 'white').end()


def consent_sign():
    """Points down at the box that has to be ticked."""
    a = Art(720, 180, 5)
    a.form('M36 6H684q28 0 28 28v72q0 28-28 28H124L70 172L58 134H36Q8 134 8 106V34Q8 6 36 6z', 'red', 7, 4)
    return a.line(round_rect(22, 20, 676, 100, 18), 3, 'goldL')


def consent_ring():
    return Art(140, 140).line(ell(70, 70, 60), 14, 'gold', .45).line(ell(70, 70, 60), 6, 'red')


# --- the loading screen ------------------------------------------------------------------------------------------

def loading():
    """A quiet valley: the pale disc leaves room for a vignette, the hill below it is for the runner and the bar."""
    a = Scene(*SCREEN).sky('#A9CDC9', (420, '#BEDACF'), (900, '#D6E6D2'), (1280, '#EDEBD0'))
    a.flat(ell(540, 900, 520), 'white', .25).flat(ell(540, 900, 450), '#EDF2E3')
    a.peaks(1560, '#BAD3C7', (90, 1, 1.5), (930, 0, 1.4, 1), (420, 2, 1.2))
    a.peaks(1700, '#9DBFB1', (-20, 0, 1.5), (1080, 1, 1.5))
    a.mist((180, 1560, 2, 1), (900, 1590, 2, 1.1, 1), (540, 1640, 2, 1))
    a.form('M-40 1820Q260 1660 560 1690Q880 1700 1130 1800V2400H-40z', 'grass', 0, 0, 7)
    a.flat('M-40 1880Q260 1730 560 1756Q880 1764 1130 1860V1900Q880 1800 560 1794Q260 1776 -40 1930z', 'sand')
    a.flat('M-40 2060Q400 1940 1130 2080V2400H-40z', 'grassD', .5).put(D['牌坊'], 905, 1772, .9)
    for x, y, k, name in ((92, 1796, 1.3, '松树'), (210, 1990, 1.3, '高草'), (860, 2010, 1.4, '高草'),
                          (560, 1960, 1, '花丛_白'), (330, 1920, .9, '花丛_白'), (720, 1930, .9, '花丛_粉')):
        a.put(N[name], x, y, k, x > 800)
    return a.mist((160, 2330, 2, 1.2), (930, 2350, 2, 1.3, 1), op=1)


def dawn_ranges():
    """Ranges over a sea of clouds, behind the choice of a world."""
    a = Scene(960, 1600).sky('#6FAAB8', (330, '#B9D9D0'), (700, '#F8E6BE'), (1600, '#DCE8DE')).sun(760, 300, 64)
    for y, colour, k, shift in (640, '#A9C6C2', 1, 0), (1060, '#84AEAA', 1.2, 130), (1560, '#52837F', 1.3, -60):
        a.peaks(y, colour, (40 + shift, 1, k), (480 + shift, 2, k * .8), (900 + shift, 0, k, 1))
        for x in 80, 480, 880:
            a.halo(x, y + 20, 420, 130, c='white', op=.95)
    return a.put(crane, 190, 210, .5).put(crane, 100, 270, .36)


def runner():
    """Eight frames of 256 x 320 pixels of a disciple who runs to the right."""
    a = Art(2048, 320)
    parts = body.head()
    sporty = partial(clothes.fighter, main='white', trim='jade', sash='jadeD', cloth='#9DB3B5')
    for skin in (*outfit(BOY), sporty, faces.laugh):
        parts.update(skin())
    a.add('<defs>%s</defs>' % ''.join('<g id="r_%s">%s</g>' % (name, parts[name].body()) for name in parts))
    for n in range(8):
        t = n * math.pi / 4
        s, c = math.sin(t), math.cos(t)
        pose = dict(torso=-9, head=5 + 2 * s, skirt=4, hairBack=5 * c, armL=-46 * s, armR=46 * s, foreL=76, foreR=76,
                    legL=50 * s, legR=-50 * s, shinL=-26 - 44 * max(0, c), shinR=-24 - 44 * max(0, -c))
        a.g('transform="translate(%d %s) scale(-1 1)"' % (256 * n + 256, num(-8 - 10 * abs(c))))
        for name in body.ORDER['front']:
            if name in parts:
                a.add('<use href="#r_%s"%s/>' % (name, body.turn(name, pose)))
        a.end()
    return a


def vignette(paint, w=800, h=560, edge='cloud'):
    """A small scene on a wash of colour; paint(a) fills it."""
    def draw():
        a = Scene(w, h, edge)
        paint(a)
        return a
    return draw


def tip_building(a):
    a.sky('#CFE3D8', (250, '#E6EDD6')).peaks(380, '#B9D2C5', (120, 0, .8), (660, 2, .9)).band(360, 'grass')
    a.put(house('工坊_木'), 300, 410, 1.15)
    a.stand(wear(BOY, clothes.hammer, armR=-76, foreR=-20, hammer=110, armL=24, torso=4, head=-4), 590, 510, 1.25)
    a.put(house('建造中的建筑'), 440, 500, 1)


def tip_meditation(a):
    a.sky('#3F6C78', (200, '#5F9090'), (360, '#8FB9A8')).rays(400, 250, 620, 12, 'goldL', .25)
    a.flat(ell(400, 230, 170), 'goldL', .5)
    a.peaks(470, '#4E7F80', (60, 1, .8), (740, 1, .9, 1)).band(440, '#41706A')
    a.put(house('修炼台'), 400, 440, 1.5)
    a.stand(wear('mm 1 1 6 1', **SIT, shadow=False, lap='pink'), 400, 424, 1.25)
    return a.sparks((210, 200, 16), (590, 150, 20), (640, 330, 12), (160, 340, 12), c='goldL')


def tip_beasts(a):
    a.sky('#F3CFA4', (220, '#F0B98C')).peaks(400, '#D49C7C', (130, 2, 1), (700, 0, .8)).band(370, '#B9B26E')
    a.put(house('哨阁'), 150, 430, .85)
    a.put(BEASTS['野猪'], 620, 540, 1.25)
    guard = wear('gg 8 9 10 2', '喊', clothes.spear,
                 armR=-40, foreR=-16, spear=40, armL=50, foreL=40, legL=16, legR=-20, torso=5)
    a.stand(guard, 330, 530, 1.2, True)


def tip_recruit(a):
    a.sky('#BFDDE0', (260, '#E4EBD4')).sun(560, 170, 90).peaks(400, '#B4D0C4', (640, 0, .8)).band(380, 'grass')
    a.put(house('鸽笼'), 190, 440, 1.3)
    a.stand(wear('mm 2 6 3 1', '开口', clothes.basket, armR=-84, foreR=-44), 570, 530, 1.3)
    a.put(afloat(ITEMS['招募令']), 370, 250, .9, turn=-12)


def tip_trade(a):
    a.sky('#8FC3CC', (230, '#B9DAD4'), (380, '#DDE9D6')).peaks(460, '#9CC4BE', (80, 1, .9), (720, 1, 1, 1))
    a.mist((200, 150, 1, .8), (660, 110, 1, .7, 1)).put(house('蓬莱仙舟'), 410, 470, .95)
    a.mist((130, 500, 2, .7), (680, 520, 2, .8, 1), (410, 540, 2, .7), op=1)


SIT = dict(armL=26, foreL=-12, armR=-26, foreR=12)


# --- shop pages, seasons, boards: banners of 1000 x 340 pixels ---------------------------------------------------

BANNER = 1000, 340


def banner(paint, w=BANNER[0], h=BANNER[1]):
    """A framed picture that paint(a) fills."""
    return vignette(paint, w, h, 'card')


def heap(a, name, *places):
    """The same thing many times: (x, y, scale, turn)."""
    for x, y, k, turn in places:
        a.put(afloat(ITEMS[name], .8), x, y, k, turn=turn)
    return a


def shop_exchange(a):
    """Sect coins, blossom coins and jade discs on the scales."""
    a.sky('#5E8FA0', (170, '#79A8AE'))
    a.stand(wear('gg 4 3 1 3', '得意', armR=-70, foreR=-20), 190, 380, 1.3)
    a.form('M-20 288H1020V400H-20z', 'woodL', 0, 0, 7).flat('M-20 318H1020V400H-20z', 'wood')
    a.tube('M640 300V66', 16, 'goldD', 7).tube('M430 110Q640 50 850 100', 13, 'gold', 7)
    a.form(ell(640, 56, 18), 'red', 3, 3, 6)
    for x, y, names in ((430, 112, ('师门币', '华服币')), (850, 102, ('仙门积分', '师门币'))):
        a.line(path('M%L%M%L%', (x, y), (x - 84, y + 116), (x, y), (x + 84, y + 116)), 5)
        for i, name in enumerate(names):
            heap(a, name, (x - 36 + i * 70, y + 78, .78, 0))
        a.form(path('M% %h200q-14 50 -100 50t-100 -50z', x - 100, y + 114), 'gold', 7, 4, 7)
    a.form('M560 306q80 -40 160 0z', 'goldD', 5, 3, 7)


def season_pass(a):
    """From rock to rock up to the light of the gathering array, and on every rock a reward."""
    a.sky('#27426B', (170, '#3D6285'), (320, '#7096A0')).halo(870, 130, 210, c='jadeL', op=.2)
    a.halo(870, 130, 150, c='jadeL', op=.35)
    a.peaks(480, '#35597A', (90, 0, 1), (400, 2, 1)).sun(170, 90, 40)
    rock = pillar(5, 210, 500, '#7C9AA6')
    a.put(rock, 880, 196, 1.15).put(house('聚灵阵'), 880, 184, .62)
    for x, y, name in ((715, 246, '高级招募令'), (570, 292, '礼盒'), (425, 334, '功法抽取券')):
        a.put(rock, x, y, .62).put(afloat(ITEMS[name], .8), x, y - 62, .78)
    a.put(rock, 245, 372, .8)
    runner = wear(BOY, '大笑', torso=-6, legL=40, shinL=-20, legR=-30, shinR=-40, armL=104, foreL=20, armR=-50, foreR=-30)
    a.stand(runner, 250, 372, 1, True)
    a.mist((60, 430, 2, .6), (940, 430, 2, .7, 1), (560, 450, 2, .8), op=1)
    return a.sparks((60, 60, 14), (320, 60, 18), (470, 120, 12), (620, 60, 16), (760, 60, 12), c='goldL')


def login_new(a):
    """The old pigeon welcomes the new head of the sect."""
    a.sky('#8FC7C0', (170, '#B9DCC8')).rays(290, 230, 900, 16, 'white', .3)
    a.peaks(400, '#8DB9AC', (960, 0, .9), (640, 2, 1))
    a.band(330, 'grass', wave=5).put(N['桃树_大'], 920, 350, .95).put(N['桃树'], 560, 345, .8)
    a.put(portraits.pigeon, 250, 400, .95)
    a.stand(wear(BOY, '开口', armL=84, foreL=40, armR=-16), 740, 370, 1.15)
    r = random.Random(8)
    a.flat(''.join(ell(r.uniform(380, 960), r.uniform(30, 300), 7, 4.5) for _ in range(26)), 'pink')


# --- the boss event ----------------------------------------------------------------------------------------------

def firework(a, x, y, r, c, n=14):
    """A bursting rocket."""
    d = ''
    for i in range(n):
        t = 2 * math.pi * i / n
        near, middle, far = ((x + k * r * math.cos(t), y + k * r * math.sin(t)) for k in (.3, .7, 1))
        t += math.pi / n
        d += brush(*near, *middle, far[0], far[1] + .06 * r, .07 * r)
        d += ell(x + 1.12 * r * math.cos(t), y + 1.12 * r * math.sin(t), .035 * r)
    return a.flat(d, c)


# --- the three pages of the activity carousel, 640 x 300 ---------------------------------------------------------

def page_beast(a):
    a.sky('#3A2452', (150, '#7A3252')).flat(ell(400, 140, 150), '#8A4468')
    a.put(afloat(BEASTS['年兽'], .8), 400, 144, .57)
    firework(a, 110, 90, 76, 'goldL', 12)
    firework(a, 590, 60, 60, 'jadeL', 10)
    a.flat('M-10 268Q320 250 660 268V310H-10z', '#6B2B33')
    a.stand(wear('gg 2 2', clothes.spear, view='back', armR=-20, spear=14, head=-5), 130, 290, .62)


# --- the five towers, 360 x 620 ----------------------------------------------------------------------------------

TOWERS = {                                         # sky, its lower half, the ground, light
    '金': ('#C98E3A', '#E8BE62', '#B07F3C', 'goldL'),
    '木': ('#5E9E74', '#A5CB8C', '#6B9A5C', '#E9F3B8'),
    '水': ('#3F7EA8', '#86BFD2', '#4F93B0', 'waterL'),
    '火': ('#8F2F2B', '#DB6A42', '#6E2A2A', '#FFD08A'),
    '土': ('#8E6A48', '#CFA670', '#8A6844', '#F3DCA8'),
}


def tower(root):
    sky, low, floor, light = TOWERS[root]
    a = Scene(360, 620, 'card').sky(sky, (240, low))
    a.rays(180, 250, 600, 14, light, .35).flat(ell(180, 250, 170), light, .5)
    a.peaks(560, mix(low, .3, sky), (30, 1, .8), (330, 1, .9, 1)).flat('M-10 500Q180 460 370 500V630H-10z', floor)
    a.put(props.TOWER[root], 180, 512, .76)
    tower_things(a, root)
    return a


def tower_things(a, root):
    """What grows, flows or burns at the foot of a tower."""
    if root == '金':
        a.put(props.stuck_sword, 60, 590, .75).put(props.stuck_sword, 306, 596, .6, True)
    elif root == '木':
        a.put(N['竹丛'], 52, 600, .8).put(N['竹丛_小'], 312, 600, .9).put(N['灌木_花'], 246, 598, .7)
    elif root == '水':
        a.flat('M-10 512Q180 530 370 512V630H-10z', '#3D7C9E')
        for x, y in ((-20, 530), (-40, 560), (-60, 590)):
            a.line(path('M% %q20 -26 40 0', x, y) + 't40 0' * 10, 9, 'waterL', .8)
    elif root == '火':
        for x, k in ((52, 1), (312, .9)):
            a.put(props.brazier, x, 600, k)
        a.brush((110, 600, 180, 570, 250, 604, 12), (20, 560, 80, 548, 130, 556, 8), c='gold')
    else:
        a.put(N['岩石_2'], 50, 596, .8).put(N['岩石_1'], 306, 600, .8).put(N['岩石_4'], 250, 606, .5)


# --- the modes ---------------------------------------------------------------------------------------------------

def secret_realm(a):
    """A glowing gate at the end of a cave."""
    a.sky('#2B3358').flat(ell(640, 200, 330, 270), '#3B5A78').flat(ell(640, 200, 250, 210), '#4F8790')
    back, front = '#39436B', '#272E50'
    a.form('M-20 -20H1020V120L960 60L930 150L880 40L820 30L780 66L700 20H560L520 70L470 30L440 130L400 50L360 40'
           'L330 110L270 60H-20z', back, 0, 0, 0)
    a.form('M480 372V190Q490 44 640 38Q790 44 800 190V372z', '#7F8DB0', 14, 8, 8)
    a.form('M518 372V196Q526 88 640 82Q754 88 762 196V372z', '#BFF0E0', 0, 0, 7)
    a.line('M640 120Q730 130 720 220Q690 300 610 280Q560 240 590 190Q630 160 660 190Q680 220 650 236', 14, '#56A98B')
    for x, y in ((500, 150), (780, 150), (556, 74), (724, 74)):
        a.flat(ell(x, y, 8), '#BFF0E0')
    a.flat('M-20 356Q500 330 1020 356V430H-20z', '#46507A')
    a.form('M-20 -20H250L210 60L236 130L150 210L190 300L120 420H-20z', front, 16, 0, 8)
    a.form('M1020 -20H900L930 70L880 150L940 240L900 330L960 420H1020z', front, 10, 0, 8)
    for x, y, k, flip in ((250, 380, 1.1, 0), (340, 390, .7, 1), (880, 384, .9, 1)):
        a.put(props.crystal, x, y, k, bool(flip))
    a.stand(wear(BOY, clothes.sword, view='back', armR=-24, sword=10, head=-4), 480, 388, .92)
    return a.sparks((420, 150, 14), (860, 110, 12), (330, 210, 10), (840, 250, 10), c='#BFF0E0')


@cache
def flag(c='red'):
    """The flag of the sect, with a mountain."""
    return partial(props.banner, c, 'M0 -11V9M-10 -2V9H10V-2')


def island(a):
    """蓬莱 over the sea of clouds; the ship arrives."""
    a.sky('#7DB8CC', (150, '#A6D0D2'), (290, '#F1E1BE')).sun(700, 190, 120).mist((120, 70, 1, .8), (920, 60, 1, .7, 1))
    a.put(house('蓬莱仙岛'), 690, 268, .5).put(house('蓬莱仙舟'), 200, 360, .56, True)
    a.mist((120, 400, 2, .7), (520, 420, 2, .7, 1), (930, 400, 2, .8), op=1)


def letter(a):
    """A letter with wings, drawn around (0, 0)."""
    wing = ('M30 14Q24 -50 76 -84Q108 -98 130 -88Q134 -74 120 -66Q132 -58 122 -44Q112 -34 100 -34'
            'Q106 -20 92 -10Q78 -2 68 -6Q58 12 30 14z')
    ornament.both_sides(a, lambda: a.form(wing, 'white', 6, 0, 5))
    return ornament.envelope(ornament.at(a, 0, 10, 1.4), 4).end()


def fund_sect(a):
    """The sect's fund: a tree that bears spirit stones."""
    a.sky('#8CC4A0', (160, '#BBDDB0')).sun(690, 130, 110).peaks(340, '#93C0A0', (140, 2, .9), (960, 0, .6))
    a.band(290, 'grassD', wave=5)
    a.put(house('灵树'), 690, 300, .8)
    heap(a, '灵石', (560, 292, .66, -8), (800, 296, .7, 10), (860, 270, .5, 0), (500, 310, .5, 8))
    a.stand(wear('mm 7 11 7 1', '开口', clothes.basket, armR=-84, foreR=-44), 320, 334, 1.08)


def fund_realm(a):
    """The fund of cultivation: a master in the rising light of the pills."""
    a.sky('#6B5793', (160, '#8F76B0')).rays(680, 190, 800, 18, 'goldL', .25).halo(680, 170, 150, c='#F3E3F0', op=.6)
    a.stand(wear('gg 12 8 6 6', **SIT, lap='#E6CB86', shadow=False), 680, 330, 1.2)
    for name, x, y in (('低级修为丹', 400, 250), ('普通修为丹', 500, 130), ('中级修为丹', 840, 120), ('高级修为丹', 910, 236)):
        heap(a, name, (x, y, .85, 0))
    a.mist((480, 350, 2, .6), (880, 350, 2, .6, 1), c='#F1E6F3', curl='#A98BC0', op=1)


# --- the privacy policy ------------------------------------------------------------------------------------------

def phone(a, x, y):
    a.form(round_rect(x - 120, y - 210, 240, 420, 34), 'slateD', 10, 5, 8)
    return a.form(round_rect(x - 98, y - 178, 196, 346, 12), 'white', 0, 0, 5)


def tick(a, x, y, k=1):
    a.form(ell(x, y, 34 * k), 'jade', 5, 3, 6)
    return a.line(path('M% %l% %l% %', x - 15 * k, y, 11 * k, 12 * k, 20 * k, -23 * k), 8 * k, 'white')


def cross(a, x, y, k=1):
    a.form(ell(x, y, 34 * k), 'red', 5, 3, 6)
    return a.line(path('M% %l% %m% %l% %', x - 13 * k, y - 13 * k, 26 * k, 26 * k, 0, -26 * k, -26 * k, 26 * k),
                  8 * k, 'white')


def stays_here():
    """The record of the game stays on the phone; nothing goes to a server."""
    a = Scene(900, 520, 'card', 'paper')
    phone(a, 230, 262)
    a.form('M160 210h50l16 20h74v96h-140z', 'gold', 8, 4, 6).form(ell(230, 274, 20), 'white', 0, 0, 5)
    a.flat(ell(230, 274, 8), 'jadeD')
    tick(a, 330, 420)
    a.line('M400 262H520', 12, 'paper3').line('M500 236L530 262L500 288', 12, 'paper3')
    a.form('M590 330q-56 -6 -50 -60q10 -48 62 -44q20 -60 88 -50q52 10 60 56q62 -4 66 46q0 50 -52 52z', 'waterL', 12,
           6, 7)
    return cross(a, 460, 262, 1.25)


def what_is_kept():
    """What is stored: progress, names, settings; what is not: address, pictures, contacts."""
    a = Scene(900, 520, 'card', 'paper')
    for x, c in ((40, '#DDEBDD'), (470, '#F3DDD0')):
        a.form(round_rect(x, 40, 390, 440, 22), c, 0, 0, 5)
    tick(a, 235, 92)
    cross(a, 665, 92)
    for i, sign in enumerate((partial(buildings_sign, 'jadeD'), brush_sign, beads_sign)):
        a.g('transform="translate(%d %d)"' % (235, 190 + i * 110))
        sign(a)
        a.end()
    for i, sign in enumerate((pin_sign, camera_sign, people_sign)):
        a.g('transform="translate(%d %d)"' % (665, 190 + i * 110))
        sign(a)
        a.end()
    return a


def buildings_sign(c, a):
    a.form('M-66 0Q-30 -8 0 -42Q30 -8 66 0Q60 12 46 12H-46Q-60 12 -66 0z', c, 5, 0, 5)
    a.form('M-40 12H40V40H-40z', 'red', 4, 0, 5)


def brush_sign(a):
    a.form('M-60 -30H60V36H-60z', 'white', 5, 0, 5).line('M-40 -8H6M-40 12H26', 7, 'paper3')
    a.tube('M58 -44L26 4', 8, 'wood', 5).form('M30 -4L18 24L40 6z', 'ink', 0, 0, 4)


def beads_sign(a):
    """Settings: beads on their rods."""
    for y, x in (-28, -22), (0, 24), (28, -4):
        a.tube(path('M-52 %H52', y), 5, 'woodL', 4).form(ell(x, y, 14, 11), 'jade', 3, 2, 4)


def pin_sign(a):
    a.form('M0 44Q-40 0 -34 -20Q-26 -46 0 -46Q26 -46 34 -20Q40 0 0 44z', 'redL', 5, 3, 5)
    a.form(ell(0, -14, 12), 'white', 0, 0, 5)


def camera_sign(a):
    a.form('M-56 -24H-24L-14 -40H14L24 -24H56V36H-56z', 'slateL', 6, 3, 5).form(ell(0, 6, 22), 'white', 0, 0, 5)
    a.flat(ell(0, 6, 10), 'slateD')


def people_sign(a):
    for x, c in ((-28, 'stone'), (28, 'stone'), (0, 'stoneL')):
        a.form(path('M% 40q0 -38 30 -38t30 38z', x - 30), c, 5, 0, 5).form(ell(x, -18, 18), c, 4, 0, 5)


# --- the application icon ----------------------------------------------------------------------------------------

def app_icon():
    """The last disciple with his broom, in the rising sun."""
    a = Scene(512, 512).sky('#2F8A78', (200, '#4FA58B')).flat(ell(256, 236, 226), '#F3C869')
    a.flat(ell(256, 236, 196), '#FBE3A0')
    a.flat('M-10 520V330L70 240L130 330L170 300L230 380H300L350 290L400 340L450 230L530 340V520z', '#2C7567')
    a.g('transform="translate(150 210) rotate(-38)"').tube('M0 -60V420', 20, 'wood', 12)
    twigs = stroke('M-30 -50L-62 -190M-12 -50L-20 -200M10 -50L20 -200M30 -50L62 -190', 8, 'soil')
    a.form('M-34 -40Q-48 -120 -92 -190Q-40 -176 -30 -206Q0 -184 26 -208Q42 -176 92 -190Q48 -120 34 -40z', 'sand', 14,
           0, 12, inside=twigs)
    a.form('M-36 -66H36V-34H-36z', 'red', 0, 0, 11).end()
    hero = wear(BOY, '开口', shadow=False)
    return a.stand(hero, 286, 796, 2.55)


# --- the story: a dark card for the text -------------------------------------------------------------------------

def story_card():
    """Moonlight over the sect: dark and calm behind the words. Shown at 1440 x 2400, so that it covers tablets too."""
    a = Scene(960, 1600).sky('#111A30', (380, '#1B2B48'), (900, '#294560'), (1250, '#4A7080'))
    r = random.Random(5)
    for op in .3, .75:
        a.flat(''.join(ell(r.uniform(10, 950), r.uniform(10, 1000), r.choice((1, 1.4, 2))) for _ in range(60)), 'glow', op)
    a.halo(720, 150, 190, c='#8FB4C8', op=.3).halo(720, 150, 74, c='glow', op=.5).flat(ell(720, 150, 62), ornament.wash(a, '#FFF8E0', '#F0DCA4'))
    a.halo(650, 196, 120, 10, '#7F9CB4', .6).halo(800, 172, 90, 8, '#7F9CB4', .5).halo(220, 330, 150, 14, '#4A6888', .4)
    a.peaks(1400, '#33546C', (130, 1, 1.05), (830, 0, 1.15, 1), (480, 2, 1)).halo(480, 1400, 460, 60, '#8FB0B8', .4)
    a.peaks(1560, '#1C3248', (250, 0, 1.05), (860, 1, .9, 1), (20, 1, .8))
    a.halo(250, 1176, 50, c='#FFC873', op=.4)
    for n, w in enumerate((36, 29, 22)):               # one light still burns in the pagoda
        y = 1204 - n * 28
        a.flat(path('M% %h%v-20q6 4 % -4q% 0 % -10h%q-4 10 % 10q% 8 % 4z', 250 - w * .55, y, w * 1.1, w * .7, -w * .6, -w * .8, -w * .9, -w * .8, w * .3, w * .7), '#122236')
        a.flat(path('M246 %h8v-11h-8z', y - 5), '#FFD98A')
    a.line('M250 1116v-18', 3, '#122236').halo(200, 1520, 300, 50, '#7FA0AE', .4).halo(780, 1560, 320, 56, '#7FA0AE', .45)
    return a.peaks(1700, '#101E30', (560, 2, 1.1), (60, 2, .9, 1))


PICTURES = {
    '首页_天空': partial(layer, start_sky),
    '首页_指引': consent_sign,
    '首页_光圈': consent_ring,
    '标题': title,

    '加载_底': loading,
    '云山': dawn_ranges,
    '加载_提示_1': vignette(tip_building),
    '加载_提示_2': vignette(tip_meditation),
    '加载_提示_3': vignette(tip_beasts),
    '加载_提示_4': vignette(tip_recruit),
    '加载_提示_5': vignette(tip_trade),

    **{'招募_' + name: painting for name, painting in keyart.POOLS.items()},
    **{'招募_%s_横幅' % name: banner(faces, 640, 220) for name, faces in keyart.BANNERS.items()},

    '捏脸_底': keyart.terrace,
    '弟子_底': keyart.homeland,

    '商店_兑换': banner(shop_exchange),
    '通行证_赛季': banner(season_pass, 1000, 440),
    '登录_迎新': banner(login_new, 1000, 400),
    '赠礼_金蝉子': keyart.cicada_gift,

    '轮播_招募': banner(keyart.PAGE_DRAW, 640, 300),
    '轮播_金蝉子': banner(keyart.PAGE_GIFT, 640, 300),
    '轮播_年兽大作战': banner(page_beast, 640, 300),

    **{'塔_' + root: partial(tower, root) for root in TOWERS},
    '秘境': banner(secret_realm, 1000, 400),
    '蓬莱': banner(island, 1000, 400),
    '基金_宗门': banner(fund_sect),
    '基金_境界': banner(fund_realm),

    '隐私_1': stays_here,
    '隐私_2': what_is_kept,
    '图标': app_icon,
    '故事_底': story_card,
}
