/*
 * Keeps the trees of living objects and takes their components through life: waking, enabling,
 * starting, the handlers of a frame, disabling and destroying. An enabled component waits in
 * toStart until startPass, then goes by way of joining into the running lists that the three
 * passes walk. Destroying a living object switches it off and marks it; bury later runs the
 * destroy handlers still due, cleans the lists and frees the memory, so a pass can go on using its
 * pointers. Handlers may change this shared state while it is being worked on, hence flags are set
 * before a handler is called and looked at again afterwards.
 */
#include "engine/world/world.h"

#include <algorithm>
#include <utility>

namespace engine {
namespace {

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

// Indexed by List, so the entries must stand in the order of its values.
constexpr uint32_t listHandler[] = {Component::Physics, Component::Frame, Component::Late};

// Lists parents before their children. Without inactive, an object that is off ends the walk
// there, and nothing below it is taken.
void collect(const Object& tree, std::vector<Component*>& into, bool inactive = false) {
  if (!inactive && !tree.activeInTree()) return;
  for (Component* component : tree.components()) into.push_back(component);
  for (Object* child : tree.children()) collect(*child, into, inactive);
}

}  // namespace

std::vector<Object*>& World::roots(int scene) { return lists().roots[scene]; }

// ---- waking, enabling, starting -----------------------------------------------------------------------------------

void World::awaken(std::span<Object* const> trees) {
  Scratch found;
  for (Object* tree : trees) collect(*tree, found);
  const auto order = [](const Component* component) { return component->classInfo().order(); };
  // Stable, so that components of equal order wake in tree order: with orders 0, 0, -5 the third
  // wakes first, then the first and the second.
  if (!std::ranges::is_sorted(found, {}, order)) std::ranges::stable_sort(found, {}, order);
  for (Component* component : found) wake(*component);
  // A second loop, so that onEnable can rely on the others of the batch having had their onWake.
  for (Component* component : found) makeEffective(*component);
}

void World::wake(Component& component) {
  if (component.woke_ || component.destroyed() || !component.object_->activeInTree_) return;
  // Set before the handler, which may cause another awaken over the same tree; onWake must run
  // once in a life.
  component.woke_ = true;
  component.wakeNumber_ = ++lists().wakeNumber;
  component.enterAsSingleton();
  guarded(component, "onWake", [&] { component.onWake(); });
}

bool World::runsBefore(const Component* a, const Component* b) {
  const int orderA = a->classInfo().order(), orderB = b->classInfo().order();
  // Order -10 with wake number 7 runs before order 0 with number 3. Wake numbers differ, so
  // std::ranges::sort gives one fixed result although it isn't stable.
  return orderA != orderB ? orderA < orderB : a->wakeNumber_ < b->wakeNumber_;
}

void World::joinLists(Component& component) {
  if (std::exchange(component.listed_, true)) return;
  for (int list = 0; list < ListCount; ++list)
    if (component.classInfo().handlers() & listHandler[list]) lists().joining[list].push_back(&component);
}

// Enables a component once all conditions hold: woken, its own flag on, its tree active, not
// destroyed. One that has started before goes back to the frame lists, another waits for
// startPass.
void World::makeEffective(Component& component) {
  if (component.effective_ || component.destroyed() || !component.woke_ || !component.enabled_ ||
      !component.object_->activeInTree_)
    return;
  component.effective_ = true;
  if (component.started_)
    joinLists(component);
  else
    lists().toStart.push_back(&component);
  guarded(component, "onEnable", [&] { component.onEnable(); });
}

// Leaves the component in the running lists, which a pass may be in the middle of; pass skips it
// there and dropIdle takes it out.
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
    // The batch is taken out, so that components enabled by its start handlers land in waiting and
    // get a round of their own within the same call.
    std::vector<Component*> now = std::exchange(waiting, {});
    std::ranges::sort(now, runsBefore);
    for (Component* component : now) {
      // Turned off and on again before its start, a component is in waiting twice; the second
      // entry ends here at started_.
      if (component->started_ || !component->effective_) continue;
      component->started_ = true;
      if (component->classInfo().handlers() & Component::Start)
        guarded(*component, "onStart", [&] { component->onStart(); });
      if (!component->destroyed()) joinLists(*component);
    }
  }
}

