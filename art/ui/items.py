"""Item icons (the object alone, in the middle 120 of 160 x 160 pixels) and the quality tiles they sit on.

Families are one function with arguments: `cultivation_pill`, `gourd`, `forget_soup`, `speed_charm`, `essence`,
`loose_page`, `recruit_token`, `privilege_card`. The white signs on them are the symbols of kit/symbols.py.
"""
import math
from functools import partial

from kit import ornament
from kit.ink import *
from kit.ornament import (at, bank_note, both_sides, bundle, casket_body, casket_clasp, casket_lid_open, fret_corners,
                          glaze, lucky_cloud, ruyi, silk_tassel, tablet, wash)
from kit.symbols import BELL, LOTUS, MOON, NOTE, PERSON, SUN, SWORD, emblem, part, put, rod
from ui.skills import CLASSES

FOLDER = 'items'
QUALITY = dict(q1='#C9BFA6', q2='#86B68C', q3='#74A0C8', q4='#A88BC6', q5='#E6B552', q6='#DB6F54')   # 凡 良 优 珍 极 神
FIVE = 'white', 'jade', 'blue', 'red', 'gold'      # the five elements: metal, wood, water, fire, earth


def icon():
    """The canvas of an item."""
    return Art(160, 160, 5)


def ground(a, x=80, y=132, rx=44, ry=9):
    """The shadow under an object: draw it first."""
    a.shadow(x, y, rx, ry)


def spark(a, x, y, r=9):
    """A white star of light; at most two in a picture."""
    a.flat(star(x, y, r), 'white')


def star(x, y, r):
    """A star with four hollow sides."""
    return path('M% %q1 % % %q% 1 % %q-1 % % %q%-1 % %z',
                x, y - r, r - 1, r, r, 1 - r, -r, r, 1 - r, -r, -r, r - 1, r, -r)


def scaled(k, x=80, y=80):
    """Decorator that shrinks a drawing towards (x, y), to keep it clear of the tile's rim."""
    def wrap(draw):
        def drawing(*args, **kwargs):
            a = draw(*args, **kwargs)
            a.out = ['<g transform="translate(%s) scale(%s)">' % (xy((x * (1 - k), y * (1 - k))), k), *a.out, '</g>']
            return a
        return drawing
    return wrap


def turned(a, angle, x=80, y=80):
    """Opens a group turned by `angle` around a point; end() closes it."""
    return a.g('transform="rotate(%s %s)"' % (num(angle), xy((x, y))))


def sign(a, symbol, x, y, k=.6, colour='ink', light='goldL', turn=0):
    """A white symbol of kit/symbols.py with the radius 44 * k, edged in a dark tone of the colour below it."""
    return emblem(a, put(symbol, 0, 0, turn, k / .8), mix(colour, .6, 'ink'), light, x, y, .8)


def snowflake():
    """A symbol as in kit/symbols.py."""
    def at(r, t):
        return r * math.sin(t), -r * math.cos(t)
    turns = [math.pi * k / 3 for k in range(6)]
    return rod(''.join(path('M0 0L%M%L%L%', at(44, t), at(38, t - .42), at(23, t), at(38, t + .42)) for t in turns), 8)


SNOW = snowflake()


def tile(quality):
    """The square behind an item; the highest quality has gold corners."""
    a, c, d = icon(), QUALITY[quality], round_rect(6, 6, 148, 148, 14)
    ornament.halo(a.flat(d, wash(a, mix(c, .16), c, mix(c, .25, 'white'))), 80, 80, 72, c='white', op=.7)
    a.line(d, 4, mix(c, .6, 'ink'))
    rich = quality == 'q5'
    return a.line(fret_corners(15, 15, 130, 130, 11), 3 if rich else 2, 'goldL' if rich else 'white', 1 if rich else .6)


# --- raw materials -----------------------------------------------------------------------------------------------

def spirit_stone():
    a = icon()
    ground(a)
    a.form('M34 92L48 68L64 78L70 118L50 130L36 120z', 'jade', 5, cls='k1',
           inside=area('M34 92L48 68L52 96L50 130L30 120z', 'jadeL', .7))
    a.form('M100 84L118 66L132 88L126 120L110 131L96 118z', 'jade', 5, cls='k1',
           inside=area('M100 84L118 66L112 96L110 131L90 118z', 'jadeL', .7))
    a.form('M58 58L82 22L108 56L106 116L84 134L60 118z', 'jade', 0, cls='k1',
           inside=area('M58 58L82 22L80 66L84 134L56 120z', 'jadeL')
           + area('M80 66L108 56L110 116L84 134z', 'shade', .3) + area('M58 58L82 22L80 66z', 'white', .6))
    a.line('M60 59L80 67L106 57M80 67L84 130', 3, 'jadeD')
    spark(a, 116, 42)
    return a


def mending_stone():
    """A piece of jade in the colours of dawn, melted to mend the sky; a golden cloud clings to it."""
    a = icon()
    ground(a)
    jade = gradient(a, 'dawn', (0, '#FFE9A8', 1), (.3, '#F59A8C', 1), (.62, '#A87FD6', 1), (1, '#4FA8C8', 1),
                    run='x1=".2" x2=".7" y2="1"')
    facets = area('M88 16L70 58L38 62L56 30zM70 58L62 104L30 100L38 62z', 'white',
                  .38) + area('M104 66L126 58L132 102L100 134L98 108z', 'shade', .22)
    facets += stroke('M88 16L70 58L62 104L70 134M70 58L104 66L98 108L62 104M104 66L88 16', 2.5, 'white', .75)
    a.form('M30 100L38 60L58 30L88 16L114 32L126 60L130 102L102 132H60z', jade, 0, inside=facets)
    lucky_cloud(a, 62, 122, .72, lw=4.5)
    spark(a, 70, 58, 15)
    spark(a, 130, 30, 9)
    return a


def bands(x, step, slant=0):
    """Five upright stripes in the colours of the elements, for the precious kinds of a material."""
    return ''.join(area(path('M% 0h%l% 160h%z', x + step * n, step, slant, -step), c) for n, c in enumerate(FIVE))


def spirit_wood(five=False):
    a = icon()
    ground(a, 78, 130, 50)
    turned(a, -24, 80, 84)
    grain = area(brush(46, 74, 80, 68, 108, 76, 3) + brush(52, 92, 84, 88, 116, 94, 3), 'woodD')
    a.form('M30 60h92q14 24 0 48h-92q-12-24 0-48z', 'wood', 9, 6, inside=bands(44, 15) + grain if five else grain)
    a.form(ell(32, 84, 15, 24), 'sand', 0, 3, heavy=0)
    rings = 'gold' if five else 'jade'
    a.line(ell(32, 84, 8.5, 14), 3, rings).line(ell(32, 84, 2.5, 5), 3, rings).end()
    a.tube('M96 56Q104 42 116 36', 4, 'woodD', 3)
    a.form('M112 40Q112 18 136 18Q138 40 112 40z', 'gold' if five else 'jade', 4, 3, 4, cls='k1')
    a.form('M106 46Q126 40 136 54Q120 66 106 46z', 'red' if five else 'jade', 4, 2, 4, cls='k1')
    return a


