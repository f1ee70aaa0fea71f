// PICTURES=/some/folder keeps what the player sees on the way.
#include <gtest/gtest.h>

#include "buildings/building.h"
#include "core/network_time.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skin_system.h"
#include "disciples/skill_system.h"
#include "economy/draws/time_box_so.h"
#include "economy/draws/windows/coupon_canvases.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/draws/windows/reveal_canvases.h"
#include "economy/draws/windows/time_box_reward_canvas.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "notices/action_handler.h"
#include "services/sdk_manager.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/main_canvas.h"

namespace {

class DrawWindows : public testing::Test, public Tracked {
 protected:
  GrownSect game{{.level = 3, .disciples = 9}};
  std::string told;

  DrawWindows() {
    sharedRandom().reseed(5);
    playerMessages().add(this, [this](const std::string& text, float, bool) { told = text; });
    game.run(0.5, 0.05);
  }
  static int Held(std::string_view item) { return PlayerItemData::GetCount(item); }
  static void Hold(std::string_view item, int count) { PlayerItemData::AddCount(item, count - Held(item)); }
  static bool BackAtTheHud() { return CanvasManager::singleton()->OnlyMainCanvasShow(); }

  void Wait(double seconds) { game.run(seconds, 0.05); }
  void Tap(std::string_view what, double seconds = 0.5) {
    game.tap(what);
    Wait(seconds);
  }
  void TapBeside(double seconds = 0.5) {
    game.tap(Vec2{30, 30});
    Wait(seconds);
  }
  void Look(const std::string& name) {
    if (const char* folder = getenv("PICTURES")) game.picture(std::string(folder) + "/" + name + ".png");
  }
  void CloseAgain(const std::string& popup) {
    Wait(0.6);
    Look(popup);
    ASSERT_TRUE(game.find(popup)) << popup;
    game.find(popup)->get<BaseCanvas>()->Close();
    Wait(0.5);
  }
  void OpenDraws(std::string_view page = {}) {
    game.tap(game.place(*MainCanvas::singleton()->招募按钮));
    Wait(0.5);
    if (!page.empty()) Tap("DrawHumanCanvas/底栏/框/页/" + std::string(page));
  }
};

}  // namespace

TEST_F(DrawWindows, TenDisciplesAreGrantedAtTheTapAndShownAfterThePigeon) {
  Hold("高级招募令", 21);
  int missionEvents = 0;
  ActionHandler::RegisterAction(ActionEnum::弟子招募, this, [&](const ActionArgs&) { ++missionEvents; });
  OpenDraws();
  Look("human_0");
  Tap("DrawHumanCanvas/root/框/翻页/右");
  Look("human_1");
  Tap("DrawHumanCanvas/root/框/翻页/右");
  const auto window = DrawHumanCanvas::singleton();
  EXPECT_EQ(window->title->text, "青莲问剑");
  window->soData->pools[2].Save(70);

  Tap("DrawHumanCanvas/root/面板/框/十连抽", 0);
  EXPECT_EQ(Held("高级招募令"), 11);
  EXPECT_GT(BodyManagerES::singleton()->AllCharacterData(true).size(), 10u);
  EXPECT_EQ(missionEvents, 0);
  for (int i = 0; i < 5; ++i) Wait(1), Look(format("pigeon_{0}", i));
  ASSERT_TRUE(game.until([&] { return game.find("ShowHumanCardCanvas"); }));
  window->Draw10OnClick();
  EXPECT_EQ(Held("高级招募令"), 11);

  const auto reveal = ShowHumanCardCanvas::singleton();
  reveal->units[0]->ShowOnClick();
  EXPECT_FALSE(reveal->allOpen) << "more are still to be dealt";
  Wait(2.5);
  Look("human_closed");
  Tap("ShowHumanCardCanvas/root/牌/排1/2/拜贴");
  EXPECT_TRUE(reveal->units[1]->isShow());
  TapBeside();
  Look("human_open");
  const auto item = std::ranges::find(window->awards(), 抽卡奖励类型::道具, &抽卡奖励::type);
  game.tap(game.place(*reveal->units.at(item - window->awards().begin())->书));
  EXPECT_EQ(told, PlayerItemData::GetItemSO(item->itemName)->Description);
  int points = 0;
  for (const auto& award : window->awards())
    if (award.characterData) points += Draws::ExchangePoints(抽取类型::招募, award.quality).count;
  EXPECT_GE(points, 100);
  EXPECT_EQ(Held("师门币"), points);
  const auto disciple = std::ranges::find(window->awards(), 抽卡奖励类型::角色, &抽卡奖励::type);
  game.tap(game.place(*reveal->units.at(disciple - window->awards().begin())->书));
  CloseAgain("BodyDetailsCanvas");
  TapBeside(2);
  EXPECT_EQ(missionEvents, 1);
  EXPECT_NE(window->距离保底Text->text.find(">80<"), std::string::npos);
  Look("human_2");

  Tap("DrawHumanCanvas/底栏/框/页/功法");
  Tap("DrawSkillCanvas/底栏/框/返回");
  EXPECT_TRUE(BackAtTheHud());
  EXPECT_EQ(told, "活动弟子数量已达上限，新的弟子已移步十方堂");
}

