/*
 * Sends idle units on short walks and lets them pause afterwards. CheckWantWalk picks a goal,
 * EnterWork puts the node on a list shared by the whole game, and MovingUpdate follows the walk
 * until the rest begins. The length of that list limits the strollers, so ExitWork and OnRemove
 * have to take the node off again.
 */
#include "world/work/stroll_nodes.h"

#include "battle/battle.h"
#include "core/other_tool.h"
#include "core/per_game.h"
#include "core/time/update_ex.h"
#include "notices/game_process.h"
#include "world/units/body_animator.h"
#include "world/units/move_agent.h"
#include "world/work/worker.h"

static PerGame<std::vector<Ref<StrollAINode>>> movingList;

static void LeaveMovingList(const StrollAINode* node) {
  // Entries whose node is gone are swept out too, or they would count against the limit.
  std::erase_if(*movingList, [&](const Ref<StrollAINode>& listed) { return !listed || listed == node; });
}

StrollAINode::StrollAINode(Worker* worker, int priority, Map* map, bool OnlyAroundBornPosition, float stopDistance)
    : WorkAINode(worker, priority, map),
      bornPosition(worker->object().position()),
      stopDistance(stopDistance),
      onlyAroundBornPosition(OnlyAroundBornPosition) {
  // Whoever makes a unit often puts it in its place afterwards.
  UpdateEx::NextFrameRun(this, [this] {
    // The worker may be gone by the next frame.
    if (self) bornPosition = self->object().position();
  });
}

bool StrollAINode::MayStroll() const {
  // Being misplaced lifts just the limit on strollers; the other conditions still hold.
  return (std::ssize(*movingList) < maxMovingCount || IsMisplaced()) && !self->body->battle()->IsDown() &&
         GameProcessData::IsProcessComplete(GameProcessFlag::建造灵树) && hechaCD.isCountdownOver();
}

bool StrollAINode::CheckWantWalk(WorkBuild*, WorkState& enterDefaultState, WorkingSpace*&) {
  if (!onlyAroundBornPosition) bornPosition = self->body->footPosition();
  enterDefaultState = WorkState::moving;
  if (!MayStroll()) return false;
  // Half of the checks lead to a walk. A fifth of the others lead to tea, one in ten overall, and
  // still answer false.
  if (IsMisplaced() || OtherTool::RandomSuccess(0.5f)) {
    const OverlayTilePtr goal = GetNextMovePos();
    return goal && self->body->moveAgent()->MoveTo(goal, {}, 0) == MovingState::移动中;
  }
  if (OtherTool::RandomSuccess(0.2f)) DrinkTea();
  return false;
}

// After a meal, or when something was built or a pond dug where he stands: he steps out, however many stroll.
bool StrollAINode::IsMisplaced() const { return !map->GetPathOverlayTile(self->body->footPosition())->canMove(); }

void StrollAINode::DrinkTea() {
  const Ref<HumanAnimator> animator = self->body->get<HumanAnimator>();
  if (!animator || self->BodyState() != HeroState::Idle) return;
  WorkingStateMsg = "喝茶中...";
  animator->PlayAnim("hecha", true);
  // MayStroll waits for this countdown, so no new walk cuts the tea short.
  hechaCD.Flush();
}

OverlayTilePtr StrollAINode::GetNextMovePos() {
  return map->GetRandomNonBlockedTilesInRange(bornPosition, 5, Map::RandomBlickType::canBuildOnGround);
}

void StrollAINode::EnterWork(WorkingSpace* workingSpace) {
  WorkAINode::EnterWork(workingSpace);
  // Taken off first, so that a node never stands on the list twice.
  LeaveMovingList(this);
  movingList->push_back(this);
}

WorkState StrollAINode::MovingUpdate() {
  const MovingState state = self->body->moveAgent()->movingState;
  // A walk that failed ends without a rest.
  if (state != MovingState::移动中) return state == MovingState::移动完成 ? WorkState::working : WorkState::noWorkNode;
  WorkingStateMsg = "闲逛中...";
  RegainMood();
  return WorkState::moving;
}

void StrollAINode::ExitWork() {
  WorkAINode::ExitWork();
  LeaveMovingList(this);
}

void StrollAINode::OnRemove() {
  // The list belongs to a game and may be gone before the node is.
  if (movingList.get()) LeaveMovingList(this);
}
