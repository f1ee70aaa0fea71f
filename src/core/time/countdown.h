// An interval that its owner polls:
//
//   Countdown search{3};                                       // over from the start
//   if (search.IfCountdownOverThenFlush()) SearchForWork();    // every 3 s of game time
#pragma once

#include <algorithm>

#include "core/game.h"

// How often a page looks at a time that it shows in seconds. Each look comes late by part of a frame: with one a second,
// a second would be passed over every minute or two.
inline constexpr float secondsLook = 0.1f;

// The clocks by name, for whoever lets his owner choose.
struct TimeMode {
  enum class UpdateMode : uint8_t { GameTime, UnscaledTime };
  UpdateMode mode = UpdateMode::GameTime;

  UpdateMode UpdateTime() const { return mode; }
  bool unscaled() const { return mode == UpdateMode::UnscaledTime; }

  double TimeAsDouble() const { return unscaled() ? Time::unscaled() : Time::game(); }
  float DeltaTime() const { return unscaled() ? Time::unscaledDelta() : Time::delta(); }
  double FixedTime() const { return unscaled() ? Time::unscaled() : Time::physics(); }
  float FixedDeltaTime() const { return Time::physicsStep / (unscaled() && Time::scale() > 0 ? Time::scale() : 1); }
  float TimeScale() const { return unscaled() ? 1 : Time::scale(); }
  int64_t Frame() const { return Time::frame(); }
  int64_t RenderedFrame() const { return Time::frame(); }  // each one is drawn
  // The length of this frame, in real time while the game stands still.
  static float NotZeroDeltaTime() { return Time::scale() != 0 ? Time::delta() : Time::unscaledDelta(); }
};

class Countdown {
 public:
  explicit Countdown(float interval = 0, bool unscaledTime = false)
      : interval(interval),
        lastFlushTime(-2.0 * interval),
        timeMode{unscaledTime ? TimeMode::UpdateMode::UnscaledTime : TimeMode::UpdateMode::GameTime} {}
  Countdown(float interval, double startTime, bool unscaledTime = false) : Countdown(interval, unscaledTime) {
    lastFlushTime = startTime;
  }

  float interval;        // may be changed while it runs
  double lastFlushTime;  // on the clock of timeMode
  TimeMode timeMode;

  bool isCountdownOver() const { return timeMode.TimeAsDouble() >= lastFlushTime + interval; }
  // Late polls push all later periods back.
  bool IfCountdownOverThenFlush() {
    if (!isCountdownOver()) return false;
    Flush();
    return true;
  }
  // Keeps the beat: after a gap it answers true once for each period missed.
  bool IfCountdownOverThenFlushWithIntervalMode() {
    if (!isCountdownOver()) return false;
    lastFlushTime = lastFlushTime < 0 ? timeMode.TimeAsDouble() : lastFlushTime + interval;
    return true;
  }

  void Flush() { lastFlushTime = timeMode.TimeAsDouble(); }
  void CountDownRestartLeftNow() { Flush(); }
  void CountDownOverRightNow() { lastFlushTime = -2.0 * interval; }
  void TimeJump(float seconds) { lastFlushTime -= seconds; }
  void SetTimeLeft(float seconds) { lastFlushTime = timeMode.TimeAsDouble() - interval + seconds; }

  float time() const { return static_cast<float>(timeMode.TimeAsDouble() - lastFlushTime); }
  float timeLeft() const { return std::max(interval - time(), 0.0f); }
  float overTime() const { return std::max(time() - interval, 0.0f); }
  float timeLeftRatio() const { return interval == 0 ? 1 : (interval - time()) / interval; }  // negative once over
  float timeRatio() const { return 1 - std::clamp(timeLeftRatio(), 0.0f, 1.0f); }
};
