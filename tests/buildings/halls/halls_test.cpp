/*
 * Plays each hall in a prepared sect: a test builds it, mans it or changes its save data, lets
 * time pass or restarts, and then checks pay, stock, events and what was saved. Upgrades run
 * through a construction site that replaces the building and is in turn replaced by the next
 * level, so pointers to the old building must be fetched again afterwards, as they must after a
 * restart. Much of the state sits in singletons and in shared save data, and several tests damage
 * that data on purpose to see it mended at the next start.
 */
#include "buildings/abandoned_building.h"
#include "buildings/auto_factory.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/building_events.h"
#include "buildings/halls/front_door.h"
#include "buildings/halls/ge_long.h"
#include "buildings/halls/sect_basilica.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "buildings/halls/trading.h"
#include "buildings/halls/training_platform.h"
#include "buildings/halls/travel.h"
#include "buildings/halls/warehouse.h"
#include "buildings/halls/watchtower.h"
#include "buildings/halls/xi_ge.h"
#include "buildings/land/game_block.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/played_sect.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/relation_system.h"
#include "engine/assets/resources.h"
#include "engine/base/random.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/figures/figure.h"
#include "engine/files/files.h"
#include "engine/particles/particles.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "notices/pass_tasks.h"
#include "notices/reward_notice.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "ui/hud/player_is_free.h"
#include "world/map/camera_manager.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

// Two disciples without a relation count as 0, so this cannot tell strangers from a pair whose
// favorability is 0.
float Affinity(const CharacterData& a, const CharacterData& b) {
  const RelationData* relation = RelationSystem::singleton()->TryGetRelationship(a.OnlyID, b.OnlyID);
  return relation ? relation->favorability : 0;
}

// Speeding up by the whole build time completes any site, however far it had come. The frame lets
// the site notice, and the callback then does what the player's tap would do.
void Finish(Driver& game, AbandonedBuilding& site) {
  site.SpeedUpBuilding(site.needBuildTime());
  game.frame();
  site.GetBuildOnClickCallback();
}

// Looks the site up by its name, so no other upgrade should be under way. The pointer passed in
// must not be used afterwards.
void Upgrade(GrownSect& game, Building* building) {
  Player::singleton()->LevelUpBuild(building);
  Finish(game, *game.Find<AbandonedBuilding>("建造中的建筑"));
}

TEST(Halls, AGhostIsNotTheBuilding) {
  GrownSect game;
  const Ref<GeLong> loft = GeLong::singleton();
  // The clones are never placed in the sect, so they must neither take over the loft's singleton
  // nor fill those of halls that were not built.
  for (const char* name : {"鸽笼", "交易阁", "委托板", "藏宝阁", "喜阁", "宗门大殿", "宗门守护石", "修炼台", "哨阁"})
    clone(*PrefabManager::buildings[name]);
  game.run(1.1);
  EXPECT_EQ(GeLong::singleton(), loft);
  EXPECT_FALSE(TradingPost::singleton() || TravelDoor::singleton() || XiGe::singleton());
}

TEST(Halls, AnUpgradeSendsNoVisitorAwayAndSwitchesNothingOn) {
  GrownSect game({.buildings = {"聚灵阵"}});
  // A value in the save data that the upgrade must carry over; it shows in the quality of the next
  // visitor drawn.
  GeLong::singleton()->esData->quality = 5;
  game.Find<AutoFactory>("聚灵阵")->SetActive(false);
  for (const char* name : {"鸽笼", "聚灵阵"}) Upgrade(game, game.Find(name));
  EXPECT_EQ(GeLong::singleton()->esData->needTime, 18 * 3600) << "its window promises the new interval";
  EXPECT_EQ(GeLong::singleton()->DrawHuman().first->角色的品质, 角色品质::传奇);
  EXPECT_FALSE(game.Find<AutoFactory>("聚灵阵")->esData->自动生产);
}

