"""Clothes (yifu): arms, legs, torso, skirt and what hangs from them, in a front and a back view; and held things.

An outfit is a function with the argument view that puts pieces (sleeves, legs, top, skirt, belt ...) on a `Wear`.
Its classes for recolouring: k1 main colour, k2 trim and sash (k2s where it is a line), k5 boots, k0 skin.
Knees bend loosely, so every hem hides them (y 260 or lower). Arms: foreX is drawn over armX, both open at the elbow.
Besides limbs and trunk there are places for `sash` (swings at the waist), `glowBack` (behind
everything; capes hang there, as short as the knee), `glow` (before everything) and `lap` (the skirt of who sits).
"""
import math
import re
from functools import partial

from kit.ink import *
from people.body import MIRROR, part


class Wear(dict):
    """Clothes in the making, {part: Art}. w('torso') is the canvas of that part, begun on the first call."""

    def __init__(self, view):
        super().__init__()
        self.front = view == 'front'

    def __call__(self, name):
        if name not in self:
            self[name] = part(name)
        return self[name]


# --- paths and patterns ----------------------------------------------------------------------------------------------

def flip(d):
    """The mirror image of a path in absolute points (only M, L, Q and z)."""
    return re.sub(r'(-?[\d.]+) (-?[\d.]+)', lambda m: xy((256 - float(m[1]), float(m[2]))), d)


SIDES = ('L', flip), ('R', str)                        # limbs are drawn as the right one and mirrored for the left


def fluffy(points, k=.45):
    """A closed outline of round tufts through the points, which run clockwise: fur, feathers, clouds."""
    d = 'M' + xy(points[0])
    for a, b in zip(points, points[1:] + points[:1]):
        d += path('Q% %', ((a[0] + b[0]) / 2 + (b[1] - a[1]) * k, (a[1] + b[1]) / 2 - (b[0] - a[0]) * k), b)
    return d + 'z'


def around(x, y, rx, ry, n):
    """n points clockwise around an ellipse."""
    turns = [2 * math.pi * i / n for i in range(n)]
    return [(x + rx * math.cos(t), y + ry * math.sin(t)) for t in turns]


def fringe(top_edge, x0, x1, y, n=7, depth=9):
    """A closed shape under the path `top_edge` (which ends at the right) with a jagged lower edge at y."""
    step = (x1 - x0) / n
    return top_edge + ''.join(path('L% L% ', (x1 - step * i, y), (x1 - step * (i + .5), y + depth))
                              for i in range(n)) + path('L% z', (x0, y))


def lobes(start, x0, x1, y, depth, n, arc=0):
    """A closed shape under the path `start` (which ends at the right) with n round lobes at y: petals, feathers."""
    def edge(x):
        return y + arc * (1 - ((x - (x0 + x1) / 2) / ((x1 - x0) / 2)) ** 2)
    d, step = start, (x1 - x0) / n
    for i in range(n):
        a, b = x1 - step * i, x1 - step * (i + 1)
        low = edge((a + b) / 2) + depth
        d += path('L% Q% %Q% %', (a, edge(a)), (a, low - depth * .3), ((a + b) / 2, low), (b, low - depth * .3),
                  (b, edge(b)))
    return d + 'z'


def plum(x, y, r=4):
    """Five round petals."""
    return ''.join(ell(*p, r) for p in around(x, y, r * 1.25, r * 1.25, 5))


def blossom(a, x, y, r=5, c='white', middle='gold'):
    """A flower with an ink edge."""
    return a.form(plum(x, y, r), c, 0, 0, 3.5, 0).flat(plum(x, y, r - .8), c).flat(ell(x, y, r * .7), middle)


def cloud(x, y, c='gold', w=4.2):
    """A lucky cloud: one curl with two tails."""
    return stroke(path('M%q7 4 13 -2q7 -8 1 -13q-8 -4 -11 3q0 6 6 5M%q6 4 13 0', (x - 14, y), (x + 3, y)), w, c)


def bamboo(x, y, c='leaf'):
    """Three hanging leaves of bamboo."""
    return area(brush(x, y, x - 4, y + 14, x - 15, y + 18, 5) + brush(x, y, x + 4, y + 14, x + 1, y + 26, 5)
                + brush(x + 1, y, x + 12, y + 8, x + 17, y + 17, 5), c)


def joined(a, shape, edge, fill, sh=5, lw=4.5, cls=None, inside='', shade_colour='shade', shade_op=SHADE):
    """A body whose ink runs only along `edge`: open where the next part joins on, and without shadow there."""
    shadow = '<g transform="translate(%s)">%s</g>' % (
        xy((-sh - .4, -sh - .4)), stroke(shape, sh * 2, shade_colour, shade_op))
    return a.form(shape, fill, 0, lw=0, heavy=0, cls=cls, inside=inside + shadow).line(edge, lw)


def band(d, c, w=8):
    """A ribbon with ink on both sides, for form(inside=...)."""
    return stroke(d, w + 4.5) + stroke(d, w, c, cls='k2s')


def shades(*strokes):
    """Folds, for form(inside=...)."""
    return area(''.join(brush(*s) for s in strokes), 'shade', .35)


# --- legs and arms ---------------------------------------------------------------------------------------------------

def legs(w, cloth='paper2', boot='woodD', shaft=None, bands=None, baggy=False, bare=False, sandals=False):
    """Trousers and shoes. shaft: colour of the rim of high boots; bands: colour of wrapped shins; bare: bare shins."""
    shin = ('M125 262Q126 251 140 251Q154 251 155 262Q157 278 149 289L131 289Q123 278 125 262z' if baggy else
            'M129 262Q129 252 140 252Q151 252 151 262L149 290L131 290z')
    for side, turn in SIDES:
        w('leg' + side).form(turn('M130 234L150 234L151 264Q150 274 140 274Q130 274 129 264z'), cloth, 4, 0, 4.5, 0)
        low = w('shin' + side)
        low.form(turn(shin), 'skin' if bare else cloth, 4, 0, 4.5, 0, **dict(SK, cls='k0') if bare else {})
        if bands:
            low.form(turn('M130 268Q140 272 151 267L149 291L131 291z'), bands, 3, 0, 4, 0)
            low.brush(*[(x, y, 140, y + 1, x + 17, y - 6, 2) for x in (131 if side == 'R' else 107,)
                        for y in (278, 286)], c='ink2')
        if shaft:
            low.form(turn('M129 267Q140 272 151 267L149 292L131 292z'), boot, 3, 0, 4, 0, cls='k5')
            low.form(turn('M127 264Q140 269 153 264L153 271Q140 276 127 271z'), shaft, 0, 0, 3.5, 0, cls='k2')
        x = 140 if side == 'R' else 116
        shape = (path('M% 277h17v17q0 6-6 6h-17q-8-3-7-13q6 4 10 1q3-3 3-11z', x - 8) if w.front
                 else path('M% 277h18v17q0 6-9 6t-9-6z', x - 9))
        if sandals:
            w('foot' + side).form(shape, 'skin', 3, 0, 4.5, **SK)
            w('foot' + side).line(path('M% 298h24' if w.front else 'M% 298h16', x - (17 if w.front else 8)), 4, 'soil')
            w('foot' + side).line(path('M% 289l12 3', x - 8), 3.5, 'soil')
        else:
            w('foot' + side).form(shape, boot, 2, 0, 4.5, 0, cls='k5', inside=stroke('M90 298H160', 7, 'paper'))


def sleeves(w, main, cuff=None, cap=None, rim=None, skin=False):
    """Narrow sleeves. cuff: bound wrists; cap: short sleeves over them, with a rim; skin: bare arms."""
    kind = dict(SK, cls='k0') if skin else dict(cls='k1' if not cap else None)
    for side, turn in SIDES:
        arm, fore = w('arm' + side), w('fore' + side)
        joined(arm, turn('M144 184Q145 170 154 171Q164 173 168 190L170 206Q169 216 160 216Q150 216 150 206L147 192z'),
               turn('M146 176Q150 170 155 171Q164 174 168 190L170 206Q169 216 160 216Q150 216 150 206L147 190'),
               main, 4, **kind)
        edge = 'M150 209L158 242Q167 245 174 240L170 206' if skin else 'M150 207Q147 228 158 242Q167 245 174 240Q184 226 170 204'
        joined(fore, turn(edge + 'Q167 198 160 198Q152 198 150 207z'), turn(edge), main, 4, **kind)
        if cuff:
            fore.form(turn('M154 229Q165 231 176 225L175 240Q167 245 157 242z'), cuff, 3, 0, 4, 0, cls='k2')
        if cap:
            hem = stroke(turn('M144 208Q160 212 178 204'), 11, rim, cls='k2s') if rim else ''
            arm.form(turn('M142 186Q143 168 156 169Q168 172 173 191L176 203Q160 211 147 206z'), cap, 4, 0, 4.5, 0,
                     cls='k1', inside=hem)


def wide_sleeves(w, main, trim=None, long=False, inside=''):
    """Sleeves that widen from the shoulder and trail in a point; long: down to the knees, for great occasions.
    inside: a pattern, drawn for the right sleeve."""
    if long:
        cuff = 'Q196 282 176 274Q158 268 147 256'
        tip, outer = '209 268', 'M171 203Q178 224 192 240Q204 254 209 268'
    else:
        cuff = 'Q186 266 176 247Q164 239 148 246'
        tip, outer = '203 263', 'M171 203Q178 220 190 233Q201 246 203 263'
    edge = outer + cuff + 'Q146 228 149 207'
    folds = shades((163, 210, 168, 226, 184, 244, 2.6), (156, 214, 155, 226, 158, 238, 2))
    for side, turn in SIDES:
        hem = stroke(turn('M' + tip + cuff), 19, trim, cls='k2s') if trim else ''
        pattern = '<g %s>%s</g>' % (MIRROR if side == 'L' else '', folds + inside)
        arm = 'M147 172Q160 173 165 187L171 204Q172 217 160 218Q148 217 148 204L146 192'
        joined(w('arm' + side), turn(arm + 'Q141 180 147 172z'), turn(arm), main, 3, 5, 'k1')
        w('fore' + side).form(turn(edge + 'Q151 196 160 196Q168 196 171 203z'), main, 0, lw=0, heavy=0, cls='k1',
                              inside=pattern + hem + stroke(turn(outer), 11, 'shade', SHADE if side == 'R' else .1))
        w('fore' + side).line(turn(edge), 5)


