"""Icons of skills, weapon classes, spirit roots, missions and the states of a battle.

All of them are a white symbol (kit/symbols.py) on a shell: its shape tells the kind, its colour the spirit root or the rank.
"""
import math
from functools import partial

from kit.ink import *
from kit.symbols import *
from ui.buffs import STATES

FOLDER = 'skills'


# --- what lies behind a symbol, in the light tone ----------------------------------------------------------------

RAYS = ''.join('M0 0L%s L%sz' % tuple(xy((70 * math.sin(a), -70 * math.cos(a))) for a in (t - .13, t + .13))
               for t in (math.pi / 6 * i for i in range(12)))
RINGS = ell(0, 0, 22) + ell(0, 0, 37)
CLOUDS = 'M-60 26Q-44 8 -34 22Q-20 2 -4 20Q10 8 20 22Q36 6 60 24V60H-60z'


def glow(d, op=.35):
    """A flat patch behind the symbol."""
    return '<path d="%s" fill="currentColor" opacity="%s"/>' % (d, op)


def lines(d, w=5, op=.4):
    """Lines behind the symbol."""
    return '<path d="%s" fill="none" stroke="currentColor" stroke-width="%s" opacity="%s"/>' % (d, num(w), op)


# --- shells ------------------------------------------------------------------------------------------------------


def skill(root, quality, symbol, back='', passive=False):
    """The medallion of a skill: round, or scalloped for a passive one; gold from quality 4 on, with petals at 5."""
    colour, dark, light = ROOT[root]
    a = Art(160, 160, 5)
    if quality == 5:
        a.form(petals(80, 80, 73, 56, 12), 'gold', 4, lw=4.5, heavy=1)
    rim, edge = 'goldL' if quality >= 4 else 'white', lobed(80, 80, 59, 12, .045) if passive else ell(80, 80, 58)
    a.form(edge, rim, 5)
    a.form(ell(80, 80, 50), colour, 5, lw=3.5, heavy=0,
           inside='<g transform="translate(80 80)" color="%s">%s</g>' % (col(light), back or glow(CLOUDS, .22)))
    return emblem(a, symbol, dark, light, k=.98)


def spirit_root(root, symbol):
    """A bead with a gold rim: still known at 40 pixels."""
    colour, dark, light = ROOT[root]
    a = Art(160, 160, 7).form(ell(80, 80, 62), 'gold', 6).form(ell(80, 80, 51), colour, 7, 4, 4, 0)
    return emblem(a, symbol, dark, light, k=1.05)


def weapon_class(symbol):
    """A dark plaque with a gold line."""
    a = Art(160, 160, 6).form(plaque(22, 22, 114, 114, 16), 'woodD', 6).line(plaque(32, 32, 94, 94, 11), 4, 'gold')
    return emblem(a, symbol, C['ink'], 'goldL', 79, 79, 1.05)


def mission(symbol, colour='red', dark='redD'):
    """A seal; its colour tells the kind of work."""
    a = Art(160, 160, 5).form('M24 26Q80 18 136 25Q142 80 135 136Q80 142 25 135Q18 80 24 26z', colour, 6, lw=5)
    a.line('M33 35Q80 28 127 34Q131 80 126 127Q80 132 34 126Q29 80 33 35z', 3.5, 'white')
    return emblem(a, symbol, C[dark], 'goldL', k=.88)


def fan(symbol, y=2):
    """Three of a kind, the middle one in front."""
    return put(symbol, -17, y + 6, -36, .84) + put(symbol, 17, y + 6, 36, .84) + put(symbol, 0, y - 2)


def crossed(symbol):
    return put(symbol, turn=-42) + put(symbol, turn=42)


HOLES = part(ell(0, 0, 45), 1) + ''.join(                        # a plate full of holes
    mark(ell(x, y, 1.5), 10) for x, y in ((-24, -18), (-28, 10), (-6, -32), (10, 31), (30, 12), (28, -16)))
PEACOCK = [(t, (36 * math.sin(math.radians(t)), 8 - 36 * math.cos(math.radians(t))))
           for t in (-96, 96, -64, 64, -32, 32)]
DRAWN_BOW = put(BOW, -8) + put(ARROW, 2, 0, -90)


