// How far a disciple has come: realm, level and the experience towards the next level. Realms and levels are rows of
// StageConfig.
#pragma once

#include <string>

#include "data/tables/game_config.h"

class CharacterData;

struct Stage {
  int64_t exp = 0;
  境界 stageNum = 境界::炼气期;
  int level = 1;  // of the realm, from 1
  RECORD(Stage, exp, stageNum, level)

  Event<void(int level, 境界 stageNum)> OnLevelOrStageNumChange;

  // What happened to disciples of the sect, for missions and the prosperity of the sect.
  static inline Event<void(境界 stageNum, int level)> mOnUpgrade;
  static inline Event<void(境界 stageNum)> mOnBreakthrough;

  static const std::string& GetStageStr(境界 stageNum);
  static int GetMaxLevel(境界 stageNum);
  static std::string GetLevelStr(境界 stageNum, int level);
  static int AllLevel(int level, 境界 stageNum);  // counted through all realms

  const std::string& StageStr() const { return GetStageStr(stageNum); }
  std::string LevelStr() const { return GetLevelStr(stageNum, level); }
  int currentStageMaxLevel() const { return GetMaxLevel(stageNum); }
  int AllLevel() const { return AllLevel(level, stageNum); }
  int64_t GetLevelMaxExp(int level) const;  // what it takes to leave that level
  int64_t maxExp() const { return GetLevelMaxExp(level); }
  bool CurrentStageIsMaxLevel() const { return level >= currentStageMaxLevel(); }
  bool CurrentStageIsMaxLevelAndExpMax() const { return CurrentStageIsMaxLevel() && exp >= maxExp(); }

  // True when a level was gained; that heals the disciple. `triggerArchive`: it counts for missions.
  bool AddExp(int64_t addValue, bool triggerArchive, CharacterData* characterData = nullptr);
  // On to the next realm; whether and at what price is up to the caller. `triggerArchive`: the sect prospers by it.
  void AddStageNum(bool triggerArchive);
  void AddLevel(int addLevel);
  void Calculation() { LevelOrStageNumChange(level, stageNum); }
  void KeepInBounds();  // for a record that was read
  void LevelOrStageNumChange(int toLevel, 境界 toStageNum) { OnLevelOrStageNumChange(toLevel, toStageNum); }
};
