// What a hundred moving disciples cost in a frame.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/assets/resources.h"
#include "engine/base/text.h"
#include "engine/draw/target.h"
#include "engine/figures/figure.h"
#include "engine/run/app.h"
#include "engine/run/places.h"

using namespace engine;

namespace {

// All animations of the disciples in turn, each in a skin combined of four parts and the head.
std::vector<Figure*> crowd(int count) {
  // All figures share this one data; only skin, place and animation are their own.
  auto* data = Resources::load<FigureData>("man_front");
  std::vector<Figure*> figures;
  for (int i = 0; i < count; ++i) {
    FigureSkin skin;
    // The number runs from 1 to 5 with the figure: for i = 7 the first part is
    // toufa/gg_1_1_toufa_3. Every such skin must exist, as the pointer is followed unchecked.
    for (const char* part : {"toufa", "yanj", "meim", "yifu"})
      skin.add(*data->skin(format("{0}/gg_1_1_{0}_{1}", part, i % 5 + 1)));
    skin.add(*data->skin("tou/tou_y"));
    auto* figure = Object::create("弟子")->add<Figure>();
    figure->setData(data);
    figure->wear(skin);
    // Ten in a row, from -2.7 to 2.7 across and, for a hundred, from -4 to 4.1 along the other
    // axis. With the view below, these positions fall between 108 and 972 of 1080 pixels and
    // between 320 and 1616 of 1920.
    figure->object().setPosition({static_cast<float>(i % 10) * 0.6f - 2.7f, static_cast<float>(i / 10) * 0.9f - 4});
    // The data needs at least 17 animations. Figures 17 apart play the same one, but 2.21 seconds
    // shifted, so they are not in step.
    figure->play(data->animations()[static_cast<size_t>(i) % 17].name, true).setTime(i * 0.13);
    figures.push_back(figure);
  }
  return figures;
}

void frameOf100Disciples(benchmark::State& state) {
  App::start({.assets = places::assets, .data = "/tmp", .built = places::built, .visible = false});
  auto figures = crowd(100);
  Batch batch;
  const Affine view{{160, 0}, {0, 160}, {540, 960}};
  auto frame = [&] {
    App::frame(1.0 / 60);
    batch.begin({1080, 1920});
    for (Figure* figure : figures) {
      // The bounds are not used here; without this the compiler might drop the work.
      benchmark::DoNotOptimize(figure->bounds());
      figure->draw(batch, view);
    }
  };
  // Five seconds of play beforehand, so that work done only at first stays out of the time and of
  // the allocations.
  for (int i = 0; i < 300; ++i) frame();
  size_t before = allocations();
  for (auto _ : state) frame();
  state.counters["allocations per frame"] =
      benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
  state.counters["calls"] = static_cast<double>(batch.calls());
  // The library may call the whole function several times to find its number of iterations, so
  // each call starts and stops the app itself.
  App::stop();
}
BENCHMARK(frameOf100Disciples)->Unit(benchmark::kMicrosecond);

}  // namespace
