/*
 * Runs the island's exchange shop and the sheet that explains what tribute earns. The shop loads
 * its saved stock, restocks it when due and fills one widget for each stocked entry; a tap opens
 * BuyItemCanvas with an offer whose callback books the sale in the same save data. The sheet takes
 * its contents from pengLaiSo: it builds the tiers and the material values on the first Show and
 * afterwards just switches between tab panels.
 */
#include "economy/island/windows/island_popups.h"

#include "core/tell_player.h"
#include "data/items/cost.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "engine/draw/picture.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/buildings/halls/ge_long_canvas.h"
#include "ui/kit/item_views.h"

// ---- the shop -------------------------------------------------------------------------------------------------------

REFLECT(PengLaiDuiHuanCanvas) { AUTHORED(灵石, 灵石数量, 补天石, 补天石数量, 仙缘, 仙缘数量, pengLaiSo, duiHuanItem); }

void PengLaiDuiHuanCanvas::Show() {
  Init();
  Refresh();
}

void PengLaiDuiHuanCanvas::Init() {
  pengLaiDuiHuanSaveData = PengLaiDuiHuanSaveData::Load();
  ItemCounter::Bind(灵石数量, 灵石->Name);
  ItemCounter::Bind(补天石数量, 补天石->Name);
  ItemCounter::Bind(仙缘数量, 仙缘->Name);
}

void PengLaiDuiHuanCanvas::Refresh() {
  // Restocking comes first because the slots are drawn from the stock list, which may be shorter
  // than the row of widgets. With 8 widgets and 6 entries, slots 6 and 7 are hidden and ShowSlot
  // is not called for them, so it can index without a check.
  pengLaiDuiHuanSaveData.RestockIfDue(*pengLaiSo, duiHuanItem.size());
  for (size_t i = 0; i < duiHuanItem.size(); ++i) {
    const bool stocked = i < pengLaiDuiHuanSaveData.PengLaiDuiHuanItems.size();
    SetShown(duiHuanItem[i], stocked);
    if (stocked) ShowSlot(i);
  }
}

void PengLaiDuiHuanCanvas::ShowSlot(size_t index) {
  const Widget slot = duiHuanItem[index];
  const PengLaiDuiHuanItem& entry = pengLaiDuiHuanSaveData.PengLaiDuiHuanItems[index];
  const 蓬莱兑换* offer = pengLaiSo->FindOffer(entry.itemName);
  // The click handlers keep this number as it was when the slot was drawn, so a sale reaches the
  // label, the limit and the sold-out mark only with the next Refresh.
  const int stock = entry.stock;
  SetPicture(slot, "圆背景/物品Icon", offer->物品->icon);
  SetText(slot, "圆背景/库存", format("库存:{0}", stock));
  SetText(slot, "价格条/价格", offer->price);
  SetShown(slot, "售罄", stock < 1);
  // The draw's two buttons stay live at zero stock, and OfferDraw answers with a message; the
  // other slots are disabled instead.
  if (index == 0) {
    for (const char* button : {"圆背景", "价格条"})
      OnClick(slot, button, {this, [this, offer, stock] { OfferDraw(*offer, stock); }});
    return;
  }
  OnClick(slot, {this, [this, offer, stock] { OfferItem(*offer, stock); }});
  slot.At<Button>("").interactable = stock > 0;
}

void PengLaiDuiHuanCanvas::OfferDraw(const 蓬莱兑换& offer, int stock) {
  if (stock < 1) return TellPlayer("已售罄");
  // Runs after BuyItemCanvas has taken the price and granted the item, so what is paid here is the
  // invitation just bought. It ignores the count it is given: one purchase is one draw. It holds
  // the address of the table's offer because it outlives this call.
  const auto draw = [this, offer = &offer](int) {
    Cost(offer->物品->Name, 1).TryPay();  // the invitation is handed in at once
    pengLaiDuiHuanSaveData.Sell(offer->物品->Name, 1);
    GeLongCanvas::Call(pengLaiSo->品质概率List);
  };
  BuyItemCanvas::Present(CanvasType::PopUpPanel, ItemOffer{.item = offer.物品,
                                                           .price = offer.price,
                                                           .priceItem = 仙缘,
                                                           .content = "使用{0}的{1}兑换{2}个{3}",
                                                           .onBuyCallBack = {this, draw}});
}

