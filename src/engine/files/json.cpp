/*
 * Turns values described by ValueType and Class into JSON text and back. A Writer walks a value
 * recursively and appends to one string; a Reader pulls tokens from a JsonReader and stores them
 * straight into the target, so a read that fails halfway leaves the target partly changed. Both
 * take the fields of a class from the same cached Shape, which keeps keys and offsets in step.
 * JsonLimits sets how strict reading is: lenient skips a value of the wrong kind, foreign refuses
 * numbers and lists that own data would have adjusted. Errors inside a read travel as JsonError
 * and leave fromJson as a message, empty on success.
 */
#include "engine/files/json.h"

#include <charconv>
#include <stdexcept>
#include <unordered_set>

#include "engine/assets/resources.h"
#include "engine/base/from_chars.h"
#include "engine/base/text.h"
#include "engine/files/json_reader.h"

namespace engine {
namespace {

using Kind = ValueType::Kind;

// Goes ahead of all other members, because the reader must know the class before it can make the
// object that takes them.
constexpr std::string_view classTag = "$class";

// A type uses as many names from the front as it has components: 12 bytes of floats make three, so
// x, y and z. Four is the most these arrays can serve.
constexpr std::string_view vectorParts[] = {"x", "y", "z", "w"};
constexpr std::string_view colorParts[] = {"r", "g", "b", "a"};

// A list counts as its element does, however deep the nesting, so a list of object references is
// left out as a whole.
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
  // The name is a view and the type a pointer, so the Class and its fields must outlive the cached
  // Shape.
  struct Member {
    std::string_view name;
    std::string key;  // "name":
    uint32_t offset;
    const ValueType* type;
  };
  std::vector<Member> members;
  bool dictionary;

  explicit Shape(const Class& record) : dictionary(record.dictionary()) {
    eachField(record, Field::Saved, [&](const Field& field) {
      if (!stored(*field.type)) return;
      members.push_back({field.name, std::string("\"").append(field.name).append("\":"), field.offset, field.type});
    });
  }
};

// Built at the first use of a class and kept from then on, with the address of the Class as its
// key.
const Shape& shapeOf(const Class& record) {
  static std::unordered_map<const Class*, std::unique_ptr<Shape>> shapes;
  std::unique_ptr<Shape>& shape = shapes[&record];
  if (!shape) shape = std::make_unique<Shape>(record);
  return *shape;
}

class Writer {
 public:
  explicit Writer(std::string& to) : text(to) {}

