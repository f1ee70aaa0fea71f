// Where widgets live: on the screen, on the view of a camera, or in the world. A unit is a pixel of a 1080 x 1920 screen;
// larger screens have larger units, longer ones more of them.
#pragma once

#include "engine/draw/renderer.h"
#include "engine/ui/rect.h"

namespace engine {

ENUM(CanvasSpace, overlay, camera, world)
ENUM(CanvasScaling, fit, width, height)  // what always shows whole: the reference size, its width, its height

// Overlays lie above the world and in the order of `order`, then of the hierarchy. On a camera and in the world the
// canvas is sorted like a sprite.
class Canvas : public Renderer {
 public:
  CLASS(Canvas, Renderer)

  CanvasSpace space = CanvasSpace::overlay;
  CanvasScaling scaling = CanvasScaling::fit;

  float unit() const;  // in pixels for an overlay, else in units of the world

  void onFieldsRead() override;
  void onEnable() override;
  void onDisable() override;

  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;
};

}  // namespace engine
