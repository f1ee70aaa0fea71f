"""Eyes (yanj), brows (meim), mouths, and heads in several skins.

Eyes sit at x 103 and 141, y 123.
`HEADS` are body.head in other skins, or with the marks of age or of a special disciple.
"""
from functools import partial

from kit.ink import *
from people import body
from people.body import part

WHEAT, PALE = '#F3C9A0', '#FDEBDD'                 # skin tones

DARK = '#3B302E'
EYES = (103, 7, -1), (141, 8, 1)                   # x, half the width, the outer side

SHAPES = {                                         # height above and below the middle, rise of the outer corner, width
    'round': (10, 10, 0, 0),
    'big': (12, 12, 0, 1.5),
    'phoenix': (7, 7, 3, 2),
    'sharp': (5, 8.5, 1.5, 1),
    'gentle': (8, 9, -2.5, .5),
    'sleepy': (2.5, 9.5, -.5, 1),
    'cat': (9, 8, 3.5, 1),
}


# --- eyes --------------------------------------------------------------------------------------------------------

def eyes(iris='wood', girl=False, shape='round', mark=None, other=None, pupil=None, view='front'):
    """A pair of eyes: tall with lashes for a girl, long under a straight lid for a man. iris: their colour (class k3),
    other: that of the right eye if it differs; shape: see SHAPES; mark: a function that paints make-up, freckles or a
    scar first; pupil: a path of a spark."""
    a = part('eyes')
    if mark:
        mark(a)
    top, bottom, tilt, wider = SHAPES[shape]
    top, bottom, tilt = (top + 1, bottom + 1, tilt) if girl else (top * .45 + 2.6, bottom * .9, tilt * .6 + .6)
    for x, w, side in EYES:
        w += wider + (2 if girl else 3)
        r, c = w - (1.5 if girl else 3.5), other if other and side > 0 else iris
        look = (area(ell(x - 1, 123, r, 13), mix(c, .7, 'ink')) + area(ell(x - 1, 123 + bottom * .6, r - 1.4, bottom * .7),
                                                                       c, cls='k3')
                + area(ell(x - 1, 123, r * .45, bottom * .48), 'ink'))
        if pupil:
            look += '<g transform="translate(%s 125) scale(.8)">%s</g>' % (x - 1, area(pupil, 'white'))
        else:
            look += area(ell(x - 4, 124 - top * .4, 3 if girl else 2.2) + (ell(x + 3, 129, 1.5) if girl else ''), 'white')
        a.form(_eyeball(x, w * side, top, bottom, tilt), 'white', 0, 0, 0, 0, inside=look)
        y = 122 - top * (.35 if girl else .5)
        a.brush((x - side * (w + 2), y + tilt + 1, x - side, y - top * (1.25 if girl else .9) - tilt * .4,
                 x + side * (w + 4), y - tilt + 1, 4.2))
        if girl:
            a.brush((x + side * (w - 3), y - tilt - 3, x + side * (w + 3), y - tilt, x + side * (w + 7), y - tilt - 5, 3))
    return {'eyes': a}


def _eyeball(x, w, top, bottom, tilt):
    """An oval whose outer corner, at x + w, is raised by tilt."""
    k, inner, outer = .56, 123 + tilt * .6, 123 - tilt
    return path('M%C% % %C% % %C% % %C% % %z', (x - w, inner),
                (x - w, inner - top * k), (x - w * k, 123 - top), (x, 123 - top),
                (x + w * k, 123 - top), (x + w, outer - top * k), (x + w, outer),
                (x + w, outer + bottom * k), (x + w * k, 123 + bottom), (x, 123 + bottom),
                (x - w * k, 123 + bottom), (x - w, inner + bottom * k), (x - w, inner))


def arcs(bend=-14, girl=False, mark=None, y=126, w=4.6, view='front'):
    """Closed eyes: laughing (bend < 0) or asleep (bend > 0)."""
    a = part('eyes')
    if mark:
        mark(a)
    for x, half, side in EYES:
        a.brush((x - half - 3, y, x, y + bend, x + half + 3, y, w))
        if girl:
            tip = x + side * (half + 2)
            a.brush((tip, y, tip + side * 4, y, tip + side * 8, y - 5 if bend < 0 else y + 4, 2.8))
    return {'eyes': a}


