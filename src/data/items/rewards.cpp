#include "data/items/rewards.h"

#include "data/items/player_item_data.h"

void Rewards::Grant(const ItemList& items) {
  // A copy: whoever hears of an item may change the list that it came from.
  for (const auto& [name, count] : ItemList(items)) {
    if (!PlayerItemData::HasItemSO(name)) logError("没有这种物品：{0}", name);  // the player would never see it
    PlayerItemData::AddCount(name, count);
  }
  PlayerItemData::Save();
}
