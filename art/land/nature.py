"""What grows and lies on the map: trees, plants, rocks, mountains, clouds, and the debris that can be cleared.

Every Art carries its `pivot` (the point that stands on the ground; for mountains and cliffs the middle of their foot).
Trees: <kind>, <kind>_小, <kind>_大, each also with _春 _夏 _秋 _冬 where that differs from the plain picture.
"""
import math
import random
from functools import partial

from kit.ink import *

FOLDER = 'nature'
SNOW = '#F4F6F2'


def widen(a, sides=0, top=0, bottom=0):
    """More room around a finished picture."""
    a.out = ['<g transform="translate(%s)">' % xy((sides, top)), *a.out, '</g>']
    a.w, a.h, a.pivot = a.w + 2 * sides, a.h + top + bottom, (a.pivot[0] + sides, a.pivot[1] + top)
    return a


# --- shapes ------------------------------------------------------------------------------------------------------

def limb(x0, y0, cx, cy, x1, y1, w0, w1):
    """A bent branch that is w0 thick at its start and w1 at its end."""
    def off(ax, ay, bx, by, w):
        n = math.hypot(bx - ax, by - ay) or 1
        return (ay - by) / n * w / 2, (bx - ax) / n * w / 2
    (ax, ay), (mx, my), (bx, by) = off(x0, y0, cx, cy, w0), off(x0, y0, x1, y1, (w0 + w1) / 2), off(cx, cy, x1, y1, w1)
    return path('M%Q% %L%Q% %z', (x0 + ax, y0 + ay), (cx + mx, cy + my), (x1 + bx, y1 + by), (x1 - bx, y1 - by),
                (cx - mx, cy - my), (x0 - ax, y0 - ay))


def bumps(x, y, w, h, n=9, k=.42, seed=1):
    """A cloud-like outline: n bumps around an ellipse of the half axes w and h."""
    r = random.Random(seed)
    turns = [(i + r.uniform(-.16, .16)) / n * 2 * math.pi for i in range(n)]
    pts = [(x + w * math.cos(t), y + h * math.sin(t)) for t in turns]
    d = 'M' + xy(pts[0])
    for p, q in zip(pts, pts[1:] + pts[:1]):
        m = (p[0] + q[0]) / 2, (p[1] + q[1]) / 2
        d += path('Q% %', (x + (m[0] - x) * (1 + k), y + (m[1] - y) * (1 + k)), q)
    return d + 'z'


def mass(a, d, fill, sh=5, lw=None, cls=None):
    """Overlapping shapes as one body: ink only around the whole, a shadow along its lower right."""
    lw = a.lw if lw is None else lw
    i = a.new_id()
    colour = ' fill="%s"%s' % (col(fill), ' class="%s"' % cls if cls else '')
    a.add('<clipPath id="c%s"><path id="%s" d="%s"/></clipPath>' % (i, i, d))
    a.add('<g stroke="%s" stroke-width="%s"><use href="#%s"/><use href="#%s" transform="translate(%s)"/></g>' % (
        C['ink'], num(2 * lw), i, i, xy((lw * .35, lw * .42))))
    a.add('<use href="#%s"%s/>' % (i, colour))
    if sh:
        a.add('<use href="#%s" fill="%s" opacity="%s"/>' % (i, C['shade'], SHADE))
        a.add('<g clip-path="url(#c%s)"><use href="#%s"%s transform="translate(%s)"/></g>' % (
            i, i, colour, xy((-sh, -sh))))
    return a


def ticks(x, y, w, h, places=((-.55, 0), (-.15, -.45), (.2, .02), (.45, -.3), (-.25, .05))):
    """Small leaf marks."""
    return ''.join(brush(x + dx * w, y + dy * h - h * .14, x + dx * w + 3, y + dy * h - h * .3,
                         x + dx * w + w * .2, y + dy * h - h * .14, 2.5) for dx, dy in places)


def snow_cap(x, y, w, h):
    """Snow on the upper part of a crown, for form(inside=...)."""
    return area(path('M% %q% % % %t% %t% %t% %v%h%z', x - w * 1.3, y - h * .1, w * .2, h * .3, w * .5, 0, w * .5, 0,
                     w * .55, 0, w * 1.1, 0, -h * 3, -w * 2.7), SNOW)


def pad(a, x, y, w, h, fill='leaf', dark='leafD', snow=False):
    """A cloud of leaves, 2w wide, its flat underside at y. Class k1: recolour it for other trees."""
    cloud = path('M% %q% % % %q% % % %q% % % %q% % % %q% % % %z',
                 x - w, y, -w * .16, -h * .7, w * .42, -h * .72, w * .12, -h * .75, w * .62, -h * .5,
                 w * .5, -h * .28, w * .62, h * .46, w * .5, h * .1, w * .34, h * .76, -w * .9, h * .52, -w * 2, 0)
    inside = area(ticks(x, y, w, h), dark, .55) + (snow_cap(x, y - h * .35, w, h * .6) if snow else '')
    a.form(cloud, fill, h * .2, h * .1, cls='k1', inside=inside)


