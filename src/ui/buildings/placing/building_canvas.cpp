/*
 * Sells buildings and decorations, and sends the player to the map to place what was chosen. Show
 * empties the window, fills the chosen page with counted cards and can scroll to one of them. A
 * building's purchase starts in the buy panel, goes through LeaveForMap to the editing bar and
 * ends there as a Placement that carries the price, so pressing buy takes nothing yet. Decorations
 * are shown by theme first; opening a theme counts its goods, and RecountPool redraws them later
 * in the same order.
 */
#include "ui/buildings/placing/building_canvas.h"

#include "buildings/factory.h"
#include "core/text_utils.h"
#include "data/tables/prefab_manager.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "ui/buildings/building_window.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_ui.h"
#include "ui/buildings/placing/decoration_shop.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/asking.h"
#include "ui/kit/controls.h"
#include "ui/kit/item_views.h"

REFLECT(BuildingCanvasBuyBuildPanel) {
  AUTHORED(buildIcon, bg, buildHasCount, buildNameText, buildSize, buildDesc, needTimeText, priceText,
           needItemUnitPrefab, frame, noNeedsHint);
  METHODS(Hide, BuyOnClick);
}
REFLECT(BuildingCanvasBigUnitBuild) {
  AUTHORED(buildSize, buildName, buildPrice, countText, 解锁条件提示, buildImage, mask, 解锁按钮, buyBuildPanel);
  METHODS(BuyBuildOnClick);
}
REFLECT(BuildingCanvas) {
  AUTHORED(decorativePoolSingletonSo, titleText, tabMarks, buyBuildPanel, decorativePanel, bigUnitBuildPrefab,
           smallUnitBuildPrefab, bigUnitThemePrefab, smallUnitThemePrefab, scrollRect);
  METHODS(ShowFactoryOnClick, DecorativeBuildOnClick);
}

namespace {

// Those with an unpaid copy first, and of them those with more copies.
void SortForSale(BuildingCanvas::Counts& counts) {
  // The key is 0 when every copy is paid, otherwise the number of copies. Cards at 3/3, 0/1 and
  // 1/2 have keys 0, 1 and 2 and end as 1/2, 0/1, 3/3. Equal keys keep their order.
  std::ranges::stable_sort(counts, std::greater(), [](const TeampBuildData& count) {
    return count.purchasedCount == count.buildingCount ? 0 : count.buildingCount;
  });
}

// Stored decorations count as paid, but not as standing.
TeampBuildData CountDecoration(const std::string& name) {
  // With three standing, two of them paid, and one paid copy in storage, both counts come to 3.
  const BuildESManagerSaveData& layout = BuildESManager::singleton()->saveData;
  TeampBuildData count{name};
  for (const BuildingESData& record : layout.buildings.ValueList()) {
    if (record.buildingName != name) continue;
    ++count.buildingCount;
    count.purchasedCount += record.purchased;
  }
  if (const auto* stored = layout.unbuiltBuilding.Find(name))
    for (const BuildingESData& record : *stored) count.purchasedCount += record.purchased;
  return count;
}

// Each of these comes long before the stone grants the next. The library and the board wait for its level 2.
bool ComesWithTutorial(const std::string& building) {
  constexpr std::string_view gifts[] = {"灵树", "锻石场", "居所", "农田", "伙房", "哨阁", "修炼台"};
  // Once the tutorial is flagged as finished, no building counts as a gift any more.
  return !GameProcessData::IsProcessComplete(GameProcessFlag::新手引导全部结束) && std::ranges::count(gifts, building);
}

// The order matters: a paid copy in storage can be put back at once, so it is named before any way
// to earn another.
std::string WhyNoMore(const Building& model, int owned) {
  if (BuildESManager::singleton()->HoldsPaid(model.buildName())) return "已收回，点建造旁的小按钮放回";
  if (owned == 0 && ComesWithTutorial(model.buildName())) return "鸽老的任务会给";
  const auto& grants = model.GiveCountWhenKindomRankReached;
  // Entry i is what reaching level i + 1 grants, so the search starts at the present level. At
  // level 2 it begins with grants[2], and a positive number there names level 3.
  for (int level = KingdomManager::singleton()->kingdomMgrData.kingdomLevel; level < std::ssize(grants); ++level)
    if (grants[static_cast<size_t>(level)] > 0) return format("将宗门守护石升至{0}级", level + 1);
  return "已达上限";
}

int ProsperityOf(const Building& model) {
  // The 0 for other buildings makes Place add no prosperity.
  return dynamic_cast<const Factory*>(&model) ? 2000 : model.buildName() == "修炼台" ? 1000 : 0;
}

}  // namespace

// ---- the window -----------------------------------------------------------------------------------------------------

