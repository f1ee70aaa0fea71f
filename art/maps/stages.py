"""Composes the places of all modes and writes them to ../assets (docs/places.md): python3 -m maps.stages [FUNCTION ...]

The fight of an arena is at the origin. A tall phone sees 3.2 units to each side of it and a tablet 5.3; the cards of the
team cover what lies below y = -4.3.
"""
import math
import sys

from kit.ink import spline
from maps.compose import *

ARENA = -7, -8.5, 7, 5
RED = '赤峰_1 赤峰_2 赤峰_3'
MEADOW = '灌木 灌木_花 花丛_白 花丛_粉 高草 岩石_3 蕨草'
DESERT = '岩石_1_赤 岩石_3_赤 高草_枯 高草_枯'
SHORE = '岩石_1_幽 岩石_3_幽 蕨草 花丛_紫'
EARTH = '#DCC79C'
GHOST = '#5CFFC890'


def straight(start, end):
    """A boardwalk along the cells."""
    return band([start, end], 1.15, 2)


def beyond(y):
    return lambda _, b: b > y


def before(y):
    return lambda _, b: b < y


def sunlight(p, x, y, colour='#FFF0C02C'):
    p.over('光束', x, y, 3.2, color=colour, material='亮光', drift=(.25, 0), period=11)


# --- arenas -----------------------------------------------------------------------------------------------------------

def arena(name, ground, haze, light='#FFFFFF'):
    p = Place(name, ARENA, ground, light, haze)
    p.open = oval(0, -.1, 4.5, 2.45, 0)
    return p


APPROACH = [(0, -1), (-1, -3.2), (.4, -5.2), (-.6, -7.2), (-2, -9)]


def training():
    """A drill ground before a hall, in a bamboo grove at morning."""
    p = arena('演武场', '草', '#F3F0DA')
    p.paint('林', beyond(3), oval(-5, -5, 3, 2.5), oval(5.5, -7, 3, 2))
    p.paint('花', oval(-2.6, -4, 1.6, .9))
    p.paint('荷', oval(3.1, -4.4, 2, .95))
    p.trail(APPROACH, 1.4, EARTH, 1.1)
    p.trail([(0, 2), (-.5, 3)], 1.4, EARTH, .9)
    p.horizon('#8FC4CC', '#5E9490', disc=(2, 3.3, 1.3, '#FFF8DC'))
    p.stage(0, 0, 1.08, '#FFF3DC', '纹_八卦', '#A8845470')
    p.landmark('藏经阁', 0, 3.5, .56)
    p.put('青峰_2', -3.5, 4.7, 1.15)
    p.put('青峰_1', 4.2, 4.7, 1.1, True)
    p.pair('大鼓', 2.1, 2.15, .9)
    p.pair('旗_1', 2.95, 1.85, 1.05)
    p.pair('旗_2', 3.9, 1.25, 1.05)
    p.pair('兵器架', 4.7, .3)
    for x, y in (-2.8, -2.9), (-2.1, -3.2), (2.3, -2.9):
        p.put('草人', x, y, .9, x > 0)
    for name, x, y in ('荷花', 2.5, -4.4), ('睡莲', 3.3, -4.7), ('荷花', 4, -4.2), ('石灯笼', .7, -3.3), ('桃树_大', -3.1, -5):
        p.put(name, x, y)
    p.shore('岩石_3 岩石_1 芦苇', 10)
    p.open = either(p.open, oval(3.1, -4.4, 1.7, .7, 0))
    p.grow('竹丛_大 竹丛 竹丛_大 桃树', 26, beyond(1), room=.3)
    p.grow('竹丛_大 竹丛 松树 桃树', 26, lambda x, y: y < 1 and abs(x) > 2)
    p.undergrowth(MEADOW, 60)
    sunlight(p, -1.4, 3.6)
    p.weather('花瓣', 0, 2, 10, 10)
    write('Base/地点/演武场', p.template())


def tower(root, ground, haze, sky, ink, stone, emblem, colour, light='#FFFFFF', disc=None):
    p = arena(root, ground, haze, light)
    p.name = '塔_' + root
    p.horizon(sky, ink, disc=disc)
    p.stage(0, 0, 1.08, stone, emblem, colour)
    p.landmark('塔_' + root, 0, 3.05, 1.02)
    return p


def metal():
    """A graveyard of swords under golden maples."""
    p = tower('金', '原', '#FBEFCF', '#E4B878', '#B08A58', '#FFFBEA', '纹_八卦', '#D2A03CA0', disc=(-2, 2.6, 1.6, '#FFFBE8'))
    p.paint('沙', oval(2, -4.6, 2.6, 1.3))
    p.paint('卵', oval(0, 2.8, 1.8, .9))
    p.trail(APPROACH, 1.4, '#E8D3A3', 1.1)
    for x, y, k in (1.7, 2.45, 1.1), (2.8, 2, 1.4), (3.9, 1.3, 1.1), (4.7, .2, 1.3):
        p.pair('巨剑', x, y, k)
    for x, y, k in (2.3, -4.7, 1.4), (1.5, -4.2, .8), (3, -4.1, .9), (1.8, -5.3, .7), (-2.4, -3.5, .75):
        p.put('巨剑', x, y, k, x > 2)
    p.grow('枫树_大 枫树 柳树_秋 杉树_秋', 24, beyond(1.5))
    p.grow('枫树_大 枫树 枫树_小 岩石_4', 26, lambda x, y: y < 1.5 and abs(x) > 2)
    p.undergrowth('灌木_秋 高草_枯 岩石_3 岩石_1 花丛_白', 60)
    sunlight(p, -1.6, 3.6, '#FFE0A030')
    p.weather('落叶', 0, 2, 10, 10, color='#FFC860', rate=1.6)
    return p


