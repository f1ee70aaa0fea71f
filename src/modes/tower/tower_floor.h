// The five towers and their floors. All towers share the table StupasConfig; what differs is how far the player has come.
#pragma once

#include "core/game.h"
#include "data/items/cost.h"
#include "data/tables/game_config.h"
#include "disciples/spirit_root.h"

struct StupasTowerConfig {
  const Picture* frame = nullptr;
  std::string title;     // also the key of its progress
  std::string bossName;  // of its boss floors
  灵根Type type = 灵根Type::金;
  RECORD(StupasTowerConfig, frame, title, bossName, type)
};

// One floor of one tower, as it stands now. A floor without chests has only a left side.
struct StupasConfigData {
  std::string towerName;
  int level = 0;
  bool 是否为奖励层 = false, isComplete = false, isNext = false;
  bool 左边奖励已领取 = false, 右边奖励已领取 = false;
  ItemList awardsLeft, awardsRight;
  int costLeft = 0, costRight = 0;
  境界 敌人境界 = 境界::炼气期;
  int 敌人小阶 = 1;
  int enemyCount = 0;  // 1: the tower's boss

  static StupasConfigData GetConfig(const std::string& name, int level);

  const ItemList& Awards(bool left) const { return left ? awardsLeft : awardsRight; }
  // The first of two chests pays for the floor.
  int Tokens(bool left) const { return 是否为奖励层 && isComplete ? 0 : left ? costLeft : costRight; }
  Cost CostOf(bool left) const { return {"挑战令", Tokens(left)}; }
  bool IsDone(bool left) const { return 是否为奖励层 ? (left ? 左边奖励已领取 : 右边奖励已领取) : isComplete; }

  // Grants that chest. The first one of a floor is paid for and clears it. False when it cannot be had.
  bool ClaimChest(bool left) const;
};
