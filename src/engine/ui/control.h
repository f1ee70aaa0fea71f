// Base of everything a player works with: buttons, sliders, lists, fields.
#pragma once

#include "engine/run/event.h"
#include "engine/ui/rect.h"
#include "engine/world/calls.h"

namespace engine {

class Picture;
struct InputEvent;
struct Paint;

class Control : public Component {
 public:
  CLASS(Control, Component)

  bool interactable = true;
  bool usable() const;  // its own flag and those of all groups above

  Rect& rect() const { return Rect::of(object()); }

  virtual bool clips() const { return false; }  // children show inside its Rect only
  // The picture that its Image shows in place of the own one.
  virtual const Picture* picture(const Picture* own) const { return own; }
  // How it and all below it look in this moment; `view` leads from the canvas's world to pixels.
  virtual void look(Affine& /*view*/, Paint& /*paint*/) {}
  // Runs after the layout, in every frame: moves the parts that follow a value.
  virtual void arrange() {}
  // Keys and text, while it is the selected one.
  virtual void type(const InputEvent&) {}
  virtual void onSelect(bool /*selected*/) {}

  void onFieldsRead() override;
  void onEnable() override;
  void onDisable() override;

  static void arrangeAll();

 protected:
  // For onFieldsRead: from now on the event makes the calls that a field of this control names.
  template <class... Value>
  void bindCalls(Event<void(Value...)>& event, const std::string& calls) {
    if (object().dormant() || calls.empty()) return;
    event.add(this, [this, &calls](Value... value) { callByName(object(), calls, CallValue(value...)); });
  }
};

// Gives way under the finger and springs back. A finger that only scrolls past leaves it alone; the shortest tap shows.
class PressLook {
 public:
  void press() {
    held_ = 0;
    down_ = true;
  }
  void release() { down_ = false; }
  void click() { clicked_ = true; }
  void apply(const Rect& rect, Affine& view, Paint& paint);

 private:
  void advance(float seconds);

  float depth_ = 0, speed_ = 0;  // 1: pressed
  float held_ = 0;
  double time_ = 0;  // of the last drawing
  bool down_ = false, clicked_ = false;
};

}  // namespace engine
