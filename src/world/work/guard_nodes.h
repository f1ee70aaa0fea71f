// The fight on the sect's own land: a sentry goes for an intruder, the intruder turns on him, and a sentry who falls is
// carried to his watchtower to heal.
#pragma once

#include <vector>

#include "core/time/countdown.h"
#include "world/units/bodies.h"
#include "world/work/work_ai_node.h"
#include "world/work/work_build.h"

class EnemyThreatWorkingSpace;
class Skill;
enum class MovingState : int;
enum class 敌人检索 : int;

// What both sides do alike: they hold one skill for a while, then take the ultimate if it is ready.
class FightingAINode : public WorkAINode {
 public:
  using WorkAINode::WorkAINode;

  int useSkillIndex = 0;
  Ref<Skill> UsingSkill() const;

 protected:
  void ChooseSkill();

  Countdown changeSkillInterval{1};
  Bodies targets_;  // the latest answer of GetTarget; kept for its memory
};

// Takes a free place around an intruder, a boss first, else the nearest, and fights him from there.
class DefaultAttackEnemyWorkAINode : public FightingAINode {
 public:
  using FightingAINode::FightingAINode;

  // The numbers are those of the triggers of speech.
  enum class Remark { 发现妖兽 = 10601, 发现头目 = 10701, 消灭妖兽 = 10801 };
  static inline Event<void(Body* sentry, Remark)> mOnRemark;

  Ref<EnemyThreatWorkingSpace> enemyThreatWorkingSpace;

  MovingState ReSetMove(const EnemyThreatWorkingSpace& place);
  const Bodies& GetTarget(敌人检索 enemySearch);  // good until the next call

  bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) override;
  void EnterWork(WorkingSpace* workingSpace) override;
  WorkState MovingUpdate() override;
  void StartWork(WorkingSpace* workingSpace) override;
  WorkState WorkingUpdate() override;
  void ExitWork() override;

 private:
  EnemyThreatWorkingSpace* BestPlace(const EnemyThreatWorkingSpace* previous) const;
  bool FightIsOver() const;
  void RemarkOnArrival();
  void RemarkOnKill(Body*);
  WorkState HoldSkill();
  WorkState ChangeSkill();

  bool 移动中_ = false;
  bool listedHim_ = false;  // it was this node that put the sentry into the map's list
  Ref<Body> watched_;       // the intruder of this battle, whose death he will remark on
};

class TrainingMapBattleWorkAINode : public DefaultAttackEnemyWorkAINode {
 public:
  using DefaultAttackEnemyWorkAINode::DefaultAttackEnemyWorkAINode;
  void ExitWork() override;
};

// An intruder fights back against those who stand in the places around him. A boss lets them come.
class EnemyDefenseAINode : public FightingAINode {
 public:
  using FightingAINode::FightingAINode;

  bool IsAnyTypeBoss = false;

  // Both are good until the next call of either.
  const Bodies& AllEnemies();  // his attackers, nearest first
  const Bodies& GetTarget(敌人检索 enemySearch);
  void Provoke(WorkingSpace* attackersPlace);  // he drops what he does and turns

  void OnAdd() override;
  bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) override;
  void EnterWork(WorkingSpace* workingSpace) override;
  WorkState MovingUpdate() override;
  WorkState WorkingUpdate() override;

 private:
  WorkState StrikeInReach();
};

// Keeps a fallen sentry from being destroyed: a puppet carries him in, and a minute later he is whole again.
class DeathSelfHealingAINode : public WorkAINode {
 public:
  enum class Progress { 正常活着, 死亡播放人偶动画, 人偶移动到哨阁动画, 恢复生命 };
  static constexpr std::string_view 恢复中 = "恢复中...";

  DeathSelfHealingAINode(Worker* worker, int priority, Map* map, float stopDistance);

  float stopDistance;
  Progress progress = Progress::正常活着;
  WorkBuildRef watchtower;
  float recoverTimer = 0, recoverTimeMax = 60;

  void PlayAnim();
  void RecoverSpeedUp(float seconds);

  bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) override;
  void EnterWork(WorkingSpace* workingSpace) override;
  WorkState MovingUpdate() override;
  WorkState WorkingUpdate() override;
  void ExitWork() override;
  void OnRemove() override;
  bool IsRecovering() const override { return true; }

 private:
  WorkBuild* Post() const;  // the watchtower on which he serves
  void TakeUp();
  void GetUp();

  Ref<Body> body_;  // outlives the sentry's worker
  EventToken keepsHim_;
  bool moving_ = false;
};
