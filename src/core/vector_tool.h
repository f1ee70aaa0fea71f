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

constexpr Vec2 ToVector2(Vec3 v) { return v.xy(); }
constexpr Vec2 ToVector2XZ(Vec3 v) { return {v.x, v.z}; }
constexpr Vec3 ToVector3XZ(Vec2 v, float y = 0) { return {v.x, y, v.y}; }

constexpr Vec2 SetX(Vec2 v, float x) { return {x, v.y}; }
constexpr Vec2 SetY(Vec2 v, float y) { return {v.x, y}; }
constexpr Vec3 SetX(Vec3 v, float x) { return {x, v.y, v.z}; }
constexpr Vec3 SetY(Vec3 v, float y) { return {v.x, y, v.z}; }
constexpr Vec3 SetZ(Vec3 v, float z) { return {v.x, v.y, z}; }

constexpr Vec2 OffsetX(Vec2 v, float x) { return {v.x + x, v.y}; }
constexpr Vec2 OffsetY(Vec2 v, float y) { return {v.x, v.y + y}; }
constexpr Vec2 Offset(Vec2 v, float all) { return v + Vec2{all, all}; }
constexpr Vec3 OffsetX(Vec3 v, float x) { return {v.x + x, v.y, v.z}; }
constexpr Vec3 OffsetY(Vec3 v, float y) { return {v.x, v.y + y, v.z}; }
constexpr Vec3 OffsetZ(Vec3 v, float z) { return {v.x, v.y, v.z + z}; }
constexpr Vec3 Offset(Vec3 v, float all) { return v + Vec3(all, all, all); }
constexpr Vec3 Offset(Vec3 v, float x, float y, float z = 0) { return v + Vec3(x, y, z); }
constexpr Vec3 Offset(Vec3 v, Vec3 by) { return v + by; }
constexpr Color SetAlpha(Color color, float alpha) { return color.withAlpha(alpha); }

constexpr float ToPi(float ang) { return radians(ang); }
constexpr float Normal(float v) { return v > 0 ? 1.0f : v < 0 ? -1.0f : 0.0f; }

// Clockwise turns from up to the right; angles in radians. The second form follows an ellipse of these half axes.
Vec2 VectorClockwiseRotate(Vec2 v, float angle);
Vec2 VectorEllipticalRotate(Vec2 v, float angle, float a, float b);

}  // namespace VectorTool
