/*
 * Packs small pictures made at run time onto sheets and makes the smaller copies that go with
 * them. SheetWriter::add() writes into the main memory of its last Page and returns the place at
 * once; the card gets the pixels when uploadAll() visits the pages of all writers. Each page
 * remembers the rectangle changed since its last upload, so just that part is sent, level by level
 * through halve().
 */
#include "engine/draw/sheets.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "engine/base/log.h"
#include "engine/draw/card.h"
#include "engine/draw/pack.h"
#include "engine/draw/pixels.h"
#include "engine/run/app.h"
#include "engine/run/task.h"

namespace engine {
namespace {

// Two sums of 16 bits in one number: four bytes are added without meeting.
Pixel mean(Pixel a, Pixel b, Pixel c, Pixel d) {
  // Each sum is at most 4 * 255 + 2 = 1022 and cannot reach the neighbouring byte's 16 bits. The
  // added 2 rounds: 10, 10, 11 and 11 give 44 / 4 = 11.
  constexpr Pixel low = 0x00FF00FF, half = 0x00020002;
  Pixel even = (a & low) + (b & low) + (c & low) + (d & low) + half;
  Pixel odd = (a >> 8 & low) + (b >> 8 & low) + (c >> 8 & low) + (d >> 8 & low) + half;
  return (even >> 2 & low) | (odd >> 2 & low) << 8;
}

// Memory that nobody has touched yet costs more than the letters that go there: the system hands it out in small
// pieces. So the next sheet's is made ready in the background.
using Pixels = std::shared_ptr<Pixel[]>;
constexpr size_t pixelsOfSheet = size_t{sheetSize} * sheetSize;

Pixels& spare() {
  static auto* pixels = new Pixels;
  return *pixels;
}
void prepareSpare() {
  if (spare()) return;
  // spare() has no lock, so the task does not write it but hands the pixels over with post().
  // make_shared sets them to zero, which touches the memory there in the background.
  runInBackground([] { post([pixels = std::make_shared<Pixel[]>(pixelsOfSheet)] { spare() = pixels; }); });
}
[[maybe_unused]] const int prepared = App::service(prepareSpare, nullptr);

Pixels clearPixels() {
  Pixels pixels = std::exchange(spare(), nullptr);
  // Not ready: then at least row by row, not 4 MB at once.
  if (!pixels) pixels.reset(static_cast<Pixel*>(std::calloc(pixelsOfSheet, sizeof(Pixel))), std::free);
  prepareSpare();
  return pixels;
}

}  // namespace

void halve(const Pixel* from, IntVec2 size, int stride, Pixel* to) {
  IntVec2 half = halved(size);
  // With a side of 1 the step is 0 and the same pixel counts twice. With an odd side the last
  // column or row is left out: 5 pixels become 2.
  int nextX = size.x > 1, nextY = size.y > 1 ? stride : 0;
  for (int y = 0; y < half.y; ++y) {
    const Pixel* row = from + static_cast<ptrdiff_t>(y) * 2 * stride;
    for (int x = 0; x < half.x; ++x) {
      const Pixel* four = row + 2 * x;
      *to++ = mean(four[0], four[nextX], four[nextY], four[nextY + nextX]);
    }
  }
}

struct SheetWriter::Page {
  struct Row {
    int y, height, x;
  };
  int texture = 0, layer = 0;
  Pixels pixels = clearPixels();
  std::vector<Row> rows;
  int filled = 0;  // the height of all rows
  bool full = false;
  // What the card does not know yet.
  int left = sheetSize, top = sheetSize, right = 0, bottom = 0;

  Page() {
    if (const auto shared = Card::takeSheet())
      layer = *shared;
    else
      texture = Card::open() ? Card::makeTexture({sheetSize, sheetSize}, sheetLevels) : -1;
    // The list holds bare pointers, so a page must stay where it is; SheetWriter keeps it in a
    // unique_ptr.
    all().push_back(this);
  }
  ~Page() {
    std::erase(all(), this);
    if (texture == 0) Card::returnSheet(layer);
    if (texture > 0) Card::dropTexture(texture);
  }
  static std::vector<Page*>& all() {
    static auto* pages = new std::vector<Page*>;
    return *pages;
  }

