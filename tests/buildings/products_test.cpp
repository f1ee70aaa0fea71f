/*
 * Fills the sect's store with kitchens that are not built and checks which products the player
 * counts as able to make: none from an unbought one, otherwise those up to its level.
 */
#include "buildings/build_es_manager.h"
#include "buildings/factory.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"

namespace {

TEST(Products, AreThoseOfBoughtWorkshopsUpToTheirLevel) {
  GrownSect game({});
  const auto& levels = static_cast<const Factory*>(PrefabManager::buildings["伙房"])->levelConfig;
  auto dishes = [&] {
    const auto products = PlayerItemData::获得玩家能够通过建筑生产的所有加工材料();
    auto listed = [&](size_t level) {
      return std::ranges::count(products, levels.at(level).factoryOutputList.outputSos.back()->Output.at(0).item);
    };
    return std::vector{listed(0), listed(1)};
  };
  auto store = [](bool purchased, int level) {
    BuildESManager::singleton()->AddUnbuiltBuilding("伙房", purchased, level, false, false);
  };
  store(false, 2);
  EXPECT_EQ(dishes(), (std::vector{0L, 0L}));
  store(true, 1);
  EXPECT_EQ(dishes(), (std::vector{1L, 0L}));
  // Two bought kitchens now offer the first dish, yet it is listed once.
  store(true, 99);
  EXPECT_EQ(dishes(), (std::vector{1L, 1L}));
}

}  // namespace
