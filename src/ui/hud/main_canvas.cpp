/*
 * Keeps a single HUD across scenes: the first instance to wake registers itself and its listeners,
 * and later ones remove themselves. Once enabled, it fills the counters from current values and
 * then follows change events, while each loaded scene decides which parts are visible and is
 * hooked up for hovering. A player load hides the root and, at its end, redraws the master and
 * listens afresh. The frame loop drives the reward check, which pays owed reputation levels
 * through the award popup, one at a time.
 */
#include "ui/hud/main_canvas.h"

#include "buildings/halls/xi_ge.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "disciples/character_data.h"
#include "disciples/looks/skin_data_ex.h"
#include "economy/events/login_awards.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_system.h"
#include "sect/kingdom_manager.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/progress.h"
#include "ui/kit/widget.h"
#include "world/map/mouse_in_rect_system.h"
#include "world/player.h"

namespace {

Ref<MainCanvas> theHud;

KingdomMangerData& Sect() { return KingdomManager::singleton()->kingdomMgrData; }

// Any other scene gives nullopt: CheckScene then hides the parts of every entry, and OnSceneLoaded
// leaves map input alone.
std::optional<ShowUIClass::Kind> KindOf(std::string_view scene) {
  if (scene == "Main") return ShowUIClass::Kind::主页面;
  if (WorldSystem::IsWorldMap(scene)) return ShowUIClass::Kind::主线选关地图;
  return std::nullopt;
}

// 0: none.
int LowestOwedLevel() {
  // Levels count from 1, which leaves 0 free to mean none. At level 3 with only level 1 paid this
  // returns 2; level 3 follows at a later check, once 2 is marked.
  ShengWang& reputation = Sect().声望;
  for (int level = 1; level <= reputation.level; ++level)
    if (!reputation.GetShengWangAward(level)) return level;
  return 0;
}

void PayReputationLevel(AwardItemsCanvas& popup, int level) {
  const WorldLevelSO& stamina = *WorldSystem::singleton()->WorldLevelSo;
  const ItemList items{{stamina.消耗物品->Name, stamina.addCount}, {"随机材料包裹", 1}};
  // The paid mark and the save go along with the grant as its callback. Without the mark
  // LowestOwedLevel would find the same level again and it would be paid twice.
  Rewards::Grant(items, [level] {
    Sect().声望.UpdateShengWangAward(level, true);
    KingdomManager::singleton()->Save();
  });

  auto cells = AwardItemsShowUnit::Of(items);
  cells.back().count = 0;  // shows its name instead
  // Goes between the stamina and the bundle and is for display only: the raised cap is not among
  // the granted items.
  cells.insert(cells.begin() + 1, {cells.front().icon, 0, format("上限+{0}", stamina.maxUpCount),
                                   format("声望等级每提升一级行动力上限提升{0}点", stamina.maxUpCount)});
  popup.Open(CanvasType::PopUpPanel);
  popup.Show(format("{0}级声望奖励", level), std::move(cells), level - 1, level);
}

}  // namespace

const Enumeration& enumerationOf(ShowUIClass::Kind) {
  static const Enumeration kinds("ShowUIClass.ShowType", "主页面, 主线选关地图");
  return kinds;
}

REFLECT(MainCanvas) {
  AUTHORED(宗门声望等级, 宗门声望经验Amount, 灵石数量, 补天石数量, 行动力数量, playerSkeleton, playerName,
           horizontalLayoutGroup, showUIList, hideObjects, mouseHoldingTimerTrans, mouseHoldingTimerAmount);
  AUTHORED(建造按钮, 编辑按钮, 招募按钮, 震天鼓按钮, 世界按钮父类, 世界按钮的按钮, 商店按钮, 通行证按钮, 邮件, 左侧活动,
           活动轮播图, 交易阁按钮);
  AUTHORED(委托板按钮, 蓬莱岛按钮, 活动小菜单, 藏宝阁按钮, 弟子按钮, 弟子活动按钮, 七日迎新, 提示点击建造按钮, 世界地图,
           返回宗门, 星星收集进度, 主线关卡信息);
  METHODS(OpenBuildingOnClick, OpenBuildingEditOnClick, ShopBtnOnClick, HumanManagementBtnOnClick, QuestBtnOnClick,
          DrawHumanBtnOnClick, WarehouseOpenBtnOnClick, 交易阁按钮OnClick, 委托板按钮OnClick, 蓬莱岛按钮OnClick);
  METHODS(弟子按钮OnClick, 声望按钮OnClick, OpenShopPanel, OpenTXZPanel, 打开世界地图, 打开邮件, ActivePanelOnClick,
          OpenWeekLoginCanvas, OpenNewPlayer7DayCanvas, On灵石Click, On补天石Click, On行动力Click);
  METHODS(DrumBtnOnClick, BackKindom, ShowActivityBtnOnClick, HideActivityBtnOnClick, WarehouseBtnOnClick,
          BuildingWarehouseBtnOnClick, DiscipleBtnOnClick, WorldBtnOnClick, RecruitmentBtnOnClick);
}

