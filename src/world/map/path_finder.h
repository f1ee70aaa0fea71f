// Finds the way from cell to cell: a shortest one in steps to the four sides.
#pragma once

#include <span>
#include <vector>

#include "world/map/native_path_map.h"

class PathFinderJobs {
 public:
  // Fills `path` with the middles of the cells after the start up to the goal; it stays empty when there is no way or
  // none is needed. The start may be blocked. Cells in `ignored` count as free: the doorstep of a building, for one.
  static void FindPath(const NativePathMap& map, const OverlayTile* start, const OverlayTile& goal,
                       std::span<const OverlayTilePtr> ignored, bool ignoreAllBlocked, std::vector<Vec3>& path);

  static int GetManhattenDistance(IntVec2 a, IntVec2 b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }
};
