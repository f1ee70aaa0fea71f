// What travels with a blow: its messages, and the five elements.
#pragma once

#include "disciples/spirit_root.h"

class Body;
class Skill;

ENUM(DamageType, 物理, 神识)
ENUM(真实伤害类型, 普通伤害, 毒, 火, 特殊)
ENUM(MissDamage, no, dodge, sneak, selfHitMiss)
ENUM(克制关系, 无, 克制, 被克制)
ENUM(BuffID, none = -1, 中毒, 击飞, 燃烧, 眩晕, 定身, 神光护体, 琴瑟和鸣)

struct DamageMessage {
  float damage = 0;  // as the release carried it
  DamageType damageType = DamageType::神识;
  float finalDamage = 0;  // after the formula; once the hit is over, the health and shield that it cost
  bool isCrit = false;
  Vec3 position;  // the head of whoever is hit
  Ref<Body> fromBody;
  Ref<Skill> fromSkill;
  int depth = 0;
  ::真实伤害类型 真实伤害类型 = ::真实伤害类型::普通伤害;
  float interval = 0;
  灵根Type 灵根 = 灵根Type::无;  // of the skill
};

struct AttackDamageMessage : DamageMessage {
  MissDamage missDamage = MissDamage::no;
};

// One tick of poison or fire.
struct TrueDamageMessage {
  float damage = 0;
  BuffID buffID = BuffID::none;
  Ref<Body> fromBody, getDamageBody;
  ::真实伤害类型 真实伤害类型 = ::真实伤害类型::普通伤害;

  Vec3 position() const;
};

struct 灵根属性克制 {
  // 1 when either side has no element.
  static float GetPropertyDamageMulti(灵根Type attackBody, 灵根Type getDamageBody, 克制关系& relation);
};