def wood():
    """A clearing in an old forest."""
    p = tower('木', '林', '#DDEED2', '#7DB8A4', '#3F7A68', '#DDEBC8', '纹_莲', '#4F967880')
    p.paint('草', oval(0, -.5, 5.2, 3.6))
    p.paint('花', oval(1.8, -3.8, 2, 1))
    p.paint('水', band([(-8, -3), (-4, -4.4), (0, -5.6), (4, -5.2), (8, -6.5)], 1.2))
    p.trail(APPROACH, 1, EARTH, .9)
    p.put('拱桥', .3, -5.6, .9, True)
    p.shore('岩石_3 岩石_1 芦苇', 14)
    p.pair('松树_大', 2.9, 2.5, 1.35)
    p.lamps('灵晶', 1.45, 2.35, .8, colour='#80FFB060', up=.4)
    p.grow('松树_大 枫树_大_夏 杉树_大 柳树_大', 30, beyond(1), (1, 1.3), .32)
    p.grow('枫树_大_夏 杉树_大 枫树_夏 竹丛', 30, lambda x, y: y < 1 and abs(x) > 2, (.9, 1.25), .35)
    p.undergrowth('灌木 灌木_果 蕨草 蘑菇 花丛_白 清除枯木', 70)
    sunlight(p, -1.2, 2.8, '#F0FFC040')
    p.weather('鬼火', 0, 0, 9, 10, picture='fx/光点_木', rate=3)
    return p


def water():
    """A lotus lake below two falls."""
    p = tower('水', '水', '#E4F1F0', '#7FB2D4', '#5584A8', '#E6F2F6', '纹_莲', '#5B8DB590')
    isles = (0, 3, 2, 1), (-4.2, 3.9, 2.8, 1.2), (4.2, 3.9, 2.8, 1.2), (4, -5.4, 2.4, 1.3), (-4.8, -6.4, 2.2, 1.2)
    p.paint('荷', oval(-2.4, -3.8, 2.2, 1.1), oval(5, -1.8, 1.6, 1))
    p.paint('沙', *(oval(*isle) for isle in isles))
    p.paint('草', *(oval(x, y, w - .5, h - .3) for x, y, w, h in isles))
    p.paint('木', *(straight(*ends) for ends in (((1.2, -2), (-1.2, -3.2)), ((-1.2, -3.2), (1.2, -4.4)), ((1.2, -4.4), (-2, -6)),
                                               ((-2, -6), (4, -9)))))
    for side in (-1, 1):
        p.put('青峰_1', side * 4.4, 4.6, 1.2, side > 0)
        p.waterfall(side * 2.9, 2.6, .6, side > 0)
        p.mist(side * 2.6, 2.8, .9)
    p.pair('石灯笼', 1.2, 2.3, .85)
    p.grow('柳树_大 柳树 桃树', 14)
    p.grow('荷花 睡莲 睡莲', 16, lambda x, y: y < 2, on='荷')
    p.grow('睡莲 荷花', 10, lambda x, y: y < 2, room=.7, on='水')
    p.undergrowth('芦苇 岩石_1 花丛_白', 26)
    p.weather('水光', 0, -5, 10, 5, rate=6)
    return p


def fire():
    """An island of ash between streams of lava."""
    p = tower('火', '灰', '#F0A070', '#5A3048', '#6E3038', '#D8B8A8', '纹_日', '#D8502CB0', '#F0D0C4', (2.1, 2.9, 1.5, '#FFD890'))
    p.paint('赤', oval(0, 0, 5, 3), oval(-3, -6.5, 3, 1.5))
    p.paint('熔', band([(-2.2, 5.5), (-2.6, 3.4), (-4.8, 2), (-5.4, -1), (-3, -3.5), (1, -4.2), (4, -5.6), (8, -5)], 1.25),
            band([(3.4, 5.5), (2.8, 3.5), (5.2, 1.8), (8, 1)], 1.1))
    p.trail([(.9, -2), (.2, -4), (-1, -6), (-1, -9)], 1.3, stones=1.2)
    p.back('石桥', .2, -4.1, .5, color=p.light)
    p.shore('岩石_3_赤 岩石_1_赤', 44)
    p.put('赤峰_2', -3.6, 4.5, 1.25)
    p.put('赤峰_1', 4.3, 4.5, 1.15)
    for x, y in (1.5, 2.3), (3.1, 1.7), (2.7, -2.35):
        p.lamps('火盆', x, y)
    for x, y in (-2.6, 3.4), (2.9, 3.4), (-2.4, -3.7), (2.4, -4.8):
        p.shine(x, y, (4.5, 2.2), '#FF782860')
    p.grow('岩石_2_赤 岩石_4_赤 枯树', 26, sizes=(.9, 1.6), room=.5)
    p.undergrowth(DESERT, 50)
    p.weather('鬼火', 0, -1, 10, 12, picture='fx/光点_火', rate=5, speed=.6, spread=40, size=(.5, .2))
    return p


def earth():
    """A ruined court in a canyon."""
    p = tower('土', '赤', '#F6E2BC', '#A8C0C0', '#B88860', '#F4DDB4', '纹_云', '#9B735090')
    p.paint('沙', oval(0, -.6, 5.4, 3.8), oval(3, -6.5, 3, 1.3))
    p.paint('墟', oval(-2.4, -4.2, 1.8, .9), oval(0, 2.8, 2, 1))
    p.trail(APPROACH, 1.3, '#D8BC8E', 1.1)
    p.pair('赤峰_1', 4, 4.5, 1.3)
    p.pair('赤峰_3', 3.2, 2.6, 1)
    p.pair('赤峰_2', 5.6, 1, .95)
    p.pair('石狮', 1.4, 2.3)
    p.landmark('龙骨', 2.7, -4.4, .95)
    p.put('龙首', 1.4, -4.8, .75)
    p.put('铜鼎', -2.5, -4, .9)
    p.grow('岩石_2_赤 岩石_4_赤 枯树 清除枯木柱', 22, before(1), (.9, 1.4), .5)
    p.undergrowth(DESERT, 50)
    sunlight(p, -1.4, 3.6)
    p.weather('落叶', 0, 0, 12, 10, picture='fx/光点_土', rate=3, turn=-10, speed=.9, size=(.3, .3))
    return p


def towers():
    write('Map/Stupas', *(make().template(name=root) for root, make in zip('金木水火土', (metal, wood, water, fire, earth))))


def afloat(p, k, stone, emblem, colour):
    p.back('悬岩', 0, -.2, k * 1.24, color=stone)
    p.stage(0, 0, k, stone, emblem, colour)


