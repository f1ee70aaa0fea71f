/*
 * Shows rewarded videos and turns the service's events into one answer for each show. Events pass
 * through Hear, which puts them off to the next frame, and then reach a step such as Reward or
 * Fail. OnReward and OnClose hold the callbacks of the current show and are emptied as they are
 * used. KeepLoading asks again for a video whenever none is ready, and AwaitStart gives up on a
 * show that does not begin.
 */
#include "services/top_on_sdk.h"

#include "core/time/update_ex.h"
#include "engine/files/json.h"
#include "services/deadline.h"
#include "services/service_settings.h"

TopOnSDK::TopOnSDK(std::unique_ptr<VideoService> service)
    : service_(std::move(service)), mPlacementId_rewardvideo_all(ServiceSettings::Get().adPlacement) {}
TopOnSDK::~TopOnSDK() { retire(); }

TopOnSDK& TopOnSDK::Init() {
  logDebug("TopOnSDK 初始化");
  service_->SetLogDebug(true);
  service_->Init(ServiceSettings::Get().adAppId, ServiceSettings::Get().adAppKey);
  AddAutoLoadAdPlacementID();
  KeepLoading();
  return *this;
}

void TopOnSDK::AddAutoLoadAdPlacementID() {
  // heard_ also serves as the sign that events are being heard. A second call must not add them
  // twice, or each event would run its step twice.
  if (!heard_.empty()) return;
  Hear(service_->loaded, &TopOnSDK::AdLoad);
  Hear(service_->loadFailed, &TopOnSDK::AdLoadFail);
  Hear(service_->started, &TopOnSDK::AdVideoStartEvent);
  Hear(service_->ended, &TopOnSDK::AdVideoEndEvent);
  Hear(service_->playFailed, &TopOnSDK::AdVideoPlayFail);
  Hear(service_->clicked, &TopOnSDK::AdClick);
  Hear(service_->rewarded, &TopOnSDK::Reward);
  Hear(service_->closed, &TopOnSDK::AdVideoClosedEvent);
  logDebug("TopOnSDK : 全自动加载激励视频");
  service_->AddPlacement(mPlacementId_rewardvideo_all);
}

void TopOnSDK::Remove() {
  // Emptying heard_ also keeps KeepLoading from asking for the placement again, and lets a later
  // AddAutoLoadAdPlacementID listen anew.
  for (auto [event, token] : std::exchange(heard_, {})) event->remove(token);
  logDebug("TopOnSDK : 移除加载的激励视频");
  service_->RemovePlacement(mPlacementId_rewardvideo_all);
  // A show that still waits gets its failure here, since its events are no longer heard.
  Fail({mPlacementId_rewardvideo_all, 1, "广告已移除"});
}

// A load that failed or never answered must not be the last one.
Task<> TopOnSDK::KeepLoading() {
  while (true) {
    co_await unscaledSeconds(usualDeadline).orQuit();
    if (!heard_.empty() && !service_->Ready(mPlacementId_rewardvideo_all))
      service_->AddPlacement(mPlacementId_rewardvideo_all);
  }
}

bool TopOnSDK::AutoLoadRewardedVideoReadyForPlacementID() const {
  return service_->Ready(mPlacementId_rewardvideo_all);
}

void TopOnSDK::ShowAutoAd(Answer successCallback, Answer failedCallback) {
  // Answers the earlier show before its callbacks are overwritten; otherwise its caller would wait
  // for ever.
  Fail({.code = 1, .message = "被新的广告取代"});
  OnReward = std::move(successCallback);
  OnClose = std::move(failedCallback);
  // Runs before Show, so that begun_ and the show's number are reset before the service can report
  // on it.
  AwaitStart();
  service_->Show(mPlacementId_rewardvideo_all);
}

// Only the beginning has a deadline, the watching has none.
Task<> TopOnSDK::AwaitStart() {
  const int show = ++shows_;
  begun_ = false;
  co_await unscaledSeconds(usualDeadline).orQuit();
  // If show 1 is replaced by show 2, the wait of 1 finds 1 != 2 and leaves the newer one alone.
  // Opens() rules out a show that has begun or already has its failure.
  if (show == shows_ && Opens()) Fail({.code = 1, .message = "广告没有开始"});
}

// The game answers in the next frame, on real time: videos are also watched while a fight stands still. The
// placement is a secret of the build, and all that hear of an event log it.
void TopOnSDK::Hear(Source& event, Step step) {
  const auto later = [this, step](VideoEvent what) {
    what.placement = Masked(what.placement);
    UpdateEx::NextFrameRun(
        this, [this, step, what] { (this->*step)(what); }, UpdateEx::UpdateType::Default, UpdateEx::TimeType::Unscaled,
        UpdateEx::InstanceType::DontDestroy);
  };
  heard_.emplace_back(&event, event.add(this, later));
}

void TopOnSDK::AdLoad(const VideoEvent& event) {
  logDebug("广告加载成功 :{0}", event.placement);
  OnAdLoad(event);
}

// It is about the next video: whoever watches this one keeps his reward.
void TopOnSDK::AdLoadFail(const VideoEvent& event) {
  logDebug("广告加载失败 :{0}--erg.code:{1}--msg:{2}", event.placement, event.code, event.message);
  OnAdLoadFail(event);
}

void TopOnSDK::AdVideoStartEvent(const VideoEvent& event) {
  logDebug("广告展示的回调------->{0}", toJson(event));
  begun_ = true;
  OnAdVideoStartEvent(event);
}

void TopOnSDK::AdVideoEndEvent(const VideoEvent& event) {
  logDebug("广告播放结束------->{0}", toJson(event));
  OnAdVideoEndEvent(event);
}

void TopOnSDK::AdVideoPlayFail(const VideoEvent& event) {
  logDebug("广告视频播放失败------->{0}", toJson(event.message));
  OnAdVideoPlayFail(event);
  Fail(event);
}

void TopOnSDK::AdClick(const VideoEvent& event) {
  logDebug("广告被点击 :{0}", event.placement);
  OnAdClick(event);
}

void TopOnSDK::Reward(const VideoEvent& event) {
  logDebug("发放激励------->{0}", toJson(event));
  // Cleared first, so that the closing which usually follows a reward is not told as a failure.
  OnClose = nullptr;
  std::exchange(OnReward, nullptr)(event);
}

void TopOnSDK::AdVideoClosedEvent(const VideoEvent& event) {
  logDebug("广告被关闭------->{0}", toJson(event));
  Fail(event);
}

// Takes the callback out before calling it: it may start a new show, whose OnClose must not be
// wiped afterwards. It also runs when none is set, as on closing after a reward, so an empty
// Callback has to accept the call. OnReward stays, for a reward told late.
void TopOnSDK::Fail(const VideoEvent& event) { std::exchange(OnClose, nullptr)(event); }
