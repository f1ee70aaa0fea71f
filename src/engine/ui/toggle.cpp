/*
 * Keeps a yes or no, shows the mark with it and raises valueChanged on a change; clicks go through
 * set(), which also switches off the others of a group.
 */
#include "engine/ui/toggle.h"

namespace engine {

REFLECT(Toggle) { AUTHORED(on, mark, group, changed); }

void Toggle::onFieldsRead() {
  Control::onFieldsRead();
  bindCalls(valueChanged, changed);
  if (mark) mark->setActive(on);
}

void Toggle::onWake() { setSilently(on); }

void Toggle::setSilently(bool value) {
  on = value;
  if (mark) mark->setActive(on);
}

void Toggle::set(bool value) {
  if (on == value) return;
  setSilently(value);
  // set(false) passes this loop by, and the others raise their events before this one does.
  if (on && group)
    for (Toggle* other : group->allBelow<Toggle>(true))
      if (other != this && other->group == group) other->set(false);
  valueChanged(on);
}

void Toggle::onPress(const Pointer&) {
  if (usable()) look_.press();
}
void Toggle::onRelease(const Pointer&) { look_.release(); }
void Toggle::onClick(const Pointer&) {
  if (!usable()) return;
  look_.click();
  if (!on || !group) set(!on);
}
void Toggle::look(Affine& view, Paint& paint) { look_.apply(rect(), view, paint); }

}  // namespace engine