# --- the upper body --------------------------------------------------------------------------------------------------

TORSO = 'M104 174Q128 164 152 174Q162 200 155 236H101Q94 200 104 174z'


def top(w, main, inside='', sh=6):
    """The torso; `inside` holds its collar and patterns."""
    return w('torso').form(TORSO, main, sh, heavy=0, cls='k1', inside=inside)


def crossed(w, trim, c=8):
    """The crossed collar over a white shirt. The wearer's left lapel lies on top: the other way round is for the dead."""
    if not w.front:
        return band('M108 168Q128 180 148 168', trim, c)
    return (area('M108 160L127 194L148 160z', 'white') + area('M118 160L127 180L137 160z', 'skinD')
            + stroke('M118 168L127 180L137 168', 2.2) + band('M108 166Q114 184 127 195', trim, c - 1)
            + band('M148 165Q138 194 100 213', trim, c - 1))


def round_neck(w, trim, badge=None):
    """A round collar, closed at the side, and a round badge."""
    if badge:
        x = 125 if w.front else 128
        badge = area(plum(x, 205, 5.5), badge) + area(ell(x, 205, 4.5), 'goldL')
    else:
        badge = ''
    if not w.front:
        return badge + band('M108 168Q128 180 148 168', trim)
    return (badge + stroke('M147 174Q151 196 149 234', 3.5) + area('M108 160Q126 190 147 160z', 'white')
            + band('M106 164Q126 193 149 164', trim, 6))


def open_front(w, trim, inner, c=7):
    """Two straight edges over an inner shirt."""
    if not w.front:
        return band('M108 168Q128 180 148 168', trim, c)
    return (area('M112 160L117 240H141L144 160z', inner) + shirt_collar()
            + band('M111 160Q113 200 115 240', trim, c) + band('M147 160Q145 200 143 240', trim, c))


def shirt_collar():
    """The thin collar lines of an inner shirt."""
    return area('M117 160L127 181L139 160z', 'skinD') + stroke('M140 166Q133 180 117 191M116 166Q120 175 127 181', 2.8, 'ink2')


def stand_neck(w, trim, knots='gold'):
    """A standing collar and three knots down the middle."""
    neck = band('M110 169Q128 178 147 169', trim, 9)
    if not w.front:
        return neck
    return (stroke('M125 178Q123 204 124 238', 3.5) + area(''.join(ell(125, y, 5, 3.2) for y in (186, 199, 212)), knots)
            + neck)


# --- the lower body --------------------------------------------------------------------------------------------------

def lower(w, main, hem=286, half=46, border=None, width=15, inside='', folds=True, split=False, flare=0, soft=False):
    """Everything below the waist: from a knee-long jacket (hem=262) to a gown (286). border: colour of the hem;
    split: the line where a robe closes; flare: how much it swings out; soft: no ink at the waist."""
    a, middle = w('skirt'), (224 + hem) / 2
    swing = max(0, hem - 250) / 4                      # the longer the cloth, the more the wind takes it
    left, right = 128 - half - swing * .5, 128 + half + swing * 1.5
    def at(u, dy):
        return left + (right - left) * u, hem + dy
    waves = path('Q% %Q% %Q% %', at(.1, 8), at(.27, 3), at(.44, 12), at(.62, 4), at(.84, 10), at(1, -2 - swing * .6))
    shape = (path('M101 224C% % %', (96 + flare * .4, middle - 6), (left + 14, hem - 14), at(0, -2)) + waves
             + path('C% % 155 224z', (right - 22, hem - 16), (162 - flare * .4, middle - 6)))
    if border:
        inside += stroke(path('M%', at(0, -2)) + waves, width + 2, border, cls='k2s')
    if folds:
        inside += area(''.join(path('M% 234Q% %L%Q% % 234z', x, (x + bend, middle + 8), at(u, 12), at(u + .1, 12),
                                    (x + bend + 2, middle), x) for x, u, bend in ((115, .2, -3), (139, .6, 3))), 'shade', .2)
    if soft:
        shape = shape[:-1].replace('M101 224', 'M99 221').replace('155 224', '157 221')
        joined(a, shape + 'z', shape, main, 7, 5.5, cls='k1', inside=inside)
    else:
        a.form(shape, main, 7, heavy=0, cls='k1', inside=inside)
    if split and w.front:
        a.line(path('M128 236Q126 % 122 %', middle, hem + 5), 3.5)
    return a


def coat_tails(w, main, border, hem=284):
    """A long coat, open in front; in the back one piece with a slit."""
    if not w.front:
        a = lower(w, main, hem, 42, border, 12, soft=True)
        return a.line(path('M128 250Q129 270 128 %', hem + 5), 3.5)
    a = w('skirt')
    flaps = (('M99 221Q94 256 78 %Q96 % 110 %Q113 252 117 221', 'M117 214Q114 252 109 %'),
             ('M139 221Q144 252 149 %Q170 % 186 %Q164 258 157 221', 'M139 214Q144 252 150 %'))
    for d, edge in flaps:
        d = path(d, hem, hem + 8, hem + (2 if d.startswith('M99') else -4))
        joined(a, d + 'z', d, main, 6, 5.5, cls='k1', inside=stroke(path(edge, hem + 8), 11, border, cls='k2s'))
    return a


def girdle(w, c, tails=True, knot=None):
    """The cloth sash; its ends swing in the part `sash`."""
    w('skirt').form('M99 218Q128 226 157 218L158 231Q128 240 98 231z', c, 3, 0, 4, cls='k2')
    if tails and not w.front:
        w('sash').form('M128 230q-16-10-22 0q4 10 22 2q18 8 22-2q-6-10-22 0zM124 234l-8 26 8 2 5-24 6 24 7-3-9-25z', c,
                       3, 0, 3.5, cls='k2')
    elif tails:
        w('sash').form('M122 232q-6 20 0 42l8-4q-5-16-2-30q4 20 20 30l3-9q-14-8-19-29z', c, 3, 0, 3.5, cls='k2')
    if knot and w.front:
        w('sash').form(ell(128, 229, 7, 6), knot, 2, 0, 3.5)


def belt(w, c='woodD', buckle='gold'):
    """A leather belt."""
    w('skirt').form('M99 219Q128 227 157 219L158 230Q128 239 98 230z', c, 3, 0, 4, cls='k2')
    if w.front and buckle:
        w('skirt').form('M117 221h15v15h-15z', buckle, 0, 0, 3.5)


def pendant(w, stone='jadeL', cord='red', x=146):
    """A jade pendant with a tassel."""
    if w.front:
        a = w('sash').line(path('M% 234v14', x), 3.5, mix(cord))
        a.form(ell(x, 251, 6, 6.5), stone, 2, 0, 3.5).line(path('M% 258v10', x), 4, cord)


def gourd(a, x, y, c='gold'):
    """A bottle gourd on a red cord."""
    a.form(path('M%q7 0 7 7q0 5 -3 7q8 4 8 12q0 10 -12 10t-12 -10q0 -8 8 -12q-3 -2 -3 -7q0 -7 7 -7z', (x, y)),
           c, 4, 3, 4)
    return a.line(path('M% %h9', x - 4, y + 14), 4, 'red')


def lap(w, main, trim, belt_colour):
    """The skirt of who sits on the ground with crossed legs."""
    def hem(d):
        return stroke(d, 12, trim, cls='k2s')
    a = w('lap')
    a.form('M100 220Q70 226 54 242Q42 258 56 266Q72 272 104 262L152 262Q184 272 200 266Q214 258 202 242'
           'Q186 226 156 220z',
           main, 7, heavy=0, cls='k1', inside=hem('M44 262Q70 276 108 264M212 262Q186 276 148 264')
           + shades((102, 232, 84, 236, 70, 252, 3.5), (154, 232, 172, 236, 186, 252, 3.5)))
    a.form('M106 228Q98 250 98 266Q128 278 158 266Q158 250 150 228z', main, 5, 0, 4.5, 0, cls='k1',
           inside=hem('M92 266Q128 280 164 266') + shades((122, 236, 118, 252, 116, 264, 3)))
    a.form('M99 218Q128 226 157 218L158 231Q128 240 98 231z', belt_colour, 3, 0, 4, cls='k2')


# --- great pieces: plates, capes, ribbons ----------------------------------------------------------------------------

def shoulder_plates(w, c, rim='goldL'):
    """Armour on both shoulders."""
    for side, turn in SIDES:
        w('arm' + side).form(turn('M141 188Q140 165 157 166Q176 170 182 196Q166 207 146 201z'), c, 4, 3, 4.5, 0,
                             inside=stroke(turn('M142 201Q164 211 186 194'), 8, rim)
                             + stroke(turn('M144 188Q160 194 177 184'), 3))


