/*
 * Puts a MainMap on a small hand-made land and checks how it looks up cells, lays floors, finds
 * ways and shows building hints. Land wires the tile layers together and then switches the map on,
 * which turns the base layer into the grid of cells. Changes to floors and buildings reach those
 * cells at once, while FindPath works on a copy that the refresh calls bring up to date. A test
 * about walking therefore refreshes before it trusts a path.
 */
#include "data/tables/prefab_manager.h"
#include "engine/testing/driver.h"
#include "world/map/main_map.h"

namespace {

Picture earth, hint;

// Land of 12 x 12 cells, without the cells of x = 11; one may build where x is even.
struct Land {
  explicit Land(IntVec2 size = {12, 12}) {
    Object* top = Object::create("map");
    // The map stays inactive until its layers are assigned and filled, because switching it on is
    // the moment when it reads them.
    top->setActive(false);
    top->setPosition({0, -0.1f});
    const auto layer = [&](const char* name, Vec2 cellSize) {
      Object* object = Object::create(name, top);
      object->setLocalPosition({});
      object->add<IsoLayout>()->cellSize = cellSize;
      return object->add<TileMap>();
    };
    map = top->add<MainMap>();
    map->GroundBase = layer("base", {0.4f, 0.2f});
    map->GroundDetail = layer("detail", {0.8f, 0.4f});
    map->GroundVisual2X2 = map->GroundDetail->object().get<IsoLayout>();
    map->canBuildTilemap = layer("build", {0.4f, 0.2f});
    map->hintColorBuildTilemap = layer("hint", {0.4f, 0.2f});
    map->colorTile = &hint;
    map->mapCenterOffset = {0, 0.1f};
    map->mapSize = size;
    for (int x = 0; x < size.x - 1; ++x)
      for (int y = 0; y < size.y; ++y) {
        map->GroundBase->setTile({x, y}, &earth);
        if (x % 2 == 0) map->canBuildTilemap->setTile({x, y}, &earth);
      }
    top->setActive(true);
  }

  OverlayTilePtr at(int x, int y) { return map->GetPathOverlayTile(IntVec2{x, y}); }
  BlockType type(int x, int y) { return at(x, y)->blockFlag().blockType; }
  std::vector<Vec3> path;
  bool across = false;
  // FindPath returns true even when there is no way on foot: it then fills path with a straight
  // line and sets across. The number of points says little without across.
  size_t find(IntVec2 from, IntVec2 to, MoveType move, std::vector<OverlayTilePtr> ignored = {}) {
    EXPECT_TRUE(map->FindPath(*at(from.x, from.y), *at(to.x, to.y), ignored, path, across, move));
    return path.size();
  }

