#include "engine/run/routine.h"

#include <deque>

#include "engine/base/log.h"
#include "engine/run/scheduler.h"
#include "engine/run/time.h"
#include "engine/world/object.h"

namespace engine {

struct Routines::Running {
  uint32_t generation = 1;
  bool used = false, resuming = false, stopped = false, paused = false, due = false;
  bool hosted = false;
  Ref<Object> host;
  std::vector<Routine> stack;            // the awaited ones on top
  std::vector<RoutineHandle> followers;  // routines that wait for this one's end
};

namespace {

struct Due {
  double time;
  uint64_t number;  // equal times keep their order
  RoutineHandle routine;
  bool operator<(const Due& other) const { return time != other.time ? time > other.time : number > other.number; }
};

struct State {
  std::deque<Routines::Running*> all;
  std::vector<uint32_t> free;
  std::vector<RoutineHandle> endOfFrame, conditions;
  std::vector<RoutineHandle> now;           // kept between frames for its memory
  std::vector<Due> frames, game, unscaled;  // heaps, the earliest on top
  uint64_t number = 0;
};
State& state() {
  static State* all = new State;
  return *all;
}

void enter(std::vector<Due>& heap, double time, RoutineHandle routine) {
  heap.push_back({time, ++state().number, routine});
  std::push_heap(heap.begin(), heap.end());
}

double thisFrame() { return static_cast<double>(Time::frame()); }

void takeDue(std::vector<Due>& heap, double time, std::vector<RoutineHandle>& into) {
  while (!heap.empty() && heap.front().time <= time) {
    into.push_back(heap.front().routine);
    std::pop_heap(heap.begin(), heap.end());
    heap.pop_back();
  }
}

}  // namespace

Routines::Running* Routines::find(RoutineHandle handle) {
  auto& all = state().all;
  if (handle.slot >= all.size() || !all[handle.slot]->used || all[handle.slot]->generation != handle.generation)
    return nullptr;
  return all[handle.slot];
}

RoutineHandle Routines::start(Object* host, Routine routine) {
  if (host && !host->activeInTree()) {
    logError("a routine cannot start on {0}: it is not active", host->path());
    return {};
  }
  State& s = state();
  if (s.free.empty()) {
    s.free.push_back(static_cast<uint32_t>(s.all.size()));
    s.all.push_back(new Running);
  }
  uint32_t slot = s.free.back();
  s.free.pop_back();
  Running& running = *s.all[slot];
  running.used = true;
  running.stopped = running.paused = running.due = false;
  running.hosted = host != nullptr;
  running.host = host;
  if (host) host->hostsRoutines_ = true;
  running.stack.push_back(std::move(routine));
  RoutineHandle handle{slot, running.generation};
  advance(slot);
  return handle;
}

// How many of its stack, from the bottom, still have their owners.
size_t Routines::living(const Running& running) {
  size_t count = 0;
  while (count < running.stack.size() && running.stack[count].handle_.promise().owner.lives()) ++count;
  return count;
}

void Routines::endOrphans() {
  auto& all = state().all;
  for (uint32_t slot = 0; slot < all.size(); ++slot) {
    const Running& running = *all[slot];
    if (!running.used) continue;
    const size_t alive = living(running);
    if (alive == 0)
      stop({slot, running.generation});
    else if (alive < running.stack.size() && !running.resuming)
      unwindAbove(slot, alive);
  }
}

// The one that awaited them goes on in the next frame.
void Routines::unwindAbove(uint32_t slot, size_t alive) {
  Running& running = *state().all[slot];
  const RoutineHandle self{slot, running.generation};
  forgetWait(self);
  enter(state().frames, thisFrame(), self);
  // Their destructors may stop the rest, which empties the stack.
  while (find(self) && running.stack.size() > alive) {
    const Routine orphan = std::move(running.stack.back());
    running.stack.pop_back();
  }
}

// Or its end would cut the next wait short.
void Routines::forgetWait(RoutineHandle handle) {
  State& s = state();
  for (std::vector<Due>* heap : {&s.frames, &s.game, &s.unscaled})
    if (std::erase_if(*heap, [handle](const Due& due) { return due.routine == handle; }))
      std::make_heap(heap->begin(), heap->end());
  std::erase(s.endOfFrame, handle);
  std::erase(s.conditions, handle);
  for (Running* other : s.all) std::erase(other->followers, handle);
  find(handle)->due = false;
}

// Runs it up to its next wait. An awaited routine that ends goes on with the one that awaits it in the same pass, but
// not when it ended in its first step: loops of such steps would never let a frame pass.
void Routines::advance(uint32_t slot) {
  Running& running = *state().all[slot];
  running.resuming = true;
  bool firstStep = false;
  while (true) {
    const size_t alive = living(running);
    if (alive == 0) break;
    while (running.stack.size() > alive + 1) running.stack.pop_back();
    const bool orphan = running.stack.size() > alive;
    Routine::Handle top = running.stack.back().handle_;
    std::exception_ptr failure;
    try {
      if (!orphan) top.resume();
    } catch (const Cancelled&) {
      failure = std::current_exception();  // what it waited for has ended with its owner, or with the game
    } catch (...) {
      failure = std::current_exception();
      if (running.stack.size() == 1 || running.stopped) logException("routine");  // nobody else would hear of it
    }
    if (running.stopped) break;
    if (orphan || failure || top.done()) {
      running.stack.pop_back();
      if (running.stack.empty()) break;
      auto& awaiting = running.stack.back().handle_.promise();
      awaiting.failure = failure;
      if (!firstStep) continue;
      awaiting.wait = nextFrame();
    } else if (top.promise().nested.handle_) {
      running.stack.push_back(std::move(top.promise().nested));
      firstStep = true;
      continue;
    }
    running.resuming = false;
    wait(slot);
    return;
  }
  running.resuming = false;
  end(slot);
}

void Routines::wait(uint32_t slot) {
  State& s = state();
  Running& running = *s.all[slot];
  auto& promise = running.stack.back().handle_.promise();
  RoutineHandle self{slot, running.generation};
  if (promise.awaited != RoutineHandle{}) {
    Running* other = find(std::exchange(promise.awaited, {}));
    if (other)
      other->followers.push_back(self);
    else
      enter(s.frames, thisFrame() + 1, self);
    return;
  }
  const double length = promise.wait.seconds;
  switch (promise.wait.kind) {
    case Wait::Kind::NextFrame:
      return enter(s.frames, thisFrame() + 1, self);
    case Wait::Kind::EndOfFrame:
      return s.endOfFrame.push_back(self);
    case Wait::Kind::Until:
      return s.conditions.push_back(self);
    case Wait::Kind::GameTime:
      return enter(s.game, Time::game() + length, self);
    case Wait::Kind::UnscaledTime:
    case Wait::Kind::RealTime:
      return enter(s.unscaled, Time::unscaled() + length, self);
  }
}

void Routines::end(uint32_t slot) {
  State& s = state();
  Running& running = *s.all[slot];
  const bool stopped = running.stopped;
  ++running.generation;
  running.used = false;
  running.host = nullptr;
  const auto followers = std::exchange(running.followers, {});
  auto stack = std::exchange(running.stack, {});
  while (!stack.empty()) stack.pop_back();  // innermost first
  s.free.push_back(slot);
  for (RoutineHandle follower : followers) {
    // Those of a stopped one may be about to end with the same scene.
    if (stopped)
      enter(s.frames, thisFrame(), follower);
    else
      resume(follower);
  }
}

// Its wait is over. A paused one goes on when the pause ends.
void Routines::resume(RoutineHandle handle) {
  Running* running = find(handle);
  if (!running) return;
  if (running->paused)
    running->due = true;
  else
    advance(handle.slot);
}

// Those whose condition holds or throws. The condition of one whose owner has ended is not asked.
void Routines::collectFulfilled(std::vector<RoutineHandle>& into) {
  auto& conditions = state().conditions;
  size_t kept = 0;
  for (size_t i = 0; i < conditions.size(); ++i) {
    RoutineHandle handle = conditions[i];
    Running* running = find(handle);
    if (!running) continue;
    bool over = false;
    try {
      over = !running->paused &&
             (living(*running) < running->stack.size() || running->stack.back().handle_.promise().wait.condition());
    } catch (...) {
      running->stack.back().handle_.promise().failure = std::current_exception();
      over = true;
    }
    if (over)
      into.push_back(handle);
    else
      conditions[kept++] = handle;
  }
  conditions.resize(kept);
}

void Routines::resumeDue() {
  State& s = state();
  auto now = std::move(s.now);
  now.clear();
  takeDue(s.frames, thisFrame(), now);
  takeDue(s.game, Time::game(), now);
  takeDue(s.unscaled, Time::unscaled(), now);
  collectFulfilled(now);
  for (RoutineHandle handle : now) resume(handle);
  s.now = std::move(now);
}

void Routines::resumeAtEndOfFrame() {
  for (RoutineHandle handle : std::exchange(state().endOfFrame, {})) resume(handle);
}

void Routines::stopOf(const Object* host) {
  auto& all = state().all;
  for (uint32_t slot = 0; slot < all.size(); ++slot)
    if (all[slot]->used && (!host || (all[slot]->hosted && all[slot]->host.id() == host->id())))
      stop({slot, all[slot]->generation});
}

bool Routines::running(RoutineHandle handle) { return find(handle) != nullptr; }

void Routines::stop(RoutineHandle handle) {
  Running* running = find(handle);
  if (!running || running->stopped) return;
  running->stopped = true;
  if (!running->resuming) end(handle.slot);  // one that stops itself ends at its next wait
}

void Routines::setPaused(RoutineHandle handle, bool paused) {
  Running* running = find(handle);
  if (!running || running->paused == paused) return;
  running->paused = paused;
  if (!paused && std::exchange(running->due, false)) enter(state().frames, thisFrame(), handle);
}

bool RoutineHandle::running() const { return Routines::running(*this); }
void RoutineHandle::stop() const { Routines::stop(*this); }
void RoutineHandle::pause() const { Routines::setPaused(*this, true); }
void RoutineHandle::resume() const { Routines::setPaused(*this, false); }

RoutineHandle runRoutine(Object* host, Routine routine) { return Routines::start(host, std::move(routine)); }
void stopRoutines(const Object* host) { Routines::stopOf(host); }

bool Routine::step() {
  auto& promise = handle_.promise();
  if (!promise.owner.lives()) return false;
  if (promise.nested.handle_) {
    if (promise.nested.step()) {
      promise.value = promise.nested.value();
      return true;
    }
    promise.nested = {};
  }
  handle_.resume();
  if (handle_.done()) return false;
  return promise.nested.handle_ ? step() : true;
}

double Routine::value() const { return handle_.promise().value; }

}  // namespace engine