def breastplate(w, c, rim='gold', cloth='red'):
    """Body armour with a bright round plate, and plates hanging over the thighs."""
    scales = stroke('M96 214H160M96 226H160', 3)
    scales += stroke('M110 212V236M122 212V236M134 212V236M146 212V236', 2.5)
    scales += band('M104 170Q127 186 152 170', cloth)
    top(w, c, scales)
    x = 126 if w.front else 128
    w('torso').form(ell(x, 198, 12), rim, 3, 0, 4).flat(sparkle(x, 198, 11), 'white')
    plates = ('M98 226L86 260Q98 266 112 266L116 230z', 'M158 226L170 260Q158 266 144 266L140 230z')
    for d in plates if w.front else plates + ('M112 228L108 264Q128 270 148 264L144 228z',):
        w('skirt').form(d, c, 4, 0, 4.5, 0, inside=stroke('M80 240H180M80 251H180', 3)
                        + stroke('M80 264Q128 272 176 264', 7, rim))


def capelet(w, c, rim, jewel=None):
    """A short cape lying on the shoulders."""
    if w.front:
        for side, turn in SIDES:
            w('arm' + side).form(turn('M142 186Q143 167 157 169Q170 173 181 203Q166 211 146 209z'), c, 4, 0, 4.5, 0,
                                 inside=stroke(turn('M142 210Q166 213 186 202'), 11, rim, cls='k2s'))
        shape, edge = 'M103 171Q128 162 153 171L160 204Q128 220 96 204z', 'M92 205Q128 222 164 205'
    else:
        shape = 'M102 172Q128 162 154 172Q176 184 184 208Q128 228 72 208Q80 184 102 172z'
        edge = 'M66 208Q128 230 190 208'
    w('torso').form(shape, c, 5, 0, 4.5, 0,
                    inside=stroke(edge, 11, rim, cls='k2s') + band('M108 167Q127 180 148 167', rim))
    if jewel and w.front:
        w('torso').form(ell(126, 183, 7), jewel, 2, 2, 4)


def cape(w, c, rim, inside='', collar=True, blown=False):
    """A cape down to the knees. inside: a sign on its back; blown: the wind takes it to the right."""
    left, right = 'Q80 226 76 238Q70 252 65 266', 'Q186 252 180 238Q176 226 173 212'
    hem = 'Q128 288 191 266'
    if blown:
        hem, right = 'Q116 286 164 268Q206 278 240 246', 'Q204 236 173 212'
    if w.front:
        around_back = 'M102 174Q84 196 76 238Q70 252 65 262' + hem + right + 'Q168 190 154 174z'
        w('glowBack').form(around_back, mix(c, .12), 7, heavy=0, inside=stroke(
            'M60 268' + hem, 13, rim, cls='k2s') + shades((160, 220, 190, 250, 208, 256, 4)))
        if collar:
            w('torso').form('M101 170Q127 188 155 169L160 186Q128 204 97 187z', c, 4, 0, 4.5, 0)
            w('torso').form(ell(126, 189, 7), rim, 2, 2, 4)
        return
    w('torso').form('M102 174Q128 164 154 174Q172 198 179 238L77 238Q84 198 102 174z', c, 0, heavy=0, inside=inside)
    edge = 'M83 212' + left + hem + right
    joined(w('sash'), edge + 'z', edge, c, 7, 5.5, inside=inside + stroke('M60 268' + hem, 13, rim, cls='k2s')
           + shades((108, 216, 100, 250, 96, 272, 3), (148, 216, 156, 250, 160, 272, 3)))


def mantle(w, c, jewel=None):
    """Thick soft fur or down over both shoulders."""
    arm = [(140, 170), (160, 165), (176, 176), (184, 194), (176, 207), (160, 206), (146, 200)]
    if w.front:
        for side, points in (('R', arm), ('L', [(256 - x, y) for x, y in reversed(arm)])):
            w('arm' + side).form(fluffy(points), c, 4, 0, 4.5, 0)
        w('torso').form(fluffy(around(127, 182, 31, 15, 9)), c, 4, 0, 4.5, 0)
        if jewel:
            w('torso').form(ell(126, 190, 7), jewel, 2, 2, 4)
    else:
        w('torso').form(fluffy(around(128, 186, 52, 20, 13)), c, 5, 0, 4.5, 0)


def pelt(w, c, hair):
    """A rough pelt over both shoulders, with strokes of a darker hair."""
    if w.front:
        for side, turn in SIDES:
            w('arm' + side).form(turn(fringe('M140 180Q144 164 158 166Q178 170 188 200 ', 144, 188, 202, 4, 13)),
                                 c, 4, 0, 4.5, 0, inside=stroke(turn('M158 176L162 190M172 184L178 198'), 3.5, hair))
        w('torso').form(fringe('M100 170Q127 184 156 170L162 194 ', 92, 162, 192, 6, 12), c, 4, 0, 4.5, 0,
                        inside=stroke('M108 182L105 194M122 186V198M140 184L144 196', 3.5, hair))
    else:
        w('torso').form(fringe('M98 172Q128 160 158 172Q180 180 188 204 ', 68, 188, 206, 9, 13), c, 5, 0, 5, 0,
                        inside=stroke('M96 184L86 204M114 186L110 206M142 186L146 206M160 184L170 204', 3.5, hair))


def hanging_ribbons(w, c):
    """The ends of the fairies' long ribbon, hanging from both arms."""
    for side, turn in SIDES:
        w('fore' + side).form(turn('M154 222Q178 224 186 240Q190 256 182 270Q184 282 200 294Q184 296 172 286'
                                   'Q164 272 169 256Q170 242 154 236z'), c, 4, 0, 4.5, 0, cls='k2')


def floating_ribbons(w, c):
    """Its middle, floating behind the shoulders."""
    a = w('glowBack')
    a.form('M92 238Q26 236 24 178Q28 138 74 118Q50 148 50 178Q54 214 96 220z', c, 5, 0, 5, 0, cls='k2')
    a.form('M164 238Q238 230 234 160Q226 100 172 76Q206 118 208 164Q206 212 160 220z', c, 5, 0, 5, 0, cls='k2')


def plume(x, y, turn, size=1, c='jade', eye='blue'):
    """A peacock's feather standing on (x, y)."""
    return ('<g transform="translate(%s) rotate(%s) scale(%s)">' % (xy((x, y)), num(turn), size)
            + area('M-5 0Q-30 -66 0 -106Q30 -66 5 0z', 'ink') + area('M-2 -4Q-23 -66 0 -99Q23 -66 2 -4z', c)
            + area(ell(0, -72, 8.5, 12), 'goldL') + area(ell(0, -70, 5.5, 8), eye) + '</g>')


# --- ordinary clothes ------------------------------------------------------------------------------------------------

def robe(main='white', trim='jade', sash='jadeD', under='paper2', boot='woodD', skirt=None, girl=False, view='front'):
    """The sect's robe with crossed collar, wide sleeves and sash; girl=True: a wider skirt and a bow."""
    w = Wear(view)
    legs(w, under, boot)
    wide_sleeves(w, main, trim)
    top(w, main, crossed(w, trim))
    lower(w, skirt or main, *((286, 46) if girl else (280, 40)), border=trim, split=not girl)
    girdle(w, sash, girl or not w.front, girl and 'gold')
    if not girl:
        pendant(w)
    lap(w, skirt or main, trim, sash)
    return w


dress = partial(robe, main='#FBE3D6', trim='red', sash='redD', skirt='pink', girl=True, boot='red')


def fighter(main='#D9785A', trim='white', sash='goldD', cloth='slateD', wrap='paper', boot='ink2', view='front'):
    """A knee-long jacket over trousers, wrists and shins bound."""
    w = Wear(view)
    legs(w, cloth, boot, bands=wrap, baggy=True)
    sleeves(w, main, wrap)
    top(w, main, crossed(w, trim))
    lower(w, main, 266, 38, trim, 9, split=True)
    girdle(w, sash)
    lap(w, cloth, cloth, sash)
    return w


def official(main='jadeD', trim='gold', strap='woodD', boot='ink', badge='gold', view='front'):
    """A round collar, a broad leather belt, high boots."""
    w = Wear(view)
    legs(w, 'paper2', boot, shaft='paper3')
    wide_sleeves(w, main, trim)
    top(w, main, round_neck(w, trim, badge))
    lower(w, main, 274, 40, trim, 9, split=True)
    belt(w, strap)
    lap(w, main, trim, strap)
    return w


def scholar(main='blue', trim='paper', inner='white', boot='ink2', cloth='paper2', view='front'):
    """A long coat with wide sleeves, open over white."""
    w = Wear(view)
    legs(w, cloth, boot)
    wide_sleeves(w, main, trim)
    top(w, main, open_front(w, trim, inner))
    if w.front:
        lower(w, inner, 276, 30, folds=True)
    coat_tails(w, main, trim)
    lap(w, main, trim, inner)
    return w


def farmer(main='slateL', cloth='soil', towel='white', view='front'):
    """Short sleeves, rolled trousers, straw sandals and a towel."""
    w = Wear(view)
    legs(w, cloth, bare=True, sandals=True)
    sleeves(w, 'skin', cap=main, rim='white', skin=True)
    top(w, main, crossed(w, towel))
    lower(w, cloth, 266, 30, folds=False, split=True)
    lower(w, main, 246, 32, folds=False)
    girdle(w, 'woodD')
    if w.front:
        w('sash').form('M141 228L143 258L157 255L152 226z', towel, 2, 0, 4, 0, inside=stroke('M140 251L160 247', 4, 'red'))
    lap(w, cloth, cloth, 'woodD')
    return w