// ---- the handlers of a frame --------------------------------------------------------------------------------------

void World::merge(List list) {
  auto& joining = lists().joining[list];
  if (joining.empty()) return;
  auto& running = lists().running[list];
  std::ranges::sort(joining, runsBefore);
  // From the back, into the room behind: std::inplace_merge would ask for memory each time.
  size_t kept = running.size();
  running.resize(kept + joining.size());
  for (; !joining.empty(); joining.pop_back()) {
    // Running 1, 4, 6 with joining 2, 5 grows to five places: 6 moves to the last, 5 goes before
    // it, 4 moves to the middle, and 2 takes the place behind 1.
    for (; kept && runsBefore(joining.back(), running[kept - 1]); --kept)
      running[kept + joining.size() - 1] = running[kept - 1];
    running[kept + joining.size() - 1] = joining.back();
  }
}

void World::pass(List list, void (Component::*handler)(), const char* name) {
  merge(list);
  auto& running = lists().running[list];
  // Nothing joins `running` during the pass, and dead components keep their memory to the end of the frame.
  bool idle = false;
  for (size_t i = 0; i < running.size(); ++i) {
    Component& component = *running[i];
    // Asked at each turn, as a handler earlier in the pass may have switched this one off or
    // destroyed it.
    if (component.effective_)
      guarded(component, name, [&] { (component.*handler)(); });
    else
      idle = true;
  }
  if (idle) dropIdle();
}

// Who rests leaves all lists together, so that one flag says whether it must join again.
void World::dropIdle() {
  // Resting components may still sit in joining. Left there with listed_ cleared, one could join a
  // second time and run twice in a pass.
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

void World::physicsPass() { pass(PhysicsList, &Component::onPhysics, "onPhysics"); }
void World::framePass() { pass(FrameList, &Component::onFrame, "onFrame"); }
void World::latePass() { pass(LateList, &Component::onLate, "onLate"); }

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
  // Changes flags and stops routines but calls no onDisable; followActive does that from stopped,
  // when the whole tree has its new state.
  if (tree.activeInTree_ == active) return;
  tree.activeInTree_ = active;
  if (!active && std::exchange(tree.hostsRoutines_, false)) stopRoutines(&tree);
  if (stopped)
    for (Component* component : tree.components()) stopped->push_back(component);
  for (Object* child : tree.children())
    if (child->active_) setActiveInTree(*child, active, stopped);
}

// After a change of its own flag or of its parent.
void World::followActive(Object& tree) {
  const bool active = !tree.dormant_ && tree.active_ && (!tree.parent_ || tree.parent_->activeInTree_);
  if (active == tree.activeInTree_) return;
  if (active) {
    setActiveInTree(tree, true, nullptr);
    return awaken(&tree);
  }
  Scratch stopped;
  setActiveInTree(tree, false, &stopped);
  for (Component* component : stopped)  // a handler may switch the others on again
    if (!component->destroyed() && !component->object_->activeInTree_) makeIneffective(*component);
}

void World::retireTree(Object& tree) {
  for (Object* child : tree.children_) retireTree(*child);
  for (Component* component : tree.components_) component->retire();
  tree.retire();
}

void World::runDestroyHandler(Component& component) {
  // Clearing woke_ lets onDestroy run once, and only where onWake came before, so bury may go over
  // a tree that destroy has already been through with now.
  if (std::exchange(component.woke_, false)) guarded(component, "onDestroy", [&] { component.onDestroy(); });
}

// By index: a handler may still add components and children.
void World::runDestroyHandlers(Object& tree) {
  for (size_t i = 0; i < tree.components_.size(); ++i) runDestroyHandler(*tree.components_[i]);
  for (size_t i = 0; i < tree.children_.size(); ++i) runDestroyHandlers(*tree.children_[i]);
}

