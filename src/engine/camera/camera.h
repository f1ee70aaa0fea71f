// What the player sees of the world: an upright part of it around the camera's object. Screen places are pixels, origin
// bottom left; viewport places run from 0 to 1.
#pragma once

#include "engine/world/component.h"
#include "engine/world/object.h"

namespace engine {

class Batch;
class Picture;
class Target;

class Camera : public Component {
 public:
  CLASS(Camera, Component)

  float size = 5;  // half the height of the view, in world units
  Color background{0, 0, 0, 1};
  IntVec2 texture;  // not (0, 0): draws into a picture of this many pixels in place of the screen

  static Camera* main();                     // the one whose object is tagged "MainCamera"
  static const std::vector<Camera*>& all();  // those that draw now, in the order in which they were switched on

  Camera();
  ~Camera() override;

  bool onScreen() const { return texture == IntVec2{}; }
  Vec2 pixels() const;      // how large the screen or the texture is
  float aspect() const;     // width by height
  Area view() const;        // the part of the world that shows
  Affine toPixels() const;  // from the world to pixels

  Vec2 worldToScreen(Vec3 point) const;
  Vec2 screenToWorld(Vec3 point) const;
  Vec2 worldToViewport(Vec3 point) const;
  Vec2 viewportToWorld(Vec3 point) const;
  Vec2 screenToViewport(Vec3 point) const;
  Vec2 viewportToScreen(Vec3 point) const;

  // What one with a texture shows, for images and sprites; none for the screen's.
  const Picture* picture();

  void onEnable() override;
  void onDisable() override;

 private:
  void draw(Batch& batch) const;
  std::unique_ptr<Target> target_;
};

// Steers a camera: after all tweens of the frame it goes exactly to the followed object, takes the view size and
// shakes.
class VirtualCamera : public Component {
 public:
  CLASS(VirtualCamera, Component)

  Ref<Camera> camera;  // none: the main one
  Ref<Object> follow;  // none: stays where it is
  float size = 5;

  void onEnable() override;
  void onDisable() override;
  void apply();  // now instead of at the end of the frame
};

}  // namespace engine
