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
    for (const From& point : points) points_[count_++] = {point};
  }

  std::span<const Point> points() const { return {points_.data(), count_ < 3 ? 0 : count_}; }

  void keepWithin(const Area& area, Vec2 Point::* place = &Point::at) {
    keep([&](const Point& p) { return (p.*place).x - area.min.x; });
    keep([&](const Point& p) { return area.max.x - (p.*place).x; });
    keep([&](const Point& p) { return (p.*place).y - area.min.y; });
    keep([&](const Point& p) { return area.max.y - (p.*place).y; });
  }

 private:
  static constexpr size_t mostCorners = 20;  // each cut adds one at most

  template <class Distance>
  void keep(Distance distance) {  // where it is not negative
    size_t first = 0;
    while (first < count_ && distance(points_[first]) >= 0) ++first;
    if (first == count_) return;
    std::copy_n(points_.begin(), count_, before_.begin());
    size_t kept = 0;
    for (size_t i = 0; i < count_ && kept + 2 <= mostCorners; ++i) {
      const Point &a = before_[i], &b = before_[i + 1 < count_ ? i + 1 : 0];
      const float da = distance(a), db = distance(b);
      if (da >= 0) points_[kept++] = a;
      if ((da >= 0) != (db >= 0)) points_[kept++] = a.mixed(b, da / (da - db));
    }
    count_ = kept;
  }

  std::array<Point, mostCorners> points_, before_;
  size_t count_ = 0;
};

}  // namespace engine
