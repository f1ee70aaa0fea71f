/*
 * Checks how fingers turn into clicks, drags and values. Widgets sets up a canvas and an event
 * system; its press, move and release feed Input and then run a frame in which the event system
 * acts on it. Buttons made by its helper write their names into heard, so one string shows which
 * were clicked and in what order. A second tap soon after a first may be swallowed, which is why
 * many tests let about half a second pass between taps. Lists adds a scroll view with forty rows
 * and checks when a finger scrolls and when it clicks.
 */
#include "engine/camera/camera.h"
#include "engine/draw/batch.h"
#include "engine/input/input.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/groups.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"

namespace engine {
namespace {

// A canvas of 1080 x 1920 units on a screen of as many pixels, with an event system.
class Widgets : public testing::Test {
 protected:
  Widgets() {
    Object* events = Object::create("Events");
    events->setTag("EventSystem");
    system = events->add<EventSystem>();
    canvas = Object::create("Canvas");
    canvas->add<Canvas>();
  }

  // Anchors and pivot lie in the lower left corner, so area is measured from the parent's lower
  // left corner, with y upwards.
  Object* widget(std::string_view name, Object* parent, Area area) {
    Object* object = Object::create(name, parent);
    Rect& rect = Rect::of(*object);
    rect.setAnchors({0, 0}, {0, 0});
    rect.setPivot({0, 0});
    rect.setSizeDifference(area.size());
    rect.setAnchoredPosition(area.min);
    return object;
  }

  Button* button(std::string_view name, Object* parent, Area area) {
    Button* button = widget(name, parent, area)->add<Button>();
    // Added before a test can add a handler of its own. The name is copied, since the view may be
    // gone by the time of the click.
    button->clicked.add(unowned, [this, name = std::string(name)] { heard += name + " "; });
    return button;
  }

  // Each of these runs one frame, so what was fed has been dealt with when it returns. A tap
  // therefore takes two frames, and tests that need less feed Input directly.
  void press(Vec2 at, int finger = 0) { Input::feedPress(at, finger), game.frame(); }
  void move(Vec2 at, int finger = 0) { Input::feedMove(at, finger), game.frame(); }
  void release(int finger = 0) { Input::feedRelease(finger), game.frame(); }
  void tap(Vec2 at) { press(at), release(); }

