/*
 * Follows item counts from the local inventory to the online one. Changes pile up in two caches,
 * gains as deposits and spends by slug, are set off against each other and sent by Save, with 60
 * seconds between requests. The helpers pass that wait with game.away, see tasks through with
 * game.until and read the server's own count back.
 */
#include "../shelf.h"
#include "data/items/player_item_data.h"
#include "data/items/player_item_data_network.h"
#include "engine/testing/driver.h"
#include "services/sdk_manager.h"

namespace {

using Items = PlayerItemData;
using Deposits = std::vector<PendingDeposit>;

class Mirror : public testing::Test {
 protected:
  // The members below are built before this body runs, so the game is already up when the mirror
  // is switched on.
  Mirror() { SwitchOn(); }

  void SwitchOn() {
    SDKManager::singleton()->IsLoginUOS = true;
    mirror().isActive = true;
  }
  static PlayerItemDataNetwork& mirror() { return Items::networkData(); }
  void AskToSave() {
    game.away(61);
    Items::Save();
  }
  template <class T>
  T Finish(Task<T> task) {
    EXPECT_TRUE(game.until([&] { return task.done(); }));
    return task.result();
  }
  int Online(std::string_view slug) {
    game.run(3);
    for (const OnlineItem& item : Finish(UOSGameSDKManager::Instance().ListInventory()))
      if (item.resourceSlug == slug) return static_cast<int>(item.quantity);
    return 0;
  }

  Shelf shelf;
  Driver game{{.assets = shelf.folder}};
};

TEST_F(Mirror, HearsNothingUnlessSwitchedOn) {
  game.restart();
  SDKManager::singleton()->IsLoginUOS = true;
  Items::AddCount("灵木", 5);
  Items::SubCount("灵木", 2, true);
  EXPECT_TRUE(mirror().addCountCache.empty() && mirror().consumeFromSlug.empty());
}

TEST_F(Mirror, SetsGainsOffAgainstSpends) {
  for (auto [name, gained, spent] : {std::tuple{"灵木", 10, 4}, {"米饭", 5, 5}, {"灵石", 3, 8}}) {
    Items::AddCount(name, 1);
    Items::AddCount(name, gained - 1);
    Items::SubCount(name, spent);
  }
  mirror().MergeAddAndConsumeCaches();
  // 10 - 4 leaves a deposit of 6, 5 - 5 leaves no entry at all, and 3 - 8 leaves 5 to consume.
  EXPECT_EQ(mirror().addCountCache, (Deposits{{"wood", 6}}));
  EXPECT_EQ(mirror().consumeFromSlug, (std::map<std::string, int>{{"stone", 5}}));
}

TEST_F(Mirror, KeepsWhatChangesWhileItSendsAndRepeatsARefusedRequest) {
  Items::AddCount("灵木", 10);
  AskToSave();
  Items::AddCount("灵木", 5, true);
  EXPECT_TRUE(game.logged("当前冷却时间为 60 秒"));
  EXPECT_EQ(Online("wood"), 10);
  EXPECT_EQ(Items::GetCount("灵木"), 15);
  Items::SubCount("灵木", 8);
  // The waiting 5 less 8 is -3, which takes the server from 10 to 7. The test calls no Save here.
  game.away(61);
  EXPECT_EQ(Online("wood"), 7);
  EXPECT_EQ(Items::GetCount("灵木"), 7);
}

TEST_F(Mirror, TriesAgainAfterAFailureWithoutSendingAnythingTwice) {
  Items::AddCount("灵木", 10);
  Items::AddCount("米饭", -1);  // the server has none
  for (int attempt = 0; attempt < 2; ++attempt) {
    game.away(61);
    game.expectError("Save operation failed: the server holds no rice");
    EXPECT_THROW(Finish(mirror().Save(nullptr)), std::runtime_error);
  }
  // Two failed saves and still 10, not 20: the repeat must not send the deposit again.
  EXPECT_EQ(Online("wood"), 10);
}

TEST_F(Mirror, TheServerIsRightAtTheStart) {
  Items::AddCount("灵木", 12);
  AskToSave();
  ASSERT_EQ(Online("wood"), 12);
  game.restart();
  // The mirror is off after the restart, so these 3 make the local count 15 while the server keeps
  // 12.
  Items::AddCount("灵木", 3, true);
  SwitchOn();
  Items::AddListener("灵木", [](int, int) { ADD_FAILURE(); });
  Finish(Items::Init());
  EXPECT_EQ(Items::GetCount("灵木"), 12);
  EXPECT_TRUE(game.logged("灵木 物品数量不一致，本地:15 服务器:12"));
}

}  // namespace
