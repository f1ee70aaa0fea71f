/*
 * Runs the game: services and phase steps are registered by order, start() resets the clocks and
 * starts the services, loop() measures real time and calls frame() until quit() is asked for, and
 * stop() ends the scene, saves and closes the services. All of it shares one State. A frame moves
 * the clocks, then runs physics in fixed steps, the passes of the world and the phases, and ends
 * with saving. While paused, only input and saving go on.
 */
#include "engine/run/app.h"

#include <algorithm>
#include <array>
#include <thread>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/run/scheduler.h"
#include "engine/run/time.h"
#include "engine/world/scene_switch.h"
#include "engine/world/world.h"

namespace engine {
namespace {

struct Step {
  int order;
  std::function<void()> run;
};
struct Service {
  int order;
  std::function<void()> start, stop;
};

constexpr double longestFrame = 1.0 / 3, longestStall = 60;  // real seconds
constexpr int mostPhysicsSteps = 16;                         // of a frame

struct State {
  AppOptions options;
  std::array<std::vector<Step>, static_cast<size_t>(Phase::Count)> phases;
  std::vector<Service> services;
  double physicsLeft = 0;
  double lastFrame = 0, stalled = 0;  // real seconds: when it began, and what the next one leaves out
  int targetFrameRate = 60;
  bool running = false, quit = false, paused = false, hurries = false;
};
State& state() {
  static State* all = new State;
  return *all;
}

template <class T>
void insertByOrder(std::vector<T>& list, T entry) {
  // Equal orders keep the sequence in which they were registered, as upper_bound finds the place
  // after them.
  auto at = std::upper_bound(list.begin(), list.end(), entry, [](const T& a, const T& b) { return a.order < b.order; });
  list.insert(at, std::move(entry));
}

void runPhase(Phase phase) {
  // A step must not add another to the same phase, since inserting would invalidate this loop.
  for (Step& step : state().phases[static_cast<size_t>(phase)]) guarded("a step of the frame", step.run);
}

}  // namespace

Event<void()> App::paused, App::resumed, App::quitSaving;

int App::atPhase(Phase phase, std::function<void()> step, int order) {
  insertByOrder(state().phases[static_cast<size_t>(phase)], {order, std::move(step)});
  return 0;
}

int App::service(std::function<void()> start, std::function<void()> stop, int order) {
  insertByOrder(state().services, {order, std::move(start), std::move(stop)});
  return 0;
}

const AppOptions& App::options() { return state().options; }

void App::start(const AppOptions& options) {
  State& s = state();
  s.options = options;
  // Done before the slashes are added: assets "game" makes built "game/..", then "game/../".
  if (s.options.built.empty()) s.options.built = s.options.assets + "/..";
  for (std::string* folder : {&s.options.assets, &s.options.data, &s.options.built})
    if (!folder->empty() && folder->back() != '/') *folder += '/';
  s.quit = s.paused = s.hurries = false;
  s.physicsLeft = 0;
  // Skipped time outlives the reset of the clocks by a new start.
  double skipped = Time::now.skipped;
  Time::now = {};
  Time::now.skipped = skipped;
  s.running = true;
  for (Service& service : s.services)
    if (service.start) service.start();
}

void App::advanceClocks(double seconds) {
  State& s = state();
  auto& now = Time::now;
  double length = std::max(seconds, 1e-6);
  now.unscaledDelta = static_cast<float>(length);
  now.unscaled += length;
  // What loop() cut off counts here once: a gap of 2 s gives a length of 1/3 and a realDelta of 2.
  now.realDelta = length + std::exchange(s.stalled, 0);
  double gameLength = length * now.scale;
  now.delta = static_cast<float>(gameLength);
  now.game += gameLength;
  // Physics follows game time, so a scale of 0 adds no steps.
  s.physicsLeft += gameLength;
}

// In a physics step the clocks read as the step's.
void App::stepPhysics() {
  State& s = state();
  auto& now = Time::now;
  const auto frameClocks = now;
  for (int steps = 0; s.physicsLeft >= Time::physicsStep; s.physicsLeft -= Time::physicsStep) {
    if (++steps > mostPhysicsSteps) {
      // Drops the debt; carried over, it would make the next frame slow too.
      s.physicsLeft = 0;
      break;
    }
    // The end of this step: with game at 10, 0.05 left and steps of 0.02, the clocks read 9.97 and
    // 9.99, and 0.01 stays for the next frame.
    now.physics = now.game = frameClocks.game - s.physicsLeft + Time::physicsStep;
    now.delta = Time::physicsStep;
    World::physicsPass();
    runPhase(Phase::Solver);
  }
  now.game = frameClocks.game;
  now.delta = frameClocks.delta;
}

void App::frame(double seconds) {
  ++Time::now.frame;
  SceneSwitch::run();
  advanceClocks(seconds);
  runPhase(Phase::Input);
  World::startPass();
  stepPhysics();
  World::startPass();
  World::framePass();
  Routines::resumeDue();
  Tasks::pump();
  for (Phase phase :
       {Phase::Skeletons, Phase::Clips, Phase::Tweens, Phase::Particles, Phase::LateTweens, Phase::Cameras})
    runPhase(phase);
  World::startPass();
  World::latePass();
  runPhase(Phase::Layout);
  if (!SceneSwitch::waits()) runPhase(Phase::Draw);  // a scene that goes has closed its windows, and would flash
  runPhase(Phase::Sound);
  Routines::resumeAtEndOfFrame();
  Routines::endOrphans();
  Tasks::endOrphans();
  World::bury();
  guarded("saving", Files::endOfFrame);
}

void App::loop() {
  State& s = state();
  s.lastFrame = Time::real();
  while (!s.quit) {
    double now = Time::real();
    double length = now - std::exchange(s.lastFrame, now);
    if (s.paused) {
      runPhase(Phase::Input);
      // Asked again, as a step of Input may have resumed the game.
      if (s.paused) guarded("saving", Files::endOfFrame);
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
      continue;
    }
    // A machine that falls asleep gives no notice. The game hears of it afterwards, as of a stay in the background that
    // began with the last frame; else the night would pass for its clock, but earn nothing.
    if (length > longestStall) {
      // Only pause() and what it calls see the reduced value; resume() sees it restored and sets
      // lastFrame anew, so no frame gets this length.
      Time::now.skipped -= length;
      pause();
      Time::now.skipped += length;
      resume();
      continue;
    }
    // A window that was dragged or a debugger that stopped us must not make one huge frame.
    s.stalled = std::max(length - longestFrame, 0.0);
    frame(length - s.stalled);
    if (s.hurries) continue;
    // Counted from the start of the frame: at 60 a second, 10 ms of work leave about 6.7 ms.
    double rest = 1.0 / s.targetFrameRate - (Time::real() - now);
    if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
  }
}

void App::quit() { state().quit = true; }

void App::stop() {
  State& s = state();
  if (!s.running) return;
  Tasks::beginQuit();
  World::notify(Component::Quit);
  Routines::stopOf(nullptr);
  World::endScene(false);
  quitSaving();
  World::endScene(true);
  Tasks::pump();
  // After quitSaving and the last tasks, so that what they wrote can be included, and before the
  // services close.
  guarded("saving at the end", Files::commit);
  // Backwards, so a service closes before those it was started after.
  for (auto service = s.services.rbegin(); service != s.services.rend(); ++service)
    if (service->stop) guarded("closing the engine", service->stop);
  SceneSwitch::reset();
  Tasks::clear();
  s.running = false;
}

void App::pause() {
  // The flag changes first: handlers already read inBackground() as true, and a second call does
  // nothing.
  if (std::exchange(state().paused, true)) return;
  World::notify(Component::Pause);
  paused();
  // The system may end us without another word.
  guarded("saving", Files::secure);
}

bool App::inBackground() { return state().paused; }

void App::resume() {
  if (!std::exchange(state().paused, false)) return;
  state().lastFrame = Time::real();  // the time away belongs to no frame
  World::notify(Component::Resume);
  resumed();
}

// At least 1, as loop() divides by it.
void App::setTargetFrameRate(int framesPerSecond) { state().targetFrameRate = std::max(1, framesPerSecond); }

void App::hurry(bool on) { state().hurries = on; }
bool App::hurries() { return state().hurries; }

bool App::desktop() {
#if defined(__ANDROID__) || defined(IOS)
  return false;
#else
  return true;
#endif
}

}  // namespace engine
