"""The window kit: everything that stretches, and cards. Signs of fixed size are in icons.py.

SLICE holds the nine-slice margins (left, top, right, bottom) of the pictures that stretch. Title
plates, headings, tabs, traits, ribbons, name plates and bars keep their height.
"""
import math
from functools import partial

from ui.items import QUALITY
from kit.ink import *
from kit.ornament import *
from ui.skills import BOOK, petals

FOLDER = 'windows'


def lacquered(a):
    return wash(a, 'lacquerL', 'lacquer', 'lacquerD')


def cloud_corner(a, k=1):
    """A gilt cloud over the upper left corner of a frame, its tails along both edges."""
    at(a, 0, 0, k)
    for place in ('', 'transform="matrix(0 1 1 0 0 0)"'):
        a.g(place).form('M26 7Q44 2 52 10Q62 14 73 11Q68 25 54 24Q46 32 30 28z', gilt(a), 0, 0, 3.5, 0)
        a.line('M54 24Q46 22 46 15', 2.2, 'goldD').end()
    return ruyi(a, 25, 25, .82, 135, lw=3.5).form(ell(26, 26, 5), 'red', 0, 0, 2.5, 0).end()


def paper_sheet(a, d, rim):
    """Rice paper, yellowed towards its edge."""
    aged = ''.join(stroke(d, w, 'paper3', .07) for w in range(8, rim, 8))
    return a.form(d, wash(a, '#FBF4E3', 'paper', '#F3E6CB'), 0, 0, 3, 0, inside=aged + fibres_of_rim(a))


def fibres_of_rim(a):
    """Grain for the corners, which do not stretch; it fades before the middle begins."""
    mask, light = a._new_id(), Art(a.w, a.h, prefix='rim')
    for x in 0, a.w:
        for y in 0, a.h:
            halo(light, x, y, a.w * .52, c='#FFFFFF')
    return '<mask id="%s">%s</mask><g mask="url(#%s)">%s</g>' % (mask, light.body() * 2, mask, grain(a.w, a.h, 300))


def frame():
    a = Art(256, 256)
    a.form(round_rect(9, 9, 238, 238, 14), wash(a, 'lacquerL', 'lacquer'), 0, 0, 5, 1.5)
    a.line(round_rect(16, 16, 224, 224, 9), 2, 'gold', .9)
    paper_sheet(a, round_rect(27, 27, 202, 202, 5), 64).line(round_rect(25, 25, 206, 206, 6), 3, '#E9BC5C')
    a.line(plaque(35, 35, 186, 186, 18), 2, 'paper3')
    return corners(a, 256, lambda: cloud_corner(a))


def paper_hills():
    """A few strokes of pale ink at the foot of a sheet."""
    from paintings import screens
    a = screens.Scene(640, 180, ground=None)
    a.g('opacity=".3"').peaks(176, '#8FA89A', (210, 2, .42), (450, 2, .36, 1))
    return a.peaks(180, '#6F8F86', (96, 0, .38), (46, 1, .28), (566, 1, .36, 1), (516, 0, .26)).end()


def title_plate():
    """匾额: red lacquer in a gilt frame, borne by two clouds."""
    a = Art(400, 112)
    a.form(plaque(42, 6, 316, 96, 9), gilt(a), 0, 0, 5, 2)
    a.form(plaque(53, 17, 294, 74, 8), wash(a, '#6E1F1C', '#A5352A', '#8F2C23'), 0, 0, 3, 0)
    a.line(plaque(59, 23, 282, 62, 7), 1.6, 'gold', .8).line('M56 11H344', 2, 'white', .7)
    return both_sides(a, lambda: lucky_cloud(lucky_cloud(a, 42, 40, .46, True, lw=3.5), 52, 84, .62, True, lw=3.5), 400)


def tab_on():
    a = Art(200, 92)
    a.form('M8 88V34Q8 22 20 20Q22 8 36 8H164Q178 8 180 20Q192 22 192 34V88z', wash(a, '#C9503A', 'redD'), 0, 0, 4.5, 0)
    return a.line('M17 86V36Q17 28 27 27Q28 17 38 17H162Q172 17 173 27Q183 28 183 36V86', 2.6, 'goldL')


def tab_off():
    a = Art(200, 92)
    a.form('M8 88V38Q8 28 20 27Q22 16 36 16H164Q178 16 180 27Q192 28 192 38V88z', lacquered(a), 0, 0, 4.5, 0)
    return a.line('M17 86V40Q17 34 27 33Q28 24 38 24H162Q172 24 173 33Q183 34 183 40V86', 2, 'gold', .55)


def begonia(x, y, w, h, k):
    """海棠: a rectangle with two lobes of size k at each corner."""
    return path('M% %h%q% 0 % %q% 0 % %v%q0 % % %q0 % % %h%q% 0 % %q% 0 % %v%q0 % % %q0 % % %z',
                x + 2 * k, y, w - 4 * k, k, k, k, k, k, k, h - 4 * k, k, -k, k, k, -k, k, 4 * k - w, -k, -k, -k, -k, -k, -k,
                4 * k - h, -k, k, -k, -k, k, -k)


def button(top, colour, edge, light):
    """A polished piece of jade, gold or ivory."""
    a = Art(240, 108).flat(begonia(9, 16, 224, 88, 13), 'shade', .2)
    gloss = area('M0 0H240V38H0z', gradient(a, 'gloss', (.2, '#FFFFFF', .34), (1, '#FFFFFF', 0)))
    a.form(begonia(8, 8, 224, 88, 13), edge, 0, 0, 0, 0).form(begonia(8, 8, 224, 81, 13), wash(a, top, colour), 0, 0, 0, 0, inside=gloss)
    return a.line(begonia(8, 8, 224, 88, 13), 4, mix(edge, .62, 'ink')).line(begonia(16, 15, 208, 67, 10), 2.2, light, .9)


def close_button():
    a, cross = Art(96, 96), 'M35 34L59 58M59 34L35 58'
    a.form(ell(47, 46, 39), gilt(a), 0, 0, 4.5).form(ell(47, 46, 31), glaze(a, '#B03A2B'), 0, 0, 2.5, 0)
    return a.line(cross, 11, 'redD').line(cross, 7, '#FFF0BC')


def cell():
    """An empty place for an item."""
    a, d = Art(160, 160), round_rect(6, 6, 148, 148, 14)
    halo(a.flat(d, wash(a, '#DFCAA2', '#EFE0C0')), 80, 80, 72, c='white', op=.75)
    return a.line(d, 3.5, '#96764E').line(fret_corners(15, 15, 130, 130, 10), 2, 'rule', .65)


def card():
    return row('white', 'rule')


def badge():
    """Behind the number in the corner of an icon."""
    return Art(72, 40).flat(round_rect(2, 2, 68, 36, 14), 'ink', .86)


def red_dot():
    return Art(44, 44).form(ell(21, 21, 15), 'red', 4, 3, 4.5).line('M21 13v9M21 28v.5', 4.5, 'white')


def bar_back():
    a = Art(96, 40)
    return a.form(round_rect(3, 3, 90, 32, 16), wash(a, 'paper2', 'white'), 0, 0, 3, 0)


def bar_fill(colour, light):
    """Light enough, as is the track, for numbers in plain ink."""
    a = Art(96, 40)
    return a.flat(round_rect(5, 5, 86, 28, 14), wash(a, mix(colour, .45, light), colour)).line('M20 8H76', 2, light, .8)


def scroll_track():
    return Art(24, 96).flat(round_rect(10, 4, 4, 88, 2), 'paper3')


def scroll_thumb():
    return Art(24, 96).flat(round_rect(6, 4, 12, 88, 6), 'rule').line('M10 16V80', 2, 'goldL', .7)


def tooltip():
    a = Art(200, 140)
    a.form('M20 8H180Q192 8 192 20V100Q192 112 180 112H114L100 132L86 112H20Q8 112 8 100V20Q8 8 20 8z', 'white', 0, 0, 3.5, 1)
    return a.line(plaque(16, 16, 168, 87, 8), 2, 'gold')


def remark():
    """What is said on the map. Its tail is a picture of its own: it stays over the speaker when the words move aside."""
    a = Art(200, 140).form(round_rect(8, 8, 184, 104, 12), 'white', 0, 0, 3.5, 1)
    return a.line(plaque(16, 16, 168, 87, 8), 2, 'gold')


def remark_tail():
    return Art(48, 34).flat('M7 0H41V6L24 30L7 6z', 'white').line('M6 6L24 30L42 6', 4)


def toast():
    """A message that floats up and fades."""
    a = Art(480, 104).flat('M14 52Q30 18 92 16H388Q450 18 466 50Q452 84 388 88H92Q34 88 14 52z', 'ink', .97)
    a.line('M70 25Q240 19 410 25M70 79Q240 85 410 79', 3, 'gold')
    return a.brush((4, 40, 30, 20, 70, 14, 4), (476, 64, 450, 86, 410, 92, 4), op=.8)


def chip():
    """Behind an amount of currency."""
    a, d = Art(200, 68), round_rect(5, 6, 188, 54, 27)
    return a.form(d, wash(a, 'lacquerD', 'lacquer'), 0, 0, 3.5, 0).line(round_rect(8, 9, 182, 48, 24), 2.4, '#E9BC5C')


def menu_round():
    return medallion('paper')


def label():
    a = Art(160, 56)
    a.form(plaque(6, 6, 146, 42, 7), wash(a, 'lacquer', 'lacquerD'), 0, 0, 3.5, 1)
    return a.line(plaque(10, 10, 138, 34, 6), 1.8, 'gold')


