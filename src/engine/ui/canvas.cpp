/*
 * Keeps the enabled canvases sorted back to front, fits them to the screen or the camera, and
 * draws their widgets. layOut settles each outer canvas, lets the controls arrange their parts,
 * and repeats while sizes change. Drawing goes down from a canvas's rect: a widget shows its own
 * parts, then its children inside the mask or clip it sets up, and hands its view and paint on to
 * them.
 */
#include "engine/ui/canvas.h"

#include "engine/camera/camera.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"
#include "engine/ui/control.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/parts.h"
#include "engine/world/world.h"

namespace engine {
namespace {

std::vector<Canvas*>& active() {
  static auto* all = new std::vector<Canvas*>;
  return *all;
}
constexpr uint32_t unsorted = ~0u;
uint32_t sortedTree = unsorted;  // the state of the hierarchy that the list above follows

// Without a main camera every canvas counts as on top, so whoever finds this false may use
// Camera::main() unchecked.
bool onTop(const Canvas& canvas) { return canvas.space == CanvasSpace::overlay || !Camera::main(); }

bool behind(const Canvas* a, const Canvas* b, bool treeChanged) {
  if (onTop(*a) != onTop(*b)) return onTop(*b);
  if (!onTop(*a) && a->layer != b->layer) return a->layer < b->layer;
  if (a->order != b->order) return a->order < b->order;
  // While the tree stands still, equals count as in order, and the sort leaves them where they
  // are.
  return treeChanged && a->object().isBefore(b->object());
}

}  // namespace

REFLECT(Canvas) { AUTHORED(space, scaling); }

void Canvas::onFieldsRead() { Rect::of(object()); }

void Canvas::onEnable() {
  active().push_back(this);
  // The newcomer stands last, so the next all() must compare by tree even if the tree has not
  // changed since.
  sortedTree = unsorted;
  Renderer::onEnable();
  Layout::changed();
}

void Canvas::onDisable() {
  std::erase(active(), this);
  Renderer::onDisable();
}

// Orders may change at any moment, so they are looked at each time; nearly always everything is in place.
const std::vector<Canvas*>& Canvas::all() {
  auto& all = active();
  bool treeChanged = std::exchange(sortedTree, World::treeNumber()) != World::treeNumber();
  for (size_t i = 1; i < all.size(); ++i)
    for (size_t at = i; at > 0 && behind(all[at], all[at - 1], treeChanged); --at) std::swap(all[at], all[at - 1]);
  return all;
}

bool Canvas::inWorld() const { return !onTop(*this) && !nested(); }
bool Canvas::nested() const { return object().parent() && object().parent()->rect(); }

// ---- its place ----------------------------------------------------------------------------------------------------

float Canvas::unitOnScreen(CanvasScaling scaling) {
  const Vec2 screen = toVec2(Window::size());
  const float across = screen.x / reference.x, up = screen.y / reference.y;
  // On 2160 x 2880, across is 2 and up is 1.5: fit takes 1.5, which leaves 1440 x 1920 units,
  // while width takes 2 and leaves 1080 x 1440.
  if (scaling == CanvasScaling::fit) return std::min(across, up);
  return scaling == CanvasScaling::width ? across : up;
}

Vec2 Canvas::standOnScreen() {
  if (space == CanvasSpace::world || nested()) return {};
  const Vec2 screen = toVec2(Window::size());
  const float unit = unitOnScreen(scaling);

  // On a camera the same rectangle is stretched over what the camera sees.
  Affine view{{1, 0}, {0, 1}, {0, 0}};
  if (!onTop(*this)) view = Camera::main()->toPixels().inverse();
  Vec2 pivot = rect().pivot();
  object().setLocalScale({unit * view.x.x, unit * view.y.y, 1});
  // The object stands at its pivot: (0.5, 0.5) on a 1080 x 2400 screen is pixel (540, 1200), which
  // view then takes to the canvas's world.
  object().setPosition(Vec3(view * (screen * pivot), object().lastLocalPosition().z));
  return screen / unit;
}

Vec2 Canvas::fromScreen(Vec2 pixels) const { return onTop(*this) ? pixels : Camera::main()->screenToWorld(pixels); }
Vec2 Canvas::toScreen(Vec2 world) const { return onTop(*this) ? world : Camera::main()->worldToScreen(world); }

// ---- drawing ------------------------------------------------------------------------------------------------------

class WidgetDrawing {
 public:
  explicit WidgetDrawing(Batch& batch) : batch_(batch) {}

