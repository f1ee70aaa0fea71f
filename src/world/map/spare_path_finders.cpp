/*
 * Two A* searches over the cells, which share the bookkeeping in Search: a node for each cell
 * reached and a list of the open ones. Both take the best open cell, close it and reach its four
 * neighbours, until the goal itself is the best; then the way is read backwards from the goal.
 * They differ in how they count the way so far, in which cells they let through and in how they
 * take a cell out of the list, which decides between equally good ways.
 */
#include "world/map/spare_path_finders.h"

#include <bit>
#include <map>

#include "world/map/path_finder.h"

namespace {

constexpr auto Distance = PathFinderJobs::GetManhattenDistance;

// What a search knows of the cells that it has reached.
class Search {
 public:
  struct Node {
    int G = 0;
    IntVec2 Previous{-1, -1};
    bool closed = false;
  };

  Search(IntVec2 start, IntVec2 goal) : start_(start), goal_(goal) { Reach(start, 0, {-1, -1}); }

  std::vector<IntVec2> open;

  Node* Find(IntVec2 at) {
    const auto found = nodes_.find({at.x, at.y});
    return found == nodes_.end() ? nullptr : &found->second;
  }
  bool Closed(IntVec2 at) { return Find(at) && Find(at)->closed; }
  void Reach(IntVec2 at, int G, IntVec2 from) {
    // A cell that is known already gets a new node but no second place in the open list. The new
    // node is not closed, so callers must leave closed cells alone.
    if (nodes_.insert_or_assign({at.x, at.y}, Node{G, from}).second) open.push_back(at);
  }
  // Of equals the first.
  auto Best() {
    // Needs an open list that is not empty, as the callers dereference the result.
    return std::ranges::min_element(open, {}, [this](IntVec2 at) { return Find(at)->G + Distance(at, goal_); });
  }
  template <class CellAt>
  std::vector<OverlayTilePtr> Way(CellAt cellAt) {
    std::vector<OverlayTilePtr> way;
    // This ends because `Previous` is a closed cell, whose own node no longer changes. The start
    // is left out, so a goal equal to the start gives an empty way.
    for (IntVec2 at = goal_; at != start_; at = Find(at)->Previous) way.push_back(cellAt(at));
    std::ranges::reverse(way);
    return way;
  }

 private:
  IntVec2 start_, goal_;
  std::map<std::pair<int, int>, Node> nodes_;
};

bool Holds(std::span<const OverlayTilePtr> cells, const OverlayTile& cell) {
  return std::ranges::any_of(cells, [&](const OverlayTilePtr& other) { return other && *other == cell; });
}

}  // namespace

std::vector<OverlayTilePtr> PathFinderNotJobs::FindPath(const IsometricGrid<OverlayTile>& grid,
                                                        const OverlayTile* start, const OverlayTile& goal,
                                                        std::span<const OverlayTilePtr> ignored, bool ignoreAllBlocked,
                                                        int maxSteps) {
  if (!start) return {};
  Search search(start->gridIndex, goal.gridIndex);
  for (int steps = 1; !search.open.empty(); ++steps) {
    const auto best = search.Best();
    const IntVec2 now = *best;
    if (now == goal.gridIndex) return search.Way([&](IntVec2 at) { return grid[at]; });
    // Comes after the test for the goal. With maxSteps = 1 only the start is expanded, yet a goal
    // right beside it is still found.
    if (steps > maxSteps) break;
    // Keeps the order of the rest, so that among equals the cell opened first goes first.
    search.open.erase(best);
    search.Find(now)->closed = true;
    for (IntVec2 step : NativePathMap::directions) {
      const OverlayTilePtr& next = grid.GetGridObject(now + step);
      if (!next || search.Closed(now + step)) continue;
      if (ignoreAllBlocked || next->canMove() || (!next->isOffTheMap() && Holds(ignored, *next)))
        search.Reach(now + step, Distance(start->gridIndex, now + step), now);
    }
  }
  return {};
}

std::vector<OverlayTilePtr> PathFinderJPS::FindPath(const IsometricGrid<OverlayTile>& grid, const OverlayTile* start,
                                                    const OverlayTile& goal, std::span<const OverlayTilePtr> avoided,
                                                    bool ignoreAllBlocked, const NativePathMap& map) {
  if (!start) return {};
  Search search(start->gridIndex, goal.gridIndex);
  const auto copy = [&](IntVec2 at) {
    const bool canBuild = grid.Contains(at) && grid[at]->blockFlag().canBuild;
    // The cells handed out are plain ground without a building, whatever the grid holds; only
    // canBuild is taken over.
    return std::make_shared<OverlayTile>(at, map.GetWorldPosition(at), BlockFlag{.canBuild = canBuild});
  };
  // Tests one neighbouring cell and skips none. `ignoreAllBlocked` lifts only `avoided`; what the
  // map blocks stays shut.
  const auto Jump = [&](IntVec2 to) {
    return map.CanMove(to) && !search.Closed(to) &&
           (ignoreAllBlocked || !Holds(avoided, {to, map.GetWorldPosition(to), BlockType::ground}));
  };
  while (!search.open.empty()) {
    const auto best = search.Best();
    const IntVec2 now = *best;
    if (now == goal.gridIndex) return search.Way(copy);
    *best = search.open.back();
    // The last cell fills the gap, as in PathFinderJobs, so that ties fall in a like manner. `now`
    // had to be copied before.
    search.open.pop_back();
    search.Find(now)->closed = true;
    const int G = search.Find(now)->G + 1;
    for (IntVec2 step : NativePathMap::directions) {
      const Search::Node* known = search.Find(now + step);
      // An open cell is reached anew only by a shorter way, for instance with G = 4 where 6 was
      // known.
      if (Jump(now + step) && (!known || G < known->G)) search.Reach(now + step, G, now);
    }
  }
  return {};
}

size_t std::hash<OverlayTile>::operator()(const OverlayTile& cell) const {
  const auto bits = [](float value) { return value == 0 ? 0 : std::bit_cast<int32_t>(value); };  // -0 equals 0
  const Vec3 at = cell.worldPosition;
  // Leaves out the block flag, which may change while a cell lies in a set. Index (3, 2) gives 3 ^
  // 8 = 11, and with a place of all zeros the result is (527 + 11) * 31 = 16678.
  const auto index = static_cast<uint32_t>(cell.gridIndex.x ^ (cell.gridIndex.y << 2));
  const auto place = static_cast<uint32_t>(bits(at.x) ^ (bits(at.y) << 2) ^ (bits(at.z) >> 2));
  return (17 * 31 + index) * 31 + place;
}
