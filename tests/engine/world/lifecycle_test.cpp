/*
 * Pins down the order in which handlers run while objects are cloned, switched, destroyed, carried
 * from scene to scene and shut down. Probes write their object's name and the handler into one
 * global list, and taken() empties it, so an expectation sees just the calls since the last
 * emptying. Actors are probes into which a test slips code that runs inside a chosen handler.
 * Behind most cases stands the two-step end of an object: destroy() disables it and makes it read
 * as none at once, while its destroy handler waits for a later frame. The Driver has to exist
 * before a test makes objects.
 */
#include "engine/run/app.h"
#include "engine/testing/driver.h"
#include "engine/testing/two_scenes.h"
#include "engine/world/scenes.h"

using namespace engine;

namespace {

// Global because clones of a probe are made by the engine, where no test could hand them a list of
// its own.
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
  void onQuit() override { note("quit"); }
  // The name is read at the moment of the call, so an object renamed between two handlers appears
  // under both names.
  void note(const char* what) { calls.push_back(object().name + " " + what); }
};
REFLECT(Probe) {}

class EarlyProbe : public Probe {
 public:
  CLASS(EarlyProbe, Probe)
};
// Lower numbers run first, so an EarlyProbe comes before a plain Probe even when it sits on a
// child of that probe's object.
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
  // Both wake before either is enabled, and b leads by its execution order. The object off stays
  // silent because it is switched off itself, not just through its parent.
  EXPECT_EQ(taken(), (Calls{"b wake", "a wake", "b enable", "a enable"}));
  game.frame();
  EXPECT_EQ(taken(), (Calls{"b start", "a start", "b frame", "a frame"}));

  copy->find("off")->setActive(true);
  EXPECT_EQ(taken(), (Calls{"off wake", "off enable"}));
  copy->find("a")->get<Probe>()->setEnabled(false);
  EXPECT_EQ(taken(), (Calls{"a disable"}));
  game.frame();
  // All starts of a frame come before its frame handlers, so off starts before b, which has long
  // been running.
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
  // Disabling happens inside destroy(); the destroy handler follows in the next frame.
  EXPECT_EQ(taken(), (Calls{"child disable"}));
  EXPECT_FALSE(child);
  EXPECT_FALSE(probe);
  EXPECT_EQ(child, same) << "so that it can be found in lists";
  EXPECT_TRUE(parent->children().empty());
  // Reaching through a dead reference throws, so a handler that does it fails loudly instead of
  // touching freed memory.
  EXPECT_THROW(probe->note("none"), std::runtime_error);
  game.frame();
  EXPECT_EQ(taken(), (Calls{"child destroy"}));
  // A new object must not bring the old reference back to life, even if it takes over the same
  // slot.
  Object::create("new owner of the slot");
  EXPECT_FALSE(child);
}

TEST(Lifecycle, SurvivesDestroyingWhileWalking) {
  Driver game;
  Object* list = Object::create("list");
  for (int i = 0; i < 5; ++i) Object::create(toText(i), list)->add<Probe>();
  // Each destroy takes a child out of the very list being walked; the loop must neither skip one
  // nor stumble.
  for (Object* child : list->children()) child->destroy();
  EXPECT_EQ(list->children().size(), 0u);
  taken();
  game.run(0.1);
  // The probes died before their first frame, so neither start nor frame may appear, yet destroy
  // still runs.
  EXPECT_EQ(taken(), (Calls{"0 destroy", "1 destroy", "2 destroy", "3 destroy", "4 destroy"}));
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
  // The wake handler runs inside add, so the object is already destroyed when add comes to
  // enabling it.
  Object::create("fleeting")->add<Fleeting>();
  game.run(0.1);
  EXPECT_EQ(findNamed("fleeting"), nullptr);
}

// Does what a test tells it to, at the handler that it names.
class Actor : public Probe {
 public:
  CLASS(Actor, Probe)
  std::string moment;
  std::function<void(Actor&)> act;
  // The call is noted before the test's code runs, so it stays in the list even if that code
  // throws or destroys the object.
  void onEnable() override { Probe::onEnable(), play("enable"); }
  void onStart() override { Probe::onStart(), play("start"); }
  void onFrame() override { Probe::onFrame(), play("frame"); }
  void onDisable() override { Probe::onDisable(), play("disable"); }
  void onDestroy() override { Probe::onDestroy(), play("destroy"); }
  void play(std::string_view now) {
    // An empty moment matches no handler, which is why actors without a task may pass nullptr as
    // act.
    if (moment == now) act(*this);
  }
};
REFLECT(Actor) {}

