/*
 * Plays the mailbox, the cards that send letters and the season rewards in a running game, with
 * the clock and the mail server under the test's control. The usual path is to build a Market,
 * move the clock, run some frames so that the systems notice it, then tap or claim and compare
 * holdings, letter counts and red dots. ServiceSettings sets how the server answers and stays in
 * force until it is set again. Order matters: a claim before the frames have run meets the state
 * from before the clock moved.
 */
#include "../calendar/past_seasons.h"
#include "../shops/market.h"
#include "battle/skill.h"
#include "buildings/building.h"
#include "core/time/network_time.h"
#include "data/saves/player_daily_system.h"
#include "data/tables/prefab_manager.h"
#include "economy/mail/feature_mails.h"
#include "economy/mail/mail_system.h"
#include "economy/mail/windows/mail_canvas.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/stock.h"
#include "engine/base/device_clock.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "notices/red_dots.h"
#include "services/service_settings.h"

namespace {

MailSystem& Mail() { return *MailSystem::singleton(); }
MailCanvas& Window() { return *MailCanvas::singleton(); }

void OpenMail(Market& game) { game.Tap("MainCanvas/root/宗门/右/邮件", 1); }

// Taps the first row whose name equals the title exactly, so the mail window must be open already.
// A missing title is reported without ending the test, and the lines after it then work on
// whatever letter is open.
void Read(Market& game, std::string_view title) {
  for (MailUnit* row : allInScene<MailUnit>())
    if (row->nameText->text == title) return game.Tap(*row->button, 1.1);
  ADD_FAILURE() << "no letter " << title;
}

auto Letters(std::string_view title) { return std::ranges::count(Mail().List(), title, &MailData::title); }

// Sets the purse to 5000 before the purchase, which also overwrites what a test held of that
// currency. The ASSERT leaves this helper alone; the calling test goes on after a failed purchase.
void BuyCard(size_t index) {
  Hold("点券", 5000);
  ASSERT_TRUE(Stock::Shop().Buy(ShopSystem::singleton()->shoppingSo->特权卡商店[1].list[index], 1));
}

// Counts from the day the clock shows now, not from the start of the test, so calls add up, and
// negative days go back. The extra half day lands at noon, clear of midnight, and the 2.5 of
// frames let the systems act on the new date.
void DaysLater(Market& game, int days) { SetClock(NetworkTime::ToDay().plusDays(days + 0.5)), game.run(2.5, 0.1); }
// The leaderboards, which go by the device's clock, notice it too.
void Sleep(Market& game, int days) {
  // Moves the device clock and reports the same span to the game as time away, for example 31 * 24
  // * 3600 = 2678400 seconds. With 0 days it merely sets the clock to the present.
  setDeviceClock(Date::universalNow().plusDays(days));
  game.away(days * 24 * 3600.0);
  game.run(3, 0.1);
}

}  // namespace

