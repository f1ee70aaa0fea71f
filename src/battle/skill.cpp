#include "battle/skill.h"

#include "engine/draw/picture.h"

REFLECT(Skill) {
  AUTHORED(能否被抽取, damageType, skillType, 灵根Type, 技能类型, icon, typeSprite, atkInterval, 首次释放技能前CD,
           quality, maxUpgrade, defaultValue, upgradeValue, describe, aiArgs);
}
