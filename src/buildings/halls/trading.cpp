/*
 * Keeps four orders, ages those that cool down, and pays for those that are filled. Seconds from
 * frames, from time away and from speed-ups all go through CoolDown, which alone turns a cooling
 * order ready. A rejected order is replaced by one that must cool down first, a paid one by one
 * that is ready at once. The building shares the record through esData: it lights its bubble from
 * the orders and replaces all four when a level is completed.
 */
#include "buildings/halls/trading.h"

#include "buildings/halls/task_bubble.h"
#include "core/other_tool.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_daily_system.h"
#include "data/tables/data_manager.h"
#include "notices/action_handler.h"
#include "notices/reward_notice.h"
#include "sect/sect_basilica_system.h"

REFLECT(TradingESData) { SAVED(jobs, level); }
REFLECT(TradingSystem) {}
REFLECT(TradingPost) { AUTHORED(任务完成气泡icon, taskBubbleHeight); }

// By stage, in the order of 阶段奖励需求: the entry at index 1 belongs to 10 orders in a day. Both
// arrays must keep the same length and order.
const std::array<ItemList, 5> TradingSystem::阶段领取奖励{
    ItemList{{"五色灵木", 2}, {"低级修为丹", 20}, {"灵石", 3000}},
    ItemList{{"五色玄铁", 3}, {"五色灵木", 3}, {"普通修为丹", 40}, {"灵石", 10000}},
    ItemList{{"五色玄铁", 4}, {"五色灵木", 4}, {"五色锻石", 4}, {"普通修为丹", 60}, {"灵石", 10000}},
    ItemList{{"五色玄铁", 5}, {"五色灵木", 5}, {"五色锻石", 5}, {"补天石", 100}, {"灵石", 10000}},
    ItemList{{"五色玄铁", 5}, {"五色灵木", 5}, {"五色锻石", 5}, {"补天石", 300}, {"灵石", 10000}},
};

namespace {

constexpr size_t orderCount = 4;

std::shared_ptr<TradingJob> NewJob(TradingJobProcess process, int level) {
  std::vector<const ItemSO*> goods = PlayerItemData::获得玩家能够通过建筑生产的所有加工材料();
  // No workshop stands. An order for nothing would count towards the day's rewards for free.
  if (goods.empty()) goods = {PlayerItemData::GetItemSO("灵木"), PlayerItemData::GetItemSO("锻石")};
  return TradingSystem::RandomJob(goods, sharedRandom(), process, level);
}

std::shared_ptr<TradingESData> RecordAt(int level) {
  auto record = std::make_shared<TradingESData>();
  record->level = level;
  while (record->jobs.size() < orderCount) record->jobs.push_back(NewJob(TradingJobProcess::ready, level));
  return record;
}

// timeRight counts up towards flushCountDown: an order at 590 given 20 seconds stands at 610 and
// is ready. What is beyond 600 has no further use, since SaveUpdate passes over ready orders.
void CoolDown(TradingJob& job, float seconds) {
  job.timeRight += seconds;
  if (job.IsCdOver()) job.process = TradingJobProcess::ready;
}

// Four is the most kinds that RandomJob draws. An empty list is refused because HasItems would
// hold for it, and the comparison with 0 also fails for a timeRight that is not a number.
bool IsSound(const TradingJob& job) {
  const auto known = [](const auto& need) { return need.count > 0 && PlayerItemData::HasItemSO(need.itemName); };
  return !nameOf(job.process).empty() && job.timeRight >= 0 && !job.needItem.empty() && job.needItem.size() <= 4 &&
         std::ranges::all_of(job.needItem, known);
}

}  // namespace

bool TradingJob::IsCdOver() const { return timeRight >= TradingSystem::flushCountDown; }

bool TradingJob::HasItems() const {
  return std::ranges::all_of(needItem,
                             [](const auto& need) { return PlayerItemData::GetCount(need.itemName) >= need.count; });
}

// ---- the record -----------------------------------------------------------------------------------------------------

// The building tells it also when the record was lost.
static int LevelOfPost() {
  const auto post = TradingPost::singleton();
  return post ? post->level() : 1;
}

std::shared_ptr<TradingESData> TradingSystem::FirstCreate() { return RecordAt(LevelOfPost()); }

// The resize drops slots beyond the fourth and leaves lacking ones null, which the loop fills. The
// level can only rise here, to that of the building. Sound orders keep the prices they were drawn
// with, even if the level rose.
bool TradingSystem::Load(TradingESData& record) {
  esData = &record;
  record.level = std::max(record.level, LevelOfPost());
  record.jobs.resize(orderCount);
  for (auto& job : record.jobs)
    if (!job || !IsSound(*job)) job = NewJob(TradingJobProcess::ready, record.level);
  return true;
}

// esData points into the record that is replaced here, so it must be set again before anything
// reads it.
void TradingSystem::Renew(int level) {
  record_ = RecordAt(level);
  esData = saveComponent();
  Save();
}

