// What units do when there is nothing to do: stroll, rest a moment, drink tea. Ten at most are about at a time.
#pragma once

#include "core/time/countdown.h"
#include "world/map/overlay_tile.h"
#include "world/work/work_ai_node.h"

class StrollAINode : public WorkAINode {
 public:
  static constexpr int maxMovingCount = 10;

  StrollAINode(Worker* worker, int priority, Map* map, bool OnlyAroundBornPosition, float stopDistance);

  Vec3 bornPosition;  // the middle of its strolls
  float stopDistance;
  bool onlyAroundBornPosition;  // otherwise the middle goes along with the unit

  virtual OverlayTilePtr GetNextMovePos();  // none when there is no room

  bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) override;
  void EnterWork(WorkingSpace* workingSpace) override;
  WorkState MovingUpdate() override;
  WorkState WorkingUpdate() override { return Rest(); }
  void ExitWork() override;
  void OnRemove() override;

 private:
  bool MayStroll() const;
  bool IsMisplaced() const;
  void DrinkTea();

  Countdown hechaCD{10};
};
