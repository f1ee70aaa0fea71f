/*
 * Plays the building shop, the edit bar, decorations and floors as a player would, with taps,
 * drags, strokes and pinches. Each test sets up its own game with Builder and then compares the
 * managers, the map tiles or the messages in game.told with what the gestures should have caused.
 * The helpers before the tests lead to a card in the shop, read the floor at a point and look for
 * a place where a building fits. Frames and short runs between the steps give windows, camera and
 * ghosts time to follow, so their order matters.
 */
#include "../builder.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/factory.h"
#include "data/tables/prefab_manager.h"
#include "engine/draw/renderer.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "ui/buildings/collect_hint_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/buildings/placing/decoration_shop.h"
#include "world/map/main_map.h"

namespace {

// One row shows two goods. When the first name isn't the wanted one the second card is tapped
// unchecked, since the row itself was found by that name.
void TapGoods(Builder& game, std::string_view name) {
  auto& card = game.RowOf<BuildingCanvasSmallUnitBuild>(name);
  game.Tap(*(card.buildName[0]->text == name ? card.first : card.second)->find("底"));
}

// Starts from the button on the HUD, so an open edit bar or window has to be closed before the
// call. Themes share a row in pairs as goods do.
void OpenGoods(Builder& game, std::string_view theme, std::string_view name) {
  game.Tap(*game.hud().建造按钮);
  game.Tap("装饰建筑");
  game.Look("themes");
  auto& card = game.RowOf<BuildingCanvasSmallUnitTheme>(theme);
  game.Tap(*(card.poolName->text == theme ? card.frame : card.frame2));
  game.Look("goods");
  TapGoods(game, name);
}

std::string FloorAt(Vec3 world) {
  return Map::GetTileBaseName(MainMap::singleton()->GetTileFromWorldPosition(TilemapLayer::Ground2X2, world));
}

// `place` becomes the one where it would stand.
bool Fits(std::string_view name, Vec3& place) {
  // `place` goes in as the wish and comes out as the result; the two lists of cells are required
  // by the call and dropped here.
  std::vector<IntVec2> cells, blocked;
  return BuildManager::singleton()->CheckBuilding(name, place, false, place, cells, blocked);
}

// While the view rests on the first place below or above a building where the new one fits.
Vec3 ProposeBeside(Builder& game, std::string_view building, const char* name, float step) {
  // The search starts on the building itself and goes on from wherever the last try left `place`.
  // It ends only at a fit, so the caller has to pick a direction that has room: a negative step
  // goes down, a positive one up.
  Vec3 place = game.Find(building)->object().position();
  while (!Fits(name, place)) place.y += step;
  // The view has to rest there before the edit bar opens, because the ghost's first place is
  // chosen from it.
  CameraManager::singleton()->cameraFollowPoint->setPosition(place);
  game.frame();
  // The lambda keeps `name` as a bare pointer, so the text must outlive the call; the callers pass
  // literals.
  BuildEditCanvas::Edit(
      {unowned, [name](BuildEditCanvas& bar) { bar.EnterBuildMode({BuildingESData::Finished(name, {}, false)}); }});
  game.run(1);
  return place;
}

}  // namespace

