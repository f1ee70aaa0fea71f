// The main screen and a full list: what widgets cost while nothing happens, and when something does.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/assets/resources.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/layout.h"
#include "engine/world/world.h"

using namespace engine;

namespace {

// Dormant trees run no code of the game, and they are laid out like all others.
Canvas& open(const char* path) {
  App::start({.assets = places::assets, .built = places::built, .window = {1080, 2340}, .visible = false});
  return *Resources::loadTemplate<Canvas>(path);
}

// Counts the given tree itself, active or not; an inactive child drops out with all that is below
// it.
int widgets(const Object& tree) {
  int count = 1;
  for (Object* child : tree.children())
    if (child->active()) count += widgets(*child);
  return count;
}

// The first settle stands before the loop, so the loop meets a layout in which nothing changed.
// The allocations are the sum over all rounds, not per round, which shows even a single one.
void uiLayoutSteady(benchmark::State& state) {
  Canvas& canvas = open("UI/MainCanvas");
  Layout::settle(canvas.rect());
  size_t before = allocations();
  for (auto _ : state) Layout::settle(canvas.rect());
  state.counters["allocations"] = static_cast<double>(allocations() - before);
  state.counters["widgets"] = widgets(canvas.object());
  App::stop();
}
BENCHMARK(uiLayoutSteady)->Unit(benchmark::kMicrosecond);

// Each round changes one text and settles the whole canvas again. The texts are taken in turn,
// with a short and a longer string by the parity of the round, so the template must hold at least
// one Text.
void uiLayoutAfterNewText(benchmark::State& state) {
  Canvas& canvas = open("UI/MainCanvas");
  std::vector<Text*> texts = canvas.object().allBelow<Text>();
  Layout::settle(canvas.rect());
  size_t turn = 0;
  for (auto _ : state) {
    texts[turn % texts.size()]->text = turn % 2 ? "12.8万" : "9";
    ++turn;
    Layout::settle(canvas.rect());
  }
  App::stop();
}
BENCHMARK(uiLayoutAfterNewText)->Unit(benchmark::kMicrosecond);

// A round is the whole life of a window: copied, laid out and discarded. Discarding is part of the
// time, and it keeps the copies from piling up and slowing later rounds.
void uiWindowFromNothing(benchmark::State& state) {
  Canvas& canvas = open("UI/MailCanvas");
  for (auto _ : state) {
    Object* copy = World::copyTree(canvas.object(), nullptr, true);
    Layout::settle(*copy->rect());
    World::discard(copy);
  }
  App::stop();
}
BENCHMARK(uiWindowFromNothing)->Unit(benchmark::kMicrosecond);

}  // namespace
