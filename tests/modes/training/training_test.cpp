/*
 * Plays the training mode through its pages: a team is picked, a master is fought, and then come
 * victory, defeat, a rematch, a sweep or the way home. Taps are aimed at labels, object paths or
 * screen places, and the outcome is read from the quest system, the training manager, the open
 * pages and the last notice. A page has to be open before it is tapped, hence the waits between
 * steps. Where a test ends or restarts the game, the quest system is asked again afterwards, so
 * that the saved state is what gets checked.
 */
#include "audio/sound_manager.h"
#include "battle/character.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/character_data_order_by.h"
#include "disciples/relation_system.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/windows/training_canvases.h"
#include "training_ground.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "world/units/body.h"

using Quest = SkillTrainingQuestSystem;

TEST(Training, AVictoryIsSettledAtOnceAndThreeADayAreAll) {
  TrainingGround game(3);
  game.team.bodysOnlyID.push_back(424242);  // has left the sect
  const auto members = game.team.Members();
  members[1]->personalities = {"加倍努力"};
  game.Enter("饕餮");
  ::Stage expected = std::as_const(members[0]->stage);
  // Worked out on a copy before the fight, so that the record itself gains experience from the
  // victory alone.
  expected.AddExp(200, false);
  const int stones = Held("灵石");
  ASSERT_EQ(game.Stage().playerBody.size(), 3u);

  int pageSounds = 0;
  SoundManager::OnPlaySound.add(&game, [&](AudioSource*) { ++pageSounds; });
  Slay(game.Manager().boss);
  ASSERT_TRUE(game.until([&] { return !game.Manager().isBattle; }));
  // Time still runs at half speed and the victory page has not been awaited yet. The rewards below
  // must be there already and not depend on that page.
  EXPECT_EQ(Time::scale(), 0.5f);
  EXPECT_EQ(Held("灵石"), stones + 500);
  EXPECT_EQ(Held("玄级剑类功法精髓"), 4);
  EXPECT_EQ(Held("玄级术类功法精髓"), 4);
  EXPECT_EQ(Quest::singleton()->GetCurrentLevel("饕餮"), 2);
  EXPECT_EQ(members[0]->stage.level, expected.level);
  EXPECT_EQ(members[0]->stage.exp, expected.exp);
  EXPECT_FLOAT_EQ(RelationSystem::singleton()->TryGetRelationship(members[0]->OnlyID, members[2]->OnlyID)->favorability,
                  RelationSystem::GetRelationshipSpeed(*members[0], *members[2]));

  // The first victory has used one of three attempts, so the button reads 2/3. Each rematch won
  // takes one more, until 0/3 is left and the tap after the loop is refused.
  for (const char* again : {"再次挑战 2/3", "再次挑战 1/3"}) {
    ASSERT_TRUE(game.Opens<SkillTrainingVictoryCanvas>());
    EXPECT_EQ(pageSounds, 0) << "the fanfare is enough";
    game.run(0.3);  // nobody is quicker
    game.tap(again);
    ASSERT_TRUE(game.Manager().isBattle);
    Slay(game.Manager().boss);
  }
  ASSERT_TRUE(game.Opens<SkillTrainingVictoryCanvas>());
  game.run(0.3);
  game.tap("再次挑战 0/3");
  EXPECT_FALSE(game.Manager().isBattle);
  EXPECT_EQ(game.LastTold(), "今日挑战次数已用完");
  game.tap("回宗门");
  game.AwaitLoad();
  game.KillOnceSaved();
  EXPECT_EQ(Quest::singleton()->GetCurrentLevel("饕餮"), 2);  // winning the first level again opens nothing
  EXPECT_EQ(Quest::AttemptsLeft(), 0);
}

TEST(Training, ADoubleTapStartsOneFightAndAKillInTheSlowMotionLosesNothing) {
  TrainingGround game(2);
  game.Enter("饕餮");
  Slay(game.Manager().boss);
  ASSERT_TRUE(game.Opens<SkillTrainingVictoryCanvas>());
  game.run(1);
  // The place is measured once, so that the second tap lands on the same spot even if the button
  // has gone by then.
  const Vec2 again = game.place(*SkillTrainingVictoryCanvas::singleton()->继续战斗按钮);
  game.tap(again);
  // Taken between the two taps. If the second one started another fight, this boss would be
  // replaced and the Ref would be empty half a second later.
  const Ref<Body> boss = game.Manager().boss;
  game.tap(again);
  game.run(0.5);
  ASSERT_TRUE(boss);

  Slay(boss);
  ASSERT_TRUE(game.until([&] { return !game.Manager().isBattle; }));
  // Read as soon as the fight is over, before the victory page is awaited. The reward must be
  // saved by then, and two of the three attempts used.
  const int stones = Held("灵石");
  game.KillOnceSaved();
  EXPECT_EQ(Quest::AttemptsLeft(), 1);
  EXPECT_EQ(Held("灵石"), stones);
}

