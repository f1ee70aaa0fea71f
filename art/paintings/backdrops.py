"""The places that lie behind what a window shows: a house, a disciple, a line-up."""
import re
from functools import partial

from kit.ink import *
from kit.ornament import wash
from land import decorations
from paintings import screens
from paintings.scene import (BEASTS, DECOR, HOUSES, NATURE, SIT, Scene, crag, crane, heap, pillar, scene, secret_realm,
                             thin, wear)

FOLDER = 'windows'


# --- behind buildings -----------------------------------------------------------------------------------------------

def hill_by_day(a):
    """A meadow with room for a house on the left."""
    a.sky('#BFDDE0', (130, '#DCE8DA')).peaks(270, '#B4D0C4', (110, 0, .62), (830, 2, .75), (560, 1, .5))
    a.mist((330, 66, 0, .7), (760, 60, 1, .6, 1)).band(236, 'grass', wave=7)
    a.put(NATURE['松树'], 66, 268, .8).put(NATURE['灌木_花'], 440, 262, .7).put(NATURE['竹丛_小'], 868, 262, .8)
    a.put(NATURE['灌木'], 780, 314, .7).put(NATURE['花丛_粉'], 520, 312, .7)


def moonlit_platform(a):
    """The training platform on its rock above the clouds; who sits there floats in front of the moon."""
    a.sky('#2C4F60', (420, '#39626F'), (760, '#5A8A8B'), (1080, '#8DB8A8')).rays(720, 640, 1300, 18, 'goldL', .12)
    a.halo(720, 640, 400, c='goldL', op=.16).halo(720, 640, 330, c='goldL', op=.24).flat(ell(720, 640, 270), '#FFF3CF')
    a.peaks(1180, '#4C7B7E', (190, 1, 1.25), (1270, 0, 1.5, 1)).peaks(1220, '#5F9090', (420, 2, 1.3), (1060, 2, 1.2, 1))
    a.mist((260, 1120, 2, 1.2), (1180, 1150, 2, 1.3, 1), (170, 330, 1, 1), (1250, 250, 0, 1.2, 1), op=.85)
    a.put(thin(pillar(5, 210, 900, '#6F938F'), .4), 720, 1090, 3).put(NATURE['松树'], 440, 1070, 1.6)
    a.put(NATURE['竹丛_小'], 1010, 1078, 1.4)
    a.put(thin(HOUSES['修炼台'], .7), 720, 1110, 2.2)
    a.flat('M0 1560H1440V1700H0z', 'white').mist((150, 1500, 2, 1.5), (1270, 1470, 2, 1.5, 1), (690, 1640, 2, 1.7), op=1)
    a.sparks((430, 420, 20), (1010, 380, 26), (330, 660, 16), (1120, 740, 18), (540, 250, 14), (900, 210, 14), c='goldL')


def guardian_court(a):
    """A court of clouds in the morning, for the guardian stone."""
    a.sky('#8CC7BD', (300, '#A9D6C6'), (560, '#CBE6D4')).rays(720, 520, 1200, 22, 'white', .3)
    a.halo(720, 470, 330, c='white', op=.25).halo(720, 470, 250, c='white', op=.35)
    a.peaks(800, '#8DBFB0', (150, 0, 1.2), (1290, 1, 1.2, 1), (420, 2, .9)).mist((200, 240, 1, 1), (1210, 190, 0, 1.1, 1))
    a.band(690, 'grass', wave=6).put(NATURE['桃树_大'], 290, 760, 1.05).put(NATURE['松树_大'], 1160, 756, 1)
    a.put(DECOR['石灯笼'], 470, 800, .95).put(DECOR['石灯笼'], 970, 800, .95)
    a.flat('M0 980H1440V1060H0z', 'white').mist((120, 900, 2, 1.1), (1330, 900, 2, 1.1, 1), (720, 940, 2, 1.4), op=1)


