/*
 * Holds three purchase cards: an amount chosen on a slider, a single lot, and a costume. On the
 * first, an ItemOffer is wrapped into a GoodsOffer around looseItem_, with a callback that pays,
 * grants and reports, so both kinds share one display path and one buy button. The lot and costume
 * cards carry their offer in the click handler. Payment comes before the goods on all three where
 * they handle it themselves, and a failed payment calls Ask again.
 */
#include "economy/items/windows/buy_item_canvas.h"

#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "disciples/looks/skin_struct.h"
#include "disciples/looks/skin_system.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/controls.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"

std::string ChosenOf(int count, int max) {
  return format("<color=#F6A74F>{0}</color><color=#7E7666>/{1}</color>", count, max);
}

// ---- so many of a thing ---------------------------------------------------------------------------------------------

REFLECT(BuyItemCanvas) {
  AUTHORED(topIcon, currentNumText, itemNameText, contentText, buyNumText, slider, fill, subBtn, addBtn, priceText,
           buyBtn, buyItemIcon, buyBtnStrText, defaultPriceItemSo, fillList);
}

void BuyItemCanvas::onWake() {
  BaseCanvas::onWake();
  OnClick(addBtn, {this, [this] { CountSlider::On(slider).Step(+1); }});
  OnClick(subBtn, {this, [this] { CountSlider::On(slider).Step(-1); }});
  OnClick(buyBtn, {this, &BuyItemCanvas::BuyItem});
}

void BuyItemCanvas::Show(const ItemOffer& offer) {
  // Filled in a member rather than a local, because offer_ keeps pointing to it after Show has
  // returned.
  looseItem_.商品名 = offer.item->Name;
  looseItem_.商品icon = offer.item->icon;
  looseItem_.价格 = {offer.priceItem ? offer.priceItem : defaultPriceItemSo, offer.price};
  // Holds a copy of the offer, as it runs long after this call. If the payment fails, nothing is
  // granted, onBuyCallBack isn't called, and the false makes BuyItem ask again.
  const auto buy = [this, offer](int count) {
    if (!PayOrTell(looseItem_.CostOf(count))) return false;
    Rewards::Grant(ItemList(offer.item->Name, count));
    offer.onBuyCallBack(count);
    return true;
  };
  Show(GoodsOffer{
      &looseItem_, offer.content, {this, buy}, offer.refreshContent, offer.startNum, offer.minNum, offer.maxNum});
  // Has to follow the inner Show, which hides this count for goods in general.
  SetShown(currentNumText->object().parent(), true);
  currentNumText->text = toText(PlayerItemData::GetCount(offer.item->Name));
}

void BuyItemCanvas::Show(const GoodsOffer& offer) {
  Ask();
  EventSystem::ignoreSecondTap(0.7);  // its button may lie over the card
  offer_ = offer;
  SetPicture(topIcon, offer.i商品->商品icon);
  const auto& content = offer.i商品->物品列表;
  // Goods that contain items take the tooltip of the first one; otherwise their own name is used.
  ShowMsgCanvas::AddItemMsg(topIcon, content.empty() ? offer.i商品->商品名 : content[0].item->Name);
  SetPicture(buyItemIcon, PriceItem().icon);
  SetShown(currentNumText->object().parent(), false);
  itemNameText->text = offer.i商品->商品名;
  buyBtnStrText->text = offer.buyBtnStr;

  // Without a choice the bar stands full, which takes a lower end to start from.
  const bool fixed = offer.minNum == offer.maxNum;
  slider->interactable = subBtn->interactable = !fixed;
  // With both ends at 1 the slider runs from 0 to 1 and starts at 1, so it looks full. The lower
  // end never falls below 0, and the buttons and the bar are locked, so the count stays put.
  CountSlider::On(slider).Show({.min = fixed ? std::max(offer.minNum - 1, 0) : offer.minNum,
                                .max = offer.maxNum,
                                .start = fixed ? offer.maxNum : offer.startNum},
                               {this, &BuyItemCanvas::ShowPriceOf});
}

int BuyItemCanvas::Count() const { return CountSlider::On(slider).count(); }

int BuyItemCanvas::AllPrice() const { return offer_.i商品->TotalPrice(Count()); }

const ItemSO& BuyItemCanvas::PriceItem() const {
  return offer_.i商品->价格.item ? *offer_.i商品->价格.item : *defaultPriceItemSo;
}