// Wake and enable have already run inside add, before moment is set. An actor told to act on
// enable therefore does so when it is next switched on. The calls noted so far are thrown away,
// including those of other probes.
Actor* actor(std::string_view name, std::string moment, std::function<void(Actor&)> act) {
  auto* made = Object::create(name)->add<Actor>();
  made->moment = std::move(moment);
  made->act = std::move(act);
  taken();
  return made;
}

TEST(Lifecycle, WhatIsSwitchedOffBeforeItsStartStartsWhenItComesBack) {
  Driver game;
  Object* parent = Object::create("parent");
  auto* own = Object::create("own", parent)->add<Probe>();
  auto* other = Object::create("other", parent)->add<Probe>();
  // One is switched off by its component and the other by its object, both before any frame could
  // start them.
  own->setEnabled(false);
  other->object().setActive(false);
  taken();
  game.run(0.1);
  EXPECT_EQ(taken(), Calls{});
  own->setEnabled(true);
  other->object().setActive(true);
  game.frame();
  EXPECT_EQ(taken(), (Calls{"own enable", "other enable", "own start", "other start", "own frame", "other frame"}));
}

// Clones a pattern while it wakes, as buildings make their parts.
class Maker : public Component {
 public:
  CLASS(Maker, Component)
  Ref<Object> pattern;
  void onWake() override {
    if (!pattern) return;
    Object* made = pattern->clone(&object());
    // The pattern is switched off, and so is its clone; this line wakes and enables the part while
    // its maker is still waking.
    made->setActive(true);
    // Renamed after waking, so the list says pattern for wake and enable but part from the start
    // on.
    made->name = "part";
  }
};
// The test sets pattern on the tree alone, yet it is the copy that wakes, so cloning has to carry
// this field over.
REFLECT(Maker) { AUTHORED(pattern); }

TEST(Lifecycle, PartsMadeWhileWakingStartWithTheirMaker) {
  Driver game;
  Object* pattern = Object::create("pattern");
  pattern->setActive(false);
  pattern->add<Probe>();
  Object* tree = Object::create("tree");
  tree->setActive(false);
  tree->add<Maker>()->pattern = pattern;
  Object::create("old", tree)->add<Probe>();
  taken();
  Object* copy = tree->clone();
  copy->setActive(true);
  EXPECT_EQ(taken(), (Calls{"pattern wake", "pattern enable", "old wake", "old enable"}));
  game.frame();
  // The part starts ahead of old, as it also woke ahead of it.
  EXPECT_EQ(taken(), (Calls{"part start", "old start", "part frame", "old frame"}));
}

TEST(Lifecycle, AFailingHandlerStopsNobodyElse) {
  Driver game;
  game.expectError("broken");
  for (const char* moment : {"enable", "start", "frame", "disable", "destroy"}) {
    auto* failing = actor("failing", moment, [](Actor&) { throw std::runtime_error("broken"); });
    Object* parent = Object::create("parent");
    parent->setActive(false);
    // Moving under a parent that is switched off disables the actor, so in the disable round it
    // throws here for the first time.
    failing->object().setParent(parent);
    Object::create("next", parent)->add<Probe>();
    taken();
    parent->setActive(true);
    game.frame();
    parent->destroy();
    game.frame();
    Calls heard = taken();
    // What the failing object itself got to hear is left out; the check is that its neighbour
    // misses nothing.
    std::erase_if(heard, [](const std::string& call) { return call.starts_with("failing"); });
    EXPECT_EQ(heard, (Calls{"next wake", "next enable", "next start", "next frame", "next disable", "next destroy"}))
        << moment;
    EXPECT_TRUE(game.logged("broken")) << moment;
    // Otherwise the error of this round would satisfy the check of the next.
    game.clearLog();
  }
}

