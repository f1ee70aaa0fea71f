/*
 * Checks how disciples find, do and leave work, each test in a small sect of its own that runs on
 * simulated time. A test usually queues a job or sets a mood, lets the game run until the worker
 * holds his slot, and then reads the slot, the job and the disciple's record. Traits are mostly
 * switched off, so that rates can be compared with exact numbers. Where a training platform or a
 * watchtower is needed, a minimal building made here stands in for it and is put up already
 * finished.
 */
#include "battle/character.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "engine/draw/renderer.h"
#include "world/map/main_map.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/units/body_kinds.h"
#include "world/work/daily_nodes.h"
#include "world/work/worker.h"

namespace {

// Holding the slot is not enough, since it is already his while he walks there; the job itself
// must have begun. Only slot 0 is looked at, so a worker at a second slot would not count.
bool StartsWork(GrownSect& game, const Worker* worker, const Building* at) {
  return game.until([&] { return at->WorkerOf(0) == worker && worker->workerAI->doingJob; }, 60);
}

// The least that a training platform and a watchtower are.
class Post : public Building, public TrainingWork, public GuardWork {
  CLASS(Post, Building)
 public:
  int loot = 0;
  // Sixty a minute is one point a second, which lets the training test compare points with seconds
  // directly.
  int ExpPerMinute() override { return 60; }
  void AddDropItem(const ItemSO*, int count) override { loot += count; }
  // The name decides: 修炼台 gets one training slot, and any other name two watch slots. Each slot
  // takes the object twice, once as the building and once as the work it offers.
  void InitWorkSpace() override {
    if (buildName() == "修炼台")
      return SetWorkingSpaces({std::make_shared<TraningPlatformWorkingBuildingSpace>(*this, *this)});
    SetWorkingSpaces({std::make_shared<WatchtowerWorkingSpace>(*this, *this),
                      std::make_shared<WatchtowerWorkingSpace>(*this, *this)});
  }
};
REFLECT(Post) {}

// Puts the post up finished, beside the gate, so no disciple has to build it. Its start is run at
// once, because callers use the slots right after this returns, before another frame has passed.
Post* Erect(const std::string& name) {
  Object* object = Object::create(name);
  Object::create("root", object)->add<SortingGroup>();
  Post* post = object->add<Post>();
  post->workerHumanAnim = "daiji";
  const Vec3 where = Player::singleton()->GatePosition() + Vec3{-1, 1};
  BuildManager::singleton()->SetBuilding(*post, BuildingESData::Finished(name, where, false))->StartNow();
  return post;
}

}  // namespace

TEST(Work, AnIdleDiscipleClearsRubble) {
  GrownSect game({.disciples = 1, .traits = false});
  auto* rubble = static_cast<AbandonedBuilding*>(game.Build("清除小石头"));
  game.run(5);
  EXPECT_TRUE(rubble->workingSpaces.empty()) << "not paid for";

  rubble->StartBuild(true);
  ASSERT_TRUE(StartsWork(game, game.WorkerOf(0), rubble));
  EXPECT_EQ(game.WorkerOf(0)->workerAI->WorkingStateMsg, "认真工作中...");
  // The clock starts when the work begins, not when it is paid for, so the walk there does not
  // count towards the building time.
  const double begun = Time::game();
  ASSERT_TRUE(game.until([&] { return rubble->IsBuildOK(); }, 60));
  EXPECT_NEAR(Time::game() - begun, rubble->needBuildTime(), 0.1);
  // He gets a moment more to let go. The slot itself stays in the list after the work is done;
  // only its worker is gone.
  game.run(0.1);
  EXPECT_TRUE(rubble->workingSpaces[0]->NotWorker());
}

TEST(Work, AFasterWorkerStepsMoreOftenNotFurther) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false});
  CharacterData& disciple = *game.Disciple(0)->characterData();
  // At 1.25 a step comes every 1 / 1.25 = 0.8 s. After 0.7 s there is none, after 0.9 s one, and
  // after 8.2 s ten, as 8.2 / 0.8 = 10.25. Each step still adds exactly 1 to the job's timer.
  disciple.SetPropertyBaseValue(PropertyType::生产速度, 1.25f);
  Factory& tree = *game.Find<Factory>("灵树");
  Queue(tree, 1);
  ASSERT_TRUE(StartsWork(game, game.WorkerOf(0), &tree));
  const float mood = disciple.Mood;

  game.run(0.7);
  EXPECT_EQ(tree.HasJob()->doWorkTimer(), 0);
  game.run(0.2);
  EXPECT_EQ(tree.HasJob()->doWorkTimer(), 1);
  game.run(7.3, 0.1);  // the length of frames does not matter
  EXPECT_EQ(tree.HasJob()->doWorkTimer(), 10);
  // Ten steps of 0.8 s are 8 s of work, and that is the mood to be paid: speed does not make a
  // second dearer.
  EXPECT_NEAR(mood - disciple.Mood, 8 * GameConfig::gameConfigSo().角色工作时消耗心情的速度, 0.02);

  // With infinite speed a step would last 1 / infinity = 0 s; the rate has to fall back to 1
  // instead.
  disciple.SetPropertyBaseValue(PropertyType::生产速度, INFINITY);
  EXPECT_EQ(game.WorkerOf(0)->WorkRate(*tree.workingSpaces[0]), 1);
}

