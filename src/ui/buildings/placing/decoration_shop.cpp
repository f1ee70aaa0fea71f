/*
 * Fills the cards and detail panels for decorations and floors, and turns a purchase into stored
 * copies or a placement on the map. A theme card leads to the goods of its pool through
 * BuildingCanvas, and a piece opens BuildingCanvasDecorativePanel, whose buildingPrefab and
 * isFloor steer all its later steps. Floors are paid once and then painted without limit by count,
 * while decorations are counted copy by copy. Buying one decoration leaves payment to the edit
 * bar; buying several pays here, fills the storage, and may go on to place from it.
 */
#include "ui/buildings/placing/decoration_shop.h"

#include "buildings/simple_buildings.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "data/saves/count_time_system.h"
#include "data/tables/prefab_manager.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "notices/game_process.h"
#include "ui/buildings/building_window.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/buildings/placing/building_ui.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/controls.h"
#include "ui/kit/item_views.h"

REFLECT(DecorativePoolSingletonSO) { AUTHORED(buildPool); }
REFLECT(BuildingCanvasSmallUnitTheme) {
  AUTHORED(frame, frame2, poolName, buildHasCount, awardText, poolName2, buildHasCount2, awardText2, poolIcon,
           poolIcon2, 领取Btn1, 领取Btn2);
  METHODS(FirstOnClick, SecondOnClick);
}
REFLECT(BuildingCanvasBigUnitTheme) { AUTHORED(poolName, buildHasCount, awardText, poolIcon, 领取Btn); }
REFLECT(BuildingCanvasSmallUnitBuild) {
  AUTHORED(first, second, buildSize, buildName, buildPrice, buildImage, priceIcon, buttonFrame, buttonSprite);
  METHODS(FirstBuyOnClick, SecondBuyOnClick);
}
REFLECT(BuildingCanvasDecorativePanel) {
  AUTHORED(建筑名字, 拥有数量, 建筑大小, 建筑描述, 售价, 售价图标, buildIcon, frame, 布置按钮Transform,
           购买按钮Transform, 购买多个按钮Transform, nextPanel);
  METHODS(BuyOneOnClick, BuyMoreOnClick, 布置按钮, Close);
}
REFLECT(BuildingCanvasBuyMorePanel) {
  AUTHORED(建筑名称, 购买数量, 建筑图标, barAmount, scrollbar, frame, 总价);
  METHODS(OnPlusButtonClicked, OnMinusButtonClicked, 购买后放入藏宝阁OnClick, 购买后立刻装饰OnClick, Close);
}

namespace {

// The upper end of the count slider, however rich the player is.
constexpr int mostAtOnce = 20;

const ItemSO& CurrencyOf(const Building& model) {
  const auto* decoration = dynamic_cast<const DecorativeBuilding*>(&model);
  // A model that is not a DecorativeBuilding is priced in 灵石.
  return *PlayerItemData::GetItemSO(decoration && decoration->售价是否为补天石 ? "补天石" : "灵石");
}

bool IsFloor(const Building& model) { return dynamic_cast<const Floor*>(&model); }

// The parts that every card of a theme has.
struct ThemeView {
  Ref<Text> name, collected, award;
  Ref<Button> claim;

  void Show(const DecBuildPool& pool) const {
    const auto counts = BuildingCanvas::GetTempBuildData(pool);
    // Counts kinds, not copies: five of one piece and none of two others give 1/3. Placed and
    // purchased ones both qualify.
    const auto has =
        std::ranges::count_if(counts, [](auto& count) { return count.buildingCount + count.purchasedCount > 0; });
    // The claim is remembered under the pool's name, so pools that share a name share it, and a
    // renamed pool can be claimed anew.
    const bool complete = has >= std::ssize(counts), claimed = CountTimeSystem::GetBool(pool.poolName, TimeType::永久);
    name->text = pool.poolName;
    collected->text = format("{0}/{1}", has, counts.size());
    award->text = toText(pool.award.count);
    SetShown(award->object().parent(), !complete);  // the button takes its place
    SetShown(claim, complete);
    SetText(claim, "Text", claimed ? "已领取" : "领取");
    claim->interactable = !claimed;
    // Cards are shown again after a claim or a recount, so the former handler goes first; a
    // claimed or incomplete theme is left with none.
    OnClick(claim, nullptr);
    // The view is copied because the callers use a temporary that is gone before the tap. The pool
    // is held by reference and has to outlive the button.
    if (complete && !claimed) OnClick(claim, {claim, [*this, &pool] { Claim(pool); }});
  }

