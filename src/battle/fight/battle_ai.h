// What makes a unit fight by itself: it walks up to the nearest living enemy and casts what is ready. The ultimates of one
// side take turns, so that each can be seen.
#pragma once

#include <vector>

#include "core/time/countdown.h"
#include "world/units/bodies.h"

class Map;
class Skill;
enum class HeroState : int;
enum class 敌人检索 : int;

class BattleAI : public Component {
  CLASS(BattleAI, Component)
 public:
  static constexpr float distanceThreshold = 0.4f;  // one step of a skill's reach
  static inline Ref<BattleAI> 正在使用大招的玩家角色, 正在使用大招的敌人角色;

  bool isPlayerBody = false;
  Ref<Map> map;
  Ref<Body> self;
  Countdown findEnemy{0.1f};
  int useSkillIndex = 0;
  Countdown useSkillInterval{1};
  Ref<Body> currentTarget;
  float colliderSize = 1;  // of the unit's own width, while it fights
  float distance = 0;      // to the target, as last measured
  float relaxTime = 0;     // seconds in which it does nothing

  BattleAI* Init(Body* body, Map* map, bool isPlayerBody, float colliderSize);

  Skill* UsingSkill() const;
  Bodies GetEnemys() const;  // the living, nearest first
  Bodies GetFriends() const;
  const Bodies& GetTarget(敌人检索 enemySearch);  // good until the next call
  float StopDis() const;

  bool 能否使用大招() const;
  Routine 使用大招(float lifeTime, bool isPlayerBody);

  void onEnable() override;
  void onPhysics() override;
  void onFrame() override;
  void onDisable() override;
  void onDestroy() override;

 protected:
  void KeepFooting();  // at each physics step: nobody is shoved over the edge of the ground

 private:
  static Ref<BattleAI>& LockOf(bool isPlayerBody) {
    return isPlayerBody ? 正在使用大招的玩家角色 : 正在使用大招的敌人角色;
  }
  const Bodies& Own() const;
  const Bodies& Others() const;
  Body* NearestEnemy() const;
  void ListEnemies(Bodies& list) const;
  bool UltimateIsReady() const;
  void NoteProgress();
  void CastNext();
  void ScaleCollider(float factor);
  void OnSkillRelease(Body*, Skill* skill, const std::string&, float animLifeTime, float);
  void OnStateChange(HeroState, HeroState now);

  RoutineHandle lockRoutine;
  Bodies targets_;
  Vec3 footing_;  // where it stood a step ago
  Ref<Body> approached_;
  float heldAt_ = 0, heldFor_ = 0;  // the distance that it does not get below, and the seconds that it has tried
};
