// What the player gets of a fight that his phone ends in the middle: the tokens of a floor, the points of a realm's rooms, the
// envelopes of a year beast. It is on the disk while the fight lasts, and granted at the next start.
//
//   FightDebt::Owe({"秘境点数", 35});  // in place of what it was
//   FightDebt::Owe({});                // the fight itself has settled it
#pragma once

#include "core/game.h"
#include "data/items/item_list.h"

class FightDebt : public Component {
  CLASS(FightDebt, Component)
 public:
  static void Owe(const ItemAmount& item);

  void onStart() override;
};
