/*
 * Reads loaded assets and template components by field name through the engine's reflection. The
 * static methods make a Value for a whole object; operator[] and list() derive further ones from
 * it, until text() or number() yields plain data. A Value holds raw pointers into the loaded data,
 * not a copy, so that data has to outlive it. Each step extends place_, so that an error tells
 * where the value lies.
 */
#include "value.h"

#include <cstring>
#include <stdexcept>

#include "engine/assets/resources.h"

using namespace engine;
using Kind = ValueType::Kind;

namespace {

const Class& classNamed(std::string_view name) {
  if (const Class* type = Class::find(name)) return *type;
  throw std::runtime_error(format("no class {0}", name));
}

}  // namespace

Value::Value(Reflectable& whole, std::string place)
    : record_(&whole.classInfo()), fields_(&whole), place_(std::move(place)) {}

Value::Value(const ValueType* type, void* at, std::string place) : type_(type), at_(at), place_(std::move(place)) {
  if (type->kind == Kind::Record) fields_ = at, record_ = &type->record();
  if (type->kind == Kind::Shared) fields_ = type->target(at), record_ = type->targetClass(at);
  if (type->kind != Kind::AssetRef && type->kind != Kind::ComponentRef) return;
  fields_ = type->reference(at);
  // A null reference keeps record_ null, so has() is false for any name and operator[] throws
  // instead of reading through it.
  if (fields_) record_ = &type->record();
}

std::vector<Value> Value::assets(std::string_view className) {
  const Class& type = className == "Asset" ? Asset::staticClass() : classNamed(className);
  std::vector<Value> all;
  for (Asset* asset : Resources::loadAll<Asset>(""))
    if (asset->classInfo().is(type)) all.emplace_back(*asset, asset->assetPath());
  return all;
}

Value Value::asset(std::string_view className) {
  const std::vector<Value> all = assets(className);
  if (all.size() != 1) throw std::runtime_error(format("{0} assets of the class {1}, not one", all.size(), className));
  return all[0];
}

std::map<std::string, Value> Value::folder(std::string_view path, std::string_view className) {
  const Class& type = className == "Component" ? Component::staticClass() : classNamed(className);
  std::map<std::string, Value> all;
  for (const std::string& each : Resources::templatePaths(path)) {
    const Object& top = *Resources::loadTemplate(each);
    // Keys are names of top objects, not paths, and try_emplace keeps the first: a further
    // matching component, or a template whose top has the same name, is passed over.
    for (Component* component : top.components())
      if (component->classInfo().is(type)) all.try_emplace(top.name, *component, each);
  }
  return all;
}

Value Value::operator[](std::string_view name) const {
  if (!has(name)) throw std::runtime_error(format("{0} has no {1}", place_, name));
  const Field& field = *record_->field(name);
  return {field.type, field.in(fields_), format("{0}.{1}", place_, name)};
}

// Without a record the answer is false before the name is looked up, so an unknown class throws
// only when there is a record.
bool Value::is(std::string_view className) const { return record_ && record_->is(classNamed(className)); }

bool Value::isWord() const { return type_ && (type_->kind == Kind::Text || type_->kind == Kind::Enum); }

bool Value::isMissing() const {
  const auto isPart = [](const ValueType& type) {
    return type.kind == Kind::ObjectRef || type.kind == Kind::ComponentRef;
  };
  if (!type_) return false;
  // Only the count matters: a list that holds one null reference is not missing, though that entry
  // is. Null asset references never count as missing.
  if (type_->kind == Kind::List) return isPart(*type_->element) && !type_->count(at_);
  return isPart(*type_) && !type_->reference(at_);
}

std::vector<Value> Value::list() const {
  // Recurses, so wrappers may be nested; the place then names the inner field too, as in
  // "a.rows[0]".
  if (record_ && record_->fields().size() == 1) return (*this)[record_->fields()[0].name].list();  // a wrapped list
  if (!type_ || type_->kind != Kind::List) throw std::runtime_error(place_ + " is no list");
  std::vector<Value> all;
  for (size_t i = 0; i < type_->count(at_); ++i)
    all.push_back({type_->element, type_->at(at_, i), format("{0}[{1}]", place_, i)});
  return all;
}

std::vector<Value> Value::column(std::string_view field) const {
  std::vector<Value> all = list();
  for (Value& entry : all) entry = entry[field];
  return all;
}

std::string Value::text() const {
  switch (type_->kind) {
    case Kind::Text:
      return *static_cast<std::string*>(at_);
    case Kind::Enum:
      return std::string(type_->enumeration().nameOf(static_cast<int64_t>(number())));
    case Kind::AssetRef:
      return fields_ ? static_cast<Asset*>(fields_)->assetName() : "";
    case Kind::ComponentRef:
      return fields_ ? static_cast<Component*>(fields_)->object().name : "";
    // The constructor leaves fields_ null for object references, so the target is asked for here.
    case Kind::ObjectRef:
      return type_->reference(at_) ? static_cast<Object*>(type_->reference(at_))->name : "";
    default:
      return toText(number());
  }
}

std::vector<std::string> Value::texts() const {
  std::vector<std::string> all;
  for (const Value& entry : list()) all.push_back(entry.text());
  return all;
}

double Value::number() const {
  if (type_->kind == Kind::Float)
    return type_->size == sizeof(float) ? *static_cast<float*>(at_) : *static_cast<double*>(at_);
  if (type_->kind == Kind::Bool) return *static_cast<bool*>(at_);
  if (type_->kind != Kind::Int && type_->kind != Kind::Enum) throw std::runtime_error(place_ + " is no number");
  // The low bytes are filled and the rest stay zero, which relies on little-endian order. A signed
  // byte of -1 arrives as 255; shifting left and back by 56 spreads its sign bit and gives -1,
  // while an unsigned one stays 255.
  int64_t whole = 0;
  std::memcpy(&whole, at_, type_->size);
  const int unused = 64 - 8 * static_cast<int>(type_->size);
  return static_cast<double>(type_->isSigned ? whole << unused >> unused : whole);
}

void Value::walk(const Visit& visit, std::string_view field) const {
  // Entries are visited in place of their list. An empty list of object or component references is
  // visited itself, any other empty list not at all.
  if (type_ && type_->kind == Kind::List && !isMissing()) {
    for (const Value& entry : list()) entry.walk(visit, field);
    return;
  }
  visit(field, *this);
  // Tests whether the type has a reference function, without calling it. References are visited
  // but not entered, so components that refer to each other cause no endless recursion.
  if (!record_ || (type_ && type_->reference)) return;
  eachField(*record_, Field::Authored, [&](const Field& inner) { (*this)[inner.name].walk(visit, inner.name); });
}
