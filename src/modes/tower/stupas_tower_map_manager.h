// The fight for one floor of a tower, in the scene "StupasTower", and the record of how far each tower is climbed.
//
//   StupasTowerMapManager::SetTowerBattleData({...});
//   Arena::Enter("StupasTower");
#pragma once

#include "battle/fight/battle_map.h"
#include "data/items/item_list.h"
#include "data/tables/game_config.h"
#include "disciples/spirit_root.h"
#include "modes/arena.h"

struct StupasTowerSaveData {
  BDictionary<std::string, int> levelProcess;    // by tower: the floors cleared
  BDictionary<std::string, IntVec2> pathChoice;  // by tower and floor: 1 for a chest that is taken, left and right
  RECORD(StupasTowerSaveData, levelProcess, pathChoice)
};

struct TowerBattleData {
  int 使用了多少挑战令 = 0;  // a defeat gives them back
  std::string towerName;
  Team team;
  std::string bossName;  // empty: five cultivators
  int towerLevel = 1;
  ::境界 境界 = ::境界::炼气期;
  int enemylevel = 1;
  灵根Type 灵根 = 灵根Type::金;

  bool isBossRoom() const { return !bossName.empty(); }
};

class StupasTowerMap : public BattleMap {
  CLASS(StupasTowerMap, BattleMap)
  SINGLETON(StupasTowerMap)
 public:
  StupasTowerMap();
};

class StupasTowerMapManager : public Arena {
  CLASS(StupasTowerMapManager, Arena)
  SINGLETON(StupasTowerMapManager)
 public:
  static constexpr std::string_view saveKey = "StupasTowerSaveData", saveKeyFileName = "StupasTowerSaveData.es3";
  static constexpr int reandomSeed = 625997;

  StupasTowerMapManager();

  // Progress, in any scene
  static int MaxLevel();                                // the highest floor
  static int CurrentLevel(std::string_view towerName);  // the floors cleared
  static int GetProcess(std::string_view towerName);    // the same, without entering the tower into the record
  static void ProgressCurrentLevel(std::string_view towerName, bool saveNow);
  static IntVec2 GetPathChoice(std::string_view towerName, int level);
  static void SetPathChoiceLeft(std::string_view towerName, int level, bool saveNow);
  static void SetPathChoiceRight(std::string_view towerName, int level, bool saveNow);
  static void Save();

  // The fight
  static void SetTowerBattleData(TowerBattleData battle);
  static CharacterRecords Guards(const TowerBattleData& battle);  // a floor's are the same in every tower and attempt
  void CreateBossBattle(const TowerBattleData& battle);
  void CreateBossBattleAgain();

  void onStart() override;

 private:
  void Settle(End end) override;
  void ShowResult(End end) override;
  void BackToTowers();

  Ref<Object> ground_;
  ItemList rewards_;
};
