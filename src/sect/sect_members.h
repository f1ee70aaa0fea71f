// Those whom the bonuses of posts and research reach.
#pragma once

#include <memory>
#include <vector>

#include "disciples/property.h"

class Character;
class CharacterData;

namespace SectMembers {

// The disciples, at home, at rest, away or before the gate, and the master.
std::vector<std::shared_ptr<CharacterData>> All();
// The disciples who have a unit now.
std::vector<Ref<Character>> Characters();
// None for one who left or waits outside, and before the roster is loaded.
std::shared_ptr<CharacterData> Find(int64_t onlyID);
// A bonus until it is given anew or taken. It heals and hurts nobody, though it may change how much he can take.
void Give(CharacterData& member, PropertyType type, std::string_view name, const MyVector5& offset);
void Take(CharacterData& member, PropertyType type, std::string_view name);

}  // namespace SectMembers
