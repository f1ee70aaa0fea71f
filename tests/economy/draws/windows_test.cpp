/*
 * Drives the draw windows as a player would: open a page, pay, skip or watch the animation, turn
 * the cards and put them away. The tests rest on one rule, that tokens and awards change hands at
 * the tap while animation and cards only show the result, so many holdings are compared before any
 * time has run. The rest concerns taps that come too early, too often or after another window has
 * intervened. Coupons, costumes and the timed box follow with their own windows.
 */
#include "audio/sound_manager.h"
#include "buildings/building.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/played_sect.h"
#include "disciples/body_manager.h"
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
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "notices/action_handler.h"
#include "services/sdk_manager.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/main_canvas.h"
#include "world/units/body.h"

namespace {

// Each test gets a fresh sect with nine disciples. The fixture also passes itself along when it
// registers listeners for events and sounds.
class DrawWindows : public testing::Test, public Tracked {
 protected:
  PlayedSect game{{.level = 3, .disciples = 9}};

  DrawWindows() {
    // The windows draw from the shared generator, so a fixed seed gives a test the same awards on
    // every run.
    sharedRandom().reseed(5);
    game.run(0.5, 0.05);
  }
  static bool BackAtTheHud() { return CanvasManager::singleton()->OnlyMainCanvasShow(); }

  // A point in the corner, away from cards and buttons. With cards on show the first such tap
  // turns them and a later one puts them away. With 0 seconds the state can be checked before time
  // goes on.
  void TapBeside(double seconds = 0.5) { game.Tap(Vec2{30, 30}, seconds); }
  // Fails if the named window has not opened after 0.6 seconds, so each call also proves that the
  // tap before it led to the right place.
  void CloseAgain(const std::string& popup) {
    game.Wait(0.6);
    game.Look(popup);
    game.at(popup).get<BaseCanvas>()->Close();
    game.Wait(0.5);
  }
  // Disciples are the page that opens first. Other pages are reached through the tabs at the
  // bottom, so an empty name means no second tap.
  void OpenDraws(std::string_view page = {}) {
    game.Tap(MainCanvas::singleton()->招募按钮);
    if (!page.empty()) game.Tap("DrawHumanCanvas/底栏/框/页/" + std::string(page));
  }
};

}  // namespace

