#include "engine/sound/audio_source.h"

#include "engine/run/app.h"

namespace engine {

REFLECT(AudioSource) { AUTHORED(clip, volume, pitch, loop, playOnEnable, spatialBlend); }

// Those that play or are about to.
class AudioSources {
 public:
  static void add(AudioSource& source) {
    if (std::ranges::find(all(), &source) == all().end()) all().push_back(&source);
  }
  static void remove(AudioSource& source) { std::erase(all(), &source); }

  // At the end of the frame, when everything has its place and its volume.
  static void update() {
    std::erase_if(all(), [](AudioSource* source) { return !follow(*source); });
  }

 private:
  // False once it is silent.
  static bool follow(AudioSource& source) {
    if (std::exchange(source.asked_, false)) {
      if (source.clip) source.voice_ = Speaker::play(*source.clip, source.tone());  // it may be gone since play()
    } else {
      Speaker::change(source.voice_, source.tone());
    }
    return Speaker::playing(source.voice_);
  }

  static std::vector<AudioSource*>& all() {
    static std::vector<AudioSource*> sources;
    return sources;
  }
};

[[maybe_unused]] static const int step = App::atPhase(Phase::Sound, AudioSources::update);

void AudioSource::play() {
  stop();
  if (!clip || !effective()) return;
  asked_ = true;
  AudioSources::add(*this);
}

void AudioSource::stop() {
  Speaker::stop(voice_);
  voice_ = {};
  asked_ = false;
  AudioSources::remove(*this);
}

bool AudioSource::playing() const { return asked_ || Speaker::playing(voice_); }

double AudioSource::timeLeft() const { return clip && playing() ? clip->seconds - Speaker::played(voice_) : 0; }

void AudioSource::onEnable() {
  if (playOnEnable) play();
}

void AudioSource::onDisable() { stop(); }

Tone AudioSource::tone() const {
  Tone tone{volume * (group ? group->volume : 1), pitch, 0, loop};
  Object* camera = spatialBlend > 0 ? findTagged("MainCamera") : nullptr;
  if (!camera) return tone;
  // About a screen away half of the placed share is left, and what is far away comes from nowhere in particular.
  constexpr float screen = 8;
  Vec2 away = (object().position() - camera->position()).xy() / screen;
  float near = 1 / (1 + away.x * away.x + away.y * away.y);
  tone.side = spatialBlend * near * std::clamp(away.x, -1.0f, 1.0f);
  tone.volume *= 1 - spatialBlend + spatialBlend * near;
  return tone;
}

}  // namespace engine
