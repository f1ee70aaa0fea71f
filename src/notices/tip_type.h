// The places that a 前往 button can lead to, and the way to ask for one from below the HUD.
#pragma once

#include "core/game.h"

// Buildings bear the names of their templates.
ENUM(TipType, 交易阁, 宗门通行证, 商城默认, 商城灵石, 商城补天石, 商城礼包, 商城高级, 商城特权卡, 委托板, 秘境,
     功法特训, 弟子招募, 生产建筑, 下山历练, 商城金丝绸, 指定工厂, 灵树 = 1001, 锻石场, 玄铁矿, 洗髓池, 鱼池, 农田,
     药田, 伙房, 制药坊, 炼丹炉 = 10010, 雕刻堂, 勘地司, 观天司, 炼丹殿, 哨阁 = 11001)

// The HUD hears it.
inline Event<void(TipType)> OnGoToTip;
