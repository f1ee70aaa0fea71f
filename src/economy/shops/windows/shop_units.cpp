/*
 * Draws goods at three scales: ShopUnit is one card, ShopLineUnit a titled row that fills its
 * cards, ShopBuyPopCanvas the full view of one pack or privilege card. The Shelf of the window
 * travels down from row to card and brings the stock, the picture scale and the click action. A
 * card reads the stock when shown and does not follow it afterwards, so the window has to show it
 * again after a purchase. The popup buys through Selling::BuyGoods.
 */
#include "economy/shops/windows/shop_units.h"

#include "buildings/building.h"
#include "core/time/calendar.h"
#include "data/tables/prefab_manager.h"
#include "economy/shops/dui_huan_system.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/windows/selling.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/kit/asking.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"
#include "ui/kit/widget.h"

namespace {

void ShowIfThere(const Component* part, bool shown) {
  if (part) SetShown(*part, shown);
}

// Hidden without words.
void Label(Text* label, std::string words) {
  if (!label) return;
  SetShown(label, !words.empty());
  label->text = std::move(words);
}

// Goods without a period to name get an empty text, which makes Label hide the mark.
std::string LimitLabel(时效 period) {
  if (period == 时效::立即 || period == 时效::永久) return {};
  return period == 时效::天 ? "每日限定" : format("每{0}限定", period);
}

std::string StockLabel(const 商品& goods, int left) {
  return goods.刷新时间真 == 时效::立即 ? "" : format("库存：{0}", std::max(left, 0));
}

std::string DaysText(std::string_view pattern, int days) {
  return IsForGood(days) ? toText(时效::永久) : format(pattern, days);
}

void ShowPriceOf(const 商品& goods, Image* icon, Text& text, Color lacking) {
  if (icon) SetPicture(icon, goods.价格.item->icon);
  ShowPrice(text, goods.价格.item->Name, goods.价格.count, {1, 1, 1, 1}, lacking);
}

void ShowFirst(const std::vector<ItemWithCount>& items, Image& icon, Text& count) {
  SetShown(icon, !items.empty());
  Label(&count, items.empty() ? "" : format("x{0}", items[0].count));
  if (!items.empty()) SetPicture(icon, items[0].item->icon);
}

}  // namespace

// ---- a card ---------------------------------------------------------------------------------------------------------

REFLECT(ShopUnit) {
  AUTHORED(NameText, itemIcon, skeletonGraphic, framing, priceItemIcon, priceText, button, 无法购买时颜色, blackImage,
           售罄Obj, 限定类型Text, lastTimeText, countText, 库存Text, redDotImage, discountParent, discountText);
}

void ShopUnit::Show(const 商品& goods, const Shelf& shelf) {
  NameText->text = goods.商品名;
  // ShowExchangeMarks hides the picture for a costume, so a card that is used again has to bring
  // it back.
  SetShown(itemIcon, true);
  SetPicture(itemIcon, goods.商品icon);
  itemIcon->object().setLocalScale({shelf.unitScale, shelf.unitScale, shelf.unitScale});
  ShowPriceOf(goods, priceItemIcon, *priceText, 无法购买时颜色);
  OnClick(button, {this, [&goods, onClick = shelf.BuyClickAction] { onClick(goods); }});
  // A count makes sense for a single kind of item; for two or more the label stays hidden.
  Label(countText, shelf.isShowCount && goods.物品列表.size() == 1 ? toText(goods.物品列表[0].count) : "");

  const int left = shelf.stock.Left(goods);
  ShowSoldOut(left < 1);
  // A card may be filled again with other goods, so these optional marks go off first; the two
  // methods below switch on just those that apply.
  for (const Component* mark : std::initializer_list<const Component*>{skeletonGraphic, discountParent, redDotImage,
                                                                       限定类型Text, lastTimeText, 库存Text})
    ShowIfThere(mark, false);
  shelf.stock.IsExchange() ? ShowExchangeMarks(goods, left) : ShowShopMarks(goods, left);
}

