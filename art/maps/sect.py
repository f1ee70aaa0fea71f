"""Composes the main map, 80 x 80 cells of ground around the sect, and writes what the game needs of it:

    python3 -m maps.sect                       ../assets/Maps/* and ../assets/Base/山水.xml
    python3 -m maps.sect FILE.png              a picture of all of it
    python3 -m maps.sect FILE.png X Y SIZE     what a phone shows around that place; SIZE is half the height of its view

Places are cells of the game: x runs to the upper right, y to the upper left, (0, 0) is the lower corner of the map.
"""
import math
import random
import sys
from collections import defaultdict
from xml.etree import ElementTree

from kit.ink import *
from kit.raster import Image
from land import decorations, ground, nature, places, scenery
from maps.compose import ASSETS, SIZES, save, spaced

N = 80
SECT = 35, 27, 25, 27                    # the clearing, free for building from the start: x, y, width, height


def plots():
    """The land that opens one after the other, from the scene: x, y, width and height of each plot."""
    for block in ElementTree.parse(ASSETS / 'Scenes/Main.xml').findall("object[@name='地块']/object"):
        wide, high = map(float, block.get('position').split())
        x, y = (high + .1) / .4 + wide / .8, (high + .1) / .4 - wide / .8
        w, h = (10, 15) if block.find('GameBlock').get('flipX') else (15, 10)
        yield round(x - w / 2), round(y - h / 2), w, h


*BLOCKS, DANGER = plots()                # in the last one live the beasts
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
    if near(x, y, 40, 24.2, 2.3) or near(x, y, 37, 24, 1.7):
        return '荷塘地块'
    if near(x, y, 18, 12.5, 4.3) or near(x, y, 12, 61.5, 4.6):
        return '荷塘地块' if near(x, y, 17, 12.5, 2.2) or near(x, y, 13.5, 60.5, 2.6) else '水面地块'
    if abs(y - river(x)) < 1.25 + .3 * math.sin(x * .6) or abs(x - brook(y)) < .9 and y > 62:
        return '水面地块'
    if abs(y - outflow(x)) < .95 and x < 12:
        return '水面地块'


