// The player's items as the online services keep them.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/game.h"

struct OnlineItem {
  std::string inventoryItemId;  // of this player's stock of it
  std::string resourceSlug;     // the item's Slug
  std::string displayName;      // and its Name
  uint32_t quantity = 0;
  RECORD(OnlineItem, inventoryItemId, resourceSlug, displayName, quantity)
};
using OnlineItems = std::vector<OnlineItem>;

struct PendingDeposit {
  std::string resourceSlug;
  uint32_t quantity = 0;
  bool operator==(const PendingDeposit&) const = default;
};
using Consumption = std::map<std::string, uint32_t>;  // by inventory item id
