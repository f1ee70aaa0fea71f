"""The first screen and the loading screen in motion: layers wide enough for tablets, single frames of cranes and runner."""
from functools import partial

from kit.ink import *
from paintings.scene import Scene
from paintings.title import crane_strip, runner, start_clouds, start_far, start_near, start_sect, start_sky

FOLDER = 'windows'


def wide_layer(paint, k=1):
    """A layer of the first screen, 180 pixels wider on both sides. What is hazy anyway needs only k of the pixels each way."""
    a = Scene(1600, 2500, ground=None).g('transform="scale(%s) translate(180)"' % k)
    paint(a).end()
    a.w, a.h = round(a.w * k), round(a.h * k)
    return a


def frame_of(strip, n, w, h):
    return Art(w, h).add('<g transform="translate(%d)">%s</g>' % (-n * w, strip().body()))


def loading_valley():
    """The valley of the loading screen, wide enough for tablets; its disc is centred 1440 above the lower edge. The hill is
    round, so that whatever grows on it can roll by: radius 1700 around a point 1232 below the middle of the lower edge."""
    a = Scene(1440, 2600).sky('#A9CDC9', (680, '#BEDACF'), (1160, '#D6E6D2'), (1540, '#EDEBD0'))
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


PICTURES = {
    '山门_天空': partial(wide_layer, start_sky, .4),
    '山门_远山': partial(wide_layer, start_far, .7),
    '山门_大殿': partial(wide_layer, start_sect),
    '山门_云海': partial(wide_layer, start_clouds),
    '山门_近景': partial(wide_layer, start_near),
    **{'飞鹤_%d' % (n + 1): partial(frame_of, crane_strip, n, 280, 240) for n in range(4)},
    **{'奔跑_%d' % (n + 1): partial(frame_of, runner, n, 256, 320) for n in range(8)},
    '加载_山谷': loading_valley,
}
