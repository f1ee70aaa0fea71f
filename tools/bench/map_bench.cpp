// What the map costs in a frame: tiles, plants, particles.
#include <benchmark/benchmark.h>

#include "engine/camera/camera.h"
#include "engine/draw/target.h"
#include "engine/particles/particles.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/world/scenes.h"

using namespace engine;

namespace {

// A game without a display; frames run as the benchmark wants.
struct Game {
  explicit Game(const char* scene = nullptr) {
    App::start({.title = "bench", .assets = GAME_ASSETS, .data = "/tmp/shanmen-bench", .window = {1080, 2340}, .visible = false});
    if (scene) Scenes::load(scene);
    App::frame(1.0 / 60);
  }
  ~Game() { App::stop(); }
};

void livingParticles(benchmark::State& state) {
  Game game;
  for (int i = 0; i < 40; ++i) {
    auto* system = Object::create("火花")->add<Particles>();
    system->loop = true;
    system->count = 50;
    system->life = 2;
    system->ahead = 2;
    system->speed = 1, system->spread = 360, system->spin = 90, system->alpha = {1, 0};
    system->clear();
    system->play();
  }
  Batch batch;
  for (auto _ : state) {
    App::frame(1.0 / 60);
    for (Particles* system : allInScene<Particles>()) system->draw(batch, Affine{{100, 0}, {0, 100}, {500, 500}});
  }
}
BENCHMARK(livingParticles)->Unit(benchmark::kMicrosecond);

}  // namespace
