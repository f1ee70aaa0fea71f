/*
 * Turns an animation's running time into calls to its listeners: ReSet sorts the share-bound
 * actions, then DoUpdate reports progress and ended rounds.
 */
#include "world/units/anim_event_data.h"

#include <algorithm>

#include "engine/figures/figure.h"

void AnimEventData::ReSet() {
  if (start) start();
  rateUpdateIndex = 0;
  if (!std::ranges::is_sorted(rateUpdateActions, {}, &UpdateEventAction::right))
    std::ranges::stable_sort(rateUpdateActions, {}, &UpdateEventAction::right);
}

void AnimEventData::Interrupt() const {
  if (interrupt) interrupt();
}

bool AnimEventData::DoUpdate(const FigureEntry& entry) {
  const double length = entry.length();
  // What has no length has ended its only round and stands at its beginning.
  const int loops = length > 0 ? toInt(entry.time() / length) : 1;
  // With length 2 and time 5, loops is 2, local is 1 and fraction is 0.5.
  const double local = length > 0 ? entry.time() - length * loops : 0;
  const float fraction = length > 0 ? static_cast<float>(local / length) : 0;
  if (update) update(static_cast<float>(local), fraction);
  if (rateUpdateIndex < rateUpdateActions.size() && fraction > rateUpdateActions[rateUpdateIndex].right) {
    const auto action = rateUpdateActions[rateUpdateIndex++].update;
    if (action) action();
  }
  // Rounds skipped between two calls are reported together: from loopCount 1 to loops 3 there is
  // one complete(3).
  if (loops <= loopCount) return false;
  loopCount = loops;
  if (complete) complete(loops);
  return true;
}
