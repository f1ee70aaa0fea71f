// The letters that have been drawn, on their sheets. For text_block.cpp.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/sheets.h"

namespace engine {

// One look of one character. Pixels in quarters, so that sizes and places that nearly agree share a picture.
struct GlyphKey {
  char32_t character = 0;
  bool bold = false;
  uint8_t shift = 0;     // quarters of a pixel to the right of a whole one
  uint16_t size = 0;     // quarters of a pixel
  uint16_t outline = 0;  // on each side, quarters of a pixel; 0: the letter itself

  bool operator==(const GlyphKey&) const = default;
};

struct Glyph {
  SheetPlace place;
  Vec2 min, max;  // from the pen on the base line, in pixels
};

class Glyphs {
 public:
  // Draws it now if it has not been drawn yet.
  static const Glyph& get(const GlyphKey& key);
  // Draws these in the background, from the end of this frame on; true when all are there.
  static bool prepare(std::span<const GlyphKey> keys);

  // Another one after letters have left the sheets: whoever keeps places asks for them anew.
  static uint32_t generation();
};

}  // namespace engine
