/*
 * Pans and zooms by moving a follow point and setting the size of the virtual camera, whether for
 * a dragging finger or a tweened look at some place. StayInBounds then pushes the point back so
 * that the view does not leave the picture. It runs after each drag, in each physics step before
 * the registered actions, and once more in the camera phase.
 */
#include "world/map/camera_manager.h"

#include "engine/input/input.h"
#include "engine/run/app.h"
#include "engine/world/scenes.h"
#include "world/map/player_interaction_manager.h"

namespace {

constexpr int stepBeforeCameras = -1;

Ref<CameraManager> current;

}  // namespace

REFLECT(CameraManager) {
  AUTHORED(camera, subCamera, cameraFollowPoint, virtualCamera, impulseSource, targetSprite, OrthographicSizeMin,
           OrthographicSizeMax, CanDragCamera, transitionEaseType, changeOrthoGraphicSizeTweenerDuration);
}

Ref<CameraManager> CameraManager::singleton() {
  if (!current)
    if (Object* tagged = findTagged("MainCamera")) current = tagged->get<CameraManager>();
  return current;
}

// Does not search by tag as singleton does, so the answer is false until a camera is known.
bool CameraManager::isMainScene() { return current && current->sceneName_ == "Main"; }

void CameraManager::onWake() {
  current = this;
  sceneName_ = Scenes::active();

  // Must be read before SetOrthographicSize overwrites it; later screen sizes are all worked out
  // from this first value.
  lens_ = virtualCamera->size;
  defaultOrthographicSize_ = SizeForScreen();
  SetOrthographicSize(defaultOrthographicSize_);
  camera->size = defaultOrthographicSize_;

  if (PlayerInteractionManager* input = PlayerInteractionManager::singleton().get()) {
    input->onMouseDown.add(this, &CameraManager::MouseDown);
    input->onMouseHold.add(this, &CameraManager::MouseHold);
    input->onMouseUp.add(this, &CameraManager::MouseUp);
  }
  // Also while the game stands still and no physics step runs.
  [[maybe_unused]] static const int entered = App::atPhase(
      Phase::Cameras,
      [] {
        // Registered once for the whole run, so it asks for the current camera instead of holding
        // on to the one that happened to wake first.
        if (current && current->effective()) current->StayInBounds();
      },
      stepBeforeCameras);
}

void CameraManager::onDestroy() {
  if (PlayerInteractionManager* input = PlayerInteractionManager::singleton().get()) {
    input->onMouseDown.remove(this, &CameraManager::MouseDown);
    input->onMouseHold.remove(this, &CameraManager::MouseHold);
    input->onMouseUp.remove(this, &CameraManager::MouseUp);
  }
}

void CameraManager::onPhysics() {
  StayInBounds();
  RunCameraActions();
}

// ---- panning --------------------------------------------------------------------------------------------------------

void CameraManager::MouseDown(Vec3 screen) {
  isDragging = !PlayerInteractionManager::OverWidget(screen);
  if (isDragging) lastMouseDownWorldPosition = camera->screenToWorld(screen);
}

void CameraManager::MouseHold(Vec3 screen) {
  if (isDragging && onAskFingerTaken()) isDragging = false;  // until it lifts: its tool may let go a moment earlier
  const Vec2 way = Input::movement();
  // Where it goes to says nothing: a bubble there will have gone with the map.
  if (isDragging && !PlayerInteractionManager::OverWidget(screen - Vec3(way))) DragBy(way);
}

void CameraManager::DragBy(Vec2 way) {
  if (!CanDragCamera || onAskFingerTaken()) return;
  // The difference is taken backwards, so the point moves against the finger and the map goes
  // along with it: a finger going right sends the camera left.
  const Vec3 step = camera->screenToWorld({}) - camera->screenToWorld(way);
  cameraFollowPoint->setPosition(cameraFollowPoint->position() + step);
  StayInBounds();
}

void CameraManager::MouseUp(Vec3 screen) {
  if (!PlayerInteractionManager::OverWidget(screen)) isDragging = false;
}

void CameraManager::StayInBounds() {
  if (!targetSprite || !camera || !cameraFollowPoint) return;
  // Comes first, because a new screen shape changes the view size used below.
  FollowScreen();
  const Area picture = targetSprite->bounds();
  // With size 5 and aspect 2 the view reaches 10 to each side. On a picture from -20 to 20 its
  // centre may lie between -10 and 10, so 13 becomes 10. With a reach of 25 the limits cross, 5
  // and -5, and clamp must not be used.
  const Vec2 half{orthographicSize_ * camera->aspect(), orthographicSize_};
  const Vec2 low = picture.min + half, high = picture.max - half, middle = picture.center();
  Vec3 at = cameraFollowPoint->position();
  // A view larger than the picture rests in its middle.
  Vec3 kept{low.x > high.x ? middle.x : std::clamp(at.x, low.x, high.x),
            low.y > high.y ? middle.y : std::clamp(at.y, low.y, high.y), at.z};
  if (kept != at) cameraFollowPoint->setPosition(kept);
}

