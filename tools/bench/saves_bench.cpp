// A roster of 100 real disciples: what a save costs the frame, and what loading costs.
#include <benchmark/benchmark.h>

#include "devtools/testing/grown_sect.h"
#include "disciples/body_manager_es.h"
#include "engine/base/text.h"
#include "engine/files/json.h"
#include "engine/files/saves.h"

using namespace engine;

namespace {

using Roster = BodyManagerESData;

// The base grows the sect before the member is set, so the reference finds the full roster. It
// refers to the manager's own data and copies nothing, so it must not be used once the game is
// gone.
struct HundredDisciples : GrownSect {
  HundredDisciples() : GrownSect({.disciples = 100}) {}
  const Roster& roster = BodyManagerES::singleton()->esData();
};

void writeRoster(benchmark::State& state) {
  HundredDisciples game;
  size_t size = 0;
  // The size is kept for the counter, which also gives the conversion a result that is used.
  for (auto _ : state) size = toJson(game.roster).size();
  state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(writeRoster)->Unit(benchmark::kMillisecond);

void readRoster(benchmark::State& state) {
  HundredDisciples game;
  std::string json = toJson(game.roster);
  for (auto _ : state) {
    auto all = fromJson<Roster>(json);
    // A failed reading returns early and would look fast, so it is reported as an error.
    if (!all) state.SkipWithError("unreadable");
  }
}
BENCHMARK(readRoster)->Unit(benchmark::kMillisecond);

// All that happens within the frame; the disk is somebody else's business.
void saveRoster(benchmark::State& state) {
  HundredDisciples game;
  // Hands over the roster itself, so turning it into what is stored falls within the measured
  // time.
  for (auto _ : state) Saves::write("roster", "all", game.roster);
}
BENCHMARK(saveRoster)->Unit(benchmark::kMillisecond);

void indexRoster(benchmark::State& state) {
  // The temporary sect lives until the end of this line, long enough for the text to be made. The
  // loop then works on the text alone, with no game running.
  std::string json = toJson(HundredDisciples().roster);
  for (auto _ : state) benchmark::DoNotOptimize(jsonMembers(json));
}
BENCHMARK(indexRoster)->Unit(benchmark::kMillisecond);

void formatText(benchmark::State& state) {
  // Three kinds of placeholder in one text: a plain whole number, one with separate patterns for
  // plus and minus, and one with a fixed number of decimals.
  for (auto _ : state) benchmark::DoNotOptimize(format("{0}级 {1:+0.000;-0.000}% {2:F1}", 12, 0.25f, 33.3f));
}
BENCHMARK(formatText);

void plainNumber(benchmark::State& state) {
  // A number without any pattern, to set beside the formatted text above.
  for (auto _ : state) benchmark::DoNotOptimize(toText(1234.5f));
}
BENCHMARK(plainNumber);

}  // namespace
