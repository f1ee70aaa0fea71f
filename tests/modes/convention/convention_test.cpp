// By taps, in the real scene.
#include "battle/battle.h"
#include "battle/character.h"
#include "data/items/player_item_data.h"
#include "data/saves/count_time_system.h"
#include "devtools/testing/played_sect.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "engine/base/device_clock.h"
#include "engine/files/files.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "modes/convention/windows/battle_canvases.h"
#include "modes/convention/windows/ranking_panel.h"
#include "modes/convention/windows/select_panel.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/training/skill_training_quest_system.h"
#include "sect/kingdom_manager.h"
#include "services/local_services_so.h"
#include "services/score_reader.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/award_items_canvas.h"

namespace {

XianMenCanvas& Lobby() { return *XianMenCanvas::singleton(); }
XianMenSelectData& Offer() { return Lobby().selectPanel->esData(); }
XianMenDaHuiManager& Manager() { return *XianMenDaHuiManager::singleton(); }
// The board's slug with its version, which is a different one once the clock has passed a season's
// end. A test that crosses the end must keep the old value beforehand.
std::string Season() { return UOSGameSDKManager::GetSlugNameVersion("BattleRank"); }

// A sect with five 比武令, of which a started fight takes one, and a current team filled with the
// given number of members. With 0 it stays empty, which the first test needs to see a start
// refused.
struct Convention : PlayedSect {
  explicit Convention(size_t members = 3)
      : PlayedSect({.level = 5, .disciples = 5, .items = {{"比武令", 5}, {"补天石", 500}}}) {
    Enlist(SkillTrainingQuestSystem::singleton()->esData.teamData.GetCurrentTeam(), members);
  }

  // Posts points to the board directly, without a fight. The empty properties leave the entry
  // without a line-up. A test whose lobby is already open calls Show afterwards, so that the board
  // is asked again.
  void Score(int points) {
    UOSGameSDKManager::Instance().UpdateScoreResponse("BattleRank", points, nullptr, nullptr, {});
    run(0.2);
  }
  void Enter() {
    QuestCanvas::Present(CanvasType::FullPanel);
    run(0.6);
    tap("仙门大会");
    AwaitOpponents();
  }
  // Allows 40 seconds (400 frames of 0.1) for rows to appear, then lets 1.5 more pass. Where old
  // rows still stand, that last stretch is what lets new ones arrive. A failed assertion leaves
  // this helper alone; the calling test runs on.
  void AwaitOpponents() {
    for (int i = 0; i < 400 && !find<XianMenPlayerSelectUnit>(); ++i) frame(0.1);
    run(1.5, 0.1);
    ASSERT_EQ(Rows().size(), 5u);
  }
  static std::vector<XianMenPlayerSelectUnit*> Rows() { return Lobby().object().allBelow<XianMenPlayerSelectUnit>(); }
  void Pick(size_t row) { Tap(Rows().at(row), 0.6); }
  // Needs a row not yet fought, a 比武令 in hand and a team with members. Without them no fight
  // starts, and isBattle stays false.
  void Challenge(size_t row) {
    Pick(row);
    tap("XianMenStartBattleCanvas/root/框/开战");
    ASSERT_TRUE(Manager().isBattle);
  }
  // Its result is kept, and sent with the next one.
  void FightOffline(size_t row, bool won) {
    Challenge(row);
    // The service is cut once the fight has begun and restored when the lobby stands again.
    // Restored before 继续挑战, it would let the lobby send the kept result at once, and the next
    // fight would have nothing earlier to carry along.
    ServiceSettings::Get().online = ServiceMood::refuses;
    SlayAll(won ? Manager().map->enemyBody : Manager().map->playerBody);
    ASSERT_TRUE(until([] { return Says("继续挑战"); }, 20));
    Wait(1.2);
    tap("继续挑战");
    AwaitOpponents();
    ServiceSettings::Get().online = ServiceMood::works;
  }
  // Once its numbers have run.
  template <class Window>
  Window& Result(double seconds = 20) {
    // A fight that runs to its time limit needs more than the default 20 seconds: the draw passes
    // 200 for a fight of 120.
    Window& window = Await<Window>(seconds);
    Wait(1.2);
    return window;
  }
};

}  // namespace