TEST_F(DrawWindows, TenDisciplesAreGrantedAtTheTapAndShownAfterThePigeon) {
  // One more than two draws of ten need: after the first, 11 are left, enough for a second draw to
  // go through if the window wrongly allowed it.
  Hold("高级招募令", 21);
  int missionEvents = 0;
  ActionHandler::RegisterAction(ActionEnum::弟子招募, this, [&](const ActionArgs&) { ++missionEvents; });
  OpenDraws();
  game.Look("human_0");
  game.Tap("DrawHumanCanvas/root/框/翻页/右");
  game.Look("human_1");
  game.Tap("DrawHumanCanvas/root/框/翻页/右");
  const auto window = DrawHumanCanvas::singleton();
  EXPECT_EQ(window->title->text, "青莲问剑");
  // Ten draws on top of 70 reach number 80, so the guaranteed disciple is in this batch and the
  // counter stands at 80 again afterwards.
  window->soData->pools[2].Save(70);

  game.Tap("DrawHumanCanvas/root/面板/框/十连抽", 0);
  EXPECT_EQ(Held("高级招募令"), 11);
  // The sect had nine, so more than ten means that at least two disciples joined at the tap.
  EXPECT_GT(BodyManagerES::singleton()->AllCharacterData(true).size(), 10u);
  EXPECT_EQ(missionEvents, 1) << "he may quit while the pigeon flies";
  for (int i = 0; i < 5; ++i) game.Wait(1), game.Look(format("pigeon_{0}", i));
  ASSERT_TRUE(game.until([&] { return game.find("ShowHumanCardCanvas"); }));
  // The handler is called directly while the cards are up, and must take no tokens.
  window->Draw10OnClick();
  EXPECT_EQ(Held("高级招募令"), 11);

  const auto reveal = ShowHumanCardCanvas::singleton();
  reveal->units[0]->ShowOnClick();
  EXPECT_FALSE(reveal->allOpen) << "more are still to be dealt";
  game.Wait(2.5);
  game.Look("human_closed");
  // A tap on a single card turns that card. The path counts from 1 and the units from 0, so card 2
  // is unit 1.
  game.Tap("ShowHumanCardCanvas/root/牌/排1/2/拜贴");
  EXPECT_TRUE(reveal->units[1]->isShow());
  TapBeside();
  game.Look("human_open");
  // Cards lie in the order of the awards, so the position of an award is also that of its card.
  const auto item = std::ranges::find(window->awards(), 抽卡奖励类型::道具, &抽卡奖励::type);
  game.tap(game.place(*reveal->units.at(item - window->awards().begin())->书));
  EXPECT_EQ(game.LastTold(), PlayerItemData::GetItemSO(item->itemName)->Description);
  int points = 0;
  // Only disciples earn exchange points, so items are left out of the sum that the holdings must
  // match.
  for (const auto& award : window->awards())
    if (award.characterData) points += Draws::ExchangePoints(抽取类型::招募, award.quality).count;
  EXPECT_GE(points, 100);
  EXPECT_EQ(Held("师门币"), points);
  const auto disciple = std::ranges::find(window->awards(), 抽卡奖励类型::角色, &抽卡奖励::type);
  game.tap(game.place(*reveal->units.at(disciple - window->awards().begin())->书));
  CloseAgain("BodyDetailsCanvas");
  TapBeside(2);
  // Showing the cards must not report the mission a second time.
  EXPECT_EQ(missionEvents, 1);
  EXPECT_NE(window->距离保底Text->text.find(">80<"), std::string::npos);
  game.Look("human_2");

  game.Tap("DrawHumanCanvas/底栏/框/页/功法");
  game.Tap("DrawSkillCanvas/底栏/框/返回");
  EXPECT_TRUE(BackAtTheHud());
  EXPECT_EQ(game.LastTold(), "活动弟子数量已达上限，新的弟子已移步十方堂");
}

TEST_F(DrawWindows, ADoubleTapTurnsTheCardsAndLeavesThemToBeSeen) {
  Hold("招募令", 10);
  OpenDraws();
  game.Tap("DrawHumanCanvas/root/面板/框/十连抽");
  game.Tap("DrawHumanCanvas/跳过", 4);
  // The first tap turns all the cards, and the second, right behind it, must not close them before
  // they were seen.
  game.tapTwice({30, 30});
  const auto reveal = ShowHumanCardCanvas::singleton();
  EXPECT_TRUE(reveal->allOpen && reveal->isOpen);
  game.Wait(0.5);
  TapBeside();
  EXPECT_FALSE(reveal->isOpen);
}

TEST_F(DrawWindows, CardsWaitForWhoGoesShoppingFromADrawnDisciplesPage) {
  Hold("招募令", 10);
  OpenDraws();
  game.Tap("DrawHumanCanvas/root/面板/框/十连抽");
  game.Tap("DrawHumanCanvas/跳过", 4);
  // Another window opens over the cards before they have been turned. When it closes, the last
  // card has to lie there in full size, still face down and waiting for a tap.
  GoToTipComponent::GoToTip(TipType::商城补天石);
  CloseAgain("ShopDefaultCanvas");
  const auto reveal = ShowHumanCardCanvas::singleton();
  EXPECT_EQ(reveal->units.back()->object().localScale().x, 1);
  EXPECT_FALSE(reveal->allOpen);
  TapBeside();
  EXPECT_TRUE(reveal->allOpen);
}

