/*
 * Runs a daily prize wheel that pays in coupons. A click first goes through TakeTurn, which marks
 * the day's turn as used; then Spin draws a prize and pays it at once, so the rows only display
 * what was already granted. The single spin and the round of ten have separate counters, and using
 * one leaves the other open. A timer redraws the captions, which is also how they turn back to 免费
 * after midnight.
 */
#include "economy/shops/old/windows/wheel_panel.h"

#include "core/time/calendar.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "ui/kit/widget.h"

namespace {

std::string CounterOf(int spins) { return format("ShopCanvasPointDrawingPanel{0}", spins); }

bool UsedToday(int spins) { return ShopData::GetToday(CounterOf(spins)) > 0; }

void AddCoupons(int point) {
  Rewards::Grant(ItemList("点券", point));
  logDebug("新增{0}点券，当前点券{1}", point, PlayerItemData::GetCount("点券"));
}

}  // namespace

REFLECT(ShopCanvasPointDrawingItem) { AUTHORED(text, text2); }

void ShopCanvasPointDrawingItem::Viewer(const UnitShopPointDrawingSO& unit) {
  text->text = toText(unit.point);
  // A rate of 0.125 reads 12.5%.
  text2->text = format("{0:0.####}%", unit.rate * 100);
}

void ShopCanvasPointDrawingItem::SetWin() { text2->text = "抽中"; }

REFLECT(ShopCanvasPointDrawingPanel) {
  AUTHORED(itemPrefab, itemPrefabWin, button, button10, buttonCloseDraws10, buttonDouble, text, text10, adBanner,
           adBanner10, draws, tenDraws);
}

void ShopCanvasPointDrawingPanel::onStart() {
  ShowPrizes();
  OnClick(button, {this, &Self::BtnOnClick});
  OnClick(button10, {this, &Self::BtnOnClick10});
  OnClick(buttonDouble, {this, &Self::BtnDoubleOnClick});
  OnClick(buttonCloseDraws10, {this, [this] { ShowTenDraws(false); }});
}

void ShopCanvasPointDrawingPanel::onFrame() {
  if (_timer.IfCountdownOverThenFlush()) ShowCountdowns();
}

void ShopCanvasPointDrawingPanel::BtnOnClick() {
  if (TakeTurn(1)) ShowPrizes(Spin());
}

void ShopCanvasPointDrawingPanel::BtnOnClick10() {
  if (!TakeTurn(10)) return;
  // Drops the last round's points, which can't be doubled once a new round starts.
  _doubleList.clear();
  // Each of the ten rows makes its own spin, and its points are noted so that the double button
  // can pay them a second time.
  Fill(SelfGrowthsWin, itemPrefabWin, std::views::iota(0, 10), [this](ShopCanvasPointDrawingItem& row, int) {
    const UnitShopPointDrawingSO& prize = shopSo->unitShopPointDrawing[Spin()];
    row.Viewer(prize);
    _doubleList.push_back(prize.point);
  });
  ShowTenDraws(true);
}

void ShopCanvasPointDrawingPanel::BtnDoubleOnClick() {
  // Empties the list while taking it, so a second click pays nothing.
  for (int point : std::exchange(_doubleList, {})) AddCoupons(point);
}

bool ShopCanvasPointDrawingPanel::TakeTurn(int spins) {
  if (UsedToday(spins)) return false;
  // Checked before saving, so a wheel without chances doesn't cost the day's turn.
  if (shopSo->SumRate() <= 0) return logError("概率总和小于0"), false;
  ShopData::SaveToday(CounterOf(spins), 1);
  ShowCountdowns();
  return true;
}

size_t ShopCanvasPointDrawingPanel::Spin() const {
  const size_t won = shopSo->PrizeAt(randomInt(0, ShopSO::wheelPlaces));
  AddCoupons(shopSo->unitShopPointDrawing[won].point);
  return won;
}

void ShopCanvasPointDrawingPanel::ShowPrizes(std::optional<size_t> won) {
  Fill(SelfGrowths, itemPrefab, shopSo->unitShopPointDrawing, [&](auto& row, const auto& prize, int index) {
    // Redrawing writes the odds back over an earlier win. Without a won position the comparison
    // below is false for every row.
    row.Viewer(prize);
    if (won == static_cast<size_t>(index)) row.SetWin();
  });
}

void ShopCanvasPointDrawingPanel::ShowTenDraws(bool shown) {
  tenDraws->setActive(shown);
  draws->setActive(!shown);
}

void ShopCanvasPointDrawingPanel::ShowCountdowns() {
  const std::string left = CountdownText(toInt(SecondsToMidnight()));
  const auto show = [&](int spins, Text& caption, Object& banner) {
    const bool used = UsedToday(spins);
    caption.text = used ? left : "免费";
    banner.setActive(used);
  };
  show(1, *text, *adBanner);
  show(10, *text10, *adBanner10);
}

std::string ShopCanvasPointDrawingPanel::CountdownText(int seconds) {
  // The parts are not padded: 3725 gives 1:2:5, 125 gives 2:5 and 45 gives 45秒.
  const int h = seconds / 3600 % 24, m = seconds / 60 % 60, s = seconds % 60;
  return format(h >= 1 ? "{0}:{1}:{2}" : m >= 1 ? "{1}:{2}" : "{2}秒", h, m, s);
}
