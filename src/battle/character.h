// A fighter: what a unit is when it comes to blows. It binds the unit's record and is the one place where health, mood
// and experience change.
//
// Listeners of u-events may still change the message; m-events come when health has changed. Get-events are raised on
// whoever is hit, Make-events on the attacker.
#pragma once

#include <memory>
#include <vector>

#include "battle/damage.h"
#include "battle/effects/msg_float_parent.h"
#include "battle/shields.h"
#include "core/kro_behaviour.h"
#include "data/items/item_so.h"
#include "disciples/property.h"

class CharacterData;
class HealthUI;
class Personality;
class Talent;
enum class 境界 : int;

struct DropItem {
  float rate = 0;  // its weight among the others; half of the heaviest never falls
  const ItemSO* item = nullptr;
  int count = 0;
  RECORD(DropItem, rate, item, count)
};

// When a beast comes to raid the sect.
struct IntrudeData {
  int playerkingdomLevel = 1;
  float probabilityWeight = 10;
  RECORD(IntrudeData, playerkingdomLevel, probabilityWeight)
};

class Character : public KroBehaviour, public IMsgFloatParent {
  CLASS(Character, KroBehaviour)
 public:
  static constexpr int PlayerCamp = 0, EnemyCamp = 1;

  std::shared_ptr<CharacterData> data;  // on a template what its kind is born with, on a unit its own
  std::vector<DropItem> deathDrop;      // loot
  float expAward = 0;
  IntrudeData intrudeData;

  ::Shield Shield;
  bool lockHealth = false;
  std::vector<Ref<Talent>> talentInstances;  // of those that act on the unit
  std::vector<Ref<Personality>> personalityInstances;

  Event<void(AttackDamageMessage&, Body* hit)> uOnGetDamage, mOnGetDamage, uOnMakeDamage, mOnMakeDamage;
  Event<void(TrueDamageMessage&)> uOnGetTrueDamage, uOnMakeTrueDamage, mOnGetTrueDamage, mOnMakeTrueDamage;
  Event<void(float amount)> mOnRecoverHealth;
  Event<void(Character*, float health)> mOnChangeHealth;
  Event<void(float damage, float health)> mOnGetHPDamage;
  Event<void(Body* killer, Body* victim)> mOnMakeKill, mOnBeKill;  // once for each death
  Event<void()> OnSkillCDChange;
  static inline Event<void(int camp, Character*)> OnCharacterSetData;
  static inline Event<void(const CharacterData&)> mOnRise;  // a disciple, by a level or a realm

  Ref<Body> body() const;
  void SetData(const std::shared_ptr<CharacterData>& record);  // heals, and makes the instances of its traits
  void ClearTalentAndPersonality();
  void DestroySelf();

  // Health
  float HealthRatio() const;
  void GetAttack(AttackDamageMessage& message, bool cmd = true);
  virtual float GetDamage(AttackDamageMessage& damageMsg);  // answers the health and shield that it cost
  // Past defence, elements and shields. Answers the health that it cost.
  float GetTrueDamage(Body* fromBody, BuffID buffType, float damage, 真实伤害类型 type);
  void RecoverHealth(float recoverHealth, bool showMsgFlat);
  void SetHealth(float health);  // unbounded
  void MaxHealth(bool showUI);
  void MaxHealthAndMaxMood();

  Ref<HealthUI> healthUI();  // the bar over its head, taken on first use
  void ShowHealthUI();
  void HideHealthUI();

  // Mood and growth
  void MoodDown(float downRightTime);
  void MoodUp(float upValue);
  void StageAddExp(float addValue);
  void StageAddNum();
  void AwakeningUpgrade(int level);
  void LevelOrStageNumChange(int level, 境界 stageNum);

  // Attributes. Unlike the record's own, these keep health within its maximum and cooldowns up to date.
  float GetPropertyBaseValue(PropertyType type) const;
  float GetPropertyValue(PropertyType type) const;
  bool HasPropertyPrepOffset(PropertyType type, std::string_view name) const;
  void AddPropertyPrepOffset(PropertyType type, std::string_view name, const MyVector5& offset);
  void UpdatePropertyPrepOffset(PropertyType type, std::string_view name, const MyVector5& offset);
  void AddValuePropertyPrepOffset(PropertyType type, std::string_view name, const MyVector5& addValue);
  void RemovePropertyPrepOffset(PropertyType type, std::string_view name);
  bool HasPropertyTempOffset(PropertyType type, std::string_view name) const;
  void AddPropertyTempOffset(PropertyType type, std::string_view name, const MyVector5& offset);
  void UpdatePropertyTempPrepOffset(PropertyType type, std::string_view name, const MyVector5& offset);
  void RemovePropertyTempOffset(PropertyType type, std::string_view name);

  void onFieldsRead() override;
  void onWake() override;
  void onDestroy() override { Unbind(); }

 private:
  float Formula(const AttackDamageMessage& damageMsg) const;
  void DieIfSpent(const Ref<Body>& killer);
  void Unbind();
  void HealToFull();
  void AfterOffset(PropertyType type, bool boundHealth);

  mutable Ref<Body> body_;
  Ref<HealthUI> healthGUI_;
  float tempAddValue = 0;  // experience below 1
  bool dying_ = false;     // while the kill is being told
};
