/*
 * Keeps suspended tasks in one shared State and moves them on. A wait lands in resumeAfter with
 * the point at which it is over; a later pump puts it back if that is still ahead, or resumes its
 * coroutine. When a task ends, its coroutine is destroyed first, then the tasks that follow its
 * outcome go on. Only the posted calls are locked: background work hands its results over through
 * post().
 */
#include "engine/run/task.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/run/scheduler.h"
#include "engine/run/time.h"

namespace engine {
namespace {

struct Waiting {
  Wait wait;
  double until = 0;
  Ref<detail::TaskFrame> task;
  // Points into the awaiter inside the coroutine, so it may be written only while task still
  // refers to a frame.
  std::exception_ptr* failure;
};

struct State {
  std::vector<Waiting> waiting;
  std::vector<detail::TaskFrame*> frames;
  std::mutex mutex;
  std::vector<std::function<void()>> posted;
  bool quitting = false;
};
State& state() {
  static State* all = new State;
  return *all;
}

double clockOf(Wait::Kind kind) {
  switch (kind) {
    case Wait::Kind::GameTime:
      return Time::game();
    case Wait::Kind::UnscaledTime:
      return Time::unscaled();
    case Wait::Kind::RealTime:
      return Time::real();
    default:
      return static_cast<double>(Time::frame());
  }
}

// In the unit of clockOf: a nextFrame() asked in frame 10 is over at 11, a seconds(0.5) asked at
// game time 3.2 is over at 3.7.
double lengthOf(const Wait& wait) {
  return wait.kind == Wait::Kind::NextFrame || wait.kind == Wait::Kind::EndOfFrame ? 1 : wait.seconds;
}

bool over(const Waiting& waiting) {
  if (waiting.wait.kind == Wait::Kind::Until) return waiting.wait.condition();
  return clockOf(waiting.wait.kind) >= waiting.until;
}

}  // namespace

namespace detail {

TaskFrame::TaskFrame(Owner owner, std::shared_ptr<TaskBase> outcome)
    : owner(owner), outcome(std::move(outcome)), place(state().frames.size()) {
  state().frames.push_back(this);
}

TaskFrame::~TaskFrame() {
  auto& frames = state().frames;
  // The last frame fills the gap. Its place must follow, or its own removal would later hit
  // another entry.
  frames[place] = frames.back();
  frames[place]->place = place;
  frames.pop_back();
}

void TaskFrame::resume() {
  if (!owner.lives()) return cancel();
  handle.resume();
}

void TaskFrame::cancel() {
  outcome->state = TaskState::Cancelled;
  outcome->failure = std::make_exception_ptr(Cancelled());
  end();
}

void TaskFrame::end() {
  // This copy keeps the outcome alive: destroy() frees the coroutine with this frame in it, so no
  // member may be touched afterwards.
  const auto last = outcome;
  handle.destroy();
  last->finish();
}

void TaskBase::follow(TaskFrame& follower) { waiting.push_back(&follower); }

void resumeAfter(Wait wait, TaskFrame& task, std::exception_ptr* failure) {
  double until = clockOf(wait.kind) + lengthOf(wait);
  state().waiting.push_back({std::move(wait), until, &task, failure});
}

void TaskBase::finish() {
  // Taken out first, since a resumed follower may run arbitrary code. It may also end a later
  // follower, hence the check in the loop.
  const auto followers = std::exchange(waiting, {});
  if (!followers.empty()) observed = true;
  for (auto follower : followers)
    if (follower) follower->resume();
}

void TaskBase::fail() {
  failure = std::current_exception();
  // Thrown again only to sort it by type: a task that lets Cancelled escape counts as cancelled,
  // and the destructor then logs nothing.
  try {
    throw;
  } catch (const Cancelled&) {
    state = TaskState::Cancelled;
  } catch (...) {
    state = TaskState::Failed;
  }
}

void TaskBase::check() {
  observed = true;
  if (failure) std::rethrow_exception(failure);
}

TaskBase::~TaskBase() {
  if (state != TaskState::Failed || observed) return;
  guarded("a task that nobody waits for", [&] { std::rethrow_exception(failure); });
}

}  // namespace detail

void post(std::function<void()> call) {
  std::lock_guard lock(state().mutex);
  state().posted.push_back(std::move(call));
}

namespace {

// A few threads that live as long as the program.
class Pool {
 public:
  Pool() {
    // Half the hardware threads, kept within 1 to 4: 6 give 3, 16 give 4, and an unknown count,
    // reported as 0, gives 1.
    unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u);
    for (unsigned i = 0; i < count; ++i) std::thread([this] { work(); }).detach();
  }
  void add(std::function<void()> work) {
    {
      std::lock_guard lock(mutex_);
      queue_.push_back(std::move(work));
      ++open_;
    }
    wake_.notify_one();
  }
  void finish() {
    std::unique_lock lock(mutex_);
    idle_.wait(lock, [&] { return open_ == 0; });
  }

 private:
  void work() {
    while (true) {
      std::function<void()> next;
      {
        std::unique_lock lock(mutex_);
        wake_.wait(lock, [&] { return !queue_.empty(); });
        next = std::move(queue_.front());
        queue_.pop_front();
      }
      guarded("work in the background", next);
      // Releases what the work captured before it counts as finished, and outside the lock.
      next = nullptr;
      std::lock_guard lock(mutex_);
      if (--open_ == 0) idle_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable wake_, idle_;
  std::deque<std::function<void()>> queue_;
  int open_ = 0;
};

Pool& pool() {
  static Pool* all = new Pool;
  return *all;
}

}  // namespace

void runInBackground(std::function<void()> work) { pool().add(std::move(work)); }
void finishBackgroundWork() { pool().finish(); }

bool quitting() { return state().quitting; }

void Tasks::pump() {
  if (deviceSecondsByHand()) finishBackgroundWork();  // no other thread decides in which frame a load ends
  State& s = state();
  std::vector<std::function<void()>> posted;
  {
    std::lock_guard lock(s.mutex);
    posted.swap(s.posted);
  }
  for (auto& call : posted) guarded("a call handed to the main thread", call);
  // Waits that begin during the pump last at least to the next frame.
  auto waiting = std::exchange(s.waiting, {});
  for (Waiting& each : waiting) {
    if (!each.task) continue;
    if (!each.task->owner.lives()) {  // not even its condition may be asked
      each.task->cancel();
      continue;
    }
    try {
      // Thrown even if the wait is over by now. The catch stores it in the awaiter, which throws
      // it inside the task on resuming.
      if (s.quitting && each.wait.endsAtQuit) throw Cancelled();
      if (s.quitting || !over(each)) {  // the others would go on in a game that has closed
        s.waiting.push_back(std::move(each));
        continue;
      }
    } catch (...) {
      *each.failure = std::current_exception();
    }
    each.task->resume();
  }
}

void Tasks::endOrphans() {
  auto& frames = state().frames;
  // Backwards, as the last frame moves into the gap and has been looked at already. The bound is
  // checked again because one cancel can end several frames.
  for (size_t i = frames.size(); i-- > 0;)
    if (i < frames.size() && !frames[i]->owner.lives()) frames[i]->cancel();
}

void Tasks::beginQuit() { state().quitting = true; }

void Tasks::clear() {
  State& s = state();
  while (!s.frames.empty()) {
    s.frames.back()->outcome->waiting.clear();  // nobody goes on in a game that has closed
    s.frames.back()->cancel();
  }
  s.waiting.clear();
  std::lock_guard lock(s.mutex);
  s.posted.clear();
  s.quitting = false;
}

}  // namespace engine
