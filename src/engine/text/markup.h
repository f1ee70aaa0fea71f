// A text with its tags, turned into single letters. For text_block.cpp; the tags are explained in text_block.h.
#pragma once

#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

class Picture;

struct Letter {
  char32_t character = 0;
  uint32_t byte = 0;  // where it stands in the text
  float scale = 1;    // its size and its width, in sizes of the text
  float advance = 0;
  bool bold = false;
  bool coloured = false;  // by a tag; else it has the text's colour
  Color colour;
  const Picture* picture = nullptr;  // stands in the line instead of a character
  float x = 0, y = 0;                // its pen on the base line, once it has a place

  bool seen() const { return picture || (advance > 0 && character != ' ' && character != 0x3000 && character != 0xA0); }
};

void readLetters(std::string_view text, bool bold, bool raw, std::vector<Letter>& letters);

}  // namespace engine
