/*
 * Helpers that the tutorial's steps build on: they move the camera, limit which buildings react,
 * open and clear windows, and tie a deed to an event, a mission or a reward popup. They keep no
 * state of their own; it lies in the singletons they call and in the listeners they register,
 * which hold a copy of the deed until it is due. A script from ScriptOf that fails ends in GiveUp,
 * which lifts the limits, reports the step as done and frees the driver.
 */
#include "story/tutorial/stagecraft.h"

#include "buildings/abandoned_building.h"
#include "buildings/build_manager.h"
#include "core/tell_player.h"
#include "data/items/rewards.h"
#include "notices/archive_mission_action.h"
#include "story/missions/mission_system.h"
#include "story/tutorial/game_process_manager.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/award_items_canvas.h"
#include "world/map/camera_manager.h"

namespace {

// Its saved marks, whether or not it is on the HUD.
ArchiveMissionAction ProgressOf(const MissionData& mission) {
  ArchiveMissionAction progress;
  progress.missionAction.missionName = MissionSystem::KeyOf(mission);
  progress.needNum = mission.需要完成次数;
  return progress;
}

void ShowHudIfNothingElse() {
  if (CanvasManager::singleton()->fullPanels.empty()) stagecraft::OpenHud();
}

}  // namespace

void Course::CompleteMission(int index, int level) {
  const MissionData& mission = MissionSystem::singleton()->FindMission(index, level);
  ArchiveMissionAction progress = ProgressOf(mission);
  // Paying a mission twice, say from a step that started anew, grants nothing more.
  if (progress.isGetAward()) return;
  // The marks are set only in the callback handed to Grant, the count first and the claim after
  // it, so a mission that needs 3 is stored as 3 of 3 and then as claimed.
  Rewards::Grant(mission.奖励, [&] {
    progress.SetCompleteNum(progress.needNum);
    progress.SetGetAward();
  });
}

