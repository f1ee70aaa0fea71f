"""Icons of skills, weapon classes, spirit roots, missions and buffs.

All of them are a white symbol on a shell: its shape tells the kind, its colour the spirit root or the rank. A symbol is
SVG text drawn around the point (0, 0), pointing up, inside a circle of radius 48. It names no colour: the shell gives
it white, a light and a dark tone (see `emblem`), so every symbol works on every shell.
"""
import math
from functools import partial

from kit.ink import *

FOLDER = 'skills'

# spirit root: colour of the disc, dark tone (edges of the symbol), light tone (its second colour)
ROOT = {
    '金': ('#C9902F', '#6E4512', 'goldL'),
    '木': ('#5F9B6C', '#28503C', '#CBE5A6'),
    '水': ('blue', '#22405F', '#BFE3F0'),
    '火': ('red', '#6E1D1B', '#FBC98E'),
    '土': ('soil', '#4E3422', 'sand'),
    '无': ('#75739C', '#34304F', '#E0DAF3'),
}
EDGE = 4.5                                         # width of the dark line around the parts of a symbol


# --- how symbols are written -------------------------------------------------------------------------------------

def part(d, light=False):
    """A white piece with a dark edge; light: in the second tone."""
    return '<path d="%s"%s/>' % (d, ' fill="currentColor"' if light else '')


def rod(d, w=7, light=False):
    """A white line with a dark edge."""
    return '<path d="%s" fill="none" stroke-width="%s"/><path d="%s" fill="none" stroke="%s" stroke-width="%s"/>' % (
        d, num(w + EDGE), d, 'currentColor' if light else C['white'], num(w))


def mark(d, w=3):
    """A dark line on a piece."""
    return '<path d="%s" fill="none" stroke-width="%s"/>' % (d, num(w))


def put(symbol, x=0, y=0, turn=0, k=1, flip=1):
    """A symbol moved to (x, y), turned by degrees and scaled; flip=-1 mirrors it. Its edge keeps its width."""
    return '<g transform="translate(%s) rotate(%s) scale(%s %s)" stroke-width="%s">%s</g>' % (
        xy((x, y)), num(turn), round(k * flip, 2), round(k, 2), num(EDGE / k), symbol)


def around(symbol, count, radius, k=1, start=0, turn=0):
    """Copies of a symbol on a circle, each pointing outwards and then turned by `turn`."""
    out = ''
    for i in range(count):
        angle = start + 360 / count * i
        x, y = radius * math.sin(math.radians(angle)), -radius * math.cos(math.radians(angle))
        out += put(symbol, x, y, angle + turn, k)
    return out


def lobed(x, y, r, lobes, depth):
    """A round plate with a scalloped edge."""
    waves = ((math.pi * i / lobes, r * (1 + depth if i % 2 else 1 - depth)) for i in range(2 * lobes + 1))
    return curve([(x + k * math.sin(t), y - k * math.cos(t)) for t, k in waves]) + 'z'


def petals(x, y, r, inner, count):
    """A ring of pointed petals."""
    def at(radius, turn):
        return x + radius * math.sin(math.pi / count * turn), y - radius * math.cos(math.pi / count * turn)
    return 'M%s' % xy(at(inner, -1)) + ''.join(
        path('Q% %Q% %', at(r * .96, i - .8), at(r, i), at(r * .96, i + .8), at(inner, i + 1))
        for i in range(0, 2 * count, 2)) + 'z'


def star(x, y, r, inner, points):
    """A star with straight edges."""
    corners = ((math.pi * i / points, inner if i % 2 else r) for i in range(2 * points))
    return poly([(x + k * math.sin(t), y - k * math.cos(t)) for t, k in corners], 0)


# --- weapons -----------------------------------------------------------------------------------------------------

SWORD = (part('M-5 22H5V40H-5z', 1) + part('M0 -52L11 -37L9 18H-9L-11 -37z') + mark('M0 -36V8', 3)
         + part('M-21 14Q0 20 21 14L19 25Q0 31 -19 25z', 1) + part(ell(0, 44, 6.5), 1))
SPEARHEAD = part('M0 -54Q15 -38 13 -26L7 -12H-7L-13 -26Q-15 -38 0 -54z') + mark('M0 -42V-24', 3)
SPEAR = part('M-5 -10H5V52H-5z', 1) + part('M-10 -13H10L16 6Q8 1 0 8Q-8 1 -16 6z', 1) + SPEARHEAD
ARROWHEAD = part('M0 -18L16 12Q0 4 -16 12z')
ARROW = (part('M-4.5 -26H4.5V34H-4.5z', 1) + part('M0 -50L16 -20Q0 -28 -16 -20z')
         + part('M0 20L14 32V49L0 39L-14 49V32z'))
