// Brings fingers and the mouse to the widgets. Whoever wants to hear of them takes one of the handlers as a second
// base:
//
//   class DrumSkin : public Component, public PressHandler { void onPress(const Pointer&) override; ... };
//
// The topmost element that takes input is hit; of it and the objects above it, the nearest with a handler of the kind
// hears the notice, with all its components. A press that moves further than a finger trembles becomes a drag, if
// anything there drags, and is no click any more.
#pragma once

#include <span>

#include "engine/world/component.h"

namespace engine {

class Control;

struct Pointer {
  int finger = 0;  // 0 is the mouse, too
  Vec2 position;   // on the screen, in pixels
  Vec2 movement;   // since its last notice
  Vec2 start;      // where it was pressed
  bool dragging = false;
};

class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void onPress(const Pointer&) {}
  virtual void onRelease(const Pointer&) {}  // also when the press ends as a drag of something else
};
class ClickHandler {
 public:
  virtual ~ClickHandler() = default;
  virtual void onClick(const Pointer&) = 0;
  virtual bool leadsBack() const { return false; }
};
class DragHandler {
 public:
  virtual ~DragHandler() = default;
  // What cannot follow a movement leaves it to the next one above.
  virtual bool drags(Vec2 /*movement*/) const { return true; }
  // Hears of every press on it and on all in it. True: the press only stops something and is no click.
  virtual bool onPressInside(const Pointer&) { return false; }
  virtual void onBeginDrag(const Pointer&) {}
  virtual void onDrag(const Pointer&) {}
  virtual void onEndDrag(const Pointer&) {}
};
class HoverHandler {
 public:
  virtual ~HoverHandler() = default;
  virtual void onEnter(const Pointer&) {}
  virtual void onMove(const Pointer&) {}  // while it is over the object
  virtual void onLeave(const Pointer&) {}
};
class WheelHandler {
 public:
  virtual ~WheelHandler() = default;
  virtual void onWheel(float notches) = 0;
};

// One for each scene, on an object tagged "EventSystem". While it is switched off, no widget hears anything.
class EventSystem : public Component {
 public:
  CLASS(EventSystem, Component)

  float dragDistance = 28;  // in canvas units, some 2 mm: a tap slides, too

  static EventSystem* current();

  // Every element under a point of the screen that takes input, the topmost first; good until the next call.
  static std::span<Object* const> hits(Vec2 screen);

  // As a tap on exactly this object: covered or not, with or without an event system.
  static void click(Object& object);

  // While one lives, something is on its way that will lie above all this. Who taps meanwhile has not seen it yet: no press
  // is a tap, and nobody hears of the back key. After three seconds they count again, lest a load that hangs locks him out.
  class Coming {
   public:
    Coming();
    ~Coming();
    Coming(const Coming&) = delete;
    static bool any();  // the next scene counts, too
  };

  // A press right after a click, on the spot, where by now something else lies: the second half of a double tap, by
  // somebody who has not seen that yet. It taps nothing. Nor does any press while something is coming.
  static bool isSecondTap(Vec2 screen);
  // The same for what comes up by itself, or stays and means something else now. The longest wait counts.
  static void ignoreSecondTap(double seconds = 0.4);
  // What asked has gone by itself: the finger that was on its way there means nothing below, nor does the back key.
  static void ignoreTaps(double seconds = 0.4);
  // The click has only uncovered what was in sight: that may be meant, if not by a double tap.
  static void allowSecondTap();

  // What the keyboard writes into; none: nothing.
  static Control* selected();
  static void select(Control* control);

  void onEnable() override;
  void onDisable() override;  // who is pressed hears the release
};

}  // namespace engine