WILD = (
    ('花草地块', (27, 40, 7), (52, 18, 3.4), (33, 23.5, 3.6), (68, 40, 4), (40, 62, 5), (9, 31, 4), (56, 8, 4)),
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
    beside = (1.3, 0), (-1.3, 0), (0, 1.3), (0, -1.3)
    if any(water(x + a, y + b) for a, b in beside) and waves(x + y * .8, (1, 7, 0)) > -.5:
        return '沙地地块'
    if abs(y - trail(x)) < .75 and 8 < x < 62:
        return '土路'
    if abs(y - 36 - waves(x - 35, (.8, 19, 0))) < .9 and 6 < x < 35 or abs(y - 38 - waves(x - 60, (1.4, 21,
                                                                                                   0))) < .9 and 60 < x < 78:
        return '土路'
    if near(x, y, 70, 27, 12.5) and x - y > 24:
        return '废墟' if near(x, y, 67.5, 27.5, 2.6) else '灰烬地块' if near(x, y, 72, 20, 3) else '幽土地块'
    return next((g for g, *patches in WILD if any(near(x, y, *p) for p in patches)), '草地地块')


# The court lies on the axis from the gate over the stone to the hall: x, y, width, height.
COURT = (43, 41, 9, 10), (44, 36, 7, 5), (46, 27, 3, 9)
BORDER = (42, 40, 11, 12), (43, 35, 9, 5)
AXIS = (47, 27, 1, 15),
WAYS = (35, 35, 8, 2), (52, 37, 8, 2), (54, 36, 2, 1)      # west by the treasury, east by the loft
BEDS = (42, 31.5, 2.4), (52.5, 31.5, 2.6), (38, 49.5, 3.2), (54.3, 46, 1.6), (36, 30, 1.8), (58.5, 50, 2)


def yard(x, y):
    """The ground of the clearing."""
    for name, areas in ('白玉地块', AXIS), ('青石地块', COURT), ('黛砖地块', BORDER), ('土路', WAYS):
        if any(within(x, y, area) for area in areas):
            return name
    return '花草地块' if any(near(x, y, *bed) for bed in BEDS) else '草地地块'


# --- the map as a drawing ----------------------------------------------------------------------------------------

# From back to front: how the game draws a plane. What stands on the land goes by its place instead.
FAR, PEAKS, ROCK, SEA, LYING, STANDING, ABOVE = range(7)
PLANES = ('Floor', -800), ('Floor', -700), ('Floor', -600), ('Floor', -500), ('Floor', -95), ('Default', None), ('Cloud', 0)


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


class Sect(Collage):
    """Everything on and around the map."""

    def __init__(self):
        super().__init__(8800, 6200)
        self.flat(path('M0 0h%v%h%z', self.w, self.h, -self.w), scenery.HAZE)
        self.things = []
        self.taken, self.shown, self.rocks, self.falls = defaultdict(list), [], [], []
        self.random = random.Random(7)

    def at(self, x, y):
        """The pixel of a place."""
        return 4400 + (x - y) * 64, 640 + (2 * N - x - y) * 32

    def set(self, name, x, y, k=1, flip=False, plane=STANDING, op=1, front=0, room=0):
        """Places a picture; front: by how many cells it is drawn later (+) or earlier (-) than its place."""
        self.things.append((plane, front - x - y, name, x, y, k, flip, op))
        if room:
            self.taken[int(x) // 4, int(y) // 4].append((x, y, room))

    def hang(self, name, wide, height, k, flip, plane, op=1, front=0):
        """The same at a place of the world: units to the right of the lower corner and above it."""
        self.set(name, height / .4 + wide / .8, height / .4 - wide / .8, k, flip, plane, op, front)

    def cliff(self, x, y, kind, k=1, flip=False):
        """Rock with its front corner here; kind 0 carries a fall. What stands beside it is drawn later."""
        self.set('scenery/崖_%d' % kind if kind else 'scenery/飞瀑', x, y, k, flip, front=-5.5 * k)
        self.rocks.append((x, y, 7 * k, 7 * k))
        if not kind:
            self.set('scenery/水帘_1', x, y, k, flip, front=.6 - 5.5 * k)
            self.falls.append((x, y))
            self.shown += [(x + t, y + t) for t in (-1.5, 0, 1.5)]

    def in_rock(self, x, y):
        return any(within(x, y, area) for area in self.rocks)

    def grove(self, names, x, y, radius, n, room=1.3):
        """Trees that stand together, the first named in the middle and the last at the edge."""
        r, names = self.random, names.split()
        for _ in range(n * 14):
            out, turn, k = r.random() ** .6, r.uniform(0, 2 * math.pi), r.uniform(.85, 1.1)
            a, b = x + out * radius * math.cos(turn), y + out * radius * math.sin(turn)
            name = 'nature/' + names[min(len(names) - 1, int((out ** 2 + r.uniform(0, .3)) * len(names) * .8))]
            if n and land(int(a), int(b)) in (*ground.GREEN, '沙地地块') and self.fits(name, a, b, k, room):
                self.set(name, a, b, k, r.random() < .5, room=room)
                n -= 1

    def fits(self, name, x, y, k, room):
        """Nothing grows that would hide a way, water or the clearing."""
        return not within(x, y, SECT, .3) and self.free(x, y, room) \
            and not any(self.seen(x + t, y + t) for t in range(1, int(SIZES[name][1] * k * 2) + 1))

    def free(self, x, y, room):
        cx, cy = int(x) // 4, int(y) // 4
        return not self.in_rock(x, y) and all(math.hypot(x - a, y - b) > max(room, r) for i in (-1, 0, 1) for j in (-1, 0, 1)
                                              for a, b, r in self.taken[cx + i, cy + j])

    def scatter(self, names, grounds, n, room, sizes=(.85, 1.1), keep=0):
        """Up to n of these pictures on these grounds, `room` cells from everything else and `keep` from other grounds."""
        r = self.random
        for _ in range(n * 16):
            x, y, name, k = r.random() * N, r.random() * N, r.choice(names), r.uniform(*sizes)
            around = [land(int(x + a), int(y + b)) for a in {-keep, 0, keep} for b in {-keep, 0, keep}] if n else ()
            if n and all(g in grounds for g in around) and self.fits(name, x, y, k, room):
                self.set(name, x, y, k, r.random() < .5, room=room)
                n -= 1

    def seen(self, x, y):
        """Whether this place must not be hidden by what grows before it."""
        ground = land(int(x), int(y))
        return within(x, y, SECT) or ground in ('土路', '青石地块', '木板地块', '水面地块', '荷塘地块') \
            or any(math.hypot(x - a, y - b) < 1.3 for a, b in self.shown)

    def lay_land(self):
        jobs, shore = [], ground.ORDER.index(ground.BANK)
        for x in range(N + 1):
            for y in range(N + 1):
                if self._visible(x, y):
                    around = [ground.ORDER.index(name) if name else -1
                              for name in (land(x, y), land(x, y - 1), land(x - 1, y - 1), land(x - 1, y))]
                    found = {place for place in around if place >= 0}
                    if found and min(found) < shore < max(found):
                        found.add(shore)
                    jobs += [(place, -x - y, x, y, '%s_边%02d' % (
                        ground.ORDER[place], sum(1 << k for k in range(4) if around[k] >= place))) for place in found]
        for _, _, x, y, piece in sorted(jobs):
            self.put(ground.PICTURES[piece], *self.at(x, y))
        for x in range(N - 1, -1, -1):
            for y in range(N - 1, -1, -1):
                if land(x, y) and self._visible(x, y):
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

    def _visible(self, *place):
        (x, y), (left, top, right, bottom) = self.at(*place), self.view
        return left - 300 < x < right + 300 and top - 150 < y < bottom + 150

    def draw(self, left, top, right, bottom):
        """Only what lies in this part of the canvas."""
        self.view, laid = (left, top, right, bottom), False
        pictures = {module.FOLDER: module.PICTURES for module in (nature, decorations, places, scenery)}
        for plane, _, name, x, y, k, flip, op in sorted(self.things, key=lambda t: t[:2]):
            if plane >= LYING and not laid:
                self.lay_land()
                laid = True
            folder, name = name.split('/')
            px, py = self.at(x, y)
            if left - 700 < px < right + 700 and top - 300 < py < bottom + 900:
                self.put(pictures[folder][name], px, py, k, flip, op)


# --- around the land ---------------------------------------------------------------------------------------------

def edges(m):
    """Rock that goes down into the clouds on the sides towards us, and rises on those away from us."""
    for x in range(2, N, 4):
        for y in range(2, N, 4):
            for dx, dy in (-1, 0), (0, -1):
                if solid(x, y) and not solid(x + dx * 4, y + dy * 4):
                    fall = '_瀑布' if water(x + dx * 1.5, y + dy * 1.5) else ''
                    m.set('scenery/崖岸' + fall, x + dx * 2 + .04, y + dy * 2 + .04, 1, bool(dy), ROCK)
    for n, along in enumerate(range(17, 66, 7)):
        m.cliff(77, along, n % 2 + 1, (1, 1.2, .95)[n % 3], n % 4 > 1)
        if along < 44:
            m.cliff(along + 1, 75.5, 2 - n % 2, (.95, 1.15, 1)[n % 3], n % 3 == 1)
    # Both tips end in rock, from which the waters spring.
    for place in ((74, 13, 2, .8), (69.6, 8.4, 0, .85), (65.5, 3.6, 1, .55), (12.6, 72.4, 0, .85), (7, 70.5, 2, .65),
                  (3, 66.5, 1, .5, True)):
        m.cliff(*place)


def mountain(m):
    """It rises behind the hall in three steps, each with a fall. The lower two stand on land that opens later, and are
    hewn away with it."""
    for place in ((45.6, 55.6, 2, 1.05), (53.4, 55.3, 2, 1.2, True), (62.6, 55.1, 0, 1.1), (69.8, 55.6, 1, 1.05, True),
                  (55.2, 63.5, 1, 1.3), (68, 63.5, 2, 1.3),
                  (46, 72.5, 2, 1.1), (53.5, 71.5, 1, 1.15), (62, 70.6, 2, 1.35, True), (70.5, 70.4, 0, 1.35)):
        m.cliff(*place)
    # Cloud lies between the steps.
    for n, (wide, height, k,
            row) in enumerate(((-4.6, 27.2, 1.2, 124), (-.6, 28.6, 1.1, 124), (7.6, 30.4, 1.2, 130), (-5.5, 30.6, 1.4, 138),
                                                (-10, 27.4, 1.3, 118), (11.5, 28.4, 1.3, 124))):
        m.hang('scenery/云_%d' % (n % 2 + 1), wide, height, k, n % 3 == 0, STANDING, front=height / .2 - row)


def rows(seed, step, reach=30):
    """Places from left to right, about `step` apart, each with dice."""
    r = random.Random(seed)
    wide = -reach + r.uniform(0, step)
    while wide < reach:
        yield wide, r
        wide += step * r.uniform(.8, 1.2)


def behind(m):
    """Peaks behind the rim, and above them range after range in ever thinner ink."""
    for row, (height, k, op) in enumerate(((32, 2.8, .5), (28.6, 2.5, .7), (25, 2.2, .9))):
        for wide, r in rows(row, 4.6 * k):
            if height + 4 > 35 - abs(wide) * .5:
                m.hang('scenery/远岭_%d' % r.choice((1, 2)), wide, height + r.uniform(-.5, .5), k, r.random() < .5, FAR, op)
    for row, (up, step, k) in enumerate(((8, 7.5, 1.2), (3.6, 5.6, 1.35))):
        for wide, r in rows(row + 7, step):
            height = min(30.5 + row * .5, 31 - abs(wide) * .5 + up) + r.uniform(-.6, .6)
            if row or abs(wide) > 9:
                m.hang('scenery/峰_%d' % r.choice((1, 2, 3)), wide, height, k * r.uniform(.8, 1.1), r.random() < .5, PEAKS)
                m.hang('scenery/云_%d' % r.choice((1, 2)), wide + r.uniform(-1, 1), height + .7, 1.6, r.random() < .5, PEAKS)
    for side in -1, 1:
        for kind, wide, height, k in (1, 24.6, 27.4, 1.45), (2, 22, 25.6, 1.3):      # rock even in the closest view of a corner
            m.hang('scenery/峰_%d' % kind, side * wide, height, k, side > 0, PEAKS)
            m.hang('scenery/云_%d' % kind, side * wide, height - .3, 1.6, side < 0, PEAKS)
        m.hang('scenery/峰_3', side * 26.2, 16.2, 1.1, side > 0, PEAKS)
        m.hang('scenery/峰_2', side * 25.8, 13.2, .9, side < 0, SEA)


def below(m):
    """The sea of clouds on which the land rests, and the lesser peaks that look out of it."""
    for row, depth in enumerate((2.5, 4.3, 6.2, 8.2, 10.2, 12.2, 14.2, 16)):
        for wide, r in rows(row + 20, 4.8):
            height = max(1.8, abs(wide) * .5) - depth + r.uniform(-.3, .3)
            if height > -3.4:
                m.hang('scenery/云_%d' % r.choice((1, 2)), wide, height, r.uniform(1.4, 1.7), r.random() < .5, SEA)
    for wide, height, kind, k in ((-23.6, 5.6, 1, 1), (-25.4, 1.6, 3, 1.1), (-20, 1.6, 2, 1.05), (-16, .6, 3, .9),
                                  (-11.5, -.6, 1, .7),
                                  (24.6, 6, 2, 1.05), (25.6, 1.4, 1, 1), (14.6, .2, 1, .8), (11, -.8, 3, .7)):
        m.hang('scenery/峰_%d' % kind, wide, height, k, wide > 0, SEA)
        m.hang('scenery/云_1', wide, height - .3, k * 1.2, wide < 0, SEA)


# --- on the land -------------------------------------------------------------------------------------------------

def story(m):
    """Places with a tale, set by hand."""
    def put(name, x, y, room=0, flip=False):
        m.set('decorations/' + name, x, y, 1, flip, room=room)
        m.shown.append((x, y))

    # The road up from the valley: a gate, lanterns, a bridge of planks.
    put('牌坊', road(4), 4.4, 3, True)
    for y in (1.8, 7.2, 16.5, 19.2, 23.5, 26):
        for side in (-1, 1):
            put('石灯笼', road(y) + side * 2.1, y, 1.2)
    # The pond below the clearing.
    for name, x, y in (('荷花', 40.6, 24.6), ('睡莲', 39, 23.6), ('荷花', 37, 24.2), ('石灯笼', 37.2, 26.5), ('石灯笼', 40.8, 26.6),
                       ('假山', 43.6, 25)):
        put(name, x, y, .8)
    # The lake in the woods: a pavilion, a table with a view.
    put('凉亭', 21.5, 18, 3)
    put('石桌', 14, 17.6, 1)
    for x, y in ((13.2, 17), (14.9, 18.2)):
        put('石凳', x, y, .6)
    for name, x, y in (('荷花', 16.4, 12.4), ('荷花', 18, 13.6), ('睡莲', 17.8, 11), ('睡莲', 15, 13.8), ('荷花', 13.4, 61),
                       ('睡莲', 12, 59.6), ('荷花', 14.2, 59.4), ('睡莲', 14.8, 62.2)):
        put(name, x, y)
    for x, y, k in (18, 12.5, 1.5), (12, 61.5, 1.6), (38.8, 24.1, .8):          # the sky in the water
        m.set('places/雾', x, y, k, plane=LYING, op=.4)
    put('仙鹤雕像', 17, 66, 1.5)
    # The shrine at the end of the trail.
    put('奇石', 8.6, 21.4, 1.5)
    put('香炉', 9.8, 20.2, 1.2)
    # Where the beasts live: a ring of stones around old ruins.
    for n in range(9):
        t = n / 9 * 2 * math.pi
        x, y = 67.5 + 3.6 * math.cos(t), 27.5 + 3.6 * math.sin(t)
        m.set('nature/岩石_%s_幽' % (2 if n % 3 else 4), x, y, 1, n % 2 == 1, room=1.2)
    put('铜鼎', 69.25, 29.25, 2)  # behind the middle, where the treasure box comes
    for x, y, k in ((64, 25, 1.1), (71, 30, 1.3), (73, 23, 1), (66, 31, .9), (60, 28, .8)):
        m.set('places/雾', x, y, k * 1.4, x % 2 == 1, ABOVE, .5)


def garden(m):
    """Blossom around the clearing, and flowers in it for as long as nothing is built on them."""
    for name, x, y, k in (('桃树_大', 44.2, 54.7, 1), ('竹丛', 48, 54.5, 1), ('桃树_大', 57.4, 54.6, .95), ('桃树', 63.6, 50.6, 1),
                          ('桃树_小', 60.5, 46.5, 1), ('竹丛_大', 60.8, 43.4, 1), ('桃树', 41, 54.6, 1),
                          ('桃树', 34.4, 33.4, 1), ('桃树_大', 33.8, 29.4, 1), ('柳树', 34.6, 25.6, 1)):
        m.set('nature/' + name, x, y, k, x > 50, room=1.3)
    r = random.Random(3)
    m.set('scenery/坛', 47.75, 38.25, plane=LYING)
    # Stepping stones: up to the fall, and down to the pond.
    for way in ((55, 39.4), (56.6, 43), (56, 47), (57.6, 51),
                (59.6, 53.4)), ((39.4, 34.6), (40.4, 32), (38.8, 29.6), (39, 27.2)):
        for n, (x, y) in enumerate(spaced(way, .78)):
            m.set('places/踏石_%d' % (n % 3 + 1), x + (-1) ** n * .14, y, r.uniform(.66, .8), n % 2 == 1, LYING, room=.8)
    for x, y, radius in (*BEDS, (54.5, 40.5, 1.2), (41.5, 38, 1), (44.5, 28.5, 1.2), (57, 30, 1.6), (47, 53, 1),
                         (54.5, 52, 1.4)):
        for _ in range(round(radius * 4)):
            a, b = x + r.gauss(0, radius * .45), y + r.gauss(0, radius * .45)
            if within(a, b, SECT) and all(land(int(a + i), int(b + j)) in ground.GREEN for i in (-.3, .3)
                                          for j in (-.3, .3)) and m.free(a, b, .6):
                name = r.choice('花丛_白 花丛_粉 花丛_紫 花树_粉 花树_粉 花树_白 花树_黄'.split())
                m.set('nature/' + name, a, b, r.uniform(.6, .8), r.random() < .5, room=.6)


def wild(m):
    """What grows by itself: pictures, grounds, how many, how far apart, how far from other grounds."""
    green = '草地地块', '花草地块', '默认地块'
    pines, firs, bamboo = '松树_大 松树 松树_小', '杉树_大 杉树 杉树_小', '竹丛_大 竹丛 竹丛_小'
    peaches, maples, limes = '桃树_大 桃树 桃树_小', '枫树_大 枫树 枫树_小', '枫树_大_夏 枫树_夏 灌木'
    (_, *flowers), (_, *woods), (_, *dry) = WILD
    for names, patches in (peaches, flowers), (maples, dry):
        for x, y, radius in patches:
            m.grove(names, x, y, radius * .8, round(radius * radius * .55), 1.5)
    for n, (x, y, radius) in enumerate(woods):
        for i in range(2 + (radius > 6)):
            turn = n + i * 2.2
            m.grove((pines, firs, limes, bamboo, pines)[(n + i) % 5], x + radius * .55 * math.cos(turn),
                    y + radius * .55 * math.sin(turn),
                    radius * .42, round(radius * 1.3))
    for x, y in (53, 24), (43, 17), (22, 46), (18, 33), (64, 47), (38, 58), (15, 55):
        m.grove(bamboo, x, y, 2.2, 6, 1)
    for names, grounds, n, room, keep in (
            ('柳树 柳树_大 芦苇 芦苇 岩石_3', ('沙地地块',), 70, 1.5, 0),
            ('高草_枯 灌木_秋 岩石_4', ('默认地块',), 30, 1.7, 0),
            ('清除枯木柱 清除枯木 清除枯木桩 岩石_1_幽', ('幽土地块',), 16, 2.6, 2),
            ('杉树_大 杉树 岩石_4_幽 岩石_1_幽 清除枯木柱', ('幽土地块', '灰烬地块'), 60, 1.3, 0),
            ('清除枯草 高草_枯 岩石_3_幽', ('幽土地块', '灰烬地块'), 26, 1.2, 0),
            ('松树 岩石_1 岩石_2 松树_小', green, 40, 3, 1),
            ('杉树_小 松树_小 灌木 蕨草 蕨草 岩石_3', ('林地地块',), 90, 1.3, 0),
            ('高草 花丛_白 灌木 灌木_果 花树_粉 花树_白 花树_黄 蕨草 花丛_紫 蘑菇', (*green, '林地地块'), 200, 1.15, 0)):
        m.scatter(['nature/' + name for name in names.split()], grounds, n, room, keep=keep)


def compose():
    m = Sect()
    for part in edges, mountain, behind, below, story, garden, wild:
        part(m)
    return m


def picture(m, file, x=None, y=None, size=None):
    """The whole map, or what a phone of 1080 x 2340 shows around a place; size: half the height of its view."""
    if x is None:
        left, top, w, h, k = 0, 0, m.w, m.h, .2
    else:
        k = 2340 / (size * 2 * 160)
        (cx, cy), w, h = m.at(x, y), 1080 / k, 2340 / k
        left, top = cx - w / 2, cy - h / 2
    m.draw(left, top, left + w, top + h)
    old = 'width="%d" height="%d" viewBox="0 0 %d %d"' % (m.w, m.h, m.w, m.h)
    part = 'width="%d" height="%d" viewBox="%d %d %d %d"' % (w * k, h * k, left, top, w, h)
    image = Image(m.svg().replace(old, part, 1))
    image.save_small(file) if x is None else image.save(file)


# --- what the game reads -----------------------------------------------------------------------------------------

SIGNS = dict(草地地块='草', 花草地块='花', 林地地块='林', 默认地块='原', 沙地地块='沙', 黛砖地块='黛', 土路='路', 青石地块='石', 白玉地块='玉',
             木板地块='桥', 水面地块='水', 荷塘地块='荷', 幽土地块='幽', 灰烬地块='灰', 废墟='墟')
# What the wind does: degrees of leaning and seconds for a swing, or units of drifting.
WIND = (('柳树', 1.2, 5), ('竹丛', 1.3, 3.6), ('松树', .5, 5.5), ('杉树', .5, 5), ('枫树', .6, 4.6), ('桃树', .7, 4.2),
        ('灌木', 1, 3), ('高草', 3, 2.6), ('花丛', 3, 2.4), ('花树', 1, 3), ('芦苇', 2.6, 3), ('蕨草', 2, 2.8))


def walkable(m):
    """The path cells on which one can go: not in water, not through trunks and rocks, not in the cliffs."""
    blocked = set()
    for plane, _, name, x, y, *_ in m.things:
        low = any(word in name for word in ('scenery/', '灌木', '高草', '花树', '花丛', '蕨草', '蘑菇', '睡莲', '荷花'))
        if plane == STANDING and not low and not any(within(x, y, area) for area in (*BLOCKS, DANGER)):
            wide = range(-2, 3) if '凉亭' in name else (0,)
            blocked |= {(int(x * 2) + i, int(y * 2) + j) for i in wide for j in wide}

    def free(x, y):
        name = land(x // 2, y // 2)
        rock = m.in_rock(x / 2, y / 2) and not any(within(x / 2, y / 2, area) for area in (*BLOCKS, DANGER))
        return name and name not in ground.WATERS and not rock and (x, y) not in blocked
    return free


def sheet(name, signs, cell, size):
    """Writes the tiles of a map: cell(x, y) gives the sign of a cell or none."""
    rows = [''.join(cell(x, y) or '.' for x in range(size)) for y in range(size - 1, -1, -1)]
    legend = ''.join('%s ground/%s\n' % pair for pair in signs)
    save('Maps/%s.txt' % name, legend + '\n' + '\n'.join(rows))


def distance(plane, name, x, y):
    """How much air lies before a thing, from 0 to 1: all pales towards the rim."""
    if plane == PEAKS:
        return min(.72, .42 + (max(x, y) - N) * .015) * ('峰' in name)
    if plane == SEA:
        return .25 * ('峰' in name)
    if plane != STANDING or '云' in name or '水帘' in name:
        return 0
    if name.startswith('scenery/'):
        return min(.42, max(0, (max(x - 14, y) - 56) * .036))
    return min(.26, max(0, (max(x - 64, y - 54, 10 - x, 4 - y)) * .016))


def in_world(x, y):
    """A place of the map in the units of the game."""
    return .4 * (x - y), .2 * (x + y) - .1


def position(x, y, up=0):
    wide, height = in_world(x, y)
    return 'position="%s %s"' % (round(wide, 2), round(height + up, 2))


def sprite(plane, front, name, x, y, k, flip, op):
    """A picture as an object of the game."""
    _, height = in_world(x, y)
    layer, order = PLANES[plane]
    facts = dict(picture=name)
    if layer != 'Default':
        facts['layer'] = layer
    facts['order'] = order if order is not None else int(-10 * (height - .2 * (front + x + y)))
    if flip:
        facts['flipX'] = 'true'
    if (air := distance(plane, name, x, y)) > .03:
        facts['dark'] = mix('#000000', air, scenery.HAZE)
    if op < 1:
        facts['color'] = '#FFFFFF%02X' % round(op * 255)
    kind, plain = 'LivelySprite', name.split('/')[1]
    lean, period = next((w[1:] for w in WIND if plain.startswith(w[0])), (0, 0))
    if lean:
        facts.update(lean=lean, period=round(period * math.sqrt(k), 1))
    elif plain.startswith('云'):
        facts.update(drift='%s 0' % round(.5 + k * .2, 2), period=round(24 + k * 9))
    elif plain == '雾':
        facts.update(drift='1.4 0.1', period=26)
    elif plain == '水帘_1':
        facts.update(pictures='|'.join('scenery/水帘_%d' % n for n in range(1, 7)), interval=.09)
    else:
        kind = 'Sprite'
    scale = ' scale="%s %s"' % (round(k, 2), round(k, 2)) if round(k, 2) != 1 else ''
    return '%s%s><%s %s/></object>' % (position(x, y), scale, kind, ' '.join('%s="%s"' % fact for fact in facts.items()))


def grounds():
    """How grounds meet, from ground.py."""
    lines = ['<!-- 地面的高低与接边，由 art/maps/sect.py 照 art/land/ground.py 写成。 -->',
             '<GroundSet name="地面" bank="ground/%s" patches="ground/浅斑|ground/深斑">' % ground.BANK, '  <grounds>']
    for name in ground.ORDER:
        if name != ground.BANK:
            facts = ' water="true"' * (name in ground.WATERS) + ' meadow="true"' * (name in ground.GREEN)
            details = '|'.join('ground/' + detail for detail in ground.DETAILS.get(name, ()))
            lines.append('    <r tile="ground/%s"%s%s/>' % (name, facts, details and ' details="%s"' % details))
    save('Maps/地面.xml', '\n'.join([*lines, '  </grounds>', '</GroundSet>']))


def air():
    """Petals, leaves, snow, lights and smoke: kind, place, size of the cloud."""
    flowers, woods, dry = (patches for _, *patches in WILD)
    for x, y, r in flowers:
        yield '花瓣', x + 1, y + 1, r * .8
    for x, y, r in (*dry, *woods[::2]):
        if solid(x - r * .7, y - r * .7) and solid(x - r * .7, y + r * .7):
            yield '落叶', x + 1, y + 1, r * .8
    yield from (('花瓣', 57, 51, 4), ('花瓣', 38, 33, 4), ('浮光', 52, 50, 6), ('鬼火', 67, 27, 7), ('水光', 18, 12.5, 3.4),
                ('水光', 12, 61.5, 3.6), ('炉烟', 9.8, 20.2, 0))
    for x in range(26, 74, 12):
        yield '水光', x, river(x), 1.2


def living():
    """What the air carries, as objects of the game; Base/空中.xml says how each kind looks."""
    for kind, x, y, r in air():
        up = .9 if kind in ('花瓣', '落叶', '浮光') else .55 if kind == '炉烟' else 0
        yield 'base="Base/空中/%s" %s><Particles area="%s %s"/></object>' % (kind, position(x, y, up), round(r * .8, 1),
                                                                           round(r * .4, 1))
    yield 'base="Base/空中/鹤群"/>'
    yield 'base="Base/空中/日光" position="0.8 25"/>'


def group_of(plane, x, y):
    if plane in (LYING, STANDING) and within(x, y, SECT):
        return '花草'
    if plane == STANDING and any(within(x, y, area) for area in BLOCKS):
        return '野地'
    return ('天边', '天边', '崖壁', '云海', '草木', '草木', '云')[plane]


def write(m):
    grounds()
    signs = [(sign, name) for name, sign in SIGNS.items()]
    sheet('宗门地面', signs, lambda x, y: SIGNS.get(land(x, y)), N)
    free = walkable(m)
    sheet('宗门可走', [('#', '提示色块')], lambda x, y: free(x, y) and '#', N * 2)
    sheet('宗门可建', [('#', '可建造提示')], lambda x, y: within(x / 2, y / 2, SECT) and '#', N * 2)
    groups = defaultdict(list)
    for thing in sorted(m.things, key=lambda t: t[:2]):
        plane, depth, name, x, y, *rest = thing
        groups[group_of(plane, x, y)].append(sprite(plane, depth, name, x, y, *rest))
    for x, y in m.falls:
        groups[group_of(STANDING, x,
                        y)].append('base="Base/空中/水雾" %s><Particles order="%d"/></object>' % (position(x, y), -2 * (x + y)))
    groups['空中'] = living()
    lines = ['<!-- 宗门四周的山水草木，由 art/maps/sect.py 写成；要改，改它。 -->', '<object name="山水">']
    for group, things in groups.items():
        lines.append('  <object name="%s">' % group)
        if group in ('野地', '花草'):
            lines.append('    <WildGrowth%s/>' % (' untilBuilt="true"' * (group == '花草')))
        lines += ['    <object name="%d" %s' % pair for pair in enumerate(things)]
        lines.append('  </object>')
    save('Base/山水.xml', '\n'.join([*lines, '</object>']))


if __name__ == '__main__':
    if len(sys.argv) > 1:
        picture(compose(), sys.argv[1], *map(float, sys.argv[2:]))
    else:
        write(compose())
