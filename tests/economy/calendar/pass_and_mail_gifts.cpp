/*
 * Models two sources of gifts, the pass with its tasks and the letters from cards and
 * leaderboards. Each kind computes from the visit's date and its own counters what is due, then
 * claims what the game offers and expects both to agree. The counters are updated while the
 * expectation is formed, so Collect has to run once for each visit, in order.
 */
#include <map>

#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "devtools/testing/shortcuts.h"
#include "economy/mail/mail_system.h"
#include "economy/pass/pass_system.h"
#include "economy/pass/pass_task_system.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/stock.h"
#include "gift.h"
#include "past_seasons.h"

namespace {

int64_t DayOf(Date moment) { return moment.ticks / Date::day; }

// The player recruits a hundred times at each visit, and claims whatever he is let.
struct PassGifts : Gift {
  int64_t lastDay = 0, paidDay = -1, paidWeek = -1, paidSeason = -1;
  int exp = 0;

  // Seasons last 90 days, counted from the first day of 2025: day 89 still gives 0, day 90 gives
  // 1.
  static int64_t SeasonOf(int64_t day) { return (day - DayOf(Date::of(2025, 1, 1))) / 90; }

  void Begin(GrownSect&) override { lastDay = DayOf(NetworkTime::GetDateTime()); }

  void Collect(GrownSect&, const Visit& visit) override {
    const int64_t day = DayOf(visit.now), week = (day + 1) / 7, season = SeasonOf(day);
    const bool sameSeason = SeasonOf(std::exchange(lastDay, day)) == season;
    // A new season empties the experience and makes the weekly task due again, even in a week that
    // has already paid it.
    if (!sameSeason) exp = 0, paidWeek = -1;
    // Must be read after the reset and before today's experience. With 950 points, the daily 150
    // lead to 1100, so the rows go from 0 to 1 and row 0 is due.
    const int rowsBefore = std::min(exp / 1000, 50);
    std::vector<std::string> due, paid;
    // The exchange tests and records in one step, so a second visit on the same day expects
    // nothing. The order of day, week and season matters, because the descriptions are compared as
    // a list.
    if (std::exchange(paidDay, day) != day) due.push_back("回宗门点个卯"), exp += 150;
    if (std::exchange(paidWeek, week) != week) due.push_back("在山门招募10次"), exp += 400;
    if (std::exchange(paidSeason, season) != season) due.push_back("累计招募100次"), exp += 3000;

    PassTasks::InvokeTask(TXZTaskType::弟子招募, 100);
    const auto tasks = TongXingZhengTaskSystem::singleton();
    for (const TXZTaskLine& line : tasks->txzTaskSo->txzTaskList)
      for (const TXZTask& task : line.taskList)
        if (tasks->Claim(task)) paid.push_back(task.taskDesc);
    EXPECT_EQ(paid, due);

    const auto pass = TongXingZhengSystem::singleton();
    ItemList rewards;
    for (int row = rowsBefore; row < std::min(exp / 1000, 50); ++row)
      rewards.Add(pass->tongXingZhengSo->通行证奖励[static_cast<size_t>(row)].普通奖励);
    EXPECT_EQ(pass->ClaimAll(), rewards.Summed());
  }
};

// He holds the lasting card, buys the other two now and then, and has a tier in the convention.
struct Letters : Gift {
  struct Card {
    const char* letter;
    int days, gems, everyDays;
    // A purchase this far back makes each card due at the first visit, even the one with an
    // interval of 99999 days.
    int64_t boughtOn = -1'000'000;
  };
  Card cards[3] = {{"周卡来信", 7, 30, 20}, {"月卡来信", 31, 60, 70}, {"老主顾的例钱", 99999, 80, 99999}};
  int visits = 0, seasonsPlayed = 0, seasonsPaid = 0;

  void Begin(GrownSect&) override {
    MailSystem::singleton()->ClaimAll();
    PlaySeason(0, 700);
  }

  void Collect(GrownSect& game, const Visit& visit) override {
    const int64_t day = DayOf(visit.now);
    std::map<std::string, int> due, came;
    int gems = 0;
    for (size_t i = 0; i < 3 && visit.firstToday; ++i) {
      if (day - cards[i].boughtOn >= cards[i].everyDays) {
        PlayerItemData::AddCount("点券", 5000);
        EXPECT_TRUE(Stock::Shop().Buy(ShopSystem::singleton()->shoppingSo->特权卡商店[1].list[i], 1));
        cards[i].boughtOn = day;
        game.run(2, 0.2);
      }
      // The day of purchase counts as the first. A 7-day card sends letters on that day and the
      // six after it, then none until it is bought again on day 20.
      if (day - cards[i].boughtOn < cards[i].days) due[cards[i].letter] = 1, gems += cards[i].gems;
    }
    if (visit.firstToday && visit.online) due["仙门大会俸禄"] = 1;
    // Season rewards wait for a visit with the services online. One season is settled at a time,
    // with a letter from each of the two boards.
    if (visit.online && seasonsPaid < seasonsPlayed) due["仙门大会赛季封赏"] = due["年兽大作战封赏"] = 1, ++seasonsPaid;

    const auto mail = MailSystem::singleton();
    for (const MailData& letter : mail->List())
      if (!mail->IsClaimed(letter)) ++came[letter.title];
    EXPECT_EQ(came, due);
    const int before = Held("补天石");
    mail->ClaimAll();
    EXPECT_EQ(Held("补天石") - before, gems);
    // The 31-day card raises the daily limit from 5 to 7 as long as it runs, on repeated and
    // offline visits too.
    EXPECT_EQ(PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3).dailyAwardMaxCount,
              day - cards[1].boughtOn < 31 ? 7 : 5);
    // Each fiftieth online visit writes scores one season further back than the last time. They
    // come after the checks, so their letters are due at the next online visit.
    if (visit.online && ++visits % 50 == 0) {
      PlaySeason(++seasonsPlayed, 500);
      PlaySeason(seasonsPlayed, 500, 年兽榜);
    }
  }
};

[[maybe_unused]] const bool entered[] = {Gift::Enter<PassGifts>(), Gift::Enter<Letters>()};

}  // namespace