TEST_F(DrawWindows, ATapWhileTheCardsAreDealtCostsNotTheOneThatTurnsThem) {
  Hold("招募令", 10);
  OpenDraws();
  game.Tap("DrawHumanCanvas/root/面板/框/十连抽");
  game.Tap("DrawHumanCanvas/跳过");
  const auto reveal = ShowHumanCardCanvas::singleton();
  // The last card has begun to grow, so dealing is nearly but not quite over.
  ASSERT_TRUE(game.until([&] { return reveal->isOpen && reveal->units.back()->object().localScale().x > 0; }));
  TapBeside(0);
  EXPECT_FALSE(reveal->allOpen);
  // The hint appears once the cards may be turned. The early tap must not have started a delay
  // that makes this one fail.
  ASSERT_TRUE(game.until([&] { return reveal->jumpHint->object().active(); }));
  TapBeside(0);
  EXPECT_TRUE(reveal->allOpen);
}

TEST_F(DrawWindows, WhoTapsHisWayThroughTheCardsOnTheSpotOfTheDrawDrawsOnce) {
  struct Case {
    std::string page, window, cards, token;
    int price;
  };
  for (const Case& c : {Case{"", "DrawHumanCanvas", "ShowHumanCardCanvas", "招募令", 10},
                        Case{"功法", "DrawSkillCanvas", "ShowSkillCardCanvas", "功法抽取券", 10},
                        Case{"服装", "DrawSkinCanvas", "ShowSkinDrawCanvas", "金丝绸", 3000}}) {
    SCOPED_TRACE(c.window);
    // Tokens for two draws, so that a stray tap that starts a second one shows up as a missing
    // price.
    Hold(c.token, 2 * c.price);
    OpenDraws(c.page);
    // The place is fixed once. The same point is the draw button at first, then lies on the
    // animation and the cards, and finally is the button again.
    const Vec2 finger = game.place(game.at(c.window + "/root/面板/框/十连抽"));
    const auto hurry = [&] { game.tap(finger), game.run(0.25); };
    // Taps every quarter of a second until the cards are shown or gone. The tap comes before each
    // look, as an impatient player would do it.
    const auto hurryUntil = [&](bool shown) {
      return game.until([&] { return hurry(), bool(game.find(c.cards)) == shown; });
    };
    // The cards have to appear and then vanish, in that order. The two taps that follow hit the
    // button at once and must be ignored.
    ASSERT_TRUE(hurryUntil(true) && hurryUntil(false));
    hurry(), hurry();
    EXPECT_EQ(Held(c.token), c.price);
    // After a second of rest the same tap counts again and spends the second price.
    game.run(1);
    game.tap(finger);
    EXPECT_EQ(Held(c.token), 0) << "he has seen where he is";
    game.CloseWindows();
  }
}

TEST_F(DrawWindows, ACardThatTurnsByItselfIsSeenBeforeATapPutsItAway) {
  Hold("功法抽取券", 1);
  OpenDraws("功法");
  game.Tap("DrawSkillCanvas/root/面板/框/单抽");
  game.Tap("DrawSkillCanvas/演出/跳过");
  const auto reveal = ShowSkillCardCanvas::singleton();
  ASSERT_TRUE(game.until([&] { return reveal->allOpen; }));
  // The card has only just turned by itself, so this tap is ignored and the next one closes it.
  TapBeside();
  EXPECT_TRUE(reveal->isOpen);
  TapBeside();
  EXPECT_FALSE(reveal->isOpen);
}

TEST_F(DrawWindows, NewDisciplesClimbWhicheverWayThePlayerLeaves) {
  // Room for everyone, so the drawn disciples join the sect instead of being sent elsewhere
  // because it is full.
  BodyManagerES::singleton()->esData().MaxBodyCount = 99;
  Hold("招募令", 10);
  OpenDraws();
  game.Tap("DrawHumanCanvas/root/面板/框/十连抽", 0);
  // The last of the roster came with this draw. The body exists from the tap on but stays hidden
  // while the draw window is open.
  const Body& newcomer = *BodyManager::FindPlayerBody(Roster().back()->OnlyID);
  EXPECT_FALSE(newcomer.object().active());
  // Leaves by moving to another disciple and not by the window's own close button. The newcomers
  // have to appear all the same.
  GoToTipComponent::MoveToBody(game.Disciple(0));
  game.Wait(0.5);
  EXPECT_TRUE(newcomer.object().active());
}

