"""Key art: the special disciples and the faces of the pools, painted with the fine brush of gongbi.py.

SITTERS are the people alone; a painting sets them into a place. screens.py and portraits.py cut their pictures from both.
"""
import math
import random
from functools import partial

from kit.gongbi import *
from kit.ink import *

JADE, RED, AZURE = ('#7FD0B0', '#1F6E62'), ('#EE6A48', '#9A2226'), ('#9ED2F2', '#3F74B8')
LILAC, PINK = ('#E6D6F7', '#8F6BC4'), ('#F08FA4', '#FFF0EE')
RAVEN = '#564A66', '#1E1828'


# --- what they hold ----------------------------------------------------------------------------------------------

def sword(s, glow='#B8FFE6'):
    """Upright, gripped at (0, 0)."""
    s.light(0, -300, 64, glow, .8, 310).paint('M-15 -56L-12 -500L0 -548L12 -500L15 -56z', STEEL,
                                              area('M0 -560V0H20V-560z', '#6F9DB4', .45), 2)
    s.paint(round_rect(-10, -46, 20, 104, 6), ('#3E5A58', '#1C2C30'),
            stroke(''.join('M-12 %dl24 9' % y for y in range(-44, 56, 13)), 2, GOLD[1]))
    return s.paint('M0 -78Q14 -60 44 -68Q40 -40 12 -38H-12Q-40 -40 -44 -68Q-14 -60 0 -78z',
                   GOLD).bead(0, -54, 8, JADE).bead(0, 64, 13)


def gourd(s):
    s.paint('M-10 -66H10V-52C40 -44 34 -10 18 -2C66 16 56 90 0 90C-56 90 -66 16 -18 -2C-34 -10 -40 -44 -10 -52z',
            ('#FFD98A', '#C06A28'),
            area(streaks(9, (-22, 16, -34, 40, -26, 66)), 'white', .6))
    return s.line('M-19 -2H19', 7, RED[1]).tassel(18, 0, 120, RED, 44)


