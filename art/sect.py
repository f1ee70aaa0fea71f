#!/usr/bin/env python3
"""Composes the main map, 80 x 80 cells of ground around the sect, and writes what the game needs of it:

    sect.py                          ../assets/Maps/宗门/*.txt and ../assets/Base/山水.xml
    sect.py FILE.png [SCALE [X Y]]   a picture of it; with X and Y only what a phone shows around that cell

Places are cells of the game: x runs to the upper right, y to the upper left, (0, 0) is the lower corner of the map.
"""
import sys

sys.dont_write_bytecode = True

from collections import defaultdict
from pathlib import Path

import decorations
import ground
import landscape
import nature
import windows
from kit import *
from raster import Image

N = 80
SECT = 35, 27, 25, 27                    # the clearing, free for building from the start: x, y, width, height
BLOCKS = ((60, 35, 15, 10), (20, 35, 15, 10), (20, 45, 15, 10), (60, 45, 15, 10), (20, 25, 15, 10), (35, 55, 10, 15),
          (45, 55, 10, 15), (55, 55, 10, 15), (20, 55, 15, 10), (5, 35, 15, 10), (5, 45, 15, 10), (5, 25, 15, 10),
          (65, 55, 10, 15))              # land that opens one after the other
DANGER = 60, 23, 15, 10                  # where the beasts live
# The outline of the land in squares of 4 x 4 cells, the upper corner at the upper right, as the map lies in the game.
OUTLINE = '''
....################
...#################
..##################
.###################
.###################
.###################
####################
####################
####################
####################
####################
####################
####################
####################
####################
.###################
.##################.
..################..
..###############...
....#####..####.....
'''.split()


def within(x, y, area, margin=0):
    left, low, w, h = area
    return left - margin <= x < left + w + margin and low - margin <= y < low + h + margin


def near(x, y, a, b, r):
    """Whether (x, y) lies in an uneven patch of radius r around (a, b)."""
    t = math.atan2(y - b, x - a)
    return math.hypot(x - a, y - b) < r * (1 + .13 * math.sin(3 * t + a) + .08 * math.sin(5 * t + b))


def waves(v, *parts):
    """A sum of sines, each (height, length, start)."""
    return sum(h * math.sin(v / length * 2 * math.pi + start) for h, length, start in parts)


