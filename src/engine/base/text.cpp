/*
 * Turns values into text and back, independent of the locale. formatList finds the placeholders
 * and lets each argument write itself. Fractions, percentages and pictures go through Decimal, so
 * that rounding works on the digits a reader would see, while plain, D and X whole numbers skip
 * it. Parsing trims first and then accepts only a complete match. The functions that measure or
 * clean UTF-8 rest on nextCharacter, which moves on by at least one byte each time and so ends
 * their loops on broken input too.
 */
#include "engine/base/text.h"

#include <charconv>
#include <cstring>

#include "engine/base/from_chars.h"

namespace engine {
namespace {

// A number as decimal digits: 0.d1d2d3... times ten to the power of `point`. Trailing zeros are cut.
struct Decimal {
  // Not null-terminated; count tells the length. The longest content is the 20 digits of a large
  // uint64_t.
  char digits[24];
  int count = 0;
  int point = 0;
  bool negative = false;

  // Places outside the stored digits read as 0, so writers may run past both ends. 0.05 is the
  // digit 5 with point -1: reading from index -1 gives 0, then 5.
  int digit(int index) const { return index >= 0 && index < count ? digits[index] - '0' : 0; }

  // Keeps `decimals` digits behind the point.
  void round(int decimals) {
    // The number of leading digits that stay. 12.345 has point 2, so two decimals keep 4 digits,
    // and the dropped 5 turns 1234 into 1235.
    int keep = point + decimals;
    if (keep < count) {
      // With keep at 0 the first digit still decides, so 0.5 becomes 1 without decimals. Below 0
      // the value is under a tenth of the last place and vanishes.
      bool up = keep >= 0 && digits[keep] >= '5';
      count = std::max(keep, 0);
      if (up) {
        while (count > 0 && digits[count - 1] == '9') --count;
        if (count > 0) {
          ++digits[count - 1];
        } else {
          // Only nines were left, or no digit at all: 9.96 with one decimal drops both nines and
          // becomes the digit 1 with point 2, which is 10.
          digits[count++] = '1';
          ++point;
        }
      }
    }
    cutZeros();
  }
  void cutZeros() {
    while (count > 0 && digits[count - 1] == '0') --count;
    // Zero has a single form, without digits, point or sign. This is why -0.001 with two decimals
    // reads 0.00 and not -0.00.
    if (count == 0) {
      point = 0;
      negative = false;
    }
  }
};

Decimal decimalOf(uint64_t value, bool negative) {
  Decimal d;
  d.count = static_cast<int>(std::to_chars(d.digits, std::end(d.digits), value).ptr - d.digits);
  d.point = d.count;
  d.negative = negative;
  d.cutZeros();
  return d;
}

Decimal decimalOf(double value, int precision) {
  char text[40];
  // One digit stands before the point, so precision - 1 more give precision significant digits in
  // all.
  char* end = std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific, precision - 1).ptr;
  Decimal d;
  d.negative = std::signbit(value);
  char* exponent = std::find(text, end, 'e');
  for (char* c = text; c < exponent; ++c)
    if (*c != '.') d.digits[d.count++] = *c;
  // from_chars takes a minus but no plus, so only the plus is stepped over.
  std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, d.point);
  // Scientific form has its first digit before the point, Decimal has it behind: 1.25e+01 becomes
  // 0.125 with point 2.
  ++d.point;
  d.cutZeros();
  return d;
}

void writeDigits(std::string& to, const Decimal& d, int from, int until) {
  for (int i = from; i < until; ++i) to += static_cast<char>('0' + d.digit(i));
}

void writeFixed(std::string& to, Decimal d, int decimals) {
  d.round(decimals);
  if (d.negative) to += '-';
  if (d.point <= 0) to += '0';
  writeDigits(to, d, 0, d.point);
  if (decimals > 0) {
    to += '.';
    writeDigits(to, d, d.point, d.point + decimals);
  }
}

