/*
 * Keeps a table from names to classes and answers what a class derives from and which fields and
 * methods it has. A listed Class enters the table when constructed, but its members are gathered
 * later, when an accessor first passes through described(). Member lookups walk from the class up
 * through base(). The rest reads and writes whole numbers by their size.
 */
#include "engine/reflect/class.h"

#include <bit>
#include <cstring>
#include <unordered_map>

namespace engine {
namespace {

// Made on the first call and never deleted, so static Class objects of other files can register in
// any load order. The keys only view the names, which must outlive the table.
std::unordered_map<std::string_view, const Class*>& listed() {
  static auto* all = new std::unordered_map<std::string_view, const Class*>;
  return *all;
}

}  // namespace

Class::Class(const Making& making, bool list) : making_(making) {
  if (list) listed()[making_.name] = this;
}

const Class* Class::find(std::string_view name) {
  auto found = listed().find(name);
  return found == listed().end() ? nullptr : found->second;
}

std::vector<const Class*> Class::all() {
  std::vector<const Class*> result;
  for (auto& [name, known] : listed()) result.push_back(known);
  std::sort(result.begin(), result.end(),
            [](const Class* a, const Class* b) { return std::strcmp(a->name(), b->name()) < 0; });
  return result;
}

// On first use and not while the program loads: field types of other files may not exist before.
const Class& Class::described() const {
  if (!described_) {
    // Set first, so a description that asks for this class's own fields does not recurse.
    described_ = true;
    if (making_.describe) making_.describe(const_cast<Class&>(*this));
  }
  return *this;
}

bool Class::is(const Class& ancestor) const {
  for (const Class* at = this; at; at = at->base())
    if (at == &ancestor) return true;
  return false;
}

const Field* Class::field(std::string_view name) const {
  for (const Class* at = this; at; at = at->base())
    for (const Field& field : at->fields())
      if (name == field.name) return &field;
  return nullptr;
}

const Method* Class::method(std::string_view name) const {
  for (const Class* at = this; at; at = at->base())
    for (const Method& method : at->methods())
      if (name == method.name) return &method;
  return nullptr;
}

bool Class::dictionary() const {
  auto all = fields();
  return all.size() == 2 && !std::strcmp(all[0].name, "keys") && !std::strcmp(all[1].name, "values") &&
         all[0].type->kind == ValueType::Kind::List && all[1].type->kind == ValueType::Kind::List;
}

const Class& Reflectable::staticClass() {
  static const Class made({"Reflectable", nullptr, sizeof(Reflectable), nullptr, nullptr, 0, nullptr}, false);
  return made;
}

bool ValueType::holds(int64_t number) const {
  if (size == 8) return isSigned || number >= 0;
  // A signed byte gives 1 << 7 = 128, so -128 to 127; unsigned, 256 gives 0 to 255.
  const int64_t range = int64_t{1} << (size * 8 - (isSigned ? 1 : 0));
  return number < range && number >= (isSigned ? -range : 0);
}

static_assert(std::endian::native == std::endian::little, "a short number is the beginning of a long one");

int64_t ValueType::loadInt(const void* value) const {
  uint64_t bits = 0;
  std::memcpy(&bits, value, size);
  const int unused = 64 - static_cast<int>(size) * 8;
  // Shifting carries the sign down: a signed byte 0xFF, 255 in bits, becomes -1 after 56 left and
  // right.
  return isSigned ? static_cast<int64_t>(bits << unused) >> unused : static_cast<int64_t>(bits);
}

// Keeps the low bytes: 300 in one byte becomes 44, so ask holds() first.
void ValueType::storeInt(void* value, int64_t number) const { std::memcpy(value, &number, size); }

namespace detail {

std::shared_ptr<void> makeShared(const Class* record) {
  if (!record) return nullptr;
  // The deleter keeps the class, since a void pointer cannot tell how to destroy its record.
  return {record->create(), [record](void* made) { record->destroy(made); }};
}

const Class& dynamicClass(const Class& declared, const void* record) {
  if (!declared.is(Reflectable::staticClass())) return declared;
  return static_cast<const Reflectable*>(record)->classInfo();
}

}  // namespace detail
}  // namespace engine
