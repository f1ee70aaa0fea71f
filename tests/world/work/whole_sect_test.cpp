// A whole sect left to itself.
#include <cstdlib>
#include <set>

#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/character_data.h"
#include "world/map/camera_manager.h"
#include "world/map/main_map.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

constexpr int disciples = 60;

// Work comes in batches of three, and only to a factory that has no job left, so a job under way
// is never thrown out. Entries that still stand in the list without being a job to do are dropped
// first.
void FillQueues() {
  for (Building* building : BuildManager::singleton()->All()) {
    auto* factory = dynamic_cast<Factory*>(building);
    if (!factory || factory->buildName() == "伙房" || factory->HasJob()) continue;
    factory->esdata->jobs.clear();
    Queue(*factory, 3);
  }
}

void Live(int minutes) {
  SectPlan plan{.level = 12, .disciples = disciples, .items = {{"米饭", 2000}}};
  // The first two are kitchens; of the other 40, odd numbers become 灵树 and even ones 锻石场, 20 of
  // each.
  for (int i = 0; i < 42; ++i) plan.buildings.push_back(i < 2 ? "伙房" : i % 2 ? "灵树" : "锻石场");
  plan.buildings.insert(plan.buildings.end(), {"修炼台", "修炼台", {"哨阁", 2}});
  GrownSect game(plan);
  // Posts 0 and 1 go to disciples 59 and 58, so that none of the ten whose mood is lowered below,
  // 0 to 9, stands guard.
  for (int post : {0, 1}) ASSERT_TRUE(game.Find("哨阁")->Assign(post, *game.WorkerOf(disciples - 1 - post)));
  for (int i = 0; i < 10; ++i) game.Disciple(i)->characterData()->Mood = 15;

  struct Watch {
    int walking = 0, walledIn = 0;
    bool worked = false;
  } seen[disciples];
  for (int second = 0; second < minutes * 60; ++second) {
    if (second % 40 == 0) FillQueues();
    game.run(1, 0.05);
    game.clearLog();
    std::set<WorkingSpace*> held;
    for (int i = 0; i < disciples; ++i) {
      Worker* worker = game.WorkerOf(i);
      const WorkState state = worker->WorkState();
      const OverlayTilePtr cell = MainMap::singleton()->GetPathOverlayTile(worker->body->footPosition());
      // Counts samples in a row, one a second: a single other state sets it back to 0, so only 60
      // of them without a break fail.
      seen[i].walking = state == WorkState::moving ? seen[i].walking + 1 : 0;
      // Somebody with a current node does not count, even on a cell that cannot be walked on.
      seen[i].walledIn = !worker->workerAI->current && !cell->canMove() ? seen[i].walledIn + 1 : 0;
      ASSERT_LT(seen[i].walking, 60) << "stuck: " << i;
      ASSERT_LT(seen[i].walledIn, 20) << "stands in a wall: " << i << " at second " << second;
      if (WorkingSpace* space = worker->workingSpace()) {
        // The set is new each second, so a slot may change hands between two samples. The slot
        // must also name the same worker that names the slot.
        ASSERT_TRUE(held.insert(space).second && space->TryGetWorker() == worker) << "two in one slot";
        seen[i].worked = true;
      }
    }
  }
  EXPECT_EQ(MainMap::singleton()->playerBody.size(), size_t{disciples});
  EXPECT_GE(std::ranges::count(seen, true, &Watch::worked), 40);
  // At least ten of the 2000 portions must be gone.
  EXPECT_LE(Held("米饭"), 1990);

  game.Restart();
  EXPECT_EQ(MainMap::singleton()->playerBody.size(), size_t{disciples});
  for (int post : {0, 1}) EXPECT_EQ(game.Find("哨阁")->WorkerOf(post), game.WorkerOf(disciples - 1 - post));
}

}  // namespace

TEST(WholeSect, GoesOnByItself) { Live(2); }
TEST(WholeSect, DISABLED_GoesOnForAnHour) { Live(60); }

// LOOK=dir leaves a picture of every 20 s.
TEST(WholeSect, DISABLED_TenMinutesOfOneDisciple) {
  GrownSect game({.level = 4,
                  .buildings = {"灵树", "锻石场", "伙房", "修炼台"},
                  .disciples = 5,
                  .items = {{"米饭", 50}},
                  .screen = {360, 640}});
  game.Disciple(0)->characterData()->Mood = 45;
  std::set<std::string> doings;
  for (int second = 0; second < 600; ++second) {
    if (second % 200 == 0) FillQueues();
    game.run(1, 0.05);
    doings.emplace(game.WorkerOf(0)->workerAI->WorkingStateMsg);
    if (!Looking() || second % 20) continue;
    CameraManager::singleton()->cameraFollowPoint->setPosition(game.Disciple(0)->footPosition());
    game.run(0.5);
    // The added 1000 keeps the names at four digits, 1000 to 1580, so they sort by time.
    Snapshot(game, toText(1000 + second));
  }
  EXPECT_GE(doings.size(), 4u);
}