  void record(const Class& type, const void* from) { record(type, from, false); }
  void value(const ValueType& type, const void* from) {
    switch (type.kind) {
      case Kind::Bool:
        text += *static_cast<const bool*>(from) ? "true" : "false";
        return;
      case Kind::Int:
        // The cast brings back the upper half of the unsigned range: eight bytes that load as -1
        // are written as 18446744073709551615.
        if (!type.isSigned) return number(static_cast<uint64_t>(type.loadInt(from)));
        [[fallthrough]];
      case Kind::Enum:
        return number(type.loadInt(from));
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
      // The tag is written only when the object is of another class than the declared one; without
      // a tag the reader makes the declared class. An empty pointer becomes null.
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
        // Pictures and sounds have no names of their own, only paths.
        bool named = Resources::named(type.record(), asset->assetName()) == asset;
        // A name counts only if looking it up gives back this very asset. If another asset or none
        // answers to it, the path is written.
        return quoted(named ? asset->assetName() : asset->assetPath());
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
    // Enough for all types used here: the shortest form of a double that reads back exactly has at
    // most 24 characters, a 64-bit integer at most 20.
    char digits[32];
    text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
  }
  // The sign is tested first because -0.0 would pass as the integer 0 and lose its sign. The bound
  // comes before the cast to int, which is undefined for numbers that int cannot hold. So 3.0 is
  // written as 3, while 0.5 and all negative numbers take the slower way.
  template <class T>
  void real(T value) {
    // Most are small and whole, and the search for the shortest digits is slow.
    if (!std::signbit(value) && value < 10000 && value == static_cast<T>(static_cast<int>(value)))
      return number(static_cast<int>(value));
    if (std::isfinite(value)) return number(value);
    // JSON has no infinity, but a number too large reads back as one.
    text += std::isnan(value) ? "null" : value < 0 ? "-1e999" : "1e999";
  }
  template <class T>
  void parts(const T* values, size_t count, const std::string_view* names) {
    // The opening brace comes with the first part, so count must be at least 1.
    for (size_t i = 0; i < count; ++i) {
      text.append(i ? ",\"" : "{\"").append(names[i]).append("\":");
      if constexpr (std::is_integral_v<T>)
        number(values[i]);
      else
        real(values[i]);
    }
    text += '}';
  }

  void escaped(uint8_t c) {
    constexpr std::string_view meanings = "\"\\\n\r\t", letters = "\"\\nrt";
    text += '\\';
    if (const size_t known = meanings.find(static_cast<char>(c)); known != meanings.npos)
      text += letters[known];
    else
      text.append(1, 'u').append(toText(c, "x4"));
  }

  // Copies in runs: done marks the first byte that has not been copied yet, and only a character
  // that must change flushes what lies before it. Valid characters of several bytes stay in the
  // run as they are.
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
      // A genuine U+FFFD takes three bytes, so one that used up a single byte stands for a byte
      // that is not valid UTF-8. Such a byte is replaced by the real character.
      bool broken = character == 0xFFFD && at == from + 1;
      if (c >= 0x80 && !broken) continue;
      text.append(value, done, from - done);
      done = at;
      if (broken)
        appendCharacter(text, character);
      else
        escaped(c);
    }
    text.append(value, done).append(1, '"');
  }

  void record(const Class& type, const void* from, bool tagged) {
    deeper(type.name());
    // Each member, the tag included, brings a comma in front, and afterwards the first comma is
    // turned into the brace: ,"a":1,"b":2 becomes {"a":1,"b":2. The place is kept as an index
    // because the string may move while it grows.
    size_t begin = text.size();
    if (tagged) text.append(",\"").append(classTag).append("\":\"").append(type.name()).append(1, '"');
    for (const Shape::Member& member : shapeOf(type).members) {
      text += ',';
      text += member.key;
      value(*member.type, static_cast<const char*>(from) + member.offset);
    }
    // Nothing was added, so there is no comma to turn into a brace.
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
    // The reader fills items through the same at(), which takes a mutable pointer; here they are
    // only read.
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
    // Also ends the endless descent into an object that refers back to itself. With a limit of 3,
    // two levels pass and the third throws. Vectors, colours and dates open a brace without being
    // counted, and stopping one short leaves a level for them.
    if (++depth_ >= JsonLimits{}.depth) throw std::length_error(format("{0} is nested too deep or holds itself", what));
  }

  std::string& text;
  int depth_ = 0;
};

// Puts what it finds straight into the fields.
class Reader {
 public:
  Reader(std::string_view text, const JsonLimits& limits) : json_(text, limits.depth), limits_(limits) {}

  // Stricter than value(): at the top a null or a value of the wrong kind is an error even when
  // the limits are lenient, or the caller would take an untouched target for a success.
  void read(const ValueType& type, void* to) {
    if (!fits(type)) json_.fail("a value of another kind");
    value(type, to);
    json_.end();
  }
  void read(const Class& type, void* to) {
    record(type, to);
    json_.end();
  }

 private:
  using Found = JsonReader::Kind;

  // The default covers all that is written in braces: records, shared objects, vectors, colours
  // and dates. Null is never the answer, so value() has to deal with it before it calls fits().
  static Found wanted(Kind kind) {
    switch (kind) {
      case Kind::Text:
      case Kind::AssetRef:
        return Found::Text;
      case Kind::List:
        return Found::List;
      case Kind::Bool:
        return Found::Bool;
      case Kind::Int:
      case Kind::Float:
      case Kind::Enum:
        return Found::Number;
      default:
        return Found::Object;
    }
  }
  bool fits(const ValueType& type) { return json_.next() == wanted(type.kind); }

