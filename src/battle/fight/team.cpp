#include "battle/fight/team.h"

#include "battle/fight/fighters.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"

CharacterRecords Team::Members() const {
  CharacterRecords members;
  for (int64_t id : bodysOnlyID)
    if (auto record = BodyManagerES::singleton()->GetCharacterData(id, false)) members.push_back(std::move(record));
  return members;
}

CharacterRecords Team::Copies() const {
  CharacterRecords copies = Members();
  for (auto& record : copies) record = Fighters::Copy(*record);
  return copies;
}

void Team::Refresh() const {
  for (const auto& member : Members()) member->Health = member->MaxHealth(), member->Mood = member->MaxMood();
}

void Team::ShareVictory(int64_t exp) const {
  const CharacterRecords members = Members();
  for (size_t i = 0; i < members.size(); ++i) {
    CharacterData& member = *members[i];
    // AFFINITY
    member.stage.AddExp(exp, true, &member);
  }
  BodyManagerES::singleton()->Save();
}

Team& BattleTeamData::GetTeam(int index) {
  const auto place = static_cast<size_t>(std::max(index, 0));
  while (teams.size() <= place) teams.push_back({format("队伍{0}", teams.size() + 1), {}});
  return teams[place];
}

void BattleTeamData::UseLastTeamOf(BattleType type) {
  if (const int* index = BattleType_TeamIndexDic.Find(type)) currentUseIndex = *index;
}