TEST(Training, PauseSpeedAndGivingUp) {
  TrainingGround game(2);
  game.team.Members()[0]->talents = {"不灭意志"};  // he, too, stays down
  game.Enter("饕餮");
  game.tapTwice(game.place(game.at("TeamBattleCanvas/root/加速")));
  EXPECT_EQ(Time::scale(), 2) << "its second half does not slow the fight again";
  const Vec2 pause = game.place(game.at("TeamBattleCanvas/root/暂停"));
  game.tap(pause);
  game.tap(pause);
  EXPECT_EQ(Time::scale(), 0) << "a double tap pauses";
  // Half a second separates the pairs of taps, so that the next one is not taken for part of the
  // last. Going on must bring back speed 2, not 1.
  game.run(0.5);
  game.tap("歇口气");
  EXPECT_EQ(Time::scale(), 0);
  game.tap(pause);
  game.tap(pause);
  EXPECT_EQ(Time::scale(), 2) << "it shows the sign for going on";
  game.run(0.5);
  game.tap("TeamBattleCanvas/root/暂停");
  game.tap("认输");
  ASSERT_TRUE(game.Opens<SkillTrainingDefeatCanvas>());
  EXPECT_EQ(Time::scale(), 1);
  game.run(1);
  for (const char* advice : {"突破境界", "升级功法", "配齐功法"}) {
    game.Tap(advice);
    game.Await<HumanChooseCanvas>().Back();
    game.run(0.5);
  }

  int deaths = 0;
  // Listens to the boss of the fight given up. The rematch has to remove him without reporting a
  // death, which could pass for a victory.
  game.Manager().boss->uOnDeath.add(&game.Manager(), [&](Body*) { ++deaths; });
  // Still 3/3, because giving up uses no attempt.
  game.tap("再次挑战（3/3）");
  game.run(1);
  EXPECT_EQ(deaths, 0);
  EXPECT_EQ(Time::scale(), 2);
  EXPECT_EQ(game.Stage().enemyWorkSpace.size(), 5u);
  EXPECT_TRUE(game.Stage().AnyStanding(Side::Player));
}

TEST(Training, AFightOverMidnightIsNotRepeatedAgainstYesterdaysMaster) {
  TrainingGround game(2);
  while (NetworkTime::GetDayOfWeek() != 4) NetworkTime::AddHour(24);
  // The loop has moved the clock day by day to day 4 of the week. Another 24 hours pass during the
  // fight, and since the master changes with the day, the rematch must be refused.
  game.Enter("黑熊王");
  NetworkTime::AddHour(24);
  SlayAll(game.Stage().playerBody);
  ASSERT_TRUE(game.Opens<SkillTrainingDefeatCanvas>());
  game.tap("再次挑战（3/3）");
  EXPECT_EQ(game.LastTold(), "今日已换领主");
  EXPECT_FALSE(game.Manager().isBattle);
  game.tap("回宗门");
  game.AwaitLoad();
}

TEST(BattleHud, AnUltimateHasItsCutInAndARevivedCardLivesAgain) {
  TrainingGround game(1);
  game.team.Members()[0]->ReplaceSkillData(1, Book("毒击"));
  game.Enter("黑熊王");
  TeamBattleCanvas& hud = *TeamBattleCanvas::singleton();
  Body* disciple = game.Stage().playerBody[0];
  disciple->character()->lockHealth = true;
  ASSERT_TRUE(game.until([&] { return hud.AnimRoot->active(); }, 20));
  EXPECT_FLOAT_EQ(Time::scale(), 0.7f);
  EXPECT_TRUE(hud.humanSkeleton->object().active());
  EXPECT_FALSE(hud.painting->object().active());
  EXPECT_TRUE(game.until([&] { return hud.skillName->text.ends_with("<size=160%>!</size>"); }));
  EXPECT_EQ(Time::scale(), 1);

  const auto card = hud.getBelow<TeamBattleBodyUnitUI>();
  disciple->OnDeathAnimPlayComponent.add(disciple, [] { return false; });
  disciple->character()->lockHealth = false;
  // With the manager switched off, the fall of the only disciple does not end the fight, and he
  // can be revived on the same stage.
  game.Manager().setEnabled(false);
  Slay(disciple);
  game.run(2);
  EXPECT_FALSE(card->healthTrans->active());
  disciple->Revive(true);
  disciple->character()->MaxHealth(false);
  game.frame();
  EXPECT_TRUE(card->healthTrans->active());
  EXPECT_EQ(card->healthAmount->amount, 1);
  game.frame();
  EXPECT_EQ(card->skeletonUI->object().parent()->localScale().x, 1) << "he had stepped back to fall";
}

