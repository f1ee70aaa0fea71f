"""The first screen and the loading screen: layers, title, tips. What moves on them is cut out by title_motion.py."""
import math
from functools import partial

from kit.ink import *
from land import nature, scenery
from paintings.scene import (BEASTS, BOY, DECOR, HOUSES, ITEMS, NATURE, SIT, Scene, afloat, flying_crane, outfit, scene,
                             thin, wear)
from people import body, clothes, faces, held

FOLDER = 'screens'


# --- the first screen --------------------------------------------------------------------------------------------

# The screen is the middle of ROOM, so that a layer may move by 80 pixels to every side; for tablets the layers go on for
# 180 more on both sides. The disciple stands with his soles at (490, 1956) of the screen.
ROOM = 1240, 2500
DAWN = '#FFF5E4'
MORNING = '#F6DFC4'                                    # the air


def layer(paint):
    """A layer as a picture of its own."""
    return paint(Scene(*ROOM, ground=None))


def morning_clouds(a, *places):
    """Each (x, y, scale)."""
    for n, (x, y, k) in enumerate(places):
        a.put(scenery.billow((1, 4)[n % 2], '#FFF9EC', '#F0CDB8'), x, y, k, n % 3 == 1)
    return a


def start_sky(a):
    a.flat('M-200 0H1440V2500H-200z', scenery.downwards(
        a, 0, 2100, (0, '#4F97AE', 1), (.2, '#8CC2C6', 1), (.36, '#DCE6CC', 1), (.48, '#FBDFA8', 1), (.62, '#F7BE96', 1),
        (1, MORNING, 1)))
    scenery.haze(a, 640, 1010, 760, 640, '#FFEBB0', .9)
    a.flat(ell(640, 1000, 262), scenery.downwards(a, 740, 1260, (0, '#FFFDEB', 1), (1, '#FFE3A0', 1)))
    for x, y, w, op in (120, 800, 420, .7), (1100, 720, 400, .6), (980, 930, 330, .7), (260, 250, 480,
                                                                                        .25), (1080, 330, 380, .25):
        scenery.haze(a, x, y, w, 24, 'white', op)
    return a


def start_far(a):
    for foot, high, c, seed in (1480, 620, '#D9B5AC', 2), (1640, 600, '#A9AEB8', 6):
        scenery.wash(a, -260, 330, foot, high, c, seed, MORNING)
        scenery.wash(a, 960, 1560, foot, high, c, seed + 1, MORNING)
    for x, w, h in (-110, 140, 900), (60, 120, 700), (1360, 140, 940), (1200, 116, 660):
        scenery.tor(a, x, 2050, w, h, x, .56, MORNING)
    return morning_clouds(a, (60, 1620, 1.2), (1200, 1600, 1.2), (-40, 1800, 1.4), (1280, 1790, 1.4))


def stairs(a, points, w0, w1, n=38):
    """Steps along a curve from below (w0 wide) to above (w1 wide); they get smaller with the distance."""
    steps, ends = [], [points[0], *points, points[-1]]
    for i in range(n + 1):
        t = 1 - (1 - i / n) ** 1.25
        k = min(t * (len(points) - 1), len(points) - 1.001)
        steps.append((*spline_point(*ends[int(k):int(k) + 4], k % 1), w0 + (w1 - w0) * t))
    for (x, y, w), (_, above, _) in zip(steps[-2::-1], steps[:0:-1]):
        rise = y - above + 2
        a.flat(round_rect(x - w / 2 + 8, y - rise + 8, w, rise, 4), 'shade', .2)
        a.form(round_rect(x - w / 2, y - rise, w, rise, 4), '#C4B79C', 0, 0, 3, 0,
               inside=area(path('M% %h%v%h%z', x - w / 2, y - rise, w, rise * .55, -w), '#FBF0D6'))
    return a


