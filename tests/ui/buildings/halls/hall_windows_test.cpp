/*
 * Plays the windows of the sect's buildings through the screen: a typical test sets up a Visitor
 * with a level, buildings and disciples, opens a window by tapping its building, taps on, and
 * compares the texts, the messages told and the stored records. Where waiting or chance would
 * decide the outcome, it sets the records of singletons such as TradingSystem, GeLong or
 * TravelSystem directly and lets the window catch up. Time passes only when the game is run, so
 * walks, openings and closings need a run or a wait before they can be checked. Several tests tap
 * twice at one remembered point, to see what a hasty second tap reaches once the window has
 * changed beneath it.
 */
#include "../builder.h"
#include "battle/character.h"
#include "buildings/abandoned_building.h"
#include "buildings/halls/ge_long.h"
#include "buildings/halls/trading.h"
#include "buildings/halls/training_platform.h"
#include "buildings/halls/travel.h"
#include "buildings/halls/warehouse.h"
#include "buildings/halls/watchtower.h"
#include "buildings/halls/xi_ge.h"
#include "core/time/network_time.h"
#include "core/time/time_left.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skin_system.h"
#include "disciples/quality_weight.h"
#include "disciples/raising/raising.h"
#include "disciples/relation_system.h"
#include "economy/items/synthesis.h"
#include "engine/figures/figure.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/world/scenes.h"
#include "notices/game_process.h"
#include "ui/buildings/halls/dwelling_canvas.h"
#include "ui/buildings/halls/ge_long_canvas.h"
#include "ui/buildings/halls/trading_post_canvas.h"
#include "ui/buildings/halls/training_platform_canvas.h"
#include "ui/buildings/halls/travel_door_canvas.h"
#include "ui/buildings/halls/warehouse_canvas.h"
#include "ui/buildings/halls/watchtower_canvas.h"
#include "ui/buildings/halls/xi_ge_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/disciples/picker/small_windows.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/tooltips.h"
#include "world/player.h"
#include "world/work/guard_nodes.h"
#include "world/work/worker.h"

namespace {

// Adds the moves that these tests repeat. They act on whatever window is open, so the right one
// has to be on screen first.
struct Visitor : Builder {
  using Builder::Builder;

  // Asks for the interaction mode as well as the canvases: a window may be gone while the map is
  // still held.
  static bool OnBareMap() {
    return MapInteraction::Is(InterationType::None) && CanvasManager::singleton()->OnlyMainCanvasShow();
  }
  // Compares whole texts; a longer line that merely contains the words does not count.
  static int Count(std::string_view words) {
    return static_cast<int>(std::ranges::count(allInScene<Text>(), words, &Text::text));
  }

  void Open(std::string_view name) { Enter(*Find(name)); }
  // Needs the picker open. A tap on the first row leads to the disciple's page, and only the
  // button there makes the choice.
  void ChooseFirst() {
    Tap(at<HumanChooseUnitUI>().object());
    Tap(BodyDetailsCanvas::singleton()->chooseOkBtn->object());
  }
  // The name changes in the record while the details page covers the window, so the window has to
  // pick it up when that page closes.
  void RenameFromSlot(Widget slot) {
    Tap(slot);
    Tap("详情");
    Raising::Rename(*BodyDetailsCanvas::singleton()->characterData, "新名");
    Tap("BodyDetailsCanvas/root/框/关闭");
  }
  // Finds a button by the end of the method it calls, for buttons without words of their own. The
  // dot in front of a name keeps longer names with the same ending out. The first match is tapped;
  // without one the test is marked as failed but runs on.
  void TapBoundTo(std::string_view method) {
    for (Button* button : allInScene<Button>())
      if (button->click.ends_with(method)) return Tap(button->object());
    ADD_FAILURE() << method;
  }
  // Takes the item's index in the data as its index among the shown cells, so both have to stand
  // in the same order.
  WarehouseItemUnitUI& CellOf(std::string_view item) const {
    const auto& cells = WarehouseCanvas::singleton()->unitDatas;
    const auto at = std::ranges::find(cells, PlayerItemData::GetItemSO(item), &WarehouseItemUnitUIData::item);
    return *allInScene<WarehouseItemUnitUI>().at(static_cast<size_t>(at - cells.begin()));
  }
};

}  // namespace

TEST(HallWindows, EachOpensItsUpgradeAndFreesTheMap) {
  Visitor game({.level = 10, .halls = false});
  // Each round has to end on the bare map, or the next hall could not be tapped.
  for (const char* name : {"修炼台", "居所", "鸽笼", "交易阁", "藏宝阁", "哨阁"}) {
    SCOPED_TRACE(name);
    Building& hall = *game.Build(name);
    game.Enter(hall);
    game.Look(format("empty_{0}", name));
    game.TapBoundTo(".LevelUpOnClick");
    game.Tap("BuildingLevelUpCanvas/root/框/关闭");
    game.Tap(game.find<BuildingWindow>(), "root/框/关闭");
    EXPECT_TRUE(game.OnBareMap());
  }
  FrontDoorCanvas::Present(CanvasType::PopUpPanel);
  game.run(0.6);
  game.Look("gate");
  game.Tap("招募弟子");
  EXPECT_TRUE(game.find("DrawHumanCanvas") && !game.find("FrontDoorCanvas"));
}

TEST(HallWindows, StayClosedWhenAnotherFingerHasLeftTheSect) {
  Visitor game({.level = 10});
  Scenes::load("年兽大作战");
  // Stands for a tap that arrives after the scene has changed; on screen the building can no
  // longer be reached.
  game.Find("鸽笼")->EnterInteraction();
  game.run(1);
  EXPECT_FALSE(game.find<BuildingWindow>());
}