// One lobby, three fights: row 1 is beaten, row 0 lost, row 2 drawn. The points run 0 + 18 = 18,
// 18 - 16 = 2, 2 - 2 = 0, and the kill at the end shows that marks and team outlive the process.
TEST(Convention, AWinALossAndADraw) {
  Convention game(0);
  game.Enter();
  game.Look("lobby");
  const int tokens = Held("比武令");
  game.Pick(1);
  game.tap("XianMenStartBattleCanvas/root/框/开战");
  EXPECT_EQ(game.LastTold(), "当前队伍没有任何角色");
  game.tap("XianMenStartBattleCanvas/root/框/编队");
  const TeamSelectCanvas& teams = game.Await<TeamSelectCanvas>();
  EXPECT_NEAR(teams.OnSelectBG->object().position().x, teams.changeTeamIndexBtn[0]->object().position().x, 1);
  game.tap("快速编队");
  game.Look("team");
  game.tap("编队完成");
  game.run(0.5);
  game.tap("XianMenStartBattleCanvas/root/框/开战");
  // Counted from before the refused start, so the attempt with the empty team must have taken no
  // 比武令 either.
  EXPECT_EQ(Held("比武令"), tokens - 1);
  ASSERT_EQ(Manager().map->playerBody.size(), 5u);
  for (Body* body : Manager().map->playerBody) body->character()->lockHealth = true;  // opponents come by chance
  game.run(4, 0.05);
  game.Look("fight");
  SlayAll(Manager().map->enemyBody);
  EXPECT_EQ(game.Result<XianMenVictoryCanvas>().scoreText->text, "18<color=green>(+18)</color>/220");
  EXPECT_EQ(XianMenVictoryCanvas::singleton()->useTime->text, "00:00:00") << "won within the intro";
  game.Look("victory");
  EXPECT_EQ(Held("仙门积分"), 22);
  EXPECT_EQ(Held("仙门令"), 0);
  EXPECT_EQ(CountTimeSystem::GetString("仙门大会_" + Season(), TimeType::永久), Season());

  game.tap("继续挑战");
  game.AwaitOpponents();
  EXPECT_EQ(game.TakeRewards(), std::vector<std::string>{"黑铁 2提升奖励"});
  EXPECT_EQ(Lobby().scoreText->text, "18/220");
  game.Pick(1);
  EXPECT_TRUE(CanvasManager::singleton()->popupPanels.empty()) << "he has been fought";

  game.Challenge(0);
  SlayAll(Manager().map->playerBody);
  EXPECT_EQ(game.Result<XianMenDefeatCanvas>().subScoreText->text, "-16");
  game.Look("defeat");
  game.tap("继续挑战");
  game.AwaitOpponents();
  EXPECT_TRUE(game.TakeRewards().empty());
  game.Look("fought");

  game.Challenge(2);
  // With neither side able to fall, the fight runs into its limit of 120 seconds. It then ends in
  // the defeat window, at a cost of 2 points.
  for (const Bodies& side : {Manager().map->playerBody, Manager().map->enemyBody})
    for (Body* body : side) body->character()->lockHealth = true;
  EXPECT_EQ(game.Result<XianMenDefeatCanvas>(200).subScoreText->text, "-2");
  EXPECT_NEAR(Manager().UsedTime(), 120, 0.2);
  game.Look("draw");
  game.tap("回宗门");
  game.AwaitLoad();
  EXPECT_TRUE(game.find("MainCanvas"));

  game.KillOnceSaved();
  // The convention goes by a team choice of its own: it has to find its five members again
  // although the shared index now points elsewhere.
  SkillTrainingQuestSystem::singleton()->esData.teamData.currentUseIndex = 3;  // another mode's
  game.Enter();
  EXPECT_EQ(Manager().GetChooseTeam().size(), 5u);
  // By row: lost, won, drawn, and two not fought. A draw is marked -1 like a loss.
  EXPECT_EQ(Offer().isBattle, (std::array{-1, 1, -1, 0, 0}));
  EXPECT_EQ(Lobby().score, 0);
}

