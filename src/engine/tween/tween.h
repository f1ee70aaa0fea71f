// Values that move by themselves over time.
//
//   tween(card).scaleTo(1, 0.3f).ease(Ease::OutBack).onComplete({this, [this] { open = true; }});
//   tween(title).fadeTo(0, 0.5f).delay(1).unscaled();               // a widget, a group, a sprite
//   tween(lamp).colorTo(gold, 1).ease(Ease::InOutSine).backAndForth();
//   tween(this).valueTo([this] { return size; }, [this](float v) { SetSize(v); }, 8, 0.3f);
//   delayedCall(this, 0.5f, [this] { Close(); });
//   sequence(button).then(tween(button).scaleTo(1.1f, 0.07f)).then(tween(button).scaleTo(1, 0.07f)).call(done);
//   killTweens(card);
//
// tween() takes an object or a component, as pointer, reference or Ref; whatever moves or turns is the object. A tween
// reads its start value when it begins, ends silently with its target, and goes on while the target is inactive.
// Several on one property all run; the latest wins.
#pragma once

#include <functional>
#include <type_traits>

#include "engine/base/entity.h"
#include "engine/base/math.h"
#include "engine/run/callback.h"
#include "engine/tween/ease.h"
#include "engine/world/component.h"

namespace engine {

struct Curve;

constexpr int forever = -1;

// A running tween. Once it has ended it reads as done and all calls do nothing. Routines can co_await it.
class Tween {
 public:
  // How it moves. Unless told otherwise: out-quad, game time, at once, one time.
  Tween ease(Ease ease) const;
  Tween ease(const Curve& curve) const;
  Tween delay(float seconds) const;
  Tween unscaled() const;                         // does not follow the time scale
  Tween late() const;                             // after all others, just before the cameras take their place
  Tween repeat(int times = forever) const;        // each time from the start
  Tween backAndForth(int ways = forever) const;   // there is one way, back the next
  Tween onStart(Callback<void()> call) const;     // after the delay
  Tween onComplete(Callback<void()> call) const;  // never after a kill

  void kill() const;      // the value stays where it is; a step takes its sequence along
  void complete() const;  // skips the delay, jumps to the end and completes; an endless one just goes on
  bool done() const;

  bool operator==(const Tween&) const = default;

 protected:
  friend class Tweens;
  uint32_t slot_ = 0, generation_ = 0;
};

// Steps one after the other, run as one tween. Its ease, linear unless told otherwise, spreads over all of it. First
// the steps, then how it runs: sequence(card).then(...).wait(1).then(...).unscaled().
class Sequence : public Tween {
 public:
  Sequence then(Tween step) const;  // after all before it
  Sequence with(Tween step) const;  // together with the step before it
  Sequence wait(float seconds) const;
  Sequence call(Callback<void()> call) const;
};

// Whom a tween belongs to: an object or a component.
struct TweenOwner {
  Owner owner = unowned;
  Ref<Object> host;

  TweenOwner(Unowned) {}
  TweenOwner(std::nullptr_t) = delete;
  TweenOwner(const Object* object);
  TweenOwner(const Component* component);
  TweenOwner(const Object& object) : TweenOwner(&object) {}
  TweenOwner(const Component& component) : TweenOwner(&component) {}
  template <class T>
  TweenOwner(const Ref<T>& ref) : TweenOwner(ref.get()) {}
};

// Ends with its owner; an unowned one runs on.
Tween delayedCall(const TweenOwner& owner, float seconds, std::function<void()> call);
Sequence sequence(const TweenOwner& owner);

// Ends what was started on this object or component and, for an object, whatever moves it. Nothing completes; a
// sequence ends with any of its steps.
void killTweens(const TweenOwner& target);
void killTweensBelow(const Object& object);  // its own and those of all its descendants

namespace detail {

struct TweenProperty {
  int parts;  // up to 4 floats
  void (*read)(void* target, float* value);
  void (*write)(void* target, const float* value);
};
Tween startTween(const TweenOwner& owner, void* target, const TweenProperty& property, const float* to, float seconds);

// Things of the world have a color, widgets a colour, as their files say.
template <class T>
concept HasColor = requires(T& t) { t.color = Color{}; } || requires(T& t) { t.colour = Color{}; };
template <HasColor T>
Color& colorOf(void* target) {
  if constexpr (requires(T& t) { t.color = Color{}; })
    return static_cast<T*>(target)->color;
  else
    return static_cast<T*>(target)->colour;
}
template <class T>
concept HasAlpha = requires(T& t) { t.alpha = 0.5f; };
template <class T>
concept HasAmount = requires(T& t) { t.amount = 0.5f; };

}  // namespace detail

// What every object can do; see Tweening for the rest.
class ObjectTweening {
 public:
  explicit ObjectTweening(const TweenOwner& owner);

