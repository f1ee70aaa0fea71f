// All that the campaign remembers: progress, stars, what was claimed and seen, today's counters, the teams. Reading makes
// whatever entry is missing; each change raises OnUpdate, on which WorldSystem saves.
#pragma once

#include <compare>

#include "battle/fight/team.h"

ENUM(难度, 普通, 困难)

// A level's place on the way through the worlds; later ones are greater.
struct LevelPlace {
  int worldId = 1, level = 0;
  auto operator<=>(const LevelPlace&) const = default;
};

struct WorldStarCollectBD {
  BDictionary<int, int> levelStartCountBD;  // by level
  RECORD(WorldStarCollectBD, levelStartCountBD)
};
struct DifficultyWolrdStarCollectBD {
  BDictionary<int, WorldStarCollectBD> worldStarCountBD;
  RECORD(DifficultyWolrdStarCollectBD, worldStarCountBD)
};
struct DifficultyNowLevel {
  int nowWorldId = 1, nowLevel = 0;  // the newest that was won
  RECORD(DifficultyNowLevel, nowWorldId, nowLevel)

  LevelPlace place() const { return {nowWorldId, nowLevel}; }
};
struct SpecialPlotLevel {
  BDictionary<int, bool> specialPlotList;  // by the level that it follows: seen
  RECORD(SpecialPlotLevel, specialPlotList)
};
struct HardBattleCount {
  BDictionary<int, int> HardBattleCountBd;  // by level: attempts used
  RECORD(HardBattleCount, HardBattleCountBd)
};
struct StarAwardLog {
  BDictionary<int, std::vector<int>> StarAwardLogBd;  // by world: the thirds of its stars that were paid
  RECORD(StarAwardLog, StarAwardLogBd)
};
struct WorldLevelAndCompleted {
  int worldId = 0, level = 0;
  bool isReceive = false;
  RECORD(WorldLevelAndCompleted, worldId, level, isReceive)
};

class WorldSystemESData {
 public:
  int64_t LastTime = 0;  // Unix seconds; its day is that of both daily counters
  int BuyCount = 0;
  BDictionary<int, HardBattleCount> ToDayHardBattleCountBd;  // by world
  BattleTeamData teamData;
  BDictionary<int, SpecialPlotLevel> specialPlotBD;  // by world
  BDictionary<int, DifficultyNowLevel> nowLevelBD;   // this and the tables below: by difficulty
  BDictionary<int, StarAwardLog> starAwardLog;
  BDictionary<int, std::vector<WorldLevelAndCompleted>> worldTaskBD;
  int64_t tiLiLastTime = 0;  // when stamina last grew
  BDictionary<int, DifficultyWolrdStarCollectBD> starCollectBD;
  RECORD(WorldSystemESData, LastTime, BuyCount, ToDayHardBattleCountBd, teamData, specialPlotBD, nowLevelBD,
         starAwardLog, worldTaskBD, tiLiLastTime, starCollectBD)

  Callback<void()> OnUpdate;

  // Stars only grow and progress only advances, but for the forms without a check.
  WorldStarCollectBD& GetStarCollectBD(难度 nowNanDu, int worldId);
  int GetLevelStar(难度 nowNanDu, int worldId, int level) { return StarsOf(nowNanDu, worldId, level); }
  void UpdateStar(难度 nowNanDu, int worldId, int level, int starCount);
  void UpdateStarNoCheck(难度 nowNanDu, int worldId, int level, int starCount);
  DifficultyNowLevel& GetNowLevelBD(难度 select);
  void UpdateNowLevel(难度 nowNanDu, int worldId, int level);
  void UpdateNowLevelNoCheck(难度 nowNanDu, int worldId, int level);

  bool GetSpecialPlotSaveData(int worldId, int level) { return SpecialPlot(worldId, level); }
  void UpdateSpecialPlotSaveData(int worldId, int level, bool update);
  std::vector<int>& GetStarAwardLogSaveData(难度 difficulty, int worldId);
  void UpdateStarAwardLogSaveData(难度 difficulty, int worldId, int 领取记录);
  bool GetWorldTaskIsReceive(难度 difficulty, int worldId, int level);
  void UpdateWorldTaskIsReceive(难度 difficulty, int worldId, int level, bool isReceive);

  bool CheckToDay() const;                   // true on another day of the year than the stamp's
  int GetHardCount(int worldId, int level);  // attempts left today
  void UseHardCount(int worldId, int level);
  int GetBuyCount();
  void BuyXingDongLi();
  void SetLastTime();

 private:
  int& StarsOf(难度 difficulty, int worldId, int level);
  bool& SpecialPlot(int worldId, int level);
  WorldLevelAndCompleted& TaskAt(难度 difficulty, int worldId, int level);
  int& UsedAttempts(int worldId, int level);
  void TurnDay();
};
