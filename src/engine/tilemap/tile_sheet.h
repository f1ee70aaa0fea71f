// The tiles of a whole map as a text: first which character stands for which picture, then an empty line, then the rows
// from the highest y to 0, one character for each cell from x = 0. A dot is an empty cell.
//
//   草 ground/草地地块
//
//   草草.
//   草草草
#pragma once

#include "engine/assets/asset.h"
#include "engine/draw/picture.h"

namespace engine {

class TileSheet : public Asset {
 public:
  CLASS(TileSheet, Asset)

  IntVec2 size;
  std::vector<const Picture*> palette;  // the first is none
  std::vector<uint8_t> cells;           // rows of size.x from y = 0, places in the palette

  std::string parse(std::string_view text);  // answers what is wrong, or an empty text

  uint8_t place(IntVec2 cell) const {
    return cells[static_cast<size_t>(cell.y) * static_cast<size_t>(size.x) + static_cast<size_t>(cell.x)];
  }
};

}  // namespace engine
