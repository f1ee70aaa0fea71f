// Records to and from JSON: compact, members in declared order, enumerations as numbers, unknown members skipped.
#pragma once

#include <string>
#include <string_view>

#include "engine/reflect/class.h"

namespace engine {

struct JsonLimits {
  size_t bytes = 64 << 20;
  int depth = 64;
  size_t listLength = 1 << 20;
  size_t textLength = 1 << 20;
  // Data of other players: enumerations must be known, numbers finite, dictionaries sound, class tags are ignored.
  bool foreign = false;
};

std::string toJson(const ValueType& type, const void* value);
// What is wrong, with its place, or an empty text. On a failure the value is partly read: throw it away.
std::string fromJson(std::string_view json, const ValueType& type, void* value, const JsonLimits& limits = {});

template <class T>
std::string toJson(const T& value) {
  return toJson(valueType<T>(), &value);
}
template <class T>
std::optional<T> fromJson(std::string_view json, const JsonLimits& limits = {}) {
  T value{};
  return fromJson(json, valueType<T>(), &value, limits).empty() ? std::optional<T>(std::move(value)) : std::nullopt;
}

}  // namespace engine
