// The text of a widget; what its fields mean stands in assets/UI/format.md. Assign them at any time.
#pragma once

#include "engine/text/text_block.h"
#include "engine/world/component.h"

namespace engine {

class Text : public Component, public TextStyle {
 public:
  CLASS(Text, Component)

  std::string text;
  Insets margins;
  bool input = false;  // takes taps

  // What it needs, margins included.
  float preferredWidth();
  float preferredHeight(float width);

  // The letters themselves, for carets and effects on single ones; up to date with the fields.
  TextBlock& block();
  // Puts the text into the widget's rectangle, given in the widget's own coordinates.
  void layOut(const Area& widget);
  void draw(Batch& batch, const Affine& to, const Paint& paint);

 private:
  TextBlock block_;
};

}  // namespace engine
