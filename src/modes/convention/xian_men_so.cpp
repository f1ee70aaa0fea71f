/*
 * Matches a score and a rank against the rows of the reward table. FindData stops at the first
 * earned row, while GetAllReachTier collects names; both leave the test of a row to IsEarned.
 */
#include "modes/convention/xian_men_so.h"

REFLECT(XianMenSO) { AUTHORED(仙门赛季奖励数据, 对战消耗, 对战获得, 售卖道具); }

bool XianMenAwardData::IsEarned(int score, int rank) const {
  const XianMenTier named(tier);
  // Bands and undivided names go by rank, other tiers by score alone. With value 100 and minValue
  // 3000, rank 100 at 3000 points earns the row and rank 101 does not.
  const bool byRank = !named.divided || named.base == XianMenTier::best;
  return byRank ? rank <= value && score >= minValue : score >= value;
}

const XianMenAwardData* XianMenSO::FindData(int score, int rank) const {
  for (const XianMenAwardData& row : 仙门赛季奖励数据)
    if (row.tier != XianMenTier::best && row.IsEarned(score, rank)) return &row;
  return nullptr;
}

std::vector<std::string> XianMenSO::GetAllReachTier(int score, int rank, XianMenTier::Ladder tiers) const {
  constexpr int lastRankOfTheBest = 500;
  std::vector<std::string> reached;
  // The upper end is exclusive, so a score on the border belongs to the higher tier; a tier with
  // to at 0 is open.
  const auto holding = std::ranges::find_if(
      tiers, [&](const LeaderboardTier& tier) { return tier.from <= score && (tier.to == 0 || score < tier.to); });
  if (holding != tiers.end()) reached.push_back(holding->name);

  if (tiers.empty() || rank > lastRankOfTheBest || score <= tiers.back().from) return reached;
  for (const XianMenAwardData& row : 仙门赛季奖励数据)
    if (row.tier.find(XianMenTier::best) != std::string::npos && row.IsEarned(score, rank)) reached.push_back(row.tier);
  return reached;
}
