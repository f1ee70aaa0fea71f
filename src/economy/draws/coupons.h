// The free draw of coupons, and the levels that all coupons ever drawn add up to. It runs without its page.
//
//   if (Coupons::SecondsUntilOneDraw() <= 0) Reveal(Coupons::DrawOne(sharedRandom()));
#pragma once

#include "data/items/item_so.h"

struct Item_Probability {
  const Picture* icon = nullptr;
  ::ItemWithCount ItemWithCount;
  float Probability = 0;  // what all leave open of 1 falls to the first
  RECORD(Item_Probability, icon, ItemWithCount, Probability)
};

struct 累充 {
  int level = 0;  // for the reader: its place in the list counts
  std::vector<ItemWithCount> 奖励;
  ItemWithCount 下一级需要获得的点券;  // in all
  RECORD(累充, level, 奖励, 下一级需要获得的点券)
};

class DianQuanSO : public Asset {
  CLASS(DianQuanSO, Asset)
 public:
  std::vector<Item_Probability> 点券抽取概率;
  std::vector<累充> 累充List;
  int 每日十连次数 = 2;

  std::vector<Item_Probability> Roll(int count, Random& random) const;
  const 累充& Level(int level) const { return 累充List.at(level - 1); }
};

// Its operations tell, but do not save.
struct LeiChongSaveData {
  bool firstFree = true;
  int64_t lastOneDrawTime = 0;  // Unix seconds
  int toDayTenDrawCount = 0;
  int64_t lastTenDrawTime = 0;  // when that count began
  int hasCount = 0, nowLevel = 1;
  std::vector<int> receiveList;
  RECORD(LeiChongSaveData, firstFree, lastOneDrawTime, toDayTenDrawCount, lastTenDrawTime, hasCount, nowLevel,
         receiveList)

  Event<void()> OnHasCountUpdate, OnNowLevelUpdate, OnReceiveUpdate;

  void RefreshOneDraw();
  void RefreshTenDraw();
  void AddTenDrawCount();
  void SetHasCount(int count);
  void SetNowLevel(int level);
  void AddReceive(int level);
  bool IsReceived(int level) const;
};

class Coupons {
 public:
  using Drawn = std::vector<Item_Probability>;

  static const DianQuanSO& Config();
  static LeiChongSaveData& Data();  // loaded at its first use
  static void DataLoad();
  static void Save();
  static const std::vector<int>& GetReceiveList() { return Data().receiveList; }
  static int GetCurrentLevel() { return Data().nowLevel; }

  static double SecondsUntilOneDraw();
  static bool HasTenDraw();  // begins the count of a new day
  // Counted, granted and saved; empty when it is not the time for one.
  static Drawn DrawOne(Random& random);
  static Drawn DrawTen(Random& random);
  static void AddAward(const Drawn& awardList);

  static void CheckUpLevel();
  static bool CanReceive(int level);
  static bool Receive(int level);  // marks and grants its box, once
};
