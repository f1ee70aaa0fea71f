#include "engine/particles/particles.h"

#include <gtest/gtest.h>

#include "engine/run/time.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

struct Fountain {
  Driver game;
  Particles* sparks = Object::create("火花")->add<Particles>();
  void begin() {
    sparks->clear();
    sparks->play();
  }
};

}  // namespace

TEST(Particles, ABurstLivesAndEnds) {
  Fountain e;
  e.sparks->count = 8;
  e.sparks->life = 0.5f;
  e.begin();
  e.game.frame();
  EXPECT_EQ(e.sparks->living(), 8u);
  e.game.run(0.45);
  EXPECT_EQ(e.sparks->living(), 8u);
  e.game.run(0.1);
  EXPECT_FALSE(e.sparks->playing());
}

TEST(Particles, AStreamKeepsItsNumberAtAnyFrameLength) {
  for (double step : {1.0 / 240, 1.0 / 60, 0.5, 7.0}) {
    Fountain e;
    e.sparks->loop = true;
    e.sparks->rate = 20;
    e.sparks->life = 2;
    e.begin();
    e.game.run(14, step);
    EXPECT_NEAR(static_cast<double>(e.sparks->living()), 40, 1) << step;
    e.sparks->stop();
    e.game.run(1, 0.25);
    EXPECT_NEAR(static_cast<double>(e.sparks->living()), 20, 1);
    e.game.run(1.1, 0.1);
    EXPECT_FALSE(e.sparks->playing());
  }
}

TEST(Particles, FollowTheirObjectAndTheClockOfTheGame) {
  Fountain e;
  e.sparks->life = 1;
  e.begin();
  e.sparks->object().setActive(false);
  EXPECT_FALSE(e.sparks->playing());
  e.sparks->object().setActive(true);
  EXPECT_TRUE(e.sparks->playing());
  Time::setScale(0);
  e.game.run(3);
  EXPECT_TRUE(e.sparks->playing());
  Time::setScale(1);
  e.sparks->simulationSpeed = 5;
  e.game.run(0.3);
  EXPECT_FALSE(e.sparks->playing());
}

TEST(Particles, AHeadStartFillsTheStreamAtOnce) {
  Fountain e;
  e.sparks->loop = true;
  e.sparks->count = 10;
  e.sparks->life = 5;
  e.sparks->ahead = 5;
  e.begin();
  EXPECT_GE(e.sparks->living(), 9u);
}
