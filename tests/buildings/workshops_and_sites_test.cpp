/*
 * Plays stretches of a sect's life to check workshops, building sites, posts and saves. Most tests
 * build a GrownSect, queue work or start an upgrade, let time pass by running, by being away or by
 * a restart or kill, and then read the outcome from the building's saved data, the disciple's
 * stage or the bag. LevelUpBuild puts a site named 建造中的建筑 in the building's place, and clicking
 * the finished site brings the next level. After a restart the tests look buildings up by name
 * again and keep no earlier reference.
 */
#include "buildings/auto_factory.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/building_events.h"
#include "buildings/factory.h"
#include "buildings/land/abandoned_block.h"
#include "buildings/outlines.h"
#include "core/gizmos_tools.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/base/device_clock.h"
#include "engine/draw/sprite.h"
#include "engine/figures/figure.h"
#include "engine/files/files.h"
#include "engine/run/app.h"
#include "engine/world/scenes.h"
#include "scenes/loading.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

TEST(NewSect, HasTwelveThingsAlsoAfterAKill) {
  Driver game({.scene = "Main"});
  // The first pass founds the sect, the second loads it after a crash; twelve both times means the
  // first buildings are neither lost nor laid down again.
  for (int run = 0; run < 2; ++run) {
    ASSERT_TRUE(game.until([] { return Player::singleton() && Player::singleton()->isPlayerStartEnd(); }));
    EXPECT_EQ(BuildManager::singleton()->All().size(), 12u);
    game.run(1.1);
    if (run == 0) game.crashAndRestart("Main");
  }
}

TEST(Layout, RefusesTakenCellsAndCountsWhatIsOwned) {
  GrownSect game({.buildings = {"灵树"}, .halls = false});
  const Building* tree = game.Find("灵树");
  Vec3 snapped;
  std::vector<IntVec2> cells, blocking;
  // Asked for a spot slightly beside the tree, the check must snap back to the tree's own position
  // and name exactly the tree's cells as the obstacle.
  EXPECT_FALSE(BuildManager::singleton()->CheckBuilding("灵树", tree->object().position() + Vec3(0.05f, 0.02f), false,
                                                        snapped, cells, blocking));
  EXPECT_EQ(blocking, tree->cellIndex());
  EXPECT_LT((snapped - tree->object().position()).length(), 1e-4);

  BuildESManager& layout = *BuildESManager::singleton();
  layout.AddUnbuiltBuilding("灵树", false, 1, true, false);
  layout.AddUnbuiltBuilding("灵树", true, 1, true, false);
  Player::singleton()->LevelUpBuild(game.Find("灵树"));  // a site counts as well
  // Three are the two stored trees and the one under construction; two are bought, since the first
  // stored tree is not.
  EXPECT_EQ(layout.HasCount("灵树").buildingCount, 3);
  EXPECT_EQ(layout.HasCount("灵树").purchasedCount, 2);
  layout.AddUnbuiltBuilding("锻石场", false, 1, true, false);
  // The unbought quarry adds no product, and several trees still list their wood once.
  EXPECT_EQ(PlayerItemData::获得玩家能够通过建筑生产的所有加工材料(), std::vector{PlayerItemData::GetItemSO("灵木")});
  BuildingESData found;
  int index = -1;
  EXPECT_TRUE(layout.GetOneLevelUnbuiltBuilding("灵树", true, found, index));
  // Index 0 is the tree that was not bought, so the search has to pass over it.
  EXPECT_EQ(index, 1);
}