def convention():
    """A stage above the clouds, with the flags of five sects."""
    p = Place('云台', haze='#FFFAEE')
    p.back('深空', 0, 1, (16, 22), dark='#7DB6D2', color='#F4EEDC')
    p.back('月', -1.8, 7, 1.5, color='#FFFBE8')
    for n, (x, y, k) in enumerate(((-4, 3.6, 1.3), (3.6, 3.9, 1.3), (0, 2.6, 1.2), (-4, -6.5, 1.2), (4, -7, 1.3))):
        p.back('远岭_%d' % (n % 2 + 1), x, y, k, dark='#6FA0B0', color='#DCE8E4')
    for name, x, y, k in ('青峰_2', -3.3, 2.2, 1.3), ('青峰_1', 3.7, 2, 1.25), ('青峰_3', -4.6, -5.6, 1.1), ('青峰_2', 4, -6.6, 1):
        p.back(name, x, y, k, dark='#304850')
        p.back('雾', x, y + .1, 2.2, color='#FFFAEE', drift=(.4, 0), period=19)
    for name, x, y, k in ('浮岛_2', 2.3, 5.4, .7), ('浮岛_1', -2.7, -4.3, .75):
        p.back(name, x, y, k, drift=(0, .1), period=7)
    p.back('悬岩', 0, 3.1, .56)
    p.back('石台', 0, 3.15, .46)
    afloat(p, 1.08, '#F6FFF6', '纹_云', '#56A98B90')
    p.put('凉亭', 0, 3.2, 1.05)
    p.pair('大鼓', 1.15, 2.05, .75)
    for n, turn in enumerate((62, 48, 34, 18, 0)):
        for side in (-1, 1):
            p.put('旗_%d' % ((n if side < 0 else 4 - n) + 1), side * 4.1 * math.cos(math.radians(turn)),
                  2.05 * math.sin(math.radians(turn)), 1.05, side < 0)
    p.pair('石狮', 1.5, -1.95, .7)
    for x, y, k in (-3.4, -7.2, 1.3), (2.6, -7.6, 1.4), (3.2, -3.2, .6), (-5, -2.6, .6):
        p.back('云海', x, y, k, x > 0, drift=(.4, 0), period=23)
    p.over('windows/飞鹤_1', 1.2, 6.5, .55, pictures='|'.join('windows/飞鹤_%d' % n for n in range(1, 5)),
           drift=(.5, .1), period=13)
    sunlight(p, -1, 4)
    write('Base/地点/云台', p.template())


def year_beast():
    """A snowed-in village on New Year's night. The camera goes out to 12 here."""
    p = Place('除夕村', (-10, -13.5, 10, 7.6), '雪', '#A4ACDC', '#6C6CA8')
    p.open = oval(0, -.1, 5, 2.8, 0)
    p.paint('水', oval(4.6, -10.4, 2.6, 1.2))
    p.trail([(0, 5), (0, 0), (-.6, -5), (.8, -9), (0, -14)], 2.2, '#C8C4C4', 1.5)
    p.trail([(-11, -6.5), (-1, -5.4), (11, -7.5)], 1.4, '#C8C4C4')
    p.horizon('#181C48', '#2C3068', 11, (2.6, 3.8, 1.7, '#FFF0C8'))
    p.stage(0, 0, 1.2, '#D8C0C8', '纹_云', '#CB4A33B0')
    p.shine(0, 0, (13, 7), '#FF9C4848')
    for name, x, y, k in (('喜阁', 0, 5.4, 1), ('居所', -4.3, 4.6, 1), ('伙房', 4.3, 4.6, 1), ('居所', 7.4, 2, 1),
                          ('交易阁', -7.4, 1.8, 1),
                          ('居所', -3.9, -8.6, 1), ('交易阁', 4, -5.6, .9), ('居所', -7.4, -4.6, 1)):
        p.landmark(name, x, y, k, x > 0, color='#D8C4D4')
        p.shine(x, y + .5, (5, 3.4), '#FF903860')
    for x, y in (-2.9, 2.6), (2.9, 2.6), (0, -7.4):
        p.put('灯绳', x, y, color=None)
        p.shine(x, y + 1.5, (6, 2), '#FF803850')
    for x, y in (4.9, .6), (3.9, -2), (1.5, -3.6), (1.7, -10.4):
        p.lamps('红灯笼', x, y, up=.8)
    p.pair('大鼓', 1.6, 2.65, .85, color='#F0D8D8')
    p.grow('松树_冬 杉树_大_冬 杉树_冬 松树_大_冬', 70, lambda x, y: abs(x) > 2.4, room=.5)
    p.grow('梅树', 6, before(0))
    p.undergrowth('灌木_雪 岩石_3_雪 岩石_1_雪', 60)
    p.weather('雪', 0, 2, 18, 24, rate=16, size=(.6, .6))
    write('Base/地点/除夕村', p.template())


def arena_map():
    write('Base/地点/擂台', group('擂台', [path_map('擂台', oval(0, 0, 4.1, 2.05, 0), -4, 41)]))


# --- the secret realm -------------------------------------------------------------------------------------------------

STAIRS = ('左下', -1, -1), ('左上', -1, 1), ('右下', 1, -1), ('右上', 1, 1)


def stairway(name, sx, sy):
    """The last step rises first: it is the one that the team treads first."""
    places = [(sx * (4.05 + n * .74), sy * (2.03 + n * .37)) for n in range(12 if name == '左下' else 16)]
    return group(name, [tag('object', tag('Sprite', picture='places/石阶', layer='Floor', order=-90 - round(y * 2.7),
                                          flipX=sx != sy or None, color='#D4DCEC'), name=n, position=(x, y))
                        for n, (x, y) in enumerate(places if name == '左下' else places[::-1])], active=False)