TEST(HallWindows, NameEachSecondOfAWait) {
  Visitor game({.level = 3, .buildings = {"交易阁"}});
  // Steps through the wait in frames of 0.03 seconds. The shown number may stay or drop by one,
  // but never skip a second or stand at 0 while it is visible. A failed assertion leaves only this
  // lambda, which is enough to end the loop.
  const auto watch = [&](const Text& wait) {
    for (int shown = std::atoi(wait.text.c_str()); wait.object().activeInTree(); game.frame(0.03)) {
      const int next = std::atoi(wait.text.c_str());
      ASSERT_TRUE(next > 0 && next >= shown - 1) << shown << "秒, " << wait.text;
      shown = next;
    }
  };
  TradingJob& order = *TradingSystem::singleton()->esData->jobs[0];
  order.process = TradingJobProcess::coolDown;
  // timeRight counts upwards, so this leaves 60 seconds of the cool-down.
  order.timeRight = TradingSystem::flushCountDown - 60;
  game.Open("交易阁");
  watch(*TradingPostCanvas::singleton()->units[0]->timeRightText);
  game.CloseWindows();

  GeLongEsData& visit = *GeLong::singleton()->esData;
  visit.quality = 0;
  visit.timeRight = visit.needTime - 59.4f;
  game.Open("鸽笼");
  watch(*GeLongCanvas::singleton()->倒计时);
}

TEST(Dwellings, AreFilledInTheirOrder) {
  Visitor game({.level = 4, .disciples = 24});
  const Building &large = *game.Build("居所", 2), &small = *game.Build("居所");
  // A name with a tag in it must not show up with the tag as plain text.
  Roster()[0]->BodyName = "<b>甲";
  game.Enter(large);
  game.Look("dwelling");
  EXPECT_EQ(game.Count("未入住"), 0);
  EXPECT_TRUE(Says("满级") && !Says("<b>甲"));
  game.Tap("DwellingCanvas/root/框/关闭");
  game.Enter(small);
  // The two dwellings hold 30 together and the large one is full, so every free place is in this
  // one: a roster of 24 leaves 6.
  EXPECT_EQ(game.Count("未入住"), 30 - std::ssize(Roster()));
  EXPECT_TRUE(Says(Roster()[20]->BodyName) && Says("升级"));
}

TEST(LoftWindow, HoldsThePlayerUntilHisFirstRecruit) {
  Visitor game;
  const size_t before = Roster().size();
  game.Open("鸽笼");
  GeLongCanvas& window = *GeLongCanvas::singleton();
  // The flag is set while the window is already open, so the window has to drop its buttons by
  // itself.
  GameProcessData::SetProcessComplete(GameProcessFlag::教程对话1);
  game.run(1);
  EXPECT_FALSE(window.closeBtn->active() || window.levelUpBtn->active());
  EXPECT_EQ(window.拜帖图片->picture, window.品质[2]);
  // Two taps on the card, yet the roster may grow by one only.
  game.tap(game.place(window.拜帖图片->object()));
  game.Tap(window.拜帖图片->object());
  ASSERT_TRUE(game.until([&] { return game.find("BodyDetailsCanvas"); }));
  EXPECT_EQ(Roster().size(), before + 1);
  EXPECT_EQ(GameProcessData::GetProcessFlag(), GameProcessFlag::教程等待玩家抽取鸽笼弟子);

  const Body& recruit = *BodyManager::FindPlayerBody(Roster().back()->OnlyID);
  // The newcomer's body stays hidden until the player leaves the page that introduces him.
  EXPECT_FALSE(recruit.object().active());
  game.run(0.5);
  game.Tap(BodyDetailsCanvas::singleton()->DrawCharacterDownFrame->allBelow<Button>().back()->object());
  EXPECT_TRUE(recruit.object().active() && game.OnBareMap());

  // A quarter of the wait is over, so the bar stands at 0.25, and the window can be closed again
  // now that the first recruit is in.
  GeLong::singleton()->esData->timeRight = GeLong::singleton()->esData->needTime / 4;
  game.Open("鸽笼");
  game.Look("loft_waits");
  EXPECT_NEAR(window.amount->amount, 0.25, 0.01);
  EXPECT_TRUE(window.closeBtn->active());
}

TEST(LoftWindow, BringsABoughtDiscipleAlsoToAFullSect) {
  Visitor game;
  for (const bool full : {false, true}) {
    // A limit of 0 makes any sect full, so the second round needs no crowd.
    if (full) BodyManagerES::singleton()->esData().MaxBodyCount = 0;
    int seen = 0;
    GeLongCanvas::Call({{角色品质::天骄, 1}}, {&game, [&] { ++seen; }});
    game.run(0.6);
    game.Look("loft_bought");
    game.Tap("来客/拜帖");
    ASSERT_TRUE(game.until([] { return !GeLongCanvas::singleton(); }));
    game.run(0.6);
    ASSERT_TRUE(game.find("BodyDetailsCanvas"));
    // Nothing is told while the details page is up; the message about the full sect follows when
    // it closes.
    EXPECT_TRUE(game.told.empty());
    game.Tap(BodyDetailsCanvas::singleton()->backBtn->object());
    EXPECT_EQ(seen, 1);
    EXPECT_EQ(BodyManagerES::singleton()->AllCharacterData(true).back()->角色的品质, 角色品质::天骄);
    EXPECT_TRUE(game.OnBareMap());
  }
  // The messages were not cleared between the rounds, so this also shows that the first round,
  // with room left, told nothing.
  EXPECT_EQ(game.told, Words{"活动弟子数量已达上限，新的弟子已移步十方堂"});
}

