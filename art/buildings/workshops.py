"""Buildings that produce: what is made stands large in the yard."""
import math

from buildings.parts import *
from kit.ink import *


def spirit_tree():
    """灵树, 3 x 3 cells: an old tree with jade leaves, glowing golden fruits and a red ribbon."""
    b = Iso(3, 3, 280)
    b.flat(disc(b, 1.62, 1.55, 0, 1.2), 'shade', .22)
    drum(b, 1.5, 1.5, 1.1, 0, 12, 'stone', 'grassD', sh=8)
    b.flat(disc(b, 1.5, 1.45, 13, .88), 'leaf', .5)
    upright(b, 1.5, 1.5, 8, 1.16)
    foliage(b, 0, -186, 96, 52, '#4E9C80', 'jadeD')
    bark = brush(-14, -4, -4, -40, -16, -90, 5) + brush(10, -2, 12, -40, 4, -80, 4) + brush(24, 0, 18, -30, 20, -50, 3)
    b.form('M-62 12q24-6 34-30q8-30-4-62q-10-26-44-42l8-16q34 8 50 36q4-22-4-50l18-4q6 24 4 52q20-30 52-38l8 14'
           'q-40 16-46 50q-6 38 10 62q10 20 34 24q-24 12-44 2q-14 14-34 2q-20 12-42 0z', 'wood', 12, 4,
           inside=area(bark, 'woodD'))
    for x, y, w, h, c in ((-86, -144, 58, 38, '#63AE8F'), (90, -150, 56, 38, '#63AE8F'), (36, -196, 68, 42, '#7CC4A3'),
                          (-44, -212, 66, 42, '#7CC4A3'), (6, -252, 60, 38, '#9AD8B9')):
        foliage(b, x, y, w, h, c, 'jadeD')
    b.sym('fruit', lambda: b.line('M0-16v8', 3).flat(ell(0, 2, 15), 'goldL', .35).form(ell(0, 2, 8, 9), 'gold', 3, 2, 3)
          .flat(ell(-3, -1, 2.2), 'white'))
    for x, y in ((-116, -98), (-62, -96), (118, -102), (64, -104), (28, -146), (-86, -178), (82, -164), (56, -212)):
        b.use('fruit', x, y)
    b.tube('M-30-46q30 16 58-2', 8, 'red', 3.5)                                        # the ribbon with paper strips
    b.form('M-14-34l-1 20 8-1 1-20zM8-32l0 20 8-2-1-19z', 'white', 0, 0, 2.6, 0).end()
    for px, py, s in ((.55, 2.3, .9), (2.45, 2.25, 1), (2.6, 1.0, .8)):
        weed(b, px, py, s)
    return b


def quarry():
    """锻石场, 4 x 4 cells: a rock face cut in steps, a crane with a block on its rope."""
    b = Iso(4, 4, 168)
    b.flat(disc(b, 2.05, 2.05, 0, 1.75), '#CDBE9C').flat(disc(b, 1.9, 1.7, 0, 1.5), 'shade', .16)
    crag(b, *b.P(1.45, 1.45, 8), 300, 196)
    for x0, x1, y0, y1, z in ((.9, 2.5, .9, 2.0, 96), (.9, 2.5, 2.0, 2.5, 62), (2.5, 3.0, .9, 2.5, 34)):
        b.box(x0, x1, y0, y1, 0, z, '#C6BFAE', '#DED7C4')
        joints(b, x0, x1, y0, y1, 0, z)
    b.line(path('M%L%M%L%', b.P(.9, 2.5, 31), b.P(2.5, 2.5, 31), b.P(2.5, 2.5, 48), b.P(2.5, .9, 48)), 2.6, 'stoneD')
    for x, y, z in ((1.0, 1.2, 96), (1.75, 1.35, 96)):
        block(b, x, y, z, .45, 26)
    foot, top = b.P(2.95, 2.75), b.P(2.95, 2.75, 196)                                  # the crane
    hook = top[0] - 118, top[1] + 34
    b.tube(path('M%L%M%L%', b.P(3.4, 2.45), b.P(2.98, 2.7, 150), b.P(2.5, 3.05), b.P(2.92, 2.8, 150)), 8, 'wood')
    b.tube(path('M%L%', foot, top), 11, 'woodL')
    b.tube(path('M%L%', (top[0] + 46, top[1] + 2), (hook[0] - 6, hook[1] - 22)), 10, 'woodL')
    b.tube(path('M%L%', (top[0] + 44, top[1] + 4), (top[0] + 44, top[1] + 64)), 3, 'paper2', 3)
    sack(b, top[0] + 44, top[1] + 92, 'stone', .9)
    b.tube(path('M%v62', (hook[0], hook[1] - 18)), 3, 'paper2', 3)
    b.moved((hook[0], hook[1] + 44))
    b.form('M-30 14L0 29L0 62L-30 47z', 'stoneL', 0, heavy=0).form('M30 14L0 29L0 62L30 47z', mix('stoneL'), 0, heavy=0)
    b.form('M-30 14L0-1L30 14L0 29z', 'white', 0, heavy=0).line('M-15 7v34M15 7v34M0 0L-15 7M0 0L15 7', 4, 'red').end()
    block(b, 1.35, 2.95, 0, .5, 28)
    block(b, 1.9, 3.1, 0, .5, 28)
    block(b, 1.62, 3.0, 29, .5, 26)
    x, y = b.P(2.75, 3.4)                                                              # hammer and chips
    b.tube(path('M% %l26-26', x - 8, y), 5, 'woodL', 3.5)
    b.form(path('M% %l16 12-8 10-17-12z', x + 12, y - 34), 'slateD', 3, 2, 3.5)
    for px, py in ((.8, 3.1), (3.5, 1.5), (3.3, 3.3)):
        b.form(path('M%l7-9 11 2 4 9-12 5z', b.P(px, py)), 'stoneL', 3, 0, 3.5)
    weed(b, 3.6, 2.1, .9)
    return b


