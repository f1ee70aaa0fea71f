// BodyManager: from a record to a unit that lives on the map and works.
#include "battle/battle.h"
#include "core/per_game.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/wounds.h"
#include "scenes/loading.h"
#include "world/map/main_map.h"
#include "world/units/body.h"
#include "world/units/body_kinds.h"
#include "world/units/move_agent.h"
#include "world/work/daily_nodes.h"
#include "world/work/stroll_nodes.h"
#include "world/work/worker.h"

REFLECT(BodyManager) {
  EXECUTION_ORDER(-50);
  AUTHORED(mainMap);
}

namespace {

PerGame<BodyManager::Names> workNames;
const BodyManager::Names platforms{"修炼台"};
constexpr int workPriority = 10;  // above training and strolls, below meals

// Throws when no template fits, which happens before CreateBodyFromData has cloned or listed
// anything.
const Body& TemplateOf(const CharacterData& data) {
  const Body* found;
  if (data.IsAnimal())
    found = PrefabManager::enemies[data.BodyName];
  else if (data.IsSpecialHuman())
    found = PrefabManager::specialHumans[data.BodyName];
  else
    found = data.IsWoman() ? BodyManager::womanPrefab() : BodyManager::manPrefab();
  if (!found) throw std::runtime_error("no unit template for " + data.BodyName);
  return *found;
}

Worker* WorkerOf(int64_t onlyID) {
  const Body* body = BodyManager::FindPlayerBody(onlyID);
  return body ? body->get<Worker>().get() : nullptr;
}

// He neither works, eats nor climbs to the gate for the first time, and nobody has given him a post.
bool IsToSpare(const Worker& worker) {
  if (worker.body->isDeath || worker.IsLockBuilding()) return false;
  // Without a node he is spare unless he is walking. With the priorities from AddWorker, training
  // at 5 and strolls at 0 give way, while work at 10 and meals at 20 do not.
  const WorkAINode* doing = worker.workerAI->current.get();
  return doing ? doing->priority < workPriority : worker.body->moveAgent()->movingState != MovingState::移动中;
}

Worker* AddWorker(Body& body, Map* map) {
  Worker* worker = body.object().add<Worker>()->Init(&body, true);
  worker->AddNode<EatNode>(20, map);
  worker->AddNode<DefaultBuildingWorkAINode>(workPriority, BodyManager::defaultWorkAICanWorkBuildNames(), map, 0.3f);
  worker->AddNode<DefaultBuildingWorkAINode>(5, platforms, map, 0.3f);
  worker->AddNode<StrollAINode>(0, map, false, 0.03f);
  worker->AddNode<EnterWatchtowerAINode>(0, map);
  return worker;
}

}  // namespace

// Collected on first use, factories before abandoned buildings, and looked up again as long as the
// list is empty.
const BodyManager::Names& BodyManager::defaultWorkAICanWorkBuildNames() {
  if (workNames->empty())
    for (BuildType type : {BuildType::Factory, BuildType::AbandonedBuilding})
      std::ranges::copy(PrefabManager::buildWithTypeDicCache(type), std::back_inserter(*workNames));
  return *workNames;
}

Body* BodyManager::manPrefab() { return PrefabManager::manPrefab<Body>(); }
Body* BodyManager::womanPrefab() { return PrefabManager::womanPrefab<Body>(); }

void BodyManager::onWake() {
  if (!mainMap) mainMap = findInScene<MainMap>();
  CharacterEx::LockedBuildingOf.add(this, [](int64_t onlyID) { return LockedBuildingOf(onlyID); });
  Loading::leaving.add(this, &BodyManager::FillWaitingSlots);
}

// The time away counts for whoever is recorded with a slot, and what was ordered last has nobody yet. Strollers would
// have come within seconds. Who trains goes when nobody else is free, and his seat goes on counting for him.
void BodyManager::FillWaitingSlots() {
  // `trainees` chooses between those who hold a building space and those who do not. IsToSpare has
  // already ruled out work of priority 10 and above, so with AddWorker's nodes a space held here
  // is a training platform.
  const auto fill = [this](const Names& where, bool trainees) {
    for (const Ref<Body>& body : activeBody[0].ValueList()) {
      Worker* worker = body ? body->get<Worker>().get() : nullptr;
      if (!worker || !IsToSpare(*worker) || bool(worker->workerAI->workingBuildingSpace) != trainees) continue;
      // The final `true` passes over buildings whose recorded holder still has a unit that may
      // come.
      const auto* slot = DefaultBuildingWorkAINode::FindBuildingWorkSpace(where, nullptr, worker, true);
      if (slot) worker->DispatchWork(slot->fromBuild, slot->Index(), LockWorkSpaceType::临时工作);
    }
  };
  fill(defaultWorkAICanWorkBuildNames(), false);
  fill(defaultWorkAICanWorkBuildNames(), true);
  fill(platforms, false);
}

