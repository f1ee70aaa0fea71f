/*
 * Picks the award row for a score and a percentage tier; rows are tried in authored order, so the
 * first match wins.
 */
#include "modes/nian/nian_shou_so.h"

REFLECT(NianShouSO) { AUTHORED(年兽活动百分比奖励数据); }

int NianShouSO::MinScore() const {
  // Stays 0 when no score row is authored, and then a percentage row asks only for its tier and a
  // score of 0 or more.
  int highest = 0;
  for (const NianShouAwardData& row : 年兽活动百分比奖励数据)
    if (!row.是否是百分比奖励) highest = std::max(highest, row.分数);
  return highest;
}

const NianShouAwardData* NianShouSO::FindData(int64_t score, std::string_view tier) const {
  for (const NianShouAwardData& row : 年兽活动百分比奖励数据)
    if (row.是否是百分比奖励 ? row.Tier() == tier && score >= MinScore() : score >= row.分数) return &row;
  return nullptr;
}
