/*
 * Keeps the sect's record and spreads what follows from it. The record is read on waking and again
 * at each entry into "Main", where the missions of the guardian stone are registered once the
 * player stands. Joining, breakthroughs and reputation gains arrive as events, change the record
 * and save it. Bonuses from claimed prosperity rewards are summed into an array whenever the
 * record is read or a reward claimed. A countdown in onFrame refills the two tokens by the time
 * elapsed.
 */
#include "sect/kingdom_manager.h"

#include "core/time/network_time.h"
#include "core/time/update_ex.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "disciples/body_manager.h"
#include "disciples/character_data.h"
#include "engine/world/scenes.h"
#include "sect/sect_guardian_so.h"
#include "story/missions/mission_system.h"
#include "world/map/main_map.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/stroll_nodes.h"
#include "world/work/worker.h"

REFLECT(FanRongDuSingletonSo) { AUTHORED(繁荣度奖励列表); }
REFLECT(SectGuardianSingletonSO) { AUTHORED(levelConfig, 任务列表); }
REFLECT(KingdomManager) { AUTHORED(繁荣度单例数据, 宗门守护石单例数据); }

namespace {

constexpr const char* saveKey = "KingdomManagerData";
constexpr std::string_view 挑战令自动增加Key = "挑战令自动增加", 比武令自动增加Key = "比武令自动增加";
constexpr int breakthroughProsperity = 1000, joinProsperity = 10;
constexpr Vec3 insideTheGate{-1.8f, 1.8f, 0};

// One token for each whole period since the stored time, up to the cap; the rest of a period carries over. In universal
// time: a flight is no time away.
void Refill(std::string_view item, std::string_view key, int periodMinutes, int cap) {
  const Date now = NetworkTime::GetDateTime().toUniversal();
  // Without a stored time the count starts now, and the first call grants nothing.
  const Date counted = PlayerData::ES3Load(key, now).toUniversal();
  // With a period of 40 minutes and 100 minutes gone, 2.5 is cut to 2. The stored time moves on by
  // 80, and 20 minutes count towards the next token.
  const auto periods = static_cast<int64_t>(std::floor((now - counted) / 60 / periodMinutes));
  // Moves on even when the inventory is full: time spent at the cap is not saved up.
  PlayerData::ES3Save(key, counted.plusTicks(periods * periodMinutes * Date::minute));
  // Negative when more are held than the cap. The floor of 0 below then keeps the refill from
  // taking tokens away.
  const int64_t room = int64_t{cap} - PlayerItemData::GetCount(item);
  PlayerItemData::AddCount(item, static_cast<int>(std::max<int64_t>(std::min(periods, room), 0)), true);
}

bool Holds(std::string_view item) { return PlayerItemData::GetCount(item) > 0; }

// Now, and once more when his own save has been applied.
void KeepAtRest(Worker* worker) {
  const auto rest = [worker] { worker->workerAI->relax = true; };
  rest();
  worker->body->OnLoadSaveComponentAfter.add(worker, [worker, rest] { UpdateEx::NextFrameRun(worker, rest); });
}

}  // namespace

void KingdomManager::onWake() {
  ReadRecord();
  // Read before listening, so that the first report is compared with the real count.
  声望Held_ = PlayerItemData::GetCount("声望");
  PlayerItemData::AddListener("声望", this, &KingdomManager::声望数量变化);
  ProsperityBonusOf.add(this, [this](繁荣度奖励类型 type) { return 获得繁荣度奖励数值(type); });
  BodyManager::mOnJoin.add(this, [this] { 添加宗门繁荣度(joinProsperity, true); });
  Stage::mOnBreakthrough.add(this, [this](境界 realm) {
    添加宗门繁荣度(breakthroughProsperity, true);
    // A breakthrough counts for the missions as level 1 of the new realm.
    ActionHandler::TriggerAction(ActionEnum::弟子升级, {realm, 1});
  });
  Stage::mOnUpgrade.add(
      this, [](境界 stageNum, int level) { ActionHandler::TriggerAction(ActionEnum::弟子升级, {stageNum, level}); });
  Scenes::loaded.add(this, &KingdomManager::OnSceneLoaded);
}

void KingdomManager::OnSceneLoaded(const std::string& scene) {
  // A load from the last visit may still be waiting for its player.
  loading_.stop();
  if (scene != "Main") return;
  // Load reads the record from storage again, so changes made with saveNow false have to be
  // written first. At the first entry the record is still the one that onWake read.
  if (std::exchange(entered_, true)) Save();
  time.CountDownOverRightNow();
  loading_ = run(Load());
}

