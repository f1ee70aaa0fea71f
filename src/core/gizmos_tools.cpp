/*
 * Outlines are sent edge by edge through OnLine, so without a listener nothing is drawn.
 */
#include "core/gizmos_tools.h"

namespace GizmosTools {

Event<void(Vec3, Vec3, Color)> OnLine;

void DrawIsometric(Vec3 center, Vec2 size, Color color) {
  const Vec3 up(0, size.y / 2), right(size.x / 2, 0);
  const Vec3 corners[] = {center + up, center + right, center - up, center - right};
  for (int i = 0; i < 4; ++i) OnLine(corners[i], corners[(i + 1) % 4], color);
}

void DrawHorizontalCircle(Vec3 center, float radius, Color color, int pointCount) {
  auto point = [&](int i) {
    // The modulo brings the last point back to angle 0, which closes the ring exactly: 4 points
    // give 0, 90, 180, 270 and 0 degrees.
    const float angle = 2 * pi * static_cast<float>(i % pointCount) / static_cast<float>(pointCount);
    return center + Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
  };
  for (int i = 0; i < pointCount; ++i) OnLine(point(i), point(i + 1), color);
}

}  // namespace GizmosTools
