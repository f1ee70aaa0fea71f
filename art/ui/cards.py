"""Frames, plates and cards in the colours of the qualities."""
from functools import partial

from kit.ink import *
from kit.ornament import *
from kit.symbols import BOOK, emblem, petals
from ui.items import QUALITY
from ui.windows import begonia, cloud_corner

FOLDER = 'windows'


# --- frames by quality -------------------------------------------------------------------------------------------

def tones(quality):
    """Colour and light tone of a quality."""
    colour = QUALITY['q%d' % quality]
    return colour, mix(colour, .55, 'white')


def card_frame(quality):
    """The card of a disciple: sky, hills and a rim that grows richer."""
    colour, light = tones(quality)
    a, rim = Art(200, 240), 'gold' if quality > 4 else mix(colour, .25, 'ink')
    a.form(round_rect(8, 8, 182, 222, 18), rim, 0, 0, 5.5, 2.2).line(round_rect(14, 14, 170, 210, 13), 3.5, light)
    hills = area('M0 180Q50 160 100 178Q150 194 200 176V240H0z', mix(colour, .12, 'ink'), .55)
    a.form(round_rect(21, 21, 156, 196, 9), wash(a, colour, light, mix(colour, .8, 'white')), 0, 0, 3, 0, inside=hills)
    if quality > 2:
        for place in ('', 'transform="translate(198) scale(-1 1)"', 'transform="translate(0 238) scale(1 -1)"',
                      'transform="translate(198 238) scale(-1 -1)"'):
            a.g(place)
            ruyi(a, 22, 22, .62, 135, None if quality > 4 else light, 3)
            a.end()
    return a


def name_plate(quality):
    """Behind the name or the name of a quality."""
    colour, light = tones(quality)
    plain, rich = 'M8 30L24 8H174L190 30L174 52H24z', 'M4 30L16 18L22 8H176L182 18L194 30L182 42L176 52H22L16 42z'
    a = Art(200, 64).form(plain if quality < 5 else rich, mix(colour, .12, 'ink'), 0, 0, 5, 1.6)
    return a.line('M30 16H168M30 44H168', 3, 'goldL' if quality > 4 else light)


def skill_frame(quality):
    """Around the medallion of a skill: a page of a book with a spine."""
    colour, light = tones(quality)
    a = Art(200, 240)
    a.form('M22 8H178Q190 8 190 20V218Q190 230 178 230H22Q8 230 8 216V22Q8 8 22 8z', mix(colour, .2, 'ink'), 0, 0,
           5.5, 2.2)
    a.form('M44 20H170Q178 20 178 28V210Q178 218 170 218H44z', light, 0, 5, 4, 0)
    a.line('M26 12V226', 4, 'goldL' if quality > 3 else light)
    a.line('M8 52H42M8 118H42M8 184H42', 5, 'ink')
    a.line('M12 52H40M12 118H40M12 184H40', 2.5, 'gold' if quality > 3 else light)
    if quality > 3:
        a.line('M56 44V36Q56 32 60 32H70M166 44V36Q166 32 162 32H152', 4, 'goldD')
        a.line('M56 194V202Q56 206 60 206H70M166 194V202Q166 206 162 206H152', 4, 'goldD')
    return a


def trait(quality):
    """A button with a personality or a talent; it keeps its height."""
    colour, light = tones(quality)
    a, d = Art(160, 96), begonia(6, 6, 146, 80, 11)
    a.flat(d, wash(a, mix(colour, .8, 'white'), light)).line(d, 3.5, mix(colour, .45, 'ink'))
    a.line(begonia(12, 12, 134, 68, 9), 1.8, colour)
    return a.flat(petals(42, 45, 19, 10, 5), mix(colour, .2, 'ink')).flat(ell(42, 45, 5), 'white')


def grade(quality):
    """The level of a commission: a hanging flag for the name."""
    colour, light = tones(quality)
    a = Art(96, 128).form('M12 10H84V102L48 118L12 102z', colour, 6, 0, 5)
    return a.line('M21 19H75V95L48 107L21 95z', 3, light).tube('M8 10H88', 8, 'wood', 4.5)


# --- cards of the draws ------------------------------------------------------------------------------------------

def invitation(quality):
    """The closed card of a drawn disciple."""
    colour, light = tones(quality)
    a = Art(240, 360, 6)
    a.form(round_rect(10, 10, 216, 336, 14), glaze(a, mix(colour, .12)), 0, 0, 5.5)
    a.line(round_rect(22, 22, 192, 312, 6), 2.5, 'goldL').line(fret_corners(31, 31, 174, 294, 16), 2.5, 'goldL')
    for x, y, flip in (62, 110, False), (176, 170, True), (64, 262, False):
        cloud_line(a, x, y, .55, flip, light, .8)
    a.form(plaque(82, 66, 72, 196, 8), gilt(a) if quality > 3 else 'white', 0, 0, 4, 0)
    a.line(plaque(89, 73, 58, 182, 6), 2, 'red')
    character(character(a, '拜', 118, 126, 52, 'redD'), '帖', 118, 196, 52, 'redD')
    return ruyi(a, 118, 286, .7, lw=3.5) if quality > 3 else a