namespace stagecraft {

void Announce(std::string_view step) { logDebug("<color=yellow>{0}</color>", step); }

Script ScriptOf(const Done& done) {
  return Script(done.owner(), [done] { GiveUp(done); });
}

Script Aside(Owner owner) { return Script(owner, ShowHudIfNothingElse); }

// The limit and the HUD come first, so that whatever done() sets off finds the map usable. The
// driver is freed last, so that no next step begins before this one has reported.
void GiveUp(const Done& done) {
  AllowAll();
  ShowHudIfNothingElse();
  done();
  FreeDriver();
}

void FreeDriver() { GameProcessManager::singleton()->processRunning = false; }

// ---- the map --------------------------------------------------------------------------------------------------------

Ref<Building> First(std::string_view name) { return BuildManager::First(name); }

int CountOf(std::string_view name) {
  const auto* all = BuildManager::singleton()->FindBuild(name);
  // FindBuild may give null instead of an empty list; that counts as 0.
  return all ? static_cast<int>(all->size()) : 0;
}

void LookAt(Vec3 place, float seconds) { CameraManager::singleton()->CameraLookAt(place, nullptr, seconds, 5); }

void LookAtFirst(std::string_view name, float seconds) {
  if (const auto building = First(name)) LookAt(building->object().position(), seconds);
}

void Behold(Script& s, Vec3 place) {
  // The 0.4 equals the default time of LookAt, so change both together. Nothing here turns the map
  // input on again; that is left to the caller.
  s.Quiet(0.4f, [place] { MapInput(false), LookAt(place); });
}

void ZoomBack() { CameraManager::singleton()->BackDefaultOrthographicSize(-1); }

void OnlyAllow(std::vector<std::string> buildings, std::string refusal) {
  Hud().SetOnlyCanInteractionBuilding(std::move(buildings), {unowned, [refusal](Building*) { TellPlayer(refusal); }});
}

void AllowAll() { Hud().ClearOnlyCanInteractionBuilding(); }

// ---- windows --------------------------------------------------------------------------------------------------------

Spot OnCaption(FindWidget button) {
  // The button is looked up anew each time, so one that has gone gives null and not a stale
  // pointer.
  return OnWidget([button] { return button() ? button()->find("字").get() : nullptr; });
}

void OpenHud() { CanvasManager::singleton()->OpenMenuUI(); }
void ClearScreen() { CanvasManager::singleton()->ClearAllUI(); }
void ShowBuildHint(bool shown) { Hud().提示点击建造按钮->setActive(shown); }

// ---- missions and waiting -------------------------------------------------------------------------------------------

const MissionData& Mission::data() const { return MissionSystem::singleton()->FindMission(index, level); }
void Mission::Add() const { MissionSystem::singleton()->AddMission(index, nullptr, level); }
bool Mission::IsComplete() const { return ProgressOf(data()).isComplete(); }
bool Mission::IsClaimed() const { return stagecraft::IsClaimed(data()); }
bool IsClaimed(const MissionData& mission) { return ProgressOf(mission).isGetAward(); }

void When(ActionEnum event, Owner owner, std::function<bool(const ActionArgs&)> test, Deed deed) {
  // The token is known only once RegisterAction returns, yet the listener needs it to take itself
  // off. Through the shared pointer it is filled in afterwards and read when the event comes.
  const auto token = std::make_shared<EventToken>();
  *token = ActionHandler::RegisterAction(event, owner, [=](const ActionArgs& args) {
    if (!test(args)) return;
    // Taken off before the deed runs, so a deed that raises the same event does not start itself
    // again.
    ActionHandler::UnRegisterAction(event, *token);
    deed();
  });
}

void WhenNamed(ActionEnum event, std::string name, Owner owner, Deed deed) {
  When(event, owner, [name](const ActionArgs& args) { return args.Is(0, name); }, std::move(deed));
}

void WhenCleared(std::string debris, Owner owner, Deed deed) {
  const auto isIt = [debris](const ActionArgs& args) {
    const auto site = args.GetComponent<AbandonedBuilding>(0);
    return site && site->buildName() == debris;
  };
  When(ActionEnum::清理建筑, owner, isIt, std::move(deed));
}

void WhenComplete(Mission mission, bool anyOther, Owner owner, std::function<void(const MissionData&)> deed) {
  if (mission.IsComplete()) return deed(mission.data());
  const auto token = std::make_shared<EventToken>();
  *token = MissionSystem::singleton()->OnArchiveMissionComplete.add(owner, [=](const std::string& name) {
    // With anyOther the first name to come ends the wait, and the deed then gets that mission,
    // which may not be the one asked for.
    if (!anyOther && name != mission.data().任务名字) return;
    MissionSystem::singleton()->OnArchiveMissionComplete.remove(*token);
    deed(*MissionSystem::singleton()->cache[name]);
  });
}

// Each close of the popup leads back here and both conditions are checked again, so the close of
// another reward only sets up the next wait. The mission is held by reference and must outlive the
// wait: pass no local or temporary.
void AfterReward(const MissionData& mission, Owner owner, Deed deed) {
  const auto popup = AwardItemsCanvas::singleton();
  if (ProgressOf(mission).isGetAward() && !(popup && popup->isShow())) return deed();
  AwardItemsCanvas::closeCallbackOnce().add(owner, [=, &mission] { AfterReward(mission, owner, deed); });
}

// Over another window the guide would press a covered button.
static void OnceFree(const Callback<void()>& deed) {
  GameProcessManager::InSect({unowned, [deed] { PlayerIsFree() ? deed() : OnceFree(deed); }});
}

void AfterAnyReward(Callback<void()> deed) {
  // Owned by Lasting and not by a step, as the popup may close in another scene than the one where
  // this was called.
  AwardItemsCanvas::closeCallbackOnce().add(GameProcessManager::Lasting(), [deed] { OnceFree(deed); });
}

}  // namespace stagecraft
