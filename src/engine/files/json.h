// Records to and from JSON: compact, members in declared order, enumerations as numbers, unknown members skipped.
//
// Stored are the fields marked as saved. References to objects of the scene and to templates are left out, assets are
// stored by name. A shared record of a derived class names its class in the member "$class".
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/class.h"

namespace engine {

struct JsonLimits {
  size_t bytes = 64 << 20;
  int depth = 64;
  size_t listLength = 1 << 20;
  size_t textLength = 1 << 20;
  size_t memory = 256 << 20;  // what lists and shared records may take up together
  // Data of other players: enumerations must be known, numbers must fit and be finite, the keys of dictionaries must
  // differ, class tags are ignored.
  bool foreign = false;
  // A player's own data after a record has changed: a value of another kind than its field is skipped, not refused.
  bool lenient = false;
};

// Throws std::length_error for records that hold themselves. A text that is no longer needed may lend its room.
std::string toJson(const ValueType& type, const void* value, std::string room = {});
// What is wrong, with its place, or an empty text. On a failure the value is partly read: throw it away.
std::string fromJson(std::string_view json, const ValueType& type, void* value, const JsonLimits& limits = {});
// The same for an object of a class, such as an asset.
std::string toJson(const Class& type, const void* record);
std::string fromJson(std::string_view json, const Class& type, void* record, const JsonLimits& limits = {});

template <class T>
std::string toJson(const T& value) {
  return toJson(valueType<T>(), &value);
}
template <class T>
std::optional<T> fromJson(std::string_view json, const JsonLimits& limits = {}) {
  T value{};
  return fromJson(json, valueType<T>(), &value, limits).empty() ? std::optional<T>(std::move(value)) : std::nullopt;
}

struct JsonMember {
  std::string name;
  size_t begin, end;  // where its value stands
};
// The members of an object, or none when the text is not sound JSON to its end.
std::optional<std::vector<JsonMember>> jsonMembers(std::string_view json);

}  // namespace engine
