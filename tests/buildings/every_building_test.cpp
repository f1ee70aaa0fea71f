// Every template goes through all that its kind allows. New kinds join by themselves.
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "buildings/simple_buildings.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "engine/physics/collider.h"
#include "world/map/main_map.h"
#include "world/player.h"
#include "world/work/worker.h"

namespace {

// Compares only the first cell of each building, so a cell further inside a footprint finds
// nothing and gives null.
Building* StandingOn(IntVec2 cell) {
  for (Building* building : BuildManager::singleton()->All())
    if (building->cellIndex()[0] == cell) return building;
  return nullptr;
}

bool CanBeTapped(const Building& building) {
  const Box* box = building.getBelow<Box>();
  return box && !box->bounds().empty();
}

void DigPond(Vec3 where) {
  const IntVec2 corner = MainMap::singleton()->GetCellIndex(where, TilemapLayer::Ground2X2);
  // Covers 6 by 6 cells row by row from the corner: i = 13 is column 1, row 2.
  for (int i = 0; i < 36; ++i)
    Player::singleton()->SetTile(MainMap::singleton(), TilemapLayer::Ground2X2, "水面地块",
                                 corner + IntVec2{i % 6, i / 6});
}

// How many kinds got through each step; those that have none are passed over.
struct Passed {
  int worked = 0, upgraded = 0, stored = 0;
};

// Repairs, production and manning share one path: the repair or the queue is started first, then a
// worker takes post 0 and a day passes. Buildings without posts return early and are not counted.
void Work(GrownSect& game, Building& building, Passed& passed) {
  if (auto* site = dynamic_cast<AbandonedBuilding*>(&building)) site->StartBuild(true);
  auto* factory = dynamic_cast<Factory*>(&building);
  if (factory) Queue(*factory);
  if (building.workingSpaces.empty()) return;

  Worker& worker = *game.WorkerOf(0);
  // A failed ASSERT leaves only this function; the test goes on with the same building.
  ASSERT_TRUE(building.Assign(0, worker));
  EXPECT_EQ(building.WorkerOf(0), &worker);
  game.away(24 * 3600);
  if (factory) EXPECT_TRUE(building.HasOutput());
  if (auto* site = dynamic_cast<AbandonedBuilding*>(&building)) EXPECT_TRUE(site->IsBuildOK());
  // Harvested while the worker is still assigned, and before the caller upgrades or stores the
  // building.
  if (building.HasOutput()) EXPECT_TRUE(building.TryHarvestAll());
  building.Release(0);
  EXPECT_FALSE(worker.IsLockBuilding());
  ++passed.worked;
}

// The building given in is replaced twice, by a construction site and then by its next level.
// Callers must go on with the returned pointer; a building that cannot rise comes back unchanged.
Building* Upgrade(GrownSect& game, Building& building, Passed& passed) {
  const auto* levelled = dynamic_cast<LevelledBuilding*>(&building);
  if (!levelled || levelled->isMaxLevel()) return &building;
  // A copy, because the building it describes is gone after LevelUpBuild while its cell, name and
  // ID are still needed.
  const BuildingESData before = building.buildingESData;
  // A value other than the default, so that the check below shows the skin passing through the
  // site into the new level.
  building.saveComponent()->Skin = 1;
  Player::singleton()->LevelUpBuild(&building);

  // The cast to a reference throws if something other than a site stands there.
  auto& site = dynamic_cast<AbandonedBuilding&>(*StandingOn(before.mycellIndes[0]));
  site.SpeedUpBuilding(site.needBuildTime());
  game.frame();
  site.GetBuildOnClickCallback();

  Building* after = StandingOn(before.mycellIndes[0]);
  EXPECT_EQ(after->buildName(), before.buildingName);
  EXPECT_EQ(after->level(), 2);
  EXPECT_EQ(after->saveComponent()->Skin, 1);
  EXPECT_NE(after->onlyID, before.onlyID);
  // The new level has an ID of its own, so the record under the old one must not stay behind in
  // the save.
  EXPECT_FALSE(ESMonoSaveManager::KeyExists("Building", toText(before.onlyID)));
  ++passed.upgraded;
  return after;
}

void StoreAndPutBack(Building& building, Passed& passed) {
  if (building.notDismantle) return;
  // Copied before the building is destroyed; the record alone has to be enough to set it up again.
  const BuildingESData record = building.buildingESData;
  Player::singleton()->RemoveBuild(&building);
  building.DestroySelf(false);
  EXPECT_TRUE(ESMonoSaveManager::KeyExists("Building", toText(record.onlyID)));
  EXPECT_TRUE(Player::singleton()->TrySetBuild(record, true, false)) << "its cells were not freed";
  ++passed.stored;
}

TEST(EveryBuilding, IsPlacedWorkedUpgradedStoredAndLoaded) {
  GrownSect game({.level = 11, .disciples = 1, .traits = false, .halls = false});
  DigPond({3.5f, 17.3f});
  Passed passed;
  for (const Building* model : PrefabManager::buildings) {
    const std::string& name = model->buildName();
    if (dynamic_cast<const Floor*>(model)) continue;  // painted
    if (name == "建造中的建筑") continue;             // every upgrade is one
    const auto* ruin = dynamic_cast<const AbandonedBuilding*>(model);
    SCOPED_TRACE(name);
    // Kinds that the sect already has are taken as they stand, and only the others are built.
    Building* building = game.Find(name) ? game.Find(name) : game.Build(name);
    EXPECT_TRUE(CanBeTapped(*building));
    if (ruin) EXPECT_TRUE(building->notMove && building->notDismantle);
    Work(game, *building, passed);
    StoreAndPutBack(*Upgrade(game, *building, passed), passed);
  }
  // The helpers skip silently what a kind does not allow. These minimums keep the test from
  // passing with nearly everything skipped.
  EXPECT_GE(passed.worked, 10);
  EXPECT_GE(passed.upgraded, 15);
  EXPECT_GE(passed.stored, 30);
  game.run(0.5);

  // Keyed by ID, so the restart must bring back the same buildings under the same IDs, not just as
  // many of them.
  std::map<int64_t, std::pair<std::string, int>> before, after;
  for (Building* each : BuildManager::singleton()->All()) before[each->onlyID] = {each->buildName(), each->level()};
  const size_t cells = BuildESManager::singleton()->hasBuildingCell.size();
  game.Restart();
  for (Building* each : BuildManager::singleton()->All()) after[each->onlyID] = {each->buildName(), each->level()};
  EXPECT_EQ(after, before);
  EXPECT_EQ(BuildESManager::singleton()->hasBuildingCell.size(), cells);
}

}  // namespace
