// The work slots of a building, who holds them, and how disciples walk in and out.
#include "battle/battle.h"
#include "buildings/build_manager.h"
#include "buildings/building.h"
#include "core/time/update_ex.h"
#include "disciples/body_manager.h"
#include "engine/base/random.h"
#include "engine/tween/tween.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"
#include "world/units/move_agent.h"
#include "world/work/worker.h"

namespace {

// The tween belongs to the worker, so killTweens(worker) stops it halfway. Its length comes from
// the body's own move time, and the linear ease keeps the pace even.
Tween Walk(Worker& worker, Vec3 from, Vec3 to) {
  const Ref<Body> body = worker.body;
  const auto place = [body, from, to](float progress) { body->object().setPosition(lerp(from, to, progress)); };
  return tween(worker).between(0, 1, body->CalculateMoveTime(from, to), place).ease(Ease::Linear);
}

void TurnTo(Body& body, Vec3 point) { body.SetFaceDir(point - body.footPosition()); }

}  // namespace

// ---- slots ----------------------------------------------------------------------------------------------------------

void Building::SetWorkingSpaces(Spaces space) {
  // Clearing slots goes through PauseAllWork, which turns canWork off; with no slots to clear it
  // stays as it was.
  const bool allowed = canWork;
  ClearWorkingSpace();
  canWork = allowed;  // the pause was for the old slots
  AddWorkingSpace(space);
}

// A slot's place in this list is its number in WorkerOf and Assign and its index among the saved
// locks, so there may be at most slotCount of them. OnAdd comes last, when the slot is listed and
// its events are connected.
void Building::AddWorkingSpace(const Spaces& space) {
  for (const auto& slot : space) {
    workingSpaces.push_back(slot);
    BuildManager::singleton()->ListSpace(*this, slot);
    slot->OnEnterWorkSpace.add(this, &Building::OnEnterWorkSpace);
    slot->OnExitWorkSpace.add(this, &Building::OnExitWorkSpace);
    slot->OnAdd(this);
  }
}

// Workers leave first, while the slots are still listed and the exit handlers attached. The list
// is emptied before the handlers are removed.
void Building::ClearWorkingSpace() {
  if (workingSpaces.empty()) return;
  PauseAllWork();
  BuildManager::singleton()->UnlistSpaces(*this);
  for (const auto& slot : std::exchange(workingSpaces, {})) {
    slot->OnEnterWorkSpace.remove(this, &Building::OnEnterWorkSpace);
    slot->OnExitWorkSpace.remove(this, &Building::OnExitWorkSpace);
  }
}

void Building::OnEnterWorkSpace(WorkingSpace* space, WorkAINode* workAINode) {
  // The cast holds because only slots of this building are connected, and ListSpace takes them as
  // WorkingBuildingSpace.
  mOnWorkerEnter(static_cast<WorkingBuildingSpace*>(space)->Index(), space, workAINode);
}

void Building::OnExitWorkSpace(WorkingSpace* space, WorkAINode* workAINode) {
  mOnWorkerExit(static_cast<WorkingBuildingSpace*>(space)->Index(), space, workAINode);
}

// canWork goes off before anyone leaves, so CanWork already refuses those sent out. It stays off
// until RecoverWork or a change of slots.
void Building::PauseAllWork() {
  canWork = false;
  PlayIdle();
  ExitAllWork();
}

void Building::ExitAllWork() {
  for (int slot = 0; slot < std::ssize(workingSpaces); ++slot)
    if (Worker* worker = WorkerOf(slot)) worker->ExitWork();
}

void Building::ExitWork(int workSpaceIndex) {
  if (workSpaceIndex >= std::ssize(workingSpaces)) return logError("{0} {1}", workSpaceIndex, workingSpaces.size());
  if (Worker* worker = WorkerOf(workSpaceIndex)) ExitWork(*worker);
}