def open_book(quality):
    """The open card: the figure stands before the moon, its name on the plate below."""
    colour, light = tones(quality)
    a = Art(240, 360, 6)
    a.form(round_rect(10, 10, 216, 336, 14), 'gold' if quality > 4 else mix(colour, .15, 'ink'), 8, 0, 6.5)
    hills = (area(ell(118, 128, 72), 'white', .6)
             + area('M0 222Q60 176 116 214Q180 244 240 196V300H0z', mix(colour, .3, 'ink'), .5))
    a.form(round_rect(24, 24, 188, 246, 8), wash(a, colour, light, 'white'), 0, 0, 4.5, 0, inside=hills)
    a.form(plaque(24, 280, 188, 54, 9), 'white', 0, 0, 4.5, 0).line(plaque(31, 287, 174, 40, 7), 2.5, 'gold')
    if quality > 3:
        for place in ('', 'transform="translate(236) scale(-1 1)"'):
            cloud_corner(a.g(place)).end()
    return a


def tag(quality):
    """The bookmark with the name of the quality, written downwards."""
    colour, light = tones(quality)
    a = Art(72, 148).line('M35 12V2', 5, 'red').form('M12 22L24 10H46L58 22V112L35 130L12 112z', colour, 5, 0, 5)
    return a.line('M20 26L28 18H42L50 26V108L35 120L20 108z', 3, light).form(ell(35, 24, 5), 'woodD', 0, 0, 0, 0)


def skill_back(quality):
    colour, light = tones(quality)
    a = Art(240, 340, 6).form(round_rect(10, 10, 216, 316, 16), mix(colour, .35, 'ink'), 8, 5, 6.5)
    rings = ''.join(ell(x, y, 34) + ell(x, y, 20) for x in (38, 118, 198) for y in range(24, 340, 58))
    a.form(round_rect(26, 26, 184, 284, 9), colour, 0, 0, 4.5, 0, inside=stroke(rings, 3.5, light, .4))
    if quality > 3:
        a.form(petals(118, 168, 76, 56, 8), 'gold', 4, lw=5)
    a.form(ell(118, 168, 54), 'woodD', 6, 0, 5).line(ell(118, 168, 45), 3.5, 'goldL')
    return emblem(a, BOOK, 'ink', 'goldL', 118, 168, .72, 'goldL', 5)


def skill_front(quality):
    """The medallion lies at 118,136; the name below on the dictionary's plate."""
    colour, light = tones(quality)
    a = Art(240, 340, 6)
    a.form(round_rect(10, 10, 216, 316, 16), 'gold' if quality > 3 else mix(colour, .3, 'ink'), 8, 0, 6.5)
    a.form(round_rect(25, 25, 186, 286, 9), wash(a, colour, light), 0, 0, 4.5, 0)
    halo(a, 118, 136, 96, 112, 'white')
    return a.form(ell(118, 136, 78), mix(colour, .1, 'white'), 6, 0, 5, 0).line(ell(118, 136, 69), 3.5, 'white')


FOUR = 1, 3, 4, 5                                  # the colours of scales with four steps


PICTURES = {
    # qualities: 1-6 disciples, 1-5 skills, 1-4 the rest (costumes, traits, relics, commissions)
    **{'card_%d' % q: partial(card_frame, q) for q in range(1, 7)},
    **{'plate_%d' % q: partial(name_plate, q) for q in range(1, 7)},
    **{'功法框_%d' % q: partial(skill_frame, q) for q in range(1, 6)},
    **{'功法名字框_%d' % q: partial(name_plate, q) for q in range(1, 6)},
    **{'costume_%d' % n: partial(card_frame, q) for n, q in enumerate(FOUR, 1)},
    **{'trait_%d' % n: partial(trait, q) for n, q in enumerate(FOUR, 1)},
    **{'grade_%d' % n: partial(grade, q) for n, q in enumerate(FOUR, 1)},
    **{'invitation_%d' % q: partial(invitation, q) for q in range(1, 7)},
    **{'book_%d' % q: partial(open_book, q) for q in range(1, 7)},
    **{'tag_%d' % q: partial(tag, q) for q in range(1, 7)},
    **{'skill_back_%d' % q: partial(skill_back, q) for q in range(1, 6)},
    **{'skill_front_%d' % q: partial(skill_front, q) for q in range(1, 6)},
}
SLICE = {
    **{'card_%d' % q: (62, 62, 62, 62) for q in range(1, 7)},
    **{'costume_%d' % q: (62, 62, 62, 62) for q in range(1, 5)},
    **{'plate_%d' % q: (36, 30, 36, 30) for q in range(1, 7)},
    **{'功法名字框_%d' % q: (36, 30, 36, 30) for q in range(1, 6)},
    **{'功法框_%d' % q: (54, 62, 44, 62) for q in range(1, 6)},
    **{'trait_%d' % q: (70, 46, 34, 46) for q in range(1, 5)},
}
