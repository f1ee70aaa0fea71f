// A fighter: what a unit is when it comes to blows.
#pragma once

#include <memory>
#include <vector>

#include "core/kro_behaviour.h"
#include "data/item_so.h"

class CharacterData;

struct DropItem {
  float rate = 0;  // its weight among the others
  const ItemSO* item = nullptr;
  int count = 0;
  RECORD(DropItem, rate, item, count)
};

// When a beast comes to raid the sect.
struct IntrudeData {
  int playerkingdomLevel = 1;
  float probabilityWeight = 10;
  RECORD(IntrudeData, playerkingdomLevel, probabilityWeight)
};

class Character : public KroBehaviour {
  CLASS(Character, KroBehaviour)
 public:
  std::shared_ptr<CharacterData> data;  // on a template what its kind is born with, on a unit its own
  std::vector<DropItem> deathDrop;      // loot
  float expAward = 0;
  IntrudeData intrudeData;

  void onFieldsRead() override;
};
