/*
 * Turns presses and clicks into the give of a PressLook and into the clicked event, both only
 * while the button is usable; look() then shows that state at each drawing.
 */
#include "engine/ui/button.h"

#include "engine/draw/batch.h"
#include "engine/draw/picture.h"

namespace engine {

REFLECT(Button) { AUTHORED(click, disabled); }
REFLECT(TapArea) {}

void Button::onFieldsRead() {
  Control::onFieldsRead();
  bindCalls(clicked, click);
}

void Button::onPress(const Pointer&) {
  if (usable()) look_.press();
}
// Not tied to usable(): a button that is switched off while held must still spring back.
void Button::onRelease(const Pointer&) { look_.release(); }

void Button::onClick(const Pointer&) {
  if (!usable()) return;
  look_.click();
  clicked();
}

const Picture* Button::picture(const Picture* own) const { return disabled && !looksUsable() ? disabled : own; }

void Button::look(Affine& view, Paint& paint) {
  look_.apply(rect(), view, paint);
  if (!disabled && !looksUsable()) paint.color = paint.color * Color{0.62f, 0.62f, 0.62f, 1};
}

}  // namespace engine
