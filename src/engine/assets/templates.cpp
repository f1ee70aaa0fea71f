/*
 * Turns XML elements into dormant object trees, for a template or for the roots of a scene. A
 * builder first makes objects and components from an element and its children and puts references
 * aside, since their targets may not exist yet. Then it resolves them, and only after that does
 * World::fieldsRead() run on the tree. Loading a base through Resources may build another template
 * in the middle of this one. Faults are logged with their place, and building goes on.
 */
#include "engine/assets/templates.h"

#include <cstring>
#include <pugixml.hpp>

#include "engine/assets/fields.h"
#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/world/calls.h"
#include "engine/world/world.h"

namespace engine {
namespace {

// Once turned off it stays off: unknown elements are then passed over in silence, and calls
// written in attributes are not checked.
bool everyClassIsLinked = true;

class Builder {
 public:
  explicit Builder(std::string_view file) : file_(file) {}

  // A new object, or a copy of its base, with everything the element says.
  Object* build(const pugi::xml_node& element, Object* parent) {
    Object* object = nullptr;
    // A base that is missing or leads back to this template is logged and replaced by an empty
    // object, so the rest of the element still applies.
    if (const char* base = element.attribute("base").as_string(nullptr)) {
      if (Object* from = Resources::loadTemplate(base))
        object = World::copyTree(*from, parent, true);
      else
        wrong(element, std::string("no template to start from: ") + base);
    }
    std::string_view name = element.attribute("name").value();
    if (!object)
      object = World::createDormant(name, parent);
    else if (!name.empty())
      object->name = name;
    apply(element, *object);
    return object;
  }

  // The nearest meaning wins: a part of the own tree, then a part of any root by a path that
  // begins with that root's name, then a template. A part therefore hides a template with the same
  // path.
  void resolve(Object& top, const std::vector<Object*>& roots) {
    for (auto& [type, value, text, element] : pending_) {
      Object* target = top.find(text);
      for (size_t i = 0; !target && i < roots.size(); ++i) target = fromRoot(*roots[i], text);
      if (!target) target = Resources::loadTemplate(text);
      if (!target)
        wrong(element, "no part and no template called " + text);
      else if (!referTo(*target, *type, value))
        wrong(element, text + " has no " + type->record().name());
    }
    pending_.clear();
  }

 private:
  struct Pending {
    const ValueType* type;
    void* value;
    std::string text;
    pugi::xml_node element;
  };

  // For the root "Canvas", "Canvas/Panel" looks for "Panel" below it, while "CanvasB/Panel" fails
  // the slash check.
  static Object* fromRoot(Object& root, std::string_view path) {
    if (path == root.name) return &root;
    if (!path.starts_with(root.name) || path.size() <= root.name.size() || path[root.name.size()] != '/')
      return nullptr;
    return root.find(path.substr(root.name.size() + 1));
  }

  void apply(const pugi::xml_node& element, Object& object) {
    for (pugi::xml_attribute attribute : element.attributes()) attributeOf(element, object, attribute);
    for (pugi::xml_node child : element.children()) {
      if (child.type() != pugi::node_element) continue;
      if (std::strcmp(child.name(), "object") == 0)
        childObject(child, object);
      else
        component(child, object);
    }
  }

  // Position and scale start from fixed values, not from the object's own, so an attribute
  // replaces the base's vector as a whole.
  void attributeOf(const pugi::xml_node& element, Object& object, const pugi::xml_attribute& attribute) {
    std::string_view name = attribute.name();
    if (name == "name" || name == "base" || name == "path") return;
    if (name == "active")
      object.setActive(attribute.as_bool());
    else if (name == "layer")
      object.layer = attribute.value();
    else if (name == "tag")
      object.setTag(attribute.value());
    else if (name == "position")
      object.setLocalPosition(vectorOf(element, attribute, {}));
    else if (name == "scale")
      object.setLocalScale(vectorOf(element, attribute, {1, 1, 1}));
    else if (name == "rotation")
      object.setLocalRotation(anglesOf(element, attribute));
    else
      wrong(element, "objects have no " + std::string(name));
  }

