// Debris: sites without a building to come. Small pieces leave materials, the large ones on new land prosperity.
#pragma once

#include "buildings/abandoned_building.h"
#include "buildings/land/game_block.h"

class AbandonedBlock : public AbandonedBuilding {
  CLASS(AbandonedBlock, AbandonedBuilding)
 public:
  std::vector<Ref<Sprite>> sprites;  // they pulse when the work is done
  void OnComplete() override;
  bool IsDebris() const override { return true; }

 protected:
  void GiveReward() override;
};

class AbandonedBigBlockESSaveComponent : public AbandonedBuildingESSaveComponent {
  CLASS(AbandonedBigBlockESSaveComponent, AbandonedBuildingESSaveComponent)
 public:
  int spriteIndex = 0;
  荒地Config config;
  int 清理需要宗门守护石等级 = 0;
};

class AbandonedBigBlock : public AbandonedBlock {
  CLASS(AbandonedBigBlock, AbandonedBlock)
 public:
  Ref<Sprite> sprite;  // while nobody works at it
  std::vector<Picture*> 随机图片图集;
  Ref<SortingGroup> sGroup;
  荒地Config tempConfig;  // set it before the block starts

  SortingGroup* sortingGroup() const override { return sGroup.get(); }
  Figure* skeletonAnimation() const override;
  void StartWorkAnim(Worker* worker) override;
  void ExitWorkAnim(Worker* worker, Action callback) override;
  void onWake() override;

 protected:
  bool Load(BuildingESSaveComponent& record) override;
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override;
  void OnCleared() override;

 private:
  void ShowFigure(bool shown);
};