// A team of three is confirmed first, so there is an older state to which the game could wrongly
// return. Then 快速编队 makes it five and Back leaves the page; the fight must begin with five.
TEST(Convention, WhoLeavesTheTeamsPageWithoutConfirmingFightsWithTheTeamThatItShowed) {
  Convention game(3);
  game.Enter();
  game.Pick(1);
  const auto changeTeam = [&game] {
    game.tap("XianMenStartBattleCanvas/root/框/编队");
    game.Await<TeamSelectCanvas>();
    game.run(1.2);
  };
  changeTeam();
  game.tap("编队完成");
  game.run(1.2);
  changeTeam();
  game.tap("快速编队");
  game.key("Back");
  game.run(1.2);
  game.tap("XianMenStartBattleCanvas/root/框/开战");
  EXPECT_EQ(Manager().map->playerBody.size(), 5u);
}

TEST(Convention, AtTheFirstVisitTheTeamsPageHasTheTeamThatWouldFight) {
  Convention game;
  BattleTeamData& teams = SkillTrainingQuestSystem::singleton()->esData.teamData;
  teams.currentUseIndex = 2;  // another mode's
  // Enlisted after the index has moved, since the current team follows it. A single member tells
  // this team from the one that the constructor filled with three; index 2 is the third team,
  // hence 队伍3.
  Enlist(teams.GetCurrentTeam(), 1);
  game.Enter();
  game.tap("调整编队");
  EXPECT_EQ(game.Await<TeamSelectCanvas>().team().Name, "队伍3");
  EXPECT_EQ(Manager().GetChooseTeam().size(), 1u);
}

// The ranking stays open beneath the teams page, so its own row has to be written again on the way
// back. Growing from one member changes the strength, which would expose a stale row.
TEST(Convention, TheOwnRowOfTheRankingHasTheTeamThatWasJustFormed) {
  Convention game(1);
  game.Enter();
  game.tap("天梯榜");
  game.tap("调整编队");
  game.Await<TeamSelectCanvas>();
  game.run(1.2);
  game.tap("快速编队");
  game.key("Back");
  game.run(0.5);
  const XianMenPaiMinUnit& own = *Lobby().getBelow<XianMenPaiMinPanel>()->自己的排名;
  EXPECT_EQ(own.战力->text, Manager().GetNetPlayerData().战斗力);
}

TEST(Convention, WhoWinTogetherGrowCloserAndNothingElseBefallsThem) {
  Convention game(2);
  const auto fighters = Roster() | std::views::take(2);
  const auto state = [&] {
    const RelationData* tie = RelationSystem::singleton()->TryGetRelationship(fighters[0]->OnlyID, fighters[1]->OnlyID);
    return std::tuple(tie ? tie->favorability : 0, fighters[0]->Health, fighters[0]->stage.exp);
  };
  auto expected = state();
  game.Enter();
  // The flag also serves as the row, false for 0 and true for 1, because a row that was fought
  // cannot be picked again. The loss must leave the state as it was; the win then adds one step of
  // friendship, with health and experience unchanged.
  for (const bool wins : {false, true}) {
    game.Pick(wins);
    SkillTrainingQuestSystem::singleton()->esData.teamData.currentUseIndex = 1;  // he has only looked at that team
    game.tap("XianMenStartBattleCanvas/root/框/开战");
    SlayAll(wins ? Manager().map->enemyBody : Manager().map->playerBody);
    ASSERT_TRUE(game.until([] { return !Manager().isBattle; }));
    if (wins) std::get<0>(expected) += RelationSystem::GetRelationshipSpeed(*fighters[0], *fighters[1]);
    EXPECT_EQ(state(), expected);
    SkillTrainingQuestSystem::singleton()->esData.teamData.currentUseIndex = 0;
    Manager().ReStart();
    game.AwaitOpponents();
  }
}

