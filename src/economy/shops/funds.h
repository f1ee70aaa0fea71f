// The two funds: ladders of rewards that open with the sect's level and with the highest realm of any disciple. Each
// row has a free line, and a paid one for whoever has bought the fund.
#pragma once

#include "core/collections/b_dictionary.h"
#include "data/items/item_so.h"
#include "economy/items/reward_line.h"

ENUM(JiJinType, 宗门建设基金, 弟子修炼基金)

struct 基金行 {
  int level = 0;
  std::vector<ItemWithCount> 普通基金, vip基金;
  RECORD(基金行, level, 普通基金, vip基金)

  const std::vector<ItemWithCount>& Items(RewardLine line) const {
    return line == RewardLine::Free ? 普通基金 : vip基金;
  }
};

class JiJinSO : public Asset {
  CLASS(JiJinSO, Asset)
 public:
  ItemWithCount 宗门建设基金价格, 弟子修炼基金价格;
  std::vector<基金行> 宗门建设基金, 弟子修炼基金;

  const ItemWithCount& Price(JiJinType fund) const;
  const std::vector<基金行>& Rows(JiJinType fund) const;
};

class JiJinSaveData {
 public:
  struct ReceiveData {
    int Item1 = 0;  // the row's level
    int Item2 = 0;  // its ClaimedLines
    RECORD(ReceiveData, Item1, Item2)
  };
  using Claims = BDictionary<JiJinType, std::vector<ReceiveData>>;

  JiJinSaveData();

  BDictionary<JiJinType, bool> isBuyVipBD;
  int nowMaxDisciple = 1;
  Claims receiveDic;
  RECORD(JiJinSaveData, isBuyVipBD, nowMaxDisciple, receiveDic)

  Event<void()> OnDataUpdate;

  bool GetTypeIsBuyVip(JiJinType fund);
  void BuyVip(JiJinType fund);
  void UpdateIsBuyVip(JiJinType fund, bool value) { isBuyVipBD.Set(fund, value); }  // tells nobody
  void AddMaxDisciple(int realm);
  bool IsReceive(int level, JiJinType fund, RewardLine line) const;
  void OnReceive(int level, JiJinType fund, RewardLine line);
  void SetReceiveDic(Claims claims);
};

// Keeps the record, saves each change of it, and hears of every breakthrough.
class JiJinSystem : public Component {
  CLASS(JiJinSystem, Component)
  SINGLETON(JiJinSystem)
 public:
  const JiJinSO* jiJinSo = nullptr;
  JiJinSaveData jiJinSaveData;

  bool IsReached(JiJinType fund, const 基金行& row) const;
  bool CanClaim(JiJinType fund, const 基金行& row, RewardLine line);
  bool RewardWaits(JiJinType fund, const 基金行& row);
  bool RewardWaits(JiJinType fund);

  // Both do all of it or nothing. Too little money is told to the player.
  bool Buy(JiJinType fund);
  bool Claim(JiJinType fund, const 基金行& row, RewardLine line);

  void Save() const;
  void onWake() override;
};
