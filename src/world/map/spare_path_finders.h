// Two plainer searches to compare PathFinderJobs with; no unit walks by them. Both answer the cells after the start up to
// the goal, and nothing where they find no way.
#pragma once

#include "world/map/native_path_map.h"

// On the cells as they are now. It takes a cell's distance from the start for the way there, so its ways may be longer.
struct PathFinderNotJobs {
  static std::vector<OverlayTilePtr> FindPath(const IsometricGrid<OverlayTile>& grid, const OverlayTile* start,
                                              const OverlayTile& goal, std::span<const OverlayTilePtr> ignored,
                                              bool ignoreAllBlocked, int maxSteps);
};

// On the copy. It never enters what is blocked, and goes around `avoided` unless told to ignore all. Its cells are new.
struct PathFinderJPS {
  static std::vector<OverlayTilePtr> FindPath(const IsometricGrid<OverlayTile>& grid, const OverlayTile* start,
                                              const OverlayTile& goal, std::span<const OverlayTilePtr> avoided,
                                              bool ignoreAllBlocked, const NativePathMap& map);
};

// For searches that keep cells in sets: as their equality, it goes by the place alone.
template <>
struct std::hash<OverlayTile> {
  size_t operator()(const OverlayTile& cell) const;
};