TEST(BattleHud, ASpecialDiscipleIsPaintedInTheCutIn) {
  TrainingGround game(1);
  const auto hero = game.Recruit(BodyManager::CreateSpecialHumanCharacterData("素女", 0))->characterData();
  // He is the whole team, so the first cut-in must be his. Locked health on both sides keeps the
  // fight going until it comes.
  game.team.bodysOnlyID = {hero->OnlyID};
  game.Enter("黑熊王");
  TeamBattleCanvas& hud = *TeamBattleCanvas::singleton();
  game.Stage().playerBody[0]->character()->lockHealth = true;
  game.Manager().boss->character()->lockHealth = true;
  ASSERT_TRUE(game.until([&] { return hud.AnimRoot->active(); }, 30));
  EXPECT_TRUE(hud.painting->object().active());
  EXPECT_EQ(hud.painting->picture, PrefabManager::spriteDict().values["素女"]);
  EXPECT_TRUE(hud.humanSkeleton->object().active());
}

TEST(TeamScreen, FillsItselfAndStartsOnce) {
  TrainingGround game(7);
  int starts = 0;
  bool affordable = false;
  // Counts the call whether or not the start is granted. An empty team is refused before this is
  // asked. The first tap with a team counts 1 and is turned down, the next counts 2 and goes
  // through, and the tap right after it must not count.
  const auto start = [&](const Team&, int) { return ++starts, affordable; };
  TeamSelectCanvas::Present(
      CanvasType::FullPanel,
      TeamRequest{.battleName = "塔", .battleType = BattleType::修炼之塔, .startBattleOnClick = {unowned, start}});
  ASSERT_TRUE(game.Opens<TeamSelectCanvas>());
  TeamSelectCanvas& page = *TeamSelectCanvas::singleton();
  game.tap("TeamSelectCanvas/root/框/队伍/3");
  game.tap("开始任务");
  EXPECT_EQ(game.LastTold(), "当前队伍没有任何角色");

  game.tap("快速编队");
  const auto strongest =
      CharacterDataOrderBy::Sort(BodyManagerES::singleton()->AllCharacterData(false), 排序类型::战力);
  EXPECT_EQ(page.team().Members(), CharacterRecords(strongest.begin(), strongest.begin() + 5));
  page.Put(strongest[6]->OnlyID, strongest[1]->OnlyID);
  EXPECT_EQ(page.team().Members()[1], strongest[6]);
  const auto ids = page.team().bodysOnlyID;

  game.tap("开始任务");
  affordable = true;
  Enlist(Quest::singleton()->esData.teamData.GetTeam(1), 1);
  game.tap("TeamSelectCanvas/root/框/队伍/2");  // sent as it is
  game.tap("开始任务");
  game.tap("开始任务");
  EXPECT_EQ(starts, 2);

  // The index is shared between modes, so Show has to go back to the team last used for this
  // battle type. Indexes count from 0 and names from 1: 队伍2 is GetTeam(1).
  Quest::singleton()->esData.teamData.currentUseIndex = 3;  // another mode's
  page.Show({.battleName = "塔", .battleType = BattleType::修炼之塔});
  EXPECT_EQ(page.team().Name, "队伍2");
  game.tap("TeamSelectCanvas/root/框/队伍/3");  // also without setting out

  game.Restart();
  BattleTeamData& saved = Quest::singleton()->esData.teamData;
  EXPECT_EQ(saved.BattleType_TeamIndexDic[BattleType::修炼之塔], 2);
  EXPECT_EQ(saved.GetCurrentTeam().Name, "队伍3");
  EXPECT_EQ(saved.GetTeam(2).bodysOnlyID, ids);
}

