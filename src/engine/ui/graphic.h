// Base of what a widget shows: pictures, texts, figures, effects. It fills the object's Rect.
#pragma once

#include "engine/draw/batch.h"
#include "engine/ui/rect.h"

namespace engine {

class Graphic : public Component {
 public:
  CLASS(Graphic, Component)

  Color colour;
  bool input = false;  // takes taps instead of letting them through to what lies behind
  const Material* material = nullptr;

  Rect& rect() const { return Rect::of(object()); }

  // `to` leads from the object's own coordinates to pixels. The paint brings the alpha of the groups above and the
  // material; the own colour is still to be multiplied.
  virtual void draw(Batch& batch, const Affine& to, const Paint& paint) = 0;

  // Graphics of one object: the higher ones lie above. Pictures 0, figures 1, texts 2.
  virtual int plane() const { return 0; }

  // What it needs to show itself whole. The height is asked for once the width is known.
  virtual float neededWidth() { return 0; }
  virtual float neededHeight(float /*width*/) { return 0; }
  // Another number after each change of what it needs. Asked in every frame, only where the layout follows the content.
  virtual uint32_t needNumber() { return 0; }

  void onFieldsRead() override;
};

}  // namespace engine
