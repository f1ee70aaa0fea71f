"""What only single windows are furnished with: price list, orders, dormitory, wedding, ladder, lanterns, the heaped chest."""
import math
from functools import partial

from kit.ink import *
from kit.ornament import *
from kit.symbols import petals
from ui import items
from ui.windows import cloud_corner, corners, lacquered, mounting, rod

FOLDER = 'windows'


# --- on the map -----------------------------------------------------------------------------------------------------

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


def tool_sign(colour, sign, w=12, c='white'):
    """The round buttons of the placement."""
    a = Art(120, 120).form(ell(59, 57, 50), 'woodD', 0, 0, 6).form(ell(59, 57, 40), colour, 7, 3, 4, 0)
    return a.line(sign, w + 8, 'ink').line(sign, w, c)


def eye_button():
    """Watch the person below."""
    a = Art(96, 96).form(ell(48, 46, 38), 'jade', 0, 0, 6).line(ell(48, 46, 30), 4, 'jadeL')
    a.form('M20 46Q48 18 76 46Q48 74 20 46z', 'white', 0, 0, 4.5, 0).flat(ell(48, 46, 11), 'ink')
    return a.flat(ell(44, 42, 4), 'white')


def spot():
    """The rim around what a spotlight shows."""
    a = Art(340, 340).line(ell(170, 170, 160), 17, 'ink', .5).line(ell(170, 170, 160), 10, 'goldL')
    for i in range(4):
        x, y = 170 + 160 * math.cos(math.pi * (i / 2 + .25)), 170 + 160 * math.sin(math.pi * (i / 2 + .25))
        a.form(ell(x, y, 11), 'gold', 0, 0, 4, 0)
    return a


# --- the halls ------------------------------------------------------------------------------------------------------

def shelf():
    """The board on which goods stand."""
    a = Art(160, 56).flat('M16 36H144L136 54H24z', 'shade', .16)
    return a.form(round_rect(5, 5, 148, 36, 6), wash(a, '#7A4A30', 'woodD'), 0, 0, 4).line('M14 10H144', 2, 'gold', .7)


def order_sheet():
    """The paper of an order, between two rods."""
    return Art(200, 200).form('M6-10H194V210H6z', 'white', 0, 0, 3.5, 0, inside=mounting(-10, 210, 0, 200))


def order_rod():
    return rod(Art(240, 56), 28)


def notice_board():
    """Planks in a frame, for papers with pins."""
    a = Art(256, 256).form(round_rect(8, 8, 240, 240, 16), 'woodD', 0, 0, 6, 2)
    a.line(round_rect(17, 17, 222, 222, 10), 4, 'wood')
    inner = stroke(round_rect(26, 28, 210, 210, 8), 16, 'shade', .2)
    return a.form(round_rect(28, 28, 200, 200, 6), 'woodL', 0, 0, 4.5, 0, inside=inner)


def pin():
    a = Art(56, 64).shadow(34, 50, 14, 6)
    a.line('M28 34L26 56', 5, 'slateD').form(ell(28, 24, 17), 'red', 6, 4, 5)
    return a.flat(ell(22, 18, 5), 'white', .8)


