/*
 * Lists the tasks of one tab, each with its progress, its two rewards and the button that fits its
 * state. Show picks the tab and returns the list to its top, while Refresh redraws the chosen tab
 * where it stands, after a counted event, a new period or a press on the claim button. Rows ask
 * TongXingZhengTaskSystem for counts and claims at each draw and keep none themselves.
 */
#include "economy/pass/windows/pass_task_canvas.h"

#include "core/text_utils.h"
#include "economy/pass/pass_system.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/controls.h"
#include "ui/kit/tooltips.h"

static void ShowTaskReward(Widget cell, const Picture* icon, int count, bool claimed) {
  SetPicture(cell, icon);
  SetText(cell, "count", count);
  // Set both ways at each draw, because a claim is taken back when its period begins anew.
  SetShown(cell, "蒙版Iamge", claimed);
  SetShown(cell, "勾", claimed);
}

REFLECT(TaskLineUnit) {
  AUTHORED(checkObj, taskDescText, tipsBtn, receiveBtn, item1Image, item2Image, 通行证ExpIcon, 任务进度Text, 默认颜色,
           未达到颜色);
}

void TaskLineUnit::Show(const TXZTask& txzTask) {
  const auto tasks = TongXingZhengTaskSystem::singleton();
  const int count = tasks->GetCount(txzTask.taskDesc);
  // For a task that needs 3: at 2 the row offers the way to it, at 3 the claim, and once claimed
  // neither button, just the check mark.
  const bool complete = count >= txzTask.needCount, claimed = tasks->IsClaimed(txzTask);
  taskDescText->text = txzTask.taskDesc;
  任务进度Text->text =
      format("({0}/{1})", TextUtils::AddColor(toText(count), complete ? 默认颜色 : 未达到颜色), txzTask.needCount);
  ShowTaskReward(item1Image, 通行证ExpIcon, txzTask.expNum, claimed);
  ShowTaskReward(item2Image, txzTask.awardItem.item->icon, txzTask.awardItem.count, claimed);
  ShowMsgCanvas::AddItemMsg(item2Image, txzTask.awardItem.item->Name);
  SetShown(checkObj, complete);
  SetShown(tipsBtn, !complete);
  SetShown(receiveBtn, complete && !claimed);
  OnClick(tipsBtn, {this, [type = txzTask.通行证任务类型] { GoToTipComponent::GoToTip(type); }});
  // Holds a reference to the task until the click, which works because Refresh passes tasks that
  // live in the settings.
  OnClick(receiveBtn, {this, [this, &txzTask] { Claim(txzTask); }});
}

void TaskLineUnit::Claim(const TXZTask& task) {
  // The system checks the claim again, as the row may have been drawn before the period turned.
  if (TongXingZhengTaskSystem::singleton()->Claim(task)) {
    AwardUnits cells = AwardItemsShowUnit::Of(task.awardItem);
    // Experience comes apart from the item, so its cell is put together by hand.
    cells.push_back({通行证ExpIcon, task.expNum, "通行证经验", "通行证经验"});
    AwardItemsCanvas::Present(CanvasType::PopUpPanel, "任务完成奖励", cells);
  }
  object().getAbove<TXZTaskCanvas>()->Refresh();  // also when midnight has taken the task away
}

REFLECT(TXZTaskCanvas) {
  AUTHORED(closeBtn, titleText, restTimeText, 每日任务Btn, 每周任务Btn, 每季任务Btn, 默认状态, 选中状态,
           taskLineUnitPrefab);
}

void TXZTaskCanvas::onWake() {
  BaseCanvas::onWake();
  OnClick(closeBtn, {this, [this] { Close(); }});
  int index = 0;
  // Each button takes its tab from its place in Tabs, and the value is copied into the click
  // before index moves on.
  for (const auto& button : Tabs()) OnClick(button, {this, [this, tab = TXZTimeType{index++}] { Show(tab); }});
  TongXingZhengTaskSystem::singleton()->mOnTaskRefresh.add(this, &TXZTaskCanvas::Refresh);
  PassTasks::mOnTask.add(this, [this](TXZTaskType, std::string_view, int) {
    if (effective()) Refresh();  // every felled beast and every harvested job tells
  });
}

void TXZTaskCanvas::Show(TXZTimeType txzTimeType) {
  tab_ = txzTimeType;
  MarkTab(Tabs(), static_cast<int>(tab_), 默认状态, 选中状态);
  Refresh();
  // Done here and not in Refresh, so an event does not throw the reader back to the top.
  getBelow<ScrollView>()->setOffset({});
}

void TXZTaskCanvas::Refresh() {
  titleText->text = toText(tab_);
  std::vector<const TXZTask*> listed;
  for (const TXZTaskLine& line : TongXingZhengTaskSystem::singleton()->txzTaskSo->txzTaskList)
    if (line.timeType == tab_)
      for (const TXZTask& task : line.taskList) listed.push_back(&task);
  // Passes pointers into the settings rather than copies, since the rows' clicks refer to the
  // tasks later.
  Fill(_units, taskLineUnitPrefab, listed, [](TaskLineUnit& row, const TXZTask* task) { row.Show(*task); });
}