// As short as it gets; only numbers too long to read take an exponent.
void writePlain(std::string& to, const Decimal& d) {
  // 1e21 has point 22 and is written as 1E+21, while 1e-10 has point -9 and is still written out.
  // Zero has point 0, so there is a first digit whenever this branch is taken.
  if (d.point > 21 || d.point < -9) {
    if (d.negative) to += '-';
    to += d.digits[0];
    if (d.count > 1) to.append(1, '.').append(d.digits + 1, d.count - 1);
    to += d.point > 0 ? "E+" : "E-";
    to += std::to_string(std::abs(d.point - 1));
    return;
  }
  // Asks for exactly the decimals that the digits hold, so nothing is rounded away here.
  writeFixed(to, d, std::max(0, d.count - d.point));
}

// The sections of a picture: positive;negative;zero.
std::string_view section(std::string_view picture, int index) {
  size_t from = 0;
  for (size_t i = 0; i < picture.size(); ++i) {
    if (picture[i] == '\\') {
      // Steps over the escaped character, so that \; does not end a section.
      ++i;
    } else if (picture[i] == ';') {
      if (index-- == 0) return picture.substr(from, i - from);
      from = i + 1;
    }
  }
  // The last section has no semicolon behind it. A section that the picture lacks comes back
  // empty, which callers take as not given.
  return index == 0 ? picture.substr(from) : std::string_view{};
}

// What one section of a picture such as "#0.0%" asks for.
struct Places {
  int whole = 0, decimals = 0;            // places for digits
  int leastWhole = 0, leastDecimals = 0;  // of these, the ones that always show
  // Powers of ten to multiply by: two for each percent sign.
  int shift = 0;

  explicit Places(std::string_view text) {
    bool behind = false, zeroSeen = false;
    for (size_t i = 0; i < text.size(); ++i) {
      char c = text[i];
      if (c == '\\') {
        ++i;
      } else if (c == '.') {
        behind = true;
      } else if (c == '%') {
        shift += 2;
      } else if (c == '0' || c == '#') {
        if (behind) {
          ++decimals;
          // A 0 makes the # places before it show as well, so .0#0 always shows three decimals.
          if (c == '0') leastDecimals = decimals;
        } else {
          ++whole;
          zeroSeen |= c == '0';
          // From the first 0 on, each whole place counts as one that shows, even a #.
          leastWhole += zeroSeen;
        }
      }
    }
  }
};

// Tells whether the value disappears in this section: -0.04 in 0.0 keeps no digit, whereas in 0.0%
// it is shifted to -4 first and stays.
bool roundsToNothing(Decimal d, std::string_view section) {
  const Places shape(section);
  d.point += shape.shift;
  d.round(shape.decimals);
  return d.count == 0;
}

void writeSection(std::string& to, Decimal d, std::string_view part) {
  const Places shape(part);
  if (d.count) d.point += shape.shift;
  d.round(shape.decimals);
  if (d.negative) to += '-';

  int wholeDigits = std::max(d.point, 0);
  // Rounding has cut trailing zeros, so these are the decimals worth showing. 1.5 in 0.0## has one
  // and leaves both # places empty.
  int behind = std::max(d.count - d.point, 0);
  int place = shape.whole;  // places left of the point that are still to come
  int decimal = 0;
  bool pointSeen = false;
  for (size_t i = 0; i < part.size(); ++i) {
    char c = part[i];
    if (c == '\\') {
      if (++i < part.size()) to += part[i];
    } else if (c == '.') {
      // The point shows only if a decimal follows, so 3 in #.## is just 3.
      if (!pointSeen && (shape.leastDecimals > 0 || behind > 0)) to += '.';
      pointSeen = true;
    } else if (c != '0' && c != '#') {
      to += c;
    } else if (pointSeen) {
      if (decimal < std::max(shape.leastDecimals, behind)) writeDigits(to, d, d.point + decimal, d.point + decimal + 1);
      ++decimal;
    } else {
      // The first place takes all digits that have no place of their own.
      int last = wholeDigits - --place;
      // For 1234 in 00 the first place writes digits 0 to 2 and the second writes the 4. For 5 in
      // 00 the first place covers only index -1, which lies before the number and becomes a
      // leading 0, giving 05.
      int first = place + 1 == shape.whole ? std::min(0, last - 1) : last - 1;
      for (int digit = first; digit < last; ++digit) {
        if (digit >= 0) {
          writeDigits(to, d, digit, digit + 1);
        } else if (digit == last - 1 && place < shape.leastWhole) {
          to += '0';
        }
      }
    }
  }
}

