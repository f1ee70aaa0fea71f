// Random numbers. The same seed gives the same sequence on every machine.
#pragma once

#include <cstdint>
#include <string>

#include "engine/base/math.h"

namespace engine {

class Random {
 public:
  explicit Random(uint64_t seed) { reseed(seed); }
  void reseed(uint64_t seed);

  int next(int min, int max);  // [min, max); min when there is no room
  int next(int max) { return next(0, max); }
  double nextDouble();  // [0, 1)
  uint64_t bits();

 private:
  uint64_t state_[4];
};

// The shared source of the game.
Random& sharedRandom();
int randomInt(int min, int max);          // [min, max)
float randomFloat(float min, float max);  // both ends included
inline float randomFloat() { return randomFloat(0, 1); }
Vec2 randomInDisc();  // at most 1 from the origin

std::string randomId();  // 128 fresh bits from the system, as 32 hexadecimal digits

}  // namespace engine
