"""Decorations to buy and place, and the treasure box. FOOTPRINT gives their cells (1 cell = 2 x 2 path cells)."""
import math
from functools import partial

from kit.ink import *
from kit.ornament import ruyi
from land import nature
from land.nature import SNOW, bumps, limb, mass

FOLDER = 'decorations'


def cell(up):
    """A canvas for one cell; the object stands at a.pivot."""
    return Iso(1, 1, up)


def round_slab(a, x, y, w, h, fill, top, lw=None, cls=None):
    """A round stone of half width w and height h, its foot around (x, y)."""
    d = path('M% %v%a% % 0 0 0 % 0v%z', x - w, y - h, h, w, w * .5, 2 * w, -h)
    a.form(d, fill, 6, 0, lw, cls=cls)
    a.form(ell(x, y - h, w, w * .5), top, 0, 3, lw, 0)


# --- lanterns ----------------------------------------------------------------------------------------------------

def stone_lantern():
    a = cell(120)
    x, y = a.pivot
    a.shadow(x + 8, y + 4, 40, 13)
    round_slab(a, x, y + 6, 32, 12, 'stone', 'stoneL')
    a.form(path('M% %h18l4-44h-26z', x - 9, y - 4), 'stone', 5, 2)
    a.form(path('M% %h52l-8 12h-36z', x - 26, y - 56), 'stoneL', 4, 2)
    a.form(path('M% %h34v28h-34z', x - 17, y - 84), 'stone', 4, 0)
    a.form(path('M% %h16v16q-8 6-16 0z', x - 8, y - 78), 'goldL', 0, 0, 3.5, 0)
    a.flat(ell(x, y - 69, 4, 5), 'gold')
    a.form(path('M% %q20-4 30-30q6-6 12 0q10 26 30 30q4 8-4 10q-32 8-64 0q-8-2-4-10z', x - 36, y - 90), 'stone', 7, 4)
    a.form(ell(x, y - 126, 7, 8), 'stoneL', 2, 1.5, 3.5)
    a.flat(path('M% %q16-6 22-22q8 2 6 10q-8 14-28 12z', x - 30, y - 91), 'leaf')
    return a


def hanging(a, x, y, k=1):
    """A red lantern with gold caps that hangs from (x, y)."""
    a.line(path('M% %v%', x, y, 12 * k), 3)
    a.form(ell(x, y + 30 * k, 20 * k, 18 * k), 'red', 6 * k, 4 * k)
    a.line(path('M% %q-9 18 0 36M% %q9 18 0 36', x - 6 * k, y + 12 * k, x + 6 * k, y + 12 * k), 2.4, 'redD')
    for top in (y + 10 * k, y + 46 * k):
        a.form(path('M% %h%v%h%z', x - 9 * k, top, 18 * k, 6 * k, -18 * k), 'gold', 0, 0, 3, 0)
    a.line(path('M% %v%M% %v%M% %v%', x, y + 53 * k, 17 * k, x - 4, y + 53 * k, 11 * k, x + 4, y + 53 * k, 11 * k), 3,
           'gold')


def red_lantern():
    a = cell(150)
    x, y = a.pivot
    a.shadow(x + 8, y + 3, 34, 11)
    round_slab(a, x + 18, y + 4, 20, 10, 'stone', 'stoneL')
    a.tube(path('M% %v-136', x + 18, y - 6), 8, 'wood')
    a.tube(path('M% %q-24-12-66 2', x + 36, y - 138), 7, 'wood')
    a.form(ell(x + 18, y - 148, 6), 'gold', 0, 1.5, 3.5)
    hanging(a, x - 22, y - 138, 1.15)
    return a


# --- fences: they run along x through the middle of the cell and meet at its edges --------------------------------

def bamboo_fence():
    a = cell(70)
    a.flat(a.quad((0, .5, 0), (1, .5, 0), (1.06, .62, 0), (.06, .62, 0), bow=0), 'shade', .24)
    for i in range(8):
        px, py = a.P((i + .5) / 8, .5)
        h = 56 - i % 2 * 8
        a.tube(path('M% %v%', px, py, -h), 5, '#A9C27A' if i % 2 else '#C3CC86', 3)
        a.line(path('M% %h5M% %h5', px - 2.5, py - h * .35, px - 2.5, py - h * .7), 2.4, 'leafD')
    for z in (16, 40):
        a.tube(path('M%L%', a.P(.01, .5, z), a.P(.99, .5, z)), 5, '#B8C57E', 3)
    for u in (.19, .69):
        px, py = a.P(u, .5, 40)
        a.line(path('M% %l8 8M% %l8-6', px - 4, py - 5, px - 4, py + 5), 3, 'soil')
    return a


def wood_fence():
    a = cell(70)
    a.flat(a.quad((0, .5, 0), (1, .5, 0), (1.06, .62, 0), (.06, .62, 0), bow=0), 'shade', .24)
    for z in (14, 38):
        a.form(a.quad((.01, .5, z), (.99, .5, z), (.99, .5, z + 11), (.01, .5, z + 11), bow=.01), 'woodL', 3, 2, 3.5)
    for u in (.25, .75):
        px, py = a.P(u, .5)
        a.form(path('M% %v-56l7-9 7 9v60q-7 4-14 0z', px - 7, py), 'wood', 4, 2, 3.5)
        a.flat(ell(px, py - 20, 2) + ell(px, py - 44, 2), 'woodD')
    return a


