// A closer look at a large picture than its Silhouette gives: how wide its colour reaches at each height, and where exactly
// it is opaque. Read from its smallest copy when the pixels come, so it holds at every size.
#pragma once

#include <array>
#include <cstdint>

#include "engine/draw/sheets.h"

namespace engine {

struct Contour {
  static constexpr int bands = 6, cells = 64;

  // The pixels, top row first, lie on `area`; colour only within `filled`. Both in shares of the picture, as all below.
  Contour(const Pixel* pixels, IntVec2 size, const Area& area, const Area& filled);

  struct Line {
    float y, left, right;
  };
  std::array<Line, bands + 1> lines;  // from the bottom up; the trapezoids between them hold all colour
  float size = 0;                     // of those together

  Area area;
  std::array<uint64_t, cells> opaque;  // a grid over `area`: rows from the bottom up, a bit for each column
};

}  // namespace engine
