// The game's typeface: how wide characters are and what they look like. FreeType stays behind font.cpp.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// One character as a grey picture, rows from the top.
struct GlyphImage {
  int left = 0, top = 0;  // of its upper left corner, from the pen on the base line, in pixels; top counts upwards
  int width = 0, height = 0;
  std::vector<uint8_t> coverage;
};

class Font {
 public:
  static bool has(char32_t character);  // from the main thread

  // In sizes, never rounded to pixels, so that a layout is the same on every screen. From the main thread.
  static float advance(char32_t character, bool bold);

  // Draws a character `pixels` high, its pen `shift` pixels to the right of a whole one. With an outline it is the
  // shape of the letter grown by so many pixels on all sides. From any thread.
  static void draw(char32_t character, bool bold, float pixels, float shift, float outline, GlyphImage& image);
};

}  // namespace engine
