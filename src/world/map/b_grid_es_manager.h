// Remembers the floors that the player has laid and lays them again when the sect is entered.
#pragma once

#include "core/collections/b_dictionary.h"
#include "data/saves/i_save.h"
#include "world/map/main_map.h"

struct BTile {
  IntVec2 inedx;
  std::string ToString() const { return format("({0}, {1})", inedx.x, inedx.y); }
};

class BGridESManager : public Component, public ISave {
  CLASS(BGridESManager, Component)
  SINGLETON(BGridESManager)
 public:
  static constexpr std::string_view ESFileName = "BGridESManager.es3";
  static constexpr std::string_view terrainKey = "Terrain";

  Ref<::MainMap> MainMap;

  // Cells of the 2x2 layer, in the order in which they were first painted.
  BDictionary<IntVec3, std::string> terrainsGround2X2;

  void SetTile(TilemapLayer layer, IntVec2 cell, const std::string& tileName);
  void Save() override;
  Routine Load() override;  // waits for the building templates, which know the floors
};