DART = part('M0 -46L17 -16L6 -20V20L15 31V46L0 35L-15 46V31L-6 20V-20L-17 -16z')  # an arrow for many at a time
BOW = (rod('M16 -44L18 0L16 44', 3)
       + part('M21 -50Q8 -46 0 -36Q-30 -27 -30 0Q-30 27 0 36Q8 46 21 50Q24 42 16 38Q8 28 -2 22Q-13 14 -13 0'
              'Q-13 -14 -2 -22Q8 -28 16 -38Q24 -42 21 -50z')
       + part('M-33 -10H-11V10H-33z', 1))
FIST = (part('M-22 8H24V42Q2 48 -20 42z', 1)
        + ''.join(part(round_rect(x, y, 17, 37, 8)) for x, y in ((-35, -22), (-18, -28), (-1, -28), (16, -23)))
        + part('M33 4Q40 18 26 25L0 27Q-11 22 -6 12L17 9Q22 0 33 4z'))
PALM = (part('M-20 26H20V46Q0 50 -20 46z', 1)
        + rod('M-17 6L-24 -20M-4 2L-6 -32M9 2L12 -31M21 8L29 -18M-18 24L-36 6', 10)
        + '<path d="M-24 4Q0 -8 25 4L22 32Q0 38 -20 32z" stroke="none"/>')
TALISMAN = (part('M-21 -44H21V37L11 43L0 37L-11 43L-21 37z') + part('M-21 -44H21V-31H-21z', 1)
            + mark('M0 -22V-17M-9 -4Q-9 -14 2 -13Q13 -9 8 1Q0 8 -4 0Q-3 -4 1 -4M0 12Q-10 16 0 20Q10 24 0 28', 4))
CRESCENT = part('M-46 24Q-48 -44 28 -48Q-20 -28 -30 36Q-40 36 -46 24z', 1)     # the trail of a cut
CUT = part('M-48 -24Q40 -50 24 48Q12 -14 -48 -24z')                               # a cut that flies on its own
SHORT_SWORD = (part('M-5 20H5V36H-5z', 1) + part('M0 -40L11 -26L9 14H-9L-11 -26z')
               + part('M-18 11H18V22H-18z', 1))                                # for many at a time
BLADE = part('M0 -24L9 -11L7 20Q0 26 -7 20L-9 -11z')
WIND = brush(-24, -22, -30, 20, -20, 58, 6) + brush(24, -34, 32, 10, 20, 50, 6) + brush(-10, 40, -13, 62, -8, 84, 5)
FLYING = put('<path d="%s" fill="currentColor" stroke="none"/>' % WIND + SWORD, 6, -7, 42, .9)


# --- elements and nature -----------------------------------------------------------------------------------------

FLAME = (part('M2 -48Q8 -28 22 -14Q36 4 29 24Q20 44 0 44Q-20 44 -29 24Q-35 4 -20 -14Q-18 0 -10 2Q-14 -26 2 -48z')
         + part('M0 38Q-15 36 -14 20Q-11 10 -2 0Q0 10 6 8Q15 18 14 24Q12 38 0 38z', 1))
DROP = part('M0 -46Q32 -6 31 14Q29 43 0 43Q-29 43 -31 14Q-32 -6 0 -46z') + rod('M-17 14Q-16 28 -3 31', 4, 1)
LEAF = (part('M0 -46Q38 -20 27 12Q18 32 0 38Q-18 32 -27 12Q-38 -20 0 -46z')
        + mark('M0 -26V47M0 -4L12 -15M0 14L14 2M0 6L-12 -6M0 24L-13 13', 3.6))
TREE = (part('M-7 4H7L12 46H-12z', 1) + part('M-40 8Q-48 -12 -28 -16Q-30 -38 -6 -38Q8 -50 22 -36Q36 -32 30 -16'
                                              'Q48 -10 40 8Q20 18 0 10Q-20 18 -40 8z')
        + mark('M-22 -4Q-14 -12 -6 -4M8 -18Q16 -26 22 -18', 3.6))
MOUNTAIN = (part('M-46 34L-20 -14L-8 0L10 -38L46 34z') + part('M10 -38L22 -14L12 -18L4 -8L0 -16z', 1)
            + part('M-20 -14L-12 0L-20 -2L-27 0z', 1))
INGOT = (part('M-24 -2Q-22 -32 0 -32Q22 -32 24 -2z', 1)
         + part('M-46 -20Q-34 -4 -24 -2Q0 8 24 -2Q34 -4 46 -20Q48 10 28 28Q0 36 -28 28Q-48 10 -46 -20z')
         + mark('M-22 16Q-12 22 0 22', 3.6))
