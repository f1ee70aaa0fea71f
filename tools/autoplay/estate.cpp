// What is built, cleared and raised on the map, and from which money.
#include "buildings/factory.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "buildings/land/abandoned_block.h"
#include "data/items/player_item_data.h"
#include "engine/text/text.h"
#include "plans.h"
#include "ui/buildings/placing/building_canvas.h"
#include "veteran.h"

using namespace Plans;

namespace {

constexpr Vec3 middleOfSect{3.8f, 17.1f};

// A new building's 灵石 were paid in the shop.
Cost CostOf(const AbandonedBuilding& site) {
  Cost cost;
  for (const auto& [item, count] : site.esdata->needItems)
    if (item != "灵石" || site.esdata->buildLevel != 1) cost.Add(item, count);
  return cost;
}

Cost UpgradeOf(const LevelledBuilding& building) { return building.NextLevel()->buildNeedItem.itemso; }

// Nobody has ordered the work yet.
std::vector<Ref<AbandonedBuilding>> IdleSites() {
  auto sites = Standing<AbandonedBuilding>();
  std::erase_if(sites, [](const auto& site) {
    const auto* plot = dynamic_cast<AbandonedBigBlockESSaveComponent*>(site->esdata);
    return !site->esdata || site->esdata->unlock || (plot && plot->清理需要宗门守护石等级 > Level());
  });
  return sites;
}

}  // namespace

// ---- his purse ------------------------------------------------------------------------------------------------------

bool Veteran::Affords(const Cost& cost) {
  for (const auto& [item, count] : cost)
    if (wishes_.gifts && Held(item) < count) PlayerItemData::AddCount(item, count - Held(item));
  return cost.CanPay();
}

bool Veteran::Spares(const Cost& cost) { return Invests(cost) && (wishes_.gifts || LeavesStoneItsShare(cost)); }

bool Veteran::Invests(const Cost& cost) {
  const int free = std::max(allowance_, Held("灵石") - StonesIn(StoneBill()));
  return (wishes_.gifts || StonesIn(cost) <= free) && Affords(cost);
}

void Veteran::Spent(const Cost& cost) { allowance_ = std::max(allowance_ - StonesIn(cost), 0); }

// ---- building -------------------------------------------------------------------------------------------------------

// One tap on a harvest's bubble brings in all of them, one after the other.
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

// An upgrade harvests first, and is refused while the bag is full.
bool Veteran::LevelUp(LevelledBuilding& building) {
  const Ref<Building> old = &building;
  if (PlayerItemData::BagSlotIsFull()) MakeRoomInBag(), GoHome();
  if (building.HasOutput() && PlayerItemData::BagSlotIsFull()) return Miss("room for its harvest");
  if (Visit(building) && Press("LevelUpOnClick")) Acknowledge();
  GoHome();
  return Did("upgrades", !old || !old->effective());
}

bool Veteran::BeginSite(AbandonedBuilding& site) {
  const bool begun = Visit(site) && Press("AbandonedBuildCanvas.BuildOnClick");
  GoHome();
  return Did("sites", begun);
}

// The novice in him carries it to its place.
void Veteran::Buy(const std::string& name) {
  const std::optional<Vec3> ground = ChooseSite(name, middleOfSect, false);
  if (!ground) return void(Miss("room for " + name));
  for (int drags = 0; drags < 20 && BringIntoView(*ground); ++drags) Wait(0.2);
  if (Press("MainCanvas.OpenBuildingOnClick") && Shown<BuildingCanvas>())
    for (auto* card : allInScene<BuildingCanvasBigUnitBuild>())
      if (card->buildName->text == name && Press(card->解锁按钮)) Acknowledge();
  GoHome();
}

void Veteran::Build() {
  const auto beginSites = [this] {
    for (const auto& site : IdleSites())
      if (site && !site->IsDebris() && Affords(CostOf(*site))) BeginSite(*site);
  };
  beginSites();
  for (const LevelledBuilding* model : OnOffer())
    if (Affords(model->LevelAt(0).buildNeedItem.itemso)) Buy(model->buildName()), beginSites();
}

// One piece in a round, and any: what is hidden today may come free tomorrow.
void Veteran::Clear() {
  auto debris = IdleSites();
  const bool asked = IsAsked(ActionEnum::清理建筑);
  std::erase_if(debris, [&](const auto& piece) {
    if (!piece->IsDebris()) return true;
    return asked ? piece->清理类型 != 清理类型::清除地块 || !Affords(CostOf(*piece)) : !Spares(CostOf(*piece));
  });
  if (!debris.empty()) BeginSite(*OtherTool::RandomPick(debris, chance_));
}

// For missions first, then the cheapest. A workshop may take of the stone's materials: it will make up for them.
void Veteran::Upgrade() {
  constexpr int mostInRound = 3;
  const Needs needs = WhatIsNeeded();
  const auto mayPay = [&](const LevelledBuilding& building, const Cost& cost) {
    if (BringsNeededRecipe(building, needs)) return Affords(cost);
    return dynamic_cast<const Factory*>(&building) ? Invests(cost) : Spares(cost);
  };
  auto buildings = Upgradable();
  std::ranges::stable_sort(
      buildings, {}, [](const auto& it) { return std::pair{!MissionWantsHigher(*it), StonesIn(UpgradeOf(*it))}; });
  for (int begun = 0; const auto& building : buildings) {
    if (!building || begun == mostInRound) continue;
    if (const Cost cost = UpgradeOf(*building); mayPay(*building, cost) && LevelUp(*building)) Spent(cost), ++begun;
  }
}
