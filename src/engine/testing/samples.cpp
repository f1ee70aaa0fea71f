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
  std::string Sample::*value;
};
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
  return all[turn % all.size()];
}

// "mm 4 3.2 5 5": woman mm or man gg, then hair, clothes, eyes and brows; 3.2 is number 2 of quality 3.
std::string outfit(std::string_view text) {
  auto parts = split(text, ' ');
  if (parts.size() != 5) return std::string(text);
  std::string skins;
  const char* kinds[] = {"toufa", "yifu", "yanj", "meim"};
  for (size_t i = 0; i < 4; ++i) {
    size_t dot = parts[i + 1].find('.');
    std::string_view quality = dot == parts[i + 1].npos ? "1" : parts[i + 1].substr(0, dot);
    std::string_view number = dot == parts[i + 1].npos ? parts[i + 1] : parts[i + 1].substr(dot + 1);
    skins += format("{0}/{1}_1_{2}_{0}_{3}|", kinds[i], parts[0], quality, number);
  }
  return skins + "tou/tou_y";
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
    if (meaning.value == &Sample::skins) value = outfit(value);
    std::string wrong = parseValue(*field->type, field->in(component), value);
    if (!wrong.empty()) logError("{0}: {1}", object.path(), wrong);
  }
}

void fill(Object& object, size_t turn) {
  if (const Sample* sample = object.get<Sample>()) apply(object, *sample, turn);
  std::vector<Object*> children;
  for (Object* child : object.children()) children.push_back(child);
  for (Object* child : children) {
    const Sample* sample = child->get<Sample>();
    int copies = sample ? sample->copies : 0;
    size_t index = child->siblingIndex();
    // The copies first: what is filled in already would be in all of them.
    std::vector<Object*> all{child};
    for (int i = 1; i < copies; ++i) {
      all.push_back(child->clone(&object));
      all.back()->setSiblingIndex(index + static_cast<size_t>(i));
    }
    for (size_t i = 0; i < all.size(); ++i) fill(*all[i], copies ? i : turn);
  }
  if (Toggle* toggle = object.get<Toggle>(); toggle && toggle->mark) toggle->on = toggle->mark->active();
}

}  // namespace

Object* withSamples(const Object& tree) {
  Object* sample = World::copyTree(tree, nullptr, true);
  fill(*sample, 0);
  return sample;
}

}  // namespace engine
