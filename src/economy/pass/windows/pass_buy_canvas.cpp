/*
 * Fills the window that offers the advanced line and carries the purchase through. Show writes the
 * window from the pass's settings and the current season, and runs again when a task period turns,
 * as the season may have turned with it. A purchase goes from WatchVideo, which asks for the video
 * if the pass can be bought, to Buy, which closes the window and presents the awards.
 */
#include "economy/pass/windows/pass_buy_canvas.h"

#include "economy/items/building_gift.h"
#include "economy/pass/pass_system.h"
#include "economy/pass/pass_task_system.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/item_views.h"

REFLECT(SimpleAwardUnit) { AUTHORED(itemIconImage, countText); }

void SimpleAwardUnit::Show(const AwardItemsShowUnit& award) {
  SetPicture(itemIconImage, award.icon);
  countText->text = format("x{0}", award.count);
  AddAwardMsg(*this, award);
}

REFLECT(TongXingZhengBuyCanvas) {
  AUTHORED(closeBtn, titleText, 赛季Text, 赛季时间Text, 立即获得奖励Unit, 立即获得建筑Unit, 累计奖励Prefab, buyBtn,
           priceItemImage, priceText, 余额不足时颜色);
}

void TongXingZhengBuyCanvas::onWake() {
  BaseCanvas::onWake();
  OnClick(closeBtn, {this, [this] { Close(); }});
  OnClick(buyBtn, {this, &TongXingZhengBuyCanvas::WatchVideo});
  TongXingZhengTaskSystem::singleton()->mOnTaskRefresh.add(this, &TongXingZhengBuyCanvas::Show);
}

void TongXingZhengBuyCanvas::Show() {
  const auto pass = TongXingZhengSystem::singleton();
  const TongXingZhengSO& so = *pass->tongXingZhengSo;
  const auto [start, end] = pass->Season();
  赛季Text->text = so.赛季名称;
  // The season's end is exclusive: an end on the 1st of May is written as the 30th of April,
  // 23:59.
  赛季时间Text->text =
      format("赛季时间：{0} 00:00至{1} 23:59", start.text("yyyy-M-d"), end.plusDays(-1).text("yyyy-M-d"));
  // One cell shows the first immediate reward, so the settings must list at least one.
  立即获得奖励Unit->Show(AwardItemsShowUnit::Of(so.购买立即获得奖励).at(0));
  立即获得建筑Unit->Show(BuildingGift::Cell(so.building->name));

  ItemList advanced;
  // Adds up the paid rewards of all levels, bought or reached or not.
  for (const 奖励行& row : so.通行证奖励) advanced.Add(row.高级奖励);
  Fill(units, 累计奖励Prefab, AwardItemsShowUnit::Of(advanced.Summed()),
       [](SimpleAwardUnit& cell, const AwardItemsShowUnit& award) { cell.Show(award); });

  SetPicture(priceItemImage, so.price.item->icon);
  ShowPrice(*priceText, so.price.item->Name, so.price.count, {1, 1, 1, 1}, 余额不足时颜色);
}

void TongXingZhengBuyCanvas::WatchVideo() {
  if (TongXingZhengSystem::singleton()->CanBuyOrTell()) AskForVideo({this, &TongXingZhengBuyCanvas::Buy});
}

void TongXingZhengBuyCanvas::Buy() {
  const auto pass = TongXingZhengSystem::singleton();
  const AwardUnits cells = pass->Buy();
  // An empty result leaves the window open and presents nothing.
  if (cells.empty()) return;
  Close();
  // The building is noted now, while CanGrant is asked when the callback runs, since the answer
  // may have changed by then.
  const Callback<void()> placeIt{this, [building = pass->tongXingZhengSo->building->name] {
                                   if (BuildingGift::CanGrant()) BuildingCanvas::LeaveForMap(building, {});
                                 }};
  AwardItemsCanvas::Present(CanvasType::PopUpPanel, "通行证奖励", cells, placeIt);
}
