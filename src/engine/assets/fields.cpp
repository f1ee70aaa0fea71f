/*
 * Turns the attributes and child elements of an XML element into the fields of a record, guided by
 * the reflected types. readFields hands the element to Reader, which walks it; parseValue turns
 * the text of an attribute or key into a value, and is called again by parseList for the entries
 * of a list. Faults are logged by Reader and the rest is still read. References to objects and
 * components may be put off into a list, as the address to fill and the text that names the
 * target.
 */
#include "engine/assets/fields.h"

#include <charconv>
#include <cstring>
#include <pugixml.hpp>

#include "engine/assets/resources.h"
#include "engine/assets/templates.h"
#include "engine/base/log.h"
#include "engine/world/object.h"

namespace engine {
namespace {

using Kind = ValueType::Kind;

// Both lengths end up as RRGGBBAA before being taken apart: #FF8000 is 7 characters long, gets 255
// for alpha and becomes 0xFF8000FF, so red is 1, green 128 / 255, blue 0 and alpha 1.
std::optional<Color> parseColor(std::string_view text) {
  if (text.empty() || text[0] != '#' || (text.size() != 7 && text.size() != 9)) return std::nullopt;
  uint32_t value = 0;
  const char* end = text.data() + text.size();
  // from_chars stops at the first character that is no hex digit, so reaching the end proves that
  // the whole text was read.
  if (std::from_chars(text.data() + 1, end, value, 16).ptr != end) return std::nullopt;
  if (text.size() == 7) value = value << 8 | 255;
  auto part = [&](int shift) { return static_cast<float>(value >> shift & 255) / 255; };
  return Color{part(24), part(16), part(8), part(0)};
}

std::string parseNumbers(const ValueType& type, void* value, std::string_view text) {
  // Each part takes 4 bytes, so a type of 12 bytes holds up to 3 numbers. Numbers are stored as
  // they are read, and those before a faulty one stay in the value.
  size_t most = type.size / 4, count = 0;
  for (std::string_view part : split(text, ' ')) {
    if (part.empty()) continue;
    auto number = parseNumber(part);
    if (!number || count == most) return "these are not " + toText(most) + " numbers: " + std::string(text);
    if (type.kind == Kind::Floats)
      static_cast<float*>(value)[count++] = static_cast<float>(*number);
    else
      static_cast<int*>(value)[count++] = toInt(*number);
  }
  if (type.kind == Kind::Floats && most == 2 && count == 1) {  // one number is both
    static_cast<Vec2*>(value)->y = static_cast<Vec2*>(value)->x;
    return "";
  }
  // "6 6" is a complete scale as well as a complete size: what is not named stays.
  return count >= std::min<size_t>(most, 2) ? "" : "numbers are missing: " + std::string(text);
}

// A record whose single field is a list can be written as that list, without naming the field.
const Field* onlyList(const Class& record) {
  auto fields = record.fields();
  return fields.size() == 1 && fields[0].type->kind == Kind::List ? &fields[0] : nullptr;
}

std::string parseList(const ValueType& type, void* value, std::string_view text,
                      std::vector<ReferenceToResolve>* later) {
  const auto parts = text.empty() ? std::vector<std::string_view>() : split(text, '|');
  // Sized before the entries are parsed, because a postponed reference keeps the address of its
  // entry and a later resize could move it.
  type.resize(value, parts.size());
  if (type.count(value) < parts.size())
    return "more than " + toText(type.count(value)) + " values: " + std::string(text);
  std::string wrong;
  for (size_t i = 0; i < parts.size() && wrong.empty(); ++i)
    wrong = parseValue(*type.element, type.at(value, i), parts[i], later);
  return wrong;
}

std::string parseAsset(const ValueType& type, void* value, std::string_view text) {
  Asset* asset = Resources::load(type.record(), text);
  if (!asset) asset = Resources::named(type.record(), text);
  if (!asset) return format("no {0}: {1}", type.record().name(), text);
  type.refer(value, asset);
  return "";
}

std::string parseReference(const ValueType& type, void* value, std::string_view text,
                           std::vector<ReferenceToResolve>* later) {
  if (text.empty()) {
    type.refer(value, nullptr);
    return "";
  }
  // Assets are looked up at once even when later is given; just objects and components wait.
  if (type.kind == Kind::AssetRef) return parseAsset(type, value, text);
  if (later) {
    later->push_back({&type, value, std::string(text)});
    return "";
  }
  // Without a list to put it off, the text has to name a template.
  Object* object = Resources::loadTemplate(text);
  if (!object) return format("no template: {0}", text);
  return referTo(*object, type, value) ? "" : format("{0} has no {1}", text, type.record().name());
}

// Stores what was parsed as a `To`, or says what the text is not.
template <class To, class Parsed>
std::string store(void* value, const std::optional<Parsed>& parsed, std::string_view wrong, std::string_view text) {
  if (!parsed) return format("{0}: {1}", wrong, text);
  *static_cast<To*>(value) = static_cast<To>(*parsed);
  return "";
}

}  // namespace

bool referTo(Object& target, const ValueType& type, void* value) {
  void* part = &target;
  // A missing component gives null, and then the value keeps what it had.
  if (type.kind == Kind::ComponentRef) part = target.get(type.record());
  if (part) type.refer(value, part);
  return part != nullptr;
}

// An empty result means success; otherwise it says what is wrong with the text, and Reader adds
// the place.
std::string parseValue(const ValueType& type, void* value, std::string_view text,
                       std::vector<ReferenceToResolve>* later) {
  switch (type.kind) {
    case Kind::Bool:
      return store<bool>(value, parseBool(text), "neither true nor false", text);
    case Kind::Int: {
      auto parsed = parseInt(text);
      // The range is checked before storing, so a number too large for the field's type is refused
      // rather than cut off.
      if (!parsed || !type.holds(*parsed)) return "no whole number that fits: " + std::string(text);
      type.storeInt(value, *parsed);
      return "";
    }
    case Kind::Float:
      if (type.size == sizeof(double)) return store<double>(value, parseNumber(text), "no number", text);
      return store<float>(value, parseNumber(text), "no number", text);
    case Kind::Text:
      *static_cast<std::string*>(value) = text;
      return "";
    case Kind::Enum: {
      auto parsed = type.enumeration().find(text);
      // A number is accepted where no name matches, whether or not the enum has such a value.
      if (!parsed) parsed = parseInt(text);
      if (!parsed) return "no " + type.enumeration().name() + ": " + std::string(text);
      type.storeInt(value, *parsed);
      return "";
    }
    case Kind::Floats:
    case Kind::Ints:
      return parseNumbers(type, value, text);
    case Kind::Color:
      return store<Color>(value, parseColor(text), "no colour like #RRGGBB or #RRGGBBAA", text);
    case Kind::Date:
      return store<Date>(value, Date::parse(text), "no date", text);
    case Kind::List:
      return parseList(type, value, text, later);
    case Kind::Record:
      if (const Field* list = onlyList(type.record())) return parseList(*list->type, list->in(value), text, later);
      return "a record is written as an element: " + std::string(text);
    case Kind::AssetRef:
    case Kind::ObjectRef:
    case Kind::ComponentRef:
      return parseReference(type, value, text, later);
    case Kind::Shared:
    case Kind::Opaque:
      break;
  }
  return "cannot be written as text: " + std::string(text);
}

namespace {

class Reader {
 public:
  Reader(std::string_view file, std::vector<ReferenceToResolve>* later) : file_(file), later_(later) {}

