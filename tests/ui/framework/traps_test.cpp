// The ways to use something after its end. Each either does not compile or does nothing.
#include "battle/skill_release.h"
#include "core/collections/func_list.h"
#include "core/simple_state.h"
#include "core/time/coroutine_task_worker.h"
#include "core/time/update_ex.h"
#include "data/items/player_item_data.h"
#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "engine/tween/tween.h"
#include "engine/world/scenes.h"
#include "scenes/loading.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/general_dialogs.h"

namespace {

// Both are set back to zero for every run of a trap: one counts calls that reached a victim, the
// other coroutine locals that were destroyed.
int touches = 0, cleanUps = 0;
Event<void()> bell;

struct CleanUp {
  ~CleanUp() { ++cleanUps; }
};

class Victim : public KroBehaviour {
  CLASS(Victim, KroBehaviour)
 public:
  // Changes the victim's own memory besides counting, so a call after his end would be a real use
  // of a dead object.
  void Touch() { touches += ++own_ > 0; }
  void Count(int, int) { Touch(); }
  float Modify(float value, const int&) { return Touch(), value; }
  Callback<void()> Later() { return {this, &Victim::Touch}; }

  template <class Coroutine, class Awaited>
  Coroutine After(Awaited awaited) {
    // Built before the wait and destroyed with the coroutine's frame, whether that runs to its end
    // or is dropped halfway. Its count shows that a cancelled coroutine still cleans up.
    CleanUp cleanUp;
    co_await std::move(awaited);
    Touch();
  }
  template <class Coroutine>
  Coroutine Polling() {
    // The touch happens inside the condition itself, so whoever goes on polling for a dead victim
    // is caught even if the coroutine would never be resumed.
    co_await until([this] { return Time::game() > 0.2 && (Touch(), true); });
  }