// Three tries share `buy`: one with too little money, one cancelled while the ghost is in hand,
// and one put down. Together they show that the price is taken when the building is set on the
// map, neither on choosing a place nor on starting the work.
TEST(Shop, ABuildingIsPaidWhenItStandsAndThenBuilt) {
  Builder game({.level = 5, .disciples = 1});
  // Two unpaid copies are at hand, so that after one purchase the counts can tell paid from
  // available: 1 of 2.
  for (int copy = 0; copy < 2; ++copy) BuildESManager::singleton()->AddUnbuiltBuilding("灵树", false, 1, true, true);
  // The price is 300, as the later fall from 1000 to 700 shows, so this is one short.
  Hold("灵石", 299);
  const auto buy = [&] {
    BuildingCanvas::Present(CanvasType::PopUpPanel, 建筑显示分页::生产建筑, "灵树");
    game.run(0.8);
    game.Look("shop");
    game.Tap(game.place(game.RowOf<BuildingCanvasBigUnitBuild>("灵树").countText->object()));  // anywhere on its card
    game.Look("buy");
    game.Tap("选择地点");
  };
  buy();
  EXPECT_EQ(game.told, Words{"灵石不足"});
  game.Tap("建房/框/关闭");
  game.Tap("BuildingCanvas/root/框/关闭");

  Hold("灵石", 1000);
  buy();
  game.Tap("取消");
  EXPECT_EQ(Held("灵石"), 1000);
  // The cancelled ghost must leave no purchase on record, or the next one would be free.
  EXPECT_EQ(BuildESManager::singleton()->HasCount("灵树").purchasedCount, 0);
  game.Tap("BuildEditCanvas/root/顶/关闭");

  buy();
  // Read after the cancelled try and just before the placing, so that the 2000 can come from
  // nothing else.
  const int64_t prosperity = KingdomManager::singleton()->kingdomMgrData.宗门繁荣度;
  game.Look("ghost");
  game.PutDown();
  game.run(1);
  EXPECT_EQ(Held("灵石"), 700);
  EXPECT_EQ(KingdomManager::singleton()->kingdomMgrData.宗门繁荣度, prosperity + 2000);
  game.Look("site");
  game.Tap("AbandonedBuildCanvas/root/框/建造");
  // Starting the work on the site must not charge a second time.
  EXPECT_EQ(Held("灵石"), 700);
  EXPECT_TRUE(MapInteraction::Is(InterationType::None));

  game.Restart();
  const TeampBuildData owned = BuildESManager::singleton()->HasCount("灵树");
  EXPECT_EQ(std::pair(owned.purchasedCount, owned.buildingCount), std::pair(1, 2));
  // Until it is finished the building goes by the name of the site, so 灵树 would not find it. The
  // pointer is fetched after the restart, which makes older ones useless.
  auto* site = game.Find<AbandonedBuilding>("建造中的建筑");
  site->SpeedUpBuilding(100);
  // Entering the site whose time has run out is what turns it into the standing building.
  game.Enter(*site);
  EXPECT_EQ(game.Standing("灵树"), 1u);
}

TEST(EditBar, AGhostBeginsWhereItFitsThoughTheViewRestsOnABuilding) {
  Builder game;
  game.Aim(*game.Find("宗门大殿"));
  BuildEditCanvas::Edit(
      [](BuildEditCanvas& bar) { bar.EnterBuildMode({BuildingESData::Finished("农田", {}, false)}); });
  game.run(1);
  // The middle of the 1080 by 1920 screen is 540, 960. The ghost can't stand on the hall, yet it
  // has to appear within 60 pixels of that point.
  EXPECT_LT((game.place(game.gizmo().hintBuild->object()) - Vec2{540, 960}).length(), 60);
  game.Tap("放置");
  EXPECT_EQ(game.Standing("农田"), 1u);
}

TEST(EditBar, AGhostBeginsWhereItHidesNoBuilding) {
  Builder game({.level = 2, .buildings = {"农田", "伙房"}});
  const Building* field = game.Find("农田");
  game.Aim(*field);
  BuildEditCanvas::Edit(
      [](BuildEditCanvas& bar) { bar.EnterBuildMode({BuildingESData::Finished("藏经阁", {}, false)}); });
  game.run(1);
  game.Look("beside");
  game.Tap("放置");
  ASSERT_EQ(game.Standing("藏经阁"), 1u);
  // A ray through the field's own spot must still meet the field; had the library been set in
  // front of it, the ray would meet the library first.
  EXPECT_EQ(MainCanvas::RaycastBuilding(PlayerInteractionManager::RaycastMousePosition(game.place(field->object()))),
            field);
}

TEST(EditBar, AGhostThatFitsBeginsWhereThePlayerLooks) {
  Builder game({.level = 2, .buildings = {"农田", "伙房"}});
  const Vec3 place = ProposeBeside(game, "农田", "藏经阁", -0.5f);
  game.Look("before the field");
  // The tolerance equals one step of the search, so a ghost moved to another place further off
  // would fail.
  EXPECT_LT((game.gizmo().hintBuild->object().position() - place).length(), 0.5f);
}

// The counterpart of the test before: the place above the hall fits, but the hall could cover a
// tree there. After the placing, a ray through the tree's own spot has to meet the tree.
TEST(EditBar, AGhostBeginsBehindNoBuilding) {
  Builder game({.level = 2});
  ProposeBeside(game, "宗门大殿", "灵树", 0.5f);
  game.Look("behind the hall");
  game.Tap("放置");
  const Building* tree = game.Find("灵树");
  ASSERT_TRUE(tree);
  EXPECT_EQ(MainCanvas::RaycastBuilding(PlayerInteractionManager::RaycastMousePosition(game.place(tree->object()))),
            tree);
}

