"""The verbs with which `stages.py` composes a place, and how a place becomes a template. Units are the world's, y up."""
import math
import os
import random
import sys
from collections import defaultdict
from pathlib import Path

from kit.ink import mix, spline

ROOT = Path(__file__).resolve().parents[2]
ASSETS = ROOT / 'assets'
NOTE = '<!-- 由 art/maps/stages.py 写成；要改，改它。 -->'
LISTED = max(ROOT.glob('build*/art/index.txt'), key=os.path.getmtime, default=None) or sys.exit('first: ninja -C build art')
SIZES = {name: (int(w) / 160, int(foot) / 160)         # width, and height above the foot
         for name, w, _, _, foot, *_ in map(str.split, LISTED.read_text('utf-8').splitlines())
         if not name.startswith('figures/')}
GROUNDS = dict(草='草地地块', 花='花草地块', 林='林地地块', 原='默认地块', 沙='沙地地块', 路='土路', 水='水面地块', 荷='荷塘地块', 熔='熔岩地块',
               海='幽海地块', 灰='灰烬地块', 赤='赤土地块', 幽='幽土地块', 雪='雪地地块', 木='木板地块', 石='青石地块', 玉='白玉地块', 墟='废墟',
               卵='鹅卵石地块', 田='田地地块')
WET, BUILT = '水荷熔海', '路木石玉卵田'
SWAYING = '树', '竹', '芦苇', '旗'


def find(name):
    return next(full for folder in ('', 'places/', 'nature/', 'decorations/', 'buildings/', 'scenery/')
                if (full := folder + name) in SIZES)


def text(value):
    if isinstance(value, tuple):
        return ' '.join(map(text, value))
    if isinstance(value, bool):
        return str(value).lower()
    return '%g' % (round(value, 3) + 0) if isinstance(value, float) else str(value)


def tag(element, *inside, **fields):
    head = element + ''.join(' %s="%s"' % (k, text(v)) for k, v in fields.items() if v is not None)
    return '<%s>%s</%s>' % (head, ''.join(inside), element) if inside else '<%s/>' % head


def group(name, children, *parts, **fields):
    """An object whose children stand on lines of their own."""
    lines = ''.join('\n  ' + child.replace('\n', '\n  ') for child in (*parts, *children))
    return tag('object', lines + '\n', name=name, **fields)


def save(file, content):
    (ASSETS / file).parent.mkdir(parents=True, exist_ok=True)
    (ASSETS / file).write_text(content + '\n', 'utf-8')


# --- shapes: each answers whether a point lies in it ------------------------------------------------------------------

def oval(x, y, rx, ry, uneven=.1):
    def inside(a, b):
        u, v = (a - x) / rx, (b - y) / ry
        turn = math.atan2(v, u)
        return math.hypot(u, v) < 1 + uneven * (math.sin(3 * turn + x) + .6 * math.sin(5 * turn + y))
    return inside


def spaced(points, apart):
    """Places along a smooth line, about this far apart."""
    found = [points[0]]
    for point in spline(points, 60):
        if math.dist(point, found[-1]) >= apart:
            found.append(point)
    return found


def band(points, width, flat=1.4):
    """Along a smooth line; seen from above, so narrower where it runs across."""
    near = defaultdict(list)
    for a, b in spline(points, 24):
        for row in range(math.floor(b - width / 2), math.floor(b + width / 2) + 1):
            near[row].append((a, b))
    return lambda x, y: any(math.hypot(x - a, (y - b) * flat) < width / 2 for a, b in near[math.floor(y)])


def either(*shapes):
    return lambda x, y: any(shape(x, y) for shape in shapes)


def both(*shapes):
    return lambda x, y: all(shape(x, y) for shape in shapes)


