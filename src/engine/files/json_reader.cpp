/*
 * Reads JSON by moving one cursor forward over text it does not own, checking the grammar on the
 * way. Callers look ahead with next() and then take the value with the method for that kind.
 * members() and elements() drive open() and more(), which share the depth left and the flag for
 * the first entry. Failures leave through fail() as an exception, so no method returns an error.
 */
#include "engine/files/json_reader.h"

#include <charconv>

#include "engine/base/from_chars.h"
#include "engine/base/text.h"

namespace engine {

void JsonReader::fail(std::string_view what) const {
  throw JsonError(format("line {0}: {1}", 1 + std::count(begin_, at_, '\n'), what));
}

void JsonReader::missing(char c) const { fail(std::string(1, c) + " is missing"); }

// depth_ is what is left: starting from 2, "[[" passes and a third bracket fails. This also bounds
// the recursion of skip().
void JsonReader::open(char bracket) {
  expect(bracket);
  if (--depth_ < 0) fail("too many brackets in each other");
  first_ = true;
}

// first_ is cleared even when the bracket closes at once, so after an inner "[]" the outer list
// asks for its comma. In "[1,]" the comma is taken and true returned; reading the next value then
// fails at the bracket.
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
  if (!std::string_view(at_, static_cast<size_t>(end_ - at_)).starts_with(word)) fail("no such value");
  at_ += word.size();
}

JsonReader::Kind JsonReader::next() {
  switch (peek()) {
    case '{':
      return Kind::Object;
    case '[':
      return Kind::List;
    case '"':
      return Kind::Text;
    case 't':
    case 'f':
      return Kind::Bool;
    case 'n':
      return Kind::Null;
    case '\0':
      fail("it ends too early");
    // Anything else passes as a number here, until numeral() refuses it.
    default:
      return Kind::Number;
  }
}

std::string_view JsonReader::numeral() {
  peek();
  const char* from = at_;
  auto digits = [&] {
    const char* first = at_;
    while (at_ < end_ && *at_ >= '0' && *at_ <= '9') ++at_;
    if (at_ == first) fail("this is no number");
  };
  if (at_ < end_ && *at_ == '-') ++at_;
  digits();
  if (at_ < end_ && *at_ == '.') {
    ++at_;
    digits();
  }
  if (at_ < end_ && (*at_ == 'e' || *at_ == 'E')) {
    ++at_;
    if (at_ < end_ && (*at_ == '+' || *at_ == '-')) ++at_;
    digits();
  }
  return {from, static_cast<size_t>(at_ - from)};
}

double JsonReader::number() {
  std::string_view digits = numeral();
  double value = 0;
  if (fromChars(digits.data(), digits.data() + digits.size(), value).ec != std::errc()) fail("this is no number");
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
  std::string buffer;
  std::string_view result = text(buffer);
  // Only an escape puts the result into the buffer; otherwise it lies in the source and has to be
  // copied.
  return result.data() == buffer.data() ? std::move(buffer) : std::string(result);
}

std::string_view JsonReader::text(std::string& buffer) {
  expect('"');
  const char* from = at_;
  bool copied = false;
  for (;; ++at_) {
    if (at_ == end_) fail("a text does not end");
    auto c = static_cast<uint8_t>(*at_);
    if (c == '"') break;
    if (c < 0x20) fail("a text holds a control character");
    if (c != '\\') continue;

    // For a\nb the first escape clears the buffer and appends "a", then the line break; `from`
    // moves on to "b", which is appended after the loop.
    if (!std::exchange(copied, true)) buffer.clear();
    buffer.append(from, at_++);
    constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    size_t known = at_ < end_ ? letters.find(*at_) : letters.npos;
    if (known != letters.npos)
      buffer += meanings[known];
    else if (at_ < end_ && *at_ == 'u')
      appendCharacter(buffer, escaped());
    else
      fail("unknown escape");
    from = at_ + 1;
  }
  if (copied) buffer.append(from, at_);
  std::string_view found = copied ? std::string_view(buffer) : std::string_view(from, static_cast<size_t>(at_ - from));
  ++at_;
  return found;
}

// What stands after \u; large characters take two of them. Stops at the last digit.
char32_t JsonReader::escaped() {
  // Starts with the cursor on the u. The window ends after four digits, so a fifth stays ordinary
  // text.
  auto unit = [&] {
    uint32_t value = 0;
    const char* to = at_ + std::min<ptrdiff_t>(5, end_ - at_);
    auto [end, error] = std::from_chars(at_ + 1, to, value, 16);
    if (error != std::errc() || end != at_ + 5) fail("four hexadecimal digits are missing");
    at_ += 4;
    return value;
  };
  char32_t high = unit();
  if (high < 0xd800 || high > 0xdfff) return high;
  if (high > 0xdbff || end_ - at_ < 3 || at_[1] != '\\' || at_[2] != 'u') return 0xfffd;
  at_ += 2;
  char32_t low = unit();
  return low >= 0xdc00 && low <= 0xdfff ? 0x10000 + ((high - 0xd800) << 10) + (low - 0xdc00) : 0xfffd;
}

std::string JsonReader::firstMember(std::string_view name) const {
  JsonReader ahead = *this;
  std::string buffer;
  ahead.open('{');
  if (ahead.peek() != '"' || ahead.text(buffer) != name) return {};
  ahead.expect(':');
  return ahead.peek() == '"' ? ahead.text() : "";
}

void JsonReader::skip() {
  switch (next()) {
    case Kind::Object:
      members([&](std::string_view) { skip(); });
      break;
    case Kind::List:
      elements([&] { skip(); });
      break;
    case Kind::Text: {
      std::string buffer;
      text(buffer);
      break;
    }
    case Kind::Number:
      numeral();
      break;
    case Kind::Bool:
      boolean();
      break;
    case Kind::Null:
      null();
      break;
  }
}

void JsonReader::end() {
  // peek() also returns 0 for a NUL byte within the text, hence the second test.
  if (peek() != '\0' || at_ < end_) fail("something follows after the end");
}

}  // namespace engine
