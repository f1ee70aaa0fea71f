// EnemyManager: the beasts that break into the dangerous land.
#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/enemy_manager.h"
#include "buildings/land/enemy_stroll_node.h"
#include "buildings/land/game_block.h"
#include "core/other_tool.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "notices/action_handler.h"
#include "notices/pass_tasks.h"
#include "sect/kingdom_manager.h"
#include "world/map/map.h"
#include "world/units/body_kinds.h"
#include "world/work/guard_nodes.h"
#include "world/work/worker.h"

// The timer and the records are saved, while the map, the limit and the switch are authored.
// Bodies belong to neither: Load makes them again from the records.
REFLECT(EnemyManagerData) { SAVED(timer, createEnemyInterval, enemyList); }
REFLECT(EnemyManager) { AUTHORED(map, enemyMaxCount, createEnemy); }

// Draws by weight among the kinds that the kingdom's limit admits: with a limit of 3, a kind
// asking for 3 takes part and one asking for 4 does not. Both lists grow together, so the drawn
// index fits either. The answer is null when no kind qualifies.
EnemyManager::Record EnemyManager::CreateRandomCharacterData() {
  const auto limit = static_cast<境界>(KingdomManager::singleton()->王国限制等级());
  std::vector<const Animal*> candidates;
  std::vector<float> weights;
  for (const Animal* kind : PrefabManager::enemies) {
    const IntrudeData& intrusion = kind->character()->intrudeData;
    if (intrusion.playerkingdomLevel > static_cast<int>(limit) || intrusion.probabilityWeight <= 0) continue;
    candidates.push_back(kind);
    weights.push_back(intrusion.probabilityWeight);
  }
  if (candidates.empty()) return nullptr;
  const Animal& drawn = *candidates.at(static_cast<size_t>(OtherTool::UnevenRandom(weights)));
  return CreateRandomCharacterData(drawn, limit, 1, Random灵根Type());
}

void EnemyManager::CreateRandomCharacterData(std::string_view animalName, 境界 stageNum, int level) {
  const Animal* kind = PrefabManager::enemies[animalName];
  if (!kind) return logError("没有妖兽：{0}", animalName);
  LetIn(CreateRandomCharacterData(*kind, stageNum, level, Random灵根Type()));
}

// Null in, null out, so the result of an empty draw may be handed over directly.
Body* EnemyManager::LetIn(const Record& record) {
  if (!record) return nullptr;
  Body* body = CreateEnemyFromData(record, map);
  data().enemyList.Set(record->OnlyID, record);
  Save();
  return body;
}

// Shared by LetIn and Load, so it leaves enemyList alone: for Load the record is already there.
Body* EnemyManager::CreateEnemyFromData(const Record& characterData, Map* map) {
  Body* body = BodyManager::CreateBodyFromData(characterData, map != nullptr);
  body->NeverSave();
  body->object().setParent(&object());
  body->object().setPosition(GameBlockManager::singleton()->CurrentDangerousArea()->GetRandomCentorWorldPos());
  map->AddEnemyBody(body);
  body->battle()->SetActive(true);

  Worker* worker = body->object().add<Worker>()->Init(body, true);
  worker->AddNode<EnemyDefenseAINode>(10, map);
  worker->AddNode<EnemyStrollAINode>(0, map, true, 0.03f);

  body->uOnDeath.add(this, &EnemyManager::CountKill);
  characterData->stage.Calculation();
  characterData->Calculation();
  return body;
}

// Whole at the blow: the player may leave while it falls.
void EnemyManager::CountKill(Body* intruder) {
  BodyManager::singleton()->activeBody[Character::EnemyCamp].Remove(intruder->OnlyID());
  // Saves only when a record was really removed; the task and the action below are told of the
  // kill either way.
  if (data().enemyList.Remove(intruder->OnlyID())) Save();
  PassTasks::InvokeTask(TXZTaskType::击败野外妖兽);
  ActionHandler::TriggerAction(ActionEnum::击败妖兽, {intruder->bodyName()});
}

void EnemyManager::CreateEnemy(int createCount) { run(Wave(createCount)); }

Routine EnemyManager::Wave(int count) {
  // One draw per frame, with the room checked before each. A draw that yields nobody still uses up
  // its turn.
  for (; count > 0 && HasRoom(); --count) {
    LetIn(CreateRandomCharacterData());
    co_await nextFrame();
  }
}

void EnemyManager::DeathAllEnemy() { map->DeathAllEnemy(); }

bool EnemyManager::Load(EnemyManagerData& record) {
  // Keys() hands out a copy, so records can be removed during the walk.
  for (int64_t id : record.enemyList.Keys()) {
    const Record intruder = record.enemyList[id];
    if (!intruder || !PrefabManager::enemies.ContainsKey(intruder->BodyName)) {  // its kind has left the game
      record.enemyList.Remove(id);
      continue;
    }
    intruder->Calculation();
    CreateEnemyFromData(intruder, map);
  }
  return true;
}

void EnemyManager::onFrame() {
  SavedBehaviour::onFrame();
  const Ref<KingdomManager> sect = KingdomManager::singleton();
  if (!isLoadSaveComponentEnd() || !sect->isLoaded()) return;
  // Time gathers even while there is no room or createEnemy is off, so an intruder may come as
  // soon as both allow it.
  data().timer += Time::delta();
  if (!createEnemy || sect->kingdomMgrData.kingdomLevel < 1 || !HasRoom() || data().timer < data().createEnemyInterval)
    return;

  // Subtracting keeps the remainder: with an interval of 60, a timer of 60.5 goes on from 0.5. An
  // empty draw costs an interval too.
  data().timer -= data().createEnemyInterval;
  Body* intruder = LetIn(CreateRandomCharacterData());
  if (!intruder) return;
  // Only intruders let in by the timer carry this: if the map holds no enemy once one of them dies
  // for good, a whole wave follows.
  intruder->mOnDeath.add(this, [this](Body*, bool forGood) {
    if (forGood && map->enemyBody.empty()) CreateEnemy(enemyMaxCount);
  });
}