def realm():
    """One stage in a starry gulf; stairs come and go. The camera goes out to 13 and follows the team to both sides."""
    p = Place('秘境', haze='#7C8CC0')
    p.depth = -200
    p.back('深空', 0, 0, (44, 36), dark='#161A3C', color='#46608C')
    p.back('月', 2, 7.6, 2.2, color='#C8F0E8')
    for n, x in enumerate(range(-18, 19, 7)):
        p.back('远岭_%d' % (n % 2 + 1), x, 2.6 + n % 2, 1.6, dark='#1E2650', color='#3A4C7C')
        p.back('远岭_%d' % (2 - n % 2), x + 2, -14.5 + n % 2, 1.8, dark='#263460', color='#4C6894')
    for n, (x, y, k) in enumerate(((-3.4, 4.4, 1.2), (5.4, 5.2, 1), (-9.5, -1.5, 1.4), (10, -1, 1.4), (-4.4, -9.6, 1.4),
                                   (4.6, -10.4, 1.6),
                                   (-13, -10, 1.5), (13, -11, 1.5), (-10, 9, 1.2), (13, 10, 1.3))):
        p.back('幽峰_%d' % (n % 3 + 1), x, y, k, x > 0, color='#8894C0', dark='#182040')
        p.back('雾', x, y + .1, 2.2 * k, color='#7C8CC090', drift=(.6, 0), period=17 + n)
    for x, y, k in (-1.2, 9.4, .7), (1.6, -6.9, .8), (-7, 7, .8), (8, -7.6, .9):
        p.back('浮岛_%d' % (1 + (x > 0)), x, y, k, color='#7C94C4', drift=(0, .14), period=7)
    p.back('悬岩', 0, -.2, 1.46, color='#8894B8')
    p.depth = -90                                      # between the far stairs and the near ones
    p.back('石台', 0, 0, 1.18, color='#C4CCE0')
    for x, y in (1.7, 2.05), (4.35, .3):
        p.lamps('灯柱', x, y, 1.1, colour='#5CFFC860', up=.95)
    p.lamps('灵晶', 1.2, -2.15, .55, colour='#5CFFC850', up=.4)
    p.weather('鬼火', 0, 0, 26, 24, rate=9)
    ways = (band([(0, 0), (sx * 13, sy * 6.5)], 3.4) for _, sx, sy in STAIRS)
    write('Base/地点/秘境', p.template(group('楼梯', [stairway(*stairs) for stairs in STAIRS]),
                                   path_map('秘境', either(oval(0, 0, 4.5, 2.25, 0), *ways), -16, 161)))


def rooms():
    """What tells the kinds of room apart. The four diagonals stay free for the ways."""
    def room(name, emblem, colour):
        p = Place(name)
        p.depth = -89
        p.back(emblem, 0, 0, 1.11, color=colour + 'A0')
        p.back('柔光', 0, 0, (11, 5.5), color=colour + '48', material='亮光')
        return p
    plain = room('战斗房间', '纹_八卦', '#5C84B0')
    plain.put('兵器架', 0, 2.15)
    plain.pair('旗_3', .85, 2.2)
    elite = room('精英战斗', '纹_八卦', '#9C6CD0')
    elite.put('巨剑', 0, 2.2, 1.6)
    elite.lamps('紫晶', .8, 2.1, colour='#B070FF80', up=.4)
    elite.pair('旗_4', 3.9, -.3)
    boss = room('Boss战', '纹_日', '#D8603C')
    boss.put('龙首', 0, 2.1, 1.1)
    boss.lamps('火盆', 1.05, 2.05)
    boss.pair('旗_1', 3.9, -.3)
    last = room('最终Boss战斗', '纹_日', '#D03040')
    last.put('龙骨', 0, 2.3, 1.25, color='#E8C8C8')
    last.put('龙首', 0, 2, 1.25, color='#F0D0C8')
    last.shine(0, 2.8, 7, '#FF302070')
    last.lamps('火盆', 3.8, -.3, 1.2)
    last.weather('鬼火', 0, 0, 9, 7, picture='fx/光点_火', rate=6, speed=.6, spread=40)
    rest = room('休息点', '纹_莲', '#58C098')
    rest.put('灵泉', .5, .55, .9)
    rest.put('桃树_大', -.4, 2.1, 1.2)
    rest.put('石桌', -2.2, .3, .8)
    rest.weather('花瓣', 0, 2, 7, 5, rate=2.5)
    prize = room('奖励房', '纹_云', '#E6B040')
    prize.put('铜鼎', 0, 2, .9)
    prize.pair('仙鹤雕像', .95, 2.05, .9)
    prize.shine(.5, .6, 3.6, '#FFC85080')
    prize.weather('水光', .5, .6, 3, 2, picture='fx/闪光_金', layer='Fly')
    write('Base/地点/房间', *(p.template() for p in (plain, elite, boss, last, rest, prize)))


# --- the fields of the campaign ---------------------------------------------------------------------------------------

WAVES = (3, 6.4), (6.6, 12.6), (9.4, 19.2)             # the team starts at the origin
ROAD = [(-5, -9), (-2, -3.6), (0, 0), *WAVES, (10, 21.6)]


def field(name, ground, haze, light='#FFFFFF'):
    p = Place(name, (-8, -9.5, 17.5, 24), ground, light, haze)
    p.walk = either(band(ROAD[1:-1], 3.8, 1), *(oval(x - .3, y - .5, 3, 2.2, 0) for x, y in ((0, 0), *WAVES)))
    p.open = either(band(ROAD, 2.9, 1), *(oval(x - .2, y - .3, 2.6, 1.8, 0) for x, y in ((0, 0), *WAVES)))
    p.seen = band([*ROAD, (10.4, 24)], 15, 1)
    return p


def crossing(p, water, deck, lamp, **more):
    """Two streams part the waves; the road crosses them on wide decks."""
    streams = (band([(-9, 5.6), (-3, 4.6), (1.5, 3.1), (6, 2.2), (12, -1), (18, -2)], 1.7),
               band([(-9, 22), (-3, 20), (3, 17.6), (8, 15.8), (13, 15), (18, 12)], 1.7))
    p.paint(water, *streams)
    for x, y in (1.5, 3.1), (8, 15.8):
        p.back(deck, x, y, color=p.light)
        p.decks.append(lambda a, b, x=x, y=y: abs(b - y) < 1.4 and abs(a - x - (b - y) / 2) < 1.25)
        p.open = either(p.open, oval(x, y + .2, 2.1, 1.3, 0))
        for dx, dy in (-2.5, -1.1), (1.5, -1.3):
            p.lamp(lamp, x + dx, y + dy, .85, **more)


def formation(name, x, y, facing):
    """Three in front and two behind; facing is 1 up the road, -1 down."""
    spots = (.2, .35), (-.7, .6), (1.05, .05), (-.7, -.35), (.3, -.7)
    return group(name, [tag('object', name=n, position=(facing * a, facing * b)) for n, (a, b) in enumerate(spots)],
                 position=(x, y))


