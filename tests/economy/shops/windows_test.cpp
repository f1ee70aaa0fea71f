/*
 * Plays the goods shop, the funds page, the exchanges and the item popups through taps, then
 * compares what is held, what is written and which windows are open. A test usually sets its
 * holdings, opens a page, taps a card found by its text and takes the reward before going on.
 * Where a limit or a countdown matters, the clock is moved while the game runs, and the page has
 * to catch up. Window singletons are asked for their widgets after the window has been opened, and
 * holdings are set before the tap that spends them.
 */
#include "core/time/network_time.h"
#include "data/saves/player_daily_system.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skin_system.h"
#include "disciples/skill_system.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "economy/items/windows/use_item_canvases.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/windows/ji_jin_default_canvas.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "economy/shops/windows/shop_dui_huan_canvas.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "market.h"
#include "notices/red_dots.h"
#include "services/sdk_manager.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"

using enum CanvasType;

namespace {

// The last one: a random line further up may offer the same.
ShopUnit& Card(std::string_view name) {
  Ref<ShopUnit> found;
  for (ShopUnit* card : allInScene<ShopUnit>())
    if (card->NameText->text == name) found = card;
  // Stays empty when no card bears the name, so the right tab must be open before this is called.
  return *found;
}

void OpenShop(Market& game, std::string_view tab) {
  game.Tap("商城");
  // The main screen's button leads to the 点券 page first; the shop is one tap further along the
  // bottom bar.
  game.Tap("DianQuanDefaultCanvas/root/底部/框/页/商城");
  game.Tap(format("ShopDefaultCanvas/root/框/页签/{0}", tab));
}

void OpenExchange(Market& game, DuiHuanType type, Callback<void()> closeBack = {}) {
  ShopDuiHuanCanvas::Present(PopUpPanel, &Exchange(type), closeBack);
  // Lets the window finish opening before the caller taps a card in it.
  game.run(0.6);
}

}  // namespace

TEST(GoodsShop, ADoubleTapOnACardBuysNothingUnread) {
  Market game({.screen = {1080, 2340}});  // here the dialog's button comes up over that card
  Hold("补天石", 900);
  OpenShop(game, "资源");
  // The place is kept as a point because the later taps must land there whatever has come up over
  // the card.
  const Vec2 card = game.place(Card("3000金丝绸").button->object());
  // With the slow hand the second tap falls on the dialog that the first one opened. Nothing may
  // be bought by it, although the buy button lies under the finger.
  game.hand = Hand::slow;
  for (int i = 0; i < 2; ++i) game.Tap(card);
  EXPECT_EQ(Held("补天石"), 900);
  game.Tap("BuyItemCanvas/root/框/关闭");
  game.hand = Hand::quick;
  // The same with two taps 0.15 apart, where the second may come while the dialog is still
  // opening.
  for (int i = 0; i < 2; ++i) game.Tap(card, 0.15);
  game.run(0.7);
  // After a pause a tap on the same point does buy, which proves that the button was there all
  // along and that the earlier taps were held back.
  game.Tap(card);
  EXPECT_EQ(Held("补天石"), 0) << "the button itself lies there";
}

TEST(GoodsShop, SellsAlsoWhileAThumbRestsOnTheScreen) {
  Market game;
  Hold("补天石", 900);
  OpenShop(game, "资源");
  // This finger is not lifted in the test. The taps that follow use finger 1, and both the card
  // and the dialog must accept it.
  game.press({1075, 5});
  const auto tapWithAnother = [&](Widget button) {
    const Vec2 place = game.place(*button);
    // The frame between press and release lets the press be handled before the finger goes up
    // again.
    game.press(place, 1), game.frame();
    game.release(1), game.Wait(1);
  };
  tapWithAnother(Card("3000金丝绸").button);
  tapWithAnother(game.Await<BuyItemCanvas>().buyBtn);
  EXPECT_EQ(Held("补天石"), 0);
}