def paddy(ripe=False):
    """农田, 4 x 4 cells: a flooded rice field behind a low fence, with a scarecrow; green or ripe."""
    b = Iso(4, 4, 96)
    leafy, tip = ('#D9A93F', 'goldL') if ripe else ('#5E9A5B', '#B4D88E')

    def plant():
        b.brush((-1, 0, -6, -18, -15, -24, 5), (0, 0, -1, -20, 1, -38, 5), (1, 0, 7, -18, 16, -23, 5), c=leafy)
        b.brush((-1, -2, -6, -18, -13, -22, 2.6), (0, -2, 0, -20, 1, -34, 2.6), (1, -2, 7, -17, 13, -20, 2.2), c=tip)
        if ripe:
            b.flat(ell(-15, -22, 3.5, 5) + ell(3, -37, 3.5, 5.5) + ell(17, -21, 3.5, 5), 'goldL')
            b.flat(ell(9, -31, 3, 5) + ell(-7, -31, 3, 5), 'gold')
    b.sym('plant', plant).sym('peg', lambda: b.tube('M0 0v-30', 7, 'woodL', 4))
    b.box(.2, 3.8, .2, 3.8, 0, 10, 'soilD', 'soil')
    for x0, x1, y0, y1 in ((.42, 1.9, .42, 3.58), (2.1, 3.58, .42, 3.58)):
        b.form(b.quad((x0, y0, 10), (x1, y0, 10), (x1, y1, 10), (x0, y1, 10)), 'water', 0, 5, 3, 0)
        for k in (.25, .6, .85):
            x, y = b.P(x0 + .7, y0 + (y1 - y0) * k, 10)
            b.brush((x - 22, y, x - 6, y - 5, x + 14, y + 1, 3), c='waterL')
    for row in range(7):
        for i in range(8):
            x = .66 + i * .33 + (.24 if i > 3 else 0)
            b.use('plant', *b.P(x, .68 + row * .44, 8))
        if row == 2:                                                                  # the scarecrow on the middle dyke
            upright(b, 2.0, 1.95, 10, 1.1)
            b.tube('M0 0v-70M-30-50h60', 6, 'woodL', 4)
            b.form('M-28-58h56l2 16-14 2 3 26h-38l3-26-14-2z', 'blue', 5, 3, 3.5).line('M-12-26h25', 5, 'red')
            b.form(ell(0, -66, 12), 'sand', 4, 0, 3.5)
            b.form('M-27-70q20-8 27-24q7 16 27 24q-27 9-54 0z', '#DDB968', 4, 3, 3.5)
            b.end()
    for p in ((.1, 3.9), (1.05, 3.9), (2, 3.9), (2.95, 3.9), (3.9, 3.9), (3.9, 2.95), (3.9, 2), (3.9, 1.05), (3.9, .1)):
        b.use('peg', *b.P(*p))
    for z in (12, 22):
        b.tube(poly([b.P(.1, 3.9, z), b.P(3.9, 3.9, z + 1), b.P(3.9, .1, z)], .004, False), 3.5, 'woodL', 3)
    return b


def kitchen():
    """伙房, 4 x 4 cells: a house with a great chimney; stove, wok and bamboo steamers before it."""
    b = Iso(4, 4, 300)
    chimney = b.P(1.0, 1.0, 262)
    b.box(.72, 1.22, .72, 1.22, 12, 256, '#B4705A', '#7E4A3D')
    b.box(.64, 1.3, .64, 1.3, 240, 256, '#C98B70', 'ink')
    smoke(b, chimney[0] + 4, chimney[1] + 14, 1.35)
    house(b, .6, 3.0, .6, 2.35, TERRACOTTA, 12, 104, 96, left=facade('owd', 104), right=facade('wr', 104))
    b.on_left(.6, 2.35, 12)                                                         # onions and chillies under the eave
    for i, c in enumerate(('red', 'paper', 'red')):
        b.line(path('M% -80v10', 12 + i * 14), 3, 'woodL').flat(ell(12 + i * 14, -62, 5, 10), c)
    b.end()
    drum(b, 1.25, 3.05, .56, 0, 44, '#C9795C', '#A85E48')                               # the stove
    x, y = b.P(1.25, 3.05, 0)
    b.form(path('M% %q0-22 14-22t14 22q-14 5-28 0z', x - 22, y + 14), 'ink', 0, 0, 3.5, 0)
    flame(b, x - 8, y + 14, .5)
    b.form(path('M% %q4 26 46 26t46-26z', x - 46, y - 48), 'slateD', 6, 0)
    b.form(ell(x, y - 48, 46, 18), '#FBE7B5', 0, 0, 4, 0)
    b.flat(ell(x - 12, y - 50, 9, 4) + ell(x + 14, y - 46, 10, 4), 'leaf')
    b.flat(ell(x + 4, y - 53, 7, 3), 'red')
    smoke(b, x - 4, y - 56, .8)
    b.box(2.0, 2.75, 2.85, 3.4, 0, 22, 'wood', 'woodL')                                 # the steamers on a bench
    for i in range(3):
        drum(b, 2.37, 3.12, .32, 22 + i * 17, 38 + i * 17, 'sand', '#DDB968' if i < 2 else None, sh=5)
    lid = b.P(2.37, 3.12, 72)
    b.form(path('M% %q2-20 29-20t29 20q-29 24-58 0z', lid[0] - 29, lid[1]), '#DDB968', 6, 3)
    b.form(ell(lid[0], lid[1] - 20, 5, 4), 'woodL', 0, 0, 3, 0)
    jar(b, *b.P(3.3, 2.65), s=.95)
    jar(b, *b.P(3.5, 2.2), '#7E8F6A', .85, 'paper2')
    sack(b, *b.P(3.5, 1.6), s=.95)
    sign(b, .45, 2.95, 'red', BOWL)
    return b


