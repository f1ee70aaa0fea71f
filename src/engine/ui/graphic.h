// What widgets show: pictures, texts, figures, effects.
#pragma once

#include "engine/draw/batch.h"
#include "engine/ui/rect.h"

namespace engine {

class Material;

// Canvases draw this in the order of the hierarchy. Things of the world that also stand in widgets, such as figures,
// take it as a second base beside Renderer: an object with a Rect is drawn by its canvas and not with the world.
class Shown {
 public:
  virtual ~Shown() = default;

  // `to` leads from the object's own coordinates, in which its Rect has its area(), to pixels. The paint brings the
  // alpha of the groups above; the own colour is still to be multiplied.
  virtual void draw(Batch& batch, const Affine& to, const Paint& paint) = 0;

  // Of several on one object the higher ones lie above: pictures 0, figures 1, texts 2.
  virtual int plane() const { return 1; }
  virtual bool takesInput() const { return false; }
  virtual bool isCaption() const { return false; }  // takes the taps of its control, also where it hangs out of that

 private:
  friend class Rect;
  friend class WidgetDrawing;
  friend class WidgetHits;
  Component* component_ = nullptr;  // itself
  Shown* above_ = nullptr;
};

class Graphic : public Component, public Shown {
 public:
  CLASS(Graphic, Component)

  Color colour;
  bool input = false;  // takes taps instead of letting them through to what lies behind
  const Material* material = nullptr;

  Rect& rect() const { return Rect::of(object()); }
  int plane() const override { return 0; }
  bool takesInput() const override { return input; }

  // What it needs to show itself whole. The height is asked for once the width is known.
  virtual float neededWidth() { return 0; }
  virtual float neededHeight(float /*width*/) { return 0; }
  // Another number after each change of what it needs. Asked in every frame, only where the layout follows the content.
  virtual uint32_t needNumber() { return 0; }

  void onFieldsRead() override;

 protected:
  Paint ownPaint(const Paint& around) const;  // with its colour and its material
};

}  // namespace engine
