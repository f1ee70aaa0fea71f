/*
 * Runs callbacks after a delay and, where a length is set, over a stretch of time with a progress
 * from 0 to 1. Add puts a node into a slot of a pool that both instances share, and the slot's
 * number into one list of its instance. Pass walks such a list and lets NodeUpdate make the calls
 * that are due. Removal merely marks a node; its slot is freed by the sweep after a pass, or with
 * the instance. Callers hold a slot and a generation, so that a handle from an earlier use of the
 * slot finds nothing.
 */
#include "core/time/update_ex.h"

#include <deque>
#include <limits>

#include "engine/run/task.h"
#include "engine/world/scenes.h"

REFLECT(UpdateEx) {}

struct UpdateEx::Scheduled {
  Node node{unowned};
  double timeOnAdd = 0;
  // Makes the first update due whatever the interval.
  double lastUpdateTime = -std::numeric_limits<double>::infinity();
  uint32_t generation = 1;
  bool hasCallBeforeAction = false;
  bool ending = false;   // its last calls run, and may take it back once more
  bool removed = false;  // its slot is free after the next pass of its list

  bool Lost() const { return !node.owner.lives(); }
  // Logs what the callback throws: an exception that got out of Pass would leave inPass set and
  // the list unswept. Each call asks anew whether the node still stands, as the one before may
  // have removed it.
  template <class Function, class... Args>
  void Call(const Function& function, Args... args) {
    if (!function || removed || Lost()) return;
    try {
      function(args...);
    } catch (...) {
      logException("UpdateEx");
    }
  }
};

namespace {

Ref<UpdateEx> instances[2];
int64_t passedFrame = -1;  // the latest one whose first pass has begun
bool inPass = false;

double Clock(UpdateEx::TimeType type) { return type == UpdateEx::TimeType::Unscaled ? Time::unscaled() : Time::game(); }

}  // namespace

// Slots keep their place, so that a node may add others while it runs.
struct UpdateEx::Pool {
  std::deque<Scheduled> all{1};  // slot 0 belongs to nobody
  std::vector<uint32_t> free;
};

UpdateEx::Pool& UpdateEx::Slots() {
  // Never deleted, so it is still there while static objects are destroyed.
  static auto* pool = new Pool;
  return *pool;
}

UpdateEx* UpdateEx::Instance(InstanceType type) {
  Ref<UpdateEx>& instance = instances[static_cast<int>(type)];
  // While quitting no new instance is made, and Add answers a null with an empty handle.
  if (instance || quitting()) return instance.get();
  const bool kept = type == InstanceType::DontDestroy;
  Object* host = Object::create(kept ? "Dont Destroy UpdateEx Instance" : "Default UpdateEx Instance");
  if (kept) Scenes::keep(*host);
  return instance = host->add<UpdateEx>();
}

// Before the first pass of a frame the last frame still counts as now: what is asked for then can run in this one.
double UpdateEx::Stamp(TimeType type) {
  // With the clock at 10.000 and a delta of 0.016, a NextFrameRun before the first pass is stamped
  // 9.984, is due at 9.985 and runs in this frame. Asked for during a pass, it is stamped 10.000,
  // is due at 10.001 and waits for a later frame.
  if (inPass || passedFrame == Time::frame()) return Clock(type);
  return Clock(type) - (type == TimeType::Unscaled ? Time::unscaledDelta() : Time::delta());
}

UpdateEx::UpdateNode UpdateEx::Add(Node node) {
  UpdateEx* instance = Instance(node.instanceType);
  if (!instance) return {};
  auto& pool = Slots();
  if (pool.free.empty()) {
    pool.free.push_back(static_cast<uint32_t>(pool.all.size()));
    pool.all.emplace_back();
  }
  const uint32_t slot = pool.free.back();
  pool.free.pop_back();
  Scheduled& scheduled = pool.all[slot];
  scheduled.timeOnAdd = Stamp(node.timeType);
  scheduled.node = std::move(node);
  instance->updateNodeList[static_cast<int>(scheduled.node.updateType)].push_back(slot);
  return {slot, scheduled.generation};
}

UpdateEx::UpdateNode UpdateEx::DelayRun(Owner owner, float delay, Action action, std::string teamName,
                                        UpdateType updateType, TimeType timeType, InstanceType instanceType) {
  return Add({.owner = owner,
              .delay = delay,
              .afterAction = std::move(action),
              .updateType = updateType,
              .timeType = timeType,
              .instanceType = instanceType,
              .teamName = std::move(teamName)});
}

UpdateEx::UpdateNode UpdateEx::DelayRun(Owner owner, float delay, Action action, UpdateType updateType,
                                        TimeType timeType, InstanceType instanceType) {
  return DelayRun(owner, delay, std::move(action), "", updateType, timeType, instanceType);
}

UpdateEx::UpdateNode UpdateEx::DelayRun(float delay, Callback<void()> action, UpdateType updateType, TimeType timeType,
                                        InstanceType instanceType) {
  // The action is copied, not moved: arguments are evaluated in no fixed order, and a move could
  // empty it before its owner is read.
  return DelayRun(action.owner(), delay, action, updateType, timeType, instanceType);
}

UpdateEx::UpdateNode UpdateEx::NextFrameRun(Owner owner, Action action, UpdateType updateType, TimeType timeType,
                                            InstanceType instanceType) {
  // Any delay above 0 keeps a node that was added during a pass from starting in that same pass.
  return DelayRun(owner, 0.001f, std::move(action), updateType, timeType, instanceType);
}

