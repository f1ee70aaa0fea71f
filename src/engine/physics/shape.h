// The outline of a collider in the world, and whether two of them meet. For the engine's own use.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// Convex parts, each rounded by the radius: one corner is a disc, two are a capsule, more are a polygon.
struct Shape {
  std::vector<Vec2> corners;
  std::vector<uint8_t> parts;  // how many corners each has
  float radius = 0;
  Area bounds;

  void clear() {
    corners.clear();
    parts.clear();
    radius = 0;
  }
  void add(std::initializer_list<Vec2> part);
  void addPolygon(std::span<const Vec2> outline);  // cuts what is not convex into triangles
  void measure();                                  // the bounds, once all parts are there

  template <class Visit>
  bool any(Visit&& visit) const {
    const Vec2* corner = corners.data();
    for (uint8_t count : parts) {
      if (visit(std::span(corner, count))) return true;
      corner += count;
    }
    return false;
  }
  bool contains(Vec2 point) const;
  bool overlaps(const Shape& other) const;  // more than just touching
};

}  // namespace engine
