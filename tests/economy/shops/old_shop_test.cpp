/*
 * Drives the old shop window by taps and checks what is held, what was last told and which buttons
 * still react. The fixture opens the window from the main screen, and a tab is reached through the
 * same path helper as the goods inside it. The wheel's daily limits are checked across a set
 * midnight, its prize places and countdown text by plain calls without a game.
 */
#include "data/saves/save_json_data.h"
#include "economy/shops/old/windows/wheel_panel.h"
#include "engine/ui/button.h"
#include "market.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/main_canvas.h"

namespace {

struct OldShop : Market {
  OldShop() { Open(); }
  void Open() {
    MainCanvas::singleton()->ShopBtnOnClick();
    run(0.6);
  }
  void InShop(std::string_view path) { Tap(format("ShopCanvas/root/框/{0}", path)); }
  void Panel(std::string_view name) {
    InShop(format("页签/条/内容/{0}", name));
    Look(format("old_{0}", name));
  }
};

}  // namespace

TEST(OldShop, CountsOnlyWhatWasPaidFor) {
  OldShop game;
  Hold("点券", 50), Hold("补天石", 0), Hold("灵石", 0);
  game.Panel("高级");
  game.Tap("60点券");
  EXPECT_EQ(game.LastTold(), "点券不足");
  Hold("点券", 120);
  game.Tap("60点券");
  EXPECT_EQ(Held("补天石"), 120);
  game.Tap("60点券");
  // The first purchase gives 120 and the second 60, so the refused tap before them must not have
  // used up the doubling.
  EXPECT_EQ(Held("补天石"), 180);
  game.InShop("板/高级/列表/内容/一/货/买");
  game.Panel("资源");
  game.Tap("50补天石");
  EXPECT_EQ(Held("灵石"), 10000);
  EXPECT_TRUE(Says("130"));

  game.Restart();
  game.Open();
  game.Panel("高级");
  EXPECT_EQ(Held("高级招募令"), 1);
  EXPECT_FALSE(game.at<ShopCanvasAdvancedResourceItem>().button->interactable);
}

TEST(OldShop, GivesItsGiftsWithinTheirLimits) {
  OldShop game;
  // 98 leaves room for one more: the first take-out reaches 99 and the second is refused.
  Hold("点券", 0), Hold("灵石", 0), Hold("随机材料包裹", 98);
  game.Panel("基金");
  game.Tap(*game.at<ShopCanvasFundStoreItem>().button1), game.Tap(*game.at<ShopCanvasFundStoreItem>().button2);
  game.InShop("页签/右");
  game.Panel("观星");
  game.InShop("板/观星/列表/内容/行/看");
  game.Tap("灵石1000"), game.Tap("1分钟加速符3");
  EXPECT_FALSE(game.at<ShopCanvasWatchStarItem>().button->interactable);
  game.Panel("礼包");
  game.Tap("打开看看");
  game.Tap("取出"), game.Tap("取出");
  EXPECT_TRUE(Says("超出最大数量"));
  game.Look("old_bag");
  game.InShop("板/礼包/弹窗/框/关闭");
  game.Panel("卡片");
  game.Tap(*game.at<ShopCanvasCardZoneItem>().button);
  game.Panel("点券");
  game.Tap("领取");
  EXPECT_FALSE(game.at<ShopCanvasPointRechargeItem>().button->interactable);
  EXPECT_EQ(std::tuple(Held("灵石"), Held("随机材料包裹"), Held("点券")), std::tuple(1000, 99, 60));
  game.InShop("页签/左");
  game.InShop("关闭");
  EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());
}

TEST(OldShop, TheWheelTurnsAgainAfterMidnight) {
  OldShop game;
  SetClock(Date::of(2031, 1, 1, 22));
  // A saved count that is not a number must still leave the first single turn open.
  ShopData::JsonData().Value("ShopCanvasPointDrawingPanel1count") = "damaged";
  const auto won = [&](std::string_view button) {
    // Zeroed before the tap, so the return value is what this one button paid.
    Hold("点券", 0);
    game.InShop(format("板/转盘/{0}", button));
    return Held("点券");
  };
  EXPECT_GE(won("抽/按钮/一次"), 10);
  EXPECT_EQ(won("抽/按钮/一次"), 0);
  game.Look("old_wheel");
  const int ten = won("抽/按钮/十次");
  EXPECT_GE(ten, 100);
  game.Look("old_ten");
  EXPECT_EQ(won("十连/按钮/翻倍"), ten);
  EXPECT_EQ(won("十连/按钮/翻倍"), 0);
  won("十连/按钮/收下");
  EXPECT_EQ(won("抽/按钮/十次"), 0);
  SetClock(Date::of(2031, 1, 2));
  EXPECT_GE(won("抽/按钮/一次"), 10);

  // Without prizes the draw fails, and a failed draw must not count against the day's limit.
  ShopSO empty;
  game.at<ShopCanvasPointDrawingPanel>().shopSo = &empty;
  game.expectError("概率总和小于0");
  EXPECT_EQ(won("抽/按钮/十次"), 0);
  EXPECT_EQ(ShopData::GetToday("ShopCanvasPointDrawingPanel10"), 0);
}

TEST(OldShop, TheWheelsPlacesAndItsCountdown) {
  ShopSO so;
  // The second numbers are weights: 1, 1 and 2 of 4 split the 10000 places at 2500 and 5000.
  so.unitShopPointDrawing = {{1, 1}, {2, 1}, {3, 2}};
  for (auto [place, prize] : {std::pair{0, 0u}, {2499, 0}, {2500, 1}, {5000, 2}, {9999, 2}})
    EXPECT_EQ(so.PrizeAt(place), prize);
  for (auto [seconds, text] : {std::pair{7195, "1:59:55"}, {3595, "59:55"}, {30, "30秒"}})
    EXPECT_EQ(ShopCanvasPointDrawingPanel::CountdownText(seconds), text);
}
