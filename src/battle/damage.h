// What travels with a blow: its messages, the shield that takes it, the five elements, and what it sees of its target.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "disciples/spirit_root.h"

class Body;
class Skill;
class SkillRelease;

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

// Amounts by source, used up in the order of their places. A new source takes the place that was freed last.
class Shield {
 public:
  float value() const { return value_; }
  void GetShield(std::string_view fromName, float value);
  void RemoveShield(std::string_view fromName);
  void GetDamage(float damage);
  void Calculation();

 private:
  struct Entry {
    std::string from;
    float amount = 0;
  };
  std::optional<size_t> Find(std::string_view fromName) const;
  void Free(size_t place);

  std::vector<std::optional<Entry>> valueList;
  std::vector<size_t> freed_;
  float value_ = 0;
};

// Layers of resistance, given by named sources and used up one by one.
class 计数层数 {
 public:
  int CurrentCount() const { return currentCount_; }
  void AddLayer(std::string_view key, int count);  // a known source keeps its size, and refills
  void UpdateCount(std::string_view key, int count);
  void RemoveLayer(std::string_view key, int count = 0);  // the whole source, whatever the count
  void Increase() { currentCount_ = std::min(currentCount_ + 1, maxCount_); }
  void Decrease() { currentCount_ = std::max(currentCount_ - 1, 0); }

 private:
  int* Find(std::string_view key);
  void Recalculate();

  std::vector<std::pair<std::string, int>> countList;
  int currentCount_ = 0, maxCount_ = 0;
};

struct 灵根属性克制 {
  // 1 when either side has no element.
  static float GetPropertyDamageMulti(灵根Type attackBody, 灵根Type getDamageBody, 克制关系& relation);
};

class IHealth {
 public:
  virtual float MaxHealth() const = 0;
  virtual float CurrentHealth() const = 0;
  virtual float CurrentShield() const = 0;
  virtual Vec3 gravityCenterPosition() const = 0;
  virtual bool isFullHealth() const { return MaxHealth() - CurrentHealth() < 0.001f; }

 protected:
  ~IHealth() = default;
};

// What a release can hit.
class IStuff {
 public:
  using GraphicEffect = std::function<void(IHealth*, SkillRelease*)>;
  using SoundEffect = std::function<void(IHealth*)>;

  virtual int Camp() const = 0;
  virtual std::optional<AttackDamageMessage> GetAttack(SkillRelease* sender, const GraphicEffect& graphicEffect,
                                                       const SoundEffect& soundEffect) = 0;

 protected:
  ~IStuff() = default;
};

// Whatever keeps a unit from acting. Known by a number, since a later one may get the address of an earlier.
class IStiffFrom {
 public:
  IStiffFrom();
  uint64_t stiffNumber() const { return number_; }

 private:
  uint64_t number_;
};
