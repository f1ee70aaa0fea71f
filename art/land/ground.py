"""Grounds: whole tiles, the pieces in which two grounds meet, and loose details (all 136 x 72, pivot 68,36).

Every ground has a whole tile under its name (for shops, previews and plain floors) and 15 pieces `<name>_边01` to
`_边15`. The pieces are laid on the CORNERS of the cells, not on the cells. For each corner point of the map:
 1. look at the four cells around it: 上 (behind) counts 1, 右 2, 下 (in front) 4, 左 8;
 2. take the grounds found there, lowest place in ORDER first; the first is laid whole (_边15);
 3. each higher one is laid over it as the piece whose number is the sum of the cells at its place or higher;
 4. where water meets land, lay 岸 first, as the piece of all land cells: the bank of the pond.
Then strew DETAILS over the middle of the cells. The engine's TileMap does exactly this, and so does maps/sect.py.
"""
import random
from functools import partial

from kit.ink import *

FOLDER = 'ground'
DIAMOND = 'M1 36L68 2.5L135 36L68 69.5z'               # a cell of 128 x 64 with 2 px bleed


def P(u, v):
    """The pixel of a point of the tile: u runs to the lower right, v to the lower left, both from 0 to 1."""
    return 68 + 64 * (u - v), 4 + 32 * (u + v)


def lines(*pairs):
    """Straight joints, each ((u0, v0), (u1, v1))."""
    return ''.join(path('M%L%', P(*a), P(*b)) for a, b in pairs)


def rows(step, along='u'):
    """Joints across the whole tile, `step` apart."""
    places = [i * step for i in range(int(1 / step) + 1)]
    return lines(*(((0, p), (1, p)) if along == 'u' else ((p, 0), (p, 1)) for p in places))


def canvas():
    a = Art(136, 72, 3)
    a.pivot = 68, 36
    return a


# --- what lies on a ground: each draws on the Art it gets --------------------------------------------------------

def grass(a):
    a.flat('M40 38q16-9 34-7t18 7q-14 8-28 7t-24-7z', 'grassL', .38)


def tufts(a, c='grassD'):
    a.brush((64, 50, 61, 42, 57, 38, 2.5), (65, 50, 66, 41, 69, 36, 2.5), (66, 50, 70, 45, 75, 43, 2),
            (42, 34, 40, 30, 37, 28, 2), (43, 34, 45, 30, 47, 28, 2), c=c)


def flowers(a, c='white', heart='gold', places=((88, 33), (95, 38), (83, 40))):
    for x, y in places:
        a.flat(ell(x, y, 3.4, 2.8), c).flat(ell(x, y, 1.2), heart)


def meadow(a):
    tufts(a)
    flowers(a)
    flowers(a, 'pink', 'red', ((52, 22), (46, 26), (78, 56)))
    flowers(a, 'goldL', 'goldD', ((30, 38), (74, 20), (104, 40), (56, 56)))


def leaves(a):
    """Fallen leaves and ferns of the forest floor."""
    for x, y, c in ((40, 34, '#D9A45C'), (50, 27, '#C98A52'), (86, 46, '#D9A45C'), (95, 34, '#B5794A'),
                    (66, 57, '#C98A52')):
        a.flat(brush(x - 5, y + 2, x, y - 1, x + 5, y - 2, 4), c, .8)
    fern = [(66 + i * 5, 40 - i * i * .6, 67 + i * 6, 33 - i * 2, 64 + i * 8, 31 - i, 2.4) for i in range(4)]
    a.brush((62, 42, 72, 38, 88, 30, 2), *fern, c='leaf')


def forest(a):
    a.flat('M22 36q18-14 36-10t20 12q-20 12-36 9t-20-11zM78 26q14-8 28 2t12 10q-18 6-28 0t-12-12z', 'leaf', .2)


def earth(a):
    a.flat('M26 37q18-15 42-13t40 10q-20 18-44 15t-38-12z', 'sand', .28)