def puff(a, x, y, w, h, fill='leaf', dark='leafD', snow=False, seed=1):
    """A round cloud of leaves around (x, y)."""
    marks = ticks(x, y + h * .3, w * .85, h, ((-.7, .1), (-.3, -.5), (.1, .2), (.45, -.35), (-.2, -.1)))
    inside = area(marks, dark, .5) + (snow_cap(x, y, w, h * .8) if snow else '')
    a.form(bumps(x, y, w, h, seed=seed), fill, h * .22, h * .12, cls='k1', inside=inside)


# --- trees (pivot 118,266 at full size) --------------------------------------------------------------------------

def pine(size=1, fill='leaf', snow=False):
    """A leaning pine with flat pads."""
    if size == 0:
        a = sized(136, 152, (64, 136)).shadow(68, 136, 32, 10)
        mass(a, limb(62, 142, 70, 108, 60, 76, 16, 8) + limb(66, 106, 80, 100, 92, 92, 7, 6), 'wood')
        pads = (92, 94, 27, 20), (46, 78, 32, 23), (70, 48, 28, 23)
    elif size == 1:
        a = sized(240, 288, (118, 266)).shadow(120, 264, 56, 16)
        bark = (brush(110, 258, 118, 224, 104, 194, 3) + brush(122, 252, 124, 226, 122, 206, 2.5)
                + brush(86, 164, 82, 150, 86, 136, 2))
        a.form('M86 268q18-6 20-30q2-26-14-46q-20-26-10-58l14-4q-4 28 14 44q8 8 14 20q6-26 38-34l6 10q-32 12-34 42'
               'q-2 30 18 54q-32 14-66 2z', 'wood', 7, inside=area(bark, 'woodD'))
        pads = (168, 160, 46, 30), (60, 138, 46, 32), (128, 108, 62, 38), (92, 72, 44, 34)
    else:
        a = sized(340, 396, (176, 360)).shadow(182, 358, 76, 20)
        trunk = (limb(176, 370, 196, 300, 160, 238, 46, 30) + limb(164, 246, 120, 190, 156, 110, 30, 14)
                 + limb(168, 262, 210, 236, 262, 222, 22, 12) + limb(148, 206, 110, 196, 74, 196, 18, 10)
                 + limb(176, 366, 150, 372, 124, 374, 22, 6) + limb(180, 362, 214, 372, 238, 368, 22, 6))
        mass(a, trunk, 'wood', 8)
        a.brush((176, 350, 188, 300, 162, 252, 4), (190, 340, 194, 310, 184, 284, 3), (146, 220, 134, 190, 146, 150, 3),
                c='woodD')
        pads = (264, 222, 58, 36), (70, 200, 56, 36), (230, 168, 60, 38), (110, 146, 74, 42), (190, 108, 66, 42), (136,
                66, 54, 40)
    for p in pads:
        pad(a, *p, fill=fill, snow=snow)
    return a


def blossom(size=1, fill='#F2BDB6', snow=False):
    """A peach or plum tree: dark forked branches in round clouds of blossom, petals on the ground."""
    if size == 0:
        a = sized(128, 148, (62, 132)).shadow(66, 132, 28, 9)
        trunk = (limb(63, 138, 66, 110, 54, 76, 13, 6) + limb(64, 108, 74, 92, 88, 76, 8, 5)
                 + limb(63, 134, 54, 139, 47, 138, 8, 3) + limb(63, 134, 74, 139, 81, 137, 8, 3))
        puffs = (88, 68, 24, 20), (42, 66, 27, 22), (66, 42, 27, 22)
    elif size == 1:
        a = sized(240, 288, (118, 266)).shadow(122, 264, 48, 14)
        trunk = (limb(118, 272, 132, 226, 112, 182, 26, 15) + limb(118, 266, 98, 276, 84, 274, 15, 4)
                 + limb(118, 266, 140, 276, 154, 272, 15, 4) + limb(114, 190, 84, 160, 60, 140, 14, 7)
                 + limb(112, 188, 112, 150, 128, 110, 13, 6) + limb(122, 214, 158, 190, 182, 162, 12, 7))
        puffs = (186, 142, 37, 30), (54, 130, 38, 31), (152, 98, 40, 33), (92, 92, 40, 33), (120, 52, 40, 32)
    else:
        a = sized(320, 352, (156, 330)).shadow(162, 328, 66, 18)
        trunk = (limb(158, 336, 180, 280, 146, 220, 38, 22) + limb(156, 328, 130, 342, 112, 340, 20, 5)
                 + limb(160, 328, 190, 342, 208, 336, 20, 5) + limb(148, 230, 110, 200, 72, 180, 20, 10)
                 + limb(146, 226, 140, 180, 168, 120, 19, 8) + limb(164, 262, 214, 232, 250, 200, 18, 9))
        puffs = ((256, 178, 46, 37), (62, 170, 48, 38), (206, 136, 47, 38), (110, 138, 50, 39), (252, 118, 36, 30),
                 (74, 102, 42, 34), (182, 84, 46, 38), (130, 62, 44, 36))
    mass(a, trunk, '#7A5548', 5)
    for n, p in enumerate(puffs):
        puff(a, *p, fill=fill, dark=mix(fill, .45, 'red' if fill == '#F2BDB6' else 'shade'), snow=snow, seed=n)
    x, y = a.pivot
    for dx, dy in ((-44, -2), (-30, 8), (38, 6), (52, -4), (12, 12)):
        a.flat(brush(x + dx * .8 - 4, y + dy, x + dx * .8, y + dy - 3, x + dx * .8 + 4, y + dy, 3.5), fill, cls='k1')
    return a


