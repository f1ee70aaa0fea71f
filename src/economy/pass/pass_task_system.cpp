/*
 * Keeps the counts and claims of the pass's tasks in one saved record, both keyed by the task's
 * text. Events from PassTasks reach InvokeTask, which first begins the day, week or season that is
 * due and then counts. onFrame runs the same check, so a period also turns without any event. A
 * saving change raises the record's OnDataUpdate, which onWake ties to Save. A separate routine
 * turns the same counts and claims into red dots.
 */
#include "economy/pass/pass_task_system.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "economy/pass/pass_system.h"
#include "notices/red_dots.h"

namespace {

constexpr const char* tasksKey = "TongXingZhengTaskSaveData";

// Steps back by the weekday number, so a Wednesday (3) gives the Sunday three days before. Two
// dates share a week when this gives the same day for both.
Date SundayOf(Date moment) { return moment.date().plusDays(-moment.weekday()); }

}  // namespace

REFLECT(TXZTaskSO) { AUTHORED(txzTaskList); }

void TongXingZhengTaskSaveData::UpdateTaskLogs(const std::string& key, int value, bool isSave) {
  int& count = taskLogs.Get(key, [] { return 0; });
  // The sum is taken in double, so it cannot overflow int before toInt narrows it.
  count = toInt(double{1} * count + value);
  if (isSave) OnDataUpdate();
}

void TongXingZhengTaskSaveData::RemoveTaskLog(const std::string& key, bool isSave) {
  taskLogs.Remove(key);
  if (isSave) OnDataUpdate();
}

void TongXingZhengTaskSaveData::AddReceive(const std::string& key, bool value, bool isSave) {
  // A key already there keeps its value; IsClaimed asks whether the key exists and not what it
  // holds.
  if (!ReceiveDic.ContainsKey(key)) ReceiveDic.Add(key, value);
  if (isSave) OnDataUpdate();
}

void TongXingZhengTaskSaveData::RemoveReceive(const std::string& key, bool isSave) {
  ReceiveDic.Remove(key);
  if (isSave) OnDataUpdate();
}

REFLECT(TongXingZhengTaskSystem) { AUTHORED(txzTaskSo); }

void TongXingZhengTaskSystem::onWake() {
  DataLoad();
  // Subscribed after the load, since DataLoad assigns the whole record, its OnDataUpdate member
  // included.
  _tongXingZhengTaskSaveData.OnDataUpdate.add(this, &TongXingZhengTaskSystem::Save);
  PassTasks::mOnTask.add(this, &TongXingZhengTaskSystem::InvokeTask);
}

void TongXingZhengTaskSystem::DataLoad() {
  _tongXingZhengTaskSaveData = PlayerData::ES3Load(tasksKey, TongXingZhengTaskSaveData{});
}

void TongXingZhengTaskSystem::Save() { PlayerData::ES3SaveAsync(this, tasksKey, _tongXingZhengTaskSaveData); }

void TongXingZhengTaskSystem::重置存档() {
  // Dated first, because InvokeTask below runs CheckTaskRefresh: with lastTime still 0, Begin
  // would lead back here without end.
  _tongXingZhengTaskSaveData.lastTime = UnixNow();
  _tongXingZhengTaskSaveData.taskLogs.Clear();
  _tongXingZhengTaskSaveData.ReceiveDic.Clear();
  InvokeTask(TXZTaskType::签到, "", 1);  // he is here on a season's first day, too
  PlayerData::ES3Save(tasksKey, _tongXingZhengTaskSaveData);
}

void TongXingZhengTaskSystem::InvokeTask(TXZTaskType type, std::string_view value, int count) {
  CheckTaskRefresh();  // what happens in a day's first second belongs to that day
  // Tasks are matched by type and value but counted by text, so one event can advance several, say
  // one that needs 1 and one that needs 3.
  const std::string key = format("{0}_{1}", type, value);
  for (const TXZTaskLine& line : txzTaskSo->txzTaskList)
    for (const TXZTask& task : line.taskList)
      if (task.GetKey() == key) _tongXingZhengTaskSaveData.UpdateTaskLogs(task.taskDesc, count, true);
}

int TongXingZhengTaskSystem::GetCount(std::string_view taskDesc) const {
  const int* count = _tongXingZhengTaskSaveData.taskLogs.Find(taskDesc);
  return count ? *count : 0;
}

