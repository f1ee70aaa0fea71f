"""Signs of fixed size for windows and map: moods, badges of tiers and qualities, stars, medals, arrows, marks over buildings,
the tutorial's hand. Names with a prefix (`sign_`, ...) are free; the others are looked up by the game."""
import math
from functools import partial

from kit.ink import *
from kit.ornament import *
from kit.symbols import NIAN, ROOT, emblem, lobed, petals, star
from ui.features import HAIR, chest, feature, head, swords, tick, turned
from ui.items import QUALITY
from ui.skills import CLASSES, ROOTS

FOLDER = 'icons'


# --- moods, sexes, stars, medals ---------------------------------------------------------------------------------

def mood(colour, eyes, mouth, extra=None):
    """A round face with a topknot."""
    a = Art(96, 96, 4.5).form(ell(48, 14, 12, 10), HAIR, 3, 0, 4.5).form(ell(48, 54, 37, 35), colour, 6, 4)
    a.tube('M36 21Q48 25 60 21', 5, 'red', 3.5).flat(ell(27, 62, 6, 4) + ell(69, 62, 6, 4), 'blush', .85)
    a.line(eyes, 6.5).line(mouth, 5)
    if extra:
        extra(a)
    return a


def tears(a):
    a.form('M29 56Q37 68 29 72Q21 68 29 56zM67 56Q75 68 67 72Q59 68 67 56z', '#A9DDF2', 0, 0, 3.5, 0)


def laugh(a):
    a.form('M34 60H62Q62 78 48 78Q34 78 34 60z', 'redD', 0, 0, 4.5, 0).flat('M40 72q8 -6 16 0q-3 5 -8 5t-8 -5z', 'redL')


# from the lowest to the highest mood
MOODS = (
    partial(mood, '#8FB4CF', 'M25 52L37 47M71 52L59 47', 'M38 76Q48 66 58 76', tears),
    partial(mood, '#C3CBBF', 'M26 50H37M59 50H70', 'M39 72Q48 67 57 72'),
    partial(mood, '#F3DDB0', 'M32 47v7M64 47v7', 'M40 70H56'),
    partial(mood, '#CFE3A4', 'M32 46v7M64 46v7', 'M37 66Q48 77 59 66'),
    partial(mood, '#FBD27A', 'M25 51Q32 42 39 51M57 51Q64 42 71 51', 'M34 60H62', laugh),
)


def sex(colour, sign):
    a = Art(128, 128, 7).form(ell(62, 62, 54), colour, 6, 0)
    return character(a, sign, 62, 60, 72, 'white', mix(colour, .5, 'ink'))


def rating(fill, light=None):
    """A star; without a light tone the place of a star still to be earned."""
    a = Art(72, 72, 5)
    shape = 'M35 6L44 25L65 28L50 43L54 64L35 54L16 64L20 43L5 28L26 25z'
    if light is None:
        return a.form(shape, fill, 5, 0, 4.5, 0)
    return a.form(shape, fill, 5, 4).flat('M33 16L27 29L15 31L27 34z', light)


def medal(count, colour, light, cord):
    """Rank 1, 2 or 3: a pendant of gold, silver or bronze on a silk cord."""
    a = Art(112, 136, 4.5).tube('M55 4V24', 4, cord, 3)
    for x, y in (30, 92), (80, 92), (55, 98):
        silk_tassel(a, x, y, .98, cord)
    a.form(lobed(55, 62, 44, 6, .07), glaze(a, colour), 4, 3).form(ell(55, 62, 32), light, 0, 0, 3, 0)
    return character(ruyi(a, 55, 20, .46, 180, cord, 3), '壹贰叁'[count - 1], 55, 62, 44, 'redD')


# --- badges ------------------------------------------------------------------------------------------------------

