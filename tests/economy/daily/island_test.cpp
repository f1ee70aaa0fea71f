/*
 * Plays the island harbour through its window and its system object, from unlocking by level to
 * tribute, reward and shop. Apart from the two unlocking tests, each starts at ten on a Wednesday
 * with the island active. Where the voyage matters, tribute goes aboard by taps or by a direct
 * call, the clock jumps past eleven or midnight, and the holdings are compared with what the page
 * shows. Island data, clock and holdings are shared state, so tribute has to be aboard before the
 * clock moves.
 */
#include "buildings/halls/sect_guardian_stone.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "economy/island/windows/island_popups.h"
#include "economy/island/windows/peng_lai_canvas.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/slider.h"
#include "everyday.h"
#include "sect/kingdom_manager.h"
#include "ui/buildings/halls/ge_long_canvas.h"
#include "ui/framework/canvas_manager.h"

namespace {

PengLaiSystem& Island() { return *PengLaiSystem::singleton(); }

struct Harbour : Everyday {
  explicit Harbour(const SectPlan& plan) : Everyday(plan) {
    // The clock goes first, so the island is activated at Wednesday 10:00, thirteen hours before
    // the ship's departure.
    SetClock(Wednesday());
    Island().Active();
    Wait(2.6);
  }
  // Calls the button's handler directly, then waits twice: for the page to exist and for its frame
  // to accept input. Without the second wait an early tap could go nowhere.
  PengLaiCanvas& Visit() {
    hud().蓬莱岛按钮OnClick();
    PengLaiCanvas& page = Await<PengLaiCanvas>();
    EXPECT_TRUE(until([&] { return page.frame->interactable; }));
    return page;
  }
};

TEST(Island, OpensWithTheStonesSeventeenthLevel) {
  Everyday game;
  game.tap(game.Aim(Island()));
  EXPECT_EQ(game.LastTold(), "宗门守护石17级时解锁");
  game.Look("island_locked");
  // Level 16 is the last that must leave the island shut and 17 the first that opens it, so both
  // sides of the limit are checked.
  SectGuardianStone::mOnSectLevel(16);
  EXPECT_FALSE(Island().data.active);
  SectGuardianStone::mOnSectLevel(17);
  game.Wait(5);
  EXPECT_EQ(game.LastTold(), "蓬莱仙岛现已开放");
  EXPECT_TRUE(CameraManager::singleton()->CanDragCamera);
  game.Look("island_open");

  // The unlocking has to survive a crash, so the button must be there after the restart without
  // the level event being sent again.
  game.KillAndStartAt(Wednesday());
  EXPECT_TRUE(game.hud().蓬莱岛按钮->active());
  game.tap(game.Aim(Island()));
  game.Await<PengLaiCanvas>();
  game.Wait(5);
  game.Tap("PengLaiCanvas/root/页/关闭");
  EXPECT_TRUE(MapInteraction::Is(InterationType::None));
  EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());
}

TEST(Island, IsOpenToASectOfItsLevelAlsoWithoutARecord) {
  // The sect already has the unlocking level but no event ever announced it. Start-up itself has
  // to notice this and activate the island.
  Everyday game({.level = KingdomManager::蓬莱岛解锁等级});
  ASSERT_FALSE(Island().data.active);
  game.Restart();
  game.Wait(0.2);
  EXPECT_TRUE(Island().data.active);
  EXPECT_TRUE(game.hud().蓬莱岛按钮->active());
}

