/*
 * Builds a small scene around a camera and feeds it fingers, wheel and changes of the window to
 * see where the view ends up. The camera looks at a follow point, so dragging the map means moving
 * that point, and most positions here are read from it. The view's size is half its height in
 * world units: 9.4 shows 18.8 from top to bottom. `PlayerInteractionManager` turns raw touches
 * into taps, holds and zooming. Many tests repeat a gesture in slow frames, because several
 * touches may then fall into a single one.
 */
#include "world/map/camera_manager.h"

#include "engine/assets/resources.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/testing/driver.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "world/map/mouse_in_rect_system.h"
#include "world/map/player_interaction_manager.h"

namespace {

// A scene with nothing but a view and someone who reads the fingers.
struct View {
  Driver game;
  Object* point;
  Sprite* bounds;
  CameraManager* view;
  PlayerInteractionManager* input;

  // Each test makes its own view, so no drag or zoom is carried over. The default lens of 9.4 fits
  // the default screen exactly and is left unscaled.
  explicit View(IntVec2 screen = {1080, 2340}, float lens = 9.4f) : game({.screen = screen}) {
    input = Object::create("输入")->add<PlayerInteractionManager>();
    point = Object::create("跟随点");
    bounds = Object::create("天")->add<Sprite>();
    bounds->picture = Resources::load<Picture>("nature/天色");  // 0.4 units wide and high
    // 0.4 * 200 makes a picture of 80 x 80 units, from -40 to 40 on each axis.
    bounds->object().setLocalScale({200, 200, 1});
    auto* lensObject = Object::create("虚拟相机");
    auto* virtualCamera = lensObject->add<VirtualCamera>();
    virtualCamera->follow = point;
    virtualCamera->size = lens;

    Object* camera = Object::create("相机");
    // The object stays inactive until its fields are set, so that the manager does not wake up
    // with its camera, follow point and bounds still empty.
    camera->setActive(false);
    camera->setTag("MainCamera");
    view = camera->add<CameraManager>();
    view->camera = camera->add<Camera>();
    view->cameraFollowPoint = point;
    view->virtualCamera = virtualCamera;
    view->impulseSource = lensObject->add<ImpulseSource>();
    view->targetSprite = bounds;
    camera->setActive(true);
    game.frame();
  }
  // The follow point and not the camera itself, so this reads the place the manager has chosen.
  Vec2 at() const { return point->position().xy(); }

  // Two fingers part by so many pixels in each sixtieth of a second, in frames that last several of these.
  void spread(float from, float to, float pixels, float slower) {
    game.press({from - 200, 1000}, 0);
    game.press({from, 1000}, 1);
    game.frame();
    // Step and frame grow together, which keeps the fingers' speed the same. With 3 pixels and
    // `slower` 5 they part by 15 pixels in a frame of a twelfth of a second.
    const float step = pixels * slower;
    for (float x = from + step; x <= to; x += step) game.move({x, 1000}, 1), game.frame(slower / 60.0);
  }

  // The lower half of the screen takes input.
  Rect& panel() {
    Object* events = Object::create("事件");
    events->setTag("EventSystem");
    events->add<EventSystem>();
    Object* canvas = Object::create("画布");
    canvas->add<Canvas>();
    Object* panel = Object::create("面板", canvas);
    panel->add<Image>()->input = true;
    Rect& rect = Rect::of(*panel);
    // The panel is stretched between its anchors, and with no difference in size it covers exactly
    // y from 0 to 1170 on the default screen. The frame afterwards lets the layout take effect
    // before a finger is put down.
    rect.setAnchors({0, 0}, {1, 0.5f});
    rect.setSizeDifference({});
    game.frame();
    return rect;
  }
};

void expectNear(Vec2 a, Vec2 b) {
  EXPECT_NEAR(a.x, b.x, 0.01f);
  EXPECT_NEAR(a.y, b.y, 0.01f);
}

}  // namespace

// On the same width a shorter screen gets a smaller view: 9.4 * 1920 / 2340 is about 7.71. The
// result is kept between 5 and 20, which decides the wide screen and the lens of 30.
TEST(CameraManager, TheLensIsSetForATallPhone) {
  struct Case {
    IntVec2 screen;
    float lens, size;
  } cases[] = {{{1080, 2340}, 9.4f, 9.4f},
               {{1080, 1920}, 9.4f, 9.4f * 1920 / 2340},
               {{2000, 1000}, 9.4f, 5},
               {{1080, 2340}, 30, 20}};
  for (const Case& c : cases) {
    View v(c.screen, c.lens);
    EXPECT_NEAR(v.view->orthographicSize(), c.size, 1e-4f);
    EXPECT_EQ(CameraManager::singleton(), v.view);
  }
  // The same sizes must come out when the window starts in another shape and changes later.
  for (const Case& c : cases) {
    View v({1500, 1800}, c.lens);
    Window::resize(c.screen);
    v.game.run(0.5);
    EXPECT_NEAR(v.view->orthographicSize(), c.size, 1e-4f) << "an unfolded phone was folded";
  }
  View v;
  v.view->SetOrthographicSize(7);
  // 630 small changes of width, each with its own frame; a size that was set on purpose must
  // outlast them all.
  for (int width = 1080; width < 2340; width += 2) Window::resize({width, 2340}), v.game.frame();
  EXPECT_EQ(v.view->orthographicSize(), 7) << "a fight, or his own choice, while the window's edge is dragged";
}

