/*
 * Runs the tweens behind the small Tween handles. Starting one takes a State from a shared pool
 * and lists its slot as running; the chained calls then set it up through the handle. Two phases
 * of the app advance the listed states: time becomes an eased progress, which is written to the
 * target or, for a sequence, moves its steps to that place. Ending only marks a state, and the
 * sweep after the late pass frees its slot. A handle holds slot and generation, so it stops
 * matching as soon as its tween ends.
 */
#include "engine/tween/tween.h"

#include <deque>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/tween/curve.h"
#include "engine/ui/rect.h"

namespace engine {
namespace {

using detail::TweenProperty;

struct State {
  uint32_t generation = 1;
  bool alive = false;

  // Whose it is and what it changes.
  Owner owner = unowned;
  // The object the tween was started on, or that of the component. The kill functions compare it,
  // while the owner decides whether the tween still has a reason to run.
  Ref<Object> host;
  void* target = nullptr;
  const TweenProperty* property = nullptr;
  std::function<float()> read;
  std::function<void(float)> write;
  float from[4] = {}, to[4] = {};

  // How it runs.
  float duration = 0, delay = 0;
  Ease ease = Ease::OutQuad;
  Curve curve;
  int ways = 1;
  bool returns = false, unscaled = false, late = false;
  Callback<void()> onStart, onComplete;

  // Where it is.
  double elapsed = 0;
  int64_t born = 0;
  bool started = false, captured = false;

  // A sequence and its steps, which are tweens of their own that no frame moves on.
  uint32_t sequence = 0, firstStep = 0, lastStep = 0, nextStep = 0, stepBefore = 0;
  bool isSequence = false, stepOver = false;
  float at = 0;      // where in the sequence a step begins
  float place = 0;   // how far the steps have come
  double cycle = 0;  // in which way the steps are

  // A duration of 0 rules this out: there is no time to repeat, so such a tween is over at once
  // whatever its ways.
  bool endless() const { return ways < 0 && duration > 0; }
  // Without the delay. An endless tween counts as one way, which is the room it gets in a
  // sequence.
  float length() const { return duration * static_cast<float>(std::max(ways, 1)); }
  bool orphaned() const { return !owner.lives(); }
};

// Arrives exactly.
float mix(float from, float to, float t) { return t == 1 ? to : lerp(from, to, t); }

}  // namespace

class Tweens {
 public:
  // Null once the tween has ended, even if its slot serves another by then, since end raises the
  // generation. An empty handle means slot 0, which is never alive.
  static State* find(Tween tween) {
    if (tween.slot_ >= states().size()) return nullptr;
    State& s = states()[tween.slot_];
    return s.alive && s.generation == tween.generation_ ? &s : nullptr;
  }
  static uint32_t slotOf(Tween tween) { return tween.slot_; }

  // Reuses a swept slot before adding a state. The slot stays on the running list even if the
  // tween becomes a step: advance passes over it there, but sweep frees only what is listed.
  static std::pair<State&, Tween> make(const TweenOwner& owner, float seconds) {
    uint32_t slot;
    if (free().empty()) {
      slot = static_cast<uint32_t>(states().size());
      states().emplace_back();
    } else {
      slot = free().back();
      free().pop_back();
    }
    State& s = states()[slot];
    s.alive = true;
    s.owner = owner.owner;
    s.host = owner.host;
    s.duration = std::max(seconds, 0.0f);
    s.born = Time::frame();
    running().push_back(slot);
    Tween tween;
    tween.slot_ = slot;
    tween.generation_ = s.generation;
    return {s, tween};
  }

  // Only marks it: one of its own functions may be running. The next sweep frees what it holds.
  static void end(State& s) {
    if (!s.alive) return;
    s.alive = false;
    ++s.generation;
    // The links can still be followed after a step has ended, as only sweep clears them.
    for (uint32_t step = s.firstStep; step; step = states()[step].nextStep) end(states()[step]);
  }

