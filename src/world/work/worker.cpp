/*
 * Chooses what a unit does and ties it to the slots. In each frame WorkerAI asks its nodes in
 * order of priority, steps the current one or lets the unit idle, while the walk is followed in
 * the physics steps. EnterWork and ExitWork keep the current node, the state, the slot and the
 * saved lock together and raise the events that traits listen to. Worker turns a slot's own values
 * into rates through chains of functions and feeds them back to the slot in WorkOneFrame. A fixed
 * post is noted twice, in the building's record and in lockBuilding, and the lock methods change
 * both.
 */
#include "world/work/worker.h"

#include <cmath>

#include "battle/battle.h"
#include "battle/character.h"
#include "disciples/character_data.h"
#include "engine/base/random.h"
#include "engine/draw/renderer.h"
#include "scenes/launcher.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"
#include "world/work/prosperity.h"

REFLECT(WorkerAI) {}
REFLECT(Worker) {}

// ---- the AI ---------------------------------------------------------------------------------------------------------

WorkerAI* WorkerAI::Init(Worker* owner, bool throttled) {
  worker = owner;
  被性能限制思考 = throttled;
  body()->OnAddRelaxTime.add(this, &WorkerAI::AddRelaxTime);
  return this;
}

void WorkerAI::onDestroy() {
  // Worker or unit may be gone before the AI; the nodes hear of the end in either case.
  if (worker && worker->body) worker->body->OnAddRelaxTime.remove(this, &WorkerAI::AddRelaxTime);
  for (const auto& node : nodes) node->OnRemove();
}

Body* WorkerAI::body() const { return &*worker->body; }

void WorkerAI::AddNode(std::unique_ptr<WorkAINode> node) {
  // Keeps the list falling by priority, a new node ahead of its equals: a second 10 put into 20,
  // 10, 0 lands right behind the 20.
  const auto at = std::ranges::find_if(nodes, [&](const auto& other) { return other->priority <= node->priority; });
  (*nodes.insert(at, std::move(node)))->OnAdd();
}

void WorkerAI::onFrame() {
  OrderUpdate();
  WorkUpdate();
}

void WorkerAI::onPhysics() {
  if (!current || state != WorkState::moving) return;
  // The step may end this work or begin another. Its answer then belongs to a node that is no
  // longer current and must not overwrite the new state.
  const Ref<WorkAINode> node = current;
  const WorkState next = node->MovingUpdate();
  if (current == node) state = next;
}

void WorkerAI::OrderUpdate() {
  SortingGroup& group = *body()->sortingGroup();
  const int own = GameConfig::OrderAt(group.object().position().y);
  // On the way he is sorted by his height on the map like anyone else; the slot decides once he
  // works.
  const bool inside = workingBuildingSpace && workingBuildingSpace->fromBuild && state == WorkState::working;
  group.order = inside ? workingBuildingSpace->WorkerOrder(own) : own;
}

void WorkerAI::WorkUpdate() {
  if (relax) return;
  if (relaxTimer > 0) {
    relaxTimer -= Time::delta();
    return;
  }
  if (state == WorkState::noWorkNode) {
    // A finished node is left in this frame, and the search begins in a later one.
    if (current) return ExitWork();
    // The countdown is asked first, because MaySearch uses up one of the frame's searches or puts
    // him in line.
    if (findWork.isCountdownOver() && MaySearch()) Search();
  }
  if (current && state == WorkState::working) StepNode();
  if (current) {
    WorkingStateMsg = current->WorkingStateMsg;
    return;
  }
  WorkingStateMsg = "发呆中...";
  body()->character()->MoodUp(Time::delta() * GameConfig::gameConfigSo().角色发呆时恢复心情速度);
}

// Whoever has waited longest is next: in a large sect on a slow phone the last ones would else never have their turn.
bool WorkerAI::MaySearch() {
  if (!被性能限制思考) return true;
  static int64_t frame = 0;
  static Ref<WorkerAI> first, next;  // of this frame, and of the one after it
  // The first call in a new frame moves the one chosen in the last frame to the front.
  if (std::exchange(frame, Time::frame()) != Time::frame()) first = std::exchange(next, nullptr);
  // If somebody was chosen, he alone may search in this frame. Otherwise anyone may, until the
  // frame's number of searches is used up.
  if ((!first || first == this) && Launcher::被性能限制同一帧最多进行N次思考 < Launcher::同一帧最多进行的思考次数) {
    ++Launcher::被性能限制同一帧最多进行N次思考;
    return true;
  }
  // Of those turned away, the longest overdue is remembered: 3 seconds over goes before 1 second
  // over.
  if (!next || findWork.overTime() > next->findWork.overTime()) next = this;
  return false;
}

