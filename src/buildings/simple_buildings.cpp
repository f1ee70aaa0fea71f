/*
 * Holds the small behaviour of the plain building kinds: floor lookups by name, drawing order by
 * height, and the places that dwellings give. A dwelling raises the saved head count at each
 * completion, while PlacesInTheSect works the total out afresh from the dwellings that stand.
 */
#include "buildings/simple_buildings.h"

#include "buildings/build_manager.h"
#include "data/tables/game_config.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"

REFLECT(PlainBuilding) { AUTHORED(levelConfigs); }
REFLECT(DecorativeBuilding) { AUTHORED(售价是否为补天石); }
REFLECT(DoorDecorativeBuilding) { AUTHORED(SortingGroups); }
REFLECT(Floor) { AUTHORED(tileBase); }
REFLECT(DefaultFunctinalBuilding) {}
REFLECT(DefaultSpecialBuilding) {}
REFLECT(Dwelling) {}
REFLECT(Pagoda) {}
REFLECT(SkillHouse) {}

// Here, because the library of templates knows buildings by name only.
const Picture* PrefabManager::GetFloorTile(std::string_view tileName, bool& isWater) {
  // The cast gives null for an unknown name and for a building that is no Floor; both read as no
  // tile and no water.
  const auto* floor = dynamic_cast<const Floor*>(buildings[tileName]);
  isWater = floor && floor->onWater;
  return floor ? floor->tileBase : nullptr;
}

bool PrefabManager::IsWater(std::string_view tileName) {
  const Building* model = buildings[tileName];
  return model && model->onWater;
}

void PlainBuilding::SortEach(const std::vector<Ref<SortingGroup>>& groups) {
  for (const Ref<SortingGroup>& group : groups) group->order = GameConfig::OrderAt(group->object().position().y);
}

// Starts from the default record's count: two dwellings of levels 1 and 3 add 40.
int Dwelling::PlacesInTheSect() {
  int places = BodyManagerESData().MaxBodyCount;
  if (const auto* dwellings = BuildManager::singleton()->FindBuild("居所"))
    for (const Building* each : *dwellings) places += each->level() * LevelUpAddMaxWorkerBodyCount;
  return places;
}

void Dwelling::BuildComplete(int level) {
  Building::BuildComplete(level);
  // Adds one level's share, whatever level was reached.
  BodyManagerES::singleton()->esData().MaxBodyCount += LevelUpAddMaxWorkerBodyCount;
  BodyManagerES::singleton()->Save();
}
