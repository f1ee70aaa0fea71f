"""All buildings by name, and the small picture of each for the shop.

Every drawing carries its pivot (art.pivot, in pixels from the top left): the centre of its footprint.
"""
import re
from functools import partial

from buildings.guardian_stone import guardian_stone
from buildings.halls import (dovecote, dwelling, library, mountain_gate, notice_board, pagoda, sect_hall, spirit_array,
                             spirit_spring, trading_post, training_platform, treasury, watchtower, wedding_hall)
from buildings.parts import AXE, SLATE
from buildings.penglai import fairy_ship, island
from buildings.ruins import fence, ruined_hall, ruined_stone, ruined_treasury, site
from buildings.workshops import (alchemy_furnace, alchemy_hall, apothecary, carving_hall, fish_pond, herb_garden,
                                 kitchen, logs, marrow_pool, mine, observatory, paddy, quarry, spirit_tree,
                                 survey_office, workshop)
from kit.ink import *

FOLDER = 'buildings'


# --- pictures for the shop ----------------------------------------------------------------------------------------

# Free margins of the drawings on their canvases (left, top, right, bottom), so that the shop picture fits.
MARGINS = {
    '宗门守护石': (176, 228, 172, 96),
    '宗门大殿': (224, 24, 180, 192),
    '宗门大门': (68, 48, 64, 48),
    '藏宝阁': (96, 32, 80, 64),
    '灵树': (56, 28, 52, 64),
    '锻石场': (128, 52, 128, 64),
    '农田': (36, 92, 36, 28),
    '伙房': (116, 28, 80, 88),
    '玄铁矿': (116, 40, 112, 72),
    '药田': (68, 44, 68, 48),
    '鱼池': (88, 84, 100, 68),
    '制药坊': (112, 24, 88, 76),
    '洗髓池': (124, 60, 120, 76),
    '雕刻堂': (136, 68, 92, 84),
    '炼丹炉': (124, 28, 136, 80),
    '勘地司': (116, 68, 88, 84),
    '观天司': (128, 76, 172, 96),
    '炼丹殿': (156, 28, 148, 80),
    '鸽笼': (68, 36, 68, 48),
    '居所': (72, 64, 64, 52),
    '哨阁': (60, 56, 60, 64),
    '修炼台': (84, 80, 76, 52),
    '藏经阁': (112, 56, 80, 80),
    '委托板': (60, 20, 60, 56),
    '交易阁': (124, 64, 76, 60),
    '喜阁': (84, 56, 68, 52),
    '聚灵阵': (108, 92, 104, 60),
    '灵泉': (112, 44, 104, 64),
    '玲珑塔': (120, 24, 112, 68),
    '废弃的宗门守护石': (172, 76, 168, 92),
    '废弃的宗门大殿': (84, 32, 64, 56),
    '废弃的藏宝阁': (96, 72, 80, 64),
    '建造中的建筑': (48, 48, 48, 36),
    '蓬莱仙岛': (64, 96, 80, 20),
    '蓬莱仙舟': (16, 60, 44, 16),
}


def shop_picture(name):
    """The building alone, fitted into 160 x 160, with bolder ink."""
    art = sect_hall('座', '中') if name == '宗门大殿' else BUILDINGS[name]()
    left, top, right, bottom = MARGINS[name]
    width, height = art.w - left - right, art.h - top - bottom
    k = min(150 / width, 150 / height, 1.2)
    bolder = max(0, 2.3 / k - art.lw)

    def thicken(match):
        """Outlines grow, fine inner lines hardly."""
        line = float(match[2])
        return '%s%s"' % (match[1], num(line + bolder * min(1, (line / art.lw) ** 3)))
    text = re.sub(r'(stroke="%s" stroke-width=")([\d.]+)"' % C['ink'], thicken, art.body())
    icon = Art(160, 160)
    at = 80 - k * (left + width / 2), 80 - k * (top + height / 2)
    return icon.g('transform="translate(%.1f %.1f) scale(%.4f)"' % (*at, k)).add(text).end()


# --- the tables ---------------------------------------------------------------------------------------------------

BUILDINGS = {
    '宗门守护石': guardian_stone,
    '宗门大殿': partial(sect_hall, '底', '中', '前'),
    '宗门大门': mountain_gate,
    '藏宝阁': treasury,
    '灵树': spirit_tree,
    '锻石场': quarry,
    '农田': paddy,
    '伙房': kitchen,
    '玄铁矿': mine,
    '药田': herb_garden,
    '鱼池': fish_pond,
    '制药坊': apothecary,
    '洗髓池': marrow_pool,
    '雕刻堂': carving_hall,
    '炼丹炉': alchemy_furnace,
    '勘地司': survey_office,
    '观天司': observatory,
    '炼丹殿': alchemy_hall,
    '鸽笼': dovecote,
    '居所': dwelling,
    '哨阁': watchtower,
    '修炼台': training_platform,
    '藏经阁': library,
    '委托板': notice_board,
    '交易阁': trading_post,
    '喜阁': wedding_hall,
    '聚灵阵': spirit_array,
    '灵泉': spirit_spring,
    '玲珑塔': pagoda,
    '废弃的宗门守护石': ruined_stone,
    '废弃的宗门大殿': ruined_hall,
    '废弃的藏宝阁': ruined_treasury,
    '建造中的建筑': site,
    '蓬莱仙岛': island,
    '蓬莱仙舟': fairy_ship,
}
FORMS = {                                              # further states of buildings
    '农田_成熟': partial(paddy, True),
    **{'宗门守护石_%d' % form: partial(guardian_stone, form) for form in range(1, 6)},
    **{'宗门大殿_' + layer: partial(sect_hall, layer) for layer in '底中前'},
}
HOUSES = {
    '工坊_木': partial(workshop, SLATE, 'jade', AXE, logs),
}
FENCES = {'Sprites/建筑中/%s%s' % (name, '_带凳子' * bench): partial(fence, name, bench)
          for name in ('一格', '两格', '三格', '下角', '上角', '左角', '右角') for bench in (False, True)}
SHOP = {'PrefabLibrary/建筑/' + name: partial(shop_picture, name) for name in BUILDINGS}

PICTURES = {**BUILDINGS, **FORMS, **HOUSES, **FENCES, **SHOP}
