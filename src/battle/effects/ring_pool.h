// Short-lived things of a fight, named by an enumeration. Each name has a ring of `poolMaxSize` copies of its template,
// made as they are needed; a request beyond that takes the oldest one again. `T::library` holds the templates.
#pragma once

#include <vector>

#include "core/game.h"

// The templates of a library by the value that their names stand for; other names are left out.
std::vector<Ref<Object>> LoadTemplateLibrary(std::string_view path, const Enumeration& names);

template <class Name, class T>
class RingPool {
 public:
  explicit RingPool(const char* rootName) : rootName_(rootName) {}

  static Routine LoadPrefabs() {
    Load();
    co_yield 1;
  }
  // For a scene that was started on its own.
  static void LoadMissing() {
    if (prefabs_.empty() || !prefabs_[0]) Load();
  }
  static Object* Prefab(Name name) { return prefabs_.at(static_cast<size_t>(name)).get(); }

  // Where they wait.
  Object& Root() {
    if (!root_) root_ = Object::create(rootName_);
    return *root_;
  }

  T& Next(Name name) {
    const Ref<Object> prefab = Prefab(name);
    const Ref<T> model = prefab->get<T>();
    rings_.resize(prefabs_.size());
    Ring& ring = rings_[static_cast<size_t>(name)];
    ring.slots.resize(static_cast<size_t>(std::max(model->poolMaxSize, 1)));

    Ref<T>& slot = ring.slots[ring.next];
    ring.next = (ring.next + 1) % ring.slots.size();
    if (!slot) {
      slot = clone(*model, &Root());
      slot->object().setActive(false);
    }
    return *slot;
  }

 private:
  static void Load() { prefabs_ = LoadTemplateLibrary(T::library, enumerationOf(Name{})); }

  struct Ring {
    std::vector<Ref<T>> slots;
    size_t next = 0;
  };

  static inline std::vector<Ref<Object>> prefabs_;
  const char* rootName_;
  Ref<Object> root_;
  std::vector<Ring> rings_;
};