TEST(TradingWindow, DeliversRejectsAndHurries) {
  Visitor game({.level = 3, .buildings = {{"伙房", 2}, "交易阁"}});
  auto& jobs = TradingSystem::singleton()->esData->jobs;
  // Enough rice but one wood short: the delivery is refused as a whole, and the 5 bowls stay.
  jobs[0]->needItem = {{"米饭", 3}, {"灵木", 2}};
  const int pay = jobs[0]->灵石奖励, stones = Held("灵石");
  Hold("米饭", 5), Hold("灵木", 1), Hold("补天石", 100);
  game.Open("交易阁");
  const auto& cards = TradingPostCanvas::singleton()->units;
  game.Tap(*cards[0]->交付按钮);
  EXPECT_EQ(game.told, Words{"灵木 不足"});
  EXPECT_EQ(Held("米饭"), 5);

  game.Tap(cards[1], "就绪/换一单");
  game.Look("trading");
  game.Tap(cards[1], "冷却/加速");
  game.Tap("立刻完成");
  EXPECT_EQ(cards[1]->卷轴框->amount, 1);
  game.Tap(cards[2], "就绪/换一单");
  // Pushes the cool-down almost to its end, so that the card turns ready within the next 2.5
  // seconds.
  TradingSystem::singleton()->SaveUpdate(599);
  // An order that he could fill at once: a tap that slipped through to the delivery button would
  // cost him a bowl.
  jobs[2]->needItem = {{"米饭", 1}};
  EXPECT_TRUE(game.until([&] { return cards[2]->readyTrans->active(); }, 2.5));
  // Taps where the hurry button stood a moment ago, just as the card has turned ready.
  game.tap(game.place(*cards[2]->object().find("冷却/加速")));
  game.run(0.5);
  EXPECT_EQ(Held("米饭"), 5) << "he meant to hurry it";

  Hold("灵木", 2);
  game.Tap(*cards[0]->交付按钮);
  // 5 bowls less the 3 of the order. Topping up the wood was all it lacked.
  EXPECT_EQ(Held("米饭"), 2);
  EXPECT_TRUE(Says(toText(stones + pay)) && Says("1/5"));

  const auto next = jobs[0];
  // With the goods for the next order in hand, nothing but the delay after a delivery keeps the
  // quick taps from filling it.
  for (const auto& [item, count] : next->needItem) Give(item, count);
  const Vec2 finger = game.place(*cards[0]->交付按钮);
  for (int i = 0; i < 3; ++i) game.Tap(finger, 0.25);
  // Compares the pointer and not the content, so a new order with equal goods would still count as
  // another one.
  EXPECT_EQ(jobs[0], next) << "he tapped the reward away, and has not read this one";
  game.run(0.1);
  game.Tap(finger);
  // After a short pause the same tap at the same point does deliver.
  EXPECT_NE(jobs[0], next);
}

TEST(TradingWindow, StagesArePaidInOrderAndOnce) {
  Visitor game({.level = 3, .buildings = {"交易阁"}});
  for (int i = 0; i < 12; ++i) TradingSystem::CompleteOneJob();
  const int stones = Held("灵石");
  game.TapBoundTo(".ShowActivityBtnOnClick");
  game.Tap(*game.hud().交易阁按钮);
  game.Tap(TradingPostCanvas::singleton()->dailyRewardPrefab->object().parent()->child(1), "框");
  // One tapped stage pays 3000. Collecting the rest adds 10000, and a second press adds nothing,
  // so the total stays at 13000.
  EXPECT_EQ(Held("灵石"), stones + 3000);
  game.TakeRewards();
  game.Look("stages");
  game.Tap("全部领取");
  game.TakeRewards();
  game.Tap("全部领取");
  EXPECT_EQ(Held("灵石"), stones + 13000);
  EXPECT_EQ(TradingSystem::已经领取奖励(), 2);
}

TEST(TrainingWindow, ShowsWhoWasChosenWhileHeStillWalks) {
  Visitor game({.level = 3, .buildings = {"修炼台"}, .traits = false, .halls = false});
  game.Open("修炼台");
  for (int i = 0; i < 3; ++i) game.Recruit();
  Roster()[0]->talents = {"灵力丧失"};
  // Who has lost his spiritual power is not offered for training; clearing his talents brings him
  // back into the list.
  EXPECT_EQ(TrainingPlatformCanvas::OrderAllPlayerHuman().size(), Roster().size() - 1);
  Roster()[0]->talents.clear();
  game.Tap("选人修炼");
  game.ChooseFirst();
  game.Look("training");
  const TrainingPlatformCanvas& window = *TrainingPlatformCanvas::singleton();
  // He holds the place from the moment he is chosen, before he has walked there.
  EXPECT_TRUE(game.Find("修炼台")->lockWorkData()->FirstIsLockWorker());
  EXPECT_TRUE(window.trainingSpeedText->text.starts_with("当前修炼台每分钟获得"));
  game.Tap("TrainingPlatformCanvas/root/框/关闭");
  game.run(20);
  game.Open("修炼台");  // past him who sits on it
  game.Find("修炼台")->Release(0);
  game.run(0.05);
  // Releasing him empties the open window soon after, with no tap needed.
  EXPECT_TRUE(window.trainingSpeedText->text.empty() && !window.bodySkeletonParent->active());
}

TEST(TrainingWindow, TellsWhatAMinuteBrings) {
  Visitor game({.level = 5, .buildings = {{"修炼台", 2}}, .disciples = 1, .traits = false, .halls = false});
  CharacterData& trainee = *Roster()[0];
  trainee.stage.stageNum = 境界::元婴期;  // far from his next level
  trainee.SetPropertyBaseValue(PropertyType::修炼速度, 1.2f);
  game.Find("修炼台")->Assign(0, *game.WorkerOf(0));
  // Waits for the first gain, so that his walk to the platform does not fall into the measured
  // time.
  ASSERT_TRUE(game.until([&] { return trainee.stage.exp > 0; }, 30));
  game.Open("修炼台");
  EXPECT_TRUE(Says("当前修炼台每分钟获得57.6修为"));
  const int64_t before = trainee.stage.exp;
  game.Wait(300);
  // 300 seconds are 5 minutes, so 5 * 57.6 = 288; the margin of 3 allows for gains that come in
  // steps.
  EXPECT_NEAR(static_cast<double>(trainee.stage.exp - before), 5 * 57.6, 3);

  trainee.talents = {"灵力丧失"};  // a bowl of soup may give him that
  game.frame();
  EXPECT_TRUE(Says("灵力丧失，再练也不涨了"));
  trainee.talents.clear();
  game.frame();
  // Far more than the stage can take, which brings him to its limit.
  trainee.stage.AddExp(1'000'000, false);
  game.frame();
  game.Look("full_trainee");
  EXPECT_TRUE(Says("修为已满，再练也不涨了"));
}

TEST(Commissions, LikesAndDislikesSetTheTime) {
  // Two who like the work cut the time by 0.2. At that rate six would cut 0.6, but the factor
  // stops at 0.5; six who dislike it stand at 1.5.
  const std::tuple<int, const char*, float> cases[] = {
      {2, "喜欢委托", 0.8f}, {6, "喜欢委托", 0.5f}, {6, "讨厌委托", 1.5f}};
  for (const auto& [count, trait, factor] : cases) {
    const auto disciple = std::make_shared<CharacterData>();
    disciple->personalities = {trait};
    // The list repeats one and the same disciple, as the factor goes by entries.
    EXPECT_EQ(TravelDoorUnitUI::TimeFactor(DiscipleList(static_cast<size_t>(count), disciple)), factor);
  }
}