TEST_F(DrawWindows, AsAPopupItIsStillOnTopAfterASkippedDraw) {
  // Two tokens for two single draws: the first is skipped, the second is cut off in mid-animation.
  Hold("招募令", 2);
  GoToTipComponent::GoToTip(TXZTaskType::弟子招募);
  game.Wait(0.6);
  game.Tap("DrawHumanCanvas/root/面板/框/单抽");
  const auto light = game.at("DrawHumanCanvas/白光/光").get<AlphaGroup>();
  game.Tap("DrawHumanCanvas/跳过", 0);
  // A single frame of 0.3 seconds right after the skip. The white light must wait until the cards
  // have loaded, and then rise above half within a second.
  game.frame(0.3);
  EXPECT_EQ(light->alpha, 0) << "the bird stays while the cards load";
  EXPECT_TRUE(game.until([&] { return light->alpha > 0.5f; }, 1));
  game.Wait(2.5);
  TapBeside();
  game.Look("human_single");
  TapBeside();
  // A higher sibling index is drawn later, so the popup still lies above the main window after the
  // cards have gone.
  EXPECT_GT(DrawHumanCanvas::singleton()->object().siblingIndex(), MainCanvas::singleton()->object().siblingIndex());

  game.Tap("DrawHumanCanvas/root/面板/框/单抽");
  EXPECT_EQ(Held("招募令"), 0);
  // Closes everything while the animation runs. The token is spent already, and the reopened
  // window must not carry remains of that animation.
  game.CloseWindows();
  OpenDraws();
  EXPECT_FALSE(game.find("DrawHumanCanvas/演出/幕")) << "an animation that was cut short";
  game.Tap("DrawHumanCanvas/root/框/关闭");
  EXPECT_TRUE(BackAtTheHud());
}

TEST_F(DrawWindows, AsAPopupItDoesNotStayBehindTheOtherDraws) {
  GoToTipComponent::GoToTip(TXZTaskType::弟子招募);
  game.Wait(0.6);
  game.Tap("DrawHumanCanvas/root/框/翻页/右");
  game.Tap("DrawHumanCanvas/root/框/翻页/左");
  // One page right and one left must lead back to the first pool, before a tap on the second tab
  // selects index 1.
  EXPECT_EQ(DrawHumanCanvas::singleton()->chooseIndex, 0);
  game.tap(game.place(*game.at("DrawHumanCanvas/root/池子/内容").child(1)));
  EXPECT_EQ(DrawHumanCanvas::singleton()->chooseIndex, 1);

  // The price of exactly one costume, a tenth of the 3000 that ten cost.
  Hold("金丝绸", 300);
  game.Tap("DrawHumanCanvas/底栏/框/页/服装");
  for (const char* part : {"root/池子/内容/池", "root/面板/框/单抽", "演出/跳过"})
    game.Tap(format("DrawSkinCanvas/{0}", part), 0.8);
  // The first tap turns the card and the second puts it away.
  TapBeside(), TapBeside();
  game.Tap("DrawSkinCanvas/root/框/关闭");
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
    // Seven tokens are three short of ten, and the offer is to buy just those three: 1000 - 3 *
    // 100 = 700 stones remain for disciples, 1000 - 3 * 300 = 100 for skills. The count of 10
    // afterwards shows that the purchase didn't draw by itself.
    Hold(c.token, 7);
    Hold("补天石", 1000);
    OpenDraws(c.page);
    game.Tap(c.window + "/root/面板/框/十连抽", 0.6);
    game.Look("offer" + c.page);
    game.tap(game.place(BuyItemCanvas::singleton()->buyBtn->object()));
    EXPECT_EQ(Held(c.token), 10);
    EXPECT_EQ(Held("补天石"), 1000 - 3 * c.price);
    game.Wait(1);
    game.CloseWindows();
  }
}

