// Reads fingers, mouse and keys for the map: zooming, and a press, hold and release with their place on the screen. Whoever
// listens asks first whether a widget lies there, and `press` whether the finger still means what lies below it.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/physics/collider.h"

class PlayerInteractionManager : public Component {
 public:
  CLASS(PlayerInteractionManager, Component)
  SINGLETON(PlayerInteractionManager)

  float zoomSpeed = 0.1f;  // view size for each pixel of a pinch and each frame of an arrow key
  bool Active = true;      // false: reads nothing at all

  Event<void(Vec3)> onMouseDown;
  Event<void(Vec3)> onMouseHold;  // in every frame, that of the press included; in that of the release if it moved
  Event<void(Vec3)> onMouseUp;
  bool mouseIsHolding = false;

  // Also while `Active` is false:
  static constexpr float widestTap = 50;  // pixels; whoever has gone further drags
  std::optional<Vec2> press;  // where the bare map was pressed; none for a drag, or once a second finger has joined
  std::optional<Vec2> tap;    // such a press, in the frame in which the finger lifts

  static Vec3 MousePosition();
  // While false, presses are not announced; holds and releases are.
  static bool 现在是否能点击() { return !singleton() || singleton()->canPress_; }
  static void Set现在是否能点击(bool value) {
    if (singleton()) singleton()->canPress_ = value;
  }

  void MouseDown(Vec3 screen);
  void MouseHold(Vec3 screen) { onMouseHold(screen); }
  void MouseUp(Vec3 screen);

  // Whether a widget lies there that does not carry this tag; and one that keeps taps from the map.
  static bool HasUIOnMousePosition(Vec3 screen, std::string_view notCheckTag);
  static bool OverWidget(Vec3 screen) { return HasUIOnMousePosition(screen, "Mask"); }
  // All colliders under a point of the screen, the nearest to the viewer first.
  static std::vector<Collider*> RaycastMousePosition(Vec3 screen);
  // Whether a house stands before it there.
  static bool IsHidden(const SortingGroup& one, Vec3 screen);
  static Vec3 SceneCenter();  // of the screen
  static Vec3 WorldCenter();  // the place of the world that shows there

  void onFrame() override;

 private:
  void NoteTap();
  void ReadFinger();
  void FollowWhoStays();
  void Zoom(float change);

  bool canPress_ = true;
  bool doubleTouch = false;  // of a pinch, until shortly after: then whoever stays drags the map
  float tiemrTouchCount2Timer = 0;
  Vec3 heldAt_;
};
