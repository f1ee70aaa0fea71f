/*
 * Plays a simulated sect through scripted taps, drags, keys and frames, and checks how the main
 * HUD and the map under it respond. A test usually builds a fresh SectWithHud, acts on it, lets
 * simulated time pass with run or frame, and then reads singletons, scene objects or the fixture's
 * records. Two of those records carry much of the proof: entered lists the buildings that were
 * opened, and told lists the messages the player got. Most map cases turn on timing, because a tap
 * first brings the view closer and the building opens only afterwards, so whatever happens in
 * between must cancel or replace that opening.
 */
#include "buildings/build_es_manager.h"
#include "buildings/factory.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "modes/campaign/world_system.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "sect_with_hud.h"
#include "story/dialog/script.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_ui.h"
#include "ui/disciples/role_bubble_mgr.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/drum_canvas.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/jumping_word_canvas.h"
#include "ui/hud/mission_strip.h"
#include "ui/hud/open_anim_canvas.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/award_items_canvas.h"
#include "world/map/player_interaction_manager.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/units/move_agent.h"
#include "world/work/worker.h"

namespace {

TEST(Hud, ButtonsFollowTheSavedTutorialStep) {
  SectWithHud game;
  // Each digit is the active state of one button, in the order of the inner loop. At step 14 the
  // string "11000" means that the first two buttons are active and the other three are not.
  const std::pair<int, const char*> steps[] = {
      {10, "00000"}, {11, "10000"}, {14, "11000"}, {31, "11100"}, {32, "11111"}};
  for (const auto& [step, expected] : steps) {
    // The step has to be stored before the restart, since the HUD under test is the one that comes
    // up from the saved progress. For the same reason hud() is asked for again in each round.
    GameProcessData::SetProcessComplete(static_cast<GameProcessFlag>(step));
    game.restart("Main");
    game.frame();
    const MainCanvas& hud = game.hud();
    std::string shown;
    for (Object* button : {hud.建造按钮, hud.招募按钮, hud.震天鼓按钮, hud.邮件, hud.世界按钮父类})
      shown += toText(int{button->active()});
    EXPECT_EQ(shown, expected) << step;
    EXPECT_FALSE(hud.弟子活动按钮->active());
  }
}

TEST(Hud, IsSeenThoughALessonStopsTimeAsSoonAsTheSectHasLoaded) {
  SectWithHud game;
  game.Restart();
  // At scale zero whatever counts scaled time stands still, so the cloud curtain can reach alpha 0
  // only if its fade does not depend on that scale.
  Time::setScale(0);
  game.run(1);
  EXPECT_EQ(game.at("云开/幕/云").get<AlphaGroup>()->alpha, 0);
}

TEST(Hud, SurvivesATripAndItsCountersStayRight) {
  SectWithHud game({.buildings = {"灵树"}, .items = {{"灵石", 1234567}}});
  const Ref<MainCanvas> first = MainCanvas::singleton();
  const auto strip = MainCanvasMissionUIPanel::singleton();
  // A name that looks like markup. The label has to carry the escaped form, or the tag would be
  // read as formatting and vanish from the name.
  KingdomManager::singleton()->kingdomMgrData.monsterData->BodyName = "<b>云";

  game.Visit("World_S3");
  EXPECT_TRUE(game.Shows(first->返回宗门));
  EXPECT_FALSE(game.Shows(first->建造按钮));
  game.run(2);
  game.Look("world");
  PlayerItemData::SubCount("灵石", 7);
  game.tap("回宗门");
  game.run(0.1);
  game.AwaitLoad();
  game.run(2);

  // Equality with the references taken before the trip shows that the same objects came back, and
  // the count of one rules out a second HUD loaded with the scene.
  EXPECT_EQ(MainCanvas::singleton(), first);
  EXPECT_EQ(MainCanvasMissionUIPanel::singleton(), strip);
  EXPECT_EQ(allInScene<MainCanvas>(true).size(), 1u);
  // Held is read after the trip, so the 7 stones spent while the sect was away must have reached
  // the label, although the HUD was in another scene at the time.
  EXPECT_EQ(first->灵石数量->text, toText(Held("灵石")));
  EXPECT_EQ(first->playerName->text, escapeText("<b>云"));
  KingdomManager::singleton()->kingdomMgrData.声望.AddLevel(1);
  EXPECT_EQ(first->宗门声望等级->text, "2");

  game.tap(game.Aim(*game.Find("灵树")));
  game.run(0.5);
  EXPECT_EQ(game.entered, std::vector{game.Find("灵树")});
}

TEST(Hud, ItsFootHidesWhollyBehindWhoeverSpeaks) {
  SectWithHud game({.level = 3});
  Script s(&game);
  s.Bird(Left, "咕").Popup();
  s.Play();
  game.run(1);
  game.Look("speaks");
  // Corner 0 holds the smallest x and y and corner 2 the largest, which is how the comparisons
  // below use them. They are strict: a part that ends flush with the dialog box fails.
  const auto box = DialogCanvas::singleton()->group->object().rect()->corners();
  const auto row = game.hud().建造按钮->parent()->parent()->allBelow<Image>();
  // Without this an empty or renamed row would let the loop pass without checking a single image.
  ASSERT_GT(row.size(), 5u);
  for (const Image* part : row) {
    const auto corners = part->object().rect()->corners();
    EXPECT_TRUE(corners[0].x > box[0].x && corners[0].y > box[0].y && corners[2].x < box[2].x &&
                corners[2].y < box[2].y)
        << part->object().path();
  }
  // The carousel is judged by its alpha and not by position, since it need not lie behind the box.
  EXPECT_EQ(game.hud().活动轮播图->get<AlphaGroup>()->alpha, 0);
}

TEST(Hud, StaminaShowsItsCapAndItsTimer) {
  SectWithHud game;
  WorldSystem& campaign = *WorldSystem::singleton();
  // Two of the four purchases go through and two are refused. The refusals are checked further
  // down, where told must hold the same message twice.
  for (int i = 0; i < 4; ++i) campaign.esData.BuyXingDongLi();
  const Object& counter = *game.hud().行动力数量->object().parent();
  // The tap on the sky comes first so that the pointer leaves the counter and the note has to
  // close; only then does the tap on the counter prove that it opens. The result joins both
  // labels, as in "3/60 01:05".
  const auto hover = [&](int held) {
    Hold("行动力", held);
    game.tap(Vec2{540, 1650});  // the sky: no window opens
    game.run(0.1);
    EXPECT_FALSE(counter.find("恢复时间")->active());
    game.tap(game.place(counter));
    game.run(0.1);
    return game.hud().行动力数量->text + " " + game.at("恢复时间/Text").get<Text>()->text;
  };
  EXPECT_EQ(hover(65), "65/60 行动力已满");
  // The clock is set by hand so that the time left is a known number, 65 seconds, shown as 01:05.
  // In the case before, 65 held against a cap of 60 shows the text for a full store instead of a
  // countdown.
  campaign.当前时间 = 114.2f;
  EXPECT_EQ(hover(3), "3/60 01:05");
  EXPECT_FALSE(PlayerInteractionManager::OverWidget(game.place(game.at("恢复时间")))) << "taps go through the note";
  // With round brackets Words gets a count and a value, so this is two equal entries and not a
  // list of two different things.
  EXPECT_EQ(game.told, Words(2, "今日购买次数已经到达上限"));

  AwardItemsCanvas::ShowGranted("奖励", ItemList("灵石", 1));
  game.run(0.5);
  EXPECT_FALSE(counter.find("恢复时间")->active()) << "the pointer rests there, but a popup lies between";
  game.TakeReward();

  for (auto [button, close] :
       {std::pair{"邮件", "MailCanvas/root/框/关闭"}, {"招募", "DrawHumanCanvas/root/框/关闭"}}) {
    game.Tap(button, 1);
    game.Tap(close, 1);
    // Checks the premise: the cross just tapped lies over the counter. If a layout change moved
    // either of them, the expectation below would hold without proving anything.
    ASSERT_TRUE(counter.rect()->contains(Input::position()));
    EXPECT_FALSE(counter.find("恢复时间")->active()) << "the finger that closed it still rests there";
  }
}

TEST(Hud, ReputationLevelsArePaidOneByOneOnTheBareMap) {
  SectWithHud game;
  game.tap("MainCanvas/root/货币/灵石");
  ASSERT_TRUE(game.until([&] { return game.find("ShowWhereToGetItCanvas"); }));
  // The level goes from 1 to 3, so rewards for levels 2 and 3 fall due at once. The window opened
  // above is still there, and that is why nothing may be paid yet.
  KingdomManager::singleton()->kingdomMgrData.声望.AddLevel(2);
  game.run(2);
  EXPECT_EQ(Held("随机材料包裹"), 0);

  // Closing the windows bares the map and lets one reward through: first the window from above is
  // closed, then the reward for level 2. The number of parcels is level - 1, so 1 after level 2
  // and 2 after level 3.
  for (int level : {2, 3}) {
    game.CloseWindows();
    game.run(3);
    EXPECT_EQ(AwardItemsCanvas::singleton()->titleText->text, format("{0}级声望奖励", level));
    EXPECT_EQ(Held("随机材料包裹"), level - 1);
  }
  game.Look("reputation");
  // A restart with both levels paid must leave the count at 2, which shows that the payments are
  // remembered in the save and not only in the running HUD.
  game.Restart();
  game.run(2);
  EXPECT_EQ(Held("随机材料包裹"), 2);
}

TEST(Hud, TheTradingPostHasItsButtonWhileItStands) {
  SectWithHud game({.level = 3});
  // The same tap is refused for two reasons in turn: first the sect has not come far enough, then,
  // once the buildings of level 2 are added, the commission board is still missing. The order of
  // the two messages matters.
  game.tap("外务");
  BuildESManager::singleton()->AddBuildingsOfLevel(2);
  game.tap("外务");
  EXPECT_EQ(game.told, (Words{"继续游玩后开放", "需要先建造委托板"}));

  Building* post = game.Build("交易阁");
  game.Build("委托板");
  game.tap("外务");
  game.run(0.3);
  EXPECT_TRUE(game.Shows(game.hud().交易阁按钮));
  EXPECT_TRUE(game.Shows(game.hud().藏宝阁按钮));
  game.Look("menu");
  game.tap(Vec2{540, 700});
  game.run(0.3);
  EXPECT_FALSE(game.Shows(game.hud().活动小菜单));

  // Only the trading post goes while the board stays, so the menu must still open but without the
  // post's button.
  Player::singleton()->RemoveBuild(post);
  game.tap("外务");
  EXPECT_TRUE(game.Shows(game.hud().委托板按钮));
  EXPECT_FALSE(game.Shows(game.hud().交易阁按钮));
}

TEST(Hud, TheBagStaysOpenWhileItsHouseIsBeingUpgraded) {
  SectWithHud game;
  Player::singleton()->LevelUpBuild(game.Find("藏宝阁"));
  // The restart makes the HUD work out its buttons from the saved buildings, where the house is
  // now listed as being upgraded.
  game.Restart();
  EXPECT_TRUE(game.Shows(game.hud().藏宝阁按钮));
}

// ---- the finger on the map ------------------------------------------------------------------------------------------

TEST(MapInput, OnlyAShortStillPressIsATap) {
  SectWithHud game({.buildings = {"灵树"}});
  KingdomManager::singleton()->kingdomBody->object().setActive(false);  // he may stroll under the finger
  // One press of the finger: how long it lasts, how many pixels it slides to the right, and how
  // many buildings it should open.
  struct Press {
    double seconds;
    float moved;
    size_t opens;
  };
  // The rows enclose the limits without fixing them: a still press counts at 0.45 seconds but not
  // at 0.6, and a slide counts at 30 pixels but not at 60.
  for (const auto [seconds, moved, opens] : {Press{0.15, 30, 1}, {0.45, 20, 1}, {0.6, 0, 0}, {0.1, 60, 0}}) {
    const Vec2 at = game.Aim(*game.Find("灵树"));
    const float size = CameraManager::singleton()->orthographicSize();
    game.drag(at, at + Vec2{moved, 0}, seconds);
    game.run(0.6);
    // The exchange empties the list as it reads it, so each press is counted alone.
    EXPECT_EQ(std::exchange(game.entered, {}).size(), opens) << seconds;
    EXPECT_EQ(MapInteraction::Is(InterationType::Buildinginteraction), opens == 1);
    game.CloseWindows();
    // Whatever the press did to the zoom or to the building's height must be undone by now,
    // whether it opened a window or not. A leftover would also spoil the aim of the next round.
    EXPECT_FLOAT_EQ(CameraManager::singleton()->orthographicSize(), size);
    EXPECT_FLOAT_EQ(game.Find("灵树")->object().localScale().y, 1);
  }
}

TEST(MapInput, ATapCountsInSlowFrames) {
  SectWithHud game({.buildings = {"灵树"}});
  KingdomManager::singleton()->kingdomBody->object().setActive(false);
  game.press(game.Aim(*game.Find("灵树")));
  // Two frames of 0.11 seconds. The press lasts about 0.22 seconds and has to count as a tap even
  // though hardly any frames saw it.
  game.run(0.22, 0.11);
  game.release();
  game.run(0.66, 0.11);
  EXPECT_EQ(game.entered.size(), 1u);
}

TEST(MapInput, ADragDuringTheApproachOpensNothing) {
  SectWithHud game({.buildings = {"灵树"}});
  // The drag starts while the tap's approach is still running, once as a quick flick and once
  // slowly. Both must cancel the opening and leave the interaction state at None, or later taps
  // would find the map busy.
  for (double seconds : {0.1, 0.8}) {
    const Vec2 at = game.Aim(*game.Find("灵树"));
    game.tap(at);
    game.drag(at, at + Vec2{300, 0}, seconds);
    game.run(1);
    EXPECT_TRUE(game.entered.empty());
    EXPECT_TRUE(MapInteraction::Is(InterationType::None));
  }
}

TEST(MapInput, WhoDragsTheMapTakesTheViewBack) {
  SectWithHud game({.buildings = {"灵树"}, .disciples = 1});
  struct Case {
    const Component* tapped;
    double later;
  };
  const float size = CameraManager::singleton()->orthographicSize();
  // The third case waits a full second, so there the drag comes after the approach and not during
  // it.
  for (const auto [tapped, later] : {Case{game.Find("灵树"), 0.1}, {game.Disciple(0), 0.1}, {game.Disciple(0), 1}}) {
    game.tap(game.Aim(*tapped));
    game.run(later);
    // Taken after the wait, since the tap itself has moved the view by then. Dragging 400 pixels
    // to the right must push the view to the left of this point by more than one unit.
    const Vec3 view = CameraManager::singleton()->cameraFollowPoint->position();
    game.drag({300, 900}, {700, 900});
    game.run(1);
    EXPECT_LT(CameraManager::singleton()->cameraFollowPoint->position().x, view.x - 1) << later;
    EXPECT_FLOAT_EQ(CameraManager::singleton()->orthographicSize(), size);
    EXPECT_TRUE(RoleBubbleMgr::singleton()->isColse());
  }
}

TEST(MapInput, ATappedDiscipleLetsTheViewGoWhereItIsCalled) {
  SectWithHud game({.buildings = {"灵树"}, .disciples = 1});
  // Kept outside the table because the second call captures it by reference, so it has to live as
  // long as the loop that runs the calls.
  const Callback<void(BuildEditCanvas&)> place{
      unowned, [](BuildEditCanvas& bar) { bar.EnterBuildMode({BuildingESData::Finished("灵树", {}, false)}); }};
  const std::function<void()> calls[] = {[] { GoToTipComponent::GotoBuilding("灵树"); },
                                         [&] { BuildEditCanvas::Edit(place); }};
  for (const auto& call : calls) {
    game.tap(game.Aim(*game.Disciple(0)));
    // The bubble must be open first, or its being closed after the call would prove nothing.
    ASSERT_TRUE(game.until([] { return !RoleBubbleMgr::singleton()->isColse(); }, 1));
    call();
    game.run(1);
    EXPECT_TRUE(RoleBubbleMgr::singleton()->isColse());
    const CameraManager& view = *CameraManager::singleton();
    // Tapping a disciple zooms in. A call to go elsewhere has to give back the default zoom as
    // well as close the bubble.
    EXPECT_FLOAT_EQ(view.orthographicSize(), view.defaultOrthographicSize());
    game.CloseWindows();
  }
}

TEST(MapInput, ADoubleTapOnADiscipleOpensNoHouse) {
  SectWithHud game({.buildings = {"灵树"}, .disciples = 1});
  game.Disciple(0)->object().setPosition(game.Find("灵树")->object().position() + Vec3{2, 0});
  game.tap(game.Aim(*game.Disciple(0)));
  game.tap(game.Aim(*game.Find("灵树")));  // it has come under the finger
  game.run(1);
  EXPECT_TRUE(game.entered.empty());
  EXPECT_FALSE(RoleBubbleMgr::singleton()->isColse());
}

TEST(MapInput, OfTwoDisciplesOnOneSpotATapReachesWhomItShows) {
  SectWithHud game({.disciples = 2});
  for (int i : {0, 1}) {
    // Taken off work, sent to rest and stopped, so that neither walks away from the spot before
    // the tap is cast.
    game.WorkerOf(i)->ExitWork();
    game.WorkerOf(i)->workerAI->relax = true;
    game.Disciple(i)->moveAgent()->StopMove();
    game.Disciple(i)->object().setPosition({3.8f, 17.12f + 0.03f * static_cast<float>(i)});
  }
  game.frame();
  Body* shown = game.Disciple(1);  // both are on one level, and he came later
  // Equal sorting orders are the premise here. If they differed, the order alone would decide who
  // is on top, and the tie that the raycast has to settle would not arise.
  ASSERT_EQ(shown->sortingGroup()->order, game.Disciple(0)->sortingGroup()->order);
  EXPECT_EQ(MainCanvas::RaycastBody(PlayerInteractionManager::RaycastMousePosition(game.Aim(*shown))), shown);
}

TEST(MapInput, ABuildingAnswersRightAfterADisciple) {
  SectWithHud game({.buildings = {"灵树"}, .disciples = 1});
  game.tap(game.Aim(*game.Disciple(0)));
  // The state left by tapping a disciple is not None, yet the tap on the building further down
  // must be accepted in it, and from the closer zoom of 5.
  EXPECT_TRUE(MapInteraction::Is(InterationType::OnlyMouseDownHasBody));
  game.run(0.5);
  EXPECT_FLOAT_EQ(CameraManager::singleton()->orthographicSize(), 5);
  game.tap(game.Aim(*game.Find("灵树")));
  game.run(0.5);
  EXPECT_EQ(game.entered.size(), 1u);
}

TEST(MapInput, ABuildingAnswersForWhomeverItHides) {
  SectWithHud game({.buildings = {"藏经阁"}, .disciples = 1});
  const Building& house = *game.Find("藏经阁");
  // A negative offset puts him lower on the map, in front of the house; 0.5 puts him behind it.
  // The tap is aimed at him both times, but in the second case the house must open and no bubble
  // may show.
  for (const float behind : {-3.0f, 0.5f}) {  // in the open he is meant
    game.Disciple(0)->object().setPosition(house.object().position() + Vec3{0, behind});
    game.tap(game.Aim(*game.Disciple(0)));
    game.run(0.5);
    EXPECT_EQ(game.entered.size(), behind > 0 ? 1u : 0u);
    EXPECT_EQ(RoleBubbleMgr::singleton()->isColse(), behind > 0);
    // Nothing here closes the first case's bubble, and the second case expects it closed, so time
    // has to pass before the next round.
    game.run(6);
  }
}

TEST(MapInput, ABuildingAnswersAlsoAfterTheViewWasCalledAwayFromIt) {
  SectWithHud game({.buildings = {"灵树"}});
  game.tap(game.Aim(*game.Find("灵树")));
  // Sends the view elsewhere before the approach is finished. The opening must be dropped
  // completely: if the interrupted interaction stayed pending, PlayerIsFree would be false and the
  // second tap would be ignored.
  CameraManager::singleton()->CameraLookAt({}, {}, 0.2f, 5);
  game.run(1);
  EXPECT_TRUE(game.entered.empty());
  EXPECT_TRUE(PlayerIsFree());
  game.tap(game.Aim(*game.Find("灵树")));
  game.run(0.5);
  EXPECT_EQ(game.entered.size(), 1u);
}

TEST(MapInput, AWindowThatOpensDuringTheApproachStaysUncovered) {
  SectWithHud game({.buildings = {"灵树"}});
  for (const auto& [opens, after] : {std::pair("世界", 0.0), {"邮件", 0.3}}) {  // loads as the view arrives
    game.tap(game.Aim(*game.Find("灵树")));
    game.run(after);
    game.Tap(opens, 1);
    // The building must give way to the window, and its interaction must be cleared too, so that
    // the next round starts from an idle map.
    EXPECT_TRUE(game.entered.empty()) << opens;
    EXPECT_TRUE(MapInteraction::Is(InterationType::None)) << opens;
    game.CloseWindows();
  }
}

TEST(MapInput, ADoubleTapOnTheWayBackOpensNoBuilding) {
  SectWithHud game({.buildings = {"灵树"}});
  // The point is fixed before any window opens, and the taps below all use it.
  const Vec2 at = game.Aim(*game.Find("灵树"));
  game.Tap(*game.hud().招募按钮);
  CanvasManager::singleton()->BackToHud();
  game.run(0.1);
  game.tap(at);
  game.run(1);
  EXPECT_TRUE(game.entered.empty());
  Controls::CloseEventSystem();  // the guide presses the button that the finger has just asked for
  game.tap(at);
  Controls::OpenEventSystem();
  game.run(1);
  EXPECT_TRUE(game.entered.empty());
  // The same point once more after a quiet second. It shows that the two refusals above came from
  // a short guard and did not leave the map deaf.
  game.tap(at);
  game.run(1);
  EXPECT_EQ(game.entered.size(), 1u);
}

TEST(MapInput, ASlowDoubleTapOnAWindowsCrossOpensNothingBelow) {
  SectWithHud game({.buildings = {"灵树"}});
  game.Find("灵树")->EnterInteraction();
  game.run(0.6);
  const Vec2 cross = game.place(game.at("FactoryDetailsCanvas/root/框/关闭"));
  for (const bool opens : {false, false, true}) {  // the window, nothing, and what lies there
    game.tap(cross);
    game.run(0.3);
    // OnlyMainCanvasShow is true when no window is open, so it must be the opposite of opens. The
    // second tap, 0.3 seconds after the first, is the one that has to fall flat.
    EXPECT_NE(CanvasManager::singleton()->OnlyMainCanvasShow(), opens);
  }
}

TEST(MapInput, AQuickHandClosesAWindowOnItsWayToAButtonBesideIt) {
  SectWithHud game({.buildings = {"灵树"}});
  // Measured while the button is still uncovered, because the finger aims at this spot through the
  // open window. The first tap there closes the window, and the second, 0.3 seconds later, must
  // already reach the button.
  const Vec2 draws = game.place(game.at("招募/按钮/text"));
  game.Find("灵树")->EnterInteraction();
  game.run(0.6);
  game.tap(draws);
  game.run(0.3);
  game.tap(draws);
  game.run(1);
  EXPECT_TRUE(game.find("DrawHumanCanvas"));
}

TEST(MapInput, ASlowDragOfTheMapPicksNoHouseUp) {
  SectWithHud game({.buildings = {"灵树"}});
  const Vec2 at = game.Aim(*game.Find("灵树"));
  const Vec3 view = Camera::main()->object().position();
  game.press(at);
  // Seventy-five steps of 2 pixels, one a frame, up to 148 pixels. No single step looks like a
  // drag, so the distance has to be judged from where the finger came down.
  for (float way = 0; way < 150; way += 2) {
    game.move(at + Vec2{0, way});
    game.frame();
  }
  // Now the finger rests long enough for a hold. Because it has dragged before, the ring must not
  // appear and the house must not be picked up.
  game.run(1.5);
  EXPECT_FALSE(BuildEditCanvas::IsEditing());
  EXPECT_FALSE(game.hud().mouseHoldingTimerTrans->active());
  EXPECT_GT((Camera::main()->object().position() - view).length(), 0.5f);
}

TEST(MapInput, ADragOfTheMapLeavesTheDiscipleAloneOnWhomItBegan) {
  SectWithHud game({.disciples = 1});
  const float size = CameraManager::singleton()->orthographicSize();
  for (double seconds : {0.1, 1.0}) {
    const Vec2 at = game.Aim(*game.Disciple(0));
    // The world point under the finger at the start. After the drag it must show about 300 pixels
    // higher, which means that the map followed the finger and the view did not go to the
    // disciple.
    const Vec3 below = Camera::main()->screenToWorld(at);
    game.drag(at, at + Vec2{0, 300}, seconds);
    EXPECT_NEAR(Camera::main()->worldToScreen(below).y, at.y + 300, 20);
    game.run(1);
    EXPECT_FLOAT_EQ(CameraManager::singleton()->orthographicSize(), size);
    EXPECT_TRUE(RoleBubbleMgr::singleton()->isColse());
  }
}

TEST(MapInput, AHoldFillsTheRingAboveTheFinger) {
  SectWithHud game({.buildings = {"灵树"}});
  const Object& ring = *game.hud().mouseHoldingTimerTrans;
  const Vec2 at = game.Aim(*game.Find("灵树"));
  game.press(at);
  // The finger stays down throughout, so the checks fall at about 0.2, 0.7 and 1.1 seconds: before
  // the ring shows, while it fills, and after the hold has run out.
  game.run(0.2);
  EXPECT_FALSE(ring.active());
  game.run(0.5);
  EXPECT_TRUE(ring.active());
  EXPECT_NEAR(game.place(ring).y, at.y + 50, 1);
  game.Look("hold");
  game.run(0.4);
  EXPECT_FALSE(ring.active());
}

TEST(MapInput, TheRingDoesNotStayBehindAPinch) {
  SectWithHud game({.buildings = {"灵树"}});
  game.press(game.Aim(*game.Find("灵树")));
  game.run(0.5);
  EXPECT_TRUE(game.hud().mouseHoldingTimerTrans->active());
  // A second finger turns the hold into a pinch while the ring is already showing. From here
  // nothing will complete the hold, so the ring has to be taken down for this reason alone.
  game.press({200, 500}, 1);
  game.frame();
  game.release(0), game.release(1);
  game.run(0.3);
  EXPECT_FALSE(game.hud().mouseHoldingTimerTrans->active());
}

TEST(MapInput, TheFingerThatRestsInAPinchTapsNothing) {
  SectWithHud game({.buildings = {"灵树"}, .disciples = 1});
  for (const Component* below : std::initializer_list<Component*>{game.Find("灵树"), game.Disciple(0)}) {
    game.press(game.Aim(*below));
    game.frame();
    game.press({200, 500}, 1);
    game.frame();
    game.release(1);
    // The first finger has hardly moved and is lifted soon, so by itself it would pass for a tap.
    // Having been part of a pinch must rule it out.
    game.run(0.15);
    game.release(0);
    game.run(1);
    EXPECT_TRUE(game.entered.empty());
    EXPECT_TRUE(RoleBubbleMgr::singleton()->isColse());
  }
}

TEST(MapInput, AFingerThatTheSystemTakesAwayTapsNothing) {
  SectWithHud game({.buildings = {"灵树"}, .disciples = 1});
  for (const Component* below : std::initializer_list<Component*>{game.Find("灵树"), game.Disciple(0)}) {
    game.press(game.Aim(*below));
    game.frame();
    // The press ends with a cancel and no release follows, so the tap must not be made up later
    // from the missing finger.
    Input::feed({.kind = InputEvent::Kind::Cancel});
    game.run(1);
    EXPECT_TRUE(game.entered.empty());
    EXPECT_TRUE(RoleBubbleMgr::singleton()->isColse());
  }
}

TEST(MapInput, TheTutorialKeepsTapsForItsBuildingAndForSmallDebris) {
  SectWithHud game({.level = 3, .buildings = {"灵树", "伙房"}, .halls = false});
  Words refused;
  // The callback receives the buildings that are turned away. Of the three tapped below only the
  // kitchen should arrive here; the named tree and the small stones open as usual, hence two
  // entries.
  game.hud().SetOnlyCanInteractionBuilding("灵树", {&game, [&](Building* it) { refused.push_back(it->buildName()); }});
  for (Building* building : {game.Find("伙房"), game.Find("灵树"), game.Build("清除小石头")}) {
    building->object().setPosition(building->object().position() + Vec3{0, -5});  // clear of the others
    game.tap(game.Aim(*building));
    game.run(0.6);
    game.CloseWindows();
    // Hidden once it is done, so that it cannot cover the building tapped after it.
    building->object().setActive(false);
  }
  EXPECT_EQ(refused, Words{"伙房"});
  EXPECT_EQ(game.entered.size(), 2u);
}

// ---- drum, words and story cards ------------------------------------------------------------------------------------

TEST(Drum, OneBeatASecondHurriesWhoIsAtWork) {
  SectWithHud game({.buildings = {"灵树", "伙房"}, .disciples = 1, .traits = false});
  auto* tree = game.Find<Factory>("灵树");
  // Three jobs, so that the queue does not run dry while the work is being measured.
  for (int i = 0; i < 3; ++i) tree->AddJob(*tree->GetOutputSO("捡落枝"));
  // Sums over the queue, so progress still counts if the worker passes from one job to the next.
  const auto worked = [&] {
    float sum = 0;
    for (const auto& job : tree->esdata->jobs) sum += job->doWorkTimer();
    return sum;
  };
  ASSERT_TRUE(game.until([&] { return worked() > 0; }, 60));
  const float before = worked();

  game.tap("震天鼓");
  game.run(0.4);
  EXPECT_FALSE(game.Shows(game.hud().建造按钮));
  game.tap("鼓面");
  game.run(0.4);
  ASSERT_EQ(allInScene<JumpingText>().size(), 1u);
  EXPECT_NEAR(allInScene<JumpingText>()[0]->object().position().x, tree->TopPosition().x, 0.2);
  game.Look("drum");
  // This beat comes about 0.4 seconds after the tap on the skin and is not counted. The next comes
  // 0.7 seconds later, some 1.1 seconds after the first, and is. Hence a count of 2 from three
  // strokes.
  game.key("Space");
  game.run(0.7);
  game.key("Space");
  game.frame();
  EXPECT_EQ(BodyManagerES::singleton()->drumClickData.count(), 2);

  game.tap("DrumCanvas/root/关闭");
  game.run(1.4);
  // The runs since the first reading add up to 2.9 seconds, about 3 of ordinary work, and each of
  // the two beats adds one more. The wide tolerance takes up the extra frames used by the taps.
  EXPECT_NEAR(worked() - before, 3 + 2, 1);
  EXPECT_TRUE(game.Shows(game.hud().建造按钮));
  EXPECT_EQ(allInScene<JumpingText>(true).size(), 1u);  // used twice
  EXPECT_TRUE(allInScene<JumpingText>().empty());

  game.tap("震天鼓");
  // The window turns to landscape while the drum is opening. The cross must still lie within the
  // new height, or the player could not leave.
  Window::resize({1920, 1080});
  game.run(0.4);
  EXPECT_LT(game.place(game.at("DrumCanvas/root/关闭")).y, 1080);
  game.CloseWindows();
  EXPECT_TRUE(game.Shows(game.hud().建造按钮));
}

TEST(Drum, SoundsAtEachTapOfASteadyHand) {
  SectWithHud game;
  game.Tap("震天鼓");
  const Vec2 skin = game.place(game.at("鼓面"));
  for (int i = 0; i < 4; ++i) {
    game.press(skin);
    // A press of 0.2 seconds and a pause of 0.9 put 1.1 seconds between strokes, just over the
    // one-second limit, so all four count.
    game.run(0.2);
    game.release();
    game.run(0.9);
  }
  EXPECT_EQ(BodyManagerES::singleton()->drumClickData.count(), 4);
}

TEST(StoryCard, WaitsForItsPromptAndGoesOnAfterTheFade) {
  SectWithHud game;
  const Vec2 middle{540, 960};
  int wentOn = 0;
  const Callback<void()> last{&game, [&] { ++wentOn; }};
  // Presents the second card from within the callback of the first, so the canvas must be ready
  // for reuse by the time it calls back.
  const Callback<void()> next{&game,
                              [&] { OpenAnimCanvas::Present(CanvasType::FullPanel, "后来……", last, 1.0f, "继续"); }};
  OpenAnimCanvas::Present(CanvasType::FullPanel, "在仙界通往凡尘的路上，有一个曾经辉煌的宗门。", next);
  game.run(2.5);
  EXPECT_FALSE(game.hud().object().active());
  game.tap(middle);
  game.run(2);
  game.Look("story");
  // A double tap on the first card may lead only as far as the second. If it carried on through
  // both, last would already have run when wentOn is checked below.
  game.tap(middle);
  game.tap(middle);
  game.run(5);
  EXPECT_EQ(OpenAnimCanvas::singleton()->startText->text, "继续");
  game.tap(middle);
  game.run(1.2);
  // The HUD comes back while the card is still fading, but the callback waits until the fade is
  // over; a second later it must have run exactly once.
  EXPECT_EQ(wentOn, 0);
  EXPECT_TRUE(game.hud().object().active());
  game.run(1);
  EXPECT_EQ(wentOn, 1);
  EXPECT_FALSE(game.find("OpenAnimCanvas"));
}

}  // namespace