void writePicture(std::string& to, Decimal d, std::string_view picture) {
  const std::string_view usual = section(picture, 0), negative = section(picture, 1), zero = section(picture, 2);
  // This has to come before a section is chosen; otherwise -0.04 in 0.0 would still count as
  // negative.
  if (d.negative && roundsToNothing(d, negative.empty() ? usual : negative)) d = {};  // nothing has no sign
  if (d.count == 0 && !zero.empty()) return writeSection(to, d, zero);
  if (!d.negative || negative.empty()) return writeSection(to, d, usual);
  d.negative = false;  // its section brings its own sign
  writeSection(to, d, negative);
}

// Seconds by a pattern such as mm\:ss.
void writeSpan(std::string& to, double seconds, std::string_view pattern) {
  // Fractions of a second are cut and the sign is dropped. The upper limit keeps the cast within
  // int64_t.
  int64_t total = static_cast<int64_t>(std::min(std::abs(seconds), 1e15));
  for (size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    if (c == '\\') {
      if (++i < pattern.size()) to += pattern[i];
      continue;
    }
    int64_t part = 0;
    switch (c) {
      case 'd':
        part = total / 86400;
        break;
      case 'h':
        // Hours wrap at 24 even if the pattern shows no days; days themselves have no limit.
        part = total / 3600 % 24;
        break;
      case 'm':
        part = total / 60 % 60;
        break;
      case 's':
        part = total % 60;
        break;
      default:
        to += c;
        continue;
    }
    size_t run = 1;
    // The length of the run is the least number of digits: 125 seconds in mm\:ss give part 2 and
    // then 5, written 02:05.
    while (i + 1 < pattern.size() && pattern[i + 1] == c) {
      ++i;
      ++run;
    }
    std::string digits = std::to_string(part);
    if (digits.size() < run) to.append(run - digits.size(), '0');
    to += digits;
  }
}

// A letter with an optional number of digits, such as F2.
bool standardFormat(std::string_view format, char& letter, int& digits) {
  // Three characters at most, so the number of digits stays below 100.
  if (format.empty() || format.size() > 3) return false;
  letter = format[0] >= 'a' ? static_cast<char>(format[0] - 'a' + 'A') : format[0];
  // -1 stands for digits not stated, and the caller then picks its default.
  digits = -1;
  if (!std::strchr("DFPX", letter)) return false;
  if (format.size() == 1) return true;
  auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), digits);
  // A letter with anything but digits behind it is no standard format and is read as a span or a
  // picture instead.
  return error == std::errc() && end == format.data() + format.size() && digits >= 0;
}

void writeWhole(std::string& to, uint64_t value, bool negative, int digits, int base, bool upper) {
  char text[24];
  char* end = std::to_chars(text, std::end(text), value, base).ptr;
  if (upper)
    for (char* c = text; c < end; ++c)
      if (*c >= 'a') *c = static_cast<char>(*c - 'a' + 'A');
  if (negative) to += '-';
  // The sign does not count as a digit: -5 with D2 is -05.
  if (end - text < digits) to.append(digits - (end - text), '0');
  to.append(text, end);
}

bool isBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

// from_chars knows no plus sign.
template <class T>
std::optional<T> parseWhole(std::string_view text) {
  text = trim(text);
  // Without the look at the second character, +-5 would pass as -5.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  T value{};
  auto [end, error] = fromChars(text.data(), text.data() + text.size(), value);
  // The conversion must reach the end of the text, so 12x gives nothing rather than 12.
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

}  // namespace

void FormatArg::write(std::string& to, std::string_view format) const {
  switch (kind_) {
    case Kind::Bool:
      to += int_ ? "True" : "False";
      return;
    case Kind::Text:
      to += text_;
      return;
    case Kind::Vector2:
    case Kind::Vector3:
      to += '(';
      // Each component is written with the format of the whole vector.
      FormatArg(vector_.x).write(to, format);
      to += ", ";
      FormatArg(vector_.y).write(to, format);
      if (kind_ == Kind::Vector3) {
        to += ", ";
        FormatArg(vector_.z).write(to, format);
      }
      to += ')';
      return;
    case Kind::Enum:
      // With a format, or without a known name, an enumeration is written as its number.
      if (format.empty() && !text_.empty()) {
        to += text_;
        return;
      }
      break;
    default:
      break;
  }
  writeNumber(to, format);
}