TEST(GoodsShop, DoublesTheFirstBagAndGivesOneFreeADay) {
  Market game;
  Hold("补天石", 120), Hold("灵石", 0);
  OpenShop(game, "资源");
  game.Look("resources");
  // The first bag is doubled to 20000 and the second gives 10000, which makes 30000 in sum. The
  // sentence is read after one step up and one down, so the amount is back at one piece and the
  // announced number must match what is granted.
  for (const auto& [sentence, stones] :
       {std::pair{"花费50 补天石 购买20000个灵石", 20000}, {"花费50 补天石 购买10000个灵石", 30000}}) {
    game.Tap(*Card("1万灵石").button);
    game.Tap("BuyItemCanvas/root/框/数量条/加");
    game.Look("buy");
    game.Tap("BuyItemCanvas/root/框/数量条/减");
    EXPECT_TRUE(Says(sentence));
    game.Tap("BuyItemCanvas/root/框/购买");
    EXPECT_EQ(game.TakeReward(), "获得奖励");
    EXPECT_EQ(Held("灵石"), stones);
  }
  game.Tap(*Card("1万灵石").button);
  game.Tap("BuyItemCanvas/root/框/购买");
  // 120 less two bags at 50 leaves 20, too little for a third, so the last tap changes nothing.
  EXPECT_EQ(Held("补天石"), 20);
  game.Tap("BuyItemCanvas/root/框/关闭");

  EXPECT_TRUE(RedDots::GetRedDotStatus(RedDotType::资源商店));
  game.Tap(*Card("2000灵石").button);
  game.TakeReward();
  game.Tap(*Card("2000灵石").button);
  EXPECT_EQ(game.LastTold(), "无法购买,每天刷新一次,每次可购买 1 个");
  // 30000 from the bags and 2000 from the free card; the second tap on it was refused and added
  // nothing.
  EXPECT_EQ(Held("灵石"), 32000);
  EXPECT_FALSE(RedDots::GetRedDotStatus(RedDotType::资源商店));
  for (const auto& shelf : ShopSystem::singleton()->shoppingSo->高级商店)
    for (const 商品& goods : shelf.list) EXPECT_FALSE(goods.IsFree()) << goods.商品名 << ": its tab has no red dot";
  game.Look("resources_after");
  EXPECT_TRUE(Card("2000灵石").售罄Obj->object().active());
  SetClock(NetworkTime::ToDay().plusDays(1));
  // The page stays open over midnight. Within little more than a second it must lift the sold-out
  // mark by itself, without being opened again.
  game.run(1.1);
  EXPECT_FALSE(Card("2000灵石").售罄Obj->object().active());
  game.Tap(*Card("2000灵石").button);
  EXPECT_EQ(Held("灵石"), 34000);
}

TEST(GoodsShop, SellsACardOnlyToWhoCanPay) {
  Market game;
  // One short of the card's price of 980.
  Hold("点券", 979);
  OpenShop(game, "热门");
  game.Tap(*Card("宗门月卡").button);
  game.Look("card");
  game.Tap("ShopBuyPopCanvas/root/框/购买");
  EXPECT_EQ(game.LastTold(), "点券不足");
  // Enough for two cards. The tap is followed at once by a second click on the same button, and
  // 980 must remain: the window may take payment once, even before it has gone.
  Hold("点券", 1960);
  game.tap("ShopBuyPopCanvas/root/框/购买");
  EventSystem::click(ShopBuyPopCanvas::singleton()->buyBtn->object());
  game.run(0.5);
  game.TakeReward();
  EXPECT_EQ(std::pair(Held("点券"), Held("宗门月卡")), std::pair(980, 1));
  EXPECT_TRUE(Says("剩余31天"));
  EXPECT_EQ(PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3).dailyAwardMaxCount, 5);

  Hold("点券", 3280);
  game.Tap(*Card("宗门永久卡").button);
  // Shown before buying, so that the picture has the permanent card's own text.
  game.Look("card_for_good");
  game.Tap("ShopBuyPopCanvas/root/框/购买");
  game.TakeReward();
  EXPECT_TRUE(Says("永久"));
  game.Look("hot");
}

