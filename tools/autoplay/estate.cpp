// A round through the sect: harvest, build, make, trade, research.
#include "buildings/abandoned_block.h"
#include "buildings/auto_factory.h"
#include "buildings/build_es_manager.h"
#include "buildings/factory.h"
#include "buildings/halls/sect_basilica.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "buildings/halls/trading.h"
#include "buildings/halls/travel.h"
#include "buildings/halls/warehouse.h"
#include "buildings/halls/watchtower.h"
#include "data/player_item_data.h"
#include "data/prefab_manager.h"
#include "data/rewards.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "engine/ui/slider.h"
#include "plans.h"
#include "sect/sect_basilica_system.h"
#include "ui/buildings/building_canvas.h"
#include "ui/buildings/factory_details_canvas.h"
#include "ui/buildings/halls/trading_post_canvas.h"
#include "ui/buildings/halls/travel_door_canvas.h"
#include "ui/buildings/halls/warehouse_canvas.h"
#include "ui/buildings/halls/watchtower_canvas.h"
#include "ui/buildings/production_queue.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/kit/controls.h"
#include "ui/sect/sect_tech_tree_panel.h"
#include "ui/sect/tech_node_canvases.h"
#include "veteran.h"

using namespace Plans;

namespace {

constexpr Vec3 middleOfSect{3.8f, 17.1f};

int Stones(const Cost& cost) { return cost.items().CountOf("灵石"); }

// Whether the stone's materials would be all there afterwards, as far as this takes any of them.
bool LeavesStoneItsShare(const Cost& cost) {
  const Cost bill = StoneBill();
  return std::ranges::all_of(cost, [&](const ItemAmount& part) {
    return part.name == "灵石" || Held(part.name) - part.count >= bill.items().CountOf(part.name);
  });
}

Cost CostOf(const AbandonedBuilding& site) {
  Cost cost;
  for (const auto& [item, count] : site.esdata->needItems)
    if (item != "灵石" || site.esdata->buildLevel != 1) cost.Add(item, count);
  return cost;
}

// Held, or in a queue.
int Coming(const std::string& item) {
  int count = Held(item);
  for (const auto& factory : Standing<Factory>())
    for (const auto& job : factory->esdata->jobs) count += ItemList(job->outputSO->Output).CountOf(item);
  return count;
}

bool BagIsTight() {
  return PlayerItemData::FlushItemBag(), PlayerItemData::slotUseNum() + 3 > PlayerItemData::MaxBagSlot();
}

std::vector<std::shared_ptr<CharacterData>> Unbound() {
  std::vector<std::shared_ptr<CharacterData>> workers;
  for (const auto& worker : BodyManagerES::singleton()->GetAllWorkerCharacterDatas().ValueList())
    workers.push_back(worker);
  return BodyManagerES::NoLockWorkCharacters(workers);
}

}  // namespace

// ---- his purse ------------------------------------------------------------------------------------------------------

bool Veteran::Affords(const Cost& cost) {
  for (const auto& [item, count] : cost)
    if (wishes_.gifts && Held(item) < count) PlayerItemData::AddCount(item, count - Held(item));
  return cost.CanPay();
}

bool Veteran::Spares(const Cost& cost) {
  return (wishes_.gifts || (Stones(cost) <= allowance_ && LeavesStoneItsShare(cost))) && Affords(cost);
}

// ---- building -------------------------------------------------------------------------------------------------------

void Veteran::Collect() {
  for (int taps = 0; taps < 60 && TapBubble(); ++taps) {
    Wait(0.5);
    GoHome();
    if (PlayerItemData::BagSlotIsFull()) MakeRoomInBag(), GoHome();
  }
}

void Veteran::RaiseStone() {
  const auto stone = SectGuardianStone::singleton();
  if (stone && Level() < wishes_.level && StoneMissionsDone() && Affords(StoneBill())) LevelUp(*stone);
}

void Veteran::LevelUp(LevelledBuilding& building) {
  if (!Visit(building) || !Press("LevelUpOnClick")) return;
  Acknowledge();
  ++done_["upgrades"];
}

bool Veteran::BeginSite(AbandonedBuilding& site) {
  if (!Visit(site) || !Press("AbandonedBuildCanvas.BuildOnClick")) return false;
  return ++done_["sites"];
}

