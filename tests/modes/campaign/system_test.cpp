/*
 * Tests the campaign's saved record, the stamina that grows with time and can be bought, and the
 * rules that open levels and pay story tasks. Every test starts its own Journey, acts through
 * Campaign(), its esData or taps on the HUD, and reads the outcome from item counts, page texts or
 * a reloaded save. Time is moved by hand: whole network days for the daily counters, frames for
 * growth in play, a rewound tiLiLastTime for absences.
 */
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "journey.h"
#include "sect/kingdom_manager.h"

namespace {

using enum 难度;

TEST(WorldRecord, KeepsTheBestAndOutlivesTheGame) {
  Journey game(1);
  WorldSystemESData& record = Campaign().esData;
  EXPECT_EQ(Campaign().GetLastLevel(困难), (LevelPlace{1, 1}));
  // The stars arrive as 1, 3, 2 and must read 3 afterwards, so a worse replay can't lower the
  // best. UpdateStarNoCheck does overwrite: hard falls from 3 to 2.
  for (int stars : {1, 3, 2}) record.UpdateStar(普通, 1, 7, stars);
  record.UpdateStar(困难, 1, 7, 3);
  record.UpdateStarNoCheck(困难, 1, 7, 2);
  // 1-5 comes after 2-1 and must not move the record back; the world counts before the level.
  for (auto [world, level] : {LevelPlace{1, 31}, {2, 1}, {1, 5}}) record.UpdateNowLevel(普通, world, level);
  // The same tier claimed twice must be stored once.
  for (int tier : {2, 2}) record.UpdateStarAwardLogSaveData(普通, 1, tier);
  record.UpdateSpecialPlotSaveData(1, 15, true);
  game.KillOnceSaved();

  WorldSystemESData& loaded = Campaign().esData;
  EXPECT_EQ(loaded.GetLevelStar(普通, 1, 7), 3);
  EXPECT_EQ(loaded.GetLevelStar(困难, 1, 7), 2);
  EXPECT_EQ(Campaign().GetLastCompletedLevel(普通), (LevelPlace{2, 1}));
  EXPECT_EQ(loaded.GetStarAwardLogSaveData(普通, 1), std::vector{2});
  EXPECT_TRUE(loaded.GetSpecialPlotSaveData(1, 15));
  EXPECT_EQ(game.team().bodysOnlyID.size(), 1u);
}

TEST(WorldRecord, BothDailyCountersTurnWhicheverIsReadFirst) {
  Journey game(0);
  WorldSystemESData& record = Campaign().esData;
  for (bool purchasesFirst : {true, false}) {
    // There are three tries a day, so the fourth use has to stop at 0.
    for (int i = 0; i < 4; ++i) record.UseHardCount(1, 2);
    record.BuyXingDongLi();
    EXPECT_EQ(record.GetHardCount(1, 2), 0);
    EXPECT_EQ(record.GetBuyCount(), 1);

    NetworkTime::AddHour(24);
    // The counter touched first on a new day must renew the other one too, or that one would keep
    // yesterday's value. The use goes to 1-3 so that 1-2 still shows its full 3.
    purchasesFirst ? void(record.GetBuyCount()) : record.UseHardCount(1, 3);
    EXPECT_EQ(record.GetHardCount(1, 2), 3);
    EXPECT_EQ(record.GetBuyCount(), 0);
  }
}

TEST(Stamina, GrowsInPlayInTheBackgroundAndAwayUpToItsCap) {
  Journey game(0);
  EXPECT_EQ(Held("行动力"), 60);
  Campaign().UseTiLi(70);
  EXPECT_EQ(Held("行动力"), 0);

  // A point takes 180 seconds, so one more second completes it.
  Campaign().当前时间 = 179.5f;
  game.run(1);
  EXPECT_EQ(Held("行动力"), 1);
  // No absence of 100 seconds pays alone, but the rest carries over: 400 seconds hold two spans of
  // 180, and 1 becomes 3.
  for (int i = 0; i < 4; ++i) game.away(100), game.frame();
  EXPECT_EQ(Held("行动力"), 3);
  Time::setScale(0);  // a fight that was left paused
  game.run(180, 0.3);
  EXPECT_EQ(Held("行动力"), 4);
  Time::setScale(2);  // one at double speed
  game.run(90, 0.3);
  EXPECT_EQ(Held("行动力"), 5);
  // 1000 seconds hold five whole spans, so 5 becomes 10. The second call must find nothing more to
  // pay.
  Campaign().esData.tiLiLastTime = UnixNow() - 1000;
  Campaign().OfflineTiLi();
  Campaign().OfflineTiLi();
  EXPECT_EQ(Held("行动力"), 10);

  KingdomManager::singleton()->kingdomMgrData.声望.level = 5;
  // AddTiLi returns what fitted: 10 held plus 58 reaches the cap of 68 at this level, and the next
  // point returns 0.
  EXPECT_EQ(Campaign().AddTiLi(100), 58);
  EXPECT_EQ(Campaign().AddTiLi(1), 0);
}

TEST(Stamina, AnAbsenceIsPaidOnceAndNotByTheTitleScreensClock) {
  Journey game(0);
  Campaign().UseTiLi(60);
  Campaign().esData.tiLiLastTime = UnixNow() - 1000;
  Campaign().Save();
  game.restart("Start");
  game.run(0.2);
  EXPECT_EQ(Held("行动力"), 0);
  // 200 is more than one span and would make a sixth point if it counted beside the 1000 seconds
  // away.
  Campaign().当前时间 = 200;  // as after a while in the background, which the absence includes
  game.EnterMain();
  EXPECT_EQ(Held("行动力"), 5);
}

TEST(Stamina, IsBoughtFromTheHudAtRisingPrices) {
  Journey game(0);
  Hold("补天石", 400);
  game.run(0.6);
  // Each purchase brings 60, from 60 to 300, and the four prices together take 300 stones.
  for (int left = 4; left > 0; --left) {
    game.Tap("MainCanvas/root/货币/行动力");
    game.Tap(format("购买({0}/4)", left));
    game.run(2);
    game.tap(Vec2{540, 200});
    game.run(1);
  }
  EXPECT_EQ(Held("行动力"), 300);
  EXPECT_EQ(Held("补天石"), 100);
  game.Tap("MainCanvas/root/货币/行动力");
  EXPECT_EQ(game.LastTold(), "今日购买次数已经到达上限");
}

TEST(Stamina, AnOfferLeftOpenOverMidnightHasTheNewDaysPrice) {
  Journey game(0);
  Hold("补天石", 100);
  // Three purchases bring the open offer to the day's last price. After midnight it must charge
  // the first price again, 50 of the 100 stones.
  for (int i = 0; i < 3; ++i) Campaign().esData.BuyXingDongLi();
  game.run(0.6);
  game.Tap("MainCanvas/root/货币/行动力");
  NetworkTime::AddHour(24);
  game.run(1.1);
  game.Tap("BuyItem_2Canvas/root/框/购买");
  EXPECT_EQ(Held("行动力"), 120);
  EXPECT_EQ(Held("补天石"), 50);
}

TEST(WorldSystem, KnowsTheWayThroughTheWorlds) {
  Journey game(0);
  // A world has 31 levels here, so 2-1 follows 1-31, while 3-31 has no successor and returns
  // itself.
  const std::pair<LevelPlace, LevelPlace> steps[] = {{{1, 0}, {1, 1}}, {{1, 31}, {2, 1}}, {{3, 31}, {3, 31}}};
  for (const auto& [from, to] : steps) EXPECT_EQ(WorldSystem::GetNextLevel(普通, from), to);
  // From 1-30 it is one step to the end of world 1, 31 through world 2 and 2 into world 3: 34.
  EXPECT_EQ(WorldSystem::CountWorldLevel(3, 2, 1, 30, 普通), 34);

  std::string tips;
  game.Clear({2, 30});
  EXPECT_FALSE(Campaign().CheckHardCanFight(1, 7, tips));
  EXPECT_EQ(tips, "完成普通关卡2-31后解锁困难模式");
  game.Clear({2, 31});
  EXPECT_TRUE(Campaign().CheckHardCanFight(1, 7, tips));
  // A hard level also needs its own normal level done: 2-31 covers 1-7 but not 3-1.
  EXPECT_FALSE(Campaign().CheckHardCanFight(3, 1, tips));
  EXPECT_EQ(tips, "请先完成普通关卡3-1解锁该关卡");

  Campaign().GoToMap(5, 2);
  EXPECT_TRUE(game.logged("未找到有效场景"));
  Campaign().GoToMap(5, 10);
  game.Arrive("World_S3");
  EXPECT_EQ(Campaign().NowWorldId, 5) << "a world to come, without a name yet";
}

TEST(WorldSystem, AStoryTaskPaysOnceAndOnlyWhenWon) {
  Journey game(0);
  const WorldLevelTask& first = *Campaign().GetNowWorldLevelTask();
  const int before = Held("招募令");
  Campaign().WorldLevelTaskReceiveAward(first);
  EXPECT_EQ(Held("招募令"), before);
  Campaign().esData.UpdateNowLevel(普通, 1, 12);
  // The first call pays 5, the second nothing.
  for (int i = 0; i < 2; ++i) Campaign().WorldLevelTaskReceiveAward(first);
  EXPECT_EQ(Held("招募令"), before + 5);
  // 1-12 is already past 1-10, yet that task is the current one: the line moves on by payment, not
  // by progress.
  EXPECT_EQ(Campaign().GetNowWorldLevelTask()->TaskDesc(), "通过 普通 1 - 10");
  EXPECT_EQ(Campaign().GetLastWorldLevelTask(), &first);
}

}  // namespace
