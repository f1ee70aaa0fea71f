// The levels of the guardian stone: what each costs and allows, and the missions that lead to the next.
#pragma once

#include "data/tables/build_level.h"
#include "story/missions/mission_data.h"

struct SectLevel : BuildLevelConfig {
  int humanMaxLevel = 0;  // the highest realm that disciples may reach
  RECORD(SectLevel, kingdomRankLevel, buildNeedItem, humanMaxLevel)
};

struct 宗门守护石升级所需任务列表 {
  std::vector<MissionData> lists;
  RECORD(宗门守护石升级所需任务列表, lists)
};

// Both lists begin with level 1.
class SectGuardianSingletonSO : public Asset {
  CLASS(SectGuardianSingletonSO, Asset)
 public:
  std::vector<SectLevel> levelConfig;
  std::vector<宗门守护石升级所需任务列表> 任务列表;
};
