#include <zstd.h>

#include <charconv>
#include <condition_variable>
#include <cstring>
#include <mutex>

#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/draw/card.h"
#include "engine/draw/pack.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include "engine/files/shipped.h"
#include "engine/run/app.h"
#include "engine/run/task.h"
#include "engine/run/time.h"

namespace engine {
namespace {

constexpr size_t mostBytes = 256'000'000;
constexpr size_t bytesPerFrame = 6'000'000;  // what may go to the card between two frames

struct Line {
  int width, height, pivotX, pivotY, perUnit, frames, left, top, right, bottom;
  int home, x, y, cutX, cutY, cutWidth, cutHeight;
};

// One texture of the pack: a sheet, or a large picture that stays alone.
struct Home {
  enum class State : uint8_t { Away, Coming, There };
  IntVec2 size;
  size_t offset = 0, bytes = 0;  // in the pack
  State state = State::Away;
  int texture = -1, layer = 0;
  int64_t shown = -1;  // frame

  bool sheet() const { return size == IntVec2{sheetSize, sheetSize}; }
};

// A texture on its way: all its levels.
struct Arrival {
  int home;
  size_t bytes;
  std::unique_ptr<Pixel[]> levels[sheetLevels];
};

struct Store {
  std::string folder;
  std::string index;  // the names in `lines` point into it
  std::unordered_map<std::string_view, Line> lines;
  std::vector<Home> homes;

