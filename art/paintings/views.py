"""Painted views of the places, 1080 x 1920, for windows: hanging scrolls with the rock and the landmarks of the real scenes."""
import random
from functools import cache

from kit.gongbi import *
from kit.ink import *
from land import places, props, scenery
from paintings.keyart import PINK, Painting, SKIES
from paintings.scene import DECOR, NATURE

FOLDER = 'grounds'
PLACES = places.PICTURES


class View(Painting):
    """Painted from far to near; `air` is what the distance pales to."""

    def __init__(self, sky, air, rock='青'):
        super().__init__(sky, 1080, 1920, 1)
        self.air, self.rock, self.seed = air, rock, 0

    def peaks(self, foot, pale, *towers):
        """One row of (x, half width, height, pine), its feet in mist."""
        for x, w, h, pine in towers:
            self.seed += 1
            scenery.crowned(self, x, foot, w, h, self.seed, pale, pine, self.air, rock=self.rock, top=.4
                            if self.rock == '青' else .22)
        return self.fog(foot)

    def fog(self, y):
        return self.flat(path('M0 %H1081V%H0z', y - 250, y + 250),
                         self.wash([self.air + a for a in ('00', 'B0', 'FF', 'E0', '00')]))

    def clouds(self, *where):
        for n, (x, y, k) in enumerate(where):
            self.put(cloud(n % 2, self.air), x, y, k, x > 540)
        return self

    def things(self, *what):
        for thing in what:
            self.put(*thing)
        return self

    def lake(self, y, colours, glint):
        self.flat(path('M0 %H1081V1921H0z', y), self.wash(colours))
        r = random.Random(y)
        rows = [(540 + r.gauss(0, 90 + n * 4), y + 60 + n * (1860 - y) / 60, r.uniform(30, 70 + n * 2)) for n in range(60)]
        return self.flat(streaks(5, *((x - w, v, x, v - 3, x + w, v) for x, v, w in rows)), glint, .55)


@cache
def cloud(kind, air):
    return scenery.billow(1 + 3 * kind, mix(air, .45, 'white'), air)


def green_range():
    a = View(('#5FAEC0', '#CFE8DA', '#FFF0D2', '#E4EEDC', '#CFE2D6'), '#E9F0DE')
    a.moon(700, 430, 150, ('#FFFCEA', '#FFE6B4')).ranges(760, '#3F8A8A', 1)
    a.peaks(1020, .45, (150, 130, 560, 0), (930, 150, 480, 0), (420, 150, 700, .4))
    scenery.tor(a, 690, 1400, 190, 600, 33, .12, a.air, top=.7, shrubs=False)
    a.put(DECOR['凉亭'], 660, 812, .62)
    scenery.water(a, 740, 850, 1380, 36)
    a.peaks(1400, .08, (930, 130, 680, -.5), (520, 100, 330, 0), (60, 150, 620, .55)).clouds((250, 1330, 1), (900, 1390, 1))
    a.lake(1440, ('#E9F0DE00', '#9FD0C8', '#5FA8A8'), '#FFFFFF').put(PLACES['孤舟'], 600, 1620, 1.1)
    for x, w, h, seed in (60, 190, 460, 3), (270, 120, 220, 4), (1030, 150, 300, 5):
        scenery.tor(a, x, 1960, w, h, seed, top=.6)
    return a.things((NATURE['桃树_大'], 90, 1540, 1.3), (NATURE['桃树'], 1010, 1690, 1.2, True)).motes('#FFF6DC', 2, PINK)


def red_waste():
    a = View(('#6A2E48', '#D8704E', '#F8C488', '#E8A070', '#B8583C'), '#F4BC88', '赤')
    a.moon(420, 520, 230, ('#FFF4C8', '#FFB85E')).ranges(820, '#8A3A40', 2).put(PLACES['火山'], 740, 1040, 1.35).fog(1060)
    a.peaks(1300, .2, (90, 150, 720, 0), (300, 100, 360, 0), (1000, 130, 560, 0))
    a.flat('M0 1300H1081V1921H0z', a.wash(('#F4BC8800', '#D99868', '#A85C44')))
    course = 700, 1290, 520, 1400, 700, 1540, 480, 1720, 560, 1960
    a.light(580, 1640, 520, '#FF8030', .7).paint(flow(course, 6, 60, 110, 170, 260), ('#FFE9A0', '#F08A3A', '#E2582A'),
                                                 area(flow(course, 0, 14, 30, 50, 80), '#FFE9A0', .7), 5)
    a.things((PLACES['龙骨'], 290, 1560, 1.1), (PLACES['龙首'], 130, 1620, .9), (PLACES['巨剑'], 860, 1500, 1.3),
             (PLACES['枯树'], 960, 1640, 1.3))
    for x, w, h, seed in (30, 170, 300, 3), (1020, 190, 340, 5), (830, 90, 150, 6):
        scenery.tor(a, x, 1960, w, h, seed, top=.6, rock='赤')
    return a.motes('#FFB347', 3)