TEST(Work, TheCalmestLoseNoMoodByItButGainNoneEither) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false});
  CharacterData& disciple = *game.Disciple(0)->characterData();
  disciple.personalities = {"三百年不急", "心如止水"};
  // The personalities were written straight into the record, so the offsets that follow from them
  // have to be worked out again before he starts.
  disciple.ReloadTalentAndPersonalityOffset();
  Queue(*game.Find<Factory>("灵树"), 1);
  ASSERT_TRUE(StartsWork(game, game.WorkerOf(0), game.Find("灵树")));
  // The comparison is exact, so even a tiny loss in these five seconds would fail.
  game.run(5);
  EXPECT_EQ(disciple.Mood, 100);
}

TEST(Work, TimeAwayPaysOnlyForWhatTheJobsTook) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false});
  Factory& tree = *game.Find<Factory>("灵树");
  Queue(tree, 2);
  ASSERT_TRUE(StartsWork(game, game.WorkerOf(0), &tree));
  // Taken before the time away, since afterwards there is no job left to ask. Both queued jobs are
  // alike, hence twice the time of the first.
  const float needed = 2 * tree.HasJob()->workMaxTime;
  const CharacterData& disciple = *game.Disciple(0)->characterData();

  game.away(3600);
  EXPECT_FALSE(tree.HasJob());
  // Experience is due for the seconds that the two jobs needed and not for the whole 3600 that he
  // was away.
  EXPECT_NEAR(disciple.stage.exp, needed * GameConfig::gameConfigSo().角色工作时经验获取速度, 1);
  EXPECT_NEAR(disciple.Mood, 100, 0.1);
}

TEST(Work, TheNearestSlotIsTakenAndEachByOne) {
  GrownSect game({.buildings = {"灵树", "灵树", "灵树"}, .disciples = 2, .traits = false});
  const auto trees = *BuildManager::singleton()->FindBuild("灵树");
  for (Building* tree : trees) Queue(static_cast<Factory&>(*tree), 4);
  // All three trees have jobs, so nothing but the distance sets them apart. He is put where the
  // way to the third one starts, and the search, made without a lock, must name that tree's slot.
  game.Disciple(0)->object().setPosition(trees[2]->WorkWayStartWorldPos(nullptr));
  EXPECT_EQ(DefaultBuildingWorkAINode::FindBuildingWorkSpace({"灵树"}, nullptr, game.WorkerOf(0)),
            trees[2]->workingSpaces[0].get());

  game.run(20);
  ASSERT_TRUE(game.WorkerOf(0)->workingSpace() && game.WorkerOf(1)->workingSpace());
  EXPECT_NE(game.WorkerOf(0)->workingSpace(), game.WorkerOf(1)->workingSpace());
}

TEST(Work, DisciplesTakeTurnsAtTheOneSearchOfAFrame) {
  GrownSect game({.disciples = 5, .traits = false});
  game.run(1);
  const double now = Time::game();
  for (int i = 0; i < 5; ++i) {
    // Everybody is taken off his work and his countdown is run out, so all five want to search in
    // the very next frame.
    game.WorkerOf(i)->ExitWork();
    game.WorkerOf(i)->workerAI->findWork.CountDownOverRightNow();
  }
  for (int frame = 1; frame <= 5; ++frame) {
    game.frame();
    int searched = 0;
    for (int i = 0; i < 5; ++i) {
      Countdown& search = game.WorkerOf(i)->workerAI->findWork;
      // A flush later than the starting time means that he has had a turn. The count includes
      // those of earlier frames, so it must be 1, 2, 3, 4, 5: one new searcher in each frame, and
      // nobody twice before the last has had his first, although those who are through ask again
      // at once.
      if (search.lastFlushTime <= now) continue;
      ++searched;
      game.WorkerOf(i)->ExitWork();  // he found nothing, and asks again at once
      search.interval = 0;
    }
    EXPECT_EQ(searched, frame);
  }
}

