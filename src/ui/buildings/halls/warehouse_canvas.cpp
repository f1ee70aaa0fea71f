/*
 * Shows the bag by kind and page, sells materials and buys more slots. A tab fills unitDatas
 * through Classify, the pager cuts a page from it, and ShowUnit draws that page. A click on an
 * item leads to another canvas or to the details, and from there through the amount and a question
 * to the sale, with item_ and currentCount carrying the choice from panel to panel. The building
 * may be absent; the bag still works then, and only the expansion is refused.
 */
#include "ui/buildings/halls/warehouse_canvas.h"

#include "buildings/halls/warehouse.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "economy/items/synthesis.h"
#include "economy/items/windows/use_item_canvases.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "ui/kit/asking.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"
#include "world/player.h"

namespace {

using enum ItemType;

// The buttons appear in this order; the empty first entry stands for all kinds.
constexpr WarehouseCanvas::Tab tabs[] = {{}, 玩家资源, 其他材料, 消耗品, 稀有材料, 生产材料};
constexpr ItemCell material{.icon = "Image", .count = "text", .style = CountStyle::HeldRed, .tap = ItemTap::Untouched};

template <class Kind>
bool Is(const ItemSO& item) {
  return item.classInfo().is(Kind::staticClass());
}

ItemList Proceeds(const ItemSO& item, int count) {
  // Both the price on display and the payment come from here, so they agree for the same count.
  return ItemList("灵石", WarehouseCanvas::PriceOf(item)).Times(count);
}

}  // namespace

REFLECT(WarehouseItemUnitUI) { AUTHORED(icon, 不占格提示, textFrame, btn, countText); }

void WarehouseItemUnitUI::Show(WarehouseCanvas& canvas, const WarehouseItemUnitUIData& data) {
  const ItemSO* item = data.item;
  SetPicture(icon, item ? item->icon : nullptr);
  SetShown(不占格提示, item && !item->requiresInventorySlot);
  SetShown(textFrame, item != nullptr);
  countText->text = toText(data.count);
  // Cells are used again from page to page, so the click is bound anew to the item now shown. An
  // empty slot gets a handler that does nothing.
  OnClick(btn, {&canvas, [&canvas, item] {
                  if (item) canvas.打开道具详情相应(*item);
                }});
}

REFLECT(WarehouseCanvas) {
  AUTHORED(classifyBtn, itemUnitPrefab, bagSlotCountText, pageText, 分类按钮选中与不选中, 分类文字选中与不选中);
  AUTHORED(upLevelBtn, onePageCount);
  AUTHORED(扩充藏宝阁, 扩充藏宝阁Frame, 扩充藏宝阁Bg, 当前格总数, 增加后格总数, 扩展藏宝阁所需材料Prefab);
  AUTHORED(道具详情, 道具详情Frame, 道具详情Bg, 道具图标, 道具数量, 道具名称, 道具描述, 道具无法出售提示, 出售按钮);
  AUTHORED(道具出售, 道具出售Frame, 道具出售Bg, 道具出售图标, 道具出售名字, 道具出售数量, 道具总数量, 出售总价,
           出售滑块);
  AUTHORED(道具出售二级确认, 道具出售二级确认Frame, 道具出售二级确认Bg, 二级确认描述);
  METHODS(Back, LastPage, NextPage, 关闭道具详情按钮响应, 出售按钮相应, OnPlusButtonClicked, OnMinusButtonClicked);
  METHODS(关闭出售按钮响应, 道具出售二级确认按钮响应, 关闭出售二级确认按钮响应, 二级确认出售按钮响应);
  METHODS(打开扩充藏宝阁页面按钮相应, 关闭扩充藏宝阁页面按钮相应, 扩充藏宝阁升级按钮);
}

// ---- the bag --------------------------------------------------------------------------------------------------------

