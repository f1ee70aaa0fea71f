/*
 * Builds the convex parts of a collider's outline and answers whether a point lies in them or two
 * outlines overlap. Parts are added first, then measure() sets the bounds, which contains() and
 * overlaps() consult before any exact test. Polygons without rounding are compared by separating
 * lines, everything else by the distance between edges against the sum of the radii.
 */
#include "engine/physics/shape.h"

namespace engine {
namespace {

using Part = std::span<const Vec2>;

// Edges count as inside, so that nothing falls between two parts.
bool holds(Part part, Vec2 p) {
  // The point must lie on the same side of all edges; allowing either side makes the direction of
  // the outline irrelevant.
  bool left = true, right = true;
  for (size_t i = 0; i < part.size(); ++i) {
    Vec2 a = part[i], b = part[(i + 1) % part.size()];
    float side = cross(b - a, p - a);
    left = left && side >= 0;
    right = right && side <= 0;
  }
  return left || right;
}

float squaredDistance(Vec2 p, Vec2 a, Vec2 b) {
  Vec2 way = b - a;
  float length = dot(way, way);
  // The share is held between 0 and 1, so beyond an end the end itself is nearest: from (3, 4) to
  // the line (0, 0)-(2, 0), 1.5 becomes 1 and the result is 1 + 16 = 17. A line without length
  // counts as a point.
  Vec2 off = p - a - way * (length > 0 ? std::clamp(dot(p - a, way) / length, 0.0f, 1.0f) : 0);
  return dot(off, off);
}

float squaredDistance(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  // True crossing: each line has the ends of the other on opposite sides. Otherwise the shortest
  // way starts at one of the four ends.
  if (cross(b - a, c - a) * cross(b - a, d - a) < 0 && cross(d - c, a - c) * cross(d - c, b - c) < 0) return 0;
  return std::min(std::min(squaredDistance(a, c, d), squaredDistance(b, c, d)),
                  std::min(squaredDistance(c, a, b), squaredDistance(d, a, b)));
}

// Whether a line fits between two polygons, along one of the edges of the first.
bool separates(Part edges, Part other) {
  for (size_t i = 0; i < edges.size(); ++i) {
    Vec2 edge = edges[(i + 1) % edges.size()] - edges[i];
    Vec2 normal{-edge.y, edge.x};
    auto reach = [&](Part part) {
      float low = dot(normal, part[0]), high = low;
      for (Vec2 corner : part.subspan(1)) {
        float at = dot(normal, corner);
        low = std::min(low, at);
        high = std::max(high, at);
      }
      return std::pair(low, high);
    };
    auto [low, high] = reach(edges);
    auto [otherLow, otherHigh] = reach(other);
    // Equal limits separate too, so polygons that merely touch do not overlap.
    if (low >= otherHigh || otherLow >= high) return true;
  }
  return false;
}

bool meet(Part a, Part b, float reach) {
  // Each call tries only the edges of its first polygon, so both orders are needed.
  if (reach == 0) return !separates(a, b) && !separates(b, a);
  // A part wholly inside a polygon may be far from its edges, so one corner is tested first.
  if ((a.size() > 2 && holds(a, b[0])) || (b.size() > 2 && holds(b, a[0]))) return true;
  // Discs and capsules have a single edge; for a disc both its ends are the same corner.
  size_t edgesA = a.size() > 2 ? a.size() : 1, edgesB = b.size() > 2 ? b.size() : 1;
  for (size_t i = 0; i < edgesA; ++i)
    for (size_t j = 0; j < edgesB; ++j)
      if (squaredDistance(a[i], a[(i + 1) % a.size()], b[j], b[(j + 1) % b.size()]) < reach * reach) return true;
  return false;
}

bool convex(Part outline) {
  bool left = false, right = false;
  for (size_t i = 0, n = outline.size(); i < n; ++i) {
    float turn = cross(outline[(i + 1) % n] - outline[i], outline[(i + 2) % n] - outline[(i + 1) % n]);
    left = left || turn > 0;
    right = right || turn < 0;
  }
  return !(left && right);
}

// A corner that can be cut off: it points outwards, and its triangle holds no other one. The sign of `area` says which
// way round the outline runs.
bool isEar(Part outline, size_t corner, float area) {
  const size_t n = outline.size();
  const Vec2 triangle[] = {outline[(corner + n - 1) % n], outline[corner], outline[(corner + 1) % n]};
  if (cross(triangle[1] - triangle[0], triangle[2] - triangle[1]) * area <= 0) return false;
  // Corners are compared by value, so repeats of the triangle's own corners do not spoil the ear.
  return std::ranges::none_of(
      outline, [&](Vec2 other) { return std::ranges::count(triangle, other) == 0 && holds(triangle, other); });
}

}  // namespace

void Shape::add(std::initializer_list<Vec2> part) {
  corners.insert(corners.end(), part);
  parts.push_back(static_cast<uint8_t>(part.size()));
}

void Shape::addPolygon(std::span<const Vec2> outline) {
  if (outline.size() < 3) return;
  // The solver copies a part into an array of Box2D's polygon limit, 8 corners by default; larger
  // outlines are cut up even if convex.
  if (outline.size() <= 8 && convex(outline)) {
    corners.insert(corners.end(), outline.begin(), outline.end());
    parts.push_back(static_cast<uint8_t>(outline.size()));
    return;
  }
  std::vector<Vec2> left(outline.begin(), outline.end());
  float area = 0;
  // Adds up to twice the signed area, of which isEar needs only the sign.
  for (size_t i = 0; i < left.size(); ++i) area += cross(left[i], left[(i + 1) % left.size()]);
  while (left.size() >= 3) {
    const size_t n = left.size();
    size_t ear = 0;
    while (ear < n && !isEar(left, ear, area)) ++ear;
    if (ear == n) return;  // only a line is left, or it crosses itself
    add({left[(ear + n - 1) % n], left[ear], left[(ear + 1) % n]});
    // Without its ear the rest is a smaller outline of the same direction; five corners end as
    // three triangles.
    left.erase(left.begin() + static_cast<ptrdiff_t>(ear));
  }
}

void Shape::measure() {
  bounds = {};
  if (corners.empty()) return;
  bounds = {corners[0], corners[0]};
  for (Vec2 corner : corners) bounds = bounds.joined({corner, corner});
  bounds.min -= {radius, radius};
  bounds.max += {radius, radius};
}

bool Shape::contains(Vec2 point) const {
  if (point.x < bounds.min.x || point.x > bounds.max.x || point.y < bounds.min.y || point.y > bounds.max.y)
    return false;
  return any([&](Part part) {
    if (part.size() > 2) return holds(part, point);
    // For a disc, front and back are the same corner, and this is the distance to its middle.
    return squaredDistance(point, part.front(), part.back()) <= radius * radius;
  });
}

bool Shape::overlaps(const Shape& other) const {
  if (!bounds.overlaps(other.bounds)) return false;
  // Discs of radius 1 and 2 overlap with middles 2.5 apart, since 6.25 is less than 9, but not at
  // 3.
  return any([&](Part a) { return other.any([&](Part b) { return meet(a, b, radius + other.radius); }); });
}

}  // namespace engine
