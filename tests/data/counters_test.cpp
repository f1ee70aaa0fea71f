/*
 * Checks the network clock and the saved counters that depend on it: daily awards, values per
 * period and the login week. SetClock puts the clock on a chosen date, and NewDay and the
 * questions that follow show what was refilled. A restart between steps proves that the state
 * comes from the save and not from memory. The clock must be set again after a restart before
 * NewDay is called.
 */
#include "core/time/network_time.h"
#include "data/saves/count_time_system.h"
#include "data/saves/login_cycle.h"
#include "data/saves/player_daily_system.h"
#include "data/tables/setting_date.h"
#include "devtools/testing/shortcuts.h"
#include "engine/base/device_clock.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"

namespace {

TEST(CountTimeSystem, KeepsValuesOfAnyPeriod) {
  Driver game;
  // The second period is a bare number, to show that any value of the type can be kept.
  for (TimeType period : {TimeType::周, TimeType(5)}) {
    CountTimeSystem::SetValue("签到", period, {}, 4);
    EXPECT_EQ(CountTimeSystem::GetInt("签到", period), 4);
  }
}

TEST(NetworkTime, StandsUntilATimeArrivesAndThenFollowsRealTime) {
  Driver game;
  const Date start = NetworkTime::GetDateTime();
  game.run(5, 1);
  // Until a time has arrived the clock doesn't move, even over five seconds.
  EXPECT_EQ(NetworkTime::GetDateTime(), start);
  SetClock(Date::of(2025, 3, 1, 23));
  Time::setScale(0);
  game.run(60, 1);
  // A scale of 0 stops the game's time but not this clock.
  EXPECT_EQ(NetworkTime::GetDateTime().text(), "2025/3/1 23:01:00");
  EXPECT_TRUE(NetworkTime::IsWeekend());
  // An hour spent away counts as well, which carries 23:01 past midnight.
  game.away(3600);
  EXPECT_EQ(NetworkTime::ToDay().text("yyyy-MM-dd"), "2025-03-02");
}

Task<std::string> NoDate() { co_return ""; }
Task<std::string> Offline() {
  throw std::runtime_error("offline");
  // Never reached, but it makes the function a coroutine, so the exception arises inside the Task
  // and not in a plain call.
  co_return "";
}

TEST(NetworkTime, TakesTheDeviceTimeAfterTwoFailures) {
  Driver game;
  std::string error;
  bool known = false;
  auto fetch = [&](int attempt) {
    error.clear();
    NetworkTime::FetchTimeFromSdk({unowned, [&](Date) { known = true; }},
                                  {unowned, [&](const std::string& text) { error = text; }}, attempt);
  };
  NetworkTime::askServer = [] { return NoDate(); };
  fetch(1);
  EXPECT_EQ(error, "获取服务器时间失败：时间为空");
  NetworkTime::askServer = [] { return Offline(); };
  fetch(2);
  EXPECT_TRUE(error.starts_with("获取服务器时间失败: offline\n")) << error;
  EXPECT_FALSE(known);
  // The server still fails here, but the third attempt takes the device's time and reports
  // success.
  fetch(3);
  EXPECT_TRUE(known);
  NetworkTime::askServer = nullptr;
}

TEST(PlayerDailySystem, IsFullAgainOnTheNextDay) {
  Driver game;
  SetClock(Date::of(2025, 3, 1, 22));
  DailyTime& entries = PlayerDailySystem::GetEveryDayTime("试炼", 2);
  DailyTime& ship = PlayerDailySystem::GetEveryDay23HTime("发船");
  EXPECT_EQ(ship.TimeRight(), 3600);
  // At 22:00 the daily counter has two hours left until midnight, while the other ends at 23:00.
  EXPECT_EQ(entries.TimeRight(), 7200);
  PlayerDailySystem::GetAward(entries, 2);
  EXPECT_FALSE(PlayerDailySystem::CanGetAward(entries));
  // Still the same date, so nothing is refilled.
  PlayerDailySystem::NewDay();
  EXPECT_FALSE(PlayerDailySystem::CanGetAward(entries));

  for (int day = 2; day <= 3; ++day) {
    game.restart();
    SetClock(Date::of(2025, 3, day, 1));
    PlayerDailySystem::NewDay();
    DailyTime& again = PlayerDailySystem::GetEveryDayTime("试炼", 5);
    // The saved limit of 2 wins over the 5 passed here.
    EXPECT_EQ(again.dailyAwardMaxCount, 2);
    EXPECT_TRUE(PlayerDailySystem::CanGetAward(again)) << day;
    PlayerDailySystem::GetAward(again, 2);
  }
  game.restart();
  SetClock(Date::of(2025, 3, 2, 12));  // set back
  PlayerDailySystem::NewDay();
  // Going from the 3rd back to the 2nd is no new day, so the award stays taken until
  // FlushEveryDayTime refills it.
  EXPECT_FALSE(PlayerDailySystem::CanGetAward(PlayerDailySystem::GetEveryDayTime("试炼")));
  EXPECT_TRUE(PlayerDailySystem::CanGetAward(PlayerDailySystem::FlushEveryDayTime("试炼")));
}

TEST(CountTimeSystem, KeepsATimeAndValuesForEachPeriod) {
  Driver game;
  const SaveTimeDataValue first{.IntValue = -1};
  EXPECT_EQ(CountTimeSystem::GetInt("签到", TimeType::天, first), -1);
  // A period without an entry gives second 1 of Unix time.
  EXPECT_EQ(CountTimeSystem::GetLastTime("签到", TimeType::天).toUnix(), 1);
  CountTimeSystem::SetValue("签到", TimeType::天, {}, 3);
  CountTimeSystem::SetValue("签到", TimeType::周, first, true);
  // The type of the last argument picks the field, and the others keep their values: BoolValue
  // stays true and IntValue -1.
  CountTimeSystem::SetValue("签到", TimeType::周, {}, std::string("满"));
  const Date time = Date::of(2040, 1, 2, 3, 4, 5);  // beyond 32 bits
  CountTimeSystem::UpdateLastTime("签到", TimeType::天, {}, time);
  game.restart();
  EXPECT_EQ(CountTimeSystem::GetInt("签到", TimeType::天), 3);
  EXPECT_EQ(CountTimeSystem::GetLastTime("签到", TimeType::天), time);
  const SaveTimeDataValue week = CountTimeSystem::GetValueTable("签到", TimeType::周);
  EXPECT_TRUE(week.BoolValue);
  EXPECT_EQ(week.IntValue, -1);
  EXPECT_EQ(week.StringValue, "满");
  EXPECT_EQ(CountTimeSystem::esData().KeyList()[1], "签到_周");
  EXPECT_EQ(CountTimeSystem::esData()["签到_周"].TimeType, TimeType::周);
  EXPECT_EQ(CountTimeSystem::Check("签到", TimeType{5}), "签到_5");
}

TEST(SettingDate, LeftEmptyHasJustPassed) {
  Driver game;
  // An empty date lies one second before now.
  EXPECT_EQ(NetworkTime::GetDateTime() - SettingDate().DateTimeValue(), 1);
  const SettingDate day(Date::of(2025, 3, 1, 18));
  EXPECT_EQ(day.ToString(), "2025-3-1");
  EXPECT_EQ(day.DateTimeValue(), Date::of(2025, 3, 1));
}

Routine Stall() {
  co_await nextFrame();
  // Moves the device's clock between two frames, as a long stall would.
  advanceDeviceClock(5);
  co_await nextFrame();
  App::quit();
}

TEST(NetworkTime, LosesNothingInAStall) {
  Driver game;
  SetClock(Date::of(2025, 3, 1));
  runRoutine(nullptr, Stall());
  App::loop();
  // All five seconds must arrive, although they fell into a single frame.
  EXPECT_NEAR(NetworkTime::GetDateTime() - Date::of(2025, 3, 1), 5, 0.01);
}

TEST(PlayerDailySystem, ATriggerCounterFillsWhenItIsAskedAfterItsHours) {
  Driver game;
  SetClock(Date::of(2025, 3, 1, 10));
  DailyTime& gift = PlayerDailySystem::GetDataTime("礼", 第一次访问时默认时间::当前时间, ResetTimeMode::trigger, 2, 48);
  SetClock(Date::of(2025, 3, 2, 23));
  EXPECT_FALSE(PlayerDailySystem::CanGetAward(gift));
  SetClock(Date::of(2025, 3, 3, 1));
  // On 3 March at 01:00 only 39 hours have passed since the first visit, yet the counter is due,
  // which fits 48 hours counted from midnight of 1 March.
  PlayerDailySystem::NewDay();
  EXPECT_EQ(gift.currentGetAwardCount, 2);
  EXPECT_TRUE(PlayerDailySystem::CanGetAward(gift));
  // NewDay left the count at 2. It was the question in CanGetAward that set it back to 0.
  EXPECT_EQ(gift.currentGetAwardCount, 0);
}

TEST(PlayerLoginAwardData, BeginsAnewAfterSevenDays) {
  using Login = PlayerLoginAwardData;
  Driver game;
  EXPECT_TRUE(Login::AllAwardGet() && !Login::TodayIsNotAward());
  for (int day = 0; day < 7; ++day) Login::NewDay();
  Login::SetDayValue(6, DayAwardType::awardEnd);
  game.restart();
  // Today's award is taken, but those of the six days before are still open.
  EXPECT_FALSE(Login::TodayIsNotAward() || Login::AllAwardGet());
  // The eighth day starts a new round at index 0, with only the first day marked.
  Login::NewDay();
  EXPECT_EQ(Login::JsonData().GetStringValue("day"), R"({"values":[1,0,0,0,0,0,0],"loginIndex":0})");
}

}  // namespace
