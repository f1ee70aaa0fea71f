// Makes the drawn pictures ready for the game: pack LIST FOLDER OUT
//
// LIST has a line for each picture below FOLDER, as in the index.txt of art/build.py. Writes OUT/pictures.txt and OUT/pictures.pack, as
// engine/draw/pack.h describes them.
#include <png.h>
#include <zstd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <string>
#include <thread>
#include <vector>

#include "engine/draw/pack.h"

using namespace engine;

namespace {

using Box = PackedPicture::Box;

struct Picture : PackedPicture {
  std::string name;
  std::vector<char> packed;
};

struct Pixels {
  int width, height;
  std::vector<uint32_t> all;  // premultiplied

  // Beyond the edge the edge goes on.
  uint32_t at(int x, int y) const {
    return all[static_cast<size_t>(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)];
  }
  uint32_t alpha(int x, int y) const { return at(x, y) >> 24; }
};

[[noreturn]] void fail(const std::string& why) {
  std::fprintf(stderr, "pack: %s\n", why.c_str());
  std::exit(1);
}

template <class List, class Work>
void onAllCores(List& list, Work work) {
  // Hands out the index of the element to work on next. Each goes to one thread, so work may
  // change its own element without a lock, but not the list or other elements.
  std::atomic<size_t> next = 0;
  std::vector<std::thread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
    threads.emplace_back([&] {
      for (size_t n; (n = next++) < list.size();) work(list[n]);
    });
  for (std::thread& thread : threads) thread.join();
}

std::vector<Picture> readList(const std::string& file) {
  std::ifstream in(file);
  if (!in) fail("cannot read " + file);
  std::vector<Picture> all;
  for (std::string line; std::getline(in, line);) {
    std::istringstream words(line);
    Picture p;
    words >> p.name >> p.width >> p.height >> p.pivotX >> p.pivotY;
    if (!words) fail("not a picture: " + line);
    for (std::string fact; words >> fact;) {
      if (fact == "unit")
        words >> p.perUnit;
      else if (fact == "frames")
        words >> p.frames;
      else if (fact == "slice")
        words >> p.left >> p.top >> p.right >> p.bottom;
      else
        fail("unknown fact '" + fact + "': " + line);
      if (!words) fail("a number is missing: " + line);
    }
    all.push_back(std::move(p));
  }
  return all;
}

// Rounds to the nearest: 200 at alpha 128 is (25600 + 127) / 255 = 100. Alpha 0 makes the whole
// pixel 0. Alpha ends up in the highest byte, where Pixels::alpha looks for it.
uint32_t premultiplied(const uint8_t* p) {
  uint32_t a = p[3];
  auto times = [a](uint32_t v) { return (v * a + 127) / 255; };
  return times(p[0]) | times(p[1]) << 8 | times(p[2]) << 16 | a << 24;
}

Pixels load(const std::string& file) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_file(&png, file.c_str())) fail(file + ": " + png.message);
  // To be set between the two reads: it tells libpng what to convert to, and PNG_IMAGE_SIZE counts
  // with it.
  png.format = PNG_FORMAT_RGBA;
  std::vector<uint8_t> straight(PNG_IMAGE_SIZE(png));
  if (!png_image_finish_read(&png, nullptr, straight.data(), 0, nullptr)) fail(file + ": " + png.message);
  Pixels pixels{static_cast<int>(png.width), static_cast<int>(png.height), {}};
  for (size_t i = 0; i < straight.size(); i += 4) pixels.all.push_back(premultiplied(&straight[i]));
  return pixels;
}

Box cutOf(const Pixels& pixels) {
  // right and bottom lie just past the colour: columns 10 to 19 give 10 and 20, and with the clear
  // pixel 9 and 21.
  int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
  for (int y = 0; y < pixels.height; ++y)
    for (int x = 0; x < pixels.width; ++x)
      if (pixels.alpha(x, y))
        left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = y + 1;
  // Without any colour, left is still the width and right 0. The pixel at the top left then stands
  // in.
  if (left >= right) left = top = 0, right = bottom = 1;
  // One clear pixel stays around it, so that its edge fades as it was drawn.
  left = std::max(0, left - 1), top = std::max(0, top - 1);
  right = std::min(pixels.width, right + 1), bottom = std::min(pixels.height, bottom + 1);
  return {left, top, right - left, bottom - top};
}