TEST(EditBar, AGhostThatFitsNowhereTellsWhatHelps) {
  Builder game;
  const auto propose = [](BuildEditCanvas& bar) { bar.EnterBuildMode({BuildingESData::Finished("喜阁", {}, false)}); };
  // Each round sets down another hall until a message appears; the limit of 20 keeps the test from
  // running forever if none does.
  for (int halls = 0; halls < 20 && game.told.empty(); ++halls) {
    BuildEditCanvas::Edit({unowned, propose});
    game.run(1);
    // The handler is called directly, so the round doesn't depend on where the button happens to
    // stand.
    game.gizmo().OKBtnOnClick();
    game.run(1);
  }
  // Both messages belong to the last round: the first comes when the ghost finds no room, the
  // second when it is confirmed all the same. The loop looks at `told` only between rounds, so it
  // can't stop after the first.
  EXPECT_EQ(game.told, (Words{"空地不够大，先清荒地或搬房子", "无法建造"}));
  const auto& land = MainMap::singleton()->pathMap();
  // Tries every cell of the map, which proves that the message was true and the search for a place
  // didn't give up early.
  for (int x = 0; x < land.GetWidth(); ++x)
    for (int y = 0; y < land.GetHeight(); ++y) {
      Vec3 place = land.GetWorldPosition({x, y});
      EXPECT_FALSE(Fits("喜阁", place)) << "there is room at " << x << ", " << y;
    }
}

TEST(EditBar, ABuildingTappedWhileItLoadsOpensNoWindowOverIt) {
  Builder game({.level = 3, .buildings = {"灵树"}, .halls = false});
  Hold("补天石", 1000);
  // The tree's point on the screen is taken before the shop covers it, to be tapped blindly later.
  const Vec2 tree = game.Aim(*game.Find("灵树"));
  OpenGoods(game, "山门气派", "石灯笼");
  game.tap("买一个");
  // No time is run between the two taps, so this one arrives before the bought lantern has had a
  // chance to load.
  game.tap(tree);
  game.run(1.5);
  // The tap on the tree must open nothing, and the ghost must still be in hand for the placing
  // below.
  EXPECT_TRUE(game.entered.empty());
  ASSERT_TRUE(game.gizmo().isBuilding);
  EXPECT_TRUE(MapInteraction::Is(InterationType::Building));
  game.PutDown();
  EXPECT_EQ(game.Standing("石灯笼"), 1u);
}

TEST(EditBar, ItsButtonsStayOnTheScreenWhereverTheGhostIsDragged) {
  Builder game({.buildings = {"灵树"}});
  game.PickUp(*game.Find("灵树"));
  const BuildingUI& tool = game.gizmo();
  const Area screen{{0, 0}, {1080, 1920}};
  for (Vec2 corner : {Vec2{5, 5}, {1075, 5}, {5, 1915}, {1075, 1915}}) {
    game.drag({540, 960}, corner);
    game.run(0.1);
    game.Look(format("edge_{0}_{1}", corner.x, corner.y));
    for (const Ref<Button>& button : {tool.retrieveBtn, tool.flipXBtn, tool.backBtn, tool.okBtn}) {
      // Measures the label instead of the whole button: if both its opposite corners are on the
      // screen, the words can be read in full.
      const Rect& words = *button->object().find("字")->rect();
      EXPECT_TRUE(screen.contains(words.toScreen(words.area().min)) &&
                  screen.contains(words.toScreen(words.area().max)));
      // Being on the screen isn't enough: the topmost thing hit at the button's place must be the
      // button or something inside it, or a tap would go elsewhere.
      const auto hits = EventSystem::hits(game.place(button->object()));
      EXPECT_TRUE(!hits.empty() && hits[0]->isBelow(button->object())) << button->object().name;
    }
  }
}

