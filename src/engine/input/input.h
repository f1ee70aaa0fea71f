// Fingers, mouse and keys, as they are in this frame. Places are pixels of the screen, origin at the lower left. Widgets
// hear of touches through EventSystem; this is for the map and for shortcuts.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/reflect/enumeration.h"

namespace engine {

ENUM(Key, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0, Digit1, Digit2, Digit3,
     Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Up, Down, Left,
     Right, Home, End, PageUp, PageDown, Enter, Escape, Back, Backspace, Delete, Tab, Space, Shift, Control, Alt, Count)

struct Touch {
  int finger = 0;
  Vec2 position, movement;  // since the last frame
};

// What happened, in its order; a tap shorter than a frame is still a press and a release.
struct InputEvent {
  enum class Kind : uint8_t { Press, Move, Release, Cancel, Wheel, KeyDown, KeyUp, Text, Composition } kind;
  int finger = 0;
  Vec2 position;
  float wheel = 0;
  Key key = Key::Count;
  std::string text = {};  // typed, or being put together by an input method
  int caret = 0;          // within it, in characters
};

class Input {
 public:
  // The primary pointer: the left mouse button or the first finger.
  static bool pressed();   // in this frame
  static bool held();      // also in the frame of the press
  static bool released();  // in this frame
  static Vec2 position();

  static std::span<const Touch> touches();  // all fingers that are down, the earliest first
  static float wheel();                     // 0.1 for each notch, up is above 0

  static bool held(Key key);
  static bool pressed(Key key);
  static bool back();  // the back key, Escape or the right mouse button went down in this frame

  static std::span<const InputEvent> events();  // of this frame

  // The window and the driver of tests bring in what happens; it counts from the next frame on.
  static void feedPress(Vec2 position, int finger = 0);
  static void feedMove(Vec2 position, int finger = 0);
  static void feedRelease(int finger = 0);
  static void feedWheel(float notches);
  static void feedKey(Key key, bool down);
  static void feedText(std::string_view text);
  static void feedComposition(std::string_view text, int caret = 0);
  static void cancel();  // the window lost the fingers: nothing that is down becomes a tap
};

}  // namespace engine
