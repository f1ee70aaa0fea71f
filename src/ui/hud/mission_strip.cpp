/*
 * Fills the HUD's strip of mission cards, opens a paper with the details of one and pays its
 * reward. A change of missions marks the cards as stale; Refresh rebuilds them at once when the
 * HUD lies bare, otherwise when BackShowMainCanvas fires. The rebuild also notes the owed rewards
 * and the first card. From these onLate decides in each frame whether to remind the player or to
 * open a new first mission by itself. Paying a reward leads back to a refresh.
 */
#include "ui/hud/mission_strip.h"

#include "buildings/abandoned_building.h"
#include "buildings/build_manager.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "modes/campaign/world_system.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"
#include "story/missions/mission_system.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/page_sound.h"
#include "ui/hud/general_mission_canvas.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/controls.h"
#include "ui/kit/progress.h"

namespace {

using Strip = MainCanvasMissionUIPanel;
using enum ActionEnum;

// Places in missionIcon.
constexpr std::pair<ActionEnum, size_t> 任务图标[] = {
    {建筑完成, 2}, {弟子升级, 1}, {完成订单, 0}, {委托, 0},     {蓬莱仙舟返航, 0}, {清理建筑, 2}, {采集资源, 0},
    {科技解锁, 1}, {击败妖兽, 3}, {功法历练, 1}, {鸽笼招募, 1}, {弟子招募, 1},     {建筑升级, 2},
};

// Keyed by the mission's exact title: one that is reworded in the data loses its arrow without an
// error.
constexpr std::pair<std::string_view, std::string_view> buildingOfTitle[] = {
    {"新的宗门", "废弃的宗门守护石"}, {"重建大殿", "废弃的宗门大殿"}, {"宗门管理", "宗门大殿"},
    {"修复藏宝阁", "废弃的藏宝阁"},   {"守护进化", "宗门守护石"},     {"种植粮食", "农田"},
};

// A kind without an entry gets picture 0. The highest place in the table is 3, so missionIcon
// needs at least four pictures.
size_t IconOf(ActionEnum kind) {
  for (const auto& [known, icon] : 任务图标)
    if (known == kind) return icon;
  return 0;
}

const MissionData& DataOf(const Strip::Mission& mission) { return *mission->missionAction.missionData; }

bool IsOwed(const Strip::Mission& mission) { return mission->isComplete() && !mission->isGetAward(); }

bool PopupIsOpen() {
  return std::ranges::any_of(CanvasManager::singleton()->popupPanels, [](const auto& popup) { return bool(popup); });
}

std::vector<Strip::Mission> OpenMissions() {
  std::vector<Strip::Mission> open;
  if (!MissionSystem::singleton()) return open;
  for (const auto& mission : MissionSystem::singleton()->archiveMissionActions.ValueList())
    if (!(mission->isComplete() && mission->isGetAward())) open.push_back(mission);
  if (open.size() <= Strip::mostCards) return open;
  // Up to mostCards the missions keep their order. Beyond that the owed ones move to the front,
  // both groups keeping theirs: with room for six and just the last of eight owed, the strip shows
  // 8, 1, 2, 3, 4, 5.
  std::ranges::stable_partition(open, IsOwed);  // behind six long ones a reward would wait for weeks
  open.resize(Strip::mostCards);
  return open;
}

void ShowProgress(Widget card, const std::string& title, const Picture* icon, int done, int needed) {
  // More than a label: OpenNewFirstCard tells by this name whether the first mission has changed.
  card->name = title;
  SetPicture(card, "Image", icon);
  card.At<Image>("进度/Image").amount = ProgressTo(needed, done);
  SetText(card, "进度/text", format("{0}/{1}", done, needed));
  SetShown(card, "Image/任务完成", done >= needed);
}

}  // namespace

REFLECT(MainCanvasMissionUIPanel) {
  AUTHORED(箭头, unitPrefab, missionIcon, GeneralMissionCanvas, closeMask, 任务边框, 任务按钮);
  METHODS(OnClickCloseGeneralMissionCanvas, 任务边框动画);
}

