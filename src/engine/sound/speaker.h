// What is heard: a few dozen voices, each playing a clip. For AudioSource; OpenAL stays behind speaker.cpp. Without a
// sound card all goes the same way, only silently.
#pragma once

#include "engine/sound/audio_clip.h"

namespace engine {

struct Tone {
  float volume = 1;
  float pitch = 1;
  float side = 0;  // -1 left, 1 right
  bool loop = false;

  bool operator==(const Tone&) const = default;
};

// Reads as silent once its clip has ended or another one needed the voice.
struct Voice {
  uint32_t number = 0, turn = 0;
};

class Speaker {
 public:
  static Voice play(AudioClip& clip, const Tone& tone);
  static void change(Voice voice, const Tone& tone);
  static void stop(Voice voice);
  static bool playing(Voice voice);
  static double played(Voice voice);  // seconds of its clip

  // The library's clip of this path, or none. Its samples follow in the background.
  static std::unique_ptr<Asset> load(std::string_view path);
};

}  // namespace engine
