/*
 * Stages a trial fight from an authored asset. BattleTestSO turns its fields into records for the
 * disciple and the lesser enemies; BattleTestManager adds the boss, makes bodies from the records,
 * places them at the spawn points and begins the fight. On start it first waits until the prefabs
 * are loaded, and chains the enemies once they stand. The records are drawn anew whenever a battle
 * is created, so a repeated fight may bring another disciple.
 */
#include "devtools/trial_fight.h"

#include <cfloat>
#include <climits>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/battle_ai.h"
#include "battle/fight/battle_map.h"
#include "battle/fight/enemy_manager.h"
#include "battle/fight/fighters.h"
#include "battle/skill.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/traits.h"
#include "engine/physics/rigid_body.h"
#include "modes/training/skill_training_quest_system.h"
#include "scenes/launcher.h"
#include "ui/battle/team_battle_canvas.h"
#include "world/map/camera_manager.h"
#include "world/units/body_kinds.h"

REFLECT(BattleTestSO) {
  AUTHORED(level, 创建Boss, bossName, otherEnemyName, otherEnemyCount, 随机角色的资质, 资质, 随机角色的性格, 性格,
           角色技能, 冷却, Boss与玩家血量各加1万);
}
REFLECT(BattleTestManager) {
  AUTHORED(battleTestSo, skillTrainingSingletonSo);
  METHODS(CreateBossBattleAgain, BackMainMap);
}

namespace {

using Names = std::vector<std::string>;

// The asset is edited by hand, so a slip of the pen says which name it was.
template <class T>
const T& Named(const TemplateTable<T>& table, const std::string& name) {
  const T* found = table[name];
  if (!found) throw std::invalid_argument("BattleTestSO: there is no " + name);
  return *found;
}

template <class T>
Names Draw(const TemplateTable<T>& traits, Random& random, size_t count) {
  Names pool, drawn;
  // Traits that may not be drawn stay out of the pool.
  for (const T* trait : traits)
    if (trait->能否被抽取()) pool.push_back(trait->object().name);
  // A drawn name leaves the pool, so none comes twice. If the pool runs out first the result is
  // shorter: three names for a count of four give three.
  while (drawn.size() < count && !pool.empty()) {
    const auto at = pool.begin() + random.next(static_cast<int>(pool.size()));
    drawn.push_back(*at);
    pool.erase(at);
  }
  return drawn;
}

角色品质 QualityOf(const Names& personalities, const Names& talents) {
  // The quality follows from the sum over both lists, so authored traits and drawn ones are rated
  // in the same way.
  int score = 0;
  for (const std::string& name : personalities) score += Named(PrefabManager::personalities, name).Quality();
  for (const std::string& name : talents) score += Named(PrefabManager::talents, name).Quality();
  return BodyManager::QualityOfScore(score);
}

std::shared_ptr<CharacterData> Beast(const std::string& name, 境界 realm, int level) {
  return EnemyManager::CreateRandomCharacterData(Named(PrefabManager::enemies, name), realm, level,
                                                 EnemyManager::Random灵根Type());
}

void Stand(Body& body, const std::vector<Ref<Object>>& points, size_t index) {
  // With more bodies than points it starts over: of three points, index 4 gets the second. There
  // must be at least one point.
  body.object().setPosition(points.at(index % points.size())->position());
}

void Rouse(const Ref<BattleAI>& ai) {
  // The listeners hold a Ref, and the one it names may be gone by the time they are called.
  if (ai) ai->relaxTime = 0;
}

}  // namespace

// ---- the records --------------------------------------------------------------------------------------------------

CharacterRecords BattleTestSO::GetOtherEnemyDatas() const {
  CharacterRecords records;
  // Without a boss one more is made to fill his place: a count of 2 gives three enemies.
  for (int i = 0; i < otherEnemyCount + (创建Boss ? 0 : 1); ++i)
    records.push_back(Beast(otherEnemyName, static_cast<境界>(level), 1));
  return records;
}

