/*
 * A chest's content is rolled and granted, then an opening animation plays, and its end brings up
 * the list of awards. The granting comes first, so the animation delays only the showing. unseen_
 * carries the items from Init to ShowAwards.
 */
#include "economy/draws/windows/time_box_reward_canvas.h"

#include "audio/sound_manager.h"
#include "data/items/rewards.h"
#include "economy/draws/time_box_so.h"
#include "engine/figures/figure.h"
#include "engine/ui/button.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/widget.h"

REFLECT(TimeBoxRewardCanvas) { AUTHORED(skeletonGraphic, Mask); }

static ItemList GrantContent(const TimeBoxSingletonSO& box) {
  // Rolled once: the list granted is the very one returned for display.
  const ItemList content = box.Roll(sharedRandom());
  Rewards::Grant(content);
  return content;
}

void TimeBoxRewardCanvas::OpenBox(const TimeBoxSingletonSO& box, const std::string& skinName) {
  ShowGranted(GrantContent(box), skinName);
}

void TimeBoxRewardCanvas::ShowGranted(const ItemList& awardList, const std::string& skinName) {
  GetSingleton({unowned, [awardList, skinName](TimeBoxRewardCanvas& chest) {
                  // Open comes before Init, because onEnable empties unseen_ and hides the figure,
                  // which would undo Init.
                  chest.Open(CanvasType::PopUpPanel);
                  chest.Init(awardList, skinName);
                }});
}

void TimeBoxRewardCanvas::onWake() {
  BaseCanvas::onWake();
  closeInterval.interval = 0.1f;
  skeletonGraphic->unscaled = true;  // it covers the screen, so it must end in a paused fight too
}

void TimeBoxRewardCanvas::onEnable() {
  SetShown(skeletonGraphic, false);
  unseen_ = {};
}

void TimeBoxRewardCanvas::Init(const TimeBoxSingletonSO& box, const std::string& skinName) {
  Init(GrantContent(box), skinName);
}

void TimeBoxRewardCanvas::Init(const ItemList& awardList, const std::string& skinName) {
  // Added, not assigned: if another chest is opened while one still plays, the restarted animation
  // ends with the awards of both.
  unseen_.Add(awardList);
  SetShown(skeletonGraphic, true);
  skeletonGraphic->wear(skinName);
  skeletonGraphic->clear();
  trackEntry = &skeletonGraphic->play("animation", false);
  trackEntry->completed.add(this, [this](FigureEntry&) { ShowAwards(); });
  PlaySound(skinName);
}

void TimeBoxRewardCanvas::ShowAwards() {
  // The list is emptied as it is handed over, so nothing is shown twice.
  AwardItemsCanvas::ShowGranted("时间宝箱奖励", std::exchange(unseen_, {}));
  Close();
}

void TimeBoxRewardCanvas::PlaySound(std::string_view skinName) {
  // Skins other than "2" and "3" get the plain chest's sound.
  SoundManager::PlaySound(skinName == "2"   ? SoundName::default_ui_中等箱子
                          : skinName == "3" ? SoundName::default_ui_高级箱子
                                            : SoundName::default_ui_普通箱子);
}
