/*
 * Shows the player where building is allowed: one hint layer marks open cells with a tile, another
 * tints single cells. On waking, the path grid is read from the base layer, which is then emptied,
 * and both hint layers are hidden until ShowHint.
 */
#include "world/map/main_map.h"

REFLECT(MainMap) { AUTHORED(canBuildTilemap, hintColorBuildTilemap, colorTile); }

void MainMap::onWake() {
  // Must come first: it makes the path grid from the tiles of GroundBase, and a grid made after
  // the clearing would have no cells.
  Map::onWake();
  // The base layer only said where the land is. What shows is the detail layer.
  GroundBase->clear();
  HideHint();
}

void MainMap::ShowCanBuild(IntVec2 cell, bool canBuild) {
  if (const TileSheet* hints = canBuildTilemap->tiles)
    canBuildTilemap->setTile(cell, canBuild ? hints->palette.back() : nullptr);
}

void MainMap::ShowHint() {
  canBuildTilemap->object().setActive(true);
  hintColorBuildTilemap->object().setActive(true);
}

void MainMap::HideHint() {
  canBuildTilemap->object().setActive(false);
  hintColorBuildTilemap->object().setActive(false);
}

namespace {

bool IsWhite(Color c) {
  const auto square = [](float part) { return (part - 1) * (part - 1); };
  // Alpha counts too, so fully transparent white lies 1 away and stays a colour.
  return square(c.r) + square(c.g) + square(c.b) + square(c.a) < 1e-10f;
}

}  // namespace

void MainMap::SetHintColor(IntVec2 cell, Color color) {
  const bool white = IsWhite(color);
  hintColorBuildTilemap->setTile(cell, white ? nullptr : colorTile);
  if (!white) hintColorBuildTilemap->setTint(cell, color);
}

void MainMap::SetHintColors(std::span<const IntVec2> cells, Color color) {
  if (cells.empty() || !hintColorBuildTilemap->object().activeInTree()) return;
  for (IntVec2 cell : cells) SetHintColor(cell, color);
}

void MainMap::HintColorReset() { hintColorBuildTilemap->clear(); }