def mine():
    """玄铁矿, 4 x 4 cells: a dark crag with a timbered gallery and a cart of black iron on rails."""
    b = Iso(4, 4, 190)
    b.flat(disc(b, 2.1, 2.1, 0, 1.72), 'shade', .2)
    crag(b, *b.P(1.35, 1.35, 14), 300, 220, '#6A7283')
    crag(b, *b.P(2.35, 1.3, 0), 210, 122, '#767E8F', -1, False)
    crag(b, *b.P(1.1, 2.1, 4), 190, 128, '#767E8F', 1, False)
    for x, y, h in ((1.05, 1.35, 96), (2.75, 1.5, 26)):                                 # ore in the rock
        px, py = b.P(x, y, h)
        for dx, dy, k in ((-12, 0, 1), (6, 6, .7), (2, -14, .8)):
            crystal(b, px + dx * 1.3, py + dy * 1.3, 19 * k, 34 * k, '#6C97D8', 3)
    b.on_left(1.3, 2.6, 0)                                                             # the gallery
    b.form('M-8 0v-82q40-34 84 0v82z', '#4A4F5C', 0, heavy=0).form('M2 0v-74h64v74z', 'ink', 0, heavy=0)
    b.form('M14 0v-52h40v52z', '#3A2850', 0, lw=0)
    for px in (0, 68):
        b.form(rect(px - 7, 0, 14, 84), 'wood', 3, 2, 4, 0)
    b.form('M-14-80h96v-17h-96z', 'woodL', 4, 0, 4).line('M4-88h8M30-90h14M60-88h8', 3, 'woodD')
    lantern(b, 34, -62, 9, 'gold')
    b.end()
    rails = [(b.P(x, 2.6), b.P(x, 3.75)) for x in (1.58, 2.02)]
    for k in range(7):
        y = 2.66 + k * .17
        b.tube(path('M%L%', b.P(1.48, y), b.P(2.12, y)), 6, 'wood', 3)
    for a, e in rails:
        b.tube(path('M%L%', a, e), 3.5, 'stoneL', 3)
    x, y = b.P(1.8, 3.2)                                                                # the cart
    for dx, dy in ((-30, 0), (8, 19)):
        b.form(ell(x + dx, y + dy, 9), 'slateD', 2, 0, 3.5).flat(ell(x + dx, y + dy, 2.6), 'stoneL')
    b.moved((x, y - 8))
    for px, py, w, h in ((-20, -38, 26, 22), (14, -38, 28, 26), (-2, -30, 30, 30), (26, -30, 20, 18)):
        rock(b, px, py + 6, w, h, '#4B5567')
    b.flat('M-8-50l5 4-7 3zM18-54l6 4-7 4zM-22-48l4 3-6 2z', '#A9CBEF')
    b.form('M-48-26L-2-2L0 26L-38 7z', 'wood', 0, heavy=0).form('M-2-2L48-28L38 6L0 26z', mix('wood'), 0, heavy=0)
    b.line('M-46-18L-1 6L46-20', 4, 'slateL').end()
    x, y = b.P(3.2, 2.75)                                                               # a heap of ore and a pick
    for dx, dy, w, h in ((-16, -8, 34, 30), (16, -4, 34, 26), (0, 6, 36, 28)):
        rock(b, x + dx, y + dy, w, h, '#566073')
    b.flat(path('M% %l6 4-8 4zM% %l5 4-7 3z', x - 2, y - 12, x + 16, y - 16), '#A9CBEF')
    b.tube(path('M% %l24-56', x + 18, y + 4), 5, 'woodL', 3.5)
    b.form(path('M% %q26-10 46 14q-24-8-48-6z', x + 18, y - 62), 'stoneL', 3, 0, 3.5)
    sign(b, .62, 3.2, 'slateD', stroke('M-9 15L5-8', 5, 'white') + area('M-12-9q14-11 24 6q-13-6-24-6z', 'white'))
    return b


def herb_garden():
    """药田, 4 x 4 cells: three stone beds with different herbs below a bower with gourds."""
    b = Iso(4, 4, 120)
    b.flat(b.quad((.3, .3, 0), (3.75, .3, 0), (3.75, 3.75, 0), (.3, 3.75, 0)), '#B7C686')
    for p in ((.55, .55), (3.4, .55)):                                                  # the bower
        b.tube(path('M%v-96', b.P(*p)), 8, 'woodL')
    beds = (((.5, 1.55, 1.75, 3.5), 'red'), ((1.85, 3.5, 1.75, 2.55), 'violet'), ((1.85, 3.5, 2.8, 3.55), 'cap'))

    def ginseng():
        b.brush((0, 0, -9, -12, -17, -15, 7), (0, 0, 9, -12, 18, -14, 7), (0, 0, 1, -14, -1, -25, 5), c='leafD')
        b.brush((0, 0, -8, -11, -14, -14, 4), (0, 0, 8, -11, 15, -13, 4), c='#8CBB78')
        b.form(ell(-4, -26, 4.5) + ell(4, -27, 4.5) + ell(0, -32, 4.5), 'red', 0, 0, 2.6, 0)

    def violet():
        b.brush((0, 0, -8, -10, -15, -11, 6), (0, 0, 8, -10, 15, -10, 6), (0, 0, 1, -12, 0, -22, 4), c='leafD')
        b.form('M-8-20q0-14 8-20q8 6 8 20q-8 5-16 0z', '#A983CB', 2, 2, 2.8, 0).flat(ell(-2, -26, 2), 'white')

    def cap():
        b.form('M-4 0v-12h8v12z', 'paper', 0, 0, 2.6, 0)
        b.form('M-16-11q2-14 17-13q13 2 14 12q-16 6-31 1z', '#C2603F', 3, 2, 3, 0)
        b.brush((-9, -15, 0, -20, 8, -15, 2.4), c='goldL')
    for name, draw in (('red', ginseng), ('violet', violet), ('cap', cap)):
        b.sym(name, draw)
    b.sym('gourd', lambda: gourd(b, 0, 0, .42, '#A9C26A'))
    for p in ((.55, 1.25), (3.4, 1.25)):
        b.tube(path('M%v-96', b.P(*p)), 8, 'woodL')
    for y in (.55, .9, 1.25):
        b.tube(path('M%L%', b.P(.4, y, 96), b.P(3.6, y, 96)), 6, 'woodL')
    for x, y, w in ((.8, .8, 40), (1.5, .85, 44), (2.2, .8, 42), (2.95, .85, 42), (1.1, 1.15, 34), (1.9, 1.2, 36),
                    (2.7, 1.2, 34), (3.4, 1.1, 36)):
        px, py = b.P(x, y, 104)
        foliage(b, px, py, w, 21, '#86B072')
    for x, h in ((.85, 58), (1.5, 52), (2.2, 60), (2.85, 54)):
        px, py = b.P(x, 1.25, h)
        b.line(path('M% %v-12', px, py - 22), 3, 'leafD').use('gourd', px, py)
    for (x0, x1, y0, y1), herb in beds:
        b.box(x0, x1, y0, y1, 0, 16, 'stone', 'stoneL')
        joints(b, x0, x1, y0, y1, 0, 16)
        b.form(b.quad((x0 + .1, y0 + .1, 16), (x1 - .1, y0 + .1, 16), (x1 - .1, y1 - .1, 16), (x0 + .1, y1 - .1, 16)),
               'soil', 0, 5, 3, 0)
        nx, ny = max(2, round((x1 - x0) / .36)), max(2, round((y1 - y0) / .36))
        for j in range(ny):
            for i in range(nx):
                b.use(herb, *b.P(x0 + (x1 - x0) * (i + .5) / nx, y0 + (y1 - y0) * (j + .5) / ny, 16))
    sign(b, .5, 3.72, 'jade', HERB)
    return b