  // The order of the tests matters: null is accepted for every kind, then kinds that are not
  // stored are passed over whatever they hold, and only then does a wrong kind count as an error.
  // A NaN, which the writer turns into null, therefore leaves the field as it was.
  void value(const ValueType& type, void* to) {
    if (json_.next() == Found::Null) {
      // What is none stays as the constructor made it.
      if (type.kind == Kind::Shared) type.reset(to, nullptr);
      if (type.kind == Kind::AssetRef) type.refer(to, nullptr);
      return json_.null();
    }
    if (!stored(type)) return json_.skip();
    if (!fits(type)) {
      if (limits_.lenient) return json_.skip();
      json_.fail("a value of another kind");
    }

    switch (type.kind) {
      case Kind::Bool:
        *static_cast<bool*>(to) = json_.boolean();
        return;
      case Kind::Int:
      case Kind::Enum:
        return whole(type, to);
      case Kind::Float:
        if (type.size == sizeof(double))
          *static_cast<double*>(to) = real<double>();
        else
          *static_cast<float*>(to) = real<float>();
        return;
      case Kind::Text: {
        std::string_view text = json_.text(buffer_);
        if (text.size() > limits_.textLength) json_.fail("a text too long");
        // Charged before the copy is made, so a text beyond the memory limit is never stored.
        use(text.size());
        if (limits_.foreign)
          *static_cast<std::string*>(to) = cleanUtf8(text);
        else
          *static_cast<std::string*>(to) = text;
        return;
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
        std::string_view name = json_.text(buffer_);
        // The writer falls back to a path, so own data that matches no name is loaded as one. In
        // foreign data an unknown name leaves the reference empty.
        Asset* asset = Resources::named(type.record(), name);
        // Other players name no files.
        return type.refer(to, asset || limits_.foreign ? asset : Resources::load(type.record(), name));
      }
      default:
        json_.skip();
    }
  }

  void whole(const ValueType& type, void* to) {
    std::string_view digits = json_.numeral();
    const char *from = digits.data(), *end = from + digits.size();
    int64_t result = 0;
    uint64_t large = 0;
    // Three ways, the exact ones first. Plain digits such as 12 end here. 18446744073709551615 is
    // too large for int64_t and is taken as uint64_t if the field is unsigned and has 8 bytes. For
    // 1e3 or 2.5 the parser stops before the end, so they go through a double and give 1000 and 2.
    if (auto read = std::from_chars(from, end, result); read.ec == std::errc() && read.ptr == end) {
      if (!type.holds(result)) return nearest(type, to, static_cast<double>(result));
    } else if (read = std::from_chars(from, end, large);
               type.size == 8 && !type.isSigned && read.ec == std::errc() && read.ptr == end) {
      result = static_cast<int64_t>(large);
    } else {
      double exact = toDouble(digits);
      // The bound lies just below the largest int64_t, about 9.22e18, so the cast after it is
      // defined. Infinity fails the test and goes to nearest().
      if (!(std::abs(exact) < 9e18) || !type.holds(static_cast<int64_t>(exact))) return nearest(type, to, exact);
      if (limits_.foreign && exact != std::trunc(exact)) json_.fail("no whole number");
      result = static_cast<int64_t>(exact);
    }
    // Own data may hold a number that the enumeration does not list; it is stored as it is.
    if (limits_.foreign && type.kind == Kind::Enum && !type.enumeration().has(result)) json_.fail("an unknown choice");
    type.storeInt(to, result);
  }
  // Own data keeps the nearest number that fits.
  void nearest(const ValueType& type, void* to, double number) {
    if (limits_.foreign) json_.fail("a number too large");
    // The shift leaves just the bits of the largest value. For one signed byte it is 57, which
    // gives 127, and the complement is -128; for one unsigned byte it is 56, which gives 255, with
    // 0 as the least. So 300 in a signed byte becomes 127.
    uint64_t most = ~uint64_t{0} >> (64 - type.size * 8 + (type.isSigned ? 1 : 0));
    uint64_t result = number > 0 ? most : type.isSigned ? ~most : 0;
    type.storeInt(to, static_cast<int64_t>(result));
  }

