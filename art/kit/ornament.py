"""What windows, icons and show pieces are adorned with: soft light, gilding, clouds, and the things of a sect's household
(锦盒, 信笺, 令牌). Things are drawn around (0, 0), about 100 pixels wide: place them with `at`, close with end().
"""
import math
import random

from kit.ink import *

MIRROR = 'transform="translate(%s) scale(-1 1)"'


def at(a, x, y, k=1, flip=False, turn=0):
    return a.g('transform="translate(%s %s) rotate(%s) scale(%s %s)"' % (x, y, turn, -k if flip else k, k))


def both_sides(a, draw, width=0):
    """Draws something, and again mirrored within `width`."""
    draw()
    a.g(MIRROR % width)
    draw()
    return a.end()


def lettering(a, sign, x, y, size, colour, width):
    """One coat of a character that stands on (x, y), bolder by `width`."""
    # Not "bold": Debian 13 has no such face and would fatten a lighter one.
    return a.add('<text x="%s" y="%s" font-family="LXGW WenKai" font-weight="600" font-size="%s" text-anchor="middle" '
                 'fill="%s" stroke="%s" stroke-width="%.1f">%s</text>' % (x, y, size, col(colour), col(colour), width, sign))


def character(a, sign, x, y, size, fill, edge=None):
    """A written character with its middle at (x, y)."""
    if edge:
        lettering(a, sign, x, y + size * .35, size, edge, size * .16)
    return lettering(a, sign, x, y + size * .35, size, fill, 0)


# --- light -------------------------------------------------------------------------------------------------------

def wash(a, *colours):
    """A fill that runs through the colours from the top down."""
    return gradient(a, a.new_id(), *((round(n / (len(colours) - 1), 3), c, 1) for n, c in enumerate(colours)))


def glaze(a, c):
    """Lacquer, jade or silk: lighter above, deeper below."""
    return wash(a, mix(c, .24, 'glow'), c, mix(c, .2))


def gilt(a):
    return wash(a, '#FFF0BC', '#E9BC5C', '#C48C34')


def halo(a, x, y, rx, ry=None, c='glow', op=1):
    """Light or mist without an edge."""
    stops = [(n / 8, c, round(op * (1 - (n / 8) ** 2) ** 2.4, 3)) for n in range(9)]
    return a.flat(ell(x, y, rx, ry), gradient(a, a.new_id(), *stops, kind='radial'))


def beams(a, x, y, r, colours, op=1, n=16, even=False):
    """Soft shafts of light that die away at r; the colours take turns. Even ones can turn in a loop of 360 / n degrees."""
    chance, blur = random.Random(n), a.new_id()
    a.add('<filter id="%s"><feGaussianBlur stdDeviation="%.1f"/></filter>' % (blur, r / 70)).g('filter="url(#%s)"' % blur)
    for i in range(n):
        slip, reach, width = (0, 1, .7) if even else (chance.uniform(-.3, .3), chance.uniform(.66, 1), chance.uniform(.3, 1))
        t, half, c, fill = 2 * math.pi * (i + slip) / n, math.pi / n * width * .7, colours[i % len(colours)], a.new_id()
        a.add('<radialGradient id="%s" gradientUnits="userSpaceOnUse" cx="%s" cy="%s" r="%d">%s</radialGradient>' % (
            fill, x, y, r * reach, ''.join('<stop offset="%s" stop-color="%s" stop-opacity="%.2f"/>' % (place, col(c), op * k)
                                           for place, k in ((.1, .9), (.55, .42), (1, 0)))))
        ends = ((x + r * math.cos(t + side), y + r * math.sin(t + side)) for side in (-half, half))
        a.flat(path('M%L%L%z', (x, y), *ends), 'url(#%s)' % fill)
    return a.end()


def twinkle(a, x, y, r, c='white'):
    """A spark in its own light."""
    halo(a, x, y, r * 1.1, c=c, op=.55)
    return a.flat(sparkle(x, y, r), c)


