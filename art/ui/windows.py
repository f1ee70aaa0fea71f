"""The window kit: frames, controls, bars and bubbles. What goes by quality is in cards.py, signs in icons.py.

SLICE holds the nine-slice margins (left, top, right, bottom) of the pictures that stretch. Title
plates, headings, tabs, traits, ribbons, name plates and bars keep their height.
"""
from functools import partial

from kit.ink import *
from kit.ornament import *
from kit.symbols import petals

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
    mask, light = a.new_id(), Art(a.w, a.h, prefix='rim')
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
    a.form(begonia(8, 8, 224, 88, 13), edge, 0, 0, 0, 0)
    a.form(begonia(8, 8, 224, 81, 13), wash(a, top, colour), 0, 0, 0, 0, inside=gloss)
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


def tip():
    """A tooltip beside its thing: the tip is at the right, 56 pixels from the edge."""
    a = Art(260, 150)
    a.form('M20 8H240Q252 8 252 20V106Q252 118 240 118H220L204 142L186 118H20Q8 118 8 106V20Q8 8 20 8z', 'white', 0, 0, 3.5, 1)
    return a.line(plaque(16, 16, 228, 93, 8), 2, 'gold')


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
    return both_sides(a, lambda: a.form(round_rect(4, 6, 12, 100, 5), 'redD', 0, 0, 3.5,
                                        0).line('M10 12v2M10 98v2', 6, 'gold'), 318)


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
    a.form(begonia(8, 8, 222, 60, 10), wash(a, '#B03A2B', '#7E2620'), 0, 0, 4, 1.2)
    return a.line(begonia(14, 14, 210, 48, 8), 2.2, 'goldL')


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
    a.form('M28 32H208V208H28z', wash(a, 'paper2', 'white', 'white', 'paper', 'paper2'), 0, 0, 3.5, 1,
           inside=mounting(32, 208, 28, 208))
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
    a.flat(plaque(7, 11, 147, 145, 10), 'woodD', .16).flat(d, wash(a, colour, mix(colour, .16, rim)))
    a.line(d, 3, mix(rim, .22, 'ink'))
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
        return a.form('M17 126V42Q17 34 28 32Q29 19 40 19H160Q171 19 172 32Q183 34 183 42V126z',
                      wash(a, '#C9503A', '#7E2620'), 0, 0, 2, 0)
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
    a.cord(round_rect(10, 10, 140, 140, 20), 13, 7.5, 'goldL')
    return corners(a, 160, lambda: a.form('M2 46V20Q2 2 20 2H46L34 16Q18 16 16 34z', 'gold', 0, 0, 4.5, 0))


def chosen_card():
    """The frame around a chosen card, drawn as a clock hand turns: it may not stretch."""
    a, d = Art(300, 340), round_rect(12, 12, 276, 316, 26)
    a.cord(d, 15, 8, 'goldL')
    for turn in ('', 'translate(300) scale(-1 1)', 'translate(0 340) scale(1 -1)', 'translate(300 340) scale(-1 -1)'):
        a.g('transform="%s"' % turn if turn else '').form('M2 46V20Q2 2 20 2H46L34 16Q18 16 16 34z', 'gold', 0, 0, 4.5, 0).end()
    return a


def disc():
    """A white disc behind an icon, to be coloured by the game."""
    return Art(160, 160).form(ell(78, 78, 68), '#FFFFFF', 5, 0, 5, 2)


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
        return gradient(a, a.new_id(), (0, c, 0), (.17, c, 1), (.83, c, 1), (1, c, 0), run='x2="1" y2="0"')
    a.flat('M0 32H640V142H0z', across(mix(colour, .3, 'ink')))
    halo(a, 320, 87, 280, 56, mix(colour, .1, 'glow'))
    a.flat('M0 29H640V34H0zM0 140H640V145H0zM0 40H640V41.5H0zM0 132.5H640V134H0z', across(light))
    fill = None if light == 'goldL' else wash(a, 'white', light)
    return both_sides(a, lambda: lucky_cloud(lucky_cloud(a, 96, 36, .5, True, fill, mix(light, .5), 3), 76, 138, .76, True,
                                             fill, mix(light, .5), 3), 640)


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


