// Isometric maps of tiles. Cell (x, y) is a diamond whose lower corner lies at ((x - y) * w / 2, (x + y) * h / 2) of its
// layout: +x runs up right, +y up left, negative cells are fine. A tile is a picture; its pivot lies on the cell's middle.
#pragma once

#include <span>

#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/tilemap/ground_set.h"
#include "engine/tilemap/tile_sheet.h"

namespace engine {

// Where the cells of all maps below its object lie.
class IsoLayout : public Component {
 public:
  CLASS(IsoLayout, Component)

  Vec2 cellSize{0.8f, 0.4f};

  IntVec2 cellAt(Vec3 world) const;
  Vec2 center(IntVec2 cell) const;       // in the world
  Vec2 lowerCorner(IntVec2 cell) const;  // relative to the object
};

class TileMap : public Renderer {
 public:
  CLASS(TileMap, Renderer)

  // What lies on it when it wakes.
  const TileSheet* tiles = nullptr;
  // With a set of grounds, neighbours meet in soft edges; `land` is what shows where no tile lies.
  const GroundSet* grounds = nullptr;
  const TileSheet* land = nullptr;

  IsoLayout& layout() const;

  const Picture* tile(IntVec2 cell) const;  // none: empty
  void setTile(IntVec2 cell, const Picture* tile);
  void setTiles(std::span<const IntVec2> cells, std::span<const Picture* const> tiles);
  void clear();

  // Multiplies the tile that lies there now; white resets, and so does another tile. Not for blended maps.
  void setTint(IntVec2 cell, Color tint);

  // The cells from min to below max hold all tiles.
  struct Cells {
    IntVec2 min, max;
    IntVec2 size() const { return max - min; }
  };
  Cells filled() const;

  void onWake() override;
  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;

 private:
  struct Cell {
    uint16_t tile = 0;  // in palette_
    uint8_t land = 0;   // in grounds, from 1
    uint32_t tint = 0;  // inverted, so that 0 is white
  };
  // What lies around the lower corner of a cell, lowest first: place in the set * 16 + the cells it covers.
  using Corner = std::array<uint16_t, 5>;

  const Cell* find(IntVec2 cell) const;
  Cell* make(IntVec2 cell);
  void reserve(IntVec2 min, IntVec2 max);
  int groundAt(IntVec2 cell) const;  // from 1, 0: none
  void layCorner(IntVec2 cell);
  void layCorners(IntVec2 min, IntVec2 max);
  void drawPlain(Batch& batch, const Affine& view, const Area& shown);
  void drawBlended(Batch& batch, const Affine& view, const Area& shown);

  std::vector<Cell> cells_;      // rows of size_.x from min_
  std::vector<Corner> corners_;  // the same cells, blended maps only
  IntVec2 min_, size_;
  std::vector<const Picture*> palette_{nullptr};
  std::vector<uint8_t> groundOfTile_{0};
};

}  // namespace engine