std::string BodyManager::LockedBuildingOf(int64_t onlyID) {
  const Worker* worker = WorkerOf(onlyID);
  return worker && worker->IsLockBuilding() ? worker->workerAI->lockBuilding->buildName() : "";
}

// Player units are those listed under camp 0. Gives null without a manager, for an unknown ID and
// for an entry whose unit is gone.
Body* BodyManager::FindPlayerBody(int64_t onlyID) {
  const Ref<Body>* found = singleton() ? singleton()->activeBody[0].Find(onlyID) : nullptr;
  return found ? found->get() : nullptr;
}

// The unit enters the list only after SetData has succeeded, so a failure leaves no half-made unit
// there. Without a manager, or with addInActiveBodyList off, it is neither listed nor checked for
// a double.
Body* BodyManager::CreateBodyFromData(const Record& data, bool addInActiveBodyList) {
  BodyManager* manager = singleton().get();
  Units* units = manager && addInActiveBodyList ? &manager->activeBody.at(static_cast<size_t>(data->camp)) : nullptr;
  // An entry whose unit is gone does not count as a double; Set below takes its place.
  if (const Ref<Body>* known = units ? units->Find(data->OnlyID) : nullptr; known && *known)
    throw std::runtime_error(format("{0} {1} has a unit already", data->BodyName, data->OnlyID));

  Body* body = clone(TemplateOf(*data), manager ? &manager->object() : nullptr);
  try {
    body->SetData(data);
  } catch (...) {
    body->object().destroy();
    throw;
  }
  if (units) units->Set(data->OnlyID, body);
  if (manager) body->moveAgent()->map = manager->mainMap;
  return body;
}

Body* BodyManager::CreatePlayerBodyFromData(const Record& data, Map* map, OnLoaded OnLoadSaveComponentAfter) {
  Body* body = nullptr;
  try {
    // Only a unit for the main map is listed here, and FindPlayerBody searches nothing but that
    // list.
    body = CreateBodyFromData(data, map == mainMap.get());
    AddWorker(*body, map);
    mainMap->AddHumanBody(body);
    OnChangePlayerCountAction();  // its listeners look for him on the map
    if (OnLoadSaveComponentAfter) WhenLoaded(body, std::move(OnLoadSaveComponentAfter));
    return body;
  } catch (...) {
    // Whatever throws above ends here, the callback included if it runs at once: the unit is taken
    // away again and the caller gets null. `body` is still null when the creation itself failed.
    logException(data->BodyName);
    if (body) RemoveBody(body);
    return nullptr;
  }
}

void BodyManager::WhenLoaded(Body* body, OnLoaded callback) {
  // Calls back at once if loading is over. Otherwise the listener relies on the flag still being
  // unset while the first load raises the event.
  if (body->isLoadSaveComponentEnd()) return callback(body, body->get<Worker>());
  body->OnLoadSaveComponentAfter.add(body, [body, callback] {
    if (!body->isLoadSaveComponentEnd()) callback(body, body->get<Worker>());  // the first load only
  });
}

Body* BodyManager::GetPlayerHumanBody(const Record& data, bool saveNow) {
  mOnJoin();
  // Asked before the record is added, so that the answer does not include the newcomer.
  const bool full = BodyManagerES::singleton()->IsFullBodyCount();
  BodyManagerES::singleton()->AddCharacterData(data, full ? BodyList::Outside : BodyList::Worker, saveNow);
  if (full) PlayerData::SavePrefabsBool(waitsUntold, true);
  // Null does not mean that he was turned away: his record has been added by now, only no unit
  // stands for it.
  if (full || !singleton()) return nullptr;

  Body* body = singleton()->CreatePlayerBodyFromData(data, singleton()->mainMap.get());
  if (!body) return nullptr;
  body->battle()->SetActive(false);
  body->LoadOnStart();
  return body;
}

void BodyManager::RemoveBody(Body* body) {
  Units& units = activeBody.at(static_cast<size_t>(body->Camp()));
  // The body may never have been listed, or its ID may belong to another unit, so only an entry
  // that points to this very body is removed.
  if (const Ref<Body>* known = units.Find(body->OnlyID()); known && *known == body) units.Remove(body->OnlyID());
  // His record lives on without what fights and work gave him.
  KeepWounds(*body->characterData(), [body] { body->DestroySelf(false); });
  // Told after the entry is gone, so listeners no longer find him in the list.
  OnChangePlayerCountAction();
}
