/*
 * Lays the collect button of a harvest over the sign of a finished building site and checks that
 * the automatic player still gets the site's sign answered.
 */
#include "buildings/abandoned_building.h"
#include "buildings/factory.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/novice.h"
#include "devtools/testing/shortcuts.h"
#include "engine/camera/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "ui/buildings/collect_hint_canvas.h"
#include "ui/buildings/site_windows.h"
#include "world/player.h"

TEST(Novice, AHarvestOverAFinishedSiteIsCollectedFirst) {
  GrownSect game({.level = 3, .buildings = {"灵树", "锻石场"}, .disciples = 1});
  Player::singleton()->LevelUpBuild(game.Find("锻石场"));
  Factory& tree = *game.Find<Factory>("灵树");
  Queue(tree);
  tree.SpendWork(1e6);
  game.run(1);
  const auto sign = [] {
    const auto signs = allInScene<BuildingTimerHintUnitUI>();
    return signs.empty() ? nullptr : signs.front();
  };
  ASSERT_TRUE(sign());
  // A timer set to the full building time makes the site count as finished.
  sign()->building->SetBuildTimer(sign()->building->needBuildTime());
  game.run(1);

  const Camera& view = *Camera::main();
  const auto worldOf = [&](const Object& widget) { return view.screenToWorld(game.place(widget)); };
  // The offset is taken in world units, because it is the tree that moves and its button follows.
  const Vec3 way = worldOf(*sign()->buildOkTrans) - worldOf(game.at<CollectHintUnitUI>().btn->object());
  tree.object().setPosition(tree.object().position() + way);
  game.run(0.5);

  // Unless the collect button really lies in front, the moves below would prove nothing.
  ASSERT_TRUE(EventSystem::hits(game.place(*sign()->buildOkTrans)).front()->getAbove<CollectHintUnitUI>());

  Novice novice(game);
  for (int moves = 0; moves < 20 && sign(); ++moves) novice.Move();
  EXPECT_FALSE(sign());
}