def strip():
    """Behind the current mission: a slip of paper between two rods."""
    a = Art(320, 112)
    a.form('M12 12H306V100H12z', wash(a, 'white', '#F1E2C2'), 0, 0, 3.5, 1).line('M14 17H304M14 95H304', 2, 'gold')
    return both_sides(a, lambda: a.form(round_rect(4, 6, 12, 100, 5), 'redD', 0, 0, 3.5, 0).line('M10 12v2M10 98v2', 6, 'gold'), 318)


def bubble():
    """Over a building, with an item in it; the tip is at 56,116."""
    a = Art(112, 124)
    a.form('M56 8Q104 8 104 54Q104 92 70 98L56 116L42 98Q8 92 8 54Q8 8 56 8z', 'white', 5, 0, 5)
    return a.line(ell(56, 53, 37), 3, 'gold')


def seal():
    a = Art(144, 144).flat('M14 20Q72 12 130 17Q134 72 128 127Q72 133 17 128Q10 74 14 20z', 'red')
    return a.line('M23 28Q72 22 122 25Q125 72 120 119Q72 124 25 120Q20 74 23 28z', 3, 'white', .9)


def cloud():
    a = Art(480, 200)
    a.flat('M20 140q-4-34 40-36q10-44 62-36q30-44 92-28q46-30 88 10q50-14 70 26q54-6 62 30q34 6 26 34q-220 44-440 0z',
           'white')
    return a.line('M96 112q10-20 34-14t14 26q-10 10-18 0M236 92q14-26 42-16t14 32q-14 10-22-2M364 122q8-16 26-12t12 20',
                  4.5, 'slateL', .7)


# --- frames of whole windows -------------------------------------------------------------------------------------

def corners(a, size, draw):
    """Draws the upper left corner of a square picture in all four corners."""
    for turn in (0, 90, 180, 270):
        a.g('transform="rotate(%s %s %s)"' % (turn, size / 2, size / 2))
        draw()
        a.end()
    return a


def popup():
    """A small question or hint."""
    a = Art(200, 200)
    a.form(round_rect(8, 8, 184, 184, 12), wash(a, 'lacquerL', 'lacquer'), 0, 0, 5, 1.5)
    paper_sheet(a, round_rect(20, 20, 160, 160, 5), 56).line(round_rect(18, 18, 164, 164, 6), 2.6, '#E9BC5C')
    a.line(plaque(28, 28, 144, 144, 14), 2, 'paper3')
    return corners(a, 200, lambda: cloud_corner(a, .79))


def page():
    """The paper of a window that fills the screen, to be tiled; page_top lies over its upper edge, page_bottom over the lower."""
    return Art(320, 320).flat('M0 0H320V320H0z', 'paper').add(grain(320, 320, 420))


def page_top():
    """A lacquered beam with clouds traced on its ends."""
    a = Art(360, 176)
    a.flat('M0 140H360V172H0z', gradient(a, 'under', (0, 'shade', .35), (1, 'shade', 0)))
    a.form('M-8 -8H368V140H-8z', wash(a, 'lacquerD', 'lacquer', 'lacquerL'), 0, 0, 5, 0)
    a.line('M0 126H360', 14, 'redD').line('M0 117H360M0 135H360', 3, '#E9BC5C')
    return both_sides(a, lambda: cloud_line(cloud_line(a, 24, 86, .66, op=.55), 6, 40, .5, op=.35), 360)


def page_bottom():
    a = Art(160, 132)
    a.form('M-8 12H168V140H-8z', wash(a, 'lacquerL', 'lacquer', 'lacquerD'), 0, 0, 5, 0)
    return a.line('M0 23H160', 10, 'redD').line('M0 16H160M0 29H160', 2.6, '#E9BC5C')


def dialog():
    """Speech of the story: paper in a narrow frame, with clouds traced in two corners."""
    a = Art(320, 220)
    a.form(round_rect(8, 8, 304, 202, 14), wash(a, 'lacquerL', 'lacquer'), 0, 0, 4.5, 1.5)
    a.flat(plaque(17, 17, 286, 184, 12), wash(a, 'white', 'paper')).line(plaque(17, 17, 286, 184, 12), 3, '#E9BC5C')
    return cloud_line(cloud_line(a, 52, 184, .4, c='paper3'), 268, 46, .4, True, 'paper3')


def dialog_name():
    a = Art(240, 80)
    return a.form(begonia(8, 8, 222, 60, 10), wash(a, '#B03A2B', '#7E2620'), 0, 0, 4, 1.2).line(begonia(14, 14, 210, 48, 8), 2.2, 'goldL')


def letter():
    """Ruled letter paper with a folded corner."""
    a = Art(240, 260).form('M14 10H190L226 46V246H14z', 'white', 0, 0, 5, 2.5)
    a.line('M26 22H184M26 22V234H214V52', 3.5, 'redL').line('M32 28V228H208V56', 2, 'redL')
    return a.form('M190 10L226 46H194Q190 46 190 42z', 'paper2', 4, 0, 5, 0)


def rod(a, y):
    """Of a scroll 240 pixels wide: dark wood with knobs of jade."""
    a.form(round_rect(3, y - 10, 22, 20, 6) + round_rect(213, y - 10, 22, 20, 6), glaze(a, 'jade'), 0, 0, 3.5, 0)
    a.form(path('M20 %H218V%H20z', y - 15, y + 15), wash(a, '#A5694A', '#6E3428', '#4A241E'), 0, 0, 4, 1)
    return a.line(path('M27 %v25M211 %v25', y - 12.5, y - 12.5), 4, 'gold')


def mounting(top, bottom, left, right):
    """The silk along both sides of a scroll's paper, as SVG text."""
    return (area(path('M% %h20V%h-20zM% %h-20V%h20z', left, top, bottom, right, top, bottom), '#9DBFAE')
            + stroke(path('M% %V%M% %V%', left + 21, top, bottom, right - 21, top, bottom), 2.5, 'gold'))


def hanging():
    """A hanging scroll that unrolls."""
    a = Art(240, 240)
    a.form('M28 32H208V208H28z', wash(a, 'paper2', 'white', 'white', 'paper', 'paper2'), 0, 0, 3.5, 1, inside=mounting(32, 208, 28, 208))
    return rod(rod(a, 24), 216)


def panel_dark():
    """Behind texts of the battle and of draws."""
    a = Art(160, 160).flat(round_rect(6, 6, 148, 148, 8), 'lacquerD', .88).line(round_rect(7, 7, 146, 146, 8), 2.5, 'gold')
    return a.line(fret_corners(15, 15, 130, 130, 11), 2, 'gold', .7)


def list_ground():
    """The sunken ground of a scrolling list."""
    a, d = Art(160, 160), round_rect(5, 5, 150, 150, 12)
    return a.flat(d, wash(a, '#E7D5B1', '#EEE0C2')).line(d, 2.5, 'paper3')


def row(colour, rim, line=None):
    """A card of a list: fine paper with a ruled edge."""
    a, d = Art(160, 160), plaque(6, 6, 147, 145, 10)
    a.flat(plaque(7, 11, 147, 145, 10), 'woodD', .16).flat(d, wash(a, colour, mix(colour, .16, rim))).line(d, 3, mix(rim, .22, 'ink'))
    return a.line(plaque(12, 12, 135, 133, 9), 3 if line else 1.5, line or rim, 1 if line else .45)


def heading():
    """Under the title of a section; the title begins at 56."""
    a = Art(320, 64)
    a.flat('M8 55H316V58H8z', gradient(a, 'fade', (0, 'goldD', .9), (1, 'paper3', .25), run='x2="1" y2="0"'))
    a.flat(petals(27, 27, 22, 13, 4), glaze(a, 'red')).flat(ell(27, 27, 7), 'goldL')
    return a.flat('M24 24h6v6h-6z', 'redD')


def divider():
    a = Art(240, 24).brush((4, 12, 60, 8, 118, 12, 3), (236, 12, 180, 16, 122, 12, 3), c='paper3')
    return a.flat('M120 4L128 12L120 20L112 12z', 'gold')


def speech():
    """What a disciple says on the map; the tail is at 44."""
    a = Art(160, 112)
    return a.form('M30 8H130Q150 8 150 28V62Q150 82 130 82H58L42 102L38 82H30Q10 82 10 62V28Q10 8 30 8z', 'white', 0, 0, 3.2, 1)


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
    a.flat(d, wash(a, mix(colour, .8, 'white'), light)).line(d, 3.5, mix(colour, .45, 'ink')).line(begonia(12, 12, 134, 68, 9), 1.8, colour)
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
    a.form(plaque(82, 66, 72, 196, 8), gilt(a) if quality > 3 else 'white', 0, 0, 4, 0).line(plaque(89, 73, 58, 182, 6), 2, 'red')
    character(character(a, '拜', 118, 126, 52, 'redD'), '帖', 118, 196, 52, 'redD')
    return ruyi(a, 118, 286, .7, lw=3.5) if quality > 3 else a


def stamped(a, symbol, c, x, y, k):
    """A symbol of skills.py in one colour."""
    return a.g('transform="translate(%s) scale(%s)" fill="%s" stroke="%s" stroke-width="5" color="%s"' % (
        xy((x, y)), k, col(c), C['ink'], col(c))).add(symbol).end()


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
    return stamped(a, BOOK, 'goldL', 118, 168, .72)


def skill_front(quality):
    """The medallion lies at 118,136; the name below on the dictionary's plate."""
    colour, light = tones(quality)
    a = Art(240, 340, 6)
    a.form(round_rect(10, 10, 216, 316, 16), 'gold' if quality > 3 else mix(colour, .3, 'ink'), 8, 0, 6.5)
    a.form(round_rect(25, 25, 186, 286, 9), wash(a, colour, light), 0, 0, 4.5, 0)
    halo(a, 118, 136, 96, 112, 'white')
    return a.form(ell(118, 136, 78), mix(colour, .1, 'white'), 6, 0, 5, 0).line(ell(118, 136, 69), 3.5, 'white')