def craftsman(main='paper', apron='wood', trim='woodD', cloth='slateD', boot='woodD', flower=None, view='front'):
    """Rolled sleeves and an apron with a pocket."""
    w = Wear(view)
    legs(w, cloth, boot, baggy=True)
    sleeves(w, 'skin', cap=main, rim=trim, skin=True)
    top(w, main, crossed(w, trim))
    lower(w, main, 260, 36, folds=False)
    if w.front:
        w('torso').form('M112 192L140 192L146 240L106 240z', apron, 0, 0, 4, 0, cls='k2')
        w('skirt').form('M103 224Q98 250 98 268Q126 280 156 268Q156 250 152 224z', apron, 5, 0, 4.5, 0, cls='k2')
        w('skirt').form('M112 242Q126 246 142 242L141 256Q126 262 113 256z', mix(apron, .25), 0, 0, 3.5)
        if flower:
            w('torso').flat(ell(126, 206, 6), flower)
    girdle(w, trim, not w.front)
    lap(w, apron, trim, trim)
    return w


BOLT = 'M% %l-12 16h8l-7 17l18-21h-9l8-12z'           # a flash of lightning from its upper right end


def thunder(main='#4A4A86', trim='gold', elder=True, view='front'):
    """The thunder sect, violet with a flash: the elder a long coat with golden shoulders, the younger a vest."""
    w = Wear(view)
    legs(w, 'slateD', 'ink', shaft=trim)
    flash = '' if w.front else area(path(BOLT, 134, 186), 'goldL')
    if elder:
        wide_sleeves(w, main, trim, inside=area(path(BOLT, 174, 208), 'goldL'))
        shoulder_plates(w, trim)
        top(w, main, crossed(w, trim, 9) + flash)
        if w.front:
            lower(w, 'paper2', 276, 30)
        coat_tails(w, main, trim, 280)
    else:
        sleeves(w, 'paper2', 'violet', cap=main, rim=trim)
        top(w, main, crossed(w, trim) + flash)
        lower(w, main, 264, 38, trim, 10, area(path(BOLT, 156, 232), 'goldL'), folds=False, split=True)
    girdle(w, 'violet', not elder)
    lap(w, main, trim, 'violet')
    return w


def daoist(main='goldL', trim='slateD', boot='ink2', view='front'):
    """A wide straight robe with dark edges down to the hem, the two fishes on its back."""
    w = Wear(view)
    legs(w, 'paper2', boot)
    wide_sleeves(w, main, trim)
    top(w, main, crossed(w, trim, 10))
    lower(w, main, 283, 42, trim, 16)
    girdle(w, trim)
    if not w.front:
        a = w('torso').form(ell(128, 202, 14), 'white', 0, 0, 4)
        a.flat('M128 188A14 14 0 0 1 128 216A7 7 0 0 1 128 202A7 7 0 0 0 128 188z', 'ink')
        a.flat(ell(128, 195, 2.4), 'ink').flat(ell(128, 209, 2.4), 'white')
    lap(w, main, trim, trim)
    return w


def hunter(main='soil', fur='paper2', cloth='leafD', boot='woodD', strap='woodD', half=36, buckle='gold',
           view='front'):
    """A leather vest lined with fur over green, high boots."""
    w = Wear(view)
    legs(w, cloth, boot, shaft=fur)
    sleeves(w, cloth, strap)
    top(w, main, crossed(w, fur, 13))
    lower(w, main, 256, half, folds=False, split=True)
    tufts = [(128 + half + 4 - i * (half + 4) / 4, 253 + (6 if 0 < i < 8 else 0)) for i in range(9)]
    w('skirt').form(fluffy([(128 - half - 4, 246), (128, 252), (128 + half + 4, 246)] + tufts, .35), fur, 3, 0, 4.5, 0)
    belt(w, strap, buckle)
    lap(w, cloth, cloth, strap)
    return w


def rain_cape(straw='sand', cloth='slate', view='front'):
    """A straw cape and a straw skirt against the rain."""
    w = Wear(view)
    legs(w, cloth, bare=True, sandals=True)
    sleeves(w, cloth)
    top(w, cloth)
    w('skirt').form(fringe('M100 220L156 220L172 262 ', 84, 172, 262), straw, 6, 0, 5, 0, cls='k1',
                    inside=stroke('M112 228L104 262M126 230L126 266M142 228L150 262', 3.5, 'soil'))
    w('torso').form(fringe('M106 170L150 170L166 214 ', 90, 166, 214, 6), straw, 5, 0, 5, 0, cls='k1',
                    inside=stroke('M116 184L110 214M128 184V218M142 184L148 214', 3.5, 'soil'))
    for side, turn in SIDES:
        w('arm' + side).form(turn('M146 180Q148 168 157 170L174 186L182 208L174 206L170 214L162 206L155 213L149 204z'),
                             straw, 4, 0, 4.5, 0, cls='k1')
    w('torso').form('M104 170Q127 184 153 169L154 178Q128 193 103 180z', 'red', 2, 0, 4, 0, cls='k2')
    lap(w, straw, 'soil', 'soil')
    return w


def wanderer(main='slateD', scarf='red', trim='slate', cloth='paper3', boot='woodD', view='front'):
    """A dark jacket and a long scarf blowing behind."""
    w = Wear(view)
    legs(w, cloth, boot, shaft=trim)
    sleeves(w, main, boot)
    top(w, main, crossed(w, trim))
    lower(w, main, 272, 40, trim, 9, split=True)
    belt(w, boot)
    tail = w('glowBack' if w.front else 'torso')
    tail.form('M146 172Q176 192 198 178Q212 172 222 180Q212 184 212 196Q188 212 144 190z', scarf, 5, 0, 5, cls='k2')
    w('torso').form('M101 170Q127 186 155 169L158 183Q128 203 99 185z', scarf, 4, 0, 4.5, 0, cls='k2')
    lap(w, main, trim, boot)
    return w


def high_waist(main='jadeL', shirt='white', trim='jadeD', ribbon='red', boot='red', view='front'):
    """A skirt tied above the chest, its ribbons hanging down to the knees."""
    w = Wear(view)
    legs(w, 'paper2', boot)
    wide_sleeves(w, shirt, main)
    top(w, shirt, area('M90 194H166V250H90z', main, cls='k1') + band('M96 193Q126 200 162 193', ribbon, 8)
        + (shirt_collar() if w.front else ''))
    lower(w, main, 286, 50, trim, 11, soft=True, flare=5)
    if w.front:
        w('sash').form('M122 196Q110 226 112 258L121 260L126 206L134 262L143 258Q142 224 130 196z',
                       ribbon, 3, 0, 4, cls='k2')
        w('sash').form('M126 196Q110 182 106 194Q108 206 126 198Q144 206 147 194Q142 182 126 196z', ribbon, 2, 0, 4,
                       cls='k2')
    lap(w, main, trim, main)
    return w


def riding_girl(main='white', skirt='red', trim='redD', cloth='ink2', boot='woodD', view='front'):
    """A white jacket, a short pleated skirt, high boots."""
    w = Wear(view)
    legs(w, cloth, boot, shaft=trim)
    sleeves(w, main, trim)
    top(w, main, crossed(w, trim))
    pleats = stroke('M112 234L100 268M123 234L118 272M134 234L138 272M145 234L157 268', 3, trim)
    lower(w, skirt, 260, 47, folds=False, inside=pleats + stroke('M78 254Q128 268 178 254', 6, 'white'))
    girdle(w, trim, knot='gold')
    lap(w, skirt, trim, trim)
    return w


def kitchen_girl(main='goldL', apron='white', trim='blue', boot='woodD', view='front'):
    """A long dress with short sleeves and a white apron with a flower."""
    w = Wear(view)
    legs(w, 'paper2', boot)
    sleeves(w, main, trim)
    top(w, main, crossed(w, trim))
    lower(w, main, 282, 44, trim, 11)
    if w.front:
        w('torso').form('M113 190L140 190L147 240L106 240z', apron, 0, 0, 4, 0)
        w('skirt').form('M104 224Q92 250 92 266Q126 284 160 266Q158 250 152 224z', apron, 5, 0, 4.5, 0)
        w('skirt').flat(plum(126, 254, 5), 'redL').flat(ell(126, 254, 3), 'gold')
    girdle(w, trim, not w.front)
    lap(w, main, trim, trim)
    return w


def short_coat(main='violet', shirt='white', skirt='#D9C7E6', trim='goldL', boot='violet', view='front'):
    """A coat with half sleeves over a white blouse and a long skirt."""
    w = Wear(view)
    legs(w, 'paper2', boot)
    wide_sleeves(w, shirt)
    for side, turn in SIDES:
        w('arm' + side).form(turn('M141 186Q142 167 156 168Q169 171 175 191L180 207Q162 216 146 210z'), main, 4, 0, 4.5,
                             0, cls='k1', inside=stroke(turn('M142 212Q164 218 184 206'), 10, trim, cls='k2s'))
    top(w, main, open_front(w, trim, shirt))
    lower(w, skirt, 286, 48, main, 10)
    joined(w('skirt'), 'M100 218L156 218Q160 230 164 242Q128 254 92 242Q96 230 100 218z',
           'M100 222Q96 232 92 242Q128 254 164 242Q160 232 156 222', main, 4, 4.5, cls='k1',
           inside=stroke('M88 244Q128 258 168 244', 8, trim, cls='k2s')
           + (area('M115 210L112 262H145L143 210z', shirt) + band('M115 210L112 262M143 210L146 262', trim, 7)
              if w.front else ''))
    lap(w, skirt, main, main)
    return w


def pleated(main='paper', skirt='blue', trim='gold', boot='ink2', view='front'):
    """A jacket with a standing collar over a wide pleated skirt with a golden hem."""
    w = Wear(view)
    legs(w, 'paper2', boot)
    wide_sleeves(w, main, skirt)
    top(w, main, stand_neck(w, skirt))
    a = lower(w, skirt, 283, 50, folds=False,
              inside=stroke('M76 270Q128 284 180 270', 9, trim, cls='k2s')
              + stroke('M110 230L92 296M146 230L164 296M102 230L80 290M154 230L176 290', 3, mix(skirt, .5)))
    a.form('M99 216Q128 224 157 216L164 242Q128 252 92 242z', main, 4, 0, 4.5, 0, cls='k1')
    if w.front:
        a.line('M124 222L123 247', 3.5)
    lap(w, skirt, trim, main)
    return w


