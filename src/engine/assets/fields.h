// Reads authored values into fields.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/reflect/class.h"

namespace pugi {
class xml_node;
}

namespace engine {

class Object;

// Turns the text of an attribute into a value. References to parts of the own tree are not known yet while a template is
// built: they go to `later`. Answers what is wrong, or an empty text.
struct ReferenceToResolve {
  const ValueType* type;
  void* value;
  std::string text;
};
std::string parseValue(const ValueType& type, void* value, std::string_view text,
                       std::vector<ReferenceToResolve>* later = nullptr);

// Reads the attributes and child elements of an element into the fields of a record. What goes wrong is logged with file
// and line; the field keeps its value.
void readFields(const pugi::xml_node& element, const Class& type, void* record, std::string_view file,
                std::vector<ReferenceToResolve>* later = nullptr);

}  // namespace engine
