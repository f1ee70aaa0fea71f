// Rewarded videos as the game needs them: one placement that loads by itself, shown on request. Events may come from any
// moment on, each at most once for a show, except clicks.
#pragma once

#include <memory>
#include <string>

#include "core/game.h"

struct VideoEvent {
  std::string placement;
  int code = 0;
  std::string message;
  RECORD(VideoEvent, placement, code, message)
};

class VideoService {
 public:
  virtual ~VideoService() = default;

  Event<void(const VideoEvent&)> loaded, loadFailed, started, ended, playFailed, clicked, rewarded, closed;

  virtual void SetLogDebug(bool /*on*/) {}
  virtual void Init(const std::string& /*appId*/, const std::string& /*appKey*/) {}
  virtual void AddPlacement(const std::string& placement) = 0;  // from now on it loads by itself
  virtual void RemovePlacement(const std::string& placement) = 0;
  virtual bool Ready(const std::string& placement) const = 0;
  virtual void Show(const std::string& placement) = 0;
};

// A short scene of our own with a countdown and a way out ("UI/LocalVideo").
std::unique_ptr<VideoService> LocalVideoService();
