// What the player does while a window or the sect is still on its way.
#include "buildings/halls/trading.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/pass/windows/pass_canvas.h"
#include "engine/ui/event_system.h"
#include "modes/arena.h"
#include "sect_with_hud.h"
#include "ui/buildings/halls/trading_post_canvas.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/map_interaction.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/online_list.h"
#include "ui/sect/zong_men_mgr_canvas.h"
#include "world/player.h"

// The clearing follows the click at once, so the request for the window is still pending when it
// is dropped.
TEST(OnTheWay, AWindowStaysShutWhenTheScreenWasClearedWhileItLoaded) {
  SectWithHud game;
  game.hud().HumanManagementBtnOnClick();
  game.CloseWindows();
  EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());
  EXPECT_FALSE(game.find("ZongMenMgrCanvas"));

  // The dropped request must not block a later one: the same button, left alone for 0.6 seconds,
  // opens the window.
  game.hud().HumanManagementBtnOnClick();
  game.run(0.6);
  EXPECT_TRUE(ZongMenMgrCanvas::singleton()->isOpen);
}

TEST(OnTheWay, AWindowStandsUntilThePageToWhichItLeadsHasCome) {
  SectWithHud game({.level = 10});
  const CanvasManager& windows = *CanvasManager::singleton();
  // The unary plus turns each captureless lambda into a plain function pointer. Without it the two
  // closures would have different types and could not share one braced list.
  for (void (*leave)() :
       {+[] { BuildingCanvas::LeaveForMap("灵树", {}); }, +[] { GoToTipComponent::GoToTip(TipType::秘境); }}) {
    game.hud().OpenTXZPanel();
    game.Await<TongXingZhengCanvas>();
    leave();
    // This wait is meant to run out. Its condition is tried throughout the half second, so even a
    // short glimpse of the bare HUD between the old window and the new page fails the test.
    EXPECT_FALSE(game.until([&] { return windows.OnlyMainCanvasShow(); }, 0.5));
    // The HUD itself counts as a full panel, so a size of two means one page above it, not the old
    // window and the new page together.
    EXPECT_TRUE(windows.popupPanels.empty() && windows.fullPanels.size() == 2);
    game.CloseWindows();
  }
}

TEST(OnTheWay, AWindowThatOpensWhileTheViewGoesToABuildingStaysUncovered) {
  SectWithHud game({.buildings = {"灵树"}});
  for (const char* opens : {"世界", "邮件"}) {
    GoToTipComponent::GotoBuilding("灵树");
    game.run(0.3);
    game.Tap(opens, 1);
    // The tap came 0.3 seconds into the journey. Entering the building now would put its window
    // over the one just opened.
    EXPECT_TRUE(game.entered.empty()) << opens;
    game.CloseWindows();
  }
  // The counterpart without a tap: the same journey does enter the building within a second, so
  // the empty list above is not due to a view that never arrives.
  GoToTipComponent::GotoBuilding("灵树");
  EXPECT_TRUE(game.until([&] { return !game.entered.empty(); }, 1));
}

TEST(OnTheWay, TheFirstRewardOpensWithTheTapThatEarnsIt) {
  SectWithHud game({.missions = true});
  ASSERT_FALSE(game.find("AwardItemsCanvas"));
  // No frame runs between this call and the check, so the window has to exist by the time the call
  // returns.
  AwardItemsCanvas::ShowGranted("奖励", ItemList("灵石", 1));
  EXPECT_TRUE(game.find("AwardItemsCanvas"));
}

TEST(OnTheWay, TheEditBarStaysBehindWhenTheSectIsLeftWhileItLoads) {
  SectWithHud game;
  game.hud().OpenBuildingEditOnClick();
  Arena::Enter("Training");
  game.run(1);
  // Without this check a sect that was never left could not be told from an edit bar that was
  // rightly dropped.
  EXPECT_EQ(Scenes::active(), "Training");
  EXPECT_FALSE(BuildEditCanvas::singleton());
}