def radiance(a, x, y, r, colours=('goldL',), op=1, n=22, even=False):
    """The light behind something won: a glow, shafts, a bright heart."""
    halo(a, x, y, r, c=colours[0], op=op * .7)
    beams(a, x, y, r, colours, op * .8, n, even)
    return halo(a, x, y, r * .55, c=mix(colours[0], .7, '#FFFFFF'), op=op * .9)


def grain(w, h, count, seed=1):
    """The fibres of rice paper, as SVG text; it repeats without a seam."""
    r, dark, light = random.Random(seed), '', ''
    for n in range(count):
        x, y, dx, dy = r.uniform(0, w), r.uniform(0, h), r.uniform(-16, 16), r.uniform(-11, 11)
        fibre = ''.join(path('M% %q% % % %', x + i, y + j, dx / 2 + dy / 3, dy / 2 - dx / 4, dx, dy)
                        for i in (-w, 0, w) for j in (-h, 0, h) if -20 < x + i < w + 20 and -20 < y + j < h + 20)
        dark, light = (dark + fibre, light) if n % 2 else (dark, light + fibre)
    return stroke(dark, 1.3, 'paper3', .26) + stroke(light, 2, 'white', .6)


# --- patterns ----------------------------------------------------------------------------------------------------

CLOUD = ('M-34 14Q-52 12 -50 -4Q-48 -18 -32 -17Q-30 -36 -8 -35Q10 -35 14 -19Q32 -22 35 -6Q52 2 78 -6Q62 18 30 15'
         'Q16 26 0 18Q-18 26 -34 14z')
CURLS = 'M14 -19Q14 -2 -2 -1Q-16 -2 -15 -13Q-13 -21 -5 -19Q0 -16 -4 -11M-34 14Q-22 10 -25 0Q-30 -7 -37 -2M0 18Q18 12 24 2'
RUYI = 'M0 22Q-6 12 -16 14Q-34 14 -32 -3Q-30 -14 -18 -13Q-14 -26 0 -26Q14 -26 18 -13Q30 -14 32 -3Q34 14 16 14Q6 12 0 22z'


def lucky_cloud(a, x, y, k=1, flip=False, fill=None, curl='goldD', lw=4, turn=0):
    """祥云: a curled head, its tail to the right. Gilt unless it has a fill."""
    at(a, x, y, k, flip, turn).form(CLOUD, fill or gilt(a), 0, 0, lw / k, 0)
    return a.line(CURLS, 2.8 / k ** .6, curl).end()


def cloud_line(a, x, y, k=1, flip=False, c='gold', op=1):
    """The same cloud, traced with a fine brush."""
    return at(a, x, y, k, flip).line(CLOUD + CURLS, 2.2 / k, c, op).end()


def ruyi(a, x, y, k=1, turn=0, fill=None, lw=4):
    """如意云头: the fitting of corners and locks. It points down."""
    at(a, x, y, k, turn=turn).form(RUYI, fill or gilt(a), 0, 0, lw / k, 0)
    return a.line('M-18 -13Q-8 -10 -9 -1Q-13 7 -20 2M18 -13Q8 -10 9 -1Q13 7 20 2', 2.6 / k ** .6, 'goldD').end()


def fret_corners(x, y, w, h, s):
    """A path: one turn of 回纹, s wide, in each corner of a rectangle."""
    return ''.join(path('M% %v%h%v%h%v%', px, py + 1.5 * s * j, -1.5 * s * j, s * i, s * j, -s * i / 2, -s * j / 2)
                   + path('M% %h%', px + s * i, py, s * i / 2)
                   for px, i in ((x, 1), (x + w, -1)) for py, j in ((y, 1), (y + h, -1)))


def lattice(x, y, w, h, step):
    """A path: diagonal bars over a rectangle; clip it."""
    return ''.join(path('M% %l% %M% %l% %', x + n, y, h, h, x + n + h, y, -h, h) for n in range(-h, w + step, step))