def stone_rail():
    a = cell(80)
    a.flat(a.quad((0, .5, 0), (1, .5, 0), (1.06, .64, 0), (.06, .64, 0), bow=0), 'shade', .24)
    a.form(a.quad((.01, .5, 0), (.99, .5, 0), (.99, .5, 42), (.01, .5, 42), bow=0), 'stoneL', 0, 0, 3.5)
    a.g('transform="matrix(1 .5 0 1 %s)"' % xy(a.P(.5, .5, 20)))     # an opening like a cloud
    a.form('M-8 4q-6-8 2-12q6-8 12 0q8 4 2 12z', 'stoneD', 0, 0, 2.6, 0).end()
    a.tube(path('M%L%', a.P(.01, .5, 46), a.P(.99, .5, 46)), 8, 'white', 3.5)
    for u in (.25, .75):
        px, py = a.P(u, .5)
        a.form(path('M% %v-58h16v62q-8 4-16 0z', px - 8, py), 'stoneL', 5, 2, 3.5)
        a.form(path('M% %q-8-8 0-14q4-10 9-10q5 0 9 10q8 6 0 14z', px - 9, py - 56), 'white', 4, 2, 3.5)
    return a


# --- plants ------------------------------------------------------------------------------------------------------

def ring(a, x, y, w, front, fill='stone', top='stoneL'):
    """The round stone kerb of a tree or bed: first its back half with the soil, after the plant its front half."""
    if not front:
        a.shadow(x + 9, y + 8, w * 1.05, w * .54)
        a.form(ell(x, y - 8, w, w * .5), top, 0, 0).form(ell(x, y - 6, w * .82, w * .4), 'soil', 0, 0, 3, 0)
        return
    d = path('M% %v12a% % 0 0 0 % 0v-12a% % 0 0 1 % 0', x - w, y - 8, w, w * .5, 2 * w, w, w * .5, -2 * w)
    a.form(d, fill, 7, 0)
    a.line(''.join(path('M% %v11', x + w * c, y - 7 + w * .5 * math.sqrt(1 - c * c))
                   for c in (-.8, -.4, .05, .5, .84)), 2.8, 'stoneD')
    lip = path('M% %a% % 0 0 0 % 0h%a% % 0 0 1 % 0z', x - w, y - 8, w, w * .5, 2 * w, -w * .18, w * .82, w * .4,
               -w * 1.64)
    a.form(lip, top, 0, 0, 3.5, 0)


class Planted(Iso, Collage):
    """An Iso canvas on which other drawings can be placed."""

    def __init__(self, w, h, up):
        Iso.__init__(self, w, h, up)
        self.known = {}


def tree_in_ring(tree, up, w=62, k=1, dy=0, extra=None):
    """A tree of nature.py in a stone ring on 2 x 2 cells."""
    a = Planted(2, 2, up)
    x, y = a.pivot
    ring(a, x, y, w, False)
    if extra:
        extra(a, x, y)
    a.put(tree, x, y + dy, k)
    ring(a, x, y, w, True)
    return a


def pine_on_rock():
    """An old pine that grows out of a rock, with a long branch."""
    a = Iso(2, 2, 190)
    x, y = a.pivot
    a.shadow(x + 10, y + 8, 80, 30)
    mass(a, limb(x - 8, y - 24, x - 40, y - 80, x + 10, y - 112, 28, 18) + limb(x + 4, y - 104, x + 50, y - 140, x + 6,
            y - 176, 19, 9)
         + limb(x + 2, y - 108, x + 50, y - 116, x + 96, y - 92, 14, 7) + limb(x - 20, y - 80, x - 50, y - 100, x - 70,
                 y - 98, 12, 6), 'wood', 6)
    a.brush((x - 16, y - 36, x - 34, y - 74, x - 4, y - 104, 4), c='woodD')
    for p in ((x + 92, y - 86, 44, 26), (x - 66, y - 92, 42, 28), (x + 40, y - 128, 44, 28), (x - 12, y - 158, 52, 32),
              (x + 16, y - 192, 36, 26)):
        nature.pad(a, *p)
    light, dark = path('M% %l20-28 24-4-10 40-40 10z', x - 56, y - 4), path('M% %l30 20 14 30-50 10z', x + 26, y - 40)
    a.form(path('M% %l10-30 26-20 30 8 22-8 30 16 14 34q-64 34-132 0z', x - 66, y + 8), 'stone', 9, 5,
           inside=area(light, 'glow', .3) + area(dark, 'shade', .18))
    a.flat(path('M% %q10-18 26-20q14 4 28 8q12-10 24-6q-4 14-22 12t-26 8t-30-2z', x - 50, y - 22), 'leaf')
    a.form(path('M% %q4-16 18-14q14 2 14 16q-16 8-32-2z', x + 50, y + 22), 'stoneL', 5, 2)
    return a


def bamboo_bed():
    """Bamboo in a long wooden box with white pebbles."""
    a = Planted(1, 1, 200)
    x, y = a.pivot
    a.cast_shadow(.1, .9, .1, .9, .2).box(.1, .9, .1, .9, 0, 20, 'woodL', 'soilD')
    a.flat(''.join(ell(*a.P(u, v, 20), 6, 3.4)
                   for u, v in ((.25, .3), (.45, .25), (.7, .3), (.3, .6), (.55, .7), (.75, .6), (.5, .5))), 'white')
    a.put(partial(nature.bamboo, ((36, 110, -5), (58, 156, -2), (80, 134, 4), (98, 92, 6)), 132, 200), x, y - 16)
    a.tube(path('M%L%L%', a.P(.1, .9, 20), a.P(.9, .9, 20), a.P(.9, .1, 20)), 5, 'woodL', 3.5)
    return a


