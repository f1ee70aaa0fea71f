/*
 * Gathers item counts from tables, templates and saves into one ordered list, on which costs do
 * their sums. Adding keeps duplicates; Summed merges them.
 */
#include "data/items/item_list.h"

#include <algorithm>

#include "data/items/item_so.h"

ItemList::ItemList(const std::vector<std::string>& names, const std::vector<int>& counts) {
  // A counts list shorter than names throws here; surplus counts are ignored.
  for (size_t i = 0; i < names.size(); ++i) Add(names[i], counts.at(i));
}

ItemList::ItemList(const ItemWithCount& item) {
  if (item.item) Add(item.item->Name, item.count);
}

ItemList::ItemList(const std::vector<ItemWithCount>& items) {
  for (const ItemWithCount& item : items) Add(item);
}

ItemList::ItemList(const std::vector<ItemWithCountES3Data>& items) : ItemList(ItemWithCountEx::ToDatas(items)) {}

ItemList& ItemList::Add(std::string_view name, int count) {
  items_.push_back({std::string(name), count});
  return *this;
}

ItemList& ItemList::Add(const ItemList& more) {
  // Going by index up to the size read beforehand lets a list be added to itself; iterators would
  // break when the vector grows.
  for (size_t i = 0, count = more.size(); i < count; ++i) items_.push_back(more[i]);
  return *this;
}

ItemList ItemList::Times(int factor) const {
  ItemList product = *this;
  for (ItemAmount& item : product.items_) item.count = engine::toInt(static_cast<double>(item.count) * factor);
  return product;
}

// {A 2, B 1, A 3} becomes {A 5, B 1}: the first sight of a name adds its full sum.
ItemList ItemList::Summed() const {
  ItemList sums;
  for (const ItemAmount& item : items_) {
    const auto same = [&](const ItemAmount& sum) { return sum.name == item.name; };
    if (std::none_of(sums.begin(), sums.end(), same)) sums.Add(item.name, CountOf(item.name));
  }
  return sums;
}

int ItemList::CountOf(std::string_view name) const {
  double sum = 0;
  for (const ItemAmount& item : items_)
    if (item.name == name) sum += item.count;
  return engine::toInt(sum);
}
