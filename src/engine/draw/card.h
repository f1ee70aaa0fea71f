// The graphics card, for the drawing code only. Its source is the one place that speaks OpenGL.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/sheets.h"

namespace engine {

class Batch;

class Card {
 public:
  // Makes the context on the first call; false when there is none to be had. Everything else needs an open card, except
  // for taking sheets, which tests without any picture do too.
  static bool open();
  // Everything on the card is gone with its context: whoever keeps sheets, textures or frames drops them now and makes
  // them again when they are next needed.
  static int whenLost(std::function<void()> drop);

  // Pictures are fetched ahead only for frames that somebody will see, or that a tool measures as if.
  static bool watched();
  static void watchUnseen();
  // The frames in which the world was last collected, and its ground last drawn to be kept. What they showed stays on the
  // card while the one rests below a page and the other below the sect: both come back in a single frame.
  static inline int64_t worldShown = -1, groundKept = -1;

  // Texture 0 is the array of sheets, the others have one layer. The array never changes its size: its first layers are
  // for the library's pictures, the others for sheet writers.
  static constexpr int pictureSheets = 16, sheets = pictureSheets + SheetWriter::sharedSheets;
  static std::optional<int> takeSheet();  // a writer's
  static void returnSheet(int layer);
  static int makeTexture(IntVec2 size, int levels);
  static void dropTexture(int texture);
  // Top row first; rows of the source are `stride` pixels apart.
  static void upload(int texture, int layer, int level, IntVec2 at, IntVec2 size, const Pixel* pixels, int stride);
  static size_t bytes();  // of all textures, free sheets included
  static constexpr size_t bytesOf(IntVec2 size) { return static_cast<size_t>(size.x) * size.y * 21 / 4; }

  // Something to draw into, showing its texture. Frame 0 is the window.
  struct Frame {
    unsigned frame = 0, stencil = 0;
    int texture = -1;
    IntVec2 size;
  };
  static Frame makeFrame(IntVec2 size);
  static void dropFrame(const Frame& frame);
  static void draw(Batch& batch, const Frame& frame, const Color& background);
  static std::vector<Pixel> read(const Frame& frame);  // top row first

 private:
  class Pass;

  static void makeObjects();
  static void renew();
};

}  // namespace engine
