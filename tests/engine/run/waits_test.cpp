/*
 * Checks how routines and tasks wait, nest, fail and end. A routine is handed to runRoutine() with
 * a host or none, or stepped by hand, while a task is started by its call alone. The coroutines
 * leave traces through pointers, in a log, a counter or a flag, and the tests compare these after
 * frames of known length.
 */
#include "engine/run/task.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

using Lines = std::vector<std::string>;

Routine steps(std::vector<std::string>* log, Object* mover) {
  log->push_back("begin");
  co_await nextFrame();
  log->push_back("frame");
  co_await seconds(0.5);
  log->push_back("half");
  co_await endOfFrame();
  log->push_back("end");
  co_await until([mover] { return mover->name == "go"; });
  log->push_back("go");
}

TEST(Routines, WaitForFramesTimesAndConditions) {
  Driver game;
  Object* host = Object::create("host");
  std::vector<std::string> log;
  RoutineHandle handle = runRoutine(host, steps(&log, host));
  EXPECT_EQ(log.size(), 1u) << "the first step runs inside the call";
  game.frame(0.1);
  EXPECT_EQ(log.back(), "frame");
  game.run(0.4, 0.1);
  EXPECT_EQ(log.back(), "frame");
  // The half second began with the first frame; 0.4 was too little, and 0.51 is enough. The same
  // frame then also reaches its end, so the last line jumps from "frame" to "end".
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
// Awaiting a routine that finishes at once still costs a frame; otherwise this loop would never
// hand control back.
Routine loopOfNothing(int* rounds) {
  while (true) {
    co_await atOnce();
    ++*rounds;
  }
}
Routine twoFrames() {
  co_await nextFrame();
  co_await nextFrame();
}
Routine follower(RoutineHandle other, bool* done) {
  co_await other;
  *done = true;
}

TEST(Routines, NestedOnesCostAFrameAndHostsEndThem) {
  Driver game;
  Object* host = Object::create("host");
  int rounds = 0;
  RoutineHandle endless = runRoutine(host, loopOfNothing(&rounds));
  game.run(3 / 60.0);
  EXPECT_EQ(rounds, 3);

  bool done = false;
  Object* other = Object::create("other");
  runRoutine(other, follower(runRoutine(other, twoFrames()), &done));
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
  // Announced before the call, because starting on an inactive host logs an error and gives back a
  // handle that does not run.
  game.expectError("not active");
  EXPECT_FALSE(runRoutine(host, twoFrames()).running());
}

// Its destructor shows that the coroutine's locals were destroyed, also when it ends at a co_await
// instead of its last line.
struct Farewell {
  Lines* log;
  ~Farewell() { log->push_back("unwound"); }
};
Routine sleeper(double length) { co_await seconds(length); }
// The unused reference ties this routine to an object: destroying the owner ends it while it
// waits.
Routine guest(Ref<Object>, Lines* log, Wait wait, RoutineHandle other) {
  const Farewell farewell{log};
  if (other.running())
    co_await other;
  else
    co_await std::move(wait);
}
Routine innkeeper(Lines* log, Routine awaited) {
  co_await std::move(awaited);
  log->push_back("goes on");
  co_await seconds(2);
  log->push_back("has slept");
}

TEST(Routines, AnAwaitedOneEndsInTheFrameOfItsOwnerAndItsWaitWakesNobody) {
  const std::pair<Wait, bool> cases[] = {{seconds(1), false},
                                         {unscaledSeconds(1), false},
                                         {nextFrame(), false},
                                         {until([] { return true; }), false},
                                         {nextFrame(), true}};
  // The owner dies while the guest waits, in turn, for game time, unscaled time, a frame, a
  // condition or another routine.
  for (const auto& [wait, follows] : cases) {
    Lines log;
    Driver game;
    Object* owner = Object::create("owner");
    const RoutineHandle other = follows ? runRoutine(nullptr, sleeper(1)) : RoutineHandle{};
    runRoutine(nullptr, innkeeper(&log, guest(owner, &log, wait, other)));
    owner->destroy();
    game.frame();
    ASSERT_FALSE(log.empty());
    game.frame();
    EXPECT_EQ(log, (Lines{"unwound", "goes on"}));
    // A guest's wait of 1 second would run out in here, but innkeeper is now in its own sleep of 2
    // seconds and must not be woken by it.
    game.run(1.5);
    EXPECT_EQ(log.size(), 2u);
    game.run(1);
    EXPECT_EQ(log.back(), "has slept");
  }
}

// Has its turn before the routines and tasks of a frame.
class Early : public Component {
 public:
  CLASS(Early, Component)
  std::function<void(Early&)> start;
  int frames = 0;
  void onStart() override {
    if (start) start(*this);
  }
  void onFrame() override { ++frames; }
};
REFLECT(Early) {}

TEST(Waits, NextFrameIsNeverThisOne) {
  Driver game;
  std::vector<int64_t> frames;
  struct Body {
    static Routine routine(std::vector<int64_t>* frames) {
      frames->push_back(Time::frame());
      co_await nextFrame();
      frames->push_back(Time::frame());
    }
    static Task<> task(std::vector<int64_t>* frames) {
      frames->push_back(Time::frame());
      co_await nextFrame();
      frames->push_back(Time::frame());
    }
  };
  Object::create("starter")->add<Early>()->start = [&](Early& self) {
    self.run(Body::routine(&frames));
    Body::task(&frames);
  };
  game.run(0.1);
  ASSERT_EQ(frames.size(), 4u);
  // Both start before routines and tasks have their turn in that frame, and still may not go on in
  // it: N twice, then N + 1 twice.
  EXPECT_EQ(frames, (std::vector<int64_t>{frames[0], frames[0], frames[0] + 1, frames[0] + 1}));
}

// The unreachable co_return makes this a coroutine, so the exception comes out at the co_await and
// not from a plain call.
Routine failing() {
  throw std::runtime_error("at once");
  co_return;
}
Routine stubborn(int* attempts) {
  while (true) {
    try {
      co_await failing();
    } catch (const std::exception&) {
      ++*attempts;
    }
  }
}
Routine lost(std::string* what, Ref<Object> gone) {
  // Reading through the reference throws once the object is destroyed, and the exception of the
  // condition arrives at the co_await.
  auto named = [gone] { return gone->name == "go"; };
  try {
    co_await until(named);
  } catch (const std::exception&) {
    *what += "routine ";
  }
}
Task<> lostTask(std::string* what, Ref<Object> gone) {
  auto named = [gone] { return gone->name == "go"; };
  try {
    co_await until(named);
  } catch (const std::exception&) {
    *what += "task";
  }
}

TEST(Waits, ThrowWhereTheyWereAwaited) {
  Driver game;
  int attempts = 0;
  runRoutine(nullptr, stubborn(&attempts));
  game.run(3 / 60.0);
  EXPECT_EQ(attempts, 3) << "another try costs a frame";

  std::string what;
  Object* gone = Object::create("gone");
  runRoutine(nullptr, lost(&what, gone));
  Task<> task = lostTask(&what, gone);
  game.frame();
  gone->destroy();
  game.frame();
  EXPECT_EQ(what, "routine task");
  // Done and not failed, since the task caught the exception itself.
  EXPECT_EQ(task.state(), TaskState::Done);
}

Routine yields() {
  for (int i = 1; i <= 3; ++i) co_yield i * 0.25;
}
TEST(Routines, CanBeSteppedByHand) {
  // No driver is needed: step() runs to the next co_yield and returns false at the end, so value()
  // is read only after a true.
  Routine routine = yields();
  std::vector<double> values;
  while (routine.step()) values.push_back(routine.value());
  EXPECT_EQ(values, (std::vector<double>{0.25, 0.5, 0.75}));
}

// Three ways through: 0 answers without a wait, 0.1 answers after one, and more than 1 waits and
// then throws.
Task<int> answer(double after) {
  if (after > 0) co_await unscaledSeconds(after);
  if (after > 1) throw std::runtime_error("too late");
  co_return 42;
}
Task<> ask(std::vector<std::string>* log) {
  log->push_back(toText(co_await answer(0)));
  log->push_back(toText(co_await answer(0.1)));
  try {
    co_await answer(2);
  } catch (const std::exception& e) {
    log->push_back(e.what());
  }
}

TEST(Tasks, AnswerThrowAndAreLoggedWhenNobodyListens) {
  Driver game;
  std::vector<std::string> log;
  Task<> asking = ask(&log);
  EXPECT_EQ(log, Lines{"42"}) << "a finished task does not wait";
  game.run(0.2);
  EXPECT_EQ(log.size(), 2u);
  game.run(2.1);
  EXPECT_EQ(log.back(), "too late");
  EXPECT_TRUE(asking.done());
  game.expectError("too late");
  // Nobody keeps or awaits this task, so its exception ends up in the log.
  answer(1.5);
  game.run(2);
  EXPECT_TRUE(game.logged("too late"));
}

Routine after(Wait wait, bool* over) {
  co_await wait;
  *over = true;
}

TEST(Clocks, StandStillAtTimeScaleZeroWhileFramesGoOn) {
  Driver game;
  auto* component = Object::create("component")->add<Early>();
  game.frame();
  bool gameTime = false, unscaledTime = false;
  runRoutine(nullptr, after(seconds(0.1), &gameTime));
  runRoutine(nullptr, after(unscaledSeconds(0.1), &unscaledTime));
  Time::setScale(0);
  EXPECT_EQ(Time::scale(), 0);
  const double before = Time::game(), physics = Time::physics();
  component->frames = 0;
  game.run(0.5, 0.1);
  EXPECT_EQ(component->frames, 5);
  EXPECT_EQ(Time::game(), before);
  EXPECT_EQ(Time::physics(), physics);
  EXPECT_EQ(Time::delta(), 0);
  EXPECT_GT(Time::unscaledDelta(), 0);
  EXPECT_TRUE(unscaledTime);
  EXPECT_FALSE(gameTime);
  Time::setScale(1);
  // The game wait did not advance while the scale was 0; its 0.1 seconds pass only now.
  game.run(0.2, 0.1);
  EXPECT_TRUE(gameTime);
}

}  // namespace