def fish_pond():
    """鱼池, 4 x 4 cells: a pond with carps and lotus, a jetty with rod and basket."""
    b = Iso(4, 4, 84)
    cx, cy = b.P(2, 2)
    b.moved((cx, cy))
    shore = ('M-196 2q-4-38 56-52q40-38 122-30q58-14 108 16q84 14 92 52q12 40-50 62q-46 36-120 30q-64 16-112-12'
             'q-94-14-96-66z')
    b.form(shore, 'stoneL', 12, 0, 4)
    b.form('M-172 2q2-28 52-40q40-32 110-24q52-10 94 16q72 10 76 38q4 30-46 48q-40 28-104 24q-60 10-98-12'
           'q-78-10-84-50z',
           'water', 0, 10, 4, 0, inside=area('M-90 50q60 30 150 14q70-10 90-50v80h-240z', 'waterD', .45))
    b.brush((-120, -14, -96, -22, -70, -14, 4), (-20, -42, 10, -50, 40, -42, 4), (60, 36, 90, 28, 120, 34, 4),
            (-40, 54, -14, 48, 16, 54, 4), c='waterL')

    def carp(c, spot):
        b.brush((-30, 8, 0, 14, 30, 8, 5), c='waterD')
        b.form('M-34 0q16-17 40-10q10 4 16 8q6-10 18-10q-6 8-4 12q-2 6 6 12q-14 0-20-8q-8 6-18 8q-24 4-38-12z', c, 4,
               3, 3.4)
        b.flat('M-14-9q10-4 16 0q0 10-8 12q-8-2-8-12zM10-4q6 0 8 3q-4 6-9 4z', spot).flat(ell(-25, -2, 2.2), 'ink')
    b.sym('lotus', lambda: b.form('M0 0l-24-6q10-14 32-12q22 4 22 16q-4 12-26 12q-20 0-28-8z', 'leaf', 4, 3, 3.4)
          .line('M0 0l14-10M0 0l22 2M0 0l4 8', 2.6, 'leafD'))
    b.sym('flower', lambda: b.form('M0 4q-20-2-22-16q10-2 14 4q-4-12 8-22q12 10 8 22q4-6 14-4q-2 14-22 16z', 'pink', 4,
                                   3, 3.4)
          .flat(ell(0, -4, 4), 'gold'))
    for x, y, k, c, spot in ((-84, 20, 1, 'white', 'red'), (28, -16, -1, 'red', 'goldL'),
                             (34, 48, .9, 'gold', 'white')):
        b.g('transform="translate(%s) scale(%s %s)"' % (xy((x, y)), k, abs(k)))
        carp(c, spot)
        b.end()
    for x, y in ((-124, -4), (-94, -20), (96, -24), (126, -6), (-30, 70)):
        b.use('lotus', x, y)
    b.use('flower', -96, -22).use('flower', 116, -20).end()
    for x, y, w, h in ((.6, 1.7, 54, 40), (1.0, 1.05, 44, 32), (3.25, .95, 60, 46), (3.55, 2.0, 40, 28),
                       (2.9, 3.6, 50, 34),
                       (1.0, 3.2, 42, 30)):
        rock(b, *b.P(x, y), w, h, 'stone', 1 if x < 2 else -1, w > 52)
    for x, y in ((.95, 1.35), (1.2, .9)):                                               # reeds
        px, py = b.P(x, y)
        b.brush((px, py, px - 4, py - 30, px - 12, py - 52, 4), (px, py, px + 2, py - 30, px + 10, py - 48, 4),
                c='leafD')
        b.tube(path('M% %v-16', px - 1, py - 44), 7, 'wood', 3).line(path('M% %v-44', px - 1, py), 3, 'leafD')
    for x, y in ((1.65, 2.85), (2.15, 2.85), (1.65, 3.5), (2.15, 3.5)):                 # the jetty
        b.tube(path('M%v-22', b.P(x, y, -6)), 8, 'wood')
    b.box(1.55, 2.25, 2.55, 3.75, 12, 19, 'woodL', 'sand')
    planks = ''.join(path('M%L%', b.P(1.55, y, 19), b.P(2.25, y, 19)) for y in (2.75, 2.95, 3.15, 3.35, 3.55))
    b.line(planks, 3, 'wood')
    x, y = b.P(2.05, 2.75, 19)
    b.tube(path('M% %q10-60 78-96', x - 6, y), 4, 'woodL', 3.5)
    b.line(path('M% %q4 50-4 92', x + 72, y - 96), 2.6, 'ink').form(ell(x + 68, y, 5), 'red', 0, 0, 3, 0)
    drum(b, 1.85, 3.3, .2, 19, 42, '#C99A55', '#8A5B30', .24, 5)
    x, y = b.P(1.85, 3.3, 42)
    return b.form(path('M% %q0-18 10-22q8 8 4 22zM% %q4-14 14-14q2 8-4 14z', x - 10, y + 2, x + 4, y + 3), '#7FA7C4',
                  2, 2, 3)


