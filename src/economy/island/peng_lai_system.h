// The island and its ship. It takes tribute all day, leaves at 23:00 or when it is full, and is back with gifts at midnight.
// It moves only when somebody looks (ChunkState), so days away pay once. And the stock of the island's shop.
#pragma once

#include "economy/island/peng_lai_so.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/award_unit.h"

class DailyTime;

ENUM(船状态, 在港口, 出行中)

struct PengLaiSystemData {
  bool active = false;
  std::vector<std::string> doubleUpItem;
  int currentPrice = 0;
  std::vector<ItemWithCountES3Data> usedItem;
  船状态 当前船状态 = 船状态::在港口;
  船状态 上一次打开UI页面的船的状态 = 船状态::出行中;  // so that the first visit sees it arrive
  RECORD(PengLaiSystemData, active, doubleUpItem, currentPrice, usedItem, 当前船状态, 上一次打开UI页面的船的状态)
};

class PengLaiSystem : public Component, public OtherInteraction {
  CLASS(PengLaiSystem, Component)
  SINGLETON(PengLaiSystem)
 public:
  static constexpr int 发船最大贡品数量 = 50000;
  static constexpr std::string_view 发船时间Str = "FaChuanShiJian", 返港时间Str = "FanGangShiJian";
  enum ShipNews { Nothing, Departed, Returned };

  Ref<Particles> topCloud;
  PengLaiSystemData data;
  const PengLaiSO* pengLaiSo = nullptr;

  void Active();
  void ReSetTime();
  void Save();

  bool InPort() const { return data.当前船状态 == 船状态::在港口; }
  static DailyTime& 发船时间Time();
  static DailyTime& 返港时间Time();
  static double 发船倒计时();  // seconds; negative once passed
  static double 返港倒计时();
  // `price` is the tribute as it was before. Who hears Returned calls ShipBackAward with it, in the same step.
  ShipNews ChunkState(int& price);

  bool IsDouble(const ItemSO& item) const;
  int UnitValue(const ItemSO& item) const { return item.ShipPrice * (IsDouble(item) ? 2 : 1); }
  int AllowanceLeft(const ItemSO& item) const;  // of what the ship takes of it in a day
  int MostToOffer(const ItemSO& item) const;    // allowed, held, and still needed
  船状态 UseItem(const std::string& itemName, int count, bool saveNow);

  AwardUnits ShipBackAward(int price) const;                   // grants them
  std::pair<int, int> CalculateRewards(int valueScore) const;  // 仙缘, 灵石
  static 蓬莱奖励 FindMaxSmallerOrEqual(const std::vector<蓬莱奖励>& ascending, int target);

  void onStart() override;

  // On the map (windows/island_on_map.cpp)
  bool EnterInteraction() override;

 private:
  bool OpenIfDue(int level);
  void ShowUnlocked();
  void ShowToPlayer();
};

struct PengLaiDuiHuanItem {
  std::string itemName;
  int stock = 0;
  RECORD(PengLaiDuiHuanItem, itemName, stock)
};

struct PengLaiDuiHuanSaveData {
  std::vector<PengLaiDuiHuanItem> PengLaiDuiHuanItems;  // by slot; fewer when there are too few offers
  int64_t _saveTime = 0;                                // of the last restock
  RECORD(PengLaiDuiHuanSaveData, PengLaiDuiHuanItems, _saveTime)

  static PengLaiDuiHuanSaveData Load();
  void Save() const;

  void RadomDuiHuanItem(const PengLaiSO& island, size_t slots);
  // When its time has come, or when it holds what is not on offer any more.
  void RestockIfDue(const PengLaiSO& island, size_t slots);
  void Sell(std::string_view itemName, int count);

 private:
  bool Fits(const PengLaiSO& island, size_t slots) const;
};