TEST_F(DrawWindows, AsAPopupItIsStillOnTopAfterASkippedDraw) {
  Hold("招募令", 2);
  GoToTipComponent::GoToTip(TXZTaskType::弟子招募);
  Wait(0.6);
  Tap("DrawHumanCanvas/root/面板/框/单抽");
  Tap("DrawHumanCanvas/跳过", 2.5);
  TapBeside();
  Look("human_single");
  TapBeside();
  EXPECT_GT(DrawHumanCanvas::singleton()->object().siblingIndex(), MainCanvas::singleton()->object().siblingIndex());

  Tap("DrawHumanCanvas/root/面板/框/单抽");
  EXPECT_EQ(Held("招募令"), 0);
  CanvasManager::singleton()->ClearAllUI();
  CanvasManager::singleton()->OpenMenuUI();
  Wait(0.5);
  OpenDraws();
  EXPECT_FALSE(game.find("DrawHumanCanvas/演出/幕")) << "an animation that was cut short";
  Tap("DrawHumanCanvas/root/框/关闭");
  EXPECT_TRUE(BackAtTheHud());
}

TEST_F(DrawWindows, AsAPopupItDoesNotStayBehindTheOtherDraws) {
  GoToTipComponent::GoToTip(TXZTaskType::弟子招募);
  Wait(0.6);
  Tap("DrawHumanCanvas/root/框/翻页/右");
  Tap("DrawHumanCanvas/root/框/翻页/左");
  EXPECT_EQ(DrawHumanCanvas::singleton()->chooseIndex, 0);
  game.tap(game.place(*game.find("DrawHumanCanvas/root/池子/内容")->child(1)));
  EXPECT_EQ(DrawHumanCanvas::singleton()->chooseIndex, 1);

  Hold("金丝绸", 300);
  Tap("DrawHumanCanvas/底栏/框/页/服装");
  for (const char* part : {"root/框/右", "root/框/左", "root/池子/内容/池", "root/面板/框/单抽", "演出/跳过"})
    Tap(format("DrawSkinCanvas/{0}", part));
  TapBeside(), TapBeside();
  Tap("DrawSkinCanvas/root/框/关闭");
  EXPECT_EQ(SkinSystem::singleton()->AllSkin().size(), 1u);
  EXPECT_TRUE(BackAtTheHud());
}

TEST_F(DrawWindows, WhoLacksTokensIsOfferedThemAndDrawsNothingYet) {
  struct Case {
    std::string page, window, token;
    int price;
  };
  for (const Case& c :
       {Case{"", "DrawHumanCanvas", "招募令", 100}, Case{"功法", "DrawSkillCanvas", "功法抽取券", 300}}) {
    Hold(c.token, 7);
    Hold("补天石", 1000);
    OpenDraws(c.page);
    Tap(c.window + "/root/面板/框/十连抽", 0.6);
    Look("offer" + c.page);
    game.tap(game.place(BuyItemCanvas::singleton()->buyBtn->object()));
    EXPECT_EQ(Held(c.token), 10);
    EXPECT_EQ(Held("补天石"), 1000 - 3 * c.price);
    Wait(1);
    CanvasManager::singleton()->ClearAllUI();
    CanvasManager::singleton()->OpenMenuUI();
    Wait(0.5);
  }
}

TEST_F(DrawWindows, BuildingsOpenThemAndTheirSideButtonsLeadOn) {
  game.Find("宗门大门")->EnterInteraction();
  Wait(0.6);
  Tap("DrawHumanCanvas/root/框/十方堂");
  CloseAgain("HumanChooseCanvas");
  Tap("DrawHumanCanvas/root/框/兑换");
  CloseAgain("ShopDuiHuanCanvas");
  Tap("DrawHumanCanvas/root/框/令牌/令/BG");
  CloseAgain("ShowMsgCanvas");
  Tap("DrawHumanCanvas/root/框/关闭");

  game.Build("藏经阁")->EnterInteraction();
  Wait(0.6);
  Tap("DrawSkillCanvas/root/框/功法库");
  CloseAgain("SkillChooseCanvas");
  Tap("DrawSkillCanvas/底栏/框/页/服装");
  Tap("DrawSkinCanvas/root/框/兑换");
  CloseAgain("ShopDuiHuanCanvas");
  EXPECT_TRUE(game.find("DrawSkinCanvas/root/框/兑换"));
  Tap("DrawSkinCanvas/root/框/金丝绸");
  CloseAgain("ShopDefaultCanvas");
  Tap("DrawSkinCanvas/root/框/关闭");
  Tap("DrawSkillCanvas/底栏/框/页/招募");
  EXPECT_TRUE(game.find("DrawHumanCanvas"));
}

