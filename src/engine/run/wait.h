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
// A condition that keeps texts, lists or shared pointers needs a name of its own before the co_await: g++ 12 destroys what
// an unnamed lambda in such an expression holds twice. That goes for any lambda there, and for records in braces.
template <class Condition>
Wait until(Condition&& condition) {
  static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<std::decay_t<Condition>>,
                "give this condition a name first: auto ready = [...]; co_await until(ready);");
  return {Wait::Kind::Until, false, 0, std::function<bool()>(std::forward<Condition>(condition))};
}

// Loads and other work in progress: done() and, where there is one, result().
template <class T>
concept Work = requires(const T& work) {
  { work.done() } -> std::convertible_to<bool>;
};

}  // namespace engine