void WorkerAI::Search() {
  findWork.interval = static_cast<float>(randomInt(1, 5));
  // The new wait starts before the nodes are asked, so a search that finds nothing is not repeated
  // in the next frame.
  findWork.Flush();
  for (const auto& node : nodes)
    if (TryDoWalk(node.get())) return;
}

void WorkerAI::StepNode() {
  // Whoever hears of the work may send the worker away in the middle of it.
  const Ref<WorkAINode> node = current;
  // StartWork runs once for each time he enters, at the first step in the working state. The flag
  // is set before the call.
  if (!std::exchange(doingJob, true)) node->StartWork(node->selfWorkingSpace.get());
  if (current != node) return;
  const WorkState next = node->WorkingUpdate();
  if (current == node) state = next;
}

bool WorkerAI::TryDoWalk(WorkAINode* aiNode) {
  // A caller may pass a node of another worker or none at all; neither is run.
  if (std::ranges::find(nodes, aiNode, &std::unique_ptr<WorkAINode>::get) == nodes.end()) {
    logError("没有这个工作：{0}", aiNode ? typeid(*aiNode).name() : "");
    return false;
  }
  WorkState first = WorkState::noWorkNode;
  WorkingSpace* space = nullptr;
  // Units that are not saved have no fixed post, so their nodes are asked without one. A refusal
  // leaves the present work as it is.
  if (!aiNode->CheckWantWalk(body()->activeSave ? lockBuilding.get() : nullptr, first, space)) return false;
  ExitWork();
  EnterWork(aiNode, space);
  return true;
}

void WorkerAI::EnterWork(WorkAINode* workAINode, WorkingSpace* space) {
  mOnEnterWork(space, worker.get());
  current = workAINode;
  state = WorkState::moving;
  // Has to be set before the lock below, which reads the slot from here to work out the rates.
  workingSpace = space;
  workingBuildingSpace = dynamic_cast<WorkingBuildingSpace*>(space);
  workAINode->EnterWork(space);
  doingJob = false;
  if (workingBuildingSpace && body()->activeSave)
    worker->LockWorkerBuilding(workingBuildingSpace->fromBuild, workingBuildingSpace->Index(),
                               LockWorkSpaceType::临时工作);
  uOnEnterWork(space, worker.get());
}

void WorkerAI::ExitWork() {
  doingJob = false;
  if (current) {
    int index;
    LockWorkSpaceType type;
    if (body()->activeSave && body()->saveComponent() && worker->是否有工作岗位(index, type)) {
      // A temporary place is given up on leaving, while a post from the player stays on record for
      // his return.
      if (type == LockWorkSpaceType::临时工作) worker->UnLockWorkerBuilding();
      if (workingSpace) body()->Save();
    }
    state = WorkState::noWorkNode;
    current->ExitWork();
    current = nullptr;
  }
  // Raised even when he had nothing to do, and before the slot is forgotten, so that listeners
  // still learn which one he left.
  uOnExitWork(workingSpace.get(), worker.get());
  workingBuildingSpace = nullptr;
  workingSpace = nullptr;
}

WorkingSpace* WorkerAI::DispatchWork(WorkBuild* building, int workSpaceIndex, LockWorkSpaceType type) {
  // The present work ends in any case, even if the index is wrong or no node takes the slot.
  ExitWork();
  if (workSpaceIndex < 0 || workSpaceIndex >= std::ssize(building->workingSpaces)) return nullptr;
  WorkingSpace* space = building->workingSpaces[static_cast<size_t>(workSpaceIndex)].get();
  for (const auto& node : nodes) {
    WorkState first = WorkState::noWorkNode;
    if (!node->DispatchWork(building, space, first)) continue;
    // The one who holds the slot is sent away after a node has agreed, so he does not lose it for
    // nothing.
    if (Worker* other = space->TryGetWorker()) other->ExitWork();
    EnterWork(node.get(), space);
    // EnterWork has just noted him as temporary; this writes the type that was asked for.
    if (body()->activeSave) worker->LockWorkerBuilding(building, workSpaceIndex, type);
    // Replaces the moving state set by EnterWork, so a node can let him begin on the spot.
    state = first;
    return space;
  }
  return nullptr;
}

// ---- the worker -----------------------------------------------------------------------------------------------------

