"""What the large pictures of windows are composed with: `Scene` paints sky, peaks, mist and light, `wear` dresses a figure,
and buildings, plants and things come from the library by name.

`Scene(w, h, 'card')` clips the picture to round corners with an ink rim, 'cloud' to an uneven patch without a rim.
"""
import math
import random
import re
from functools import cache, partial

import beasts
import buildings
from kit import ornament
from kit.ink import *
from land import decorations, nature, props
from people import body, clothes, faces, hair, held
from ui import items

NATURE, DECOR, HOUSES, ITEMS, BEASTS = nature.PICTURES, decorations.PICTURES, buildings.PICTURES, items.PICTURES, beasts.STILLS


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
        return self.flat(path('M-20 0H%V%H-20z', self.w + 180, self.h), gradient(self, self.new_id(), (0, top, 1), *stops))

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


def scene(paint, w, h, edge=None):
    """The drawing of a Scene that paint(a) fills."""
    def draw():
        a = Scene(w, h, edge)
        paint(a)
        return a
    return draw


def cloud_patch(w, h):
    """An uneven patch in the middle of the canvas, like a wash of colour on paper."""
    r, pts, n = random.Random(w * 7 + h), [], 26
    for i in range(n):
        t = 2 * math.pi * i / n
        k = r.uniform(.93, 1)
        x, y = (math.copysign(abs(f(t)) ** .55, f(t)) for f in (math.cos, math.sin))
        pts.append((w / 2 + x * k * (w / 2 - 4), h / 2 + y * k * (h / 2 - 4)))
    return smooth_ring(pts)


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
            ridge = [(x + half * u / 9 + r.uniform(-4, 4),
                      h - height * (1 - abs(u / 9) ** 1.55) + r.uniform(-.05, .05) * height * (abs(u) > 1))
                     for u in range(-9, 10)]
            mids = [midway(p, q) for p, q in zip(ridge, ridge[1:])]
            d = 'M' + xy(ridge[0]) + ''.join(path('Q% %', p, m) for p, m in zip(ridge, mids)) + 'L' + xy(ridge[-1]) + 'z'
            folds = ''.join(brush(px, py + 8, px + (x - px) * .25 - 8, py + height * .14, px + (x - px) * .1,
                                  py + height * r.uniform(.2, .36), 4)
                            for px, py in mids[5:14:2])
            a.form(d, gradient(a, a.new_id(), (0, mix(c, .1, 'slateD'), 1), (.5, c, .9), (.96, c, 0)), 0, 0, 0, 0,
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
SIT = dict(armL=26, foreL=-12, armR=-26, foreR=12)   # the arms of who meditates


# --- what several pictures show -------------------------------------------------------------------------------------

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


@cache
def pillar(seed=5, w=210, h=900, fill='#88A599'):
    """A single crag; its pivot is the middle of its meadow."""
    def draw():
        a = Art(w + 80, h + 60)
        a.pivot = a.w / 2, 50
        return crag(a, a.w / 2, 50, w, h, fill, seed)
    return draw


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


@cache
def flag(c='red'):
    """The flag of the sect, with a mountain."""
    return partial(props.banner, c, 'M0 -11V9M-10 -2V9H10V-2')


def heap(a, name, *places):
    """The same thing many times: (x, y, scale, turn)."""
    for x, y, k, turn in places:
        a.put(afloat(ITEMS[name], .8), x, y, k, turn=turn)
    return a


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
    a.stand(wear(BOY, held.sword, view='back', armR=-24, sword=10, head=-4), 480, 388, .92)
    return a.sparks((420, 150, 14), (860, 110, 12), (330, 210, 10), (840, 250, 10), c='#BFF0E0')
