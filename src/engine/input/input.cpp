#include "engine/input/input.h"

#include <bitset>

#include "engine/run/app.h"

namespace engine {
namespace {

struct State {
  std::vector<InputEvent> waiting, now;
  std::vector<Touch> touches;
  std::bitset<static_cast<size_t>(Key::Count)> held, pressed;
  Vec2 position;
  int primary = -1;  // the finger that acts as the mouse
  bool pressedNow = false, releasedNow = false;
  float wheel = 0;
};
State& state() {
  static State* all = new State;
  return *all;
}

constexpr float wheelNotch = 0.1f;

size_t index(Key key) { return static_cast<size_t>(key); }

Touch* find(int finger) {
  for (Touch& touch : state().touches)
    if (touch.finger == finger) return &touch;
  return nullptr;
}

void letGo(int finger) {
  State& s = state();
  std::erase_if(s.touches, [&](const Touch& touch) { return touch.finger == finger; });
  if (finger != s.primary) return;
  s.primary = -1;
  s.releasedNow = true;
}

void apply(const InputEvent& event) {
  using Kind = InputEvent::Kind;
  State& s = state();
  switch (event.kind) {
    case Kind::Press:
      if (!find(event.finger)) s.touches.push_back({event.finger, event.position, {}});
      if (s.primary >= 0) return;
      s.primary = event.finger;
      s.position = event.position;
      s.pressedNow = true;
      return;
    case Kind::Move:
      if (Touch* touch = find(event.finger)) {
        touch->movement += event.position - touch->position;
        touch->position = event.position;
      }
      if (s.primary == event.finger || s.primary < 0) s.position = event.position;
      return;
    case Kind::Release: return letGo(event.finger);
    case Kind::Cancel:
      while (!s.touches.empty()) letGo(s.touches.back().finger);
      s.held.reset();
      return;
    case Kind::Wheel: s.wheel += event.wheel * wheelNotch; return;
    case Kind::KeyDown:
      if (!s.held[index(event.key)]) s.pressed.set(index(event.key));
      s.held.set(index(event.key));
      return;
    case Kind::KeyUp: s.held.reset(index(event.key)); return;
    case Kind::Text:
    case Kind::Composition: return;
  }
}

void sample() {
  State& s = state();
  s.now.clear();
  std::swap(s.now, s.waiting);
  s.pressedNow = s.releasedNow = false;
  s.pressed.reset();
  s.wheel = 0;
  for (Touch& touch : s.touches) touch.movement = {};
  for (const InputEvent& event : s.now) apply(event);
}

void feed(InputEvent event) { state().waiting.push_back(std::move(event)); }

// Before the widgets hear of anything.
[[maybe_unused]] const int sampled = App::atPhase(Phase::Input, sample, -50);
[[maybe_unused]] const int emptied = App::service([] { state() = {}; }, nullptr);

}  // namespace

bool Input::pressed() { return state().pressedNow; }
bool Input::held() { return state().primary >= 0 || state().pressedNow; }
bool Input::released() { return state().releasedNow; }
Vec2 Input::position() { return state().position; }
std::span<const Touch> Input::touches() { return state().touches; }
float Input::wheel() { return state().wheel; }
bool Input::held(Key key) { return state().held[index(key)]; }
bool Input::pressed(Key key) { return state().pressed[index(key)]; }
bool Input::back() { return pressed(Key::Back) || pressed(Key::Escape); }
std::span<const InputEvent> Input::events() { return state().now; }

void Input::feedPress(Vec2 position, int finger) { feed({InputEvent::Kind::Press, finger, position}); }
void Input::feedMove(Vec2 position, int finger) { feed({InputEvent::Kind::Move, finger, position}); }
void Input::feedRelease(int finger) { feed({InputEvent::Kind::Release, finger}); }
void Input::feedWheel(float notches) { feed({InputEvent::Kind::Wheel, 0, {}, notches}); }
void Input::feedKey(Key key, bool down) { feed({down ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, 0, {}, 0, key}); }
void Input::feedText(std::string_view text) { feed({InputEvent::Kind::Text, 0, {}, 0, Key::Count, std::string(text)}); }
void Input::feedComposition(std::string_view text, int caret) {
  feed({InputEvent::Kind::Composition, 0, {}, 0, Key::Count, std::string(text), caret});
}
void Input::cancel() { feed({InputEvent::Kind::Cancel}); }

}  // namespace engine