TEST_F(DrawWindows, BuildingsOpenThemAndTheirSideButtonsLeadOn) {
  // The gate leads to the disciples and the library to the skills. Each side button is followed by
  // closing the window it should have opened, after which the draw window must take taps again.
  game.Find("宗门大门")->EnterInteraction();
  game.Wait(0.6);
  game.Tap("DrawHumanCanvas/root/框/十方堂/字");
  CloseAgain("HumanChooseCanvas");
  game.Tap("DrawHumanCanvas/root/框/兑换/字");
  CloseAgain("ShopDuiHuanCanvas");
  game.Tap("DrawHumanCanvas/root/框/令牌/令/BG");
  CloseAgain("ShowMsgCanvas");
  game.Tap("DrawHumanCanvas/root/框/关闭");

  game.Build("藏经阁")->EnterInteraction();
  game.Wait(0.6);
  game.Tap("DrawSkillCanvas/root/框/功法库/字");
  CloseAgain("SkillChooseCanvas");
  game.Tap("DrawSkillCanvas/root/框/抽取券");
  CloseAgain("ShowMsgCanvas");
  game.Tap("DrawSkillCanvas/底栏/框/页/服装");
  game.Tap("DrawSkinCanvas/root/框/兑换/字");
  CloseAgain("ShopDuiHuanCanvas");
  EXPECT_TRUE(game.find("DrawSkinCanvas/root/框/兑换"));
  game.Tap("DrawSkinCanvas/root/框/金丝绸");
  CloseAgain("ShopDefaultCanvas");
  game.Tap("DrawSkinCanvas/root/框/关闭");
  // This tab belongs to the skill window, so closing the costumes must have led back there.
  game.Tap("DrawSkillCanvas/底栏/框/页/招募");
  EXPECT_TRUE(game.find("DrawHumanCanvas"));
}

TEST_F(DrawWindows, AnEndedPoolHasNoTabAndTakesNothing) {
  Hold("天骄弟子招募令", 1);
  OpenDraws();
  // A copy with an empty end date, so the shared pool data stays as it is. The window is then
  // pointed at the copy.
  UpPool ended = DrawHumanCanvas::singleton()->soData->pools[1];
  ended.EndTime = {};
  DrawHumanCanvas::singleton()->upPools[1] = &ended;
  game.Tap("DrawHumanCanvas/root/框/翻页/右");
  game.Tap("DrawHumanCanvas/root/面板/框/单抽");
  EXPECT_EQ(Held("天骄弟子招募令"), 1);
  EXPECT_EQ(game.at("DrawHumanCanvas/root/池子/内容").allBelow<SimpleKroBehaviour>().size(), 1u);
}

TEST_F(DrawWindows, TheFirstSkillIsTheTutorialsAndTenTurnByThemselves) {
  // One for the single draw and ten for the draw after it, so none is left for the attempt at the
  // end.
  Hold("功法抽取券", 11);
  OpenDraws("功法");
  game.Look("skill_0");
  // A reference to the live list: its size is read again after each draw, 1 and then 11.
  const auto& books = SkillSystem::singleton()->Skills();
  game.Tap("DrawSkillCanvas/root/面板/框/单抽", 1);
  ASSERT_EQ(books.size(), 1u);
  EXPECT_EQ(books[0]->skillName, "毒击");
  // The tutorial's skill is given outside the pool and doesn't count towards its guarantee.
  EXPECT_EQ(DrawSkillCanvas::singleton()->soData->pools[0].DrawsMade(), 0);
  game.Tap("DrawSkillCanvas/演出/跳过", 0);
  ASSERT_TRUE(game.until([] { return ShowSkillCardCanvas::singleton() && ShowSkillCardCanvas::singleton()->isOpen; }));
  TapBeside(0.1);
  const auto reveal = ShowSkillCardCanvas::singleton();
  EXPECT_EQ(reveal->units[0]->skillNameText->text, "毒击");
  game.Wait(0.4);
  TapBeside();

  // Selecting a tab makes the row glide, so the second tap of the pair lands where another tab has
  // moved to. Index 4 must stay selected.
  game.tapTwice(game.place(*game.at("DrawSkillCanvas/root/池子/内容").child(4)->find("name")));
  EXPECT_EQ(DrawSkillCanvas::singleton()->chooseIndex, 4) << "the next tab glides under the finger";
  game.Tap("DrawSkillCanvas/root/框/左", 0.1);
  for (int i = 0; i < 7; ++i) game.Tap("DrawSkillCanvas/root/框/右", 0.25);
  game.Look("skill_6");
  game.Tap("DrawSkillCanvas/root/面板/框/十连抽", 1.5);
  EXPECT_EQ(books.size(), 11u);
  game.Look("skill_anim");
  ASSERT_TRUE(game.until([&] { return game.find("ShowSkillCardCanvas"); }));
  // Skill cards turn one after another without a tap: after 2.5 seconds some are still closed, a
  // second later all are open.
  game.Wait(2.5);
  game.Look("skill_turning");
  EXPECT_FALSE(reveal->allOpen);
  game.Wait(1);
  EXPECT_TRUE(reveal->allOpen);
  game.Look("skill_open");
  game.Tap("ShowSkillCardCanvas/root/牌/排2/5");
  CloseAgain("SkillSimpleDetailCanvas");
  reveal->CloseOnClick();
  game.run(0.03);
  // A title that is already in full size after 0.03 seconds shows that the page didn't play its
  // opening again.
  EXPECT_EQ(DrawSkillCanvas::singleton()->titleTrans->localScale().x, 1) << "the same page goes on";
  DrawSkillCanvas::singleton()->DrawOnClick();
  EXPECT_EQ(game.LastTold(), "功法抽取券不足");
}

