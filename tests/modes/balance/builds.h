// Disciples to measure the fights by: what a sect may have made of them at a given realm and level.
#pragma once

#include "battle/fight/fighters.h"
#include "battle/skill.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/character_data.h"
#include "disciples/raising/books.h"

// Bare: a commoner who was only fed pills. Usual: what a sect has when it gets that far. Best: all that can be bought.
ENUM(Build, Bare, Usual, Best)

inline void Inherit(CharacterData& disciple, CharacterData& born, float factor = 1) {
  for (PropertyType type : CharacterData::growing) {
    disciple.SetPropertyBaseValue(type, born.GetPropertyBaseValue(type) * factor);
    disciple.propertiesDict[type].AddPropertyPrepOffset("觉醒", {});  // of the stars that he had
  }
  disciple.灵根 = born.灵根;
}

// One that suits his gifts and heals nobody, of that rank or the next below.
inline Books::Book BookFor(CharacterData& disciple, int slot, int rank, int level, Random& random) {
  const 技能类型 kind = Books::KindOfSlot(slot);
  const DamageType suited = disciple.Spirit() > disciple.Attack() ? DamageType::神识 : DamageType::物理;
  for (; rank > 0; --rank) {
    const Skill* skill = Fighters::PickSkill(random, [&](const Skill& s) {
      return s.能否被抽取 && s.技能类型 == kind && s.quality == rank &&
             (kind == 技能类型::被动 || (s.damageType == suited && s.aiArgs.targetType != 敌人检索::所有友方));
    });
    if (skill) return Book(skill->object().name, level);
  }
  return nullptr;
}

inline void Fit(CharacterData& disciple, Build build, int realm, int level, Random& random) {
  struct Means {
    int quality, stars, books, bookRank, bookLevel;
    float enchanted;  // on all four attributes
  };
  const int rank = std::min(1 + realm / 2, 4);
  const Means means[] = {
      {0, 0, 1, 1, 1, 1},
      {rank, (realm + 1) / 2, 2 + realm / 3, rank, 2 * realm, 1 + 0.04f * static_cast<float>(std::max(realm - 2, 0))},
      {4, CharacterData::MaxAwakeningLevel, 4, 5, Books::MaxLevel(), 1.5f}};
  const Means& has = means[static_cast<size_t>(build)];

  const auto quality = static_cast<角色品质>(has.quality);
  Inherit(disciple, *BodyManager::CreateBodyCharacterData(random, BodyType::Man, {}, quality, {}, {}, 0),
          has.enchanted);
  disciple.stage.stageNum = static_cast<境界>(realm);
  disciple.stage.level = level;
  disciple.AwakeningLevel = has.stars - 1;
  disciple.stage.Calculation();
  disciple.AwakeningUpgrade();
  for (int slot = 0; slot < 4; ++slot)
    disciple.ReplaceSkillData(
        slot, slot < has.books ? BookFor(disciple, slot, has.bookRank, has.bookLevel, random) : nullptr);
}
