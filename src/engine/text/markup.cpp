/*
 * Flattens a string into letters that each carry their own advance, weight, scale and colour, so
 * that layout needs to know nothing of tags. readLetters walks the text once and offers what
 * stands between "<" and ">" to a Reader. That keeps open tags on stacks and either changes its
 * state, adds a picture as a letter, or refuses; refused tags stay in the text as plain
 * characters. escapeText prepares a string so that its "<" signs are refused.
 */
#include "engine/text/markup.h"

#include <optional>

#include "engine/assets/fields.h"
#include "engine/assets/resources.h"
#include "engine/base/text.h"
#include "engine/draw/picture.h"
#include "engine/text/font.h"
#include "engine/text/text_block.h"

namespace engine {
namespace {

// Invisible; behind a "<" it keeps a tag from being one.
constexpr char32_t wordJoiner = 0x2060;

// Named colours as they look good on paper, not as pure as on the web.
constexpr struct {
  std::string_view name;
  Color colour;
} namedColours[] = {
    {"red", {0.85f, 0.26f, 0.18f, 1}},
    {"green", {0.18f, 0.45f, 0.39f, 1}},
    {"blue", {0.18f, 0.44f, 0.69f, 1}},
    {"yellow", {0.95f, 0.72f, 0.14f, 1}},
    {"orange", {0.91f, 0.52f, 0.16f, 1}},
    {"purple", {0.54f, 0.31f, 0.69f, 1}},
    {"cyan", {0.18f, 0.64f, 0.60f, 1}},
    {"grey", {0.55f, 0.52f, 0.49f, 1}},
    {"white", {1, 1, 1, 1}},
    {"black", {0, 0, 0, 1}},
};

// Names are tried first, then the general form; an empty answer from parseValue counts as success.
std::optional<Color> readColour(std::string_view text) {
  for (const auto& named : namedColours)
    if (text == named.name) return named.colour;
  Color colour;
  return parseValue(valueType<Color>(), &colour, text).empty() ? std::optional(colour) : std::nullopt;
}

// The value behind `key` in a tag, with or without quotes.
std::optional<std::string_view> attribute(std::string_view tag, std::string_view key) {
  // Keys come with their "=": in `sprite name="a b" color=red`, "name=" gives `a b` and "color="
  // gives `red`. Without a closing quote the value runs to the end of the tag.
  size_t at = tag.find(key);
  if (at == tag.npos) return std::nullopt;
  std::string_view value = tag.substr(at + key.size());
  bool quoted = value.starts_with('"');
  if (quoted) value.remove_prefix(1);
  return value.substr(0, value.find(quoted ? '"' : ' '));
}

// Letters without width stay in the list with an advance of 0, so line breaks and joiners keep
// their byte and index but are not drawn.
bool hasWidth(char32_t c) {
  bool control = c < ' ' || c == 0x7F;
  bool invisible =
      (c >= 0x200B && c <= 0x200F) || (c >= 0x2060 && c <= 0x2064) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
  return !control && !invisible;
}

class Reader {
 public:
  Reader(bool bold, std::vector<Letter>& letters) : bold_(bold), letters_(letters) {}

  void add(char32_t character, size_t byte) {
    // A tab becomes a blank before it is measured, as it would otherwise count as a control
    // character without width.
    Letter& letter = next(byte);
    letter.character = character == '\t' ? ' ' : character;
    letter.advance = hasWidth(letter.character) ? Font::advance(letter.character, letter.bold) * letter.scale : 0;
  }

  // What stands between the brackets; false when it is no tag.
  bool tag(std::string_view tag, size_t byte) {
    // value() cannot fail here, as the tag begins with the key. An unreadable colour makes push
    // return false, and the tag shows as text.
    if (tag.starts_with("color=")) return push(colours_, readColour(attribute(tag, "color=").value()));
    if (tag.starts_with("size=")) return push(scales_, size(tag.substr(5)));
    if (tag.starts_with("sprite ")) return sprite(tag, byte);
    if (tag == "/color") return pop(colours_);
    if (tag == "/size") return pop(scales_);
    if (tag == "b")
      ++bolds_;
    else if (tag == "/b" && bolds_ > 0)
      --bolds_;
    else
      return false;
    return true;
  }

 private:
  Letter& next(size_t byte) {
    Letter& letter = letters_.emplace_back();
    letter.byte = static_cast<uint32_t>(byte);
    letter.bold = bold_ || bolds_ > 0;
    letter.coloured = !colours_.empty();
    if (letter.coloured) letter.colour = colours_.back();
    if (!scales_.empty()) letter.scale = scales_.back();
    return letter;
  }

  bool sprite(std::string_view tag, size_t byte) {
    auto name = attribute(tag, "name=");
    const Picture* picture = name ? Resources::load<Picture>(*name) : nullptr;
    if (!picture || picture->size.y <= 0) return false;
    Letter& letter = next(byte);
    letter.picture = picture;
    // One size high, as wide as its proportions ask: 64 by 32 pixels advance by 2 sizes. The
    // height is a divisor, hence the check above.
    letter.advance = letter.scale * picture->size.x / picture->size.y;
    // Coloured even without a colour in the tag, so that the text's own colour does not tint the
    // picture.
    letter.coloured = true;
    letter.colour = readColour(attribute(tag, "color=").value_or("white")).value_or(Color{});
    return true;
  }

  // "80%" of the size around it.
  std::optional<float> size(std::string_view text) const {
    if (!text.ends_with('%')) return std::nullopt;
    auto percent = parseNumber(text.substr(0, text.size() - 1));
    // Written as a negation so that NaN is refused too.
    if (!percent || !(*percent > 0 && *percent <= 1000)) return std::nullopt;
    // Sizes multiply when nested: 50% inside 80% gives 0.4.
    return (scales_.empty() ? 1 : scales_.back()) * static_cast<float>(*percent / 100);
  }

  template <class T>
  static bool push(std::vector<T>& open, const std::optional<T>& value) {
    if (value) open.push_back(*value);
    return value.has_value();
  }
  template <class T>
  static bool pop(std::vector<T>& open) {
    // A closing tag with nothing open is refused and so remains visible.
    if (open.empty()) return false;
    open.pop_back();
    return true;
  }

  bool bold_;
  std::vector<Letter>& letters_;
  std::vector<Color> colours_;
  std::vector<float> scales_;
  int bolds_ = 0;
};

}  // namespace

void readLetters(std::string_view text, bool bold, bool raw, std::vector<Letter>& letters) {
  letters.clear();
  letters.reserve(text.size() / 3);  // as many as it has ideographs
  Reader reader(bold, letters);
  for (size_t at = 0; at < text.size();) {
    if (!raw && text[at] == '<') {
      size_t end = text.find('>', at);
      // After a refusal only the "<" is taken as a character and reading goes on right behind it:
      // in "a<b<b>" the first "<" is shown and the later "<b>" still works.
      if (end != text.npos && reader.tag(text.substr(at + 1, end - at - 1), at)) {
        at = end + 1;
        continue;
      }
    }
    size_t byte = at;
    reader.add(nextCharacter(text, at), byte);
  }
}

// "<b>" becomes "<", joiner, "b>", which no tag matches. The result is longer than what was typed,
// so byte positions in the two differ.
std::string escapeText(std::string_view typed) {
  std::string safe;
  safe.reserve(typed.size());
  for (char c : typed) {
    safe += c;
    if (c == '<') appendCharacter(safe, wordJoiner);
  }
  return safe;
}

}  // namespace engine
