/*
 * Turns an even progress into an eased one. eased finds the family and the variant of an Ease by
 * arithmetic on its number, so the families must stand in the order of the enumeration, with In,
 * Out and InOut following each other in each.
 */
#include "engine/tween/ease.h"

#include <cmath>

#include "engine/base/math.h"

namespace engine {
namespace {

// The accelerating half of each family; the others mirror it.
float sine(float t) { return 1 - std::cos(t * pi / 2); }
float quad(float t) { return t * t; }
float cubic(float t) { return t * t * t; }
float quart(float t) { return t * t * t * t; }
float quint(float t) { return t * t * t * t * t; }
float expo(float t) { return t <= 0 ? 0 : t >= 1 ? 1 : std::exp2(10 * (t - 1)); }
float circ(float t) { return 1 - std::sqrt(std::fmax(0, 1 - t * t)); }
float back(float t) { return t * t * (2.70158f * t - 1.70158f); }
float backTwice(float t) { return t * t * (3.5949095f * t - 2.5949095f); }  // swings further where half the way is left

// Four pieces of one parabola that meet at the floor: at t = 1 / 2.75 both the first and the
// second give 1.
float outBounce(float t) {
  constexpr float n = 7.5625f, d = 2.75f;
  auto hop = [t](float middle, float low) { return n * (t - middle) * (t - middle) + low; };
  if (t < 1 / d) return hop(0, 0);
  if (t < 2 / d) return hop(1.5f / d, 0.75f);
  if (t < 2.5f / d) return hop(2.25f / d, 0.9375f);
  return hop(2.625f / d, 0.984375f);
}

using Half = float (*)(float);
struct Family {
  Half in, both;
};
constexpr Family families[] = {{sine, sine},   {quad, quad}, {cubic, cubic}, {quart, quart},
                               {quint, quint}, {expo, expo}, {circ, circ},   {back, backTwice}};

}  // namespace

float eased(Ease ease, float t) {
  if (ease == Ease::Linear) return t;
  if (ease == Ease::OutBounce) return outBounce(t);
  // InOutCubic is 8 places after InSine: 8 / 3 picks cubic, 8 % 3 = 2 the two-sided form.
  int number = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
  const Family& family = families[number / 3];
  switch (number % 3) {
    case 0:
      return family.in(t);
    case 1:
      return 1 - family.in(1 - t);
    default:
      return t < 0.5f ? family.both(2 * t) / 2 : 1 - family.both(2 - 2 * t) / 2;
  }
}

}  // namespace engine
