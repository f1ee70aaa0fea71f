/*
 * Creates buildings from their prefabs, works out which cells they cover, and keeps the lists of
 * standing buildings and their work spaces by name. A placement is first tested by CheckBuilding,
 * which snaps the position and asks BuildESManager whether the cells are free; SetBuilding then
 * creates the building and announces it. These lists hold live objects only, while the saved
 * records and claimed cells belong to BuildESManager.
 */
#include "buildings/build_manager.h"

#include "buildings/build_es_manager.h"
#include "buildings/building_events.h"
#include "data/tables/prefab_manager.h"
#include "world/map/map.h"
#include "world/work/working_space.h"

REFLECT(BuildManager) { AUTHORED(map); }

std::vector<IntVec2> BuildManager::GetAllAreaTile(std::string_view buildName, Vec3 worldPosition, bool buildFlipX,
                                                  Vec3& willBuildWorldPosition) const {
  willBuildWorldPosition = worldPosition;
  const Building* model = PrefabManager::buildings[buildName];
  if (!model) {
    logError("{0} 数据不存在", buildName);
    return {};
  }
  // The first cell is looked up and the others are counted from it: points on the borders of cells, as those of
  // every even footprint are, would each round their own way.
  std::vector<Vec3> offsets = model->GetBuildPointLocalPosition({}, false).positions;
  if (offsets.empty()) return {};
  // Mirrored before the first cell is looked up, because the snapping below starts from the
  // flipped offset.
  if (buildFlipX)
    for (Vec3& offset : offsets) offset.x = -offset.x;
  // Snaps the whole building by its first point. With cells one unit wide and centred on halves, x
  // 3.2 and a first offset of -0.5 give 2.7, whose cell centre is 2.5, so the building moves to
  // 3.0.
  const Vec3 first = map->GetCellCenterWorld(map->GetCellIndex(worldPosition + offsets[0], TilemapLayer::GroundBase));
  willBuildWorldPosition = first - offsets[0];

  std::vector<IntVec2> cells;
  for (Vec3 offset : offsets)
    cells.push_back(map->GetCellIndex(willBuildWorldPosition + offset, TilemapLayer::GroundBase));
  return cells;
}

bool BuildManager::CheckBuilding(std::string_view buildName, Vec3 worldPosition, bool buildFlipX,
                                 Vec3& willBuildWorldPosition, std::vector<IntVec2>& cellIndex,
                                 std::vector<IntVec2>& hasBuildSoCanNotBuildCell) const {
  // Cleared here too, as the early return below would otherwise leave the cells of an earlier
  // check.
  hasBuildSoCanNotBuildCell.clear();
  cellIndex = GetAllAreaTile(buildName, worldPosition, buildFlipX, willBuildWorldPosition);
  if (cellIndex.empty()) return false;
  const bool isWater = PrefabManager::buildings[buildName]->onWater;
  return BuildESManager::singleton()->AllCellCanBuild(cellIndex, false, isWater, hasBuildSoCanNotBuildCell);
}

Building* BuildManager::SetBuilding(const BuildingESData& buildingESData) {
  const Building* model = PrefabManager::buildings[buildingESData.buildingName];
  if (!model) throw std::invalid_argument(format("{0} 数据不存在", buildingESData.buildingName));
  Building* building = clone(*model, &object());
  building->object().name = buildingESData.buildingName;
  return SetBuilding(*building, buildingESData);
}

Building* BuildManager::SetBuilding(Building& building, BuildingESData buildingESData) {
  building.object().setPosition(buildingESData.worldPosition);
  // The building is listed only after OnBuild, so All() doesn't return it during that call, and
  // one whose OnBuild throws is never listed. Listeners to placed can already find it.
  building.OnBuild(buildingESData, map);
  builds.Get(building.buildName(), [] { return std::vector<Ref<Building>>(); }).emplace_back(&building);
  BuildingEvents::placed(building);
  return &building;
}

void BuildManager::SetBuildingSync(const BuildingESData& buildingESData) {
  guarded(buildingESData.buildingName, [&] { SetBuilding(buildingESData); });
}

bool BuildManager::RemoveBuilding(Building& building) {
  auto* standing = builds.Find(building.buildName());
  // Erasing nothing means the building was not listed, or was removed before, so its work is not
  // stopped a second time.
  if (!standing || std::erase(*standing, &building) == 0) return false;
  if (building.workingSpaces.empty()) return true;
  building.PauseAllWork();
  UnlistSpaces(building);
  return true;
}

void BuildManager::ListSpace(const Building& building, std::shared_ptr<WorkingBuildingSpace> space) {
  workingSpaces.Get(building.buildName(), [] { return Building::Spaces(); }).push_back(std::move(space));
}

void BuildManager::UnlistSpaces(Building& building) {
  Building::Spaces* listed = workingSpaces.Find(building.buildName());
  if (!listed) return;
  // OnRemove reaches only spaces that were still listed, so calling this twice doesn't notify them
  // twice.
  for (const auto& space : building.workingSpaces)
    if (std::erase(*listed, space)) space->OnRemove(&building);
}

Building* BuildManager::GetBuild(std::string_view onlyID) const {
  // "-1" stands for no building and gives null without the warning that an unmatched id causes.
  if (onlyID == "-1") return nullptr;
  for (Building* building : All())
    if (building->OnlyIDStr() == onlyID) return building;
  logWarning("未找到 {0} 建筑", onlyID);
  return nullptr;
}

Building* BuildManager::First(std::string_view buildingName) {
  const auto* all = singleton() ? singleton()->FindBuild(buildingName) : nullptr;
  // A name can keep an empty list after its last building is removed, so finding the list is not
  // enough.
  return all && !all->empty() ? all->front().get() : nullptr;
}

// Returns a separate vector without the references that have gone null, so callers may remove
// buildings while they walk through it.
std::vector<Building*> BuildManager::All() const {
  std::vector<Building*> all;
  for (const auto& standing : builds.ValueList())
    for (const Ref<Building>& building : standing)
      if (building) all.push_back(building);
  return all;
}

std::vector<BuildManager::Post> BuildManager::PostsOf(int64_t onlyID) {
  std::vector<Post> posts;
  if (!singleton()) return posts;
  const std::string id = toText(onlyID);
  for (Building* building : singleton()->All()) {
    const LockWorkData* locks = building->lockWorkData();
    for (size_t slot = 0; locks && slot < locks->lockWorkSpaces.size(); ++slot)
      if (locks->lockWorkSpaces[slot].IsPostOf(id)) posts.push_back({building, static_cast<int>(slot)});
  }
  return posts;
}
