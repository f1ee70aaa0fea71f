/*
 * Keeps the record of placed and stored buildings together with the list of covered cells, and
 * lays out the starting map when no layout is saved. Load rebuilds the buildings over several
 * frames, and work that needs all of them waits in OnceLoaded. Placing and removing go through
 * SetBuild and RemoveBuild, which change the records and cells together but leave saving to the
 * caller. AutoBuild runs only where the buildings key is absent, turns authored grid positions
 * into buildings, and writes both files once done.
 */
#include "buildings/build_es_manager.h"

#include "buildings/abandoned_building.h"
#include "buildings/build_manager.h"
#include "buildings/halls/warehouse.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "engine/base/random.h"
#include "sect/kingdom_manager.h"
#include "world/map/main_map.h"
#include "world/player.h"

REFLECT(BuildESManager) { AUTHORED(mainMap); }
REFLECT(AutoBuild) { AUTHORED(map, datas); }

namespace {

// Real work comes before training, and wild land last.
int LoadRank(const BuildingESData& record) {
  return record.buildingName == "清除地块" ? 0 : record.buildingName == "修炼台" ? 1 : 100;
}

auto IsNew(bool purchased) {
  return [purchased](const BuildingESData& record) { return record.level == 1 && record.purchased == purchased; };
}

}  // namespace

void BuildESManager::Save() {
  PlayerData::ES3SaveAsync(this, buildingsKey, saveData, ESFileName);
  OnSave();
}

void BuildESManager::SaveNow() {
  PlayerData::ES3Save(buildingsKey, saveData, ESFileName);
  OnSave();
}

Routine BuildESManager::Load() {
  loading_ = true;
  saveData = PlayerData::ES3Load(buildingsKey, BuildESManagerSaveData{}, ESFileName);
  StoreStrays();
  // Strays leave the map records before these are copied below, so they are never built or given
  // cells.
  std::vector<BuildingESData> records = saveData.buildings.Values();
  // Descending order puts rank 100 first, then 1, then 0. Being stable, the sort keeps the stored
  // order within a rank. The vector is a copy, so changes to saveData between frames don't disturb
  // the loop.
  std::ranges::stable_sort(records, std::greater(), LoadRank);
  for (const BuildingESData& record : records) {
    BuildManager::singleton()->SetBuildingSync(record);
    // SetBuildingSync doesn't touch this list, so the cells are claimed here, as SetBuild does for
    // buildings placed later.
    hasBuildingCell.insert(hasBuildingCell.end(), record.mycellIndes.begin(), record.mycellIndes.end());
    co_await nextFrame();
  }
  // Cleared before the listeners run: one that calls OnceLoaded again is then served at once
  // instead of queueing for an event that has already been taken.
  loading_ = false;
  onBuildLoadEnd.take()();
  co_await nextFrame();
}

void BuildESManager::OnceLoaded(Callback<void()> deed) {
  if (!loading_) return deed();
  onBuildLoadEnd.add(std::move(deed));
}

// Nobody could reach a building beyond the map, and whoever tried would never arrive.
void BuildESManager::StoreStrays() {
  for (IntVec2 cell : saveData.buildings.Keys()) {
    // Copied, because the entry is removed before its record goes into storage.
    const BuildingESData record = *saveData.buildings.Find(cell);
    if (mainMap->pathMap().IsInside(mainMap->GetPathMapXY(record.worldPosition))) continue;
    saveData.buildings.Remove(cell);
    AddUnbuiltBuilding(record.buildingName, record);
  }
}

// The first cell is the key, so RemoveBuild must be given the cells in the same order. A record
// without cells is ignored.
void BuildESManager::SetBuild(const BuildingESData& buildingESData) {
  const std::vector<IntVec2>& cells = buildingESData.mycellIndes;
  if (cells.empty()) return;
  saveData.buildings.Set(cells[0], buildingESData);
  hasBuildingCell.insert(hasBuildingCell.end(), cells.begin(), cells.end());
}

void BuildESManager::RemoveBuild(std::span<const IntVec2> cellIndex) {
  // Cells are freed only if a record was really removed. A repeated call therefore can't release a
  // claim that belongs to another building.
  if (!cellIndex.empty() && saveData.buildings.Remove(cellIndex[0])) FreeCells(cellIndex);
}

// Drops one claim per cell, not all of them. If two buildings cover a cell, it is listed twice and
// stays taken until both have freed it.
void BuildESManager::FreeCells(std::span<const IntVec2> cells) {
  for (IntVec2 cell : cells)
    if (auto at = std::ranges::find(hasBuildingCell, cell); at != hasBuildingCell.end()) hasBuildingCell.erase(at);
}

bool BuildESManager::IsTaken(IntVec2 cell) const {
  return std::ranges::find(hasBuildingCell, cell) != hasBuildingCell.end();
}

