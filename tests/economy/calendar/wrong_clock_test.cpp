// One visit under a wrong date, as when somebody mistypes it: what comes daily still comes once on each later day. A new
// keeper of a daily gift is one line in the table.
#include <map>

#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "devtools/testing/played_sect.h"
#include "economy/draws/coupons.h"
#include "economy/events/login_awards.h"
#include "economy/events/time_box.h"
#include "economy/island/peng_lai_system.h"
#include "economy/mail/mail_system.h"
#include "economy/pass/pass_task_system.h"
#include "economy/shops/dui_huan_system.h"
#include "economy/shops/old/shop_data.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/stock.h"
#include "engine/base/random.h"
#include "modes/campaign/world_system.h"
#include "past_seasons.h"

namespace {

// Counts only letters not yet claimed, so the count stands for one visit as long as all mail is
// claimed at its end.
int Letters(std::string_view title) {
  const auto mail = MailSystem::singleton();
  return static_cast<int>(std::ranges::count_if(
      mail->List(), [&](const MailData& letter) { return letter.title == title && !mail->IsClaimed(letter); }));
}

int Login() {
  const auto logins = LoginAwardSystem::singleton();
  const Date today = NetworkTime::ToDay();
  // The comma takes the award and yields true, so the result is 1 when something was paid and 0
  // when the day was already taken.
  return logins->CheckCanReceive(today) && (logins->OnReceive(today), true);
}

int SignInTask() {
  const auto tasks = TongXingZhengTaskSystem::singleton();
  return tasks->Claim(tasks->txzTaskSo->txzTaskList[0].taskList[0]);
}

int Trainings() {
  DailyTime& trainings = PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3);
  const int left = trainings.Left();
  // Uses up all that is left, so that anything found at the next visit has been granted since. The
  // answer is 1 or 0, however many there were.
  PlayerDailySystem::GetAward(trainings, left);
  return left > 0;
}

int TenDraws() {
  // Draws until nothing comes back, or a leftover would pass for a new gift at the next visit.
  bool drawn = false;
  while (!Coupons::DrawTen(sharedRandom()).empty()) drawn = true;
  return drawn;
}

int FreeGoods() {
  for (const auto& row : ShopSystem::singleton()->shoppingSo->资源商店)
    for (const auto& goods : row.list)
      if (goods.IsFree()) return Stock::Shop().Left(goods) > 0 && Stock::Shop().Buy(goods, 1);
  // Without free goods the keeper would check nothing, so the test stops loudly instead of
  // reporting 0.
  throw std::runtime_error("nothing is free");
}

int Exchange() {
  // A copy of the shop's data gets an interval of one day, which leaves the shared table as it is.
  DuiHuanSOData daily = *DuiHuanSystem::singleton()->GetDuiHuanSo(DuiHuanType::师门商店);
  daily.刷新间隔 = 时效::天;
  return DuiHuanSystem::singleton()->RefreshIfDue(daily);
}

int Costumes() {
  const auto exchange = DuiHuanSystem::singleton();
  兑换行 daily = exchange->GetDuiHuanSo(DuiHuanType::服装兑换)->兑换行s[0];
  daily.刷新间隔时间 = 1;
  exchange->GetLineLastTime(DuiHuanType::服装兑换, daily);
  // Remove tells whether a list was there and clears it, so that only a newly drawn one is found
  // next time. It has to be saved, because the next visit starts with a kill.
  const bool drawn = exchange->esData.Find(DuiHuanType::服装兑换)->skinListSaveData.Remove(daily.GetSaveKey());
  exchange->Save();
  return drawn;
}

int GiftDisciple() { return DiscipleCheckIn::CheckFirstLogin() && (DiscipleCheckIn::CheckIn(1), true); }

int HardLevels() {
  WorldSystemESData& record = WorldSystem::singleton()->esData;
  // The number is read before the loop, since each use changes the count that is left.
  const int left = record.GetHardCount(1, 1);
  for (int i = 0; i < left; ++i) record.UseHardCount(1, 1);
  return left > 0;
}

int Wheel() { return ShopData::GetToday("转盘") == 0 && (ShopData::SaveToday("转盘", 1), true); }

int Ship() {
  int price = 0;
  return PengLaiSystem::singleton()->ChunkState(price) == PengLaiSystem::Returned;
}

int IslandShop() {
  const PengLaiSO& island = *PengLaiSystem::singleton()->pengLaiSo;
  auto stock = PengLaiDuiHuanSaveData::Load();
  // A changed time stamp is the sign of a restock, whichever goods it brought.
  const int64_t before = stock._saveTime;
  stock.RestockIfDue(island, 3);
  return stock._saveTime != before;
}

int TreasureBox() {
  const auto boxes = TimeBoxManager::singleton()->TimeBoxes;
  return !boxes.empty() && boxes[0]->EnterInteraction();
}

int Draw() { return !Coupons::DrawOne(sharedRandom()).empty(); }