def start_sect(a):
    """The mountain with its long stair and its fall, and the ruined hall on top."""
    rock = partial(scenery.crowned, a, air=MORNING, lw=5)
    rock(275, 1900, 170, 1010, 33, .36, -.42, top=.3)
    rock(1020, 1900, 190, 900, 36, .3, top=.5)
    scenery.water(a, 1030, 1130, 1800, 27)
    scenery.tor(a, 1140, 1900, 100, 820, 7, .24, MORNING)
    for x, y in (975, 1132), (1074, 1128):
        scenery.shrub(a, x, y, 22, mix('leaf', .3, MORNING), mix('ink', .3, MORNING), x)
    scenery.haze(a, 640, 1560, 760, 300, DAWN, .95)
    rock(640, 2300, 380, 1070, 3, top=.7, blue=.7)
    a.form(nature.bumps(640, 1262, 276, 100, 17, .12, 5), '#A9C686', 8, 4, 4)
    a.put(NATURE['桃树_大'], 430, 1240, .62).put(HOUSES['废弃的宗门大殿'], 640, 1240, .56).put(NATURE['桃树'], 868, 1290, .52, True)
    for n, turn in enumerate((8, 28, 50, 72, 128, 150, 172)):
        x, y = 640 + 272 * math.cos(math.radians(turn)), 1268 + 100 * math.sin(math.radians(turn))
        scenery.shrub(a, x, y, 24 + n % 3 * 4, ('leaf', scenery.NEEDLES, '#8DB377')[n % 3], 'ink', n)
    rock(850, 2300, 140, 790, 8, pine=.56)
    rock(390, 2300, 130, 720, 12)
    a.put(NATURE['桃树'], 388, 1596, .62)
    stairs(a, [(610, 2100), (600, 1990), (700, 1870), (715, 1750), (600, 1620), (560, 1510), (600, 1420), (572, 1335)],
           170, 58, 40)
    for x, y, k in (500, 1530, .4), (622, 1514, .4), (622, 1790, .54), (806, 1780, .54):
        scenery.haze(a, x, y - 86 * k, 130 * k, 130 * k, '#FFE29A', .9)
        scenery.shrub(a, x, y + 10, 56 * k, 'leaf', 'ink', x)
        a.put(DECOR['石灯笼'], x, y, k)
    return a


def start_clouds(a):
    """The sea of clouds between the mountain and the ledge."""
    return morning_clouds(a, (110, 1720, .9), (1170, 1770, .9), (170, 1930, 1.15), (1100, 1950, 1.2), (-120, 2040, 1.3),
                          (1380, 2050, 1.3),
                          (330, 2110, 1.2), (960, 2120, 1.2))


def start_near(a):
    """The ledge before the stair, an old pine, and the clouds behind the start button."""
    scenery.tor(a, 1230, 2500, 170, 640, 5, lw=6)
    a.put(scenery.old_pine(), 1215, 1890, .9, True)
    scenery.tor(a, 30, 2500, 180, 560, 9, lw=6)
    a.put(thin(NATURE['桃树_大'], .8), 60, 1962, 1.05)
    scenery.tor(a, 560, 2500, 270, 480, 14, top=.9, lw=6, shrubs=False)
    a.form(nature.bumps(560, 2030, 252, 54, 15, .12, 2), '#A9C686', 9, 4, 6)
    broken_gate(a, 560, 2022)
    for x, y, c in (330, 2040, 'leaf'), (776, 2046, '#F2BDB6'), (738, 2066, 'leaf'):
        scenery.shrub(a, x, y, 30, c, 'ink', x)
    a.flat('M-200 2140H1440V2500H-200z', scenery.downwards(a, 2140, 2290, (0, DAWN, 0), (1, DAWN, 1)))
    morning_clouds(a, (90, 2210, 1.2), (1160, 2220, 1.2), (-150, 2260, 1.2), (1400, 2260, 1.2), (620, 2290, 1.4))
    return a.flat('M-200 2230H1440V2500H-200z', scenery.downwards(a, 2230, 2320, (0, DAWN, 0), (1, DAWN, 1)))