# --- controls ----------------------------------------------------------------------------------------------------

def pill(colour, rim, light):
    """One of several choices: filters, kinds, sorting."""
    a, d = Art(160, 72), round_rect(6, 6, 146, 56, 28)
    a.flat(d, wash(a, mix(colour, .3, light), colour)).line(d, 3.5, mix(colour, .55, 'ink'))
    return a.line(round_rect(12, 12, 134, 44, 22), 2, rim)


def bottom_tab(on):
    """A page of a full-screen window, on page_bottom."""
    a = Art(200, 124)
    if on:
        a.form('M10 126V40Q10 28 22 26Q24 12 38 12H162Q176 12 178 26Q190 28 190 40V126z', gilt(a), 0, 0, 4.5, 0)
        return a.form('M17 126V42Q17 34 28 32Q29 19 40 19H160Q171 19 172 32Q183 34 183 42V126z', wash(a, '#C9503A', '#7E2620'), 0, 0, 2, 0)
    d = 'M16 126V46Q16 34 28 34H172Q184 34 184 46V126z'
    return a.flat(d, 'lacquerD', .55).line(d, 1.6, 'gold', .45)


def page_dot(on):
    """Which page of several shows."""
    return Art(32, 32).form(ell(15, 15, 10 if on else 8), 'gold' if on else 'paper2', 0, 0, 3.5, 1)


def check(on):
    a = Art(72, 72)
    a.form(round_rect(8, 8, 54, 54, 11), 'white', 0, 0, 5, 1.8,
           inside=stroke(round_rect(9, 10, 60, 60, 11), 8, 'paper3'))
    return a.tube('M21 34L33 47L56 14', 9, 'jade', 4.5) if on else a


def toggle(on):
    a = Art(128, 72).form(round_rect(6, 10, 114, 50, 25), 'jade' if on else 'stoneD', 0, 0, 5, 1.5)
    a.line('M30 18H96', 4, 'jadeL' if on else 'stone', .8)
    return a.form(ell(94 if on else 33, 35, 26), 'white', 5, 0, 5)


def slider_knob():
    a = Art(72, 72).form(ell(35, 35, 28), 'gold', 5, 4, 5)
    return a.form(ell(35, 35, 14), 'white', 3, 0, 4, 0)


def field():
    """For typing."""
    a, d = Art(200, 88), round_rect(6, 6, 186, 72, 10)
    return a.flat(d, wash(a, 'paper2', 'white', 'white', 'white')).line(d, 3.5, '#96764E').line('M24 66H176', 2, 'paper3')


def chosen():
    """Around the chosen card or cell."""
    a = Art(160, 160)
    a.line(round_rect(10, 10, 140, 140, 20), 13, 'ink').line(round_rect(10, 10, 140, 140, 20), 7.5, 'goldL')
    return corners(a, 160, lambda: a.form('M2 46V20Q2 2 20 2H46L34 16Q18 16 16 34z', 'gold', 0, 0, 4.5, 0))


def done_mask():
    """Over a cell whose reward has been taken or is still locked: what it holds can be read through it."""
    return Art(160, 160).flat(round_rect(6, 6, 148, 148, 14), 'lacquerD', .46)


def ribbon(colour, dark):
    """A short word over the corner of a card: new, worn, sold out."""
    a, d = Art(160, 64), 'M7 6H136Q144 6 145 15Q154 18 154 28Q154 38 145 41Q144 51 136 51H7z'
    a.flat('M7 51L19 59V51z', mix(dark, .4, 'ink')).flat(d, glaze(a, colour)).line(d, 3, mix(dark, .4, 'ink'))
    return a.line('M10 10H134M10 47H134', 1.4, 'goldL', .7)


def result_band(colour, light):
    """Behind the title of a result: a length of silk that thins out into clouds."""
    a = Art(640, 200)

    def across(c):
        return gradient(a, a._new_id(), (0, c, 0), (.17, c, 1), (.83, c, 1), (1, c, 0), run='x2="1" y2="0"')
    a.flat('M0 32H640V142H0z', across(mix(colour, .3, 'ink')))
    halo(a, 320, 87, 280, 56, mix(colour, .1, 'glow'))
    a.flat('M0 29H640V34H0zM0 140H640V145H0zM0 40H640V41.5H0zM0 132.5H640V134H0z', across(light))
    fill = None if light == 'goldL' else wash(a, 'white', light)
    return both_sides(a, lambda: lucky_cloud(lucky_cloud(a, 96, 36, .5, True, fill, mix(light, .5), 3), 76, 138, .76, True, fill, mix(light, .5), 3), 640)


# --- battle ------------------------------------------------------------------------------------------------------

def boss_back():
    """The bar of a boss; the bead of its spirit root lies at 52,48 over the left end."""
    a = Art(320, 96).form('M40 26H280L304 48L280 70H40z', 'woodD', 0, 0, 5.5, 2)
    a.form('M276 18Q300 4 314 14Q302 24 304 48Q302 72 314 82Q300 92 276 78Q290 48 276 18z', 'gold', 5, 0, 5)
    a.form('M52 4L66 14L84 12L86 30L98 48L86 66L84 84L66 82L52 92L38 82L20 84L18 66L6 48L18 30L20 12L38 14z', 'gold',
           6, 4, 5)
    return a.form(ell(52, 48, 29), 'redD', 4, 0, 4, 0)


def boss_fill(colour, light):
    return Art(160, 40).flat('M2 4H148L158 20L148 36H2z', colour).line('M6 11H146', 5, light, .85)


def small_bar():
    """Over a fighter's head and on its card."""
    return Art(64, 24).form(round_rect(2, 2, 60, 20, 9), 'ink', 0, 0, 0, 0)


def small_fill(colour, light):
    return Art(64, 24).flat(round_rect(5, 5, 54, 14, 6), colour).line('M11 9H53', 3, light, .85)


def fighter():
    """The card of a fighter below the battle: the figure looks out over its upper edge."""
    a = Art(200, 330).form(round_rect(8, 30, 182, 290, 18), 'lacquer', 0, 0, 5.5, 2.2)
    a.line(round_rect(15, 37, 168, 276, 13), 3.5, 'gold')
    hills = area('M0 156Q60 126 110 152T200 146V200H0z', 'leaf', .7)
    return a.form(round_rect(23, 45, 152, 150, 9), 'waterL', 0, 5, 4, 0, inside=hills)


def clock_plate():
    """The time of a battle."""
    a = Art(240, 88)
    a.form(begonia(8, 10, 222, 66, 11), wash(a, 'lacquer', 'lacquerD'), 0, 0, 4.5, 1.5)
    return a.line(begonia(14, 16, 210, 54, 9), 2.4, '#E9BC5C')


def level_plate(fill='lacquer', rim='gold'):
    """Behind a number: level, floor, place. Golden when it has been reached."""
    a = Art(96, 96).form('M47 6L86 28V68L47 90L8 68V28z', fill, 0, 0, 5, 2)
    return a.line('M47 16L77 33V63L47 80L17 63V33z', 3.5, rim)


def start_button():
    """Into battle."""
    a = Art(320, 148)
    a.form(begonia(10, 12, 300, 116, 18), gilt(a), 0, 0, 5, 2).form(begonia(19, 20, 282, 98, 15), wash(a, '#E2674A', 'red', 'redD'), 0, 0, 2.5, 0)
    return a.line(begonia(27, 27, 266, 84, 13), 1.8, 'goldL', .8)


def cut_in():
    """The band behind a fighter who releases the great skill; white, to be tinted."""
    a = Art(1080, 380)
    a.flat('M0 96Q420 10 1080 56V310Q560 372 0 332z', '#FFFFFF', .38)
    a.flat('M0 120Q500 52 1080 92V284Q520 330 0 300z', '#FFFFFF')
    strokes = ((0, 60, 300, 20, 760, 22, 9), (1080, 350, 760, 372, 240, 360, 9), (1080, 20, 860, 10, 620, 34, 5),
               (0, 362, 180, 372, 420, 352, 5))
    return a.brush(*strokes, c='#FFFFFF')


def link(colour, light):
    """Joins two nodes of a tree or two stages; turn it for the other directions."""
    return Art(64, 28).form('M-8 6H72V20H-8z', colour, 0, 0, 4, 0).line('M0 10H64', 3, light)


FOUR = 1, 3, 4, 5                                  # the colours of scales with four steps

