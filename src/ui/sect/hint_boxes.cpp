/*
 * Shows one of two twin boxes at a point of the screen, chosen by the half of the window it lies
 * in, and hides it on a press outside.
 */
#include "ui/sect/hint_boxes.h"

#include "engine/draw/window.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "ui/framework/bubble_canvas.h"
#include "ui/framework/page_sound.h"

Object& HintBoxes::ShowAt(Vec2 screenPoint) const {
  // Keeps at most one box active, which HideWhenPressedOutside relies on when it picks the box to
  // test.
  Hide();
  Object& box = screenPoint.x <= static_cast<float>(Window::size().x) / 2 ? *toRight : *toLeft;
  box.setActive(true);
  box.setPosition(Rect::of(box).canvas()->fromScreen(screenPoint));
  SoundOpening(SoundName::default_ui_气泡);
  return box;
}

void HintBoxes::Hide() const {
  toRight->setActive(false);
  toLeft->setActive(false);
}

void HintBoxes::HideWhenPressedOutside() const {
  Object& box = toRight->active() ? *toRight : *toLeft;
  if (box.active() && PressedOutside(Rect::of(box))) Hide();
}

Vec2 HintBoxes::PointOver(Widget widget, float units) {
  const Rect& rect = Rect::of(*widget);
  return rect.toScreen(rect.area().center() + Vec2{0, units});
}