def lookout(a):
    """What the watch sees at dusk, until somebody looks through the tube."""
    a.sky('#F3CFA4', (120, '#F0B98C'), (200, '#E8A37F')).sun(470, 150, 50, '#FFE9B8')
    a.peaks(250, '#C98F76', (90, 2, .8), (780, 0, .7), (600, 2, .6))
    a.band(214, '#B9B26E', wave=6).put(HOUSES['哨阁'], 116, 280, .52).put(NATURE['枫树'], 770, 262, .7)
    a.put(BEASTS['野猪'], 640, 288, .5).put(BEASTS['灰狼'], 540, 262, .4)


def gate_sign(a):
    """The mountain gate from the front; its sign is still empty."""
    a.sky('#BFDDE0', (260, '#DCE8DA')).sun(480, 190, 120, 'white', 'white').peaks(600, '#B4D0C4', (90, 0, .9), (880, 1, .8))
    a.mist((190, 150, 0, .8), (800, 120, 1, .8, 1)).band(560, 'grass', wave=6)
    a.put(NATURE['松树'], 60, 640, 1.1).put(NATURE['桃树'], 905, 640, 1.1)
    a.flat('M380 680L440 560H520L580 680z', 'stoneL').line('M424 592h112M410 624h140M396 654h168', 5, 'stone')
    for x in 178, 782:                                 # posts
        a.form(path('M% 196h44v420h-44z', x - 22), 'red', 11, 5, 6).form(path('M% 606h76v36h-76z', x - 38), 'stone', 8, 4, 6)
    a.form('M120 210H840V250H120z', 'redD', 6, 4, 6)
    for x in 250, 710:
        a.form(path('M% 250h34v16h-34z', x - 17), 'gold', 3, 0, 4)
    tiles = ''.join(stroke(path('M% 70Q% 150 % 216', 480 + i * 34, 480 + i * 44, 480 + i * 52), 6, 'jadeD')
                    for i in range(-7, 8))
    roof = 'M200 66H760Q790 150 900 178Q884 214 850 214H110Q76 214 60 178Q170 150 200 66z'
    a.form(roof, 'jade', 12, 6, 7, inside=tiles).tube('M196 66H764', 18, 'jadeD', 6)
    a.tube('M66 186Q100 214 140 214H820Q860 214 894 186', 9, 'gold', 6)
    for x in 196, 764:
        a.form(ell(x, 60, 17), 'gold', 4, 3, 5)
    a.cord('M300 250V290M660 250V290', 9, 4, 'gold')
    a.form(plaque(216, 284, 528, 196, 16), 'woodD', 0, 0, 7).line(plaque(230, 298, 500, 168, 12), 6, 'gold')
    a.line('M262 312h436', 5, 'wood')
    for x in 132, 828:
        decorations.hanging(a, x, 250, 1.9)


def loft():
    """The dovecote above the clouds; its middle stays free for the visiting card."""
    a = Scene(1440, 2400)
    a.sky('#9CCBD0', (520, '#BCDCD6'), (1000, '#DDE9D2'), (1400, '#F5E6C4'))
    a.rays(660, 1040, 1150, 18, 'white', .3).sun(660, 1040, 300)
    a.peaks(1560, '#B9D3C4', (250, 1, 1.5), (1240, 2, 1.6, 1))
    a.peaks(1720, '#9CBFB0', (80, 0, 1.6), (1400, 1, 1.5), (760, 2, 1.1))
    a.mist((300, 330, 1, .9), (1180, 250, 1, 1, 1), (200, 1640, 2, 1.1), (1220, 1680, 2, 1.2, 1), (740, 1760, 2, 1))
    crag(a, 720, 2010, 1050, 2600, '#88A599', 14, 1.1)
    a.put(NATURE['松树'], 1105, 2010, 1.7, True)
    a.put(thin(HOUSES['鸽笼'], .6), 430, 1972, 2.5)
    return a.mist((130, 2330, 2, 1.2), (1320, 2350, 2, 1.3, 1), (720, 2420, 2, 1.5), op=1)


