// Cells for the reward popup, beyond those of plain items (award_unit.h).
#pragma once

#include "ui/kit/award_unit.h"

class Skill;

AwardItemsShowUnit BookCell(const Skill& skill);   // a new book of it
AwardUnits MergedByName(const AwardUnits& cells);  // each once with its sum, where it first stood