CharacterRecords BattleTestSO::GetPlayerDatas() const {
  Random random(static_cast<uint64_t>(randomInt(0, INT_MAX)));
  const auto record = CreateBodyCharacterData(random, BodyManager::ManOrWoman(random));
  for (PropertyType type : {PropertyType::攻击, PropertyType::防御, PropertyType::神识})
    record->SetPropertyBaseValue(type, 20);
  // Slot 0 is cleared before the authored skills go in, so that an empty first name does not leave
  // the created skill there.
  record->RemoveSkillData(0);
  for (int slot = 0; const std::string& name : 角色技能) {
    // An empty name is skipped but still uses up its slot: with an empty first name, the second
    // goes to slot 1.
    if (!name.empty()) record->ReplaceSkillData(slot, std::make_shared<SkillData>(SkillData{name, 1}));
    ++slot;
  }
  return {record};
}

std::shared_ptr<CharacterData> BattleTestSO::CreateBodyCharacterData(Random& random, BodyType bodyType) const {
  // Two personalities and four talents when drawn; otherwise the authored lists, whatever their
  // length.
  const Names personalities = 随机角色的性格 ? Draw(PrefabManager::personalities, random, 2) : 性格;
  const Names talents = 随机角色的资质 ? Draw(PrefabManager::talents, random, 4) : 资质;
  return BodyManager::CreateBodyCharacterData(random, bodyType, {}, QualityOf(personalities, talents), personalities,
                                              talents, 0);
}

void BattleTestManager::GetBattleData(CharacterRecords& playerBodies, CharacterRecords& enemyBodies) {
  enemyBodies.clear();
  if (battleTestSo->创建Boss) {
    // The boss takes realm and level from the training table, while the other enemies use the
    // asset's own level.
    const 阶段配表& row = skillTrainingSingletonSo->Level(level());
    enemyBodies.push_back(Beast(bossName(), row.boss境界, row.bossLevel));
  }
  // Appended after the boss, so that he keeps index 0, which CreateEnemy treats as the boss.
  std::ranges::move(battleTestSo->GetOtherEnemyDatas(), std::back_inserter(enemyBodies));
  playerBodies = battleTestSo->GetPlayerDatas();
  // Sorted before the bodies are made, because the index decides the spawn point.
  Fighters::SortByReach(playerBodies);
}

// ---- setting up ---------------------------------------------------------------------------------------------------

BattleTestManager::BattleTestManager() {
  rules = {.hud = BattleHudType::BattleTestMap, .bossBar = true, .waitsForTheFalling = false, .endsOnBoss = true};
}

void BattleTestManager::onStart() { run(InitializeBossBattle()); }

Routine BattleTestManager::InitializeBossBattle() {
  while (!Launcher::loadAllPrefabEnd) co_await nextFrame();
  CreateBossBattle();
  ChainEnemies();
}

// All but the last stand by until they are hit, or the one before them dies.
void BattleTestManager::ChainEnemies() {
  // Written as i + 1 < size because size - 1 would wrap around for an empty list. Of three enemies
  // the last fights at once; the first two wait, a hit rouses the one who is hit, and the death of
  // the first rouses the second.
  for (size_t i = 0; i + 1 < map->enemyBody.size(); ++i) {
    Body& enemy = *map->enemyBody[i];
    const Ref<BattleAI> own = enemy.get<BattleAI>(), next = map->enemyBody[i + 1]->get<BattleAI>();
    // A rest that does not run out by itself; Rouse ends it by setting it to 0.
    own->relaxTime = FLT_MAX;
    enemy.character()->mOnGetDamage.add(this, [own](AttackDamageMessage&, Body*) { Rouse(own); });
    enemy.uOnDeath.add(this, [next](Body*) { Rouse(next); });
  }
}