TEST(FrontDoor, DisciplesClimbInWavesAndALatecomerInTheNextShow) {
  GrownSect game;
  FrontDoor& gate = *FrontDoor::singleton();
  // Creates a new disciple and enters him for the show; the returned body lets the test watch him.
  const auto queue = [&] {
    Body* body = BodyManager::GetPlayerHumanBody(BodyManager::CreateBodyCharacterData(), true);
    gate.加入弟子上山的演出(body);
    return body;
  };
  int climbing = 0, shows = 0;
  gate.当弟子上山.add(&gate, [&](Body*) { ++climbing; });
  gate.TempEventOn播放弟子上山演出.add(&gate, [&](const Bodies&) { ++shows; });
  Body* first = queue();
  for (int i = 0; i < 6; ++i) queue();
  gate.播放弟子上山演出();
  // Enters after the show has begun, so he has to wait for the next one.
  Body* late = queue();

  game.run(0.5);
  // Seven climb in waves of three, one second apart: 3 after 0.5 s, 6 after 1.5 s, 7 after 2.5 s.
  // The second 7 shows that the latecomer did not slip in as an eighth.
  for (int expected : {3, 6, 7, 7}) {
    EXPECT_EQ(climbing, expected);
    game.run(1);
  }
  EXPECT_FALSE(late->object().active());
  gate.播放弟子上山演出();
  game.run(0.1);
  EXPECT_TRUE(late->object().active());
  EXPECT_EQ(shows, 1);
  EXPECT_TRUE(game.until([&] { return (first->footPosition() - gate.登山的终点[0]->position()).length() < 0.3f; }));
}

TEST(Loft, AVisitorWaitsAtFirstAndAfterEachInterval) {
  GrownSect game({.buildings = {{"鸽笼", 5}}, .halls = false});
  GeLong* loft = GeLong::singleton();
  game.run(1.1);
  EXPECT_TRUE(loft->任务完成气泡().active());
  const auto [disciple, body] = loft->DrawHuman();
  EXPECT_EQ(disciple->角色的品质, 角色品质::卓越);
  EXPECT_TRUE(body);
  EXPECT_FALSE(loft->任务完成气泡().active());

  game.Restart();
  loft = GeLong::singleton();
  // The interval at this level lies between 14300 and 14400 seconds, which is four hours, and it
  // begins when the first visitor was received. The restart in between must not lose it.
  game.away(14300);
  EXPECT_FALSE(loft->isComplete());
  game.away(100);
  ASSERT_TRUE(loft->isComplete());
  // Makes the sect full. The visitor brings no body then, yet his visit is used up and the
  // interval starts again.
  BodyManagerES::singleton()->esData().MaxBodyCount = 1;
  EXPECT_FALSE(loft->DrawHuman().second);  // even before his quality was drawn
  EXPECT_FALSE(loft->isComplete());
}

TEST(Loft, ATapOnItsBubbleEntersIt) {
  GrownSect game;
  GeLong& loft = *GeLong::singleton();
  const Building* entered = nullptr;
  BuildingEvents::entered.add(&loft, [&](Building& building) { entered = &building; });
  // The bubble can only be tapped on the screen, so the camera is led to the loft and given three
  // seconds to get there.
  CameraManager::singleton()->cameraFollowPoint->setPosition(loft.object().position());
  game.run(3);
  game.tap("鸽笼/任务完成气泡/Canvas/泡");
  EXPECT_EQ(entered, &loft);
}

TEST(SectHall, ShowsTheCountdownAndThenTheFinishedResearch) {
  GrownSect game;
  SectBasilica& hall = *SectBasilica::singleton();
  Object* page = Object::create("page");
  page->add<Canvas>();
  const Ref<Object> bubble = Resources::loadTemplate("Base/部件/BuildingTimerHintUnitUI")->clone(page);
  int finishedTree = -1;
  // The hall owns no hint of its own but asks for one through this event; here it gets the clone
  // from the test's page.
  SectBasilica::mOnAskTimerHint.add(&hall, [&](SectBasilica&) { return bubble.get(); });
  SectBasilica::mOnResearchDone.add(&hall,
                                    [&](SectBasilica&, const TechNodeData&) { finishedTree = hall._科技树类型; });

  SectBasilicaSystem& research = *SectBasilicaSystem::singleton();
  const auto node =
      research.GetTechNodeNodeData(科技树类型::弟子培养, research.SectBasilicaSo->弟子培养科技树->rootNode.nodeName);
  research.BuildingTechNode(*node, node->NeedTime());
  // Half the needed time puts the fill near 0.5. The tolerance leaves room for the second that
  // also runs by.
  research.CurrentBuildingTechTimeRight(node->NeedTime() / 2);
  game.run(1.1);
  EXPECT_TRUE(bubble->active());
  EXPECT_NEAR(bubble->find("building/amount")->get<Image>()->amount, 0.5f, 0.15f);
  EXPECT_EQ(finishedTree, -1);

  // The whole needed time on top of what has passed is enough in any case, and one frame later the
  // hint is hidden and the event has come.
  research.CurrentBuildingTechTimeRight(node->NeedTime());
  game.frame();
  EXPECT_FALSE(bubble->active());
  EXPECT_EQ(finishedTree, 1);
  // The page is still there, so the bubble can only vanish because the hall takes its hint down
  // when it is switched off.
  hall.object().setActive(false);
  EXPECT_FALSE(bubble);
}