TEST(Island, TributeLeavesAtElevenAndPaysOnceAfterMidnight) {
  Harbour game({.level = 3, .buildings = {"灵树", "伙房"}, .items = {{"九龙飞升丹", 8}, {"灵木", 70}, {"玄铁", 9}}});
  PengLaiCanvas& page = game.Visit();
  game.Look("ship");
  const auto cells = page.unitPrefab->object().parent()->allBelow<SimpleKroBehaviour>();
  // The position is taken before the question opens, because the second tap has to land on the
  // very same point.
  const Vec2 finger = game.place(cells.at(0)->object());
  game.Tap(finger, 0.2);
  game.Tap(finger);  // beside the question, which is still growing
  ASSERT_EQ(page.贡品名字->text, "九龙飞升丹");
  game.Tap(page.贡品名字);  // on its paper, which stays
  // Five steps up and one down from a starting count of 1 make 5, so 8 - 5 = 3 pills stay behind.
  for (const char* step : {"加", "加", "加", "加", "加", "减"}) game.Tap(std::string("选择/框/数量/") + step, 0.1);
  game.Look("ship_choice");
  game.Tap("装船");
  EXPECT_EQ(page.currentPriceText->text, format("{0}/50000", 5 * PlayerItemData::GetItemSO("九龙飞升丹")->ShipPrice));
  EXPECT_EQ(Held("九龙飞升丹"), 3);
  // One more pill arrives while the page is open, and the cell has to follow from 3 to 4 by
  // itself.
  Give("九龙飞升丹", 1);
  EXPECT_EQ(Widget(cells.at(0)).At<Text>("count/text").text, "4");

  game.Tap(cells.at(0)->object());  // and the ship leaves under his finger
  SetClock(Wednesday(23).plusSeconds(1));
  game.Wait(6);
  EXPECT_FALSE(page.选择弹出->active());
  // A few seconds after 23:00:01 there are 59 minutes and some seconds left until midnight, so the
  // tens digit of the minutes is 5.
  EXPECT_EQ(page.分钟十位Text->text, "5");
  game.Tap(game.place(cells.at(0)->object()));  // the sign lies over it
  EXPECT_EQ(game.LastTold(), "等待蓬莱仙舟返回");
  game.Look("ship_away");

  SetClock(Wednesday(0).plusDays(1));
  game.Wait(1.2);
  // The reward is in the holdings as soon as midnight has passed, while the page keeps its old 0
  // until the reward window has been taken.
  EXPECT_EQ(Held("仙缘"), 2);
  EXPECT_EQ(page.仙缘->text, "0");
  EXPECT_EQ(game.TakeReward(), "交易奖励");
  game.Wait(1);
  EXPECT_EQ(page.仙缘->text, "2");

  game.KillAndStartAt(Wednesday().plusDays(1));
  game.Visit();
  // Still 2 after a crash and another visit: the same voyage must not be paid again.
  EXPECT_EQ(Held("仙缘"), 2);
}

TEST(Island, WhatTheShipBroughtShowsAlsoAfterADoubleTap) {
  Harbour game({.items = {{"九龙飞升丹", 5}}});
  Island().UseItem("九龙飞升丹", 5, true);
  SetClock(Wednesday().plusDays(1));
  // The second call comes before the first has had a frame to open its page, and must not swallow
  // the reward window.
  for (int tap = 0; tap < 2; ++tap) game.hud().蓬莱岛按钮OnClick();
  EXPECT_EQ(game.TakeReward(), "交易奖励");
}

TEST(Island, WhatTheShipBroughtShowsAlsoWhenItLeavesAtOnce) {
  Harbour game({.items = {{"九龙飞升丹", 5}}});
  Island().UseItem("九龙飞升丹", 5, true);
  // Thursday 23:01 lies after Wednesday's ship came back and also after the next departure, so
  // arrival and departure are handled in one visit.
  SetClock(Wednesday(23).plusDays(1).plusSeconds(60));
  PengLaiCanvas& page = game.Visit();
  EXPECT_EQ(game.TakeReward(), "交易奖励");
  game.Wait(1.2);
  EXPECT_EQ(page.仙缘->text, "2");
}

TEST(Island, TributeThatIsTooLittleToSailWithComesBackOnce) {
  Harbour game({.items = {{"九龙飞升丹", 1}}});
  Island().UseItem("九龙飞升丹", 1, true);
  game.KillAndStartAt(Wednesday().plusDays(1));
  // The pill is back after the first visit, and the second must not hand out another.
  for (int visit = 0; visit < 2; ++visit) {
    game.Visit().Back();
    EXPECT_EQ(Held("九龙飞升丹"), 1);
  }
  EXPECT_EQ(game.LastTold(), "物品不足，昨日未出发，贡品已退回");
}

TEST(Island, TakesNoMoreThanItNeedsAndPaysByTiers) {
  Harbour game({.items = {{"灵木", 100}, {"米饭", 100}}});
  const ItemSO &wood = *PlayerItemData::GetItemSO("灵木"), &rice = *PlayerItemData::GetItemSO("米饭");
  EXPECT_EQ(Island().MostToOffer(wood), 50);
  Island().UseItem("米饭", 30, true);
  EXPECT_EQ(Island().AllowanceLeft(rice), 0);

  Island().data.doubleUpItem = {"灵木"};
  // The space left is 4p + 1 for a unit price p, and a doubled unit fills 2p. Two units leave 1
  // open, so a third is needed: the most to offer is 3, the ship stays after two and sails with
  // the third.
  Island().data.currentPrice = 50000 - 4 * wood.ShipPrice - 1;
  EXPECT_EQ(Island().MostToOffer(wood), 3);
  EXPECT_EQ(Island().UseItem("灵木", 2, true), 船状态::在港口);
  EXPECT_EQ(Island().UseItem("灵木", 1, true), 船状态::出行中);

  // The pairs stand on both sides of a step: 1999 pays nothing and 2000 pays 2, 49999 pays 100 and
  // 50000 pays 110.
  const std::pair<int, int> tiers[] = {{0, 0}, {1999, 0}, {2000, 2}, {4999, 2}, {5000, 5}, {49999, 100}, {50000, 110}};
  for (const auto& [tribute, paid] : tiers) EXPECT_EQ(Island().CalculateRewards(tribute).first, paid) << tribute;
}