def broken_gate(a, x, y):
    """Two posts are left of the mountain gate, and a corner of its roof."""
    a.form(path('M% %l7 -250h28l7 250z', x - 168, y), '#A9604D', 9, 4, 6)
    a.form(path('M% %l9 -128l12 -16 8 18 12 -20 6 20 4 128z', x + 118, y), '#A9604D', 9, 4, 6)
    a.form(path('M% %h124l12 9-14 8 12 11H%z', x - 196, y - 222, x - 196), '#8A4A3E', 5, 3, 6)
    tiles = ''.join(stroke(path('M% %l% 46', x - 172 + i * 26, y - 272, i * 4 - 12), 5, '#47685F') for i in range(4))
    roof = path('M% %q40 -8 50 -52h96l14 12-12 12 16 12-8 16z', x - 230, y - 218)
    a.form(roof, '#6F958A', 7, 4, 6, inside=tiles)
    for left in x - 178, x + 110:
        a.form(path('M% %h66l6 28h-78z', left, y - 10), 'stone', 6, 3, 6)
    return a


def crane_strip():
    """Four frames of 280 x 240 pixels: the wings up, level, down, level."""
    a = Art(1120, 240, 5)
    for n, wing in enumerate((1, .45, -.7, .45)):
        flying_crane(a, 140 + 280 * n, 130 + (0, -4, -10, -4)[n], 1, wing)
    return a


# --- the title, easy to replace: one picture ---------------------------------------------------------------------

# each character in a field of 240 x 240; a stroke is a row of points (x, y, width)
CHARACTERS = {
    '重': (((170, 14, 30), (128, 34, 18), (70, 44, 6)), ((24, 76, 20), (120, 66, 13), (214, 62, 24)),
          ((62, 98, 20), (66, 130, 14), (72, 168, 16)),
          ((62, 104, 14), (130, 94, 12), (184, 96, 24), (176, 132, 18), (168, 168, 12)),
          ((74, 132, 10), (120, 128, 9), (168, 128, 10)), ((74, 162, 12), (120, 160, 10), (168, 160, 12)),
          ((124, 38, 16), (122, 120, 18), (124, 212, 20)), ((52, 192, 14), (120, 186, 11), (190, 186, 18)),
          ((12, 226, 22), (120, 214, 16), (230, 218, 30))),
    '振': (((14, 84, 16), (56, 76, 12), (98, 66, 18)),
          ((62, 20, 24), (64, 110, 18), (62, 196, 20), (50, 214, 12), (28, 194, 4)),
          ((8, 160, 20), (50, 142, 14), (100, 114, 4)), ((122, 48, 18), (170, 38, 12), (222, 34, 22)),
          ((124, 48, 18), (122, 120, 18), (106, 176, 14), (74, 224, 4)), ((140, 78, 12), (170, 72, 10), (204, 68, 16)),
          ((130, 110, 14), (180, 102, 11), (232, 96, 20)),
          ((150, 112, 16), (150, 160, 16), (148, 206, 22), (178, 184, 5)),
          ((214, 118, 18), (196, 140, 11), (176, 152, 4)),
          ((166, 112, 10), (186, 168, 18), (212, 206, 32), (238, 214, 6))),
    '山': (((118, 20, 30), (120, 110, 22), (118, 196, 24)),
          ((36, 90, 26), (42, 140, 18), (40, 204, 24), (120, 204, 16), (196, 194, 18)),
          ((200, 74, 28), (204, 140, 20), (200, 222, 24))),
    '门': (((50, 16, 10), (66, 32, 22), (82, 52, 30)), ((36, 74, 26), (42, 140, 20), (38, 226, 26)),
          ((104, 52, 16), (160, 42, 14), (208, 42, 30), (206, 130, 20), (204, 214, 24), (190, 226, 14), (158, 200, 4))),
}


