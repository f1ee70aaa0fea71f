// What a tap has just brought up, or changed, under the finger. The second half of a double tap means something else, however
// long it stays: it came down before this could be seen.
#pragma once

#include "core/game.h"
#include "engine/input/input.h"

class Unseen {
 public:
  explicit Unseen(double seconds = 0.4) : seconds_(seconds) {}
  void Begin() { since_ = Time::unscaled(); }
  bool IsOver() const { return Input::pressedAt() >= since_ + seconds_; }

 private:
  double seconds_, since_ = -1;
};
