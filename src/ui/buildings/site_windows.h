// What floats over a site: the price list before the work begins, then the countdown until the player's last tap.
#pragma once

#include "core/self_growth_prefab.h"
#include "data/items/cost.h"
#include "ui/buildings/building_window.h"
#include "ui/framework/instant_canvas.h"

class AbandonedBuilding;

class AbandonedBuildCanvas : public Instant<MapSign<AbandonedBuildCanvas>> {
  CLASS(AbandonedBuildCanvas, BuildingWindow)
 public:
  using Paid = Callback<void(AbandonedBuilding&)>;

  Ref<SimpleKroBehaviour> unit;
  Ref<Text> buildBtnText, 扩展Text;
  Ref<Object> frame, 锚点位置;                             // the second is what the tutorial points at
  std::vector<const Picture*> 有材料Bubble, 缺材料Bubble;  // middle piece, end piece
  Event<void(AbandonedBuilding&)> unlockAndStartBuildCallback;

  void Show(AbandonedBuilding* abandonedBuilding, Paid callback);
  void BuildOnClick();
  void Back();
  void onFrame() override;

 protected:
  void CloseNow(bool isManagerCommand) override;

 private:
  void Lift(SortingLayer layer);
  Cost RepairCost() const;
  void ShowCosts();
  void ShowCost(SimpleKroBehaviour& bubble, const ItemAmount& need, bool first, bool last) const;

  Ref<AbandonedBuilding> site_;
  double shownAt_ = 0;
  Countdown newGoods_{1};
  SelfGrowthPrefab<SimpleKroBehaviour> units;
};

class BuildingTimerHintUnitUI : public Component {
  CLASS(BuildingTimerHintUnitUI, Component)
 public:
  Ref<Text> timerHint;
  Ref<Image> fillAmount;
  Ref<Object> buildOkTrans, buildingTrans;
  Ref<Button> speedUpBtn;
  Ref<AbandonedBuilding> building;

  void ShowInit(AbandonedBuilding& site);
  void BuildTimerChange(float timer);
  void GetOnClick();
  void SpeedUpOnClick();
  void onLate() override;

 private:
  void ShowTimeLeft();
  void Release();

  Ref<Object> effect;
  Countdown newSpeed_{1};
  double lastWorked_ = 0;
};

class BuildingTimerHintCanvas : public MapLayer<BuildingTimerHintCanvas> {
  CLASS(BuildingTimerHintCanvas, BaseCanvas)
 public:
  Ref<BuildingTimerHintUnitUI> unitUIPrefab;

  void ShowBuildHint(AbandonedBuilding& site);
  void HideBuildHint(BuildingTimerHintUnitUI& unitUI) { units.DestroyOnGC(&unitUI); }
  // A bare bubble for the sect hall's research: the caller fills it, places it and ends it.
  Object& ShowSectBasilicaHint();
  void onWake() override;

 private:
  SelfGrowthPrefab<BuildingTimerHintUnitUI> units;
};
