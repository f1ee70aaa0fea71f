// Whole frames of the real game, as a phone shows them. The time is one core's before the graphics driver; what the
// driver takes on all threads, the calls, the fill and the textures stand beside it. LOOK=folder keeps the pictures.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <ctime>

#include "allocations.h"
#include "battle/fight/team.h"
#include "busy_sect.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "engine/assets/resources.h"
#include "engine/draw/batch.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"
#include "engine/run/task.h"
#include "engine/world/scenes.h"
#include "modes/training/training_map_manager.h"
#include "takes.h"
#include "ui/disciples/disciple_choice.h"
#include "world/map/camera_manager.h"
#include "world/player.h"

namespace {

// Read at program start, before a benchmark builds its driver, and written back where loading
// shall be as slow as for the player.
const double asPlayed = Resources::buildingTime;  // the driver lifts this limit

// Processor time of the whole process per frame, so work on the driver's own threads counts and
// mere waiting does not: 60 ms over the 20 frames give 3. The first draw and image come before the
// clock starts, which keeps one-time preparation out. Fetching the image is part of the figure.
double drawingOnAllThreads() {
  constexpr int frames = 20;
  Target target(Window::size());
  target.draw({}, Screen::collect);
  target.image();
  const double start = cpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
  for (int i = 0; i < frames; ++i) target.draw({}, Screen::collect), target.image();
  return (cpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - start) / frames;
}

// Gathers what the screen would draw but hands it to no target, so the timed loops stay clear of
// the graphics driver.
void collect(Batch& batch) {
  batch.begin({static_cast<float>(Window::size().x), static_cast<float>(Window::size().y)});
  Screen::collect(batch);
  batch.finish();
}

// Without LOOK in the environment nothing is written. The name becomes the file name, so two views
// need two names.
void keepPicture(Driver& game, const std::string& name) {
  if (const char* folder = std::getenv("LOOK")) game.picture(format("{0}/{1}.png", folder, name));
}

// Three stages that must keep their order. First 90 frames are timed one by one for the longest,
// which catches what a newly opened window still loads. Then come the picture and the drawing by
// the driver, and only then the library's own loop. eachFrame runs before App::frame, so what it
// moves takes effect in the same frame.
void measure(benchmark::State& state, Driver& game, const std::string& name, void (*eachFrame)() = [] {}) {
  Batch batch;
  auto frame = [&] {
    eachFrame();
    App::frame(1.0 / 60);
    collect(batch);
  };
  double longest = 0;
  for (int i = 0; i < 90; ++i) {
    // Waits outside the clock. The clock itself counts this thread alone, so the longest frame
    // holds only its own work.
    finishBackgroundWork();
    const double start = cpuMilliseconds(CLOCK_THREAD_CPUTIME_ID);
    frame();
    longest = std::max(longest, cpuMilliseconds(CLOCK_THREAD_CPUTIME_ID) - start);
  }
  state.counters["longest at first, ms"] = longest;
  keepPicture(game, name);
  state.counters["drawing, ms"] = drawingOnAllThreads();

  // Taken after the picture and the drawing, whose allocations would otherwise count too. The
  // counter is divided by the iterations: 600 allocations in 300 frames show as 2.
  const size_t before = allocations();
  for (auto _ : state) frame();
  state.counters["allocations"] = {static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations};
  // Calls and screens describe the last frame collected, not an average.
  state.counters["calls"] = static_cast<double>(batch.calls());
  state.counters["screens"] = batch.screensFilled();
  state.counters["textures, MB"] = static_cast<double>(PictureStore::bytes()) / 1e6;
}

void inTheSect(benchmark::State& state, const char* name, void (*open)()) {
  BusySect game;
  Screen::image();
  // Put back only after the first image, so the sect itself appears without the limit, while what
  // open() brings is loaded under it.
  Resources::buildingTime = asPlayed;
  open();
  measure(state, game, name);
}

void fight() {
  Team team;
  // Takes disciples in the order of the roster until the team is full; a smaller roster gives a
  // smaller team.
  for (const auto& record : BodyManagerES::singleton()->AllCharacterData(false))
    if (team.bodysOnlyID.size() < Team::maxMembers) team.bodysOnlyID.push_back(record->OnlyID);
  TrainingMapManager::SetBossBattleData(team, "饕餮", 1);
  Scenes::load("Training");
}

// Takes the first of the roster, which must not be empty.
void showDisciple() { ShowDisciple(BodyManagerES::singleton()->AllCharacterData(false)[0], {}); }
void showShop() { ShopDefaultCanvas::Present(CanvasType::FullPanel, 2, "补天石"); }

// The name serves as the benchmark's label and, as text, for the picture. A lambda given here must
// capture nothing, since it has to turn into a plain function pointer. The fixed 300 iterations
// are five seconds of game time and save the library its trial runs.
#define FRAME(name, open) \
  BENCHMARK_CAPTURE(inTheSect, name, #name, open)->Iterations(300)->Unit(benchmark::kMicrosecond)
// Opens nothing: the measure against which the windows are read.
FRAME(bare, [] {});
FRAME(roster, [] { BrowseDisciples(); });
FRAME(disciple, showDisciple);
FRAME(shop, showShop);
FRAME(fight, fight);

// The map glides to and fro, as under a finger.
void scrollingTheSect(benchmark::State& state) {
  BusySect game;
  Screen::image();
  measure(state, game, "scrolling", [] {
    const auto time = static_cast<float>(Time::game());
    // The sine takes x from -4.2 to 11.8 and back in about 6.3 seconds, so the 300 measured frames
    // cover most of one swing.
    CameraManager::singleton()->cameraFollowPoint->setPosition({3.8f + 8 * std::sin(time), 17.1f});
  });
}
BENCHMARK(scrollingTheSect)->Iterations(300)->Unit(benchmark::kMicrosecond);

struct YoungSect : GrownSect {
  YoungSect() : GrownSect({.buildings = {"灵树", "伙房"}, .disciples = 4, .screen = {540, 1170}}) { run(5); }
};

// What the player sees first: the hall below the falls, and clouds over the closed land.
struct OpeningView : GrownSect {
  OpeningView() : GrownSect({.screen = {540, 1170}}) {
    // Set before the run, so that the five seconds already pass with the camera following this
    // point.
    CameraManager::singleton()->cameraFollowPoint->setPosition({1.6f, 19.6f});
    run(5);
  }
};

void youngSect(benchmark::State& state) {
  YoungSect game;
  Screen::image();
  measure(state, game, "young");
}
BENCHMARK(youngSect)->Iterations(300)->Unit(benchmark::kMicrosecond);

void openingView(benchmark::State& state) {
  OpeningView game;
  Screen::image();
  measure(state, game, "opening");
}
BENCHMARK(openingView)->Iterations(300)->Unit(benchmark::kMicrosecond);

// Both fill benchmarks compare their highest value with it; exactly 3 still passes.
constexpr double budget = 3;  // screens

double screensFilled() {
  Batch batch;
  collect(batch);
  return batch.screensFilled();
}

// Clouds, bubbles and dust come and go, so one frame says little: no moment of a minute may pass the budget.
template <class View>
void fillBudget(benchmark::State& state) {
  // Must equal the iterations registered below, as each look adds its 120th part to the mean: with
  // only 60 iterations the mean would show half. 120 looks, half a second apart, make the minute.
  constexpr int looks = 120;
  View game;
  Screen::image();
  // References into the counters, which begin at zero. They stay valid, as the library keeps
  // counters in a map whose entries do not move.
  double &mean = state.counters["screens"].value, &most = state.counters["most screens"].value;
  for (auto _ : state) {
    game.run(0.5);
    const double screens = screensFilled();
    mean += screens / looks, most = std::max(most, screens);
  }
  // Judged after the loop, so the message has the peak and the mean of the whole minute.
  if (most > budget) state.SkipWithError(format("fills {0} screens, {1} on average", most, mean).c_str());
}
BENCHMARK(fillBudget<BusySect>)->Iterations(120)->Unit(benchmark::kMillisecond);
BENCHMARK(fillBudget<YoungSect>)->Iterations(120)->Unit(benchmark::kMillisecond);
BENCHMARK(fillBudget<OpeningView>)->Iterations(120)->Unit(benchmark::kMillisecond);

// A map of the fill for each zoom, from all over the land. The camera keeps within its bounds, as under a finger.
template <class View>
void fillEverywhere(benchmark::State& state) {
  View game;
  Screen::image();
  const auto camera = CameraManager::singleton();
  std::vector<double> all;
  for (auto _ : state)
    for (float size : {camera->OrthographicSizeMin, 9.4f, camera->OrthographicSizeMax}) {
      std::printf("size %.1f\n", size);
      camera->SetOrthographicSize(size);
      // Seven rows from 32 down to 2 and nine columns from -24 to 24: 63 views for each zoom, 189
      // in all. The step of the loop also ends the printed line.
      for (float y = 32; y >= 2; y -= 5, std::printf("\n"))
        for (float x = -24; x <= 24; x += 6) {
          camera->cameraFollowPoint->setPosition({x, y});
          // Gives the camera time to follow before the fill is taken.
          game.run(0.1);
          // emplace_back returns the new element, so the value is stored and printed in one go.
          std::printf(" %.2f", all.emplace_back(screensFilled()));
          keepPicture(game, format("{0} {1} {2}", x, y, toInt(size)));
        }
    }
  std::ranges::sort(all);
  // With 189 values this is index 94, the exact middle.
  state.counters["median screens"] = all[all.size() / 2];
  state.counters["most screens"] = all.back();
  if (all.back() > budget) state.SkipWithError(format("fills {0} screens", all.back()).c_str());
}
BENCHMARK(fillEverywhere<BusySect>)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(fillEverywhere<YoungSect>)->Iterations(1)->Unit(benchmark::kSecond);

void signIn(Driver& game) {
  game.run(0.5);
  // Each tap needs its target on the screen, which is why the game runs on between the taps; the
  // order is that of the screens.
  for (int i = 0; i < 2; ++i) game.tap("同意"), game.run(0.5);
  game.tap("首页/首页/协议/勾选框");
  game.run(1);
  game.tap("登录");
  game.run(4);
}

// From the start button until the sect is loaded, at 60 frames a second where the processor allows it. Run it alone:
// templates stay loaded.
void entering(benchmark::State& state, Driver& game) {
  // Signing in stays outside the measured time, and the loading limit is put back only after it.
  signIn(game);
  Screen::image();
  Resources::buildingTime = asPlayed;
  Batch batch;
  for (auto _ : state) {
    game.tap("开始游戏");
    double seconds = 0;
    int frames = 0;
    // The player does not exist until some way into the loading, so its presence is tested before
    // its state.
    for (; !Player::singleton() || !Player::singleton()->isPlayerStartEnd(); ++frames) {
      // Ends a load that never finishes; these are the seconds added up below, not those on the
      // wall.
      if (seconds > 30) return state.SkipWithError("the sect does not load");
      const double start = cpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
      game.frame();
      collect(batch);
      // A frame counts as its processor time on all threads, but at least a 60th of a second: 5 ms
      // count as 16.7, 40 ms as 40.
      seconds += std::max((cpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - start) / 1000, 1.0 / 60);
      // Overwritten in each frame until "Main" is active, so the last value before the change
      // remains.
      if (Scenes::active() != "Main") state.counters["until the scene, s"] = seconds;
    }
    state.SetIterationTime(seconds);
    state.counters["frames"] = frames;
  }
}

void enteringANewSect(benchmark::State& state) {
  Driver game({.scene = "Start", .screen = {540, 1170}});
  entering(state, game);
}
// A single iteration, because signing in leads to the start button once for each game.
BENCHMARK(enteringANewSect)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void enteringABusySect(benchmark::State& state) {
  BusySect game;
  // The sect is grown first and the game then restarted, so that entering begins at the same scene
  // as for a new sect.
  game.restart("Start");
  entering(state, game);
}
BENCHMARK(enteringABusySect)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
