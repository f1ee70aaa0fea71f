/*
 * Runs the game's main scene and checks its land: where one can walk and build, how laid floors
 * are saved and loaded, how growth gives way, and how far the camera goes. The tests change the
 * scene through its managers or by finger, let game time pass and then look again, because
 * loading, scenery and camera are given some frames to follow.
 */
#include "buildings/building.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "world/map/b_grid_es_manager.h"
#include "world/map/camera_manager.h"
#include "world/map/scenery.h"
#include "world/player.h"

namespace {

struct Sect {
  Driver game{{.scene = "Main"}};
  // Looked up anew each time, since a restart of the scene brings up another map.
  MainMap& map() { return *MainMap::singleton(); }
  std::string tile(IntVec2 cell) { return Map::GetTileBaseName(map().GetTile(TilemapLayer::Ground2X2, cell)); }
};

}  // namespace

TEST(Terrain, LaidFloorsComeBackWithTheSect) {
  Sect sect;
  BGridESManager* terrain = BGridESManager::singleton();
  terrain->SetTile(TilemapLayer::Ground2X2, {40, 30}, "青石地块");
  terrain->SetTile(TilemapLayer::Ground2X2, {41, 30}, "水面地块");
  terrain->SetTile(TilemapLayer::Ground2X2, {42, 30}, "没有这种砖");
  // A second floor on (40, 30) replaces the first but keeps its place as the first key, so four
  // calls leave three entries. The unknown name is stored as well.
  terrain->SetTile(TilemapLayer::Ground2X2, {40, 30}, "木板地块");
  sect.game.expectError("TODO");
  terrain->SetTile(TilemapLayer::GroundBase, {1, 1}, "青石地块");
  EXPECT_EQ(terrain->terrainsGround2X2.Count(), 3);
  EXPECT_EQ(terrain->terrainsGround2X2.KeyList()[0], IntVec3(40, 30, 0));
  terrain->Save();

  sect.game.restart("Main");
  EXPECT_EQ(sect.tile({40, 30}), "");
  terrain = BGridESManager::singleton();
  // Load starts before the prefabs are there and has to wait for them, because the saved names
  // cannot be turned into floors earlier.
  RoutineHandle loading = terrain->run(terrain->Load());
  EXPECT_TRUE(!PrefabManager::isLoadPrefab() && loading.running()) << "the floors are not known yet";
  sect.game.run(0.1);
  EXPECT_FALSE(loading.running());
  EXPECT_EQ(sect.tile({40, 30}), "木板地块");
  EXPECT_EQ(sect.tile({42, 30}), "");
  auto type = [&](IntVec2 cell) { return sect.map().GetPathOverlayTile(cell)->blockFlag().blockType; };
  EXPECT_EQ(type({80, 60}), BlockType::ground);
  // Floor cell (41, 30) covers these four base cells: twice the index, plus 0 or 1.
  for (IntVec2 cell : {IntVec2{82, 60}, {83, 60}, {82, 61}, {83, 61}}) EXPECT_EQ(type(cell), BlockType::water);
}

TEST(MainScene, ItsLandFitsTheGame) {
  Sect sect;
  sect.game.frame();
  auto flag = [&](IntVec2 cell) { return sect.map().GetPathOverlayTile(cell)->blockFlag(); };
  // The clearing is free for building, the road below the gate and the beasts' land are not, but all can be walked.
  for (int x = 70; x < 120; ++x)
    for (int y = 55; y <= 105; ++y) EXPECT_TRUE(flag({x, y}).canBuild && flag({x, y}).canMove()) << x << " " << y;
  for (IntVec2 cell : {IntVec2{95, 44}, {95, 20}, {134, 55}, {125, 78}, {40, 80}})
    EXPECT_TRUE(flag(cell).canMove() && !flag(cell).canBuild) << cell.x << " " << cell.y;
  EXPECT_FALSE(flag({36, 25}).canMove()) << "the lake";

  // Beasts can walk to the sect, visitors from the road too.
  sect.map().FirstFlashNativePath();
  for (IntVec2 from : {IntVec2{134, 55}, {95, 4}, {60, 41}}) {
    std::vector<Vec3> path;
    bool acrossBlocked = false;
    sect.map().FindPath(*sect.map().GetPathOverlayTile(from), *sect.map().GetPathOverlayTile(IntVec2{95, 76}), {}, path,
                        acrossBlocked, MoveType::走动);
    // Without a way on foot FindPath still fills the path, with a straight line over blocked land.
    // Points in the path prove nothing, so acrossBlocked is what counts.
    EXPECT_FALSE(acrossBlocked) << from.x << " " << from.y;
  }
}

