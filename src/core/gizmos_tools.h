// Lines for developers: footprints and ranges. Only a debug view listens, so the player sees none of them.
#pragma once

#include <string_view>

#include "core/game.h"

namespace GizmosTools {

extern Event<void(Vec3 from, Vec3 to, Color color)> OnLine;

void DrawIsometric(Vec3 center, Vec2 size, Color color);
void DrawHorizontalCircle(Vec3 center, float radius, Color color, int pointCount);  // in the plane of x and z
inline void DrawLabel(Vec3, std::string_view, Color) {}                             // debug views have no texts

}  // namespace GizmosTools
