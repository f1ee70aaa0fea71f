// Reads authored values into fields.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/class.h"

namespace pugi {
class xml_node;
}

namespace engine {

class Object;

// A field that names a part of its own tree, which is not whole yet while a template is built.
struct ReferenceToResolve {
  const ValueType* type;
  void* value;
  std::string text;
};

// Points a reference at an object, or at its component of the field's class; false when it has none.
bool referTo(Object& target, const ValueType& type, void* value);

// Turns the text of an attribute into a value; references go to `later`. Answers what is wrong, or an empty text.
std::string parseValue(const ValueType& type, void* value, std::string_view text,
                       std::vector<ReferenceToResolve>* later = nullptr);

// Reads the attributes and child elements of an element into the fields of a record. What goes wrong is logged with
// file and line; the field keeps its value.
void readFields(const pugi::xml_node& element, const Class& type, void* record, std::string_view file,
                std::vector<ReferenceToResolve>* later = nullptr);

}  // namespace engine