TEST(MainScene, WildGrowthMakesWayForBuilding) {
  Sect sect;
  Object* tree = &sect.game.at("山水/野地").allBelow<Sprite>().back()->object();
  sect.game.run(0.5);
  EXPECT_TRUE(tree->active());
  IntVec2 cell = sect.map().GetCellIndex(tree->position(), TilemapLayer::GroundBase);
  EXPECT_FALSE(sect.map().canBuildTilemap->tile(cell));
  // Opens the land for building without putting a building there, so the tree has to react to the
  // land alone.
  sect.map().SetBlock(tree->position(), BlockType::ground, false, true);
  EXPECT_TRUE(sect.map().canBuildTilemap->tile(cell)) << "the hints know of the new land";
  sect.game.run(0.5);
  EXPECT_FALSE(tree->active());
}

TEST(MainScene, FlowersAndPavingGiveWayToWhatThePlayerLays) {
  GrownSect game({.halls = false});
  const auto first = [&](std::string_view picture) -> Object* {
    for (Sprite* thing : game.at("山水/花草").allBelow<Sprite>())
      if (thing->picture == Resources::load<Picture>(picture)) return &thing->object();
    // Throws instead of returning null, since the result is used below without a check.
    throw std::runtime_error("not in the clearing");
  };
  Object *bush = first("nature/花树_粉"), *round = first("scenery/坛");
  const auto build = [&](Object* thing) {
    return Player::singleton()->TrySetBuild(BuildingESData::Finished("石灯笼", thing->position(), false), false, false);
  };
  Building *lantern = build(bush), *other = build(round);
  ASSERT_TRUE(lantern && other);
  game.run(0.5);
  EXPECT_FALSE(bush->active()) << "people walk there, but it would grow through the lantern";
  EXPECT_TRUE(round->active()) << "buildings stand on it";
  // The bush was hidden and not destroyed, so its pointer still holds and it can come back.
  Player::singleton()->RemoveBuild(lantern);
  game.run(0.5);
  EXPECT_TRUE(bush->active());
  MainMap::singleton()->SetTile2x2({50, 38}, "木板地块");
  game.run(0.5);
  EXPECT_FALSE(round->active()) << "it would hide the planks near its rim";
}

TEST(MainScene, LandIsInSightFromEveryCorner) {
  Driver game({.scene = "Main", .screen = {1080, 2340}});
  CameraManager* view = CameraManager::singleton();
  for (Vec3 corner : {Vec3{-99, -99}, {99, -99}, {99, 99}, {-99, 99}}) {
    // The point is put far off the land; the camera has to stop where enough land remains visible.
    view->cameraFollowPoint->setPosition(corner);
    game.run(1);
    const Area shown = view->camera->view();
    int land = 0;
    // One look per half unit, so more than 20 hits mean about 5 square units of walkable land in
    // view.
    for (float x = shown.min.x; x < shown.max.x; x += 0.5f)
      for (float y = shown.min.y; y < shown.max.y; y += 0.5f)
        land += MainMap::singleton()->GetPathOverlayTile(Vec3{x, y})->blockFlag().canMove();
    EXPECT_GT(land, 20) << corner.x << " " << corner.y;
  }
}

TEST(MainScene, CanBeExploredToItsRimAndNotBeyond) {
  for (IntVec2 screen : {IntVec2{1080, 2340}, {1536, 2048}}) {
    GrownSect game({.halls = false, .screen = screen});  // in a new game the story would take the finger
    game.run(2, 0.1);
    CameraManager* view = CameraManager::singleton();
    const Area sky = view->targetSprite->bounds();
    const Vec2 size{static_cast<float>(screen.x), static_cast<float>(screen.y)};
    game.wheel(-100);
    game.run(0.4);
    EXPECT_EQ(view->orthographicSize(), view->OrthographicSizeMax);
    // Goes round the corners, changing one side at a time. A 0 ends the finger at 0.3 of the
    // screen and pulls the view towards the maximum; a 1 ends it at 0.7 and pulls towards the
    // minimum. Twenty drags of 0.2 add up to four screens, enough to reach the rim.
    for (Vec2 away : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
      for (int i = 0; i < 20; ++i) game.drag(size * 0.5f, size * 0.3f + away * size * 0.4f, 0.1);
      const Area shown = view->camera->view();
      EXPECT_NEAR(away.x ? shown.min.x : shown.max.x, away.x ? sky.min.x : sky.max.x, 0.01f);
      EXPECT_NEAR(away.y ? shown.min.y : shown.max.y, away.y ? sky.min.y : sky.max.y, 0.01f);
    }
  }
}