def finish_field(p):
    points = [formation('我方', 0, 0, 1), *(formation('第%d波' % (n + 1), x, y, -1) for n, (x, y) in enumerate(WAVES))]
    walkable = either(both(p.walk, p.dry), *p.decks)
    write('Base/地点/' + p.name, p.template(*points, path_map(p.name, walkable, -6, 170)))


def green_field():
    p = field('青云山道', '草', '#EEF2DE')
    p.paint('林', oval(-3, 8, 4.4, 3), oval(8, 6, 4, 2.4), oval(1, 14, 4, 3), oval(3, -4, 4, 2), oval(14, 19, 3, 3))
    p.paint('花', oval(2.2, -1.6, 2, 1), oval(.4, 7.4, 1.8, 1), oval(8.6, 11, 2, 1.1))
    crossing(p, '水', '木桥', '石灯笼', colour='#FFC87040')
    p.trail(ROAD, 1.5, EARTH, .9)
    for x, y in WAVES[:2]:
        p.tread(x, y - .2, (4.2, 3.6), EARTH)
    p.shore('岩石_3 岩石_1 芦苇 芦苇', 40, p.seen)
    p.horizon('#8FC4CC', '#5E9490', disc=(11.6, 3, 1.2, '#FFF8DC'))
    p.stage(9.4, 19.1, .72, '#E8EED4', '纹_云', '#6E967080')
    for name, x, y, k in (('凉亭', 3.1, -1.3, .85), ('水车', 5.2, 3.1, .9), ('青峰_1', 1.6, 11.2, 1.2), ('青峰_3', 8.4, 7, 1.1),
                          ('宗门大门', 10.2, 21.9, .9), ('青峰_2', 6.6, 22.6, 1.3), ('青峰_1', 13.6, 22.4, 1.3),
                          ('桃树_大', -2.6, .7, 1.1), ('桃树_大', 9.7, 12.6, 1.1)):
        p.landmark(name, x, y, k)
    p.waterfall(-2.4, 4.6, .7)
    p.waterfall(3.9, 17.3, .7)
    p.grow('桃树 桃树_大 桃树_小', 14, either(oval(-3, 0, 3, 3), oval(10, 11, 3, 3)))
    p.grow('竹丛_大 竹丛', 18, either(oval(6.4, 5.4, 2.6, 2), oval(2, -4, 3, 2)), room=.28)
    p.grow('松树_大 松树 杉树_大 杉树 枫树_夏', 150, p.seen, room=.5)
    p.undergrowth(MEADOW, 190)
    p.verge('花丛_白 花丛_粉 高草 岩石_3', ROAD[:-2], (1.3, 2.6), 70)
    for x, y in (0, 0), *WAVES:
        sunlight(p, x - 1.4, y + 3, '#FFF0C022')
        p.weather('花瓣', x, y + 2, 9, 7, rate=.9)
    finish_field(p)


def red_field():
    p = field('赤炎古道', '赤', '#F8D0A0', '#FFF0E4')
    p.paint('灰', oval(-4, 4, 4, 2.4), oval(7, 2, 3.4, 2), oval(3, 17.6, 3, 2), oval(13, 15, 3, 2))
    crossing(p, '熔', '石桥', '火盆')
    p.trail(ROAD, 1.9, '#E6C496', .9)
    for x, y in (0, 0), *WAVES[:2]:
        p.tread(x, y - .2, (4.8, 4), '#E6C496')
    p.shore('岩石_3_赤 岩石_1_赤', 40, p.seen)
    p.horizon('#B86858', '#96483E', disc=(8, 2.6, 1.9, '#FFE8B0'))
    p.stage(9.4, 19.1, .72, '#F4D8B0', '纹_日', '#D8603C90')
    for name, x, y, k in (('龙骨', 3.3, -1.2, 1), ('龙首', 1.9, -2, .8), ('赤峰_3', -3, 1.2, 1.1), ('赤峰_1', -1.2, 7.4, 1.15),
                          ('赤峰_3', 7.6, 6, 1.1),
                          ('赤峰_3', 2.8, 12.6, 1.2), ('赤峰_2', 11.4, 10.4, 1.1), ('巨剑', 9.2, 12.9, 1.5), ('赤峰_2', 5.4, 19.6, 1.2),
                          ('赤峰_1', 10.6, 22.2, 1.45), ('赤峰_3', 14, 20.4, 1.2), ('赤峰_3', -5, -3.4, 1.1)):
        p.landmark(name, x, y, k)
    p.lamps('火盆', 2.2, 20.4, middle=9.4)
    for x, y in (-2.4, 4.4), (5.4, 2.3), (4.4, 17), (11.8, 15.2):
        p.shine(x, y, (5, 2.4), '#FF782850')
    p.grow(RED, 16, p.seen, (.8, 1.1), 1.3)
    p.grow('岩石_2_赤 岩石_4_赤 清除枯木柱 枯树', 70, p.seen, (.8, 1.4), .5)
    p.undergrowth(DESERT, 170)
    p.verge('高草_枯 高草_枯 岩石_3_赤 岩石_1_赤', ROAD[:-2], (1.4, 3), 80)
    for x, y in (0, 0), *WAVES:
        p.weather('鬼火', x, y, 9, 7, picture='fx/光点_火', rate=2, speed=.5, spread=40, size=(.45, .2))
    finish_field(p)