void BattleTestManager::CreateBossBattle() {
  object().setActive(true);
  GetBattleData(_playerBodies, _enemyBodies);
  // Forgets the boss of the battle before; CreateEnemy sets the new one at index 0.
  boss = nullptr;
  for (int i = 0; i < std::ssize(_enemyBodies); ++i) CreateEnemy(i);
  for (size_t i = 0; i < _playerBodies.size(); ++i) CreatePlayer(i);
  // Both adjustments go through the bodies on the map, so they come after the bodies are made, and
  // before the fight begins.
  无冷却(battleTestSo->冷却);
  if (battleTestSo->Boss与玩家血量各加1万) Boss与玩家血量各加1万();
  Begin();
  killTweens(CameraManager::singleton()->cameraFollowPoint);  // no pan: it stays with the disciple
}

Body* BattleTestManager::CreateBody(const std::shared_ptr<CharacterData>& data, bool isEnemy) {
  // Growth and camp go into the record before the body is made from it.
  if (isEnemy) Fighters::Grow(*data);
  data->camp = static_cast<int>(isEnemy ? Side::Enemy : Side::Player);
  return Fighters::CreateBody(data, map, &object());
}

void BattleTestManager::CreateEnemy(int index) {
  const auto at = static_cast<size_t>(index);
  Body* enemy = CreateBody(_enemyBodies.at(at), true);
  map->AddEnemyBody(enemy);
  // The first enemy counts as the boss even when the asset asks for none, and his greater mass
  // makes him harder to push.
  if (index == 0) {
    boss = enemy;
    enemy->get<RigidBody>()->mass = 200;
  }
  enemy->onStartSetFace = {-1, -1};
  Stand(*enemy, rightBodySpawnPoints, at);
}

void BattleTestManager::CreatePlayer(size_t index) {
  Body* player = CreateBody(_playerBodies[index], false);
  map->AddHumanBody(player);
  Stand(*player, leftBodySpawnPoints, index);
}

void BattleTestManager::无冷却(float value) {
  // The value is a factor on the skill's own interval: 0 leaves no wait, 0.5 halves it, 1 keeps
  // it.
  for (const Ref<Body>& player : map->playerBody)
    for (Skill* skill : {player->MainSkill(), player->SecondSkill()})
      if (skill) skill->cd.interval = skill->atkInterval * value;
}

void BattleTestManager::Boss与玩家血量各加1万() {
  // Health of 500 becomes 10500.
  const auto fortify = [](Body& body) { body.character()->SetHealth(body.characterData()->Health + 10000); };
  for (const Ref<Body>& player : map->playerBody) fortify(*player);
  // The first enemy gets the extra health only if he is of a boss kind; a common beast in that
  // place does not.
  if (!map->enemyBody.empty() && map->enemyBody.front()->IsAnyTypeBoss()) fortify(*map->enemyBody.front());
}

// ---- the fight and after ------------------------------------------------------------------------------------------

void BattleTestManager::onFrame() {
  if (isBattle) FollowPlayer();
  Arena::onFrame();
}

void BattleTestManager::FollowPlayer() {
  // Follows the first one who still stands. When all are down the camera point stays where it was.
  for (const Ref<Body>& player : map->playerBody)
    if (player && !player->battle()->IsDown())
      return CameraManager::singleton()->cameraFollowPoint->setPosition(player->object().position());
}

void BattleTestManager::Settle(End end) {
  // Flares the boss up in the colour of his 灵根, if the fight ended in defeat and he is still
  // there.
  if (end == End::Defeat && boss)
    Fighters::Flare(*boss, PrefabManager::spriteDict().GetColor(boss->characterData()->灵根), 2, true);
}

// Both buttons may come in the middle of the slow motion.
void BattleTestManager::CreateBossBattleAgain() {
  // The old battle is cleared first, as the new one fills the same map and lists.
  ClearBattle();
  Time::setScale(1);
  CreateBossBattle();
}

void BattleTestManager::BackMainMap() {
  Arena::BackMainMap();
  Time::setScale(1);
}