TEST(Factory, ADiscipleWalksInWorksAndWalksOut) {
  GrownSect game({.buildings = {"农田"}, .disciples = 1, .traits = false, .halls = false});
  Factory& farm = *game.Find<Factory>("农田");
  ASSERT_TRUE(Player::singleton()->MoveBuild(&farm, farm.object().position() + Vec3(0, 4)));
  int bubbles = 0;
  BuildingEvents::outputReady.add(&farm, [&](Building&, int, const Picture*) { ++bubbles; });
  const auto plays = [&](const char* name) { return farm.skeletonAnimation()->current()->name() == name; };

  Queue(farm, 1);
  ASSERT_TRUE(game.until([&] { return plays("xiay"); }, 30)) << "a moved building takes workers again";
  EXPECT_LT((game.Disciple(0)->footPosition() - farm.WorkWayEndWorldPos(nullptr)).length(), 0.05f);
  // Leaves at most a second of work, so the job ends in the ordinary course of frames and raises
  // the bubble once.
  farm.SpeedUpBuilding(0, toInt(farm.HasJob()->workMaxTime) - 1);
  ASSERT_TRUE(game.until([&] { return plays("youm"); }));
  EXPECT_EQ(bubbles, 1);
  EXPECT_TRUE(farm.TryHarvestAll());
  EXPECT_TRUE(plays("shouh"));
  const auto isOut = [&] {
    return (game.Disciple(0)->footPosition() - farm.WorkWayStartWorldPos(nullptr)).length() < 0.05f;
  };
  EXPECT_TRUE(game.until([&] { return plays("idle") && isOut(); }));
  Queue(farm, 1);
  // No frame has run since the order, so nobody can have taken the job yet; the finished pose must
  // come from the hurrying itself.
  farm.SpeedUpBuilding(0, 1000);
  EXPECT_TRUE(plays("youm")) << "hurried while nobody works there";
  farm.TryHarvestAll();
  // Back at the gate he has a long way to go, which leaves time to finish the job between his
  // taking the post and his arrival.
  game.Disciple(0)->object().setPosition(Player::singleton()->GatePosition());
  Queue(farm, 1);
  ASSERT_TRUE(game.until([&] { return farm.WorkerOf(0); }));
  farm.SpeedUpBuilding(0, 1000);
  EXPECT_TRUE(plays("youm")) << "he is still on his way";
  farm.TryHarvestAll();
  EXPECT_TRUE(plays("shouh"));
}

TEST(Factory, WorkFlowsThroughTheQueueAndOnlyCancellingRefunds) {
  GrownSect game({.buildings = {"伙房"}, .halls = false});
  Factory& kitchen = *game.Find<Factory>("伙房");
  Queue(kitchen, 5);
  // Five were ordered and four fit. The copied list keeps the first order of the jobs, so jobs[1]
  // still means the second one after the first has left the queue.
  const auto jobs = kitchen.esdata->jobs;
  ASSERT_EQ(jobs.size(), 4u);
  const FactoryOutputSO& recipe = *jobs[0]->outputSO;
  const auto held = [](const ItemWithCount& of) { return Held(of.item->Name); };
  const int inputs = held(recipe.Input[0]), outputs = held(recipe.Output[0]);

  kitchen.SpendWork(recipe.needTime - 0.5f);
  // The first job lacks 0.5, so of these 2 it takes 0.5 and the next one gets 1.5. The return
  // value is the work used up, here all of it.
  EXPECT_FLOAT_EQ(kitchen.SpendWork(2), 2);
  EXPECT_FLOAT_EQ(jobs[1]->doWorkTimer(), 1.5f);

  kitchen.AddJobMaxCount();
  Player::singleton()->LevelUpBuild(&kitchen);
  EXPECT_EQ(held(recipe.Output[0]), outputs + recipe.Output[0].count);
  // The counts were taken after all four jobs had been paid for. The upgrade hands over the one
  // finished dish and gives back the inputs of the other three, the begun one included.
  EXPECT_EQ(held(recipe.Input[0]), inputs + 3 * recipe.Input[0].count);

  game.Restart();
  game.Find<AbandonedBuilding>("建造中的建筑")->GetBuildOnClickCallback();
  // The extra place, 4 + 1, has to pass through the site and its save into the new level.
  EXPECT_EQ(game.Find<Factory>("伙房")->esdata->jobMaxCount, 5);
}

