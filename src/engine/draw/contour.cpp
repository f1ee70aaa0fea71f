#include "engine/draw/contour.h"

#include <algorithm>
#include <vector>

namespace engine {
namespace {

constexpr int bands = Contour::bands, cells = Contour::cells;

bool clear(Pixel pixel) { return pixel >> 24 <= 1; }  // no more than rounding changes

// The pixels, of so many in a line, that a card mixes anywhere in this cell. Both ends are included.
std::pair<int, int> mixedIn(int cell, int pixels) {
  return {std::max(0, (2 * cell * pixels - cells) / (2 * cells)),
          std::min(pixels - 1, (2 * (cell + 1) * pixels + cells - 1) / (2 * cells))};
}

uint64_t opaqueCells(const Pixel* row, int width) {
  uint64_t bits = 0;
  for (int cell = 0; cell < cells; ++cell) {
    const auto [first, last] = mixedIn(cell, width);
    bits |= uint64_t{std::all_of(row + first, row + last + 1, [](Pixel p) { return p >> 24 == 255; })} << cell;
  }
  return bits;
}

// How far each line may move in from one side, so that the edges between them stay in the clear. `clear` has a number for
// each border between two rows. All move together, a share of their way at a time: the first would else take all the room.
std::array<float, bands + 1> inset(const std::vector<float>& clear) {
  const int rows = static_cast<int>(clear.size()) - 1;
  auto rowOf = [rows](int line) { return line * rows / bands; };
  std::array<float, bands + 1> in{};
  auto limit = [&](int line, int other) {
    const int from = rowOf(line), to = rowOf(other);
    float most = clear[from];
    for (int y = from; y != to; y += to > from ? 1 : -1) {
      const float along = static_cast<float>(y - from) / static_cast<float>(to - from);
      most = std::min(most, (clear[y] - in[other] * along) / (1 - along));
    }
    return most;
  };
  for (float share : {0.25f, 0.33f, 0.5f, 0.7f, 1.0f})
    for (int line = 0; line <= bands; ++line)
      in[line] =
          lerp(in[line], std::min(limit(line, std::max(line - 1, 0)), limit(line, std::min(line + 1, bands))), share);
  return in;
}

}  // namespace

Contour::Contour(const Pixel* pixels, IntVec2 count, const Area& area, const Area& filled) : area(area) {
  std::vector<uint64_t> solid;
  std::vector<float> left(static_cast<size_t>(count.y) + 1, static_cast<float>(count.x)), right = left;
  for (int y = 0; y < count.y; ++y) {
    const Pixel* row = pixels + static_cast<ptrdiff_t>(count.y - 1 - y) * count.x;
    solid.push_back(opaqueCells(row, count.x));
    int before = 0, behind = 0;
    while (before < count.x && clear(row[before])) ++before;
    while (behind < count.x && clear(row[count.x - 1 - behind])) ++behind;
    for (int border : {y, y + 1}) {  // and half a pixel for the edge to fade in
      left[border] = std::min(left[border], std::max(0.0f, static_cast<float>(before) - 0.5f));
      right[border] = std::min(right[border], std::max(0.0f, static_cast<float>(behind) - 0.5f));
    }
  }

  for (int cell = 0; cell < cells; ++cell) {
    const auto [first, last] = mixedIn(cell, count.y);
    opaque[cell] = std::reduce(&solid[first], &solid[last] + 1, ~uint64_t{0}, std::bit_and());
  }

  const auto fromLeft = inset(left), fromRight = inset(right);
  const Vec2 pixel{area.size().x / static_cast<float>(count.x), area.size().y / static_cast<float>(count.y)};
  for (int i = 0; i <= bands; ++i) {
    const float from = area.min.x + fromLeft[i] * pixel.x, to = area.max.x - fromRight[i] * pixel.x;
    lines[i] = {std::clamp(area.min.y + static_cast<float>(i * count.y / bands) * pixel.y, filled.min.y, filled.max.y),
                std::clamp(std::min(from, to), filled.min.x, filled.max.x),
                std::clamp(std::max(from, to), filled.min.x, filled.max.x)};
    if (i == 0) continue;
    const Line &low = lines[i - 1], &high = lines[i];
    size += (low.right - low.left + high.right - high.left) / 2 * (high.y - low.y);
  }
}

}  // namespace engine