ROCK = (part('M-34 8L-24 -24L4 -34L30 -19L36 10L15 32L-19 30z') + part('M-34 8L-13 -4L-19 30z', 1)
        + part('M-13 -4L15 0L15 32L-19 30z', 1) + mark('M-13 -4L-24 -24M-13 -4L4 -34M15 0L30 -19M15 0L36 10'))
BOLT = part('M10 -50L-26 6H-5L-15 50L28 -13H7L24 -50z')
CLOUD = (part('M-42 14Q-46 -4 -28 -6Q-26 -26 -6 -22Q8 -36 24 -20Q44 -20 42 0Q50 14 34 18Q0 24 -32 18Q-40 18 -42 14z')
         + mark('M-24 6Q-24 -10 -8 -8Q4 -2 -6 8M16 12H32', 3.6))
SUN = part(lobed(0, 0, 45, 10, .16), 1) + part(ell(0, 0, 27))
MOON = part('M10 -44Q-42 -44 -42 0Q-42 44 10 44Q34 42 42 20Q-8 26 -8 -10Q-6 -34 10 -44z', 1)
SPARK = part('M0 -22Q3 -3 22 0Q3 3 0 22Q-3 3 -22 0Q-3 -3 0 -22z')
SWIRL = 'M2 2Q-8 4 -8 -6Q-6 -18 8 -18Q26 -14 24 6Q18 28 -6 28Q-34 22 -34 -6Q-28 -40 8 -42'
BURST = part(star(0, 0, 48, 28, 10), 1)


def meteor(head):
    """Something falling to the lower left with a tail."""
    tail = part('M-24 0L-20 -26L-6 -18L2 -50L12 -22L24 -34L24 0Q14 22 0 24Q-18 20 -24 0z', 1)
    return put(tail, 8, -8, 42, 1.08) + put(head, -12, 13, 0, .78)


# --- things ------------------------------------------------------------------------------------------------------

SHIELD_SHAPE = 'M0 -46Q18 -34 40 -34Q42 22 0 48Q-42 22 -40 -34Q-18 -34 0 -46z'
SHIELD = part(SHIELD_SHAPE) + part('M0 -30Q12 -22 26 -21Q26 14 0 31z', 1)
HEART_SHAPE = 'M0 42Q-44 12 -42 -12Q-38 -36 -17 -34Q-4 -32 0 -17Q4 -32 17 -34Q38 -36 42 -12Q44 12 0 42z'
HEART = part(HEART_SHAPE)
BODHI = (part('M0 48Q-4 32 -12 28Q-44 14 -40 -14Q-34 -40 -10 -36Q0 -34 0 -24Q0 -34 10 -36Q34 -40 40 -14'
              'Q44 14 12 28Q4 32 0 48z') + mark('M0 -22V36M0 -4L-20 -16M0 -4L20 -16M0 12L-20 4M0 12L20 4', 3.6))
HAMMER = (part('M-6 -8H6V48H-6z', 1) + part('M-38 -42H38Q42 -23 38 -4H-38Q-42 -23 -38 -42z')
          + part('M-22 -42H-9V-4H-22zM9 -42H22V-4H9z', 1))
PLUS = part('M-13 -40Q0 -44 13 -40V-13H40Q44 0 40 13H13V40Q0 44 -13 40V13H-40Q-44 0 -40 -13H-13z')
BANNER = (part('M-30 -46H-21V50H-30z', 1) + part('M-21 -40Q4 -50 42 -38L28 -16L42 8Q4 -4 -21 6z')
          + part(ell(-25.5, -46, 7), 1))
CHEST = (part('M-40 -2H40V36H-40z') + part('M-42 -4Q-40 -32 -20 -32H20Q40 -32 42 -4z', 1)
         + mark('M-25 0V36M25 0V36M-25 -30V-6M25 -30V-6', 3.6) + part('M-9 -12H9V8Q0 14 -9 8z'))
BONE = part('M-9 -22Q-20 -20 -20 -32Q-18 -44 -6 -40Q0 -50 10 -44Q20 -36 10 -24L9 22Q20 20 20 32Q18 44 6 40'
            'Q0 50 -10 44Q-20 36 -10 24z')
PAW = (part('M0 -6Q20 -4 28 16Q31 38 12 37Q0 31 -12 37Q-31 38 -28 16Q-20 -4 0 -6z')
       + ''.join(part('M%s %sl-6 -14q6 -7 12 0z' % p, 1) for p in ((-35, -12), (-13, -32), (13, -32), (35, -12)))
       + ''.join(part(ell(x, y, 9.5, 12)) for x, y in ((-34, -3), (-13, -22), (13, -22), (34, -3))))
