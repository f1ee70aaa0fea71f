/*
 * Plays the year beast event from its page through the fight to the result, and on to the tabs for
 * ranking, awards, tasks and goods. NewYear opens the event page, and its helpers carry on from
 * there: Gong sends the team, Fight also deals damage and lets the team fall, Turn opens a tab. A
 * fight leaves a score, a place on the board and envelopes, which the tests read from the manager,
 * the page texts and the held items. Seasons follow the device clock, so tests about them move it
 * forward.
 */
#include "battle/fight/year_beast.h"
#include "battle/character.h"
#include "battle/fight/battle_map.h"
#include "challenger.h"
#include "data/saves/player_daily_system.h"
#include "disciples/character_data.h"
#include "economy/mail/mail_system.h"
#include "economy/shops/dui_huan_system.h"
#include "engine/base/device_clock.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "modes/nian/nian_shou_map_manager.h"
#include "modes/nian/simple_task_system.h"
#include "modes/nian/windows/envelope_pages.h"
#include "modes/nian/windows/nian_shou_canvas.h"
#include "modes/nian/windows/ranking_pages.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/widget.h"
#include "world/units/body.h"

namespace {

// The constructor leaves the event page open, so a test can call Gong at once. After Kill the
// event must be entered again with Visit.
struct NewYear : Challenger {
  NewYear() : Challenger(1) { Visit(); }

  void Visit() {
    NianShouCanvas::Enter();
    Await<NianShouCanvas>();
    run(1.5, 0.1);
  }
  // Waits for the event page first, so it can follow directly on a closed result page.
  void Gong() {
    Await<NianShouCanvas>();
    tap("NianShouCanvas/root/开打");
    SendTeam();
  }
  // The team deals so much and falls.
  NianShouVictoryCanvas& Fight(float damage) {
    Gong();
    frame();
    // The damage has to come before the team falls, since that ends the fight and its score.
    Hurt(damage);
    SlayAll(Manager().map->playerBody);
    return Await<NianShouVictoryCanvas>(30);
  }
  template <class Page>
  Page& Turn(const char* tab) {
    // The same tabs exist on the event page and on the page they open, so the path depends on
    // which one is in front.
    const bool inside = find("NianShouOthersCanvas");
    tap(format(inside ? "NianShouOthersCanvas/root/框/按钮/{0}" : "NianShouCanvas/root/底栏/框/页/{0}", tab));
    Await<NianShouOthersCanvas>();
    run(2, 0.05);
    return *NianShouOthersCanvas::singleton()->getBelow<Page>();
  }

  static NianShouMapManager& Manager() { return *NianShouMapManager::singleton(); }
  static void Hurt(float damage) {
    // Damage without an attacker, which scores one to one: Fight(77) shows a record of 77.
    Manager().boss->character()->GetTrueDamage(nullptr, BuffID::none, damage, 真实伤害类型::特殊);
  }
  // Returns the index of the marked row, or -1 when no row is marked, as before the first fight of
  // a season.
  static int Marked(const NianShouAwardPanel& page) {
    for (size_t i = 0; i < page.tiers.size(); ++i)
      if (page.tiers[i].row->get<Image>()->picture == page.selectSprite) return static_cast<int>(i);
    return -1;
  }
};

}  // namespace