TEST(GuardianStone, ItsRepairFoundsTheSectAndItsNextLevelBringsBuildings) {
  // A plain Driver and no GrownSect, because here the sect must not be founded yet.
  Driver game({.scene = "Main"});
  ASSERT_TRUE(game.until([] { return Player::singleton() && Player::singleton()->isPlayerStartEnd(); }, 30));
  // Takes the last building of that name. There must be one and it must be a site, or the access
  // or the cast fails.
  const auto site = [](const char* name) -> AbandonedBuilding& {
    return dynamic_cast<AbandonedBuilding&>(*BuildManager::singleton()->FindBuild(name)->back());
  };
  const auto openBlocks = [] {
    return std::ranges::count(GameBlockManager::singleton()->esData.blockDatas, GameBlockProcess::active,
                              &GameBlockData::process);
  };
  const KingdomMangerData& sect = KingdomManager::singleton()->kingdomMgrData;

  AbandonedBuilding& ruin = site("废弃的宗门守护石");
  EXPECT_EQ(ItemList(ruin.esdata->needItems), (ItemList{{"灵木", 3}, {"锻石", 3}}));
  ruin.BeginRepair();
  EXPECT_EQ(ruin.needBuildTime(), 300);
  Finish(game, ruin);
  game.run(1);
  EXPECT_EQ(sect.kingdomLevel, 1);
  EXPECT_EQ(sect.宗门繁荣度, 0);
  EXPECT_EQ(openBlocks(), 2);
  EXPECT_EQ(BuildESManager::singleton()->HasCount("灵树").buildingCount, 0);

  Player::singleton()->LevelUpBuild(SectGuardianStone::singleton());
  // While the site stands there is no stone at all, so code that runs during an upgrade has to
  // expect null.
  EXPECT_FALSE(SectGuardianStone::singleton());
  Finish(game, site("建造中的建筑"));
  EXPECT_EQ(sect.kingdomLevel, 2);
  EXPECT_EQ(sect.宗门繁荣度, 300000);
  EXPECT_TRUE(SectGuardianStone::singleton()->risingLights.at(0)->playing());
  EXPECT_EQ(BuildESManager::singleton()->HasCount("委托板").buildingCount, 1);
}

TEST(Trading, OrdersArePricedByLevelAndDay) {
  GrownSect game;
  const ItemSO goods;  // 100 stones, 10 reputation
  // Seven steps of a day meet each weekday once, so both the plain and the weekend price are
  // checked whatever day the test starts on.
  for (int day = 0; day < 7; ++day, NetworkTime::AddHour(24)) {
    for (auto [level, stones] : {std::pair{1, 100}, {3, 110}}) {
      const auto job = TradingSystem::RandomJob({&goods}, sharedRandom(), TradingJobProcess::ready, level);
      ASSERT_EQ(job->needItem.size(), 1u);
      // Three goods at level 3 make 3 * 110 = 330 stones, or 330 * 12 / 10 = 396 at the weekend.
      // The reputation is 33 on either day, as the weekend raises only the stones.
      const int sum = stones * job->needItem[0].count;
      EXPECT_EQ(job->灵石奖励, NetworkTime::IsWeekend() ? sum * 12 / 10 : sum);
      EXPECT_EQ(job->声望奖励, sum / 10);
    }
  }
  const auto research = SectBasilicaSystem::singleton()->交易阁订单灵石奖励.GetNewHandler();
  research->SetValue(0.5f);
  const auto job = TradingSystem::RandomJob({&goods}, sharedRandom(), TradingJobProcess::ready, 1);
  // The loop has turned the week once, so this is the starting weekday again, reckoned without the
  // weekend's surplus: 100 * 1.5 = 150 stones for each piece.
  EXPECT_EQ(job->灵石奖励, 150 * job->needItem[0].count);
}