TEST(Convention, NeighboursAreOfferedAndAPromotionBringsNewOnes) {
  Convention game;
  game.Score(439);
  game.Enter();
  EXPECT_EQ(game.TakeRewards(), std::vector<std::string>{"黑铁 1提升奖励"});
  std::vector<int> gaps;
  UOSGameSDKManager::Instance().GetScores(
      "BattleRank", {unowned, [&](const ScoreEntry& entry) { gaps.push_back(std::abs(toInt(entry.score) - 439)); }},
      nullptr, 6);
  game.run(0.2);
  std::ranges::sort(gaps);  // the first is the player
  // After sorting, gaps[0] is the player's own 0 and gaps[5] the distance of the fifth nearest
  // other entry. No offered opponent may be farther off. With fewer than six entries, at throws.
  for (const auto& enemy : Offer().enemyDs) EXPECT_LE(std::abs(*parseInt(enemy.score) - 439), gaps.at(5));

  std::set<std::string> met;
  const auto meet = [&] {
    for (const auto& enemy : Offer().enemyDs) met.insert(enemy.玩家名字);
  };
  meet();
  PlayerItemData::AddCount("宗门月卡", 1);
  game.tap("刷新");
  game.run(2.5, 0.1);
  meet();
  EXPECT_EQ(met.size(), 10u) << "others came";
  EXPECT_TRUE(Lobby().selectPanel->刷新->text.starts_with("9分")) << Lobby().selectPanel->刷新->text;
  EXPECT_FALSE(Lobby().selectPanel->刷新按钮->interactable);
  game.Look("neighbours");

  // The last 比武令 goes into the promoting fight, so the next start is refused although its opponent
  // is fresh.
  Hold("比武令", 1);
  game.Pick(4);
  game.Look("start");
  game.tap("XianMenStartBattleCanvas/root/框/开战");
  SlayAll(Manager().map->enemyBody);
  game.Result<XianMenVictoryCanvas>();
  game.tap("继续挑战");
  game.AwaitOpponents();
  EXPECT_EQ(game.TakeRewards(), std::vector<std::string>{"青铜 2提升奖励"});
  // Only row 4 was fought, yet the whole set is exchanged on a promotion. Without one the marks
  // stay, as the first test shows.
  EXPECT_EQ(Offer().isBattle, (std::array<int, 5>{}));
  game.Pick(0);
  game.tap("XianMenStartBattleCanvas/root/框/开战");
  EXPECT_EQ(game.LastTold(), "比武令不足");
  EXPECT_FALSE(Manager().isBattle);
  game.tap("XianMenStartBattleCanvas/root/框/牌/4/空位");
  game.Await<TeamSelectCanvas>();
}

