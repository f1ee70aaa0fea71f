// A call that is made later, and only while its owner lives.
//
//   Callback<void(int)> heard{this, [this](int level) { Show(level); }};
//   Callback<void(int)> heard{this, &Window::Show};
//   Callback<void()> done = [] { logDebug("done"); };      // captures nothing, so needs nobody
//   Callback<void()> done{unowned, [name] { ... }};        // on your word: what it captures lasts
//
// Calling one that is empty, or whose owner is dead, does nothing and answers R(). It may be replaced or destroyed
// while it runs. Copies share what a mutable lambda keeps. For the main thread.
#pragma once

#include <new>
#include <type_traits>
#include <utility>

#include "engine/base/entity.h"

namespace engine {
namespace detail {

// All that does not depend on the signature, compiled once.
class AnyCallback {
 public:
  AnyCallback() = default;
  AnyCallback(const AnyCallback& other);
  AnyCallback(AnyCallback&& other) noexcept;
  AnyCallback& operator=(AnyCallback other) noexcept;
  ~AnyCallback();

  explicit operator bool() const { return invoke_ && owner_.lives(); }  // calling it would do something
  const Owner& owner() const { return owner_; }
  bool sameMethod(const AnyCallback& other) const;

 protected:
  struct Shared {
    int users = 1;
    virtual ~Shared() = default;
  };
  template <class F>
  struct SharedFunction final : Shared {
    explicit SharedFunction(F&& from) : function(static_cast<F&&>(from)) {}
    F function;
  };

  Owner owner_ = unowned;
  void (*invoke_)() = nullptr;
  Shared* shared_ = nullptr;                           // what does not fit below
  alignas(void*) char small_[3 * sizeof(void*)] = {};  // a method and its object, or a few captures
};

template <class T>
T* pointerOf(T* object) {
  return object;
}
template <class T>
T* pointerOf(const Ref<T>& object) {
  return object.get();
}

template <class F, class... Args>
concept CallableWith = requires(F& function, Args&&... args) { function(static_cast<Args&&>(args)...); };

}  // namespace detail

template <class Signature>
class Callback;
template <class Signature>
class Event;

template <class R, class... Args>
class Callback<R(Args...)> : public detail::AnyCallback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <class F>
    requires(std::is_empty_v<F> || std::is_pointer_v<F>) && detail::CallableWith<F, Args...>
  Callback(F withoutCaptures) {
    hold(withoutCaptures);
  }
  template <detail::CallableWith<Args...> F>
  Callback(Owner owner, F function) {
    owner_ = owner;
    hold(function);
  }
  // The first of the two chooses among methods of one name.
  template <class O, class M>
    requires std::is_convertible_v<const O&, Owner>
  Callback(const O& owner, R (M::*method)(Args...)) {
    bind<M>(owner, method);
  }
  template <class O, class M, class F>
    requires std::is_convertible_v<const O&, Owner> && std::is_function_v<F>
  Callback(const O& owner, F M::* method) {
    bind<std::conditional_t<std::is_convertible_v<const O&, M*>, M, const M>>(owner, method);
  }

  R operator()(Args... args) const {
    if (!*this) return R();
    AnyCallback running = *this;
    return call(running, static_cast<Args&&>(args)...);
  }

 private:
  template <class>
  friend class Event;
  using Invoke = R (*)(void* small, Shared* shared, Args&&...);

  static R call(const AnyCallback& any, Args... args) {
    constexpr auto invoke = &Callback::invoke_;
    constexpr auto small = &Callback::small_;
    constexpr auto shared = &Callback::shared_;
    return reinterpret_cast<Invoke>(any.*invoke)(const_cast<char*>(any.*small), any.*shared,
                                                 static_cast<Args&&>(args)...);
  }

  template <class F>
  void hold(F& function) {
    Invoke invoke;
    if constexpr (sizeof(F) <= sizeof small_ && alignof(F) <= alignof(void*) && std::is_trivially_copyable_v<F> &&
                  detail::CallableWith<const F, Args...>) {
      new (small_) F(function);
      invoke = [](void* small, Shared*, Args&&... args) {
        return static_cast<R>((*static_cast<const F*>(small))(static_cast<Args&&>(args)...));
      };
    } else {
      shared_ = new SharedFunction<F>(static_cast<F&&>(function));
      invoke = [](void*, Shared* shared, Args&&... args) {
        return static_cast<R>(static_cast<SharedFunction<F>*>(shared)->function(static_cast<Args&&>(args)...));
      };
    }
    invoke_ = reinterpret_cast<void (*)()>(invoke);
  }

  template <class M, class Method>
  struct Bound {
    Method method;  // first: sameMethod compares it
    M* object;
    decltype(auto) operator()(Args... args) const { return (object->*method)(static_cast<Args&&>(args)...); }
  };
  template <class M, class O, class Method>
  void bind(const O& owner, Method method) {
    owner_ = owner;
    Bound<M, Method> bound{method, detail::pointerOf(owner)};
    hold(bound);
  }
};

}  // namespace engine