def plum_tree():
    """A crooked, nearly bare black tree with single red blossoms."""
    a = Iso(2, 2, 190)
    x, y = a.pivot
    ring(a, x, y, 58, False, top=SNOW)
    trunk = (limb(x - 2, y + 2, x - 34, y - 50, x + 4, y - 84, 26, 17) + limb(x, y - 78, x + 44, y - 104, x + 20,
            y - 152, 17, 8)
             + limb(x + 2, y - 84, x - 44, y - 96, x - 66, y - 134, 13, 6)
             + limb(x - 36, y - 100, x - 70, y - 92, x - 92, y - 98, 8, 4)
             + limb(x + 22, y - 106, x + 62, y - 100, x + 92, y - 124, 11, 5)
             + limb(x + 60, y - 106, x + 84, y - 90, x + 98, y - 84, 7, 4)
             + limb(x + 24, y - 140, x - 2, y - 170, x - 22, y - 182, 8, 4)
             + limb(x + 22, y - 146, x + 44, y - 176, x + 60, y - 182, 7, 4)
             + limb(x - 54, y - 118, x - 44, y - 144, x - 34, y - 156, 7, 4))
    mass(a, trunk, '#6B4E46', 4)
    a.sym('f', lambda: a.form(bumps(0, 0, 9, 8.4, 5, 1.25, 3), '#DE5A4E', 2, 2, 3, 1).flat(ell(0, 0, 3.2), 'goldL'))
    a.sym('b', lambda: a.form(ell(0, 0, 4), 'redL', 0, 0, 2.4, 0))
    for dx, dy in ((-92, -100), (-74, -112), (-64, -136), (-34, -158), (-46, -132), (-22, -184), (2, -170), (60, -184),
                   (40, -166), (22, -130),
                   (92, -126), (74, -108), (98, -84), (54, -110), (-14, -96), (30, -156), (-58, -110), (70, -96),
                   (10, -116)):
        a.use('f', x + dx, y + dy)
    for dx, dy in ((-82, -88), (-56, -150), (10, -186), (48, -192), (104, -112), (84, -76), (-26, -110)):
        a.use('b', x + dx, y + dy)
    ring(a, x, y, 58, True)
    return a


def flower_bed():
    """2 x 2 cells."""
    a = Iso(2, 2, 50)
    x, y = a.pivot
    ring(a, x, y, 92, False)
    a.form(bumps(x, y - 16, 74, 36, 15, .3, 2), 'leaf', 10, 4, inside=area(nature.ticks(x, y - 8, 70, 60), 'leafD', .8))
    for n, (c, heart) in enumerate((('red', 'goldL'), ('white', 'gold'), ('pink', 'red'))):
        def blossom(c=c, heart=heart):
            a.form(bumps(0, 0, 11.5, 9.2, 5, 1.2, 4), c, 3, 2, 3.2).flat(ell(0, -1, 4.4, 3.4), heart)
        a.sym('f%d' % n, blossom)
    rows = ((0, -46, 1), (-34, -38, 2), (34, -38, 2), (-60, -20, 0), (-17, -25, 1), (18, -25, 1), (60, -20, 0),
            (-38, -5, 0), (0, -6, 2), (38, -5, 0), (-18, 12, 2), (19, 12, 2))
    for dx, dy, n in rows:
        a.use('f%d' % n, x + dx, y + dy)
    ring(a, x, y, 92, True)
    return a


def lotus_flower(a, x, y, k=1, c='pink'):
    """An open lotus seen a little from above."""
    def petal(t, length, w, fill):
        t = math.radians(t)
        ex, ey = x + math.cos(t) * length * k, y - math.sin(t) * length * k
        nx, ny = -math.sin(t) * w * k, -math.cos(t) * w * k
        mx, my = x + math.cos(t) * length * k * .55, y - math.sin(t) * length * k * .55
        a.form(path('M%Q% %Q% %z', (x, y), (mx + nx, my + ny), (ex, ey), (mx - nx, my - ny), (x, y)), fill, 0, 0, 3, 0)
    for t in (18, 162, 50, 130, 90):
        petal(t, 34 if t != 90 else 36, 17, c)
    for t in (-6, 186, 34, 146, 68, 112):
        petal(t, 24, 13, mix(c, .45, 'white'))
    a.form(ell(x, y - 5 * k, 7 * k, 4.4 * k), 'gold', 0, 0, 2.6, 0)


def lotus():
    """Leaves and blossoms that stand above the water."""
    a = cell(110)
    x, y = a.pivot
    a.flat(ell(x, y + 4, 56, 22), 'waterD', .35)
    stems = ((-8, 0, -18, -74), (24, 4, 34, -46), (-30, 6, -38, -34), (10, 10, 14, -22))
    a.line(''.join(path('M% %Q% %', x + p, y + q, (x + s, y + q - 20), (x + s, y + t)) for p, q, s, t in stems), 7)
    a.line(''.join(path('M% %Q% %', x + p, y + q, (x + s, y + q - 20), (x + s, y + t)) for p, q, s, t in stems), 3.4,
           'leaf')
    for dx, dy, w in ((34, -48, 27), (-38, -36, 25)):
        a.form(path('M% %q% % % -3q% % % 3q% % % 8q% % % -8z', x + dx - w, y + dy, w * .6, -13, w, w * .5, -7, w,
                    -w * .4, 14, -w, -w * .7, 4, -w),
               '#7DB58C', 5, 3)
        a.brush((x + dx, y + dy, x + dx - w * .4, y + dy + 2, x + dx - w * .8, y + dy + 1, 2.4),
                (x + dx, y + dy, x + dx + w * .4, y + dy, x + dx + w * .8, y + dy + 1, 2.4), c='leafD', op=.7)
    lotus_flower(a, x - 16, y - 72, 1.05)
    a.form(path('M% %q-12-12 2-30q14 18 2 30z', x + 12, y - 18), 'pink', 3, 2, 3)
    for dx, dy, w in ((-34, 12, 17), (22, 16, 22)):
        pad = path('M% %l% %a% % 0 1 1 % %z', x + dx, y + dy, w * .9, -w * .26, w, w * .5, -w * .5, -w * .2)
        a.form(pad, '#86B58B', 3, 2, 3)
    return a