  // Declared before the Driver and so destroyed after it, since the buttons write into it.
  std::string heard;
  Driver game{{.screen = {1080, 1920}}};
  EventSystem* system;
  Object* canvas;
};

TEST_F(Widgets, TapsReachTheTopmostElementThatTakesInput) {
  button("under", canvas, {{100, 100}, {400, 400}});
  button("over", canvas, {{300, 100}, {600, 400}});
  Object* picture = widget("picture", canvas, {{100, 100}, {600, 400}});
  picture->add<Image>();

  tap({350, 200});
  tap({150, 200});
  tap({600, 200});  // the right edge is outside
  EXPECT_EQ(heard, "over under ");

  // Up to here the picture lay on top and let taps through. With input set it stops them, though
  // it has nothing to click.
  picture->get<Image>()->input = true;
  tap({350, 200});
  EXPECT_EQ(heard, "over under ");
  auto hits = EventSystem::hits({350, 200});
  // Hits come topmost first: picture, over, under.
  ASSERT_EQ(hits.size(), 3u);
  EXPECT_EQ(hits[0], picture);
  EXPECT_EQ(hits[2]->name, "under");

  system->object().setActive(false);
  EXPECT_TRUE(EventSystem::hits({350, 200}).empty());
}

TEST_F(Widgets, ASmallButtonIsAsWideAsAFinger) {
  widget("paper", canvas, {{0, 0}, {1000, 1000}})->add<Image>()->input = true;
  button("row", canvas, {{0, 0}, {1000, 200}});
  button("left", canvas, {{200, 200}, {240, 240}});
  button("right", canvas, {{270, 200}, {310, 240}});
  widget("cover", canvas, {{320, 200}, {400, 300}})->add<Image>()->input = true;

  // The small buttons are 40 wide. A tap 35 beside and above left still reaches it, one 45 away
  // does not. Between the two the nearer wins: 250 is 10 from left and 20 from right. Reach ends
  // where another button is hit itself, as row at y = 190, or where something that takes input
  // lies above, as cover at x = 330.
  const std::pair<Vec2, const char*> cases[] = {{{165, 275}, "left "},  {{155, 220}, ""},      {{250, 220}, "left "},
                                                {{260, 220}, "right "}, {{238, 220}, "left "}, {{220, 190}, "row "},
                                                {{330, 220}, ""}};
  for (const auto& [point, expected] : cases) {
    heard.clear();
    tap(point);
    EXPECT_EQ(heard, expected) << point.x << ' ' << point.y;
  }
}

TEST_F(Widgets, ATextThatHangsOutOfItsButtonTakesItsTaps) {
  button("card", canvas, {{0, 0}, {1000, 400}});
  Button* sold = button("sold", canvas, {{100, 100}, {300, 300}});
  // On the canvas the name covers (50, 40) to (350, 100), so the tap at (60, 60) lies on the text
  // and outside the button itself. The glow hangs out as well, but its tap goes to the card below.
  // An empty text reaches no further than its button.
  Object* name = widget("name", &sold->object(), {{-50, -60}, {250, 0}});
  widget("glow", &sold->object(), {{200, 0}, {300, 200}})->add<Image>();
  name->add<Text>()->text = "灵木";

  tap({60, 60});
  tap({350, 200});  // a picture may be a mere light
  name->get<Text>()->text = "";
  tap({340, 60});
  EXPECT_EQ(heard, "sold card card ");
}

TEST_F(Widgets, ATapShorterThanAFrameCounts) {
  button("ok", canvas, {{0, 0}, {200, 200}});
  // Press and release arrive in the same frame. Reading just the state at its end would show no
  // finger at all.
  Input::feedPress({100, 100});
  Input::feedRelease();
  game.frame();
  game.frame();
  EXPECT_EQ(heard, "ok ");
}

TEST_F(Widgets, ASecondTapMeansNothingThatHasComeUnderTheFinger) {
  Button* first = button("first", canvas, {{0, 0}, {400, 400}});
  // The new button covers the first one as soon as that is clicked, so a quick second tap would
  // land on something the player has not yet seen.
  first->clicked.add(unowned, [&] { button("new", canvas, {{0, 0}, {400, 400}}); });
  press({1000, 1000}, 1);  // a thumb, which rests there
  tap({100, 100});
  // 30 units from the first tap and a few frames after it: swallowed. The next one is 200 away
  // from the first and counts at once.
  tap({130, 100});
  EXPECT_EQ(heard, "first ");
  tap({300, 100});  // a quick hand, which knows what it wants
  game.run(0.4);
  tap({100, 100});
  EXPECT_EQ(heard, "first new new ");
  EventSystem::ignoreSecondTap();
  tap({300, 100});
  tap({100, 100});
  EXPECT_EQ(heard, "first new new new new ") << "who has tapped elsewhere meanwhile means what he taps";
  EventSystem::ignoreSecondTap();
  game.run(0.2);
  // By the clock the press is seen 0.2 + 0.33 s after the call, longer than the 0.4 s that
  // sufficed above. It may have come at any time during the long frame, though, so it is still
  // swallowed.
  Input::feedPress({100, 100}), game.frame(1.0 / 3), release();
  EXPECT_EQ(heard, "first new new new new ") << "a stall tells late of a press";
}

TEST_F(Widgets, WhatComesLateIsStillSeenBeforeASecondTapCounts) {
  button("home", canvas, {{0, 0}, {400, 400}});
  tap({100, 100});
  EventSystem::ignoreSecondTap(1);
  {
    // The wait of 1 s is not used up while this lives. The tap 0.5 s after its end is 1.4 s after
    // the first and still swallowed; another half second later a tap counts.
    const EventSystem::Coming page;
    game.run(0.9);
  }
  game.run(0.5), tap({100, 100});
  EXPECT_EQ(heard, "home ");
  game.run(0.5), tap({100, 100});
  EXPECT_EQ(heard, "home home ");
}

TEST_F(Widgets, AThumbThatRestedWhileAnotherFingerTappedClicksNothing) {
  button("shade", canvas, {{0, 0}, {200, 200}});
  button("buy", canvas, {{500, 0}, {900, 200}});
  press({100, 100}, 1);
  game.run(0.6);
  tap({600, 100});
  // This finger had rested for 0.6 s when the other one tapped, so letting go is no click. Below,
  // the same order of events within a few frames gives both.
  release(1);
  EXPECT_EQ(heard, "buy ");
  game.run(0.5);
  press({100, 100}, 1), tap({600, 100}), release(1);
  EXPECT_EQ(heard, "buy buy shade ") << "two quick thumbs";
}

TEST_F(Widgets, TwoFingersAtOnceAreADoubleTap) {
  button("buy", canvas, {{0, 0}, {400, 400}});
  button("reroll", canvas, {{500, 0}, {900, 400}})->clicked.add(unowned, [] { EventSystem::ignoreSecondTap(); });
  // Two fingers 30 apart go down and up on each button. buy hears both; reroll asks in its click
  // to ignore a second tap, and the other finger is one.
  for (float x : {100.f, 600.f}) {
    press({x, 100}), press({x + 30, 100}, 1);
    release(), release(1);
  }
  EXPECT_EQ(heard, "buy buy reroll ");
}

TEST_F(Widgets, ASecondTapLeavesTheKeyboardToWhatTheFirstHasOpened) {
  Button* pencil = button("pencil", canvas, {{0, 0}, {200, 200}});
  Button* name = button("name", canvas, {{500, 0}, {900, 200}});
  // The pencil hides itself, so the second tap falls on an empty spot. Such a tap normally takes
  // the selection away, as the last lines show, but here it belongs to the first and leaves it
  // alone.
  pencil->clicked.add(unowned, [&] { pencil->object().setActive(false), EventSystem::select(name); });
  tap({100, 100}), tap({100, 100});
  EXPECT_EQ(EventSystem::selected(), name);
  game.run(0.5), tap({100, 100});
  EXPECT_FALSE(EventSystem::selected());
}

TEST_F(Widgets, AQuickHandMeansTheNextRowOfAListThatIsDrawnAnew) {
  // The row that replaces the old one has its name and its place, so quick taps go on counting,
  // unlike those on the button called new further up. draw is captured by reference and has to
  // outlive the handlers; row is copied, since the local pointer is gone when the tap comes.
  std::function<void()> draw = [&] {
    Button* row = button("row", canvas, {{0, 0}, {400, 400}});
    row->clicked.add(unowned, [&, row] { row->object().destroy(), draw(); });
  };
  draw();
  for (int i = 0; i < 3; ++i) tap({100, 100});
  EXPECT_EQ(heard, "row row row ");
}

TEST_F(Widgets, AQuickHandReachesWhatLaterLiesUnderAClosingWindow) {
  button("below", canvas, {{0, 0}, {400, 400}});
  Button* cross = button("cross", canvas, {{0, 0}, {400, 400}});
  press({100, 100});
  // The pressed button vanishes before the release, so there was no click, and the tap right after
  // it is not taken for a second one.
  cross->object().setActive(false);
  release();
  tap({100, 100});
  EXPECT_EQ(heard, "below ");
}

TEST_F(Widgets, AButtonThatCannotBeUsedSwallowsTheTap) {
  button("below", canvas, {{0, 0}, {400, 400}});
  Button* off = button("off", canvas, {{0, 0}, {200, 200}});
  off->interactable = false;
  tap({100, 100});
  press({100, 100});
  // Being usable again at the release is not enough: the button was off when it was pressed, so
  // the press is lost.
  off->interactable = true;
  release();
  auto* group = canvas->add<AlphaGroup>();
  // The group switches off what lies below it, for taps and for clicks by code alike, although the
  // button itself is on again. Taps are still swallowed; they pass through once the group's input
  // is off as well.
  group->interactable = false;
  tap({100, 100});
  EventSystem::click(off->object());
  EXPECT_EQ(heard, "");
  group->input = false;
  EXPECT_TRUE(EventSystem::hits({100, 100}).empty());
}

TEST_F(Widgets, AButtonShowsThatItIsOffAlsoWhenItIsAsHighAsTheScreen) {
  Button* off = button("off", canvas, {{0, 0}, {1080, 1920}});
  off->interactable = false;
  Affine view;
  Paint paint;
  off->look(view, paint);
  // look writes the colour the button is drawn with into paint. At rest red is exactly 1, as tests
  // below check; less means darkened.
  EXPECT_LT(paint.color.r, 1);
}

TEST_F(Widgets, ClickByCodeNeedsNoEventSystem) {
  Button* hidden = button("hidden", canvas, {{0, 0}, {200, 200}});
  button("cover", canvas, {{0, 0}, {200, 200}});
  system->object().setActive(false);
  // Goes straight to the object: neither the cover above it nor the missing event system matters.
  EventSystem::click(hidden->object());
  EXPECT_EQ(heard, "hidden ");
}

TEST_F(Widgets, WhatHasComeUpOverAPressedButtonTakesItsTap) {
  button("ok", canvas, {{0, 0}, {200, 200}});
  press({100, 100});
  // What lies on top is looked up again at the release. The popup has come in between, so the
  // button is no longer what the finger stands on.
  Object* popup = widget("popup", canvas, {{0, 0}, {400, 400}});
  popup->add<Image>()->input = true;
  release();
  EXPECT_EQ(heard, "");
  popup->setActive(false);
  tap({100, 100});
  EXPECT_EQ(heard, "ok ");

  press({100, 100});
  canvas->add<AlphaGroup>()->input = false;  // its window begins to close
  release();
  EXPECT_EQ(heard, "ok ");
}

TEST_F(Widgets, AButtonThatWasHiddenUnderAFingerComesBackReleased) {
  Button* ok = button("ok", canvas, {{0, 0}, {200, 200}});
  press({100, 100});
  ok->object().setActive(false);
  release();
  ok->object().setActive(true);
  // Gives the button time to fade back before its colour is compared exactly.
  game.run(0.5);
  Affine view;
  Paint paint;
  ok->look(view, paint);
  EXPECT_EQ(paint.color.r, 1);
}

TEST_F(Widgets, AFingerOnTheScreenTakesThePlaceOfAMouseThatIsDown) {
  Button* ok = button("ok", canvas, {{0, 0}, {200, 200}});
  press({100, 100});
  // A second press of finger 0 without a release in between drops the first, which must neither
  // click nor leave the button looking pressed. The second release then finds nothing to end.
  press({600, 600});  // both count as the first finger
  release();
  release();
  game.run(0.5);
  Affine view;
  Paint paint;
  ok->look(view, paint);
  EXPECT_EQ(paint.color.r, 1);
  EXPECT_EQ(heard, "");
}

TEST_F(Widgets, SwitchedOffEventSystemReleasesWhatIsPressed) {
  button("ok", canvas, {{0, 0}, {200, 200}});
  press({100, 100});
  // Switching off forgets the press, so the release after switching on again has no button to
  // click.
  system->object().setActive(false);
  system->object().setActive(true);
  release();
  EXPECT_EQ(heard, "");
}

TEST_F(Widgets, MasksHideTheirChildrenFromTaps) {
  Object* view = widget("view", canvas, {{100, 100}, {300, 300}});
  Mask* mask = view->add<Mask>();
  // On the canvas inner reaches from (0, 100) to (500, 300) and the mask from (100, 100) to (300,
  // 300). The tap at 50 is on the button and outside the mask; as a hole the mask turns this
  // round.
  button("inner", view, {{-100, 0}, {400, 200}});
  tap({50, 150});
  EXPECT_EQ(heard, "");
  tap({150, 150});
  EXPECT_EQ(heard, "inner ");
  mask->shape = MaskShape::hole;
  tap({150, 150});
  EXPECT_EQ(heard, "inner ");
  tap({50, 150});
  EXPECT_EQ(heard, "inner inner ");
}

TEST_F(Widgets, WindowsLieInTheOrderOfTheirCanvases) {
  Canvas* windows[3];
  for (int i = 0; i < 3; ++i) {
    windows[i] = Object::create("window" + toText(i))->add<Canvas>();
    button("window" + toText(i), &windows[i]->object(), {{0, 0}, {100, 100}});
  }
  // The wait keeps these taps, all on one spot, from being swallowed as second ones.
  const auto tapLater = [&] { game.run(0.5), tap({50, 50}); };
  tapLater();
  // An index beyond the last puts the window at the end and thus on top. The order set next
  // outweighs that place, until the window is hidden.
  windows[0]->object().setSiblingIndex(100);
  tapLater();
  windows[1]->order = 1;
  tapLater();
  windows[1]->object().setActive(false);
  tapLater();
  EXPECT_EQ(heard, "window2 window0 window1 window0 ");
}

TEST_F(Widgets, BubblesInTheWorldAreTappedWhereTheCameraShowsThem) {
  Object* eye = Object::create("camera");
  eye->setTag("MainCamera");
  // size is half the height of the view: 1920 pixels for 19.2 units.
  eye->add<Camera>()->size = 9.6f;  // 100 pixels for each unit
  eye->setPosition({50, 0});

  Object* bubble = Object::create("bubble");
  bubble->setPosition({52, 3});
  bubble->setLocalScale({0.01f, 0.01f, 1});
  Canvas* board = bubble->add<Canvas>();
  board->space = CanvasSpace::world;
  board->rect().setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  board->rect().setSizeDifference({100, 100});
  button("bubble", bubble, {{0, 0}, {100, 100}});
  game.frame();
  // The bubble is 2 units right of the camera and 3 above it, so 200 and 300 pixels from the
  // middle (540, 960). The board is 100 pixels wide there, from 690 to 790: x = 700 hits it and
  // 680 does not.
  EXPECT_NEAR((board->rect().toScreen({0, 0}) - Vec2{740, 1260}).length(), 0, 0.01f);
  tap({700, 1220});
  tap({680, 1220});
  EXPECT_EQ(heard, "bubble ");

  // Windows lie above the world.
  Object* cover = widget("cover", canvas, {{0, 0}, {1080, 1920}});
  cover->add<Image>()->input = true;
  tap({700, 1220});
  EXPECT_EQ(heard, "bubble ");

  // What stands on a camera follows its view.
  Canvas* layer = Object::create("layer")->add<Canvas>();
  layer->space = CanvasSpace::camera;
  game.frame();
  // Half the width is 540 pixels or 5.4 units, so the left edge is at 50 - 5.4. The size of the
  // layer stays in canvas units.
  EXPECT_NEAR(layer->rect().corners()[0].x, 44.6f, 1e-3f);
  EXPECT_NEAR(layer->rect().corners()[2].y, 9.6f, 1e-3f);
  EXPECT_EQ(layer->rect().size(), (Vec2{1080, 1920}));
}

// ---- lists --------------------------------------------------------------------------------------------------------

class Lists : public Widgets {
 protected:
  // Forty rows of 100 make 4000 units in a view of 1000, so the list can move by 3000. The content
  // hangs from the top edge and grows downwards, which puts row0 at y 900 to 1000. The frame at
  // the end lets the column and the fitter do their work before a test begins.
  Lists() {
    Object* view = widget("list", canvas, {{0, 0}, {400, 1000}});
    list = view->add<ScrollView>();
    content = Object::create("content", view);
    Rect& rect = Rect::of(*content);
    rect.setAnchors({0, 1}, {1, 1});
    rect.setPivot({0, 1});
    content->add<Column>();
    content->add<SizeFitter>()->fit = Fit::height;
    for (int i = 0; i < 40; ++i) button("row" + toText(i), content, {{0, 0}, {400, 100}});
    list->content = content;
    list->scrolled.add(unowned, [this](Vec2) { ++moves; });
    game.frame();
  }

