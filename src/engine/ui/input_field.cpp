/*
 * Keeps what the player writes in value_ and shows it through a Text. Events come in by type(),
 * which hands letters, pastes and deletions on to replaceMarked(); there the limits are applied,
 * the caret moves and textChanged is told, while set() works in silence. What an input method is
 * still putting together stays apart in composition_, and show() mixes it in at the caret.
 * arrange() marks towards the finger before it scrolls, so the caret comes into view in the same
 * call.
 */
#include "engine/ui/input_field.h"

#include "engine/base/text.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/run/time.h"
#include "engine/text/font.h"
#include "engine/text/text.h"

namespace engine {
namespace {

constexpr float caretWidth = 3, blinkSeconds = 0.55f;
constexpr Color markColour{0.18f, 0.45f, 0.39f, 0.3f};

bool held(std::string_view left, std::string_view right) { return Input::held(left) || Input::held(right); }

// Counts characters, not bytes, so none is torn: of "aéb" two characters are three bytes. The
// result looks into the text given and must not outlive it.
std::string_view cut(std::string_view text, size_t characters) {
  size_t at = 0;
  while (at < text.size() && characters-- > 0) nextCharacter(text, at);
  return text.substr(0, at);
}

// Without what the typeface would show as an empty box or not at all. The blanks of web pages become plain ones.
std::string readable(std::string_view typed, bool lines) {
  std::string shown;
  for (size_t at = 0; at < typed.size();) {
    char32_t c = nextCharacter(typed, at);
    if (c == 0xA0 || (c >= 0x2000 && c <= 0x200A)) c = ' ';
    if (c == '\n' ? lines : Font::has(c) && Font::advance(c, true) > 0) appendCharacter(shown, c);
  }
  return shown;
}

}  // namespace

REFLECT(InputField) { AUTHORED(text, hint, limit, lines, changed, ended); }

void InputField::onFieldsRead() {
  Control::onFieldsRead();
  bindCalls(textChanged, changed);
  bindCalls(editEnded, ended);
}

void InputField::onWake() {
  if (!text) return;
  text->raw = true;  // what players type is no markup
  if (lines <= 1) {
    text->wrap = false;
    text->slot = true;
    text->min = 0;
  }
  // A value that set() has given before waking wins over the text that stands in the widget.
  if (value_.empty()) value_ = text->text;
  show();
}

void InputField::onDisable() {
  if (editing()) EventSystem::select(nullptr);
  Control::onDisable();
}

bool InputField::editing() const { return EventSystem::selected() == this; }

void InputField::set(std::string_view value) {
  value_ = limit > 0 ? cut(value, static_cast<size_t>(limit)) : value;
  caret_ = anchor_ = value_.size();
  composition_.clear();
  show();
}

void InputField::show() {
  if (text)
    text->text = composition_.empty() ? value_ : value_.substr(0, caret_) + composition_ + value_.substr(caret_);
  if (hint) hint->object().setActive(value_.empty() && composition_.empty());
}

void InputField::onSelect(bool selected) {
  // What an input method has put together stands in the field: whoever goes on to a button means it.
  if (!selected && !composition_.empty()) type({.kind = InputEvent::Kind::Text, .text = composition_});
  composition_.clear();
  marking_ = false;
  if (selected) {
    anchor_ = 0;  // what is typed first takes the place of what stood there
    caret_ = value_.size();
    touched_ = Time::unscaled();
    arrange();
  } else {
    Window::stopText();
    // Forgotten, so that the next editing calls startText() again even if the field has not moved
    // since.
    besideMethod_ = {};
    show();
    editEnded(value_);
  }
}

void InputField::arrange() {
  if (marking_ && editing() && composition_.empty()) markToFinger();
  if (text && text->slot) keepCaretInView();
  if (!editing()) return;
  // The input method stands beside the field, wherever that has moved.
  Area own = rect().area(), area{rect().toScreen(own.min), rect().toScreen(own.max)};
  if (std::exchange(besideMethod_, area) != area) Window::startText(area);
}

// ---- writing ------------------------------------------------------------------------------------------------------

size_t InputField::before(size_t at) const {
  // From byte 3 of "aé" it steps to 2, a later byte, and on to 1, where the é begins. At 0 it
  // stays.
  if (at > 0) --at;
  while (at > 0 && (value_[at] & 0xC0) == 0x80) --at;  // the later bytes of a character
  return at;
}
size_t InputField::after(size_t at) const {
  if (at < value_.size()) nextCharacter(value_, at);
  return at;
}

// The bytes between anchor_ and caret_ are marked; without `marking` both fall together. touched_
// starts the blinking anew and also sets the pace of markToFinger().
void InputField::moveCaret(size_t to, bool marking) {
  caret_ = to;
  if (!marking) anchor_ = to;
  touched_ = Time::unscaled();
}

// With nothing marked it just inserts, with an empty `by` it just deletes. At a limit of 5, with
// "ell" marked in "hello", "ho" remains, so of "abcd" three characters go in: "habco".
void InputField::replaceMarked(std::string_view by) {
  size_t from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
  std::string rest = value_.substr(0, from) + value_.substr(to);
  // The rest may already be longer than the limit, since onWake() takes its text uncut; a number
  // below zero would become a huge one in the cast.
  if (limit > 0)
    by = cut(by, static_cast<size_t>(std::max<int64_t>(0, limit - static_cast<int64_t>(characterCount(rest)))));
  const auto with = [&] { return rest.substr(0, from) + std::string(by) + rest.substr(from); };
  std::string next = with();
  // Drops characters from the end until fits() agrees. With nothing to insert it is not asked, so
  // deleting goes through.
  for (; fits && !by.empty() && !fits(next); next = with()) by = cut(by, characterCount(by) - 1);
  moveCaret(from + by.size(), false);
  bool changes = next != value_;
  value_ = std::move(next);
  show();
  if (changes) textChanged(value_);
}

void InputField::type(const InputEvent& event) {
  if (!usable()) return;
  switch (event.kind) {
    case InputEvent::Kind::Text:
      composition_.clear();
      return replaceMarked(readable(event.text, lines > 1));
    case InputEvent::Kind::Composition:
      // show() puts the composition at the caret, so what is marked has to go first, as with typed
      // letters.
      if (!event.text.empty() && caret_ != anchor_) replaceMarked({});
      composition_ = event.text;
      return show();
    case InputEvent::Kind::KeyDown:
      // While an input method is at work the keys are its own.
      if (composition_.empty()) key(event.text);
      return;
    default:
      return;
  }
}

void InputField::key(const std::string& name) {
  bool marking = held("Left Shift", "Right Shift"), command = held("Left Ctrl", "Right Ctrl");
  size_t from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
  if (name == "Left") return moveCaret(from != to && !marking ? from : before(caret_), marking);
  if (name == "Right") return moveCaret(from != to && !marking ? to : after(caret_), marking);
  if (name == "Home") return moveCaret(0, marking);
  if (name == "End") return moveCaret(value_.size(), marking);
  if (name == "Backspace" || name == "Delete") {
    // With nothing marked, the neighbouring character is marked and then deleted. Where there is
    // no neighbour nothing changes, and textChanged stays silent.
    if (from == to) anchor_ = name == "Delete" ? after(caret_) : before(caret_);
    return replaceMarked({});
  }
  if (name == "Return" || name == "Keypad Enter") return lines > 1 ? replaceMarked("\n") : EventSystem::select(nullptr);
  if (name == "Escape" || name == "Back") return EventSystem::select(nullptr);
  if (!command) return;
  if (name == "A") {
    anchor_ = 0;
    caret_ = value_.size();
  }
  if ((name == "C" || name == "X") && from != to) Window::setClipboard(value_.substr(from, to - from));
  if (name == "X" && from != to) replaceMarked({});
  // By way of type(), so that pasted text loses what the typeface cannot show and, in a single
  // line, its line breaks.
  if (name == "V") type({.kind = InputEvent::Kind::Text, .text = Window::clipboard()});
}

// ---- under the finger ---------------------------------------------------------------------------------------------

size_t InputField::place(Vec2 screen) const {
  if (!text || value_.empty()) return 0;
  Vec2 at = text->rect().fromScreen(screen);
  Area room = text->room();
  // Beyond an edge of the slot the letter at that edge is meant, not one scrolled out of sight.
  if (text->slot) at.x = std::clamp(at.x, room.min.x, std::max(room.min.x, room.max.x));
  return std::min(value_.size(), text->block().byteAt(at));
}

// The letters of an input method at work are not the value's: no finger moves the caret among them.
void InputField::onPress(const Pointer& pointer) {
  if (editing() && composition_.empty()) moveCaret(place(pointer.position), false);
}
void InputField::onDrag(const Pointer& pointer) {
  finger_ = pointer.position;
  marking_ = true;
}

// Beyond the end of a slot the letters come running towards the finger.
void InputField::markToFinger() {
  constexpr double pace = 0.05;
  size_t to = place(finger_);
  if (text && text->slot) {
    float x = text->rect().fromScreen(finger_).x;
    Area room = text->room();
    bool right = x > room.max.x, left = x < room.min.x;
    // One step in 0.05 seconds, as moveCaret() starts the wait again. place() stops at the edge,
    // where the caret may already stand; going at least one character further keeps the text
    // running.
    if ((left || right) && Time::unscaled() - touched_ < pace) return;
    if (left) to = std::min(to, before(caret_));
    if (right) to = std::max(to, after(caret_));
  }
  if (to != caret_) moveCaret(to, true);
}

// A text longer than its slot fills it to both ends; left alone it shows its beginning.
void InputField::keepCaretInView() {
  const TextBlock& block = text->block();
  Area room = text->room();
  float before = text->moved, begin = block.caret(0).x + before;
  float end = block.caret(std::string::npos).x + before + caretWidth;
  float moved = 0;
  if (end - begin > room.size().x) {
    float caret = editing() ? block.caret(caret_ + composition_.size()).x + before : begin;
    float least = caret + caretWidth - room.max.x;
    // The shift changes no more than the caret needs: in a slot from 0 to 100, with the caret at
    // 180 and 3 wide, a shift of 0 becomes 83. While the caret is in sight it stays.
    moved = std::clamp(before, least, std::max(least, caret - room.min.x));
    moved = std::clamp(moved, begin - room.min.x, end - room.max.x);
  }
  text->moved = moved;
}
void InputField::onClick(const Pointer&) {
  if (usable()) EventSystem::select(this);
}

// ---- caret --------------------------------------------------------------------------------------------------------

void InputField::draw(Batch& batch, const Affine& to, const Paint& paint) {
  if (!text || !editing()) return;
  // Out of the text's own coordinates, in which the block gives its places, into the field's and
  // then to pixels.
  Affine letters = to * object().world().inverse() * text->object().world();
  TextBlock& block = text->block();
  float height = block.letterSize();
  auto colour = [&](Color own) {
    Paint tinted = paint;
    tinted.color = paint.color * own;
    return tinted;
  };
  // From one character to another, so high; lines in between are full ones.
  const auto fill = [&](size_t first, size_t last, float high, const Paint& with) {
    Vec2 from = block.caret(first), end = block.caret(last);
    float left = text->room().min.x, right = text->room().max.x, line = height * 1.2f;
    if (text->slot) {
      from.x = std::max(from.x, left);
      end.x = std::min(end.x, right);
    }
    // With lines of 24, from 60 down to 12, it fills at 60, 36 and 12: the first begins at `from`,
    // the last stops at `end`. Half a line of tolerance absorbs a slightly different spacing.
    for (float y = from.y; y > end.y - line / 2; y -= line)
      batch.picture(nullptr, letters,
                    {{y == from.y ? from.x : left, y}, {y < end.y + line / 2 ? end.x : right, y + high}}, with);
  };
  if (caret_ != anchor_) fill(std::min(caret_, anchor_), std::max(caret_, anchor_), height, colour(markColour));
  if (!composition_.empty()) fill(caret_, caret_ + composition_.size(), caretWidth, colour(text->colour));
  double since = Time::unscaled() - touched_;
  // Shown for 0.55 seconds, then hidden for as long. The caret comes last because this leaves the
  // function.
  if (std::fmod(since, 2 * blinkSeconds) > blinkSeconds) return;
  Vec2 at = block.caret(caret_ + composition_.size());
  batch.picture(nullptr, letters, {at, at + Vec2{caretWidth, height}}, colour(text->colour));
}

}  // namespace engine
