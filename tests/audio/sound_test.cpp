/*
 * Checks sound playback and the mixer in a running game: volume, pooling, choice of clips,
 * cooldown, loops, muting and snapshot glides. Each test starts its own Driver and moves time on
 * with game.run. The mixer must be initialised before its groups can be switched.
 */
#include "audio/audio_mixer_manager.h"
#include "audio/sound_manager.h"
#include "engine/assets/resources.h"
#include "engine/sound/audio_source.h"
#include "engine/testing/driver.h"

namespace {

TEST(Sounds, PlayFromThePoolAtThePlayersVolume) {
  Driver game;
  SoundManager::singleton()->soundVolume.ChangeValue(0.5f);
  AudioSource* source = SoundManager::PlaySound(SoundName::default_ui_确认);
  ASSERT_TRUE(source);
  EXPECT_EQ(source->volume, 0.5f);
  EXPECT_TRUE(source->object().active());
  game.run(5);
  EXPECT_FALSE(source->object().active()) << "back in the pool once it has ended";
  EXPECT_EQ(SoundManager::PlaySound(SoundName::Null), nullptr);
}

TEST(Sounds, BlowsHaveClipsOfTheirOwn) {
  Driver game;
  const AudioSource *plain = SoundManager::PlayBlow(false), *critical = SoundManager::PlayBlow(true);
  ASSERT_TRUE(plain && critical);
  EXPECT_NE(plain->clip, critical->clip);
}

TEST(Sounds, CoolDownLoopAndDoNotRepeat) {
  Driver game;
  constexpr SoundName sound = SoundName::default_ui_确认;
  SoundManager::singleton()->coldDownDic[sound] = {.coldDownTime = 1, .maxVoices = 2};
  std::string heard;
  // The calls fall at about 0, 0.3, 0.6, 1.1, 1.1 and 1.1 seconds. Two voices use up the first
  // second, so the third is refused. At 1.1 two pass again, though the voice of 0.3 is only 0.8
  // old: the count restarts as a whole instead of sliding.
  for (double wait : {0.0, 0.3, 0.3, 0.5, 0.0, 0.0}) {
    game.run(wait);
    heard += SoundManager::PlayUISoundColdDown(sound) ? 'x' : '-';
  }
  EXPECT_EQ(heard, "xx-xx-");

  int varied = 0;
  for (const EnumValue& value : enumerationOf(SoundName{}).values().subspan(1)) {
    const bool several = Resources::load<AudioClip>("SFX/" + value.name + "_1");
    varied += several;
    const AudioClip* last = nullptr;
    for (int i = 0; i < 8; ++i) {
      const AudioClip* clip = SoundManager::PlaySoundNoRepeat(static_cast<SoundName>(value.value))->clip;
      // exchange hands back the previous clip, null in the first round. Sounds with a single clip
      // may repeat.
      EXPECT_TRUE(std::exchange(last, clip) != clip || !several) << value.name;
    }
  }
  // Without one sound of several clips the loop above would have proved nothing.
  EXPECT_GT(varied, 0);

  AudioSource* loop = SoundManager::PlayUILoopSound(sound, 0.5f);
  game.run(5, 0.1);
  EXPECT_TRUE(loop->playing());
  EXPECT_EQ(loop->volume, 0.5f);
}

TEST(Mixers, MuteAndGlideOnceTheyAreLoaded) {
  Driver game;
  EXPECT_THROW(AudioMixerManager::SFXEnable(false), std::runtime_error);
  AudioMixerManager::Init();
  const AudioGroup* group = SoundManager::PlayUISound(SoundName::default_ui_确认)->group;
  ASSERT_TRUE(group);
  AudioMixerManager::SFXEnable(false);
  EXPECT_EQ(group->volume, 0);
  EXPECT_EQ(AudioMixerManager::BGMGroup()->volume, 1);
  AudioMixerManager::SFXEnable(true);
  // The glide has to go on while game time stands still.
  Time::setScale(0);
  AudioMixerManager::ChangeSnapshotToPause(false, 1);
  game.run(0.5);
  // Halfway from 1 to 0.25 by ratio: the root of 1 × 0.25 is 0.5. A straight line would be at
  // 0.625, outside the tolerance.
  EXPECT_NEAR(group->volume, 0.5f, 0.03f);
  game.run(1);
  EXPECT_NEAR(group->volume, 0.25f, 0.01f);
  EXPECT_THROW(AudioMixerManager::ChangeSnapshot(true, 0, "none"), std::runtime_error);
}

}  // namespace