  // Steps are chained by their slots, so none may go alone.
  static void kill(State& s) {
    // Climbs to the outermost sequence, so a step within nested sequences ends them all.
    if (s.sequence) return kill(states()[s.sequence]);
    end(s);
  }

  static void killIf(const auto& test) {
    for (State& s : states())
      if (s.alive && test(s)) kill(s);
  }

  static void advance(bool late) {
    // Goes by index and up to the size at the start, since a tween's functions may start others:
    // the list may then move in memory, and the new ones wait for a later pass.
    for (size_t i = 0, n = running().size(); i < n; ++i) {
      State& s = states()[running()[i]];
      if (!s.alive || s.sequence || s.late != late) continue;
      // An exception ends the tween it came from, or the whole sequence if a step threw it; the
      // rest of the list still runs.
      try {
        advance(s);
      } catch (...) {
        logException("a tween");
        end(s);
      }
    }
    if (late) sweep();
  }

  // Ignores endless tweens and steps. move takes the time after the delay, so the delay is
  // skipped, yet onStart still runs if it has not. If that or the writer kills the tween, it does
  // not complete.
  static void completeNow(State& s) {
    if (s.endless() || s.sequence) return;
    try {
      if (s.orphaned()) return end(s);
      move(s, s.length());
      if (s.alive) complete(s);
    } catch (...) {
      logException("a tween");
      end(s);
    }
  }

  // The step's place and the sequence's new length are worked out here once, so delay and repeats
  // of the step must be set before. After a step of 0.3 s, then() with 0.2 s delayed by 0.1 s
  // begins at 0.3 and makes the whole 0.6 s long; with() of 0.5 s next also begins at 0.3 and
  // makes it 0.8 s.
  static void append(Tween sequence, Tween step, bool together) {
    State *s = find(sequence), *added = find(step);
    if (!s || !added || added->sequence) return;
    uint32_t slot = slotOf(step);
    added->sequence = slotOf(sequence);
    added->at = together && s->lastStep ? states()[s->lastStep].at : s->duration;
    added->stepBefore = s->lastStep;
    (s->lastStep ? states()[s->lastStep].nextStep : s->firstStep) = slot;
    s->lastStep = slot;
    s->duration = std::max(s->duration, added->at + added->delay + added->length());
  }

  static void clear() {
    for (State& s : states()) end(s);
    sweep();
  }

 private:
  // A deque keeps references to its elements valid while it grows at the end. Callbacks may start
  // tweens while a State& is in use further up, so a vector would not do. The unused slot also
  // lets 0 mean no step and no sequence.
  static std::deque<State>& states() {
    static auto* all = new std::deque<State>(1);  // the first slot is nobody's
    return *all;
  }
  static std::vector<uint32_t>& running() {
    static auto* all = new std::vector<uint32_t>;
    return *all;
  }
  static std::vector<uint32_t>& free() {
    static auto* all = new std::vector<uint32_t>;
    return *all;
  }

  static void advance(State& s) {
    if (s.orphaned()) return end(s);
    // Time counts from the clock at which it was started, so the first frame only begins it.
    if (s.born != Time::frame()) s.elapsed += s.unscaled ? Time::unscaledDelta() : Time::delta();
    // Below 0 while the delay lasts: nothing is touched and onStart waits.
    double local = s.elapsed - s.delay;
    if (local < 0) return;
    bool over = !s.endless() && local >= s.length();
    move(s, over ? s.length() : local);
    if (over && s.alive) complete(s);
  }

  // Ends first, so inside onComplete the tween already reads as done. The state keeps the callback
  // until the sweep, and a tween started in it cannot take this slot.
  static void complete(State& s) {
    end(s);
    if (s.onComplete) s.onComplete();
  }

  // Comes once, with the first move. onStart runs before the read, so a value it sets becomes the
  // start value. Steps of a repeated sequence do not begin again: they keep the start values of
  // their first run.
  static void begin(State& s) {
    s.started = true;
    if (s.onStart) s.onStart();
    if (s.captured || !s.alive) return;
    s.captured = true;
    if (s.property)
      s.property->read(s.target, s.from);
    else if (s.read)
      s.from[0] = s.read();
  }

