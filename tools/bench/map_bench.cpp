// What the sect's land and what flies over it cost in a frame.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/assets/resources.h"
#include "engine/camera/camera.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure.h"
#include "engine/particles/particles.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/tilemap/tile_map.h"
#include "engine/world/scenes.h"

using namespace engine;

namespace {

void start(const char* scene) {
  App::start({.assets = places::assets, .data = "/tmp", .built = places::built, .window = {1080, 2340}, .visible = false});
  if (*scene) Scenes::load(scene);
  App::frame(1.0 / 60);
}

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

// The whole main scene as a phone sees it; the argument is half the height of the view.
void frameOfTheLand(benchmark::State& state) {
  start("Main");
  Batch batch;
  measure(state, [&] {
    App::frame(1.0 / 60);
    Camera* camera = Camera::main();
    camera->size = static_cast<float>(state.range());
    batch.begin(camera->pixels());
    Renderer::drawAll(batch, camera->toPixels(), camera->view());
  });
}
BENCHMARK(frameOfTheLand)->Unit(benchmark::kMicrosecond)->Arg(5)->Arg(9)->Arg(20);

// A hundred disciples walk about while the map glides under the finger.
void scrollingWith100Disciples(benchmark::State& state) {
  start("Main");
  auto* data = Resources::load<FigureData>("man_front");
  std::vector<Object*> crowd;
  for (int i = 0; i < 100; ++i) {
    Object* disciple = Object::create("弟子");
    disciple->setPosition({static_cast<float>(i % 10) * 0.9f - 4, static_cast<float>(i / 10) * 0.8f + 13, 0});
    auto* figure = disciple->add<Figure>();
    figure->setData(data);
    figure->play("walk", true).setTime(i * 0.13);
    crowd.push_back(disciple);
  }
  Camera* camera = Camera::main();
  Batch batch;
  int frame = 0;
  measure(state, [&] {
    for (Object* disciple : crowd) {
      disciple->setPosition(disciple->position() + Vec3(++frame % 200 < 100 ? 0.01f : -0.01f, 0));
      disciple->get<Figure>()->order = toInt(disciple->position().y * -10);
    }
    App::frame(1.0 / 60);
    camera->size = 9.4f;
    camera->object().setPosition({std::sin(static_cast<float>(frame) * 0.0001f) * 8, 16, 0});
    batch.begin(camera->pixels());
    Renderer::drawAll(batch, camera->toPixels(), camera->view());
  });
}
BENCHMARK(scrollingWith100Disciples)->Unit(benchmark::kMicrosecond);

void groundAlone(benchmark::State& state) {
  start("Main");
  Camera* camera = Camera::main();
  camera->size = static_cast<float>(state.range());
  TileMap* ground = nullptr;
  for (TileMap* map : allInScene<TileMap>())
    if (map->grounds) ground = map;
  Batch batch;
  measure(state, [&] {
    batch.begin(camera->pixels());
    ground->draw(batch, camera->toPixels());
  });
}
BENCHMARK(groundAlone)->Unit(benchmark::kMicrosecond)->Arg(5)->Arg(9)->Arg(20);

void changeOfATile(benchmark::State& state) {
  start("Main");
  TileMap* ground = nullptr;
  for (TileMap* map : allInScene<TileMap>())
    if (map->grounds) ground = map;
  const Picture* tiles[] = {ground->grounds->grounds[0].tile, ground->grounds->grounds[8].tile};
  int i = 0;
  measure(state, [&] {
    ++i;
    ground->setTile({40 + i % 7, 40}, tiles[i % 2]);
  });
}
BENCHMARK(changeOfATile)->Unit(benchmark::kNanosecond);

void particles2000(benchmark::State& state) {
  start("");
  std::vector<Particles*> systems;
  for (int i = 0; i < 40; ++i) {
    auto* system = Object::create("火花")->add<Particles>();
    system->picture = Resources::load<Picture>("fx/星");
    system->loop = true, system->count = 50, system->life = 2, system->ahead = 2;
    system->speed = 1, system->spread = 360, system->spin = 90, system->alpha = {1, 0};
    system->clear();
    system->play();
    systems.push_back(system);
  }
  Batch batch;
  const Affine view{{100, 0}, {0, 100}, {540, 960}};
  measure(state, [&] {
    App::frame(1.0 / 60);
    batch.begin({1080, 2340});
    for (Particles* system : systems) system->draw(batch, view);
  });
}
BENCHMARK(particles2000)->Unit(benchmark::kMicrosecond);

}  // namespace
