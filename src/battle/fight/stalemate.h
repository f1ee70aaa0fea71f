// Ends a fight that has no clock: a healer who is left alone can hold out for ever without ever winning.
#pragma once

#include <cfloat>

#include "world/units/bodies.h"

class Stalemate {
 public:
  static constexpr float patience = 90;  // seconds in which the enemies must lose ground, or the fight is lost

  void Watch(const Bodies& enemies);  // in each frame of the fight
  void Reset() { *this = {}; }
  bool Reached() const { return stalled_ > patience; }
  void Explain() const;  // tells the player, if this is why he has lost

 private:
  static constexpr float lastStretch = 30;  // seconds; it is granted again for as long as they end it weaker

  float lowestHealth_ = FLT_MAX;  // of all enemies together
  float healthBeforeStretch_ = 0;
  size_t standing_ = 0;
  float stalled_ = 0;  // seconds since their health last sank
};