TEST(TimeAway, TheNightsWorkSurvivesAKill) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false, .halls = false});
  Queue(*game.Find<Factory>("灵树"), 4);
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(0)));
  const int before = Held("灵木");
  // Four orders give 12 pieces of wood. The first kill tests that the work done while away was
  // saved, the second that the harvest was, so the goods neither vanish nor come twice.
  game.away(3600);
  game.KillOnceSaved();
  EXPECT_GT(game.Disciple(0)->characterData()->stage.exp, 0);
  EXPECT_TRUE(game.Find("灵树")->TryHarvestAll());
  game.KillOnceSaved();
  EXPECT_EQ(Held("灵木"), before + 12);
  EXPECT_FALSE(game.Find("灵树")->HasOutput());
}

TEST(TimeAway, IsPaidOnceThoughTheGameDiesSoonAfter) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false, .halls = false});
  Queue(*game.Find<Factory>("灵树"), 1);
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(0)));
  advanceDeviceClock(8);
  game.away(8);
  game.KillOnceSaved();
  // Allows 7 to 11: the eight seconds away plus a little play. Paid again on loading, they would
  // come to about 16.
  EXPECT_NEAR(game.Find<Factory>("灵树")->esdata->jobs[0]->doWorkTimer(), 9, 2);
}

TEST(TimeAway, IsReplayedOnLoadOnlyWhereHeHasHisPost) {
  GrownSect game({.buildings = {"灵树", "锻石场"}, .disciples = 1, .traits = false, .halls = false});
  Factory &tree = *game.Find<Factory>("灵树"), &quarry = *game.Find<Factory>("锻石场");
  Queue(tree, 1);
  Queue(quarry, 1);
  game.WorkerOf(0)->DispatchWork(&tree, 0, LockWorkSpaceType::临时工作);
  ASSERT_TRUE(quarry.Assign(0, *game.WorkerOf(0)));
  // Written in by hand, this makes two buildings claim the same disciple, while his real post is
  // the quarry. Only there may the hour be replayed.
  tree.lockWorkData()->Lock(0, game.Disciple(0)->OnlyIDStr(), LockWorkSpaceType::临时工作, 1, 1);
  for (Factory* each : {&tree, &quarry}) {
    // A second has 10'000'000 ticks, so both records now look an hour old.
    each->saveComponent()->lastSaveTicks -= 3600 * 10'000'000LL;
    ESMonoSaveManager::SaveData("Building", each->OnlyIDStr(), std::make_shared<FactoryESSaveComponent>(*each->esdata));
  }
  game.KillOnceSaved();
  EXPECT_TRUE(game.Find("锻石场")->HasOutput());
  EXPECT_FALSE(game.Find("灵树")->HasOutput());
  EXPECT_TRUE(game.WorkerOf(0)->IsThisLock(game.Find("锻石场")));
}

TEST(TimeAway, FreesTheSlotsOfWhoHasLeftTheSect) {
  GrownSect game({.buildings = {"灵树", "锻石场"}, .disciples = 2, .halls = false});
  // The reference in the return type matters: without it the lambda would return a copy, and the
  // assignments below would not reach the building.
  const auto slotOf = [&](const char* name) -> LockWorkSpace& {
    return game.Find(name)->lockWorkData()->lockWorkSpaces[0];
  };
  slotOf("灵树") = {game.Disciple(0)->OnlyIDStr(), LockWorkSpaceType::临时工作};
  // This number belongs to no disciple, whereas the other slot names one who is removed below;
  // both kinds of claim must be dropped on loading.
  slotOf("锻石场") = {"4711", LockWorkSpaceType::锁定工作};  // the roster's last version was lost
  Player::singleton()->RemoveBody(game.Disciple(0)->characterData());
  game.Restart();
  EXPECT_TRUE(slotOf("灵树").IsFree());
  EXPECT_TRUE(slotOf("锻石场").IsFree()) << "nobody else could ever work there by himself";
}

