// The path grid as the search sees it: a copy of plain values that follows the cells only when it is refreshed.
#pragma once

#include <span>
#include <vector>

#include "world/map/isometric_grid.h"
#include "world/map/overlay_tile.h"

class NativePathMap {
 public:
  NativePathMap(int width, int height);

  void ReFlashGridMap(const IsometricGrid<OverlayTile>& grid);
  // The same when nothing but these cells has changed since the last time.
  void ReFlashGridMap(const IsometricGrid<OverlayTile>& grid, std::span<const IntVec2> changed);

  static constexpr IntVec2 directions[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};  // in the order in which they are tried

  bool Contains(IntVec2 index) const { return InReach(index) && exists_[Place(index)]; }
  bool CanMove(IntVec2 index) const { return InReach(index) && walkable_[Place(index)]; }
  Vec3 GetWorldPosition(IntVec2 index) const { return worldPositions_[Place(index)]; }

 private:
  friend class PathFinderJobs;

  // Two rows of nothing around the grid, so that the search never asks whether a neighbour lies inside, not even for
  // one who stands beside the map.
  static constexpr int edge = 2;
  bool InReach(IntVec2 i) const { return i.x >= -1 && i.y >= -1 && i.x <= width_ && i.y <= height_; }
  size_t Place(IntVec2 i) const {
    return static_cast<size_t>(i.x + edge) * static_cast<size_t>(rowLength_) + static_cast<size_t>(i.y + edge);
  }
  void Take(const OverlayTile* cell, IntVec2 index);

  int width_, height_, rowLength_;
  std::vector<uint8_t> exists_, walkable_;  // 0 or 1
  std::vector<Vec3> worldPositions_;
};
