/*
 * Plays the gifts and events that depend on time: login boards, activity banners, gift codes, the
 * gift disciple, random events and the time box. Windows are mostly worked by tapping objects by
 * their path, while direct calls repeat a claim or reach a state quickly. Time moves by a restart
 * at a given date, by setting the clock under the running game, or by letting the game run. What
 * was paid is then read from the items held, the reward's title or the last message told.
 */
#include "battle/fight/enemy_manager.h"
#include "core/time/network_time.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/events/activities.h"
#include "economy/events/login_awards.h"
#include "economy/events/random_events.h"
#include "economy/events/time_box.h"
#include "economy/events/windows/active_canvas.h"
#include "economy/events/windows/gift_code_canvas.h"
#include "economy/events/windows/gift_disciple_canvas.h"
#include "economy/events/windows/login_canvases.h"
#include "economy/events/windows/random_event_canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "everyday.h"
#include "notices/red_dots.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/framework/general_dialogs.h"
#include "ui/sect/sheng_wang_canvas.h"
#include "world/units/body.h"

namespace {

LoginAwardSystem& Logins() { return *LoginAwardSystem::singleton(); }

// Waits for the start to finish and then a little longer. Tests that watch videos or send codes
// call this first.
void StartServices(Everyday& game) {
  const auto started = SDKManager::singleton()->Init();
  ASSERT_TRUE(game.until([&] { return started.done(); }));
  game.Wait(2);
}

TEST(Logins, AWednesdayPaysOnceAndTheDaysBeforeAreMadeUpByVideo) {
  Everyday game;
  game.KillAndStartAt(Wednesday());
  StartServices(game);
  EXPECT_TRUE(RedDots::GetRedDotStatus(RedDotType::主页签到));
  game.Tap("左/活动/签到");
  auto& board = game.Await<WeekLoginCanvas>();
  game.Look("week");
  game.Tap("周四");
  EXPECT_TRUE(Says("金丝绸")) << "tomorrow's gift";
  game.Tap(Vec2{20, 20});
  game.Tap("周三/可领取背景");
  EXPECT_EQ(game.TakeReward(), "七日登录奖励");
  // Claims Wednesday a second time past the window's buttons; the count of 1 below shows that this
  // pays nothing.
  board.领取(Wednesday());
  EXPECT_EQ(Held("招募令"), 1);

  game.Tap("周一/领取后遮罩");
  game.Look("week_confirm");
  // Cancelling must not use up Monday, which is still open to be made up at the end of this part.
  game.Tap("确认/root/框/按钮/取消");
  EXPECT_FALSE(board.generalSelectCanvas->object().active());
  // A video broken off after 1 pays nothing and leaves Tuesday open, so the second round can tap
  // the same day again. Watched for 6, it pays 10.
  for (const auto& [watched, paid] : {std::pair{1, 0}, {6, 10}}) {
    game.Tap("周二/领取后遮罩");
    game.Tap("确认/root/框/按钮/确定");
    game.WatchVideo(watched);
    ASSERT_EQ(Held("低级修为丹"), paid);
  }
  game.TakeReward();
  EXPECT_TRUE(Logins().CanMakeUp(Wednesday().plusDays(-2)));
  EXPECT_EQ(Logins().GetLeiJiCount(), 3);  // the sect's first day, Wednesday and Tuesday
  game.Look("week_stage");
  game.Tap("框/累计");
  game.TakeReward();
  // The stage has been paid already. It raised the 招募令 from Wednesday's 1 to 3, and this second
  // tap must leave them there.
  game.Tap("框/累计");
  EXPECT_EQ(Held("招募令"), 3);

  // A restart later on the same date is no new login, so the count stays at 3 and the red dot
  // stays away.
  game.KillAndStartAt(Wednesday(20));
  game.Wait(1.5);
  EXPECT_EQ(Logins().GetLeiJiCount(), 3);
  EXPECT_FALSE(RedDots::GetRedDotStatus(RedDotType::主页签到));
}

TEST(Logins, TheNewcomersBoardOpensDayByDayAndThenGoes) {
  Everyday game;
  // Moves the clock and reports a login directly, which spares a restart for each day.
  const auto startOn = [](int day) { SetClock(Wednesday().plusDays(day)), Logins().OnToDayLogin(); };
  // The sect's first day opened index 0 and the first login on day 5 opens index 1. Day 2 lies in
  // the past and the second 5 repeats a date, so index 2 stays closed.
  for (const int day : {5, 2, 5}) startOn(day);  // a clock set back counts nothing
  EXPECT_TRUE(Logins().CheckCanReceive(1));
  EXPECT_FALSE(Logins().CheckCanReceive(2));
  game.Tap("左/活动/迎新");
  auto& board = game.Await<NewPlayer7DayCanvas>();
  game.Tap("第一天/可领取背景");
  game.TakeReward();
  game.Look("newcomer");

  // Seven more logins make nine days in all, enough to open the whole board.
  for (int day = 6; day < 13; ++day) startOn(day);
  // Index 0 was collected above and is claimed again here, so the totals below also prove that it
  // pays once.
  for (int day = 0; day < 7; ++day) board.领取(day);
  game.frame();
  EXPECT_EQ(Held("招募令"), 3);
  EXPECT_EQ(Held("高级招募令"), 5);
  EXPECT_FALSE(game.find("左/活动/迎新"));

  // The three stages use up seven of the nine days. Two are left over, and the next round begins
  // at the stage of 3 again.
  for (const int stage : {3, 5, 7}) Logins().OnLeiJiReceive(stage);
  EXPECT_EQ(Logins().GetLeiJiCount(), 2);
  EXPECT_EQ(Logins().CurrentStage()->累计天数, 3);
}

TEST(Logins, AReturnFromTheBackgroundAfterMidnightCounts) {
  Everyday game;
  game.KillAndStartAt(Wednesday(23));
  const int days = Logins().GetLeiJiCount();
  WeekLoginCanvas::Present(CanvasType::PopUpPanel);
  game.Await<WeekLoginCanvas>();
  // From 23:00 the steps lead to 23:30, 00:30 and 01:30. Only the second crosses midnight, and the
  // third must not count the new date again.
  for (const auto& [minutes, more] : {std::pair{30, 0}, {60, 1}, {60, 1}}) {
    game.away(minutes * 60);
    game.Wait(0.2);
    EXPECT_EQ(Logins().GetLeiJiCount(), days + more);
  }
  EXPECT_TRUE(Logins().CheckCanReceive(Wednesday().plusDays(1)));
  EXPECT_TRUE(game.find("周四/可领取背景")) << "on the board that stood open";
}

TEST(Activities, KnowTheirStateAtEveryMoment) {
  // The dates take effect at midnight: on 2030-02-19 the fair is already over and only the
  // exchange is open, for one more day. The first case lies 3 minutes and 4 seconds before 22:00,
  // with two hours and one day still to go.
  const Active fair{.开始日期 = "2030-01-10", .结束日期 = "2030-02-19", .结束后奖励兑换截至日期 = "2030-02-20"};
  const std::pair<Date, const char*> cases[] = {{Date::of(2030, 1, 8, 21, 56, 56), "距离活动开启：1天2小时3分钟4秒"},
                                                {Date::of(2030, 1, 10), "剩余时间：40天0小时0分钟0秒"},
                                                {Date::of(2030, 2, 19), "活动已结束，兑换时间：1天0小时0分钟0秒"},
                                                {Date::of(2030, 2, 20), "活动已结束"}};
  for (const auto& [now, text] : cases) EXPECT_EQ(fair.日期描述(now), text);
  // An end as far off as 2099 is not counted down but shown as open for good.
  EXPECT_EQ((Active{.开始日期 = "2030-01-10", .结束日期 = "2099-12-31"}).日期描述(Date::of(2030, 2, 1)), "长期开放");
}

TEST(Activities, TheBannersTurnRestOnTheNearestPageAndLeadOn) {
  Everyday game;
  game.Look("hud");
  game.Tap("左/活动/活动");
  auto& banners = *game.Await<ActiveCanvas>().getBelow<CarouselComponent>();
  game.Wait(0.5);
  game.Look("activities");
  EXPECT_EQ(banners.currentIndex, 1);
  game.Wait(3.5);
  EXPECT_EQ(banners.currentIndex, 2);

  const Vec2 middle = game.place(banners.object());
  // The rest positions 1, 0.5 and 0 are the third, second and first page. A slow pull of 200 falls
  // back to the page it came from, a slow one of 600 reaches the next, and a flick of 200 in 0.1
  // seconds turns the page despite its short way.
  for (const auto& [pulled, seconds, rest] : {std::tuple{200.f, 0.5, 1.f}, {600.f, 0.5, 0.5f}, {200.f, 0.1, 0.f}}) {
    game.drag(middle - Vec2{pulled / 2, 0}, middle + Vec2{pulled / 2, 0}, seconds);
    game.Wait(1);
    EXPECT_NEAR(banners.scrollRect->normalized().x, rest, 0.001);
  }
  // Goes back to the third banner by its indicator. The tap that follows must open the draw pool
  // which that banner advertises.
  game.Tap(*banners.indicatorContainer->child(2), 0.7);
  game.tap(middle);
  const auto& draws = game.Await<DrawHumanCanvas>();
  EXPECT_EQ(draws.upPools.at(draws.chooseIndex)->抽池名字, "青莲问剑") << "he is on the banner";
  game.CloseWindows();

  game.Tap("左/活动/活动");
  game.Tap("ActiveCanvas/root/框/列表/内容/活动");
  EXPECT_TRUE(game.until([] { return Scenes::active() == "年兽大作战"; }));
}

TEST(Activities, ASingleBannerStandsStill) {
  Everyday game;
  auto& banners = *game.hud().getBelow<CarouselComponent>();
  // The carousel is off while its pages are destroyed and its index is reset, so it starts afresh
  // with a single page.
  banners.setEnabled(false);
  while (banners.content->children().size() > 1) banners.content->child(1)->destroy(), game.frame();
  banners.currentIndex = 0;
  banners.setEnabled(true);
  // Longer than the wait in which the full carousel has turned a page by itself.
  game.Wait(5);
  EXPECT_EQ(banners.currentIndex, 0);
  // With one page there is no distance between pages to divide by, so a careless formula would
  // leave a position that is not a finite number.
  EXPECT_TRUE(std::isfinite(banners.content->position().x));
}

TEST(GiftCode, PaysOnceEvenWhenItsWindowHasClosed) {
  Everyday game;
  StartServices(game);
  ShengWangCanvas::Instance()->兑换码OnClick();
  // Hides the canvas that opened the window, so the window has to manage without it.
  ShengWangCanvas::singleton()->object().setActive(false);
  auto& popup = game.Await<DuiHuanMaCanvas>();
  game.Look("code");
  game.Tap("DuiHuanMaCanvas/root/框/兑换");
  EXPECT_EQ(game.LastTold(), "输入为空");
  game.Tap("DuiHuanMaCanvas/root/框/输入");
  game.type("咕咕咕 ");  // a blank too many that nobody sees
  game.frame();
  // Closing right after sending lets the answer arrive when the window is gone. The reward must be
  // shown all the same.
  popup.OnClick();
  popup.Close();
  EXPECT_EQ(game.TakeReward(), "兑换礼包码");
  EXPECT_EQ(popup.inputField->value(), "") << "the next code would be added to it";
  popup.inputField->set("咕咕咕");
  // The same code once more, now without the blank. The items stay at 9, so trimming does not make
  // it a second code.
  popup.OnClick();
  game.Wait(2);
  EXPECT_EQ(Held("低级修为丹"), 9);

  // The service accepts the request and never answers. The second click must be told that one is
  // under way, and within 12 seconds the wait has to end so that the window can be used again.
  ServiceSettings::Get().account = ServiceMood::silent;
  popup.OnClick();
  popup.OnClick();
  EXPECT_EQ(game.LastTold(), "正在发送礼包请求...");
  EXPECT_TRUE(game.until([&] { return !popup.wailback; }, 12));
}

TEST(GiftDisciple, ComesForAVideoAndHisGiftsOnLaterDays) {
  Everyday game;
  StartServices(game);
  SetClock(Wednesday());
  // Calls the banner's action directly, so the test does not depend on the page that the carousel
  // shows.
  game.hud().getBelow<CarouselComponent>()->活动_打开首次观看广告得金蝉子();
  auto& popup = game.Await<GiveDiZiCanvas>();
  game.Look("gift");
  game.Tap("请他上山");
  game.Await<GeneralSelectCanvas>();
  game.Tap("GeneralSelectCanvas/root/框/按钮/确定");
  game.WatchVideo();
  game.Tap("礼/第一天");
  auto& page = game.Await<BodyDetailsCanvas>();
  EXPECT_TRUE(page.遣返招收Trans->active());
  page.Close();
  game.Wait(1);
  // Claims the first day again after the disciple has joined; the roster must still hold just one.
  popup.Claim(1);
  ASSERT_EQ(BodyManagerES::singleton()->esData().workerList.Count(), 1);
  EXPECT_EQ(game.Disciple(0)->characterData()->BodyName, "金蝉子");

  // Three dates have passed but this is only his second visit since the gift began, so the second
  // day is open and the third is not.
  game.KillAndStartAt(Wednesday().plusDays(3));
  GiveDiZiCanvas::Present(CanvasType::PopUpPanel);
  game.Await<GiveDiZiCanvas>().Show();
  game.Look("gift_day2");
  EXPECT_FALSE(DiscipleCheckIn::CheckIsCanReceive(3));
  game.Tap("礼/第二天/奖励列表/奖励Unit/icon");
  EXPECT_EQ(game.TakeReward(), "活动签到2天奖励");
  EXPECT_EQ(Held("招募令"), 5);
  EXPECT_FALSE(DiscipleCheckIn::Waits(1) || DiscipleCheckIn::Waits(2));
}

TEST(GiftDisciple, WaitsOutsideAFullSect) {
  Everyday game;
  const auto roster = BodyManagerES::singleton();
  // Fills the sect to its limit. The bound of 50 keeps the loop finite should the limit never be
  // reached, and the message checked below would then fail the test.
  for (int i = 0; i < 50 && !roster->IsFullBodyCount(); ++i)
    BodyManager::GetPlayerHumanBody(BodyManager::CreateSpecialHumanCharacterData("金蝉子", 0), true);
  const int working = roster->esData().workerList.Count();
  DiscipleCheckIn::CheckIn(1);
  GiveDiZiCanvas::Present(CanvasType::PopUpPanel);
  auto& popup = game.Await<GiveDiZiCanvas>();
  game.Wait(0.5);
  game.Tap("礼/第一天");
  auto& details = game.Await<BodyDetailsCanvas>();
  game.Wait(0.5);
  game.Look("gift_outside");
  details.Close();
  game.Wait(0.5);
  EXPECT_EQ(game.LastTold(), "活动弟子数量已达上限，新的弟子已移步十方堂");
  // The new disciple is sent to the 十方堂, so the number of working ones has not changed. The first
  // day still counts as collected.
  EXPECT_EQ(roster->esData().workerList.Count(), working);
  EXPECT_TRUE(popup.isOpen);
  EXPECT_FALSE(DiscipleCheckIn::Waits(1));
}

TEST(RandomEvents, WaitForTheBareMap) {
  // It holds and makes enough for every event to be possible.
  Everyday game(
      {.level = 3, .buildings = {"灵树", "伙房"}, .disciples = 2, .items = {{"灵石", 9}, {"灵木", 99}, {"米饭", 99}}});
  RandomEventManager& events = *RandomEventManager::singleton();
  // The manager is switched on by hand, so that events come by themselves in this test.
  events.setEnabled(true);
  game.Tap("左/活动/签到");
  // Far longer than an event needs to come, but a page is open and holds it back.
  game.run(610, 0.33);
  EXPECT_FALSE(RandomEventCanvas::singleton());
  game.CloseWindows();
  // The event picks its character before its window appears. Opening a page in that gap checks
  // that the window waits even when the event is already chosen.
  ASSERT_TRUE(game.until([&] { return bool(events.randomCharacter); }));
  game.Tap("左/活动/签到", 1);
  EXPECT_FALSE(RandomEventCanvas::singleton()) << "over the page that he has just opened";
  game.CloseWindows();
  game.Await<RandomEventCanvas>();
  game.Look("event");
  game.run(610, 0.33);  // the next one waits its time, however long this one lies there
  EXPECT_TRUE(events.onNowShow);
  game.Tap("知道了");
  EXPECT_FALSE(events.onNowShow);
  // The wait for the next event starts when this one is dismissed, so the 610 seconds that it lay
  // open must not bring another at once.
  EXPECT_FALSE(game.Opens<RandomEventCanvas>(30));
}

TEST(RandomEvents, GiveAndTakeNoMoreThanIsHeldAndBeastsStayTheirTime) {
  Everyday game({.disciples = 1, .items = {{"灵木", 3}}});
  RandomEventManager& events = *RandomEventManager::singleton();
  // No event is drawn here. The character is set by hand and the events are handed to the manager
  // directly.
  events.randomCharacter = game.Disciple(0)->characterData();
  std::string told;
  // Equal limits of 5 and 5 take the chance out of the amount.
  RandomEventData event{
      .事件类型 = RandomEventType::获得指定物品, .描述 = "{1}份", .argRandomInt = {5, 5}, .argItemName = "灵木"};
  // With 3 held, a loss of 5 takes and tells only 3. A gift of 5 is then given in full, and the
  // next loss takes all 5. With nothing left, the same loss is refused, which the check after the
  // loop expects.
  for (const auto& [gift, count, left] : {std::tuple{false, 3, 0}, {true, 5, 5}, {false, 5, 0}}) {
    event.正面效果 = gift;
    EXPECT_TRUE(events.Switch事件类型(event, told));
    EXPECT_EQ(told, format("<color=#F39F51>{0}</color>份", count));
    EXPECT_EQ(Held("灵木"), left);
  }
  EXPECT_FALSE(events.Switch事件类型(event, told));

  // The second increase comes 200 seconds after the first. It must not raise the limit beyond 20,
  // but it does start the time anew: the limit still holds at 400 seconds and is back at 10 by
  // 510.
  for (int increase = 0; increase < 2; ++increase) {
    events.Switch事件类型({.事件类型 = RandomEventType::怪物增加}, told);
    game.run(200, 0.33);
    EXPECT_EQ(EnemyManager::singleton()->EnemyMaxCount(), 20);
  }
  game.run(110, 0.33);
  EXPECT_EQ(EnemyManager::singleton()->EnemyMaxCount(), 10);
}

TEST(TimeBox, KeepsItsPlacePaysOnceAndLeavesTheMapFree) {
  Everyday game;
  // Searches afresh at each call, because a restart replaces the objects and an old reference
  // would be of no use.
  const auto box = [&] { return game.find<TimeBox>(); };
  game.Wait(3);
  EXPECT_FALSE(box());
  NetworkTime::AddHour(4);
  ASSERT_TRUE(game.until(box));
  const Vec3 place = box()->object().position();
  // Restarts at the game's own shifted time, so the four hours just added are not lost.
  game.KillAndStartAt(NetworkTime::GetDateTime());
  ASSERT_TRUE(game.until(box));
  // The place has to come from the save. A newly drawn one would hardly lie within a thousandth of
  // the old.
  EXPECT_LT((box()->object().position() - place).length(), 0.001);

  const Vec2 at = game.Aim(*box());
  game.Look("box");
  game.tap(at);
  EXPECT_EQ(game.TakeReward(), "时间宝箱奖励");
  // Once collected, the box must no longer catch taps, so the guardian stone can be entered.
  game.tap(game.Aim(*game.Find("宗门守护石")));
  EXPECT_TRUE(game.until([&] { return !game.entered.empty(); }));
  // The collection has to survive the restart too, or the same box would be back and pay again.
  game.KillAndStartAt(NetworkTime::GetDateTime());
  game.Wait(3);
  EXPECT_FALSE(box());
}

}  // namespace
