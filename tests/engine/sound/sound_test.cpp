/*
 * Checks sound sources, clips and the reader of wave files. The sources play clips that are given
 * nothing but a length, and the driver's clock decides when they are over. The clip test loads
 * sounds by name, and the reader gets files that the test writes into a temporary folder.
 */
#include <filesystem>
#include <fstream>

#include "engine/assets/resources.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound_file.h"
#include "engine/testing/driver.h"
#include "engine/testing/temp_folder.h"

using namespace engine;

namespace {

AudioClip& clipOf(double seconds) {
  static std::vector<std::unique_ptr<AudioClip>> all;
  // Each clip is an allocation of its own, so references handed out stay valid as the list grows,
  // and the static list keeps the clips alive beyond the test.
  all.push_back(std::make_unique<AudioClip>());
  all.back()->seconds = seconds;
  return *all.back();
}

TEST(AudioSource, PlaysForAsLongAsItsClip) {
  Driver game;
  Object* object = Object::create("source");
  auto* source = object->add<AudioSource>();
  source->clip = &clipOf(0.5);
  source->play();
  EXPECT_TRUE(source->playing()) << "from the call on";
  game.run(0.45);
  EXPECT_TRUE(source->playing());
  game.run(0.1);
  EXPECT_FALSE(source->playing());

  source->pitch = 2;
  source->play();
  game.run(0.3);
  EXPECT_FALSE(source->playing()) << "twice as fast, half as long";

  source->loop = true;
  source->play();
  game.run(3);
  EXPECT_TRUE(source->playing());
  object->setActive(false);
  EXPECT_FALSE(source->playing());
  source->play();
  EXPECT_FALSE(source->playing()) << "nobody hears an inactive object";
  source->stop();

  source->playOnEnable = true;
  // The flag was set while the object was inactive, so it is the switch to active that starts the
  // sound.
  object->setActive(true);
  EXPECT_TRUE(source->playing());
  source->clip = nullptr;
  source->play();
  EXPECT_FALSE(source->playing());
}

TEST(AudioSource, ShortSoundsGiveWayToNewOnesAndMusicStays) {
  Driver game;
  std::vector<AudioSource*> sources;
  AudioClip& clip = clipOf(100);
  for (int i = 0; i < 60; ++i) {
    sources.push_back(Object::create("source")->add<AudioSource>());
    sources.back()->clip = &clip;
    sources.back()->loop = i == 0;
    sources.back()->play();
    game.frame();
  }
  // No clip of 100 seconds ends by itself in these 60 short frames, so source 1 was stopped for
  // the newcomers. Source 0 is older still, but it loops and is spared.
  EXPECT_TRUE(sources[0]->playing());
  EXPECT_FALSE(sources[1]->playing());
  EXPECT_TRUE(sources[59]->playing());
}

TEST(AudioClip, AreFoundByTheirNames) {
  Driver game;
  auto* tap = Resources::load<AudioClip>("SFX/default_ui_确认_0");
  ASSERT_TRUE(tap);
  EXPECT_EQ(tap->assetName(), "default_ui_确认_0");
  EXPECT_GT(tap->seconds, 0.1);
  EXPECT_FALSE(tap->streamed);
  auto* music = Resources::load<AudioClip>("SFX/BGM/宗门");
  ASSERT_TRUE(music);
  EXPECT_GT(music->seconds, 30);
  EXPECT_TRUE(music->streamed);
  EXPECT_FALSE(Resources::load<AudioClip>("SFX/default_ui_确认_99"));
}

TEST(SoundFile, ReadsWavesAndRefusesWhatIsNone) {
  const TempFolder temp;
  const std::string path = temp.folder + "/sound.wav";
  auto write = [&](std::string_view bytes) { std::ofstream(path, std::ios::binary) << bytes; };
  // Mono, 8000 each second, an unknown piece of odd length before the three samples.
  constexpr std::string_view head("RIFF\x38\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1F\0\0\x80\x3E\0\0\x02\0\x10\0",
                                  36);
  // The lengths are spelled out because both literals contain zero bytes. The piece of 3 bytes is
  // followed by a filling byte that its size leaves out, and a reader that forgets it misses
  // "data".
  constexpr std::string_view rest("LIST\x03\0\0\0abc\0data\x06\0\0\0\x01\0\x02\0\x03\0", 26);
  write(std::string(head) + std::string(rest));
  auto file = SoundFile::open(path);
  ASSERT_TRUE(file);
  EXPECT_EQ(file->rate, 8000);
  EXPECT_EQ(file->frames, 3u);
  int16_t samples[4] = {};
  EXPECT_EQ(file->read(samples, 2), 2u);
  // One frame was left of the four asked for, and it overwrites the start of the buffer.
  EXPECT_EQ(file->read(samples, 4), 1u);
  EXPECT_EQ(samples[0], 3);
  file->rewind();
  EXPECT_EQ(file->read(samples, 4), 3u);
  EXPECT_EQ(samples[0], 1);

  write(std::string(head));
  EXPECT_FALSE(SoundFile::open(path)) << "no samples";
  write("no sound at all");
  EXPECT_FALSE(SoundFile::open(path));
  std::filesystem::remove(path);
  EXPECT_FALSE(SoundFile::open(path));
}

}  // namespace
