/*
 * Keeps the player's item counts, passes gains and spends on to an online mirror, and lays the
 * counts out as bag slots. One Inventory holds the item catalogue, the counts and the slots, and
 * the PlayerItemData functions work on it. A gain or spend runs through Change, which updates the
 * count, asks for a file batch and tells the listeners; the mirror hears of it afterwards. Where
 * the network works, server counts replace differing local ones in CheckFromUOS. The slots are
 * derived from the counts, so they are out of date after a change until FlushItemBag rebuilds
 * them.
 */
#include "data/items/player_item_data.h"

#include "core/collections/text_map.h"
#include "core/per_game.h"
#include "data/items/player_item_data_network.h"
#include "data/saves/player_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/game_config.h"
#include "engine/assets/resources.h"
#include "engine/files/files.h"
#include "services/net_debug.h"

namespace {

constexpr std::string_view countsKey = "ItemData", countsFile = "ItemData_SaveData.es3";
constexpr std::string_view bagKey = "PlayerItemESDataLocal";
constexpr int firstBagSlots = 50, mostBagSlots = 10'000;  // no honest save holds more

struct PlayerItemESDataLocal {
  int MaxBagSlot = firstBagSlots;
  RECORD(PlayerItemESDataLocal, MaxBagSlot)
};

// A name without an asset is not in the bag either, so it takes no slot although its count is
// kept.
bool InBag(const ItemSO* item) { return item && item->itemType != ItemType::不在背包显示的玩家资源; }

// Everything that is known of a name, so that each call looks it up once.
struct Entry {
  const ItemSO* item = nullptr;
  // Stays -1 until the name has a count. The index remains valid because counts are added at the
  // end and not removed.
  int position = -1;  // among the counts
  Event<void(int, int)> listeners;
};

class Inventory : public Tracked {
 public:
  Inventory() : bag(PlayerData::ES3Load(bagKey, PlayerItemESDataLocal{})) {
    // The lists are stored in the order of the enumeration, since itemSOCache uses the ItemType
    // value as its index.
    for (const EnumValue& kind : enumerationOf(ItemType{}).values()) {
      kinds.push_back(Resources::loadAll<ItemSO>("ScriptableObjects/" + kind.name));
      for (const ItemSO* item : kinds.back()) Catalogue(*item);
    }
    // Comes after the catalogue, because the limit for each loaded count depends on the item's
    // asset.
    counts = PlayerData::ES3Load(countsKey, std::move(counts), countsFile);
    for (int i = 0; i < counts.Count(); ++i) {
      Entry& entry = EntryOf(counts.KeyList()[static_cast<size_t>(i)]);
      int& count = counts.ValueList()[static_cast<size_t>(entry.position = i)];
      count = std::clamp(count, 0, MostOf(entry.item));
    }
    bag.MaxBagSlot = std::clamp(bag.MaxBagSlot, firstBagSlots, mostBagSlots);
    // Changes made without an immediate save are written here, when the batch that Changed asked
    // for is due.
    Files::beforeBatch.add(this, [this] {
      if (changed) Save();
    });
  }

  // Searches with the view first, so a string is built only for a new name. An unknown name gets
  // an entry without an item.
  Entry& EntryOf(std::string_view name) {
    const auto found = entries.find(name);
    return found != entries.end() ? found->second : entries[std::string(name)];
  }
  // A name that was never asked for gets a count of 0.
  int& CountOf(Entry& entry, std::string_view name) {
    if (entry.position < 0) {
      // The position is taken before Set, when the number of counts is still the index of the new
      // one.
      entry.position = counts.Count();
      counts.Set(std::string(name), 0);
      // Marks the counts as changed but asks for no batch, as merely reading a count can lead
      // here.
      changed = true;
    }
    return counts.ValueList()[static_cast<size_t>(entry.position)];
  }
  // Unlike CountOf, reads without creating a count.
  int Held(std::string_view name) const {
    const auto found = entries.find(name);
    if (found == entries.end() || found->second.position < 0) return 0;
    return counts.ValueList()[static_cast<size_t>(found->second.position)];
  }
  // With 10 held, SubCount of 3 passes -3 as `by` and 3 as `told`, and the listeners receive (7,
  // 3). They get the amount without a minus sign, so a spend and a gain of 3 look alike in that
  // argument.
  int Change(std::string_view name, int64_t by, int told) {
    Entry& entry = EntryOf(name);
    int& count = CountOf(entry, name);
    // The sum is made in 64 bits and only then brought back to int. `now` is a copy, because a
    // listener may add counts and so move the storage that `count` refers to.
    const int now = count = toInt(static_cast<double>(count + by));
    Changed();
    entry.listeners(now, told);
    return now;
  }

  void Changed() {
    changed = true;
    Files::askForBatch();
  }
  void Save() {
    changed = false;
    PlayerData::ES3Save(countsKey, counts, countsFile);
  }

