/*
 * Flattens the path grid into arrays with an empty border, filled whole or only where cells
 * changed.
 */
#include "world/map/native_path_map.h"

NativePathMap::NativePathMap(int width, int height) : width_(width), height_(height), rowLength_(height + 2 * edge) {
  // A grid of 20 by 20 takes 24 * 24 = 576 places, and cell (0, 0) sits at 2 * 24 + 2 = 50. All
  // start as 0, so the border is never walkable.
  const size_t size = static_cast<size_t>(width + 2 * edge) * static_cast<size_t>(rowLength_);
  exists_.resize(size);
  walkable_.resize(size);
  worldPositions_.resize(size);
}

void NativePathMap::ReFlashGridMap(const IsometricGrid<OverlayTile>& grid) {
  grid.Foreach([this](const OverlayTilePtr& cell, int x, int y) { Take(cell.get(), {x, y}); });
}

void NativePathMap::ReFlashGridMap(const IsometricGrid<OverlayTile>& grid, std::span<const IntVec2> changed) {
  if (std::ranges::find(exists_, 1) == exists_.end()) return ReFlashGridMap(grid);  // never filled
  for (IntVec2 index : changed) Take(grid.GetGridObject(index).get(), index);
}

void NativePathMap::Take(const OverlayTile* cell, IntVec2 index) {
  const size_t place = Place(index);
  exists_[place] = cell != nullptr;
  walkable_[place] = cell && cell->canMove();
  // Without a cell the old position stays, so ask Contains first.
  if (cell) worldPositions_[place] = cell->worldPosition;
}
