/*
 * Turns levels and bought upgrades into bag slots, 50 for a level and 20 for an upgrade. Building
 * and buying add their share at once, while loading only adds what the bag lacks.
 */
#include "buildings/halls/warehouse.h"

#include "data/items/player_item_data.h"
#include "sect/kingdom_manager.h"

REFLECT(WarehouseData) { SAVED(slotAddLevel); }
REFLECT(Warehouse) {}

constexpr int slotsALevel = 50;  // and as many before it stands

const std::array<ItemList, Warehouse::最大升级仓库格等级> Warehouse::升级仓库格数量所需材料{
    ItemList{{"五色灵木", 5}, {"五色锻石", 5}, {"补天石", 500}},
    ItemList{{"五色灵木", 8}, {"五色锻石", 8}, {"补天石", 1000}},
    ItemList{{"五色锻石", 10}, {"五色玄铁", 10}, {"补天石", 2000}},
    ItemList{{"五色灵木", 12}, {"五色玄铁", 12}, {"补天石", 2500}},
    ItemList{{"五色锻石", 15}, {"五色灵木", 15}, {"补天石", 3000}},
    ItemList{{"五色锻石", 20}, {"五色灵木", 20}, {"补天石", 5000}},
};

static int SlotsOf(int level) { return slotsALevel * (1 + level); }  // before any are bought

// The slots are counted in a file of their own. Each of the two may have been lost, and follows the other.
void Warehouse::SetSlotLevel(int64_t bought) {
  // Clamped while still 64 bits wide, so a huge number cannot wrap when narrowed.
  esData->slotAddLevel = static_cast<int>(std::clamp<int64_t>(bought, 0, 最大升级仓库格等级));
  // Level 2 with 3 upgrades earns 150 + 60 = 210, so a bag of 190 gets 20. A larger bag is never
  // cut.
  const int earned = SlotsOf(level()) + 藏宝阁格子升级增加数量 * esData->slotAddLevel;
  if (const int missing = earned - PlayerItemData::MaxBagSlot(); missing > 0) PlayerItemData::AddBagSlotMaxNum(missing);
}

std::shared_ptr<BuildingESSaveComponent> Warehouse::FirstCreate() {
  auto record = std::make_shared<WarehouseData>();
  // The same sum backwards: 210 slots at level 2 give (210 - 150) / 20 = 3. SetSlotLevel later
  // clamps a result out of range.
  record->slotAddLevel = (PlayerItemData::MaxBagSlot() - SlotsOf(level())) / 藏宝阁格子升级增加数量;
  return record;
}

int Warehouse::LevelOfBag() const {
  int slots = PlayerItemData::MaxBagSlot();
  while (slots > SlotsOf(1) && slots % slotsALevel) slots -= 藏宝阁格子升级增加数量;
  return std::clamp(slots / slotsALevel - 1, 1, MaxLevel());
}

bool Warehouse::Load(BuildingESSaveComponent& record) {
  if (!Keep(esData, record)) return false;
  SetSlotLevel(esData->slotAddLevel);
  return true;
}

void Warehouse::LoadUpgradeData(const std::string& levelUpData) {
  if (const auto bought = parseInt(levelUpData)) SetSlotLevel(*bought);
}

void Warehouse::BuildComplete(int level) {
  Building::BuildComplete(level);
  // Must equal the step between two levels in SlotsOf.
  PlayerItemData::AddBagSlotMaxNum(slotsALevel);
}

void Warehouse::AddSlotLevel() {
  if (esData->slotAddLevel >= 最大升级仓库格等级) return;
  ++esData->slotAddLevel;
  PlayerItemData::AddBagSlotMaxNum(藏宝阁格子升级增加数量);
  KingdomManager::singleton()->添加宗门繁荣度(20000, true);
  Save();
}