  // What the attribute does not name stays as in `value`.
  Vec3 vectorOf(const pugi::xml_node& element, const pugi::xml_attribute& attribute, Vec3 value) {
    if (std::string fault = parseValue(valueType<Vec3>(), &value, attribute.value()); !fault.empty())
      wrong(element, fault);
    return value;
  }

  // A single one turns around z.
  Vec3 anglesOf(const pugi::xml_node& element, const pugi::xml_attribute& attribute) {
    // "90" becomes {0, 0, 90}; a space is what marks the full form.
    return std::strchr(attribute.value(), ' ') ? vectorOf(element, attribute, {}) : Vec3{0, 0, attribute.as_float()};
  }

  // With a path the element changes a part that is already there, and a base attribute beside it
  // is not used. Without one it makes a new child.
  void childObject(const pugi::xml_node& element, Object& parent) {
    pugi::xml_attribute path = element.attribute("path");
    if (!path) {
      build(element, &parent);
      return;
    }
    Object* child = parent.find(path.value());
    if (!child) return wrong(element, std::string("the base has no ") + path.value());
    if (pugi::xml_attribute name = element.attribute("name")) child->name = name.value();
    apply(element, *child);
  }

  void component(const pugi::xml_node& element, Object& object) {
    const Class* type = Class::find(element.name());
    if (!type || !type->is(Component::staticClass())) {
      if (std::strcmp(element.name(), "Sample") != 0)
        unknownClass(file_, element);  // samples are for pictures and tests
      return;
    }
    if (everyClassIsLinked) checkCalls(element);
    Component* component = nullptr;
    // A component of exactly this class, such as one copied from the base, is filled further
    // instead of being added twice; a derived class does not count.
    for (Component* own : object.components())
      if (&own->classInfo() == type) component = own;
    if (!component) component = World::addRaw(object, *type);
    if (!component) return;
    std::vector<ReferenceToResolve> later;
    // References are only collected here, each with its element, so that a failure in resolve()
    // can still be logged with its place.
    readFields(element, *type, component, file_, &later);
    for (auto& reference : later)
      pending_.push_back({reference.type, reference.value, std::move(reference.text), element});
  }

  void checkCalls(const pugi::xml_node& element) {
    for (pugi::xml_attribute attribute : element.attributes())
      if (namesCalls(attribute.name()))
        if (std::string fault = faultOfCalls(attribute.value()); !fault.empty()) wrong(element, fault);
    for (pugi::xml_node child : element.children()) checkCalls(child);
  }

  void wrong(const pugi::xml_node& element, const std::string& what) {
    logError("{0}: {1}", placeInFile(file_, element), what);
  }

  std::string_view file_;
  std::vector<Pending> pending_;
};

}  // namespace

void passOverUnknownClasses() { everyClassIsLinked = false; }

void unknownClass(std::string_view file, const pugi::xml_node& element) {
  if (everyClassIsLinked) logError("{0}: {1}: no such class", placeInFile(file, element), element.name());
}

Object* buildTemplate(const pugi::xml_node& element, std::string_view file, const std::function<void(Object*)>& made) {
  Builder builder(file);
  Object* top = builder.build(element, nullptr);
  // Has to come before resolve(): a reference leading back to this template then finds the stored
  // tree.
  made(top);
  builder.resolve(*top, {});
  World::fieldsRead(*top);
  return top;
}

// The top element is either the only root or holds the roots as object children. A reference to
// "Canvas/Panel" under one root can reach into the root "Canvas".
std::vector<Object*> buildScene(const pugi::xml_node& file, std::string_view name) {
  std::vector<pugi::xml_node> elements;
  if (std::strcmp(file.name(), "object") == 0)
    elements.push_back(file);
  else
    for (pugi::xml_node element : file.children("object")) elements.push_back(element);

  // Every root stands before references are resolved: each keeps its own builder, since paths start at its top.
  std::vector<Object*> roots;
  std::vector<Builder> builders(elements.size(), Builder(name));
  for (size_t i = 0; i < elements.size(); ++i) roots.push_back(builders[i].build(elements[i], nullptr));
  for (size_t i = 0; i < roots.size(); ++i) builders[i].resolve(*roots[i], roots);
  // A pass of its own, so that the first root's turn comes after the references of the last one
  // are resolved.
  for (Object* root : roots) World::fieldsRead(*root);
  return roots;
}

}  // namespace engine
