/*
 * Daily tasks of a unit: working in a building, eating, and manning the watchtower. CheckWantWalk
 * picks a goal and, except for the watchtower, sets the MoveAgent going; MovingUpdate polls the
 * agent until it arrives, and WorkingUpdate does the work frame by frame. Both updates return the
 * state to be in next, where noWorkNode gives the task up. Places to work come from the registry
 * of the BuildManager, filtered by the same test for building and worker.
 */
#include "world/work/daily_nodes.h"

#include "battle/battle.h"
#include "battle/character.h"
#include "buildings/build_manager.h"
#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "world/map/map.h"
#include "world/units/body.h"
#include "world/units/move_agent.h"
#include "world/work/slot_kinds.h"
#include "world/work/worker.h"

namespace {

// The only look at the buildings' registry: all else goes through WorkBuild.
const BDictionary<std::string, WorkBuild::Spaces>& Registry() {
  // Stands in while there is no BuildManager, so callers can hold a reference and need no null
  // check.
  static const BDictionary<std::string, WorkBuild::Spaces> none;
  return BuildManager::singleton() ? BuildManager::singleton()->workingSpaces : none;
}

WorkBuild* AnyKitchen() {
  const auto* kitchens = BuildManager::singleton() ? BuildManager::singleton()->FindBuild("伙房") : nullptr;
  return kitchens ? OtherTool::RandomPick(*kitchens).get() : nullptr;
}

// Without a lockBuilding any building will do. CanWork is asked last, once the building is known
// to exist and to be active.
bool Takes(WorkingBuildingSpace& space, const WorkBuild* lockBuilding, Worker* worker) {
  WorkBuild* building = space.fromBuild;
  return building && (!lockBuilding || building == lockBuilding) && building->host().object().activeInTree() &&
         space.CanWork(worker);
}

// The time away counts for whoever is recorded there, unless he has a post elsewhere by now.
bool IsClaimed(WorkBuild& building) {
  const Body* holder = BodyManager::FindPlayerBody(building.lockWorkData()->lockWorkSpaces.at(0).HolderID());
  const Worker* worker = holder ? holder->get<Worker>().get() : nullptr;
  // A recorded holder without a unit or a Worker leaves the building open to others.
  return worker && (!worker->IsLockBuilding() || worker->IsThisLock(&building));
}

}  // namespace

// ---- work in a building ---------------------------------------------------------------------------------------------

WorkingBuildingSpace* DefaultBuildingWorkAINode::FindBuildingWorkSpace(const Names& workNames, WorkBuild* lockBuilding,
                                                                       Worker* self, bool unclaimed) {
  // Goes by the distance to the door and not by the length of a path, so the nearest may prove
  // unreachable; that shows only in DispatchWork.
  const Vec3 here = self->object().position();
  WorkingBuildingSpace* nearest = nullptr;
  float shortest = 0;
  const auto& names = Registry().KeyList();
  for (size_t i = 0; i < names.size(); ++i) {
    if (std::ranges::find(workNames, names[i]) == workNames.end()) continue;
    for (const auto& space : Registry().ValueList()[i]) {
      if (!Takes(*space, lockBuilding, self) || (unclaimed && IsClaimed(*space->fromBuild))) continue;
      const float distance = OtherTool::SqrtDistance(space->fromBuild->WorkWayStartWorldPos(self), here);
      // The first candidate is taken whatever the 0 in `shortest` says. Distances of 9, 4 and 4
      // end with the second, as a tie keeps the earlier one.
      if (nearest && distance >= shortest) continue;
      nearest = space.get();
      shortest = distance;
    }
  }
  return nearest;
}

bool DefaultBuildingWorkAINode::CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState,
                                              WorkingSpace*& workingSpace) {
  if (self->BodyState() != HeroState::Idle) return false;
  WorkingBuildingSpace* found = FindBuildingWorkSpace(workNames, lockBuilding, self);
  if (!found) return false;
  workingSpace = found;
  return DispatchWork(found->fromBuild, workingSpace, enterDefaultState);
}

// Refuses a space of another kind and a building outside its own workNames, which keeps the
// workshop node and the platform node apart. enterDefaultState is written only once the walk has
// begun.
bool DefaultBuildingWorkAINode::DispatchWork(WorkBuild* building, WorkingSpace* workingSpace,
                                             WorkState& enterDefaultState) {
  if (!dynamic_cast<WorkingBuildingSpace*>(workingSpace)) return false;
  if (std::ranges::find(workNames, building->buildName()) == workNames.end()) return false;
  const Vec3 door = building->WorkWayStartWorldPos(self);
  if (self->body->moveAgent()->MoveTo(door, building->ignoreIsBlocked, 0) != MovingState::移动中) {
    logWarning("没有可以去工作岗位的路径！！！ {0} {1} {2}", self->BodyName(), self->object().position(), door);
    return false;
  }
  enterDefaultState = WorkState::moving;
  return true;
}

