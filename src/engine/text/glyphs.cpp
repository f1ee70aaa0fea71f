#include "engine/text/glyphs.h"

#include <memory>
#include <unordered_map>
#include <unordered_set>

#include "engine/draw/card.h"
#include "engine/run/app.h"
#include "engine/run/task.h"
#include "engine/text/font.h"

namespace engine {
namespace {

// Letters beyond the shared sheets cost calls, so the store begins anew: but not in every frame, if they are all in
// use.
constexpr int mostSheets = SheetWriter::sharedSheets, framesBetweenClearings = 600;

struct Hash {
  size_t operator()(const GlyphKey& key) const {
    uint64_t packed = uint64_t{key.character} << 40 | uint64_t{key.bold} << 39 | uint64_t{key.shift} << 36 |
                      uint64_t{key.outline} << 16 | key.size;
    return packed * 0x9E3779B97F4A7C15 >> 16;
  }
};

struct Store {
  SheetWriter sheets;
  std::unordered_map<GlyphKey, Glyph, Hash> glyphs;
  std::unordered_set<GlyphKey, Hash> underway;  // asked for in the background
  std::vector<GlyphKey> toSend;                 // of them: those that no thread has heard of
  std::vector<Pixel> pixels;
  uint32_t generation = 1;
  int framesUntilClearing = 0;

  void clear() {
    sheets.clear();
    glyphs.clear();
    ++generation;
  }

  const Glyph& add(const GlyphKey& key, const GlyphImage& image) {
    Glyph& glyph = glyphs[key];
    if (image.width == 0) return glyph;
    // With a clear pixel all around, so that edges stay soft when the letter is zoomed.
    int width = image.width + 2, height = image.height + 2;
    pixels.assign(static_cast<size_t>(width * height), 0);
    for (int y = 0; y < image.height; ++y)
      for (int x = 0; x < image.width; ++x)
        pixels[static_cast<size_t>((y + 1) * width + x + 1)] =
            image.coverage[static_cast<size_t>(y * image.width + x)] * 0x01010101u;
    glyph.place = sheets.add({width, height}, pixels.data());
    glyph.min = {static_cast<float>(image.left - 1), static_cast<float>(image.top + 1 - height)};
    glyph.max = glyph.min + Vec2{static_cast<float>(width), static_cast<float>(height)};
    return glyph;
  }
};

Store& store() {
  static Store* all = new Store;
  return *all;
}

void drawGlyph(const GlyphKey& key, GlyphImage& image) {
  Font::draw(key.character, key.bold, key.size / 4.0f, key.shift / 4.0f, key.outline / 4.0f, image);
}

// A window has hundreds of texts with a few letters each: they go together, in portions for several threads to share.
void send() {
  constexpr size_t portion = 32;
  auto& all = store().toSend;
  for (size_t at = 0; at < all.size(); at += portion) {
    auto from = all.begin() + static_cast<ptrdiff_t>(at);
    auto size = static_cast<ptrdiff_t>(std::min(portion, all.size() - at));
    runInBackground([keys = std::vector(from, from + size)] {
      std::vector<GlyphImage> images(keys.size());
      for (size_t i = 0; i < keys.size(); ++i) drawGlyph(keys[i], images[i]);
      post([keys, images = std::move(images)] {
        for (size_t i = 0; i < keys.size(); ++i) {
          store().underway.erase(keys[i]);
          if (!store().glyphs.contains(keys[i])) store().add(keys[i], images[i]);
        }
      });
    });
  }
  all.clear();
}

// Between two frames, when no place on the sheets is in use.
[[maybe_unused]] const int tidying = App::atPhase(
    Phase::Layout,
    [] {
      Store& s = store();
      if (s.framesUntilClearing > 0) {
        --s.framesUntilClearing;
      } else if (s.sheets.sheets() > mostSheets) {
        s.clear();
        s.framesUntilClearing = framesBetweenClearings;
      }
      send();
    },
    -100);
[[maybe_unused]] const int lost = Card::whenLost([] { store().clear(); });
[[maybe_unused]] const int service = App::service(nullptr, [] {
  store().clear();
  store().framesUntilClearing = 0;
  store().underway.clear();
  store().toSend.clear();
});

}  // namespace

const Glyph& Glyphs::get(const GlyphKey& key) {
  Store& s = store();
  if (auto known = s.glyphs.find(key); known != s.glyphs.end()) return known->second;
  static GlyphImage image;
  drawGlyph(key, image);
  return s.add(key, image);
}

bool Glyphs::prepare(std::span<const GlyphKey> keys) {
  Store& s = store();
  bool ready = true;
  for (const GlyphKey& key : keys) {
    if (s.glyphs.contains(key)) continue;
    ready = false;
    if (s.underway.insert(key).second) s.toSend.push_back(key);
  }
  return ready;
}

uint32_t Glyphs::generation() { return store().generation; }

}  // namespace engine
