// Short ways with objects, widgets and touches.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "core/kro_behaviour.h"
#include "engine/input/input.h"
#include "engine/run/task.h"

// Each hands back what it was given.
namespace Functional {

template <class Action>
bool TrueContinue(bool sender, Action&& callBack) {
  if (sender) callBack();
  return sender;
}
template <class Action>
bool FalseContinue(bool sender, Action&& callBack) {
  return !TrueContinue(!sender, callBack);
}
inline Object& SetPosition(Object& object, Vec3 position) { return object.setPosition(position), object; }
inline Object& SetLocalPosition(Object& object, Vec3 position) { return object.setLocalPosition(position), object; }
inline Object& SetLocalScale(Object& object, Vec3 scale) { return object.setLocalScale(scale), object; }

Object& Instantiate(const Object& source, Vec3 position, Vec3 rotation);  // but this one the clone

}  // namespace Functional

namespace SimpleKroBehaviourEx {

// The ways to the parts of any object; it gets the component for them when it has none.
KroBehaviour& Components(Object& object);
inline KroBehaviour& Components(const Component& component) { return Components(component.object()); }

bool IsRigidBody2DMode(const Object& object);  // it has a body that is simulated

RigidBody& TryAddRigidbody2D(Object& object);
bool IsMouseOverRectTransform(const Rect& rectTransform, Vec2 mousePosition);
Routine WaitForTask(Task<> task);  // however it ends
}  // namespace SimpleKroBehaviourEx

namespace UITools {

void ResetImageToSpriteDefault(Image& image);  // size and pivot of its picture

}  // namespace UITools

namespace OtherTool {

inline std::string GetPath(const Object* object) { return object ? object->path() : ""; }
void CopyFrom(Object& sender, const Object& source);  // parent and local place
std::vector<Ref<Object>> GetRaycastHitsTransform(std::span<Collider* const> hits);
std::optional<Touch> GetTouchWithFingerId(int fingerId);

// No pair: the first counts from the middle of the canvas, the second from its corner.
Vec2 UIPositionToScreenPoint(const Rect& rect, const Canvas& canvas);
Vec2 ScreenPointToUIPosition(const Canvas& canvas, Vec2 screenPoint);

}  // namespace OtherTool

namespace SOTools {

void Write(const Class& type, const void* asset, std::string_view path, std::string_view fileName);

// A fresh asset, also written as JSON to path/fileName.asset in the data folder.
template <class T>
std::unique_ptr<T> CreateInstance(std::string_view path, std::string_view fileName) {
  auto asset = std::make_unique<T>();
  Write(T::staticClass(), asset.get(), path, fileName);
  return asset;
}

}  // namespace SOTools
