// Goods on their shelves: the card of one, a titled row of cards, and the popup that shows a pack or a privilege card in
// full before it is bought.
#pragma once

#include "core/self_growth_prefab.h"
#include "economy/items/windows/costume_framing.h"
#include "economy/shops/stock.h"
#include "ui/framework/base_canvas.h"

struct 兑换行;

// How a window has its cards.
struct Shelf {
  Stock stock;
  float unitScale = 1;  // of the picture
  bool isShowCount = true;
  Callback<void(const 商品&)> BuyClickAction;
};

class ShopUnit : public Component {
  CLASS(ShopUnit, Component)
 public:
  Ref<Text> NameText, priceText;
  Ref<Image> itemIcon;
  Ref<Button> button;
  Color 无法购买时颜色;
  // A template may lack these.
  Ref<Figure> skeletonGraphic;
  CostumeFraming framing;
  Ref<Image> priceItemIcon, blackImage, 售罄Obj, redDotImage, discountParent;
  Ref<Text> 限定类型Text, lastTimeText, countText, 库存Text, discountText;

  // The goods must last as long as the card shows them.
  void Show(const 商品& goods, const Shelf& shelf);
  void ShowSoldOut(bool soldOut);

 private:
  void ShowShopMarks(const 商品& goods, int left);
  void ShowExchangeMarks(const 商品& goods, int left);
};

class ShopLineUnit : public Component {
  CLASS(ShopLineUnit, Component)
 public:
  Ref<Text> 标题, nextRefreshText, nextRefreshTimeText;

  template <class T>
  void Show(const 商品行<T>& row, const Shelf& shelf) {
    std::vector<const 商品*> goods;
    for (const T& one : row.list) goods.push_back(&one);
    Show(row.标题, goods, shelf);
  }
  void Show(const std::string& title, const std::vector<const 商品*>& goods, const Shelf& shelf);
  void ShowCountdown(DuiHuanType type, const 兑换行& line);

 private:
  SelfGrowthPrefab<ShopUnit> units;
};

class ShopBuyPopCanvas : public SingleCanvas<ShopBuyPopCanvas> {
  CLASS(ShopBuyPopCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<Button> buyBtn;
  Ref<Image> 商品Image, priceImage, 立即获得ItemImage, 每日领取ItemImage;
  Ref<Text> 标题Text, 时效Text, 按钮描述, priceText;
  Ref<Text> 立即获得Text, 立即获得ItemCountText, 每日领取Text, 每日领取ItemCountText;
  Ref<Object> 特权卡Prent, 礼包Prent, 礼包内容UnitPrefab;
  Ref<SimpleKroBehaviour> 特权UnitPrefab, 礼包内容LinePrefab;
  Color 无法购买时颜色;
  const Picture* 广告标 = nullptr;
  int rowCount = 3;

  void Show(const 特权卡* card, Callback<void()> onBuy = {});
  void Show(const 礼包* pack, Stock stock, Callback<void()> onBuy = {});

 private:
  void 共同的(const 商品& goods);
  void ShowContent(const 礼包& pack);
  void Buy(Stock stock, const 商品& goods, const Callback<void()>& onBuy);

  SelfGrowthPrefab<SimpleKroBehaviour> 特权Units, 礼包内容LineUnits;
};
