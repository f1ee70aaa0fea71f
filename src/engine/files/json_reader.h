// Walks once through a JSON text, without building a tree of it.
//
//   JsonReader json(text);
//   json.members([&](std::string_view key) {
//     if (key == "height") height = json.number();
//     else if (key == "bones") json.elements([&] { ... });
//     else json.skip();
//   });
//   json.end();
//
// Whatever is wrong is thrown as a JsonError that names the line. A copy reads on from where it was made.
#pragma once

#include <exception>
#include <string>
#include <string_view>

namespace engine {

class JsonError : public std::exception {
 public:
  explicit JsonError(std::string text) : text_(std::move(text)) {}
  const char* what() const noexcept override { return text_.c_str(); }
  // Names the way to the fault, from the inside out: "skins[2].name: line 7: ...".
  void within(std::string_view part) {
    text_.insert(0, way_.empty() ? ": " : way_[0] == '[' ? "" : ".");
    way_ = part;
    text_.insert(0, part);
  }

 private:
  std::string text_, way_;
};

class JsonReader {
 public:
  enum class Kind { Object, List, Text, Number, Bool, Null };

  explicit JsonReader(std::string_view text, int depth = 64)
      : begin_(text.data()), at_(begin_), end_(begin_ + text.size()), depth_(depth) {}

  Kind next();  // what comes; reads nothing
  size_t place() const { return static_cast<size_t>(at_ - begin_); }

  double number();
  std::string_view numeral();  // the number as it stands
  bool boolean();
  void null();
  std::string text();
  // Without a copy where the text has no escapes; else it stands in the buffer.
  std::string_view text(std::string& buffer);
  // The text of an object's first member if it has this name, else nothing; reads nothing.
  std::string firstMember(std::string_view name) const;
  void skip();  // whatever it is
  void end();   // nothing may follow

  // `visit` has to read or skip exactly one value.
  template <class Visit>
  void members(Visit&& visit) {
    std::string buffer;
    for (open('{'); more('}');) {
      std::string_view key = text(buffer);
      expect(':');
      visit(key);
    }
  }
  template <class Visit>
  void elements(Visit&& visit) {
    for (open('['); more(']');) visit();
  }

  [[noreturn]] void fail(std::string_view what) const;

 private:
  char peek() {  // the next character that is no blank, 0 at the end
    while (at_ < end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
    return at_ < end_ ? *at_ : '\0';
  }
  void expect(char c) {
    if (peek() != c) missing(c);
    ++at_;
  }
  void open(char bracket);
  bool more(char bracket);
  void word(std::string_view word);
  char32_t escaped();
  [[noreturn]] void missing(char c) const;

  const char *begin_, *at_, *end_;
  int depth_;
  bool first_ = false;  // just inside a bracket: no comma before what follows
};

}  // namespace engine