TEST(Mail, EachLetterPaysOnceAndOnlyClaimedOnesAreDeleted) {
  Market game;
  // Starts from zero so that the later sums are exact: the first letter brings 50, the failed
  // claim nothing, and its repetition 30, which makes the 80 checked near the end.
  Hold("补天石", 0);
  OpenMail(game);
  game.Look("mailbox");
  Read(game, "看完烧掉咕");
  game.Look("letter");
  EXPECT_FALSE(Window().remainingReceiveTimeText->object().active()) << "it never expires";
  game.Tap(*Window().领取Btn);
  EXPECT_EQ(game.TakeReward(), "看完烧掉咕-奖励");
  game.Look("letter_claimed");
  game.Tap(Vec2{20, 20});

  Read(game, "山下驿站开张了");
  // A claim that cannot reach the server must leave the letter unstamped and the holdings at 50,
  // so that the same button works once the server is back.
  ServiceSettings::Get().online = ServiceMood::unreachable;
  game.Tap(*Window().领取Btn);
  EXPECT_FALSE(Window().领取印章->active());
  EXPECT_EQ(Held("补天石"), 50);
  ServiceSettings::Get().online = ServiceMood::works;
  game.Tap(*Window().领取Btn);
  game.TakeReward();
  EXPECT_TRUE(Window().领取印章->active());
  game.Tap("MailCanvas/root/阅读/信纸/关闭");
  game.Look("mailbox_read");

  game.Tap("删除已读");
  EXPECT_EQ(allInScene<MailUnit>().size(), 4u);
  EXPECT_TRUE(Says("信筒认口令"));
  // Showing the open window twice more must rebuild its rows, not add to them: the count stays at
  // four.
  Window().Show(), Window().Show(), game.run(0.3);
  EXPECT_EQ(allInScene<MailUnit>().size(), 4u);

  const int silk = Held("金丝绸"), stones = Held("灵石");
  // Letters that need no server pay at once even while it is silent. The run of 10 then lets the
  // unanswered request end before the server is set to work again.
  ServiceSettings::Get().online = ServiceMood::silent;
  game.Tap("全部领取");
  EXPECT_EQ(Held("金丝绸"), silk + 100);
  EXPECT_EQ(game.TakeReward(), "邮件奖励");
  game.run(10, 0.1);
  EXPECT_FALSE(RedDots::GetRedDotStatus(RedDotType::主页面邮件));
  ServiceSettings::Get().online = ServiceMood::works;
  game.Tap("全部领取");
  game.TakeReward();
  // Another press finds nothing left to claim. The sums below cover all three presses, so a letter
  // that paid twice would show there as more than 500 or 80.
  game.Tap("全部领取");
  EXPECT_TRUE(game.TakeRewards().empty());
  EXPECT_EQ(Held("灵石"), stones + 500);
  EXPECT_EQ(Held("补天石"), 80);
  game.Tap("删除已读");
  EXPECT_TRUE(Window().mailTipsText->object().active());
  game.Look("mailbox_empty");
}

TEST(Mail, ShowsTheDayOnWhichItCame) {
  // 0.2 of a day is 4:48 in the morning by local time. A date taken from universal time would be
  // one day short in a zone further ahead than that.
  setDeviceClock(Date::now().date().plusDays(0.2));  // in Greenwich it is still yesterday
  Market game;
  game.run(1.1);
  const std::string day = NetworkTime::ToDay().text("yyyy-MM-dd");
  game.KillOnceSaved();
  DaysLater(game, 3);
  // The first pass reads the arrival time from the log, the second has it emptied. Both must give
  // the same day, because these letters came on the day the game began, and the clock now stands
  // three days later.
  for (const bool old : {false, true}) {
    for (MailESData& log : Mail().esData)
      if (old) log.time.clear();  // as saves had it: the sect's first day
    OpenMail(game);
    for (const MailUnit* row : allInScene<MailUnit>()) EXPECT_EQ(row->timeText->text, day) << row->nameText->text;
    game.Tap(*allInScene<MailUnit>().at(0)->button, 1.1);
    EXPECT_EQ(Window().timeText->text, day);
    Window().Close();
    game.run(1);
  }
}

TEST(Mail, ADoubleTapOnTheCrossOfALetterOpensNoOther) {
  Market game;
  OpenMail(game);
  Read(game, "山下驿站开张了");
  // The point lies 20 to the left of the cross's place, still on the cross but with a row of the
  // list behind it. If the closing letter let the second tap through, that row would open and the
  // panel would be active again.
  const Vec2 overTheFirstRow = game.place(game.at("MailCanvas/root/阅读/信纸/关闭")) - Vec2{20, 0};
  game.tapTwice(overTheFirstRow);
  EXPECT_FALSE(Window().mailMsgPanel->active());
}

