// What a weak handle can point to: objects and components of the scene.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>

namespace engine {

struct EntityId {
  uint32_t slot = 0, generation = 0;
  bool operator==(const EntityId&) const = default;
};

namespace detail {
extern uint32_t* generations;  // by slot; slot 0 belongs to nobody
[[noreturn]] void throwNone();
}  // namespace detail

inline bool alive(EntityId id) { return detail::generations[id.slot] == id.generation && id.slot != 0; }

class Entity {
 public:
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

  EntityId id() const { return id_; }
  bool destroyed() const { return !alive(id_); }

 protected:
  Entity();
  ~Entity();
  void retire();  // from now on every handle reads as none

 private:
  EntityId id_;
};

// For plain classes that own callbacks or are pointed to by a Ref: class Buff : public Reflectable, public Tracked.
// A copy is somebody else.
class Tracked : public Entity {
 public:
  Tracked() = default;
  Tracked(const Tracked&) : Entity() {}
  Tracked& operator=(const Tracked&) { return *this; }
};

// A weak handle: reads as none from the moment its target is destroyed, for good. Keep these, never raw pointers.
// Using one that reads as none throws, which ends the event handler or routine at work and nothing else.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target), id_(target ? target->id() : EntityId{}) {}
  Ref(T* part, EntityId whole) : target_(part), id_(whole) {}  // an interface of an entity
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : target_(other.get()), id_(other.id()) {}

  T* get() const { return alive(id_) ? target_ : nullptr; }
  T* operator->() const {
    if (!alive(id_)) detail::throwNone();
    return target_;
  }
  T& operator*() const { return *operator->(); }
  // Null only if it was never set: whoever takes a pointer need not expect that. Say get() for "perhaps none".
  operator T*() const { return id_.slot ? operator->() : nullptr; }
  explicit operator bool() const { return alive(id_); }
  EntityId id() const { return id_; }

  // Dead handles still equal themselves, so that they can be found and removed.
  friend bool operator==(const Ref& a, const Ref& b) { return a.id_ == b.id_; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !alive(a.id_); }
  template <class U>
    requires std::is_convertible_v<U*, const T*>
  friend bool operator==(const Ref& a, U* b) {
    return a.get() == b;
  }

 private:
  T* target_ = nullptr;
  EntityId id_;
};

inline constexpr struct Unowned {
} unowned;

// Whom something that runs later needs. A null pointer and a handle that reads as none are dead owners, not "no owner".
class Owner {
 public:
  constexpr Owner(Unowned) {}
  Owner(std::nullptr_t) = delete;  // say unowned
  Owner(const Entity* entity) : id_(entity ? entity->id() : dead) {}
  template <class T>
  Owner(const Ref<T>& ref) : id_(ref.id().slot ? ref.id() : dead) {}

  bool lives() const { return id_ == EntityId{} || alive(id_); }
  EntityId id() const { return id_; }
  bool operator==(const Owner&) const = default;

 private:
  static constexpr EntityId dead{0, 1};
  EntityId id_;
};

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& ref) const {
    return std::hash<uint64_t>()(uint64_t{ref.id().slot} << 32 | ref.id().generation);
  }
};
