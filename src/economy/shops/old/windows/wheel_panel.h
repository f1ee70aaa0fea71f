// The lucky wheel of the older shop: one free spin and one free round of ten a day.
#pragma once

#include "economy/shops/old/windows/store_panels.h"

class ShopCanvasPointDrawingItem : public Component {
  CLASS(ShopCanvasPointDrawingItem, Component)
 public:
  Ref<Text> text, text2;

  void Viewer(const UnitShopPointDrawingSO& unit);
  void SetWin();
};

class ShopCanvasPointDrawingPanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasPointDrawingPanel, ShopCanvasStorePanel)
 public:
  Ref<ShopCanvasPointDrawingItem> itemPrefab, itemPrefabWin;
  Ref<Button> button, button10, buttonCloseDraws10, buttonDouble;
  Ref<Text> text, text10;
  Ref<Object> adBanner, adBanner10, draws, tenDraws;

  void BtnOnClick();
  void BtnOnClick10();
  void BtnDoubleOnClick();

  static std::string CountdownText(int seconds);

  void onStart() override;
  void onFrame() override;

 private:
  bool TakeTurn(int spins);  // false when today's is used, or the wheel has no chances
  size_t Spin() const;       // pays the prize, and answers its position
  void ShowPrizes(std::optional<size_t> won = {});
  void ShowTenDraws(bool shown);
  void ShowCountdowns();

  SelfGrowthPrefab<ShopCanvasPointDrawingItem> SelfGrowths, SelfGrowthsWin;
  std::vector<int> _doubleList;  // what the last ten brought, until it is doubled
  Countdown _timer{1};
};