def yard():
    """Hills and a paved court for a page with a house on it; the house stands at y = 1915."""
    a = Scene(1440, 2400)
    a.sky('#86B9C4', (380, '#BFDCD6'), (760, '#F3E9CB')).sun(400, 400, 80)
    a.peaks(900, '#9CBFBA', (240, 1, 1.3), (1180, 0, 1.5, 1), (760, 2, 1.4))
    a.peaks(1500, '#6F9F94', (110, 1, 1.9), (1340, 1, 2.1, 1))
    a.mist((1120, 330, 1, .8)).put(crane, 1010, 280, .5).band(1640, '#A9BF8A', wave=10, seed=4)
    a.put(NATURE['松树_大'], 120, 1860, 1.6).put(NATURE['桃树_大'], 1330, 1860, 1.5, True)
    a.flat('M0 1900H1440V2400H0z', wash(a, '#C9C2AC', '#E6DFC9'))
    a.line(''.join(path('M0 %H1440', y)
                   for y in (2040, 2110, 2196, 2300)) + ''.join(path('M% 1900L% 2400', 720 + i * 130, 720 + i * 230)
                                                                for i in range(-5, 6)), 3, 'stoneD', .3)
    a.flat('M180 1990H1280L1310 2024H200z', 'shade', .2).form('M184 1908H1256V1994H184z', 'stone', 8, 0, 5)
    a.form('M172 1904H1268V1930H172z', 'stoneL', 4, 0, 5)
    a.line(''.join(plaque(x, 1944, 150, 36, 6) for x in (210, 376, 914, 1080)), 3, 'stoneD')
    for n in range(3):
        a.form(path('M% %h%v32h%z', 580 - n * 20, 1930 + n * 32, 280 + n * 40, -280 - n * 40), 'stoneL', 7, 0, 4.5, 0)
    for x in 470, 970:
        a.put(DECOR['石灯笼'], x, 2076, 1.05)
    return a.put(NATURE['灌木_花'], 250, 2050, 1.2).put(NATURE['灌木_花'], 1190, 2050, 1.2, True)


def meadow(top, low, far, grass):
    """Sky, hills and a meadow in the colours of an hour."""
    a = Scene(912, 360, 'card')
    a.sky(top, (150, low)).mist((150, 110, 1, .55), (770, 80, 1, .5, 1))
    a.peaks(262, far, (90, 1, .72), (820, 0, .62, 1), (600, 2, .5)).band(238, grass, seed=3).band(300, mix(grass, .06), seed=5)
    return a.put(NATURE['松树'], 70, 300, .62).put(NATURE['松树'], 856, 316, .7, True)


def plot(w, h, x):
    """A building site in the sun, small: behind a building or decoration on a card."""
    a = Scene(w, h, 'card')
    a.sky('#B4D8D6', (h * .3, '#DCE9D4')).peaks(h * .66, '#B4CFBF', (x, 1, .42), (w - 20, 2, .36))
    a.mist((w * .72, h * .24, 1, .3)).band(h * .6, 'grass', wave=5, seed=3)
    return a.band(h * .84, mix('grass', .07), wave=4, seed=5)


# --- behind whoever trains, awakens or dresses ----------------------------------------------------------------------

def cultivation(a):
    """Words and a bar stand on the left, the master sits on the right."""
    a.sky('#6B5793', (150, '#8F76B0')).rays(700, 176, 900, 18, 'goldL', .25).halo(700, 160, 140, c='#F3E3F0', op=.6)
    a.stand(wear('gg 12 8 6 6', **SIT, lap='#E6CB86', shadow=False), 700, 304, 1.1)
    for name, x, y in ('普通修为丹', 530, 70), ('低级修为丹', 520, 236), ('中级修为丹', 850, 80), ('高级修为丹', 856, 222):
        heap(a, name, (x, y, .72, 0))
    a.mist((520, 330, 2, .55), (880, 326, 2, .6, 1), c='#F1E6F3', curl='#A98BC0', op=1)


