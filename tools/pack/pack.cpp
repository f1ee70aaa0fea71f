// Puts pictures that are seen together on common sheets: pack LIST FOLDER OUT
//
// LIST has a line for each picture below FOLDER: GROUP NAME WIDTH HEIGHT PIVOTX PIVOTY and what art/index.txt says
// behind. Small groups share sheets with others of their kind, the part of the name before "/". Writes OUT/pictures.txt
// and OUT/pictures.pack, as engine/draw/pack.h describes them.
#include <png.h>
#include <zstd.h>

#include <atomic>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <map>
#include <sstream>
#include <string>
#include <thread>

#include "bin.h"
#include "engine/draw/pack.h"

using namespace engine;

namespace {

constexpr int largest = 1'000'000;  // pixels; more stays alone

struct Picture {
  std::string group, name;
  int width = 0, height = 0, pivotX = 0, pivotY = 0, perUnit = 160, frames = 1;
  int margins[4] = {-1, -1, -1, -1};
  Box cut;
  std::vector<uint32_t> pixels;  // of the cut
  int texture = -1, x = 0, y = 0;

  bool alone() const {
    return cut.width * cut.height > largest || std::max(roomFor(cut.width), roomFor(cut.height)) > sheetSize;
  }
};

struct Texture {
  int width, height;
  std::string kind;
  std::vector<const Picture*> pictures;
  std::vector<char> packed;
};

[[noreturn]] void fail(const std::string& why) {
  std::fprintf(stderr, "pack: %s\n", why.c_str());
  std::exit(1);
}

template <class List, class Work>
void onAllCores(List& list, Work work) {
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
    words >> p.group >> p.name >> p.width >> p.height >> p.pivotX >> p.pivotY;
    if (!words) fail("not a picture: " + line);
    for (std::string fact; words >> fact;) {
      if (fact == "unit")
        words >> p.perUnit;
      else if (fact == "frames")
        words >> p.frames;
      else if (fact == "slice")
        words >> p.margins[0] >> p.margins[1] >> p.margins[2] >> p.margins[3];
      else
        fail("unknown fact '" + fact + "': " + line);
      if (!words) fail("a number is missing: " + line);
    }
    all.push_back(std::move(p));
  }
  return all;
}

uint32_t premultiplied(const uint8_t* p) {
  uint32_t a = p[3];
  auto times = [a](uint32_t v) { return (v * a + 127) / 255; };
  return times(p[0]) | times(p[1]) << 8 | times(p[2]) << 16 | a << 24;
}

void load(Picture& p, const std::string& folder) {
  std::string file = folder + "/" + p.name + ".png";
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_file(&png, file.c_str())) fail(file + ": " + png.message);
  png.format = PNG_FORMAT_RGBA;
  std::vector<uint8_t> straight(PNG_IMAGE_SIZE(png));
  if (!png_image_finish_read(&png, nullptr, straight.data(), 0, nullptr)) fail(file + ": " + png.message);
  int w = static_cast<int>(png.width), h = static_cast<int>(png.height);
  p.width = w, p.height = h;

  auto filled = [&](int x, int y) { return straight[(static_cast<size_t>(y) * w + x) * 4 + 3] != 0; };
  int left = w, right = 0, top = h, bottom = 0;
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x)
      if (filled(x, y))
        left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = y + 1;
  if (left >= right) left = top = 0, right = bottom = 1;
  // One clear pixel stays around it, so that its edge fades as it was drawn.
  left = std::max(0, left - 1), top = std::max(0, top - 1);
  right = std::min(w, right + 1), bottom = std::min(h, bottom + 1);
  p.cut = {left, top, right - left, bottom - top};
  for (int y = top; y < bottom; ++y)
    for (int x = left; x < right; ++x)
      p.pixels.push_back(premultiplied(&straight[(static_cast<size_t>(y) * w + x) * 4]));
}

// Finds a place for all pictures of a group in this sheet, or changes nothing.
bool fits(Bin& bin, const std::vector<Picture*>& group, std::vector<Box>& places) {
  Bin trial = bin;
  places.clear();
  for (const Picture* p : group) {
    auto box = trial.place(roomFor(p->cut.width), roomFor(p->cut.height));
    if (!box) return false;
    places.push_back(*box);
  }
  bin = std::move(trial);
  return true;
}

