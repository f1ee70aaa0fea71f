/*
 * Show fills the window with a task and keeps its callbacks: a finished one offers the claim and
 * gets a stamp, an unfinished one offers the way to its target. Either answer also tells the
 * task's name to the listeners of tempCloseCallback. Closing goes through CloseNow, where a host
 * may put its own way in place of the usual one.
 */
#include "ui/hud/general_mission_canvas.h"

#include "audio/sound_manager.h"
#include "core/per_game.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "notices/archive_mission_action.h"
#include "story/dialog/dialog_canvas.h"
#include "story/missions/mission_data.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/item_views.h"

REFLECT(GeneralMissionCanvas) {
  AUTHORED(closeMask, closeBtn, goToTipBtn, 任务名字, 任务描述, 任务描述框, 领取奖励按钮, 完成, 奖励Prefab);
  METHODS(领取奖励按钮响应, 前往提示);
}

// One event serves all instances, so an answer in one of them also uses up listeners added with
// another in mind.
static PerGame<Event<void(const std::string&)>> atNextAnswer;

Event<void(const std::string&)>& GeneralMissionCanvas::tempCloseCallback() { return *atNextAnswer; }

void GeneralMissionCanvas::Show(std::string_view name, std::string_view description,
                                std::shared_ptr<ArchiveMissionAction> mission, bool finished, Callback<void()> claim,
                                Callback<void()> closeCanvas) {
  // The lambda shares ownership of the mission, which therefore lives as long as goToTipAction
  // holds it.
  Show(name, description, mission->missionAction.missionData->奖励, finished, std::move(claim),
       {this, [mission] { GoToTipComponent::GoToTip(*mission); }});
  // Set after the call, since the other Show clears it.
  closeCanvas_ = std::move(closeCanvas);
}

void GeneralMissionCanvas::Show(std::string_view name, std::string_view description,
                                const std::vector<ItemWithCount>& awards, bool finished, Callback<void()> claim,
                                Callback<void()> goTo) {
  action_ = std::move(claim);
  Ask();
  goToTipAction = std::move(goTo);
  closeCanvas_ = nullptr;
  任务名字->text = name;
  任务描述->text = description;
  ItemCell{.count = "text"}.Fill(awards_, 奖励Prefab, awards);

  // The window may be filled anew within the half second, and the old stamp must not land on the
  // new task.
  UpdateEx::RemoveNode(std::exchange(stamp_, {}));
  完成->setActive(false);
  goToTipBtn->object().setActive(!finished);
  领取奖励按钮->setActive(finished);
  if (closeBtn) closeBtn->object().setActive(!finished);
  // A handler left from an unfinished task would let a finished one be tapped away, and repeated
  // calls would pile them up.
  if (closeMask) closeMask->clicked.clear();
  if (finished)
    stamp_ = UpdateEx::DelayRun(this, 0.5f, [this] { Stamp(); });
  else
    任务描述框->setActive(true);
  // What the game reminds of must be claimed; what the player opens himself need not.
  if (!closeMask || (finished && !closedByHost)) return;
  closeMask->clicked.add(this, [this] { Close(); });
}

void GeneralMissionCanvas::Stamp() {
  完成->setActive(true);
  // Start values are set each time, because an earlier stamp has left the end values behind.
  完成->setLocalScale({1.5f, 1.5f, 1.5f});
  tween(完成).scaleTo(1, 0.08f).ease(Ease::InQuint);
  auto seal = 完成->getBelow<Image>();
  seal->amount = 0;
  tween(seal).fillTo(1, 0.3f);
  auto word = 完成->getBelow<Text>();
  word->colour = {1, 1, 1, 0.5f};
  tween(word).colorTo({1, 1, 1, 1}, 0.2f);
  SoundManager::PlaySound(SoundName::default_ui_打圈);
}

void GeneralMissionCanvas::领取奖励按钮响应() {
  Answer({this, [this] {
            // Listeners hear of it after the claim has run; in 前往提示 they hear before the way is
            // taken.
            action_();
            TempCloseCallback();
          }});
}

void GeneralMissionCanvas::前往提示(bool isClose) {
  TempCloseCallback();
  goToTipAction();
  if (isClose && object().active()) Close();  // a way over the map has cleared all windows already
  closeCanvas_();
}

void GeneralMissionCanvas::TempCloseCallback() { tempCloseCallback().take()(std::string(任务名字->text)); }

void GeneralMissionCanvas::CloseNow(bool isManagerCommand) {
  // The base is not reached in this case, so putting the window away is wholly up to the host.
  if (closedByHost) return closedByHost();
  BaseCanvas::CloseNow(isManagerCommand);
}

// It gives way to whoever speaks.
void GeneralMissionCanvas::onFrame() {
  if (DialogCanvas::IsSpeaking() && isOpen) Close();
}
