// A small sect whose disciples have only the traits that a test gives them.
#pragma once

#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"

class FamilyTest : public testing::Test {
 protected:
  Body* Unit(int index) const { return game_.Disciple(index); }
  CharacterData& Record(int index) const { return *Unit(index)->characterData(); }
  int64_t Id(int index) const { return Unit(index)->OnlyID(); }
  static RelationSystem& Relations() { return *RelationSystem::singleton(); }

  GrownSect game_{{.disciples = 4, .traits = false, .halls = false}};
};
