// What a skill throws into the world: an object from the pool with trigger colliders, which carries the damage and the
// callbacks of one cast and hits every enemy it touches, each once in a trigger interval, until its time is over.
#pragma once

#include <limits>
#include <vector>

#include "battle/target.h"
#include "core/kro_behaviour.h"
#include "core/time/countdown.h"
#include "core/time/repeat_check.h"

class Character;
class CustomSkillRelease;
enum class SkillReleasePrefabName : int;

ENUM(DamagePropertyType, TriggerOnly)

// All that a skill says about one release. Any callback may be left out.
struct CustomSkillReleaseData {
  int camp = 0;
  Ref<Body> fromBody;
  Ref<Character> fromCharacter;
  Ref<Skill> fromSkill;
  float damage = 0;
  std::vector<DamagePropertyType> damagePropertyTypes;
  DamageType damageType = DamageType::物理;
  float pauseFrame = 0;
  int death = 0;  // the depth: how many hits led to this one
  ::真实伤害类型 真实伤害类型 = ::真实伤害类型::普通伤害;
  Callback<void(Body*)> onTriggerEnemy;
  Callback<void(Body*, const DamageMessage&)> onAttackEnemy;
  Callback<void(Body*)> onTriggerFriend;
  Callback<void(Body*, SkillRelease*)> onAttackFriend;
  Callback<void(IHealth*, SkillRelease*)> effectFuncOnAttackEnemy;
  Callback<void(IHealth*)> effectFuncOnTriggerEnemy;
  Callback<void(IHealth*)> soundEffectFuncOnAttackEnemy;
  Callback<void(CustomSkillRelease*)> soundEffectOnRelease;
  Callback<void()> onDown;
  Ref<Object> parent;
  Vec3 worldPosition;
  float lifeTime = 0;
  float triggerInterval = 0;  // 0: everybody is hit once
  Callback<void(CustomSkillRelease*)> triggerBuildAction;
  SkillReleasePrefabName skillReleasePrefabName{};
  Vec3 scale{1, 1, 1};
};

struct BoxTriggerData {
  Vec3 offset, size;
};

class SkillRelease : public KroBehaviour {
  CLASS(SkillRelease, KroBehaviour)
 public:
  static constexpr const char* library = "PrefabLibrary/skillReleases";

  int poolMaxSize = 8;

  bool isLeap = false;  // out in the world
  Vec3 positionDelta;   // since the last frame
  float lifeTime = 0;
  Countdown timeCountdown{1};
  RepeatCheck<Ref<Body>> repeatCheck;

  int camp = 0;
  Ref<Body> fromBody;
  Ref<Character> fromCharacter;
  Ref<Skill> fromSkill;
  int depth = 0;
  std::vector<DamagePropertyType> damagePropertyTypes;
  float damage = 0;
  DamageType damageType = DamageType::物理;
  灵根Type 灵根 = 灵根Type::无;
  float interval = std::numeric_limits<float>::max();
  ::真实伤害类型 真实伤害类型 = ::真实伤害类型::普通伤害;

  Callback<void(Body*)> onTriggerEnemy, onTriggerFriend;
  Callback<void(Body*, SkillRelease*)> onAttackFriend;
  Callback<void(Body*, const DamageMessage&)> onAttackEnemy;
  Callback<void()> onDown;  // once

  void InitMainValue(const CustomSkillReleaseData& data);  // who sends it, what it deals, its interval and scale
  // By the pool: ends an earlier use and begins a new one. The object is still inactive afterwards.
  virtual void Leap(float timeLength);
  virtual void Down();
  void BaseUpdate();

  void onFrame() override { BaseUpdate(); }

 protected:
  template <class Act>
  void EachCollider(Act&& act);

 private:
  Vec3 lastPosition_;
};

class CustomSkillRelease : public SkillRelease {
  CLASS(CustomSkillRelease, SkillRelease)
 public:
  double startTime = 0;
  CustomSkillReleaseData customSkillReleaseData;
  Event<void(Body*)> uGetAttack;  // just before it hits; for this use only

  virtual bool GetCanMove() const { return canMove_; }
  virtual void SetCanMove(bool canMove) { canMove_ = canMove; }
  float timeRatio() const { return static_cast<float>(Time::game() - startTime) / lifeTime; }

  virtual void Init(const CustomSkillReleaseData& data);
  void InitBox(const CustomSkillReleaseData& data, const BoxTriggerData& box);
  // True when it reached an enemy.
  virtual bool TriggerEnter2D(Collider& collider);
  bool TriggerEnterTarget(Object* target);
  void Down() override;

  static Callback<void(IHealth*)> ConvertActionRoleToHealth(Callback<void(Body*)> action);

  void onContactEnter(Collider& other) override { TriggerEnter2D(other); }
  void onContactStay(Collider& other) override { TriggerEnter2D(other); }

 private:
  bool TriggersOnly() const { return !damagePropertyTypes.empty(); }
  bool TouchEnemy(Body* enemy);
  void TouchFriend(Body* companion);

  bool canMove_ = true;
};
