// All that is there to be claimed.
#include "buildings/halls/ge_long.h"
#include "buildings/halls/watchtower.h"
#include "economy/events/time_box.h"
#include "economy/mail/windows/mail_canvas.h"
#include "economy/pass/windows/pass_canvas.h"
#include "economy/pass/windows/pass_task_canvas.h"
#include "modes/campaign/world_system.h"
#include "plans.h"
#include "sect/kingdom_manager.h"
#include "ui/hud/mission_strip.h"
#include "ui/kit/controls.h"
#include "ui/sect/sheng_wang_canvas.h"
#include "veteran.h"

using namespace Plans;

// Hands back the tap's own result and not what Did returns, so a caller can use it as a condition:
// ClaimPass ends its loop on it and ClaimStoryTask returns on it.
bool Veteran::Claimed(bool pressed) {
  if (Did("claims", pressed)) Acknowledge();
  return pressed;
}

void Veteran::ClaimLogins() {
  for (const char* board : {"MainCanvas.OpenWeekLoginCanvas", "MainCanvas.OpenNewPlayer7DayCanvas"}) {
    // A board that can't be tapped, or that brings no window, is skipped, and the other one still
    // gets its turn.
    if (!TapButton(board) || !WaitFor(TopWindow)) continue;
    Wait(0.6);
    if (BaseCanvas* window = TopWindow())
      for (Button* button : window->object().allBelow<Button>())
        if (button->object().name == "可领取背景" || button->object().name == "累计") Claimed(Tap(button));
    GoHome();
  }
}

void Veteran::ClaimLetters() {
  auto* box = Open<MailCanvas>("MainCanvas.打开邮件");
  Claimed(box && Tap(box->领取所有.get()));
}

void Veteran::ClaimPass() {
  auto* pass = Open<TongXingZhengCanvas>("MainCanvas.OpenTXZPanel");
  // Opened from the pass page, so a missing pass leaves this null too and one test covers both.
  auto* tasks = pass ? Open<TXZTaskCanvas>(pass->taskBtn) : nullptr;
  if (!tasks) return;
  for (const auto& tab : {tasks->每日任务Btn, tasks->每周任务Btn, tasks->每季任务Btn}) {
    Press(tab);
    // The rows are gathered afresh after each claim, because a claim lets the game run on and the
    // list may change. The limit of 20 ends the loop for a tab whose button stays effective.
    for (int claims = 0; claims < 20; ++claims) {
      const auto rows = tasks->object().allBelow<TaskLineUnit>();
      const auto due = std::ranges::find_if(rows, [](auto* row) { return row->receiveBtn->effective(); });
      if (due == rows.end() || !Claimed(Press((*due)->receiveBtn))) break;
    }
  }
  // The pass is claimed after its tasks, and the task page has to close first so that the button
  // beneath can be reached.
  Claimed(Press(tasks->closeBtn) && Shown<TongXingZhengCanvas>() && Tap(pass->一键领取Btn.get()));
}

void Veteran::ClaimProsperity() {
  const KingdomManager& sect = *KingdomManager::singleton();
  // Found out before the page is opened, so nothing is opened when no rung is due.
  std::vector<int> due;
  for (int rung = 0; rung < std::ssize(sect.繁荣度单例数据->繁荣度奖励列表); ++rung)
    if (sect.可领取繁荣度奖励(rung)) due.push_back(rung);
  auto* page = !due.empty() ? Open<ShengWangCanvas>("MainCanvas.声望按钮OnClick") : nullptr;
  if (!page || !Press(page->menuBtnGroup->buttons.at(1))) return;
  const auto ladder = page->getBelow<GameFanRongDuPanel>();
  // The rung's number picks the row, so the panel must list its units in the order of 繁荣度奖励列表;
  // at() throws if it has too few.
  for (int rung : due) Claimed(Press(ladder->units.at(static_cast<size_t>(rung))->领取按钮));
}

void Veteran::WelcomeVisitor() {
  const auto loft = GeLong::singleton();
  if (!loft || !loft->isComplete() || !Did("visitors", Visit(*loft))) return;
  Acknowledge();
  Wait(3);
}

void Veteran::ClaimLoot() {
  // A tower without output is passed over before the visit, which spares the way to it.
  for (const auto& tower : Standing<Watchtower>())
    Claimed(tower && tower->HasOutput() && Visit(*tower) && Press("WatchtowerCanvas.HarvestDropItem"));
}

void Veteran::OpenBox() {
  const auto& boxes = TimeBoxManager::singleton()->TimeBoxes;
  // Touch and not Press, since the box is a thing on the map. Only the first box is tried in a
  // call.
  if (!boxes.empty() && boxes[0] && Did("boxes", Touch(boxes[0]->object()))) Acknowledge();
}

void Veteran::ClaimStoryTask() {
  WorldSystem& campaign = *WorldSystem::singleton();
  const auto* task = campaign.GetNowWorldLevelTask();
  if (!task || !campaign.CheckWorldLevelTaskIsComplete(*task)) return;
  // Stops at the first card claimed, so that no button gathered before the claim is used after it.
  for (Button* card : MainCanvasMissionUIPanel::singleton()->任务按钮->object().allBelow<Button>())
    if (card->object().parent()->name == WorldLevelTask::title && Claimed(Press(card))) return;
}