TEST(Commissions, FromTheOfferOverARestartToThePay) {
  Visitor game({.level = 3, .buildings = {"委托板", "伙房"}, .disciples = 4, .halls = false});
  // Fetches the job afresh at each use: the restart further down replaces the records, and a kept
  // reference would point at the old one.
  const auto job = []() -> TravelJob& { return *TravelSystem::singleton()->esData->jobs[0]; };
  const auto card = [](size_t i) { return TravelDoorCanvas::singleton()->units[i]; };
  game.Find("伙房")->Assign(0, *game.WorkerOf(0));
  game.Open("委托板");
  // Keeps the point on the screen, so later taps land there whatever the card shows by then.
  const Vec2 reroll = game.place(Widget(card(0)).At("未领取/刷新"));
  game.Tap(reroll, 0.2);
  game.Tap(reroll);
  EXPECT_TRUE(Says("刷新(2/3)")) << "a double tap takes one, and leaves an offer that he has seen";
  // Takes the last two of the three rerolls, which leaves the button dim.
  for (int i = 0; i < 2; ++i) game.Tap(reroll);
  const Button& none = Widget(card(0)).At<Button>("未领取/刷新");
  EXPECT_TRUE(Says("刷新(0/3)") && none.dim);
  NetworkTime::AddHour(24);
  game.run(1.2);
  EXPECT_FALSE(Says("刷新(0/3)") || none.dim) << "a new day";
  game.Tap(card(0), "未领取/奖励/4");
  EXPECT_EQ(ShowMsgCanvas::singleton()->nameText->text, job().物品奖励.at(0).itemName);
  game.Look("award");
  game.Tap(Vec2{20, 20});
  // Asks for two while the squad is still empty, to get the refusal; Show makes the card read the
  // changed record.
  job().needMinBody = 2;
  TravelDoorCanvas::singleton()->Show();
  game.Tap(card(0), "未领取/接下");
  EXPECT_NE(game.TextAt("一/挑人/要求").find("至少2人"), std::string::npos);
  game.Tap(card(0), "挑人/按钮/出发");
  EXPECT_EQ(game.told, Words{"出征人数不足 2个"});
  game.Tap(card(0), "挑人/按钮/自动");
  EXPECT_EQ(card(1)->OrderAllPlayerHuman().size(), 1u);  // the cook
  game.Tap(*card(0)->bodyBtns[0]);
  game.Look("squad");
  game.Tap("撤下");
  EXPECT_FALSE(card(0)->bodys[0]);
  game.Tap(card(0), "挑人/按钮/返回");
  game.Tap(card(0), "未领取/接下");
  game.Find("伙房")->Release(0);
  // The trait lengthens the journey, so the time promised before leaving has to include it to
  // match the one stored afterwards.
  for (const auto& disciple : Roster()) disciple->personalities = {"讨厌委托"};
  game.Tap(*card(0)->bodyBtns[0]);
  game.ChooseFirst();
  const std::string promised = card(0)->squadTime->text;
  const Vec2 go = game.place(Widget(card(0)).At("挑人/按钮/出发"));
  game.Tap(go, 0.2);
  game.Tap(go, 0.6);
  EXPECT_FALSE(game.find("SpeedUpCanvas")) << "a double tap asks for speed at once";
  EXPECT_EQ(promised, WaitText({.left = job().NeedTime()}));
  const int points = job().大成功概率点数;
  EXPECT_GT(points, 0);
  // The squad kept its other members when the card was turned back, and only the emptied slot was
  // filled again: of four disciples three go.
  EXPECT_EQ(job().bodyIDs.size(), Roster().size() - 1);

  game.Restart();
  game.run(0.6);
  Hold("补天石", 999);
  game.TapBoundTo(".ShowActivityBtnOnClick");
  game.Tap(*game.hud().委托板按钮);
  // The chance was settled on departure and has to survive the restart instead of being rolled
  // anew.
  EXPECT_EQ(job().大成功概率点数, points);
  game.Tap(card(2), "未解锁/解锁");
  // One short of the price of 1000, and nothing is taken; with exactly 1000 the slot opens and the
  // purse is empty.
  EXPECT_EQ(Held("补天石"), 999);
  Hold("补天石", 1000);
  game.Tap(card(2), "未解锁/解锁");
  EXPECT_TRUE(TravelSystem::singleton()->esData->unlock3Travel && Held("补天石") == 0);
  game.Look("under_way");

  Hold("补天石", 5000);
  game.Tap(card(0), "上路/没办完/加速");
  game.Tap("立刻完成");
  game.Look("back");
  const int stones = Held("灵石"), pay = job().灵石奖励;
  game.Tap(card(0), "上路/办完/领取");
  // At least the promised pay, as a great success may bring more.
  EXPECT_GE(Held("灵石"), stones + pay);
  // With the reward taken, everybody can be chosen again.
  EXPECT_EQ(card(0)->OrderAllPlayerHuman().size(), Roster().size());
}

TEST(Bag, SellsAtMostWhatIsHeldNow) {
  Visitor game;
  // Leads from the cell to the question before the sale. One tap on minus brings the count to 0,
  // so more is the number offered, as far as the stock allows.
  const auto offer = [&](int more) {
    game.Tap(*game.CellOf("灵木").btn);
    game.Look("details");
    game.Tap("详情/框/出售");
    game.Tap("个数/减");
    for (int i = 0; i < more; ++i) game.tap("个数/加");
    game.Look("sale");
    const Vec2 finger = game.place(game.at("出售/框/出售")) + Vec2{80, 0};
    game.Tap(finger, 0.2);
    game.Tap(finger);  // above what sells without a further question
    game.Look("question");
  };
  Hold("灵木", 14), Hold("灵石", 0);
  game.Open("藏宝阁");
  offer(1);
  game.Tap("取消");
  game.Tap("详情/框/出售");
  game.Tap("出售/框/关闭");
  game.Tap("详情/框/关闭");
  offer(10);
  game.TapBoundTo(".二级确认出售按钮响应");
  // Ten pieces at 8 each; 4 of the 14 are left.
  EXPECT_EQ(Held("灵石"), 80);
  offer(9);
  // The stock shrinks while the question is open. Only the 3 still held are sold, and 80 + 3 * 8
  // makes 104.
  Hold("灵木", 3);
  game.TapBoundTo(".二级确认出售按钮响应");
  EXPECT_EQ(Held("灵木"), 0);
  EXPECT_EQ(Held("灵石"), 104);
}

