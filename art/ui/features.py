"""The round buttons of the HUD's features. Each is painted around the point (0, 0) on a disc of radius 57, and may reach a
little over its rim."""
import math
from functools import partial

from kit.ink import *
from kit.ornament import *
from kit.symbols import PERSON, emblem, lobed, put, star
from ui import items
from ui.skills import CLASSES

FOLDER = 'icons'
HAIR = '#43302E'


# --- small helpers -----------------------------------------------------------------------------------------------

def disc(ground='paper'):
    """The round button of the HUD; draw on it around (0, 0), then end()."""
    return medallion(ground).g('transform="translate(83 82)"')


def turned(a, angle, x=0, y=0, k=1):
    """Opens a group turned around (x, y)."""
    return a.g('transform="translate(%s) rotate(%s) scale(%s)"' % (xy((x, y)), num(angle), k))


def sparks(a, *places, c='white'):
    """Small stars of light, each (x, y, radius)."""
    return a.flat(''.join(items.star(*p) for p in places), c)


def tick(a, x, y, k=1, c='jade'):
    """A thick tick with an ink edge."""
    return a.tube(path('M% %l% % % %', x - 16 * k, y, 12 * k, 13 * k, 22 * k, -27 * k), 9 * k, c, 4)


def plus(a, x, y, r=15, c='jade'):
    """A round plus, for the lower right corner of a button's drawing."""
    a.form(ell(x, y, r), c, 3, 2, 4)
    return a.line(path('M% %v%M% %h%', x, y - r * .5, r, x - r * .5, y, r), r * .36, 'white')


def swords(a, k=1, blade='#DCE6E4'):
    """Two crossed swords, points up."""
    for angle in (-42, 42):
        turned(a, angle, 0, 4, k)
        a.form('M-5 16H5V40H-5z', 'red', 0, 0, 4).form(ell(0, 43, 6), 'gold', 0, 0, 4)
        a.form('M0 -56L9 -44L7 14H-7L-9 -44z', blade, 4, 0, 4).line('M0 -42V8', 2.5, 'slate')
        a.form('M-18 9Q0 16 18 9L16 19Q0 25 -16 19z', 'gold', 0, 0, 4).end()
    return a


def head(a, x=0, y=0, k=1, hair=HAIR, ribbon='jade', eyes='M-13 6v7M13 6v7', mouth='M-5 22Q0 27 5 22', skin='skin'):
    """The head of a disciple; eyes and mouth are lines."""
    a.moved((x, y), k)
    a.form(ell(0, -39, 13, 11), hair, 4, 0, 4.5)
    a.form('M-39 10Q-44 -32 0 -34Q44 -32 39 10Q40 32 28 36H-28Q-40 32 -39 10z', hair, 5, 0, 4.5)
    a.form('M-30 2Q-30 -18 0 -18Q30 -18 30 2Q33 36 0 38Q-33 36 -30 2z', skin, 5, 0, 4, 0, **SK)
    a.flat(ell(-20, 20, 6, 4) + ell(20, 20, 6, 4), 'blush', .8)
    a.line(eyes, 7).line(mouth, 3.6)
    a.form('M-33 12Q-38 -28 0 -29Q38 -28 33 12Q25 4 22 -8Q8 2 -6 -9Q-18 2 -24 0Q-28 8 -33 12z', hair, 0, 0, 4, 0)
    a.tube('M-13 -31Q0 -27 13 -31', 6, ribbon, 4)
    return a.end()


def hall(a, x=0, y=0, k=1):
    """The great hall from the front."""
    a.moved((x, y), k)
    a.form('M-34 42V6H34V42z', 'red', 0, 0, 4).form('M-42 40H42V50H-42z', 'stoneL', 4, 0, 4)
    a.form('M-10 40V16H10V40z', 'woodD', 0, 0, 4, 0).flat('M-27 16h9v16h-9zM18 16h9v16h-9z', 'goldL')
    roof = 'M-10 -36H10Q20 -10 52 2Q50 14 38 12H-38Q-50 14 -52 2Q-20 -10 -10 -36z'
    rows = stroke('M-6 -34Q-12 -10 -26 14M6 -34Q12 -10 26 14M0 -34V14', 4, 'jadeD')
    a.form(roof, 'jade', 5, 0, 4, inside=rows).tube('M-40 10Q0 14 40 10', 4, 'gold', 3.5)
    return a.tube('M-14 -37Q0 -33 14 -37', 7, 'gold', 4).end()


