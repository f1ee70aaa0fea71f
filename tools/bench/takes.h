// What single frames cost, on a machine that has other work too.
//
// A play is seeded and its clocks move by hand, so it repeats frame for frame. It is played several times, each time in
// a fresh process with nothing loaded, and every frame counts with the least of its times: what is left is not noise.
//
//   TAKES=9     so many times in place of five
//   WHO=file    once, and the callers of every allocation in a measured frame are written there
//   SLOW=3      with WHO=/dev/null: prints when each frame above 3 ms ran, for `perf record -k mono`, `perf report --time`
#pragma once

#include <benchmark/benchmark.h>

#include <ctime>
#include <functional>
#include <string>
#include <vector>

double cpuMilliseconds(clockid_t clock = CLOCK_THREAD_CPUTIME_ID);

struct FrameCost {
  double ms = 0;  // without the graphics driver's part in taking pictures, which here is done in software
  size_t allocations = 0;
};
using Take = std::vector<FrameCost>;

FrameCost costOf(const std::function<void()>& work);
// One frame of 1/60 s. Drawn: with all that comes before the graphics driver.
FrameCost frameCost(bool drawn = false);

// Empty where there is nothing to report: after an error, and in the
// processes that only play.
Take leastOfTakes(benchmark::State& state, const std::function<Take()>& play);

// The mean as the benchmark's time; the longest frames and the allocations beside it.
void reportFrames(benchmark::State& state, const Take& frames);

// Enters a benchmark that calls leastOfTakes: const Takes life("sectLife/drawn", sectLife, true);
struct Takes {
  Takes(const char* name, std::function<void(benchmark::State&)> run);
  template <class Run, class... Arguments>
  Takes(const char* name, Run* run, Arguments... arguments)
      : Takes(name, [=](benchmark::State& state) { run(state, arguments...); }) {}
};