CLAWS = ''.join(part(brush(x + 18, -45 + y, x + 10, 4, x - 18, 42 - y, 12)) for x, y in ((-25, 5), (0, 0), (25, 5)))
BELL = (part(ell(0, 37, 9), 1) + part('M-6 -40Q0 -52 6 -40L6 -34Q28 -30 30 0Q30 16 40 29Q0 40 -40 29Q-30 16 -30 0'
                                      'Q-28 -30 -6 -34z') + mark('M-29 4Q0 12 29 4M-32 17Q0 26 32 17', 3.6))
LOTUS = (part('M0 26Q-48 22 -48 -8Q-24 -8 0 26zM0 26Q48 22 48 -8Q24 -8 0 26z', 1)
         + part('M0 28Q-38 10 -30 -26Q-8 -16 0 28zM0 28Q38 10 30 -26Q8 -16 0 28z')
         + part('M0 30Q-24 2 0 -38Q24 2 0 30z', 1))
ZITHER = (part('M-17 -46Q0 -54 17 -46L20 44Q0 52 -20 44z') + mark('M-8 -36L-9 24M0 -36V26M8 -36L9 24', 3)
          + part('M-20 27H20V36H-20z', 1))
NOTE = part('M-8 16V-24L18 -31V8Q14 18 4 14Q0 4 10 1V-16L0 -13V22Q-4 32 -16 27Q-18 17 -8 16z')
BARBELL = (rod('M-44 0H44', 8, 1) + part(ell(-26, 0, 12, 33) + ell(26, 0, 12, 33))
           + mark('M-30 -16Q-34 0 -30 16M22 -16Q18 0 22 16', 3.6))
WING = part('M4 10Q6 -26 48 -36Q49 -24 40 -20Q46 -12 34 -7Q38 1 26 4Q20 14 4 10z')
PERSON = part('M0 -8Q28 -6 30 36Q0 44 -30 36Q-28 -6 0 -8z') + part(ell(0, -25, 16), 1)
BOOK = (part('M0 -22Q-24 -38 -46 -28V28Q-24 18 0 34Q24 18 46 28V-28Q24 -38 0 -22z') + mark('M0 -22V32')
        + mark('M-34 -15Q-22 -18 -11 -11M-34 0Q-22 -3 -11 4M34 -15Q22 -18 11 -11M34 0Q22 -3 11 4', 4))
HALL = (part('M-28 0H28V38H-28z') + part('M0 -46Q14 -20 48 -8Q42 8 28 4H-28Q-42 8 -48 -8Q-14 -20 0 -46z', 1)
        + mark('M-8 38V16H8V38M-18 12V28M18 12V28', 4))
EYE = (part('M-46 2Q0 -46 46 2Q0 44 -46 2z') + part(ell(0, 0, 17), 1) + mark('M0 -4V4', 9)
       + rod('M0 -42V-34M-26 -36L-22 -29M26 -36L22 -29', 4, 1))
BASKET = (rod('M-30 0Q-28 -44 0 -44Q28 -44 30 0', 6, 1) + part(ell(-16, -8, 13) + ell(14, -10, 14))
          + part('M-42 -2H42L32 40H-32z') + mark('M-37 12H37M-34 26H34M-14 0L-10 40M14 0L10 40', 3.6))
UP = part('M0 -42L38 0H17V36Q0 40 -17 36V0H-38z')
BADGE_UP = put(UP, 29, 24, 0, .5)                  # in the corner of another symbol: more of it

# --- beasts ------------------------------------------------------------------------------------------------------

FOX = (part('M-40 -44Q-16 -40 -10 -24H10Q16 -40 40 -44Q42 -16 32 0Q48 6 42 18Q24 20 0 44Q-24 20 -42 18'
            'Q-48 6 -32 0Q-42 -16 -40 -44z') + part('M-32 -34L-18 -22L-28 -12zM32 -34L18 -22L28 -12z', 1)
       + mark('M-24 2Q-16 0 -9 9M24 2Q16 0 9 9', 4.5) + mark('M-3 32H3', 6))
TIGER = (part(ell(-28, -28, 13)) + part(ell(28, -28, 13))
         + part('M0 -38Q36 -38 40 -6Q48 12 36 23Q21 42 0 42Q-21 42 -36 23Q-48 12 -40 -6Q-36 -38 0 -38z')
         + mark('M-9 -26H9M-7 -17H7M0 -33V-9M-40 3H-29M-38 14H-28M40 3H29M38 14H28', 4)
         + mark('M-23 -4L-10 3M23 -4L10 3', 6) + part('M-8 10H8L0 19z', 1)
         + mark('M0 18V25M-13 25Q-5 32 0 25Q5 32 13 25', 3.6))