def coin(a, x, y, r=16):
    """A round coin with a square hole."""
    a.form(ell(x, y, r), 'gold', r * .2, r * .15, 4)
    return a.form(path('M% %h%v%h%z', x - r * .3, y - r * .3, r * .6, r * .6, -r * .6), 'goldD', 0, 0, 3, 0)


def ingot(a, x=0, y=0, k=1):
    """A boat-shaped piece of gold."""
    a.moved((x, y), k)
    a.form('M-26 -2Q-24 -34 0 -34Q24 -34 26 -2z', 'goldL', 5, 0, 4.5)
    a.form('M-50 -20Q-36 -2 -26 -2Q0 10 26 -2Q36 -2 50 -20Q52 12 30 28Q0 36 -30 28Q-52 12 -50 -20z', 'gold', 7, 5, 4.5)
    return a.end()


# --- feature buttons: the sect -----------------------------------------------------------------------------------

def disciples(a):
    head(a, 0, 6, 1.1)


def bag(a):
    a.shadow(3, 46, 38, 7)
    a.form('M-16 -14Q-30 -42 -20 -45Q-9 -36 0 -45Q9 -36 20 -45Q30 -42 16 -14z', 'jadeL', 5)
    a.form('M-16 -16Q-50 6 -45 32Q-40 49 0 49Q40 49 45 32Q50 6 16 -16z', 'jade', 8, 5)
    a.tube('M-18 -15Q0 -8 18 -15', 6, 'gold', 4).tube('M12 -10Q28 -4 27 12', 4, 'gold', 3.5)
    a.form(ell(27, 16, 6), 'red', 0, 0, 4)
    return a.line('M-2 22q-9 1 -9 -7q2 -11 14 -10q13 3 11 16q-4 13 -20 12q-17 -4 -16 -18', 4.5, 'goldL')


def build(a):
    hall(a, -4, -2, .88)
    turned(a, 38, 24, 20)
    a.tube('M0 -8V32', 8, 'woodL', 4).form('M-20 -22H16Q24 -14 16 -4H-20z', 'slateL', 5, 3, 4.5).end()


def edit(a):
    """A building that can be moved."""
    a.form('M-54 18L-4 -8L46 18L-4 44z', 'grass', 0).line('M-32 18L-4 3L24 18L-4 33z', 4, 'white')
    hall(a, -4, -10, .72)
    a.form(ell(27, 27, 21), 'gold', 3, 2, 4)
    for angle in (0, 90, 180, 270):
        turned(a, angle, 27, 27).flat('M-2.5 0V-8H-7L0 -17L7 -8H2.5V0z', 'white').end()


def recruit(a):
    turned(a, -9, -4, 0)
    a.form('M-32 -44H32V44H-32z', 'red', 6, 4).line('M-24 -36H24V36H-24z', 3.5, 'goldL')
    emblem(a, PERSON, 'redD', 'white', 0, 0, .62, 'goldL').end()
    plus(a, 32, 30, 18)


def board(a):
    """Tasks pinned to a board."""
    a.tube('M-34 -20V48M34 -20V48', 8, 'wood')
    a.form('M-44 -34H44V28H-44z', 'woodL', 6, 4).form('M-50 -44Q0 -56 50 -44L46 -32H-46z', 'redD', 4)
    turned(a, -5, -18, -4)
    a.form('M-15 -19H15V19H-15z', 'white', 3, 0, 4).line('M-8 -8H8M-8 1H8M-8 10H2', 3.5, 'ink2').end()
    turned(a, 6, 19, -2).form('M-14 -17H14V18H-14z', 'paper2', 3, 0, 4)
    a.form(ell(0, 4, 8), 'red', 0, 0, 0, 0).line('M-7 -8H7', 3.5, 'ink2').end()


def manage(a):
    """The seal of the sect, lifted off its print."""
    turned(a, 10, -14, 26).form('M-34 -20H34V24H-34z', 'white', 4, 0, 4.5).flat('M-24 -12H14V16H-24z', 'red')
    a.line('M-16 -5H6M-16 9H6M-5 -5V9', 4, 'white').end()
    turned(a, 28, 14, -14)
    a.form('M-28 18H28V28H-28z', 'red', 0, 0, 4).form('M-28 -12H28V18H-28z', 'jade', 6, 5)
    return a.form('M-11 -12Q-20 -42 0 -42Q20 -42 11 -12z', 'jadeL', 5, 3).end()