def quality(rank):
    """A bead in the colour of the quality with a flower that opens rank by rank."""
    a, colour = Art(160, 160, 5), QUALITY['q%d' % (rank + 1)]
    light = mix(colour, .72, 'white')
    if rank == 5:
        a.form(petals(80, 80, 76, 58, 16), 'goldL', 4, lw=4.5)
    if rank >= 3:
        a.form(petals(80, 80, 68 if rank < 5 else 62, 46, 12 if rank == 4 else 8), 'gold', 5, lw=4.5)
    else:
        a.form(lobed(80, 80, 57, 8, .05) if rank == 2 else ell(80, 80, 55), light if rank else 'white', 5)
    a.form(ell(80, 80, 45), colour, 7, 6)
    flower = petals(80, 80, 34, 13, rank + 2) if rank else ell(80, 80, 13)
    a.form(flower, light, 4, 0, 4, 0)
    return a.form(ell(80, 80, 8), 'gold', 0, 0, 3.5, 0) if rank else a


METALS = {  # tier: metal, light, dark
    '黑铁': ('#6B6A70', '#A9A7AB', '#3E3C43'), '青铜': ('#B5794A', '#E9B886', '#6C4527'),
    '白银': ('#C4CDD0', '#F4F6F0', '#7B8A90'), '黄金': ('gold', 'goldL', 'goldD'),
    '白金': ('#D9E7DF', 'white', '#6D9C92'), '钻石': ('#84CBE4', '#DDF5FA', '#3C7F9E'),
    '大师': ('#9A75C4', '#E0CDF2', '#573A80'), '宗师': ('#D5553C', '#F8B79A', '#8F2C23'),
    '大宗师': ('#4A5C93', '#F6D48A', '#2C3760'), '大陆百强': ('gold', 'white', '#8C2A24'),
}


def tier(rank):
    """The 令牌 of a convention tier; with the rank come tassels, clouds, a jade ring and light."""
    metal, light, dark = list(METALS.values())[rank]
    a = Art(200, 200, 5)
    if rank >= 7:
        radiance(a, 99, 98, 99, ('#F6CE6A',))
    if rank >= 5:
        a.tube(ell(99, 92, 68), 11, 'gold' if rank >= 7 else light, 4).line(ell(99, 92, 68), 2, dark, .5)
    if rank >= 1:
        both_sides(a, lambda: silk_tassel(a.line('M99 34Q36 22 36 80', 4, 'red'), 36, 76, 1.3), 198)
    tablet(at(a, 99, 96, 1.68), '铁铜银金铂钻师宗尊魁'[rank], dark, 'gold' if rank >= 7 else metal, 3, light).end()
    if rank >= 3:
        both_sides(a, lambda: lucky_cloud(a, 54, 164, .62, True, None if rank in (3, 7, 8, 9) else light, dark), 198)
    return ruyi(a, 99, 22, .72, 180).form(ell(99, 23, 6), 'red', 0, 0, 3, 0) if rank >= 8 else a


def realm():
    """The sign of cultivation: the golden pill in its flower."""
    a = Art(160, 160, 5).form(ell(80, 80, 58), 'gold', 6).form(ell(80, 80, 49), '#B5643F', 7, 5, 4, 0)
    at(a, 80, 80).form('M0 38Q-46 34 -42 4Q-20 4 0 38Q20 4 42 4Q46 34 0 38z', 'white', 4, 0, 4)
    a.form('M0 38Q-26 24 -20 6Q0 0 20 6Q26 24 0 38z', 'pink', 4, 0, 4)
    return a.form(ell(0, -12, 23), 'goldL', 7, 6, 4.5).brush((-13, -16, -12, -26, -1, -28, 4), c='white').end()


# --- small signs -------------------------------------------------------------------------------------------------

def root_sign(root):
    """A spirit root beside a name: no gold, little ink."""
    colour, dark, light = ROOT[root]
    a = Art(64, 64, 4).form(ell(31, 31, 26), colour, 3, 0, 4)
    return emblem(a, ROOTS[root], dark, light, 31, 31, .5)