const struct Keeper {
  const char* name;
  int (*take)();  // all that it gives now
  // False exempts a keeper from the same-day checks and leaves the second visit of a morning out
  // of its count.
  bool daily = true;
} keepers[] = {
    {"login board", Login},
    {"pass task", SignInTask},
    {"card's letter", [] { return Letters("老主顾的例钱"); }},
    {"convention's letter", [] { return Letters("仙门大会俸禄"); }},
    {"trainings", Trainings},
    {"ten draws", TenDraws},
    {"free goods", FreeGoods},
    {"exchange", Exchange},
    {"costumes", Costumes},
    {"gift disciple", GiftDisciple},
    {"hard levels", HardLevels},
    {"wheel", Wheel},
    {"ship", Ship},
    {"island's shop", IslandShop, false},
    {"draw", Draw, false},
    {"treasure box", TreasureBox, false},
};

struct Player : PlayedSect {
  Player() : PlayedSect({.level = 5}) {
    // The season's number is parsed from the board's answer, so PlaySeason must not run before it
    // has come.
    Wait(3);  // the board has answered
    MailSystem::singleton()->ClaimAll();
    PlaySeason(0, 700);
    PengLaiSystem::singleton()->Active();
    Hold("点券", 100000);
    // The lasting card, paid from the 点券 just given, is what sends the daily letter that one of
    // the keepers counts.
    Stock::Shop().Buy(ShopSystem::singleton()->shoppingSo->特权卡商店[1].list[2], 1);
  }

  std::map<std::string, int> Visit(Date now) {
    // Gives queued saves time to be written before the kill. The clock is then changed while the
    // game is outside its main scene, so entering it already meets the new date.
    Wait(1.5);
    crashAndRestart();
    SetClock(now);
    EnterMain();
    return TakeAll();
  }

  std::map<std::string, int> Fly(const char* zone, double hours) {
    // In this notation the sign is reversed: NZST-12 lies twelve hours ahead of UTC. The game is
    // not restarted, it only returns from the background in another zone.
    setenv("TZ", zone, 1);
    away(hours * 3600);
    return TakeAll();
  }

 private:
  std::map<std::string, int> TakeAll() {
    Wait(4);
    std::map<std::string, int> taken;
    for (const Keeper& keeper : keepers) taken[keeper.name] = keeper.take();
    // Open rewards and letters are cleared after the counting. Earlier, the letter keepers would
    // find nothing; left undone, they would count old letters again.
    TakeRewards();
    MailSystem::singleton()->ClaimAll();
    return taken;
  }
};

TEST(WrongClock, CostsADayAtMostAndPaysNothingTwice) {
  for (const int ahead : {1, 31, 400, -31}) {
    Player game;
    // 1.4 days after midnight is 09:36 tomorrow. Nine hours later it is 18:36 on the same date,
    // when the daily keepers have already paid.
    const Date start = Date::now().date().plusDays(1.4);
    game.Visit(start);
    game.Visit(start.plusDays(ahead));
    auto evening = game.Visit(start.plusSeconds(3600 * 9));
    for (const Keeper& keeper : keepers)
      if (keeper.daily) EXPECT_EQ(evening[keeper.name], 0) << keeper.name << ", " << ahead << " ahead, the same day";
    std::map<std::string, std::string> week;
    for (int day = 1; day <= 7; ++day) {
      auto morning = game.Visit(start.plusDays(day)), again = game.Visit(start.plusDays(day).plusSeconds(3600));
      // Each day adds one digit. A daily gift paid in both visits shows as 2 and a missed one as
      // 0, so the text tells which day went wrong.
      for (const Keeper& keeper : keepers)
        week[keeper.name] += toText(morning[keeper.name] + (keeper.daily ? again[keeper.name] : 0));
    }
    // The first digit is dropped, because the wrong clock may cost that one day. The other six
    // must each be 1.
    for (const Keeper& keeper : keepers)
      EXPECT_EQ(week[keeper.name].substr(1), "111111")
          << keeper.name << ", " << ahead << " ahead: " << week[keeper.name];
  }
}

// East, where the day is short, and west, where it comes again.
TEST(Flight, BringsEachDayOnce) {
  // Counted from 22:30 at UTC+8, six hours lead to 08:30 next morning at UTC+12, and three more to
  // 08:30 of that date at UTC+9. Fifteen hours on it is 02:30 of the following day at UTC+12.
  // Eight hours later it is 23:30 of the date before at UTC+1, three hours then reach 02:30 of a
  // date already paid, and 24 more a new one.
  const struct {
    const char *lands, *zone;
    double hours;
    int due;
  } flights[] = {{"on the next morning", "NZST-12", 6, 1},
                 {"on the same one, after a second flight", "JST-9", 3, 0},
                 {"on the next one", "NZST-12", 15, 1},
                 {"on the evening before", "CET-1", 8, 0},
                 {"nowhere, but the same day begins again", "CET-1", 3, 0},
                 {"nowhere, but a day begins", "CET-1", 24, 1}};
  Player game;
  const Date evening = Date::now().date().plusDays(1).plusSeconds(22.5 * 3600);
  // Two evenings are played before the first flight, so he departs with everything of that date
  // taken.
  game.Visit(evening.plusDays(-1)), game.Visit(evening);
  for (const auto& flight : flights) {
    auto taken = game.Fly(flight.zone, flight.hours);
    for (const Keeper& keeper : keepers)
      if (keeper.daily) EXPECT_EQ(taken[keeper.name], flight.due) << keeper.name << ": he lands " << flight.lands;
  }
  // The zone belongs to the whole process, so it is set to UTC+8 again for whatever runs next.
  game.Fly("CST-8", 1);
}

}  // namespace
