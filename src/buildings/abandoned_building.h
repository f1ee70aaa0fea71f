// A site that stands for a building to come: a ruin, or the place of one that is being built or upgraded.
// Locked, paid for, worked on, finished; the player's tap then replaces it by the building.
#pragma once

#include "buildings/building.h"
#include "data/tables/build_level.h"
#include "world/work/slot_kinds.h"

class AbandonedBuilding;
class SiteLook;

ENUM(清理类型, 枯木, 碎石, 其他, 清除地块)

// What countdowns and speed-ups need of a site. Times are seconds of work.
class BuildingTimerHint {
 public:
  virtual float needBuildTime() const = 0;
  virtual void SetNeedBuildTime(float value) = 0;
  virtual float buildTimer() const = 0;
  virtual void SetBuildTimer(float value) = 0;
  virtual void GetBuildOnClickCallback() = 0;  // completes it
  virtual Vec3 worldPosition() const = 0;
  virtual Building* build() = 0;
  virtual float BuildSpeed() const = 0;  // work in a real second

  float GetRightRatio() const { return needBuildTime() > 0 ? buildTimer() / needBuildTime() : 1; }
  float GetRightTime() const { return needBuildTime() - buildTimer(); }
  std::string GetRightTimeToString() const;  // at the present speed
  void SpeedUpBuilding(float jumpTime);
  bool IsBuildOK() const { return buildTimer() >= needBuildTime(); }

 protected:
  ~BuildingTimerHint() = default;
};

struct AbandonedBuildingData {
  std::vector<ItemWithCount> needItems;
  int needTime = 0;
  std::string buildingName;  // empty: it is only cleared away
  std::string loadUpgradeData;
  RECORD(AbandonedBuildingData, needItems, needTime, buildingName, loadUpgradeData)
};

class AbandonedBuildingESSaveComponent : public BuildingESSaveComponent {
  CLASS(AbandonedBuildingESSaveComponent, BuildingESSaveComponent)
 public:
  Event<void(float)> OnTimerChanged;
  bool unlock = false;  // paid for
  int needTime = 0;
  std::string buildingName, nextBuildingData;
  std::vector<ItemWithCountES3Data> needItems;
  int buildLevel = 1;
  LockWorkData formerPosts;  // of the building that is being upgraded

  float buildTimer() const { return _buildTimer; }
  void SetBuildTimer(float value) { OnTimerChanged(_buildTimer = value); }

 private:
  float _buildTimer = 0;
};

class AbandonedBuilding : public Building, public BuildingTimerHint, public RestorationWork {
  CLASS(AbandonedBuilding, Building)
 public:
  // Set by the template.
  ::清理类型 清理类型 = ::清理类型::枯木;
  AbandonedBuildingData data;
  bool 默认未建造时显示围栏 = false;
  bool 超小碎块 = true;  // no clouds and no hammer
  Ref<Object> 围墙;
  std::vector<Ref<Object>> 建造时隐藏的物体;

  AbandonedBuildingESSaveComponent* esdata = nullptr;  // none before it is loaded
  Callback<void()> 修建完成时点击建筑;                 // the countdown bubble's own tap, run once
  Event<void(float)> BuildTimerChange;
  bool isWorking = false;

  void BeginRepair();  // the player has paid
  // Without `addBuildingSpace` the work slot comes in the next frame.
  void StartBuild(bool addBuildingSpace);
  // Takes cost, time and size from the target; only the first call counts. The caller saves.
  void StartBuilding(const std::vector<BuildLevelConfig>& buildLevelConfigs, const Building& targetBuilding,
                     int nextLevel, const std::string& nextBuildingData, bool anim);
  virtual void OnComplete();  // the look of finished work
  SiteLook& look() const;

  float needBuildTime() const override { return static_cast<float>(esdata->needTime); }
  void SetNeedBuildTime(float value) override { esdata->needTime = toInt(value); }
  float buildTimer() const override { return esdata->buildTimer(); }
  void SetBuildTimer(float value) override;
  void GetBuildOnClickCallback() override;
  Vec3 worldPosition() const override { return TopPosition(); }
  AbandonedBuilding* build() override { return this; }
  float BuildSpeed() const override;

  bool IsBeingRepaired() const { return esdata && esdata->unlock && !IsBuildOK(); }
  bool IsSmallDebris() const { return IsDebris() && buildScale.x <= 2; }  // a house may hide it

  float WorkNeeded() override { return needBuildTime(); }
  float WorkDone() override { return buildTimer(); }
  void AddWork(float seconds) override { SetBuildTimer(buildTimer() + seconds); }

  bool EnterInteraction() override;
  std::string GetUpgradeData() const override { return data.loadUpgradeData; }
  void LoadUpgradeData(const std::string& levelUpData) override { data.loadUpgradeData = levelUpData; }
  void StartWorkAnim(Worker* worker) override;
  void ExitWorkAnim(Worker* worker, Action callback) override;
  void SetWorkWay(Vec3 start, Vec3 end);  // in the world

  void onWake() override;
  void onFrame() override;

 protected:
  void FirstFrame() override;
  bool Load(BuildingESSaveComponent& record) override;
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override;
  bool ApplyOfflineEarnings(double offlineSeconds) override;
  void FaceWork(Worker& worker) override;
  void OnWorkerArrived() override;
  // Before and after the site leaves the map.
  virtual void GiveReward() {}
  virtual void OnCleared() {}

  Action tempPlayAnimWhenStartWorkAnim;

 private:
  void LoadSaveComponentAfter();
  void AddSlot(float saveInterval);
  void ApplyTarget(bool anim);
  void CoverFootprint();

  bool isBuilding_ = false, isComplete_ = false, cleared_ = false;
};

// "建造中的建筑"
class GeneralBuildingAbandonedBuild : public AbandonedBuilding {
  CLASS(GeneralBuildingAbandonedBuild, AbandonedBuilding)
};
