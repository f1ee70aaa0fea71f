// The ground of a fight: whoever joins it is healed and gets an AI. A mode's own map sets the fields in its constructor.
#pragma once

#include <memory>

#include "world/map/map.h"

class BattleAI;
class CharacterData;

enum class Side { Player, Enemy };  // the numbers are the camps

class BattleMap : public Map {
  CLASS(BattleMap, Map)
 public:
  static constexpr float colliderSize = 0.6f;  // slimmer than they look, so that a crowd gets at its enemy

  float figureSize = 1.35f;  // how much larger than at home they are drawn; reach and colliders know nothing of it
  float bossColliderSize = colliderSize;
  float enemyRelaxTime = 0;  // seconds before an enemy stirs
  float enemyMass = 0;       // 0: as heavy as anybody
  bool enemiesWait = false;  // their AI and Battle are off until the mode switches them on
  bool keepsFallen = false;  // nobody leaves the players' list

  // A unit for this record, listed, placed and facing the other side.
  Body* AddFighter(const std::shared_ptr<CharacterData>& record, Side side, Vec3 place);
  bool AnyStanding(Side side) const;
  void Clear();  // all units go, with what they have in the air, and nobody dies of it

  void AddHumanBody(Body* body) override;
  void AddEnemyBody(Body* body) override;
  void RemoveHumanBody(Body* body) override;

 protected:
  virtual BattleAI* AddAI(Body& body, Side side);  // for modes with an AI of their own; the map calls its Init

 private:
  BattleAI& Arm(Body& body, Side side, float width);
};
