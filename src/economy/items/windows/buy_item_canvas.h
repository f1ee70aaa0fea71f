// The three small popups in which something is bought: so many of a thing, one fixed lot, one costume.
//
//   BuyItemCanvas::Present(CanvasType::PopUpPanel, ItemOffer{.item = ticket, .price = 300, .startNum = 10, .maxNum = 99});
//   BuyItem_2Canvas::Present(CanvasType::PopUpPanel, LotOffer{.lot = offer, .onBuyCallBack = counted});
//
// Goods from a stock are offered by Selling::Offer (economy/shops/windows/selling.h).
#pragma once

#include "economy/items/windows/costume_framing.h"
#include "economy/shops/goods.h"
#include "ui/framework/base_canvas.h"

// The popup pays and grants.
struct ItemOffer {
  const ItemSO* item = nullptr;
  int price = 0;                                          // of one
  const ItemSO* priceItem = nullptr;                      // none: that of the template
  std::string content = "道具不足,使用{0}{1}购买{2}{3}";  // total price, its item, count, the item bought
  Callback<void(int)> onBuyCallBack;                      // afterwards, with the count
  Callback<std::string(int)> refreshContent;              // in place of `content`
  int startNum = 1, minNum = 1, maxNum = 1;
};

// The popup only asks how many, and whether the player could pay.
struct GoodsOffer {
  const 商品* i商品 = nullptr;
  std::string content = "使用{0}{1}购买{2}{3}";
  Callback<bool(int)> buyCallBack;  // true: bought, and the popup closes
  Callback<std::string(int)> refreshContent;
  int startNum = 1, minNum = 1, maxNum = 1;
  std::string buyBtnStr = "购买";
};

class BuyItemCanvas : public SingleCanvas<BuyItemCanvas> {
  CLASS(BuyItemCanvas, BaseCanvas)
 public:
  Ref<Button> subBtn, addBtn, buyBtn;
  Ref<Image> topIcon, fill, buyItemIcon;
  Ref<Text> currentNumText, itemNameText, contentText, buyNumText, priceText, buyBtnStrText;
  Ref<Slider> slider;
  const ItemSO* defaultPriceItemSo = nullptr;
  std::vector<const Picture*> fillList;  // affordable, not affordable

  void Show(const ItemOffer& offer);
  void Show(const GoodsOffer& offer);
  int AllPrice() const;

  void onWake() override;

 private:
  int Count() const;
  const ItemSO& PriceItem() const;
  void ShowPriceOf(int count);
  void BuyItem();

  GoodsOffer offer_;
  商品 looseItem_;  // an item on offer, dressed as goods
};

struct LotOffer {
  BuyAndPrice lot;
  Callback<void()> onBuyCallBack;  // between paying and granting
  std::string title, desc;         // empty: the item's own
  std::string buyStr = "购买";
};

class BuyItem_2Canvas : public SingleCanvas<BuyItem_2Canvas> {
  CLASS(BuyItem_2Canvas, BaseCanvas)
 public:
  Ref<Image> itemIcon, priceImage;
  Ref<Text> titleText, descText, buyText, priceText;
  Ref<Button> buyBtn;

  void Show(const LotOffer& offer);

 private:
  void BuyItem(const LotOffer& offer);
};

class BuyItem_3Canvas : public SingleCanvas<BuyItem_3Canvas> {
  CLASS(BuyItem_3Canvas, BaseCanvas)
 public:
  Ref<Figure> skeletonGraphic;
  CostumeFraming framing;
  Ref<Text> skinNameText, skinQualityText, priceText;
  Ref<Image> qualityImage, priceImage;
  Ref<Button> buyBtn;
  std::vector<const Picture*> 品质框;  // from quality 1
  std::vector<const Picture*> 性别;    // a man's, a woman's

  void Show(const 服装& costume);

 private:
  void BuyGoods(const 服装& costume);
};

// "3/20" above a slider.
std::string ChosenOf(int count, int max);
