"""Ruins, and building sites with their fences."""
from buildings.parts import *
from kit.ink import *


def hole(b, x, y, s=1):
    """A hole in a roof with bare rafters, its middle at the pixel (x, y)."""
    b.moved((x, y), s)
    b.form('M-26 2l14-18 13 7 18-4 9 17-6 21-15-2-12 13-12-11-13-3z', 'ink', 0, 0, 4.5, 0)
    return b.line('M-4-8l-8 34M14-8l-7 40M-24 4l50 20', 5, 'wood').end()


def ivy(b, x, y, s=1):
    """Creepers that climb up from the pixel (x, y)."""
    def draw():
        for dx, dy, w, h in ((-12, -8, 20, 14), (8, -22, 18, 15), (-6, -40, 16, 13), (4, -58, 12, 11)):
            foliage(b, dx, dy, w, h, '#7FA46F')
    return stamp(b, 'ivy', draw, x, y, s)


def ruined_stone():
    """废弃的宗门守护石, 4 x 4 cells: the stone is broken, its tip lies in the grass; a last glow is left."""
    b = Iso(4, 4, 150)
    b.flat(disc(b, 2.12, 2.08, 0, 1.3), 'shade', .22)
    drum(b, 2, 2, 1.22, 0, 10, 'stoneD', '#A9AD86', sh=6)
    cx, y = b.P(2, 2, 12)
    outline = ((-.84, .02), (-1, -.5), (-.94, -.8), (-.62, -.88), (-.4, -.68), (-.12, -.72), (.12, -.52), (.5, -.54),
               (.97, -.34),
               (.86, .02), (0, .07))
    body = poly([(cx + px * 66, y + py * 210) for px, py in outline], .03)
    right = poly([(cx + px * 66, y + py * 210) for px, py in ((.12, -.52), (.4, -.3), (.32, .1), (1.2, .1), (1.2, -1))], 0)
    b.form(body, '#9B9C90', 0,
           inside=area(right, 'shade', .24) + area(brush(cx - 56, y - 40, cx - 40, y - 30, cx - 30, y - 6, 4), 'ink', .6))
    spiral = path('M% %a7 7 0 0 1 14 0a14 14 0 0 1-28 0a21 21 0 0 1 42 0a28 28 0 0 1-28 28', cx - 12, y - 72)
    b.line(spiral, 8, '#6E6F66').line(spiral, 3, 'jadeL', .8)
    b.brush((cx - 40, y - 112, cx - 4, y - 84, cx + 8, y - 20, 5))
    b.flat(path('M% %q14-12 30-6q12 10 4 18q-12 0-14 14q-18 4-20-26z', cx - 62, y - 34), 'leaf')
    ivy(b, cx + 52, y - 4, .95)
    b.moved(b.P(2.55, 2.9, 6))                             # the fallen tip
    b.flat(ell(8, 4, 58, 16), 'shade', .24)
    b.form('M-52-2l18-40 40-14 36 20 10 32-20 12-50 0z', '#A6A79B', 9, 5,
           inside=area('M6-60l-8 30 14 44 50-4-10-50z', 'shade', .16))
    b.brush((-34, -10, -20, -26, -22, -40, 4)).end()
    for px, py, w, h in ((1.1, 2.3, 44, 30), (2.95, 1.6, 40, 28), (1.5, 2.9, 30, 20)):
        rock(b, *b.P(px, py, 6), w, h, '#A6A79B')
    for px, py, s in ((1.35, 2.75, 1.2), (2.95, 2.2, 1.2), (1.05, 1.8, 1), (3.1, 2.9, .9), (2.0, 3.15, 1),
                      (1.85, 2.6, .9)):
        weed(b, px, py, s)
    return b


OLD_JADE = dict(fill='#8DA695', dark='#5F7A6C', light='#C3B98F', ridge='#52685D')
OLD_AMBER = dict(fill='#B89C66', dark='#85704A', light='#D2C39B', ridge='#6C583B')


def boards(b, x, y, w, h):
    """Planks nailed across a door or window."""
    b.cord(path('M% %l% %M% %l% %', x, -y - h * .2, w, -h * .16, x, -y - h * .7, w, h * .14), 11, 6, 'woodL')


