/*
 * Runs methods that are named in text. callByName() cuts the text at each "|", Call takes a piece
 * apart, findAbove() looks for the component that carries the class, and call() turns the constant
 * or the event's value into what the method takes. A piece that fails is logged and the next ones
 * still run; faultOfCalls() checks the names without calling anything.
 */
#include "engine/world/calls.h"

#include <optional>

#include "engine/assets/fields.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/reflect/class.h"
#include "engine/world/object.h"

namespace engine {
namespace {

Component* findAbove(Object& from, const Class& wanted) {
  for (Object* at = &from; at; at = at->parent())
    if (Component* component = at->get(wanted)) return component;
  return nullptr;
}

std::string asText(const CallValue& value) {
  switch (value.type ? value.type->kind : ValueType::Kind::Opaque) {
    case ValueType::Kind::Bool:
      return *static_cast<const bool*>(value.value) ? "true" : "false";
    case ValueType::Kind::Float:
      return toText(*static_cast<const float*>(value.value));
    case ValueType::Kind::Text:
      return *static_cast<const std::string*>(value.value);
    default:
      return {};
  }
}

void call(Component& owner, const Method& method, std::string_view call, const std::string* constant,
          const CallValue& value) {
  if (!method.argument) return method.call(&owner, nullptr);
  // Of the same type, the value is handed on as it is, without the way through text below.
  if (!constant && value.type == method.argument) return method.call(&owner, value.value);

  // A slider moves floats, its listener may count in whole numbers.
  std::string text = constant ? *constant : asText(value);
  if (!constant && method.argument->kind == ValueType::Kind::Int)
    if (auto number = parseNumber(text)) text = toText(toInt(*number));
  std::string wrong;
  // The variable gives parseValue() memory of the right kind to fill; the method runs only if that
  // found no fault.
  auto pass = [&](auto argument) {
    wrong = parseValue(*method.argument, &argument, text);
    if (wrong.empty()) method.call(&owner, &argument);
  };
  switch (method.argument->kind) {
    case ValueType::Kind::Text:
      pass(std::string());
      break;
    case ValueType::Kind::Bool:
      pass(false);
      break;
    case ValueType::Kind::Int:
    case ValueType::Kind::Enum:
      pass(int64_t{0});
      break;
    case ValueType::Kind::Float:
      pass(0.0);
      break;
    default:
      wrong = "no value of this kind can be written there";
  }
  if (!wrong.empty()) logError("{0}: {1}: {2}", owner.object().path(), call, wrong);
}

// "Class.Method(constant)", taken apart.
struct Call {
  const Class* type = nullptr;
  const Method* method = nullptr;
  std::optional<std::string> constant;

  explicit Call(std::string_view text) {
    // In "Missions.Show(true)" the dot is at 8 and the bracket at 13; without a bracket the end of
    // the text takes its place. If the first dot stands behind the bracket, no class is named and
    // fault() says so.
    const size_t bracket = std::min(text.find('('), text.size()), dot = text.find('.');
    if (dot >= bracket) return;
    type = Class::find(text.substr(0, dot));
    if (type) method = type->method(text.substr(dot + 1, bracket - dot - 1));
    if (bracket < text.size()) constant = text.substr(bracket + 1, text.rfind(')') - bracket - 1);
  }

  const char* fault(Object* from) const {
    if (!type) return "no such class";
    if (!method) return "no such method";
    if (constant && !method->argument) return "the method takes no value";
    return from && !findAbove(*from, *type) ? "the class is neither on this object nor above it" : nullptr;
  }
};

void callOne(Object& from, std::string_view text, const CallValue& value) {
  const Call named(text);
  if (const char* fault = named.fault(&from)) return logError("{0}: {1}: {2}", from.path(), text, fault);
  Component& owner = *findAbove(from, *named.type);
  // Looked up again in the component's own class, which may derive from the one named.
  call(owner, *owner.classInfo().method(named.method->name), text, named.constant ? &*named.constant : nullptr, value);
}

}  // namespace

// A constant that the method's type cannot take shows only when the call is made, not here.
std::string faultOfCalls(std::string_view calls, Object* from) {
  for (std::string_view text : split(calls, '|'))
    if (const char* fault = text.empty() ? nullptr : Call(trim(text)).fault(from))
      return format("{0}: {1}", text, fault);
  return {};
}

void callByName(Object& from, std::string_view calls, const CallValue& value) {
  // A call may destroy the object; the handle then reads as none and the loop ends.
  Ref<Object> alive = &from;
  for (size_t at = 0; at < calls.size() && alive;) {
    const std::string_view text = calls.substr(at, calls.find('|', at) - at);
    at += text.size() + 1;
    if (!text.empty()) callOne(from, trim(text), value);
  }
}

}  // namespace engine
