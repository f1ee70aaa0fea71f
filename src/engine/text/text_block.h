// A piece of text as it stands on the screen: tags read, lines broken, letters placed and drawn. Whoever shows text
// owns one: labels, floating numbers, input fields.
//
//   TextBlock block;
//   block.set("灵木 <color=#D46E3F>x3</color>", {.size = 34, .align = Align::center});
//   block.layOut({{0, 0}, {300, 80}});
//   block.draw(batch, toPixels, ink, {});
//
// All calls are cheap when nothing has changed, so they may be made every frame. Lengths are the owner's units, y up;
// letters are made at the pixel size in which they appear.
//
// Tags: <color=#RRGGBB>, <color=#RRGGBBAA>, <color=name>, <size=80%>, <b>, <sprite name="…" color=#…>, nested as you
// like. Anything else in angle brackets shows as typed.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/reflect/enumeration.h"

namespace engine {

class Batch;
struct Paint;

ENUM(Align, left, center, right)
ENUM(VerticalAlign, top, middle, bottom)

struct TextStyle {
  float size = 32;
  bool bold = true;
  Align align = Align::left;
  VerticalAlign valign = VerticalAlign::middle;
  bool wrap = true;
  bool raw = false;      // tags show as typed
  float lineHeight = 1;  // a line is 1.2 sizes high, times this
  float min = 0;         // letters shrink to this size until all fits; 0: they never do
  Color outline{0, 0, 0, 0};
  float outlineWidth = 0.1f;  // on each side, in sizes
  float thicken = 0;          // the strokes themselves, likewise
  // Times the colour, over each letter: upper, lower; or upper left, right, lower left, right.
  std::vector<Color> gradient;

  bool operator==(const TextStyle&) const = default;
};

class TextBlock {
 public:
  TextBlock();
  ~TextBlock();
  TextBlock(TextBlock&&) noexcept;
  TextBlock& operator=(TextBlock&&) noexcept;

  void set(std::string_view text, const TextStyle& style);
  uint32_t changes() const;  // another number after each set() that changed anything

  // What the text needs at its full size: without any wrapping, and when wrapped to a width.
  float preferredWidth() const;
  float preferredHeight(float width) const;

  // Breaks the lines, shrinks the letters if need be, and gives them their places in this rectangle.
  void layOut(const Area& room);
  bool fits() const;         // false when even the smallest letters leave the rectangle
  float letterSize() const;  // once they have shrunk

  // The pixels of one unit while nothing zooms. Letters are made for it even if they first appear in a window that is
  // still growing. Without it the first drawing decides.
  void setRest(float pixelsPerUnit);
  // Makes the letters for that size ahead of the first drawing, in the background. True once they are there.
  bool prepare();
  // `to` leads from the owner's coordinates to pixels. The paint multiplies everything, the colour what no tag colours.
  void draw(Batch& batch, const Affine& to, Color colour, const Paint& paint);

  // Single characters for effects, counted from 0; tags do not count. A new text shows all of them, none lifted.
  size_t characterCount() const;
  void showOnly(size_t characters);           // from the beginning
  void lift(size_t character, float height);  // shifts one of them up
  // The corners of one as it was laid out, clockwise from the lower left; none for blanks. It can be drawn in any other
  // parallelogram.
  std::optional<std::array<Vec2, 4>> quad(size_t character) const;
  void setQuad(size_t character, const std::array<Vec2, 4>& corners);

  // For input fields: the lower end of the caret before the byte of this index, and the index nearest to a point.
  Vec2 caret(size_t byte) const;
  size_t byteAt(Vec2 point) const;

 private:
  struct Layout;
  std::unique_ptr<Layout> layout_;
};

// A text typed by a player inside a tagged text: shows exactly as typed.
std::string escapeText(std::string_view typed);

}  // namespace engine
