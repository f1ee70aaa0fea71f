"""The fine brush of the key art: thin coloured lines, graded washes, and people five heads tall.

A `Sitter` is painted around the middle of the face at (0, 0): chin at y 120, shoulders 200, waist 440, and the robe runs
out at 1100. Arms are drawn on the right of the picture and mirrored by side = -1. The wind blows to the right.
Points are given flat, (x0, y0, x1, y1, ...), and a smooth curve runs through them.
"""
import math
import random
from contextlib import contextmanager
from typing import NamedTuple

from kit.ink import *

DUSK = '#2A1B3D'                                   # what lines and shadows are mixed with
GOLD = '#FFF0B8', '#D2922F'                        # a wash: its colours from top to bottom
STEEL = '#FFFFFF', '#9CC3D0'
WHITE = '#FFFFFF', '#DDD9EA'


def along(points, steps=10):
    """Many points on the smooth curve through a few."""
    p = list(zip(points[::2], points[1::2]))
    p = [tuple(2 * a - b for a, b in zip(p[0], p[1])), *p, tuple(2 * a - b for a, b in zip(p[-1], p[-2]))]
    return [spline_point(*p[i:i + 4], f)
            for i in range(len(p) - 3) for f in (n / steps for n in range(steps + (i == len(p) - 4)))]


def through(points):
    return 'M' + 'L'.join('%.1f %.1f' % p for p in points)


def flow(points, *widths):
    """A band along a curve, as wide as `widths` say from start to end: hair, ribbons, folds. Below 0 it has turned over."""
    line, left, right = along(points, 14), [], []
    wide = [w for w, _ in along([v for w in widths for v in (w, 0)], 40)]
    for i, (x, y) in enumerate(line):
        (x0, y0), (x1, y1) = line[max(0, i - 1)], line[min(len(line) - 1, i + 1)]
        k = wide[round(i / (len(line) - 1) * (len(wide) - 1))] / 2 / (math.hypot(x1 - x0, y1 - y0) or 1)
        left.append((x - (y1 - y0) * k, y + (x1 - x0) * k))
        right.append((x + (y1 - y0) * k, y - (x1 - x0) * k))
    return through(left + right[::-1]) + 'z'


def streaks(w, *curves):
    """Strokes pointed at both ends."""
    return ''.join(flow(points, 0, w, 0) for points in curves)


def dark(c, k=.62):
    return mix(c[-1] if isinstance(c, tuple) else c, k, DUSK)


def scroll_cloud(x, y, k, c, op=.9):
    """The embroidered lucky cloud."""
    d = ('M-46 12Q-26 20 -8 14Q14 22 26 10Q44 8 38 -8Q34 -18 22 -14Q18 -32 0 -28Q-14 -26 -14 -12Q-30 -16 -30 -2Q-28 8 -16 4'
         'M-14 -12Q-10 2 4 0Q12 -4 8 -12Q2 -16 -2 -10M26 10Q48 20 66 8')
    return '<g transform="translate(%s) scale(%s)">%s</g>' % (xy((x, y)), k, stroke(d, 3.2, c, op))


