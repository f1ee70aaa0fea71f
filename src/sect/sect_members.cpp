/*
 * Gathers those whom sect bonuses reach and puts named offsets on their attributes. All and Find
 * go by the loaded roster, Characters by the units that stand now. Give and Take change one
 * attribute inside KeepWounds, and the name ties a later Take to its Give.
 */
#include "sect/sect_members.h"

#include "battle/character.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/wounds.h"
#include "sect/kingdom_manager.h"
#include "world/units/body.h"

static Ref<BodyManagerES> LoadedRoster() {
  const auto roster = BodyManagerES::singleton();
  return roster && roster->saveComponent() ? roster : nullptr;
}

std::vector<std::shared_ptr<CharacterData>> SectMembers::All() {
  const auto roster = LoadedRoster();
  auto members = roster ? roster->AllCharacterData(true) : std::vector<std::shared_ptr<CharacterData>>{};
  const auto sect = KingdomManager::singleton();
  // The master is kept outside the roster, so he is added here; Find asks the roster alone.
  if (sect && sect->kingdomMgrData.monsterData) members.push_back(sect->kingdomMgrData.monsterData);
  return members;
}

std::vector<Ref<Character>> SectMembers::Characters() {
  std::vector<Ref<Character>> characters;
  if (const auto manager = BodyManager::singleton())
    for (auto [id, body] : manager->activeBody[Character::PlayerCamp])
      if (body) characters.push_back(body->character());
  return characters;
}

std::shared_ptr<CharacterData> SectMembers::Find(int64_t onlyID) {
  const auto roster = LoadedRoster();
  // Vacant seats carry -1, so that id is turned away before the roster is asked.
  return roster && onlyID != -1 ? roster->GetCharacterData(onlyID, false) : nullptr;
}

void SectMembers::Give(CharacterData& member, PropertyType type, std::string_view name, const MyVector5& offset) {
  KeepWounds(member, [&] { member.propertiesDict[type].AddPropertyTempOffset(name, offset); });
}

void SectMembers::Take(CharacterData& member, PropertyType type, std::string_view name) {
  KeepWounds(member, [&] { member.propertiesDict[type].RemovePropertyTempOffset(name); });
}
