// 藏宝阁: the bag, page by page and kind by kind. Materials are sold here, and more slots bought.
// It opens without the building, too: away from the sect, or during its upgrade.
#pragma once

#include <optional>

#include "ui/buildings/building_window.h"
#include "ui/kit/controls.h"

class ItemList;
class ItemSO;
class Warehouse;
class WarehouseCanvas;
enum class ItemType : int;

// One cell of the grid. Several cells may hold the same item, so count is not the total held.
struct WarehouseItemUnitUIData {
  const ItemSO* item = nullptr;  // none: an empty slot
  int count = 0;                 // in this slot
};

class WarehouseItemUnitUI : public Component {
  CLASS(WarehouseItemUnitUI, Component)
 public:
  Ref<Object> icon, 不占格提示, textFrame, btn;
  Ref<Text> countText;

  void Show(WarehouseCanvas& canvas, const WarehouseItemUnitUIData& data);
};

class WarehouseCanvas : public SingleBuildingWindow<WarehouseCanvas> {
  CLASS(WarehouseCanvas, BuildingWindow)
 public:
  using Tab = std::optional<ItemType>;  // none: 全部

  Ref<SimpleKroBehaviour> classifyBtn, 扩展藏宝阁所需材料Prefab;
  Ref<WarehouseItemUnitUI> itemUnitPrefab;
  Ref<Text> bagSlotCountText, pageText;
  // Index 0 is the look of the chosen tab, index 1 that of the others; the text colours follow the
  // same order.
  std::vector<const Picture*> 分类按钮选中与不选中;
  std::vector<Color> 分类文字选中与不选中;
  Ref<Object> upLevelBtn;
  // Read when a tab is chosen, so a change shows from the next choice on.
  int onePageCount = 30;

  Ref<Object> 扩充藏宝阁, 扩充藏宝阁Frame, 道具详情, 道具详情Frame, 道具出售, 道具出售Frame;
  Ref<Object> 道具出售二级确认, 道具出售二级确认Frame;
  Ref<Image> 扩充藏宝阁Bg, 道具详情Bg, 道具出售Bg, 道具出售二级确认Bg;
  Ref<Text> 当前格总数, 增加后格总数, 道具数量, 道具名称, 道具描述;
  Ref<Text> 道具出售名字, 道具出售数量, 道具总数量, 出售总价, 二级确认描述;
  Ref<Object> 道具图标, 道具无法出售提示, 出售按钮, 道具出售图标, 出售滑块;

  // Under 全部 it is padded with empty cells up to the number of slots; under the other tabs each
  // cell has an item.
  std::vector<WarehouseItemUnitUIData> unitDatas;  // of the chosen tab

  void Show(Warehouse* shown);
  void Refresh() override;
  void Back() { Close(); }
  void LastPage() { Turn(-1); }
  void NextPage() { Turn(+1); }

  void 打开道具详情相应(const ItemSO& item);
  void 关闭道具详情按钮响应() { Details().Close(); }

  static int PriceOf(const ItemSO& item);  // in 灵石, for one
  // Needs an item_, so the details must have been opened for one before.
  void 出售按钮相应() { 打开道具出售页面相应(*item_); }
  void 打开道具出售页面相应(const ItemSO& item);
  void SimulatePrice(int count);
  void OnPlusButtonClicked() { CountSlider::On(出售滑块).Step(+1); }
  void OnMinusButtonClicked() { CountSlider::On(出售滑块).Step(-1); }
  void 关闭出售按钮响应() { Sale().Close(); }
  void 道具出售二级确认按钮响应();
  void 关闭出售二级确认按钮响应() { Question().Close(); }
  void 二级确认出售按钮响应();

  void 打开扩充藏宝阁页面按钮相应();
  void 关闭扩充藏宝阁页面按钮相应() { Expansion().Close(); }
  void 扩充藏宝阁升级按钮();

  void onDisable() override;

 private:
  // Built anew at each call from the authored parts, so the window itself keeps no record of which
  // panel is open.
  static InnerPanel Panel(Widget panel, Widget frame, Ref<Image> bg, float fadeSeconds = 0.1f) {
    return {.panel = panel, .frame = frame, .bg = bg, .sound = true, .fadeSeconds = fadeSeconds, .closeSeconds = 0.3f};
  }
  InnerPanel Expansion() const { return Panel(扩充藏宝阁, 扩充藏宝阁Frame, 扩充藏宝阁Bg); }
  InnerPanel Details() const { return Panel(道具详情, 道具详情Frame, 道具详情Bg); }
  // Fades in 0.2 seconds, twice as long as the others.
  InnerPanel Sale() const { return Panel(道具出售, 道具出售Frame, 道具出售Bg, 0.2f); }
  InnerPanel Question() const { return Panel(道具出售二级确认, 道具出售二级确认Frame, 道具出售二级确认Bg); }

  void ChooseTab(Tab tab);
  void Classify(Tab itemType);
  void ShowUnit();
  void Turn(int by);
  // None means that nothing can be bought now and that the player has already been told why;
  // callers just return. Otherwise it points into the building's table of costs.
  const ItemList* ExpansionCostOrTell() const;

  SelfGrowthPrefab<SimpleKroBehaviour> classifyBtns, 扩展藏宝阁所需材料;
  SelfGrowthPrefab<WarehouseItemUnitUI> itemUnits;
  // None while the window is open without its building.
  Ref<Warehouse> warehouse;
  Tab tab_;
  // Holds this size only until ChooseTab makes one with onePageCount.
  Pager pager_{1};
  // Not owned. It stays set after the panels close, until another item is opened.
  const ItemSO* item_ = nullptr;  // in the details, and for sale
  // Follows the slider, and is set to 0 when the sale is confirmed.
  int currentCount = 0;
};
