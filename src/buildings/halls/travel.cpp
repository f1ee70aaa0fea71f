/*
 * Draws commissions, runs their clocks and pays the squads that return. A slot goes from wait to
 * start to complete, and is then refilled. Advance alone adds time and completes a commission; it
 * is fed by the hook before each save, by time away and by speed-ups, so between saves the clocks
 * lag behind. The building only shows a bubble when a squad is back.
 */
#include "buildings/halls/travel.h"

#include "battle/fight/team.h"
#include "buildings/halls/task_bubble.h"
#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_daily_system.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "notices/action_handler.h"
#include "notices/reward_notice.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "world/player.h"

REFLECT(TravelESData) { SAVED(jobs, unlock3Travel); }
REFLECT(TravelSystem) {}
REFLECT(TravelDoor) { AUTHORED(任务完成气泡icon, taskBubbleHeight); }

namespace {

constexpr size_t commissionCount = 3;

// Both ends can be drawn: next leaves out its upper end, hence the 1.
int Within(IntVec2 range, Random& random) { return random.next(range.x, range.y + 1); }

旅行委托级别 DrawGrade() {
  const auto& table = GameConfig::gameConfigSo().宗门守护石对应等级的不同级别委托的权重概率分布;
  const int realmCap = KingdomManager::singleton()->王国限制等级();
  // Row 2 serves when no key lies below the cap. Otherwise the last such row met in the loop wins,
  // so the outcome depends on the order in which the table is walked.
  const BList<float>* weights = &table[2];
  for (const auto [key, row] : table)
    if (key < realmCap) weights = &row;
  return static_cast<旅行委托级别>(OtherTool::RandomSequence(weights->value) + 1);
}

// The first bonus is a fraction and the second is in per cent, hence the division. They are added
// up before they shorten the time, not applied one after the other.
float TimeFactor() {
  return 1 - SectBasilicaSystem::singleton()->委托时间缩短 -
         KingdomManager::singleton()->获得繁荣度奖励数值(繁荣度奖励类型::委托速度) / 100;
}

void Advance(TravelJob& job, float seconds) {
  if (job.process != TravelJobProcess::start) return;
  job.timeRight += seconds;
  if (job.IsComplete()) job.process = TravelJobProcess::complete;
}

// Mended, not replaced: its squad would never come home.
void Mend(TravelJob& job) {
  // The squad tells which state was lost. With disciples in it the commission is under way again,
  // and the next Advance completes it if its time is up; without any it is on offer again.
  if (nameOf(job.process).empty()) job.process = job.bodyIDs.empty() ? TravelJobProcess::wait : TravelJobProcess::start;
  job.级别 = std::clamp(job.级别, 旅行委托级别::黄级, 旅行委托级别::天级);
  job.推荐灵根 = std::clamp(job.推荐灵根, 灵根Type::金, 灵根Type::土);
  job.推荐境界 = std::clamp(job.推荐境界, 境界::炼气期, 境界::大罗金仙);
  // Written as a negation so that a value that is not a number also becomes 0.
  if (!(job.timeRight >= 0)) job.timeRight = 0;
  std::erase_if(job.物品奖励, [](const auto& item) { return !PlayerItemData::HasItemSO(item.itemName); });
}

bool IsBigSuccess(const TravelJob& job) {
  // Enough points make it certain, and testing that first keeps a need of 0 out of the division.
  // Below that the share is the chance: 30 points of 120 give 25 per cent.
  return job.大成功概率点数 >= job.大成功所需点数 ||
         OtherTool::RandomSuccess(static_cast<float>(job.大成功概率点数) / static_cast<float>(job.大成功所需点数),
                                  sharedRandom());
}

}  // namespace

// ---- one commission -------------------------------------------------------------------------------------------------