// Not before "Main": until then the clock may still be the device's.
void KingdomManager::onFrame() {
  if (!entered_ || !time.IfCountdownOverThenFlush()) return;
  刷新检测挑战令获取();
  刷新检测比武令获取();
}

void KingdomManager::Save() { PlayerData::ES3SaveAsync(this, saveKey, kingdomMgrData); }

Routine KingdomManager::Load() {
  isLoaded_ = false;
  // Cleared because the missions are registered anew in each visit; keys left over would make
  // 刷新宗门任务监听 skip them.
  archiveMissionActions.Clear();
  ReadRecord();
  const Ref<Player> player = Player::singleton();
  // The pointer is taken once, before the wait, so the Player must exist by the time "Main"
  // reports itself loaded.
  co_await until([player] { return player && player->isPlayerStartEnd(); });
  刷新宗门任务监听();
  co_await nextFrame();
  isLoaded_ = true;
  // Taken out before it is called: what is added during the call waits for the next load.
  OnLoadEndCallback.take()();
}

void KingdomManager::ReadRecord() {
  kingdomMgrData = PlayerData::ES3Load(saveKey, KingdomMangerData{});
  const int highest = static_cast<int>(宗门守护石单例数据->levelConfig.size());
  kingdomMgrData.kingdomLevel = std::clamp(kingdomMgrData.kingdomLevel, 0, highest);
  kingdomMgrData.声望.level = std::max(kingdomMgrData.声望.level, 1);
  // Builds the list anew, testing each index against what has been kept so far. With two rewards
  // in the table, {0, 0, 7} becomes {0}: the second 0 is a duplicate and 7 has no reward.
  // Otherwise a duplicate would add its bonus twice.
  for (int index : std::exchange(kingdomMgrData.已经领取奖励的繁荣度, {}))
    if (RewardAt(index) && !已领取繁荣度奖励(index)) kingdomMgrData.已经领取奖励的繁荣度.push_back(index);
  刷新繁荣度奖励列表();
}

void KingdomManager::BuildComplete(int level) {
  kingdomMgrData.kingdomLevel = level;
  Save();
  // The level is stored by then, so the refresh picks the list of the new one.
  UpdateEx::NextFrameRun(this, [this] {
    刷新宗门任务监听();
    if (auto missions = MissionSystem::singleton()) missions->刷新任务监听();
  });
}

void KingdomManager::刷新宗门任务监听() {
  const int level = kingdomMgrData.kingdomLevel;
  const auto& lists = 宗门守护石单例数据->任务列表;
  // Levels count from 1 and lists from 0. Level 0 has no missions, nor has a level beyond the last
  // list.
  if (level < 1 || level > std::ssize(lists)) return;
  for (const MissionData& mission : lists[static_cast<size_t>(level - 1)].lists) {
    const std::string key = "宗门守护石任务_" + mission.任务名字;
    // Earlier levels keep their entries, and a repeated refresh does not register a mission twice.
    // The key has no level in it, so mission names must differ between levels as well.
    if (!archiveMissionActions.ContainsKey(key))
      archiveMissionActions.Add(key, MissionDataEx::Register(mission, key, level, nullptr));
  }
}

int KingdomManager::王国限制等级() const {
  const auto& rows = 宗门守护石单例数据->levelConfig;
  // At level 0 the limit of the first row applies. The table needs at least one row.
  const int level = std::clamp(kingdomMgrData.kingdomLevel, 1, static_cast<int>(rows.size()));
  return rows[static_cast<size_t>(level - 1)].humanMaxLevel;
}

// The inventory reports a spend with a positive amount as well: only the count tells them apart.
void KingdomManager::声望数量变化(int current, int add) {
  // Holding 50, a spend of 20 reports 30 and 20: not above 50, so no experience, but 30 is now the
  // mark. A later gain to 45 counts its 15.
  if (current <= std::exchange(声望Held_, current)) return;
  kingdomMgrData.声望.AddExp(add);
  Save();
}

void KingdomManager::添加宗门繁荣度(int value, bool saveNow) {
  kingdomMgrData.宗门繁荣度 += value;
  if (saveNow) Save();
  // Told even when the save is put off, so listeners follow the total in memory.
  宗门繁荣度变化(static_cast<float>(kingdomMgrData.宗门繁荣度));
}

