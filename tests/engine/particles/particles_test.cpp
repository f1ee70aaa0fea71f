/*
 * Steps a particle system through simulated time and checks how many particles live and when it
 * stops playing. Each test sets the fields first and then calls begin(), which clears and restarts
 * the system; after that the driver moves time on.
 */
#include "engine/particles/particles.h"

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
  Fountain fountain;
  fountain.sparks->count = 8;
  fountain.sparks->life = 0.5f;
  fountain.begin();
  fountain.game.frame();
  EXPECT_EQ(fountain.sparks->living(), 8u);
  fountain.game.run(0.45);
  EXPECT_EQ(fountain.sparks->living(), 8u);
  fountain.game.run(0.1);
  EXPECT_FALSE(fountain.sparks->playing());
}

TEST(Particles, AStreamKeepsItsNumberAtAnyFrameLength) {
  for (double step : {1.0 / 240, 1.0 / 60, 0.5, 7.0}) {
    Fountain fountain;
    fountain.sparks->loop = true;
    fountain.sparks->rate = 20;
    fountain.sparks->life = 2;
    fountain.begin();
    // At 20 a second and a life of 2 seconds, 40 are alive once the stream is full, and 14 seconds
    // divide evenly even into steps of 7.
    fountain.game.run(14, step);
    EXPECT_NEAR(static_cast<double>(fountain.sparks->living()), 40, 1) << step;
    fountain.sparks->stop();
    fountain.game.run(1, 0.25);
    // One second after the stop, the half born in the last second is left: 20 of 40.
    EXPECT_NEAR(static_cast<double>(fountain.sparks->living()), 20, 1);
    fountain.game.run(1.1, 0.1);
    EXPECT_FALSE(fountain.sparks->playing());
  }
}

TEST(Particles, FollowTheirObjectAndTheClockOfTheGame) {
  Fountain fountain;
  fountain.sparks->life = 1;
  fountain.begin();
  fountain.sparks->object().setActive(false);
  EXPECT_FALSE(fountain.sparks->playing());
  fountain.sparks->object().setActive(true);
  EXPECT_TRUE(fountain.sparks->playing());
  Time::setScale(0);
  fountain.game.run(3);
  EXPECT_TRUE(fountain.sparks->playing());
  Time::setScale(1);
  fountain.sparks->simulationSpeed = 5;
  // Five times the speed makes 0.3 seconds count as 1.5, past the life of 1.
  fountain.game.run(0.3);
  EXPECT_FALSE(fountain.sparks->playing());
}

TEST(Particles, AHeadStartFillsTheStreamAtOnce) {
  Fountain fountain;
  fountain.sparks->loop = true;
  fountain.sparks->count = 10;
  fountain.sparks->life = 5;
  fountain.sparks->ahead = 5;
  fountain.begin();
  EXPECT_GE(fountain.sparks->living(), 9u);
}