void Veteran::Build() {
  for (const std::string& name : PrefabManager::canBuildBuildingNames()) {
    const TeampBuildData owned = BuildESManager::singleton()->HasCount(name);
    const auto* model = dynamic_cast<const LevelledBuilding*>(PrefabManager::buildings[name]);
    if (!model || owned.purchasedCount >= owned.buildingCount || !Affords(model->LevelAt(0).buildNeedItem.itemso))
      continue;
    const auto ground = ChooseSite(name, middleOfSect, false);
    if (!ground) {
      Miss("room for " + name);
      continue;
    }
    for (int drags = 0; drags < 20 && BringIntoView(*ground); ++drags) Wait(0.3);
    if (Press("MainCanvas.OpenBuildingOnClick") && Shown<BuildingCanvas>())
      for (auto* card : allInScene<BuildingCanvasBigUnitBuild>())
        if (card->buildName->text == name && Press(card->解锁按钮)) Acknowledge();
    GoHome();
    for (const auto& site : Standing<AbandonedBuilding>())
      if (site && site->esdata && !site->esdata->unlock && site->esdata->buildingName == name && Affords(CostOf(*site)))
        BeginSite(*site), GoHome();
  }
}

// Ruins and sites that still wait, and some debris each round.
void Veteran::Clear() {
  int debris = 0;
  for (const auto& site : Standing<AbandonedBuilding>()) {
    if (!site || !site->esdata || site->esdata->unlock) continue;
    const auto* plot = dynamic_cast<AbandonedBigBlockESSaveComponent*>(site->esdata);
    if (plot && plot->清理需要宗门守护石等级 > Level()) continue;
    const bool must = !site->IsDebris() || (plot && IsAsked(ActionEnum::清理建筑));
    if (site->IsDebris() && (debris >= 1 || (!plot && chance_.next(8) > 0))) continue;
    if (must ? Affords(CostOf(*site)) : Spares(CostOf(*site))) {
      const bool isDebris = site->IsDebris();
      debris += BeginSite(*site) && isDebris;
      GoHome();
    }
  }
}

// Musts first, then the cheapest.
void Veteran::Upgrade() {
  std::vector<std::pair<int, Ref<LevelledBuilding>>> possible;
  for (const auto& building : Standing<LevelledBuilding>()) {
    const BuildLevelConfig* next = building->NextLevel();
    if (!next || next->kingdomRankLevel > Level() || building == SectGuardianStone::singleton()) continue;
    if (building->buildName() == "宗门大门") continue;  // its tap leads to the draw
    possible.emplace_back(MustUpgrade(*building) ? 0 : Stones(next->buildNeedItem.itemso), building);
  }
  std::ranges::stable_sort(possible, {}, [](const auto& entry) { return entry.first; });
  int begun = 0;
  for (const auto& [price, building] : possible) {
    if (!building || begun == 2) continue;
    const Cost cost = building->NextLevel()->buildNeedItem.itemso;
    if (price == 0 ? !MustUpgrade(*building) || !Affords(cost) : !Spares(cost)) continue;
    allowance_ -= Stones(cost);
    ++begun;
    LevelUp(*building);
    GoHome();
  }
}

// Only those who were seen at a place are credited with the time away.
void Veteran::SeeWorkBegin() {
  const auto manned = [](const Ref<Building>& building) {
    const auto* site = dynamic_cast<AbandonedBuilding*>(building.get());
    const auto* factory = dynamic_cast<Factory*>(building.get());
    const bool hasWork =
        site ? site->esdata && site->esdata->unlock && !site->IsBuildOK() : factory && factory->HasJob();
    const auto hand = parseInt(building->lockWorkData()->lockWorkSpaces[0].bodyOnlyID);
    return !hasWork || (hand && BodyManagerES::singleton()->ListOf(*hand) == BodyList::Worker);
  };
  if (!WaitFor([&] { return std::ranges::all_of(Standing<Building>(), manned); }, 21)) Miss("a worker for each place");
}

// ---- making ---------------------------------------------------------------------------------------------------------

// What is needed comes first, then what is scarce and dear. Nothing is made that would only fill the bag.
const FactoryOutputSO* Veteran::BestRecipe(const Factory& factory) {
  constexpr int plenty = 120;
  Needs needs = WhatIsNeeded();
  const FactoryOutputSO* best = nullptr;
  std::pair<bool, double> bestWorth;
  for (const LevelConfig& level : ProductionQueue::ReachedLevels(factory))
    for (const FactoryOutputSO* recipe : level.factoryOutputList.outputSos) {
      const ItemWithCount& made = recipe->Output.at(0);
      const int coming = Coming(made.item->Name), wanted = needs[made.item->Name];
      const bool asked = IsAsked(ActionEnum::采集资源, made.item->Name) && coming < wanted;
      if (wishes_.gifts ? !asked && coming >= 20 : coming >= wanted + plenty) continue;
      if (!Affords(recipe->Input) || (coming >= wanted && !wishes_.gifts && !LeavesStoneItsShare(recipe->Input)))
        continue;
      const std::pair worth{wishes_.gifts ? asked : coming < wanted,
                            1.0 * made.count * made.item->Price / (1 + coming / (30.0 + wanted))};
      if (!best || worth > bestWorth) best = recipe, bestWorth = worth;
    }
  return best;
}