TEST(Convention, TheLobbysPagesAtTheTop) {
  Convention game;
  game.Score(9000);
  game.Enter();
  game.Look("reward");
  EXPECT_EQ(game.TakeRewards(), (std::vector<std::string>{"大陆百强 1提升奖励", "大陆百强 2提升奖励",
                                                          "大陆百强 3提升奖励", "大宗师 1提升奖励"}));
  EXPECT_EQ(Lobby().amount->amount, 1);

  game.tap("天梯榜");
  const auto ranking = Lobby().getBelow<XianMenPaiMinPanel>();
  // Two requests overlap here. If the later answer added to the rows instead of replacing them,
  // the count below would exceed 50.
  ranking->ReflushNetData();  // while the first answers are still under way
  game.run(0.5, 0.1);
  // The player's own row, and all of the first fifty but his entry without a line-up.
  EXPECT_EQ(ranking->object().allBelow<XianMenPaiMinUnit>().size(), 50u);
  game.Look("ranking");
  game.tap("奖励");
  game.run(0.5, 0.1);
  game.Look("awards");
  EXPECT_EQ(Lobby().getBelow<XianMenAwardPanel>()->selectUnit->child<Text>("头BG/排名/Text")->text,
            "排名前<color=#ECB81A>1名</color>");

  const int tokens = Held("比武令");
  game.tap("XianMenCanvas/root/框/比武令");
  game.run(1, 0.05);
  game.Look("buy");
  game.tap("购买");
  game.TakeReward();
  EXPECT_EQ(Lobby().比武令数量->text, format("{0}/10", tokens + 1));
  game.tap("兑换");
  game.run(1.2, 0.1);
  game.Look("exchange");
  CanvasManager::singleton()->popupPanels.at(0)->Close();
  game.run(0.5, 0.1);
  game.tap("XianMenCanvas/root/底排/框/返回");
  game.AwaitLoad();
  EXPECT_TRUE(game.find("MainCanvas"));
}

TEST(Convention, GoesOnWithoutTheOnlineServices) {
  Convention game;
  size_t row = 0;
  // The rounds are a win, a loss and a win, in a lobby entered once, when the service already
  // refuses. The row moves on with each Challenge, so the opponent is a new one.
  for (ServiceMood mood : {ServiceMood::refuses, ServiceMood::unreachable, ServiceMood::silent}) {
    ServiceSettings::Get().online = mood;
    if (row == 0) game.Enter();
    game.Look("offline");
    game.Challenge(row++);
    const bool wins = mood != ServiceMood::unreachable;
    SlayAll(wins ? Manager().map->enemyBody : Manager().map->playerBody);
    const Ref<Text> said =
        wins ? game.Result<XianMenVictoryCanvas>().scoreText : game.Result<XianMenDefeatCanvas>().scoreText;
    EXPECT_NE(said->text.find("上传失败"), std::string::npos);
    game.Look(wins ? "offline_victory" : "offline_defeat");
    game.tap("继续挑战");
    game.AwaitOpponents();
  }
  EXPECT_EQ(Held("仙门积分"), 22 + 4 + 22);
  for (const auto& [key, counter] : CountTimeSystem::esData()) EXPECT_EQ(key.find("-1"), std::string::npos) << key;

  game.tap("天梯榜");
  // The mood is still silent from the last round, so no answer comes and the panel has to give up
  // by itself within these 21 seconds.
  game.run(21, 0.1);
  game.Look("offline_ranking");
  EXPECT_EQ(Lobby().getBelow<XianMenPaiMinPanel>()->hint->text, "查询失败...");
  ServiceSettings::Get().online = ServiceMood::works;
  // The first visit sends what was kept; the second must not count it again. The total is 18 + 0 +
  // 18 = 36, since the loss in between had no known points to take from.
  for (int visit = 0; visit < 2; ++visit) {
    Manager().ReStart();
    game.AwaitOpponents();
    EXPECT_EQ(Lobby().score, 2 * 18) << "what could not be sent counts later, once";
  }
}

// A fight in the old season comes first, so that there is something left over from it. The win
// then falls into the new season while the service refuses, and it has to be credited there once
// the lobby gets an answer.
TEST(Convention, AWinBeforeTheBoardWasHeardInANewSeasonCountsOnceItIs) {
  Convention game;
  game.Enter();
  game.Challenge(0);
  SlayAll(Manager().map->playerBody);
  game.Result<XianMenDefeatCanvas>();
  const double left = Lobby().timeRemaining;
  game.tap("回宗门");
  game.AwaitLoad();
  setDeviceClock(Date::universalNow().plusSeconds(left + 60));
  ServiceSettings::Get().online = ServiceMood::refuses;
  game.Enter();
  game.Challenge(1);
  SlayAll(Manager().map->enemyBody);
  game.Result<XianMenVictoryCanvas>();
  ServiceSettings::Get().online = ServiceMood::works;
  game.tap("继续挑战");
  game.AwaitOpponents();
  EXPECT_EQ(Lobby().score, 18);
}

