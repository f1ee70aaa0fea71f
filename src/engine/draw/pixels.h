// Smaller copies of pictures, for the drawing code.
#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/draw/sheets.h"

namespace engine {

// Half as wide and high, each pixel the mean of four. Rows of the source are `stride` pixels apart.
void halve(const Pixel* from, IntVec2 size, int stride, std::vector<Pixel>& to);

}  // namespace engine