def maple(size=1, fill='#E0A04E', snow=False):
    """A broad crown like a parasol."""
    if size == 0:
        a = sized(128, 152, (64, 136)).shadow(68, 136, 30, 10)
        trunk = limb(63, 142, 66, 112, 62, 80, 14, 8)
        puffs = (38, 76, 27, 22), (90, 76, 27, 22), (64, 50, 38, 30)
    elif size == 1:
        a = sized(240, 288, (118, 266)).shadow(122, 264, 54, 16)
        trunk = (limb(118, 274, 124, 220, 116, 160, 30, 18) + limb(116, 206, 90, 180, 74, 150, 13, 8)
                 + limb(122, 198, 150, 176, 168, 150, 13, 8) + limb(118, 270, 96, 276, 84, 276, 14, 4)
                 + limb(120, 268, 142, 276, 154, 274, 14, 4))
        puffs = (56, 142, 42, 34), (186, 144, 42, 34), (120, 142, 44, 32), (78, 92, 50, 41), (160, 92, 50, 41), (118,
                58, 48, 38)
    else:
        a = sized(336, 382, (166, 344)).shadow(172, 342, 78, 21)
        trunk = (limb(166, 354, 174, 280, 162, 190, 46, 26) + limb(164, 262, 124, 226, 100, 190, 20, 11)
                 + limb(170, 250, 214, 220, 240, 188, 20, 11) + limb(164, 350, 134, 358, 112, 356, 22, 6)
                 + limb(170, 348, 202, 358, 222, 354, 22, 6))
        puffs = ((72, 184, 50, 40), (266, 186, 50, 40), (168, 190, 60, 38), (58, 124, 44, 38), (280, 126, 42, 37),
                 (112, 112, 62, 49), (224, 112, 60, 49), (166, 66, 64, 47))
    mass(a, trunk, 'wood', 7)
    for n, p in enumerate(puffs):
        puff(a, *p, fill=fill, dark=mix(fill, .5, 'redD'), snow=snow, seed=n + 20)
    return a


def twigs(x, y, w, low, n, seed):
    """n hanging willow twigs: they spring from a crown around (x, y), arch w to both sides and reach down to low."""
    r, d = random.Random(seed), ''
    for i in range(n):
        t = (i + .5) / n * 2 - 1
        end = x + t * w, low - abs(t) ** 3 * (low - y) * .18 - r.uniform(0, (low - y) * .24)
        d += limb(x + t * w * .5, y - w * .1, x + t * w * 1.02, y - w * .12, *end, w * .3, w * .13)
        d += ell(*end, w * .065)
    return d


def willow(size=1, fill='#A9C07A', snow=False):
    """Long hanging twigs."""
    dark = mix(fill, .42, 'leafD')
    if size == 1:
        a = sized(240, 288, (118, 266)).shadow(122, 264, 52, 15)
        trunk = limb(118, 272, 136, 214, 112, 120, 28, 16) + limb(118, 266, 98, 276, 84, 274, 15, 4) + limb(
            118, 266, 140, 276, 154, 272, 15, 4)
        crowns = (66, 106, 50, 206, 7), (176, 102, 52, 214, 7), (120, 74, 70, 176, 10)
    else:
        a = sized(336, 376, (168, 352)).shadow(172, 350, 72, 19)
        trunk = (limb(168, 360, 196, 280, 158, 150, 42, 22) + limb(166, 350, 140, 364, 118, 362, 22, 5)
                 + limb(170, 350, 204, 364, 224, 360, 22, 5))
        crowns = (84, 146, 66, 290, 8), (250, 140, 68, 304, 8), (122, 98, 72, 236, 9), (208, 94, 76, 232, 9)
    mass(a, trunk, 'soil', 6)
    for n, (x, y, w, low, count) in enumerate(crowns):
        mass(a, twigs(x, y, w, low, count, n + 2), dark if n < len(crowns) - 1 else fill, 4, 3.4, 'k1')
        puff(a, x, y - w * .16, w * .78, w * .46, fill, dark, snow, n + 3)
    return a


def cedar(size=1, fill='#5F8C70', snow=False):
    """A tall conifer of hanging tiers."""
    w, h, tiers = ((44, 132, 3), (66, 236, 4), (88, 330, 5))[size]
    a = sized(2 * w + 40, h + 40, (w + 20, h + 18)).shadow(w + 26, h + 18, w * .66, w * .18)
    x, foot = a.pivot
    mass(a, limb(x, foot + 4, x, foot - 20, x, foot - h * .3, w * .26, w * .2), 'woodD', 4)
    for i in range(tiers):
        half = w * (1 - i / (tiers + .6))
        low = foot - h * .13 - h * .8 * i / tiers * .92
        top = low - h * .8 / tiers * 1.75
        if i == tiers - 1:
            top = foot - h
        n = 5
        d = path('M%Q% %', (x, top), (x + half * .3, low - h * .1), (x + half, low))
        for k in range(n):
            step = 2 * half / n
            right = x + half - k * step
            d += path('Q% %', (right - step * .5, low + h * .05), (right - step, low + (0 if k == n - 1 else h * .02)))
        d += path('Q% %z', (x - half * .3, low - h * .1), (x, top))
        marks = ''.join(brush(x + half * k, low - h * .03, x + half * k * .9, low - h * .06, x + half * k * .7,
                              low - h * .1, 2.6)
                        for k in (-.6, -.2, .25, .62))
        cap = area(path('M%L%q% % % %t% %t% %z', (x, top - 9), (x - half * .62, low - h * .07), half * .2, h * .04,
                        half * .4, 0,
                        half * .42, 0, half * .42, 0), SNOW) if snow else ''
        a.form(d, fill, half * .16, half * .07, cls='k1', inside=area(marks, mix(fill, .5, 'leafD'), .7) + cap)
    return a


