"""The fine brush of the key art: thin coloured lines, graded washes, and people five heads tall.

A `Sitter` is painted around the middle of the face at (0, 0): chin at y 120, shoulders 200, waist 440, and the robe runs
out at 1100. Arms are drawn on the right of the picture and mirrored by side = -1. The wind blows to the right.
Points are given flat, (x0, y0, x1, y1, ...), and a smooth curve runs through them.
"""
from contextlib import contextmanager

from kit import *

DUSK = '#2A1B3D'                                   # what lines and shadows are mixed with
GOLD = '#FFF0B8', '#D2922F'                        # a wash: its colours from top to bottom
STEEL = '#FFFFFF', '#9CC3D0'
WHITE = '#FFFFFF', '#DDD9EA'


def along(points, steps=10):
    """Many points on the smooth curve through a few."""
    p = list(zip(points[::2], points[1::2]))
    p = [tuple(2 * a - b for a, b in zip(p[0], p[1])), *p, tuple(2 * a - b for a, b in zip(p[-1], p[-2]))]
    return [tuple(.5 * (2 * b + (c - a) * f + (2 * a - 5 * b + 4 * c - d) * f * f + (3 * b - a - 3 * c + d) * f ** 3)
                  for a, b, c, d in zip(*p[i:i + 4]))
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
        i = self._new_id()
        stops = ''.join('<stop offset="%.2f" stop-color="%s" stop-opacity="%.2f"/>' % (
            n / (len(colours) - 1), col(c)[:7], int(col(c)[7:] or 'FF', 16) / 255) for n, c in enumerate(colours))
        self.add('<%sGradient id="%s" %s>%s</%sGradient>' % (kind, i, attributes, stops, kind))
        return 'url(#%s)' % i

    def paint(self, d, colours, inside='', lw=2.6, line=None, op=1, across=False):
        """A washed shape in a line of its own darker colour; `inside` is clipped to it."""
        self.flat(d, self.wash(colours, across), op)
        if inside:
            i = self._new_id()
            self.add('<clipPath id="%s"><path d="%s"/></clipPath><g clip-path="url(#%s)">%s</g>' % (i, d, i, inside))
        return self.line(d, lw, line or dark(colours), op) if lw else self

    def light(self, x, y, r, c, strength=1, ry=None):
        """A soft glow."""
        fade = [col(c) + '%02X' % round(255 * strength * k) for k in (1, .86, .6, .34, .16, .06, .015, 0)]
        place = 'gradientUnits="userSpaceOnUse" cx="0" cy="0" r="1" gradientTransform="translate(%s) scale(%s)"' % (xy((x, y)), xy((r, ry or r)))
        return self.flat(ell(x, y, r, ry), self._gradient('radial', place, fade))

    def bead(self, x, y, r, colours=GOLD):
        return self.paint(ell(x, y, r), colours, lw=2).flat(ell(x - r * .3, y - r * .35, r * .28), 'white', .9)

    def tassel(self, x, y, length, colours, sway=14):
        self.line(path('M%l% %', (x, y), sway * .3, length * .4), 2.6, GOLD[1])
        x, y = x + sway * .3, y + length * .4
        return self.paint(flow((x, y, x + sway * .3, y + length * .3, x + sway, y + length * .6), 6, 13, 15), colours, lw=2).bead(x, y, 6.5)

    def veil(self, points, colours, *widths):
        """A ribbon of gauze."""
        return self.paint(flow(points, *widths), colours, area(flow(points, *(w * .3 for w in widths)), 'white', .3),
                          2, dark(colours, .25), .88)

    def petals(self, x, y, k, colours, turns=(-76, 76, -50, 50, -24, 24, 0)):
        """A lotus, its foot at (x, y); at k = 1 it is 170 high."""
        veins = stroke('M0 0V-150M0 0Q-28 -70 -8 -146M0 0Q28 -70 8 -146', 1.4, colours[0], .6)
        for turn in turns:
            with self.at(x, y, k, turn):
                self.paint('M0 0C-62 -40 -50 -120 0 -170C50 -120 62 -40 0 0z', colours, veins, 2.2 / k ** .7, dark(colours[0], .3))
        return self

    @contextmanager
    def at(self, x=0, y=0, k=1, turn=0, side=1):
        self.g('transform="translate(%s) scale(%s %s) rotate(%s)"' % (xy((x, y)), k * side, k, turn))
        yield self
        self.end()


SLEEVES = dict(                                    # outline; the cuff; its opening; folds; places of embroidery
    out=('M84 176C140 182 164 240 196 322Q238 330 282 306C316 400 310 570 392 742C310 812 214 750 174 640C142 550 118 420 96 300z',
         'M282 306C262 430 306 620 392 742', 'M282 306C324 380 318 570 392 742C306 620 262 430 282 306z',
         ((196, 326, 176, 370, 150, 396), (204, 340, 200, 500, 262, 730), (232, 340, 238, 500, 310, 740), (126, 230, 146, 330, 170, 560)),
         ((226, 600), (262, 700), (206, 470))),
    bent=('M84 176C140 182 162 222 174 280C186 340 212 396 222 450C240 550 262 660 336 770C256 824 150 780 104 700'
          'C66 620 44 450 62 322Q96 326 124 344Q104 270 84 176z',
          'M62 322C44 450 66 620 104 700', 'M62 322C20 420 50 610 104 700C80 600 76 440 62 322z',
          ((118, 340, 164, 372, 200, 424), (124, 372, 140, 560, 196, 770), (164, 410, 194, 600, 270, 780), (124, 230, 140, 300, 168, 360)),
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
          ((-8, -96, -38, -70, -52, -20, -74, 24), 12), ((-10, -96, 22, -80, 44, -40), 9)))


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
        return self.paint(flow(points, *widths), colours, strands + stroke(through(along(points)), 1.2, dark(colours, .4), .6), 2,
                          dark(colours, .45))

    def mane(self, length=620, wind=1):
        """Loose hair behind the back."""
        for x, reach, w in ((-1.5, .8, 50), (3.3, .62, 22), (2.9, .82, 60), (2.2, 1, 90), (-1.1, 1, 90), (1.3, .9, 110), (0, .8, 170)):
            y, far = length * reach, x * 100 * (wind if x > 0 else 1)
            self.lock((x * 22, -70, max(-92, min(x * 50, 112)), 70, far * .66, y * .48, far * .98, y * .74, far * 1.08 + 26, y),
                      w * .5, w, w, w * .6, 0)
        return self

    def tail(self):
        """A high tail in the wind."""
        for dx, dy, w in ((90, -120, 22), (60, -20, 50), (-70, 60, 70), (0, 40, 84), (110, 70, 12)):
            self.lock((26, -150, 92, -196 + w * .2, 168 + dx * .2, -110, 196 + dx * .5, 70 + dy * .4, 280 + dx, 230 + dy, 370 + dx, 270 + dy),
                      24, w, w, w * .6, 0)
        return self

    def knot(self, x=8, y=-160, r=40):
        coils = ''.join(path('M%q% % % 0', (x - r, y + dy), r, -r * .9, 2 * r) for dy in (-4, 10, 24))
        return self.paint(ell(x, y, r, r * .9), self.hair, stroke(coils, 1.8, dark(self.hair, .4)), 2.2)

    def loops(self):
        """The two rings of the flying fairies."""
        for side in -1, 1:
            self.lock((4, -120, side * 66, -160, side * 84, -222, side * 42, -244, side * 12, -196, 4, -126), 34, 30, 26, 24, 26)
        return self.knot(4, -140, 42)

    def crown(self, fringe='parted', cheeks=0):
        """The hair on the skull, the fringe, and locks of that length before the ears."""
        combed = ''.join(path('M-10 -96Q% % % %', x * .6, -150, x, y) for x, y in ((-104, -40), (-70, -130), (60, -140), (110, -60), (0, -150)))
        self.paint('M-92 30C-124 -60 -92 -146 2 -146C100 -146 128 -60 98 30Q88 -62 -10 -88Q-80 -62 -92 30z', self.hair,
                   stroke(combed, 1.6, dark(self.hair, .4), .7), 2.4)
        if cheeks:
            self.lock((-84, -50, -96, 60, -84, cheeks * .62, -96, cheeks), 16, 26, 20, 0)
            self.lock((86, -50, 94, 60, 92, cheeks * .6, 122, cheeks), 16, 30, 22, 0)
        for points, w in FRINGES[fringe]:
            self.lock(points, w * .25, w, w * .7, 0)
        glints = [(x, -112 + x * x / 190) for x in (-78, -66, -55, -42, 26, 40, 52, 66, 80)]
        return self.flat(''.join(brush(x * .92, y - 9 - n % 2 * 5, x, y, x * 1.1, y + 11 + n % 3 * 3, 3.4) for n, (x, y) in enumerate(glints)),
                         mix(self.hair[0], .55, 'white'), .7)

    # --- the face ---

    def face(self, iris=None, brow=None, stern=0, smile=4, bald=False):
        """iris: its colour, or None for closed eyes; stern: how far the brows dip inwards."""
        jaw = ('C-90 10 -86 42 -73 68C-60 92 -38 116 -24 121Q-11 125 3 120C28 108 60 88 75 62' if self.man else
               'C-92 10 -88 44 -69 71C-53 93 -28 111 -12 113C8 112 50 93 72 62')
        self.paint('M84 0C104 -18 112 8 102 34Q96 %s 78 56z' % (96 if bald else 54), self.skin, stroke('M92 12q10 -4 2 22', 2, self.skin_line, .6), 2.2, self.skin_line)
        shade = 'M96 -60Q84 40 50 78Q20 106 -16 124H110z' + ('' if bald else 'M-100 -120H100V0Q60 -30 -10 -66Q-60 -30 -100 10z')
        self.paint('M-88 -40' + jaw + 'C88 36 94 0 92 -40C94 -156 -92 -156 -88 -40z', self.skin, area(shade, self.skin_shade, .42), 2.4, self.skin_line)
        for x, k, side in (-51, .9, -1), (34, 1.04, 1):
            self.light(x + side * 6, 50, 30, '#F2847C', .14 if self.man else .42, 19)
            with self.at(x, 14, k, 0, side):
                self._eye(iris, side)
                lift = -27 if self.man else -37
                self.flat(flow((-25, lift + stern, 10, lift - 7, 36, lift - 3 - stern * .6), *((7, 9, 0) if self.man else (2, 4.2, 0))), brow or dark(self.hair, .3))
        if self.man:
            self.flat('M-9 12Q-12 36 -21 54L-10 58Q-13 36 -9 12z', self.skin_shade, .6)
        self.flat(streaks(2.6, (-16, 46, -20, 55, -11, 59)), self.skin_line, .8)
        y = 85 if self.man else 81
        if not self.man:
            self.flat(path('M-24 %Q-16 % -11 %Q-5 % 5 %Q-9 % -24 %z', y - 1, y - 2, y, y - 3, y - 2, y + 15, y - 1), '#EE8488', .8)
        reach = 20 if self.man else 16
        self.flat(streaks(3, (-10 - reach, y - smile * .6, -10, y + smile * .5, -8 + reach, y - smile)), '#8E3B3B')
        return self.flat(streaks(3, (-17, y + 12, -10, y + 13, -2, y + 11)), self.skin_shade, .8 if self.man else 0)

    def _eye(self, iris, side):
        lash = '#2B1A24'
        if not iris:
            return self.flat(flow((-24, 2, 2, 10, 31, 0), 1, 5.5, 1), lash).flat(streaks(2, (-18, -8, 4, -8, 24, -7)), self.skin_line, .5)
        top, low = (-12, 13) if self.man else (-20, 21)
        lid = path('M-24 6C-16 % 12 % 29 -5', top, top - 3)
        x, r = side * 1, 12 if self.man else 14.5
        ball = (area(ell(x, 0, r, r * 1.2), self.wash((dark(iris, .85), iris, mix(iris, .65, 'white')))) + stroke(ell(x, 0, r, r * 1.2), 1.6, dark(iris, .7))
                + area(ell(x, -1, r * .42, r * .55), dark(iris, .9)) + stroke(lid, 13, DUSK, .25))
        self.light(20, -8, 20, '#E06A6A', .1 if self.man else .45, 14)
        self.paint(lid + path('C24 % -8 % -24 6z', low - 4, low), '#FFFDFB', ball, 0)
        self.flat(ell(x - side * 5, -3, 3 if self.man else 4.2) + ell(x + side * 6, 7, 1.7), '#FFFFFF')
        self.flat(flow((-25, 7, -12, top * .58, 8, top * .76, 26, -7, *((32, -3) if self.man else (37, -13))), 1, *((4, 4.6, 4.4) if self.man else (4.6, 6.4, 7)), 0), lash)
        self.flat(streaks(2.4, (28, -5, 20, low * .5, -2, low * .8)), lash, .7)
        return self.flat(streaks(1.8, (-18, top * .62, 4, top - 4, 26, top * .86 - 2)), self.skin_line, .7)

    def mark(self, c):
        """The painted flower on the forehead."""
        return self.flat(streaks(7, (-10, -56, -10, -44, -10, -28)) + streaks(5, (-22, -46, -19, -37, -12, -31), (2, -46, -1, -37, -8, -31)), c)

    # --- clothes ---

    def skirt(self, colours, over=None, trim=GOLD[1]):
        """over: the colours of a coat that opens above it."""
        pleats = [(x * .25, 450, x * .6 + 10, 760, x + 60, 1100) for x in range(-240, 260, 70)]
        with self.trunk():
            self.paint('M-84 420C-130 560 -170 820 -250 1100H380C240 860 140 580 84 420z', colours,
                       area(streaks(20, *pleats), dark(colours, .4), .22) + area(streaks(2.6, *pleats), dark(colours), .5))
            for d, edge, clouds in (('M-86 420C-140 560 -200 760 -310 940Q-230 1020 -130 1000C-70 800 -44 600 -34 430z', 'M-310 940Q-230 1020 -130 1000C-70 800 -44 600 -34 430', (-170, 880)),
                                    ('M86 420C160 560 280 780 450 880Q350 1010 200 990C100 820 50 600 30 430z', 'M450 880Q350 1010 200 990C100 820 50 600 30 430', (260, 880))) if over else ():
                self.paint(d, over, scroll_cloud(*clouds, 1.1, trim) + stroke(edge, 30, trim) + stroke(edge, 12, GOLD[0]))
        return self

    def robe(self, colours, collar, inside=''):
        """Neck and upper body, with the crossed collar over a white shirt."""
        with self.trunk():
            self.paint('M-52 176Q-44 128 4 126Q52 128 58 176z', dark(collar, .3))
            self.paint('M-29 80Q-26 140 -36 166L0 250L44 166Q36 140 42 70z', self.skin,
                       area('M-40 70H50V122Q10 162 -30 156z', self.skin_shade, .7), 2.2, self.skin_line)
            folds = area(streaks(16, (84, 250, 76, 340, 50, 420), (-84, 300, -70, 370, -56, 420)), dark(colours, .4), .25)
            self.paint('M-38 156Q-70 172 -112 186C-122 280 -92 360 -80 450H80C92 360 122 280 112 186Q74 172 44 154L2 232z', colours, folds + inside)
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
                       stroke('M-90 396Q0 416 90 396M-90 445Q0 466 90 445', 3.4, GOLD[0]) + stroke('M-90 420Q0 441 90 420', 8, cord))
        self.tassel(-44, 560, 130, (cord, dark(cord, .3)), -8).line('M-8 436Q-44 470 -44 540', 3.4, cord)
        self.paint(ell(-44, 552, 21), jewel, lw=2).paint(ell(-44, 552, 7), dark(jewel, .3), lw=1.6)
        return self.paint(plaque(-30, 411, 52, 40, 9), GOLD, lw=2).bead(-4, 431, 12, jewel)

    def sleeve(self, side, pose, colours, cuff, thread=GOLD[1]):
        outline, edge, opening, folds, clouds = SLEEVES[pose]
        inside = (area(streaks(26, *folds), dark(colours, .4), .2) + area(streaks(3, *folds), dark(colours), .55)
                  + ''.join(scroll_cloud(x, y, .8 - n * .1, thread) for n, (x, y) in enumerate(clouds))
                  + stroke('M100 186C140 196 152 236 170 300', 12, 'white', .22)
                  + stroke(edge, 72, GOLD[1]) + stroke(edge, 64, self.wash(cuff)) + stroke(edge, 44, GOLD[0], .7) + stroke(edge, 40, self.wash(cuff)))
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
            open=((-16, -56, -24, -86, -24, -112), (-3, -58, -3, -92, 4, -120), (9, -56, 15, -86, 25, -110), (20, -48, 32, -70, 45, -86)),
            palm=((-16, -56, -16, -88, -13, -114), (-4, -58, -3, -92, -2, -122), (8, -56, 9, -88, 9, -115), (19, -50, 21, -76, 20, -98)),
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
                    self.paint(flow((x - 16, y - 26, x + 12, y, x + 18 + r.uniform(-14, 16), y + 46), 22, 40, 0), colours, lw=1.6, line=dark(colours, .25))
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
