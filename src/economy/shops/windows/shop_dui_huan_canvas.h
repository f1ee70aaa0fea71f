// The one window of all exchange shops. It restocks the shop that it shows when that is due.
//
//   ShopDuiHuanCanvas::Visit(DuiHuanType::师门商店);
#pragma once

#include "economy/shops/dui_huan_system.h"
#include "economy/shops/windows/shop_units.h"

class ShopDuiHuanCanvas : public SingleCanvas<ShopDuiHuanCanvas> {
  CLASS(ShopDuiHuanCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<Text> titleText, priceItemCountText, nextRefreshTimeText;
  Ref<Image> priceItemIcon;
  Ref<Rect> contentTransform;
  Ref<ShopLineUnit> lineUnitPrefab;

  static void Visit(DuiHuanType shop, Callback<void()> closeBack = {});
  void Show(const DuiHuanSOData* duiHuanSoData, Callback<void()> closeBack = {});
  void Refresh() override;

  void onFrame() override;

 private:
  void CloseNow(bool isManagerCommand) override;
  void ShowCountdowns();
  void OnGoods(const 商品& goods);

  SelfGrowthPrefab<ShopLineUnit> _lineUnits;
  const DuiHuanSOData* _duiHuanSoData = nullptr;
  std::vector<std::vector<服装>> costumes_;  // of each line
  Callback<void()> _closeBack;
  Countdown tick_{1, true};
};