TEST(Bag, IsSortedPagedAndEnlarged) {
  Visitor game({.items = {{"灵木", 500}, {"米饭", 7}, {"五色灵木", 5}, {"五色锻石", 4}, {"低级修为丹", 9}}});
  Hold("补天石", 500), Hold("招募令", 2);
  const int slots = PlayerItemData::MaxBagSlot();
  game.Tap(*game.hud().藏宝阁按钮);
  game.Look("bag");
  const WarehouseCanvas& window = *WarehouseCanvas::singleton();
  EXPECT_EQ(std::ssize(window.unitDatas), slots);
  game.Tap(*game.CellOf("灵木").btn);
  // Remembers where the cross was, as the first tap closes the details and the second falls on
  // whatever lies there.
  const Vec2 cross = game.place(game.at("详情/框/关闭"));
  game.Tap(cross, 0.25);
  game.Tap(cross);
  EXPECT_FALSE(window.unitDatas[0].item->requiresInventorySlot) << "no double tap on the cross reaches the tab below";
  game.Tap(*game.CellOf("灵木").btn);
  const Vec2 next = game.place(game.at("翻页/下一页"));
  game.Tap(next, 0.25);
  game.Tap(next);
  EXPECT_TRUE(window.pageText->text.starts_with("2/")) << "a quick hand closes the details on its way";
  game.Tap("翻页/上一页");
  game.Tap("生产材料");
  EXPECT_FALSE(window.unitDatas.empty());
  for (const auto& cell : window.unitDatas) EXPECT_EQ(cell.item->itemType, ItemType::生产材料);

  game.Tap("扩充格子");
  game.Look("expansion");
  game.Tap("扩充/框/扩充");
  EXPECT_EQ(game.told, Words{"五色锻石不足"});
  Hold("五色锻石", 5);
  game.Tap("扩充/框/扩充");
  // The fifth stone made the difference: the bag grows by 20 slots and the 500 held for the price
  // are gone.
  EXPECT_EQ(PlayerItemData::MaxBagSlot(), slots + 20);
  EXPECT_EQ(Held("补天石"), 0);
  game.Tap("扩充格子");
  game.Tap("扩充/框/关闭");
  game.Tap("扩充格子");
  game.Tap(window.扩展藏宝阁所需材料Prefab, "Image");
  // Asking where a material comes from closes the expansion window, so the two do not lie on top
  // of each other.
  EXPECT_TRUE(game.find("ShowWhereToGetItCanvas") && !window.扩充藏宝阁->active());
  EXPECT_FALSE(game.at("牌/扩充").get<Button>()->dim);
  // Counts from 1 because one enlargement was already bought through the window.
  for (int bought = 1; bought < Warehouse::最大升级仓库格等级; ++bought) game.Find<Warehouse>("藏宝阁")->AddSlotLevel();
  game.Tap("ShowWhereToGetItCanvas/root/框/关闭");
  EXPECT_TRUE(game.at("牌/扩充").get<Button>()->dim) << "there is no more to buy";
}

TEST(Bag, OpensWithoutItsBuildingAndUsesItems) {
  Visitor game({.halls = false});
  // Gathers the items of three kinds, from which the test picks one with a recipe and one with
  // options. Looking them up keeps the test free of fixed item names.
  const auto& all = [] {
    std::vector<ItemSO*> items;
    for (ItemType type : {ItemType::稀有材料, ItemType::消耗品, ItemType::其他材料})
      std::ranges::copy(PlayerItemData::itemSOCache(type), std::back_inserter(items));
    return items;
  }();
  const std::string& fragment =
      (*std::ranges::find_if(all, [](auto* it) { return HeChengTable::Find(it->Name); }))->Name;
  const std::string& box =
      (*std::ranges::find_if(all, [](auto* it) { return dynamic_cast<OptionalItemSO*>(it); }))->Name;
  Hold(fragment, 1), Hold(box, 1);
  // There is no building to tap, so the bag is opened by the button of the main screen.
  game.hud().WarehouseOpenBtnOnClick();
  game.run(0.6);
  game.Tap("扩充格子");
  EXPECT_EQ(game.told, Words{"藏宝阁完工后才能扩充"});
  // What a tap opens depends on the item: a fragment leads to synthesis, a box to the choice of
  // its content.
  game.Tap(*game.CellOf(fragment).btn);
  game.Tap("HeChengCanvas/root/框/关闭");
  game.Tap(*game.CellOf(box).btn);
  EXPECT_TRUE(game.find("OptionalItemCanvas"));
}

