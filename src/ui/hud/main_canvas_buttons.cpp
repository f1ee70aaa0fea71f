// The feature buttons: when each appears, and what it opens.
#include "buildings/build_es_manager.h"
#include "buildings/building.h"
#include "buildings/building_events.h"
#include "buildings/halls/trading.h"
#include "buildings/halls/travel.h"
#include "buildings/halls/warehouse.h"
#include "core/tell_player.h"
#include "data/saves/player_daily_system.h"
#include "economy/draws/windows/coupon_canvases.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/events/windows/active_canvas.h"
#include "economy/events/windows/login_canvases.h"
#include "economy/island/windows/peng_lai_canvas.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "economy/mail/windows/mail_canvas.h"
#include "economy/pass/windows/pass_canvas.h"
#include "economy/shops/old/windows/shop_canvas.h"
#include "modes/campaign/windows/main_map_select_canvas.h"
#include "modes/campaign/world_system.h"
#include "modes/hub/windows/quest_canvas.h"
#include "notices/game_process.h"
#include "scenes/loading.h"
#include "sect/sect_basilica_system.h"
#include "sect/tech_nodes.h"
#include "ui/buildings/halls/trading_post_canvas.h"
#include "ui/buildings/halls/travel_door_canvas.h"
#include "ui/buildings/halls/warehouse_canvas.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/framework/is_open.h"
#include "ui/hud/drum_canvas.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/tooltips.h"
#include "ui/sect/sheng_wang_canvas.h"
#include "ui/sect/zong_men_mgr_canvas.h"

using enum CanvasType;

// ---- when they appear -----------------------------------------------------------------------------------------------

namespace {

using enum GameProcessFlag;

// A row pairs a guide step with the button it reveals, held as a pointer to member; one step may
// stand in several rows.
struct Unlock {
  GameProcessFlag step;
  Ref<Object> MainCanvas::* button;
};
// ShowUnlockedButtons reads these rows, while the 开放 methods below show the same buttons at the
// moment they are earned. A new button belongs in both: with a row alone it waits for the next
// ShowUnlockedButtons, and without one that method cannot bring it back.
constexpr Unlock unlocks[] = {
    {通知修复宗门守护石, &MainCanvas::建造按钮},       {通知修复宗门守护石, &MainCanvas::编辑按钮},
    {开放招募功能并且引导招募, &MainCanvas::招募按钮}, {收集木头, &MainCanvas::震天鼓按钮},
    {监听宗门守护石升级, &MainCanvas::世界按钮父类},   {监听宗门守护石升级, &MainCanvas::商店按钮},
    {监听宗门守护石升级, &MainCanvas::通行证按钮},     {监听宗门守护石升级, &MainCanvas::邮件},
    {监听宗门守护石升级, &MainCanvas::左侧活动},       {监听宗门守护石升级, &MainCanvas::活动轮播图},
};

void SetAll(bool shown, std::initializer_list<Object*> buttons) {
  for (Object* button : buttons) button->setActive(shown);
}

// The next one of today; none once all are bought.
std::optional<LotOffer> StaminaOffer() {
  WorldSystem& campaign = *WorldSystem::singleton();
  const auto& offers = campaign.WorldLevelSo->行动力购买列表;
  // What was bought today is the index of the next offer: after two purchases it is offers[2].
  // With three offers, the third purchase leaves none.
  const auto boughtToday = static_cast<size_t>(campaign.esData.GetBuyCount());
  if (boughtToday >= offers.size()) return std::nullopt;
  // After the check above the remaining count cannot wrap below zero. With five offers and two
  // bought the button reads 购买(3/5). The text is fixed when the offer is built, so a purchase or a
  // new day needs another one.
  return LotOffer{.lot = offers[boughtToday],
                  .onBuyCallBack = {&campaign, [&campaign] { campaign.esData.BuyXingDongLi(); }},
                  .title = "购买行动力",
                  .desc = {},
                  .buyStr = format("购买({0}/{1})", offers.size() - boughtToday, offers.size())};
}

}  // namespace

