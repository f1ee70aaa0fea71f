// Where widgets live: on the screen, on the view of a camera, or in the world. A unit is a pixel of a 1080 x 1920
// screen; larger screens have larger units, longer ones more of them.
#pragma once

#include "engine/draw/renderer.h"
#include "engine/ui/rect.h"

namespace engine {

ENUM(CanvasSpace, overlay, camera, world)
ENUM(CanvasScaling, fit, width, height)  // what always shows whole: the reference size, its width, its height

// Overlays lie above the world, by `order`, then by their place in the hierarchy; their world is the screen in pixels.
// On a camera and in the world a canvas is sorted like a sprite, and its object's scale says how large a unit is.
class Canvas : public Renderer {
 public:
  CLASS(Canvas, Renderer)

  static constexpr Vec2 reference{1080, 1920};

  static float unitOnScreen(CanvasScaling scaling = CanvasScaling::fit);  // in pixels

  CanvasSpace space = CanvasSpace::overlay;
  CanvasScaling scaling = CanvasScaling::fit;

  Rect& rect() const { return Rect::of(object()); }
  Vec2 fromScreen(Vec2 pixels) const;  // to the world in which its widgets stand
  Vec2 toScreen(Vec2 world) const;

  bool nested() const;  // part of another canvas, which lays it out and draws it

  // Those that show, back to front.
  static const std::vector<Canvas*>& all();

  bool inWorld() const override;
  void draw(Batch& batch, const Affine& view) override;

  void onFieldsRead() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Layout;
  // Fills the screen or the camera's view with its object. Its size in units; none when the world holds it.
  Vec2 standOnScreen();
};

}  // namespace engine
