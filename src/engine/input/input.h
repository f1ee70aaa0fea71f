// Fingers, mouse and keys, as they are in this frame. Places are pixels of the screen, origin at the lower left.
// Widgets hear of touches through EventSystem; this is for the map and for shortcuts.
#pragma once

#include <span>
#include <string_view>

#include "engine/base/math.h"

namespace engine {

struct InputEvent;

struct Touch {
  int finger = 0;
  Vec2 position, movement;  // since the last frame
};

class Input {
 public:
  // The primary pointer: the left mouse button, or the earliest finger of those that are down.
  static bool pressed();      // in this frame
  static bool held();         // from the frame of the press to the one before the release
  static bool released();     // in this frame
  static double pressedAt();  // by any finger, since a thumb may rest; on Time::unscaled(); now, while none acts
  static bool cancelled();    // then: the system took the finger away, which taps nothing
  static Vec2 position();
  static Vec2 movement();  // since the last frame, or since the press: in a slow frame that is a long way

  static std::span<const Touch> touches();  // all fingers that are down, the earliest first
  static bool joined();                     // another has joined the first: until the next press of one alone
  static float wheel();                     // 0.1 for each notch, up is above 0

  // Keys by what stands on them: "A", "7", "Up", "Return", "Escape".
  static bool held(std::string_view key);
  static bool pressed(std::string_view key);  // in this frame
  static bool back();                         // the back key, Escape or the right mouse button, in this frame
  static bool takeBack();                     // the same for whoever answers it: nobody else hears of that press

  static std::span<const InputEvent> events();  // of this frame, in their order

  // What the window tells counts from the next frame on; tests bring in the same.
  static void feedPress(Vec2 position, int finger = 0);
  static void feedMove(Vec2 position, int finger = 0);
  static void feedRelease(int finger = 0);
  static void feedWheel(float notches);
  static void feedKey(std::string_view key, bool down);
  static void feedText(std::string_view text);
  static void feed(const InputEvent& event);
};

}  // namespace engine
