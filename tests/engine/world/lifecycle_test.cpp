#include "engine/run/event.h"
#include "engine/run/task.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

std::vector<std::string> calls;

// Writes down every handler that runs on it.
class Probe : public Component {
 public:
  CLASS(Probe, Component)
  void onWake() override { note("wake"); }
  void onEnable() override { note("enable"); }
  void onStart() override { note("start"); }
  void onFrame() override { note("frame"); }
  void onDisable() override { note("disable"); }
  void onDestroy() override { note("destroy"); }
  void note(const char* what) { calls.push_back(object().name + " " + what); }
};
REFLECT(Probe) {}

class EarlyProbe : public Probe {
 public:
  CLASS(EarlyProbe, Probe)
};
REFLECT(EarlyProbe) { EXECUTION_ORDER(-50); }

std::vector<std::string> taken() { return std::exchange(calls, {}); }
using Calls = std::vector<std::string>;

TEST(Lifecycle, WakesAllBeforeEnablingAllAndStartsInTheNextPass) {
  Driver game;
  Object* pattern = Object::create("pattern");
  pattern->setActive(false);
  Object* a = Object::create("a", pattern);
  Object* b = Object::create("b", a);
  Object* off = Object::create("off", pattern);
  a->add<Probe>();
  b->add<EarlyProbe>();
  off->add<Probe>();
  off->setActive(false);
  taken();

  Object* copy = pattern->clone();
  EXPECT_EQ(taken(), Calls{}) << "an inactive object wakes nothing";
  copy->setActive(true);
  EXPECT_EQ(taken(), (Calls{"b wake", "a wake", "b enable", "a enable"}));
  game.frame();
  EXPECT_EQ(taken(), (Calls{"b start", "a start", "b frame", "a frame"}));

  copy->find("off")->setActive(true);
  EXPECT_EQ(taken(), (Calls{"off wake", "off enable"}));
  copy->find("a")->get<Probe>()->setEnabled(false);
  EXPECT_EQ(taken(), (Calls{"a disable"}));
  game.frame();
  EXPECT_EQ(taken(), (Calls{"off start", "b frame", "off frame"}));
  copy->find("a")->get<Probe>()->setEnabled(true);
  taken();
  game.frame();
  EXPECT_EQ(taken(), (Calls{"b frame", "a frame", "off frame"})) << "no second start, back in its old place";
}

TEST(Lifecycle, DestroyedThingsReadAsNoneAtOnceAndForGood) {
  Driver game;
  Object* parent = Object::create("parent");
  Ref<Object> child = Object::create("child", parent);
  Ref<Probe> probe = child->add<Probe>();
  game.frame();
  taken();
  Ref<Object> same = child;
  child->destroy();
  EXPECT_EQ(taken(), (Calls{"child disable"}));
  EXPECT_FALSE(child);
  EXPECT_FALSE(probe);
  EXPECT_EQ(child, same) << "so that it can be found in lists";
  EXPECT_TRUE(parent->children().empty());
  EXPECT_THROW(probe->note("none"), std::runtime_error);
  game.frame();
  EXPECT_EQ(taken(), (Calls{"child destroy"}));
  Object::create("new owner of the slot");
  EXPECT_FALSE(child);
}

TEST(Lifecycle, SurvivesDestroyingWhileWalking) {
  Driver game;
  Object* list = Object::create("list");
  for (int i = 0; i < 5; ++i) Object::create(toText(i), list)->add<Probe>();
  for (Object* child : list->children()) child->destroy();
  EXPECT_EQ(list->children().size(), 0u);
  game.run(0.1);
  taken();
}

// Destroys itself in its own wake handler.
class Fleeting : public Component {
 public:
  CLASS(Fleeting, Component)
  void onWake() override { object().destroy(); }
  void onEnable() override { ADD_FAILURE() << "it is gone already"; }
  void onStart() override { ADD_FAILURE() << "it is gone already"; }
};
REFLECT(Fleeting) {}

TEST(Lifecycle, NothingFollowsAfterSelfDestructionOnWaking) {
  Driver game;
  Object::create("fleeting")->add<Fleeting>();
  game.run(0.1);
  EXPECT_EQ(findNamed("fleeting"), nullptr);
}

TEST(Place, LocalAndWorldValuesAgreeUnderMirrorsAndTurns) {
  Driver game;
  Object* outer = Object::create("outer");
  outer->setLocalPosition({10, 5});
  outer->setLocalScale({-2, 1, 1});
  Object* inner = Object::create("inner", outer);
  inner->setLocalPosition({3, 1});
  EXPECT_EQ(inner->position(), Vec3(4, 6));
  inner->setPosition({0, 0});
  EXPECT_EQ(inner->localPosition(), Vec3(5, -5));
  inner->setParent(nullptr);
  EXPECT_EQ(inner->position(), Vec3(0, 0));
  outer->setLocalRotation({0, 0, 90});
  outer->setLocalScale({1, 1, 1});
  inner->setLocalPosition({5, -5});
  inner->setParent(outer, Keep::Local);
  EXPECT_NEAR(inner->position().x, 15, 1e-4);
  EXPECT_NEAR(inner->position().y, 10, 1e-4);
}