TEST(GoodsShop, ShowsWhatIsInAPackAndLeadsToItsBuilding) {
  Market game;
  Hold("点券", 680);
  OpenShop(game, "高级");
  game.Look("advanced");
  game.Tap("ShopDefaultCanvas/root/框/页签/礼包");
  game.Look("packs");
  game.Tap(*Card("半架旧书").button);
  // Opens the description of one thing in the pack, over the pack's window.
  game.Tap("ShopBuyPopCanvas/root/框/礼包/列表/内容/行/3");
  EXPECT_TRUE(Says("两册旧书"));
  game.Look("pack");
  // The description may take the first tap beside it and the pack's window the second. The loop
  // stops once that window is closed, because a further tap would hit the page below.
  for (int i = 0; i < 2 && ShopBuyPopCanvas::singleton()->isOpen; ++i) game.tap(Vec2{20, 20}), game.run(0.5);
  game.Tap(*Card("灵泉搬家契").button);
  game.Tap("ShopBuyPopCanvas/root/框/购买");
  game.run(1);
  game.Look("reward");
  game.TakeReward();
  EXPECT_EQ(Held("点券"), 0);
  // A building among the rewards leads on to the edit screen, so the shop has to be gone by then,
  // and closing it must not log a missing window.
  EXPECT_FALSE(game.find("ShopDefaultCanvas"));
  EXPECT_TRUE(game.find("BuildEditCanvas"));
  EXPECT_FALSE(game.logged("UI管理不存在"));
  game.Look("storage");
}

TEST(GoodsShop, ABoughtDiscipleComesBeforeTheRestAndOutlivesAQuitBeforeTheBell) {
  Market game;
  // Counted afresh at each call, because the manager's data is replaced when the game is killed
  // and started again.
  const auto disciples = [] { return BodyManagerES::singleton()->AllCharacterData(true).size(); };
  const auto buy = [&] {
    Hold("点券", 980);
    OpenShop(game, "礼包");
    // The card lies at the end of the list and has to be scrolled into view; the frame afterwards
    // lets the list move before the card's place is taken.
    ShopDefaultCanvas::singleton()->scrollRect->setNormalized({0, 0});
    game.frame();
    game.Tap(*Card("天骄登门礼").button);
    game.Tap("ShopBuyPopCanvas/root/框/购买");
  };
  const size_t before = disciples();
  buy();
  game.Look("bought_disciple");
  // The kill comes before the visitor has been received. The disciple must be there after the
  // restart, with the ticket used and the price paid, neither lost nor granted twice.
  game.KillOnceSaved();
  game.run(0.6);
  EXPECT_EQ(std::tuple(disciples(), Held("天骄弟子招募令"), Held("点券")), std::tuple(before + 1, 0, 0));

  // Far enough ahead for the pack to be on sale again.
  SetClock(NetworkTime::ToDay().plusDays(31));
  buy();
  // No reward may show while the visitor waits. The order is the visiting card, the disciple's
  // details, and after closing them the rest of the pack.
  EXPECT_TRUE(game.TakeRewards().empty());
  game.Tap("来客/拜帖");
  ASSERT_TRUE(game.until([&] { return game.find("BodyDetailsCanvas"); }));
  game.run(0.6, 0.05);
  game.Tap(*BodyDetailsCanvas::singleton()->backBtn);
  // Read while the reward window is up: the ticket has already become a disciple and must not be
  // listed among the rest.
  EXPECT_FALSE(Says("天骄弟子招募令"));
  EXPECT_EQ(game.TakeReward(), "获得奖励");
  EXPECT_EQ(disciples(), before + 2);
}

TEST(GoodsShop, ThePassIsSoldByItsOwnWindow) {
  Market game;
  // The purchase below leads to a video, so the services have to be started before the shop is
  // opened.
  SDKManager::singleton()->Init();
  game.run(1, 0.05);
  Hold("点券", 980);
  OpenShop(game, "热门");
  // The pass has its own line with a nested card, and a tap on it opens a different window from
  // the other cards.
  game.Tap(*ShopDefaultCanvas::singleton()->tongXingZhengLineUnitPrefab->getBelow<ShopUnit>());
  game.run(0.5, 0.05);
  game.Look("pass");
  game.Tap("TongXingZhengBuyCanvas/root/框/购买");
  game.WatchVideo();
  EXPECT_EQ(game.TakeReward(), "通行证奖励");
  EXPECT_EQ(Held("点券"), 0);
  // Opened anew to show that the button is drawn from the saved purchase, not merely switched off
  // by the tap.
  ShopDefaultCanvas::Present(FullPanel);
  game.run(0.5, 0.05);
  EXPECT_FALSE(ShopDefaultCanvas::singleton()->通行证购买Btn->interactable);
  game.Look("pass_bought");
}