TEST(Trading, AnOrderPaysOnceAndARejectedOneCoolsDown) {
  PlayedSect game({.level = 3, .buildings = {"灵树", {"交易阁", 2}}});
  TradingSystem* trading = TradingSystem::singleton();
  EXPECT_EQ(trading->esData->level, 2);
  const auto job = trading->esData->jobs[1];
  int plain = 0;
  for (const auto& need : job->needItem) plain += need.count * PlayerItemData::GetItemSO(need.itemName)->Price;
  EXPECT_GT(job->灵石奖励, plain);  // the first orders of a new level pay its bonus, too
  game.run(1.1);
  EXPECT_FALSE(TradingPost::singleton()->任务完成气泡().active());
  // Adds exactly what the order asks for; only then may the bubble announce that it can be filled.
  for (const auto& need : job->needItem) PlayerItemData::AddCount(need.itemName, need.count);
  game.run(1.1);
  EXPECT_TRUE(TradingPost::singleton()->任务完成气泡().active());

  const int before = Held("灵石");
  trading->CompleteTrading(*job);
  // The second call must do nothing, so the difference below is one reward and not two.
  trading->CompleteTrading(*job);
  EXPECT_EQ(Held("灵石") - before, job->灵石奖励);
  EXPECT_EQ(game.TakeReward(), "交易奖励");

  trading->FlushJob(2);
  // The save is damaged twice, by goods that do not exist and by a missing order. Loading has to
  // replace the one and fill the list up to four again.
  trading->esData->jobs[0]->needItem = {{"没有这个东西", 1}};
  trading->esData->jobs.pop_back();
  game.Restart();
  const auto& jobs = TradingSystem::singleton()->esData->jobs;
  ASSERT_EQ(jobs.size(), 4u);
  EXPECT_TRUE(PlayerItemData::HasItemSO(jobs[0]->needItem.at(0).itemName));
  // The rejected order rests for between 500 and 600 seconds, counted on across the restart.
  game.away(500);
  EXPECT_EQ(jobs[2]->process, TradingJobProcess::coolDown);
  game.away(100);
  EXPECT_EQ(jobs[2]->process, TradingJobProcess::ready);
}

TEST(Trading, ASectWithoutWorkshopsGetsNoFreeOrders) {
  GrownSect game({.level = 3, .buildings = {"交易阁"}});
  ASSERT_TRUE(PlayerItemData::获得玩家能够通过建筑生产的所有加工材料().empty());
  // An order that asks for nothing could be filled for free. With no workshop there are no
  // producible goods to draw from either, so loading must find something else to ask for.
  TradingSystem::singleton()->esData->jobs[0]->needItem.clear();
  game.Restart();
  ASSERT_FALSE(TradingSystem::singleton()->esData->jobs.empty());
  for (const auto& job : TradingSystem::singleton()->esData->jobs) {
    EXPECT_FALSE(job->needItem.empty());
    EXPECT_GT(job->灵石奖励, 0);
  }
}

TEST(GuardianStone, ItsNewLevelLightsTheArrowsThatWaitedForIt) {
  GrownSect game({.buildings = {"灵树"}});
  auto& tree = *game.Find<LevelledBuilding>("灵树");
  const BuildLevelConfig& next = *tree.NextLevel();
  // Without this the loop below would have nothing to raise, and the arrow would not be waiting
  // for the sect's rank.
  ASSERT_GT(next.kingdomRankLevel, 1);
  // The costs are paid for beforehand, so that only the missing rank can keep the arrow dark.
  for (const ItemWithCount& cost : next.buildNeedItem.itemso) PlayerItemData::AddCount(cost.item->Name, cost.count);
  game.run(0.1);
  EXPECT_FALSE(game.find("灵树/升级提示"));
  while (SectGuardianStone::singleton()->level() < next.kingdomRankLevel) Upgrade(game, SectGuardianStone::singleton());
  game.run(0.1);
  EXPECT_TRUE(game.find("灵树/升级提示"));
}

