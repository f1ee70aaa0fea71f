// Workshops: one disciple works through a queue of jobs, and the player harvests what is finished.
#pragma once

#include "buildings/has_level_building.h"
#include "world/work/slot_kinds.h"

class Factory;

// A recipe. Jobs store its asset name.
class FactoryOutputSO : public Asset {
  CLASS(FactoryOutputSO, Asset)
 public:
  std::vector<ItemWithCount> Input, Output;
  float needTime = 0;
  Picture* icon = nullptr;

  ItemList Yield() const;  // of one harvest, with what the hall's research adds
  std::string ToString() const;
};

struct FactoryOutputList {
  std::vector<const FactoryOutputSO*> outputSos;
  RECORD(FactoryOutputList, outputSos)
};

struct LevelConfig : BuildLevelConfig {
  FactoryOutputList factoryOutputList;
  RECORD(LevelConfig, kingdomRankLevel, buildNeedItem, factoryOutputList)
};

using HarvestCallback = Callback<void(const std::string& itemName, int amount)>;

class FactoryOutputJob : public Reflectable {
  CLASS(FactoryOutputJob, Reflectable)
 public:
  Ref<Factory> selfFactory;
  const FactoryOutputSO* outputSO = nullptr;
  std::string outputSOName;
  float workMaxTime = 0;
  Event<void(float workMaxTime, float doWorkTimer)> workTimeOnChanged;
  Event<void(float workMaxTime, float doWorkTimer, FactoryOutputJob&)> workTimeOnChanged_job;

  int Id();  // of its icon in the bubble; another one in each run
  float doWorkTimer() const { return _doWorkTimer; }
  void SetDoWorkTimer(float value);
  bool CanWork() const { return workMaxTime > _doWorkTimer; }
  bool CanHarvest() const { return !CanWork(); }

  // Takes it out of the queue. Saves nothing; false when it has left already.
  bool Harvest(const HarvestCallback& callback);
  void SpeedUpBuilding(float rightTime);

 private:
  int id_ = -1;
  float _doWorkTimer = 0;
};

class FactoryESSaveComponent : public BuildingESSaveComponent {
  CLASS(FactoryESSaveComponent, BuildingESSaveComponent)
 public:
  std::vector<std::shared_ptr<FactoryOutputJob>> jobs;  // oldest first; finished ones stay until harvested
  int jobMaxCount = 0;
};

class Factory : public HasLevelBuilding<LevelConfig>, public ProductionWork {
  CLASS(Factory, HasLevelBuilding<::LevelConfig>)
 public:
  int OutputMaxCount = 8;  // the longest queue that can be bought
  int OutputCount = 4;     // that of a new one
  std::vector<::LevelConfig> levelConfig;
  FactoryESSaveComponent* esdata = nullptr;  // none before it is loaded

  // The caller has paid the inputs. A full queue answers with no job and -1.
  void AddJob(const FactoryOutputSO& outputSo, const std::function<void(FactoryOutputJob*, int)>& callback = {});
  FactoryOutputJob* HasJob() const;          // the first unfinished one, or none
  void RemoveOutput(FactoryOutputJob& job);  // gives its inputs back; the caller saves the factory
  void RemoveCanNotHarvestJob();
  void SpeedUpBuilding(int index, int rightTime);
  void AddJobMaxCount();
  const FactoryOutputSO* GetOutputSO(std::string_view name) const;

  bool HasUnfinishedJob() override { return HasJob(); }
  bool MakesProcessedGoods() override;
  float SpendWork(float seconds) override;

  bool CanHarvest() const;
  bool HasOutput() const override { return CanHarvest(); }
  bool TryHarvestAll() override { return TryHarvestAll(true, {}); }
  // The callback hears of one job after the other, 0.2 s apart.
  bool TryHarvestAll(bool isSave, const HarvestCallback& callback);
  Goods WaitingGoods() const override;
  void OnClickCallBack() { TryHarvestAll(); }
  virtual void OnHarvest();

  void CompleteAddListener(FactoryOutputJob* job);
  void ChangeFactoryComplete(float workMaxTime, float doWorkTimer, FactoryOutputJob& job);

  const std::vector<::LevelConfig>& LevelConfig() const override { return levelConfig; }
  void InitWorkSpace() override;
  bool EnterInteraction() override { return OpenWindow(); }
  void BuildComplete(int level) override;
  std::string GetUpgradeData() const override;
  void LoadUpgradeData(const std::string& levelUpData) override;
  void onFrame() override;

 protected:
  bool Load(BuildingESSaveComponent& record) override;
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override;
  bool ApplyOfflineEarnings(double offlineSeconds) override;
  bool IsWorkedAt() const;  // not yet by who is on his way

 private:
  friend class FactoryOutputJob;
  std::shared_ptr<FactoryOutputJob> Dequeue(const FactoryOutputJob& job);  // none when it is not queued
  void SetCapacity(int capacity);
};

// Its crops show when they are ripe.
class Farm : public Factory {
  CLASS(Farm, Factory)
 public:
  std::string IdleAnimName() const override { return CanHarvest() ? "youm" : "idle"; }
  std::string WorkAnimName() const override { return "xiay"; }
  void OnHarvest() override;
};

class Kitchen : public Factory {
  CLASS(Kitchen, Factory)
};