def ruined_hall():
    """废弃的宗门大殿, 8 x 8 cells: the lower floor still stands under a torn roof; a young pine grows out of it."""
    b = Iso(8, 8, 282, 4.5)
    plinth(b, .3, 7.5, .3, 7.4, 22, '#A6A08F', '#CFCBB0')
    b.line(path('M%l30 22-6 20 26 16M%l26 10 10 22', b.P(.9, 6.6, 22), b.P(6.8, 2.0, 22)), 3.5, 'stoneD')
    for x, y in ((.9, 5.9), (6.6, 6.6), (6.9, 3.2), (3.6, 6.9)):                         # grass between the flags
        px, py = b.P(x, y, 22)
        b.flat(path('M% %q30-22 62-8q34 0 26 18q-40 20-88-10z', px - 40, py), 'grassD', .75)
    b.box(.95, 6.15, .95, 5.55, 22, 48, '#C2BDA9', '#DDD8C2')
    for i in range(3):
        b.box(2.75, 4.2, 5.55, 6.0 - i * .15, 22, 22 + 7 * (i + 1), 'stone', '#CFCBB0', lw=3)

    def wall(b, width):
        n = round(width / 48)
        for i in range(n):
            x = i * width / n
            if i == 2:
                b.flat(rect(x + 2, 0, 96, 104), 'ink')
                boards(b, x + 4, 8, 88, 80)
            elif i != 3:
                b.form(rect(x + 9, 42, 30, 50), 'ink' if i % 2 else 'paper3', 0, 0, 4, 0)
                b.line(path('M% -92v50M% -70h30', x + 24, x + 9), 3.5, 'wood')
                b.form(rect(x + 9, 8, 30, 24), '#7B3A30', 0, 0, 3, 0)
        for i in range(n + 1):
            if i != 3:
                post(b, i * width / n, 126, 12, '#8A4438')
        b.form(rect(-4, 106, width + 8, 16), '#52685D', 0, 0, 3.5, 0)

    def side(b, width):
        n = round(width / 48)
        for i in range(n):
            b.form(rect(i * width / n + 9, 42, 30, 50), 'paper3' if i % 2 else 'ink', 0, 0, 4, 0)
            b.form(rect(i * width / n + 9, 8, 30, 24), '#7B3A30', 0, 0, 3, 0)
        for i in range(n + 1):
            post(b, i * width / n, 126, 12, '#8A4438')
    ends = house(b, 1.4, 5.7, 1.4, 5.0, OLD_JADE, 48, 130, 150, '#B0614F', wall, side, base=0, over=.62, hip=1.9,
                 lift=24, rows=15)
    x, y = b.P(2.55, 4.0, 226)
    hole(b, x, y, 2.1)
    for dx, dy, w in ((-128, 44, 42), (120, 14, 40), (40, 110, 36)):                     # moss on the tiles
        b.flat(path('M% %q% -20 % -8q26 0 18 18q-14 4-18 16q-18-2-24 8q-28-6-30-34z', x + dx, y + dy, w * .5, w),
               'leaf')
    (ax, ay), _ = ends
    b.form(path('M% %q-8-30 4-52h9q-4 28 6 52z', ax + 2, ay + 10), 'wood', 4)           # the pine on the roof
    foliage(b, ax - 16, ay - 46, 34, 18)
    foliage(b, ax + 16, ay - 66, 32, 18)
    foliage(b, ax + 2, ay - 88, 24, 15)
    for p, k in (((1.5, 5.1, 48), 1.5), ((5.75, 4.9, 48), 1.7), ((5.8, 2.3, 48), 1.3)):
        ivy(b, *b.P(*p), k)
    for x, y, length in ((1.4, 6.5, 1.2), (4.9, 6.45, 1.3)):                             # fallen columns
        a, e = b.P(x, y, 34), b.P(x + length, y + .12, 34)
        b.tube(path('M%L%', a, e), 22, '#A8503F').form(ell(*e, 10, 12), '#C78A6C', 0, 0, 4, 0)
    b.g('transform="translate(%s) rotate(16)"' % xy(b.P(3.4, 6.95, 24)))                 # the old name plate
    b.form('M-44-16l70-10 14 26-72 14z', '#46556A', 4, 0).line('M-34-12l56-8 9 16-56 10z', 3, 'gold').end()
    for px, py, w, h in ((6.7, 4.4, 60, 42), (6.6, 5.3, 44, 30), (.9, 6.9, 52, 36), (5.9, 7.0, 40, 28),
                         (2.4, 7.1, 34, 22)):
        rock(b, *b.P(px, py, 22), w, h, 'stoneL' if w > 45 else 'stone', 1, w > 50)
    for px, py, s in ((1.6, 7.15, 1.3), (4.4, 7.2, 1.1), (7.1, 6.0, 1.4), (7.0, 2.6, 1.3), (6.7, 1.0, 1.1),
                      (.6, 5.4, 1.2),
                      (5.2, 5.9, 1.2), (6.5, 6.8, 1.3)):
        weed(b, px, py, s, z=22)
    return b