def awakening(a):
    """Night above the clouds; a pill floats in the light, above the lotus."""
    a.sky('#2E3F66', (150, '#3F5680'), (290, '#5B7396')).rays(406, 190, 800, 20, 'goldL', .22)
    a.halo(406, 190, 176, c='goldL', op=.2).halo(406, 190, 134, c='#FFF3CF', op=.5)
    a.peaks(400, '#4A6488', (60, 0, .8), (760, 1, .85, 1)).mist((120, 400, 2, .7), (700, 404, 2, .7, 1), op=1)
    petal = 'M0 0Q-42 -34 0 -92Q42 -34 0 0z'
    for x, turn, k in (-92, -64, .9), (92, 64, .9), (-58, -38, 1), (58, 38, 1), (0, 0, 1.05):
        a.g('transform="translate(%s 396) rotate(%s) scale(%s)"' % (406 + x * .6, turn, k * 1.25))
        a.form(petal, 'pink', 8, 4, 5).end()
    a.mist((406, 470, 2, .8), op=1)
    return a.sparks((190, 90, 16), (640, 70, 18), (90, 210, 12), (730, 230, 14), (300, 40, 10), c='goldL')


def dressing_room(a):
    """A round mirror between silk curtains."""
    a.sky('#F3CDB8', (250, '#F0BFAE')).form(ell(456, 236, 214), 'gold', 12, 6, 7).form(ell(456, 236, 184), '#FBEBDC', 10, 0, 6)
    a.flat('M330 330L512 70L570 86L396 376z', 'white', .7)
    a.form('M-20 420H940V520H-20z', '#B9583F', 0, 0, 6).flat('M-20 436H940V450H-20z', 'gold')
    folds = ''.join(brush(x, -20, x + 16, 200, x - 20, 460, 9) for x in (26, 76, 126))
    curtain = 'M-20 -20H236Q214 140 140 220Q96 262 56 284Q104 370 92 460H-20z'
    for mirror in '', 'transform="translate(912) scale(-1 1)"':
        a.g(mirror).form(curtain, 'red', 12, 0, 7, inside=area(folds, 'redD', .7))
        a.tube('M-10 280Q34 302 70 280', 14, 'gold', 6).end()
    a.put(DECOR['花坛'], 216, 470, .9).put(DECOR['红灯笼'], 700, 476, .9)


# --- modes and events -----------------------------------------------------------------------------------------------

def level_stage():
    """Where the enemies of a level wait: an old arena at dusk, the same for all worlds."""
    a = Scene(912, 600, 'card').sky('#55597F', (150, '#77709A'), (280, '#B98A98'), (370, '#EBBF97'))
    a.halo(456, 330, 210, c='goldL', op=.25).halo(456, 330, 150, c='#FFF3CF', op=.55).rays(456, 330, 800, 18, 'goldL', .16)
    a.peaks(440, '#6C6388', (60, 0, .9), (250, 2, .7), (700, 1, .75, 1), (880, 0, 1, 1))
    a.mist((120, 450, 1, .8), (810, 452, 2, .8, 1), c='#F3DCCB', curl='#C9A3A0')
    a.flat('M-20 440Q456 400 932 440V620H-20z', '#A98B78').form(ell(456, 520, 430, 92), 'stone', 10, 0, 6)
    a.flat(ell(456, 514, 380, 72), 'stoneL', .6)
    a.line('M456 442V586M80 514H832M188 464L724 564M724 464L188 564', 3, 'stoneD', .5)
    return a.flat(ell(456, 514, 130, 25), '#EBBF97', .7)


def great_gate():
    """The large secret realm: the cave of the small one in violet and gold."""
    a = Scene(1000, 400, 'card')
    secret_realm(a)
    new = {'#2B3358': '#43285A', '#3B5A78': '#7A4A86', '#4F8790': '#B56E8E', '#39436B': '#56376E', '#272E50': '#341F49',
           '#7F8DB0': '#DDA73F',
           '#BFF0E0': '#F8E09A', '#46507A': '#6A4A80', '#56A98B': '#CB4A33'}
    a.out = [re.sub('#[0-9A-F]{6}', lambda m: new.get(m[0], m[0]), text) for text in a.out]
    return a


