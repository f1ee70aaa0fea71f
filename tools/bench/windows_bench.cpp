// What windows cost: the first opening with its load, later ones, and a long list under the finger.
#include <benchmark/benchmark.h>

#include <ctime>

#include "allocations.h"
#include "bare_window.h"
#include "engine/assets/resources.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/ui/groups.h"
#include "engine/ui/scroll_view.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/infinite_scroll_view.h"

using namespace engine;

namespace {

// Of this thread alone: what else a busy machine does is not counted.
class ThreadWatch {
 public:
  double milliseconds() const { return now() - start_; }

 private:
  static double now() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
  }
  double start_ = now();
};

struct Running {
  Running() {
    App::start({.assets = places::assets, .data = "/tmp/bench-data", .built = places::built, .window = {1080, 1920}, .visible = false});
    Object::create("windows")->add<CanvasManager>();
    App::frame(0.016);
  }
  ~Running() { App::stop(); }
};

size_t widgets(const Object& tree) {
  size_t count = 1;
  for (Object* child : tree.children()) count += widgets(*child);
  return count;
}

// The frame that pays most, from the request to the open window. The reading of the file lies on another thread.
void firstOpening(benchmark::State& state) {
  Running game;
  cloneBare("UI/MainCanvas");  // stands before any window opens
  App::frame(0.016);
  static const char* windows[] = {"UI/ShopingCanvasPanel/TongXingZhengCanvas", "UI/BodyDetailsCanvas",
                                  "UI/ShopingCanvasPanel/ShopDefaultCanvas", "UI/ZongMenMgrCanvas"};
  double worst = 0, dearest = 0, most = 0;
  for (auto _ : state) {
    for (const char* path : windows) {
      auto load = Resources::loadTemplateAsync(path);
      double slowest = 0, whole = 0;
      while (!load.done()) {
        finishBackgroundWork();
        ThreadWatch frame;
        App::frame(0.016);
        double spent = frame.milliseconds();
        slowest = std::max(slowest, spent), whole += spent;
      }
      if (!load.result()) continue;
      ThreadWatch opening;
      Object* window = load.result()->clone(&CanvasManager::singleton()->object());
      App::frame(0.016);
      double spent = opening.milliseconds();
      worst = std::max({worst, slowest, spent});
      dearest = std::max(dearest, whole + spent);
      most = std::max(most, static_cast<double>(widgets(*window)));
      window->destroy();
    }
  }
  state.counters["slowest frame, ms"] = worst;
  state.counters["all frames of a window, ms"] = dearest;
  state.counters["widgets"] = most;
}
BENCHMARK(firstOpening)->Iterations(1)->Unit(benchmark::kMillisecond);

void laterOpening(benchmark::State& state) {
  Running game;
  Object* window = Resources::loadTemplate("UI/BodyDetailsCanvas")->clone(&CanvasManager::singleton()->object());
  App::frame(0.016);
  state.counters["widgets"] = static_cast<double>(widgets(*window));
  for (auto _ : state) {
    window->setActive(false);
    App::frame(0.016);
    window->setActive(true);
    App::frame(0.016);
  }
}
BENCHMARK(laterOpening)->Unit(benchmark::kMillisecond);

void scrollingThrough10000Entries(benchmark::State& state) {
  Running game;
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
  for (int i = 0; i < 100; ++i) App::frame(0.016);
  const size_t before = allocations();
  float offset = 0;
  for (auto _ : state) {
    list->setOffset({0, offset += 40});
    App::frame(0.016);
  }
  state.counters["allocations"] = benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(scrollingThrough10000Entries)->Unit(benchmark::kMicrosecond);

}  // namespace
