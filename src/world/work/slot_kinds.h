// The five kinds of work slot. Each asks its building through a small interface that the building derives from:
//
//   class Factory : public Building, public ProductionWork { ... };
//   SetWorkingSpaces({std::make_shared<FactoryWorkingBuildingSpace>(*this, *this)});
#pragma once

#include "core/time/countdown.h"
#include "world/work/working_space.h"

class Body;
class Enemy;
class ItemSO;

class ProductionWork {
 public:
  virtual bool HasUnfinishedJob() = 0;
  virtual bool MakesProcessedGoods() = 0;  // the first output of some unfinished job is a 加工品
  // Fills the unfinished jobs in order; answers how many of the seconds they took.
  virtual float SpendWork(float seconds) = 0;
};

class RestorationWork {
 public:
  virtual float WorkNeeded() = 0;  // needTime
  virtual float WorkDone() = 0;    // buildTimer
  virtual void AddWork(float seconds) = 0;
  virtual bool IsDebris() const { return false; }
};

class TrainingWork {
 public:
  virtual int ExpPerMinute() = 0;  // at its level
};

class GuardWork {
 public:
  virtual void AddDropItem(const ItemSO* item, int count) = 0;
};

// Work that gathers frame by frame and is done in steps of one second.
class MeteredWorkingBuildingSpace : public WorkingBuildingSpace {
 public:
  using WorkingBuildingSpace::WorkingBuildingSpace;

  float rightInterval = 1;
  float rightTimer = 0, moodDownTimer = 0, expAddTimer = 0;

  virtual bool HasJob() = 0;

  bool CanWork(Worker* wantWork) override;
  void StartWork(WorkAINode* node) override;
  bool DoWorkUpdate(float rightTime, float moodDownTime, float expAddTime) override;
  float FrameTime() const override { return TimeMode::NotZeroDeltaTime(); }

 protected:
  virtual bool StepIsDue() const { return rightTimer > rightInterval; }
  // False when nothing came of it: mood and experience wait for the next step.
  virtual bool DoWorkTimeRight(float time, float moodDown, float exp) = 0;
  bool WorkerHoldsOut() const;  // true without one
};

class FactoryWorkingBuildingSpace : public MeteredWorkingBuildingSpace {
 public:
  FactoryWorkingBuildingSpace(WorkBuild& fromBuild, ProductionWork& factory)
      : MeteredWorkingBuildingSpace(fromBuild, WorkingSpaceType::生产), selfFactory(factory) {}

  bool HasJob() override;
  float WorkRightTime() override;
  void ApplyOfflineEarnings(float rightTime, float moodDownTime, float expAddTime) override;

 private:
  bool DoWorkTimeRight(float time, float moodDown, float exp) override;
  ProductionWork& selfFactory;
};

class AbandonedBuildingWorkingBuildingSpace : public MeteredWorkingBuildingSpace {
 public:
  AbandonedBuildingWorkingBuildingSpace(WorkBuild& fromBuild, RestorationWork& ruin);

  // A site has got its slot: time for the countdown above it.
  static inline Event<void(WorkBuild*)> mOnShowBuildHint;

  bool HasJob() override;
  float WorkRightTime() override;
  void EnterWork(WorkAINode* node) override;
  void ApplyOfflineEarnings(float rightTime, float moodDownTime, float expAddTime) override;
  int WorkerOrder(int own) const override;

 private:
  bool DoWorkTimeRight(float time, float moodDown, float exp) override;
  RestorationWork& SelfAbandonedBuilding;
};

class TraningPlatformWorkingBuildingSpace : public MeteredWorkingBuildingSpace {
 public:
  TraningPlatformWorkingBuildingSpace(WorkBuild& fromBuild, TrainingWork& platform)
      : MeteredWorkingBuildingSpace(fromBuild, WorkingSpaceType::修炼), trainingPlatform(platform) {}

  // In a minute, before the trainee's own modifiers.
  static float GetWorkAddExpTime(TrainingWork& platform, const Worker* trainee);

  bool CanWork(Worker* wantWork) override;
  bool HasJob() override;  // not when there is real work to do
  float WorkRightTime() override;
  float WorkAddExpTime() override;
  void StartWork(WorkAINode* node) override;
  void ExitWork() override;
  void ApplyOfflineEarnings(float, float moodDownTime, float expAddTime) override { Charge(moodDownTime, expAddTime); }
  int WorkerOrder(int own) const override { return own + 15; }

 private:
  bool StepIsDue() const override { return rightTimer >= rightInterval; }
  bool DoWorkTimeRight(float time, float moodDown, float exp) override;
  TrainingWork& trainingPlatform;
  Countdown findBuilding{10};
  float owedExp_ = 0;  // less than 1
};

// Who is on duty stays in the slot, while a second worker on the same unit patrols, fights and eats.
class WatchtowerWorkingSpace : public WorkingBuildingSpace {
 public:
  static constexpr std::string_view WatchtowerWorker = "WatchtowerWorker";

  WatchtowerWorkingSpace(WorkBuild& fromBuild, GuardWork& watchtower)
      : WorkingBuildingSpace(fromBuild, WorkingSpaceType::哨阁), watchtower(watchtower) {}

  Ref<Worker> watchtowerWorker;  // that second one

  bool CanWork(Worker* wantWork) override;
  void StartWork(WorkAINode* node) override;
  void ExitWork() override;
  bool DoWorkUpdate(float rightTime, float moodDownTime, float expAddTime) override;
  void ApplyOfflineEarnings(float, float, float) override {}
  void MOnMakeKill(Body* killer, Body* deathBody);

 private:
  GuardWork& watchtower;
};

// One of the places around an intruder from which he is fought.
class EnemyThreatWorkingSpace : public WorkingSpace {
 public:
  EnemyThreatWorkingSpace(Body* selfBody, int myIndex);

  Ref<Body> selfBody;
  Ref<Enemy> selfEnemyComponent;
  int myIndex;

  Vec3 worldWorkPosition() const { return fromParent->position(); }
  std::vector<Ref<Body>> AllEnemies() const;  // who fights him, from any of his slots

  bool CanWork(Worker* wantWork) override;
  void StartWork(WorkAINode* node) override;
  bool DoWorkUpdate(float, float, float) override { return true; }
  void ApplyOfflineEarnings(float, float, float) override {}
};
