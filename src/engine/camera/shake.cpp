/*
 * Sources put impulses into one shared list, and shakeOffset drops the spent ones and adds up the
 * rest. Nothing is stored per frame: each offset follows from the impulse's age alone.
 */
#include "engine/camera/shake.h"

#include "engine/run/app.h"
#include "engine/run/time.h"

namespace engine {
namespace {

struct Impulse {
  Vec2 reach;
  double start;
  float frequency, sustain, decay;

  double age() const { return Time::unscaled() - start; }
  Vec2 offset() const {
    float t = static_cast<float>(age());
    // Full until sustain ends, then falling in a line to 0; without decay it stops at once, which
    // also avoids a division by zero.
    float strength = t < sustain ? 1 : decay > 0 ? std::max(0.0f, 1 - (t - sustain) / decay) : 0;
    // Two swings that never meet keep the shake from looking like a pendulum.
    float along = std::sin(t * frequency * 50) * 0.7f + std::sin(t * frequency * 81 + 1) * 0.3f;
    float across = std::sin(t * frequency * 63 + 2) * 0.25f;
    // Squaring softens the end: with sustain 0.2 and decay 0.7, strength is 0.5 after 0.55 seconds
    // and the swing a quarter.
    return (reach * along + Vec2{-reach.y, reach.x} * across) * (strength * strength);
  }
};

std::vector<Impulse> impulses;

[[maybe_unused]] const int entered = App::service(nullptr, [] { impulses.clear(); });

}  // namespace

REFLECT(ImpulseSource) { AUTHORED(velocity, amplitudeGain, frequencyGain, sustainTime, decayTime); }

void ImpulseSource::fire(float force) const {
  impulses.push_back(
      {velocity.xy() * (force * amplitudeGain), Time::unscaled(), frequencyGain, sustainTime, decayTime});
}

Vec2 shakeOffset() {
  std::erase_if(impulses, [](const Impulse& i) { return i.age() > i.sustain + i.decay; });
  Vec2 sum;
  for (const Impulse& impulse : impulses) sum += impulse.offset();
  return sum;
}

}  // namespace engine
