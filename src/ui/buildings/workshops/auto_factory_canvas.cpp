/*
 * Fills the sign of a self-working building from its saved state and its current level. Show sets
 * everything once and must come first, because the later refreshes read autoFactory. The waiting
 * time is then redrawn by the frame timer and after each tap on harvest.
 */
#include "ui/buildings/workshops/auto_factory_canvas.h"

#include "buildings/auto_factory.h"
#include "core/tell_player.h"
#include "core/text_utils.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/toggle.h"
#include "ui/kit/widget.h"

REFLECT(AutoFactoryCanvas) {
  AUTHORED(自动生产, 生产Icon, 最大堆叠数量, 到最大堆叠数量需要时间, 升级按钮);
  METHODS(Test收货OnClick);
}

void AutoFactoryCanvas::Show(AutoFactory* shown) {
  shown->StartNow();
  autoFactory = shown;
  Bind(shown, "{0}级");
  // Cleared before the value is set and filled again after it, so that showing a building cannot
  // switch one on or off.
  自动生产->valueChanged.clear();
  自动生产->set(shown->esData->自动生产);
  自动生产->valueChanged.add(shown, &StoringBuilding::SetActive);
  SetPicture(生产Icon, shown->currentConfig().产出物品->icon);
  最大堆叠数量->text = toText(shown->currentConfig().最多离线产出数量);
  SetShown(升级按钮, !shown->isMaxLevel());
  刷新倒计时();
}

void AutoFactoryCanvas::刷新倒计时() {
  const StoredOutputLevel& config = autoFactory->currentConfig();
  const int room = config.最多离线产出数量 - autoFactory->esData->生产数量;
  // timeRight counts as time already spent: at 10 s apiece with 3 to go and 4 s on the timer, 10 *
  // 3 - 4 = 26 s.
  const double seconds = static_cast<double>(config.产出1个所需秒) * room - autoFactory->esData->timeRight;
  到最大堆叠数量需要时间->text = TextUtils::ToStringFormatSecondsF0(std::ceil(seconds));
  SetDim(this, "root/牌/按钮/收取", !autoFactory->HasOutput());
}

void AutoFactoryCanvas::Test收货OnClick() {
  // Read first, since the harvest changes it.
  const int count = autoFactory->esData->生产数量;
  if (autoFactory->TryHarvestAll()) TellPlayer(format("{0} +{1}", autoFactory->currentConfig().产出物品->Name, count));
  刷新倒计时();
}

void AutoFactoryCanvas::onFrame() {
  MapSign::onFrame();
  if (autoFactory && cd.IfCountdownOverThenFlush()) 刷新倒计时();
}
