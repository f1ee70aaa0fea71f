// Notices to many listeners, run at once, in the order in which they were added.
//
//   Event<void(int)> levelChanged;
//   building.levelChanged.add(this, &Window::Refresh);       // dropped once this window is destroyed
//   building.levelChanged.remove(this, &Window::Refresh);
//   EventToken token = building.levelChanged.add(this, [this](int level) { ... });     // any form of a Callback
//   levelChanged(3);
//
// A raise walks the list as it was when it began. A listener that fails is logged, and the others still hear.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/log.h"
#include "engine/run/callback.h"

namespace engine {

struct EventToken {
  uint64_t number = 0;
  explicit operator bool() const { return number != 0; }
  bool operator==(const EventToken&) const = default;
};

namespace detail {

// All that does not depend on the signature, compiled once.
class AnyEvent {
 public:
  AnyEvent() = default;
  AnyEvent(const AnyEvent&) {}
  AnyEvent(AnyEvent&& other) noexcept : list_(std::exchange(other.list_, nullptr)) {}
  AnyEvent& operator=(const AnyEvent&) { return *this; }
  AnyEvent& operator=(AnyEvent&& other) noexcept;
  ~AnyEvent() { clear(); }

  void remove(EventToken token);  // an unknown one changes nothing
  void clear();
  size_t size() const;  // of the living
  bool empty() const { return size() == 0; }

 protected:
  struct List;
  class Walk {
   public:
    explicit Walk(List* list);
    Walk(const Walk&) = delete;
    ~Walk();
    const AnyCallback* next();  // none at the end

   private:
    List* list_;
    size_t at_ = 0;
  };

  EventToken append(AnyCallback callback);
  void removeMethod(const AnyCallback& method);

  List* list_ = nullptr;  // shared with the raises under way

 private:
  List& writable();
};

}  // namespace detail

template <class Signature>
class Event;

template <class R, class... Args>
class Event<R(Args...)> : public detail::AnyEvent {
 public:
  using Listener = Callback<R(Args...)>;

  // Listeners belong to the place where they were added: the copy of a record starts without any, and copying a record
  // over another leaves that one's as they are. An event on its own is not copied: say clear() and add().
  Event() = default;
  Event(const Event&) = default;
  Event(Event&&) = default;
  Event(Event&) = delete;
  Event& operator=(const Event&) = default;
  Event& operator=(Event&&) = default;
  Event& operator=(Event&) = delete;

  EventToken add(Listener listener) { return append(std::move(listener)); }
  template <class O, class F>
    requires std::is_constructible_v<Listener, const O&, F>
  EventToken add(const O& owner, F function) {
    return append(Listener(owner, std::move(function)));
  }
  template <class O, class M>
    requires std::is_convertible_v<const O&, Owner>
  EventToken add(const O& owner, R (M::*method)(Args...)) {
    return append(Listener(owner, method));
  }

  // The latest equal one; an unknown one changes nothing.
  using AnyEvent::remove;
  template <class O, class M, class F>
  void remove(const O& owner, F M::* method) {
    removeMethod(Listener(owner, method));
  }
  template <class O, class M>
  void remove(const O& owner, R (M::*method)(Args...)) {
    removeMethod(Listener(owner, method));
  }

  // For one-shot lists: take them, then raise the result.
  Event take() { return std::move(*this); }

  // With a result, the last listener's answer counts; without one it is R().
  R operator()(Args... args) const {
    if (!list_) return R();
    Walk walk(list_);
    if constexpr (std::is_void_v<R>) {
      while (const detail::AnyCallback* listener = walk.next())
        guarded("a listener", [&] { Listener::call(*listener, args...); });
    } else {
      R answer{};
      while (const detail::AnyCallback* listener = walk.next())
        guarded("a listener", [&] { answer = Listener::call(*listener, args...); });
      return answer;
    }
  }
};

}  // namespace engine
