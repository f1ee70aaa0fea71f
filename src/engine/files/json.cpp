#include "engine/files/json.h"

#include <charconv>
#include <cstring>
#include <stdexcept>
#include <unordered_set>

#include "engine/assets/resources.h"
#include "engine/base/text.h"

namespace engine {
namespace {

using Kind = ValueType::Kind;

constexpr std::string_view classTag = "\"$class\"";

constexpr std::string_view vectorParts[] = {"x", "y", "z", "w"};
constexpr std::string_view colorParts[] = {"r", "g", "b", "a"};

bool stored(const ValueType& type) {
  switch (type.kind) {
    case Kind::Opaque:
    case Kind::ObjectRef:
    case Kind::ComponentRef:
      return false;
    case Kind::List:
      return stored(*type.element);
    default:
      return true;
  }
}

// What a class stores, laid out once.
struct Shape {
  struct Member {
    std::string_view name;
    std::string key;  // "name":
    uint32_t offset;
    const ValueType* type;
  };
  std::vector<Member> members;
  const Class* dictionary = nullptr;

  explicit Shape(const Class& record) {
    eachField(record, Field::Saved, [&](const Field& field) {
      if (!stored(*field.type)) return;
      members.push_back({field.name, std::string("\"").append(field.name).append("\":"), field.offset, field.type});
    });
    if (record.dictionary()) dictionary = &record;
  }
};

const Shape& shapeOf(const Class& record) {
  static std::unordered_map<const Class*, std::unique_ptr<Shape>> shapes;
  std::unique_ptr<Shape>& shape = shapes[&record];
  if (!shape) shape = std::make_unique<Shape>(record);
  return *shape;
}

int64_t loadInt(const ValueType& type, const void* value) {
  // Little-endian machines only, as all phones are.
  uint64_t bits = 0;
  std::memcpy(&bits, value, type.size);
  int unused = 64 - static_cast<int>(type.size) * 8;
  return type.isSigned ? static_cast<int64_t>(bits << unused) >> unused : static_cast<int64_t>(bits);
}

class Writer {
 public:
  std::string text;

  void record(const Class& type, const void* from) { record(type, from, false); }
  void value(const ValueType& type, const void* from) {
    switch (type.kind) {
      case Kind::Bool:
        text += *static_cast<const bool*>(from) ? "true" : "false";
        return;
      case Kind::Int:
        if (!type.isSigned) return number(static_cast<uint64_t>(loadInt(type, from)));
        [[fallthrough]];
      case Kind::Enum:
        return number(loadInt(type, from));
      case Kind::Float:
        if (type.size == sizeof(double)) return real(*static_cast<const double*>(from));
        return real(*static_cast<const float*>(from));
      case Kind::Text:
        return quoted(*static_cast<const std::string*>(from));
      case Kind::Floats:
        return parts(static_cast<const float*>(from), type.size / 4, vectorParts);
      case Kind::Ints:
        return parts(static_cast<const int*>(from), type.size / 4, vectorParts);
      case Kind::Color:
        return parts(static_cast<const float*>(from), 4, colorParts);
      case Kind::Date: {
        const Date& date = *static_cast<const Date*>(from);
        text += "{\"ticks\":";
        number(date.ticks);
        text += ",\"kind\":";
        number(static_cast<int64_t>(date.kind));
        text += '}';
        return;
      }
      case Kind::Record:
        return record(type.record(), from, false);
      case Kind::Shared: {
        const Class* made = type.targetClass(from);
        if (!made) break;
        return record(*made, type.target(from), made != &type.record());
      }
      case Kind::List:
        return list(type, from);
      case Kind::AssetRef: {
        auto* asset = static_cast<const Asset*>(type.reference(from));
        if (!asset) break;
        return quoted(asset->assetName());
      }
      case Kind::ObjectRef:
      case Kind::ComponentRef:
      case Kind::Opaque:
        break;
    }
    text += "null";
  }

 private:
  template <class T>
  void number(T value) {
    char digits[32];
    text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
  }
  template <class T>
  void real(T value) {
    if (std::isfinite(value)) return number(value);
    // JSON has no infinity, but a number too large reads back as one.
    text += std::isnan(value) ? "null" : value < 0 ? "-1e999" : "1e999";
  }
  template <class T>
  void parts(const T* values, size_t count, const std::string_view* names) {
    for (size_t i = 0; i < count; ++i) {
      text.append(i ? ",\"" : "{\"").append(names[i]).append("\":");
      if constexpr (std::is_integral_v<T>)
        number(values[i]);
      else
        real(values[i]);
    }
    text += '}';
  }

