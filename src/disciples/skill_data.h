// A skill book: which skill, how far it is learnt, and what was enchanted into it. The object itself is moved between
// the slots of disciples and the store (SkillSystem); equal books are still two.
#pragma once

#include <string>
#include <vector>

#include "core/game.h"

class Skill;
enum class SkillType : int;
enum class 技能类型 : int;
enum class 灵根Type : int;

struct EnchantEffect {
  std::string name;  // a row of EnchantEffectConfig
  float value = 0;
  RECORD(EnchantEffect, name, value)

  static EnchantEffect RandomGet(Random& random);
  std::string Effect() const;                 // as players read it
  enum { Gone = -1, Ratio, Base, Cooldown };  // Gone: the game has no such row
  int Type() const;                           // one of these
};

struct SkillData {
  static constexpr int maxEnchatEffect = 5;  // whoever enchants looks to it

  std::string skillName;
  int upgrade = 1;
  std::vector<EnchantEffect> enchantEffectList;
  RECORD(SkillData, skillName, upgrade, enchantEffectList)

  Event<void(float level)> OnUpgradeChange;
  Event<void()> OnAddEnchantEffect;

  void SetUpgrade(int value);
  void AddEnchantEffect(const EnchantEffect& effect);

  // What its template says; the second value where there is none.
  const Skill* Template() const;
  技能类型 GetMyType() const;             // 技能
  SkillType GetMySkillType() const;       // 无类别功法
  Picture* GetMySkillTypeSprite() const;  // none
  灵根Type Get灵根Type() const;           // 无
  int GetQuality() const;                 // 1
  Picture* GetMyIcon() const;             // none
};
