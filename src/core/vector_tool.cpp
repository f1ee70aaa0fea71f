#include "core/vector_tool.h"

std::string ToString(IntVector2 value) { return format("{0},{1}", value.x, value.y); }

std::optional<IntVector2> ParseIntVector2(std::string_view text) {
  const auto parts = split(text, ',');
  if (parts.size() < 2) return std::nullopt;
  const auto x = parseInt(parts[0]), y = parseInt(parts[1]);
  if (!x || !y || !std::in_range<int>(*x) || !std::in_range<int>(*y)) return std::nullopt;
  return IntVector2{static_cast<int>(*x), static_cast<int>(*y)};
}

namespace VectorTool {

Vec2 VectorClockwiseRotate(Vec2 v, float angle) { return VectorEllipticalRotate(v, angle, 1, 1); }

Vec2 VectorEllipticalRotate(Vec2 v, float angle, float a, float b) {
  const float c = std::cos(angle), s = std::sin(angle), x = v.x / a, y = v.y / b;
  return {(x * c + y * s) * a, (y * c - x * s) * b};
}

}  // namespace VectorTool