TEST_F(DrawWindows, AnEndedPoolHasNoTabAndTakesNothing) {
  Hold("天骄弟子招募令", 1);
  OpenDraws();
  UpPool ended = DrawHumanCanvas::singleton()->soData->pools[1];
  ended.EndTime = {};
  DrawHumanCanvas::singleton()->upPools[1] = &ended;
  Tap("DrawHumanCanvas/root/框/翻页/右");
  Tap("DrawHumanCanvas/root/面板/框/单抽");
  EXPECT_EQ(Held("天骄弟子招募令"), 1);
  EXPECT_EQ(game.find("DrawHumanCanvas/root/池子/内容")->allBelow<SimpleKroBehaviour>().size(), 1u);
}

TEST_F(DrawWindows, TheFirstSkillIsTheTutorialsAndTenTurnByThemselves) {
  Hold("功法抽取券", 11);
  OpenDraws("功法");
  Look("skill_0");
  const auto& books = SkillSystem::singleton()->Skills();
  Tap("DrawSkillCanvas/root/面板/框/单抽", 1);
  ASSERT_EQ(books.size(), 1u);
  EXPECT_EQ(books[0]->skillName, "毒击");
  EXPECT_EQ(DrawSkillCanvas::singleton()->soData->pools[0].DrawsMade(), 0);
  Tap("DrawSkillCanvas/演出/跳过", 0);
  ASSERT_TRUE(game.until([] { return ShowSkillCardCanvas::singleton() && ShowSkillCardCanvas::singleton()->isOpen; }));
  TapBeside(0.1);
  const auto reveal = ShowSkillCardCanvas::singleton();
  EXPECT_EQ(reveal->units[0]->skillNameText->text, "毒击");
  TapBeside();

  game.tap(game.place(*game.find("DrawSkillCanvas/root/池子/内容")->child(1)->find("name")));
  EXPECT_EQ(DrawSkillCanvas::singleton()->chooseIndex, 1);
  Tap("DrawSkillCanvas/root/框/左", 0.1);
  for (int i = 0; i < 7; ++i) Tap("DrawSkillCanvas/root/框/右", 0.25);
  Look("skill_6");
  Tap("DrawSkillCanvas/root/面板/框/十连抽", 1.5);
  EXPECT_EQ(books.size(), 11u);
  Look("skill_anim");
  ASSERT_TRUE(game.until([&] { return game.find("ShowSkillCardCanvas"); }));
  Wait(2.5);
  Look("skill_turning");
  EXPECT_FALSE(reveal->allOpen);
  Wait(1);
  EXPECT_TRUE(reveal->allOpen);
  Look("skill_open");
  Tap("ShowSkillCardCanvas/root/牌/排2/5");
  CloseAgain("SkillSimpleDetailCanvas");
  reveal->CloseOnClick();
  DrawSkillCanvas::singleton()->DrawOnClick();
  EXPECT_EQ(told, "功法抽取券不足");
}

TEST_F(DrawWindows, CostumesAreRevealedAndNoneIsLostInTheAnimation) {
  Hold("金丝绸", 6299);
  OpenDraws("服装");
  Look("skin_0");
  Tap("DrawSkinCanvas/root/面板/框/十连抽", 1.2);
  Look("skin_anim");
  ASSERT_TRUE(game.until([&] { return game.find("ShowSkinDrawCanvas"); }));
  Wait(2.5);
  Look("skin_closed");
  TapBeside();
  Look("skin_open");
  TapBeside();

  Tap("DrawSkinCanvas/root/面板/框/十连抽", 1.1);
  ASSERT_TRUE(game.find("DrawSkinCanvas/演出"));
  game.crashAndRestart("Main");
  game.AwaitLoad();
  EXPECT_EQ(SkinSystem::singleton()->AllSkin().size(), 20u);
  EXPECT_GE(Held("华服币"), 20);
  Wait(0.5);
  OpenDraws("服装");
  Tap("DrawSkinCanvas/root/面板/框/单抽");
  EXPECT_EQ(Held("金丝绸"), 299);
  EXPECT_EQ(told, "金丝绸不足");
}