NIAN = (part('M-20 -26Q-44 -30 -38 -52Q-26 -40 -10 -36zM20 -26Q44 -30 38 -52Q26 -40 10 -36z', 1)
        + part('M0 -36Q14 -42 25 -29Q40 -27 40 -10Q52 0 42 14Q46 31 29 35Q16 48 0 44Q-16 48 -29 35Q-46 31 -42 14'
               'Q-52 0 -40 -10Q-40 -27 -25 -29Q-14 -42 0 -36z')
        + mark('M-28 -12L-10 -3M28 -12L10 -3M-6 6H6', 6.5)
        + part('M-22 14Q0 20 22 14Q19 34 0 34Q-19 34 -22 14z', 1) + part('M-16 15L-9 27L-3 17zM16 15L9 27L3 17z'))
MAW = (part('M-46 0Q-46 -40 0 -42Q46 -40 46 0Q46 40 0 42Q-46 40 -46 0z') + mark(ell(0, 0, 17, 14), 31)
       + part('M-30 -16L-17 6L-10 -27zM30 -16L17 6L10 -27zM-9 -28L0 -7L9 -28zM-28 17L-17 0L-9 27zM28 17L17 0L9 27z'
              'M-8 28L0 10L8 28z', 1))

# --- what lies behind a symbol, in the light tone ----------------------------------------------------------------

RAYS = ''.join('M0 0L%s L%sz' % tuple(xy((70 * math.sin(a), -70 * math.cos(a))) for a in (t - .13, t + .13))
               for t in (math.pi / 6 * i for i in range(12)))
RINGS = ell(0, 0, 22) + ell(0, 0, 37)
CLOUDS = 'M-60 26Q-44 8 -34 22Q-20 2 -4 20Q10 8 20 22Q36 6 60 24V60H-60z'


def glow(d, op=.35):
    """A flat patch behind the symbol."""
    return '<path d="%s" fill="currentColor" opacity="%s"/>' % (d, op)


def lines(d, w=5, op=.4):
    """Lines behind the symbol."""
    return '<path d="%s" fill="none" stroke="currentColor" stroke-width="%s" opacity="%s"/>' % (d, num(w), op)


# --- shells ------------------------------------------------------------------------------------------------------

def emblem(a, symbol, dark, light, x=80, y=80, k=1):
    """Paints a symbol in white with its dark and its light tone."""
    return a.g('transform="translate(%s) scale(%s)" fill="%s" stroke="%s" stroke-width="%s" color="%s"' % (
        xy((x, y)), k, C['white'], dark, EDGE, col(light))).add(symbol).end()


def skill(root, quality, symbol, back='', passive=False):
    """The medallion of a skill: round, or scalloped for a passive one; gold from quality 4 on, with petals at 5."""
    colour, dark, light = ROOT[root]
    a = Art(160, 160, 5)
    if quality == 5:
        a.form(petals(80, 80, 73, 56, 12), 'gold', 4, lw=4.5, heavy=1)
    rim, edge = 'goldL' if quality >= 4 else 'white', lobed(80, 80, 59, 12, .045) if passive else ell(80, 80, 58)
    a.form(edge, rim, 5)
    a.form(ell(80, 80, 50), colour, 5, lw=3.5, heavy=0,
           inside='<g transform="translate(80 80)" color="%s">%s</g>' % (col(light), back or glow(CLOUDS, .22)))
    return emblem(a, symbol, dark, light, k=.98)


def spirit_root(root, symbol):
    """A bead with a gold rim: still known at 40 pixels."""
    colour, dark, light = ROOT[root]
    a = Art(160, 160, 7).form(ell(80, 80, 62), 'gold', 6).form(ell(80, 80, 51), colour, 7, 4, 4, 0)
    return emblem(a, symbol, dark, light, k=1.05)


def weapon_class(symbol):
    """A dark plaque with a gold line."""
    a = Art(160, 160, 6).form(plaque(22, 22, 114, 114, 16), 'woodD', 6).line(plaque(32, 32, 94, 94, 11), 4, 'gold')
    return emblem(a, symbol, C['ink'], 'goldL', 79, 79, 1.05)


def mission(symbol):
    """A red seal."""
    a = Art(160, 160, 5).form('M24 26Q80 18 136 25Q142 80 135 136Q80 142 25 135Q18 80 24 26z', 'red', 6, lw=5)
    a.line('M33 35Q80 28 127 34Q131 80 126 127Q80 132 34 126Q29 80 33 35z', 3.5, 'white')
    return emblem(a, symbol, C['redD'], 'goldL', k=.88)