TEST(GoodsShop, ACardForAVideoComesOnlyWhenItWasWatched) {
  Market game;
  SDKManager::singleton()->Init();
  // A copy turned into a card for a video at no price, so the authored card stays as it is. The
  // window gets its address, so it has to outlive the window's use of it.
  特权卡 card = ShopSystem::singleton()->shoppingSo->特权卡商店[1].list[0];
  card.是否广告获得 = true;
  card.价格.count = 0;
  ShopBuyPopCanvas::Present(PopUpPanel, &card, Callback<void()>{});
  game.run(0.6);
  game.Look("video_card");
  // A video left at once gives nothing and the window can be used again; one watched for 6 seconds
  // gives the card.
  for (const auto [seconds, cards] : {std::pair{0, 0}, {6, 1}}) {
    game.Tap("ShopBuyPopCanvas/root/框/购买");
    game.WatchVideo(seconds);
    EXPECT_EQ(Held("宗门周卡"), cards);
  }
}

TEST(GoodsShop, ScrollsToARowAndItsBarLeavesAllPagesAtOnce) {
  Market game;
  GoToTipComponent::GoToShopPanel(TipType::商城默认, 3, "五色仓库");
  game.run(1.5);
  // The row asked for lies well down the page, so an offset near zero would mean that the tab
  // opened without scrolling to it.
  EXPECT_GT(ShopDefaultCanvas::singleton()->scrollRect->offset().y, 500);
  game.Tap("ShopDefaultCanvas/root/底部/框/页/基金");
  game.Tap("JiJinDefaultCanvas/root/底部/框/页/点券");
  game.Tap("DianQuanDefaultCanvas/root/底部/框/页/商城");
  EXPECT_TRUE(Says("宗门月卡"));
  // Three pages were visited on the way, yet one press of the back button has to end at the main
  // screen instead of stepping back through them.
  game.Tap("ShopDefaultCanvas/root/底部/框/返回");
  EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());
  EXPECT_FALSE(game.find("ShopDefaultCanvas") || game.find("JiJinDefaultCanvas"));
  EXPECT_TRUE(game.find("MainCanvas"));
}

TEST(FundsPage, PaysTheFreeLineAndAfterThePurchaseThePaidOne) {
  Market game({.level = 2});
  Hold("点券", 0), Hold("灵石", 0), Hold("补天石", 0);
  OpenShop(game, "热门");
  game.Tap("ShopDefaultCanvas/root/底部/框/页/基金");
  // Looked up again at each use, because the page may have rebuilt its cells after a claim or a
  // purchase.
  const auto cell = [](int index) -> JiJinUnit& { return *allInScene<JiJinUnit>().at(static_cast<size_t>(index)); };
  game.Tap(cell(0));
  EXPECT_EQ(game.TakeReward(), "基金奖励");
  // Taps the paid cell and reports whether the buy button has grown. The short wait catches it
  // while it is still enlarged.
  const auto pointsAtPrice = [&] {
    game.Tap(cell(1), 0.15);
    return JiJinDefaultCanvas::singleton()->buyBtn->object().localScale().x > 1;
  };
  // This cell was claimed above, so a second tap must leave 灵石 at 2000.
  game.Tap(cell(0));
  EXPECT_TRUE(pointsAtPrice());
  game.Tap("JiJinDefaultCanvas/root/框/购买");
  EXPECT_EQ(game.LastTold(), "点券不足");
  EXPECT_EQ(std::pair(Held("灵石"), Held("补天石")), std::pair(2000, 0));
  game.Look("fund");

  Hold("点券", 980);  // after the page was drawn
  game.Tap("JiJinDefaultCanvas/root/框/购买");
  // The same cell that pointed at the price before is now claimed: 980 points are spent and 80 补天石
  // arrive.
  game.Tap(cell(1));
  game.TakeReward();
  EXPECT_EQ(std::pair(Held("点券"), Held("补天石")), std::pair(0, 80));
  EXPECT_FALSE(pointsAtPrice()) << "it is paid";
  EXPECT_TRUE(RedDots::GetRedDotStatus(RedDotType::宗门基金));
  game.Look("fund_bought");
  // The two funds share the page, so switching has to change both the condition and the state of
  // the buy button, and switching back must show the purchase again.
  game.Tap("JiJinDefaultCanvas/root/框/弟子基金");
  EXPECT_TRUE(Says("弟子境界达到\n筑基期") && Says("购买"));
  game.Tap("JiJinDefaultCanvas/root/框/宗门基金");
  EXPECT_TRUE(Says("已购买"));
}

