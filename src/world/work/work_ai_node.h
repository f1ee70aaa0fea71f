// One thing that a unit can do on its own: eat, work, stroll, fight. Its worker's AI asks it whether it wants to, then
// steps it while the unit moves and while it works, until it answers noWorkNode.
#pragma once

#include <string_view>

#include "core/game.h"

class Map;
class WorkBuild;
class Worker;
class WorkingSpace;

ENUM(WorkState, noWorkNode, moving, working)

class WorkAINode : public Entity {
 public:
  WorkAINode(Worker* worker, int priority, Map* map);
  virtual ~WorkAINode() { retire(); }

  Ref<Worker> self;
  Ref<Map> map;
  int priority;
  std::string_view WorkingStateMsg;    // a literal: it is set in every frame
  Ref<WorkingSpace> selfWorkingSpace;  // the one entered last

  // True: it acts now and has sent the unit on its way. The two answers come in as noWorkNode and none.
  virtual bool CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState, WorkingSpace*& workingSpace) = 0;
  // Whether it takes the slot that its worker is assigned to.
  virtual bool DispatchWork(WorkBuild* /*building*/, WorkingSpace* /*workingSpace*/, WorkState& /*enterDefaultState*/) {
    return false;
  }

  virtual void EnterWork(WorkingSpace* workingSpace);
  virtual WorkState MovingUpdate() = 0;  // each physics step
  virtual void StartWork(WorkingSpace* workingSpace);
  virtual WorkState WorkingUpdate() = 0;  // each frame
  virtual void ExitWork();

  virtual void OnAdd() {}     // it has joined its worker's list
  virtual void OnRemove() {}  // the AI ends

  virtual bool IsRecovering() const { return false; }  // a fallen guard, who neither tires nor learns

 protected:
  // Strolling and resting lift the mood.
  void RegainMood() const;
  // A breather of 1 to 3 s after a walk, counted from StartWork: what WorkingUpdate answers meanwhile.
  WorkState Rest();
  float workingTime = 0, workingTimeMax = 3;
};