def lute(s):
    """The pipa, its belly at (0, 0)."""
    for y, side in (-356, -1), (-338, 1), (-320, -1), (-302, 1):
        s.paint(flow((0, y, side * 26, y - 3, side * 52, y - 8), 6, 9, 13), WHITE, lw=2)
    frets = stroke(''.join('M-%d %dh%d' % (w, y, 2 * w)
                           for y, w in ((y, 14 + max(0, y + 220) // 7) for y in range(-280, -60, 22))), 4, '#7A4A2A')
    s.paint('M-14 -370H14L17 -240C30 -150 100 -80 100 10C100 130 -100 130 -100 10C-100 -80 -30 -150 -17 -240z',
            ('#FBE3B0', '#D39550'),
            frets + scroll_cloud(-54, 6, .55, '#9A5A2A') + scroll_cloud(50, 6, .55, '#9A5A2A'), 5, '#6A3626')
    return s.paint(plaque(-36, 46, 72, 20, 6), '#6A3626').line('M-9 -300L-18 50M-3 -300L-6 50M3 -300L6 50M9 -300L18 50', 1.4,
                                                               'white').petals(0, -362, .3, LILAC)


def gesture(s, side, pose, turn, kind):
    with s.wrist(side, pose, turn):
        s.hand(kind)


def coronet(s, gem=JADE):
    s.paint(flow((-84, -150, 8, -160, 104, -172), 3, 8, 9), GOLD, lw=2).bead(104, -172, 9, gem)
    return s.paint('M-32 -134L-42 -186Q-22 -180 -14 -170Q-8 -200 8 -216Q24 -200 28 -172Q38 -182 56 -188L46 -134Q8 -148 -32 -134z', GOLD).bead(7, -164, 10, gem)


def diadem(s, gem):
    """A spray of golden leaves, with pendants at the temples."""
    for side in -1, 1:
        with s.at(2, 0, 1, 0, side):
            for x, y in (132, -132), (108, -166), (66, -184):
                s.paint(flow((6, -124, x * .6, -134 + (y + 124) * .3, x, y), 6, 22, 0), GOLD, lw=1.8)
            s.tassel(126, -130, 130, gem, 4).tassel(110, -122, 84, gem, 2)
    return s.petals(2, -118, .36, GOLD, (-40, 40, 0)).bead(2, -132, 11, gem)


def scarf(s, colours):
    """The fairies' ribbon: a bow above the head and two long ends."""
    s.veil((-200, 420, -290, 200, -230, -90, -40, -290, 190, -230, 280, 40, 220, 420), colours, 30, 54, 12, -44, -16, 52, 30)
    s.veil((-200, 420, -330, 520, -300, 680, -400, 820, -520, 800), colours, 30, 60, -10, -56, 0)
    return s.veil((220, 420, 380, 470, 400, 620, 500, 700, 560, 600), colours, 30, 60, -10, -56, 0)


# --- the six -----------------------------------------------------------------------------------------------------

def lotus_poet():
    s = Sitter(('#3F7470', '#14282E'), True)
    silk = '#FFFFFF', '#EAF5EE', '#8CCDB8'
    with s.head():
        s.tail().veil((30, -160, 150, -236, 260, -190, 350, -230, 430, -190), JADE, 12, 26, -6, -24, 0).mane(420, .6)
    s.skirt(('#F4FAF4', '#B5DCCB'), JADE).robe(('#3E9482', '#1B574F'), WHITE).sash(('#2C4448', '#16262C'), RED[0], PINK)
    s.sleeve(-1, 'out', silk, JADE, JADE[1]).sleeve(1, 'bent', silk, JADE, JADE[1])
    with s.head():
        s.face(Face('lean', 'sword', 'high', 'smirk', lids=(-11, 12), slant=4, iris=11.5, gaze=(3, 0), rouge=.2), '#35B08E')
        s.crown('swept', 250).petals(22, -134, .46, ('#8FDDC0', '#FFFFFF'))
    gesture(s, -1, 'out', 68, 'open')
    with s.at(-116, 530, .72, 14):
        gourd(s.line('M0 0Q30 -60 30 -130', 5, RED[1]))
    with s.at(56, 350, 1.08, -64):
        with s.at(0, -48, 1, 90 + 6):
            sword(s)
        s.hand('fist')
    return s


def white_beast():
    s = Sitter(('#FFFFFF', '#B4BFE2'), tilt=5)
    silk = '#FFFFFF', '#EDF4FC', '#9CC6EE'
    scarf(s, AZURE)
    with s.head():
        s.mane(700, 1.1)
        for side in -1, 1:
            with s.at(2, 0, 1, 0, side):
                s.paint('M88 -34Q140 -60 190 -26Q150 24 90 10z', WHITE, area('M96 -18Q136 -36 168 -24Q138 2 96 2z', '#F5B5BE'))
    s.skirt(('#FFFFFF', '#7FB0E4'), silk, AZURE[1]).robe(silk, AZURE).sash(AZURE, GOLD[1], GOLD)
    s.sleeve(1, 'out', silk, AZURE, AZURE[1]).sleeve(-1, 'bent', silk, AZURE, AZURE[1]).fur()
    with s.head():
        s.face(Face('round', 'moth', 'button', 'laugh', lids=(-25, 25), slant=-5, iris=17, rouge=.6), '#3F8FE0', '#8A90B4')
        s.crown('bangs', 340).mark(AZURE[1])
        horn = 50, -116, 78, -186, 138, -204, 170, -156, 146, -112, 116, -132, 130, -156
        rings = stroke(''.join(path('M%L%', (136, -152), (136 + 110 * math.cos(t / 2), -152 + 110 * math.sin(t / 2)))
                               for t in range(13)), 2, GOLD[1])
        for side in -1, 1:
            with s.at(2, 0, 1, 0, side):
                s.paint(flow(horn, 34, 42, 32, 20, 0), GOLD, rings).tassel(160, -118, 90, AZURE, 2)
    gesture(s, -1, 'bent', -28, 'palm')
    gesture(s, 1, 'out', 58, 'open')
    s.light(312, 190, 170, AZURE[1])
    for turn in range(0, 360, 60):
        with s.at(312, 190, 1, turn):
            s.line('M0 0V-62M-14 -50L0 -36L14 -50M-10 -28L0 -18L10 -28', 8, AZURE[1], .5)
            s.line('M0 0V-62M-14 -50L0 -36L14 -50M-10 -28L0 -18L10 -28', 4, '#FFFFFF')
    return s


def music_goddess():
    s = Sitter(RAVEN, tilt=-7)
    silk = '#FFFFFF', '#EFE4FA', '#B99BE0'
    scarf(s, ('#FFFFFF', '#D5BDF0'))
    with s.head():
        s.mane(680).loops()
    s.skirt(LILAC, silk, LILAC[1]).robe(silk, LILAC).sash(LILAC, GOLD[1])
    s.sleeve(-1, 'bent', silk, LILAC, LILAC[1]).sleeve(1, 'out', silk, LILAC, LILAC[1])
    with s.head():
        s.face(Face('slender', 'willow', 'small', 'bud', lids=(-12, 17), slant=2, iris=13.5, gaze=(1, 1), rouge=.3), '#8A62C0')
        s.flat(ell(56, 38, 2.2), '#5A3040').mark('#D0486A').crown('parted', 300)
        diadem(s, JADE)
    with s.at(62, 470, 1, 32):
        lute(s)
    gesture(s, 1, 'out', -16, 'palm')
    gesture(s, -1, 'bent', -128, 'open')
    return s


def golden_cicada():
    s = Sitter(('#6A4A3A', '#4A3028'), True, tilt=-2)
    saffron = '#FFE6A0', '#F2B64E', '#D9822E'
    for turn, k in (34, .8), (0, 1):
        for side in -1, 1:
            with s.at(side * 60, 280, k, turn, side):
                veins = stroke(''.join('M0 0Q%d %d 440 %d' % (200, y * .7 - 40, y) for y in range(-420, -60, 60)), 2.4, GOLD[1])
                s.paint('M0 0C60 -200 260 -380 400 -370C440 -240 260 -30 0 0z', ('#FFFBE6', '#FFD98A'), veins, 3, GOLD[1], .7)
    s.light(0, -20, 290, '#FFF6D0').line(ell(0, -20, 186), 9, GOLD[1]).line(ell(0, -20, 186), 4, GOLD[0])
    s.line(ell(0, -20, 168), 2, GOLD[1])
    patches = stroke(''.join('M-200 %dl500 -120M%d 100l120 1000' % (y, y - 560) for y in range(330, 1100, 84)), 5, GOLD[0], .85)
    s.skirt(saffron).robe(saffron, ('#B9702E', '#7A4020'))
    s.paint('M70 164L128 186C150 400 190 700 330 980Q40 1080 -220 940C-160 720 -120 540 -104 400Q10 330 70 164z', RED, patches)
    s.sleeve(-1, 'bent', saffron, ('#B9702E', '#7A4020')).sleeve(1, 'low', RED, GOLD, GOLD[0])
    for x, y in along((-62, 166, -66, 260, 6, 340, 74, 260, 70, 164), 4):
        s.bead(x, y, 13.5, ('#A0603A', '#4A2418'))
    with s.head():
        s.face(Face('full', 'bow', 'broad', 'calm', 'shut', rouge=.3),
               bald=True).flat(streaks(2.4, (-34, 111, -10, 116, 18, 110)), s.skin_line, .5)
        s.light(-30, -92, 46, 'white', .7, 24).bead(-10, -30, 6, RED)
        s.flat(''.join(ell(x, y, 3.2) for x in (-26, -8, 10) for y in (-98, -84)), s.skin_line, .55)
    gesture(s, -1, 'bent', -14, 'palm')
    return s


def sun_master():
    s = Sitter(('#FFB347', '#E2482A', '#8E1E22'), True, ('#FBD9B4', '#EDB484'), 3)
    s.paint('M-120 190C-260 400 -300 700 -380 960L520 900C470 640 330 330 130 186z', ('#B72E22', '#4E1220'))
    with s.head():
        for x, y, w in ((-190, 130, 56), (230, 150, 60), (-240, -10, 60), (-230, -120, 60), (270, 0, 70), (-140, -200, 60),
                        (250, -150, 76),
                        (-50, -280, 70), (170, -270, 80), (60, -320, 84)):
            s.lock((x * .2, -50, x * .5 - 6, y * .42 - 24, x * .78 + 4, y * .72 - 10, x + 12, y - 14), w, w * 1.2, w * .5, 0)
    scales = stroke(''.join('M%d %dq11 22 22 0' % (x + y % 2 * 11, y) for y in range(215, 420, 17)
                            for x in range(-130, 120, 22)), 2.2, '#9A5A1E')
    s.skirt(('#4A2630', '#22141E'), RED).robe(GOLD, RED, scales).sash(('#4A2630', '#22141E'), RED[0], RED)
    s.sleeve(1, 'low', RED, ('#4A2630', '#22141E'), GOLD[0]).sleeve(-1, 'out', RED, ('#4A2630', '#22141E'), GOLD[0]).plates()
    with s.head():
        s.face(Face('square', 'flame', 'broad', 'grin', lids=(-17, 16), slant=11, iris=9, gaze=(-2, -1), rouge=0),
               '#F0A020', '#8E1E22')
        s.flat(streaks(5, (62, 30, 52, 50, 46, 72)) + streaks(2.6, (46, 42, 55, 46, 64, 48), (42, 56, 50, 59, 59, 62)),
               '#B8503E', .8)
        for whisker in (-86, 10, -92, 60, -76, 104), (88, 10, 88, 62, 66, 108):
            s.lock(whisker, 14, 22, 0)
        for dx in -16, 16, 0:
            s.lock((-8 + dx, 118, -8 + dx * 1.1, 138, -4 + dx * .6, 170 - abs(dx)), 16, 20, 0)
        s.crown('back').paint(flow((-96, -66, -10, -92, 100, -66), 12, 17, 12), GOLD, lw=2)
        s.petals(-10, -92, .22, GOLD, range(0, 360, 45)).bead(-10, -92, 14, RED)

    def spear(s):
        s.paint(round_rect(-9, -330, 18, 1200, 6), ('#8E2A26', '#3A1820')).light(0, -420, 130, '#FFB347', .9, 190)
        for dx in -50, 46, -16, 20:
            s.lock((0, -330, dx * .6, -280, dx, -220), 12, 26, 0, colours=RED)
        s.paint('M0 -540Q10 -450 32 -400L10 -346H-10L-32 -400Q-10 -450 0 -540z', STEEL,
                area('M0 -550V-340H40V-550z', '#E98B3F', .5)).bead(0, -338, 17)
    with s.at(-322, 338, 1.08, -80):
        with s.at(0, -48, 1, 87):
            spear(s)
        s.hand('fist')
    return s


def turtle_elder():
    s = Sitter(('#FFFFFF', '#AEB8CC'), True, ('#FBE6D6', '#EFC8AE'), 2)
    night, water = ('#55668E', '#2A3354', '#161C34'), ('#A5E0DA', '#3F8A9A')
    with s.head():
        s.mane(520, .9)
    s.skirt(water, night, water[1]).robe(night, water).sash(water, GOLD[1])
    s.sleeve(1, 'out', night, water, water[0]).sleeve(-1, 'low', night, water, water[0])
    with s.head():
        s.face(Face('gaunt', 'bow', 'broad', 'line', 'merry', slant=-7, rouge=.4), brow='white').crown('back', 240)
        s.flat(streaks(2.2, (-44, -52, -10, -57, 30, -52), (-34, -42, -10, -46, 18, -42), (-30, -62, -10, -66, 16, -62)),
               s.skin_line, .6)
        for x, y, w in (-56, 250, 40), (54, 270, 46), (-22, 340, 50), (30, 350, 50), (0, 410, 60):
            s.lock((x * 1.2 - 8, 100 - abs(x) * .8, x * .9 - 8, 170, x * .5 + 4, y * .8, x * .4 + 26, y), w * .2,
                   w * 1.2, w * .6, 0)
        for side in -1, 1:
            with s.at(-10, 0, 1, 0, side):
                s.lock((2, 68, 32, 80, 52, 126, 54, 190), 10, 22, 14, 0).lock((16, -12, 56, -24, 92, 0, 108, 64), 10, 17, 11, 0)
        cells = stroke('M-20 -190h44l20 32l-20 32h-44l-20 -32zM44 -158h60M-40 -158h-60M24 -190l16 -30M-20 -190l-16 -30', 3,
                       GOLD[1])
        s.paint('M-84 -110C-84 -236 90 -236 90 -110Q2 -136 -84 -110z', ('#6F8FA8', '#2A3A56'),
                cells).paint(flow((-88, -108, 2, -124, 94, -108), 12, 15, 12), GOLD, lw=2)
    gesture(s, 1, 'out', 50, 'open')
    s.light(372, 180, 140, water[0]).bead(372, 180, 46, ('#FFFFFF', '#4FB4C4'))
    return s.lock((330, 240, 420, 214, 428, 146, 360, 112, 322, 130), 0, 14, 18, 22, 12, colours=JADE).bead(330, 122, 3, RED)


# --- others who stand for a pool ---------------------------------------------------------------------------------

def senior():
    """The sect's white and jade on a young man."""
    s = Sitter(RAVEN, True, tilt=4)
    silk = '#FFFFFF', '#F3F4EC', '#B5D9CC'
    with s.head():
        s.veil((20, -160, 140, -190, 220, -110, 330, -120), JADE, 12, 24, -18, 0).mane(460, .8).knot()
    s.skirt(silk, silk, JADE[1]).robe(silk, JADE).sash(JADE, RED[0])
    s.sleeve(1, 'low', silk, JADE, JADE[1]).sleeve(-1, 'bent', silk, JADE, JADE[1])
    with s.head():
        s.face(MAN, '#A8703E').crown('back')
        coronet(s)
    gesture(s, -1, 'bent', -18, 'palm')
    return s


def junior():
    """Its newest girl, who beckons."""
    s = Sitter(('#8A5A4A', '#38201F'), tilt=-8)
    silk, rose = ('#FFFFFF', '#FFE9E0', '#F7B0A8'), ('#FBC4BC', '#E0606A')
    with s.head():
        s.mane(540, .55).knot(-76, -124, 44).knot(84, -124, 44)
    s.skirt(rose, silk, RED[0]).robe(silk, RED).sash(RED, GOLD[0])
    s.sleeve(-1, 'out', silk, rose, RED[0]).sleeve(1, 'low', silk, rose, RED[0])
    with s.head():
        s.face(Face(mouth='laugh', lids=(-22, 20)), '#C07A3A').crown('swept', 230)
        for x in -88, 96:
            s.tassel(x * 1.16, -96, 130, RED, 8).petals(x, -98, .17, PINK, range(0, 360, 72)).bead(x, -98, 6)
    gesture(s, -1, 'out', 32, 'open')
    return s


def beauty(hair, silk, deep, iris, rings):
    """A lady in one of the finest costumes, with a round fan."""
    s = Sitter(hair, tilt=-6)
    if rings:
        scarf(s, ('#FFFFFF', deep[0]))
    with s.head():
        s.mane(660, 1 if rings else .55)
        s.loops() if rings else s.knot(4, -156, 56)
    s.skirt(deep, silk).robe(silk, deep).sash(deep, RED[0])
    s.sleeve(-1, 'low', silk, deep, GOLD[1] if rings else GOLD[0]).sleeve(1, 'bent', silk, deep, GOLD[1] if rings else GOLD[0])
    with s.head():
        s.face(Face('slender', 'willow', lids=(-15, 19), slant=-4) if rings else Face(mouth='bud', lids=(-15, 17), slant=9),
               iris)
        s.mark(RED[0]).crown('parted', 280)
        diadem(s, deep if rings else RED)
    if rings:
        gesture(s, 1, 'bent', -34, 'open')
        return s
    with s.at(14, 330, 1, -42):
        s.paint(round_rect(-5, -60, 10, 130, 4), '#6A3626').paint(ell(0, -128, 80), ('#FFFFFF', '#FBE0CC'), lw=5,
                                                                  line=GOLD[1]).petals(0, -92, .4, PINK)
    gesture(s, 1, 'bent', -70, 'fist')
    return s


def reader():
    """A scholar before whom a scroll unrolls by itself."""
    s = Sitter(('#4A5688', '#181C34'), True)
    silk, ink = ('#FFFFFF', '#E4ECF8', '#8FA8D8'), ('#5A74B4', '#232C5A')
    with s.head():
        s.mane(560).knot()
    s.skirt(silk, ink).robe(ink, WHITE).sash(GOLD, RED[0])
    s.sleeve(-1, 'out', silk, ink, ink[0]).sleeve(1, 'bent', silk, ink, ink[0])
    with s.head():
        s.face(MAN._replace(jaw='slender', brows='sword', gaze=(-2, 2)), '#E0A838').mark(GOLD[1]).crown('back', 260)
        coronet(s, AZURE)
    gesture(s, 1, 'bent', -16, 'palm')
    gesture(s, -1, 'out', 56, 'open')
    course, r = (-420, 470, -290, 590, -40, 640, 230, 590, 400, 450), random.Random(2)
    slips = along(course, 9)
    s.light(0, 600, 520, GOLD[0], .7, 200)
    for (x, y), (x1, y1) in zip(slips, slips[1:]):
        with s.at(x, y, 1, round(math.degrees(math.atan2(y1 - y, x1 - x)) * .6)):
            signs = ''.join(brush(r.uniform(-7, -3), v + r.uniform(-5, 5), 0, v + r.uniform(-4, 4), r.uniform(3, 7),
                                  v + r.uniform(-6, 6), 1.8)
                            for v in range(-50, 56, 17) for _ in range(3))
            s.paint(round_rect(-12, -84, 25, 168, 4), ('#FFF8DA', '#EDC070'),
                    area(signs, '#7A3A1E') + stroke('M-14 -68h30M-14 68h30', 2.6, RED[1]), 1.8)
    return s


SITTERS = {'素女': music_goddess, '金蝉子': golden_cicada, '白泽仙子': white_beast, '青莲剑客': lotus_poet, '烈阳子': sun_master,
           '玄冥老人': turtle_elder}
PHOENIX = partial(beauty, RAVEN, ('#F2764E', '#CB3A30', '#8A1C28'), GOLD, '#D9902E', False)
MOON = partial(beauty, ('#F6F0FF', '#A9A0D4'), ('#FFFFFF', '#E6EEFB', '#A9BFEA'), ('#B5C9F2', '#5F78C0'), '#7A6AD0', True)


# --- places ------------------------------------------------------------------------------------------------------

class Painting(Silk):
    """Composed on w x h and stored k times as large. On a phone the middle 800 of a pool's 1080 are seen."""

    def __init__(self, sky, w=1080, h=1350, k=1.35):
        super().__init__(round(w * k), round(h * k))
        self.size = w, h
        self.g('transform="scale(%s)"' % k).flat(path('M0 0H%V%H0z', w + 1, h + 1), self.wash(sky))

    def body(self):
        return super().body() + '</g>'

    def moon(self, x, y, r, colours):
        return self.light(x, y, r * 2, colours[0],
                          .75).paint(ell(x, y, r), colours, lw=0).line(ell(x, y, r + 22), 2, colours[0], .5)

    def ranges(self, y, c, seed):
        """Peaks in ink wash, their feet lost in mist."""
        r = random.Random(seed)
        for layer, alpha in enumerate(('70', 'B0')):
            for x in range(-40 + layer * 70, self.size[0] + 100, 150):
                foot, w = y + layer * 170, r.uniform(90, 150)
                top = foot - r.uniform(260, 400) * (.55 + abs(x - self.size[0] / 2) / 620)
                high = foot - top
                ridge = along((x - w, foot, x - w * .6, top + high * .45, x - w * .36, top + high * .36, x - w * .14, top + 12,
                               x + w * .14, top + 8,
                               x + w * .36, top + high * .26, x + w * .58, top + high * .4, x + w, foot))
                self.paint(through(ridge) + 'z', (c + alpha, c + '50', c + '00'), lw=0)
        return self

    def mist(self, y, c):
        """Scrolls of cloud in which the robes run out."""
        w, h = self.size
        self.flat(path('M0 %H%V%H0z', y - 170, w + 1, y + 101), self.wash((c + '00', c + 'A0', c + 'FF')))
        self.flat(path('M0 %H%V%H0z', y + 100, w + 1, h + 101), c)
        for x, dy, k, side in (.14, -60, 2.5, 1), (.88, -30, 2.8, -1), (.42, 70, 2.2, 1):
            with self.at(x * w, y + dy, k, 0, side):
                self.paint('M-70 14Q-50 14 -44 4Q-50 -16 -28 -16Q-24 -36 -2 -32Q16 -40 26 -20Q48 -22 46 -2Q64 10 96 4Q70 24 30 20Q-20 30 -70 14z',
                           (mix(c, .7, 'white') + 'F0', c + '60'),
                           stroke('M-28 -16Q-30 2 -14 0Q-6 -4 -12 -10M26 -20Q10 -20 10 -6Q16 4 26 -2', .9, dark(c, .25), .6), 0)
        return self

    def motes(self, c, seed, petal=None):
        """Sparks, and petals in the wind; they keep clear of the faces."""
        r, (w, h) = random.Random(seed), self.size
        for n in range(64):
            x, y, size = r.uniform(0, w), r.uniform(0, h), r.uniform(2, 5)
            if abs(x - w / 2) < w * .28 and .16 < y / h < .62:
                continue
            if petal and n % 3 == 0:
                with self.at(x, y, round(size / 3.4, 2), r.randrange(360)):
                    self.paint('M0 -18Q16 -2 0 16Q-10 0 0 -18z', petal, lw=0)
            else:
                self.light(x, y, size * 5, c, .6).flat(ell(x, y, size * .7), 'white', .9)
        return self


SKIES = dict(dawn=('#5FAEC0', '#B9E0D6', '#FFF0D2', '#FBDDC4'), storm=('#241640', '#6A3470', '#E07A5E', '#5A2A56'),
             pond=('#0E2638', '#1C5660', '#4A9A8C', '#16444E'), snow=('#243C7C', '#5A8CCB', '#BFDDF2', '#E8F2FB'),
             stars=('#12183A', '#2C3E7A', '#6A7FB8', '#2A3466'), silk=('#5A1830', '#B8484A', '#F6B896', '#E08A7A'),
             gold=('#4A1E22', '#A9502A', '#F0B45A', '#B8622C'), dusk=('#2E2466', '#7A5AB0', '#E8B4D4', '#B48CD0'))


def draw_standing():
    a = Painting(SKIES['dawn']).moon(540, 470, 300, ('#FFFCEA', '#FFE6B4')).ranges(980, '#3F8A8A', 1)
    return a.put(senior, 668, 400, .86).put(junior, 452, 590, .84).mist(1240, '#FFF3E2').motes('#FFF6DC', 1, PINK)


def draw_genius():
    """The four whom this pool promises."""
    a = Painting(SKIES['storm']).moon(540, 470, 330, ('#FFF0B8', '#F5A04E')).ranges(1000, '#2A1640', 2)
    a.put(golden_cicada, 430, 385, .54).put(turtle_elder, 655, 400, .54).mist(860, '#C8708A')
    a.put(music_goddess, 730, 750, .62).put(sun_master, 450, 780, .68)
    return a.mist(1260, '#5A2A56').motes('#FFB347', 2, GOLD)


def draw_green_lotus():
    a = Painting(SKIES['pond']).moon(560, 400, 300, ('#FBFBE4', '#CFE8D0')).ranges(960, '#0C303C', 3)
    a.put(lotus_poet, 572, 420, .92).mist(1270, '#2C7470')
    for x, y, k in (170, 1130, .6), (890, 1220, .9), (270, 1260, .8):
        a.light(x, y - 60 * k, 220 * k, '#FFD0D8', .5).paint(ell(x, y + 6, 170 * k, 40 * k), JADE).petals(x, y, k, PINK)
    return a.motes('#B8FFE6', 3, PINK)


def draw_white_beast():
    a = Painting(SKIES['snow']).moon(540, 410, 310, ('#F4FAFF', '#A9CBF0')).ranges(1000, '#34569A', 4)
    return a.put(white_beast, 540, 420, .96).mist(1250, '#E4F0FB').motes('#FFFFFF', 4, WHITE)


def draw_skills():
    a = Painting(SKIES['stars']).light(540, 460, 560, '#9FB8F0', .8).ranges(1040, '#10163A', 5)
    a.line(ell(540, 430, 300) + ell(540, 430, 224), 3, GOLD[0], .7)
    for n in range(8):                                 # the eight trigrams
        with a.at(540, 430, 1, n * 45 + 22):
            a.line(''.join(('M-34 %dh68' if n >> bit & 1 else 'M-34 %dh24m20 0h24') % (-244 - bit * 18) for bit in range(3)),
                   8, GOLD[0], .85)
    return a.put(reader, 545, 390, .9).mist(1270, '#3A4884').motes(GOLD[0], 5)


def draw_costumes():
    a = Painting(SKIES['silk']).moon(540, 500, 360, ('#FFF6E6', '#FBC8A8')).line(ell(540, 500, 364), 12, GOLD[1])
    a.line(ell(540, 500, 364), 4, GOLD[0])
    return a.put(MOON, 704, 430, .78).put(PHOENIX, 424, 560, .86).mist(1250, '#F6C4B0').motes(GOLD[0], 6, PINK)


def terrace():
    """Where the new master stands to be dressed: a round terrace above the morning clouds."""
    a = Painting(SKIES['dawn'], 1540, 1800, .8).moon(770, 1090, 430, ('#FFFCEA', '#FFE6B4'))
    a.ranges(1440, '#3F8A8A', 9).mist(1640, '#FFF3E2')
    a.paint(ell(770, 1768, 400, 84), ('#B5CFC2', '#7FA598')).paint(ell(770, 1742, 400, 80), ('#FFFFFF', '#DCEBDD'))
    return a.line(ell(770, 1742, 350, 64), 4, GOLD[1], .7).motes('#FFF6DC', 9, PINK)


def cicada_gift():
    a = Painting(SKIES['gold'], 900, 1200, 1.05).ranges(900, '#5A2420', 7).put(golden_cicada, 450, 380, .86)
    a.mist(1130, '#E9A858')
    return a.petals(450, 1190, 1.6, ('#F2A648', '#FFF6D0')).motes(GOLD[0], 7, GOLD)


def likeness(name):
    """A special disciple in a place of their own, left of the middle: their page writes on the right, and on a short screen shows
    only the upper 370. Cards cut out the sitter."""
    sky, disc, ink, spark, petal = HOMES[name]
    a = Painting(SKIES[sky], 880, 900, 1).moon(240, 236, 214, disc).ranges(640, ink, len(name))
    if name == '素女':                                 # five strings of light
        for n in range(5):
            a.flat(streaks(3.4, (-20, 560 + n * 15, 220, 430 + n * 17, 600, 360 + n * 13, 900, 110 + n * 20)), GOLD[0], .85)
    if name == '烈阳子':
        for x, h in (20, 520), (560, 560), (700, 700), (840, 800):
            a.paint(flow((x, 940, x - 34, 920 - h * .4, x + 24, 920 - h * .7, x - 6, 900 - h), 190, 140, 60, 0),
                    ('#FFE9A0', '#E2482A'), lw=0, op=.85)
    if name == '玄冥老人':
        for y in range(560, 940, 44):
            for x in range(-40 + y % 88 * 5 // 4, 940, 110):
                a.paint(ell(x, y + 50, 66), ('#8CD4D0', '#1C4A6A'),
                        stroke(ell(x, y + 50, 48) + ell(x, y + 50, 30), 2.4, '#DFFFF8', .7), 2)
    a.motes(spark, 3, petal)
    return a.put(SITTERS[name], 236, 222, .88)


def homeland():
    """Behind everybody else on their page; a short screen shows the lower 370."""
    a = Painting(SKIES['dawn'], 880, 900, 1).moon(330, 400, 250, ('#FFFCEA', '#FFE6B4')).ranges(640, '#3F8A8A', 9)
    a.mist(860, '#FFF3E2')
    a.paint(ell(216, 892, 200, 44), ('#B5CFC2', '#7FA598')).paint(ell(216, 876, 200, 42), ('#FFFFFF', '#DCEBDD'))
    return a.line(ell(216, 876, 172, 32), 3, GOLD[1], .7).motes('#FFF6DC', 9, PINK)


HOMES = {                                              # sky, moon, ranges, sparks, petals
    '素女': ('dusk', ('#FFFBF0', '#F2D4EC'), '#4A3A8A', '#FFE6F6', PINK),
    '金蝉子': ('gold', ('#FFE9A8', '#E9A04E'), '#5A2420', GOLD[0], GOLD),
    '白泽仙子': ('snow', ('#DCEBFA', '#8FB4E4'), '#34569A', '#FFFFFF', WHITE),
    '青莲剑客': ('pond', ('#FBFBE4', '#CFE8D0'), '#0C303C', '#B8FFE6', PINK),
    '烈阳子': ('storm', ('#FFFBDC', '#FFC860'), '#2A1640', '#FFB347', None),
    '玄冥老人': ('stars', ('#9FD8DC', '#3F7A9A'), '#10163A', '#A5E0DA', None)}


def faces(sky, *who):
    """What fills a banner: faces before a sky; who: (sitter, x, y, scale)."""
    def draw(w, h):
        a = Painting(SKIES[sky][:3], w, h, 1).ranges(h + 40, SKIES[sky][0], 8)
        for _, x, y, k in who:
            a.light(x, y, 420 * k, 'glow', .8)
        for place in who:
            a.put(*place)
        a.pivot = 0, 0
        return a
    return lambda scene: scene.put(partial(draw, scene.w, scene.h), 0, 0)


POOLS = {'常驻': draw_standing, '天骄': draw_genius, '青莲剑客': draw_green_lotus, '白泽仙子': draw_white_beast,
         '功法': draw_skills, '服装': draw_costumes}
BANNERS = {
    '常驻': faces('dawn', (senior, 520, 96, .5), (junior, 390, 116, .5)),
    '天骄': faces('storm', (music_goddess, 540, 116, .48), (sun_master, 400, 116, .52)),
    '青莲剑客': faces('pond', (lotus_poet, 450, 104, .62)),
    '白泽仙子': faces('snow', (white_beast, 470, 110, .6)),
}
PAGE_DRAW = faces('snow', (lotus_poet, 170, 116, .56), (white_beast, 460, 126, .56))
PAGE_GIFT = faces('gold', (golden_cicada, 320, 100, .5))


def bust(name, size):
    """Head and shoulders; they fade at the sides, where the picture ends."""
    a = Silk(size, size)
    fade = a.wash(('#FFFFFF00', *['#FFFFFF'] * 9, '#FFFFFF00'), True)
    a.add('<mask id="sides"><rect width="%d" height="%d" fill="%s"/></mask>' % (size, size, fade)).g('mask="url(#sides)"')
    return a.put(SITTERS[name], size / 2, size * .52, size / 620).end()