Worker* Worker::Init(Body* selfBody, bool 被性能限制思考) {
  body = selfBody;
  workerAI = object().add<WorkerAI>()->Init(this, 被性能限制思考);
  mOnWorkMoodDownTime.AddFunc(this, &Worker::OnWorkMoodDownTime);
  mOnExpAddTime.AddFunc(this, &Worker::MExpAddTime);
  // Listeners add functions to the worker and its AI, so both must be set up by now.
  body->mOnAddWorker(this);
  body->IsFlyMoving.onValueChange.add(this, &Worker::FlyValueChange);
  body->OnDestroySelf.add(this, &Worker::mOnDestroySelf);
  return this;
}

void Worker::DestroySelf() {
  if (destroyed()) return;
  // Taken off first, because the same method is called by hand below and should not run again when
  // the unit is destroyed.
  body->OnDestroySelf.remove(this, &Worker::mOnDestroySelf);
  mOnWorkMoodDownTime.RemoveFunc(this, &Worker::OnWorkMoodDownTime);
  mOnExpAddTime.RemoveFunc(this, &Worker::MExpAddTime);
  body->IsFlyMoving.onValueChange.remove(this, &Worker::FlyValueChange);
  mOnDestroySelf();
  // The listener is gone, so a unit still in flight would keep the flying layer.
  FlyValueChange(false);
  body->mOnRemoveWorker(this);
  object().destroy();
}

void Worker::mOnDestroySelf() {
  // Must come before ExitWork, which clears both the slot and the state that are asked here.
  if (workingSpace() && WorkState() == WorkState::moving) OnMoveUp();
  ExitWork();
}

std::string Worker::BodyName() const { return body->bodyName(); }
HeroState Worker::BodyState() const { return body->battle()->currentState(); }
WorkingSpace* Worker::workingSpace() const { return workerAI->workingSpace.get(); }
void Worker::FlyValueChange(bool flying) {
  body->sortingGroup()->layer = flying ? SortingLayer::Fly : SortingLayer::Default;
}

WorkingSpace* Worker::DispatchWork(WorkBuild* building, int workSpaceIndex, LockWorkSpaceType type) {
  return workerAI->DispatchWork(building, workSpaceIndex, type);
}

void Worker::ExitWork() {
  if (!workerAI) return;
  workerAI->ExitWork();
  // One whom the building is walking out keeps his step, and a cast ends only with its animation.
  const bool busy = BodyState() == HeroState::Run || BodyState() == HeroState::Special;
  if (busy || body->isDeath || !body->object().activeInTree()) return;
  body->animator()->PlayAnim(body->animator()->IdleAnimStr(), true);
}

// One rate that is not a number would spoil a slot's timer for good: every later sum stays so, and
// no comparison would find a step due.
static float Finite(float rate) { return std::isfinite(rate) ? rate : 1; }

// The slot's own rate runs through the functions in turn: 1.2 from the building and a liking of
// 1.5 make 1.8.
float Worker::WorkRate(WorkingSpace& space) const { return Finite(mOnWorkRightTime.Run(space.WorkRightTime(), space)); }
float Worker::ExpRate(WorkingSpace& space) const { return Finite(mOnExpAddTime.Run(space.WorkAddExpTime(), space)); }
float Worker::MoodDownRate(WorkingSpace& space) const {
  return Finite(mOnWorkMoodDownTime.Run(space.WorkMoodDownTime(), space));
}

bool Worker::WorkOneFrame(WorkingSpace& space) const {
  const auto kept = space.weak_from_this().lock();  // its building may drop it meanwhile
  const float time = space.FrameTime();
  // At a rate of 1.8 a frame of 0.02 seconds brings 0.036 seconds of work. False means that there
  // is nothing more to do.
  return space.DoWorkUpdate(WorkRate(space) * time, MoodDownRate(space) * time, ExpRate(space) * time);
}

float Worker::MExpAddTime(float oldValue, const WorkingSpace&) {
  // Two points at a growth speed of 1.5 and a bonus of 10 percent become 3.3.
  return oldValue * body->characterData()->GrowthSpeed() * ProsperityFactor(繁荣度奖励类型::修炼台修炼速度);
}

// At 0.8 a drop of 0.5 becomes 0.4. At -0.2 it is held at 0 instead of turning into a gain.
float Worker::OnWorkMoodDownTime(float oldValue, const WorkingSpace&) {
  // The calmest personalities together take off more than all of it.
  return oldValue * std::max(0.0f, body->characterData()->GetPropertyValue(PropertyType::心情下降速度));
}

bool Worker::FindJobHasMood() const {
  // Taking a job and staying at it have separate limits. A ratio exactly at the limit fails in
  // both.
  return body->characterData()->MoodRatio() > GameConfig::gameConfigSo().角色心情低于该值时不再找工作;
}