def weapon_sign(symbol):
    a = Art(64, 64, 4).form(plaque(6, 6, 50, 50, 8), 'woodD', 0, 0, 4, 1)
    return emblem(a, symbol, C['ink'], 'goldL', 31, 31, .46)


def token(colour, sign, w=9, c='white'):
    """A round sign with a line drawing."""
    a = Art(72, 72, 4.5).form(ell(35, 35, 29), colour, 4, 3)
    return a.line(sign, w + 5, mix(colour, .65, 'ink')).line(sign, w, c)


def rest_sign():
    return token('blue', '').form('M38 17A18 18 0 1 0 53 41A15 15 0 0 1 38 17z', 'white', 0, 0, 2.5, 0)


def video():
    """On buttons that show a video first: a shadow player's screen."""
    a = Art(72, 72).form(plaque(7, 15, 56, 42, 5), 'paper', 0, 0, 4.5).tube('M7 14H63M7 58H63', 5, 'jade', 3.5)
    return a.form('M28 25L47 36L28 47z', 'red', 0, 0, 3.5, 0)


def padlock():
    """A 长命锁: the body is a 如意 cloud. The shackle stays tall, for that is what says 'locked'."""
    a = Art(72, 84, 4.5).tube('M21 44V22q0 -9 9 -9h11q9 0 9 9V44', 6, 'red', 4)
    a.form('M35 36Q44 30 52 36Q66 35 66 49Q66 62 55 64Q50 75 42 74L35 79L28 74Q20 75 15 64Q5 62 5 49Q5 35 18 36Q26 30 35 36z',
           gilt(a), 0)
    a.line('M22 56q-9 0 -9 -7q1 -6 7 -5q4 2 1 5M49 56q9 0 9 -7q-1 -6 -7 -5q-4 2 -1 5', 2.4, 'goldD')
    return a.flat(ell(35.5, 51, 5.5), 'ink').line('M35.5 52v12', 5.5)


def sundial():
    """A 日晷: time without a clock's hands."""
    a = Art(72, 72, 4).form('M24 50H46L53 66H17z', 'jadeD', 0).form(ell(35, 34, 27, 24), 'stoneL', 4)
    hours = [(math.cos(n * math.pi / 6), math.sin(n * math.pi / 6)) for n in range(12)]
    a.line(''.join(path('M% %L% %', 35 + 15 * x, 34 + 13 * y, 35 + 21 * x, 34 + 18 * y) for x, y in hours), 2.6, 'goldD')
    return a.line('M35 35L23 45', 4, 'stone').tube('M35 35L57 8', 4, 'red', 2.5)


def page_arrow(left=True):
    a = Art(96, 112, 5)
    a.g('' if left else 'transform="translate(96) scale(-1 1)"')
    a.form('M62 10Q74 6 78 16Q62 40 60 56Q62 72 78 96Q74 106 62 102Q28 78 12 56Q28 34 62 10z', 'gold',
           7 if left else 0, 5)
    return a.end()


def order(up):
    """The order of a list: rows and an arrow."""
    a = Art(72, 72, 4.5)
    a.line('M8 18H%dM8 35H28M8 52H%d' % ((18, 38) if up else (38, 18)), 7, 'woodD')
    a.g('' if up else 'transform="translate(0 71) scale(1 -1)"')
    return a.form('M54 8L69 27H60V62H48V27H39z', 'jade', 0, 0, 4.5).end()


def battle_button():
    return Art(112, 112, 5).form(ell(55, 55, 47), 'lacquer', 0, 0, 5).line(ell(55, 55, 39), 3.5, 'gold')


def speed(count):
    """The battle's speed: one or two arrowheads."""
    a = battle_button()
    for x in (43,) if count == 1 else (27, 54):
        a.form(path('M% 35q18 6 30 20q-12 14 -30 20z', x), 'goldL' if count > 1 else 'white', 4, 0, 4)
    return a


