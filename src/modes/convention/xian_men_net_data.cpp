/*
 * Turns disciples into compact snapshots for a leaderboard entry and snapshots back into records.
 * Take and Write copy the shared fields in the two directions, and ReadMember runs foreign text
 * through both so that the record's own cleanup decides what stays. On the way out, Snapshots
 * collects a team and GetDict turns the entry into properties. On the way in, FromEntry goes
 * through FromDict, and the line-up it yields can be given to Rebuild, or to ReadyToFight for the
 * further steps before a battle.
 */
#include "modes/convention/xian_men_net_data.h"

#include "battle/character.h"
#include "battle/skill.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/character_data_order_by.h"
#include "disciples/looks/foreign_looks.h"
#include "engine/files/json.h"
#include "services/score_reader.h"
#include "world/units/body_kinds.h"

using namespace XianMenNetDataEx;

namespace {

// The position here is the index into 灵力丧失: 0 health, 1 attack, 2 defence, 3 spirit. Reading and
// rebuilding both loop over this list, so another order would put the amounts of entries already
// sent on the wrong properties.
constexpr PropertyType earned[] = {PropertyType::最大生命, PropertyType::攻击, PropertyType::防御, PropertyType::神识};

// GetDict and FromDict both build their keys here, so they cannot drift apart; member 0 travels as
// characterNetDatas_0.
std::string MemberKey(size_t index) { return format("characterNetDatas_{0}", index); }

// Only beasts and special disciples are looked up by BodyName; everyone else shares one prefab. A
// caller has to check for null.
const Body* TemplateOf(const CharacterNetData& snapshot) {
  if (snapshot.skinData.IsAnimal()) return PrefabManager::enemies[snapshot.BodyName];
  if (snapshot.skinData.IsSpecialHuman()) return PrefabManager::specialHumans[snapshot.BodyName];
  return BodyManager::manPrefab();
}

// Both ways, all but what 灵力丧失 has earned.
void Write(const CharacterNetData& snapshot, CharacterData& record) {
  record.skinData = snapshot.skinData;
  record.stage.stageNum = snapshot.stageNum;
  record.stage.level = snapshot.level;
  record.BodyName = snapshot.BodyName;
  record.灵根 = snapshot.灵根;
  record.角色的品质 = snapshot.角色的品质;
  record.AwakeningLevel = snapshot.AwakeningLevel;
  record.SetBaseAttack(static_cast<float>(snapshot.攻击));
  record.SetBaseDefense(static_cast<float>(snapshot.防御));
  record.SetBaseSpirit(static_cast<float>(snapshot.神识));
  record.SetBaseMaxHealth(static_cast<float>(snapshot.生命));
  record.talents = snapshot.talents;
  record.personalities = snapshot.personalities;
  // A record cloned from a template may bring skills of its own, which would stay in the slots
  // that the snapshot leaves out. Each book set below is a new SkillData, so the two sides share
  // none.
  record.skillNames.Clear();
  for (const auto& [slot, book] : snapshot.skillNames) record.skillNames.Set(slot, std::make_shared<SkillData>(book));
}

void Take(const CharacterData& record, CharacterNetData& snapshot) {
  snapshot.BodyName = record.BodyName;
  snapshot.灵根 = record.灵根;
  snapshot.角色的品质 = record.角色的品质;
  snapshot.skinData = record.skinData;
  snapshot.AwakeningLevel = record.AwakeningLevel;
  // The record keeps its bases as floats and the snapshot as whole numbers, so a fraction does not
  // survive the trip.
  snapshot.攻击 = toInt(record.BaseAttack());
  snapshot.防御 = toInt(record.BaseDefense());
  snapshot.神识 = toInt(record.BaseSpirit());
  snapshot.生命 = toInt(record.BaseMaxHealth());
  snapshot.talents = record.talents;
  snapshot.personalities = record.personalities;
  snapshot.stageNum = record.stage.stageNum;
  snapshot.level = record.stage.level;
  // Books are stored by value here, so an empty slot has nothing to copy and is left out, as is a
  // book without a name.
  snapshot.skillNames.Clear();
  for (const auto& [slot, book] : record.skillNames)
    if (book && !book->skillName.empty()) snapshot.skillNames.Set(slot, *book);
}

// ---- what others send -----------------------------------------------------------------------------------------------

// Far beyond what play reaches, and still small enough for every sum of a fight.
constexpr int largestBase = 10'000, mostEarned = 100'000;
// Beyond the range of a 32-bit int, hence int64_t here and in the clamp of FromDict.
constexpr int64_t largestPower = 9'999'999'999;
// GetDict writes three properties and one for each member, so five members make eight.
constexpr size_t mostProperties = 16;
constexpr JsonLimits memberLimits{
    .bytes = 8192, .depth = 8, .listLength = 16, .textLength = 128, .memory = 1 << 16, .foreign = true};

// Keeps the first of each name and the order: a, b, a, c, b becomes a, b, c. Only elements behind
// the current one are erased, so the iterator stays valid.
void DropRepeats(std::vector<std::string>& names) {
  for (auto name = names.begin(); name != names.end(); ++name)
    names.erase(std::remove(name + 1, names.end(), *name), names.end());
}

// Gives nothing when the text cannot be read or the looks cannot be mended. Numbers out of range
// do not reject a member, they are pulled to the nearest bound.
std::optional<CharacterNetData> ReadMember(std::string_view text) {
  auto member = fromJson<CharacterNetData>(text, memberLimits);
  if (!member) return std::nullopt;
  member->BodyName = ScoreReader::Name(member->BodyName);
  if (!ForeignLooks::Mend(member->skinData, member->BodyName)) return std::nullopt;

  // For example -5 becomes 0 and 25,000 becomes 10,000. Health is clamped apart because its least
  // value is 1.
  for (int* base : {&member->攻击, &member->防御, &member->神识}) *base = std::clamp(*base, 0, largestBase);
  member->生命 = std::clamp(member->生命, 1, largestBase);
  for (int& extra : member->灵力丧失) extra = std::clamp(extra, 0, mostEarned);
  DropRepeats(member->talents);
  DropRepeats(member->personalities);

  // Sanitize works on records, not on snapshots, so the member goes into a scratch record, is
  // cleaned there and is read back.
  CharacterData record;
  Write(*member, record);
  record.Sanitize();
  // What only beasts can do has no book, and needs their bodies.
  for (auto [slot, book] : record.skillNames)
    if (!book->GetMyIcon()) book = nullptr;
  // Take does not touch 灵力丧失, so the amounts clamped above stay as they are.
  Take(record, *member);
  return member;
}

}  // namespace