TEST(UpgradeArrow, HangsNoLowerOverANewLevel) {
  GrownSect game({.level = 9, .buildings = {"灵树"}});
  // Enough for this upgrade and the one after it, so that an arrow hangs there both before and
  // after.
  for (const char* name : {"灵石", "灵木", "锻石", "玄铁"}) PlayerItemData::AddCount(name, 90000);
  game.run(0.1);
  const float before = game.at("灵树/升级提示").position().y;
  Upgrade(game, game.Find("灵树"));
  game.run(1);
  EXPECT_NEAR(game.at("灵树/升级提示").position().y, before, 0.1);
}

TEST(GuardianStone, ItsFifthLevelShowsItsNextFormAlreadyWhileItWaitsForATap) {
  GrownSect game({.level = 4});
  Player::singleton()->LevelUpBuild(SectGuardianStone::singleton());
  auto& site = *game.Find<AbandonedBuilding>("建造中的建筑");
  site.SpeedUpBuilding(site.needBuildTime());
  game.frame();
  if (Looking()) game.run(4);
  Snapshot(game, "ghost");
  // Looks through the sprites below the building, so it holds for the site as well as for the
  // finished stone.
  const auto shows = [](const Building& building) {
    return std::ranges::any_of(building.object().allBelow<Sprite>(), [](const Sprite* part) {
      return part->picture == Resources::load<Picture>("buildings/宗门守护石_2");
    });
  };
  EXPECT_TRUE(shows(site));
  site.GetBuildOnClickCallback();
  game.frame();
  EXPECT_TRUE(shows(*SectGuardianStone::singleton()));
}

TEST(Travel, AFittingDiscipleCountsForMore) {
  PlayedSect game({.disciples = 1, .traits = false});
  CharacterData& disciple = *game.Disciple(0)->characterData();
  disciple.stage.stageNum = 境界::筑基期;
  disciple.灵根 = 灵根Type::火;
  // The plain points are the number of the disciple's own realm. A matching element against a
  // lower realm doubles them, and matching element and realm together give twenty times as many.
  const int plain = static_cast<int>(境界::筑基期);
  TravelJob job;
  for (const auto& [element, realm, points] : {std::tuple{灵根Type::水, 境界::炼气期, plain},
                                               {灵根Type::火, 境界::炼气期, 2 * plain},
                                               {灵根Type::火, 境界::筑基期, 20 * plain}}) {
    job.推荐灵根 = element, job.推荐境界 = realm;
    EXPECT_EQ(job.角色如果入队则提供大成功概率点数(disciple), points);
  }
}

TEST(Travel, TakesWholeSecondsHoweverQuick) {
  GrownSect game({.halls = false});
  // A shortening by such an odd fraction would leave fractions of a second if the time were not
  // rounded.
  SectBasilicaSystem::singleton()->委托时间缩短.GetNewHandler()->SetValue(0.0123f);
  const float seconds = TravelESDataEx::RandomJob(sharedRandom())->NeedTime();
  EXPECT_EQ(seconds, std::floor(seconds));
}

TEST(Travel, TheHighestSectStillFindsWhatOnlyEasyCommissionsPay) {
  GrownSect game({.level = 20, .halls = false});
  // Gathers the rewards of a thousand random jobs, enough for rare ones to turn up, since a single
  // draw proves nothing.
  std::set<std::string> paid;
  for (int i = 0; i < 1000; ++i) {
    const auto job = TravelESDataEx::RandomJob(sharedRandom());
    for (const auto& reward : job->物品奖励) paid.insert(reward.itemName);
  }
  for (const char* item : {"普通孟婆汤", "五色灵木"}) EXPECT_TRUE(paid.contains(item)) << item;
}

