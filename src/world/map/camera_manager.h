// The view of a scene: it follows the finger, zooms, looks at places, trembles, and never leaves its bounds picture.
#pragma once

#include "core/game.h"
#include "engine/camera/camera.h"
#include "engine/camera/shake.h"
#include "engine/draw/sprite.h"
#include "engine/tween/tween.h"

class CameraManager : public Component {
 public:
  CLASS(CameraManager, Component)

  static constexpr float 战斗时聚焦大小 = 7;          // when a battle begins
  static constexpr float 战斗时锁定角色聚焦大小 = 5;  // when it ends and the view stays with one unit

  static Ref<CameraManager> singleton();  // of the object tagged "MainCamera"; none in scenes without it
  static bool isMainScene();

  Ref<Camera> camera;
  Ref<Camera> subCamera;  // for pictures in windows
  Ref<Object> cameraFollowPoint;
  Ref<VirtualCamera> virtualCamera;
  Ref<ImpulseSource> impulseSource;
  Ref<Sprite> targetSprite;                                 // the view stays on this picture; none: it is free
  float OrthographicSizeMin = 5, OrthographicSizeMax = 20;  // for the player's fingers, not for code
  bool CanDragCamera = true;
  bool isDragging = false;
  Vec3 lastMouseDownWorldPosition;                     // of the last press on the map
  Tween way;                                           // of the view, to what opens or speaks when it arrives
  Ease transitionEaseType = Ease::InOutSine;           // of changes of size that name none
  float changeOrthoGraphicSizeTweenerDuration = 0.3f;  // of those with a negative time

  // Building tools that follow the finger themselves answer true.
  Event<bool()> onAskFingerTaken;
  // Whoever keeps the view on something lets it go.
  Event<void()> onCalledAway;

  // Half the height of the view. Set it to jump, change it smoothly otherwise.
  float orthographicSize() const { return orthographicSize_; }
  float defaultOrthographicSize() const { return defaultOrthographicSize_; }
  void SetOrthographicSize(float size);
  void ChangeOrthographicSizeSmoothly(float targetSize, float time) {
    ChangeOrthographicSizeSmoothly(targetSize, transitionEaseType, time);
  }
  void ChangeOrthographicSizeSmoothly(float targetSize, Ease ease, float time);
  void BackDefaultOrthographicSize(float time) { ChangeOrthographicSizeSmoothly(defaultOrthographicSize_, time); }
  // Where the view size is going to, or is.
  float GoalSize() const { return changeOrthoGraphicSizeTweener.done() ? orthographicSize_ : goalSize_; }

  void CallAway();  // before it goes anywhere else
  Tween CameraLookAt(Vec3 position, Callback<void()> callback, float duration, float orthographicSize);
  bool lockMoving() const { return !way.done(); }  // while it looks at something

  void Shake(float force, Vec3 velocity, float frequencyGain, float sustainTime, float decayTime);

  // For what must keep its place on the screen: runs as long as the object lives and is active.
  void AddOnCameraUpdate(Object* owner, std::function<void()> action);

  void MouseDown(Vec3 screen);
  virtual void MouseHold(Vec3 screen);
  void MouseUp(Vec3 screen);
  void DragBy(Vec2 way);  // the map goes with a finger that has moved so far

  void onWake() override;
  void onPhysics() override;
  void onLate() override { RunCameraActions(); }
  void onDestroy() override;

 private:
  float SizeForScreen() const;
  void FollowScreen();
  void StayInBounds();
  void RunCameraActions();

  std::string sceneName_;
  float lens_ = 0, orthographicSize_ = 0, defaultOrthographicSize_ = 0, goalSize_ = 0;
  Tween changeOrthoGraphicSizeTweener;
  std::vector<std::pair<Ref<Object>, std::function<void()>>> onLateUpdateDictionary;
};

// The same for scenes without a picture to stay on; while it looks at something, the finger waits.
class CameraManagerWithBounds : public CameraManager {
 public:
  CLASS(CameraManagerWithBounds, CameraManager)
  CameraManagerWithBounds() { OrthographicSizeMin = 6; }

  static Ref<CameraManagerWithBounds> singleton();
  static bool isMainScene() { return singleton() && CameraManager::isMainScene(); }

  void MouseHold(Vec3 screen) override;
  void onPhysics() override {}
  void onLate() override {}
};
