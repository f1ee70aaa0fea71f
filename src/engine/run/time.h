// The clocks. Game time follows the time scale, unscaled time does not; both stand still within a frame.
#pragma once

#include <cstdint>

namespace engine {

class Time {
 public:
  static double game() { return now.game; }
  static double unscaled() { return now.unscaled; }
  static float delta() { return now.delta; }                  // length of this frame in game time, 0 while paused
  static float unscaledDelta() { return now.unscaledDelta; }  // never 0
  static double realDelta() { return now.realDelta; }         // the same with the stalls that frames leave out
  static double physics() { return now.physics; }
  static constexpr float physicsStep = 0.02f;
  static int64_t frame() { return now.frame; }

  // A new scale reads back at once and works from the next frame.
  static float scale() { return now.scale; }
  static void setScale(float scale) { now.scale = scale < 0 ? 0 : scale; }

  // Real seconds since the application started; they go on in the background and while the device sleeps.
  static double real();

 private:
  friend class App;
  friend class Driver;
  struct Clocks {
    double game = 0, unscaled = 0, physics = 0, realDelta = 0;
    double skipped = 0;  // real time that the driver of tests let pass without waiting
    float delta = 0, unscaledDelta = 1.0f / 60, scale = 1;
    int64_t frame = 0;
  };
  static Clocks now;
};

// Real milliseconds, for measuring.
class Stopwatch {
 public:
  Stopwatch();
  double milliseconds() const;

 private:
  int64_t start_;
};

}  // namespace engine
