"""Signs of fixed size for windows, HUD and map: feature buttons, moods, badges of realms, tiers and qualities, stars,
medals, arrows, marks over buildings, the tutorial's hand. What stretches is in windows.py.

The drawings of the feature buttons are painted around the point (0, 0) on a disc of radius 57; they may reach a little
over its rim. Names with a prefix (`hud_`, `sign_`, ...) are free; the others are looked up by the game.
"""
import math
from functools import partial

from kit.ink import *
from ui.items import QUALITY, star as four_points
from kit.ornament import *
from ui.skills import CLASSES, NIAN, PERSON, ROOT, ROOTS, emblem, lobed, petals, put, star

FOLDER = 'icons'
HAIR = '#43302E'


# --- small helpers -----------------------------------------------------------------------------------------------

def disc(ground='paper'):
    """The round button of the HUD; draw on it around (0, 0), then end()."""
    return medallion(ground).g('transform="translate(83 82)"')


def turned(a, angle, x=0, y=0, k=1):
    """Opens a group turned around (x, y)."""
    return a.g('transform="translate(%s) rotate(%s) scale(%s)"' % (xy((x, y)), num(angle), k))


def stamp(a, symbol, fill, dark, light, x=0, y=0, k=1):
    """A symbol of skills.py in colours of our own."""
    return a.g('transform="translate(%s) scale(%s)" fill="%s" stroke="%s" stroke-width="4.5" color="%s"' % (
        xy((x, y)), k, col(fill), col(dark), col(light))).add(symbol).end()


def sparks(a, *places, c='white'):
    """Small stars of light, each (x, y, radius)."""
    return a.flat(''.join(four_points(*p) for p in places), c)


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
    a.g('transform="translate(%s) scale(%s)"' % (xy((x, y)), k))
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
    a.g('transform="translate(%s) scale(%s)"' % (xy((x, y)), k))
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
    a.g('transform="translate(%s) scale(%s)"' % (xy((x, y)), k))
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
    stamp(a, PERSON, 'goldL', 'redD', 'white', 0, 0, .62).end()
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
    """The seal of the sect and its print."""
    a.form('M-46 12H46V48H-46z', 'white', 5).form('M-26 20H26V50H-26z', 'red', 0, 0, 0, 0)
    a.form('M-31 6H31V22H-31z', 'red', 4, 0, 4).form('M-34 -12H34V10H-34z', 'jade', 6, 4)
    a.form('M-13 -12Q-6 -20 -12 -26H12Q6 -20 13 -12z', 'jadeD', 0, 0, 4).form(ell(0, -34, 17), 'jadeL', 6, 4)
    a.line('M-15 30H15M-15 40H15M0 30V40', 4, 'white')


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
        a.form('M-14 -54L16 -64Q38 -36 34 -4H-16z', 'redL', 4, 0, 4 / k ** .5).line('M-14 -42L25 -49M-15 -29L31 -34M-15 -16L34 -19', 2.8, 'redD').end()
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
    stamp(a, put(CLASSES['剑类功法']), 'white', 'redD', 'goldL', 10, -13, .5)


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


def cauldron(a):
    """The prize of the convention."""
    a.shadow(3, 48, 40, 6)
    a.tube('M-24 22L-30 46M24 22L30 46', 10, 'goldD', 4).form('M-30 -22V-46H-16V-22zM16 -22V-46H30V-22z', 'gold', 3, 0)
    a.form('M-40 -16H40Q46 30 0 32Q-46 30 -40 -16z', 'gold', 8, 6).form('M-46 -26H46V-12H-46z', 'goldL', 4)
    return a.line('M-28 16V0H-8V16H-20V8M28 16V0H8V16H20V8', 3.5, 'goldD')


def nian(a):
    stamp(a, NIAN, '#DE6248', 'ink', 'goldL', 0, 2, 1.08)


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
    a.form('M-38 -40H38V40H-38z', gilt(a), 0).line('M-30 -30H30V30H-30z', 2.5, 'red').tube('M-46 -42H46M-46 42H46', 7, 'redD', 4)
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
    '通行证': ('paper', pass_token), '仙门大会': ('#F3C3AE', cauldron),
    '挑战': ('#F3C3AE', challenge), '年兽': ('goldL', nian),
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