CharacterNetData XianMenNetDataEx::GetCharacterNetData(const CharacterData& record) {
  constexpr std::string_view offset = "[灵力丧失]永久增加";
  CharacterNetData snapshot;
  Take(record, snapshot);
  // Set here and not in Take, which also serves foreign members: those keep the default of -1.
  snapshot.onlyID = record.OnlyID;
  // A property that is missing, or has no such offset, leaves its amount at 0.
  for (size_t i = 0; i < std::size(earned); ++i) {
    const Property* attribute = record.propertiesDict.Find(earned[i]);
    if (attribute && attribute->HasPropertyPerpOffset(offset))
      snapshot.灵力丧失[i] = toInt(attribute->GetPropertyPrepOffset(offset).z);
  }
  if (const auto& extra = snapshot.灵力丧失; extra != std::array<int, 4>{})
    logDebug("灵力丧失：{0} , {1} , {2} , {3}", extra[0], extra[1], extra[2], extra[3]);
  return snapshot;
}

LineUp XianMenNetDataEx::Snapshots(const Team& team) {
  LineUp lineUp;
  for (const auto& member : team.Members()) lineUp.push_back(GetCharacterNetData(*member));
  return lineUp;
}

// The earned amounts are added after Write, which does not carry them.
std::shared_ptr<CharacterData> XianMenNetDataEx::GetCharacterData(const CharacterNetData& snapshot) {
  const Body* body = TemplateOf(snapshot);
  if (!body) return nullptr;
  // The template is shared by everyone built from it, so the changes below must go to a clone.
  auto record = body->get<Character>()->data->DeepClone();
  Write(snapshot, *record);
  // These go in under a key of their own, apart from the one that GetCharacterNetData reads.
  for (size_t i = 0; i < std::size(earned); ++i)
    record->propertiesDict[earned[i]].AddPropertyPrepOffset("[灵力丧失]永久增加(网络)",
                                                            {.z = static_cast<float>(snapshot.灵力丧失[i])});
  return record;
}

