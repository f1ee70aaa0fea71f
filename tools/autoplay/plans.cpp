#include "plans.h"

#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/factory.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "data/player_item_data.h"
#include "data/prefab_manager.h"
#include "modes/campaign/world_system.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "story/missions/mission_system.h"
#include "ui/buildings/production_queue.h"

namespace Plans {
namespace {

using Missions = std::vector<const ArchiveMissionAction*>;

template <class Keeper>
Missions OpenOf(const Keeper& keeper) {
  Missions open;
  for (const auto& mission : keeper.archiveMissionActions.ValueList())
    if (!mission->isComplete()) open.push_back(mission.get());
  return open;
}

Missions OpenMissions() {
  Missions open = OpenOf(*KingdomManager::singleton());
  std::ranges::copy(OpenOf(*MissionSystem::singleton()), std::back_inserter(open));
  return open;
}

bool Makes(const LevelConfig& level, std::string_view item) {
  return std::ranges::any_of(level.factoryOutputList.outputSos, [item](const FactoryOutputSO* recipe) {
    return ItemList(recipe->Output).CountOf(item) > 0;
  });
}

bool CanBeMade(std::string_view item) {
  for (const auto& factory : Standing<Factory>())
    for (const LevelConfig& level : ProductionQueue::ReachedLevels(*factory))
      if (Makes(level, item)) return true;
  return false;
}

}  // namespace

int Level() { return KingdomManager::singleton()->kingdomMgrData.kingdomLevel; }

int Held(std::string_view item) { return PlayerItemData::GetCount(item); }

Cost StoneBill() {
  const auto& levels = KingdomManager::singleton()->宗门守护石单例数据->levelConfig;
  const int paid = Level() + !SectGuardianStone::singleton();
  return paid < std::ssize(levels) ? Cost(levels[static_cast<size_t>(paid)].buildNeedItem.itemso) : Cost();
}

bool StoneMissionsDone() { return OpenOf(*KingdomManager::singleton()).empty(); }

bool StoneAsks(ActionEnum action) {
  return std::ranges::any_of(OpenOf(*KingdomManager::singleton()),
                             [action](auto* mission) { return mission->missionAction.actionEnum == action; });
}

bool IsAsked(ActionEnum action, std::string_view what) {
  return std::ranges::any_of(OpenMissions(), [&](const ArchiveMissionAction* mission) {
    const MissionData& asked = *mission->missionAction.missionData;
    return asked.任务类型 == action && (what.empty() || asked.字符串参数 == what);
  });
}

Needs WhatIsNeeded() {
  Needs needs;
  const auto wish = [&needs](const Cost& cost) {
    for (const auto& [item, count] : cost) needs[item] = std::max(needs[item], count);
  };
  for (const auto& building : Standing<LevelledBuilding>())
    if (const auto* next = building->NextLevel();
        next && next->kingdomRankLevel <= Level() && building != SectGuardianStone::singleton())
      wish(next->buildNeedItem.itemso);
  for (const std::string& name : PrefabManager::canBuildBuildingNames()) {
    const TeampBuildData owned = BuildESManager::singleton()->HasCount(name);
    const auto* model = dynamic_cast<const LevelledBuilding*>(PrefabManager::buildings[name]);
    if (model && owned.purchasedCount < owned.buildingCount) wish(model->LevelAt(0).buildNeedItem.itemso);
  }
  for (const auto& [item, count] : StoneBill()) needs[item] += count;
  for (const ArchiveMissionAction* mission : OpenMissions())
    if (const MissionData& asked = *mission->missionAction.missionData; asked.任务类型 == ActionEnum::采集资源)
      wish({asked.字符串参数, Held(asked.字符串参数) + mission->needNum - mission->completeNum()});
  return needs;
}

// For a mission, or for a recipe without which the stone cannot rise.
bool MustUpgrade(const LevelledBuilding& building) {
  for (const ArchiveMissionAction* mission : OpenMissions()) {
    const MissionData& asked = *mission->missionAction.missionData;
    if (asked.任务类型 != ActionEnum::建筑升级 || asked.字符串参数 != building.buildName()) continue;
    const auto higher = [&](const Ref<Building>& other) { return other->level() > building.level(); };
    if (std::ranges::none_of(*BuildManager::singleton()->FindBuild(building.buildName()), higher)) return true;
  }
  const auto* factory = dynamic_cast<const Factory*>(&building);
  if (!factory) return false;
  for (const auto& [item, count] : WhatIsNeeded())
    for (const LevelConfig& level : factory->levelConfig)
      if (count > Held(item) && level.kingdomRankLevel <= Level() && Makes(level, item) && !CanBeMade(item))
        return true;
  return false;
}

double WayToNextLevel() {
  if (!SectGuardianStone::singleton()) return 0;
  double way = 0;
  for (const auto& [item, count] : StoneBill()) way += 1 - std::min(1.0, 1.0 * Held(item) / count);
  for (const ArchiveMissionAction* mission : OpenOf(*KingdomManager::singleton()))
    way += 1 - 1.0 * mission->completeNum() / mission->needNum;
  return way;
}

std::string WhatTheStoneLacks() {
  std::string text;
  for (const auto& [item, count] : StoneBill())
    if (Held(item) < count) text += format(" {0} {1}/{2}", item, Held(item), count);
  for (const ArchiveMissionAction* mission : OpenOf(*KingdomManager::singleton()))
    text += " " + mission->missionAction.missionData->GuardianText(mission->completeNum());
  return text;
}

int Achievements() {
  int sum = 0;
  for (const auto& building : Standing<Building>())
    if (building->buildingESData.purchased && !dynamic_cast<AbandonedBuilding*>(building.get()))
      sum += building->level();
  for (const auto& mission : MissionSystem::singleton()->archiveMissionActions.ValueList())
    sum += mission->isComplete();
  for (科技树类型 tree : {科技树类型::宗门建设, 科技树类型::弟子培养})
    for (const auto& node : SectBasilicaSystem::singleton()->esData().NodesOf(tree).ValueList())
      sum += node->currentLevel;
  return sum;
}

}  // namespace Plans