def padlock():
    """A 长命锁: the body is a 如意 cloud. The shackle stays tall, for that is what says 'locked'."""
    a = Art(72, 84, 4.5).tube('M21 44V22q0 -9 9 -9h11q9 0 9 9V44', 6, 'red', 4)
    a.form('M35 36Q44 30 52 36Q66 35 66 49Q66 62 55 64Q50 75 42 74L35 79L28 74Q20 75 15 64Q5 62 5 49Q5 35 18 36Q26 30 35 36z', gilt(a), 0)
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


def speed(count):
    """The battle's speed: one or two arrowheads."""
    a = Art(112, 112, 5).form(ell(55, 55, 47), 'lacquer', 0, 0, 5).line(ell(55, 55, 39), 3.5, 'gold')
    for x in (43,) if count == 1 else (27, 54):
        a.form(path('M% 35q18 6 30 20q-12 14 -30 20z', x), 'goldL' if count > 1 else 'white', 4, 0, 4)
    return a


def pause(running):
    a = Art(112, 112, 5).form(ell(55, 55, 47), 'lacquer', 0, 0, 5).line(ell(55, 55, 39), 3.5, 'gold')
    if running:
        return a.form(round_rect(35, 34, 14, 42, 5) + round_rect(61, 34, 14, 42, 5), 'white', 3, 0, 4)
    return a.form('M42 32Q66 36 80 55Q66 74 42 78z', 'goldL', 4, 0, 4)


def skip():
    a = Art(112, 112, 5).form(ell(55, 55, 47), 'lacquer', 0, 0, 5).line(ell(55, 55, 39), 3.5, 'gold')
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
    return Art(128, 128).line(ell(64, 64, 50), 18).line(ell(64, 64, 50), 10, 'jade')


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
    stamp(a, NIAN, '#DE6248', 'ink', 'goldL', 0, 4, 1.1)


def last_boss(a):
    a.form(petals(0, 0, 64, 48, 10), 'goldL', 0, 0, 5)
    boss(a)


def tea(a):
    """A rest: a bowl with its lid."""
    a.form('M-44 30H44Q30 44 0 44Q-30 44 -44 30z', 'jade', 0, 0, 5).form('M-38 -8H38Q34 32 12 34H-12Q-34 32 -38 -8z', 'white', 7, 0, 5.5)
    a.form(ell(0, -34, 9, 7), 'jade', 0, 0, 5).form('M-34 -8Q-26 -30 0 -30Q26 -30 34 -8z', 'white', 5, 0, 5.5).line('M-28 8Q0 16 28 8', 5, 'blue')


def word(sign, fill, edge):
    """One large character of a battle's result."""
    a, style = Art(240, 240), 'font-family="LXGW WenKai" font-weight="bold" font-size="210" text-anchor="middle"'
    metal = wash(a, 'white', 'white', fill, mix(fill, .45, 'goldD' if fill == 'goldL' else edge), edge)
    for colour, width, dx in ((mix(edge, .7, 'ink'), 28, 3), (mix(edge, .2, 'ink'), 19, 0), (metal, 5, 0)):
        a.add('<text x="%d" y="%d" %s fill="%s" stroke="%s" stroke-width="%d">%s</text>' % (
            118 + dx, 190 + dx, style, colour, colour, width, sign))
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
        a.line(''.join(('M-30 %dh60' if trigram >> i & 1 else 'M-30 %dh22m16 0h22') % (-265 - 10 * i) for i in range(3)), 5, 'goldL')
        ruyi(turned(a, 22.5), 0, -274, .5, lw=2).end().end()
    return a.form(ell(318, 318, 62), gilt(a), 0, 0, 4).form(ell(318, 318, 46), 'red', 5, 0, 3, 0)


def needle():
    """Points at the chosen field of the wheel; the tip is at 48,10."""
    a = Art(96, 120, 6).form('M48 10L78 66Q84 106 48 108Q12 106 18 66z', 'red', 8, 5)
    return a.form(ell(48, 76, 14), 'goldL', 4, 0, 5)