# kind: (drawing, colours of 春 夏 秋 冬; the plain picture shows the season of its best colour)
TREES = {
    '松树': (pine, ('#7FA76C', 'leaf', 'leaf', 'leaf'), '夏'),
    '桃树': (blossom, ('#F2BDB6', '#8DB377', '#D9B25E', '#A9A287'), '春'),
    '枫树': (maple, ('#A6C27A', '#7FA968', '#E0A04E', '#B98A5E'), '秋'),
    '柳树': (willow, ('#B9CC80', '#9DB873', '#D3C27A', '#B5AE86'), '夏'),
    '杉树': (cedar, ('#74A07C', '#5F8C70', '#5F8C70', '#5F8C70'), '夏'),
}
SEASONS = (                                        # the trees that are also shown out of their best season
    '松树_冬', '松树_大_冬', '枫树_夏', '枫树_大_夏', '柳树_秋', '杉树_秋', '杉树_冬', '杉树_大_冬')


def trees():
    """All trees as {name: drawing}."""
    found = {}
    for kind, (draw, colours, best) in TREES.items():
        for size, suffix in ((1, ''), (0, '_小'), (2, '_大')):
            if kind + suffix == '柳树_小':             # nobody plants one
                continue
            for season, colour in zip('春夏秋冬', colours):
                name = kind + suffix + ('' if season == best else '_' + season)
                if season == best or name in SEASONS:
                    found[name] = partial(draw, size, colour, season == '冬')
    return found


# --- bamboo, bushes, reeds ---------------------------------------------------------------------------------------

def bamboo_leaves(x, y, side, k=1):
    """A twig of three slim leaves that point to the right (side 1), to the left (-1) or upwards (0)."""
    d = ''
    for t, length in ((-24, 26), (14, 31), (52, 25)) if side else ((-62, 24), (-98, 28), (-134, 24), (-20, 24),
            (-166, 26)):
        t = math.radians(t)
        ex, ey = x + math.cos(t) * length * k * (side or 1), y + math.sin(t) * length * k * .85
        d += brush(x, y, (x + ex) / 2, (y + ey) / 2 - 4 * k, ex, ey, 5.6 * k)
    return d


