"""The guardian stone of the sect in the five forms that it takes as it is raised."""
import math
from typing import NamedTuple

from buildings.parts import *
from kit.ink import *


class Stone(NamedTuple):
    """One form of the guardian stone; `shade` is the radius of its shadow in cells."""
    width: int
    height: int
    fill: str
    shade: float


STONES = {1: Stone(128, 214, '#A9B3A4', 1.26), 2: Stone(120, 226, '#8FBFA9', 1.36), 3: Stone(120, 238, '#63B79A', 1.6),
          4: Stone(122, 256, '#4FB79B', 1.66), 5: Stone(128, 276, '#43B79C', 1.7)}


def guardian_stone(form=1):
    """宗门守护石, 4 x 4 cells, in five forms: a rough stone, a tablet, a crystal in a lotus, one with a golden ring,
    and at last one with two rings, wings of cloud and a halo. All on the same canvas."""
    b = Iso(4, 4, 330)
    stone_base(b, form)
    cx, y = b.P(2, 2, 12 if form == 1 else 32)
    if form > 2:
        behind_the_stone(b, form, cx, y)
    stone_body(b, form, cx, y)
    if form == 1:
        moss_and_rope(b, cx, y)
    elif form == 2:
        rope_and_crystals(b, cx, y)
    else:
        before_the_stone(b, form, cx, y)
    return b


def stone_base(b, form):
    b.flat(disc(b, 2.12, 2.08, 0, STONES[form].shade), 'shade', .24)
    if form == 1:
        drum(b, 2, 2, 1.2, 0, 10, 'stone', 'grassD', sh=6)
    else:
        drum(b, 2, 2, 1.3 if form == 2 else 1.55, 0, 14, 'stone', 'stoneL')
        drum(b, 2, 2, .95 if form == 2 else 1.2, 14, 32, 'stoneL' if form < 5 else 'white', 'white')
    if form > 3:
        x, y = b.P(2, 2, 22)
        b.line(path('M% %a% % 0 0 0 % 0', x - 109, y, 109, 54.5, 218), 5, 'gold')


def pillars(b, form, back):
    """Four little pillars with jade lights, two behind the stone and two before it."""
    spots = ((.75, 2.0), (2.0, .75)) if back else ((2.0, 3.25), (3.25, 2.0))
    for px, py in spots:
        sx, sy = b.P(px, py, 14)
        b.tube(path('M% %v-52', sx, sy), 10, 'stoneL' if form < 5 else 'gold', 4)
        flame(b, sx, sy - 56, .7, 'jade', 'white')


def ring_half(b, form, cx, y, back, turn, ry, cz, colour='gold'):
    """One half of a golden ring that floats around the stone."""
    width = STONES[form].width
    d = path('M% 0a% % 0 0 % % 0', -width * .98, width * .98, ry, 1 if back else 0, width * 1.96)
    b.g('transform="translate(%s) rotate(%s)"' % (xy((cx, y - cz)), turn))
    b.cord(d, 15, 8, colour).line(d, 2.6, 'goldL').end()


def behind_the_stone(b, form, cx, y):
    if form == 5:                                                                       # the halo
        rays = ''.join(path('M% %L% %L% %z', cx + 60 * math.cos(t - .17), y - 190 + 60 * math.sin(t - .17),
                            cx + (168 if i % 2 else 138) * math.cos(t), y - 190 + (168 if i % 2 else 138) * math.sin(t),
                            cx + 60 * math.cos(t + .17), y - 190 + 60 * math.sin(t + .17))
                       for i, t in enumerate(math.pi * k / 10 for k in range(20)))
        b.flat(rays, 'goldL', .85).flat(ell(cx, y - 190, 108), 'goldL', .5)
    pillars(b, form, True)
    if form > 3:
        ring_half(b, form, cx, y, True, -10, 34, 128)
    if form > 4:
        ring_half(b, form, cx, y, True, 14, 30, 196, 'goldL')
    for dx, k in ((-56, -1), (56, 1)):                                                   # lotus leaves
        b.form(path('M% %q% -14 % -52q% 16 % 56z', cx + dx - 22 * k, y + 4, 34 * k, 44 * k, 4 * k, -18 * k),
               'jadeL' if form < 5 else 'goldL', 5, 3)