def blank(w, h, shape):
    """A white bar with a light and a shade, to be coloured by the game."""
    return Art(w, h).flat(shape, '#FFFFFF').line('M%d %.1fH%d' % (h // 4, h * .8, w - h // 2), h / 9, 'shade', .2)


def boss_blank():
    """The game colours it with pure hues; the glaze takes the glare out of them."""
    a = Art(160, 40)
    return a.flat('M2 4H148L158 20L148 36H2z', wash(a, '#E8D2C0', '#C4A890', '#8C7468')).line('M6 10H146', 3, 'white', .6)


def versus():
    """Between two line-ups."""
    a = Art(200, 200, 5).form(petals(100, 98, 90, 66, 8), 'gold', 7, 4).form(ell(100, 98, 56), 'redD', 6, 0, 5)
    return lettering(lettering(a, '战', 100, 126, 78, 'ink', 12), '战', 100, 126, 78, 'goldL', 0)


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
    a.form(begonia(10, 12, 300, 116, 18), gilt(a), 0, 0, 5, 2)
    a.form(begonia(19, 20, 282, 98, 15), wash(a, '#E2674A', 'red', 'redD'), 0, 0, 2.5, 0)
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
    'tooltip': tooltip, 'tip': tip, 'remark': remark, 'remark_tail': remark_tail,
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

    'btn_red': partial(button, '#DE6248', '#B03A2B', '#7E2620', 'goldL'), 'btn_start': start_button,
    'pill_on': partial(pill, '#4FA587', 'goldL', 'white'), 'pill_off': partial(pill, 'paper2', 'paper3', 'white'),
    'bottom_tab_on': partial(bottom_tab, True), 'bottom_tab_off': partial(bottom_tab, False),
    'page_dot_on': partial(page_dot, True), 'page_dot_off': partial(page_dot, False),
    'check_on': partial(check, True), 'check_off': partial(check, False),
    'toggle_on': partial(toggle, True), 'toggle_off': partial(toggle, False), 'slider_knob': slider_knob,
    'field': field, 'chosen': chosen, 'chosen_card': chosen_card, 'disc': disc, 'done_mask': done_mask,
    'ribbon_red': partial(ribbon, 'red', 'redD'), 'ribbon_jade': partial(ribbon, 'jade', 'jadeD'),
    'ribbon_gold': partial(ribbon, 'gold', 'goldD'),
    'band_won': partial(result_band, 'red', 'goldL'), 'band_lost': partial(result_band, 'slate', 'stoneL'),
    'band_draw': partial(result_band, '#3F9479', 'goldL'),

    'boss_back': boss_back,
    'boss_lag': partial(boss_fill, 'paper', 'white'),
    'hp_back': small_bar, 'hp_own': partial(small_fill, 'jade', 'jadeL'),
    'hp_blank': partial(blank, 64, 24, round_rect(4, 4, 56, 16, 8)), 'boss_blank': boss_blank, 'versus': versus,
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
    'tooltip': (40, 40, 40, 44), 'remark': (40, 40, 40, 44), 'tip': (40, 40, 96, 50),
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
    'btn_red': (46, 40, 46, 44),
    'btn_start': (64, 70, 64, 70),
    **dict.fromkeys(('pill_on', 'pill_off'), (36, 34, 36, 34)),
    **dict.fromkeys(('bottom_tab_on', 'bottom_tab_off'), (40, 50, 40, 20)),
    'field': (30, 30, 30, 34),
    'chosen': (50, 50, 50, 50),
    'done_mask': (30, 30, 30, 30),
    **dict.fromkeys(('ribbon_red', 'ribbon_jade', 'ribbon_gold'), (30, 30, 36, 30)),
    'boss_back': (104, 48, 50, 47),
    **dict.fromkeys(('boss_lag', 'boss_blank'), (20, 19, 20, 20)),
    **dict.fromkeys(('hp_back', 'hp_own', 'hp_skill', 'hp_blank'), (14, 11, 14, 11)),
    **dict.fromkeys(('link_on', 'link_off'), (8, 13, 8, 13)),
    'clock_plate': (40, 43, 44, 43),
}
PIVOT = {'bubble': (56, 116)}                      # the tip
