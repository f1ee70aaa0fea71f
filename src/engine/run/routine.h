// Sequences over time that belong to an object.
//
//   Routine Gate::Open() {
//     co_await seconds(0.5);            // also nextFrame(), endOfFrame(), until(condition), a load, a task
//     co_await Creak();                 // another routine, to its end
//     co_yield 0.9;                     // next frame; the value is there for who steps by hand
//   }
//   RoutineHandle opening = run(Open());   // its first step runs inside this call
//
// It ends when the object is destroyed or deactivated or its scene ends. An exception is logged and ends it alone.
// It also ends with its owner: its `this`, or a first argument that is an entity; who awaits it then goes on.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <utility>

#include "engine/run/coroutine.h"
#include "engine/run/wait.h"

namespace engine {

class Object;

// Reads as not running once the routine has ended.
struct RoutineHandle {
  uint32_t slot = 0, generation = 0;

  bool running() const;
  void stop() const;
  void pause() const;
  void resume() const;
  bool operator==(const RoutineHandle&) const = default;
};

class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // By hand: on to the next yield or wait, whatever it waits for. False once it has ended.
  bool step();
  double value() const;  // of the last co_yield

 private:
  friend class Routines;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

struct Routine::promise_type {
  promise_type() = default;
  template <class First, class... Rest>
  promise_type(const First& first, const Rest&...) : owner(detail::coroutineOwner(first)) {}

  Owner owner = unowned;
  Wait wait;
  Routine nested;              // awaited, runs in this one's place
  RoutineHandle awaited;       // awaited, runs on its own
  std::exception_ptr failure;  // of what it waits for, thrown where it was awaited
  double value = 0;

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { throw; }

  struct Plain {
    promise_type& self;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Handle) noexcept {}
    void await_resume() {
      if (self.failure) std::rethrow_exception(std::exchange(self.failure, nullptr));
    }
  };
  template <class T>
  struct ForWork : Plain {
    T work;
    auto await_resume() {
      Plain::await_resume();
      if constexpr (requires { work.result(); }) return work.result();
    }
  };

  Plain await_transform(Wait next) {
    wait = std::move(next);
    return {*this};
  }
  Plain await_transform(Routine next) {
    nested = std::move(next);
    return {*this};
  }
  Plain await_transform(RoutineHandle next) {
    awaited = next;
    return {*this};
  }
  template <Work T>
  ForWork<T> await_transform(T work) {
    auto done = [work] { return work.done(); };
    wait = until(done);
    return {{*this}, std::move(work)};
  }
  Plain yield_value(double next) {
    value = next;
    return await_transform(nextFrame());
  }
};

// Starts a routine on an object; nullptr: on the game itself, until it ends. On an inactive object it is an error line
// and nothing runs. Components have a shorter form: run(...).
RoutineHandle runRoutine(Object* host, Routine routine);
void stopRoutines(const Object* host);

}  // namespace engine

template <class... Parameters>
struct std::coroutine_traits<engine::Routine, Parameters...> {
  static_assert(engine::detail::keepsItsParameters<Parameters...>,
                "a coroutine is no lambda and takes values and handles: all that is lent dangles after its first wait");
  using promise_type = engine::Routine::promise_type;
};