def row(symbol, k, *places):
    """Copies of a symbol with the same direction."""
    return ''.join(put(symbol, x, y, 0, k) for x, y in places)


# name: (root, quality, symbol, what lies behind it or '', passive). The roots are a proposal for 灵根Type.
BOOKS = {
    '基础剑法': ('金', 1, put(SWORD, turn=42)),
    '进阶剑法': ('金', 2, CRESCENT + put(SWORD, 5, 3, 42)),
    '高阶剑法': ('金', 3, crossed(SWORD), lines(RINGS)),
    '天阶剑法': ('金', 4, fan(SWORD), glow(RAYS)),
    '基础枪法': ('木', 1, put(SPEAR, turn=42)),
    '进阶枪法': ('木', 2, CRESCENT + put(SPEAR, 5, 3, 42)),
    '高阶枪法': ('木', 3, crossed(SPEAR), lines(RINGS)),
    '天阶枪法': ('木', 4, fan(SPEAR), glow(RAYS)),
    '基础弓法': ('火', 1, put(BOW, 7, 0, 28)),
    '进阶弓法': ('火', 2, put(DRAWN_BOW, 2, 0, 40)),
    '高阶弓法': ('火', 3, crossed(ARROW), lines(RINGS)),
    '天阶弓法': ('火', 4, rod('M0 44L-27 -14M0 44L27 -14M0 44V-22', 5, 1) + put(BOW, 0, 10, 90)
             + row(ARROWHEAD, 1, (0, -32)) + put(ARROWHEAD, -30, -20, -25) + put(ARROWHEAD, 30, -20, 25), glow(RAYS)),
    '基础拳法': ('土', 1, FIST),
    '进阶拳法': ('土', 2, CRESCENT + put(FIST, 8, 4, 42, .86)),
    '高阶拳法': ('土', 3, put(FIST, -21, 0, 90, .7) + put(FIST, 21, 0, -90, .7, -1), lines(RINGS)),
    '天阶拳法': ('土', 4, put(FLAME, 0, -8, 0, 1.12) + put(FIST, 0, 14, 0, .76), glow(RAYS)),
    '基础术式': ('水', 1, put(TALISMAN, turn=12)),
    '进阶术式': ('水', 2, put(TALISMAN, -17, 2, -16, .88) + put(TALISMAN, 17, 2, 16, .88)),
    '高阶术式': ('水', 3, fan(TALISMAN), lines(RINGS)),
    '天阶术式': ('水', 4, around(SPARK, 6, 42, .6, 30) + put(TALISMAN, k=.9), glow(RAYS)),
    '基础飞剑': ('无', 1, FLYING),
    '进阶飞剑': ('无', 2, row(FLYING, .78, (-9, -14), (11, 14))),
    '高阶飞剑': ('无', 3, row(FLYING, .66, (-10, -25), (12, 0), (-10, 25)), lines(RINGS)),
    '天阶飞剑': ('无', 4, around(BLADE, 8, 30, .96) + part(ell(0, 0, 12), 1), glow(RAYS)),

    '基础治疗': ('木', 1, PLUS),
    '毒击': ('木', 1, put(FIST, 0, -10, 0, .9) + row(DROP, .32, (-22, 32), (0, 40), (22, 30))),
    '圣击': ('金', 2, put(WING, 4, 4, 0, .95) + put(WING, -4, 4, 0, .95, -1) + put(SWORD, k=.95)),
    '雷击': ('金', 2, part('M-40 30Q0 14 40 30Q0 50 -40 30z', 1) + put(BOLT, 0, -4)),
    '连珠箭': ('木', 2, put(row(DART, .84, (-27, 10), (0, -2), (27, -14)), turn=48)),
    '碎石拳': ('土', 2, around(part('M-12 7L-7 -10L8 -8L12 6L2 12z', 1), 7, 40, 1, 10) + put(FIST, 0, 3, 0, .78)),
    '火球术': ('火', 2, meteor(part(ell(0, 0, 33)) + mark('M4 4Q-8 6 -8 -5Q-4 -15 8 -13Q22 -6 16 10Q4 22 -10 18', 5))),
    '治愈术': ('木', 2, put(LOTUS, 0, 17) + put(PLUS, 0, -22, 0, .52)),

    '天降剑气': ('金', 3, put(BLADE, -28, -12, 180, 1.2) + put(BLADE, 28, -18, 180, 1.2) + put(SWORD, 0, 2, 180, .98),
             glow('M-38 -60H-18L-20 0H-36zM-11 -60H11L9 20H-9zM18 -60H38L36 0H20z', .5)),
    '千穿百孔': ('金', 3, HOLES + put(SPEAR, turn=42)),
    '木穿千孔': ('木', 3, HOLES + put(rod('M0 -10V50', 6) + put(LEAF, 0, -26, 0, .66) + put(LEAF, 15, 14, 56, .34)
             + put(LEAF, -15, 24, -56, .34), turn=42)),
    '流星箭雨': ('火', 3, put(row(part('M-12 0Q-10 36 0 64Q10 36 12 0z', 1) + DART, .7,
                             (-30, -18), (0, 4), (30, -18)), 6, -8, 205)),
    '驱岩为甲': ('土', 3, part(SHIELD_SHAPE)
             + part('M0 -46L-8 -14L-40 -6L-40 -34Q-18 -34 0 -46zM12 2L40 -6Q36 24 18 38L4 22z', 1)
             + mark('M0 -46L-8 -14L-40 -6M-8 -14L12 2L40 -6M12 2L4 22L-34 18M4 22L18 38', 4)),
    '狐火幽': ('火', 3, put(FLAME, 0, -10, 0, 1.1) + put(FOX, 0, 14, 0, .74)),
    '蓬莱丸': ('水', 3, part(ell(0, -12, 31)) + put(MOUNTAIN, 0, -10, 0, .46) + put(CLOUD, -2, 24, 0, .95)),
    '陨石术': ('土', 3, meteor(ROCK)),

    '金剑': ('金', 4, around(SHORT_SWORD, 4, 29, .8, 45) + part(ell(0, 0, 9), 1), glow(RAYS)),
    '极金剑气': ('金', 4, row(CUT, .86, (-16, 16), (2, -2)) + put(SPARK, 28, -28, 0, .8), glow(RAYS)),
    '仙人宝藏': ('金', 4, put(SWORD, -19, -12, -24, .72) + put(SPEAR, 19, -12, 24, .72) + put(SPARK, 0, -32, 0, .7)
             + put(CHEST, 0, 18, 0, .88), glow(RAYS)),
    '万箭齐发': ('木', 4, put(row(DART, .72, (-38, 10), (38, 10), (-19, -14), (19, -14), (0, 22)), 2, -2, 42), glow(RAYS)),
    '菩提锤': ('木', 4, put(HAMMER, -4, 4, 32, .95) + put(LEAF, 30, 26, 130, .42), glow(RAYS)),
    '原始之力': ('土', 4, PAW, glow(RAYS)),
    '黑洞引力': ('水', 4, rod('M12 0Q14 26 -12 26Q-42 16 -36 -18M-12 0Q-14 -26 12 -26Q42 -16 36 18', 9)
             + part(ell(0, 0, 17), 1) + mark(ell(0, 0, 5), 11) + row(SPARK, .4, (-30, 36), (32, -38)), glow(RAYS)),
    '焚炎大爆炸': ('火', 4, BURST + put(FLAME, 0, 0, 0, .66), glow(RAYS)),

    '万剑归宗': ('金', 5, ''.join(put(BLADE, *peak, turn, .95) for turn, peak in PEACOCK) + put(SWORD, 0, 2), glow(RAYS)),
    '破军枪': ('木', 5, part('M-12 -40L-18 -12L-6 4L-14 36Q-46 18 -46 -32Q-26 -30 -12 -40z'
                        'M12 -40L8 -12L18 4L14 36Q46 18 46 -32Q26 -30 12 -40z', 1) + SPEAR),
    '落日弓': ('火', 5, put(SUN, k=1.02) + put(ARROW, turn=42)),
    '震天拳': ('土', 5, rod('M-44 -8Q-40 -44 0 -46Q40 -44 44 -8M-32 -6Q-28 -30 0 -32Q28 -30 32 -6', 5, 1)
            + put(FIST, 0, 10, 0, .86)),
    '天雷灭世': ('水', 5, put(BOLT, -22, 20, 8, .56) + put(BOLT, 24, 20, -8, .56) + put(BOLT, 0, 22, 0, .74)
             + put(CLOUD, 0, -20)),

    '强身': ('土', 1, put(BARBELL, turn=-28), '', True),
    '健体': ('火', 1, HEART + mark('M-34 2H-15L-6 -14L6 17L14 2H34', 5.5), '', True),
    '吸星大法': ('水', 2, rod(SWIRL, 9) + row(SPARK, .62, (34, -30), (-36, 34), (38, 26)), '', True),
    '铁骨': ('土', 2, SHIELD + put(BONE, 0, 0, 36, .84), '', True),
    '森之吸收': ('木', 3, put(TREE, 0, -4, 0, .9) + rod('M-46 14Q-38 38 -16 42M46 14Q38 38 16 42', 6, 1), '', True),
    '水之护盾': ('水', 3, SHIELD + put(DROP, 0, -1, 0, .62), '', True),
    '泰坦反馈': ('土', 3, put(ROCK, 18, 0, 0, .94) + rod('M-34 -36L-16 -2L-32 24', 7)
             + part('M-38 40L-42 13L-20 27z'), '', True),
    '燃烧焰化': ('火', 3, put(FLAME, 0, -4, 0, 1.12) + put(PERSON, 0, 16, 0, .62), '', True),
    '菩提之心': ('木', 4, BODHI, glow(RAYS), True),
    '挑战者': ('火', 4, BANNER, glow(RAYS), True),
    '极限爆炎': ('火', 4, fan(put(FLAME, k=.84), 4), glow(RAYS), True),

    # of animals, bosses and special disciples
    '默认攻击': ('无', 1, CLAWS),
    '琴瑟和鸣': ('水', 5, put(ZITHER, -8, 2, -24, .95) + put(NOTE, 28, -14, 0, .8)),
    '神光护体': ('金', 5, lines(RINGS, 6, .7) + put(BELL, k=.9)),
    '白泽逐月': ('水', 5, put(MOON, -2, 0, 0, 1.04) + put(ARROW, 12, -4, 42, .86)),
    '青莲剑歌': ('木', 5, put(SWORD, 0, -8, 0, .92) + put(LOTUS, 0, 22, 0, .78)),
    '烈阳焚天': ('火', 5, SUN + put(FLAME, k=.42)),
    '玄冥寒掌': ('水', 5, put(PALM + mark('M0 4V30M-11 11L11 23M11 11L-11 23', 4.5), k=.98)),
    '虎力大仙': ('金', 4, TIGER),
    '年兽': ('火', 4, NIAN),
    '饕餮大嘴技能': ('土', 4, MAW),
}

