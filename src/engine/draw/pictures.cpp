/*
 * Keeps the library's pictures on the graphics card: loads them when they are wanted and drops
 * those not shown for longest. PictureStore::make() finds a name in the index and adds a Stored
 * entry, still without pixels. These come in one of two ways: prepare() has a background task
 * unpack them for upload in the Draw phase, while place() does all the work at once if they are
 * still missing. Tasks hand over their arrivals and the count of what is coming under the Store's
 * mutex; whatever else they use is a copy or does not change.
 */
#include <zstd.h>

#include <bit>
#include <charconv>
#include <condition_variable>
#include <deque>
#include <mutex>

#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/draw/card.h"
#include "engine/draw/contour.h"
#include "engine/draw/pack.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include "engine/draw/sheet_room.h"
#include "engine/draw/silhouette.h"
#include "engine/files/shipped.h"
#include "engine/run/app.h"
#include "engine/run/task.h"
#include "engine/run/time.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {
namespace {

constexpr size_t mostBytes = 160'000'000;    // only what is being shown may lead beyond
constexpr size_t bytesPerFrame = 6'000'000;  // of what comes ahead of need
constexpr int mostToClearFor = 400'000;      // pixels; a larger picture would drive too many others off the sheets
constexpr int leastForAContour = 64;         // pixels of each side

#ifdef __GLIBC__
// The heap would keep the room of all large pages that were ever on their way at once: they get room of their own.
[[maybe_unused]] const int largestInHeap = mallopt(M_MMAP_THRESHOLD, 1'000'000);
// Which ends the heap's own judgement of what else to give back: 128 KB would come and go in every other frame.
[[maybe_unused]] const int keptInHeap = mallopt(M_TRIM_THRESHOLD, 32'000'000);
#endif

// A picture that somebody has loaded, and where its pixels are.
struct Stored {
  PackedPicture packed;
  Silhouette silhouette;
  SheetPlace place;
  IntVec2 at;  // of its room
  // Set by fetchAhead() and cleared by uploadArrived(), so a picture has no second task while one
  // is on its way.
  bool coming = false;
  int64_t shown = 0;           // frame
  std::vector<bool> opaque{};  // each pixel of its room, once somebody has asked

  IntVec2 room() const { return {roomFor(packed.cut.width), roomFor(packed.cut.height)}; }
  bool there() const { return place.texture >= 0; }
  bool onSheet() const { return place.texture == 0; }
};

// Pixels on their way: all levels.
struct Arrival {
  Stored* picture;
  std::unique_ptr<Pixel[]> levels[sheetLevels];
  std::shared_ptr<const Contour> contour;
};

struct Store {
  std::string folder;
  std::string index;  // names and lines point into it
  std::unordered_map<std::string_view, std::string_view> lines;
  // Grows at its end and does not shrink, as Picture::stored_ is an index into it. A deque also
  // leaves its elements where they are, which Picture::silhouette_, Arrival and the running tasks
  // rely on.
  std::deque<Stored> pictures;
  std::array<SheetRoom, Card::pictureSheets> sheets;

