// The units on a map. It stands here because maps themselves know nothing of what a unit is.
#include "battle/battle.h"
#include "battle/character.h"
#include "disciples/character_data.h"
#include "world/map/main_map.h"
#include "world/work/enemy.h"
#include "world/work/slot_kinds.h"
#include "world/work/worker.h"

namespace {

bool Lists(const Bodies& list, const Body* body) {
  // Null is turned away first, since an empty Ref in the list could otherwise match it.
  return body && std::ranges::any_of(list, [&](const Ref<Body>& listed) { return listed == body; });
}

void RemoveFirst(Bodies& list, const Body* body) {
  // Takes out one entry at most and does nothing for a body that is not listed.
  const auto found = std::ranges::find_if(list, [&](const Ref<Body>& listed) { return listed == body; });
  if (found != list.end()) list.erase(found);
}

// A copy, since whoever dies may leave the list at once.
void KillForGood(Bodies bodies) {
  for (const Ref<Body>& body : bodies) {
    if (!body) continue;
    // Must come before the Death state: it drops handlers such as the one by which
    // DeathSelfHealingAINode keeps a fallen sentry.
    body->ClearDeathAnimPlayComponent();
    body->battle()->TrySwitchState(HeroState::Death);
  }
}

}  // namespace

bool Map::HasHumanBody(const Body* body) const { return Lists(playerBody, body); }

void Map::AddHumanBody(Body* body) {
  body->characterData()->camp = Character::PlayerCamp;
  body->CallMapOnAddThisBody(this);
  playerBody.push_back(body);
  OnAddHumanBody(body);
}

void Map::AddEnemyBody(Body* body) {
  OnAddEnemyBody(body);
  body->characterData()->camp = Character::EnemyCamp;
  // Makes places 0 to 4. The map's list shares them with the component, which strikes them out at
  // his final death.
  const Enemy::Places& places = body->object().add<Enemy>()->Init(body, this, 5);
  enemyWorkSpace.insert(enemyWorkSpace.end(), places.begin(), places.end());
  body->CallMapOnAddThisBody(this);
  enemyBody.push_back(body);
}

void Map::RemoveHumanBody(Body* body) {
  // His attacks end before he leaves the list. The loop runs over a copy, as leaving work may
  // change the places.
  for (const auto& place : std::vector(enemyWorkSpace))
    if (Worker* worker = place->TryGetWorker(); worker && worker->body == body) worker->ExitWork();
  RemoveFirst(playerBody, body);
}

void Map::RemoveEnemyBody(Body* body) { RemoveFirst(enemyBody, body); }

Bodies Map::AllEnemies(const Body* self) const {
  // Squares are summed in double for precision; no root is needed to compare them, and the stable
  // sort keeps ties in list order.
  const auto distance = [here = self->gravityCenterPosition()](const Ref<Body>& enemy) {
    const Vec3 way = enemy->gravityCenterPosition() - here;
    return double{way.x} * way.x + double{way.y} * way.y + double{way.z} * way.z;
  };
  Bodies enemies;
  for (const auto& place : enemyWorkSpace)
    if (place->selfBody && !place->selfBody->isDeath) enemies.push_back(place->selfBody);
  std::ranges::stable_sort(enemies, {}, distance);
  return enemies;
}

Bodies Map::AllFriends(const Body* self) const {
  return self->Camp() == Character::PlayerCamp ? playerBody : enemyBody;
}

void Map::DeathAllEnemy() {
  // Kills first and clears afterwards, so that entries which the deaths did not remove go too.
  KillForGood(enemyBody);
  enemyWorkSpace.clear();
  enemyBody.clear();
}

void Map::DeathAllHuman() {
  KillForGood(playerBody);
  playerBody.clear();
}

void MainMap::AddHumanBody(Body* body) {
  // A second entry would outlast RemoveHumanBody, which erases just one.
  if (HasHumanBody(body)) return;
  Map::AddHumanBody(body);
  body->OnDestroySelf.add(this, [this, body] {
    if (HasHumanBody(body)) RemoveHumanBody(body);
  });
}

void MainMap::AddEnemyBody(Body* body) {
  Map::AddEnemyBody(body);
  body->mOnDeath.add(this, [this](Body* enemy, bool destroyed) {
    // A passing fall leaves him listed.
    if (destroyed && Lists(enemyBody, enemy)) RemoveEnemyBody(enemy);
  });
}

bool MainMapEx::是否为玩家的主地图活动角色(const Body* body) {
  return MainMap::singleton() && MainMap::singleton()->HasHumanBody(body);
}
