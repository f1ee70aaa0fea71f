/*
 * Small helpers for scene objects, interface elements and asset files. They keep no state of their
 * own: each works on the objects it is given, and only Write reaches the disk. The two conversions
 * between canvas and screen share PixelsPerUnit, so they agree on the scale.
 */
#include "toolkit/objects.h"

#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

Object& Functional::Instantiate(const Object& source, Vec3 position, Vec3 rotation) {
  Object& copy = *source.clone();
  copy.setLocalRotation(rotation);
  return SetPosition(copy, position);
}

// Any behaviour will do as a handle for adding components, so one is attached only if the object
// has none yet.
KroBehaviour& SimpleKroBehaviourEx::Components(Object& object) {
  if (auto known = object.get<SimpleKroBehaviour>()) return *known;
  return *object.add<SimpleKroBehaviour>();
}

// A body that is present but not simulated counts as no.
bool SimpleKroBehaviourEx::IsRigidBody2DMode(const Object& object) {
  const auto body = object.get<RigidBody>();
  return body && body->simulated;
}

RigidBody& SimpleKroBehaviourEx::TryAddRigidbody2D(Object& object) { return *Components(object).GetOrAdd<RigidBody>(); }

bool SimpleKroBehaviourEx::IsMouseOverRectTransform(const Rect& rectTransform, Vec2 mousePosition) {
  return rectTransform.contains(mousePosition);
}

// The task is taken by value, so it lives in the coroutine for as long as the wait lasts. One that
// is already done costs no frame.
Routine SimpleKroBehaviourEx::WaitForTask(Task<> task) {
  while (!task.done()) co_await nextFrame();
}

void UITools::ResetImageToSpriteDefault(Image& image) {
  const Picture* picture = image.picture;
  if (!picture) return;
  // The picture's pivot is in pixels, the rect's is a share of its size: (16, 8) in a picture of
  // 64 by 32 becomes (0.25, 0.25).
  image.rect().setPivot({picture->pivot.x / picture->size.x, picture->pivot.y / picture->size.y});
  image.setNativeSize();
}

namespace OtherTool {

void CopyFrom(Object& sender, const Object& source) {
  // The parent comes first, because the local values below are measured against it.
  sender.setParent(source.parent());
  sender.setLocalPosition(source.localPosition());
  sender.setLocalRotation(source.localRotation());
  sender.setLocalScale(source.localScale());
}

// Keeps the order of the hits, and an object with two colliders hit appears twice. No entry may be
// null.
std::vector<Ref<Object>> GetRaycastHitsTransform(std::span<Collider* const> hits) {
  std::vector<Ref<Object>> objects;
  for (const Collider* hit : hits) objects.push_back(&hit->object());
  return objects;
}

std::optional<Touch> GetTouchWithFingerId(int fingerId) {
  for (const Touch& touch : Input::touches())
    if (touch.finger == fingerId) return touch;
  return std::nullopt;
}

// The difference of two points cancels the canvas's place on the screen. Only the width is
// measured, and callers use it for both axes.
static float PixelsPerUnit(const Canvas& canvas) {
  return canvas.rect().toScreen({1, 0}).x - canvas.rect().toScreen({}).x;
}

// Expects a local position counted from the canvas's middle; half the size moves the origin to the
// corner. On a canvas of 800 by 600 at 2 pixels per unit, (100, -50) becomes (500, 250) and then
// (1000, 500).
Vec2 UIPositionToScreenPoint(const Rect& rect, const Canvas& canvas) {
  return (rect.object().localPosition().xy() + canvas.rect().size() / 2) * PixelsPerUnit(canvas);
}

Vec2 ScreenPointToUIPosition(const Canvas& canvas, Vec2 screenPoint) { return screenPoint / PixelsPerUnit(canvas); }

}  // namespace OtherTool

void SOTools::Write(const Class& type, const void* asset, std::string_view path, std::string_view fileName) {
  // A slash is put in only where one is needed: "a" and "b" give "a/b.asset", an empty path gives
  // "b.asset".
  const std::string file = format("{0}{1}{2}.asset", path, path.empty() || path.ends_with('/') ? "" : "/", fileName);
  logDebug("{0}{1}", Files::folder(), file);
  if (!Files::write(file, toJson(type, asset))) throw std::invalid_argument(file);
}