TEST(FundsPage, BeginsWhereSomethingWaits) {
  Market game({.level = 15});
  JiJinSystem& funds = *JiJinSystem::singleton();
  // Claims the free rewards below level 15 beforehand, so the first one still due lies far down
  // the list.
  for (const 基金行& row : funds.jiJinSo->Rows(JiJinType::宗门建设基金))
    if (row.level < 15) funds.jiJinSaveData.OnReceive(row.level, JiJinType::宗门建设基金, RewardLine::Free);
  game.Tap("商城");
  game.Tap("DianQuanDefaultCanvas/root/底部/框/页/基金");
  game.Look("fund_late");
  const auto cells = allInScene<JiJinUnit>();
  // A tap reaches the cell if it is in view, so the page must have opened at the first cell with a
  // red dot.
  const auto due = std::ranges::find_if(cells, [](const JiJinUnit* cell) { return cell->redDotImage->active(); });
  ASSERT_NE(due, cells.end());
  game.Tap(**due);
  EXPECT_EQ(game.TakeReward(), "基金奖励");
}

TEST(ExchangeShop, SellsOutAndIsRestockedAtTheFirstLookOnMonday) {
  Market game;
  // A Wednesday noon, four and a half days before the Monday on which the shop is restocked.
  SetClock(Date::of(2031, 1, 1, 12));
  Hold("师门币", 1000);
  int closed = 0;
  OpenExchange(game, DuiHuanType::师门商店, {&game, [&] { ++closed; }});
  const int stock = Exchange(DuiHuanType::师门商店).FindSp("招募令")->每次可兑换次数;
  game.Tap(*Card("招募令").button);
  // Starting from one piece, this presses once more than needed; the amount must stop at the
  // stock, as the sum paid below confirms.
  for (int i = 0; i < stock; ++i) game.tap("BuyItemCanvas/root/框/数量条/加");
  game.Tap("BuyItemCanvas/root/框/购买");
  game.TakeReward();
  game.Tap(*Card("招募令").button);
  EXPECT_EQ(game.LastTold(), "招募令 已售罄");
  // At 10 a piece the whole stock was bought. The countdown has just dropped below 4 days 12
  // hours, and started minutes are not counted.
  EXPECT_TRUE(Says(toText(1000 - 10 * stock)) && Says("4天 11小时 59分钟"));
  game.Look("exchange");
  game.Tap("ShopDuiHuanCanvas/root/框/关闭");
  // The callback runs once for the closing of the exchange, not for the purchase window that
  // closed before it.
  EXPECT_EQ(closed, 1);

  SetClock(Date::of(2031, 1, 6, 8));
  ShopDuiHuanCanvas::Present(PopUpPanel, &Exchange(DuiHuanType::师门商店));
  // Opening the window is enough to restock it; nothing else has asked for a refresh since Monday
  // began.
  EXPECT_EQ(Card("招募令").库存Text->text, format("库存：{0}", stock));
}

