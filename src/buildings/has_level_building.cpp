/*
 * Caps a building's level at its table and keeps its upgrade arrow up to date. Changes in the bag
 * or in a building's level only set needChunk; onFrame then asks the player once, however many
 * changes came, and shows or hides the arrow.
 */
#include "buildings/has_level_building.h"

#include "buildings/building_events.h"
#include "data/items/player_item_data.h"
#include "world/player.h"

REFLECT(LevelledBuilding) {}

std::vector<BuildLevelConfig> LevelledBuilding::GetBuildLevelConfig() const {
  std::vector<BuildLevelConfig> table;
  for (int i = 0; i < MaxLevel(); ++i) table.push_back(LevelAt(i));
  return table;
}

void LevelledBuilding::OnBuild(const BuildingESData& data, Map* on) {
  Building::OnBuild(data, on);
  // An empty table sets no limit. Otherwise a level of 7 with a table of 5 is logged and becomes
  // 5.
  if (MaxLevel() == 0 || level() <= MaxLevel()) return;
  logError("等级超过配置 {0} {1}", level(), MaxLevel());
  buildingESData.level = MaxLevel();
}

// Waits for the saved record, because the level decides which items to listen for.
void LevelledBuilding::onWake() { OnLoadSaveComponentAfter.add(this, &LevelledBuilding::WatchCosts); }

void LevelledBuilding::WatchCosts() {
  // Set before the early return, so a building at its highest level gets its first look too.
  needChunk = true;
  const BuildLevelConfig* next = NextLevel();
  if (!next) return;
  for (const ItemWithCount& cost : next->buildNeedItem.itemso)
    PlayerItemData::AddListener(cost.item->Name, this, &LevelledBuilding::CheckCanLevelUp);
  // The sect's level may be all that was missing.
  BuildingEvents::levelReached.add(this, [this](Building&, int) { CheckCanLevelUp(); });
}

Object& LevelledBuilding::levelUpHint() {
  if (!levelUpHint_) levelUpHint_ = &AddMark("升级提示");
  return *levelUpHint_;
}

void LevelledBuilding::onFrame() {
  // The flag is cleared before the look, so a request made by a listener of mOnLevelUpChecked is
  // kept for the next frame.
  if (std::exchange(needChunk, false)) {
    const bool possible = Player::singleton()->CanLevelUp(this);
    // The arrow is made only when an upgrade is first possible; from then on it is just switched
    // on and off.
    if (possible || levelUpHint_) levelUpHint().setActive(possible);
    mOnLevelUpChecked(possible);
  }
  // A new one still stretches up, and later it may be mirrored.
  if (levelUpHint_ && levelUpHint_->active()) levelUpHint_->setPosition(TopPosition() + LevelUpHintOffset());
}
