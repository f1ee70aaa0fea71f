// Buildings that turn time alone into items and store them, up to a cap, until the player collects them.
#pragma once

#include "buildings/has_level_building.h"

struct StoredOutputLevel : BuildLevelConfig {
  const ItemSO* 产出物品 = nullptr;
  int 产出1个所需秒 = 60;
  int 最多离线产出数量 = 300;
  RECORD(StoredOutputLevel, kingdomRankLevel, buildNeedItem, 产出物品, 产出1个所需秒, 最多离线产出数量)
};

class StoredOutputESData : public BuildingESSaveComponent {
  CLASS(StoredOutputESData, BuildingESSaveComponent)
 public:
  float timeRight = 0;  // seconds towards the next item
  bool 自动生产 = true;
  int 生产数量 = 0;
};

// Derive as HasLevelBuilding<Level, StoringBuilding>, with a Level that is a StoredOutputLevel.
class StoringBuilding : public LevelledBuilding {
  CLASS(StoringBuilding, LevelledBuilding)
 public:
  StoredOutputESData* esData = nullptr;  // none before it is loaded

  const StoredOutputLevel& currentConfig() const;
  int 产出一个需要秒数() const { return currentConfig().产出1个所需秒; }
  void SetActive(bool value);

  bool HasOutput() const override { return esData && esData->生产数量 > 0; }
  bool TryHarvestAll() override;
  Goods WaitingGoods() const override;
  virtual void OnHarvest();
  void Offline();  // fills the bubble anew

  std::string GetUpgradeData() const override { return esData && !esData->自动生产 ? "off" : ""; }
  void LoadUpgradeData(const std::string& levelUpData) override { SetActive(levelUpData.empty()); }
  void onFrame() override;

 protected:
  bool Load(BuildingESSaveComponent& record) override;
  bool ApplyOfflineEarnings(double offlineSeconds) override;
  bool Produce(float seconds);  // true when items came of it; a full store lets the time pass unused
  void PlayProduction();

 private:
  void ShowOneMore();
};

using AutoFactoryLevelConfig = StoredOutputLevel;

class AutoFactoryESData : public StoredOutputESData {
  CLASS(AutoFactoryESData, StoredOutputESData)
};

class AutoFactory : public HasLevelBuilding<AutoFactoryLevelConfig, StoringBuilding> {
  CLASS(AutoFactory, StoringBuilding)
 public:
  std::vector<AutoFactoryLevelConfig> levelConfigs;

  const std::vector<AutoFactoryLevelConfig>& LevelConfig() const override { return levelConfigs; }
  bool EnterInteraction() override { return OpenWindow(); }
  void InitWorkSpace() override { PlayProduction(); }  // it takes no disciples; a move has stilled it

 protected:
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override { return std::make_shared<AutoFactoryESData>(); }
};
