/*
 * Counts player actions towards authored tasks and remembers which tasks have been claimed.
 * InvokeTask adds to the log of each matching task, the static queries compare that log with what
 * the task needs, and SetReceive records the claim. Logs and claims share one save record, loaded
 * on waking and written back after a change when the caller asks for it.
 */
#include "modes/nian/simple_task_system.h"

#include "data/saves/player_data.h"

REFLECT(SimpleTaskSO) { AUTHORED(任务列表); }
REFLECT(SimpleTaskSystem) { AUTHORED(simpleTaskSo); }

void SimpleTaskSaveData::OnDataUpdate(bool isSave) {
  if (isSave) SimpleTaskSystem::Save();
}

void SimpleTaskSaveData::UpdateTaskLogs(std::string_view key, int value, bool isSave) {
  // Get answers a reference and puts in 0 for a key that is not there, so the first action of a
  // task counts from zero.
  taskLogs.Get(key, [] { return 0; }) += value;
  OnDataUpdate(isSave);
}

void SimpleTaskSaveData::RemoveTaskLog(std::string_view key, bool isSave) {
  taskLogs.Remove(key);
  OnDataUpdate(isSave);
}

void SimpleTaskSaveData::AddReceive(std::string_view key, bool value, bool isSave) {
  ReceiveDic.Get(key, [=] { return value; });
  OnDataUpdate(isSave);
}

void SimpleTaskSaveData::RemoveReceive(std::string_view key, bool isSave) {
  ReceiveDic.Remove(key);
  OnDataUpdate(isSave);
}

void SimpleTaskSystem::onWake() { esData = PlayerData::ES3Load(saveKey, SimpleTaskSaveData{}, fileName); }

void SimpleTaskSystem::Save() { PlayerData::ES3SaveAsync(&*singleton(), saveKey, singleton()->esData, fileName); }

void SimpleTaskSystem::InvokeTask(SimpleTaskType type, std::string_view value, int count) {
  logDebug("SimpleTask - InvokeTask：{0}", type);
  for (const SimpleTaskLine& line : simpleTaskSo->任务列表)
    for (const SimpleTask& task : line.simpleTasks)
      if (task.simpleTaskType == type && task.value == value) esData.UpdateTaskLogs(task.GetSaveKey(), count, true);
}

const SimpleTaskLine* SimpleTaskSystem::GetSimpleTaskLine(SimpleTaskLineType type) const {
  const auto line = std::ranges::find(simpleTaskSo->任务列表, type, &SimpleTaskLine::simpleTaskLineType);
  return line == simpleTaskSo->任务列表.end() ? nullptr : &*line;
}

int SimpleTaskSystem::GetCount(std::string_view saveKey) {
  const int* count = singleton()->esData.taskLogs.Find(saveKey);
  return count ? *count : 0;
}

bool SimpleTaskSystem::CheckIsReceive(const SimpleTask& task) {
  const bool* claimed = singleton()->esData.ReceiveDic.Find(task.GetSaveKey());
  return claimed && *claimed;
}

bool SimpleTaskSystem::CanReceive(const SimpleTask& task) {
  // Claiming takes nothing off the count, so the claim mark alone keeps a finished task from
  // paying again: with needCount 3, a count of 5 still passes until the mark is set.
  return GetCount(task.GetSaveKey()) >= task.needCount && !CheckIsReceive(task);
}

void SimpleTaskSystem::SetReceive(const SimpleTask& task) {
  singleton()->esData.AddReceive(task.GetSaveKey(), true, true);
}
