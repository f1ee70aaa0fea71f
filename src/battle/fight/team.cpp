/*
 * Turns the ids of a team into records and keeps the list of teams. The work on members starts
 * from Members, which looks the ids up afresh and drops those without a record. Copies then
 * replaces the records by clones, while Refresh and ShareVictory change the ones it found.
 */
#include "battle/fight/team.h"

#include "battle/fight/fighters.h"
#include "disciples/body_manager_es.h"
#include "disciples/relation_system.h"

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
  for (const auto& member : Members()) member->FillHealthAndMood();
}

void Team::ShareVictory(int64_t exp) const {
  const CharacterRecords members = Members();
  RelationSystem& relations = *RelationSystem::singleton();
  for (size_t i = 0; i < members.size(); ++i) {
    CharacterData& member = *members[i];
    // Each member meets only those before it, so no pair counts twice: three members give 1-0, 2-0
    // and 2-1.
    for (const auto& earlier : std::span(members).first(i))
      relations.AddAffinity(member.OnlyID, earlier->OnlyID, RelationSystem::GetRelationshipSpeed(member, *earlier),
                            false);
    member.stage.AddExp(exp, true, &member);
  }
  relations.Save();
  BodyManagerES::singleton()->Save();
}

Team& BattleTeamData::GetTeam(int index) {
  constexpr int most = 100;  // a damaged record may name any
  // An index of -3 becomes 0 and 250 becomes 99. Adding at the end of a deque leaves references to
  // earlier teams valid.
  const auto place = static_cast<size_t>(std::clamp(index, 0, most - 1));
  while (teams.size() <= place) teams.push_back({format("队伍{0}", teams.size() + 1), {}});
  return teams[place];
}

void BattleTeamData::UseLastTeamOf(BattleType type) {
  const int* index = BattleType_TeamIndexDic.Find(type);
  currentUseIndex = index ? *index : 0;
}
