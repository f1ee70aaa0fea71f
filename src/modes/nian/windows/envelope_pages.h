// The year beast's pages on which red envelopes are earned and spent.
#pragma once

#include "core/kro_behaviour.h"
#include "core/time/countdown.h"
#include "ui/kit/widget.h"

class ItemList;
class 商品;
struct DuiHuanSOData;
struct SimpleTask;

// Fills the "奖励列表" of a task or a tier.
class RowAwards : public Component {
  CLASS(RowAwards, Component)
 public:
  static void Show(Widget row, const ItemList& awards);

 private:
  SelfGrowthPrefab<SimpleKroBehaviour> cells_;
};

class NianShouTaskCanvas : public Component {
  CLASS(NianShouTaskCanvas, Component)
 public:
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Text> lastTimeText;  // says what its template says

  void Refresh();
  void Receive(const SimpleTask& task);

  void onEnable() override { Refresh(); }

 private:
  void ShowTask(Widget row, const SimpleTask& task);

  SelfGrowthPrefab<SimpleKroBehaviour> _units;
};

class NianShouDuiHuanCanvas : public Component {
  CLASS(NianShouDuiHuanCanvas, Component)
 public:
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Text> lastTimeText;

  void Refresh();

  void onEnable() override { Refresh(); }
  void onFrame() override;

 private:
  void ShowGoods(Widget card, const 商品& goods);

  const DuiHuanSOData* _duiHuanSoData = nullptr;
  SelfGrowthPrefab<SimpleKroBehaviour> _units;
  Countdown clock_{1};
};
