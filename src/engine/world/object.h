// An object of the scene or of a template: a name, a place, children and components.
#pragma once

#include <iterator>
#include <string>
#include <string_view>
#include <vector>

#include "engine/world/component.h"

namespace engine {

class Rect;

// Walks a list whose members may be destroyed or added meanwhile; destroyed ones are passed over.
template <class T>
class LiveList {
 public:
  explicit LiveList(const std::vector<T*>& all) : all_(all) {}

  class Iterator {
   public:
    Iterator(const std::vector<T*>& all, size_t at) : all_(all), at_(at) { skip(); }
    T* operator*() const { return all_[at_]; }
    Iterator& operator++() {
      ++at_;
      skip();
      return *this;
    }
    bool operator!=(std::default_sentinel_t) const { return at_ < all_.size(); }

   private:
    void skip() {
      while (at_ < all_.size() && all_[at_]->destroyed()) ++at_;
    }
    const std::vector<T*>& all_;
    size_t at_;
  };
  Iterator begin() const { return {all_, 0}; }
  std::default_sentinel_t end() const { return {}; }

  size_t size() const {
    size_t n = 0;
    for (T* member : all_) n += !member->destroyed();
    return n;
  }
  bool empty() const { return !(begin() != end()); }
  T* operator[](size_t index) const {  // none past the end
    for (T* member : *this)
      if (index-- == 0) return member;
    return nullptr;
  }

 private:
  const std::vector<T*>& all_;
};

enum class Keep { Local, World };  // what stays as it is when an object changes its parent

class Object final : public Entity {
 public:
  // Without a parent it becomes a root of the active scene.
  static Object* create(std::string_view name, Object* parent = nullptr);

  std::string name;
  std::string layer;
  const std::string& tag() const { return tag_; }
  void setTag(std::string_view tag);

  bool active() const { return active_; }              // the own flag
  bool activeInTree() const { return activeInTree_; }  // all ancestors included
  void setActive(bool active);
  // Part of a template: readable, never running, not found by scene look-ups.
  bool dormant() const { return dormant_; }

  // The tree
  Object* parent() const { return parent_; }
  LiveList<Object> children() const { return LiveList<Object>(children_); }
  Object* child(size_t index) const { return children()[index]; }
  void setParent(Object* parent, Keep keep = Keep::World);  // becomes the last child
  size_t siblingIndex() const;
  void setSiblingIndex(size_t index);
  bool isBelow(const Object& ancestor) const;          // also when it is the ancestor itself
  bool isBefore(const Object& other) const;            // in the hierarchy, read from the top; ancestors come first
  Ref<Object> find(std::string_view path) const;       // "a/b/c" from here, inactive ones too; "" is this object
  Ref<Object> findBelow(std::string_view name) const;  // the first of that name anywhere below
  std::string path() const;                            // from its root, for messages

  // Components. T is a class, a base class or an interface.
  template <class T>
  T* add() {
    return static_cast<T*>(add(T::staticClass()));
  }
  Component* add(const Class& component);
  LiveList<Component> components() const { return LiveList<Component>(components_); }
  template <class T>
  Ref<T> get() const;
  Component* get(const Class& component) const;  // for a class that only a file names
  template <class T>
  Ref<T> getBelow(bool inactive = false) const;  // own, then descendants, depth first
  template <class T>
  Ref<T> getAbove() const;  // own, then ancestors
  template <class T>
  std::vector<T*> allBelow(bool inactive = false) const;  // own included, in hierarchy order

  // Place. Local values are relative to the parent.
  Vec3 localPosition() const {
    if (rect_) settleLayout();
    return position_;
  }
  Vec3 lastLocalPosition() const { return position_; }  // without waiting for the layout, for the layout's own use
  Vec3 localRotation() const { return rotation_; }      // degrees around x, y, z
  Vec3 localScale() const { return scale_; }
  void setLocalPosition(Vec3 position);
  void setLocalRotation(Vec3 rotation);
  void setLocalScale(Vec3 scale);
  Vec3 position() const;
  void setPosition(Vec3 position);
  float rotation() const;  // around z
  void setRotation(float degrees);
  Vec3 scale() const;
  Vec2 right() const;  // the own axes in the world, of length 1
  Vec2 up() const;
  const Affine& world() const;  // own coordinates to the world's

  // The layout rectangle, for widgets only.
  Rect* rect() const { return rect_; }

