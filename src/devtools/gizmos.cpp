/*
 * Queues timed actions on one shared component, made on demand; both ways of adding end in
 * AddOnDrawGizmosAction, which stamps the start time.
 */
#include "devtools/gizmos.h"

REFLECT(BGizmos) {}

Ref<BGizmos> BGizmos::singleton() {
  if (!_singleton) _singleton = Object::create("BGizmos")->add<BGizmos>();
  return _singleton;
}

BGizmos::Entry BGizmos::AddUA(float delay, float timeLength, Callback<void(float)> action, Call endCallback,
                              Call firstCall) {
  auto entry = std::make_shared<OnDrawGizmosAction>(
      OnDrawGizmosAction{delay, timeLength, std::move(action), std::move(endCallback), std::move(firstCall)});
  AddOnDrawGizmosAction(entry);
  return entry;
}

void BGizmos::AddOnDrawGizmosAction(Entry anim) {
  if (anim) anim->startTime = Time::game();
  animDArray.push_back(std::move(anim));
}

BGizmos::Entry BGizmos::AddInvoke(float delay, int count, float interval, Call action, Call endCallback,
                                  Call firstCall) {
  // Call k, counted from 0, falls due once span * progress passes k. With a count of 3 the span is
  // 2.9: calls come just after 0, 1 and 2 intervals, and a fourth would need 3.
  const float span = static_cast<float>(count) - 0.1f;
  auto callWhenDue = [span, action, made = 0](float progress) mutable {
    if (static_cast<float>(made) >= span * progress) return;
    ++made;
    action();
  };
  return AddUA(delay, span * interval, {this, callWhenDue}, std::move(endCallback), std::move(firstCall));
}
