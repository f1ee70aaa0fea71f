/*
 * Keeps the sentries' posts and the loot they bring in. Load takes over the saved record,
 * AddDropItem adds to its dropItems and HarvestDropItem moves them into the player's bag; both
 * save, since the store exists nowhere else. Time away is turned into affinity between the
 * sentries, read from the saved locks on the posts and not from live workers. Whatever touches the
 * loot needs esData, which is null until Load has run.
 */
#include "buildings/halls/watchtower.h"

#include "battle/skill.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_ex.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "notices/pass_tasks.h"
#include "world/units/body.h"
#include "world/work/worker.h"

REFLECT(WatchtowerItemData) { SAVED(dropItems); }
REFLECT(Watchtower) {}

bool Watchtower::Load(BuildingESSaveComponent& record) {
  if (!Keep(esData, record)) return false;
  // Entries whose item no longer exists, or whose count is zero or less, are dropped here, so
  // later code can hand every key to the bag unchecked.
  for (const std::string& name : esData->dropItems.Keys())
    if (!PlayerItemData::HasItemSO(name) || esData->dropItems[name] <= 0) esData->dropItems.Remove(name);
  return true;
}

// ---- the posts ------------------------------------------------------------------------------------------------------

void Watchtower::InitWorkSpace() {
  Spaces posts;
  while (std::ssize(posts) < SelfWorkSpaceCount())
    posts.push_back(std::make_shared<WatchtowerWorkingSpace>(*this, *this));
  SetWorkingSpaces(std::move(posts));
}

bool Watchtower::HasBody(const Body* body) const {
  for (int post = 0; post < SelfWorkSpaceCount(); ++post)
    if (const Worker* sentry = WorkerOf(post); sentry && sentry->body.get() == body) return true;
  return false;
}

bool Watchtower::CanFellBeasts() const {
  // Any target type but all friends counts as a strike. A sentry with a healing main skill still
  // counts if his second skill strikes, but one without a main skill does not, whatever his second
  // is.
  const auto strikes = [](const Skill* skill) { return skill && skill->aiArgs.targetType != 敌人检索::所有友方; };
  return std::ranges::any_of(workingSpaces, [&](const auto& post) {
    const Worker* sentry = post->TryGetWorker();  // without a main skill he never goes to a beast
    return sentry && sentry->MainSkill() && (strikes(sentry->MainSkill()) || strikes(sentry->SecondSkill()));
  });
}

void Watchtower::StartWorkAnim(Worker*) {
  if (!skeletonAnimation()) logDebug("没有建筑动作 {0}", WorkAnimName());
  PlayAnim(WorkAnimName(), true);
}

void Watchtower::ExitWorkAnim(Worker*, Action callback) {
  if (!skeletonAnimation()) logDebug("没有动作 {0}", IdleAnimName());
  PlayIdle();
  RunOnce(callback);
}

bool Watchtower::ApplyOfflineEarnings(double offlineSeconds) {
  // Only minutes count: 180 seconds away give a multiplier of 3, and when the result is 0 nothing
  // is queued or saved.
  if (const int minutes = toInt(offlineSeconds / 60); minutes > 0) {
    const auto spend = [this, minutes] {
      IncreaseAffinityForWorkers(minutes);
      Save();
    };
    // The affinity is not given here but handed to OnceLoaded, because it reads worker records
    // that belong to other managers.
    BuildESManager::singleton()->OnceLoaded({this, spend});
  }
  return BuildEx::ApplyOfflineEarnings(*this, offlineSeconds);
}

// By the record: at a load nobody is at his post yet. Who rests or travels keeps his post, but stands no watch.
void Watchtower::IncreaseAffinityForWorkers(int multiplier) {
  // A holder missing from workerList is skipped, which also covers a post nobody holds.
  std::vector<const CharacterData*> sentries;
  for (const LockWorkSpace& lock : lockWorkData()->lockWorkSpaces) {
    const auto* sentry = BodyManagerES::singleton()->esData().workerList.Find(lock.HolderID());
    if (sentry) sentries.push_back(sentry->get());
  }
  RelationSystem& relations = *RelationSystem::singleton();
  for (size_t i = 0; i < sentries.size(); ++i) {
    // Starting j at i + 1 visits each pair once and pairs nobody with himself: three sentries make
    // three pairs.
    for (size_t j = i + 1; j < sentries.size(); ++j) {
      const CharacterData &a = *sentries[i], &b = *sentries[j];
      if (relations.HasRelationship(a.OnlyID, b.OnlyID, RelationType::前任_藕断丝连)) continue;
      // At a relationship speed of 1, 60 minutes give 60 * 0.05 = 3 points to the pair.
      const float gain = static_cast<float>(multiplier) * 0.05f * RelationSystem::GetRelationshipSpeed(a, b);
      relations.AddAffinity(a.OnlyID, b.OnlyID, gain, false);
    }
  }
  relations.Save();
}

// ---- the loot -------------------------------------------------------------------------------------------------------

void Watchtower::AddDropItem(const ItemSO* item, int count) {
  logDebug("获得凋落物： {0} + {1}", item->Name, count);
  // A kind not yet in store starts from 0, so drops of 3 and then 2 leave 5 under one name. The
  // event comes after the save, so listeners see the new count.
  esData->dropItems.Get(item->Name, [] { return 0; }) += count;
  Save();
  flushDropItem();
}

// Goes kind by kind and asks for room before each. A kind moves with its whole count or stays in
// store, and the first refusal ends the round. The task is reported only if at least one kind has
// left the store.
void Watchtower::HarvestDropItem() {
  const int before = esData->dropItems.Count();
  for (const std::string& name : esData->dropItems.Keys()) {
    if (!BagHasRoom()) break;
    int count = 0;
    esData->dropItems.Remove(name, count);
    PlayerItemData::AddCount(name, count);
  }
  if (esData->dropItems.Count() < before) PassTasks::InvokeTask(TXZTaskType::领取哨阁奖励);
  Save();
}

// True only if there was loot and all of it went. An empty store and a bag that filled up halfway
// both answer false.
bool Watchtower::TryHarvestAll() {
  if (!HasOutput()) return false;
  HarvestDropItem();
  return !HasOutput();
}