void BuyItemCanvas::ShowPriceOf(int count) {
  buyNumText->text = ChosenOf(count, offer_.maxNum);
  // A refreshContent replaces the template altogether. In the template, {0} is the total price,
  // {1} the currency, {2} the count and {3} the name of the goods.
  contentText->text = offer_.refreshContent
                          ? offer_.refreshContent(count)
                          : format(offer_.content, AllPrice(), PriceItem().Name, count, offer_.i商品->商品名);
  const bool affordable = ShowCount(*priceText, PriceItem().Name, AllPrice(), CountStyle::Price);
  // The list needs two pictures: the first for an affordable total, the second for one that is too
  // high.
  SetPicture(fill, fillList.at(affordable ? 0 : 1));
}

void BuyItemCanvas::BuyItem() {
  if (Count() < 1) return;
  // A loose item passes even when it can't be afforded, because its callback uses PayOrTell and
  // explains the refusal. Other goods stop here.
  if (offer_.i商品 != &looseItem_ && !Cost(PriceItem().Name, AllPrice()).CanPay()) return;  // the red price says it
  Answer({this, [this] {
            // A false from the callback means that nothing was bought, so the card asks again.
            if (!offer_.buyCallBack(Count())) Ask();
          }});
}

// ---- one lot --------------------------------------------------------------------------------------------------------

REFLECT(BuyItem_2Canvas) { AUTHORED(itemIcon, titleText, descText, buyBtn, buyText, priceImage, priceText); }

void BuyItem_2Canvas::Show(const LotOffer& offer) {
  Ask();
  const auto& [bought, price] = offer.lot;
  // An empty title or description falls back on the item's own.
  titleText->text = offer.title.empty() ? bought.item->Name : offer.title;
  descText->text = offer.desc.empty() ? bought.item->Description : offer.desc;
  SetText(itemIcon, "数量", format("+{0}", bought.count));
  buyText->text = offer.buyStr;
  SetPicture(priceImage, price.item->icon);
  ShowCount(*priceText, price.item->Name, price.count, CountStyle::Price);
  // The offer is copied into the handler, since the tap comes after this call has ended.
  OnClick(buyBtn, {this, [this, offer] { Answer({this, [&] { BuyItem(offer); }}); }});
}

void BuyItem_2Canvas::BuyItem(const LotOffer& offer) {
  // The award is granted only once the price has been paid; a refusal leads back to the question.
  if (!Cost(offer.lot.price).TryPay()) return Ask();
  AwardItemsCanvas::Grant("购买成功", offer.lot.buyItem, offer.onBuyCallBack);
}

// ---- one costume ----------------------------------------------------------------------------------------------------

REFLECT(BuyItem_3Canvas) {
  AUTHORED(skeletonGraphic, framing, skinNameText, 品质框, 性别, qualityImage, skinQualityText, priceImage, priceText,
           buyBtn);
}

void BuyItem_3Canvas::Show(const 服装& costume) {
  static constexpr std::array 品质名字{"普\n \n通", "稀\n \n有", "超级稀有", "炫\n \n彩"};
  Ask();
  framing.Show(*skeletonGraphic, costume);
  const SkinStruct skin = SkinStruct::Get(costume.skinName);
  // Qualities count from 1 and the lists from 0, so quality 1 takes the first frame and name. A
  // quality of 0 would wrap round to a huge index, which at() rejects by throwing.
  const auto quality = static_cast<size_t>(skin.quality) - 1;
  SetPicture(qualityImage, 品质框.at(quality));
  // The comparison serves as the index: 0 for any other body type, 1 for Woman, so the list needs
  // two pictures in that order.
  SetPicture(qualityImage, "性别", 性别.at(skin.bodyType() == BodyType::Woman));
  skinQualityText->text = 品质名字.at(quality);
  const auto isSame = [&](const auto& owned) { return owned->skinName == costume.skinName; };
  // Counts copies, as the same costume can be held more than once; the note appears only from the
  // first copy on.
  const auto held = std::ranges::count_if(SkinSystem::singleton()->AllSkin(), isSame);
  skinNameText->text = costume.商品名 + (held > 0 ? format(" <size=60%>已有{0}件</size>", held) : "");
  SetPicture(priceImage, costume.价格.item->icon);
  ShowPrice(*priceText, costume.价格.item->Name, costume.价格.count, {1, 1, 1, 1}, {1, 0.5765f, 0.5059f, 1});
  OnClick(buyBtn, {this, [this, costume] { Answer({this, [&] { BuyGoods(costume); }}); }});
}

void BuyItem_3Canvas::BuyGoods(const 服装& costume) {
  // Returning here keeps the costume from being added when the price wasn't paid.
  if (!PayOrTell(costume.价格, "{0}不足,无法兑换")) return Ask();
  SkinSystem::singleton()->AddSkin(costume.skinName, true);
  TellPlayer(costume.商品名 + "兑换成功");
}