def dark_field():
    p = field('幽冥长滩', '海', '#8CA4BC', '#C4D0EC')
    isles = (0, -.6, 4.4, 2.9), (3, 6.6, 4.4, 2.6), (6.4, 12.4, 4.6, 2.8), (9.6, 20, 4.8, 3.2), (-4, -6.6, 4, 2.4)
    p.paint('沙', band(ROAD, 4.6), *(oval(*isle) for isle in isles))
    p.paint('幽', band(ROAD, 3.6), *(oval(x, y, w - .5, h - .3) for x, y, w, h in isles))
    p.paint('墟', *(oval(x, y - .2, 1.9, 1.1) for x, y in WAVES))
    crossing(p, '海', '木桥', '鬼火盆', colour=GHOST)
    p.trail(ROAD, 1.2, stones=1)
    p.shore('岩石_3_幽 岩石_1_幽 芦苇', 110)
    p.horizon('#242C54', '#34446C', disc=(11, 2.8, 1.6, '#DCFFF0'))
    p.stage(9.4, 19.1, .72, '#B4C4D0', '纹_莲', '#58C0A890')
    for name, x, y, k in (('龙骨', 9.9, 21.7, 1.3), ('龙首', 8.2, 21.1, 1), ('孤舟', 5, 2.2, 1.1), ('孤舟', 3.6, 16.6, 1),
                          ('幽峰_2', -2.6, 7.6, 1.2),
                          ('幽峰_3', 9, 6.4, 1.1), ('幽峰_1', .8, 13, 1.2), ('幽峰_2', 13.6, 21.8, 1.3), ('幽峰_1', 5.4, 22, 1.2),
                          ('牌坊', -2.7, .3, 1),
                          ('幽峰_3', 3.6, -5.4, 1.1), ('幽峰_2', 12.8, 10.6, 1)):
        p.landmark(name, x, y, k)
        if '峰' in name:
            p.mist(x, y, 1.7)
    for x, y in WAVES:
        p.lamps('灯柱', 2.5, y + 1, middle=x, colour=GHOST, up=.85)
        p.weather('鬼火', x, y - 2, 10, 9, rate=2.5)
    p.grow('枯树 岩石_2_幽 岩石_4_幽 清除枯木柱 紫晶', 40, p.seen, (.8, 1.2))
    p.grow('岩石_2_幽 岩石_4_幽 岩石_1_幽 睡莲', 36, p.seen, (.7, 1.3), .8, '海')
    p.undergrowth(SHORE + ' 芦苇', 110)
    p.verge('花丛_紫 蕨草 岩石_3_幽', ROAD[:-2], (1.2, 2.4), 50)
    finish_field(p)


# --- the world maps ---------------------------------------------------------------------------------------------------

def world(name, ground, haze, legs, light='#FFFFFF'):
    """`legs` are ways with the number of levels on each; between two of them lies a bridge or the place of a story."""
    p = Place(name, (-8, -5, 8, 35), ground, light, haze)
    p.marks = []
    for count, points in legs:
        line, far = spline(points, 40), [0]
        for a, b in zip(line, line[1:]):
            far.append(far[-1] + math.dist(a, b))
        p.marks += [next(at for at, d in zip(line, far) if d >= far[-1] * n / max(count - 1, 1) - 1e-6) for n in range(count)]
    assert len(p.marks) == 31, name
    p.way = [(p.marks[0][0] - .6, -5), *p.marks, (p.marks[-1][0] + 2.6, 32.6)]
    p.open = either(band(p.way, 1), *(oval(x, y + .35, .75, .85, 0) for x, y in p.marks))
    return p


def finish_world(p, number, story, at, boss):
    def hint(kind, name, x, y, *parts, **fields):
        order = tag('object', tag('SortingGroup', order=int(y * -10)), path='root')
        return tag('object', *parts, order, name=name, base='Base/部件/' + kind, position=(x, y), **fields)
    levels = [hint('WorldLevelHint', '%d-%d' % (number, n), x, y, tag('WorldLevelHint', worldID=number, level=n),
                   tag('object', tag('Canvas', order=int(y * -10) + 1), path='canvas'),
                   tag('object', tag('Text', text='%d-%d' % (number, n)), path='canvas/关号'),
                   *[tag('Box', size=(2, 2.7), offset=(0, 1.35))] * (n == 31),  # also the beast behind the sign
                   scale=(1.2, 1.2) if n % 10 == 0 or n == 31 else None) for n, (x, y) in enumerate(p.marks, 1)]
    plot = hint('SpecialPlotHint', story, *at, tag('SpecialPlotHint', worldId=number, level=15),
                tag('object', tag('Text', text=story), path='名牌/字'))
    x, y = p.marks[-1]
    p.put('beasts/' + boss, x, y + 1.1, 1.45, drift=(0, .03), period=3, dark=None)
    write('Base/地点/' + p.name, p.template(
        group('关卡', levels), group('奇遇', [plot], tag('SpecialPlotMgr')), hint('NextMapHint', '下一界', *p.way[-1]),
        tag('object', name='起点', position=(p.marks[0][0], p.marks[0][1] - .5)),
        path_map(p.name, band(p.way[1:], 1.5, 1), -4, 205)))


def furnish(p, things, picture, at):
    p.landmark(picture, at[0], at[1] + .75, .7)
    p.open = either(p.open, oval(*at, .9, .9, 0), oval(p.marks[-1][0], 31.4, 2.4, 1.6, 0), oval(p.way[-1][0], 33, 1, 1.2, 0))
    for name, x, y, k in things:
        p.landmark(name, x, y, k, x > 0 and '峰' in name)
        if '峰' in name:
            p.mist(x, y, 1.3 * k, '90')


def walls(p, rock, colour, *rows):
    """The way runs through a valley: ranges (side, from y, to y) close it in, with clouds at their feet."""
    for side, start, end in rows:
        for n, (_, y) in enumerate(spaced([(0, start), (0, end)], 1.9)):
            p.put('%s峰_%d' % (rock, p.dice.randint(1, 3)), round(side * (5.1 + n % 2 * .5), 2), round(y, 2),
                  round(p.dice.uniform(1, 1.3), 2), n % 2 == 1, 1.1)
        p.cloud(side * 5.2, start - .1, .75, colour)


