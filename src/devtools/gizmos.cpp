#include "devtools/gizmos.h"

#include <algorithm>

REFLECT(BGizmos) {}

static void Advance(OnDrawGizmosAction& entry, double now) {
  const bool over = now > entry.endTime();
  if (!over && now <= entry.activeTime()) return;
  std::exchange(entry.firstCall, nullptr)();
  entry.action(over ? 1 : std::clamp(static_cast<float>(now - entry.activeTime()) / entry.timeLength, 0.0f, 1.0f));
  if (over) entry.endCallback();
}

Ref<BGizmos> BGizmos::singleton() {
  if (!_singleton) _singleton = Object::create("BGizmos")->add<BGizmos>();
  return _singleton;
}

BGizmos::Entry BGizmos::AddUA(float delay, float timeLength, Callback<void(float)> action, Call endCallback,
                              Call firstCall) {
  auto entry = std::make_shared<OnDrawGizmosAction>(
      OnDrawGizmosAction{0, delay, timeLength, std::move(action), std::move(firstCall), std::move(endCallback)});
  AddOnDrawGizmosAction(entry);
  return entry;
}

void BGizmos::AddOnDrawGizmosAction(Entry anim) {
  if (anim) anim->startTime = Time::game();
  animDArray.push_back(std::move(anim));
}

BGizmos::Entry BGizmos::AddInvoke(float delay, int count, float interval, Call action, Call endCallback,
                                  Call firstCall) {
  const float span = static_cast<float>(count) - 0.1f;
  auto callWhenDue = [span, action, made = 0](float progress) mutable {
    if (static_cast<float>(made) >= span * progress) return;
    ++made;
    action();
  };
  return AddUA(delay, span * interval, {this, callWhenDue}, std::move(endCallback), std::move(firstCall));
}

// By index: callbacks add entries, which this pass still reaches.
void BGizmos::OnDrawGizmos() {
  const double now = Time::game();
  for (size_t i = 0; i < animDArray.size();) {
    const Entry entry = animDArray[i];
    if (!entry || now > entry->endTime())
      animDArray.erase(animDArray.begin() + static_cast<ptrdiff_t>(i));
    else
      ++i;
    if (entry) guarded("BGizmos", [&] { Advance(*entry, now); });
  }
}
