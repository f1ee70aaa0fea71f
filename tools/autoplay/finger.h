// The novice with practised hands: he waits for a button to come, scrolls to it, walks to a building, and finds his way back
// to the bare map from anywhere. Errands are written with these verbs, as plain sequences.
//
//   if (Visit(*tower) && Press("WatchtowerCanvas.HarvestDropItem")) ...
//   GoHome();
#pragma once

#include <set>
#include <stdexcept>

#include "core/game.h"
#include "devtools/testing/novice.h"
#include "engine/ui/button.h"

// Ends the run.
struct Failure : std::runtime_error {
  using runtime_error::runtime_error;
};

class Finger : public Novice {
 public:
  using Novice::Novice;

 protected:
  using Test = std::function<bool()>;

  virtual void Watch() = 0;  // after every stretch of frames; may throw

  void Wait(double seconds, double step = 0.2);
  bool WaitFor(const Test& condition, double seconds = 2);

  // These wait a moment for their target, and are false when it does not come within reach.
  bool Press(const Object* widget);
  bool Press(const Component* widget) { return widget && Press(&widget->object()); }
  template <class T>
  bool Press(const Ref<T>& widget) {
    return Press(widget.get());
  }
  bool Press(std::string_view calling, const Object* within = nullptr);
  bool Visit(Building& building);   // and its window is open
  bool Touch(const Object& thing);  // with a collider, in the world
  bool ScrollTo(const Object& widget);

  // The window, once it is open and at rest; none when it does not come.
  template <class Window>
  Window* Shown(double seconds = 3) {
    const auto onTop = [] { return Window::singleton() && TopWindow() == Window::singleton().get(); };
    if (!WaitFor(onTop, seconds)) return Miss(Window::staticClass().name()), nullptr;
    Wait(0.4);
    return onTop() ? Window::singleton().get() : nullptr;
  }

  void Acknowledge();  // the popups that an action has brought
  void GoHome();
  static bool IsHome();

  bool Miss(std::string_view what);  // noted in the log; always false

 private:
  const MissionData* Goal() const override;
  void Slide(Vec2 from, Vec2 to);
};
