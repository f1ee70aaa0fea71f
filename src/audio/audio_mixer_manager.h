// Turns music or effects down as a whole. Nothing goes through the mixers until Init was called, and the game's start
// does not call it.
#pragma once

#include <string>
#include <vector>

#include "core/game.h"
#include "engine/assets/asset.h"

// "AudioMixer/...": its groups, and the levels that it can move between.
class AudioMixer : public Asset {
 public:
  CLASS(AudioMixer, Asset)
  struct Snapshot {
    std::string name;
    float volume = 0;  // dB
    RECORD(Snapshot, name, volume)
  };
  std::vector<std::string> groups;
  std::vector<Snapshot> snapshots;
};

// All of it throws at a mixer, group or snapshot that is missing.
class AudioMixerManager : public Component {
 public:
  CLASS(AudioMixerManager, Component)

  static Ref<AudioMixerManager> singleton();  // made by its first use; lives as long as the game
  static void Init();

  // None before Init.
  static const AudioGroup* SFXGroup();
  static const AudioGroup* UISFXGroup();
  static const AudioGroup* BGMGroup();

  static void BGMEnable(bool on);
  static void SFXEnable(bool on);

  // Within so many seconds, of game time when `scaled`.
  static void ChangeSnapshot(bool scaled, float delayTime, std::string_view snapShot);
  static void ChangeSnapshotToPause(bool scaled, float delayTime) { ChangeSnapshot(scaled, delayTime, "Lowpass"); }
  static void ChangeSnapshotToDefault(bool scaled, float delayTime) { ChangeSnapshot(scaled, delayTime, "Default"); }
  static void ChangeSnapshotToBill(bool scaled, float delayTime) { ChangeSnapshot(scaled, delayTime, "Bill"); }

  void onEnable() override;
  void onFrame() override;
};