bool TongXingZhengTaskSystem::Claim(const TXZTask& task) {
  if (!CanClaim(task)) return false;
  // The claim and the experience are both booked in the callback handed to Grant.
  Rewards::Grant(task.awardItem, [&] {
    _tongXingZhengTaskSaveData.AddReceive(task.taskDesc, true, true);
    TongXingZhengSaveData& pass = TongXingZhengSystem::GetTongXingZhengSaveData();
    pass.SetExp(pass.exp + task.expNum);
  });
  return true;
}

std::optional<TXZTimeType> TongXingZhengTaskSystem::Due() const {
  if (!DateIsKnown()) return std::nullopt;
  if (IsFresh() || TongXingZhengSystem::singleton()->IsOtherSeason(LastRefresh())) return TXZTimeType::赛季任务;
  const Date last = Happened(LastRefresh()), now = NetworkTime::GetDateTime();
  // A date that went backwards makes nothing due, like a second check on the same day.
  if (now.date() <= last.date()) return std::nullopt;
  // From Saturday to Sunday the two Sundays differ and the week is due; from Tuesday to Wednesday
  // it is just the day.
  return SundayOf(last) == SundayOf(now) ? TXZTimeType::每日任务 : TXZTimeType::每周任务;
}

// A season that goes on, since the date was wrong, may be due a new day.
void TongXingZhengTaskSystem::CheckTaskRefresh() {
  while (const auto due = Due()) Begin(*due);
}

void TongXingZhengTaskSystem::Begin(TXZTimeType period) {
  if (IsFresh()) {
    重置存档();  // written at once: without its date, tomorrow would be a first day again
  } else if (period == TXZTimeType::赛季任务) {
    TongXingZhengSystem::singleton()->ChangeRecords(_tongXingZhengTaskSaveData);
  } else {
    logDebug("刷新每日任务");
    // Reads lastTime before RefreshTask overwrites it with the present moment.
    TongXingZhengSystem::singleton()->NoteSeason(LastRefresh());
    RefreshTask(TXZTimeType::每日任务);
    if (period == TXZTimeType::每周任务) RefreshTask(period);
    // Signs in after the lines are emptied, or the new day would lose its own sign-in.
    PassTasks::InvokeTask(TXZTaskType::签到);
  }
  mOnTaskRefresh();
}

void TongXingZhengTaskSystem::RefreshTask(TXZTimeType refreshType) {
  logDebug("{0}刷新", refreshType);
  // Set before the search, so a period without a line in the table also counts as begun and the
  // loop in CheckTaskRefresh can end.
  _tongXingZhengTaskSaveData.lastTime = UnixNow();
  const auto line = std::ranges::find(txzTaskSo->txzTaskList, refreshType, &TXZTaskLine::timeType);
  if (line == txzTaskSo->txzTaskList.end()) return;
  for (const TXZTask& task : line->taskList) {
    _tongXingZhengTaskSaveData.RemoveTaskLog(task.taskDesc, false);
    _tongXingZhengTaskSaveData.RemoveReceive(task.taskDesc, false);
  }
}

void TongXingZhengTaskSystem::CheckFinishTask() const {
  using enum RedDotType;
  // Indexed by TXZTimeType, so the order must follow that enum.
  constexpr RedDotType dots[] = {通行证任务的每日任务, 通行证任务的每周任务, 通行证任务的赛季任务};
  for (const TXZTaskLine& line : txzTaskSo->txzTaskList)
    RedDots::SetRedDotStatus(dots[static_cast<size_t>(line.timeType)],
                             std::ranges::any_of(line.taskList, [&](const TXZTask& task) { return CanClaim(task); }));
}

void TongXingZhengTaskSystem::CheckAward() const {
  const auto pass = TongXingZhengSystem::singleton();
  const auto waits = [&](const 奖励行& row) { return pass->RewardWaits(row); };
  RedDots::SetRedDotStatus(RedDotType::通行证奖励, std::ranges::any_of(pass->tongXingZhengSo->通行证奖励, waits));
}

// The two scans fall in different frames, and a badge may lag its cause by about a second.
Routine TongXingZhengTaskSystem::RefreshCheckTask() {
  for (;;) {
    CheckFinishTask();
    co_await nextFrame();
    CheckAward();
    co_await seconds(1);
  }
}
