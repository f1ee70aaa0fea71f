// Plays the video service on this device.
#include "engine/assets/resources.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/modifiers.h"
#include "services/service_settings.h"
#include "services/video_service.h"

// The stand-in's stage: counts down, pays and fades: what it brings begins behind it. Who leaves early gets nothing.
class LocalVideo : public Component {
 public:
  CLASS(LocalVideo, Component)
  static constexpr float fade = 0.5f;
  Ref<Text> countdown;
  Ref<Button> close;
  float seconds = 5;
  Event<void()> watched, over;  // to its end; closed

  void onStart() override { close->clicked.add(this, &LocalVideo::Close); }
  void onFrame() override {
    seconds -= Time::unscaledDelta();
    countdown->text = seconds > 0 ? format("{0} 秒后可领取奖励", toInt(std::ceil(seconds))) : "奖励已发放";
    if (seconds > 0) return;
    watched.take()();
    get<AlphaGroup>()->alpha = 1 + seconds / fade;
    if (seconds < -fade) Close();
  }
  void Close() {
    EventSystem::ignoreTaps();  // who reaches for the cross, or taps it twice, would tap away what lies below
    object().destroy();
  }
  void onDestroy() override {  // closed, or its scene ended: whoever asked still waits
    if (!quitting()) over.take()();
  }
};
REFLECT(LocalVideo) { AUTHORED(countdown, close, seconds); }

namespace {

class Local : public VideoService, public Tracked {
 public:
  void AddPlacement(const std::string& placement) override { Load(placement); }
  void RemovePlacement(const std::string&) override { ready_ = false; }
  bool Ready(const std::string&) const override { return ready_; }

  void Show(const std::string& placement) override {
    const VideoEvent event{placement, 0, ""};
    auto* stage = Resources::loadTemplate<LocalVideo>("UI/LocalVideo");
    if (!stage || !ready_) return playFailed({placement, 1, "没有可以播放的广告"});
    ready_ = false;  // the next one loads when this one is over
    started(event);
    stage = clone(*stage);
    stage->watched.add(this, [this, event] {
      ended(event);
      rewarded(event);
    });
    stage->over.add(this, [this, event] {
      closed(event);
      Load(event.placement);
    });
  }

 private:
  Task<> Load(std::string placement) {
    ready_ = false;
    VideoEvent event{placement, 0, ""};
    try {
      co_await Behave(ServiceSettings::Get().video);
    } catch (const Cancelled&) {
      co_return;
    } catch (const std::exception& failure) {
      event = {placement, 1, failure.what()};
    }
    ready_ = event.code == 0;
    (ready_ ? loaded : loadFailed)(event);
  }

  bool ready_ = false;
};

}  // namespace

std::unique_ptr<VideoService> LocalVideoService() { return std::make_unique<Local>(); }
