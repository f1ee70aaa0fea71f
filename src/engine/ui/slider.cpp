/*
 * Turns a finger's place on a track into a number, and the number back into the place of a knob.
 * The pointer handlers work out a share of the track and go through set(), which bounds the value
 * and raises valueChanged only on a change; arrange() reads the value and writes the knob's
 * anchors.
 */
#include "engine/ui/slider.h"

#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"

namespace engine {

REFLECT(Slider) { AUTHORED(value, min, max, whole, fill, knob, changed); }
REFLECT(Scrollbar) { AUTHORED(knob, vertical); }

void Slider::onFieldsRead() {
  Control::onFieldsRead();
  // The fields were written past set(), so the bounds are applied here, without an event.
  value = allowed(value);
  bindCalls(valueChanged, changed);
}

float Slider::allowed(float wanted) const {
  if (whole) wanted = std::nearbyint(wanted);
  return std::max(min, std::min(wanted, max));
}

void Slider::setSilently(float wanted) { value = allowed(wanted); }

void Slider::set(float wanted) {
  wanted = allowed(wanted);
  if (value == wanted) return;
  value = wanted;
  valueChanged(value);
}

void Slider::setBounds(float low, float high) {
  min = low;
  max = high;
  set(value);
}

void Slider::arrange() {
  // Bounds that meet would divide by zero, so the share is then 0; 15 between 10 and 20 gives 0.5.
  float share = max > min ? std::clamp((value - min) / (max - min), 0.0f, 1.0f) : 0;
  if (fill) fill->amount = share;
  if (!knob) return;
  Rect& grip = Rect::of(*knob);
  Vec2 low = grip.anchorMin(), high = grip.anchorMax();
  // Centres the knob on its point of the track whatever its pivot: a width of 20 with the pivot at
  // 0 gives -10.
  float half = grip.sizeDifference().x * (grip.pivot().x - 0.5f);
  if (low.x != share || high.x != share) grip.setAnchors({share, low.y}, {share, high.y});
  if (Vec2 at = grip.anchoredPosition(); at.x != half) grip.setAnchoredPosition({half, at.y});
}

void Slider::follow(Vec2 screen) {
  if (!usable()) return;
  Area area = rect().area();
  float share = (rect().fromScreen(screen).x - area.min.x) / area.size().x;
  set(min + (max - min) * std::clamp(share, 0.0f, 1.0f));
}

void Slider::onPress(const Pointer& pointer) {
  // In a list the finger may only be about to scroll.
  if (!object().getAbove<ScrollView>()) follow(pointer.position);
}
void Slider::onClick(const Pointer& pointer) { follow(pointer.position); }
void Slider::onDrag(const Pointer& pointer) { follow(pointer.position); }
bool Slider::drags(Vec2 movement) const { return std::abs(movement.x) >= std::abs(movement.y); }

// ---- Scrollbar ----------------------------------------------------------------------------------------------------

void Scrollbar::set(float value) {
  value = std::clamp(value, 0.0f, 1.0f);
  if (value_ == value) return;
  value_ = value;
  valueChanged(value_);
}

void Scrollbar::setSilently(float value) { value_ = std::clamp(value, 0.0f, 1.0f); }
void Scrollbar::setShare(float share) { share_ = std::clamp(share, 0.0f, 1.0f); }

void Scrollbar::arrange() {
  if (!knob) return;
  Rect& grip = Rect::of(*knob);
  // The knob takes up share_ of the track and value_ runs over the rest: a share of 0.25 at value
  // 1 puts it from 0.75 to 1.
  float low = (1 - share_) * value_;
  Vec2 min = grip.anchorMin(), max = grip.anchorMax(), difference = grip.sizeDifference(), at = grip.anchoredPosition();
  (vertical ? min.y : min.x) = low;
  (vertical ? max.y : max.x) = low + share_;
  (vertical ? difference.y : difference.x) = 0;
  (vertical ? at.y : at.x) = 0;
  grip.setAnchors(min, max);
  grip.setSizeDifference(difference);
  if (at != grip.anchoredPosition()) grip.setAnchoredPosition(at);
}

namespace {

float along(const Rect& rect, Vec2 screen, bool vertical) {
  Area area = rect.area();
  Vec2 share = (rect.fromScreen(screen) - area.min);
  return vertical ? share.y / area.size().y : share.x / area.size().x;
}

}  // namespace

void Scrollbar::onPress(const Pointer& pointer) {
  // Pressed at 0.45 with a share of 0.25 and a value of 0.5, the knob starts at 0.375 and is held
  // at 0.075, so onDrag() leaves it in place.
  float at = along(rect(), pointer.position, vertical), low = (1 - share_) * value_;
  // Beside the knob: it jumps under the finger.
  grip_ = at >= low && at <= low + share_ ? at - low : share_ / 2;
  onDrag(pointer);
}

void Scrollbar::onDrag(const Pointer& pointer) {
  // A knob as long as the track has nowhere to go, and 1 - share_ would be a divisor of 0.
  if (!usable() || share_ >= 1) return;
  set((along(rect(), pointer.position, vertical) - grip_) / (1 - share_));
}

}  // namespace engine
