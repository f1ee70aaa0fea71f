/*
 * Checks, against a small made-up shelf of items, that a cost with repeated and negative lines is
 * added up before it is compared or paid, and that a grant runs its mark before the items arrive.
 */
#include "data/items/cost.h"

#include "../shelf.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "devtools/testing/shortcuts.h"
#include "engine/testing/driver.h"

namespace {

class CostsAndRewards : public testing::Test {
 protected:
  Shelf shelf;
  Driver game{{.assets = shelf.folder}};
};

TEST_F(CostsAndRewards, ACostIsPaidWholeOrNotAtAll) {
  Rewards::Grant({{"灵石", 100}, {"灵木", 5}});
  const Cost cost{{"灵木", 3}, {"灵石", 40}, {"灵木", 3}, {"米饭", -2}};
  EXPECT_EQ(cost.Lacking(), "灵木");  // each 3 alone would do
  EXPECT_FALSE(cost.TryPay());
  EXPECT_EQ(Held("灵石"), 100);

  Rewards::Grant({"灵木", 20});
  // 100 / 40 gives 2 and 25 / 6 gives 4; the scarcer item decides.
  EXPECT_EQ(cost.TimesAffordable(99), 2);
  EXPECT_EQ(cost.Times(3).Lacking(), "灵石");
  // In 32 bits 40 times 2^30 wraps to 0 and 6 times 2^30 to a negative number, so both would look
  // affordable.
  EXPECT_FALSE(cost.Times(1 << 30).CanPay());  // no overflow makes it free
  EXPECT_TRUE(cost.Times(2).TryPay());
  EXPECT_EQ(std::vector({Held("灵石"), Held("灵木"), Held("米饭")}), std::vector({20, 13, 0}));
  cost.Refund();
  EXPECT_EQ(std::vector({Held("灵石"), Held("灵木"), Held("米饭")}), std::vector({60, 19, 0}));
}

TEST_F(CostsAndRewards, AGrantIsMarkedBeforeItsItemsCome) {
  std::vector<ItemWithCount> mail{{PlayerItemData::GetItemSO("灵木"), 4}, {nullptr, 1}};
  int heldAtMark = -1;
  // The callback empties the very vector Grant was given, so Grant may not read it afterwards; the
  // null item is passed over.
  Rewards::Grant(mail, [&] { heldAtMark = Held("灵木"), mail.clear(); });
  game.frame();
  game.frame();
  game.crashAndRestart();
  EXPECT_EQ(heldAtMark, 0);
  EXPECT_EQ(Held("灵木"), 4);
}

TEST_F(CostsAndRewards, AMisspeltRewardIsAnErrorLine) {
  game.expectError("没有这种物品：灵术");
  Rewards::Grant({"灵术", 1});
}

}  // namespace
