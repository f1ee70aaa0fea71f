/*
 * Turns elapsed time into stored items, frame by frame while automatic production is on and in one
 * lump for the time away. Both paths go through Produce, which banks seconds in esData and
 * converts them to items under the current level's cap. TryHarvestAll then empties that count into
 * the player's bag, and the bubble events follow what is stored.
 */
#include "buildings/auto_factory.h"

#include "buildings/building_events.h"
#include "data/items/player_item_data.h"
#include "engine/base/random.h"

REFLECT(StoredOutputESData) { SAVED(timeRight, 自动生产, 生产数量); }
REFLECT(StoringBuilding) {}
REFLECT(AutoFactoryESData) {}
REFLECT(AutoFactory) { AUTHORED(levelConfigs); }

const StoredOutputLevel& StoringBuilding::currentConfig() const {
  return static_cast<const StoredOutputLevel&>(LevelAt(std::max(level(), 1) - 1));
}

bool StoringBuilding::Load(BuildingESSaveComponent& record) {
  if (!Keep(esData, record)) return false;
  esData->生产数量 = std::clamp(esData->生产数量, 0, currentConfig().最多离线产出数量);
  // The negated test also catches NaN, which would slip through a plain "< 0".
  if (!(esData->timeRight >= 0)) esData->timeRight = 0;
  return true;
}

void StoringBuilding::PlayProduction() { PlayAnim(esData->自动生产 ? "work" : "idle", true); }

void StoringBuilding::SetActive(bool value) {
  esData->自动生产 = value;
  PlayProduction();
  Save();
}

void StoringBuilding::onFrame() {
  LevelledBuilding::onFrame();
  if (!esData || !esData->自动生产 || !Produce(Time::delta())) return;
  Save();
  ShowOneMore();
}

bool StoringBuilding::Produce(float seconds) {
  const StoredOutputLevel& config = currentConfig();
  const int room = config.最多离线产出数量 - esData->生产数量;
  if (room <= 0) return false;
  esData->timeRight += seconds;
  const auto each = static_cast<float>(std::max(config.产出1个所需秒, 1));
  if (!esData->自动生产 || esData->timeRight <= each) return false;

  const int made = toInt(esData->timeRight / each);
  // Leftover seconds carry over unless the batch overfills the room. At 60 seconds an item, 150
  // seconds make 2 and leave 30; with room for only 1, they make 1 and leave 0.
  esData->timeRight = made > room ? 0 : esData->timeRight - static_cast<float>(made) * each;
  esData->生产数量 += std::min(made, room);
  return true;
}

bool StoringBuilding::ApplyOfflineEarnings(double offlineSeconds) {
  if (Produce(static_cast<float>(offlineSeconds))) Save();
  Offline();
  return true;
}

void StoringBuilding::ShowOneMore() {
  BuildingEvents::outputReady(*this, randomInt(1, std::numeric_limits<int>::max()), currentConfig().产出物品->icon);
}

void StoringBuilding::Offline() {
  BuildingEvents::outputGone(*this);
  for (int i = 0; i < std::min(esData->生产数量, 5); ++i) ShowOneMore();
}

bool StoringBuilding::TryHarvestAll() {
  if (!HasOutput() || !BagHasRoom()) return false;
  // The exchange zeroes the store as it hands the count over, so the Save below records it as
  // empty.
  PlayerItemData::AddCount(currentConfig().产出物品->Name, std::exchange(esData->生产数量, 0), true);
  Save();
  OnHarvest();
  return true;
}

Building::Goods StoringBuilding::WaitingGoods() const {
  const ItemSO& item = *currentConfig().产出物品;
  return {{item.icon}, {item.Name, esData->生产数量}};
}

void StoringBuilding::OnHarvest() { BuildingEvents::outputGone(*this); }