TEST(ExchangeShop, SellsDiscountsAndPacks) {
  Market game;
  // The shop's rows are changed in place, because the window and the purchase read this same
  // object.
  auto& shop = const_cast<DuiHuanSOData&>(Exchange(DuiHuanType::师门商店));
  折扣商品 cheaper;
  // Copies the common part of the goods and leaves the discount to be set on its own.
  static_cast<商品&>(cheaper) = *shop.FindSp("招募令");
  cheaper.商品名 = "折价令", cheaper.折扣 = 0.5f;
  礼包 pack;
  static_cast<商品&>(pack) = cheaper;
  pack.商品名 = "丹药包", pack.每次可兑换次数 = 1;
  // Three draws from a list with a single item, so the result is certain: 3 根骨丹.
  pack.随机物品 = {{.物品列表 = {Of("根骨丹", 0).item}, .随机次数 = 3, .随机物品icon = pack.商品icon}};
  // The authored rows are kept and put back at the end, since the data may be read by later tests.
  const auto authored = std::exchange(shop.兑换行s, {{.礼包s = {pack}, .折扣商品s = {cheaper}}});

  // Exactly enough: 5 for the ticket at half price and 10 for the pack, whose limit of one then
  // sells it out.
  Hold("师门币", 15), Hold("招募令", 0), Hold("根骨丹", 0);
  OpenExchange(game, DuiHuanType::师门商店);
  game.Look("discount");
  game.Tap(*Card("折价令").button);
  game.Tap(Vec2{20, 20});
  EXPECT_FALSE(game.find("BuyItemCanvas"));
  // Discounted goods open the popup with an amount, packs the one that lists their contents.
  for (const auto& [name, popup] : {std::pair{"折价令", "BuyItemCanvas"}, {"丹药包", "ShopBuyPopCanvas"}}) {
    game.Tap(*Card(name).button);
    game.Tap(format("{0}/root/框/购买", popup));
    EXPECT_EQ(game.TakeReward(), "获得奖励");
  }
  EXPECT_EQ(std::tuple(Held("师门币"), Held("招募令"), Held("根骨丹")), std::tuple(0, 2, 3));
  game.Tap(*Card("丹药包").button);
  EXPECT_EQ(game.LastTold(), "丹药包 已售罄");
  shop.兑换行s = authored;
}

TEST(ExchangeShop, ACountdownStaysOnItsShelf) {
  Market game;
  // Opened and closed first so that its shelves exist before the costume shop is shown; a shelf
  // used again must not keep a countdown from before.
  OpenExchange(game, DuiHuanType::师门商店);  // it has more shelves
  game.Tap("ShopDuiHuanCanvas/root/框/关闭");
  OpenExchange(game, DuiHuanType::服装兑换);
  // Draws the page once more over its own shelves, which must not add a second countdown.
  ShopDuiHuanCanvas::singleton()->Refresh();
  std::string renewed;
  for (const auto* shelf : allInScene<ShopLineUnit>())
    if (shelf->nextRefreshTimeText->object().activeInTree()) renewed += shelf->标题->text;
  EXPECT_EQ(renewed, "本周新裁");
}

TEST(ExchangeShop, NewCostumesHangThereAsSoonAsTheCountdownSaysSo) {
  Market game;
  OpenExchange(game, DuiHuanType::服装兑换);
  // Two seconds after the seven days are over, with the window still open. A new countdown and the
  // new costumes have to appear together.
  SetClock(NetworkTime::ToDay().plusDays(7).plusSeconds(2));
  game.run(1.1);
  EXPECT_TRUE(Says("6天 23小时 59分钟"));
  const DuiHuanSOData& shop = Exchange(DuiHuanType::服装兑换);
  // Asked from the system after the change, then looked for on the screen: the shelf must show
  // what would really be sold.
  for (const 服装& costume : DuiHuanSystem::singleton()->RandomCostumes(shop, shop.兑换行s[0]))
    EXPECT_TRUE(Says(costume.商品名)) << costume.商品名;
}