// A snapshot without a template is dropped, so the result can be shorter than the line-up and
// positions need not match.
CharacterRecords XianMenNetDataEx::Rebuild(const LineUp& lineUp) {
  CharacterRecords records;
  for (const CharacterNetData& snapshot : lineUp)
    if (auto record = GetCharacterData(snapshot)) records.push_back(std::move(record));
  return records;
}

// CombatPower rates records straight from Rebuild, without the steps below.
CharacterRecords XianMenNetDataEx::ReadyToFight(const LineUp& lineUp) {
  CharacterRecords records = Rebuild(lineUp);
  for (const auto& record : records) {
    BodyManager::SetCommonValues(*record);
    record->ReloadTalentAndPersonalityOffset();
    record->RefreshAwakening();
    record->Init();
    record->stage.Calculation();
    record->Calculation();
  }
  return records;
}

int64_t XianMenNetDataEx::CombatPower(const LineUp& lineUp) {
  int64_t power = 0;
  for (const auto& record : Rebuild(lineUp)) power += CharacterDataOrderBy::角色战斗力(*record);
  return power;
}

// Tier and score are not written: they belong to the leaderboard entry, from which FromEntry fills
// them in.
ScoreProperties XianMenNetPlayerData::GetDict() const {
  ScoreProperties properties{{"玩家名字", 玩家名字}, {"战斗力", 战斗力}, {"宗门形象", 宗门形象.ToJson()}};
  for (size_t i = 0; i < characterNetDatas.size(); ++i)
    properties.emplace_back(MemberKey(i), toJson(characterNetDatas[i]));
  return properties;
}

// Name, power and master are required; a line-up without members is accepted.
std::optional<XianMenNetPlayerData> XianMenNetPlayerData::FromDict(const ScoreProperties& properties) {
  if (properties.size() > mostProperties) return std::nullopt;
  const std::string* name = ScoreReader::Property(properties, "玩家名字");
  const std::string* power = ScoreReader::Property(properties, "战斗力");
  const std::string* looks = ScoreReader::Property(properties, "宗门形象");
  const auto master = looks ? ForeignLooks::Read(*looks) : std::nullopt;
  if (!name || !power || !master) return std::nullopt;

  XianMenNetPlayerData entry;
  entry.玩家名字 = ScoreReader::Name(*name);
  // Text that is no number counts as 0, and so does a negative one. Writing the number back as
  // text leaves nothing else of what was sent.
  entry.战斗力 = toText(std::clamp<int64_t>(parseInt(*power).value_or(0), 0, largestPower));
  entry.宗门形象 = *master;
  // The index runs over the number of properties, so a gap is tolerated: with keys 0 and 2 beside
  // the three fixed ones the size is 5, key 1 is skipped and the members close up.
  for (size_t i = 0; i < properties.size() && entry.characterNetDatas.size() < Team::maxMembers; ++i) {
    const std::string* text = ScoreReader::Property(properties, MemberKey(i));
    if (!text) continue;
    auto member = ReadMember(*text);
    // One unreadable member rejects the whole entry, where a missing one is merely skipped.
    if (!member) return std::nullopt;
    entry.characterNetDatas.push_back(std::move(*member));
  }
  return entry;
}

std::optional<XianMenNetPlayerData> XianMenNetPlayerData::FromEntry(const ScoreEntry& entry) {
  auto read = FromDict(entry.properties);
  if (!read) return std::nullopt;
  read->tier = ScoreReader::Name(entry.tierName);
  read->score = toText(ScoreReader::Score(entry));
  return read;
}
