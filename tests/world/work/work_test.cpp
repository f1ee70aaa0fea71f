#include "battle/character.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "data/player_item_data.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "world/units/body.h"
#include "world/work/worker.h"

TEST(Work, AnIdleDiscipleClearsRubble) {
  GrownSect game({.disciples = 1, .traits = false});
  auto* rubble = static_cast<AbandonedBuilding*>(game.Build("清除小石头"));
  game.run(5);
  EXPECT_TRUE(rubble->workingSpaces.empty()) << "not paid for";

  rubble->StartBuild(true);
  ASSERT_TRUE(game.until([&] { return game.WorkerOf(0)->workerAI->WorkingStateMsg == "认真工作中..."; }, 30));
  const double begun = Time::game();
  ASSERT_TRUE(game.until([&] { return rubble->IsBuildOK(); }, 60));
  EXPECT_NEAR(Time::game() - begun, rubble->needBuildTime(), 0.1);
  game.run(0.1);
  EXPECT_TRUE(rubble->workingSpaces[0]->NotWorker());
}