def silk_tassel(a, x, y, k=1, c='red', lw=3.5):
    at(a, x, y, k).form('M-4 6H4Q9 20 9 32Q0 36 -9 32Q-9 20 -4 6z', c, 0, 0, lw / k,
                        0).line('M-3 16V31M3 16V31', 1.6, mix(c, .4))
    return a.form(ell(0, 4, 5.5), 'gold', 0, 0, lw / k, 0).end()


# --- things ------------------------------------------------------------------------------------------------------

def medallion(ground):
    """The round button of the HUD, 168 pixels wide, its middle at (83, 82)."""
    a = Art(168, 168, 4.5)
    a.form(ell(83, 82, 75), gilt(a), 0, 0, 4.5, 1.8).flat(ell(83, 82, 69), glaze(a, 'lacquer')).flat(ell(83, 82, 62), '#E9BC5C')
    return halo(a.flat(ell(83, 82, 59.5), wash(a, mix(ground, .22, 'lacquerL'), ground)), 83, 88, 54, c='white', op=.6)


def brocade(c):
    dots = ''.join(ell(x + (y // 8 % 2) * 8, y, 1.5) for y in range(-48, 48, 8) for x in range(-56, 56, 16))
    return stroke(lattice(-56, -48, 112, 96, 16), 1.1, mix(c, .6, 'goldL'), .55) + area(dots, 'goldL', .7)


def casket_body(a, c, lw):
    """锦盒: from y = -4 down to its feet at 44."""
    a.form('M-49 34H49L51 44H34Q30 39 24 40H-24Q-30 39 -34 44H-51z', 'woodD', 0, 0, lw, 0)
    a.form('M-46 -4H46V35H-46z', glaze(a, c), 4, 0, lw, inside=brocade(c))
    both_sides(a, lambda: a.form('M-46 18Q-38 18 -38 26Q-29 26 -29 35H-46z', gilt(a), 0, 0, lw * .7, 0))
    return a.form('M-47 -4H47V2H-47z', gilt(a), 0, 0, lw * .7, 0)


def casket_lid(a, c, lw):
    a.form('M-49 -20L-36 -37H36L49 -20z', mix(c, .2, 'glow'), 0, 0, lw, inside=brocade(c))
    a.form('M-49 -20H49V-3H-49z', glaze(a, c), 3, 0, lw, inside=brocade(c))
    both_sides(a, lambda: a.form('M-49 -20H-33Q-33 -12 -41 -12Q-41 -4 -49 -3z', gilt(a), 0, 0, lw * .7, 0))
    return a.form('M-13 -37Q-11 -44 0 -44Q11 -44 13 -37z', gilt(a), 0, 0, lw * .7, 0)


def casket_lid_open(a, c, lw):
    """The lid from within, lined with yellow silk."""
    a.form('M-46 -3L-50 -42L-40 -50H40L50 -42L46 -3z', mix(c, .2), 0, 0, lw)
    return a.form('M-40 -3L-43 -39L-37 -44H37L43 -39L40 -3z', wash(a, '#C98A3A', '#F3CF7A', 'glow'), 0, 0, lw * .6, 0)


def casket_clasp(a, lw, y=0):
    silk_tassel(a, 0, y + 10, .62, 'jade', lw * .6)
    ruyi(a, 0, y, .56, lw=lw * .75)
    return a.form(ell(0, y - 2, 4.5), 'jade', 0, 0, lw * .5, 0)


def casket(a, c='red', lw=4.5):
    return casket_clasp(casket_lid(casket_body(a, c, lw), c, lw), lw)


def envelope(a, lw=4.5, paper='white', red='red'):
    """信笺: upright, the name written down a red band, a seal beside it."""
    a.form('M-29 -46H29V46H-29z', paper, 5, 0, lw).flat('M-12 -36H12V36H-12z', red)
    return character(character(a.line('M-17 -40H17V40H-17z', 1.8, red), '亲', 0, -14, 22, 'white'), '启', 0, 14, 22, 'white')


def bundle(a, c='red', lw=4.5):
    """A present as the pastry shop ties it: a red label under the string, a knot on top."""
    a.form('M-44 -14L-34 -28H34L44 -14V44H-44z', glaze(a, c), 5, 0, lw, inside=brocade(c)).line('M-44 -14H44', lw * .6)
    a.line('M0 -28V44M-44 15H44', 4, 'goldL').form('M0 -12L27 15L0 42L-27 15z', gilt(a), 0, 0, lw * .7, 0)
    a.tube('M0 -29Q-26 -30 -22 -43Q-10 -48 0 -29Q10 -48 22 -43Q26 -30 0 -29', 4, 'goldL', lw * .7)
    return character(a, '礼', 0, 15, 27, 'redD')


def bank_note(a, sign, paper='#FBE7AE', lw=4.5):
    """银票."""
    a.form('M-32 -46H32V46H-32z', paper, 4, 0, lw).line('M-24 -24L-15 -38H15L24 -24V38H-24zM-24 -22H24', 2.6, 'red')
    return character(a, sign, 0, 2, 38, 'redD').flat('M6 22h12v12H6z' + ell(0, -30, 4), 'red')


TABLET = 'M0 -50Q8 -42 20 -42Q34 -40 33 -26L30 34Q30 40 22 41L0 50L-22 41Q-30 40 -30 34L-33 -26Q-34 -40 -20 -42Q-8 -42 0 -50z'


def tablet(a, sign, face, rim='gold', lw=4.5, ink='goldL'):
    """令牌 with one character."""
    a.form(TABLET, glaze(a, rim), 3, 2.5, lw)
    a.form('M-23 -20Q-10 -20 0 -27Q10 -20 23 -20L22 32L0 41L-22 32z', glaze(a, face), 0, 0, lw * .6, 0)
    both_sides(a, lambda: a.line('M-7 -35Q-14 -29 -22 -29Q-28 -32 -22 -35', 2.2, mix(rim, .5, 'ink')))
    return character(a.flat(ell(0, -38, 3.2), 'ink'), sign, 0, 7, 36, ink, mix(face, .55, 'ink'))


def red_lantern(a, x, y, k=1):
    """Hangs from (x, y) and shines."""
    halo(at(a, x, y, k), 0, 44, 74, c='#FFD98A', op=.6).line('M0 0V18', 3.5)
    silk_tassel(a, 0, 70, .8)
    a.form(ell(0, 44, 28, 25), glaze(a, '#DE5638'), 0, 0, 4, 0)
    halo(a, 0, 46, 24, c='#FFE2A0', op=.85).line('M-8 21Q-22 44 -8 67M8 21Q22 44 8 67', 2, 'redD', .6)
    return a.form('M-12 16h24v7h-24zM-12 65h24v7h-24z', 'gold', 0, 0, 3, 0).end()


def painted_beam(a, x, y, w, h, lw=4.5):
    """彩画: blue and green, with a long panel in the middle."""
    mid, end = y + h / 2, min(w * .22, 150)
    panel = path('M% %l% %H%l% %l% %H%z', x + end, mid, h * .4, -h * .3, x + w - end - h * .4, h * .4, h * .3, -h * .4, h * .3,
                 x + end + h * .4)
    darts = ''.join(path('M% %l% %l% %', px + i * end * f, y, -i * h * .4, h / 2, i * h * .4, h / 2)
                    for px, i in ((x, 1), (x + w, -1)) for f in (.5, .85))
    inside = stroke(darts, 14, 'jade') + stroke(darts, 3, 'goldL') + area(panel, 'jadeD') + stroke(panel, 2.5, 'goldL')
    return a.form(path('M% %h%v%h%z', x, y, w, h, -w), '#35608A', 0, 0, lw, 0, inside=inside)


def lattice_window(a, d, x, y, w, h, frame='woodD', light=('#FFF3CF', '#F3CF8A')):
    """Paper behind bars, in the outline d that lies within the rectangle."""
    a.form(d, wash(a, *light), 0, 0, 0, 0, inside=stroke(lattice(x, y, w, h, 26), 3.2, frame))
    return a.tube(d, 6, frame, 3)
