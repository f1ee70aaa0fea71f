// A disciple's everyday life: work in a building, a meal in the kitchen, duty on the watchtower.
#pragma once

#include <string>
#include <vector>

#include "world/work/work_ai_node.h"

class Body;
class WorkingBuildingSpace;

// Goes to the nearest free slot of the buildings with these names, and works there.
class DefaultBuildingWorkAINode : public WorkAINode {
 public:
  using Names = std::vector<std::string>;
  static constexpr std::string_view 认真工作中 = "认真工作中...";

  DefaultBuildingWorkAINode(Worker* worker, int priority, Names workNames, Map* map, float stopDistance)
      : WorkAINode(worker, priority, map), workNames(std::move(workNames)), stopDistance(stopDistance) {}

  Names workNames;
  float stopDistance;

  // The nearest slot that would take him, or none. `unclaimed`: not where somebody's time away will count.
  static WorkingBuildingSpace* FindBuildingWorkSpace(const Names& workNames, WorkBuild* lockBuilding, Worker* self,
                                                     bool unclaimed = false);

  bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) override;
  bool DispatchWork(WorkBuild* building, WorkingSpace* workingSpace, WorkState& enterDefaultState) override;
  WorkState MovingUpdate() override;
  WorkState WorkingUpdate() override;

 private:
  bool BelongsHere() const;
};

class EatNode : public WorkAINode {
 public:
  using WorkAINode::WorkAINode;

  // He is hungry and there is nothing to be had.
  static inline Event<void(Body* body, std::string_view words)> mOnComplain;

  bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) override;
  WorkState MovingUpdate() override;
  WorkState WorkingUpdate() override { return Rest(); }

 private:
  bool Eat();  // the best there is; false when others were quicker
};

// Takes up the post that the player gave him, without a walk.
class EnterWatchtowerAINode : public WorkAINode {
 public:
  static constexpr std::string_view watchtowerName = "哨阁";
  using WorkAINode::WorkAINode;

  bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) override;
  bool DispatchWork(WorkBuild* building, WorkingSpace* workingSpace, WorkState& enterDefaultState) override;
  WorkState MovingUpdate() override { return WorkState::working; }
  WorkState WorkingUpdate() override;
};
