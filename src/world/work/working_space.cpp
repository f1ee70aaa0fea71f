/*
 * Records which unit is locked to which slot of a building, and ties a worker's AI node to the
 * slot where he is busy. EnterWork binds the node, StartWork sets off the animation and ExitWork
 * lets go, with events sent at each step. The worker is found through the bound node, so whatever
 * asks for him must run before it is cleared.
 */
#include "world/work/working_space.h"

#include "battle/character.h"
#include "data/tables/game_config.h"
#include "world/units/body.h"
#include "world/work/worker.h"

bool LockWorkData::FirstNoLockOrLockThis(std::string_view lockOnlyID) const {
  const LockWorkSpace& first = lockWorkSpaces.at(0);
  return first.IsFree() || first.lockWorkSpaceType == LockWorkSpaceType::临时工作 || first.IsPostOf(lockOnlyID);
}

bool LockWorkData::FirstIsLockWorker() const {
  return FirstHasWorker() && lockWorkSpaces.at(0).lockWorkSpaceType == LockWorkSpaceType::锁定工作;
}

void LockWorkData::Lock(int index, const std::string& onlyID, LockWorkSpaceType type, float timeRightSpeed,
                        float expAddSpeed) {
  LockWorkSpace& slot = lockWorkSpaces.at(static_cast<size_t>(index));
  // Whoever already has the post keeps it: a 临时工作 request for him is stored as 锁定工作. Other
  // requests overwrite the slot as they come.
  if (slot.IsPostOf(onlyID) && type == LockWorkSpaceType::临时工作) type = LockWorkSpaceType::锁定工作;
  slot = {onlyID, type, timeRightSpeed, expAddSpeed};
  logDebug("锁定工作：{0} {1} {2} {3} {4}", index, onlyID, type, timeRightSpeed, expAddSpeed);
}

Worker* WorkingSpace::TryGetWorker() const { return workAINode ? workAINode->self.get() : nullptr; }

void WorkingSpace::EnterWork(WorkAINode* node) {
  workAINode = node;
  OnEnterWorkSpace(this, node);
}

void WorkingSpace::ExitWork() {
  if (!workAINode) return;
  // Sent while the node is still bound, so that listeners can ask TryGetWorker who is leaving.
  OnExitWorkSpace(this, workAINode.get());
  workAINode = nullptr;
}

float WorkingSpace::WorkMoodDownTime() { return GameConfig::gameConfigSo().角色工作时消耗心情的速度; }
float WorkingSpace::WorkAddExpTime() { return GameConfig::gameConfigSo().角色工作时经验获取速度; }

int WorkingBuildingSpace::Index() const {
  if (!fromBuild) return -1;
  const WorkBuild::Spaces& all = fromBuild->workingSpaces;
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i].get() == this) return static_cast<int>(i);
  return -1;
}

int WorkingBuildingSpace::WorkerOrder(int own) const {
  // Less than a unit behind the building's line still shows in front of it.
  const int building = fromBuild->SortingOrder(), ahead = own - building;
  // With the building at 10, an own order of 10 becomes 11 if PrecisionValue is below 0, while 12
  // stays 12.
  return ahead <= 0 && ahead > GameConfig::PrecisionValue ? building + 1 : own;
}

void WorkingBuildingSpace::Charge(float moodDown, float exp) const {
  const Worker* worker = TryGetWorker();
  if (!worker) return;
  worker->body->character()->MoodDown(moodDown);
  worker->body->character()->StageAddExp(exp);
}

void WorkingBuildingSpace::EnterWork(WorkAINode* node) {
  WorkingSpace::EnterWork(node);
  OnEnterWork(node);
}

void WorkingBuildingSpace::StartWork(WorkAINode* node) {
  workAINode = node;
  if (Worker* worker = TryGetWorker()) fromBuild->StartWorkAnim(worker);
  OnStartWork(node);
}

void WorkingBuildingSpace::ExitWork() {
  Worker* worker = TryGetWorker();
  if (!worker) return;
  // The base call comes last because it drops the node, through which listeners here still find
  // the worker.
  OnExitWork(workAINode.get());
  if (fromBuild) fromBuild->ExitWorkAnim(worker, {});
  WorkingSpace::ExitWork();
}
