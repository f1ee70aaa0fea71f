/*
 * Plays through the sect's life across restarts: laying it out, upgrading and moving buildings,
 * and sending disciples away and back. The pattern is to change something through Player or a
 * manager, restart or leave the scene, and look at what was loaded. A restart replaces the scene's
 * objects, so buildings and disciples are looked up again afterwards, while records and ids are
 * kept in the test. The roster tests check the lists of BodyManagerES, which hold records even
 * where no unit stands for them.
 */
#include "world/player.h"

#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "buildings/land/game_block.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/run/app.h"
#include "engine/world/scenes.h"
#include "notices/action_handler.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "world/map/b_grid_es_manager.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

// FindBuild gives null for a name it does not have, which counts as none standing.
size_t Standing(std::string_view name) {
  const auto* all = BuildManager::singleton()->FindBuild(name);
  return all ? all->size() : 0;
}

float FromGate(const Body* body) { return (body->footPosition() - Player::singleton()->GatePosition()).length(); }

}  // namespace

TEST(Player, LaysOutANewSectOnce) {
  Driver game({.scene = "Main"});
  // The first visit lays out the sect and the second loads it. Laying it out twice would give more
  // buildings than AutoBuild lists.
  for (int visit = 0; visit < 2; ++visit) {
    int ends = 0;
    // Called when the buildings stand but the start is not yet marked as over, and once per visit.
    Player::singleton()->playerLoadingEnd.add(Player::singleton(), [&] {
      ++ends;
      EXPECT_FALSE(Player::singleton()->isPlayerStartEnd());
      EXPECT_EQ(BuildManager::singleton()->All().size(), AutoBuild::singleton()->datas.size());
    });
    ASSERT_TRUE(game.until([] { return Player::singleton()->isPlayerStartEnd(); }));
    EXPECT_FALSE(MainMap::singleton()->允许调用刷新地块);
    // Refreshing the ground stays forbidden for about five seconds after the start.
    game.run(5.1);
    EXPECT_TRUE(MainMap::singleton()->允许调用刷新地块);
    EXPECT_EQ(ends, 1);
    game.restart("Main");
  }
}

TEST(Player, HalfASectOpensToTheEyeAndReplacesNothing) {
  GrownSect game;
  game.expectError("loading the sect");
  game.restart("Main");
  game.frame();
  // Taken away after the first frame, while the sect is still loading, so that loading breaks off
  // halfway.
  AutoBuild::singleton()->destroy();
  EXPECT_TRUE(game.until([&] { return !game.find("加载中"); })) << "the curtain";
  EXPECT_FALSE(App::hurries());
  EXPECT_TRUE(game.until([] { return Says("存档无法读取，本次进度不会保存，请重启游戏"); }));
  // After a failed load nothing may be written, or half a sect would replace the whole one on
  // disk.
  PlayerData::ES3Save("Half", 1);
  game.Restart();
  EXPECT_FALSE(PlayerData::ES3KeyExists("Half"));
}

TEST(Player, AnUpgradeGoesThroughASiteThatDisciplesFinish) {
  GrownSect game({.level = 2, .buildings = {"灵树"}, .disciples = 1, .traits = false});
  Player& player = *Player::singleton();
  Factory* tree = game.Find<Factory>("灵树");
  // Copied, because the tree is gone by the time the numbers are needed again.
  const BuildLevelConfig next = *tree->NextLevel();
  // CheckCanLevelUp asks about the rank of the sect, and CanLevelUp about the materials as well.
  // The test meets the two conditions one after the other.
  EXPECT_FALSE(player.CheckCanLevelUp(tree));
  KingdomManager::singleton()->BuildComplete(next.kingdomRankLevel);
  EXPECT_TRUE(player.CheckCanLevelUp(tree));
  EXPECT_FALSE(player.CanLevelUp(tree));
  for (const ItemWithCount& cost : next.buildNeedItem.itemso) PlayerItemData::AddCount(cost.item->Name, cost.count);
  EXPECT_TRUE(player.CanLevelUp(tree));

  // Two calls in a row, as from a double click, must leave one site.
  for (int call = 0; call < 2; ++call) player.LevelUpBuild(tree);
  EXPECT_EQ(Standing("灵树"), 0u);
  EXPECT_EQ(Standing("建造中的建筑"), 1u);
  // Waits until the work has begun, so that the restart falls in the middle of it.
  EXPECT_TRUE(game.until([&] { return game.Find<AbandonedBuilding>("建造中的建筑")->buildTimer() > 0; }, 40));
  game.Restart();
  // The site from before the restart no longer exists.
  auto* site = game.Find<AbandonedBuilding>("建造中的建筑");
  ASSERT_TRUE(site);
  // The added 30 seconds leave time for the disciple to come back to the site.
  game.run(next.buildNeedItem.buildNeedTime + 30, 0.1);
  ASSERT_TRUE(site->IsBuildOK());

  std::vector<std::string> heard;
  for (ActionEnum action : {ActionEnum::建筑完成, ActionEnum::建筑升级})
    ActionHandler::RegisterAction(action, Player::singleton(), [&heard, action](const ActionArgs& args) {
      heard.push_back(format("{0} {1} {2}", action, *args.Get<std::string>(0), *args.Get<int>(1)));
    });
  // The finished site turns into the building only on this click, and both actions are told then,
  // completion first.
  site->GetBuildOnClickCallback();
  EXPECT_EQ(heard, (std::vector<std::string>{"建筑完成 灵树 2", "建筑升级 灵树 2"}));
  game.Restart();
  EXPECT_EQ(Standing("建造中的建筑"), 0u);
  EXPECT_EQ(game.Find("灵树")->level(), 2);
}

