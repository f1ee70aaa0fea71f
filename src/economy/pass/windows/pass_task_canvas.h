// The tasks of the pass on three tabs; each row leads to its task or pays for it.
//
//   TXZTaskCanvas::Present(CanvasType::PopUpPanel, TXZTimeType::每日任务);
#pragma once

#include "economy/pass/pass_task_system.h"
#include "economy/pass/windows/pass_canvas.h"

// One task's row. Show may be called again with another task; the buttons then act for the latest
// one.
class TaskLineUnit : public Component {
  CLASS(TaskLineUnit, Component)
 public:
  Ref<Object> checkObj;
  Ref<Text> taskDescText, 任务进度Text;
  Ref<Button> tipsBtn, receiveBtn;
  Ref<Image> item1Image, item2Image;  // experience, item
  const Picture* 通行证ExpIcon = nullptr;
  Color 默认颜色, 未达到颜色;

  void Show(const TXZTask& txzTask);

 private:
  void Claim(const TXZTask& task);
};

// The window around the rows. It remembers the chosen tab, so Refresh needs no argument and can
// serve as an event handler.
class TXZTaskCanvas : public SingleCanvas<TXZTaskCanvas> {
  CLASS(TXZTaskCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<Button> closeBtn, 每日任务Btn, 每周任务Btn, 每季任务Btn;
  Ref<Text> titleText, restTimeText;
  const Picture *默认状态 = nullptr, *选中状态 = nullptr;
  Ref<TaskLineUnit> taskLineUnitPrefab;

  void Show(TXZTimeType txzTimeType);
  void Refresh() override;

  void onWake() override;
  // Counts down to the season's end on all three tabs, also on the day's and the week's.
  void onFrame() override { countdown_.Show(*restTimeText); }

 private:
  // The order must follow TXZTimeType, because a button's index is used as its tab and the tab as
  // the index to mark.
  std::vector<Ref<Button>> Tabs() const { return {每日任务Btn, 每周任务Btn, 每季任务Btn}; }

  SelfGrowthPrefab<TaskLineUnit> _units;
  SeasonCountdown countdown_;
  TXZTimeType tab_{};
};
