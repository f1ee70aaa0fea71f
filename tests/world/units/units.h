// Units made from the game's own templates, with plain numbers.
#pragma once

#include "battle/battle.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/character_data.h"
#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "world/units/body_animator.h"

// Every factor is neutral, and it has no element.
inline std::shared_ptr<CharacterData> PlainRecord(float health = 1000) {
  // A new record at each call, so tests may change it freely.
  auto record = std::make_shared<CharacterData>();
  record->灵根 = 灵根Type::无;
  record->skinData.bodyType = BodyType::Animal;
  record->SetPropertyBaseValue(PropertyType::最大生命, health);
  using enum PropertyType;
  // These are factors, so 1 leaves a result as it is.
  for (PropertyType type : {移动速度, 攻击速度, 会心倍率, 无类别功法, 剑类功法, 枪类功法, 弓类功法, 拳类功法, 术类功法,
                            终极功法冷却, 基础功法冷却, 克制伤害, 被克制伤害, 非克制关系伤害, 伤害减免})
    record->SetPropertyBaseValue(type, 1);
  return record;
}

inline Body* Beast(std::shared_ptr<CharacterData> record = PlainRecord(), const std::string& kind = "野猪") {
  Body* body = clone(*Resources::loadTemplate<Body>("Prefabs/Body/" + kind));
  // Keeps the beast out of the save, where it would come back after a restart.
  body->NeverSave();
  body->SetData(record);
  // With an inactive battle, attacks would cost no health.
  body->battle()->SetActive(true);
  return body;
}

// Empty when no animation is playing, so a comparison fails instead of reading through a null
// entry.
inline std::string Playing(const Body& body) {
  const FigureEntry* entry = body.animator()->GetCurrentSkeletonAnimation()->current();
  return entry ? entry->name() : "";
}

inline HeroState StateOf(const Body& body) { return body.battle()->currentState(); }
