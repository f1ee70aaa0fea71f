// A grown sect with short ways to goods and exchanges.
#pragma once

#include "data/items/player_item_data.h"
#include "devtools/testing/played_sect.h"
#include "devtools/testing/shortcuts.h"
#include "economy/shops/dui_huan_system.h"

inline ItemWithCount Of(std::string_view item, int count) { return {PlayerItemData::GetItemSO(item), count}; }
// The lookup is dereferenced unchecked, so the type must have an exchange; the result refers to
// the found object itself, so a change through it reaches other readers.
inline const DuiHuanSOData& Exchange(DuiHuanType type) { return *DuiHuanSystem::singleton()->GetDuiHuanSo(type); }

struct Market : PlayedSect {
  explicit Market(const SectPlan& plan = {}) : PlayedSect(plan) { run(0.6); }
};
