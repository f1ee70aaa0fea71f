// The effects of "PrefabLibrary/GraphicEffect", each named as its template.
#pragma once

#include "engine/reflect/enumeration.h"

// Names the graphic effects as values with reflected names. A loader such as LoadTemplateLibrary
// looks the name of a template up in an enumeration and uses the value as index into its list, so
// entry and template must be named alike: a template without an entry is left out, and an entry
// without a template keeps an empty place.
ENUM(GraphicEffectName, hitDefault, recoverEffect, skyStoneEffect, 天降剑气Effect, 山崩地裂Effect, 千穿百孔Effect,
     starEffect, 基础拳法SelfEffect, 进阶拳法SelfEffect, 高阶拳法SelfEffect, 天阶拳法SelfEffect, 基础剑法SelfEffect,
     进阶剑法SelfEffect, 高阶剑法SelfEffect, 天阶剑法SelfEffect, 基础枪法SelfEffect, 进阶枪法SelfEffect,
     高阶枪法SelfEffect, 天阶枪法SelfEffect, 进阶弓法SelfEffect, 高阶弓法SelfEffect, 天阶弓法SelfEffect,
     高阶弓法脚底特效, 天阶弓法脚底特效, 基础术式手部特效SelfEffect, 进阶术式手部特效SelfEffect,
     高阶术式手部特效SelfEffect, 天阶术式手部特效SelfEffect, 高阶术式脚底特效SelfEffect, 天阶术式脚底特效SelfEffect,
     基础飞剑击中效果, 进阶飞剑击中效果, 高阶飞剑击中效果, 天阶飞剑击中效果, FlashEffect, 基础飞剑手部特效SelfEffect,
     进阶飞剑手部特效SelfEffect, 高阶飞剑手部特效SelfEffect, 天阶飞剑手部特效SelfEffect, 高阶飞剑脚底特效SelfEffect,
     天阶飞剑脚底特效SelfEffect, 毒击中特效, 土崩Default, 驱岩为甲Default, 仙人宝藏法阵特效, 仙人宝藏脚底特效,
     仙人宝藏打击特效, 菩提锤特效, 焚炎大爆炸特效, 焚炎大爆炸脚底特效, 黑洞引力特效, 焚炎大爆炸身上特效, 原始之力特效,
     金球Effect, 木球Effect, 水球Effect, 火球Effect, 土球Effect, 盘古斧特效, starBoomEffect, 素女技能脚底特效SelfEffect)