void Strip::onWake() {
  units_ = SelfGrowthPrefab<SimpleKroBehaviour>(unitPrefab.get());
  箭头->setActive(false);
  GeneralMissionCanvas->closedByHost = {this, &Strip::OnClickCloseGeneralMissionCanvas};
  任务按钮->setEnabled(false);  // a tap on the paper is meant for the word or the card beside it
  // firstCard_ is looked up at the tap, since Refresh replaces it. Without a first card Refresh
  // hides this button, so there is one to click.
  OnClick(任务按钮, "题", {this, [this] { EventSystem::click(Widget(firstCard_).At("Image")); }});
  MissionSystem::mOnMissionsChange.add(this, &Strip::Flush);
}

void Strip::onEnable() {
  CanvasManager::singleton()->BackShowMainCanvas.add(this, &Strip::Refresh);
  Flush();
}

void Strip::onDisable() {
  if (CanvasManager::singleton()) CanvasManager::singleton()->BackShowMainCanvas.remove(this, &Strip::Refresh);
}

// ---- the cards ------------------------------------------------------------------------------------------------------

void Strip::Flush() {
  // The mark outlasts a covered HUD: BackShowMainCanvas calls Refresh later, and several changes
  // in between cost one rebuild.
  needRefresh = true;
  if (CanvasManager::singleton()->OnlyMainCanvasShow()) Refresh();
}

void Strip::Refresh() {
  if (!std::exchange(needRefresh, false)) return;
  // Both are filled again while the cards are built, so they are emptied first; otherwise claimed
  // missions would stay in line for a reminder.
  等待领取奖励.clear();
  firstCard_ = nullptr;
  const std::vector<Mission> open = OpenMissions();
  Fill(units_, open, [this](SimpleKroBehaviour& card, const Mission& mission) { ShowCard(card, mission); });
  if (!open.empty() && !open.front()->isComplete()) PointAtBuildingOf(DataOf(open.front()).Title());
  // After Fill, because it takes a further unit behind those of the missions, and counts as the
  // first card just when there are none.
  AddStoryCard();
  SetShown(任务按钮, bool(firstCard_));  // no empty paper
}

void Strip::ShowCard(SimpleKroBehaviour& card, const Mission& mission) {
  if (!firstCard_) firstCard_ = &card.object();
  if (IsOwed(mission)) 等待领取奖励.push_back(mission);
  const auto [done, asked] = MissionDataEx::CountOf(*mission);
  ShowProgress(card, DataOf(mission).Title(), missionIcon.at(IconOf(mission->missionAction.actionEnum)), done, asked);
  SetShown(card, "Image/红点", ArchiveMissionAction::GetMissionActionIsFirst(mission->missionAction.missionName));
  // The mission is copied: the reference points into Refresh's own list, which is gone by the time
  // of a tap.
  const auto open = [this, &card, mission] {
    ArchiveMissionAction::UpdateFirstOpenBd(mission->missionAction.missionName, false);
    SetShown(card, "Image/红点", false);
    OpenGeneralMissionCanvas(mission);
  };
  OnClick(card, "Image", {this, open});
}

void Strip::PointAtBuildingOf(const std::string& title) {
  // Without an entry, or without such a building at the moment, the last hint stays as it was.
  // hintTitle lets 领取奖励 drop the hint together with its mission.
  for (const auto& [known, name] : buildingOfTitle) {
    Building* building = known == title ? BuildManager::First(name) : nullptr;
    if (!building) continue;
    hintBuild_ = building;
    hintTitle = title;
    箭头->setActive(true);
  }
}

