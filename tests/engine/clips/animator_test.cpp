/*
 * Runs Animator through clips with known keys and checks poses and called events at chosen times.
 * Scene builds a drum with a stick and fills in two clips; Drummer writes down each call in heard,
 * so one string shows which events came and in what order. Poses are linear between keys unless a
 * track is smooth.
 */
#include "engine/clips/animator.h"

#include "engine/run/time.h"
#include "engine/testing/driver.h"
#include "engine/ui/modifiers.h"

using namespace engine;

namespace {

// What the clips of a drum call.
struct Drummer : Component {
  CLASS(Drummer, Component)
  std::string heard;
  void Beat() { heard += "b"; }
  void Ring(int times) {
    heard += toText(times);
    // Starts another clip from within an event, while the animator is still working on the first.
    if (times == 7) object().get<Animator>()->play("soft");
  }
};
REFLECT(Drummer) { METHODS(Beat, Ring); }

struct Scene {
  Object* drum = Object::create("drum");
  Object* stick = Object::create("stick", drum);
  Drummer* drummer = drum->add<Drummer>();
  AlphaGroup* group = drum->add<AlphaGroup>();

  Animator* add(std::string idle) {
    // The drum is switched off while idle and clips are filled in, so the animator wakes with its
    // setup complete.
    drum->setActive(false);
    auto* animator = drum->add<Animator>();
    animator->idle = idle;
    animator->clips = {{"loud", 1, false, {{0, "Drummer.Beat"}, {0.5f, "Drummer.Ring(3)"}, {1, "Drummer.Beat"}}, {}},
                       {"soft", 0.5f, false, {}, {}}};
    animator->clips[0].tracks = {{stick, ClipField::rotation, false, {{0, 10}, {0.5f, 90}, {1, 20}}},
                                 {stick, ClipField::scaleY, false, {{0.5f, 1}, {1, 3}}},
                                 {stick, ClipField::x, false, {{0, 1}, {1, 2}}},
                                 {drum, ClipField::alpha, false, {{0, 0}, {1, 1}}}};
    drum->setActive(true);
    return animator;
  }
};

TEST(Animator, MovesItsTargetsAndCallsByName) {
  Driver game;
  Scene scene;
  Animator* animator = scene.add("");
  EXPECT_EQ(animator->state(), "loud") << "the first clip plays by itself";
  game.frame(0.1);
  EXPECT_EQ(scene.drummer->heard, "b");
  // Rotation goes from 10 to 90 in 0.5 seconds: after 0.1 it is 10 + 80 * 0.2 = 26, and after 0.25
  // it is 50.
  EXPECT_NEAR(scene.stick->rotation(), 26, 1e-3);
  game.frame(0.15);
  EXPECT_NEAR(scene.stick->rotation(), 50, 1e-3);
  // The first key of this track is at 0.5, and until then its value of 1 holds.
  EXPECT_EQ(scene.stick->localScale().y, 1);
  EXPECT_NEAR(scene.stick->localPosition().x, 1.25f, 1e-5);
  EXPECT_NEAR(scene.group->alpha, 0.25f, 1e-5);
  animator->speed = 2;
  // At double speed 0.25 seconds move the clip from 0.25 to 0.75, past the event at 0.5.
  game.frame(0.25);
  EXPECT_EQ(scene.drummer->heard, "b3");
  game.frame(5);
  EXPECT_EQ(scene.drummer->heard, "b3b") << "no event is lost, however long the frame";
  EXPECT_FALSE(animator->playing());
  EXPECT_EQ(scene.stick->rotation(), 20);
  EXPECT_EQ(scene.stick->localScale().y, 3);
}

TEST(Animator, WaitsInItsIdleState) {
  Driver game;
  Scene scene;
  Animator* animator = scene.add("Idle");
  game.frame(0.1);
  EXPECT_EQ(animator->state(), "Idle");
  EXPECT_EQ(scene.drummer->heard, "");
  animator->play("loud");
  game.frame(0.1);
  game.frame(0.2);
  // Idle names no clip. Going there at 0.3 stops the loud one, so its events at 0.5 and 1 are not
  // heard.
  animator->play("Idle");
  game.frame(2);
  EXPECT_EQ(scene.drummer->heard, "b");
  animator->clips[0].events[0].call = "Drummer.Ring(7)";
  animator->play("loud");
  game.frame(0.1);
  EXPECT_EQ(animator->state(), "soft") << "an event may start the next clip";
  game.expectError("no clip silent");
  animator->play("silent");
}

TEST(Animator, HoldsItsFirstKeysForItsDelay) {
  Driver game;
  Scene scene;
  Animator* animator = scene.add("Idle");
  animator->delay = 0.5f;
  animator->play("loud");
  game.frame(0.4);
  EXPECT_EQ(scene.drummer->heard, "");
  EXPECT_EQ(scene.stick->rotation(), 10);
  // 0.75 seconds have passed; less the delay of 0.5, the clip stands at 0.25.
  game.frame(0.35);
  EXPECT_EQ(scene.drummer->heard, "b");
  EXPECT_NEAR(scene.stick->rotation(), 50, 1e-2);
}

TEST(Animator, LoopsWithoutLosingTime) {
  Driver game;
  Scene scene;
  Animator* animator = scene.add("Idle");
  animator->clips[0].loop = true;
  animator->clips[0].tracks[2].smooth = true;
  animator->play("loud");
  game.frame(0.25);
  // Eased by 3t² - 2t³, a quarter of the way gives 0.15625, where a straight line would give 0.25.
  EXPECT_NEAR(scene.stick->localPosition().x, 1.15625f, 1e-4) << "slow near its keys";
  game.frame(1);
  // At 1.25 seconds the first round has closed with its last beat. The opening beat of the second
  // is heard with the next frame, which brings the clip to 0.5 and so to the next ring as well.
  EXPECT_EQ(scene.drummer->heard, "b3b");
  game.frame(0.25);
  EXPECT_EQ(scene.drummer->heard, "b3bb3") << "the second round begins where the first one ended";
  EXPECT_NEAR(scene.stick->rotation(), 90, 1e-2);
}

}  // namespace