TEST(ExchangeShop, SellsCostumes) {
  Market game;
  Hold("华服币", 80);
  OpenExchange(game, DuiHuanType::服装兑换);
  game.Look("costumes");
  SetClock(NetworkTime::ToDay().plusSeconds(11 * 3600));
  game.run(1.1);
  EXPECT_TRUE(Says("6天 13小时 0分钟"));
  // Brings the last cards into view before one of them is tapped.
  ShopDuiHuanCanvas::singleton()->getBelow<ScrollView>()->setNormalized({0, 0});
  game.frame();
  game.Look("costumes_end");
  game.Tap(*Card("揽星袍").button);
  game.Look("costume");
  EXPECT_EQ(game.at("BuyItem_3Canvas/root/框/试衣/性别").get<Image>()->picture->assetName(), "性别_男");
  game.Tap("BuyItem_3Canvas/root/框/购买");
  EXPECT_EQ(SkinSystem::singleton()->AllSkin().at(0)->skinName, "yifu/gg_1_3_yifu_3");
  game.Tap(*Card("揽星袍").button);
  game.Look("costume_again");
  // Owning a costume does not close its window to another purchase; the name line tells how many
  // are held.
  EXPECT_EQ(BuyItem_3Canvas::singleton()->skinNameText->text, "揽星袍 <size=60%>已有1件</size>");
  game.Tap(Vec2{20, 20});
  game.Tap(*Card("饱墨发").button);
  game.Tap("BuyItem_3Canvas/root/框/购买");
  // The first costume has taken so much of the 80 that the second is refused.
  EXPECT_EQ(game.LastTold(), "华服币不足,无法兑换");
  game.Look("costume_hair");
}

TEST(BuyPopups, AnItemIsPaidInTheTemplatesCurrencyUnlessTheOfferNamesOne) {
  Market game;
  Hold("点券", 10), Hold("补天石", 899), Hold("招募令", 0);
  const ItemSO* ticket = PlayerItemData::GetItemSO("招募令");
  // The item inside the zero amount serves as the currency; the price comes from the offer.
  BuyItemCanvas::Present(PopUpPanel, ItemOffer{.item = ticket, .price = 10, .priceItem = Of("点券", 0).item});
  game.run(0.5);
  game.Tap("东西/icon");
  EXPECT_TRUE(Says(ticket->Description)) << "what it is for";
  game.Look("what_for");
  game.Tap(Vec2{20, 20});
  game.Tap("BuyItemCanvas/root/框/购买");
  // The second offer names no currency and is paid in 补天石. Its start of 120 is cut to the maximum
  // of 3, which costs 900, one more than is held.
  int bought = 0;
  BuyItemCanvas::Present(PopUpPanel, ItemOffer{.item = ticket,
                                               .price = 300,
                                               .onBuyCallBack = {&game, [&](int n) { bought = n; }},
                                               .startNum = 120,
                                               .maxNum = 3});
  game.run(0.8);  // the finger is still where it bought the first
  game.Tap("BuyItemCanvas/root/框/购买");
  EXPECT_EQ(game.LastTold(), "补天石不足");
  game.Look("buy_item");
  game.Tap("BuyItemCanvas/root/框/数量条/减");
  game.Tap("BuyItemCanvas/root/框/购买");
  // Two at 300 leave 299 of 899, and the ticket bought before makes three; the callback is told
  // the amount really bought.
  EXPECT_EQ(std::tuple(bought, Held("招募令"), Held("补天石"), Held("点券")), std::tuple(2, 3, 299, 0));
}

TEST(BuyPopups, ALotIsPaidCountedAndGrantedOnce) {
  Market game;
  Hold("补天石", 49), Hold("根骨丹", 0);
  int counted = 0;
  // The lot pairs what is given with what is paid. With 49 held, one short of the price, the first
  // tap must neither count nor grant.
  BuyItem_2Canvas::Present(
      PopUpPanel, LotOffer{.lot = {Of("根骨丹", 60), Of("补天石", 50)}, .onBuyCallBack = {&game, [&] { ++counted; }}});
  game.run(0.5);
  game.Tap("BuyItem_2Canvas/root/框/购买");
  game.Look("lot");
  Hold("补天石", 100);
  game.tap("BuyItem_2Canvas/root/框/购买");
  // A second click right after the tap, with 50 still in the purse, must not buy the lot again.
  EventSystem::click(BuyItem_2Canvas::singleton()->buyBtn->object());
  EXPECT_EQ(std::tuple(counted, Held("根骨丹"), Held("补天石")), std::tuple(1, 60, 50));
}

