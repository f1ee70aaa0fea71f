/*
 * Compares a cost with the player's current counts, and takes or gives back the items. Paying
 * checks the whole cost before the first item is taken, then saves once.
 */
#include "data/items/cost.h"

#include "data/items/player_item_data.h"

// Summing again keeps each item to one entry; two entries of 3 would each pass Lacking with only 5
// held.
Cost& Cost::Add(std::string_view name, int count) {
  items_ = items_.Add(name, count).Summed();
  return *this;
}

std::optional<std::string> Cost::Lacking() const {
  for (const auto& [name, count] : items_)
    if (count > 0 && PlayerItemData::GetCount(name) < count) return name;
  return std::nullopt;
}

int Cost::TimesAffordable(int limit) const {
  for (const auto& [name, count] : items_)
    if (count > 0) limit = std::min(limit, PlayerItemData::GetCount(name) / count);
  return std::max(limit, 0);
}

bool Cost::TryPay() const {
  if (!CanPay()) return false;
  // A copy: whoever hears of a spend may redraw the window that holds this cost.
  for (const auto& [name, count] : ItemList(items_))
    if (count > 0) PlayerItemData::SubCount(name, count);
  PlayerItemData::Save();
  return true;
}

void Cost::Refund() const {
  for (const auto& [name, count] : ItemList(items_))
    if (count > 0) PlayerItemData::AddCount(name, count);
  PlayerItemData::Save();
}
