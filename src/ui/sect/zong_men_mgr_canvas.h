// Sect management: all workshops in one list, each with its queue and its recipes, and a page of what the disciples do.
// The ticked workshops are those that the quick plan serves (fast_pop_canvas.h).
#pragma once

#include "core/collections/b_dictionary.h"
#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

class Factory;
class FactoryOutputJob;
class FactoryOutputSO;
class HumanChooseCanvas;
class ZongMenMgrCanvas;
class ZongMenMgrLineUnit;

struct ZongMenMgrESData {
  BDictionary<int64_t, bool> factoryIsSelectBD;
  RECORD(ZongMenMgrESData, factoryIsSelectBD)

  Callback<void()> OnUpdate;

  bool GetFactoryIsSelect(int64_t id);  // a new workshop is ticked
  void SetFactoryIsSelect(int64_t id, bool isSelect);
};

// One place of a queue: with a job, empty, or for sale.
class ZongMenMgrUnit : public Component {
  CLASS(ZongMenMgrUnit, Component)
 public:
  Ref<Object> 生产中item, 未解锁item, addImage, 生产中obj, 烟Group;
  Ref<Button> button, getBtn, speedUpBtn, 解锁Btn;
  Ref<Image> fillImage, itemIcon, priceImage;
  Ref<Text> priceText;

  void Refresh(bool 是否解锁, std::shared_ptr<FactoryOutputJob> job, ZongMenMgrLineUnit& row);
  void FlushTimeRight(float workMaxTime, float doWorkTimer);
  void UnitOnClick();
  void SpeedUpBuildingOnClick();

  void onStart() override;
  void onDisable() override { Follow(nullptr); }

 private:
  void Follow(std::shared_ptr<FactoryOutputJob> job);
  void BuySlot();

  Ref<ZongMenMgrLineUnit> row_;
  std::shared_ptr<FactoryOutputJob> _outputJob;
  bool lastIsEnd = false;
};

// One recipe.
class OutPutSoUnit : public Component {
  CLASS(OutPutSoUnit, Component)
 public:
  Ref<Button> button, doAllWorkBtn;
  Ref<Image> itemIcon;
  Ref<Text> hasCountText, canAddMaxCountText;
  Ref<Object> 未解锁obj;

  void Init(const FactoryOutputSO& outputSO, bool isUnlock);  // only shows it
  void Init(ZongMenMgrLineUnit& row, const FactoryOutputSO& outputSO, int places);
  void OnAddJobClick() { DoJobOnClick(1); }
  void AddAllJobsOnClick() { DoJobOnClick(canAddMaxCount); }

 private:
  void DoJobOnClick(int count);

  Ref<ZongMenMgrLineUnit> row_;
  const FactoryOutputSO* _factoryOutputSo = nullptr;
  int canAddMaxCount = 0;
};

class ZongMenMgrLineUnit : public Component {
  CLASS(ZongMenMgrLineUnit, Component)
 public:
  Ref<Object> unitsContent, outputSoContent, 勾obj;
  Ref<Text> factoryNameText, factoryLevelText, lastTimeText;
  Ref<Button> 选择框Btn;
  Ref<Rect> contentRect, scrollViewRect;
  Ref<ScrollView> scrollRect;

  Ref<ZongMenMgrCanvas> window;
  Ref<Factory> factory;
  SelfGrowthPrefab<ZongMenMgrUnit> units;
  SelfGrowthPrefab<OutPutSoUnit> outputSoList;

  bool Stands() const;  // its workshop
  void Refresh(ZongMenMgrCanvas& zongMenMgrCanvas, Factory& shown);
  void ChildrenRefresh();
  int 刷新生产任务();  // answers how many jobs there is room for
  void 刷新产出品列表(int 还能生产的队列数量);
  void UpdateLastTime();

  void onWake() override;
  void onFrame() override;

 private:
  int shownSeconds_ = -1;
};

class ZongMenMgrCanvas : public SingleCanvas<ZongMenMgrCanvas> {
  CLASS(ZongMenMgrCanvas, BaseCanvas)
 public:
  static constexpr const char* SaveKey = "ZongMenMgrCanvas";

  Ref<HumanChooseCanvas> humanChooseCanvas;
  Ref<Object> 宗门生产管理, 弟子活动管理;
  Ref<Button> 宗门生产管理Btn, 弟子活动管理Btn, fastPlanBtn;
  const Picture *选中框 = nullptr, *默认框 = nullptr;
  Ref<ZongMenMgrLineUnit> LinePrefab;
  std::vector<Ref<ZongMenMgrLineUnit>> LineUnits;

  static ZongMenMgrESData& zongMenMgrESData();
  static void DataLoad();
  static void Save();

  void Open(CanvasType type, bool isManagerCommand = false) override;
  void Show();
  void Refresh() override;
  void RefreshRecipes();                                 // after the stock has changed
  std::vector<Ref<Factory>> checkedFactoryList() const;  // in the order of the rows
  void OnUpdateFactoryList(Factory& factory, Object& 勾obj);
  void AllFactoryHarvestAll();

 private:
  void Init();
  void FlushBtn(bool production);
  void ShowFactory();
  Routine AddRows(std::vector<Ref<Factory>> factories);
  void ShowDizi();
  void OpenFastPlan();

  SelfGrowthPrefab<ZongMenMgrLineUnit> units;
  RoutineHandle adding_;
  size_t rowsMade_ = 0;
};
