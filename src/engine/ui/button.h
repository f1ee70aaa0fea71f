// A control that raises `clicked` at a tap, and makes the calls that its template names.
#pragma once

#include <string>

#include "engine/run/event.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"

namespace engine {

class Button : public Control, public PressHandler, public ClickHandler {
 public:
  CLASS(Button, Control)

  Event<void()> clicked;  // what the template binds comes first; clear() takes that away, too

  std::string click;                  // calls that the template names
  const Picture* disabled = nullptr;  // shows while it cannot be used
  bool dim = false;                   // looks like that all the same

  void onFieldsRead() override;
  void onPress(const Pointer&) override;
  void onRelease(const Pointer&) override;
  void onClick(const Pointer&) override;
  const Picture* picture(const Picture* own) const override;
  void look(Affine& view, Paint& paint) override;

 private:
  bool looksUsable() const { return !dim && usable(); }

  PressLook look_;
};

// The shade around a window, or a whole page: it takes taps as a button does, but neither gives way nor dims.
class TapArea : public Button {
 public:
  CLASS(TapArea, Button)
  void look(Affine&, Paint&) override {}
};

}  // namespace engine
