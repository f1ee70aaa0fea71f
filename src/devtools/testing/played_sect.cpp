/*
 * Adds to the grown sect what a test needs to play by taps: a tap is followed by a wait, and
 * toasts are gathered in told. The reward helpers wait for the popup and tap it away.
 */
#include "devtools/testing/played_sect.h"

#include "core/tell_player.h"
#include "engine/text/text.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/award_items_canvas.h"

namespace {

bool RewardShows() { return AwardItemsCanvas::singleton() && AwardItemsCanvas::singleton()->isShow(); }

}  // namespace

PlayedSect::PlayedSect(const SectPlan& plan) : GrownSect(plan) {
  // Tied to this object, as the callback writes to its told.
  playerMessages().add(this, [this](const std::string& text, float, bool) { told.push_back(text); });
}

std::string PlayedSect::TakeTold() {
  std::string last = LastTold();
  told.clear();
  return last;
}

void PlayedSect::Tap(std::string_view pathOrText, double wait) {
  tap(pathOrText);
  Wait(wait);
}

void PlayedSect::Tap(Widget widget, double wait) {
  tap(*widget);
  Wait(wait);
}

void PlayedSect::Tap(Vec2 point, double wait) {
  tap(point);
  Wait(wait);
}

std::string PlayedSect::TakeReward() {
  // The title must be read before the tap, since the popup is gone afterwards.
  if (!until(RewardShows)) throw std::runtime_error("no reward shows");
  const std::string title = AwardItemsCanvas::singleton()->titleText->text;
  Wait(1.5);  // until a tap may close it
  Tap(Vec2{540, 60});
  return title;
}

std::vector<std::string> PlayedSect::TakeRewards() {
  std::vector<std::string> titles;
  // Half a second without a new popup ends the row. More than twenty titles mean that one popup is
  // being read again and again.
  while (until(RewardShows, 0.5)) {
    titles.push_back(TakeReward());
    if (titles.size() > 20) throw std::runtime_error("the reward popup does not close");
  }
  return titles;
}

void PlayedSect::WatchVideo(double seconds) {
  Wait(seconds);
  // Gone already if the video has ended by itself.
  if (find("LocalVideo")) Tap("LocalVideo/关闭");
}

void PlayedSect::CloseWindows() {
  // The windows go first, then the HUD's menu returns and the building interaction ends; the run
  // lets this settle.
  CanvasManager::singleton()->ClearAllUI();
  CanvasManager::singleton()->OpenMenuUI();
  MapInteraction::End(InterationType::Buildinginteraction);
  run(0.6);
}

std::string PlayedSect::TextAt(std::string_view path) const {
  const Object* found = find(path);
  return found ? std::string(found->get<Text>()->text) : "(hidden)";
}