TEST(TimeAway, IsStillDueToWhoQuitsWhileTheSectLoads) {
  GrownSect game({.buildings = {"灵树", "修炼台"}, .disciples = 2, .traits = false, .halls = false});
  Queue(*game.Find<Factory>("灵树"), 1);
  int worker = 0;
  for (const char* name : {"灵树", "修炼台"})
    game.Find(name)->lockWorkData()->Lock(0, game.Disciple(worker++)->OnlyIDStr(), LockWorkSpaceType::临时工作, 1, 1);
  // The hour passes while the sect is not loaded, so it falls due at the next entry into Main.
  game.restart();
  advanceDeviceClock(3600);
  game.restart("Main");
  const auto stands = [](const char* name) {
    return BuildManager::First(name) && BuildManager::First(name)->saveComponent();
  };
  ASSERT_TRUE(game.until([&] { return stands("灵树") && stands("修炼台"); }));
  // Makes sure that the player really quits in the middle of loading: the buildings stand with
  // their saved data, but the time away must not be lost with this unfinished load.
  ASSERT_TRUE(BuildESManager::singleton()->isLoading());
  game.Restart();
  EXPECT_TRUE(game.Find("灵树")->HasOutput());
  EXPECT_GT(game.Disciple(1)->characterData()->stage.level, 1);
}

TEST(TimeAway, BeginsWhenThePlayerGoesToAFight) {
  GrownSect game({.buildings = {"灵树"}, .halls = false});
  Queue(*game.Find<Factory>("灵树"), 1);
  game.Find<Factory>("灵树")->SpendWork(5);
  game.run(20, 0.1);
  Scenes::load("FigureGallery");
  game.run(0.1);
  game.EnterMain();
  EXPECT_EQ(game.Find<Factory>("灵树")->esdata->jobs[0]->doWorkTimer(), 5);
  const Date saved{game.Find("灵树")->saveComponent()->lastSaveTicks, Date::Kind::Local};
  // The sect has been played for 20 seconds, so a stamp from before that would be too old; one
  // under 15 must have been renewed since. The job stays at 5 because nobody works there.
  EXPECT_LT(NetworkTime::GetDateTime() - saved, 15);
}

TEST(TimeAway, CountsForWhatWasOrderedLast) {
  for (const std::string where : {"in the background", "killed there", "in the campaign"}) {
    for (const int disciples : {1, 2}) {
      SCOPED_TRACE(format("{0} disciples, {1}", disciples, where));
      GrownSect game({.level = 3, .buildings = {"锻石场", "灵树", "修炼台"}, .disciples = disciples, .traits = false});
      game.run(0.3);  // all have arrived
      game.WorkerOf(0)->DispatchWork(game.Find("修炼台"), 0, LockWorkSpaceType::临时工作);
      // With one disciple this is the trainee himself, with two it is the other one. In both cases
      // the quarry's slot names somebody while the trainee has been sent to the platform.
      const std::string last = game.Disciple(disciples - 1)->OnlyIDStr();  // he has worked there before
      game.Find("锻石场")->lockWorkData()->Lock(0, last, LockWorkSpaceType::临时工作, 1, 1);
      Queue(*game.Find<Factory>("锻石场"), 1);
      Player::singleton()->LevelUpBuild(game.Find("灵树"));
      game.frame();
      // The three ways differ in who settles the hour: the running sect on its return, a fresh
      // start after a kill during the pause, or the sect scene when it is entered again.
      if (where == "killed there") {
        App::pause();
        advanceDeviceClock(3600);
        game.Kill();
      } else if (where == "in the campaign") {
        Loading::LoadScene("World_S1");
        ASSERT_TRUE(game.until([] { return Scenes::active() == "World_S1"; }, 20));
        game.away(3600);
        game.EnterMain();
      } else {
        game.away(3600);
      }
      game.run(0.1);
      // The site was begun last, just before leaving, and the hour must finish it as well.
      EXPECT_TRUE(game.Find<AbandonedBuilding>("建造中的建筑")->IsBuildOK());
      EXPECT_GT(game.Disciple(0)->characterData()->stage.level, 1)
          << "a minute's work must not cost a night's training";
    }
  }
}

