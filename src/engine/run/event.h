// Notices to many listeners, run at once, in the order in which they were added.
//
//   Event<void(int)> levelChanged;
//   building.levelChanged.add(this, &Window::Refresh);       // skipped once this window is destroyed
//   building.levelChanged.remove(this, &Window::Refresh);
//   EventToken token = building.levelChanged.add([](int level) { ... });
//   levelChanged(3);
//
// A raise walks the list as it was when it began. An exception leaves the raise and reaches the raiser.
#pragma once

#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/entity.h"

namespace engine {

struct EventToken {
  uint64_t number = 0;
  explicit operator bool() const { return number != 0; }
  bool operator==(const EventToken&) const = default;
};

namespace detail {
uint64_t nextEventToken();

template <class T>
EntityId ownerOf(const T* object) {
  if constexpr (std::is_base_of_v<Entity, T>) return object->id();
  else return {};
}
}  // namespace detail

template <class Signature>
class Event;

template <class R, class... Args>
class Event<R(Args...)> {
 public:
  using Function = std::function<R(Args...)>;

  Event() = default;
  // Listeners belong to the place where they were added: copies start without any.
  Event(const Event&) {}
  Event& operator=(const Event&) { return *this; }

  template <class T, class M>
  void add(T* object, R (M::*method)(Args...)) {
    Handler h;
    h.owner = detail::ownerOf(object);
    h.owned = h.owner.slot != 0;
    h.object = object;
    std::memcpy(h.method, &method, sizeof method);
    h.call = [](const Handler& h, Args... args) -> R {
      R (M::*method)(Args...);
      std::memcpy(&method, h.method, sizeof method);
      return (static_cast<T*>(h.object)->*method)(std::forward<Args>(args)...);
    };
    writable().push_back(std::move(h));
  }
  EventToken add(Function function) { return add(nullptr, std::move(function)); }
  // The function goes silent when its owner is destroyed.
  EventToken add(const Entity* owner, Function function) {
    Handler h;
    if (owner) h.owner = owner->id(), h.owned = true;
    h.token.number = detail::nextEventToken();
    h.function = std::make_shared<const Function>(std::move(function));
    h.call = [](const Handler& h, Args... args) -> R { return (*h.function)(std::forward<Args>(args)...); };
    writable().push_back(std::move(h));
    return writable().back().token;
  }

  // The latest equal one; an unknown one changes nothing.
  template <class T, class M>
  void remove(T* object, R (M::*method)(Args...)) {
    char bytes[sizeof(Handler::method)] = {};
    std::memcpy(bytes, &method, sizeof method);
    removeLatest([&](const Handler& h) {
      return !h.token && h.object == object && std::memcmp(h.method, bytes, sizeof bytes) == 0;
    });
  }
  void remove(EventToken token) {
    if (token) removeLatest([&](const Handler& h) { return h.token == token; });
  }
  void clear() { handlers_.reset(); }
  bool empty() const { return !handlers_ || handlers_->empty(); }
  size_t size() const { return handlers_ ? handlers_->size() : 0; }

  // For one-shot lists: take them, then raise the result.
  Event take() {
    Event taken;
    taken.handlers_ = std::move(handlers_);
    return taken;
  }
  Event(Event&& other) noexcept : handlers_(std::move(other.handlers_)) {}
  Event& operator=(Event&& other) noexcept {
    handlers_ = std::move(other.handlers_);
    return *this;
  }

  // With a result, the last listener's answer counts; without listeners it is R().
  R operator()(Args... args) const {
    if constexpr (std::is_void_v<R>) {
      if (!handlers_) return;
      const List now = handlers_;
      for (const Handler& h : *now)
        if (!h.owned || alive(h.owner)) h.call(h, args...);
    } else {
      R answer{};
      if (!handlers_) return answer;
      const List now = handlers_;
      for (const Handler& h : *now)
        if (!h.owned || alive(h.owner)) answer = h.call(h, args...);
      return answer;
    }
  }

 private:
  struct Handler {
    EntityId owner;
    bool owned = false;
    EventToken token;
    void* object = nullptr;
    char method[2 * sizeof(void*)] = {};
    R (*call)(const Handler&, Args...) = nullptr;
    std::shared_ptr<const Function> function;
  };
  using List = std::shared_ptr<std::vector<Handler>>;

  std::vector<Handler>& writable() {
    if (!handlers_) handlers_ = std::make_shared<std::vector<Handler>>();
    else if (handlers_.use_count() > 1) handlers_ = std::make_shared<std::vector<Handler>>(*handlers_);
    return *handlers_;
  }
  template <class Test>
  void removeLatest(Test&& test) {
    if (!handlers_) return;
    for (size_t i = handlers_->size(); i-- > 0;) {
      if (!test((*handlers_)[i])) continue;
      auto& list = writable();
      list.erase(list.begin() + static_cast<ptrdiff_t>(i));
      return;
    }
  }

  List handlers_;
};

}  // namespace engine