TEST(EditBar, TheMapZoomsBelowAGhostButNotBehindAWindow) {
  Builder game({.buildings = {"灵树"}});
  // Tells whether a gesture changed the size of the view in either direction. The pointer is moved
  // first, so a gesture that doesn't move it acts at 540, 1500.
  const auto zoomsBy = [&](const std::function<void()>& fingers) {
    const float before = CameraManager::singleton()->orthographicSize();
    game.move({540, 1500});
    fingers();
    game.run(0.5);
    return CameraManager::singleton()->orthographicSize() != before;
  };
  const auto wheel = [&] { game.wheel(-1); };
  const auto arrow = [&] { game.key("Down"); };
  // The fingers land 200 apart, at 440 and 640, and the second moves to 700, which makes 260. The
  // frames between let the landing and the move be seen as separate steps.
  const auto pinch = [&] {
    for (int finger : {0, 1}) game.press({440 + 200.f * finger, 1500}, finger);
    game.frame();
    game.move({700, 1500}, 1);
    game.frame();
    for (int finger : {0, 1}) game.release(finger);
  };
  game.PickUp(*game.Find("灵树"));
  // Takes the ghost 600 pixels away from the height where the gestures happen, so that they fall
  // on the map.
  game.drag(game.place(game.gizmo().hintBuild->object()), {540, 900});
  const Vec3 place = game.gizmo().hintBuild->object().position();
  EXPECT_TRUE(zoomsBy(wheel) && zoomsBy(arrow) && zoomsBy(pinch));
  EXPECT_EQ(game.gizmo().hintBuild->object().position(), place);
  game.Tap("取消");
  game.Tap("BuildEditCanvas/root/顶/关闭");
  game.Tap(*game.hud().建造按钮);
  // The operators stop early: above, the first gesture that fails ends the chain, and here the
  // first that zooms does. Either way the result is wrong for the test, so nothing is missed.
  EXPECT_FALSE(zoomsBy(wheel) || zoomsBy(arrow) || zoomsBy(pinch));

  game.key("Escape");
  game.run(0.5);
  EXPECT_TRUE(zoomsBy([&] {
    // Overrides the place where zoomsBy has just put the pointer, since the key has to work with
    // the pointer above a HUD button, too.
    game.move(game.place(*game.hud().建造按钮));  // where the pointer rests since it opened the window
    arrow();
  }));
}

TEST(EditBar, APinchNeitherMovesTheGhostNorPaints) {
  Builder game({.level = 8, .buildings = {"灵树"}});
  const auto pinch = [&] {  // the fingers come and go one after the other
    game.press({300, 1300});
    game.frame();
    // Three pixels of drift before the second finger lands, as a real hand has; they must not
    // count as the start of a drag or a stroke.
    game.move({303, 1300});
    game.frame();
    game.press({700, 1300}, 1);
    game.run(0.2);
    // The second finger leaves first, so the other one rests alone for 0.2 seconds, and that must
    // not drag or paint either.
    for (int finger : {1, 0}) game.release(finger), game.run(0.2);
  };
  game.PickUp(*game.Find("灵树"));
  game.drag(game.place(game.gizmo().hintBuild->object()), {540, 900});
  const Vec3 place = game.gizmo().hintBuild->object().position();
  pinch();
  EXPECT_EQ(game.gizmo().hintBuild->object().position(), place);
  game.Tap("取消");

  BuildEditCanvas::singleton()->EnterSetTile("草地地块", false);
  // Kept as a point in the world before the gesture, so the checks look at the same tile whatever
  // the view does.
  const Vec3 spot = Camera::main()->screenToWorld({300, 1300});
  pinch();
  EXPECT_NE(FloorAt(spot), "草地地块");
  // A plain tap at the same point does paint, which shows that the brush was ready and the pinch
  // alone was held back.
  game.Tap(Vec2{300, 1300});
  EXPECT_EQ(FloorAt(spot), "草地地块");
}

TEST(EditBar, AQuickMoveOfTheGhostDoesNotTakeTheMapAlong) {
  Builder game({.buildings = {"灵树"}});
  game.PickUp(*game.Find("灵树"));
  const Vec3 view = CameraManager::singleton()->cameraFollowPoint->position();
  game.press({300, 1200});
  game.frame(0.1);
  // The move and the release follow each other without a frame, so the whole way of the finger and
  // its lifting reach the game at once. The view must stay exactly where it was.
  game.move({700, 1000});
  game.release();
  game.frame(0.1);
  EXPECT_EQ(CameraManager::singleton()->cameraFollowPoint->position(), view);
}

TEST(EditBar, AStrokePaintsWhereItBegins) {
  Builder game({.level = 8, .buildings = {"灵树"}});
  // Picking the tree up and cancelling is a way to open the edit bar: the cancel drops the ghost
  // and leaves the bar, which the brush needs.
  game.PickUp(*game.Find("灵树"));
  game.Tap("取消");
  BuildEditCanvas::singleton()->EnterSetTile("青石地块", false);
  // Starting points go left from 420 to 255 in steps of 5, while the strokes run right to 500. No
  // earlier stroke has passed a new starting point, so whenever a tile's edge is crossed the first
  // touch has to paint a fresh tile.
  for (float x = 420; x > 250; x -= 5) {
    game.drag({x, 1300}, {500, 1300}, 0.15);
    game.frame();
    EXPECT_EQ(FloorAt(Camera::main()->screenToWorld({x, 1300})), "青石地块") << x;
  }
}

