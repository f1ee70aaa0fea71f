/*
 * Drives the static inventory through its public calls: counts and their listeners, the layout of
 * stacks in bag slots, boxes that turn into other items, and keeping it all across a restart. The
 * counts are the source, and FlushItemBag lays them out into slots of at most one stack each, so a
 * test that reads the slots flushes first. The shelf is declared before the driver because the
 * driver is given its folder.
 */
#include "../shelf.h"
#include "data/items/player_item_data.h"
#include "engine/testing/driver.h"

namespace {

class Inventory : public testing::Test {
 protected:
  Shelf shelf;
  Driver game{{.assets = shelf.folder}};
};

TEST_F(Inventory, CountsAndTellsExactly) {
  std::vector<std::pair<int, int>> told;
  auto token =
      PlayerItemData::AddListener("灵石", unowned, [&](int now, int amount) { told.push_back({now, amount}); });
  EXPECT_EQ(PlayerItemData::GetCount("灵石"), 0);
  EXPECT_EQ(PlayerItemData::AddCount("灵石", 12), 12);
  EXPECT_EQ(PlayerItemData::AddCount("灵木", 3), 3);
  EXPECT_EQ(PlayerItemData::SubCount("灵石", 5), 7);
  EXPECT_EQ(PlayerItemData::SubCount("灵石", 9), -2);  // callers test first
  // The listener hears the new count and the size of the change, which stays positive for a spend:
  // 7 with 5, then -2 with 9.
  EXPECT_EQ(told, (std::vector<std::pair<int, int>>{{12, 12}, {7, 5}, {-2, 9}}));
  PlayerItemData::RemoveListener("灵石", token);
  PlayerItemData::AddCount("灵石", 2'000'000'000);
  // -2 + 2,000,000,000 leaves 1,999,999,998, and the second addition stops at the largest int
  // instead of wrapping.
  EXPECT_EQ(PlayerItemData::AddCount("灵石", 2'000'000'000), 2'147'483'647);
  EXPECT_EQ(told.size(), 3u);
  game.expectError("天书 不存在");
  EXPECT_EQ(PlayerItemData::SubCount("天书", 1), -1);
}

TEST_F(Inventory, SurvivesTheEndOfTheGameInEveryCase) {
  PlayerItemData::AddCount("灵石", 5);  // nobody saved
  PlayerItemData::AddCount("灵木", 7, true);
  PlayerItemData::AddBagSlotMaxNum(10);
  game.restart();
  EXPECT_EQ(PlayerItemData::GetCount("灵石"), 5);
  EXPECT_EQ(PlayerItemData::GetCount("灵木"), 7);
  EXPECT_EQ(PlayerItemData::MaxBagSlot(), 60);
}

TEST_F(Inventory, AskingChangesNoCount) {
  PlayerItemData::AddCount("灵木", 130);
  PlayerItemData::FlushItemBag();
  BDictionary<std::string, int> more;
  more.Set("灵木", 120);
  // The question lays out 130 + 120 = 250 as 100, 100, 50, yet the stored count stays 130, as the
  // 131 below shows.
  EXPECT_FALSE(PlayerItemData::FlushItemBagAndBackIsFull(more));
  std::vector<int> slots;
  for (const ItemBagSlot& slot : PlayerItemData::itemBagSlots()) slots.push_back(slot.count);
  EXPECT_EQ(slots, (std::vector{100, 100, 50}));
  more.Set("灵木", 1'000'000);
  EXPECT_TRUE(PlayerItemData::FlushItemBagAndBackIsFull(more));

  EXPECT_FALSE(PlayerItemData::HasFood());
  EXPECT_EQ(PlayerItemData::GetData().Keys(), std::vector<std::string>{"灵木"});
  int now = 0;
  EXPECT_TRUE(PlayerItemData::TryAddCount("灵木", 1, now));
  EXPECT_EQ(now, 131);
}

TEST_F(Inventory, FillsTheBagSlotBySlot) {
  PlayerItemData::AddCount("灵木", 250);
  PlayerItemData::AddCount("灵石", 5000);  // never in the bag
  PlayerItemData::AddCount("包裹", 10);    // in the bag, without a slot of its own
  PlayerItemData::FlushItemBag();
  std::vector<int> counts;
  for (const ItemBagSlot& slot : PlayerItemData::itemBagSlots()) counts.push_back(slot.count);
  EXPECT_EQ(counts, (std::vector{100, 100, 50, 9, 1}));
  // 250 灵木 need three slots. The two stacks of 包裹 are listed as 9 and 1 but do not count as used.
  EXPECT_EQ(PlayerItemData::slotUseNum(), 3);

  // 250 + 4,700 is 4,950, which is 49 full slots and one of 50. That uses up the 50 slots, so one
  // more is refused although the last stack has room.
  EXPECT_TRUE(PlayerItemData::TryAddCount("灵木", 4'700));  // 49 slots and one more, whatever it takes
  EXPECT_TRUE(PlayerItemData::BagSlotIsFull());
  EXPECT_FALSE(PlayerItemData::TryAddCount("灵木", 1));
  EXPECT_EQ(PlayerItemData::GetCount("灵木"), 4'950);
  EXPECT_TRUE(PlayerItemData::TryAddCount("灵石", 1));
  EXPECT_TRUE(game.logged("仓库已满"));
}

TEST_F(Inventory, SlotsGrowWithTheSectHallAndAreNeverEmpty) {
  const ItemSO *raw = PlayerItemData::GetItemSO("灵木"), *cooked = PlayerItemData::GetItemSO("米饭");
  {
    MultiFloat hall;
    hall.GetNewHandler()->SetValue(20.7f);
    ResourceItemSO::storageBonus = {nullptr, &hall};
    // The bonus of 20.7 is cut to 20 and reaches 米饭, not 灵木.
    EXPECT_EQ(cooked->GetStackCount(), 120);
    EXPECT_EQ(raw->GetStackCount(), 100);
  }
  EXPECT_EQ(cooked->GetStackCount(), 100);  // the hall is gone
  game.expectError("空箱堆叠数量");
  EXPECT_EQ(PlayerItemData::GetItemSO("空箱")->GetStackCount(), 100);
}

TEST_F(Inventory, OpensBoxes) {
  PlayerItemData::AddCount("自选箱", 5);
  auto* choice = dynamic_cast<const OptionalItemSO*>(PlayerItemData::GetItemSO("自选箱"));
  // 米饭 is not on the box's list, so no box is opened; three boxes of two 灵木 then give 6 and leave
  // 2 of the 5.
  EXPECT_EQ(choice->Use(PlayerItemData::GetItemSO("米饭"), 3), 0);
  EXPECT_EQ(choice->Use(PlayerItemData::GetItemSO("灵木"), 3), 6);
  EXPECT_EQ(PlayerItemData::GetCount("自选箱"), 2);
  EXPECT_EQ(PlayerItemData::GetCount("灵木"), 6);

  PlayerItemData::AddCount("包裹", 5);
  auto* parcel = dynamic_cast<const RandomItemSO*>(PlayerItemData::GetItemSO("包裹"));
  // Use takes four parcels but hands the draws back without adding them: 灵木 is still 6 below.
  const auto drawn = parcel->Use(4);
  ASSERT_EQ(drawn.size(), 4u);
  for (const ItemWithCount& each : drawn) EXPECT_EQ(each.count, each.item->Name == "灵木" ? 3 : 1);
  EXPECT_EQ(PlayerItemData::GetCount("包裹"), 1);
  EXPECT_EQ(PlayerItemData::GetCount("灵木"), 6);

  const auto saved = ItemWithCountEx::ToES3Datas(drawn);
  EXPECT_EQ(saved[0].ToString(), format("{0}:{1}", drawn[0].item->Name, drawn[0].count));
  EXPECT_EQ(ItemWithCountEx::ToDatas(saved)[0].item, drawn[0].item);
  EXPECT_EQ(ItemWithCountEx::ToData({"天书", 2}).item, nullptr);
}

TEST_F(Inventory, KnowsWhetherThereIsFood) {
  EXPECT_FALSE(PlayerItemData::HasFood());
  PlayerItemData::AddCount("米饭", 1);
  EXPECT_TRUE(PlayerItemData::HasFood());
}

}  // namespace