// The largest opaque rectangle: row by row, the largest one under the heights of the opaque columns that end there.
Box largestOpaque(const Pixels& pixels) {
  Box best;
  // heights counts the opaque pixels of a column that end at row y. The extra element stays 0,
  // which empties rising at the end of each row.
  std::vector<int> heights(static_cast<size_t>(pixels.width) + 1), rising;
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) heights[x] = pixels.alpha(x, y) == 255 ? heights[x] + 1 : 0;
    rising.clear();
    // rising holds columns whose heights grow from left to right. A column leaves when one that is
    // no higher comes at x; its rectangle starts behind the column that is then last in rising.
    // With heights 2 3 3 1, column 2 leaves at x = 3 with left = 1: area 2 * 3 = 6.
    for (int x = 0; x <= pixels.width; rising.push_back(x++))
      while (!rising.empty() && heights[rising.back()] >= heights[x]) {
        const int height = heights[rising.back()];
        rising.pop_back();
        const int left = rising.empty() ? 0 : rising.back() + 1;
        if ((x - left) * height > best.width * best.height) best = {left, y + 1 - height, x - left, height};
      }
  }
  return best;
}

Box solidOf(const Pixels& pixels) {
  constexpr int blur = 6;  // how far a clear pixel reaches in the smallest copy
  const Box box = largestOpaque(pixels);
  // A side on the picture's own edge stays, for the edge goes on beyond it. Otherwise a box from
  // 10 to 60 shrinks to 16 to 54, and nothing is left of one 12 wide.
  auto inwards = [](int edge, int end, int by) { return edge == end ? edge : edge + by; };
  const int left = inwards(box.x, 0, blur), right = inwards(box.x + box.width, pixels.width, -blur);
  const int top = inwards(box.y, 0, blur), bottom = inwards(box.y + box.height, pixels.height, -blur);
  return left < right && top < bottom ? Box{left, top, right - left, bottom - top} : Box{};
}

struct Point {
  double x, y;
  Point operator-(Point o) const { return {x - o.x, y - o.y}; }
  auto operator<=>(const Point&) const = default;
};
using Polygon = std::vector<Point>;

double cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }

Polygon hullOf(std::vector<Point> points) {
  // Walked once forwards and once backwards, the sorted points give one side of the hull each
  // time. Points where the hull would bend back or go straight on drop out, so all corners turn
  // the same way, which cheapestShortcut builds on.
  std::sort(points.begin(), points.end());
  Polygon hull;
  for (int half = 0; half < 2; ++half, std::ranges::reverse(points)) {
    const size_t start = hull.size();
    for (Point point : points) {
      while (hull.size() >= start + 2 && cross(hull.back() - hull.end()[-2], point - hull.back()) <= 0) hull.pop_back();
      hull.push_back(point);
    }
    hull.pop_back();  // the other half begins with it
  }
  return hull;
}

// Both ends of the colour in each row, with a pixel of air for the edge to fade in.
std::vector<Point> rowEnds(const Pixels& pixels, const Box& cut) {
  std::vector<Point> ends;
  for (int y = cut.y; y < cut.y + cut.height; ++y) {
    int left = cut.x, right = cut.x + cut.width;
    while (left < right && !pixels.alpha(left, y)) ++left;
    while (left < right && !pixels.alpha(right - 1, y)) --right;
    if (left == right) continue;
    // Row 5 with colour in columns 10 to 19 gives x = 9 and 21 and y = 4 and 7, but nothing beyond
    // the cut.
    for (double x : {std::max(cut.x, left - 1), std::min(cut.x + cut.width, right + 1)})
      for (double edge : {std::max(cut.y, y - 1), std::min(cut.y + cut.height, y + 2)}) ends.push_back({x, edge});
  }
  return ends;
}

// An edge can go if its two neighbours, drawn on, meet within the cut.
struct Shortcut {
  size_t edge = 0;
  Point corner{};
  double added = HUGE_VAL;  // area
};

Shortcut cheapestShortcut(const Polygon& polygon, const Box& cut) {
  constexpr double rounding = 1e-6;
  Shortcut best;
  for (size_t i = 0; i < polygon.size(); ++i) {
    auto corner = [&](size_t n) { return polygon[(i + n) % polygon.size()]; };
    const Point from = corner(0), edge = corner(1) - from;
    const Point before = from - corner(polygon.size() - 1), after = corner(2) - corner(1);
    // Here the neighbours are parallel or draw apart, and do not meet outside the edge. So a
    // rectangle has no shortcut.
    if (cross(before, after) <= 0) continue;
    // reach is how often before must be added to from to meet the line of after; added is the
    // triangle this fills. With before (4, 0), edge (1, 1) and after (0, 4), reach is 4 / 16 and
    // added 0.25 * 4 / 2 = 0.5.
    const double reach = cross(edge, after) / cross(before, after), added = reach * cross(before, edge) / 2;
    const Point met{from.x + before.x * reach, from.y + before.y * reach};
    // A point right on the side of the cut may come out a hair beyond it.
    const bool within = std::abs(met.x - cut.x - cut.width / 2.0) <= cut.width / 2.0 + rounding &&
                        std::abs(met.y - cut.y - cut.height / 2.0) <= cut.height / 2.0 + rounding;
    if (within && added < best.added) best = {i, met, added};
  }
  return best;
}

