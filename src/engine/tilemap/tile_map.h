// Isometric maps of tiles. Cell (x, y) is a diamond whose lower corner lies at ((x - y) * w / 2, (x + y) * h / 2) of
// its layout: +x runs up right, +y up left, negative cells are fine. A tile is a picture; its pivot lies on the cell's
// middle.
#pragma once

#include <span>

#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/draw/target.h"
#include "engine/tilemap/ground_set.h"
#include "engine/tilemap/tile_sheet.h"

namespace engine {

// Where the cells of all maps on and below its object lie.
class IsoLayout : public Component {
 public:
  CLASS(IsoLayout, Component)

  Vec2 cellSize{0.8f, 0.4f};

  IntVec2 cellAt(Vec3 world) const;
  Vec2 center(IntVec2 cell) const;       // in the world
  Vec2 lowerCorner(IntVec2 cell) const;  // relative to the object
};

// Cells from min to below max.
struct CellArea {
  IntVec2 min, max;
  IntVec2 size() const { return max - min; }
  bool contains(IntVec2 c) const { return c.x >= min.x && c.x < max.x && c.y >= min.y && c.y < max.y; }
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

  CellArea filled() const;  // holds all tiles
  // Blended maps: what lies around the lower corner of a cell, the lowest first.
  std::vector<const Picture*> piecesAt(IntVec2 cell) const;

  void onWake() override;
  void onDestroy() override;
  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;

 private:
  static constexpr uint32_t white = 0xffffffff;
  struct Cell {
    uint16_t tile = 0;  // in palette_
    uint8_t land = 0;   // a layer of the grounds
    uint32_t tint = white;
  };
  // What lies around the lower corner of a cell, lowest first: layer * 16 + the cells that it covers.
  using Corner = std::array<uint16_t, 5>;

  size_t index(IntVec2 cell) const {
    return static_cast<size_t>(cell.y - area_.min.y) * static_cast<size_t>(area_.size().x) +
           static_cast<size_t>(cell.x - area_.min.x);
  }
  void makeRoom(IntVec2 min, IntVec2 max);
  uint16_t enter(const Picture* tile);
  int layerAt(IntVec2 cell) const;
  void layCorners(IntVec2 min, IntVec2 max);  // both included
  void drawPlain(Batch& batch, const Affine& to, const Area& shown) const;
  bool solidWithin(const Area& area, const IsoLayout& place) const;
  void coverBelow(Batch& batch, const Affine& from, const IsoLayout& place, const Area& pixels, int halvings) const;
  void drawBlended(Batch& batch, const Affine& to, const Area& shown);
  void drawGrounds(Batch& batch, const Affine& to, const Area& shown) const;
  void strew(Batch& batch, const Affine& to, const Area& shown, bool onWater) const;
  void strewCell(Batch& batch, const Affine& to, const IsoLayout& place, IntVec2 cell) const;

  CellArea area_;
  std::vector<Cell> cells_;
  std::vector<Corner> corners_;  // blended maps only
  std::vector<const Picture*> palette_{nullptr};
  std::vector<uint8_t> layerOfTile_{0};
  int tileCount_ = 0;

  // What a picture of the grounds depends on. One that rests is kept.
  struct View {
    Vec2 x, y, origin, screen;
    Color color, dark;
    const Material* material;
    int version;  // of the corners
    bool operator==(const View&) const = default;
  };
  View last_{};
  int rested_ = 0;  // drawings
  int version_ = 0;
  std::unique_ptr<Target> kept_;
};

}  // namespace engine