void MainCanvas::WakeButtons() {
  // None of these has a row in unlocks, so ShowUnlockedButtons would not hide them.
  SetAll(false, {提示点击建造按钮, 藏宝阁按钮, 交易阁按钮, 委托板按钮, 蓬莱岛按钮, 活动小菜单});
  BuildingEvents::placed.add(this, &MainCanvas::OnBuildingPlaced);
  宗门管理科技节点::mOnUnlock.add(this, [this] { 弟子活动按钮->setActive(true); });
  PlayerDailySystem::OnNewDay.add(this, [] {  // the first one is the cheapest
    // An open window still holds the offer of the day before. A closed one needs nothing, as
    // On行动力Click builds its offer at the tap.
    if (IsOpen<BuyItem_2Canvas>()) BuyItem_2Canvas::singleton()->Show(*StaminaOffer());
  });
}

void MainCanvas::ShowUnlockedButtons() {
  // This also hides: a button whose step is not complete goes away again, even if its 开放 method
  // has just shown it.
  for (const auto& [step, button] : unlocks) (this->*button)->setActive(GameProcessData::IsProcessComplete(step));
  弟子活动按钮->setActive(SectBasilicaSystem::singleton()->esData().GetTechNodeLevel("宗门管理") > 0);
  if (GameProcessData::IsProcessComplete(修复藏宝阁)) 藏宝阁按钮->setActive(true);  // also while it is being upgraded
}

// Names are compared exactly, and other buildings pass without effect. 蓬莱岛 has no branch here, so
// 开放蓬莱岛 needs a caller of its own.
void MainCanvas::OnBuildingPlaced(Building& building) {
  if (building.buildName() == "交易阁") 开放交易阁();
  if (building.buildName() == "委托板") 开放委托板();
  if (building.buildName() == "藏宝阁") 藏宝阁按钮->setActive(true);
}

void MainCanvas::开放建造() { SetAll(true, {建造按钮, 编辑按钮}); }
void MainCanvas::开放招募功能() { 招募按钮->setActive(true); }
void MainCanvas::开放震天鼓() { 震天鼓按钮->setActive(true); }
void MainCanvas::开放世界按钮() { 世界按钮父类->setActive(true); }
void MainCanvas::开放商店通行证邮件等() { SetAll(true, {商店按钮, 通行证按钮, 邮件, 左侧活动, 活动轮播图}); }
// The assignment yields true, so flag and button change together. They may part later:
// ShowActivityBtnOnClick can hide the button while the flag remembers that the feature was opened.
void MainCanvas::开放交易阁() { 交易阁按钮->setActive(交易阁开放状态 = true); }
void MainCanvas::开放委托板() { 委托板按钮->setActive(委托板开放状态 = true); }
void MainCanvas::开放蓬莱岛() { 蓬莱岛按钮->setActive(蓬莱岛开放状态 = true); }

// ---- what they open; 前往 takes the same ways -------------------------------------------------------------------------

void MainCanvas::OpenBuildingOnClick() { BuildingCanvas::Present(PopUpPanel, 建筑显示分页::生产建筑); }

void MainCanvas::OpenBuildingEditOnClick() {
  BuildEditCanvas::Edit({unowned, [](BuildEditCanvas& bar) { bar.ShowStock(); }});
}

void MainCanvas::ShopBtnOnClick() {
  logDebug("open shop");
  ShopCanvas::Present(FullPanel);
}

void MainCanvas::HumanManagementBtnOnClick() { ZongMenMgrCanvas::Present(PopUpPanel); }

void MainCanvas::QuestBtnOnClick() { QuestCanvas::Present(FullPanel); }

void MainCanvas::DrawHumanBtnOnClick() { DrawHumanCanvas::Present(FullPanel, true, 0); }

void MainCanvas::WarehouseOpenBtnOnClick() { WarehouseCanvas::Present(PopUpPanel, Warehouse::singleton().get()); }

void MainCanvas::交易阁按钮OnClick() {
  if (const auto post = TradingPost::singleton()) TradingPostCanvas::Present(FullPanel, post);
}

