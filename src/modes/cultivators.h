// People by chance, as tower, convention and realm field them. The same source gives the same people.
#pragma once

#include "disciples/character_data.h"

class Skill;

namespace Cultivators {

void Teach(CharacterData& record, int slot, const Skill& skill);  // a new book, in place of what was there
void TeachAnyBook(CharacterData& record, Random& random);         // as his second; the better ones are rarer

}  // namespace Cultivators