def eaves():
    """Two rows of glazed tiles over a painted beam; repeats sideways."""
    a = Art(144, 132)
    a.flat('M0 104h144v28H0z', gradient(a, 'under', (0, 'shade', .3), (1, 'shade', 0)))
    a.form('M-8 60H152V106H-8z', 'redD', 0, 0, 4, 0).line('M0 99H144', 2.5, 'gold')
    a.flat('M0 0H144V62H0z', wash(a, 'lacquer', 'jadeD'))
    for x in 0, 72, 144:
        a.line(''.join(path('M% %q22 12 44 0', x - 22, y) for y in (8, 24, 40)), 2.5, 'lacquerD', .7)
        a.form(path('M% 56q24 12 48 0q0 18 -14 22q-6 2 -10 10q-4 -8 -10 -10q-14 -4 -14 -22z', x - 24), 'jade', 0, 0, 3.5, 0)
    for x in 36, 108:
        a.form(path('M% -8h30V62h-30z', x - 15), gradient(a, 'round%d' % x, (0, 'jade', 1), (.3, '#8FD0B2', 1),
                                                          (1, 'jadeD', 1), run='x2="1" y2="0"'), 0, 0, 3.5, 0)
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
            a.form(path('M% %h56v108h-56z', x - 28, top + 4), 'white', 0, 0, 3, 0,
                   inside=stroke(path('M% %v108m56 0v-108', x - 28, top + 4), 12, '#B8CFBD'))
            character(a, '静道勤和'[n], x, top + 48, 38, 'ink').flat(path('M% %h9v9h-9z', x + 4, top + 84), 'red')
            a.tube(path('M% %h66m-66 108h66', x - 33, top + 4), 4, 'woodD', 2.5)
        for n in range(5):
            x, quilt = 137 + n * 181.6, quilts[(n + floor * 2 + lower) % 5]
            for layer in 0, 1:
                a.form(round_rect(x - 58 + layer * 5, y - 36 - layer * 21, 116 - layer * 10, 24, 11),
                       mix(quilt, .3 * layer, 'white'), 4, 0, 3.5, 0)
            a.form(round_rect(x - 78, y - 14, 156, 18, 8), '#DCC58A', 4, 0, 3.5, 0)
        a.form(path('M24 %H976V%H24z', y, y + h), wash(a, '#8A5636', 'woodD'), 0, 0, 4.5, 0)
        a.line(''.join(plaque(58 + n * 181.6, y + 6, 157, h - 12, 6) for n in range(5)), 1.8, 'gold', .7)
    painted_beam(a, 24, 4, 952, 44)
    red_lantern(a, 500, 46, .7)

    def post():
        a.form('M44 48H140Q136 66 116 66Q110 84 88 80Q78 104 44 104z', gilt(a), 0, 0, 4, 0)
        a.line('M56 88Q76 80 72 66Q62 58 58 70M92 66q8 -10 20 -8', 2.6, 'goldD')
        a.form('M4 2h40v616h-40z', 'red', 9, 0, 5, 0).line('M14 14v592', 4, 'redL', .7)
        a.form('M2 2h44v20H2zM2 596h44v22H2z', gilt(a), 0, 0, 4, 0)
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
    both_sides(a, lambda: a.form('M214 68H172Q158 40 170 18Q184 2 204 10Q214 22 202 28Q194 22 190 30Q194 42 214 40z', gilt(a),
                                 0, 0, 4.5, 0), 1080)
    return ruyi(a, 540, 36, 1.1, 180).form(ell(540, 38, 8), 'red', 0, 0, 3, 0)


def wedding_panel():
    """Red paper with gold corners: it stretches."""
    a = Art(256, 256).form(round_rect(8, 8, 240, 240, 14), 'gold', 0, 0, 5, 1.5)
    a.form(round_rect(18, 18, 220, 220, 8), wash(a, '#D9573C', '#A5302A'), 0, 0, 3, 0)
    a.line(plaque(30, 30, 196, 196, 20), 2.5, 'goldL', .85)
    return corners(a, 256, lambda: cloud_corner(a, 1.2))


def arch(k):
    """The outline of a moon window, k pixels inside its frame."""
    return path('M% %V%A% % 0 0 1 % %V%z', 14 + k, 546 - k, 190, 176 - k, 176 - k, 366 - k, 190, 546 - k)


def arch_frame():
    a = Art(380, 560).form(arch(0), 'gold', 0, 0, 6, 2).line(arch(9), 4, 'goldL')
    view = area('M0 0H380V560H0z', '#F6D9C8') + area(ell(190, 190, 120), 'white', .6) + area('M0 430Q190 390 380 430V560H0z',
                                                                                             '#E9B4A4')
    view += ''.join(area(ell(x, y, 8, 5), 'red', .35)
                    for x, y in ((70, 170), (110, 90), (290, 130), (320, 240), (60, 300), (250, 60), (316, 340)))
    return a.form(arch(20), '#F6D9C8', 0, 0, 5, 0, inside=view)