PICTURES = {
    'win_frame': frame,
    'title_plate': title_plate,
    'tab_on': tab_on,
    'tab_off': tab_off,
    'btn_primary': partial(button, '#5DB896', '#2F8570', '#235E53', 'goldL'),
    'btn_secondary': partial(button, 'white', '#EBD6AC', '#C4A574', 'rule'),
    'btn_pay': partial(button, '#F3C95F', '#D48E2C', '#9A6220', '#FFF0BC'),
    'btn_disabled': partial(button, '#B0AC9F', '#918D82', '#747066', 'stoneL'),
    'btn_close': close_button,
    'cell': cell,
    'card': card,
    'badge_qty': badge,
    'red_dot': red_dot,
    'bar_back': bar_back,
    'bar_fill': partial(bar_fill, 'jade', 'jadeL'),
    'bar_fill_gold': partial(bar_fill, 'gold', 'goldL'),
    'bar_fill_red': partial(bar_fill, mix('red', .5, 'redL'), 'redL'),
    'scroll_track': scroll_track,
    'scroll_thumb': scroll_thumb,
    'tooltip': tooltip, 'remark': remark, 'remark_tail': remark_tail,
    'toast': toast,
    'chip': chip,
    'menu_round': menu_round,
    'label': label,
    'strip': strip,
    'bubble': bubble,
    'seal': seal,
    'cloud': cloud,

    'popup': popup, 'page': page, 'page_top': page_top, 'page_bottom': page_bottom,
    'dialog': dialog, 'dialog_name': dialog_name, 'letter': letter, 'hanging': hanging,
    'panel_dark': panel_dark, 'list_ground': list_ground, 'heading': heading, 'divider': divider, 'speech': speech,
    'row_on': partial(row, '#FFF3CC', 'gold', line='gold'), 'row_off': partial(row, 'stoneL', 'stone'),
    'row_own': partial(row, '#E3F1DF', 'jade', line='jadeL'),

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

    'btn_red': partial(button, '#DE6248', '#B03A2B', '#7E2620', 'goldL'), 'btn_start': start_button,
    'pill_on': partial(pill, '#4FA587', 'goldL', 'white'), 'pill_off': partial(pill, 'paper2', 'paper3', 'white'),
    'bottom_tab_on': partial(bottom_tab, True), 'bottom_tab_off': partial(bottom_tab, False),
    'page_dot_on': partial(page_dot, True), 'page_dot_off': partial(page_dot, False),
    'check_on': partial(check, True), 'check_off': partial(check, False),
    'toggle_on': partial(toggle, True), 'toggle_off': partial(toggle, False), 'slider_knob': slider_knob,
    'field': field, 'chosen': chosen, 'done_mask': done_mask,
    'ribbon_red': partial(ribbon, 'red', 'redD'), 'ribbon_jade': partial(ribbon, 'jade', 'jadeD'),
    'ribbon_gold': partial(ribbon, 'gold', 'goldD'),
    'band_won': partial(result_band, 'red', 'goldL'), 'band_lost': partial(result_band, 'slate', 'stoneL'),
    'band_draw': partial(result_band, '#3F9479', 'goldL'),

    'boss_back': boss_back,
    'boss_lag': partial(boss_fill, 'paper', 'white'),
    'hp_back': small_bar, 'hp_own': partial(small_fill, 'jade', 'jadeL'),
    'hp_skill': partial(small_fill, 'gold', 'goldL'),
    'fighter': fighter, 'clock_plate': clock_plate, 'cut_in': cut_in,
    'level_plate': level_plate, 'level_plate_on': partial(level_plate, 'gold', 'goldL'),
    'link_on': partial(link, 'gold', 'goldL'), 'link_off': partial(link, 'stone', 'stoneL'),
}

SLICE = {
    'win_frame': (76, 76, 76, 76),
    'title_plate': (90, 40, 90, 40),
    **dict.fromkeys(('tab_on', 'tab_off'), (44, 40, 44, 20)),
    **dict.fromkeys(('btn_primary', 'btn_secondary', 'btn_pay', 'btn_disabled'), (46, 40, 46, 44)),
    'cell': (40, 40, 40, 40),
    'card': (34, 34, 34, 40),
    'badge_qty': (18, 18, 18, 18),
    **dict.fromkeys(('bar_back', 'bar_fill', 'bar_fill_gold', 'bar_fill_red'), (24, 18, 24, 18)),
    **dict.fromkeys(('scroll_track', 'scroll_thumb'), (11, 20, 11, 20)),
    'tooltip': (40, 40, 40, 44), 'remark': (40, 40, 40, 44),
    'toast': (120, 40, 120, 40),
    'chip': (36, 30, 36, 30),
    'label': (36, 26, 36, 26),
    'strip': (40, 40, 50, 40),

    'popup': (60, 60, 60, 60),
    'page_top': (80, 20, 80, 70),
    'page_bottom': (4, 50, 4, 4),
    'dialog': (84, 84, 84, 84),
    'dialog_name': (40, 38, 44, 38),
    'letter': (44, 66, 60, 40),
    'hanging': (60, 60, 60, 60),
    'panel_dark': (36, 36, 36, 36),
    'list_ground': (30, 30, 30, 30),
    **dict.fromkeys(('row_on', 'row_off', 'row_own'), (34, 34, 34, 40)),
    'heading': (60, 32, 20, 31),
    'speech': (64, 34, 34, 44),
    **{'card_%d' % q: (62, 62, 62, 62) for q in range(1, 7)},
    **{'costume_%d' % q: (62, 62, 62, 62) for q in range(1, 5)},
    **{'plate_%d' % q: (36, 30, 36, 30) for q in range(1, 7)},
    **{'功法名字框_%d' % q: (36, 30, 36, 30) for q in range(1, 6)},
    **{'功法框_%d' % q: (54, 62, 44, 62) for q in range(1, 6)},
    **{'trait_%d' % q: (70, 46, 34, 46) for q in range(1, 5)},
    'btn_red': (46, 40, 46, 44),
    'btn_start': (64, 70, 64, 70),
    **dict.fromkeys(('pill_on', 'pill_off'), (36, 34, 36, 34)),
    **dict.fromkeys(('bottom_tab_on', 'bottom_tab_off'), (40, 50, 40, 20)),
    'field': (30, 30, 30, 34),
    'chosen': (50, 50, 50, 50),
    'done_mask': (30, 30, 30, 30),
    **dict.fromkeys(('ribbon_red', 'ribbon_jade', 'ribbon_gold'), (30, 30, 36, 30)),
    'boss_back': (104, 48, 50, 47),
    'boss_lag': (20, 19, 20, 20),
    **dict.fromkeys(('hp_back', 'hp_own', 'hp_skill'), (14, 11, 14, 11)),
    **dict.fromkeys(('link_on', 'link_off'), (8, 13, 8, 13)),
    'clock_plate': (40, 43, 44, 43),
}
PIVOT = {'bubble': (56, 116)}                      # the tip


def shine():
    """Light behind a thing that is offered or won."""
    return radiance(Art(340, 340), 170, 170, 168, ('#F6CE6A',))


def mote():
    """A grain of light, for particles."""
    return halo(halo(Art(48, 48), 24, 24, 23, c='#FFD873', op=.8), 24, 24, 10, c='#FFFFFF')


def spark():
    return halo(twinkle(halo(Art(96, 96), 48, 48, 40, c='#FFD873', op=.5), 48, 48, 43, '#FFF3CF'), 48, 48, 14, c='#FFFFFF')


def gold_leaf():
    a = Art(32, 32)
    return a.flat('M4 14Q12 2 28 6Q26 24 12 28Q10 20 4 14z', gilt(a))


def light_ring():
    a = Art(200, 200)
    return a.flat(ell(100, 100, 99), gradient(a, 'ring', (.5, 'goldL', 0), (.8, 'goldL', .3), (.9, 'glow', .9), (1, 'goldL', 0), kind='radial'))


def sheen():
    """Glides over silk and gold."""
    return halo(Art(200, 140).g('transform="translate(100 70) skewX(-24)"'), 0, 0, 56, 70, 'glow', .7).end()


def shelf():
    """The board on which goods stand."""
    a = Art(160, 56).flat('M16 36H144L136 54H24z', 'shade', .16)
    return a.form(round_rect(5, 5, 148, 36, 6), wash(a, '#7A4A30', 'woodD'), 0, 0, 4).line('M14 10H144', 2, 'gold', .7)


def tip():
    """A tooltip beside its thing: the tip is at the right, 56 pixels from the edge."""
    a = Art(260, 150)
    a.form('M20 8H240Q252 8 252 20V106Q252 118 240 118H220L204 142L186 118H20Q8 118 8 106V20Q8 8 20 8z', 'white', 0, 0, 3.5, 1)
    return a.line(plaque(16, 16, 228, 93, 8), 2, 'gold')


PICTURES.update(shine=shine, mote=mote, spark=spark, gold_leaf=gold_leaf, light_ring=light_ring, sheen=sheen, shelf=shelf, tip=tip,
                paper_hills=paper_hills)
SLICE.update(shelf=(24, 20, 24, 30), tip=(40, 40, 96, 50))


def spot():
    """The rim around what a spotlight shows."""
    a = Art(340, 340).line(ell(170, 170, 160), 17, 'ink', .5).line(ell(170, 170, 160), 10, 'goldL')
    for i in range(4):
        x, y = 170 + 160 * math.cos(math.pi * (i / 2 + .25)), 170 + 160 * math.sin(math.pi * (i / 2 + .25))
        a.form(ell(x, y, 11), 'gold', 0, 0, 4, 0)
    return a


PICTURES.update(spot=spot)


# --- places behind windows; `a` is a stage of screens.py, S that module -----------------------------------------------

def place(paint, w, h, edge=None):
    """A backdrop that paint(a, S) fills."""
    def draw():
        from paintings import screens                                 # late: it draws with half the library
        a = screens.Scene(w, h, edge)
        paint(a, screens)
        return a
    return draw


def hill_by_day(a, S):
    """A meadow with room for a house on the left."""
    a.sky('#BFDDE0', (130, '#DCE8DA')).peaks(270, '#B4D0C4', (110, 0, .62), (830, 2, .75), (560, 1, .5))
    a.mist((330, 66, 0, .7), (760, 60, 1, .6, 1)).band(236, 'grass', wave=7)
    a.put(S.N['松树'], 66, 268, .8).put(S.N['灌木_花'], 440, 262, .7).put(S.N['竹丛_小'], 868, 262, .8)
    a.put(S.N['灌木'], 780, 314, .7).put(S.N['花丛_粉'], 520, 312, .7)


