// What a mission asks for and what it pays, as written in "Linked/宗门任务" and "Linked/宗门守护石".
#pragma once

#include "data/tables/game_config.h"
#include "notices/action_handler.h"

// "1/2", as windows show it.
struct MissionCount {
  int done, asked;
};

struct MissionData {
  // Its key as well. "title：description" for a level mission, a pattern with {0} for one of the guardian stone.
  std::string 任务名字;
  ActionEnum 任务类型{};
  int 需要完成次数 = 1;
  std::string 字符串参数;  // which building, item, kind of debris, research or enemy ("任意": any)
  int 整型参数 = 1;        // how many buildings or disciples the sect must have at once
  int 整数参数2 = 0;       // of which level at least
  ::境界 境界{};           // of that realm; those above count, too
  std::vector<ItemWithCount> 奖励;
  RECORD(MissionData, 任务名字, 任务类型, 需要完成次数, 字符串参数, 整型参数, 整数参数2, 境界, 奖励)

  // Of a level mission.
  std::string Title() const;
  std::string Description() const;
  // Of a mission of the guardian stone: "挖玄铁100份(30/100)".
  std::string GuardianText(MissionCount count) const;
};

namespace MissionDataEx {

MissionProgress GetFunction(const MissionData& mission);
// 1 when the sect has the buildings or disciples already, or the research at its last level, else 0.
int FirstCheck(const MissionData& mission);
// Events add up, but of several buildings or disciples those count that the sect has now.
MissionCount CountOf(const ArchiveMissionAction& mission);

// Puts it on the bus under this key. The definition must outlive it, as those of the assets do.
std::shared_ptr<ArchiveMissionAction> Register(const MissionData& mission, const std::string& key, int level,
                                               Callback<void(bool complete)> onProgress);

}  // namespace MissionDataEx
