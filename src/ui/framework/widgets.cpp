/*
 * Small components that act on their own object, its children or the Button beside it, driven by
 * engine callbacks or by a routine begun at start. The moving ones go by tweens that lead back to
 * a remembered resting value.
 */
#include "ui/framework/widgets.h"

#include "engine/base/random.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

REFLECT(ButtonAudio) { AUTHORED(soundName); }
REFLECT(ButtonScale) { AUTHORED(maxScale, duration); }
REFLECT(OnDisableSound) { AUTHORED(soundName); }
REFLECT(UIMoveHandler) {}
REFLECT(FloatStone) { AUTHORED(floatRange, floatDuration); }
REFLECT(RandomChild) {}

void ButtonAudio::onStart() {
  if (!get<Button>()) logError("该对象没有 Button 组件!");
}

bool ButtonAudio::Usable() const {
  const auto button = get<Button>();
  return button && button->usable();
}

void ButtonAudio::onClick(const Pointer&) {
  // The state at the release decides, and exchange uses it up, so it serves one click. A click
  // that finds no such record goes by the present state.
  if (std::exchange(wasUsable_, false) || Usable()) SoundManager::PlayUISound(soundName);
}

void ButtonScale::onWake() {
  localScale_ = object().localScale();
  get<Button>()->clicked.add(this, &ButtonScale::Swell);
}

void ButtonScale::Swell() {
  // A click in mid-swell starts over from the present size; the goals come from localScale_, so
  // repeated clicks do not make it grow.
  killTweens(object());
  sequence(object())
      .then(tween(object()).scaleTo(localScale_ * maxScale, duration))
      .then(tween(object()).scaleTo(localScale_, duration))
      .ease(Ease::OutQuad);
}

void OnDisableSound::onDisable() { SoundManager::PlaySound(soundName); }

void FloatStone::onStart() { run(Float()); }

Routine FloatStone::Float() {
  while (true) {
    float rest = object().localPosition().y, away = randomFloat(-floatRange, floatRange);
    co_await seconds(randomFloat(0.5f, 2) * floatDuration);
    for (float height : {rest + away, rest})
      co_await tween(object()).moveLocalYTo(height, randomFloat(0.7f, 1.3f) * floatDuration).ease(Ease::InOutSine);
  }
}

void RandomChild::onEnable() {
  const auto children = object().children();
  const int chosen = randomInt(0, static_cast<int>(children.size()));
  for (int i = 0; i < std::ssize(children); ++i) children[i]->setActive(i == chosen);
}