void BuildingCanvas::onWake() {
  BaseCanvas::onWake();
  bigUnitBuilds = SelfGrowthPrefab(bigUnitBuildPrefab.get());
  smallUnitBuilds = SelfGrowthPrefab(smallUnitBuildPrefab.get());
  bigUnitThemes = SelfGrowthPrefab(bigUnitThemePrefab.get());
  smallUnitThemes = SelfGrowthPrefab(smallUnitThemePrefab.get());
}

void BuildingCanvas::ClearAll() {
  bigUnitBuilds.DestroyAllGC();
  smallUnitBuilds.DestroyAllGC();
  bigUnitThemes.DestroyAllGC();
  smallUnitThemes.DestroyAllGC();
  scrollRect->setOffset({});
}

// Open panels are hidden and old cards destroyed before the page is filled. The scroll to a
// building comes last, since it searches the cards just made.
void BuildingCanvas::Show(建筑显示分页 page, const std::string& buildName) {
  buyBuildPanel->Panel().Hide();
  decorativePanel->Panel().Hide();
  decorativePanel->nextPanel->Panel().Hide();
  ClearAll();
  SetText(titleText, "", page);
  // The page's value is used as the index into tabMarks, so the marks must lie in the order of the
  // enum.
  for (size_t i = 0; i < tabMarks.size(); ++i) SetShown(tabMarks[i], i == static_cast<size_t>(page));
  page == 建筑显示分页::装饰建筑 ? ShowDecorativeBuild() : ShowFactoryBuild();
  if (!buildName.empty()) MoveToBuildingUnit(buildName);
}

void BuildingCanvas::ShowFactoryBuild() {
  Counts counts;
  // A name without a prefab is dropped here, because the card below dereferences the prefab.
  for (const std::string& name : PrefabManager::canBuildBuildingNames())
    if (PrefabManager::buildings.ContainsKey(name)) counts.push_back(BuildESManager::singleton()->HasCount(name));
  SortForSale(counts);
  Fill(bigUnitBuilds, counts, [](BuildingCanvasBigUnitBuild& card, const TeampBuildData& count) {
    card.Init(*PrefabManager::buildings[count.buildName], count);
  });
}

void BuildingCanvas::MoveToBuildingUnit(const std::string& buildName) {
  Ref<Object> card;
  bigUnitBuilds.Foreach([&](BuildingCanvasBigUnitBuild* unit) {
    // Cards are found by the name they display, and the first match is kept. No match means no
    // scrolling.
    if (!card && unit->buildName->text == buildName) card = &unit->object();
  });
  smallUnitBuilds.Foreach([&](BuildingCanvasSmallUnitBuild* unit) {
    if (!card && unit->buildName.at(0)->text == buildName) card = &unit->object();
  });
  // The cards were created in this same call, and the short delay gives them time to be laid out
  // before their position is used.
  if (card) UpdateEx::DelayRun(this, 0.1f, [this, card] { GoToTipComponent::ScrollToChild(scrollRect, card, 0.1f); });
}

void BuildingCanvas::ShowDecorativeBuild() {
  const std::vector<DecBuildPool>& pools = decorativePoolSingletonSo->buildPool;
  // Two pools share a row. Five pools make three rows, the last with a null second pool.
  for (size_t i = 0; i < pools.size(); i += 2)
    smallUnitThemes.GetNext(true)->Init(*this, pools[i], i + 1 < pools.size() ? &pools[i + 1] : nullptr);
}

BuildingCanvas::Counts BuildingCanvas::GetTempBuildData(const DecBuildPool& buildPool) {
  Counts counts;
  std::ranges::transform(buildPool.buildNames, std::back_inserter(counts), CountDecoration);
  SortForSale(counts);
  return counts;
}

void BuildingCanvas::DetailDecorativePool(const DecBuildPool& decBuildPool) {
  ClearAll();
  // A pointer to the caller's pool is kept, and RecountPool reads it later, so the pool must
  // outlive the page.
  pool_ = &decBuildPool;
  // The goods are sorted once, here. RecountPool refreshes the numbers in place without sorting,
  // so a card does not jump away after a purchase.
  goods_ = GetTempBuildData(decBuildPool);
  RecountPool();
}

void BuildingCanvas::RecountPool() {
  for (TeampBuildData& count : goods_) count = CountDecoration(count.buildName);
  bigUnitThemes.DestroyAllGC();
  smallUnitBuilds.DestroyAllGC();
  bigUnitThemes.GetNext(true)->Init(*pool_);
  // The spans view goods_ itself, two at a time; five goods give spans of 2, 2 and 1.
  for (size_t i = 0; i < goods_.size(); i += 2)
    smallUnitBuilds.GetNext(true)->Init(*decorativePanel,
                                        std::span(goods_).subspan(i, std::min<size_t>(2, goods_.size() - i)));
}

