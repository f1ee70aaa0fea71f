// A long list under the finger.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/assets/resources.h"
#include "engine/run/app.h"
#include "engine/testing/driver.h"
#include "engine/ui/groups.h"
#include "engine/ui/scroll_view.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/infinite_scroll_view.h"

using namespace engine;

namespace {

// Turns the list of the mail window into one of 10000 entries: its own rows and layout groups go,
// a Grid with cells of fixed size comes in, and an InfiniteScrollView fills it from one row. Count
// and prefab are set before Init.
void scrollingThrough10000Entries(benchmark::State& state) {
  Driver game;
  Object::create("windows")->add<CanvasManager>();
  game.frame();
  Object* window = Resources::loadTemplate("UI/MailCanvas")->clone(&CanvasManager::singleton()->object());
  auto list = window->getBelow<ScrollView>(true);
  Object* content = list->content;
  for (Object* child : content->children()) child->destroy();
  for (LayoutGroup* group : content->allBelow<LayoutGroup>(true)) group->destroy();
  auto* grid = content->add<Grid>();
  grid->cell = {800, 120};
  Object* row = Resources::loadTemplate("Base/控件/卡片")->clone(content);
  auto* rows = list->object().add<InfiniteScrollView>();
  rows->itemPrefab = row;
  rows->fixedCount = 16;
  rows->SetTotalCount(10000);
  rows->Init();
  // A hundred frames pass uncounted, so that building the list does not show in the allocations
  // per round.
  for (int i = 0; i < 100; ++i) App::frame(0.016);
  const size_t before = allocations();
  float offset = 0;
  for (auto _ : state) {
    // Each frame moves a third of a row of 120. The offset starts over at 9900 * 120 = 1188000, so
    // the last hundred rows stay below it and the list does not run into its end.
    offset = std::fmod(offset + 40, 9900 * grid->cell.y);
    list->setOffset({0, offset});
    App::frame(0.016);
  }
  state.counters["allocations"] =
      benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(scrollingThrough10000Entries)->Unit(benchmark::kMicrosecond);

}  // namespace
