// The quick plan: harvests the ticked workshops of sect management and fills their queues by one of a few rules.
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

class Factory;
class FactoryOutputSO;
class ZongMenMgrCanvas;

ENUM(FastPlanType, 持有数量最少优先, 制作时间最短优先, 制作时间最长优先)

struct FastData {
  FastPlanType fastPlanType{};
  std::string title, desc;
  RECORD(FastData, fastPlanType, title, desc)
};

class FastPopCanvas : public SingleCanvas<FastPopCanvas> {
  CLASS(FastPopCanvas, BaseCanvas)
 public:
  static constexpr const char* SaveKey = "FastPopCanvas";

  std::vector<FastData> fastPlanList;
  Ref<Object> prefab, doPlanAnimationParent;
  Ref<Text> descText;
  Ref<Button> fastPlanBtn;
  Ref<Image> fillImage;

  void Show(ZongMenMgrCanvas& management);
  bool MayClose() override;  // not while a plan runs
  Routine DoFastPlan(FastData fastData);
  // How many jobs of it fit into the queue and could be paid.
  static int CheckCanAddCount(const Factory& factory, const FactoryOutputSO& recipe);

 private:
  void Select(int index);
  void RefreshUI();
  void SetRunning(bool running);
  void DoFillAdd(float step);

  SelfGrowthPrefab<> units;
  std::vector<Ref<Object>> initUnitList;
  Ref<ZongMenMgrCanvas> zongMenMgrCanvas;
  RoutineHandle plan_;
  int _nowIndex = 0;
  bool isDoPlanEnd = true;
  float currentFill = 0;
};