TEST(Convention, OffersOpponentsAlsoToWhoWasSignedOutWhilePlaying) {
  Convention game;
  SDKManager::singleton()->Init();
  game.run(0.5);
  ASSERT_FALSE(SDKManager::singleton()->taptapSDK->account);
  // Enter is itself the check: it asserts that five opponents have come.
  game.Enter();
}

// An upload meets three fates: no answer, a confirmed one, and one whose confirmation is
// forgotten. After the restart the score must be 18 in all three, neither 0 nor 36, and still be
// 18 on a second visit.
TEST(Convention, AWinCountsOnceWhateverBecameOfItsUploadBeforeAKill) {
  const std::string unsent = "XianMenUnsentDuels.es3";
  for (const auto& [mood, answerIsLost] :
       {std::pair{ServiceMood::silent, false}, {ServiceMood::works, false}, {ServiceMood::works, true}}) {
    SCOPED_TRACE(format("{0} {1}", mood, answerIsLost));
    Convention game;
    game.Enter();
    game.Challenge(0);
    SlayAll(Manager().map->enemyBody);
    ASSERT_TRUE(game.until([] { return !Manager().isBattle; }));
    const auto before = Files::read(unsent);
    ServiceSettings::Get().online = mood;
    game.Wait(1.1);
    // Puts the win back among the unsent ones after the upload, as if the kill had come before the
    // answer was noted. It is then sent a second time and must not add another 18.
    if (answerIsLost) Files::write(unsent, before.value());
    game.KillOnceSaved();
    ServiceSettings::Get().online = ServiceMood::works;
    game.Enter();
    for (int visit = 0; visit < 2; ++visit) {
      EXPECT_EQ(Lobby().score, 18);
      Manager().ReStart();
      game.AwaitOpponents();
    }
  }
}

// 20 - 16 leaves 4, so the second loss can take no more than 4. The lobby's reload is refused in
// between; if the game still went by 20, the window would say -16 again.
TEST(Convention, ASecondLossGoesByTheFirstWhenTheLobbyHearsNothing) {
  Convention game;
  game.Score(20);
  game.Enter();
  game.TakeRewards();
  const int tokens = Held("比武令");
  for (const char* loss : {"-16", "-4"}) {
    game.Pick(Offer().isBattle[0] ? 1 : 0);
    // The spot is worked out once and tapped twice, because the button may be gone after the first
    // tap. A double tap must start one fight, so two rounds take two 比武令.
    const Vec2 start = game.place(game.at("XianMenStartBattleCanvas/root/框/开战"));
    game.tap(start), game.tap(start);
    for (Body* body : Manager().map->playerBody) body->character()->lockHealth = true;  // he gives up first
    game.run(1);
    game.tap("TeamBattleCanvas/root/暂停");
    game.run(0.3);
    game.tap("认输");
    EXPECT_EQ(game.Result<XianMenDefeatCanvas>().subScoreText->text, loss);
    ServiceSettings::Get().online = ServiceMood::refuses;
    game.tap("继续挑战");
    game.AwaitOpponents();
    ServiceSettings::Get().online = ServiceMood::works;
  }
  EXPECT_EQ(Held("比武令"), tokens - 2);
}

// The kept win brings 18 and the loss takes 0, as the board still stands at 0 when it is fought.
// Hence a plus in the defeat window.
TEST(Convention, ALossThatAlsoSendsAnEarlierWinTellsWhatBothChanged) {
  Convention game;
  game.Enter();
  game.FightOffline(0, true);
  game.Challenge(2);
  SlayAll(Manager().map->playerBody);
  EXPECT_EQ(game.Result<XianMenDefeatCanvas>().subScoreText->text, "+18");
}

