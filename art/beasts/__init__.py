"""Animals, spirits and bosses by name; rigs/animals.py moves them. A new species is one function and one line in FIGURES."""
from functools import partial

from beasts.animals import (boar, dijiang, eagle, fox, ice_spider, lynx, red_fox, salamander, stone_spirit, tree_sprite,
                            turtle, water_ghost, wolf)
from beasts.bosses import bear_king, elder_tree, mandrill_king, nian, ninetails, puppet, taotie, tiger_sage, titan
from beasts.parts import still
from beasts.serpents import bone_dragon, flame_serpent, snake

FOLDER = 'beasts'
UNIT = 320                                         # pixels per world unit, as figures have

FIGURES = {                                        # name: (family, drawing, size)
    '灵狐': ('beast', fox, 1),
    '野猪': ('beast', boar, 1),
    '灰狼': ('beast', wolf, 1),
    '山猫': ('beast', lynx, 1),
    '赤狐': ('beast', red_fox, 1),
    '石甲龟': ('beast', turtle, 1),
    '火蜥': ('beast', salamander, 1),
    '铁羽鹰': ('bird', eagle, 1),
    '冰蛛': ('spider', ice_spider, 1),
    '树精': ('giant', tree_sprite, 1),
    '石灵': ('giant', stone_spirit, 1),
    '水鬼': ('giant', water_ghost, 1),
    '帝江': ('sack', dijiang, 1),
    '黑熊王': ('giant', bear_king, 2),
    '虎力大仙': ('giant', tiger_sage, 2),
    '万年树妖': ('giant', elder_tree, 2),
    '泰坦石像': ('giant', titan, 2),
    '九尾妖狐': ('ninetails', ninetails, 2),
    '饕餮': ('glutton', taotie, 2),
    '年兽': ('beast', nian, 2),
    '远古巨偶': ('giant', puppet, 2),
    '山魈王': ('giant', mandrill_king, 2),
    '毒蛇': ('serpent', snake, 1),
    '赤焰蛟': ('serpent', flame_serpent, 2),
    '幽冥骨龙': ('serpent', bone_dragon, 2),
}
STILLS = {name: partial(still, *figure) for name, figure in FIGURES.items()}     # for paintings
PICTURES = {name: STILLS[name] for name in (                                                   # those the game shows
    '灰狼', '冰蛛', '石灵', '黑熊王', '虎力大仙', '万年树妖', '泰坦石像', '九尾妖狐', '饕餮', '山魈王', '赤焰蛟', '幽冥骨龙')}