def stone_block(five=False):
    a = icon()
    ground(a, 84, 128, 50)
    left = right = top = ''
    if five:
        left = area('M26 62L58 78L44 120L26 110z', 'jade') + stroke('M58 76L44 122', 6, 'goldL')
        right = area('M100 78L134 62V112L112 122z', 'red') + stroke('M100 76L112 124', 6, 'goldL')
        top = area('M26 62L80 34L94 41L62 80z', 'white') + stroke('M94 41L62 80', 6, 'goldL')
    a.form('M26 62L80 88V138L26 110z', 'blue' if five else 'stone', 0, inside=left)
    a.form('M80 88L134 62V110L80 138z', 'gold' if five else 'stone', 0,
           inside=right + area('M80 88L134 62V112L80 138z', 'shade', .32))
    a.form('M26 62L80 34L134 62L80 88z', 'stoneL', 0, heavy=0, inside=top)
    if five:
        spark(a, 76, 60, 12)
        return a
    a.brush((38, 80, 46, 82, 54, 90, 2.5), (40, 98, 52, 104, 60, 104, 2.5), (62, 108, 66, 116, 70, 118, 2.5),
            (96, 96, 104, 94, 112, 84, 2.5), (62, 60, 76, 56, 90, 60, 2.5), c='ink2')
    return a.flat('M30 66L78 42L84 45L36 69z', 'white', .6)


def ingot(a, x, y, front, top):
    """A bar of metal seen from its long side; (x, y) is the upper left corner of its front."""
    a.form(path('M% %h46l9 28h-64z', x, y), front, 5, 0, inside=area(path('M% %l12 0l-8 30h-14z', x, y), 'white', .2))
    a.form(path('M% %l7-13h32l7 13z', x, y), top, 0, heavy=0)


def dark_iron(five=False):
    a = icon()
    ground(a, 82, 130, 56)
    fronts = ('blue', 'jade', 'red') if five else ('#414C5E',) * 3
    tops = ('white', 'goldL', 'gold') if five else ('slateL',) * 3
    for (x, y), front, top in zip(((26, 100), (90, 100), (58, 59)), fronts, tops):
        ingot(a, x, y, front, top)
    if five:
        spark(a, 116, 48)
    return a


def rice_sack():
    a = icon()
    ground(a)
    folds = brush(58, 68, 46, 96, 50, 124, 3) + brush(104, 68, 116, 96, 110, 124, 3)
    a.form('M44 58Q28 92 34 120Q40 134 80 134Q120 134 126 120Q132 92 116 58z', '#E3C794', 9, 5,
           inside=area(folds, 'soil', .8))
    a.form('M40 58Q48 34 80 32Q112 34 120 58Q104 70 80 70Q56 70 40 58z', 'white', 4)
    grains = (60, 52), (76, 44), (92, 50), (104, 56), (74, 60), (90, 62), (58, 61)
    a.flat(''.join(ell(x, y, 4.5, 2.6) for x, y in grains), 'paper3')
    a.tube('M42 62Q60 74 80 74Q100 74 118 62', 6, 'red', 4).form(ell(80, 102, 16), 'red', 0, 0, 3.5)
    a.brush((69, 101, 80, 99, 91, 101, 2.6), (80, 90, 81, 102, 80, 114, 2.6), (72, 92, 74, 95, 77, 98, 2.4),
            (88, 92, 86, 95, 83, 98, 2.4), (79, 103, 76, 108, 71, 111, 2.4), (81, 103, 84, 108, 89, 111, 2.4),
            c='goldL')
    return a


def wheat():
    a = icon()
    ground(a, 82, 136, 36)
    a.form('M54 136Q70 114 70 96H92Q92 114 108 134Q80 142 54 136z', 'goldD', 6,
           inside=stroke('M68 140Q78 118 77 98M94 140Q84 118 85 98', 3, 'goldL'))
    a.tube('M78 98L44 70M82 98L116 70M80 98V70', 5, 'goldD', 3)
    for turn in (-50, 50, -26, 26, 0):
        turned(a, turn, 80, 100)
        a.form('M80 18Q94 32 93 52Q92 70 80 84Q68 70 67 52Q66 32 80 18z', 'gold', 4, 3, 4)
        a.line('M70 40L80 48L90 40M69 54L80 62L91 54M80 28V78', 3, 'goldD').end()
    return a.tube('M66 101Q80 107 95 101', 7, 'red', 4)


def spirit_herb():
    a = icon()
    ground(a, 80, 136, 34)
    a.tube('M72 124Q62 134 50 132M86 124Q98 138 110 132', 3, 'sand', 3)
    a.form('M66 98H94Q102 116 90 128L80 140L70 128Q58 116 66 98z', 'sand', 6, 3,
           inside=stroke('M62 112h14M98 120H82', 3, 'soil'))
    for turn in (-66, 66, -33, 33):
        turned(a, turn, 80, 104)
        a.form('M80 104Q58 78 80 32Q102 78 80 104z', 'jade', 5, 4, 4.5).line('M80 92V56', 3, 'jadeD').end()
    a.tube('M80 100V44', 4, 'jadeD', 3)
    for x, y in ((68, 40), (92, 40), (80, 26), (80, 48)):
        a.form(ell(x, y, 10), 'red', 3, 3, 4)
    return a


@scaled(.9, 66)
def spirit_fish():
    a = icon()
    ground(a, 84, 134, 40)
    turned(a, -24, 80, 82)
    a.form('M112 82Q124 56 148 48Q138 80 148 116Q122 108 112 82z', 'gold', 6, 3, 4.5)
    a.form('M60 60Q74 32 108 42Q100 54 100 66z', 'gold', 5, 3, 4.5)
    scales = ''.join(stroke(path('M% %q10 9 0 18', x, y), 3, 'jadeD')
                     for x, y in ((66, 62), (66, 80), (82, 70), (82, 88), (98, 62), (98, 80)))
    a.form('M16 84Q34 50 76 52Q108 56 122 82Q106 112 72 114Q34 114 16 84z', 'jade', 8, 5,
           inside=area('M10 88Q40 104 122 86V120H10z', 'white') + scales + area('M10 50H48Q60 82 46 120H10z', 'jadeL'))
    a.form('M64 96Q84 96 90 116Q70 120 58 106z', 'gold', 3, 2, 4)
    a.flat(ell(36, 78, 6), 'ink').flat(ell(34, 76, 2.2), 'white')
    return a.end()


