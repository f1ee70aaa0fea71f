// The fight of the training: one team against one master, in the scene "Training".
//
//   TrainingMapManager::SetBossBattleData(team, "黑熊王", 3);
//   Arena::Enter("Training");
#pragma once

#include "battle/fight/battle_map.h"
#include "data/items/item_list.h"
#include "modes/arena.h"

class TrainingMap : public BattleMap {
  CLASS(TrainingMap, BattleMap)
  SINGLETON(TrainingMap)
 public:
  TrainingMap();
};

class TrainingMapManager : public Arena {
  CLASS(TrainingMapManager, Arena)
  SINGLETON(TrainingMapManager)
 public:
  TrainingMapManager();

  static void SetBossBattleData(const Team& team, std::string bossName, int level);
  // All that a victory over the stored boss and level brings, fought or swept: it spends the attempt, opens the next
  // level, lets the team grow, and grants the items that it answers.
  static ItemList 胜利获取奖励();

  void CreateBossBattle();
  void CreateBossBattleAgain();

  void onStart() override { CreateBossBattle(); }

 private:
  void Settle(End end) override;
  void ShowResult(End end) override;
  bool TryAgain();
  void BackToTraining();

  ItemList rewards_;
};