def fan(symbol, y=2):
    """Three of a kind, the middle one in front."""
    return put(symbol, -17, y + 6, -36, .84) + put(symbol, 17, y + 6, 36, .84) + put(symbol, 0, y - 2)


def crossed(symbol):
    return put(symbol, turn=-42) + put(symbol, turn=42)


HOLES = part(ell(0, 0, 45), 1) + ''.join(                        # a plate full of holes
    mark(ell(x, y, 1.5), 10) for x, y in ((-24, -18), (-28, 10), (-6, -32), (10, 31), (30, 12), (28, -16)))
PEACOCK = [(t, (36 * math.sin(math.radians(t)), 8 - 36 * math.cos(math.radians(t))))
           for t in (-96, 96, -64, 64, -32, 32)]
DRAWN_BOW = put(BOW, -8) + put(ARROW, 2, 0, -90)


def row(symbol, k, *places):
    """Copies of a symbol with the same direction."""
    return ''.join(put(symbol, x, y, 0, k) for x, y in places)


# name: (root, quality, symbol, what lies behind it or '', passive). The roots are a proposal for 灵根Type.
BOOKS = {
    '基础剑法': ('金', 1, put(SWORD, turn=42)),
    '进阶剑法': ('金', 2, CRESCENT + put(SWORD, 5, 3, 42)),
    '高阶剑法': ('金', 3, crossed(SWORD), lines(RINGS)),
    '天阶剑法': ('金', 4, fan(SWORD), glow(RAYS)),
    '基础枪法': ('木', 1, put(SPEAR, turn=42)),
    '进阶枪法': ('木', 2, CRESCENT + put(SPEAR, 5, 3, 42)),
    '高阶枪法': ('木', 3, crossed(SPEAR), lines(RINGS)),
    '天阶枪法': ('木', 4, fan(SPEAR), glow(RAYS)),
    '基础弓法': ('火', 1, put(BOW, 7, 0, 28)),
    '进阶弓法': ('火', 2, put(DRAWN_BOW, 2, 0, 40)),
    '高阶弓法': ('火', 3, crossed(ARROW), lines(RINGS)),
    '天阶弓法': ('火', 4, rod('M0 44L-27 -14M0 44L27 -14M0 44V-22', 5, 1) + put(BOW, 0, 10, 90)
             + row(ARROWHEAD, 1, (0, -32)) + put(ARROWHEAD, -30, -20, -25) + put(ARROWHEAD, 30, -20, 25), glow(RAYS)),
    '基础拳法': ('土', 1, FIST),
    '进阶拳法': ('土', 2, BURST + put(FIST, 0, 2, 0, .74)),
    '高阶拳法': ('土', 3, put(FIST, -21, 0, 90, .7) + put(FIST, 21, 0, -90, .7, -1), lines(RINGS)),
    '天阶拳法': ('土', 4, put(FLAME, 0, -8, 0, 1.12) + put(FIST, 0, 14, 0, .76), glow(RAYS)),
    '基础术式': ('水', 1, put(TALISMAN, turn=12)),
    '进阶术式': ('水', 2, put(TALISMAN, -17, 2, -16, .88) + put(TALISMAN, 17, 2, 16, .88)),
    '高阶术式': ('水', 3, fan(TALISMAN), lines(RINGS)),
    '天阶术式': ('水', 4, around(SPARK, 6, 42, .6, 30) + put(TALISMAN, k=.9), glow(RAYS)),
    '基础飞剑': ('无', 1, FLYING),
    '进阶飞剑': ('无', 2, row(FLYING, .78, (-9, -14), (11, 14))),
    '高阶飞剑': ('无', 3, row(FLYING, .66, (-10, -25), (12, 0), (-10, 25)), lines(RINGS)),
    '天阶飞剑': ('无', 4, around(BLADE, 8, 30, .96) + part(ell(0, 0, 12), 1), glow(RAYS)),

    '基础治疗': ('木', 1, PLUS),
    '毒击': ('木', 1, put(FIST, 0, -10, 0, .9) + row(DROP, .32, (-22, 32), (0, 40), (22, 30))),
    '圣击': ('金', 2, put(WING, 4, 4, 0, .95) + put(WING, -4, 4, 0, .95, -1) + put(SWORD, k=.95)),
    '雷击': ('金', 2, part('M-40 30Q0 14 40 30Q0 50 -40 30z', 1) + put(BOLT, 0, -4)),
    '连珠箭': ('木', 2, put(row(DART, .84, (-27, 10), (0, -2), (27, -14)), turn=48)),
    '碎石拳': ('土', 2, around(part('M-12 7L-7 -10L8 -8L12 6L2 12z', 1), 7, 40, 1, 10) + put(FIST, 0, 3, 0, .78)),
    '火球术': ('火', 2, meteor(part(ell(0, 0, 33)) + mark('M4 4Q-8 6 -8 -5Q-4 -15 8 -13Q22 -6 16 10Q4 22 -10 18', 5))),
    '治愈术': ('木', 2, put(LOTUS, 0, 17) + put(PLUS, 0, -22, 0, .52)),

    '天降剑气': ('金', 3, put(BLADE, -28, -12, 180, 1.2) + put(BLADE, 28, -18, 180, 1.2) + put(SWORD, 0, 2, 180, .98),
             glow('M-38 -60H-18L-20 0H-36zM-11 -60H11L9 20H-9zM18 -60H38L36 0H20z', .5)),
    '千穿百孔': ('金', 3, HOLES + put(SPEAR, turn=42)),
    '木穿千孔': ('木', 3, HOLES + put(rod('M0 -10V50', 6) + put(LEAF, 0, -26, 0, .66) + put(LEAF, 15, 14, 56, .34)
             + put(LEAF, -15, 24, -56, .34), turn=42)),
    '流星箭雨': ('火', 3, put(row(part('M-12 0Q-10 36 0 64Q10 36 12 0z', 1) + DART, .7,
                             (-30, -18), (0, 4), (30, -18)), 6, -8, 205)),
    '驱岩为甲': ('土', 3, part(SHIELD_SHAPE)
             + part('M0 -46L-8 -14L-40 -6L-40 -34Q-18 -34 0 -46zM12 2L40 -6Q36 24 18 38L4 22z', 1)
             + mark('M0 -46L-8 -14L-40 -6M-8 -14L12 2L40 -6M12 2L4 22L-34 18M4 22L18 38', 4)),
    '狐火幽': ('火', 3, put(FLAME, 0, -10, 0, 1.1) + put(FOX, 0, 14, 0, .74)),
    '蓬莱丸': ('水', 3, part(ell(0, -12, 31)) + put(MOUNTAIN, 0, -10, 0, .46) + put(CLOUD, -2, 24, 0, .95)),
    '陨石术': ('土', 3, meteor(ROCK)),

    '金剑': ('金', 4, around(SHORT_SWORD, 4, 29, .8, 45) + part(ell(0, 0, 9), 1), glow(RAYS)),
    '极金剑气': ('金', 4, row(CUT, .86, (-16, 16), (2, -2)) + put(SPARK, 28, -28, 0, .8), glow(RAYS)),
    '仙人宝藏': ('金', 4, put(SWORD, -19, -12, -24, .72) + put(SPEAR, 19, -12, 24, .72) + put(SPARK, 0, -32, 0, .7)
             + put(CHEST, 0, 18, 0, .88), glow(RAYS)),
    '万箭齐发': ('木', 4, put(row(DART, .72, (-38, 10), (38, 10), (-19, -14), (19, -14), (0, 22)), 2, -2, 42), glow(RAYS)),
    '菩提锤': ('木', 4, put(HAMMER, -4, 4, 32, .95) + put(LEAF, 30, 26, 130, .42), glow(RAYS)),
    '原始之力': ('土', 4, PAW, glow(RAYS)),
    '黑洞引力': ('无', 4, rod('M12 0Q14 26 -12 26Q-42 16 -36 -18M-12 0Q-14 -26 12 -26Q42 -16 36 18', 9)
             + part(ell(0, 0, 17), 1) + mark(ell(0, 0, 5), 11) + row(SPARK, .4, (-30, 36), (32, -38)), glow(RAYS)),
    '焚炎大爆炸': ('火', 4, BURST + put(FLAME, 0, 0, 0, .66), glow(RAYS)),

    '万剑归宗': ('金', 5, ''.join(put(BLADE, *peak, turn, .95) for turn, peak in PEACOCK) + put(SWORD, 0, 2), glow(RAYS)),
    '破军枪': ('木', 5, part('M-12 -40L-18 -12L-6 4L-14 36Q-46 18 -46 -32Q-26 -30 -12 -40z'
                        'M12 -40L8 -12L18 4L14 36Q46 18 46 -32Q26 -30 12 -40z', 1) + SPEAR),
    '落日弓': ('火', 5, put(SUN, k=1.02) + put(ARROW, turn=42)),
    '震天拳': ('土', 5, rod('M-44 -8Q-40 -44 0 -46Q40 -44 44 -8M-32 -6Q-28 -30 0 -32Q28 -30 32 -6', 5, 1)
            + put(FIST, 0, 10, 0, .86)),
    '天雷灭世': ('水', 5, put(BOLT, -22, 20, 8, .56) + put(BOLT, 24, 20, -8, .56) + put(BOLT, 0, 22, 0, .74)
             + put(CLOUD, 0, -20)),

    '强身': ('土', 1, put(BARBELL, turn=-28), '', True),
    '健体': ('火', 1, HEART + mark('M-34 2H-15L-6 -14L6 17L14 2H34', 5.5), '', True),
    '吸星大法': ('水', 2, rod(SWIRL, 9) + row(SPARK, .62, (34, -30), (-36, 34), (38, 26)), '', True),
    '铁骨': ('土', 2, SHIELD + put(BONE, 0, 0, 36, .84), '', True),
    '森之吸收': ('木', 3, put(TREE, 0, -4, 0, .9) + rod('M-46 14Q-38 38 -16 42M46 14Q38 38 16 42', 6, 1), '', True),
    '水之护盾': ('水', 3, SHIELD + put(DROP, 0, -1, 0, .62), '', True),
    '泰坦反馈': ('土', 3, put(ROCK, 18, 0, 0, .94) + rod('M-34 -36L-16 -2L-32 24', 7)
             + part('M-38 40L-42 13L-20 27z'), '', True),
    '燃烧焰化': ('火', 3, put(FLAME, 0, -4, 0, 1.12) + put(PERSON, 0, 16, 0, .62), '', True),
    '菩提之心': ('木', 4, BODHI, glow(RAYS), True),
    '挑战者': ('火', 4, BANNER, glow(RAYS), True),
    '极限爆炎': ('火', 4, fan(put(FLAME, k=.84), 4), glow(RAYS), True),

    # of animals, bosses and special disciples
    '默认攻击': ('无', 1, CLAWS),
    '琴瑟和鸣': ('水', 5, put(ZITHER, -8, 2, -24, .95) + put(NOTE, 28, -14, 0, .8)),
    '神光护体': ('金', 5, lines(RINGS, 6, .7) + put(BELL, k=.9)),
    '白泽逐月': ('水', 5, put(MOON, -2, 0, 0, 1.04) + put(ARROW, 12, -4, 42, .86)),
    '青莲剑歌': ('木', 5, put(SWORD, 0, -8, 0, .92) + put(LOTUS, 0, 22, 0, .78)),
    '烈阳焚天': ('火', 5, SUN + put(FLAME, k=.42)),
    '玄冥寒掌': ('无', 5, put(PALM + mark('M0 4V30M-11 11L11 23M11 11L-11 23', 4.5), k=.98)),
    '虎力大仙': ('金', 4, TIGER),
    '年兽': ('火', 4, NIAN),
    '饕餮大嘴技能': ('土', 4, MAW),
}