  static double toDouble(std::string_view digits) {
    double result = 0;
    if (fromChars(digits.data(), digits.data() + digits.size(), result).ec != std::errc()) {
      // Too large and too small both end in an error, and only the sign of the exponent tells them
      // apart: 1e-999 becomes 0, -1e999 negative infinity. This is how the infinities of the
      // writer come back.
      bool tiny = digits.find("e-") != digits.npos || digits.find("E-") != digits.npos;
      result = tiny ? 0 : digits[0] == '-' ? -INFINITY : INFINITY;
    }
    return result;
  }
  template <class T>
  T real() {
    std::string_view digits = json_.numeral();
    T result = 0;
    // What the narrower type cannot take is read again as a double: 1e-50 is out of range for a
    // float and becomes 0.
    if (fromChars(digits.data(), digits.data() + digits.size(), result).ec != std::errc())
      result = static_cast<T>(toDouble(digits));
    if (limits_.foreign && !std::isfinite(result)) json_.fail("a number too large");
    return result;
  }

  template <class T>
  void parts(T* values, size_t count, const std::string_view* names) {
    json_.members([&](std::string_view name) {
      // An unknown name gives count and is skipped. Parts that are missing from the text keep the
      // value they had.
      size_t part = static_cast<size_t>(std::find(names, names + count, name) - names);
      if (part < count)
        value(valueType<T>(), values + part);
      else
        json_.skip();
    });
  }

  void date(Date& to) {
    // Starts from the present date, so a missing member keeps its value, and the target changes
    // only once both numbers have been checked.
    int64_t ticks = to.ticks, kind = static_cast<int64_t>(to.kind);
    json_.members([&](std::string_view name) {
      if (name == "ticks")
        value(valueType<int64_t>(), &ticks);
      else if (name == "kind")
        value(valueType<int64_t>(), &kind);
      else
        json_.skip();
    });
    // Out of range is an error for own and lenient data too: a date has no nearest value here.
    if (ticks < 0 || ticks > Date::largest || kind < 0 || kind > 2) json_.fail("no date");
    to = {ticks, static_cast<Date::Kind>(kind)};
  }

  void record(const Class& type, void* to) {
    const Shape& shape = shapeOf(type);
    const size_t count = shape.members.size();
    size_t next = 0;  // members mostly come in their own order
    json_.members([&](std::string_view name) {
      // The search starts behind the last match and goes round once at most. With the fields a, b,
      // c and the text a, c, b, the c is found on the second try; then next wraps to 0 and b is
      // found on the second try as well. An unknown name costs a full round and leaves the place
      // as it was.
      for (size_t tried = 0; tried < count; ++tried, ++next) {
        if (next >= count) next = 0;
        const Shape::Member& member = shape.members[next];
        if (member.name != name) continue;
        // The return below leaves the loop without its own step, so the cursor is moved on here.
        ++next;
        try {
          return value(*member.type, static_cast<char*>(to) + member.offset);
        } catch (JsonError& error) {
          // Each level adds its own step while the error climbs, so the message can tell where in
          // the data it happened.
          error.within(name);
          throw;
        }
      }
      json_.skip();
    });
    // Only after all members, as the keys and the values may come in either order or be missing.
    if (shape.dictionary) pair(type, to);
  }

  // The lists of a dictionary belong together.
  void pair(const Class& type, void* dictionary) {
    const Field &keys = type.fields()[0], &values = type.fields()[1];
    size_t count = keys.type->count(keys.in(dictionary));
    size_t valueCount = values.type->count(values.in(dictionary));
    if (count != valueCount) {
      if (limits_.foreign) json_.fail("keys without values");
      // Own data loses what has no partner: 3 keys and 2 values leave 2 pairs.
      count = std::min(count, valueCount);
      keys.type->resize(keys.in(dictionary), count);
      values.type->resize(values.in(dictionary), count);
    }
    if (!limits_.foreign) return;
    // Keys are compared by their JSON text, which works for every type of key without a comparison
    // of its own.
    std::unordered_set<std::string> seen;
    for (size_t i = 0; i < count; ++i)
      if (!seen.insert(toJson(*keys.type->element, keys.type->at(keys.in(dictionary), i))).second)
        json_.fail("a key that comes twice");
  }

