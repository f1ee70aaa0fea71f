// Classes that know their fields, so that templates, assets, saves and clones share one list.
//
//   struct Price { std::string item; int count = 0; RECORD(Price, item, count) };          // a plain record
//
//   class Mailbox : public Component {          // .h: components, assets, records with derived classes
//     CLASS(Mailbox, Component)
//     Ref<Text> title;
//     void Open();
//   };
//   REFLECT(Mailbox) {                          // .cpp
//     AUTHORED(title);                          // read from templates and assets, copied by clones
//     METHODS(Open);                            // what controls can call by name
//   }
//   REFLECT(MailboxRecord) { SAVED(letters); }  // written to saves; FIELDS(...) is both
//
// Class::find("Mailbox") makes it by name.
#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/value.h"

namespace engine {

struct Field {
  enum Marks : uint8_t { Authored = 1, Saved = 2, Both = 3 };

  const char* name;
  uint32_t offset;
  Marks marks;
  const ValueType* type;

  void* in(void* owner) const { return static_cast<char*>(owner) + offset; }
  const void* in(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

struct Method {
  const char* name;
  const ValueType* argument;  // none: nullptr
  void (*call)(void* owner, const void* argument);
};

class Class {
 public:
  using Describe = void (*)(Class&);
  struct Making {
    const char* name;
    const Class* (*base)();
    uint32_t size;
    void* (*create)();  // nullptr: abstract
    void (*destroy)(void*);
    uint32_t handlers;
    Describe describe;
  };
  // With a place in the list of all classes, or as a nameless record's.
  Class(const Making& making, bool listed);

  static const Class* find(std::string_view name);
  static std::vector<const Class*> all();

  const char* name() const { return making_.name; }
  const Class* base() const { return making_.base ? making_.base() : nullptr; }
  bool is(const Class& ancestor) const;
  bool abstract() const { return !making_.create; }
  void* create() const { return making_.create(); }
  void destroy(void* made) const { making_.destroy(made); }
  uint32_t size() const { return making_.size; }

  std::span<const Field> fields() const { return described().fields_; }  // without the base's
  const Field* field(std::string_view name) const;                       // own first, then the base's
  std::span<const Method> methods() const { return described().methods_; }
  const Method* method(std::string_view name) const;

  // Stored as the lists `keys` and `values`, written as <r key="" value=""/> in assets.
  bool dictionary() const;

  // Components only.
  uint32_t handlers() const { return making_.handlers; }
  int order() const { return described().order_; }  // the lower, the earlier among all components

  // For the macros below.
  void add(std::initializer_list<Field> fields) { fields_.insert(fields_.end(), fields); }
  void add(std::initializer_list<Method> methods) { methods_.insert(methods_.end(), methods); }
  void setOrder(int order) { order_ = order; }

 private:
  const Class& described() const;

  Making making_;
  mutable bool described_ = false;
  std::vector<Field> fields_;
  std::vector<Method> methods_;
  int order_ = 0;
};

// The root of all classes with virtual functions and a field list.
class Reflectable {
 public:
  using ReflectedSelf = Reflectable;
  virtual ~Reflectable() = default;
  static const Class& staticClass();
  virtual const Class& classInfo() const { return staticClass(); }
};

// Calls visit for every field with one of the marks, the base's first.
template <class Visit>
void eachField(const Class& of, uint8_t marks, Visit&& visit) {
  if (const Class* base = of.base()) eachField(*base, marks, visit);
  for (const Field& field : of.fields())
    if (field.marks & marks) visit(field);
}

namespace detail {

template <class T>
uint32_t handlersOf();  // component.h

template <class T>
const Class* baseClass() {
  return &T::staticClass();
}

template <class T>
Class::Making makingOf(const char* name, Class::Describe describe) {
  Class::Making making{name, nullptr, sizeof(T), nullptr, nullptr, 0, describe};
  if constexpr (requires { typename T::Super; }) making.base = &baseClass<typename T::Super>;
  if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
    making.create = []() -> void* { return new T(); };
  }
  making.destroy = [](void* made) { delete static_cast<T*>(made); };
  if constexpr (std::is_base_of_v<Component, T>) making.handlers = handlersOf<T>();
  return making;
}

template <auto function, class Owner, class R>
Method bindMethod(const char* name, R (Owner::*)()) {
  return {name, nullptr, [](void* owner, const void*) { (static_cast<Owner*>(owner)->*function)(); }};
}
template <auto function, class Owner, class R, class Arg>
Method bindMethod(const char* name, R (Owner::*)(Arg)) {
  using Value = std::remove_cvref_t<Arg>;
  return {name, &valueType<Value>(), [](void* owner, const void* argument) {
            (static_cast<Owner*>(owner)->*function)(*static_cast<const Value*>(argument));
          }};
}

// Any value that can be stored: callbacks and events cannot.
template <class T>
constexpr bool isCall = false;
template <template <class> class Call, class R, class... Args>
constexpr bool isCall<Call<R(Args...)>> = true;
struct AnyValue {
  template <class T>
    requires(!isCall<T>)
  operator T() const;
};

// How many members a plain struct has, up to its first callback.
template <class T, class... Values>
consteval size_t membersOf() {
  if constexpr (requires { T{Values()..., AnyValue()}; })
    return membersOf<T, Values..., AnyValue>();
  else
    return sizeof...(Values);
}

// A member that RECORD does not list would be lost with every save.
template <class T>
consteval bool listsAll() {
  size_t known = T::listedFields;
  if constexpr (requires { T::unlistedFields; }) known += T::unlistedFields;
  if constexpr (std::is_aggregate_v<T>) return membersOf<T>() <= known;
  return true;
}

}  // namespace detail

template <class T>
const Class& classOf() {
  if constexpr (requires { T::staticClass(); }) {
    return T::staticClass();
  } else {
    static_assert(detail::listsAll<T>(),
                  "a member is missing in the RECORD; if it is not to be stored, count it in unlistedFields");
    static const Class record(detail::makingOf<T>("", &T::template reflectRecord<Class>), false);
    return record;
  }
}

}  // namespace engine

#define CLASS(Self_, Super_)                                                       \
 public:                                                                           \
  using Self = Self_;                                                              \
  using ReflectedSelf = Self_;                                                     \
  using Super = Super_;                                                            \
  static const engine::Class& staticClass();                                       \
  const engine::Class& classInfo() const override { return Self_::staticClass(); } \
  static void reflect(engine::Class& reflected);

#define REFLECT(Self_)                                                                               \
  const engine::Class& Self_::staticClass() {                                                        \
    static const engine::Class made(engine::detail::makingOf<Self_>(#Self_, &Self_::reflect), true); \
    return made;                                                                                     \
  }                                                                                                  \
  [[maybe_unused]] static const engine::Class& reflected_##Self_ = Self_::staticClass();             \
  void Self_::reflect([[maybe_unused]] engine::Class& reflected)

#define RECORD(Self_, ...)                                                                                             \
  using Self = Self_;                                                                                                  \
  using ReflectedSelf = Self_;                                                                                         \
  static constexpr size_t listedFields = std::initializer_list<int>{ENGINE_EACH(ENGINE_COUNT, _, __VA_ARGS__)}.size(); \
  template <class Reflected_>                                                                                          \
  static void reflectRecord(Reflected_& reflected) {                                                                   \
    FIELDS(__VA_ARGS__);                                                                                               \
  }

#define FIELDS(...) ENGINE_FIELDS(Both, __VA_ARGS__)
#define AUTHORED(...) ENGINE_FIELDS(Authored, __VA_ARGS__)
#define SAVED(...) ENGINE_FIELDS(Saved, __VA_ARGS__)
#define METHODS(...) reflected.add({ENGINE_EACH(ENGINE_METHOD, _, __VA_ARGS__)})
#define EXECUTION_ORDER(number) reflected.setOrder(number)

#define ENGINE_FIELDS(marks, ...)                                                                               \
  static_assert(engine::Field::marks == engine::Field::Authored || !std::is_base_of_v<engine::Component, Self>, \
                "a component saves nothing: keep a record (docs/saves.md)");                                    \
  reflected.add({ENGINE_EACH(ENGINE_FIELD, marks, __VA_ARGS__)})
#define ENGINE_FIELD(marks, member) \
  engine::Field{#member, offsetof(Self, member), engine::Field::marks, &engine::valueType<decltype(Self::member)>()},
#define ENGINE_COUNT(_, member) 0,
#define ENGINE_METHOD(_, function) engine::detail::bindMethod<&Self::function>(#function, &Self::function),

// Repeats a macro for each argument, up to some 300.
#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) ENGINE_EXPAND0(ENGINE_EXPAND0(ENGINE_EXPAND0(ENGINE_EXPAND0(__VA_ARGS__))))
#define ENGINE_EXPAND0(...) __VA_ARGS__
#define ENGINE_EACH(macro, fixed, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_STEP(macro, fixed, __VA_ARGS__)))
#define ENGINE_EACH_STEP(macro, fixed, first, ...) \
  macro(fixed, first) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, fixed, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_STEP