def solid(x, y):
    """Whether the land reaches to cell (x, y)."""
    return 0 <= x < N and 0 <= y < N and OUTLINE[-1 - int(y // 4)][int(x // 4)] == '#'


# --- the ground --------------------------------------------------------------------------------------------------

def river(x):
    """The middle of the river from the fall on the right to the one on the left; both lie in the middle of a square."""
    free = min(1, max(0, (x - 9) / 8), max(0, (75 - x) / 8))
    return 10 + free * (1.5 + waves(x, (2.3, 41, 1.2), (1, 17, 0)))


def brook(y):
    """The middle of the brook that fills the upper lake from the cliffs."""
    return 14 + waves(y, (1.3, 13, 0)) * min(1, max(0, (77 - y) / 5))


def outflow(x):
    return 62 - min(1, x / 6) * .9


def road(y):
    """The middle of the road up to the gate."""
    return 47.5 + waves(y, (1.2, 26, 1)) * min(1, max(0, (24 - y) / 8))


def trail(x):
    """The middle of the trail through the woods below the clearing."""
    return 20.5 + waves(x, (1.1, 23, 0), (.5, 9, 1))


def water(x, y):
    if near(x, y, 18, 12.5, 4.3) or near(x, y, 12, 61.5, 4.6):
        return '荷塘地块' if near(x, y, 17, 12.5, 2.2) or near(x, y, 13.5, 60.5, 2.6) else '水面地块'
    if abs(y - river(x)) < 1.25 + .3 * math.sin(x * .6) or abs(x - brook(y)) < .9 and y > 62:
        return '水面地块'
    if abs(y - outflow(x)) < .95 and x < 12:
        return '水面地块'


WILD = (
    ('花草地块', (27, 40, 7), (52, 18, 3.4), (68, 40, 4), (40, 62, 5), (9, 31, 4), (56, 8, 4)),
    ('林地地块', (6, 12, 8), (28, 15, 8), (30, 6, 8), (36, 20, 6), (62, 14, 6), (70, 7, 7), (25, 72, 9), (40, 76, 8),
     (28, 28, 5), (77, 45, 6), (6, 71, 7), (26, 60, 5), (58, 74, 8), (12, 22, 5), (11, 50, 5)),
    ('默认地块', (10, 40, 6), (69, 50, 5), (52, 63, 5), (28, 51, 4), (41, 9, 4), (3, 52, 4)),
)


def land(x, y):
    """The ground of cell (x, y), none where the land ends."""
    if not solid(x, y):
        return None
    x, y = x + .5, y + .5
    if within(x, y, SECT):
        return yard(x, y)
    on_road = abs(x - road(y)) < 1.3 and y < 30
    wet = water(x, y)
    if wet:
        return '木板地块' if on_road else wet
    if on_road:
        return '土路' if y < 22 else '青石地块'
    if any(water(x + a, y + b) for a, b in ((1.3, 0), (-1.3, 0), (0, 1.3), (0, -1.3))) and waves(x + y * .8, (1, 7, 0)) > -.5:
        return '沙地地块'
    if abs(y - trail(x)) < .75 and 8 < x < 62:
        return '土路'
    if near(x, y, 70, 27, 12.5) and x - y > 24:
        return '废墟' if near(x, y, 67.5, 27.5, 2.6) else '灰烬地块' if near(x, y, 72, 20, 3) else '幽土地块'
    if near(x, y, 78, 78, 13):
        return '雪地地块'
    return next((g for g, *patches in WILD if any(near(x, y, *p) for p in patches)), '草地地块')


def yard(x, y):
    """The ground of the clearing: the great square, and the ways from house to house."""
    if 41 <= x < 54 and 40 <= y < 52:
        return '白玉地块' if 46 <= x < 49 and y < 42 else '青石地块'
    if abs(x - 47.5) < 1.5 and y < 41 or near(x, y, 47.5, 38, 3.4):
        return '青石地块'
    if abs(y - 42.5 - waves(x, (.5, 9, 0))) < .8 and 37 < x < 42 or abs(y - 35 - waves(x, (.6, 13, 0))) < .8 and 48 < x < 57:
        return '土路'
    flowers = (38, 48, 2.5), (56, 47, 3), (41, 31, 2.6), (54, 30, 2)
    return '花草地块' if any(near(x, y, *f) for f in flowers) else '草地地块'


# --- the map as a drawing ----------------------------------------------------------------------------------------

# From back to front, as the game sorts it: layer, order. What stands on the land goes by its place instead.
SKY, FAR, PEAKS, ROCK, SEA, LAND, STANDING, ABOVE = range(8)


class Dice:
    """The scatter of loose things on a cell, exactly as the engine throws it."""

    def __init__(self, x, y):
        self.state = (x * 0x9E3779B1 ^ y * 0x85EBCA77) & 0xFFFFFFFF

    def next(self):
        self.state = v = self.state + 0x6D2B79F5 & 0xFFFFFFFF
        v = (v ^ v >> 15) * (v | 1) & 0xFFFFFFFF
        v ^= v + (v ^ v >> 7) * (v | 61) & 0xFFFFFFFF
        return ((v ^ v >> 14) >> 8) / 16777216

    def between(self, low, high):
        return low + (high - low) * self.next()

    def pick(self, choice):
        return choice[int(self.next() * len(choice))]


class Sect(landscape.Land):
    """Everything on and around the map. `things` are (plane, depth, name, x, y, k, flip, op)."""

    def __init__(self):
        super().__init__(11800, 8600, 5900, 2000, '#D5E4DA')
        self.taken = defaultdict(list)
        self.random = random.Random(7)

    def at(self, x, y):
        """The pixel of a place."""
        return self.P(N - y, N - x)

    def set(self, name, x, y, k=1, flip=False, plane=STANDING, op=1, front=0, room=0):
        """Places a picture; front: by how many cells it is drawn earlier (-) or later than its place."""
        self.things.append((plane, -(x + y) + front, name, x, y, k, flip, op))
        if room:
            self.taken[int(x) // 4, int(y) // 4].append((x, y, room))

    def hang(self, name, wide, height, k, flip, plane, op=1):
        """The same at a place of the world: units to the right of the lower corner and above it."""
        x, y = height / .4 + wide / .8, height / .4 - wide / .8
        self.set(name, x, y, k, flip, plane, op)

    def free(self, x, y, room):
        cx, cy = int(x) // 4, int(y) // 4
        return all(math.hypot(x - a, y - b) > max(room, r) for i in (-1, 0, 1) for j in (-1, 0, 1)
                   for a, b, r in self.taken[cx + i, cy + j])

    def scatter(self, names, grounds, n, room, sizes=(.85, 1.1), area=(0, 0, N, N), keep=0, tries=16):
        """Up to n of these pictures on these grounds, `room` cells from everything else and `keep` from other grounds."""
        r = self.random
        for _ in range(n * tries):
            x, y = area[0] + r.random() * area[2], area[1] + r.random() * area[3]
            if n and all(land(int(x + a), int(y + b)) in grounds for a in {-keep, 0, keep} for b in {-keep, 0, keep}) \
                    and not within(x, y, SECT, .3) and self.free(x, y, room):
                self.set(r.choice(names), x, y, r.uniform(*sizes), r.random() < .5, room=room)
                n -= 1

    def lay_land(self):
        jobs = []
        shore = ground.ORDER.index(ground.BANK)
        for x in range(N + 1):
            for y in range(N + 1):
                around = [ground.ORDER.index(name) if name else -1
                          for name in (land(x, y), land(x, y - 1), land(x - 1, y - 1), land(x - 1, y))]
                found = sorted({place for place in around if place >= 0})
                if found and found[0] < shore < found[-1]:
                    found = sorted({*found, shore})
                jobs += [(place, -x - y, x, y, '%s_边%02d' % (
                    ground.ORDER[place], sum(1 << k for k in range(4) if around[k] >= place))) for place in found]
        for _, _, x, y, piece in sorted(jobs):
            if self._visible(N - y, N - x):
                self.put(ground.PICTURES[piece], *self.at(x, y))
        for x in range(N - 1, -1, -1):
            for y in range(N - 1, -1, -1):
                if land(x, y) and self._visible(N - y, N - x):
                    self._strew(x, y)

    def _strew(self, x, y):
        dice, name = Dice(x, y), land(x, y)
        if dice.next() < .14 and all(land(x + a, y + b) in ground.GREEN for a in (-2, 0, 2) for b in (-2, 0, 2)):
            patch, size = dice.pick(('浅斑', '深斑')), dice.between(1, 2.6)
            self.put(ground.PICTURES[patch], *self.at(x + .5, y + .5), size, dice.next() < .5)
        if dice.next() < .34 and name in ground.DETAILS:
            px, py = self.at(x + .5, y + .5)
            px, py = px + dice.between(-.1, .1) * 128, py - dice.between(-.1, .1) * 64
            detail = dice.pick(ground.DETAILS[name])
            self.put(ground.PICTURES[detail], px, py, 1, dice.next() < .5)

    def draw(self):
        pictures = {'nature': nature.PICTURES, 'decorations': decorations.PICTURES}
        things = sorted(self.things, key=lambda t: t[:2])
        laid = False
        for plane, _, name, x, y, k, flip, op in things:
            if plane > LAND and not laid:
                self.lay_land()
                laid = True
            folder, name = name.split('/')
            px, py = self.at(x, y)
            if -600 < px < self.w + 600 and -400 < py < self.h + 900:
                self.put(pictures[folder][name], px, py, k, flip, op)
        return self


# --- the edges of the land ---------------------------------------------------------------------------------------

def edges(m):
    """Cliffs on the sides away from us, hanging rock on those towards us."""
    for X in range(N // 4):
        for Y in range(N // 4):
            x, y = X * 4 + 2, Y * 4 + 2
            if not solid(x, y):
                continue
            size = 1 + .12 * ((X * 7 + Y * 5) % 3)
            for dx, dy in ((1, 0), (0, 1)):
                if not solid(x + dx * 4, y + dy * 4) and x + y > 74:
                    at = (x + 1.5, y) if dx else (x, y + 1.5)
                    fall = water(x + dx * 1.5, y + dy * 1.5)
                    dark = near(x, y, 74, 26, 12)
                    m.set('nature/' + ('瀑布' if fall else '山崖_幽' if dark else '山崖'), *at, size, bool(dy), front=1)
            for dx, dy in ((-1, 0), (0, -1)):
                if not solid(x + dx * 4, y + dy * 4):
                    fall = water(x + dx * 1.5, y + dy * 1.5)
                    m.set('nature/断崖' + ('_瀑布' if fall else ''), x + dx * 2 - .25, y + dy * 2 - .25, 1, bool(dy), ROCK)


def behind(m):
    """Mountains in the mist above the land, row after row as on an old scroll, the farthest highest."""
    r = random.Random(11)
    for row, (height, k, op) in enumerate(((41, 2.3, .45), (37, 2.1, .6), (33, 1.9, .75), (29, 1.8, .9), (25, 1.6, 1),
                                           (21, 1.5, 1))):
        for n in range(-5, 6):
            wide = n * 7.4 + (row % 2) * 3.7 + r.uniform(-1, 1)
            if height + 3 > 31 - abs(wide) * .5:
                m.hang('nature/远山_%d' % r.choice((1, 2, 2, 3)), wide, height + r.uniform(-.8, .8), k * r.uniform(.8, 1.2),
                       r.random() < .5, FAR, op)
        for n in range(-5, 6):
            wide = n * 7.4 + r.uniform(-2, 2)
            if height > 31 - abs(wide) * .5:
                m.hang('nature/云_2', wide, height - .5, r.uniform(1, 1.7), r.random() < .5, FAR, .8)
    for x, y, kind, k in ((84, 80, 1, 1.5), (82, 70, 2, 1.4), (86, 74, 2, 1.6), (83, 60, 3, 1.3), (86, 64, 1, 1.2), (84, 49, 2, 1.3),
                          (83, 38, 1, 1.2), (86, 42, 3, 1.4), (85, 27, 2, 1.2), (84, 16, 3, 1.1), (86, 19, 1, 1),
                          (72, 84, 2, 1.5), (77, 87, 1, 1.4), (62, 83, 1, 1.3), (66, 87, 3, 1.4), (52, 84, 2, 1.3), (42, 83, 3, 1.3),
                          (46, 87, 1, 1.2), (32, 84, 1, 1.3), (24, 86, 2, 1.2), (16, 84, 3, 1.2), (20, 83, 1, .9)):
        m.set('nature/山峰_%d' % kind, x, y, k, (x + y) % 3 == 0, PEAKS)


def below(m):
    """The sea of clouds on which the land rests, and what looks out of it."""
    r = random.Random(5)
    for row in range(17):
        height = 17 - row * 1.55
        for n in range(-10, 11):
            wide = n * 3.9 + row % 2 * 1.9 + r.uniform(-.5, .5)
            rim = abs(wide) * .5 - 1.4                  # of the full diamond
            if rim - 11 < height < rim + 1.3:
                m.hang('nature/云海', wide, height + r.uniform(-.3, .3), r.uniform(.95, 1.3), r.random() < .5, SEA)


def compose():
    m = Sect()
    edges(m)
    behind(m)
    below(m)
    story(m)
    wild(m)
    return m


def story(m):
    """Places with a tale, set by hand."""
    # The road up from the valley: a gate, lanterns, a bridge of planks with rails.
    m.set('decorations/牌坊', road(4), 4.4, 1, True, room=3)
    for y in (1.8, 7.2, 16.5, 19.2, 23.5, 26):
        for side in (-1, 1):
            m.set('decorations/石灯笼', road(y) + side * 2.1, y, 1, room=1.2)
    # The lake in the woods: a pavilion, a table with a view, lotus.
    m.set('decorations/凉亭', 21.5, 18, 1, room=3)
    m.set('decorations/石桌', 14, 17.6, 1, room=1)
    for x, y in ((13.2, 17), (14.9, 18.2)):
        m.set('decorations/石凳', x, y, 1, room=.6)
    for name, x, y in (('荷花', 16.4, 12.4), ('荷花', 18, 13.6), ('睡莲', 17.8, 11), ('睡莲', 15, 13.8), ('荷花', 13.4, 61), ('睡莲', 12, 59.6),
                       ('荷花', 14.2, 59.4), ('睡莲', 14.8, 62.2)):
        m.set('decorations/' + name, x, y, 1)
    m.set('decorations/仙鹤雕像', 17, 66, 1, room=1.5)
    # The shrine at the end of the trail.
    m.set('decorations/奇石', 8.6, 21.4, 1, room=1.5)
    m.set('decorations/香炉', 9.8, 20.2, 1, room=1.2)
    # Where the beasts live: a ring of stones around old ruins.
    for n in range(9):
        t = n / 9 * 2 * math.pi
        m.set('nature/岩石_%s_幽' % (2 if n % 3 else 4), 67.5 + 3.6 * math.cos(t), 27.5 + 3.6 * math.sin(t), 1, n % 2 == 1, room=1.2)
    m.set('decorations/铜鼎', 67.5, 27.5, 1, room=2)


def wild(m):
    """What grows by itself."""
    green = '草地地块', '花草地块', '默认地块'
    m.scatter(('nature/松树_大', 'nature/杉树_大', 'nature/杉树', 'nature/松树', 'nature/枫树_夏', 'nature/枫树_大_夏'), ('林地地块',), 900, 1.35)
    m.scatter(('nature/杉树_冬', 'nature/松树_冬', 'nature/杉树_大_冬', 'nature/杉树_小_冬', 'nature/岩石_1_雪', 'nature/灌木_雪'), ('雪地地块',), 90, 1.5)
    m.scatter(('nature/桃树', 'nature/桃树_大', 'nature/桃树_小'), ('花草地块',), 150, 1.7)
    m.scatter(('nature/柳树', 'nature/柳树_大', 'nature/芦苇', 'nature/芦苇', 'nature/岩石_3'), ('沙地地块',), 70, 1.5)
    m.scatter(('nature/枫树', 'nature/枫树_小', 'nature/枫树_大', 'nature/高草_枯', 'nature/岩石_4'), ('默认地块',), 110, 1.7)
    m.scatter(('nature/清除枯木柱', 'nature/清除枯木柱', 'nature/岩石_1_幽', 'nature/岩石_4_幽', 'nature/杉树_大', 'nature/高草_枯'), ('幽土地块', '灰烬地块'), 80, 1.8)
    m.scatter(('nature/松树', 'nature/枫树_夏', 'nature/竹丛', 'nature/竹丛_大', 'nature/灌木', 'nature/岩石_1', 'nature/松树_小'), green, 260, 2.4, keep=1)
    m.scatter(('nature/高草', 'nature/花丛_白', 'nature/灌木', 'nature/蘑菇', 'nature/灌木_果', 'nature/蕨草', 'nature/花丛_粉'), (*green, '林地地块'), 500, 1.2,
              (.8, 1))


if __name__ == '__main__':
    scale = float(sys.argv[2]) if len(sys.argv) > 2 else .15
    m = compose().draw()
    print(len(m.things), 'things')
    Image(m.svg().replace('width="%d" height="%d"' % (m.w, m.h),
                          'width="%d" height="%d"' % (m.w * scale, m.h * scale), 1)).save(sys.argv[1])
