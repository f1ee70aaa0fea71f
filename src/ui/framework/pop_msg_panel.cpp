#include "ui/framework/pop_msg_panel.h"

#include "audio/sound_manager.h"
#include "core/tell_player.h"
#include "engine/assets/resources.h"
#include "engine/draw/window.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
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
  constexpr float fade = 0.04f;
  killTweens(textGroup);
  tween(textGroup).fadeTo(1, fade).unscaled();
  Show(lines_, text, duration);
  tween(textGroup).fadeTo(0, fade).delay(duration).unscaled();
  if (playSound) SoundManager::PlaySound(SoundName::default_ui_数量不足);
}

Object& PopMsgPanel::PopMsg(std::string_view text, Vec3 position, float duration, float upSpeed) {
  Init();
  Object& item = Show(pops, text, duration);
  item.setPosition(position);
  float rise = 0.08f * static_cast<float>(Window::size().y) * upSpeed;
  tween(item).moveTo(position + Vec3(0, rise), duration).unscaled();
  return item;
}
