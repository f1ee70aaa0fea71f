/*
 * Works out how one floor stands for the player, from the shared table and the tower's progress,
 * and hands out chests. The result is a snapshot that grows stale when progress changes, so
 * ClaimChest makes a new one before it checks and pays.
 */
#include "modes/tower/tower_floor.h"

#include "data/items/rewards.h"
#include "data/tables/data_manager.h"
#include "engine/draw/picture.h"
#include "modes/tower/stupas_tower_map_manager.h"

using Towers = StupasTowerMapManager;

StupasConfigData StupasConfigData::GetConfig(const std::string& name, int level) {
  const int cleared = Towers::CurrentLevel(name);
  StupasConfigData floor;
  floor.towerName = name;
  floor.level = level;
  // With 4 floors cleared, floors 1 to 4 are complete, 5 is next and 6 is neither.
  floor.isComplete = cleared >= level;
  floor.isNext = level == cleared + 1;

  const auto row = [&](const char* side) { return DataManager::StupasConfigData.Find(toText(level) + side); };
  // A fight has the row 7, a pair of chests the rows 7_1 and 7_2. With neither, as for the foot at
  // 0, the defaults stay.
  const StupasConfig *fight = row(""), *left = row("_1"), *right = row("_2");
  if (fight) {
    floor.awardsLeft = {fight->awardName, fight->awardCount};
    floor.costLeft = fight->Cost;
    floor.敌人境界 = static_cast<境界>(fight->Difficulty.at(0));
    floor.敌人小阶 = fight->Difficulty.at(1);
    floor.enemyCount = fight->EnemyCount.at(0);
  } else if (left && right) {
    const IntVec2 taken = Towers::GetPathChoice(name, level);
    floor.是否为奖励层 = true;
    floor.awardsLeft = {left->awardName, left->awardCount};
    floor.awardsRight = {right->awardName, right->awardCount};
    floor.costLeft = left->Cost;
    floor.costRight = right->Cost;
    floor.左边奖励已领取 = taken.x == 1;
    floor.右边奖励已领取 = taken.y == 1;
  }
  return floor;
}

bool StupasConfigData::ClaimChest(bool left) const {
  const StupasConfigData now = GetConfig(towerName, level);
  if (!now.是否为奖励层 || now.IsDone(left)) return false;
  // Payment is tried last, so no tokens go for a floor out of reach.
  if (!now.isComplete && !(now.isNext && CostOf(left).TryPay())) return false;
  Rewards::Grant(Awards(left), [&] {
    (left ? Towers::SetPathChoiceLeft : Towers::SetPathChoiceRight)(towerName, level, true);
    // The second chest finds the floor already complete, so the floor is counted once.
    if (!now.isNext) return;
    Towers::ProgressCurrentLevel(towerName, true);
    logDebug("下一层");
  });
  return true;
}
