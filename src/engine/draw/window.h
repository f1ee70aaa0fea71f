// The window and what comes in through it. The only place that knows the system's window library.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/math.h"
#include "engine/run/event.h"

namespace engine {

struct Bitmap;

// Places are pixels of the screen, origin at its lower left.
struct InputEvent {
  enum class Kind : uint8_t {
    Press,
    Move,
    Release,  // of a finger or the left mouse button; a mouse also moves without being pressed
    Cancel,   // the system took the finger away: no tap
    Wheel,
    KeyDown,
    KeyUp,
    Text,         // typed, or chosen in an input method
    Composition,  // what an input method shows while it is at work; empty when it ends
  };
  Kind kind;
  int finger = 0;  // 0 is the mouse or the first finger down
  Vec2 at;
  float wheel = 0;        // notches, up is positive
  std::string text = {};  // the key's name ("A", "Return", "Left", "Back"), or the text
  bool repeated = false;  // a key held down
};

class Window {
 public:
  // Raised while input is sampled, in the order in which things happened. Tests raise it themselves.
  static Event<void(const InputEvent&)> input;

  static IntVec2 size();   // of the screen, in pixels; without a display the one that was asked for
  static float density();  // pixels for each point of the system's own measure: 2 on a fine display
  static void resize(IntVec2 size);
  static bool seen();  // there is a display, and the window is neither hidden nor minimised
  static void setHidden(bool hidden);
  static IntVec2 fitted(IntVec2 wanted, IntVec2 room);  // the same shape, made smaller where it has to be
  static void setIcon(const Bitmap& icon);

  // While text is edited the input method stands beside this area of the screen.
  static void startText(const Area& field);
  static void stopText();

  // In the system's browser. Web addresses only; false for anything else, or when nothing can show it.
  static bool openAddress(const std::string& url);
  static void alert(const std::string& title, const std::string& text);  // the system's own box; needs no running game

  static std::string clipboard();
  static void setClipboard(std::string_view text);

  // For the drawing code: the context behind it, unseen when the game runs without a display.
  static bool open();
  static void present();
  // Phones take the context away in the background. This one is new and empty.
  static Event<void()> contextRenewed;
  static void renewContext();  // for tests: the same on the spot
};

}  // namespace engine
