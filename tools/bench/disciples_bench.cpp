// What disciples cost: made, changed, sorted, saved.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/character_data_order_by.h"
#include "engine/files/json.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/testing/temp_folder.h"

namespace {

// The game stops while the disciples are still held: the destructor's body runs first, then the
// list is released, and the folder of the base goes last.
struct Sect : TempFolder {
  CharacterDataOrderBy::List disciples;
  explicit Sect(int count) {
    App::start({.assets = places::assets, .data = folder, .built = places::built, .visible = false});
    LoadContent();
    for (int i = 0; i < count; ++i) {
      disciples.push_back(BodyManager::CreateBodyCharacterData());
      disciples.back()->Init();
    }
  }
  ~Sect() { App::stop(); }
};

void generateADisciple(benchmark::State& state) {
  // One disciple is made before the count is read, so what only the first one has to set up does
  // not weigh on the average.
  Sect sect(1);
  const size_t before = allocations();
  for (auto _ : state) benchmark::DoNotOptimize(BodyManager::CreateBodyCharacterData());
  state.counters["allocations"] =
      benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(generateADisciple)->Unit(benchmark::kMicrosecond);

void recalculateADisciple(benchmark::State& state) {
  Sect sect(1);
  for (auto _ : state) sect.disciples[0]->Calculation();
}
BENCHMARK(recalculateADisciple);

void changeTheLevel(benchmark::State& state) {
  Sect sect(1);
  // Only the stage is worked out anew here, where recalculateADisciple goes through the whole
  // disciple.
  for (auto _ : state) sect.disciples[0]->stage.Calculation();
}
BENCHMARK(changeTheLevel);

void sort200ByPower(benchmark::State& state) {
  Sect sect(200);
  for (auto _ : state) benchmark::DoNotOptimize(CharacterDataOrderBy::Sort(sect.disciples, 排序类型::战力));
}
BENCHMARK(sort200ByPower)->Unit(benchmark::kMicrosecond);

void write200(benchmark::State& state) {
  Sect sect(200);
  size_t bytes = 0;
  // The text is built in full and dropped within the pass, so its release is timed too. Its size
  // is kept for the counter, where 250000 bytes show as 250 kB.
  for (auto _ : state) bytes = toJson(sect.disciples).size();
  state.counters["kB"] = static_cast<double>(bytes) / 1000;
}
BENCHMARK(write200)->Unit(benchmark::kMillisecond);

}  // namespace
