// The training platform: one disciple floats above it and gains experience, while it makes pills from time alone.
#pragma once

#include "buildings/auto_factory.h"
#include "engine/tween/curve.h"
#include "world/work/slot_kinds.h"

struct TainingLevel : StoredOutputLevel {
  int getExpPerMinute = 0;
  RECORD(TainingLevel, kingdomRankLevel, buildNeedItem, getExpPerMinute, 产出物品, 产出1个所需秒, 最多离线产出数量)
};

class TrainingPlatformESData : public StoredOutputESData {
  CLASS(TrainingPlatformESData, StoredOutputESData)
};

class TrainingPlatform : public HasLevelBuilding<TainingLevel, StoringBuilding>, public TrainingWork {
  CLASS(TrainingPlatform, StoringBuilding)
 public:
  std::vector<TainingLevel> levelConfigs;
  Curve curve;  // of the float, each way

  Ref<Worker> worker;  // from when he sets out for it

  const std::vector<TainingLevel>& LevelConfig() const override { return levelConfigs; }
  const TainingLevel& currentConfig() const {
    return static_cast<const TainingLevel&>(StoringBuilding::currentConfig());
  }
  int ExpPerMinute() override { return currentConfig().getExpPerMinute; }

  void InitWorkSpace() override;
  bool EnterInteraction() override { return OpenWindow(false); }
  void StartWorkAnim(Worker* trainee) override;
  void ExitWorkAnim(Worker* trainee, Action callback) override;
  void BuildComplete(int level) override;
  void onFrame() override;

 protected:
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override;
  bool ApplyOfflineEarnings(double offlineSeconds) override;
  Vec3 LevelUpHintOffset() const override { return {0.3f, -0.8f}; }

 private:
  static constexpr float offsetValue = 0.1f;  // how high he floats
  void Float();

  bool startWorking = false, up = true;
  float time = 0;
  Vec3 startPos, endPos;
};
