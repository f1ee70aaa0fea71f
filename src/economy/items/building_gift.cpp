/*
 * Describes a building as an award cell and puts one into storage; Grant uses the storage manager
 * unchecked, so CanGrant must be asked first.
 */
#include "economy/items/building_gift.h"

#include "buildings/build_es_manager.h"
#include "buildings/building.h"
#include "data/tables/prefab_manager.h"

bool BuildingGift::CanGrant() { return bool(BuildESManager::singleton()); }

AwardItemsShowUnit BuildingGift::Cell(const std::string& buildName) {
  const Building* building = PrefabManager::buildings[buildName];
  // An unknown name still yields a cell, whose description says that the building doesn't exist.
  return {PrefabManager::buildSprite(buildName), 1, buildName,
          building ? building->Describe : buildName + "建筑不存在"};
}

AwardItemsShowUnit BuildingGift::Grant(const std::string& buildName) {
  logDebug("获得建筑{0}", buildName);
  BuildESManager::singleton()->AddUnbuiltBuilding(buildName, true, 1, false, true);
  return Cell(buildName);
}