def water_lily():
    """Flat round leaves with violet stars."""
    a = cell(40)
    x, y = a.pivot
    a.flat(ell(x + 3, y + 5, 60, 26), 'waterD', .35)
    for dx, dy, w in ((-26, -10, 26), (28, -6, 24), (2, 12, 30), (42, 12, 12), (-46, 10, 13)):
        pad = path('M% %l% %a% % 0 1 1 % %z', x + dx, y + dy, w * .9, -w * .26, w, w * .5, -w * .5, -w * .2)
        a.form(pad, '#7DB58C' if w > 20 else '#9CC79A', 4, 2, 3.5)
    lotus_flower(a, x - 22, y - 8, .62, '#B79BD0')
    lotus_flower(a, x + 22, y + 8, .78, '#B79BD0')
    return a


# --- stones ------------------------------------------------------------------------------------------------------

def rockery():
    """Eroded rocks in a small pool, with one waterfall. 2 x 2 cells."""
    a = Iso(2, 2, 170)
    x, y = a.pivot
    a.shadow(x + 10, y + 10, 104, 46)
    a.form(ell(x, y + 4, 100, 46), 'stoneL', 0, 0).form(ell(x, y + 5, 88, 39), 'water', 0, 0, 3.5, 0)
    a.brush((x - 70, y + 14, x - 50, y + 8, x - 32, y + 16, 3.4),
            (x + 30, y + 32, x + 46, y + 26, x + 62, y + 30, 3.4), c='white')

    def stone(d, hole, cracks):                        # only one stone has a hole: two would look like eyes
        a.form(d, 'stoneL', 10, 4, inside=area(''.join(brush(*c) for c in cracks), 'stoneD'))
        if hole:
            a.form(hole, 'slateD', 0, 0, 3.5, 0)
    stone(path('M% %q-14-30 0-52q-12-34 14-54q16-24 36-8q20 4 14 30q16 20 4 44q10 22-4 42q-32 14-64-2z', x - 64, y + 2),
          '', ((x - 44, y - 90, x - 30, y - 76, x - 36, y - 60, 5),
               (x - 50, y - 10, x - 56, y - 34, x - 46, y - 54, 4), (x - 14, y - 20, x - 8, y - 44, x - 16, y - 60, 4)))
    stone(path('M% %q-10-26 4-44q-10-40 16-66q6-30 28-24q24 10 18 40q16 24 2 50q10 24-6 46q-30 14-62-2z', x - 14,
               y + 10),
          path('M% %q14-4 12 14q-2 16-12 12q-8-14 0-26z', x + 22, y - 56),
          ((x + 4, y - 6, x - 2, y - 40, x + 10, y - 66, 4), (x + 36, y - 80, x + 42, y - 100, x + 34, y - 118, 4)))
    a.form(path('M% %q8-6 14 0q4 30-2 56q-8 6-16 2q4-30 4-58z', x - 2, y - 48), 'water', 3, 3, 3.5)
    a.flat(bumps(x + 2, y + 12, 20, 7, 7, .5, 3), 'white')
    a.form(path('M% %q-2-26 20-30q22 4 22 30q-20 10-42 0z', x + 40, y + 20), 'stoneL', 6, 3)
    nature.pad(a, x + 26, y - 116, 26, 20)
    nature.pad(a, x - 46, y - 102, 20, 15)
    return a


def odd_stone():
    """A collector's stone, thin, pierced and heavier above, on a carved wooden stand."""
    a = cell(120)
    x, y = a.pivot
    a.shadow(x + 8, y + 6, 44, 14)
    a.form(path('M% %q-2 12-10 16l12 2 8-8h48l8 8 12-2q-8-4-10-16z', x - 34, y - 12), 'wood', 5, 2)
    cracks = (brush(x - 22, y - 100, x - 12, y - 92, x - 14, y - 78, 5)
              + brush(x - 14, y - 66, x - 8, y - 52, x - 16, y - 38, 5)
              + brush(x + 24, y - 98, x + 28, y - 90, x + 20, y - 82, 5)
              + brush(x + 8, y - 58, x + 12, y - 40, x + 6, y - 22, 5))
    a.form(path('M% %l-4-22q-18-8-10-24q10-6 4-14q-22-10-8-34q16-20 36-10q28-6 34 16q2 16-10 20q10 14-2 24q-10 8 0 20'
                'l-2 24z', x - 20, y - 12), 'slateL', 8, 5, inside=area(cracks, 'slate'))
    a.form(path('M% %q11-5 11 8q-2 16-12 12q-8-9 1-20z', x + 4, y - 96), 'slateD', 0, 0, 3.5, 0)
    return a


def stone_table():
    """A round table with a tea set."""
    a = cell(70)
    x, y = a.pivot
    a.shadow(x + 8, y + 6, 48, 18)
    a.form(path('M% %q8 22-6 40q22 10 48 0q-14-18-6-40z', x - 18, y - 36), 'stone', 6, 2)
    round_slab(a, x, y - 32, 54, 11, 'stone', 'stoneL')
    a.line(ell(x, y - 43, 42, 20), 2.8, 'stone')
    a.form(path('M% %q-4 18 12 18q16 0 12-18z', x - 20, y - 66), 'jade', 3, 2, 3.5)
    a.form(ell(x - 8, y - 66, 13, 4.6), 'jadeL', 0, 0, 3, 0).line(path('M% %q9-2 8 8q-2 6-10 4', x + 4, y - 62), 3.4)
    a.flat(ell(x - 8, y - 71, 2.6), 'jadeD')
    for dx, dy in ((22, -44), (2, -34), (-30, -40)):
        a.form(path('M% %q0 9 7 9q7 0 7-9z', x + dx - 7, y + dy), 'white', 2, 0, 3)
    return a