void PengLaiDuiHuanCanvas::OfferItem(const 蓬莱兑换& offer, int stock) {
  // Price and goods are already settled by BuyItemCanvas when this runs, so only the stock is left
  // to book. The maxNum below keeps the count within that stock.
  const auto sold = [this, offer = &offer](int count) { pengLaiDuiHuanSaveData.Sell(offer->物品->Name, count); };
  BuyItemCanvas::Present(CanvasType::PopUpPanel, ItemOffer{.item = offer.物品,
                                                           .price = offer.price,
                                                           .priceItem = 仙缘,
                                                           .content = "使用{0}{1}兑换{2}个{3}",
                                                           .onBuyCallBack = {this, sold},
                                                           .maxNum = stock});
}

// ---- the table ------------------------------------------------------------------------------------------------------

REFLECT(PengLaiJiangLiCanvas) {
  AUTHORED(pengLaiSo, selectSprite, normalSprite, toggleList, unitPrefab, gongPinLinePrefab, gongPinUnitPrefab,
           lineCount);
}

void PengLaiJiangLiCanvas::Show() {
  Init();
  // Each opening starts on the first tab, so toggleList must hold at least one entry; at() throws
  // otherwise.
  OnToggleClick(toggleList.at(0));
}

void PengLaiJiangLiCanvas::Init() {
  // Reads the old flag and sets the new one in a single step, so the handlers and rows are set up
  // once however often the popup is shown.
  if (std::exchange(isInit, true)) return;
  for (const PanelAndBtn& tab : toggleList) OnClick(tab.btn, {this, [this, tab] { OnToggleClick(tab); }});
  FillTiers();
  FillValues();
}

void PengLaiJiangLiCanvas::OnToggleClick(const PanelAndBtn& tab) {
  for (const auto& [panel, btn] : toggleList) {
    SetPicture(btn, btn == tab.btn ? selectSprite : normalSprite);
    SetShown(panel, btn == tab.btn);
  }
}

void PengLaiJiangLiCanvas::FillTiers() {
  static constexpr ItemCell gift{.count = "数量", .tap = ItemTap::Untouched};
  // The cells are found by fixed paths: 奖励1 lands in the 仙缘 cell and 奖励2 in the 灵石 cell, whatever
  // items the tier names.
  Fill(jiangLi_units, unitPrefab, pengLaiSo->蓬莱奖励List, [](Widget line, const 蓬莱奖励& tier) {
    SetText(line, "main/分数", tier.价值总分);
    gift.Show(line.At("main/奖励列表/仙缘"), tier.奖励1.item->Name, tier.奖励1.count);
    gift.Show(line.At("main/奖励列表/灵石"), tier.奖励2.item->Name, tier.奖励2.count);
  });
}

void PengLaiJiangLiCanvas::FillValues() {
  constexpr ItemCell material{.icon = "BG/icon", .count = "价值"};
  // Out of the first row, so that further rows begin empty.
  gongPinUnitPrefab->setParent(&object(), Keep::Local);
  // The template stays hidden, which is why each clone has to be shown by itself below.
  SetShown(gongPinUnitPrefab, false);
  jiaZhiLine_units = SelfGrowthPrefab<>(gongPinLinePrefab.get(), false);

  Object* line = nullptr;
  int placed = 0;
  for (const 贡品价值& entry : pengLaiSo->贡品价值List) {
    // A new row starts at every multiple of lineCount: with 6 to a row, 13 materials start rows at
    // 0, 6 and 12 and fill them with 6, 6 and 1. The first pass always takes a row, so line is set
    // before it is used. A lineCount of 0 is raised to 1, which avoids dividing by zero.
    if (placed++ % std::max(lineCount, 1) == 0) SetShown(line = jiaZhiLine_units.GetNext(true), true);
    Object* unit = gongPinUnitPrefab->clone(line);
    SetShown(unit, true);
    material.Show(unit, entry.物品->Name, entry.物品->ShipPrice);
  }
}
