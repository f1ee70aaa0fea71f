// Angles, compass directions and further arithmetic of cells. Clockwise turns from up to the right; angles are degrees.
#pragma once

#include <array>
#include <optional>
#include <span>

#include "core/vector_tool.h"

// In a namespace of their own: these comparisons are no order, and must not be found by a sort or a map.
namespace IntVector2Ex {

constexpr IntVector2 zero{0, 0}, one{1, 1}, up{0, 1}, down{0, -1}, left{-1, 0}, right{1, 0};

constexpr IntVector2 operator+(IntVector2 l, int r) { return l + one * r; }
constexpr IntVector2 operator-(IntVector2 l, int r) { return l - one * r; }
constexpr IntVector2 operator*(IntVector2 l, IntVector2 r) { return {l.x * r.x, l.y * r.y}; }
constexpr IntVector2 operator/(IntVector2 l, IntVector2 r) { return {l.x / r.x, l.y / r.y}; }
constexpr Vec2 ToVector2(IntVector2 v) { return {static_cast<float>(v.x), static_cast<float>(v.y)}; }
constexpr Vec2 operator*(IntVector2 l, float r) { return ToVector2(l) * r; }

// True when either component says so.
constexpr bool operator<(IntVector2 l, IntVector2 r) { return l.x < r.x || l.y < r.y; }
constexpr bool operator<=(IntVector2 l, IntVector2 r) { return l.x <= r.x || l.y <= r.y; }
constexpr bool operator>(IntVector2 l, IntVector2 r) { return r < l; }
constexpr bool operator>=(IntVector2 l, IntVector2 r) { return r <= l; }
constexpr bool operator<(IntVector2 l, int r) { return l < one * r; }
constexpr bool operator<=(IntVector2 l, int r) { return l <= one * r; }
constexpr bool operator>(IntVector2 l, int r) { return l > one * r; }
constexpr bool operator>=(IntVector2 l, int r) { return l >= one * r; }

constexpr int GetHashCode(IntVector2 v) { return static_cast<int>(int64_t{v.x} - v.y); }
inline float magnitude(IntVector2 v) { return ToVector2(v).length(); }
// One step through rows of this length; y runs fastest.
constexpr void Iterator(IntVector2& cursor, int rowLength) {
  if (++cursor.y >= rowLength) cursor = {cursor.x + 1, 0};
}
IntVector2 RandomRange(IntVector2 min, IntVector2 max);  // without max

}  // namespace IntVector2Ex

namespace VectorTool {

// Clockwise from up.
extern const std::array<Vec2, 8> EightDir;
extern const std::array<Vec2, 12> twelveDir;

constexpr Vec3 ToVector3(Vec2 v, float z = 0) { return {v, z}; }
constexpr Vec3 Mul(Vec3 v, float n) { return v * n; }
constexpr Vec3 Mul(Vec3 a, Vec3 b) { return a * b; }
constexpr float ToAng(float angle) { return degrees(angle); }  // from radians
constexpr float Dot(Vec2 a, Vec2 b) { return dot(a, b); }
constexpr bool IsClockwise(Vec2 start, Vec2 end) { return cross(start, end) < 0; }
float AngleBetweenVectors(Vec2 a, Vec2 b);   // 0 where there is none
float ClockwiseAngle(Vec2 start, Vec2 end);  // above 0: equal directions give 360
Vec2 RotateTo(Vec2 from, Vec2 to, float angleLimit);

Vec2 ToEightDir(Vec2 dir);       // the nearest
Vec2 ToEightDirForAI(Vec2 dir);  // the last one passed
Vec2 ToTwelveDir(Vec2 dir);

IntVector2 ToIntVector2(Vec2 v);                // rounded up
Vec4 EncodeFloatRGBA(float val);                // a fraction spread over four bytes
void LockAt2D(Object& source, Vec2 direction);  // its up axis points that way

}  // namespace VectorTool

namespace OtherTool {

constexpr Vec2 Mul(Vec2 a, float b) { return a * b; }
constexpr Vec2 Mul(Vec2 a, Vec2 b) { return a * b; }
inline float magnitude(Color c) { return std::sqrt(c.r * c.r + c.g * c.g + c.b * c.b + c.a * c.a); }
constexpr Vec4 ToVector4(Color c) { return {c.r, c.g, c.b, c.a}; }

// Pulls a pointer on along its way: the harder, the nearer the point that lies most straight ahead.
Vec2 PointerDragForce(std::span<const Vec2> selectablePoints, Vec2 pointerPositin, Vec2 pointerDirection, float radius,
                      float angle, float maxForce);

enum class SmoothDynamicValueTag { CameraFollow_Update, CameraFollow_FixedUpdate };
float SmoothDynamicValue(SmoothDynamicValueTag tag, float input, float smoothLevel);  // against that tag's last input

}  // namespace OtherTool
