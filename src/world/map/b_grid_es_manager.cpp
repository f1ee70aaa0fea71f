/*
 * Keeps a tile name for each painted cell and hands the stored cells to the map on loading.
 * Painting only changes the dictionary; writing it out is left to Save.
 */
#include "world/map/b_grid_es_manager.h"

#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"

REFLECT(BGridESManager) { AUTHORED(MainMap); }

// Floors may lie beside the map, but cells are doubled and must not overflow.
static bool IsOnEarth(int place) { return place > -10000 && place < 10000; }

void BGridESManager::SetTile(TilemapLayer layer, IntVec2 cell, const std::string& tileName) {
  if (layer != TilemapLayer::Ground2X2) return logError("TODO");
  terrainsGround2X2.Set({cell.x, cell.y, 0}, tileName);
}

void BGridESManager::Save() { PlayerData::ES3SaveAsync(this, terrainKey, terrainsGround2X2, ESFileName); }

Routine BGridESManager::Load() {
  while (!PrefabManager::isLoadPrefab()) co_await nextFrame();
  terrainsGround2X2 = PlayerData::ES3Load(terrainKey, BDictionary<IntVec3, std::string>(), ESFileName);
  std::vector<IntVec2> cells;
  const std::vector<IntVec3> stored = terrainsGround2X2.KeyList();
  // Walks a copy of the keys, so entries can be removed on the way.
  for (IntVec3 cell : stored) {
    if (IsOnEarth(cell.x) && IsOnEarth(cell.y)) {
      cells.push_back({cell.x, cell.y});
    } else {
      logWarning("地块存档损坏，丢弃 ({0}, {1})", cell.x, cell.y);
      terrainsGround2X2.Remove(cell);
    }
  }
  if (cells.size() < stored.size()) Save();
  // Cells and names are matched by position, which is why a dropped cell must leave the dictionary
  // as well.
  MainMap->SetTile2x2s(cells, terrainsGround2X2.Values());
}