def leaf_skirt(main='paper', leaves='leaf', trim='leafD', cloth='paper2', boot='woodD', view='front'):
    """The herb gatherer: short sleeves and a skirt of leaves over a light one."""
    w = Wear(view)
    legs(w, cloth, boot, bands='paper2')
    sleeves(w, 'skin', cap=main, rim=leaves, skin=True)
    top(w, main, crossed(w, trim))
    lower(w, main, 264, 42)
    w('skirt').form(lobes('M101 222L155 222L170 244', 86, 170, 244, 20, 4, 4), leaves, 5, 0, 5, 0, cls='k2',
                    inside=stroke('M108 234L98 258M120 234L117 264M136 234L139 264M148 234L158 258', 3, trim))
    girdle(w, trim, not w.front)
    if w.front:
        blossom(w('sash'), 146, 233)
    lap(w, main, leaves, trim)
    return w


def tea_picker(main='slateD', trim='redL', cloth='paper', dots='white', view='front'):
    """Dark blue cotton with white flowers, closed at the side, wide short trousers."""
    w = Wear(view)
    legs(w, 'skin', 'red')
    for side, turn in SIDES:
        w('shin' + side).form(turn('M124 262Q126 251 140 251Q154 251 155 262L157 281Q140 287 124 281z'), cloth,
                              4, 0, 4.5, 0)
    sleeves(w, main, trim)
    def flowers(*places):
        return area(''.join(plum(x, y, 2.4) for x, y in places), dots)
    collar = band('M108 166Q126 182 148 168M142 172Q148 190 157 204', trim, 6) if w.front else crossed(w, trim)
    top(w, main, flowers((114, 208), (142, 202), (130, 186)) + collar)
    lower(w, main, 254, 38, trim, 11, flowers((106, 240), (128, 246), (149, 238)), folds=False, soft=True)
    lap(w, cloth, trim, main)
    return w


def dancer(main='#F3C9B8', skirt='redL', veil='goldL', trim='redD', boot='redD', view='front'):
    """A skirt of two lengths and a long shawl over both arms."""
    w = Wear(view)
    legs(w, 'paper2', boot)
    sleeves(w, main)
    top(w, main, crossed(w, trim))
    lower(w, main, 286, 50, veil, 10)
    w('skirt').form(lobes('M101 224L155 224L170 250', 86, 170, 250, 14, 4, 8), skirt, 6, heavy=0, cls='k1')
    girdle(w, trim, knot='gold')
    if not w.front:
        w('sash').form('M84 216Q128 238 172 216L174 230Q128 254 82 230z', veil, 4, 0, 4.5, 0, cls='k2')
    for side, turn in SIDES:
        w('fore' + side).form(turn('M152 219Q170 212 180 220Q190 234 186 252Q182 266 190 288L170 282Q170 262 171 250'
                                   'Q170 236 154 232z'), veil, 4, 0, 4.5, 0, cls='k2')
    lap(w, skirt, trim, trim)
    return w


# --- costumes: qualities 2 to 4 --------------------------------------------------------------------------------------

def crane_cloak(view='front'):
    """A cloak of white crane feathers with black tips."""
    w = Wear(view)
    legs(w, 'paper2', 'ink2')
    wide_sleeves(w, 'slateD', 'white')
    top(w, 'slateD', crossed(w, 'white'))
    lower(w, 'slateD', 282, 38, 'red', 9, split=True)
    girdle(w, 'red', w.front)
    a = w('glowBack' if w.front else 'sash')
    for y, c in ((254, 'ink'), (242, 'white')):
        a.form(lobes(path('M100 176L156 176L192 %', y) if w.front else path('M84 200L172 200L192 %', y), 64, 192, y,
                     14, 8, 8), c, 7, heavy=0)
    mantle(w, 'white', 'red')
    lap(w, 'slateD', 'red', 'red')
    return w


def iron_armour(plate='slateL', cloth='red', rim='gold', cloak=None, boot='ink2', view='front'):
    """Body armour over a coloured coat; with a cloak for generals."""
    w = Wear(view)
    legs(w, cloth, boot, shaft=rim)
    sleeves(w, cloth, plate)
    lower(w, cloth, 274, 42, mix(cloth, .4), 9)
    breastplate(w, plate, rim)
    shoulder_plates(w, plate, rim)
    belt(w, mix(cloth, .4), rim)
    if cloak:
        cape(w, cloak, rim, area(sparkle(128, 206, 18), rim), collar=False, blown=True)
    lap(w, cloth, plate, plate)
    return w


def bamboo_silk(main='white', trim='jade', wide='jadeD', view='front'):
    """Long white silk, embroidered with bamboo."""
    w = Wear(view)
    legs(w, 'white', 'jadeD')
    wide_sleeves(w, main, trim, long=True, inside=bamboo(168, 232))
    top(w, main, crossed(w, trim, 10))
    lower(w, main, 284, 44, trim, 11, bamboo(106, 244) + bamboo(148, 238) + bamboo(128, 258), folds=False)
    girdle(w, wide, not w.front)
    pendant(w, 'goldL', x=126)
    lap(w, main, trim, wide)
    return w


def traveller(main='leafD', cloth='paper3', rim='gold', view='front'):
    """A green cloak with a hood, a gourd at the belt."""
    w = Wear(view)
    legs(w, 'soil', 'woodD', shaft=cloth)
    sleeves(w, cloth, 'woodD')
    top(w, cloth, crossed(w, 'woodD'))
    lower(w, cloth, 264, 38, 'woodD', 8, split=True)
    belt(w)
    cape(w, main, rim, collar=False)
    capelet(w, main, rim, 'red')
    if w.front:
        gourd(w('sash'), 148, 234)
    else:
        w('torso').form('M104 172Q128 186 152 172Q160 200 128 216Q96 200 104 172z', mix(main), 5, 0, 4.5, 0)
    lap(w, cloth, 'woodD', 'woodD')
    return w


def starry(main='#39406E', rim='slateL', view='front'):
    """A night sky with the moon on wide sleeves."""
    w = Wear(view)
    legs(w, 'slateD', 'ink')
    stars = area(sparkle(172, 250, 8) + sparkle(158, 234, 5) + sparkle(182, 236, 5), 'goldL')
    wide_sleeves(w, main, rim, long=True, inside=stars)
    moon = area('M122 188A15 15 0 1 0 140 208A12 12 0 0 1 122 188z', 'goldL') if not w.front else ''
    top(w, main, crossed(w, rim) + moon)
    lower(w, main, 285, 48, rim, 10,
          area(sparkle(104, 262, 9) + sparkle(124, 248, 5) + sparkle(146, 266, 10) + sparkle(122, 276, 5)
                                          + sparkle(156, 246, 5), 'goldL'), folds=False)
    capelet(w, mix(main, .3), rim, 'goldL')
    girdle(w, 'violet', knot='goldL')
    lap(w, main, rim, 'violet')
    return w


def wolf_fur(main='#6E93AB', fur='stoneL', hair='stoneD', view='front'):
    """The rough grey fur of a wolf on the shoulders, a fang on the chest, a cloak of ice blue."""
    w = Wear(view)
    legs(w, 'slateD', 'ink2', shaft=fur)
    sleeves(w, 'slateD', 'stone')
    top(w, main, crossed(w, 'white'))
    lower(w, main, 266, 40, 'white', 10, split=True)
    belt(w, 'ink2', 'waterL')
    cape(w, 'slateL', 'white', collar=False)
    pelt(w, fur, hair)
    if w.front:
        w('torso').form('M119 203L133 203L126 220z', 'white', 0, 0, 3.5)
    lap(w, main, 'white', 'ink2')
    return w


def emperor(main='#3B3433', rim='gold', view='front'):
    """Black silk with golden dragons and waves, golden shoulders."""
    w = Wear(view)
    legs(w, 'redD', 'ink', shaft=rim)
    wide_sleeves(w, main, 'red', long=True, inside=cloud(170, 246, rim, 5))
    top(w, main, crossed(w, 'red', 10) if w.front else crossed(w, 'red')
        + stroke(ell(128, 204, 14), 4, rim) + stroke('M118 206q7 -12 10 -2q3 10 10 -2', 5, rim))
    waves = ''.join(ell(x, 290, r) for x in range(76, 190, 20) for r in (13, 6))
    lower(w, main, 285, 50, folds=False,
          inside=stroke(waves, 4, rim) + cloud(100, 258, rim, 5) + cloud(156, 258, rim, 5))
    w('skirt').form('M116 228L113 286Q128 292 143 286L140 228z', 'red', 4, 0, 4, 0, cls='k2',
                    inside=stroke('M104 276H150', 7, rim))
    shoulder_plates(w, rim, 'red')
    girdle(w, rim, not w.front)
    if w.front:
        w('skirt').form(ell(128, 228, 8), 'jade', 2, 3, 4)
    lap(w, main, rim, rim)
    return w


def sword_immortal(main='white', trim='goldL', deep='red', view='front'):
    """White silk, and fire on the shoulders and round the hem."""
    w = Wear(view)
    legs(w, 'white', 'redD')
    wide_sleeves(w, main, deep, long=True, inside=stroke('M196 240Q180 257 144 258', 5, 'gold'))
    top(w, main, crossed(w, deep, 10))
    lower(w, trim, 286, 50, deep, 10)
    lower(w, main, 262, 40, 'gold', 7, split=True)
    for side, turn in SIDES:
        w('arm' + side).form(turn('M144 184L148 166L158 174L166 158L170 176L180 174L174 196L150 198z'), deep, 4, 4, 4.5)
    girdle(w, deep, knot='goldL')
    lap(w, main, deep, deep)
    return w