TEST(Travel, ASquadLeavesAndComesBackWithDoublePay) {
  PlayedSect game({.level = 2, .buildings = {"委托板"}, .disciples = 2, .traits = false});
  TravelSystem& travel = *TravelSystem::singleton();
  // A copy of the list keeps the old jobs alive. The reference job still points into it after the
  // slot has been given a new one.
  const auto before = travel.esData->jobs;
  TravelJob& job = *before[1];
  EXPECT_EQ(job.NeedTime(), job.needTimeHalfHour * 1800);
  const std::vector squad{game.Disciple(0)->characterData(), game.Disciple(1)->characterData()};
  for (const auto& disciple : squad) {
    job.bodyIDs.push_back(disciple->OnlyID);
    Player::singleton()->SetBodyToTravel(disciple, true);
  }
  // Just as many points as are needed make the great success certain, and with it the double pay
  // checked below.
  job.大成功概率点数 = job.大成功所需点数;
  game.run(3, 0.1);
  travel.TravelStart(job);
  game.run(2, 0.1);
  travel.Save();
  // timeRight counts upwards: about 2 after two seconds of travel, and still 0 further down for a
  // job that never started.
  EXPECT_NEAR(job.timeRight, 2, 0.2);
  EXPECT_FALSE(travel.TryReroll(1));

  game.away(job.NeedTime());
  game.run(1.1);
  EXPECT_TRUE(TravelDoor::singleton()->任务完成气泡().active());
  EXPECT_EQ(before[0]->timeRight, 0);
  // The expected growth is reckoned on a copy taken before the pay. The experience is added once,
  // for only the stones are doubled.
  Stage taught = squad[0]->stage;
  taught.AddExp(job.修为点数奖励, false);
  const int stones = Held("灵石");
  ItemList told;
  OnRewardGranted.add(&game, [&told](const std::string&, const ItemList& pay) { told = pay; });
  travel.TravelCompleteAndGetReward(job);
  // A second completion must pay nothing, or the stones would come to four times the reward.
  travel.TravelCompleteAndGetReward(job);
  EXPECT_EQ(Held("灵石") - stones, 2 * job.灵石奖励);
  EXPECT_EQ(told.CountOf("修为"), job.修为点数奖励) << "what each of them gains";
  EXPECT_EQ(std::pair(squad[0]->stage.level, squad[0]->stage.exp), std::pair(taught.level, taught.exp));
  EXPECT_TRUE(BodyManager::FindPlayerBody(squad[1]->OnlyID));
  EXPECT_FLOAT_EQ(Affinity(*squad[0], *squad[1]), RelationSystem::GetRelationshipSpeed(*squad[1], *squad[0]));
  EXPECT_EQ(game.TakeReward(), "委托大成功");
  EXPECT_EQ(travel.esData->jobs[0], before[0]);
  EXPECT_EQ(travel.esData->jobs[1]->process, TravelJobProcess::wait);

  // A slot allows three rerolls and refuses the fourth. The other slot keeps its own count, and it
  // is open again now that its squad is back.
  for (bool allowed : {true, true, true, false}) EXPECT_EQ(travel.TryReroll(0), allowed);
  EXPECT_TRUE(travel.TryReroll(1));
}

TEST(TrainingPlatform, TrainsAndFillsItsStoreAndAnUpgradeLosesNothing) {
  GrownSect game({.level = 3, .buildings = {"修炼台"}, .disciples = 1, .traits = false});
  auto* platform = game.Find<TrainingPlatform>("修炼台");
  Body* trainee = game.Disciple(0);
  ASSERT_TRUE(platform->Assign(0, *game.WorkerOf(0)));
  EXPECT_EQ(platform->worker.get(), game.WorkerOf(0));
  const Vec3 seat = platform->WorkWayEndWorldPos(nullptr);
  const auto floatsAt = [&](float height) {
    return game.until([&] { return (trainee->footPosition() - seat - Vec3(0, height)).length() < 0.005f; }, 30);
  };
  // Evaluated from left to right, so he has to rise above the seat, sink onto it and rise again.
  EXPECT_TRUE(floatsAt(0.1f) && floatsAt(0) && floatsAt(0.1f));

  game.away(5 * 3600);
  EXPECT_EQ(platform->esData->生产数量, 200);
  EXPECT_GT(trainee->characterData()->stage.level, 1);
  const int before = Held("低级修为丹");
  Upgrade(game, platform);
  // The store held 200 pills when the upgrade began; they must reach the stock and not vanish with
  // the old building.
  EXPECT_EQ(Held("低级修为丹") - before, 200);
}

TEST(Warehouse, BoughtSlotsOutlastAnUpgradeAndEndAtSix) {
  GrownSect game({.level = 3});
  PlayerItemData::AddBagSlotMaxNum(50);  // an upgrade could once pay twice
  // Read after the 50 slots above were added, so the 50 expected later is what the upgrade itself
  // pays, once.
  const int slots = PlayerItemData::MaxBagSlot();
  for (int i = 0; i < 3; ++i) Warehouse::singleton()->AddSlotLevel();
  Upgrade(game, Warehouse::singleton());
  game.Restart();
  EXPECT_EQ(Warehouse::singleton()->esData->slotAddLevel, 3);
  EXPECT_EQ(PlayerItemData::MaxBagSlot() - slots, 60 + 50);
  // With the three from before this makes eight calls, but only six count: 6 * 20 = 120.
  for (int i = 0; i < 5; ++i) Warehouse::singleton()->AddSlotLevel();
  EXPECT_EQ(PlayerItemData::MaxBagSlot() - slots, 120 + 50);
}

