/*
 * Runs scene objects under a Driver to check lookup of parts by path, reuse of list items, queued
 * tasks and coroutines bound to a scene. Items of a SelfGrowthPrefab are handed out, parked and
 * handed out again, and mOnNewInstance tells which calls really made one. The task worker runs a
 * task at once when idle and spaces the next ones by a pause, so the tests move time in small
 * steps and read the order from a log string.
 */
#include "core/kro_behaviour.h"
#include "core/self_growth_prefab.h"
#include "core/time/coroutine_task_worker.h"
#include "engine/run/app.h"
#include "engine/testing/driver.h"
#include "engine/testing/two_scenes.h"
#include "engine/world/scenes.h"

namespace {

TEST(KroBehaviour, FindsThePartsOfItsChildren) {
  Driver game;
  Object* row = Object::create("row");
  auto* cell = row->add<SimpleKroBehaviour>();
  Object* icon = Object::create("icon", Object::create("BG", row));
  EXPECT_FALSE(cell->child<SimpleKroBehaviour>("BG/icon"));
  auto* part = icon->add<SimpleKroBehaviour>();
  // The part is found as soon as it exists, so the miss before it was not remembered.
  EXPECT_EQ(cell->child<SimpleKroBehaviour>("BG/icon"), part);
  EXPECT_FALSE(cell->child<SimpleKroBehaviour>("BG/text"));
  EXPECT_EQ(cell->GetOrAdd<SimpleKroBehaviour>(), cell);
}

TEST(SelfGrowthPrefab, UsesItsItemsAgainInOrder) {
  Driver game;
  Object* list = Object::create("list");
  auto* prefab = Object::create("row", list)->add<SimpleKroBehaviour>();
  SelfGrowthPrefab<SimpleKroBehaviour> rows(prefab);
  int made = 0;
  rows.mOnNewInstance.add(unowned, [&](SimpleKroBehaviour*) { ++made; });
  EXPECT_FALSE(prefab->object().active());

  std::vector<SimpleKroBehaviour*> first;
  for (int i = 0; i < 3; ++i) first.push_back(rows.GetNext());
  EXPECT_EQ(first[0], prefab);
  // The prefab itself serves as the first item, so three items need only two new ones.
  EXPECT_EQ(made, 2);
  EXPECT_EQ(list->children().size(), 3u);
  EXPECT_TRUE(first[2]->object().active());

  rows.DestroyOnGC(first[2]);
  // Parking an item twice counts once: three shown less one leaves two.
  rows.DestroyOnGC(first[2]);
  EXPECT_EQ(rows.ShowCount(), 2);
  rows.DestroyAllGC();
  EXPECT_EQ(rows.GetNext(), first[2]);  // the one parked longest
  // After first[2] was parked alone, DestroyAllGC parked the others, so first[0] is next in the
  // queue. The argument true also moves it to the end of its siblings.
  EXPECT_EQ(rows.GetNext(true), first[0]);
  EXPECT_EQ(list->children()[2], &first[0]->object());
  EXPECT_EQ(made, 2);
}

TEST(SelfGrowthPrefab, LeavesPlainObjectsHidden) {
  Driver game;
  Object* prefab = Object::create("dot");
  // With false the prefab is only a pattern and never an item, so the count begins at 0.
  SelfGrowthPrefab<> dots(prefab, false);
  EXPECT_EQ(dots.Count(), 0);
  // Asking for place 4 makes the items up to it, five in all, and leaves them hidden.
  Object* fifth = dots.GetUnit(4);
  EXPECT_EQ(dots.Count(), 5);
  EXPECT_FALSE(fifth->active());
  EXPECT_NE(dots.GetNext(), prefab);
}

TEST(SelfGrowthPrefab, TheCopyOfARowInUseHasAnEmptyListAgain) {
  Driver game;
  Object* row = Object::create("row");
  SelfGrowthPrefab<> cells(Object::create("cell", row));
  for (int i = 0; i < 3; ++i) cells.GetNext()->setActive(true);
  Object* copy = row->clone();
  SelfGrowthPrefab<> itsCells(copy->find("cell"));
  game.frame();
  // The clone brings along three cells. Building a list on its first cell takes away the two extra
  // ones, which are gone after a frame.
  EXPECT_EQ(copy->children().size(), 1u);
  EXPECT_EQ(row->children().size(), 3u);
}

TEST(CoroutineTaskWorker, RunsOneTaskPerPause) {
  Driver game;
  std::string log;
  auto* worker = CoroutineTaskWorker::Initialize();
  // The worker is idle, so 'a' is written inside this call. The task it queues from within has to
  // wait for the pause.
  worker->EnqueueTask({unowned, [&] { log += 'a', worker->EnqueueTask({unowned, [&] { log += 'c'; }}); }});
  EXPECT_EQ(log, "a");
  worker->EnqueueTask([] { throw std::runtime_error("disk"); });
  game.expectError("任务执行失败: disk");
  worker->EnqueueTask({unowned, [&] { log += 'e'; }});
  game.run(0.05);
  EXPECT_EQ(log, "a");
  // The first pause ends somewhere between 0.05 and 0.13 seconds.
  game.run(0.08);
  EXPECT_EQ(log, "ac");
  Time::setScale(0);
  // The throwing task only logs its error, and 'e' still gets its turn after it.
  game.run(1);
  EXPECT_EQ(log, "ace") << "also while a fight stands still";
  for (char name : {'f', 'g'}) worker->EnqueueTask({unowned, [&log, name] { log += name; }});
  // Pausing the app runs what still waits at once, without the pauses between tasks.
  App::pause();
  EXPECT_EQ(log, "acefg");
  App::resume();
  EXPECT_THROW(worker->EnqueueTask(nullptr), std::invalid_argument);
}

TEST(CoroutineTaskWorker, BeginsAfreshAfterAStop) {
  Driver game;
  std::string log;
  auto* worker = CoroutineTaskWorker::Initialize();
  for (char name : {'a', 'b'}) worker->EnqueueTask({unowned, [&log, name] { log += name; }});
  worker->StopAllTasks();
  worker->EnqueueTask({unowned, [&] { log += 'c'; }});
  // Stopping drops the waiting 'b' and also ends the pause after 'a', so 'c' runs immediately.
  EXPECT_EQ(log, "ac");
  game.run(0.5);
  EXPECT_EQ(log, "ac");
}

TEST(CoroutineTaskWorker, LosesNothingWhenTheGameEnds) {
  // The log stands outside the block because the waiting tasks write to it while the Driver is
  // being destroyed.
  std::string log;
  {
    Driver game;
    auto* worker = CoroutineTaskWorker::Initialize();
    for (char name : {'a', 'b', 'c'}) worker->EnqueueTask({unowned, [&log, name] { log += name; }});
    EXPECT_EQ(log, "a");
  }
  EXPECT_EQ(log, "abc");
}

static Routine Count(int* steps) {
  // It counts before it first waits, so one frame after the start the count is 2.
  for (;; co_await nextFrame()) ++*steps;
}

TEST(StartCoroutineSimple, LivesAsLongAsTheScene) {
  TwoScenes scenes;
  Driver game({.scene = "One", .assets = scenes.folder});
  int steps = 0;
  RoutineHandle running = StartCoroutineSimple::Run(Count(&steps));
  game.frame();
  EXPECT_EQ(steps, 2);
  Scenes::load("Two");
  game.frame();
  EXPECT_FALSE(running.running());
  // A routine started after the change of scene runs again, although the earlier one ended with
  // its scene.
  EXPECT_TRUE(StartCoroutineSimple::Run(Count(&steps)).running());
}

TEST(SelfGrowthPrefab, WalksShownUnparkedOrAllItems) {
  Driver game;
  SelfGrowthPrefab<SimpleKroBehaviour> rows(Object::create("row")->add<SimpleKroBehaviour>());
  rows.GetUnit(2);  // the first is parked, two are hidden
  rows[1]->object().setActive(true);
  int shown = 0, unparked = 0, all = 0;
  // The parameter type picks the walk: by component it meets only shown items, by Object* also
  // hidden ones that are not parked. A list of plain objects even meets its parked prefab.
  rows.Foreach([&](SimpleKroBehaviour*) { ++shown; });
  rows.Foreach([&](Object*) { ++unparked; });
  SelfGrowthPrefab<> plain(Object::create("plain"));
  plain.Foreach([&](Object*) { ++all; });
  EXPECT_EQ((std::array{shown, unparked, all}), (std::array{1, 2, 1}));
}

}  // namespace