TEST(Mail, OnlyTheLetterWaitsWhoseServerIsSlow) {
  Market game;
  OpenMail(game);
  // The silent server holds up one letter: its own button locks, while another letter and the
  // claim of the rest still pay. The run of 10 at the end lets the pending request run out before
  // the next part.
  ServiceSettings::Get().online = ServiceMood::silent;
  Read(game, "山下驿站开张了");
  game.Tap(*Window().领取Btn);
  EXPECT_FALSE(Window().领取Btn->interactable);
  game.Tap("MailCanvas/root/阅读/信纸/关闭");
  Read(game, "看完烧掉咕");
  game.Tap(*Window().领取Btn);
  EXPECT_EQ(game.TakeReward(), "看完烧掉咕-奖励");
  game.Tap("MailCanvas/root/阅读/信纸/关闭");
  game.Tap("全部领取");
  EXPECT_EQ(game.TakeReward(), "邮件奖励");
  game.run(10, 0.1);

  ServiceSettings::Get().online = ServiceMood::works;
  const int stones = Held("补天石");
  // No time passes between the tap and the closing of the window, so the answer finds it closed.
  // The holdings must grow all the same, without a reward window.
  game.Tap("全部领取", 0);
  Window().Close();
  EXPECT_TRUE(game.TakeRewards().empty());
  EXPECT_GT(Held("补天石"), stones);
}

TEST(Mail, ALetterPaysAlsoWhenItsServerAnswersTooLate) {
  Market game;
  OpenMail(game);
  // Takes beforehand what can be had without the late server, so that the 30 counted from zero
  // below can come from the one letter alone.
  Mail().ClaimAll();
  Hold("补天石", 0);
  ServiceSettings::Get().online = ServiceMood::late;
  Read(game, "山下驿站开张了");
  // 10.2 is just past the wait for an answer, so the first try is reported as failed. Its answer
  // still arrives and pays during the second try; that one must then end without a message and
  // without another 30.
  game.Tap(*Window().领取Btn, 10.2);
  EXPECT_EQ(game.TakeTold(), "领取失败，请稍后再试");
  game.Tap(*Window().领取Btn);
  EXPECT_EQ(game.TakeReward(), "山下驿站开张了-奖励");
  game.run(11, 0.1);
  EXPECT_EQ(game.TakeTold(), "") << "the second try comes too late for a letter that has paid";
  EXPECT_EQ(Held("补天石"), 30);
  game.Tap("MailCanvas/root/阅读/信纸/关闭");
  const int stones = Held("灵石");
  // The waits add up to 1 + 1.1 + 8.2 = 10.3, again just past the limit. The failure is told
  // first, then the late answer pays, and the letter opened in the meantime must get its stamp.
  game.Tap("全部领取", 1);
  Read(game, "信筒认口令");
  game.run(8.2, 0.1);
  EXPECT_EQ(game.TakeTold(), "领取失败，请稍后再试");
  EXPECT_EQ(game.TakeReward(), "邮件奖励");
  EXPECT_EQ(Held("灵石"), stones + 500);
  EXPECT_TRUE(Window().领取印章->active()) << "the open letter has paid, too";
}

TEST(Mail, OpensAtTheFirstLetterToClaim) {
  Market game;
  BuyCard(1);
  // Goes day by day, since the card's letters are meant to fill the list until it is longer than
  // its window. Claiming them leaves the letter of the following day as the one to find.
  for (int day = 0; day < 10; ++day) DaysLater(game, 1);
  OpenMail(game);
  game.Tap("全部领取");
  game.TakeReward();
  EXPECT_TRUE(Window().领取所有->dim);
  DaysLater(game, 1);
  EXPECT_FALSE(Window().领取所有->dim);
  Window().Close();
  game.run(1);
  OpenMail(game);
  const auto rows = allInScene<MailUnit>();
  const auto fresh = std::ranges::find_if(rows, [](const MailUnit* row) { return row->redDot->active(); });
  ASSERT_NE(fresh, rows.end());
  game.Look("mailbox_long");
  // The row is tapped without scrolling, so it has to be in view already when the window opens.
  game.Tap(*(*fresh)->button);
  EXPECT_TRUE(Window().领取Btn->object().active());
}

