/*
 * Fills the ground with fighters and clears it again. AddFighter builds a body for a record,
 * places it and passes it to the override for its side, which lists it and arms it: full health
 * and mood, an enlarged figure and an AI with its Init done. Enemies get a few settings on top and
 * may be left switched off. Clear takes down both lists and then the skills and effects still in
 * the scene.
 */
#include "battle/fight/battle_map.h"

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/effects/graphic_effect.h"
#include "battle/fight/battle_ai.h"
#include "battle/fight/fighters.h"
#include "battle/skill_release.h"
#include "engine/physics/rigid_body.h"

REFLECT(BattleMap) { AUTHORED(figureSize, bossColliderSize, enemyRelaxTime, enemyMass, enemiesWait, keepsFallen); }

Body* BattleMap::AddFighter(const std::shared_ptr<CharacterData>& record, Side side, Vec3 place) {
  record->camp = static_cast<int>(side);
  Body* body = Fighters::CreateBody(record, this, &object());
  body->object().setPosition(place);
  body->onStartSetFace = side == Side::Player ? Vec3{1, 1} : Vec3{-1, -1};
  if (side == Side::Player)
    AddHumanBody(body);
  else
    AddEnemyBody(body);
  return body;
}

bool BattleMap::AnyStanding(Side side) const {
  // Being listed is not enough: with keepsFallen the players' list also holds the fallen, so each
  // unit is tested. An empty list gives false.
  return std::ranges::any_of(side == Side::Player ? playerBody : enemyBody, Stands);
}

void BattleMap::Clear() {
  enemyWorkSpace.clear();
  for (Bodies* side : {&enemyBody, &playerBody}) {
    // The list is emptied first and the loop walks its old contents, so a removal while a unit is
    // destroyed cannot break the iteration.
    for (const Ref<Body>& body : std::exchange(*side, {})) {
      if (!body) continue;
      body->character()->DestroySelf();
      body->object().destroy();
    }
  }
  for (SkillRelease* release : allInScene<SkillRelease>()) release->Down();
  for (GraphicEffect* effect : allInScene<GraphicEffect>()) effect->Down();
}

BattleAI* BattleMap::AddAI(Body& body, Side) { return body.object().add<BattleAI>(); }

BattleAI& BattleMap::Arm(Body& body, Side side, float width) {
  body.character()->MaxHealthAndMaxMood();
  body.GatVisual()->setLocalScale({figureSize, figureSize, 1});
  return *AddAI(body, side)->Init(&body, this, side == Side::Player, width);
}

void BattleMap::AddHumanBody(Body* body) {
  Map::AddHumanBody(body);
  Arm(*body, Side::Player, colliderSize);
}

void BattleMap::AddEnemyBody(Body* body) {
  Map::AddEnemyBody(body);
  BattleAI& ai = Arm(*body, Side::Enemy, body->IsAnyTypeBoss() ? bossColliderSize : colliderSize);
  ai.relaxTime = enemyRelaxTime;
  if (enemyMass > 0) body->get<RigidBody>()->mass = enemyMass;
  if (!enemiesWait) return;
  ai.setEnabled(false);
  body->battle()->setEnabled(false);
}

void BattleMap::RemoveHumanBody(Body* body) {
  if (!keepsFallen) Map::RemoveHumanBody(body);
}