def apothecary():
    """制药坊, 4 x 4 cells: a green roof with a great gourd, herbs drying on a table, a mortar."""
    b = Iso(4, 4, 246)
    drawers = facade('d', 100)

    def cabinet(b, width):
        b.flat(rect(0, 0, width, 92), 'woodD')
        b.form(rect(8, 4, width * .58, 74), 'wood', 0, 0, 3.5, 0)
        for row in range(4):
            for i in range(4):
                b.form(rect(13 + i * width * .135, 9 + row * 17, width * .11, 13), 'woodL', 0, 0, 2.4, 0)
        b.g('transform="translate(%s)"' % num(width * .66))
        drawers(b, width * .34)
        b.end()
        post(b, 0, 96)
    look = dict(fill='#7FA878', dark='#4E7A5C', light='sand', ridge='#4E7A5C')
    ridge = house(b, .6, 2.9, .6, 2.3, look, 12, 100, 96, left=cabinet, right=facade('rw', 100))
    x, y = midway(*ridge)
    gourd(b, x, y + 2, 1.25)
    b.box(.75, 1.95, 2.75, 3.45, 0, 30, 'wood', 'woodL')                                # herbs drying on a table
    for x, y, c in ((1.05, 3.1, '#9CBF77'), (1.62, 3.1, '#D9795C')):
        px, py = b.P(x, y, 34)
        b.form(ell(px, py, 27, 14), 'sand', 4, 0, 3.5).flat(ell(px, py - 1, 20, 9), c)
        b.brush((px - 12, py, px - 6, py - 8, px + 2, py - 1, 4), (px, py + 3, px + 7, py - 5, px + 14, py + 2, 4),
                c='leafD')
    x, y = b.P(2.72, 3.2)                                                               # the mortar
    b.flat(ell(x + 6, y + 6, 42, 17), 'shade', .24)
    b.tube(path('M% %l34-52', x + 2, y - 34), 11, 'woodL')
    b.form(path('M% %q4 34 22 42l-6 12h48l-6-12q18-8 22-42z', x - 40, y - 44), 'stone', 9, 4)
    b.form(ell(x, y - 44, 40, 14), '#8FBF7A', 0, 0, 4, 0).flat(ell(x - 12, y - 45, 10, 4), 'leafD')
    b.tube(path('M% %l16-25', x + 18, y - 58), 11, 'woodL')
    jar(b, *b.P(3.4, 2.4), '#5E8F86', 1)
    jar(b, *b.P(3.45, 1.85), '#A8623F', .9)
    sign(b, .45, 2.75, 'jadeD', HERB)
    return b


def marrow_pool():
    """洗髓池, 4 x 4 cells: a white jade basin with glowing water and steam before a folding screen."""
    b = Iso(4, 4, 150)
    b.flat(disc(b, 2.12, 2.08, 0, 1.62), 'shade', .24)
    for x0, x1, y0, y1, h in ((.5, .62, .6, 2.2, 118), (.5, 2.3, .5, .62, 118)):        # the folding screen
        b.box(x0, x1, y0, y1, 0, h, 'paper', 'redD')
    b.on_left(.5, .62, 0)
    for i in range(3):
        b.form(rect(4 + i * 37, 8, 34, 100), ('#DCEBDD', '#CFE4DA', '#DCEBDD')[i], 0, 0, 4, 0)
        b.brush((10 + i * 37, -30, 22 + i * 37, -60, 32 + i * 37, -36, 9),
                (8 + i * 37, -18, 20 + i * 37, -40, 34 + i * 37, -20, 7), c='jade', op=.6)
    b.form(ell(92, -82, 8), 'red', 0, 0, 3, 0).form('M-2 0h118v-7h-118zM-2-108h118v-9h-118z', 'redD', 0, 0, 3.5, 0)
    b.end()
    b.on_right(.62, 2.2, 0)
    for i in range(3):
        b.form(rect(1 + i * 33, 8, 30, 100), '#CFD6D2', 0, 0, 4, 0)
        b.brush((6 + i * 33, -26, 16 + i * 33, -56, 26 + i * 33, -30, 8), c='jadeD', op=.5)
    b.form('M-2 0h106v-7h-106zM-2-108h106v-9h-106z', mix('redD'), 0, 0, 3.5, 0).end()
    drum(b, 2, 2, 1.5, 0, 14, 'stone', 'stoneL')
    drum(b, 2, 2, 1.26, 14, 44, 'white', 'white', sh=14)
    x, y = b.P(2, 2, 44)
    b.form(ell(x, y + 2, 97, 47), '#8FD9C6', 0, 0, 4, 0, inside=area(ell(x, y + 22, 92, 40), '#C9F3E2', .75)
           + area(ell(x - 4, y + 18, 44, 18), 'white', .8))
    b.line(path('M% %a60 26 0 0 1 110-10M% %a60 26 0 0 1-70 18', x - 64, y + 22, x + 70, y + 24), 4, 'white')
    for k in range(5):                                                                # a band of gold clouds on the rim
        t = math.pi * (.14 + .18 * k)
        px, py = x + 114 * math.cos(t), y + 57 * math.sin(t) + 16
        b.brush((px - 12, py + 2, px, py - 9, px + 11, py + 1, 5), c='gold')
    px, py = b.P(1.05, 1.05, 44)                                                        # water from a jade lotus
    b.tube(path('M% %q-30 6-30 44M% %q30 6 30 44', px - 8, py - 34, px + 8, py - 34), 7, '#E4FBF1', 3)
    b.form(path('M% %h22l6-42h-34z', px - 11, py + 8), 'jade', 5, 3)
    for dx, lean in ((-16, -14), (16, 14), (0, 0)):
        b.form(path('M% %q% -14 % -36q% 16 % 36q-14 8-26 0z', px + dx * .5 - 13, py - 30, -8 + lean, 13
                    + lean, 24 - lean, 13 - lean),
               'jadeL', 5, 3)
    for sx, sy, s in ((x - 58, y - 2, 1), (x + 62, y - 10, 1.15), (x + 6, y + 14, .85)):
        smoke(b, sx, sy, s)
    for i in range(3):
        b.box(1.72, 2.28, 3.15, 3.72 - i * .17, 0, 11 * (i + 1), 'stone', 'white', lw=3)
    for p in ((.75, 3.0), (3.1, .8), (3.25, 3.1)):
        lamp(b, *b.P(*p))
    return b


