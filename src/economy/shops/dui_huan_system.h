// The exchange shops, each with a currency of its own: what they hold, and what was bought since they were last
// restocked. Their periods follow the calendar: a week ends on Monday at 00:00. Every change is saved at once.
//
//   DuiHuanSystem::singleton()->GetDuiHuanItemSo(DuiHuanType::师门商店, quality);      // to sell: Stock::Exchange(type)
#pragma once

#include "core/collections/b_dictionary.h"
#include "data/tables/setting_date.h"
#include "economy/shops/goods.h"

struct SkinStruct;

ENUM(DuiHuanType, 服装兑换 = 1, 师门商店, 秘境兑换, 新年年兽兑换, 仙门商店)

struct 兑换行 {
  std::string 标题;
  bool IsRefresh = false;  // shows a countdown
  int 刷新间隔时间 = -1;   // days; below 1 it counts down to EndTime
  bool isRandom = false;   // costumes by chance instead of its goods
  int randomCount = 0;
  SettingDate StartTime, EndTime;
  std::vector<商品> 商品s;
  std::vector<礼包> 礼包s;
  std::vector<折扣商品> 折扣商品s;
  std::vector<服装> 服装s;
  RECORD(兑换行, 标题, IsRefresh, 刷新间隔时间, isRandom, randomCount, StartTime, EndTime, 商品s, 礼包s, 折扣商品s,
         服装s)

  std::vector<const 商品*> Goods() const;  // as they are shown
  std::string GetSaveKey() const { return format("{0}_{1}", 标题, 刷新间隔时间); }
  std::string GetTimeInterval(std::string_view caption = "") const;
  std::string GetTimeInterval(Date lastTime) const;
};

struct DuiHuanSOData {
  std::string titleName;
  const ItemSO* priceItem = nullptr;
  DuiHuanType duiHuanType = DuiHuanType::服装兑换;
  时效 刷新间隔 = 时效::立即;
  std::vector<ItemAndType> 获取品质列表;
  std::vector<兑换行> 兑换行s;
  RECORD(DuiHuanSOData, titleName, priceItem, duiHuanType, 刷新间隔, 获取品质列表, 兑换行s)

  const 商品* FindSp(std::string_view name) const;
};

class DuiHuanSO : public Asset {
  CLASS(DuiHuanSO, Asset)
 public:
  std::vector<DuiHuanSOData> _duiHuanSoDatas;
};

struct SkinList {
  std::vector<std::string> skinList;
  RECORD(SkinList, skinList)
};

// Times are Unix seconds.
struct DuiHuanESData {
  int64_t lastTime = 0;
  BDictionary<std::string, int> shopSaveData;      // bought, by 商品::GetKey
  BDictionary<std::string, int64_t> lineSaveData;  // last refreshed, by 兑换行::GetSaveKey
  BDictionary<std::string, SkinList> skinListSaveData;
  RECORD(DuiHuanESData, lastTime, shopSaveData, lineSaveData, skinListSaveData)
};

class DuiHuanSystem : public Component {
  CLASS(DuiHuanSystem, Component)
  SINGLETON(DuiHuanSystem)
 public:
  static constexpr const char* key = "DuiHuanSystem";
  static constexpr const char* fileName = "DuiHuanSystem.es3";

  const DuiHuanSO* _duiHuanSo = nullptr;
  BDictionary<DuiHuanType, DuiHuanESData> esData;

  const DuiHuanSOData* GetDuiHuanSo(DuiHuanType type) const;                 // none for a shop that is not authored
  const ItemAndType* GetDuiHuanItemSo(DuiHuanType type, int quality) const;  // none, with an error line

  int GetItemStock(DuiHuanType type, const 商品& goods);  // below 1: sold out
  void UpdateStock(DuiHuanType type, const 商品& goods, int subCount);
  void RefreshStock(DuiHuanType type);
  int64_t GetLastTime(DuiHuanType type);

  // When a shop that was restocked at `last` is due again; none for never.
  static std::optional<Date> NextRefresh(时效 period, Date last);
  bool RefreshIfDue(const DuiHuanSOData& shop);              // true when it has restocked, or has new costumes
  std::string SwitchRefreshTime(const DuiHuanSOData& shop);  // the countdown to it

  Date GetLineLastTime(DuiHuanType type, const 兑换行& line);  // refreshes the line first when it is due
  const std::vector<std::string>& GetSkinList(DuiHuanType type, const std::string& lineKey);
  void RefreshSkinList(DuiHuanType type, const std::string& lineKey);
  std::vector<服装> RandomCostumes(const DuiHuanSOData& shop, const 兑换行& line);  // what a random line offers now
  static int SwitchQualityToPrice(const SkinStruct& skin);

  void Save() const;
  void onWake() override;

 private:
  DuiHuanESData& Entry(DuiHuanType type, int64_t lastTimeIfNew = 0);
  bool RefreshLineIfDue(DuiHuanType type, const 兑换行& line);
};
