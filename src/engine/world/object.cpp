/*
 * Keeps the tree of objects with their places and components, and leaves to World what concerns
 * running code, such as waking and destroying. Destroyed members can still stand in the lists, so
 * look-ups go through LiveList. Places are stored relative to the parent; world() works out the
 * rest on demand and keeps it until moved() marks it as outdated, for the object and all below it.
 * Whatever writes a local place or the parent must therefore call moved().
 */
#include "engine/world/object.h"

#include "engine/ui/layout.h"
#include "engine/ui/rect.h"
#include "engine/world/world.h"

namespace engine {

Object::Object(std::string_view name) : name(name) {}

Object::~Object() {
  // The object does not take itself off its parent's list: a pointer left there would be deleted a
  // second time.
  for (Component* component : components_) delete component;
  for (Object* child : children_) delete child;
}

Object* Object::create(std::string_view name, Object* parent) {
  if (parent && parent->dormant_) return World::createDormant(name, parent);
  auto* object = new Object(name);
  object->parent_ = parent;
  // siblings() picks its list by parent_, so that is set first.
  object->siblings().push_back(object);
  object->activeInTree_ = !parent || parent->activeInTree_;
  return object;
}

void Object::setTag(std::string_view tag) {
  tag_ = tag;
  World::enterTagged(*this);
}

void Object::setActive(bool active) {
  if (active_ == active || destroyed()) return;
  active_ = active;
  World::followActive(*this);
}

// ---- the tree ------------------------------------------------------------------------------------------------------

Object& Object::root() { return parent_ ? parent_->root() : *this; }

std::vector<Object*>& Object::siblings() const { return parent_ ? parent_->children_ : World::roots(scene_); }

void Object::setParent(Object* parent, Keep keep) {
  if (parent && parent->isBelow(*this)) {
    logError("{0} cannot become a child of its own part {1}", path(), parent->path());
    return;
  }
  // World values are worked out through the old parent, and scene_ counts only in roots, so all of
  // this is read before the object is unlinked.
  Vec3 position = this->position(), scale = this->scale();
  float rotation = this->rotation();
  const int scene = root().scene_;
  World::unlink(*this);
  parent_ = parent;
  scene_ = scene;
  if (parent || !dormant_) siblings().push_back(this);
  ++World::treeNumber_;
  // Needed even when the setters below find their value unchanged and return early: the parent
  // differs, so the stored world place no longer holds.
  moved();
  if (keep == Keep::World) {
    setPosition(position);
    setRotation(rotation);
    Vec3 outer = parent ? parent->scale() : Vec3{1, 1, 1};
    // A world scale of 3 under a parent of 2 becomes 1.5; on an axis where the parent has 0
    // nothing can be divided, and the value stays 3.
    setLocalScale({outer.x ? scale.x / outer.x : scale.x, outer.y ? scale.y / outer.y : scale.y,
                   outer.z ? scale.z / outer.z : scale.z});
  }
  if (rect_) rect_->onParentChanged(keep);
  World::followActive(*this);
}

size_t Object::siblingIndex() const {
  size_t index = 0;
  for (Object* sibling : LiveList<Object>(siblings())) {
    if (sibling == this) return index;
    ++index;
  }
  return 0;
}

void Object::setSiblingIndex(size_t index) {
  auto& all = siblings();
  std::erase(all, this);
  size_t at = 0;
  // Destroyed members keep their slots but do not count. Moving a in a, b, c to index 2 leaves b,
  // c and runs to the end, which gives b, c, a; so does a larger index.
  for (size_t living = 0; at < all.size(); ++at)
    if (!all[at]->destroyed() && living++ == index) break;
  all.insert(all.begin() + static_cast<ptrdiff_t>(at), this);
  ++World::treeNumber_;
}

bool Object::isBelow(const Object& ancestor) const {
  for (const Object* at = this; at; at = at->parent_)
    if (at == &ancestor) return true;
  return false;
}

bool Object::isBefore(const Object& other) const {
  auto depth = [](const Object* object) {
    int steps = 0;
    while ((object = object->parent_)) ++steps;
    return steps;
  };
  const Object *a = this, *b = &other;
  // The deeper one climbs to the depth of the other. If they meet there, one is above the other or
  // both are the same; the difference is below 0 only when this object is the upper one.
  int deeper = depth(a) - depth(b);
  for (int i = deeper; i > 0; --i) a = a->parent_;
  for (int i = deeper; i < 0; ++i) b = b->parent_;
  if (a == b) return deeper < 0;
  while (a->parent_ != b->parent_) {
    a = a->parent_;
    b = b->parent_;
  }
  if (!a->parent_ && a->scene_ != b->scene_) return a->scene_ < b->scene_;
  return a->siblingIndex() < b->siblingIndex();
}

Ref<Object> Object::find(std::string_view path) const {
  const Object* at = this;
  while (at && !path.empty()) {
    size_t slash = std::min(path.find('/'), path.size());
    std::string_view name = path.substr(0, slash);
    path.remove_prefix(std::min(slash + 1, path.size()));
    const Object* next = nullptr;
    // Only the first child of the name is followed: if it lacks the rest of the path, a later
    // namesake is not tried.
    for (Object* child : at->children())
      if (child->name == name) {
        next = child;
        break;
      }
    at = next;
  }
  return const_cast<Object*>(at);
}

Ref<Object> Object::findBelow(std::string_view name) const {
  // All direct children are asked before a branch is entered, so a near one wins over a deep one
  // in an earlier branch.
  for (Object* child : children())
    if (child->name == name) return child;
  for (Object* child : children())
    if (Object* found = child->findBelow(name)) return found;
  return nullptr;
}

std::string Object::path() const { return parent_ ? parent_->path() + "/" + name : name; }

// ---- its components ------------------------------------------------------------------------------------------------

Component* Object::add(const Class& type) {
  Component* component = World::addRaw(*this, type);
  if (!component) return nullptr;
  // The component hears that its fields are complete before it wakes, and wakes before it becomes
  // effective.
  component->onFieldsRead();
  World::wake(*component);
  World::makeEffective(*component);
  return component;
}

Component* Object::get(const Class& type) const {
  for (Component* component : components())
    if (component->classInfo().is(type)) return component;
  return nullptr;
}

// ---- its place -----------------------------------------------------------------------------------------------------

void Object::settleLayout() const { Layout::beforeReading(*rect_); }

void Object::moved() {
  if (!worldValid_) return;  // then nothing below is valid either: reading a place makes all above it valid
  worldValid_ = false;
  for (Object* child : children_) child->moved();
}

void Object::setLocalPosition(Vec3 position) {
  if (position == position_) return;
  position_ = position;
  moved();
}
void Object::setLocalRotation(Vec3 rotation) {
  if (rotation == rotation_) return;
  rotation_ = rotation;
  moved();
}
void Object::setLocalScale(Vec3 scale) {
  if (scale == scale_) return;
  scale_ = scale;
  moved();
}

const Affine& Object::world() const {
  // The layout may still change the position, which clears worldValid_, so it has to come before
  // that is read.
  if (rect_) Layout::beforeReading(*rect_);
  if (worldValid_) return world_;
  Affine local{{scale_.x, 0}, {0, scale_.y}, position_.xy(), position_.z};
  if (rotation_ != Vec3{}) {
    float c = std::cos(radians(rotation_.z)), s = std::sin(radians(rotation_.z));
    // Turns around x and y only shorten the other axis, as seen from the front: 60 degrees around
    // y halve the width, 180 mirror it.
    float flatX = rotation_.y ? std::cos(radians(rotation_.y)) : 1,
          flatY = rotation_.x ? std::cos(radians(rotation_.x)) : 1;
    local.x = Vec2{c, s} * (scale_.x * flatX);
    local.y = Vec2{-s, c} * (scale_.y * flatY);
  }
  world_ = parent_ ? parent_->world() * local : local;
  worldValid_ = true;
  return world_;
}

Vec3 Object::position() const { return {world().origin, world().z}; }
void Object::setPosition(Vec3 position) {
  setLocalPosition(parent_ ? Vec3(parent_->world().inverse() * position.xy(), position.z - parent_->world().z)
                           : position);
}

float Object::rotation() const {
  float sum = 0;
  for (const Object* at = this; at; at = at->parent_) sum += at->rotation_.z;
  // The sum is not brought back under 360: 350 below a parent with 20 gives 370.
  return sum;
}
void Object::setRotation(float degrees) {
  setLocalRotation({rotation_.x, rotation_.y, parent_ ? degrees - parent_->rotation() : degrees});
}

Vec3 Object::scale() const { return parent_ ? parent_->scale() * scale_ : scale_; }
Vec2 Object::right() const { return world().x.normalized(); }
Vec2 Object::up() const { return world().y.normalized(); }

// ---- copies and the end --------------------------------------------------------------------------------------------

Object* Object::clone(Object* parent) const {
  Object* made = World::copyTree(*this, parent, parent && parent->dormant_);
  World::followActive(*made);
  return made;
}

void Object::destroy() {
  if (destroyed()) return;
  if (dormant_) return World::discard(this);
  World::destroy({this}, false);
}
void Object::destroyNow() {
  if (destroyed()) return;
  if (dormant_) return World::discard(this);
  World::destroy({this}, true);
}

// ---- Component ----------------------------------------------------------------------------------------------------

const Class& Component::staticClass() {
  static const Class made(
      {"Component", [] { return &Reflectable::staticClass(); }, sizeof(Component), nullptr, nullptr, 0, nullptr}, true);
  return made;
}

void Component::setEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  // In a template only the switch changes, since nothing runs there.
  if (object_->dormant()) return;
  if (enabled)
    World::makeEffective(*this);
  else
    World::makeIneffective(*this);
}

RoutineHandle Component::run(Routine routine) { return runRoutine(object_, std::move(routine)); }
// Routines hang on the object, so this also ends those that its other components started.
void Component::stopRoutines() { engine::stopRoutines(object_); }

void Component::destroy() { World::destroy(*this); }

}  // namespace engine
