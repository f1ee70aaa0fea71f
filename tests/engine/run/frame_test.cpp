/*
 * Records the order in which a frame serves components, routines, tasks and tweens, and how
 * physics steps fill frames of different lengths. Turns adds a word to one shared list per
 * callback and the game time of its physics steps to another; a test clears the list it reads
 * first.
 */
#include "engine/run/task.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"
#include "engine/tween/tween.h"

using namespace engine;

namespace {

std::vector<std::string> order;
std::vector<double> stepTimes;

class Turns : public Component {
 public:
  CLASS(Turns, Component)
  Ref<Object> victim;
  void onStart() override { order.push_back("start"); }
  void onPhysics() override {
    order.push_back("physics");
    stepTimes.push_back(Time::game());
    EXPECT_EQ(Time::delta(), Time::physicsStep);
  }
  void onFrame() override {
    order.push_back("frame");
    if (victim) victim->destroy();
  }
  void onLate() override { order.push_back("late"); }
  void onDestroy() override { order.push_back("destroy"); }
};
REFLECT(Turns) {}

Routine routine() {
  co_await nextFrame();
  order.push_back("routine");
  co_await endOfFrame();
  order.push_back("end");
}
Task<> task() {
  co_await nextFrame();
  order.push_back("task");
}

TEST(Frame, TakesItsTurnsInOrder) {
  Driver game;
  order.clear();
  auto* turns = Object::create("turns")->add<Turns>();
  Object* victim = Object::create("victim");
  // Disabled, it records nothing but its destruction, which comes after the end-of-frame routines.
  victim->add<Turns>()->setEnabled(false);
  turns->victim = victim;
  task();
  runRoutine(nullptr, routine());
  // Its object is destroyed in onFrame, before the tweens have their turn, so this call must stay
  // out.
  delayedCall(victim, 0, [] { order.push_back("tween of a destroyed object"); });
  delayedCall(turns, 0, [] { order.push_back("tween"); });
  game.frame(0.03);
  EXPECT_EQ(order, (std::vector<std::string>{"start", "physics", "physics", "frame", "routine", "task", "tween", "late",
                                             "end", "destroy"}));
}

TEST(Frame, ALongOneDropsPhysicsSteps) {
  Driver game;
  Object::create("turns")->add<Turns>();
  const double before = Time::game();
  stepTimes.clear();
  game.frame(1);
  EXPECT_EQ(Time::delta(), 1);
  EXPECT_DOUBLE_EQ(Time::game(), before + 1);
  // One second would hold 50 steps of 0.02; 16 of them run, the first and the last 15 * 0.02
  // apart, and the rest is dropped.
  ASSERT_EQ(stepTimes.size(), 16u);
  EXPECT_GT(stepTimes.front(), before);
  EXPECT_NEAR(stepTimes.back() - stepTimes.front(), 15 * 0.02, 1e-6);
  game.frame(0.021);
  EXPECT_EQ(stepTimes.size(), 17u) << "what was dropped does not come back";
  EXPECT_GT(stepTimes[16], stepTimes[15]);
}

}  // namespace
