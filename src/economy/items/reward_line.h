// The pass and the funds give each level a free line of rewards, and a paid one for whoever has bought it.
#pragma once

enum class RewardLine { Free, Paid };

// What is claimed of a level, as the saves keep it: the number of the line, or `both`.
namespace ClaimedLines {

constexpr int both = 2;

inline bool Has(int claimed, RewardLine line) { return claimed == both || claimed == static_cast<int>(line); }

inline void Add(int& claimed, RewardLine line) {
  if (!Has(claimed, line)) claimed = both;
}

}  // namespace ClaimedLines