def marrow_wash():
    a = icon()
    ground(a, 82, 134, 42)
    a.form('M66 34H94V54Q122 64 122 96Q122 132 80 132Q38 132 38 96Q38 64 66 54z', 'waterL', 8, 0,
           inside=area('M30 84q14-10 26-2t26 0t24 0t24 4v60H30z', 'violet')
           + area(ell(66, 104, 6) + ell(92, 96, 4.5) + ell(84, 116, 5), 'white', .7)
           + area(brush(50, 108, 42, 84, 62, 68, 6), 'white', .8))
    a.form('M66 14Q80 10 94 14L91 36H69z', 'woodL', 5, 3)
    return a.tube('M64 45Q80 51 96 45', 7, 'red', 4)


def star_sand():
    a = icon()
    ground(a, 80, 134, 48)
    turned(a, 12, 88, 50)
    a.form('M88 16L99 39L124 42L106 59L110 84L88 72L66 84L70 59L52 42L77 39z', 'goldL', 6, 0, 4.5).end()
    grains = (46, 92), (62, 80), (80, 94), (97, 84), (114, 94)
    a.form('M26 104Q28 84 48 74Q62 66 80 72Q98 66 114 76Q132 84 134 104z', '#4B5FA0', 7, 5,
           inside=area(''.join(star(x, y, 6) for x, y in grains), 'goldL'))
    return a.form('M20 100H140Q136 130 106 134H54Q24 130 20 100z', 'gold', 7, 4,
                  inside=stroke('M18 114h124', 4, 'goldD'))


# --- food and worked goods ---------------------------------------------------------------------------------------

def bowl(a, colour, content, band='white'):
    """A bowl with its content level with the rim; what towers over it is drawn between this and `bowl_front`."""
    a.form('M58 120H102V136H58z', colour, 4)
    a.form('M22 76H138Q136 112 108 126H52Q24 112 22 76z', colour, 8, 5, inside=stroke('M20 98Q80 112 140 98', 5, band))
    a.form(ell(80, 76, 58, 14), content, 0, heavy=0)


def steam(a, *places, c='white'):
    """Curls of steam above a hot dish, each drawn upwards from (x, y)."""
    for x, y in places:
        a.line(path('M% %q-9-9 0-17t0-17', x, y), 5, c, .95)


def rice_bowl():
    a = icon()
    ground(a, 82, 136, 44)
    bowl(a, 'blue', 'white')
    a.form('M28 76Q30 32 80 30Q130 32 132 76Q106 88 80 88Q54 88 28 76z', 'white', 7)
    grains = (50, 62), (66, 50), (84, 42), (102, 54), (114, 68), (88, 62), (68, 70), (98, 76), (46, 74)
    a.flat(''.join(ell(x, y, 5, 2.8) for x, y in grains), 'paper3')
    return a.form(ell(80, 34, 9, 8), 'red', 3, 2, 4)


@scaled(.94, 80, 110)
def noodles():
    a = icon()
    ground(a, 82, 136, 44)
    bowl(a, 'red', 'sand', 'goldL')
    a.form('M62 78V26Q80 16 98 26V78Q80 86 62 78z', 'goldL', 6,
           inside=stroke('M71 18V90M80 18V90M89 18V90', 3, 'goldD'))
    a.tube('M34 40L138 18M34 30L138 12', 4.5, 'wood', 4)
    a.form(ell(44, 77, 16, 8), 'white', 0, 0, 4, 0).flat(ell(44, 76, 7, 4), 'gold')
    a.form('M104 78Q110 62 128 66Q126 80 104 78z', 'jade', 3, 0, 4)
    return a


@scaled(.92)
def fish_soup():
    a = icon()
    ground(a, 82, 136, 50)
    steam(a, (50, 54), (74, 46))
    a.form('M96 78Q96 56 90 44Q104 36 112 50Q122 32 138 34Q132 56 118 66Q112 72 112 80z', 'jade', 6, 3,
           inside=stroke('M100 48L106 62M126 42L112 60', 3, 'jadeD'))
    a.tube('M26 92Q8 92 12 106Q18 112 30 108M134 92Q152 92 148 106Q142 112 130 108', 6, 'soil', 4.5)
    a.form('M20 80H140Q142 116 118 132H42Q18 116 20 80z', 'soil', 8, 5, inside=stroke('M18 100h124', 5, 'sand'))
    a.form(ell(80, 80, 60, 13), 'paper', 0, heavy=0)
    a.form('M92 80Q94 70 104 70Q114 70 118 80z', 'jade', 0, 0, 0, 0)
    return a.flat(ell(46, 80, 6, 3) + ell(66, 86, 6, 3) + ell(74, 75, 5, 2.5), 'leaf')


def ointment():
    a = icon()
    ground(a, 82, 134, 50)
    a.form('M104 84Q102 50 136 34Q146 66 122 88z', 'jade', 5, 4).line('M112 82Q118 62 130 48', 3, 'jadeD')
    a.form('M28 84V116Q28 134 80 134Q132 134 132 116V84z', 'white', 8, 0,
           inside=stroke('M24 106Q80 122 136 106', 10, 'jade'))
    a.form(ell(80, 84, 52, 15), 'paper2', 0, heavy=0)
    return a.form('M38 84Q44 64 66 64Q64 46 84 38Q80 52 92 60Q114 66 122 84Q80 100 38 84z', 'leaf', 6, 4, 4.5,
                  inside=stroke('M58 74q18 10 40-2', 4, 'grass'))


def wood_carving():
    """A rabbit cut from spirit wood."""
    a = icon()
    ground(a, 82, 136, 48)
    a.form('M30 120H130V136H30z', 'woodD', 4, 3)
    a.form(ell(118, 98, 11), 'woodL', 4, 3)
    a.form('M62 58Q42 40 50 16Q68 24 72 52zM74 54Q66 30 82 12Q96 30 86 58z', 'woodL', 5, 4)
    a.form('M38 74Q38 50 66 50Q90 50 92 70Q122 76 120 104Q118 122 98 122H50Q46 110 56 98Q38 94 38 74z', 'woodL', 8, 5,
           inside=stroke('M84 92q20-8 24 12q0 8-6 14M74 100q6 12-2 20', 3.5, 'wood')
           + area(brush(94, 84, 106, 88, 112, 98, 3), 'wood'))
    return a.brush((50, 74, 54, 68, 60, 74, 4), (38, 82, 43, 86, 48, 83, 3))


