/*
 * Turns grid coordinates into text and back, and rotates vectors clockwise along a circle or an
 * ellipse.
 */
#include "core/vector_tool.h"
#include "core/parse_int.h"

std::string ToString(IntVector2 value) { return format("{0},{1}", value.x, value.y); }

std::optional<IntVector2> ParseIntVector2(std::string_view text) {
  const auto parts = split(text, ',');
  if (parts.size() < 2) return std::nullopt;
  const auto x = ParseInt32(parts[0]), y = ParseInt32(parts[1]);
  if (!x || !y) return std::nullopt;
  return IntVector2{*x, *y};
}

namespace VectorTool {

Vec2 VectorClockwiseRotate(Vec2 v, float angle) { return VectorEllipticalRotate(v, angle, 1, 1); }

// Scales the ellipse to a unit circle, turns there and scales back, so neither half axis may be 0.
Vec2 VectorEllipticalRotate(Vec2 v, float angle, float a, float b) {
  const float c = std::cos(angle), s = std::sin(angle), x = v.x / a, y = v.y / b;
  return {(x * c + y * s) * a, (y * c - x * s) * b};
}

}  // namespace VectorTool