TEST_F(DrawWindows, TenBooksThatATapTurnsAtOnceAreNoDin) {
  Hold("功法抽取券", 10);
  OpenDraws("功法");
  game.Tap("DrawSkillCanvas/root/面板/框/十连抽");
  game.Tap("DrawSkillCanvas/演出/跳过");
  const auto reveal = ShowSkillCardCanvas::singleton();
  // Waits until the cards are filled as well as open, so that the tap finds something to turn.
  ASSERT_TRUE(game.until([&] { return reveal->isOpen && !reveal->units[0]->skillName.empty(); }));
  game.run(0.2);
  int sounds = 0;
  // The listener comes after the cards have opened, so only the sounds of the turning are counted.
  // Ten cards turned together may make two at most.
  SoundManager::OnPlaySound.add(this, [&](AudioSource*) { ++sounds; });
  TapBeside(0.1);
  EXPECT_TRUE(reveal->allOpen);
  EXPECT_GE(sounds, 1);
  EXPECT_LE(sounds, 2);
}

TEST_F(DrawWindows, CostumesAreRevealedAndNoneIsLostInTheAnimation) {
  // Two draws of ten cost 6000 and leave 299, one short of the 300 for a single draw, which is
  // refused at the end.
  Hold("金丝绸", 6299);
  OpenDraws("服装");
  game.Look("skin_0");
  EXPECT_FALSE(game.find("DrawSkinCanvas/root/框/左") || game.find("DrawSkinCanvas/root/框/右")) << "one wardrobe";
  game.Tap("DrawSkinCanvas/root/面板/框/十连抽", 1.2);
  game.Look("skin_anim");
  ASSERT_TRUE(game.until([&] { return game.find("ShowSkinDrawCanvas"); }));
  game.Wait(2.5);
  game.Look("skin_closed");
  TapBeside();
  game.Look("skin_open");
  TapBeside();

  game.Tap("DrawSkinCanvas/root/面板/框/十连抽", 1.1);
  ASSERT_TRUE(game.find("DrawSkinCanvas/演出"));
  // The game ends while the second animation runs. All 20 costumes have to be there after the
  // restart, since they were granted at the tap.
  game.Kill();
  EXPECT_EQ(SkinSystem::singleton()->AllSkin().size(), 20u);
  EXPECT_GE(Held("华服币"), 20);
  game.Wait(0.5);
  OpenDraws("服装");
  game.Tap("DrawSkinCanvas/root/面板/框/单抽");
  EXPECT_EQ(Held("金丝绸"), 299);
  EXPECT_EQ(game.LastTold(), "金丝绸不足");
}