// 50 - 16 - 16 + 18 = 36. The window shows the sum of the three changes, -14, and not the win's
// own +18.
TEST(Convention, AWinThatAlsoSendsEarlierLossesTellsWhatAllChanged) {
  Convention game;
  game.Score(50);
  game.Enter();
  game.TakeRewards();
  for (const size_t row : {0, 1}) game.FightOffline(row, false);
  game.Challenge(2);
  SlayAll(Manager().map->enemyBody);
  EXPECT_EQ(game.Result<XianMenVictoryCanvas>().scoreText->text, "36<color=green>(-14)</color>/220");
}

TEST(Convention, UnfoughtOpponentsOutlastTheSeason) {
  Convention game;
  // Moves the clock, enters, and swaps the marks for {1}, which sets row 0 to won and the others
  // to 0. It returns the mark found on arrival, so the first call just plants the 1 and the later
  // ones look for it. A new set of opponents would bring 0.
  const auto offerAfter = [&](double seconds) {
    setDeviceClock(Date::universalNow().plusSeconds(seconds));
    game.Enter();
    const auto marks = std::exchange(Offer().isBattle, {1});
    const double left = Lobby().timeRemaining;
    Lobby().selectPanel->Save();
    game.tap("XianMenCanvas/root/底排/框/返回");
    game.AwaitLoad();
    return std::pair(marks[0], left);
  };
  offerAfter(0);
  const auto [kept, left] = offerAfter(1);
  EXPECT_EQ(kept, 1);
  EXPECT_EQ(offerAfter(left + 60).first, 1);
}

TEST(Convention, RivalsRiseWithTheTeamAndNotWithTheStone) {
  Convention game;
  const auto power = [] {
    return *parseInt(*ScoreReader::Property(LocalServicesSO::dressRival("BattleRank", "奔雷宗", 7, 0), "战斗力"));
  };
  const auto before = power();
  KingdomManager::singleton()->kingdomMgrData.kingdomLevel = 8;
  EXPECT_EQ(power(), before) << "whoever was beaten yesterday is no stronger today";
  // Four of the five disciples rise and the last stays low, so the rivals' strength cannot hang on
  // the weakest member.
  for (int i = 0; i < 4; ++i) game.Disciple(i)->characterData()->stage.stageNum = 境界::化神期;
  EXPECT_GT(power(), 2 * before) << "one who is kept weak changes little";
}

TEST(Convention, ANewSeasonStartsFromNothingAndPaysAgain) {
  Convention game;
  for (int season = 0; season < 2; ++season) {
    game.Enter();
    EXPECT_EQ(Lobby().score, 0);
    game.Score(300);
    Lobby().Show();
    game.AwaitOpponents();
    EXPECT_EQ(game.TakeRewards(), std::vector<std::string>{"黑铁 1提升奖励"}) << season;
    const double left = Lobby().timeRemaining;
    game.tap("XianMenCanvas/root/底排/框/返回");
    game.AwaitLoad();
    setDeviceClock(Date::universalNow().plusSeconds(left + 60));
  }
}

TEST(Convention, ASeasonThatEndsWithTheLobbyOpenTakesNoPointsAlong) {
  Convention game;
  game.Score(900);
  game.Enter();
  game.TakeRewards();
  // The season ends while the lobby still holds 900. The loss is measured against the new season's
  // 0 and so has nothing to take.
  setDeviceClock(Date::universalNow().plusSeconds(Lobby().timeRemaining + 60));
  game.Challenge(0);
  SlayAll(Manager().map->playerBody);
  EXPECT_EQ(game.Result<XianMenDefeatCanvas>().subScoreText->text, "-0");
  EXPECT_EQ(Lobby().score, 0);
}

