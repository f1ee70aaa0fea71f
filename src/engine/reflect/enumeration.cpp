/*
 * Turns the text of an enum's braces into names and numbers, once at construction, and then
 * searches them in order, so the first of equal values gives the name.
 */
#include "engine/reflect/enumeration.h"

#include <cstdlib>

#include "engine/base/text.h"

namespace engine {

Enumeration::Enumeration(std::string_view name, std::string_view list) : name_(name) {
  int64_t next = 0;
  for (std::string_view part : split(list, ',')) {
    part = trim(part);
    if (part.empty()) continue;
    if (size_t equals = part.find('='); equals != part.npos) {
      next = std::strtoll(std::string(trim(part.substr(equals + 1))).c_str(), nullptr, 0);
      part = trim(part.substr(0, equals));
    }
    // Counts on from the last number: A, B, C = 5, D get 0, 1, 5, 6.
    values_.push_back({std::string(part), next++});
  }
}

std::string_view Enumeration::nameOf(int64_t value) const {
  for (const EnumValue& known : values_)
    if (known.value == value) return known.name;
  return {};
}

std::optional<int64_t> Enumeration::find(std::string_view name) const {
  for (const EnumValue& known : values_)
    if (known.name == name) return known.value;
  return std::nullopt;
}

}  // namespace engine
