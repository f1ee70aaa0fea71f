// What is authored of the island: the offers of its shop, and what a voyage pays.
#pragma once

#include "data/items/item_so.h"
#include "disciples/quality_weight.h"

struct 蓬莱兑换 {
  const ItemSO* 物品 = nullptr;
  int count = 0;
  int price = 0;  // 仙缘 for one
  int stock = 0;
  RECORD(蓬莱兑换, 物品, count, price, stock)
};

struct 蓬莱奖励 {
  int 价值总分 = 0;
  ItemWithCount 奖励1, 奖励2;  // paid as 仙缘 and 灵石, whatever they name
  RECORD(蓬莱奖励, 价值总分, 奖励1, 奖励2)
};

struct 贡品价值 {
  const ItemSO* 物品 = nullptr;
  int 价值 = 0;  // for the author's eye: the item's ShipPrice counts
  RECORD(贡品价值, 物品, 价值)
};

class PengLaiSO : public Asset {
  CLASS(PengLaiSO, Asset)
 public:
  int 刷新时间 = 0;                    // seconds from one restock to the next
  std::vector<蓬莱兑换> 蓬莱兑换List;  // the first is the disciple draw
  std::vector<蓬莱奖励> 蓬莱奖励List;  // ascending, once read
  std::vector<品质概率> 品质概率List;
  std::vector<贡品价值> 贡品价值List;

  const 蓬莱兑换* FindOffer(std::string_view itemName) const;

  void onFieldsRead() override;
};
