/*
 * Builds a new beast record from its kind and picks random elements. Identity and rank come from
 * the arguments, the first group of attributes from the kind's own record, and the second group
 * starts at 1. Health is filled once those are in, and the kind's skills take the slots from 0 in
 * their listed order.
 */
#include "battle/fight/enemy_manager.h"

#include "battle/character.h"
#include "core/other_tool.h"
#include "data/saves/player_data.h"
#include "disciples/character_data.h"
#include "world/units/body_kinds.h"

EnemyManager::Record EnemyManager::CreateRandomCharacterData(const Animal& kind, 境界 stageNum, int level,
                                                             灵根Type 灵根) {
  const CharacterData& born = *kind.characterData();
  auto record = std::make_shared<CharacterData>(PlayerData::GetOnlyPrefID());
  record->BodyName = kind.bodyName();
  record->skinData.bodyType = BodyType::Animal;
  // Only this kind draws a skin, so two of its records can look different.
  if (record->BodyName == "帝江") record->skinData.animalSkinData.skinName = OtherTool::RandomPick(帝江皮肤);
  record->camp = Character::EnemyCamp;
  record->灵根 = 灵根;
  record->stage.stageNum = stageNum;
  record->stage.level = level;
  record->GrowthRatio = born.GrowthRatio;
  record->GrowthRatio_level = born.GrowthRatio_level;

  using enum PropertyType;
  for (PropertyType type : {最大生命, 攻击, 防御, 会心, 神识, 会心倍率, 魅力值, 效果抵抗, 效果命中})
    record->SetPropertyBaseValue(type, born.GetPropertyBaseValue(type));
  for (PropertyType type :
       {移动速度, 修炼速度, 建造速度, 攻击速度, 生产速度, 无类别功法, 剑类功法, 枪类功法, 弓类功法, 拳类功法, 术类功法,
        克制伤害, 被克制伤害, 非克制关系伤害, 心情下降速度, 伤害减免, 基础功法冷却, 终极功法冷却})
    record->SetPropertyBaseValue(type, 1);
  // This has to follow the loops above: before them the new record lacks its kind's 最大生命.
  record->Health = record->MaxHealth();

  for (int slot = 0; const std::string& name : kind.skillNames)
    record->ReplaceSkillData(slot++, std::make_shared<SkillData>(SkillData{.skillName = name}));
  return record;
}

灵根Type EnemyManager::Random灵根Type() { return Random灵根Type(sharedRandom()); }
灵根Type EnemyManager::Random灵根Type(Random& random) {
  using enum 灵根Type;
  return OtherTool::RandomPick(std::array{金, 木, 水, 火, 土}, random);
}
