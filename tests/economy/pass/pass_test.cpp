/*
 * Follows the season pass from task counts to experience, from experience to reward rows, and
 * across the end of a season. Tests either tap through the windows or set the experience on the
 * save record directly, then run frames so that windows and systems catch up. The record, the task
 * counts and the clock are shared state: moving the clock past a season's end swaps the first two,
 * and moving it back must bring them again. Restarts in between show what has reached the save.
 */
#include "../shops/market.h"
#include "buildings/build_es_manager.h"
#include "core/time/network_time.h"
#include "data/saves/player_daily_system.h"
#include "economy/pass/pass_system.h"
#include "economy/pass/windows/pass_buy_canvas.h"
#include "economy/pass/windows/pass_task_canvas.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/stock.h"
#include "economy/shops/windows/ji_jin_default_canvas.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "engine/base/device_clock.h"
#include "engine/files/files.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/world/scenes.h"
#include "notices/red_dots.h"
#include "services/sdk_manager.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/framework/canvas_manager.h"

namespace {

TongXingZhengSystem& Pass() { return *TongXingZhengSystem::singleton(); }
TongXingZhengTaskSystem& Tasks() { return *TongXingZhengTaskSystem::singleton(); }
TongXingZhengSaveData& Record() { return TongXingZhengSystem::GetTongXingZhengSaveData(); }

void OpenPass(Market& game) {
  game.Tap("MainCanvas/root/宗门/右/通行证");
  game.run(0.5, 0.05);
}

// The page with this task must be open, because the result is dereferenced without a check. If
// several rows carry the same text, the last one is returned.
TaskLineUnit& TaskRow(std::string_view text) {
  Ref<TaskLineUnit> found;
  for (TaskLineUnit* row : allInScene<TaskLineUnit>())
    if (row->taskDescText->text == text) found = row;
  return *found;
}

}  // namespace

TEST(Pass, SeasonsAndMilestonesFollowFromTheNumbers) {
  Driver game;
  TongXingZhengSO so;
  so.赛季持续天数 = 30;
  EXPECT_FALSE(so.HasSeasons());
  so.赛季开始时间 = SettingDate(Date::of(2025, 3, 1));
  // Seasons of 30 days are counted from March 1, so they begin on March 31, April 30 and May 30,
  // and June 5 falls in the last of these. The final second of March 30 still belongs to the first
  // season, and a moment before the start is given the first season too.
  for (const auto& [moment, start] : {std::pair{Date::of(2024, 1, 1), Date::of(2025, 3, 1)},
                                      {Date::of(2025, 3, 30, 23, 59, 59), Date::of(2025, 3, 1)},
                                      {Date::of(2025, 3, 31), Date::of(2025, 3, 31)},
                                      {Date::of(2025, 6, 5), Date::of(2025, 5, 30)}})
    EXPECT_EQ(so.SeasonAt(moment).start.text(), start.text());

  // The aim is the next multiple of ten above the level: 9 gives 10, and 10 gives 20. Close to the
  // end it is the last row instead: of 25 rows, level 15 still aims at 20 but level 16 at 25. A
  // level beyond the rows, 70 of 5, gets the last one as well.
  for (const auto& [rows, level, milestone] :
       {std::tuple{50, 9, 10}, {50, 10, 20}, {50, 41, 50}, {25, 15, 20}, {25, 16, 25}, {5, 1, 5}, {5, 70, 5}}) {
    so.通行证奖励.clear();
    for (int i = 1; i <= rows; ++i) so.通行证奖励.push_back({i, {}, {}});
    EXPECT_EQ(so.Milestone(level).level, milestone);
  }
}

