/*
 * Keeps the table of relations between disciples and draws births and battle effects from it. Each
 * pair is written twice, once in the row of either partner, so a lookup needs one row and a
 * removal must clear both. The frame loop looks for couples at full favorability; a birth resets
 * the couple, records the child with its parents, and keeps it on the unnamed list until OnNamed,
 * so that an interrupted naming is announced again. At the start of a battle the same table
 * decides which offsets and death listeners the fighters receive.
 */
#include "disciples/relation_system.h"

#include "battle/battle.h"
#include "battle/character.h"
#include "core/other_tool.h"
#include "core/time/update_ex.h"
#include "data/saves/player_data.h"
#include "data/tables/data_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "world/player.h"

REFLECT(RelationSystem) {}

namespace {

constexpr const char* key = "RelationSystem";

Relation View(int64_t a, int64_t b, const RelationData& data) {
  return {a, b, data.favorability, data.relationType, data.parentsIds};
}

}  // namespace

void RelationSystem::onWake() {
  esData = PlayerData::ES3Load(key, RelationSystemData{});
  // Whoever is dismissed leaves the table too, so his former partners keep no entry for him.
  Player::mOnDismiss.add(this, &RelationSystem::RemoveCharacter);
}

void RelationSystem::Save() const { PlayerData::ES3SaveAsync(this, key, esData); }

// ---- the table ------------------------------------------------------------------------------------------------------

RelationSystemData::Row& RelationSystem::EnsureCharacterExists(int64_t id) {
  // Makes an empty row on first use, so even reading through this adds to the table. Use Find
  // where the table must stay as it is.
  return esData.relationships.Get(id, [] { return RelationSystemData::Row(); });
}

const RelationData* RelationSystem::Find(int64_t a, int64_t b) const {
  const auto* row = esData.relationships.Find(a);
  return row ? row->Find(b) : nullptr;
}

// Keeps the parents, and what the player has seen.
void RelationSystem::Write(int64_t a, int64_t b, float favorability, RelationType relationType) {
  // Both directions get the same values; writing only one would make the answer depend on whose
  // row is read.
  for (const auto& [from, to] : {std::pair(a, b), std::pair(b, a)}) {
    RelationData& entry = EnsureCharacterExists(from).Get(to, [] { return RelationData(); });
    entry.favorability = favorability;
    entry.relationType = relationType;
  }
}

void RelationSystem::AddRelationship(int64_t a, int64_t b, float favorability, RelationType relationType,
                                     bool saveNow) {
  // Set puts a fresh entry in place of the old one, so parents stored there are lost. Write is the
  // one that keeps them.
  EnsureCharacterExists(a).Set(b, {favorability, relationType});
  EnsureCharacterExists(b).Set(a, {favorability, relationType});
  if (saveNow) Save();
}

void RelationSystem::AddAffinity(int64_t a, int64_t b, float addFavorability, bool saveNow) {
  const RelationData* pair = Find(a, b);
  // Strangers become friends with the added amount as their first value, and the new pair is saved
  // at once, whatever saveNow says.
  if (!pair) return AddRelationship(a, b, addFavorability, RelationType::朋友, true);
  UpdateAffinity(a, b, pair->favorability + addFavorability, pair->relationType, saveNow);
}

void RelationSystem::UpdateAffinity(int64_t a, int64_t b, float newFavorability, RelationType relationType,
                                    bool saveNow) {
  const RelationData* pair = Find(a, b);
  if (!pair) return AddRelationship(a, b, newFavorability, relationType, true);
  // The type is a condition here, not a new value: if the pair has another type, its favorability
  // stays as it was. To change the type, call SetRelationType. If full were 100, then 98 plus 5
  // would stop at 100.
  if (pair->relationType == relationType) Write(a, b, std::min(newFavorability, full), relationType);
  if (saveNow) Save();
}

void RelationSystem::SetRelationType(int64_t a, int64_t b, float newFavorability, RelationType relationType) {
  // Neither the old type nor the upper limit is looked at, and a missing pair is created.
  Write(a, b, newFavorability, relationType);
  Save();
}

Relation RelationSystem::GetRelationship(int64_t a, int64_t b, float initialFavorability,
                                         RelationType initialRelationType, bool) {
  // The initial values matter only for a new pair, which is saved at once. Afterwards the entry is
  // certain to exist, so the result of Find can be dereferenced.
  if (!Find(a, b)) AddRelationship(a, b, initialFavorability, initialRelationType, true);
  return View(a, b, *Find(a, b));
}

