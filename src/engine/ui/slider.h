// Controls that are dragged along a track: a slider for a number, and the bar of a scroll view.
#pragma once

#include <string>

#include "engine/run/event.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"

namespace engine {

class Image;

class Slider : public Control, public PressHandler, public ClickHandler, public DragHandler {
 public:
  CLASS(Slider, Control)

  Event<void(float)> valueChanged;

  void set(float value);  // kept between the bounds; raises the event if it changes anything
  void setSilently(float value);
  void setBounds(float min, float max);

  float value = 0, min = 0, max = 1;  // to be read; templates write them, code calls the functions above
  bool whole = false;                 // no fractions
  Ref<Image> fill;                    // filled as far as the value goes
  Ref<Object> knob;
  std::string changed;

  void onFieldsRead() override;
  void onPress(const Pointer& pointer) override;
  void onClick(const Pointer& pointer) override;
  void onDrag(const Pointer& pointer) override;
  bool drags(Vec2 movement) const override;
  void arrange() override;

 private:
  float allowed(float wanted) const;
  void follow(Vec2 screen);
};

// Shows where a ScrollView stands, and moves it.
class Scrollbar : public Control, public PressHandler, public DragHandler {
 public:
  CLASS(Scrollbar, Control)

  Event<void(float)> valueChanged;

  // 0 at the left or lower end, 1 at the other. Raises the event if it changes anything.
  void set(float value);
  void setSilently(float value);
  float value() const { return value_; }
  void setShare(float share);  // of the whole that is seen: the length of the knob

  Ref<Object> knob;
  bool vertical = true;

  void onPress(const Pointer& pointer) override;
  void onDrag(const Pointer& pointer) override;
  void arrange() override;

 private:
  float value_ = 1, share_ = 1;
  float grip_ = 0;  // where on the knob the finger holds it
};

}  // namespace engine