  void quoted(std::string_view value) {
    text += '"';
    size_t done = 0;
    for (size_t at = 0; at < value.size();) {
      auto c = static_cast<uint8_t>(value[at]);
      if (c >= 0x20 && c < 0x80 && c != '"' && c != '\\') {
        ++at;
        continue;
      }
      size_t from = at;
      char32_t character = nextCharacter(value, at);
      bool broken = character == 0xFFFD && at == from + 1;
      if (c >= 0x80 && !broken) continue;
      text.append(value, done, from - done);
      done = at;
      switch (c) {
        case '"':
          text += "\\\"";
          break;
        case '\\':
          text += "\\\\";
          break;
        case '\n':
          text += "\\n";
          break;
        case '\r':
          text += "\\r";
          break;
        case '\t':
          text += "\\t";
          break;
        default:
          if (broken)
            appendCharacter(text, character);
          else
            text.append("\\u").append(toText(c, "x4"));
      }
    }
    text.append(value, done).append(1, '"');
  }

  void record(const Class& type, const void* from, bool tagged) {
    deeper(type.name());
    size_t begin = text.size();
    if (tagged) text.append(1, ',').append(classTag).append(":\"").append(type.name()).append(1, '"');
    for (const Shape::Member& member : shapeOf(type).members) {
      text += ',';
      text += member.key;
      value(*member.type, static_cast<const char*>(from) + member.offset);
    }
    if (text.size() == begin)
      text += '{';
    else
      text[begin] = '{';
    text += '}';
    --depth_;
  }

  void list(const ValueType& type, const void* from) {
    deeper("a list");
    text += '[';
    void* items = const_cast<void*>(from);
    for (size_t i = 0, count = type.count(from); i < count; ++i) {
      if (i) text += ',';
      value(*type.element, type.at(items, i));
    }
    text += ']';
    --depth_;
  }

  // What is written can be read.
  void deeper(std::string_view what) {
    if (++depth_ >= JsonLimits{}.depth) throw std::length_error(format("{0} is nested too deep or holds itself", what));
  }

  int depth_ = 0;
};

// Walks a JSON text once and puts what it finds straight into the fields. Every step answers whether to go on.
class Reader {
 public:
  Reader(std::string_view text, const JsonLimits& limits)
      : begin_(text.data()), at_(text.data()), end_(text.data() + text.size()), limits_(limits) {}

  std::string wrong() const { return way_.empty() ? wrong_ : way_ + ": " + wrong_; }

  bool read(const ValueType& type, void* to) { return value(type, to) && finished(); }
  bool read(const Class& type, void* to) { return record(type, to) && finished(); }
  bool members(std::vector<JsonMember>& found) {
    return object([&](std::string_view name) {
             blanks();
             found.push_back({std::string(name), place(), 0});
             if (!skip()) return false;
             found.back().end = place();
             return true;
           }) &&
           finished();
  }

 private:
  size_t place() const { return static_cast<size_t>(at_ - begin_); }

  bool fail(std::string_view what) {
    if (wrong_.empty()) wrong_ = format("{0} at byte {1}", what, place());
    return false;
  }
  // Names the way to a fault, from the inside out.
  bool within(std::string_view name) {
    if (!way_.empty() && way_[0] != '[') way_.insert(0, 1, '.');
    way_.insert(0, name);
    return false;
  }