def chest(a):
    casket(a.shadow(3, 46, 46, 7))


def abacus(a):
    a.shadow(3, 46, 46, 6)
    turned(a, -7)
    a.form(round_rect(-47, -37, 94, 76, 9), 'wood', 6, 4).form(round_rect(-37, -27, 74, 56, 4), 'paper2', 4, 0, 4, 0)
    a.line('M-22 -27V29M0 -27V29M22 -27V29', 4, 'woodD').tube('M-37 -8H37', 4, 'woodL', 3.5)
    for x, rows in ((-22, (-18, 4, 20)), (0, (-18, 10, 22)), (22, (-18, 3, 14))):
        for y in rows:
            a.form(ell(x, y, 10, 6), 'red' if y < 0 else 'gold', 0, 0, 3.5, 0)
    a.end()


def ship(a):
    """A junk."""
    for x, k in (-26, .62), (10, 1):
        at(a, x, 12, k).tube('M0 -66V4', 4, 'woodD', 3)
        a.form('M-14 -54L16 -64Q38 -36 34 -4H-16z', 'redL', 4, 0, 4 / k ** .5)
        a.line('M-14 -42L25 -49M-15 -29L31 -34M-15 -16L34 -19', 2.8, 'redD').end()
    a.form('M-54 2Q-30 18 26 14L32 2H52Q48 38 24 42H-24Q-46 34 -54 2z', 'wood', 6).line('M-42 20Q0 30 44 20', 3.5, 'gold')
    both_sides(a, lambda: lucky_cloud(a, 22, 44, .44, fill='white', curl='slateL', lw=3.5))


def home(a):
    hall(a, 6, 12, .8)
    a.tube('M34 -28Q0 -56 -34 -26', 9, 'gold', 4).form('M-46 -38L-20 -30L-42 -8z', 'gold', 0, 0, 4)


def research(a):
    """竹简, half unrolled."""
    a.shadow(3, 46, 46, 6)
    turned(a, -8)
    for n, x in enumerate(range(-46, 28, 15)):
        a.form(round_rect(x, -38 + n % 2 * 2, 15, 76, 4), 'goldL' if n % 2 else 'sand', 0, 0, 3.5, 0)
        a.line(path('M% -13v5m0 6v4m0 6v%', x + 7.5, 2 + n * 2 % 5), 4, 'woodD')
    a.form(round_rect(24, -42, 24, 86, 8), 'woodL', 5, 3, 4).line('M36 -38V40', 2.5, 'wood')
    a.line('M-46 -24H48M-46 26H48', 4, 'red').end()
    return sparks(a, (-36, -42, 11))


# --- feature buttons: skills and battle --------------------------------------------------------------------------

def skill_book(a):
    a.shadow(4, 48, 36, 6)
    turned(a, 9)
    a.form('M-32 -44H34V46H-32z', 'white', 0).line('M-24 41H32M-24 36H32', 2.5, 'paper3')
    a.form('M-36 -48H30V34H-28Q-36 36 -36 44z', 'blue', 7, 5)
    a.form('M-8 -38H16V4H-8z', 'white', 3, 0, 4).line('M4 -30V-4M-3 -22H11M-2 -12H10', 4, 'ink')
    a.line('M-27 -46V32', 3.5, '#8FB6D6').line('M-27 -34H-36M-27 -12H-36M-27 10H-36', 3.5, 'goldL').end()


def campaign(a):
    """A war flag."""
    a.tube('M-26 -46V50', 7, 'woodL', 4).form(ell(-26, -50, 7), 'gold', 0, 0, 4)
    a.form('M-22 -40Q4 -52 22 -40Q36 -32 50 -38L38 -12L48 14Q30 22 14 12Q-4 4 -22 14z', 'red', 7, 5)
    emblem(a, put(CLASSES['剑类功法']), 'redD', 'goldL', 10, -13, .5, 'white')


def challenge(a):
    swords(a, 1)
    tablet(at(a, 0, 6, .74), '战', 'red', lw=5.5).end()


def dummy(a):
    """A straw man for training."""
    a.shadow(3, 52, 24, 5).tube('M0 10V50', 9, 'wood', 4).tube('M-44 -10H44', 9, 'woodL', 4)
    a.form('M-26 -16Q0 -26 26 -16L22 32Q0 40 -22 32z', 'sand', 7, 4)
    a.form('M-16 -20Q-24 -50 0 -52Q24 -50 16 -20Q0 -14 -16 -20z', 'goldL', 6, 4)
    a.tube('M-16 -20Q0 -13 16 -20', 5, 'red', 4)
    a.form(ell(0, 9, 15), 'white', 0, 0, 4).line(ell(0, 9, 8), 5, 'red')
    a.line('M-36 -16V-4M36 -16V-4M-9 -46L-5 -38M4 -48L4 -39', 3.5, 'woodD')


