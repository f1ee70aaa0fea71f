// 交易阁: the four orders on their scrolls, and below them the stages of the day.
#pragma once

#include "core/self_growth_prefab.h"
#include "engine/tween/tween.h"
#include "ui/buildings/building_window.h"

class TradingPost;
class TradingPostCanvas;
struct TradingJob;
enum class TradingJobProcess : int;

// The order of one slot: rolled up while it cools down.
class TradingPostJobUnit : public Component {
  CLASS(TradingPostJobUnit, Component)
 public:
  Ref<Object> coolDownTrans, readyTrans, 交付按钮, 灵石奖励, 声望奖励, 周末倍率;
  Ref<Text> jobName, jobName2, timeRightText;
  Ref<SimpleKroBehaviour> needItemUnit;
  Ref<Object> 卷轴, 卷轴收起来的预设位置, 卷轴展开的预设位置, 卷轴Mask;
  Ref<Image> 卷轴框;
  float 卷轴收起来的框的预设Amount = 0;

  void Show(TradingPostCanvas& window, int slot);
  void FlushIsCdOver();

  void SpeedUpOnClick();
  void FlushOnClick();
  void CompleteOnClick();

  void onFrame() override;

 private:
  TradingJob& job() const;
  void ShowIsCoolDown();
  void ShowIsReady();
  void Unroll(float share);

  SelfGrowthPrefab<SimpleKroBehaviour> needItemUnits;
  Ref<TradingPostCanvas> canvas;
  int index = 0;
  TradingJobProcess lastProcess{};  // as it was drawn
  Countdown timer{secondsLook};
  Tween unrolling_;
};

class TradingPostCanvas : public SingleBuildingWindow<TradingPostCanvas> {
  CLASS(TradingPostCanvas, BuildingWindow)
 public:
  Ref<Text> 灵石数量, 补天石数量, 每日奖励刷新倒计时;
  Ref<Button> 领取按钮;
  std::vector<Ref<TradingPostJobUnit>> units;
  Ref<SimpleKroBehaviour> dailyRewardPrefab;
  std::vector<const Picture*> 完成与未完成底框图片, 完成与未完成杠图片;  // not reached, reached

  void Show(TradingPost* post);
  void FlushUnit(int i) { units.at(static_cast<size_t>(i))->Show(*this, i); }
  void FlushDailyRewards();
  void CompleteOneJob();
  void GetAward();  // the lowest stage that is reached and not claimed, if there is one
  void GetAllAward();

  void onWake() override;
  void onFrame() override;

 private:
  struct Day {
    int stages = 0, done = 0, claimed = 0;

    static Day Now();
    bool Reached(int stage) const;
  };

  void ShowStage(Object& node, int stage);

  SelfGrowthPrefab<SimpleKroBehaviour> dailyRewards;
  Day shownDay_;
};