def gravel(a):
    for x, y, r in ((48, 33, 5), (82, 45, 6), (90, 30, 4)):
        a.flat(ell(x, y + 1.5, r, r * .55), 'soil', .55).flat(ell(x, y, r, r * .55), 'stoneL')
    a.brush((60, 50, 66, 47, 72, 50, 1.6), (58, 26, 64, 23, 70, 25, 1.6), c='soil', op=.5)


def flagstones(a, joint='#A9A28C', k=1):
    """Four slabs in a running bond, no two of one tone."""
    for u0, u1, v, c, op in ((0, .62, 0, 'white', .34), (.62, 1, 0, 'sand', .3), (0, .3, .5, 'jadeL', .2),
                             (.3, 1, .5, 'white', .14)):
        a.flat(path('M%L%L%L%z', P(u0, v), P(u1, v), P(u1, v + .5), P(u0, v + .5)), c, op * k)
    a.line(rows(.5) + lines(((0, 0), (0, 1)), ((.62, 0), (.62, .5)), ((.3, .5), (.3, 1))), 2, joint, .75)


def planks(a):
    """Boards along u; their ends alternate."""
    for v, c, k in ((0, 'woodL', .3), (.5, 'goldL', .25), (.75, 'wood', .18)):
        a.flat(path('M%L%L%L%z', P(0, v), P(1, v), P(1, v + .25), P(0, v + .25)), c, k)
    a.line(rows(.25) + lines(((.2, 0), (.2, .25)), ((.7, .25), (.7, .5)), ((.35, .5), (.35, .75)),
                             ((.85, .75), (.85, 1))),
           2.4, 'wood', .75)
    a.brush((60, 18, 72, 22, 84, 30, 1.6), (34, 40, 46, 44, 56, 51, 1.6), c='wood', op=.6)