def carving_hall():
    """雕刻堂, 4 x 4 cells: a wood carver's house, before it a great wooden crane on its block."""
    b = Iso(4, 4, 222)

    def bench(b, width):
        b.flat(rect(0, 0, width, 92), 'woodD')
        for i, h in enumerate((30, 44, 26, 38)):
            b.form(rect(14 + i * 30, 34, 15, h), ('woodL', 'sand')[i % 2], 0, 0, 3, 0)
        b.form(rect(4, 26, width - 8, 9), 'woodL', 0, 0, 3.5, 0)
        for i in range(3):
            post(b, width * i / 2, 96)
    house(b, .55, 2.75, .55, 2.1, SLATE, 12, 100, 96, left=bench, right=facade('ww', 100))
    b.flat(disc(b, 2.5, 3.0, 0, .62), 'sand', .8)
    upright(b, 2.45, 3.0, 0, 1.12)
    b.flat(ell(8, 0, 52, 20), 'shade', .26)
    b.form('M-40 0q-2-22 0-44h80q2 24 0 44q-40 22-80 0z', 'wood', 9, 0,
           inside=area(brush(-24, 8, -28, -16, -22, -38,
                             4) + brush(-4, 12, -6, -10, 0, -34, 4) + brush(20, 8, 16, -14, 22, -36, 4), 'woodD'))
    b.form(ell(0, -44, 40, 16), 'sand', 0, 0, 4, 0).line(ell(0, -44, 24, 9), 3, 'woodL')
    b.tube('M-4-46v-20M10-44v-20', 6, 'woodL', 3.5)                                     # the crane
    b.form('M58-116q-4 32-36 48q-30 10-46-8q-12-18 2-34q4-22-10-40q-8-18 2-30l-34 12q10-20 36-26q20 0 18 22q-6 16 6 34'
           'q8 14 4 26q22-6 58-4z', 'woodL', 8, 5)
    b.form('M60-130q4 34-22 50q-22 6-34-8q16-2 26-20q8-16 30-22z', '#DDAA6C', 4, 0)
    b.line('M20-84q16-6 24-24M28-80q16-6 22-26', 3, 'wood').flat(ell(-18, -181, 2.8), 'ink')
    b.form('M-27-193q8-8 18-2q2 4 0 6q-10-4-18-4z', 'red', 0, 0, 3, 0).end()
    x, y = b.P(1.4, 3.1)                                                                # mallet, chisel and chips
    b.tube(path('M% %l26-20', x - 20, y + 6), 5, 'sand', 3.5)
    b.form(path('M% %l18 16 14-10-18-17z', x - 4, y - 18), 'wood', 4, 2, 3.5)
    for dx, dy in ((34, 8), (16, 18), (-28, 22), (48, 22)):
        b.form(path('M% %q8-10 16-2l-4 5q-5-4-8 1z', x + dx, y + dy), 'sand', 0, 0, 2.8, 0)
    log(b, 2.85, 1.2, 0, .7, 11)
    log(b, 2.85, 1.62, 0, .7, 11)
    log(b, 2.85, 1.4, 19, .7, 11)
    sign(b, .45, 2.55, 'gold', CHISEL)
    return b


def furnace_body(b, s=1, c='#BE8A3E'):
    """A three-legged furnace around (0, 0), about 190 pixels high; fire behind its window."""
    dark = mix(c, .35)
    b.g('transform="scale(%s)"' % s)
    b.form('M-14 6q-8-26-4-40h26q6 16 0 40q-12 6-22 0z', dark, 0, 0, 4)
    for k in (-1, 1):
        b.form(path('M% 12q% -22 % -52l% 4q% 24 % 50q% 8 % -2z', -66 * k, -8 * k, 6 * k, 30 * k, 2 * k, -12 * k,
                    -14 * k,
                    -24 * k), c, 5)
    b.form('M-78-108l-22-10v-34h16v22l18 6zM78-108l22-10v-34h-16v22l-18 6z', c, 4, 3)
    studs = ''.join(ell(i * 22, -94, 3.6) for i in range(-4, 5))
    b.form('M-84-76q0-32 14-44h140q14 12 14 44q-6 50-56 56h-56q-50-6-56-56z', c, 16, 7,
           inside=area('M-90-100h180v13h-180z', 'goldL', .8) + area(studs, 'red'))
    b.form('M-28-34v-18q0-24 28-24t28 24v18q-28 8-56 0z', 'ink', 0, 0, 4, 0)
    flame(b, 0, -33, 1)
    b.line('M-14-36v-28M0-36v-34M14-36v-28M-28-50h56', 4, dark)
    b.form('M-82-118q4-12 82-12t82 12q-10 12-82 12t-82-12z', 'goldL', 4, 0)
    b.form('M-60-124q6-36 60-38q54 2 60 38q-60 14-120 0z', c, 10, 6)
    b.line('M-44-130q44-14 88 0', 4, dark)
    return b.form('M-10-160q-12-10-4-20q8-8 6-18q16-2 18 12q12 12 0 26q-10 5-20 0z', 'red', 4, 3).end()