  // A copy of the whole tree with the same local place, under another parent or as a root of the active scene.
  // Its components have woken when this returns; they start in the next start pass.
  Object* clone(Object* parent = nullptr) const;

  // Disable handlers run now and handles read as none; memory and destroy handlers last to the end of the frame.
  void destroy();
  void destroyNow();

 private:
  friend class Component;
  friend class World;
  friend class Rect;
  friend class Routines;
  friend class TreeCopy;
  explicit Object(std::string_view name);
  ~Object();

  Object& root();
  std::vector<Object*>& siblings() const;  // itself among them
  void moved();
  void settleLayout() const;

  std::string tag_;
  Object* parent_ = nullptr;
  std::vector<Object*> children_;
  std::vector<Component*> components_;
  Rect* rect_ = nullptr;
  Vec3 position_, rotation_, scale_{1, 1, 1};
  mutable Affine world_;
  mutable bool worldValid_ = false;
  bool active_ = true, activeInTree_ = false, dormant_ = false;
  bool hostsRoutines_ = false;
  int scene_ = 0;                   // of roots
  mutable Object* copy_ = nullptr;  // while a clone is made
};

// Clones the object of a component and gives the copy's own one: clone(*unitPrefab, list).
template <class T>
T* clone(const T& component, Object* parent = nullptr);

// Look-ups in the running scenes, none when nothing fits.
Ref<Object> findTagged(std::string_view tag);  // active ones only
Ref<Object> findNamed(std::string_view name);
std::vector<Object*> sceneRoots();
template <class T>
Ref<T> findInScene(bool inactive = false);
template <class T>
std::vector<T*> allInScene(bool inactive = false);

// ---------------------------------------------------------------------------------------------------------------

namespace detail {

template <class T>
T* as(Component* component) {
  if constexpr (std::is_base_of_v<Component, T>) {
    return component->classInfo().is(T::staticClass()) ? static_cast<T*>(component) : nullptr;
  } else {
    return dynamic_cast<T*>(component);
  }
}

// Calls visit(component as T, component) down the tree until it answers true.
template <class T, class Visit>
bool visitBelow(const Object& object, bool inactive, Visit&& visit) {
  for (Component* component : object.components())
    if (T* found = as<T>(component); found && visit(found, component)) return true;
  for (Object* child : object.children())
    if ((inactive || child->active()) && visitBelow<T>(*child, inactive, visit)) return true;
  return false;
}

template <class T>
void collectBelow(const Object& object, bool inactive, std::vector<T*>& into) {
  visitBelow<T>(object, inactive, [&](T* found, Component*) {
    into.push_back(found);
    return false;
  });
}

}  // namespace detail

template <class T>
Ref<T> Object::get() const {
  for (Component* component : components())
    if (T* found = detail::as<T>(component)) return {found, component->id()};
  return nullptr;
}

template <class T>
Ref<T> Object::getBelow(bool inactive) const {
  Ref<T> result;
  detail::visitBelow<T>(*this, inactive, [&](T* found, Component* it) {
    result = {found, it->id()};
    return true;
  });
  return result;
}

template <class T>
Ref<T> Object::getAbove() const {
  for (const Object* at = this; at; at = at->parent_)
    if (Ref<T> found = at->get<T>()) return found;
  return nullptr;
}

template <class T>
std::vector<T*> Object::allBelow(bool inactive) const {
  std::vector<T*> result;
  detail::collectBelow(*this, inactive, result);
  return result;
}

template <class T>
Ref<T> Component::get() const {
  return object_->get<T>();
}

template <class T>
Ref<T> Component::getBelow(bool inactive) const {
  return object_->getBelow<T>(inactive);
}

template <class T>
T* clone(const T& component, Object* parent) {
  size_t index = 0;
  for (Component* own : component.object().components()) {
    if (own == &component) break;
    ++index;
  }
  return static_cast<T*>(component.object().clone(parent)->components()[index]);
}

template <class T>
Ref<T> findInScene(bool inactive) {
  for (Object* root : sceneRoots())
    if (Ref<T> found = inactive || root->active() ? root->getBelow<T>(inactive) : nullptr) return found;
  return nullptr;
}

template <class T>
std::vector<T*> allInScene(bool inactive) {
  std::vector<T*> result;
  for (Object* root : sceneRoots())
    if (inactive || root->active()) detail::collectBelow(*root, inactive, result);
  return result;
}

}  // namespace engine