// After a restart an old record of his may have called him here although the player has put him elsewhere.
bool DefaultBuildingWorkAINode::BelongsHere() const {
  const WorkingBuildingSpace* space = self->workerAI->workingBuildingSpace.get();
  return space && space->fromBuild && (!self->IsLockBuilding() || self->IsThisLock(space->fromBuild));
}

WorkState DefaultBuildingWorkAINode::MovingUpdate() {
  // Tested in each update, so a post given to him elsewhere also ends a walk that has already
  // begun.
  if (!BelongsHere()) return WorkState::noWorkNode;
  const MovingState move = self->body->moveAgent()->GetMovingState();
  if (move != MovingState::移动中) return move == MovingState::移动完成 ? WorkState::working : WorkState::noWorkNode;
  WorkingStateMsg = "移动中...";
  return WorkState::moving;
}

WorkState DefaultBuildingWorkAINode::WorkingUpdate() {
  // BelongsHere comes first: in a place that is not his, no frame of work is done.
  if (!BelongsHere() || !self->WorkOneFrame(*selfWorkingSpace)) return WorkState::noWorkNode;
  WorkingStateMsg = 认真工作中;
  return WorkState::working;
}

// ---- a meal ---------------------------------------------------------------------------------------------------------

bool EatNode::CheckWantWalk(WorkBuild*, WorkState&, WorkingSpace*&) {
  const Ref<Body> body = self->body;
  // A mood exactly at the limit already sends him to eat. The locked building is not looked at, so
  // a post does not keep him from his meal.
  if (body->isDeath || body->characterData()->MoodRatio() > GameConfig::gameConfigSo().角色心情低于该值时找饭吃)
    return false;
  WorkBuild* kitchen = AnyKitchen();
  if (!kitchen || !PlayerItemData::HasFood()) {
    mOnComplain(body.get(), kitchen ? "没吃的啦, 要饿瘪啦!" : "没有伙房, 要饿瘪啦!");
    return false;
  }
  const OverlayTilePtr table = map->GetPathOverlayTile(kitchen->host().object().position());
  return body->moveAgent()->MoveTo(table, {}, 0) == MovingState::移动中;
}

WorkState EatNode::MovingUpdate() {
  const MovingState move = self->body->moveAgent()->GetMovingState();
  if (move == MovingState::移动中) {
    WorkingStateMsg = "闲逛中...";
    RegainMood();
    return WorkState::moving;
  }
  if (move != MovingState::移动完成) return WorkState::noWorkNode;
  // Having eaten ends the node; if nothing on the menu is in stock, he goes over to working
  // instead.
  return Eat() ? WorkState::noWorkNode : WorkState::working;
}

bool EatNode::Eat() {
  const auto& menu = GameConfig::gameConfigSo().食物增加心情配表;
  // Runs from the last entry to the first: with 3 foods i is 2, 1, 0, and one piece of the first
  // food in stock is eaten. With an empty menu the test fails before the body runs.
  for (auto i = static_cast<size_t>(menu.Count()); i-- > 0;) {
    const std::string& food = menu.KeyList()[i];
    if (PlayerItemData::GetCount(food) < 1) continue;
    logDebug("{0}食用{1}", self->BodyName(), food);
    self->body->character()->MoodUp(static_cast<float>(menu.ValueList()[i]));
    self->body->Save();
    BodyManagerES::singleton()->Save();
    PlayerItemData::SubCount(food, 1, true);
    return true;
  }
  return false;
}

// ---- the watchtower -------------------------------------------------------------------------------------------------

bool EnterWatchtowerAINode::CheckWantWalk(WorkBuild* lockBuilding, WorkState& enterDefaultState,
                                          WorkingSpace*& workingSpace) {
  const WorkBuild::Spaces* posts = Registry().Find(watchtowerName);
  if (!posts || !lockBuilding) return false;
  // His own post, or he would write himself over a comrade's record.
  int own;
  LockWorkSpaceType type;
  const bool known = self->是否有工作岗位(own, type);
  for (const auto& post : *posts) {
    // `own` is read only when `known` is true. If post 2 is his, 0 and 1 are passed over; if he
    // has none, the first that takes him will do.
    if (!Takes(*post, lockBuilding, self) || (known && post->Index() != own)) continue;
    workingSpace = post.get();
    return DispatchWork(lockBuilding, workingSpace, enterDefaultState);
  }
  return false;
}

// No walk is started: he goes straight to working, and the building is not looked at. The
// static_cast in WorkingUpdate relies on this type check.
bool EnterWatchtowerAINode::DispatchWork(WorkBuild*, WorkingSpace* workingSpace, WorkState& enterDefaultState) {
  if (!dynamic_cast<WatchtowerWorkingSpace*>(workingSpace)) return false;
  enterDefaultState = WorkState::working;
  return true;
}

WorkState EnterWatchtowerAINode::WorkingUpdate() {
  auto* post = static_cast<WatchtowerWorkingSpace*>(selfWorkingSpace.get());
  if (!post) return WorkState::noWorkNode;
  if (post->watchtowerWorker) WorkingStateMsg = post->watchtowerWorker->workerAI->WorkingStateMsg;
  return self->WorkOneFrame(*post) ? WorkState::working : WorkState::noWorkNode;
}
