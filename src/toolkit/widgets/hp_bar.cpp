/*
 * Shows a target's health as stacked strips. Every frame compares the health with that of the
 * frame before, records a flash for a loss, lets a hidden value trail after the health, and lays
 * out the layers and flashes from both. SetTarget must come first and resets these values. A strip
 * owns three places in the sibling order: dim layer, bright layer, flash.
 */
#include "toolkit/widgets/hp_bar.h"

#include "engine/text/text.h"
#include "engine/ui/image.h"

namespace {

constexpr double flashFades = 0.2, flashLives = 0.5;

float Share(float value) { return std::clamp(value, 0.0f, 1.0f); }

void DestroyImage(const HPBar::WhiteShackData& flash) {
  if (flash.targetImage) flash.targetImage->object().destroy();
}

}  // namespace

REFLECT(HPBar) { AUTHORED(root, barImage, barColor, frame, hpStripCount, protraitImage); }

void HPBar::SetTarget(Ref<IHPBar> target) {
  if (!target) {
    _target = nullptr;
    // The countdown is ended by force, so the next frame hides the root.
    return deathAndNullCountdown.CountDownOverRightNow();
  }
  // Setting the same target again must not cut short its flashes and drain.
  if (target == _target) return;
  // Checked before anything changes, so a throw leaves the former target in place.
  if (barImage.size() != barOrder.size() || barColor.empty() || !(target->maxValue() > 0))
    throw std::invalid_argument("HPBar needs four images, a colour and a target with a maximum");
  // Both start at the present health; otherwise the new target would open with a flash or a drain.
  _lastCurrentValue = _currentHiddenValue = target->currentValue();
  for (const WhiteShackData& flash : std::exchange(whiteShackList, {})) DestroyImage(flash);
  _target = target;
  deathAndNullCountdown.Flush();
  const bool large = target->viewType() == 1;
  // A maximum of 60 gives a width of 360, or 540 when large; above 100 the width stops growing.
  frame->setSize({std::min(target->maxValue(), 100.0f) * (large ? 9 : 6), large ? 40.0f : 30.0f});
}

void HPBar::onFrame() {
  // Stands before the early return so that the bar also hides when there is no target.
  root->setActive(!deathAndNullCountdown.isCountdownOver());
  if (!_target || !(HP_NODE() > 0)) return;
  const float current = _target->currentValue();
  // After death the bar stays until the hidden value has drained to 1 and the countdown has then
  // run out.
  if (current > 0.01f || _currentHiddenValue > 1) deathAndNullCountdown.Flush();

  hpStripCount->setEnabled(Strip(current) > 0);
  hpStripCount->text = toText(int64_t{Strip(current)} + 1);
  if (current - _lastCurrentValue < -0.01f) AddFlashes(_lastCurrentValue, current);
  _lastCurrentValue = current;
  Drain(current);
  ShowLayers(current);
  ShowFlashes();
  if (const Picture* portrait = _target->protraitSprite()) protraitImage->picture = portrait;
}

// With strips of 50, a fall from 70 to 60 flashes from 0.2 to 0.4 of one strip. A fall from 70 to
// 40 crosses a border: 0 to 0.4 flashes on the upper strip, 0.8 to 1 on the one below.
void HPBar::AddFlashes(float last, float current) {
  const int order = GetSortingOrder(last);
  const bool sameStrip = Strip(last) == Strip(current);
  whiteShackList.push_back({sameStrip ? Share(Fraction(current)) : 0, Share(Fraction(last)), Time::game(), order + 2});
  if (!sameStrip)
    whiteShackList.push_back({Share(Fraction(last) + 1 - (last - current) / HP_NODE()), 1, Time::game(), order - 1});
}

void HPBar::Drain(float current) {
  const float most = Time::delta() * 1000;
  _currentHiddenValue += std::clamp((current - _currentHiddenValue) * Share(Time::delta() * 10), -most, most);
  _currentHiddenValue = std::max(_currentHiddenValue, current);
}

void HPBar::ShowLayers(float current) {
  // For a hidden value of 60 and health of 40 the fraction is 0.2 and the loss 0.4: the bright
  // layers show 0.8 of the lower strip and none of the upper, the dim ones 1 and 0.2.
  const float fraction = Fraction(_currentHiddenValue), lost = (_currentHiddenValue - current) / HP_NODE();
  const int order = GetSortingOrder(_currentHiddenValue);
  barFillAmount = {1, Share(fraction + 1 - lost), fraction, Share(fraction - lost)};
  barOrder = {order - 3, order - 2, order, order + 1};
  for (size_t i = 0; i < barOrder.size(); ++i) {
    Image& image = *barImage[i];
    image.object().setActive(barOrder[i] >= 0);
    if (barOrder[i] < 0) continue;
    const float light = i % 2 == 0 ? 0.5f : 1;
    image.amount = barFillAmount[i];
    image.colour = barColor[barOrder[i] / 3 % barColor.size()] * Color{light, light, light, 1};
    image.object().setSiblingIndex(barOrder[i]);
  }
}

void HPBar::ShowFlashes() {
  std::erase_if(whiteShackList, [](const WhiteShackData& flash) {
    const bool over = flash.sortingOrder < 0 || Time::game() - flash.timePoint > flashLives;
    // The image is a separate object, so it must go before its record does.
    if (over) DestroyImage(flash);
    return over;
  });
  const Image& model = *barImage[0];
  for (WhiteShackData& flash : whiteShackList) {
    if (!flash.targetImage) {
      const Vec2 size = model.rect().size();
      flash.targetImage = clone(model, model.object().parent());
      // The model itself is inactive while the lowest strip is shown, and its clone must be
      // visible.
      flash.targetImage->object().setActive(true);
      flash.targetImage->rect().setSize({size.x * (flash.endRatio - flash.startRatio), size.y});
      flash.targetImage->object().setLocalPosition(model.object().localPosition() + Vec3(size.x * flash.startRatio, 0));
    }
    flash.targetImage->colour = {1, 1, 1, Share(static_cast<float>(1 - (Time::game() - flash.timePoint) / flashFades))};
    flash.targetImage->object().setSiblingIndex(flash.sortingOrder);
  }
}
