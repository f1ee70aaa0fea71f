// Path searches on a map of the real size, a fifth of it blocked at random.
#include <benchmark/benchmark.h>

#include "engine/base/random.h"
#include "world/map/path_finder.h"

namespace {

// Cells along one side, 25600 in all. The greatest Manhattan distance is 159 + 159 = 318, from
// corner to corner.
constexpr int size = 160;

// The members are built in the order they are written, and the grid calls its lambda while being
// built, so random has to stand before it. The fixed seed gives the same blocked cells and the
// same ways in every run.
struct World {
  Random random{11};
  IsometricGrid<OverlayTile> grid{size, size, {0.4f, 0.2f}, {}, [this](const auto& grid, int x, int y) {
                                    const BlockFlag flag{BlockType::ground, random.next(100) < 20};
                                    return std::make_shared<OverlayTile>(IntVec2{x, y}, grid.GetWorldPosition({x, y}),
                                                                         flag);
                                  }};
  NativePathMap map{size, size};
  std::vector<std::pair<OverlayTilePtr, OverlayTilePtr>> ways;

  // Ways between cells that far apart, where there is one.
  World(int nearest, int farthest) {
    // The searches read the map and not the grid, so it is filled before the first of them.
    map.ReFlashGridMap(grid);
    std::vector<Vec3> path;
    // Goes on until 200 ways are found, so the limits must allow distances that occur on this map.
    while (ways.size() < 200) {
      const OverlayTilePtr a = Pick(), b = Pick();
      const int distance = PathFinderJobs::GetManhattenDistance(a->gridIndex, b->gridIndex);
      // The cheap tests come first; a search is run only for pairs that pass them.
      if (distance < nearest || distance > farthest || !a->canMove() || !b->canMove()) continue;
      PathFinderJobs::FindPath(map, a.get(), *b, {}, false, path);
      if (!path.empty()) ways.push_back({a, b});
    }
  }
  OverlayTilePtr Pick() { return grid[{random.next(size), random.next(size)}]; }
};

void findPaths(benchmark::State& state, int nearest, int farthest) {
  const World world(nearest, farthest);
  // Kept outside the loop, so its memory is used again by each search.
  std::vector<Vec3> path;
  size_t i = 0;
  for (auto _ : state) {
    // Takes the ways in turn and begins again after the last, so the time is an average over many
    // lengths and obstacles.
    const auto& [start, goal] = world.ways[i++ % world.ways.size()];
    PathFinderJobs::FindPath(world.map, start.get(), *goal, {}, false, path);
    benchmark::DoNotOptimize(path.data());
  }
}
// Close to the greatest distance of 318, so both ends lie near opposite corners.
BENCHMARK_CAPTURE(findPaths, acrossTheMap, 280, 318)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(findPaths, halfTheMap, 140, 180)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(findPaths, usual, 10, 50)->Unit(benchmark::kMicrosecond);

void refreshPlacement(benchmark::State& state) {
  World world(10, 50);
  std::vector<IntVec2> changed;
  // A square of 8 by 8, thus 64 cells. The grid itself stays as it is, so each round does the same
  // work.
  for (int x = 60; x < 68; ++x)
    for (int y = 60; y < 68; ++y) changed.push_back({x, y});
  for (auto _ : state) world.map.ReFlashGridMap(world.grid, changed);
}
BENCHMARK(refreshPlacement)->Unit(benchmark::kMicrosecond);

}  // namespace
