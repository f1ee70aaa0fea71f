/*
 * Turns directions into angles, compass points and limited rotations, and computes a drag force
 * and a smoothed input. AngleBetweenVectors gives the unsigned angle and the sign of the cross
 * product gives the side; the direction functions build on these two. SmoothDynamicValue keeps one
 * last input per tag, so its result depends on the call before.
 */
#include "toolkit/vectors.h"

#include "core/per_game.h"
#include "engine/base/random.h"

namespace {

constexpr Vec2 up{0, 1};
PerGame<std::array<float, 2>> lastInputDictionary;

// With eight directions a sector is 45 degrees wide: 30 degrees with a lead of 22.5 gives 52.5 /
// 45, so index 1. The remainder brings 360 degrees, the answer for up itself, back to index 0.
template <size_t N>
Vec2 Sector(const std::array<Vec2, N>& directions, Vec2 dir, float lead) {
  const float width = 360.0f / N;
  return directions[static_cast<size_t>((VectorTool::ClockwiseAngle(up, dir) + lead) / width) % N];
}

}  // namespace

IntVector2 IntVector2Ex::RandomRange(IntVector2 min, IntVector2 max) {
  return {randomInt(min.x, max.x), randomInt(min.y, max.y)};
}

namespace VectorTool {

constexpr float cos45 = 0.70710677f, cos30 = 0.8660254f;
// clang-format off
const std::array<Vec2, 8> EightDir{{{0, 1}, {cos45, cos45}, {1, 0}, {cos45, -cos45},
                                    {0, -1}, {-cos45, -cos45}, {-1, 0}, {-cos45, cos45}}};
const std::array<Vec2, 12> twelveDir{{{0, 1}, {0.5f, cos30}, {cos30, 0.5f},
                                      {1, 0}, {cos30, -0.5f}, {0.5f, -cos30},
                                      {0, -1}, {-0.5f, -cos30}, {-cos30, -0.5f},
                                      {-1, 0}, {-cos30, 0.5f}, {-0.5f, cos30}}};
// clang-format on

float AngleBetweenVectors(Vec2 a, Vec2 b) {
  const float lengths = a.length() * b.length();
  // The negated test catches NaN as well as lengths too small to divide by.
  if (!(lengths >= 1e-15f)) return 0;
  // Rounding may carry opposite directions just beyond −1; they are still half a turn apart.
  return std::acos(std::clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * 180 / pi;
}

float ClockwiseAngle(Vec2 start, Vec2 end) {
  const float angle = AngleBetweenVectors(start, end);
  return IsClockwise(start, end) ? angle : 360 - angle;
}

Vec2 RotateTo(Vec2 from, Vec2 to, float angleLimit) {
  const float angle = AngleBetweenVectors(to, from);
  if (angle == 0) return from;
  // Never turns past the target: 90 degrees apart with a limit of 30 turns 30, 10 degrees apart
  // turns 10. Exactly opposite directions have no clockwise side, so they take the negative step.
  const float step = ToPi(std::min(angleLimit, angle));
  return VectorClockwiseRotate(from, IsClockwise(from, to) ? step : -step);
}

Vec2 ToEightDir(Vec2 dir) { return Sector(EightDir, dir, 22.5f); }
Vec2 ToEightDirForAI(Vec2 dir) { return Sector(EightDir, dir, 0); }
Vec2 ToTwelveDir(Vec2 dir) { return Sector(twelveDir, dir, 15); }

IntVector2 ToIntVector2(Vec2 v) { return {toInt(std::ceil(v.x)), toInt(std::ceil(v.y))}; }

Vec4 EncodeFloatRGBA(float val) {
  auto part = [&](float factor) { return std::fmod(val * factor, 1.0f); };
  const float x = part(1), y = part(255), z = part(65025), w = part(255 * 65025), byte = 0.003921569f;
  // Takes from a part what the next one holds more finely; 0.003921569 is 1/255. For 0.5 all four
  // parts are 0.5, and x becomes 127/255, a whole byte step. The value must stay below 1, since 1
  // itself leaves no fraction.
  return {x - y * byte, y - z * byte, z - w * byte, w - w * byte};
}

void LockAt2D(Object& source, Vec2 direction) {
  const float angle = AngleBetweenVectors(up, direction.normalized());
  source.setLocalRotation({});
  // The angle has no sign, so the side supplies it: (1, 0) gives -90, (-1, 0) gives 90.
  source.setRotation(direction.x <= 0 ? angle : -angle);
}

}  // namespace VectorTool

namespace OtherTool {

Vec2 PointerDragForce(std::span<const Vec2> selectablePoints, Vec2 pointerPositin, Vec2 pointerDirection, float radius,
                      float angle, float maxForce) {
  if (pointerDirection.length() < 0.1f || radius <= 0) return {};
  float bestAngle = angle, distance = radius;
  for (Vec2 point : selectablePoints) {
    const Vec2 offset = point - pointerPositin;
    const float aside = VectorTool::AngleBetweenVectors(pointerDirection, offset);
    // The limit narrows with each match, so the straightest point wins, and the later one on a
    // tie. A point exactly at the starting angle is still turned away below.
    if (offset.length() <= radius && aside <= bestAngle) bestAngle = aside, distance = offset.length();
  }
  if (bestAngle >= angle) return {};
  // At half the radius the pull is 0.5^0.3, about 0.81 of maxForce; it falls to 0 at the rim.
  return pointerDirection.normalized() * maxForce * std::pow((radius - distance) / radius, 0.3f);
}

float SmoothDynamicValue(SmoothDynamicValueTag tag, float input, float smoothLevel) {
  // The input is stored before the early return, so the next call compares with it in either case.
  const float last = std::exchange((*lastInputDictionary)[static_cast<size_t>(tag)], input);
  if (std::abs(last + input) < 0.001f) return input;
  const float power = 1 / (smoothLevel + 1);
  return std::max(std::pow(last, power), std::pow(input, power)) / (last + input) * input;
}

}  // namespace OtherTool
