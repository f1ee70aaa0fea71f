/*
 * Checks eases, curves, tweens and sequences against a clock that the tests move by hand with
 * frame and run. A tween is built from its target by a chain of calls, reads its start once its
 * delay is over, and writes its value in the frames that follow until it ends, is completed or is
 * killed. Callbacks count or note what they hear, so both the number and the order of calls can be
 * compared. A sequence takes finished tweens as steps and moves them on one common time.
 */
#include "engine/tween/tween.h"

#include "engine/run/time.h"
#include "engine/testing/driver.h"
#include "engine/tween/curve.h"
#include "engine/ui/canvas.h"

using namespace engine;

namespace {

// Gives the tweens something to change on a component: colorTo and fadeTo work on color, the
// latter on its alpha alone, and fillTo works on amount.
struct Lamp : Component {
  CLASS(Lamp, Component)
  Color color{0, 0, 0, 1};
  float amount = 0;
};
REFLECT(Lamp) {}

TEST(Ease, EveryOneRunsFromZeroToOneAndItsHalvesMirror) {
  // Goes through the enumeration itself, so an ease that is added later is checked as well. The
  // ends have to be exact: 2^(10t - 10), the usual formula of InExpo, gives about 0.001 at 0 and
  // would fail here.
  for (const EnumValue& value : enumerationOf(Ease{}).values()) {
    Ease ease = static_cast<Ease>(value.value);
    EXPECT_NEAR(eased(ease, 0), 0, 1e-6) << value.name;
    EXPECT_NEAR(eased(ease, 1), 1, 1e-6) << value.name;
    if (!value.name.starts_with("InOut")) continue;
    EXPECT_NEAR(eased(ease, 0.5f), 0.5f, 1e-6) << value.name;
    // The second half is the first one turned about the middle, so values equally far from 0.5 add
    // up to 1.
    EXPECT_NEAR(eased(ease, 0.3f) + eased(ease, 0.7f), 1, 1e-5) << value.name;
  }
  struct {
    Ease ease;
    float at, value;
  } known[] = {{Ease::InQuad, 0.5f, 0.25f},
               {Ease::OutQuad, 0.5f, 0.75f},
               {Ease::InOutCubic, 0.25f, 0.0625f},
               {Ease::OutBack, 0.5f, 1.0876975f},
               {Ease::InOutBack, 0.25f, -0.0996819f},
               {Ease::OutBounce, 0.5f, 0.765625f},
               {Ease::OutSine, 1 / 3.0f, 0.5f},
               {Ease::InCirc, 0.6f, 0.2f},
               {Ease::InExpo, 0.9f, 0.5f}};
  // Worked by hand: OutQuad at 0.5 is 1 - 0.5 x 0.5 = 0.75, InOutCubic at 0.25 is 4 x 0.25^3 =
  // 0.0625, InCirc at 0.6 is 1 - 0.8 = 0.2. The Back eases leave the range from 0 to 1 on purpose.
  for (auto& k : known) EXPECT_NEAR(eased(k.ease, k.at), k.value, 1e-5) << nameOf(k.ease);
}

TEST(Curve, PassesItsKeysWithoutSwingingBeyondThem) {
  Curve arc{{{0, 0}, {0.5f, 1}, {1, 0}}};
  EXPECT_FLOAT_EQ(arc.at(-1), 0);
  EXPECT_FLOAT_EQ(arc.at(0.5f), 1);
  // The throw is the parabola 4t(1 - t), which gives 0.75 at a quarter of the way.
  EXPECT_NEAR(arc.at(0.25f), 0.75f, 1e-5) << "an arc of three keys is a throw";
  Curve steps{{{0, 0}, {0.35f, 1.5f}, {0.7f, 0.4f}, {1, -0.6f}}};
  // 1.5 and -0.6 are the highest and lowest keys; a smooth curve drawn through them could easily
  // swing past.
  for (float t = 0; t < 1; t += 0.01f) {
    EXPECT_LE(steps.at(t), 1.5f + 1e-5f);
    EXPECT_GE(steps.at(t), -0.6f - 1e-5f);
  }
  // A curve without keys is the straight line from 0 to 1, and it holds its last value beyond the
  // end.
  EXPECT_FLOAT_EQ(Curve().at(0.5f), 0.5f);
  EXPECT_FLOAT_EQ(Curve().at(2), 1);
}

TEST(Tween, MovesFromWhereItIsWhenTheDelayIsOver) {
  Driver game;
  Object* object = Object::create("o");
  int started = 0, completed = 0;
  Tween move = tween(object)
                   .moveXTo(10, 1)
                   .ease(Ease::Linear)
                   .delay(0.5f)
                   .onStart({unowned, [&] { ++started; }})
                   .onComplete({unowned, [&] { ++completed; }});
  game.run(0.4, 0.1);
  // Moved during the delay: the tween must set out from x = 4, not from 0. After 1 s in all it is
  // halfway through, at 4 + 6 / 2 = 7, and y and z keep what was set here.
  object->setPosition({4, 3, 2});
  EXPECT_EQ(started, 0);
  game.run(0.6, 0.1);
  EXPECT_EQ(started, 1);
  EXPECT_NEAR(object->position().x, 7, 1e-4);
  EXPECT_EQ(object->position().y, 3);
  EXPECT_EQ(object->position().z, 2);
  EXPECT_FALSE(move.done());
  game.run(0.6, 0.1);
  EXPECT_EQ(object->position().x, 10);
  EXPECT_EQ(completed, 1);
  EXPECT_TRUE(move.done());
}

TEST(Tween, ChangesWhatItIsAskedToChange) {
  Driver game;
  Object* parent = Object::create("parent");
  parent->setPosition({5, 5});
  Object* object = Object::create("o", parent);
  Ref<Lamp> lamp = object->add<Lamp>();
  float own = 1;
  tween(lamp).moveLocalTo({1, 2, 3}, 0.1f);
  tween(object).scaleTo(3, 0.1f);
  tween(*object).rotateTo(720, 0.1f);
  tween(lamp).colorTo({1, 0.5f, 0, 1}, 0.1f);
  // Begun after colorTo and on the same color: alpha ends at 0.25, while red, green and blue still
  // come from colorTo.
  tween(lamp).fadeTo(0.25f, 0.1f);
  tween(*lamp).fillTo(0.5f, 0.1f);
  tween(object).valueTo([&] { return own; }, [&](float v) { own = v; }, 8, 0.1f);
  game.run(0.2);
  // The local place (1, 2, 3) plus the parent's (5, 5).
  EXPECT_EQ(object->position(), Vec3(6, 7, 3));
  EXPECT_EQ(object->localScale(), Vec3(3, 3, 3));
  // Angles are not brought back into one turn, so two full turns stay 720.
  EXPECT_EQ(object->localRotation().z, 720);
  EXPECT_EQ(lamp->color, (Color{1, 0.5f, 0, 0.25f})) << "the latest of two on one value wins";
  EXPECT_EQ(lamp->amount, 0.5f);
  EXPECT_EQ(own, 8);
}

TEST(Tween, MovesWidgetsByTheirAnchorsAsWellAsByTheirPlace) {
  Driver game;
  Object* canvas = Object::create("canvas");
  canvas->add<Canvas>();
  Object* card = Object::create("card", canvas);
  Rect& rect = Rect::of(*card);
  rect.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.setSize({100, 50});
  game.frame();
  tween(card).anchorTo({30, 0}, 0.1f);
  // Takes over y alone; the x of 30 still comes from the anchorTo above it.
  tween(card).anchorYTo(40, 0.1f);
  tween(card).sizeTo({200, 60}, 0.1f);
  game.run(0.2);
  EXPECT_EQ(rect.anchoredPosition(), (Vec2{30, 40}));
  EXPECT_EQ(rect.size(), (Vec2{200, 60}));
  const Vec3 place = card->localPosition();
  tween(card).moveLocalYTo(place.y + 10, 0.1f);
  game.run(0.2);
  // Moving the local place by 10 moves the anchored one from 40 to 50: both describe the same
  // spot.
  EXPECT_NEAR(rect.anchoredPosition().y, 50, 1e-3);
  tween(card).shake(0.2f, 6);
  game.run(0.1);
  EXPECT_NE(card->localPosition(), place + Vec3(0, 10));
  game.run(0.2);
  EXPECT_NEAR(rect.anchoredPosition().x, 30, 1e-3);
  EXPECT_NEAR(rect.anchoredPosition().y, 50, 1e-3);
}

TEST(Tween, FollowsItsClockAndItsPass) {
  Driver game;
  Object* object = Object::create("o");
  Object* hidden = Object::create("hidden");
  std::vector<std::string> order;
  auto note = [&](const char* what) { return [&order, what](float) { order.push_back(what); }; };
  // Begun first and yet heard last: the pass decides before the order of creation. One frame
  // outlasts the 0.01 s, so each of the two is called once.
  tween(object).between(0, 1, 0.01f, note("late")).late();
  tween(object).between(0, 1, 0.01f, note("normal"));
  game.frame();
  EXPECT_EQ(order, (std::vector<std::string>{"normal", "late"}));

  // With time standing still, the unscaled tweens alone move on, also the one on a hidden object.
  // The waiting moveXTo is not lost and arrives once the scale is back at 1.
  Time::setScale(0);
  tween(object).moveXTo(1, 0.1f);
  tween(object).moveYTo(1, 0.1f).unscaled();
  hidden->setActive(false);
  tween(hidden).moveYTo(1, 0.1f).unscaled();
  game.run(0.2);
  EXPECT_EQ(object->position(), Vec3(0, 1));
  EXPECT_EQ(hidden->position(), Vec3(0, 1));
  Time::setScale(1);
  game.run(0.2);
  EXPECT_EQ(object->position(), Vec3(1, 1));
}

TEST(Tween, RepeatsAndReturns) {
  Driver game;
  Object* there = Object::create("there");
  Object* again = Object::create("again");
  int completed = 0;
  Tween endless = tween(there).moveXTo(1, 0.4f).ease(Ease::Linear).backAndForth();
  tween(again).moveXTo(1, 0.4f).ease(Ease::Linear).repeat(2).onComplete({unowned, [&] { ++completed; }});
  game.frame(0.1);
  // One row for each 0.1 s of a 0.4 s way. At the end of it one turns round at 1 and the other
  // starts over at 0, so the next row has 0.75 on the way back and 0.25 on the second way.
  for (auto [first, second] : {std::pair{0.25f, 0.25f}, {0.5f, 0.5f}, {0.75f, 0.75f}, {1, 0}, {0.75f, 0.25f}}) {
    EXPECT_NEAR(there->position().x, first, 1e-4);
    EXPECT_NEAR(again->position().x, second, 1e-4);
    game.frame(0.1);
  }
  game.run(0.5, 0.1);
  // Two rounds take 0.8 s and tell of their end once, after the last.
  EXPECT_EQ(completed, 1);
  endless.complete();
  EXPECT_FALSE(endless.done()) << "it has no end to jump to";
}

TEST(Tween, KillingLeavesTheValueAndCompletesNothing) {
  Driver game;
  Object* window = Object::create("window");
  Object* card = Object::create("card", window);
  Lamp* lamp = card->add<Lamp>();
  int completed = 0;
  auto count = [&] { ++completed; };
  // Starts three things of 0.2 s, one on the card and two on its lamp, and stops a quarter of the
  // way in. What is killed after that neither reaches its end nor adds to completed.
  auto restart = [&] {
    card->setLocalPosition({});
    lamp->amount = 0;
    tween(card).moveXTo(1, 0.2f).onComplete({unowned, count});
    tween(lamp).fillTo(1, 0.2f).onComplete({unowned, count});
    delayedCall(lamp, 0.2f, count);
    game.run(0.05);
  };
  restart();
  killTweens(card);
  game.run(0.3);
  EXPECT_LT(card->position().x, 1);
  EXPECT_EQ(lamp->amount, 1);
  // The lamp's tween and its delayed call went on: tweens of a component are not those of its
  // object. The count is set back to 0 for the next round.
  EXPECT_EQ(std::exchange(completed, 0), 2);

  restart();
  killTweens(lamp);
  game.run(0.3);
  EXPECT_EQ(card->position().x, 1);
  EXPECT_LT(lamp->amount, 1);
  EXPECT_EQ(std::exchange(completed, 0), 1);

  restart();
  killTweensBelow(*window);
  game.run(0.3);
  EXPECT_EQ(completed, 0);

  restart();
  card->destroy();
  game.run(0.3);
  EXPECT_EQ(completed, 0) << "it ends silently with its target";

  delayedCall(unowned, 0.1f, count);
  killTweens(Ref<Object>());
  game.run(0.2);
  EXPECT_EQ(completed, 1) << "nobody's tweens are not those of a target that is gone";
}

TEST(Tween, CompletesAtOnceAndItsEndMayStartTheNext) {
  Driver game;
  Object* card = Object::create("card");
  Tween second;
  Tween first =
      tween(card).rotateTo(90, 0.1f).delay(5).onComplete({unowned, [&] { second = tween(card).rotateTo(0, 0.1f); }});
  // Skips the delay of 5 s as well, and calls onComplete before it returns, so second is already
  // set in the lines below.
  first.complete();
  EXPECT_TRUE(first.done());
  EXPECT_EQ(card->rotation(), 90);
  second.complete();
  EXPECT_EQ(card->rotation(), 0);
}

TEST(Tween, AFailingCallEndsOnlyItself) {
  Driver game;
  Object* object = Object::create("o");
  game.expectError("no luck");
  // The error is caught for each tween by itself: the other one, which runs in the same frames,
  // still arrives.
  tween(object).between(0, 1, 1, [](float) { throw std::runtime_error("no luck"); });
  tween(object).moveXTo(1, 0.1f);
  game.run(0.2);
  EXPECT_EQ(object->position().x, 1);
}

TEST(Sequence, EndsWithAKilledStepAndLeavesLaterTweensAlone) {
  Driver game;
  Object* object = Object::create("o");
  const Tween step = tween(object).moveXTo(1, 0.2f);
  const Tween whole = sequence(object).then(step).wait(1);
  // A sequence cannot go on without one of its steps, so it is done at once, although a wait of 1
  // s was still to come.
  step.kill();
  EXPECT_TRUE(whole.done());
  game.frame();
  const Tween later = tween(object).moveYTo(1, 5);  // may take the room of the step
  // Ends well before the 5 s of the new tween. Were the sequence still tied to the room of its old
  // step, it could end this one.
  game.run(2);
  EXPECT_FALSE(later.done());
}

TEST(Sequence, RunsItsStepsUnderOneEase) {
  Driver game;
  Object* object = Object::create("o");
  std::vector<std::string> calls;
  auto note = [&](const char* what) { return [&calls, what] { calls.push_back(what); }; };
  // The times: x runs from 0 to 0.2 s with y beside it until 0.1, the call comes at 0.2, the wait
  // lasts until 0.3 and the way back until 0.5. The frames below stop at 0.1, 0.25 and 0.4 s.
  sequence(object)
      .then(tween(object).moveXTo(1, 0.2f).ease(Ease::Linear).onComplete({unowned, note("there")}))
      .with(tween(object).moveYTo(1, 0.1f).ease(Ease::Linear))
      .call({unowned, note("call")})
      .wait(0.1f)
      .then(tween(object).moveXTo(0, 0.2f).ease(Ease::Linear))
      .onComplete({unowned, note("end")});
  game.frame(0.1);
  EXPECT_NEAR(object->position().x, 0.5f, 1e-4);
  EXPECT_NEAR(object->position().y, 1, 1e-4);
  game.frame(0.15);
  EXPECT_EQ(calls, (std::vector<std::string>{"there", "call"}));
  EXPECT_EQ(object->position().x, 1);
  game.frame(0.15);
  EXPECT_NEAR(object->position().x, 0.5f, 1e-4) << "steps read their start when they begin";
  game.frame(5);
  EXPECT_EQ(calls.back(), "end");
  EXPECT_EQ(object->position().x, 0);

  // The ease bends the time of the whole sequence of 1 s: after 0.5 s it stands at 0.5 x 0.5 =
  // 0.25 s, halfway through the first step. The way back passes the same spot at 1.5 s. At 2.1 s
  // the third way has reached 0.01 s, so x is 0.01 / 0.5 = 0.02.
  sequence(object)
      .then(tween(object).moveXTo(1, 0.5f).ease(Ease::Linear))
      .then(tween(object).moveXTo(2, 0.5f).ease(Ease::Linear))
      .ease(Ease::InQuad)
      .backAndForth();
  game.frame(0.5);
  EXPECT_NEAR(object->position().x, 0.5f, 1e-4);
  game.frame(0.5);
  EXPECT_NEAR(object->position().x, 2, 1e-4);
  game.frame(0.5);
  EXPECT_NEAR(object->position().x, 0.5f, 1e-4);
  game.frame(0.6);
  EXPECT_NEAR(object->position().x, 0.02f, 1e-4);
  killTweens(object);
  game.frame(0.5);
  EXPECT_NEAR(object->position().x, 0.02f, 1e-4) << "a sequence ends with any of its steps";
}

TEST(Tween, AShakeTremblesAndComesToRestWhereItBegan) {
  Driver game;
  Object* step = Object::create("step");
  step->setPosition({2, 3});
  tween(step).shake(0.5f, 0.3f);
  float widest = 0;
  for (int i = 0; i < 29; ++i) {
    game.frame();
    widest = std::max(widest, (step->position() - Vec3(2, 3)).length());
  }
  EXPECT_GT(widest, 0.1f);
  EXPECT_LE(widest, 0.3f + 1e-5f);
  game.run(0.1);
  // Compared exactly: the end has to put the place back, not merely let the trembling fade out
  // near it.
  EXPECT_EQ(step->position(), Vec3(2, 3));
}

}  // namespace
