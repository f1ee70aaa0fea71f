/*
 * Turns music, effects and interface sounds up or down through four mixers whose decibel settings
 * become the linear volumes of three groups. Init loads the mixers and checks their groups, and
 * must run before any switch or snapshot change, since a mixer without an asset throws. A switch
 * applies its new volume at once, while ChangeSnapshot only sets a goal that onFrame approaches.
 * All of it works on the one shared desk, so the group pointers handed out point into it.
 */
#include "audio/audio_mixer_manager.h"

#include "core/lasting.h"
#include "core/per_game.h"
#include "engine/assets/resources.h"
#include "engine/sound/audio_source.h"

REFLECT(AudioMixer) { AUTHORED(groups, snapshots); }
REFLECT(AudioMixerManager) {}

namespace {

constexpr float mute = -80;  // dB

// A mixer at work.
struct Mixer {
  const AudioMixer* asset = nullptr;
  float volume = 0;           // dB, set by code
  float level = 0, goal = 0;  // dB, of its snapshots
  float secondsLeft = 0;
  bool scaled = false;

  Mixer& Loaded() {
    if (!asset) throw std::runtime_error("an audio mixer is not loaded");
    return *this;
  }
  // Only checks that the asset lists the path; what comes back is the address of the desk's own
  // group, which Apply keeps writing to.
  const AudioGroup* Find(std::string_view path, const AudioGroup& group) {
    if (std::ranges::count(Loaded().asset->groups, path) == 0)
      throw std::runtime_error(format("no mixer group {0}", path));
    return &group;
  }
  // Reads the asset unchecked, so the caller must have gone through Loaded first. An unknown name
  // throws before goal or time change.
  void MoveTo(std::string_view name, float seconds) {
    const auto found = std::ranges::find(asset->snapshots, name, &AudioMixer::Snapshot::name);
    if (found == asset->snapshots.end()) throw std::runtime_error(format("no mixer snapshot {0}", name));
    goal = found->volume;
    secondsLeft = seconds;
  }
  void Advance() {
    const float step = scaled ? Time::delta() : Time::unscaledDelta();
    // Dividing by the time still left makes the move even: from 0 to -20 dB in 1 s with steps of
    // 0.25 s, the level goes to -5, then a third of the remaining 15 to -10. With no time left the
    // first branch is taken, so nothing is divided by zero.
    level = step >= secondsLeft ? goal : lerp(level, goal, step / secondsLeft);
    secondsLeft = std::max(0.0f, secondsLeft - step);
  }
  // Decibels to a linear factor: -20 gives 0.1 and 0 gives 1. At -80 or below it is exactly 0, so
  // a mute is full silence.
  float Gain() const { return volume + level <= mute ? 0 : std::pow(10.0f, (volume + level) / 20); }
};

struct Desk {
  Ref<AudioMixerManager> manager;
  Mixer BGMMuteMixer, SFXMuteMixer, BGMMixer, SFXMixer;
  AudioGroup music, effects, interface;
  const AudioGroup *SFXGroup = nullptr, *UISFXGroup = nullptr, *BGMGroup = nullptr;

  void Apply() {
    // Multiplying the gains adds their decibels, and one mixer at 0 silences the whole group.
    music.volume = BGMMuteMixer.Gain() * BGMMixer.Gain();
    effects.volume = interface.volume = SFXMuteMixer.Gain() * SFXMixer.Gain();
  }
  void Enable(Mixer& mixer, bool on) {
    mixer.Loaded().volume = on ? 0 : mute;
    Apply();
  }
};
PerGame<Desk> desk;

}  // namespace

Ref<AudioMixerManager> AudioMixerManager::singleton() {
  if (!desk->manager) desk->manager = MakeLasting<AudioMixerManager>("Audio Mixer Manager");
  return desk->manager;
}

void AudioMixerManager::Init() {
  desk->BGMMuteMixer.asset = Resources::load<AudioMixer>("AudioMixer/BGMMuteMixer");
  desk->SFXMuteMixer.asset = Resources::load<AudioMixer>("AudioMixer/SFXMuteMixer");
  desk->BGMMixer.asset = Resources::load<AudioMixer>("AudioMixer/BGMMixer");
  desk->SFXMixer.asset = Resources::load<AudioMixer>("AudioMixer/SFXMixer");
  // Find throws without an asset, so the loads come first. They also precede singleton(), because
  // the component's onEnable switches the same mixers.
  desk->SFXGroup = desk->SFXMixer.Find("SFX", desk->effects);
  desk->UISFXGroup = desk->SFXMixer.Find("UISFX", desk->interface);
  desk->BGMGroup = desk->BGMMixer.Find("DefaultBGM", desk->music);
  singleton();
  BGMEnable(true);
  SFXEnable(true);
}

const AudioGroup* AudioMixerManager::SFXGroup() { return desk->SFXGroup; }
const AudioGroup* AudioMixerManager::UISFXGroup() { return desk->UISFXGroup; }
const AudioGroup* AudioMixerManager::BGMGroup() { return desk->BGMGroup; }

void AudioMixerManager::BGMEnable(bool on) { desk->Enable(desk->BGMMuteMixer, on); }
void AudioMixerManager::SFXEnable(bool on) { desk->Enable(desk->SFXMuteMixer, on); }

void AudioMixerManager::ChangeSnapshot(bool scaled, float delayTime, std::string_view snapShot) {
  const auto both = {&desk->BGMMuteMixer, &desk->SFXMixer};
  // Checks both mixers before either starts to move, as MoveTo does not check.
  for (Mixer* mixer : both) mixer->Loaded().scaled = scaled;
  for (Mixer* mixer : both) mixer->MoveTo(snapShot, delayTime);
}

void AudioMixerManager::onEnable() {
  BGMEnable(true);
  SFXEnable(true);
}

void AudioMixerManager::onFrame() {
  // Only the two mixers that ChangeSnapshot moves need advancing; the other two stay at level 0.
  desk->BGMMuteMixer.Advance();
  desk->SFXMixer.Advance();
  desk->Apply();
}
