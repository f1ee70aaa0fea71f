// The goods page of the shop, with its four tabs. What was bought is kept by ShopSystem.
//
//   ShopDefaultCanvas::Present(CanvasType::FullPanel, 2, "补天石");
#pragma once

#include "economy/shops/windows/shop_units.h"

class ShopDefaultCanvas : public SingleCanvas<ShopDefaultCanvas> {
  CLASS(ShopDefaultCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<Button> 资源商店Btn, 高级商店Btn, 热门Btn, 礼包Btn, 通行证购买Btn;
  const Picture *默认状态 = nullptr, *点击状态 = nullptr;
  Ref<ScrollView> scrollRect;
  Ref<Rect> contentTransform;
  Ref<ShopLineUnit> shopLineUnitPrefab, tongXingZhengLineUnitPrefab, shopLineUnitPrefab_特权卡;

  // 2 resources, 3 advanced, 4 packs, any other the hot tab; then it scrolls to the row of that title.
  void Show(int toggle = 0, const std::string& lineName = {});
  void Refresh() override;

  void onWake() override;

 private:
  enum class Tab { Hot, Resources, Advanced, Packs };

  std::vector<Ref<Button>> TabButtons() const { return {热门Btn, 资源商店Btn, 高级商店Btn, 礼包Btn}; }
  void TurnTo(Tab tab);
  void ShowHotTab(const std::vector<商品行<特权卡>>& rows);
  void ScrollTo(const std::string& lineName);
  void OnGoods(const 商品& goods);
  void OnPass(const 商品& pass);

  SelfGrowthPrefab<ShopLineUnit> units, units_特权卡;
  Tab tab_ = Tab::Hot;
};
