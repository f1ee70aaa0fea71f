// A control that is on or off, and shows its mark while it is on.
#pragma once

#include <string>

#include "engine/run/event.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"

namespace engine {

class Toggle : public Control, public PressHandler, public ClickHandler {
 public:
  CLASS(Toggle, Control)

  Event<void(bool)> valueChanged;

  void set(bool value);  // raises the event if it changes anything
  void setSilently(bool value);

  bool on = false;    // to be read; templates write it, code calls the functions above
  Ref<Object> mark;   // shown while it is on
  Ref<Object> group;  // all toggles below it exclude each other; one of them always stays on
  std::string changed;

  void onFieldsRead() override;
  void onWake() override;
  void onPress(const Pointer&) override;
  void onRelease(const Pointer&) override;
  void onClick(const Pointer&) override;
  void look(Affine& view, Paint& paint) override;

 private:
  PressLook look_;
};

}  // namespace engine