TEST(Lifecycle, HandlersMayDestroyAnybody) {
  Driver game;
  for (const char* moment : {"start", "frame", "disable", "destroy"}) {
    // The lambda holds after by reference, since that object is made behind the killer and is
    // still none here.
    Ref<Object> before = Object::create("before"), after;
    before->add<Probe>();
    auto* killer = actor("killer", moment, [&](Actor& self) {
      if (before) before->destroy();
      if (after) after->destroyNow();
      self.object().destroy();
    });
    after = Object::create("after");
    after->add<Probe>();
    taken();
    game.frame();
    // In the start and frame rounds the killer has already ended itself and the pointer must not
    // be used. In the other two this call sets it off, so it destroys itself again in the midst of
    // its own end.
    if (findNamed("killer")) killer->object().destroy();
    game.frame();
    // Whatever a destroy handler destroys may need a further frame for its own destroy handler.
    game.frame();
    for (const char* name : {"before", "after", "killer"}) {
      EXPECT_EQ(findNamed(name), nullptr) << moment;
      // Exactly one of each, whether an object was ended by destroy(), by destroyNow() or twice
      // over.
      EXPECT_EQ(std::count(calls.begin(), calls.end(), name + std::string(" disable")), 1) << moment << " " << name;
      EXPECT_EQ(std::count(calls.begin(), calls.end(), name + std::string(" destroy")), 1) << moment << " " << name;
    }
    taken();
  }
}

// Whoever misses his disable handler stays in the lists of figures, renderers and colliders after his end.
TEST(Lifecycle, APartThatItsEndingParentDestroysIsStillSwitchedOff) {
  Driver game;
  // The part must be disabled once in both cases: when the parent is merely switched off and when
  // it is destroyed itself.
  for (bool destroyed : {false, true}) {
    Object& parent = actor("parent", "disable", [](Actor& self) { self.object().child(0)->destroy(); })->object();
    Object::create("part", &parent)->add<Probe>();
    taken();
    destroyed ? parent.destroy() : parent.setActive(false);
    EXPECT_EQ(taken(), (Calls{"parent disable", "part disable"})) << destroyed;
  }
}

TEST(Lifecycle, WhatJoinsADeadTreeDiesWithIt) {
  Driver game;
  Object* tree = Object::create("tree");
  auto* probe = Object::create("late")->add<Probe>();
  game.frame();
  taken();
  Ref<Object> late = &probe->object();
  tree->destroy();
  // The tree has been destroyed but not yet cleared away, so it can still be given children; late
  // is disabled on joining it.
  late->setParent(tree);
  Object::create("tagged", tree)->setTag("Lost");
  EXPECT_EQ(taken(), (Calls{"late disable"}));
  game.frame();
  game.frame();
  EXPECT_EQ(taken(), (Calls{"late destroy"}));
  EXPECT_FALSE(late);
  EXPECT_EQ(findTagged("Lost"), nullptr);
}

TEST(Place, LocalAndWorldValuesAgreeUnderMirrorsAndTurns) {
  Driver game;
  Object* outer = Object::create("outer");
  outer->setLocalPosition({10, 5});
  outer->setLocalScale({-2, 1, 1});
  Object* inner = Object::create("inner", outer);
  inner->setLocalPosition({3, 1});
  // The mirror turns 3 into -6: 10 - 6 = 4, and 5 + 1 = 6.
  EXPECT_EQ(inner->position(), Vec3(4, 6));
  inner->setPosition({0, 0});
  // The same way back: (0 - 10) / -2 = 5, and 0 - 5 = -5.
  EXPECT_EQ(inner->localPosition(), Vec3(5, -5));
  inner->setParent(nullptr);
  EXPECT_EQ(inner->position(), Vec3(0, 0));
  outer->setLocalRotation({0, 0, 90});
  outer->setLocalScale({1, 1, 1});
  inner->setLocalPosition({5, -5});
  inner->setParent(outer, Keep::Local);
  // A quarter turn takes (5, -5) to (5, 5), and outer stands at (10, 5). The turn brings rounding,
  // hence the tolerance.
  EXPECT_NEAR(inner->position().x, 15, 1e-4);
  EXPECT_NEAR(inner->position().y, 10, 1e-4);
}

Routine forever() {
  while (true) co_await nextFrame();
}
Routine afterwards(RoutineHandle other) {
  co_await other;
  calls.push_back("went on");
}