TEST(EditBar, WhatIsRipeCanBeTakenInBesideTheShelfAndPalesBesideAGhost) {
  Builder game({.buildings = {"灵树"}});
  Factory& tree = *game.Find<Factory>("灵树");
  Queue(tree);
  // Sets the timer so high that the job is done and its bubble shows.
  tree.esdata->jobs[0]->SetDoWorkTimer(1e6f);
  game.PickUp(tree);
  game.run(0.5);
  const CollectHintUnitUI& bubble = *allInScene<CollectHintUnitUI>().at(0);
  // While the tree is in hand its bubble fades; once the ghost is cancelled and only the shelf
  // remains it must be back at full strength.
  EXPECT_LT(bubble.get<AlphaGroup>()->alpha, 0.5f);
  game.Tap("取消");
  game.run(1);
  EXPECT_EQ(bubble.get<AlphaGroup>()->alpha, 1);
  game.Aim(tree);
  CameraManager& view = *CameraManager::singleton();
  // Brings the bubble itself to the middle of the screen, where the pointer will lie on it while
  // the wheel turns.
  view.cameraFollowPoint->setPosition(view.camera->screenToWorld(game.place(bubble.btn->object())));
  game.run(1);
  const float size = view.orthographicSize();
  game.move(game.place(bubble.btn->object()));
  game.wheel(-1);
  game.run(0.5);
  EXPECT_GT(view.orthographicSize(), size) << "the wheel turns above a bubble in the middle, too";
  game.Tap(bubble.btn->object());
  EXPECT_TRUE(tree.esdata->jobs.empty());
}

// One tree goes through three rounds: a move that is refused and undone, a move that is kept
// through a restart, and storing followed by placing it again. Its job is added at the start and
// has to survive all of them.
TEST(EditBar, MovesRefusesStoresAndPlacesAgain) {
  Builder game({.level = 3, .buildings = {"灵树"}});
  Factory* tree = game.Find<Factory>("灵树");
  tree->AddJob(*tree->GetOutputSO("捡落枝"));
  const Vec3 home = tree->object().position();
  // The number of occupied cells is the measure for the refused move: lifting the tree and
  // dropping it back must neither lose nor double any.
  const size_t cells = BuildESManager::singleton()->hasBuildingCell.size();

  game.PickUp(*tree);
  const Area view = Camera::main()->view();
  game.DragTo(game.FreeSpot("灵树", 1.5f));
  EXPECT_EQ(Camera::main()->view(), view);
  // The gate is brought into view because the drag has to end on it, a spot already taken.
  CameraManager::singleton()->cameraFollowPoint->setPosition(game.Find("宗门大门")->object().position());
  game.frame();
  game.drag({300, 1200}, game.place(game.Find("宗门大门")->object()));
  // Flipped on purpose, so that leaving the bar has the flip to undo as well as the place.
  game.Tap("翻面");
  game.Tap("放置");
  game.Look("refused");
  EXPECT_EQ(game.told, Words{"无法建造"});
  // A reference and not a copy: the same name shows the tint while refused and, after the bar is
  // closed, the plain white again.
  const Color& look = tree->getBelow<Renderer>()->color;
  EXPECT_LT(look.g, 0.6f);
  game.Tap("BuildEditCanvas/root/顶/关闭");
  EXPECT_EQ(look, (Color{1, 1, 1, 1}));
  EXPECT_EQ(tree->object().position(), home);
  EXPECT_TRUE(!tree->flipX() && tree->canWork);
  EXPECT_EQ(BuildESManager::singleton()->hasBuildingCell.size(), cells);

  game.PickUp(*tree);
  game.DragTo(game.FreeSpot("灵树", 1.5f));
  game.Tap("放置");
  const Vec3 moved = tree->object().position();
  EXPECT_NE(moved, home);
  game.Restart();
  game.run(0.6);
  // `tree` belongs to the game before the restart, so the building is looked up anew from here on.
  EXPECT_EQ(game.Find("灵树")->object().position(), moved);

  game.PickUp(*game.Find("灵树"));
  game.Tap("收回");
  EXPECT_EQ(game.Standing("灵树"), 0u);
  game.Look("shelf");
  BuildingCanvas::Present(CanvasType::PopUpPanel, 建筑显示分页::生产建筑, "灵树");
  game.run(0.8);
  game.Look("stored");
  EXPECT_EQ(game.RowOf<BuildingCanvasBigUnitBuild>("灵树").解锁条件提示->text, "已收回，点建造旁的小按钮放回");
  game.Tap("BuildingCanvas/root/框/关闭");
  const auto reopen = [&] {
    game.Tap("BuildEditCanvas/root/顶/关闭");
    game.Tap("编辑");
  };
  game.Tap("功能");
  reopen();  // there is nothing on that tab
  BuildESManager::singleton()->AddUnbuiltBuilding("居所", true, 1, true, true);
  reopen();
  game.Tap("存货");
  game.PutDown();
  game.run(1);
  ASSERT_EQ(game.Standing("灵树"), 1u);
  // The job queued before the first move is still there, so storing keeps what the building was
  // doing.
  EXPECT_EQ(game.Find<Factory>("灵树")->esdata->jobs.size(), 1u);
  EXPECT_TRUE(game.find("FactoryDetailsCanvas"));
}