  // Rebuilds the slots from the counts: 250 of an item with a stack of 99 fill slots of 99, 99 and
  // 52.
  void FlushBag() {
    slots.clear();
    slotsInUse = 0;
    for (size_t i = 0; i < static_cast<size_t>(counts.Count()); ++i) {
      const ItemSO* item = EntryOf(counts.KeyList()[i]).item;
      if (!InBag(item)) continue;
      for (int left = counts.ValueList()[i]; left > 0;) left -= AddSlot(*item, left);
    }
  }
  // Answers how many of them it took.
  int AddSlot(const ItemSO& item, int count) {
    slots.push_back({&item, std::min(count, item.GetStackCount())});
    // The flag adds 0 or 1, so items that need no slot are listed but do not use up the bag.
    slotsInUse += item.requiresInventorySlot;
    return slots.back().count;
  }
  // Into the slots that have room; answers what is left.
  int TopUp(const ItemSO& item, int count) {
    for (ItemBagSlot& slot : slots) {
      if (slot.itemSo != &item || count <= 0) continue;
      // With 90 in a slot of 99 and 20 to place, 9 fit and 11 are left. The lower bound of 0
      // covers a slot fuller than the present stack size, which can shrink with the storage bonus.
      const int fits = std::clamp(item.GetStackCount() - slot.count, 0, count);
      slot.count += fits;
      count -= fits;
    }
    return count;
  }

  std::vector<std::vector<ItemSO*>> kinds;
  TextMap<Entry> entries;
  // The keys are views of each asset's Slug, so the assets must outlive this map with their Slug
  // unchanged.
  std::unordered_map<std::string_view, const ItemSO*> itemSOCacheFromResourceSlug;
  BDictionary<std::string, int> counts;
  PlayerItemESDataLocal bag;
  std::vector<ItemBagSlot> slots;
  int slotsInUse = 0;
  PlayerItemDataNetwork mirror;
  bool changed = false;  // since it was written
  std::vector<std::pair<const StageItemConfig*, const ItemSO*>> stageItems;

 private:
  // Each stack takes a slot, which takes memory.
  static int MostOf(const ItemSO* item) {
    // A StackCount of 99 allows 990,000, enough to fill the largest bag; items outside the bag are
    // bounded only by int.
    return InBag(item) ? std::max(item->StackCount, 1) * mostBagSlots : std::numeric_limits<int>::max();
  }

  // The first asset keeps a name or a Slug; later ones with the same are logged and do not replace
  // it.
  void Catalogue(const ItemSO& item) {
    Entry& entry = EntryOf(item.Name);
    if (entry.item)
      logError("{0}已经存在", item.Name);
    else
      entry.item = &item;
    if (item.Slug.empty())
      logError("{0}的ID为空", item.Name);
    else if (!itemSOCacheFromResourceSlug.emplace(item.Slug, &item).second)
      logError("{0}已经存在", item.Slug);
  }
};
PerGame<Inventory> inventory;

}  // namespace

int PlayerItemData::GetCount(std::string_view itemName) {
  return inventory->CountOf(inventory->EntryOf(itemName), itemName);
}

int PlayerItemData::AddCount(std::string_view itemName, int count, bool saveNow) {
  const int now = inventory->Change(itemName, count, count);
  networkData().AddCount(itemName, count);
  if (saveNow) Save();
  return now;
}

int PlayerItemData::SubCount(std::string_view itemName, int count, bool saveNow) {
  // Asked before Change, which would create the missing count and hide that the item was never
  // held.
  if (inventory->EntryOf(itemName).position < 0) logError("{0} 不存在", itemName);
  const int now = inventory->Change(itemName, -int64_t{count}, count);
  networkData().SubCount(itemName, count);
  if (saveNow) Save();
  return now;
}

// Only bag items that need a slot can be turned away. A refusal still saves when asked to, so that
// earlier changes by the caller are written.
bool PlayerItemData::TryAddCount(std::string_view itemName, int count, bool saveNow) {
  const ItemSO* item = GetItemSO(itemName);
  if (InBag(item) && item->requiresInventorySlot && BagSlotIsFull()) {
    logDebug("仓库已满");
    if (saveNow) Save();
    return false;
  }
  AddCount(itemName, count, saveNow);
  return true;
}

bool PlayerItemData::TryAddCount(std::string_view itemName, int count, int& newCount, bool saveNow) {
  const bool added = TryAddCount(itemName, count, saveNow);
  // Held also answers after a refusal, without creating a count for the refused item.
  newCount = inventory->Held(itemName);
  return added;
}

// Without a working network the counts go straight to the local file. Otherwise the mirror saves,
// and the counts it hands back are compared with the local ones.
void PlayerItemData::Save() {
  if (!networkData().Works()) return UOSSaveToLocal();
  networkData().Save([](const BDictionary<std::string, int>& changed) { CheckFromUOS(changed); });
}