void FormatArg::writeNumber(std::string& to, std::string_view format) const {
  const bool real = kind_ == Kind::Float || kind_ == Kind::Double;
  if (real && !std::isfinite(float_)) {
    to += std::isnan(float_) ? "NaN" : float_ < 0 ? "-Infinity" : "Infinity";
    return;
  }
  // Large unsigned values look negative in int_, so the kind has to be asked as well.
  const bool negative = !real && kind_ != Kind::Unsigned && int_ < 0;
  // Negating in unsigned arithmetic also works for the smallest int64_t, whose positive
  // counterpart does not fit the signed type.
  const uint64_t whole = negative ? 0 - static_cast<uint64_t>(int_) : static_cast<uint64_t>(int_);
  if (!real && format.empty()) return writeWhole(to, whole, negative, 0, 10, false);

  char letter = 0;
  int digits = 0;
  const bool standard = standardFormat(format, letter, digits);
  // Standard formats come first: a lone d is the format D, while dd is not standard and means
  // days.
  if (!standard && !format.empty() && std::strchr("dhms", format[0]))
    return writeSpan(to, real ? float_ : static_cast<double>(int_), format);
  if (standard && !real && letter == 'D') return writeWhole(to, whole, negative, digits, 10, false);
  // Negative numbers show their 64-bit two's complement, so -1 gives sixteen F. The case of the
  // letter decides that of the digits.
  if (standard && !real && letter == 'X')
    return writeWhole(to, static_cast<uint64_t>(int_), false, digits, 16, format[0] == 'X');

  // A float is cut to 7 significant digits and a double to 15, which removes the noise of binary
  // fractions before any rounding. The double 2.675 lies slightly below its name, yet F2 gives
  // 2.68.
  Decimal decimal = real ? decimalOf(float_, kind_ == Kind::Float ? 7 : 15) : decimalOf(whole, negative);
  if (format.empty()) return writePlain(to, decimal);
  if (!standard) return writePicture(to, decimal, format);
  if (letter == 'P') {
    if (decimal.count) decimal.point += 2;
    writeFixed(to, decimal, digits < 0 ? 2 : digits);
    to += '%';
    return;
  }
  // D and X make no sense for fractions; they show as whole numbers.
  writeFixed(to, decimal, letter != 'F' ? 0 : digits < 0 ? 2 : digits);
}

std::string formatList(std::string_view pattern, const FormatArg* args, size_t count) {
  std::string result;
  // What a short pattern gives, a clock or a count, mostly fits into the string itself.
  if (pattern.size() > result.capacity()) result.reserve(pattern.size() + 12 * count);
  size_t done = 0;
  // Without arguments the pattern comes back unchanged.
  while (count > 0) {
    size_t open = pattern.find('{', done);
    if (open == pattern.npos) break;
    result += pattern.substr(done, open - done);
    done = open;
    // {index} or {index:format}; anything else stays as it is.
    size_t index = 0, at = open + 1;
    // At most three digits are read, so the index cannot overflow.
    while (at < pattern.size() && at < open + 4 && pattern[at] >= '0' && pattern[at] <= '9')
      index = index * 10 + static_cast<size_t>(pattern[at++] - '0');
    size_t close = at == open + 1 ? pattern.npos : pattern.find('}', at);
    if (close == pattern.npos || index >= count || (close != at && pattern[at] != ':')) {
      result += '{';
      // Only the brace itself is copied and the search resumes right behind it, so {{0} gives a
      // brace followed by the first value.
      ++done;
      continue;
    }
    args[index].write(result, close == at ? std::string_view{} : pattern.substr(at + 1, close - at - 1));
    done = close + 1;
  }
  result += pattern.substr(done);
  return result;
}

std::string toText(const FormatArg& value, std::string_view format) {
  std::string result;
  value.write(result, format);
  return result;
}

std::optional<int64_t> parseInt(std::string_view text) { return parseWhole<int64_t>(text); }

