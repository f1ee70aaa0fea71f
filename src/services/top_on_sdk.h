// Rewarded videos for the game: every request is answered exactly once.
#pragma once

#include "services/video_service.h"

class TopOnSDK : public Entity {
 public:
  using Answer = std::function<void(const VideoEvent&)>;

  TopOnSDK();
  ~TopOnSDK();

  void Init();
  bool AutoLoadRewardedVideoReadyForPlacementID() const;
  void ShowAutoAd(Answer successCallback, Answer failedCallback);

 private:
  void Hear(Event<void(const VideoEvent&)>& event, std::string_view line, void (TopOnSDK::*then)(const VideoEvent&));
  void Reward(const VideoEvent& event);
  void Fail(const VideoEvent& event);

  std::unique_ptr<VideoService> service_;
  std::string placement_;
  Answer success_, failure_;  // of the show that still waits for its answer
};
