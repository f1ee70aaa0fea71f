// The pass: its seasons, its levels, and what the player has claimed and bought in this season.
//
//   auto pass = TongXingZhengSystem::singleton();
//   if (pass->CanClaim(row, RewardLine::Free)) Show(pass->Claim(row, RewardLine::Free));
#pragma once

#include "core/collections/b_dictionary.h"
#include "data/items/item_so.h"
#include "data/tables/setting_date.h"
#include "economy/items/reward_line.h"
#include "ui/kit/award_unit.h"

struct TongXingZhengTaskSaveData;

struct 奖励行 {
  int level = 0;
  ItemWithCount 普通奖励, 高级奖励;
  RECORD(奖励行, level, 普通奖励, 高级奖励)

  const ItemWithCount& Reward(RewardLine line) const { return line == RewardLine::Free ? 普通奖励 : 高级奖励; }
};

struct PassSeason {
  Date start, end;  // the end is the next one's start
};

class TongXingZhengSO : public Asset {
  CLASS(TongXingZhengSO, Asset)
 public:
  int nextLevelExp = 0;
  ItemWithCount price, 购买立即获得奖励;
  Ref<Object> building;
  std::vector<奖励行> 通行证奖励;  // level 1 first
  std::string 赛季名称;
  SettingDate 赛季开始时间;  // of the first season
  int 赛季持续天数 = 0;

  bool HasSeasons() const { return 赛季开始时间.year != 0 && 赛季持续天数 > 0; }  // without a date it never ends
  PassSeason SeasonAt(Date moment) const;
  const 奖励行& Milestone(int passLevel) const;  // the next tenth level, or the last one
};

struct TongXingZhengSaveData {
  bool isBuyVip = false;
  BDictionary<int, int> receiveDic;  // ClaimedLines by level
  int exp = 0;
  RECORD(TongXingZhengSaveData, isBuyVip, receiveDic, exp)

  Event<void()> OnDataUpdate;

  void SetExp(int value) { exp = value, OnDataUpdate(); }
  void SetIsBuyVip(bool value) { isBuyVip = value, OnDataUpdate(); }
  int GetNowLevel(int nextLevelExp) const { return exp / nextLevelExp + 1; }  // the row that fills now
  void AddReceive(int level, RewardLine line);
  bool IsReceive(int level, RewardLine line) const;
  void BuyVip();
};

class TongXingZhengSystem : public Component {
  CLASS(TongXingZhengSystem, Component)
  SINGLETON(TongXingZhengSystem)
 public:
  const TongXingZhengSO* tongXingZhengSo = nullptr;

  static TongXingZhengSaveData& GetTongXingZhengSaveData() { return singleton()->_tongXingZhengSaveData; }
  void DataLoad();
  void Save();

  PassSeason Season() const;
  // Each season has records of its own. One that a wrong date has ended goes on when the date returns.
  bool IsOtherSeason(Date lastRefresh) const;
  void NoteSeason(Date lastRefresh) const;  // on a new day of it
  // Pays what the player has not fetched, and puts the records of the last season away.
  void ChangeRecords(TongXingZhengTaskSaveData& tasks);

  bool IsReached(const 奖励行& row) const;
  bool CanClaim(const 奖励行& row, RewardLine line) const;
  bool RewardWaits(const 奖励行& row) const;  // on either line
  // Both grant, and answer what came.
  ItemList Claim(const 奖励行& row, RewardLine line);
  ItemList ClaimAll();

  // The advanced line. A refusal is told to the player and changes nothing.
  bool CanBuyOrTell() const;
  AwardUnits Buy();  // what came with it; nothing when refused

  void onWake() override;

 private:
  static Routine ShowLastSeasons();
  std::string HeldSeason(Date lastRefresh) const;  // its first day

  TongXingZhengSaveData _tongXingZhengSaveData;
};