void MainCanvas::委托板按钮OnClick() {
  TravelSystem::singleton() ? TravelDoorCanvas::Present(PopUpPanel) : TellPlayer("请先返回主场景");
}

void MainCanvas::蓬莱岛按钮OnClick() { PengLaiCanvas::Present(FullPanel, true); }

void MainCanvas::弟子按钮OnClick() { BrowseDisciples(); }

void MainCanvas::声望按钮OnClick() { ShengWangCanvas::Present(PopUpPanel); }

void MainCanvas::OpenShopPanel() { DianQuanDefaultCanvas::Present(FullPanel); }

void MainCanvas::OpenTXZPanel() { TongXingZhengCanvas::Present(PopUpPanel); }

void MainCanvas::打开世界地图() { MainMapSelectCanvas::Present(FullPanel); }

void MainCanvas::打开邮件() { MailCanvas::Present(PopUpPanel); }

void MainCanvas::ActivePanelOnClick() { ActiveCanvas::Present(PopUpPanel); }

void MainCanvas::OpenWeekLoginCanvas() { WeekLoginCanvas::Present(PopUpPanel); }

void MainCanvas::OpenNewPlayer7DayCanvas() { NewPlayer7DayCanvas::Present(PopUpPanel); }

void MainCanvas::On灵石Click() { ShowWhereToGetItCanvas::Present(PopUpPanel, "灵石"); }

void MainCanvas::On补天石Click() {
  // The same step reveals the shop button; until then the tap does nothing.
  if (GameProcessData::IsProcessComplete(监听宗门守护石升级)) GoToTipComponent::GoToTip(TipType::商城补天石);
}

void MainCanvas::On行动力Click() {
  if (const auto offer = StaminaOffer()) return BuyItem_2Canvas::Present(PopUpPanel, *offer);
  TellPlayer("今日购买次数已经到达上限");
}

void MainCanvas::DrumBtnOnClick() {
  DrumCanvas::Instance()->Show();
  HideObjects(false);
}

void MainCanvas::BackKindom() { Loading::LoadScene("Main"); }

static std::string WhyNoErrands() {
  const auto layout = BuildESManager::singleton();
  std::string forSale;
  // A hall with a purchased copy ends the search at once. Otherwise a later hall replaces the
  // earlier one in forSale: if both are there to be built and neither was purchased, the text
  // names 委托板.
  for (const std::string hall : {"交易阁", "委托板"}) {  // the later one is granted first
    const TeampBuildData owned = layout ? layout->HasCount(hall) : TeampBuildData{};
    if (owned.purchasedCount > 0) return hall + "正在施工，或已收起";
    if (owned.buildingCount > 0) forSale = hall;
  }
  return forSale.empty() ? "继续游玩后开放" : "需要先建造" + forSale;
}

void MainCanvas::ShowActivityBtnOnClick() {
  // It may have been stored away, or be a building site for its next level.
  交易阁按钮->setActive(交易阁开放状态 && GoToTipComponent::CheckCanGoToTip(TipType::交易阁));
  // The trading post is judged by its button, which the line above has just set, because its flag
  // stays true while the building is away. With nothing to offer, the player gets a reason instead
  // of an empty menu.
  if (!交易阁按钮->active() && !委托板开放状态 && !蓬莱岛开放状态) return TellPlayer(WhyNoErrands());
  活动小菜单->setActive(true);
  // A fold begun by HideActivityBtnOnClick may still be running, and its end would switch off the
  // menu that was just opened.
  killTweens(活动小菜单);
  活动小菜单->setLocalScale({1, 0, 1});
  tween(活动小菜单).scaleYTo(1, 0.1f).ease(Ease::InQuad);
}

void MainCanvas::HideActivityBtnOnClick() {
  // The menu stays active for the 0.1 seconds of the fold; switched off at once, it would vanish
  // without one.
  tween(活动小菜单).scaleYTo(0, 0.1f).onComplete({this, [this] { 活动小菜单->setActive(false); }});
}