def moonlit_platform(a, S):
    """The training platform on its rock above the clouds; who sits there floats in front of the moon."""
    a.sky('#2C4F60', (420, '#39626F'), (760, '#5A8A8B'), (1080, '#8DB8A8')).rays(720, 640, 1300, 18, 'goldL', .12)
    a.halo(720, 640, 400, c='goldL', op=.16).halo(720, 640, 330, c='goldL', op=.24).flat(ell(720, 640, 270), '#FFF3CF')
    a.peaks(1180, '#4C7B7E', (190, 1, 1.25), (1270, 0, 1.5, 1)).peaks(1220, '#5F9090', (420, 2, 1.3), (1060, 2, 1.2, 1))
    a.mist((260, 1120, 2, 1.2), (1180, 1150, 2, 1.3, 1), (170, 330, 1, 1), (1250, 250, 0, 1.2, 1), op=.85)
    a.put(S.thin(S.pillar(5, 210, 900, '#6F938F'), .4), 720, 1090, 3).put(S.N['松树'], 440, 1070, 1.6).put(S.N['竹丛_小'], 1010, 1078, 1.4)
    a.put(S.thin(S.house('修炼台'), .7), 720, 1110, 2.2)
    a.flat('M0 1560H1440V1700H0z', 'white').mist((150, 1500, 2, 1.5), (1270, 1470, 2, 1.5, 1), (690, 1640, 2, 1.7), op=1)
    a.sparks((430, 420, 20), (1010, 380, 26), (330, 660, 16), (1120, 740, 18), (540, 250, 14), (900, 210, 14), c='goldL')


def guardian_court(a, S):
    """A court of clouds in the morning, for the guardian stone."""
    a.sky('#8CC7BD', (300, '#A9D6C6'), (560, '#CBE6D4')).rays(720, 520, 1200, 22, 'white', .3)
    a.halo(720, 470, 330, c='white', op=.25).halo(720, 470, 250, c='white', op=.35)
    a.peaks(800, '#8DBFB0', (150, 0, 1.2), (1290, 1, 1.2, 1), (420, 2, .9)).mist((200, 240, 1, 1), (1210, 190, 0, 1.1, 1))
    a.band(690, 'grass', wave=6).put(S.N['桃树_大'], 290, 760, 1.05).put(S.N['松树_大'], 1160, 756, 1)
    a.put(S.D['石灯笼'], 470, 800, .95).put(S.D['石灯笼'], 970, 800, .95)
    a.mist((120, 900, 2, 1.1), (1330, 900, 2, 1.1, 1), (720, 980, 2, 1.4), op=1).flat('M0 980H1440V1060H0z', 'white')


def lookout(a, S):
    """What the watch sees at dusk, until somebody looks through the tube."""
    a.sky('#F3CFA4', (120, '#F0B98C'), (200, '#E8A37F')).sun(470, 150, 50, '#FFE9B8').peaks(250, '#C98F76', (90, 2, .8), (780, 0, .7), (600, 2, .6))
    a.band(214, '#B9B26E', wave=6).put(S.house('哨阁'), 116, 280, .52).put(S.N['枫树'], 770, 262, .7)
    a.put(S.BEASTS['野猪'], 640, 288, .5).put(S.BEASTS['灰狼'], 540, 262, .4)


def gate_sign(a, S):
    """The mountain gate from the front; its sign is still empty."""
    a.sky('#BFDDE0', (260, '#DCE8DA')).sun(480, 190, 120, 'white', 'white').peaks(600, '#B4D0C4', (90, 0, .9), (880, 1, .8))
    a.mist((190, 150, 0, .8), (800, 120, 1, .8, 1)).band(560, 'grass', wave=6)
    a.put(S.N['松树'], 60, 640, 1.1).put(S.N['桃树'], 905, 640, 1.1)
    a.flat('M380 680L440 560H520L580 680z', 'stoneL').line('M424 592h112M410 624h140M396 654h168', 5, 'stone')
    for x in 178, 782:                                 # posts
        a.form(path('M% 196h44v420h-44z', x - 22), 'red', 11, 5, 6).form(path('M% 606h76v36h-76z', x - 38), 'stone', 8, 4, 6)
    a.form('M120 210H840V250H120z', 'redD', 6, 4, 6)
    for x in 250, 710:
        a.form(path('M% 250h34v16h-34z', x - 17), 'gold', 3, 0, 4)
    tiles = ''.join(stroke(path('M% 70Q% 150 % 216', 480 + i * 34, 480 + i * 44, 480 + i * 52), 6, 'jadeD') for i in range(-7, 8))
    roof = 'M200 66H760Q790 150 900 178Q884 214 850 214H110Q76 214 60 178Q170 150 200 66z'
    a.form(roof, 'jade', 12, 6, 7, inside=tiles).tube('M196 66H764', 18, 'jadeD', 6).tube('M66 186Q100 214 140 214H820Q860 214 894 186', 9, 'gold', 6)
    for x in 196, 764:
        a.form(ell(x, 60, 17), 'gold', 4, 3, 5)
    a.line('M300 250V290M660 250V290', 9, 'ink').line('M300 250V290M660 250V290', 4, 'gold')
    a.form(plaque(216, 284, 528, 196, 16), 'woodD', 0, 0, 7).line(plaque(230, 298, 500, 168, 12), 6, 'gold').line('M262 312h436', 5, 'wood')
    for x in 132, 828:
        S.decorations.hanging(a, x, 250, 1.9)


def wedding_panel():
    """Red paper with gold corners: it stretches."""
    a = Art(256, 256).form(round_rect(8, 8, 240, 240, 14), 'gold', 0, 0, 5, 1.5)
    a.form(round_rect(18, 18, 220, 220, 8), wash(a, '#D9573C', '#A5302A'), 0, 0, 3, 0).line(plaque(30, 30, 196, 196, 20), 2.5, 'goldL', .85)
    return corners(a, 256, lambda: cloud_corner(a, 1.2))


def arch(k):
    """The outline of a moon window, k pixels inside its frame."""
    return path('M% %V%A% % 0 0 1 % %V%z', 14 + k, 546 - k, 190, 176 - k, 176 - k, 366 - k, 190, 546 - k)


def arch_frame():
    a = Art(380, 560).form(arch(0), 'gold', 0, 0, 6, 2).line(arch(9), 4, 'goldL')
    view = area('M0 0H380V560H0z', '#F6D9C8') + area(ell(190, 190, 120), 'white', .6) + area('M0 430Q190 390 380 430V560H0z', '#E9B4A4')
    view += ''.join(area(ell(x, y, 8, 5), 'red', .35) for x, y in ((70, 170), (110, 90), (290, 130), (320, 240), (60, 300), (250, 60), (316, 340)))
    return a.form(arch(20), '#F6D9C8', 0, 0, 5, 0, inside=view)


def notice_board():
    """Planks in a frame, for papers with pins."""
    a = Art(256, 256).form(round_rect(8, 8, 240, 240, 16), 'woodD', 0, 0, 6, 2).line(round_rect(17, 17, 222, 222, 10), 4, 'wood')
    inner = stroke(round_rect(26, 28, 210, 210, 8), 16, 'shade', .2)
    return a.form(round_rect(28, 28, 200, 200, 6), 'woodL', 0, 0, 4.5, 0, inside=inner)


def pin():
    a = Art(56, 64).shadow(34, 50, 14, 6)
    a.line('M28 34L26 56', 5, 'slateD').form(ell(28, 24, 17), 'red', 6, 4, 5)
    return a.flat(ell(22, 18, 5), 'white', .8)


PICTURES.update({
    '景_山居': place(hill_by_day, 912, 330, 'card'), '景_修炼台': place(moonlit_platform, 1440, 1700),
    '景_守护石': place(guardian_court, 1440, 1060), '景_哨阁': place(lookout, 843, 310), '景_山门': place(gate_sign, 960, 680, 'card'),
    '喜帖': wedding_panel, '月洞窗': arch_frame, '月洞窗_里': lambda: Art(380, 560).flat(arch(22), 'white'),
    '告示板': notice_board, '图钉': pin,
})
SLICE.update({'喜帖': (90, 90, 90, 90), '告示板': (40, 40, 40, 40)})


# --- the building windows: a price above a ruin, orders, the stall, rooms, views behind buildings ------------------------

def cost_sheet(enough, end=False):
    """A sheet of the price list above a ruin; sheets lie side by side, those at the ends roll up on the left."""
    a = Art(156, 164)
    curl = area('M0 0h30v164H0z', 'paper3', .6) if end else ''
    a.form('M3 6H153V158H3z', 'white' if enough else '#F9DDCF', 0, 0, 4.5, 0, inside=curl)
    return a.line('M10 16H146M10 148H146', 3, 'gold' if enough else 'red')


def list_rod():
    """The rod at the left end of the price list."""
    a = Art(44, 196)
    a.form(round_rect(13, 6, 18, 20, 6) + round_rect(13, 170, 18, 20, 6), 'red', 3, 0, 5)
    return a.form('M8 22H36V174H8z', 'wood', 6, 0, 5, 1.5).line('M15 30V166', 3.5, 'woodL')


def order_sheet():
    """The paper of an order, between two rods."""
    return Art(200, 200).form('M6-10H194V210H6z', 'white', 0, 0, 3.5, 0, inside=mounting(-10, 210, 0, 200))


def order_rod():
    return rod(Art(240, 56), 28)


def view(*times):
    """Sky, hills and a meadow behind a building."""
    def draw():
        from paintings import screens
        a = screens.Scene(912, 360, 'card')
        top, low, far, meadow = times
        a.sky(top, (150, low)).mist((150, 110, 1, .55), (770, 80, 1, .5, 1))
        a.peaks(262, far, (90, 1, .72), (820, 0, .62, 1), (600, 2, .5)).band(238, meadow, seed=3).band(300, mix(meadow, .06), seed=5)
        a.put(screens.N['松树'], 70, 300, .62).put(screens.N['松树'], 856, 316, .7, True)
        return a
    return draw