def pause(running):
    a = battle_button()
    if running:
        return a.form(round_rect(35, 34, 14, 42, 5) + round_rect(61, 34, 14, 42, 5), 'white', 3, 0, 4)
    return a.form('M42 32Q66 36 80 55Q66 74 42 78z', 'goldL', 4, 0, 4)


def skip():
    a = battle_button()
    return a.form('M28 36L50 55L28 74zM50 36L72 55L50 74zM74 36H84V74H74z', 'white', 0, 0, 4)


# --- on the map --------------------------------------------------------------------------------------------------

def map_bubble(ground, drawing, rim='gold'):
    """A bubble over a building; its tip is at 56,116."""
    a = Art(112, 124)
    a.form('M56 8Q104 8 104 54Q104 92 70 98L56 116L42 98Q8 92 8 54Q8 8 56 8z', ground, 5, 0, 5)
    a.line(ell(56, 53, 38), 3, rim).g('transform="translate(56 53) scale(.64)"')
    drawing(a)
    return a.end()


def big_tick(a):
    tick(a, 0, 8, 1.9)


def hammer(a):
    turned(a, 36).tube('M0 -16V44', 11, 'woodL', 6).form('M-32 -40H26Q38 -28 26 -12H-32z', 'slateL', 7, 4, 6).end()


def site_hammer():
    """It strikes in the dust of a construction site."""
    a = Art(128, 128).g('transform="translate(64 64)"')
    hammer(a)
    return a.end()


def heart(a):
    a.form('M0 42Q-46 12 -42 -14Q-38 -38 -17 -36Q-4 -34 0 -18Q4 -34 17 -36Q38 -38 42 -14Q46 12 0 42z', '#E5687A', 8,
           6, 7)


def dots(a):
    a.flat(ell(-26, 0, 9) + ell(0, 0, 9) + ell(26, 0, 9), 'ink2')


def guide_arrow():
    """Jumps over the building to which a mission leads; the tip is at 56,120."""
    a = Art(112, 128, 6)
    a.form('M38 8Q56 2 74 8V58H102L56 120L10 58H38z', 'red', 9, 6)
    return a.line('M46 16Q56 13 66 16V66H86L56 104L26 66H46z', 4, 'goldL')


def hand():
    """The tutorial's hand; the finger tip is at 24,20."""
    a = Art(168, 184, 6)
    palm = ('M20 12Q34 4 42 20L62 62Q70 50 80 60Q92 52 98 64Q112 62 112 78Q120 100 108 124L66 144'
            'Q44 132 30 104Q20 88 32 84Q42 84 48 94L14 30Q10 18 20 12z')
    a.form(palm, 'skin', 9, 0, 6, **SK).line('M62 62L72 82M80 60L88 78M98 66L102 78', 4.5)
    return a.form('M58 146L114 114L160 174H82z', 'red', 8).tube('M58 146L114 114', 12, 'goldL', 5)


def tap_ring():
    """Spreads from the place to tap."""
    a = Art(128, 128).line(ell(64, 64, 50), 13, 'ink', .35).line(ell(64, 64, 50), 7, 'goldL')
    return a.line(ell(64, 64, 34), 4, 'white')


def hold_ring():
    """Fills while a building is held; a radial image."""
    return Art(128, 128).cord(ell(64, 64, 50), 18, 10, 'jade')


def level_mark(stone, flag):
    """The place of a story on the world map; it stands at 64,116."""
    a = Art(128, 136, 5).shadow(68, 116, 48, 14)
    a.form('M14 104V94H112V104Q106 124 63 124Q20 124 14 104z', mix(stone, .3), 0).form(ell(63, 94, 49, 20), stone, 5, 4)
    a.tube('M63 92V16', 6, 'woodL', 4).form('M66 16Q84 6 110 20L100 36L110 54Q86 44 66 52z', flag, 5, 4)
    return a.form(star(83, 33, 12, 6, 5), 'white', 0, 0, 0, 0)