TEST(Pass, TasksPayOnceAndTheirExperienceOpensTheRows) {
  Market game({.disciples = 1});
  // 84 covers the daily task of 60, and 100 recruits cover both the weekly 10 and the season's
  // 100. Finished tasks give no experience until their reward is taken, which is why the first
  // claim of the rows comes back empty.
  PassTasks::InvokeTask(TXZTaskType::领取生产物品, 84);
  PassTasks::InvokeTask(TXZTaskType::弟子招募, 100);
  game.run(1.2, 0.05);
  EXPECT_TRUE(RedDots::GetRedDotStatus(RedDotType::主页面通行证));
  OpenPass(game);
  game.Tap("全部领取");
  EXPECT_TRUE(game.TakeRewards().empty());
  game.Tap("TongXingZhengCanvas/root/框/按钮/任务");

  const int pills = Held("低级修为丹");
  game.Tap(*TaskRow("收获60份物产").receiveBtn);
  game.run(1, 0.05), game.Look("task_reward");
  EXPECT_EQ(game.TakeReward(), "任务完成奖励");
  EXPECT_EQ(Held("低级修为丹"), pills + 5);
  EXPECT_FALSE(TaskRow("收获60份物产").receiveBtn->object().active());
  EXPECT_TRUE(TaskRow("回宗门点个卯").receiveBtn->object().active()) << "the first day's visit counts";
  game.Look("tasks");
  game.Tap(TaskRow("收获60份物产"), "物品");
  EXPECT_TRUE(Says("低级修为丹"));
  game.Tap(Vec2{20, 20});
  game.Tap("TXZTaskCanvas/root/框/页签/每周");
  EXPECT_TRUE(TaskRow("在山门招募10次").receiveBtn->object().active());
  game.Tap("TXZTaskCanvas/root/框/页签/每季");
  game.Tap(*TaskRow("累计招募100次").receiveBtn);
  game.TakeReward();
  // The sum of the two tasks claimed so far. At 1000 a row it fills three rows and 150 of the
  // fourth.
  EXPECT_EQ(Record().exp, 3150);
  game.Tap("TXZTaskCanvas/root/框/关闭");

  const auto& rows = TongXingZhengCanvas::singleton()->lineUnits;
  const int stones = Held("灵石"), charms = Held("1分钟加速符"), gems = Held("补天石");
  game.Look("pass");
  game.Tap(*rows[0]->defaultUnit);
  EXPECT_EQ(game.TakeReward(), "通行证奖励");
  game.Tap("全部领取");
  game.TakeReward();
  // The pass has not been bought, so a tap on the advanced reward must change nothing; the gems
  // are compared for that below.
  game.Tap(*rows[1]->vipUnit);
  game.Look("pass_claimed");
  // The claims have to survive a restart. The totals cover the single row and the claim of the
  // rest, so a row paid by both would show.
  game.KillOnceSaved();
  EXPECT_TRUE(Pass().ClaimAll().empty());
  EXPECT_EQ(Held("灵石"), stones + 2000);
  EXPECT_EQ(Held("1分钟加速符"), charms + 10);
  EXPECT_EQ(Held("补天石"), gems);
}

TEST(Pass, AnOpenTaskPageShowsWhatIsDoneAndTheNewDay) {
  Market game;
  TXZTaskCanvas::Present(CanvasType::PopUpPanel, TXZTimeType::每日任务);
  game.run(0.5, 0.05);
  // The page stays open and gets just 0.1 of frames, so it must refresh itself when the count
  // changes. The same holds for the new day, which takes the finished task back.
  PassTasks::InvokeTask(TXZTaskType::领取生产物品, 84);  // in a window above it, to which 前往 has led
  game.run(0.1);
  EXPECT_TRUE(TaskRow("收获60份物产").receiveBtn->object().active());
  NetworkTime::AddHour(24);
  game.run(0.1);
  EXPECT_FALSE(TaskRow("收获60份物产").receiveBtn->object().active());
}

