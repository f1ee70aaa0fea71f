"""All buildings by name, and small pictures of some.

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


# --- small pictures -----------------------------------------------------------------------------------------------

# Free margins of the drawings on their canvases (left, top, right, bottom), so that the small picture fits.
MARGINS = {
    '灵树': (56, 28, 52, 64),
    '雕刻堂': (136, 68, 92, 84),
    '修炼台': (84, 80, 76, 52),
    '委托板': (60, 20, 60, 56),
    '建造中的建筑': (48, 48, 48, 36),
}


def small_picture(name):
    """The building alone, fitted into 160 x 160, with bolder ink."""
    art = BUILDINGS[name]()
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
SMALL = {'PrefabLibrary/建筑/' + name: partial(small_picture, name) for name in MARGINS}

PICTURES = {**BUILDINGS, **FORMS, **HOUSES, **FENCES, **SMALL}
