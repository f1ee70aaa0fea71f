// What it costs to open each window in a busy sect, and the longest lists (takes.h).
#include <fstream>

#include "busy_sect.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/skill_system.h"
#include "engine/assets/resources.h"
#include "engine/draw/batch.h"
#include "engine/draw/picture.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/world/scenes.h"
#include "openings.h"
#include "takes.h"
#include "ui/disciples/books/skill_choose_canvas.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/framework/canvas_manager.h"

namespace {

// SectWithHalls puts it back once its halls stand.
const double asPlayed = Resources::buildingTime;  // the driver lifts this limit

// Only the windows before the first one outside "Main" are turned round: A, B, C in "Main" and X
// elsewhere become C, B, A, X. The list must therefore begin with those of "Main"; the rest keep
// their order at the end. With no other scene the whole list is turned.
std::vector<Opening> Tour(const GrownSect& game, bool backwards) {
  auto windows = EveryWindow(game);
  const auto elsewhere = std::ranges::find_if(windows, [](const Opening& opening) { return opening.scene != "Main"; });
  if (backwards) std::reverse(windows.begin(), elsewhere);
  return windows;
}

// The longest frame from the call on, until the window has come to rest.
FrameCost LongestFrame(const std::function<void()>& call, bool drawn = true, int frames = 60) {
  // The call and the frame after it are added up, since the player waits for both: 8 ms for the
  // call and 12 for the first frame make 20, even if no later frame takes more than 5. Only ms is
  // treated so; the other fields keep the cost of the call alone.
  FrameCost longest = costOf(call);
  longest.ms += frameCost(drawn).ms;
  for (int i = 1; i < frames; ++i) longest.ms = std::max(longest.ms, frameCost(drawn).ms);
  return longest;
}

void ClearScreen() {
  CanvasManager::singleton()->ClearAllUI();
  CanvasManager::singleton()->OpenMenuUI();
  // Twenty frames to settle, of which only the last three are drawn.
  for (int i = 0; i < 20; ++i) frameCost(i > 16);
}

// Behind the clouds, as the player does: with its pictures, and until its ground rests.
void Enter(std::string_view scene) {
  if (Scenes::active() == scene) return;
  // Frames go on while the scene loads, so the loading advances as it does in play.
  for (const auto load = Scenes::loadInBackground(scene); !load->done();) frameCost();
  for (int i = 0; i < 20; ++i) frameCost(true);
  ClearScreen();
}

// Finds a window by the name of its class. Throwing stops the run when nothing has opened, where
// otherwise an empty screen would be measured.
BaseCanvas& Shown(std::string_view name) {
  for (BaseCanvas* window : CanvasManager::singleton()->object().allBelow<BaseCanvas>(false))
    if (window->classInfo().name() == name) return *window;
  throw std::runtime_error(format("{0} has not opened", name));
}

struct SectWithHalls : BusySect {
  // The halls are built and drawn for 60 frames while the limit is still lifted, so that the
  // openings do not pay for them. Only then does the player's limit apply.
  SectWithHalls() {
    BuildHalls(*this);
    for (int i = 0; i < 60; ++i) frameCost(true);
    Resources::buildingTime = asPlayed;
  }
};

// For each window: its first opening and a later one, filled and drawn; and one more without filling or drawing. Windows
// share parts and letters, which the first to need them pays for: so also backwards.
void openings(benchmark::State& state, bool backwards) {
  // Every take grows a sect of its own.
  const Take take = leastOfTakes(state, [backwards] {
    SectWithHalls game;
    const auto windows = Tour(game, backwards);
    Take take;
    for (const auto& [name, open, scene] : windows) {
      Enter(scene);
      take.push_back(LongestFrame(open));
      // Fetched while the window is on the screen, because the last measurement calls it directly
      // after the screen has been cleared.
      const Ref<BaseCanvas> window = &Shown(name);
      ClearScreen();
      take.push_back(LongestFrame(open, true, 10));
      ClearScreen();
      // Calls the window's own Open with the type it already has and passes by the opening's
      // function, which does the filling. One undrawn frame follows.
      take.push_back(LongestFrame([&] { window->Open(window->canvasType); }, false, 1));
      ClearScreen();
    }
    // Three costs for each window, in a fixed order; the report below finds them by i % 3 and i /
    // 3.
    return take;
  });
  // With nothing measured there is nothing to report, and no need to grow another sect.
  if (take.empty()) return;
  // Grown only for the names, and the tour must have the same order as in the takes: entry 7 is
  // the later opening (7 % 3 = 1) of windows[2].
  const SectWithHalls game;
  const auto windows = Tour(game, backwards);
  const char* kinds[] = {"first, ms", "later, ms", "later unfilled, ms"};
  for (size_t i = 0; i < take.size(); ++i) {
    double& worst = state.counters[kinds[i % 3]].value;
    worst = std::max(worst, take[i].ms);
    if (i % 3 == 0)
      std::printf("%-28s first %5.1f  later %5.1f  unfilled %5.2f\n", windows[i / 3].window.c_str(), take[i].ms,
                  take[i + 1].ms, take[i + 2].ms);
  }
  // No work is done here: the worst first opening is handed over as the time, in seconds.
  for (auto _ : state) state.SetIterationTime(state.counters[kinds[0]] / 1000);
}
const Takes forwards("openings/forwards", openings, false);
const Takes reversed("openings/backwards", openings, true);

// Once more after all the others, which have driven its pictures off the card. Also: what asking for them costs.
void reopenings(benchmark::State& state) {
  // Leaves out the windows of other scenes, so that both rounds stay in one scene.
  const auto inMain = [](const GrownSect& game) {
    auto windows = Tour(game, false);
    std::erase_if(windows, [](const Opening& opening) { return opening.scene != "Main"; });
    return windows;
  };
  const Take take = leastOfTakes(state, [&] {
    SectWithHalls game;
    const auto windows = inMain(game);
    Take take;
    // The first round measures nothing; it makes every window one that has been open before, with
    // all the others following it.
    for (const Opening& opening : windows) LongestFrame(opening.open, true, 30), ClearScreen();
    for (const Opening& opening : windows) {
      take.push_back(LongestFrame(opening.open, true, 30));
      // The slash makes the whole last part of the path match, so a longer name with the same
      // ending is not taken.
      const std::string ending = format("/{0}", Shown(opening.window).classInfo().name());
      // A zero entry comes first, so each window has its pair even if no template path matches;
      // the report steps by two.
      take.emplace_back();
      for (const std::string& path : Resources::templatePaths("UI"))
        if (path.ends_with(ending))
          take.back() = costOf([&] { Resources::readyToShow(*Resources::loadTemplate(path)); });
      ClearScreen();
    }
    return take;
  });
  if (take.empty()) return;
  const SectWithHalls game;
  const auto windows = inMain(game);
  double &longest = state.counters["again, ms"].value, &asking = state.counters["asking, ms"].value;
  for (size_t i = 0; i < take.size(); i += 2) {
    longest = std::max(longest, take[i].ms), asking = std::max(asking, take[i + 1].ms);
    std::printf("%-28s again %5.1f  asking %5.2f\n", windows[i / 2].window.c_str(), take[i].ms, take[i + 1].ms);
  }
  for (auto _ : state) state.SetIterationTime(longest / 1000);
}
const Takes again("openings/again", reopenings);

// Textures and fill with every window, one after the other in the same run, and what the process holds in the end.
void weightOfWindows(benchmark::State& state) {
  SectWithHalls game;
  double &mostBytes = state.counters["most textures, MB"].value, &mostScreens = state.counters["most screens"].value;
  for (auto _ : state)
    for (const auto& [name, open, scene] : Tour(game, false)) {
      Enter(scene);
      open();
      double megabytes = 0;
      // The textures are watched over all 70 frames, as their peak may pass before the window
      // rests. Fill and calls are taken once, after them.
      for (int i = 0; i < 70; ++i) {
        frameCost(true);
        megabytes = std::max(megabytes, static_cast<double>(PictureStore::bytes()) / 1e6);
      }
      Batch batch({static_cast<float>(Window::size().x), static_cast<float>(Window::size().y)});
      Screen::collect(batch);
      batch.finish();
      const double screens = batch.screensFilled();
      std::printf("%-28s %3.0f MB  %.2f screens  %2zu calls\n", name.c_str(), megabytes, screens, batch.calls());
      mostBytes = std::max(mostBytes, megabytes), mostScreens = std::max(mostScreens, screens);
      ClearScreen();
    }
  size_t pages = 0;
  // Both numbers go into the same variable, so the second remains. It counts pages, taken below as
  // 4096 bytes each: 100000 pages are 409.6 MB. Where this Linux file is missing, the result stays
  // 0.
  std::ifstream("/proc/self/statm") >> pages >> pages;  // the second number is what is resident
  state.counters["memory, MB"] = static_cast<double>(pages) * 4096 / 1e6;
}
BENCHMARK(weightOfWindows)->Iterations(1)->Unit(benchmark::kSecond);

void longLists(benchmark::State& state) {
  const Take take = leastOfTakes(state, [] {
    SectWithHalls game;
    DiscipleList many(200);
    for (auto& disciple : many) disciple = BodyManager::CreateBodyCharacterData();
    // Begins again at the first skill when the table has fewer than 500; the number passed along
    // runs from 1 to 9.
    for (int i = 0; i < 500; ++i)
      SkillSystem::singleton()->AddSkillData(PrefabManager::skills.NameAt(i % PrefabManager::skills.Count()), 1 + i % 9,
                                             false);
    // Lets the additions settle, so that the first list does not pay for them.
    for (int i = 0; i < 120; ++i) frameCost(true);
    // Braces evaluate from left to right, so the list is open before it is sorted; the sorting
    // needs its window.
    Take take{LongestFrame([&] {
                DiscipleChoice{{unowned, [many] { return many; }}}.Open();
              }),
              LongestFrame([] { HumanChooseCanvas::singleton()->SortOnClick(static_cast<int>(排序类型::战力)); })};
    ClearScreen();
    take.push_back(LongestFrame(SkillChooseCanvas::OpenLibrary));
    take.push_back(LongestFrame(
        [] { SkillChooseCanvas::singleton()->ChangeSortTypeOnClick(static_cast<int>(技能排序类型::灵根属性)); }));
    return take;
  });
  if (take.empty()) return;
  // In the order in which the costs were put into the take; a new step needs its name here.
  const char* steps[] = {"200 disciples, ms", "200 sorted, ms", "500 books, ms", "500 sorted, ms"};
  for (size_t i = 0; i < take.size(); ++i) state.counters[steps[i]] = take[i].ms;
  // The longest of the four steps stands as the time.
  for (auto _ : state) state.SetIterationTime(std::ranges::max(take, {}, &FrameCost::ms).ms / 1000);
}
const Takes lists("longLists", longLists);

}  // namespace
