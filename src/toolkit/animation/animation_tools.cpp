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

bool AnimationTools::ContainsLateUA(const Record& ua) const {
  return std::find(lateAnimDArray.begin(), lateAnimDArray.end(), ua) != lateAnimDArray.end();
}

void AnimationTools::onFrame() {
  Run(animDArray, Time::game());
  UnscaledUpdate();
}

auto AnimationTools::Add(std::vector<Record>& list, Record anim, double now) -> Record {
  if (!anim) return nullptr;
  anim->startTime = now;
  list.push_back(anim);
  if (anim->delay <= 0) anim->action(0);
  return anim;
}

// By index: the calls may add to the list.
void AnimationTools::Run(std::vector<Record>& list, double now) {
  for (ptrdiff_t i = 0; i < std::ssize(list);) {
    const Record anim = list[i];
    const bool over = now > anim->endTime();
    if (over)
      list.erase(list.begin() + i);
    else
      ++i;
    if (!over && now <= anim->activeTime()) continue;
    std::exchange(anim->firstCall, {})();
    anim->action(over ? 1 : std::clamp(static_cast<float>((now - anim->activeTime()) / anim->timeLength), 0.0f, 1.0f));
    if (over) anim->endCallback();
  }
}
