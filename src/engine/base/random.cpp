/*
 * Draws come from one generator whose 256-bit state moves on with each call, so the order of calls
 * decides what a caller gets. The free number functions share one instance, seeded from the system
 * on first use, while ids ask the system directly and leave that sequence alone.
 */
#include "engine/base/random.h"

#include <bit>
#include <random>

#include "engine/base/text.h"

namespace engine {
namespace {

uint64_t fromSystem() {
  static std::random_device device;
  return uint64_t{device()} << 32 | device();
}

}  // namespace

void Random::reseed(uint64_t seed) {
  // Neighbouring seeds must not give similar sequences.
  for (uint64_t& part : state_) {
    uint64_t z = seed += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    part = z ^ z >> 31;
  }
}

// xoshiro256**
uint64_t Random::bits() {
  uint64_t result = std::rotl(state_[1] * 5, 7) * 9;
  uint64_t t = state_[1] << 17;
  state_[2] ^= state_[0];
  state_[3] ^= state_[1];
  state_[1] ^= state_[2];
  state_[0] ^= state_[3];
  state_[2] ^= t;
  state_[3] = std::rotl(state_[3], 45);
  return result;
}

int Random::next(int min, int max) {
  if (min >= max) return min;
  // One draw for each call, whatever the range: callers count on the number of draws.
  uint64_t range = static_cast<uint64_t>(int64_t{max} - min);
  // Scales the upper 32 bits to the range: a draw of 0x80000000 with a range of 10 gives 5. The
  // sum is made in 64 bits because max - min may not fit an int.
  return static_cast<int>(min + static_cast<int64_t>((bits() >> 32) * range >> 32));
}

double Random::nextDouble() { return static_cast<double>(bits() >> 11) * 0x1p-53; }

Random& sharedRandom() {
  static Random source(fromSystem());
  return source;
}

int randomInt(int min, int max) { return sharedRandom().next(min, max); }

float randomFloat(float min, float max) {
  constexpr double steps = (1 << 24) - 1;
  // Dividing by the largest 24-bit value, not by 2^24, lets t reach exactly 1.
  double t = static_cast<double>(sharedRandom().bits() >> 40) / steps;
  return static_cast<float>(min + (double{max} - min) * t);
}

Vec2 randomInDisc() {
  for (;;) {
    Vec2 point{randomFloat(-1, 1), randomFloat(-1, 1)};
    if (point.x * point.x + point.y * point.y <= 1) return point;
  }
}

std::string randomId() { return format("{0:x16}{1:x16}", fromSystem(), fromSystem()); }

}  // namespace engine
