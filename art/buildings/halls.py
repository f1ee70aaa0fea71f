"""The great hall, the gate and the treasury, and where disciples live, learn, trade and marry."""
import math

from buildings.parts import *
from kit.ink import *


# --- the heart of the sect ----------------------------------------------------------------------------------------


def sect_hall(*layers):
    """宗门大殿, 8 x 8 cells, in layers that lie on each other: 底 the terraces, 中 the hall, 前 what stands before it."""
    b = Iso(8, 8, 470, 4.5)
    if '底' in layers:
        hall_terrace(b)
        hall_base(b)
    if '中' in layers:
        hall_body(b)
    if '前' in layers:
        hall_court(b)
    return b


def hall_terrace(b):
    plinth(b, .3, 7.5, .3, 7.4, 22)
    b.form(b.quad((.5, .5, 22), (7.3, .5, 22), (7.3, 7.2, 22), (.5, 7.2, 22)), '#E9E2CF', 0, 0, 2.6, 0)
    grid = ''.join(path('M%L%', b.P(.5 + i * .97, 5.6, 22), b.P(.5 + i * .97, 7.2, 22)) for i in range(1, 7))
    grid += ''.join(path('M%L%', b.P(6.4, .5 + i * .97, 22), b.P(7.3, .5 + i * .97, 22)) for i in range(1, 7))
    b.line(grid + path('M%L%L%', b.P(.5, 6.4, 22), b.P(6.85, 6.4, 22), b.P(6.85, .5, 22)), 2.6, 'paper3')
    for i in range(4):                                                                  # the lower steps
        b.box(2.5, 4.6, 7.4, 7.98 - i * .14, 0, 5.3 * (i + 1), 'stone', 'stoneL', lw=3)


def hall_base(b):
    b.box(.95, 6.15, .95, 5.55, 22, 48, 'stoneL', 'white')
    joints(b, .95, 6.15, .95, 5.55, 22, 48, 'stone')
    b.line(path('M%L%L%', b.P(.95, 5.55, 42), b.P(6.15, 5.55, 42), b.P(6.15, .95, 42)), 4, 'gold')
    for i in range(4):                                                                  # the upper steps
        b.box(2.75, 4.35, 5.55, 6.1 - i * .13, 22, 22 + 6.4 * (i + 1), 'stone', 'stoneL', lw=3)


def hall_body(b):
    def bay(kind):
        if kind == 'w':
            lattice(b, 8, 42, 32, 56)
            b.form(rect(8, 8, 32, 24), 'redD', 0, 0, 3, 0)
        else:
            b.flat(rect(0, 0, 48, 104), 'woodD')
            door(b, 4, 40, 100, 'woodL')

    b.sym('window', lambda: bay('w')).sym('door', lambda: bay('d'))
    b.sym('column', lambda: post(b, 0, 126, 12, 'redD'))

    def lower(doors):
        def draw(b, width):
            n = round(width / 48)
            for i in range(n):
                b.use('door' if i in doors else 'window', i * width / n)
            for i in range(n + 1):
                b.use('column', i * width / n)
            b.form(rect(-4, 106, width + 8, 16), 'jadeD', 0, 0, 3.5, 0)
            b.line(path('M4-114h%', width - 8), 4, 'gold')
        return draw

    def upper(b, width):
        n = round(width / 48)
        for i in range(n):
            lattice(b, i * width / n + 9, 46, width / n - 18, 36)
        for i in range(n + 1):
            post(b, i * width / n, 92, 10, 'redD')
        b.form(rect(-3, 82, width + 6, 10), 'jadeD', 0, 0, 3, 0)

    house(b, 1.4, 5.7, 1.4, 5.0, JADE, 48, 130, 150, 'red', lower((2, 3)), lower(()), base=0, over=.62, hip=1.9,
          lift=28, rows=15)
    house(b, 2.15, 4.95, 2.1, 4.3, JADE, 246, 108, 126, 'red', named(upper, 44, 72, 44), upper, base=0, over=.54,
          hip=1.25, lift=26, rows=11)
    ends = house(b, 2.85, 4.25, 2.7, 3.7, JADE, 402, 74, 114, 'red', facade('www', 62, 'redD', 'redD'),
                 facade('ww', 62, 'redD', 'redD'), base=0, over=.48, hip=.62, lift=24, rows=8)
    horns(b, ends)
    pearl(b, ends, 17)
    porch = [(2.72, 5.75), (4.38, 5.75)]                                                # the porch
    for x, y in porch:
        b.tube(path('M%v-104', b.P(x, y, 48)), 13, 'red')
        px, py = b.P(x, y, 48)
        b.form(path('M% %q2-8 12-8t12 8q-12 8-24 0z', px - 12, py + 1), 'stoneL', 0, 0, 3.5, 0)
    b.form(b.quad((2.6, 5.75, 138), (4.5, 5.75, 138), (4.5, 5.75, 158), (2.6, 5.75, 158)), 'jadeD', 0, heavy=0)
    b.line(path('M%L%', b.P(2.7, 5.75, 148), b.P(4.4, 5.75, 148)), 4, 'gold')
    b.roof(2.35, 4.75, 4.85, 6.0, 156, 226, hip=0, along='y', gable='red', lift=18, rows=6, **JADE)
    x, y = b.P(3.55, 5.88, 186)
    b.form(ell(x, y, 15, 18), 'gold', 4, 2, 3.5).form(ell(x, y, 8, 10), 'jade', 0, 0, 3, 0)
    b.sym('lantern', lambda: lantern(b, 0, 0, 15))
    for p in ((2.95, 5.9, 118), (4.2, 5.9, 118), (.92, 5.55, 150), (6.2, 5.55, 140), (6.25, 1.1, 150)):
        b.use('lantern', *b.P(*p))