  // View and paint are copies, so what alpha and look() change reaches the children but not the
  // siblings. With no alpha left the whole branch ends here, before look() runs.
  void draw(Rect& rect, Affine view, Paint paint) {
    const WidgetParts& parts = partsOf(rect);
    if (works(parts.alpha)) paint.color.a *= parts.alpha->alpha;
    if (paint.color.a <= 0) return;
    if (works(parts.control)) parts.control->look(view, paint);

    // Only after look(), which may have changed the view.
    Affine to = view * rect.object().world();
    const Mask* mask = works(parts.mask) ? parts.mask : nullptr;
    // With a shape other than rect, the lowest part serves as the mask itself and is left out of
    // the visible parts.
    Shown* shape = mask && mask->shape != MaskShape::rect ? parts.lowest : nullptr;
    for (Shown* shown = parts.lowest; shown; shown = shown->above_)
      if (shown != shape && works(shown->component_)) shown->draw(batch_, to, paint);

    // A clip is an upright box of pixels, so a widget that is not upright needs a mask even for a
    // plain rectangle. What is drawn before maskDrawn() is the shape; the children come between
    // that and popMask().
    if (shape || (!to.upright() && (mask || clips(parts)))) {
      batch_.pushMask(mask && mask->shape == MaskShape::hole);
      if (shape)
        shape->draw(batch_, to, {});
      else
        batch_.picture(nullptr, to, rect.area(), {});
      batch_.maskDrawn();
      drawChildren(rect, view, paint);
      batch_.popMask();
    } else if (mask || clips(parts)) {
      batch_.pushClip(pixels(to, rect.area()));
      drawChildren(rect, view, paint);
      batch_.popClip();
    } else {
      drawChildren(rect, view, paint);
    }
  }

 private:
  static bool clips(const WidgetParts& parts) { return works(parts.control) && parts.control->clips(); }

  static Area pixels(const Affine& to, const Area& area) {
    Vec2 a = to * area.min, b = to * area.max;
    return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
  }

  void drawChildren(Rect& rect, const Affine& view, const Paint& paint) {
    bool list = works(partsOf(rect).group);
    for (Object* child : rect.object().children()) {
      if (!child->active()) continue;
      Rect& inner = Rect::of(*child);
      if (!list || near(inner, view)) draw(inner, view, paint);
    }
  }

  // Long lists stand mostly outside of their view. What hangs over a row's edges is never larger than the row.
  bool near(const Rect& row, const Affine& view) const {
    // A row from 0 to 100 is tested as -100 to 200; one that fails is skipped with all below it.
    Area area = row.area();
    Vec2 size = area.size();
    return pixels(view * row.object().world(), {area.min - size, area.max + size}).overlaps(batch_.visible());
  }

  Batch& batch_;
};

void Canvas::draw(Batch& batch, const Affine& view) { WidgetDrawing(batch).draw(rect(), view, paint()); }

namespace {

void drawOverlays(Batch& batch) {
  for (Canvas* canvas : Canvas::all())
    if (onTop(*canvas) && !canvas->nested()) canvas->draw(batch, {});
}

// Parts that follow a value may change sizes, and what follows those comes to rest within a few rounds.
void layOut() {
  constexpr int mostRounds = 4;
  for (int round = 0; round < mostRounds; ++round) {
    // Read before the round, so that changes made by arranging call for another one. A round
    // without changes ends the loop, and the fourth ends it in any case.
    uint64_t before = Layout::changes();
    for (Canvas* canvas : Canvas::all())
      if (!canvas->nested()) Layout::settle(canvas->rect());
    Control::arrangeAll();
    if (Layout::changes() == before) break;
  }
  Layout::allSettled();
}

[[maybe_unused]] const int laidOut = App::atPhase(Phase::Layout, layOut);
[[maybe_unused]] const int drawn = Screen::paint(100, drawOverlays);

}  // namespace
}  // namespace engine