  void Claim(const DecBuildPool& pool) const {
    // The claimed flag is written by the callback handed to Grant, and the card is then drawn anew
    // from the stored flag.
    AwardItemsCanvas::Grant("装饰建筑收集奖励", pool.award,
                            [&] { CountTimeSystem::SetValue(pool.poolName, TimeType::永久, {}, true); });
    Show(pool);
  }
};

}  // namespace

// ---- cards ----------------------------------------------------------------------------------------------------------

void BuildingCanvasSmallUnitTheme::Init(BuildingCanvas& shop, const DecBuildPool& decBuildPool,
                                        const DecBuildPool* decBuildPool2) {
  canvas = &shop;
  firstPool = &decBuildPool;
  secondPool = decBuildPool2;
  SetPicture(poolIcon, firstPool->smallIcon);
  ThemeView{poolName, buildHasCount, awardText, 领取Btn1}.Show(*firstPool);
  // An odd last pool leaves the second half empty. Hiding it matters beyond looks: SecondOnClick
  // dereferences secondPool without a test.
  SetShown(frame2, secondPool != nullptr);
  if (!secondPool) return;
  SetPicture(poolIcon2, secondPool->smallIcon);
  ThemeView{poolName2, buildHasCount2, awardText2, 领取Btn2}.Show(*secondPool);
}

void BuildingCanvasSmallUnitTheme::FirstOnClick() { canvas->DetailDecorativePool(*firstPool); }
void BuildingCanvasSmallUnitTheme::SecondOnClick() { canvas->DetailDecorativePool(*secondPool); }

void BuildingCanvasBigUnitTheme::Init(const DecBuildPool& decBuildPool) {
  SetPicture(poolIcon, decBuildPool.bigIcon);
  ThemeView{poolName, buildHasCount, awardText, 领取Btn}.Show(decBuildPool);
}

void BuildingCanvasSmallUnitBuild::Init(BuildingCanvasDecorativePanel& details,
                                        std::span<const TeampBuildData> oneOrTwo) {
  panel_ = &details;
  // Copied, so the card does not depend on the caller's list. One or two entries are expected, as
  // each index picks one of the two halves.
  goods_.assign(oneOrTwo.begin(), oneOrTwo.end());
  SetShown(second, goods_.size() > 1);
  for (size_t half = 0; half < goods_.size(); ++half) ShowHalf(half);
}

void BuildingCanvasSmallUnitBuild::ShowHalf(size_t half) {
  const std::string& name = goods_[half].buildName;
  const Building& model = *Ref(PrefabManager::buildings[name]);
  // Such a half shows 布置 instead of a price, hides the currency, and takes the second button
  // sprite, since true serves as index 1.
  const bool unlocked = IsFloor(model) && goods_[half].purchasedCount > 0;  // a floor is bought once
  buildSize[half]->text = BuildingCanvas::SizeOf(model);
  buildName[half]->text = name;
  buildPrice[half]->text = unlocked ? "布置" : toText(model.sellingPrice);
  ShowBuildingPicture(buildImage[half]->object(), name);
  SetPicture(priceIcon[half], CurrencyOf(model).icon);
  SetShown(priceIcon[half], !unlocked);
  SetPicture(buttonFrame[half], buttonSprite.at(unlocked));
}

// ---- one piece ------------------------------------------------------------------------------------------------------

InnerPanel BuildingCanvasDecorativePanel::Panel() const { return {this, frame, nullptr, true}; }
void BuildingCanvasDecorativePanel::Close() { Panel().Close(); }

