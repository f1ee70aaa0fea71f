// The tasks of the pass: it hears what the game counts (notices/pass_tasks.h), empties the lines whose day or week is over,
// and lights the pass's badges. A task is known by its text alone.
#pragma once

#include <optional>

#include "core/collections/b_dictionary.h"
#include "data/items/item_so.h"
#include "engine/base/date.h"
#include "notices/pass_tasks.h"

ENUM(TXZTimeType, 每日任务, 每周任务, 赛季任务)

struct TXZTask {
  std::string taskDesc;
  TXZTaskType 通行证任务类型{};
  std::string value;
  int needCount = 0, expNum = 0;
  ItemWithCount awardItem;
  RECORD(TXZTask, taskDesc, 通行证任务类型, value, needCount, expNum, awardItem)

  std::string GetKey() const { return format("{0}_{1}", 通行证任务类型, value); }
};

struct TXZTaskLine {
  TXZTimeType timeType{};
  std::vector<TXZTask> taskList;
  RECORD(TXZTaskLine, timeType, taskList)
};

class TXZTaskSO : public Asset {
  CLASS(TXZTaskSO, Asset)
 public:
  std::vector<TXZTaskLine> txzTaskList;
};

struct TongXingZhengTaskSaveData {
  int64_t lastTime = 0;  // of the last refresh, in Unix seconds
  BDictionary<std::string, int> taskLogs;
  BDictionary<std::string, bool> ReceiveDic;  // a key is a claim
  RECORD(TongXingZhengTaskSaveData, lastTime, taskLogs, ReceiveDic)

  Event<void()> OnDataUpdate;

  void UpdateTaskLogs(const std::string& key, int value, bool isSave);  // adds
  void RemoveTaskLog(const std::string& key, bool isSave);
  void AddReceive(const std::string& key, bool value, bool isSave);
  void RemoveReceive(const std::string& key, bool isSave);
};

class TongXingZhengTaskSystem : public Component {
  CLASS(TongXingZhengTaskSystem, Component)
  SINGLETON(TongXingZhengTaskSystem)
 public:
  const TXZTaskSO* txzTaskSo = nullptr;
  TongXingZhengTaskSaveData _tongXingZhengTaskSaveData;

  void DataLoad();
  void Save();
  void 重置存档();
  bool IsFresh() const { return _tongXingZhengTaskSaveData.lastTime == 0; }  // until the first check dates it
  Date LastRefresh() const { return Date::fromUnix(_tongXingZhengTaskSaveData.lastTime); }

  void InvokeTask(TXZTaskType type, std::string_view value, int count);
  int GetCount(std::string_view taskDesc) const;
  bool IsClaimed(const TXZTask& task) const { return _tongXingZhengTaskSaveData.ReceiveDic.ContainsKey(task.taskDesc); }
  bool CanClaim(const TXZTask& task) const { return GetCount(task.taskDesc) >= task.needCount && !IsClaimed(task); }
  bool Claim(const TXZTask& task);  // its experience and its item

  // The longest line whose time is up at this moment. It takes the shorter ones along, and the season's the pass too.
  std::optional<TXZTimeType> Due() const;
  void CheckTaskRefresh();       // begins anew what is due
  Event<void()> mOnTaskRefresh;  // it has
  void RefreshTask(TXZTimeType refreshType);
  void CheckFinishTask() const;
  void CheckAward() const;

  void onWake() override;
  void onStart() override { run(RefreshCheckTask()); }
  void onFrame() override { CheckTaskRefresh(); }

 private:
  void Begin(TXZTimeType period);
  Routine RefreshCheckTask();
};