// Collects every blocked cell instead of stopping at the first. A cell without a tile counts as
// blocked. An empty footprint would pass, which is why CheckBuilding turns it down beforehand.
bool BuildESManager::AllCellCanBuild(std::span<const IntVec2> cellIndexs, bool, bool isWater,
                                     std::vector<IntVec2>& hasBuildSoCanNotBuildCell) const {
  const auto isFree = [&](IntVec2 cell) {
    const OverlayTilePtr tile = mainMap->GetPathOverlayTile(cell);
    return tile && (isWater ? tile->canBuildOnWater() : tile->canBuildOnGround()) && !IsTaken(cell);
  };
  hasBuildSoCanNotBuildCell.clear();
  std::ranges::remove_copy_if(cellIndexs, std::back_inserter(hasBuildSoCanNotBuildCell), isFree);
  return hasBuildSoCanNotBuildCell.empty();
}

void BuildESManager::Store(const std::string& buildName, BuildingESData record) {
  saveData.unbuiltBuilding.Get(buildName, [] { return BList<BuildingESData>(); }).Add(std::move(record));
}

// The span looks into saveData, so it must not be held across a change to this building's stored
// list. An unknown name gives an empty span and a warning.
std::span<const BuildingESData> BuildESManager::Stored(std::string_view buildName) const {
  if (const auto* stored = saveData.unbuiltBuilding.Find(buildName)) return stored->value;
  logWarning("不存在建筑{0}", buildName);
  return {};
}

void BuildESManager::AddUnbuiltBuilding(const std::string& buildName, bool purchased, int level,
                                        bool isUnderConstruction, bool saveNow) {
  // A new id is drawn here, whereas the overload below keeps the id, level and purchase mark that
  // the record came with.
  Store(buildName, {buildName, {}, {}, false, PlayerData::GetOnlyPrefID(), isUnderConstruction, purchased, level});
  if (saveNow) Save();
}

void BuildESManager::AddUnbuiltBuilding(const std::string& buildName, BuildingESData buildingESData) {
  logDebug("获得未建造的建筑： {0} {1}", buildName, buildingESData.onlyID);
  buildingESData.mycellIndes.clear();
  buildingESData.worldPosition = {};
  Store(buildName, std::move(buildingESData));
}

bool BuildESManager::HoldsPaid(std::string_view buildName) const {
  const auto* stored = saveData.unbuiltBuilding.Find(buildName);
  return stored && std::ranges::any_of(stored->value, &BuildingESData::purchased);
}

void BuildESManager::AddBuildingsOfLevel(int sectLevel) {
  for (const Building* model : PrefabManager::buildings)
    for (int i = 0; i < model->GrantedAt(sectLevel); ++i)
      AddUnbuiltBuilding(model->buildName(), false, 1, true, false);
}

void BuildESManager::RemoveUnbuiltBuilding(std::string_view buildName, int index, bool saveNow) {
  auto* stored = saveData.unbuiltBuilding.Find(buildName);
  if (!stored) return logError("不存在建筑类型{0} {0}", buildName);
  // The index counts within this name's list, as GetOneLevelUnbuiltBuilding reports it. Use it
  // before the list changes again, or it may point at another record.
  stored->RemoveAt(index);
  if (saveNow) Save();
}

bool BuildESManager::GetOneLevelUnbuiltBuilding(std::string_view buildName, bool findCheckPurchased,
                                                BuildingESData& buildingESData, int& index) const {
  const auto stored = Stored(buildName);
  // Takes the first level 1 record whose purchase mark matches exactly: asking for unpurchased
  // ones skips paid ones. On a miss the caller gets a blank record and index -1.
  const auto at = std::ranges::find_if(stored, IsNew(findCheckPurchased));
  const bool found = at != stored.end();
  buildingESData = found ? *at : BuildingESData{};
  index = found ? static_cast<int>(at - stored.begin()) : -1;
  return found;
}

int BuildESManager::GetOneLevelUnbuiltBuildingCount(std::string_view buildName, bool findCheckPurchased) const {
  return static_cast<int>(std::ranges::count_if(Stored(buildName), IsNew(findCheckPurchased)));
}

// Adds up three places: the layout, sites whose esdata names this building, and storage. One free
// building standing, one such site and two paid ones stored give a count of 4, with 3 purchased.
TeampBuildData BuildESManager::HasCount(const std::string& buildNameStr) const {
  TeampBuildData total{buildNameStr};
  const auto count = [&](bool purchased) {
    ++total.buildingCount;
    total.purchasedCount += purchased;
  };
  for (const BuildingESData& record : saveData.buildings.ValueList())
    if (record.buildingName == buildNameStr) count(record.purchased);
  for (Building* building : BuildManager::singleton()->All()) {
    const auto* site = dynamic_cast<AbandonedBuilding*>(building);
    // A site is recorded in the layout under its own name, so the loop above misses what it will
    // become. It is counted as purchased here.
    if (site && site->esdata && site->esdata->buildingName == buildNameStr) count(true);
  }
  if (const auto* stored = saveData.unbuiltBuilding.Find(buildNameStr))
    for (const BuildingESData& record : *stored) count(record.purchased);
  return total;
}

