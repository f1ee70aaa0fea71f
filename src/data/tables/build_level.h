// What it takes to raise a building by a level.
#pragma once

#include <vector>

#include "data/items/item_so.h"

struct BuildNeedItem {
  int buildNeedTime = 0;  // seconds of work
  std::vector<ItemWithCount> itemso;
  RECORD(BuildNeedItem, buildNeedTime, itemso)
};

// Entry i of a level table describes level i + 1. Records derived from it list these fields again.
struct BuildLevelConfig {
  int kingdomRankLevel = 0;
  BuildNeedItem buildNeedItem;
  RECORD(BuildLevelConfig, kingdomRankLevel, buildNeedItem)
};