def alchemy_furnace():
    """炼丹炉, 4 x 4 cells: a great bronze furnace on a dais with the eight signs."""
    b = Iso(4, 4, 230)
    b.flat(disc(b, 2.12, 2.08, 0, 1.66), 'shade', .24)
    drum(b, 2, 2, 1.56, 0, 14, 'stone', 'stoneL')
    drum(b, 2, 2, 1.2, 14, 30, 'slate', 'stoneL')
    x, y = b.P(2, 2, 14)
    for k in range(12):                                                                 # signs on the ring
        t = math.pi * k / 6 + .13
        px, py = x + 124 * math.cos(t), y + 62 * math.sin(t)
        b.line(path('M% %h16M% %h5m6 0h5', px - 8, py - 3, px - 8, py + 4), 4, 'redD' if k % 2 else 'slateD')
    for p in ((.78, 1.95), (1.95, .78)):
        brazier(b, *b.P(*p, 14))
    upright(b, 2, 2, 28, 1.16)
    b.flat(ell(8, 2, 86, 32), 'shade', .26)
    furnace_body(b)
    b.end()
    x, y = b.P(2, 2, 258)
    smoke(b, x - 4, y + 2, 1.15, '#E9D3F2', 'violet')
    for p in ((3.22, 2.05), (2.05, 3.22)):
        brazier(b, *b.P(*p, 14))
    for i in range(2):
        b.box(1.0, 1.6, 3.0, 3.5 - i * .2, 0, 7 * (i + 1), 'stone', 'stoneL', lw=3)
    return b


def survey_office():
    """勘地司, 4 x 4 cells: geomancers; a great compass before the house and a cube floating over its stand."""
    b = Iso(4, 4, 222)
    look = dict(fill='#A98C6A', dark='#755A41', light='jadeL', ridge='#755A41')
    house(b, .55, 2.85, .55, 1.95, look, 12, 100, 96, left=facade('wdw', 100, 'jadeD'), right=facade('r', 100))
    for x, y, c in ((3.35, .9, 'red'), (3.5, 1.45, 'gold')):                            # ranging poles
        px, py = b.P(x, y)
        b.tube(path('M% %v-92', px, py), 5, 'white', 3.5)
        b.line(path('M% %v10M% %v10', px, py - 30, px, py - 56), 5, 'red')
        b.form(path('M% %l28 9-28 10z', px + 3, py - 91), c, 0, 0, 3.5, 0)
    upright(b, 1.45, 3.0)                                                               # the compass
    b.flat(ell(8, 6, 62, 22), 'shade', .26)
    b.tube('M-34 8L-8-40M36 8L10-40M2 16v-40', 9, 'wood')
    b.g('transform="translate(0 -52) rotate(8) scale(1 .74)"')
    b.form(ell(0, 0, 68), 'gold', 8, 4, 5).form(ell(0, 0, 56), '#3B4E6B', 0, 0, 4, 0).line(ell(0, 0, 43), 3.5, 'goldL')
    marks = ''.join(path('M% %L% %', 45 * math.cos(t), 45 * math.sin(t), 54 * math.cos(t), 54 * math.sin(t))
                    for t in (math.pi * i / 8 for i in range(16)))
    b.line(marks, 4, 'goldL').form(ell(0, 0, 31), 'paper', 0, 0, 4, 0)
    b.form('M-8 6L22-22L8 8z', 'red', 0, 0, 3.5, 0).form('M8-6L-22 22L-8-8z', 'slateD', 0, 0, 3.5, 0)
    b.flat(ell(0, 0, 4.5), 'gold').end().end()
    drum(b, 2.9, 2.75, .42, 0, 12, 'stone', 'stoneL', sh=6)                             # the steady cube
    drum(b, 2.9, 2.75, .24, 12, 40, 'stone', 'jadeL', .3, 6)
    x, y = b.P(2.9, 2.75, 58)
    b.flat(ell(x, y + 16, 30, 12), 'jadeL', .8)
    cube(b, x, y - 6, 34)
    sign(b, .42, 2.6, 'jadeD', COMPASS)
    return b


def cube(b, x, y, r, c='#7CCDB6'):
    """A cube standing on its corner (x, y) with edges of r pixels across."""
    h = r * .5
    b.form(path('M% %L% %v%L% %z', x, y, x - r, y - h, -r * 1.1, x, y - r * 1.1), c, 0, heavy=0)
    b.form(path('M% %L% %v%L% %z', x, y, x + r, y - h, -r * 1.1, x, y - r * 1.1), mix(c, .35, 'jadeD'), 0)
    b.form(path('M% %L% %L% %L% %z', x, y - r * 1.1, x - r, y - h - r * 1.1, x, y - 2 * h - r * 1.1, x
                + r, y - h - r * 1.1),
           '#D8F6E8', 0, heavy=0)
    return b.line(path('M% %v%M% %v%', x - r * .5, y - r * .5, -r * .6, x + r * .5, y - r * .5, -r * .6), 4, 'white',
                  .8)


