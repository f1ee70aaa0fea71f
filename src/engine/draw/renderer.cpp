/*
 * Draws the renderers of the world from back to front, with each sorting group as one item among
 * its neighbours. collect() flattens the active tree into parts, which are kept until the tree or
 * an enabled state changes. In each call drawLayers() picks the visible parts, sorts them and
 * notes where each group's items begin; drawGroup() then walks them, descending into groups.
 */
#include "engine/draw/renderer.h"

#include "engine/base/log.h"
#include "engine/draw/culling.h"
#include "engine/world/world.h"

namespace engine {
namespace {

// A renderer or a group, in the order of the hierarchy.
struct Part {
  Renderer* renderer;
  SortingGroup* group;
  uint32_t inside;  // the group around it by number; 0 is the world
  uint32_t own;     // a group's number
};
// What is drawn in this frame.
struct Item {
  uint32_t inside, part;
  uint64_t place;  // layer and order

  bool operator<(const Item& o) const {
    // The group comes first, so that its items lie side by side, as drawGroup() expects. The part
    // number comes last and keeps equal places in the order of the hierarchy, which std::sort
    // alone would not.
    if (inside != o.inside) return inside < o.inside;
    return place != o.place ? place < o.place : part < o.part;
  }
};

struct State {
  std::vector<Part> parts;
  std::vector<Item> items;
  std::vector<uint32_t> begins;  // by number of the group: its first item
  bool changed = true;
  uint32_t treeNumber = 0;
};
State& state() {
  static State* all = new State;
  return *all;
}

void collect(Object& object, uint32_t inside) {
  State& s = state();
  SortingGroup* group = object.get<SortingGroup>();
  if (group && group->effective()) {
    uint32_t own = static_cast<uint32_t>(s.begins.size());
    s.begins.push_back(0);
    // The group's own part belongs to what surrounds it; from here on `inside` is the new group.
    s.parts.push_back({nullptr, group, std::exchange(inside, own), own});
  }
  if (object.rect() && !group) inside = 0;  // a canvas is sorted by itself, whoever carries it
  for (Component* component : object.components())
    if (auto* renderer = detail::as<Renderer>(component); renderer && renderer->effective() && renderer->inWorld())
      s.parts.push_back({renderer, nullptr, inside, 0});
  if (object.rect()) return;
  for (Object* child : object.children())
    if (child->active()) collect(*child, inside);
}

void collectAll() {
  State& s = state();
  // A changed layer or order needs no new collection, as drawLayers() reads them each time.
  if (!s.changed && s.treeNumber == World::treeNumber()) return;
  s.changed = false;
  s.treeNumber = World::treeNumber();
  s.parts.clear();
  s.begins.assign(1, 0);
  static std::vector<Object*> roots;  // in a fight the tree changes in most frames
  World::listRoots(roots);
  for (Object* root : roots)
    if (root->active()) collect(*root, 0);
}

template <class T>
uint64_t placeOf(const T& sorted) {
  // Flipping the top bit makes signed orders compare rightly as unsigned ones: -1 becomes
  // 0x7FFFFFFF, 0 becomes 0x80000000.
  return static_cast<uint64_t>(sorted.layer) << 32 | (static_cast<uint32_t>(sorted.order) ^ 0x80000000u);
}

void drawGroup(uint32_t number, Batch& batch, const Affine& view) {
  const State& s = state();
  for (size_t i = s.begins[number]; i < s.items.size() && s.items[i].inside == number; ++i) {
    const Part& part = s.parts[s.items[i].part];
    if (part.group) {
      drawGroup(part.own, batch, view);
      continue;
    }
    // One renderer that throws is logged and the rest are still drawn.
    try {
      part.renderer->draw(batch, view);
    } catch (...) {
      logException(std::string(part.renderer->classInfo().name()) + ".draw");
    }
  }
}

}  // namespace

REFLECT(Renderer) { AUTHORED(layer, order, color, dark, material); }
REFLECT(SortingGroup) { AUTHORED(layer, order); }

void Renderer::onEnable() { state().changed = true; }
void Renderer::onDisable() { state().changed = true; }
void SortingGroup::onEnable() { state().changed = true; }
void SortingGroup::onDisable() { state().changed = true; }

void Renderer::drawAll(Batch& batch, const Affine& view, const Area& visible) {
  drawLayers(batch, view, visible, allLayers);
}

void drawLayers(Batch& batch, const Affine& view, const Area& visible, LayerMask layers) {
  State& s = state();
  collectAll();
  s.items.clear();
  for (uint32_t i = 0; i < s.parts.size(); ++i) {
    const Part& part = s.parts[i];
    if (part.renderer) {
      if (layers != allLayers && !Layers::holds(layers, part.renderer->object())) continue;
      Area bounds = part.renderer->bounds();
      if (!bounds.empty() && !bounds.overlaps(visible)) continue;
    }
    s.items.push_back({part.inside, i, part.group ? placeOf(*part.group) : placeOf(*part.renderer)});
  }
  std::sort(s.items.begin(), s.items.end());
  // A group without items begins at the end, so drawGroup() does nothing for it. Going backwards
  // below, the first item of each group is written last and stays: items inside 0, 0, 1 give the
  // beginnings 0 and 2.
  std::fill(s.begins.begin(), s.begins.end(), static_cast<uint32_t>(s.items.size()));
  for (size_t i = s.items.size(); i-- > 0;) s.begins[s.items[i].inside] = static_cast<uint32_t>(i);
  drawGroup(0, batch, view);
}

}  // namespace engine