def nian(a):
    """The year beast: a red face with one horn in a golden mane."""
    a.form(lobed(0, 4, 52, 12, .07), 'gold', 5, 4, 5)
    a.form('M-11 -30Q-8 -50 0 -62Q8 -50 11 -30z', 'goldL', 3, 0, 4.5)
    a.form('M0 -32Q36 -34 38 -6Q45 10 34 28Q20 44 0 44Q-20 44 -34 28Q-45 10 -38 -6Q-36 -34 0 -32z', 'red', 4, 0, 4.5)
    a.form(ell(-16, -2, 10) + ell(16, -2, 10), 'white', 0, 0, 3.5).flat(ell(-13, -1, 5) + ell(13, -1, 5), 'ink')
    a.line('M-30 -17L-9 -11M30 -17L9 -11', 8, 'jadeD').flat(ell(0, 10, 9, 6), 'goldL')
    a.form('M-26 19Q0 26 26 19Q22 37 0 37Q-22 37 -26 19z', 'white', 0, 0, 4).line('M-9 24V35M9 24V35', 3)


def drum(a):
    a.shadow(3, 48, 42, 7)
    a.form('M-44 -8Q-50 18 -36 40Q0 56 36 40Q50 18 44 -8z', 'red', 9, 0)
    a.line('M-41 30Q0 48 41 30', 6, 'goldD').line('M-41 30Q0 48 41 30', 6.5, 'gold').add(
        '<path d="M-41 30Q0 48 41 30" fill="none" stroke="%s" stroke-width="3" stroke-dasharray=".1 11"/>' % C['ink'])
    a.form(ell(0, -8, 45, 17), 'gold', 0).form(ell(0, -9, 37, 12), 'white', 4, 0, 4, 0)
    for angle, x in ((-52, -22), (52, 22)):
        turned(a, angle, x, -30).tube('M0 -24V12', 6, 'woodL', 4).form(ell(0, 16, 8), 'redL', 0, 0, 4).end()


def scroll(a):
    """The list of tasks."""
    a.form('M-32 -38H32V38H-32z', 'white', 6)
    a.line('M2 -18H22M2 2H22M2 22H14', 5, 'ink2').tube('M-42 -40H42M-42 40H42', 9, 'wood', 4)
    for y in (-18, 2):
        tick(a, -16, y, .56)
    a.form(ell(-14, 23, 5), 'red', 0, 0, 3.5)


def renown(a):
    """A name on a 匾额."""
    a.line('M-26 -26L0 -50L26 -26', 4, 'red')
    both_sides(a, lambda: silk_tassel(a, 34, 22, .8))
    a.form(plaque(-50, -28, 100, 56, 6), gilt(a), 0).form(plaque(-42, -20, 84, 40, 5), 'redD', 0, 0, 3, 0)
    character(character(a, '声', -18, 0, 34, 'goldL'), '望', 18, 0, 34, 'goldL')


# --- feature buttons: the world ----------------------------------------------------------------------------------

def world(a):
    a.form('M-50 -32L-18 -42L16 -32L50 -42V32L16 42L-18 32L-50 42z', 'paper2', 5)
    a.flat('M-18 -42L16 -32V42L-18 32z', 'sand', .8)
    a.form('M-40 18L-26 -14L-17 2L-8 -20L10 18z', 'leaf', 5, 0, 4).line('M16 -30V40M-18 -8V30', 2.5, 'paper3')
    a.line('M6 28Q20 30 26 14', 4.5, 'red').form('M27 10Q10 -10 27 -26Q44 -10 27 10z', 'red', 4, 0, 4)
    return a.flat(ell(27, -10, 5), 'white')


def stars(a):
    a.form(star(-30, 16, 20, 10, 5) + star(30, 16, 20, 10, 5), 'gold', 4, 0, 4)
    return a.form(star(0, -6, 38, 18, 5), 'goldL', 7, 0)


# --- feature buttons: post, calendar, festivals ------------------------------------------------------------------

def letter(a):
    envelope(at(a, -14, 2, .86, turn=-18), paper='paper2').end()
    envelope(at(a, 8, 0, 1, turn=8)).end()


