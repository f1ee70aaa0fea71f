/*
 * Chooses where an intruder walks next: a boss gets a random centre point of the dangerous block,
 * while others, or a boss without a land manager, get a free tile within 1 of their feet.
 */
#include "buildings/land/enemy_stroll_node.h"

#include "buildings/land/game_block.h"
#include "world/map/map.h"
#include "world/units/body_kinds.h"
#include "world/work/worker.h"

OverlayTilePtr EnemyStrollAINode::GetNextMovePos() {
  const Ref<GameBlockManager> land = GameBlockManager::singleton();
  if (land && IsBossAnimal(*self->body))
    return map->GetPathOverlayTile(land->CurrentDangerousArea()->GetRandomCentorWorldPos());
  return map->GetRandomNonBlockedTilesInRange(self->body->footPosition(), 1, Map::RandomBlickType::canMove);
}