void RelationSystem::AddFamilyRelationship(int64_t parent1, int64_t parent2, int64_t child, float favorability,
                                           bool saveNow) {
  // The same entry, naming both parents, goes under each parent and under the child, four in all.
  // RelationEffectBuff later reads the parents from it to recognise a whole family. The bond
  // between the parents themselves is not touched.
  const RelationData family{favorability, RelationType::亲子, {parent1, parent2}};
  for (int64_t parent : family.parentsIds) EnsureCharacterExists(parent).Set(child, family);
  for (int64_t parent : family.parentsIds) EnsureCharacterExists(child).Set(parent, family);
  if (saveNow) Save();
}

void RelationSystem::UpdateFamilyAffinity(int64_t parent1, int64_t parent2, int64_t child, float newFavorability,
                                          bool saveNow) {
  if (!Find(parent1, child)) return AddFamilyRelationship(parent1, parent2, child, newFavorability, true);
  // Each parent keeps the type already stored, and one without an entry for the child is passed
  // over.
  for (int64_t parent : {parent1, parent2})
    if (const RelationData* pair = Find(parent, child))
      Write(parent, child, std::min(newFavorability, full), pair->relationType);
  if (saveNow) Save();
}

RelationData& RelationSystem::GetFamilyRelationship(int64_t parent1, int64_t parent2, int64_t child,
                                                    float initialFavorability, bool) {
  if (!Find(parent1, child)) AddFamilyRelationship(parent1, parent2, child, initialFavorability, true);
  // A reference into the table itself, to the entry in one direction only. A change made through
  // it is neither mirrored nor saved by this method.
  return *TryGetRelationship(parent1, child);
}

void RelationSystem::RemoveCharacter(int64_t id) {
  // His row is taken out first and then serves as the list of partners whose rows hold an entry
  // for him, so the other rows need no search.
  if (RelationSystemData::Row row; esData.relationships.Remove(id, row))
    for (int64_t partner : row.KeyList())
      if (auto* theirs = esData.relationships.Find(partner)) theirs->Remove(id);
  std::erase(esData.unnamed, id);
  Save();
}

RelationData* RelationSystem::TryGetRelationship(int64_t a, int64_t b) {
  RelationData* there = EnsureCharacterExists(a).Find(b);
  RelationData* back = EnsureCharacterExists(b).Find(a);
  // The entry in the row of a comes first, the one in the row of b is the fallback; null when
  // neither exists.
  return there ? there : back;
}

std::vector<Relation> RelationSystem::GetRelations(int64_t id) {
  std::vector<Relation> relations;
  for (const auto& [partner, data] : EnsureCharacterExists(id)) relations.push_back(View(id, partner, data));
  return relations;
}

bool RelationSystem::HasRelationship(int64_t a, int64_t b, RelationType relationType) const {
  const RelationData* pair = Find(a, b);
  return pair && pair->relationType == relationType;
}

bool RelationSystem::HasRelationType(int64_t id, RelationType relationType) const {
  std::vector<int64_t> partners;
  return TryGetRelationCharacter(id, relationType, partners);
}

bool RelationSystem::TryGetRelationCharacter(int64_t id, RelationType relationType,
                                             std::vector<int64_t>& partners) const {
  // Emptied first, so the result holds nothing from the caller's earlier use and its emptiness can
  // serve as the answer.
  partners.clear();
  if (const auto* row = esData.relationships.Find(id))
    for (const auto& [partner, data] : *row)
      if (data.relationType == relationType) partners.push_back(partner);
  return !partners.empty();
}

float RelationSystem::GetRelationshipSpeed(const CharacterData& first, const CharacterData& second) {
  return (first.Charisma() + second.Charisma()) / 100;
}

// ---- births ---------------------------------------------------------------------------------------------------------

