/*
 * Collects input events as they arrive and turns them into one picture of the input for each
 * frame. Input::feed only queues; in the Input phase sample() moves a stretch of that queue into
 * `now`, resets what holds for a single frame and applies the events in order. The queries then
 * read the shared State until the next sample. Events that endOfFrame holds back stay queued for a
 * later frame.
 */
#include "engine/input/input.h"

#include <algorithm>

#include "engine/draw/window.h"
#include "engine/run/app.h"
#include "engine/run/time.h"

namespace engine {
namespace {

using Kind = InputEvent::Kind;

struct State {
  std::vector<InputEvent> waiting, now;
  std::vector<Touch> touches;
  std::vector<std::string> heldKeys;
  Vec2 position, before;
  int primary = -1;  // the finger that acts as the mouse
  bool pressed = false, released = false, joined = false, backTaken = false;
  double pressedAt = 0;
  float wheel = 0;
};
State& state() {
  // Never deleted, so it can still be used while other statics are destroyed at exit.
  static State* all = new State;
  return *all;
}

constexpr float wheelNotch = 0.1f;

Touch* find(int finger) {
  for (Touch& touch : state().touches)
    if (touch.finger == finger) return &touch;
  return nullptr;
}

void press(const InputEvent& event) {
  State& s = state();
  // A mouse and the first finger on the screen are one: whichever comes later begins anew.
  std::erase_if(s.touches, [&](const Touch& touch) { return touch.finger == event.finger; });
  // Added at the end, so the touches stay in the order of their pressing; release() relies on that
  // when it takes the front one.
  s.touches.push_back({event.finger, event.at, {}});
  s.pressedAt = Time::unscaled();
  s.joined = s.touches.size() > 1;
  // A further finger leaves position and `pressed` alone, though it has already renewed pressedAt
  // and `joined`.
  if (s.primary >= 0 && s.primary != event.finger) return;
  s.primary = event.finger;
  // With `before` set as well, the jump to the new place is no movement: a press at (300, 200)
  // after a pointer at (10, 10) moves by 0.
  s.position = s.before = event.at;
  s.pressed = true;
}

void move(const InputEvent& event) {
  State& s = state();
  if (Touch* touch = find(event.finger)) {
    // Several moves in a frame add up: from 5 to 8 to 12 gives 7.
    touch->movement += event.at - touch->position;
    touch->position = event.at;
  }
  // While nothing is pressed, the pointer follows any move, as a mouse without its button does.
  if (s.primary == event.finger || s.primary < 0) s.position = event.at;
}

void release(const InputEvent& event) {
  State& s = state();
  std::erase_if(s.touches, [&](const Touch& touch) { return touch.finger == event.finger; });
  if (event.finger != s.primary) return;
  // The press as a whole ends with the last finger. If 1 and 2 are down and 1 is lifted, 2 becomes
  // primary at its own place, with no movement and no `released`.
  s.released = s.touches.empty();
  s.primary = s.released ? -1 : s.touches.front().finger;
  if (!s.released) s.position = s.before = s.touches.front().position;
}

void apply(const InputEvent& event) {
  State& s = state();
  switch (event.kind) {
    case Kind::Press:
      return press(event);
    case Kind::Move:
      return move(event);
    case Kind::Release:
    case Kind::Cancel:
      return release(event);
    case Kind::Wheel:
      s.wheel += event.wheel * wheelNotch;
      return;
    case Kind::KeyDown:
      if (!Input::held(event.text)) s.heldKeys.push_back(event.text);
      return;
    case Kind::KeyUp:
      std::erase(s.heldKeys, event.text);
      return;
    case Kind::Text:
    case Kind::Composition:
      return;
  }
}

// A frame ends before the release of a press that it brings. Else the button would act first, and whoever then asks
// what the press has hit would find the window gone and take it for a tap on the map.
// So it does before Ctrl or Shift is let go, for the keys that were pressed with it.
auto endOfFrame(std::vector<InputEvent>& events) {
  for (auto event = events.begin(); event != events.end(); ++event) {
    const auto begins = [&](const InputEvent& it) { return it.kind == Kind::Press && it.finger == event->finger; };
    const bool ends = event->kind == Kind::Release || event->kind == Kind::Cancel;
    // Only events before this one count. Of Press, Move, Release, Press by one finger, the first
    // frame takes Press and Move; the next starts with Release, finds no press ahead of it and
    // takes the rest. So a held-back event never blocks the queue twice.
    if (ends && std::any_of(events.begin(), event, begins)) return event;
    const auto isKey = [](const InputEvent& it) { return it.kind == Kind::KeyDown; };
    if (event->kind == Kind::KeyUp && (event->text.ends_with("Ctrl") || event->text.ends_with("Shift")) &&
        std::any_of(events.begin(), event, isKey))
      return event;
  }
  return events.end();
}

void sample() {
  State& s = state();
  const auto end = endOfFrame(s.waiting);
  s.now.assign(std::make_move_iterator(s.waiting.begin()), std::make_move_iterator(end));
  s.waiting.erase(s.waiting.begin(), end);
  s.pressed = s.released = s.backTaken = false;
  s.wheel = 0;
  // Must come before the events are applied, since movement() is the difference from this place.
  s.before = s.position;
  for (Touch& touch : s.touches) touch.movement = {};
  for (const InputEvent& event : s.now) apply(event);
}

// After the window has told its news, before the widgets hear of it.
[[maybe_unused]] const int sampled = App::atPhase(Phase::Input, sample, -50);

[[maybe_unused]] const int connected = App::service(
    [] {
      state() = {};
      Window::input.add(&Input::feed);
    },
    [] { Window::input.clear(); });

}  // namespace

bool Input::pressed() { return state().pressed; }
bool Input::held() { return state().primary >= 0; }
bool Input::released() { return state().released; }
// In the frame of the release no finger is primary any more, hence the question for released()
// too.
double Input::pressedAt() { return held() || released() ? state().pressedAt : Time::unscaled(); }
// A Cancel also runs through release(), so released() can be true in the same frame.
bool Input::cancelled() {
  return std::ranges::any_of(state().now, [](const InputEvent& event) { return event.kind == Kind::Cancel; });
}
Vec2 Input::position() { return state().position; }
Vec2 Input::movement() { return state().position - state().before; }
std::span<const Touch> Input::touches() { return state().touches; }
bool Input::joined() { return state().joined; }
float Input::wheel() { return state().wheel; }
std::span<const InputEvent> Input::events() { return state().now; }

bool Input::held(std::string_view key) {
  auto& keys = state().heldKeys;
  return std::find(keys.begin(), keys.end(), key) != keys.end();
}

bool Input::pressed(std::string_view key) {
  // Asks the events and not heldKeys, so a key that goes down and up within one frame still
  // counts.
  for (const InputEvent& event : state().now)
    if (event.kind == Kind::KeyDown && !event.repeated && event.text == key) return true;
  return false;
}

bool Input::back() { return !state().backTaken && (pressed("Back") || pressed("Escape")); }
// The assignment runs only when back() is true, and yields true itself; back() then answers false
// until the next sample().
bool Input::takeBack() { return back() && (state().backTaken = true); }

void Input::feed(const InputEvent& event) { state().waiting.push_back(event); }
void Input::feedPress(Vec2 position, int finger) { feed({.kind = Kind::Press, .finger = finger, .at = position}); }
void Input::feedMove(Vec2 position, int finger) { feed({.kind = Kind::Move, .finger = finger, .at = position}); }
void Input::feedRelease(int finger) { feed({.kind = Kind::Release, .finger = finger}); }
void Input::feedWheel(float notches) { feed({.kind = Kind::Wheel, .wheel = notches}); }
void Input::feedKey(std::string_view key, bool down) {
  feed({.kind = down ? Kind::KeyDown : Kind::KeyUp, .text = std::string(key)});
}
void Input::feedText(std::string_view text) { feed({.kind = Kind::Text, .text = std::string(text)}); }

}  // namespace engine
