// Vectors, colours, areas and placements: plain values of floats and ints. y points up, angles are degrees.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator*(float k) const { return {x * k, y * k}; }
  constexpr Vec2 operator/(float k) const { return {x / k, y / k}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr Vec2& operator*=(float k) { return *this = *this * k; }
  constexpr bool operator==(const Vec2&) const = default;

  float length() const { return std::sqrt(x * x + y * y); }
  // A vector too short to have a direction gives zero.
  Vec2 normalized() const {
    float n = length();
    return n > 0.00001f ? *this / n : Vec2{};
  }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

  constexpr Vec2 xy() const { return {x, y}; }
  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator*(float k) const { return {x * k, y * k, z * k}; }
  constexpr Vec3 operator/(float k) const { return {x / k, y / k, z / k}; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  constexpr bool operator==(const Vec3&) const = default;

  float length() const { return std::sqrt(x * x + y * y + z * z); }
  Vec3 normalized() const {
    float n = length();
    return n > 0.00001f ? *this / n : Vec3{};
  }
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;
  constexpr bool operator==(const Vec4&) const = default;
};

struct IntVec2 {
  int x = 0, y = 0;

  constexpr IntVec2 operator+(IntVec2 o) const { return {x + o.x, y + o.y}; }
  constexpr IntVec2 operator-(IntVec2 o) const { return {x - o.x, y - o.y}; }
  constexpr IntVec2 operator*(int k) const { return {x * k, y * k}; }
  constexpr IntVec2 operator/(int k) const { return {x / k, y / k}; }
  constexpr bool operator==(const IntVec2&) const = default;
};

struct IntVec3 {
  int x = 0, y = 0, z = 0;
  constexpr bool operator==(const IntVec3&) const = default;
};

// Straight alpha, each part 0 to 1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr bool operator==(const Color&) const = default;
  constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// An upright rectangle. It holds its left and lower edge, not its right and upper one.
struct Area {
  Vec2 min, max;

  constexpr Vec2 size() const { return max - min; }
  constexpr Vec2 center() const { return (min + max) * 0.5f; }
  constexpr bool empty() const { return !(min.x < max.x && min.y < max.y); }
  constexpr bool contains(Vec2 p) const { return p.x >= min.x && p.x < max.x && p.y >= min.y && p.y < max.y; }
  constexpr bool overlaps(const Area& o) const {
    return min.x < o.max.x && o.min.x < max.x && min.y < o.max.y && o.min.y < max.y;
  }
  constexpr Area joined(const Area& o) const {
    return {{std::min(min.x, o.min.x), std::min(min.y, o.min.y)}, {std::max(max.x, o.max.x), std::max(max.y, o.max.y)}};
  }
  constexpr Area cut(const Area& o) const {
    return {{std::max(min.x, o.min.x), std::max(min.y, o.min.y)}, {std::min(max.x, o.max.x), std::min(max.y, o.max.y)}};
  }
  constexpr bool operator==(const Area&) const = default;
};

// Margins, in the order in which they are written.
struct Insets {
  float left = 0, top = 0, right = 0, bottom = 0;
  constexpr bool operator==(const Insets&) const = default;
};

// Where an object's own coordinates lie in the world: x and y axis and origin. z is carried along, it never turns.
struct Affine {
  Vec2 x{1, 0}, y{0, 1}, origin;
  float z = 0;

  constexpr Vec2 operator*(Vec2 p) const { return x * p.x + y * p.y + origin; }
  constexpr Vec2 direction(Vec2 p) const { return x * p.x + y * p.y; }
  constexpr Affine operator*(const Affine& o) const {
    return {direction(o.x), direction(o.y), *this * o.origin, z + o.z};
  }
  // The upright rectangle around where an area comes to lie.
  constexpr Area bounds(const Area& area) const {
    Vec2 across = x * area.size().x, up = y * area.size().y, min = *this * area.min, max = min;
    min += {std::min(across.x, 0.0f) + std::min(up.x, 0.0f), std::min(across.y, 0.0f) + std::min(up.y, 0.0f)};
    max += {std::max(across.x, 0.0f) + std::max(up.x, 0.0f), std::max(across.y, 0.0f) + std::max(up.y, 0.0f)};
    return {min, max};
  }
  constexpr bool upright() const { return x.y == 0 && y.x == 0; }  // neither turned nor slanted; perhaps mirrored
  constexpr float determinant() const { return x.x * y.y - x.y * y.x; }
  // The inverse of a flattened placement is the one that maps everything to the origin.
  constexpr Affine inverse() const {
    float d = determinant();
    if (d == 0) return {{0, 0}, {0, 0}, {0, 0}, -z};
    Affine r{{y.y / d, -x.y / d}, {-y.x / d, x.x / d}, {0, 0}, -z};
    r.origin = -r.direction(origin);
    return r;
  }
  constexpr bool operator==(const Affine&) const = default;
};

constexpr float pi = 3.1415927f;
constexpr float degrees(float radians) { return radians * (180 / pi); }
constexpr float radians(float degrees) { return degrees * (pi / 180); }

constexpr Vec2 toVec2(IntVec2 v) { return {static_cast<float>(v.x), static_cast<float>(v.y)}; }

constexpr float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }  // above 0 when b lies to the left of a
constexpr Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

constexpr float lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vec2 lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
constexpr Vec3 lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
constexpr Color lerp(Color a, Color b, float t) {
  return {lerp(a.r, b.r, t), lerp(a.g, b.g, t), lerp(a.b, b.b, t), lerp(a.a, b.a, t)};
}

// Cuts toward zero; what does not fit becomes the nearest number that does, and what is no number becomes 0.
constexpr int toInt(double v) {
  if (v != v) return 0;
  return static_cast<int>(std::clamp<double>(v, INT32_MIN, INT32_MAX));
}

}  // namespace engine