def hooded_cloak(main='red', fur='white', dress='#FBE3D6', view='front'):
    """A red winter cloak edged with white fur, plum blossoms on it."""
    w = Wear(view)
    legs(w, 'paper2', 'redD')
    sleeves(w, dress)
    top(w, dress, crossed(w, 'redL'))
    lower(w, dress, 285, 44, 'redL', 10)
    cape(w, main, fur, collar=False)
    if w.front:
        w('skirt').flat(plum(116, 262, 3.6) + plum(138, 254, 3.6) + plum(128, 276, 3), 'redL')
        for side, turn in SIDES:
            w('skirt').form(turn('M140 216L156 216Q168 244 178 272Q166 278 152 280Q150 246 140 216z'), main, 5, 0, 5, 0,
                            inside=stroke(turn('M136 214Q148 246 150 282'), 14, fur))
            w('arm' + side).form(turn('M142 184Q143 167 157 169Q172 173 182 206L186 228Q168 232 152 224z'), main, 5, 0,
                                 5, 0)
        w('torso').form(fluffy(around(127, 179, 31, 14, 9)), fur, 4, 0, 4.5, 0)
        w('torso').form('M126 190q-16-8-16 2t16 2q16 8 16-2t-16-2zM122 194l-6 26 7 1 4-18 5 18 7-2-7-25z',
                        'gold', 2, 0, 3.5)
    else:
        w('torso').form('M100 172Q128 190 156 172Q164 206 128 226Q92 206 100 172z', main, 5, 0, 5, 0,
                        inside=stroke('M98 174Q94 206 128 226Q162 206 158 174', 12, fur))
        blossom(w('sash'), 104, 252).line('M110 256q14 6 24 -2', 3, 'woodD')
        blossom(w('sash'), 142, 250, 4)
    lap(w, dress, 'redL', main)
    return w


def butterfly(main='violet', inner='pink', edge='#5B4A86', view='front'):
    """Four butterfly wings: two behind the shoulders, two for sleeves."""
    w = Wear(view)
    for side, turn in SIDES:
        spots = turn('M150 200Q180 146 218 140Q232 150 226 168Q204 196 150 206z')
        dots = ''.join(ell(x if side == 'R' else 256 - x, y, 5) for x, y in ((232, 148), (234, 172), (214, 196)))
        w('glowBack').form(turn('M146 204Q164 132 222 122Q250 126 246 160Q240 200 196 214L146 216z'), main,
                           5, 0, 5.5, 0, cls='k1', inside=area(spots, inner) + area(dots, 'goldL'))
    legs(w, 'white', 'violet')
    sleeves(w, inner)
    wing = 'M150 206Q150 192 164 192Q196 188 210 212Q212 232 194 236Q208 250 194 268Q174 280 160 260Q150 240 150 206z'
    for side, turn in SIDES:
        spots = (area(turn('M152 204Q176 196 190 214Q188 228 172 228Q186 244 180 258Q164 258 158 240z'), inner)
                 + area(ell(*((198, 216, 5) if side == 'R' else (58, 216, 5)))
                        + ell(*((190, 256, 5) if side == 'R' else (66, 256, 5))), 'goldL'))
        w('fore' + side).form(turn(wing), main, 5, 0, 5.5, 0, cls='k1', inside=spots)
    top(w, inner, crossed(w, edge))
    lower(w, inner, 286, 48, edge, 9)
    w('skirt').form(lobes('M101 224L155 224L168 248', 88, 168, 248, 16, 4, 6), main, 5, 0, 5, 0, cls='k1')
    girdle(w, edge, knot='goldL')
    lap(w, main, inner, edge)
    return w


def silver_bells(main='#39406E', trim='red', silver='stoneL', view='front'):
    """The mountain people's festive dress: silver collar, silver belt with bells."""
    w = Wear(view)
    legs(w, 'ink2', 'red', bands=main)
    sleeves(w, main, trim)
    for side, turn in SIDES:
        w('fore' + side).cord(turn('M152 218L172 215'), 8, 4, silver)
    top(w, main, crossed(w, trim))
    lower(w, main, 264, 48, trim, 12, stroke('M92 246Q128 258 164 246', 5, 'goldL'), folds=True)
    w('torso').tube('M103 174Q100 206 127 208Q154 206 152 174', 8, silver, 4.5)
    w('torso').form('M113 203Q127 210 141 203L138 219Q127 226 116 219z', silver, 3, 0, 4, 0)
    girdle(w, silver, False)
    for x in (104, 116, 128, 140, 152):
        w('sash').line(path('M% 234v10', x), 3.5).form(ell(x, 247, 4.5, 5), silver, 0, 0, 3.5, 0)
    lap(w, main, trim, silver)
    return w


def plum_dress(main='white', snow='#C9DAE2', trim='redL', branch='woodD', view='front'):
    """A branch of red plum before the colour of a snowy sky."""
    w = Wear(view)
    legs(w, 'white', 'redD')
    wide_sleeves(w, main, snow, long=True, inside=area(plum(170, 240, 4), 'red'))
    top(w, main, crossed(w, trim))
    tree = stroke('M170 286Q140 270 134 250Q130 236 118 234M138 262Q120 262 108 254', 5, branch)
    flowers = (118, 238), (108, 256), (132, 268), (146, 254), (92, 274)
    tree += area(''.join(plum(x, y, 4.4) for x, y in flowers), 'red')
    lower(w, snow, 286, 50, trim, 9, tree, folds=False)
    girdle(w, 'jadeD')
    lap(w, snow, trim, 'jadeD')
    return w


def peacock(main='blue', light='white', feather='#DCEBF0', view='front'):
    """A fan of white peacock feathers behind a dress of frosty blue."""
    w = Wear(view)
    legs(w, 'white', 'blue')
    if w.front:
        for turn in (-58, 58, -112, 112, -94, 94, -76, 76):
            w('glowBack').add(plume(128 + (10 if turn > 0 else -10), 226, turn, 1.08, feather))
    wide_sleeves(w, light, main)
    top(w, main, crossed(w, 'goldL'))
    lower(w, main, 286, 48, 'goldL', 8)
    w('skirt').form(lobes('M101 224L155 224L168 246', 88, 168, 246, 18, 4, 6), '#8FB8CF', 5, 0, 5, 0)
    w('skirt').flat(''.join(ell(x, y, 4.5) for x, y in ((98, 253), (118, 258), (138, 258), (158, 253))), 'white')
    if not w.front:
        for turn in (-140, 140, -156, 156, -172, 172, 180):
            w('sash').add(plume(128, 214, turn, .74, feather))
    girdle(w, 'goldL', False)
    capelet(w, '#8FB8CF', 'white', 'blue')
    lap(w, main, 'goldL', 'goldL')
    return w


def lotus(petal='pink', deep='#E58C96', leaf='leaf', view='front'):
    """A skirt of lotus petals, lotus leaves on the shoulders."""
    w = Wear(view)
    legs(w, 'white', leaf)
    wide_sleeves(w, 'white', petal, long=True)
    top(w, 'white', crossed(w, leaf))
    lower(w, '#DCEBD2', 286, 48, leaf, 9)
    for y, half, n, c in ((250, 52, 4, deep), (236, 45, 3, petal)):
        petals = lobes(path('M101 222L155 222L% %', 128 + half, y), 128 - half, 128 + half, y, 30, n, 5)
        w('skirt').form(petals, c, 5, 4, 4.5, 0, cls='k1')
    capelet(w, leaf, 'leafD')
    girdle(w, 'gold', False)
    if w.front:
        blossom(w('torso'), 126, 187, 5, petal)
    lap(w, petal, deep, 'gold')
    return w


def phoenix_robe(main='red', second='#E98B3F', third='goldL', view='front'):
    """Wings for sleeves and a long tail of flames."""
    w = Wear(view)
    legs(w, 'white', 'redD')
    for side, turn in SIDES:
        a = w('fore' + side)
        for k, c in ((0, third), (-14, second), (-28, main)):
            a.form(turn(path('M149 204Q152 192 166 192L% %Q% % % %Q% % % %Q% % % %Q% % % %L150 232z',
                             200 + k * .5, 244 + k, 206 + k * .5, 262 + k, 190 + k * .4, 262 + k,
                             190 + k * .4, 276 + k, 174 + k * .3, 272 + k, 172 + k * .3, 284 + k, 160, 274 + k,
                             152, 274 + k, 150, 258 + k)), c, 4, 0, 4.5, 0)
        w('arm' + side).form(turn('M149 174Q161 174 165 190L171 204Q171 217 160 218Q148 217 148 204L141 184'
                                  'Q142 176 149 174z'), main, 5, 0, 5, 0, cls='k1')
    top(w, main, crossed(w, 'gold', 9))
    lower(w, third, 286, 50, second, 9)
    w('skirt').form(lobes('M101 222L155 222L174 250', 82, 174, 250, 24, 4, 6), second, 5, 0, 4.5, 0)
    w('skirt').form(lobes('M101 222L155 222L168 236', 88, 168, 236, 24, 3, 5), main, 5, 0, 4.5, 0, cls='k1')
    capelet(w, 'gold', main, 'jade')
    girdle(w, 'gold', not w.front)
    lap(w, main, 'gold', 'gold')
    return w