def dots(girl=False, mark=None, view='front'):
    """Small round button eyes."""
    a = part('eyes')
    if mark:
        mark(a)
    for x, _, side in EYES:
        a.flat(ell(x, 124, 5.2, 6.6), 'ink').flat(ell(x - 1.6, 121, 1.9), 'white')
        if girl:
            a.brush((x + side * 4, 119, x + side * 8, 117, x + side * 10, 113, 2.8),
                    (x + side * 5, 123, x + side * 9, 122, x + side * 12, 119, 2.6))
    return {'eyes': a}


# --- marks around the eyes ---------------------------------------------------------------------------------------

def freckles(a):
    places = (92, 138), (98, 141), (104, 138), (142, 138), (149, 141), (155, 138)
    a.flat(''.join(ell(x, y, 1.7) for x, y in places), '#C4805C')


def mole(a):
    a.flat(ell(152, 138, 2.2), 'ink')


def scar(a):
    a.brush((140, 98, 146, 122, 144, 146, 4.5), c='#C4705C').brush((137, 141, 143, 141, 149, 139, 2.6), c='#C4705C')


def liner(a, c='red'):
    """Colour at the outer corners."""
    a.brush((92, 126, 90, 118, 84, 108, 7), (152, 126, 156, 118, 164, 108, 7), c=c)


def petals(a, c='pink', heart='red'):
    """Small petals below the outer corners."""
    for x, y, turn in ((90, 137, -30), (155, 137, 30)):
        a.g('transform="translate(%s %s) rotate(%s)"' % (x, y, turn))
        a.flat(ell(0, -4, 2.8, 4) + ell(-5, 1, 4, 2.8) + ell(5, 1, 4, 2.8), heart).flat(ell(0, 0, 1.8), c).end()


def stripes(a, c='red'):
    """War paint on the cheeks."""
    a.brush((88, 136, 94, 139, 101, 138, 4), (90, 143, 95, 146, 101, 145, 4), (144, 138, 151, 139, 158, 136, 4),
            (144, 145, 150, 146, 156, 143, 4), c=c)


def flames(a, c='red'):
    """Flames at the outer corners."""
    d = 'M0 8Q-10 2 -6 -6Q-3 -3 -2 -3Q-4 -12 6 -18Q4 -8 8 -4Q12 6 0 8z'
    for turn in ('translate(160 118) rotate(24)', 'translate(85 118) rotate(-24) scale(-1 1)'):
        a.g('transform="%s"' % turn).flat(d, c).flat('M1 6Q-4 2 -1 -3Q3 -1 4 -6Q8 4 1 6z', 'goldL').end()


def old_skin(a):
    """Crow's feet and tear bags."""
    a.brush((93, 135, 103, 141, 112, 135, 2.6), (131, 135, 142, 141, 152, 135, 2.6), (89, 121, 86, 119, 84, 115, 2.4),
            (89, 126, 85, 126, 82, 124, 2.4), (155, 121, 159, 119, 161, 115, 2.4), (155, 126, 160, 126, 163, 124, 2.4),
            c='#B97F5E')


STAR = 'M0 -7L1.8 -1.8L7 0L1.8 1.8L0 7L-1.8 1.8L-7 0L-1.8 -1.8z'
HEART = 'M0 5Q-7 0 -5 -4Q-2 -6 0 -3Q2 -6 5 -4Q7 0 0 5z'


# --- brows -------------------------------------------------------------------------------------------------------

def brows(inner=3, bend=-3, outer=-1, w=5.6, c=DARK, length=14, mark=None, view='front'):
    """Two tapered strokes: how far the inner end, the middle and the outer end lie below y = 103."""
    a = part('brows')
    for x, side in ((102, -1), (144, 1)):
        a.brush((x - side * length, 103 + inner, x, 103 + bend, x + side * length, 103 + outer, w), c=c)
    if mark:
        mark(a)
    return {'brows': a}


def shaped(left, c=DARK, mark=None, edge=0, y=103, view='front'):
    """Brows of any shape: the path of the left one around (0, 0), outer end to the left; light ones need an edge."""
    a = part('brows')
    for place in ('translate(102 %s)' % y, 'translate(144 %s) scale(-1 1)' % y):
        a.g('transform="%s"' % place).form(left, c, 0, 0, edge, 0).end()
    if mark:
        mark(a)
    return {'brows': a}


def uneven(w=4.4, c=DARK, view='front'):
    """One brow raised."""
    return {'brows': part('brows').brush((90, 104, 100, 100, 114, 106, w), (131, 98, 146, 86, 157, 99, w), c=c)}


strong_brows = brows
fine_brows = partial(brows, -1, -6, -1, 2.6, '#4A3428', 10)


