// A workshop's window: its worker, its queue and the recipes of all levels. The rules: production_queue.h.
#pragma once

#include <memory>

#include "core/self_growth_prefab.h"
#include "ui/buildings/building_window.h"

class BuildingDetailsCanvasWorkerUpFrame;
class Factory;
class FactoryDetailsCanvas;
class FactoryOutputJob;
class FactoryOutputSO;

// A recipe's card.
class BuildingDetailsCanvasFactoryFactoryOutputSOUnit : public Component {
  CLASS(BuildingDetailsCanvasFactoryFactoryOutputSOUnit, Component)
 public:
  Ref<Image> icon, frameImage;
  Ref<Text> count, soName, timeHint, canAddMaxCountText, 解锁条件描述;
  Ref<Object> inputPrefab, outputPrefab, unlockTransParent, lickedTransParent;
  Ref<Button> doWorkBtn, doAllWorkBtn;
  const Picture *unlockSprite = nullptr, *lockedSprite = nullptr;

  void Init(const FactoryOutputSO& outputSO, bool isUnlock, int 解锁需要的等级);
  // Of an unlocked one. The first recipe of its level says how the card is laid out.
  void Offer(FactoryDetailsCanvas& window, const FactoryOutputSO& outputSO, const FactoryOutputSO& firstOutputSo,
             int places);

 private:
  void ShowInputs(const FactoryOutputSO& outputSO);
  void ShowYield(const FactoryOutputSO& outputSO);

  SelfGrowthPrefab<> inputs, ouputs;
};

// A place of the queue: with a job, empty, or for sale.
class BuidingDetailsCanvasFactoryOutputJobUnit : public Component {
  CLASS(BuidingDetailsCanvasFactoryOutputJobUnit, Component)
 public:
  Ref<Image> icon, fillAmount, 背景框;
  Ref<Text> timeRight, price;
  Ref<Object> getBtn, unlockBtn, speedFillTransParent, 生产时间条, speedUpBtn;
  const Picture *解锁状态的背景框 = nullptr, *未解锁状态的背景框 = nullptr;

  void Init(FactoryDetailsCanvas& window, std::shared_ptr<FactoryOutputJob> job, bool isUnlocked);
  void FlushTimeRight(float workMaxTime, float doWorkTimer);
  void SpeedUpBuildingOnClick();
  void GetBtnOnClick();
  void UnlockBtnOnClick();
  void UnitOnClick();
  void onDisable() override { Follow(nullptr); }

 private:
  void Follow(std::shared_ptr<FactoryOutputJob> job);

  Ref<FactoryDetailsCanvas> buildCanvas;
  std::shared_ptr<FactoryOutputJob> outputJob;
  bool lastIsEnd = false;
};

class FactoryDetailsCanvas : public SingleBuildingWindow<FactoryDetailsCanvas> {
  CLASS(FactoryDetailsCanvas, BuildingWindow)
 public:
  using JobUnit = BuidingDetailsCanvasFactoryOutputJobUnit;
  using RecipeUnit = BuildingDetailsCanvasFactoryFactoryOutputSOUnit;

  Ref<BuildingDetailsCanvasWorkerUpFrame> workerUpFrame;
  Ref<JobUnit> outputJobUnit;
  Ref<RecipeUnit> factoryOutput;
  Ref<Image> icon;

  Ref<Factory> factory;
  SelfGrowthPrefab<JobUnit> jobList;
  SelfGrowthPrefab<RecipeUnit> outputSoList;

  void Show(Factory* shown);
  void Flush() { FlushSoList(FlushJobList()); }
  int FlushJobList();  // answers the places for new jobs
  void FlushSoList(int 还能生产的队列数量);

  void Harvest();
  void DoJobOnClick(const FactoryOutputSO& recipe, int count);
  void ChangeWorkerHumanOnClick();

  void OpenAnim(Callback<void()> callback) override;

 private:
  void OnWorkersChanged() override;
};