void WarehouseCanvas::Show(Warehouse* shown) {
  if (shown) shown->StartNow();
  warehouse = shown;
  Bind(shown);
  SetShown(upLevelBtn, shown != nullptr);
  // Each Show begins at 全部 on a new pager, also after a sale or an expansion.
  ChooseTab({});
}

void WarehouseCanvas::onDisable() {
  // Closing the window by any way puts its panels away, so that none waits open at the next visit.
  for (const InnerPanel& panel : {Expansion(), Details(), Sale(), Question()}) panel.Hide();
}

void WarehouseCanvas::ChooseTab(Tab tab) {
  // Set before the buttons are filled, since each one compares its own kind with it to pick its
  // look.
  tab_ = tab;
  Fill(classifyBtns, classifyBtn, tabs, [this](SimpleKroBehaviour& button, Tab own) {
    const size_t look = own == tab_ ? 0 : 1;
    SetText(button, "", own ? nameOf(*own) : "全部");
    SetPicture(button, 分类按钮选中与不选中.at(look));
    button.get<Text>()->colour = 分类文字选中与不选中.at(look);
    OnClick(button, {this, [this, own] { ChooseTab(own); }});
  });
  // A new pager for the new tab; Classify then tells it the number of cells. Refresh skips this
  // step and keeps the pager it has.
  pager_ = Pager(onePageCount);
  Classify(tab);
  ShowUnit();
}

void WarehouseCanvas::Refresh() {
  logDebug("藏宝阁Refresh");
  Classify(tab_);
  ShowUnit();
}

void WarehouseCanvas::Classify(Tab itemType) {
  PlayerItemData::FlushItemBag();
  unitDatas.clear();
  for (const auto& [item, count] : PlayerItemData::itemBagSlots())
    if (!itemType || item->itemType == *itemType) unitDatas.push_back({item, count});
  // Items that take no slot come first, and both groups keep their order. This must come before
  // the padding below, whose cells have no item to ask.
  std::ranges::stable_partition(unitDatas, [](const auto& cell) { return !cell.item->requiresInventorySlot; });
  // Only 全部 shows the free slots. With 12 entries and 40 slots it gets 28 empty cells; with 45
  // entries it keeps all 45, as the larger number wins.
  if (!itemType) unitDatas.resize(std::max(unitDatas.size(), static_cast<size_t>(PlayerItemData::MaxBagSlot())));
  pager_.Resize(unitDatas.size());
}

void WarehouseCanvas::ShowUnit() {
  Fill(itemUnits, itemUnitPrefab, pager_.PageOf(unitDatas),
       [this](WarehouseItemUnitUI& cell, const WarehouseItemUnitUIData& data) { cell.Show(*this, data); });
  pager_.ShowOn(*pageText);
  bagSlotCountText->text = format("{0}/{1}", PlayerItemData::itemBagSlots().size(), PlayerItemData::MaxBagSlot());
  // Dimmed at the highest level. Without the building it stays lit, and a press tells the player
  // the reason.
  SetDim(this, "root/框/楼/牌/扩充", warehouse && warehouse->esData->slotAddLevel >= Warehouse::最大升级仓库格等级);
}

void WarehouseCanvas::Turn(int by) {
  if (pager_.Turn(by)) ShowUnit();
}

void WarehouseCanvas::打开道具详情相应(const ItemSO& item) {
  // Asked first, so an item in this table goes to its canvas even if it is also an optional or
  // random one. These ways out leave item_ untouched.
  if (HeChengTable::Find(item.Name)) return HeChengCanvas::Present(CanvasType::PopUpPanel, &item);
  if (Is<OptionalItemSO>(item) || Is<RandomItemSO>(item))
    return OptionalItemCanvas::Present(CanvasType::PopUpPanel, &item);

  item_ = &item;
  Details().Open();
  SetPicture(道具图标, item.icon);
  道具数量->text = toText(PlayerItemData::GetCount(item.Name));
  道具名称->text = item.Name;
  道具描述->text = item.Description;
  SetShown(出售按钮, Is<ResourceItemSO>(item));
  SetShown(道具无法出售提示, !Is<ResourceItemSO>(item));
}

