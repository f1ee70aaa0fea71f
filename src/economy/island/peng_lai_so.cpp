/*
 * Puts the reward tiers in order as they are read, and finds a shop offer by its item's name.
 */
#include "economy/island/peng_lai_so.h"

#include <algorithm>

REFLECT(PengLaiSO) { AUTHORED(刷新时间, 蓬莱兑换List, 蓬莱奖励List, 品质概率List, 贡品价值List); }

// PengLaiSystem finds a tier by binary search, which needs this order.
void PengLaiSO::onFieldsRead() { std::ranges::stable_sort(蓬莱奖励List, {}, &蓬莱奖励::价值总分); }

const 蓬莱兑换* PengLaiSO::FindOffer(std::string_view itemName) const {
  // Offers without an item are skipped; of two with the same name the first wins.
  for (const 蓬莱兑换& offer : 蓬莱兑换List)
    if (offer.物品 && offer.物品->Name == itemName) return &offer;
  return nullptr;
}
