// What texts cost: a full screen of them in every frame, and characters that nobody has seen before.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/base/text.h"
#include "engine/draw/batch.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/testing/temp_folder.h"
#include "engine/text/text_block.h"

using namespace engine;

namespace {

constexpr Area room{{0, 0}, {1000, 1200}};

void start() {
  static const TempFolder data;
  static const bool started = [] {
    App::start(
        {.title = "bench", .assets = places::assets, .data = data.folder, .built = places::built, .visible = false});
    return true;
  }();
  benchmark::DoNotOptimize(started);
}

// 250 labels of ten letters, every third with an outline, as a crowded window has them.
void steadyFrame(benchmark::State& state) {
  start();
  std::vector<TextBlock> labels(250);
  std::vector<TextStyle> styles(3, {.size = 32, .align = Align::center, .min = 24});
  styles[0].outline = {0, 0, 0, 1};
  Batch batch;
  auto frame = [&] {
    batch.begin({1080, 1920});
    for (size_t i = 0; i < labels.size(); ++i) {
      labels[i].set("灵木 1,280/300", styles[i % 3]);
      labels[i].layOut({{0, 0}, {300, 60}});
      labels[i].draw(batch, {}, {}, {});
    }
  };
  frame();
  size_t before = allocations();
  for (auto _ : state) frame();
  state.counters["allocations per frame"] =
      benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(steadyFrame)->Unit(benchmark::kMicrosecond);

void countdown(benchmark::State& state) {
  start();
  TextBlock label;
  int seconds = 0;
  for (auto _ : state) {
    ++seconds;
    label.set(format("剩余 {0:00}:{1:00}", seconds / 60 % 60, seconds % 60), {.size = 32, .min = 24});
    label.layOut({{0, 0}, {300, 60}});
  }
}
BENCHMARK(countdown);

// A page of characters that appear for the first time.
void newPage(benchmark::State& state) {
  start();
  constexpr int count = 400;
  static char32_t next = 0x4E00;
  Batch batch;
  TextStyle style{.size = 32};
  if (state.range(0)) style.outline = {0, 0, 0, 1};
  for (auto _ : state) {
    std::string text;
    for (int i = 0; i < count; ++i) appendCharacter(text, next++);
    TextBlock page;
    page.set(text, style);
    page.layOut(room);
    page.draw(batch, {}, {}, {});
  }
}
BENCHMARK(newPage)->ArgName("outline")->Arg(0)->Arg(1)->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