TEST(Player, TheGuardianStoneWaitsForTheMissionsOfItsLevel) {
  GrownSect game({.level = 2, .missions = true});
  auto* stone = game.Find<LevelledBuilding>("宗门守护石");
  ASSERT_TRUE(stone);
  for (const ItemWithCount& cost : stone->NextLevel()->buildNeedItem.itemso)
    PlayerItemData::AddCount(cost.item->Name, cost.count);
  // Rank and materials are in order here, so only the missions can make the next check refuse.
  EXPECT_TRUE(Player::singleton()->CheckCanLevelUp(stone));
  EXPECT_FALSE(Player::singleton()->CanLevelUp(stone));
  for (auto [name, mission] : KingdomManager::singleton()->archiveMissionActions)
    mission->SetCompleteNum(mission->needNum);
  EXPECT_TRUE(Player::singleton()->CanLevelUp(stone));
}

TEST(Player, MovesOnlyToFreeLandAndRemembersFloors) {
  GrownSect game({.buildings = {"灵树", "锻石场"}});
  Player& player = *Player::singleton();
  const Vec3 old = game.Find("灵树")->object().position(), taken = game.Find("锻石场")->object().position();
  // The place is occupied, so both building and moving there must be refused.
  EXPECT_FALSE(player.TrySetBuild(BuildingESData::Finished("灵树", taken, false), true, true));
  EXPECT_FALSE(player.MoveBuild(game.Find("灵树"), taken));
  ASSERT_TRUE(player.MoveBuild(game.Find("灵树"), GameBlockManager::singleton()->blocks[0]->object().position()));
  // The land it left can be walked on again.
  EXPECT_TRUE(MainMap::singleton()->GetPathOverlayTile(old)->canMove());
  const Vec3 now = game.Find("灵树")->object().position();

  const std::string floor = PrefabManager::buildWithTypeDicCache(BuildType::Ground).at(0);
  const IntVec2 cell = MainMap::singleton()->GetCellIndex(old, TilemapLayer::Ground2X2);
  const auto tile = [&] { return Map::GetTileBaseName(MainMap::singleton()->GetTile(TilemapLayer::Ground2X2, cell)); };
  const std::string grass = tile();
  player.SetTile(MainMap::singleton(), TilemapLayer::Ground2X2, floor, cell);
  const std::string laid = tile();
  // If the floor looked like the grass, the check after the restart would prove nothing.
  EXPECT_NE(laid, grass);

  // A cell far outside the map. Loading has to drop it and keep the floor laid above, hence a
  // count of 1 at the end.
  BGridESManager::singleton()->terrainsGround2X2.Set({1 << 30, 0, 0}, floor);  // as in a damaged file
  BGridESManager::singleton()->Save();

  game.Restart();
  EXPECT_EQ(Standing("灵树"), 1u);
  EXPECT_EQ(game.Find("灵树")->object().position(), now);
  EXPECT_EQ(tile(), laid);
  EXPECT_EQ(BGridESManager::singleton()->terrainsGround2X2.Count(), 1);
}

TEST(Player, WhoComesBackStandsAtTheGate) {
  GrownSect game({.disciples = 1});
  Player& player = *Player::singleton();
  const auto record = game.Disciple(0)->characterData();
  // Saves a place about 2.8 from the gate, so that a return to the saved place would show. The
  // disciple is looked up at each call because his unit is replaced in between.
  const auto wanderOff = [&] {
    game.Disciple(0)->object().setPosition(player.GatePosition() + Vec3{-2, 2});
    game.Disciple(0)->Save();
  };
  wanderOff();
  player.SetWorkActiveBodyToRelax(game.Disciple(0));
  // At rest he has a record but no unit.
  EXPECT_FALSE(BodyManager::FindPlayerBody(record->OnlyID));
  player.SetRelaxBodyToWorkActive(record);
  game.run(0.1);
  EXPECT_LT(FromGate(game.Disciple(0)), 0.01);

  wanderOff();
  player.SetBodyToTravel(record, true);
  EXPECT_TRUE(BodyManagerES::singleton()->IsTravelBody(record->OnlyID));
  player.SetTravelBodyToActiveOrRelax(record->OnlyID, true);
  game.run(0.1);
  EXPECT_LT(FromGate(game.Disciple(0)), 0.01);
  EXPECT_EQ(MainMap::singleton()->playerBody.size(), 1u);

  game.expectError("has a unit already");
  // A second unit for the same record is refused with an error and a null, and the map's count
  // stays at one.
  EXPECT_FALSE(BodyManager::singleton()->CreatePlayerBodyFromData(record, MainMap::singleton()));
  EXPECT_EQ(MainMap::singleton()->playerBody.size(), 1u);
}

