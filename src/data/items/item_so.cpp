/*
 * Describes items and what opening a box does, and converts item pointers to names for saves and
 * back. Stack sizes come from the asset plus a bonus that subclasses may supply. Boxes change the
 * counts through PlayerItemData, which also finds the asset again for a saved name.
 */
#include "data/items/item_so.h"

#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "engine/draw/picture.h"

REFLECT(ItemSO) {
  FIELDS(Name, Slug, icon, itemType, StackCount, vitalData, requiresInventorySlot, Price, Reputation, ShipPrice,
         Description);
}
REFLECT(ResourceItemSO) { FIELDS(resourcesItemType); }
REFLECT(ConsumableItemSO) {}
REFLECT(OptionalItemSO) { FIELDS(itemCount, optionalItemList); }
REFLECT(RandomItemSO) { FIELDS(randomItemList); }
REFLECT(OtherItemSO) {}
REFLECT(RareMaterialItemSO) {}
REFLECT(PlayerResourceItemSO) {}
REFLECT(PlayerResourceItemNoShowWarehouseSO) {}

static int Bonus(ResourcesItemType sort) {
  // The comparison serves as the index: 生产品 reads element 0, the other sort element 1.
  const Ref<MultiFloat>& bonus = ResourceItemSO::storageBonus[sort != ResourcesItemType::生产品];
  return bonus ? toInt(bonus->value()) : 0;
}

void ItemSO::onFieldsRead() {
  if (Name.empty()) Name = assetName();
}

// Must stay above 0, because the bag subtracts one stack after another until nothing is left; a
// stack of 0 would loop forever. Hence the fallback of 100.
int ItemSO::GetStackCount() const {
  const int count = StackCount + StackBonus();
  if (count > 0) return count;
  logError("{0}堆叠数量为0 ？？？{1} {2}", assetName(), Bonus(ResourcesItemType::生产品),
           Bonus(ResourcesItemType::加工品));
  return 100;
}

int ResourceItemSO::StackBonus() const { return Bonus(resourcesItemType); }

bool OptionalItemSO::CheckItem(const ItemSO* item) const {
  return std::find(optionalItemList.begin(), optionalItemList.end(), item) != optionalItemList.end();
}

// Three boxes with an itemCount of 5 give 15 units. The save is asked for with the second change,
// so it covers both the boxes taken and the units gained.
int OptionalItemSO::Use(const ItemSO* item, int useCount) const {
  if (!CheckItem(item)) return 0;
  PlayerItemData::SubCount(Name, useCount);
  PlayerItemData::AddCount(item->Name, useCount * itemCount, true);
  return useCount * itemCount;
}

// Draws once for each box; an empty list or a useCount of 0 or less gives nothing.
std::vector<ItemWithCount> RandomItemSO::GetRandomItem(int useCount) const {
  std::vector<ItemWithCount> drawn;
  if (!randomItemList.empty())
    while (useCount-- > 0) drawn.push_back(OtherTool::RandomPick(randomItemList));
  return drawn;
}

std::vector<ItemWithCount> RandomItemSO::Use(int useCount) const {
  auto drawn = GetRandomItem(useCount);
  PlayerItemData::SubCount(Name, useCount, true);
  return drawn;
}

namespace ItemWithCountEx {

ItemWithCountES3Data ToES3Data(const ItemWithCount& item) { return {item.item ? item.item->Name : "", item.count}; }

// An unknown name keeps its count but has a null item, which ItemList later leaves out.
ItemWithCount ToData(const ItemWithCountES3Data& saved) {
  return {PlayerItemData::GetItemSO(saved.itemName), saved.count};
}

std::vector<ItemWithCountES3Data> ToES3Datas(const std::vector<ItemWithCount>& items) {
  std::vector<ItemWithCountES3Data> saved;
  for (const ItemWithCount& item : items) saved.push_back(ToES3Data(item));
  return saved;
}

std::vector<ItemWithCount> ToDatas(const std::vector<ItemWithCountES3Data>& saved) {
  std::vector<ItemWithCount> items;
  for (const ItemWithCountES3Data& item : saved) items.push_back(ToData(item));
  return items;
}

}  // namespace ItemWithCountEx