// ---- selling --------------------------------------------------------------------------------------------------------

int WarehouseCanvas::PriceOf(const ItemSO& item) { return std::max(item.Price / 12, 1); }

void WarehouseCanvas::打开道具出售页面相应(const ItemSO& item) {
  const int held = std::max(PlayerItemData::GetCount(item.Name), 0);
  // Set before the slider is shown, because SimulatePrice reads it.
  item_ = &item;
  Sale().Open();
  SetPicture(道具出售图标, item.icon);
  道具出售名字->text = item.Name;
  道具总数量->text = toText(held);
  CountSlider::On(出售滑块).Show({.max = held}, {this, &WarehouseCanvas::SimulatePrice});
}

void WarehouseCanvas::SimulatePrice(int count) {
  currentCount = count;
  出售总价->text = toText(Proceeds(*item_, count).CountOf("灵石"));
  道具出售数量->text = CountSlider::On(出售滑块).Label();
}

void WarehouseCanvas::道具出售二级确认按钮响应() {
  // The sale panel goes, but currentCount stays and is what the question asks about.
  Sale().Close();
  Question().Open();
  二级确认描述->text = format("本道具一次将出售<color=#C3613E>{0}</color>个。\n确定要出售吗?", currentCount);
}

void WarehouseCanvas::二级确认出售按钮响应() {
  // The disciples go on eating while the player makes up his mind.
  const int count = std::min(std::exchange(currentCount, 0), PlayerItemData::GetCount(item_->Name));
  // The count was taken out of currentCount, so a second press sells nothing, and it was cut to
  // what is held: of 20 chosen with 15 left, 15 are sold. The goods are paid first, and without
  // that nothing is granted.
  if (count > 0 && Cost(item_->Name, count).TryPay()) Rewards::Grant(Proceeds(*item_, count));
  Question().Close();
  Details().Close();
  Show(warehouse.get());
}

// ---- more slots -----------------------------------------------------------------------------------------------------

const ItemList* WarehouseCanvas::ExpansionCostOrTell() const {
  // The present level is the index of the next step's cost: level 0 pays entry 0. The comparison
  // also keeps the index below the highest level.
  if (warehouse && warehouse->esData->slotAddLevel < Warehouse::最大升级仓库格等级)
    return &Warehouse::升级仓库格数量所需材料[static_cast<size_t>(warehouse->esData->slotAddLevel)];
  TellPlayer(warehouse             ? "无法再扩充藏宝阁"
             : Player::singleton() ? "藏宝阁完工后才能扩充"  // it is being upgraded
                                   : "请返回主世界再提升");
  return nullptr;
}

void WarehouseCanvas::打开扩充藏宝阁页面按钮相应() {
  const ItemList* cost = ExpansionCostOrTell();
  if (!cost) return;
  Expansion().Open();
  当前格总数->text = toText(PlayerItemData::MaxBagSlot());
  增加后格总数->text = toText(PlayerItemData::MaxBagSlot() + Warehouse::藏宝阁格子升级增加数量);
  Fill(扩展藏宝阁所需材料, 扩展藏宝阁所需材料Prefab, *cost, [this](SimpleKroBehaviour& row, const ItemAmount& need) {
    material.Show(row, need.name, need.count);
    ShowWhereToGetItCanvas::AddItemMsg(Widget(row).At("Image"), need.name, {this, [this] { Expansion().Hide(); }});
  });
}

void WarehouseCanvas::扩充藏宝阁升级按钮() {
  const ItemList* cost = ExpansionCostOrTell();
  // The cost is asked again at the press, as the level or the building may have changed since the
  // panel opened. The level rises only after the payment.
  if (!cost || !PayOrTell(*cost)) return;
  warehouse->AddSlotLevel();
  Expansion().Close();
  Show(warehouse.get());
}
