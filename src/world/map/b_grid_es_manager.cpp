#include "world/map/b_grid_es_manager.h"

#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"

REFLECT(BGridESManager) { AUTHORED(MainMap); }

void BGridESManager::SetTile(TilemapLayer layer, IntVec2 cell, const std::string& tileName) {
  if (layer != TilemapLayer::Ground2X2) return logError("TODO");
  terrainsGround2X2.Set({cell.x, cell.y, 0}, tileName);
}

void BGridESManager::Save() { PlayerData::ES3SaveAsync(this, terrainKey, terrainsGround2X2, ESFileName); }

Routine BGridESManager::Load() {
  while (!PrefabManager::isLoadPrefab()) co_await nextFrame();
  terrainsGround2X2 = PlayerData::ES3Load(terrainKey, BDictionary<IntVec3, std::string>(), ESFileName);
  std::vector<IntVec2> cells;
  for (IntVec3 cell : terrainsGround2X2.KeyList()) cells.push_back({cell.x, cell.y});
  MainMap->SetTile2x2s(cells, terrainsGround2X2.Values());
}
