// The life of a sect in the real "Main". A frame here is all but drawing.
#include <benchmark/benchmark.h>

#include <ctime>

#include "allocations.h"
#include "busy_sect.h"
#include "engine/run/app.h"

namespace {

// Of this thread alone, so that a crowded machine counts for little.
double cpuSeconds() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

void sectLife(benchmark::State& state) {
  BusySect game;
  double frames = 0, asking = 0, longest = 0, slow = 0;
  for (auto _ : state) {
    if (static_cast<int>(++frames) % 6000 == 0) game.KeepBusy();
    const size_t before = allocations();
    const double begin = cpuSeconds();
    App::frame(1.0 / 60);
    const double took = cpuSeconds() - begin;
    state.SetIterationTime(took);
    longest = std::max(longest, took);
    slow += took > 0.004;
    asking += allocations() != before;
  }
  state.counters["longest ms"] = longest * 1000;
  state.counters["frames above 4 ms"] = slow;
  state.counters["share of frames that allocate"] = asking / frames;
}
BENCHMARK(sectLife)->Iterations(18000)->UseManualTime()->Unit(benchmark::kMicrosecond);

// A sect in which nothing happens, without (0) and with (1) the HUD, its badges and six missions.
void quietHud(benchmark::State& state) {
  GrownSect game({.halls = false, .missions = true});
  game.run(10);
  game.find("MainCanvas")->setActive(state.range(0));
  game.run(2);
  double frames = 0, asking = 0;
  for (auto _ : state) {
    const size_t before = allocations();
    App::frame(1.0 / 60);
    ++frames, asking += allocations() != before;
  }
  state.counters["share of frames that allocate"] = asking / frames;
}
BENCHMARK(quietHud)->Arg(0)->Arg(1)->Iterations(3000)->Unit(benchmark::kMicrosecond);

}  // namespace