Ref<MainCanvas> MainCanvas::singleton() { return theHud; }

// ---- its life -------------------------------------------------------------------------------------------------------

// It keeps the drawing order of its template, and so stays below the windows.
void MainCanvas::onWake() {
  if (theHud) {  // each visit to "Main" brings another one
    // The newcomer leaves before it touches theHud, CanvasManager or the events, so the first HUD
    // stays the registered one and nothing is heard twice.
    object().setActive(false);
    return object().destroy();
  }
  theHud = this;
  CanvasManager::mainCanvas = this;
  closeInterval.interval = 0;
  WakeButtons();

  Player::mOnLoadBegin.add(this, &MainCanvas::OnLoadBegin);
  Player::mOnLoadEnd.add(this, &MainCanvas::OnLoadEnd);
  AwardItemsCanvas::OnClosing.add(this, [] { MapInteraction::End(InterationType::Buildinginteraction); });
  XiGe::mOnCeremonyEnd.add(this, [] { MapInteraction::End(InterationType::Buildinginteraction); });
  OnGoToTip.add(this, [](TipType tipType) { GoToTipComponent::GoToTip(tipType); });
}

void MainCanvas::onEnable() {
  MapInteraction::End(InterationType::Building);  // the edit bar hides the HUD: it is gone, or never came
  mouseHoldingTimerTrans->setActive(false);
  ListenToCounters();
  ShowMaster();
  CheckScene();
}

void MainCanvas::onStart() {
  object().setParent(&CanvasManager::singleton()->object(), Keep::Local);
  ShowUnlockedButtons();
  Open(CanvasType::FullPanel);
  // Called by hand for the scene that is already active; the subscription on the next line covers
  // the later ones.
  OnSceneLoaded(Scenes::active());
  Scenes::loaded.add(this, &MainCanvas::OnSceneLoaded);
  // So that the first reward, too, darkens the map before the mission's paper has let it brighten.
  AwardItemsCanvas::GetSingleton({this, [](AwardItemsCanvas&) {}});
}

// First among the windows: one that took that place would share its order, and lie below it.
void MainCanvas::Open(CanvasType type, bool isManagerCommand) {
  BaseCanvas::Open(type, isManagerCommand);
  object().setSiblingIndex(0);
  CallOrderRefresh();
}

void MainCanvas::onFrame() {
  // Owed rewards are polled for. If OnShengWangLevelUP turns back because the root is hidden or
  // the player is busy, the level stays unpaid and a later countdown tries again.
  if (rewardCheck_.IfCountdownOverThenFlush()) OnShengWangLevelUP();
  FollowPress();
  if (七日迎新->object().active() && LoginAwardSystem::singleton()->CheckNewPlayerIsEnd())
    七日迎新->object().setActive(false);
  // Whoever speaks would cut the banners in two.
  float& banners = 活动轮播图->get<AlphaGroup>()->alpha;
  // At 5 per second a full fade takes 0.2 seconds, in unscaled time, so a changed game speed does
  // not alter it.
  banners = std::clamp(banners + (DialogCanvas::IsSpeaking() ? -5 : 5) * Time::unscaledDelta(), 0.0f, 1.0f);
}

// Input, camera and hovering belong to the scene. This is heard behind other pages, too.
void MainCanvas::OnSceneLoaded(const std::string& scene) {
  CheckScene();
  LetGo();
  if (KindOf(scene)) JoinMapInput();
  HideRecoveryTime();
  if (const auto hovering = MouseInRectSystem::singleton()) {
    // The sensitive area is the recovery panel's parent, not the panel itself, which is inactive
    // while hidden.
    hovering->AddMouseAction(RecoveryPanel().parent()->rect(), {this, &MainCanvas::ShowRecoveryTime},
                             {this, &MainCanvas::HideRecoveryTime});
  }
}

void MainCanvas::OnLoadBegin() { root()->setActive(false); }

void MainCanvas::OnLoadEnd() {
  ShowMaster();
  // When the HUD is not effective this is skipped, since onEnable will do the same later.
  if (effective()) ListenToCounters();  // the sect record is a new one
  // Only a root that OnLoadBegin hid is faded in; one already showing would flicker.
  if (root()->active()) return;
  root()->setActive(true);
  group()->alpha = 0;
  tween(group()).fadeTo(1, 0.5f);
}

void MainCanvas::CheckScene() {
  const auto kind = KindOf(Scenes::active());
  if (!kind) logDebug("未识别的场景");
  // An empty kind equals no ShowType, so the search ends at end() and every entry is switched off.
  // Entries are applied in order: a part listed under two of them takes the state of the later
  // one.
  const auto shown = std::ranges::find(showUIList, kind, &ShowUIClass::ShowType);
  for (auto entry = showUIList.begin(); entry != showUIList.end(); ++entry)
    for (Object* part : entry->显示父级) part->setActive(entry == shown);
  horizontalLayoutGroup->rect()->rebuild();
}

// True shows the listed objects and false hides them, in spite of the name.
void MainCanvas::HideObjects(bool isShow) {
  for (Object* part : hideObjects) part->setActive(isShow);
}

