// The missions of the sect levels, which the HUD lists and pays. Those of a level begin when the sect reaches it; the
// tutorial hands out those of levels 0 and 1 one by one. It lives in "Main".
#pragma once

#include "core/kro_behaviour.h"
#include "story/missions/mission_data.h"

struct MissionDataList {
  std::vector<MissionData> 任务列表;
  RECORD(MissionDataList, 任务列表)
};

class MissionSystemsingletonSo : public Asset {
  CLASS(MissionSystemsingletonSo, Asset)
 public:
  std::vector<MissionDataList> 任务列表;  // by sect level, from 0
};

class MissionSystem : public KroBehaviour {
  CLASS(MissionSystem, KroBehaviour)
  SINGLETON(MissionSystem)
 public:
  const MissionSystemsingletonSo* 任务系统单例数据 = nullptr;

  // All that were added, the claimed ones too, in the order in which they came.
  BDictionary<std::string, std::shared_ptr<ArchiveMissionAction>> archiveMissionActions;  // by KeyOf
  BDictionary<std::string, const MissionData*> cache;                                     // by 任务名字
  static std::string KeyOf(const MissionData& mission) { return "奖励任务_" + mission.任务名字; }

  Event<void(const std::string& 任务名字)> OnArchiveMissionComplete;
  // Missions came or made progress.
  static inline Event<void()> mOnMissionsChange;

  void 刷新任务监听();  // adds what is new up to the sect's level
  void AddMission(const MissionData& mission, int level);
  // These two throw for a place outside the table.
  void AddMission(int index, const Callback<void(const MissionData&)>& addBefore, int level);
  const MissionData& FindMission(int index, int level) const;

  void onWake() override;
  void onFrame() override;

 private:
  void Begin();
  void OnProgress(const MissionData& mission, bool complete);

  bool sectChanged_ = false;
};