  void shared(const ValueType& type, void* to) {
    const Class* made = &type.record();
    // Foreign data cannot choose a class: its tag is not looked at and the declared class is made.
    // In own data the named class must be the declared one or derive from it; otherwise reading
    // fails or, when lenient, goes on with the declared class.
    if (std::string tag = limits_.foreign ? "" : json_.firstMember(classTag); !tag.empty()) {
      const Class* named = Class::find(tag);
      if (named && named->is(*made))
        made = named;
      else if (!limits_.lenient)
        json_.fail("a record of an unknown class");
    }
    if (made->abstract()) {
      // Emptied before the skip, or the object from before would stay in place.
      type.reset(to, nullptr);
      if (limits_.lenient) return json_.skip();
      json_.fail("a record without a class");
    }
    // Charged before the object is made.
    use(made->size());
    type.reset(to, made);
    record(*made, type.target(to));
  }
  void list(const ValueType& type, void* to) {
    // Old elements go first, so that none of them shows through where the text leaves a member
    // out.
    type.resize(to, 0);
    const ValueType& element = *type.element;
    size_t i = 0;
    json_.elements([&] {
      if (i == limits_.listLength) json_.fail("a list too long");
      use(element.size);
      type.resize(to, i + 1);
      // Some lists do not grow as asked. What does not fit is then refused in foreign data and
      // dropped in own data.
      if (i >= type.count(to)) {
        if (limits_.foreign) json_.fail("a list too long");
        return json_.skip();
      }
      try {
        // The index is raised before value() runs, so the handler below takes one off to name the
        // element that failed. The address is asked for anew each time because a resize may have
        // moved the elements.
        value(element, type.at(to, i++));
      } catch (JsonError& error) {
        error.within(format("[{0}]", i - 1));
        throw;
      }
    });
  }

  // A running total over the whole read, never reduced: the bytes of texts, list elements and
  // shared objects.
  void use(size_t bytes) {
    used_ += bytes;
    if (used_ > limits_.memory) json_.fail("too much data");
  }

  JsonReader json_;
  // Only a reference: the limits must live as long as the Reader.
  const JsonLimits& limits_;
  // Shared by all texts, so a view from text() has to be used up before the next one is read.
  std::string buffer_;
  size_t used_ = 0;
};

}  // namespace

// A caller can move in a string he no longer needs, so that its memory serves again.
std::string toJson(const ValueType& type, const void* value, std::string room) {
  room.clear();
  Writer(room).value(type, value);
  return room;
}

std::string toJson(const Class& type, const void* record) {
  std::string text;
  Writer(text).record(type, record);
  return text;
}

// One body for both overloads of Reader::read. The size is checked before any parsing, so too long
// a text leaves the target untouched.
template <class Type>
static std::string readJson(std::string_view json, const Type& type, void* to, const JsonLimits& limits) {
  if (json.size() > limits.bytes) return "too much data";
  try {
    Reader(json, limits).read(type, to);
    return {};
  } catch (const JsonError& error) {
    return error.what();
  }
}

std::string fromJson(std::string_view json, const ValueType& type, void* value, const JsonLimits& limits) {
  return readJson(json, type, value, limits);
}

std::string fromJson(std::string_view json, const Class& type, void* record, const JsonLimits& limits) {
  return readJson(json, type, record, limits);
}

// Splits only the outermost object and notes where each value begins and ends in the text, without
// decoding it. Any error gives none, not the members found so far.
std::optional<std::vector<JsonMember>> jsonMembers(std::string_view text) {
  std::vector<JsonMember> found;
  try {
    JsonReader json(text, JsonLimits{}.depth);
    json.members([&](std::string_view name) {
      // Called for its effect on the place, which is to be that of the value itself; the answer is
      // not needed.
      json.next();
      found.push_back({std::string(name), json.place(), 0});
      json.skip();
      found.back().end = json.place();
    });
    json.end();
    return found;
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

}  // namespace engine