TEST(Scenes, EndWholeBeforeTheNextBegins) {
  TwoScenes scenes;
  Driver game({.scene = "One", .assets = scenes.folder});
  game.expectError("hook");
  auto newProbe = [](const char* name) { Object::create(name)->add<Probe>(); };
  auto* kept = actor("kept", "", nullptr);
  Scenes::keep(kept->object());
  auto* first = actor("first", "disable", [&](Actor&) { newProbe("late"); });
  auto* second = actor("second", "destroy", [&](Actor&) { newProbe("ghost"); });
  // The second actor waits for a routine that ends only with its owner. The words "went on" must
  // not turn up below: being cut off does not count as finishing.
  second->run(afterwards(first->run(forever())));
  EventToken ended = Scenes::unloaded.add([](const std::string& name) {
    calls.push_back("-" + name + " in " + Scenes::active());
    // A listener that throws must not keep the next scene from loading.
    throw std::runtime_error("hook");
  });
  EventToken began = Scenes::loaded.add(unowned, [&](const std::string& name) {
    calls.push_back("+" + name + " in " + Scenes::active());
    newProbe("new");
  });
  // Gets the first starts out of the way, so that kept shows below with a frame but no second
  // start.
  game.frame();
  taken();
  Scenes::load("Two");
  game.frame();
  // These events belong to the engine and would go on calling the listeners after this test.
  Scenes::unloaded.remove(ended), Scenes::loaded.remove(began);
  // Late and ghost are born while the scene is ending and still end with it, before unloaded is
  // raised. One is still the active scene at that point, and Two by the time loaded is raised.
  EXPECT_EQ(taken(),
            (Calls{"first disable", "late wake", "late enable", "second disable", "late disable", "first destroy",
                   "second destroy", "ghost wake", "ghost enable", "late destroy", "ghost disable", "ghost destroy",
                   "-One in One", "+Two in Two", "new wake", "new enable", "new start", "kept frame", "new frame"}));
}

// It has closed its windows by then; one frame of what lay behind them would be a flash.
TEST(Scenes, OneThatIsLeftIsNotPaintedAgain) {
  static int painted = 0;
  // Static, so that the hook is put in once even if the test is repeated; the counter is static
  // because the hook outlives the test.
  [[maybe_unused]] static const int counts = App::atPhase(Phase::Draw, [] { ++painted; });
  TwoScenes scenes;
  Driver game({.scene = "One", .assets = scenes.folder});
  game.frame();
  painted = 0;
  // Painted was set to zero before the leaver asked for the new scene, so any drawing between that
  // request and the end of the old scene shows here.
  EventToken left = Scenes::unloaded.add([](const std::string&) { EXPECT_EQ(painted, 0); });
  actor("leaver", "frame", [](Actor&) { Scenes::load("Two"); });
  game.frame();
  game.frame();
  Scenes::unloaded.remove(left);
  EXPECT_EQ(Scenes::active(), "Two");
  // Proves that the hook counts at all; without this the zero above would mean little.
  EXPECT_GT(painted, 0);
}

TEST(Scenes, AtQuitKeptObjectsEndLastAndAfterSaving) {
  Driver game;
  auto* kept = actor("kept", "disable", [](Actor&) { Object::create("orphan")->add<Probe>(); });
  Scenes::keep(kept->object());
  actor("own", "", nullptr);
  actor("other", "", nullptr);
  EventToken saving = App::quitSaving.add([] { calls.push_back("saving"); });
  App::stop();
  App::quitSaving.remove(saving);
  // Quit reaches everybody before anything is disabled. Kept was made first yet comes last, and it
  // is still enabled while saving runs. The orphan, born in kept's disable handler, misses the
  // quit round but is still ended.
  EXPECT_EQ(taken(), (Calls{"own quit", "other quit", "kept quit", "own disable", "other disable", "own destroy",
                            "other destroy", "saving", "kept disable", "orphan wake", "orphan enable", "orphan disable",
                            "kept destroy", "orphan destroy"}));
}

class Sleeper : public Component {
 public:
  CLASS(Sleeper, Component)
  int resumed = 0;
  void onResume() override { ++resumed; }
};
REFLECT(Sleeper) {}

TEST(Notices, ReachHiddenObjectsToo) {
  Driver game;
  auto* hidden = Object::create("hidden")->add<Sleeper>();
  hidden->object().setActive(false);
  // Being switched off keeps frame handlers from an object, but not the notice of coming back,
  // which arrives once.
  game.away(60);
  EXPECT_EQ(hidden->resumed, 1) << "its time away counts like everybody's";
}

}  // namespace
