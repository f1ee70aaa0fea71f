"""The five hand scrolls by which one chooses a way to fight."""
from functools import partial

from kit.ink import *
from kit.ornament import at, both_sides
from land import props
from paintings.scene import BOY, DECOR, NATURE, Scene, crane, flag, secret_realm, wear
from people import held
from ui.features import dummy

FOLDER = 'icons'


def quest(paint):
    """The entry of a way to fight, a hand scroll: what awaits there stands on the right, the title has its mist on the left."""
    view = Scene(1020, 340)
    paint(view)
    view.flat('M0 0H560V340H0z', gradient(view, 'mist', (.25, 'paper', .94), (1, 'paper', 0), run='x2="1" y2="0"'))
    a = Art(1020, 340, prefix='scroll')
    a.form('M16 14H1004V324H16z', 'paper', 0, 0, 4.5, 1.5,
           inside=view.body() + stroke('M0 18H1020M0 320H1020', 18, 'lacquer') + stroke('M0 28H1020M0 310H1020', 2.5, 'gold'))
    return both_sides(a, lambda: a.form(round_rect(8, 3, 16, 333, 6), 'gold', 0, 0, 4,
                                        0).form(round_rect(4, 13, 24, 313, 5), 'redD', 5, 3, 4, 0), 1020)


def quest_journey(a):
    a.sky('#8CC0C8', (110, '#CDE4D8'), (200, '#F6EBC8')).sun(600, 110, 40).peaks(270, '#8DB5AC', (420, 2, .8), (930, 1, .62, 1))
    a.peaks(300, '#5E9488', (700, 0, .56), (150, 2, .6)).band(268, '#A9BF8A', wave=6)
    a.flat('M470 340Q640 290 790 268H850Q760 300 700 340z', 'sand').put(DECOR['牌坊'], 820, 276, .8)
    a.put(NATURE['松树'], 950, 310, .95, True)
    a.stand(wear(BOY, held.sword, view='back', legL=14, legR=-12), 650, 304, .68, True).put(crane, 500, 84, .36)


def quest_training(a):
    a.sky('#D99A62', (110, '#F0C88C'), (200, '#FBE9C0')).sun(760, 150, 70).peaks(280, '#C4946C', (470, 2, .8), (960, 0, .6))
    a.band(264, '#B5A568', wave=5).put(NATURE['竹丛'], 950, 306, 1).put(NATURE['竹丛_小'], 530, 286, .9)
    dummy(at(a, 850, 222, 1.5))
    a.end()
    a.stand(wear('mm 4 3 8 8', held.spear, armL=60, foreL=40, armR=-40, foreR=-10, spear=64, legL=16, legR=-18), 680,
            302, .8, True)


def quest_convention(a):
    a.sky('#C9604A', (110, '#EBA06C'),
          (200, '#F8D9A0')).rays(750, 190, 420, 18, 'white', .4).peaks(270, '#B9705A', (400, 2, .8), (960, 0, .55))
    for x, c in (540, 'red'), (950, 'blue'):
        a.put(flag(c), x, 280, .9)
    a.form('M440 292H1030V350H440z', 'redD', 0, 0, 4).form('M510 262H1030V298H440z', 'stoneL', 5, 0, 4)
    pose = dict(armL=60, foreL=50, armR=-50, foreR=-20, sword=70, legL=16, legR=-18)
    a.stand(wear('gg 5 7 8 2', held.sword, **pose), 660, 288, .74, True)
    a.stand(wear('mm 2 6 3 1', held.sword, **pose), 850, 288, .74)


def quest_tower(a):
    a.sky('#4F86B0', (110, '#93C0D6'), (220, '#E0EEE6')).halo(780, 170, 170, c='white', op=.6)
    a.peaks(320, '#6F9CB8', (480, 2, .9), (960, 1, .6))
    for root, x, y, k in ('木', 620, 320, .36), ('火', 930, 320, .36), ('金', 780, 336, .52):
        a.put(props.TOWER[root], x, y, k)
    a.mist((560, 340, 2, .6), (950, 346, 2, .6, 1), (760, 362, 2, .5))


def quest_realm(a):
    secret_realm(at(a, 150, -6, .88).flat('M-180 0H0V400H-180z', '#272E50'))
    a.end()


QUESTS = quest_journey, quest_training, quest_convention, quest_tower, quest_realm      # in the order of QuestType
PICTURES = {'quest_%d' % n: partial(quest, paint) for n, paint in enumerate(QUESTS)}
