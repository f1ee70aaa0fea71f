/*
 * Shows how long a wait still lasts and lets the player shorten it for a price. Show keeps the
 * caller's two callbacks and lists the talismans held. FlushTime asks the first callback for the
 * time, redraws price and rows, and closes the dialog once the wait is over. Both ways of paying
 * call it first, then take the goods and report the saved seconds to the second callback.
 */
#include "ui/buildings/speed_up_canvas.h"

#include "core/text_utils.h"
#include "data/items/player_item_data.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "ui/kit/asking.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/icons.h"
#include "ui/kit/widget.h"

REFLECT(SpeedUpUnit) {
  AUTHORED(itemNameText, speedTimeText, countText, itemIcon, useBtns, useBtnParent);
  METHODS(ShowBtnsOnClick, UseOnClick);
}
REFLECT(SpeedUpCanvas) {
  AUTHORED(标题, 补天石数量, 还需时间, timeAmount, iconImage, unitPrefab, noItemsHint);
  METHODS(使用补天石立刻完成OnClick);
}

namespace {

struct Talisman {
  std::string_view name;
  float seconds;
};
// The last two save less than their names promise; their rows say how much.
constexpr Talisman 加速符[] = {{"1分钟加速符", 60},   {"10分钟加速符", 600},  {"30分钟加速符", 1800},
                               {"1小时加速符", 3600}, {"12小时加速符", 7200}, {"24小时加速符", 14400}};
constexpr int handful = 10;

}  // namespace

void SpeedUpCanvas::Offer(const Picture* icon, std::string title, Timer timeF, Saving saving) {
  Present(CanvasType::PopUpPanel, icon, title, timeF, saving);
}

// Up to 70 seconds cost 10. Beyond that each tier adds one per step begun, up to its limit, and
// the clamp gives 0 for a tier not reached. So 1000 seconds cost 10 + 60 + 11 = 81, as 310 / 30 is
// rounded up.
int SpeedUpCanvas::PriceOf(float secondsLeft) {
  const auto begun = [&](double from, double step, int most) {
    return std::clamp(toInt(std::ceil((secondsLeft - from) / step)), 0, most);
  };
  return 10 + begun(70, 10, 60) + begun(690, 30, 120) + begun(4260, 60, 1'000'000'000);
}

void SpeedUpCanvas::Show(const Picture* icon, const std::string& title, Timer timeF, Saving saving) {
  func = std::move(timeF);
  speedUp = std::move(saving);
  // Must be set before FlushTime, which otherwise answers false and draws nothing.
  running_ = true;
  SetShown(iconImage->object().parent(), icon != nullptr);
  SetPicture(iconImage, icon);
  标题->text = title;

  std::vector<Talisman> held;
  std::ranges::copy_if(加速符, std::back_inserter(held),
                       [](const Talisman& kind) { return PlayerItemData::GetCount(kind.name) > 0; });
  Fill(units, unitPrefab, held,
       [this](SpeedUpUnit& row, const Talisman& kind) { row.Show(*this, kind.name, kind.seconds); });
  TimeLeft time;
  FlushTime(time);
}

void SpeedUpCanvas::onFrame() {
  TimeLeft time;
  // Read beforehand, because FlushTime may close the dialog. A tap meant for it must then not
  // reach what lies behind.
  const bool asked = isOpen;
  if (interval.IfCountdownOverThenFlush() && !FlushTime(time) && asked) EventSystem::ignoreTaps();
}

bool SpeedUpCanvas::FlushTime(TimeLeft& time) {
  if (!running_) return false;
  time = func();
  if (time.IsOver()) {
    Close();
    return false;
  }
  还需时间->text = WaitText(time);
  timeAmount->amount = time.Progress();
  立刻完成所需补天石 = PriceOf(time.left);
  补天石数量->text = toText(立刻完成所需补天石);
  units.Foreach([&](SpeedUpUnit* row) { row->ShowCounts(time); });
  SetShown(noItemsHint, units.ShowCount() == 0);
  return true;
}

bool SpeedUpCanvas::TimeSpeed(float speedTime) {
  speedUp(speedTime);
  logDebug("*** 加速 *** {0}", speedTime);
  TimeLeft time;
  return FlushTime(time);
}

void SpeedUpCanvas::使用补天石立刻完成OnClick() {
  TimeLeft time;
  // Fetches the time again, so that the price fits this moment and a finished wait costs nothing.
  if (!FlushTime(time) || !PayOrTell(Cost("补天石", 立刻完成所需补天石), "{0}数量不足")) return;
  logDebug("{0}  {1} {2}", time.left, time.total, time.speed);
  // A second more than is left, so that no remainder keeps the wait going.
  speedUp(time.Seconds() + 1);
  Close();
}

void SpeedUpCanvas::CloseNow(bool isManagerCommand) {
  running_ = false;
  BaseCanvas::CloseNow(isManagerCommand);
}

void SpeedUpUnit::Show(SpeedUpCanvas& dialog, std::string_view item, float secondsEach) {
  canvas = &dialog;
  itemName = item;
  speedTime = secondsEach;
  SetPicture(itemIcon, ItemIcon(item));
  SetShown(useBtnParent, false);
  itemNameText->text = item;
  speedTimeText->text = "可节省时间:" + TextUtils::ToStringFormatSecondsF0(speedTime);
}

int SpeedUpUnit::MaxCanUse(const TimeLeft& time) const {
  // The last one may be partly wasted: 1500 seconds take three of 600 each, or two if no more are
  // held.
  return std::min(PlayerItemData::GetCount(itemName), toInt(std::ceil(time.Seconds() / speedTime)));
}

void SpeedUpUnit::ShowCounts(const TimeLeft& time) {
  const int maxCanUse = MaxCanUse(time);
  countText->text = format("{0}张", PlayerItemData::GetCount(itemName));
  // With 7 usable the second button offers 7 and the third stays hidden; with 25 they offer 10 and
  // 25.
  SetShown(useBtns.at(1), maxCanUse > 1);
  SetText(useBtns.at(1), "text", format("{0}张", std::min(maxCanUse, handful)));
  SetShown(useBtns.at(2), maxCanUse > handful);
  SetText(useBtns.at(2), "text", format("{0}张", maxCanUse));
}

void SpeedUpUnit::ShowBtnsOnClick() {
  canvas->units.Foreach([this](SpeedUpUnit* row) { SetShown(row->useBtnParent, row == this); });
}

void SpeedUpUnit::UseOnClick(int index) {
  TimeLeft time;
  if (!canvas->FlushTime(time)) return;
  const int needed = MaxCanUse(time);
  const int byButton[] = {1, handful, needed};
  // A button may offer more than the time now takes, so it is cut down to what is needed. An
  // unknown index gives 0 and costs nothing.
  const int count = index >= 0 && index < std::ssize(byButton) ? std::min(byButton[index], needed) : 0;
  if (count <= 0 || !Cost(itemName, count).TryPay()) return;
  SetShown(useBtnParent, false);
  // Comes before TimeSpeed, whose FlushTime counts the rows for noItemsHint.
  if (PlayerItemData::GetCount(itemName) <= 0) canvas->units.DestroyOnGC(this);
  canvas->TimeSpeed(speedTime * static_cast<float>(count));
}