class Silk(Collage):
    """A canvas for washes."""

    def wash(self, colours, across=False):
        """What to fill with: a colour as it is, several as a gradient. '#RRGGBBAA' fades."""
        if isinstance(colours, str):
            return col(colours)
        return self._gradient('linear', 'x2="1" y2="0"' if across else 'x2="0" y2="1"', colours)

    def _gradient(self, kind, attributes, colours):
        i = self.new_id()
        stops = ''.join('<stop offset="%.2f" stop-color="%s" stop-opacity="%.2f"/>' % (
            n / (len(colours) - 1), col(c)[:7], int(col(c)[7:] or 'FF', 16) / 255) for n, c in enumerate(colours))
        self.add('<%sGradient id="%s" %s>%s</%sGradient>' % (kind, i, attributes, stops, kind))
        return 'url(#%s)' % i

    def paint(self, d, colours, inside='', lw=2.6, line=None, op=1, across=False):
        """A washed shape in a line of its own darker colour; `inside` is clipped to it."""
        self.flat(d, self.wash(colours, across), op)
        if inside:
            i = self.new_id()
            self.add('<clipPath id="%s"><path d="%s"/></clipPath><g clip-path="url(#%s)">%s</g>' % (i, d, i, inside))
        return self.line(d, lw, line or dark(colours), op) if lw else self

    def light(self, x, y, r, c, strength=1, ry=None):
        """A soft glow."""
        fade = [col(c) + '%02X' % round(255 * strength * k) for k in (1, .86, .6, .34, .16, .06, .015, 0)]
        place = 'gradientUnits="userSpaceOnUse" cx="0" cy="0" r="1" gradientTransform="translate(%s) scale(%s)"' % (xy((x, y)),
                                                                                                                    xy((r, ry or r)))
        return self.flat(ell(x, y, r, ry), self._gradient('radial', place, fade))

    def bead(self, x, y, r, colours=GOLD):
        return self.paint(ell(x, y, r), colours, lw=2).flat(ell(x - r * .3, y - r * .35, r * .28), 'white', .9)

    def tassel(self, x, y, length, colours, sway=14):
        self.line(path('M%l% %', (x, y), sway * .3, length * .4), 2.6, GOLD[1])
        x, y = x + sway * .3, y + length * .4
        return self.paint(flow((x, y, x + sway * .3, y + length * .3, x + sway, y + length * .6), 6, 13, 15), colours,
                          lw=2).bead(x, y, 6.5)

    def veil(self, points, colours, *widths):
        """A ribbon of gauze."""
        return self.paint(flow(points, *widths), colours, area(flow(points, *(w * .3 for w in widths)), 'white', .3),
                          2, dark(colours, .25), .88)

    def petals(self, x, y, k, colours, turns=(-76, 76, -50, 50, -24, 24, 0)):
        """A lotus, its foot at (x, y); at k = 1 it is 170 high."""
        veins = stroke('M0 0V-150M0 0Q-28 -70 -8 -146M0 0Q28 -70 8 -146', 1.4, colours[0], .6)
        for turn in turns:
            with self.at(x, y, k, turn):
                self.paint('M0 0C-62 -40 -50 -120 0 -170C50 -120 62 -40 0 0z', colours, veins, 2.2 / k ** .7,
                           dark(colours[0], .3))
        return self

    @contextmanager
    def at(self, x=0, y=0, k=1, turn=0, side=1):
        self.g('transform="translate(%s) scale(%s %s) rotate(%s)"' % (xy((x, y)), k * side, k, turn))
        yield self
        self.end()


SLEEVES = dict(                                    # outline; the cuff; its opening; folds; places of embroidery
    out=('M84 176C140 182 164 240 196 322Q238 330 282 306C316 400 310 570 392 742C310 812 214 750 174 640C142 550 118 420 96 300z',
         'M282 306C262 430 306 620 392 742', 'M282 306C324 380 318 570 392 742C306 620 262 430 282 306z',
         ((196, 326, 176, 370, 150, 396), (204, 340, 200, 500, 262, 730), (232, 340, 238, 500, 310, 740),
          (126, 230, 146, 330, 170, 560)),
         ((226, 600), (262, 700), (206, 470))),
    bent=('M84 176C140 182 162 222 174 280C186 340 212 396 222 450C240 550 262 660 336 770C256 824 150 780 104 700'
          'C66 620 44 450 62 322Q96 326 124 344Q104 270 84 176z',
          'M62 322C44 450 66 620 104 700', 'M62 322C20 420 50 610 104 700C80 600 76 440 62 322z',
          ((118, 340, 164, 372, 200, 424), (124, 372, 140, 560, 196, 770), (164, 410, 194, 600, 270, 780),
           (124, 230, 140, 300, 168, 360)),
          ((160, 620), (226, 720), (156, 490))),
    low=('M84 176C140 182 164 236 178 320C198 440 262 560 384 668C350 780 240 830 164 770C132 630 116 420 96 300z',
         'M384 668C350 780 240 830 164 770', '',
         ((126, 240, 150, 480, 206, 770), (164, 370, 206, 570, 290, 760), (190, 420, 250, 590, 340, 700)),
         ((200, 660), (280, 680), (184, 520))))
