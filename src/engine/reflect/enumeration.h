// Enumerations that know their names: ENUM(Season, 春, 夏, 秋 = 5, 冬). Names are what saves, pictures and texts use.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct EnumValue {
  std::string name;
  int64_t value;
};

class Enumeration {
 public:
  // `list` is the text between the braces of the declaration.
  Enumeration(std::string_view name, std::string_view list);

  const std::string& name() const { return name_; }
  std::span<const EnumValue> values() const { return values_; }  // as declared
  std::string_view nameOf(int64_t value) const;                  // empty when unknown
  std::optional<int64_t> find(std::string_view name) const;      // exact match
  bool has(int64_t value) const { return !nameOf(value).empty(); }

 private:
  std::string name_;
  std::vector<EnumValue> values_;
};

#define ENUM(Name, ...) ENUM_OF(int, Name, __VA_ARGS__)
#define ENUM_OF(Integer, Name, ...)                                    \
  enum class Name : Integer { __VA_ARGS__ };                           \
  inline const engine::Enumeration& enumerationOf(Name) {              \
    static const engine::Enumeration enumeration(#Name, #__VA_ARGS__); \
    return enumeration;                                                \
  }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { enumerationOf(e); };

// nameOf(Season::春) is "春"; a number without name gives an empty text.
template <NamedEnum E>
std::string_view nameOf(E value) {
  return enumerationOf(value).nameOf(static_cast<int64_t>(value));
}
template <NamedEnum E>
std::optional<E> enumNamed(std::string_view name) {
  auto value = enumerationOf(E{}).find(name);
  return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

}  // namespace engine
