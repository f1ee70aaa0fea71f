#include "engine/world/world.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/ui/layout.h"
#include "engine/ui/rect.h"

namespace engine {
namespace {

enum SceneNumber { ActiveScene, KeptScene };

struct Lists {
  std::vector<Object*> roots[2];
  std::vector<Object*> tagged;
  std::vector<Component*> toStart;
  std::vector<Component*> running[3], joining[3];  // sorted by order and waking
  std::vector<Object*> deadObjects;                // tops of destroyed trees
  std::vector<Component*> deadComponents;
  std::vector<std::vector<Component*>> spare;  // see Scratch
  uint32_t wakeNumber = 0;
};
Lists& lists() {
  static Lists* all = new Lists;
  return *all;
}

// An empty list that has its room from earlier uses: effects come and go in every frame of a fight. Uses may nest.
struct Scratch : std::vector<Component*> {
  Scratch() {
    if (lists().spare.empty()) return;
    swap(lists().spare.back());
    lists().spare.pop_back();
  }
  Scratch(const Scratch&) = delete;
  ~Scratch() {
    clear();
    lists().spare.emplace_back().swap(*this);
  }
};

template <class Call>
void guarded(Component& component, const char* what, Call&& call) {
  try {
    call();
  } catch (...) {
    logException(std::string(component.classInfo().name()) + "." + what);
  }
}

constexpr uint32_t listHandler[] = {Component::Physics, Component::Frame, Component::Late};

}  // namespace

std::vector<Object*>& World::roots(int scene) { return lists().roots[scene]; }

// ---- waking, enabling, starting -----------------------------------------------------------------------------------

namespace {

bool earlier(const Component* a, const Component* b, uint32_t wakeA, uint32_t wakeB) {
  int orderA = a->classInfo().order(), orderB = b->classInfo().order();
  return orderA != orderB ? orderA < orderB : wakeA < wakeB;
}

void collect(const Object& tree, std::vector<Component*>& into, bool inactive = false) {
  if (!inactive && !tree.activeInTree()) return;
  for (Component* component : tree.components()) into.push_back(component);
  for (Object* child : tree.children()) collect(*child, into, inactive);
}

}  // namespace

void World::awaken(std::span<Object* const> trees) {
  Scratch found;
  for (Object* tree : trees) collect(*tree, found);
  const auto order = [](const Component* component) { return component->classInfo().order(); };
  if (!std::ranges::is_sorted(found, {}, order)) std::ranges::stable_sort(found, {}, order);
  for (Component* component : found) {
    if (component->woke_ || component->destroyed() || !component->object_->activeInTree_) continue;
    component->woke_ = true;
    component->wakeNumber_ = ++lists().wakeNumber;
    component->enterAsSingleton();
    guarded(*component, "onWake", [&] { component->onWake(); });
  }
  for (Component* component : found) makeEffective(*component);
}

void World::makeEffective(Component& component) {
  if (component.effective_ || component.destroyed() || !component.woke_ || !component.enabled_ ||
      !component.object_->activeInTree_)
    return;
  component.effective_ = true;
  if (!component.started_) {
    lists().toStart.push_back(&component);
  } else if (!component.listed_) {
    component.listed_ = true;
    for (int list = 0; list < ListCount; ++list)
      if (component.classInfo().handlers() & listHandler[list]) lists().joining[list].push_back(&component);
  }
  guarded(component, "onEnable", [&] { component.onEnable(); });
}

void World::makeIneffective(Component& component) {
  if (!component.effective_) return;
  component.effective_ = false;
  guarded(component, "onDisable", [&] { component.onDisable(); });
}

void World::startPass() {
  auto& waiting = lists().toStart;
  for (int round = 0; !waiting.empty(); ++round) {
    if (round == 1000) {
      logError("components keep making new ones in their start handlers; the last: {0}",
               waiting.back()->classInfo().name());
      return;
    }
    std::vector<Component*> now = std::move(waiting);
    waiting.clear();
    std::sort(now.begin(), now.end(),
              [](const Component* a, const Component* b) { return earlier(a, b, a->wakeNumber_, b->wakeNumber_); });
    for (Component* component : now) {
      if (component->started_ || !component->effective_) continue;
      component->started_ = true;
      if (component->classInfo().handlers() & Component::Start)
        guarded(*component, "onStart", [&] { component->onStart(); });
      if (!component->listed_ && !component->destroyed()) {
        component->listed_ = true;
        for (int list = 0; list < ListCount; ++list)
          if (component->classInfo().handlers() & listHandler[list]) lists().joining[list].push_back(component);
      }
    }
  }
}

// ---- the handlers of a frame --------------------------------------------------------------------------------------

void World::merge(List list) {
  auto& joining = lists().joining[list];
  if (joining.empty()) return;
  auto& running = lists().running[list];
  auto before = [](const Component* a, const Component* b) { return earlier(a, b, a->wakeNumber_, b->wakeNumber_); };
  std::sort(joining.begin(), joining.end(), before);
  // From the back, into the room behind: std::inplace_merge would ask for memory each time.
  size_t kept = running.size();
  running.resize(kept + joining.size());
  for (; !joining.empty(); joining.pop_back()) {
    for (; kept && before(joining.back(), running[kept - 1]); --kept)
      running[kept + joining.size() - 1] = running[kept - 1];
    running[kept + joining.size() - 1] = joining.back();
  }
}

void World::pass(List list, void (Component::*handler)()) {
  merge(list);
  auto& running = lists().running[list];
  // Nothing joins `running` during the pass, and dead components keep their memory to the end of the frame.
  bool idle = false;
  for (size_t i = 0; i < running.size(); ++i) {
    Component& component = *running[i];
    if (!component.effective_) {
      idle = true;
      continue;
    }
    try {
      (component.*handler)();
    } catch (...) {
      logException(component.classInfo().name());
    }
  }
  // Who rests leaves all lists together, so that one flag says whether it must join again.
  if (!idle) return;
  for (int each = 0; each < ListCount; ++each) merge(static_cast<List>(each));
  Scratch left;
  for (auto& members : lists().running) {
    std::erase_if(members, [&](Component* component) {
      if (component->effective_) return false;
      left.push_back(component);
      return true;
    });
  }
  for (Component* component : left) component->listed_ = false;
}

void World::physicsPass() { pass(PhysicsList, &Component::onPhysics); }
void World::framePass() { pass(FrameList, &Component::onFrame); }
void World::latePass() { pass(LateList, &Component::onLate); }

void World::notify(Component::Handler handler) {
  std::vector<Component*> found;
  for (auto& scene : lists().roots)
    for (size_t i = 0; i < scene.size(); ++i)
      if (!scene[i]->destroyed()) collect(*scene[i], found, true);  // who is hidden has been away as well
  for (Component* component : found) {
    if (component->destroyed() || !component->woke_ || !(component->classInfo().handlers() & handler)) continue;
    guarded(*component, "notice", [&] {
      if (handler == Component::Pause)
        component->onPause();
      else if (handler == Component::Resume)
        component->onResume();
      else
        component->onQuit();
    });
  }
}

// ---- switching and destroying -------------------------------------------------------------------------------------

void World::setActiveInTree(Object& tree, bool active, std::vector<Component*>* stopped) {
  if (tree.activeInTree_ == active) return;
  tree.activeInTree_ = active;
  if (!active && std::exchange(tree.hostsRoutines_, false)) stopRoutines(&tree);
  if (stopped)
    for (Component* component : tree.components()) stopped->push_back(component);
  for (Object* child : tree.children())
    if (child->active_) setActiveInTree(*child, active, stopped);
}

void World::retireTree(Object& tree) {
  for (Object* child : tree.children_) retireTree(*child);
  for (Component* component : tree.components_) component->retire();
  tree.retire();
}

void World::runDestroyHandlers(Object& tree) {
  for (size_t i = 0; i < tree.components_.size(); ++i) {  // a handler may still add some
    Component* component = tree.components_[i];
    if (!component->woke_) continue;
    component->woke_ = false;
    guarded(*component, "onDestroy", [&] { component->onDestroy(); });
  }
  for (size_t i = 0; i < tree.children_.size(); ++i) runDestroyHandlers(*tree.children_[i]);
}

void World::destroy(const std::vector<Object*>& trees, bool now) {
  std::vector<Component*> stopped;
  for (Object* tree : trees)
    if (!tree->destroyed()) setActiveInTree(*tree, false, &stopped);
  for (Component* component : stopped)
    if (!component->destroyed()) makeIneffective(*component);
  for (Object* tree : trees) {
    if (tree->destroyed()) continue;  // by one of the handlers
    retireTree(*tree);
    lists().deadObjects.push_back(tree);
  }
  if (now)
    for (Object* tree : trees) runDestroyHandlers(*tree);
}

void World::destroy(Component& component, bool now) {
  if (component.destroyed()) return;
  if (component.object_->dormant_) {
    std::erase(component.object_->components_, &component);
    delete &component;
    return;
  }
  makeIneffective(component);
  if (component.destroyed()) return;
  component.retire();
  lists().deadComponents.push_back(&component);
  if (now && component.woke_) {
    component.woke_ = false;
    guarded(component, "onDestroy", [&] { component.onDestroy(); });
  }
}

void World::unlink(Object& object) {
  if (object.parent_)
    std::erase(object.parent_->children_, &object);
  else
    std::erase(roots(object.scene_), &object);
  object.parent_ = nullptr;
}

void World::bury() {
  auto& all = lists();
  if (all.deadObjects.empty() && all.deadComponents.empty()) return;
  std::vector<Object*> objects;
  std::vector<Component*> components;
  // Destroy handlers may destroy more.
  while (!all.deadObjects.empty() || !all.deadComponents.empty()) {
    auto newObjects = std::move(all.deadObjects);
    auto newComponents = std::move(all.deadComponents);
    all.deadObjects.clear(), all.deadComponents.clear();
    for (Component* component : newComponents) {
      if (!component->woke_) continue;
      component->woke_ = false;
      guarded(*component, "onDestroy", [&] { component->onDestroy(); });
    }
    for (Object* tree : newObjects) runDestroyHandlers(*tree);
    objects.insert(objects.end(), newObjects.begin(), newObjects.end());
    components.insert(components.end(), newComponents.begin(), newComponents.end());
  }
  for (Object* tree : objects) retireTree(*tree);  // what was put below it after its end dies with it
  auto dead = [](Component* component) { return component->destroyed(); };
  std::erase_if(all.toStart, dead);
  for (int list = 0; list < ListCount; ++list)
    std::erase_if(all.running[list], dead), std::erase_if(all.joining[list], dead);
  std::erase_if(all.tagged, [](Object* object) { return object->destroyed(); });
  for (Component* component : components) {
    std::erase(component->object_->components_, component);
    delete component;
  }
  for (Object* tree : objects) unlink(*tree);
  for (Object* tree : objects) delete tree;
}

void World::endScene(bool kept) {
  auto living = [&] {
    std::vector<Object*> found;
    for (int scene = ActiveScene; scene <= (kept ? KeptScene : ActiveScene); ++scene)
      for (Object* root : roots(scene))
        if (!root->destroyed()) found.push_back(root);
    return found;
  };
  // Handlers may make new objects; those end with the scene, too.
  do {
    for (auto trees = living(); !trees.empty(); trees = living()) destroy(trees, false);
    bury();
  } while (!living().empty());
}

// ---- making -------------------------------------------------------------------------------------------------------

bool World::endsWithScene(EntityId id) {
  auto holds = [id](const auto& holds, const Object& object) -> bool {
    for (Component* component : object.components())
      if (component->id() == id) return true;
    for (Object* child : object.children())
      if (holds(holds, *child)) return true;
    return object.id() == id;
  };
  return std::ranges::any_of(roots(ActiveScene), [&](const Object* root) { return holds(holds, *root); });
}

void World::keep(Object& object) {
  Object* root = &object;
  while (root->parent_) root = root->parent_;
  if (root->scene_ == KeptScene) return;
  std::erase(roots(ActiveScene), root);
  root->scene_ = KeptScene;
  roots(KeptScene).push_back(root);
}

Object* World::createDormant(std::string_view name, Object* parent) {
  auto* object = new Object(name);
  object->dormant_ = true;
  object->parent_ = parent;
  if (parent) parent->children_.push_back(object);
  return object;
}

void World::discard(Object* dormant) {
  if (dormant->parent_) std::erase(dormant->parent_->children_, dormant);
  delete dormant;
}

void World::setDormant(Object& tree, bool dormant) {
  tree.dormant_ = dormant;
  if (!dormant && !tree.tag_.empty()) lists().tagged.push_back(&tree);
  for (Object* child : tree.children()) setDormant(*child, dormant);
}

void World::adopt(Object& root) {
  setDormant(root, false);
  root.scene_ = ActiveScene;
  roots(ActiveScene).push_back(&root);
  if (root.active_) setActiveInTree(root, true, nullptr);
  fieldsRead(root);
}

void World::fieldsRead(Object& tree) {
  for (Component* component : tree.components()) component->onFieldsRead();
  for (Object* child : tree.children()) fieldsRead(*child);
}

Component* World::addRaw(Object& object, const Class& type) {
  if (type.abstract() || !type.is(Component::staticClass())) {
    logError("{0} cannot be added to {1}: it is no component class", type.name(), object.path());
    return nullptr;
  }
  auto* component = static_cast<Component*>(type.create());
  component->object_ = &object;
  object.components_.push_back(component);
  return component;
}

namespace {

bool refersToObjects(const ValueType& type) {
  using Kind = ValueType::Kind;
  if (type.kind == Kind::ObjectRef || type.kind == Kind::ComponentRef) return true;
  if (type.kind == Kind::List) return refersToObjects(*type.element);
  if (type.kind != Kind::Record) return false;
  for (const Field& field : type.record().fields())
    if (refersToObjects(*field.type)) return true;
  return false;
}

struct CopyField {
  uint32_t offset;
  const ValueType* type;
  bool refers;
};

// What a clone copies of a class, worked out once.
const std::vector<CopyField>& copyFields(const Class& type) {
  static auto* known = new std::unordered_map<const Class*, std::vector<CopyField>>;
  auto found = known->find(&type);
  if (found != known->end()) return found->second;
  std::vector<CopyField> fields;
  eachField(type, Field::Authored, [&](const Field& field) {
    if (field.type->copy) fields.push_back({field.offset, field.type, refersToObjects(*field.type)});
  });
  return known->emplace(&type, std::move(fields)).first->second;
}

template <class ObjectCopy, class ComponentCopy>
void redirect(const ValueType& type, void* value, const ObjectCopy& objectCopy, const ComponentCopy& componentCopy) {
  using Kind = ValueType::Kind;
  if (type.kind == Kind::ObjectRef) {
    if (auto* target = static_cast<Object*>(type.reference(value)))
      if (Object* copy = objectCopy(target)) type.refer(value, copy);
  } else if (type.kind == Kind::ComponentRef) {
    if (auto* target = static_cast<Component*>(type.reference(value)))
      if (Component* copy = componentCopy(target)) type.refer(value, copy);
  } else if (type.kind == Kind::List) {
    for (size_t i = 0, n = type.count(value); i < n; ++i)
      redirect(*type.element, type.at(value, i), objectCopy, componentCopy);
  } else if (type.kind == Kind::Record) {
    for (const Field& field : type.record().fields())
      if (refersToObjects(*field.type)) redirect(*field.type, field.in(value), objectCopy, componentCopy);
  }
}

}  // namespace

Object* World::copyTree(const Object& source, Object* parent, bool dormant) {
  struct Copier {
    bool dormant;

    Object* copy(const Object& from, Object* parent) {
      auto* to = new Object(from.name);
      to->layer = from.layer, to->tag_ = from.tag_;
      to->position_ = from.position_, to->rotation_ = from.rotation_, to->scale_ = from.scale_;
      to->active_ = from.active_, to->dormant_ = dormant;
      to->parent_ = parent;
      if (!dormant && !to->tag_.empty()) lists().tagged.push_back(to);
      const_cast<Object&>(from).copy_ = to;
      to->components_.reserve(from.components_.size());
      for (Component* component : from.components()) {
        Component* made = addRaw(*to, component->classInfo());
        component->copy_ = made;
        made->enabled_ = component->enabled_;
        for (const CopyField& field : copyFields(component->classInfo())) {
          field.type->copy(reinterpret_cast<char*>(made) + field.offset,
                           reinterpret_cast<const char*>(component) + field.offset);
        }
      }
      to->children_.reserve(from.children_.size());
      for (Object* child : from.children()) to->children_.push_back(copy(*child, to));
      return to;
    }

    void finish(const Object& from) {
      for (Component* component : from.components()) {
        Component* made = component->copy_;
        for (const CopyField& field : copyFields(component->classInfo())) {
          if (!field.refers) continue;
          redirect(
              *field.type, reinterpret_cast<char*>(made) + field.offset, [](Object* target) { return target->copy_; },
              [](Component* target) { return target->copy_; });
        }
      }
      for (Object* child : from.children()) finish(*child);
    }

    void settle(const Object& from) {
      const_cast<Object&>(from).copy_ = nullptr;
      for (Component* component : from.components()) {
        Component* made = component->copy_;
        component->copy_ = nullptr;
        made->onFieldsRead();
      }
      for (Object* child : from.children()) settle(*child);
    }
  } copier{dormant};

  Object* made = copier.copy(source, parent);
  copier.finish(source);
  copier.settle(source);
  if (parent)
    parent->children_.push_back(made);
  else if (!dormant)
    roots(ActiveScene).push_back(made);
  return made;
}

// ---- Object -------------------------------------------------------------------------------------------------------

Object::Object(std::string_view name) : name(name) {}

Object::~Object() {
  for (Component* component : components_) delete component;
  for (Object* child : children_) delete child;
}

Object* Object::create(std::string_view name, Object* parent) {
  if (parent && parent->dormant_) return World::createDormant(name, parent);
  auto* object = new Object(name);
  object->parent_ = parent;
  (parent ? parent->children_ : World::roots(ActiveScene)).push_back(object);
  object->activeInTree_ = !parent || parent->activeInTree_;
  return object;
}

void Object::setTag(std::string_view tag) {
  tag_ = tag;
  auto& tagged = lists().tagged;
  if (!dormant_ && !tag.empty() && std::find(tagged.begin(), tagged.end(), this) == tagged.end())
    tagged.push_back(this);
}

void Object::setActive(bool active) {
  if (active_ == active || destroyed()) return;
  active_ = active;
  if (dormant_ || (parent_ && !parent_->activeInTree_)) return;
  if (active) {
    World::setActiveInTree(*this, true, nullptr);
    World::awaken(this);
    return;
  }
  Scratch stopped;
  World::setActiveInTree(*this, false, &stopped);
  for (Component* component : stopped)
    if (!component->destroyed() && !component->object_->activeInTree_) World::makeIneffective(*component);
}

void Object::setParent(Object* parent, Keep keep) {
  if (parent && parent->isBelow(*this)) {
    logError("{0} cannot become a child of its own part {1}", path(), parent->path());
    return;
  }
  Vec3 position = this->position(), scale = this->scale();
  float rotation = this->rotation();
  Object* root = this;
  while (root->parent_) root = root->parent_;
  World::unlink(*this);
  parent_ = parent;
  scene_ = root->scene_;
  if (parent)
    parent->children_.push_back(this);
  else if (!dormant_)
    World::roots(scene_).push_back(this);
  ++World::treeNumber_;
  moved();
  if (keep == Keep::World) {
    setPosition(position);
    setRotation(rotation);
    Vec3 outer = parent ? parent->scale() : Vec3{1, 1, 1};
    setLocalScale({outer.x ? scale.x / outer.x : scale.x, outer.y ? scale.y / outer.y : scale.y,
                   outer.z ? scale.z / outer.z : scale.z});
  }
  if (rect_) rect_->onParentChanged(keep);
  if (dormant_) return;
  bool active = active_ && (!parent || parent->activeInTree_);
  if (active == activeInTree_) return;
  if (active) {
    World::setActiveInTree(*this, true, nullptr);
    World::awaken(this);
  } else {
    std::vector<Component*> stopped;
    World::setActiveInTree(*this, false, &stopped);
    for (Component* component : stopped)
      if (!component->destroyed()) World::makeIneffective(*component);
  }
}

size_t Object::siblingIndex() const {
  size_t index = 0;
  auto all = LiveList<Object>(parent_ ? parent_->children_ : World::roots(scene_));
  for (Object* sibling : all) {
    if (sibling == this) return index;
    ++index;
  }
  return 0;
}

void Object::setSiblingIndex(size_t index) {
  auto& all = parent_ ? parent_->children_ : World::roots(scene_);
  std::erase(all, this);
  size_t at = 0;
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
  int deeper = depth(a) - depth(b);
  for (int i = deeper; i > 0; --i) a = a->parent_;
  for (int i = deeper; i < 0; ++i) b = b->parent_;
  if (a == b) return deeper < 0;
  while (a->parent_ != b->parent_) a = a->parent_, b = b->parent_;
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
  for (Object* child : children())
    if (child->name == name) return child;
  for (Object* child : children())
    if (Object* found = child->findBelow(name)) return found;
  return nullptr;
}

std::string Object::path() const { return parent_ ? parent_->path() + "/" + name : name; }

Component* Object::add(const Class& type) {
  Component* component = World::addRaw(*this, type);
  if (!component) return nullptr;
  component->onFieldsRead();
  if (activeInTree_) {
    component->woke_ = true;
    component->wakeNumber_ = ++lists().wakeNumber;
    component->enterAsSingleton();
    guarded(*component, "onWake", [&] { component->onWake(); });
    World::makeEffective(*component);
  }
  return component;
}

void Object::moved() {
  ++placeNumber_;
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
  if (rect_) Layout::beforeReading(*rect_);
  if (worldValid_) return world_;
  Affine local{{scale_.x, 0}, {0, scale_.y}, position_.xy(), position_.z};
  if (rotation_ != Vec3{}) {
    float c = std::cos(radians(rotation_.z)), s = std::sin(radians(rotation_.z));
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
  return sum;
}
void Object::setRotation(float degrees) {
  setLocalRotation({rotation_.x, rotation_.y, parent_ ? degrees - parent_->rotation() : degrees});
}

Vec3 Object::scale() const { return parent_ ? parent_->scale() * scale_ : scale_; }
Vec2 Object::right() const { return world().x.normalized(); }
Vec2 Object::up() const { return world().y.normalized(); }

Object* Object::clone(Object* parent) const {
  bool dormant = parent && parent->dormant_;
  Object* made = World::copyTree(*this, parent, dormant);
  if (dormant || !made->active_ || (parent && !parent->activeInTree_)) return made;
  World::setActiveInTree(*made, true, nullptr);
  World::awaken(made);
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
  if (object_->dormant()) return;
  if (enabled)
    World::makeEffective(*this);
  else
    World::makeIneffective(*this);
}

RoutineHandle Component::run(Routine routine) { return runRoutine(object_, std::move(routine)); }
void Component::stopRoutines() { engine::stopRoutines(object_); }

void Component::destroy() { World::destroy(*this, false); }
void Component::destroyNow() { World::destroy(*this, true); }

// ---- look-ups -----------------------------------------------------------------------------------------------------

Ref<Object> findTagged(std::string_view tag) {
  for (Object* object : lists().tagged)
    if (!object->destroyed() && object->activeInTree() && object->tag() == tag) return object;
  return nullptr;
}

Ref<Object> findNamed(std::string_view name) {
  for (auto& scene : lists().roots)
    for (Object* root : LiveList<Object>(scene)) {
      if (root->name == name) return root;
      if (Object* found = root->findBelow(name)) return found;
    }
  return nullptr;
}

void World::listRoots(std::vector<Object*>& all) {
  all.clear();
  for (auto& scene : lists().roots)
    for (Object* root : LiveList<Object>(scene)) all.push_back(root);
}

std::vector<Object*> sceneRoots() {
  std::vector<Object*> all;
  World::listRoots(all);
  return all;
}

}  // namespace engine
