// 哨阁: a card for each post, a live view of any sentry, and the loot that waits.
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/buildings/building_window.h"

class Body;
class DeathSelfHealingAINode;
class Watchtower;
class Worker;

class WatchtowerWorkerUnit : public Component {
  CLASS(WatchtowerWorkerUnit, Component)
 public:
  enum class ShowType { 显示工人, 未解锁, 没有工人 };

  Ref<Object> 显示工人Frame, 未解锁Frame, 没有工人Frame, 工作状态蒙版, recoverHealthBtn, stopWorkBtn, ObserveBodyBtn;
  Ref<Text> workerName, 工作状态Text;
  Ref<Figure> workerIcon;
  Ref<Image> healthAmount;

  void Show(Watchtower& tower, int post);

  void BodyOnClick();
  void ChooseBodyOnClick();
  void SpeedUpOnClick();
  void StopWork();  // he leaves, and the post is his no longer
  void ObserveBody();

  void onFrame() override;

 private:
  DeathSelfHealingAINode* Healing() const;  // none while he is on his feet
  void ShowHealth();

  Ref<Watchtower> watchtower;
  int index = 0;
  Ref<Worker> worker;                              // the disciple's own, not the guard that walks his rounds
  std::pair<std::string_view, int> shownHealing_;  // words and seconds
};

class WatchtowerResourcesUnit : public Component {
  CLASS(WatchtowerResourcesUnit, Component)
 public:
  Ref<Image> icon;
  Ref<Text> countText;

  void Init(const Picture* sprite, int count);
};

class WatchtowerCanvas : public SingleBuildingWindow<WatchtowerCanvas> {
  CLASS(WatchtowerCanvas, BuildingWindow)
 public:
  Ref<WatchtowerWorkerUnit> workerUnitPrefab;
  Ref<WatchtowerResourcesUnit> resourcesUnitPrefab;
  Ref<Text> 提示信息;
  Ref<RawImage> 视角;
  Ref<Object> noLoot;

  void Show(Watchtower* tower);
  void FlushUI() { Show(watchtower); }
  void FlushDropItem();
  void HarvestDropItem();
  void ObserveBody(Body* watched);  // none ends it

  void onFrame() override;
  void onDisable() override;

 private:
  void OnWorkersChanged() override;
  void ShowHint();  // what to do about the posts
  void AimCamera();
  void StopHearingLoot();

  SelfGrowthPrefab<WatchtowerWorkerUnit> workerList;
  SelfGrowthPrefab<WatchtowerResourcesUnit> resourcesList;
  Ref<Watchtower> watchtower;
  Ref<Body> body;
};