def calendar(a):
    a.shadow(3, 48, 40, 6)
    a.form(round_rect(-40, -38, 80, 86, 8), 'white', 6)
    a.form('M-40 -12V-30Q-40 -38 -32 -38H32Q40 -38 40 -30V-12z', 'red', 4)
    a.tube('M-20 -48V-30M20 -48V-30', 6, 'gold', 4)
    a.flat(''.join('M%s %sh12v10h-12z' % (x, y) for x in (-29, -6, 17) for y in (-2, 16, 33) if y < 33 or x < 0),
           'paper3')
    tick(a, 10, 26, 1.15)


def pass_token(a):
    silk_tassel(a, 36, 2, 1.1).line('M0 -40Q34 -58 36 4', 3.5, 'red')
    tablet(at(a, -4, 0, 1.04, turn=-6), '通', 'jadeD').end()


def lantern(a):
    a.tube('M0 -56V-40M0 38V56', 5, 'gold', 4)
    a.form('M-30 -34H30Q56 0 30 34H-30Q-56 0 -30 -34z', 'red', 8, 6)
    a.line('M-12 -33Q-28 0 -12 33M12 -33Q28 0 12 33', 4, 'goldL')
    a.form('M-20 -42H20V-32H-20zM-20 32H20V42H-20z', 'gold', 0)


def gift(colour='red'):
    return lambda a: bundle(a.shadow(3, 47, 42, 6), colour)


def newcomer(a):
    """Seven days of welcome: a peach blossom."""
    gift('jade')(a)
    a.form(''.join(ell(24 + 10 * math.sin(t), 22 - 10 * math.cos(t), 9) for t in (0, 1.26, 2.51, 3.77, 5.03)), 'pink',
           0, 0, 4, 1)
    return a.flat(ell(24, 22, 13), 'pink').flat(ell(24, 22, 5), 'gold')


def gong(a):
    a.tube('M-36 46V-38H36V46', 7, 'wood', 4).tube('M-44 -38H44', 7, 'red', 4).line('M-14 -34V-18M14 -34V-18', 4, 'red')
    a.form(ell(0, 6, 28), 'gold', 7, 6).line(ell(0, 6, 15), 4, 'goldD')
    turned(a, -40, 22, 26).tube('M0 0V22', 6, 'woodL', 4).form(ell(0, -4, 10), 'redL', 3, 0, 4).end()


def podium(a):
    """金榜."""
    a.form('M-38 -40H38V40H-38z', gilt(a), 0).line('M-30 -30H30V30H-30z', 2.5, 'red')
    a.tube('M-46 -42H46M-46 42H46', 7, 'redD', 4)
    character(a, '榜', 0, 0, 46, 'redD')


# --- feature buttons: trade and draws ----------------------------------------------------------------------------

def stall(a):
    """A shop under its tiles."""
    a.form('M-36 -14H36V46H-36z', 'woodD', 0).form('M-40 -14h9v60h-9zM31 -14h9v60h-9z', 'red', 0, 0, 4, 0)
    halo(a, 0, 12, 32, c='goldL')
    ingot(a, 0, 16, .54).form('M-44 32H44V47H-44z', 'wood', 3)
    rows = stroke(''.join(path('M% -44L% -6', n * 9, n * 14) for n in range(-3, 4)), 3.5, 'jadeD')
    a.form('M-28 -42H28Q34 -22 56 -24Q52 -8 38 -8H-38Q-52 -8 -56 -24Q-34 -22 -28 -42z', 'jade', 3, inside=rows)
    a.tube('M-33 -48Q-30 -42 -24 -42H24Q30 -42 33 -48', 5, 'gold', 3.5)


def treasure(a):
    a.shadow(3, 46, 46, 7)
    ingot(a, -18, 16, .74), ingot(a, 20, 18, .74), ingot(a, 0, -8, .86)
    return sparks(a, (-34, -28, 9), (36, -22, 7))


def draw_skill(a):
    halo(a, 0, -4, 58, c='goldL')
    turned(a, -12, -14, 8).form('M-22 -32H20V34H-22z', 'violet', 6, 4).line('M-14 -30V32', 3, 'goldL').end()
    turned(a, 10, 12, 8).form('M-22 -34H22V34H-22z', 'blue', 6, 4).form('M-4 -24H12V8H-4z', 'white', 0, 0, 4)
    a.line('M-14 -32V32', 3, 'goldL').end()
    return sparks(a, (-28, -34, 12), (32, -38, 9))


