// Plays the video service on this device.
#include "engine/assets/resources.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "services/service_settings.h"
#include "services/video_service.h"

// The stand-in's stage: counts down, then pays. Whoever leaves early gets nothing.
class LocalVideo : public Component {
 public:
  CLASS(LocalVideo, Component)
  Ref<Text> countdown;
  Ref<Button> close;
  float seconds = 5;
  Event<void(bool)> over;  // whether it was watched to its end

  void onStart() override { close->clicked.add(this, &LocalVideo::Close); }
  void onFrame() override {
    seconds -= Time::unscaledDelta();
    countdown->text =
        seconds > 0 ? format("{0} 秒后可领取奖励", toInt(std::ceil(seconds))) : std::string("奖励已发放，可以关闭了");
  }
  void Close() { object().destroy(); }
  void onDestroy() override {  // closed, or its scene ended: whoever asked still waits
    if (!quitting()) over.take()(seconds <= 0);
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
    clone(*stage)->over.add(this, [this, event](bool watched) { End(event, watched); });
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

  void End(const VideoEvent& event, bool watched) {
    ended(event);
    if (watched) rewarded(event);
    closed(event);
    Load(event.placement);
  }

  bool ready_ = false;
};

}  // namespace

std::unique_ptr<VideoService> LocalVideoService() { return std::make_unique<Local>(); }
