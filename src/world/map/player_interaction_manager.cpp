#include "world/map/player_interaction_manager.h"

#include "engine/draw/silhouette.h"
#include "engine/draw/sprite.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/ui/event_system.h"
#include "engine/ui/scroll_view.h"
#include "world/map/camera_manager.h"

namespace {

constexpr float restAfterPinch = 0.1f;
constexpr float usualFrame = 1.0f / 60;
constexpr float zoomPerWheel = 10;

const Sprite* PictureOf(const Collider* hit) {
  const auto* box = dynamic_cast<const Box*>(hit);
  return box && box->fit ? box->fit->get<Sprite>().get() : nullptr;
}

bool Covers(const Sprite& sprite, Vec2 point) {
  const Picture& picture = *sprite.picture;
  const Vec2 mirror{sprite.flipX ? -1.0f : 1.0f, sprite.flipY ? -1.0f : 1.0f};
  const Vec2 pixel = (sprite.object().world().inverse() * point) * mirror * picture.pixelsPerUnit + picture.pivot;
  return isOpaqueAt(picture, {pixel.x / picture.size.x, pixel.y / picture.size.y});
}

// What shows through the gate's arch or beside a roof gets the tap. With nothing behind it, a near miss still counts.
void DropSeenThrough(std::vector<Collider*>& hits, Vec2 point) {
  if (std::ranges::count_if(hits, PictureOf) < 2) return;
  const auto covers = [&](const Collider* hit) { return PictureOf(hit) && Covers(*PictureOf(hit), point); };
  if (std::ranges::any_of(hits, covers))
    std::erase_if(hits, [&](const Collider* hit) { return PictureOf(hit) && !covers(hit); });
}

float Within(const CameraManager& view, float size) {
  return std::clamp(size, view.OrthographicSizeMin, view.OrthographicSizeMax);
}

// Each frame sets a new goal before the view has made a step towards the last one: so it makes that step at once. The
// goal takes the fingers' way in a usual frame: in a slow one the step is longer already.
void Pinch(float change) {
  CameraManager* view = CameraManager::singleton().get();
  if (!view) return;
  const float frame = Time::unscaledDelta(), size = view->orthographicSize();
  const float goal = Within(*view, size + change * std::min(usualFrame / frame, 2.0f));
  view->SetOrthographicSize(lerp(size, goal, std::min(frame / view->changeOrthoGraphicSizeTweenerDuration, 1.0f)));
  view->ChangeOrthographicSizeSmoothly(goal, Ease::Linear, -1);
}

bool OnList() {
  return std::ranges::any_of(EventSystem::hits(Input::position()), [](Object* hit) { return hit->get<ScrollView>(); });
}

}  // namespace

REFLECT(PlayerInteractionManager) {
  AUTHORED(zoomSpeed, Active);
  EXECUTION_ORDER(-10);  // the camera subscribes when it wakes
}

Vec3 PlayerInteractionManager::MousePosition() { return Input::position(); }

void PlayerInteractionManager::MouseDown(Vec3 screen) {
  if (!canPress_) return;
  mouseIsHolding = true;
  onMouseDown(screen);
}

void PlayerInteractionManager::MouseUp(Vec3 screen) {
  mouseIsHolding = false;
  onMouseUp(screen);
}

void PlayerInteractionManager::onFrame() {
  NoteTap();
  if (!Active) return;
  if (auto touches = Input::touches(); touches.size() == 2) {
    doubleTouch = true;
    tiemrTouchCount2Timer = 0;
    const Touch &a = touches[0], &b = touches[1];
    float now = (a.position - b.position).length();
    float before = ((a.position - a.movement) - (b.position - b.movement)).length();
    const bool onWindow = OverWidget(a.position) && OverWidget(b.position);  // one alone may be on a bubble
    if (now != before && !onWindow) Pinch((before - now) * zoomSpeed);
  } else {
    tiemrTouchCount2Timer += Time::unscaledDelta();
    if (doubleTouch && tiemrTouchCount2Timer <= restAfterPinch) return;
    std::exchange(doubleTouch, false) ? FollowWhoStays() : ReadFinger();
  }
  float change = zoomSpeed * static_cast<float>(Input::held("Down") - Input::held("Up"));
  if (Input::wheel() != 0 && !OnList()) change -= Input::wheel() * zoomPerWheel;
  // A window covers the upper corners, too. The pointer may rest on a bubble or on a button of the HUD.
  if (change != 0 && !(OverWidget(Input::position()) && OverWidget({1, 2 * SceneCenter().y - 1}))) Zoom(change);
}

void PlayerInteractionManager::NoteTap() {
  const bool dragged = press && !Input::pressed() && (Input::position() - *press).length() > widestTap;
  if (dragged || Input::touches().size() > 1) press.reset();
  tap = Input::released() && !Input::cancelled() ? press : std::nullopt;
  if (!Input::pressed()) return;
  press = Input::position() - Input::movement();
  if (OverWidget(*press)) press.reset();
}

// One finger is left of two, and drags the map also when both came down in one frame, so that no press was told. If it
// has lifted just now, that was no tap.
void PlayerInteractionManager::FollowWhoStays() {
  heldAt_ = Input::position();
  if (Input::held() && CameraManager::singleton()) CameraManager::singleton()->MouseDown(heldAt_);
}

// A release is that of an earlier frame's press (engine/input): the next press may already have followed it.
void PlayerInteractionManager::ReadFinger() {
  if (Input::released()) {
    // What the finger went just before it let go counts, too: in slow frames that is most of a swipe.
    const Vec3 last = Input::pressed() ? heldAt_ : Vec3(Input::position());
    if (last != heldAt_) MouseHold(last);
    MouseUp(last);
  }
  if (Input::pressed()) MouseDown(Input::position() - Input::movement());
  if (Input::held()) MouseHold(heldAt_ = Input::position());
}

// Notches and keys add up, so that none is lost while the view is still on its way.
void PlayerInteractionManager::Zoom(float change) {
  if (CameraManager* view = CameraManager::singleton().get())
    view->ChangeOrthographicSizeSmoothly(Within(*view, view->GoalSize() + change), Ease::Linear, -1);
}

bool PlayerInteractionManager::HasUIOnMousePosition(Vec3 screen, std::string_view notCheckTag) {
  auto hits = EventSystem::hits(screen.xy());
  return std::any_of(hits.begin(), hits.end(), [&](const Object* widget) { return widget->tag() != notCheckTag; });
}

std::vector<Collider*> PlayerInteractionManager::RaycastMousePosition(Vec3 screen) {
  const Vec2 point = CameraManager::singleton()->camera->screenToWorld(screen);
  std::vector<Collider*> hits = collidersAt(point);
  DropSeenThrough(hits, point);
  return hits;
}

bool PlayerInteractionManager::IsHidden(const SortingGroup& one, Vec3 screen) {
  const Vec2 point = CameraManager::singleton()->camera->screenToWorld(screen);
  return std::ranges::any_of(collidersAt(point), [&](const Collider* hit) {
    const Ref<SortingGroup> wall = PictureOf(hit) ? hit->object().getAbove<SortingGroup>() : nullptr;
    return wall && std::pair(wall->layer, wall->order) > std::pair(one.layer, one.order) &&
           Covers(*PictureOf(hit), point);
  });
}

Vec3 PlayerInteractionManager::SceneCenter() {
  return CameraManager::singleton()->camera->viewportToScreen(Vec2{0.5f, 0.5f});
}

Vec3 PlayerInteractionManager::WorldCenter() {
  return CameraManager::singleton()->camera->viewportToWorld(Vec2{0.5f, 0.5f});
}
