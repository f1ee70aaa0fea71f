/*
 * Decides what two disciples may become to each other. Associate settles an oath on the spot,
 * while for a couple it asks WhyNotMarry and changes nothing itself. HideRedDot marks a full
 * friendship as seen, in both directions.
 */
#include "disciples/raising/bonds.h"

#include "buildings/halls/xi_ge.h"
#include "core/tell_player.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "world/player.h"

namespace {

// An empty text means that nothing stands in the way; otherwise it is the first reason found.
// Having no relation at all is no obstacle here.
std::string WhyNotMarry(const CharacterData& first, const CharacterData& second) {
  RelationSystem& relations = *RelationSystem::singleton();
  if (relations.HasRelationType(first.OnlyID, RelationType::伴侣) ||
      relations.HasRelationType(second.OnlyID, RelationType::伴侣))
    return "有一方已存在伴侣";
  const RelationData* pair = relations.TryGetRelationship(first.OnlyID, second.OnlyID);
  if (pair && pair->relationType != RelationType::朋友)
    return format("两人已存在{0}关系, 无法成为伴侣", pair->relationType);
  if (!Player::singleton()) return "请先返回主场景";  // the hall may well stand
  if (!XiGe::singleton()) return "喜阁未解锁或未建造";
  return first.IsSpecialHuman() || second.IsSpecialHuman() ? "天道弟子无法结契" : "";
}

}  // namespace

bool Bonds::Associate(const CharacterData& first, const CharacterData& second) {
  const bool men = first.IsMan() && second.IsMan();
  if (men || (first.IsWoman() && second.IsWoman())) {
    RelationSystem::singleton()->SetRelationType(first.OnlyID, second.OnlyID, RelationSystem::full,
                                                 men ? RelationType::兄弟 : RelationType::姐妹);
    // False although the oath is done, because true would send the two on to the marriage hall.
    return false;
  }
  // Two of one body type who are neither both men nor both women end here without a message.
  if (first.skinData.bodyType == second.skinData.bodyType) return false;
  const std::string refusal = WhyNotMarry(first, second);
  return refusal.empty() || Refuse(refusal);
}

void Bonds::HideRedDot(const CharacterData& first, const CharacterData& second) {
  RelationSystem& relations = *RelationSystem::singleton();
  // Each direction has its own record, and either may be missing. A friendship that isn't full yet
  // is not marked, or its dot would be hidden before it is due.
  for (RelationData* side : {relations.TryGetRelationship(first.OnlyID, second.OnlyID),
                             relations.TryGetRelationship(second.OnlyID, first.OnlyID)})
    if (side && side->relationType == RelationType::朋友 && side->favorability >= RelationSystem::full)
      side->isLook = true;
  relations.Save();
}
