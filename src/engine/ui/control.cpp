/*
 * Lists the enabled controls for arrangeAll, and finds whether a control is usable from its own
 * state and the groups above it. PressLook is a damped spring: press, release and click only set
 * flags, and apply moves the spring on by the time since the last drawing, then shrinks and
 * darkens what is drawn.
 */
#include "engine/ui/control.h"

#include "engine/draw/batch.h"
#include "engine/run/time.h"
#include "engine/ui/modifiers.h"

namespace engine {
namespace {

std::vector<Control*>& active() {
  static auto* all = new std::vector<Control*>;
  return *all;
}

}  // namespace

REFLECT(Control) { AUTHORED(interactable); }

void Control::onFieldsRead() { Rect::of(object()); }

bool Control::usable() const {
  if (!interactable || !enabled()) return false;
  for (const Object* at = &object(); at; at = at->parent())
    if (const auto group = at->get<AlphaGroup>(); group && group->enabled() && !group->interactable) return false;
  return true;
}

void Control::onEnable() { active().push_back(this); }
void Control::onDisable() { std::erase(active(), this); }

void Control::arrangeAll() {
  // By index, since a control enabled from within arrange() would append to this list and break
  // iterators.
  for (size_t i = 0; i < active().size(); ++i) active()[i]->arrange();
}

void PressLook::advance(float seconds) {
  constexpr float stiffness = 900, damping = 26;  // some 5 swings a second, gone after two
  constexpr float patience = 0.05f;               // until a press is more than the beginning of a drag
  constexpr float seen = 0.7f, step = 0.004f;
  held_ += seconds;
  // In short steps: the spring must hold at any frame rate.
  for (float left = seconds; left > 0; left -= step) {
    // A click holds the target at 1 until the depth has passed 0.7, so a tap released at once
    // still dips.
    if (depth_ > seen) clicked_ = false;
    float target = clicked_ || (down_ && held_ > patience) ? 1 : 0, time = std::min(left, step);
    speed_ += ((target - depth_) * stiffness - speed_ * damping) * time;
    depth_ += speed_ * time;
    if (std::abs(depth_ - target) < 0.002f && std::abs(speed_) < 0.05f) {
      depth_ = target;
      speed_ = 0;
    }
  }
}

void PressLook::apply(const Rect& rect, Affine& view, Paint& paint) {
  constexpr float reach = 16, most = 0.08f;  // units across, share of small ones
  constexpr float shade = 0.1f;
  // The clock moves on at rest, too, or a new press would begin with all the idle time before it.
  double since = Time::unscaled() - std::exchange(time_, Time::unscaled());
  if (depth_ != 0 || down_ || clicked_) advance(static_cast<float>(std::min(since, 0.5)));
  if (depth_ == 0) return;
  Area area = rect.area();
  // A button 100 units wide and high shrinks by the full 0.08, one 800 wide by 16 / 800 = 0.02.
  float scale = 1 - depth_ * std::min(most, reach / std::max({1.0f, area.size().x, area.size().y}));
  Vec2 middle = rect.object().world() * area.center();
  view = view * Affine{{scale, 0}, {0, scale}, middle * (1 - scale)};
  float light = 1 - shade * std::clamp(depth_, 0.0f, 1.0f);
  paint.color = paint.color * Color{light, light, light, 1};
}

}  // namespace engine