def loft():
    """The dovecote above the clouds; its middle stays free for the visiting card."""
    from paintings import screens
    a = screens.Scene(1440, 2400)
    a.sky('#9CCBD0', (520, '#BCDCD6'), (1000, '#DDE9D2'), (1400, '#F5E6C4'))
    a.rays(660, 1040, 1150, 18, 'white', .3).sun(660, 1040, 300)
    a.peaks(1560, '#B9D3C4', (250, 1, 1.5), (1240, 2, 1.6, 1)).peaks(1720, '#9CBFB0', (80, 0, 1.6), (1400, 1, 1.5), (760, 2, 1.1))
    a.mist((300, 330, 1, .9), (1180, 250, 1, 1, 1), (200, 1640, 2, 1.1), (1220, 1680, 2, 1.2, 1), (740, 1760, 2, 1))
    screens.crag(a, 720, 2010, 1050, 2600, '#88A599', 14, 1.1)
    a.put(screens.N['松树'], 1105, 2010, 1.7, True)
    a.put(screens.thin(screens.house('鸽笼'), .6), 430, 1972, 2.5)
    return a.mist((130, 2330, 2, 1.2), (1320, 2350, 2, 1.3, 1), (720, 2420, 2, 1.5), op=1)


def eaves():
    """Two rows of glazed tiles over a painted beam; repeats sideways."""
    a = Art(144, 132)
    a.flat('M0 104h144v28H0z', gradient(a, 'under', (0, 'shade', .3), (1, 'shade', 0)))
    a.form('M-8 60H152V106H-8z', 'redD', 0, 0, 4, 0).line('M0 99H144', 2.5, 'gold').flat('M0 0H144V62H0z', wash(a, 'lacquer', 'jadeD'))
    for x in 0, 72, 144:
        a.line(''.join(path('M% %q22 12 44 0', x - 22, y) for y in (8, 24, 40)), 2.5, 'lacquerD', .7)
        a.form(path('M% 56q24 12 48 0q0 18 -14 22q-6 2 -10 10q-4 -8 -10 -10q-14 -4 -14 -22z', x - 24), 'jade', 0, 0, 3.5, 0)
    for x in 36, 108:
        a.form(path('M% -8h30V62h-30z', x - 15), gradient(a, 'round%d' % x, (0, 'jade', 1), (.3, '#8FD0B2', 1), (1, 'jadeD', 1), run='x2="1" y2="0"'), 0, 0, 3.5, 0)
        a.line(path('M% 18q15 -7 30 0M% 38q15 -7 30 0', x - 15, x - 15), 2, 'jadeD')
        a.form(ell(x, 64, 17), gilt(a), 0, 0, 3.5, 0).flat(petals(x, 64, 11, 5, 6), 'goldD')
    return a


def room(lower=False):
    """A dormitory seen from the front, cut open: two long beds with a mat and a quilt for each sleeper."""
    a = Art(1000, 620, 5)
    a.form('M24 4H976V616H24z', wash(a, '#D9BF92', '#F6EAD0', '#EBD8B0', '#F6EAD0', '#EFDFBC'), 0, 0, 5, 0)
    quilts = ('#7FA8C4', '#D98A78', '#8FBF9F', '#E3BC6A', '#B49AC8')
    for floor, (y, h) in enumerate(((268, 48), (556, 60))):
        top = y - 204
        a.flat(path('M24 %H976V%H24z', y - 74, y), '#B98A58').line(path('M24 %H976', y - 74), 5, 'woodD')
        a.line(''.join(plaque(56 + n * 181.6, y - 64, 160, 50, 7) for n in range(5)), 2.5, 'woodD', .5)
        for n, x in enumerate((228, 409, 591, 772)):
            if (n in (0, 3)) == (floor == lower):
                lattice_window(a, ell(x, top + 56, 52), x - 52, top + 4, 104, 104, light=('#CFE8E0', '#F3F3D8'))
                continue
            a.form(path('M% %h56v108h-56z', x - 28, top + 4), 'white', 0, 0, 3, 0, inside=stroke(path('M% %v108m56 0v-108', x - 28, top + 4), 12, '#B8CFBD'))
            character(a, '静道勤和'[n], x, top + 48, 38, 'ink').flat(path('M% %h9v9h-9z', x + 4, top + 84), 'red')
            a.tube(path('M% %h66m-66 108h66', x - 33, top + 4), 4, 'woodD', 2.5)
        for n in range(5):
            x, quilt = 137 + n * 181.6, quilts[(n + floor * 2 + lower) % 5]
            for layer in 0, 1:
                a.form(round_rect(x - 58 + layer * 5, y - 36 - layer * 21, 116 - layer * 10, 24, 11), mix(quilt, .3 * layer, 'white'), 4, 0, 3.5, 0)
            a.form(round_rect(x - 78, y - 14, 156, 18, 8), '#DCC58A', 4, 0, 3.5, 0)
        a.form(path('M24 %H976V%H24z', y, y + h), wash(a, '#8A5636', 'woodD'), 0, 0, 4.5, 0)
        a.line(''.join(plaque(58 + n * 181.6, y + 6, 157, h - 12, 6) for n in range(5)), 1.8, 'gold', .7)
    painted_beam(a, 24, 4, 952, 44)
    red_lantern(a, 500, 46, .7)

    def post():
        a.form('M44 48H140Q136 66 116 66Q110 84 88 80Q78 104 44 104z', gilt(a), 0, 0, 4, 0).line('M56 88Q76 80 72 66Q62 58 58 70M92 66q8 -10 20 -8', 2.6, 'goldD')
        a.form('M4 2h40v616h-40z', 'red', 9, 0, 5, 0).line('M14 14v592', 4, 'redL', .7).form('M2 2h44v20H2zM2 596h44v22H2z', gilt(a), 0, 0, 4, 0)
    return both_sides(a, post, 1000)


def house_roof():
    """The roof of the dormitory, from the front."""
    a = Art(1080, 250, 5)
    a.form('M70 190H1010V240H70z', 'redD', 0, 0, 5, 0)
    rows = ''.join(path('M% 50Q% 140 % 214', 540 + i * 25, 540 + i * 27, 540 + i * 35) for i in range(-14, 15))
    tiles = stroke(rows, 17, 'lacquer', .55) + stroke(rows, 10, 'jade') + stroke(rows, 3, 'jadeL', .6)
    a.form('M190 54H890Q930 160 1070 150Q1050 208 960 212H120Q30 208 10 150Q150 160 190 54z', 'jadeD', 0, 0, 5, inside=tiles)
    a.tube('M12 152Q34 208 120 212H960Q1046 208 1068 152', 9, 'gold', 4.5)
    a.form(''.join(ell(540 + i * 35, 212, 10) for i in range(-12, 13)), 'jadeL', 0, 0, 3.5, 0)
    both_sides(a, lambda: a.tube('M190 56Q150 160 14 150', 12, 'lacquerL', 4.5), 1080)
    a.form('M186 40H894V66H186z', lacquered(a), 0, 0, 4.5, 0).line('M200 53H880', 2.5, 'gold')
    both_sides(a, lambda: a.form('M214 68H172Q158 40 170 18Q184 2 204 10Q214 22 202 28Q194 22 190 30Q194 42 214 40z', gilt(a), 0, 0, 4.5, 0), 1080)
    return ruyi(a, 540, 36, 1.1, 180).form(ell(540, 38, 8), 'red', 0, 0, 3, 0)


def tool_sign(colour, sign, w=12, c='white'):
    """The round buttons of the placement."""
    a = Art(120, 120).form(ell(59, 57, 50), 'woodD', 0, 0, 6).form(ell(59, 57, 40), colour, 7, 3, 4, 0)
    return a.line(sign, w + 8, 'ink').line(sign, w, c)


PICTURES.update({
    'cost_ok': partial(cost_sheet, True), 'cost_ok_end': partial(cost_sheet, True, True),
    'cost_lack': partial(cost_sheet, False), 'cost_lack_end': partial(cost_sheet, False, True), 'list_rod': list_rod,
    'order_sheet': order_sheet, 'order_rod': order_rod, 'eaves': eaves,
    'view_day': view('#A9D2D4', '#DCE9D4', '#A9C9BC', 'grass'), 'view_dusk': view('#E9A98A', '#F8DDB0', '#C99A86', '#C9BF84'),
    'loft': loft, 'room_1': room, 'room_2': partial(room, True), 'house_roof': house_roof,
    'tool_yes': partial(tool_sign, 'jade', 'M40 58L54 73L80 42'), 'tool_no': partial(tool_sign, 'red', 'M43 41L75 73M75 41L43 73'),
    'tool_flip': partial(tool_sign, 'gold', 'M47 45L33 58L47 71zM71 45L85 58L71 71zM59 36V80', 7),
    'tool_store': partial(tool_sign, 'blue', 'M59 32V62M46 50L59 64L72 50M38 66V78H80V66', 9),
})
SLICE.update({'order_sheet': (36, 10, 36, 10), 'order_rod': (40, 27, 40, 27)})