void BuildingCanvasDecorativePanel::Show(const TeampBuildData& owned) {
  // Set before the rest, for Price, NewCopy and all the buttons read it later.
  buildingPrefab = PrefabManager::buildings[owned.buildName];
  isFloor = IsFloor(*buildingPrefab);
  ShowBuildingPicture(buildIcon->object(), owned.buildName);
  建筑名字->text = owned.buildName;
  拥有数量->text = isFloor ? "" : format("拥有数量: {0}", owned.purchasedCount);
  建筑大小->text = BuildingCanvas::SizeOf(*buildingPrefab);
  建筑描述->text = buildingPrefab->Describe;
  售价->text = toText(buildingPrefab->sellingPrice);
  SetPicture(售价图标, CurrencyOf(*buildingPrefab).icon);
  // A floor not yet bought offers its price and a single purchase, and an owned one only placing.
  // A decoration keeps price and both purchases, and gains placing once the count is above 0.
  SetShown(售价->object().parent(), !isFloor || owned.purchasedCount < 1);
  SetShown(购买多个按钮Transform, !isFloor);
  SetShown(购买按钮Transform, !isFloor || owned.purchasedCount < 1);
  SetShown(布置按钮Transform, owned.purchasedCount > 0);
  Panel().Open();
}

Cost BuildingCanvasDecorativePanel::Price() const {
  return Cost(CurrencyOf(*buildingPrefab).Name, buildingPrefab->sellingPrice);
}

BuildingESData BuildingCanvasDecorativePanel::NewCopy() const {
  return BuildingESData::Finished(buildingPrefab->buildName(), {}, false);
}

// What the tutorial's missions pay is meant for the buildings it asks for next.
static bool OnSaleOrTell() {
  if (GameProcessData::IsProcessComplete(GameProcessFlag::监听宗门守护石升级)) return true;
  TellPlayer("暂未开放");
  return false;
}

void BuildingCanvasDecorativePanel::BuyOneOnClick() {
  if (!OnSaleOrTell()) return;
  if (isFloor) return BuyFloor();
  // Only a test, so that nobody is sent to the map in vain. The money is taken in
  // BuildingUI::ConfirmNew when the copy stands, and cancelling costs nothing.
  if (!CanPayOrTell(Price())) return;
  BuildingCanvas::LeaveForMap(buildingPrefab->buildName(), {this, &BuildingCanvasDecorativePanel::PlaceAndPay});
}

void BuildingCanvasDecorativePanel::BuyFloor() {
  // Unlike a decoration, a floor is paid at once, for there is no single piece whose placing could
  // trigger the payment.
  if (!PayOrTell(Price(), "{0}数量不足")) return;
  BuildESManager::singleton()->AddUnbuiltBuilding(buildingPrefab->buildName(), true, 1, true, true);
  Close();
  // The card behind the panel must now show the floor as owned.
  object().getAbove<BuildingCanvas>()->RecountPool();
}

// Copy after copy, until the player has enough.
void BuildingCanvasDecorativePanel::PlaceAndPay(BuildEditCanvas& bar) {
  // With okClickThenCloseUI false and no storage index, BuildingUI keeps the ghost after each
  // copy, and tests and takes this price every time.
  bar.EnterBuildMode({.record = NewCopy(), .okClickThenCloseUI = false, .price = Price()});
  // Set after entering the mode, because StartBuild clears the hint.
  bar.buildingUI->okHint->text = toText(buildingPrefab->sellingPrice) + CurrencyOf(*buildingPrefab).Name;
}

void BuildingCanvasDecorativePanel::BuyMoreOnClick() {
  if (!OnSaleOrTell()) return;
  const std::string& name = buildingPrefab->buildName();
  const auto buyAndPlace = [this](int count) {
    // Placing follows only a purchase that went through; otherwise the player stays in the shop.
    if (BuyIntoStorage(count)) 布置按钮();
  };
  nextPanel->Show(name, PrefabManager::buildSprite(name), Price(), {this, [this](int count) { BuyIntoStorage(count); }},
                  {this, buyAndPlace});
}

bool BuildingCanvasDecorativePanel::BuyIntoStorage(int count) {
  // The price of one is tested first, so that a player who cannot afford any is told so even when
  // the count is 0. A count of 0 then ends without payment, and the whole sum is taken last, just
  // before the copies are stored.
  if (!CanPayOrTell(Price()) || count <= 0 || !PayOrTell(Price().Times(count))) return false;
  for (int i = 0; i < count; ++i)
    BuildESManager::singleton()->AddUnbuiltBuilding(buildingPrefab->buildName(), NewCopy());
  // Saved once, after all copies are in.
  BuildESManager::singleton()->Save();
  Close();
  object().getAbove<BuildingCanvas>()->RecountPool();
  return true;
}

