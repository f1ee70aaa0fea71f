// Renders windows, pieces of the kit and scenes to PNG files, without a display: how every window is judged.
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <set>

#include "engine/assets/resources.h"
#include "engine/assets/templates.h"
#include "engine/base/log.h"
#include "engine/draw/batch.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/testing/samples.h"
#include "engine/text/font.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/groups.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scenes.h"
#include "engine/world/world.h"

using namespace engine;

namespace {

constexpr const char* help = R"(picture NAME... [options]

  NAME            a window (UI/MailCanvas), a piece of the kit (Base/控件/主按钮), a folder of either, or a scene
                  (Scenes/ControlGallery)
  --size WxH      the screen, 1080x2340 unless given; "all" for the usual phones and tablets
  --show PATH     switches on a part that is hidden at first (root/阅读)
  --sheet         all of them small on one picture
  --out FILE      the PNG; for several pictures a folder. /tmp/pictures unless given
)";

struct Options {
  std::vector<std::string> names, shown;
  // Never empty: read writes a single size into the first element, and main opens the window with
  // it.
  std::vector<IntVec2> sizes{{1080, 2340}};
  bool sheet = false;
  std::string out = "/tmp/pictures";
};

constexpr IntVec2 usualSizes[] = {{1080, 2340}, {1080, 1920}, {1440, 3200}, {750, 1334}, {1536, 2048}, {2048, 2732}};
constexpr double settling = 0.4;  // figures have struck a pose by then, lists have come to rest

// Pieces of the kit stand on a small stage.
constexpr IntVec2 stageSize{960, 400};
constexpr Color stageColour{0.835f, 0.894f, 0.855f, 1};

// ---- what lies behind a window ------------------------------------------------------------------------------------

class Ground {
 public:
  // Only one of picture_ and tiles_ is in use. The empty bitmap clears the tiles, and has to come
  // first, since that call also resets picture_.
  void set(const Picture* picture) { set(Bitmap{}), picture_ = picture; }
  void set(const Bitmap& picture) {
    picture_ = nullptr;
    tiles_.clear();
    writer_.clear();
    size_ = picture.size;
    constexpr int most = 900;
    std::vector<Pixel> part;
    for (int y = 0; y < size_.y; y += most)
      for (int x = 0; x < size_.x; x += most) {
        // The last tile in a row or column is what is left over: 1080 x 2340 becomes six tiles,
        // 900 and 180 wide, 900, 900 and 540 high.
        IntVec2 size{std::min(most, size_.x - x), std::min(most, size_.y - y)};
        part.clear();
        for (int row = y; row < y + size.y; ++row) {
          auto from = picture.pixels.begin() + row * size_.x + x;
          part.insert(part.end(), from, from + size.x);
        }
        // Bitmap rows run down from the top, but areas count up from the bottom. In a picture 2340
        // high the tile at y = 1800 starts at 0, the one at y = 0 at 1440.
        Vec2 low{static_cast<float>(x), static_cast<float>(size_.y - y - size.y)};
        tiles_.push_back({writer_.add(size, part.data()),
                          {low, low + Vec2{static_cast<float>(size.x), static_cast<float>(size.y)}}});
      }
  }

  bool shown() const { return picture_ || !tiles_.empty(); }

  // As large as covers everything, in the middle.
  void draw(Batch& batch) {
    if (!shown()) return batch.picture(nullptr, {}, {{0, 0}, batch.targetSize()}, {stageColour});
    Vec2 target = batch.targetSize(), size{static_cast<float>(size_.x), static_cast<float>(size_.y)};
    if (picture_) size = picture_->size;
    // The larger ratio leaves no side bare, and the rest hangs over evenly. On 1080 x 1920 a
    // picture of 1080 x 2340 keeps scale 1 and moves by -210.
    float scale = std::max(target.x / size.x, target.y / size.y);
    Affine to{{scale, 0}, {0, scale}, (target - size * scale) * 0.5f};
    if (picture_) batch.picture(picture_, to, {{0, 0}, size}, {});
    for (const Tile& tile : tiles_) batch.place(tile.place, to, tile.area, {});
  }

 private:
  struct Tile {
    SheetPlace place;
    Area area;
  };
  const Picture* picture_ = nullptr;
  SheetWriter writer_;
  IntVec2 size_;
  std::vector<Tile> tiles_;
};

bool isScene(std::string_view name) { return name.starts_with("Scenes/"); }

// The picture of the top object's sample, else the main screen, or the bare map where nothing darkens it.
void chooseGround(const Object& window, Ground& ground) {
  const Sample* sample = window.get<Sample>();
  if (sample && !sample->picture.empty()) return ground.set(Resources::load<Picture>(sample->picture));
  const Object* shade = window.find("遮罩");
  std::string file = shade && shade->active() ? "docs/pictures/sect.png" : "art/sect.png";
  // The path goes up from the assets folder, so assets has to end with a slash for "../" to lead
  // out of it.
  ground.set(Bitmap::loadPng(App::options().assets + "../" + file));
}