// ---- orders ---------------------------------------------------------------------------------------------------------

std::shared_ptr<TradingJob> TradingSystem::RandomJob(const std::vector<const ItemSO*>& allItems, Random& random,
                                                     TradingJobProcess process, int level) {
  auto job = std::make_shared<TradingJob>();
  job->process = process;
  job->Name = OtherTool::RandomPick(DataManager::SectConfigData, random).Name;
  int stones = 0, reputation = 0;
  // One to four kinds, as next leaves out its upper end; for the same reason the count below is
  // one to three.
  for (const ItemSO* item : OtherTool::RandomPick(allItems, random.next(1, 5))) {
    const int count = random.next(1, 4);
    job->needItem.push_back({item->Name, count});
    stones += count * item->Price;
    reputation += count * item->Reputation;
  }

  // In per cent, so that 110 % of 200 is not 219.
  const auto atLevel = [level](int sum) { return sum * (95.0 + 5.0 * level) / 100; };
  // Level 1 pays 100 per cent and each further level 5 more, so 200 at level 3 becomes 220. This
  // factor then raises the stones alone, not the reputation.
  const float research = 1 + SectBasilicaSystem::singleton()->交易阁订单灵石奖励;
  job->灵石奖励 = toInt(static_cast<float>(atLevel(stones)) * research);
  job->声望奖励 = toInt(atLevel(reputation));
  // A fifth more, rounded down: 220 becomes 264. It is settled when the order is drawn, so one
  // drawn at the weekend keeps it on a weekday.
  if (NetworkTime::IsWeekend()) job->灵石奖励 += job->灵石奖励 / 5;
  return job;
}

void TradingSystem::SaveUpdate(float seconds) {
  for (const auto& job : esData->jobs)
    if (job->process == TradingJobProcess::coolDown) CoolDown(*job, seconds);
}

void TradingSystem::SpeedUp(TradingJob& job, float seconds) {
  CoolDown(job, seconds);
  Save();
}

// The record comes only when the player's loading asks for it, so the first frames may have none.
void TradingSystem::onFrame() {
  if (esData) SaveUpdate(Time::delta());
  SavedBehaviour::onFrame();
}

bool TradingSystem::ApplyOfflineEarnings(double offlineSeconds) {
  SaveUpdate(static_cast<float>(offlineSeconds));
  return true;
}

// An index outside the four slots throws. The new order starts at 0 seconds and needs the full
// 600.
void TradingSystem::FlushJob(int i) {
  esData->jobs.at(static_cast<size_t>(i)) = NewJob(TradingJobProcess::coolDown, esData->level);
  Save();
}

// The order is sought by its address, so `job` must be the object in the slot and not a copy. The
// pay is put together before the grant, because refilling the slot may destroy `job`; nothing may
// read it after that.
void TradingSystem::CompleteTrading(const TradingJob& job) {
  const auto slot = std::ranges::find(esData->jobs, &job, [](const auto& each) { return each.get(); });
  if (slot == esData->jobs.end()) return;
  const ItemList pay{{"灵石", job.灵石奖励}, {"声望", job.声望奖励}};
  Rewards::Grant(pay, [&] {
    *slot = NewJob(TradingJobProcess::ready, esData->level);
    Save();
  });
  OnRewardGranted("交易奖励", pay);
  ActionHandler::TriggerAction(ActionEnum::完成订单);
}

// ---- the day --------------------------------------------------------------------------------------------------------

DailyTime& TradingSystem::每日奖励Time() { return PlayerDailySystem::GetEveryDayTime(每日奖励, 60); }
// Five claims a day, one for each entry of 阶段领取奖励. They are counted under a key of their own,
// apart from the completed orders.
DailyTime& TradingSystem::每日领取Time() { return PlayerDailySystem::GetEveryDayTime(每日领取, 5); }
int TradingSystem::已经完成奖励() { return 每日奖励Time().currentGetAwardCount; }
int TradingSystem::已经领取奖励() { return 每日领取Time().currentGetAwardCount; }
void TradingSystem::CompleteOneJob() { PlayerDailySystem::GetAward(每日奖励Time()); }
void TradingSystem::GetAward() { PlayerDailySystem::GetAward(每日领取Time()); }

// ---- the building ---------------------------------------------------------------------------------------------------

void TradingPost::BuildComplete(int level) {
  Building::BuildComplete(level);
  // Every completed level throws away the four orders, cooling ones too, and draws new ones at the
  // prices of that level.
  TradingSystem::singleton()->Renew(level);
}

void TradingPost::onFrame() {
  LevelledBuilding::onFrame();
  const auto trading = TradingSystem::singleton();
  // The countdown is asked only once the hall is placed, and it spares the search through the
  // player's goods on most frames.
  if (!isPlaced() || !cd.IfCountdownOverThenFlush() || !trading || !trading->esData) return;
  ShowTaskBubble(*this, std::ranges::any_of(trading->esData->jobs, &TradingJob::HasItems), 任务完成气泡icon,
                 taskBubbleHeight);
}