// The hull touches all four sides of the cut, so one edge for each side and one for each corner can always be reached.
Polygon outlineOf(const Pixels& pixels, const Box& cut) {
  const double worthACorner = 0.01 * cut.width * cut.height;
  const std::vector<Point> ends = rowEnds(pixels, cut);
  if (ends.empty()) return {};
  for (Polygon outline = hullOf(ends);;) {
    const auto [edge, corner, added] = cheapestShortcut(outline, cut);
    if (outline.size() <= PackedPicture::mostCorners && added >= worthACorner) return outline;
    if (added == HUGE_VAL) fail("an outline keeps too many corners");
    // One corner takes the place of the edge's two. The write comes first because erasing moves
    // the indices, and the modulo serves the last edge, which ends at corner 0.
    outline[(edge + 1) % outline.size()] = corner;
    outline.erase(outline.begin() + static_cast<ptrdiff_t>(edge));
  }
}

// The one colour of all opaque pixels, or -1 when there are several or none. Half-clear pixels are
// not compared.
int plainOf(const Pixels& pixels) {
  auto opaque = [](uint32_t pixel) { return pixel >> 24 == 255; };
  const auto first = std::ranges::find_if(pixels.all, opaque);
  if (first == pixels.all.end()) return -1;
  const bool plain = std::ranges::all_of(pixels.all, [&](uint32_t pixel) { return pixel == *first || !opaque(pixel); });
  return plain ? static_cast<int>(*first & 0xFFFFFF) : -1;
}

// Packs the cut with a border around it: the first sheetBorder rows and columns repeat its edge,
// and so do those behind it.
std::vector<char> compress(const Pixels& pixels, const Box& cut) {
  std::vector<uint32_t> room;
  for (int y = 0; y < roomFor(cut.height); ++y)
    for (int x = 0; x < roomFor(cut.width); ++x)
      room.push_back(pixels.at(cut.x + std::clamp(x - sheetBorder, 0, cut.width - 1),
                               cut.y + std::clamp(y - sheetBorder, 0, cut.height - 1)));
  const size_t bytes = room.size() * sizeof room[0];
  std::vector<char> packed(ZSTD_compressBound(bytes));
  const size_t size = ZSTD_compress(packed.data(), packed.size(), room.data(), bytes, 9);
  if (ZSTD_isError(size)) fail(ZSTD_getErrorName(size));
  return {packed.data(), packed.data() + size};
}

void pack(Picture& p, const Pixels& pixels) {
  p.width = pixels.width, p.height = pixels.height;
  p.cut = cutOf(pixels);
  p.solid = solidOf(pixels);
  p.plain = plainOf(pixels);
  // The index holds only ints, so corners are kept in fractions of a pixel, perPixel to each.
  auto fine = [](double at) { return static_cast<int>(std::lround(at * PackedPicture::Point::perPixel)); };
  for (Point corner : outlineOf(pixels, p.cut)) p.outline[p.corners++] = {fine(corner.x), fine(corner.y)};
  p.packed = compress(pixels, p.cut);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 4) fail("usage: pack LIST FOLDER OUT");
  std::string folder = arguments[2], out = arguments[3];
  std::vector<Picture> pictures = readList(arguments[1]);
  // The threads finish in any order, but the loop below writes in the order of the list, so that
  // the same pictures give the same files.
  onAllCores(pictures, [&](Picture& p) { pack(p, load(folder + "/" + p.name + ".png")); });

  std::ofstream index(out + "/pictures.txt"), file(out + "/pictures.pack", std::ios::binary);
  int offset = 0;
  for (Picture& p : pictures) {
    p.offset = offset, p.bytes = static_cast<int>(p.packed.size());
    offset += p.bytes;
    file.write(p.packed.data(), p.bytes);
    index << p.name;
    // Does not compile unless PackedPicture is exactly as large as packedNumbers ints. The numbers
    // stand in the order of its fields.
    for (int number : std::bit_cast<std::array<int, packedNumbers>, PackedPicture>(p)) index << ' ' << number;
    index << '\n';
  }
  // Closing writes what is still buffered, so errors are asked for only afterwards. A file that
  // could not be opened shows here too.
  index.close(), file.close();
  if (!index || !file) fail("cannot write to " + out);
  std::printf("%zu pictures, %.1f MB\n", pictures.size(), offset / 1e6);
  return 0;
}
