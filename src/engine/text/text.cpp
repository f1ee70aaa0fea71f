/*
 * Ties a block of letters to a widget's fields and rectangle. Before the block is measured,
 * prepared or drawn it is handed the current text and style, so fields may change at any time and
 * the block itself finds out what is stale. Its scale at rest comes from the preparation before a
 * window opens, or from the canvas at drawing when the window's size has changed.
 */
#include "engine/text/text.h"

#include "engine/assets/resources.h"
#include "engine/draw/window.h"
#include "engine/ui/canvas.h"

namespace engine {
namespace {

// Before a window opens, the letters of its labels are made in the background.
[[maybe_unused]] const int preparing = Resources::beforeShowing([](const Object& tree) {
  const float unit = Canvas::unitOnScreen();
  bool ready = true;
  // No early exit: each text has to ask for its letters in this round, even if one before it is
  // not ready.
  for (Text* text : tree.allBelow<Text>(true)) ready &= text->prepare(unit);
  return ready;
});

}  // namespace

REFLECT(Text) {
  AUTHORED(text, size, bold, align, valign, wrap, margins, lineHeight, outline, outlineWidth, thicken, min, raw,
           gradient);
}

Text::Text() {
  colour = {0x2E / 255.0f, 0x26 / 255.0f, 0x22 / 255.0f, 1};
  min = 24;  // smaller ones can hardly be read on a phone
}

Area Text::room() const {
  Area own = rect().area();
  return {own.min + Vec2{margins.left, margins.bottom}, own.max - Vec2{margins.right, margins.top}};
}

TextBlock& Text::block() {
  block_.set(text, *this);
  Area at = room();
  // Scrolling shifts the room but keeps its size, so the lines need not be broken again.
  block_.layOut({at.min - Vec2{moved, 0}, at.max - Vec2{moved, 0}});
  return block_;
}

bool Text::prepare(float pixelsPerUnit) {
  block_.set(text, *this);
  block_.setRest(pixelsPerUnit);
  return block_.prepare();
}

void Text::draw(Batch& batch, const Affine& to, const Paint& paint) {
  if (text.empty()) return;
  if (screen_ != Window::size()) findRest();
  Area all = rect().area(), seen = room();
  // Clipped to the room at the sides only; above and below, the whole rectangle stays open.
  if (slot) batch.pushClip(to.bounds({{seen.min.x, all.min.y}, {seen.max.x, all.max.y}}));
  block().draw(batch, to, colour, material ? Paint{paint.color, paint.dark, material} : paint);
  if (slot) batch.popClip();
}

// The canvas does not take part in what windows do when they open.
void Text::findRest() {
  screen_ = Window::size();
  const Canvas* canvas = rect().canvas();
  if (!canvas) return;
  Vec2 unit = canvas->object().world().y;
  // The difference of two points drops the canvas's offset and leaves the pixels per unit.
  block_.setRest((canvas->toScreen(unit) - canvas->toScreen({0, 0})).length());
}

float Text::neededWidth() {
  block_.set(text, *this);
  return block_.preferredWidth() + margins.left + margins.right;
}

float Text::neededHeight(float width) {
  block_.set(text, *this);
  return block_.preferredHeight(width - margins.left - margins.right) + margins.top + margins.bottom;
}

uint32_t Text::needNumber() {
  // Set first, so that a field changed since the last call already raises the number.
  block_.set(text, *this);
  return block_.changes();
}

}  // namespace engine