TEST(Decorations, ThreeBoughtAreThreePlaced) {
  Builder game({.level = 3, .halls = false});
  GameProcessData::SetProcessComplete(GameProcessFlag::接建造藏经阁任务);  // there is no library yet
  const int price = PrefabManager::buildings["石灯笼"]->sellingPrice;
  // Enough for nine with 1 left over, so the window must offer 9 at most, and three bought leave
  // six prices and that 1.
  Hold("补天石", price * 9 + 1);
  OpenGoods(game, "山门气派", "石灯笼");
  game.Look("decoration");
  game.Tap("批量购买");
  // The count starts at 1: three up and one down make 3.
  for (const char* step : {"个数/加", "个数/加", "个数/加", "个数/减"}) game.Tap(step);
  game.Look("several");
  EXPECT_TRUE(Says("<color=#F39F51>3</color>/9") && Says(toText(price * 3)));
  game.Tap("购买并放置");
  // Each placing must bring up the next ghost by itself, with the store counting 3, 2, 1, and the
  // last one must end the building mode.
  for (int left = 3; left > 0; --left) {
    EXPECT_TRUE(Says(format("仓库: {0}", left)));
    if (left == 2) game.Look("chain");
    game.Tap("放置", 0.2);  // a quick hand: each ghost begins where there is room
  }
  EXPECT_FALSE(game.gizmo().isBuilding);
  game.Tap("BuildEditCanvas/root/顶/关闭");
  OpenGoods(game, "山门气派", "石灯笼");
  game.Tap("BuildingCanvas/root/装饰/框/按钮/布置");
  EXPECT_EQ(game.told, Words{"都摆出去了，再买才有"});
  game.Look("all_placed");
  game.KillOnceSaved();
  EXPECT_EQ(game.Standing("石灯笼"), 3u);
  EXPECT_EQ(Held("补天石"), price * 6 + 1);
}

TEST(Decorations, OneAfterAnotherWhileTheMoneyLasts) {
  Builder game({.level = 3, .halls = false});
  // Money for three: one goes into the store, two are bought and placed one after another, and the
  // third PutDown meets an empty purse. So two stand, while the stored one is left alone.
  Hold("补天石", PrefabManager::buildings["石灯笼"]->sellingPrice * 3);
  OpenGoods(game, "山门气派", "石灯笼");
  game.Tap("批量购买");
  game.Tap("购买入库");
  TapGoods(game, "石灯笼");
  EXPECT_TRUE(Says("拥有数量: 1"));
  game.Tap("买一个");
  for (int i = 0; i < 3; ++i) game.PutDown();
  EXPECT_EQ(game.told, Words{"补天石不足"});
  EXPECT_EQ(Held("补天石"), 0);
  const auto& lanterns = *BuildManager::singleton()->FindBuild("石灯笼");
  ASSERT_EQ(lanterns.size(), 2u);
  // Pieces placed in one chain still need ids of their own.
  EXPECT_NE(lanterns[0]->onlyID, lanterns[1]->onlyID);
}