TEST(Mail, TheListStaysWhereItIsWhenItsLastLetterIsClaimed) {
  Market game;
  BuyCard(1);
  for (int day = 0; day < 5; ++day) DaysLater(game, 1);
  OpenMail(game);
  ScrollView& list = *Window().mailUnitPrefab->object().getAbove<ScrollView>();
  // Without something to scroll, the position checks below would pass for an empty reason.
  ASSERT_GT(list.range().y, 200);
  // Zero is the lower end of the list. Claiming the letter there refreshes the rows, and a rebuilt
  // list that jumped to its top would no longer read 0.
  list.setNormalized({0, 0});
  Read(game, "井边贴的告示");
  game.tap(Window().领取Btn->object());
  game.run(0.5);
  EXPECT_EQ(list.normalized().y, 0);

  const float range = list.range().y;
  ServiceSettings::Get().online = ServiceMood::silent;
  Window().Show();
  game.run(10.5, 0.1);
  EXPECT_EQ(list.range().y, range) << "whoever loses the network keeps the letters that he has seen";
}

TEST(Mail, CarriesBuildingsAndBooksAndTamesForeignTexts) {
  Market game;
  OpenMail(game);
  MailData gift;
  // The letter goes straight to the window and needs an id of its own, by which it can be known as
  // claimed. That is why the second claim at the end of this part is refused.
  gift.title = gift.mailId = "贺礼";
  gift.itemPrefabs = {&PrefabManager::buildings["灵泉"]->object(), &PrefabManager::skills["毒击"]->object()};
  Window().ShowMailMsg(gift);
  game.run(1.1, 0.05);
  game.Look("letter_gifts");
  game.Tap(*Window().领取Btn);
  EXPECT_EQ(game.TakeReward(), "贺礼-奖励");
  EXPECT_TRUE(game.logged("获得建筑灵泉"));
  EXPECT_FALSE(Mail().Claim(gift));

  InboxMessage message;
  // Text from the server is not taken as it comes: the size tag leaves the title and 100000
  // characters are cut to 2000. Of the attachments, the unknown slug is logged and dropped while
  // the 5 of the known one arrive. The expected error must be announced before the conversion.
  message.title = "<size=900>大";
  message.subtitle = std::string(100'000, 'x');
  message.attachments = {{"nothing", 1}, {"lingshi", 5}};
  game.expectError("nothing物品slug不存在");
  const MailData letter = MailData::FromInbox(message);
  EXPECT_EQ(letter.title.find("<size"), std::string::npos);
  EXPECT_EQ(letter.content.size(), 2000u);
  EXPECT_EQ(ItemList(letter.itemWithCounts), ItemList("灵石", 5));
}

TEST(Cards, AWeekCardSendsSevenLettersWhichExpire) {
  Market game;
  // Empties the box of unclaimed letters first, so that the red dot further down can be lit by the
  // card's letters alone.
  Mail().ClaimAll();
  DaysLater(game, 1);
  BuyCard(0);
  game.run(2.5, 0.1);
  // The purchase day is day 1 and brings the first letter. Day 7 brings the seventh; on day 8 the
  // count stays at 7 and the card is gone.
  for (int day = 2; day <= 8; ++day) {
    DaysLater(game, 1);
    EXPECT_EQ(Letters("周卡来信"), std::min(day, 7));
    EXPECT_EQ(Held("宗门周卡"), day < 8);
  }
  // The clock now reaches day 36. The last letter came on day 7, so it is still there after 29
  // days and gone on day 37, after 30.
  DaysLater(game, 28);
  EXPECT_TRUE(RedDots::GetRedDotStatus(RedDotType::主页面邮件));
  DaysLater(game, 1);
  EXPECT_FALSE(RedDots::GetRedDotStatus(RedDotType::主页面邮件));
  EXPECT_EQ(Letters("周卡来信"), 0);
}

TEST(Cards, AMonthCardTakesItsTrainingsBackOnce) {
  Market game;
  const DailyTime& trainings = PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3);
  // Three trainings are the base and these two cards add two each: 3 + 2 + 2 = 7. The reference
  // shows the live entry, so it is read again below without being fetched anew.
  BuyCard(1), BuyCard(2);
  EXPECT_EQ(trainings.dailyAwardMaxCount, 7);
  // The clock moves without a frame, so the renewal meets a card whose time is over but which is
  // still held. The result must be one card and 7 trainings, neither 9 from a double bonus nor 5
  // from a late removal.
  SetClock(NetworkTime::ToDay().plusDays(31));
  BuyCard(1);  // before the old one was found expired
  game.run(2, 0.1);
  EXPECT_EQ(trainings.dailyAwardMaxCount, 7);
  EXPECT_EQ(Held("宗门月卡"), 1);

  SetClock(NetworkTime::ToDay().plusDays(31));
  // Asking the shop already finds the card expired. The frames that follow must not take the bonus
  // a second time: 7 - 2 = 5, not 3.
  Stock::Shop().Left(ShopSystem::singleton()->shoppingSo->特权卡商店[1].list[1]);  // the shop is first
  game.run(5, 0.1);
  EXPECT_EQ(trainings.dailyAwardMaxCount, 5);
  EXPECT_EQ(Held("宗门月卡"), 0);
}