  MainMap* map;
};

TEST(Map, ItsGridLiesOnTheBaseLayer) {
  Driver game;
  Land land;
  EXPECT_EQ(MainMap::singleton(), land.map);
  EXPECT_EQ(land.map->GroundBase->tile({3, 4}), nullptr) << "it only said where the land is";
  for (IntVec2 cell : {IntVec2{0, 0}, {3, 4}, {10, 11}}) {
    EXPECT_EQ(land.at(cell.x, cell.y)->gridIndex, cell);
    EXPECT_TRUE(land.at(cell.x, cell.y)->canMove());
    EXPECT_EQ(land.at(cell.x, cell.y)->canBuildOnGround(), cell.x % 2 == 0);
  }
  // Looking makes a cell where there is none: one to keep inside the grid, a passing one outside.
  EXPECT_FALSE(land.map->pathMap().Contains({11, 3}));
  // The nudge is 0.225 of a cell along x and -0.025 along y, which still rounds to (11, 3). The
  // new cell takes the exact position of its index, not the point asked for.
  const Vec3 aside = land.map->GetWorldPositionFromPathMap({11, 3}) + Vec3(0.05f, 0.02f);
  const OverlayTilePtr off = land.map->GetPathOverlayTile(aside);
  EXPECT_TRUE(off->isOffTheMap());
  EXPECT_EQ(off->worldPosition, land.map->GetWorldPositionFromPathMap({11, 3}));
  EXPECT_EQ(land.map->GetPathOverlayTile(aside), off);
  EXPECT_NE(land.map->GetPathOverlayTile(Vec3(90, 90)), land.map->GetPathOverlayTile(Vec3(90, 90)));
}

TEST(Map, NeighboursAndChance) {
  Driver game;
  Land land;
  // On screen Up raises both indices and Right raises x while it lowers y, whereas the slanting
  // directions change one index. Two steps Right from (5, 5) thus end at (7, 3).
  const struct {
    Direction direction;
    IntVec2 cell;
  } cases[] = {{Direction::LeftDown, {3, 5}}, {Direction::LeftUp, {5, 7}}, {Direction::RightDown, {5, 3}},
               {Direction::RightUp, {7, 5}},  {Direction::Left, {3, 7}},   {Direction::Right, {7, 3}},
               {Direction::Up, {7, 7}},       {Direction::Down, {3, 3}}};
  for (const auto& c : cases)
    EXPECT_EQ(land.map->GetAdjacentOverlayTile(*land.at(5, 5), c.direction, 2), land.at(c.cell.x, c.cell.y));
  EXPECT_EQ(land.map->GetAdjacentOverlayTile(*land.at(5, 5), Direction::Up, 9), land.at(5, 5)) << "the map ends there";

  const Vec3 middle = land.at(5, 5)->worldPosition;
  std::vector<int> seen(12);
  // Around (5, 5) the buildable columns within 0.4 are x = 4 and x = 6; the closest cell of column
  // 2 or 8 is about 0.54 away. With 300 draws it is hardly possible that one of the two columns is
  // missed by chance.
  for (int i = 0; i < 300; ++i) {
    const auto found = land.map->GetRandomNonBlockedTilesInRange(middle, 0.4f, Map::RandomBlickType::canBuildOnGround);
    ++seen[static_cast<size_t>(found->gridIndex.x)];
    EXPECT_LE(std::abs(found->gridIndex.y - 5), 2);
  }
  EXPECT_TRUE(seen[4] > 0 && seen[6] > 0 && seen[4] + seen[6] == 300);
  EXPECT_EQ(land.map->GetRandomNonBlockedTilesInRange({50, 50}, 1, Map::RandomBlickType::canMove), nullptr);
}

TEST(Map, FloorsMakeGroundAndWater) {
  Driver game;
  runRoutine(nullptr, PrefabManager::Init());
  ASSERT_TRUE(game.until(PrefabManager::isLoadPrefab));
  Land land;
  // The building comes before the floor, to show that laying a floor changes the type and leaves
  // hasBuild alone.
  land.map->SetBlockHasBuild(land.at(6, 4)->worldPosition, true);
  // Floor cell (3, 2) covers base cells (6, 4) to (7, 5): twice the index, plus 0 or 1.
  land.map->SetTile2x2({3, 2}, "水面地块");
  for (IntVec2 cell : {IntVec2{6, 4}, {7, 4}, {6, 5}, {7, 5}}) EXPECT_EQ(land.type(cell.x, cell.y), BlockType::water);
  EXPECT_EQ(land.type(8, 4), BlockType::ground);
  EXPECT_TRUE(land.at(6, 4)->blockFlag().hasBuild);
  EXPECT_EQ(Map::GetTileBaseName(land.map->GetTile(TilemapLayer::Ground2X2, IntVec2{3, 2})), "水面地块");
  EXPECT_EQ(land.map->GetTileFromWorldPosition(TilemapLayer::Ground2X2, land.at(7, 5)->worldPosition),
            land.map->GroundDetail->tile({3, 2}));
  // A name without a floor clears the cell and turns the water back into ground. The second index
  // lies off the land and must do no harm.
  land.map->SetTile2x2s(std::vector<IntVec2>{{3, 2}, {-2, 0}}, std::vector<std::string>{"unknown", "水面地块"});
  EXPECT_EQ(land.map->GetTile(TilemapLayer::Ground2X2, IntVec2{3, 2}), nullptr);
  EXPECT_EQ(land.type(6, 4), BlockType::ground);

  const Vec3 off = land.map->GetWorldPositionFromPathMap({11, 3});
  land.map->SetBlockType(off, BlockType::ground);
  EXPECT_TRUE(game.logged("tile 为空"));
  // Looking is what creates the cell, marked offTheMap. Without this line the next SetBlockType
  // would find no cell again and log the first message.
  land.map->GetPathOverlayTile(off);
  land.map->SetBlockType(off, BlockType::ground);
  EXPECT_TRUE(game.logged("tile 为 offTheMap"));
  land.map->SetTileBase({11, 3}, "青石地块");
  EXPECT_EQ(land.type(11, 3), BlockType::ground);
}

TEST(Map, WaysFollowTheLastRefresh) {
  Driver game;
  Land land;
  const auto wall = [&](bool built) {
    std::vector<Vec3> cells;
    for (int y = 0; y < 11; ++y) cells.push_back(land.at(5, y)->worldPosition);
    // The first list holds the cells to build on, the second those to clear. The wall leaves (5,
    // 11) open, so the way round takes 7 + 2 + 7 = 16 steps.
    built ? land.map->SetBlockHasBuild(cells, {}) : land.map->SetBlockHasBuild({}, cells);
  };
  land.find({4, 4}, {6, 4}, MoveType::走动);
  EXPECT_TRUE(land.across) << "nothing is known before the first refresh";
  land.map->FirstFlashNativePath();
  EXPECT_EQ(land.find({4, 4}, {6, 4}, MoveType::走动), 2u);
  EXPECT_FALSE(land.across);
  EXPECT_EQ(land.path.back(), land.at(6, 4)->worldPosition);

  // With this flag off the wall changes the cells but not the copy that FindPath reads, hence
  // still 2 steps. Once it is on, taking the wall down refreshes the copy without another call.
  land.map->允许调用刷新地块 = false;
  wall(true);
  EXPECT_EQ(land.find({4, 4}, {6, 4}, MoveType::走动), 2u);
  land.map->允许调用刷新地块 = true;
  land.map->ReFlashNativePath();
  EXPECT_EQ(land.find({4, 4}, {6, 4}, MoveType::走动), 16u);
  wall(false);
  EXPECT_EQ(land.find({4, 4}, {6, 4}, MoveType::走动), 2u);

  const Vec3 both[] = {land.at(5, 4)->worldPosition};
  land.map->SetBlockHasBuild(both, both);
  EXPECT_FALSE(land.at(5, 4)->blockFlag().hasBuild);
}

TEST(Map, TheKindOfMoveDecidesWhoWalks) {
  Driver game;
  Land land({64, 64});
  land.map->FirstFlashNativePath();
  const std::vector<Vec3> houses{land.at(0, 0)->worldPosition, land.at(30, 30)->worldPosition};
  land.map->SetBlockHasBuild(houses, {});
  const struct {
    IntVec2 from, to;
    MoveType move;
    // doorstep hands over the goal's own cell as ignored, so that the house on it does not stop
    // the walker.
    bool walks, doorstep = false;
  } cases[] = {
      {{2, 2}, {27, 27}, MoveType::自动选择, true},  // 5 units up
      {{1, 1}, {51, 51}, MoveType::自动选择, true},  // just 10 units
      {{1, 1}, {52, 51}, MoveType::自动选择, false},
      {{1, 1}, {52, 51}, MoveType::走动, true},
      {{0, 0}, {5, 5}, MoveType::自动选择, false},  // begins inside a house
      {{0, 0}, {5, 5}, MoveType::走动, true},
      {{5, 5}, {30, 30}, MoveType::自动选择, false},
      {{5, 5}, {30, 30}, MoveType::自动选择, true, true},
      {{5, 5}, {30, 30}, MoveType::走动, false},
      {{5, 5}, {6, 6}, MoveType::飞行, false},
      {{5, 5}, {6, 6}, MoveType::强制位移, false},
      {{5, 5}, {5, 5}, MoveType::走动, false},
  };
  for (const auto& c : cases) {
    std::vector<OverlayTilePtr> ignored;
    if (c.doorstep) ignored.push_back(land.at(30, 30));
    land.find(c.from, c.to, c.move, ignored);
    EXPECT_EQ(land.across, !c.walks) << &c - cases;
    EXPECT_EQ(land.path.back(), land.at(c.to.x, c.to.y)->worldPosition);
    // A walked path begins with the first step and leaves out the start, while a straight one
    // contains it. Going from (5, 5) to itself counts as straight.
    EXPECT_EQ(land.path.front() == land.at(c.from.x, c.from.y)->worldPosition, !c.walks);
  }
}

TEST(Map, StraightWaysHaveAPointForEachUnitOrSo) {
  std::vector<Vec3> path;
  bool across = false;
  const OverlayTile start({0, 0}, {1, 0}, BlockType::ground);
  // The counts fit the distance rounded half to even, with no fewer than two points: 2.5 gives 2,
  // 3.5 gives 4, and 0 still gives both ends.
  for (auto [distance, points] : {std::pair{0.0f, 2u}, {2.5f, 2u}, {3.5f, 4u}, {7.0f, 7u}}) {
    Map::FindFlyPath(start, OverlayTile({9, 9}, {1, distance}, BlockType::ground), path, across);
    EXPECT_EQ(path.size(), points) << distance;
    EXPECT_EQ(path.front(), Vec3(1, 0));
    EXPECT_EQ(path.back(), Vec3(1, distance));
  }
}

TEST(MainMap, ColoursCellsWhileThePlayerBuilds) {
  Driver game;
  Land land;
  TileMap& colours = *land.map->hintColorBuildTilemap;
  const std::vector<IntVec2> cells{{1, 1}, {2, 1}};
  land.map->SetHintColors(cells, {1, 0, 0, 1});
  EXPECT_EQ(colours.tile({1, 1}), nullptr) << "hidden";
  land.map->ShowHint();
  land.map->SetHintColors(cells, {1, 0, 0, 1});
  EXPECT_EQ(colours.tile({2, 1}), &hint);
  // White means no hint, so the tile is taken away instead of tinted.
  land.map->SetHintColor({1, 1}, {1, 1, 1, 1});
  EXPECT_EQ(colours.tile({1, 1}), nullptr);
  land.map->HintColorReset();
  EXPECT_EQ(colours.tile({2, 1}), nullptr);
}

TEST(Map, ARefreshBeforeTheFirstOneTakesAllCells) {
  Driver game;
  Land land;
  land.map->允许调用刷新地块 = true;
  land.map->ReFlashNativePath();
  EXPECT_EQ(land.find({0, 0}, {5, 5}, MoveType::走动), 10u);
  EXPECT_FALSE(land.across);
}

}  // namespace
