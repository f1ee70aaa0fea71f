// What the older shop offers, one list for each of its panels, and how often each offer was taken.
#pragma once

#include "core/game.h"
#include "engine/assets/asset.h"

struct SaveJsonData;

struct UnitShopItemSO {
  std::string name;
  int count = 0;
  RECORD(UnitShopItemSO, name, count)
};

struct UnitShopAdvancedResourceSO {
  std::vector<UnitShopItemSO> nameList;
  int point = 0;
  bool firstFree = false, firstDouble = false;
  RECORD(UnitShopAdvancedResourceSO, nameList, point, firstFree, firstDouble)

  int GetCount(std::string_view name) const;
};

struct UnitShopAdvancedResourceRepairStoneSO {
  int count = 0, point = 0;
  bool firstFree = false, firstDouble = false;
  RECORD(UnitShopAdvancedResourceRepairStoneSO, count, point, firstFree, firstDouble)
};

struct UnitShopResourceStoreSO {
  int repairStone = 0;
  std::string exchangeName;
  int exchangeCount = 0, maxCount = 0;
  bool firstFree = false;
  RECORD(UnitShopResourceStoreSO, repairStone, exchangeName, exchangeCount, maxCount, firstFree)
};

struct UnitShopFundStoreSO {
  int level = 0;
  std::string freeName1, freeName2, name1, name2;
  int freeCount1 = 0, freeCount2 = 0, count1 = 0, count2 = 0;
  RECORD(UnitShopFundStoreSO, level, freeName1, freeCount1, freeName2, freeCount2, name1, count1, name2, count2)
};

struct UnitShopWatchStarSO {
  int adBag = 0;
  std::string name1, name2;
  int count1 = 0, count2 = 0;
  RECORD(UnitShopWatchStarSO, adBag, name1, count1, name2, count2)
};

struct UnitShopGiftBagItem {
  std::string name, description;
  int count = 0;
  int maxCount = 0;  // the most that the player may hold afterwards
  int point = 0;
  RECORD(UnitShopGiftBagItem, name, description, count, maxCount, point)
};

struct UnitShopGiftBagSO {
  std::vector<UnitShopGiftBagItem> giftName;
  std::string name;
  int point = 0, index = 0;
  RECORD(UnitShopGiftBagSO, giftName, name, point, index)

  bool Buy() const;
};

// Gift packages are made like gift bags.
using UnitShopGiftPackageStrut = UnitShopGiftBagItem;
using UnitShopGiftPackageStrutItem = UnitShopGiftBagSO;

struct UnitShopPointDrawingSO {
  int point = 0;
  float rate = 0;
  RECORD(UnitShopPointDrawingSO, point, rate)
};

struct UnitShopCardZoneSO {
  std::string name, description;
  int point = 0;
  bool free = false;
  RECORD(UnitShopCardZoneSO, name, description, point, free)
};

struct UnitShopAddPoint {
  int point = 0;
  int limitType = 0, maxCount = 0;  // from limitType 1 on, maxCount holds
  std::string remark;
  RECORD(UnitShopAddPoint, point, limitType, maxCount, remark)
};

struct UnitShopStarObservationGiftPackageStrut {
  std::string name;
  int point = 0;
  RECORD(UnitShopStarObservationGiftPackageStrut, name, point)
};

struct UnitShopStarObservationGiftPackage {
  std::vector<UnitShopStarObservationGiftPackageStrut> giftName;
  std::string name;
  RECORD(UnitShopStarObservationGiftPackage, giftName, name)
};

class ShopSO : public Asset {
  CLASS(ShopSO, Asset)
 public:
  std::vector<UnitShopGiftPackageStrutItem> unitShopGiftPackage;
  std::vector<UnitShopStarObservationGiftPackage> unitShopStarObservationGiftPackage;
  std::vector<UnitShopAddPoint> unitShopAddPoint;
  std::vector<UnitShopAdvancedResourceSO> unitShopAdvancedResource;
  std::vector<UnitShopAdvancedResourceRepairStoneSO> unitShopAdvancedResourceRepairStone;
  std::vector<UnitShopResourceStoreSO> unitShopResourceStore, unitShopResourceStoreSoulStone;
  std::vector<UnitShopFundStoreSO> unitShopFundStore;
  std::vector<UnitShopWatchStarSO> unitShopWatchStar;
  std::vector<UnitShopGiftBagSO> unitShopGiftBag;
  std::vector<UnitShopPointDrawingSO> unitShopPointDrawing;
  std::vector<UnitShopCardZoneSO> unitShopCardZone;

  static constexpr int wheelPlaces = 10000;
  float SumRate() const;
  // The position of the prize at a place of the wheel. The rates must have a sum above 0.
  size_t PrizeAt(int place) const;
};

struct ShopData {
  static SaveJsonData& JsonData();
  static void Save();

  // Counters that never lapse. With a limitType other than -1 only what SaveValue has stored counts.
  static int GetValue(const std::string& name, int limitType);
  static void SaveValue(const std::string& name, int count);

  // Counters that are 0 again at midnight.
  static int GetToday(const std::string& name);
  static void SaveToday(const std::string& name, int count);
};