TEST(TimeAway, CountsForWhomAnotherHasReplacedWhereThatOneWorkedBefore) {
  GrownSect game({.buildings = {"灵树", "锻石场"}, .disciples = 2, .traits = false, .halls = false});
  Factory &tree = *game.Find<Factory>("灵树"), &quarry = *game.Find<Factory>("锻石场");
  for (Factory* each : {&tree, &quarry}) Queue(*each, 1);
  game.run(0.3);  // both have arrived
  tree.Assign(0, *game.WorkerOf(0));
  // Replaces the first disciple, who then takes up the quarry, so that both buildings are worked
  // before the roles are swapped back.
  tree.Assign(0, *game.WorkerOf(1));
  const auto isAtWork = [](const Factory& at) { return at.WorkerOf(0) && at.WorkerOf(0)->workerAI->doingJob; };
  ASSERT_TRUE(game.until([&] { return isAtWork(tree) && isAtWork(quarry); }));
  game.run(2);
  tree.Assign(0, *game.WorkerOf(0));  // the other one is still walking out
  game.away(3600);
  // The one just sent away from the tree has not reached the quarry when the player leaves, yet
  // his hour there must count and finish its job.
  EXPECT_FALSE(quarry.HasJob());
}

TEST(TimeAway, SendsNobodyToABuildingThatIsBeingMoved) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false, .halls = false});
  Factory& tree = *game.Find<Factory>("灵树");
  Queue(tree, 4);
  ASSERT_TRUE(tree.Assign(0, *game.WorkerOf(0)));
  // Pausing sends the workers off, as during a move. The time away still counts for the job, but
  // nobody may hold the slot until RecoverWork.
  tree.PauseAllWork();
  game.away(60);
  EXPECT_GT(tree.esdata->jobs[0]->doWorkTimer(), 9);
  EXPECT_FALSE(tree.WorkerOf(0)) << "put back, it would leave him at work on the grass";
  tree.RecoverWork();
  EXPECT_TRUE(game.until([&] { return tree.WorkerOf(0); }));
}

TEST(TimeAway, CountsForAPlatformThatNobodyHasReachedYet) {
  GrownSect game({.level = 3, .disciples = 1, .traits = false, .halls = false});
  Building& platform = *game.Build("修炼台");
  // Guards the premise: no disciple has claimed the platform yet, so the hour has to be credited
  // to one who would only have gone there.
  ASSERT_TRUE(platform.lockWorkData()->lockWorkSpaces[0].IsFree());
  game.away(3600);
  game.run(0.1);
  EXPECT_GT(game.Disciple(0)->characterData()->stage.level, 1);
}

TEST(TimeAway, IsNoLongerForAFlight) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false, .halls = false});
  Queue(*game.Find<Factory>("灵树"), 1);
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(0)));
  // The process caches its time zone, and tzset makes it read the changed variable. The sign in
  // such a zone is reversed: NZST-12 is twelve hours ahead of UTC, CST-8 eight.
  const auto land = [](const char* zone) { setenv("TZ", zone, 1), tzset(); };
  land("NZST-12");
  game.Find("灵树")->Save();  // as when summer time begins during play: the game's clock has not landed yet
  game.KillOnceSaved();
  // Between the two zones lie four hours, which must not be paid as work.
  EXPECT_LT(game.Find<Factory>("灵树")->esdata->jobs.at(0)->doWorkTimer(), 10);
  // The variable belongs to the whole process and would otherwise carry over into later tests.
  land("CST-8");
}

TEST(TimeAway, ReplaysTheBeatsOfTheDrumOnce) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false, .halls = false});
  Queue(*game.Find<Factory>("灵树"), 1);
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(0)));
  BodyManagerES::singleton()->drumClickData.SetCount(5);
  // The first two seconds away bring the five beats with them, 2 + 5 = 7; the next two come alone,
  // 7 + 2 = 9.
  for (const float worked : {7.0f, 9.0f}) {
    game.away(2);
    EXPECT_NEAR(game.Find<Factory>("灵树")->esdata->jobs[0]->doWorkTimer(), worked, 0.1f);
  }

  BodyManagerES::singleton()->drumClickData.SetCount(5);
  game.KillOnceSaved();
  // The 9 from above and five new beats make 14 at least; a little play may add to it.
  EXPECT_GE(game.Find<Factory>("灵树")->esdata->jobs[0]->doWorkTimer(), 14);
  EXPECT_EQ(BodyManagerES::singleton()->drumClickData.count(), 0) << "a second kill must not bring them again";
}