// The tab is worked out before leaving. On the bar it is opened first and the caller's step runs
// last, because changing the tab also notifies the painting tool.
void BuildingCanvas::LeaveForMap(const std::string& buildName, Callback<void(BuildEditCanvas&)> then) {
  const auto openTab = [type = BuildEditCanvas::TypeOf(buildName), then](BuildEditCanvas& bar) {
    bar.OpenBuildFrame(type);
    // Replaces whatever closeOnClick held, so that closing the bar leaves it on this building's
    // tab.
    bar.closeOnClick = {&bar, [&bar, type] { bar.OpenBuildFrame(type); }};
    then(bar);
  };
  CanvasManager::LeaveFor<BuildEditCanvas>({unowned, openTab});
}

std::string BuildingCanvas::SizeOf(const Building& model) {
  return format("{0}x{1}", model.buildScale.x, model.buildScale.y);
}

// ---- a building's card ----------------------------------------------------------------------------------------------

void BuildingCanvasBigUnitBuild::Init(const Building& model, const TeampBuildData& owned) {
  buildPrefab = &model;
  purchasedCount = owned.purchasedCount;
  buildSize->text = BuildingCanvas::SizeOf(model);
  buildPrice->text = toText(model.sellingPrice);
  buildName->text = owned.buildName;
  ShowBuildingPicture(buildImage->object(), owned.buildName);
  countText->text = format("{0}/{1}", owned.purchasedCount, owned.buildingCount);

  // At 1/2 the card can be bought. At 2/2 the button's parent is hidden, the card's own button is
  // disabled, and the mask appears with the reason from WhyNoMore.
  const bool forSale = owned.purchasedCount < owned.buildingCount;
  SetShown(解锁按钮->object().parent(), forSale);
  Widget(this).At<Button>("底").setEnabled(forSale);
  SetShown(mask, !forSale);
  SetShown(解锁条件提示, !forSale);
  if (!forSale) 解锁条件提示->text = WhyNoMore(model, owned.buildingCount);
}

// ---- buying it ------------------------------------------------------------------------------------------------------

InnerPanel BuildingCanvasBuyBuildPanel::Panel() const { return {this, frame, bg, true}; }

void BuildingCanvasBuyBuildPanel::Show(const Building& model, int hasCount) {
  buildingPrefab = &model;
  const auto* levelled = dynamic_cast<const LevelledBuilding*>(&model);
  // A building without levels passes null for its needs; otherwise the entry at index 0 gives the
  // cost of the first level.
  buildNeed = BuildNeeds(levelled && levelled->MaxLevel() > 0 ? &levelled->LevelAt(0).buildNeedItem : nullptr);

  buildNameText->text = model.buildName();
  ShowBuildingPicture(buildIcon->object(), model.buildName());
  buildHasCount->text = format("拥有数量{0}", hasCount);
  buildSize->text = BuildingCanvas::SizeOf(model);
  buildDesc->text = model.Describe;
  constexpr ItemCell need{.count = "text", .style = CountStyle::RedOrWhite};
  need.Fill(needItems, needItemUnitPrefab, buildNeed.materials);
  SetShown(noNeedsHint, buildNeed.materials.empty());
  needTimeText->text = TextUtils::ToStringFormatSeconds(buildNeed.seconds);
  ShowCount(*priceText, "灵石", buildNeed.price, CountStyle::Price);
  Panel().Open();
}

void BuildingCanvasBuyBuildPanel::Hide() { Panel().Close(); }

// The materials must be there, but are only asked for at the site.
void BuildingCanvasBuyBuildPanel::BuyOnClick() {
  // If something is lacking, the player is told and the window stays open.
  if (!CanPayOrTell(buildNeed.all)) return;
  BuildingCanvas::LeaveForMap(buildingPrefab->buildName(), {this, &BuildingCanvasBuyBuildPanel::Place});
}

void BuildingCanvasBuyBuildPanel::Place(BuildEditCanvas& bar) {
  // The price travels with the placement and is not taken here.
  Placement placement{.record = {}, .price = Cost("灵石", buildNeed.price)};
  // Fills in the record and its index for the placement. If it fails, the player stays on the map
  // with the tab open and no ghost.
  if (!BuildESManager::singleton()->GetOneLevelUnbuiltBuilding(buildingPrefab->buildName(), false, placement.record,
                                                               placement.buildingESDataIndex))
    return TellPlayer("已全部购买");
  // The amount is worked out now and captured by value, but added only when the placing is
  // confirmed, so giving up earns nothing.
  placement.OKCallback = {this, [prosperity = ProsperityOf(*buildingPrefab)] {
                            if (prosperity > 0) KingdomManager::singleton()->添加宗门繁荣度(prosperity, true);
                          }};
  bar.EnterBuildMode(std::move(placement));
}