bool Worker::WorkingHasMood() const {
  return body->characterData()->MoodRatio() > GameConfig::gameConfigSo().角色心情低于该值时立刻停止当前手上的工作;
}

// ---- locks ----------------------------------------------------------------------------------------------------------

void Worker::LockWorkerBuilding(WorkBuild* building, int lockWorkSpaceIndex, LockWorkSpaceType type) {
  LockWorkData* locks = building->lockWorkData();
  if (!locks) return;
  // A unit has one fixed post, so the old one is cleared before the new one is written. If it is
  // in this same building it is left alone.
  if (type == LockWorkSpaceType::锁定工作 && !IsThisLock(building)) UnLockWorkerBuilding();

  // He must have entered the slot already; there is no check for none here.
  WorkingSpace& space = *workerAI->workingSpace;
  locks->Lock(lockWorkSpaceIndex, body->OnlyIDStr(), type, WorkRate(space), ExpRate(space));
  building->host().Save();
  // The record decides: who comes back to his own slot by himself is still locked to it.
  if (locks->lockWorkSpaces[static_cast<size_t>(lockWorkSpaceIndex)].lockWorkSpaceType == LockWorkSpaceType::锁定工作)
    workerAI->lockBuilding = building;
  else if (IsThisLock(building))
    workerAI->lockBuilding = nullptr;
}

LockWorkData* Worker::Locks() const {
  return body && workerAI->lockBuilding ? workerAI->lockBuilding->lockWorkData() : nullptr;
}

bool Worker::是否有工作岗位(int& workspaceIndex, LockWorkSpaceType& lockWorkSpaceType) const {
  // Both answers are set before the first way out, so a caller who gets false reads 0 and 无.
  workspaceIndex = 0;
  lockWorkSpaceType = LockWorkSpaceType::无;
  if (!Locks()) return false;
  const auto& slots = Locks()->lockWorkSpaces;
  const auto own = std::ranges::find(slots, body->OnlyIDStr(), &LockWorkSpace::bodyOnlyID);
  if (own == slots.end()) return false;
  workspaceIndex = static_cast<int>(own - slots.begin());
  lockWorkSpaceType = own->lockWorkSpaceType;
  return true;
}

void Worker::UnLockWorkerBuilding() {
  // Needed for ForgetLock, which uses the building without asking. The lock is forgotten even if
  // no slot carries his ID any more.
  if (!body || !IsLockBuilding()) return;
  int index;
  LockWorkSpaceType type;
  if (是否有工作岗位(index, type)) Locks()->lockWorkSpaces[static_cast<size_t>(index)].Clear();
  ForgetLock();
}

void Worker::UnLockWorkerBuilding(int index, LockWorkSpaceType type) {
  if (!Locks()) return;
  // Goes by the index and does not compare the holder's ID; an index out of range throws.
  LockWorkSpace& slot = Locks()->lockWorkSpaces.at(static_cast<size_t>(index));
  // With 无 the whole record is reset, rates included. Another type leaves his ID and rates in
  // place, though he himself forgets the building in both cases.
  if (type == LockWorkSpaceType::无)
    slot.Clear();
  else
    slot.lockWorkSpaceType = type;
  ForgetLock();
}

void Worker::如果是零时工作则清除() {
  int index;
  LockWorkSpaceType type;
  if (是否有工作岗位(index, type) && type == LockWorkSpaceType::临时工作) UnLockWorkerBuilding();
}

void Worker::ForgetLock() {
  // Saved while the building is still known, and after the callers have changed its record.
  workerAI->lockBuilding->host().Save();
  workerAI->lockBuilding = nullptr;
}

// ---- the unit's own -------------------------------------------------------------------------------------------------

bool Worker::OnMoveUp() { return body->OnMoveUp(false); }
void Worker::PositionMove(Vec3 duration, bool fly) { body->MovePosition(duration, fly, false); }
void Worker::AllSkillUp() { body->AllSkillUp(); }
void Worker::AllSkillHold(const Bodies& target) { body->AllSkillHold(target); }
void Worker::SkillHold(int index, const Bodies& target) { body->SkillHold(index, target); }
void Worker::SkillDown(int index, const Bodies& target) { body->SkillDown(index, target); }
void Worker::SkillUp(int index) { body->SkillUp(index); }
Skill* Worker::MainSkill() const { return body->MainSkill(); }
Skill* Worker::SecondSkill() const { return body->SecondSkill(); }
