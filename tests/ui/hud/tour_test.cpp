// Every button of the HUD and every target of 前往, with the real windows behind them.
#include "engine/ui/button.h"
#include "notices/archive_mission_action.h"
#include "sect_with_hud.h"
#include "story/missions/mission_data.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/sect/sect_basilica_canvas.h"
#include "world/player.h"

namespace {

// Popups lie above full panels, so the last popup wins if there is one. Otherwise the last full
// panel is named, which is MainCanvas when nothing is open. The HUD keeps that list from being
// empty, as back() requires.
std::string TopWindow() {
  const CanvasManager& windows = *CanvasManager::singleton();
  return (windows.popupPanels.empty() ? windows.fullPanels : windows.popupPanels).back()->object().name;
}

TEST(GoTo, EveryTargetOpensItsWindow) {
  SectWithHud game({.level = 8, .buildings = {"灵树", "交易阁", "委托板", "哨阁"}, .disciples = 1});
  // The target is generic because GoToTip takes both tip types and mission actions. Closing the
  // windows each time keeps one target's window from being taken for the next one's.
  const auto expect = [&](const auto& target, std::string_view window) {
    GoToTipComponent::GoToTip(target);
    game.run(0.8);
    EXPECT_EQ(TopWindow(), window);
    game.CloseWindows();
  };
  using enum TipType;
  // A building that stands opens its own window, as 灵树 does here. 炼丹殿 is not among the buildings
  // of this sect, so it leads to the building shop. MainCanvas for 指定工厂 means that no window
  // opens.
  const std::pair<TipType, const char*> places[] = {
      {交易阁, "TradingPostCanvas"},   {宗门通行证, "TongXingZhengCanvas"},
      {商城礼包, "ShopDefaultCanvas"}, {委托板, "TravelDoorCanvas"},
      {秘境, "MiJinCanvas"},           {功法特训, "SkillTrainingCanvas"},
      {弟子招募, "DrawHumanCanvas"},   {生产建筑, "BuildingCanvas"},
      {哨阁, "WatchtowerCanvas"},      {灵树, "FactoryDetailsCanvas"},
      {炼丹殿, "BuildingCanvas"},      {指定工厂, "MainCanvas"}};
  for (const auto& [place, window] : places) expect(place, window);

  // The middle text is the mission's parameter and stays empty where the kind alone decides. 伙房
  // has not been built and so leads to the shop, while 哨阁 stands and opens its own window.
  const std::tuple<ActionEnum, const char*, const char*> missions[] = {
      {ActionEnum::建筑完成, "伙房", "BuildingCanvas"},       {ActionEnum::弟子升级, "", "HumanChooseCanvas"},
      {ActionEnum::采集资源, "灵木", "FactoryDetailsCanvas"}, {ActionEnum::科技解锁, "气血绵长", "SectBasilicaCanvas"},
      {ActionEnum::建筑升级, "哨阁", "WatchtowerCanvas"},     {ActionEnum::鸽笼招募, "", "GeLongCanvas"}};
  for (const auto& [kind, what, window] : missions) {
    MissionData data;
    data.字符串参数 = what;
    ArchiveMissionAction mission;
    mission.missionAction.actionEnum = kind;
    // The mission only points to the data, so both are made in the same round and the data lives
    // until the window has been checked.
    mission.missionAction.missionData = &data;
    expect(mission, window);
  }
  // The window was closed after the 科技解锁 round, so this reads the flag of the page itself. Index 2
  // is the third page.
  EXPECT_TRUE(SectBasilicaCanvas::singleton()->menuBtnGroup->panels.at(2)->object().active()) << "its tree";
}

TEST(GoTo, LeavesWindowsBehindAndReturnsForTheBuildingShop) {
  SectWithHud game({.buildings = {"灵树"}});
  GoToTipComponent::GoToTip(TipType::灵树);
  game.run(1);
  GoToTipComponent::GoToTip(TipType::下山历练);
  game.run(3);
  ASSERT_EQ(Scenes::active(), "World_S1");
  // The window opened in the sect must not come along into the other scene.
  EXPECT_EQ(TopWindow(), "MainCanvas");

  GoToTipComponent::GoToTip(TipType::生产建筑);
  // The shop is asked for from outside the sect, so the way back has to load first. Hence a wait
  // for the window instead of a fixed time.
  ASSERT_TRUE(game.until([] { return TopWindow() == "BuildingCanvas"; }));
  EXPECT_EQ(Scenes::active(), "Main");
}

TEST(Hud, ItsButtonsOpenTheirWindows) {
  SectWithHud game({.level = 3, .disciples = 1});
  const std::pair<const char*, const char*> buttons[] = {
      {"宗门/宗主", "ShengWangCanvas"},       {"活动/活动", "ActiveCanvas"},
      {"活动/签到", "WeekLoginCanvas"},       {"活动/迎新", "NewPlayer7DayCanvas"},
      {"商店/商城", "DianQuanDefaultCanvas"}, {"右/通行证", "TongXingZhengCanvas"},
      {"底/弟子", "HumanChooseCanvas"},       {"招募/按钮", "DrawHumanCanvas"},
      {"中/建造", "BuildingCanvas"},          {"中/编辑", "BuildEditCanvas"},
      {"底/藏宝阁", "WarehouseCanvas"},       {"货币/补天石", "ShopDefaultCanvas"},
      {"货币/行动力", "BuyItem_2Canvas"}};
  // Finds buttons by the end of their path. If none fits, nothing is tapped and the check that
  // follows sees MainCanvas, so a renamed button fails the test.
  const auto press = [&](std::string_view pathEnd) {
    for (Button* button : game.hud().object().allBelow<Button>(false))
      if (button->object().path().ends_with(pathEnd)) game.tap(game.place(button->object()));
    game.run(0.4);
  };
  for (const auto& [button, window] : buttons) {
    press(button);
    EXPECT_EQ(TopWindow(), window) << button;
    game.CloseWindows();
  }

  // The button must go on opening the warehouse while the player has no such building.
  Player::singleton()->RemoveBuild(game.Find("藏宝阁"));  // as while it is being raised a level
  game.run(0.1);
  press("底/藏宝阁");
  EXPECT_EQ(TopWindow(), "WarehouseCanvas");
}

}  // namespace