namespace {

// The roster counts as loaded from the last visit on; the gate and the others stand only when this one has loaded.
bool InSect() { return BodyManager::singleton() && Player::singleton() && Player::singleton()->isPlayerStartEnd(); }

bool CanHaveChild(const CharacterData* father, const CharacterData* mother) {
  if (!father || !mother) {
    logWarning("情侣双方角色不存在 {0} {1}", !father, !mother);
    return false;
  }
  // One partner with this talent is enough to rule out a child.
  if (!father->HasTalent("不育不孕") && !mother->HasTalent("不育不孕")) return true;
  logDebug("不孕不育夫妻：{0} , {1}", father->BodyName, mother->BodyName);
  return false;
}

void NameAfter(CharacterData& child, const CharacterData& parent, Random& random) {
  const auto& names = DataManager::HumanNameData;
  // The family name follows the parent's index, limited to the rows of the table; the given name
  // comes from a random row, in the form for the child's sex.
  child.firstNameIndex = std::clamp(parent.firstNameIndex, 0, names.Count() - 1);
  const HumanName& given = names.At(random.next(names.Count()));
  child.BodyName = names.At(child.firstNameIndex).ID + (child.IsMan() ? given.Man : given.Woman);
}

}  // namespace

void RelationSystem::onFrame() {
  if (!InSect()) return;
  // The exchange returns the old flag and sets it, so unnamed children are announced once, on the
  // first frame in the sect.
  if (!std::exchange(resumed_, true)) AnnounceUnnamed();
  if (chunkInterval.IfCountdownOverThenFlush()) ChunkDeliverBaby();
}

void RelationSystem::ChunkDeliverBaby() {
  // Asked again because the delayed call from Announce also comes here, and the sect may be gone
  // by then.
  if (!InSect()) return;
  for (const auto& [id, row] : esData.relationships) {
    for (const auto& [partner, pair] : row) {
      if (pair.relationType != RelationType::伴侣 || pair.favorability < full) continue;
      const Record father = BodyManagerES::singleton()->GetCharacterData(id, false);
      const Record mother = BodyManagerES::singleton()->GetCharacterData(partner, false);
      // Must return at once: Deliver adds rows and entries to the table that these loops are
      // walking through. So there is one birth per pass, and further couples wait for the next.
      if (CanHaveChild(father.get(), mother.get())) return Deliver(father, mother);
    }
  }
}

void RelationSystem::Deliver(const Record& father, const Record& mother) {
  Random random(sharedRandom().bits());
  const Record child = BodyManager::DeliverBaby(random, *father, *mother);
  NameAfter(*child, OtherTool::RandomSuccess(0.5f) ? *father : *mother, random);

  // Back to 0, so the couple must reach full favorability again. Otherwise the next pass would
  // find them ready and deliver another child.
  UpdateAffinity(father->OnlyID, mother->OnlyID, 0, RelationType::伴侣, true);
  // Without a unit the child is not placed at the gate, but is still recorded and announced.
  if (Body* body = BodyManager::GetPlayerHumanBody(child, true)) {
    body->object().setPosition(Player::singleton()->GatePosition());
    body->Save();
  }
  // Listed before the family is added, because that call saves: the child's parents and its place
  // on the unnamed list reach the save together.
  esData.unnamed.push_back(child->OnlyID);
  AddFamilyRelationship(father->OnlyID, mother->OnlyID, child->OnlyID, full, true);
  Announce(father, mother, child);
}

void RelationSystem::Announce(const Record& father, const Record& mother, const Record& child) {
  // The callback handed to the listeners looks for the next couple after a short delay, so that
  // several births follow one another instead of coming together.
  mOnBirth(father, mother, child, {this, [this] { UpdateEx::DelayRun(this, 1, [this] { ChunkDeliverBaby(); }); }});
}

void RelationSystem::AnnounceUnnamed() {
  const auto find = [](int64_t id) { return BodyManagerES::singleton()->GetCharacterData(id, true); };
  for (int64_t id : esData.unnamed) {
    std::vector<int64_t> parents;
    // The unnamed list holds only the child's id, so the parents are found again through the 亲子
    // entries in its row.
    TryGetRelationCharacter(id, RelationType::亲子, parents);
    if (parents.size() < 2) continue;  // one was sent away
    const Record father = find(parents[0]), mother = find(parents[1]), child = find(id);
    if (father && mother && child) Announce(father, mother, child);
  }
}

void RelationSystem::OnNamed(int64_t child) {
  if (std::erase(esData.unnamed, child) > 0) Save();
}

// ---- side by side in battle -----------------------------------------------------------------------------------------