TEST_F(DrawWindows, ADrawnCostumeShowsWhoWearsIt) {
  // The prefix of the name decides the sign: gg stands for the male one and mm for the female one.
  for (const auto& [skin, sign] : {std::pair{"toufa/gg_1_2_toufa_4", "性别_男"}, {"toufa/mm_1_2_toufa_4", "性别_女"}}) {
    ShowSkinDrawCanvas::Present(CanvasType::FullPanel, std::vector<DrawnSkin>{{skin, true}}, nullptr);
    game.Wait(1);
    TapBeside();
    EXPECT_EQ(Widget(game.find<ShowSkinDrawUnit>()).At<Image>("正面/性别").picture->assetName(), sign);
    TapBeside();
  }
}

TEST_F(DrawWindows, CouponsCountAtTheTapAndRaiseTheLevel) {
  const int before = Held("点券");
  game.Tap("商城");
  game.Look("coupon_0");
  game.Tap("免费抽取十次", 0);
  // The difference is taken before any time has run, and must equal the running count that the
  // levels are reached with.
  const int drawn = Held("点券") - before;
  EXPECT_GE(drawn, 20);
  EXPECT_EQ(Coupons::Data().hasCount, drawn);
  game.Wait(3);
  game.Look("coupon_ten");
  game.Tap("收下", 1);
  EXPECT_FALSE(game.find("DrawDianQuanCanvas"));

  const auto page = DianQuanDefaultCanvas::singleton();
  EXPECT_FALSE(page->leftBtn->object().active()) << "there is one level";
  game.Tap("抽取一次", 1.2);
  game.Tap("收下", 1);
  EXPECT_FALSE(page->oneDrawBtn->interactable);
  EXPECT_TRUE(Coupons::DrawOne(sharedRandom()).empty());
  // Setting the clock back must not lock the player out until the old time comes round again, so a
  // single draw is allowed at once.
  NetworkTime::AddHour(-5);  // the clock was ahead
  EXPECT_FALSE(Coupons::DrawOne(sharedRandom()).empty());
  EXPECT_FALSE(Coupons::DrawTen(sharedRandom()).empty());
  EXPECT_TRUE(Coupons::DrawTen(sharedRandom()).empty());
  // A count of 350 completes the first two levels, so the page moves on to the third, index 2, and
  // the red dot on the left points to boxes not yet opened.
  Coupons::Data().SetHasCount(350);
  Coupons::CheckUpLevel();
  game.Wait(0.6);
  EXPECT_EQ(page->nowIndex, 2);
  EXPECT_TRUE(page->leftRedDot->active());
  game.Look("coupon_level");

  // Reads the page's index at each call, so it hits the box of whichever level is shown at the
  // time.
  const auto tapBox = [&] {
    game.tap(game.place(*page->object().allBelow<LeiChongUnit>()[page->nowIndex]->awardBoxBtn->object().find("暗")));
  };
  // The third level isn't complete, so its box shows its contents instead of paying.
  tapBox();
  game.Wait(0.3);
  game.Look("coupon_details");
  const Ref<Object> details = page->object().allBelow<LeiChongUnit>()[2]->箱子详情;
  game.Tap(*details->find("格/1"));
  EXPECT_TRUE(game.find("ShowMsgCanvas"));
  TapBeside();
  game.tap(game.place(*details->find("CloseBG")));
  game.Wait(0.3);
  EXPECT_FALSE(details->active());
  const Vec2 strip = game.place(page->scrollRect->object());
  for (int i = 0; i < 2; ++i) game.drag(strip, strip + Vec2{400, 0}), game.Wait(2);
  game.Tap("DianQuanDefaultCanvas/root/框/仙君/右");
  EXPECT_EQ(page->nowIndex, 1) << "the one after the first, to which he has swiped";
  // From index 1 the arrows lead to 0, 0, 1, 0, 0, as going left on the first page has no effect.
  // The next box is that of level 1.
  for (const char* arrow : {"左", "左", "右", "左", "左"})
    game.Tap(format("DianQuanDefaultCanvas/root/框/仙君/{0}", arrow));
  const int tokens = Held("招募令");
  tapBox();
  // The tokens arrive at the tap, and the award window that follows must not add them again.
  EXPECT_EQ(Held("招募令"), tokens + 2);
  game.Wait(1);
  game.Look("chest");
  ASSERT_TRUE(game.until([&] { return game.find("AwardItemsCanvas"); }));
  EXPECT_EQ(Held("招募令"), tokens + 2);

  game.KillOnceSaved();
  // Read after a restart, so the received level and the spent draw of ten must have been saved.
  // Level 2 is still open.
  EXPECT_FALSE(Coupons::Receive(1));
  EXPECT_TRUE(Coupons::CanReceive(2));
  EXPECT_FALSE(Coupons::HasTenDraw());
  NetworkTime::AddHour(24);
  EXPECT_TRUE(Coupons::HasTenDraw());

  // A saved level beyond the end of the table must be brought down to the number of levels when
  // the data is loaded.
  Coupons::Data().nowLevel = 99;  // the table was longer once
  Coupons::Save();
  Coupons::DataLoad();
  EXPECT_EQ(Coupons::GetCurrentLevel(), std::ssize(Coupons::Config().累充List));
}

