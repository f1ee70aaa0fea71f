// Damages JSON texts at random, the same way in every run.
#pragma once

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <string>
#include <vector>

// Holds a pool of texts and a generator with a fixed seed. A caller takes a damaged copy from next
// and may hand it back through keep, so that later damage builds on it. What comes out depends on
// the order of the calls, as they share the generator and the pool.
class Mutator {
 public:
  explicit Mutator(std::string seed) : seeds_{std::move(seed)} {}

  std::string next() { return damaged(seeds_[random_() % seeds_.size()]); }
  std::string damaged(std::string text) {
    for (size_t changes = 1 + random_() % 6; changes > 0; --changes) change(text);
    return text;
  }
  void keep(std::string text) {
    if (text.size() > 4000) return;
    // From 500 texts on, a new one replaces a random one in slots 1 to 499. Slot 0 keeps the seed
    // given at the start, so the pool cannot drift away from it altogether.
    if (seeds_.size() < 500)
      seeds_.push_back(std::move(text));
    else
      seeds_[1 + random_() % (seeds_.size() - 1)] = std::move(text);
  }

 private:
  void change(std::string& text) {
    // Besides bits of syntax there are broken characters and numbers just out of range:
    // 18446744073709551616 is one more than 64 unsigned bits hold, -9223372036854775809 one less
    // than 64 signed bits do.
    static const std::string_view pieces[] = {"{",
                                              "}",
                                              "[",
                                              "]",
                                              ",",
                                              ":",
                                              "\"",
                                              "\\",
                                              "\\u",
                                              "\\ud83d\\ude00",
                                              "\\ud800",
                                              "null",
                                              "true",
                                              "-",
                                              "0",
                                              "1e999",
                                              "1e-999",
                                              "-9223372036854775809",
                                              "18446744073709551616",
                                              "1.5",
                                              "\"$class\":\"Journey\",",
                                              "\"$class\":\"Task\"",
                                              "\"keys\":[",
                                              "\x80",
                                              "\xF0\x9F",
                                              "{\"next\":",
                                              "[[[[[[[[",
                                              "{}",
                                              "\"\""};
    // An empty text must not reach the remainder, which would divide by zero.
    size_t at = text.empty() ? 0 : random_() % text.size();
    // Stays below 60 and within the text: at place 95 of 100 bytes five are left, so the length is
    // 0 to 4. With 0, erasing or repeating changes nothing.
    size_t length = text.empty() ? 0 : random_() % std::min<size_t>(text.size() - at, 1 + random_() % 60);
    switch (random_() % 6) {
      case 0:
        if (!text.empty()) text[at] = static_cast<char>(random_());
        break;
      case 1:
        text.erase(at, length);
        break;
      case 2:
        // Repeats a slice in front of itself, from a copy, so the source does not shift while the
        // text grows.
        text.insert(at, std::string(text, at, length));
        break;
      case 3:
        text.insert(at, pieces[random_() % std::size(pieces)]);
        break;
      case 4:
        text.replace(at, length, pieces[random_() % std::size(pieces)]);
        break;
      case 5: {
        const std::string& other = seeds_[random_() % seeds_.size()];
        // The slice is cut off at the end of the other text, so length need not fit it.
        if (!other.empty()) text.insert(at, other, random_() % other.size(), length);
        break;
      }
    }
  }

  std::mt19937 random_{1};
  std::vector<std::string> seeds_;
};

// Ends the run at the first broken rule. As it does not return, code after a check can build on
// it: the check in saves_fuzz.cpp reads through its optional right after testing it.
[[noreturn]] inline void fault(const char* what, const std::string& text) {
  std::printf("%s:\n%s\n", what, text.c_str());
  std::abort();
}
