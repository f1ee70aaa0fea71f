/*
 * Checks the grid and the searches that run on it. MakeGrid turns a small picture into cells,
 * Search copies them into a NativePathMap and asks PathFinderJobs for a way, and PlainSearch works
 * out the same way by simple means, so that thousands of random maps can be compared cell by cell.
 * The copy changes when ReFlashGridMap is called, not when the grid does. The spare finders are
 * tried apart, since they have rules of their own for ignored cells.
 */
#include "world/map/path_finder.h"

#include <unordered_map>

#include "engine/base/random.h"
#include "world/map/spare_path_finders.h"

namespace {

using Grid = IsometricGrid<OverlayTile>;

// '.' ground, '#' built on, '~' water, ' ' no cell. The first row of the picture is y = 0.
Grid MakeGrid(const std::vector<std::string>& rows) {
  // The width is taken from the first row, so the picture needs at least one row, and rows of
  // equal length.
  return Grid(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), {1, 0.5f}, {},
              [&](const Grid& grid, int x, int y) -> OverlayTilePtr {
                const char kind = rows[static_cast<size_t>(y)][static_cast<size_t>(x)];
                if (kind == ' ') return nullptr;
                const BlockFlag flag{kind == '~' ? BlockType::water : BlockType::ground, kind == '#'};
                return std::make_shared<OverlayTile>(IntVec2{x, y}, grid.GetWorldPosition({x, y}), flag);
              });
}

int Manhattan(IntVec2 a, IntVec2 b) { return PathFinderJobs::GetManhattenDistance(a, b); }