int64_t KingdomManager::繁荣度奖励领取所需经验(int index) {
  // Index 0 asks for 30000 * 4 = 120000, index 1 for 40000 * 9 = 360000. The 64-bit first factor
  // keeps the whole product from overflowing an int.
  return (int64_t{index} * 10000 + 30000) * (index + 2) * (index + 2);
}

const 繁荣度奖励* KingdomManager::RewardAt(int index) const {
  const auto& rewards = 繁荣度单例数据->繁荣度奖励列表;
  return index >= 0 && index < std::ssize(rewards) ? &rewards[static_cast<size_t>(index)] : nullptr;
}

bool KingdomManager::已领取繁荣度奖励(int index) const {
  return std::ranges::count(kingdomMgrData.已经领取奖励的繁荣度, index) > 0;
}

bool KingdomManager::可领取繁荣度奖励(int index) const {
  return RewardAt(index) && kingdomMgrData.宗门繁荣度 >= 繁荣度奖励领取所需经验(index) && !已领取繁荣度奖励(index);
}

void KingdomManager::领取繁荣度奖励(int index) {
  const 繁荣度奖励* reward = RewardAt(index);
  if (!reward) return logError("没有这个等级的繁荣度奖励 {0}", index);
  if (已领取繁荣度奖励(index)) return logError("已经领取了这个等级的繁荣度奖励？ {0}", index);
  // The claim is noted inside the grant and written by the direct ES3Save, not the asynchronous
  // one. The lambda holds `index` by reference, so Grant has to run it before returning.
  Rewards::Grant(ItemWithCount{reward->奖励材料, reward->奖励材料数量}, [&] {
    kingdomMgrData.已经领取奖励的繁荣度.push_back(index);
    PlayerData::ES3Save(saveKey, kingdomMgrData);
    刷新繁荣度奖励列表();
  });
}

void KingdomManager::刷新繁荣度奖励列表() {
  // Summed from zero, so it can be repeated at will. Two claimed rewards of one type, 5 and 3,
  // give 8. A type beyond the array's five places makes at() throw.
  繁荣度奖励类型列表 = {};
  for (int index : kingdomMgrData.已经领取奖励的繁荣度)
    if (const 繁荣度奖励* reward = RewardAt(index))
      繁荣度奖励类型列表.at(static_cast<size_t>(reward->奖励类型)) += reward->奖励值;
}

Ref<Body> KingdomManager::创建主角(bool gameFirst) {
  const auto& record = kingdomMgrData.monsterData;
  // Without a master's record nobody is created, and the result is whatever body was there before,
  // perhaps none.
  if (!record) return kingdomBody;
  record->Calculation();
  kingdomBody = BodyManager::CreateBodyFromData(record, false);
  Worker* worker = kingdomBody->object().add<Worker>()->Init(kingdomBody, false);
  if (gameFirst) KeepAtRest(worker);
  worker->AddNode<StrollAINode>(0, MainMap::singleton().get(), false, 0.03f);
  kingdomBody->onStartSetFace = {-1, 1, 0};
  // Needs the Player of the main map, whose gate is the point of reference.
  kingdomBody->object().setPosition(Player::singleton()->GatePosition() + insideTheGate);
  return kingdomBody;
}

std::map<std::string, std::string> KingdomManager::获得宗门信息() const {
  if (!kingdomMgrData.monsterData) throw std::logic_error("the sect has no master yet");
  std::map<std::string, std::string> info{{"宗门名字", kingdomMgrData.kingdomName},
                                          {"宗主皮肤", kingdomMgrData.monsterData->skinData.ToJson()}};
  for (const auto& [key, value] : info) logDebug("{0}:{1}", key, value);
  return info;
}

void KingdomManager::刷新检测挑战令获取() { Refill("挑战令", 挑战令自动增加Key, 40, mostTowerTokens); }

void KingdomManager::刷新检测比武令获取() {
  // The permanent card halves the period: 100 minutes bring 10 tokens instead of 5, as far as the
  // cap allows.
  Refill("比武令", 比武令自动增加Key, Holds("宗门永久卡") ? 10 : 20, MostContestTokens());
}

// A held card counts as 1, however many there are: 10 without cards, 12 with one kind, 14 with
// both.
int KingdomManager::MostContestTokens() { return 10 + 2 * Holds("宗门月卡") + 2 * Holds("宗门永久卡"); }
