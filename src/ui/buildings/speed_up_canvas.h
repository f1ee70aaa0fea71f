// Shortens any wait, for 加速符 or for 补天石. It never touches a timer itself:
//
//   SpeedUpCanvas::Offer(icon, "委托加速", {this, [this] { return TimeLeft{left, total}; }},
//                        {this, [this](float seconds) { Credit(seconds); }});
//
// It closes when the time is up, or the owner of the timer is gone.
#pragma once

#include "core/self_growth_prefab.h"
#include "core/time/time_left.h"
#include "ui/framework/base_canvas.h"

class SpeedUpCanvas;

// One kind of 加速符.
class SpeedUpUnit : public Component {
  CLASS(SpeedUpUnit, Component)
 public:
  Ref<Text> itemNameText, speedTimeText, countText;
  Ref<Image> itemIcon;
  std::vector<Ref<SimpleKroBehaviour>> useBtns;  // one, up to ten, all that it takes
  Ref<Object> useBtnParent;

  void Show(SpeedUpCanvas& dialog, std::string_view item, float secondsEach);
  void ShowCounts(const TimeLeft& time);
  void ShowBtnsOnClick();
  void UseOnClick(int index);

 private:
  int MaxCanUse(const TimeLeft& time) const;

  Ref<SpeedUpCanvas> canvas;
  std::string itemName;
  float speedTime = 0;
};

class SpeedUpCanvas : public SingleCanvas<SpeedUpCanvas> {
  CLASS(SpeedUpCanvas, BaseCanvas)
 public:
  using Timer = Callback<TimeLeft()>;
  using Saving = Callback<void(float realSeconds)>;

  Ref<Text> 标题, 补天石数量, 还需时间;
  Ref<Image> timeAmount, iconImage;
  Ref<SpeedUpUnit> unitPrefab;
  Ref<Object> noItemsHint;

  static void Offer(const Picture* icon, std::string title, Timer timeF, Saving saving);
  static int PriceOf(float secondsLeft);  // in 补天石, by the timer's own seconds

  void Show(const Picture* icon, const std::string& title, Timer timeF, Saving saving);
  // Both answer whether time remains, and close the dialog when none does.
  bool FlushTime(TimeLeft& time);
  bool TimeSpeed(float speedTime);
  void 使用补天石立刻完成OnClick();

  void onFrame() override;

 private:
  friend class SpeedUpUnit;

  void CloseNow(bool isManagerCommand) override;

  SelfGrowthPrefab<SpeedUpUnit> units;
  Timer func;
  Saving speedUp;
  int 立刻完成所需补天石 = 0;
  Countdown interval{secondsLook, true};
  bool running_ = false;  // from Show to Close
};
