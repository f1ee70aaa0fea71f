/*
 * Copies a tree and puts the values of its Sample components into the components beside them.
 * fill() walks down, clones children as `copies` asks and hands each a turn; apply() picks the
 * value for that turn and sets the fields by name through reflection.
 */
#include "engine/testing/samples.h"

#include "engine/assets/fields.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/ui/toggle.h"
#include "engine/world/world.h"

namespace engine {

REFLECT(Sample) { AUTHORED(text, picture, colour, amount, active, data, animation, skins, copies); }

namespace {

struct Meaning {
  const char* component;
  const char* field;
  std::string Sample::* value;
};
// The order counts for colour: Text stands before Image, so an object with both has only its text
// coloured.
constexpr Meaning meanings[] = {
    {"Text", "text", &Sample::text},      {"Image", "picture", &Sample::picture},
    {"Image", "amount", &Sample::amount}, {"RawImage", "picture", &Sample::picture},
    {"Text", "colour", &Sample::colour},  {"Image", "colour", &Sample::colour},
    {"Figure", "data", &Sample::data},    {"Figure", "animation", &Sample::animation},
    {"Figure", "skins", &Sample::skins},
};

Component* find(const Object& object, std::string_view name) {
  for (Component* component : object.components())
    if (component->classInfo().name() == name) return component;
  return nullptr;
}

std::string_view valueFor(const std::string& values, size_t turn) {
  auto all = split(values, '|');
  // "a|b" over three copies gives a, b, a.
  return all[turn % all.size()];
}

void apply(Object& object, const Sample& sample, size_t turn) {
  if (!sample.active.empty()) object.setActive(valueFor(sample.active, turn) == "true");
  bool coloured = false;
  for (const Meaning& meaning : meanings) {
    const std::string& values = sample.*meaning.value;
    Component* component = values.empty() ? nullptr : find(object, meaning.component);
    const Field* field = component ? component->classInfo().field(meaning.field) : nullptr;
    bool colour = meaning.value == &Sample::colour;
    if (!field || (colour && coloured)) continue;
    coloured |= colour;
    std::string value(valueFor(values, turn));
    std::string wrong = parseValue(*field->type, field->in(component), value);
    // A value that cannot be parsed is logged, and the other fields are still filled.
    if (!wrong.empty()) logError("{0}: {1}", object.path(), wrong);
  }
}

void fill(Object& object, size_t turn) {
  if (const Sample* sample = object.get<Sample>()) apply(object, *sample, turn);
  // A list of its own, since the clones made below join the object's children during the loop.
  std::vector<Object*> children;
  for (Object* child : object.children()) children.push_back(child);
  for (Object* child : children) {
    const Sample* sample = child->get<Sample>();
    int copies = sample ? sample->copies : 0;
    size_t index = child->siblingIndex();
    // The copies first: what is filled in already would be in all of them.
    std::vector<Object*> all{child};
    // With 3 copies of a child at index 2, the clones go to 3 and 4.
    for (int i = 1; i < copies; ++i) {
      all.push_back(child->clone(&object));
      all.back()->setSiblingIndex(index + static_cast<size_t>(i));
    }
    // Copies count their own turns from 0; a child without `copies` keeps its parent's turn, so
    // values deep inside a copy follow that copy.
    for (size_t i = 0; i < all.size(); ++i) fill(*all[i], copies ? i : turn);
  }
  // Comes after the children, whose samples may have switched the mark on or off.
  if (Toggle* toggle = object.get<Toggle>(); toggle && toggle->mark) toggle->on = toggle->mark->active();
}

}  // namespace

Object* withSamples(const Object& tree) {
  Object* sample = World::copyTree(tree, nullptr, true);
  // The root takes turn 0, the first of its values; the given tree stays as it was.
  fill(*sample, 0);
  return sample;
}

}  // namespace engine