def hall_court(b):
    for a in ((.45, 7.25, 2.4, 7.25), (4.7, 7.25, 7.35, 7.25)):
        railing(b, *a, 22)
    railing(b, 7.35, 7.25, 7.35, .5, 22)
    x, y = b.P(3.55, 6.75, 22)                                                          # the incense burner
    b.flat(ell(x + 6, y, 38, 15), 'shade', .26)
    b.form(path('M% %l-6-26h14l2 24zM% %l6-26h-14l-2 24z', x - 24, y + 4, x + 24, y + 4), 'goldD', 0)
    b.form(path('M% %q-2-34 0-36h72q2 2 0 36q-36 18-72 0z', x - 36, y - 18), 'gold', 8, 4)
    b.line(path('M% %q34 12 68 0', x - 34, y - 36), 4, 'goldD')
    b.tube(path('M% %v-12M% %v-12', x - 32, y - 54, x + 32, y - 54), 7, 'gold', 3.5)
    b.form(ell(x, y - 54, 37, 12), 'stoneL', 0, 0, 4, 0)
    b.line(path('M% %v-22M% %v-28M% %v-22', x - 10, y - 54, x, y - 54, x + 10, y - 54), 4, 'redD')
    smoke(b, x, y - 84, .8)
    lion(b, *b.P(2.2, 7.0, 22), 1.05)
    lion(b, *b.P(4.95, 7.0, 22), 1.05)
    for px, py in ((.85, 5.75), (6.8, 5.9), (6.8, 1.6)):                               # clipped pines in pots
        potted_pine(b, *b.P(px, py, 22))

    def flag():
        b.tube('M0 0v-150', 7, 'woodD', 4).form(ell(0, -156, 7), 'gold', 2, 0, 3.5)
        b.form('M4-146l44 12q-8 20 0 40t0 42l-44-12z', 'red', 5, 3)
        b.line('M23-92a5 5 0 0 1 10 0a10 10 0 0 1-20 0a15 15 0 0 1 26-6', 4, 'goldL')
    for p in ((.85, 7.05, 22), (6.2, 7.05, 22)):
        stamp(b, 'flag', flag, *b.P(*p))