bool MainMap::IsBuiltOver(Vec3 world) const {
  const auto layout = BuildESManager::singleton();
  return layout && layout->IsTaken(GetCellIndex(world, TilemapLayer::GroundBase));
}

// ---- the starting layout --------------------------------------------------------------------------------------------

AutoBuildESData::AutoBuildESData(const Map& map, const std::vector<AutoBuildData>& datas) {
  for (const AutoBuildData& data : datas)
    buildings.push_back({data.buildName, map.GetWorldPositionFromPathMap(data.gridIndex), data.buildFlipX});
}

void AutoBuild::LoadData() { autoBuildESData = PlayerData::ES3Load("AutoBuild", AutoBuildESData(*map, datas)); }
void AutoBuild::SaveData() { PlayerData::ES3Save("AutoBuild", autoBuildESData); }

Routine AutoBuild::Load() {
  const KingdomMangerData& sect = KingdomManager::singleton()->kingdomMgrData;
  if (!PlayerData::ES3KeyExists(BuildESManager::buildingsKey, BuildESManager::ESFileName)) {
    // PlaceAll leaves the saved list empty, so a sect that has monsterData needs it built again
    // from the authored data.
    if (sect.monsterData) autoBuildESData = AutoBuildESData(*map, datas);
    if (!autoBuildESData.buildings.empty()) PlaceAll(sect.kingdomLevel);
  }
  co_await nextFrame();
}

// What a sect of this level has made of the ruin, if it is one.
static void Restore(BuildingESData& data, int sectLevel) {
  const auto* ruin = dynamic_cast<const AbandonedBuilding*>(PrefabManager::buildings[data.buildingName]);
  // Below level 1 the ruin stays a ruin, as does one that names no building to become. An unknown
  // prefab also ends here, since the cast of null yields null.
  if (sectLevel < 1 || !ruin || ruin->data.buildingName.empty()) return;
  data.buildingName = ruin->data.buildingName;
  // The stone takes the sect's level, so a level 3 sect gets a level 3 stone. A warehouse takes
  // its level from the bag instead, and other halls keep the one from Finished.
  if (data.buildingName == "宗门守护石") data.level = sectLevel;
  if (const auto* hall = dynamic_cast<const Warehouse*>(PrefabManager::buildings[data.buildingName]))
    data.level = hall->LevelOfBag();
}

void AutoBuild::PlaceAll(int sectLevel) {
  layoutWasLost = sectLevel > 0;
  // The exchange empties the list up front, so the SaveData at the end stores that nothing is left
  // to place.
  for (const AutoBuilding& entry : std::exchange(autoBuildESData.buildings, {})) {
    const bool isDebris = entry.buildName.find("清除") != std::string::npos;
    const bool flipX = isDebris ? randomInt(0, 2) == 0 : entry.buildFlipX;
    BuildingESData data = BuildingESData::Finished(entry.buildName, entry.worldPoint, flipX);
    Restore(data, sectLevel);
    Player::singleton()->TrySetBuild(data, false, true);
  }
  // Grants are given level by level, so a sect at level 3 receives those of 1, 2 and 3, and one at
  // level 0 receives none.
  for (int level = 1; level <= sectLevel; ++level) BuildESManager::singleton()->AddBuildingsOfLevel(level);
  // The layout first: dying between the two must not leave a bare mountain.
  BuildESManager::singleton()->SaveNow();
  SaveData();
}

void AutoBuild::ReplaceLostSites() {
  const auto isLost = [](const Building* building) {
    const auto* site = dynamic_cast<const AbandonedBuilding*>(building);
    return site && site->buildName() == "建造中的建筑" && site->esdata && site->esdata->buildingName.empty();
  };
  std::vector<Building*> lost(BuildManager::singleton()->All());
  std::erase_if(lost, std::not_fn(isLost));
  if (lost.empty()) return;
  // The sites go first, since the halls set below may need the same ground.
  for (Building* site : lost) {
    Player::singleton()->RemoveBuild(site);
    site->DestroySelf(true);
  }
  for (const AutoBuilding& entry : AutoBuildESData(*map, datas).buildings) {
    BuildingESData hall = BuildingESData::Finished(entry.buildName, entry.worldPoint, entry.buildFlipX);
    Restore(hall, KingdomManager::singleton()->kingdomMgrData.kingdomLevel);
    // Only entries that Restore has renamed count as halls. One that already stands, is being
    // built or lies in storage is not placed again.
    if (hall.buildingName != entry.buildName && !BuildESManager::singleton()->HasCount(hall.buildingName).buildingCount)
      Player::singleton()->TrySetBuild(hall, true, false);
  }
}

void AutoBuild::Shift(IntVec2 by) {
  // Moves the authored grid positions only; an autoBuildESData computed earlier keeps its world
  // points.
  for (AutoBuildData& data : datas) data.gridIndex = data.gridIndex + by;
}
