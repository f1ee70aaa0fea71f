// What a map adds to every enemy: the places around him from which he is fought. They leave the map's list when he is
// dead for good.
#pragma once

#include <memory>
#include <vector>

#include "core/game.h"

class Body;
class EnemyThreatWorkingSpace;
class Map;

class Enemy : public Component {
  CLASS(Enemy, Component)
 public:
  using Places = std::vector<std::shared_ptr<EnemyThreatWorkingSpace>>;

  Ref<Map> map;
  Ref<Body> selfBody;
  Places workingSpaces;
  bool isDeath = false;

  const Places& Init(Body* body, Map* map, int enemyworkingSpace);
  bool JoinBattle() const { return true; }

  void onDestroy() override { OnDeath(selfBody.get(), true); }

 private:
  void OnDeath(Body*, bool forGood);
};