void Veteran::Produce() {
  for (const auto& factory : Standing<Factory>()) {
    if (!factory || ProductionQueue::Places(*factory) < 2 || !BestRecipe(*factory) || !Visit(*factory)) continue;
    auto* window = Shown<FactoryDetailsCanvas>();
    for (int places = window ? ProductionQueue::Places(*factory) : 0; places > 0; --places) {
      const FactoryOutputSO* recipe = BestRecipe(*factory);
      if (!recipe) break;
      const auto cards = window->object().allBelow<FactoryDetailsCanvas::RecipeUnit>();
      const auto card = std::ranges::find_if(cards, [&](auto* it) { return it->soName->text == recipe->assetName(); });
      if (card == cards.end() ? !Miss(recipe->assetName()) : !Press((*card)->doWorkBtn)) break;
      ++done_["jobs"];
    }
  }
}

// One workshop a day gets a hand of its own, while enough stay free for sites and commissions.
void Veteran::Staff() {
  std::vector<Disciple> hands = Unbound();
  if (hands.size() <= 12) return;
  std::erase_if(hands, [favourites = Favourites()](const Disciple& it) { return std::ranges::count(favourites, it); });
  for (const auto& factory : Standing<Factory>()) {
    if (factory->lockWorkData()->FirstIsLockWorker()) continue;
    if (Visit(*factory) && Press("FactoryDetailsCanvas.ChangeWorkerHumanOnClick") && Pick(hands.back()))
      if (auto* page = Shown<BodyDetailsCanvas>()) done_["posts"] += Press(page->chooseOkBtn);
    return;
  }
}

// The strongest stand watch: only beasts that they fell count for missions.
void Veteran::PostSentries() {
  for (const auto& tower : Standing<Watchtower>())
    for (int slot = 0; tower && slot < tower->SelfWorkSpaceCount(); ++slot) {
      const LockWorkSpace& post = tower->lockWorkData()->lockWorkSpaces.at(static_cast<size_t>(slot));
      std::vector<Disciple> free = Unbound();
      if ((!post.IsFree() && post.lockWorkSpaceType == LockWorkSpaceType::锁定工作) || free.size() <= 9) continue;
      const Disciple best =
          std::ranges::max(free, {}, [](const Disciple& it) { return it->Attack() * it->MaxHealth(); });
      auto* window = Visit(*tower) ? Shown<WatchtowerCanvas>() : nullptr;
      if (!window) break;
      const Object& card = window->object().allBelow<WatchtowerWorkerUnit>().at(static_cast<size_t>(slot))->object();
      if (!TapButton("ChooseBodyOnClick", &card) &&
          !(Press("BodyOnClick", &card) && Press("HumanSimpleDetailCanvas.ChangeOnClick")))
        continue;
      if (auto* page = Pick(best) ? Shown<BodyDetailsCanvas>() : nullptr) done_["sentries"] += Press(page->chooseOkBtn);
    }
}

// He buys slots if he can, else sells half of his largest surplus.
void Veteran::MakeRoomInBag() {
  const auto house = Warehouse::singleton();
  if (!BagIsTight() || !Press("MainCanvas.WarehouseOpenBtnOnClick")) return;
  auto* bag = Shown<WarehouseCanvas>();
  if (!bag) return;
  if (house && house->esData->slotAddLevel < Warehouse::最大升级仓库格等级 &&
      Affords(Warehouse::升级仓库格数量所需材料.at(static_cast<size_t>(house->esData->slotAddLevel)))) {
    if (Press("打开扩充藏宝阁页面按钮相应")) done_["bag upgrades"] += Press("扩充藏宝阁升级按钮");
    return;
  }
  Needs needs = WhatIsNeeded();
  const auto cells = bag->object().allBelow<WarehouseItemUnitUI>();
  size_t largest = 0;
  int surplus = 0;
  for (size_t i = 0; i < std::min(cells.size(), bag->unitDatas.size()); ++i)
    if (const ItemSO* item = bag->unitDatas[i].item; item && item->itemType == ItemType::生产材料)
      if (const int spare = Held(item->Name) - needs[item->Name]; spare > surplus) surplus = spare, largest = i;
  if (surplus < 100 || !Press(cells[largest]->btn) || !Press("WarehouseCanvas.出售按钮相应")) return;
  Wait(0.5);
  game.tap(game.place(*bag->出售滑块));
  if (Press("道具出售二级确认按钮响应")) done_["sales"] += Press("二级确认出售按钮响应");
}