void ShopUnit::ShowSoldOut(bool soldOut) {
  ShowIfThere(blackImage, soldOut);
  ShowIfThere(售罄Obj, soldOut);
}

void ShopUnit::ShowShopMarks(const 商品& goods, int left) {
  const auto shop = ShopSystem::singleton();
  ShowIfThere(redDotImage, goods.IsFree() && left > 0);
  Label(限定类型Text, shop->Doubles(goods) ? "首购双倍" : LimitLabel(goods.刷新时间真));
  // A card that can still be bought shows no days; one sold out shows the rest of its term, or 永久.
  // A template without lastTimeText falls through to the stock label.
  if (const auto* card = goods.As<特权卡>(); card && lastTimeText)
    Label(lastTimeText, left > 0 ? "" : DaysText("剩余{0}天", shop->DaysLeft(*card)));
  else if (left > 0)
    Label(库存Text, StockLabel(goods, left));
}

void ShopUnit::ShowExchangeMarks(const 商品& goods, int left) {
  // Unlike in the shop, goods that are sold out keep their stock label here, as 0.
  Label(库存Text, StockLabel(goods, left));
  if (const auto* cheaper = goods.As<折扣商品>(); cheaper && discountParent) {
    SetShown(discountParent, true);
    discountText->text = cheaper->GetDiscount();
  }
  if (const auto* costume = goods.As<服装>(); costume && skeletonGraphic) {
    framing.Show(*skeletonGraphic, *costume);
    SetShown(itemIcon, false);
  }
}

// ---- a row ----------------------------------------------------------------------------------------------------------

REFLECT(ShopLineUnit) { AUTHORED(标题, nextRefreshText, nextRefreshTimeText); }

void ShopLineUnit::Show(const std::string& title, const std::vector<const 商品*>& goods, const Shelf& shelf) {
  // The first call adopts the cards that the row already has below it, and later calls reuse them.
  if (!units) units = SelfGrowthPrefab<ShopUnit>(object().allBelow<ShopUnit>(true));
  标题->text = title;
  SetShown(标题->object().parent()->parent(), !title.empty());
  Fill(units, goods, [&](ShopUnit& card, const 商品* one) { card.Show(*one, shelf); });
}

void ShopLineUnit::ShowCountdown(DuiHuanType type, const 兑换行& line) {
  if (!nextRefreshTimeText) return;
  ShowIfThere(nextRefreshText, line.IsRefresh);
  SetShown(nextRefreshTimeText->object().parent(), line.IsRefresh);
  if (!line.IsRefresh) return;
  nextRefreshTimeText->text = line.刷新间隔时间 >= 1
                                  ? line.GetTimeInterval(DuiHuanSystem::singleton()->GetLineLastTime(type, line))
                                  : line.GetTimeInterval();
}

// ---- the popup ------------------------------------------------------------------------------------------------------

REFLECT(ShopBuyPopCanvas) {
  AUTHORED(商品Image, 标题Text, 时效Text, 无法购买时颜色, 特权卡Prent, 特权UnitPrefab, 立即获得Text, 立即获得ItemImage,
           立即获得ItemCountText, 每日领取Text, 每日领取ItemImage, 每日领取ItemCountText, 礼包Prent, 礼包内容LinePrefab,
           礼包内容UnitPrefab, 广告标, buyBtn, 按钮描述, priceImage, priceText, rowCount);
}

void ShopBuyPopCanvas::共同的(const 商品& goods) {
  Ask();
  // One popup serves both kinds, so each call switches both sections and leaves neither on from
  // the goods before.
  SetShown(特权卡Prent, goods.As<特权卡>());
  SetShown(礼包Prent, goods.As<礼包>());
  标题Text->text = goods.商品名;
  SetPicture(商品Image, goods.商品icon);
  ShowPriceOf(goods, priceImage, *priceText, 无法购买时颜色);
}