TEST(Cards, CardsAndLettersThatAWrongDateEndedAreBack) {
  Market game;
  const Date today = NetworkTime::ToDay().plusDays(0.5);
  const DailyTime& trainings = PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3);
  const auto state = [&] {
    return std::tuple(Held("宗门周卡"), Held("宗门月卡"), trainings.dailyAwardMaxCount, Letters("周卡来信"));
  };
  BuyCard(0), BuyCard(1);
  game.run(2.5, 0.1);
  ASSERT_EQ(state(), std::tuple(1, 1, 5, 1));
  // 400 days ahead ends both cards, their letters and the bonus. Back on the true date the same
  // state must return, and the next day must add its letter as if nothing had happened.
  SetClock(today.plusDays(400)), game.run(2.5, 0.1);
  Stock::Shop().Left(ShopSystem::singleton()->shoppingSo->特权卡商店[1].list[1]);
  EXPECT_EQ(state(), std::tuple(0, 0, 3, 0));
  for (int visit = 0; visit < 2; ++visit) {
    SetClock(today.plusDays(visit)), game.run(2.5, 0.1);
    EXPECT_EQ(state(), std::tuple(1, 1, 5, 1 + visit));
  }
  SetClock(today.plusDays(31)), game.run(2.5, 0.1);
  EXPECT_EQ(std::pair(Held("宗门月卡"), trainings.dailyAwardMaxCount), std::pair(0, 3));
}

TEST(Cards, OneBoughtUnderAWrongDateLastsItsMonthUnderTheRightOne) {
  const int forgotten = -2500;  // days, as after an empty battery
  for (const std::vector<int>& wrong : {std::vector{forgotten}, {31, 0, 400}, {31, 400}, {31, forgotten}}) {
    Market game;
    const Date today = NetworkTime::ToDay().plusDays(1.5);
    const auto heldOn = [&](int day) {
      SetClock(today.plusDays(day)), game.run(2.5, 0.1);
      return Held("宗门月卡");
    };
    // The game sees the right date before the wrong one, and the card is bought under the wrong
    // one. With {31, 0, 400} the clock goes 31 days ahead for the purchase, back, then 400 ahead.
    heldOn(0), heldOn(wrong[0]);
    BuyCard(1);
    for (const int day : wrong) heldOn(day);
    // Braces evaluate from left to right, which matters here because each call moves the clock.
    // The card must last through day 29 of the right calendar and be gone by day 63.
    const std::array held = {heldOn(0), heldOn(29), heldOn(63)};
    EXPECT_EQ(held, (std::array{1, 1, 0})) << testing::PrintToString(wrong);
  }
}

TEST(Cards, AnEndedCardStaysEndedAfterTheClockFellBack) {
  Market game;
  BuyCard(1), BuyCard(2);
  game.run(2, 0.1);
  // The steps add up, so the clock stands 40, 20 and 50 days from the start. Day 20 lies within
  // the month that day 40 had ended. The remaining 5 trainings are 3 and the other card's 2.
  for (const int days : {40, -20, 30}) DaysLater(game, days);
  EXPECT_EQ(PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3).dailyAwardMaxCount, 5);
  EXPECT_EQ(Letters("月卡来信"), 0);
  EXPECT_EQ(Letters("老主顾的例钱"), 2);
}