def stone_body(b, form, cx, y):
    w, h, fill = STONES[form].width / 2, STONES[form].height, STONES[form].fill
    if form == 1:
        outline = [(-.84, .02), (-1, -.5), (-.8, -.84), (-.3, -1), (.2, -.95), (.78, -.78), (.98, -.4), (.86, .02),
                   (0, .07)]
    else:
        outline = [(-.8, .01), (-1, -.62), (-.62, -.86), (0, -1), (.62, -.86), (1, -.62), (.8, .01), (0, .07)]
    body = poly([(cx + px * w, y + py * h) for px, py in outline], .03 if form == 1 else 0)
    right = poly([(cx + px * w, y + py * h) for px, py in ((0, -1), (.5, -.6), (.42, .1), (1.2, .1), (1.2, -1))], 0)
    left = poly([(cx + px * w, y + py * h) for px, py in ((0, -1), (-.62, -.86), (-1, -.62), (-.56, -.58))], 0)
    low = poly([(cx + px * w, y + py * h) for px, py in ((-1, -.62), (-.56, -.58), (-.46, .1), (-1, .1))], 0)
    cracks = brush(cx - w * .9, y - h * .44, cx - w * .6, y - h * .4, cx - w * .52, y - h * .26, 4)
    b.form(body, fill, 0, inside=area(right, 'shade', .24) + area(left, 'white', .6) + area(low, 'white', .26)
           + (area(cracks, 'ink', .5) if form == 1 else ''))
    sy = y - h * .5                                                                     # the sign of the sect
    spiral = path('M% %a8 8 0 0 1 16 0a16 16 0 0 1-32 0a24 24 0 0 1 48 0a32 32 0 0 1-32 32', cx - 4, sy)
    if form == 1:
        b.line(spiral, 9, mix(fill, .45)).line(spiral, 4, 'jadeL')
    else:
        b.flat(ell(cx, sy, 46), 'white', .35).line(spiral, 12, mix(fill, .5, 'jadeD')).line(spiral, 7, 'goldL')


def moss_and_rope(b, cx, y):
    w, h = STONES[1].width / 2, STONES[1].height
    b.flat(path('M% %q12-12 26-8q12 10 4 18q-10 0-12 12q-14 4-18-22z', cx - w * .94, y - 30), 'leaf')
    b.tube(path('M% %q% 20 % 2', cx - w * .93, y - h * .2, w, w * 1.84), 7, 'red', 3.5)
    for dx in (-22, 6, 30):
        b.form(path('M% %l-2 22 10-1 1-20z', cx + dx, y - h * .12 - 4), 'white', 0, 0, 2.8, 0)
    for px, py, rw, rh in ((1.15, 2.4, 50, 38), (2.85, 1.6, 44, 34), (2.7, 2.55, 40, 26)):
        rock(b, *b.P(px, py, 8), rw, rh, 'stoneL')
    for px, py, s in ((1.55, 2.7, 1), (1.75, 2.85, .7), (2.75, 2.2, .8)):
        crystal(b, *b.P(px, py, 8), 20 * s, 40 * s, 'jade', 3)
    for p in ((2.2, 2.95), (3.0, 2.05), (1.1, 1.9)):
        weed(b, *p)


def rope_and_crystals(b, cx, y):
    w, h = STONES[2].width / 2, STONES[2].height
    b.tube(path('M% %q% 22 % 0', cx - w * .85, y - h * .17, w * .85, w * 1.7), 8, 'red', 3.5)
    for dx in (-20, 4, 26):
        b.form(path('M% %l-2 22 10-1 1-20z', cx + dx, y - h * .1 - 4), 'white', 0, 0, 2.8, 0)
    for px, py, s in ((1.2, 2.3, 1), (2.6, 2.65, .9), (2.75, 1.35, .8), (1.75, 2.85, .7)):
        crystal(b, *b.P(px, py, 14), 20 * s, 44 * s, 'jade', 4)


def before_the_stone(b, form, cx, y):
    for dx, lean, k in ((-48, -18, .95), (48, 18, .95), (0, 0, 1.05)):                  # lotus leaves before it
        leaf = path('M% %q% % % %q% % % %q% 16 % 0z', cx + dx - 30 * k, y + 6,
                    -14 * k + lean, -26 * k, 30 * k + lean * .6, -56 * k,
                    44 * k - lean * .2, 30 * k, 30 * k - lean * .6, 56 * k, -30 * k, -60 * k)
        b.form(leaf, 'jadeL' if form < 5 else 'goldL', 7, 4)
    if form > 3:
        ring_half(b, form, cx, y, False, -10, 34, 128)
        for dx, dy, s in ((-116, 176, .9), (112, 206, 1), (104, 96, .7)):                # shards that float
            crystal(b, cx + dx, y - dy + 40 * s, 20 * s, 46 * s, '#7FD3B8', 3)
    if form > 4:
        ring_half(b, form, cx, y, False, 14, 30, 196, 'goldL')
        for k in (-1, 1):                                                               # wings of cloud
            b.g('transform="translate(%s) scale(%s 1)"' % (xy((cx + 74 * k, y + 4)), k))
            b.form('M-20 14q-6-26 18-30q-2-26 24-26q6-24 30-16q-12 6-8 16q16 2 12 18q12 8 0 20q-30 26-76 18z', 'gold',
                   7, 4)
            b.line('M0 2q-2-14 12-14q10 2 6 12M28-10q0-12 12-10', 4, 'goldD').end()
        tip = cx, y - STONES[form].height
        b.form(path('M% %l10 22 22 8-22 9-10 22-10-22-22-9 22-8z', tip[0], tip[1] - 40), 'goldL', 5, 0)
    pillars(b, form, False)
