"""Portraits for dialogues: busts of the pigeon 鸽老 and of figures on 360 x 360; the special disciples' come from keyart.py."""
from functools import partial

from kit.ink import *
from paintings import keyart
from people import body, clothes, faces, hair

FOLDER = 'portraits'
SIZE = 360


# --- people ------------------------------------------------------------------------------------------------------

def dressed(*skins):
    """The front parts of a figure: head first, then clothes, hair, eyes, brows, mouth; later ones replace earlier."""
    parts = {}
    for skin in skins:
        parts.update(skin())
    return parts


def bust(parts, k=1.45):
    """Head and shoulders of a figure."""
    a = Art(SIZE, SIZE)
    a.g('transform="translate(%s 8) scale(%s)"' % (num(SIZE / 2 - 128 * k), k))
    return a.add(body.figure(parts, shadow=False).body()).end()


def _framed(art, place, ground='paper2', rim='gold'):
    a = Art(160, 160, prefix='frame').flat(ell(80, 80, 72), ground)
    a.add('<clipPath id="round"><circle cx="80" cy="80" r="72"/></clipPath>').g('clip-path="url(#round)"')
    a.g('transform="%s"' % place).add(art.body()).end().end()
    return a.tube(ell(80, 80, 70), 7, rim, 5)


def village_chief():
    return dressed(faces.HEADS['tou_1'], clothes.village_chief, hair.village_chief,
                   faces.SKINS['mei_1'], faces.chief_beard)


# --- the pigeon --------------------------------------------------------------------------------------------------

PLUMAGE, BREAST = '#8FA6B3', '#DDE3E2'


def pigeon(mood='wise'):
    """鸽老, guide of the sect: eyebrows of an immortal, three combed feathers under a crown that is too grand.
    Moods: wise (with his feather fan), vain (with his mirror), startled, angry (with the teacher's ruler)."""
    a = Art(SIZE, SIZE, 7.5)
    a.g('transform="translate(24 30)"')
    _pigeon_body(a, mood)
    a.g('transform="translate(11 16) scale(.93)"')
    _pigeon_head(a, mood)
    _pigeon_crown(a, mood)
    a.end()
    _pigeon_hand(a, mood)
    return a.end()


def _pigeon_body(a, mood):
    """The proud breast, the shimmering neck, and the cloak of the sect."""
    breast = 'M66 370Q26 266 78 214Q112 184 158 184Q208 184 240 214Q294 266 254 370z'
    if mood in ('angry', 'startled'):                  # ruffled
        breast = ('M60 370L44 322L58 312L36 286L58 276L42 248L68 242L66 216Q110 184 158 184Q208 184 250 216L248 242'
                  'L276 248L260 276L284 286L260 312L274 322L258 370z')
    tufts = ''.join(brush(x - 10, y, x, y + 14, x + 10, y, 4) for x, y in (
        (118, 268), (150, 262), (182, 268), (102, 292), (134, 290), (166, 290), (198, 292)))
    for mirror in ('', 'transform="translate(316) scale(-1 1)"'):
        trim = 'M84 200Q6 262 48 350'
        a.g(mirror).form('M-14 370Q-6 240 74 204Q92 214 104 236Q70 268 76 370z', 'jade', 9, 0, 7, 0,
                         inside=stroke(trim, 34, 'ink') + stroke(trim, 25, 'gold')).end()
    a.form(breast, BREAST, 10, 6, inside=area(tufts, 'slateL'))
    rows = ''.join(stroke(path('M% %q8 14 16 0', x, y), 4.5, c)
                   for x0, y, c in ((82, 196, 'violet'), (90, 209, 'jadeL'), (82, 222, 'violet'))
                   for x in range(x0, 236, 16))
    a.form('M90 190Q158 162 228 190Q242 214 218 226Q190 216 186 236Q170 222 158 240Q146 222 130 236Q122 216 98 226'
           'Q76 212'
           ' 90 190z', 'jadeD', 7, 0, 7, 0, inside=rows)