def stone_stool():
    """A stone drum with studs."""
    a = cell(60)
    x, y = a.pivot
    a.shadow(x + 7, y + 5, 36, 13)
    a.form(path('M% %q-12 22 0 44q28 16 56 0q12-22 0-44z', x - 28, y - 40), 'stone', 8, 4)
    a.flat(''.join(ell(x + dx, y + dy, 2.8) for dx, dy in ((-24, -28), (-12, -23), (0, -21), (12, -23), (24, -28),
                                                       (-24, -2), (-12, 3), (0, 5), (12, 3), (24, -2))), 'stoneD')
    a.form(ell(x, y - 40, 28, 13), 'stoneL', 0, 2, heavy=0)
    return a.line(ell(x, y - 40, 18, 8), 2.6, 'stone').flat(bumps(x, y - 40, 7, 3.4, 5, .9, 2), 'jade')


# --- bronze ------------------------------------------------------------------------------------------------------

BRONZE, BRONZE_D, BRONZE_L = '#C99A4B', '#8B6430', '#EBCB82'


def censer():
    """A round censer on three legs, with smoke."""
    a = cell(150)
    x, y = a.pivot
    a.shadow(x + 8, y + 6, 42, 14)
    for dx in (-26, 26, 0):
        a.form(path('M% %q-6 18 0 34q8 4 12 0q-2-18 4-32z', x + dx - 7, y - 32 + (6 if dx == 0 else 0)), BRONZE_D, 3,
               0, 3.5)
    a.tube(path('M% %q-16-6-10-34h8M% %q16-6 10-34h-8', x - 34, y - 56, x + 34, y - 56), 6, BRONZE_D, 3.5)
    a.form(path('M% %q-14 40 20 44h36q34-4 20-44z', x - 38, y - 66), BRONZE, 9, 5)
    a.line(path('M% %q38 12 76 0', x - 38, y - 52), 3.4, BRONZE_D)
    a.line(path('M% %h12v10h-7M% %h-12v10h7M% %v10', x - 22, y - 42, x + 22, y - 42, x, y - 42), 3.4, BRONZE_L)
    a.form(path('M% %q4-26 42-28q38 2 42 28q-40 12-84 0z', x - 42, y - 66), BRONZE, 7, 4)
    a.line(path('M% %q8-12 22-14M% %q-8-12-22-14M% %v-12', x - 30, y - 70, x + 30, y - 70, x, y - 68), 4.5, BRONZE_D)
    a.form(path('M% %q-10-10 2-16q10 6 2 16z', x - 2, y - 92), 'red', 2, 1.5, 3.5)
    a.line(path('M% %q-18-14-2-26t-6-28M% %q12-10 2-20t6-20', x - 4, y - 112, x + 12, y - 112), 6, 'white', .85)
    return a


def tripod():
    """A large square cauldron with ears. 2 x 2 cells."""
    a = Iso(2, 2, 130)
    a.cast_shadow(.35, 1.7, .35, 1.7, .25)
    green, dark, light = '#7FA58C', '#4F7766', '#B9D2B4'
    for p in ((.55, .55), (1.5, .5), (.5, 1.5), (1.5, 1.5)):
        a.tube(path('M%L%', a.P(*p), a.P(*p, 40)), 15, dark)
    a.box(.38, 1.66, .38, 1.66, 34, 96, green, light)
    a.form(a.quad((.52, .52, 96), (1.52, .52, 96), (1.52, 1.52, 96), (.52, 1.52, 96)), 'soilD', 0, 0, 3.5, 0)
    for kind, at in ((a.on_left, (.38, 1.66, 34)), (a.on_right, (1.66, 1.66, 34))):
        kind(*at).line('M4-50h74M4-12h74', 4, dark)
        a.line('M14-18v-24h22v14h-10M68-18v-24h-22v14h10', 4.4,
               light if kind == a.on_left else green).flat(ell(41, -22, 4), 'gold').end()
    a.tube(path('M%L%L%L%', a.P(.38, 1.66, 97), a.P(1.66, 1.66, 97), a.P(1.66, .38, 97), a.P(1.66, .4, 97)), 8, light)
    for i, j in ((.38, 1.02), (1.66, 1.02)):
        px, py = a.P(i, j, 98)
        a.tube(path('M% %v-20q0-10 13-10t13 10v20', px - 13, py), 8, green)
    return a


# --- statues -----------------------------------------------------------------------------------------------------

def pedestal(a, z=22, c='stone', top='stoneL'):
    a.cast_shadow(.16, .86, .16, .86, .2).box(.16, .86, .16, .86, 0, z, c, top)
    return a.line(path('M%L%L%', a.P(.16, .86, z * .45), a.P(.86, .86, z * .45), a.P(.86, .16, z * .45)), 2.8, 'stoneD')