// ---- the halls ------------------------------------------------------------------------------------------------------

void Veteran::Trade() {
  const auto post = TradingPost::singleton();
  if (!post || !Visit(*post)) return;
  auto* window = Shown<TradingPostCanvas>();
  for (size_t slot = 0; window && slot < window->units.size(); ++slot)
    for (int orders = 0; orders < 5; ++orders) {
      const auto order = TradingSystem::singleton()->esData->jobs.at(slot);
      const Object* scroll = &window->units[slot]->object();
      if (order->process != TradingJobProcess::ready) break;
      const bool asked = IsAsked(ActionEnum::完成订单);
      if (wishes_.gifts && !asked) break;
      const Cost goods = ItemList(order->needItem);
      if (!Affords(goods) || (!wishes_.gifts && !LeavesStoneItsShare(goods))) {
        if (chance_.nextDouble() < 0.3 && Press("FlushOnClick", scroll)) Acknowledge();  // out of reach: another
        break;
      }
      if (!Press("CompleteOnClick", scroll)) break;
      ++done_["orders"];
      Acknowledge();
    }
  if (window && TapButton("TradingPostCanvas.GetAllAward")) Acknowledge();
}

void Veteran::SendSquads() {
  const auto board = TravelDoor::singleton();
  if (!board) return;
  TravelSystem::singleton()
      ->RunSaveBeforeButNotSave();  // as the board's own bubble does: only then its clocks are right
  const auto& jobs = TravelSystem::singleton()->esData->jobs;
  const auto waits = [&](size_t slot) { return jobs[slot]->process == TravelJobProcess::wait; };
  const auto isBack = [&](size_t slot) { return !waits(slot) && jobs[slot]->IsComplete(); };
  if (!(waits(0) || isBack(0) || waits(1) || isBack(1)) || !Visit(*board)) return;
  auto* window = Shown<TravelDoorCanvas>();
  for (size_t slot = 0; window && slot < 2; ++slot) {
    const Object* card = &window->units[slot]->object();
    if (isBack(slot) && Press("TravelCompleteAndGetReward", card)) ++done_["commissions"], Acknowledge();
    if (waits(slot) && Press("GetOnClick", card) && Press("AutoTeamOnClick", card) && Press("GoToTravelOnClick", card))
      Acknowledge();
  }
}

void Veteran::Research() {
  const auto hall = SectBasilica::singleton();
  if (!hall) return;
  SectBasilicaSystem& system = *SectBasilicaSystem::singleton();
  const auto showCell = [&](const TechNodeData& node) -> SectTechTreeUnit* {
    auto* window = Visit(*hall) ? Shown<SectBasilicaCanvas>() : nullptr;
    const auto tab = 1 + static_cast<size_t>(TechDataEx::TreeType(node.nodeName));
    if (!window || !Press(window->menuBtnGroup->buttons.at(tab))) return nullptr;
    for (auto* cell : window->object().allBelow<SectTechTreeUnit>())
      if (cell->esNodeData.get() == &node) return cell;
    return nullptr;
  };
  if (const auto current = system.esData().GetCurrentTechNode()) {
    if (current->process == TechJobProcess::研究中) return;
    showCell(*current);
    Wait(1);
    GoHome();
  }

  std::shared_ptr<TechNodeData> best;
  const auto rank = [](const TechNodeData& node) {
    return IsAsked(ActionEnum::科技解锁, node.nodeName) ? -1 : node.currentLevel;
  };
  for (科技树类型 tree : {科技树类型::宗门建设, 科技树类型::弟子培养})
    for (const auto& [depth, row] : system.SectBasilicaSo->Tree(tree).depthCache())
      for (const TechTreeNode* entry : row) {
        const auto node = system.GetTechNodeNodeData(tree, entry->nodeName);
        if (TechDataEx::IsMaxLevel(*node) || !TechDataEx::ParentOK(*node) || !TechDataEx::LevelOK(*node, hall->level()))
          continue;
        if (!best || rank(*node) < rank(*best)) best = node;
      }
  if (!best || (rank(*best) <= 0 ? !Affords(best->NeedItems()) : !Spares(best->NeedItems()))) return;
  const SectTechTreeUnit* cell = showCell(*best);
  auto* popup = cell && Press(cell->detailsBtn) ? Shown<SectTechNodeCanvas>() : nullptr;
  if (!popup || !Press(popup->buildingBtn)) return;
  allowance_ -= Stones(best->NeedItems());
  ++done_["research"];
}