def green_world():
    """From the village over two rivers and past the lake, up to the ape king's terrace."""
    p = world('青云山脉', '草', '#EEF2DE', [
        (6, [(-2.2, 0), (-.4, .5), (1.6, 1), (3, 2.4), (1.8, 3.9), (.2, 4.5)]),
        (9, [(-2.2, 7.1), (-3.2, 8.8), (-1.6, 10), (.4, 9.6), (2.4, 10.1), (3.2, 12), (1.8, 13.5), (-.2, 14)]),
        (6, [(-2.2, 15.4), (-3.2, 17.2), (-1.8, 18.7), (.2, 19), (2.2, 19.6), (2.8, 21)]),
        (9, [(.6, 23.6), (-1.4, 23.7), (-3.1, 24.8), (-2.2, 26.5), (0, 26.4), (2.2, 26.2), (3.1, 27.8), (1.6, 29)]),
        (1, [(-.6, 30.4), (-.6, 30.4)])])
    p.paint('林', lambda x, y: abs(x) > 4.2 + math.sin(y), oval(0, 28, 5, 3))
    p.paint('花', oval(-.6, 12, 2.4, 1.2), oval(0, 2.6, 1.8, .9))
    p.paint('田', oval(1.9, -1.4, 1.6, .8, 0))
    p.paint('水', band([(-9, 3), (-4, 4.4), (-1.1, 5.8), (2, 7), (5, 7.2), (9, 9)], 1.3), oval(2, 16.6, 2.6, 1.3),
            band([(3, 16.6), (6, 15.6), (9, 16)], 1.2),
            band([(-9, 20.4), (-3, 21), (-.4, 21.2), (1.8, 22.4), (4.4, 23.6), (9, 24)], 1.1))
    p.trail(p.way, .85, '#EEDCAC', .55)
    p.shore('岩石_3 芦苇 芦苇', 36)
    p.horizon('#8FC4CC', '#5E9490', disc=(2.4, 3.6, 1.2, '#FFF8DC'))
    p.stage(-.6, 31.1, .5, '#E8EED4', '纹_云', '#6E967080')
    for x, y in (-1.1, 5.8), (1.8, 22.4):
        p.put('拱桥', x, y, .85)
    for name, x, y in ('荷花', 1.6, 16.2), ('睡莲', 2.6, 16), ('孤舟', 3, 16.8):
        p.put(name, x, y, .7)
    p.waterfall(-.9, 31.7, .78)
    p.waterfall(-3.7, 20.3, .55)
    p.pair('旗_1', 1.9, 30.9, .7, -.6)
    furnish(p, (('居所', -3.6, 1.6, .6), ('伙房', -1, 2.3, .55), ('居所', 4, -.6, .55), ('牌坊', -3.4, -1.5, .6), ('水车', 3.4, 6.4, .75),
                ('青峰_3', .2, 10.9, .95), ('青峰_3', .6, 7.7, .6), ('青峰_3', -1.3, 27.5, .8), ('青峰_3', 3.2, 24.2, .6),
                ('玲珑塔', 4, 18.2, .7),
                ('青峰_2', -3.9, 31.2, 1.25), ('青峰_1', 4.6, 33.4, 1.2)), '凉亭', (-.7, 16.1))
    walls(p, '青', '#FFFFFF', (-1, 5.2, 15.4), (1, 1.6, 4), (1, 9.2, 13.6), (1, 19.8, 20), (-1, 23.6, 30), (1, 25, 31))
    p.grow('桃树 桃树_大', 26,
           either(oval(0, 3, 4, 2.4), oval(-2, 12.4, 2, 1.4), oval(1.4, 27.6, 1.4, 1), oval(-3, 29.4, 1.6, 1.2)), (.55, .7), .3)
    p.grow('竹丛 竹丛_大 柳树', 26, either(oval(-3, 19, 3, 2), oval(4, 15, 2.4, 2)), (.55, .7), .25)
    p.grow('枫树 枫树_小', 12, either(oval(-.4, 24.6, 2.4, .8), oval(-.6, 20.2, 1.6, .8)), (.5, .65), .3)
    p.grow('松树 松树_大', 70, lambda x, y: abs(x) > 3.8 + math.sin(y) * .6 or y < -1.8, (.55, .75), .35)
    p.undergrowth('灌木 岩石_3 花丛_白 灌木_花', 110)
    for y in 6, 20, 33:
        sunlight(p, -1.4, y, '#FFF0C020')
    p.weather('花瓣', 0, 4, 9, 9)
    finish_world(p, 1, '醉剑亭', (-.7, 16.1), '山魈王')


def red_world():
    """From the last oasis through a field of bones and over the lava, to the serpent's altar."""
    p = world('赤炎荒原', '赤', '#F8D0A0', [
        (8, [(2.4, 0), (.4, .3), (-1.8, .7), (-3.1, 2.3), (-1.8, 3.8), (.4, 4), (2.5, 4.6), (3, 6.2)]),
        (7, [(.8, 9), (-1.2, 9.2), (-3, 10.2), (-2.8, 12.1), (-.8, 12.8), (1.2, 12.8), (2.9, 13.8)]),
        (7, [(2.8, 16), (1.2, 17.2), (-.8, 17.2), (-2.8, 17.9), (-3.1, 19.8), (-1.4, 20.9)]),
        (8, [(1, 23.4), (2.9, 24.4), (2.4, 26.1), (.4, 26.2), (-1.6, 26), (-3.2, 27.2), (-2.4, 28.9)]),
        (1, [(-.2, 30.4), (-.2, 30.4)])], '#FFF4E8')
    p.paint('沙', oval(0, 1, 7, 5), oval(0, 14, 5, 3))
    p.paint('灰', oval(0, 30, 7, 6), oval(-3, 22, 5, 2))
    p.paint('原', oval(0, -1.8, 3.6, 1.6))
    p.paint('水', oval(-.9, -1.7, 1.5, .7))
    p.paint('熔', band([(-9, 5), (-4, 6.2), (-1, 6.4), (1.9, 7.6), (5, 9), (9, 9.4)], 1.2), oval(-4.4, 23.6, 2, 1),
            band([(-4, 23.6), (-.2, 22.1), (3, 21), (6, 21.6), (9, 20)], 1.2),
            band([(4.6, 33), (5, 28), (6, 24), (6, 21.6)], 1))
    p.trail(p.way, .85, '#FBEBC8', .55)
    p.shore('岩石_3_赤 岩石_1_赤', 50)
    p.horizon('#B86858', '#96483E', disc=(-2.8, 3.4, 1.7, '#FFE8B0'))
    p.stage(-.2, 31.1, .5, '#F4D8B0', '纹_日', '#D8603C90')
    p.put('拱桥', 1.9, 7.6, .85)
    p.put('拱桥', -.2, 22.1, .85, True)
    p.lamps('火盆', 1.8, 31.2, .75, -.2)
    furnish(p, (('交易阁', 4.2, 1.2, .6), ('龙骨', .6, 2, .7), ('龙首', -.8, 1.9, .5), ('赤峰_3', .4, 10.4, .85),
                ('赤峰_3', .8, 27.5, .85),
                ('赤峰_3', -2.4, 14.2, .8), ('巨剑', 0, 18.9, 1.1), ('巨剑', .8, 19.3, .7), ('巨剑', 1.5, 18.8, .85),
                ('火山', -3.6, 24, .8),
                ('火山', -.4, 32.2, 1.6), ('赤峰_2', -3.9, 31, 1.2), ('赤峰_1', 4.9, 33, 1.1)), '炼丹炉', (-.2, 14.5))
    walls(p, '赤', '#F8D0A8', (-1, 1, 3.2), (-1, 7.6, 20), (1, 3.4, 5.6), (1, 10.4, 18.4), (-1, 26.4, 30.4), (1, 23.6, 30))
    p.shine(-.4, 35.2, 6, '#FF782870')
    for x, y in (-2, 6.3), (4, 8.6), (-4, 23.6), (3, 21):
        p.shine(x, y, (4, 2), '#FF782850')
    p.grow('柳树 柳树_秋 芦苇', 9, oval(0, -1.8, 3.6, 1.6), (.6, .75), .3)
    p.grow('岩石_2_赤 岩石_4_赤 清除枯木柱 枯树', 36, lambda x, y: abs(x) > 3 or math.sin(y * .7) > .5, (.55, .85), .35)
    p.undergrowth(DESERT, 110)
    p.weather('鬼火', 0, 27, 9, 12, picture='fx/光点_火', rate=4, speed=.5, spread=40, size=(.45, .2))
    finish_world(p, 2, '丙火灶', (-.2, 14.8), '赤焰蛟')


