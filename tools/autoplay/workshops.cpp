// What is made, by whom, and where it goes when the bag is full.
#include "buildings/abandoned_building.h"
#include "buildings/factory.h"
#include "buildings/halls/warehouse.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "engine/ui/slider.h"
#include "plans.h"
#include "ui/buildings/halls/warehouse_canvas.h"
#include "ui/buildings/workshops/production_queue.h"
#include "ui/sect/zong_men_mgr_canvas.h"
#include "veteran.h"

using namespace Plans;

namespace {

// Held, or in a queue.
int Coming(const std::string& item) {
  int count = Held(item);
  for (const auto& factory : Standing<Factory>())
    for (const auto& job : factory->esdata->jobs)
      for (const ItemWithCount& made : job->outputSO->Output) count += made.item->Name == item ? made.count : 0;
  return count;
}

bool WaitsForHand(const Ref<Building>& building) {
  const auto* site = dynamic_cast<AbandonedBuilding*>(building.get());
  const auto* factory = dynamic_cast<Factory*>(building.get());
  const bool hasWork = site ? site->esdata && site->esdata->unlock && !site->IsBuildOK() : factory && factory->HasJob();
  if (!hasWork) return false;
  const auto hand = parseInt(building->lockWorkData()->lockWorkSpaces[0].bodyOnlyID);
  return !hand || BodyManagerES::singleton()->ListOf(*hand) != BodyList::Worker;
}

// The button of that recipe which fills the queue. Its cells stand in the order of the levels.
Ref<Button> MakeAllButton(const ZongMenMgrLineUnit& row, const FactoryOutputSO& recipe) {
  const auto recipes = RecipesOf(*row.factory);
  const auto index = static_cast<size_t>(std::ranges::find(recipes, &recipe) - recipes.begin());
  return row.outputSoContent->allBelow<OutPutSoUnit>().at(index)->doAllWorkBtn;
}

}  // namespace

// What is needed comes first, then what is scarce and dear. Nothing is made that would only fill the bag; with gifts,
// only what a mission wants to see made.
const FactoryOutputSO* Veteran::BestRecipe(const Factory& factory, const Needs& needs) {
  constexpr int plenty = 150;
  const int places = ProductionQueue::Places(factory);
  if (places == 0) return nullptr;
  const FactoryOutputSO* best = nullptr;
  std::pair<bool, double> bestWorth;
  for (const FactoryOutputSO* recipe : RecipesOf(factory)) {
    const auto& [item, count] = recipe->Output.at(0);
    const int coming = Coming(item->Name), wanted = needs.Of(item->Name);
    const bool needed = coming < wanted && (!wishes_.gifts || IsAsked(ActionEnum::采集资源, item->Name));
    if (!needed && coming >= (wishes_.gifts ? 20 : wanted + plenty)) continue;
    const Cost queueful = Cost(recipe->Input).Times(places);
    if (!(needed ? Affords(queueful) || Affords(recipe->Input) : Spares(queueful))) continue;
    const std::pair worth{needed, 1.0 * count * item->Price / (1 + coming / (30.0 + wanted))};
    if (!best || worth > bestWorth) best = recipe, bestWorth = worth;
  }
  return best;
}

// All workshops in the one list of 管理.
void Veteran::Produce() {
  const Needs needs = WhatIsNeeded();
  const auto hasWish = [&](const Ref<Factory>& factory) { return BestRecipe(*factory, needs) != nullptr; };
  if (std::ranges::none_of(Standing<Factory>(), hasWish) || !Press("MainCanvas.HumanManagementBtnOnClick")) return;
  auto* list = Shown<ZongMenMgrCanvas>();
  if (!list) return;
  for (size_t i = 0; i < list->LineUnits.size(); ++i) {  // a long list still grows while he taps
    const auto row = list->LineUnits[i];
    const FactoryOutputSO* recipe = row->factory ? BestRecipe(*row->factory, needs) : nullptr;
    if (recipe) Did("queues", Press(MakeAllButton(*row, *recipe)));
    if (TopWindow() != list) Acknowledge();
  }
}

// One workshop a day gets a hand of its own, while enough stay free for sites and commissions.
void Veteran::Staff() {
  std::vector<Disciple> hands = Unbound();
  std::erase_if(hands, IsFavourite);
  if (hands.size() <= 12) return;
  for (const auto& factory : Standing<Factory>())
    if (!factory->lockWorkData()->FirstIsLockWorker() && Visit(*factory))
      return void(Did("posts", Press("FactoryDetailsCanvas.ChangeWorkerHumanOnClick") && Appoint(hands.back())));
}

// Only those who were seen at a place are credited with the time away.
void Veteran::SeeWorkBegin() {
  if (!WaitFor([] { return std::ranges::none_of(Standing<Building>(), WaitsForHand); }, 21))
    Miss("a worker for each place");
}

// He buys slots if he can, else sells half of his largest surplus.
void Veteran::MakeRoomInBag() {
  PlayerItemData::FlushItemBag();
  if (PlayerItemData::slotUseNum() + 5 <= PlayerItemData::MaxBagSlot()) return;
  auto* bag = Open<WarehouseCanvas>("MainCanvas.WarehouseOpenBtnOnClick");
  if (!bag) return;
  const auto house = Warehouse::singleton();
  const auto bought = static_cast<size_t>(house ? house->esData->slotAddLevel : Warehouse::最大升级仓库格等级);
  if (bought < Warehouse::最大升级仓库格等级 && Affords(Warehouse::升级仓库格数量所需材料[bought]))
    Did("bag upgrades", Press("打开扩充藏宝阁页面按钮相应") && Press("扩充藏宝阁升级按钮"));
  else
    SellSurplus(*bag);
}

void Veteran::SellSurplus(WarehouseCanvas& bag) {
  const Needs needs = WhatIsNeeded();
  const auto surplus = [&](const auto& cell) {
    return cell.item && cell.item->itemType == ItemType::生产材料 ? Held(cell.item->Name) - needs.Of(cell.item->Name)
                                                                  : 0;
  };
  const auto largest = std::ranges::max_element(bag.unitDatas, {}, surplus);
  if (largest == bag.unitDatas.end() || surplus(*largest) < 100) return;
  if (!PressInBag(bag, *largest->item) || !Press("WarehouseCanvas.出售按钮相应")) return;
  Wait(0.5);
  game.tap(game.place(*bag.出售滑块));
  Did("sales", Press("道具出售二级确认按钮响应") && Press("二级确认出售按钮响应"));
}