  Tween moveTo(Vec3 position, float seconds) const;  // in the world
  Tween moveXTo(float x, float seconds) const;
  Tween moveYTo(float y, float seconds) const;
  Tween moveLocalTo(Vec3 position, float seconds) const;
  Tween moveLocalXTo(float x, float seconds) const;
  Tween moveLocalYTo(float y, float seconds) const;
  Tween scaleTo(float scale, float seconds) const;
  Tween scaleTo(Vec3 scale, float seconds) const;
  Tween scaleXTo(float scale, float seconds) const;
  Tween scaleYTo(float scale, float seconds) const;
  Tween rotateTo(float degrees, float seconds) const;  // around z, relative to the parent; 720 is two turns
  Tween rotateTo(Vec3 degrees, float seconds) const;
  // Trembles around its local place, `vibrato` times a second; `randomness` turns each swing by up to so many degrees.
  Tween shake(float seconds, float strength, int vibrato = 10, float randomness = 90, bool fadeOut = true) const;

  // Widgets only: the anchored position and the size of the Rect.
  Tween anchorTo(Vec2 position, float seconds) const;
  Tween anchorXTo(float x, float seconds) const;
  Tween anchorYTo(float y, float seconds) const;
  Tween sizeTo(Vec2 size, float seconds) const;

  Tween valueTo(std::function<float()> read, std::function<void(float)> write, float to, float seconds) const;
  // For values that cannot be read: from here to there.
  Tween between(float from, float to, float seconds, std::function<void(float)> write) const;

 protected:
  TweenOwner owner_;
};

template <class T>
class Tweening : public ObjectTweening {
 public:
  explicit Tweening(T* target) : ObjectTweening(target), target_(target) {}

  Tween colorTo(Color color, float seconds) const
    requires detail::HasColor<T>
  {
    static constexpr detail::TweenProperty property{
        4, [](void* t, float* v) { store(detail::colorOf<T>(t), v); },
        [](void* t, const float* v) { detail::colorOf<T>(t) = {v[0], v[1], v[2], v[3]}; }};
    float to[4];
    store(color, to);
    return detail::startTween(owner_, target_, property, to, seconds);
  }

  Tween fadeTo(float alpha, float seconds) const
    requires(detail::HasColor<T> || detail::HasAlpha<T>)
  {
    if constexpr (detail::HasAlpha<T>)
      return to<&T::alpha>(alpha, seconds);
    else {
      static constexpr detail::TweenProperty property{1, [](void* t, float* v) { *v = detail::colorOf<T>(t).a; },
                                                      [](void* t, const float* v) { detail::colorOf<T>(t).a = *v; }};
      return detail::startTween(owner_, target_, property, &alpha, seconds);
    }
  }

  Tween fillTo(float amount, float seconds) const
    requires detail::HasAmount<T>
  {
    return to<&T::amount>(amount, seconds);
  }

  // Any number among its fields: tween(source).to<&AudioSource::volume>(0, 1).
  template <auto member>
  Tween to(float value, float seconds) const {
    static constexpr detail::TweenProperty property{1, [](void* t, float* v) { *v = static_cast<T*>(t)->*member; },
                                                    [](void* t, const float* v) { static_cast<T*>(t)->*member = *v; }};
    return detail::startTween(owner_, target_, property, &value, seconds);
  }

 private:
  static void store(Color c, float* v) { std::ranges::copy(std::array{c.r, c.g, c.b, c.a}, v); }
  T* target_;
};

template <class T>
  requires std::is_base_of_v<Entity, T>
Tweening<T> tween(T& target) {
  return Tweening<T>(&target);
}
template <class T>
  requires std::is_base_of_v<Entity, T>
Tweening<T> tween(T* target) {
  return Tweening<T>(target);
}
template <class T>
Tweening<T> tween(const Ref<T>& target) {
  return Tweening<T>(target.operator->());
}

}  // namespace engine