// Someone who is in none of these slots is left alone, so a late call cannot pull him from work
// elsewhere.
void Building::ExitWork(Worker& worker) {
  const auto holds = [&](const auto& slot) { return slot->TryGetWorker() == &worker; };
  if (std::ranges::none_of(workingSpaces, holds)) return;
  logWarning("ExitWork {0}", worker.BodyName());
  worker.ExitWork();
}

// ---- staffing -------------------------------------------------------------------------------------------------------

LockWorkData* Building::lockWorkData() { return saveComponent() ? &saveComponent()->lockWorkData : nullptr; }

// Tells who is in the slot now, not who has it reserved; the two can differ while the holder is
// away.
Worker* Building::WorkerOf(int slot) const {
  if (slot < 0 || slot >= std::ssize(workingSpaces)) return nullptr;
  return workingSpaces[static_cast<size_t>(slot)]->TryGetWorker();
}

// A bad slot is refused before anything changes. After that the old holder goes first, then the
// worker's former post, then he is dispatched. His body is saved even if the dispatch fails,
// because the former post is already given up; the slot then stays released. The record must be
// loaded, as Release reads its locks.
bool Building::Assign(int slot, Worker& worker) {
  if (slot < 0 || slot >= std::ssize(workingSpaces)) return false;
  Release(slot);
  worker.UnLockWorkerBuilding();
  const bool taken = worker.DispatchWork(this, slot, LockWorkSpaceType::锁定工作);
  worker.body->Save();
  return taken;
}

void Building::Release(int slot) {
  ClearLock(slot);
  if (Worker* worker = WorkerOf(slot)) worker->ExitWork();
  Save();
}

// Its holder may be out eating, or have long gone to a post elsewhere.
void Building::ClearLock(int slot) {
  // Needs a loaded record and a slot below slotCount; at() throws for others.
  LockWorkSpace& lock = lockWorkData()->lockWorkSpaces.at(static_cast<size_t>(slot));
  if (lock.IsFree()) return;
  // His own side of the lock is undone only if it still points to this building; otherwise he
  // would lose a newer post. The building's side is cleared below even when he cannot be found.
  if (Body* body = BodyManager::FindPlayerBody(lock.HolderID()))
    for (Worker* worker : body->object().allBelow<Worker>(true))
      if (worker->IsThisLock(this) && lock.lockWorkSpaceType == LockWorkSpaceType::锁定工作)
        worker->UnLockWorkerBuilding(slot, LockWorkSpaceType::无);
  lock.Clear();
}

// ---- the way in and out ---------------------------------------------------------------------------------------------

void Building::ReSetWorkWayPos() {
  // Without way points, both ends are the building's own position. With one, both are that point,
  // and the walk between them has no length.
  workWayStartPos = workWayEndPos = {};
  if (const auto count = static_cast<int>(workWayPoints.size())) {
    workWayStartPos = workWayPoints[static_cast<size_t>(randomInt(0, count - 1))]->localPosition();
    workWayEndPos = workWayPoints.back()->localPosition();
  }
  OpenWorkWay();
}

Vec3 Building::WorkWayStartWorldPos(Worker*) { return object().position() + Mirrored(workWayStartPos); }
Vec3 Building::WorkWayEndWorldPos(Worker*) { return object().position() + Mirrored(workWayEndPos); }

// Someone already within 0.3 of the end goes straight to it instead of back to the entrance. Old
// tweens are killed first, or two walks would move the same body. The Run state set here is how
// ExitWorkAnim recognises someone who has not arrived yet.
void Building::StartWorkAnim(Worker* worker) {
  const Ref<Body> body = worker->body;
  const Vec3 here = body->footPosition(), end = WorkWayEndWorldPos(worker);
  const Vec3 start = (end - here).length() < 0.3f ? end : WorkWayStartWorldPos(worker);
  killTweens(worker);
  TurnTo(*body, start);
  body->battle()->TrySwitchState(HeroState::Run);
  body->animator()->PlayAnim(开始建筑时工人移动到最终点使用走路动作 ? "walk" : "yujian", true);
  sequence(worker)
      .then(Walk(*worker, here, start))
      .call({body, [body, end] { TurnTo(*body, end); }})
      .then(Walk(*worker, start, end))
      .call({this, [this, worker] { Arrive(*worker); }});

  // With a door, the opening starts along with the walk, and the work animation follows when it
  // completes, not on arrival. OnWorkerArrived tests the opposite condition; keep the two in step,
  // or the work animation would start twice or not at all.
  if (!skeletonAnimation() || OpenDoorAnimName.empty()) return;
  RunOnce(tempOpenDoorAnimPlayBefore);
  PlayAnim(OpenDoorAnimName, {this, [this] { BeginWorkAnim(); }}, false);
}