  void record(const pugi::xml_node& element, const Class& type, void* record, const char* skip) {
    for (pugi::xml_attribute attribute : element.attributes()) {
      if (skip && !std::strcmp(attribute.name(), skip)) continue;
      const Field* field = type.field(attribute.name());
      if (!field) {
        wrong(element, type, attribute.name(), "no such field");
      } else if (std::string text = parseValue(*field->type, field->in(record), attribute.value(), later_);
                 !text.empty()) {
        wrong(element, type, attribute.name(), text);
      }
    }
    for (pugi::xml_node child : element.children()) {
      // Elements named object are passed over here, as are comments and loose text.
      if (child.type() != pugi::node_element || !std::strcmp(child.name(), "object")) continue;
      const Field* field = type.field(child.name());
      if (!field)
        wrong(child, type, child.name(), "no such field");
      else
        value(child, type, *field->type, field->in(record));
    }
  }

 private:
  void value(const pugi::xml_node& element, const Class& owner, const ValueType& type, void* to) {
    switch (type.kind) {
      case Kind::Record: {
        const Class& inner = type.record();
        if (inner.dictionary()) return dictionary(element, inner, to);
        const Field* list = onlyList(inner);
        // With no attribute and no first child named after a field, the rows stand directly in the
        // element; otherwise it is read as a normal record that names its list.
        if (list && !inner.field(element.first_child().name()) && !element.first_attribute())
          return this->list(element, inner, *list->type, list->in(to));
        return record(element, inner, to, nullptr);
      }
      case Kind::Shared:
        // A target that is there already is kept and read over, by its own class, which may be
        // more derived than the declared one; a new one is made just where there is none.
        if (!type.target(to)) type.reset(to, &type.record());
        return record(element, *type.targetClass(to), type.target(to), nullptr);
      case Kind::List:
        return list(element, owner, type, to);
      case Kind::Floats:
      case Kind::Ints:
        return parts(element, owner, type, to);
      default:
        wrong(element, owner, element.name(), "is written as an attribute");
    }
  }

