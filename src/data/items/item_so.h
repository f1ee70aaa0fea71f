// What an item is. Items are named by their `Name` everywhere: in costs, rewards, saves.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/collections/multi_value.h"
#include "engine/assets/asset.h"

// The names are also the folders of the assets.
ENUM(ItemType, 生产材料, 稀有材料, 消耗品, 其他材料, 玩家资源, 不在背包显示的玩家资源)
ENUM(ResourcesItemType, 生产品, 加工品)

class ItemSO : public Asset {
  CLASS(ItemSO, Asset)
 public:
  std::string Name;  // the asset's own name where none is written
  std::string Slug;  // how the online services call it
  Picture* icon = nullptr;
  ItemType itemType = ItemType::生产材料;
  int StackCount = 0;
  bool vitalData = false;
  bool requiresInventorySlot = false;
  int Price = 100;
  int Reputation = 10;
  int ShipPrice = 1;
  std::string Description = "物品详情描述";

  // How many of them one slot of the bag holds; always above 0.
  int GetStackCount() const;

  void onFieldsRead() override;

 protected:
  virtual int StackBonus() const { return 0; }
};

struct ItemWithCount {
  const ItemSO* item = nullptr;
  int count = 0;
  RECORD(ItemWithCount, item, count)
};

class ResourceItemSO : public ItemSO {
  CLASS(ResourceItemSO, ItemSO)
 public:
  ResourcesItemType resourcesItemType = ResourcesItemType::生产品;

  // What the sect hall adds to a slot, by sort. It enters its own values; without a hall there is no bonus.
  static inline std::array<Ref<MultiFloat>, 2> storageBonus;

 protected:
  int StackBonus() const override;
};

class ConsumableItemSO : public ItemSO {
  CLASS(ConsumableItemSO, ItemSO)
};

// A box from which the player picks one item.
class OptionalItemSO : public ConsumableItemSO {
  CLASS(OptionalItemSO, ConsumableItemSO)
 public:
  int itemCount = 0;  // units of the chosen item in each box
  std::vector<const ItemSO*> optionalItemList;

  bool CheckItem(const ItemSO* item) const;
  // Opens so many boxes; answers how many units came out, 0 for an item that is not in them.
  int Use(const ItemSO* item, int useCount) const;
};

// A box that decides for itself.
class RandomItemSO : public ConsumableItemSO {
  CLASS(RandomItemSO, ConsumableItemSO)
 public:
  std::vector<ItemWithCount> randomItemList;

  std::vector<ItemWithCount> GetRandomItem(int useCount) const;
  // Takes the boxes away; the caller grants what was in them.
  std::vector<ItemWithCount> Use(int useCount) const;
};

class OtherItemSO : public ItemSO {
  CLASS(OtherItemSO, ItemSO)
};
class RareMaterialItemSO : public ItemSO {
  CLASS(RareMaterialItemSO, ItemSO)
};
class PlayerResourceItemSO : public ItemSO {
  CLASS(PlayerResourceItemSO, ItemSO)
};
class PlayerResourceItemNoShowWarehouseSO : public ItemSO {
  CLASS(PlayerResourceItemNoShowWarehouseSO, ItemSO)
};

// The saved form of an item with its count.
struct ItemWithCountES3Data {
  std::string itemName;
  int count = 0;
  RECORD(ItemWithCountES3Data, itemName, count)

  std::string ToString() const { return format("{0}:{1}", itemName, count); }
};

namespace ItemWithCountEx {
ItemWithCountES3Data ToES3Data(const ItemWithCount& item);
ItemWithCount ToData(const ItemWithCountES3Data& saved);  // without an item when there is none of that name any more
std::vector<ItemWithCountES3Data> ToES3Datas(const std::vector<ItemWithCount>& items);
std::vector<ItemWithCount> ToDatas(const std::vector<ItemWithCountES3Data>& saved);
}  // namespace ItemWithCountEx