// ---- what a player could not read, press or reach -----------------------------------------------------------------

class Remarks {
 public:
  void read(const std::string& window, const Object& tree) {
    IntVec2 pixels = Window::size();
    // One unit wider on each side, so that a button flush with the edge still counts as inside
    // when its corners come out slightly off.
    screen_ = {{-1, -1}, {static_cast<float>(pixels.x + 1), static_cast<float>(pixels.y + 1)}};
    window_ = window;
    known_.clear();
    visit(tree, false);
  }

 private:
  // The text of the remark about letters repeats the 24, so both change together.
  static constexpr float smallestLetters = 24, smallestButton = 72;

  // Judges an object, then its active children; what is switched off is passed over with all it
  // holds. scrolls is true below a ScrollView, where a button beyond the screen can still be
  // reached.
  void visit(const Object& object, bool scrolls) {
    if (Text* text = object.get<Text>(); text && !text->text.empty()) {
      TextBlock& block = text->block();
      if (!block.fits()) say(object, "the text does not fit");
      if (block.letterSize() < smallestLetters) say(object, "letters smaller than 24");
    }
    if (object.get<Button>()) {
      Vec2 size = object.rect()->size();
      if (std::min(size.x, size.y) < smallestButton) say(object, "small for a finger");
      auto corners = object.rect()->corners();
      if (!scrolls && !std::all_of(corners.begin(), corners.end(), [this](Vec2 c) { return screen_.contains(c); }))
        say(object, "a button outside the screen");
    }
    // Only now, after the object itself was judged, so that it counts for the children alone.
    scrolls |= object.get<ScrollView>() != nullptr;
    for (Object* child : object.children())
      if (child->active()) visit(*child, scrolls);
  }

  // Rows of a list say it once.
  void say(const Object& object, const char* what) {
    std::string line = format("{0}: {1}: {2}\n", window_, object.path(), what);
    if (known_.insert(line).second) std::fputs(line.c_str(), stderr);
  }

  std::string window_;
  Area screen_;
  std::set<std::string> known_;
};

// ---- rendering ----------------------------------------------------------------------------------------------------

void settle() {
  for (double time = 0; time < settling; time += 1.0 / 60) App::frame(1.0 / 60);
}

Bitmap middleOf(const Bitmap& picture, IntVec2 size) {
  Bitmap part{size, {}};
  IntVec2 from = (picture.size - size) / 2;
  for (int y = from.y; y < from.y + size.y; ++y) {
    auto row = picture.pixels.begin() + y * picture.size.x + from.x;
    part.pixels.insert(part.pixels.end(), row, row + size.x);
  }
  return part;
}

// Puts a piece into the middle of a canvas of its own. Takes the piece over: the stage holds a
// clone, and the original is discarded here. The caller has to discard the canvas.
Object* stageFor(Object* piece) {
  Object* canvas = World::createDormant("canvas", nullptr);
  canvas->add<Canvas>();
  Object* stage = World::createDormant("stage", canvas);
  stage->add<Rect>()->setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  stage->rect()->setSizeDifference({static_cast<float>(stageSize.x), static_cast<float>(stageSize.y)});
  auto* column = stage->add<Column>();
  column->valign = VerticalAlign::middle;
  column->margins = {20, 20, 20, 20};
  Rect& rect = Rect::of(*piece->clone(stage));
  World::discard(piece);
  // The 40 are the margins above and below, which leaves 360: a piece 720 high shrinks to half,
  // one up to 360 keeps its size. The 1 keeps an empty piece from dividing by 0.
  float scale = std::min(1.0f, (static_cast<float>(stageSize.y) - 40) / std::max(1.0f, rect.size().y));
  rect.object().setLocalScale(rect.object().localScale() * Vec3(scale, scale, 1));
  return canvas;
}

