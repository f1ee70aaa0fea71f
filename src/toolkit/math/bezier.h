// Timing curves from (0, 0) to (1, 1), shaped by two points, and thirteen that have names.
#pragma once

#include "core/game.h"

// Each axis is a cubic in t without a constant term, so the curve starts at 0. Time goes in as x,
// solveCurveX finds its t, and sampleCurveY turns that t into the eased value.
class Bezier {
 public:
  // Turns the two points into factors for the powers of t. The last factor is whatever makes the
  // three add up to 1, which pins the end at (1, 1). For easeInSine, cx = 3 * 0.47 = 1.41, bx = 3
  // * 0.275 - 1.41 = -0.585 and ax = 0.175.
  constexpr Bezier(float p1x, float p1y, float p2x, float p2y)
      : cx(3 * p1x),
        bx(3 * (p2x - p1x) - cx),
        ax(1 - cx - bx),
        cy(3 * p1y),
        by(3 * (p2y - p1y) - cy),
        ay(1 - cy - by) {}

  float sampleCurveX(float t) const { return ((ax * t + bx) * t + cx) * t; }
  float sampleCurveY(float t) const { return ((ay * t + by) * t + cy) * t; }
  float sampleCurveDerivativeX(float t) const { return (3 * ax * t + 2 * bx) * t + cx; }
  float solveCurveX(float x, float epsilon) const;  // the t at which the curve is that far
  // epsilon bounds the error in x, not in y: where the curve is steep, y may be off by more.
  float solve(float x, float epsilon = 0.01f) const { return sampleCurveY(solveCurveX(x, epsilon)); }

  static Vec3 CalculateBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);

 private:
  // Initialised in this order: bx reads cx, and ax reads both, so the declarations must not be
  // rearranged.
  float cx, bx, ax, cy, by, ay;
};

namespace BezierTool {

inline constexpr Bezier easeOutQuint{0.23f, 1, 0.32f, 1};
inline constexpr Bezier easeInQuint{0.755f, 0.05f, 0.855f, 0.06f};
inline constexpr Bezier easeInQuad{0.55f, 0.085f, 0.68f, 0.53f};
inline constexpr Bezier easeInSine{0.47f, 0, 0.745f, 0.715f};
// Dips below 0 at first and passes 1 before the end, so whoever uses the value must bear both.
inline constexpr Bezier easeOutBack{0.55f, -0.12f, 0.55f, 1.73f};
inline constexpr Bezier sunWineBoom{0.03f, 1.15f, 0, 0.88f};
inline constexpr Bezier easeOutExpo{0.19f, 1, 0.22f, 1};
inline constexpr Bezier easeInOutBack{0.68f, -0.55f, 0.265f, 1.55f};
inline constexpr Bezier easeInOutSine{0.445f, 0.05f, 0.55f, 0.95f};
inline constexpr Bezier easeInOutCubic{0.645f, 0.045f, 0.355f, 1};
inline constexpr Bezier easeOutBounce{0.68f, 1.85f, 0.265f, 0.55f};
inline constexpr Bezier easeInElastic{0.47f, -0.65f, 0.745f, 1.715f};
inline constexpr Bezier easeInOutQuart{0.77f, 0, 0.175f, 1};

inline float easeOutQuintEx(float x) { return easeOutQuint.solve(x); }
inline float easeInQuintEx(float x) { return easeInQuint.solve(x); }
inline float easeInQuadEx(float x) { return easeInQuad.solve(x); }
inline float easeInSineEx(float x) { return easeInSine.solve(x); }
inline float easeOutBackEx(float x) { return easeOutBack.solve(x); }
inline float sunWinBoomEx(float x) { return sunWineBoom.solve(x); }
inline float easeOutExpoEx(float x) { return easeOutExpo.solve(x); }
inline float easeInOutBackEx(float x) { return easeInOutBack.solve(x); }
inline float easeInOutSineEx(float x) { return easeInOutSine.solve(x); }
inline float easeInOutCubicEx(float x) { return easeInOutCubic.solve(x); }
inline float easeOutBounceEx(float x) { return easeOutBounce.solve(x); }
inline float easeInElasticEx(float x) { return easeInElastic.solve(x); }
inline float easeInOutQuartEx(float x) { return easeInOutQuart.solve(x); }

}  // namespace BezierTool
