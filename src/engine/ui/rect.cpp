/*
 * Turns the edges of a template into anchors, pivot, position and size difference, and answers
 * questions about the place that comes of them. Changes of size, anchors or pivot go into place_
 * and are only counted; size(), sizeDifference() and anchoredPosition() let the layout catch up
 * before they answer, so several changes in a row cost one layout at the next read. The screen
 * methods go through the object's world transform and the canvas above. parts() sorts the object's
 * components by kind and keeps the result.
 */
#include "engine/ui/rect.h"

#include "engine/camera/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/parts.h"

namespace engine {

#define EDGE(name, member) \
  engine::Field { name, offsetof(Rect, edges_.member), engine::Field::Authored, &valueType<float>() }

REFLECT(Rect) {
  reflected.add({EDGE("left", low.x), EDGE("right", high.x), EDGE("bottom", low.y), EDGE("top", high.y),
                 EDGE("width", length.x), EDGE("height", length.y), EDGE("x", shift.x), EDGE("y", shift.y),
                 engine::Field{"pivot", offsetof(Rect, edges_.pivot), engine::Field::Authored, &valueType<Vec2>()}});
  AUTHORED(place_);
}

#undef EDGE

Rect::Rect() : parts_(std::make_unique<WidgetParts>()) {}
Rect::~Rect() {
  if (object().rect_ == this) object().rect_ = nullptr;
}

Rect& Rect::of(Object& object) {
  if (object.rect_) return *object.rect_;
  if (Rect* found = object.get<Rect>()) return *(object.rect_ = found);
  return *object.add<Rect>();
}

void Rect::onFieldsRead() {
  object().rect_ = this;
  // Edges count only while the object is dormant; after that, place_ holds what code has set and
  // is not overwritten.
  if (object().dormant()) readEdges();
  for (Object* child : object().children()) Rect::of(*child);
}

void Rect::readEdges() {
  const auto fitter = get<SizeFitter>();
  readEdges(0, fitter && fitter->fit != Fit::height);
  readEdges(1, fitter && fitter->fit != Fit::width);
  place_.asked = edges_.length;
  place_.put = object().lastLocalPosition().xy();
  replaced();
}

void Rect::readEdges(int axis, bool fitted) {
  auto given = [axis](const Vec2& edge) { return on(edge, axis) != unset; };
  auto number = [&](const Vec2& edge) { return given(edge) ? on(edge, axis) : 0; };
  bool atLow = given(edges_.low), atHigh = given(edges_.high);
  bool sized = fitted || (given(edges_.length) && !(atLow && atHigh));
  float low = number(edges_.low), high = number(edges_.high), length = number(edges_.length);
  // What fits its content grows away from the edge at which it sits.
  float pivot = given(edges_.pivot) ? on(edges_.pivot, axis) : !fitted ? 0.5f : atLow ? 0 : atHigh ? 1 : 0.5f;

  auto set = [&](float anchorMin, float anchorMax, float position, float difference) {
    on(place_.anchorMin, axis) = anchorMin;
    on(place_.anchorMax, axis) = anchorMax;
    on(place_.pivot, axis) = pivot;
    on(place_.position, axis) = position;
    on(place_.difference, axis) = difference;
  };
  // Two edges stretch; a missing one counts as 0, so nothing written at all fills the parent. Left
  // 10 and right 20 with pivot 0.5 give position -5 and difference -30: in a parent 100 wide, 70
  // units around 45, from 10 to 80.
  if (!sized) return set(0, 1, low * (1 - pivot) - high * pivot, -low - high);
  if (atLow) return set(0, 0, low + pivot * length, length);
  // Counted back from the parent's far edge: right 10, width 40 and pivot 0.5 give -30, which
  // spans -50 to -10. With neither edge, the last case centres the widget's middle whatever its
  // pivot: x 0, width 40 and pivot 0 give -20.
  if (atHigh) return set(1, 1, -high - (1 - pivot) * length, length);
  set(0.5f, 0.5f, number(edges_.shift) + (pivot - 0.5f) * length, length);
}

void Rect::replaced() {
  parts_->stale = true;
  Layout::changed();
}

void Rect::onEnable() { Layout::changed(); }
void Rect::onDisable() { Layout::changed(); }

void Rect::onParentChanged(Keep keep) {
  // Assigned both ways: a later move that does not keep the world place ends an earlier hold.
  place_.held = keep == Keep::World;
  replaced();
}

void Rect::rebuild() { Layout::rebuild(*this); }

// ---- sizes and places ---------------------------------------------------------------------------------------------

Vec2 Rect::size() const {
  Layout::beforeReading(*this);
  return parts_->size;
}

Area Rect::area() const {
  Vec2 size = this->size(), min = -place_.pivot * size;
  return {min, min + size};
}

void Rect::setSize(Vec2 size) {
  // A stretched axis stores only what the parent does not give: anchors 0 and 1, a parent of 200
  // and a size of 150 make a difference of -50. Where the anchors meet on both axes, the parent's
  // size is not needed and no layout is run for it.
  Vec2 room{};
  if (Object* parent = object().parent(); parent && parent->rect() && place_.anchorMin != place_.anchorMax)
    room = parent->rect()->size();
  setSizeDifference(size - (place_.anchorMax - place_.anchorMin) * room);
  place_.asked = size;
}

Vec2 Rect::sizeDifference() const {
  Layout::beforeReading(*this);
  return place_.difference;
}

void Rect::setSizeDifference(Vec2 difference) {
  if (place_.difference == difference) return;
  place_.difference = difference;
  if (place_.anchorMin.x == place_.anchorMax.x) place_.asked.x = difference.x;
  if (place_.anchorMin.y == place_.anchorMax.y) place_.asked.y = difference.y;
  replaced();
}

void Rect::setAnchors(Vec2 min, Vec2 max) {
  if (place_.anchorMin == min && place_.anchorMax == max) return;
  place_.anchorMin = min;
  place_.anchorMax = max;
  replaced();
}

void Rect::setPivot(Vec2 pivot) {
  if (place_.pivot == pivot) return;
  place_.pivot = pivot;
  replaced();
}

Vec2 Rect::anchoredPosition() const {
  Layout::beforeReading(*this);
  return place_.position + object().lastLocalPosition().xy() - place_.put;
}

// Moves the object and nothing else: the layout takes it over when it next has a reason to run.
void Rect::setAnchoredPosition(Vec2 position) {
  // A held place has no valid position for its new parent before the layout has run. The move
  // itself is relative: with put 140 and position 40, asking for 60 puts the object at 160.
  if (place_.held) Layout::beforeReading(*this);
  Vec3 local = object().lastLocalPosition();
  object().setLocalPosition({place_.put + position - place_.position, local.z});
}

// ---- on the screen ------------------------------------------------------------------------------------------------

Canvas* Rect::canvas() const { return object().getAbove<Canvas>(); }

std::array<Vec2, 4> Rect::corners() const {
  // Asked first, since the layout it may run can move the object whose world transform is read
  // next.
  Area own = area();
  const Affine& world = object().world();
  return {world * own.min, world * Vec2{own.min.x, own.max.y}, world * own.max, world * Vec2{own.max.x, own.min.y}};
}

Vec2 Rect::fromScreen(Vec2 screen) const {
  const Canvas* canvas = this->canvas();
  return object().world().inverse() * (canvas ? canvas->fromScreen(screen) : screen);
}

Vec2 Rect::toScreen(Vec2 own) const {
  const Canvas* canvas = this->canvas();
  Vec2 world = object().world() * own;
  return canvas ? canvas->toScreen(world) : world;
}

bool Rect::contains(Vec2 screen) const {
  return object().world().determinant() != 0 && area().contains(fromScreen(screen));
}

// ---- parts --------------------------------------------------------------------------------------------------------

const WidgetParts& Rect::parts() const {
  const auto& components = object().components_;
  WidgetParts& parts = *parts_;
  // Removing one component and appending another keeps the count, but not the id of the last.
  if (parts.count == components.size() && parts.last == components.back()->id()) return parts;

  parts.count = components.size();
  parts.last = components.back()->id();
  // Clears the component pointers alone; size, need and inputs of the last layout live in the
  // derived struct and survive.
  static_cast<WidgetComponents&>(parts) = {};
  parts.stale = true;

  auto take = [](Component* component, auto*& part) {
    using Part = std::remove_pointer_t<std::remove_reference_t<decltype(part)>>;
    if (component->classInfo().is(Part::staticClass())) part = static_cast<Part*>(component);
  };
  for (Component* component : object().components()) {
    take(component, parts.group);
    take(component, parts.fitter);
    take(component, parts.element);
    take(component, parts.alpha);
    take(component, parts.mask);
    take(component, parts.control);
    take(component, parts.tag);
    take(component, parts.canvas);
    if (auto* shown = dynamic_cast<Shown*>(component)) {
      // Goes on past equal planes, so components of one plane keep their order: planes 2, 0, 2
      // become 0, first 2, second 2.
      Shown** at = &parts.lowest;
      while (*at && (*at)->plane() <= shown->plane()) at = &(*at)->above_;
      shown->component_ = component;
      shown->above_ = *at;
      *at = shown;
    }
    // Texts say more about the room they need than the pictures behind them.
    Graphic* graphic = nullptr;
    take(component, graphic);
    if (graphic && (!parts.content || graphic->plane() > parts.content->plane())) parts.content = graphic;
  }
  return parts;
}

}  // namespace engine
