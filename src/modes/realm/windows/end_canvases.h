// What a run has brought: its bag on the way, its result at the end. They only show; points and items are the player's
// before they open.
#pragma once

#include "core/self_growth_prefab.h"
#include "modes/realm/run_data.h"
#include "ui/framework/base_canvas.h"

class MijinEndCanvas : public BaseCanvas {
  CLASS(MijinEndCanvas, BaseCanvas)
 public:
  Ref<SimpleKroBehaviour> 结算描述Unit, 奖励Unit;
  Ref<Text> 总计点数;
  Ref<Object> noLootHint;

  virtual void Show(const MiJinProcessData& data);
  void CloseOnClick();  // back to the sect

  void onWake() override;

 private:
  Routine CountUp(std::vector<秘境获取分数> lines);
  Routine LayOut(ItemList rewards);

  SelfGrowthPrefab<SimpleKroBehaviour> 结算描述, 所有奖励汇总;
};

class MiJinVictoryCanvas : public SingleCanvas<MiJinVictoryCanvas, MijinEndCanvas> {
  CLASS(MiJinVictoryCanvas, MijinEndCanvas)
 public:
  static constexpr const char* folder = "UI/MiJin/";
};

class MiJinDefeatCanvas : public SingleCanvas<MiJinDefeatCanvas, MijinEndCanvas> {
  CLASS(MiJinDefeatCanvas, MijinEndCanvas)
 public:
  static constexpr const char* folder = "UI/MiJin/";
};

class MiJinAwardCanvas : public SingleCanvas<MiJinAwardCanvas> {
  CLASS(MiJinAwardCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/MiJin/";

  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Object> noLootHint;

  void Show();
  void Refresh() override { Show(); }  // a chest may have opened above it

 private:
  SelfGrowthPrefab<SimpleKroBehaviour> units;
};