def bamboo(stalks=((70, 150, 4), (96, 196, -2), (122, 168, 6), (46, 116, -6)), w=176, h=240):
    """A clump; each stalk is (x, height, lean)."""
    a = sized(w, h, (w / 2, h - 22)).shadow(w / 2 + 6, h - 20, w * .34, 12)
    foot = h - 20
    for n, (x, height, lean) in enumerate(stalks):
        y = foot - abs(x - w / 2) * .16 + n % 2 * 5
        top = x + lean * 3, y - height
        a.tube(path('M%Q% %', (x, y), (x, y - height / 2), top), 9, '#8FBF7C' if n % 2 else '#7DB07A', 3.5)
        joints, leaves = '', bamboo_leaves(*top, 0)
        for i in range(1, int(height // 28)):
            t = i * 28 / height
            jx, jy = x + lean * 3 * t * t, y - height * t
            joints += path('M% %h9', jx - 4.5, jy)
            if t > .42:
                leaves += bamboo_leaves(jx, jy, 1 if (i + n) % 2 else -1, .95)
        a.line(joints, 3, 'leafD')
        mass(a, leaves, '#6FA56B' if n % 2 else '#5F9A6C', 0, 2.6, 'k1')
    return widen(a, 26, 30)


def bush(berries=None, fill='leaf', w=1.0):
    """Three round clouds on the ground."""
    a = sized(round(104 * w) + 8, 88, (round(56 * w), 68)).shadow(60 * w, 70, 42 * w, 12)
    for n, (x, y, rx, ry) in enumerate(((30, 54, 19, 17), (80, 56, 18, 15), (56, 44, 25, 24))):
        puff(a, x * w, y, rx * w, ry, fill, seed=n + 7)
    if berries:
        for x, y in ((34, 50), (50, 36), (66, 44), (80, 54), (54, 58), (26, 58)):
            a.form(ell(x * w, y, 4.6), berries, 0, 0, 2.4, 0)
    return a


def blades(x, y, n, h, spread, w=6, seed=1):
    """A tuft of long blades as one path."""
    r = random.Random(seed)
    d = ''
    for i in range(n):
        t = (i - (n - 1) / 2) / max(1, (n - 1) / 2)
        height = h * (1 - .35 * abs(t)) * r.uniform(.85, 1.1)
        d += brush(x + t * spread * .25, y, x + t * spread * .4, y - height * .7, x + t * spread, y - height, w)
    return d


def reeds():
    """At the water's edge, with brown heads."""
    a = sized(104, 136, (52, 120)).shadow(54, 120, 30, 8)
    for x, y in ((34, 34), (54, 16), (74, 42)):
        a.cord(path('M% 118Q% 80 % %', 52 + (x - 52) * .4, x, x, y), 7, 3, 'leaf')
        a.form(path('M% %q5-5 10 0v24q-5 5-10 0z', x - 5, y), 'wood', 2, 1.5, 3, 1)
    return mass(a, blades(52, 122, 9, 84, 38, 7), 'leaf', 2, 3)


def tall_grass(c='leaf', flower=None):
    a = sized(88, 76, (44, 62)).shadow(46, 62, 26, 7)
    mass(a, blades(44, 64, 9, 48, 30, 6, 4), c, 2, 3, 'k1')
    if flower:
        for x, y in ((22, 26), (44, 14), (66, 28)):
            a.form(bumps(x, y, 6, 5.4, 5, .7, 2), flower, 0, 0, 2.6, 0).flat(ell(x, y, 2.4), 'gold')
    return a


def mushrooms():
    a = sized(80, 64, (40, 50)).shadow(42, 50, 26, 7)
    for x, y, r, c in ((26, 46, 10, 'red'), (56, 48, 8, 'redL'), (42, 40, 14, 'red')):
        a.form(path('M% %q2-8 0-12h%q-2 6 0 12z', x - r * .4, y + 6, r * .8), 'paper', 2, 0, 3)
        a.form(path('M% %q% % % %q% % % %q% % % %z', x - r, y - 4, 0, -r * 1.1, r, -r * 1.1, r, 0, r, r * 1.1, -r, 4,
                    -2 * r, 0),
               c, 3, 1.5, 3)
        a.flat(ell(x - r * .3, y - r * .8, 2.2) + ell(x + r * .4, y - r * .5, 1.7), 'white')
    return a


# --- rocks -------------------------------------------------------------------------------------------------------

def facets(d_light, d_dark):
    """The planes of a rock, for form(inside=...)."""
    return area(d_light, 'glow', .4) + area(d_dark, 'shade', .2)


def rock(kind=0, fill='stone', moss='leaf'):
    """A boulder: 0 broad, 1 tall, 2 flat, 3 a leaning slab. Class k1: the stone, k2: moss or snow."""
    w, h, body, light, dark, cap = (
        (128, 104, 'M14 84l8-38 24-26 30-4 24 18 14 32-2 20q-50 12-98-2z', 'M22 46l24-26 14 12-10 24-28 10z',
         'M76 16l24 18 14 32-2 24-34 4 6-40z', 'M24 44l22-24 30-4 14 10q-16 0-22 10t-22 6t-22 2z'),
        (104, 152, 'M18 132l4-52 12-48 18-20 20 10 14 44 4 62q-34 14-72 4z', 'M34 32l18-20 8 18-8 42-24 20z',
         'M72 22l14 44 4 64-30 8 6-60z', 'M30 46l4-14 18-20 20 10 6 18q-12-8-18 2t-14 4t-16 0z'),
        (144, 80, 'M12 62l16-26 38-16 40 6 24 24 2 12q-56 14-120 0z', 'M28 36l38-16 12 10-28 18-34 8z',
         'M106 26l24 24 2 14-44 6 6-26z', 'M30 35l36-15 40 6 8 9q-20-4-30 4t-30 2t-24-6z'),
        (120, 132, 'M16 112l16-36 36-60 22 4 10 40-6 52q-40 12-78 0z', 'M32 76l36-60 8 30-22 40-34 14z',
         'M90 20l10 40-6 54-28 4 12-58z', 'M50 46l18-30 22 4 4 18q-10-6-18 4t-26 4z'))[kind]
    a = sized(w, h, (w / 2, h - 18)).shadow(w / 2 + 6, h - 16, w * .42, h * .09 + 4)
    return a.form(body, fill, 7, 0, cls='k1', inside=facets(light, dark) + (area(cap, moss, 1, 'k2') if moss else ''))


def isle(kind=0):
    """A rock that floats in the clouds, with what grows on it. Its pivot is the middle of its top."""
    w, deep, things = (
        (300, 170, ((partial(pine, 1), 146, 70, .72), (bush, 78, 92, .8), (rock, 214, 84, .5))),
        (210, 120, ((partial(blossom, 0), 104, 54, .95), (partial(tall_grass, 'leaf', 'white'), 58, 66, .7))))[kind]
    up = 210
    top = up + w * .22
    a = Collage(w, round(top + deep) + 16)
    a.pivot = w / 2, top
    r, under = random.Random(kind), []
    for i in range(12):                                # hanging rock, longest in the middle
        t = i / 11
        under.append((w - 14 - t * (w - 28), top + 8 + deep * math.sin(t * math.pi) ** .8 * r.uniform(.55, 1)))
    sides = ''.join(brush(w * t, top + 20, w * t + 4, top + deep * .4, w * (.5 + (t - .5) * .8), top + deep * .7, 6)
                    for t in (.2, .36, .52, .68, .82))
    a.form(poly([(14, top), *((x, y) for x, y in under[::-1]), (w - 14, top)], .02), 'stone', 9, 0, 4,
           inside=area(sides, 'stoneD', .8))
    lid = bumps(w / 2, top, w / 2 - 18, w * .19, 15, .08, kind)
    a.g('transform="translate(0 9)"').form(lid, 'soil', 0, 0, 4).end()
    a.form(lid, 'grass', 0, 5, 4, 0, inside=area(ell(w * .42, top - 6, w * .26, w * .07), 'grassL', .7))
    for draw, x, y, k in sorted(things, key=lambda t: t[2]):
        a.put(draw, x, up + y, k)
    return a


# --- clouds ------------------------------------------------------------------------------------------------------

def cloud(kind=0, fill='white', line_colour='slateL', op=.95):
    """Flat clouds with a curl: 0 small, 1 long, 2 a bank to cover the map's rim, 3 a thin veil without curls."""
    w, h, d, curls = (
        (260, 120, 'M14 92q-6-30 30-32q8-36 48-34q26-26 58-4q40-12 54 22q44-4 42 32q4 18-14 22q-110 22-204 4'
         'q-14-2-14-10z',
         'M66 74q8-18 28-12t10 22q-9 8-15 0M150 62q12-20 34-10t8 26q-12 10-18-1'),
        (460, 130, 'M10 100q4-26 44-26q16-30 62-22q30-34 84-14q40-26 84 4q50-12 74 22q56-6 74 26q26 6 18 18'
         'q-210 26-428 4q-14-4-12-12z',
         'M104 82q10-20 32-12t12 24q-10 8-17 0M232 70q12-24 38-14t10 30q-13 10-20-2M356 88q8-14 24-10t10 20'),
        (760, 260, 'M8 200q-4-50 50-56q16-60 84-56q30-54 108-38q50-46 122-10q60-36 124 6q70-20 98 40q70-6 86 52'
         'q62 4 62 58q14 30-20 36q-350 44-690 0q-26-8-24-32z',
         'M120 160q14-30 48-18t18 38q-16 12-26 0M300 110q20-38 62-20t18 48q-20 14-30-4'
         'M480 150q16-32 52-18t16 40q-16 12-26-2M610 190q12-20 36-12t12 28'),
        (620, 110, 'M6 62q70-30 170-24q80-26 180-8q120-14 254 26q-60 34-180 26q-90 20-190 6q-150 10-234-26z', ''))[kind]
    a = sized(w, h, (w / 2, h / 2)).flat(d, fill, op, 'k1')
    return a.line(curls, 4.5, line_colour, .7, 'k2s') if curls else a


# --- debris that can be cleared ----------------------------------------------------------------------------------

def stump():
    """Pivot 67,78."""
    a = sized(136, 104, (67, 78)).shadow(74, 80, 50, 17)
    bark = brush(46, 52, 44, 66, 38, 74, 2.5) + brush(66, 58, 66, 72, 68, 84, 2.5) + brush(84, 54, 88, 68, 96, 76, 2.5)
    a.form('M34 40q2 26-16 36q10 8 24 2q6 14 24 10q14 8 24-4q16 4 26-6q-18-10-16-38z', 'wood', 8,
           inside=area(bark, 'woodD'))
    a.form(ell(67, 38, 34, 17), '#E2BE86', 0, 3, heavy=0)
    a.line(ell(66, 38, 20, 9.5), 2.8, 'wood').line(ell(65, 38, 8, 4), 2.8, 'wood')
    a.brush((67, 38, 84, 34, 96, 41, 2), c='woodD')
    a.form('M96 62q-2-14 10-16q14 2 12 14q-12 4-22 2z', 'red', 3, 2, 3.5)
    a.flat(ell(104, 53, 2.6) + ell(111, 56, 2), 'white')
    return a.brush((24, 84, 20, 72, 14, 68, 4), (26, 84, 27, 70, 32, 64, 4), c='leafD')


def rocks():
    """Pivot 72,86."""
    a = sized(136, 112, (72, 86)).shadow(74, 88, 54, 17)
    cracks = brush(54, 48, 44, 54, 38, 68, 2.2) + brush(54, 48, 62, 58, 68, 66, 2)
    a.form('M22 84q-4-22 10-38q10-22 30-24q18 4 24 22q10 12 8 40q-36 12-72 0z', 'stone', 11, 5,
           inside=area('M62 22l-8 26 14 18 26 4V10z', 'shade', .17) + area(cracks, 'ink2'))
    a.form('M76 92q-4-20 14-26q22-2 28 24q-20 10-42 2z', 'stoneL', 7, 3)
    a.form('M14 94q0-14 14-14q12 2 12 14q-14 6-26 0z', 'stoneL', 5, 2, 4)
    a.flat('M30 46q10-22 32-24q10 2 16 10q-14-2-22 6t-26 8z', 'leaf')
    return a.brush((100, 98, 98, 84, 92, 80, 3.5), (102, 98, 104, 84, 110, 78, 3.5), c='leafD')


def fallen_log():
    """A grey dead trunk lying across the cell."""
    a = sized(152, 112, (74, 78)).shadow(82, 82, 62, 17)
    mass(a, limb(66, 52, 66, 34, 80, 18, 10, 5) + limb(74, 38, 84, 34, 92, 34, 6, 3), '#A98E74', 3)
    marks = brush(48, 50, 74, 60, 104, 78, 3.4) + brush(40, 62, 60, 70, 84, 82, 3) + brush(76, 58, 84, 62, 92, 70, 2.4)
    a.form('M30 38l82 40q12 14-2 26l-84-38q-14-16 4-28z', '#A98E74', 8, 4, inside=area(marks, 'soilD', .8))
    a.form(ell(112, 90, 13, 15), '#E2BE86', 0, 3, heavy=0).line(ell(112, 90, 6.5, 8), 2.6, 'wood')
    a.flat('M30 38l26 13q-6 9-16 4t-18 0q0-12 8-17z', 'leaf')
    return a.brush((36, 90, 32, 78, 26, 74, 4), (38, 90, 40, 78, 46, 72, 4), (128, 100, 134, 90, 140, 88, 3.5),
                   c='leafD')


def dead_trunk():
    """A broken trunk, still standing, with a knot-hole and a bare branch."""
    a = sized(136, 176, (64, 150)).shadow(72, 150, 44, 14)
    mass(a, limb(76, 86, 98, 80, 110, 54, 12, 5) + limb(100, 72, 112, 72, 120, 66, 6, 3)
         + limb(48, 104, 34, 98, 26, 82, 9, 4),
         '#8E7562', 3)
    bark = (brush(52, 140, 56, 100, 52, 60, 3.6) + brush(78, 138, 72, 110, 76, 76, 3)
            + brush(64, 66, 62, 54, 64, 44, 2.6))
    a.form('M24 152q18-10 18-40l0-62 8-22 8 16 10-26 8 24 8-8q2 40 0 78q2 30 18 40q-38 16-78 0z', '#8E7562', 9, 4,
           inside=area(bark, 'soilD', .85))
    a.form(ell(63, 98, 8, 11), 'ink', 0, 0, 3, 0)
    a.form('M84 124q2-12 16-10q8 8 0 14q-10 2-16-4z', 'gold', 3, 0, 3)
    return a.brush((28, 160, 22, 146, 16, 142, 4), (30, 160, 32, 146, 38, 140, 4), c='leafD')


def dry_grass():
    a = sized(136, 104, (68, 82)).shadow(72, 84, 50, 14)
    mass(a, blades(38, 86, 7, 46, 26, 7, 3) + blades(98, 88, 7, 42, 24, 7, 5), '#CDAE6A', 2, 3.2)
    mass(a, blades(68, 92, 9, 72, 38, 8, 7), '#E0C583', 3, 3.5)
    return a.brush((44, 84, 52, 66, 50, 52, 3), (88, 86, 84, 66, 92, 52, 3), (66, 88, 62, 62, 66, 38, 3), c='soil',
                   op=.7)


class Plot(Collage):
    """An overgrown plot of 5 x 5 cells; things(i, j, ...) are placed in cells and sorted by their foot."""

    def __init__(self, ground_colour, up=250):
        super().__init__(704, up + 352)
        self.pivot = building_pivot(5, 5, self.h)
        cx, cy = self.pivot
        rim = random.Random(ground_colour)
        pts = []
        for (ax, ay), (bx, by) in (((0, -148), (296, 0)), ((296, 0), (0, 148)), ((0, 148), (-296, 0)),
                                   ((-296, 0), (0, -148))):
            for i in range(6):
                k = 1 + rim.uniform(-.04, .03)
                pts.append((cx + (ax + (bx - ax) * i / 6) * k, cy + (ay + (by - ay) * i / 6) * k))
        d = 'M' + xy(pts[0])
        for p, q in zip(pts, pts[1:] + pts[:1]):
            m = (p[0] + q[0]) / 2, (p[1] + q[1]) / 2
            d += path('Q% %', (cx + (m[0] - cx) * 1.06, cy + (m[1] - cy) * 1.06 + 2), q)
        self.g('transform="translate(0 4)"').flat(d + 'z', mix(ground_colour, .3), .8).end().flat(d + 'z',
                ground_colour)

    def cell(self, i, j):
        return self.pivot[0] + (i - j) * 64, self.pivot[1] + (i + j - 5) * 32

    def fill(self, things):
        """things: (drawing, i, j, scale, mirrored)"""
        for draw, i, j, k, flip in sorted(things, key=lambda t: t[1] + t[2]):
            self.put(draw, *self.cell(i, j), k, flip)
        return self


def wild_plot(kind):
    """Land that waits to be cleared: 0 thicket, 1 boulders, 2 dead wood and dry grass, 3 bamboo, 4 marsh."""
    dead, dry, stone = dead_trunk, dry_grass, rocks
    berry, plain = partial(bush, 'red'), bush
    sets = (
        ('#9DB07A', ((cedar, 1, .9), (maple_green, 1.6, 3.7), (cedar, 3, 1.2), (plain, .7, 2.4), (berry, 2.5, 2.4),
                     (small_pine, 4.2, 2.3), (stone, 3.8, 4), (plain, 4.4, 3.4), (dry, 2.6, 4.4),
                     (fallen_log, 3.3, 3.1),
                     (fern, 2, 1.6), (mushrooms, 4.4, 4.4), (berry, 1.2, 4.5), (plain, 4.3, 1.2))),
        ('#B9B38F', ((tall_rock, 1, 1.2), (rock, 2.4, .9), (broad_rock, 1.2, 3), (stone, 3.8, 1.4), (slab, 2.7, 2.4),
                     (rock, 4, 3), (dry, 1.8, 4.2), (tall_rock, 2.9, 3.8), (stone, 4.2, 4.3), (plain, .8, 4.4),
                     (tall_grass, 3.4, 2), (tall_grass, 2, 1.9), (dead, 4.4, 2.1))),
        ('#C4B98A', ((dead, 1, 1), (dry, 2, .8), (dead, 3.2, 1.3), (fallen_log, 1.5, 2.4), (dry, .8, 3.2),
                     (stump, 2.8, 2.5),
                     (dry, 4.2, 1.6), (dead, 1.6, 4), (dry, 3.7, 3), (stone, 2.8, 3.9), (fallen_log, 4.1, 4),
                     (dry, 4.4, 3),
                     (tall_dry, 2.1, 1.6), (tall_dry, 3.1, 4.6), (dry, 2.2, 4.6))),
        ('#A9BC82', ((bamboo, .9, .9), (bamboo, 2.4, .9), (bamboo, .8, 2.5), (stone, 2.2, 2.2), (bamboo, 3.9, 1.2),
                     (fern, 3.2, 2.1),
                     (bamboo, 1.5, 3.9), (bamboo, 3.2, 3), (plain, 4.4, 2.3), (fern, 2.4, 3.2), (bamboo, 4.3, 3.6),
                     (stone, 3.1, 4.3),
                     (plain, 1.1, 4.6), (tall_grass, 4.4, 4.4))),
        ('#9FB58E', ((small_willow, 1, 1), (reeds, 2.2, .8), (plain, 3.5, .9), (reeds, .8, 2.4), (reeds, 3.9, 2.2),
                     (stone, 1, 3.7),
                     (reeds, 1.9, 3.9), (small_willow, 4.2, 1.6), (fern, 3, 4), (reeds, 4.1, 3.3), (dead, 2.6, 4.5),
                     (plain, 4.2, 4.2))),
    )[kind]
    a = Plot(sets[0])
    if kind == 4:
        x, y = a.cell(2.5, 2.4)
        a.flat(bumps(x, y + 2, 118, 52, 11, .25, 4), 'soil').flat(bumps(x, y + 8, 114, 48, 11, .25, 4), '#7FAFA6')
        a.brush((x - 60, y + 10, x - 40, y + 2, x - 16, y + 10, 4),
                (x + 10, y + 26, x + 30, y + 18, x + 56, y + 26, 4), c='waterL')
        for dx, dy in ((-40, 28), (30, -8), (62, 8)):
            a.flat(ell(x + dx, y + dy, 15, 7.5), 'leaf')
    r = random.Random(kind)
    return a.fill([(d, i, j, r.uniform(.86, 1.02), r.random() < .5) for d, i, j in sets[1]])


maple_green, small_pine, small_willow = partial(maple, 1, '#7FA968'), partial(pine, 0), partial(willow, 0)
tall_rock, broad_rock, slab = partial(rock, 1), partial(rock, 2), partial(rock, 3)
fern, tall_dry = partial(tall_grass, '#5E8E6B'), partial(tall_grass, '#CDAE6A')
RED_STONE, DARK_STONE = '#B97C62', '#6F7F96'

PICTURES = {
    **trees(),
    '竹丛': bamboo,
    '竹丛_小': partial(bamboo, ((44, 92, -4), (66, 118, 3)), 112, 160),
    '竹丛_大': partial(bamboo, ((60, 180, -5), (92, 236, -3), (124, 214, 2), (156, 250, 4), (186, 190, 7), (36, 130, -8)),
                    232, 300),
    '灌木': bush,
    '灌木_果': partial(bush, 'red'),
    '灌木_花': partial(bush, 'pink', '#8DB377'),
    '花树_粉': partial(bush, None, '#F2BDB6'),
    '花树_白': partial(bush, 'pink', '#FBF1E2'),
    '花树_黄': partial(bush, None, '#EBD07A'),
    '灌木_秋': partial(bush, None, '#D39A55'),
    '灌木_雪': partial(bush, None, '#DFE7E6'),
    '芦苇': reeds,
    '高草': tall_grass,
    '高草_枯': tall_dry,
    '蕨草': fern,
    '花丛_白': partial(tall_grass, 'leaf', 'white'),
    '花丛_粉': partial(tall_grass, 'leaf', 'pink'),
    '花丛_紫': partial(tall_grass, 'leaf', '#B79BD0'),
    '蘑菇': mushrooms,
    **{'岩石_%d%s' % (kind + 1, suffix): partial(rock, kind, fill, moss) for kind in range(4)
       for suffix, fill, moss in (('', 'stone', 'leaf'), ('_雪', 'stone', SNOW), ('_赤', RED_STONE, None),
                                  ('_幽', DARK_STONE, '#7FA6A8')) if suffix != '_雪' or kind in (0, 2)},
    **{'浮岛_%d' % (kind + 1): partial(isle, kind) for kind in range(2)},
    '天色': lambda: sized(64, 64, (32, 32)).flat('M0 0h64v64h-64z', '#D5E4DA'),
    '云_1': cloud,
    '云_2': partial(cloud, 1),
    '云海': partial(cloud, 2),
    '清除小石头': rocks,
    '清除枯木': fallen_log,
    '清除枯木桩': stump,
    '清除枯木柱': dead_trunk,
    '清除枯草': dry_grass,
    '清除地块': partial(wild_plot, 0),
    **{'清除地块_%d' % (kind + 1): partial(wild_plot, kind) for kind in range(1, 5)},
}