def lion():
    """A guardian with its paw on a ball."""
    a = pedestal(cell(130))
    x, y = a.pivot[0], a.pivot[1] - 22
    a.form(path('M% %q22-4 18-26q-2-14 10-16q12 10 4 30q-6 20-26 22z', x + 20, y + 2), 'stone', 4, 2)
    a.form(path('M% %q-4-40 16-58h26q26 20 24 58q-32 14-66 0z', x - 26, y + 4), 'stoneL', 9, 3)
    a.form(path('M% %q-4-24 4-40h14q6 20 2 42q-10 6-20-2z', x + 2, y + 8), 'stoneL', 5, 0, 3.5)
    a.form(ell(x - 20, y + 4, 13, 12), 'gold', 4, 3,
           3.5).line(path('M% %q9 5 18-4M% %q8 9 4 20', x - 30, y + 1, x - 22, y - 7), 2.6, 'goldD')
    a.form(path('M% %q-8-18 2-34h14q4 16 0 34q-8 6-16 0z', x - 24, y - 6), 'stoneL', 4, 2, 3.5)
    a.form(bumps(x - 6, y - 64, 38, 33, 11, .42, 6), 'stone', 9, 4)
    curls = ''.join(path('M% %q7-8 12 0t-7 6', x + dx, y + dy)
                    for dx, dy in ((-40, -76), (-26, -92), (-4, -94), (14, -82), (22, -62)))
    a.line(curls, 3, 'stoneD')
    for dx in (-32, 16):                               # ears
        a.form(path('M% %q0-14 8-14q8 2 8 14z', x + dx - 4, y - 80), 'stoneL', 2, 0, 3.5)
    a.form(path('M% %q-2-22 26-23q28 1 26 23q-2 24-26 25q-24-1-26-25z', x - 38, y - 60), 'stoneL', 5, 3, 3.5)
    a.form(path('M% %q0-12 17-10q17-2 17 10q-2 10-17 10t-17-10z', x - 29, y - 50), 'red', 0, 0, 3.2,
           0)            # the open mouth
    a.form(path('M% %q1-13 18-13q17 0 18 13q-10 6-18-1q-8 7-18 1z', x - 30, y - 52), 'white', 3, 0, 3.2,
           0)        # upper lip
    a.flat(path('M% %l3 7 4-6zM% %l4 6 3-7z', x - 24, y - 50, x - 7, y - 50), 'white')
    a.form(path('M% %q8-5 16 0q0 8-8 9q-8-1-8-9z', x - 20, y - 64), 'ink', 0, 0, 0, 0)
    for dx in (-25, 1):
        a.form(ell(x + dx, y - 70, 5.6, 6), 'white', 0, 0, 3, 0).flat(ell(x + dx - 1, y - 69, 2.8, 3.4), 'ink')
    a.brush((x - 36, y - 78, x - 26, y - 84, x - 16, y - 75, 6), (x - 9, y - 75, x + 2, y - 84, x + 11, y - 78, 6),
            c='stoneD')
    a.form(path('M% %q16 10 36 1l1 7q-18 9-38 0z', x - 26, y - 32), 'red', 0, 0, 3, 0)
    return a.form(ell(x - 8, y - 21, 5.4), 'gold', 0, 1.5, 3, 0)


def crane():
    """A white crane on a cloud, with a pearl in its beak."""
    a = pedestal(cell(180), 14, 'jade', 'jadeL')
    x, y = a.pivot[0], a.pivot[1] - 14
    a.form(bumps(x, y - 4, 34, 12, 8, .5, 2), 'white', 4, 2, 3.5).line(path('M% %q6-9 13-2t-5 7', x - 14, y - 2), 3,
            'slateL')
    a.tube(path('M% %v-44M% %l12-18 -8-22', x + 2, y - 8, x + 22, y - 26), 5, 'slateD', 3)
    a.form(path('M% %q30-4 44 18q-12 10-30 4q-20 2-14-22z', x + 16, y - 76), 'slateD', 5, 0)
    a.form(path('M% %q-10-34 26-40q34 4 40 34q-20 20-44 16q-14-2-22-10z', x - 20, y - 52), 'white', 8, 3)
    a.line(path('M% %q14 10 32 2M% %q12 8 24 1', x + 4, y - 66, x + 6, y - 54), 3, 'slateL')
    a.tube(path('M% %q-26-16-14-42q12-22-8-32', x - 8, y - 66), 10, 'white')
    a.form(path('M% %q-2-12 12-12q12 2 10 13q-8 8-22-1z', x - 38, y - 142), 'white', 3, 0, 3.5)
    a.form(path('M% %l-26 10 28-1z', x - 37, y - 147), 'gold', 0, 0, 3.2)
    a.flat(path('M% %q2-7 12-6q6 1 7 5q-8 4-19 1z', x - 35, y - 152), 'red').flat(ell(x - 27, y - 143, 2.4), 'ink')
    return a.form(ell(x - 66, y - 134, 6.5), 'jadeL', 0, 2, 3, 0)


# --- small buildings ---------------------------------------------------------------------------------------------

JADE_ROOF = dict(fill='jade', dark='jadeD', light='gold', ridge='jadeD')


def column(a, i, j, z0, z1, w=10, c='red'):
    a.tube(path('M%L%', a.P(i, j, z0), a.P(i, j, z1)), w, c)
    px, py = a.P(i, j, z0)
    a.form(path('M% %q9 5 18 0v-7q-9 4-18 0z', px - 9, py + 2), 'stoneL', 0, 0, 3, 0)


