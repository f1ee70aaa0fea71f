// The releases of "PrefabLibrary/skillReleases", each named as its template.
#pragma once

#include "engine/reflect/enumeration.h"

// Spells each kind of release as a value that SkillReleasePool takes as its key; entry and
// template share one name, so a renamed entry needs its template renamed too.
// ReleaseTargetSkillRelease swaps the first, customSkillRelease, for targetSkillRelease.
ENUM(SkillReleasePrefabName, customSkillRelease, targetSkillRelease, arrowTargetSkillRelease, bulletSkillRelease,
     金剑SkillRelease, 飞剑SkillRelease, moveTargetSkillRelease, 毒击SkillRelease, 圣击SkillRelease, 雷击SkillRelease,
     碎石拳SkillRelease, 火球术SkillRelease, 木穿千孔SkillRelease, 流星箭雨SkillRelease, 狐火幽SkillRelease,
     高阶弓法SkillRelease, 万剑归宗SkillRelease, 虎力大仙SkillRelease, 默认攻击SkillRelease, 饕餮大嘴技能SkillRelease,
     青莲剑歌SkillRelease, 玄冥寒掌SkillRelease, 连珠箭SkillRelease, 高阶术式SkillRelease, 蓬莱丸SkillRelease,
     陨石术SkillRelease, 极金剑气SkillRelease, 万箭齐发SkillRelease, 落日弓SkillRelease, 白泽逐月SkillRelease,
     天降剑气SkillRelease, 千穿百孔SkillRelease, 震天拳SkillRelease, 天雷灭世SkillRelease, 年兽SkillRelease,
     角色面朝方向造成范围伤害SkillRelease)