TEST(TimeAway, ReplaysTheDrumOnceForWhoLooksAwayWhileTheSectLoads) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false, .halls = false});
  const auto job = [&] { return game.Find<Factory>("灵树")->esdata->jobs.at(0).get(); };
  Queue(*game.Find<Factory>("灵树"), 1);
  // Long enough that two rounds of about 500 beats cannot finish the job, whose timer is read
  // again after each load.
  job()->workMaxTime = 1e4f;
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(0)));
  // Looks away once before the disciple is back at the tree and once after, in both cases before
  // the load has ended.
  for (const bool atWork : {false, true}) {
    const float before = job()->doWorkTimer();
    BodyManagerES::singleton()->drumClickData.SetCount(500);
    game.run(1.1);
    game.crashAndRestart("Main");
    if (atWork) ASSERT_TRUE(game.until([&] { return game.Find("灵树") && game.Find("灵树")->WorkerOf(0); }));
    ASSERT_FALSE(Player::singleton() && Player::singleton()->isPlayerStartEnd());
    game.away(1);
    game.AwaitLoad();
    // The beats may be replayed by the return or by the end of the load, but not by both, which
    // would give about 1000.
    EXPECT_NEAR(job()->doWorkTimer() - before, 500, 10) << atWork;
  }
}

TEST(StoredOutput, FillsToItsCapAndAnUpgradeLosesNone) {
  GrownSect game({.buildings = {"聚灵阵"}, .halls = false});
  auto& ring = *game.Find<AutoFactory>("聚灵阵");
  ring.SetActive(false);
  game.away(125);
  EXPECT_FALSE(ring.HasOutput());
  ring.SetActive(true);
  game.frame();
  // The 125 seconds passed while the ring was switched off and gave nothing then; they are
  // credited in the first frame after it is on again, as two pieces.
  EXPECT_EQ(ring.esData->生产数量, 2);

  game.away(10 * 3600);
  game.away(10 * 3600);
  EXPECT_EQ(ring.esData->生产数量, 300);
  EXPECT_EQ(ring.esData->timeRight, 0) << "a full store gathers no time";

  const int before = Held("低级修为丹"), flood = 1'000'000;
  PlayerItemData::AddCount("灵木", flood);
  // With the bag full, the 300 stored pieces have nowhere to go, so the upgrade has to be refused
  // and the same ring must stay. Once there is room, the second try goes through and hands them
  // over.
  ASSERT_TRUE(PlayerItemData::BagSlotIsFull());
  Player::singleton()->LevelUpBuild(&ring);
  EXPECT_EQ(game.Find("聚灵阵"), &ring);
  PlayerItemData::SubCount("灵木", flood);
  Player::singleton()->LevelUpBuild(&ring);
  EXPECT_EQ(Held("低级修为丹"), before + 300);
}

TEST(StoredOutput, HalfMadeGoodsOutlastARestart) {
  GrownSect game({.buildings = {"聚灵阵"}, .halls = false});
  game.Find<AutoFactory>("聚灵阵")->esData->timeRight = 30;
  game.Restart();
  // Not an exact match, because time goes on during the restart and may add to the 30.
  EXPECT_GE(game.Find<AutoFactory>("聚灵阵")->esData->timeRight, 30);
}

