// Items with their counts, from whichever form a table, a template or a save has them in: what costs and rewards are made of.
//
//   ItemList pay{{"灵石", 300}, {"灵木", 5}};
//   ItemList drops(level.awardMustList, level.awardMustCountList);
//   for (const auto& [name, count] : drops.Times(2)) ...
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct ItemWithCount;
struct ItemWithCountES3Data;

struct ItemAmount {
  std::string name;
  int count = 0;
  bool operator==(const ItemAmount&) const = default;
};

class ItemList {
 public:
  ItemList() = default;
  ItemList(std::string_view name, int count) { Add(name, count); }
  ItemList(std::initializer_list<ItemAmount> items) : items_(items) {}
  ItemList(const std::vector<std::string>& names, const std::vector<int>& counts);
  // Entries without an item are left out.
  ItemList(const ItemWithCount& item);
  ItemList(const std::vector<ItemWithCount>& items);
  ItemList(const std::vector<ItemWithCountES3Data>& items);

  ItemList& Add(std::string_view name, int count);
  ItemList& Add(const ItemList& more);

  // Counts stop at the ends of their range.
  ItemList Times(int factor) const;
  ItemList Summed() const;  // each item once, where it first stood
  int CountOf(std::string_view name) const;

  bool empty() const { return items_.empty(); }
  size_t size() const { return items_.size(); }
  const ItemAmount& operator[](size_t index) const { return items_.at(index); }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }
  bool operator==(const ItemList&) const = default;

 private:
  std::vector<ItemAmount> items_;
};
