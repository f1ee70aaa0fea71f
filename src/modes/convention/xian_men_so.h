// What the convention costs, sells and pays: a row of rewards for each tier, and for each band of the best ranks.
#pragma once

#include "economy/shops/goods.h"
#include "modes/convention/xian_men_tier.h"

ENUM(排行类型, 前x名, 前百分比, 分数)

struct XianMenAwardData {
  std::string tier;
  排行类型 type = 排行类型::前x名;
  int value = 0;     // the score that reaches a tier; the worst rank of a band
  int minValue = 0;  // the least score of a band
  std::vector<ItemWithCount> 赛季奖励, 每日奖励, 段位奖励;
  RECORD(XianMenAwardData, tier, type, value, minValue, 赛季奖励, 每日奖励, 段位奖励)

  bool IsEarned(int score, int rank) const;
};

class XianMenSO : public Asset {
  CLASS(XianMenSO, Asset)
 public:
  std::vector<XianMenAwardData> 仙门赛季奖励数据;  // the best first
  ItemWithCount 对战消耗;
  const ItemSO* 对战获得 = nullptr;
  std::vector<商品> 售卖道具;

  // The first row that is earned, or none: the one that is marked as the player's, and paid each day and in the end.
  const XianMenAwardData* FindData(int score, int rank) const;
  // The tier that holds the score, and every band that is reached.
  std::vector<std::string> GetAllReachTier(int score, int rank, XianMenTier::Ladder tiers) const;
};
