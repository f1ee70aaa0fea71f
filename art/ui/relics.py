"""Relics of the secret realm, drawn like items: a card shows the emblem of its grade, a cauldron."""
from functools import partial

from kit.ink import *
from ui.items import ground, halo, icon, scaled

FOLDER = 'relics'


def mirror():
    a = icon()
    ground(a, 82, 142, 38)
    a.form('M68 112H92L96 146H64z', 'gold', 5, 3).line('M72 128H88', 4, 'goldD')
    a.form('M80 4Q90 14 104 14Q118 16 122 30Q136 40 134 62Q136 90 118 102Q100 118 80 116Q60 118 42 102Q24 90 26 62'
           'Q24 40 38 30Q42 16 56 14Q70 14 80 4z', 'gold', 7, 5)
    a.form(ell(80, 64, 38), 'waterL', 7, 0, 4.5, 0,
           inside=area('M30 84q16-16 30-4q16-16 32-2q14-10 30 4v40H30z', 'water')
           + area('M58 26L72 26L44 84L36 72zM84 26H92L60 92L54 88z', 'white', .8))
    return a.form(ell(80, 15, 5), 'red', 0, 0, 3.5)


def cauldron(colour, light, dark, rank):
    """The emblem of a grade: the same bronze vessel, richer each time."""
    a = icon()
    ground(a, 82, 140, 48)
    if rank > 2:
        halo(a, 80, 66, 58)
    if rank > 1:
        a.form('M82 4Q86 18 100 28Q110 44 100 54H60Q50 42 62 30Q64 36 70 38Q70 18 82 4z',
               ('', 'jade', 'violet', 'red')[rank - 1], 5, 4, 4.5)
    a.form('M42 106L36 140H52L62 112zM118 106L124 140H108L98 112z', colour, 5, 0)
    a.tube('M34 56V36H48M126 56V36H112', 8, colour, 4.5)
    a.form('M26 58H134Q136 108 110 120H50Q24 108 26 58z', colour, 9, 5, inside=stroke('M20 80H140', 5, dark))
    a.form('M22 50H138V66H22z', light, 4, 0, 4.5)
    for n in range(rank):
        a.form(path('M% 88l8 9l-8 9l-8-9z', 80 + (n - (rank - 1) / 2) * 21), light, 0, 0, 3.5, 0)
    return a


RELICS = {
    '昆仑镜': mirror,
    '品阶_C': partial(cauldron, 'stone', 'stoneL', 'stoneD', 1),
    '品阶_B': partial(cauldron, 'woodL', 'sand', 'wood', 2),
    '品阶_A': partial(cauldron, 'jade', 'jadeL', 'jadeD', 3),
    '品阶_S': partial(cauldron, 'gold', 'goldL', 'goldD', 4),
}

PICTURES = {name: scaled(.89)(drawing) for name, drawing in RELICS.items()}