// The search in its plainest form: lists, walked from end to end.
std::vector<IntVec2> PlainSearch(const Grid& grid, IntVec2 start, IntVec2 goal,
                                 const std::vector<OverlayTilePtr>& ignored, bool ignoreAllBlocked) {
  struct Node {
    IntVec2 position;
    int g = 0, h = 0;
    IntVec2 previous{-1, -1};
    bool open = true;
  };
  // Unique as long as y stays far below 100000: (2, -1) becomes 199999, which otherwise belongs to
  // (1, 99999).
  const auto key = [](IntVec2 p) { return p.x * 100000 + p.y; };
  std::unordered_map<int, Node> nodes{{key(start), {start, 0, Manhattan(start, goal)}}};
  std::vector<IntVec2> open{start};
  while (!open.empty()) {
    size_t best = 0;
    const auto f = [&](size_t i) { return nodes[key(open[i])].g + nodes[key(open[i])].h; };
    // The strict comparison keeps the earliest of equals. Together with the swap of the last entry
    // below and the order of the four steps, it decides between ways of the same length, which
    // matters because the results are compared cell by cell.
    for (size_t i = 1; i < open.size(); ++i)
      if (f(i) < f(best)) best = i;
    const IntVec2 now = open[best];
    // The goal stays in the list, so an empty list after the loop means that there is no way.
    if (now == goal) break;
    open[best] = open.back();
    open.pop_back();
    nodes[key(now)].open = false;
    for (IntVec2 step : {IntVec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
      const IntVec2 next = now + step;
      const OverlayTilePtr& cell = grid.GetGridObject(next);
      const auto known = nodes.find(key(next));
      if (!cell || (known != nodes.end() && !known->second.open)) continue;
      const bool let =
          std::any_of(ignored.begin(), ignored.end(), [&](const auto& other) { return SameTile(other, cell); });
      if (!cell->canMove() && !ignoreAllBlocked && !let) continue;
      const int g = nodes[key(now)].g + 1;
      if (known != nodes.end() && g >= known->second.g) continue;
      if (known == nodes.end()) open.push_back(next);
      nodes[key(next)] = {next, g, Manhattan(next, goal), now};
    }
  }
  std::vector<IntVec2> path;
  if (open.empty()) return path;
  // Walks back from the goal and leaves out the start. A search from a cell to itself is therefore
  // empty, like one without a way.
  for (IntVec2 at = goal; at != start; at = nodes[key(at)].previous) path.insert(path.begin(), at);
  return path;
}

std::vector<IntVec2> Search(const Grid& grid, const OverlayTilePtr& start, const OverlayTilePtr& goal,
                            const std::vector<OverlayTilePtr>& ignored = {}, bool ignoreAllBlocked = false) {
  NativePathMap map(grid.GetWidth(), grid.GetHeight());
  map.ReFlashGridMap(grid);
  // A wrong point stands in the path beforehand, so a search that merely appended would be
  // noticed.
  std::vector<Vec3> path{{9, 9, 9}};
  PathFinderJobs::FindPath(map, start.get(), *goal, ignored, ignoreAllBlocked, path);
  std::vector<IntVec2> cells;
  for (Vec3 position : path) cells.push_back(grid.GetXY(position));
  return cells;
}

TEST(PathFinder, WalksAsThePlainSearchDoes) {
  Random random(7);
  int found = 0, none = 0;
  for (int round = 0; round < 4000; ++round) {
    const int width = random.next(1, round % 100 ? 14 : 60), height = random.next(1, round % 100 ? 14 : 60);
    const int blocked = random.next(0, 50);
    std::vector<std::string> rows(static_cast<size_t>(height), std::string(static_cast<size_t>(width), '.'));
    for (std::string& row : rows)
      for (char& cell : row)
        if (random.next(100) < blocked) cell = "##~ "[random.next(4)];
    const Grid grid = MakeGrid(rows);
    // Sometimes the start stands beside the map.
    const auto cellAt = [&](int beyond) {
      const IntVec2 at{random.next(-beyond, width + beyond), random.next(-beyond, height + beyond)};
      const OverlayTilePtr& cell = grid.GetGridObject(at);
      // A hole or a place outside gets a tile that the grid does not know, so the search must cope
      // with a start or goal missing from its map.
      return cell ? cell : std::make_shared<OverlayTile>(at, grid.GetWorldPosition(at), BlockType::offTheMap);
    };
    const OverlayTilePtr start = cellAt(round % 10 ? 0 : 3), goal = cellAt(0);
    std::vector<OverlayTilePtr> ignored;
    // The list holds the goal, which may be blocked, and a null, which must be passed over.
    if (round % 3 == 0) ignored = {goal, nullptr, cellAt(0), cellAt(0)};
    const bool all = round % 50 == 0;
    const std::vector<IntVec2> expected = PlainSearch(grid, start->gridIndex, goal->gridIndex, ignored, all);
    ASSERT_EQ(Search(grid, start, goal, ignored, all), expected) << "round " << round;
    ++(expected.empty() ? none : found);
  }
  // Guards the comparison itself: if the random maps gave hardly any ways, or nearly always one,
  // equal results would prove little.
  EXPECT_GT(found, 1000);
  EXPECT_GT(none, 500);
}

TEST(PathFinder, SeesTheMapAsItWasAtTheLastRefresh) {
  Grid grid = MakeGrid({"...", "##.", "..."});
  const OverlayTilePtr start = grid[{0, 0}], goal = grid[{0, 2}];
  NativePathMap map(3, 3);
  std::vector<Vec3> path;
  const auto length = [&] { return PathFinderJobs::FindPath(map, start.get(), *goal, {}, false, path), path.size(); };
  EXPECT_EQ(length(), 0u) << "never filled";
  map.ReFlashGridMap(grid);
  EXPECT_EQ(length(), 6u);
  // Free ground replaces the built cell, which shortens the way from 2 + 2 + 2 steps to 2, but not
  // before that cell is refreshed.
  grid.SetGridObject({0, 1},
                     std::make_shared<OverlayTile>(IntVec2{0, 1}, grid.GetWorldPosition({0, 1}), BlockType::ground));
  EXPECT_EQ(length(), 6u);
  map.ReFlashGridMap(grid, std::vector<IntVec2>{{0, 1}});
  EXPECT_EQ(length(), 2u);
  grid.SetGridObject({0, 1}, nullptr);
  map.ReFlashGridMap(grid);
  EXPECT_EQ(length(), 6u);
}

TEST(IsometricGrid, TurnsPlacesIntoCellsAndBack) {
  const Grid grid(20, 20, {1, 0.5f}, {}, [](const Grid&, int, int) { return nullptr; });
  EXPECT_EQ(grid.boundsUp(), Vec3(0, 9.5f));
  EXPECT_EQ(grid.boundsRight(), Vec3(9.5f, 4.75f));
  EXPECT_EQ(grid.boundsLeft(), Vec3(-9.5f, 4.75f));
  // These points lie halfway between cells, where halves go to the even index: (0.75, 0.375) is
  // 1.5 along x and becomes 2, while (0.25, 0.125) is 0.5 and becomes 0.
  const struct {
    Vec3 world;
    IntVec2 cell;
  } edges[] = {
      {{0.25f, 0.125f}, {0, 0}}, {{0.75f, 0.375f}, {2, 0}}, {{-0.25f, 0.125f}, {0, 0}}, {{0, -0.75f}, {-2, -2}}};
  for (const auto& [world, cell] : edges) EXPECT_EQ(grid.GetXY(world), cell);
  // NaN and 1e30 fit no int, and converting them is undefined in C++, so GetXY must not simply
  // cast them.
  EXPECT_FALSE(grid.IsInside(grid.GetXY({std::nanf(""), 1e30f})));

  // The real map's measures, where rounding could bite.
  const Grid map(160, 160, {0.4f, 0.2f}, {0.3f, -7.1f, 2}, [](const Grid&, int, int) { return nullptr; });
  map.Foreach([&](const OverlayTilePtr&, int x, int y) {
    const IntVec2 index{x, y};
    ASSERT_EQ(map.GetXY(map.GetWorldPosition(index)), index);
  });
}

TEST(IsometricGrid, HoldsNothingOutside) {
  Grid grid = MakeGrid({"..", ". "});
  std::vector<IntVec2> written;
  grid.OnGridObjectChanged.add(unowned, [&](IntVec2 index) { written.push_back(index); });
  grid.SetGridObject({2, 0}, grid[{0, 0}]);
  // (1, 1) is a hole inside the bounds and may be filled, with an event; (2, 0) is outside, so
  // that write is dropped without one.
  grid.SetGridObject({1, 1}, grid[{0, 0}]);
  EXPECT_EQ(written, (std::vector<IntVec2>{{1, 1}}));
  EXPECT_TRUE(grid.Contains({1, 1}));
  for (IntVec2 outside : {IntVec2{-1, 0}, {0, -1}, {2, 0}, {0, 2}}) EXPECT_EQ(grid.GetGridObject(outside), nullptr);
  std::string line;
  const int listener = addLogListener([&](const LogLine& l) { line = l.text; });
  EXPECT_EQ((grid[{20, 3}]), nullptr);
  // The listener refers to the local line, so it has to go before the test ends.
  removeLogListener(listener);
  EXPECT_EQ(line, "(20, 3) 不存在");
}

TEST(OverlayTile, CellsOfOnePlaceHashAlike) {
  const std::hash<OverlayTile> hash;
  // 0 and -0 compare equal but differ in their bits, and the hash must not show it. The block type
  // does not count either.
  EXPECT_EQ(hash({{2, 3}, {0, 1}, BlockType::ground}), hash({{2, 3}, {-0.0f, 1}, BlockType::water}));
  EXPECT_NE(hash({{2, 3}, {0, 1}, BlockType::ground}), hash({{3, 2}, {0, 1}, BlockType::ground}));
}

TEST(SparePathFinders, KeepTheirOwnRules) {
  const Grid grid = MakeGrid({".#.", ".#.", "..."});
  NativePathMap map(3, 3);
  map.ReFlashGridMap(grid);
  const OverlayTile &start = *grid[{0, 0}], &goal = *grid[{2, 0}];
  const OverlayTilePtr wall[] = {grid[{1, 0}]}, gap[] = {grid[{1, 2}]};

  // The last argument is a limit: 99 lets the six cells around the wall through, 5 does not.
  const auto around = PathFinderNotJobs::FindPath(grid, &start, goal, {}, false, 99);
  ASSERT_EQ(around.size(), 6u);
  EXPECT_EQ(around.back().get(), &goal);
  EXPECT_TRUE(PathFinderNotJobs::FindPath(grid, &start, goal, {}, false, 5).empty());
  EXPECT_EQ(PathFinderNotJobs::FindPath(grid, &start, goal, wall, false, 99).size(), 2u);

  // This finder takes the list the other way round and closes the cells in it. The wall was closed
  // anyway, so 6 steps remain; closing the gap leaves no way. Passing true lifts the ban on the
  // gap but does not open the wall, or the way would take 2 steps.
  EXPECT_EQ(PathFinderJPS::FindPath(grid, &start, goal, wall, false, map).size(), 6u);
  EXPECT_TRUE(PathFinderJPS::FindPath(grid, &start, goal, gap, false, map).empty());
  EXPECT_EQ(PathFinderJPS::FindPath(grid, &start, goal, gap, true, map).size(), 6u);
}

}  // namespace
