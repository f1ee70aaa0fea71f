/*
 * Checks the popups for rewards, item tooltips, item sources and details. For rewards, goods and
 * windows are kept apart: a grant changes the stock at the call, while the windows queue up and
 * show one after another. The other cases open a window through a cell or through Present and
 * check its text, its place on the screen and which taps shut it. Popups are reached through their
 * singletons, and time has to run between the taps because opening and closing take a while.
 * Points are in screen pixels with y growing upwards.
 */
#include "data/items/player_item_data.h"
#include "engine/draw/batch.h"
#include "engine/draw/window.h"
#include "engine/figures/figure.h"
#include "engine/ui/button.h"
#include "engine/ui/modifiers.h"
#include "stage.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"

namespace {

// Popup() dereferences the singleton, so a case has to create the canvas or wait in Settle before
// using it. TapAway taps low on the screen, beside the box, and lets the closing or the change to
// the next reward finish.
struct AwardPopup : KitTest {
  static AwardItemsCanvas& Popup() { return *AwardItemsCanvas::singleton(); }
  void Settle() {
    // A failed ASSERT leaves only this helper; the calling test goes on.
    ASSERT_TRUE(game.until([] { return bool(AwardItemsCanvas::singleton()); }));
    game.run(0.6);
  }
  void TapAway() {
    game.tap(Vec2(540, 100));
    game.run(0.6);
  }
};

TEST_F(AwardPopup, CellsMadeOfItemsAreGrantedAlready) {
  const ItemSO* wood = PlayerItemData::GetItemSO("灵木");
  // The call does two things: it makes the cells and adds the items to the stock, so granting them
  // again afterwards would pay twice. Equal items stay separate cells, 2 and 3, while the stock
  // rises by 5.
  const auto cells = ItemWithCountEx::ToAwardUnits(std::vector<ItemWithCount>{{wood, 2}, {wood, 3}});
  ASSERT_EQ(cells.size(), 2u);
  EXPECT_EQ(cells[1].count, 3);
  EXPECT_EQ(cells[1].describe, wood->Description);
  EXPECT_EQ(PlayerItemData::GetCount("灵木"), 5);
}

TEST_F(AwardPopup, GrantsAtOnceAndShowsOneAfterTheOther) {
  std::string story;
  // Runs at the first close after it was added and not at the second, as the single "once" in the
  // story shows.
  AwardItemsCanvas::closeCallbackOnce().add(unowned, [&] { story += "once "; });
  // Equal items are merged at the place of the first, 100 + 200 = 300, and an entry of 0 keeps its
  // cell. The third argument runs before the close callbacks, the last when this reward's own
  // window closes.
  AwardItemsCanvas::Grant("甲", {{"灵石", 100}, {"灵木", 0}, {"灵石", 200}}, [&] { story += "mark "; },
                          {unowned, [&] { story += "甲 "; }});
  AwardItemsCanvas::Grant("乙", {"灵石", 5}, {}, {unowned, [&] { story += "乙"; }});
  // Both grants are in the stock before any window has been waited for: 300 + 5.
  EXPECT_EQ(PlayerItemData::GetCount("灵石"), 305);
  Settle();
  EXPECT_EQ(Words(Popup()), "甲|300|0|点任意处继续");

  game.tap(Vec2(540, 100));
  // Shortly after the tap one reward gives way to the next. The mask's alpha times its tint must
  // stay near 1, or the screen behind would flicker through.
  game.run(0.1);
  Affine view;
  Paint paint;
  Popup().Mask->look(view, paint);
  EXPECT_GT(Popup().Mask->get<AlphaGroup>()->alpha * paint.color.r, 0.9f) << "no flash between the two";
  TapAway();  // the second half of a double tap
  EXPECT_EQ(Words(Popup()), "乙|5|点任意处继续");

  // Closing has to work while game time stands still. The tap already closes the window, so the
  // extra Close() must not run the callback of 乙 a second time.
  Time::setScale(0);
  game.tap(Vec2(540, 100));
  Popup().Close();  // refused
  game.run(0.6);
  EXPECT_FALSE(Popup().object().active());
  EXPECT_EQ(story, "mark once 甲 乙");
  EXPECT_EQ(PlayerItemData::GetCount("灵石"), 305);
}

TEST_F(AwardPopup, FitsAllThatASeasonPaysAboveItsHint) {
  ItemList season;
  // One of each item of two kinds gives a list long enough to fill the board.
  for (const ItemType kind : {ItemType::消耗品, ItemType::生产材料})
    for (const ItemSO* item : PlayerItemData::itemSOCache(kind)) season.Add(item->Name, 1);
  ASSERT_GE(season.size(), 33u);
  // The popup opens on a tall screen that then shrinks, so a layout computed at opening no longer
  // fits and has to be made anew.
  Window::resize({1080, 2340});
  AwardItemsCanvas::ShowGranted("甲", season);
  Settle();
  Window::resize({1080, 1920});  // unfolded, the phone is no longer as tall
  game.run(0.1);
  const Rect& board = *Popup().titleText->object().parent()->rect();
  // The board's lower edge must stay above the middle of the hint, and its upper edge below the
  // top of the screen.
  EXPECT_GT(board.toScreen(board.area().min).y, game.at("AwardItemsCanvas/root/继续").rect()->middleOnScreen().y);
  EXPECT_LT(board.toScreen(board.area().max).y, 1920);
}

TEST_F(AwardPopup, StaysAsItIsWhenAnotherRewardJoinsTheQueue) {
  AwardItemsCanvas::ShowGranted("甲", {"灵石", 1});
  Settle();
  AwardItemsCanvas::ShowGranted("乙", {"灵石", 1});
  game.frame();
  // The popup was fully open. If the newcomer started the opening animation again, scale or alpha
  // would differ from 1 in this frame.
  EXPECT_EQ(Popup().root()->localScale().x, 1);
  EXPECT_EQ(Popup().Mask->get<AlphaGroup>()->alpha, 1);
}

TEST_F(AwardPopup, ShowsWhatItsCloseCallbackBringsEvenWhileTheGameStands) {
  Time::setScale(0);
  // The next reward is asked for from inside the close callback, so the end of that closing must
  // not switch off the window it has just been given.
  AwardItemsCanvas::ShowGranted("甲", {"灵石", 1}, [] { AwardItemsCanvas::ShowGranted("乙", {"灵木", 2}); });
  Settle();
  TapAway();
  ASSERT_TRUE(Popup().object().active());
  EXPECT_EQ(Words(Popup()), "乙|2|点任意处继续");
  TapAway();
  EXPECT_FALSE(Popup().object().active());
}

TEST_F(AwardPopup, ShowsWhatItsCloseCallbackBringsAfterClearingTheScreen) {
  AwardItemsCanvas::ShowGranted("甲", {"灵石", 1}, [] {
    // The screen is cleared from within the callback of a window that is itself closing. A reward
    // asked for after the clearing has to survive it.
    CanvasManager::singleton()->ClearAllUI();
    AwardItemsCanvas::ShowGranted("乙", {"灵木", 2});
  });
  Settle();
  TapAway();
  ASSERT_TRUE(Popup().object().active());
  EXPECT_EQ(Words(Popup()), "乙|2|点任意处继续");
}

TEST_F(AwardPopup, PopsTheReputationLevelUnlessItHadToWait) {
  auto cells = AwardItemsShowUnit::Of({"补天石", 50});
  // A cell with count 0 and a text of its own shows the text, so this one reads 上限+2.
  cells.push_back({cells[0].icon, 0, "上限+2", "弟子上限增加"});
  // Creates the canvas first, so that Popup() can be used without waiting.
  AwardItemsCanvas::Instance();
  // Two level changes are presented, 3 to 4 and 4 to 5. The first shows at once and its number
  // swells to 1.8; the second has to wait.
  for (int level : {4, 5}) AwardItemsCanvas::Present(CanvasType::PopUpPanel, "声望提升", cells, level - 1, level);
  const Object& number = Popup().numberText->object();
  game.run(0.3);
  EXPECT_NEAR(number.localScale().x, 1.8f, 0.05f);
  game.run(2);
  EXPECT_EQ(number.localScale().x, 1);
  EXPECT_EQ(Popup().skeletonGraphic->current()->name(), "idle");

  game.tap("上限+2");
  game.run(0.3);
  EXPECT_EQ(Words(ShowMsgCanvas::singleton()), "上限+2|弟子上限增加");
  TapAway();  // the tooltip alone
  game.tap(Vec2(540, 100));
  game.run(0.3);
  // 0.3 seconds after the tap the first number would be swollen, but this one waited in the queue
  // and keeps its plain size.
  EXPECT_EQ(number.localScale().x, 1);
  EXPECT_EQ(Words(Popup()), "5|声望提升|50|上限+2|点任意处继续");
}

using Tooltips = KitTest;

TEST_F(Tooltips, AnItemIsExplainedOnScreenAndUprightInEveryCorner) {
  PlayerItemData::AddCount("灵木", 7);
  // Points close to all four corners: a box placed the same way for each would leave the screen at
  // some of them.
  for (Vec2 corner : {Vec2(30, 30), Vec2(1050, 1800), Vec2(30, 1800), Vec2(1050, 30)}) {
    SCOPED_TRACE(toText(corner));
    ShowMsgCanvas::AddItemMsg(Put("Base/控件/星", corner), "灵木");  // no button yet
    game.frame();
    // The second tap comes while the tooltip is open and lies outside the box, yet on the cell
    // that opened it, so it must not close it.
    for (int tap = 0; tap < 2; ++tap) game.tap(corner), game.run(0.3);
    const auto tip = ShowMsgCanvas::singleton();
    EXPECT_TRUE(tip->object().active()) << "also after a double tap";
    EXPECT_EQ(tip->hasCountText->text, "持有数：7");
    EXPECT_TRUE(OnScreen(*tip->物品详情框));
    // A box that is turned or mirrored to open towards the middle must not take its texts along:
    // the name stays above the content and both axes keep their sign.
    EXPECT_GT(tip->nameText->object().position().y, tip->contentText->object().position().y);
    EXPECT_GT(tip->nameText->object().right().x, 0);
    EXPECT_GT(tip->nameText->object().up().y, 0);

    // A tap on the tooltip itself leaves it open; the one in the middle of the screen shuts it.
    game.tap(game.place(tip->contentText->object()));
    game.run(0.3);
    EXPECT_TRUE(tip->object().active());
    game.tap(Vec2(540, 960));
    game.run(0.3);
    EXPECT_FALSE(tip->object().active());
  }
}

TEST_F(Tooltips, OnlyKnownItemsOpenOneAndSomeShowNoCount) {
  Object& cell = Put("Base/控件/物品格");
  ShowMsgCanvas::AddItemMsg(cell, "天书");
  EventSystem::click(cell);
  EXPECT_FALSE(ShowMsgCanvas::Singleton()->object().active());

  int taps = 0;
  // RemoveItemMsg gives the click to this callback and the later AddItemMsg takes it back, so only
  // the middle click is counted.
  ShowMsgCanvas::RemoveItemMsg(cell, {unowned, [&] { ++taps; }});
  EventSystem::click(cell);
  ShowMsgCanvas::AddItemMsg(cell, "修为");
  EventSystem::click(cell);
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(ShowMsgCanvas::singleton()->nameText->text, "修为");
  EXPECT_EQ(ShowMsgCanvas::singleton()->hasCountText->text, "");
}

TEST_F(Tooltips, LinesReadFromTheTopAlsoWhenTheBoxHangsDown) {
  const auto tip = ShowMsgCanvas::Singleton();
  for (float height : {1850.0f, 900.0f}) {
    ShowMsgCanvas::Present(CanvasType::PopUpPanel, Vec2(700, height),
                           std::vector<std::string>{"攻击：基础 128", "境界加成 +35%"});
    game.run(0.3);
    auto lines = tip->六维信息框->object().allBelow<Text>();
    // Sorted by height on the screen, because the order in the tree need not be the order in which
    // the lines are read.
    std::sort(lines.begin(), lines.end(),
              [](Text* a, Text* b) { return a->object().position().y > b->object().position().y; });
    EXPECT_EQ(lines.at(0)->text, "攻击：基础 128");
    EXPECT_TRUE(OnScreen(*tip->六维信息框));
  }
}

TEST_F(Tooltips, SourcesAreFoundByTheNameOrAPartOfItAndLeadThere) {
  const auto window = ShowWhereToGetItCanvas::Instance();
  const auto sources = [&](const char* item) {
    ShowWhereToGetItCanvas::Present(CanvasType::PopUpPanel, item);
    std::string names;
    for (auto* row : window->object().allBelow<WhereToGetItUnit>()) names += row->NameText->text + " ";
    return names;
  };
  EXPECT_EQ(sources("低级修为丹"), "委托板 交易阁 商城高级柜 ");  // not those of 修为, which stands later
  EXPECT_EQ(sources("素女通脉神丹"), "弟子招募 ");                // nobody else sells hers
  EXPECT_EQ(sources("天书"), "");

  Object& needed = Put("Base/控件/物品格");
  // Show wires the cell by itself: the click opens the sources without a call of AddItemMsg here.
  ItemCell{.count = "", .style = CountStyle::HeldRed}.Show(needed, "锻石", 1);
  EventSystem::click(needed);
  EXPECT_EQ(window->nameText->text, "锻石");

  std::string story;
  OnGoToTip.add(page, [&](TipType target) { story += toText(target); });
  Object& cell = Put("Base/控件/物品格");
  // The given callback runs in addition to opening the window, so the story has "old " first and
  // then the target chosen with 前往.
  ShowWhereToGetItCanvas::AddItemMsg(cell, "灵木", {unowned, [&] { story += "old "; }});
  EventSystem::click(cell);
  game.run(0.3);
  EXPECT_EQ(window->nowCountText->text, "持有数量：0");
  game.tap("前往");
  EXPECT_EQ(story, "old 灵树");
}

TEST_F(Tooltips, ADoubleTapLeavesAPopupOpenWhichAQuickHandShutsAtOnce) {
  const Vec2 cell{540, 40}, elsewhere{900, 40};  // both beside it
  ShowWhereToGetItCanvas::AddItemMsg(Put("Base/控件/物品格", cell), "灵木");
  ShowWhereToGetItCanvas::Instance()->object().setActive(false);
  // The second tap falls once on the same cell, which counts as a double tap and leaves the window
  // open, and once beside it, which shuts it.
  for (Vec2 second : {cell, elsewhere}) {
    game.tap(cell);
    game.run(0.3);
    game.tap(second);
    game.run(0.3);
    EXPECT_EQ(ShowWhereToGetItCanvas::singleton()->object().active(), second == cell);
    ShowWhereToGetItCanvas::singleton()->Close();
    // Leaves a pause, so that the next round's first tap is not taken together with this round's.
    game.run(1);
  }
}

TEST_F(Tooltips, ADetailStaysOnScreenAndItsButtonActsOnce) {
  const auto window = SimplieUnitDetailCanvas::Instance();
  int acted = 0;
  const auto show = [&](bool button) {
    // The point lies near the upper left corner, so the window has to be moved inwards to stay on
    // the screen.
    SimplieUnitDetailCanvas::Present(CanvasType::PopUpPanel, "在锻石场干活快20%。锤子认他，他也认锤子。",
                                     Callback<void()>{unowned, [&] { ++acted; }}, Vec2(20, 1900), false, button);
    game.run(0.3);
  };
  show(true);
  EXPECT_TRUE(OnScreen(*window->dialogRect));
  game.tap("更换词条");
  // A second click while the window is closing must not act again, hence acted stays 1.
  window->OnClick();
  game.run(0.3);
  EXPECT_EQ(acted, 1);
  EXPECT_FALSE(window->object().active());

  show(false);
  EXPECT_FALSE(window->invokeBtn->object().active());
  game.tap(Vec2(540, 100));
  game.run(0.3);
  EXPECT_FALSE(window->object().active());

  show(true);
  Window::resize({1500, 1800});
  game.run(0.3);
  EXPECT_FALSE(window->object().active()) << "it would point at something else";
}

}  // namespace