TEST(YearBeastEvent, AFullMinutePaysByRankAndEntersTheBoard) {
  NewYear game;
  NianShouMapManager& manager = game.Manager();
  EXPECT_EQ(NianShouCanvas::singleton()->排名->text, "暂无排名");
  game.Look("nian");
  // Damage dealt before the gong must not count, so the score still starts at 0.
  game.Hurt(5);
  game.Gong();
  EXPECT_EQ(manager.分数.value(), 0);
  // The team can't fall with locked health, so only the end of the minute can stop the fight.
  for (const Ref<Body>& disciple : manager.map->playerBody) disciple->character()->lockHealth = true;
  game.run(16, 0.04);
  EXPECT_EQ(TeamBattleCanvas::singleton()->bossHealthAmount->colour,
            manager.boss->get<年兽Body>()->currentHealthColor());
  game.Hurt(manager.boss->characterData()->MaxHealth());
  game.run(1);
  game.Look("nian_fight");
  ASSERT_TRUE(game.until([&] { return !manager.isBattle; }, 120));
  EXPECT_NEAR(manager.UsedTime(), 60, 0.1);
  // Read before the next challenge, which puts the beast back to rank 1. Each rank is worth 20
  // envelopes, so rank 2 would pay 40.
  const int rank = manager.boss->characterData()->stage.AllLevel();
  EXPECT_GT(rank, 1);
  EXPECT_EQ(Held("红包"), rank * 20);

  EXPECT_TRUE(game.Await<NianShouVictoryCanvas>().新记录图标->active());
  game.Look("nian_result");
  game.tap("再次挑战");
  NianShouCanvas& page = game.Await<NianShouCanvas>();
  game.run(1);
  game.Look("nian_again");
  EXPECT_EQ(manager.boss->characterData()->stage.AllLevel(), 1);
  EXPECT_EQ(page.次数显示->text, "2/3");
  EXPECT_GT(manager.当前排名, 0);
  EXPECT_EQ(page.排名->text, toText(manager.当前排名));
  game.tap("NianShouCanvas/root/底栏/框/返回");
  game.AwaitHome();
  game.KillOnceSaved();
  // The result page has already paid, so the restart must not pay a second time.
  EXPECT_EQ(Held("红包"), rank * 20);
}

TEST(YearBeastEvent, AKillInTheMiddlePaysForTheRankReachedOnce) {
  NewYear game;
  game.Gong();
  game.frame();
  // Damage equal to the full health finishes rank 1. The kill then comes at rank 2, worth 2 * 20 =
  // 40, and the second kill must add nothing.
  game.Hurt(game.Manager().boss->characterData()->MaxHealth());
  ASSERT_TRUE(game.until([&] { return game.Manager().level == 2; }));
  for (int kill = 0; kill < 2; ++kill) {
    game.KillOnceSaved();
    EXPECT_EQ(Held("红包"), 40);
  }
}

TEST(YearBeastEvent, ABestThatCouldNotBeSentIsSentLater) {
  for (ServiceMood mood : {ServiceMood::refuses, ServiceMood::unreachable, ServiceMood::silent}) {
    SCOPED_TRACE(toText(mood));
    NewYear game;
    ServiceSettings::Get().online = mood;
    EXPECT_EQ(game.Fight(77).我的最高记录->text, "77");
    game.tap("再次挑战");
    game.Await<NianShouCanvas>();
    auto& ranking = game.Turn<NianShouPaiHangBangPanel>("排行");
    EXPECT_TRUE(game.until([&] { return ranking.hint->text == "查询失败..."; }, 25));
    game.Look("nian_offline");
    // The mark comes from the local best, so it has to show without an answer from the service: 77
    // belongs to row 7.
    EXPECT_EQ(game.Marked(game.Turn<NianShouAwardPanel>("奖励")), 7);

    game.Kill();
    // The service works again only after the kill, so the unsent best must have been saved and is
    // sent on the next visit.
    ServiceSettings::Get().online = ServiceMood::works;
    game.Visit();
    EXPECT_GT(game.Manager().当前排名, 0);
    EXPECT_EQ(NianShouCanvas::singleton()->最大分数->text, "77");
  }
}

TEST(YearBeastEvent, TheFourthTryOfADayWantsAVideo) {
  NewYear game;
  // Uses up the three free tries, after which the page offers videos.
  PlayerDailySystem::GetAward(PlayerDailySystem::GetEveryDayTime("免费年兽挑战次数", 3), 3);
  DailyTime& videos = PlayerDailySystem::GetEveryDayTime("广告年兽挑战次数", 3);
  game.run(1.1);
  EXPECT_EQ(NianShouCanvas::singleton()->次数显示->text, "观看广告(3/3)");
  game.Look("nian_video");
  SDKManager::singleton()->Init();
  game.run(3, 0.1);
  game.Gong();
  // A video broken off starts no fight and uses nothing up, so 3 remain and the team is sent
  // again. The one watched to its end starts the fight and leaves 3 - 1 = 2.
  for (bool toTheEnd : {false, true}) {
    game.WatchVideo(toTheEnd ? 6 : 1);
    game.run(2, 0.1);
    ASSERT_EQ(game.Manager().isBattle, toTheEnd);
    EXPECT_EQ(videos.Left(), 3 - toTheEnd);
    if (!toTheEnd) game.SendTeam();
  }

  SlayAll(game.Manager().map->playerBody);
  game.Await<NianShouVictoryCanvas>().YesOnClick();
  // Takes the two videos that are left, so neither kind of try remains and the gong must be
  // refused.
  PlayerDailySystem::GetAward(videos, 2);
  game.Gong();
  EXPECT_EQ(game.LastTold(), "今日挑战次数已用完");
}

