// From a record to a unit that lives for one fight, in any mode.
//
//   auto record = EnemyManager::CreateRandomCharacterData(*PrefabManager::enemies["野猪"], 境界::筑基期, 3, 灵根Type::土);
//   Fighters::Grow(*record);
//   Body* boar = map->AddFighter(record, Side::Enemy, place);      // battle_map.h
#pragma once

#include <functional>
#include <span>

#include "battle/fight/team.h"
#include "disciples/character_data.h"

class Body;
class Map;
class Skill;

namespace Fighters {

std::shared_ptr<CharacterData> Copy(const CharacterData& record);  // with the enchantments of its books

// Makes an enemy as strong as its realm and level say.
void Grow(CharacterData& record, std::span<const PropertyType> attributes = CharacterData::growing);
// So many times the base more of attack, defence, health and spirit.
void Increase(CharacterData& record, std::span<const float> ratios);

// Below `parent`, never saved, and not yet on the map's lists. Set the record's camp first: the sect's bonuses go by it.
Body* CreateBody(const std::shared_ptr<CharacterData>& record, Map* map, Object* parent);

// A tinted copy of the unit, as it moves now, swells out of it; with `swells` the unit grows along.
void Flare(Body& body, Color color, float seconds, bool swells);

void SortByReach(CharacterRecords& records);  // short arms first; equals keep their order

// One of the skill templates that pass, with one draw; none when none does.
const Skill* PickSkill(Random& random, const std::function<bool(const Skill&)>& filter);
const Skill* PickSkill(Random& random, int quality);  // of those that can be drawn and have an icon

}  // namespace Fighters