TEST(Island, TakesWhatIsLeftWhenSomebodyEatsOfTheTribute) {
  Harbour game({.items = {{"鱼汤", 12}}});
  PengLaiCanvas& page = game.Visit();
  // Doubled goods fill the ship with fewer units, so the list is emptied to keep the amount
  // independent of it.
  Island().data.doubleUpItem.clear();
  game.Tap(page.unitPrefab);
  page.上贡滑块->set(12);
  // The slider still says 12 when only 11 are left. Loading has to take the 11 and not fail or go
  // below zero.
  Hold("鱼汤", 11);
  game.Tap("装船");
  EXPECT_EQ(Held("鱼汤"), 0);
}

TEST(Island, ManyMaterialsTakeSeveralPages) {
  Harbour game({});
  for (const ItemSO* item : PlayerItemData::itemSOCache(ItemType::生产材料))
    PlayerItemData::AddCount(item->Name, 12345);
  PengLaiCanvas& page = game.Visit();
  EXPECT_EQ(page.unitPrefab->object().parent()->allBelow<SimpleKroBehaviour>().size(), 16u);
  // The step back from the first page must not change where the step forward ends, which is page
  // 2.
  page.LastPage(), page.NextPage();
  game.Wait(0.2);
  game.Look("ship_page2");
  EXPECT_TRUE(std::string(page.pageText->text).starts_with("2/"));
}

TEST(Island, TheShopSellsItsStockAndOneDraw) {
  Harbour game({.items = {{"仙缘", 1000}}});
  // The stored stock bears the current day but holds a single name. The shop still has to come up
  // with its nine entries.
  PlayerData::ES3Save("PengLaiDuiHuanSaveData", PengLaiDuiHuanSaveData{{{"没有了", 1}}, Wednesday().toUnix()},
                      "PengLaiSystemData.es3");
  PengLaiCanvas& page = game.Visit();
  game.Tap("回礼单");
  game.Await<PengLaiJiangLiCanvas>();
  game.Look("tiers");
  game.Tap("贡品价目");
  game.Look("values");
  game.tap(Vec2{10, 10});
  game.Wait(0.5);

  game.Tap("仙缘阁");
  auto& shop = game.Await<PengLaiDuiHuanCanvas>();
  const auto& stock = shop.pengLaiDuiHuanSaveData.PengLaiDuiHuanItems;
  ASSERT_EQ(stock.size(), 9u);
  // A copy, because the purchase changes the entry that the reference to the stock sees.
  const PengLaiDuiHuanItem before = stock[1];
  game.Tap(*shop.duiHuanItem[1]);
  auto& till = game.Await<BuyItemCanvas>();
  till.slider->set(till.slider->max);
  game.Tap(till.buyBtn->object());
  EXPECT_EQ(Held(before.itemName), before.stock);
  EXPECT_EQ(stock[1].stock, 0);

  game.Tap("头等/圆背景");
  game.Tap(till.buyBtn->object(), 0);
  EXPECT_EQ(Roster().size(), 1u) << "he is paid for";
  game.Await<GeLongCanvas>().Close();
  game.Wait(0.5);
  EXPECT_EQ(Held("仙缘帖"), 0);
  game.Look("shop");
  game.Tap("头等/圆背景");
  EXPECT_EQ(game.LastTold(), "已售罄");
  shop.Close();
  EXPECT_EQ(page.仙缘->text, toText(Held("仙缘")));

  // Counted from Wednesday 10:00, 23 hours is Thursday 09:00 and 25 hours is Thursday 11:00. The
  // draw is still sold out at the first although midnight has passed, and back at the second.
  for (const auto& [hours, draws] : {std::pair{23, 0}, {25, 1}}) {
    SetClock(Wednesday().plusSeconds(hours * 3600));
    shop.Show();
    EXPECT_EQ(stock[0].stock, draws);
  }
}

}  // namespace