def room(colour, drawing):
    """What waits behind a way of the secret realm."""
    a = Art(128, 128, 5).form('M64 6L120 34V92L64 120L8 92V34z', 'woodD', 5)
    a.form('M64 18L109 41V85L64 108L19 85V41z', colour, 6, 4, 4, 0).g('transform="translate(64 63) scale(.68)"')
    drawing(a)
    return a.end()


def blades(a):
    swords(a, .96)


def elite(a):
    tablet(at(a, 0, 0, 1.14), '将', 'redD', lw=5).end()


def boss(a):
    emblem(a, NIAN, 'ink', 'goldL', 0, 4, 1.1, '#DE6248')


def last_boss(a):
    a.form(petals(0, 0, 64, 48, 10), 'goldL', 0, 0, 5)
    boss(a)


def tea(a):
    """A rest: a bowl with its lid."""
    a.form('M-44 30H44Q30 44 0 44Q-30 44 -44 30z', 'jade', 0, 0, 5)
    a.form('M-38 -8H38Q34 32 12 34H-12Q-34 32 -38 -8z', 'white', 7, 0, 5.5)
    a.form(ell(0, -34, 9, 7), 'jade', 0, 0, 5).form('M-34 -8Q-26 -30 0 -30Q26 -30 34 -8z', 'white', 5, 0, 5.5)
    a.line('M-28 8Q0 16 28 8', 5, 'blue')


def word(sign, fill, edge):
    """One large character of a battle's result."""
    a = Art(240, 240)
    metal = wash(a, 'white', 'white', fill, mix(fill, .45, 'goldD' if fill == 'goldL' else edge), edge)
    for colour, width, dx in ((mix(edge, .7, 'ink'), 28, 3), (mix(edge, .2, 'ink'), 19, 0), (metal, 5, 0)):
        lettering(a, sign, 118 + dx, 190 + dx, 210, colour, width)
    return a


# --- large pictures ----------------------------------------------------------------------------------------------

def great_drum():
    """The drum that wakes the disciples, to be beaten; its skin is centred at 230,200 with radius 130."""
    a = Art(460, 470, 7).shadow(240, 438, 170, 22)
    for side in ('', 'transform="translate(460) scale(-1 1)"'):
        a.g(side).form('M64 150Q40 120 66 108Q92 112 88 150L112 372L158 430H54L70 372z', 'wood', 10, 0)
        a.form('M40 414H176V440H40z', 'woodD', 0).form(ell(66, 128, 13), 'gold', 4, 0, 5).end()
    a.form('M92 330H368V360H92z', 'wood', 8).form(ell(230, 200, 172), 'red', 14, 8)
    for n in range(20):
        t = math.pi * n / 10
        a.form(ell(230 + 152 * math.sin(t), 200 - 152 * math.cos(t), 8), 'goldL', 0, 0, 4, 0)
    a.form(ell(230, 200, 132), 'gold', 0, 0, 6, 0).form(ell(230, 200, 121), 'white', 12, 0, 5, 0)
    swirl = 'M226 216q-14 4 -16 -12q4 -24 30 -20q28 10 22 42q-14 36 -52 28q-42 -16 -38 -62q14 -50 66 -52'
    return a.line(swirl, 17, 'redL').line(ell(230, 200, 100), 4, 'paper3')


def drumstick():
    """The knob is at 40,40."""
    a = Art(200, 200, 6).tube('M60 60L176 176', 15, 'woodL', 6).tube('M150 150L176 176', 15, 'red', 6)
    return a.form(ell(42, 42, 29), 'redL', 7, 5)