def ruined_treasury():
    """废弃的藏宝阁, 6 x 6 cells: the strong house with its door boarded up and a torn roof; an empty chest."""
    b = Iso(6, 6, 230, 4.5)
    plinth(b, .4, 5.35, .4, 5.3, 22, '#A6A08F', '#CFCBB0')
    for x, y in ((.9, 4.6), (4.9, 4.6), (4.9, 2.0)):
        px, py = b.P(x, y, 22)
        b.flat(path('M% %q26-20 54-8q30 0 22 16q-36 18-76-8z', px - 36, py), 'grassD', .75)

    def vault(b, width):
        b.line(path('M4-28h%M4-56h%M4-84h%M40 0v-28M170 0v-28M20-28v-28M196-28v-28M40-56v-28M174-56v-28',
                    *[width - 8] * 3), 3, 'stoneD')
        post(b, 6, 124, 15, '#A08A58')
        post(b, width - 6, 124, 15, '#A08A58')
        m = width / 2
        b.form(ell(m, -56, 52), '#7C6A48', 0, 0, 4.5, 0).form(ell(m, -56, 43), '#AD9660', 8, 0, 4)
        b.form(ell(m, -56, 24), '#8F7B50', 0, 0, 4, 0)
        boards(b, m - 56, 14, 112, 88)
        b.line('M14-98l14 18-6 14 12 16', 3.5, 'ink2')

    def side(b, width):
        b.line(path('M4-28h%M4-56h%M4-84h%', *[width - 8] * 3), 3, 'stoneD')
        b.form(ell(width * .5, -62, 20), 'ink', 0, 0, 4, 0)
        boards(b, width * .5 - 28, 42, 56, 40)
        post(b, width - 6, 124, 15, '#A08A58')
    house(b, 1.0, 4.6, .95, 3.65, OLD_AMBER, 22, 128, 126, '#BDB8A6', vault, side, base=0, over=.5, hip=1.4, lift=22,
          rows=13)
    x, y = b.P(2.0, 2.9, 206)
    hole(b, x, y, 1.75)
    b.flat(path('M% %q16-20 44-10q24 2 18 20q-18 0-20 18q-34 2-42-28z', x + 70, y + 44), 'leaf')
    for p, k in (((1.1, 3.72, 22), 1.3), ((4.65, 3.55, 22), 1.5)):
        ivy(b, *b.P(*p), k)
    steps(b, 2.1, 3.5, 5.3, 22, 3, .45, '#A6A08F', '#CFCBB0')
    b.box(3.8, 4.5, 4.35, 4.8, 22, 44, '#8A5B3C', 'ink')                                # the empty chest
    px, py = b.P(4.75, 4.0, 22)
    b.form(path('M% %l40-20 14 20-40 22z', px - 26, py), 'wood', 4, 0)
    b.form(ell(*b.P(3.55, 4.85, 22), 8, 5), 'gold', 0, 0, 3, 0)
    for px, py, w, h in ((1.2, 4.5, 52, 38), (1.75, 4.85, 36, 26), (4.95, 3.0, 46, 34)):
        rock(b, *b.P(px, py, 22), w, h, 'stoneL', 1, w > 50)
    for px, py, s in ((.75, 4.9, 1.3), (2.9, 4.95, 1.1), (5.0, 4.95, 1.3), (5.05, 1.6, 1.2), (4.9, 3.6, 1)):
        weed(b, px, py, s, z=22)
    return b