ROOTS = {'金': INGOT, '木': LEAF, '水': DROP, '火': FLAME, '土': MOUNTAIN,
         '无': rod('M14 -29Q-24 -38 -32 -4Q-32 30 2 32Q34 28 30 -6Q28 -16 22 -22', 10)}

# The sword stands and the spear has its red tassel: small and white, both would be the same stick.
CLASSES = {'剑类功法': put(SWORD), '枪类功法': '<g color="#DE6248">%s</g>' % put(SPEAR, turn=42),
           '弓类功法': put(DRAWN_BOW, 2, 0, 40),
           '拳类功法': FIST, '术类功法': put(TALISMAN, turn=12), '无类别功法': put(SPARK, k=1.7)}


MISSIONS = {                                       # the strip's four icons: 采集资源, 弟子升级, 建筑完成, 击败妖兽
    '建筑完成': (HALL, 'gold', 'wood'), '弟子升级': (put(PERSON, -6, 2) + BADGE_UP, 'blue', 'slateD'),
    '采集资源': (BASKET, 'jade', 'jadeD'), '击败妖兽': PAW,
}


def table(shell, entries):
    """Pictures of one shell: the value of an entry is the shell's arguments or the symbol alone."""
    return {name: partial(shell, *(entry if isinstance(entry, tuple) else (entry,)))
            for name, entry in entries.items()}


PICTURES = {
    **table(skill, BOOKS),
    **{root: partial(spirit_root, root, symbol) for root, symbol in ROOTS.items()},
    **table(weapon_class, CLASSES),
    **table(mission, MISSIONS),
    **{'buff_' + name: drawing for name, drawing in STATES.items()},
}
