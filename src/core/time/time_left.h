// Where a timer stands, as bars and the speed-up dialog read it.
#pragma once

#include <algorithm>
#include <cmath>

#include "engine/base/math.h"

struct TimeLeft {
  float left = 0, total = 0;  // in the timer's own seconds
  float speed = 1;            // of those in one real second; one that is no number above 0 counts as 1

  bool IsOver() const { return left <= 0; }
  float Speed() const { return speed > 0 ? speed : 1; }
  float Seconds() const { return std::max(left, 0.0f) / Speed(); }          // what the player still has to wait
  // As texts say it: 0 only at the end. Products may lie a hair above a whole number.
  int WholeSeconds() const { return engine::toInt(std::ceil(Seconds() * 0.999999f)); }
  float Progress() const { return total > 0 ? std::clamp(1 - left / total, 0.0f, 1.0f) : 1; }
};
