// What the world of objects costs.
#include <benchmark/benchmark.h>

#include "engine/run/app.h"
#include "engine/run/event.h"
#include "engine/run/places.h"
#include "engine/run/routine.h"
#include "engine/world/object.h"

using namespace engine;

namespace {

// The element type of Part's list; RECORD names its fields for the engine, as AUTHORED does for a
// component.
struct Price {
  std::string item;
  int count = 1;
  RECORD(Price, item, count)
};

// A component with next to no work of its own, so that a frame over 10000 of them shows the cost
// of the calls.
class Worker : public Component {
 public:
  CLASS(Worker, Component)
  int work = 0;
  void onFrame() override { ++work; }
};
REFLECT(Worker) {}

// Carries fields of many kinds, texts, numbers, a reference and a list of records, because cloning
// has to deal with each of them.
class Part : public Component {
 public:
  CLASS(Part, Component)
  std::string text = "收获物品";
  Vec2 place;
  Color colour;
  int a = 0, b = 0, c = 0;
  float d = 0, e = 0;
  bool f = true;
  Ref<Object> target;
  std::vector<Price> prices;
};
REFLECT(Part) { AUTHORED(text, place, colour, a, b, c, d, e, f, target, prices); }

// Starts the app for one benchmark and stops it at the end of the scope, so each benchmark begins
// with a world of its own.
struct Running {
  Running() { App::start({.assets = places::assets, .visible = false}); }
  ~Running() { App::stop(); }
};

// One frame runs before the loop, which keeps the first frame of the new components out of the
// time.
void frameOf10000Components(benchmark::State& state) {
  Running game;
  for (int i = 0; i < 10000; ++i) Object::create("worker")->add<Worker>();
  App::frame(0.016);
  for (auto _ : state) App::frame(0.016);
}
BENCHMARK(frameOf10000Components)->Unit(benchmark::kMicrosecond);

// Builds 60 objects: the top, a row at each i of 1, 7, 13 up to 55, which makes 10, and 49 parts
// below them. Each part refers to its row, a reference that lies inside the tree being cloned.
void cloneOf60Objects(benchmark::State& state) {
  Running game;
  Object* top = Object::create("top");
  top->setActive(false);
  Object* row = nullptr;
  for (int i = 1; i < 60; ++i) {
    if (i % 6 == 1)
      row = Object::create("row", top);
    else
      Object::create("part", row)->add<Part>()->target = row;
  }
  for (auto _ : state) {
    Object* copy = top->clone();
    // Only the clone is timed. The copy is destroyed and a frame runs with the clock halted, so
    // that the world is as small again for the next round.
    state.PauseTiming();
    copy->destroy();
    App::frame(0.016);
    state.ResumeTiming();
  }
}
BENCHMARK(cloneOf60Objects)->Unit(benchmark::kMicrosecond);

Routine sleeper() {
  while (true) co_await seconds(1000);
}
// Steps of 0.0001 s keep the routines asleep: it would take ten million frames to reach the 1000 s
// they wait for. What is timed is the waiting alone.
void frameOf10000WaitingRoutines(benchmark::State& state) {
  Running game;
  Object* host = Object::create("host");
  for (int i = 0; i < 10000; ++i) runRoutine(host, sleeper());
  for (auto _ : state) App::frame(0.0001);
}
BENCHMARK(frameOf10000WaitingRoutines)->Unit(benchmark::kMicrosecond);

void eventWith10Handlers(benchmark::State& state) {
  Event<void(int)> event;
  int sum = 0;
  for (int i = 0; i < 10; ++i) event.add(unowned, [&](int value) { sum += value; });
  for (auto _ : state) event(1);
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(eventWith10Handlers);

}  // namespace
