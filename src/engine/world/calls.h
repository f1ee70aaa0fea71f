// Calls that templates name: "MailCanvas.CloseMailMsg", "Missions.Show(true)", several with "|". The method belongs to
// the nearest object upwards, the caller included, that carries the class or one derived from it.
#pragma once

#include <string>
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

// The fields of controls and clips that hold calls.
inline bool namesCalls(std::string_view field) {
  return field == "click" || field == "changed" || field == "ended" || field == "call";
}

// A constant in the text comes before the event's value. A call that reaches nobody is an error.
void callByName(Object& from, std::string_view calls, const CallValue& value = {});
// Why one of the calls can never work, or nothing. With `from`, also whether it finds its class from there.
std::string faultOfCalls(std::string_view calls, Object* from = nullptr);

}  // namespace engine