std::vector<Texture> arrange(std::vector<Picture>& pictures) {
  std::vector<Texture> textures;
  std::map<std::string, std::vector<Picture*>> groups;
  for (Picture& p : pictures)
    if (!p.alone()) groups[p.group].push_back(&p);
  auto kindOf = [](const Picture* p) { return p->group.substr(0, p->group.find('/')); };
  std::vector<std::pair<int, std::vector<Picture*>>> bySize;
  for (auto& [name, group] : groups) {
    int area = 0;
    for (Picture* p : group) area += roomFor(p->cut.width) * roomFor(p->cut.height);
    std::stable_sort(group.begin(), group.end(), [](const Picture* a, const Picture* b) {
      return std::max(a->cut.width, a->cut.height) > std::max(b->cut.width, b->cut.height);
    });
    bySize.emplace_back(area, group);
  }
  std::stable_sort(bySize.begin(), bySize.end(), [](auto& a, auto& b) { return a.first > b.first; });

  std::vector<Bin> bins;
  auto put = [&](Picture* p, size_t bin, const Box& box) {
    p->texture = static_cast<int>(bin), p->x = box.x + sheetBorder, p->y = box.y + sheetBorder;
    textures[bin].pictures.push_back(p);
  };
  for (auto& [area, group] : bySize) {
    // A small group goes whole where there is room; a large one fills sheets of its own.
    const std::string kind = kindOf(group[0]);
    std::vector<Box> places;
    size_t found = 0;
    while (found < bins.size() &&
           (textures[found].kind != kind || bins[found].left() < area || !fits(bins[found], group, places)))
      ++found;
    if (found < bins.size()) {
      for (size_t i = 0; i < group.size(); ++i) put(group[i], found, places[i]);
      continue;
    }
    size_t first = bins.size();
    for (Picture* p : group) {
      std::optional<Box> box;
      size_t bin = first;
      for (; !box; ++bin) {
        if (bin == bins.size()) bins.emplace_back(sheetSize), textures.push_back({sheetSize, sheetSize, kind, {}, {}});
        box = bins[bin].place(roomFor(p->cut.width), roomFor(p->cut.height));
        if (box) put(p, bin, *box);
      }
    }
  }
  for (Picture& p : pictures) {
    if (!p.alone()) continue;
    p.texture = static_cast<int>(textures.size());
    textures.push_back({p.cut.width, p.cut.height, "", {&p}, {}});
  }
  return textures;
}

void draw(Texture& texture) {
  int w = texture.width, h = texture.height;
  std::vector<uint32_t> pixels(static_cast<size_t>(w) * h);
  for (const Picture* p : texture.pictures) {
    Box room{p->x - sheetBorder, p->y - sheetBorder, roomFor(p->cut.width), roomFor(p->cut.height)};
    if (p->alone()) room = {0, 0, w, h};
    for (int y = room.y; y < room.bottom(); ++y)
      for (int x = room.x; x < room.right(); ++x) {
        int fromX = std::clamp(x - p->x, 0, p->cut.width - 1), fromY = std::clamp(y - p->y, 0, p->cut.height - 1);
        pixels[static_cast<size_t>(y) * w + x] = p->pixels[static_cast<size_t>(fromY) * p->cut.width + fromX];
      }
  }
  size_t bytes = pixels.size() * 4;
  texture.packed.resize(ZSTD_compressBound(bytes));
  texture.packed.resize(ZSTD_compress(texture.packed.data(), texture.packed.size(), pixels.data(), bytes, 9));
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 4) fail("usage: pack LIST FOLDER OUT");
  std::string folder = arguments[2], out = arguments[3];
  std::vector<Picture> pictures = readList(arguments[1]);
  onAllCores(pictures, [&](Picture& p) { load(p, folder); });
  std::vector<Texture> textures = arrange(pictures);
  onAllCores(textures, draw);

  std::ofstream index(out + "/pictures.txt"), pack(out + "/pictures.pack", std::ios::binary);
  size_t offset = 0;
  for (const Texture& t : textures) {
    index << t.width << ' ' << t.height << ' ' << offset << ' ' << t.packed.size() << '\n';
    pack.write(t.packed.data(), static_cast<std::streamsize>(t.packed.size()));
    offset += t.packed.size();
  }
  for (const Picture& p : pictures) {
    index << p.name;
    for (int number : {p.width, p.height, p.pivotX, p.pivotY, p.perUnit, p.frames, p.margins[0], p.margins[1],
                       p.margins[2], p.margins[3], p.texture, p.x, p.y, p.cut.x, p.cut.y, p.cut.width, p.cut.height})
      index << ' ' << number;
    index << '\n';
  }
  index.close(), pack.close();
  if (!index || !pack) fail("cannot write to " + out);

  size_t sheets = 0;
  for (const Texture& t : textures) sheets += !t.kind.empty();
  std::printf("%zu pictures on %zu sheets, %zu alone, %.1f MB\n", pictures.size(), sheets, textures.size() - sheets,
              static_cast<double>(offset) / 1e6);
  return 0;
}