def pavilion():
    """3 x 3 cells, four columns and a table."""
    a = Iso(3, 3, 230)
    a.cast_shadow(.4, 2.6, .4, 2.6).box(.4, 2.6, .4, 2.6, 0, 14, 'stone', 'stoneL')
    a.line(path('M%L%M%L%', a.P(.4, 1.5, 14), a.P(2.6, 1.5, 14), a.P(1.5, .4, 14), a.P(1.5, 2.6, 14)), 2.8, 'stone')
    column(a, .65, .65, 14, 120)
    a.tube(path('M%L%L%', a.P(.65, 2.35, 42), a.P(.65, .65, 42), a.P(2.35, .65, 42)), 7, 'wood')
    px, py = a.P(1.5, 1.5, 14)
    a.shadow(px + 6, py + 2, 34, 14).form(path('M% %q4 14-4 26q16 8 34 0q-8-12-4-26z', px - 13, py - 24), 'stone', 4,
                                          0, 3.5)
    round_slab(a, px, py - 22, 32, 8, 'stone', 'stoneL', 3.5)
    a.form(path('M% %q-2 12 8 12q10 0 8-12z', px - 8, py - 42), 'jade', 2, 1, 3)
    for i, j in ((2.35, .65), (.65, 2.35), (2.35, 2.35)):
        column(a, i, j, 14, 120)
    beam = path('M%L%L%', a.P(.65, 2.35, 116), a.P(2.35, 2.35, 116), a.P(2.35, .65, 116))
    a.tube(beam, 12, 'redD').line(beam, 3.4, 'gold')
    a.roof(.2, 2.8, .2, 2.8, 118, 214, lift=24, rows=9, **JADE_ROOF)
    px, py = a.P(1.5, 1.5, 222)
    return a.form(path('M% %q-10-10 0-20q4-4 6-14q2 10 6 14q10 10 0 20z', px - 6, py + 4), 'gold', 4, 3)


def archway():
    """3 x 1 cells, to be walked through: it stands along x."""
    a = Iso(3, 1, 290)
    y = .5
    a.flat(a.quad((.1, .4, 0), (2.95, .4, 0), (3.1, .8, 0), (.3, .8, 0), bow=0), 'shade', .24)
    for x in (.22, .95, 2.05, 2.78):
        inner = .5 < x < 2.5
        a.box(x - .12, x + .12, y - .16, y + .16, 0, 22, 'stone', 'stoneL', 3.5)
        a.tube(path('M%L%', a.P(x, y, 22), a.P(x, y, 236 if inner else 142)), 13, 'red')

    def beam(x0, x1, z, h, c, gold=True):
        a.form(a.quad((x0, y + .06, z), (x1, y + .06, z), (x1, y + .06, z + h), (x0, y + .06, z + h), bow=0), c, 0, 0,
               3.5)
        if gold:
            a.line(path('M%L%', a.P(x0 + .08, y + .06, z + h / 2), a.P(x1 - .08, y + .06, z + h / 2)), 3.2, 'gold')
    beam(.1, 1.0, 112, 16, 'jadeD')
    beam(2.0, 2.9, 112, 16, 'jadeD')
    beam(.9, 2.1, 168, 16, 'jadeD')
    a.on_left(1.16, y + .06, 188).form('M0 0h44v-26h-44z', '#3B4E6B', 0, 0, 3.5, 0).line('M5-5h34v-16h-34z', 2.6,
            'gold')
    a.line('M15-13h14M22-18v10', 3.2, 'goldL').end()
    beam(.9, 2.1, 218, 14, 'redD')
    a.roof(-.02, 1.02, .12, .88, 132, 168, hip=.16, lift=9, rows=5, **JADE_ROOF)
    a.roof(1.98, 3.02, .12, .88, 132, 168, hip=.16, lift=9, rows=5, **JADE_ROOF)
    a.roof(.7, 2.3, .06, .94, 232, 278, hip=.22, lift=12, rows=7, **JADE_ROOF)
    return a


def bridge():
    """3 x 2 cells, an arch that runs along x."""
    a = Iso(3, 2, 110)
    n, rise = 12, 58

    def deck(y, z=0):
        return [a.P(3 * i / n, y, rise * math.sin(math.pi * i / n) ** .9 + z) for i in range(n + 1)]
    a.flat(a.quad((.1, 1.5, 0), (2.9, 1.5, 0), (3, 1.9, 0), (.3, 1.9, 0), bow=0), 'shade', .22)
    back, front = deck(.45), deck(1.55)
    rail = 'M' + 'L'.join(xy(p) for p in deck(.45, 26))
    a.form('M' + 'L'.join(xy(p) for p in deck(.45, 26) + back[::-1]) + 'z', 'stone', 0, 0, 3.5, 0).tube(rail, 7,
            'stoneL', 3.5)
    a.form('M' + 'L'.join(xy(p) for p in back + front[::-1]) + 'z', 'stoneL', 0, 0)
    a.line(''.join(path('M%L%', p, q) for p, q in zip(back[1:-1], front[1:-1])), 3, 'stone')
    arch = [a.P(.75 + 1.5 * i / 8, 1.55, 40 * math.sin(math.pi * i / 8) ** .8) for i in range(9)]
    wall = 'M' + 'L'.join(xy(p) for p in front) + 'L' + 'L'.join(xy(p) for p in arch[::-1]) + 'z'
    inner = 'M' + 'L'.join(xy(p) for p in arch) + 'z'
    a.form(inner, 'slateD', 0, 0, 0, 0).flat(path('M%l30-2-6 10-30 2z', a.P(1.05, 1.55, 2)), 'water', .5)
    a.form(wall, 'stone', 6, 0)
    a.line(''.join(path('M%L%', p, (q[0], q[1]))
                   for p, q in zip(arch[1:-1:2],
                            [a.P(.6 + 1.8 * i / 8, 1.55, 56 * math.sin(math.pi * i / 8) ** .8)
                             for i in range(1, 8, 2)])), 2.8, 'stoneD')
    rail = deck(1.55, 26)
    a.form('M' + 'L'.join(xy(p) for p in rail + front[::-1]) + 'z', 'stoneL', 0, 0, 3.5, 0)
    for i in range(0, n + 1, 2):
        px, py = front[i]
        a.form(path('M% %v-32q5-6 10 0v34z', px - 5, py), 'white', 3, 0, 3)
    return a.tube('M' + 'L'.join(xy(p) for p in rail), 7, 'white', 3.5)