TEST(Pass, EveryTaskLeadsSomewhereOrSaysWhyNot) {
  Market game({.level = 3, .buildings = {"灵树"}, .disciples = 1});
  // With an empty task list the loops below would check nothing and still pass.
  ASSERT_FALSE(Tasks().txzTaskSo->txzTaskList.empty());
  for (const TXZTaskLine& line : Tasks().txzTaskSo->txzTaskList)
    for (const TXZTask& task : line.taskList) {
      TongXingZhengCanvas::Present(CanvasType::PopUpPanel);
      TXZTaskCanvas::Present(CanvasType::PopUpPanel, line.timeType);
      game.run(0.5, 0.1);
      game.told.clear();
      // Calls the button's handler directly, so rows further down the page need no scrolling.
      // Either the task page is no longer the topmost popup afterwards, or a message must have
      // been shown.
      TaskRow(task.taskDesc).tipsBtn->clicked();
      game.run(2, 0.1);
      game.Look("goto_" + toText(task.通行证任务类型));
      const auto windows = CanvasManager::singleton();
      const bool stays = !windows->popupPanels.empty() && windows->popupPanels.back() == TXZTaskCanvas::singleton();
      EXPECT_TRUE(!stays || !game.told.empty()) << task.taskDesc;
      // Returns to the plain menu, so that the windows one task has opened do not decide the
      // result of the next.
      windows->CloseAllUI();
      windows->OpenMenuUI();
    }
}

TEST(Pass, TheAdvancedLineTakesAVideoAndItsPriceOnce) {
  Market game;
  SDKManager::singleton()->Init();
  Record().SetExp(2000);
  // One short of the price of 980, to test the limit from both sides. The gems start at zero so
  // that the 300 of the purchase can be read off directly.
  Hold("点券", 979), Hold("补天石", 0);
  ShopDefaultCanvas::Present(CanvasType::FullPanel);
  game.run(0.6, 0.05);
  game.Tap(*ShopDefaultCanvas::singleton()->通行证购买Btn);
  game.run(0.5, 0.05);
  game.Look("offer");
  game.Tap("TongXingZhengBuyCanvas/root/框/关闭");
  game.Tap("TongXingZhengCanvas/root/框/解锁");
  const auto buy = [&] { game.Tap("TongXingZhengBuyCanvas/root/框/购买"); };
  buy();
  EXPECT_EQ(game.TakeTold(), "点券不足");

  Hold("点券", 980);
  buy();
  // A video broken off at once costs nothing, and the purchase can be started again.
  game.WatchVideo(0);  // too early
  EXPECT_EQ(Held("点券"), 980);
  buy();
  // The purse is checked again when the video ends. What sufficed at the tap may be spent by then,
  // and in that case nothing is unlocked.
  Hold("点券", 5);  // spent while the video runs
  game.WatchVideo();
  EXPECT_EQ(game.LastTold(), "点券不足");
  EXPECT_FALSE(Record().isBuyVip);

  Hold("点券", 2000);
  buy();
  game.WatchVideo();
  // A second purchase is refused and charges nothing: 2000 - 980 = 1020.
  EXPECT_TRUE(Pass().Buy().empty());
  EXPECT_EQ(Held("点券"), 1020);
  EXPECT_EQ(Held("补天石"), 300);
  game.run(1, 0.05), game.Look("bought");
  EXPECT_EQ(game.TakeReward(), "通行证奖励");
  game.run(1, 0.05), game.Look("shelf");
  EXPECT_TRUE(BuildEditCanvas::IsEditing());
  BuildingESData stored;
  int index = 0;
  // The building that came with the purchase must be in the store, unbuilt, even though the
  // placing view has opened for it.
  EXPECT_TRUE(BuildESManager::singleton()->GetOneLevelUnbuiltBuilding("聚灵阵", true, stored, index));
  EXPECT_EQ(Pass().ClaimAll().CountOf("补天石"), 50);
}

TEST(Pass, AnOpenWindowSeesTheSeasonEndAndAClockSetBackWipesNothing) {
  Market game;
  const Date end = Pass().Season().end;
  // 30 hours less one minute before the end leaves 29:59. Shown in whole hours, that is 1 day and
  // 5 hours.
  SetClock(end.plusSeconds(-(30 * 3600 - 60)));
  Record().SetExp(4000), Record().BuyVip();
  OpenPass(game);
  EXPECT_TRUE(Says("赛季剩余时间：1天 5小时"));
  EXPECT_TRUE(Says("已解锁"));

  SetClock(end);
  // The new season's first task is reported before a frame has noticed the change. It must count
  // for the new season: one breakthrough, neither added to old counts nor wiped by the reset that
  // follows.
  PassTasks::InvokeTask(TXZTaskType::弟子突破);  // before the pass has had its frame
  game.run(0.1);
  EXPECT_EQ(Record().exp, 0);
  EXPECT_EQ(Tasks().GetCount("见证弟子突破20次"), 1);
  EXPECT_TRUE(Says("解锁进阶奖励"));

  Record().SetExp(700);
  // Three days before the end and then one day after it: crossing the boundary again must not
  // reset the new season's 700.
  for (int days : {-3, 1}) SetClock(end.plusDays(days)), game.run(1.5, 0.1);
  EXPECT_EQ(Record().exp, 700);
}

