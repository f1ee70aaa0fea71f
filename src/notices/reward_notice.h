// A rule has granted items and wants them shown. The reward popup listens.
#pragma once

#include "core/game.h"
#include "data/items/item_list.h"

inline Event<void(const std::string& title, const ItemList& items)> OnRewardGranted;