  std::mutex mutex;  // guards what follows
  std::condition_variable came;
  std::vector<Arrival> arrived;
  int coming = 0;
};
Store& store() {
  static Store* all = new Store;
  return *all;
}

template <size_t N>
bool readNumbers(const char*& at, const char* end, int (&numbers)[N]) {
  for (int& number : numbers) {
    while (at < end && *at == ' ') ++at;
    auto result = std::from_chars(at, end, number);
    if (result.ec != std::errc{}) return false;
    at = result.ptr;
  }
  return true;
}

void readIndex() {
  Store& s = store();
  std::string folder = App::builtFolder() + "art/";
  if (s.folder == folder) return;
  s.folder = folder;
  s.lines.clear(), s.homes.clear();
  auto text = ShippedFile::whole(folder + "pictures.txt");
  if (!text) return logError("the pictures are missing: {0}", folder);
  s.index = std::move(*text);

  for (const char *at = s.index.data(), *end = at + s.index.size(); at < end; ++at) {
    const char* line = at;
    at = std::find(at, end, '\n');
    if (*line >= '0' && *line <= '9') {
      int numbers[4];
      if (readNumbers(line, at, numbers))
        s.homes.push_back({.size = {numbers[0], numbers[1]},
                           .offset = static_cast<size_t>(numbers[2]),
                           .bytes = static_cast<size_t>(numbers[3])});
      continue;
    }
    const char* name = line;
    line = std::find(line, at, ' ');
    int numbers[sizeof(Line) / sizeof(int)];
    std::string_view key(name, static_cast<size_t>(line - name));
    if (!readNumbers(line, at, numbers))
      logError("pictures.txt: {0} is not described", key);
    else
      std::memcpy(&s.lines[key], numbers, sizeof numbers);
  }
}

// ---- from the disk to the card

std::vector<char> readPart(const std::string& file, size_t offset, size_t bytes) {
  std::vector<char> part(bytes);
  ShippedFile pack(file);
  if (!pack || !pack.seek(static_cast<int64_t>(offset)) || pack.read(part.data(), bytes) != bytes) part.clear();
  return part;
}

Arrival unpack(int number, const Home& home, const std::string& folder) {
  auto pixelsOf = [](IntVec2 size) { return static_cast<size_t>(size.x) * static_cast<size_t>(size.y); };
  size_t bytes = pixelsOf(home.size) * sizeof(Pixel);
  Arrival arrival{number, bytes, {}};
  std::vector<char> packed = readPart(folder + "pictures.pack", home.offset, home.bytes);
  arrival.levels[0] = std::make_unique_for_overwrite<Pixel[]>(pixelsOf(home.size));
  if (packed.empty() || ZSTD_decompress(arrival.levels[0].get(), bytes, packed.data(), packed.size()) != bytes) {
    logError("pictures.pack: texture {0} is damaged", number);
    std::fill_n(arrival.levels[0].get(), pixelsOf(home.size), 0);
  }
  IntVec2 size = home.size;
  for (int level = 1; level < sheetLevels; ++level, size = halved(size)) {
    arrival.levels[level] = std::make_unique_for_overwrite<Pixel[]>(pixelsOf(halved(size)));
    halve(arrival.levels[level - 1].get(), size, size.x, arrival.levels[level].get());
  }
  return arrival;
}

void release(Home& home) {
  home.sheet() ? Card::returnSheet(home.layer) : Card::dropTexture(home.texture);
  home.state = Home::State::Away;
  home.texture = -1;
}

// Gives a texture its place. What has not been shown for the longest time goes first; what this frame or the last one
// shows stays, whatever it takes.
void settle(Home& home) {
  home.state = Home::State::There;
  auto place = [&] { home.texture = 0, home.layer = Card::takeSheet(); };
  if (home.sheet()) place();
  size_t bytes = home.sheet() ? 0 : Card::bytesOf(home.size);
  while (Card::bytes() + bytes > mostBytes) {
    Home* oldest = nullptr;
    for (Home& other : store().homes)
      if (other.state == Home::State::There && &other != &home && (!oldest || other.shown < oldest->shown))
        oldest = &other;
    if (!oldest || oldest->shown >= Time::frame() - 1) break;
    release(*oldest);
    if (home.sheet())
      Card::returnSheet(home.layer), place();  // into the gap
    else
      Card::giveUpFreeSheets();
  }
  if (!home.sheet()) home.texture = Card::makeTexture(home.size, sheetLevels), home.layer = 0;
}

void upload(const Arrival& arrival) {
  const Home& home = store().homes[static_cast<size_t>(arrival.home)];
  IntVec2 size = home.size;
  for (int level = 0; level < sheetLevels; ++level, size = halved(size))
    Card::upload(home.texture, home.layer, level, {0, 0}, size, arrival.levels[level].get(), size.x);
}

void fetch(int number) {
  Store& s = store();
  Home& home = s.homes[static_cast<size_t>(number)];
  home.state = Home::State::Coming;
  {
    std::lock_guard lock(s.mutex);
    ++s.coming;
  }
  runInBackground([number, home, folder = s.folder, &s] {
    Arrival arrival = unpack(number, home, folder);
    std::lock_guard lock(s.mutex);
    s.arrived.push_back(std::move(arrival));
    --s.coming;
    s.came.notify_one();
  });
}

// Takes what has arrived, in the order of its coming, up to so many bytes.
void uploadArrived(size_t most) {
  Store& s = store();
  std::vector<Arrival> now;
  {
    std::lock_guard lock(s.mutex);
    if (s.arrived.empty() || !Card::open()) return;
    size_t bytes = 0, count = 0;
    while (count < s.arrived.size() && bytes < most) bytes += s.arrived[count++].bytes;
    auto end = s.arrived.begin() + static_cast<ptrdiff_t>(count);
    now.assign(std::make_move_iterator(s.arrived.begin()), std::make_move_iterator(end));
    s.arrived.erase(s.arrived.begin(), end);
  }
  for (const Arrival& arrival : now) settle(s.homes[static_cast<size_t>(arrival.home)]);
  for (const Arrival& arrival : now)
    if (s.homes[static_cast<size_t>(arrival.home)].state == Home::State::There) upload(arrival);
}

// ---- which pictures a tree shows

void visitPictures(const ValueType& type, const void* value, const std::function<void(const Picture&)>& visit) {
  switch (type.kind) {
    case ValueType::Kind::AssetRef:
      if (type.record().is(Picture::staticClass()))
        if (const void* picture = type.reference(value)) visit(*static_cast<const Picture*>(picture));
      return;
    case ValueType::Kind::List:
      for (size_t i = 0, count = type.count(value); i < count; ++i)
        visitPictures(*type.element, type.at(const_cast<void*>(value), i), visit);
      return;
    case ValueType::Kind::Record:
      eachField(type.record(), Field::Authored,
                [&](const Field& field) { visitPictures(*field.type, field.in(value), visit); });
      return;
    default:
      return;
  }
}

[[maybe_unused]] const int provided =
    Resources::provide(Picture::staticClass(), [](std::string_view path) { return PictureStore::make(path); });
[[maybe_unused]] const int fetched =
    Resources::beforeShowing([](const Object& tree) { return PictureStore::prepare(tree); });
// Frames are counted anew in each run.
[[maybe_unused]] const int started = App::service(
    [] {
      for (Home& home : store().homes) home.shown = 0;
    },
    nullptr);
[[maybe_unused]] const int lost = Card::whenLost([] {
  for (Home& home : store().homes)
    if (home.state == Home::State::There) release(home);
});
[[maybe_unused]] const int uploaded = App::atPhase(
    Phase::Draw,
    [] {
      if (App::options().visible) uploadArrived(bytesPerFrame);
    },
    -100);

}  // namespace

REFLECT(Picture) {}

std::unique_ptr<Asset> PictureStore::make(std::string_view name) {
  readIndex();
  const Store& s = store();
  auto found = s.lines.find(name);
  if (found == s.lines.end()) return nullptr;
  const Line& line = found->second;
  auto real = [](int v) { return static_cast<float>(v); };

  auto picture = std::make_unique<Picture>();
  picture->frames = line.frames;
  picture->size = {real(line.width) / real(line.frames), real(line.height)};
  picture->pivot = {real(line.pivotX), real(line.height - line.pivotY)};
  picture->pixelsPerUnit = real(line.perUnit);
  picture->sliced = line.left >= 0;
  if (picture->sliced) picture->slice = {real(line.left), real(line.top), real(line.right), real(line.bottom)};

  Vec2 whole{real(line.width), real(line.height)}, home;
  picture->home_ = line.home;
  home = {real(s.homes[static_cast<size_t>(line.home)].size.x), real(s.homes[static_cast<size_t>(line.home)].size.y)};
  Vec2 corner{real(line.x - line.cutX), real(line.y - line.cutY)};  // upper left
  picture->place_.min = {corner.x / home.x, (corner.y + whole.y) / home.y};
  picture->place_.max = {(corner.x + whole.x) / home.x, corner.y / home.y};
  picture->filled_ = {{real(line.cutX) / whole.x, 1 - real(line.cutY + line.cutHeight) / whole.y},
                      {real(line.cutX + line.cutWidth) / whole.x, 1 - real(line.cutY) / whole.y}};
  return picture;
}

SheetPlace Picture::place() const {
  if (home_ < 0) return place_;
  Home& home = store().homes[static_cast<size_t>(home_)];
  home.shown = Time::frame();
  if (home.state == Home::State::Away) fetch(home_);
  return {home.texture, home.layer, place_.min, place_.max};
}

bool Picture::prepare() const { return !App::options().visible || place().texture >= 0; }

bool PictureStore::prepare(const Object& tree) {
  bool ready = true;
  const std::function<void(const Picture&)> visit = [&](const Picture& picture) { ready = picture.prepare() && ready; };
  for (Component* component : tree.components())
    eachField(component->classInfo(), Field::Authored,
              [&](const Field& field) { visitPictures(*field.type, field.in(component), visit); });
  for (Object* child : tree.children()) ready = prepare(*child) && ready;
  return ready;
}

bool PictureStore::finish() {
  Store& s = store();
  {
    std::unique_lock lock(s.mutex);
    s.came.wait(lock, [&] { return s.coming == 0; });
    if (s.arrived.empty() || !Card::open()) return false;
  }
  uploadArrived(SIZE_MAX);
  return true;
}

size_t PictureStore::bytes() { return Card::bytes(); }

}  // namespace engine