TEST(OnTheWay, ABuildingWhoseMoveNeverBeganCanBeTapped) {
  for (const bool behindAPage : {false, true}) {
    SectWithHud game({.buildings = {"灵树"}});
    // The page is opened and closed once beforehand, so the click further down asks for a window
    // that has already been shown.
    game.hud().DrawHumanBtnOnClick();
    game.Await<DrawHumanCanvas>();
    game.CloseWindows();
    const Vec2 tree = game.Aim(*game.Find("灵树"));
    game.press(tree);
    // The finger stays down until the map takes the press as one on a building. Only then is there
    // a move that can be called off.
    ASSERT_TRUE(game.until([] { return MapInteraction::Is(InterationType::Building); }));
    if (behindAPage) game.hud().DrawHumanBtnOnClick();
    CanvasManager::singleton()->BackToHud();  // the edit bar is still loading
    game.release();
    game.run(0.6);
    ASSERT_FALSE(BuildEditCanvas::IsEditing());
    game.tap(tree);
    game.run(0.6);
    // Every round has a fresh sect, so exactly one entry means that the long press entered nothing
    // and the later tap was not swallowed.
    EXPECT_EQ(game.entered.size(), 1u) << behindAPage;
  }
}

TEST(OnTheWay, ABuildingWhoseWindowNeverCameCanBeTapped) {
  SectWithHud game({.buildings = {"灵树"}});
  // The list is never cleared, so it must grow to 1 and then to 2. The second round shows that the
  // window called off in the first leaves the building open to taps.
  for (size_t taps : {1u, 2u}) {
    game.tap(game.Aim(*game.Find("灵树")));
    EXPECT_TRUE(game.until([&] { return game.entered.size() == taps; }, 1));
    CanvasManager::singleton()->BackToHud();  // the window is still loading
    game.run(0.6);
  }
}

TEST(OnTheWay, WhoTapsOnWhileAWindowLoadsGetsThatWindowAlone) {
  SectWithHud game;
  const Vec2 letters = game.place(game.at("邮件")), draws = game.place(game.at("招募/按钮/text"));
  // Finger 1 goes down on the draws button before the letters are tapped. Its lifting, the fresh
  // tap and the Back key all come while the mail window loads, and none may open a second window
  // or call off the first.
  game.press(draws, 1);  // another finger, which is lifted later
  game.tap(letters);
  game.release(1);
  game.tap(draws);
  game.key("Back");
  // One second gives either window time to appear, so the missing one is not merely late.
  game.run(1);
  EXPECT_TRUE(game.find("MailCanvas"));
  EXPECT_FALSE(game.find("DrawHumanCanvas"));
}

TEST(OnTheWay, ABuildingStaysWhereItIsWhenTheMapIsDraggedBeforeItsMoveBegins) {
  SectWithHud game({.buildings = {"灵树"}});
  Object& tree = game.Find("灵树")->object();
  const Vec2 at = game.Aim(*game.Find("灵树"));
  // Both are copies taken after Aim has moved the camera, so the later differences measure the
  // drag alone.
  const Vec3 place = tree.position(), view = Camera::main()->object().position();
  game.press(at);
  ASSERT_TRUE(game.until([] { return MapInteraction::Is(InterationType::Building); }));
  // Move, frame and release follow directly on the press being recognised, which puts the whole
  // drag before the start of the move. The map must take it, while editing still begins
  // afterwards.
  game.move(at + Vec2{300, 250});
  game.frame();
  game.release();
  game.run(1);
  ASSERT_TRUE(BuildEditCanvas::IsEditing());
  EXPECT_GT((Camera::main()->object().position() - view).length(), 0.5f);
  EXPECT_LT((tree.position() - place).length(), 1);  // it comes up to the finger
}

