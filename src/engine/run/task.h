// Work that answers later: it goes on while objects are inactive and scenes change.
//
//   Task<int> Service::Ask() {
//     co_await unscaledSeconds(1);      // also nextFrame(), realSeconds(), until(condition), another task
//     co_return 42;
//   }
//
// A task runs at once, up to its first real wait, and goes on in the pump of a later frame. A failure is thrown where
// the task is awaited; one that nobody awaits is logged. It ends with its owner: its `this`, or a first argument that
// is an entity. It is then unwound where it waits, and who awaits it gets Cancelled. Without an owner it runs to its
// end.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/run/coroutine.h"
#include "engine/run/wait.h"

namespace engine {

// Thrown out of waits that end with the game.
struct Cancelled : std::runtime_error {
  Cancelled() : std::runtime_error("cancelled") {}
};

enum class TaskState : uint8_t { Running, Done, Failed, Cancelled };

namespace detail {

struct TaskBase;

// A task that has not ended yet.
struct TaskFrame : Entity {
  TaskFrame(Owner owner, std::shared_ptr<TaskBase> outcome);
  ~TaskFrame();
  void resume();  // or cancel(), without its owner
  void cancel();
  void end();  // frees it, then runs those who wait

  Owner owner;
  std::shared_ptr<TaskBase> outcome;
  std::coroutine_handle<> handle;
  size_t place;  // among all
};

struct TaskBase {
  TaskState state = TaskState::Running;
  std::exception_ptr failure;
  bool observed = false;
  std::vector<Ref<TaskFrame>> waiting;

  ~TaskBase();    // logs a failure that nobody saw
  void finish();  // runs those who wait
  void fail();    // inside a catch block
  void check();   // throws what went wrong
  void follow(TaskFrame& follower);
};

template <class T>
struct TaskValue : TaskBase {
  std::optional<T> value;
};
template <>
struct TaskValue<void> : TaskBase {};

// Resumes the task once the wait is over; a failure is what the condition threw, or the end of the game.
void resumeAfter(Wait wait, TaskFrame& task, std::exception_ptr* failure);

struct TaskWait {
  Wait wait;
  std::exception_ptr failure = {};
  bool await_ready() const noexcept { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> task) {
    resumeAfter(std::move(wait), task.promise(), &failure);
  }
  void await_resume() const {
    if (failure) std::rethrow_exception(failure);
  }
};

template <class T>
struct TaskPromiseBase : TaskFrame {
  TaskPromiseBase() : TaskFrame(unowned, std::make_shared<TaskValue<T>>()) {}
  template <class First, class... Rest>
  TaskPromiseBase(const First& first, const Rest&...) : TaskPromiseBase() {
    owner = coroutineOwner(first);
  }

  TaskValue<T>& shared() { return static_cast<TaskValue<T>&>(*outcome); }
  template <class P>
  std::shared_ptr<TaskValue<T>> begin(P& promise) {
    handle = std::coroutine_handle<P>::from_promise(promise);
    return std::static_pointer_cast<TaskValue<T>>(outcome);
  }

  std::suspend_never initial_suspend() noexcept { return {}; }
  auto final_suspend() noexcept {
    struct Finish {
      TaskFrame* frame;
      bool await_ready() const noexcept { return false; }
      void await_suspend(std::coroutine_handle<>) noexcept { frame->end(); }
      void await_resume() const noexcept {}
    };
    return Finish{this};
  }
  void unhandled_exception() { outcome->fail(); }

  TaskWait await_transform(Wait wait) { return {std::move(wait)}; }
  template <class U>
  U&& await_transform(U&& awaitable)
    requires requires { awaitable.await_ready(); }
  {
    return std::forward<U>(awaitable);
  }
  // Loads and the like are asked once a frame.
  template <Work U>
  auto await_transform(U work)
    requires(!requires { work.await_ready(); })
  {
    struct ForWork : TaskWait {
      U work;
      auto await_resume() const {
        TaskWait::await_resume();
        if constexpr (requires { work.result(); }) return work.result();
      }
    };
    auto done = [work] { return work.done(); };
    return ForWork{{until(done)}, std::move(work)};
  }
};

// A promise may have only one of the two ways to return.
template <class T>
struct TaskPromise : TaskPromiseBase<T> {
  using TaskPromiseBase<T>::TaskPromiseBase;
  template <class U>
  void return_value(U&& value) {
    this->shared().value.emplace(std::forward<U>(value));
    this->outcome->state = TaskState::Done;
  }
};
template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
  using TaskPromiseBase::TaskPromiseBase;
  void return_void() { outcome->state = TaskState::Done; }
};

}  // namespace detail

template <class T = void>
class Task {
 public:
  struct promise_type : detail::TaskPromise<T> {
    using detail::TaskPromise<T>::TaskPromise;
    Task get_return_object() { return Task(this->begin(*this)); }
  };

  Task() = default;
  explicit Task(std::shared_ptr<detail::TaskValue<T>> shared) : shared_(std::move(shared)) {}

  TaskState state() const { return shared_->state; }
  bool done() const { return shared_->state != TaskState::Running; }
  // Of a finished task; throws what made it fail.
  T result() const {
    shared_->check();
    if constexpr (!std::is_void_v<T>) return *shared_->value;
  }

  bool await_ready() const noexcept { return done(); }
  template <class P>
  void await_suspend(std::coroutine_handle<P> waiting) const {
    shared_->follow(waiting.promise());
  }
  T await_resume() const { return result(); }

 private:
  std::shared_ptr<detail::TaskValue<T>> shared_;
};

// An answer that comes from a callback: keep the promise, hand out task().
template <class T>
class Promise {
 public:
  Task<T> task() const { return Task<T>(shared_); }
  // The first answer counts.
  void resolve(T value) const {
    if (shared_->state != TaskState::Running) return;
    shared_->value.emplace(std::move(value));
    shared_->state = TaskState::Done;
    shared_->finish();
  }

 private:
  std::shared_ptr<detail::TaskValue<T>> shared_ = std::make_shared<detail::TaskValue<T>>();
};

// Hands a call over to the main thread; it runs in the pump of this frame or the next. From any thread.
void post(std::function<void()> call);
// Runs work on a background thread. It must not touch objects, assets or the clocks; hand results over with post().
void runInBackground(std::function<void()> work);
// Waits until nothing runs there any more. For tests and tools, whose time is not the clock's.
void finishBackgroundWork();

// True from the moment the game has been asked to end.
bool quitting();

}  // namespace engine

template <class T, class... Parameters>
struct std::coroutine_traits<engine::Task<T>, Parameters...> {
  static_assert(engine::detail::keepsItsParameters<Parameters...>,
                "a coroutine is no lambda and takes values and handles: all that is lent dangles after its first wait");
  using promise_type = engine::Task<T>::promise_type;
};