TEST(Site, FindsItsBuilderAlsoAfterARestart) {
  for (const char* name : {"灵树", "宗门大殿"}) {
    SCOPED_TRACE(name);
    GrownSect game({.level = 3, .buildings = {"灵树"}, .traits = false});
    Player::singleton()->LevelUpBuild(game.Find(name));
    game.Restart();
    // The builder joins only after the load, so the site must still be looking for one then, be it
    // for a tree or for the main hall.
    game.Recruit();
    const auto& site = *game.Find<AbandonedBuilding>("建造中的建筑");
    EXPECT_TRUE(game.until([&] { return site.isWorking; }, 40));
  }
}

TEST(Site, AKillDuringAnUpgradeLosesNothing) {
  // The kill falls right after the order, during the first frames, or well after them.
  for (int frames : {0, 1, 3, 70}) {
    SCOPED_TRACE(frames);
    GrownSect game({.buildings = {"聚灵阵"}, .halls = false});
    game.away(125);
    game.run(1.1);
    const int before = Held("低级修为丹");
    Player::singleton()->LevelUpBuild(game.Find("聚灵阵"));
    for (int i = 0; i < frames; ++i) game.frame();
    game.Kill();

    EXPECT_EQ(BuildESManager::singleton()->HasCount("聚灵阵").buildingCount, 1);
    // Depending on the moment of the kill, the two pieces lie in the bag already or still in the
    // ring. Harvesting a ring that is found makes both cases end at the same sum.
    if (Building* ring = game.Find("聚灵阵")) ring->TryHarvestAll();
    EXPECT_EQ(Held("低级修为丹"), before + 2);
  }
}

TEST(Site, TheNewLevelGetsBackWhoeverHasNoOtherPost) {
  GrownSect game({.buildings = {{"哨阁", 3}, "灵树", "锻石场"}, .disciples = 4, .traits = false, .halls = false});
  // The id still names him after another disciple has been removed and the game restarted.
  const std::string resting = game.Disciple(3)->OnlyIDStr();
  for (int post : {0, 1, 2}) ASSERT_TRUE(game.Find("哨阁")->Assign(post, *game.WorkerOf(post)));
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(3)));
  for (const char* name : {"哨阁", "灵树"}) Player::singleton()->LevelUpBuild(game.Find(name));

  Player::singleton()->SetWorkActiveBodyToRelax(game.Disciple(3));
  // Of the tower's three, the first keeps his claim, the second leaves the sect and the third gets
  // a new post, so only slot 0 may be filled again. The one resting has no other post and keeps
  // the tree.
  ASSERT_TRUE(game.Find("锻石场")->Assign(0, *game.WorkerOf(2)));
  Player::singleton()->RemoveBody(game.Disciple(1)->characterData());
  game.Restart();
  while (auto* site = game.Find<AbandonedBuilding>("建造中的建筑")) site->GetBuildOnClickCallback();

  const auto post = [&](const char* name, size_t slot) {
    return game.Find(name)->lockWorkData()->lockWorkSpaces[slot];
  };
  EXPECT_EQ(game.Find("哨阁")->WorkerOf(0), game.WorkerOf(0));
  EXPECT_TRUE(post("哨阁", 1).IsFree());
  EXPECT_TRUE(post("哨阁", 2).IsFree());
  EXPECT_TRUE(post("灵树", 0).IsPostOf(resting));
}

TEST(Site, KnowsWhatItIsToBeAlsoWithoutItsOwnFile) {
  for (const char* name : {"灵树", "藏宝阁"}) {
    SCOPED_TRACE(name);
    GrownSect game({.level = 4, .buildings = {"灵树"}});
    const int level = game.Find<LevelledBuilding>(name)->level();
    Player::singleton()->LevelUpBuild(game.Find(name));
    game.run(1.1);
    // Without this file the target and its level have to be found in what else was saved about the
    // site.
    Files::remove(format("ESMonoSaveManager_Building_{0}.es3", game.Find("建造中的建筑")->onlyID));
    game.KillOnceSaved();
    game.frame();
    auto* site = game.Find<AbandonedBuilding>("建造中的建筑");
    ASSERT_TRUE(site);
    // Setting the timer to the full building time completes the site without a builder.
    site->SetBuildTimer(site->needBuildTime());
    game.run(0.1);
    site->GetBuildOnClickCallback();
    ASSERT_TRUE(game.Find(name));
    EXPECT_EQ(game.Find<LevelledBuilding>(name)->level(), level + 1);
  }
}

