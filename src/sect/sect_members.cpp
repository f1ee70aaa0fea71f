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

std::vector<Ref<Character>> SectMembers::Characters() {
  std::vector<Ref<Character>> characters;
  if (const auto manager = BodyManager::singleton())
    for (auto [id, body] : manager->activeBody[Character::PlayerCamp])
      if (body) characters.push_back(body->character());
  return characters;
}

std::shared_ptr<CharacterData> SectMembers::Find(int64_t onlyID) {
  const auto roster = LoadedRoster();
  return roster && onlyID != -1 ? roster->GetCharacterData(onlyID, false) : nullptr;
}

void SectMembers::Give(Character& character, PropertyType type, std::string_view name, const MyVector5& offset) {
  KeepWounds(*character.data, [&] { character.AddPropertyTempOffset(type, name, offset); });
}

void SectMembers::Take(Character& character, PropertyType type, std::string_view name) {
  KeepWounds(*character.data, [&] { character.RemovePropertyTempOffset(type, name); });
}

void SectMembers::RemoveOffset(PropertyType type, std::string_view name) {
  const auto remove = [&](const std::shared_ptr<CharacterData>& record) {
    if (!record || !record->propertiesDict.Find(type)) return;
    KeepWounds(*record, [&] { record->propertiesDict[type].RemovePropertyTempOffset(name); });
  };
  for (const auto& character : Characters()) Take(*character, type, name);
  if (const auto roster = LoadedRoster()) std::ranges::for_each(roster->AllCharacterData(true), remove);
  if (const auto sect = KingdomManager::singleton()) remove(sect->kingdomMgrData.monsterData);
}