// The rule of a drag is that the point of the world first touched stays under the finger. It is
// checked after each move, so an error cannot hide in the sum.
TEST(CameraManager, TheMapFollowsTheFinger) {
  View v;
  Vec2 grabbed = v.view->camera->screenToWorld(Vec2{500, 1200});
  v.game.press({500, 1200});
  v.game.frame();
  for (Vec2 to : {Vec2{520, 1190}, {700, 900}, {400, 1500}}) {
    v.game.move(to);
    v.game.frame();
    expectNear(v.view->camera->screenToWorld(to), grabbed);
  }
  v.game.release();
  v.game.frame();
  EXPECT_FALSE(v.view->isDragging);

  v.view->CanDragCamera = false;
  Vec2 before = v.at();
  v.game.drag({500, 1200}, {300, 900});
  EXPECT_EQ(v.at(), before);
}

TEST(CameraManager, TheMapFollowsAQuickSwipeInSlowFrames) {
  View v;
  const Vec2 grabbed = v.view->camera->screenToWorld(Vec2{500, 1200});
  v.game.press({500, 1200});
  // Press and first move fall into one frame, last move and release into another. The drag must
  // still start at the place of the press and end at the place of the release.
  v.game.move({600, 1100});
  v.game.frame(0.1);
  v.game.move({700, 900});
  v.game.release();
  v.game.frame(0.1);
  expectNear(v.view->camera->screenToWorld(Vec2{700, 900}), grabbed);
}

// Runs all four cases: both fingers put down in one frame or in two, and either of them staying.
TEST(CameraManager, TheFingerThatStaysAfterAPinchDragsTheMapButDoesNotTearItAway) {
  for (bool together : {false, true})
    for (int stays : {0, 1}) {
      View v;
      v.game.press({200, 600}, 0);
      if (!together) v.game.frame();
      v.game.press({800, 1800}, 1);
      v.game.frame();
      v.game.move({500, 900}, stays);
      v.game.frame();
      v.game.release(1 - stays);
      v.game.run(0.3);  // it is far from where the drag began
      expectNear(v.at(), {0, 0});
      v.game.move({500, 800}, stays);
      v.game.frame();
      // 100 pixels are 0.8 units at the size of 9.4, and more after this pinch, which brought the
      // fingers closer and so widened the view. The drag must go on from where the finger is now.
      EXPECT_GT(v.at().y, 0.5f) << together << stays;
    }
}

TEST(CameraManager, OneThumbAfterTheOtherDoesNotTearTheMapAwayAlsoWithinASlowFrame) {
  View v;
  v.game.press({200, 600}, 0);
  v.game.frame();
  v.game.press({800, 1800}, 1);
  // The second thumb comes down and the first goes up within one frame. The drag has to change
  // fingers without taking the distance between them for a movement.
  v.game.release(0);
  v.game.frame(0.1);
  expectNear(v.at(), {0, 0});
  const Vec2 grabbed = v.view->camera->screenToWorld(Vec2{800, 1800});
  v.game.move({700, 1500}, 1);
  v.game.frame();
  expectNear(v.view->camera->screenToWorld(Vec2{700, 1500}), grabbed);
}

TEST(CameraManager, WidgetsKeepTheFingerUnlessTheyAreMasks) {
  View v;
  Object& panel = v.panel().object();
  // A drag that begins on the panel belongs to the panel, even if it ends on the open map.
  v.game.drag({500, 300}, {700, 900});
  expectNear(v.at(), {0, 0});

  v.game.press({500, 1800});  // from the map onto the panel: the drag is still on
  v.game.frame();
  v.game.move({500, 600});
  v.game.frame();
  const Vec2 there = v.at();
  EXPECT_GT(there.y, 1) << "the way to it counts";
  v.game.move({500, 300});
  v.game.frame();
  v.game.release();
  v.game.frame();
  // Let go over the panel, the drag leaves its flag set. The next touch begins on the panel and
  // still moves nothing.
  EXPECT_TRUE(v.view->isDragging);
  v.game.drag({500, 300}, {700, 1500});
  expectNear(v.at(), there);

  // A widget with this tag lets the drag through. 200 pixels to the right are 1.6 units, and the
  // view moves left by as much.
  panel.setTag("Mask");
  v.game.drag({500, 300}, {700, 900});
  EXPECT_LT(v.at().x, -1);
  EXPECT_FALSE(v.view->isDragging);
}