void Strip::AddStoryCard() {
  const WorldLevelTask* task = WorldSystem::singleton()->GetNowWorldLevelTask();
  if (!task || !GoToTipComponent::CheckCanGoToTip(TipType::下山历练)) return;
  const bool complete = WorldSystem::singleton()->CheckWorldLevelTaskIsComplete(*task);
  Object& card = units_.GetNext(true)->object();
  if (!firstCard_) firstCard_ = &card;
  card.setSiblingIndex(1);  // right after the strip's heading
  ShowProgress(card, task->title, task->icon, complete, 1);
  SetShown(card, "Image/红点", false);
  OnClick(card, "Image", {this, [this, task] { OnWorldTaskShow(task); }});

  if (complete && !WindowShows() && !PopupIsOpen())
    UpdateEx::DelayRun(this, 0.5f, [this, task] { OnWorldTaskClick(task); });
}

// ---- its window -----------------------------------------------------------------------------------------------------

void Strip::OpenGeneralMissionCanvas(const Mission& mission) {
  OpenWindow();
  ShowIn(*GeneralMissionCanvas, mission, {this, &Strip::OnClickCloseGeneralMissionCanvas});
}

void Strip::ShowIn(::GeneralMissionCanvas& window, const Mission& mission, Callback<void()> afterGoTo) {
  window.Show(DataOf(mission).Title(), DataOf(mission).Description(), mission, mission->isComplete(),
              {this, [this, mission] { 领取奖励(mission); }}, std::move(afterGoTo));
}

void Strip::OnWorldTaskClick(const WorldLevelTask* task) {
  // It may have been claimed while this call was waiting.
  if (task != WorldSystem::singleton()->GetNowWorldLevelTask() || WindowShows()) return;
  if (PlayerIsFree()) return OnWorldTaskShow(task);
  // Tries again after 0.4 seconds until the player is free, the task is no longer the current one,
  // or the paper is in use.
  UpdateEx::DelayRun(this, 0.4f, [this, task] { OnWorldTaskClick(task); });
}

void Strip::OnWorldTaskShow(const WorldLevelTask* task) {
  const auto claim = [this, task] {
    WorldSystem::singleton()->WorldLevelTaskReceiveAward(*task);
    // Without this mark Refresh would return at once. It is handed over as onClose, which runs
    // immediately if the paper was closed already.
    needRefresh = true;
    CloseGeneralMissionCanvas({this, &Strip::Refresh});
  };
  const auto goTo = [this, task] {
    CloseGeneralMissionCanvas();
    WorldSystem::singleton()->SetNowDifficulty(task->difficulty);
    GoToTipComponent::GoToTip(TipType::下山历练);
  };
  OpenWindow();
  GeneralMissionCanvas->Show(task->title, task->TaskDesc(), task->awardList,
                             WorldSystem::singleton()->CheckWorldLevelTaskIsComplete(*task), {this, claim},
                             {this, goTo});
}

bool Strip::WindowShows() const { return GeneralMissionCanvas->object().active(); }

void Strip::OpenWindow() {
  // With the paper already open, a tap on another card just changes its contents, with no second
  // animation or sound.
  if (std::exchange(GeneralMissionCanvas->isOpen, true)) return;
  EventSystem::ignoreSecondTap();
  UICanvasTool::OpenAnimJuicy_Scale(*GeneralMissionCanvas, {}, 0, 1, rollSeconds, Ease::InQuart);
  if (CanvasManager::uiHasSound) SoundOpening(SoundName::default_ui_小屏打开);
}

void Strip::CloseGeneralMissionCanvas(Callback<void()> onClose) {
  if (!std::exchange(GeneralMissionCanvas->isOpen, false)) return onClose();
  UICanvasTool::CloseAnimJuicy_Scale(*GeneralMissionCanvas, std::move(onClose), 1, 0, rollSeconds, Ease::InQuart);
  if (CanvasManager::uiHasSound) SoundClosing(SoundName::default_ui_小屏打开);  // the paper rolls up as it came
}

void Strip::OnClickCloseGeneralMissionCanvas() {
  if (!GeneralMissionCanvas->group()->input) return;
  CloseGeneralMissionCanvas();
}

