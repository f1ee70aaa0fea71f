// Two boxes that explain what was tapped: one opens to the right, its twin to the left, so that neither leaves the screen.
#pragma once

#include "ui/kit/widget.h"

struct HintBoxes {
  Ref<Object> toRight, toLeft;

  Object& ShowAt(Vec2 screenPoint) const;  // answers the one that shows, to be filled
  void Hide() const;
  void HideWhenPressedOutside() const;  // in each frame

  // The point of the screen that lies so many canvas units above a widget's middle.
  static Vec2 PointOver(Widget widget, float units = 0);
};