TEST(Work, AWorkerShowsInFrontOfHisBuildingUnlessFarBehind) {
  GrownSect game({.buildings = {"灵树"}});
  Building& tree = *game.Find("灵树");
  tree.sortingGroup()->order = -20;
  // The building is at -20. At -18 he is in front already and keeps his order; at -20 and -29 he
  // is lifted to -19, just before it; at -30, ten behind, he is left where he is.
  for (auto [own, shown] : {std::pair{-18, -18}, {-20, -19}, {-29, -19}, {-30, -30}})
    EXPECT_EQ(tree.workingSpaces[0]->WorkerOrder(own), shown) << own;
}

TEST(Work, OnHisFirstWayToABuildingHeIsDrawnWhereHeWalks) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false});
  auto* tree = game.Find<Factory>("灵树");
  Queue(*tree);
  const Worker* worker = game.WorkerOf(0);
  // The slot is reserved while he is still under way, which is the state this test needs.
  ASSERT_TRUE(game.until([&] { return worker->WorkState() == WorkState::moving && tree->WorkerOf(0); }, 60));
  const SortingGroup& group = *worker->body->sortingGroup();
  // Five behind is within the range in which a worker at his slot is lifted in front of the
  // building. On the way there his own height on the map must decide alone.
  tree->sortingGroup()->order = group.order + 5;  // he passes behind it
  game.frame();
  EXPECT_EQ(group.order, GameConfig::OrderAt(group.object().position().y));
}

TEST(Meals, TheHungryComplainOrEatTheBestThereIs) {
  GrownSect game({.disciples = 1, .traits = false});
  CharacterData& disciple = *game.Disciple(0)->characterData();
  std::string said;
  EatNode::mOnComplain.add(game.Disciple(0), [&](Body*, std::string_view words) { said = words; });
  disciple.Mood = 10;
  // The words are kept from one step to the next, so the second wait ends only when the complaint
  // has really changed from the missing kitchen to the missing food.
  EXPECT_TRUE(game.until([&] { return said == "没有伙房, 要饿瘪啦!"; }, 30));
  game.Build("伙房");
  EXPECT_TRUE(game.until([&] { return said == "没吃的啦, 要饿瘪啦!"; }, 30));

  PlayerItemData::AddCount("米饭", 1);
  PlayerItemData::AddCount("面条", 1);
  ASSERT_TRUE(game.until([&] { return disciple.Mood > 30; }, 40));
  // The gain must be that of 面条, the better of the two dishes; the tolerance of 3 leaves room for
  // what mood changes meanwhile. One meal takes one portion, and the rice stays.
  EXPECT_NEAR(disciple.Mood, 10 + GameConfig::gameConfigSo().食物增加心情配表["面条"], 3);
  EXPECT_EQ(Held("面条"), 0);
  EXPECT_EQ(Held("米饭"), 1);
}

TEST(Locks, HoldThroughAnEmptyQueueAMealRestAndARestart) {
  GrownSect game({.buildings = {"灵树", "锻石场", "伙房"}, .disciples = 3, .items = {{"米饭", 1}}, .traits = false});
  // One round: a single job is queued, the locked disciple must be the one who takes it, and the
  // round ends when he has left the empty queue. The tree is looked up each time, because a
  // restart comes between two rounds.
  const auto comesBack = [&] {
    Factory& tree = *game.Find<Factory>("灵树");
    tree.TryHarvestAll();
    Queue(tree, 1);
    ASSERT_TRUE(StartsWork(game, game.WorkerOf(2), &tree));
    EXPECT_TRUE(game.WorkerOf(2)->IsThisLock(&tree));
    EXPECT_TRUE(tree.lockWorkData()->FirstIsLockWorker());
    ASSERT_TRUE(game.until([&] { return !tree.WorkerOf(0); }, 60));
  };
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(2)));
  comesBack();
  game.Disciple(2)->characterData()->Mood = 10;
  // The only portion in store is gone, so he has been to the meal and must now find his way back.
  ASSERT_TRUE(game.until([] { return Held("米饭") == 0; }, 60));
  comesBack();

  // The record is fetched first, since he goes to rest as a body but is called back by his record.
  // The lock has to outlast the change.
  const auto record = game.Disciple(2)->characterData();
  EXPECT_FALSE(CharacterEx::弟子是否可以遣返(*record));
  Player::singleton()->SetWorkActiveBodyToRelax(game.Disciple(2));
  Player::singleton()->SetRelaxBodyToWorkActive(record);
  EXPECT_TRUE(game.WorkerOf(2)->IsThisLock(game.Find("灵树")));
  comesBack();

  game.Restart();
  comesBack();
  Factory& quarry = *game.Find<Factory>("锻石场");
  Queue(quarry, 1);
  // The quarry has a job waiting, but the search is given his lock and must find nothing: a locked
  // disciple does not help out elsewhere.
  EXPECT_FALSE(DefaultBuildingWorkAINode::FindBuildingWorkSpace({"锻石场"}, game.WorkerOf(2)->workerAI->lockBuilding,
                                                                game.WorkerOf(2)));
}

