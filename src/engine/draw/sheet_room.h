// Which parts of a sheet are taken. Room is handed out in cells of 16 pixels, so that what is given back joins its
// neighbours by itself.
#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <optional>

#include "engine/base/math.h"
#include "engine/draw/pack.h"

namespace engine {

class SheetRoom {
 public:
  // The topmost place, in pixels.
  std::optional<IntVec2> take(IntVec2 size) {
    const int width = cellsFor(size.x), height = cellsFor(size.y);
    for (int y = 0; y + height <= cells; ++y) {
      uint64_t free = ~uint64_t{0};
      for (int row = y; row < y + height && free; ++row) free &= ~taken_[row];
      for (int more = 1; more < width && free; ++more) free &= free >> 1;
      if (!free) continue;
      const IntVec2 at = IntVec2{std::countr_zero(free), y} * cell;
      flip(at, size);
      return at;
    }
    return std::nullopt;
  }
  void giveBack(IntVec2 at, IntVec2 size) { flip(at, size); }

 private:
  static constexpr int cells = 64, cell = sheetSize / cells;
  static int cellsFor(int pixels) { return (pixels + cell - 1) / cell; }

  void flip(IntVec2 at, IntVec2 size) {
    const uint64_t bits = ~uint64_t{0} >> (cells - cellsFor(size.x)) << at.x / cell;
    for (int row = 0; row < cellsFor(size.y); ++row) taken_[at.y / cell + row] ^= bits;
  }

  std::array<uint64_t, cells> taken_{};
};

}  // namespace engine
