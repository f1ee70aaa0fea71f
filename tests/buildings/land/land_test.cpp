/*
 * Opens the blocks of the sect's land and checks what lies on them: debris, clouds, and the
 * canBuild and hasBuild flags of the map's cells. NextProgress opens land by level, and the tests
 * then restart or kill the game to see that the saved blocks and the saved buildings still fit
 * together. The last test clears a single piece of rubble by hand.
 */
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/land/abandoned_block.h"
#include "data/saves/player_data.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "engine/files/files.h"
#include "sect/kingdom_manager.h"
#include "world/map/main_map.h"

namespace {

// FindBuild may give null for a name that has no buildings, which counts as zero here.
size_t Debris() {
  const auto* all = BuildManager::singleton()->FindBuild("清除地块");
  return all ? all->size() : 0;
}

// The first cell answers for the whole block, so blockPoints must not be empty.
bool CanBuildIn(const GameBlock& block) {
  return MainMap::singleton()->GetPathOverlayTile(block.blockPoints[0])->blockFlag().canBuild;
}

}  // namespace

TEST(Land, OpensByLevelFullOfDebris) {
  GrownSect game({.level = 1});
  const auto block = [](size_t i) { return GameBlockManager::singleton()->blocks[i]; };
  EXPECT_FALSE(CanBuildIn(*block(2)));
  EXPECT_EQ(block(2)->clouds.size(), 6u);

  GameBlockManager::singleton()->NextProgress(3);
  game.run(0.3);
  EXPECT_TRUE(MainMap::singleton()->允许调用刷新地块);
  game.Restart();
  // The same level is reached again after the restart; the land is open already, so the debris
  // must stay at 12 pieces and not be laid twice.
  GameBlockManager::singleton()->NextProgress(3);
  game.run(0.3);
  EXPECT_EQ(Debris(), 12u);
  EXPECT_EQ(game.Find<AbandonedBigBlock>("清除地块")->esdata->needTime, block(2)->荒地配置.needTime);
  EXPECT_TRUE(CanBuildIn(*block(3)) && block(3)->clouds.empty());
  EXPECT_FALSE(CanBuildIn(*block(4)) || CanBuildIn(*GameBlockManager::singleton()->CurrentDangerousArea()));
}

TEST(Land, OpensWholeForWhoQuitsMeanwhile) {
  // With 0 the player quits before a single frame has followed the opening, with 3 a few frames
  // into it; both must end with all 12 pieces on cells marked as taken.
  for (int frames : {0, 3}) {
    SCOPED_TRACE(frames);
    GrownSect game({.level = 1});
    KingdomManager::singleton()->BuildComplete(3);
    GameBlockManager::singleton()->NextProgress(3);
    for (int i = 0; i < frames; ++i) game.frame();
    game.Restart();
    game.run(0.3);
    ASSERT_EQ(Debris(), 12u);
    for (const Building* piece : *BuildManager::singleton()->FindBuild("清除地块"))
      EXPECT_TRUE(MainMap::singleton()->GetPathOverlayTile(piece->cellIndex().at(55))->blockFlag().hasBuild);
  }
}

TEST(Land, AnOldSaveMeetsNewBlocks) {
  Driver game;
  // This save knows two blocks, the second being the dangerous area. On loading, the list must
  // grow to the present number of blocks: entry 1 becomes active, entry 2 starts closed, and the
  // danger moves to the last entry.
  const GameBlockManagerData old{{{0, {}, GameBlockProcess::noActive}, {1, {}, GameBlockProcess::dangerousArea}}};
  PlayerData::ES3Save(GameBlockManager::key, old, GameBlockManager::fireName);
  PlayerData::ES3Save(BuildESManager::buildingsKey, BuildESManagerSaveData{}, BuildESManager::ESFileName);
  game.restart("Main");
  const auto& now = GameBlockManager::singleton()->esData.blockDatas;
  ASSERT_EQ(now.size(), GameBlockManager::singleton()->blocks.size());
  EXPECT_EQ(now[1].process, GameBlockProcess::active);
  EXPECT_EQ(now[2].process, GameBlockProcess::noActive);
  EXPECT_EQ(now.back().process, GameBlockProcess::dangerousArea);
}

TEST(Land, StaysClearedWithoutItsRecord) {
  GrownSect game({.level = 3});
  game.run(1.1);
  Files::remove(GameBlockManager::fireName);
  // The removal has to reach the disk before the kill, so that the next start really finds no
  // record.
  Files::flush();
  game.Kill();
  game.run(0.3);
  EXPECT_EQ(Debris(), 0u);
  EXPECT_TRUE(CanBuildIn(*GameBlockManager::singleton()->blocks[3]));
}

TEST(Land, CloudsDriftOverItAndCellsKnowTheirNeighbours) {
  GrownSect game({.halls = false});
  GameBlockManager& land = *GameBlockManager::singleton();
  Ref<Object> cloud;
  // Counts active children that carry no GameBlock, and as a side effect leaves the last one
  // counted in cloud for the position check below.
  const auto inTheAir = [&] {
    size_t count = 0;
    for (Object* child : land.object().children())
      if (child->active() && !child->getBelow<GameBlock>()) ++count, cloud = child;
    return count;
  };
  ASSERT_TRUE(game.until([&] { return inTheAir() > 0; }, 41));
  EXPECT_LE(inTheAir(), 3u);
  const Vec3 seen = cloud->position();
  game.run(1);
  EXPECT_NE(cloud->position(), seen);
  EXPECT_TRUE(game.until([&] { return inTheAir() == 0; }, 30));

  for (const GameBlock* block : land.blocks) {
    // The index needs a block of at least 11 points: 11 / 2 + 5 = 10 is its last one.
    const Vec3 cell = block->blockPoints[block->blockPoints.size() / 2 + 5];
    EXPECT_GT((block->GetNeighborBlockWorldPos(cell) - cell).length(), 0.19f);
    EXPECT_EQ(block->GetNeighborBlockWorldPos({900, 900}), Vec3(900, 900));
  }
}

TEST(Debris, IsClearedByADiscipleAndPaysOnce) {
  GrownSect game({.buildings = {"清除小石头"}, .disciples = 1, .traits = false, .halls = false});
  auto& rubble = *game.Find<AbandonedBlock>("清除小石头");
  const int before = Held("锻石");
  EXPECT_TRUE(rubble.EnterInteraction());
  rubble.BeginRepair();
  EXPECT_FALSE(rubble.EnterInteraction());
  ASSERT_TRUE(game.until([&] { return rubble.IsBuildOK(); }, 40));
  rubble.GetBuildOnClickCallback();
  // No frame passes between the two clicks, so the second meets the same object; the stones must
  // still rise by 3, not 6.
  rubble.GetBuildOnClickCallback();
  EXPECT_EQ(Held("锻石"), before + 3);
  EXPECT_FALSE(game.Find("清除小石头"));
}