def dark_sea():
    a = View(('#141A3C', '#2C3E70', '#6A88AC', '#44608C', '#22305A'), '#6884A8', '幽')
    a.moon(560, 480, 190, ('#F4FFF8', '#B5E4DA')).ranges(860, '#1A2450', 3)
    a.peaks(1130, .3, (110, 140, 640, 0), (300, 90, 330, 0), (960, 150, 720, 0), (790, 80, 300, 0))
    a.lake(1090, ('#6884A800', '#3E608A', '#2A4470', '#182850'), '#C8FFF0').put(PLACES['龙骨'], 560, 1200, .9)
    a.put(PLACES['孤舟'], 500, 1560, 1.7)
    for x, w, h, seed in (50, 160, 520, 3), (1020, 170, 420, 5), (230, 90, 170, 6):
        scenery.tor(a, x, 1960, w, h, seed, top=.6, rock='幽')
    for x, y in (50, 1470), (1010, 1570):
        a.put(PLACES['灯柱'], x, y, 1.2).light(x, y - 160, 170, '#5CFFC8', .6)
    return a.light(550, 1440, 150, '#5CFFC8', .6).motes('#8CFFDC', 4)


def drill_ground():
    a = View(SKIES['dawn'], '#EEF2DE').ranges(520, '#3F8A8A', 4)
    a.peaks(860, .25, (130, 150, 620, .4), (940, 150, 560, -.4), (560, 170, 420, 0))
    a.flat('M0 800H1081V1921H0z', a.wash(('#EEF2DE00', *['#BBCF90'] * 5, '#8FB07A')))
    a.things(*((NATURE['竹丛_大'], x, 980, 1.1, x > 540) for x in (60, 190, 900, 1020)), (NATURE['桃树_大'], 290, 990, .9),
             (NATURE['桃树'], 790, 990, 1))
    a.put(PLACES['石台'], 540, 1330, 1.15).things((PLACES['旗_1'], 330, 1030, 1), (PLACES['旗_2'], 750, 1030, 1, True))
    return a.motes('#FFF6DC', 5, PINK)


def new_year_night():
    a = View(('#181C48', '#3C3C7C', '#8C7CB0', '#B4ACD8', '#8C90C4'), '#8C84B8', '幽')
    a.moon(800, 420, 110, ('#FFF8DC', '#FFE0A8')).ranges(760, '#24285C',
                                                         5).peaks(1100, .35, (110, 150, 560, 0), (980, 140, 480, 0))
    a.light(540, 1150, 600, '#FF9C48', .7, 320).put(DECOR['牌坊'], 540, 1260, 1.5)
    for y in 560, 760:
        props.lamp_string(a, -20, y, 1100, y - 60, 6, 70, 1.3)
    a.things(*((NATURE[name], x, y, k, x > 540)
               for name, x, y, k in (('松树_大_冬', 110, 1400, 1.3), ('杉树_大_冬', 980, 1420, 1.3), ('杉树_大_冬', 20, 1860, 1.7),
                                     ('松树_大_冬', 1040, 1900, 1.7))))
    return a.motes('#FFFFFF', 6, WHITE)


def secret_realm():
    a = View(('#12163A', '#26346A', '#46608C', '#2C3868', '#1A2048'), '#3E5284', '幽')
    a.moon(760, 380, 130, ('#E4FFF6', '#9FD4D0')).ranges(800, '#161C44',
                                                         6).peaks(1150, .45, (90, 150, 760, 0), (1000, 140, 600, 0))
    a.put(PLACES['悬岩'], 540, 1190, .82).put(PLACES['石台'], 540, 1170, .66).flat('M0 0H1081V1921H0z', '#1C2860', .42)
    for x in 250, 830:
        a.put(PLACES['灯柱'], x, 1060, 1.1).light(x, 910, 170, '#5CFFC8', .6)
    return a.light(540, 1170, 340, '#5CC8FF', .5, 170).clouds((160, 1800, 1.4), (900, 1860, 1.5)).motes('#8CFFDC', 7)


PICTURES = {
    '战场_青云山脉': green_range, '战场_赤炎荒原': red_waste, '战场_幽冥海': dark_sea,
    '功法特训': drill_ground, '年兽大作战': new_year_night, '秘境': secret_realm,
}
