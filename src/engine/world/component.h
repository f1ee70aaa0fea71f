// A piece of behaviour or data on an object. Derive from it, override the handlers you need; those left alone cost
// nothing. When each runs stands in docs/engine.md.
#pragma once

#include "engine/base/entity.h"
#include "engine/reflect/class.h"
#include "engine/run/routine.h"

namespace engine {

class Collider;

class Component : public Reflectable, public Entity {
 public:
  using Self = Component;
  using ReflectedSelf = Component;
  using Super = Reflectable;
  static const Class& staticClass();
  const Class& classInfo() const override { return staticClass(); }

  Object& object() const { return *object_; }
  // The component's own switch; effective() also needs an active object.
  bool enabled() const { return enabled_; }
  void setEnabled(bool enabled);
  bool effective() const { return effective_; }

  virtual void onWake() {}
  virtual void onEnable() {}
  virtual void onStart() {}
  virtual void onPhysics() {}
  virtual void onFrame() {}
  virtual void onLate() {}
  virtual void onDisable() {}
  virtual void onDestroy() {}

  // The application goes to the background, comes back, ends.
  virtual void onPause() {}
  virtual void onResume() {}
  virtual void onQuit() {}

  virtual void onContactEnter(Collider&) {}
  virtual void onContactStay(Collider&) {}
  virtual void onContactExit(Collider&) {}

  // Engine components hear here that a clone, a template or a field change is complete.
  virtual void onFieldsRead() {}

  // Starts a routine that lives as long as this object is active.
  RoutineHandle run(Routine routine);
  void stopRoutines();

  // Shorthands for the object's own look-ups.
  template <class T>
  Ref<T> get() const;
  template <class T>
  Ref<T> getBelow(bool inactive = false) const;

  void destroy();  // takes part until the end of the frame only in memory: handles read as none at once

  enum Handler : uint32_t {
    Start = 1,
    Physics = 2,
    Frame = 4,
    Late = 8,
    Pause = 16,
    Resume = 32,
    Quit = 64,
    Contact = 128,
  };

 protected:
  virtual void enterAsSingleton() {}  // see SINGLETON

 private:
  friend class Object;
  friend class TreeCopy;
  friend class World;

  Object* object_ = nullptr;
  bool enabled_ = true;
  bool effective_ = false;
  bool woke_ = false;
  bool started_ = false;
  bool listed_ = false;        // in the lists of the frame
  uint32_t wakeNumber_ = 0;    // orders components of equal execution number
  Component* copy_ = nullptr;  // while a clone is made
};

namespace detail {

// A handler counts as overridden when a class below Component declares it.
template <class T>
uint32_t handlersOf() {
#define ENGINE_OVERRIDES(handler, bit) \
  (std::is_same_v<decltype(&T::handler), decltype(&Component::handler)> ? 0u : uint32_t{Component::bit})
  return ENGINE_OVERRIDES(onStart, Start) | ENGINE_OVERRIDES(onPhysics, Physics) | ENGINE_OVERRIDES(onFrame, Frame) |
         ENGINE_OVERRIDES(onLate, Late) | ENGINE_OVERRIDES(onPause, Pause) | ENGINE_OVERRIDES(onResume, Resume) |
         ENGINE_OVERRIDES(onQuit, Quit) | ENGINE_OVERRIDES(onContactEnter, Contact) |
         ENGINE_OVERRIDES(onContactStay, Contact) | ENGINE_OVERRIDES(onContactExit, Contact);
#undef ENGINE_OVERRIDES
}

}  // namespace detail
}  // namespace engine

// After CLASS: X::singleton() is the one that woke last, from just before its onWake to its end, and none otherwise.
#define SINGLETON(Self_)                                       \
 public:                                                       \
  static engine::Ref<Self_> singleton() { return singleton_; } \
                                                               \
 protected:                                                    \
  void enterAsSingleton() override {                           \
    Super::enterAsSingleton();                                 \
    singleton_ = this;                                         \
  }                                                            \
                                                               \
 private:                                                      \
  static inline engine::Ref<Self_> singleton_;                 \
                                                               \
 public:

// Last, since each needs the other: whoever has a component has its object, too.
#include "engine/world/object.h"
