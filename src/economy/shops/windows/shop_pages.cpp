/*
 * Moves between the pages of the shop through the stack of full panels and fills the row of
 * currency counters above them. The bar's buttons either present a page by TurnTo or leave by
 * LeaveShop, and a page counts as the shop's when it holds a BelowButtonComponent.
 */
#include "economy/shops/windows/shop_pages.h"

#include "economy/draws/windows/coupon_canvases.h"
#include "economy/shops/windows/ji_jin_default_canvas.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "engine/ui/button.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/item_views.h"

namespace {

template <class Page>
void TurnTo() {
  const auto& pages = CanvasManager::singleton()->fullPanels;
  // A page that is on top already is not presented again.
  if (pages.empty() || !pages.back() || !pages.back()->template get<Page>()) Page::Present(CanvasType::FullPanel);
}

bool IsShopPage(const Ref<BaseCanvas>& page) { return page && page->getBelow<BelowButtonComponent>(true); }

void LeaveShop() {
  const auto manager = CanvasManager::singleton();
  auto& pages = manager->fullPanels;
  if (pages.empty() || !IsShopPage(pages.back())) return;
  // Those below are hidden already, and must not come back when the top one closes.
  pages.erase(std::remove_if(pages.begin(), pages.end() - 1, IsShopPage), pages.end() - 1);
  pages.back()->Close();
  // The menu returns only when no other full panel was left beneath the shop.
  if (pages.empty()) manager->OpenMenuUI();
}

}  // namespace

REFLECT(BelowButtonComponent) { AUTHORED(backBtn, dianQuanBtn, shopBtn, jiJinBtn); }

void BelowButtonComponent::onWake() {
  OnClick(backBtn, &LeaveShop);
  OnClick(dianQuanBtn, &TurnTo<DianQuanDefaultCanvas>);
  OnClick(shopBtn, &TurnTo<ShopDefaultCanvas>);
  OnClick(jiJinBtn, &TurnTo<JiJinDefaultCanvas>);
}

REFLECT(TopItemShowComponent) { AUTHORED(顶部资源显示列表, 顶部资源预制体); }

void TopItemShowComponent::onEnable() {
  Fill(顶部资源Units, 顶部资源预制体, 顶部资源显示列表, [this](Object& counter, const ItemSO* item) {
    // onDisable clears this map, so each enabling has to enter the counters anew.
    itemDic[item] = &counter;
    SetPicture(counter, "icon", item->icon);
    ItemCounter::Bind(Widget(counter).At("Text"), item->Name);
  });
}