def site():
    """建造中的建筑, 1 x 1 cell: timber, blocks and a mallet; the fence around is laid by the game."""
    b = Iso(1, 1, 70)
    b.flat(disc(b, .56, .55, 0, .46), 'shade', .24)
    for y, z in ((.2, 0), (.42, 0), (.31, 15)):
        log(b, .08, y, z, .66, 8)
    block(b, .2, .62, 0, .26, 16)
    block(b, .5, .66, 0, .26, 16)
    block(b, .34, .64, 17, .26, 15)
    x, y = b.P(.86, .5)
    b.tube(path('M% %l10-30', x - 4, y + 2), 5, 'sand', 3.5)
    return b.form(path('M% %l26 8-5 14-26-8z', x - 8, y - 42), 'wood', 4, 2, 3.5)


# All fence pictures share one pivot, the middle of their first big cell, in pixels from the top left. They are drawn at
# twice the scale of the map (a big cell is 256 x 128): import them with 76.8 pixels per unit, and the game's scale fits.
FENCE = 104, 236
STEP = 128, -64                                        # from the first big cell of a piece to the next
STOOL = {'一格': (48, 84), '两格': (153, 134), '三格': (272, 186)}       # where the worker stands; at corners (0, 96)


def fence(name, bench=False):
    """One piece of the fence around a building site: straight over one to three cells, or a corner."""
    a = Art(456, 312, 7, 'f')
    a.pivot = FENCE
    length = {'一格': 1, '两格': 2, '三格': 3}.get(name)
    half = STEP[0] / 2, STEP[1] / 2
    arms = {'下角': ((-1, 1), (1, 1)), '上角': ((-1, -1), (1, -1)), '左角': ((1, 1), (1, -1)), '右角': ((-1, 1), (-1, -1))}
    a.moved(FENCE)
    if bench:
        stool(a, *STOOL.get(name, (0, 96)))

    def boards_between(p, q):
        (x0, y0), (x1, y1) = p, q
        a.form(poly([(x0, y0 - 8), (x1, y1 - 8), (x1, y1 - 40), (x0, y0 - 40)], .006), 'woodL', 6, 0)
        n = max(1, round(abs(x1 - x0) / 32))
        cuts = ''.join(path('M% %v-26', x0 + (x1 - x0) * i / n, y0 + (y1 - y0) * i / n - 11) for i in range(1, n))
        a.line(cuts, 4.5, 'wood')
        a.tube(path('M% %L% %', x0, y0 - 44, x1, y1 - 44), 7, 'sand', 5)

    def stake(x, y, top=54, colour='wood'):
        a.form(path('M% %v%q9-12 18 0v%q-9 8-18 0z', x - 9, y + 2, -top, top), colour, 5, 0, 6)
    if length:
        start = -half[0], -half[1]
        ends = [(start[0] + STEP[0] * i, start[1] + STEP[1] * i) for i in range(length + 1)]
        boards_between(ends[0], ends[-1])
        for p in reversed(ends):
            stake(*p)
    else:
        tips = [(half[0] * dx, half[1] * dy) for dx, dy in arms[name]]
        for tip in sorted(tips, key=lambda p: p[1]):
            if tip[1] < 0:
                boards_between((0, 0), tip)
                stake(*tip)
        stake(0, 0, 74, 'red')
        for tip in tips:
            if tip[1] > 0:
                boards_between((0, 0), tip)
                stake(*tip)
    return a.end()


def stool(a, x, up):
    """A stool for the worker, whose feet stand `up` pixels above the pivot."""
    a.moved((x, -up))
    a.form('M-36 6v30h12v-24zM24 12v34h12v-40zM-6 22v36h12v-36z', 'wood', 0, 0, 6, 0)
    a.form('M-42 2L0-19L42 2L0 23zM-42 2v9L0 32v-9z', 'woodL', 0, 0, 6)
    return a.form('M0 32L42 11V2L0 23z', 'wood', 0, 0, 6, 0).end()
