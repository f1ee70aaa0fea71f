// The land of the sect. A layer of its own says where one may build, another one colours cells while the player builds.
#pragma once

#include "world/map/map.h"

class MainMap : public Map {
  CLASS(MainMap, Map)
  SINGLETON(MainMap)
 public:
  Ref<TileMap> canBuildTilemap, hintColorBuildTilemap;
  Picture* colorTile = nullptr;

  void ShowHint();
  void HideHint();
  void SetHintColor(IntVec2 cell, Color color);                     // white clears it
  void SetHintColors(std::span<const IntVec2> cells, Color color);  // only while the hints show
  void HintColorReset();

  // By any part of a building, also by one where people walk (buildings/build_es_manager.cpp).
  bool IsBuiltOver(Vec3 world) const;

  void AddHumanBody(Body* body) override;  // once, and until he is destroyed
  void AddEnemyBody(Body* body) override;  // until he is defeated, which missions hear

  void onWake() override;

 protected:
  bool CanBuildAt(IntVec2 cell) const override { return canBuildTilemap->tile(cell) != nullptr; }
  void ShowCanBuild(IntVec2 cell, bool canBuild) override;
};

namespace MainMapEx {
bool 是否为玩家的主地图活动角色(const Body* body);
}
