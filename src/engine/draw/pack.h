// How the packer lays pictures down and the store finds them again.
//
// pictures.txt: a line for each texture, then one for each picture; all numbers are pixels, y grows downwards.
//   WIDTH HEIGHT OFFSET BYTES                                     place in pictures.pack: zstd of premultiplied RGBA
//   NAME width height pivotX pivotY perUnit frames left top right bottom texture x y cutX cutY cutWidth cutHeight
// Margins of -1: not sliced. The cut is the part that holds any colour; only that lies on the texture, at x y.
#pragma once

namespace engine {

constexpr int sheetSize = 1024;  // pixels of each side
// Pictures repeat their border this far, and their room begins and ends at multiples of twice that: they keep to
// themselves down to a quarter of their size.
constexpr int sheetBorder = 2;
constexpr int sheetLevels = 3;  // full size, half, quarter

constexpr int roomFor(int pixels) { return (pixels + 2 * sheetBorder + 3) / 4 * 4; }

}  // namespace engine
