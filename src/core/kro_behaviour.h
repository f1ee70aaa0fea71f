// The base of most components of the game: short ways to the parts of the own object.
//
//   row->child<Text>("数量/text")->text = "5";   // a missing part ends this handler with a log line, no more
//   GetOrAdd<RigidBody>()->mass = 200;
#pragma once

#include "core/game.h"

class KroBehaviour : public Component {
  CLASS(KroBehaviour, Component)
 public:
  // The component of the object at a path below this one; none when there is none.
  template <class T>
  Ref<T> child(std::string_view path) const {
    Object* found = object().find(path);
    return found ? found->get<T>() : nullptr;
  }
  template <class T>
  T* GetOrAdd() const {
    T* found = get<T>();
    return found ? found : object().add<T>();
  }
};

// For rows and cells that need nothing of their own.
class SimpleKroBehaviour : public KroBehaviour {
  CLASS(SimpleKroBehaviour, KroBehaviour)
};