WRISTS = dict(out=(288, 338), bent=(56, 356))

FRINGES = dict(                                    # locks from the parting outwards, each with its width
    parted=(((-10, -112, -62, -76, -90, -6, -94, 60), 44), ((-14, -112, 46, -80, 84, -14, 94, 56), 54),
            ((-12, -112, -44, -70, -68, -14), 26), ((-12, -112, 22, -68, 62, -18), 30), ((-12, -108, -22, -66, -38, -26), 9)),
    swept=(((20, -116, 70, -70, 92, -10, 90, 50), 42), ((14, -118, -56, -84, -92, -24, -98, 40), 48),
           ((20, -116, 48, -72, 58, -22), 24), ((20, -118, -30, -78, -70, -8), 40), ((22, -116, -4, -66, -26, 0), 28)),
    back=(((-10, -92, -58, -84, -88, -30, -90, 40), 34), ((-10, -92, 50, -84, 86, -30, 90, 44), 40),
          ((-8, -96, -38, -70, -52, -20, -74, 24), 12), ((-10, -96, 22, -80, 44, -40), 9)),
    bangs=(((-10, -116, -70, -80, -94, -6, -94, 66), 40), ((-10, -116, 60, -84, 90, -14, 94, 62), 46),
           ((-10, -118, -52, -76, -66, -14), 38), ((-10, -118, 42, -76, 60, -16), 42),
           ((-10, -118, -32, -76, -38, -26), 30), ((-10, -118, 16, -76, 24, -28), 32)))

JAWS = dict(                                       # from the left temple round the chin to below the ear
    oval='C-92 10 -88 44 -69 71C-53 93 -28 111 -12 113C8 112 50 93 72 62',
    slender='C-90 6 -84 42 -66 72C-50 98 -26 120 -12 122C4 121 46 96 70 60',
    round='C-90 0 -96 34 -82 62C-68 88 -34 106 -12 107C14 106 60 90 78 58',
    firm='C-90 10 -86 42 -73 68C-60 92 -38 116 -24 121Q-11 125 3 120C28 108 60 88 75 62',
    lean='C-90 6 -86 36 -75 62Q-56 94 -28 116Q-13 124 2 118Q40 100 66 76Q74 68 76 56',
    square='C-92 0 -92 40 -84 82Q-66 108 -42 126Q-10 133 22 126Q60 108 80 84L84 56',
    full='C-92 0 -104 44 -92 78C-78 112 -40 126 -10 126C26 126 74 110 86 62',
    gaunt='C-84 -10 -100 20 -92 40C-76 60 -74 100 -30 122Q-10 128 10 120C56 100 62 70 80 50')
BROWS = dict(                                      # from the nose outwards, and their widths
    fine=((-25, -37, 10, -44, 36, -40), (2, 4.2, 0)),
    willow=((-22, -33, -2, -38, 20, -36, 40, -26), (1, 3.6, 3, 0)),
    moth=((-20, -41, -8, -45, 6, -43), (4, 12, 2)),
    level=((-25, -23, 10, -34, 36, -32), (7, 9, 0)),
    sword=((-26, -23, 12, -32, 46, -39), (4, 8.5, 0)),
    flame=((-30, -11, -4, -27, 22, -36, 44, -60), (10, 17, 14, 0)),
    bow=((-26, -22, -4, -34, 20, -33, 40, -18), (1, 4.6, 4, 0)))
