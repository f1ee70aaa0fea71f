// Parts that change how everything below a widget shows and reacts.
#pragma once

#include "engine/base/math.h"
#include "engine/reflect/enumeration.h"
#include "engine/world/component.h"

namespace engine {

class AlphaGroup : public Component {
 public:
  CLASS(AlphaGroup, Component)

  float alpha = 1;
  bool interactable = true;  // controls look and act as switched off
  bool input = true;         // false: taps go through to what lies behind
};

ENUM(MaskShape,
     rect,     // children show inside the Rect
     picture,  // where the own Image is opaque
     hole)     // where it is not; taps on the hole go through to what lies behind

class Mask : public Component {
 public:
  CLASS(Mask, Component)
  MaskShape shape = MaskShape::rect;
};

// Grows around its pivot, with all that stands on it, until it covers its parent: for pictures behind a page, which
// very long and nearly square screens outgrow.
class Backdrop : public Component {
 public:
  CLASS(Backdrop, Component)
  Insets margins;  // what may stay open, since something else lies there
  void onLate() override;
};

// Gives its object a tag. What is tagged "Mask" takes taps, yet presses also reach the map below it.
class Tag : public Component {
 public:
  CLASS(Tag, Component)
  std::string tag;
  void onFieldsRead() override;
};

}  // namespace engine
