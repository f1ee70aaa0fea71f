#include "services/top_on_sdk.h"

#include "services/service_settings.h"
#include "core/update_ex.h"
#include "engine/files/json.h"

TopOnSDK::TopOnSDK() : service_(LocalVideoService()), placement_(ServiceSettings::Get().adPlacement) {}
TopOnSDK::~TopOnSDK() { retire(); }

void TopOnSDK::Init() {
  logDebug("TopOnSDK 初始化");
  Hear(service_->loaded, "广告加载成功 :", nullptr);
  Hear(service_->loadFailed, "广告加载失败 :", nullptr);  // of the next video: whoever waits for this one still gets his answer
  Hear(service_->started, "广告展示的回调------->", nullptr);
  Hear(service_->ended, "广告播放结束------->", nullptr);
  Hear(service_->playFailed, "广告视频播放失败------->", &TopOnSDK::Fail);
  Hear(service_->clicked, "广告被点击 :", nullptr);
  Hear(service_->rewarded, "发放激励------->", &TopOnSDK::Reward);
  Hear(service_->closed, "广告被关闭------->", &TopOnSDK::Fail);
  logDebug("TopOnSDK : 全自动加载激励视频");
  service_->AddPlacement(placement_);
}

// The game answers in the next frame, on real time: videos are also watched while a fight stands still.
void TopOnSDK::Hear(Event<void(const VideoEvent&)>& event, std::string_view line,
                    void (TopOnSDK::*then)(const VideoEvent&)) {
  event.add(this, [this, line, then](const VideoEvent& what) {
    UpdateEx::NextFrameRun(
        this,
        [this, line, then, what] {
          logDebug("{0}{1}", line, toJson(what));
          if (then) (this->*then)(what);
        },
        UpdateEx::UpdateType::Default, UpdateEx::TimeType::Unscaled, UpdateEx::InstanceType::DontDestroy);
  });
}

bool TopOnSDK::AutoLoadRewardedVideoReadyForPlacementID() const { return service_->Ready(placement_); }

void TopOnSDK::ShowAutoAd(Answer successCallback, Answer failedCallback) {
  Fail({placement_, 1, "被新的广告取代"});
  success_ = std::move(successCallback);
  failure_ = std::move(failedCallback);
  service_->Show(placement_);
}

void TopOnSDK::Reward(const VideoEvent& event) {
  failure_ = nullptr;
  if (auto answer = std::exchange(success_, nullptr)) answer(event);
}

void TopOnSDK::Fail(const VideoEvent& event) {
  success_ = nullptr;
  if (auto answer = std::exchange(failure_, nullptr)) answer(event);
}