  // Puts everything where it belongs at this time after the delay.
  static void move(State& s, double local) {
    if (!s.started) begin(s);
    if (!s.alive) return;
    // Whole ways passed, plus the progress in the current one. With a duration of 2 and 3 ways, a
    // time of 3 gives 1.5: cycle 1, t 0.5.
    double way = s.duration > 0 ? local / s.duration : 1, cycle = std::floor(way);
    // At the end of that example 6 / 2 = 3 would open a fourth way at t = 0. The cap holds cycle
    // at 2, so t becomes 1.
    if (!s.endless()) cycle = std::min(cycle, std::max(s.ways, 1) - 1.0);
    float t = static_cast<float>(way - cycle);
    // Turned round before the ease is applied, so the way back retraces the way there.
    if (s.returns && std::fmod(cycle, 2) == 1) t = 1 - t;
    t = s.curve.keys.empty() ? eased(s.ease, t) : s.curve.at(t);

    if (s.isSequence) return moveSteps(s, t * s.duration, cycle);
    if (s.property) {
      float value[4];
      for (int i = 0; i < s.property->parts; ++i) value[i] = mix(s.from[i], s.to[i], t);
      s.property->write(s.target, value);
    } else if (s.write) {
      s.write(mix(s.from[0], s.to[0], t));
    }
  }

  // Brings the steps to the end of the old way before the new one, or they would stop short and
  // miss their onComplete. With 1 s repeated, going from 0.9 to 0.1 of the next way visits 1, 0
  // and 0.1; the visit to 0 also makes finished steps ready to play again. Back and forth, it
  // visits 1 and then 0.9.
  static void moveSteps(State& s, float place, double cycle) {
    if (cycle != s.cycle) {
      bool backwards = s.returns && std::fmod(s.cycle, 2) == 1;
      s.cycle = cycle;
      stepsTo(s, backwards ? 0 : s.duration);
      if (!s.returns) stepsTo(s, 0);
    }
    stepsTo(s, place);
  }

  // Walks from the first step when time goes forward and from the last when it goes back, so where
  // several steps change one property, the one nearest to the new place writes last.
  static void stepsTo(State& s, float place) {
    bool backwards = place < s.place;
    s.place = place;
    for (uint32_t next = backwards ? s.lastStep : s.firstStep; next && s.alive;) {
      State& step = states()[next];
      next = backwards ? step.stepBefore : step.nextStep;
      // A step whose owner is gone is passed over, but the sequence keeps its length.
      if (!step.alive || step.orphaned()) continue;
      float length = step.length();
      float local = place >= s.duration ? length : place - step.at - step.delay;  // rounding must not lose the last end
      if (backwards) {
        // Going back, a step that never started has nothing to undo, and one that ended before the
        // new place already stands at its end.
        if (!step.started || (step.stepOver && local >= length)) continue;
        move(step, std::clamp(local, 0.0f, length));
        step.stepOver = false;
      } else if (local >= 0 && !step.stepOver) {
        // With steps from 0 to 0.3 and from 0.3 to 0.5, going from 0.2 to 0.4 puts the first at
        // its end and the second at 0.1. Once over, a step is not written again on the way
        // forward, so it cannot disturb a later one on the same property.
        step.stepOver = local >= length;
        move(step, std::min(local, length));
        if (step.stepOver && step.onComplete && step.alive) step.onComplete();
      }
    }
  }