def steady_cube():
    a = icon()
    ground(a, 84, 132, 50)
    a.form('M28 52L80 78V138L28 110z', 'jade', 0, inside=stroke('M30 56L78 80V134L30 108z', 9, 'gold')
           + stroke('M42 78L66 90M42 90L66 102M42 102L66 114', 6, 'white'))
    a.form('M80 78L132 52V110L80 138z', 'jade', 0, inside=stroke('M82 80L130 56V108L82 134z', 9, 'gold')
           + stroke('M94 90L103 85.5M109 82.5L118 78M94 102L118 90M94 114L103 109.5M109 106.5L118 102', 6,
                    'white')
           + area('M80 78L132 52V112L80 138z', 'shade', .3))
    a.form('M28 52L80 26L132 52L80 78z', 'jadeL', 0, heavy=0, inside=stroke('M30 52L80 28L130 52L80 76z', 9, 'goldL'))
    return a.form(ell(80, 52, 15, 8), 'white', 0, 0, 4, 0)


# --- pills, potions, charms --------------------------------------------------------------------------------------

def dish(a, colour, light):
    """The little dish on which pills lie."""
    a.form('M26 100H134Q128 132 96 134H64Q32 132 26 100z', colour, 7, 4)
    a.form(ell(80, 100, 54, 13), light, 0, heavy=0)


def lotus(a, petals, colour, tip=78):
    """Petals of a lotus seat, given by their angles; `tip` is the y of an upright one."""
    petal = path('M80 134Q48 116 80 %Q112 116 80 134z', tip)
    for turn in petals:
        turned(a, turn, 80, 130).form(petal, colour, 5, 4, 4.5).end()


def halo(a, x, y, r):
    """The golden ring behind the most precious things."""
    a.tube(ell(x, y, r), 7, 'goldL', 4)