// The object's name is the flag by which ExitWorkAnim later knows that he got inside, so it must
// not change while he works. A body hidden here is shown again there.
void Building::Arrive(Worker& worker) {
  Body& body = *worker.body;
  FaceWork(worker);
  body.battle()->TrySwitchState(HeroState::Special);
  body.battle()->SetCurrentStateSpecialFlag(object().name);
  if (!workerHumanAnim.empty()) body.animator()->PlayAnim(workerHumanAnim, true);
  if (workingHideBody) body.GatVisual()->setActive(false);
  OnWorkerArrived();
}

// The two flags cancel out: a worker who faces right in an unmirrored building faces left in its
// mirror image.
void Building::FaceWork(Worker& worker) { Face(worker, workerFace, workerFlipX != flipX()); }

void Building::Face(Worker& worker, bool down, bool right) {
  worker.body->SetFaceDown(down);
  worker.body->SetFaceRight(right);
}

void Building::OnWorkerArrived() {
  if (skeletonAnimation() && !OpenDoorAnimName.empty()) return;  // the door sees to it
  RunOnce(tempOpenDoorAnimPlayBefore);
  BeginWorkAnim();
}

void Building::BeginWorkAnim() {
  PlayAnim(WorkAnimName(), true);
  RunOnce(tempWorkAnimPlayAfter);
}

// Killing the tweens also drops an arrival still to come. Only someone who got inside walks out
// and calls back at the end; for others the callback runs at once. The door closes without waiting
// for him.
void Building::ExitWorkAnim(Worker* worker, Action callback) {
  Body& body = *worker->body;
  killTweens(worker);
  if (workingHideBody) body.GatVisual()->setActive(true);
  Battle& battle = *body.battle();
  // Sent away in the doorway. Nothing else would end that run, and only the idle look for work.
  if (battle.currentState() == HeroState::Run && body.moveAgent()->movingState != MovingState::移动中)
    battle.ForcedSwitchState(HeroState::Idle);
  if (battle.IsBusyWith(object().name))
    WalkOut(*worker, std::move(callback));
  else
    RunOnce(callback);

  if (CloseDoorAnimName.empty()) return PlayIdle();
  PlayAnim(CloseDoorAnimName, {this, [this] { PlayIdle(); }}, false);
}

// He may well outlast the building.
void Building::WalkOut(Worker& worker, Action callback) {
  // The steps below hold the body and copied positions, never the building, so they still work
  // once it is gone.
  const Ref<Body> body = worker.body;
  const Vec3 here = body->footPosition(), out = WorkWayStartWorldPos(&worker);
  // The time added is exactly that of the walk out, as both use the same two points.
  body->AddRelaxTime(body->CalculateMoveTime(here, out));
  body->battle()->ForcedSwitchState(HeroState::Run);
  body->animator()->PlayAnim("walk", true);
  UpdateEx::NextFrameRun(body, [body, out] { TurnTo(*body, out); });
  const auto finish = [body, callback] {
    // Someone struck down on the way is not forced back to idle, but the callback still runs.
    if (!body->battle()->IsDown()) body->battle()->ForcedSwitchState(HeroState::Idle);
    if (callback) callback();
  };
  Walk(worker, here, out).onComplete({body, finish});
}