def tile_sheet(name, origin, cell, size, sign, legend):
    """Writes Maps/地点/name.txt from sign(x, y) at the middle of each cell."""
    rows = [''.join(sign(origin[0] + (i - j) * cell / 2, origin[1] + (i + j + 1) * cell / 4)
                    for i in range(size)).rstrip('.') or '.'
            for j in reversed(range(size))]
    while rows[0] == '.':
        del rows[0]
    used = sorted(set(''.join(rows)) - {'.'})
    save('Maps/地点/%s.txt' % name, '\n'.join([*('%s ground/%s' % (s, legend[s]) for s in used), '', *rows]))
    return 'Maps/地点/' + name


def path_map(name, walkable, low, cells):
    """The object 地图: `cells` x `cells` path cells from the corner (0, low). Its class comes from the scene."""
    sheet = tile_sheet(name + '_可走', (0, low - .1), .4, cells, lambda x, y: '#' if walkable(x, y) else '.', {'#': '提示色块'})
    return tag('object', tag('object', tag('TileMap', tiles=sheet), path='可走'), name='地图', base='Base/战场/地图',
               position=(0, low - .1))


class Place:
    """Grounds, what stands on them, and the air behind and above."""

    def __init__(self, name, box=None, ground=None, light='#FFFFFF', haze='#FFFFFF'):
        self.name, self.box, self.light, self.haze = name, box, light, haze      # box: left, bottom, right, horizon
        self.coats = [(ground, lambda x, y: True)] if ground else []
        self.open = lambda x, y: False                 # where nothing may grow, nor hang over
        self.trodden, self.behind, self.things, self.above, self.taken = [], [], [], [], []
        self.decks = []                                # the shapes of bridges
        self.depth = -90                               # the order of what `back` places
        self.dice = random.Random(name)

    # --- the ground

    def paint(self, sign, *shapes):
        self.coats.append((sign, either(*shapes)))

    def ground(self, x, y):
        return next(sign for sign, shape in reversed(self.coats) if shape(x, y))

    def dry(self, x, y, w=0):
        return all(self.ground(x + u * w, y + v * w) not in WET + '木'
                   for u, v in ((0, 0), (-.4, 0), (.4, 0), (0, .28), (0, -.28)))

    def tread(self, x, y, k, colour):
        self._sprite(self.trodden, '土痕', x, y, k, self.dice.random() < .5, layer='Floor', order=-96, color=self.lit(colour))

    def trail(self, points, width, colour=None, stones=0):
        """Earth and flagstones along a line, but not over water. Cells would give a steep way the edge of a saw."""
        for x, y in spaced(points, width * .36) if colour else ():
            if self.dry(x, y, width):
                self.tread(x, y, width * self.dice.uniform(.9, 1.12), colour)
        for n, (x, y) in enumerate(spaced(points, stones * .5)) if stones else ():
            x += (-1) ** n * self.dice.uniform(.05, .2) * width
            if self.dry(x, y, stones * .6):
                self._sprite(self.trodden, '踏石_%d' % (n % 3 + 1), x, y, stones * self.dice.uniform(.8, 1.1), n % 2,
                             layer='Floor',
                             order=-95, color=self.lit('#FFFFFF'))
        self.open = either(self.open, band(points, width * .8))

    def lit(self, colour):
        return '#' + ''.join('%02X' % (int(colour[i:i + 2], 16) * int(self.light[i:i + 2], 16) // 255)
                             for i in (1, 3, 5)) + colour[7:]

    # --- pictures

    def _sprite(self, into, name, x, y, k, flip, **fields):
        lively = {'lean', 'drift', 'pictures'} & set(fields)
        part = tag('LivelySprite' if lively else 'Sprite', picture=find(name), flipX=bool(flip) or None, **fields)
        into.append((part, dict(position=(x, y), scale=None if k == 1 else k if isinstance(k, tuple) else (k, k))))

    def back(self, name, x, y, k=1, flip=False, **fields):
        """Behind everyone and above the ground, the later over the earlier."""
        self._sprite(self.behind, name, x, y, k, flip, layer='Floor', order=self.depth, **fields)

    def over(self, name, x, y, k=1, flip=False, **fields):
        self._sprite(self.above, name, x, y, k, flip, layer='Fly', **fields)

    def put(self, name, x, y, k=1, flip=False, room=.4, **fields):
        """Something that stands among the fighters. It pales towards the horizon."""
        far = max(0, 1 - (self.box[3] - y) / 2.4) if self.box else 0
        if any(word in name for word in SWAYING):
            fields.setdefault('lean', 1.2)
        if far > .2:
            fields.setdefault('dark', mix('#000000', min(far, 1) * .42, self.haze))
        fields.setdefault('color', None if self.light == '#FFFFFF' else self.light)
        self._sprite(self.things, name, x, y, k, flip, order=int(y * -10), **fields)
        self.taken.append((x, y, room * k))

    def pair(self, name, x, y, k=1, middle=0, **fields):
        for side in (-1, 1):
            self.put(name, middle + side * x, y, k, side > 0, **fields)

    def landmark(self, name, x, y, k=1, flip=False, **fields):
        """Nothing grows in front of it."""
        w, h = SIZES[find(name)]
        self.put(name, x, y, k, flip, w * .4, **{'dark': None, **fields})
        self.open = either(self.open, oval(x, y + h * k * .12, w * k * .4, h * k * .22, 0))

    def waterfall(self, x, y, k=1, flip=False):
        self.landmark('飞瀑', x, y, k, flip)
        self._sprite(self.things, '水帘_1', x, y, k, flip, order=int(y * -10) + 1, interval=.09,
                     pictures='|'.join('scenery/水帘_%d' % n for n in range(1, 7)))

    def cloud(self, x, y, k=1, colour='#FFFFFF'):
        """It lies among the peaks."""
        self._sprite(self.things, 'scenery/云_%d' % self.dice.randint(1, 2), x, y, k, x > 0, order=int(y * -10) + 9,
                     color=colour,
                     drift=(.25, 0), period=self.dice.randint(14, 24))

    def shine(self, x, y, k, colour):
        self.over('柔光', x, y, k, color=colour, material='亮光')

    def lamp(self, name, x, y, k=1, colour='#FFB45A90', up=.62):
        self.put(name, x, y, k, x > 0, color=None)
        self.shine(x, y + up * k, 1.7 * k, colour)

    def lamps(self, name, x, y, k=1, middle=0, **more):
        for side in (-1, 1):
            self.lamp(name, middle + side * x, y, k, **more)

    def weather(self, kind, x, y, w, h, **fields):
        self.above.append((tag('Particles', area=(w, h), **fields), dict(base='Base/空中/' + kind, position=(x, y))))

    def mist(self, x, y, k=2, alpha='B0'):
        self._sprite(self.things, '雾', x, y, k, self.dice.random() < .5, order=int(y * -10) + 5, color=self.haze + alpha,
                     drift=(.5, 0), period=self.dice.randint(14, 24))

    # --- what grows by itself

    def _fits(self, name, x, y, k, room, on):
        w, h = (k * v for v in SIZES[find(name)])
        if any(math.hypot(x - a, (y - b) * 1.5) < room * k + r for a, b, r in self.taken):
            return False
        if any(self.open(x + w * u, y + h * v)
               for u, v in ((0, 0), (-.35, .1), (.35, .1), (-.3, .55), (.3, .55), (0, .45), (0, .9))):
            return False
        under = [self.ground(x + w * u, y + v) for u, v in ((0, .15), (0, -.15), (-.25, 0), (.25, 0))]
        return all(sign in on if on else sign not in WET + BUILT for sign in under)

    def grow(self, names, count, where=None, sizes=(.85, 1.15), room=.4, on=''):
        """Up to `count` of these, within a shape, on dry wild ground unless `on` names others."""
        left, bottom, right, top = self.box
        for _ in range(count * 250):
            x, y = round(self.dice.uniform(left, right), 2), round(self.dice.uniform(bottom, top - .2), 2)
            name, k = self.dice.choice(names.split()), round(self.dice.uniform(*sizes), 2)
            if (not where or where(x, y)) and self._fits(name, x, y, k, room, on):
                self.put(name, x, y, k, self.dice.random() < .5, room)
                count -= 1
                if not count:
                    return

    def undergrowth(self, names, count):
        """Small things keep close to larger ones."""
        hosts = list(self.taken)
        self.grow(names, count, lambda x, y: any(abs(x - a) < r + .6 and -.1 < b - y < .7 for a, b, r in hosts), (.6, .95), .14)

    def verge(self, names, points, away, count):
        """Low things beside a way; fighters may step over them."""
        for x, y in self.dice.sample(spaced(points, .2), count):
            x += self.dice.choice((-1, 1)) * self.dice.uniform(*away)
            if self.dry(x, y, 1.6) and not any(deck(x + u, y) for deck in self.decks for u in (-.5, .5)):
                self.put(self.dice.choice(names.split()), round(x, 2), round(y, 2), round(self.dice.uniform(.5, .8), 2),
                         x % .2 < .1, .1)

    def shore(self, names, count, where=lambda x, y: True):
        """Stones and reeds where land meets water."""
        self.grow(names, count, lambda x, y: where(x, y) and self.dry(x, y) and not self.dry(x, y, .7), (.5, .9), .16,
                  ''.join(set(GROUNDS) - set(BUILT)))

    # --- the distance

    def horizon(self, sky, ink, high=9, disc=None):
        """Sky, a sun or moon (x, height, size, colour), and two rows of ranges above the far edge of the ground."""
        left, _, right, y = self.box
        middle = (left + right) / 2
        self.back('天幕', middle, y - high * .1, (right - left + 2, high / 3.2), color=self.haze, dark=sky)
        if disc:
            self.back('月', disc[0], y + disc[1], disc[2], color=disc[3])
        for row, (k, up, pale) in enumerate(((1.3, .3, .4), (1.05, -.1, 0))):
            for n in range(math.ceil((right - left) / (4.2 * k)) + 1):
                self.back('远岭_%d' % ((n + row) % 2 + 1), left + (n * 4.2 + row * 1.3) * k, y + up,
                          (k, k * (.9, .75)[row]), n % 3 == 1,
                          color=self.haze, dark=mix(ink, pale, self.haze))
        for x, up, k in ((-2.6, 2.9, .9), (3, 2.1, .7)):
            self.back('云_2', middle + x, y + up, k, x > 0, color=mix(self.haze, .5, self.light) + 'B0',
                      drift=(.7, 0), period=31)

    def stage(self, x, y, k, stone, emblem, colour):
        self.back('石台', x, y, k, color=stone)
        self.back(emblem, x, y, k * .94, color=colour)

    # --- the template

    def _land(self):
        left, bottom, right, top = self.box
        origin = (left + right) / 2, bottom - (right - left) / 4 - .4
        size = math.ceil((top + .6 - origin[1] + (right - left) / 4) / .4) + 1
        sheet = tile_sheet(self.name, origin, .8, size, lambda x, y: self.ground(x, y)
                           if left - .5 < x < right + .5 and bottom - .5 < y < top + .5 else '.', GROUNDS)
        return tag('object', tag('IsoLayout'), tag('TileMap', grounds='地面', land=sheet, layer='Floor', order=-100,
                                                   color=None if self.light == '#FFFFFF' else self.light), name='地面',
                   position=origin)

    def template(self, *more, name=None):
        def listed(title, items):
            return [group(title, [tag('object', part, name=n, **fields)
                                  for n, (part, fields) in enumerate(items)])] if items else []
        things = sorted(self.things, key=lambda thing: -thing[1]['position'][1])
        return group(name or self.name,
                     [*([self._land()] if self.coats else []), *listed('路面', self.trodden), *listed('远景', self.behind),
                                         *listed('景物', things), *listed('光影', self.above), *more])


def write(file, *templates):
    """One template, or a folder of several."""
    body = templates[0] if len(templates) == 1 else '<folder>\n  %s\n</folder>' % '\n'.join(templates).replace('\n', '\n  ')
    save(file + '.xml', NOTE + '\n' + body)