Routine steps(std::vector<std::string>& log, Object* mover) {
  log.push_back("begin");
  co_await nextFrame();
  log.push_back("frame");
  co_await seconds(0.5);
  log.push_back("half");
  co_await endOfFrame();
  log.push_back("end");
  co_await until([mover] { return mover->name == "go"; });
  log.push_back("go");
}

TEST(Routines, WaitForFramesTimesAndConditions) {
  Driver game;
  Object* host = Object::create("host");
  std::vector<std::string> log;
  RoutineHandle handle = runRoutine(host, steps(log, host));
  EXPECT_EQ(log.size(), 1u) << "the first step runs inside the call";
  game.frame(0.1);
  EXPECT_EQ(log.back(), "frame");
  game.run(0.4, 0.1);
  EXPECT_EQ(log.back(), "frame");
  game.frame(0.11);
  EXPECT_EQ(log.back(), "end");
  game.run(0.3);
  EXPECT_TRUE(handle.running());
  host->name = "go";
  game.frame();
  EXPECT_EQ(log.back(), "go");
  EXPECT_FALSE(handle.running());
}

Routine atOnce() { co_return; }
Routine loopOfNothing(int& rounds) {
  while (true) {
    co_await atOnce();
    ++rounds;
  }
}
Routine twoFrames() {
  co_await nextFrame();
  co_await nextFrame();
}
Routine follower(RoutineHandle other, bool& done) {
  co_await other;
  done = true;
}

TEST(Routines, NestedOnesCostAFrameAndHostsEndThem) {
  Driver game;
  Object* host = Object::create("host");
  int rounds = 0;
  RoutineHandle endless = runRoutine(host, loopOfNothing(rounds));
  game.run(3 / 60.0);
  EXPECT_EQ(rounds, 3);

  bool done = false;
  Object* other = Object::create("other");
  runRoutine(other, follower(runRoutine(other, twoFrames()), done));
  game.frame();
  EXPECT_FALSE(done);
  game.frame();
  EXPECT_TRUE(done) << "goes on in the pass in which the other one ends";

  endless.pause();
  game.run(0.1);
  int before = rounds;
  endless.resume();
  game.run(2 / 60.0);
  EXPECT_EQ(rounds, before + 2);
  host->setActive(false);
  EXPECT_FALSE(endless.running());
  game.expectError("not active");
  EXPECT_FALSE(runRoutine(host, twoFrames()).running());
}

Routine yields() {
  for (int i = 1; i <= 3; ++i) co_yield i * 0.25;
}
TEST(Routines, CanBeSteppedByHand) {
  Routine routine = yields();
  std::vector<double> values;
  while (routine.step()) values.push_back(routine.value());
  EXPECT_EQ(values, (std::vector<double>{0.25, 0.5, 0.75}));
}

Task<int> answer(double after) {
  if (after > 0) co_await unscaledSeconds(after);
  if (after > 1) throw std::runtime_error("too late");
  co_return 42;
}
Task<> ask(std::vector<std::string>& log) {
  log.push_back(toText(co_await answer(0)));
  log.push_back(toText(co_await answer(0.1)));
  try {
    co_await answer(2);
  } catch (const std::exception& e) {
    log.push_back(e.what());
  }
}

TEST(Tasks, AnswerThrowAndAreLoggedWhenNobodyListens) {
  Driver game;
  std::vector<std::string> log;
  Task<> asking = ask(log);
  EXPECT_EQ(log, Calls{"42"}) << "a finished task does not wait";
  game.run(0.2);
  EXPECT_EQ(log.size(), 2u);
  game.run(2.1);
  EXPECT_EQ(log.back(), "too late");
  EXPECT_TRUE(asking.done());
  game.expectError("too late");
  answer(1.5);
  game.run(2);
  EXPECT_TRUE(game.logged("too late"));
}

struct Listener : Component {
  CLASS(Listener, Component)
  int sum = 0;
  void Hear(int value) { sum += value; }
};
REFLECT(Listener) {}

TEST(Events, WalkTheListOfTheirBeginAndSkipTheDead) {
  Driver game;
  auto* first = Object::create("first")->add<Listener>();
  auto* second = Object::create("second")->add<Listener>();
  Event<void(int)> event;
  event.add(first, &Listener::Hear);
  event.add(first, &Listener::Hear);
  EventToken adder = event.add([&](int) { event.add(second, &Listener::Hear); });
  event(1);
  EXPECT_EQ(first->sum, 2);
  EXPECT_EQ(second->sum, 0) << "added during the raise";
  event.remove(adder);
  event.remove(first, &Listener::Hear);
  event(10);
  EXPECT_EQ(first->sum, 12);
  EXPECT_EQ(second->sum, 10);
  first->object().destroy();
  event(100);
  EXPECT_EQ(second->sum, 110);

  Event<int()> question;
  EXPECT_EQ(question(), 0);
  question.add([] { return 1; });
  question.add([] { return 2; });
  EXPECT_EQ(question(), 2);
}

}  // namespace
