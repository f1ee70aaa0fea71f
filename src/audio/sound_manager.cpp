#include "audio/sound_manager.h"

#include "core/other_tool.h"
#include "engine/assets/resources.h"
#include "engine/sound/audio_source.h"
#include "engine/world/scenes.h"

REFLECT(SoundManager) {}
REFLECT(AudioSourceAutoActiveFalse) {}
REFLECT(BGMManager) { AUTHORED(bgmName, fadeDuration); }

Ref<SoundManager> SoundManager::singleton_;

Ref<SoundManager> SoundManager::singleton() {
  if (!singleton_) {
    Object* object = Object::create("SFX Manager");
    Scenes::keep(*object);
    object->add<SoundManager>();
  }
  return singleton_;
}

void SoundManager::onWake() {
  singleton_ = this;
  constexpr int copies = 3;  // so that a sound can begin again before it has ended
  for (const EnumValue& sound : enumerationOf(SoundName{}).values()) {
    auto& sources = sources_.emplace_back();
    if (sound.value == 0) continue;
    for (int clip = 0;; ++clip) {
      auto* loaded = Resources::load<AudioClip>(format("SFX/{0}_{1}", sound.name, clip));
      if (!loaded) break;
      for (int copy = 0; copy < copies; ++copy) {
        Object* object = Object::create(format("Audio Source {0}_{1}_{2}", sound.name, clip, copy), &this->object());
        object->setActive(false);
        auto* source = object->add<AudioSource>();
        source->clip = loaded;
        object->add<AudioSourceAutoActiveFalse>();
        sources.push_back(source);
      }
    }
  }
}

AudioSource* SoundManager::Play(SoundName sound, Vec3 place, float blend, float volume, float pitch) {
  auto& sources = sources_[static_cast<size_t>(sound)];
  if (sources.empty()) {
    if (sound != SoundName::Null) logError("there is no sound file for {0}", nameOf(sound));
    return nullptr;
  }
  AudioSource* source = sources[static_cast<size_t>(randomInt(0, static_cast<int>(sources.size())))];
  source->object().setActive(true);
  source->object().setPosition(place);
  source->stop();
  source->volume = soundVolume.value * volume;
  source->pitch = pitch;
  source->spatialBlend = blend;
  source->play();
  return source;
}

AudioSource* SoundManager::PlaySound(SoundName sound, const Object* at, float volume, float pitch) {
  return singleton()->Play(sound, at ? at->position() : Vec3{}, 0.3f, volume, pitch);
}

AudioSource* SoundManager::PlayUISound(SoundName sound, float volume, float pitch) {
  return singleton()->Play(sound, {}, 0, volume, pitch);
}

void AudioSourceAutoActiveFalse::onFrame() {
  if (!get<AudioSource>()->playing()) object().setActive(false);
}

void BGMManager::onWake() {
  SoundManager::singleton()->musicVolume.onValueChange.add(this, &BGMManager::MusicVolumeChange);
  get<AudioSource>()->volume = 0;
}

void BGMManager::onStart() {
  AudioSource* source = get<AudioSource>();
  source->clip = Resources::load<AudioClip>("SFX/BGM/" + bgmName);
  source->play();
  run(FadeInAudio());
}

void BGMManager::onDestroy() {
  if (SoundManager::HasInstance())
    SoundManager::singleton()->musicVolume.onValueChange.remove(this, &BGMManager::MusicVolumeChange);
}

void BGMManager::MusicVolumeChange(float volume) {
  if (!fading_) get<AudioSource>()->volume = volume;  // the fade follows it by itself
}

Routine BGMManager::FadeInAudio() {
  fading_ = true;
  for (float elapsed = 0; elapsed < fadeDuration;) {
    elapsed += Time::delta();
    get<AudioSource>()->volume = SoundManager::singleton()->musicVolume.value * std::min(1.0f, elapsed / fadeDuration);
    co_await nextFrame();
  }
  fading_ = false;
  get<AudioSource>()->volume = SoundManager::singleton()->musicVolume.value;
}
