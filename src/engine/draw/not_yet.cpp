// Lets the widgets run without a picture on the screen until the drawing itself stands here. All of it gives way to the
// real functions; delete this file then.
#include <fstream>
#include <sstream>

#include "engine/assets/resources.h"
#include "engine/draw/batch.h"
#include "engine/draw/renderer.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"

// A weak definition yields to an ordinary one of the same name at link time, with no clash over
// duplicates, so each function here can be replaced by itself.
#define GIVES_WAY __attribute__((weak))

// The mangled name of PictureStore::bytes(). Being weak and not defined here, it has a null
// address unless the store is linked in, which `provided` tests below.
extern "C" GIVES_WAY size_t _ZN6engine12PictureStore5bytesEv();

namespace engine {

GIVES_WAY Event<void(const InputEvent&)> Window::input;
GIVES_WAY IntVec2 Window::size() { return App::options().window; }
GIVES_WAY void Window::startText(const Area&) {}
GIVES_WAY void Window::stopText() {}
GIVES_WAY std::string Window::clipboard() { return {}; }
GIVES_WAY void Window::setClipboard(std::string_view) {}
// The painter is dropped without ever being called.
GIVES_WAY int Screen::paint(int, std::function<void(Batch&)>) { return 0; }

GIVES_WAY void Batch::picture(const Picture*, const Affine&, const Area&, const Paint&, const Area&) {}
GIVES_WAY void Batch::sliced(const Picture&, const Affine&, const Area&, const Paint&, float) {}
GIVES_WAY void Batch::mesh(const Picture*, std::span<const Corner>, std::span<const uint16_t>, const Paint&) {}
GIVES_WAY void Batch::place(const SheetPlace&, const Affine&, const Area&, const Paint&, const std::array<Color, 4>*) {}
GIVES_WAY void Batch::pushClip(const Area&) {}
GIVES_WAY void Batch::popClip() {}
GIVES_WAY void Batch::pushMask(bool) {}
GIVES_WAY void Batch::maskDrawn() {}
GIVES_WAY void Batch::popMask() {}
// Bounds this wide keep callers that compare against the visible area from leaving anything out.
GIVES_WAY const Area& Batch::visible() const {
  static const Area everything{{-1e9f, -1e9f}, {1e9f, 1e9f}};
  return everything;
}

struct SheetWriter::Page {};
GIVES_WAY SheetWriter::SheetWriter() {}
GIVES_WAY SheetWriter::~SheetWriter() {}
GIVES_WAY SheetPlace SheetWriter::add(IntVec2, const Pixel*) { return {}; }
GIVES_WAY int SheetWriter::sheets() const { return 0; }
GIVES_WAY void SheetWriter::clear() {}

GIVES_WAY void Renderer::reflect(Class& reflected) { AUTHORED(layer, order, color); }
GIVES_WAY const Class& Renderer::staticClass() {
  static const Class made(detail::makingOf<Renderer>("Renderer", &Renderer::reflect), true);
  return made;
}
GIVES_WAY void Renderer::onEnable() {}
GIVES_WAY void Renderer::onDisable() {}

GIVES_WAY void Picture::reflect(Class&) {}
GIVES_WAY const Class& Picture::staticClass() {
  static const Class made(detail::makingOf<Picture>("Picture", &Picture::reflect), true);
  return made;
}

namespace {

// Makes a Picture with its measures but no pixels, or null for a name that the index lacks.
std::unique_ptr<Asset> measured(std::string_view path) {
  // Read once, on the first call. Without the file the map stays empty and every picture is null;
  // of two lines with one name the later wins.
  static const auto* lines = [] {
    auto* all = new std::unordered_map<std::string, std::string>;
    std::ifstream index(App::builtFolder() + "art/pictures.txt");
    for (std::string name, rest; index >> name && std::getline(index, rest);) (*all)[name] = rest;
    return all;
  }();
  auto line = lines->find(std::string(path));
  if (line == lines->end()) return nullptr;
  auto picture = std::make_unique<Picture>();
  // The order of these reads must match the numbers of a PackedPicture; what follows the margins
  // is left unread.
  std::istringstream facts(line->second);
  facts >> picture->size.x >> picture->size.y >> picture->pivot.x >> picture->pivot.y;
  facts >> picture->pixelsPerUnit >> picture->frames;
  Insets& slice = picture->slice;
  facts >> slice.left >> slice.top >> slice.right >> slice.bottom;
  // A left margin of -1 means not sliced: the margins, read as -1, then go back to 0, which stands
  // for stretching as a whole.
  picture->sliced = slice.left >= 0;
  if (!picture->sliced) slice = {};
  return picture;
}

// Runs during static initialisation, for its effect alone. With the store linked in the address is
// not null, so `measured` is never registered.
[[maybe_unused]] const int provided =
    _ZN6engine12PictureStore5bytesEv ? 0 : Resources::provide(Picture::staticClass(), measured);

}  // namespace
}  // namespace engine