def wheel():
    """The wheel of fortune as a compass of the eight trigrams; field 1 is on top."""
    a = Art(640, 640, 6)
    a.form(ell(318, 318, 304), gilt(a), 0, 0, 6, 2).form(ell(318, 318, 295), 'lacquer', 0, 0, 3, 0)
    x, y = 254 * math.sin(math.pi / 8), 254 * math.cos(math.pi / 8)
    for n, trigram in enumerate((7, 6, 2, 4, 0, 1, 5, 3)):
        field = path('M0 0L% %A254 254 0 0 1 % %z', -x, -y, x, -y)
        turned(a, n * 45, 318, 318).flat(field, wash(a, 'white', '#F6D9A8' if n % 2 else 'jadeL')).line(field, 4, 'gold')
        a.line(''.join(('M-30 %dh60' if trigram >> i & 1 else 'M-30 %dh22m16 0h22') % (-265 - 10 * i) for i in range(3)), 5,
               'goldL')
        ruyi(turned(a, 22.5), 0, -274, .5, lw=2).end().end()
    return a.form(ell(318, 318, 62), gilt(a), 0, 0, 4).form(ell(318, 318, 46), 'red', 5, 0, 3, 0)


def needle():
    """Points at the chosen field of the wheel; the tip is at 48,10."""
    a = Art(96, 120, 6).form('M48 10L78 66Q84 106 48 108Q12 106 18 66z', 'red', 8, 5)
    return a.form(ell(48, 76, 14), 'goldL', 4, 0, 5)


def card_rays(*colours):
    """Light around a card of high quality; the colours take turns."""
    a = Art(280, 280)
    return halo(beams(halo(a, 140, 140, 139, c=colours[0]), 140, 140, 139, colours, 1, 28), 140, 140, 116, c=colours[1])


def upright(name, edge):
    """A name in large characters from top to bottom."""
    a = Art(150, 126 * len(name) + 36)
    for colour, width, d in (('ink', 26, 3), (edge, 15, 0), ('white', 0, 0)):
        for n, sign in enumerate(name):
            lettering(a, sign, 74 + d, 120 + 126 * n + d, 118, colour, width)
    return a


def mail_sign(read):
    """A letter, closed or with its sheet drawn out."""
    a = Art(112, 112, 4.5)
    if not read:
        return envelope(at(a, 55, 55, 1, turn=8)).end()
    at(a, 66, 50, 1, turn=12).form('M-28 -40H28V40H-28z', 'white', 0, 0,
                                   4).line('M-14 -32V32M0 -32V32M14 -32V32', 2, 'redL').end()
    return envelope(at(a, 42, 62, .86, turn=-10), paper='stoneL', red='stoneD').end()


def hills(a):
    a.form('M-52 34L-22 -20L-8 0L12 -40L52 34Q0 46 -52 34z', 'leaf', 8, 4)
    a.form('M12 -40L26 -14L14 -18L6 -8L-2 -14z', 'white', 0, 0, 4)


def team(a):
    head(a, -22, 6, .62, '#7A6450', 'slate'), head(a, 24, 6, .62, '#5A4438', 'red'), head(a, 0, 14, .8)


ROOMS = (('sand', blades), ('jadeL', tea), ('#B9A6D6', elite), ('redD', boss), ('goldL', chest), ('#46324F', last_boss))
BACK = 'M30 22L17 35L30 48M18 35H42Q56 35 54 50'
REFRESH = 'M52 28Q42 14 27 19Q12 28 18 44Q28 58 44 52M54 14V29H39'
PEN = 'M20 52L24 40L46 18L54 26L32 48z'