  void blanks() {
    while (at_ < end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
  }
  char peek() {
    blanks();
    return at_ < end_ ? *at_ : '\0';
  }
  bool take(char c) {
    if (peek() != c) return false;
    ++at_;
    return true;
  }
  bool expect(char c) { return take(c) || fail(std::string("no ") + c); }
  bool word(std::string_view text) {
    if (static_cast<size_t>(end_ - at_) < text.size() || std::memcmp(at_, text.data(), text.size()) != 0)
      return fail("no value");
    at_ += text.size();
    return true;
  }
  bool finished() { return peek() == '\0' && at_ == end_ ? true : fail("more than one value"); }

  struct Number {
    std::string_view text;
    bool whole = true;
  };
  bool number(Number& found) {
    const char* from = at_;
    auto digits = [&] {
      const char* first = at_;
      while (at_ < end_ && *at_ >= '0' && *at_ <= '9') ++at_;
      return at_ > first;
    };
    if (at_ < end_ && *at_ == '-') ++at_;
    if (!digits()) return fail("no value");
    if (at_ < end_ && *at_ == '.') {
      ++at_, found.whole = false;
      if (!digits()) return fail("no digits");
    }
    if (at_ < end_ && (*at_ == 'e' || *at_ == 'E')) {
      ++at_, found.whole = false;
      if (at_ < end_ && (*at_ == '+' || *at_ == '-')) ++at_;
      if (!digits()) return fail("no digits");
    }
    found.text = {from, static_cast<size_t>(at_ - from)};
    return true;
  }

  // The text stands in the source when it has no escapes, else in the given buffer.
  bool quoted(std::string_view& found, std::string& buffer) {
    if (!expect('"')) return false;
    const char* from = at_;
    bool copied = false;
    for (;; ++at_) {
      if (at_ == end_) return fail("a text without end");
      auto c = static_cast<uint8_t>(*at_);
      if (c == '"') break;
      if (c < 0x20) return fail("a control character");
      if (c != '\\') continue;
      if (!copied) buffer.clear(), copied = true;
      buffer.append(from, at_++);
      if (!escape(buffer)) return false;
      from = at_ + 1;
    }
    if (copied)
      found = buffer.append(from, at_);
    else
      found = {from, static_cast<size_t>(at_ - from)};
    ++at_;
    if (found.size() > limits_.textLength) return fail("a text too long");
    return true;
  }

  // Stops at the last character of the escape.
  bool escape(std::string& to) {
    constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    char c = at_ < end_ ? *at_ : '\0';
    if (size_t known = letters.find(c); c && known != letters.npos) {
      to += meanings[known];
      return true;
    }
    uint32_t character = 0;
    if (c != 'u' || !fourDigits(character)) return fail("an unknown escape");
    if (character >= 0xD800 && character < 0xDC00 && end_ - at_ > 6 && at_[1] == '\\' && at_[2] == 'u') {
      uint32_t low = 0;
      const char* single = at_;
      at_ += 2;
      if (!fourDigits(low)) return fail("an unknown escape");
      if (low >= 0xDC00 && low < 0xE000)
        character = 0x10000 + ((character - 0xD800) << 10) + (low - 0xDC00);
      else
        at_ = single;
    }
    appendCharacter(to, character);
    return true;
  }
  bool fourDigits(uint32_t& value) {
    if (end_ - at_ < 5) return false;
    auto [end, error] = std::from_chars(at_ + 1, at_ + 5, value, 16);
    if (error != std::errc() || end != at_ + 5) return false;
    at_ += 4;
    return true;
  }

  template <class Visit>
  bool object(Visit&& visit) {
    if (!expect('{')) return false;
    if (++depth_ > limits_.depth) return fail("nested too deep");
    if (!take('}')) {
      do {
        std::string_view name;
        std::string buffer;
        if (!quoted(name, buffer) || !expect(':') || !visit(name)) return false;
      } while (take(','));
      if (!expect('}')) return false;
    }
    --depth_;
    return true;
  }
  template <class Visit>
  bool array(Visit&& visit) {
    if (!expect('[')) return false;
    if (++depth_ > limits_.depth) return fail("nested too deep");
    if (!take(']')) {
      size_t count = 0;
      do {
        if (count == limits_.listLength) return fail("a list too long");
        if (!visit(count++)) return false;
      } while (take(','));
      if (!expect(']')) return false;
    }
    --depth_;
    return true;
  }

  bool skip() {
    switch (peek()) {
      case '{':
        return object([&](std::string_view) { return skip(); });
      case '[':
        return array([&](size_t) { return skip(); });
      case '"': {
        std::string_view text;
        return quoted(text, buffer_);
      }
      case 't':
        return word("true");
      case 'f':
        return word("false");
      case 'n':
        return word("null");
      default: {
        Number ignored;
        return number(ignored);
      }
    }
  }

  static char opening(Kind kind) {
    switch (kind) {
      case Kind::Text:
      case Kind::AssetRef:
        return '"';
      case Kind::List:
        return '[';
      case Kind::Bool:
      case Kind::Int:
      case Kind::Float:
      case Kind::Enum:
        return '0';
      default:
        return '{';
    }
  }

  bool value(const ValueType& type, void* to) {
    char first = peek();
    if (first == 'n') {
      // What is none stays as the constructor made it.
      if (type.kind == Kind::Shared) type.reset(to, nullptr);
      if (type.kind == Kind::AssetRef) type.refer(to, nullptr);
      return word("null");
    }
    if (!stored(type)) return skip();
    char kind = first == '-' || (first >= '0' && first <= '9') ? '0' : first == 't' || first == 'f' ? 'b' : first;
    if (kind != (type.kind == Kind::Bool ? 'b' : opening(type.kind)))
      return limits_.lenient && depth_ > 0 ? skip() : fail("a value of another kind");

    switch (type.kind) {
      case Kind::Bool:
        return *static_cast<bool*>(to) = first == 't', word(first == 't' ? "true" : "false");
      case Kind::Int:
      case Kind::Enum:
        return whole(type, to);
      case Kind::Float:
        return type.size == sizeof(double) ? real(*static_cast<double*>(to)) : real(*static_cast<float*>(to));
      case Kind::Text: {
        std::string_view text;
        if (!quoted(text, buffer_) || !use(text.size())) return false;
        if (limits_.foreign)
          *static_cast<std::string*>(to) = cleanUtf8(text);
        else
          *static_cast<std::string*>(to) = text;
        return true;
      }
      case Kind::Floats:
        return parts(static_cast<float*>(to), type.size / 4, vectorParts);
      case Kind::Ints:
        return parts(static_cast<int*>(to), type.size / 4, vectorParts);
      case Kind::Color:
        return parts(static_cast<float*>(to), 4, colorParts);
      case Kind::Date:
        return date(*static_cast<Date*>(to));
      case Kind::Record:
        return record(type.record(), to);
      case Kind::Shared:
        return shared(type, to);
      case Kind::List:
        return list(type, to);
      case Kind::AssetRef: {
        std::string_view name;
        if (!quoted(name, buffer_)) return false;
        type.refer(to, Resources::named(type.record(), name));
        return true;
      }
      default:
        return skip();
    }
  }

  bool whole(const ValueType& type, void* to) {
    Number found;
    if (!number(found)) return false;
    const char *from = found.text.data(), *end = from + found.text.size();
    int64_t result = 0;
    uint64_t large = 0;
    if (found.whole && std::from_chars(from, end, result).ec == std::errc()) {
      if (!fits(type, result)) return tooLarge(type, to, static_cast<double>(result));
    } else if (found.whole && type.size == 8 && !type.isSigned && std::from_chars(from, end, large).ec == std::errc()) {
      result = static_cast<int64_t>(large);
    } else {
      double exact = toDouble(found.text);
      if (!(std::abs(exact) < 9e18) || !fits(type, static_cast<int64_t>(exact))) return tooLarge(type, to, exact);
      if (limits_.foreign && exact != std::trunc(exact)) return fail("no whole number");
      result = static_cast<int64_t>(exact);
    }
    if (limits_.foreign && type.kind == Kind::Enum && !type.enumeration().has(result)) return fail("an unknown choice");
    std::memcpy(to, &result, type.size);
    return true;
  }
  static bool fits(const ValueType& type, int64_t number) {
    if (type.size == 8) return type.isSigned || number >= 0;
    int64_t range = int64_t{1} << (type.size * 8 - (type.isSigned ? 1 : 0));
    return number < range && number >= (type.isSigned ? -range : 0);
  }
  // Own data keeps the nearest number that fits.
  bool tooLarge(const ValueType& type, void* to, double number) {
    if (limits_.foreign) return fail("a number too large");
    uint64_t most = ~uint64_t{0} >> (64 - type.size * 8 + (type.isSigned ? 1 : 0));
    uint64_t result = number > 0 ? most : type.isSigned ? ~most : 0;
    std::memcpy(to, &result, type.size);
    return true;
  }

  static double toDouble(std::string_view text) {
    double result = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), result).ec != std::errc()) {
      bool tiny = text.find("e-") != text.npos || text.find("E-") != text.npos;
      result = tiny ? 0 : text[0] == '-' ? -INFINITY : INFINITY;
    }
    return result;
  }
  template <class T>
  bool real(T& to) {
    Number found;
    if (!number(found)) return false;
    T result = 0;
    const char *from = found.text.data(), *end = from + found.text.size();
    if (std::from_chars(from, end, result).ec != std::errc()) result = static_cast<T>(toDouble(found.text));
    if (limits_.foreign && !std::isfinite(result)) return fail("a number too large");
    to = result;
    return true;
  }

