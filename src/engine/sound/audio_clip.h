// A sound of the library, by path: "SFX/default_ui_确认_0", "SFX/BGM/宗门". Short ones are decoded once, in the
// background; music is read while it plays.
#pragma once

#include "engine/assets/asset.h"

namespace engine {

class AudioClip : public Asset {
 public:
  CLASS(AudioClip, Asset)

  double seconds = 0;

  // Kept by the speaker.
  std::string file;
  bool streamed = false;
  bool decoding = false;
  uint32_t buffer = 0;  // 0: not decoded yet
};

}  // namespace engine
