// The tasks of seasonal events: each counts one kind of action, and pays once. Nothing of it ever resets.
//
//   SimpleTaskSystem::singleton()->InvokeTask(SimpleTaskType::挑战年兽, "", 1);
#pragma once

#include "core/collections/b_dictionary.h"
#include "data/items/item_so.h"

ENUM(SimpleTaskType, 挑战年兽)
ENUM(SimpleTaskLineType, 年兽任务)

struct SimpleTask {
  std::string taskDesc;  // part of its key: a task that is reworded starts again
  SimpleTaskType simpleTaskType{};
  std::string value;
  int needCount = 0;
  std::vector<ItemWithCount> awards;
  RECORD(SimpleTask, taskDesc, simpleTaskType, value, needCount, awards)

  std::string GetKey() const { return format("{0}_{1}", simpleTaskType, value); }  // of the action
  std::string GetSaveKey() const { return taskDesc + "_" + GetKey(); }
};

struct SimpleTaskLine {
  SimpleTaskLineType simpleTaskLineType{};
  std::vector<SimpleTask> simpleTasks;
  RECORD(SimpleTaskLine, simpleTaskLineType, simpleTasks)
};

class SimpleTaskSO : public Asset {
  CLASS(SimpleTaskSO, Asset)
 public:
  std::vector<SimpleTaskLine> 任务列表;
};

struct SimpleTaskSaveData {
  int64_t lastTime = 0;
  BDictionary<std::string, int> taskLogs;  // both by save key
  BDictionary<std::string, bool> ReceiveDic;
  RECORD(SimpleTaskSaveData, lastTime, taskLogs, ReceiveDic)

  void UpdateTaskLogs(std::string_view key, int value, bool isSave);  // adds
  void RemoveTaskLog(std::string_view key, bool isSave);
  void AddReceive(std::string_view key, bool value, bool isSave);  // one that is there keeps its value
  void RemoveReceive(std::string_view key, bool isSave);

 private:
  static void OnDataUpdate(bool isSave);
};

class SimpleTaskSystem : public Component {
  CLASS(SimpleTaskSystem, Component)
  SINGLETON(SimpleTaskSystem)
 public:
  static constexpr std::string_view saveKey = "SimpleTaskSaveData", fileName = "SimpleTaskSaveData.es3";

  const SimpleTaskSO* simpleTaskSo = nullptr;
  SimpleTaskSaveData esData;

  void InvokeTask(SimpleTaskType type, std::string_view value, int count);
  const SimpleTaskLine* GetSimpleTaskLine(SimpleTaskLineType type) const;  // none when it is not authored

  static int GetCount(std::string_view saveKey);
  static bool CheckIsReceive(const SimpleTask& task);
  static bool CanReceive(const SimpleTask& task);
  static void SetReceive(const SimpleTask& task);  // the mark of its grant
  static void Save();

  void onWake() override;
};