TEST(MouseInRect, TellsEachStepWhetherThePointerIsThere) {
  View v;
  Rect& panel = v.panel();
  auto* hover = Object::create("悬停")->add<MouseInRectSystem>();
  int in = 0, out = 0;
  hover->AddMouseAction(&panel, {unowned, [&] { ++in; }}, {unowned, [&] { ++out; }});
  v.game.move({500, 300});
  // Five steps of 0.02. The action runs at each step and not only on entering, and one step is
  // allowed for the pointer's move to be noticed.
  v.game.run(0.1, 0.02);
  EXPECT_GE(in, 4);
  EXPECT_LE(out, 1);
  in = out = 0;
  v.game.move({500, 1800});
  v.game.run(0.1, 0.02);
  EXPECT_GE(out, 4);
  // While the panel is inactive neither action runs, not even the one for being outside.
  panel.object().setActive(false);
  in = out = 0;
  v.game.run(0.1, 0.02);
  EXPECT_EQ(in + out, 0);
}

TEST(CameraManager, StaysOnThePictureAndRestsWhenThatIsTooSmall) {
  View v;
  v.point->setPosition({500, -500, 3});
  v.game.run(0.05);
  float half = 40;
  // The view's edge stops at the picture's edge. Half the view is 4.34 wide and 9.4 high, so the
  // point rests at 35.66 and -30.6, and its depth is left alone.
  expectNear(v.at(), {half - 9.4f * 1080 / 2340, -half + 9.4f});
  EXPECT_EQ(v.point->position().z, 3);

  v.bounds->object().setLocalScale({30, 30, 1});  // 12 x 12 units below a view of 8.7 x 18.8
  // The view is higher than the picture, so no place keeps it inside. It goes back to the middle,
  // wherever the point was put.
  for (float y : {-3.0f, 4.0f, 0.5f}) {
    v.point->setPosition({0, y, 0});
    v.game.run(0.05);
    expectNear(v.at(), {0, 0});
  }
}

TEST(CameraManager, ViewSizeAndLookingRunOnRealTime) {
  View v;
  // With game time stopped, only what runs on real time can still move.
  Time::setScale(0);
  v.view->ChangeOrthographicSizeSmoothly(12, -1);
  v.game.run(0.15);
  float half = v.view->orthographicSize();
  // Halfway from 9.4 to 12.
  EXPECT_NEAR(half, 10.7f, 0.3f);
  // A new change replaces the running one and starts from the size reached so far. Half of its 0.2
  // seconds later the size is midway, about 8.35.
  v.view->ChangeOrthographicSizeSmoothly(6, Ease::Linear, 0.2f);  // from here
  v.game.run(0.1);
  EXPECT_NEAR(v.view->orthographicSize(), (half + 6) / 2, 0.3f);

  bool arrived = false;
  v.view->CameraLookAt({4, 3, 0}, {unowned, [&] { arrived = true; }}, 0.5f, 7);
  // The lock holds while the camera travels and is gone once it has arrived.
  EXPECT_TRUE(v.view->lockMoving());
  v.game.run(0.6);
  EXPECT_TRUE(arrived);
  EXPECT_FALSE(v.view->lockMoving());
  expectNear(v.at(), {4, 3});
  EXPECT_FLOAT_EQ(v.view->orthographicSize(), 7);
}

TEST(CameraManager, ActionsFollowTheCameraWhileTheirObjectLives) {
  View v;
  Object* bubble = Object::create("气泡");
  int runs = 0;
  // The action depends on the object passed with it: it pauses while that is inactive, goes on
  // when it is active again, and ends with it. Nobody has to remove it.
  v.view->AddOnCameraUpdate(bubble, [&] { ++runs; });
  v.game.run(0.1);
  EXPECT_GT(runs, 5);
  bubble->setActive(false);
  int before = runs;
  v.game.run(0.1);
  EXPECT_EQ(runs, before);
  bubble->setActive(true);
  v.game.frame();
  EXPECT_GT(runs, before);
  bubble->destroyNow();
  before = runs;
  v.game.run(0.1);
  EXPECT_EQ(runs, before);
}

// Speed counts as well as distance: 45 pixels at this slow pace change the size by only about 0.5,
// while 20 pixels in one go change it by 2. The result must not depend on the length of a frame.
TEST(PlayerInteraction, ASlowPinchDoesNotRunToTheLimitAtAnyFrameRate) {
  for (float slower : {0.5f, 1.f, 2.f, 5.f}) {
    View v;
    v.spread(600, 645, 3, slower);
    v.game.run(0.4);
    EXPECT_NEAR(v.view->orthographicSize(), 8.9f, 0.3f) << slower;
  }
}

