// A program of its own: the window of a game that players see cannot follow an unseen one.
#include "engine/draw/window.h"

#include <SDL2/SDL.h>

#include <fstream>
#include <thread>

#include "engine/assets/resources.h"
#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/draw/batch.h"
#include "engine/draw/target.h"
#include "engine/input/input.h"
#include "engine/run/app.h"
#include "engine/run/task.h"
#include "engine/run/time.h"
#include "engine/sound/audio_source.h"
#include "engine/testing/temp_folder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

using namespace engine;

constexpr IntVec2 size{270, 480};  // the first start of the program decides it

// The tighter side decides: 975 / 1170 is five sixths, and five sixths of 540 is 450. A window
// that fits already keeps its size and is not enlarged.
TEST(Window, ShrinksToTheDisplayAndKeepsItsShape) {
  EXPECT_EQ(Window::fitted({540, 1170}, {1920, 975}), IntVec2(450, 975));
  EXPECT_EQ(Window::fitted({540, 1170}, {2560, 1376}), IntVec2(540, 1170));
  EXPECT_EQ(Window::fitted({2000, 1000}, {1000, 900}), IntVec2(1000, 500));
}

TEST(Window, FramesGoOnWhilePicturesAreOnTheirWay) {
  std::vector<std::string> errors;
  // The listener writes to a local list, so it has to be removed before the test returns. That
  // happens after App::stop, so errors from stopping count too.
  int listener = addLogListener([&](const LogLine& line) {
    if (line.kind == LogKind::Error || line.kind == LogKind::Exception) errors.push_back(line.text);
  });
  setDeviceClock({0, Date::Kind::Universal});  // it runs by itself: by hand, each frame would wait for the pictures
  const TempFolder data;
  App::start({.title = "窗口",
              .assets = TEST_FOLDER "/../../../../assets",
              .data = data.folder,
              .built = ".",
              .window = size});
  EXPECT_EQ(Window::size(), size);

  const auto* picture = Resources::load<Picture>("buildings/宗门大殿");
  ASSERT_TRUE(picture);
  int asked = 0;
  Screen::paint(0, [&](Batch& batch) {
    ++asked;
    EXPECT_EQ(batch.targetSize().x, static_cast<float>(Window::size().x));
    batch.picture(picture, {}, {{0, 0}, {100, 100}}, {});
  });
  // The first request finds nothing ready, and the frame after it must pass all the same.
  EXPECT_FALSE(picture->prepare());
  App::frame(0.01);
  auto arrives = [&] {
    // Frames go on while the picture is awaited, for 20 seconds at most. Asking once more after
    // the loop tells arrival from running out of time.
    for (Stopwatch watch; !picture->prepare() && watch.milliseconds() < 20'000;) App::frame(0.01);
    return picture->prepare();
  };
  EXPECT_TRUE(arrives());

  Object* canvas = Object::create("canvas");
  canvas->add<Canvas>();
  auto* image = Object::create("image", canvas)->add<Image>();
  image->picture = picture;
  App::frame(0.01);
  // The first change leaves the new picture still on its way after a frame; the second must have
  // its picture ready within one.
  image->picture = Resources::load<Picture>("buildings/宗门大殿_底");
  App::frame(0.01);
  EXPECT_FALSE(image->picture->prepare()) << "the one before it stays meanwhile";
  image->picture = Resources::load<Picture>("buildings/伙房");
  App::frame(0.01);
  EXPECT_TRUE(image->picture->prepare()) << "a row of a list never shows what stood there before";

  // A new context has none of the pictures that the old one held, so the picture has to arrive a
  // second time.
  Window::renewContext();
  EXPECT_FALSE(picture->prepare());
  EXPECT_TRUE(arrives());

  // The painter above checks the width of its target each time it runs, and so tests the new size
  // as well.
  Window::resize({300, 640});
  App::frame(0.01);
  EXPECT_EQ(Window::size(), IntVec2(300, 640));
  EXPECT_GE(asked, 2);

  Window::setHidden(true);
  // While hidden the count must stand still but the game's time must go on; shown again, one frame
  // adds exactly one painting.
  const int drawn = asked;
  const double before = Time::game();
  App::frame(0.01);
  EXPECT_EQ(asked, drawn) << "nobody sees it";
  EXPECT_GT(Time::game(), before);
  Window::setHidden(false);
  App::frame(0.01);
  EXPECT_EQ(asked, drawn + 1);
  App::stop();
  removeLogListener(listener);
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST(Window, TellsAllThatAnInputMethodHasPutTogetherSoFar) {
  const TempFolder data;
  App::start({.assets = TEST_FOLDER "/../../../../assets", .data = data.folder, .built = ".", .window = size});
  Window::setHidden(true);
  EXPECT_TRUE(SDL_GetHintBoolean(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, SDL_FALSE)) << "it would come in pieces";
  // 41 characters, more than the 32 bytes that SDL's plain editing event can hold.
  const std::string syllables = "yi jian shuang cheng zhuang shuang chuang";
  // The text is a copy from SDL's own allocator, because whoever receives this kind of event has
  // to release it with SDL_free.
  SDL_Event event{.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(syllables.c_str())}};
  SDL_PushEvent(&event);
  App::frame(0.01);
  // Some desktops also tell that the window has lost the focus.
  EXPECT_EQ(std::ranges::count(Input::events(), syllables, &InputEvent::text), 1);
  App::stop();
}

// Here, since only a game that is seen has a sound card.
class WithSoundCard : public testing::Test {
 protected:
  void SetUp() override {
    App::start({.assets = TEST_FOLDER "/../../../../assets", .data = data.folder, .built = ".", .window = size});
    Window::setHidden(true);
    // The clip claims a length but has no file behind it, so playing can begin and the decoding
    // must fail.
    clip.file = "no such file.wav";
    clip.seconds = 100;
    source = Object::create("source")->add<AudioSource>();
    source->clip = &clip;
  }
  void TearDown() override {
    // Work in the background may still be using the clip, so it ends before the app stops and the
    // members go.
    finishBackgroundWork();
    App::stop();
  }

  const TempFolder data;
  AudioClip clip;
  Ref<AudioSource> source;
};

TEST_F(WithSoundCard, AClipThatCannotBeDecodedIsGivenUp) {
  source->play();
  // The first frame sets the decoding going, the wait lets it fail, and the second frame is where
  // the source learns of it.
  App::frame(0.01);
  finishBackgroundWork();
  App::frame(0.01);
  EXPECT_FALSE(source->playing());
}

TEST_F(WithSoundCard, EffectsAreDecodedBeforeTheyArePlayed) {
  const auto clips = {Resources::load<AudioClip>("SFX/default_ui_确认_0"),
                      Resources::load<AudioClip>("SFX/fight_命中_0")};
  // One round more than there are clips, here three for two, with all background work finished in
  // each. Nothing is played, so the buffers must come from loading alone.
  for (size_t frames = 0; frames <= clips.size(); ++frames) {
    App::frame(0.01);
    finishBackgroundWork();
  }
  for (const AudioClip* each : clips) EXPECT_TRUE(each && each->buffer);
}

TEST_F(WithSoundCard, AClipMayGoInTheFrameOfItsPlay) {
  source->play();
  // The clip is taken away after play but before any frame has dealt with it.
  source->clip = nullptr;
  App::frame(0.01);
  EXPECT_FALSE(source->playing());
}

TEST_F(WithSoundCard, ALoopWithoutTheSamplesThatItsHeadClaimsEnds) {
  constexpr char head[] =
      "RIFF\0\0\0\0WAVE"
      "fmt \x10\0\0\0\1\0\1\0\x44\xAC\0\0\x88\x58\1\0\2\0\x10\0"  // one channel, 16 bits, 44,100 a second
      "data\0\0\0\1";                                             // 16 MB
  clip.file = data.folder + "hollow.wav";
  // The head contains zero bytes, so its length comes from sizeof, less the one that ends the
  // literal. No samples follow it.
  std::ofstream(clip.file, std::ios::binary).write(head, sizeof head - 1);
  clip.streamed = source->loop = true;
  source->play();
  // A loop that starts over at the end of its samples could go round for ever here, so the wait
  // gives up after five seconds and the check below fails.
  for (Stopwatch watch; source->playing() && watch.milliseconds() < 5000; App::frame(0.01))
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_FALSE(source->playing());
}