void PlayerItemData::UOSSaveToLocal() { inventory->Save(); }

PlayerItemDataNetwork& PlayerItemData::networkData() { return inventory->mirror; }
bool PlayerItemData::networkActive() { return networkData().isActive; }
const OnlineItems& PlayerItemData::personaInventories() { return networkData().ListPersonaInventoryResponse; }

// Needs the network's own Init to finish first. Offline, the local counts stand; otherwise the
// file is written only if the server differed.
Task<> PlayerItemData::Init() {
  co_await networkData().Init();
  if (!networkData().Works()) co_return;
  BDictionary<std::string, int> serverCounts;
  for (const OnlineItem& item : personaInventories()) serverCounts.Set(item.displayName, toInt(item.quantity));
  if (CheckFromUOS(serverCounts)) UOSSaveToLocal();
}

// The server wins: 12 here and 10 there becomes 10 and answers true. Names the server does not
// mention keep their counts. The count is set directly, not through AddCount or SubCount, so the
// correction is not sent back to the mirror as a new change.
bool PlayerItemData::CheckFromUOS(const BDictionary<std::string, int>& serverCounts) {
  bool differed = false;
  for (const auto& [name, serverCount] : serverCounts) {
    int& count = inventory->CountOf(inventory->EntryOf(name), name);
    if (count == serverCount) continue;
    NetDebug::LogWarning(
        format("{0} 物品数量不一致，本地:{1} 服务器:{2}。 更新本地数据为服务器数据", name, count, serverCount));
    count = serverCount;
    inventory->Changed();
    differed = true;
  }
  return differed;
}

// Creates the entry if needed, so one can listen for an item before it has a count.
Event<void(int, int)>& PlayerItemData::Listeners(std::string_view itemName) {
  return inventory->EntryOf(itemName).listeners;
}

const ItemSO* PlayerItemData::GetItemSO(std::string_view itemName) {
  const auto found = inventory->entries.find(itemName);
  return found == inventory->entries.end() ? nullptr : found->second.item;
}

const ItemSO* PlayerItemData::GetItemSoFromResourceSlug(std::string_view slugID) {
  const auto found = inventory->itemSOCacheFromResourceSlug.find(slugID);
  return found == inventory->itemSOCacheFromResourceSlug.end() ? nullptr : found->second;
}

const std::vector<ItemSO*>& PlayerItemData::itemSOCache(ItemType kind) {
  return inventory->kinds[static_cast<size_t>(kind)];
}

// Filled at the first call that finds rows, and kept. It points into the table, so the rows must
// stay where they are; an item may be null.
const std::vector<std::pair<const StageItemConfig*, const ItemSO*>>& PlayerItemData::stageItems() {
  auto& items = inventory->stageItems;
  if (items.empty())
    for (const StageItemConfig& row : DataManager::StageItemConfigData) items.push_back({&row, GetItemSO(row.ID)});
  return items;
}

const BDictionary<std::string, int>& PlayerItemData::GetData() { return inventory->counts; }

// Uses Held so that asking about foods adds no zero counts to the save.
bool PlayerItemData::HasFood() {
  const auto& foods = GameConfig::gameConfigSo().食物增加心情配表.KeyList();
  return std::any_of(foods.begin(), foods.end(), [](const std::string& food) { return inventory->Held(food) > 0; });
}

void PlayerItemData::FlushItemBag() { inventory->FlushBag(); }
const std::vector<ItemBagSlot>& PlayerItemData::itemBagSlots() { return inventory->slots; }
int PlayerItemData::slotUseNum() { return inventory->slotsInUse; }
int PlayerItemData::MaxBagSlot() { return inventory->bag.MaxBagSlot; }

bool PlayerItemData::BagSlotIsFull() {
  FlushItemBag();
  return slotUseNum() >= MaxBagSlot();
}

// Lays newItems over the slots as they stand, without rebuilding them or touching the counts, so
// call FlushItemBag before it, and again afterwards to drop the trial slots. It answers true once
// no slot is free, even if everything fitted: 49 of 50 in use plus one new slot counts as full.
bool PlayerItemData::FlushItemBagAndBackIsFull(const BDictionary<std::string, int>& newItems) {
  for (const auto& [name, count] : newItems) {
    const ItemSO* item = GetItemSO(name);
    if (!InBag(item)) continue;
    for (int left = inventory->TopUp(*item, count); left > 0;) {
      left -= inventory->AddSlot(*item, left);
      if (slotUseNum() >= MaxBagSlot()) return true;
    }
  }
  return slotUseNum() >= MaxBagSlot();
}

void PlayerItemData::AddBagSlotMaxNum(int count) {
  inventory->bag.MaxBagSlot += count;
  PlayerData::ES3SaveAsync(&*inventory, bagKey, inventory->bag);
}