ROOTS = {'金': INGOT, '木': LEAF, '水': DROP, '火': FLAME, '土': MOUNTAIN,
         '无': rod('M14 -29Q-24 -38 -32 -4Q-32 30 2 32Q34 28 30 -6Q28 -16 22 -22', 10)}

CLASSES = {'剑类功法': put(SWORD, turn=42), '枪类功法': put(SPEAR, turn=42), '弓类功法': put(DRAWN_BOW, 2, 0, 40),
           '拳类功法': FIST, '术类功法': put(TALISMAN, turn=12), '无类别功法': put(SPARK, k=1.7)}


MISSIONS = {                                       # the strip's four icons: 采集资源, 弟子升级, 建筑完成, 击败妖兽
    '建筑完成': HALL, '弟子升级': put(PERSON, -6, 2) + BADGE_UP, '采集资源': BASKET, '击败妖兽': PAW,
}


def buff(name):
    """The seven buffs of battles are looked up here; their drawings are those of buffs.py."""
    from ui import buffs                                   # it takes its symbols from this module
    return buffs.STATES[name]()


def table(shell, entries):
    """Pictures of one shell: the value of an entry is the shell's arguments or the symbol alone."""
    return {name: partial(shell, *(entry if isinstance(entry, tuple) else (entry,)))
            for name, entry in entries.items()}


PICTURES = {
    **table(skill, BOOKS),
    **{root: partial(spirit_root, root, symbol) for root, symbol in ROOTS.items()},
    **table(weapon_class, CLASSES),
    **table(mission, MISSIONS),
    **{'buff_' + name: partial(buff, name) for name in ('中毒', '击飞', '燃烧', '眩晕', '定身', '神光护体', '琴瑟和鸣')},
}