TEST(Site, WithAnUnknownTargetCanStillBeCleared) {
  GrownSect game({.buildings = {"灵树"}, .halls = false});
  Player::singleton()->LevelUpBuild(game.Find("灵树"));
  AbandonedBuilding* site = game.Find<AbandonedBuilding>("建造中的建筑");
  site->esdata->buildingName = "忘了的房子";
  // A negative timer stands for a damaged value; loading must bring it back to 0.
  site->SetBuildTimer(-1e9f);
  game.expectError("忘了的房子");
  game.Restart();
  site = game.Find<AbandonedBuilding>("建造中的建筑");
  EXPECT_EQ(site->buildTimer(), 0);
  // There is no building to put up for the unknown name, so the click has to remove the site and
  // leave nothing in its place.
  site->GetBuildOnClickCallback();
  EXPECT_FALSE(game.Find("建造中的建筑"));
}

TEST(Outlines, ShowWalkableCellsAndOverlaps) {
  GrownSect game({.buildings = {"灵树"}, .halls = false});
  int redLines = 0;
  GizmosTools::OnLine.add(game.Find("灵树"), [&](Vec3, Vec3, Color color) { redLines += color.g == 0; });
  Outlines::Draw(*game.Find("灵树"));
  // The inner cells are 4 x 4 with four sides each, so 64 lines. The exchange also sets the
  // counter back to zero for the second drawing.
  EXPECT_EQ(std::exchange(redLines, 0), 4 * 4 * 4);  // the inside of 6 x 6 cells

  AutoBuild& layout = *AutoBuild::singleton();
  // The two pieces lie one step apart on the diagonal and share a single cell, whose four sides
  // are drawn in red.
  layout.datas = {{"清除枯草", {20, 20}}, {"清除枯草", {21, 21}}};
  Outlines::Draw(layout);
  EXPECT_EQ(redLines, 4);
}

TEST(DamagedSaves, WhatIsUnknownIsSkippedAndTheRestLoads) {
  GrownSect game({.buildings = {"灵树", "石灯笼", "清除地块"}, .halls = false});
  Factory& tree = *game.Find<Factory>("灵树");
  Queue(tree, 2);
  // Each change below damages one thing in a different record, so one load has to cope with them
  // all: an unknown recipe, too many places, no slots, a picture index and a level out of range,
  // and an unknown building.
  tree.esdata->jobs[0]->outputSOName = "忘了的配方";
  tree.esdata->jobMaxCount = 999;
  tree.lockWorkData()->lockWorkSpaces.clear();
  tree.Save();
  Building& block = *game.Find("清除地块");
  static_cast<AbandonedBigBlockESSaveComponent*>(block.saveComponent())->spriteIndex = 77;
  block.Save();
  auto& records = BuildESManager::singleton()->saveData.buildings;
  records.Find(tree.cellIndex()[0])->level = 99;
  records.Find(game.Find("石灯笼")->cellIndex()[0])->buildingName = "忘了的房子";
  BuildESManager::singleton()->Save();

  // The messages are announced before the restart because it is the loading that raises them.
  for (const char* error : {"没有配方 忘了的配方", "等级超过配置", "忘了的房子"}) game.expectError(error);
  game.Restart();
  const Factory& loaded = *game.Find<Factory>("灵树");
  // Of the two jobs only the one with the unknown recipe is dropped, while numbers that are too
  // high are cut to the building's own limits.
  EXPECT_EQ(loaded.esdata->jobs.size(), 1u);
  EXPECT_EQ(loaded.esdata->jobMaxCount, loaded.OutputMaxCount);
  EXPECT_EQ(loaded.level(), loaded.MaxLevel());
  EXPECT_TRUE(game.Find<AbandonedBigBlock>("清除地块")->sprite->picture);
}

}  // namespace
