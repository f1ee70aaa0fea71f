// What shops sell: a price, what it buys, and how often. All of it is authored and only read.
//
// Goods pay and grant without asking; whoever sells them goes through a Stock (stock.h).
#pragma once

#include "data/items/cost.h"
#include "data/items/item_so.h"
#include "ui/kit/award_unit.h"

class Skill;

ENUM(时效, 立即 = 0, 天 = 1, 周 = 7, 月 = 31, 年 = 365, 永久 = 99999)  // in days

class 商品 : public Reflectable {
  CLASS(商品, Reflectable)
 public:
  std::string 商品名;
  const Picture* 商品icon = nullptr;
  std::vector<ItemWithCount> 物品列表;  // of one unit
  ItemWithCount 价格;
  bool 是否刷新 = false;
  时效 刷新时间真 = 时效::立即;
  int 每次可兑换次数 = 0;

  template <class Kind>
  const Kind* As() const {
    return dynamic_cast<const Kind*>(this);
  }
  std::string GetKey() const;
  bool IsFree() const { return 价格.count == 0; }

  virtual int TotalPrice(int count) const;
  Cost CostOf(int count) const;
  // Why its content could not be handed over here and now; empty when it can.
  virtual std::string Hindrance() const { return {}; }

  // Pays and grants so many units, and answers what came.
  AwardUnits 生效(int count) const;
  virtual AwardUnits Deliver(int count) const;  // the granting half
};

class 折扣商品 : public 商品 {
  CLASS(折扣商品, 商品)
 public:
  float 折扣 = 1;  // the share of the price that is paid

  std::string GetDiscount() const;  // "-20%"
  int TotalPrice(int count) const override;
};

class 可能多倍的商品 : public 商品 {
  CLASS(可能多倍的商品, 商品)
 public:
  bool 是否多倍 = false;  // the first purchase brings one unit more
  int 倍数 = 0, 可用次数 = 1;
};

class 服装 : public 商品 {
  CLASS(服装, 商品)
 public:
  std::string skinName;

  // Dresses the figure in it. True for clothes that come with an effect.
  bool ShowSkeleton(Figure& skeleton) const;
};

class 特权卡 : public 商品 {
  CLASS(特权卡, 商品)
 public:
  std::vector<ItemWithCount> 每天额外奖励;
  时效 持续时间 = 时效::立即;
  std::vector<std::string> 特权;
  bool 是否广告获得 = false;
};

ENUM(RandomItemType, 无, 功法)

// A lucky dip in a pack: from its items, else from its skills, else from all skills of a kind and quality.
struct 随机物品 {
  std::vector<const ItemSO*> 物品列表;
  std::vector<Ref<Object>> 随机Objects;
  int 随机次数 = 0;
  const Picture* 随机物品icon = nullptr;
  std::string title, desc;
  RandomItemType randomItemType = RandomItemType::无;
  int itemQuality = 0;
  std::string randomValue;  // a SkillType
  RECORD(随机物品, 物品列表, 随机Objects, 随机次数, 随机物品icon, title, desc, randomItemType, itemQuality, randomValue)

  bool DrawsSkills() const;
  std::vector<const Skill*> Skills() const;
  AwardUnits 获得随机物品() const;
};

// Its dips and buildings come once for each purchase, whatever the count.
class 礼包 : public 商品 {
  CLASS(礼包, 商品)
 public:
  std::vector<::随机物品> 随机物品;
  std::vector<Ref<Object>> builds;

  std::string Hindrance() const override;
  AwardUnits Deliver(int count) const override;
};

template <class T>
struct 商品行 {
  std::string 标题;
  std::vector<T> list;
  RECORD(商品行, 标题, list)
};

class ShoppingSO : public Asset {
  CLASS(ShoppingSO, Asset)
 public:
  std::vector<商品行<可能多倍的商品>> 资源商店;
  std::vector<商品行<商品>> 高级商店;
  std::vector<商品行<特权卡>> 特权卡商店;  // the first row is the pass
  std::vector<商品行<礼包>> 礼包商店;
};

// What a draw of this quality pays.
struct ItemAndType {
  int type = 0;
  ItemWithCount itemWithCount;
  RECORD(ItemAndType, type, itemWithCount)
};

struct BuyAndPrice {
  ItemWithCount buyItem, price;
  RECORD(BuyAndPrice, buyItem, price)
};

// Goods priced by quality. No shop holds any so far.
struct QualityAndCount {
  int quality = 0, count = 0;
  RECORD(QualityAndCount, quality, count)
};

class 随机商品 : public Reflectable {
  CLASS(随机商品, Reflectable)
 public:
  const ItemSO* priceItem = nullptr;
  std::vector<QualityAndCount> qualityAndCounts;
};

class 随机服装 : public 随机商品 {
  CLASS(随机服装, 随机商品)
 public:
  std::string skinName;
  int quality = 0;
};