// Goes in steps over all trees: switch off, call onDisable, mark, and with now also onDestroy.
// Handlers may destroy trees of the list themselves, hence the repeated checks, which also let a
// tree that is listed twice be buried once. The memory stays until bury.
void World::destroy(const std::vector<Object*>& trees, bool now) {
  std::vector<Component*> stopped;
  for (Object* tree : trees) {
    if (tree->destroyed()) continue;
    setActiveInTree(*tree, false, nullptr);
    collect(*tree, stopped, true);  // inactive ones too: an ancestor that is going off may not have told them yet
  }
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

void World::destroy(Component& component) {
  if (component.destroyed()) return;
  // Nothing dormant has woken or entered a frame list, so it can be deleted on the spot.
  if (component.object_->dormant_) {
    std::erase(component.object_->components_, &component);
    delete &component;
    return;
  }
  makeIneffective(component);
  // onDisable may have destroyed it already; a second entry in deadComponents would delete it
  // twice.
  if (component.destroyed()) return;
  component.retire();
  lists().deadComponents.push_back(&component);
}

void World::unlink(Object& object) {
  std::erase(object.siblings(), &object);
  object.parent_ = nullptr;
}

void World::bury() {
  auto& all = lists();
  if (all.deadObjects.empty() && all.deadComponents.empty()) return;
  std::vector<Object*> objects;
  std::vector<Component*> components;
  // Destroy handlers may destroy more.
  while (!all.deadObjects.empty() || !all.deadComponents.empty()) {
    const auto newObjects = std::exchange(all.deadObjects, {});
    const auto newComponents = std::exchange(all.deadComponents, {});
    for (Component* component : newComponents) runDestroyHandler(*component);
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
  // Components go before objects: each is taken out of its object's list, and the object must
  // still exist for that.
  for (Component* component : components) {
    std::erase(component->object_->components_, component);
    delete component;
  }
  // All are unlinked before the first is deleted, as one dead tree may lie inside another and
  // unlinking needs the list it is in.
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
    // Runs at least once, so that what was destroyed earlier is gone before the next scene, too.
    bury();
  } while (!living().empty());
}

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
  Object* root = &object.root();
  if (root->scene_ == KeptScene) return;
  std::erase(roots(ActiveScene), root);
  root->scene_ = KeptScene;
  roots(KeptScene).push_back(root);
}

// ---- making -------------------------------------------------------------------------------------------------------

Object* World::createDormant(std::string_view name, Object* parent) {
  auto* object = new Object(name);
  // Without a parent it is in no list, and whoever asked for it must adopt or discard it.
  object->dormant_ = true;
  object->parent_ = parent;
  if (parent) parent->children_.push_back(object);
  return object;
}

// Deletes at once and calls neither onDisable nor onDestroy, so it is meant for trees that have
// not come to life.
void World::discard(Object* dormant) {
  if (dormant->parent_) std::erase(dormant->parent_->children_, dormant);
  delete dormant;
}

void World::enterTagged(Object& object) {
  auto& tagged = lists().tagged;
  if (!object.dormant_ && !object.tag_.empty() && std::ranges::count(tagged, &object) == 0) tagged.push_back(&object);
}

void World::bringToLife(Object& tree) {
  tree.dormant_ = false;
  enterTagged(tree);
  for (Object* child : tree.children()) bringToLife(*child);
}

// Makes a dormant tree a root of the active scene and sets its flags, but wakes nothing: the
// caller runs awaken afterwards, when all roots are in.
void World::adopt(Object& root) {
  bringToLife(root);
  root.scene_ = ActiveScene;
  roots(ActiveScene).push_back(&root);
  if (root.active_) setActiveInTree(root, true, nullptr);
  fieldsRead(root);
}

void World::fieldsRead(Object& tree) {
  for (Component* component : tree.components()) component->onFieldsRead();
  for (Object* child : tree.children()) fieldsRead(*child);
}

// Creates and attaches only; waking is left to the caller. A class that is abstract or no
// component is logged and gives null.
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

// ---- look-ups -----------------------------------------------------------------------------------------------------

Ref<Object> findTagged(std::string_view tag) {
  // Goes by the order in which objects were entered, not by their place in the tree.
  for (Object* object : lists().tagged)
    if (!object->destroyed() && object->activeInTree() && object->tag() == tag) return object;
  return nullptr;
}

Ref<Object> findNamed(std::string_view name) {
  for (auto& scene : lists().roots)
    for (Object* root : LiveList<Object>(scene)) {
      // One root and what lies below it come before the next root, so a match below the first
      // beats the second root's own name.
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