def brow_flower(a, c='red', heart='goldL'):
    """The painted blossom between the brows."""
    a.flat(ell(122, 87, 2.8, 4.2) + ell(117, 92, 3.6, 2.6) + ell(127, 92, 3.6, 2.6) + ell(122, 97, 2.4, 3.4), c)
    a.flat(ell(122, 92, 2), heart)


def brow_flame(a, c='red', heart='gold'):
    a.flat('M122 100Q112 94 117 85Q119 89 120 88Q119 80 124 74Q125 82 128 86Q133 95 122 100z', c)
    a.flat('M122 98Q118 94 121 90Q123 91 124 87Q128 95 122 98z', heart)


def third_eye(a, c='blue'):
    a.flat('M122 80Q130 90 122 101Q114 90 122 80z', c).flat(ell(122, 90, 2), 'white')


def red_dot(a):
    a.flat(ell(122, 94, 3.6), 'red')


# --- mouths ------------------------------------------------------------------------------------------------------

def line_mouth(*strokes, c='ink', view='front'):
    return {'mouth': part('mouth').brush(*strokes, c=c)}


def open_mouth(d, inside='', fill='redD', view='front'):
    return {'mouth': part('mouth').form(d, fill, 0, 0, 2.4, 0, inside=inside)}


smile = partial(line_mouth, (112, 149, 121, 153, 131, 147, 2.4))
laugh = partial(open_mouth, 'M114 147q7 2 13-1q-1 7-7 7t-6-6z', fill='#D9625A')
grin = partial(open_mouth, 'M109 144Q120 148 132 143Q132 157 120 157Q110 156 109 144z',
               area('M104 140H136V147Q120 151 104 147z', 'white') + area(ell(120, 158, 7, 4), 'redL'))
smirk = partial(line_mouth, (112, 150, 122, 153, 131, 143, 3))
shout = partial(open_mouth, 'M111 155Q112 143 121 143Q130 143 131 154Q121 150 111 155z',
                area('M110 140H132V146H110z', 'white'))


# --- heads -------------------------------------------------------------------------------------------------------

def head(skin='skin', shade='skinD', mark=None, view='front', man=False):
    """body.head in another skin, with its own shade; mark paints on the face."""
    parts = body.head(skin, view, man)
    for a in parts.values():
        a.out = [text.replace(C['skinD'], col(shade)) for text in a.out]
    if mark and view == 'front':
        mark(parts['face'])
    return parts


def wrinkles(a):
    """An old forehead and a red nose."""
    a.brush((108, 84, 124, 80, 142, 85, 2.4), (112, 91, 124, 88, 138, 92, 2.2), c='#B97F5E')
    a.form(ell(116, 137, 6.5, 5), 'blush', 2, 0, 3, 0, **SK)


def long_ears(a):
    """The long ears of a saint, with a golden ring."""
    a.form('M169 113Q180 110 180 124Q180 134 179 144Q177 153 171 151Q166 147 167 134z', 'skin', 3, 0, 4, 0, **SK)
    a.cord(ell(174, 155, 4), 6, 2.6, 'gold')


HEADS = {
    '素女_1_1_tou_1': partial(head, PALE, '#E6B8A4'),
    '金蝉子_1_1_tou_1': partial(head, mark=long_ears, man=True),
    '白泽仙子_1_1_tou_1': partial(head, PALE, '#E6B8A4'),
    '青莲剑客_1_1_tou_1': partial(head, man=True),
    '烈阳子_1_1_tou_1': partial(head, '#E8B284', '#BE7C50', man=True),
    '玄冥老人_1_1_tou_1': partial(head, '#F6DCC8', '#D0A08A', wrinkles, man=True),
    'tou_1': partial(head, WHEAT, '#CF9468', wrinkles, man=True),
}


# --- the village chief -------------------------------------------------------------------------------------------

def chief_beard(view='front'):
    """Kind slits of eyes, a moustache and a goat's beard."""
    a = part('mouth')
    a.form('M108 150Q120 156 134 149Q136 176 118 196Q108 176 108 150z', '#DDD5C6', 4, 0, 4.5, 0,
           inside=area(brush(118, 158, 116, 172, 118, 188, 2.5), 'shade', .3))
    a.form('M121 144Q110 140 100 148Q92 156 90 166Q104 166 112 158Q119 154 121 149Q124 154 130 158Q138 166 152 165'
           'Q150 154 142 147Q132 140 121 144z', '#DDD5C6', 2, 0, 4, 0)
    return {**arcs(-12, mark=old_skin), 'mouth': a}