TEST(OnTheWay, AnotherBuildingTappedBeforeAMoveBeginsIsNotTheOneTakenBack) {
  SectWithHud game({.level = 4, .buildings = {"灵树", "伙房"}});
  game.press(game.Aim(*game.Find("灵树")));
  ASSERT_TRUE(game.until([] { return MapInteraction::Is(InterationType::Building); }));
  game.release();
  // The point is worked out by hand because Aim would shift the camera, and this tap must come
  // with the view as it is.
  game.tap(Camera::main()->worldToScreen(game.Find("伙房")->getBelow<Collider>()->bounds().center()));
  game.run(1);
  // The edit bar must act on the building that was held, not on the one tapped last, so 灵树 goes
  // and 伙房 stays.
  game.Tap("收回");
  game.Restart();
  EXPECT_FALSE(game.Find("灵树"));
  EXPECT_TRUE(game.Find("伙房"));
}

TEST(OnTheWay, AWindowStaysShutWhenItsBuildingEndedWhileItLoaded) {
  SectWithHud game({.level = 4, .buildings = {"灵树"}});
  game.Find("灵树")->EnterInteraction();
  Player::singleton()->RemoveBuild(game.Find("灵树"));
  // The noted pointer still leads to the object after RemoveBuild. Taking front() relies on the
  // entry being reported before EnterInteraction returns.
  game.entered.front()->object().destroy();
  game.run(0.6);
  EXPECT_FALSE(game.find("FactoryDetailsCanvas"));
}

TEST(OnTheWay, TheSectTakesNoTapsAndOpensNoBuildingUntilItHasLoaded) {
  SectWithHud game({.level = 4, .buildings = {"交易阁"}, .disciples = 8});
  // Asks for the topmost hit in the middle of the screen. The test for an empty list must come
  // first, since front() needs an element.
  const auto shielded = [&] {
    const auto hits = EventSystem::hits({540, 960});
    return !hits.empty() && hits.front() == game.find("加载中/挡住");
  };
  // Starting from another scene makes the journey to the building load the sect anew.
  game.Visit("World_S1");
  GoToTipComponent::GotoBuilding("交易阁");
  ASSERT_TRUE(game.until([] { return bool(Player::singleton()); }));
  // Frames so slow that the camera arrives before the last disciple.
  game.frame();
  // Makes sure that the loop below runs at least once. Had loading already ended, its checks would
  // be skipped unnoticed.
  ASSERT_FALSE(Player::singleton()->isPlayerStartEnd());
  for (; !Player::singleton()->isPlayerStartEnd(); game.frame(0.3)) {
    ASSERT_TRUE(shielded());
    ASSERT_TRUE(game.entered.empty());
    ASSERT_FALSE(PlayerIsFree()) << "a reward would open behind the clouds";
  }
  game.run(1);
  EXPECT_FALSE(shielded());
  // The wish to enter, made before the sect existed, must outlast the loading and be met
  // afterwards.
  EXPECT_TRUE(TradingPostCanvas::singleton()->isOpen);
}

TEST(OnTheWay, TheTradingPostOpensInTheVeryFrameInWhichTheSectHasLoaded) {
  SectWithHud game({.level = 4, .buildings = {"交易阁"}});
  // The building is looked up at each call, so no pointer to it is kept across the loading of the
  // sect.
  const auto enter = [&game] { game.Find("交易阁")->EnterInteraction(); };
  // This first visit brings the window up once, so that the one at the end of loading need not
  // wait for it.
  enter();
  game.Await<TradingPostCanvas>();
  game.CloseWindows();
  Player::mOnLoadEnd.add(&game, enter);
  game.EnterMain();
  EXPECT_TRUE(game.Opens<TradingPostCanvas>());
}

TEST(OnTheWay, AnOnlineAnswerIsNotHeardInTheNextScene) {
  SectWithHud game;
  OnlineList list;
  const Owner round = list.Restart();
  game.frame();
  // The round outlives an ordinary frame, so its end below comes from the change of scene. The
  // list itself is a local that is still there.
  EXPECT_TRUE(round.lives());
  game.Visit("World_S1");
  EXPECT_FALSE(round.lives());
}
