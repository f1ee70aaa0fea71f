// The cells of the reward popup, for rules that tell what they have granted without knowing the window.
#pragma once

#include "core/game.h"
#include "data/items/item_list.h"

class Skill;

struct AwardItemsShowUnit {
  const Picture* icon = nullptr;
  int count = 0;
  std::string name;      // an item, or a free label; beside a reputation level it stands in for a count of 0
  std::string describe;  // the tooltip of a label

  static std::vector<AwardItemsShowUnit> Of(const ItemList& items);
};

using AwardUnits = std::vector<AwardItemsShowUnit>;

namespace ItemWithCountEx {
AwardUnits ToAwardUnits(const ItemList& items);  // grants them, and answers their cells
}
AwardItemsShowUnit BookCell(const Skill& skill);  // a new book of it

// What a level of the campaign pays.
struct ItemAward_Star : ItemAmount {
  int StarCount = -1;  // 1: for the first victory; 2, 3: for so many stars
};

// The goods in this list, just filled, come up one after the other.
void DealOut(const Object& list, float delay);