std::optional<double> parseNumber(std::string_view text) {
  auto value = parseWhole<double>(text);
  // Infinity and NaN count as no number, even where the conversion accepts them.
  return value && std::isfinite(*value) ? value : std::nullopt;
}

std::optional<bool> parseBool(std::string_view text) {
  text = trim(text);
  auto is = [&](std::string_view word) {
    // Setting bit 32 turns ASCII capitals into small letters. The lengths are compared too, so a
    // mere beginning of the word does not match.
    return std::equal(text.begin(), text.end(), word.begin(), word.end(), [](char a, char b) { return (a | 32) == b; });
  };
  if (is("true")) return true;
  if (is("false")) return false;
  return std::nullopt;
}

std::string_view trim(std::string_view text) {
  constexpr std::string_view wide = "\u3000";  // the blank of Chinese input methods
  // Takes one blank per round from either end, so wide and narrow ones may be mixed.
  for (;;) {
    if (text.starts_with(wide))
      text.remove_prefix(wide.size());
    else if (text.ends_with(wide))
      text.remove_suffix(wide.size());
    else if (!text.empty() && isBlank(text.front()))
      text.remove_prefix(1);
    else if (!text.empty() && isBlank(text.back()))
      text.remove_suffix(1);
    else
      return text;
  }
}

// There is always one part more than there are separators: a;;b has an empty middle part, and an
// empty text gives one empty part. The parts are views into the text and must not outlive it.
std::vector<std::string_view> split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t from = 0;;) {
    size_t end = text.find(separator, from);
    parts.push_back(text.substr(from, end - from));
    if (end == text.npos) return parts;
    from = end + 1;
  }
}

// Expects at to lie before the end of the text. After a broken sequence at stands just behind its
// first byte, so a good character that follows too early is not swallowed.
char32_t nextCharacter(std::string_view text, size_t& at) {
  constexpr char32_t broken = 0xFFFD;
  // Beyond the end this reads 0, which is no continuation byte, so a sequence cut off there counts
  // as broken.
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0; };
  uint8_t first = byte(at++);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only begin forms that are too
  // long, and above 0xF4 the code point range is exceeded.
  if (first < 0xC2 || first > 0xF4) return broken;
  // The mask keeps the payload of the first byte: for E4 BD A0 this is 4, and six bits from each
  // of the other two make U+4F60.
  char32_t character = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    uint8_t next = byte(at + i);
    if ((next & 0xC0) != 0x80) return broken;
    character = character << 6 | (next & 0x3F);
  }
  constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
  // Refuses characters written with more bytes than they need, as well as surrogates.
  if (character < least[more] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) return broken;
  at += more;
  return character;
}

void appendCharacter(std::string& text, char32_t c) {
  // Surrogates and values past the last code point have no UTF-8 form.
  if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = 0xFFFD;
  if (c < 0x80) {
    text += static_cast<char>(c);
    return;
  }
  if (c < 0x800) {
    text += static_cast<char>(0xC0 | c >> 6);
  } else {
    if (c < 0x10000) {
      text += static_cast<char>(0xE0 | c >> 12);
    } else {
      text += static_cast<char>(0xF0 | c >> 18);
      text += static_cast<char>(0x80 | (c >> 12 & 0x3F));
    }
    text += static_cast<char>(0x80 | (c >> 6 & 0x3F));
  }
  // The last six bits end every form of more than one byte, so the branches above leave them out.
  text += static_cast<char>(0x80 | (c & 0x3F));
}

size_t characterCount(std::string_view text) {
  size_t count = 0;
  for (size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
  return count;
}

size_t utf16Length(std::string_view text) {
  size_t length = 0;
  // From 0x10000 on UTF-16 needs a surrogate pair.
  for (size_t at = 0; at < text.size();) length += nextCharacter(text, at) >= 0x10000 ? 2 : 1;
  return length;
}

std::string cleanUtf8(std::string_view text) {
  std::string result;
  // A first guess only: a broken byte grows to the three bytes of the replacement character.
  result.reserve(text.size());
  for (size_t at = 0; at < text.size();) appendCharacter(result, nextCharacter(text, at));
  return result;
}

}  // namespace engine