PICTURES = {
    **{'心情_%d' % n: drawing for n, drawing in enumerate(MOODS, 1)},
    **{name: partial(quality, n) for n, name in enumerate(('普通', '优秀', '卓越', '天骄', '传奇', '天道'))},
    **{name: partial(tier, n) for n, name in enumerate(METALS)},
    '结丹期': realm,
    '性别_男': partial(sex, 'blue', '男'),
    '性别_女': partial(sex, '#D9647A', '女'),
    'star_on': partial(rating, 'gold', 'white'), 'star_hard': partial(rating, 'red', 'pink'),
    'star_off': partial(rating, 'stoneD'), 'star_frame': partial(rating, 'woodD'),
    'medal_1': partial(medal, 1, 'gold', 'goldL', 'red'), 'medal_2': partial(medal, 2, '#AEBDC3', '#EDF1EC', 'blue'),
    'medal_3': partial(medal, 3, '#B5794A', '#EDC195', 'jade'),
    **{'sign_' + root: partial(root_sign, root) for root in ROOTS if root != '无'},
    **{'sign_' + name[0]: partial(weapon_sign, symbol) for name, symbol in CLASSES.items() if name[0] != '无'},
    'sign_yes': partial(token, 'jade', 'M22 36L32 46L50 24'),
    'sign_no': partial(token, 'red', 'M24 24L46 46M46 24L24 46'),
    'sign_add': partial(token, 'jade', 'M35 21V49M21 35H49'), 'sign_minus': partial(token, 'wood', 'M21 35H49'),
    'sign_info': partial(token, 'blue', 'M35 33V49M35 21V21.5', 8),
    'sign_back': partial(token, 'wood', BACK, 7, 'goldL'),
    'sign_refresh': partial(token, 'jade', REFRESH, 6), 'sign_rename': partial(token, 'gold', PEN, 5),
    'sign_clock': sundial,
    'sign_up': partial(token, 'jade', 'M35 51V22M22 34L35 20L48 34', 7),
    'sign_working': partial(token, 'gold', 'M26 50L42 24M30 18L52 30', 9),
    'sign_resting': rest_sign,
    'sign_video': video, 'site_hammer': site_hammer,
    'lock': padlock,
    'arrow_left': page_arrow, 'arrow_right': partial(page_arrow, False),
    'order_up': partial(order, True), 'order_down': partial(order, False),
    'speed_1': partial(speed, 1), 'speed_2': partial(speed, 2),
    'pause_0': partial(pause, True), 'pause_1': partial(pause, False), 'skip': skip,
    'bubble_done': partial(map_bubble, 'goldL', big_tick, 'white'),
    'bubble_heart': partial(map_bubble, 'white', heart),
    'bubble_talk': partial(map_bubble, 'white', dots),
    'guide_arrow': guide_arrow, 'hand': hand, 'tap_ring': tap_ring, 'hold_ring': hold_ring,
    'level_plot': partial(level_mark, 'goldL', 'violet'),
    **{'room_%d' % n: partial(room, *entry) for n, entry in enumerate(ROOMS)},
    'mail_new': partial(mail_sign, False), 'mail_read': partial(mail_sign, True),
    'difficulty_0': partial(feature, 'waterL', hills), 'difficulty_1': partial(feature, 'redD', boss),
    'team': partial(feature, 'sand', team),
    'drum': great_drum, 'drumstick': drumstick, 'wheel': wheel, 'wheel_needle': needle,
    'rays_2': partial(card_rays, '#4F9BE8', '#A9CDEB'), 'rays_3': partial(card_rays, '#B070F0', '#D9BCF6'),
    'rays_4': partial(card_rays, '#FFBE3C', 'goldL'), 'rays_5': partial(card_rays, '#FF7A52', 'goldL', 'jadeL', 'pink'),
    **{'name_' + name: partial(upright, name, edge) for name, edge in (
        ('群英', 'violet'), ('青莲剑客', 'jadeD'), ('白泽仙子', 'blue'), ('天书', 'redD'))},
    **{'result_' + sign: partial(word, sign, 'goldL', 'red') for sign in '胜利'},
    **{'result_' + sign: partial(word, sign, 'stoneL', 'slateD') for sign in '失败'},
    **{'result_' + sign: partial(word, sign, 'white', 'jadeD') for sign in '平局'},
}
