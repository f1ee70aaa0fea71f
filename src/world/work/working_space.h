// A work slot: a place at which one worker at a time is busy, in a building or around an intruder. Its owner holds it by
// std::shared_ptr, everybody else by Ref. The kinds: slot_kinds.h.
#pragma once

#include "world/work/work_build.h"
#include "world/work/working_space_type.h"

class WorkAINode;

class WorkingSpace : public Entity, public std::enable_shared_from_this<WorkingSpace> {
 public:
  WorkingSpace(Object* fromParent, WorkingSpaceType type) : fromParent(fromParent), type(type) {}
  virtual ~WorkingSpace() { retire(); }

  Ref<Object> fromParent;  // the building's or the intruder's
  WorkingSpaceType type;
  Ref<WorkAINode> workAINode;
  Event<void(WorkingSpace*, WorkAINode*)> OnExitWorkSpace, OnEnterWorkSpace;

  Worker* TryGetWorker() const;  // none when it is free, or its worker is gone
  bool NotWorker() const { return !TryGetWorker(); }

  virtual bool CanWork(Worker* wantWork) = 0;
  virtual void EnterWork(WorkAINode* node);  // he is on his way
  virtual void StartWork(WorkAINode* node) = 0;
  virtual void ExitWork();

  // Amounts, not rates. False when the work is over for this worker.
  virtual bool DoWorkUpdate(float rightTime, float moodDownTime, float expAddTime) = 0;
  virtual void ApplyOfflineEarnings(float rightTime, float moodDownTime, float expAddTime) = 0;

  // Per second, before the worker's own modifiers: ask Worker::WorkRate and its like for what counts.
  virtual float WorkRightTime() { return 1; }
  virtual float WorkMoodDownTime();
  virtual float WorkAddExpTime();
  virtual float FrameTime() const { return Time::delta(); }  // the seconds that this frame counts for

  // The building lists the slot, and takes it off the list.
  virtual void OnAdd(WorkBuild*) {}
  virtual void OnRemove(WorkBuild*) {}
};

class WorkingBuildingSpace : public WorkingSpace {
 public:
  WorkingBuildingSpace(WorkBuild& fromBuild, WorkingSpaceType type)
      : WorkingSpace(&fromBuild.host().object(), type), fromBuild(&fromBuild) {}

  WorkBuildRef fromBuild;
  Event<void(WorkAINode*)> OnEnterWork, OnStartWork, OnExitWork;

  int Index() const;  // among its building's; -1 when it is not one of them any more
  // The drawing order of who works here and would have this one anywhere else.
  virtual int WorkerOrder(int own) const;

  void EnterWork(WorkAINode* node) override;
  void StartWork(WorkAINode* node) override;
  void ExitWork() override;

 protected:
  void Charge(float moodDown, float exp) const;  // to whoever works here
};