# --- rewards and events ---------------------------------------------------------------------------------------------

def ladder_disc():
    """A step of the prosperity ladder; white, so that code can tint it."""
    return Art(96, 96).form(ell(48, 47, 38), 'white', 0, 0, 6, 2).line(ell(48, 47, 29), 3.5, 'paper3')


def ladder_pole():
    return Art(32, 32).flat('M0 0H32V32H0z', 'ink').flat('M5 0H26V32H5z', 'white')


def stamp_round():
    """A round seal for one or two white words; it may be drawn around like a clock."""
    a = Art(220, 220)
    a.flat('M110 8Q168 6 194 50Q220 96 204 146Q184 204 126 210Q62 218 28 172Q-2 124 16 72Q40 10 110 8z', 'red')
    a.line('M110 24Q160 22 182 60Q202 98 190 140Q172 190 124 196Q68 202 40 160Q16 120 30 76Q50 26 110 24z', 5, 'white', .92)
    return a.flat(ell(34, 190, 9, 5) + ell(196, 30, 6, 4) + ell(20, 60, 4, 7) + ell(178, 196, 8, 4), 'red', .8)


def award_chest():
    """An open 锦盒, heaped, on clouds; the light behind it is glow_rays."""
    a = Collage(480, 400, 6)
    casket_lid_open(at(a, 240, 218, 3.7), 'red', 1.5).end()
    halo(a, 240, 190, 200, 130, '#FFFFFF', .9)
    for name, x, y, k, turn in (('补天石', 138, 238, .9, -12), ('仙缘', 346, 238, .84, 14), ('灵石', 240, 240, 1.3, 0),
                                ('师门币', 178, 258, .66, -16), ('仙门积分', 306, 256, .66, 12)):
        a.put(items.PICTURES[name], x, y, k, turn=turn)
    casket_clasp(casket_body(at(a, 240, 218, 3.7), 'red', 1.5), 1.5, 9).end()
    both_sides(a, lambda: lucky_cloud(a, 98, 358, 1.16, True, wash(a, 'white', '#F6DDB0'), 'gold', 4.5), 480)
    return twinkle(twinkle(twinkle(a, 96, 110, 26), 372, 84, 32), 300, 130, 16)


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


PICTURES = {
    'cost_ok': partial(cost_sheet, True), 'cost_ok_end': partial(cost_sheet, True, True),
    'cost_lack': partial(cost_sheet, False), 'cost_lack_end': partial(cost_sheet, False, True), 'list_rod': list_rod,
    'tool_yes': partial(tool_sign, 'jade', 'M40 58L54 73L80 42'),
    'tool_no': partial(tool_sign, 'red', 'M43 41L75 73M75 41L43 73'),
    'tool_flip': partial(tool_sign, 'gold', 'M47 45L33 58L47 71zM71 45L85 58L71 71zM59 36V80', 7),
    'tool_store': partial(tool_sign, 'blue', 'M59 32V62M46 50L59 64L72 50M38 66V78H80V66', 9),
    '眼睛': eye_button, 'spot': spot,

    'shelf': shelf, 'order_sheet': order_sheet, 'order_rod': order_rod, '告示板': notice_board, '图钉': pin, 'eaves': eaves,
    'room_1': room, 'room_2': partial(room, True), 'house_roof': house_roof,
    '喜帖': wedding_panel, '月洞窗': arch_frame, '月洞窗_里': lambda: Art(380, 560).flat(arch(22), 'white'),

    '阶梯圆牌': ladder_disc, '阶梯杆': ladder_pole, 'stamp_round': stamp_round, 'award_chest': award_chest,
    '日灯': day_lantern('out'), '日灯_亮': day_lantern('lit'), '日灯_影': day_lantern('mask'),
}
SLICE = {
    'shelf': (24, 20, 24, 30), 'order_sheet': (36, 10, 36, 10), 'order_rod': (40, 27, 40, 27), '告示板': (40, 40, 40, 40),
    '喜帖': (90, 90, 90, 90), '阶梯杆': (8, 2, 8, 2),
}
