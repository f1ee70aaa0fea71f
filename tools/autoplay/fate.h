// When the game is to die, and what must have outlived that.
#pragma once

#include <array>
#include <deque>

#include "core/game.h"
#include "engine/base/random.h"

class Fate {
 public:
  Fate(uint64_t seed, double played) : chance_(seed) { Draw(played); }

  bool Strikes(double played);  // asked all the time; after a yes the caller kills the game
  void CheckSurvivors();        // once the sect stands again; throws when something that had time to be saved is lost

 private:
  using Marks = std::array<int, 4>;  // things that never fall

  static Marks Read();
  void Draw(double played);

  Random chance_;
  double next_ = 0;
  std::deque<std::pair<double, Marks>> seen_;  // of the last moments, which may not be on the disk yet
  Marks owed_{};
};