TEST(Decorations, AWholeThemePaysOnce) {
  Builder game;
  // Owning these eight completes the theme, which makes its reward ready to claim.
  for (const char* name : {"竹篱", "花坛", "桃树", "松树", "翠竹", "梅树", "荷花", "睡莲"})
    BuildESManager::singleton()->AddUnbuiltBuilding(name, true, 1, false, false);
  const int before = Held("补天石");
  BuildingCanvas::Present(CanvasType::PopUpPanel, 建筑显示分页::装饰建筑);
  game.run(0.6);
  Object& claim = game.RowOf<BuildingCanvasSmallUnitTheme>("四时花木").领取Btn2->object();
  game.Tap(claim);
  // A second click is sent straight to the button, past whatever the screen shows by now; the 80
  // must still be paid only once.
  EventSystem::click(claim);
  EXPECT_EQ(Held("补天石"), before + 80);
  EXPECT_TRUE(Says("已领取"));
}

TEST(Floors, AreBoughtOncePaintedUndoneAndKept) {
  Builder game({.level = 3, .buildings = {"灵树"}, .items = {{"灵石", 50000}}});
  // Both are copies of positions, so they can be used after the restart below.
  const Vec3 tree = game.Find("灵树")->object().position(), spot = game.FreeSpot("灵树", 1);
  const std::string soil = FloorAt(spot), underTree = FloorAt(tree);
  const auto paint = [&] {
    // The stroke begins under the tree and ends on open ground, so one gesture tests both kinds of
    // place.
    game.drag(Camera::main()->worldToScreen(tree), Camera::main()->worldToScreen(spot), 0.5);
    game.frame();
  };
  OpenGoods(game, "脚下乾坤", "草地地块");
  game.Tap("买一个");
  TapGoods(game, "草地地块");
  // A floor is owned once for good, so after the purchase neither buying button may be offered.
  EXPECT_FALSE(game.find("买一个") || game.find("买一批"));
  game.Tap("BuildingCanvas/root/装饰/框/按钮/布置");
  paint();
  EXPECT_EQ(FloorAt(tree), "草地地块");
  // Undo has to bring back the floor that was there before, which is why `soil` was read ahead of
  // the first stroke.
  game.Tap("全部撤销");
  EXPECT_EQ(FloorAt(spot), soil);

  BuildESManager::singleton()->AddUnbuiltBuilding("水面地块", true, 1, true, true);
  game.run(0.1);
  game.Look("floors");
  game.Tap("水面地块");
  paint();
  game.Look("painting");
  game.Tap("完成");
  game.Restart();
  EXPECT_EQ(FloorAt(spot), "水面地块");
  // Grass went under the tree, but water must not: the stroke skips the tile where a building
  // stands and paints the rest.
  EXPECT_EQ(FloorAt(tree), underTree);
  // Water has to reach the map for walking, too, and not just the picture of the ground.
  EXPECT_FALSE(MainMap::singleton()->GetPathOverlayTile(spot)->canMove());
}

// Hands over the floor and goes by way of the HUD and the ground shelf to an active brush. The
// frame before the last tap lets the shelf fill, as the floor has to be on it to be tapped.
void StartPainting(Builder& game, const char* floor) {
  BuildESManager::singleton()->AddUnbuiltBuilding(floor, true, 1, true, true);
  game.tap(game.place(*game.hud().编辑按钮));
  game.run(0.5);
  BuildEditCanvas::singleton()->OpenBuildFrame(BuildType::Ground);
  game.frame();
  game.Tap(floor);
}

TEST(Floors, AQuickStrokeHasNoGaps) {
  Builder game({.level = 8});
  StartPainting(game, "草地地块");
  const Vec2 from{200, 1100}, to{900, 1400};
  game.press(from);
  // The finger jumps by up to 40 percent of the way between frames, 280 pixels across, while the
  // check looks at every tenth, 70 pixels apart. The brush has to fill in the tiles between two
  // positions.
  for (float way : {0.3f, 0.6f, 1.0f}) game.move(lerp(from, to, way)), game.frame(0.1);
  for (float way = 0; way <= 1; way += 0.1f)
    EXPECT_EQ(FloorAt(Camera::main()->screenToWorld(lerp(from, to, way))), "草地地块") << way;
}

