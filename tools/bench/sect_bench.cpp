// A busy sect in the real "Main": 60 disciples, 100 buildings. A frame here is all but drawing.
#include <benchmark/benchmark.h>

#include <chrono>

#include "allocations.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "devtools/testing/grown_sect.h"
#include "engine/run/app.h"

namespace {

SectPlan Busy() {
  SectPlan plan{.level = 12, .disciples = 60, .items = {{"米饭", 2000}}};
  for (int i = 0; i < 40; ++i) plan.buildings.push_back(i % 2 ? "灵树" : "锻石场");
  for (int i = 0; i < 60; ++i) plan.buildings.push_back(i < 2 ? "伙房" : "石灯笼");
  return plan;
}

void KeepBusy() {
  for (Building* building : BuildManager::singleton()->All()) {
    auto* factory = dynamic_cast<Factory*>(building);
    if (!factory || factory->buildName() == "伙房" || factory->HasJob()) continue;
    factory->esdata->jobs.clear();
    for (int i = 0; i < 4; ++i) factory->AddJob(*factory->levelConfig[0].factoryOutputList.outputSos[0]);
  }
}

void sectLife(benchmark::State& state) {
  GrownSect game(Busy());
  KeepBusy();
  game.run(30);
  double frames = 0, asking = 0, longest = 0;
  for (auto _ : state) {
    if (static_cast<int>(++frames) % 6000 == 0) KeepBusy();
    const size_t before = allocations();
    const auto begin = std::chrono::steady_clock::now();
    App::frame(1.0 / 60);
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
    state.SetIterationTime(took.count());
    longest = std::max(longest, took.count());
    asking += allocations() != before;
  }
  state.counters["longest ms"] = longest * 1000;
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