TEST(PlayerInteraction, TheViewZoomsWhileThePinchGoesOn) {
  for (float slower : {0.5f, 1.f, 2.f, 5.f}) {
    View v;
    v.spread(400, 800, 10, slower);
    // Read without any further waiting, so the zoom has to keep up with the fingers and not begin
    // when they rest.
    EXPECT_NEAR(v.view->orthographicSize(), 7.2f, 0.1f) << slower;
  }
}

TEST(PlayerInteraction, QuickTapsStayApartInSlowFrames) {
  View v;
  std::string heard;
  v.input->onMouseDown.add(unowned, [&](Vec3 at) { heard += format("d{0} ", at.x); });
  v.input->onMouseUp.add(unowned, [&](Vec3 at) { heard += format("u{0} ", at.x); });
  // The release of one tap and the press of the next fall into the same slow frame, yet each must
  // be told in order and with its own place.
  for (float x : {300.f, 600.f, 900.f}) {
    v.game.press({x, 900});
    v.game.frame(0.1);
    v.game.release();
  }
  v.game.press({100, 900});
  // A touch that is cancelled still ends with an up, so nobody who heard the down is left waiting.
  Input::feed({.kind = InputEvent::Kind::Cancel});  // the window loses the focus
  v.game.run(0.2, 0.1);
  EXPECT_EQ(heard, "d300 u300 d600 u600 d900 u900 d100 u100 ");
}

TEST(PlayerInteraction, AQuickPinchInSlowFramesIsNoTap) {
  View v;
  int ups = 0;
  v.input->onMouseUp.add(unowned, [&](Vec3) { ++ups; });
  // The fingers come down and leave one at a time, a slow frame apart, so there are moments with
  // just one finger. None of them may pass for a tap.
  for (int finger : {0, 1}) v.game.press({500, 900}, finger), v.game.frame(0.07);
  for (int finger : {0, 1}) v.game.release(finger), v.game.frame(0.07);
  EXPECT_EQ(ups, 0);
}

TEST(PlayerInteraction, TellsTapsPinchesWheelAndKeysApart) {
  View v;
  std::string heard;
  v.input->onMouseDown.add(unowned, [&](Vec3) { heard += 'd'; });
  v.input->onMouseHold.add(unowned, [&](Vec3) { heard += 'h'; });
  v.input->onMouseUp.add(unowned, [&](Vec3) { heard += 'u'; });

  v.game.tap(Vec2{500, 900});
  v.game.frame();
  EXPECT_EQ(heard.substr(0, 2), "dh");
  EXPECT_EQ(heard.back(), 'u');

  // Two fingers that part by 20 pixels zoom in by 2.
  heard.clear();
  v.game.press({400, 1000}, 0);
  v.game.press({600, 1000}, 1);
  v.game.frame();
  heard.clear();
  v.game.move({620, 1000}, 1);
  v.game.frame();
  v.game.run(0.4);
  EXPECT_NEAR(v.view->orthographicSize(), 7.4f, 0.01f);
  v.game.release(1);
  // The finger that remains after a pinch is ignored for a short while, since the other one seldom
  // leaves at the same moment. After 0.18 seconds it is heard again.
  v.game.run(0.08);
  EXPECT_EQ(heard, "");  // held back
  v.game.run(0.1);
  EXPECT_NE(heard, "");
  v.game.release(0);
  v.game.frame();

  // Turning the wheel backwards widens the view: 7.4 + 3 = 10.4.
  v.game.wheel(-3);  // three notches in one go, one unit each
  v.game.run(0.4);
  EXPECT_NEAR(v.view->orthographicSize(), 10.4f, 0.01f);
  // The notches come faster than the zoom can finish. Each has to add to the size aimed at and not
  // to the size on screen, or the view would stop short of 7.4.
  for (int i = 0; i < 3; ++i) v.game.wheel(1), v.game.frame();  // each builds on the one before
  v.game.run(0.4);
  EXPECT_NEAR(v.view->orthographicSize(), 7.4f, 0.01f);
  // However far the wheel is turned, the size ends at the limit of 20.
  v.game.wheel(-100);
  v.game.run(0.4);
  EXPECT_FLOAT_EQ(v.view->orthographicSize(), 20);

  // With tapping switched off no down is told, but the up still comes.
  PlayerInteractionManager::Set现在是否能点击(false);
  heard.clear();
  v.game.tap(Vec2{500, 900});
  v.game.frame();
  EXPECT_EQ(heard.find('d'), std::string::npos);
  EXPECT_NE(heard.find('u'), std::string::npos);
}
