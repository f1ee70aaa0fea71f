/*
 * Follows the current research node frame by frame and shows a countdown bubble above the hall.
 * When the node changes, onFrame stops the old countdown; running research starts a TimerHint
 * routine, and finished research stops it and tells the listeners. The routine fills in bar and
 * text, while onLate keeps the bubble in place.
 */
#include "buildings/halls/sect_basilica.h"

#include "core/text_utils.h"
#include "core/time/countdown.h"
#include "engine/camera/camera.h"
#include "engine/draw/sprite.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "sect/sect_basilica_system.h"

REFLECT(SectBasilica) { AUTHORED(skinDatas, 底, 中, 前); }

bool SectBasilica::Load(BuildingESSaveComponent& record) {
  if (record.Skin < 0 || record.Skin >= std::ssize(skinDatas)) record.Skin = 0;
  return true;
}

void SectBasilica::SetSkin(int skin) {
  if (skin < 0 || skin >= std::ssize(skinDatas)) return;
  const SectSkinData& data = skinDatas[static_cast<size_t>(skin)];
  底->picture = data.底;
  中->picture = data.中;
  前->picture = data.前;
}

void SectBasilica::onFrame() {
  LevelledBuilding::onFrame();
  if (!isPlaced()) return;
  const auto node = SectBasilicaSystem::singleton()->esData().GetCurrentTechNode();
  if (!node || node != currentNodeData) {
    StopTimerHint();
    _科技树类型 = -1;
    currentNodeData = node;
  }
  if (!node) return;
  if (_科技树类型 == -1) _科技树类型 = static_cast<int>(TechDataEx::TreeType(node->nodeName));

  if (node->process == TechJobProcess::已研究) {
    StopTimerHint();
    mOnResearchDone(*this, *node);
    // Forgetting the node makes the next frame treat it as new, so the listeners are told again as
    // long as it stays current and finished.
    currentNodeData = nullptr;
  } else if (node->process == TechJobProcess::研究中 && !isYanjiuzhong) {
    StartTimerHint();
  }
}

void SectBasilica::StartTimerHint() {
  isYanjiuzhong = true;
  if (!TimerHintUnitUI) TimerHintUnitUI = mOnAskTimerHint(*this);
  if (!TimerHintUnitUI) return;
  TimerHintUnitUI->setActive(true);
  if (const auto running = TimerHintUnitUI->find("building")) running->setActive(true);
  if (const auto image = TimerHintUnitUI->find("building/Image")) {
    Button& button = *image->get<Button>();
    // The bubble is reused from node to node; without clearing, each start would add one more
    // click handler.
    button.clicked.clear();
    button.clicked.add(this, [this] { mOnTimerHintClick(*this); });
  }
  TimerHintCoroutine = run(TimerHint(TimerHintUnitUI, currentNodeData));
}

void SectBasilica::StopTimerHint() {
  // Does nothing unless a countdown was started, so onFrame can call it in each frame without
  // research.
  if (!std::exchange(isYanjiuzhong, false)) return;
  TimerHintCoroutine.stop();
  if (TimerHintUnitUI) TimerHintUnitUI->setActive(false);
}

Routine SectBasilica::TimerHint(Ref<Object> bubble, std::shared_ptr<TechNodeData> node) {
  const Ref<Object> hint = bubble->find("building/hint"), amount = bubble->find("building/amount");
  while (hint && amount) {
    const float needTime = node->NeedTime();
    // timeRight counts upwards: at 45 of 60 s the bar stands at 0.75 and the text at 15 s. The
    // bubble hides one second before the end.
    if (node->timeRight >= needTime - 1) co_return bubble->setActive(false);
    amount->get<Image>()->amount = node->timeRight / needTime;
    hint->get<Text>()->text = TextUtils::ToStringFormatSeconds(std::ceil(needTime - node->timeRight));
    co_await seconds(secondsLook);
  }
}

// Late, when the camera has moved.
void SectBasilica::onLate() {
  if (!TimerHintUnitUI || !TimerHintUnitUI->active()) return;
  if (const Canvas* canvas = Rect::of(*TimerHintUnitUI).canvas())
    TimerHintUnitUI->setPosition(canvas->fromScreen(Camera::main()->worldToScreen(TopPosition())));
}

void SectBasilica::onDisable() {
  if (isYanjiuzhong) logDebug("宗门大殿不见了");
  StopTimerHint();
  if (TimerHintUnitUI) TimerHintUnitUI->destroy();
}