def cultivation_pill(rank, ball, seat, light):
    """Its rank, 1 to 4, shows in the golden waves and in the seat: a dish, a lotus, a lotus with a halo."""
    a = icon()
    ground(a, 80, 134, 46)
    if rank == 4:
        halo(a, 80, 64, 50)
    if rank > 2:
        lotus(a, (-68, 68), seat)
    else:
        dish(a, seat, light)
    waves = ''.join('M38 %dq14-14 28-3q10-14 26-3q12-8 30 3' % y for y in range(80 + rank * 5, 80 - rank * 7, -14))
    a.form(ell(80, 67 - rank // 3 * 5, 31 + rank * 2), ball, 9, 6, cls='k1', inside=stroke(waves, 5, 'goldL'))
    a.flat(ell(66, 50 - rank // 3 * 5, 8, 5.5), 'white', .9)
    if rank > 2:
        lotus(a, (-38, 38, 0), seat, 90)
    return a


def source_pills():
    a = icon()
    ground(a, 80, 134, 46)
    dish(a, 'jade', 'jadeL')
    for x, y in ((80, 52), (55, 86), (105, 86)):
        a.form(ell(x, y, 25), 'red', 7, 5, inside=stroke(path('M%q12-12 24 0t26 0', (x - 25, y + 8)), 4.5, 'goldL'))
        a.flat(ell(x - 9, y - 11, 6, 4), 'white', .9)
    return a


def bone_pill():
    """A medicine jar with a bone on it."""
    a = icon()
    ground(a, 82, 136, 42)
    a.form('M52 56H108Q126 72 126 98Q126 128 104 136H56Q34 128 34 98Q34 72 52 56z', 'white', 9, 5)
    ends = ''.join(ell(x, y, 10) for x in (-23, 23) for y in (-9, 9))
    a.g('transform="translate(79 100) rotate(-38)"').flat(ends, 'red').line('M-23 0H23', 13, 'red').end()
    a.form('M80 18Q104 18 108 46L120 66Q108 62 100 70Q90 62 80 70Q70 62 60 70Q52 62 40 66L52 46Q56 18 80 18z',
           'red', 6, 5)
    return a.tube('M51 49Q80 57 109 49', 6, 'gold', 4)


@scaled(.94, 70, 110)
def ascension_pill():
    """The dragon's body passes behind the pill and comes back in front of it."""
    a = icon()
    ground(a, 80, 138, 46)
    a.g('transform="translate(3 8) scale(.95)"')
    a.tube('M42 116Q10 82 42 50Q68 28 104 44', 16, 'jade', 4.5)
    a.form(ell(78, 86, 37), 'red', 9, 6, inside=stroke('M36 74q14-14 28-2q10-14 26-2q12-8 30 2', 5, 'goldL'))
    a.flat(ell(62, 68, 7, 5), 'white', .9)
    a.tube('M42 116Q78 138 112 112Q134 92 126 62', 16, 'jade', 4.5)
    a.line('M48 115Q80 130 107 107Q126 90 121 66', 4, 'goldL')
    a.form('M44 106Q26 106 14 128Q30 126 34 138Q50 134 54 122z', 'gold', 4, 2, 4)
    a.form('M122 22L146 24L138 36L153 46L138 54L146 70L122 68z', 'gold', 4, 0, 4.5)
    a.tube('M112 24Q114 8 134 8M119 13L112 5', 4.5, 'goldL', 3.5).tube('M74 36Q58 30 54 44', 3.5, 'goldL', 3.5)
    a.form('M68 42Q66 28 80 29Q88 31 94 31Q100 16 116 18Q136 22 136 44Q134 66 114 68Q104 66 100 60Q84 64 74 56'
           'Q82 50 92 50Q78 52 68 42z', 'jade', 5, 4, 4.5)
    a.flat(ell(108, 36, 6), 'white').flat(ell(106, 37, 3.4), 'ink')
    return a.brush((96, 30, 106, 26, 118, 32, 4)).flat(ell(76, 36, 2), 'ink').end()


VEINS = rod('M-20 -32L18 -13L-18 11L20 34', 9, 1) + ''.join(
    part(ell(x, y, 12)) for x, y in ((-20, -32), (18, -13), (-18, 11), (20, 34)))          # channels of the breath


@scaled(.95, 80, 110)
def gourd(colour, symbol=VEINS, trim='red', precious=False):
    """The flask of the awakening pills."""
    a = icon()
    ground(a, 82, 136, 42)
    if precious:
        halo(a, 80, 72, 52)
    a.tube('M80 20Q94 8 106 18', 5, 'woodD', 3)
    a.form('M70 16H90V30H70z', 'woodL', 4, 2, 4.5)
    a.form('M70 28Q54 34 54 51Q54 62 63 68Q38 78 38 102Q38 136 80 136Q122 136 122 102Q122 78 97 68Q106 62 106 51'
           'Q106 34 90 28z', colour, 9, 6)
    sign(a, symbol, 79, 103, .6, colour)
    a.tube('M60 69Q80 77 100 69', 8, trim, 4)
    return a.form('M98 70Q116 74 118 92L108 88L102 98Q100 82 92 74z', trim, 4, 0, 4)


@scaled(.9, 80, 110)
def forget_soup(rank, colour, soup):
    """The soup of oblivion with the red lily that grows on its river."""
    a = icon()
    ground(a, 82, 136, 44)
    a.line('M50 58q-10-9 0-18t0-18M72 54q-8-7 0-14t0-14', 6, soup, .95)
    a.tube('M112 80Q106 62 112 46', 4, 'jade', 3)
    petals = 'M112 46Q94 46 88 30M112 46Q100 34 104 16M112 46Q124 34 124 14M112 46Q130 46 138 30M112 46Q130 56 142 50'
    a.tube(petals, 5.5, 'red', 4)
    bowl(a, colour, soup, 'goldL' if rank > 2 else 'white')
    a.line('M48 77Q58 70 76 73Q88 78 74 81Q64 82 64 78', 3.5, 'white', .9)
    if rank > 1:
        a.form(ell(80, 108, 11), 'goldL', 0, 0, 4).flat(ell(80, 108, 4), 'red')
    if rank > 3:
        a.tube('M24 86Q4 84 10 102Q18 112 32 106M136 86Q156 84 150 102Q142 112 128 106', 6, 'gold', 4.5)
    return a


@scaled(.92)
def speed_charm(paper, full=1, symbol=None, clouds=None):
    """A paper charm, the strong ones on clouds; `full` is the red part of its dial; many hours have a symbol instead."""
    a = icon()
    ground(a, 82, 138, 32)
    if clouds:
        both_sides(a, lambda: lucky_cloud(a, 34, 104, .62, False, clouds, 'goldD'), 160)
    turned(a, 6)
    a.form('M46 18H114V132L102 124L91 134L80 124L69 134L58 124L46 132z', paper, 7, 5,
           inside=stroke('M55 14V120M105 14V120M40 28H120', 3.5, 'red'))
    a.brush((66, 108, 80, 102, 94, 108, 5), (70, 117, 80, 113, 90, 117, 4), c='red')
    if symbol:
        a.form(ell(80, 68, 29), 'red', 0, 0, 4.5, 0)
        return sign(a, symbol, 80, 68, .54, 'red').end()
    a.form(ell(80, 68, 27), 'white', 0, 0, 4.5, 0)
    if full == 1:
        a.flat(ell(80, 68, 20), 'red')
    else:
        x, y = 80 + 20 * math.sin(2 * math.pi * full), 68 - 20 * math.cos(2 * math.pi * full)
        a.flat(path('M80 68V48A20 20 0 0 1 %z', (x, y)), 'red')
    return a.line('M80 45V50M80 86V91M57 68H62M98 68H103', 3).line('M80 68V50', 4).end()


@scaled(.95, 60)
def paper_double():
    """A paper man who fights in somebody's place."""
    a = icon()
    ground(a, 82, 138, 34)
    turned(a, 8)
    a.form('M80 14Q98 14 98 34Q98 46 90 50L92 56H136V78H106L116 134H88L80 112L72 134H44L54 78H24V56H68L70 50'
           'Q62 46 62 34Q62 14 80 14z', 'white', 7)
    a.brush((72, 62, 80, 58, 88, 62, 4), (70, 72, 80, 68, 90, 72, 4), (80, 56, 81, 74, 80, 92, 4), c='red').end()
    return sign(a, SWORD, 134, 52, .8, light='gold', turn=14)


# --- skills: books, pages, essences ------------------------------------------------------------------------------

GRADES = dict(玄级='#6A5AA0', 地级='#C77F3C', 天级='#58AEC9')
WEAPONS = '剑枪弓拳术'


@scaled(.92, 80, 90)
def essence(grade, weapon):
    """A drop of skill: the colour and the setting tell the grade, the sign the weapon."""
    a = icon()
    ground(a, 80, 136, 38)
    if grade == '天级':
        a.form('M44 112Q10 104 8 64Q22 74 32 74Q20 56 26 36Q42 62 56 72zM116 112Q150 104 152 64Q138 74 128 74'
               'Q140 56 134 36Q118 62 104 72z', 'goldL', 5, 0, 4.5)
    a.form('M80 12Q96 38 112 58A43 43 0 1 1 48 58Q64 38 80 12z', GRADES[grade], 9, 6,
           inside=area(ell(80, 92, 34), 'white', .16))
    sign(a, CLASSES[weapon + '类功法'], 80, 89, .76, GRADES[grade], mix(GRADES[grade], .6, 'white'))
    if grade != '玄级':
        a.form('M80 138Q38 142 30 104Q44 104 52 114Q60 124 80 126Q100 124 108 114Q116 104 130 104Q122 142 80 138z',
               'gold', 5, 3, 4.5)
    return a


def loose_page(grade, count):
    """Torn pages of a skill book, more of them for a higher grade."""
    a = icon()
    ground(a, 82, 136, 42)
    for n in range(count):
        last = n == count - 1
        turned(a, (n - (count - 1) / 2) * 15 + (6 if count == 1 else 0), 80, 150)
        places = (66, 54), (66, 74), (80, 54), (80, 74), (80, 92), (94, 54), (94, 74), (94, 92)
        text = ''.join(brush(x, y, x + 1, y + 6, x, y + 13, 3) for x, y in places)
        a.form('M44 22H116V122L106 112L98 126L86 114L76 130L66 116L56 124L44 112z', 'paper', 7, 4,
               inside=area('M40 18h80v22H40z', GRADES[grade]) + (area(text, 'ink2') if last else ''))
        if last:
            a.flat(round_rect(58, 92, 15, 15, 3), 'red')
        a.end()
    return a


def upgrade_shard():
    a = icon()
    ground(a, 84, 134, 46)
    a.form('M118 84L140 96L134 126L112 130L106 108z', 'violet', 5, 4, 4.5)
    a.form('M40 36L70 20L112 30L118 62L104 80L108 108L96 134L52 132L46 102L26 78z', 'violet', 9, 6,
           inside=area('M40 36L70 20L66 50L26 78z', 'white', .35))
    return a.line('M52 78L74 56L96 78M56 104L75 85L94 104', 9, 'goldL')


def scroll():
    """A scroll, half open, in the blue of the skill books."""
    a = icon()
    ground(a, 82, 136, 46)
    turned(a, 10, 80, 82)
    text = ''.join(brush(x, y, x + 1, y + 7, x, y + 14, 4.5) for x in (98, 82, 66) for y in (45, 63, 81))
    a.form('M50 28H114V112H50z', 'paper', 6, 0, inside=area(text, 'ink2'))
    for y in (20, 106):
        a.form(path('M28 %h104v12h-104z', y + 5), 'gold', 4, 3, 4).form(path('M42 %h80v22h-80z', y), 'blue', 7, 4)
    return a.end()


def skill_book():
    a = icon()
    ground(a, 82, 134, 46)
    turned(a, 8)
    a.form('M40 30H124V132H40z', 'paper2', 0).line('M46 128h74M46 123h74', 2.5, 'ink2')
    a.form('M34 24H118V122H34z', 'blue', 6, 4, cls='k1', heavy=0)
    a.line('M48 26V120', 3, 'white').line('M36 40h12M36 60h12M36 86h12M36 106h12', 3, 'white')
    a.form('M74 34h26v58h-26z', 'paper', 0, 0, 3.5)
    a.brush((80, 46, 87, 42, 95, 46, 3), (87, 42, 86, 54, 80, 62, 3), (87, 52, 92, 58, 96, 64, 3),
            (81, 72, 88, 69, 95, 72, 3), (88, 68, 88, 76, 88, 86, 3))
    return a.end()


# --- tokens, tickets, currencies ---------------------------------------------------------------------------------

def tassel(a, x, y, colour='red'):
    """Hangs below a token; (x, y) is its upper end."""
    a.line(path('M% %v8', x, y), 4, colour).form(path('M% %h14l4 20h-22z', x - 7, y + 6), colour, 4, 0, 4)


@scaled(.94)
def recruit_token(rank):
    """A tablet of wood, of gold, of violet jade with a golden crown."""
    a = icon()
    ground(a, 80, 142, 30, 7)
    a.line('M80 34Q62 10 80 8Q98 10 80 34', 4.5, 'red')
    if rank == 3:
        a.form('M54 52Q22 52 14 26Q32 32 40 26Q46 38 58 40zM106 52Q138 52 146 26Q128 32 120 26Q114 38 102 40z',
               'goldL', 4, 0, 4.5)
    colour, edge, light = (('woodL', 'wood', 'white'), ('gold', 'goldD', 'redL'),
                           ('violet', 'goldL', 'goldL'))[rank - 1]
    if rank == 1:
        a.form(round_rect(48, 28, 64, 90, 12), colour, 8, 5, cls='k1',
               inside=stroke(round_rect(57, 37, 46, 72, 6), 4, edge))
    else:
        a.form('M46 44Q62 40 80 26Q98 40 114 44V108Q114 118 104 118H56Q46 118 46 108z', colour, 8, 5, cls='k1',
               inside=stroke('M56 53Q70 50 80 42Q90 50 104 53V108H56z', 4, edge))
    sign(a, PERSON, 80, 80, .62, colour, light)
    tassel(a, 80, 119)
    return a


@scaled(.92, 80, 110)
def challenge_token():
    """A command flag, as generals send it."""
    a = icon()
    ground(a, 70, 138, 34, 8)
    turned(a, 8)
    a.form('M50 26Q96 18 142 58Q96 98 50 98z', 'red', 8, 5,
           inside=stroke('M48 88Q90 87 128 58Q90 30 48 36', 5, 'goldL'))
    sign(a, SWORD, 84, 59, .62, 'red', turn=90).tube('M46 26V136', 7, 'woodL', 4.5)
    return a.form('M46 8Q57 18 52 28H40Q35 18 46 8z', 'gold', 3, 2, 4).end()


def contest_token():
    a = icon()
    ground(a, 82, 140, 34, 8)
    silk_tassel(a.line('M76 32Q122 10 126 70', 4, 'red'), 126, 68, 1.2)
    return tablet(at(a, 74, 78, 1.2, turn=-6), '武', 'redD', lw=4.2).end()


def gate_token():
    """A jade tablet in the shape of the gate to the immortals."""
    a = icon()
    ground(a, 82, 138, 46)
    a.form('M40 52H58V128H40zM102 52H120V128H102z', 'jadeL', 5, 3).form('M46 66H114V82H46z', 'jadeL', 4)
    a.form('M16 34Q30 42 44 32Q62 26 80 14Q98 26 116 32Q130 42 144 34Q140 56 122 56H38Q20 56 16 34z', 'jade', 7, 5)
    a.form('M66 54H94V80H66z', 'gold', 4, 0, 4).flat('M74 62h12v10h-12z', 'redD')
    return a.form('M30 124H68V138H30zM92 124H130V138H92z', 'gold', 4, 0, 4.5)


@scaled(.94)
def realm_token():
    """A six-sided stone with the whirl of the secret realm."""
    a = icon()
    ground(a, 80, 142, 32, 7)
    a.line('M80 30Q64 8 80 7Q96 8 80 30', 4.5, 'gold')
    a.form('M80 20L124 44V94L80 118L36 94V44z', 'slateD', 8, 5)
    a.form(ell(80, 69, 32), 'violet', 6, 0, 4, 0)
    a.line('M80 69q5-7 11 0t-9 13t-20-9t10-25t29 5', 5.5, 'white')
    tassel(a, 80, 119, 'violet')
    return a


@scaled(.91, 80, 100)
def privilege_card(colour, character, rank):
    """A 令牌 of rank 1 to 3: plain, with a tassel, on clouds."""
    a = icon()
    ground(a, 82, 142, 36, 7)
    if rank > 1:
        silk_tassel(a.line('M80 30Q128 8 130 66', 4, 'red'), 130, 64, 1.2)
    tablet(at(a, 78, 78, 1.26, turn=-5), character, colour, 'gold' if rank > 1 else 'stoneL', 4).end()
    return both_sides(a, lambda: lucky_cloud(a, 46, 130, .52, True), 158) if rank == 3 else a


def sect_coins():
    """Copper coins with a square hole on a red string."""
    a = icon()
    ground(a, 84, 134, 46)
    a.tube('M22 30Q34 10 56 34', 5, 'red', 4)
    for x, y in ((100, 92), (62, 64)):
        a.form(ell(x, y, 40), 'gold', 7, 5, inside=stroke(ell(x, y, 31), 4, 'goldD'))
        a.form(path('M% %h22v22h-22z', x - 11, y - 11), 'woodD', 0, 0, 4, 0)
    return a.tube('M50 30Q62 44 62 58M68 72Q82 74 94 86', 5, 'red', 4)


def blossom_coin():
    a = icon()
    ground(a, 82, 136, 42)
    tips = [(80 + 28 * math.sin(math.pi * k / 2.5), 80 - 28 * math.cos(math.pi * k / 2.5)) for k in range(-1, 5)]
    petals = path('M%', tips[0]) + ''.join(path('A19.5 19.5 0 1 1 %', p) for p in tips[1:]) + 'z'
    a.g('transform="rotate(36 80 80)"').form(petals, '#E58FA0', 9, 6, inside=stroke(petals, 12, 'goldL')).end()
    a.form(ell(80, 80, 20), 'goldL', 4, 0, 4.5)
    return a.form('M80 80Q66 67 66 80Q66 93 80 80Q94 93 94 80Q94 67 80 80z', 'red', 0, 0, 3.5, 0)


@scaled(.94, 80, 110)
def jade_disc():
    a = icon()
    ground(a, 82, 138, 40)
    a.tube('M80 60Q60 30 80 10Q100 30 80 60', 4.5, 'red', 3.5)
    ring = 'M80 34a48 48 0 1 0 .1 0zM80 66a16 16 0 1 1-.1 0z'
    a.form(ring, 'jadeL', 8, 5)
    turns = [math.pi * k / 4 for k in range(8)]
    return a.flat(''.join(ell(80 + 32 * math.sin(t), 82 - 32 * math.cos(t), 5) for t in turns), 'jadeD')


def realm_points():
    """A violet crystal ball on a little stand."""
    a = icon()
    ground(a, 82, 138, 40)
    a.form('M46 106H114L122 118Q130 136 112 138Q110 128 100 128H60Q50 128 48 138Q30 136 38 118z', 'woodL', 6, 4)
    a.form(ell(80, 70, 46), 'violet', 10, 6)
    a.line('M80 70q7-10 15 0t-12 18t-28-13t14-34t41 7', 6, 'white')
    spark(a, 56, 48, 8)
    return a


def coupon():
    a = icon()
    ground(a, 82, 136, 46)
    bank_note(at(a, 64, 80, 1.1, turn=-18), '券', 'redL', 4.2).end()
    return bank_note(at(a, 90, 78, 1.16, turn=10), '券', lw=4.2).end()


def peach(a, x=80, y=80, size=1):
    """The peach of immortality."""
    a.moved((x, y), num(size))
    a.form('M-6 44Q-50 44-56 20Q-50 8-36 14Q-20 20-6 44zM6 44Q50 44 56 20Q50 8 36 14Q20 20 6 44z', 'jade', 5, 3)
    a.form('M4-56Q10-42 30-34Q52-18 44 14Q34 42 0 48Q-34 42-44 14Q-52-18-26-36Q-6-42 4-56z', 'pink', 10, 6,
           inside=area(ell(10, -42, 34, 26), 'redL', .8))
    return a.line('M4-52Q-16-20 0 24', 4, 'red').end()


def fate_peach():
    a = icon()
    ground(a, 82, 134, 42)
    return peach(a, 80, 84, 1.04)


def fate_card():
    a = icon()
    ground(a, 84, 138, 42)
    turned(a, 8)
    a.form('M38 20H122V134H38z', 'red', 7, 4, inside=stroke('M47 28H113V126H47z', 4, 'goldL'))
    peach(a, 80, 74, .56)
    return a.line('M62 114H98', 5, 'goldL').end()


def red_envelope():
    a = icon()
    ground(a, 82, 138, 42)
    turned(a, -8)
    a.form(ell(108, 40, 20), 'gold', 4, 3, 4.5).form(ell(84, 32, 20), 'goldL', 4, 0, 4.5)
    a.form(round_rect(34, 36, 92, 100, 8), 'red', 8, 5)
    a.form('M34 44Q34 36 42 36H118Q126 36 126 44Q112 72 80 74Q48 72 34 44z', 'red', 5, 0, 4.5)
    a.form(ell(80, 76, 17), 'gold', 4, 3, 4.5).flat('M74 70h12v12h-12z', 'redD')
    return a.line('M56 118H104', 5, 'gold').end()


def stamina():
    """云靴: a boot with an upturned toe, running on a cloud."""
    a = icon()
    ground(a, 82, 142, 46, 7)
    lucky_cloud(a, 72, 126, .86, True, 'white', 'slateL', 4.5)
    turned(a, -10)
    a.form('M40 16Q66 28 100 14Q90 48 98 64Q110 76 126 70Q136 64 132 50Q154 60 150 88Q146 106 122 108H38Q34 90 42 72'
           'Q48 46 40 16z', glaze(a, 'red'), 6, inside=stroke('M40 16Q66 28 100 14', 18, 'goldL'))
    ruyi(a, 70, 62, .62, lw=4)
    a.form('M36 96H120Q142 96 151 82Q154 118 120 118H40Q32 114 36 96z', 'white', 3, 0, 4.5)
    return a.end()


def reputation():
    """The silk banner that grateful people give."""
    a = icon()
    ground(a, 82, 140, 32, 7)
    a.line('M50 28Q80-6 110 28', 4.5, 'goldD')
    for x in (48, 112):
        tassel(a, x, 92, 'gold')
    a.form('M40 28H120V108L80 132L40 108z', 'violet', 8, 4, inside=stroke('M48 20V104L80 123L112 104V20', 5, 'goldL'))
    sign(a, LOTUS, 80, 72, .62, 'violet')
    a.tube('M30 28H130', 8, 'woodL', 4.5)
    return a.form(ell(28, 28, 7), 'gold', 2, 0, 4).form(ell(132, 28, 7), 'gold', 2, 0, 4)


@scaled(.94)
def cultivation():
    """A flame of spirit over a lotus."""
    a = icon()
    ground(a, 80, 138, 46)
    lotus(a, (-72, 72), 'pink')
    a.form('M84 8Q92 32 112 52Q126 74 112 94Q98 108 80 108Q56 108 46 90Q40 68 58 50Q60 62 68 62Q64 32 84 8z',
           'blue', 8, 6,
           inside=area('M82 50Q88 64 98 76Q102 100 80 102Q58 100 62 82Q72 74 82 50z', 'waterL'))
    lotus(a, (-40, 40, 0), 'pink')
    return a


def silk():
    a = icon()
    ground(a, 80, 132, 52)
    lattice = 'M20 90%sM20 114%s' % ('l12 24l12-24' * 5, 'l12-24l12 24' * 5)
    a.form('M30 92Q28 72 48 70L128 70Q136 96 128 124L46 126Q30 122 30 92z', 'red', 8, 4, cls='k1',
           inside=stroke(lattice, 3.5, 'goldL') + stroke('M24 82H140M24 121H140', 5, 'gold'))
    a.form('M40 34Q28 36 28 52Q28 68 40 70H120Q134 68 134 52Q132 34 120 34z', 'red', 7, 5, cls='k1',
           inside=stroke('M66 30V74M110 30V74', 7, 'gold'))
    return a.form(ell(40, 52, 12, 18), 'paper', 0, 0, 4, 0).line('M40 43q7 2 6 9t-8 8', 3, 'red')


# --- parcels and the rest ----------------------------------------------------------------------------------------

def parcel():
    """A cloth bundle; wood and a spirit stone look out of it."""
    a = icon()
    ground(a, 82, 136, 50)
    turned(a, -34, 46, 60).form('M36 26H60V74H36z', 'wood', 5, 3, 4.5)
    a.form(ell(48, 26, 12, 7), 'sand', 0, 0, 4, 0).end()
    a.form('M112 74L104 40L120 22L136 44L130 76z', 'jade', 5, 4, 4.5)
    a.form('M24 100Q26 76 56 68Q80 60 104 68Q134 76 136 100Q140 136 108 136H52Q20 136 24 100z', 'blue', 9, 5,
           inside=stroke('M20 112q10-12 20 0t20 0t20 0t20 0t20 0t20 0', 4.5, 'white'))
    a.form('M78 70Q48 72 40 50Q56 36 80 62Q100 34 122 46Q116 70 84 72z', 'blue', 5, 4, 4.5)
    return a.form(ell(80, 68, 13, 11), 'blue', 4, 3, 4.5)


def gift_box():
    a = icon()
    ground(a, 82, 134, 52)
    return bundle(at(a, 80, 80, 1.16), lw=4.2).end()


def essence_box():
    """An open 锦盒 with one drop of skill for every weapon."""
    a = icon()
    ground(a, 82, 136, 52)
    casket_lid_open(at(a, 80, 84, 1.18), 'blue', 4).end()
    for x, y, c in ((46, 66, 'jade'), (114, 66, 'blue'), (62, 56, 'gold'), (98, 56, 'violet'), (80, 62, 'red')):
        a.form(path('M% %q16 20 16 28a16 16 0 0 1-32 0q0-8 16-28z', x, y - 24), c, 4, 3, 4)
    return casket_clasp(casket_body(at(a, 80, 84, 1.18), 'blue', 4), 4, 10).end()


DAY_AND_NIGHT = put(SUN, -12, -12, 0, .66) + put(MOON, 14, 14, 0, .62)

PICTURES = {
    # materials
    '灵木': spirit_wood,
    '锻石': stone_block,
    '水稻': rice_sack,
    '小麦': wheat,
    '灵草': spirit_herb,
    '玄铁': dark_iron,
    '灵鱼': spirit_fish,
    '洗髓液': marrow_wash,
    '星砂': star_sand,
    '米饭': rice_bowl,
    '面条': noodles,
    '鱼汤': fish_soup,
    '青草膏': ointment,
    '木雕': wood_carving,
    '培元丹': source_pills,
    '稳定的方块': steady_cube,
    '九龙飞升丹': ascension_pill,
    '五色灵木': partial(spirit_wood, True),
    '五色锻石': partial(stone_block, True),
    '五色玄铁': partial(dark_iron, True),

    # pills, soups, charms
    '低级修为丹': partial(cultivation_pill, 1, 'jade', 'wood', 'woodL'),
    '普通修为丹': partial(cultivation_pill, 2, 'blue', 'paper2', 'white'),
    '中级修为丹': partial(cultivation_pill, 3, 'violet', 'jade', 'jadeL'),
    '高级修为丹': partial(cultivation_pill, 4, 'red', 'gold', 'goldL'),
    '根骨丹': bone_pill,
    '普通通脉神丹': partial(gourd, 'woodL'),
    '优秀通脉神丹': partial(gourd, 'jade'),
    '卓越通脉神丹': partial(gourd, 'blue'),
    '天骄通脉神丹': partial(gourd, 'violet', trim='gold'),
    '传奇通脉神丹': partial(gourd, 'gold', precious=True),
    '素女通脉神丹': partial(gourd, '#E58FA0', NOTE, 'violet', True),
    '金蝉子通脉神丹': partial(gourd, 'goldD', BELL, 'red', True),
    '白泽仙子通脉神丹': partial(gourd, '#9FB6C6', MOON, 'blue', True),
    '青莲剑客通脉神丹': partial(gourd, 'jadeD', LOTUS, 'gold', True),
    '烈阳子通脉神丹': partial(gourd, 'red', SUN, 'gold', True),
    '玄冥老人通脉神丹': partial(gourd, 'slateD', SNOW, 'slateL', True),
    '普通孟婆汤': partial(forget_soup, 1, 'soil', 'paper2'),
    '卓越孟婆汤': partial(forget_soup, 2, 'blue', 'waterL'),
    '天骄孟婆汤': partial(forget_soup, 3, 'violet', '#DCC4EC'),
    '传奇孟婆汤': partial(forget_soup, 4, 'redD', 'goldL'),
    '1分钟加速符': partial(speed_charm, 'paper', 1 / 12),
    '10分钟加速符': partial(speed_charm, 'jadeL', 1 / 4),
    '30分钟加速符': partial(speed_charm, '#8FB6D6', 1 / 2),
    '1小时加速符': partial(speed_charm, 'goldL', 1, None, 'white'),
    '12小时加速符': partial(speed_charm, 'pink', 1, SUN, 'white'),
    '24小时加速符': partial(speed_charm, 'gold', 1, DAY_AND_NIGHT, 'goldL'),
    '替身战斗符': paper_double,
    '随机材料包裹': parcel,
    '自选精髓箱': essence_box,

    # skills
    **{'%s%s类功法精髓' % (grade, weapon): partial(essence, grade, weapon) for grade in GRADES for weapon in WEAPONS},
    **{grade + '功法残页': partial(loose_page, grade, n) for n, grade in enumerate(GRADES, 1)},
    '功法升阶碎片': upgrade_shard,
    '功法抽取券': scroll,

    # currencies, tokens, cards
    '灵石': spirit_stone,
    '补天石': mending_stone,
    '行动力': stamina,
    '声望': reputation,
    '修为': cultivation,
    '挑战令': challenge_token,
    '比武令': contest_token,
    '招募令': partial(recruit_token, 1),
    '高级招募令': partial(recruit_token, 2),
    '天骄弟子招募令': partial(recruit_token, 3),
    '仙门令': gate_token,
    '秘境令牌': realm_token,
    '金丝绸': silk,
    '点券': coupon,
    '仙缘': fate_peach,
    '仙缘帖': fate_card,
    '仙门积分': jade_disc,
    '秘境点数': realm_points,
    '红包': red_envelope,
    '师门币': sect_coins,
    '华服币': blossom_coin,
    '宗门周卡': partial(privilege_card, 'jadeD', '周', 1),
    '宗门月卡': partial(privilege_card, 'blue', '月', 2),
    '宗门永久卡': partial(privilege_card, 'redD', '永', 3),

    # neutral: for menus and covers
    '功法书': skill_book,
    '礼盒': gift_box,
    **{'tile_q%d' % q: partial(tile, 'q%d' % q) for q in range(1, 6)},
}
