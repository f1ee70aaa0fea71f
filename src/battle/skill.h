// What every kind of skill has in common. As a template it is what windows, draws and shops show; on a unit it is bound
// to a skill book and keeps the cooldown.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/damage.h"
#include "core/kro_behaviour.h"
#include "core/time/countdown.h"
#include "disciples/property.h"
#include "world/units/bodies.h"

struct SkillData;

ENUM(SkillType, 无类别功法 = 10, 剑类功法, 枪类功法, 弓类功法, 拳类功法, 术类功法)
ENUM(技能类型, 攻击, 技能, 被动)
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
  bool 有自己的释放UI特效 = false;

  // On a unit
  Ref<Body> self;
  int myIndex = 0;                       // its slot
  std::shared_ptr<SkillData> skillData;  // a placeholder until OnInit; none on a template
  Countdown cd;
  bool isSkillDown = false;  // kept by the unit

  const std::string& SkillName() const;
  float holdingTime() const { return std::min(cd.interval, aiArgs.holdingTime); }
  float Value() const;  // CalculateDamage at the level of its book
  void FlushCDInterval();

  // What a book adds to the attributes of whoever has it in that slot, with a unit or without: its enchantments.
  virtual std::vector<NamedOffset> Offsets(const SkillData& book, int slot) const;

  // Overriding ones call these as well.
  virtual void OnInit(const std::shared_ptr<SkillData>& data);
  virtual void OnAdd(int index, Body* body);
  virtual void OnRemove();
  virtual void CopyFrom(const Skill* source);

  // What a kind does. Passive ones do none of it.
  virtual void OnSkillDown(const Bodies& /*targets*/) {}
  virtual void OnSkillHold(const Bodies& /*targets*/) {}
  virtual void OnSkillUp() {}
  virtual void CreateSkillRelease(float /*damage*/) {}
  virtual void EnterBattle() {}
  virtual void OnUpGradeChange(float /*level*/) {}
  virtual float CalculateDamage(int level) const { return defaultValue + upgradeValue * static_cast<float>(level - 1); }
  virtual std::string Description(int level) const { return format(describe, CalculateDamage(level)); }

  void onWake() override;
  void onDestroy() override;
};