  std::mutex mutex;  // guards what follows
  std::condition_variable came;
  std::vector<Arrival> arrived;
  int coming = 0;
};
Store& store() {
  static Store* all = new Store;
  return *all;
}

size_t pixelsOf(IntVec2 size) { return static_cast<size_t>(size.x) * static_cast<size_t>(size.y); }
Vec2 real(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

// ---- what is known of a picture

void readIndex() {
  Store& s = store();
  std::string folder = App::builtFolder() + "art/";
  // The folder is noted before the file is read, so a missing index is reported once and not
  // looked for again until the folder changes.
  if (s.folder == folder) return;
  s.folder = folder;
  // The views point into the old index and must go before its text is replaced.
  s.lines.clear();
  auto text = ShippedFile::whole(folder + "pictures.txt");
  if (!text) return logError("the pictures are missing: {0}", folder);
  s.index = std::move(*text);
  for (std::string_view line : split(s.index, '\n'))
    if (size_t gap = line.find(' '); gap != line.npos) s.lines[line.substr(0, gap)] = line.substr(gap);
}

// The numbers stand in the order of PackedPicture's fields, since bit_cast lays them over the
// struct: moving a field there changes the format of the index. Too few numbers, or a word among
// them, give nullopt; text after the last number is ignored.
std::optional<PackedPicture> readLine(std::string_view line) {
  std::array<int, packedNumbers> numbers;
  const char *at = line.data(), *end = at + line.size();
  for (int& number : numbers) {
    while (at < end && *at == ' ') ++at;
    auto result = std::from_chars(at, end, number);
    if (result.ec != std::errc{}) return std::nullopt;
    at = result.ptr;
  }
  return std::bit_cast<PackedPicture>(numbers);
}

// Turns pixels counted from the top into shares counted from the bottom: in a picture of 200 x
// 100, pixel (50, 25) becomes (0.25, 0.75).
Vec2 shareOf(const PackedPicture& p, int x, int y) {
  return {static_cast<float>(x) / static_cast<float>(p.width),
          1 - static_cast<float>(y) / static_cast<float>(p.height)};
}

Area shareOf(const PackedPicture& p, const PackedPicture::Box& box) {
  return {shareOf(p, box.x, box.y + box.height), shareOf(p, box.x + box.width, box.y)};
}

Silhouette silhouetteOf(const PackedPicture& p) {
  Silhouette made{.solid = shareOf(p, p.solid), .corners = static_cast<size_t>(p.corners)};
  for (size_t i = 0; i < made.corners; ++i) {
    const Vec2 at = real(p.outline[i].x, p.outline[i].y) / PackedPicture::Point::perPixel;
    made.outline[i] = {at.x / static_cast<float>(p.width), 1 - at.y / static_cast<float>(p.height)};
  }
  // Twice the area of the outline, its sign depending on the direction, hence the abs below.
  // Without corners it stays 0 and `saved` is the whole cut.
  float twice = 0;
  for (size_t i = 0; i < made.corners; ++i) twice += cross(made.outline[i], made.outline[(i + 1) % made.corners]);
  const Vec2 cut = shareOf(p, p.cut).size();
  made.saved = cut.x * cut.y - std::abs(twice) / 2;
  auto part = [&](int shift) { return static_cast<float>(p.plain >> shift & 255) / 255; };
  if (p.plain >= 0) made.plain = Color{part(0), part(8), part(16)};
  return made;
}

// ---- room on the card

void release(Stored& picture) {
  if (picture.onSheet())
    store().sheets[static_cast<size_t>(picture.place.layer)].giveBack(picture.at, picture.room());
  else
    Card::dropTexture(picture.place.texture);
  // The layer stays as it was: putOnASheet() reads it after the release to know which sheet has
  // gained room.
  picture.place.texture = -1;
}

// What has not been shown for the longest time. What this frame or the last one shows stays, whatever it takes.
Stored* leastMissed(bool onSheet) {
  Stored* oldest = nullptr;
  for (Stored& other : store().pictures)
    if (other.there() && other.onSheet() == onSheet && other.shown != Card::worldShown &&
        other.shown != Card::groundKept && (!oldest || other.shown < oldest->shown))
      oldest = &other;
  // In frame 100 a picture last shown in 99 stays and one last shown in 98 may go.
  return oldest && oldest->shown < Time::frame() - 1 ? oldest : nullptr;
}

bool putOn(int sheet, Stored& picture) {
  const auto at = store().sheets[static_cast<size_t>(sheet)].take(picture.room());
  if (at) {
    picture.at = *at;
    picture.place = {0, sheet};
  }
  return at.has_value();
}

bool putOnASheet(Stored& picture) {
  const IntVec2 room = picture.room();
  if (std::max(room.x, room.y) > sheetSize) return false;
  for (int sheet = 0; sheet < Card::pictureSheets; ++sheet)
    if (putOn(sheet, picture)) return true;
  // The room counts with its border: 600 x 600 is 360,000 pixels and may push others out, 700 x
  // 700 is 490,000 and may not.
  if (room.x * room.y > mostToClearFor) return false;
  // Just the sheet that has lost a picture can have gained room, so no other is tried again. This
  // may clear several pictures and still fail; settle() then makes a texture of its own.
  while (Stored* old = leastMissed(true)) {
    release(*old);
    if (putOn(old->place.layer, picture)) return true;
  }
  return false;
}

// Drops textures of their own, not pictures on sheets, until the new bytes fit. When nothing more
// may be released it gives up, and the limit is exceeded.
void makeRoomFor(size_t bytes) {
  while (Card::bytes() + bytes > mostBytes) {
    Stored* old = leastMissed(false);
    if (!old) return;
    release(*old);
  }
}

void settle(Stored& picture) {
  IntVec2 texture{sheetSize, sheetSize};
  if (!putOnASheet(picture)) {
    texture = picture.room();
    makeRoomFor(Card::bytesOf(texture));
    picture.at = {};
    picture.place = {Card::makeTexture(texture, sheetLevels), 0};
  }
  const PackedPicture& p = picture.packed;
  // Only the cut is stored, but the place describes the whole picture and may reach beyond the
  // room: with the room at 0 and a cut that starts at x = 100, the corner lies at sheetBorder -
  // 100.
  const IntVec2 corner = picture.at + IntVec2{sheetBorder - p.cut.x, sheetBorder - p.cut.y};  // upper left
  const Vec2 unit{1 / static_cast<float>(texture.x), 1 / static_cast<float>(texture.y)};
  picture.place.min = real(corner.x, corner.y + p.height) * unit;
  picture.place.max = real(corner.x + p.width, corner.y) * unit;
}

// ---- from the disk to the card

std::vector<char> readPart(const std::string& file, int offset, size_t bytes) {
  std::vector<char> part(bytes);
  ShippedFile pack(file);
  if (!pack || !pack.seek(offset) || pack.read(part.data(), bytes) != bytes) part.clear();
  return part;
}

// On any thread: it reads only what never changes.
Arrival unpack(Stored& picture, const std::string& folder) {
  IntVec2 size = picture.room();
  const size_t bytes = pixelsOf(size) * sizeof(Pixel);
  const auto packed =
      readPart(folder + "pictures.pack", picture.packed.offset, static_cast<size_t>(picture.packed.bytes));
  Arrival arrival{&picture, {std::make_unique_for_overwrite<Pixel[]>(pixelsOf(size))}};
  // An error comes back as a huge size, so one comparison catches errors and wrong lengths alike.
  // The buffer starts uninitialised, so it must be filled: a damaged picture is transparent.
  if (packed.empty() || ZSTD_decompress(arrival.levels[0].get(), bytes, packed.data(), packed.size()) != bytes) {
    logError("pictures.pack is damaged at {0}", picture.packed.offset);
    std::fill_n(arrival.levels[0].get(), pixelsOf(size), 0);
  }
  for (int level = 1; level < sheetLevels; ++level) {
    arrival.levels[level] = std::make_unique_for_overwrite<Pixel[]>(pixelsOf(halved(size)));
    halve(arrival.levels[level - 1].get(), size, size.x, arrival.levels[level].get());
    size = halved(size);
  }
  // Only for a single frame that is not sliced (left < 0). The contour is made from the smallest
  // level, whose size `size` holds by now; `room` says which part of the picture that level
  // covers, border included.
  if (const PackedPicture& p = picture.packed;
      p.frames == 1 && p.left < 0 && std::min(p.cut.width, p.cut.height) >= leastForAContour) {
    const Area room = shareOf(p, {p.cut.x - sheetBorder, p.cut.y - sheetBorder, picture.room().x, picture.room().y});
    arrival.contour = std::make_shared<Contour>(arrival.levels[sheetLevels - 1].get(), size, room, shareOf(p, p.cut));
  }
  return arrival;
}

void upload(const Arrival& arrival) {
  Stored& picture = *arrival.picture;
  if (picture.there()) return;  // a frame could not wait for it
  settle(picture);
  picture.silhouette.contour = arrival.contour;
  IntVec2 at = picture.at, size = picture.room();
  for (int level = 0; level < sheetLevels; ++level) {
    Card::upload(picture.place.texture, picture.place.layer, level, at, size, arrival.levels[level].get(), size.x);
    at = at / 2;
    size = halved(size);
  }
}

void fetchAhead(Stored& picture) {
  if (std::exchange(picture.coming, true)) return;
  Store& s = store();
  {
    std::lock_guard lock(s.mutex);
    // Counted before the task starts, so finish() cannot see 0 while it has yet to run.
    ++s.coming;
  }
  // The folder is copied because readIndex() may change it meanwhile.
  runInBackground([&picture, folder = s.folder, &s] {
    Arrival arrival = unpack(picture, folder);
    std::lock_guard lock(s.mutex);
    // Both under one lock: once finish() sees the count at 0, the last arrival is in the list.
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
    auto end = s.arrived.begin();
    // The limit is tested before each picture, so the last one may exceed it and a huge one still
    // gets through: with 6,000,000 and pictures of 4,000,000 bytes, two are taken. The smaller
    // levels are not counted.
    for (size_t bytes = 0; end != s.arrived.end() && bytes < most; ++end)
      bytes += pixelsOf(end->picture->room()) * sizeof(Pixel);
    now.assign(std::make_move_iterator(s.arrived.begin()), std::make_move_iterator(end));
    s.arrived.erase(s.arrived.begin(), end);
  }
  // Done without the lock, so that tasks can go on handing in theirs.
  for (const Arrival& arrival : now) {
    arrival.picture->coming = false;
    upload(arrival);
  }
}

[[maybe_unused]] const int provided =
    Resources::provide(Picture::staticClass(), [](std::string_view path) { return PictureStore::make(path); });
[[maybe_unused]] const int fetched =
    Resources::beforeShowing([](const Object& tree) { return PictureStore::prepare(tree); });
// Frames are counted anew in each run.
[[maybe_unused]] const int started = App::service(
    [] {
      // In frame 0 leastMissed() asks for less than -1, so -2 lets pictures of the previous run go
      // at once. It also differs from the -1 set below, which would protect them.
      for (Stored& picture : store().pictures) picture.shown = -2;
      Card::worldShown = Card::groundKept = -1;
    },
    nullptr);
[[maybe_unused]] const int lost = Card::whenLost([] {
  for (Stored& picture : store().pictures)
    if (picture.there()) release(picture);
});
[[maybe_unused]] const int uploaded = App::atPhase(
    Phase::Draw,
    [] {
      makeRoomFor(0);
      uploadArrived(bytesPerFrame);
    },
    -100);

}  // namespace

REFLECT(Picture) {}

std::unique_ptr<Asset> PictureStore::make(std::string_view name) {
  readIndex();
  Store& s = store();
  const auto found = s.lines.find(name);
  if (found == s.lines.end()) return nullptr;
  const auto packed = readLine(found->second);
  if (!packed) {
    logError("pictures.txt: {0} is not described", name);
    return nullptr;
  }
  const PackedPicture& p = *packed;

  auto picture = std::make_unique<Picture>();
  picture->frames = p.frames;
  // The frames lie side by side: 800 pixels with 4 frames make 200 each.
  picture->size = {static_cast<float>(p.width) / static_cast<float>(p.frames), static_cast<float>(p.height)};
  picture->pivot = real(p.pivotX, p.height - p.pivotY);
  picture->pixelsPerUnit = static_cast<float>(p.perUnit);
  picture->sliced = p.left >= 0;
  const Vec2 before = real(p.left, p.top), behind = real(p.right, p.bottom);
  if (picture->sliced) picture->slice = {before.x, before.y, behind.x, behind.y};
  picture->filled_ = shareOf(p, p.cut);
  picture->stored_ = static_cast<int>(s.pictures.size());
  picture->silhouette_ = &s.pictures.emplace_back(Stored{p, silhouetteOf(p)}).silhouette;
  return picture;
}

// A frame that comes a little late is better than one with a hole in it.
SheetPlace Picture::place() const {
  if (stored_ < 0) return place_;
  Stored& picture = store().pictures[static_cast<size_t>(stored_)];
  picture.shown = Time::frame();
  // Reads and unpacks while the caller waits, even if a task is already at it; upload() then
  // ignores the later arrival. With the card closed the texture stays -1.
  if (!picture.there() && Card::open()) upload(unpack(picture, store().folder));
  return picture.place;
}

bool Picture::prepare() const {
  if (stored_ < 0 || !Card::watched()) return true;
  Stored& picture = store().pictures[static_cast<size_t>(stored_)];
  // Counts as shown, so that leastMissed() spares it while somebody keeps asking.
  picture.shown = Time::frame();
  if (!picture.there()) fetchAhead(picture);
  return picture.there();
}

bool isOpaqueAt(const Picture& picture, Vec2 share) {
  Store& s = store();
  const auto stored =
      std::ranges::find(s.pictures, picture.silhouette(), [](Stored& each) { return &each.silhouette; });
  if (stored == s.pictures.end()) return true;
  const PackedPicture& p = stored->packed;
  const int x = toInt(std::floor(share.x * picture.size.x)) - p.cut.x;
  const int y = toInt(std::floor((1 - share.y) * picture.size.y)) - p.cut.y;
  if (x < 0 || y < 0 || x >= p.cut.width || y >= p.cut.height) return false;
  // The first question unpacks the picture again, even if it is on the card, and keeps one bit per
  // pixel: opaque from an alpha of 128.
  if (stored->opaque.empty()) {
    const Arrival arrival = unpack(*stored, s.folder);
    for (Pixel pixel : std::span(arrival.levels[0].get(), pixelsOf(stored->room())))
      stored->opaque.push_back(pixel >> 24 > 127);
  }
  return stored->opaque[static_cast<size_t>((y + sheetBorder) * stored->room().x + x + sheetBorder)];
}

bool PictureStore::prepare(const Object& tree) {
  bool ready = true;
  for (Component* component : tree.components())
    eachField(component->classInfo(), Field::Authored, [&](const Field& field) {
      const ValueType& type = *field.type;
      if (type.kind != ValueType::Kind::AssetRef || !type.record().is(Picture::staticClass())) return;
      // The call stands before `&& ready`; the other way round, one missing picture would keep the
      // next ones from being fetched.
      if (const void* picture = type.reference(field.in(component)))
        ready = static_cast<const Picture*>(picture)->prepare() && ready;
    });
  for (Object* child : tree.children())
    if (child->active()) ready = prepare(*child) && ready;
  return ready;
}

// Waits until no task is left, then uploads without a limit. It returns false if nothing had
// arrived or the card is not open; in the latter case arrivals stay in the list.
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
