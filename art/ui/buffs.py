"""Marks of states over a fighter's head, still known at 40 pixels. What helps is round with a golden rim, what harms
has a dark rim with points."""
import math
from functools import partial

from kit.ink import *
from kit.symbols import BELL, EYE, FLAME, HEART, NOTE, PERSON, SPARK, SWIRL, UP, ZITHER, emblem, mark, part, put, rod

FOLDER = 'buffs'


def state(colour, symbol, harms=False):
    a = Art(160, 160, 7)
    if harms:
        points = [(80 + r * math.sin(math.pi * k / 8), 80 - r * math.cos(math.pi * k / 8))
                  for k in range(16) for r in [60 if k % 2 else 69]]
        a.form(poly(points, 0), '#4A3D5C', 0)
    else:
        a.form(ell(80, 80, 64), 'gold', 5)
    a.form(ell(80, 80, 52), colour, 6, 4, 5, 0)
    return emblem(a, symbol, mix(colour, .65, 'ink'), mix(colour, .65, 'white'), k=.9)


def more(symbol):
    """An arrow up in the corner."""
    return put(symbol, -6, -2, 0, .9) + put(UP, 29, 20, 0, .62)


SKULL = (part('M0 -42Q38 -42 38 -6Q38 12 24 18V36H-24V18Q-38 12 -38 -6Q-38 -42 0 -42z')
         + mark('M-15 -4v.1M15 -4v.1', 18)
         + mark('M0 12v4', 6) + mark('M-8 26V36M8 26V36', 4))
TOSSED = put(PERSON, 0, -14, 28, .84) + rod('M-30 42L0 26L30 42', 9, 1)
DIZZY = rod(SWIRL, 10) + put(SPARK, 34, -30, 0, .7) + put(SPARK, 36, 30, 0, .6)
LOCK = rod('M-17 -4V-20Q-17 -38 0 -38Q17 -38 17 -20V-4', 9,
           1) + part(round_rect(-31, -8, 62, 46, 9)) + mark('M0 10V20', 9)
HARMONY = put(ZITHER, -10, 2, -24, .95) + put(NOTE, 28, -12, 0, .85)
GUARDED = rod(ell(0, 0, 42), 5, 1) + put(BELL, k=.8)

STATES = {                                         # of battles; skills.py lists them
    '中毒': partial(state, 'leaf', SKULL, True),
    '击飞': partial(state, 'slate', TOSSED, True),
    '燃烧': partial(state, 'red', FLAME, True),
    '眩晕': partial(state, '#C98F2C', DIZZY, True),
    '定身': partial(state, 'soil', LOCK, True),
    '神光护体': partial(state, '#D9962F', GUARDED),
    '琴瑟和鸣': partial(state, 'jade', HARMONY),
}

PICTURES = {
    '神识提升': partial(state, 'blue', more(EYE)),
    '生命提升': partial(state, 'leaf', more(HEART)),
}