// Builds one window, piece or scene, lets it settle and returns what the screen shows. filled
// takes the samples and the shown parts, and is discarded once window is cloned from it. An
// unknown template gives an empty bitmap, which main takes as a failure.
Bitmap render(const std::string& name, const Options& options, Ground& ground) {
  Object* window = nullptr;
  bool piece = false;
  if (isScene(name)) {
    Scenes::load(name.substr(std::strlen("Scenes/")));
  } else {
    const Object* tree = Resources::loadTemplate(name);
    if (!tree) return std::fprintf(stderr, "no template %s\n", name.c_str()), Bitmap{};
    Object* filled = withSamples(*tree);
    for (const std::string& path : options.shown)
      if (Object* part = filled->find(path))
        part->setActive(true);
      else
        std::fprintf(stderr, "%s has no %s\n", name.c_str(), path.c_str());
    filled->setActive(true);
    // A window brings its own canvas; a piece has none and gets the stage, on plain colour.
    piece = !filled->get<Canvas>();
    if (piece)
      ground.set(Bitmap{}), filled = stageFor(filled);
    else
      chooseGround(*filled, ground);
    window = filled->clone();
    World::discard(filled);
  }
  settle();
  Bitmap picture = Screen::image();
  // After settling and while the window is still there, so that the sizes and places judged are
  // those in the picture.
  if (window && !piece) Remarks().read(name, *window);
  // Gone before the next name is rendered, or it would still be in that picture.
  if (window) window->destroyNow();
  // Of a piece only the stage is kept: on 1080 x 2340 the 960 x 400 from (60, 970).
  return piece ? middleOf(picture, stageSize) : picture;
}

// ---- sheets -------------------------------------------------------------------------------------------------------

Bitmap smaller(const Bitmap& from, IntVec2 size) {
  Bitmap to{size, std::vector<uint32_t>(static_cast<size_t>(size.x * size.y))};
  for (int y = 0; y < size.y; ++y)
    for (int x = 0; x < size.x; ++x) {
      // Each new pixel is the mean of the old ones it covers. From 1080 to 432 columns, column 0
      // covers 0 and 1, column 1 covers 2 to 4. At least one is taken, also when a picture grows.
      int left = x * from.size.x / size.x, right = std::max(left + 1, (x + 1) * from.size.x / size.x);
      int top = y * from.size.y / size.y, bottom = std::max(top + 1, (y + 1) * from.size.y / size.y);
      uint32_t sums[4] = {}, count = static_cast<uint32_t>((right - left) * (bottom - top));
      for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column)
          for (int part = 0; part < 4; ++part)
            sums[part] += from.pixels[static_cast<size_t>(row * from.size.x + column)] >> part * 8 & 255;
      uint32_t pixel = 0;
      for (int part = 0; part < 4; ++part) pixel |= (sums[part] + count / 2) / count << part * 8;
      to.pixels[static_cast<size_t>(y * size.x + x)] = pixel;
    }
  return to;
}

// What reaches past the right or lower side is cut off; at itself has to lie within to.
void paste(Bitmap& to, const Bitmap& from, IntVec2 at) {
  for (int y = 0; y < from.size.y && at.y + y < to.size.y; ++y)
    std::copy_n(from.pixels.begin() + y * from.size.x, std::min(from.size.x, to.size.x - at.x),
                to.pixels.begin() + (at.y + y) * to.size.x + at.x);
}

// Writes one line straight over what is there, and stops before the first character that would
// pass width.
void write(Bitmap& to, std::string_view text, IntVec2 at, int width, float size) {
  float pen = 0;
  for (size_t byte = 0; byte < text.size();) {
    // Also moves byte on to the next character, which is why the loop has no step.
    char32_t character = nextCharacter(text, byte);
    GlyphImage glyph;
    Font::draw(character, true, size, 0, 0, glyph);
    float advance = Font::advance(character, true) * size;
    if (pen + advance > static_cast<float>(width)) return;
    for (int y = 0; y < glyph.height; ++y)
      for (int x = 0; x < glyph.width; ++x) {
        int column = at.x + toInt(pen) + glyph.left + x, row = at.y + toInt(size) - glyph.top + y;
        if (column < 0 || column >= to.size.x || row < 0 || row >= to.size.y) continue;
        // Coverage becomes grey as on white paper, without a look at the pixel below: 255 gives
        // black, 64 gives 191 in all three colours.
        uint32_t light = 255u - glyph.coverage[static_cast<size_t>(y * glyph.width + x)];
        to.pixels[static_cast<size_t>(row * to.size.x + column)] = 0xFF000000 | light * 0x010101;
      }
    pen += advance;
  }
}

// Every picture with its name above it, as many columns as keep the sheet readable.
class Sheet {
 public:
  // Twenty pictures of 1080 x 2340: the root of 28 rounds up to 6 columns, 2600 / 6 / 1080 is just
  // above 0.4, so the scale is 0.4 and a cell 432 x 936. With 4 rows the sheet is 2692 x 3924.
  Sheet(int count, IntVec2 picture) {
    bool wide = picture.x > picture.y;
    columns_ = std::min(count, wide ? 4 : std::max(4, toInt(std::ceil(std::sqrt(count * 1.4)))));
    double scale = std::min(wide ? 0.6 : 0.4, 2600.0 / columns_ / picture.x);
    cell_ = {toInt(picture.x * scale), toInt(picture.y * scale)};
    int rows = (count + columns_ - 1) / columns_;
    // The gap after the last column and row is taken off again.
    all_.size = {columns_ * (cell_.x + gap) - gap, rows * (cell_.y + gap + title) - gap};
    all_.pixels.assign(static_cast<size_t>(all_.size.x) * static_cast<size_t>(all_.size.y), 0xFFFFFFFF);
  }