TEST(Warehouse, AfterALostLayoutItIsAsLargeAsItsBag) {
  GrownSect game({.level = 4});
  Upgrade(game, Warehouse::singleton());
  for (int i = 0; i < 3; ++i) Warehouse::singleton()->AddSlotLevel();
  game.run(1.1);
  // The layout is lost but the bag remains. Its 50 + 2 * 50 + 3 * 20 = 210 slots must lead back to
  // level 2 with three extensions.
  Files::remove(BuildESManager::ESFileName);
  game.KillOnceSaved();
  game.frame();
  EXPECT_EQ(Warehouse::singleton()->level(), 2);
  EXPECT_EQ(Warehouse::singleton()->esData->slotAddLevel, 3);
  EXPECT_EQ(PlayerItemData::MaxBagSlot(), 50 + 2 * 50 + 3 * 20);
}

TEST(Warehouse, AnUpgradeBringsALostBagBack) {
  GrownSect game({.level = 4});
  Warehouse::singleton()->AddSlotLevel();
  Player::singleton()->LevelUpBuild(Warehouse::singleton().get());
  game.run(1.1);
  // The other way round: the bag is lost while the site stands. Finishing it works the size out
  // from level and extensions, 50 + 100 + 20 = 170, instead of adding to what is there.
  Files::remove("PlayerItemESDataLocal.es3");
  game.KillOnceSaved();
  game.frame();
  Finish(game, *game.Find<AbandonedBuilding>("建造中的建筑"));
  EXPECT_EQ(PlayerItemData::MaxBagSlot(), 50 + 2 * 50 + 20);
}

TEST(Watchtower, KeepsItsSentriesAndTheLootThatTheBagRefuses) {
  GrownSect game({.level = 6, .buildings = {{"哨阁", 2}}, .disciples = 3, .traits = false});
  auto* tower = game.Find<Watchtower>("哨阁");
  // A tower of level 2 has two posts, so the third sentry is turned away.
  for (int post : {0, 1, 2}) EXPECT_EQ(tower->Assign(post, *game.WorkerOf(post)), post < 2);
  for (const char* name : {"灵木", "锻石", "灵木"}) tower->AddDropItem(PlayerItemData::GetItemSO(name), 2);
  game.Restart();
  tower = game.Find<Watchtower>("哨阁");
  EXPECT_TRUE(tower->HasBody(game.Disciple(1)));
  EXPECT_FALSE(tower->HasBody(game.Disciple(2)));

  PlayerItemData::FlushItemBag();
  // Leaves exactly one free slot: with 10 used of 60 it adds 10 + 1 - 60 = -49, and 11 remain. The
  // first kind of loot then fits and the second stays in the tower.
  PlayerItemData::AddBagSlotMaxNum(PlayerItemData::slotUseNum() + 1 - PlayerItemData::MaxBagSlot());
  EXPECT_FALSE(tower->ReadyForUpgrade());
  EXPECT_TRUE(game.until([] { return Says("仓库已满，产物收不进来，无法升级"); }));
  EXPECT_EQ(Held("灵木"), 4);
  EXPECT_EQ(tower->esData->dropItems.Keys(), std::vector<std::string>{"锻石"});

  int counted = 0;
  const EventToken heard = PassTasks::mOnTask.add(unowned, [&](TXZTaskType, std::string_view, int) { ++counted; });
  for (int taps = 0; taps < 3; ++taps) tower->TryHarvestAll();
  // The listener has no owner and refers to a local variable, so it is taken off by hand before
  // the test ends.
  PassTasks::mOnTask.remove(heard);
  EXPECT_EQ(counted, 0) << "nothing was collected";
}

