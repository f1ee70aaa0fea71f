/*
 * Shows one exchange shop at a time and keeps it current while open. Visit looks up the shop's
 * data, Show stores it and draws, and onFrame rewrites the countdowns on each tick or redraws the
 * rows when RefreshIfDue reports a restock. Refresh, ShowCountdowns and OnGoods read
 * _duiHuanSoData, so Show has to set it first. OnGoods picks the popup by the kind of goods.
 */
#include "economy/shops/windows/shop_dui_huan_canvas.h"

#include "economy/items/windows/buy_item_canvas.h"
#include "economy/shops/windows/selling.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "ui/kit/item_views.h"

REFLECT(ShopDuiHuanCanvas) {
  AUTHORED(titleText, priceItemIcon, priceItemCountText, nextRefreshTimeText, contentTransform, lineUnitPrefab);
}

void ShopDuiHuanCanvas::Visit(DuiHuanType shop, Callback<void()> closeBack) {
  Present(CanvasType::PopUpPanel, DuiHuanSystem::singleton()->GetDuiHuanSo(shop), closeBack);
}

void ShopDuiHuanCanvas::Show(const DuiHuanSOData* duiHuanSoData, Callback<void()> closeBack) {
  const DuiHuanSOData& shop = *duiHuanSoData;
  _duiHuanSoData = &shop;
  _closeBack = std::move(closeBack);
  // Restocks before anything is drawn, so that Refresh below reads the new state.
  DuiHuanSystem::singleton()->RefreshIfDue(shop);

  titleText->text = shop.titleName;
  SetPicture(priceItemIcon, shop.priceItem->icon);
  ItemCounter::Bind(priceItemCountText, shop.priceItem->Name);
  SetShown(nextRefreshTimeText->object().parent(), shop.duiHuanType == DuiHuanType::师门商店);
  // The time text is written in onFrame alone; ending the countdown here gets it filled without
  // waiting a full tick.
  tick_.CountDownOverRightNow();
  Refresh();
  contentTransform->object().getAbove<ScrollView>()->setOffset({});
}

void ShopDuiHuanCanvas::Refresh() {
  const DuiHuanType type = _duiHuanSoData->duiHuanType;
  costumes_.clear();
  // One entry for each line, an empty one where nothing is random, so that the index of a line
  // also finds its costumes.
  for (const 兑换行& line : _duiHuanSoData->兑换行s)
    costumes_.push_back(line.isRandom ? DuiHuanSystem::singleton()->RandomCostumes(*_duiHuanSoData, line)
                                      : std::vector<服装>());
  const Shelf shelf{
      .stock = Stock::Exchange(type), .unitScale = 0.5f, .BuyClickAction = {this, &ShopDuiHuanCanvas::OnGoods}};
  Fill(_lineUnits, lineUnitPrefab, _duiHuanSoData->兑换行s, [&](ShopLineUnit& row, const 兑换行& line, int index) {
    auto goods = line.isRandom ? std::vector<const 商品*>() : line.Goods();
    // The cards keep pointers into costumes_, which is complete by now and stays untouched until
    // the next Refresh.
    for (const 服装& costume : costumes_[static_cast<size_t>(index)]) goods.push_back(&costume);
    row.Show(line.标题, goods, shelf);
  });
  ShowCountdowns();
  contentTransform->rebuild();
}

void ShopDuiHuanCanvas::ShowCountdowns() {
  const auto rows = contentTransform->object().allBelow<ShopLineUnit>();  // from the top, unlike those of the pool
  for (size_t i = 0; const 兑换行& line : _duiHuanSoData->兑换行s)
    rows.at(i++)->ShowCountdown(_duiHuanSoData->duiHuanType, line);
}

void ShopDuiHuanCanvas::OnGoods(const 商品& goods) {
  const Stock stock = Stock::Exchange(_duiHuanSoData->duiHuanType);
  if (!Selling::InStockOrTell(stock, goods)) return;
  if (const auto* pack = goods.As<礼包>()) return ShopBuyPopCanvas::Present(CanvasType::PopUpPanel, pack, stock);
  if (const auto* costume = goods.As<服装>()) return BuyItem_3Canvas::Present(CanvasType::PopUpPanel, *costume);
  Selling::Offer(stock, goods);
}

void ShopDuiHuanCanvas::onFrame() {
  if (!_duiHuanSoData || !tick_.IfCountdownOverThenFlush()) return;
  nextRefreshTimeText->text = DuiHuanSystem::singleton()->SwitchRefreshTime(*_duiHuanSoData);
  DuiHuanSystem::singleton()->RefreshIfDue(*_duiHuanSoData) ? Refresh() : ShowCountdowns();
}

void ShopDuiHuanCanvas::CloseNow(bool isManagerCommand) {
  // Taken out before it runs, so that a second close cannot run it again.
  std::exchange(_closeBack, nullptr)();
  BaseCanvas::CloseNow(isManagerCommand);
}
