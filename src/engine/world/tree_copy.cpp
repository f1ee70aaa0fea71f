// Clones: a tree is copied with its authored fields, and what pointed into the original points into the copy.
#include <unordered_map>

#include "engine/world/world.h"

namespace engine {
namespace {

// Looks through lists and records to any depth: a list of records with one ObjectRef field among
// others gives true.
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
  const Field* field;
  bool refers;
};

// What a clone copies of a class, worked out once.
const std::vector<CopyField>& copyFields(const Class& type) {
  // References into an unordered_map stay valid when it grows, so a caller may hold the result
  // while other classes are added.
  static auto* known = new std::unordered_map<const Class*, std::vector<CopyField>>;
  auto found = known->find(&type);
  if (found != known->end()) return found->second;
  std::vector<CopyField> fields;
  eachField(type, Field::Authored, [&](const Field& field) {
    // A type without a copy function is left out, and the clone keeps what its constructor put
    // there.
    if (field.type->copy) fields.push_back({&field, refersToObjects(*field.type)});
  });
  return known->emplace(&type, std::move(fields)).first->second;
}

}  // namespace

// Three walks over the original, whose objects and components know their copies from the first to the last.
class TreeCopy {
 public:
  static Object* copy(const Object& from, Object* parent, bool dormant) {
    auto* to = new Object(from.name);
    from.copy_ = to;
    to->layer = from.layer;
    to->tag_ = from.tag_;
    to->position_ = from.position_;
    to->rotation_ = from.rotation_;
    to->scale_ = from.scale_;
    to->active_ = from.active_;
    to->dormant_ = dormant;
    to->parent_ = parent;
    // Only after dormant_ and tag_ are set, since enterTagged decides by both.
    World::enterTagged(*to);
    to->components_.reserve(from.components_.size());
    for (Component* component : from.components()) copy(*component, *to);
    to->children_.reserve(from.children_.size());
    for (Object* child : from.children()) to->children_.push_back(copy(*child, to, dormant));
    return to;
  }

  // Needs the whole tree copied first, as a field may point to an object that the copying walk
  // reaches later. It walks the original because the links to the copies are kept there.
  static void redirect(const Object& from) {
    for (Component* component : from.components())
      for (const auto& [field, refers] : copyFields(component->classInfo()))
        if (refers) redirect(*field->type, field->in(component->copy_));
    for (Object* child : from.children()) redirect(*child);
  }

  static void finish(const Object& from) {
    from.copy_ = nullptr;
    // The handler finds its references already redirected, since redirect has been through the
    // whole tree by now. A link left behind would send the references of later clones to this old
    // copy.
    for (Component* component : from.components()) std::exchange(component->copy_, nullptr)->onFieldsRead();
    for (Object* child : from.children()) finish(*child);
  }

 private:
  static void copy(Component& from, Object& onto) {
    Component* to = from.copy_ = World::addRaw(onto, from.classInfo());
    to->enabled_ = from.enabled_;
    for (const auto& [field, refers] : copyFields(from.classInfo())) field->type->copy(field->in(to), field->in(&from));
  }

  // What lies outside the tree has no copy, and stays shared.
  template <class Target>
  static void referToCopy(const ValueType& type, void* value) {
    const auto* target = static_cast<Target*>(type.reference(value));
    // With B below A, and A pointing to both B and an outside C, the copy of A points to the copy
    // of B and still to C.
    if (target && target->copy_) type.refer(value, target->copy_);
  }

  static void redirect(const ValueType& type, void* value) {
    using Kind = ValueType::Kind;
    if (type.kind == Kind::ObjectRef) {
      referToCopy<Object>(type, value);
    } else if (type.kind == Kind::ComponentRef) {
      referToCopy<Component>(type, value);
    } else if (type.kind == Kind::List) {
      for (size_t i = 0, n = type.count(value); i < n; ++i) redirect(*type.element, type.at(value, i));
    } else if (type.kind == Kind::Record) {
      for (const Field& field : type.record().fields())
        if (refersToObjects(*field.type)) redirect(*field.type, field.in(value));
    }
  }
};

Object* World::copyTree(const Object& source, Object* parent, bool dormant) {
  Object* made = TreeCopy::copy(source, parent, dormant);
  TreeCopy::redirect(source);
  TreeCopy::finish(source);
  // Listed last, so that the walks over the source don't run into the copy when parent lies inside
  // the source. A dormant copy without a parent is in no list, and the caller has to keep hold of
  // it.
  if (parent || !dormant) made->siblings().push_back(made);
  return made;
}

}  // namespace engine
