// What something costs. The player's counts are read at each call, so ask at the tap.
//
//   Cost cost = level.buildNeedItem.itemso;                  // or Cost("灵石", 300), Cost{{"灵石", 300}, {"灵木", 5}}
//   if (auto lacking = cost.Lacking()) return TellPlayer(*lacking + "不足");
//   cost.TryPay();
#pragma once

#include <optional>

#include "data/items/item_list.h"

class Cost {
 public:
  // Equal items are summed.
  Cost() = default;
  Cost(const ItemList& items) : items_(items.Summed()) {}
  Cost(std::string_view name, int count) : items_(name, count) {}
  Cost(std::initializer_list<ItemAmount> items) : Cost(ItemList(items)) {}
  Cost(const std::vector<std::string>& names, const std::vector<int>& counts) : Cost(ItemList(names, counts)) {}
  Cost(const ItemWithCount& item) : items_(item) {}
  Cost(const std::vector<ItemWithCount>& items) : Cost(ItemList(items)) {}

  Cost& Add(std::string_view name, int count);
  Cost Times(int factor) const { return items_.Times(factor); }

  // The first item of which the player has too few.
  std::optional<std::string> Lacking() const;
  bool CanPay() const { return !Lacking(); }
  // How often it could be paid now, `limit` at most.
  int TimesAffordable(int limit) const;

  // All of it or nothing; saved. Counts of 0 and below cost nothing.
  bool TryPay() const;
  void Refund() const;

  const ItemList& items() const { return items_; }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

 private:
  ItemList items_;
};
