// Grid coordinates and what the engine's vectors leave open.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/game.h"

// Cells, footprints, ranges. As text "3,-2".
using IntVector2 = IntVec2;

std::string ToString(IntVector2 value);
std::optional<IntVector2> ParseIntVector2(std::string_view text);

namespace VectorTool {

constexpr Vec3 OffsetX(Vec3 v, float x) { return {v.x + x, v.y, v.z}; }
constexpr Vec3 OffsetY(Vec3 v, float y) { return {v.x, v.y + y, v.z}; }
constexpr Vec3 Offset(Vec3 v, float all) { return v + Vec3(all, all, all); }
constexpr Color SetAlpha(Color color, float alpha) { return color.withAlpha(alpha); }

constexpr float ToPi(float degrees) { return radians(degrees); }
constexpr float Normal(float v) { return v > 0 ? 1.0f : v < 0 ? -1.0f : 0.0f; }

// Clockwise turns from up to the right; angles in radians. The second form follows an ellipse of these half axes.
Vec2 VectorClockwiseRotate(Vec2 v, float angle);
Vec2 VectorEllipticalRotate(Vec2 v, float angle, float a, float b);

}  // namespace VectorTool
