/*
 * Turns the mission tables of the sect's levels into running missions and keeps their counts up to
 * date. Once the player is loaded, Begin adds what the levels reached so far offer and starts to
 * listen for changes among buildings and disciples. Counted events come in through OnProgress,
 * while those changes just raise a flag that onFrame answers with a fresh check. Both ways end in
 * mOnMissionsChange, so that listeners can redraw.
 */
#include "story/missions/mission_system.h"

#include "buildings/build_es_manager.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "world/player.h"

REFLECT(MissionSystemsingletonSo) { AUTHORED(任务列表); }
REFLECT(MissionSystem) { AUTHORED(任务系统单例数据); }

// Not sooner: a mission looks at the buildings and disciples when it is added.
void MissionSystem::onWake() { Player::mOnLoadEnd.add(this, &MissionSystem::Begin); }

void MissionSystem::Begin() {
  刷新任务监听();
  // What the sect has also comes and goes without an event of the bus.
  const auto change = [this] { sectChanged_ = true; };
  BuildESManager::singleton()->saveData.buildings.OnValueChanged.add(this, change);
  for (auto* list : BodyManagerES::singleton()->esData().Lists(false)) list->OnValueChanged.add(this, change);
  ActionHandler::RegisterAction(ActionEnum::弟子升级, this, [change](const ActionArgs&) { change(); });
}

void MissionSystem::onFrame() {
  // The flag is lowered before the pass, so a change raised during it is looked at in the next
  // frame, and many changes in one frame cost one pass.
  if (!std::exchange(sectChanged_, false)) return;
  for (const auto& mission : archiveMissionActions.Values())
    if (!mission->isComplete()) mission->AtLeast(MissionDataEx::FirstCheck(*mission->missionAction.missionData));
  mOnMissionsChange();
}

void MissionSystem::刷新任务监听() {
  const auto& lists = 任务系统单例数据->任务列表;
  const bool inTutorial = !GameProcessData::IsProcessComplete(GameProcessFlag::新手引导全部结束);
  // The sect's own level is included: at level 2, after the tutorial, the tables 0, 1 and 2 are
  // gone through.
  for (int level = 0; level <= KingdomManager::singleton()->kingdomMgrData.kingdomLevel; ++level) {
    if (level >= std::ssize(lists))
      logError("没有配置任务等级 {0}", level);
    else if (level <= 1 && inTutorial)
      logDebug("1级的任务全部放到了教程里给了");
    else
      for (const MissionData& mission : lists[static_cast<size_t>(level)].任务列表) AddMission(mission, level);
  }
  mOnMissionsChange();
}

void MissionSystem::AddMission(const MissionData& mission, int level) {
  const std::string key = KeyOf(mission);
  // Claimed missions stay in the dictionary, so going through the tables again neither resets a
  // count nor hands out a mission twice.
  if (archiveMissionActions.ContainsKey(key)) return;
  cache.Add(mission.任务名字, &mission);
  const auto onProgress = [this, &mission](bool complete) { OnProgress(mission, complete); };
  archiveMissionActions.Add(key, MissionDataEx::Register(mission, key, level, {this, onProgress}));
}

void MissionSystem::AddMission(int index, const Callback<void(const MissionData&)>& addBefore, int level) {
  // An index outside the table throws here, before addBefore has run.
  const MissionData& mission = FindMission(index, level);
  addBefore(mission);
  AddMission(mission, level);
  mOnMissionsChange();
}

const MissionData& MissionSystem::FindMission(int index, int level) const {
  return 任务系统单例数据->任务列表.at(static_cast<size_t>(level)).任务列表.at(static_cast<size_t>(index));
}

void MissionSystem::OnProgress(const MissionData& mission, bool complete) {
  PlayerItemData::Save();  // what was counted must not be lost while the count stays
  if (complete) OnArchiveMissionComplete(mission.任务名字);
  mOnMissionsChange();
}