TEST(Watchtower, SentriesGrowCloserWhileTheGameIsClosed) {
  GrownSect game({.level = 6, .buildings = {{"哨阁", 3}}, .disciples = 3, .traits = false});
  Building* tower = game.Find("哨阁");
  for (int post : {0, 1, 2}) tower->Assign(post, *game.WorkerOf(post));
  // This pair has a relation that must not grow at the post, which is why its affinity is expected
  // to stay 0.
  RelationSystem::singleton()->SetRelationType(game.Disciple(0)->OnlyID(), game.Disciple(2)->OnlyID(), 0,
                                               RelationType::前任_藕断丝连);
  // Ticks are 100 nanoseconds, so 10,000,000 make a second. The save is dated back 3610 seconds,
  // which is worth three steps of affinity below.
  tower->saveComponent()->lastSaveTicks -= int64_t{3610} * 10'000'000;
  ESMonoSaveManager::SaveData("Building", tower->OnlyIDStr(),
                              std::make_shared<WatchtowerItemData>(*static_cast<Watchtower*>(tower)->esData));
  tower->activeSave = false;  // or quitting would stamp it anew

  game.restart("Main");  // the first time he quits before the sect has loaded
  ASSERT_TRUE(game.until([] { return BuildManager::First("哨阁") && BuildManager::First("哨阁")->saveComponent(); }));
  // The second start must find the same three steps: time away is credited once and not again with
  // each load.
  for (int starts = 0; starts < 2; ++starts) {
    game.Restart();
    const auto sentry = [&](int i) -> const CharacterData& { return *game.Disciple(i)->characterData(); };
    EXPECT_FLOAT_EQ(Affinity(sentry(0), sentry(1)), 3 * RelationSystem::GetRelationshipSpeed(sentry(0), sentry(1)));
    EXPECT_EQ(Affinity(sentry(0), sentry(2)), 0);
  }
}

TEST(Wedding, IsAShowThatGivesTheCameraBack) {
  GrownSect game({.level = 5, .buildings = {"喜阁"}, .disciples = 2});
  XiGe& hall = *XiGe::singleton();
  const CharacterData &left = *game.Disciple(0)->characterData(), &right = *game.Disciple(1)->characterData();
  const std::string clothes = left.skinData.humanSkinData.clothes;
  game.run(1);  // they have faded in
  hall.Marriage(left, right);
  EXPECT_TRUE(RelationSystem::singleton()->HasRelationship(left.OnlyID, right.OnlyID, RelationType::伴侣));
  // A copy of the references, which turn false one by one even if the hall clears its own list.
  const Bodies figures = hall.bodys;
  const Figure& groom = *game.Disciple(0)->getBelow<Figure>();
  game.run(5);
  // The show uses figures of its own, so the real disciple is made transparent until it is over.
  EXPECT_EQ(groom.color.a, 0) << "he is seen twice";
  EXPECT_FALSE(CameraManager::singleton()->CanDragCamera);
  EXPECT_FALSE(PlayerIsFree());
  EXPECT_TRUE(figures[0]->characterData()->skinData.Visible().clothes.ends_with("_1_1_xifu"));
  // The wedding clothes belong to the figure alone; the disciple's saved outfit must stay as it
  // was.
  EXPECT_EQ(left.skinData.humanSkinData.clothes, clothes);
  EXPECT_TRUE(game.until([&] { return !figures[0] && !figures[1]; }, 20));
  EXPECT_EQ(groom.color.a, 1);
  EXPECT_TRUE(PlayerIsFree());
  EXPECT_TRUE(CameraManager::singleton()->CanDragCamera);

  hall.Marriage(left, right);
  game.run(1);
  // The hall goes down in the middle of the show, so the camera must be freed on its removal and
  // not only at the regular end.
  hall.DestroySelf(false);
  EXPECT_TRUE(CameraManager::singleton()->CanDragCamera);
}

TEST(Wedding, MayBeLeftInItsMiddle) {
  GrownSect game({.level = 5, .buildings = {"喜阁"}, .disciples = 2});
  XiGe::singleton()->Marriage(*game.Disciple(0)->characterData(), *game.Disciple(1)->characterData());
  game.run(1);
  // Entering the main scene anew makes a new hall, hence the singleton is asked for again below.
  // Neither figures nor the locked camera may carry over.
  game.EnterMain();
  game.run(1);
  EXPECT_TRUE(XiGe::singleton()->bodys.empty());
  EXPECT_TRUE(CameraManager::singleton()->CanDragCamera);
}

}  // namespace