def water_wheel():
    """2 x 2 cells; it turns in the plane of x."""
    a = Iso(2, 2, 150)
    a.cast_shadow(.3, 1.7, .5, 1.5, .2)
    a.form(a.quad((.05, .55, 0), (1.95, .55, 0), (1.95, 1.5, 0), (.05, 1.5, 0)), 'stone', 0, 0).form(
        a.quad((.1, .7, 0), (1.9, .7, 0), (1.9, 1.36, 0), (.1, 1.36, 0)), 'water', 0, 0, 3.5, 0)
    r = 66

    def wheel(y, c):
        a.g('transform="matrix(1 .5 0 1 %s)"' % xy(a.P(1, y, 74)))
        for n in range(8):
            t = n * math.pi / 4 + .2
            a.line(path('M0 0L% %', math.cos(t) * r, math.sin(t) * r),
                   8).line(path('M0 0L% %', math.cos(t) * r, math.sin(t) * r), 4, c)
        a.cord(ell(0, 0, r), 14, 7, c).line(ell(0, 0, r * .55), 9).line(ell(0, 0, r * .55), 4,
                c).end()

    a.tube(path('M%L%M%L%', a.P(.6, .62, 0), a.P(1, .62, 74), a.P(1.4, .62, 0), a.P(1, .62, 74)), 9, 'woodD')
    wheel(.8, 'wood')
    for n in range(8):                                 # the paddles between both rims
        t = n * math.pi / 4 + .2
        p = 1 + math.cos(t) * r / 64, 74 - math.sin(t) * r
        a.form(a.quad((p[0], .78, p[1]), (p[0], 1.26, p[1]), (p[0], 1.26, p[1] - 14), (p[0], .78, p[1] - 14), bow=0),
               'woodL', 0, 0, 3, 0)
    wheel(1.24, 'woodL')
    a.tube(path('M%L%M%L%', a.P(.6, 1.44, 0), a.P(1, 1.44, 74), a.P(1.4, 1.44, 0), a.P(1, 1.44, 74)), 9, 'wood')
    px, py = a.P(1, 1.44, 74)
    a.form(ell(px, py, 9), 'gold', 2, 1.5, 3.5)
    x, y = a.P(1.2, 1.2)
    return a.flat(bumps(x, y, 34, 9, 8, .5, 3), 'white', .95)


# --- the treasure box --------------------------------------------------------------------------------------------

def time_box(opened=False):
    """A 锦盒 with a 如意 lock; open, it shines."""
    a = cell(120)
    a.cast_shadow(.08, .94, .16, .86, .2)
    a.box(.08, .92, .16, .84, 0, 36, 'red')
    a.on_left(.08, .84, 0).form('M0 0v-16q7 0 7 8q8 0 8 8zM54 0v-16q-7 0 -7 8q-8 0 -8 8z', 'gold', 0, 0, 3, 0).end()
    a.on_right(.92, .84, 0).line(plaque(8, -28, 28, 20, 4), 2.6, 'gold').end()
    x, y = a.P(.5, .84, 22)
    if opened:
        a.form(a.quad((.08, .16, 36), (.92, .16, 36), (.92, .84, 36), (.08, .84, 36)), 'goldL', 0, 0, 3.5, 0)
        px, py = a.P(.5, .5, 40)
        a.flat(bumps(px, py, 30, 12, 7, .4, 2), 'gold').flat(bumps(px - 4, py - 4, 18, 7, 6, .4, 3), 'white')
        lid = a.quad((.08, .16, 36), (.92, .16, 36), (.92, .02, 74), (.08, .02, 74))
        a.form(lid, 'red', 5, 0).line(path('M%L%', a.P(.12, .03, 68), a.P(.88, .03, 68)), 5, 'gold')
        rays = ((-34, -14, -50, -40), (0, -24, 0, -62), (34, -8, 52, -34), (-16, -22, -24, -56), (18, -18, 28, -52))
        a.brush(*[(px + p, py + q, px + (p + s) / 2, py + (q + t) / 2, px + s, py + t, 5) for p, q, s, t in rays],
                c='goldL')
    else:
        a.box(.04, .96, .12, .88, 34, 48, 'red', 'redL').box(.2, .8, .26, .74, 48, 55, 'gold', 'red', 3)
    a.g('transform="matrix(1 .5 0 1 %s)"' % xy((x, y)))
    return ruyi(a, 0, -4, .62, lw=3).form(ell(0, -5, 4), 'jade', 0, 0, 2.5, 0).end()


FOOTPRINT = {'花坛': (2, 2), '桃树': (2, 2), '松树': (2, 2), '梅树': (2, 2), '假山': (2, 2), '铜鼎': (2, 2), '水车': (2, 2),
             '凉亭': (3, 3), '牌坊': (3, 1), '拱桥': (3, 2)}                         # all others 1 x 1
PICTURES = {
    '石灯笼': stone_lantern, '红灯笼': red_lantern,
    '竹篱': bamboo_fence, '木栅栏': wood_fence, '石栏': stone_rail,
    '花坛': flower_bed,
    '桃树': partial(tree_in_ring, nature.blossom, 270),
    '松树': pine_on_rock,
    '翠竹': bamboo_bed,
    '梅树': plum_tree,
    '假山': rockery, '奇石': odd_stone, '石桌': stone_table, '石凳': stone_stool,
    '香炉': censer, '铜鼎': tripod, '石狮': lion, '仙鹤雕像': crane,
    '凉亭': pavilion, '牌坊': archway, '拱桥': bridge, '水车': water_wheel,
    '荷花': lotus, '睡莲': water_lily,
    '时间宝箱': time_box,
    '时间宝箱_开': partial(time_box, True),
}