TEST_F(DrawWindows, VideosBuyATenDrawAndDoubleItOnce) {
  SDKManager::singleton()->Init();
  // With the first free draw gone, ten draws have to be paid for with a video.
  Coupons::Data().firstFree = false;
  game.Tap("商城", 1);
  game.Tap("抽取十次");
  game.Tap("GeneralSelectCanvas/root/框/按钮/确定");
  game.WatchVideo(), game.Wait(1);
  const int drawn = Coupons::Data().hasCount;
  EXPECT_GE(drawn, 20);
  game.Tap("奖励翻倍");
  // A video left early doubles nothing, but the offer must stay so that it can be watched again.
  game.WatchVideo(0), game.Wait(1);
  EXPECT_EQ(Coupons::Data().hasCount, drawn) << "left early";
  game.Tap("奖励翻倍");
  game.WatchVideo(), game.Wait(1);
  // The total count started at zero, so exactly twice the draw shows that the doubling was booked
  // once. The button then disappears.
  EXPECT_EQ(Coupons::Data().hasCount, 2 * drawn);
  EXPECT_FALSE(DrawDianQuanCanvas::singleton()->双倍按钮Btn->object().active());
  game.Look("coupon_doubled");
  game.Tap("收下", 1);
  game.Tap("DianQuanDefaultCanvas/root/底部/框/返回");
  EXPECT_TRUE(BackAtTheHud());
}

TEST_F(DrawWindows, TheCouponRevealClosesAtOnceWithNothingToShow) {
  // An empty draw has no cards to wait for, so the button has to close the window on the first
  // tap.
  DrawDianQuanCanvas::Present(CanvasType::PopUpPanel, Coupons::Drawn{}, Vec3{}, Callback<void()>{});
  game.Wait(0.6);
  game.Tap("收下");
  EXPECT_TRUE(BackAtTheHud());
}

TEST_F(DrawWindows, ABoxGrantsBeforeItsChestHasLoaded) {
  TimeBoxSingletonSO box;
  // A single reward in the list makes the roll certain, whatever its weight.
  box.时间宝箱奖励总列表 = {{.奖励列表 = {{{PlayerItemData::GetItemSO("灵石"), 7}, 6000}}}};
  Hold("灵石", 0);
  TimeBoxRewardCanvas::OpenBox(box);
  // The stones are there before a frame has run, and the same 7 at the end shows that the award
  // window adds none.
  EXPECT_EQ(Held("灵石"), 7);
  ASSERT_TRUE(game.until([&] { return game.find("AwardItemsCanvas"); }));
  game.Wait(0.5);
  EXPECT_FALSE(game.find("TimeBoxRewardCanvas"));
  EXPECT_EQ(Held("灵石"), 7);
}
