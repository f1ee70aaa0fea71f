/*
 * Checks how a Camera converts between world, screen and viewport, how a VirtualCamera steers it,
 * and how one camera's view becomes a picture for another. Each test builds a Stage, a running
 * game on a screen of 1080 by 1920 with a tagged main camera, then runs frames where steering or
 * drawing is needed.
 */
#include "engine/camera/camera.h"

#include "engine/assets/resources.h"
#include "engine/camera/shake.h"
#include "engine/draw/sprite.h"
#include "engine/draw/target.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

struct Stage {
  // Members are built in this order, so the game is running before the first object is created.
  Driver game{{.screen = {1080, 1920}}};
  Camera* camera = Object::create("相机")->add<Camera>();
  Stage() { camera->object().setTag("MainCamera"); }
};

void expectNear(Vec2 a, Vec2 b) {
  EXPECT_NEAR(a.x, b.x, 1e-3f);
  EXPECT_NEAR(a.y, b.y, 1e-3f);
}

}  // namespace

TEST(Camera, ConvertsBetweenWorldScreenAndViewport) {
  Stage stage;
  Camera& camera = *stage.camera;
  // Size is half the visible height, so 1920 pixels show 19.2 units, 100 pixels to each. The lower
  // left corner is then 5.4 units left of the camera and 9.6 below it, at (4.6, -12.6).
  camera.size = 9.6f;
  camera.object().setPosition({10, -3, -10});
  struct Case {
    Vec2 world, screen, viewport;
  } cases[] = {
      {{10, -3}, {540, 960}, {0.5f, 0.5f}},
      {{4.6f, -12.6f}, {0, 0}, {0, 0}},
      {{15.4f, 6.6f}, {1080, 1920}, {1, 1}},
      {{11, -2}, {640, 1060}, {640 / 1080.0f, 1060 / 1920.0f}},
  };
  for (const Case& c : cases) {
    expectNear(camera.worldToScreen(c.world), c.screen);
    expectNear(camera.screenToWorld(c.screen), c.world);
    expectNear(camera.worldToViewport(c.world), c.viewport);
    expectNear(camera.viewportToWorld(c.viewport), c.world);
    expectNear(camera.toPixels() * c.world, c.screen);
  }
}

TEST(Camera, OneThatDrawsIntoATextureMeasuresByIt) {
  Stage stage;
  Camera* second = Object::create("副相机")->add<Camera>();
  second->texture = {843, 310};
  // The shape comes from the texture, not from the screen, and the tagged camera remains the main
  // one.
  EXPECT_FLOAT_EQ(second->aspect(), 843 / 310.0f);
  EXPECT_EQ(Camera::main(), stage.camera);
  EXPECT_EQ(Camera::all().size(), 2u);
  second->object().setActive(false);
  EXPECT_EQ(Camera::all().size(), 1u);
}

TEST(VirtualCamera, FollowsExactlyAndTrembleEndsWhereItBegan) {
  Stage stage;
  Object* point = Object::create("跟随点");
  auto* steering = Object::create("虚拟相机")->add<VirtualCamera>();
  steering->follow = point;
  steering->size = 7;
  point->setPosition({3, 4, 0});
  // Following takes over x and y but leaves the camera's own depth of -10, though the point lies
  // at 0.
  stage.camera->object().setPosition({0, 0, -10});
  stage.game.frame();
  EXPECT_EQ(stage.camera->object().position(), Vec3(3, 4, -10));
  EXPECT_EQ(stage.camera->size, 7);

  auto* source = steering->object().add<ImpulseSource>();
  // The tremble lasts 0.2 + 0.3 = 0.5 seconds and has to run on unscaled time, since the scale is
  // set to 0 below.
  source->sustainTime = 0.2f, source->decayTime = 0.3f;
  source->fire(0.5f);
  Time::setScale(0);  // a paused battle trembles on
  float farthest = 0;
  for (int i = 0; i < 24; ++i) {
    stage.game.frame();
    farthest = std::max(farthest, (stage.camera->object().position().xy() - Vec2{3, 4}).length());
  }
  EXPECT_GT(farthest, 0.2f);
  EXPECT_LT(farthest, 0.6f);
  stage.game.run(0.2);
  // Compared exactly, not nearly: no remainder of the tremble may stay in the position.
  EXPECT_EQ(stage.camera->object().position(), Vec3(3, 4, -10));
}

TEST(Camera, APictureShowsWhatASecondCameraSees) {
  Stage stage;
  // With size 1 this camera sees little more than half a unit to each side, so the coloured halves
  // near x = 100 can reach the screen only through the second camera's picture.
  stage.camera->size = 1;
  stage.camera->background = {0, 0, 0, 1};
  // Far away: half red, half green. Here: a picture of it.
  for (int i = 0; i < 2; ++i) {
    auto* half = Object::create("颜色")->add<Sprite>();
    half->picture = Resources::load<Picture>("nature/天色");
    half->color = i ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
    half->object().setLocalScale({20, 10, 1});
    half->object().setPosition({100 + (i ? 4.0f : -4.0f), 0, 0});
  }
  Camera* second = Object::create("副相机")->add<Camera>();
  second->texture = {80, 40};
  second->size = 1;
  second->object().setPosition({100, 0, 0});
  auto* screen = Object::create("画")->add<Sprite>();
  screen->picture = second->picture();
  stage.game.frame();
  Bitmap seen = Screen::image();
  auto at = [&](int x, int y) { return seen.pixels[static_cast<size_t>(y * seen.size.x + x)]; };
  // Red is in the lowest byte of a pixel and green in the next. The third place is near the edge,
  // outside the picture, and must show the black background.
  uint32_t left = at(540 - 100, 960), right = at(540 + 100, 960), beside = at(540, 10);
  EXPECT_GT(left & 255, 150u);
  EXPECT_LT(left >> 8 & 255, 50u);
  EXPECT_GT(right >> 8 & 255, 150u);
  EXPECT_LT(right & 255, 50u);
  EXPECT_EQ(beside & 0xffffff, 0u);
}
