#include "battle/character.h"

#include "disciples/character_data.h"

REFLECT(Character) { AUTHORED(data, deathDrop, expAward, intrudeData); }

// Every template keeps a record of its own, whatever it started from, and nothing that lives writes into one.
void Character::onFieldsRead() {
  data = data && object().dormant() ? std::make_shared<CharacterData>(*data) : std::make_shared<CharacterData>();
}
