/*
 * Fills the goods page with the rows of one tab and sends each click on a card to the right way of
 * buying. Show and the tab buttons go through TurnTo, which sets tab_ before Refresh draws from
 * it. Refresh rebuilds the rows from ShoppingSO, also on a new day and after a free purchase.
 * OnGoods and OnPass then choose between buying at once, a popup and the pass window.
 */
#include "economy/shops/windows/shop_default_canvas.h"

#include "data/saves/player_daily_system.h"
#include "economy/pass/pass_system.h"
#include "economy/pass/windows/pass_canvas.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/windows/selling.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/controls.h"

namespace {

template <class Rows>
void FillShelves(SelfGrowthPrefab<ShopLineUnit>& lines, Rows&& rows, const Shelf& shelf) {
  Fill(lines, rows, [&](ShopLineUnit& line, const auto& row) { line.Show(row, shelf); });
}

}  // namespace

REFLECT(ShopDefaultCanvas) {
  AUTHORED(资源商店Btn, 高级商店Btn, 热门Btn, 礼包Btn, 默认状态, 点击状态, scrollRect, contentTransform,
           shopLineUnitPrefab, tongXingZhengLineUnitPrefab, 通行证购买Btn, shopLineUnitPrefab_特权卡);
}

void ShopDefaultCanvas::onWake() {
  BaseCanvas::onWake();
  units = SelfGrowthPrefab<ShopLineUnit>(shopLineUnitPrefab.get());
  units_特权卡 = SelfGrowthPrefab<ShopLineUnit>(shopLineUnitPrefab_特权卡.get());
  int index = 0;
  // The index gives the Tab, so TabButtons must list the buttons in the order of that enum.
  for (const auto& button : TabButtons()) OnClick(button, {this, [this, tab = Tab{index++}] { TurnTo(tab); }});
  PlayerDailySystem::OnNewDay.add(this, &ShopDefaultCanvas::Refresh);
}

void ShopDefaultCanvas::Show(int toggle, const std::string& lineName) {
  // Toggle 3 becomes Tab{2}, Advanced; 0, 1 or 5 falls back to Hot.
  TurnTo(toggle >= 2 && toggle <= 4 ? Tab{toggle - 1} : Tab::Hot);
  if (!lineName.empty()) delayedCall(this, 0.1f, [this, lineName] { ScrollTo(lineName); });
}

void ShopDefaultCanvas::ScrollTo(const std::string& lineName) {
  for (const Ref<ShopLineUnit>& line : units.units())
    if (line->object().active() && line->标题->text == lineName)
      return GoToTipComponent::ScrollToChild(scrollRect, &line->object(), 0.1f);
}

void ShopDefaultCanvas::TurnTo(Tab tab) {
  tab_ = tab;
  MarkTab(TabButtons(), static_cast<int>(tab), 默认状态, 点击状态);
  Refresh();
  scrollRect->setOffset({});
}

void ShopDefaultCanvas::Refresh() {
  const ShoppingSO& so = *ShopSystem::singleton()->shoppingSo;
  const Callback<void(const 商品&)> onGoods{this, &ShopDefaultCanvas::OnGoods};
  units.DestroyAllGC();
  units_特权卡.DestroyAllGC();
  // The same condition as in ShowHotTab, which fills this line only when there is a first row.
  SetShown(tongXingZhengLineUnitPrefab, tab_ == Tab::Hot && !so.特权卡商店.empty());
  // clang-format off
  switch (tab_) {
    case Tab::Hot: ShowHotTab(so.特权卡商店); break;
    case Tab::Resources: FillShelves(units, so.资源商店, {.isShowCount = false, .BuyClickAction = onGoods}); break;
    case Tab::Advanced: FillShelves(units, so.高级商店, {.unitScale = 0.7f, .BuyClickAction = onGoods}); break;
    case Tab::Packs: FillShelves(units, so.礼包商店, {.BuyClickAction = onGoods}); break;
  }
  // clang-format on
  contentTransform->rebuild();
}

void ShopDefaultCanvas::ShowHotTab(const std::vector<商品行<特权卡>>& rows) {
  if (rows.empty()) return;
  const bool hasPass = TongXingZhengSystem::GetTongXingZhengSaveData().isBuyVip;
  tongXingZhengLineUnitPrefab->Show(rows[0], {.BuyClickAction = {this, &ShopDefaultCanvas::OnPass}});
  // Show has just marked the card by its stock; whether the pass is owned overrides that, so this
  // has to come after it.
  tongXingZhengLineUnitPrefab->getBelow<ShopUnit>()->ShowSoldOut(hasPass);
  通行证购买Btn->interactable = !hasPass;
  // Row 0 belongs to the pass line above, so the cards start at row 1.
  FillShelves(units_特权卡, std::span(rows).subspan(1), {.BuyClickAction = {this, &ShopDefaultCanvas::OnGoods}});
}

void ShopDefaultCanvas::OnGoods(const 商品& goods) {
  const Stock shop = Stock::Shop();
  if (!Selling::InStockOrTell(shop, goods)) return;
  // Cards are told apart before the free check, so a free one still opens its popup.
  if (const auto* card = goods.As<特权卡>()) return ShopBuyPopCanvas::Present(CanvasType::PopUpPanel, card);
  // Free goods are bought at once, 每次可兑换次数 of them in one call, except on the advanced tab, where
  // they go on to the pack popup or the question how many.
  if (goods.IsFree() && tab_ != Tab::Advanced) {
    if (Selling::BuyGoods(shop, goods, goods.每次可兑换次数)) Refresh();
    return;
  }
  if (const auto* pack = goods.As<礼包>()) return ShopBuyPopCanvas::Present(CanvasType::PopUpPanel, pack, shop);
  Selling::Offer(shop, goods);
}

void ShopDefaultCanvas::OnPass(const 商品& pass) {
  if (!Selling::InStockOrTell(Stock::Shop(), pass)) return;
  TongXingZhengCanvas::GetSingleton({this, [](TongXingZhengCanvas& window) {
                                       window.Open(CanvasType::PopUpPanel);
                                       window.Show();
                                       window.OfferAdvancedLine();
                                     }});
}