TEST(TowerWindow, PostsWatchesHealsAndWithdrawsASentry) {
  Visitor game({.level = 6, .buildings = {{"哨阁", 2}}, .disciples = 3});
  Watchtower& tower = *game.Find<Watchtower>("哨阁");
  game.Enter(tower);
  // A tower of the second level has two posts, and both are vacant.
  EXPECT_EQ(game.Count("派人放哨"), 2);
  EXPECT_TRUE(game.find("WatchtowerCanvas/root/框/空"));
  WatchtowerWorkerUnit& card = game.at<WatchtowerWorkerUnit>();
  game.Tap(*card.没有工人Frame);
  game.ChooseFirst();
  auto& post = dynamic_cast<WatchtowerWorkingSpace&>(*tower.GetWorkingSpace()[0]);
  // He has to arrive before there is anybody to watch.
  ASSERT_TRUE(game.until([&] { return bool(post.watchtowerWorker); }, 60));
  // Puts the spoils in directly, so the test need not wait for beasts to be felled.
  tower.AddDropItem(PlayerItemData::GetItemSO("灵木"), 24);
  game.Tap(*card.ObserveBodyBtn);
  game.Look("watching");
  EXPECT_TRUE(CameraManager::singleton()->subCamera->effective() && Says("24"));
  EXPECT_FALSE(game.find("WatchtowerCanvas/root/框/空"));
  game.Tap(game.at<WatchtowerResourcesUnit>());
  EXPECT_TRUE(Says("灵木"));
  game.Tap(Vec2{20, 20});
  const int wood = Held("灵木");
  game.Tap("全部收取");
  EXPECT_EQ(Held("灵木"), wood + 24);

  Body& sentry = *tower.WorkerOf(0)->body;
  // Damage far beyond any health, with no attacker, to fell him at once.
  sentry.character()->GetTrueDamage(nullptr, BuffID::none, 1e9f, 真实伤害类型::特殊);
  ASSERT_TRUE(game.until([&] { return card.recoverHealthBtn->active(); }, 60));
  game.Look("healing");
  Hold("补天石", 100);
  game.Tap(*card.recoverHealthBtn);
  game.Tap("立刻完成");
  EXPECT_FALSE(card.工作状态蒙版->active());
  // Paying ends the healing at once: the mask is gone and the bar is full.
  EXPECT_EQ(card.healthAmount->amount, 1);

  sentry.character()->GetTrueDamage(nullptr, BuffID::none, 1e9f, 真实伤害类型::特殊);
  ASSERT_TRUE(game.until([&] { return card.recoverHealthBtn->active(); }, 60));
  // This time he recovers by himself, and the button for withdrawing him appears.
  ASSERT_TRUE(game.until([&] { return card.stopWorkBtn->active(); }, 61));
  // Taps where the healing button stood; the tap comes just as the withdrawal button has become
  // usable, and must not send him away.
  game.tap(game.place(*card.recoverHealthBtn));
  game.run(0.5);
  EXPECT_TRUE(tower.WorkerOf(0)) << "the player meant to hurry him";

  game.RenameFromSlot(Widget(card).At("有人/人"));
  EXPECT_EQ(card.workerName->text, "新名");
  game.Tap(card, "有人/人");
  game.Look("sentry_menu");
  game.Tap(*Widget(HumanSimpleDetailCanvas::singleton()->changeBtn));
  game.ChooseFirst();
  game.Tap(*card.stopWorkBtn);
  game.run(5);
  // The replacement is withdrawn as well, so both posts ask for a sentry again.
  EXPECT_EQ(game.Count("派人放哨"), 2);
  game.Tap("WatchtowerCanvas/root/框/关闭");
  // The second camera must not go on filming once the window that shows its picture is closed.
  EXPECT_FALSE(CameraManager::singleton()->subCamera->effective());
  EXPECT_TRUE(tower.flushDropItem.empty());
}

TEST(WeddingWindow, OffersSingleFriendsAndMarriesThem) {
  Visitor game({.level = 6, .buildings = {"喜阁"}, .disciples = 5});
  const DiscipleList all = Roster();
  const auto relate = [&](size_t a, size_t b, float favour, RelationType type) {
    RelationSystem::singleton()->SetRelationType(all[a]->OnlyID, all[b]->OnlyID, favour, type);
  };
  game.Open("喜阁");
  XiGeCanvas& window = *XiGeCanvas::singleton();
  const Button& marry = *window.object().find("root/喜帖/内容/结契")->get<Button>();
  EXPECT_TRUE(marry.dim && window.right->get<Button>()->dim);
  game.Tap(*window.left, "请");
  // The right side stays out of reach until somebody stands on the left.
  game.Tap(*window.right);
  // Each of the others fails for one reason: 1 is married to 2, 3 is a brother and no friend, and
  // 4 is one point short of full favour.
  relate(0, 1, 100, RelationType::朋友), relate(1, 2, 0, RelationType::伴侣);
  relate(0, 3, 100, RelationType::兄弟), relate(0, 4, 99, RelationType::朋友);
  // Disciple 0 is offered because of his full friendship with 1, though 1 is married; that shows
  // only when the right side is chosen.
  EXPECT_EQ(XiGeCanvas::CanAddLeftHuman(), DiscipleList{all[0]});
  game.Tap(*window.left);
  game.ChooseFirst();
  game.Tap(*window.right);
  EXPECT_EQ(game.told, (Words{"没有好感度满的朋友关系", "没有好感度满的单身朋友关系"}));

  relate(0, 4, 100, RelationType::朋友);
  // Lends him the special body that may not marry and keeps his own, which is put back once the
  // refusal is heard.
  const BodyType born = std::exchange(all[4]->skinData.bodyType, BodyType::SpecialMan);
  game.Tap(*window.right);
  game.Tap(game.at<HumanChooseUnitUI>().object());
  EXPECT_EQ(game.told.back(), "天道弟子无法结契");
  all[4]->skinData.bodyType = born;
  game.ChooseFirst();
  EXPECT_EQ(window.rightCharacter, all[4]);
  game.RenameFromSlot(*window.right);
  EXPECT_EQ(Widget(window.right).At<Text>("名").text, "新名");
  relate(0, 4, 100, RelationType::兄弟);  // on the page that a slot opens
  window.Refresh();
  // The pair no longer fits, so a refresh takes the right one out.
  EXPECT_FALSE(window.rightCharacter);
  relate(0, 4, 100, RelationType::朋友);
  game.Tap(*window.left);
  game.Tap("撤下");
  // The right one was chosen to match the left, so removing the left empties both sides.
  EXPECT_FALSE(window.leftCharacter || window.rightCharacter);
  game.TapBoundTo("XiGeCanvas.CloseOnClick");
  EXPECT_TRUE(game.OnBareMap());

  // The same call that a disciple's relationship page makes; it opens the window with both places
  // filled.
  RelationshipUnit::mOnWantToMarry(all[0], all[4]);
  game.run(0.6);
  game.Look("couple");
  EXPECT_TRUE(window.leftAnim->active() && window.frame->size().y > 1000);
  EXPECT_FALSE(marry.dim || window.right->get<Button>()->dim);
  game.Tap("结为伴侣");
  game.Tap("取消");
  game.Tap("结为伴侣");
  window.Refresh();  // a harvest comes in
  game.Look("proposal");
  // The refresh must not sweep away the question that the player is about to answer.
  EXPECT_TRUE(Says("是否将" + all[4]->BodyName + "许配给" + all[0]->BodyName));
  game.Tap("拜堂");
  EXPECT_TRUE(RelationSystem::singleton()->HasRelationship(all[0]->OnlyID, all[4]->OnlyID, RelationType::伴侣));
  EXPECT_FALSE(game.OnBareMap());
  // The ceremony plays first, and the map comes free only after it.
  EXPECT_TRUE(game.until(game.OnBareMap, 30));
}