  // A finger moves that far up in a tenth of a second.
  void swipe(float way, bool letGo = true) {
    // One frame for the press and six for the way. Without letGo the finger stays down at the end,
    // so offsets can be compared before any glide sets in.
    press({200, 500});
    for (int i = 1; i <= 6; ++i) move({200, 500 + way * static_cast<float>(i) / 6});
    if (letGo) release();
  }

  int moves = 0;
  ScrollView* list;
  Object* content;
};

TEST_F(Lists, FollowTheFingerAndGlideOn) {
  EXPECT_EQ(list->range().y, 3000);
  swipe(300, false);
  EXPECT_NEAR(list->offset().y, 300, 0.01f);
  EXPECT_EQ(heard, "");
  release();
  game.run(0.2);
  EXPECT_GT(list->offset().y, 500);
  game.run(5);
  float rest = list->offset().y;
  int seen = moves;
  // A list at rest also stops telling of it: scrolled must not be called in this half second.
  game.run(0.5);
  EXPECT_EQ(list->offset().y, rest);
  EXPECT_EQ(moves, seen);
  EXPECT_EQ(heard, "");  // nothing was clicked on the way
}

TEST_F(Lists, GlideOnAfterAFlickWithinOneSlowFrame) {
  press({200, 500});
  // Move and release fall into one frame, so the speed has to come from this single step of 200.
  Input::feedMove({200, 700});
  Input::feedRelease();
  game.run(1, 0.1);
  EXPECT_GT(list->offset().y, 500);
}

TEST_F(Lists, GiveWayBeyondTheirEndsAndComeBack) {
  swipe(-400, false);
  // Past its end the list follows, but by less than the 400 of the finger.
  EXPECT_LT(list->offset().y, -50);
  EXPECT_GT(list->offset().y, -400);
  release();
  game.run(1.5);
  EXPECT_EQ(list->offset().y, 0);
}

TEST_F(Lists, APressStopsAMovingListAndClicksNothing) {
  swipe(600);
  // The press catches the gliding list and is used up by that; the next tap finds it at rest and
  // clicks a row.
  tap({200, 500});
  float there = list->offset().y;
  game.run(0.3);
  EXPECT_EQ(list->offset().y, there);
  EXPECT_EQ(heard, "");
  tap({200, 500});
  EXPECT_NE(heard, "");
}

TEST_F(Lists, ATremblingFingerStillClicks) {
  press({200, 950});
  // 25 units off, too little to begin a drag.
  move({215, 930});
  release();
  EXPECT_EQ(heard, "row0 ");
  EXPECT_EQ(list->offset().y, 0);
}

TEST_F(Lists, ASwipeAcrossThemIsNoClickAndMayBecomeADrag) {
  press({100, 500});
  move({200, 510});
  release();
  EXPECT_EQ(heard, "");
  press({100, 500});
  move({150, 510});
  // A drag that begins late still counts from the press: 600 - 500 = 100, with the first 10
  // included.
  move({150, 600});
  EXPECT_EQ(list->offset().y, 100);
  release();
  // Where nothing can move, a clumsy tap is a tap, and a swipe still none.
  content->get<SizeFitter>()->setEnabled(false);
  // 900 is less than the view's 1000, so nothing can move. The fitter has to be off, or it would
  // set the height from the rows again.
  Rect::of(*content).setSize({400, 900});
  game.run(2);
  press({200, 950});
  move({240, 950});
  release();
  EXPECT_EQ(heard, "row0 ");
  press({100, 950});
  move({300, 950});
  release();
  EXPECT_EQ(heard, "row0 ");
}

TEST_F(Lists, CanBeMovedByCode) {
  // 0 is the lower end and 1 the upper; values beyond are held, so 2 leads to offset 0. The offset
  // changes at once, while scrolled is called in the next frame.
  list->setNormalized({0, 0});
  EXPECT_EQ(list->offset().y, 3000);
  game.frame();
  EXPECT_EQ(moves, 1);
  tap({200, 50});
  EXPECT_EQ(heard, "row39 ");
  list->setNormalized({0, 2});
  EXPECT_EQ(list->offset().y, 0);
}

TEST_F(Lists, StayWhereCodeHasSentThemAlsoFromAGlide) {
  swipe(600);
  // Ends the glide too; otherwise its speed would carry the list away again in the second that
  // follows.
  list->setOffset({});
  game.run(1);
  EXPECT_EQ(list->offset().y, 0);
}

TEST_F(Lists, FollowTheFingerAlsoOnTheirWay) {
  tween(content).anchorYTo(1000, 2);
  game.run(0.5);
  const float caught = list->offset().y;
  // The tween still has 1.5 s to go when the finger lands. It has to give way, or its own movement
  // would be added to the 300.
  swipe(300, false);
  EXPECT_NEAR(list->offset().y, caught + 300, 0.01f);
}

TEST_F(Lists, LeaveSidewaysDragsToWhatIsAroundThem) {
  Object* pager = widget("pager", canvas, {{0, 0}, {400, 1000}});
  auto* pages = pager->add<ScrollView>();
  pages->direction = ScrollDirection::horizontal;
  Object* strip = widget("strip", pager, {{0, 0}, {1200, 1000}});
  pages->content = strip;
  // The list now lies inside the strip, so both views are under the finger, and the direction of
  // the drag decides which one moves: 6 x 30 = 180 sideways.
  list->object().setParent(strip);
  game.frame();
  press({300, 500});
  for (int i = 1; i <= 6; ++i) move({300 - 30.0f * static_cast<float>(i), 500});
  EXPECT_NEAR(pages->offset().x, 180, 0.01f);
  EXPECT_EQ(list->offset().y, 0);
  release();
  // The wheel is for what is around them once they show all they have.
  content->get<SizeFitter>()->setEnabled(false);
  Rect::of(*content).setSize({400, 900});
  // Back to the start, so the 160 below is the way of the wheel alone.
  pages->setNormalized({0, 0});
  game.wheel(-1);
  game.run(1);
  EXPECT_NEAR(pages->offset().x, 160, 1);
}

// ---- values -------------------------------------------------------------------------------------------------------

TEST_F(Widgets, SlidersFollowTheFingerBetweenTheirBounds) {
  auto* slider = widget("slider", canvas, {{100, 100}, {500, 160}})->add<Slider>();
  slider->max = 10;
  slider->whole = true;
  std::vector<float> values;
  slider->valueChanged.add(unowned, [&](float value) { values.push_back(value); });
  // The 400 units of the slider stand for 0 to 10: x = 300 gives 5, 344 gives 6.1 and so 6, and
  // 800 is held at 10.
  press({300, 130});
  move({344, 130});
  move({800, 130});
  release();
  // Already at 10, so this and the 42, which is held at 10, tell nothing. Nor does setSilently;
  // but the new bounds push 3 up to 4, and that is told.
  slider->set(10);
  slider->set(42);
  slider->setSilently(3);
  slider->setBounds(4, 6);
  EXPECT_EQ(values, (std::vector<float>{5, 6, 10, 4}));
}

TEST_F(Widgets, TogglesOfAGroupExcludeEachOther) {
  Toggle* toggles[2];
  for (int i = 0; i < 2; ++i) {
    float left = 200.0f * static_cast<float>(i);
    Object* object = widget("toggle", canvas, {{left, 0}, {left + 100, 100}});
    toggles[i] = object->add<Toggle>();
    toggles[i]->group = canvas;
    toggles[i]->mark = Object::create("mark", object);
    toggles[i]->valueChanged.add(unowned, [this, i](bool on) { heard += format("{0}{1} ", i, on); });
  }
  tap({50, 50});
  // Swallowed or not, a tap on the toggle that is on may not leave the group without one.
  tap({50, 50});  // one of them stays on
  tap({250, 50});
  // The old toggle is switched off before the new one reports, and the marks follow the values.
  EXPECT_EQ(heard, "0True 0False 1True ");
  EXPECT_FALSE(toggles[0]->mark->active());
  EXPECT_TRUE(toggles[1]->mark->active());
}

}  // namespace
}  // namespace engine
