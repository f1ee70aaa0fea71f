/*
 * Copies two patterns into pooled objects, one for lines and one for rising texts, and gives each
 * back to its pool by a delayed call on unscaled time. The lines share one alpha group, so its
 * fade-out is put off until the line that stands longest has ended. A rising text moves by itself
 * and may vanish early, when the condition it came with fails.
 */
#include "ui/framework/pop_msg_panel.h"

#include "audio/sound_manager.h"
#include "core/tell_player.h"
#include "core/time/update_ex.h"
#include "engine/assets/resources.h"
#include "engine/draw/window.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/modifiers.h"

REFLECT(PopMsgPanel) { AUTHORED(textGroup, line, pop); }

Ref<PopMsgPanel> PopMsgPanel::singleton_;

[[maybe_unused]] static const EventToken hearsLowerFloors =
    playerMessages().add([](const std::string& text, float seconds, bool sound) {
      PopMsgPanel::singleton()->ShowMsg(text, seconds, sound);
    });

Ref<PopMsgPanel> PopMsgPanel::singleton() {
  if (!singleton_) singleton_ = clone(*Resources::loadTemplate<PopMsgPanel>("UI/PopMsgCanvas"));
  return singleton_;
}

void PopMsgPanel::Init() {
  if (lines_) return;
  lines_ = SelfGrowthPrefab<>(line.get());
  pops = SelfGrowthPrefab<>(pop.get());
}

Object& PopMsgPanel::Show(SelfGrowthPrefab<>& pool, std::string_view text, float duration) {
  Object* item = pool.GetNext(true);
  item->setActive(true);
  item->getBelow<Text>()->text = text;
  delayedCall(item, duration, [&pool, item] { pool.DestroyOnGC(item); }).unscaled();
  return *item;
}

void PopMsgPanel::ShowMsg(std::string_view text, float duration, bool playSound) {
  Init();
  constexpr float fade = 0.04f, notice = 0.5f, lettersPerSecond = 4.5f;  // of who reads slowly
  constexpr float longest = 5;  // it covers what lies below, and cannot be tapped away
  const float reading = notice + static_cast<float>(utf16Length(text)) / lettersPerSecond;
  // Twenty letters need 0.5 + 20 / 4.5, about 4.9 seconds; from 21 on the cap of 5 holds, unless
  // the caller asks for longer.
  duration = std::max(duration, std::min(reading, longest));
  lines_.Foreach([&](Object* line) {  // whoever taps again and again gets no pile of them
    if (!line->active() || line->getBelow<Text>()->text != text) return;
    // Its pending return would otherwise take the object from whoever gets it out of the pool
    // next.
    killTweens(line);
    lines_.DestroyOnGC(line);
  });
  killTweens(textGroup);
  tween(textGroup).fadeTo(1, fade).unscaled();
  Show(lines_, text, duration);
  lastEnd_ = std::max(lastEnd_, Time::unscaled() + duration);
  // A short line must not cut off a long one: with 3 seconds left and a new line of 1, the fade
  // still waits 3.
  tween(textGroup).fadeTo(0, fade).delay(static_cast<float>(lastEnd_ - Time::unscaled())).unscaled();
  if (playSound) SoundManager::PlaySound(SoundName::default_ui_数量不足);
}

void PopMsgPanel::PopMsg(std::string_view text, Vec3 position, float duration, float upSpeed, Callback<bool()> shows) {
  Init();
  if (shows && !shows()) return;
  Object& item = Show(pops, text, duration);
  // Seen whole or not at all: the screen's edge would cut off how much it was.
  const float half = item.getBelow<Text>()->neededWidth() * Canvas::unitOnScreen() / 2;
  const float screen = static_cast<float>(Window::size().x);
  // On a screen 1000 wide, a text with half = 100 at x = 30 moves to 100; one at -150 is wholly
  // outside and stays there. A text wider than the screen keeps its beginning in view.
  if (position.x > -half && position.x < screen + half)
    position.x = std::max(half, std::min(position.x, screen - half));
  item.setPosition(position);
  float rise = 0.08f * static_cast<float>(Window::size().y) * upSpeed;
  // Evenly: of several in a row, the later ones would catch up with the first.
  tween(item).moveTo(position + Vec3(0, rise), duration).ease(Ease::Linear).unscaled();
  if (!shows) return;
  // This only hides the text; its return to the pool stays with the delayed call in Show.
  const auto endWithIt = [&item, shows](float) {
    if (!shows()) item.setActive(false);
  };
  UpdateEx::Add(
      {.owner = &item, .timeLength = duration, .updateAction = endWithIt, .timeType = UpdateEx::TimeType::Unscaled});
}