TEST(HallWindows, AreUpgradedToTheTopAndSaySo) {
  Visitor game({.level = 20, .halls = false});
  for (const char* name : {"修炼台", "交易阁", "藏宝阁", "哨阁", "伙房"}) {
    SCOPED_TRACE(name);
    const int top = dynamic_cast<const LevelledBuilding&>(*PrefabManager::buildings[name]).MaxLevel();
    // Built one level below the top, so a single upgrade is enough to reach it.
    auto& hall = dynamic_cast<LevelledBuilding&>(*game.Build(name, top - 1));
    // Exactly the price of the next level, so after the upgrade no spirit stones may be left.
    for (const auto& [item, count] : ItemList(hall.NextLevel()->buildNeedItem.itemso)) Hold(item, count);
    game.Enter(hall);
    game.TapBoundTo(".LevelUpOnClick");
    game.Look(format("upgrade_{0}", name));
    game.Tap("BuildingLevelUpCanvas/root/框/升级");
    EXPECT_TRUE(game.OnBareMap() && Held("灵石") == 0);
    game.at<AbandonedBuilding>().SpeedUpBuilding(1e7);
    game.run(1);
    game.Tap("完工");
    game.run(1);
    // The hall is looked up again, as the upgrade put a building site in its place and the old
    // reference must not be used.
    game.Enter(*game.Find(name));
    game.told.clear();
    game.TapBoundTo(".LevelUpOnClick");
    EXPECT_EQ(game.told, Words{"已满级"});
    game.CloseWindows();
  }
}

TEST(TrainingWindow, ForgetsADismissedTraineeWhoWasAway) {
  Visitor game({.level = 3, .buildings = {"修炼台"}, .disciples = 1, .halls = false});
  game.Find("修炼台")->Assign(0, *game.WorkerOf(0));
  game.Open("修炼台");
  const TrainingPlatformCanvas& window = *TrainingPlatformCanvas::singleton();
  // The details page now covers the training window, which stays open beneath it.
  game.TapBoundTo(".BodyDetailOnClick");
  game.WorkerOf(0)->ExitWork();
  // Without this he might walk back to the platform by himself before he is dismissed.
  game.WorkerOf(0)->workerAI->setEnabled(false);
  game.run(3);
  ASSERT_FALSE(game.Find("修炼台")->WorkerOf(0));
  Player::singleton()->RemoveBody(Roster()[0], nullptr);
  game.Tap(BodyDetailsCanvas::singleton()->backBtn->object());
  game.run(1);
  // The record is gone, so the window must show nobody instead of the trainee it remembered.
  EXPECT_TRUE(Says("没有弟子") && !window.bodySkeletonParent->active());
}

TEST(TrainingWindow, KeepsWhoCameByHimselfInViewWhenHeGetsUp) {
  Visitor game({.level = 3, .buildings = {"修炼台"}, .disciples = 1, .halls = false});
  // Nobody assigns him: he picks the platform himself, so he is not bound to it.
  ASSERT_TRUE(game.until([&] { return game.Find("修炼台")->WorkerOf(0); }, 60));
  game.Open("修炼台");
  game.WorkerOf(0)->ExitWork();
  game.run(0.1);
  // Unlike a released trainee, he stays in the picture though he has left the seat.
  EXPECT_TRUE(TrainingPlatformCanvas::singleton()->bodySkeletonParent->active());
}

TEST(TowerWindow, ShowsTheChosenSentryAtOnce) {
  Visitor game({.level = 6, .buildings = {"哨阁"}, .disciples = 2, .halls = false});
  game.Open("哨阁");
  WatchtowerWorkerUnit& card = game.at<WatchtowerWorkerUnit>();
  game.Tap(*card.没有工人Frame);
  game.ChooseFirst();
  // Checked right after the choice, before he can have walked to the tower.
  EXPECT_TRUE(card.显示工人Frame->active());
  game.Tap(card, "有人/血");
  game.TapBoundTo(".DetailsOnClick");
  // Dismissed while his own page is open; the card beneath has to turn vacant again after the way
  // back.
  Player::singleton()->RemoveBody(BodyDetailsCanvas::singleton()->characterData, nullptr);
  game.Tap(BodyDetailsCanvas::singleton()->backBtn->object());
  EXPECT_TRUE(game.until([&] { return card.没有工人Frame->active(); }));
}

TEST(TowerWindow, WatchesNobodyWhoIsReplaced) {
  Visitor game({.level = 6, .buildings = {"哨阁"}, .disciples = 2, .halls = false});
  game.Find("哨阁")->Assign(0, *game.WorkerOf(0));
  game.Open("哨阁");
  game.Tap(*game.at<WatchtowerWorkerUnit>().ObserveBodyBtn);
  EXPECT_TRUE(CameraManager::singleton()->subCamera->effective());
  // The same post, so the second disciple pushes out the one being watched, and the camera has to
  // let go.
  game.Find("哨阁")->Assign(0, *game.WorkerOf(1));
  game.run(0.1);
  EXPECT_FALSE(CameraManager::singleton()->subCamera->effective());
}

TEST(TowerWindow, TellsThatAHealerFellsNoBeast) {
  Visitor game({.level = 6, .buildings = {"哨阁"}, .disciples = 1, .halls = false});
  // Swaps his first skill for a healing one, so that he has nothing to hurt a beast with.
  game.Disciple(0)->RemoveSkill(0);
  game.Disciple(0)->AddSkill(Book("基础治疗"), 0);
  game.Open("哨阁");
  game.Tap(*game.at<WatchtowerWorkerUnit>().没有工人Frame);
  game.ChooseFirst();
  game.Look("healer");
  EXPECT_TRUE(Says("哨兵的功法伤不了妖兽，请换人或换功法"));

  // One harmful skill in another slot is enough to turn the warning back into the usual hint.
  game.Disciple(0)->AddSkill(Book("毒击"), 1);
  game.frame();
  EXPECT_TRUE(Says("点击弟子上方眼睛按钮查看其活动..."));
}

