#include "buildings/build_ex.h"

#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/building_events.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/run/app.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

void Credit(Building& build, int slot, LockWorkSpaceType type, Worker& worker, float seconds) {
  // After a time in the background he is still there: a fallen sentry who was sent in anew got up half healed.
  const bool stays = build.WorkerOf(slot) == &worker;
  WorkingSpace* space =
      stays ? build.workingSpaces[static_cast<size_t>(slot)].get() : worker.DispatchWork(&build, slot, type);
  if (!space) return logWarning("DispatchWork Error");
  const float workRate = worker.WorkRate(*space), expRate = worker.ExpRate(*space);
  logDebug("{0}  {1}  离线收益时间 {2} ，工作速度 {3} 经验速度 {4}", worker.BodyName(), build.buildName(), seconds,
           workRate, expRate);
  space->ApplyOfflineEarnings(workRate * seconds, 0, expRate * seconds);
  build.Save();
  BodyManagerES::singleton()->Save();  // what he has learned
  // One in the player's hand would be put back without him.
  if (!build.CanWork()) worker.ExitWork();
}

void Replay(Building& build, int slot, float seconds) {
  LockWorkSpace& lock = build.lockWorkData()->lockWorkSpaces[static_cast<size_t>(slot)];
  const LockWorkSpaceType type = lock.lockWorkSpaceType;
  const int64_t id = lock.HolderID();
  BodyManagerES& roster = *BodyManagerES::singleton();
  // The record of temporary work stays when its disciple moves on, or leaves the sect.
  if (!roster.ListOf(id) || (type != LockWorkSpaceType::锁定工作 && !BuildManager::PostsOf(id).empty()))
    return lock.Clear();
  if (!roster.GetAllWorkerCharacterDatas().ContainsKey(id)) return;  // he rests or travels
  const auto credit = [&build, slot, type, seconds](Body*, Worker* worker) {
    Credit(build, slot, type, *worker, seconds);
  };
  roster.TryInstanceOrFindWorkerBody(id, {&build, credit});
}

// In one step for all, once the sect has loaded: whoever looks away or quits meanwhile neither loses the beats nor gets
// them twice.
void ReplayDrum() {
  if (!Player::singleton() || !Player::singleton()->isPlayerStartEnd()) return;
  auto& drum = BodyManagerES::singleton()->drumClickData;
  const int beats = drum.count();
  if (beats <= 0) return;
  for (const Building::Spaces& spaces : BuildManager::singleton()->workingSpaces.ValueList())
    for (const auto& space : spaces) {
      if (!BuildEx::CanJumpingWork(space.get())) continue;
      Building& build = *space->fromBuild->build();
      logDebug("敲鼓补偿： {0}  {1}", beats, build.buildName());
      space->ApplyOfflineEarnings(static_cast<float>(beats), 0, 0);  // he may still be on his way there
      BuildingEvents::spedUp(build);
      build.Save();
    }
  drum.SetCount(0);
}
[[maybe_unused]] const EventToken atEntry = Player::mOnLoadEnd.add(ReplayDrum), atReturn = App::resumed.add(ReplayDrum);

}  // namespace

bool BuildEx::ApplyOfflineEarnings(Building& build, double offlineSeconds) {
  logDebug("离线收益: {0} {1}", build.buildName(), build.workingSpaces.size());
  const auto seconds = static_cast<float>(offlineSeconds);
  for (int slot = 0; slot < Building::slotCount; ++slot) {
    if (build.lockWorkData()->lockWorkSpaces[static_cast<size_t>(slot)].IsFree()) continue;
    // Whether he has a post elsewhere shows only when all buildings stand.
    BuildESManager::singleton()->OnceLoaded({&build, [&build, slot, seconds] { Replay(build, slot, seconds); }});
  }
  return false;
}

void BuildEx::Reinstate(Building& build, const LockWorkData& former) {
  std::vector<LockWorkSpace>& locks = build.lockWorkData()->lockWorkSpaces;
  for (size_t slot = 0; slot < std::min(locks.size(), former.lockWorkSpaces.size()); ++slot) {
    const LockWorkSpace& post = former.lockWorkSpaces[slot];
    const int64_t id = post.HolderID();
    const bool isFree = BodyManagerES::singleton()->ListOf(id) && BuildManager::PostsOf(id).empty();
    if (post.lockWorkSpaceType != LockWorkSpaceType::锁定工作 || !isFree) continue;
    locks[slot] = post;
    Body* body = BodyManager::FindPlayerBody(id);
    if (!body) continue;  // he rests or travels
    body->get<WorkerAI>()->lockBuilding = &build;
    body->get<Worker>()->DispatchWork(&build, static_cast<int>(slot), LockWorkSpaceType::锁定工作);
  }
}

bool BuildEx::CanJumpingWork(const WorkingBuildingSpace* space) {
  return space && (space->type == WorkingSpaceType::生产 || space->type == WorkingSpaceType::建造) &&
         !space->NotWorker();
}

void BuildEx::WorkSpacesSpeedUp(int count, WorkingBuildingSpace* space) {
  if (!CanJumpingWork(space)) return;
  space->DoWorkUpdate(static_cast<float>(count), 0, 0);
  BuildingEvents::spedUp(*space->fromBuild->build());
}