void ShopBuyPopCanvas::Show(const 特权卡* card, Callback<void()> onBuy) {
  共同的(*card);
  // The value of the enum is used as a number of days: 30 would read 30天, and one that passes
  // IsForGood reads 永久.
  时效Text->text = DaysText("{0}天", static_cast<int>(card->持续时间));
  按钮描述->text = card->持续时间 == 时效::永久 ? "限购一次" : format("每{0}可购买一次", card->持续时间);
  ShowFirst(card->物品列表, *立即获得ItemImage, *立即获得ItemCountText);
  ShowFirst(card->每天额外奖励, *每日领取ItemImage, *每日领取ItemCountText);
  Fill(特权Units, 特权UnitPrefab, card->特权,
       [](SimpleKroBehaviour& line, const std::string& privilege) { SetText(line, "特权", privilege); });

  const Callback<void()> buy{this, [this, card, onBuy] { Buy(Stock::Shop(), *card, onBuy); }};
  if (!card->是否广告获得) return OnClick(buyBtn, buy);
  // 共同的 has already written a price, so the picture and words for a video must come after it.
  SetPicture(priceImage, 广告标);
  priceText->text = "广告获得";
  // buy is copied into the handler, since the click comes after Show has returned.
  OnClick(buyBtn, {this, [buy] { AskForVideo(buy); }});
}

void ShopBuyPopCanvas::Show(const 礼包* pack, Stock stock, Callback<void()> onBuy) {
  共同的(*pack);
  时效Text->text = "礼包内容";
  const std::string period = pack->刷新时间真 == 时效::永久 ? "" : format("每{0}", pack->刷新时间真);
  // With 3 allowed and 2 left, a pack that does not restock reads 限购3次（2/3）.
  按钮描述->text = format("{0}限购{1}次（{2}/{1}）", period, pack->每次可兑换次数, stock.Left(*pack));
  ShowContent(*pack);
  OnClick(buyBtn, {this, [this, stock, pack, onBuy] { Buy(stock, *pack, onBuy); }});
}

void ShopBuyPopCanvas::ShowContent(const 礼包& pack) {
  AwardUnits content = AwardItemsShowUnit::Of(pack.物品列表);
  // Marks where the plain items end: with 2 of them, cells 0 and 1 get a message by name, and
  // those from 2 on bring their own description.
  const size_t items = content.size();
  for (const 随机物品& dip : pack.随机物品) content.push_back({dip.随机物品icon, dip.随机次数, dip.title, dip.desc});
  for (const Ref<Object>& build : pack.builds) {
    const Picture* icon = PrefabManager::buildSprite(build->name);
    const Building* building = PrefabManager::buildings[build->name];
    // A building without a picture is left out silently; one with a picture but no entry in
    // buildings is logged and left out.
    if (icon && building) content.push_back({icon, 1, build->name, building->Describe});
    if (icon && !building) logError("{0}建筑未找到", build->name);
  }

  // Needs the finished list, because its size decides how many cells there are.
  const auto cells = LayOutCells(礼包内容LineUnits, 礼包内容LinePrefab, static_cast<int>(content.size()), rowCount);
  for (size_t i = 0; i < cells.size(); ++i) {
    SetPicture(cells[i], "icon", content[i].icon);
    SetText(cells[i], "Image/数量", content[i].count);
    if (i < items)
      ShowMsgCanvas::AddItemMsg(cells[i], content[i].name);
    else
      ShowMsgCanvas::AddItemMsg(cells[i], content[i].name, content[i].describe);
  }
}

void ShopBuyPopCanvas::Buy(Stock stock, const 商品& goods, const Callback<void()>& onBuy) {
  Answer({this, [&] { Selling::BuyGoods(stock, goods, 1) ? onBuy() : Ask(); }});
}