TEST(LoftWindow, AVisitorToAFullSectWaitsOutside) {
  Visitor game;
  BodyManagerES::singleton()->esData().MaxBodyCount = 0;
  game.Open("鸽笼");
  game.Tap("来客/绳子");  // as well as the card
  ASSERT_TRUE(game.until([&] { return game.find("BodyDetailsCanvas"); }));
  game.run(0.5);
  game.Tap(BodyDetailsCanvas::singleton()->DrawCharacterDownFrame->allBelow<Button>().back()->object());
  EXPECT_EQ(game.told, Words{"活动弟子数量已达上限，新的弟子已移步十方堂"});
  // The visitor counts as received although he waits outside, so the loft is no longer ready.
  EXPECT_FALSE(GeLong::singleton()->isComplete());
}

TEST(LoftWindow, WhoIsCalledAwayHearsLaterThatTheVisitorWaitsOutside) {
  Visitor game;
  BodyManagerES::singleton()->esData().MaxBodyCount = 0;
  game.Open("鸽笼");
  game.Tap("来客/绳子");
  ASSERT_TRUE(game.until([&] { return game.find("BodyDetailsCanvas"); }));
  // The game ends while the newcomer's page is still open, before the player has heard where he
  // went.
  game.KillOnceSaved();
  EXPECT_EQ(game.TakeTold(), "活动弟子数量已达上限，新的弟子已移步十方堂");
  game.KillOnceSaved();
  // The message was delivered after the first restart and must not come again.
  EXPECT_EQ(game.TakeTold(), "");
}

TEST(TradingWindow, StagesFollowTheCalendar) {
  Visitor game({.level = 3, .buildings = {"交易阁"}, .halls = false});
  game.Open("交易阁");
  // Seven days in a row take in a weekend, whatever day the test starts on.
  for (int day = 0; day < 7; ++day) {
    // One finished order a day, so that the 0 after the change of date comes from a reset.
    TradingSystem::CompleteOneJob();
    game.away(24 * 3600);
    game.run(3);
    EXPECT_TRUE(Says("0/20"));
    // The stage of 50 orders is on show at weekends only.
    EXPECT_EQ(Says("0/50"), PlayerDailySystem::IsWeekend());
  }
}

TEST(Commissions, ASquadThatIsNoLongerShownLetsOthersHaveItsDisciples) {
  Visitor game({.level = 3, .buildings = {"委托板"}, .disciples = 3, .halls = false});
  game.Open("委托板");
  TravelDoorUnitUI &first = *TravelDoorCanvas::singleton()->units[0],
                   &second = *TravelDoorCanvas::singleton()->units[1];
  game.Tap(first, "未领取/接下");
  game.Tap(first, "挑人/按钮/自动");
  game.Tap(first, "挑人/按钮/返回");
  game.Tap(second, "未领取/接下");
  game.Tap(second, "挑人/按钮/自动");
  // Five slots and three disciples: the second card could take all of them, though the first had
  // picked them before it was turned back.
  EXPECT_EQ(std::ranges::count(second.bodys, nullptr), 2);
  game.Tap(second, "挑人/按钮/出发");
  game.Tap(first, "未领取/接下");
  EXPECT_EQ(std::ranges::count(first.bodys, nullptr), 5) << "they are away";
  game.Tap(first, "挑人/按钮/自动");
  EXPECT_EQ(game.told, Words{"没有闲着的弟子了"});
}

TEST(Commissions, TheLeaderOnHisWayShowsWhenHisCostumeGoesToAnother) {
  Visitor game({.level = 3, .buildings = {"委托板"}, .disciples = 2, .halls = false});
  const DiscipleRecord leader = Roster()[1], other = Roster()[0];
  SkinSystem& wardrobe = *SkinSystem::singleton();
  wardrobe.AddSkin("toufa/mm_1_4_toufa_2", true);
  // The leader wears the headdress before he leaves, which makes his figure on the card taller.
  wardrobe.ChangeDress(*wardrobe.AllSkin()[0], leader->OnlyID);
  TravelSystem::singleton()->esData->jobs[0]->needMinBody = 1;
  game.Open("委托板");
  TravelDoorUnitUI& card = *TravelDoorCanvas::singleton()->units[0];
  game.Tap(card, "未领取/接下");
  card.BodySet(0, leader, true);
  game.Tap(card, "挑人/按钮/出发");
  const float crowned = card.teamSpine->bounds().size().y;
  ShowDisciple(other);
  game.Await<BodyDetailsCanvas>();
  wardrobe.ChangeDress(*wardrobe.AllSkin()[0], other->OnlyID);
  game.Tap("BodyDetailsCanvas/root/框/关闭");
  // The headdress has gone to the other one, so the figure on the road has to lose at least a
  // tenth of its height.
  EXPECT_LT(card.teamSpine->bounds().size().y, crowned * 0.9f);
}

TEST(Commissions, RefuseWhoIsLockedToAWorkshop) {
  Visitor game({.level = 3, .buildings = {"委托板", "伙房"}, .disciples = 1, .halls = false});
  game.Open("委托板");
  TravelDoorUnitUI& card = *TravelDoorCanvas::singleton()->units[0];
  game.Tap(card, "未领取/接下");
  game.Tap(card, "挑人/按钮/自动");
  game.Recruit();
  // The new recruit is bound to the kitchen, so the list shows him but the squad cannot have him.
  game.Find("伙房")->Assign(0, *game.WorkerOf(1));
  game.Tap(*card.bodyBtns[0]);
  game.Tap(*Widget(HumanSimpleDetailCanvas::singleton()->changeBtn));
  game.Tap(game.at<HumanChooseUnitUI>().object());
  EXPECT_EQ(game.told, Words{"角色已经绑定了固定工作"});
  // The picker stays open after the refusal, so that the player can take somebody else.
  EXPECT_TRUE(game.find("HumanChooseCanvas"));
}
