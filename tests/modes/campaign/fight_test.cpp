/*
 * Plays campaign fights frame by frame and checks what they leave behind: stars, gems, stamina,
 * and the scene or window that the player ends in. A test builds a Journey, opens earlier levels
 * with Clear where it needs them, and begins with StartFight. Then run passes a fixed time, until
 * waits for a condition, and Play does the same while it taps through whatever is said. Many
 * fights are decided at once by slaying one side; FightOut and ExpectBeginnersToWin let the two
 * sides fight it out. Fight() always asks for the current manager, so its state has to be read
 * before the next scene replaces it.
 */
#include "../balance/builds.h"
#include "battle/character.h"
#include "battle/fight/battle_ai.h"
#include "engine/figures/figure.h"
#include "journey.h"
#include "modes/campaign/world_map.h"
#include "modes/training/training_map_manager.h"
#include "modes/training/windows/training_canvases.h"
#include "notices/tip_type.h"
#include "sect/kingdom_manager.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "world/units/body.h"

namespace {

using enum 难度;

TEST(WorldFight, StarsFollowTheLossesAndEachPaysOnce) {
  Journey game;
  struct Case {
    size_t lost;
    int stars, gems;
  };
  // The order matters, for all four cases share one record. Three lost earn the first star and its
  // 20 gems, two lost earn that star again and nothing more, and none lost adds the other two
  // stars for 30. The last case finds three stars kept and nothing left to pay.
  for (auto [lost, stars, gems] : {Case{3, 1, 20}, {2, 1, 0}, {0, 3, 30}, {1, 3, 0}}) {
    const int before = Held("补天石");
    game.StartFight({1, 2});
    ASSERT_TRUE(game.WinLosing(lost));
    EXPECT_EQ(Campaign().esData.GetLevelStar(普通, 1, 2), stars) << lost;
    EXPECT_EQ(Held("补天石") - before, gems) << lost;
  }
}

TEST(WorldFight, WhoPausesAsTheLastEnemyFallsStopsNoTime) {
  Journey game;
  Journey::Clear({1, 5});
  game.StartFight({1, 5});
  ASSERT_TRUE(game.until([] { return IsOpen<TeamBattleCanvas>() && !Fight().map->enemyBody.empty(); }));
  // The finger goes down before the enemies fall and comes up 0.1 s after, so the click on 暂停 is
  // completed only when the fight is already decided. A pause that still took hold would show in
  // the time scale below.
  game.press(game.place(game.at("TeamBattleCanvas/root/暂停")));
  SlayAll(Fight().map->enemyBody);
  game.run(0.1);
  game.release();
  ASSERT_TRUE(game.Wins());
  EXPECT_EQ(Time::scale(), 1);
}

TEST(WorldFight, AWaveSleepsUntilTheTeamIsThereEvenIfItNeverWalked) {
  Journey game(1);
  game.StartFight({1, 2});
  const Bodies enemies = Fight().map->enemyBody;
  const Ref<Body> disciple = Fight().map->playerBody[0];
  game.run(0.3);
  EXPECT_FALSE(enemies[0]->get<BattleAI>()->effective());

  // The second enemy is put within reach of a disciple who has had no time to walk, and his health
  // is locked so that he is still there to be asked. The fall of the first one then opens wave 2,
  // while the third must sleep on.
  enemies[1]->object().setPosition(disciple->footPosition() + Vec3{0.3f, 0});
  enemies[1]->character()->lockHealth = true;
  Slay(enemies[0]);
  game.run(0.5);
  EXPECT_TRUE(enemies[1]->get<BattleAI>()->effective());
  EXPECT_FALSE(enemies[2]->get<BattleAI>()->effective());
  EXPECT_EQ(Fight().当前波次, 2);
}

TEST(WorldFight, WhoIsOnHisWayFollowsTheEnemyWhereverHeGoes) {
  Journey game(1);
  game.team().Members()[0]->ReplaceSkillData(0, Book("基础拳法"));
  game.StartFight({1, 2});
  const Vec3 start = Fight().map->playerBody[0]->footPosition();
  game.run(4);
  // After four seconds on the road the enemy is put back where the disciple set out, so he arrives
  // within the six seconds only if he turns round.
  Fight().map->enemyBody[0]->object().setPosition(start);
  EXPECT_TRUE(game.until([] { return Fight().isMovingEnd; }, 6));
}

TEST(WorldFight, WhoFightsDoesNotSetOutAnewForAFriendsNudge) {
  Journey game(1);
  game.StartFight({1, 2});
  ASSERT_TRUE(game.until([] { return Fight().isMovingEnd; }, 20));
  Body& disciple = *Fight().map->playerBody[0];
  BattleAI& ai = *disciple.get<BattleAI>();
  for (const auto& enemy : Fight().map->enemyBody) enemy->get<BattleAI>()->relaxTime = 100;
  ai.currentTarget->character()->lockHealth = true;
  const Vec3 enemy = ai.currentTarget->footPosition(), way = (disciple.footPosition() - enemy).normalized();
  // He is set on the line between the two, 0.1 beyond his stopping distance: if that were 2, he
  // would stand 2.1 away. So small a gap must not make him walk in any frame of the next three
  // seconds.
  disciple.object().setPosition(enemy + way * (ai.StopDis() + 0.1f));
  EXPECT_FALSE(game.until([&] { return disciple.ismoving; }, 3));
}

TEST(WorldFight, AWaveThatFallsBeforeTheTeamIsThereIsHeardAllTheSame) {
  Journey game;
  game.Clear({1, 19});
  game.StartFight({1, 20});
  ASSERT_TRUE(game.WinLosing(0));
  // Play adds the speaker's name to heard, not his words, so this asks whether 九尾妖狐 has spoken at
  // all.
  EXPECT_NE(game.heard.find("九尾妖狐"), std::string::npos);
}

TEST(WorldFight, NobodyIsLostWhileThePlayerReads) {
  Journey game;
  game.StartFight({1, 1});
  ASSERT_TRUE(game.Play([] { return !Fight().isDialog && !Fight().map->enemyBody.empty(); }));
  Slay(Fight().map->playerBody[1]);  // with the last enemy
  SlayAll(Fight().map->enemyBody);
  ASSERT_TRUE(game.until([] { return Fight().isDialog; }));
  Slay(Fight().map->playerBody[0]);
  game.run(3);
  ASSERT_TRUE(game.Wins());
  // Two losses earned a single star in the first test, so three stars here mean that the fall
  // during the dialogue was not counted as a second loss.
  EXPECT_EQ(Campaign().esData.GetLevelStar(普通, 1, 1), 3);
}

TEST(WorldFight, WhoTapsHisWayThroughTheLastWordsStillSeesWhatHeHasWon) {
  Journey game(1);
  game.StartFight({1, 1});
  ASSERT_TRUE(game.Play([] { return !Fight().isDialog && !Fight().map->enemyBody.empty(); }));
  SlayAll(Fight().map->enemyBody);
  ASSERT_TRUE(game.until(DialogCanvas::IsSpeaking));
  // These taps go straight to one point of the screen instead of through Play, which would stop
  // tapping once the dialogue is over. The two that follow the loop must not close the result
  // window, yet a second later the same point has to work as 返回.
  const auto tapOn = [&] { game.tap(Vec2{500, 236}), game.run(0.3); };  // on the words, where 返回 comes to lie
  for (int taps = 0; taps < 20 && !IsOpen<SkillTrainingVictoryCanvas>(); ++taps) tapOn();
  tapOn(), tapOn();
  EXPECT_TRUE(IsOpen<SkillTrainingVictoryCanvas>());
  game.run(1);
  game.tap(Vec2{500, 236});
  game.Arrive("World_S1");
}

TEST(WorldFight, TheViewGlidesToWhoIsLeft) {
  Journey game(2);
  game.StartFight({1, 2});
  game.run(1);
  const Bodies team = Fight().map->playerBody;
  const Object& view = *CameraManager::singleton()->cameraFollowPoint;
  team[1]->object().setPosition(team[0]->footPosition() + Vec3{4, 0});
  game.run(0.1);
  team[1]->object().destroy();
  float longest = 0;
  // The condition never holds, so until serves as a probe that looks at every frame for one
  // second. exchange hands back the last position and stores the new one: from x = 1.0 to 1.2 is a
  // step of 0.2, and the longest step is kept.
  game.until(
      [&, last = view.position()]() mutable {
        longest = std::max(longest, (view.position() - std::exchange(last, view.position())).length());
        return false;
      },
      1);
  EXPECT_LT(longest, 0.3f);
  EXPECT_LT((view.position() - team[0]->footPosition()).length(), 0.1f);
}

TEST(WorldFight, HelpComesAtTheFirstWorldsLastWaveOnlyOnce) {
  Journey game;
  game.Clear({1, 30});
  // Both rounds use the same Journey, so the second finds the level already won. The team is slain
  // in each: with help the first is still a victory, without it the second is a defeat that must
  // leave the star and the next level as they were.
  for (bool first : {true, false}) {
    game.StartFight({1, 31});
    game.Play([] { return !Fight().isDialog; });
    const Bodies enemies = Fight().map->enemyBody;
    SlayAll({enemies.begin(), enemies.end() - 1});
    game.run(0.1);
    EXPECT_EQ(TeamBattleCanvas::singleton()->enemyBoss, enemies.back());
    EXPECT_FALSE(Fight().isDialog) << "help waits until all have fallen";
    SlayAll(Fight().map->playerBody);
    EXPECT_EQ(game.Wins(), first);
    EXPECT_EQ(Campaign().esData.GetLevelStar(普通, 1, 31), 1);
    EXPECT_EQ(Campaign().GetLastLevel(普通), (LevelPlace{2, 1}));
  }
}

TEST(WorldFight, HardLevelsHaveNoStoryAndNextMindsLockAndAttempts) {
  Journey game;
  game.Clear({2, 31});
  Campaign().SetNowDifficulty(困难);
  game.StartFight({1, 1});
  ASSERT_TRUE(game.WinLosing(0));
  EXPECT_EQ(game.heard, "");
  // One victory has used one of the three attempts at 1-1. The loop below uses up all three at
  // 1-2, so 下一关 has to lead back to the map and not into a fight.
  EXPECT_EQ(Campaign().esData.GetHardCount(1, 1), 2);

  for (int i = 0; i < 3; ++i) Campaign().esData.UseHardCount(1, 2);
  game.tap("下一关");
  game.Arrive("World_S1");
  EXPECT_TRUE(Says("挑战次数不足")) << "it can still be read when the clouds have parted";
  Campaign().SetWorldLevelConfig(*Campaign().GetWorldLevelConfig(2, 31));
  EXPECT_FALSE(WorldFightMapManager::TryNextLevel());
}

TEST(WorldFight, TheMapTellsItsPlotAfterADefeat) {
  Journey game(1);
  game.Clear({1, 9});
  // The raised reputation has a reward waiting when the map opens. It must stay hidden while the
  // plot is told and can be taken only afterwards, which is why the window is looked for both
  // before and after the dialogue.
  KingdomManager::singleton()->kingdomMgrData.声望.AddLevel(1);  // with the victory before this fight
  game.StartFight({1, 10});
  SlayAll(Fight().map->playerBody);
  EXPECT_FALSE(game.Wins());
  game.tap("返回");
  game.Arrive("World_S1");
  EXPECT_TRUE(WorldMapManager::singleton()->isDialog);
  EXPECT_FALSE(game.find("AwardItemsCanvas")) << "below whoever speaks";
  EXPECT_TRUE(game.Play([] { return !WorldMapManager::singleton()->isDialog; }));
  EXPECT_EQ(game.TakeReward(), "2级声望奖励");
  game.run(1);
  EXPECT_TRUE(game.find("MainCanvas/root/世界/世界地图"));
}

TEST(WorldFight, ThePageThatIsAskedForAfterADefeatOpensInTheSect) {
  Journey game(1);
  KingdomManager::singleton()->kingdomMgrData.kingdomLevel = KingdomManager::功法试炼解锁等级;
  game.StartFight({1, 2});
  SlayAll(Fight().map->playerBody);
  EXPECT_FALSE(game.Wins());
  OnGoToTip(TipType::功法特训);  // as a disciple's page offers for missing essences
  game.Arrive("Main");
  game.Await<SkillTrainingCanvas>();
}

TEST(WorldFight, NothingOfADefeatFollowsWhoLooksForABuildingInTheSect) {
  Journey game(1);
  game.StartFight({1, 2});
  SlayAll(Fight().map->playerBody);
  EXPECT_FALSE(game.Wins());
  OnGoToTip(TipType::灵树);  // still to be built
  game.Arrive("Main");
  game.Await<BuildingCanvas>();
  // The main canvas has to be the topmost full panel, so no window of the fight or its defeat may
  // still lie above it.
  EXPECT_EQ(CanvasManager::singleton()->fullPanels.back(), CanvasManager::mainCanvas);
}

TEST(WorldFight, TheWayHomeFromTheDrawsLeadsToTheSectAlsoAfterADefeat) {
  Journey game(1);
  game.StartFight({1, 2});
  SlayAll(Fight().map->playerBody);
  EXPECT_FALSE(game.Wins());
  OnGoToTip(TipType::弟子招募);  // as a disciple's page offers for missing pills
  game.run(1);
  game.tap("DrawHumanCanvas/底栏/框/返回");
  game.Arrive("Main");
}

TEST(WorldFight, NextLeadsIntoTheNextWorldOnceHoweverOftenItIsTapped) {
  Journey game;
  game.Clear({1, 30});
  game.StartFight({1, 31});
  ASSERT_TRUE(game.WinLosing(0));
  game.run(1);
  // The place is taken before the first tap, because both taps have to fall on the same point even
  // if the button is gone by the second.
  const Vec2 next = game.place(*SkillTrainingVictoryCanvas::singleton()->继续战斗按钮);
  game.tap(next);
  game.tap(next);
  game.Arrive("World_Fight_S2");
  EXPECT_EQ(Fight().fightLevelText->text, "关卡：2-1");
  // One victory costs 5 of the 60 at the start. With 55 left, 1-31 has been paid once and the
  // fight just entered not yet.
  EXPECT_EQ(Held("行动力"), 55);
  ASSERT_TRUE(game.WinLosing(0));
  game.run(1);
  game.tap("返回");
  game.Arrive("World_S2");
}

TEST(WorldFight, AKillKeepsAllOfAVictoryOrNothing) {
  // The game is killed at once, 0.1 s and 1.1 s after the fight has been decided. Early on either
  // outcome will do, but stars, gems and stamina must agree: 3, 50 and 55, or none, 0 and 60.
  // After 1.1 s the victory has to be kept.
  for (double later : {0.0, 0.1, 1.1}) {
    Journey game(1);
    game.StartFight({1, 2});
    game.run(1.1);
    game.Play([] { return !Fight().isDialog; });
    SlayAll(Fight().map->enemyBody);
    ASSERT_TRUE(game.Play([] { return Fight().isOpen; }));
    game.run(later);
    game.Kill();
    const bool kept = Campaign().esData.GetLevelStar(普通, 1, 2) == 3;
    EXPECT_TRUE(kept || later < 1);
    EXPECT_EQ(Held("补天石"), kept ? 50 : 0) << later;
    EXPECT_EQ(Held("行动力"), kept ? 55 : 60) << later;
  }
}

// ---- real fights --------------------------------------------------------------------------------------------------

// Answers whether it was won; it must come to an end. The very last level asks for all that can be bought.
bool FightOut(Journey& game, const WorldLevelConfig& row, int attempt) {
  // The seed comes from the row and the attempt alone, so level 331 at attempt 3 always draws from
  // 3313, and another attempt fits out another team.
  Random random(parseInt(row.ID).value() * 10 + attempt);
  const Build build = row.ID == "1331" ? Build::Best : Build::Usual;
  for (const auto& member : game.team().Members()) Fit(*member, build, row.rolejingjie, row.roleLevel, random);
  Campaign().SetNowDifficulty(static_cast<难度>(row.difficulty));
  game.StartFight({row.worldId, row.level});
  for (int wave : {1, 3}) {
    if (!Looking()) break;
    game.Play([=] { return Fight().isOpen || (Fight().当前波次 == wave && Fight().isMovingEnd); });
    const float arrival = Fight().useTime;
    // Two seconds on the fight's own clock after the arrival, so that the picture shows blows and
    // not the approach. The wait also ends when the fight does.
    game.Play([=] { return Fight().isOpen || Fight().useTime > arrival + 2; });
    game.Look(format("fight{0}_{1}", row.ID, wave));
  }
  EXPECT_TRUE(game.Ends(600)) << row.ID << " hangs in wave " << Fight().当前波次;
  return IsOpen<SkillTrainingVictoryCanvas>();
}

// As few and as low as the tutorial may leave them, born with whatever gifts, and with their first skill only.
void ExpectBeginnersToWin(int firstSeed, int teams) {
  constexpr int levels[] = {10, 10, 1, 1};
  Journey game(std::size(levels));
  for (int seed = firstSeed; seed < firstSeed + teams; ++seed) {
    Random random(seed);
    for (size_t i = 0; const auto& member : game.team().Members()) {
      const auto born = BodyManager::CreateBodyCharacterData(random, BodyType::Man, {}, 角色品质{}, {}, {}, 0);
      Inherit(*member, *born);
      member->ReplaceSkillData(0, born->skillNames[0]);
      member->stage.level = levels[i++];
      member->stage.exp = 0;
      member->stage.Calculation();
      member->Calculation();
    }
    // The members are made anew for each team but not for each level, so whatever a fight changes
    // in them goes along into the next.
    for (int level = 1; level <= 4; ++level) {
      game.StartFight({1, level});
      EXPECT_TRUE(game.Ends(300) && IsOpen<SkillTrainingVictoryCanvas>()) << "team " << seed << " in 1-" << level;
    }
  }
}

// 185 is one of the hundred seeds, 100 to 199, that the disabled test goes through.
TEST(WorldFight, AFeebleTeamFromTheTutorialWinsTheFirstLevels) { ExpectBeginnersToWin(185, 1); }
TEST(WorldFight, DISABLED_EveryTeamFromTheTutorialDoes) { ExpectBeginnersToWin(100, 100); }

TEST(WorldFight, EachWorldsRoadIsFoughtThrough) {
  Journey game;
  // The answer is dropped on purpose of the check: FightOut itself expects an end within its time,
  // and whether the team wins is left open here.
  for (const char* id : {"110", "220", "331"}) FightOut(game, WorldSystem::WorldLevelConfigs[id], 0);
}

TEST(WorldFight, DISABLED_EveryLevelCanBeWon) {
  Journey game;
  for (const WorldLevelConfig& row : WorldSystem::WorldLevelConfigs) {
    // Counts the tries and also goes into the seed, so each of the up to twelve tries has a
    // different team. The level fails only if the last of them is lost too.
    int attempts = 1;
    while (!FightOut(game, row, attempts) && attempts < 12) ++attempts;
    EXPECT_TRUE(IsOpen<SkillTrainingVictoryCanvas>()) << row.ID;
    std::cout << format("level {0}: {1} attempts, {2:F0} s, {3} stars\n", row.ID, attempts, Fight().useTime,
                        Campaign().GetLevelStar(row));
  }
}

}  // namespace

TEST(WorldFight, WhoFellInTheLastFightFillsHisFrameAgainAfterTheOpeningStory) {
  Journey game;
  TrainingMapManager::SetBossBattleData(Journey::team(), "饕餮", 1);
  Scenes::load("Training");
  game.run(1.2);
  const auto nearness = [] {
    return TeamBattleCanvas::singleton()
        ->getBelow<TeamBattleBodyUnitUI>()
        ->skeletonUI->object()
        .parent()
        ->localScale()
        .x;
  };
  Slay(TeamBattleCanvas::singleton()->getBelow<TeamBattleBodyUnitUI>()->body);
  game.run(2);
  // Without this the last check would prove nothing: the frame has to be seen shrunken before the
  // next fight can be shown to restore it to 1.
  ASSERT_LT(nearness(), 1) << "he has stepped back to fall";
  Scenes::load("Main");
  game.run(3);
  game.StartFight({1, 1});
  ASSERT_TRUE(game.Play([] { return TeamBattleCanvas::singleton()->object().active(); }));
  game.run(0.1);
  EXPECT_EQ(nearness(), 1);
}