TEST_F(DrawWindows, CouponsCountAtTheTapAndRaiseTheLevel) {
  const int before = Held("点券");
  Tap("商城");
  Look("coupon_0");
  Tap("免费抽取十次", 0);
  const int drawn = Held("点券") - before;
  EXPECT_GE(drawn, 20);
  EXPECT_EQ(Coupons::Data().hasCount, drawn);
  Wait(3);
  Look("coupon_ten");
  Tap("收下", 1);
  EXPECT_FALSE(game.find("DrawDianQuanCanvas"));

  const auto page = DianQuanDefaultCanvas::singleton();
  Tap("抽取一次", 1.2);
  Tap("收下", 1);
  EXPECT_FALSE(page->oneDrawBtn->interactable);
  EXPECT_TRUE(Coupons::DrawOne(sharedRandom()).empty());
  EXPECT_FALSE(Coupons::DrawTen(sharedRandom()).empty());
  EXPECT_TRUE(Coupons::DrawTen(sharedRandom()).empty());
  Coupons::Data().SetHasCount(350);
  Coupons::CheckUpLevel();
  Wait(0.6);
  EXPECT_EQ(page->nowIndex, 2);
  EXPECT_TRUE(page->leftRedDot->active());
  Look("coupon_level");

  const auto tapBox = [&] {
    game.tap(game.place(*page->object().allBelow<LeiChongUnit>()[page->nowIndex]->awardBoxBtn->object().find("暗")));
  };
  tapBox();
  Wait(0.3);
  Look("coupon_details");
  const Ref<Object> details = page->object().allBelow<LeiChongUnit>()[2]->箱子详情;
  game.tap(game.place(*details->find("CloseBG")));
  Wait(0.3);
  EXPECT_FALSE(details->active());
  for (const char* arrow : {"左", "左", "右", "左", "左"}) Tap(format("DianQuanDefaultCanvas/root/框/仙君/{0}", arrow));
  const int tokens = Held("招募令");
  tapBox();
  EXPECT_EQ(Held("招募令"), tokens + 2);
  Wait(1);
  Look("chest");
  ASSERT_TRUE(game.until([&] { return game.find("AwardItemsCanvas"); }));
  EXPECT_EQ(Held("招募令"), tokens + 2);

  Wait(1.1);
  game.crashAndRestart("Main");
  game.AwaitLoad();
  EXPECT_FALSE(Coupons::Receive(1));
  EXPECT_TRUE(Coupons::CanReceive(2));
  EXPECT_FALSE(Coupons::HasTenDraw());
  NetworkTime::AddHour(24);
  EXPECT_TRUE(Coupons::HasTenDraw());
}

TEST_F(DrawWindows, VideosBuyATenDrawAndDoubleItOnce) {
  const auto watch = [&](double seconds) {
    Wait(seconds);
    game.tap(game.place(*game.find("LocalVideo/关闭")));
    Wait(1.5);
  };
  SDKManager::singleton()->Init();
  Coupons::Data().firstFree = false;
  Tap("商城", 1);
  Tap("抽取十次");
  Tap("GeneralSelectCanvas/root/框/按钮/确定");
  watch(6);
  const int drawn = Coupons::Data().hasCount;
  EXPECT_GE(drawn, 20);
  Tap("再抽一次");
  watch(0);
  EXPECT_EQ(Coupons::Data().hasCount, drawn) << "left early";
  Tap("再抽一次");
  watch(6);
  EXPECT_EQ(Coupons::Data().hasCount, 2 * drawn);
  EXPECT_FALSE(DrawDianQuanCanvas::singleton()->双倍按钮Btn->object().active());
  Look("coupon_doubled");
  Tap("收下", 1);
  Tap("DianQuanDefaultCanvas/root/底部/框/返回");
  EXPECT_TRUE(BackAtTheHud());
}

TEST_F(DrawWindows, TheCouponRevealClosesAtOnceWithNothingToShow) {
  DrawDianQuanCanvas::Present(CanvasType::PopUpPanel, Coupons::Drawn{}, Vec3{}, Callback<void()>{});
  Wait(0.6);
  Tap("收下");
  EXPECT_TRUE(BackAtTheHud());
}

TEST_F(DrawWindows, ABoxGrantsBeforeItsChestHasLoaded) {
  TimeBoxSingletonSO box;
  box.时间宝箱奖励总列表 = {{.奖励列表 = {{{PlayerItemData::GetItemSO("灵石"), 7}, 6000}}}};
  Hold("灵石", 0);
  TimeBoxRewardCanvas::OpenBox(box);
  EXPECT_EQ(Held("灵石"), 7);
  ASSERT_TRUE(game.until([&] { return game.find("AwardItemsCanvas"); }));
  Wait(0.5);
  EXPECT_FALSE(game.find("TimeBoxRewardCanvas"));
  EXPECT_EQ(Held("灵石"), 7);
}