  static void sweep() {
    std::erase_if(running(), [](uint32_t slot) {
      State& s = states()[slot];
      if (s.alive) return false;
      uint32_t generation = s.generation;
      // Drops the callbacks with all they captured. The generation must survive, or an old handle
      // could match the slot's next tween.
      s = State{};
      s.generation = generation;
      free().push_back(slot);
      return true;
    });
  }
};

namespace {

[[maybe_unused]] const int normalPass = App::atPhase(Phase::Tweens, [] { Tweens::advance(false); });
[[maybe_unused]] const int latePass = App::atPhase(Phase::LateTweens, [] { Tweens::advance(true); });
[[maybe_unused]] const int service = App::service({}, Tweens::clear);

// Gives the same handle back for chaining, whether or not its tween still runs.
Tween with(Tween tween, const auto& change) {
  if (State* s = Tweens::find(tween)) change(*s);
  return tween;
}

// One axis of a place, or all of it.
template <auto get, auto set, auto axis>
constexpr TweenProperty axisOf{1, [](void* t, float* v) { *v = (static_cast<Object*>(t)->*get)().*axis; },
                               [](void* t, const float* v) {
                                 // Reads the whole vector anew and replaces one axis, so moveXTo
                                 // and moveYTo can run side by side without undoing each other.
                                 // anchorAxis does the same.
                                 auto* object = static_cast<Object*>(t);
                                 auto all = (object->*get)();
                                 all.*axis = *v;
                                 (object->*set)(all);
                               }};
template <auto get, auto set>
constexpr TweenProperty vectorOf{3,
                                 [](void* t, float* v) {
                                   Vec3 all = (static_cast<Object*>(t)->*get)();
                                   v[0] = all.x;
                                   v[1] = all.y;
                                   v[2] = all.z;
                                 },
                                 [](void* t, const float* v) { (static_cast<Object*>(t)->*set)({v[0], v[1], v[2]}); }};
template <auto get, auto set>
constexpr TweenProperty rectOf{
    2,
    [](void* t, float* v) {
      Vec2 all = (Rect::of(*static_cast<Object*>(t)).*get)();
      v[0] = all.x;
      v[1] = all.y;
    },
    [](void* t, const float* v) { (Rect::of(*static_cast<Object*>(t)).*set)({v[0], v[1]}); }};
template <auto axis>
constexpr TweenProperty anchorAxis{
    1, [](void* t, float* v) { *v = Rect::of(*static_cast<Object*>(t)).anchoredPosition().*axis; },
    [](void* t, const float* v) {
      Rect& rect = Rect::of(*static_cast<Object*>(t));
      Vec2 all = rect.anchoredPosition();
      all.*axis = *v;
      rect.setAnchoredPosition(all);
    }};

// Always hands over three floats, of which startTween copies as many as the property has parts:
// for an axis only to.x counts.
Tween start(const TweenOwner& owner, const TweenProperty& property, Vec3 to, float seconds) {
  const float values[] = {to.x, to.y, to.z};
  return detail::startTween(owner, owner.host.operator->(), property, values, seconds);
}

}  // namespace

// ---- what runs ----------------------------------------------------------------------------------------------------

Tween Tween::ease(Ease ease) const {
  return with(*this, [&](State& s) { s.ease = ease; });
}
Tween Tween::ease(const Curve& curve) const {
  // A curve without keys is a soft ease.
  return with(*this, [&](State& s) {
    s.curve = curve;
    s.ease = Ease::InOutSine;
  });
}
Tween Tween::delay(float seconds) const {
  return with(*this, [&](State& s) { s.delay = seconds; });
}
Tween Tween::unscaled() const {
  return with(*this, [](State& s) { s.unscaled = true; });
}
Tween Tween::late() const {
  return with(*this, [](State& s) { s.late = true; });
}
// The duration is that of one way. 0 and 1 both mean a single way, a negative number no end.
Tween Tween::repeat(int times) const {
  return with(*this, [&](State& s) {
    s.ways = times;
    s.returns = false;
  });
}
// Two ways of 0.5 s take 1 s and finish at the start value.
Tween Tween::backAndForth(int ways) const {
  return with(*this, [&](State& s) {
    s.ways = ways;
    s.returns = true;
  });
}
Tween Tween::onStart(Callback<void()> call) const {
  return with(*this, [&](State& s) { s.onStart = std::move(call); });
}
Tween Tween::onComplete(Callback<void()> call) const {
  return with(*this, [&](State& s) { s.onComplete = std::move(call); });
}

void Tween::kill() const { with(*this, Tweens::kill); }
void Tween::complete() const { with(*this, Tweens::completeNow); }
bool Tween::done() const { return !Tweens::find(*this); }

Sequence Sequence::then(Tween step) const {
  Tweens::append(*this, step, false);
  return *this;
}
Sequence Sequence::with(Tween step) const {
  Tweens::append(*this, step, true);
  return *this;
}
// A tween without property or writer changes nothing and just fills time.
Sequence Sequence::wait(float seconds) const { return then(Tweens::make(unowned, seconds).second); }
// A step of length 0 is over as soon as the sequence reaches it, which fires the callback there.
Sequence Sequence::call(Callback<void()> call) const {
  return then(Tweens::make(unowned, 0).second.onComplete(std::move(call)));
}

// ---- starting and killing -----------------------------------------------------------------------------------------

TweenOwner::TweenOwner(const Object* object) : owner(object), host(const_cast<Object*>(object)) {}
// The component is the owner, so the tween ends with it even where it moves the object.
TweenOwner::TweenOwner(const Component* component)
    : owner(component), host(component ? &component->object() : nullptr) {}

Tween delayedCall(const TweenOwner& owner, float seconds, std::function<void()> call) {
  return Tweens::make(owner, seconds).second.onComplete({owner.owner, std::move(call)});
}

// Begins with length 0, which append raises with the steps; left empty, it completes when first
// advanced.
Sequence sequence(const TweenOwner& owner) {
  auto [state, tween] = Tweens::make(owner, 0);
  state.isSequence = true;
  state.ease = Ease::Linear;
  Sequence made;
  static_cast<Tween&>(made) = tween;
  return made;
}

// For a component, ends only what it owns. For an object, also property tweens that act on the
// object itself, whoever owns them: a moveTo started through one of its components ends, while
// that component's colorTo goes on.
void killTweens(const TweenOwner& target) {
  if (!target.host) return;
  EntityId object = target.host.id();
  bool whole = target.owner.id() == object;
  Tweens::killIf([&](const State& s) {
    return s.owner == target.owner || (whole && s.host.id() == object && s.property && s.target == target.host.get());
  });
}

// Judged by the host, so tweens started on components of these objects end too.
void killTweensBelow(const Object& object) {
  Tweens::killIf([&](const State& s) { return s.host && s.host->isBelow(object); });
}

Tween detail::startTween(const TweenOwner& owner, void* target, const TweenProperty& property, const float* to,
                         float seconds) {
  // Tested before a state is taken, so a null target leaves no tween behind.
  if (!target) throwNone();
  auto [state, tween] = Tweens::make(owner, seconds);
  state.target = target;
  // Kept by address, so the property must outlive the tween; the target values are copied and may
  // be locals.
  state.property = &property;
  std::copy_n(to, property.parts, state.to);
  return tween;
}

ObjectTweening::ObjectTweening(const TweenOwner& owner) : owner_(owner) {}

#define AXIS(get, set, axis) axisOf<&Object::get, &Object::set, &Vec3::axis>
#define VECTOR(get, set) vectorOf<&Object::get, &Object::set>

Tween ObjectTweening::moveTo(Vec3 to, float s) const { return start(owner_, VECTOR(position, setPosition), to, s); }
Tween ObjectTweening::moveXTo(float x, float s) const {
  return start(owner_, AXIS(position, setPosition, x), {x, 0}, s);
}
Tween ObjectTweening::moveYTo(float y, float s) const {
  return start(owner_, AXIS(position, setPosition, y), {y, 0}, s);
}
Tween ObjectTweening::moveLocalTo(Vec3 to, float s) const {
  return start(owner_, VECTOR(localPosition, setLocalPosition), to, s);
}
Tween ObjectTweening::moveLocalXTo(float x, float s) const {
  return start(owner_, AXIS(localPosition, setLocalPosition, x), {x, 0}, s);
}
Tween ObjectTweening::moveLocalYTo(float y, float s) const {
  return start(owner_, AXIS(localPosition, setLocalPosition, y), {y, 0}, s);
}
Tween ObjectTweening::scaleTo(float to, float s) const { return scaleTo(Vec3{to, to, to}, s); }
Tween ObjectTweening::scaleTo(Vec3 to, float s) const {
  return start(owner_, VECTOR(localScale, setLocalScale), to, s);
}
Tween ObjectTweening::scaleXTo(float to, float s) const {
  return start(owner_, AXIS(localScale, setLocalScale, x), {to, 0}, s);
}
Tween ObjectTweening::scaleYTo(float to, float s) const {
  return start(owner_, AXIS(localScale, setLocalScale, y), {to, 0}, s);
}
// Mixes the plain numbers and looks for no shorter way round: from 10 to 350 it turns by 340
// degrees.
Tween ObjectTweening::rotateTo(float to, float s) const {
  return start(owner_, AXIS(localRotation, setLocalRotation, z), {to, 0}, s);
}
Tween ObjectTweening::rotateTo(Vec3 to, float s) const {
  return start(owner_, VECTOR(localRotation, setLocalRotation), to, s);
}

#undef AXIS
#undef VECTOR

Tween ObjectTweening::anchorTo(Vec2 to, float s) const {
  return start(owner_, rectOf<&Rect::anchoredPosition, &Rect::setAnchoredPosition>, to, s);
}
Tween ObjectTweening::anchorXTo(float x, float s) const { return start(owner_, anchorAxis<&Vec2::x>, {x, 0}, s); }
Tween ObjectTweening::anchorYTo(float y, float s) const { return start(owner_, anchorAxis<&Vec2::y>, {y, 0}, s); }
Tween ObjectTweening::sizeTo(Vec2 to, float s) const {
  return start(owner_, rectOf<&Rect::size, &Rect::setSize>, to, s);
}

// read is called once, when the tween begins, and write with every move.
Tween ObjectTweening::valueTo(std::function<float()> read, std::function<void(float)> write, float to, float s) const {
  auto [state, tween] = Tweens::make(owner_, s);
  state.read = std::move(read);
  state.write = std::move(write);
  state.to[0] = to;
  return tween;
}

Tween ObjectTweening::between(float from, float to, float s, std::function<void(float)> write) const {
  return valueTo([from] { return from; }, std::move(write), to, s);
}

Tween ObjectTweening::shake(float s, float strength, int vibrato, float randomness, bool fadeOut) const {
  // Swings from one side to the other in straight lines, the last one back to the middle.
  struct Swings {
    Object* object;
    float strength, randomness;
    int count;
    bool fadeOut;
    int now = -1;
    float angle = randomFloat(0, 360);
    Vec3 middle = {};
    Vec2 from = {}, to = {};

    void operator()(float t) {
      // Taken on the first call, so a delayed shake trembles around the place the object has by
      // then.
      if (now < 0) middle = object->localPosition();
      float place = t * static_cast<float>(count);
      // Also steps through swings that a long frame skipped, so each starts where the one before
      // ended. At t = 1 place equals count, but now stays on the last swing, and the lerp ends
      // exactly in the middle.
      while (now < std::min(static_cast<int>(place), count - 1)) {
        ++now;
        from = to;
        angle += 180 + randomFloat(-randomness, randomness);
        // With 5 fading swings the reaches are 1, 0.8, 0.6 and 0.4 of the strength; the fifth
        // returns to the middle.
        float reach = strength * (fadeOut ? 1 - static_cast<float>(now) / static_cast<float>(count) : 1);
        to = now == count - 1 ? Vec2{} : Vec2{std::cos(radians(angle)), std::sin(radians(angle))} * reach;
      }
      object->setLocalPosition(middle + lerp(from, to, place - static_cast<float>(now)));
    }
  };
  // At least 2, because the last swing only leads back: a single one would never leave the middle.
  // 0.5 s at a vibrato of 10 makes 5.
  int count = std::max(2, toInt(s * static_cast<float>(vibrato)));
  return between(0, 1, s, Swings{owner_.host.operator->(), strength, randomness, count, fadeOut}).ease(Ease::Linear);
}

}  // namespace engine
