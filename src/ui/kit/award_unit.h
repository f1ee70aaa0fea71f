// One cell of the reward popup, for rules that tell what they have granted without knowing the window.
#pragma once

#include "core/game.h"
#include "data/items/item_list.h"

namespace engine {
class Picture;
}

struct AwardItemsShowUnit {
  const Picture* icon = nullptr;
  int count = 0;
  std::string name;      // an item, or a free label; beside a reputation level it stands in for a count of 0
  std::string describe;  // the tooltip of a label

  static std::vector<AwardItemsShowUnit> Of(const ItemList& items);
};

using AwardUnits = std::vector<AwardItemsShowUnit>;