TEST(TeamScreen, ASweepNamesWhatIsLacking) {
  TrainingGround game(2);
  // An id that belongs to nobody: the list is not empty, yet the team has no members and must be
  // refused.
  Quest::singleton()->esData.teamData.GetCurrentTeam().bodysOnlyID = {424242};
  SkillTrainingOpenCanvas::Present(CanvasType::FullPanel, "饕餮", true, SkillTrainingOpenCanvas::Start{}, 2);
  ASSERT_TRUE(game.Opens<SkillTrainingOpenCanvas>());
  SkillTrainingOpenCanvas::singleton()->BattleOnClick(1);
  ASSERT_TRUE(game.Opens<TeamSelectCanvas>());
  // The old notices are cleared before the tap, so an empty answer means that the sweep was
  // accepted.
  const auto refusal = [&] { return game.told.clear(), game.tap("跳过"), game.LastTold(); };
  EXPECT_EQ(refusal(), "当前队伍没有任何角色");
  game.tap("快速编队");
  EXPECT_EQ(refusal(), "替身战斗符数量不足");
  PlayerItemData::AddCount("替身战斗符", 5, true);
  EXPECT_EQ(refusal(), "该等级还未挑战通关");

  Quest::singleton()->ProgressLevel("饕餮", 1);
  // Each round costs one 替身战斗符 and one attempt: 5 less 3 leave 2, and 9 of the reward make 3 a
  // round. The fourth try fails for want of attempts although two are still held.
  for (int sweep = 0; sweep < 3; ++sweep) {
    EXPECT_EQ(refusal(), "");
    ASSERT_TRUE(game.Opens<SkillTrainingVictoryCanvas>());
    game.tap("SkillTrainingVictoryCanvas/root/框/按钮/返回");
    game.run(0.5);
    TeamSelectCanvas::singleton()->Open(CanvasType::FullPanel);
    game.run(0.5);
  }
  EXPECT_EQ(refusal(), "今日挑战次数已用完");
  EXPECT_EQ(Held("替身战斗符"), 2);
  EXPECT_EQ(Held("玄级拳类功法精髓"), 9);
}

TEST(TeamScreen, AMemberIsTakenOutByHisCard) {
  TrainingGround game(2);
  Quest::singleton()->esData.teamData.GetCurrentTeam() = game.team;
  TeamSelectCanvas::Present(CanvasType::FullPanel, TeamRequest{.battleName = "塔"});
  ASSERT_TRUE(game.Opens<TeamSelectCanvas>());
  TeamSelectCanvas& page = *TeamSelectCanvas::singleton();
  game.tap(game.place(page.getBelow<TeamSelectCanvasUnit>()->object()));
  game.run(0.6);
  game.tap("撤下");
  EXPECT_EQ(page.team().bodysOnlyID, std::vector{game.team.bodysOnlyID[1]});
}

TEST(TeamScreen, AnEmptyPlaceIsFilledByTapsAndTheRealmTakesNobodyAboveIt) {
  TrainingGround game(2);
  const auto members = game.team.Members();
  members[1]->stage.stageNum = 境界::元婴期;
  TeamSelectCanvas::Present(CanvasType::FullPanel, TeamRequest{.battleName = "秘境", .highest = 境界::结丹期});
  ASSERT_TRUE(game.Opens<TeamSelectCanvas>());
  TeamSelectCanvas& page = *TeamSelectCanvas::singleton();
  game.run(0.6);
  game.tap(game.place(page.getBelow<TeamSelectCanvasUnit>()->object()));
  game.run(0.8);
  HumanChooseUnitUI& row = *HumanChooseCanvas::singleton()->RowAt(0);
  // Kept before the tap, as the row belongs to a page that closes once the choice is made.
  const CharacterRecords chosen{row.characterData};
  game.tap(game.place(row.object()));
  game.run(0.8);
  game.tap("BodyDetailsCanvas/root/框/按钮/选人/选定");
  game.run(0.8);
  EXPECT_EQ(page.team().Members(), chosen);

  game.tap("快速编队");
  EXPECT_EQ(page.team().Members(), CharacterRecords{members[0]});
}

TEST(Training, ALoneHealerMayHoldOutForEver) {
  TrainingGround game(1);
  game.team.Members()[0]->ReplaceSkillData(0, Book("基础治疗"));
  game.Enter("黑熊王");
  game.Stage().playerBody[0]->character()->lockHealth = true;
  // Neither side can win, so nothing but a time limit could end this fight. 150 seconds is more
  // than the 120 set for a Bout, and the training must still be running.
  game.run(150, 0.1);
  EXPECT_TRUE(game.Manager().isBattle);
}

TEST(Training, ADamagedRecordIsBroughtIntoBounds) {
  TrainingGround game(1);
  // Levels run from 1 to 10: a stored 0 is read as 1 and a stored 11 as 10.
  for (const auto& [stored, read] : {std::pair{0, 1}, {11, 10}}) {
    Quest::singleton()->esData.questUnitProcess.Set("饕餮", stored);
    EXPECT_EQ(Quest::singleton()->GetCurrentLevel("饕餮"), read);
  }
  // Far beyond the number of teams, though it still fits a 32-bit int. GetCurrentTeam must answer
  // with an empty team instead of reading past the list.
  Quest::singleton()->esData.teamData.currentUseIndex = 2'000'000'000;
  EXPECT_TRUE(Quest::singleton()->esData.teamData.GetCurrentTeam().bodysOnlyID.empty());
}
