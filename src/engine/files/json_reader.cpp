#include "engine/files/json_reader.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/text.h"

namespace engine {

void JsonReader::fail(std::string_view what) const {
  auto line = 1 + std::count(text_.begin(), text_.begin() + static_cast<ptrdiff_t>(std::min(at_, text_.size())), '\n');
  throw JsonError("line " + std::to_string(line) + ": " + std::string(what));
}

char JsonReader::peek() {
  while (at_ < text_.size() && (text_[at_] == ' ' || text_[at_] == '\n' || text_[at_] == '\r' || text_[at_] == '\t')) ++at_;
  return at_ < text_.size() ? text_[at_] : '\0';
}

void JsonReader::expect(char c) {
  if (peek() != c) fail(std::string(1, c) + " is missing");
  ++at_;
}

void JsonReader::open(char bracket) {
  expect(bracket);
  if (--depth_ < 0) fail("too many brackets in each other");
  first_ = true;
}

bool JsonReader::more(char bracket) {
  bool first = std::exchange(first_, false);
  if (peek() == bracket) {
    ++at_;
    ++depth_;
    return false;
  }
  if (!first) expect(',');
  return true;
}

void JsonReader::word(std::string_view word) {
  if (!text_.substr(at_).starts_with(word)) fail("no such value");
  at_ += word.size();
}

JsonReader::Kind JsonReader::next() {
  switch (peek()) {
    case '{': return Kind::Object;
    case '[': return Kind::List;
    case '"': return Kind::Text;
    case 't':
    case 'f': return Kind::Bool;
    case 'n': return Kind::Null;
    case '\0': fail("it ends too early");
    default: return Kind::Number;
  }
}

double JsonReader::number() {
  peek();
  double value = 0;
  const char* from = text_.data() + at_;
  auto [end, error] = std::from_chars(from, text_.data() + text_.size(), value);
  if (error != std::errc() || !std::isfinite(value)) fail("this is no number");
  at_ += static_cast<size_t>(end - from);
  return value;
}

bool JsonReader::boolean() {
  bool value = peek() == 't';
  word(value ? "true" : "false");
  return value;
}

void JsonReader::null() {
  peek();
  word("null");
}

std::string JsonReader::text() {
  expect('"');
  std::string result;
  while (true) {
    size_t end = text_.find_first_of("\"\\", at_);
    if (end == text_.npos) fail("a text does not end");
    result += text_.substr(at_, end - at_);
    at_ = end + 1;
    if (text_[end] == '"') return result;
    if (at_ == text_.size()) fail("a text does not end");
    switch (char c = text_[at_++]) {
      case 'b': result += '\b'; break;
      case 'f': result += '\f'; break;
      case 'n': result += '\n'; break;
      case 'r': result += '\r'; break;
      case 't': result += '\t'; break;
      case 'u': appendCharacter(result, escaped()); break;
      case '"':
      case '\\':
      case '/': result += c; break;
      default: fail("unknown escape");
    }
  }
}

// What stands after \u; large characters take two of them.
char32_t JsonReader::escaped() {
  auto unit = [&] {
    uint32_t value = 0;
    const char* from = text_.data() + at_;
    const char* to = from + std::min<size_t>(4, text_.size() - at_);
    auto [end, error] = std::from_chars(from, to, value, 16);
    if (error != std::errc() || end != from + 4) fail("four hexadecimal digits are missing");
    at_ += 4;
    return value;
  };
  char32_t high = unit();
  if (high < 0xd800 || high > 0xdfff) return high;
  if (high > 0xdbff || !text_.substr(at_).starts_with("\\u")) return 0xfffd;
  at_ += 2;
  char32_t low = unit();
  return low >= 0xdc00 && low <= 0xdfff ? 0x10000 + ((high - 0xd800) << 10) + (low - 0xdc00) : 0xfffd;
}

void JsonReader::skip() {
  switch (next()) {
    case Kind::Object: members([&](std::string_view) { skip(); }); break;
    case Kind::List: elements([&] { skip(); }); break;
    case Kind::Text: text(); break;
    case Kind::Number: number(); break;
    case Kind::Bool: boolean(); break;
    case Kind::Null: null(); break;
  }
}

void JsonReader::end() {
  if (peek() != '\0' || at_ < text_.size()) fail("something follows after the end");
}

}  // namespace engine
