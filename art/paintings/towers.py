"""The five towers from the front, storey by storey, for the list that scrolls up to floor 100.

All storeys are 720 wide and join without a seam: 塔底 below, 塔中 or 奖励塔 repeated, 塔顶 above. 门 stands in the middle of
a wall, two chests in the niches of a reward floor, with their feet at 360,380 and at 216,366 and 504,366. 背景 lies behind.
"""
from functools import partial

from kit.ink import *
from kit.ornament import *
from land.props import ROOF, WALL
from paintings import screens
from paintings.scene import Scene, crane

FOLDER = 'towers'
W, EAVE, FLOOR = 720, 112, 380                         # width; lower edge of the roof; height of a storey
LEFT, RIGHT = 130, 590                                 # the wall


def roof(a, y, top, root, ridge=(LEFT - 8, RIGHT + 8), lift=26):
    """A roof from the ridge at y - top down to the eaves at y."""
    c = ROOF[root]
    (x0, x1), up = ridge, y - top
    a.form(path('M%L%Q% % % %Q% % % %L%Q% % % %Q% % % %z', (x0, up), (x1, up), x1 + 30, y - top * .3, W - 14, y - lift,
                W - 60, y + 4, W - 110, y + 6, (110, y + 6), 60, y + 4, 14, y - lift, x0 - 30, y - top * .3, x0, up),
           c['fill'], 12, 7, 6)
    tiles = ''
    for n in range(1, 20):
        u = n / 20
        x = x0 + (x1 - x0) * u
        tiles += path('M%Q% % % %', (x, up + 8), x + (u - .5) * 40, y - top * .4, 96 + (W - 192) * u, y - 6)
    a.line(tiles, 15, c['dark'], .7).line(tiles, 8, c['fill']).line(tiles, 2.5, c['light'], .8)
    a.tube(path('M%Q% % % %L%Q% % % %', (14, y - lift), 60, y + 4, 110, y + 6, (W - 110, y + 6), W - 60, y + 4, W - 14,
                y - lift), 9,
           c['light'], 5)
    a.form(''.join(ell(96 + (W - 192) * n / 20, y + 5, 8) for n in range(1, 20)), 'goldL', 0, 0, 3, 0)
    return both_sides(a, lambda: red_lantern(a, 74, y + 8, .86), W)


def wall(a, root, y, h, reward=False):
    """Red posts under a painted beam, lit windows behind a railing, a door; a reward floor has two niches."""
    c, foot = ROOF[root], y + h
    a.form(path('M% %h%v%h%z', LEFT, y, RIGHT - LEFT, h, LEFT - RIGHT), wash(a, mix(WALL[root], .4), WALL[root], WALL[root]),
           0, 0, 5, 0)
    for x in (216, 504):
        if reward:
            a.form(path('M% %v%q0 -50 56 -56q56 6 56 56v%z', x - 56, foot - 24, -112, 112), wash(a, 'redD', 'gold'), 0, 0, 5, 0)
            halo(a, x, foot - 84, 56, 76, 'glow', .9)
        else:
            lattice_window(a, ell(x, foot - 142, 44), x - 44, foot - 186, 88, 88, 'redD')
    lattice_window(a, path('M308 %h104v126h-104z', foot - 154), 308, foot - 154, 104, 126, 'redD')
    a.form(path('M308 %h104v48h-104z', foot - 72), 'redD', 0, 0, 3, 0).line(path('M360 %v130', foot - 154), 5, 'woodD')
    a.line(plaque(316, foot - 64, 36, 30, 4) + plaque(368, foot - 64, 36, 30, 4), 2, 'gold')
    for x in (LEFT + 12, 290, 430, RIGHT - 12):
        a.form(path('M% %h22v%h-22z', x - 11, y, h), 'red', 5, 0, 4, 0)
    painted_beam(a, LEFT - 10, y + 14, RIGHT - LEFT + 20, 36, 4)
    if not reward:
        rail = path('M98 %H282M98 %H282', foot - 72, foot - 52) + ''.join(path('M% %v%', x, foot - 24, -58 if x in (102, 278)
                                                                               else -28) for x in range(102, 279, 22))
        both_sides(a, lambda: a.tube(rail, 5, 'red', 3), W)
    return a.form(path('M90 %h540v24H90z', foot - 24), glaze(a, c['light']), 0, 0, 4.5, 0)


def storey(root, reward=False):
    return roof(wall(Art(W, FLOOR, 6), root, EAVE, FLOOR - EAVE, reward), EAVE, EAVE, root)


def base(root):
    a = wall(Art(W, FLOOR + 120, 6), root, EAVE, FLOOR - EAVE)
    a.form(path('M70 %h580v60H70z', FLOOR), 'stoneL', 10, 6).form(path('M24 %h672v58H24z', FLOOR + 60), 'stone', 10, 6)
    for n, w in enumerate((190, 230, 270)):
        a.form(path('M% %h%v40h%z', W / 2 - w / 2, FLOOR + n * 40, w, -w), 'stoneL', 6, 3, 5, 0)
    return roof(a, EAVE, EAVE, root)


def top(root):
    """The last storey under a tall roof with a pearl."""
    a = wall(Art(W, FLOOR + 200, 6), root, EAVE + 200, FLOOR - EAVE)
    a.tube(path('M%V%', (W / 2, 130), 40), 12, 'gold').form(ell(W / 2, 40, 26), 'gold', 6, 4)
    a.form(ell(W / 2, 92, 18, 12), 'gold', 4, 2)
    return roof(a, EAVE + 200, 190, root, (W / 2 - 40, W / 2 + 40), 34)


def door(root):
    c, a = ROOF[root], Art(150, 220, 6)
    a.form('M10 212V70Q14 10 75 8Q136 10 140 70V212z', c['dark'], 0, 4)
    a.form('M26 212V76Q30 26 75 24Q120 26 124 76V212z', c['fill'], 10, 5, 5, 0)
    return a.line('M75 26V212', 5).flat(ell(62, 130, 6) + ell(88, 130, 6), 'goldL').line('M30 100H120M30 176H120', 4, c['dark'])


def chest(root, opened=False):
    """The 锦盒 of a reward floor; an open one is empty."""
    c, a = ROOF[root]['fill'], Art(150, 140).shadow(80, 128, 64, 9)
    at(a, 74, 72, 1.28)
    return (casket_body(casket_lid_open(a, c, 3.8), c, 3.8) if opened else casket(a, c, 3.8)).end()


def ground(root):
    """Sky and far peaks in the colours of the root."""
    sky, low, floor, light = screens.TOWERS[root]
    a = Scene(1080, 2340).sky(sky, (620, mix(sky, .45, low)), (1240, low), (1800, mix(low, .35, light)))
    a.sun(820, 400, 90, 'glow', light).peaks(1150, mix(low, .5, sky), (60, 1, 1.5), (1010, 0, 1.3, 1))
    a.put(crane, 250, 420, .6, True)
    a.peaks(2180, mix(low, .35, sky), (120, 1, 2.4), (980, 2, 2.5, 1), (560, 0, 1.8))
    return a.mist((150, 700, 1, 1.3), (900, 1200, 1, 1.5, 1), (220, 1720, 1, 1.5), (860, 2240, 2, 1.8, 1),
                  (240, 2290, 2, 1.8), op=.7)


PICTURES = {'%s_%s' % (name, root): partial(draw, root) for root in ROOF for name, draw in {
    '塔中': storey, '奖励塔': partial(storey, reward=True), '塔底': base, '塔顶': top, '门': door, '箱子': chest,
    '箱子打开': partial(chest, opened=True), '背景': ground}.items()}