NOSES = dict(                                      # the shade beside it, and its line
    small=('', (-16, 46, -20, 55, -11, 59)),
    button=('', (-15, 46, -17, 51, -10, 53)),
    straight=('M-9 12Q-12 36 -21 54L-10 58Q-13 36 -9 12z', (-16, 46, -20, 55, -11, 59)),
    high=('M-12 2Q-14 34 -27 58L-9 64Q-12 36 -12 2z', (-17, 38, -23, 55, -19, 60, -9, 61)),
    broad=('M-12 8Q-14 34 -30 54Q-10 68 10 56Q-8 40 -12 8z', (-26, 44, -30, 56, -10, 63, 10, 56, 7, 44)))


class Face(NamedTuple):
    """What tells one person from another."""
    jaw: str = 'oval'
    brows: str = 'fine'
    nose: str = 'small'
    mouth: str = 'lips'                            # lips, bud, laugh, line, smirk, grin, calm
    eyes: str = 'open'                             # open, shut, merry
    lids: tuple = (-20, 21)                        # how far they open upwards and downwards
    slant: float = 0                               # degrees by which the outer corners rise
    iris: float = 14.5
    gaze: tuple = (0, 0)
    rouge: float = .42


MAN = Face('firm', 'level', 'straight', 'line', lids=(-12, 13), iris=12, rouge=.14)