def moon_fairy(main='white', pale='#CFE0F2', deep='#7F9CCB', view='front'):
    """Moonlight silk with stars and a floating ribbon."""
    w = Wear(view)
    legs(w, 'white', deep)
    wide_sleeves(w, main, deep, long=True, inside=area(sparkle(168, 246, 8), 'goldL'))
    hanging_ribbons(w, pale)
    floating_ribbons(w, pale)
    top(w, main, area('M90 196H166V250H90z', pale) + band('M96 195Q126 202 162 195', 'goldL', 7)
        + (shirt_collar() if w.front else ''))
    stars = area(sparkle(100, 268, 9) + sparkle(128, 254, 7) + sparkle(154, 270, 9), 'white')
    lower(w, pale, 287, 52, deep, 10, stars, soft=True, flare=5)
    capelet(w, deep, 'goldL', 'white')
    if w.front:
        w('sash').form('M123 200Q112 232 116 264L124 266L127 208L133 268L142 264Q140 228 130 200z', deep, 3, 0, 4)
    lap(w, pale, deep, deep)
    return w


# --- the glow of the finest costumes (tx): light behind the wearer, sparks before; it never touches the clothes ------

def sparks(w, c, *places):
    """Stars of light, each (x, y, size), before the wearer."""
    for x, y, r in places:
        w('glow').flat(sparkle(x, y, r), c)


def glitter(c='white', view='front'):
    """Only sparks."""
    w = Wear(view)
    sparks(w, c, (38, 214, 8), (60, 262, 11), (214, 236, 10), (196, 278, 7), (226, 196, 7), (70, 186, 6))
    return w


def dragon_glow(view='front'):
    """A golden dragon of light around the emperor."""
    w = Wear(view)
    a = w('glowBack')
    sides, spikes, back = [], [], []
    for i in range(25):                                # from the tail below left over the head to the right
        t = math.radians(112 + i * 8.2)
        r = 1 + .05 * math.sin(i * .9)
        x, y = 128 + 95 * r * math.cos(t), 164 + 124 * r * math.sin(t)
        nx, ny, thick = math.cos(t), math.sin(t), 3 + 10 * min(1, i / 12)
        sides.append((x + nx * thick, y + ny * thick))
        back.append((x - nx * thick, y - ny * thick))
        if i % 2 and i > 2:
            tip = x + nx * (thick + 11) - 5 * ny, y + ny * (thick + 11) + 5 * nx
            spikes.append(path('M%L%L%z', (x + 7 * ny, y - 7 * nx), tip, (x - 7 * ny, y + 7 * nx)))
    a.flat(''.join(spikes), 'redL').flat(curve(sides) + curve(back[::-1]).replace('M', 'L', 1) + 'z', 'gold')
    a.line(curve([((p[0] + 2 * q[0]) / 3, (p[1] + 2 * q[1]) / 3) for p, q in zip(sides, back)][4:-2]), 5, 'goldL')
    a.flat('M90 280Q100 262 120 264Q110 272 126 282Q110 284 112 298Q96 294 90 280z', 'redL')
    a.g('transform="translate(184 42) scale(.95)"')
    a.flat('M10 8L-12 -2L-2 12L-20 16L-4 26L-16 38L4 38L2 50L16 42L34 40z', 'redL')
    a.flat('M14 8Q4 -14 -12 -20Q12 -26 24 4z M26 4Q24 -18 14 -30Q36 -24 36 6z', 'goldL')
    a.flat('M2 22Q6 2 26 4L38 11Q50 8 59 16Q64 26 56 29L40 30L54 36Q48 43 36 41Q20 46 10 40Q0 34 2 22z', 'gold')
    a.flat(ell(32, 18, 4, 4.5), 'white').flat(ell(33, 18, 2.2, 3), 'ink')
    a.brush((56, 20, 70, 12, 64, -4, 3), c='goldL').end()
    sparks(w, 'goldL', (54, 262, 9), (216, 180, 10), (226, 244, 8), (202, 286, 7))
    return w


def sword_glow(view='front'):
    """A wheel of burning swords."""
    w = Wear(view)
    a = w('glowBack').flat(ell(128, 150, 92), 'goldL', .5).line(ell(128, 150, 84), 4, 'goldL')
    for i in range(10):
        a.g('transform="rotate(%d 128 150)"' % (i * 36))
        a.flat('M121 74L121 42L128 26L135 42L135 74L142 74L142 80L131 80L131 92L125 92L125 80L114 80L114 74z', 'red')
        a.flat('M125 74V43L128 35V74z', 'goldL').end()
    sparks(w, 'goldL', (36, 240, 10), (216, 232, 10), (204, 280, 7))
    return w


def flame_glow(view='front'):
    """Two wings of flame."""
    w = Wear(view)
    wing = ('M146 214Q170 120 226 62Q224 92 214 106Q234 100 248 86Q248 122 222 140Q240 140 250 132Q244 166 214 176'
            'Q230 180 240 176Q226 208 190 212Q200 220 208 218Q190 236 146 232z')
    for _, turn in SIDES:
        w('glowBack').flat(turn(wing), mix('redL', .4, 'gold'))
        w('glowBack').flat(turn('M150 214Q176 140 208 104Q206 130 196 146Q212 146 226 138Q214 166 190 176'
                                'Q200 182 212 180Q192 206 150 222z'), 'goldL', .95)
    sparks(w, 'goldL', (40, 262, 9), (218, 256, 9), (60, 236, 6))
    return w


def moon_glow(view='front'):
    """The full moon with clouds."""
    w = Wear(view)
    a = w('glowBack').flat(ell(128, 122, 112), 'white', .4).flat(ell(128, 122, 98), '#FBF0C8', .95)
    a.flat(ell(196, 96, 9) + ell(206, 118, 5) + ell(56, 150, 8), 'goldL', .7)
    floating_ribbons(w, '#CFE0F2')
    a.flat('M18 214q2-14 18-14q6-12 20-8q14-6 20 8q14 2 12 14z M176 196q2-12 16-12q8-12 22-6q16-2 18 10q10 0 10 8z',
           'white', .95)
    sparks(w, 'white', (34, 252, 9), (222, 240, 10), (210, 276, 6))
    return w


# --- weddings, the special disciples, the village chief --------------------------------------------------------------

def groom(view='front'):
    """Red with golden clouds, the big silk flower on his chest."""
    w = Wear(view)
    legs(w, 'redD', 'ink')
    wide_sleeves(w, 'red', 'gold')
    top(w, 'red', band('M106 166Q126 182 149 166', 'ink', 6) if w.front else crossed(w, 'ink')
        + cloud(127, 212))
    lower(w, 'red', 282, 42, 'gold', 11, cloud(106, 262) + cloud(146, 258), folds=False)
    belt(w, 'gold', 'jade')
    if w.front:
        w('torso').cord('M103 178L150 226', 13, 7, 'redL')
        blossom(w('torso'), 125, 201, 9.5, 'redL', 'goldL')
    lap(w, 'red', 'gold', 'ink')
    return w


def bride(view='front'):
    """The phoenix gown: red silk, a blue stole with golden tassels, a cloud collar."""
    w = Wear(view)
    legs(w, 'redD', 'redD')
    wide_sleeves(w, 'red', 'gold', long=True, inside=cloud(168, 244))
    top(w, 'red')
    lower(w, 'red', 287, 52, 'gold', 12, cloud(96, 264) + cloud(158, 264), folds=False)
    girdle(w, 'gold', not w.front)
    if w.front:
        w('skirt').form('M113 200L109 264L126 276L143 264L139 200z', 'blue', 4, 0, 4.5, 0,
                        inside=stroke('M109 262L126 274L143 262', 9, 'gold') + stroke('M126 200V270', 3.5, 'goldL'))
        w('skirt').line('M126 278v10', 5, 'gold')
    capelet(w, 'blue', 'gold', 'red')
    lap(w, 'red', 'gold', 'gold')
    return w


def plain_maid(view='front'):
    """素女: lilac veils, the strings of a zither down her skirt. Her hair brings the floating silk."""
    w = Wear(view)
    legs(w, 'white', 'violet')
    wide_sleeves(w, '#EFE6F5', 'violet', long=True)
    hanging_ribbons(w, '#D9C7E6')
    top(w, 'white', area('M90 194H166V250H90z', '#C9B3DE') + band('M96 193Q126 200 162 193', 'gold', 7)
        + (shirt_collar() if w.front else ''))
    lower(w, '#C9B3DE', 287, 52, 'violet', 9, folds=False, soft=True, flare=5,
          inside=stroke('M112 200L96 290M120 200L112 296M128 200V298M136 200L144 296M144 200L160 290', 3, 'white'))
    if w.front:
        blossom(w('sash'), 126, 198, 6, 'white')
        w('sash').line('M122 206L116 240M131 206L138 240', 5, 'gold')
    lap(w, '#C9B3DE', 'violet', 'violet')
    return w


def monk(view='front'):
    """金蝉子: a saffron robe, the red patched cloth over one shoulder, big beads."""
    w = Wear(view)
    legs(w, 'goldL', 'wood', sandals=True)
    wide_sleeves(w, 'gold')
    if w.front:
        cloth, edge, patches = 'M150 164Q134 204 98 224L98 242L162 242L162 164z', 'M150 164Q134 204 98 224', ''
    else:
        cloth, edge = 'M106 164Q122 204 158 224L158 242L94 242L94 164z', 'M106 164Q122 204 158 224'
        patches = stroke('M92 208H130M112 160V240M134 200V240', 4, 'goldL')
    top(w, 'gold', area(cloth, 'red') + patches + stroke(edge, 5))
    lower(w, 'gold', 284, 42, folds=False)
    joined(w('skirt'), 'M100 218L156 218Q166 244 169 272Q128 284 88 272Q92 244 100 218z',
           'M100 220Q92 244 88 272Q128 284 169 272Q166 244 156 220', 'red', 6, 5.5, cls='k1',
           inside=stroke('M80 242Q128 254 176 242M114 210L106 290M142 210L150 290', 5, 'goldL'))
    if w.front:
        for x, y in ((106, 180), (109, 192), (117, 202), (128, 206), (139, 202), (147, 192), (150, 180)):
            w('torso').form(ell(x, y, 6), 'woodD', 0, 2, 3, 0)
    lap(w, 'red', 'goldL', 'gold')
    return w


