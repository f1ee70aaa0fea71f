// The second page of the building shop: themes with a reward for collecting them whole, their goods, and the panels
// that sell one piece or several.
#pragma once

#include <span>

#include "buildings/build_es_manager.h"
#include "data/items/cost.h"
#include "data/items/item_so.h"

class BuildEditCanvas;
class BuildingCanvas;
struct InnerPanel;

struct DecBuildPool {
  std::string poolName;  // also the key of its claim
  std::vector<std::string> buildNames;
  Picture *smallIcon = nullptr, *bigIcon = nullptr;
  ItemWithCount award;
  RECORD(DecBuildPool, poolName, buildNames, smallIcon, bigIcon, award)
};

class DecorativePoolSingletonSO : public Asset {
  CLASS(DecorativePoolSingletonSO, Asset)
 public:
  std::vector<DecBuildPool> buildPool;
};

// Two themes side by side.
class BuildingCanvasSmallUnitTheme : public Component {
  CLASS(BuildingCanvasSmallUnitTheme, Component)
 public:
  Ref<Object> frame, frame2;
  Ref<Text> poolName, buildHasCount, awardText, poolName2, buildHasCount2, awardText2;
  Ref<Image> poolIcon, poolIcon2;
  Ref<Button> 领取Btn1, 领取Btn2;

  void Init(BuildingCanvas& shop, const DecBuildPool& decBuildPool, const DecBuildPool* decBuildPool2);
  void FirstOnClick();
  void SecondOnClick();

 private:
  Ref<BuildingCanvas> canvas;
  const DecBuildPool *firstPool = nullptr, *secondPool = nullptr;
};

// The head above a theme's goods.
class BuildingCanvasBigUnitTheme : public Component {
  CLASS(BuildingCanvasBigUnitTheme, Component)
 public:
  Ref<Text> poolName, buildHasCount, awardText;
  Ref<Image> poolIcon;
  Ref<Button> 领取Btn;

  void Init(const DecBuildPool& decBuildPool);
};

class BuildingCanvasBuyMorePanel : public Component {
  CLASS(BuildingCanvasBuyMorePanel, Component)
 public:
  Ref<Text> 建筑名称, 购买数量;
  Ref<Image> 建筑图标, barAmount;
  Ref<Slider> scrollbar;
  Ref<Object> frame, 总价;

  // The price is that of one. The callbacks hear how many.
  void Show(const std::string& buildName, const Picture* buildIcon, const Cost& price, Callback<void(int)> store,
            Callback<void(int)> place);
  void OnPlusButtonClicked();
  void OnMinusButtonClicked();
  void 购买后放入藏宝阁OnClick();
  void 购买后立刻装饰OnClick();
  void Close();
  InnerPanel Panel() const;

 private:
  void SimulateUse(int count);

  Callback<void(int)> 购买后放入藏宝阁, 购买后立刻装饰;
  Cost price_;
  int simulateUseCount = 0;
};

// One decoration or floor.
class BuildingCanvasDecorativePanel : public Component {
  CLASS(BuildingCanvasDecorativePanel, Component)
 public:
  Ref<Text> 建筑名字, 拥有数量, 建筑大小, 建筑描述, 售价;
  Ref<Image> 售价图标, buildIcon;
  Ref<Object> frame, 布置按钮Transform, 购买按钮Transform, 购买多个按钮Transform;
  Ref<BuildingCanvasBuyMorePanel> nextPanel;

  void Show(const TeampBuildData& owned);
  void BuyOneOnClick();
  void BuyMoreOnClick();
  void 布置按钮();
  void Close();
  InnerPanel Panel() const;

 private:
  Cost Price() const;
  BuildingESData NewCopy() const;
  void BuyFloor();
  bool BuyIntoStorage(int count);
  void PlaceAndPay(BuildEditCanvas& bar);
  void 布置装饰(BuildEditCanvas& bar);
  void 布置地板(BuildEditCanvas& bar);

  const Building* buildingPrefab = nullptr;
  bool isFloor = false;
};

// Two of a theme's goods side by side.
class BuildingCanvasSmallUnitBuild : public Component {
  CLASS(BuildingCanvasSmallUnitBuild, Component)
 public:
  Ref<Object> first, second;
  std::vector<Ref<Text>> buildSize, buildName, buildPrice;
  std::vector<Ref<Image>> buildImage, priceIcon, buttonFrame;
  std::vector<const Picture*> buttonSprite;  // buy, place

  void Init(BuildingCanvasDecorativePanel& details, std::span<const TeampBuildData> oneOrTwo);
  void FirstBuyOnClick() { panel_->Show(goods_.at(0)); }
  void SecondBuyOnClick() { panel_->Show(goods_.at(1)); }

 private:
  void ShowHalf(size_t half);

  Ref<BuildingCanvasDecorativePanel> panel_;
  std::vector<TeampBuildData> goods_;
};
