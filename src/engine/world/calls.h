// Calls that templates name: "MailCanvas.CloseMailMsg", "Missions.Show(true)", several with "|". The method belongs to
// the nearest object upwards, the caller included, that carries the class or one derived from it.
#pragma once

#include <string_view>

#include "engine/reflect/value.h"

namespace engine {

// What an event has to say, for methods that want to know.
struct CallValue {
  const ValueType* type = nullptr;
  const void* value = nullptr;

  CallValue() = default;
  template <class T>
  explicit CallValue(const T& value) : type(&valueType<T>()), value(&value) {}
};

// A constant in the text comes before the event's value. Names that the game does not know yet are passed over.
void callByName(Object& from, std::string_view calls, const CallValue& value = {});

}  // namespace engine
