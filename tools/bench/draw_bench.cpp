// What the drawing of a typical main screen costs before the graphics driver takes over.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "bare_window.h"
#include "engine/assets/resources.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/camera/camera.h"
#include "engine/draw/sprite.h"
#include "engine/draw/target.h"
#include "engine/figures/figure.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/ui/graphic.h"

using namespace engine;

namespace {

// Sprites and figures are made in exactly these numbers; for widgets it is the mark at which no
// further window is added.
constexpr int sprites = 300, figures = 60, widgets = 250;

void addMap() {
  const char* names[] = {"buildings/伙房", "buildings/居所", "buildings/藏经阁", "buildings/灵树", "nature/松树",
                         "nature/岩石_1",  "items/灵木",     "decorations/牌坊", "buildings/农田"};
  std::vector<const Picture*> pictures;
  for (const char* name : names)
    if (const auto* picture = Resources::load<Picture>(name)) pictures.push_back(picture);
  Object* map = Object::create("地图");
  // The fixed seed puts everything in the same places on each run, so that results can be
  // compared.
  Random random(1);
  auto anywhere = [&] {
    return Vec3(static_cast<float>(random.nextDouble() * 6 - 3), static_cast<float>(random.nextDouble() * 12 - 6));
  };
  for (int i = 0; i < sprites; ++i) {
    auto* sprite = Object::create("物", map)->add<Sprite>();
    // The pictures that were found are dealt out in turn, so at least one has to load. With all
    // nine, sprite 10 gets the second one again.
    sprite->picture = pictures[static_cast<size_t>(i) % pictures.size()];
    sprite->object().setPosition(anywhere());
    // The lower a thing stands, the higher its order: y = 2 gives -20 and y = -2 gives 20. The
    // figures below follow the same rule, so both sort into one another.
    sprite->order = toInt(sprite->object().position().y * -10);
  }
  auto* data = Resources::load<FigureData>("man_front");
  for (int i = 0; i < figures; ++i) {
    Object* body = Object::create("弟子", map);
    body->setPosition(anywhere());
    auto* group = body->add<SortingGroup>();
    group->order = toInt(body->position().y * -10);
    auto* figure = Object::create("正面", body)->add<Figure>();
    FigureSkin skin;
    // Five looks take turns: figure 7 gets number 7 % 5 + 1 = 3 of each part, such as
    // toufa/gg_1_1_toufa_3.
    for (const char* part : {"toufa", "yanj", "meim", "yifu"})
      skin.add(*data->skin(format("{0}/gg_1_1_{0}_{1}", part, i % 5 + 1)));
    skin.add(*data->skin("tou/tou_y"));
    figure->setData(data);
    figure->wear(skin);
    // Each figure starts 0.13 later in the walk than the one before, so they are not all caught in
    // the same pose.
    figure->play("walk", true).setTime(i * 0.13);
  }
}

// The real windows of the main screen, as many as it takes.
int addWidgets() {
  int count = 0;
  for (const char* name : {"UI/MainCanvas", "UI/BuildingCanvas", "UI/BodyDetailsCanvas", "UI/WeekLoginCanvas"}) {
    // Asked only between windows, so the last one is counted whole and the sum may pass 250; it
    // stays below if the four windows do not have that many.
    if (count >= widgets) break;
    for (const Graphic* graphic : cloneBare(name).allBelow<Graphic>()) count += graphic->effective();
  }
  return count;
}

void collectMainScreen(benchmark::State& state) {
  App::start({.assets = places::assets, .data = "/tmp", .built = places::built, .window = {1080, 2340}, .visible = false});
  auto* camera = Object::create("镜头")->add<Camera>();
  camera->object().setTag("MainCamera");
  camera->size = 7.3f;
  addMap();
  int shown = addWidgets();
  App::frame(1.0 / 60);
  Screen::image().savePng("/tmp/main-screen.png");  // now all pictures are there

  Batch batch;
  auto collect = [&] {
    batch.begin({1080, 2340});
    Screen::collect(batch);
  };
  // Unmeasured passes come first, so that memory the batch asks for while it grows is not counted.
  // All passes share the one batch for the same reason.
  for (int i = 0; i < 10; ++i) collect();
  size_t before = allocations();
  for (auto _ : state) collect();
  state.counters["allocations"] =
      benchmark::Counter(static_cast<double>(allocations() - before), benchmark::Counter::kAvgIterations);
  state.counters["calls"] = static_cast<double>(batch.calls());
  state.counters["widgets"] = shown;
  App::stop();
}
BENCHMARK(collectMainScreen)->Unit(benchmark::kMicrosecond);

}  // namespace
