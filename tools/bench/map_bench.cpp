// What the sect's land and particles cost by themselves. For whole frames see frame_bench.cpp.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/assets/resources.h"
#include "engine/camera/camera.h"
#include "engine/draw/picture.h"
#include "engine/particles/particles.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/testing/temp_folder.h"
#include "engine/tilemap/tile_map.h"
#include "engine/world/scenes.h"

using namespace engine;

namespace {

void start(const char* scene) {
  // Static, so one folder serves every benchmark here until the program ends, and a later start
  // finds what an earlier one has saved.
  static const TempFolder data;  // "Main" writes saves
  App::start({.assets = places::assets,
              .data = data.folder,
              .built = places::built,
              .window = {1080, 2340},
              .visible = false});
  // Tests the first character, so a scene is loaded only when a name is given.
  if (*scene) Scenes::load(scene);
  App::frame(1.0 / 60);
}

// If several maps have grounds, the last one found wins; without any it is null. The callers use
// the result unchecked, so "Main" must be loaded before.
TileMap* groundOfTheSect() {
  TileMap* ground = nullptr;
  for (TileMap* map : allInScene<TileMap>())
    if (map->grounds) ground = map;
  return ground;
}

// Runs the step eleven times before counting, which leaves first-time work out of the allocations.
// It stops the app at the end, so it has to be the last thing a benchmark does with its objects.
template <class Step>
void measure(benchmark::State& state, Step&& step) {
  step();
  for (int i = 0; i < 10; ++i) step();
  size_t before = allocations();
  for (auto _ : state) step();
  state.counters["allocations per frame"] =
      benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
  App::stop();
}

// The argument is half the height of the view.
void groundAlone(benchmark::State& state) {
  start("Main");
  Camera* camera = Camera::main();
  camera->size = static_cast<float>(state.range());
  TileMap* ground = groundOfTheSect();
  Batch batch;
  // No App::frame in this step: the world stands still and only the drawing of the ground is
  // timed.
  measure(state, [&] {
    batch.begin(camera->pixels());
    ground->draw(batch, camera->toPixels());
  });
}
BENCHMARK(groundAlone)->Unit(benchmark::kMicrosecond)->Arg(5)->Arg(9)->Arg(20);

void changeOfATile(benchmark::State& state) {
  start("Main");
  TileMap* ground = groundOfTheSect();
  // Needs at least nine grounds in the set.
  const Picture* tiles[] = {ground->grounds->grounds[0].tile, ground->grounds->grounds[8].tile};
  int i = 0;
  measure(state, [&] {
    ++i;
    // Seven cells and two tiles share no divisor, so a cell gets the other tile each time it comes
    // round: i = 1 puts tiles[1] at 41, i = 8 puts tiles[0] there. Writing the same tile again
    // would not measure a change.
    ground->setTile({40 + i % 7, 40}, tiles[i % 2]);
  });
}
BENCHMARK(changeOfATile)->Unit(benchmark::kNanosecond);

void particles2000(benchmark::State& state) {
  start("");
  std::vector<Particles*> systems;
  // Forty systems with a count of 50 each make the 2000.
  for (int i = 0; i < 40; ++i) {
    auto* system = Object::create("火花")->add<Particles>();
    system->picture = Resources::load<Picture>("fx/星");
    system->loop = true, system->count = 50, system->life = 2, system->ahead = 2;
    system->speed = 1, system->spread = 360, system->spin = 90, system->alpha = {1, 0};
    // Cleared and played after the fields are set, so that the system starts with these values.
    system->clear();
    system->play();
    systems.push_back(system);
  }
  Batch batch;
  const Affine view{{100, 0}, {0, 100}, {540, 960}};
  measure(state, [&] {
    // Unlike for the ground, the frame is part of the step, since moving the particles is to be
    // measured along with drawing them.
    App::frame(1.0 / 60);
    batch.begin({1080, 2340});
    for (Particles* system : systems) system->draw(batch, view);
  });
}
BENCHMARK(particles2000)->Unit(benchmark::kMicrosecond);

}  // namespace
