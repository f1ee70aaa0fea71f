#include "engine/text/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <stdexcept>
#include <string>
#include <unordered_map>

#include "engine/files/shipped.h"
#include "engine/run/app.h"

namespace engine {
namespace {

// FreeType's objects belong to one thread each.
class Typeface {
 public:
  static Typeface& of(bool bold) {
    static thread_local std::array<std::unique_ptr<Typeface>, 2> faces;
    auto& face = faces[bold];
    if (!face) face.reset(new Typeface(bold ? "LXGWWenKai-Bold.ttf" : "LXGWWenKai-Regular.ttf"));
    return *face;
  }
  ~Typeface() {
    FT_Done_Face(face);
    FT_Done_FreeType(library);
  }

  FT_Library library = nullptr;
  FT_Face face = nullptr;

 private:
  explicit Typeface(const std::string& name) : file_(App::builtFolder() + "fonts/" + name) {
    stream_.size = file_ ? static_cast<unsigned long>(file_.size()) : 0;
    stream_.descriptor.pointer = &file_;
    stream_.read = read;
    const FT_Open_Args source{.flags = FT_OPEN_STREAM, .stream = &stream_};
    if (!file_ || FT_Init_FreeType(&library) || FT_Open_Face(library, &source, 0, &face))
      throw std::runtime_error("no font " + name);
  }

  // Without a count it is a seek, which answers 0 for success; the next call names its place anyway.
  static unsigned long read(FT_Stream stream, unsigned long place, unsigned char* to, unsigned long count) {
    if (count == 0) return place > stream->size;
    ShippedFile& file = *static_cast<ShippedFile*>(stream->descriptor.pointer);
    return file.seek(static_cast<int64_t>(place)) ? file.read(to, count) : 0;
  }

  ShippedFile file_;
  FT_StreamRec stream_{};
};

// Grows a grey shape by `radius` pixels: two sweeps hand the distance to the shape on from neighbour to neighbour,
// right to a fiftieth. A pixel that the shape covers in part counts for that part, so edges stay as smooth as they
// were.
void grow(const GlyphImage& from, float radius, GlyphImage& to) {
  constexpr int one = 255, far = -1 << 20;
  constexpr int margin = 2;  // the sweeps look two pixels around
  int border = static_cast<int>(std::ceil(radius));
  to.left = from.left - border;
  to.top = from.top + border;
  to.width = from.width + 2 * border;
  to.height = from.height + 2 * border;

  int stride = to.width + 2 * margin;
  static thread_local std::vector<int> reach;  // how far inside the shape a pixel lies, below 0 outside
  reach.assign(static_cast<size_t>(stride * (to.height + 2 * margin)), far);
  int* first = &reach[static_cast<size_t>(margin * stride + margin)];
  for (int y = 0; y < from.height; ++y)
    for (int x = 0; x < from.width; ++x)
      if (int covered = from.coverage[static_cast<size_t>(y * from.width + x)])
        first[(y + border) * stride + x + border] = covered;

  constexpr int straight = one, diagonal = 1.4f * one, knight = 2.2f * one;
  auto sweep = [&](int* pixel, int step) {
    int row = stride * step;
    int best = std::max({pixel[-step], pixel[-row]}) - straight;
    best = std::max(best, std::max(pixel[-row - 1], pixel[-row + 1]) - diagonal);
    int knights =
        std::max(std::max(pixel[-row - 2], pixel[-row + 2]), std::max(pixel[-2 * row - 1], pixel[-2 * row + 1]));
    *pixel = std::max(*pixel, std::max(best, knights - knight));
  };
  for (int y = 0; y < to.height; ++y)
    for (int x = 0; x < to.width; ++x) sweep(first + y * stride + x, 1);
  for (int y = to.height - 1; y >= 0; --y)
    for (int x = to.width - 1; x >= 0; --x) sweep(first + y * stride + x, -1);

  to.coverage.resize(static_cast<size_t>(to.width * to.height));
  int grown = static_cast<int>(radius * one);
  for (int y = 0; y < to.height; ++y)
    for (int x = 0; x < to.width; ++x)
      to.coverage[static_cast<size_t>(y * to.width + x)] =
          static_cast<uint8_t>(std::clamp(first[y * stride + x] + grown, 0, one));
}

// Strokes thinner than a pixel come out grey, worst of all pale ones inside a dark outline: they get more ink.
void strengthen(GlyphImage& image, float pixels) {
  constexpr float fullStrokes = 22, thinnest = 12;  // sizes in pixels
  const float gain = 0.8f * std::clamp((fullStrokes - pixels) / (fullStrokes - thinnest), 0.f, 1.f);
  if (gain <= 0) return;
  for (uint8_t& covered : image.coverage) covered += static_cast<uint8_t>(gain * covered * (255 - covered) / 255);
}

}  // namespace

bool Font::has(char32_t character) { return FT_Get_Char_Index(Typeface::of(true).face, character) != 0; }

float Font::advance(char32_t character, bool bold) {
  // Each ideograph fills a square. Asking the typeface for all those of a window would take milliseconds.
  if (character >= 0x3400 && character < 0xA000) return 1;
  // Pages of 256 characters, filled when the first of them is asked for.
  using Page = std::array<float, 256>;
  static std::array<std::unordered_map<char32_t, std::unique_ptr<Page>>, 2> pages;
  auto& page = pages[bold][character >> 8];
  if (!page) {
    page = std::make_unique<Page>();
    FT_Face face = Typeface::of(bold).face;
    for (char32_t i = 0; i < 256; ++i) {
      FT_UInt glyph = FT_Get_Char_Index(face, (character & ~char32_t{255}) + i);
      FT_Fixed width = 0;
      bool known = glyph && !FT_Get_Advance(face, glyph, FT_LOAD_NO_SCALE, &width);
      (*page)[i] = known ? static_cast<float>(width) / face->units_per_EM : 1;
    }
  }
  return (*page)[character & 255];
}

void Font::draw(char32_t character, bool bold, float pixels, float shift, float outline, GlyphImage& image) {
  FT_Face face = Typeface::of(bold).face;
  FT_F26Dot6 size = std::max(1l, std::lround(pixels * 64));
  image = {};
  if (FT_Set_Char_Size(face, size, size, 72, 72) || FT_Load_Char(face, character, FT_LOAD_NO_HINTING)) return;
  FT_Outline_Translate(&face->glyph->outline, std::lround(shift * 64), 0);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return;
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  GlyphImage plain{face->glyph->bitmap_left, face->glyph->bitmap_top, static_cast<int>(bitmap.width),
                   static_cast<int>(bitmap.rows)};
  plain.coverage.resize(size_t{bitmap.width} * bitmap.rows);
  for (unsigned y = 0; y < bitmap.rows; ++y)
    std::copy_n(bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap.pitch, bitmap.width,
                plain.coverage.begin() + static_cast<ptrdiff_t>(size_t{y} * bitmap.width));
  strengthen(plain, pixels);
  if (outline > 0 && plain.width > 0)
    grow(plain, outline, image);
  else
    image = std::move(plain);
}

}  // namespace engine
