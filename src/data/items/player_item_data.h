// The player's items: every grant and every spend goes through here.
//
//   if (PlayerItemData::GetCount("灵石") < cost) return;          // a spend is tested by its caller
//   PlayerItemData::SubCount("灵石", cost);                       // on the disk with all else that this frame saves
//   PlayerItemData::AddListener("灵石", this, &MainCanvas::ShowStones);
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/collections/b_dictionary.h"
#include "data/items/item_so.h"

class PlayerItemDataNetwork;
struct OnlineItem;
struct StageItemConfig;

struct ItemBagSlot {
  const ItemSO* itemSo;
  int count;
};

class PlayerItemData {
 public:
  static int GetCount(std::string_view itemName);
  // Both answer the new count. It may fall below 0: nothing stops a spend that nobody tested.
  static int AddCount(std::string_view itemName, int count, bool saveNow = false);
  static int SubCount(std::string_view itemName, int count, bool saveNow = false);
  // Refuses what needs a slot when the bag is full. One free slot takes any amount.
  static bool TryAddCount(std::string_view itemName, int count, bool saveNow = false);
  static bool TryAddCount(std::string_view itemName, int count, int& newCount, bool saveNow = false);
  // Several grants are written together at the end.
  static void Save();

  // Told at once with the new count and the amount, which is positive for a spend as well. Arguments as in Event::add.
  template <class... Handler>
  static auto AddListener(std::string_view itemName, Handler&&... handler) {
    return Listeners(itemName).add(std::forward<Handler>(handler)...);
  }
  template <class... Handler>
  static void RemoveListener(std::string_view itemName, Handler&&... handler) {
    Listeners(itemName).remove(std::forward<Handler>(handler)...);
  }

  // The catalogue
  static const ItemSO* GetItemSO(std::string_view itemName);  // none for an unknown name
  static bool HasItemSO(std::string_view itemName) { return GetItemSO(itemName); }
  static const ItemSO* GetItemSoFromResourceSlug(std::string_view slugID);
  static const std::vector<ItemSO*>& itemSOCache(ItemType kind);  // in the order of their folder
  // The items that give cultivation, in the order of their table.
  static const std::vector<std::pair<const StageItemConfig*, const ItemSO*>>& stageItems();
  // What the player's workshops can make at the levels they have reached. Defined beside the buildings.
  static std::vector<const ItemSO*> 获得玩家能够通过建筑生产的所有加工材料();

  // All counts, in the order in which the items first came.
  static const BDictionary<std::string, int>& GetData();
  static bool HasFood();

  // The bag, as it was when it was last flushed.
  static void FlushItemBag();
  static const std::vector<ItemBagSlot>& itemBagSlots();
  static int slotUseNum();  // those that count against the limit
  static int MaxBagSlot();
  static bool BagSlotIsFull();  // flushes the bag first
  // Whether it would be full with these as well. The slots show them until the next flush; the counts do not change.
  static bool FlushItemBagAndBackIsFull(const BDictionary<std::string, int>& newItems);
  static void AddBagSlotMaxNum(int count);

  // The mirror with the online services; switched off in this game. While it works, Save() goes to it.
  static PlayerItemDataNetwork& networkData();
  static bool networkActive();
  static const std::vector<OnlineItem>& personaInventories();
  static Task<void> Init();  // takes the server's counts
  static void UOSSaveToLocal();
  // What the server says is right. Listeners are not told. True when something was different.
  static bool CheckFromUOS(const BDictionary<std::string, int>& serverCounts);

 private:
  static Event<void(int, int)>& Listeners(std::string_view itemName);
};