int TravelJob::角色如果入队则提供大成功概率点数(const CharacterData& disciple) const {
  const 境界 realm = disciple.stage.stageNum;
  // The two matches multiply. A disciple whose realm has the value 3 brings 3 points, 6 with the
  // right root, 30 with the right realm and 60 with both.
  return static_cast<int>(realm) * (disciple.灵根 == 推荐灵根 ? 2 : 1) * (realm == 推荐境界 ? 10 : 1);
}

IntVec2 TravelESDataEx::境界对应时间(境界 realm) {
  if (realm == 境界::大罗金仙) return {20, 24};
  // A realm with the value 3 takes 5 to 6 half-hours; only the highest has a range of its own.
  const int longest = 2 * static_cast<int>(realm);
  return {longest - 1, longest};
}

std::shared_ptr<TravelJob> TravelESDataEx::RandomJob(Random& random) {
  const GameConfigSO& config = GameConfig::gameConfigSo();
  auto job = std::make_shared<TravelJob>();
  // Drawn first, because the realm, the points, the size of the squad and the items all come from
  // the row of this grade.
  job->级别 = DrawGrade();
  const GameConfigSO::TravelLevelRandomData& grade = config.randomConfigDict[job->级别];
  job->推荐灵根 = static_cast<灵根Type>(random.next(5));
  job->推荐境界 = static_cast<境界>(
      Within({static_cast<int>(grade.推荐境界最小值), static_cast<int>(grade.推荐境界最大值)}, random));
  job->大成功所需点数 = grade.大成功所需点数;
  const int halfHours = job->needTimeHalfHour = Within(境界对应时间(job->推荐境界), random);
  job->needTime = std::round(static_cast<float>(halfHours * 1800) * TimeFactor());  // or it may read 32分60秒
  job->needMinBody = Within(grade.needMinBody, random);
  job->name = OtherTool::RandomPick(config.travelNames);

  // Pay follows the half-hours as drawn, not needTime, so bonuses that shorten the journey do not
  // lower it. The grade multiplies the other two rewards but not this one: 6 half-hours at a grade
  // of 2 give 6 times the rate here and 12 times theirs.
  job->声望点数奖励 = halfHours * config.委托每半小时奖励声望;
  job->修为点数奖励 = halfHours * config.委托每半小时奖励修为 * static_cast<int>(job->级别);
  job->灵石奖励 = halfHours * config.委托每半小时奖励灵石 * static_cast<int>(job->级别);
  for (const auto& award : OtherTool::RandomPick(grade.awardList, random, 4))
    job->物品奖励.push_back({award.ItemSo->Name, Within(award.randomMinMax, random)});
  return job;
}

// ---- the record and its clocks --------------------------------------------------------------------------------------

std::shared_ptr<TravelESData> TravelSystem::FirstCreate() {
  // Whoever travels for a record that was lost would never come home.
  Player::mOnLoadEnd.add(this, [] {
    for (int64_t disciple : BodyManagerES::singleton()->esData().travelList.Keys())
      Player::singleton()->SetTravelBodyToActiveOrRelax(disciple, true);
  });
  auto record = std::make_shared<TravelESData>();
  while (record->jobs.size() < commissionCount) record->jobs.push_back(TravelESDataEx::RandomJob(sharedRandom()));
  return record;
}

// Slots beyond the third are dropped and empty ones get a new commission. Those that exist are
// kept and mended, whatever their state.
bool TravelSystem::Load(TravelESData& record) {
  esData = &record;
  record.jobs.resize(commissionCount);
  for (auto& job : record.jobs) {
    if (!job) job = TravelESDataEx::RandomJob(sharedRandom());
    Mend(*job);
  }
  return true;
}

void TravelSystem::Save() {
  RunSaveBeforeButNotSave();  // a save forgets the gathered seconds
  SavedBehaviour::Save();
}

// Runs before each save through OnSaveBefore, which can come before the record is loaded.
void TravelSystem::SaveUpdate(float seconds) {
  if (!esData) return;
  for (const auto& job : esData->jobs) Advance(*job, seconds);
}

bool TravelSystem::ApplyOfflineEarnings(double offlineSeconds) {
  SaveUpdate(static_cast<float>(offlineSeconds));
  return true;
}