  void add(std::string_view name, const Bitmap& picture) {
    IntVec2 at{count_ % columns_ * (cell_.x + gap), count_ / columns_ * (cell_.y + gap + title)};
    ++count_;
    write(all_, name.substr(name.rfind('/') + 1), at, cell_.x, 20);
    paste(all_, smaller(picture, cell_), {at.x, at.y + title});
  }

  const Bitmap& picture() const { return all_; }

 private:
  static constexpr int gap = 20, title = 30;
  int columns_, count_ = 0;
  IntVec2 cell_;
  Bitmap all_;
};

// ---- command line -------------------------------------------------------------------------------------------------

bool read(int count, char** arguments, Options& options) {
  // Every option but --sheet takes the next word too, hence the second ++i.
  for (int i = 1; i < count; ++i) {
    std::string word = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (word == "--sheet") {
      options.sheet = true;
    } else if (word == "--show") {
      options.shown.push_back(value), ++i;
    } else if (word == "--out") {
      options.out = value, ++i;
    } else if (word == "--size" && value == "all") {
      options.sizes.assign(std::begin(usualSizes), std::end(usualSizes)), ++i;
    } else if (word == "--size") {
      if (std::sscanf(value.c_str(), "%dx%d", &options.sizes[0].x, &options.sizes[0].y) != 2) return false;
      ++i;
    } else if (word.starts_with("-")) {
      return false;
    } else {
      options.names.push_back(word);
    }
  }
  return !options.names.empty();
}

std::vector<std::string> namesBelow(const std::vector<std::string>& names) {
  std::vector<std::string> all;
  for (const std::string& name : names) {
    // A name with nothing below it stays as it is: it is a single window or piece, or unknown,
    // which render then reports.
    auto below = isScene(name) ? std::vector<std::string>{} : Resources::templatePaths(name);
    if (below.empty())
      all.push_back(name);
    else
      all.insert(all.end(), below.begin(), below.end());
  }
  return all;
}

// For several pictures, or without .png, out is a folder. With more than one size the name tells
// which, or they would overwrite each other: UI/MailCanvas becomes MailCanvas_750x1334.png.
std::string fileFor(const Options& options, const std::string& name, IntVec2 size, bool several) {
  if (!several && options.out.ends_with(".png")) return options.out;
  std::filesystem::create_directories(options.out);
  std::string sized = options.sizes.size() > 1 ? format("_{0}x{1}", size.x, size.y) : "";
  return options.out + "/" + name.substr(name.rfind('/') + 1) + sized + ".png";
}

}  // namespace

int main(int count, char** arguments) {
  Options options;
  if (!read(count, arguments, options)) return std::fputs(help, stderr), 2;

  AppOptions app;
  app.title = "picture";
  app.assets = places::assets;
  app.built = places::built;
  app.data = std::filesystem::temp_directory_path() / "picture";
  app.window = options.sizes[0];
  app.visible = false;
  passOverUnknownClasses();
  App::start(app);
  Ground ground;
  // Registered once; it draws whatever render has last set. The lambda holds a reference, so
  // ground has to live as long as frames are drawn.
  Screen::paint(50, [&](Batch& batch) { ground.draw(batch); });

  std::vector<std::string> names = namesBelow(options.names);
  bool failed = false;
  auto keep = [&](const Bitmap& picture, const std::string& file) {
    if (picture.savePng(file))
      std::puts(file.c_str());
    else
      failed = true;
  };
  for (IntVec2 size : options.sizes) {
    Window::resize(size);
    std::optional<Sheet> sheet;
    for (const std::string& name : names) {
      Bitmap picture = render(name, options, ground);
      if (picture.pixels.empty()) {
        failed = true;
        continue;
      }
      if (options.sheet) {
        // Made with the first picture that succeeds, whose size sets the shape of all cells. Names
        // that fail leave empty cells at the end.
        if (!sheet) sheet.emplace(static_cast<int>(names.size()), picture.size);
        sheet->add(name, picture);
        continue;
      }
      keep(picture, fileFor(options, name, size, names.size() * options.sizes.size() > 1));
    }
    if (sheet) keep(sheet->picture(), fileFor(options, "sheet", size, options.sizes.size() > 1));
  }
  App::stop();
  // One failure makes the exit code 1, though the other pictures are still written.
  return failed;
}
