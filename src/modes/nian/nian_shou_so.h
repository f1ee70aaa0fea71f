// What each season of the year beast's leaderboard pays, by tier.
#pragma once

#include "data/items/item_so.h"
#include "services/season_board.h"

inline const SeasonBoard 年兽榜{"NianShou2025", "年兽大作战"};

struct NianShouAwardData {
  bool 是否是百分比奖励 = false;  // for the best so many of a hundred; else from a score on
  int 百分比 = 0, 分数 = 0;
  std::vector<ItemWithCount> awards;
  RECORD(NianShouAwardData, 是否是百分比奖励, 百分比, 分数, awards)

  std::string Tier() const { return format("前{0}%", 百分比); }  // as the leaderboard calls it
};

class NianShouSO : public Asset {
  CLASS(NianShouSO, Asset)
 public:
  std::vector<NianShouAwardData> 年兽活动百分比奖励数据;  // the best tier first

  int MinScore() const;  // no percentage tier goes below the highest score tier
  // The first row that is earned, or none: the one that is marked as the player's, and paid in the end.
  const NianShouAwardData* FindData(int64_t score, std::string_view tier) const;
};
