/*
 * Fixes which fields a building saves, and makes finished placements whose cells are still empty.
 */
#include "buildings/building_data.h"

#include "data/saves/player_data.h"

REFLECT(BuildingESSaveComponent) { SAVED(lockWorkData, Skin); }

BuildingESData BuildingESData::Finished(std::string name, Vec3 position, bool flipX) {
  // The values follow the order of the struct's fields; siteOf stays empty.
  return {std::move(name), {}, position, flipX, PlayerData::GetOnlyPrefID(), false, true, 1};
}