def white_beast(view='front'):
    """白泽仙子: white fur with azure clouds and a tail."""
    w = Wear(view)
    legs(w, 'white', 'blue')
    tail = [(150, 250), (176, 246), (196, 230), (204, 208), (222, 200), (236, 214), (234, 238), (216, 258), (190, 268),
            (162, 268)]
    tip = area(fluffy([(206, 206), (224, 194), (244, 212), (240, 236), (222, 240)]), '#7FB4DA')
    w('glowBack' if w.front else 'sash').form(fluffy(tail, .3), 'white', 6, 0, 5, 0, inside=tip)
    wide_sleeves(w, 'white', '#7FB4DA', long=True)
    top(w, '#7FB4DA', crossed(w, 'white'))
    swirl = 'M%q2 -14 14 -10q8 8 -2 12q-6 0 -4 -6'
    lower(w, 'white', 286, 50, '#7FB4DA', 10, stroke(path(swirl, (94, 270)) + path(swirl, (122, 262))
                                                     + path(swirl, (146, 272)), 4.5, '#7FB4DA'), folds=False)
    girdle(w, 'blue', knot='goldL')
    mantle(w, 'white', 'goldL')
    lap(w, 'white', '#7FB4DA', 'blue')
    return w


def green_lotus(view='front'):
    """青莲剑客: lotus petals of jade round waist and shoulders."""
    w = Wear(view)
    legs(w, 'white', 'jadeD', shaft='jadeL')
    wide_sleeves(w, 'white', 'jade')
    top(w, 'jadeD', crossed(w, 'white'))
    lower(w, 'white', 284, 44, 'jade', 9, split=True)
    w('skirt').form(lobes('M101 222L155 222L172 244', 84, 172, 244, 24, 4, 5), 'jade', 5, 4, 5, 0, cls='k1')
    for side, turn in SIDES:
        w('arm' + side).form(turn('M142 190Q140 166 156 167Q178 172 186 200Q170 198 164 204Q154 196 146 202z'),
                             'jade', 4, 4, 4.5, 0)
    girdle(w, 'woodD', False)
    pendant(w, 'pink', 'gold', 126)
    lap(w, 'white', 'jade', 'jadeD')
    return w


def blazing_sun(view='front'):
    """烈阳子: bare arms with golden bands, the sun on his chest, a hem of flames."""
    w = Wear(view)
    legs(w, 'redD', 'ink2', shaft='gold', baggy=True)
    sleeves(w, 'skin', 'gold', skin=True)
    x = 126 if w.front else 128
    rays = ''
    for i in range(8):
        p, q, r = ((x + far * math.cos(i * math.pi / 4 + bend), 202 + far * math.sin(i * math.pi / 4 + bend))
                   for far, bend in ((9, 0), (13, .2), (20, 0)))
        rays += brush(*p, *q, *r, 3.5)
    top(w, 'red', area(rays + ell(x, 202, 9), 'goldL') + band('M108 168Q126 180 148 168', 'gold'))
    def flames(x0, high, c):
        """Tongues of flame rising from the hem."""
        return area('M60 300' + ''.join(path('Q% % % %Q% % % %', x, 276, x + 8, high, x + 10, 272, x + 20, 274)
                                        for x in range(x0, 190, 20)) + 'V300z', c)
    lower(w, 'red', 266, 46, folds=False, inside=flames(66, 240, 'gold') + flames(58, 250, 'goldL'))
    for side, turn in SIDES:
        w('arm' + side).form(turn('M143 186Q141 160 158 164L170 154L172 170L188 168L178 184L184 196Q162 204 148 198z'),
                             'gold', 4, 4, 4.5)
    belt(w, 'ink2', 'gold')
    lap(w, 'redD', 'gold', 'red')
    return w


def dark_turtle(view='front'):
    """玄冥老人: heavy black and deep blue, a turtle's shell on his back, waves at the hem."""
    w = Wear(view)
    legs(w, 'ink2', 'ink')
    shell, lines = 'slate', 'slateD'
    if w.front:
        w('glowBack').form('M80 176Q128 146 176 176Q206 216 184 256Q128 274 72 256Q50 216 80 176z', shell, 7, 4, 5.5,
                           inside=stroke('M56 196L90 206M200 196L166 206M60 240L90 232M196 240L166 232', 5, lines))
    wide_sleeves(w, '#3F4A63', 'waterD', long=True)
    top(w, '#3F4A63', crossed(w, 'water', 9))
    waves = ''.join(ell(x, 290, r) for x in range(80, 190, 22) for r in (14, 7))
    lower(w, '#3F4A63', 285, 46, inside=stroke(waves, 4.5, 'water'), folds=False)
    girdle(w, 'waterD', False)
    pendant(w, 'waterL', 'ink2', 126)
    if not w.front:
        cells = stroke('M128 178L146 190V212L128 224L110 212V190zM128 160V178M146 190L168 180M146 212L170 222'
                       'M128 224V250M110 212L86 222M110 190L88 180', 5, lines)
        w('sash').form('M96 176Q128 158 160 176Q184 206 166 244Q128 262 90 244Q72 206 96 176z', shell, 6, 5, 5.5,
                        inside=cells)
    lap(w, '#3F4A63', 'water', 'waterD')
    return w


def village_chief(view='front'):
    """村长: a padded brown coat with a patch, a gourd at the rope belt."""
    w = Wear(view)
    legs(w, 'paper3', 'woodD')
    wide_sleeves(w, 'soil', 'paper2')
    top(w, 'soil', open_front(w, 'paper2', 'paper') if w.front else crossed(w, 'paper2'))
    a = lower(w, 'soil', 280, 42, 'soilD', 9, split=True)
    a.form('M146 252L162 250L164 266L149 268z', 'slateL', 0, 0, 3.5, 0).line('M150 258l8 -1M151 263l8 -1', 2.5, 'ink2')
    girdle(w, 'sand', not w.front)
    if w.front:
        gourd(w('sash'), 108, 236, 'woodL')
    lap(w, 'soil', 'paper2', 'sand')
    return w


SKINS = {
    'gg_1_1_yifu_1': robe,
    'gg_1_1_yifu_2': fighter,
    'gg_1_1_yifu_3': official,
    'gg_1_1_yifu_4': scholar,
    'gg_1_1_yifu_5': farmer,
    'gg_1_1_yifu_6': craftsman,
    'gg_1_1_yifu_7': partial(thunder, elder=False),
    'gg_1_1_yifu_8': daoist,
    'gg_1_1_yifu_9': hunter,
    'gg_1_1_yifu_10': thunder,
    'gg_1_1_yifu_11': rain_cape,
    'gg_1_1_yifu_12': wanderer,
    'mm_1_1_yifu_1': dress,
    'mm_1_1_yifu_2': high_waist,
    'mm_1_1_yifu_3': riding_girl,
    'mm_1_1_yifu_4': kitchen_girl,
    'mm_1_1_yifu_5': partial(scholar, main='#E9B65C', trim='white', inner='#F7D9CF', boot='redL'),
    'mm_1_1_yifu_6': short_coat,
    'mm_1_1_yifu_7': pleated,
    'mm_1_1_yifu_8': partial(hunter, main='#7FA9BC', fur='white', cloth='paper', strap='redL', half=43, buckle=None),
    'mm_1_1_yifu_9': partial(daoist, main='white', trim='slate'),
    'mm_1_1_yifu_10': leaf_skirt,
    'mm_1_1_yifu_11': tea_picker,
    'mm_1_1_yifu_12': dancer,

    'gg_1_2_yifu_1': traveller,                        # each matches the hair of the same number
    'gg_1_2_yifu_2': iron_armour,
    'gg_1_2_yifu_3': bamboo_silk,
    'gg_1_2_yifu_4': crane_cloak,
    'gg_1_3_yifu_1': wolf_fur,
    'gg_1_3_yifu_2': partial(iron_armour, plate='goldL', cloth='redD', cloak='red'),
    'gg_1_3_yifu_3': starry,
    'gg_1_4_yifu_1': emperor,
    'gg_1_4_yifu_2': sword_immortal,
    'mm_1_2_yifu_1': plum_dress,
    'mm_1_2_yifu_2': hooded_cloak,
    'mm_1_2_yifu_3': lotus,
    'mm_1_2_yifu_4': silver_bells,
    'mm_1_3_yifu_1': partial(iron_armour, plate='white', cloth='pink', cloak='redL', boot='redD'),
    'mm_1_3_yifu_2': butterfly,
    'mm_1_3_yifu_3': peacock,
    'mm_1_4_yifu_1': phoenix_robe,
    'mm_1_4_yifu_2': moon_fairy,
    'gg_1_3_tx_3': partial(glitter, 'goldL'),
    'mm_1_3_tx_2': partial(glitter, 'goldL'),
    'mm_1_3_tx_3': glitter,
    'gg_1_4_tx_1': dragon_glow,
    'gg_1_4_tx_2': sword_glow,
    'mm_1_4_tx_1': flame_glow,
    'mm_1_4_tx_2': moon_glow,

    'gg_1_1_xifu': groom,
    'mm_1_1_xifu': bride,
    '素女_1_1_yifu_1': plain_maid,
    '金蝉子_1_1_yifu_1': monk,
    '白泽仙子_1_1_yifu_1': white_beast,
    '青莲剑客_1_1_yifu_1': green_lotus,
    '烈阳子_1_1_yifu_1': blazing_sun,
    '玄冥老人_1_1_yifu_1': dark_turtle,
    'yif_1': village_chief,
}