UpdateEx::UpdateNode UpdateEx::NextFrameRun(Callback<void()> action, UpdateType updateType, TimeType timeType,
                                            InstanceType instanceType) {
  return DelayRun(0.001f, std::move(action), updateType, timeType, instanceType);
}

UpdateEx::Scheduled* UpdateEx::Find(UpdateNode node) {
  auto& pool = Slots();
  if (!node.slot || node.slot >= pool.all.size()) return nullptr;
  Scheduled& scheduled = pool.all[node.slot];
  return scheduled.generation == node.generation && !scheduled.removed ? &scheduled : nullptr;
}

bool UpdateEx::UpdateNode::running() const { return Find(*this); }

// Exceptions reach the caller; the node then stays.
void UpdateEx::Cancel(Scheduled& scheduled, bool callAfterAction, bool callLastUpdateAction) {
  // A last call that removes its own node, directly or by team, ends here instead of making the
  // last calls again.
  if (std::exchange(scheduled.ending, true)) return;
  const Node& node = scheduled.node;
  try {
    if (callLastUpdateAction && node.updateAction && !scheduled.Lost()) node.updateAction(1);
    if (callAfterAction && node.afterAction && !scheduled.Lost()) node.afterAction();
  } catch (...) {
    // Without this the node could not be cancelled a second time.
    scheduled.ending = false;
    throw;
  }
  // Only marked, because a pass may be walking the list that holds this slot.
  scheduled.removed = true;
}

void UpdateEx::RemoveNode(UpdateNode node, bool callAfterAction, bool callLastUpdateAction) {
  if (Scheduled* scheduled = Find(node)) Cancel(*scheduled, callAfterAction, callLastUpdateAction);
}

void UpdateEx::RemoveTeamNodes(std::string_view teamName, bool callAfterAction, bool callLastUpdateAction) {
  // Nodes of the DontDestroy instance are not searched, even when they bear the same team name.
  UpdateEx* instance = instances[static_cast<int>(InstanceType::Default)].get();
  if (!instance) return;
  for (auto& list : instance->updateNodeList) {
    // Counts down from the size at the start, so nodes that these calls append to the same list
    // are not cancelled with the others.
    for (size_t i = list.size(); i-- > 0;) {
      Scheduled& scheduled = Slots().all[list[i]];
      if (!scheduled.removed && scheduled.node.teamName == teamName)
        Cancel(scheduled, callAfterAction, callLastUpdateAction);
    }
  }
}

void UpdateEx::NodeUpdate(Scheduled& scheduled) {
  const Node& node = scheduled.node;
  // Added at 10 with a delay of 1 and a length of 2, a node begins at 11, has progress 0.5 at 12,
  // and ends in the first pass at 13 or later. If a long frame skips all of that, the calls
  // before, during and after come in one pass, in this order.
  const double now = Clock(node.timeType), begin = scheduled.timeOnAdd + node.delay;
  const bool begun = now >= begin;
  if (begun && !std::exchange(scheduled.hasCallBeforeAction, true)) scheduled.Call(node.beforeAction);
  if (begun && now - scheduled.lastUpdateTime > node.updateInterval) {
    scheduled.lastUpdateTime = now;
    // A plain delay has no length to divide by and counts as complete. An infinite length keeps
    // the progress at 0 and never reaches the end below.
    const double progress = std::abs(node.timeLength) <= 0.001f ? 1 : (now - begin) / node.timeLength;
    scheduled.Call(node.updateAction, static_cast<float>(std::clamp(progress, 0.0, 1.0)));
  }
  if (now < begin + node.timeLength) return;
  scheduled.ending = true;
  scheduled.Call(node.afterAction);
  scheduled.removed = true;
}

void UpdateEx::Pass(UpdateType type) {
  if (type == UpdateType::Default) passedFrame = Time::frame();
  inPass = true;
  auto& list = updateNodeList[static_cast<int>(type)];
  // A node added to this list with no delay is met in the same pass. One without length that adds
  // itself anew therefore needs a delay above 0, or the loop would not end.
  for (size_t i = 0; i < list.size(); ++i) {  // grows while it runs
    Scheduled& scheduled = Slots().all[list[i]];
    if (scheduled.Lost()) scheduled.removed = true;  // an endless one would hold its captures for good
    if (!scheduled.removed) NodeUpdate(scheduled);
  }
  inPass = false;
  // Slots are given back only here, after the walk, so that none is reused while the list still
  // names it for its old node.
  std::erase_if(list, [](uint32_t slot) {
    const bool removed = Slots().all[slot].removed;
    if (removed) Free(slot);
    return removed;
  });
}

void UpdateEx::Free(uint32_t slot) {
  Scheduled& scheduled = Slots().all[slot];
  // Carried over the reset, which would start again at 1. A handle with slot 5 and generation 1 no
  // longer matches once slot 5 has gone on to 2.
  const uint32_t generation = scheduled.generation + 1;
  scheduled = Scheduled();
  scheduled.generation = generation;
  Slots().free.push_back(slot);
}

void UpdateEx::onDestroy() {
  // No pass will sweep these lists again, and the shared pool outlives the instance. What still
  // waited is dropped without its last calls.
  for (auto& list : updateNodeList)
    for (uint32_t slot : std::exchange(list, {})) Free(slot);
}