TEST(Player, AFullSectKeepsNewcomersOutsideUntilSomebodyLeaves) {
  GrownSect game({.disciples = 9});
  Player& player = *Player::singleton();
  // Nine are there already, so this one takes the last place.
  const Body* tenth = BodyManager::GetPlayerHumanBody(BodyManager::CreateBodyCharacterData(), true);
  game.run(0.1);
  EXPECT_LT(FromGate(tenth), 0.01);

  const auto newcomer = BodyManager::CreateBodyCharacterData();
  const int64_t prosperity = KingdomManager::singleton()->kingdomMgrData.宗门繁荣度;
  EXPECT_FALSE(BodyManager::GetPlayerHumanBody(newcomer, true));
  // He gets no unit, yet his arrival still adds 10 to 宗门繁荣度.
  EXPECT_EQ(KingdomManager::singleton()->kingdomMgrData.宗门繁荣度, prosperity + 10);
  EXPECT_FALSE(player.SetOutsideBodyToActiveBody(newcomer));

  const auto leaver = game.Disciple(0)->characterData();
  // Makes sure that there is a saved unit, or its absence later would say nothing about the
  // removal.
  ASSERT_TRUE(ESMonoSaveManager::KeyExists("Body", toText(leaver->OnlyID)));
  player.RemoveBody(leaver, game.Disciple(0));
  EXPECT_TRUE(player.SetOutsideBodyToActiveBody(newcomer));
  game.Restart();
  EXPECT_FALSE(ESMonoSaveManager::KeyExists("Body", toText(leaver->OnlyID)));
  EXPECT_EQ(BodyManagerES::singleton()->ListOf(newcomer->OnlyID), BodyList::Worker);
  // One has left and the newcomer has his place.
  EXPECT_EQ(MainMap::singleton()->playerBody.size(), 10u);
}

TEST(Roster, OutlivesTheSceneAndForgetsTheDrum) {
  GrownSect game({.disciples = 2});
  const int64_t id = game.Disciple(0)->OnlyID();
  BodyManagerES::singleton()->drumClickData.SetCount(7);
  // A scene without the sect: the records stay within reach, but the drum's count starts again at
  // 0.
  Scenes::load("FigureGallery");
  game.run(0.1);
  EXPECT_EQ(BodyManagerES::singleton()->drumClickData.count(), 0);
  BodyManagerES::singleton()->GetCharacterData(id, false)->AwakeningLevel = 2;
  // No unit can be made here, but the record joins the roster, which gives the third unit on the
  // return to the main scene.
  EXPECT_FALSE(BodyManager::GetPlayerHumanBody(BodyManager::CreateBodyCharacterData(), false));

  game.EnterMain();
  EXPECT_EQ(game.Disciple(0)->characterData()->AwakeningLevel, 2);
  EXPECT_EQ(MainMap::singleton()->playerBody.size(), 3u);
}

TEST(Roster, AValueThatNamesNoListChangesNone) {
  GrownSect game({.disciples = 1, .halls = false});
  BodyManagerES& roster = *BodyManagerES::singleton();
  const auto stranger = BodyManager::CreateBodyCharacterData();
  // Values below and above the lists. Adding must not take the stranger in, and removing must not
  // lose the disciple.
  for (int value : {-1, 4, 1000}) {
    roster.AddCharacterData(stranger, static_cast<BodyList>(value), true);
    roster.RemoveCharacterData(*game.Disciple(0)->characterData(), static_cast<BodyList>(value), true);
  }
  EXPECT_EQ(roster.AllCharacterData(true), std::vector{game.Disciple(0)->characterData()});
}

TEST(Roster, KnowsWhoIsFreeOfAPost) {
  GrownSect game({.buildings = {"灵树"}, .disciples = 2, .halls = false});
  ASSERT_TRUE(game.Find("灵树")->Assign(0, *game.WorkerOf(0)));
  // The first disciple has the tree as his post, so only the second is left.
  EXPECT_EQ(BodyManagerES::NoLockWorkCharacters(BodyManagerES::singleton()->AllCharacterData(false)),
            std::vector{game.Disciple(1)->characterData()});
}