TEST(Floors, TheTapThatBringsTheBrushPaintsNothing) {
  Builder game({.level = 8});
  StartPainting(game, "草地地块");
  // This first round only makes the floor owned and puts the brush away, so the shop can then
  // offer to lay it out.
  game.Tap("完成");
  game.Tap("BuildEditCanvas/root/顶/关闭");
  OpenGoods(game, "脚下乾坤", "草地地块");
  const Vec2 button = game.place(game.at("BuildingCanvas/root/装饰/框/按钮/布置"));
  game.press(button);
  game.frame();
  // A small slip of 3 pixels within the tap: the window closes under the finger, and the rest of
  // the touch must not become a stroke on the map.
  game.move(button + Vec2{3, 0});
  game.release();
  game.frame();
  EXPECT_TRUE(BuildEditCanvas::singleton()->isSettingTile());
  game.Tap(button);  // a double tap
  EXPECT_NE(FloorAt(Camera::main()->screenToWorld(button)), "草地地块");
}

TEST(Floors, PaintingGoesOnWhenASiteIsFinishedMeanwhile) {
  Builder game;
  StartPainting(game, "水面地块");
  // Saving is called directly instead of finishing a site; whatever it refreshes must leave the
  // brush in hand.
  BuildESManager::singleton()->Save();
  EXPECT_TRUE(BuildEditCanvas::singleton()->isSettingTile());
}

TEST(EditBar, AnotherShelfBeginsWithItsFirstPiece) {
  Builder game;
  // Puts every piece of both kinds in store, so that both shelves are long enough to scroll.
  for (const BuildType type : {BuildType::Decorative, BuildType::Ground})
    for (const std::string& name : PrefabManager::buildWithTypeDicCache(type))
      BuildESManager::singleton()->AddUnbuiltBuilding(name, true, 1, false, false);
  game.Tap(*game.hud().编辑按钮);
  BuildEditCanvas& bar = *BuildEditCanvas::singleton();
  bar.OpenBuildFrame(BuildType::Decorative);
  game.frame();
  ScrollView& shelf = *bar.buildUnitPrefab->object().getAbove<ScrollView>();
  // Scrolls the decorations to their end; both kinds share this one view, so the offset would
  // carry over if nothing reset it.
  shelf.setNormalized({1, 1});
  bar.OpenBuildFrame(BuildType::Ground);
  game.run(1);
  // If the floors fitted without scrolling, an offset of 0 would prove nothing, hence the check of
  // the range first.
  ASSERT_GT(shelf.range().x, 200);
  EXPECT_EQ(shelf.offset().x, 0);
}

TEST(EditBar, WhatMayNotBeStoredStays) {
  Builder game({.level = 3, .buildings = {"灵树"}, .halls = false});
  game.Find("灵树")->notDismantle = true;
  game.PickUp(*game.Find("灵树"));
  game.Tap(game.gizmo().retrieveBtn->object());
  EXPECT_EQ(game.told, Words{"无法回收（拆除）"});
  game.KillOnceSaved();  // with the building still in the hand
  ASSERT_EQ(game.Standing("灵树"), 1u);
  std::vector<IntVec2> cells, blocked;
  Vec3 spot = game.Find("灵树")->object().position();
  // The tree's own spot must be refused for a second one: after the kill it has to occupy its
  // cells again, not merely be drawn there.
  EXPECT_FALSE(BuildManager::singleton()->CheckBuilding("灵树", spot, false, spot, cells, blocked));
}

TEST(Shop, NoLevelIsNamedForWhatTheTutorialHandsOut) {
  Builder game({.halls = false});
  // The kitchen appears twice: while the tutorial runs its hint points to the task that gives it,
  // afterwards to a level. The end of the tutorial stands last because all rows share one game and
  // its progress carries over.
  const std::tuple<GameProcessFlag, const char*, const char*> hints[] = {
      {GameProcessFlag::收集木头, "伙房", "鸽老的任务会给"},
      {GameProcessFlag::收集木头, "藏经阁", "将宗门守护石升至2级"},
      {GameProcessFlag::收集木头, "玄铁矿", "将宗门守护石升至3级"},
      {GameProcessFlag::新手引导全部结束, "伙房", "将宗门守护石升至6级"}};
  for (const auto& [reached, building, hint] : hints) {
    GameProcessData::SetProcessComplete(reached);
    BuildingCanvas::Present(CanvasType::PopUpPanel, 建筑显示分页::生产建筑);
    game.run(0.8);
    EXPECT_EQ(game.RowOf<BuildingCanvasBigUnitBuild>(building).解锁条件提示->text, hint) << building;
    // Closes the shop so that the next row opens it afresh and its hints are written for the new
    // progress.
    game.CloseWindows();
  }
}