def robe(a):
    a.line('M0 -34V-44Q0 -54 10 -50', 4.5, 'woodD').tube('M-32 -30L0 -38L32 -30', 6, 'woodL', 4)
    a.form('M-14 -34L-46 -18L-52 22L-36 26L-28 4L-34 46Q0 54 34 46L28 4L36 26L52 22L46 -18L14 -34L0 -14z', 'pink', 8, 4)
    a.line('M-14 -34L8 4M14 -34L-4 -4', 6, 'white').form('M-28 4Q0 10 28 4V17Q0 23 -28 17z', 'red', 3, 0, 4)
    return a.line('M-30 38Q0 46 30 38', 4, 'gold')


def money_tree(a):
    a.form('M-24 22H24L17 48H-17z', 'redL', 6).tube('M0 22Q4 4 0 -22M0 6L-18 -8M2 0L20 -12', 7, 'wood', 4)
    a.form('M0 -54Q24 -54 24 -34Q46 -32 42 -12Q32 6 12 -6Q0 4 -12 -6Q-32 6 -42 -12Q-46 -32 -24 -34Q-24 -54 0 -54z',
           'leaf', 7, 5)
    coin(a, -24, -12, 11), coin(a, 24, -14, 11), coin(a, 0, -32, 12)


def exchange(a):
    coin(a, 0, 0, 25)
    for angle in (0, 180):
        turned(a, angle)
        a.tube('M-36 20Q-50 -26 -8 -40', 9, 'jade', 4).form('M-14 -56L12 -42L-10 -24z', 'jade', 0, 0, 4).end()


def privilege(a):
    tablet(at(a, 0, 0, 1.08, turn=8), '特', 'violet').end()


# --- feature buttons: the game itself ----------------------------------------------------------------------------

def incense(a):
    """Time is told by a stick of incense; a gust makes it burn faster."""
    a.shadow(3, 49, 34, 5).tube('M-18 36L-22 48M18 36L22 48', 6, 'goldD', 4).tube('M0 12V-24', 5, 'red', 3.5)
    both_sides(a, lambda: a.tube('M-28 22Q-44 20 -38 6', 4, 'gold', 3.5))
    a.form('M-28 14Q-38 42 0 42Q38 42 28 14z', 'gold', 6, 4, 4).form(round_rect(-32, 7, 64, 10, 4), 'goldL', 0, 0, 4)
    halo(a, 0, -28, 22, c='redL').form('M2 -50Q16 -32 8 -24Q0 -18 -8 -24Q-14 -34 2 -50z', '#F0833F', 0, 0, 3.5, 0)
    for x in 16, 31:
        a.tube(path('M% -30l11 12l-11 12', x), 5, 'jade', 3.5)


# name: (colour of the disc, drawing)
HUD = {
    '弟子': ('jadeL', disciples), '背包': ('paper', bag), '建造': ('waterL', build), '编辑': ('waterL', edit),
    '招募': ('paper', recruit), '功法': ('paper', skill_book), '出征': ('waterL', campaign), '任务': ('waterL', scroll),
    '邮件': ('jadeL', letter), '商城': ('waterL', stall), '活动': ('goldL', lantern), '签到': ('jadeL', calendar),
    '通行证': ('paper', pass_token), '挑战': ('#F3C3AE', challenge), '年兽': ('goldL', nian),
    '震天鼓': ('sand', drum), '世界': ('waterL', world), '返回宗门': ('waterL', home),
    '星星': ('#B9CFE2', stars), '交易阁': ('paper', abacus), '委托板': ('jadeL', board), '蓬莱岛': ('waterL', ship),
    '藏宝阁': ('goldL', chest), '宗门管理': ('paper', manage), '研究': ('jadeL', research),
    '七日迎新': ('paper', newcomer), '礼包': ('paper', gift()), '声望': ('jadeL', renown), '充值': ('#F3C3AE', treasure),
    '抽功法': ('#DCD2EA', draw_skill), '华服': ('waterL', robe), '基金': ('paper', money_tree),
    '兑换': ('paper', exchange), '特权卡': ('goldL', privilege),
    '排行榜': ('waterL', podium), '公告': ('jadeL', gong), '加速': ('paper', incense),
}


def feature(ground, drawing):
    a = disc(ground)
    drawing(a)
    return a.end()


PICTURES = {'hud_' + name: partial(feature, *entry) for name, entry in HUD.items()}
