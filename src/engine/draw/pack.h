// How the packer lays pictures down and the store finds them again.
//
// pictures.pack holds each picture by itself: zstd of premultiplied RGBA, its cut with the border around it.
// pictures.txt has a line for each: its name, then the numbers of a PackedPicture.
#pragma once

namespace engine {

constexpr int sheetSize = 1024;  // pixels of each side
// Pictures repeat their border this far, and their room begins and ends at multiples of twice that: they keep to
// themselves down to a quarter of their size.
constexpr int sheetBorder = 2;
constexpr int sheetLevels = 3;  // full size, half, quarter

constexpr int roomFor(int pixels) { return (pixels + 2 * sheetBorder + 3) / 4 * 4; }

// In pixels from the upper left of the picture.
struct PackedPicture {
  struct Box {
    int x = 0, y = 0, width = 0, height = 0;
  };
  struct Point {
    static constexpr int perPixel = 16;
    int x = 0, y = 0;
  };
  static constexpr int mostCorners = 8;

  int width = 0, height = 0, pivotX = 0, pivotY = 0, perUnit = 160, frames = 1;
  int left = -1, top = -1, right = -1, bottom = -1;  // margins; -1: not sliced
  int offset = 0, bytes = 0;                         // in the pack
  Box cut;                                           // holds all colour; no more than that is stored
  Box solid;                                         // nothing shines through it, at any size
  int plain = -1;                                    // blue, green, red, if all its opaque pixels have one colour
  int corners = 0;
  Point outline[mostCorners];  // convex, within the cut and around all colour
};
constexpr int packedNumbers = sizeof(PackedPicture) / sizeof(int);

}  // namespace engine
