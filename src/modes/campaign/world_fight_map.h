// The ground of a campaign fight, and how disciples move on it: from wave to wave along the road, not to whoever is nearest.
#pragma once

#include "battle/fight/battle_ai.h"
#include "battle/fight/battle_map.h"

// Enemies stand still on it until WorldFightMapManager wakes their wave.
class WorldFightMap : public BattleMap {
  CLASS(WorldFightMap, BattleMap)
  SINGLETON(WorldFightMap)
 public:
  WorldFightMap();

  float SpeedUP = 2;

  void AddHumanBody(Body* body) override;
  void AddEnemyBody(Body* body) override;
  void onWake() override;

 private:
  BattleAI* AddAI(Body& body, Side side) override;
  bool CanBuildAt(IntVec2) const override { return true; }
};

// On its way a unit is not solid, so that the team does not jam on a narrow road.
class WorldBattleAI : public BattleAI {
  CLASS(WorldBattleAI, BattleAI)
 public:
  bool isActive = true;  // false: it neither moves nor acts

  void onStart() override;
  void onPhysics() override;
  void onFrame() override;
  void onLate() override;

 private:
  bool IsWalking() const;
  void Stop();
  bool KeepTarget();  // or finds another of the current wave; false while it has none
  void Approach();
  void Arrive();

  bool arrived_ = false, onWorldMap_ = false;
};
