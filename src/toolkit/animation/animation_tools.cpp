/*
 * Runs timed calls from three lists of records: two go by the game clock, one in onFrame and one
 * in onLate, and the third by the unscaled clock in onFrame. The Add methods stamp a record with
 * the clock of its list, and Run measures against that same clock on each pass.
 */
#include "toolkit/animation/animation_tools.h"

REFLECT(AnimationTools) {}

template <class... Parts>
static AnimationTools::Record RecordOf(const Parts&... parts) {
  return std::make_shared<UpdateAnimation>(UpdateAnimation{parts...});
}

Ref<AnimationTools> AnimationTools::singleton() {
  static Ref<AnimationTools> made;
  if (!made) made = Object::create("Animation Tools")->add<AnimationTools>();
  return made;
}

auto AnimationTools::AddUA(float delay, float timeLength, Progress action, Call endCallback, Call firstCall) -> Record {
  return AddUpdateAnimation(RecordOf(delay, timeLength, action, endCallback, firstCall));
}

auto AnimationTools::AddLateUA(float delay, float timeLength, Progress action, Call endCallback, Call firstCall)
    -> Record {
  return AddLateUpdateAnimation(RecordOf(delay, timeLength, action, endCallback, firstCall));
}

auto AnimationTools::AddUnscaledUA(float delay, float timeLength, Progress action, Call endCallback, Call firstCall)
    -> Record {
  return AddFixedUpdateAnimation(RecordOf(delay, timeLength, action, endCallback, firstCall));
}

// Already false while the record's endCallback runs, as Run takes it out first.
bool AnimationTools::ContainsLateUA(const Record& ua) const {
  return std::find(lateAnimDArray.begin(), lateAnimDArray.end(), ua) != lateAnimDArray.end();
}

void AnimationTools::onFrame() {
  UpdateAnimation::Run(animDArray, Time::game());
  UnscaledUpdate();
}

auto AnimationTools::Add(std::vector<Record>& list, Record anim, double now) -> Record {
  if (!anim) return nullptr;
  anim->startTime = now;
  list.push_back(anim);
  // Without a delay, progress 0 shows at once; firstCall still waits for Run and so comes after
  // this.
  if (anim->delay <= 0) anim->action(0);
  return anim;
}

// Start 10, delay 0.5 and length 2 run from 10.5 to 12.5: at 11 the progress is 0.25, past 12.5 it
// is 1. With length 0 a record is over as soon as it is active, so nothing is divided by zero.
static void Advance(UpdateAnimation& anim, double now) {
  const bool over = now > anim.endTime();
  if (!over && now <= anim.activeTime()) return;
  std::exchange(anim.firstCall, {})();
  anim.action(over ? 1 : std::clamp(static_cast<float>(now - anim.activeTime()) / anim.timeLength, 0.0f, 1.0f));
  if (over) anim.endCallback();
}

// By index: the calls may add to the list, and those are still reached.
void UpdateAnimation::Run(std::vector<std::shared_ptr<UpdateAnimation>>& list, double now) {
  for (ptrdiff_t i = 0; i < std::ssize(list);) {
    const auto anim = list[i];
    // Removed before its calls, so a record that throws at its end does not come again; the copied
    // pointer keeps it alive meanwhile.
    if (!anim || now > anim->endTime())
      list.erase(list.begin() + i);
    else
      ++i;
    if (anim) guarded("UpdateAnimation", [&] { Advance(*anim, now); });
  }
}