// ---- what it shows --------------------------------------------------------------------------------------------------

void MainCanvas::ListenToCounters() {
  // Drops earlier registrations first, so that repeated calls from onEnable and OnLoadEnd do not
  // make a counter listen twice. It also calls off an approach in progress. The direct calls that
  // follow are needed because listeners report only later changes.
  onDisable();
  灵石数量变化(PlayerItemData::GetCount("灵石"));
  补天石数量变化(PlayerItemData::GetCount("补天石"));
  行动力数量变化(PlayerItemData::GetCount("行动力"));
  宗门声望经验变化();
  宗门声望等级变化();
  PlayerItemData::AddListener("灵石", this, &MainCanvas::灵石数量变化);
  PlayerItemData::AddListener("补天石", this, &MainCanvas::补天石数量变化);
  PlayerItemData::AddListener("行动力", this, &MainCanvas::行动力数量变化);
  Sect().声望.OnExpChange.add(this, &MainCanvas::宗门声望经验变化);
  Sect().声望.OnLevelUp.add(this, &MainCanvas::宗门声望等级变化);
}

void MainCanvas::onDisable() {
  PlayerItemData::RemoveListener("灵石", this, &MainCanvas::灵石数量变化);
  PlayerItemData::RemoveListener("补天石", this, &MainCanvas::补天石数量变化);
  PlayerItemData::RemoveListener("行动力", this, &MainCanvas::行动力数量变化);
  // Sect() goes through this singleton, so nothing below may run once it is gone.
  if (!KingdomManager::singleton()) return;  // the game ends
  Sect().声望.OnExpChange.remove(this, &MainCanvas::宗门声望经验变化);
  Sect().声望.OnLevelUp.remove(this, &MainCanvas::宗门声望等级变化);
  CallOffApproach();
}

void MainCanvas::灵石数量变化(int now, int) { 灵石数量->text = toText(now); }

void MainCanvas::补天石数量变化(int now, int) { 补天石数量->text = toText(now); }

void MainCanvas::行动力数量变化(int now, int) {
  // 37 held under a cap of 100 reads "37/100". The cap is asked for at each change and not stored.
  行动力数量->text = format("{0}/{1}", now, WorldSystem::singleton()->GetXingDongLiMax());
}

void MainCanvas::宗门声望经验变化(int) {
  const ShengWang& reputation = Sect().声望;
  宗门声望经验Amount->amount = ProgressTo(reputation.maxExp(), reputation.exp);
}

void MainCanvas::宗门声望等级变化(int) {
  宗门声望等级->text = toText(Sect().声望.level);
  行动力数量变化(PlayerItemData::GetCount("行动力"));  // its cap has risen
}

void MainCanvas::ShowMaster() {
  // Without master data the figure and the name stay as they were.
  if (Sect().monsterData) SkinDataEx::ChangeClothesUI(Sect().monsterData->skinData, *playerSkeleton);
  OnReName();
}

void MainCanvas::OnReName() {
  if (Sect().monsterData) playerName->text = escapeText(Sect().monsterData->BodyName);
}

// Found by its name beside the stamina number, so the template must keep both under one parent.
Object& MainCanvas::RecoveryPanel() const { return Widget(行动力数量->object().parent()).At("恢复时间"); }

// Not to the finger that closed a window from here: it stays where it was lifted.
void MainCanvas::ShowRecoveryTime() {
  if (!IsBare()) return HideRecoveryTime();
  // besideStamina_ is set only by HideRecoveryTime, and only while the HUD is bare. If a window
  // covers the HUD, the flag drops to false; after it closes, the pointer must leave the area once
  // before the panel may show again.
  if (!besideStamina_ || RecoveryPanel().active()) return;
  WorldSystem& campaign = *WorldSystem::singleton();
  // Interval minus time elapsed: 300 and 120 leave 180. The floor of 0 covers a moment when the
  // elapsed time has run past the interval.
  const int left = std::max(toInt(static_cast<float>(campaign.WorldLevelSo->回复速度) - campaign.当前时间), 0);
  const bool full = PlayerItemData::GetCount("行动力") >= campaign.GetXingDongLiMax();
  SetText(RecoveryPanel(), "Text", full ? "行动力已满" : MinutesText(left % 3600));
  RecoveryPanel().setActive(true);
}

void MainCanvas::HideRecoveryTime() {
  RecoveryPanel().setActive(false);
  besideStamina_ = IsBare();
}

bool MainCanvas::IsBare() const { return CanvasManager::singleton()->OnlyMainCanvasShow() && group()->input; }

void MainCanvas::OnShengWangLevelUP() {
  if (!root()->active() || !PlayerIsFree()) return;
  const int level = LowestOwedLevel();
  if (!level) return;
  // Nothing is granted before the popup is at hand; the level is captured by value because the
  // callback may run after this method has returned.
  AwardItemsCanvas::GetSingleton({this, [level](AwardItemsCanvas& popup) { PayReputationLevel(popup, level); }});
}
