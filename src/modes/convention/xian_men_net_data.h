// A line-up as it travels over the leaderboard: snapshots of its disciples, with the sect's name and master. Snapshots share
// nothing with the records that they are made from or turned into.
#pragma once

#include <array>

#include "battle/fight/team.h"
#include "disciples/character_data.h"
#include "services/online_service.h"

namespace XianMenNetDataEx {

struct CharacterNetData {
  std::string BodyName;  // of a beast or a special disciple also the name of the template
  灵根Type 灵根 = 灵根Type::金;
  角色品质 角色的品质 = 角色品质::普通;
  SkinData skinData;
  int AwakeningLevel = 0;
  int 攻击 = 0, 防御 = 0, 神识 = 0, 生命 = 0;  // the bases
  std::vector<std::string> talents, personalities;
  BDictionary<int, SkillData> skillNames;  // without empty slots
  境界 stageNum = 境界::炼气期;
  int level = 1;
  std::array<int, 4> 灵力丧失{};  // what that talent has earned of health, attack, defence and spirit
  int64_t onlyID = -1;            // in the roster; stays at home
  RECORD(CharacterNetData, BodyName, 灵根, 角色的品质, skinData, AwakeningLevel, 攻击, 防御, 神识, 生命, talents,
         personalities, skillNames, stageNum, level, 灵力丧失)
  static constexpr int unlistedFields = 1;
};
using LineUp = std::vector<CharacterNetData>;

CharacterNetData GetCharacterNetData(const CharacterData& record);
LineUp Snapshots(const Team& team);

std::shared_ptr<CharacterData> GetCharacterData(const CharacterNetData& snapshot);  // none without its template
CharacterRecords Rebuild(const LineUp& lineUp);
CharacterRecords ReadyToFight(const LineUp& lineUp);  // with what traits, stars and realm give them
int64_t CombatPower(const LineUp& lineUp);

}  // namespace XianMenNetDataEx

struct XianMenNetPlayerData {
  std::string 玩家名字;  // as it was typed
  std::string tier, 战斗力;
  SkinData 宗门形象;
  std::string score;
  XianMenNetDataEx::LineUp characterNetDatas;
  RECORD(XianMenNetPlayerData, 玩家名字, tier, 战斗力, 宗门形象, score, characterNetDatas)

  ScoreProperties GetDict() const;
  // Whatever another player sent: none when it makes no sense, else only what this game knows, within its bounds.
  static std::optional<XianMenNetPlayerData> FromDict(const ScoreProperties& properties);
  static std::optional<XianMenNetPlayerData> FromEntry(const ScoreEntry& entry);  // with tier and score
};
