"""The brush symbols that skills, states, items, signs and battle effects share.

A symbol is SVG text drawn around the point (0, 0), pointing up, inside a circle of radius 48. It names no colour: `emblem`
gives it white, a light and a dark tone, so every symbol works on every shell.
"""
import math

from kit.ink import *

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


def emblem(a, symbol, dark, light, x=80, y=80, k=1, fill='white', edge=EDGE):
    """Paints a symbol, in white unless told otherwise, with its dark and its light tone."""
    return a.g('transform="translate(%s) scale(%s)" fill="%s" stroke="%s" stroke-width="%s" color="%s"' % (
        xy((x, y)), k, col(fill), col(dark), edge, col(light))).add(symbol).end()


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
