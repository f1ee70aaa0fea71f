// The line-ups that the modes keep in their records. A team names its members by id; some may have left the sect since.
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "core/collections/b_dictionary.h"

class CharacterData;

using CharacterRecords = std::vector<std::shared_ptr<CharacterData>>;

ENUM(BattleType, 无, 功法特训, 修炼之塔, 小秘境, 主线, 年兽大作战, 仙门大会)

struct Team {
  static constexpr size_t maxMembers = 5;

  std::string Name;
  std::vector<int64_t> bodysOnlyID;
  RECORD(Team, Name, bodysOnlyID)

  // Both in the team's order, without those who are gone.
  CharacterRecords Members() const;  // the roster's own records
  CharacterRecords Copies() const;   // to fight with: nothing that befalls them reaches the roster

  void Refresh() const;                  // full health and mood for all members
  void ShareVictory(int64_t exp) const;  // each gains the experience, each pair grows closer; saved
};

struct BattleTeamData {
  std::deque<Team> teams;
  int currentUseIndex = 0;
  BDictionary<BattleType, int> BattleType_TeamIndexDic;  // the team that each mode used last
  RECORD(BattleTeamData, teams, currentUseIndex, BattleType_TeamIndexDic)

  Team& GetTeam(int index);  // made, with all before it, when it is missing
  Team& GetCurrentTeam() { return GetTeam(currentUseIndex); }
  void UseLastTeamOf(BattleType type);
};