TEST(SeasonMail, WaitsOutAFailureAndSettlesEachSeasonOnce) {
  Market game;
  game.run(2, 0.1);
  EXPECT_TRUE(game.logged("不满足功能邮件创建条件"));  // no entry yet
  NoteSeason(3);                                       // of which the server knows nothing
  PlaySeason(2, 500), PlaySeason(1, 900), PlaySeason(0, 700);
  PlaySeason(4, 3e8, 年兽榜), PlaySeason(1, 1, 年兽榜);  // the best of all, and the last
  ServiceSettings::Get().online = ServiceMood::unreachable;
  DaysLater(game, 1);
  ServiceSettings::Get().online = ServiceMood::works;
  // The failure happens in the frames of DaysLater. 50 later there is still no new attempt to be
  // seen, and after 140 more the letters are there, so the retry comes between the two.
  game.run(50, 0.25);
  EXPECT_EQ(Letters("仙门大会俸禄"), 0);
  game.run(140, 0.25);
  EXPECT_EQ(Letters("仙门大会俸禄"), 1);
  EXPECT_EQ(Letters("仙门大会赛季封赏"), 2);
  EXPECT_EQ(Letters("年兽大作战封赏"), 2);

  const Date today = NetworkTime::GetDateTime();
  // Restarts with the letters unclaimed and puts the clock back to the same moment. If a season
  // were settled again, the sums below would exceed one payment for each letter counted above.
  game.Restart();
  SetClock(today);
  game.run(3, 0.1);
  Mail().ClaimAll();
  EXPECT_EQ(Held("仙门积分"), 76 + 132 + 8);
  EXPECT_EQ(Held("红包"), 500 + 20);
}

// The year beast's seasons lasted a year before.
TEST(SeasonMail, AnOldSavesYearIsPaidWithTheMonthThatRuns) {
  Market game;
  game.run(2, 0.1);
  AddScore({年兽榜.slug, 2024, 5}), AddScore({年兽榜.slug, 2025, 3e8});
  game.run(1.1);
  game.Restart();
  for (int month = 0; month < 4; ++month) {
    // The count has to run 0, 1, 0, 0. The letter of the first change of month is claimed and out
    // of the list 31 days later, and no further month pays, so the total remains 500.
    Sleep(game, month ? 31 : 0);
    EXPECT_EQ(Letters("年兽大作战封赏"), month == 1) << month;
    Mail().ClaimAll();
  }
  EXPECT_EQ(Held("红包"), 500);
}

TEST(ConventionMail, PaysEachDayTheRowThatTheLobbyMarks) {
  Market game;
  game.run(2, 0.1);
  PlaySeason(0, 2100);  // 白金_1, and among the best hundred
  DaysLater(game, 1);
  // Stops as soon as the letter is there and gives up after 200. The claim below would otherwise
  // come too early and find nothing.
  ASSERT_TRUE(game.until([] { return Letters("仙门大会俸禄") == 1; }, 200));
  Mail().ClaimAll();
  EXPECT_EQ(Held("仙门积分"), 40);
}

TEST(SeasonMail, ReachesAGameThatOnlySlept) {
  Market game;
  game.run(2, 0.1);
  PlaySeason(0, 900);
  Sleep(game, 62);
  EXPECT_EQ(Letters("仙门大会赛季封赏"), 1);
}

TEST(FeatureMail, APeriodBeforeItsFirstDayIsPassedOver) {
  Market game;
  const Date today = NetworkTime::ToDay();
  FeatureMailData weekly;
  weekly.title = "周报", weekly.isRefresh = true, weekly.refreshTimeType = TimeType::周;
  weekly.StartTime = SettingDate(today.plusDays(3));
  // The start lies three days ahead. Day 0 is before it and day 3 is the start itself, so neither
  // is due; day 7 is, although no full seven days have passed since the start.
  for (const auto& [day, due] : {std::pair{0, false}, {3, false}, {7, true}}) {
    SetClock(today.plusDays(day + 0.5));
    EXPECT_EQ(FeatureMailEx::CheckFeatureMailIsCanCreate(weekly), due) << day;
  }
}