def pebbles(a):
    """Four by four round stones, all inside the cell, so that neighbouring cells join."""
    r = random.Random(5)
    shadow, stones = '', dict.fromkeys(('#E6DBBF', '#D9CBAB', '#EDE3CB'), '')
    for i in range(16):
        x, y = P((i % 4 + .5 + r.uniform(-.07, .07)) / 4, (i // 4 + .5 + r.uniform(-.07, .07)) / 4)
        w = r.uniform(11, 13)
        shadow += ell(x, y + 1.4, w, w * .5)
        stones[r.choice(list(stones))] += ell(x, y - .4, w, w * .47)
    a.flat(shadow, '#A08F6E', .5)
    for c, d in stones.items():
        a.flat(d, c)


def sand(a):
    a.flat('M30 34q18-12 40-10t34 12q-18 13-40 12t-34-14z', 'white', .15)


def ripples(a, c='soil', op=.38):
    a.brush((34, 38, 48, 31, 62, 37, 2), (60, 37, 72, 42, 84, 36, 2), (56, 54, 66, 48, 78, 53, 1.8),
            (66, 22, 76, 18, 86, 23, 1.8), c=c, op=op)


def jade_slab(a):
    """One slab with an inlaid flower."""
    a.flat('M68 6L129 36L68 66L7 36z', 'white', .7).line(lines(((0, 0), (1, 0)), ((0, 0), (0, 1))), 2.8, '#A9BDAF')
    a.line(lines(((.14, .14), (.86, .14)), ((.86, .14), (.86, .86)), ((.86, .86), (.14, .86)),
                 ((.14, .86), (.14, .14))),
           2.6, 'jadeL')
    a.flat('M68 25q5 6 0 11q-5-5 0-11M68 47q5-6 0-11q-5 5 0 11M46 36q12-5 22 0q-10 5-22 0M90 36q-12-5-22 0q10 5 22 0',
           'jadeL')


def water(a):
    a.flat('M26 38q22-14 46-12t34 12q-22 12-42 11t-38-11z', 'waterL', .13)


def waves(a):
    a.brush((36, 38, 46, 32, 56, 38, 2.4), (54, 38, 62, 33, 70, 38, 2), (74, 50, 84, 45, 94, 49, 2.4),
            (68, 24, 76, 20, 84, 24, 2), c='waterL')
    a.brush((38, 42, 47, 37, 57, 42, 1.8), (77, 53, 86, 49, 95, 52, 1.8), c='waterD', op=.7)


def glow_crust(a):
    """Dark crust and bright cracks on lava."""
    a.brush((30, 36, 44, 30, 58, 36, 5), (72, 46, 88, 42, 102, 46, 5), (70, 22, 80, 18, 90, 23, 4), c='redD', op=.55)
    a.brush((50, 46, 62, 42, 74, 50, 3), (88, 32, 98, 28, 106, 34, 3), (44, 27, 52, 24, 60, 26, 2.4), c='goldL')


def lily_pads(a):
    for x, y, r in ((46, 34, 13), (84, 44, 14), (74, 24, 9), (58, 52, 8), (100, 32, 7)):
        pad = path('M%l% %a% % 0 1 1 % %z', (x, y), r * .9, -r * .28, r, r * .52, -r * .5, -r * .2)
        a.g('transform="translate(1 2.5)"').flat(pad, 'waterD', .8).end().flat(pad, '#86B58B')
        a.brush((x - 1, y, x - r * .4, y + 1, x - r * .75, y + r * .1, 1.5), c='leafD', op=.6)


def lotus(a, x=84, y=41, k=1):
    """A small blossom on the water."""
    petals = ((-11, -5), (11, -5), (-7, -11), (7, -11), (0, -14))
    a.flat(ell(x, y + 1, 9 * k, 3 * k), 'leafD', .5)
    for n, (dx, dy) in enumerate(petals):
        a.flat(brush(x, y + 1, x + dx * .8 * k, y + dy * .4 * k, x + dx * k, y + dy * k, 5 * k),
               'pink' if n < 4 else 'white')


def furrows(a):
    """Tilled earth along u: round ridges with dark hollows between them."""
    ridges = lines(*(((.02, v), (.98, v)) for v in (.125, .375, .625, .875)))
    a.g('transform="translate(0 2.5)"').line(ridges, 8, 'soil', .8).end().line(ridges, 7.5, '#C9A077')
    a.brush(*[(*P(u, v), *P(u + .05, v - .04), *P(u + .1, v), 2) for u, v in
              ((.1, .12), (.5, .13), (.3, .37), (.8, .38), (.15, .62), (.55, .63), (.35, .87), (.75, .88))], c='soil',
              op=.6)


def sprouts(a):
    for u, v in ((.2, .125), (.6, .125), (.4, .375), (.8, .375), (.2, .625), (.6, .625), (.4, .875), (.8, .875)):
        x, y = P(u, v)
        a.brush((x, y, x - 3, y - 5, x - 7, y - 7, 3.4), (x, y, x + 3, y - 6, x + 7, y - 8, 3.4),
                (x, y, x, y - 6, x, y - 10, 3), c='leaf')


def rubble(a):
    large, small = 'M28 36l28-17 22 8-10 17-20 4z', 'M84 40l16-6 12 3-14 11-12 0z'
    a.flat(large, 'stoneL', .75).line(large, 2.6, 'stoneD').line('M56 19l-4 15 16 10M52 34l-12 8', 2.2, 'stoneD')
    a.flat(small, 'stoneL', .75).line(small, 2.4, 'stoneD')
    a.brush((74, 58, 72, 50, 67, 47, 2.5), (75, 58, 76, 49, 80, 45, 2.5), (88, 30, 87, 25, 84, 22, 2),
            (89, 30, 91, 26, 94, 24, 2), c='leaf')


def dust(a):
    a.flat('M24 36q20-12 44-11t42 11q-22 12-44 11t-42-11z', 'stoneL', .22)


def snow(a):
    a.flat('M30 40q18-10 38-9t36 9q-18 8-38 8t-36-8z', '#D9E4E8', .6)


def drifts(a):
    a.brush((32, 34, 48, 26, 66, 33, 3), (64, 50, 80, 43, 98, 49, 3), c='#BFD0D8')
    a.flat(ell(86, 26, 1.6) + ell(48, 46, 1.6) + ell(74, 38, 1.3), 'white')


def embers(a):
    a.brush((38, 34, 50, 38, 58, 32, 3), (58, 32, 66, 34, 76, 28, 2.6), (58, 32, 62, 42, 74, 48, 2.6), c='#5F5350',
            op=.75)
    a.brush((41, 35, 50, 37, 57, 32, 1.6), (59, 34, 63, 42, 72, 47, 1.4), c='red', op=.85)
    a.flat(ell(94, 40, 4, 2.2) + ell(88, 52, 3, 1.7) + ell(40, 46, 3, 1.7), '#6F6460', .7)


# --- the grounds -------------------------------------------------------------------------------------------------
# name: (colour, what covers all of it, details of the whole tile, kind of edge, colour of the rim)

GROUNDS = {
    '水面地块': ('water', water, waves, 'soft', 'waterD'),
    '荷塘地块': ('water', water, lambda a: (lily_pads(a), lotus(a)), 'soft', 'water'),
    '熔岩地块': ('#E8854A', partial(ripples, c='goldL', op=.5), glow_crust, 'soft', 'redD'),
    '幽海地块': ('#587A94', partial(ripples, c='#87AEBB', op=.6), None, 'soft', 'slateD'),
    '废墟': ('#C6BB9C', dust, rubble, 'soft', '#A99D80'),
    '田地地块': ('#B58A62', furrows, sprouts, 'soft', 'soil'),
    '土路': ('earth', earth, gravel, 'soft', '#C2A274'),
    '鹅卵石地块': ('#CDBB97', pebbles, None, 'kerb', '#A08F6E'),
    '黛砖地块': ('#93A5A2', partial(flagstones, joint='#6C807F', k=.5), None, 'kerb', '#6F7468'),
    '青石地块': ('#D0C8B0', flagstones, None, 'kerb', '#948E7C'),
    '灰烬地块': ('#A39A92', dust, embers, 'soft', '#7D736E'),
    '沙地地块': ('sand', sand, ripples, 'soft', '#CDAE7B'),
    '林地地块': ('#9FBC86', forest, leaves, 'grass', '#7F9A62'),
    '默认地块': ('#CDCF9F', grass, lambda a: tufts(a, '#A8AE72'), 'grass', '#A3AB70'),
    '草地地块': ('#BBCF90', grass, None, 'grass', 'grassD'),
    '花草地块': ('#C5D794', grass, meadow, 'grass', '#A9BF7E'),
    '雪地地块': ('#EEF1EC', snow, drifts, 'soft', '#AFC3CD'),
    '木板地块': ('#D2A673', planks, None, 'kerb', 'wood'),
    '白玉地块': ('#E6ECDF', jade_slab, None, 'kerb', '#8FA99A'),
    '赤土地块': ('#D9A173', dust, None, 'soft', '#B57A52'),
    '幽土地块': ('#9AABA6', dust, None, 'soft', '#75898A'),
}
BANK = '岸'                                            # lies between water and any land
WATERS = '水面地块', '荷塘地块', '熔岩地块', '幽海地块'
ORDER = [*WATERS, BANK, *(name for name in GROUNDS if name not in WATERS)]         # from the lowest to the highest


def whole(name):
    """The whole tile."""
    colour, cover, detail, _, _ = GROUNDS[name]
    a = canvas().flat(DIAMOND, colour)
    cover(a)
    if detail:
        detail(a)
    return a


def detail(*draw):
    """Loose things for the middle of a cell, without ground."""
    a = canvas()
    for d in draw:
        d(a)
    return a


# --- the pieces --------------------------------------------------------------------------------------------------

CORNERS = (0, 0), (1, 0), (1, 1), (0, 1)               # 上 右 下 左
MIDDLES = (.5, 0), (1, .5), (.5, 1), (0, .5)           # middles of the sides that follow them


def runs(number):
    """The filled corners of a piece in connected runs: 5 gives [[0], [2]]."""
    filled = [bool(number >> i & 1) for i in range(4)]
    starts = [i for i in range(4) if filled[i] and not filled[i - 1]]
    found = []
    for s in starts:
        run = [s]
        while filled[(run[-1] + 1) % 4]:
            run.append((run[-1] + 1) % 4)
        found.append(run)
    return found


def rim(run, kind, seed):
    """The points of the edge of a run, from its last side to its first, in u and v; it starts and ends outside."""
    p, q = MIDDLES[run[-1]], MIDDLES[run[0] - 1]
    r = random.Random(seed)

    def outside(m):
        return tuple(.5 + (c - .5) * 1.3 for c in m)
    if len(run) == 2:
        n = 6
        points = [(p[0] + (q[0] - p[0]) * i / n, p[1] + (q[1] - p[1]) * i / n) for i in range(n + 1)]
    else:
        cx, cy = CORNERS[run[0] if len(run) == 1 else (run[-1] + 1) % 4]           # the edge turns around this corner
        if kind == 'kerb':
            turns = ((1, 0), (1, .8), (.94, .94), (.8, 1), (0, 1))
        else:
            n = 4 if len(run) == 1 else 5
            # Nearly straight across: round corners, one after the other, would give a shore the edge of a saw.
            turns = [(1 - t + .26 * t * (1 - t), t + .26 * t * (1 - t)) for t in (i / n for i in range(n + 1))]
        points = [(cx + (p[0] - cx) * s + (q[0] - cx) * t, cy + (p[1] - cy) * s + (q[1] - cy) * t) for s, t in turns]
    if kind != 'kerb':
        k = .022
        points[1:-1] = [(u + r.uniform(-k, k), v + r.uniform(-k, k)) for u, v in points[1:-1]]
    return [outside(p), *points, outside(q)]


def edge_path(points, kind):
    """The edge as path text: even for kerbs, softly bent for sand, with tufts for grass."""
    pts = [P(*p) for p in points]
    if kind == 'kerb':
        return 'M' + 'L'.join(xy(p) for p in pts)
    d = path('M%L%', pts[0], pts[1])
    if kind == 'grass':
        for a, b in zip(pts[1:-2], pts[2:-1]):
            dx, dy = b[0] - a[0], b[1] - a[1]
            third = a[0] + dx * .5 - dy * .1, a[1] + dy * .5 + dx * .1
            for s, e in ((a, third), (third, b)):                      # two scallops bulging outwards
                ex, ey = e[0] - s[0], e[1] - s[1]
                d += path('Q% %', ((s[0] + e[0]) / 2 + ey * .42, (s[1] + e[1]) / 2 - ex * .42 + 1), e)
    else:
        for a, b in zip(pts[1:-2], pts[2:-1]):
            d += path('Q% %', a, ((a[0] + b[0]) / 2, (a[1] + b[1]) / 2))
        d += path('L%', pts[-2])
    return d + path('L%', pts[-1])


def piece(name, number):
    """The part of a ground around a corner point of the map: number is the sum of its cells."""
    colour, cover, _, kind, rim_colour = GROUNDS[name]
    a = canvas().add('<clipPath id="d"><path d="%s"/></clipPath>' % DIAMOND).g('clip-path="url(#d)"')
    edges = body = ''
    if number == 15:
        a.flat(DIAMOND, colour)
    else:
        for run in runs(number):
            edge = edge_path(rim(run, kind, '%s%s' % (kind, run)), kind)
            edges += edge
            corners = [P(*(.5 + (c - .5) * 1.4 for c in CORNERS[i])) for i in run]
            body += edge + ''.join('L' + xy(c) for c in corners) + 'z'
        a.add('<clipPath id="b"><path d="%s"/></clipPath>' % body)
        low = 3 if kind == 'kerb' else 2
        a.g('transform="translate(0 %s)"' % low).line(edges, 5 if kind == 'kerb' else 4, rim_colour).end()
        a.flat(body, colour).g('clip-path="url(#b)"')
    if kind == 'kerb':                                 # its pattern keeps to the cells, not to the corner points
        a.sym('t', lambda: cover(a))
        for place in ((0, -32), (64, 0), (-64, 0), (0, 32)):
            a.use('t', *place)
        if edges:
            light = dict(木板地块='#DDB27E', 白玉地块='white').get(name, 'stoneL')
            a.line(edges, 16, rim_colour).line(edges, 11, light)
    elif cover is furrows:
        cover(a)
    if number < 15:
        a.end()
    return a.end()


def bank(number):
    """The earth that drops from the land to the water, with a light line where they touch."""
    a = canvas().add('<clipPath id="d"><path d="%s"/></clipPath>' % DIAMOND).g('clip-path="url(#d)"')
    edges = body = ''
    for run in runs(number):
        edge = edge_path(rim(run, 'soft', 'bank%s' % run), 'soft')
        edges += edge
        body += edge + ''.join('L' + xy(P(*(.5 + (c - .5) * 1.4 for c in CORNERS[i]))) for i in run) + 'z'
    a.g('transform="translate(0 9)"').line(edges, 9, 'glow').line(edges, 3, 'soil').flat(body, 'soil').end()
    a.g('transform="translate(0 4)"').line(edges, 5, '#B58A62').flat(body, '#B58A62').end()
    return a.end()


# --- hints while building ----------------------------------------------------------------------------------------

def build_hint():
    """Lies on every free path cell (64 x 32 pixels) while something is placed."""
    a = Art(64, 32).flat('M32 3L58 16L32 29L6 16z', 'jadeL', .5)
    return a.line('M24 7L32 3L40 7M24 25L32 29L40 25', 2.4, 'white', .9)


def colour_hint():
    """The same cell in white, to be tinted by the game."""
    return Art(64, 32).flat('M32 1L63 16L32 31L1 16z', 'white', .8)


def patch(c, op=1):
    """Sun or shade on a meadow: a wide change of colour without an edge."""
    stops = ''.join('<stop offset="%s" stop-color="%s" stop-opacity="%s"/>' % (at, col(c), round(op * k, 3))
                    for at, k in ((0, 1), (.45, .78), (.8, .24), (1, 0)))
    return canvas().add('<radialGradient id="g">%s</radialGradient>' % stops).flat(ell(68, 36, 54, 29), 'url(#g)')


DETAILS = {                                            # ground: loose things that may lie on it
    '熔岩地块': ('熔壳',), '幽海地块': ('暗浪',), '赤土地块': ('裂纹', '碎石'), '幽土地块': ('草丛_幽', '碎石'),
    '水面地块': ('水波',), '荷塘地块': ('荷叶', '荷叶_2'), '废墟': ('断石',), '土路': ('碎石',), '田地地块': ('秧苗',), '沙地地块': ('沙纹',),
    '林地地块': ('落叶', '草丛_深'), '默认地块': ('草丛_枯', '碎石'), '草地地块': ('草丛', '野花'),
    '花草地块': ('花丛', '野花'), '雪地地块': ('雪纹',), '灰烬地块': ('余烬',),
}
GREEN = '默认地块', '草地地块', '花草地块', '林地地块'           # grounds for 浅斑 and 深斑, the wide patches
PICTURES = {
    **{name: partial(whole, name) for name in GROUNDS},
    '草丛': partial(detail, tufts),
    '草丛_深': lambda: detail(partial(tufts, c='leaf')),
    '草丛_枯': lambda: detail(partial(tufts, c='#A8AE72')),
    '野花': partial(detail, tufts, flowers),
    '花丛': partial(detail, meadow),
    '落叶': partial(detail, leaves),
    '碎石': partial(detail, gravel),
    '秧苗': partial(detail, sprouts),
    '断石': partial(detail, rubble),
    '沙纹': partial(detail, ripples),
    '雪纹': partial(detail, drifts),
    '余烬': partial(detail, embers),
    '水波': partial(detail, waves),
    '熔壳': partial(detail, glow_crust),
    '暗浪': lambda: detail(partial(ripples, c='#A9CBD0', op=.8)),
    '裂纹': lambda: detail(partial(ripples, c='redD', op=.4)),
    '草丛_幽': lambda: detail(partial(tufts, c='#5F8288')),
    '荷叶': partial(detail, lily_pads),
    '荷叶_2': partial(detail, lily_pads, lotus),
    '浅斑': partial(patch, '#F4F2B8', .42),
    '深斑': partial(patch, '#6FA878', .26),
    '可建造提示': build_hint,
    '提示色块': colour_hint,
    **{'%s_边%02d' % (name, n): partial(piece, name, n) for name in GROUNDS for n in range(1, 16)},
    **{'%s_边%02d' % (BANK, n): partial(bank, n) for n in range(1, 15)},
}