def ink_stroke(points):
    """One stroke of the brush through points (x, y, width), with round ends."""
    dots = spline(points, 4)
    left, right = [], []
    for i, (x, y, w) in enumerate(dots):
        a, b = dots[max(i - 1, 0)], dots[min(i + 1, len(dots) - 1)]
        d = math.hypot(b[0] - a[0], b[1] - a[1]) or 1
        nx, ny = -(b[1] - a[1]) / d * w / 2, (b[0] - a[0]) / d * w / 2
        left.append((x + nx, y + ny))
        right.append((x - nx, y - ny))
    return smooth_ring(left + right[::-1])


def title():
    """重振山门 in brush strokes, with a red seal after the last character: inside 门 it would read 问."""
    a = Art(1080, 330, 0)
    letters, places = '', ((18, 40, 1.08), (272, 26, 1.02), (520, 50, .98), (750, 34, 1.02))
    for strokes, (x, y, k) in zip(CHARACTERS.values(), places):
        place = 'translate(%s) scale(%s)' % (xy((x, y)), num(k))
        letters += '<path transform="%s" d="%s"/>' % (place, ''.join(map(ink_stroke, strokes)))
    a.add('<defs><g id="letters">%s</g></defs>' % letters)
    for c, w in (('goldD', 32), ('white', 25), (scenery.downwards(a, 0, 240, (0, '#27585C', 1), (.7, 'ink', 1)), 5)):
        a.g('fill="%s" stroke="%s" stroke-width="%d"' % (col(c), col(c), w)).use('letters').end()
    a.g('transform="translate(168 70)"')
    a.form('M836 146Q864 141 897 145Q901 176 897 208Q866 212 836 208Q832 176 836 146z', 'red', 0, 0, 0, 0)
    a.line('M866 154V160M847 171V162H885V171M856 173H877M848 183H885M866 183V201M856 191L851 198M876 191L882 198', 4.5, 'white')
    return a.end()


def consent_sign():
    """Points down at the box that has to be ticked."""
    a = Art(720, 180, 5)
    a.form('M36 6H684q28 0 28 28v72q0 28-28 28H124L70 172L58 134H36Q8 134 8 106V34Q8 6 36 6z', 'red', 7, 4)
    return a.line(round_rect(22, 20, 676, 100, 18), 3, 'goldL')


def consent_ring():
    return Art(140, 140).line(ell(70, 70, 60), 14, 'gold', .45).line(ell(70, 70, 60), 6, 'red')


# --- the loading screen ------------------------------------------------------------------------------------------

def farewell():
    """The hill with the gate, where a disciple takes his leave."""
    a = Scene(812, 440, ground='#EDEBD0').moved((0, -965), .752)
    a.flat(ell(540, 900, 520), 'white', .25).flat(ell(540, 900, 450), '#EDF2E3')
    a.peaks(1560, '#BAD3C7', (90, 1, 1.5), (930, 0, 1.4, 1), (420, 2, 1.2))
    a.peaks(1700, '#9DBFB1', (-20, 0, 1.5), (1080, 1, 1.5))
    a.mist((180, 1560, 2, 1), (900, 1590, 2, 1.1, 1), (540, 1640, 2, 1))
    a.form('M-40 1820Q260 1660 560 1690Q880 1700 1130 1800V2000H-40z', 'grass', 0, 0, 7)
    a.flat('M-40 1880Q260 1730 560 1756Q880 1764 1130 1860V1900Q880 1800 560 1794Q260 1776 -40 1930z', 'sand')
    return a.put(DECOR['牌坊'], 905, 1772, .9).put(NATURE['松树'], 92, 1796, 1.3).end()


def runner():
    """Eight frames of 256 x 320 pixels of a disciple who runs to the right."""
    a = Art(2048, 320)
    parts = body.head()
    sporty = partial(clothes.fighter, main='white', trim='jade', sash='jadeD', cloth='#9DB3B5')
    for skin in (*outfit(BOY), sporty, faces.laugh):
        parts.update(skin())
    a.add('<defs>%s</defs>' % ''.join('<g id="r_%s">%s</g>' % (name, parts[name].body()) for name in parts))
    for n in range(8):
        t = n * math.pi / 4
        s, c = math.sin(t), math.cos(t)
        pose = dict(torso=-9, head=5 + 2 * s, skirt=4, hairBack=5 * c, armL=-46 * s, armR=46 * s, foreL=76, foreR=76,
                    legL=50 * s, legR=-50 * s, shinL=-26 - 44 * max(0, c), shinR=-24 - 44 * max(0, -c))
        a.g('transform="translate(%d %s) scale(-1 1)"' % (256 * n + 256, num(-8 - 10 * abs(c))))
        for name in body.ORDER['front']:
            if name in parts:
                a.add('<use href="#r_%s"%s/>' % (name, body.turn(name, pose)))
        a.end()
    return a