  template <class T>
  bool parts(T* values, size_t count, const std::string_view* names) {
    return object([&](std::string_view name) {
      size_t part = static_cast<size_t>(std::find(names, names + count, name) - names);
      return part == count ? skip() : value(valueType<T>(), values + part);
    });
  }

  bool date(Date& to) {
    int64_t ticks = to.ticks, kind = static_cast<int64_t>(to.kind);
    if (!object([&](std::string_view name) {
          if (name == "ticks") return value(valueType<int64_t>(), &ticks);
          if (name == "kind") return value(valueType<int64_t>(), &kind);
          return skip();
        }))
      return false;
    if (ticks < 0 || ticks > Date::largest || kind < 0 || kind > 2) return fail("no date");
    to = {ticks, static_cast<Date::Kind>(kind)};
    return true;
  }

  bool record(const Class& type, void* to) {
    const Shape& shape = shapeOf(type);
    size_t next = 0;  // members mostly come in their own order
    const bool read = object([&](std::string_view name) {
      size_t count = shape.members.size();
      for (size_t tried = 0; tried < count; ++tried, ++next) {
        if (next >= count) next = 0;
        const Shape::Member& member = shape.members[next];
        if (member.name != name) continue;
        ++next;
        return value(*member.type, static_cast<char*>(to) + member.offset) || within(name);
      }
      return skip();
    });
    return read && (!shape.dictionary || paired(*shape.dictionary, to));
  }

