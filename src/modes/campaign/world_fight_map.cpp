/*
 * Sets the rules of a campaign battle map and steers the player's units on it. In each physics
 * step a unit makes sure of a standing target in the current wave, then walks towards it or, once
 * in reach, stops and reports its arrival. That report is a flag on WorldFightMapManager, which
 * wakes the wave by it and clears it when the wave has fallen. During a plot the units stand
 * still.
 */
#include "modes/campaign/world_fight_map.h"

#include "battle/battle.h"
#include "battle/character.h"
#include "data/tables/game_config.h"
#include "engine/draw/renderer.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_fight_map_manager.h"
#include "modes/campaign/world_system.h"
#include "world/units/move_agent.h"

REFLECT(WorldFightMap) { AUTHORED(SpeedUP); }
REFLECT(WorldBattleAI) {}

namespace {

constexpr float barHiddenBeyond = 5;  // past its reach
constexpr float nudge = 0.2f;         // by which a friend beside him may push him out of it

void SortByHeight(const Body& body) { body.sortingGroup()->order = GameConfig::OrderAt(body.footPosition().y); }

bool PlotPlays() { return WorldFightMapManager::singleton()->isDialog; }

}  // namespace

WorldFightMap::WorldFightMap() {
  kind = MapKind::Campaign;
  bossColliderSize = 1;
  enemyRelaxTime = 0.5f;
  enemyMass = 1000;
  enemiesWait = keepsFallen = true;
}

void WorldFightMap::onWake() {
  BattleMap::onWake();
  FirstFlashNativePath();
}

BattleAI* WorldFightMap::AddAI(Body& body, Side side) {
  // Enemies keep the usual AI, since only the team walks from wave to wave.
  return side == Side::Player ? body.object().add<WorldBattleAI>() : BattleMap::AddAI(body, side);
}

void WorldFightMap::AddHumanBody(Body* body) {
  BattleMap::AddHumanBody(body);
  body->EnterBattle(this);
}

void WorldFightMap::AddEnemyBody(Body* body) {
  BattleMap::AddEnemyBody(body);
  SortByHeight(*body);  // its AI does that once it is awake
}

// ---- the disciples' AI --------------------------------------------------------------------------------------------

void WorldBattleAI::onStart() {
  self->SetRigidbodySimulated(false);
  onWorldMap_ = WorldSystem::IsWorldMap(Scenes::active());
}

bool WorldBattleAI::IsWalking() const { return self->moveAgent()->movingState == MovingState::移动中; }

void WorldBattleAI::Stop() {
  if (IsWalking()) self->moveAgent()->StopMove();
}

void WorldBattleAI::onPhysics() {
  KeepFooting();
  if (!isActive) return;
  if (PlotPlays() || self->battle()->IsDown()) return Stop();
  // The rest runs down in physics steps and blocks both the search for a target and walking. It
  // stands below the check for a plot, so a plot does not use it up.
  if (relaxTime > 0) {
    relaxTime -= Time::physicsStep;
    return;
  }
  if (!KeepTarget()) return;
  // With a reach of 1 a walking unit stops at 1, but one that has arrived sets out again only
  // beyond 1.2. Without this margin a small push would make it start and stop over and over.
  distance = (currentTarget->footPosition() - self->footPosition()).length() - (arrived_ ? nudge : 0);
  distance > StopDis() ? Approach() : Arrive();
}

bool WorldBattleAI::KeepTarget() {
  if (Stands(currentTarget)) return true;
  Stop();
  // The search is held back by a countdown, and its pick may be empty or already fallen, so the
  // target is checked once more.
  if (findEnemy.IfCountdownOverThenFlush()) currentTarget = WorldFightMapManager::singleton()->GetEnemy();
  if (Stands(currentTarget)) return true;
  currentTarget = nullptr;
  return false;
}

// A wave that wakes runs at whoever came first: the others turn to where it is now.
void WorldBattleAI::Approach() {
  arrived_ = false;
  if (distance > StopDis() + barHiddenBeyond) self->character()->HideHealthUI();
  MoveAgent& agent = *self->moveAgent();
  const Vec3 goal = currentTarget->footPosition();
  // The path is kept while its end still lies within reach of the target, which saves a new search
  // for each small step the enemy takes.
  if (IsWalking() && (agent.endPos - goal).length() < StopDis()) return;
  self->SetRigidbodySimulated(false);
  agent.MoveTo(goal, {}, 0);
}

// Also for one who stood in reach from the start: else his wave would never wake.
void WorldBattleAI::Arrive() {
  Stop();
  // Set on each step in reach, ahead of the early return: when the next target already stands
  // close by, arrived_ is still true, yet the new wave needs its report.
  WorldFightMapManager::singleton()->isMovingEnd = true;
  if (std::exchange(arrived_, true)) return;
  self->SetRigidbodySimulated(true);
  self->character()->ShowHealthUI();
}

void WorldBattleAI::onFrame() {
  if (isActive && !PlotPlays()) BattleAI::onFrame();
}

void WorldBattleAI::onLate() {
  if (!onWorldMap_) SortByHeight(*self);
}