void BuildingCanvasDecorativePanel::布置按钮() {
  // The button appears by the purchased count, which can be above 0 while the storage is empty, so
  // the storage itself is asked here.
  if (!isFloor && !BuildESManager::singleton()->GetOneLevelUnbuiltBuildingCount(buildingPrefab->buildName(), true))
    return TellPlayer("都摆出去了，再买才有");
  // Both kinds wait for the edit bar, then part ways: floors go to the brush, decorations to the
  // loop over stored copies.
  BuildingCanvas::LeaveForMap(buildingPrefab->buildName(), {this, isFloor ? &Self::布置地板 : &Self::布置装饰});
}

void BuildingCanvasDecorativePanel::布置地板(BuildEditCanvas& bar) {
  bar.EnterSetTile(buildingPrefab->buildName(), buildingPrefab->onWater);
}

// The stored copies, one after the other.
void BuildingCanvasDecorativePanel::布置装饰(BuildEditCanvas& bar) {
  const BuildESManager& layout = *BuildESManager::singleton();
  const std::string& name = buildingPrefab->buildName();
  Placement placement;
  // Asked anew for each copy, since ConfirmNew removes the placed one from the storage and the
  // indices may shift. When none is left, the loop ends here.
  if (!layout.GetOneLevelUnbuiltBuilding(name, true, placement.record, placement.buildingESDataIndex))
    return Panel().Hide();
  // Each copy starts unmirrored, whatever its stored record says.
  placement.record.flipX = false;
  // Runs after the placed copy has left the storage, so the call finds the next one. The bar is
  // captured by reference and must live as long as the placement.
  placement.OKCallback = {this, [this, &bar] { 布置装饰(bar); }};
  bar.EnterBuildMode(std::move(placement));
  // The copy under the finger still counts until it is confirmed: with three stored, the hint
  // reads 3, then 2, then 1.
  bar.buildingUI->okHint->text = format("仓库: {0}", layout.GetOneLevelUnbuiltBuildingCount(name, true));
}

// ---- several --------------------------------------------------------------------------------------------------------

InnerPanel BuildingCanvasBuyMorePanel::Panel() const { return {this, frame, nullptr, true}; }
void BuildingCanvasBuyMorePanel::Close() { Panel().Close(); }

void BuildingCanvasBuyMorePanel::Show(const std::string& buildName, const Picture* buildIcon, const Cost& price,
                                      Callback<void(int)> store, Callback<void(int)> place) {
  购买后放入藏宝阁 = std::move(store);
  购买后立刻装饰 = std::move(place);
  // Needed before the slider starts, because SimulateUse works out the total from it.
  price_ = price;
  建筑名称->text = buildName;
  SetPicture(建筑图标, buildIcon);
  Panel().Open();
  CountSlider::On(scrollbar).Show({.max = price.TimesAffordable(mostAtOnce)},
                                  {this, &BuildingCanvasBuyMorePanel::SimulateUse});
}

void BuildingCanvasBuyMorePanel::SimulateUse(int count) {
  // The count that both purchase buttons will use, kept in step with the slider.
  simulateUseCount = count;
  购买数量->text = CountSlider::On(scrollbar).Label();
  constexpr ItemCell total{.count = "count", .tap = ItemTap::Untouched};
  // A price of 50 with a count of 3 shows 150.
  for (const ItemAmount& item : price_.Times(count)) total.Show(总价, item.name, item.count);
}

// The step buttons move the slider and leave the count to its callback, so label, total and count
// cannot drift apart.
void BuildingCanvasBuyMorePanel::OnPlusButtonClicked() { CountSlider::On(scrollbar).Step(+1); }
void BuildingCanvasBuyMorePanel::OnMinusButtonClicked() { CountSlider::On(scrollbar).Step(-1); }

void BuildingCanvasBuyMorePanel::购买后放入藏宝阁OnClick() {
  购买后放入藏宝阁(simulateUseCount);
  Close();
}

void BuildingCanvasBuyMorePanel::购买后立刻装饰OnClick() {
  // Closes first, because a successful purchase goes on to leave the shop for the map.
  Close();
  购买后立刻装饰(simulateUseCount);
}
