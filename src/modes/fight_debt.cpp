/*
 * Keeps one owed item under a single key of the save and grants it when the component starts.
 */
#include "modes/fight_debt.h"

#include "data/items/item_so.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"

REFLECT(FightDebt) {}

static constexpr std::string_view key = "FightDebt";

void FightDebt::Owe(const ItemAmount& item) { PlayerData::ES3Save(key, ItemWithCountES3Data{item.name, item.count}); }

void FightDebt::onStart() {
  const auto owed = PlayerData::ES3Load(key, ItemWithCountES3Data{});
  // Cleared in the callback of Grant, not before, so the debt stays on the disk until then.
  if (owed.count > 0) Rewards::Grant({owed.itemName, owed.count}, [] { Owe({}); });
}