// Does nothing to a commission that is waiting or complete. The seconds gathered so far are not
// lost: Save adds them after these.
void TravelSystem::SpeedUp(TravelJob& job, float seconds) {
  Advance(job, seconds);
  Save();
}

// ---- what the player does -------------------------------------------------------------------------------------------

void TravelSystem::TravelStart(TravelJob& job) {
  RunSaveBeforeButNotSave();  // those seconds passed before it began
  job.process = TravelJobProcess::start;
  Save();
}

void TravelSystem::TravelCompleteAndGetReward(const TravelJob& job) {
  // Compared by address, so `job` must be the object in the slot. Once it has been replaced it is
  // not found, and neither pay nor prosperity is given again.
  const auto slot = std::ranges::find(esData->jobs, &job, [](const auto& each) { return each.get(); });
  if (slot == esData->jobs.end()) return;
  const std::shared_ptr<TravelJob> kept = *slot;  // `job` is read on after its slot has a new one

  KingdomManager::singleton()->添加宗门繁荣度(100, true);
  ActionHandler::TriggerAction(ActionEnum::委托);
  for (int64_t id : job.bodyIDs)  // the roster may have been lost meanwhile
    if (BodyManagerES::singleton()->IsTravelBody(id)) Player::singleton()->SetTravelBodyToActiveOrRelax(id, true);

  const bool big = IsBigSuccess(job);
  // Times doubles only what stands before it in the chain: 30 reputation becomes 60 after a big
  // success.
  const ItemList pay = ItemList{{"声望", job.声望点数奖励}, {"灵石", job.灵石奖励}}
                           .Add(job.物品奖励)
                           .Times(big ? 2 : 1)
                           .Add("修为", job.修为点数奖励);  // each learns the same, however well it went
  Rewards::Grant(pay, [&] {
    *slot = TravelESDataEx::RandomJob(sharedRandom());
    Save();
  });
  Team{.bodysOnlyID = job.bodyIDs}.ShareVictory(job.修为点数奖励);
  OnRewardGranted(big ? "委托大成功" : "委托成功", pay);
}

// An index outside the slots throws here, which is why FlushJob can use the unchecked access after
// asking.
bool TravelSystem::IsWaiting(int i) const {
  return esData->jobs.at(static_cast<size_t>(i))->process == TravelJobProcess::wait;
}

// Both conditions are tested before the use is counted, so a refused reroll costs nothing.
bool TravelSystem::TryReroll(int i) {
  if (!IsWaiting(i) || !CanGetAward(i)) return false;
  UseDailyTime(i);
  FlushJob(i);
  return true;
}

void TravelSystem::FlushJob(int i) {
  if (!IsWaiting(i)) return;
  esData->jobs[static_cast<size_t>(i)] = TravelESDataEx::RandomJob(sharedRandom());
  Save();
}

// The index is part of the key, so each slot has three rerolls of its own.
DailyTime& TravelSystem::GetFlushDailyTime(int i) {
  return PlayerDailySystem::GetEveryDayTime(format("TravelSystemJobIndex{0}FlushCount", i), 3);
}
bool TravelSystem::CanGetAward(int i) { return PlayerDailySystem::CanGetAward(GetFlushDailyTime(i)); }
void TravelSystem::UseDailyTime(int i) { PlayerDailySystem::GetAward(GetFlushDailyTime(i)); }

// ---- the building ---------------------------------------------------------------------------------------------------

void TravelDoor::onFrame() {
  LevelledBuilding::onFrame();
  const auto travel = TravelSystem::singleton();
  if (!isPlaced() || !cd.IfCountdownOverThenFlush() || !travel || !travel->esData) return;
  const auto isBack = [](const auto& job) { return job->process == TravelJobProcess::complete; };
  ShowTaskBubble(*this, std::ranges::any_of(travel->esData->jobs, isBack), 任务完成气泡icon, taskBubbleHeight);
}