def tip_building(a):
    a.sky('#CFE3D8', (250, '#E6EDD6')).peaks(380, '#B9D2C5', (120, 0, .8), (660, 2, .9)).band(360, 'grass')
    a.put(HOUSES['工坊_木'], 300, 410, 1.15)
    a.stand(wear(BOY, held.hammer, armR=-76, foreR=-20, hammer=110, armL=24, torso=4, head=-4), 590, 510, 1.25)
    a.put(HOUSES['建造中的建筑'], 440, 500, 1)


def tip_meditation(a):
    a.sky('#3F6C78', (200, '#5F9090'), (360, '#8FB9A8')).rays(400, 250, 620, 12, 'goldL', .25)
    a.flat(ell(400, 230, 170), 'goldL', .5)
    a.peaks(470, '#4E7F80', (60, 1, .8), (740, 1, .9, 1)).band(440, '#41706A')
    a.put(HOUSES['修炼台'], 400, 440, 1.5)
    a.stand(wear('mm 1 1 6 1', **SIT, shadow=False, lap='pink'), 400, 424, 1.25)
    return a.sparks((210, 200, 16), (590, 150, 20), (640, 330, 12), (160, 340, 12), c='goldL')


def tip_beasts(a):
    a.sky('#F3CFA4', (220, '#F0B98C')).peaks(400, '#D49C7C', (130, 2, 1), (700, 0, .8)).band(370, '#B9B26E')
    a.put(HOUSES['哨阁'], 150, 430, .85)
    a.put(BEASTS['野猪'], 620, 540, 1.25)
    guard = wear('gg 8 9 10 2', '喊', held.spear,
                 armR=-40, foreR=-16, spear=40, armL=50, foreL=40, legL=16, legR=-20, torso=5)
    a.stand(guard, 330, 530, 1.2, True)


def tip_recruit(a):
    a.sky('#BFDDE0', (260, '#E4EBD4')).sun(560, 170, 90).peaks(400, '#B4D0C4', (640, 0, .8)).band(380, 'grass')
    a.put(HOUSES['鸽笼'], 190, 440, 1.3)
    a.stand(wear('mm 2 6 3 1', '开口', held.basket, armR=-84, foreR=-44), 570, 530, 1.3)
    a.put(afloat(ITEMS['招募令']), 370, 250, .9, turn=-12)


def tip_trade(a):
    a.sky('#8FC3CC', (230, '#B9DAD4'), (380, '#DDE9D6')).peaks(460, '#9CC4BE', (80, 1, .9), (720, 1, 1, 1))
    a.mist((200, 150, 1, .8), (660, 110, 1, .7, 1)).put(HOUSES['蓬莱仙舟'], 410, 470, .95)
    a.mist((130, 500, 2, .7), (680, 520, 2, .8, 1), (410, 540, 2, .7), op=1)


PICTURES = {
    '首页_天空': partial(layer, start_sky),
    '首页_指引': consent_sign,
    '首页_光圈': consent_ring,
    '标题': title,

    '送别': farewell,
    '加载_提示_1': scene(tip_building, 800, 560, 'cloud'),
    '加载_提示_2': scene(tip_meditation, 800, 560, 'cloud'),
    '加载_提示_3': scene(tip_beasts, 800, 560, 'cloud'),
    '加载_提示_4': scene(tip_recruit, 800, 560, 'cloud'),
    '加载_提示_5': scene(tip_trade, 800, 560, 'cloud'),
}
