// How one field's value is kept in memory, for everything that reads and writes fields: templates, assets, saves,
// clones.
#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/date.h"
#include "engine/base/entity.h"
#include "engine/base/math.h"
#include "engine/reflect/enumeration.h"

namespace engine {

class Asset;
class Class;
class Component;
class Object;

struct ValueType {
  enum class Kind : uint8_t {
    Bool,
    Int,     // size and isSigned say which
    Float,   // float or double, by size
    Text,    // std::string
    Enum,    // enumeration(), size as of the integer below it
    Floats,  // Vec2, Vec3, Vec4, Area, Insets: size / 4 floats
    Ints,    // IntVec2, IntVec3: size / 4 ints
    Color,
    Date,
    Record,        // a struct by value: record()
    Shared,        // std::shared_ptr to a record; the class may be a derived one
    List,          // std::vector, std::array or another sequence: element, count, resize, at
    ObjectRef,     // Ref<Object>: a part of the own tree, an object of the scene or a template
    ComponentRef,  // Ref of a component class: record()
    AssetRef,      // a plain pointer to an asset, which lives as long as the game: record()
    Opaque,        // copied with its owner, never read or written
  };

  Kind kind;
  bool isSigned = false;
  uint32_t size = 0;
  const ValueType* element = nullptr;

  const Class& (*record)() = nullptr;
  const Enumeration& (*enumeration)() = nullptr;
  void (*copy)(void* to, const void* from) = nullptr;

  // Whole numbers and enumerations.
  bool holds(int64_t number) const;
  int64_t loadInt(const void* value) const;
  void storeInt(void* value, int64_t number) const;

  // Lists. A fixed one keeps its length whatever resize asks for.
  size_t (*count)(const void* list) = nullptr;
  void (*resize)(void* list, size_t count) = nullptr;
  void* (*at)(void* list, size_t index) = nullptr;

  // Shared records: what it points to, and a way to put a new one there (nullptr for none).
  void* (*target)(const void* shared) = nullptr;
  const Class* (*targetClass)(const void* shared) = nullptr;
  void (*reset)(void* shared, const Class* record) = nullptr;

  // References: the entity, asset or none.
  void* (*reference)(const void* field) = nullptr;
  void (*refer)(void* field, void* target) = nullptr;
};

template <class T>
const ValueType& valueType();

template <class T>
const Class& classOf();

// A struct with a field list (RECORD) or a class with one (CLASS).
template <class T>
concept Reflected = requires { typename T::ReflectedSelf; };

namespace detail {

template <class T>
struct ListTraits : std::false_type {};
template <class T>
struct ListTraits<std::vector<T>> : std::true_type {
  using Element = T;
};
template <class T>
struct ListTraits<std::deque<T>> : std::true_type {
  using Element = T;
};
template <class T, size_t N>
struct ListTraits<std::array<T, N>> : std::true_type {
  using Element = T;
};

template <class T>
struct SharedTraits : std::false_type {};
template <class T>
struct SharedTraits<std::shared_ptr<T>> : std::true_type {
  using Target = T;
};

template <class T>
struct RefTraits : std::false_type {};
template <class T>
struct RefTraits<Ref<T>> : std::true_type {
  using Target = T;
};

template <class T>
void copyValue(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

std::shared_ptr<void> makeShared(const Class* record);  // none for none
const Class& dynamicClass(const Class& declared, const void* record);

template <class T>
ValueType describeValue() {
  using Kind = ValueType::Kind;
  ValueType v{Kind::Opaque};
  v.size = sizeof(T);
  if constexpr (std::is_copy_assignable_v<T>) v.copy = copyValue<T>;
  if constexpr (std::is_same_v<T, bool>) {
    v.kind = Kind::Bool;
  } else if constexpr (std::is_integral_v<T>) {
    v.kind = Kind::Int;
    v.isSigned = std::is_signed_v<T>;
  } else if constexpr (std::is_floating_point_v<T>) {
    v.kind = Kind::Float;
  } else if constexpr (std::is_same_v<T, std::string>) {
    v.kind = Kind::Text;
  } else if constexpr (std::is_enum_v<T>) {
    v.kind = Kind::Enum;
    v.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
    v.enumeration = []() -> const Enumeration& { return enumerationOf(T{}); };
  } else if constexpr (std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> || std::is_same_v<T, Vec4> ||
                       std::is_same_v<T, Area> || std::is_same_v<T, Insets>) {
    v.kind = Kind::Floats;
  } else if constexpr (std::is_same_v<T, IntVec2> || std::is_same_v<T, IntVec3>) {
    v.kind = Kind::Ints;
  } else if constexpr (std::is_same_v<T, Color>) {
    v.kind = Kind::Color;
  } else if constexpr (std::is_same_v<T, Date>) {
    v.kind = Kind::Date;
  } else if constexpr (ListTraits<T>::value) {
    using Element = typename ListTraits<T>::Element;
    static_assert(!std::is_same_v<T, std::vector<bool>>, "use std::deque<bool>");
    v.kind = Kind::List;
    v.element = &valueType<Element>();
    v.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
    v.resize = [](void* list, size_t n) {
      if constexpr (requires(T t) { t.resize(n); }) static_cast<T*>(list)->resize(n);
    };
    v.at = [](void* list, size_t i) -> void* { return &(*static_cast<T*>(list))[i]; };
  } else if constexpr (SharedTraits<T>::value) {
    using Target = typename SharedTraits<T>::Target;
    v.kind = Kind::Shared;
    v.record = []() -> const Class& { return classOf<Target>(); };
    v.target = [](const void* p) -> void* { return static_cast<const T*>(p)->get(); };
    v.targetClass = [](const void* p) -> const Class* {
      const T& shared = *static_cast<const T*>(p);
      return shared ? &dynamicClass(classOf<Target>(), shared.get()) : nullptr;
    };
    v.reset = [](void* p, const Class* record) {
      *static_cast<T*>(p) = std::static_pointer_cast<Target>(makeShared(record));
    };
  } else if constexpr (RefTraits<T>::value) {
    using Target = typename RefTraits<T>::Target;
    v.kind = std::is_same_v<Target, Object> ? Kind::ObjectRef : Kind::ComponentRef;
    if constexpr (!std::is_same_v<Target, Object>) v.record = []() -> const Class& { return classOf<Target>(); };
    v.reference = [](const void* p) -> void* { return static_cast<const T*>(p)->get(); };
    v.refer = [](void* p, void* target) { *static_cast<T*>(p) = static_cast<Target*>(target); };
  } else if constexpr (std::is_pointer_v<T>) {
    using Target = std::remove_cv_t<std::remove_pointer_t<T>>;
    v.kind = Kind::AssetRef;
    v.record = []() -> const Class& { return classOf<Target>(); };
    v.reference = [](const void* p) -> void* { return const_cast<Target*>(*static_cast<const T*>(p)); };
    v.refer = [](void* p, void* target) { *static_cast<T*>(p) = static_cast<Target*>(target); };
  } else if constexpr (Reflected<T>) {
    v.kind = Kind::Record;
    v.record = []() -> const Class& { return classOf<T>(); };
  }
  return v;
}

}  // namespace detail

template <class T>
const ValueType& valueType() {
  static const ValueType type = detail::describeValue<T>();
  return type;
}

}  // namespace engine
