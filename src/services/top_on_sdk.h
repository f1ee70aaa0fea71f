// Rewarded videos for the game: every request is answered, and what failed to load is asked for again. Some networks
// close the video before they tell of its reward: that is still told, after the failure.
#pragma once

#include <vector>

#include "engine/run/task.h"
#include "services/video_service.h"

class TopOnSDK : public Entity {
 public:
  using Answer = Callback<void(const VideoEvent&)>;

  explicit TopOnSDK(std::unique_ptr<VideoService> service = LocalVideoService());
  ~TopOnSDK();

  // Each in the frame after the service's event. The last two belong to the show that still waits for its answer.
  Answer OnAdLoad, OnAdLoadFail, OnAdVideoStartEvent, OnAdVideoEndEvent, OnAdVideoPlayFail, OnAdClick;
  Answer OnReward, OnClose;

  TopOnSDK& Init();
  void AddAutoLoadAdPlacementID();
  void Remove();
  bool AutoLoadRewardedVideoReadyForPlacementID() const;
  void ShowAutoAd(Answer successCallback, Answer failedCallback);
  bool Opens() const { return OnClose && !begun_; }  // asked for, but nothing of it shows yet

 private:
  using Source = Event<void(const VideoEvent&)>;
  using Step = void (TopOnSDK::*)(const VideoEvent&);

  void Hear(Source& event, Step step);
  void AdLoad(const VideoEvent& event);
  void AdLoadFail(const VideoEvent& event);
  void AdVideoStartEvent(const VideoEvent& event);
  void AdVideoEndEvent(const VideoEvent& event);
  void AdVideoPlayFail(const VideoEvent& event);
  void AdClick(const VideoEvent& event);
  void Reward(const VideoEvent& event);
  void AdVideoClosedEvent(const VideoEvent& event);
  void Fail(const VideoEvent& event);
  Task<> KeepLoading();
  Task<> AwaitStart();

  std::unique_ptr<VideoService> service_;
  std::string mPlacementId_rewardvideo_all;
  std::vector<std::pair<Source*, EventToken>> heard_;
  int shows_ = 0;
  bool begun_ = false;  // the last of them
};
