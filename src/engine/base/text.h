// Text in one fixed culture: "." and "-", no grouping, UTF-8 throughout.
#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// One value on its way into a text. Enumerations that know their names are written by name.
class FormatArg {
 public:
  FormatArg(char) = delete;  // a character or a number? Say which.
  FormatArg(bool v) : kind_(Kind::Bool) { int_ = v; }
  template <std::integral T>
  FormatArg(T v) : kind_(std::is_signed_v<T> ? Kind::Int : Kind::Unsigned), int_(static_cast<int64_t>(v)) {}
  template <class T>
    requires std::is_enum_v<T>
  FormatArg(T v) : kind_(Kind::Enum), int_(static_cast<int64_t>(v)) {
    if constexpr (requires { enumerationOf(v); }) text_ = enumerationOf(v).nameOf(int_);
  }
  FormatArg(float v) : kind_(Kind::Float), float_(v) {}
  FormatArg(double v) : kind_(Kind::Double), float_(v) {}
  FormatArg(const char* v) : kind_(Kind::Text), text_(v ? v : "") {}
  FormatArg(std::string_view v) : kind_(Kind::Text), text_(v) {}
  FormatArg(const std::string& v) : kind_(Kind::Text), text_(v) {}
  FormatArg(Vec2 v) : kind_(Kind::Vector2), vector_(v) {}
  FormatArg(Vec3 v) : kind_(Kind::Vector3), vector_(v) {}

  void write(std::string& to, std::string_view format) const;

 private:
  void writeNumber(std::string& to, std::string_view format) const;

  enum class Kind : uint8_t { Bool, Int, Unsigned, Enum, Float, Double, Text, Vector2, Vector3 } kind_;
  int64_t int_ = 0;
  double float_ = 0;
  std::string_view text_;
  Vec3 vector_;
};

std::string formatList(std::string_view pattern, const FormatArg* args, size_t count);

// format("{0} : +{1:00}", name, n). Placeholders may come in any order and more than once; an unknown one stays as it
// is. Patterns may come from configuration. Formats of numbers:
//   F2 P1      decimals, percentage (two decimals unless stated)
//   D2 X2      whole numbers: least number of digits, decimal or hexadecimal
//   0.0 00 #   pictures, with sections for "positive;negative;zero"
//   mm\:ss     seconds as a span of time: d, h, m, s and their doubled forms
// Halves round away from zero, as a player would round the digits shown without a format.
template <class... Args>
std::string format(std::string_view pattern, const Args&... args) {
  if constexpr (sizeof...(Args) == 0) {
    return formatList(pattern, nullptr, 0);
  } else {
    const FormatArg list[] = {FormatArg(args)...};
    return formatList(pattern, list, sizeof...(Args));
  }
}

// One number or vector as text: toText(1.5f) is "1.5", toText(0.25, "P1") is "25.0%".
std::string toText(const FormatArg& value, std::string_view format = {});

// The whole text must be a number, blanks around it aside.
std::optional<int64_t> parseInt(std::string_view text);
std::optional<double> parseNumber(std::string_view text);
std::optional<bool> parseBool(std::string_view text);

std::string_view trim(std::string_view text);
std::vector<std::string_view> split(std::string_view text, char separator);

// Characters of a text: code points, and the units that UTF-16 would take. Broken bytes count as one character each.
char32_t nextCharacter(std::string_view text, size_t& at);
void appendCharacter(std::string& text, char32_t character);
size_t characterCount(std::string_view text);
size_t utf16Length(std::string_view text);
// Replaces what is not UTF-8 by the replacement character.
std::string cleanUtf8(std::string_view text);

}  // namespace engine
