// What the player has bought in the goods shop. Goods are known by their name alone, and the period of each runs from
// its own record, from midnight to midnight.
//
//   if (ShopSystem::singleton()->IsCanBuy(goods)) ...      // to sell: Stock::Shop()
#pragma once

#include "core/collections/b_dictionary.h"
#include "economy/shops/goods.h"

struct ShopSaveData {
  std::string GoodsName;
  int BuyCount = 0;           // in this period
  int64_t LastFlushTime = 0;  // its start, in Unix seconds
  bool FirstX2 = true;        // the double of the first purchase is still to come
  RECORD(ShopSaveData, GoodsName, BuyCount, LastFlushTime, FirstX2)
};

class ShopSystem : public Component {
  CLASS(ShopSystem, Component)
  SINGLETON(ShopSystem)
 public:
  const ShoppingSO* shoppingSo = nullptr;
  BDictionary<std::string, ShopSaveData> _shopSaveData;

  ShopSaveData& CheckSaveData(const 商品& goods);  // made when it is new
  int Left(const 商品& goods);                     // begins a new period when it is time
  bool IsCanBuy(const 商品& goods) { return Left(goods) > 0; }
  bool Doubles(const 商品& goods);
  void Count(const 商品& goods, int count);  // uses up the double, too

  // A card lasts from the moment of its purchase.
  void StartCard(const 特权卡& card);
  void RunCard(const 特权卡& card, int64_t start);
  int DaysLeft(const 特权卡& card);

  void DataLoad();
  void Save() const;

  void onWake() override { DataLoad(); }

 private:
  void RenewIfDue(const 商品& goods, ShopSaveData& record) const;
};
