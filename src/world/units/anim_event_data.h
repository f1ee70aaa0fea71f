// What wants to know how far an animation is: at its start, at some share of it, at the end of a round.
#pragma once

#include <vector>

#include "core/game.h"

struct UpdateEventAction {
  float right = 0;  // past this share of the round, 0 to 1
  Callback<void()> update;
};

// One-shot records are handed to SkeletonAnimator::PlayAnim; every callback may be left out.
struct AnimEventData {
  Callback<void()> start;
  Callback<void(int loops)> complete;
  Callback<void()> interrupt;  // it was abandoned before its first round ended
  Callback<void(float time, float fraction)> update;
  std::vector<UpdateEventAction> rateUpdateActions;
  size_t rateUpdateIndex = 0;  // the next one; one a frame at most
  int loopCount = 0;

  void ReSet();
  void End() const { complete(loopCount); }
  void Interrupt() const;
  bool DoUpdate(const FigureEntry& entry);  // true when a further round has ended
};