namespace {

using enum PropertyType;

// Each gains a thousandth for every 1000 health of the other; among several, the healthiest one counts.
void Sworn(Body& first, Body& second, PropertyType type, std::string_view name) {
  for (const auto& [own, other] : {std::pair(&first, &second), std::pair(&second, &first)}) {
    // The earlier offset under this name is read back and the larger value kept. A partner with
    // 80,000 health gives 0.08; a later one with 50,000 would give 0.05 and changes nothing.
    const float former = own->characterData()->propertiesDict[type].GetPropertyTempOffset(name).y;
    own->character()->AddPropertyTempOffset(type, name, {.y = std::max(former, other->MaxHealth() / 1000 * 0.001f)});
  }
}

using Grief = void (*)(Character& survivor, const CharacterData& fallen);

void Widowed(Character& survivor, const CharacterData& fallen) {
  for (PropertyType type : {攻击, 神识, 最大生命, 防御}) {
    const float share = 0.3f * fallen.GetPropertyValue(type);
    survivor.AddPropertyTempOffset(type, "至死不渝", {.z = share});
    // Current health rises along with the maximum: if the fallen had 10,000, the survivor's offset
    // and his healing are both 3,000.
    if (type == 最大生命) survivor.RecoverHealth(share, true);
  }
}

void Bereaved(Character& survivor, const CharacterData&) {
  for (PropertyType type : {基础功法冷却, 终极功法冷却}) survivor.AddPropertyTempOffset(type, "双亲", {.y = -0.3f});
}

void Avenging(Character& survivor, const CharacterData&) {
  // Measured before the offsets, so that only the real increase is healed: from 10,000 to 13,000
  // it is 3,000.
  const float before = survivor.data->MaxHealth();
  for (PropertyType type : {攻击, 最大生命}) survivor.AddPropertyTempOffset(type, "一家三口", {.y = 0.3f});
  const float gain = survivor.data->MaxHealth() - before;  // none when a second one falls
  survivor.RecoverHealth(gain, gain > 0);
}

void WhenOneFalls(Body& first, Body& second, Grief grief) {
  // Registered both ways, since either may die first.
  for (const auto& [dying, surviving] : {std::pair(&first, &second), std::pair(&second, &first)})
    dying->uOnDeath.add(surviving, [surviving, grief](Body* fallen) {
      // Asked at the moment of death, not when the listener is added: once the battle is down, a
      // death brings no effect.
      if (!surviving->battle()->IsDown()) grief(*surviving->character(), *fallen->characterData());
    });
}

}  // namespace

void RelationSystem::RelationEffectBuff(const Bodies& bodies) {
  const auto isThere = [&](int64_t id) { return std::ranges::count(bodies, id, &Body::OnlyID); };
  for (size_t i = 0; i < bodies.size(); ++i) {
    // Starts after i, so each pair comes up once and nobody is paired with himself. Effects meant
    // for both must therefore be given to both within one call.
    for (size_t j = i + 1; j < bodies.size(); ++j) {
      Body &first = *bodies[i], &second = *bodies[j];
      // Two who never met are entered as friends at 0, so fighting side by side can add pairs to
      // the table.
      const Relation pair = GetRelationship(first.OnlyID(), second.OnlyID(), 0, RelationType::朋友, false);
      AddRelationEffectBuff(first, second, pair.relation);
      // The check for empty is needed because all_of is true for an empty list, and a pair without
      // recorded parents would pass for a whole family. Only entries between parent and child
      // carry parents, and both parents must be among these fighters.
      const bool wholeFamily = !pair.parentsIds.empty() && std::ranges::all_of(pair.parentsIds, isThere);
      if (wholeFamily) WhenOneFalls(first, second, Avenging);
    }
  }
}

// Sworn acts at once, while the effects through WhenOneFalls wait for a death. Friends get
// nothing, and a type without a case is only logged.
void RelationSystem::AddRelationEffectBuff(Body& first, Body& second, RelationType type) {
  switch (type) {
    case RelationType::朋友:
      return;
    case RelationType::兄弟:
      return Sworn(first, second, 攻击, "兄弟情");
    case RelationType::姐妹:
      return Sworn(first, second, 神识, "姐妹情");
    case RelationType::伴侣:
      return WhenOneFalls(first, second, Widowed);
    case RelationType::亲子:
      for (PropertyType kind : {攻击, 最大生命, 防御})
        first.character()->AddPropertyTempOffset(kind, "家人", {.z = 0.1f});
      return WhenOneFalls(first, second, Bereaved);
    default:
      logWarning("{0} 没有处理buff", type);
  }
}