def quest(paint):
    """The entry of a way to fight, a hand scroll: what awaits there stands on the right, the title has its mist on the left."""
    from paintings import screens                                     # late: it draws with half the library
    view = screens.Scene(1020, 340)
    paint(view, screens)
    view.flat('M0 0H560V340H0z', gradient(view, 'mist', (.25, 'paper', .94), (1, 'paper', 0), run='x2="1" y2="0"'))
    a = Art(1020, 340, prefix='scroll').form('M16 14H1004V324H16z', 'paper', 0, 0, 4.5, 1.5, inside=view.body()
                                             + stroke('M0 18H1020M0 320H1020', 18, 'lacquer') + stroke('M0 28H1020M0 310H1020', 2.5, 'gold'))
    return both_sides(a, lambda: a.form(round_rect(8, 3, 16, 333, 6), 'gold', 0, 0, 4, 0).form(round_rect(4, 13, 24, 313, 5), 'redD', 5, 3, 4, 0), 1020)


def quest_journey(a, S):
    a.sky('#8CC0C8', (110, '#CDE4D8'), (200, '#F6EBC8')).sun(600, 110, 40).peaks(270, '#8DB5AC', (420, 2, .8), (930, 1, .62, 1))
    a.peaks(300, '#5E9488', (700, 0, .56), (150, 2, .6)).band(268, '#A9BF8A', wave=6)
    a.flat('M470 340Q640 290 790 268H850Q760 300 700 340z', 'sand').put(S.D['牌坊'], 820, 276, .8).put(S.N['松树'], 950, 310, .95, True)
    a.stand(S.wear(S.BOY, S.clothes.sword, view='back', legL=14, legR=-12), 650, 304, .68, True).put(S.crane, 500, 84, .36)


def quest_training(a, S):
    a.sky('#D99A62', (110, '#F0C88C'), (200, '#FBE9C0')).sun(760, 150, 70).peaks(280, '#C4946C', (470, 2, .8), (960, 0, .6))
    a.band(264, '#B5A568', wave=5).put(S.N['竹丛'], 950, 306, 1).put(S.N['竹丛_小'], 530, 286, .9)
    dummy(at(a, 850, 222, 1.5))
    a.end().stand(S.wear('mm 4 3 8 8', S.clothes.spear, armL=60, foreL=40, armR=-40, foreR=-10, spear=64, legL=16, legR=-18), 680, 302, .8, True)


def quest_convention(a, S):
    a.sky('#C9604A', (110, '#EBA06C'), (200, '#F8D9A0')).rays(750, 190, 420, 18, 'white', .4).peaks(270, '#B9705A', (400, 2, .8), (960, 0, .55))
    for x, c in (540, 'red'), (950, 'blue'):
        a.put(S.flag(c), x, 280, .9)
    a.form('M440 292H1030V350H440z', 'redD', 0, 0, 4).form('M510 262H1030V298H440z', 'stoneL', 5, 0, 4)
    pose = dict(armL=60, foreL=50, armR=-50, foreR=-20, sword=70, legL=16, legR=-18)
    a.stand(S.wear('gg 5 7 8 2', S.clothes.sword, **pose), 660, 288, .74, True).stand(S.wear('mm 2 6 3 1', S.clothes.sword, **pose), 850, 288, .74)


def quest_tower(a, S):
    a.sky('#4F86B0', (110, '#93C0D6'), (220, '#E0EEE6')).halo(780, 170, 170, c='white', op=.6).peaks(320, '#6F9CB8', (480, 2, .9), (960, 1, .6))
    for root, x, y, k in ('木', 620, 320, .36), ('火', 930, 320, .36), ('金', 780, 336, .52):
        a.put(S.props.TOWER[root], x, y, k)
    a.mist((560, 340, 2, .6), (950, 346, 2, .6, 1), (760, 362, 2, .5))


def quest_realm(a, S):
    S.secret_realm(at(a, 150, -6, .88).flat('M-180 0H0V400H-180z', '#272E50'))
    a.end()


def mail_sign(read):
    """A letter, closed or with its sheet drawn out."""
    a = Art(112, 112, 4.5)
    if not read:
        return envelope(at(a, 55, 55, 1, turn=8)).end()
    at(a, 66, 50, 1, turn=12).form('M-28 -40H28V40H-28z', 'white', 0, 0, 4).line('M-14 -32V32M0 -32V32M14 -32V32', 2, 'redL').end()
    return envelope(at(a, 42, 62, .86, turn=-10), paper='stoneL', red='stoneD').end()


