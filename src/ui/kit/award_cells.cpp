/*
 * Makes the reward cell of a skill book and adds up cells that share a name.
 */
#include "ui/kit/award_cells.h"

#include "battle/skill.h"

AwardItemsShowUnit BookCell(const Skill& skill) {
  const bool hasValue = skill.describe.find("{0}") != std::string::npos;
  // Only a text with {0} in it goes through Description, here with 1; others are shown as written.
  return {skill.icon, 1, skill.SkillName(), hasValue ? skill.Description(1) : skill.describe};
}

AwardUnits MergedByName(const AwardUnits& cells) {
  AwardUnits merged;
  for (const AwardItemsShowUnit& cell : cells) {
    const auto first = std::ranges::find(merged, cell.name, &AwardItemsShowUnit::name);
    if (first == merged.end())
      merged.push_back(cell);
    else
      first->count += cell.count;
  }
  return merged;
}
