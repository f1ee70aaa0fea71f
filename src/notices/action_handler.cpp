/*
 * Carries events from the systems to their listeners, by kind, and runs the missions that listen.
 * A one-shot mission ends with the first event that passes its test; a counted one adds the points
 * of each event to a saved number until it reaches its goal. While a mission listens, it is listed
 * by name and its listener keeps it alive; StopListening takes back both. The lists and the saved
 * record are held per game.
 */
#include "notices/action_handler.h"

#include <map>

#include "core/collections/b_dictionary.h"
#include "core/collections/text_map.h"
#include "core/per_game.h"
#include "core/time/update_ex.h"
#include "data/saves/player_data.h"
#include "notices/archive_mission_action.h"

namespace {

struct Bus : Tracked {
  std::map<ActionEnum, Event<void(const ActionArgs&)>> actions;
  TextMap<std::shared_ptr<MissionAction>> missionActions;
};
PerGame<Bus> bus;

// A mission that never listened has no token and nothing to take back. The entry is erased only if
// it is this very mission, since the name may belong to another by then.
void StopListening(const MissionAction& mission) {
  if (!mission.action) return;
  ActionHandler::UnRegisterAction(mission.actionEnum, mission.action);
  const auto listed = bus->missionActions.find(mission.missionName);
  if (listed != bus->missionActions.end() && listed->second.get() == &mission) bus->missionActions.erase(listed);
}

constexpr const char* progressKey = "ActionHandler_ArchiveMissionAction";
constexpr const char* awardKey = "ActionHandler_ArchiveMissionAction_Award";
constexpr const char* awardFile = "ActionHandler_ArchiveMissionAction_Award.es3";

struct ArchiveMissionSaveData {
  BDictionary<std::string, int> completeNums;
  BDictionary<std::string, bool> firstOpenBD;
  RECORD(ArchiveMissionSaveData, completeNums, firstOpenBD)
};

// The counts and first-open marks form one record, so each Save writes them all. Claimed awards
// are kept apart, with one key per mission in their own file.
struct Archive {
  ArchiveMissionSaveData saveData = PlayerData::ES3Load(progressKey, ArchiveMissionSaveData{});
  void Save() const { PlayerData::ES3Save(progressKey, saveData); }
};
PerGame<Archive> archive;

}  // namespace

Event<void(const ActionArgs&)>& ActionHandler::Listeners(ActionEnum actionName) { return bus->actions[actionName]; }

// A kind that nobody listens to gets an empty event on first use, so raising it does nothing.
void ActionHandler::TriggerAction(ActionEnum actionName, const ActionArgs& args) { Listeners(actionName)(args); }

bool ActionHandler::HasMission(std::string_view missionName) { return bus->missionActions.contains(missionName); }

void ActionHandler::AddMission(const std::string& missionName, int level, ActionEnum actionEnum,
                               Callback<bool(const ActionArgs&)> func, Callback<void()> onComplete) {
  if (HasMission(missionName)) return logError("MissionAction 已存在");
  const auto mission = std::make_shared<MissionAction>(missionName, level, nullptr, actionEnum);
  bus->missionActions[missionName] = mission;
  logDebug("*** 任务 *** 添加任务{0}", missionName);
  const auto listener = [mission, func, onComplete](const ActionArgs& args) {
    if (!func(args)) return;
    StopListening(*mission);  // first, so that what follows may raise the same kind again
    onComplete();
  };
  mission->action = RegisterAction(actionEnum, unowned, listener);
}

std::shared_ptr<ArchiveMissionAction> ActionHandler::AddArchiveMissionAction(
    const MissionData* missionData, const std::string& missionName, ActionEnum actionEnum, int level, int needNum,
    MissionProgress func, int firstCheck, Callback<void(bool)> OnCallback) {
  // For a name under way the other arguments are ignored, needNum too. If the name belongs to a
  // one-shot mission, known is null and so is the answer.
  if (const auto listed = bus->missionActions.find(missionName); listed != bus->missionActions.end()) {
    ArchiveMissionAction* known = listed->second->archive;
    if (known && !known->onProgress_) known->onProgress_ = std::move(OnCallback);
    return {listed->second, known};
  }

  const auto mission = std::make_shared<ArchiveMissionAction>();
  mission->missionAction = {missionName, level, missionData, actionEnum, {}, mission.get()};
  mission->needNum = needNum;
  mission->onProgress_ = std::move(OnCallback);
  // A mission that the save shows as complete is neither listed nor listening, but it is still
  // handed back.
  if (!mission->isComplete()) {
    // The entry points at the inner missionAction but shares the ownership of the whole mission.
    bus->missionActions[missionName] = {mission, &mission->missionAction};
    const auto listener = [mission, func = std::move(func)](const ActionArgs& args) {
      if (mission->isComplete()) return;  // by an event raised from within this one
      // With needNum 5 and a count of 4, an event worth 3 saves 7 and completes the mission.
      if (const int points = func(args); points > 0) mission->Reach(mission->completeNum() + points);
    };
    mission->missionAction.action = RegisterAction(actionEnum, unowned, listener);
  }

  // The mission outlives the scene, so its check must, too.
  const auto check = [mission, firstCheck] { mission->AtLeast(firstCheck); };
  UpdateEx::DelayRun(&*bus, 1, check, UpdateEx::UpdateType::Default, UpdateEx::TimeType::Default,
                     UpdateEx::InstanceType::DontDestroy);
  return mission;
}

// This can only raise the count: for 5, a count of 3 becomes 5 and a count of 6 stays.
void ArchiveMissionAction::AtLeast(int num) {
  if (completeNum() >= num) return;
  logDebug("*** 任务 *** {0} 第一次检查,已经完成 {1}", missionAction.missionName, num);
  Reach(num);
}

// The count is saved and a completed mission has left the list before the callback runs, so the
// callback finds the name free.
void ArchiveMissionAction::Reach(int num) {
  SetCompleteNum(num);
  onProgress_(isComplete());
}

int ArchiveMissionAction::completeNum() const {
  if (completeNum_ < 0) completeNum_ = GetCompleteNum(missionAction.missionName);
  return completeNum_;
}

// The callback hears nothing of this; Reach tells it. A lower number is stored too, but a mission
// that has stopped listening does not start again.
void ArchiveMissionAction::SetCompleteNum(int num) {
  if (num == completeNum()) return;
  completeNum_ = num;
  SetCompleteNum(missionAction.missionName, num);
  if (isComplete()) StopListening(missionAction);
}

bool ArchiveMissionAction::isGetAward() const {
  if (getAward_ < 0) getAward_ = PlayerData::ES3Load(awardKey + missionAction.missionName, false, awardFile);
  return getAward_ == 1;
}

void ArchiveMissionAction::SetGetAward() {
  if (std::exchange(getAward_, 1) != 1) PlayerData::ES3Save(awardKey + missionAction.missionName, true, awardFile);
}

bool ArchiveMissionAction::GetMissionActionIsFirst(std::string_view key) {
  return archive->saveData.firstOpenBD.Get(key, [] { return true; });
}

void ArchiveMissionAction::UpdateFirstOpenBd(const std::string& key, bool value) {
  archive->saveData.firstOpenBD.Set(key, value);
  archive->Save();
}

// The answer is never below 0, because a mission takes a negative count for one not read yet.
int ArchiveMissionAction::GetCompleteNum(std::string_view missionName) {
  return std::max(archive->saveData.completeNums.Get(missionName, [] { return 0; }), 0);
}

void ArchiveMissionAction::SetCompleteNum(const std::string& missionName, int num) {
  archive->saveData.completeNums.Set(missionName, num);
  archive->Save();
}