def mountain_gate():
    """宗门大门, 6 x 2 cells: a memorial gate of three bays at the foot of the mountain."""
    b = Iso(6, 2, 286)
    plinth(b, .25, 5.75, .5, 1.42, 12)
    steps(b, 2.1, 3.9, 1.42, 12, 2, .4)
    columns = (.62, 2.05, 3.95, 5.38)

    def beam(x0, x1, z, h, c, panels):
        b.box(x0, x1, .86, 1.06, z, z + h, c)
        b.on_left(x0, 1.06, z)
        width = 64 * (x1 - x0)
        for i in range(panels):
            b.form(rect(width * i / panels + 5, 4, width / panels - 10, h - 8),
                   'jade' if (i + panels // 2) % 2 else 'blue', 0, 0, 2.6, 0)
        b.line(path('M2 %h%', -h + 2, width - 4), 3, 'gold').end()
    for i, x in enumerate(columns):
        tall = 226 if i in (1, 2) else 150
        b.box(x - .2, x + .2, .76, 1.16, 12, 34, 'stoneL', 'white')
        b.box(x - .1, x + .1, .86, 1.06, 34, tall, 'red', lw=4)
    beam(.72, 1.95, 112, 24, 'redD', 3)
    beam(4.05, 5.28, 112, 24, 'redD', 3)
    beam(2.15, 3.85, 126, 18, 'redD', 5)
    b.on_left(2.15, 1.08, 144)
    name_plate(b, 54, 25, 92, 44)
    b.end()
    for x0, x1 in ((.2, 2.0), (4.0, 5.8)):
        horns(b, b.roof(x0, x1, .42, 1.5, 142, 196, hip=.34, lift=16, **JADE))
    beam(2.0, 4.0, 214, 16, 'redD', 5)
    ends = b.roof(1.55, 4.45, .4, 1.52, 234, 306, hip=.42, lift=22, **JADE)
    horns(b, ends)
    pearl(b, ends, 14)
    b.sym('lantern', lambda: lantern(b, 0, 0, 15))
    for p in ((1.33, 1.0, 88), (4.66, 1.0, 88)):
        b.use('lantern', *b.P(*p))
    lion(b, *b.P(1.75, 1.62, 0), 1)
    lion(b, *b.P(4.2, 1.62, 0), 1)
    return b


def treasury():
    """藏宝阁, 6 x 6 cells: a strong house of stone under golden roofs, its round door of gold, treasure in the yard."""
    b = Iso(6, 6, 350, 4.5)
    plinth(b, .4, 5.35, .4, 5.3, 22)
    b.form(b.quad((.6, .6, 22), (5.15, .6, 22), (5.15, 5.1, 22), (.6, 5.1, 22)), '#E9E2CF', 0, 0, 2.6, 0)

    def vault(b, width):
        courses = ''.join(path('M4 %h%', -h, width - 8) for h in (28, 56, 84))
        courses += ''.join(path('M% %v-28', x, -h) for h, xs in ((0, (40, 170)), (28, (20, 196)), (56, (40, 174)))
                           for x in xs)
        b.line(courses, 3, 'stone')
        post(b, 6, 124, 15, 'gold')
        post(b, width - 6, 124, 15, 'gold')
        m = width / 2
        b.form(ell(m, -56, 52), 'goldD', 0, 0, 4.5, 0).form(ell(m, -56, 43), 'gold', 8, 5, 4)
        for k in range(8):
            t = math.pi * (k + .5) / 4
            b.flat(ell(m + 47.5 * math.cos(t), -56 + 47.5 * math.sin(t), 3), 'goldL')
        b.form(ell(m, -56, 27), 'goldL', 0, 0, 4, 0).form(rect(m - 8, 48, 16, 16), 'red', 0, 0, 4, 0)
        b.line(path('M% -56h-13M% -56h13M% -83v-12M% -29v12', m - 28, m + 28, m, m), 6, 'goldD')

    def side(b, width):
        b.line(path('M4-28h%M4-56h%M4-84h%M60-28v28M130-56v28M40-84v28', *[width - 8] * 3), 3, 'stone')
        round_window(b, width * .5, 58, 24)
        post(b, width - 6, 124, 15, 'gold')
    house(b, 1.0, 4.6, .95, 3.65, AMBER, 22, 128, 126, 'stoneL', vault, side, base=0, over=.5, hip=1.4, lift=24,
          rows=13)
    house(b, 1.75, 3.85, 1.6, 3.0, AMBER, 222, 92, 122, 'red', facade('wrw', 92, 'redD', 'redD'),
          facade('ww', 92, 'redD', 'redD'),
          base=0, over=.46, hip=.8, lift=22, rows=9)
    b.on_left(1.75, 3.0, 222)
    b.sym('lantern', lambda: lantern(b, 0, 0, 13)).end()
    x, y = midway(b.P(2.1, 2.3, 438), b.P(3.5, 2.3, 438))                              # the golden ingot on the ridge
    b.moved((x, y + 2), 1.35)
    b.form('M-20 0q-16-10-18-26q10 8 18 7q4-12 20-12t20 12q8 1 18-7q-2 16-18 26q-20 8-40 0z', 'gold', 6, 4)
    b.form('M-20-19q4-12 20-12t20 12q-20 10-40 0z', 'goldL', 0, 0, 3.6, 0).end()
    for p in ((.62, 4.0, 128), (5.0, 4.0, 122), (5.0, .8, 128)):
        b.use('lantern', *b.P(*p))
    steps(b, 2.3, 3.6, 5.3, 22, 4, .52)
    hoard(b, *b.P(1.15, 3.95, 22), .9)                                                   # the treasure
    chest(b, .66, 4.5, 22, .72)
    chest(b, 4.2, 4.25, 22, .72)
    hoard(b, *b.P(4.75, 3.1, 22), .85)
    x, y = b.P(4.85, 2.2, 22)
    b.form(path('M% %q-14-18 4-34l-4-18h22l-4 18q18 16 4 34q-11 5-22 0z', x - 11, y), '#4A78A8', 5, 3)
    b.line(path('M% %q12 6 24 0', x - 12, y - 22), 4, 'white')
    lion(b, *b.P(2.02, 5.05, 22), 1.05)
    lion(b, *b.P(3.88, 5.05, 22), 1.05)
    return b


# --- trade, love, orders and spirit -------------------------------------------------------------------------------

def porch(b, x0, x1, y, z, depth=.75, drop=26, n=8):
    """A lean-to of glazed tiles in front of a left wall at y."""
    for i in range(n):
        a, e = x0 + (x1 - x0) * i / n, x0 + (x1 - x0) * (i + 1) / n
        low, high = b.P(a, y + depth, z - drop), b.P(e, y + depth, z - drop)
        hem = (low[0] + high[0]) / 2, (low[1] + high[1]) / 2 + 17
        d = path('M%L%L%v9Q% %v-9z', b.P(a, y, z), b.P(e, y, z), high, hem, (low[0], low[1] + 9))
        b.form(d, 'jade' if i % 2 else 'jadeD', 0, 0, 3.5, 0)


def trading_post():
    """交易阁, 4 x 4 cells: a market house with a tiled porch, a balance and goods from everywhere."""
    b = Iso(4, 4, 240)
    look = dict(fill='#4F939B', dark='#316570', light='goldL', ridge='#316570')
    ends = house(b, .55, 3.0, .55, 2.0, look, 12, 108, 98, left=facade('owo', 108), right=facade('rw', 108))
    x, y = midway(*ends)                                                                # the coin on the ridge
    b.form(ell(x, y - 22, 27), 'gold', 6, 4).line(ell(x, y - 22, 19), 3, 'goldD')
    b.form(path('M% %h14v14h-14z', x - 7, y - 29), '#316570', 0, 0, 3.5, 0)
    b.box(.75, 2.55, 2.45, 2.85, 0, 30, 'wood', 'woodL')                                # the stall
    for i, c in enumerate(('red', '#8FBF7A', 'gold', '#A983CB')):
        px, py = b.P(.97 + i * .44, 2.65, 30)
        b.form(path('M% %h30q-2 11-6 13h-18q-5-3-6-13z', px - 15, py - 8), 'sand', 0, 0, 3.2, 0)
        b.form(''.join(ell(px + dx, py - dy, 6) for dx, dy in ((-8, 10), (8, 10), (0, 15))), c, 0, 0, 3, 0)
    for px in (.62, 2.68):
        b.tube(path('M%v-74', b.P(px, 2.95)), 6, 'wood', 4)
    porch(b, .5, 2.8, 2.12, 104)
    upright(b, 3.2, 3.4, 0, 1.05)                                                      # the balance
    b.flat(ell(6, 2, 34, 12), 'shade', .24).form('M-22 2q4-12 22-12t22 12q-22 10-44 0z', 'wood', 4, 0)
    b.tube('M0-8v-84', 8, 'gold').tube('M-46-78Q0-100 46-92', 6, 'gold').form(ell(0, -96, 8), 'red', 3, 2, 3.5)
    for px, py, c in ((-46, -78, 'jade'), (46, -92, 'goldL')):
        b.line(path('M% %l-16 34M% %l16 34', px, py, px, py), 2.8).form(ell(px, py + 28, 9, 8), c, 0, 0, 3.2, 0)
        b.form(path('M% %h44q-4 14-22 14t-22-14z', px - 22, py + 34), 'gold', 4, 0, 3.5)
    b.end()
    crate(b, 3.12, 1.7, s=.48, h=30)
    crate(b, 3.12, 2.25, s=.4, h=24)
    crate(b, 3.16, 1.75, 30, .36, 22, 'wood')
    sack(b, *b.P(1.25, 3.45), 'paper2', 1.1)
    sack(b, *b.P(1.68, 3.5), '#D9B98A', .95)
    jar(b, *b.P(2.25, 3.45), '#4A78A8', 1.05)
    return b


def notice_board():
    """委托板, 2 x 2 cells: a roofed board full of orders."""
    b = Iso(2, 2, 176)
    b.flat(b.quad((.2, 1.0, 0), (1.8, 1.0, 0), (1.95, 1.3, 0), (.35, 1.3, 0), bow=0), 'shade', .28)
    for x in (.28, 1.72):
        b.box(x - .12, x + .12, .86, 1.1, 0, 10, 'stone', 'stoneL', lw=3.5)
        b.tube(path('M%v-138', b.P(x, .98, 8)), 10, 'wood')
    b.on_left(.28, 1.02, 30)
    b.form(rect(2, 0, 88, 74), 'woodL', 0, 0, 4.5, 0).line(rect(7, 5, 78, 64), 3, 'wood')
    notes = ((10, 34, 24, 30, 'white'), (38, 38, 20, 26, 'goldL'), (62, 30, 21, 34, 'white'), (14, 8, 28, 20, 'pink'),
             (48, 7, 32, 20, 'white'))
    for x, y, w, h, c in notes:
        b.form(rect(x, y, w, h), c, 0, 0, 3, 0)
        b.line(''.join(path('M% %h%', x + 5, -y - h + 9 + k * 6, w - 10) for k in range((h - 8) // 6)), 2.4, 'ink2')
        b.flat(ell(x + w / 2, -y - h + 2, 3), 'red')
    b.form(rect(73, 33, 8, 8), 'red', 0, 0, 2, 0).end()
    b.roof(-.05, 2.05, .6, 1.38, 136, 182, hip=.24, lift=10, rows=8, **TERRACOTTA)
    b.box(.5, 1.1, 1.45, 1.75, 0, 20, 'wood', 'woodL', lw=3.5)                          # a desk with brush and scrolls
    px, py = b.P(.68, 1.6, 20)
    b.form(path('M% %h10l-2-12h-6z', px - 8, py + 1), '#4A78A8', 0, 0, 3, 0)
    b.tube(path('M% %l4-20', px - 3, py - 12), 3, 'woodL', 3)
    b.tube(path('M% %l20 10', px + 8, py + 1), 7, 'white', 3.5)
    return b


def wedding_hall():
    """喜阁, 6 x 6 cells: a red hall behind an open yard with a carpet; silk, lanterns and blossom."""
    b = Iso(6, 6, 300, 4.5)
    plinth(b, .35, 5.5, .35, 5.45, 18)
    b.form(b.quad((.55, .55, 18), (5.3, .55, 18), (5.3, 5.25, 18), (.55, 5.25, 18)), '#F3E3CB', 0, 0, 2.6, 0)

    house(b, 1.05, 4.85, .85, 2.5, ROSE, 18, 120, 106, 'paper', facade('wwdww', 112, 'redD', 'redD', 'red'),
          facade('wrw', 112, 'redD', 'redD'), base=0, over=.45,
          hip=.8, lift=24, rows=15)
    for i in range(4):                                                                  # silk along the eaves
        (x0, y0), (x1, y1) = b.P(1.35 + i * .8, 2.95, 132), b.P(2.15 + i * .8, 2.95, 132)
        b.form(path('M% %Q% % % %Q% % % %z', x0, y0, (x0 + x1) / 2 - 4, (y0 + y1) / 2
                    + 40, x1, y1, (x0 + x1) / 2, (y0 + y1) / 2 + 8, x0, y0),
               'red', 3, 0, 3.5)
    for i in range(5):
        x, y = b.P(1.35 + i * .8, 2.95, 132)
        b.form(path('M% %l-5 26h10z', x, y), 'red', 0, 0, 3, 0)
        b.form(ell(x, y + 1, 8 if i != 2 else 13), 'red', 3, 2, 3.5)
    ends = house(b, 2.05, 3.85, 1.15, 2.2, ROSE, 176, 74, 96, 'red', facade('r-r', 74, 'redD', 'redD'),
                 facade('w', 74, 'redD', 'redD'),
                 base=0, over=.42, hip=.6, lift=22, rows=8)
    horns(b, ends)
    x, y = midway(*ends)                                                                # two hearts of silk, tied
    b.form(path('M% %q-30-14-22-32q12-12 22 4q10-16 22-4q8 18-22 32z', x, y - 2), 'red', 6, 4).line(
        path('M% %q6-6 10 0', x - 14, y - 26), 4, 'white')
    b.on_left(2.05, 2.2, 176)
    b.form(rect(38, 6, 40, 40), 'red', 0, 0, 4, 0).line(rect(42, 10, 32, 32), 2.6, 'goldL')
    for dx in (50, 66):                                                                 # the sign of double joy
        b.line(path('M% -40v7M% -36h12M% -31h9M% -27h10v5h-10zM% -18h12M% -17h8v4h-8z', dx, dx - 6, dx - 4.5, dx - 5,
                    dx - 6, dx - 4),
               2.4, 'goldL')
    b.end()
    b.form(b.quad((2.55, 2.64, 18), (3.35, 2.64, 18), (3.35, 5.45, 18), (2.55, 5.45, 18)), 'red', 0, heavy=0)
    b.line(path('M%L%M%L%', b.P(2.66, 2.7, 18), b.P(2.66, 5.42, 18), b.P(3.24, 2.7, 18), b.P(3.24, 5.42, 18)), 3.5,
           'gold')
    steps(b, 2.4, 3.5, 5.45, 18, 3, .45, 'redL', 'red')
    b.box(2.62, 3.28, 2.85, 3.15, 18, 44, 'red', 'goldL')                               # the altar
    for px in (2.74, 3.16):
        cx, cy = b.P(px, 3.0, 44)
        b.form(path('M% %h8v-18h-8z', cx - 4, cy), 'red', 0, 0, 3, 0)
        flame(b, cx, cy - 18, .3)
    gourd(b, *b.P(2.95, 3.0, 44), .42, 'gold')
    for px, py in ((1.0, 3.4), (1.0, 4.5)):
        blossom_tree(b, *b.P(px, py, 18))

    def stand():
        b.tube('M0 0v-92h16', 6, 'woodD', 4)
        lantern(b, 16, -70, 14)
    for p in ((2.25, 3.7), (2.25, 4.9), (3.65, 3.7), (3.65, 4.9)):
        stamp(b, 'stand', stand, *b.P(*p, 18), 1, -1 if p[0] < 3 else 1)
    for px, py in ((4.75, 3.4), (4.75, 4.5)):                                           # tables for the guests
        drum(b, px, py, .3, 18, 40, 'red', 'goldL', sh=6)
        cx, cy = b.P(px, py, 40)
        jar(b, cx - 6, cy + 2, '#4A78A8', .55)
        b.form(ell(cx + 12, cy + 2, 8, 5), 'white', 0, 0, 2.8, 0)
    return b


def spirit_array():
    """聚灵阵, 3 x 3 cells: a glowing circle with six crystals and one that floats in the middle."""
    b = Iso(3, 3, 150)
    b.flat(disc(b, 1.6, 1.56, 0, 1.3), 'shade', .24)
    drum(b, 1.5, 1.5, 1.24, 0, 12, 'slateD', '#5A6F86')
    x, y = b.P(1.5, 1.5, 12)
    b.line(ell(x, y, 100, 50), 4, 'jadeL').line(ell(x, y, 66, 33), 3.5, 'jadeL')
    spots = [(x + 84 * math.cos(t), y + 42 * math.sin(t)) for t in (math.pi * k / 3 for k in range(6))]
    b.line('M%L%L%zM%L%L%z'.replace('%', '%s') % tuple(xy(spots[i]) for i in (0, 2, 4, 1, 3, 5)), 3.5, 'jadeL')
    b.flat(ell(x, y, 34, 17), 'jadeL', .55).flat(ell(x, y, 20, 10), 'white', .8)
    for i, (px, py) in enumerate(sorted(spots, key=lambda p: p[1])):
        if i == 3:
            floating_crystal(b, x, y - 26)
        b.form(ell(px, py, 17, 8.5), 'stoneL', 0, 0, 3.5, 0)
        crystal(b, px, py, 22, 52, ('#7FB7E0', '#B49ADB', '#7CCDB6')[i % 3], 2)
    return b


def floating_crystal(b, x, y):
    """A large crystal in the air, its lower tip at the pixel (x, y)."""
    b.flat(ell(x, y - 54, 52), 'white', .3)
    b.form(path('M% %l-32-62 14-34 18-16 20 16 12 34z', x, y), 'jade', 0,
           inside=area(path('M% %l6-66 0-46h60v112z', x, y), 'shade',
                       .24) + area(path('M% %l-32-62 14-34 18-16 6 46z', x, y), 'white', .45))
    b.line(path('M% %l38-4 26 4M% %l6 66', x - 32, y - 62, x + 6, y - 66), 2.6, 'white', .7)
    for dx, dy in ((-56, -70), (54, -36), (46, -100)):
        b.flat(path('M% %l4 9 9 4-9 4-4 9-4-9-9-4 9-4z', x + dx, y + dy), 'goldL')
    return b


def spirit_spring():
    """灵泉, 3 x 3 cells: a spring that falls from mossy rocks into a jade basin."""
    b = Iso(3, 3, 140)
    b.flat(disc(b, 1.62, 1.56, 0, 1.26), 'shade', .24)
    drum(b, 1.5, 1.5, 1.2, 0, 16, 'stone', 'stoneL')
    x, y = b.P(1.5, 1.5, 16)
    b.form(ell(x, y + 1, 92, 45), '#7FD0C4', 0, 0, 4, 0, inside=area(ell(x, y + 20, 90, 36), '#B9EEDD', .8))
    crag(b, x - 2, y - 22, 150, 150, '#A9B5A8')
    b.form(path('M% %q8-8 24-4q-2 30 4 52q4 30 8 52q-24 12-46 0q8-28 8-52q2-26 2-48z', x - 14, y - 106), '#B9EEDD', 0,
           0, 4, 0)
    b.line(path('M% %q-2 40-4 84M% %q2 40 8 80', x - 4, y - 94, x + 7, y - 96), 4, 'white')
    b.flat(path('M% %q10-14 20-4q12-10 20 2q12 0 10 10q-32 12-60 0q-2-8 10-8z', x - 22, y - 6), 'white')
    for dx, dy, w, h in ((-66, 4, 48, 36), (58, 2, 44, 32), (-34, 30, 34, 22)):
        rock(b, x + dx, y + dy, w, h, '#A9B5A8', 1 if dx < 0 else -1)
    b.form(path('M% %q-17-2-19-14q9-2 12 4q-3-11 7-20q10 9 7 20q3-6 12-4q-2 12-19 14z', x + 32, y + 32), 'pink', 4, 3,
           3.4)
    b.form(path('M% %l-20-4q8-12 28-10q18 4 18 12q-6 10-24 9q-14 0-22-7z', x - 2, y + 40), 'leaf', 3, 2, 3.4)
    for dx, dy in ((-50, -70), (64, -84), (40, -30)):
        b.flat(path('M% %l4 9 9 4-9 4-4 9-4-9-9-4 9-4z', x + dx, y + dy), 'goldL')
    crystal(b, x - 84, y + 12, 18, 40, 'jade', -3)
    crystal(b, x + 86, y + 10, 18, 44, 'jade', 3)
    return b


def pagoda():
    """玲珑塔, 3 x 3 cells: a slender tower of five roofs with golden bells."""
    b = Iso(3, 3, 384)
    b.flat(disc(b, 1.66, 1.58, 0, 1.16), 'shade', .26)
    drum(b, 1.5, 1.5, 1.12, 0, 14, 'stone', 'stoneL')
    drum(b, 1.5, 1.5, .9, 14, 28, 'stoneL', 'white', sh=8)
    z = 28
    for floor in range(5):
        r, high = .7 - floor * .08, 58 if not floor else 42

        def wall(b, width):
            if width > 20:
                b.form(path('M% -8v%q% % % 0v%z', width * .28, -high * .36, width * .22, -high * .26, width * .44,
                            high * .36),
                       'woodD', 0, 0, 2.8, 0)
        tower(b, 1.5, 1.5, r, z, z + high, '#F3E6CF' if floor % 2 else 'red', wall)
        z += high
        top = tower_roof(b, 1.5, 1.5, r + .32, z - 8, z + (32 if floor < 4 else 66), tiles=2, lift=12, behind=False,
                         **JADE)
        for corner in (2, 6):
            x, y = b.P(*ring(1.5, 1.5, r + .32)[corner], z)
            b.line(path('M% %v8', x, y), 2.6).flat(ell(x, y + 11, 4.5, 5.5), 'gold')
        z += 18
    x, y = top
    for i, r in enumerate((13, 10, 7)):
        b.form(ell(x, y - 4 - i * 14, r, r * .6), 'gold', 2, 0, 3.5)
    return b.form(path('M% %q-8-10 0-24q8 14 0 24z', x, y - 38), 'red', 2, 0, 3.5)


# --- where people live, watch and learn -----------------------------------------------------------------------------

def dovecote():
    """鸽笼, 2 x 2 cells: a little house for doves on a pole."""
    b = Iso(2, 2, 208)
    b.flat(disc(b, 1.1, 1.02, 0, .5), 'shade', .26)
    x, y = b.P(1, 1)
    drum(b, 1, 1, .34, 0, 10, 'stone', 'stoneL', sh=5)
    b.tube(path('M% %v-84', x, y - 6), 12, 'wood').line(path('M% %v-70', x - 4, y - 10), 3, 'woodL')
    b.tube(path('M% %l28-26M% %l-28-26', x, y - 60, x, y - 60), 7, 'wood')
    b.box(.5, 1.5, .5, 1.5, 84, 90, 'woodL', 'sand')
    b.box(.62, 1.38, .62, 1.38, 90, 146, 'paper')
    hole = 'M-9 0v-12q0-9 9-9t9 9v12z'
    for side, p in ((b.on_left, (.62, 1.38, 90)), (b.on_right, (1.38, 1.38, 90))):
        side(*p)
        for hx, hy in ((13, -5), (36, -5), (24, -30)):
            b.moved((hx, hy)).form(hole, 'woodD', 0, 0, 3, 0).end()
        b.end()
    b.eave_shade(.62, 1.38, .62, 1.38, 146, 9)
    b.roof(.36, 1.64, .36, 1.64, 142, 196, lift=10, rows=5, **TERRACOTTA)
    b.sym('dove', lambda: dove(b))
    b.use('dove', *b.P(.72, 1.52, 90)).use('dove', *b.P(.95, 1.0, 200))
    px, py = b.P(1.6, .9, 90)
    b.g('transform="translate(%s) scale(-1 1)"' % xy((px, py))).use('dove').end()
    px, py = b.P(1.5, 1.75)
    b.g('transform="translate(%s) scale(-1 1)"' % xy((px, py))).use('dove').end()
    b.form(path('M% %q14 10 30 0l-4 9q-11 5-22 0z', px - 64, py - 8), 'woodL', 2, 0, 3)
    return b


def dove(b):
    """A white dove looking left, its feet at (0, 0)."""
    b.line('M-2 0v-6M4 0v-6', 2.6, 'red')
    b.form('M-15-21q2-9 10-8q6 1 7 8q8-2 20 2l12 2q-8 10-22 13q-16 3-21-7q-1-5 0-8z', 'white', 4, 0, 3.2)
    b.form('M2-17q10-5 22 1q-8 9-18 7q-5-3-4-8z', 'stoneL', 0, 0, 2.6, 0)
    b.flat('M-15-21l-7 3 8 2z', 'gold').flat(ell(-9, -22, 1.9), 'ink')


def dwelling():
    """居所, 4 x 4 cells: two homes around a yard with a lantern, washing and a peach tree."""
    b = Iso(4, 4, 190)
    plinth(b, .45, 3.55, .45, 3.5, 10, 'stone', '#E6DDC4')
    house(b, .6, 1.9, .6, 3.3, SLATE, 10, 92, 74, base=0, along='y', left=facade('w', 92), right=facade('wdww', 92),
          over=.28, hip=.4)
    house(b, 1.9, 3.4, .6, 1.75, SLATE, 10, 92, 70, base=0, left=facade('wd', 92, leaf='red'), right=facade('r', 92),
          over=.28, hip=.4)
    drum(b, 3.0, 2.85, .3, 10, 20, 'stoneL', 'soil', sh=4)                              # the peach tree in its bed
    x, y = b.P(3.0, 2.85, 20)
    b.form(path('M% %q6-24 0-52h10q0 26 6 52q-8 4-16 0z', x - 8, y), 'wood', 4)
    foliage(b, x - 18, y - 62, 26, 18, '#F2BDB6', '#C97F80')
    foliage(b, x + 18, y - 66, 26, 18, '#F2BDB6', '#C97F80')
    foliage(b, x, y - 84, 28, 19, '#F7CEC6', '#C97F80')
    a, e = b.P(2.15, 3.3, 10), b.P(2.95, 3.4, 10)                                       # washing on a line
    b.tube(path('M%v-66M%v-66', a, e), 6, 'woodL', 3.5)
    b.line(path('M% %Q% % % %', a[0], a[1] - 62, (a[0] + e[0]) / 2, a[1] - 34, e[0], e[1] - 62), 3)
    for i, c in enumerate(('blue', 'white', 'pink')):
        b.form(path('M% %l13 6v27l-13-6z', a[0] + 6 + i * 14, a[1] - 57 + i * 8), c, 3, 0, 3)
    for p in ((3.62, 1.98, 84), (.38, 3.52, 84)):
        stamp(b, 'lantern', lambda: lantern(b, 0, 0, 11), *b.P(*p))
    return b


def watchtower():
    """哨阁, 3 x 3 cells: a tall wooden tower with an alarm drum and a red flag."""
    b = Iso(3, 3, 404)
    b.cast_shadow(.7, 2.3, .7, 2.3)
    b.box(.55, 2.45, .55, 2.45, 0, 12, 'stone', 'stoneL')
    joints(b, .55, 2.45, .55, 2.45, 0, 12)

    def leg(x, y, z0=12, z1=206):
        tx, ty = (1.5 + (v - 1.5) * .72 for v in (x, y))
        b.tube(path('M%L%', b.P(x, y, z0), b.P(tx, ty, z1)), 12, 'wood')
    leg(.75, .75)
    leg(2.25, .75)
    leg(.75, 2.25)
    for z, k in ((58, .93), (134, .83)):
        n, m = 1.5 - .75 * k, 1.5 + .75 * k
        b.tube(path('M%L%L%', b.P(n, m, z), b.P(m, m, z), b.P(m, n, z)), 8, 'woodL')
    b.tube(path('M%L%M%L%', b.P(.8, 2.2, 58), b.P(2.1, 2.1, 134), b.P(2.2, 2.2, 58), b.P(2.1, .9, 134)), 6, 'woodL')
    leg(2.25, 2.25)
    foot, top = b.P(1.05, 2.5, 12), b.P(1.15, 2.05, 206)                                # the ladder
    for dx in (-11, 11):
        b.tube(path('M% %L% %', foot[0] + dx, foot[1], top[0] + dx, top[1]), 5, 'sand', 3.5)
    rungs = ''.join(path('M% %h22', foot[0] - 11 + (top[0] - foot[0]) * i / 9, foot[1] + (top[1] - foot[1]) * i / 9)
                    for i in range(1, 9))
    b.line(rungs, 4.5, 'woodD')
    b.box(.6, 2.4, .6, 2.4, 206, 216, 'woodL', 'sand')                                  # the look-out
    for p in ((.75, .75), (2.25, .75), (.75, 2.25)):
        b.tube(path('M%v-82', b.P(*p, 216)), 8, 'redD')
    x, y = b.P(1.42, 1.42, 216)                                                         # the drum
    b.form(ell(x, y - 36, 27, 30), 'red', 8, 0).form(ell(x - 9, y - 36, 20, 26), 'paper', 0, 0, 4, 0)
    b.line(ell(x - 9, y - 36, 10, 14), 3, 'red')
    b.form(b.quad((.65, 2.35, 216), (2.35, 2.35, 216), (2.35, 2.35, 244), (.65, 2.35, 244)), 'wood', 0, heavy=0)
    b.form(b.quad((2.35, 2.35, 216), (2.35, .65, 216), (2.35, .65, 244), (2.35, 2.35, 244)), mix('wood'), 0, heavy=0)
    b.tube(path('M%L%L%', b.P(.65, 2.35, 244), b.P(2.35, 2.35, 244), b.P(2.35, .65, 244)), 5, 'woodL')
    b.on_left(.65, 2.35, 216).form(ell(54, -14, 17), 'goldL', 0, 0, 3.5, 0).form(ell(54, -14, 8), 'red', 0, 0, 3, 0)
    b.end()
    b.tube(path('M%v-84', b.P(2.25, 2.25, 216)), 9, 'redD')
    ridge = b.roof(.3, 2.7, .3, 2.7, 296, 376, lift=18, **SLATE)
    x, y = ridge[0]
    b.tube(path('M% %v-58', x, y), 5, 'woodD', 3.5)                                     # the flag
    b.form(path('M% %q20-10 34 0t26-2l-10 14 10 14q-14 6-28 0t-32 2z', x + 2, y - 56), 'red', 5, 2)
    b.line(path('M% %q14-6 26 0', x + 10, y - 42), 4, 'goldL')
    weed(b, 2.6, 1.6, .9)
    return b


def training_platform():
    """修炼台, 2 x 2 cells: a round dais with the two fishes and a cushion; low, so that the disciple is seen."""
    b = Iso(2, 2, 92)
    b.flat(disc(b, 1.1, 1.04, 0, .86), 'shade', .26)
    for px, py in ((.42, 1.0), (1.0, .42)):
        b.tube(path('M%v-34', b.P(px, py, 6)), 7, 'redD')
        b.form(ell(b.P(px, py)[0], b.P(px, py)[1] - 46, 7), 'jadeL', 3, 2, 3.5)
    drum(b, 1, 1, .82, 0, 12, 'stone', 'stoneL')
    drum(b, 1, 1, .64, 12, 26, 'jade', 'white', sh=9)
    x, y = b.P(1, 1, 26)
    b.g('transform="translate(%s) scale(1 .5)"' % xy((x, y)))
    b.flat('M0-46a46 46 0 0 1 0 92a23 23 0 0 1 0-46a23 23 0 0 0 0-46z', 'jadeD').line(ell(0, 0, 46), 4, 'jadeD')
    b.flat(ell(0, 23, 7), 'white').flat(ell(0, -23, 7), 'jadeD').end()
    b.form(path('M% %v-6a22 11 0 0 1 44 0v6a22 11 0 0 1-44 0z', x - 22, y), 'woodL', 4, 0, 3.5)      # the straw cushion
    b.form(ell(x, y - 6, 22, 11), 'sand', 0, 0, 3.5, 0).line(ell(x, y - 6, 14, 7) + ell(x, y - 6, 6, 3), 2.6, 'woodL')
    for px, py in ((1.0, 1.62), (1.62, 1.0)):
        b.tube(path('M%v-34', b.P(px, py, 6)), 7, 'redD')
        b.form(ell(b.P(px, py)[0], b.P(px, py)[1] - 46, 7), 'jadeL', 3, 2, 3.5)
    return b


def library():
    """藏经阁, 5 x 5 cells: two floors under blue roofs, shelves of scrolls in the open front, a great scroll."""
    b = Iso(5, 5, 330)

    def shelves(b, width):
        b.flat(rect(0, 0, width, 110), 'woodD')
        colours = 'red', 'goldL', 'jade', 'paper', 'blue', 'goldL', 'violet', 'paper', 'jade', 'red', 'goldL'
        for row in range(3):
            for i in range(9):
                x, c = 8 + i * (width - 18) / 9, colours[(i * 3 + row * 4) % 11]
                b.form(rect(x, row * 30 + 12, (width - 18) / 9 - 2, 15 + (i * 5 + row) % 3 * 4), c, 0, 0, 2.6, 0)
            b.line(path('M2 %h%', -row * 30 - 10, width - 4), 5, 'woodL')
        for i in range(4):
            post(b, i * width / 3, 112, 10, 'redD')

    house(b, .75, 4.0, .75, 3.4, AZURE, 22, 116, 92, left=shelves, right=facade('wrw', 116, 'redD', 'redD'), base=.3,
          over=.42, hip=1.2, lift=20)
    house(b, 1.35, 3.4, 1.3, 2.85, AZURE, 196, 84, 104, base=0, left=named(facade('w-w', 84, 'redD', 'redD'), 28, 40, 28),
          right=facade('ww', 84, 'redD', 'redD'), hip=.75, lift=20)
    steps(b, 1.7, 2.9, 3.7, 22, 4, .6)
    upright(b, .95, 4.0, 0, 1.05)                                                       # the great scroll
    b.tube('M0 0v-128', 8, 'woodD')
    b.form('M-28-116h56v84q-28 8-56 0z', 'white', 6, 0)
    b.line('M-16-104v58M-4-104v46M8-104v62M19-104v40', 4.5, 'ink2', .75)
    b.tube('M-34-118h68', 9, 'blue').tube('M-32-32q32 9 64 0', 9, 'blue')
    b.flat(ell(-38, -118, 5) + ell(38, -118, 5), 'gold').end()
    x, y = b.P(3.7, 4.2)                                                                # books on the ground
    for i, (c, dx) in enumerate((('blue', 0), ('red', 4), ('jade', -3))):
        b.form(path('M% %l24 12 22-11v9l-22 11-24-12z', x - 24 + dx, y - 12 - i * 9), c, 0, 0, 3.5, 0)
        b.form(path('M% %l24 12 22-11-24-12z', x - 24 + dx, y - 12 - i * 9), mix(c, .35, 'white'), 0, 0, 3.5, 0)
    lamp(b, *b.P(4.5, 3.9))
    return b