TEST(Convention, AWinAtASeasonsEndEarnsTheLetterOfTheNewOne) {
  Convention game;
  game.Enter();
  const std::string last = Season();
  const double left = Lobby().timeRemaining;
  // The first win falls within the season; during the second fight the season ends. Both windows
  // say 18 (+18), because the second win starts from 0 and does not make 36.
  for (double passes : {0.0, left + 60}) {
    const std::string mark = "仙门大会_" + last;
    CountTimeSystem::SetValue(mark, TimeType::永久, {}, true);  // a wrong date has brought its letter already
    game.Challenge(passes == 0 ? 0 : 1);
    setDeviceClock(Date::universalNow().plusSeconds(passes));
    SlayAll(Manager().map->enemyBody);
    EXPECT_EQ(game.Result<XianMenVictoryCanvas>().scoreText->text, "18<color=green>(+18)</color>/220");
    game.tap("继续挑战");
    game.AwaitOpponents();
    game.TakeRewards();
    // A win in the same season replaces the mark set above. One that lands in the next season
    // leaves the old mark true and writes its own under the new season's key.
    EXPECT_EQ(CountTimeSystem::GetBool(mark, TimeType::永久), passes > 0);
  }
  ASSERT_NE(Season(), last);
  EXPECT_EQ(CountTimeSystem::GetString("仙门大会_" + Season(), TimeType::永久), Season());
}

TEST(Convention, APromotionAtASeasonsEndIsPaidInTheNextOne) {
  Convention game;
  game.Score(1970);
  game.Enter();
  game.TakeRewards();
  const double left = Lobby().timeRemaining + 60;
  game.Challenge(0);
  SlayAll(Manager().map->enemyBody);
  game.Result<XianMenVictoryCanvas>();
  // Back to the sect and not to the lobby, so the promotion's reward is still uncollected when the
  // game is killed.
  game.tap("回宗门");
  game.KillOnceSaved();
  setDeviceClock(Date::universalNow().plusSeconds(left));
  for (const bool due : {true, false}) {
    game.Enter();
    // The flag is the vector's length: one reward on the first entry, none on the second.
    EXPECT_EQ(game.TakeRewards(), std::vector<std::string>(due, "白金 1提升奖励"));
    game.KillOnceSaved();
  }
}

TEST(Convention, TheLobbyCountsTheNightAndAsksForTheNewSeason) {
  Convention game;
  game.Score(900);
  game.Enter();
  game.TakeRewards();
  const double left = Lobby().timeRemaining;
  game.away(8 * 3600);
  game.frame();
  EXPECT_NEAR(Lobby().timeRemaining, left - 8 * 3600, 1);

  // The device's clock now stands at the season's end or past it, and the absence uses up the
  // lobby's own countdown. More than an hour left afterwards shows that the lobby has asked for
  // the new season.
  setDeviceClock(Date::universalNow().plusSeconds(left));
  game.away(Lobby().timeRemaining);
  game.run(1);
  EXPECT_EQ(Lobby().score, 0);
  EXPECT_GT(Lobby().timeRemaining, 3600);
}

TEST(Convention, ThePlayerIsNotHisOwnNeighbour) {
  Convention game;
  game.Enter();
  // From a season's start on his rivals grow, and he falls behind while the lobby is open.
  setDeviceClock(Date::universalNow().plusSeconds(Lobby().timeRemaining + 60));
  // Sent with the player's own properties, unlike in Score, so that his entry has a line-up and
  // could be offered as an opponent.
  UOSGameSDKManager::Instance().UpdateScoreResponse("BattleRank", 900, nullptr, nullptr,
                                                    XianMenDaHuiManager::GetMyDict());
  Lobby().Show();
  game.AwaitOpponents();
  game.TakeRewards();
  setDeviceClock(Date::universalNow().plusDays(20));
  game.tap("刷新");
  game.AwaitOpponents();
  for (const auto& enemy : Offer().enemyDs)
    EXPECT_NE(enemy.玩家名字, KingdomManager::singleton()->kingdomMgrData.kingdomName);
}