SWORD = 'M-17 -8Q-2 -8 13 5Q2 3 -4 1Q-12 -2 -17 -8z'
FORKED = 'M-20 -11Q-12 -5 -9 -7L-13 -13Q-2 -10 13 5Q0 4 -6 2Q-16 -1 -20 -11z'
BUSHY = 'M-17 6Q-16 -6 -4 -8Q8 -8 13 3Q4 0 -3 1Q-8 2 -10 6L-13 3z'
SKINS = {
    'gg_1_1_yanj_1': eyes,
    'gg_1_1_yanj_2': partial(eyes, 'slate', shape='phoenix'),
    'gg_1_1_yanj_3': partial(eyes, 'leaf', shape='big'),
    'gg_1_1_yanj_4': partial(eyes, 'violet', shape='sleepy'),
    'gg_1_1_yanj_5': partial(eyes, 'gold', shape='cat'),
    'gg_1_1_yanj_6': arcs,
    'gg_1_1_yanj_7': partial(eyes, 'blue', shape='gentle'),
    'gg_1_1_yanj_8': partial(eyes, 'water', shape='sharp'),
    'gg_1_1_yanj_9': partial(eyes, 'woodL', mark=freckles),
    'gg_1_1_yanj_10': partial(eyes, 'red', shape='sharp', mark=scar),
    'gg_1_1_yanj_11': dots,
    'gg_1_1_yanj_12': partial(eyes, 'jade', shape='phoenix', mark=mole),
    'mm_1_1_yanj_1': partial(eyes, girl=True),
    'mm_1_1_yanj_2': partial(eyes, 'gold', True, 'cat', liner),
    'mm_1_1_yanj_3': partial(eyes, 'woodL', True, 'big'),
    'mm_1_1_yanj_4': partial(eyes, 'violet', True, 'sleepy', mole),
    'mm_1_1_yanj_5': partial(eyes, 'slate', True, 'phoenix'),
    'mm_1_1_yanj_6': partial(arcs, girl=True),
    'mm_1_1_yanj_7': partial(eyes, 'leaf', True, 'gentle'),
    'mm_1_1_yanj_8': partial(eyes, 'jade', True, 'sharp'),
    'mm_1_1_yanj_9': partial(eyes, 'wood', True, 'big', freckles),
    'mm_1_1_yanj_10': partial(eyes, 'red', True, 'big', pupil=HEART),
    'mm_1_1_yanj_11': partial(dots, True),
    'mm_1_1_yanj_12': partial(eyes, 'water', True, 'gentle'),

    'gg_1_2_yanj_1': partial(eyes, 'gold', shape='sharp', mark=stripes),
    'gg_1_2_yanj_2': partial(eyes, 'red', shape='phoenix', mark=partial(liner, c='violet')),
    'gg_1_3_yanj_1': partial(eyes, 'gold', shape='cat', other='blue', mark=partial(liner, c='ink')),
    'gg_1_4_yanj_1': partial(eyes, 'gold', shape='cat', mark=flames, pupil=STAR),
    'mm_1_2_yanj_1': partial(eyes, 'pink', True, 'big', petals),
    'mm_1_2_yanj_2': partial(eyes, 'jadeL', True, 'cat', partial(liner, c='jade')),
    'mm_1_3_yanj_1': partial(eyes, 'violet', True, 'big', partial(liner, c='violet'), 'gold'),
    'mm_1_4_yanj_1': partial(eyes, 'gold', True, 'big', flames, pupil=STAR),

    'gg_1_1_meim_1': brows,
    'gg_1_1_meim_2': partial(shaped, SWORD),
    'gg_1_1_meim_3': partial(shaped, 'M-14 -2Q0 -5 12 -2V3Q0 1 -14 3z'),  # level
    'gg_1_1_meim_4': partial(brows, 0, -2, 7, 5.4),  # drooping
    'gg_1_1_meim_5': partial(shaped, BUSHY),
    'gg_1_1_meim_6': partial(brows, 6, 1, -4, 4.2),  # slender
    'gg_1_1_meim_7': uneven,
    'gg_1_1_meim_8': partial(shaped, ell(1, -1, 7, 4.4)),  # dots
    'gg_1_1_meim_9': partial(shaped, 'M-15 0Q-12 -6 -7 -7L-5 -1Q-10 0 -15 4zM-3 -7Q8 -6 13 3Q6 0 -1 -1z'),  # cut
    'gg_1_1_meim_10': partial(shaped, FORKED),
    'gg_1_1_meim_11': partial(brows, 5, -7, 3, 4.6),  # arched
    'gg_1_1_meim_12': partial(brows, 5, -2, -4, 5.4, '#7C4A34'),  # stern, brown
    'mm_1_1_meim_1': fine_brows,
    'mm_1_1_meim_2': partial(brows, 0, -11, 2, 2.6, '#4A3428'),  # willow leaves
    'mm_1_1_meim_3': partial(shaped, 'M-11 0Q0 -4 10 -1V2Q0 0 -11 3z', '#6A4632', y=100),  # level
    'mm_1_1_meim_4': partial(shaped, ell(1, -2, 5.4, 3.6), '#4A3428', y=100),  # dots
    'mm_1_1_meim_5': partial(brows, 2, -6, -5, 3, DARK, 12),  # long, rising
    'mm_1_1_meim_6': partial(brows, -5, -6, 4, 3, '#4A3428', 10),  # worried
    'mm_1_1_meim_7': partial(brows, 0, -7, 0, 4.6, '#6A4632', 11),  # thick
    'mm_1_1_meim_8': partial(brows, 6, -3, -4, 3.6, DARK, 11),  # brave
    'mm_1_1_meim_9': partial(brows, -2, -5, -1, 2.8, '#9A4F35', 6),  # tiny
    'mm_1_1_meim_10': partial(brows, 1, -16, 3, 2.4),  # high arches
    'mm_1_1_meim_11': partial(uneven, 3, '#4A3428'),
    'mm_1_1_meim_12': partial(brows, -1, -7, 0, 2.6, mark=red_dot),

    'gg_1_2_meim_1': partial(shaped, SWORD, 'redD', partial(brow_flame, heart='redL')),
    'gg_1_2_meim_2': partial(shaped, 'M-20 10Q-20 -8 -4 -9Q8 -9 13 3Q4 1 -3 2Q-10 3 -14 16z', 'white', edge=3),
    'gg_1_3_meim_1': partial(brows, 4, -4, -7, 5, 'slateD', 14, third_eye),
    'gg_1_4_meim_1': partial(shaped, FORKED, 'goldD', brow_flame),
    'mm_1_2_meim_1': partial(brows, -1, -8, 0, 2.6, mark=brow_flower),
    'mm_1_2_meim_2': partial(brows, 2, -6, -5, 3, 'jadeD', 12, partial(brow_flower, c='jade')),
    'mm_1_3_meim_1': partial(brows, 0, -10, 0, 3, 'violet', 12, partial(third_eye, c='violet')),
    'mm_1_4_meim_1': partial(brows, 2, -7, -6, 3.4, 'goldD', 13, brow_flame),

    '素女_1_1_yanj_1': partial(eyes, 'waterD', True, 'gentle'),
    '素女_1_1_meim_1': partial(brows, -1, -8, 0, 2.6, mark=partial(brow_flower, c='waterD', heart='white')),
    '金蝉子_1_1_yanj_1': partial(arcs, 9, y=123),
    '金蝉子_1_1_meim_1': partial(brows, -1, -9, 1, 3.6, mark=red_dot),
    '白泽仙子_1_1_yanj_1': partial(eyes, 'blue', True, 'big'),
    '白泽仙子_1_1_meim_1': partial(brows, -1, -8, 0, 3.4, 'stoneD', mark=third_eye),
    '青莲剑客_1_1_yanj_1': partial(eyes, 'jade', shape='phoenix'),
    '青莲剑客_1_1_meim_1': partial(shaped, SWORD, '#263C3A'),
    '烈阳子_1_1_yanj_1': partial(eyes, 'gold', shape='sharp', mark=flames),
    '烈阳子_1_1_meim_1': partial(shaped, 'M-20 -13Q-13 -6 -9 -7L-13 -14Q-2 -10 13 6Q0 6 -7 4Q-16 1 -20 -13z', 'redD'),
    '玄冥老人_1_1_yanj_1': partial(eyes, 'water', shape='sleepy', mark=old_skin),
    '玄冥老人_1_1_meim_1': partial(shaped, BUSHY, 'stoneD'),
    'huz_1': chief_beard,
    'mei_1': partial(shaped, BUSHY, '#A89C8A'),

    '嘴_微笑': smile,
    '嘴_开口': laugh,
    '嘴_大笑': grin,
    '嘴_得意': smirk,
    '嘴_喊': shout,
}
