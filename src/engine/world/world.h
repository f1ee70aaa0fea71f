// The lists behind the running scene: who starts, who gets a frame, who waits to be destroyed. For the engine's own
// use; the game talks to Object, Component and Scenes.
#pragma once

#include <span>
#include <vector>

#include "engine/base/log.h"
#include "engine/world/object.h"

namespace engine {

// A handler that fails is logged as "Class.handler", and the others still run.
template <class Call>
void guarded(const Component& component, const char* handler, Call&& call) {
  try {
    call();
  } catch (...) {
    logException(format("{0}.{1}", component.classInfo().name(), handler));
  }
}

class World {
 public:
  // Everything that is awake on these trees and was not before: all wake handlers, then all enable handlers.
  static void awaken(std::span<Object* const> trees);
  static void awaken(Object* tree) { awaken({&tree, 1}); }

  static void startPass();
  static void physicsPass();
  static void framePass();
  static void latePass();
  static void bury();  // destroy handlers and memory of what was destroyed in this frame

  // A tree made dormant comes to life as a root of the active scene, without waking yet.
  static void adopt(Object& root);
  // All disable handlers of these roots and what they make meanwhile, then their destruction.
  static void endScene(bool kept);
  static void keep(Object& root);
  static void listRoots(std::vector<Object*>& all);  // sceneRoots, in the room that the caller keeps
  static bool endsWithScene(EntityId id);

  // One of the notices that go to every live component.
  static void notify(Component::Handler handler);

  // Another one after each change of parents or siblings among objects that stay.
  static uint32_t treeNumber() { return treeNumber_; }

  static Object* createDormant(std::string_view name, Object* parent);
  static Object* copyTree(const Object& source, Object* parent, bool dormant);
  static Component* addRaw(Object& object, const Class& type);  // no handler runs
  static void fieldsRead(Object& tree);
  static void discard(Object* dormant);

 private:
  friend class Object;
  friend class Component;
  friend class TreeCopy;

  enum Scene { ActiveScene, KeptScene };
  enum List { PhysicsList, FrameList, LateList, ListCount };

  static void bringToLife(Object& tree);
  static void enterTagged(Object& object);
  static void followActive(Object& tree);
  static void setActiveInTree(Object& tree, bool active, std::vector<Component*>* stopped);
  static void wake(Component& component);
  static bool runsBefore(const Component* a, const Component* b);
  static void joinLists(Component& component);
  static void makeEffective(Component& component);
  static void makeIneffective(Component& component);
  static void pass(List list, void (Component::*handler)(), const char* name);
  static void dropIdle();
  static void merge(List list);
  static void destroy(const std::vector<Object*>& trees, bool now);
  static void destroy(Component& component);
  static void retireTree(Object& tree);
  static void runDestroyHandler(Component& component);
  static void runDestroyHandlers(Object& tree);
  static void unlink(Object& object);
  static std::vector<Object*>& roots(int scene);

  inline static uint32_t treeNumber_ = 0;
};

}  // namespace engine
