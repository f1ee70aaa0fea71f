/*
 * Answers questions about the sect by reading the game's singletons afresh on each call and
 * caching nothing. StoneBill and the lists of open missions are the base for much of it: they feed
 * the wish list, the guard on the stone's materials and the distance to the next level.
 * WhatIsNeeded joins them with the prices of upgrades and new buildings, then adds what the
 * workshops would use up. Both progress figures are plain sums that mean something only when
 * compared with an earlier reading.
 */
#include "plans.h"

#include "battle/skill.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/factory.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "story/missions/mission_system.h"
#include "ui/buildings/workshops/production_queue.h"

namespace Plans {
namespace {

using Missions = std::vector<const ArchiveMissionAction*>;

// Works for any keeper whose archiveMissionActions has a ValueList of smart pointers. The result
// holds bare pointers, so it must not outlive the keeper's own entries.
template <class Keeper>
Missions OpenOf(const Keeper& keeper) {
  Missions open;
  for (const auto& mission : keeper.archiveMissionActions.ValueList())
    if (!mission->isComplete()) open.push_back(mission.get());
  return open;
}

Missions OpenMissions() {
  Missions open = OpenOf(*KingdomManager::singleton());
  // The mission system may not exist yet; then the stone's missions stand alone.
  if (const auto sect = MissionSystem::singleton()) std::ranges::copy(OpenOf(*sect), std::back_inserter(open));
  return open;
}

// Only the first output of a recipe counts, and at(0) throws if a recipe has none.
bool Makes(const FactoryOutputSO* recipe, std::string_view item) { return recipe->Output.at(0).item->Name == item; }

bool CanBeMade(std::string_view item) {
  return std::ranges::any_of(Standing<Factory>(), [item](const Ref<Factory>& factory) {
    return std::ranges::any_of(RecipesOf(*factory), [item](auto* recipe) { return Makes(recipe, item); });
  });
}

// What the lacking goods are made from, two steps down.
void WishForInputs(Needs& needs) {
  Needs lacking;
  // May be negative where there is more than enough; such items are skipped below.
  for (const auto& [item, count] : needs) lacking[item] = count - Held(item);
  for (int step = 0; step < 2; ++step) {
    Needs inputs;
    for (const auto& factory : Standing<Factory>()) {
      // The last recipe of the highest level reached stands for the whole workshop, so the list
      // must not be empty.
      const FactoryOutputSO& recipe = *RecipesOf(*factory).back();
      if (lacking.Of(recipe.Output.at(0).item->Name) <= 0) continue;
      // One batch per workshop, however much is lacking: an input of 2 with an OutputCount of 5
      // adds 10, and a second such workshop adds another 10.
      for (const auto& [item, count] : recipe.Input) inputs[item->Name] += count * factory->OutputCount;
    }
    lacking.clear();
    // Inputs come on top of what was already wished for. Only they go into the next round, so the
    // second step looks for the makers of these inputs and not of the first goods again.
    for (const auto& [item, count] : inputs) lacking[item] = (needs[item] += count) - Held(item);
  }
}

}  // namespace

int Level() { return KingdomManager::singleton()->kingdomMgrData.kingdomLevel; }

int Held(std::string_view item) { return PlayerItemData::GetCount(item); }

// ---- the stone and the missions -------------------------------------------------------------------------------------

Cost StoneBill() {
  const auto& levels = KingdomManager::singleton()->宗门守护石单例数据->levelConfig;
  // The levels are indexed from zero, so entry Level() is the price of the next one. While no
  // stone stands the entry after it is taken: at level 3 that is entry 4 instead of 3. Past the
  // end of the table the bill is empty.
  const int paid = Level() + !SectGuardianStone::singleton();
  return paid < std::ssize(levels) ? Cost(levels[static_cast<size_t>(paid)].buildNeedItem.itemso) : Cost();
}

// 灵石 are exempt, so a caller has to watch them separately. Of the rest, with 50 held and 30 on the
// bill, a cost of 20 passes and 21 does not.
bool LeavesStoneItsShare(const Cost& cost) {
  const Cost bill = StoneBill();
  return std::ranges::all_of(cost, [&](const ItemAmount& part) {
    return part.name == "灵石" || Held(part.name) - part.count >= bill.items().CountOf(part.name);
  });
}

bool StoneMissionsDone() { return OpenOf(*KingdomManager::singleton()).empty(); }

// Compares the action's own actionEnum and asks the stone's missions alone, whereas IsAsked
// compares 任务类型 in the mission's data and covers both sources.
bool StoneAsks(ActionEnum action) {
  return std::ranges::any_of(OpenOf(*KingdomManager::singleton()),
                             [action](auto* mission) { return mission->missionAction.actionEnum == action; });
}

// An empty what matches any target of that action.
bool IsAsked(ActionEnum action, std::string_view what) {
  return std::ranges::any_of(OpenMissions(), [&](const ArchiveMissionAction* mission) {
    const MissionData& asked = *mission->missionAction.missionData;
    return asked.任务类型 == action && (what.empty() || asked.字符串参数 == what);
  });
}

Needs WhatIsNeeded() {
  Needs needs;
  const auto wish = [&needs](const Cost& cost) {
    // The largest single price and not the sum, as one stock can serve whichever is bought first:
    // prices of 30 and 50 leave a need of 50.
    for (const auto& [item, count] : cost) needs[item] = std::max(needs[item], count);
  };
  for (const auto& building : Upgradable()) wish(building->NextLevel()->buildNeedItem.itemso);
  for (const LevelledBuilding* model : OnOffer()) wish(model->LevelAt(0).buildNeedItem.itemso);
  // Added on top, since this share is kept back from other spending: 50 for a building and 20 for
  // the stone make 70.
  for (const auto& [item, count] : StoneBill()) needs[item] += count;
  // A gathering mission counts what is still to come in, so its remainder goes on top of the
  // stock: 40 held and 70 of 100 done give a wish of 70.
  for (const ArchiveMissionAction* mission : OpenMissions())
    if (const MissionData& asked = *mission->missionAction.missionData; asked.任务类型 == ActionEnum::采集资源)
      wish({asked.字符串参数, Held(asked.字符串参数) + mission->needNum - mission->completeNum()});
  // Has to come last, because it starts from the finished totals.
  WishForInputs(needs);
  return needs;
}

// ---- buildings ------------------------------------------------------------------------------------------------------

std::vector<const LevelledBuilding*> OnOffer() {
  std::vector<const LevelledBuilding*> models;
  for (const std::string& name : PrefabManager::canBuildBuildingNames()) {
    const TeampBuildData owned = BuildESManager::singleton()->HasCount(name);
    const auto* model = dynamic_cast<const LevelledBuilding*>(PrefabManager::buildings[name]);
    // A prefab that is no LevelledBuilding gives null and is left out.
    if (model && owned.purchasedCount < owned.buildingCount) models.push_back(model);
  }
  return models;
}

std::vector<Ref<LevelledBuilding>> Upgradable() {
  auto buildings = Standing<LevelledBuilding>();
  std::erase_if(buildings, [](const auto& it) {
    // The null test must stay first. WhatIsNeeded relies on it too when it reads NextLevel of the
    // buildings returned. The stone is left out because StoneBill accounts for it.
    return !it->NextLevel() || it->NextLevel()->kingdomRankLevel > Level() || it == SectGuardianStone::singleton();
  });
  return buildings;
}

// Of all copies the one that is nearest to it.
bool MissionWantsHigher(const LevelledBuilding& building) {
  // Strictly higher, so copies that tie all qualify: of levels 3, 3 and 2, both threes do.
  const auto higher = [&](const Ref<Building>& other) { return other->level() > building.level(); };
  return IsAsked(ActionEnum::建筑升级, building.buildName()) &&
         std::ranges::none_of(*BuildManager::singleton()->FindBuild(building.buildName()), higher);
}

bool BringsNeededRecipe(const LevelledBuilding& building, const Needs& needs) {
  const auto* factory = dynamic_cast<const Factory*>(&building);
  if (!factory) return false;
  // Entry level() is the next level, as in StoneBill. At the top level at() throws, so ask only
  // about buildings that can still rise.
  const LevelConfig& next = factory->levelConfig.at(static_cast<size_t>(factory->level()));
  return std::ranges::any_of(next.factoryOutputList.outputSos, [&](const FactoryOutputSO* recipe) {
    const std::string& item = recipe->Output.at(0).item->Name;
    return needs.Of(item) > Held(item) && !CanBeMade(item);
  });
}

// Goes through the levels in the order of ReachedLevels; WishForInputs depends on that order when
// it takes the last recipe.
std::vector<const FactoryOutputSO*> RecipesOf(const Factory& factory) {
  std::vector<const FactoryOutputSO*> recipes;
  for (const LevelConfig& level : ProductionQueue::ReachedLevels(factory))
    std::ranges::copy(level.factoryOutputList.outputSos, std::back_inserter(recipes));
  return recipes;
}

// ---- disciples ------------------------------------------------------------------------------------------------------

std::vector<Disciple> Favourites() {
  const auto progress = [](const Disciple& it) { return it->stage.AllLevel(); };
  const auto promise = [&](const Disciple& it) {
    // A step of quality weighs as much as six of progress: quality 2 with progress 7 makes 19 and
    // beats quality 3 with progress 0, which makes 18. The name settles ties, so that repeated
    // calls pick the same five.
    return std::pair{static_cast<int>(it->角色的品质) * 6 + progress(it), it->BodyName};
  };
  std::vector<Disciple> all = BodyManagerES::singleton()->AllCharacterData(false);
  std::erase_if(all, [](const Disciple& it) { return it->HasTalent("灵力丧失"); });
  std::ranges::sort(all, std::greater(), promise);
  all.resize(std::min<size_t>(all.size(), 5));
  // Stable, so among equals in progress the more promising stays in front.
  std::ranges::stable_sort(all, {}, progress);
  return all;
}

bool IsFavourite(const Disciple& disciple) { return std::ranges::count(Favourites(), disciple) > 0; }

std::vector<Disciple> Unbound() {
  return BodyManagerES::NoLockWorkCharacters(BodyManagerES::singleton()->GetAllWorkerCharacterDatas().Values());
}

bool Strikes(const Skill* main) { return main && main->aiArgs.targetType != 敌人检索::所有友方; }

// ---- progress -------------------------------------------------------------------------------------------------------

double WayToNextLevel() {
  // Without a stone, StoneBill speaks of a later level, so there is no distance to measure.
  if (!SectGuardianStone::singleton()) return 0;
  double way = 0;
  // Each material adds between 0 and 1, and a surplus of one cannot make up for another. Holding
  // 30 of 40 adds 0.25, and a mission at 1 of 4 adds 0.75. The factor 1.0 prevents integer
  // division.
  for (const auto& [item, count] : StoneBill()) way += 1 - std::min(1.0, 1.0 * Held(item) / count);
  for (const ArchiveMissionAction* mission : OpenOf(*KingdomManager::singleton()))
    way += 1 - 1.0 * mission->completeNum() / mission->needNum;
  return way;
}

// Each entry starts with a space, so the text can be appended directly to a label; it is empty
// when nothing is lacking.
std::string WhatTheStoneLacks() {
  std::string text;
  for (const auto& [item, count] : StoneBill())
    if (Held(item) < count) text += format(" {0} {1}/{2}", item, Held(item), count);
  for (const ArchiveMissionAction* mission : OpenOf(*KingdomManager::singleton()))
    text += " " + mission->missionAction.missionData->GuardianText(MissionDataEx::CountOf(*mission));
  return text;
}

int Achievements() {
  int sum = 0;
  for (const auto& building : Standing<LevelledBuilding>()) sum += building->level();
  // Work that is paid for counts, or the day on which he spends his savings would look like a step back.
  for (const auto& site : Standing<AbandonedBuilding>())
    if (site->esdata && site->esdata->unlock && !site->IsDebris()) sum += site->esdata->buildLevel;
  for (const Disciple& disciple : Favourites()) sum += static_cast<int>(disciple->stage.stageNum);
  for (const auto& mission : MissionSystem::singleton()->archiveMissionActions.ValueList())
    sum += mission->isComplete();
  // A node under research counts one level higher already, 3 as 4, for the same reason as the paid
  // building sites.
  for (科技树类型 tree : {科技树类型::宗门建设, 科技树类型::弟子培养})
    for (const auto& node : SectBasilicaSystem::singleton()->esData().NodesOf(tree).ValueList())
      sum += node->currentLevel + (node->process == TechJobProcess::研究中);
  return sum;
}

}  // namespace Plans