class Sitter(Silk):
    """One person. Call the pieces from behind to the front; those of the head inside `with s.head()`."""

    def __init__(self, hair, man=False, skin=('#FFF1E4', '#FBDCC6'), tilt=-4):
        super().__init__(0, 0)
        self.pivot, self.hair, self.man, self.skin, self.tilt = (0, 0), hair, man, skin, tilt
        self.skin_line, self.skin_shade = mix(skin[1], .62, '#7A3528'), mix(skin[1], .3, '#C8605A')
        self.broad = 1.14 if man else .9

    def head(self):
        return self.at(0, 16, 1, self.tilt)

    @contextmanager
    def trunk(self, side=1):
        self.g('transform="scale(%s 1)"' % (side * self.broad))
        yield self
        self.end()

    # --- hair ---

    def lock(self, points, *widths, colours=None):
        colours = colours or self.hair
        strands = area(flow(points, *(w * .5 for w in widths)), colours[0], .35)
        return self.paint(flow(points, *widths), colours, strands + stroke(through(along(points)), 1.2, dark(colours, .4), .6),
                          2,
                          dark(colours, .45))

    def mane(self, length=620, wind=1):
        """Loose hair behind the back."""
        for x, reach, w in ((-1.5, .8, 50), (3.3, .62, 22), (2.9, .82, 60), (2.2, 1, 90), (-1.1, 1, 90), (1.3, .9, 110),
                            (0, .8, 170)):
            y, far = length * reach, x * 100 * (wind if x > 0 else 1)
            self.lock((x * 22, -70, max(-92, min(x * 50, 112)), 70, far * .66, y * .48, far * .98, y * .74, far * 1.08 + 26, y),
                      w * .5, w, w, w * .6, 0)
        return self

    def tail(self):
        """A high tail in the wind."""
        for dx, dy, w in ((90, -120, 22), (60, -20, 50), (-70, 60, 70), (0, 40, 84), (110, 70, 12)):
            self.lock((26, -150, 92, -196 + w * .2, 168 + dx * .2, -110, 196 + dx * .5, 70 + dy * .4, 280 + dx, 230 + dy,
                       370 + dx, 270 + dy),
                      24, w, w, w * .6, 0)
        return self

    def knot(self, x=8, y=-160, r=40):
        coils = ''.join(path('M%q% % % 0', (x - r, y + dy), r, -r * .9, 2 * r) for dy in (-4, 10, 24))
        return self.paint(ell(x, y, r, r * .9), self.hair, stroke(coils, 1.8, dark(self.hair, .4)), 2.2)

    def loops(self):
        """The two rings of the flying fairies."""
        for side in -1, 1:
            self.lock((4, -120, side * 66, -160, side * 84, -222, side * 42, -244, side * 12, -196, 4, -126), 34,
                      30, 26, 24, 26)
        return self.knot(4, -140, 42)

    def crown(self, fringe='parted', cheeks=0):
        """The hair on the skull, the fringe, and locks of that length before the ears."""
        combed = ''.join(path('M-10 -96Q% % % %', x * .6, -150, x, y)
                         for x, y in ((-104, -40), (-70, -130), (60, -140), (110, -60), (0, -150)))
        self.paint('M-92 30C-124 -60 -92 -146 2 -146C100 -146 128 -60 98 30Q88 -62 -10 -88Q-80 -62 -92 30z', self.hair,
                   stroke(combed, 1.6, dark(self.hair, .4), .7), 2.4)
        if cheeks:
            self.lock((-84, -50, -96, 60, -84, cheeks * .62, -96, cheeks), 16, 26, 20, 0)
            self.lock((86, -50, 94, 60, 92, cheeks * .6, 122, cheeks), 16, 30, 22, 0)
        for points, w in FRINGES[fringe]:
            self.lock(points, w * .25, w, w * .7, 0)
        glints = [(x, -112 + x * x / 190) for x in (-78, -66, -55, -42, 26, 40, 52, 66, 80)]
        return self.flat(''.join(brush(x * .92, y - 9 - n % 2 * 5, x, y, x * 1.1, y + 11 + n % 3 * 3, 3.4)
                                 for n, (x, y) in enumerate(glints)),
                         mix(self.hair[0], .55, 'white'), .7)

    # --- the face ---

    def face(self, face, iris=None, brow=None, bald=False):
        """iris, brow: their colours."""
        ear = 96 if bald else 54
        self.paint('M84 0C104 -18 112 8 102 34Q96 %s 78 56z' % ear, self.skin,
                   stroke('M92 12q10 -4 2 22', 2, self.skin_line, .6), 2.2, self.skin_line)
        if bald:
            self.paint('M-84 0C-104 -16 -110 8 -104 34Q-112 100 -88 84z', self.skin, lw=2.2, line=self.skin_line)
        shade = 'M96 -60Q84 40 50 78Q20 106 -16 134H110z' + ('' if bald else 'M-100 -120H100V0Q60 -30 -10 -66Q-60 -30 -100 10z')
        self.paint('M-88 -40' + JAWS[face.jaw] + 'C90 36 94 0 92 -40C94 -156 -92 -156 -88 -40z', self.skin,
                   area(shade, self.skin_shade, .42), 2.4, self.skin_line)
        for x, k, side in (-51, .9, -1), (34, 1.04, 1):
            self.light(x + side * 6, 50, 30, '#F2847C', face.rouge, 19)
            with self.at(x, 14, k, -face.slant, side):
                self._eye(face, iris, side)
            with self.at(x, 14, k, 0, side):
                points, widths = BROWS[face.brows]
                self.flat(flow(points, *widths), brow or dark(self.hair, .3))
        shade, line = NOSES[face.nose]
        if shade:
            self.flat(shade, self.skin_shade, .6)
        self.flat(streaks(2.6, line), self.skin_line, .8)
        with self.at(-10, dict(round=74, oval=81, square=90).get(face.jaw, 85)):
            return self._mouth(face.mouth)

    def _mouth(self, kind):
        line = '#8E3B3B'
        if kind == 'laugh':
            return self.paint('M-15 -4Q0 0 17 -6Q14 17 0 17Q-12 16 -15 -4z', '#A83E48',
                              area(ell(1, 17, 12, 10), '#F59A9A'), 2, line)
        if kind == 'grin':
            teeth = area('M-34 -12H40V0Q4 12 -34 3z', '#FFFDFB') + area(ell(4, 24, 18, 10), '#E2706A')
            return self.paint('M-29 -5Q2 1 35 -11Q28 20 2 20Q-20 19 -29 -5z', '#6E1E26', teeth, 2.6, line)
        if kind == 'bud':
            self.paint('M-13 0Q-6 -9 0 -5Q6 -9 14 -1Q8 11 0 10Q-8 10 -13 0z', ('#C8384E', '#EE7080'), lw=0)
            return self.flat(streaks(2.4, (-19, -4, 0, 2, 20, -5)), line).flat(ell(-2, 5, 4, 1.6), 'white', .6)
        if kind == 'smirk':
            self.flat(streaks(3.2, (-19, -1, 2, 3, 24, -7)), line)
            return self.flat(streaks(3, (-6, 13, 2, 14, 10, 11)), self.skin_shade)
        if kind in ('lips', 'calm'):
            wide, tint = (1, '#EE8488') if kind == 'lips' else (1.4, '#E09484')
            self.flat(path('M% -1Q-6 -4 -1 -1Q5 -5 % -2Q1 15 % -1z', -14 * wide, 15 * wide, -14 * wide), tint, .8)
            return self.flat(streaks(3, (-16 * wide, -3, 0, 2.5, 18 * wide, -5)), line)
        self.flat(streaks(3, (-20, -3, 0, 2, 22, -4)), line)
        return self.flat(streaks(3, (-7, 12, 0, 13, 8, 11)), self.skin_shade, .8)

    def _eye(self, face, iris, side):
        lash = '#2B1A24'
        if face.eyes == 'shut':
            self.flat(flow((-24, 2, 2, 10, 33, -1), 1, 5.5, 1), lash)
            return self.flat(streaks(2, (-18, -6, 4, -9, 26, -7)), self.skin_line, .5)
        if face.eyes == 'merry':
            creases = (28, 4, 36, 2, 44, -3), (28, 9, 36, 11, 44, 15), (-16, 15, 2, 19, 22, 15)
            return self.flat(flow((-22, 8, 1, -3, 25, 8), 1, 6, 1), lash).flat(streaks(2.2, *creases), self.skin_line, .7)
        (top, low), r = face.lids, face.iris
        lid = path('M-24 6C-16 % 12 % 29 -5', top, top - 3)
        x, y = side * (1 + face.gaze[0]), face.gaze[1]
        ball = (area(ell(x, y, r, r * 1.2),
                     self.wash((dark(iris, .85), iris, mix(iris, .65, 'white')))) + stroke(ell(x, y, r, r * 1.2), 1.6,
                                                                                           dark(iris, .7))
                + area(ell(x, y - 1, r * .42, r * .55), dark(iris, .9)) + stroke(lid, 13, DUSK, .25))
        self.light(20, -8, 20, '#E06A6A', .1 if self.man else .45, 14)
        self.paint(lid + path('C24 % -8 % -24 6z', low - 4, low), '#FFFDFB', ball, 0)
        self.flat(ell(x - side * r * .35, y - r * .2, r * .26) + ell(x + side * r * .4, y + r * .45, r * .12), '#FFFFFF')
        self.flat(flow((-25, 7, -12, top * .58, 8, top * .76, 26, -7, *((32, -3) if self.man else (37, -13))), 1,
                       *((4, 4.6, 4.4) if self.man else (4.6, 6.4, 7)), 0), lash)
        self.flat(streaks(2.4, (28, -5, 20, low * .5, -2, low * .8)), lash, .7)
        return self.flat(streaks(1.8, (-18, top * .62 - 2, 4, min(top, -14) - 4, 26, min(top, -14) * .86 - 2)),
                         self.skin_line, .7)

    def mark(self, c):
        """The painted flower on the forehead."""
        return self.flat(streaks(7, (-10, -56, -10, -44, -10, -28)) + streaks(5, (-22, -46, -19, -37, -12, -31),
                                                                              (2, -46, -1, -37, -8, -31)), c)

    # --- clothes ---

    def skirt(self, colours, over=None, trim=GOLD[1]):
        """over: the colours of a coat that opens above it."""
        pleats = [(x * .25, 450, x * .6 + 10, 760, x + 60, 1100) for x in range(-240, 260, 70)]
        with self.trunk():
            self.paint('M-84 420C-130 560 -170 820 -250 1100H380C240 860 140 580 84 420z', colours,
                       area(streaks(20, *pleats), dark(colours, .4), .22) + area(streaks(2.6, *pleats), dark(colours), .5))
            for d, edge, clouds in (('M-86 420C-140 560 -200 760 -310 940Q-230 1020 -130 1000C-70 800 -44 600 -34 430z',
                                     'M-310 940Q-230 1020 -130 1000C-70 800 -44 600 -34 430', (-170, 880)),
                                    ('M86 420C160 560 280 780 450 880Q350 1010 200 990C100 820 50 600 30 430z',
                                     'M450 880Q350 1010 200 990C100 820 50 600 30 430', (260, 880))) if over else ():
                self.paint(d, over, scroll_cloud(*clouds, 1.1, trim) + stroke(edge, 30, trim) + stroke(edge, 12, GOLD[0]))
        return self

    def robe(self, colours, collar, inside=''):
        """Neck and upper body, with the crossed collar over a white shirt."""
        with self.trunk():
            self.paint('M-52 176Q-44 128 4 126Q52 128 58 176z', dark(collar, .3))
            self.paint('M-29 80Q-26 140 -36 166L0 250L44 166Q36 140 42 70z', self.skin,
                       area('M-40 70H50V122Q10 162 -30 156z', self.skin_shade, .7), 2.2, self.skin_line)
            folds = area(streaks(16, (84, 250, 76, 340, 50, 420), (-84, 300, -70, 370, -56, 420)), dark(colours, .4), .25)
            self.paint('M-38 156Q-70 172 -112 186C-122 280 -92 360 -80 450H80C92 360 122 280 112 186Q74 172 44 154L2 232z',
                       colours, folds + inside)
            for shirt, lapel in (((-33, 146, -22, 192, 14, 240), (-46, 150, -34, 204, 14, 268)),
                                 ((40, 144, 22, 198, -24, 262, -104, 338), (54, 149, 36, 208, -18, 284, -102, 362))):
                self.paint(flow(shirt, 12, 17, 17), WHITE, lw=2)
                self.paint(flow(lapel, 17, 27, 28), collar, stroke(through(along(lapel)), 2, GOLD[0], .8), 2.2)
        return self

    def sash(self, colours, cord, jewel=('#D9F5E2', '#3E9C7C')):
        with self.trunk():
            self.paint(flow((-8, 440, -22, 580, 22, 740, 6, 900), 22, 34, 40, 4), colours, lw=2.2)
            self.paint(flow((6, 440, 36, 570, 110, 700, 140, 850), 22, 34, 36, 4), colours, lw=2.2)
            self.paint('M-88 388Q0 408 88 388L86 452Q0 474 -86 452z', colours,
                       stroke('M-90 396Q0 416 90 396M-90 445Q0 466 90 445', 3.4,
                              GOLD[0]) + stroke('M-90 420Q0 441 90 420', 8, cord))
        self.tassel(-44, 560, 130, (cord, dark(cord, .3)), -8).line('M-8 436Q-44 470 -44 540', 3.4, cord)
        self.paint(ell(-44, 552, 21), jewel, lw=2).paint(ell(-44, 552, 7), dark(jewel, .3), lw=1.6)
        return self.paint(plaque(-30, 411, 52, 40, 9), GOLD, lw=2).bead(-4, 431, 12, jewel)

    def sleeve(self, side, pose, colours, cuff, thread=GOLD[1]):
        outline, edge, opening, folds, clouds = SLEEVES[pose]
        inside = (area(streaks(26, *folds), dark(colours, .4), .2) + area(streaks(3, *folds), dark(colours), .55)
                  + ''.join(scroll_cloud(x, y, .8 - n * .1, thread) for n, (x, y) in enumerate(clouds))
                  + stroke('M100 186C140 196 152 236 170 300', 12, 'white', .22)
                  + stroke(edge, 72, GOLD[1]) + stroke(edge, 64, self.wash(cuff)) + stroke(edge, 44, GOLD[0],
                                                                                           .7) + stroke(edge, 40,
                                                                                                        self.wash(cuff)))
        with self.trunk(side):
            self.flat(flow((92, 220, 100, 330, 112, 520, 140, 760), 0, 36, 50, 0), DUSK, .16).paint(outline, colours, inside)
            if opening:
                self.paint(opening, (dark(cuff, .55), dark(cuff, .15)))
        return self

    def wrist(self, side, pose, turn=0):
        """Opens the frame of a hand: the wrist at (0, 0), the fingers upwards, the thumb to the left."""
        x, y = WRISTS[pose]
        return self.at(x * self.broad * side, y, 1 if self.man else .86, turn, side)

    def _flesh(self, *shapes):
        for d in shapes:
            self.line(d, 4.4, self.skin_line)
        for d in shapes:
            self.flat(d, mix(self.skin[0], .55, self.skin[1]))
        return self

    def _finger(self, *points):
        return flow(points, 15, 13, 9.5), ell(*points[-2:], 4.7)

    def hand(self, kind='open'):
        """open, palm (fingers together), or fist (round a shaft that lies across, at y = -48)."""
        palm = 'M-17 12Q-15 -6 -23 -30L-23 -60Q2 -70 26 -54Q28 -24 17 -4L18 12Q0 20 -17 12z'
        fingers = dict(
            open=((-16, -56, -24, -86, -24, -112), (-3, -58, -3, -92, 4, -120), (9, -56, 15, -86, 25, -110),
                  (20, -48, 32, -70, 45, -86)),
            palm=((-16, -56, -16, -88, -13, -114), (-4, -58, -3, -92, -2, -122), (8, -56, 9, -88, 9, -115),
                  (19, -50, 21, -76, 20, -98)),
            fist=[(x, -44, x, -62, x - 1, -72 + abs(x + 4) * .3) for x in (-17, -4, 9, 21)])[kind]
        thumb = (-14, -14, -33, -36, -44, -58) if kind == 'open' else (-14, -14, -29, -38, -26, -62)
        self._flesh(palm, *(d for points in (*fingers, thumb) for d in self._finger(*points)))
        if kind != 'open':
            gaps = [tuple((p + q) / 2 for p, q in zip(a, b)) for a, b in zip(fingers, fingers[1:])]
            self.flat(streaks(2.4, *gaps), self.skin_line, .8)
        return self.flat(streaks(2, (-18, -52, -12, -34, -4, -16)), self.skin_line, .5)

    def fur(self, colours=WHITE):
        """A stole of tufts round the shoulders."""
        r = random.Random(4)
        for side in -1, 1:
            for n in range(15):
                x, y = 150 - n * 6.4 + r.uniform(-10, 10), 226 - n * 5 + n % 3 * 16
                with self.trunk(side):
                    self.paint(flow((x - 16, y - 26, x + 12, y, x + 18 + r.uniform(-14, 16), y + 46), 22, 40, 0), colours,
                               lw=1.6, line=dark(colours, .25))
        return self

    def plates(self, colours=GOLD, gem=('#FF9A6A', '#B72E22')):
        """Armour on both shoulders."""
        for side in -1, 1:
            with self.trunk(side):
                for dx, dy in (26, 70), (14, 36), (0, 0):
                    with self.at(dx, dy):
                        self.paint('M78 172Q128 150 164 186Q178 196 200 186Q196 226 172 244Q118 250 92 214z', colours,
                                   stroke('M90 206Q124 240 176 232', 3, colours[1]))
                self.bead(134, 200, 14, gem)
        return self
