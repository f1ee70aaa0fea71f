// What the toolkit and the inventory cost.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "core/kro_behaviour.h"
#include "core/time/update_ex.h"
#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "engine/assets/resources.h"
#include "engine/files/files.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/testing/temp_folder.h"

namespace {

// The game on a data folder of its own, with as many kinds of items in hand as the finished game has.
struct Playing : TempFolder {
  // Item i is added i times, so the counts run from 0 to 299. The folder belongs to the base and
  // is therefore there before the game starts and until it has stopped.
  Playing() {
    App::start({.assets = places::assets, .data = folder, .built = places::built, .visible = false});
    for (int i = 0; i < 300; ++i) PlayerItemData::AddCount("一件东西" + toText(i), i);
    PlayerItemData::AddCount("灵石", 1);
  }
  ~Playing() { App::stop(); }
};

// before must be read after the setup, on the same thread, since the count is kept per thread. The
// library divides by the passes: 3000 requests in 1000 passes show as 3.
void countAllocations(benchmark::State& state, size_t before) {
  state.counters["allocations"] =
      benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
}

void readACount(benchmark::State& state) {
  Playing game;
  const size_t before = allocations();
  for (auto _ : state) benchmark::DoNotOptimize(PlayerItemData::GetCount("灵石"));
  countAllocations(state, before);
}
BENCHMARK(readACount);

void changeACount(benchmark::State& state) {
  Playing game;
  int shown = 0;
  // With a listener in place, the cost of telling it is part of each change.
  PlayerItemData::AddListener("灵石", unowned, [&](int now, int) { shown = now; });
  const size_t before = allocations();
  for (auto _ : state) PlayerItemData::AddCount("灵石", 1);
  countAllocations(state, before);
}
BENCHMARK(changeACount);

void saveAllCounts(benchmark::State& state) {
  Playing game;
  for (auto _ : state) {
    PlayerItemData::AddCount("灵石", 1, true);
    state.PauseTiming();
    // Flushed while the timer rests, so that only AddCount is timed and no pass inherits unflushed
    // files from the one before.
    Files::flush();
    state.ResumeTiming();
  }
}
BENCHMARK(saveAllCounts)->Unit(benchmark::kMicrosecond)->Iterations(200);

void loadTables(benchmark::State& state) {
  Playing game;
  for (auto _ : state) DataManager::Init();
}
BENCHMARK(loadTables)->Unit(benchmark::kMillisecond);

// Once for each run of the program: what is loaded stays.
void loadAllContent(benchmark::State& state) {
  // A pointer, so that the start of the game falls inside the timed pass and its end after the
  // loop. It holds one game only, which is why the benchmark is fixed at a single iteration.
  Playing* game = nullptr;
  for (auto _ : state) {
    game = new Playing;
    DataManager::Init();
    for (const char* folder : {"ScriptableObjects", "Linked", "秘境遗物"}) Resources::loadAll<Asset>(folder);
    for (const char* folder : {"Prefabs", "UI"}) Resources::loadTemplates(folder);
  }
  delete game;
}
BENCHMARK(loadAllContent)->Unit(benchmark::kMillisecond)->Iterations(1);

void aDelayedCallPerFrame(benchmark::State& state) {
  Playing game;
  Object* owner = Object::create("owner");
  int calls = 0;
  // These wait far longer than the benchmark lasts, so every measured frame has a hundred pending
  // calls to look through.
  for (int i = 0; i < 100; ++i) UpdateEx::DelayRun(owner, 1e9f, [&] { ++calls; });
  App::frame(0.016);
  const size_t before = allocations();
  for (auto _ : state) {
    // Shorter than the frame of 0.016 that follows, so the call can come due at once and the
    // waiting ones do not pile up from pass to pass.
    UpdateEx::DelayRun(owner, 0.01f, [&] { ++calls; });
    App::frame(0.016);
  }
  countAllocations(state, before);
}
BENCHMARK(aDelayedCallPerFrame);

void findAPartOfARow(benchmark::State& state) {
  Playing game;
  Object* row = Object::create("row");
  for (const char* name : {"底", "选中框", "BG", "数量"}) Object::create(name, row);
  Object::create("icon", row->find("BG"))->add<SimpleKroBehaviour>();
  auto* cell = row->add<SimpleKroBehaviour>();
  for (auto _ : state) benchmark::DoNotOptimize(cell->child<SimpleKroBehaviour>("BG/icon"));
}
BENCHMARK(findAPartOfARow);

}  // namespace
