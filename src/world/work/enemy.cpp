/*
 * Sets up the places from which one enemy is fought and unlists them at his end.
 */
#include "world/work/enemy.h"

#include "world/map/map.h"
#include "world/units/body.h"
#include "world/work/slot_kinds.h"

REFLECT(Enemy) {}

const Enemy::Places& Enemy::Init(Body* body, Map* map, int enemyworkingSpace) {
  selfBody = body;
  this->map = map;
  for (int index = 0; index < enemyworkingSpace; ++index)
    workingSpaces.push_back(std::make_shared<EnemyThreatWorkingSpace>(body, index));
  body->mOnDeath.add(this, &Enemy::OnDeath);
  return workingSpaces;
}

void Enemy::OnDeath(Body*, bool forGood) {
  // The order counts: a passing fall must not set isDeath, or the final death would go unheeded.
  if (!forGood || std::exchange(isDeath, true) || !map) return;
  for (const auto& place : workingSpaces) std::erase(map->enemyWorkSpace, place);
}