def dark_world():
    """From island to island on planks, to the bones of the dragon."""
    p = world('幽冥海', '海', '#8CA4BC', [
        (5, [(-2.6, 0), (-.8, .2), (1.2, .4), (2.8, 1.5), (2.2, 3.2)]),
        (5, [(-.4, 5.2), (-2.4, 5.6), (-3.2, 7.3), (-1.6, 8.4), (.3, 8.4)]),
        (5, [(2.8, 10.2), (3.2, 12), (1.6, 13.1), (-.3, 13), (-2.2, 13.6)]),
        (7, [(-3, 16.6), (-1.6, 17.8), (.4, 17.6), (2.4, 17.9), (3.2, 19.6), (1.8, 20.9), (0, 21.2)]),
        (8, [(-2.6, 23), (-3.1, 24.8), (-1.5, 25.8), (.5, 25.5), (2.5, 25.8), (3.1, 27.6), (1.7, 28.9)]),
        (1, [(-.6, 30.4), (-.6, 30.4)])], '#D0DAF0')
    isles = ((0, -2.4, 9, 3.6), (2.4, 2.2, 2, 1.9), (-1.6, 7, 3, 2.5), (1, 12.4, 4, 1.6), (3, 11, 1.6, 1.6),
             (-2, 17.2, 2.4, 1.4), (1.6, 19.4, 2.9, 2.6),
             (-2.4, 24.4, 2, 2.2), (1.6, 27, 2.9, 2.4), (0, 32, 4.6, 2.8))
    shores = [oval(x, y, 1.1, .65, 0) for x, y in p.marks]
    p.paint('木', band(p.way, .85))
    p.paint('沙', *shores, *(oval(*isle) for isle in isles))
    p.paint('幽', *(oval(x, y, w - .5, h - .3) for x, y, w, h in isles))
    p.trail(p.way, .6, stones=.65)
    p.shore('岩石_3_幽 岩石_1_幽', 120)
    p.horizon('#242C54', '#34446C', disc=(2, 3.6, 1.6, '#DCFFF0'))
    p.stage(-.6, 31.1, .5, '#B4C4D0', '纹_莲', '#58C0A890')
    p.lamps('灯柱', 1.8, 31.2, .8, -.6, colour=GHOST, up=.85)
    for x, y in (3.6, 2.8), (-.6, 6.8), (1.4, 11.6), (1, 19.3), (-1.6, 24.3), (1, 27.2):
        p.lamp('鬼火盆', x, y, .7, GHOST)
    for x, y, flip in (.95, 4.1, False), (1.6, 9.2, True), (-1.35, 22, False):
        p.put('拱桥', x, y, .85, flip)
    for x, y in (-1.4, 3.4), (-3.2, 3.8), (-.6, 10), (-2.1, 10.3), (2.6, 15.4), (3.4, 16.3), (-2.4, 20), (.6, 23.3), (3.4, 23.9), (3.4, 8):
        p.put('荷花', x, y, .6, x > 0, color='#C8FFF0')
        p.shine(x, y + .2, (2.2, 1.4), '#5CFFC860')
    for x, y, k in (-1, -1.8, .8), (.2, -2.4,
                                    .65), (-1.7, 6.7, .65), (2, 19, .65), (-.2, 19.2, .6), (.1, 27.1, .7), (.9, 1.6, .6):
        p.put('桃树_大', x, y, k, x > 0, color='#B8A8FF')
        p.shine(x, y + k * 1.3, 3.4 * k, '#8C70FF50')
    p.paint('木', oval(.4, 14.6, 1.3, .9, 0))
    furnish(p, (('居所', 2.6, -2, .6), ('牌坊', -3.6, -1.6, .6), ('玲珑塔', 3.8, 13.2, .6), ('孤舟', -2.4, 2.6, .9),
                ('幽峰_3', -3.6, 10.4, .85), ('幽峰_3', 2.4, 5.6, .7), ('孤舟', 2, 23.2, .8),
                ('龙骨', -2.6, 28, .8), ('幽峰_1', -1, 32.6, 1.45), ('幽峰_2', -4, 31, 1.2)), '孤舟', (.4, 14.6))
    walls(p, '幽', '#9CB4D0', (-1, 2.6, 3), (1, 5, 7.4), (-1, 12, 14), (1, 14, 16), (-1, 19, 21), (1, 22, 24), (-1, 27, 29),
          (1, 30, 32.2))
    p.grow('枯树 清除枯木柱 紫晶 岩石_2_幽', 46, None, (.55, .8))
    p.grow('岩石_2_幽 岩石_4_幽 岩石_1_幽 睡莲', 30, None, (.5, .9), .9, '海')
    p.undergrowth(SHORE, 60)
    p.weather('鬼火', 0, 16, 10, 34, rate=8)
    finish_world(p, 3, '无灯渡', (.9, 15.1), '幽冥骨龙')


ALL = (training, towers, convention, year_beast, arena_map, realm, rooms, green_field, red_field, dark_field,
       green_world, red_world,
       dark_world)

if __name__ == '__main__':
    for make in ALL:
        if make.__name__ in sys.argv[1:] or len(sys.argv) == 1:
            make()