  // The lowest row it fits into, if that wastes little; else a new one.
  bool place(int width, int height, IntVec2& at) {
    Row* best = nullptr;
    for (Row& row : rows)
      if (row.height >= height && row.x + width <= sheetSize && (!best || row.height < best->height)) best = &row;
    // A row may be a third higher than needed: for a height of 30, up to 40. Once no new row fits,
    // a more wasteful one is taken after all.
    if ((!best || best->height > height + height / 3) && filled + height <= sheetSize) {
      best = &rows.emplace_back(Row{filled, height, 0});
      filled += height;
    }
    if (!best) return false;
    at = {best->x, best->y};
    best->x += width;
    left = std::min(left, at.x);
    top = std::min(top, at.y);
    right = std::max(right, at.x + width);
    bottom = std::max(bottom, at.y + height);
    return true;
  }

  void upload() {
    if (left >= right) return;
    IntVec2 at{left, top}, size{right - left, bottom - top};
    const Pixel* from = &pixels[static_cast<size_t>(top) * sheetSize + left];
    int stride = sheetSize;
    static std::vector<Pixel> smaller[sheetLevels];
    for (int level = 0;; ++level) {
      Card::upload(texture, layer, level, at, size, from, stride);
      if (level == sheetLevels - 1) break;
      // The buffers are kept between calls. Each level is made from the one before, and its rows
      // follow each other without a gap, so the stride becomes its width.
      smaller[level].resize(static_cast<size_t>(size.x / 2) * (size.y / 2));
      halve(from, size, stride, smaller[level].data());
      at = at / 2;
      size = size / 2;
      from = smaller[level].data();
      stride = size.x;
    }
    // An empty rectangle: the next min and max in place() start afresh from it.
    left = top = sheetSize;
    right = bottom = 0;
    // add() writes into the last page alone, so a full one needs its pixels no longer.
    if (full) pixels.reset();
  }
};

SheetWriter::SheetWriter() = default;
SheetWriter::~SheetWriter() = default;

SheetPlace SheetWriter::add(IntVec2 size, const Pixel* pixels) {
  int width = roomFor(size.x), height = roomFor(size.y);
  if (size.x <= 0 || size.y <= 0 || width > sheetSize || height > sheetSize) {
    logError("{0} x {1} pixels do not fit on a sheet", size.x, size.y);
    return {};
  }
  IntVec2 at;
  if (pages_.empty() || !pages_.back()->place(width, height, at)) {
    // Earlier pages are not tried again. The new page has room for certain, as the size was
    // checked above.
    if (!pages_.empty()) pages_.back()->full = true;
    pages_.push_back(std::make_unique<Page>());
    pages_.back()->place(width, height, at);
  }
  Page& page = *pages_.back();
  for (int y = 0; y < height; ++y) {
    // Clamping repeats the first and last row in the border, and the fills below do the same for
    // the columns, so that blending at an edge meets the picture's own colours.
    const Pixel* row = pixels + static_cast<ptrdiff_t>(std::clamp(y - sheetBorder, 0, size.y - 1)) * size.x;
    Pixel* out = &page.pixels[static_cast<size_t>(at.y + y) * sheetSize + at.x];
    std::fill_n(out, sheetBorder, row[0]);
    std::memcpy(out + sheetBorder, row, static_cast<size_t>(size.x) * sizeof(Pixel));
    std::fill(out + sheetBorder + size.x, out + width, row[size.x - 1]);
  }
  constexpr float unit = 1.0f / sheetSize;
  Vec2 corner{static_cast<float>(at.x + sheetBorder) * unit, static_cast<float>(at.y + sheetBorder) * unit};
  Vec2 extent{static_cast<float>(size.x) * unit, static_cast<float>(size.y) * unit};
  // min is the lower left, and rows run downwards on the sheet, so it gets the larger y.
  return {page.texture, page.layer, {corner.x, corner.y + extent.y}, {corner.x + extent.x, corner.y}};
}

int SheetWriter::sheets() const { return static_cast<int>(pages_.size()); }
void SheetWriter::clear() { pages_.clear(); }

void SheetWriter::uploadAll() {
  for (Page* page : Page::all()) page->upload();
}

}  // namespace engine
