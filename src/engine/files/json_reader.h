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
// Whatever is wrong is thrown as a JsonError that names the line.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

class JsonError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

class JsonReader {
 public:
  enum class Kind { Object, List, Text, Number, Bool, Null };

  explicit JsonReader(std::string_view text, int depth = 64) : text_(text), depth_(depth) {}

  Kind next();  // what comes; reads nothing

  double number();
  bool boolean();
  void null();
  std::string text();
  void skip();  // whatever it is
  void end();   // nothing may follow

  // `visit` has to read or skip exactly one value.
  template <class Visit>
  void members(Visit&& visit) {
    for (open('{'); more('}');) {
      std::string key = text();
      expect(':');
      visit(std::string_view(key));
    }
  }
  template <class Visit>
  void elements(Visit&& visit) {
    for (open('['); more(']');) visit();
  }

  [[noreturn]] void fail(std::string_view what) const;

 private:
  char peek();  // the next character that is no blank, 0 at the end
  void expect(char c);
  void open(char bracket);
  bool more(char bracket);
  void word(std::string_view word);
  char32_t escaped();

  std::string_view text_;
  size_t at_ = 0;
  int depth_;
  bool first_ = false;  // just inside a bracket: no comma before what follows
};

}  // namespace engine