def _pigeon_head(a, mood):
    """Head, eyes, beak, and above all the brows."""
    head = 'M158 60Q224 62 228 132Q226 200 158 202Q88 200 88 132Q92 62 158 60z'
    if mood == 'angry':
        head = ('M158 60Q224 62 228 112L244 118L232 132L246 146L230 154L236 172Q210 202 158 202Q104 202 80 172'
                'L86 154L70 146'
                'L84 132L72 118L88 112Q92 62 158 60z')
    blush = area(ell(104, 164, 15, 9) + ell(208, 164, 15, 9), 'red' if mood == 'angry' else 'blush', .5)
    combed = stroke('M96 104Q122 70 166 58M108 110Q134 80 174 62M124 112Q148 88 184 70', 5, 'slateD')
    a.form(head, PLUMAGE, 11, 6, inside=blush + combed)
    for x, side in ((122, -1), (186, 1)):
        _pigeon_eye(a, x, 136, side, mood)
    _beak(a, mood)
    turn = dict(wise=(0, -9), vain=(-6, -6), startled=(4, 4), angry=(-24, -24))[mood]
    lift = dict(wise=(0, -8), vain=(-4, -4), startled=(-20, -20), angry=(10, 10))[mood]
    brow = 'M10 8Q4 -20 -28 -20Q-70 -18 -88 22Q-98 48 -92 78Q-80 56 -66 44Q-68 56 -64 64Q-50 22 -18 16Q0 16 10 8z'
    for x, mirror, angle, up in ((136, 1, turn[0], lift[0]), (174, -1, turn[1], lift[1])):
        a.g('transform="translate(%s %s) scale(%s 1) rotate(%s)"' % (x, 106 + up, mirror, -angle))
        a.form(brow, 'white', 6, 0, 7, 0, inside=stroke('M0 2Q-50 -12 -80 50', 3.5, 'slateL')).end()


def _pigeon_eye(a, x, y, side, mood):
    if mood == 'vain':                                 # shut in delight
        a.brush((x - 19, y + 8, x, y - 20, x + 19, y + 8, 6.5))
        return
    wide = mood == 'startled'
    pupil = ell(x - 2, y + 1, 4.5) if wide else ell(x - 2, y + 3, 9, 10)
    inside = area(pupil, 'ink') + area(ell(x - 6, y - 2 if not wide else y - 3, 3.5 if not wide else 2), 'white')
    if mood == 'wise':                                 # heavy lids: he has seen it all
        inside += area(path('M% %H%V%H%z', x - 24, y - 30, x + 24, y - 4, x - 24), mix(PLUMAGE, .2))
        inside += stroke(path('M% %H%', x - 24, y - 4, x + 24), 6)
    a.form(ell(x, y, 20 if wide else 18), 'white' if wide else 'goldL', 0, 0, 6, 0,
           inside=area(ell(x - 2, y + 1, 12 if wide else 14), mix('gold', .4, 'red')) + inside)


def _beak(a, mood):
    """A short beak under its white cere; below it a goatee."""
    opened = mood in ('angry', 'startled')
    drop = 16 if opened else 0
    a.form(path('M134 %q18 14 38 -2q4 30 -18 62q-18 -28 -20 -60z', 180 + drop), 'white', 4, 0, 6, 0)
    if opened:
        a.form('M134 166Q152 160 172 166Q174 200 153 206Q134 200 134 166z', 'redD', 0, 0, 6, 0,
               inside=area(ell(153, 200, 12, 8), 'redL'))
    a.form('M126 164Q130 146 154 146Q178 146 180 164Q172 176 160 178Q156 190 148 192Q142 182 142 176Q130 174 126 164z',
           'gold', 4, 3, 6, 0)
    a.form('M130 158Q126 142 142 142Q150 142 153 148Q158 142 166 142Q182 144 176 158Q164 164 153 158Q142 164 130 158z',
           'white', 3, 0, 5.5, 0)
    if mood in ('wise', 'vain'):
        a.brush((176, 168, 184, 170, 190, 160, 4))     # the corner of a smile


