// What routines and tasks wait for.
#pragma once

#include <functional>
#include <type_traits>

namespace engine {

struct Wait {
  enum class Kind : uint8_t { NextFrame, GameTime, UnscaledTime, RealTime, EndOfFrame, Until };

  Kind kind = Kind::NextFrame;
  bool endsAtQuit = false;
  double seconds = 0;
  std::function<bool()> condition = {};

  // A task that waits like this fails as cancelled when the game ends.
  Wait orQuit() && {
    endsAtQuit = true;
    return std::move(*this);
  }
};

inline Wait nextFrame() { return {}; }
inline Wait seconds(double time) { return {Wait::Kind::GameTime, false, time}; }
inline Wait unscaledSeconds(double time) { return {Wait::Kind::UnscaledTime, false, time}; }
inline Wait realSeconds(double time) { return {Wait::Kind::RealTime, false, time}; }
inline Wait endOfFrame() { return {Wait::Kind::EndOfFrame}; }
template <class Condition>
Wait until(Condition&& condition) {
  return {Wait::Kind::Until, false, 0, std::function<bool()>(std::forward<Condition>(condition))};
}

// Loads and other work in progress: done() and, where there is one, result().
template <class T>
concept Work = requires(const T& work) {
  { work.done() } -> std::convertible_to<bool>;
};

}  // namespace engine
