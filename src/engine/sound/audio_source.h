// Plays a clip from where its object is. The fields may change at any time, also while it plays.
//
//   source->clip = Resources::load<AudioClip>("SFX/default_ui_确认_0");
//   source->play();
//
// A sound can be heard as long as its object is active.
#pragma once

#include "engine/sound/speaker.h"
#include "engine/world/component.h"

namespace engine {

// Sources that are turned down together.
struct AudioGroup {
  float volume = 1;
};

class AudioSource : public Component {
 public:
  CLASS(AudioSource, Component)

  AudioClip* clip = nullptr;
  float volume = 1;
  float pitch = 1;
  bool loop = false;
  bool playOnEnable = false;
  float spatialBlend = 0;  // 0: heard the same everywhere; 1: fully from its place, as seen from the main camera
  const AudioGroup* group = nullptr;

  void play();  // from the beginning
  void stop();
  bool playing() const;
  double timeLeft() const;  // seconds to the end of the clip, 0 while silent

  void onEnable() override;
  void onDisable() override;

 private:
  friend class AudioSources;
  Tone tone() const;

  Voice voice_;
  bool asked_ = false;  // play() was called, the voice starts at the end of the frame
};

}  // namespace engine