def observatory():
    """观天司, 5 x 5 cells: a round tower of the night with a golden armillary sphere on its top."""
    b = Iso(5, 5, 372)
    b.flat(disc(b, 2.65, 2.6, 0, 1.95), 'shade', .26)
    drum(b, 2.5, 2.5, 1.85, 0, 20, 'stone', 'stoneL')

    bays = iter('-dw-')

    def night(b, width):
        b.line(path('M0-6h%M0-150h%', width, width), 8, 'gold')
        bay = next(bays)
        if bay == 'w':
            round_window(b, width / 2, 92, 20)
            b.flat(path('M% -46l4 8 9 1-7 6 2 9-8-5-8 5 2-9-7-6 9-1z', width / 2), 'goldL')
        elif bay == 'd':
            b.form(path('M% 0v-62q26-32 52 0v62z', width / 2 - 26), 'woodL', 0, 0, 4.5, 0)
            b.line(path('M% 0v-76', width / 2), 4).flat(ell(width / 2 - 7, -32, 3) + ell(width / 2 + 7, -32, 3), 'gold')
    tower(b, 2.5, 2.5, 1.3, 20, 186, '#4C6796', night)
    tower_roof(b, 2.5, 2.5, 1.74, 176, 268, '#5F86BE', '#3A5688', 'goldL', lift=14)
    tower(b, 2.5, 2.5, .98, 222, 262, '#4C6796')
    drum(b, 2.5, 2.5, 1.08, 262, 276, 'gold', 'stoneL', sh=7)
    x, y = b.P(2.5, 2.5, 276)                                                           # the sphere
    b.moved((x, y), 1.12)
    b.form('M-40 8q16-26 40-22q24-4 40 22q-40 12-80 0z', 'wood', 6, 0)
    b.tube('M-42 2q-8-40 0-62M42 2q8-40 0-62', 8, 'goldD')
    b.add('<g fill="none">')
    for w, c in ((16, 'ink'), (8.5, 'gold')):
        b.line(ell(0, -76, 66), w, c)
    b.end()
    b.form(ell(0, -76, 25), '#3F5E96', 8, 4).flat('M-10-92l3 6 7 1-5 4 1 7-6-3-6 3 1-7-5-4 7-1z', 'goldL')
    b.flat(ell(9, -70, 3) + ell(-4, -62, 2.4), 'white')
    for turn, c in ((-24, 'goldL'), (38, 'gold')):
        b.g('transform="rotate(%s 0 -76)"' % turn)
        b.cord(path('M-64-76a64 20 0 0 0 128 0'), 13, 6.5, c).end()
    b.form('M0-158l5 10 11 1-8 8 2 11-10-6-10 6 2-11-8-8 11-1z', 'goldL', 3, 0, 3.5).end()
    steps(b, 2.2, 3.0, 4.12, 20, 4, .6)
    x, y = b.P(1.0, 3.95)                                                               # a telescope and a star flag
    b.tube(path('M% %l16-40M% %l-10-36', x - 14, y + 4, x + 20, y + 2), 6, 'wood', 3.5)
    b.tube(path('M% %l58-40', x - 24, y - 26), 14, 'blue').tube(path('M% %l16-11', x + 32, y - 64), 18, 'goldL')
    x, y = b.P(4.15, 2.6)
    b.tube(path('M% %v-118', x, y), 6, 'woodD', 4).moved((x, y))
    banner(b, 5, 112, 42, 62, '#4C6796', area('M0-15l4 9 10 1-8 7 3 10-9-5-9 5 3-10-8-7 10-1z', 'goldL'))
    return b.end()


def alchemy_hall():
    """炼丹殿, 5 x 5 cells: a round hall under two violet roofs with a golden gourd, its furnace burning at the door."""
    b = Iso(5, 5, 330)
    b.flat(disc(b, 2.65, 2.6, 0, 2.2), 'shade', .26)
    drum(b, 2.5, 2.5, 2.1, 0, 20, 'stone', 'stoneL')
    b.line(path('M% %a%  % 0 0 0 % 0', b.P(2.5, 2.5, 10)[0] - 189, b.P(2.5, 2.5, 10)[1], 190, 95, 378), 4, 'gold')

    def wall(b, width):
        lattice(b, width * .2, 38, width * .6, 50)
        b.form(rect(width * .2, 8, width * .6, 22), 'redD', 0, 0, 3, 0)
        post(b, 3, 112, 11, 'redD')
        post(b, width - 3, 112, 11, 'redD')
        b.form(rect(0, 98, width, 14), 'violet', 0, 0, 3.5, 0)
    tower(b, 2.5, 2.5, 1.5, 20, 136, '#C8523B', wall)
    tower_roof(b, 2.5, 2.5, 2.1, 126, 236, tiles=6, lift=20, **PLUM)

    tower(b, 2.5, 2.5, .86, 196, 264, '#C8523B')
    top = tower_roof(b, 2.5, 2.5, 1.36, 254, 350, tiles=4, lift=16, **PLUM)
    smoke(b, top[0] + 40, top[1] - 34, 1.1, '#E9D3F2', 'violet')
    gourd(b, top[0], top[1] + 12, 1.35, 'gold')
    steps(b, 2.95, 3.95, 4.0, 20, 3, .5)
    x, y = b.P(3.35, 3.35, 20)                                                          # the furnace at the door
    b.moved((x, y + 6))
    b.flat(ell(5, 2, 56, 20), 'shade', .3)
    furnace_body(b, .66, '#C58F42')
    b.end()
    for p in ((1.55, 4.05), (4.05, 1.55)):
        brazier(b, *b.P(*p, 16))
    return b


# --- a neutral workshop, for a tip of the loading screen ---------------------------------------------------------

def logs(b):
    for y, z in ((2.52, 0), (2.8, 0), (2.66, 16)):
        log(b, 1.45, y, z, .85)


def workshop(roof, banner_colour, symbol, goods):
    """3 x 3 cells. The shell is always the same; roof, banner, symbol and goods(b) at the door tell the trade."""
    b = Iso(3, 3, 222)

    def bench(b, width):
        b.flat(rect(4, 0, width - 8, 90), 'woodD')
        b.form('M12-4v-30h62v30h-8v-19h-46v19z', 'woodL', 0, 0, 3.5, 0)
        b.form('M18-34l40-16 5 9-34 12z', 'sand', 0, 0, 3, 0).line('M86-6v-54M97-6v-60', 7, 'woodL')
        post(b, 0, 96)
        post(b, width, 96)
    house(b, .6, 2.3, .55, 2.1, roof, 12, 100, 94, left=bench, right=facade('w', 100))
    goods(b)
    sign(b, .45, 2.72, banner_colour, symbol)
    weed(b, 2.75, 1.2, .9)
    weed(b, 2.86, 1.9, .7)
    return b