void Strip::领取奖励(const Mission& mission) {
  // Once mark has run, a second call for the same mission ends here, so the reward is not paid
  // twice.
  if (!IsOwed(mission)) return;
  const std::string title = DataOf(mission).Title();
  if (hintTitle == title) hintBuild_ = nullptr;
  logDebug("**任务** 领取任务奖励 : {0}", title);
  const auto mark = [&mission] {
    mission->SetGetAward();
    mission->SetCompleteNum(mission->needNum);
  };
  AwardItemsCanvas::Grant("任务完成：" + title, DataOf(mission).奖励, mark, {this, &Strip::Flush});
}

// ---- by itself ------------------------------------------------------------------------------------------------------

// After the guides, which then speak already.
void Strip::PresentMissions() {
  if (!MissionSystem::singleton()) return;  // not in the sect
  // The countdown is asked just while a reward waits, and MayRemind just when it is over. If one
  // of the three fails, a new first card gets its turn.
  if (!等待领取奖励.empty() && cd_.IfCountdownOverThenFlush() && MayRemind()) return Remind();
  OpenNewFirstCard();
}

// The list is as old as the last Refresh, so its front may have been claimed since and is checked
// again.
bool Strip::MayRemind() const { return !等待领取奖励.empty() && IsOwed(等待领取奖励.front()) && PlayerIsFree(); }

void Strip::Remind() {
  const auto offer = [this](::GeneralMissionCanvas& window) {
    if (!MayRemind()) return;  // the player was quicker than the load
    const Mission mission = 等待领取奖励.front();
    window.Open(CanvasType::PopUpPanel);
    ShowIn(window, mission, {});
  };
  ::GeneralMissionCanvas::GetSingleton({this, offer});
}

void Strip::OpenNewFirstCard() {
  if (!firstCard_ || firstCard_->name == firstTitle || !PlayerIsFree()) return;
  if (!GameProcessData::IsProcessComplete(GameProcessFlag::通知修复宗门守护石)) return;
  // The first title seen is just remembered. With firstTitle empty, 重建大殿 is stored and nothing
  // opens; when 种植粮食 takes its place, that is stored and its card clicked, once, because the names
  // match from then on.
  if (!std::exchange(firstTitle, firstCard_->name).empty()) EventSystem::click(Widget(firstCard_).At("Image"));
}

void Strip::onLate() {
  PresentMissions();
  // Once switched off here, the arrow comes back through PointAtBuildingOf. Further down just its
  // picture is disabled, so it returns by itself when the popup closes.
  if (!hintBuild_ || !hintBuild_->object().active()) return 箭头->setActive(false);
  PlaceOver(箭头, hintBuild_->GetTopPosition() + Vec3{0, 0.5f});
  // A ruin's price list opens just there, and then its timer.
  const auto* ruin = dynamic_cast<AbandonedBuilding*>(hintBuild_.get());
  箭头->get<Image>()->setEnabled(!PopupIsOpen() && !(ruin && ruin->IsBeingRepaired()));
}

void Strip::任务边框动画() {
  // The last call of an earlier run would otherwise hide the border in the middle of this one.
  killTweens(任务边框);
  SetShown(任务边框, true);
  任务边框->amount = 0;
  // It fills clockwise for a second; then the direction flips, so that the emptying runs on the
  // same way round instead of back.
  任务边框->fill = FillDirection::clockwise;
  sequence(任务按钮).then(tween(任务按钮).scaleTo({1.07f, 1.14f, 1.07f}, 0.1f)).then(tween(任务按钮).scaleTo(1, 0.07f));
  sequence(任务边框)
      .then(tween(任务边框).fillTo(1, 1))
      .call({this, [this] { 任务边框->fill = FillDirection::counterclockwise; }})
      .then(tween(任务边框).fillTo(0, 1))
      .call({this, [this] { SetShown(任务边框, false); }});
}
