// The building shop. Its first page pays for the buildings that the sect has been granted; the second sells decorations
// and floors (decoration_shop.h). Both hand over to the edit bar, and what is placed is paid when it stands.
//
//   BuildingCanvas::Present(CanvasType::PopUpPanel, 建筑显示分页::生产建筑);
#pragma once

#include "buildings/build_es_manager.h"
#include "ui/buildings/building_level_up_canvas.h"

class BuildEditCanvas;
class BuildingCanvasBigUnitTheme;
class BuildingCanvasDecorativePanel;
class BuildingCanvasSmallUnitBuild;
class BuildingCanvasSmallUnitTheme;
class DecorativePoolSingletonSO;
struct DecBuildPool;

ENUM(建筑显示分页, 生产建筑, 装饰建筑)

class BuildingCanvasBuyBuildPanel : public Component {
  CLASS(BuildingCanvasBuyBuildPanel, Component)
 public:
  Ref<Image> buildIcon, bg;
  Ref<Text> buildHasCount, buildNameText, buildSize, buildDesc, needTimeText, priceText;
  Ref<SimpleKroBehaviour> needItemUnitPrefab;
  Ref<Object> frame, noNeedsHint;

  void Show(const Building& model, int hasCount);
  void Hide();
  void BuyOnClick();
  InnerPanel Panel() const;

 private:
  void Place(BuildEditCanvas& bar);

  SelfGrowthPrefab<SimpleKroBehaviour> needItems;
  const Building* buildingPrefab = nullptr;
  BuildNeeds buildNeed;
};

class BuildingCanvasBigUnitBuild : public Component {
  CLASS(BuildingCanvasBigUnitBuild, Component)
 public:
  Ref<Text> buildSize, buildName, buildPrice, countText, 解锁条件提示;
  Ref<Image> buildImage, mask;
  Ref<Button> 解锁按钮;
  Ref<BuildingCanvasBuyBuildPanel> buyBuildPanel;

  void Init(const Building& model, const TeampBuildData& owned);
  void BuyBuildOnClick() { buyBuildPanel->Show(*buildPrefab, purchasedCount); }

 private:
  const Building* buildPrefab = nullptr;
  int purchasedCount = 0;
};

class BuildingCanvas : public SingleCanvas<BuildingCanvas> {
  CLASS(BuildingCanvas, BaseCanvas)
 public:
  using Counts = std::vector<TeampBuildData>;

  const DecorativePoolSingletonSO* decorativePoolSingletonSo = nullptr;
  Ref<Text> titleText;
  std::vector<Ref<Object>> tabMarks;  // by page
  Ref<BuildingCanvasBuyBuildPanel> buyBuildPanel;
  Ref<BuildingCanvasDecorativePanel> decorativePanel;
  Ref<BuildingCanvasBigUnitBuild> bigUnitBuildPrefab;
  Ref<BuildingCanvasSmallUnitBuild> smallUnitBuildPrefab;
  Ref<BuildingCanvasBigUnitTheme> bigUnitThemePrefab;
  Ref<BuildingCanvasSmallUnitTheme> smallUnitThemePrefab;
  Ref<ScrollView> scrollRect;

  // With a name, the list scrolls to that building.
  void Show(建筑显示分页 page, const std::string& buildName = {});
  void ShowFactoryOnClick() { Show(建筑显示分页::生产建筑); }
  void DecorativeBuildOnClick() { Show(建筑显示分页::装饰建筑); }
  void MoveToBuildingUnit(const std::string& buildName);

  static Counts GetTempBuildData(const DecBuildPool& buildPool);
  void DetailDecorativePool(const DecBuildPool& decBuildPool);
  void RecountPool();  // after a purchase; the cards keep their places

  // All windows close, and the edit bar opens on the tab of this building.
  static void LeaveForMap(const std::string& buildName, Callback<void(BuildEditCanvas&)> then);
  static std::string SizeOf(const Building& model);

  void onWake() override;

 private:
  void ClearAll();
  void ShowFactoryBuild();
  void ShowDecorativeBuild();

  SelfGrowthPrefab<BuildingCanvasBigUnitBuild> bigUnitBuilds;
  SelfGrowthPrefab<BuildingCanvasSmallUnitBuild> smallUnitBuilds;
  SelfGrowthPrefab<BuildingCanvasBigUnitTheme> bigUnitThemes;
  SelfGrowthPrefab<BuildingCanvasSmallUnitTheme> smallUnitThemes;
  const DecBuildPool* pool_ = nullptr;  // whose goods show
  Counts goods_;
};