// Each owner has one action; registering again replaces it and keeps its place in the order.
void CameraManager::AddOnCameraUpdate(Object* owner, std::function<void()> action) {
  const auto known =
      std::ranges::find(onLateUpdateDictionary, owner, [](const auto& entry) { return entry.first.get(); });
  if (known == onLateUpdateDictionary.end())
    onLateUpdateDictionary.emplace_back(owner, std::move(action));
  else
    known->second = std::move(action);
}

void CameraManager::RunCameraActions() {
  std::erase_if(onLateUpdateDictionary, [](const auto& entry) { return !entry.first; });
  // Goes by index against the growing size, so an action added on the way neither breaks the loop
  // nor has to wait for the next step. Owners that are inactive keep their entry but are passed
  // over.
  for (size_t i = 0; i < onLateUpdateDictionary.size(); ++i) {
    if (Object* owner = onLateUpdateDictionary[i].first.get(); owner && owner->activeInTree()) {
      auto action = onLateUpdateDictionary[i].second;  // it may register others
      if (action) action();
    }
  }
}

// ---- view size, looking, trembling ----------------------------------------------------------------------------------

// The lens is set for a phone of 1080 x 2340 pixels; narrower screens see as much from side to side.
float CameraManager::SizeForScreen() const {
  const Vec2 screen = camera->pixels();
  // A lens of 10 stays 10 on 1080 x 2340 and becomes about 8.2 on 1080 x 1920, which shows the
  // same width, as long as the result lies within the two limits.
  return std::clamp(lens_ * 1080 / 2340 * screen.y / screen.x, OrthographicSizeMin, OrthographicSizeMax);
}

// The window may be resized, and the phone unfold. Whoever has zoomed keeps his own size.
void CameraManager::FollowScreen() {
  const float before = std::exchange(defaultOrthographicSize_, SizeForScreen());
  // A goal equal to the old default means nobody has zoomed. If the default goes from 10 to 8.2, a
  // view at 10 follows and one at 7 stays. The new default is stored either way.
  if (defaultOrthographicSize_ == before || GoalSize() != before) return;
  // A tween still running would write its own sizes over the new one.
  changeOrthoGraphicSizeTweener.kill();
  SetOrthographicSize(defaultOrthographicSize_);
}

void CameraManager::SetOrthographicSize(float size) {
  orthographicSize_ = size;
  virtualCamera->size = size;
}

// Starts from the size of the moment, even halfway through an earlier change, which is stopped
// first. A negative time stands for the authored duration.
void CameraManager::ChangeOrthographicSizeSmoothly(float targetSize, Ease ease, float time) {
  changeOrthoGraphicSizeTweener.kill();
  goalSize_ = targetSize;
  changeOrthoGraphicSizeTweener =
      tween(this)
          .valueTo([this] { return orthographicSize_; }, [this](float size) { SetOrthographicSize(size); }, targetSize,
                   time < 0 ? changeOrthoGraphicSizeTweenerDuration : time)
          .ease(ease)
          .unscaled()
          .late();
}

void CameraManager::CallAway() {
  killTweens(cameraFollowPoint);
  onCalledAway();
}

Tween CameraManager::CameraLookAt(Vec3 position, Callback<void()> callback, float duration, float orthographicSize) {
  // Ends any earlier flight of the follow point, so that two tweens do not pull at it together.
  CallAway();
  way = tween(cameraFollowPoint).moveTo(position, duration).ease(Ease::OutSine).unscaled().onComplete(callback);
  ChangeOrthographicSizeSmoothly(orthographicSize, Ease::OutSine, duration);
  return way;
}

void CameraManager::Shake(float force, Vec3 velocity, float frequencyGain, float sustainTime, float decayTime) {
  impulseSource->velocity = velocity;
  impulseSource->frequencyGain = frequencyGain;
  impulseSource->sustainTime = sustainTime;
  impulseSource->decayTime = decayTime;
  // The settings above belong to this shock and have to be in place before it is fired.
  impulseSource->fire(force);
}

// ---- without a picture to stay on -----------------------------------------------------------------------------------

REFLECT(CameraManagerWithBounds) {}

Ref<CameraManagerWithBounds> CameraManagerWithBounds::singleton() {
  // Null when the camera found is of the plain kind.
  return dynamic_cast<CameraManagerWithBounds*>(CameraManager::singleton().get());
}

void CameraManagerWithBounds::MouseHold(Vec3 screen) {
  // Being locked skips the hold but does not end the drag, so a finger still down pans again as
  // soon as the lock is lifted.
  if (!lockMoving()) CameraManager::MouseHold(screen);
}
