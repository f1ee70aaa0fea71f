// What wants to know how far an animation is: at its start, at some share of it, at the end of a round.
#pragma once

#include <functional>
#include <vector>

#include "core/game.h"

namespace engine {
class FigureEntry;
}

struct UpdateEventAction {
  float right = 0;  // past this share of the round, 0 to 1
  std::function<void()> update;
};

// One-shot records are handed to SkeletonAnimator::PlayAnim; every callback may be left out.
struct AnimEventData {
  std::function<void()> start;
  std::function<void(int loops)> complete;
  std::function<void()> interrupt;  // it was abandoned before its first round ended
  std::function<void(float time, float fraction)> update;
  std::vector<UpdateEventAction> rateUpdateActions;
  size_t rateUpdateIndex = 0;  // the next one; one a frame at most
  int loopCount = 0;

  void ReSet();
  void Interrupt() const;
  bool DoUpdate(const FigureEntry& entry);  // true when a further round has ended
};
