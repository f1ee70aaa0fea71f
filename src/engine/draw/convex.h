// Cuts convex shapes, for the drawing code.
#pragma once

#include <algorithm>
#include <array>
#include <span>

#include "engine/base/math.h"

namespace engine {

// A Point has a place `at`, and `mixed(other, share)` for what lies between two of them.
template <class Point>
class Convex {
 public:
  template <class From>
  void assign(std::span<From> points) {
    count_ = 0;
    for (const From& point : points) points_[now_][count_++] = {point};
  }

  std::span<const Point> points() const { return {points_[now_].data(), count_ < 3 ? 0 : count_}; }

  void keepWithin(const Area& area, Vec2 Point::* place = &Point::at) {
    keep([&](const Point& p) { return (p.*place).x - area.min.x; });
    keep([&](const Point& p) { return area.max.x - (p.*place).x; });
    keep([&](const Point& p) { return (p.*place).y - area.min.y; });
    keep([&](const Point& p) { return area.max.y - (p.*place).y; });
  }

  // The same for a shape whose bounds are known: most cuts meet only one side.
  void keepWithin(const Area& area, const Area& bounds) {
    if (bounds.min.y < area.min.y) keep([&](const Point& p) { return p.at.y - area.min.y; });
    if (bounds.max.y > area.max.y) keep([&](const Point& p) { return area.max.y - p.at.y; });
    if (bounds.min.x < area.min.x) keep([&](const Point& p) { return p.at.x - area.min.x; });
    if (bounds.max.x > area.max.x) keep([&](const Point& p) { return area.max.x - p.at.x; });
  }

 private:
  static constexpr size_t mostCorners = 20;  // each cut adds one at most

  template <class Distance>
  void keep(Distance distance) {  // where it is not negative
    const auto& from = points_[now_];
    uint32_t outside = 0;
    for (size_t i = 0; i < count_; ++i) outside |= uint32_t{!(distance(from[i]) >= 0)} << i;
    if (!outside) return;
    auto& to = points_[now_ ^= 1];
    size_t kept = 0;
    for (size_t i = 0, count = count_; i < count && kept + 2 <= mostCorners; ++i) {
      const size_t next = i + 1 < count ? i + 1 : 0;
      to[kept] = from[i];
      kept += ~outside >> i & 1;
      if (!((outside >> i ^ outside >> next) & 1)) continue;
      const float here = distance(from[i]);
      to[kept++] = from[i].mixed(from[next], here / (here - distance(from[next])));
    }
    count_ = kept;
  }

  std::array<Point, mostCorners> points_[2];  // each cut writes from one into the other
  size_t count_ = 0, now_ = 0;
};

}  // namespace engine
