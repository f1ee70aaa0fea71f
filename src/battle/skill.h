// A skill as its template describes it: what windows, draws and shops show, and what every kind of skill has in common.
#pragma once

#include <string>

#include "core/kro_behaviour.h"
#include "disciples/spirit_root.h"

namespace engine {
class Picture;
}

ENUM(SkillType, 无类别功法 = 10, 剑类功法, 枪类功法, 弓类功法, 拳类功法, 术类功法)
ENUM(技能类型, 攻击, 技能, 被动)
ENUM(DamageType, 物理, 神识)
ENUM(释放条件, 敌人进入攻击距离且冷却完毕, 冷却完毕, 无需释放)
ENUM(敌人检索, 攻击行为的敌人, 所有友方, 无需目标, 所有敌人)

// How a fighter that acts by itself uses the skill.
struct AIArgs {
  int attackDist = 1;
  释放条件 realCondition{};
  敌人检索 targetType{};
  float holdingTime = 1;
  RECORD(AIArgs, attackDist, realCondition, targetType, holdingTime)
};

class Skill : public KroBehaviour {
  CLASS(Skill, KroBehaviour)
 public:
  bool 能否被抽取 = true;
  DamageType damageType = DamageType::物理;
  SkillType skillType = SkillType::无类别功法;
  ::灵根Type 灵根Type = ::灵根Type::金;
  ::技能类型 技能类型 = ::技能类型::攻击;
  Picture* icon = nullptr;
  Picture* typeSprite = nullptr;  // of its weapon
  float atkInterval = 1;
  float 首次释放技能前CD = 4;
  int quality = 1, maxUpgrade = 20;
  float defaultValue = 0, upgradeValue = 0;  // at level 1, and what each level adds
  std::string describe;                      // with {0} for the value
  AIArgs aiArgs;

  float CalculateDamage(int level) const { return defaultValue + upgradeValue * static_cast<float>(level - 1); }
  std::string Description(int level) const { return format(describe, CalculateDamage(level)); }
};