def hills(a):
    a.form('M-52 34L-22 -20L-8 0L12 -40L52 34Q0 46 -52 34z', 'leaf', 8, 4)
    a.form('M12 -40L26 -14L14 -18L6 -8L-2 -14z', 'white', 0, 0, 4)


def team(a):
    head(a, -22, 6, .62, '#7A6450', 'slate'), head(a, 24, 6, .62, '#5A4438', 'red'), head(a, 0, 14, .8)


QUESTS = quest_journey, quest_training, quest_convention, quest_tower, quest_realm      # in the order of QuestType
ROOMS = (('sand', blades), ('jadeL', tea), ('#B9A6D6', elite), ('redD', boss), ('goldL', chest), ('#46324F', last_boss))
BACK = 'M30 22L17 35L30 48M18 35H42Q56 35 54 50'
REFRESH = 'M52 28Q42 14 27 19Q12 28 18 44Q28 58 44 52M54 14V29H39'
PEN = 'M20 52L24 40L46 18L54 26L32 48z'

PICTURES = {
    **{'hud_' + name: partial(feature, *entry) for name, entry in HUD.items()},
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
    'difficulty_0': partial(feature, 'waterL', hills), 'difficulty_1': partial(feature, 'redD', nian),
    'team': partial(feature, 'sand', team),
    'drum': great_drum, 'drumstick': drumstick, 'wheel': wheel, 'wheel_needle': needle,
    **{'quest_%d' % n: partial(quest, paint) for n, paint in enumerate(QUESTS)},
    **{'result_' + sign: partial(word, sign, 'goldL', 'red') for sign in '胜利'},
    **{'result_' + sign: partial(word, sign, 'stoneL', 'slateD') for sign in '失败'},
    **{'result_' + sign: partial(word, sign, 'white', 'jadeD') for sign in '平局'},
}


# --- draws: light behind a drawn card, names of the featured --------------------------------------------------------------

def card_rays(*colours):
    """Light around a card of high quality; the colours take turns."""
    a = Art(280, 280)
    return halo(beams(halo(a, 140, 140, 139, c=colours[0]), 140, 140, 139, colours, 1, 28), 140, 140, 116, c=colours[1])


def upright(name, edge):
    """A name in large characters from top to bottom."""
    a, style = Art(150, 126 * len(name) + 36), 'font-family="LXGW WenKai" font-weight="bold" font-size="118" text-anchor="middle"'
    for colour, width, d in ((C['ink'], 26, 3), (col(edge), 15, 0), (C['white'], 0, 0)):
        for n, sign in enumerate(name):
            a.add('<text x="%d" y="%d" %s fill="%s" stroke="%s" stroke-width="%d" stroke-linejoin="round">%s</text>' % (
                74 + d, 120 + 126 * n + d, style, colour, colour, width, sign))
    return a


PICTURES.update({
    'rays_2': partial(card_rays, '#4F9BE8', '#A9CDEB'), 'rays_3': partial(card_rays, '#B070F0', '#D9BCF6'), 'rays_4': partial(card_rays, '#FFBE3C', 'goldL'),
    'rays_5': partial(card_rays, '#FF7A52', 'goldL', 'jadeL', 'pink'),
    **{'name_' + name: partial(upright, name, edge) for name, edge in (
        ('群英', 'violet'), ('青莲剑客', 'jadeD'), ('白泽仙子', 'blue'), ('天书', 'redD'))},
})


def site_hammer():
    """It strikes in the dust of a construction site."""
    a = Art(128, 128).g('transform="translate(64 64)"')
    hammer(a)
    return a.end()


PICTURES.update(site_hammer=site_hammer)


def video():
    """On buttons that show a video first: a shadow player's screen."""
    a = Art(72, 72).form(plaque(7, 15, 56, 42, 5), 'paper', 0, 0, 4.5).tube('M7 14H63M7 58H63', 5, 'jade', 3.5)
    return a.form('M28 25L47 36L28 47z', 'red', 0, 0, 3.5, 0)


PICTURES.update(sign_video=video)
