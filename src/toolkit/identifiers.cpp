/*
 * Turns names into readable titles and texts into identifiers, and takes the characters of one
 * text out of another. Humanize and ProcessNamespace share TitleCase, which works on bytes, while
 * ProcessID and SubtractStrings step by whole characters.
 */
#include "toolkit/identifiers.h"

#include <clocale>
#include <cwctype>

namespace {

bool IsLetterOrDigit(char32_t character) {
  // Made once and kept, so that letters beyond ASCII count whatever locale the program runs in; if
  // it cannot be made, the current locale decides.
  static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return unicode ? iswalnum_l(character, unicode) : std::iswalnum(character);
}

bool IsLower(char c) { return c >= 'a' && c <= 'z'; }
bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }

// Words wholly in upper case stay as they are.
std::string TitleCase(std::string text) {
  // Bytes from 0x80 up are parts of longer UTF-8 characters and belong to the word, so an accented
  // letter does not split it.
  auto inWord = [](char c) { return IsLower(c) || IsUpper(c) || (c >= '0' && c <= '9') || c == '\'' || c & 0x80; };
  constexpr char toLower = 'a' - 'A';
  for (auto word = text.begin(), end = word; (word = std::find_if(end, text.end(), inWord)) != text.end();) {
    end = std::find_if_not(word, text.end(), inWord);
    // "HP" has no lower-case letter and stays, while "maxHP" becomes "Maxhp".
    if (std::none_of(word, end, IsLower)) continue;
    for (auto at = word; at != end; ++at)
      if (IsUpper(*at)) *at += toLower;
    if (IsLower(*word)) *word -= toLower;
  }
  return text;
}

}  // namespace

namespace TextUtils {

std::string Humanize(const FormatArg& source) {
  std::string text = toText(source);
  std::ranges::replace_if(text, [](char c) { return c == '_' || c == '-'; }, ' ');
  return TitleCase(std::move(text));
}

std::string ProcessID(std::string_view text, bool isPath) {
  std::string id;
  for (size_t at = 0; at < text.size();) {
    const char32_t c = nextCharacter(text, at);
    // One dash for each character replaced, without merging: "a, b" becomes "a--b".
    appendCharacter(id, IsLetterOrDigit(c) || c == '_' || (isPath && c == '/') ? c : U'-');
  }
  return id;
}

std::string ProcessScriptName(std::string text) {
  std::erase(text, ' ');
  return text;
}

// With neither a dot nor a blank, npos + 1 wraps to 0 and the whole text is taken.
std::string ProcessNamespace(std::string text) { return TitleCase(text.substr(text.find_last_of(". ") + 1)); }

}  // namespace TextUtils

std::string OtherTool::SubtractStrings(std::string_view stringA, std::string_view stringB) {
  std::string rest;
  for (size_t at = 0; at < stringA.size();) {
    const size_t begin = at;
    nextCharacter(stringA, at);
    // Compares whole characters, since different ones can share bytes. Order and number do not
    // matter: "banana" without "an" leaves "b".
    if (const auto character = stringA.substr(begin, at - begin); stringB.find(character) == stringB.npos)
      rest += character;
  }
  return rest;
}