TEST(YearBeastEvent, ATaskPaysOnceAndEnvelopesBuyGoods) {
  NewYear game;
  game.Fight(1).YesOnClick();
  game.Await<NianShouCanvas>();
  auto& tasks = game.Turn<NianShouTaskCanvas>("任务");
  game.Look("nian_tasks");
  game.tap("领取");
  const auto& line = SimpleTaskSystem::singleton()->GetSimpleTaskLine(SimpleTaskLineType::年兽任务)->simpleTasks;
  // The first task was just claimed by tap and the second may not be paid either, so both calls
  // must leave the 40 unchanged.
  tasks.Receive(line[0]);
  tasks.Receive(line[1]);
  EXPECT_EQ(Held("红包"), 40);
  game.TakeReward();

  const 商品& goods = DuiHuanSystem::singleton()->GetDuiHuanSo(DuiHuanType::新年年兽兑换)->兑换行s[0].商品s[4];
  // Holds exactly the price, so one purchase has to empty the purse.
  Hold("红包", goods.价格.count);
  auto& shop = game.Turn<NianShouDuiHuanCanvas>("年货");
  game.Look("nian_shop");
  const Text& purse = Widget(shop).At<Text>("红包/count");
  EXPECT_EQ(purse.text, toText(goods.价格.count));
  // The cards are children of the prefab's parent in the order of the goods, so child 4 shows
  // 商品s[4].
  const Widget card = shop.unitPrefab->object().parent()->child(4);
  game.Tap(card.At("物品框BG/物品框"));
  EXPECT_TRUE(Says(goods.物品列表[0].item->Description)) << "what it is for";
  game.Tap(Vec2{20, 20});
  game.Tap(game.place(card.At("物品信息/名字Text")));  // anywhere on its card
  game.run(1);
  game.tap("购买");
  EXPECT_EQ(Held("红包"), 0);
  EXPECT_EQ(purse.text, "0");
  EXPECT_EQ(card.At<Text>("物品信息/兑换次数BG/剩余次数Text").text, format("还剩:{0}次", goods.每次可兑换次数 - 1));

  game.KillOnceSaved();
  EXPECT_TRUE(SimpleTaskSystem::CheckIsReceive(
      SimpleTaskSystem::singleton()->GetSimpleTaskLine(SimpleTaskLineType::年兽任务)->simpleTasks[0]));
}

TEST(YearBeastEvent, TheBoardShowsFiftySectsOnce) {
  NewYear game;
  auto& ranking = game.Turn<NianShouPaiHangBangPanel>("排行");
  game.Look("nian_ranking");
  // Two queries in a row must not fill the list twice: 47 rows and the three top places make 50.
  ranking.GetData();
  ranking.GetData();
  game.run(2, 0.05);
  EXPECT_EQ(ranking.units.ShowCount(), 47);

  auto& awards = game.Turn<NianShouAwardPanel>("奖励");
  EXPECT_EQ(game.Marked(awards), -1);
  EXPECT_EQ(Widget(awards.tiers[0].row).At<Text>("分数/分数Text").text, awards.前三名[0]->最高分数->text);

  // The first place, from a device that sends no looks.
  UOSGameSDKManager::Instance().UpdateScoreResponse("NianShou2025", 999999999, {}, {}, {{"宗门名字", "无脸宗"}});
  game.run(1);
  ranking.GetData();
  game.run(2, 0.05);
  // A sect without looks can't be shown among the top three, so the first stand goes to rank 2.
  EXPECT_EQ(ranking.前三名[0]->排名->text, "2");
}

