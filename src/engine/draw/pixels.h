// Smaller copies of pictures, for the drawing code.
#pragma once

#include "engine/base/math.h"
#include "engine/draw/sheets.h"

namespace engine {

constexpr IntVec2 halved(IntVec2 size) { return {size.x > 1 ? size.x / 2 : 1, size.y > 1 ? size.y / 2 : 1}; }
// Each pixel of the half as large copy is the mean of four. Rows of the source are `stride` pixels apart.
void halve(const Pixel* from, IntVec2 size, int stride, Pixel* to);

}  // namespace engine