def blank(w, h, shape):
    """A white bar with a light and a shade, to be coloured by the game."""
    return Art(w, h).flat(shape, '#FFFFFF').line('M%d %.1fH%d' % (h // 4, h * .8, w - h // 2), h / 9, 'shade', .2)


def boss_blank():
    """The game colours it with pure hues; the glaze takes the glare out of them."""
    a = Art(160, 40)
    return a.flat('M2 4H148L158 20L148 36H2z', wash(a, '#E8D2C0', '#C4A890', '#8C7468')).line('M6 10H146', 3, 'white', .6)


PICTURES.update(hp_blank=partial(blank, 64, 24, round_rect(4, 4, 56, 16, 8)), boss_blank=boss_blank)
SLICE.update(hp_blank=(14, 11, 14, 11), boss_blank=(20, 19, 20, 20))


# --- campaign, secret realm, convention: pictures behind figures -----------------------------------------------------------

def level_stage():
    """Where the enemies of a level wait: an old arena at dusk, the same for all worlds."""
    from paintings.screens import Scene
    a = Scene(912, 600, 'card').sky('#55597F', (150, '#77709A'), (280, '#B98A98'), (370, '#EBBF97'))
    a.halo(456, 330, 210, c='goldL', op=.25).halo(456, 330, 150, c='#FFF3CF', op=.55).rays(456, 330, 800, 18, 'goldL', .16)
    a.peaks(440, '#6C6388', (60, 0, .9), (250, 2, .7), (700, 1, .75, 1), (880, 0, 1, 1))
    a.mist((120, 450, 1, .8), (810, 452, 2, .8, 1), c='#F3DCCB', curl='#C9A3A0')
    a.flat('M-20 440Q456 400 932 440V620H-20z', '#A98B78').form(ell(456, 520, 430, 92), 'stone', 10, 0, 6)
    a.flat(ell(456, 514, 380, 72), 'stoneL', .6).line('M456 442V586M80 514H832M188 464L724 564M724 464L188 564', 3, 'stoneD', .5)
    return a.flat(ell(456, 514, 130, 25), '#EBBF97', .7)


def great_gate():
    """The large secret realm: the cave of the small one in violet and gold."""
    from paintings import screens
    a = screens.Scene(1000, 400, 'card')
    screens.secret_realm(a)
    new = {'#2B3358': '#43285A', '#3B5A78': '#7A4A86', '#4F8790': '#B56E8E', '#39436B': '#56376E', '#272E50': '#341F49', '#7F8DB0': '#DDA73F',
           '#BFF0E0': '#F8E09A', '#46507A': '#6A4A80', '#56A98B': '#CB4A33'}
    a.out = [re.sub('#[0-9A-F]{6}', lambda m: new.get(m[0], m[0]), text) for text in a.out]
    return a


def versus():
    """Between two line-ups."""
    a = Art(200, 200, 5).form(petals(100, 98, 90, 66, 8), 'gold', 7, 4).form(ell(100, 98, 56), 'redD', 6, 0, 5)
    for colour, width in (('ink', 12), ('goldL', 0)):
        a.add('<text x="100" y="126" font-family="LXGW WenKai" font-weight="bold" font-size="78" text-anchor="middle" fill="%s" stroke="%s" '
              'stroke-width="%d" stroke-linejoin="round">战</text>' % (col(colour), col(colour), width))
    return a


PICTURES.update(level_stage=level_stage, great_gate=great_gate, versus=versus)


# --- rewards and missions --------------------------------------------------------------------------------------------------

def glow_rays():
    """Light behind something won: turn it slowly, tint it at will. Being soft, it bears any enlargement."""
    return radiance(Art(340, 340), 170, 170, 168, ('#FFFFFF',), n=30)


def stamp_round():
    """A round seal for one or two white words; it may be drawn around like a clock."""
    a = Art(220, 220)
    a.flat('M110 8Q168 6 194 50Q220 96 204 146Q184 204 126 210Q62 218 28 172Q-2 124 16 72Q40 10 110 8z', 'red')
    a.line('M110 24Q160 22 182 60Q202 98 190 140Q172 190 124 196Q68 202 40 160Q16 120 30 76Q50 26 110 24z', 5, 'white', .92)
    return a.flat(ell(34, 190, 9, 5) + ell(196, 30, 6, 4) + ell(20, 60, 4, 7) + ell(178, 196, 8, 4), 'red', .8)


PICTURES.update(glow_rays=glow_rays, stamp_round=stamp_round)


def chosen_card():
    """The frame around a chosen card, drawn as a clock hand turns: it may not stretch."""
    a, d = Art(300, 340), round_rect(12, 12, 276, 316, 26)
    a.line(d, 15, 'ink').line(d, 8, 'goldL')
    for turn in ('', 'translate(300) scale(-1 1)', 'translate(0 340) scale(1 -1)', 'translate(300 340) scale(-1 -1)'):
        a.g('transform="%s"' % turn if turn else '').form('M2 46V20Q2 2 20 2H46L34 16Q18 16 16 34z', 'gold', 0, 0, 4.5, 0).end()
    return a


PICTURES.update(chosen_card=chosen_card)


def disc():
    """A white disc behind an icon, to be coloured by the game."""
    return Art(160, 160).form(ell(78, 78, 68), '#FFFFFF', 5, 0, 5, 2)


PICTURES.update(disc=disc)


def award_chest():
    """An open 锦盒, heaped, on clouds; the light behind it is glow_rays."""
    from ui import items
    a = Collage(480, 400, 6)
    casket_lid_open(at(a, 240, 218, 3.7), 'red', 1.5).end()
    halo(a, 240, 190, 200, 130, '#FFFFFF', .9)
    for name, x, y, k, turn in (('补天石', 138, 238, .9, -12), ('仙缘', 346, 238, .84, 14), ('灵石', 240, 240, 1.3, 0), ('师门币', 178, 258, .66, -16), ('仙门积分', 306, 256, .66, 12)):
        a.put(items.PICTURES[name], x, y, k, turn=turn)
    casket_clasp(casket_body(at(a, 240, 218, 3.7), 'red', 1.5), 1.5, 9).end()
    both_sides(a, lambda: lucky_cloud(a, 98, 358, 1.16, True, wash(a, 'white', '#F6DDB0'), 'gold', 4.5), 480)
    return twinkle(twinkle(twinkle(a, 96, 110, 26), 372, 84, 32), 300, 130, 16)


PICTURES.update(award_chest=award_chest)


def eye_button():
    """Watch the person below."""
    a = Art(96, 96).form(ell(48, 46, 38), 'jade', 0, 0, 6).line(ell(48, 46, 30), 4, 'jadeL')
    a.form('M20 46Q48 18 76 46Q48 74 20 46z', 'white', 0, 0, 4.5, 0).flat(ell(48, 46, 11), 'ink')
    return a.flat(ell(44, 42, 4), 'white')


PICTURES.update(眼睛=eye_button)


def plot(w, h, x):
    """A building site in the sun, small: behind a building or decoration on a card."""
    def draw():
        from paintings import screens
        a = screens.Scene(w, h, 'card')
        a.sky('#B4D8D6', (h * .3, '#DCE9D4')).peaks(h * .66, '#B4CFBF', (x, 1, .42), (w - 20, 2, .36))
        return a.mist((w * .72, h * .24, 1, .3)).band(h * .6, 'grass', wave=5, seed=3).band(h * .84, mix('grass', .07), wave=4, seed=5)
    return draw


PICTURES.update({'plot': plot(260, 204, 30), 'plot_wide': plot(408, 240, 44), 'plot_tall': plot(408, 352, 44)})


def yard():
    """Hills and a paved court for a page with a house on it; the house stands at y = 1915."""
    from paintings import screens
    a = screens.Scene(1440, 2400)
    a.sky('#86B9C4', (380, '#BFDCD6'), (760, '#F3E9CB')).sun(400, 400, 80)
    a.peaks(900, '#9CBFBA', (240, 1, 1.3), (1180, 0, 1.5, 1), (760, 2, 1.4)).peaks(1500, '#6F9F94', (110, 1, 1.9), (1340, 1, 2.1, 1))
    a.mist((1120, 330, 1, .8)).put(screens.crane, 1010, 280, .5).band(1640, '#A9BF8A', wave=10, seed=4)
    a.put(screens.N['松树_大'], 120, 1860, 1.6).put(screens.N['桃树_大'], 1330, 1860, 1.5, True)
    a.flat('M0 1900H1440V2400H0z', wash(a, '#C9C2AC', '#E6DFC9'))
    a.line(''.join(path('M0 %H1440', y) for y in (2040, 2110, 2196, 2300)) + ''.join(path('M% 1900L% 2400', 720 + i * 130, 720 + i * 230) for i in range(-5, 6)), 3, 'stoneD', .3)
    a.flat('M180 1990H1280L1310 2024H200z', 'shade', .2).form('M184 1908H1256V1994H184z', 'stone', 8, 0, 5).form('M172 1904H1268V1930H172z', 'stoneL', 4, 0, 5)
    a.line(''.join(plaque(x, 1944, 150, 36, 6) for x in (210, 376, 914, 1080)), 3, 'stoneD')
    for n in range(3):
        a.form(path('M% %h%v32h%z', 580 - n * 20, 1930 + n * 32, 280 + n * 40, -280 - n * 40), 'stoneL', 7, 0, 4.5, 0)
    for x in 470, 970:
        a.put(screens.D['石灯笼'], x, 2076, 1.05)
    return a.put(screens.N['灌木_花'], 250, 2050, 1.2).put(screens.N['灌木_花'], 1190, 2050, 1.2, True)


PICTURES['yard'] = yard


def ladder_disc():
    """A step of the prosperity ladder; white, so that code can tint it."""
    return Art(96, 96).form(ell(48, 47, 38), 'white', 0, 0, 6, 2).line(ell(48, 47, 29), 3.5, 'paper3')


PICTURES.update(阶梯圆牌=ladder_disc)


def ladder_pole():
    return Art(32, 32).flat('M0 0H32V32H0z', 'ink').flat('M5 0H26V32H5z', 'white')


PICTURES.update(阶梯杆=ladder_pole)
SLICE.update({'阶梯杆': (8, 2, 8, 2)})


# --- disciples: behind whoever trains, awakens or dresses ----------------------------------------------------------------

def cultivation(a, S):
    """Words and a bar stand on the left, the master sits on the right."""
    a.sky('#6B5793', (150, '#8F76B0')).rays(700, 176, 900, 18, 'goldL', .25).halo(700, 160, 140, c='#F3E3F0', op=.6)
    a.stand(S.wear('gg 12 8 6 6', **S.SIT, lap='#E6CB86', shadow=False), 700, 304, 1.1)
    for name, x, y in ('普通修为丹', 530, 70), ('低级修为丹', 520, 236), ('中级修为丹', 850, 80), ('高级修为丹', 856, 222):
        S.heap(a, name, (x, y, .72, 0))
    a.mist((520, 330, 2, .55), (880, 326, 2, .6, 1), c='#F1E6F3', curl='#A98BC0', op=1)


def awakening(a, S):
    """Night above the clouds; a pill floats in the light, above the lotus."""
    a.sky('#2E3F66', (150, '#3F5680'), (290, '#5B7396')).rays(406, 190, 800, 20, 'goldL', .22)
    a.halo(406, 190, 176, c='goldL', op=.2).halo(406, 190, 134, c='#FFF3CF', op=.5)
    a.peaks(400, '#4A6488', (60, 0, .8), (760, 1, .85, 1)).mist((120, 400, 2, .7), (700, 404, 2, .7, 1), op=1)
    petal = 'M0 0Q-42 -34 0 -92Q42 -34 0 0z'
    for x, turn, k in (-92, -64, .9), (92, 64, .9), (-58, -38, 1), (58, 38, 1), (0, 0, 1.05):
        a.g('transform="translate(%s 396) rotate(%s) scale(%s)"' % (406 + x * .6, turn, k * 1.25)).form(petal, 'pink', 8, 4, 5).end()
    a.mist((406, 470, 2, .8), op=1)
    return a.sparks((190, 90, 16), (640, 70, 18), (90, 210, 12), (730, 230, 14), (300, 40, 10), c='goldL')


def dressing_room(a, S):
    """A round mirror between silk curtains."""
    a.sky('#F3CDB8', (250, '#F0BFAE')).form(ell(456, 236, 214), 'gold', 12, 6, 7).form(ell(456, 236, 184), '#FBEBDC', 10, 0, 6)
    a.flat('M330 330L512 70L570 86L396 376z', 'white', .7)
    a.form('M-20 420H940V520H-20z', '#B9583F', 0, 0, 6).flat('M-20 436H940V450H-20z', 'gold')
    folds = ''.join(brush(x, -20, x + 16, 200, x - 20, 460, 9) for x in (26, 76, 126))
    curtain = 'M-20 -20H236Q214 140 140 220Q96 262 56 284Q104 370 92 460H-20z'
    for mirror in '', 'transform="translate(912) scale(-1 1)"':
        a.g(mirror).form(curtain, 'red', 12, 0, 7, inside=area(folds, 'redD', .7)).tube('M-10 280Q34 302 70 280', 14, 'gold', 6).end()
    a.put(S.D['花坛'], 216, 470, .9).put(S.D['红灯笼'], 700, 476, .9)


PICTURES.update({'景_修行': place(cultivation, 912, 310, 'card'), '景_觉醒': place(awakening, 812, 420, 'card'),
                 '景_更衣': place(dressing_room, 912, 500, 'card')})


# --- the first screen in motion: its layers wide enough for tablets, single frames of the cranes and of the runner ----------

def wide_layer(name, k=1):
    """A layer of screens.py, 180 pixels wider on both sides. What is hazy anyway needs only k of the pixels each way."""
    def draw():
        from paintings import screens
        a = screens.Scene(1600, 2500, ground=None).g('transform="scale(%s) translate(180)"' % k)
        getattr(screens, 'start_' + name)(a).end()
        a.w, a.h = round(a.w * k), round(a.h * k)
        return a
    return draw


def frame_of(strip, n, w, h):
    """One frame of a strip of screens.py."""
    def draw():
        from paintings import screens
        art = getattr(screens, strip)()
        return Art(w, h).add('<g transform="translate(%d)">%s</g>' % (-n * w, art.body()))
    return draw


PICTURES.update({
    '山门_天空': wide_layer('sky', .4), '山门_远山': wide_layer('far', .7), '山门_大殿': wide_layer('sect'),
    '山门_云海': wide_layer('clouds'), '山门_近景': wide_layer('near')})
PICTURES.update({'飞鹤_%d' % (n + 1): frame_of('crane_strip', n, 280, 240) for n in range(4)})
PICTURES.update({'奔跑_%d' % (n + 1): frame_of('runner', n, 256, 320) for n in range(8)})


def sea_of_clouds():
    """蓬莱 far away over the clouds; the harbour lies in front, where the ship comes in."""
    from paintings import screens
    a = screens.Scene(1440, 1500)
    a.sky('#8EC3D6', (240, '#A9D3DB'), (470, '#CBE3DC'), (690, '#EFE7CB')).sun(1010, 420, 210)
    a.peaks(860, '#BCD3CB', (140, 1, 1.2), (420, 0, 1), (1380, 2, 1.4))
    a.mist((180, 180, 1, .8), (700, 130, 0, .8, 1), (1330, 210, 1, .8)).put(screens.house('蓬莱仙岛'), 1030, 560, .52)
    a.mist((960, 760, 2, .9), (1300, 800, 2, 1.1, 1), (560, 830, 2, 1), (180, 860, 2, 1.1, 1))
    a.band(860, '#E4EFE8', wave=12, seed=3)
    return a.mist((80, 1040, 2, 1.3), (760, 980, 3, 1.1, 1), (1390, 1030, 2, 1.3, 1), c='#F3F7F0').band(1200, '#F3F7F0', wave=16, seed=5)


PICTURES['蓬莱海'] = sea_of_clouds


def day_lantern(state):
    """A day of the week as a lantern with room for a reward: out, lit, or its shadow."""
    body = 'M40 66Q108 36 176 66Q214 104 214 158Q214 212 176 248Q108 276 40 248Q2 212 2 158Q2 104 40 66z'
    def draw():
        a = Art(216, 316)
        if state == 'mask':
            return a.flat(body, 'ink', .62)
        lit = state == 'lit'
        a.line('M108 0V42', 5, 'woodD')
        a.line('M108 262V300M96 266V296M120 266V296', 5, 'red' if lit else 'redD')
        a.form(body, '#E0543C' if lit else '#A94B3E', 8, 5, 6)
        a.line('M70 58Q34 104 34 158Q34 212 70 258M146 58Q182 104 182 158Q182 212 146 258', 4, 'redD', .55)
        a.form(ell(108, 150, 70), '#FFF0B8' if lit else '#E7D6B8', 0, 0, 5)
        if lit:
            a.line(ell(108, 150, 61), 4, 'gold')
        a.form(round_rect(66, 36, 84, 26, 8), 'gold' if lit else 'goldD', 4, 3, 5)
        return a.form(round_rect(66, 248, 84, 22, 8), 'gold' if lit else 'goldD', 4, 3, 5)
    return draw


PICTURES.update(日灯=day_lantern('out'), 日灯_亮=day_lantern('lit'), 日灯_影=day_lantern('mask'))


def loading_valley():
    """The valley of the loading screen, wide enough for tablets; its disc is centred 1440 above the lower edge. The hill is
    round, so that whatever grows on it can roll by: radius 1700 around a point 1232 below the middle of the lower edge."""
    from paintings import screens
    a = screens.Scene(1440, 2600).sky('#A9CDC9', (680, '#BEDACF'), (1160, '#D6E6D2'), (1540, '#EDEBD0'))
    a.halo(720, 1160, 520, c='white', op=.25).flat(ell(720, 1160, 450), '#EDF2E3')
    a.peaks(1990, '#BAD3C7', (270, 1, 1.5), (1110, 0, 1.4, 1), (600, 2, 1.2), (1400, 2, 1.5))
    a.peaks(2130, '#9DBFB1', (150, 0, 1.5), (1270, 1, 1.5))
    a.mist((130, 1990, 2, 1.1), (480, 2020, 2, 1), (1080, 2020, 2, 1.1, 1), (1400, 2000, 2, 1), (760, 2070, 2, 1))
    a.band(2060, 'white', wave=10, seed=4)
    def hill(radius):
        y = 3832 - (radius ** 2 - 760 ** 2) ** .5
        return path('M-40 %A% % 0 0 1 1480 %V2700H-40z', y, radius, radius, y)
    a.form(hill(1700), 'grass', 0, 0, 7).flat(hill(1688), 'sand').flat(hill(1640), 'grass').flat(hill(1470), 'grassD', .5)
    return a.mist((100, 2590, 2, 1.2), (480, 2610, 2, 1.2), (1110, 2610, 2, 1.3, 1), (1400, 2580, 2, 1.2), op=1)


PICTURES['加载_山谷'] = loading_valley


def evening(w=912, h=800):
    """The week's lanterns hang here: two ropes in the evening sky, a pavilion where the eighth would be."""
    from paintings import screens
    from land.decorations import PICTURES as things
    a = screens.Scene(w, h, 'card')
    a.sky('#5E477A', (200, '#75548A'), (380, '#A0628F'), (540, '#D0807F')).sun(300, 640, 80, '#FBE3A6', '#F2B77C')
    a.sparks((60, 46, 9), (330, 30, 7), (590, 54, 9), (860, 36, 8), (700, 330, 7), (460, 392, 6), c='#F8E7C0')
    a.peaks(740, '#7A5684', (60, 1, .9), (330, 2, .7), (560, 0, .8, 1), (840, 1, 1))
    a.band(690, '#5F4A6E', wave=8, seed=4).band(745, '#4D3D5C', wave=6, seed=7)
    for y in 34, 404:
        a.line('M-10 %dQ%d %d %d %d' % (y - 14, w / 2, y + 30, w + 10, y - 14), 5, 'woodD')
    return a.put(things['凉亭'], 790, 700, .62)


PICTURES['灯会'] = evening


def larger(name, k):
    """A banner of screens.py, larger and still sharp."""
    def draw():
        from paintings import screens
        art = screens.PICTURES[name]()
        return Art(round(art.w * k), round(art.h * k)).add('<g transform="scale(%s)">%s</g>' % (k, art.body()))
    return draw


PICTURES.update({'活动_' + name: larger('轮播_' + name, 1.425) for name in ('招募', '金蝉子', '年兽大作战')})