def _pigeon_crown(a, mood):
    """His last feathers in a knot, and a crown that is too grand for them."""
    jump = 'translate(8 -16) rotate(14 158 40)' if mood == 'startled' else 'rotate(6 158 50)'
    a.g('transform="%s"' % jump)
    a.form('M146 40Q136 18 150 8Q156 14 158 18Q164 6 176 10Q182 26 170 42z', 'slateD', 3, 0, 6, 0)
    a.tube('M112 52L204 42', 5, 'goldL', 5)
    a.form('M130 64L124 30L142 42L158 22L174 42L192 30L186 64Q158 52 130 64z', 'gold', 6, 4, 7, 0)
    a.form(ell(158, 48, 8, 9), 'red', 2, 2, 5, 0).end()


def _pigeon_hand(a, mood):
    """The wing that shows, and what it holds."""
    if mood == 'startled':
        for x, y, turn in ((34, 70, -30), (286, 60, 40), (16, 178, 20), (300, 172, -20)):
            a.g('transform="translate(%s %s) rotate(%s)"' % (x, y, turn))
            a.form('M0 20Q-16 0 0 -24Q16 0 0 20z', BREAST, 3, 0, 5.5, 0).line('M0 28V-10', 4).end()
        return
    if mood == 'wise':
        a.g('transform="translate(240 292) scale(.9)"')
        for turn in (-64, 48, -40, 26, -16, 4):
            a.g('transform="rotate(%s)"' % turn)
            a.form('M-7 -18Q-24 -66 0 -104Q24 -66 7 -18z', 'white', 5, 0, 6, 0,
                   inside=area('M-30 -78Q0 -92 30 -78V-120H-30z', PLUMAGE) + stroke('M0 -20V-88', 3, 'slateL')).end()
        a.form('M-16 -12Q0 -34 18 -12L8 10H-8z', 'jade', 3, 0, 6, 0).tube('M0 10V40', 8, 'woodD', 5).end()
    if mood == 'vain':
        a.tube('M250 288V336', 10, 'woodD', 5.5).form(ell(250, 246, 44), 'gold', 6, 4, 7, 0)
        a.form(ell(250, 246, 31), 'waterL', 5, 0, 5, 0, inside=area('M226 262L262 214L274 220L238 274z', 'white'))
        a.flat('M296 178l5 13l13 5l-13 5l-5 13l-5 -13l-13 -5l13 -5z', 'goldL')
    if mood == 'angry':                                # the teacher's ruler
        a.g('transform="translate(248 296) rotate(12)"').form(round_rect(-11, -138, 22, 170, 4), 'woodL', 5, 3, 6.5)
        a.line('M-8 -108H0M-8 -84H4M-8 -60H0', 4, 'woodD').end()
        a.brush((26, 92, 40, 72, 28, 52, 7), (44, 72, 58, 56, 48, 36, 6), c='red')
    a.form('M326 370Q322 286 284 272Q248 262 234 276Q226 288 240 294Q228 300 234 310Q238 316 248 314Q244 340 254 370z',
           PLUMAGE, 8, 4, 7, 0)
    a.line('M240 294Q254 290 266 294M248 314Q258 308 268 310', 4.5)


PICTURES = {
    '鸽子': pigeon,
    '鸽子_得意': partial(pigeon, 'vain'),
    '鸽子_惊讶': partial(pigeon, 'startled'),
    '鸽子_生气': partial(pigeon, 'angry'),
    '村长': lambda: bust(village_chief()),
    **{name: partial(keyart.bust, name, 540) for name in keyart.SITTERS},
    **{name + '_立绘': partial(keyart.likeness, name) for name in keyart.SITTERS},
    '鸽子_圆': lambda: _framed(pigeon(), 'translate(-26 -18) scale(.58)', 'waterL'),
}
