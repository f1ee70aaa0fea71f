// How full a bar is that counts up to a goal. For one that waits: core/time/time_left.h.
#pragma once

#include <cstdint>

// From 0 to 1. A goal of nothing is reached.
constexpr float ProgressTo(int64_t goal, int64_t count) {
  if (count >= goal) return 1;
  return count <= 0 ? 0 : static_cast<float>(count) / static_cast<float>(goal);
}