TEST(BuyPopups, TheHudSellsStamina) {
  Market game;
  Hold("补天石", 1000), Hold("行动力", 0);
  // The button has no path of its own here and is found by its object's name below the main
  // screen.
  for (const Button* button : game.at("MainCanvas").allBelow<Button>())
    if (button->object().name == "行动力") game.Tap(*button);
  game.Look("stamina");
  game.Tap("BuyItem_2Canvas/root/框/购买");
  EXPECT_EQ(game.TakeReward(), "购买成功");
  EXPECT_TRUE(Held("行动力") > 0 && Held("补天石") < 1000);
}

TEST(ItemPopups, FragmentsMeltInWholeBatches) {
  Market game;
  // Enough for two batches of ten, with 5 left over that must not be taken.
  Hold("地级功法残页", 25);
  const size_t books = SkillSystem::singleton()->Skills().size();
  const auto open = [&] {
    HeChengCanvas::Present(PopUpPanel, PlayerItemData::GetItemSO("地级功法残页"));
    game.run(0.5);
  };
  open();
  game.Tap(*HeChengCanvas::singleton()->topIcon);
  EXPECT_TRUE(Says(PlayerItemData::GetItemSO("地级功法残页")->Description));
  game.Look("melt_what");
  game.Tap(Vec2{20, 20});
  // One step down from the start and three up test both ends: the amount may neither fall below
  // one batch nor rise above two.
  game.Tap("HeChengCanvas/root/框/数量条/减");
  for (int i = 0; i < 3; ++i) game.Tap("HeChengCanvas/root/框/数量条/加");
  game.Look("melt");
  EXPECT_FALSE(HeChengCanvas::singleton()->heChengBtn->dim);
  game.Tap("HeChengCanvas/root/框/合成");
  EXPECT_EQ(game.TakeReward(), "合成完成");
  EXPECT_EQ(SkillSystem::singleton()->Skills().size(), books + 2);
  open();
  game.Tap("HeChengCanvas/root/框/合成");
  // The button is dim but still answers a tap: the window stays open and shows how many fragments
  // a book takes.
  EXPECT_TRUE(HeChengCanvas::singleton()->isOpen && Says("每10份得1份随机功法"));
  EXPECT_TRUE(HeChengCanvas::singleton()->heChengBtn->dim) << "5 are too few";
  EXPECT_EQ(Held("地级功法残页"), 5);
}

TEST(ItemPopups, BoxesOpenUntilNoneIsLeft) {
  Market game;
  Hold("自选精髓箱", 3), Hold("随机材料包裹", 2);
  OptionalItemCanvas::Present(PopUpPanel, PlayerItemData::GetItemSO("自选精髓箱"));
  game.run(0.5);
  // Nothing has been chosen yet, so this asks for a choice and must use up no box.
  game.Tap("OptionalItemCanvas/root/框/按钮/领取");
  EXPECT_EQ(game.LastTold(), "请先选择一个物品");
  game.Tap("玄级剑类功法精髓");
  game.Look("choose");
  // Takes the chosen item for the three boxes at once; with none left the window closes by itself.
  game.Tap("领取3次奖励");
  EXPECT_EQ(game.TakeReward(), "获得物品");
  EXPECT_EQ(std::pair(Held("自选精髓箱"), Held("玄级剑类功法精髓")), std::pair(0, 3));
  EXPECT_FALSE(game.find("OptionalItemCanvas"));

  OptionalItemCanvas::Present(PopUpPanel, PlayerItemData::GetItemSO("随机材料包裹"));
  game.run(0.5);
  game.Tap("OptionalItemCanvas/root/框/按钮/领取");
  game.TakeReward();
  // One of two boxes is used, so the window stays and offers the last one.
  EXPECT_TRUE(Says("使用1个"));
  game.Look("random_box");
}
