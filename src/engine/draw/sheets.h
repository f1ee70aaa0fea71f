// The sheets: equal textures that are layers of one array, so that pictures, figures and letters share a batch. The
// library's pictures find room there as they come; what is made at run time gets it from a SheetWriter.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// Where pixels lie on the graphics card. The numbers are of the whole picture, 0 to 1; min belongs to its lower left.
struct SheetPlace {
  int texture = -1;  // -1: not there, nothing is drawn; 0: the sheets; else a texture of its own
  int layer = 0;
  Vec2 min, max;

  bool operator==(const SheetPlace&) const = default;
};

// Red, green, blue, alpha, a byte each; colours are multiplied by alpha.
using Pixel = uint32_t;

// Puts small pictures on sheets as they come. Works without a display: the card gets them when the next frame is drawn.
// Main thread only. What it wrote is gone when the card loses its context: clear it then (Card::whenLost) and add anew.
//
//   SheetWriter letters;
//   glyph.place = letters.add({w, h}, pixels);         // top row first
//   batch.place(glyph.place, to, where, paint);
class SheetWriter {
 public:
  static constexpr int sharedSheets = 6;  // kept for all writers together; each one beyond costs calls of its own

  SheetWriter();
  ~SheetWriter();
  SheetWriter(const SheetWriter&) = delete;

  // Neighbours never shine through at its edges. Up to 1000 pixels wide and high.
  SheetPlace add(IntVec2 size, const Pixel* pixels);
  int sheets() const;  // how many it fills; each takes 5 MB
  void clear();        // gives them back: no place from before may be drawn any more

 private:
  friend class Card;
  static void uploadAll();

  struct Page;
  std::vector<std::unique_ptr<Page>> pages_;
};

}  // namespace engine