TEST(YearBeastEvent, EachSeasonPaysTheRowThatWasMarked) {
  NewYear game;
  MailSystem& mail = *MailSystem::singleton();
  mail.ClaimAll();
  // Moves the clock and the absence by the same span, then runs some frames in which the game can
  // settle the season.
  const auto pass = [&](int64_t hours) {
    setDeviceClock(Date::universalNow().plusTicks(hours * Date::hour));
    game.away(static_cast<double>(hours) * 3600);
    game.run(3, 0.1);
  };
  for (const auto& [damage, row] : {std::pair{3e8f, 0}, {5e7f, 3}, {77.f, 7}}) {  // each below the last season's best
    SCOPED_TRACE(damage);
    constexpr int64_t season = 732;
    // Goes to the last hour of the current season. With 700 of the 732 hours gone it passes 732 -
    // 1 - 700 = 31, so the fight still counts for this season and the 24 hours below lead into the
    // next.
    pass(season - 1 - Date::universalNow().ticks / Date::hour % season);
    game.Fight(damage).YesOnClick();
    game.Await<NianShouCanvas>();
    auto& page = game.Turn<NianShouAwardPanel>("奖励");
    game.Look(format("nian_tier_{0}", row));
    EXPECT_EQ(game.Marked(page), row);
    pass(24);
    const std::vector<MailData> letters = mail.List();
    EXPECT_EQ(letters.back().title, "年兽大作战封赏");
    // The letter must hold the awards of the row that was marked before the season ended.
    EXPECT_EQ(ItemList(letters.back().itemWithCounts), ItemList(page.tiers[static_cast<size_t>(row)].data->awards));
    // Turning away and back makes the award page show the new season, in which nothing has been
    // scored yet.
    game.Turn<NianShouTaskCanvas>("任务");
    EXPECT_EQ(game.Marked(game.Turn<NianShouAwardPanel>("奖励")), -1) << "all begin anew";
    // The next round begins with Fight, which needs the event page in front.
    NianShouOthersCanvas::singleton()->Close();
    game.run(1);
  }
}

TEST(YearBeastEvent, AFightAtASeasonsEndCountsForTheNewOne) {
  NewYear game;
  game.Fight(500).YesOnClick();
  game.Gong();
  game.frame();
  game.Hurt(100);
  // 31 days are 744 hours, more than a season of 732, so the fight ends in a later season at
  // whatever hour it began. Its 100 must then count although 500 was reached before.
  setDeviceClock(Date::universalNow().plusDays(31));
  SlayAll(game.Manager().map->playerBody);
  game.Await<NianShouVictoryCanvas>(30).YesOnClick();
  game.Await<NianShouCanvas>();
  game.run(1);
  EXPECT_EQ(NianShouCanvas::singleton()->最大分数->text, "100");
  EXPECT_GT(game.Manager().当前排名, 0);
}

TEST(YearBeastEvent, AReturnInANewSeasonFindsNoRank) {
  NewYear game;
  game.Fight(500).YesOnClick();
  const NianShouCanvas& page = game.Await<NianShouCanvas>();
  game.run(1);
  EXPECT_EQ(page.最大分数->text, "500");
  setDeviceClock(Date::universalNow().plusDays(31));
  game.away(31 * 86400);
  // The page stays open throughout, so it has to drop the old score and rank by itself.
  game.run(1);
  EXPECT_EQ(page.最大分数->text, "0");
  EXPECT_EQ(page.排名->text, "暂无排名");
}

TEST(YearBeastEvent, TheBoardIsAskedOnceAMinute) {
  NewYear game;
  // Leaves the ranking, empties the log and comes back, so a logged query can only stem from this
  // return.
  const auto asksOnReturn = [&] {
    game.Turn<NianShouTaskCanvas>("任务");
    game.clearLog();
    game.Turn<NianShouPaiHangBangPanel>("排行");
    return game.logged("查询总数");
  };
  EXPECT_TRUE(asksOnReturn());
  EXPECT_FALSE(asksOnReturn());
  // After a minute the answer is too old to be shown again, and the return must ask anew.
  game.run(60, 0.2);
  EXPECT_TRUE(asksOnReturn());
}

TEST(YearBeastEvent, AFightAtOnceAgainMeetsTheRankReached) {
  NewYear game;
  NianShouMapManager& manager = game.Manager();
  game.Gong();
  game.frame();
  game.Hurt(manager.boss->characterData()->MaxHealth());
  ASSERT_TRUE(game.until([&] { return manager.level == 2; }));
  // Starts over without the event page: the score begins at 0, but the beast keeps rank 2 instead
  // of going back to 1.
  manager.CreateBossBattleAgain();
  EXPECT_EQ(manager.分数.value(), 0);
  game.run(1);
  EXPECT_TRUE(manager.isBattle);
  EXPECT_EQ(manager.boss->characterData()->stage.level, 2);
}
