// A building as part of a pack, a pass or a letter: it goes into the sect's storage, paid for.
#pragma once

#include "ui/kit/award_unit.h"

struct BuildingGift {
  static bool CanGrant();  // the storage is there only in "Main"
  static AwardItemsShowUnit Cell(const std::string& buildName);
  static AwardItemsShowUnit Grant(const std::string& buildName);
};