 private:
  int own_ = 0;
};
REFLECT(Victim) {}

Task<> Slow() { co_await seconds(0.3); }
// Unlike a handle passed on as a pointer, this is expected to log no error: the task has to end
// with its first argument, before it gets to the touch.
Task<> TouchLater(Ref<Victim> victim) {
  co_await seconds(0.3);
  victim->Touch();
}
void TouchNow(Victim* victim) { victim->Touch(); }
Routine Await(Routine other) { co_await std::move(other); }
Task<> Await(Task<> other) { co_await other; }
// A host that outlives the victim. Tweens and routines on it keep running, so the callback or the
// awaited coroutine has to heed the victim's end by itself.
Object* Bystander() { return Object::create("bystander"); }

// What does not compile.
struct Plain {
  void Hear() {}
};
struct Record {
  Event<void()> changed;
};
using Capturing = decltype([captured = 1] { (void)captured; });
// Asks whether such a call to add would compile, without making it.
template <class... Arguments>
constexpr bool canListen = requires(Arguments... arguments) { bell.add(arguments...); };
// A lambda that captures something may depend on an object's life, so it cannot become a callback
// unless an owner is named along with it. A null owner is refused as well.
static_assert(!std::is_convertible_v<Capturing, Callback<void()>>);
static_assert(!std::is_convertible_v<std::function<void()>, Callback<void()>>);
static_assert(canListen<Victim*, Capturing> && !canListen<Capturing> && !canListen<std::nullptr_t, Capturing>);
static_assert(!std::is_assignable_v<decltype(SkillRelease::onDown)&, Capturing>);
static_assert(!std::is_convertible_v<Capturing, SimpleState<int>::Action>);
static_assert(!canListen<Plain*, decltype(&Plain::Hear)>);
static_assert(!std::is_default_constructible_v<UpdateEx::Node>);
// An event cannot be assigned from another, yet that must not keep a record that has one as a
// member from being assigned.
static_assert(!std::is_assignable_v<Event<void()>&, Event<void()>&> && std::is_assignable_v<Record&, Record&>);
// A coroutine outlives the call that started it. Strings by value and handles stay valid in its
// frame, whereas a reference or a view to the caller's string could point to something already
// gone.
static_assert(engine::detail::keepsItsParameters<Victim&, std::string, Ref<Object>>);
static_assert(!engine::detail::keepsItsParameters<Victim&, const std::string&>);
static_assert(!engine::detail::keepsItsParameters<const std::string&>);
static_assert(!engine::detail::keepsItsParameters<std::string_view>);
struct NotYetComplete;  // as a lambda's class is where its body begins
static_assert(!engine::detail::keepsItsParameters<const NotYetComplete&>);

FuncList<int> modifiers;

// One way to reach the victim later. The cleanUps are expected whether he lives or dies, and
// throws marks the trap whose late call raises an error that gets logged.
const struct Trap {
  const char* name;
  void (*set)(Victim*);
  int cleanUps = 0;
  bool throws = false;  // which ends that call alone
} traps[] = {
    {"listening method", [](Victim* v) { bell.add(v, &Victim::Touch); }},
    {"listening lambda", [](Victim* v) { bell.add(v, [v] { v->Touch(); }); }},
    {"item listener", [](Victim* v) { PlayerItemData::AddListener("灵石", v, &Victim::Count); }},
    {"handle passed as a pointer",
     [](Victim* v) { UpdateEx::DelayRun(Bystander(), 0.1f, [kept = Ref(v)] { TouchNow(kept); }); }, 0, true},
    {"queued work",
     [](Victim* v) {
       CoroutineTaskWorker* worker = CoroutineTaskWorker::Initialize();
       // An empty task goes ahead, so the victim's work is second in the queue.
       worker->EnqueueTask([] {});
       worker->EnqueueTask(v->Later());
     }},
    {"modifier", [](Victim* v) { modifiers.AddFunc(v, &Victim::Modify); }},
    {"delay", [](Victim* v) { UpdateEx::DelayRun(0.1f, v->Later()); }},
    {"progress", [](Victim* v) { UpdateEx::Add({v, 0, 1, 0, {}, [v](float) { v->Touch(); }}); }},
    {"another's tween", [](Victim* v) { tween(Bystander()).scaleTo(2, 0.1f).onComplete(v->Later()); }},
    {"another's sequence", [](Victim* v) { sequence(Bystander()).wait(0.1f).call(v->Later()); }},
    {"first load", [](Victim* v) { GeneralMessageCanvas::GetSingleton({v, [v](auto&) { v->Touch(); }}); }},
    {"dialog", [](Victim* v) { GeneralSelectCanvas::Instance()->Show({"", "", {}, v->Later()}); }},
    {"task", [](Victim* v) { v->After<Task<>>(seconds(0.3)); }, 1},
    {"task after a task", [](Victim* v) { v->After<Task<>>(Slow()); }, 1},
    {"task's condition", [](Victim* v) { v->Polling<Task<>>(); }},
    {"task's first argument", [](Victim* v) { TouchLater(v); }},
    {"routine on another host", [](Victim* v) { runRoutine(Bystander(), v->After<Routine>(seconds(0.3))); }, 1},
    {"awaited routine", [](Victim* v) { runRoutine(Bystander(), Await(v->After<Routine>(seconds(0.3)))); }, 1},
    {"awaited routine's condition", [](Victim* v) { runRoutine(Bystander(), Await(v->Polling<Routine>())); }},
};

TEST(Traps, SpringOnTheLivingAndNeverOnTheDead) {
  for (const Trap& trap : traps) {
    // The run with a living victim proves that the trap springs at all; otherwise silence after
    // his death would mean nothing.
    for (bool dies : {false, true}) {
      Driver game;
      Resources::loadTemplate("Core/GameDontDestroyManagers")->clone();
      touches = cleanUps = 0;
      auto* victim = Object::create("victim")->add<Victim>();
      trap.set(victim);
      if (dies) victim->object().destroyNow();
      if (dies && trap.throws) game.expectError("does not exist any more");
      // Long enough for the slowest of them, the waits of 0.3 seconds. What does not spring by
      // time is set off by hand in the lines that follow.
      game.run(0.5);
      bell();
      modifiers.Run(1, 1);
      PlayerItemData::AddCount("灵石", 1);
      if (auto dialog = GeneralSelectCanvas::singleton()) dialog->OkBtnOnClick();
      EXPECT_EQ(touches > 0, !dies) << trap.name;
      EXPECT_EQ(cleanUps, trap.cleanUps) << trap.name;
    }
  }
}

TEST(Traps, ADeadHandleIsNoLicenceToRun) {
  Driver game;
  const Ref<Object> dead = Bystander();
  dead->destroy();
  auto fail = [&] { ADD_FAILURE() << Time::frame(); };
  bell.add(dead, fail);
  UpdateEx::DelayRun(dead, 0, fail);
  delayedCall(dead, 0, fail);
  bell();
  game.run(0.1);
  EXPECT_THROW((void)static_cast<Object*>(dead), std::runtime_error);
  EXPECT_THROW((void)static_cast<const Object*>(Ref<const Object>(dead)), std::runtime_error);
  // A handle that was never filled gives a plain null, whereas one whose object has died throws.
  EXPECT_EQ(static_cast<Object*>(Ref<Object>()), nullptr);
  EXPECT_THROW(Bystander()->get<Victim>()->Touch(), std::runtime_error);
  EXPECT_THROW(Bystander()->find("nobody")->destroy(), std::runtime_error);
  EXPECT_THROW(GeneralSelectCanvas::singleton()->Close(), std::runtime_error);
}

TEST(Traps, DeadListenersLetGoOfWhatTheyHold) {
  Event<void()> event;
  auto held = std::make_shared<int>();
  for (int i = 0; i < 10'000; ++i) {
    Tracked listener;
    event.add(&listener, [held] {});
  }
  EXPECT_EQ(event.size(), 0u);
  // One count is the test's own and at most one more may linger. Had all listeners been kept, it
  // would be 10,001.
  EXPECT_LE(held.use_count(), 2);
}

TEST(Traps, WhoAwaitsAnOrphanIsNotLeftWaiting) {
  Driver game;
  auto* victim = Object::create("victim")->add<Victim>();
  // The inner task would last 100 seconds, but its owner dies now. The outer one must be cancelled
  // with it instead of waiting for an end that cannot come.
  const Task<> waiting = Await(victim->After<Task<>>(seconds(100)));
  const RoutineHandle routine = runRoutine(Bystander(), Await(victim->Polling<Routine>()));
  victim->destroy();
  game.frame();
  EXPECT_EQ(waiting.state(), TaskState::Cancelled);
  EXPECT_FALSE(routine.running());
}

TEST(Traps, TheNextScenesActionNeedsAnOwnerThatGetsThere) {
  Driver game;
  touches = 0;
  auto* victim = Object::create("victim")->add<Victim>();
  // The victim would vanish with the scene that is being left, so the request is refused at once.
  // After keep he outlasts the change and the same request is carried out.
  EXPECT_THROW(Loading::LoadScene("Main", victim->Later()), std::logic_error);
  Scenes::keep(victim->object());
  Loading::LoadScene("Main", victim->Later());
  EXPECT_TRUE(game.until([] { return touches == 1; }));
}

TEST(Traps, SomeWindowsEndWithTheirScene) {
  Driver game;
  Scenes::keep(*Resources::loadTemplate("Core/GameDontDestroyManagers")->clone());
  BaseCanvas::Single passing;
  const Ref<BaseCanvas> window = passing.LoadNow({GeneralMessageCanvas::staticClass(), "UI/", true});
  const auto lasting = GeneralSelectCanvas::Instance();
  ASSERT_TRUE(window);
  window->Open(CanvasType::PopUpPanel);
  Loading::LoadScene("Main");
  ASSERT_TRUE(game.until([] { return Scenes::active() == "Main"; }));
  // The window loaded for this scene dies with it without having been closed, and must still leave
  // the list of popups. The shared dialog survives.
  EXPECT_FALSE(window);
  EXPECT_TRUE(lasting);
  EXPECT_TRUE(CanvasManager::singleton()->popupPanels.empty()) << "random events wait for that";
}

}  // namespace