  // The lists of a dictionary belong together.
  bool paired(const Class& type, void* dictionary) {
    const Field &keys = type.fields()[0], &values = type.fields()[1];
    size_t count = keys.type->count(keys.in(dictionary));
    size_t valueCount = values.type->count(values.in(dictionary));
    if (count != valueCount) {
      if (limits_.foreign) return fail("keys without values");
      count = std::min(count, valueCount);
      keys.type->resize(keys.in(dictionary), count);
      values.type->resize(values.in(dictionary), count);
    }
    if (!limits_.foreign) return true;
    std::unordered_set<std::string> seen;
    for (size_t i = 0; i < count; ++i)
      if (!seen.insert(toJson(*keys.type->element, keys.type->at(keys.in(dictionary), i))).second)
        return fail("a key that comes twice");
    return true;
  }

  bool shared(const ValueType& type, void* to) {
    const Class* made = &type.record();
    if (std::string_view tag; !limits_.foreign && tagged(tag)) {
      const Class* named = Class::find(tag);
      if (named && named->is(*made))
        made = named;
      else if (!limits_.lenient)
        return fail("a record of an unknown class");
    }
    if (made->abstract()) {
      type.reset(to, nullptr);
      return limits_.lenient ? skip() : fail("a record without a class");
    }
    if (!use(made->size())) return false;
    type.reset(to, made);
    return record(*made, type.target(to));
  }
  // The tag is the first member; reading it does not move on.
  bool tagged(std::string_view& tag) {
    const char* from = at_;
    bool found = take('{') && peek() == '"' && word(classTag) && take(':') && peek() == '"' && quoted(tag, buffer_);
    wrong_.clear();
    at_ = from;
    return found;
  }

  bool list(const ValueType& type, void* to) {
    type.resize(to, 0);
    const ValueType& element = *type.element;
    return array([&](size_t i) {
      if (!use(element.size)) return false;
      type.resize(to, i + 1);
      if (i >= type.count(to)) return limits_.foreign ? fail("a list too long") : skip();
      return value(element, type.at(to, i)) || within(format("[{0}]", i));
    });
  }

  bool use(size_t bytes) {
    used_ += bytes;
    return used_ <= limits_.memory || fail("too much data");
  }

  const char *begin_, *at_, *end_;
  const JsonLimits& limits_;
  std::string buffer_, wrong_, way_;
  int depth_ = 0;
  size_t used_ = 0;
};

}  // namespace

std::string toJson(const ValueType& type, const void* value) {
  Writer writer;
  writer.value(type, value);
  return std::move(writer.text);
}

std::string toJson(const Class& type, const void* record) {
  Writer writer;
  writer.record(type, record);
  return std::move(writer.text);
}

template <class Type>
static std::string readJson(std::string_view json, const Type& type, void* to, const JsonLimits& limits) {
  if (json.size() > limits.bytes) return "too much data";
  Reader reader(json, limits);
  return reader.read(type, to) ? std::string() : reader.wrong();
}

std::string fromJson(std::string_view json, const ValueType& type, void* value, const JsonLimits& limits) {
  return readJson(json, type, value, limits);
}

std::string fromJson(std::string_view json, const Class& type, void* record, const JsonLimits& limits) {
  return readJson(json, type, record, limits);
}

std::optional<std::vector<JsonMember>> jsonMembers(std::string_view json) {
  std::vector<JsonMember> members;
  JsonLimits limits;
  limits.textLength = limits.listLength = json.size();
  return Reader(json, limits).members(members) ? std::optional(std::move(members)) : std::nullopt;
}

}  // namespace engine
