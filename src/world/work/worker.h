// A unit that acts on its own. Worker is what others call; WorkerAI picks among its nodes and steps the one in charge.
//
//   Worker* worker = body->object().add<Worker>()->Init(body, true);
//   worker->AddNode<StrollAINode>(0, map, false, 0.03f);                 // the list orders itself by priority
//   worker->DispatchWork(building, 0, LockWorkSpaceType::锁定工作);      // the player's choice
#pragma once

#include <memory>
#include <vector>

#include "core/collections/func_list.h"
#include "core/time/countdown.h"
#include "world/work/work_ai_node.h"
#include "world/work/working_space.h"

class Body;
class Skill;
enum class HeroState : int;

class WorkerAI : public Component {
  CLASS(WorkerAI, Component)
 public:
  using WorkEvent = Event<void(WorkingSpace*, Worker*)>;  // none for what needs no slot

  Ref<Worker> worker;
  Ref<WorkAINode> current;
  std::vector<std::unique_ptr<WorkAINode>> nodes;  // in the order in which they are asked
  WorkState state = WorkState::noWorkNode;
  WorkEvent mOnEnterWork, uOnEnterWork;  // first and last thing in EnterWork
  WorkEvent uOnExitWork;
  bool doingJob = false;
  WorkBuildRef lockBuilding;
  bool relax = false;                // does nothing at all
  std::string_view WorkingStateMsg;  // what windows show beside his name
  bool 被性能限制思考 = false;       // shares one search per frame with all others of his kind
  Countdown findWork{3};
  float relaxTimer = 0.2f;
  Ref<WorkingBuildingSpace> workingBuildingSpace;
  Ref<WorkingSpace> workingSpace;

  WorkerAI* Init(Worker* worker, bool 被性能限制思考);
  Body* body() const;
  void AddRelaxTime(float time) { relaxTimer += time; }

  // Of equal priorities the later one is asked first.
  void AddNode(std::unique_ptr<WorkAINode> node);
  template <class Node>
  Node* FindNode() const {
    for (const auto& node : nodes)
      if (auto* found = dynamic_cast<Node*>(node.get())) return found;
    return nullptr;
  }

  bool TryDoWalk(WorkAINode* aiNode);
  WorkingSpace* DispatchWork(WorkBuild* building, int workSpaceIndex, LockWorkSpaceType type);
  virtual void EnterWork(WorkAINode* workAINode, WorkingSpace* space);
  void ExitWork();
  void OrderUpdate();
  void WorkUpdate();

  void onFrame() override;
  void onPhysics() override;
  void onDestroy() override;

 private:
  bool MaySearch();
  void Search();
  void StepNode();
};

class Worker : public Component {
  CLASS(Worker, Component)
 public:
  Ref<WorkerAI> workerAI;
  Ref<Body> body;
  // Turn a slot's rate per second into this worker's. Traits add theirs.
  FuncList<WorkingSpace> mOnWorkMoodDownTime, mOnWorkRightTime, mOnExpAddTime;

  Worker* Init(Body* selfBody, bool 被性能限制思考);
  template <class Node, class... Args>
  Node* AddNode(int priority, Args&&... args) {
    auto node = std::make_unique<Node>(this, priority, std::forward<Args>(args)...);
    Node* added = node.get();
    workerAI->AddNode(std::move(node));
    return added;
  }
  void DestroySelf();  // with its object, which for a guard is not the unit's

  ::WorkState WorkState() const { return workerAI->state; }
  std::string BodyName() const;
  HeroState BodyState() const;
  WorkingSpace* workingSpace() const;

  // Per second in this slot, all modifiers counted.
  float WorkRate(WorkingSpace& space) const;
  float MoodDownRate(WorkingSpace& space) const;
  float ExpRate(WorkingSpace& space) const;
  bool WorkOneFrame(WorkingSpace& space) const;  // false when the work is over
  float MExpAddTime(float oldValue, const WorkingSpace&);
  float OnWorkMoodDownTime(float oldValue, const WorkingSpace&);
  bool FindJobHasMood() const;
  bool WorkingHasMood() const;

  // Leaves what he does for this slot. None when no node takes it; he is without work then.
  WorkingSpace* DispatchWork(WorkBuild* building, int workSpaceIndex, LockWorkSpaceType type);
  void EnterWork(WorkAINode* workAINode, WorkingSpace* space) { workerAI->EnterWork(workAINode, space); }
  void ExitWork();

  // Enters him into the building's record. He must hold a slot.
  void LockWorkerBuilding(WorkBuild* building, int lockWorkSpaceIndex, LockWorkSpaceType type);
  bool 是否有工作岗位(int& workspaceIndex, LockWorkSpaceType& lockWorkSpaceType) const;
  bool IsLockBuilding() const { return workerAI->lockBuilding; }
  bool IsThisLock(const WorkBuild* building) const { return workerAI->lockBuilding.get() == building; }
  void UnLockWorkerBuilding();
  void UnLockWorkerBuilding(int index, LockWorkSpaceType type);
  void 如果是零时工作则清除();

  // For the nodes: the unit's own.
  bool OnMoveUp();
  void PositionMove(Vec3 duration, bool fly);
  void AllSkillUp();
  void AllSkillHold(const std::vector<Ref<Body>>& target);
  void SkillHold(int index, const std::vector<Ref<Body>>& target);
  void SkillDown(int index, const std::vector<Ref<Body>>& target);
  void SkillUp(int index);
  Skill* MainSkill() const;
  Skill* SecondSkill() const;

  void FlyValueChange(bool flying);
  void mOnDestroySelf();

 private:
  LockWorkData* Locks() const;  // of the building that he is locked to
  void ForgetLock();
};
