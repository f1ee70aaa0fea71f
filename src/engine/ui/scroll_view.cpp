/*
 * Shows part of a larger content and moves it by finger, wheel, bar or code. The offset is not
 * stored: offset() reads it from where the content stands, and moveTo() shifts the content to a
 * wanted one. Drag events move the content at once; arrange() then measures the speed of the drag
 * or, without one, lets the view glide, compares the result with last_, adjusts the bar and
 * reports a change through scrolled.
 */
#include "engine/ui/scroll_view.h"

#include "engine/run/time.h"
#include "engine/tween/tween.h"
#include "engine/ui/slider.h"

namespace engine {
namespace {

constexpr float friction = 2.1f;     // share of the speed that goes in a second, as an exponent
constexpr float pull = 13;           // of the ends on what is beyond them
constexpr float resistance = 0.55f;  // how far the content follows a finger beyond the ends
constexpr float slowest = 12;        // units a second: then it stands
constexpr float catching = 90;       // faster than this, a press stops the view and clicks nothing
constexpr float wheelStep = 160, wheelHaste = 14;

// Unscaled, so views move while the game's time stands still; capped, so one long frame does not
// throw the content far.
float frameSeconds() { return std::min(Time::unscaledDelta(), 0.1f); }

// Beyond its ends the view follows less and less, never by more than its own size.
float softened(float offset, float range, float size) {
  float beyond = offset < 0 ? -offset : offset - range;
  if (beyond <= 0 || size <= 0) return offset;
  float soft = (1 - 1 / (beyond * resistance / size + 1)) * size;
  return offset < 0 ? -soft : range + soft;
}
// The inverse of softened(): with a size of 1000, 99 units beyond the end lead back to a finger
// about 200 beyond. From a full size on there is no inverse.
float hardened(float offset, float range, float size) {
  float soft = offset < 0 ? -offset : offset - range;
  if (soft <= 0 || soft >= size) return offset;
  float beyond = (1 / (1 - soft / size) - 1) * size / resistance;
  return offset < 0 ? -beyond : range + beyond;
}

void glideAxis(float& offset, float& speed, float range, float seconds) {
  float end = std::clamp(offset, 0.0f, range), beyond = offset - end;
  if (beyond != 0) {
    // A spring without swing.
    speed += (-beyond * pull * pull - 2 * pull * speed) * seconds;
  } else {
    speed *= std::exp(-friction * seconds);
  }
  float next = offset + speed * seconds;
  // Crossing the end finishes the pull there; otherwise the spring's speed would carry on into the
  // range as a glide.
  if (beyond != 0 && (next - end) * beyond <= 0) {
    next = end;
    speed = 0;
  }
  // Slow is not enough: where an overshoot turns round, the speed passes 0 far from the end. The
  // clamp takes away the last half unit.
  if (std::abs(speed) < slowest && std::abs(next - end) < 0.5f) {
    next = std::clamp(next, 0.0f, range);
    speed = 0;
  }
  offset = next;
}

}  // namespace

REFLECT(ScrollView) { AUTHORED(content, bar, direction, changed); }

void ScrollView::onFieldsRead() {
  Control::onFieldsRead();
  bindCalls(scrolled, changed);
}

void ScrollView::onEnable() {
  Control::onEnable();
  dragging_ = false;
  stop();
  if (bar) {
    // Removed first, so that switching on again does not add followBar() twice.
    bar->valueChanged.remove(this, &ScrollView::followBar);
    bar->valueChanged.add(this, &ScrollView::followBar);
  }
}

// ---- where it stands ----------------------------------------------------------------------------------------------

Vec2 ScrollView::range() const {
  if (!content) return {};
  Vec2 more = Rect::of(*content).size() * content->localScale().xy() - rect().size();
  return {direction == ScrollDirection::vertical ? 0 : std::max(0.0f, more.x),
          direction == ScrollDirection::horizontal ? 0 : std::max(0.0f, more.y)};
}

Vec2 ScrollView::offset() const {
  if (!content) return {};
  Area view = rect().area(), inner = Rect::of(*content).area();
  Vec2 at = content->localPosition().xy(), scale = content->localScale().xy();
  // x grows as the content goes left, y as it goes up. With the view's top at 300, a content whose
  // top is at 420 has the offset 120.
  return {view.min.x - (at.x + inner.min.x * scale.x), at.y + inner.max.y * scale.y - view.max.y};
}

void ScrollView::setOffset(Vec2 offset) {
  stop();
  moveTo(offset);
}

void ScrollView::moveTo(Vec2 wanted) {
  if (!content) return;
  Vec2 now = offset();
  Rect& inner = Rect::of(*content);
  Vec2 way{direction == ScrollDirection::vertical ? 0 : now.x - wanted.x,
           direction == ScrollDirection::horizontal ? 0 : wanted.y - now.y};
  if (way != Vec2{}) inner.setAnchoredPosition(inner.anchoredPosition() + way);
}

Vec2 ScrollView::normalized() const {
  Vec2 at = offset(), most = range();
  // A content that fits counts as standing at its start: 0 for x, 1 for y, where 1 is the top.
  // Offset 225 of 900 gives y = 0.75.
  return {most.x > 0 ? std::clamp(at.x / most.x, 0.0f, 1.0f) : 0,
          most.y > 0 ? std::clamp(1 - at.y / most.y, 0.0f, 1.0f) : 1};
}

void ScrollView::setNormalized(Vec2 position) {
  Vec2 most = range();
  setOffset({most.x * std::clamp(position.x, 0.0f, 1.0f), most.y * (1 - std::clamp(position.y, 0.0f, 1.0f))});
}

void ScrollView::stop() {
  velocity_ = wheelLeft_ = {};
  killTweens(content);
}

// ---- in motion ----------------------------------------------------------------------------------------------------

void ScrollView::glide(float seconds) {
  Vec2 at = offset(), most = range();
  if (wheelLeft_ != Vec2{}) {
    // Each frame spends a share of what is left, about 21 percent at 60 frames a second: 33 of 160
    // units, then 26 of 127.
    Vec2 step = wheelLeft_ * (1 - std::exp(-wheelHaste * seconds));
    wheelLeft_ = wheelLeft_.length() < 0.5f ? Vec2{} : wheelLeft_ - step;
    at += step;
    at = {std::clamp(at.x, 0.0f, most.x), std::clamp(at.y, 0.0f, most.y)};
  }
  // Small steps keep the spring steady: in a single step of 0.1 seconds, its damping of 2 * 13 *
  // 0.1 = 2.6 would more than reverse the speed.
  for (float left = seconds; left > 0; left -= 1.0f / 240) {
    float step = std::min(left, 1.0f / 240);
    if (direction != ScrollDirection::vertical) glideAxis(at.x, velocity_.x, most.x, step);
    if (direction != ScrollDirection::horizontal) glideAxis(at.y, velocity_.y, most.y, step);
  }
  moveTo(at);
}

// The speed at the moment of letting go is that of the last moments, not of the last frame.
void ScrollView::measureSpeed() {
  float seconds = frameSeconds();
  // last_ still holds the offset of the previous arrange(), so this has to run before it is
  // overwritten there.
  velocity_ = lerp(velocity_, (offset() - last_) / seconds, 1 - std::exp(-25 * seconds));
}

void ScrollView::arrange() {
  if (!content) return;
  dragging_ ? measureSpeed() : glide(frameSeconds());
  Vec2 at = offset(), now = normalized();
  // The first run has nothing to compare with. now counts as well, since a content that grows
  // changes it at the same offset.
  bool moved = known_ && (at != last_ || now != lastNormalized_);
  last_ = at;
  lastNormalized_ = now;
  known_ = true;
  showBar();
  if (moved) scrolled(now);
}

void ScrollView::showBar() {
  if (!bar) return;
  bool level = !bar->vertical;
  Vec2 size = Rect::of(*content).size(), view = rect().size(), at = normalized();
  float share = level ? view.x / std::max(1.0f, size.x) : view.y / std::max(1.0f, size.y);
  Object& shown = bar->object();
  // barHidden_ marks a bar that was hidden here; one switched off elsewhere stays off.
  if (share >= 1 && shown.active()) {
    shown.setActive(false);
    barHidden_ = true;
  }
  if (share < 1 && barHidden_) {
    shown.setActive(true);
    barHidden_ = false;
  }
  // Pushed against an end, the knob gives way like the content.
  Vec2 offset = this->offset(), most = range();
  // Negative inside the range, which the clamp below turns into 0. 60 units beyond in a view of
  // 600 give 0.1 and a knob of 80 percent.
  float beyond =
      level ? std::max(-offset.x, offset.x - most.x) / view.x : std::max(-offset.y, offset.y - most.y) / view.y;
  bar->setShare(share * (1 - std::clamp(2 * beyond, 0.0f, 0.8f)));
  bar->setSilently(level ? at.x : at.y);
}

void ScrollView::followBar(float value) {
  Vec2 at = normalized();
  setNormalized(bar->vertical ? Vec2{at.x, value} : Vec2{value, at.y});
}

// ---- under the finger ---------------------------------------------------------------------------------------------

bool ScrollView::drags(Vec2 movement) const {
  Vec2 most = range();
  return std::abs(movement.x) > std::abs(movement.y) ? most.x > 0 : most.y > 0;
}

bool ScrollView::onPressInside(const Pointer&) {
  bool caught = velocity_.length() > catching;
  stop();
  return caught;
}

void ScrollView::onBeginDrag(const Pointer& pointer) {
  if (dragging_) return;  // one finger leads
  stop();
  dragging_ = true;
  leader_ = pointer.finger;
  Vec2 at = offset(), most = range(), size = rect().size();
  // finger_ is the offset without resistance. For a view still beyond its end it is worked out
  // from the softened place, or the content would jump at the first movement.
  finger_ = {hardened(at.x, most.x, size.x), hardened(at.y, most.y, size.y)};
}

void ScrollView::onDrag(const Pointer& pointer) {
  if (!dragging_ || pointer.finger != leader_) return;
  Vec2 way = rect().fromScreen(pointer.position) - rect().fromScreen(pointer.position - pointer.movement);
  finger_ += {-way.x, way.y};
  Vec2 most = range(), size = rect().size();
  moveTo({softened(finger_.x, most.x, size.x), softened(finger_.y, most.y, size.y)});
}

void ScrollView::onEndDrag(const Pointer& pointer) {
  if (pointer.finger != leader_ || !std::exchange(dragging_, false)) return;
  if (velocity_ == Vec2{}) measureSpeed();  // a slow frame brought the whole flick
}

void ScrollView::onWheel(float notches) {
  const Object* parent = object().parent();
  const Ref<ScrollView> around = parent ? parent->getAbove<ScrollView>() : nullptr;
  if (around && range() == Vec2{}) return around->onWheel(notches);  // this one has no more to show
  // wheelLeft_ is kept, unlike in stop(), so that quick notches add up: two of -1 leave 320 units
  // to go.
  velocity_ = {};
  killTweens(content);
  (direction == ScrollDirection::horizontal ? wheelLeft_.x : wheelLeft_.y) -= notches * wheelStep;
}

}  // namespace engine