  void list(const pugi::xml_node& element, const Class& owner, const ValueType& type, void* to) {
    auto rows = element.children("r");
    type.resize(to, 0);  // a list replaces the base's as a whole
    size_t count = static_cast<size_t>(std::distance(rows.begin(), rows.end()));
    // All rows get their place before the first is read, for the same reason as in parseList.
    type.resize(to, count);
    if (type.count(to) < count) return wrong(element, owner, element.name(), "too many entries");
    size_t i = 0;
    for (pugi::xml_node row : rows) value(row, owner, *type.element, type.at(to, i++));
  }

  // <r key="米饭" value="30"/>, or the value as an element of its own.
  void dictionary(const pugi::xml_node& element, const Class& type, void* to) {
    // A dictionary is two lists of equal length, keys first and values second; entry i of one
    // belongs to entry i of the other.
    const Field &keys = type.fields()[0], &values = type.fields()[1];
    auto rows = element.children("r");
    size_t count = static_cast<size_t>(std::distance(rows.begin(), rows.end())), i = 0;
    for (const Field& list : type.fields()) {
      list.type->resize(list.in(to), 0);
      list.type->resize(list.in(to), count);
    }
    for (pugi::xml_node row : rows) {
      void *key = keys.type->at(keys.in(to), i), *entry = values.type->at(values.in(to), i);
      ++i;
      std::string text = parseValue(*keys.type->element, key, row.attribute("key").value(), later_);
      // A row with a faulty key is logged but keeps its place, so the two lists stay in step.
      if (!text.empty()) wrong(row, type, "key", text);
      if (pugi::xml_node inner = row.child("value")) {
        value(inner, type, *values.type->element, entry);
      } else {
        text = parseValue(*values.type->element, entry, row.attribute("value").value(), later_);
        if (!text.empty()) wrong(row, type, "value", text);
      }
    }
  }

  // A vector with named parts: <value x="263" w="1"/>.
  void parts(const pugi::xml_node& element, const Class& owner, const ValueType& type, void* to) {
    for (pugi::xml_attribute attribute : element.attributes()) {
      std::string_view name = attribute.name();
      // x gives 0 and w gives 3. A longer or unknown name gives npos, which the check below
      // refuses together with a w for a vector of 3 parts; parts not named keep their value.
      size_t index = name.size() == 1 ? std::string_view("xyzw").find(name[0]) : std::string_view::npos;
      auto number = parseNumber(attribute.value());
      if (index >= type.size / 4 || !number) {
        wrong(element, owner, attribute.name(), "no number of this vector");
      } else if (type.kind == Kind::Floats) {
        static_cast<float*>(to)[index] = static_cast<float>(*number);
      } else {
        static_cast<int*>(to)[index] = toInt(*number);
      }
    }
  }

  void wrong(const pugi::xml_node& element, const Class& type, std::string_view field, std::string_view what) {
    logError("{0}: {1}.{2}: {3}", placeInFile(file_, element), type.name(), field, what);
  }

  std::string_view file_;
  std::vector<ReferenceToResolve>* later_;
};

}  // namespace

// With later, the caller has to resolve the entries afterwards, and the record must not move until
// then. With null, object references are resolved from templates right away.
void readFields(const pugi::xml_node& element, const Class& type, void* record, std::string_view file,
                std::vector<ReferenceToResolve>* later) {
  // The look-up name of an asset is no field of it unless its class says so.
  bool asset = type.is(Asset::staticClass()) && !type.field("name");
  Reader(file, later).record(element, type, record, asset ? "name" : nullptr);
}

}  // namespace engine