TEST(Training, CountsSpeedTwiceAndGivesWayToRealWork) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 1, .traits = false});
  Post* platform = Erect("修炼台");
  Worker* worker = game.WorkerOf(0);
  CharacterData& disciple = *worker->body->characterData();
  disciple.talents = {"灵力丧失"};
  EXPECT_FALSE(platform->workingSpaces[0]->CanWork(worker));
  disciple.talents.clear();

  ASSERT_TRUE(StartsWork(game, worker, platform));
  game.run(3.5);
  EXPECT_NEAR(disciple.stage.exp, 3, 1);
  // Speed counts twice, so a speed of 2 gives a rate of 2 * 2 = 4.
  disciple.SetPropertyBaseValue(PropertyType::修炼速度, 2);
  EXPECT_FLOAT_EQ(worker->ExpRate(*platform->workingSpaces[0]), 4);

  // He is still training at this point; a queued job must draw him off the platform.
  Queue(*game.Find<Factory>("灵树"), 1);
  EXPECT_TRUE(StartsWork(game, worker, game.Find("灵树")));
}

TEST(Training, PassesToTheNextOneOnceAllIsLearned) {
  GrownSect game({.disciples = 2, .traits = false});
  Post* platform = Erect("修炼台");
  ASSERT_TRUE(game.until([&] { return platform->WorkerOf(0) && platform->WorkerOf(0)->workerAI->doingJob; }, 60));
  Worker* first = platform->WorkerOf(0);
  Stage& stage = first->body->characterData()->stage;
  // He is lifted to the top level of his stage first, because the experience that fills him up is
  // read for the level he then has.
  stage.AddLevel(stage.currentStageMaxLevel() - stage.level);
  stage.exp = stage.maxExp();
  EXPECT_TRUE(game.until([&] { return platform->WorkerOf(0) && platform->WorkerOf(0) != first; }, 60));
  platform->WorkerOf(0)->body->characterData()->talents = {"灵力丧失"};
  EXPECT_TRUE(game.until([&] { return !platform->WorkerOf(0); }, 60)) << "he can learn nothing, either";

  // The same disciple who left by himself, with nothing to learn, has to stay once he is assigned.
  ASSERT_TRUE(platform->Assign(0, *first));
  game.run(30);
  EXPECT_EQ(platform->WorkerOf(0), first) << "the player wants him there";
}

TEST(Watch, IsKeptByThoseLockedToItEachAtHisOwnPost) {
  GrownSect game({.disciples = 2, .traits = false});
  Post* tower = Erect("哨阁");
  game.run(10);
  // Nobody takes up a watch of his own accord, even with both posts free and nothing else to do.
  EXPECT_FALSE(tower->WorkerOf(0) || tower->WorkerOf(1));

  Worker* worker = game.WorkerOf(0);
  auto& post = static_cast<WatchtowerWorkingSpace&>(*tower->workingSpaces[1]);
  ASSERT_TRUE(tower->Assign(1, *worker));
  worker->body->characterData()->Mood = 0;
  game.run(10);
  const Ref<Worker> guard = post.watchtowerWorker;
  ASSERT_TRUE(guard) << "however tired";
  // The guard is a second worker on the same body, not the disciple's usual one.
  EXPECT_EQ(guard->body, worker->body);

  worker->body->characterData()->Mood = 100;
  worker->ExitWork();
  // The reference empties by itself when the guard's worker goes, so nothing stale is left after
  // he quits the post.
  EXPECT_FALSE(guard);
  ASSERT_TRUE(game.until([&] { return bool(post.watchtowerWorker); }, 30));
  // He was assigned to post 1 and must return to that one, although post 0 is free as well.
  EXPECT_FALSE(tower->WorkerOf(0));
  // His usual worker and the new guard: a third would mean that the one from his first watch was
  // left behind.
  EXPECT_EQ(worker->object().allBelow<Worker>().size(), 2u);

  // The boss is a copy made only for this kill, so the test destroys it itself. The kill is
  // reported through the guard's character, and the loot must reach the tower.
  Body* boss = clone(*PrefabManager::enemies["讨蜜黑熊王"]);
  ASSERT_TRUE(boss->IsAnyTypeBoss());
  worker->body->character()->mOnMakeKill(worker->body, boss);
  EXPECT_GT(tower->loot, 0);
  boss->object().destroy();
}
