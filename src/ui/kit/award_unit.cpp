/*
 * Turns item lists into cells for the reward popup and animates a filled list. Of only describes
 * the items, while ToAwardUnits also grants them, so it must be called once per reward.
 */
#include "ui/kit/award_unit.h"

#include "battle/skill.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "engine/tween/tween.h"

AwardUnits AwardItemsShowUnit::Of(const ItemList& items) {
  AwardUnits cells;
  for (const auto& [name, count] : items) {
    const ItemSO* item = PlayerItemData::GetItemSO(name);
    // A name without item data still gets a cell, with no icon and an empty description.
    cells.push_back({item ? item->icon : nullptr, count, name, item ? item->Description : ""});
  }
  return cells;
}

AwardUnits ItemWithCountEx::ToAwardUnits(const ItemList& items) {
  Rewards::Grant(items);
  return AwardItemsShowUnit::Of(items);
}

AwardItemsShowUnit BookCell(const Skill& skill) {
  const bool hasValue = skill.describe.find("{0}") != std::string::npos;
  return {skill.icon, 1, skill.SkillName(), hasValue ? skill.Description(1) : skill.describe};
}

void DealOut(const Object& list, float delay) {
  constexpr float between = 0.05f, longest = 1;
  for (Object* cell : list.children()) {
    // Inactive cells take no slot in the sequence.
    if (!cell->active()) continue;
    killTweens(cell);
    cell->setLocalScale({});
    tween(cell).scaleTo(1, 0.25f).ease(Ease::OutBack).delay(delay).unscaled();
    // From a delay of 0.15 the cells start at 0.15, 0.2, 0.25 s and so on; from about the 18th
    // they start together at 1 s, so a long list does not keep the player waiting.
    delay = std::min(delay + between, longest);
  }
}