def sea_of_clouds():
    """蓬莱 far away over the clouds; the harbour lies in front, where the ship comes in."""
    a = Scene(1440, 1500)
    a.sky('#8EC3D6', (240, '#A9D3DB'), (470, '#CBE3DC'), (690, '#EFE7CB')).sun(1010, 420, 210)
    a.peaks(860, '#BCD3CB', (140, 1, 1.2), (420, 0, 1), (1380, 2, 1.4))
    a.mist((180, 180, 1, .8), (700, 130, 0, .8, 1), (1330, 210, 1, .8)).put(HOUSES['蓬莱仙岛'], 1030, 560, .52)
    a.mist((960, 760, 2, .9), (1300, 800, 2, 1.1, 1), (560, 830, 2, 1), (180, 860, 2, 1.1, 1))
    a.band(860, '#E4EFE8', wave=12, seed=3)
    a.mist((80, 1040, 2, 1.3), (760, 980, 3, 1.1, 1), (1390, 1030, 2, 1.3, 1), c='#F3F7F0')
    return a.band(1200, '#F3F7F0', wave=16, seed=5)


def evening(w=912, h=800):
    """The week's lanterns hang here: two ropes in the evening sky, a pavilion where the eighth would be."""
    a = Scene(w, h, 'card')
    a.sky('#5E477A', (200, '#75548A'), (380, '#A0628F'), (540, '#D0807F')).sun(300, 640, 80, '#FBE3A6', '#F2B77C')
    a.sparks((60, 46, 9), (330, 30, 7), (590, 54, 9), (860, 36, 8), (700, 330, 7), (460, 392, 6), c='#F8E7C0')
    a.peaks(740, '#7A5684', (60, 1, .9), (330, 2, .7), (560, 0, .8, 1), (840, 1, 1))
    a.band(690, '#5F4A6E', wave=8, seed=4).band(745, '#4D3D5C', wave=6, seed=7)
    for y in 34, 404:
        a.line('M-10 %dQ%d %d %d %d' % (y - 14, w / 2, y + 30, w + 10, y - 14), 5, 'woodD')
    return a.put(DECOR['凉亭'], 790, 700, .62)


def paper_hills():
    """A few strokes of pale ink at the foot of a sheet."""
    a = Scene(640, 180, ground=None)
    a.g('opacity=".3"').peaks(176, '#8FA89A', (210, 2, .42), (450, 2, .36, 1))
    return a.peaks(180, '#6F8F86', (96, 0, .38), (46, 1, .28), (566, 1, .36, 1), (516, 0, .26)).end()


def larger(drawing, k):
    art = drawing()
    return Art(round(art.w * k), round(art.h * k)).add('<g transform="scale(%s)">%s</g>' % (k, art.body()))


PICTURES = {
    '景_山居': scene(hill_by_day, 912, 330, 'card'),
    '景_修炼台': scene(moonlit_platform, 1440, 1700),
    '景_守护石': scene(guardian_court, 1440, 1060),
    '景_哨阁': scene(lookout, 843, 310),
    '景_山门': scene(gate_sign, 960, 680, 'card'),
    'loft': loft,
    'yard': yard,
    'view_day': partial(meadow, '#A9D2D4', '#DCE9D4', '#A9C9BC', 'grass'),
    'view_dusk': partial(meadow, '#E9A98A', '#F8DDB0', '#C99A86', '#C9BF84'),
    'plot': partial(plot, 260, 204, 30),
    'plot_wide': partial(plot, 408, 240, 44),
    'plot_tall': partial(plot, 408, 352, 44),

    '景_修行': scene(cultivation, 912, 310, 'card'),
    '景_觉醒': scene(awakening, 812, 420, 'card'),
    '景_更衣': scene(dressing_room, 912, 500, 'card'),

    'level_stage': level_stage,
    'great_gate': great_gate,
    '蓬莱海': sea_of_clouds,
    '灯会': evening,
    'paper_hills': paper_hills,
    **{'活动_' + name: partial(larger, screens.PICTURES['轮播_' + name], 1.425) for name in ('招募', '金蝉子', '年兽大作战')},
}