TEST(Pass, ItsGreatRewardIsNamedAndTickedAsItStands) {
  Market game;
  OpenPass(game);
  EXPECT_TRUE(Says("下一份大奖"));
  // 9500 fills nine rows and half of the tenth. The window therefore says level 9 with 500 of
  // 1000, while the level function returns 10 and the next great reward is the one at 10.
  Record().SetExp(9'500), game.run(0.1);
  EXPECT_EQ(Record().GetNowLevel(1000), 10) << "it counts the row that fills now";
  EXPECT_TRUE(Says("9级　500/1000") && Says("通行证等级达到10级可获取"));
  Record().SetExp(78'000), game.run(0.1);
  EXPECT_TRUE(Says("最后一份大奖")) << "the 50th level was the last to bring one";
  // Claims the free line alone, as the advanced one was not bought. Its tick must be set and the
  // other must stay clear.
  Pass().ClaimAll();
  game.run(0.1);
  const auto window = TongXingZhengCanvas::singleton();
  EXPECT_TRUE(window->基础阶段奖励->gou->active() && !window->进阶阶段奖励->gou->active()) << "nobody has paid";
}

TEST(Pass, WhatWasReachedIsPaidWhenTheSeasonEnds) {
  Market game;
  game.run(1.5, 0.1);
  Record().SetExp(2000), Record().BuyVip();
  ASSERT_FALSE(Pass().Claim(Pass().tongXingZhengSo->通行证奖励[0], RewardLine::Free).empty());
  // Cleared after the first free row was claimed, so the amounts below are purely what the
  // season's end pays. Stones stay at 0 because that row had already brought them.
  for (const char* item : {"灵石", "补天石", "招募令", "低级修为丹"}) Hold(item, 0);
  OpenPass(game);
  SetClock(Pass().Season().end);
  game.run(1.5, 0.1);
  EXPECT_FALSE(game.find("AwardItemsCanvas")) << "it waits until he is free";
  game.CloseWindows();
  EXPECT_EQ(game.TakeReward(), "上季通行证奖励");
  EXPECT_EQ(Held("灵石"), 0) << "this one he had fetched himself";
  EXPECT_EQ(Held("低级修为丹"), 20);
  EXPECT_EQ(Held("补天石"), 50);
  EXPECT_EQ(Held("招募令"), 2);
  EXPECT_EQ(Record().exp, 0);
}

TEST(Pass, WhoNeverWasFreeHearsOfItAtTheNextStart) {
  Market game;
  game.run(1.5, 0.1);
  Record().SetExp(2000);
  OpenPass(game);
  // Moves the device clock as well as the game's, so that the restart below still finds itself in
  // the new season. The pass window stays open up to the restart, which means the reward had no
  // chance to show itself before.
  setDeviceClock(Pass().Season().end.plusSeconds(1));
  SetClock(Date::now());
  game.run(1.5, 0.1);
  game.KillOnceSaved();
  EXPECT_EQ(game.TakeReward(), "上季通行证奖励");
  game.KillOnceSaved();
  EXPECT_TRUE(game.TakeRewards().empty()) << "once is enough";
}

TEST(Pass, AnEndedSeasonGoesOnWhenTheDateReturns) {
  Market game;
  const Date today = NetworkTime::GetDateTime();
  // Restarts before setting the clock, so each visit to a date also reads the record back from the
  // save.
  const auto playOn = [&](double days) { game.KillOnceSaved(), SetClock(today.plusDays(days)), game.run(1.5, 0.1); };
  playOn(0);
  PassTasks::InvokeTask(TXZTaskType::弟子招募, 7);
  Record().SetExp(2000), Record().BuyVip();
  ASSERT_FALSE(Pass().ClaimAll().empty());
  for (const int ahead : {90, 400}) {
    playOn(ahead);
    EXPECT_EQ(std::pair(Record().exp, Record().isBuyVip), std::pair(0, false));
    // Marks the later season with its own number, 90 or 400. It must neither leak into the first
    // season, which returns with 2000, its purchase, its 7 recruits and its claims, nor be lost,
    // as the last check shows for 90.
    Record().SetExp(ahead);
    playOn(0.01);
    EXPECT_EQ(std::pair(Record().exp, Record().isBuyVip), std::pair(2000, true));
    EXPECT_EQ(Tasks().GetCount("累计招募100次"), 7);
    EXPECT_TRUE(Pass().ClaimAll().empty());
  }
  // Here the clock jumps without restarts. Dates 400 days back must leave the record alone, even
  // though a new day begins there.
  for (const double day : {1.0, -400.0, -399.0, 1.1}) {  // after an empty battery a new day begins, too
    SetClock(today.plusDays(day)), game.run(1.5, 0.1);
    EXPECT_EQ(std::pair(Record().exp, Record().isBuyVip), std::pair(2000, true)) << day;
    EXPECT_EQ(Tasks().GetCount("累计招募100次"), 7) << day;
  }
  playOn(90);
  EXPECT_EQ(Record().exp, 90) << "what was done ahead is not done again";
}

TEST(Pass, TasksOutOfAnOlderBackupEndNoRunningSeason) {
  Market game;
  game.run(1.5, 0.1);
  constexpr const char* file = "TongXingZhengTaskSaveData.es3";
  const std::string lastSeasons = Files::read(file).value();
  // 90 days ahead is another season, which makes the task file read above older than the pass
  // record saved below.
  setDeviceClock(Date::universalNow().plusDays(90));
  game.KillOnceSaved();
  game.run(1.5, 0.1);
  Record().SetExp(700), Record().BuyVip();
  game.KillOnceSaved();
  Files::write(file, lastSeasons);
  ASSERT_TRUE(Files::flush());
  // Ends the game without waiting for a save, which would replace the older file just written.
  game.Kill();
  game.run(1.5, 0.1);
  EXPECT_EQ(std::pair(Record().exp, Record().isBuyVip), std::pair(700, true));
  EXPECT_EQ(Tasks().GetCount("回宗门点个卯"), 1) << "they begin anew";
}

TEST(Pass, AWrongDateOnTheTitleScreenEndsNothing) {
  Market game;
  const Date today = NetworkTime::GetDateTime();
  Record().SetExp(4000), Record().BuyVip();
  Hold("点券", 5000);
  ASSERT_TRUE(Stock::Shop().Buy(ShopSystem::singleton()->shoppingSo->特权卡商店[1].list[1], 1));
  // Uses up an award so that a reset is visible: if the wrong date had started a new day, it could
  // be claimed again.
  PlayerDailySystem::GetAward(PlayerDailySystem::GetEveryDayTime("Once"), 1);
  game.run(2, 0.1);
  game.restart("Start");
  // Sets the wrong date before each frame, so that it holds for all 30 of them. The scene is
  // checked afterwards because the case is about the title screen alone.
  for (int frame = 0; frame < 30; ++frame) SetClock(today.plusDays(400)), game.frame(0.1);
  ASSERT_EQ(Scenes::active(), "Start");
  SetClock(today);
  game.EnterMain();
  game.run(2, 0.1);
  EXPECT_TRUE(Record().isBuyVip);
  EXPECT_EQ(Held("宗门月卡"), 1);
  EXPECT_FALSE(PlayerDailySystem::CanGetAward(PlayerDailySystem::GetEveryDayTime("Once")));
  // A refresh stamped with the wrong date would lie 400 days ahead. The 60 seconds allow for the
  // time that the test itself takes.
  EXPECT_LE(Tasks().LastRefresh(), today.plusSeconds(60));
}
