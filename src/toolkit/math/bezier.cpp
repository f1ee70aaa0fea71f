#include "toolkit/math/bezier.h"

// Newton's steps are quick; where the curve is flat, halving is sure.
float Bezier::solveCurveX(float x, float epsilon) const {
  float t = x;
  for (int step = 0; step < 8; ++step) {
    const float error = sampleCurveX(t) - x, slope = sampleCurveDerivativeX(t);
    if (std::abs(error) < epsilon) return t;
    if (std::abs(slope) < 1e-6) break;
    t -= error / slope;
  }
  if (x < 0) return 0;
  if (x > 1) return 1;
  t = x;
  for (float low = 0, high = 1; low < high && std::abs(sampleCurveX(t) - x) >= epsilon;) {
    (sampleCurveX(t) < x ? low : high) = t;
    t = low + (high - low) * 0.5f;
    if (t == low || t == high) break;  // no float lies between them
  }
  return t;
}

Vec3 Bezier::CalculateBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
  const float rest = 1 - t;
  return p0 * (rest * rest * rest) + p1 * (3 * rest * rest * t) + p2 * (3 * rest * t * t) + p3 * (t * t * t);
}
