/*
 * Moves the playing clips on once per Clips phase: each track's target gets the value between its
 * keys, then the events that have come due are called. play() puts an animator on a shared list
 * and stop() blanks its entry; the walk over that list removes the blanks at its end. Events run
 * in the middle of the walk and may start or stop clips, so both the list and the animator can
 * change under it.
 */
#include "engine/clips/animator.h"

#include "engine/base/log.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/rect.h"
#include "engine/world/calls.h"

namespace engine {

REFLECT(Animator) { AUTHORED(clips, idle, speed, delay, unscaled); }

namespace {

std::vector<Animator*>& playing() {
  static auto* all = new std::vector<Animator*>;
  return *all;
}

// Needs at least one key. Times before the first key, such as the negative ones of a delay, give
// the first value. With keys 0 at 0 s and 10 at 1 s, a time of 0.25 gives 2.5, or about 1.56 when
// smooth.
float valueAt(const ClipTrack& track, float time) {
  const std::vector<ClipKey>& keys = track.keys;
  if (time <= keys.front().time) return keys.front().value;
  for (size_t i = 1; i < keys.size(); ++i) {
    const ClipKey &a = keys[i - 1], &b = keys[i];
    // Going on at equality leaves a.time <= time < b.time, so two keys at one time make a jump and
    // not a division by zero.
    if (time >= b.time) continue;
    float part = (time - a.time) / (b.time - a.time);
    return lerp(a.value, b.value, track.smooth ? part * part * (3 - 2 * part) : part);
  }
  return keys.back().value;
}

void apply(const ClipTrack& track, float value) {
  Object& target = *track.target;
  auto move = [&](float Vec2::* axis) {
    if (Rect* rect = target.rect()) {
      Vec2 place = rect->anchoredPosition();
      place.*axis = value;
      rect->setAnchoredPosition(place);
    } else {
      Vec3 place = target.localPosition();
      (axis == &Vec2::x ? place.x : place.y) = value;
      target.setLocalPosition(place);
    }
  };
  Vec3 scale = target.localScale(), rotation = target.localRotation();
  switch (track.field) {
    case ClipField::x:
      return move(&Vec2::x);
    case ClipField::y:
      return move(&Vec2::y);
    case ClipField::scaleX:
      return target.setLocalScale({value, scale.y, scale.z});
    case ClipField::scaleY:
      return target.setLocalScale({scale.x, value, scale.z});
    case ClipField::rotation:
      return target.setLocalRotation({rotation.x, rotation.y, value});
    case ClipField::alpha:
      if (auto group = target.get<AlphaGroup>()) group->alpha = value;
  }
}

}  // namespace

class Clips {
 public:
  static void advance() {
    auto& all = playing();
    // By index, as an event may call play(), which appends and can move the vector's memory.
    for (size_t i = 0; i < all.size(); ++i)
      if (all[i]) guarded("a clip", [&] { advance(*all[i]); });
    std::erase(all, nullptr);
  }

 private:
  // Moves first: what an event starts builds on how things stand at its time.
  static void advance(Animator& animator) {
    const float delta = animator.unscaled ? Time::unscaledDelta() : Time::delta();
    if (animator.born_ != Time::frame()) animator.time_ += delta * animator.speed;
    const Clip& clip = *animator.now_;
    float time = std::min(animator.time_, clip.length);
    for (const ClipTrack& track : clip.tracks)
      if (track.target && !track.keys.empty()) apply(track, valueAt(track, time));

    uint32_t play = animator.plays_;
    while (animator.nextEvent_ < clip.events.size() && clip.events[animator.nextEvent_].time <= animator.time_) {
      // The index moves on before the call, so a play() inside the event keeps the zero it has
      // set.
      callByName(animator.object(), clip.events[animator.nextEvent_++].call);
      // The count also tells a restart of the same clip, which a look at now_ would miss.
      if (animator.plays_ != play) return;  // the event stopped it or started another one
    }
    if (animator.time_ < clip.length) return;
    if (!clip.loop || clip.length <= 0) return animator.stop();
    // Keeps what ran over: with a length of 2, a time of 2.3 goes on at 0.3.
    animator.time_ = std::fmod(animator.time_, clip.length);
    animator.nextEvent_ = 0;
  }
};

[[maybe_unused]] static const int phase = App::atPhase(Phase::Clips, [] { Clips::advance(); });

void Animator::onEnable() {
  if (idle.empty() && !clips.empty()) play();
}

void Animator::play(std::string_view name) {
  stop();
  if (!name.empty() && name == idle) return;
  auto wanted =
      std::find_if(clips.begin(), clips.end(), [&](const Clip& clip) { return name.empty() || clip.name == name; });
  if (wanted == clips.end()) return logError("{0} has no clip {1}", object().path(), name);
  if (!effective()) return;
  // Points into `clips`, so that vector must stay as it is while something plays.
  now_ = &*wanted;
  time_ = -delay;
  nextEvent_ = 0;
  born_ = Time::frame();
  engine::playing().push_back(this);
}

void Animator::stop() {
  ++plays_;
  if (!std::exchange(now_, nullptr)) return;
  auto& all = engine::playing();
  // Blanked, not erased: advance() may be walking the list, and erasing would shift the entries it
  // has yet to reach.
  std::replace(all.begin(), all.end(), this, static_cast<Animator*>(nullptr));
}

}  // namespace engine
