/*
 * Takes the player from one scene to the next by way of "Loading". LoadScene stores the target and
 * the action in statics, since the old scene's objects will be gone, and opens "Loading". There
 * onStart loads the target in the background while a bar follows, and the target's arrival runs
 * the action.
 */
#include "scenes/loading.h"

#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/world/scenes.h"

REFLECT(Loading) { AUTHORED(loadingText, loadingImage); }

std::string Loading::nextSceneName_ = "Main";
Callback<void()> Loading::onLoadEnd;

void LoadingBar::JumpTo(int percent) {
  // An equal percentage passes, so that the first 0 is drawn too.
  if (percent < currentProgress) return;
  currentProgress = percent;
  text_->text = toText(percent) + "%";
  bar_->amount = static_cast<float>(percent) / 100;
}

Routine LoadingBar::Follow(std::shared_ptr<SceneLoad> load, int from) {
  constexpr float perSecond = 60, ready = 0.9f;
  JumpTo(from);
  for (float climbed = static_cast<float>(from); !load->done();) {
    const float share = load->progress() < ready ? load->progress() : 1;
    // From 20 with a share of 0.45 the goal is 56; a frame of 0.1 seconds climbs 6 at most, to 26.
    climbed = std::min(climbed + perSecond * Time::unscaledDelta(), lerp(static_cast<float>(from), 100.0f, share));
    JumpTo(toInt(climbed));
    co_await nextFrame();
  }
}

void Loading::LoadScene(const std::string& nextSceneName, Callback<void()> action) {
  if (Scenes::endsWithScene(action.owner()))
    throw std::logic_error("the action of LoadScene runs in the next scene, but its owner ends with this one");
  logDebug("场景加载：{0}", nextSceneName);
  nextSceneName_ = nextSceneName;
  onLoadEnd = std::move(action);
  // Nobody may be left standing between two scenes.
  if (!Scenes::exists(nextSceneName_)) {
    logError("there is no scene called {0}", nextSceneName_);
    nextSceneName_ = "Main";
    onLoadEnd = nullptr;
  }
  // Entered once, at the first call; it reads the statics, so it serves later calls as well.
  [[maybe_unused]] static const EventToken arrival = Scenes::loaded.add([](const std::string& scene) {
    if (scene != nextSceneName_) return;
    logDebug("场景 {0} 加载完成", scene);
    // Emptied before it runs, so an action that calls LoadScene itself does not lose the new one.
    const auto action = std::exchange(onLoadEnd, nullptr);
    if (!action.owner().lives()) logError("the owner of what had to run in {0} has ended on the way", scene);
    action();
  });
  leaving();
  Scenes::load("Loading");
}

void Loading::onStart() { run(LoadingScene()); }

Routine Loading::LoadingScene() {
  LoadingBar bar(loadingText, loadingImage);
  co_await bar.Follow(Scenes::loadInBackground(nextSceneName_), 0);
}
