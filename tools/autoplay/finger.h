// The novice with practised hands: he waits for a button to come, scrolls to it, walks to a building, and finds his way back
// to the bare map from anywhere. Errands are written with these verbs, as plain sequences.
//
//   if (Visit(*tower) && Press("WatchtowerCanvas.HarvestDropItem")) ...
//   auto* box = Open<MailCanvas>("MainCanvas.打开邮件");
//   GoHome();
#pragma once

#include <stdexcept>

#include "engine/ui/button.h"
#include "regular.h"

// Ends the run.
struct Failure : std::runtime_error {
  using runtime_error::runtime_error;
};

class Finger : public Regular {
 public:
  using Regular::Regular;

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

  // A step is a building on the map, or else a button in the window on top (or the HUD), known by a part of its call or of
  // its path, or by the class of its row. He waits for what it opens.
  bool Step(std::string_view step);
  bool Follow(const std::vector<std::string_view>& steps);  // from the bare map

  template <class Window>
  static Window* OnTop() {
    return Window::singleton() && TopWindow() == Window::singleton().get() ? Window::singleton().get() : nullptr;
  }

  // The window, once it is open and at rest; none when it does not come.
  template <class Window>
  Window* Shown(double seconds = 3) {
    if (!WaitFor(OnTop<Window>, seconds)) return Miss(Window::staticClass().name()), nullptr;
    Wait(0.4);
    return OnTop<Window>();
  }

  // The window that a press, or the visit of a building, brings.
  template <class Window>
  Window* Open(const auto&... widget) {
    return Press(widget...) ? Shown<Window>() : nullptr;
  }
  template <class Window, std::derived_from<Building> Kind>
  Window* Open(Kind& building) {
    return Visit(building) ? Shown<Window>() : nullptr;
  }

  void Acknowledge();  // the popups that an action has brought
  void Dismiss();      // the window on top: by its button, or by a tap beside it
  void GoHome();
  static bool IsHome();

  bool Miss(std::string_view what);  // noted in the log; always false

 private:
  void Slide(Vec2 from, Vec2 to);
};
