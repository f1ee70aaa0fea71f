/*
 * Plays through the workshop, building-site and harvest windows as a player would and checks what
 * the bag, the queues and the screen hold afterwards. A test builds a small sect with a Builder,
 * brings it into a state such as finished goods or a half-built house, then taps, drags and lets
 * game time run. Managers and canvases are reached through singletons, so the Builder must exist
 * before the helpers touch the scene. Time matters throughout: windows, bubbles and flying goods
 * need some run time to appear or go, and short gaps between taps stand for double taps.
 */
#include "audio/sound_manager.h"
#include "builder.h"
#include "buildings/abandoned_building.h"
#include "buildings/auto_factory.h"
#include "buildings/build_es_manager.h"
#include "buildings/factory.h"
#include "disciples/character_data.h"
#include "disciples/raising/raising.h"
#include "engine/assets/resources.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "sect/tech_tree.h"
#include "ui/buildings/collect_hint_canvas.h"
#include "ui/buildings/site_windows.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/buildings/workshops/factory_details_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/disciples/role_bubble_mgr.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/sect/zong_men_mgr_canvas.h"
#include "world/player.h"
#include "world/units/body.h"

namespace {

// Relies on the scene listing the job units in slot order, counted from 0. An index beyond the
// slots on screen makes at() throw, so the workshop window has to be open first.
Object& Slot(int index, std::string_view part) {
  return *allInScene<FactoryDetailsCanvas::JobUnit>().at(static_cast<size_t>(index))->object().find(part);
}

void Finish(Factory& factory, int jobs) {
  Queue(factory, jobs);
  // Far more work than the jobs here take, so whatever was queued before this call is finished
  // along with the new jobs.
  factory.SpendWork(1e6);
  factory.Save();
}

// Bubbles are looked up by the building's onlyID. The result is dereferenced twice without a
// check, so call this only once the building has its bubble.
CollectHintUnitUI& BubbleOf(const Building& building) {
  return **CollectHintCanvas::singleton()->FactoryAndUnitDic().Find(building.onlyID);
}

// What a tap harvests, in view and with something to hand over.
const Object& RipeBubble(Builder& game, Building& workshop) {
  Finish(dynamic_cast<Factory&>(workshop), 1);
  // The camera goes to the workshop and a second passes before the bubble is looked up, because
  // BubbleOf needs it to exist and callers turn the returned object into a screen position.
  game.Aim(workshop);
  game.run(1);
  return BubbleOf(workshop).btn->object();
}

}  // namespace

// The table pins both the rates and the points where they change. From 100 to 300 seconds the
// price rises by 20, one stone per 10 seconds; from 660 to 4260 it rises by 120, one per 30
// seconds. One second past 660 already costs one more, and one second past 4260 costs two more.
TEST(SpeedUp, PriceGrowsInThreeSteps) {
  const std::pair<float, int> prices[] = {{1, 10},   {61, 10},  {71, 11},    {100, 13},  {300, 33},
                                          {660, 69}, {661, 70}, {4260, 189}, {4261, 191}};
  for (const auto& [seconds, price] : prices) EXPECT_EQ(SpeedUpCanvas::PriceOf(seconds), price) << seconds;
}

TEST(SpeedUp, TakesOnlyWhatTheRestNeeds) {
  Builder game({.items = {{"1分钟加速符", 40}, {"10分钟加速符", 1}}});
  Hold("补天石", 500);
  // The work runs at double speed, so a talisman takes off twice its face value: the callback
  // below subtracts seconds * 2.
  TimeLeft time{3000, 3000, 2};
  // Both callbacks share the local time by reference, so the test can change the remaining time
  // behind the open window.
  const auto offer = [&] {
    SpeedUpCanvas::Offer(nullptr, "建造加速", {&game, [&] { return time; }},
                         {&game, [&](float seconds) { time.left -= seconds * time.speed; }});
    game.run(0.5);
  };
  offer();
  game.Tap(game.RowOf<SpeedUpUnit>("10分钟加速符").object());
  // Ten minutes take off 600 * 2 = 1200 of the 3000 seconds and leave 1800. It was the only one of
  // its kind, so its row must vanish.
  game.Tap(game.RowOf<SpeedUpUnit>("10分钟加速符").useBtns[0]->object());
  EXPECT_FALSE(Says("10分钟加速符"));
  game.Tap(game.RowOf<SpeedUpUnit>("1分钟加速符").object());
  game.Look("speed_up");
  game.Tap("用法/几张");
  game.Tap(game.RowOf<SpeedUpUnit>("1分钟加速符").object());
  game.Tap("用法/几张");
  // The remaining 1800 seconds need 1800 / (60 * 2) = 15 talismans, which the two rounds use up
  // together: 40 - 15 = 25. With nothing left to shorten, the window closes by itself.
  EXPECT_EQ(Held("1分钟加速符"), 25);
  EXPECT_FALSE(game.find("SpeedUpCanvas"));

  time.left = 100;
  offer();
  // The work ends while the window still stands open. The button's handler is called directly,
  // with no frame in between that could close the window first, and it must not charge for work
  // that is already done.
  time.left = -1;
  SpeedUpCanvas::singleton()->使用补天石立刻完成OnClick();
  EXPECT_EQ(Held("补天石"), 500);
}

TEST(SpeedUp, ADoubleTapOnARowBurnsNoTalisman) {
  Builder game({.items = {{"1小时加速符", 20}}});
  // The second callback does nothing, so the time stays at 36000 seconds however many talismans
  // are used, and only the count in the bag tells what a tap did.
  SpeedUpCanvas::Offer(nullptr, "研究加速", {&game, [] { return TimeLeft{36000, 36000}; }}, {&game, [](float) {}});
  game.run(0.5);
  const Vec2 use = game.place(*game.RowOf<SpeedUpUnit>("1小时加速符").object().find("使用"));
  // The screen position was taken beforehand, so the second tap lands on whatever has appeared
  // there after the first. Coming 0.2 seconds later, it must not count as a choice.
  for (int i = 0; i < 2; ++i) game.Tap(use, 0.2);
  EXPECT_EQ(Held("1小时加速符"), 20);
  game.run(0.5);
  game.Tap(use);
  // After a pause the same spot does count: 36000 / 3600 = 10 talismans go, and 20 - 10 are left.
  EXPECT_EQ(Held("1小时加速符"), 10);
}

TEST(Workshop, AQuickHandFillsTheQueueThoughItsFirstTapHarvests) {
  Builder game({.level = 3, .buildings = {{"伙房", 2}}, .items = {{"水稻", 20}}});
  Factory& kitchen = *game.Find<Factory>("伙房");
  Finish(kitchen, 1);
  game.Enter(kitchen);
  // Finished goods stay in the job list until they are taken out. Three jobs after three taps
  // therefore mean that the first tap took in the finished dish and placed an order as well; had
  // it only harvested, there would be two.
  for (int i = 0; i < 3; ++i) game.Tap("已解锁/制作", 0.15);
  EXPECT_EQ(kitchen.esdata->jobs.size(), 3u);
}

TEST(Workshop, ADoubleTapOnTheHarvestCancelsNoJob) {
  Builder game({.level = 3, .buildings = {{"伙房", 2}}});
  Factory& kitchen = *game.Find<Factory>("伙房");
  Finish(kitchen, 2);
  // Four jobs now: slots 0 and 1 are done, 2 and 3 still wait. The harvest moves the waiting ones
  // forward to where the finger is.
  Queue(kitchen, 2);
  game.Enter(kitchen);
  const Vec2 harvest = game.place(Slot(1, "格/收取"));
  for (int i = 0; i < 2; ++i) game.Tap(harvest, 0.2);
  // Both finished jobs are gone and both waiting ones are left. If the second tap had reached the
  // job that moved up, one of them would have been cancelled.
  EXPECT_EQ(kitchen.esdata->jobs.size(), 2u);
}

TEST(Workshop, ATapForAQuestionThatHasGoneByItselfMeansNothingBelow) {
  Builder game({.level = 3, .buildings = {{"伙房", 2}}, .items = {{"水稻", 20}}});
  Factory& kitchen = *game.Find<Factory>("伙房");
  game.Enter(kitchen);
  // Each pair names the part of the first slot that raises a question and the button that would
  // answer it: once for cancelling, once for hurrying.
  for (const auto& [question, answer] : {std::pair{"格", "CancelJobCanvas/root/框/按钮/全部取消"},
                                         std::pair{"进度/时间条/加速", "SpeedUpCanvas/root/框/立刻完成"}}) {
    kitchen.esdata->jobs.clear();
    Queue(kitchen, 3);
    // The list was changed directly and not through the window, so the window has to be told to
    // draw the new jobs before they are tapped.
    FactoryDetailsCanvas::singleton()->Refresh();
    game.run(0.1);
    game.Tap(Slot(0, question));
    // The position is kept because the button will be gone when the finger comes down.
    const Vec2 meant = game.place(game.at(answer));
    // Finishes the first job, which leaves both questions without a subject, so they close on
    // their own.
    kitchen.SpendWork(30);
    ASSERT_TRUE(game.until([&] { return !game.find(answer); }));
    game.Tap(meant);
    EXPECT_EQ(kitchen.esdata->jobs.size(), 3u) << answer;
    // An order placed by the stray tap would take rice from the 20, and a cancelled job would give
    // some back. The jobs from Queue took none out of the bag.
    EXPECT_EQ(Held("水稻"), 20) << answer;
  }
}

TEST(Workshop, ADoubleTapOnARewardMeansNothingBelow) {
  Builder game({.level = 3, .buildings = {"灵树"}});
  Factory& tree = *game.Find<Factory>("灵树");
  game.Enter(tree);
  // Both places are measured before the reward covers the window: one would close the workshop,
  // the other would order a job.
  const Vec2 cross = game.place(game.at("FactoryDetailsCanvas/root/框/关闭")),
             order = game.place(game.at("已解锁/制作"));
  for (Vec2 finger : {cross, order}) {
    AwardItemsCanvas::ShowGranted("奖励", {{"灵木", 1}});
    game.run(2);
    // The first tap dismisses the reward; the second, 0.3 seconds later, falls on the bare
    // workshop window and must neither close it nor order anything.
    for (int i = 0; i < 2; ++i) game.Tap(finger, 0.3);
    EXPECT_TRUE(IsOpen<FactoryDetailsCanvas>());
    EXPECT_EQ(tree.esdata->jobs.size(), 0u);
  }
  game.Tap(order);
  EXPECT_EQ(tree.esdata->jobs.size(), 1u) << "a quick hand goes on";
}

// One long visit that follows the rice through the queue: a dish takes two, so seven make three
// dishes with one left over. The steps build on each other, and changing an early one shifts the
// numbers further down.
TEST(Workshop, QueuesCancelsHurriesAndHarvests) {
  Builder game({.level = 3, .buildings = {{"伙房", 2}}, .items = {{"水稻", 7}}});
  Hold("补天石", 460);
  Factory& kitchen = *game.Find<Factory>("伙房");
  game.Enter(kitchen);
  EXPECT_TRUE(Says("建筑等级达到3级后解锁") && Says("没有弟子"));
  game.Tap("全做");
  game.Tap("已解锁/制作");
  EXPECT_EQ(game.told, Words{"水稻不足"});
  EXPECT_EQ(kitchen.esdata->jobs.size(), 3u);

  // The last job in the queue goes at once and returns its rice, 1 + 2 = 3. The first one, with
  // another behind it, asks before it goes.
  game.Tap(Slot(2, "格"));
  EXPECT_EQ(Held("水稻"), 3);
  game.Tap(Slot(0, "格"));
  game.Look("cancel");
  game.Tap("继续制作");
  game.Tap(Slot(0, "格"));
  game.Tap("取消这个");
  game.Tap("全做");
  game.Tap(Slot(0, "格"));
  game.Tap("全部取消");
  // One job was left with 5 rice in the bag, \"all\" filled the queue to three again, and
  // cancelling the lot returns everything: 1 + 3 * 2 = 7.
  EXPECT_EQ(Held("水稻"), 7);

  game.Tap("全做");
  // Index 4 is the fifth slot. Its price comes out of the same 460 stones as the hurrying below,
  // and the two together use them up exactly.
  game.Tap(Slot(4, "格/解锁/价格/count"));
  EXPECT_EQ(kitchen.esdata->jobMaxCount, 5);
  game.Tap(Slot(0, "进度/时间条/加速"));
  game.Look("hurry");
  game.Tap("立刻完成");
  EXPECT_EQ(Held("补天石"), 0);
  game.Look("kitchen");

  game.Tap(Slot(1, "格"));
  // The first dish was hurried, so this work finishes the second, the very one the open question
  // is about. The question must close by itself.
  kitchen.SpendWork(30);
  game.run(0.5);
  EXPECT_FALSE(game.find("CancelJobCanvas"));
  const int rice = Held("米饭");
  const Button& harvest = Widget(*FactoryDetailsCanvas::singleton()).At<Button>("root/框/按钮/全部收取");
  EXPECT_FALSE(harvest.dim);
  game.Tap("全部收取");
  // One dish was hurried and one worked off, so two come in. The third job is still unfinished,
  // and the button goes dim although the queue is not empty.
  EXPECT_EQ(Held("米饭"), rice + 2);
  EXPECT_TRUE(harvest.dim);
  ScrollView& queue = *Slot(0, "").getAbove<ScrollView>();
  // The list is scrolled to its end before closing, so that the reopened window has something to
  // reset. The same reference is read again afterwards.
  queue.setOffset(queue.range());
  game.Tap("FactoryDetailsCanvas/root/框/关闭");
  EXPECT_TRUE(MapInteraction::Is(InterationType::None));

  ASSERT_GT(queue.offset().x, 0);
  game.Enter(kitchen);
  EXPECT_EQ(queue.offset().x, 0) << "what he works at is in view";
}

TEST(Workshop, TheWordsOfItsHarvestEndWithItsWindow) {
  Builder game({.level = 3, .buildings = {{"伙房", 2}}});
  Factory& kitchen = *game.Find<Factory>("伙房");
  Finish(kitchen, 3);
  game.Enter(kitchen);
  game.Tap("全部收取");
  ASSERT_TRUE(game.until([] { return Says("米饭 + 1"); }));
  game.Tap("FactoryDetailsCanvas/root/框/关闭");
  // Looks ten times over one second, since the words could also come up late, from a dish whose
  // turn comes after the window has closed.
  for (int i = 0; i < 10; ++i, game.run(0.1)) EXPECT_FALSE(Says("米饭 + 1"));
}

TEST(Workshop, ShowsItsOwnWorkerAndLocksHim) {
  Builder game({.level = 3, .buildings = {"灵树", {"伙房", 2}}, .disciples = 1, .halls = false});
  Factory& tree = *game.Find<Factory>("灵树");
  Roster()[0]->SetPropertyBaseValue(PropertyType::生产速度, 2);
  game.Enter(tree);
  game.Tap("全做");
  // Copied as a string before the disciple arrives, because the label itself changes once his
  // speed counts.
  const std::string alone = Slot(1, "进度/时间").get<Text>()->text;
  // He has to walk to the tree first, hence the longer limit of 20. The button to lock him appears
  // only when he is there.
  ASSERT_TRUE(game.until([&] { return Says("锁定工作"); }, 20));
  EXPECT_NE(Slot(1, "进度/时间").get<Text>()->text, alone) << "he works twice as fast";
  game.Tap("锁定工作");
  EXPECT_TRUE(tree.lockWorkData()->FirstIsLockWorker());
  game.Tap("词条/1");
  EXPECT_EQ(game.told.size(), 1u);
  game.Look("tree");
  game.Tap("解除锁定");
  EXPECT_FALSE(tree.lockWorkData()->FirstIsLockWorker());
  game.away(3600);
  EXPECT_FALSE(tree.HasJob()) << "he works on while the player is away";
  // The list is left scrolled to its end, and the same scroll view is read again below in the
  // kitchen's window.
  ScrollView& recipes = *game.at<FactoryDetailsCanvas::RecipeUnit>().object().getAbove<ScrollView>();
  recipes.setOffset(recipes.range());
  game.Tap("FactoryDetailsCanvas/root/框/关闭");

  // A workshop without work keeps whom the player chooses.
  Factory& kitchen = *game.Find<Factory>("伙房");
  game.Enter(kitchen);
  EXPECT_TRUE(Says("没有弟子"));
  EXPECT_LT(recipes.offset().y, 1) << "a list that was left further down in another workshop begins anew";
  game.Tap("安排弟子");
  game.Tap(game.at<HumanChooseUnitUI>().object());
  game.Tap(BodyDetailsCanvas::singleton()->chooseOkBtn->object());
  game.run(3);
  EXPECT_TRUE(kitchen.lockWorkData()->FirstIsLockWorker() && Says("解除锁定"));
  game.Tap("FactoryDetailsCanvas/root/框/弟子/详情");
  EXPECT_TRUE(game.find("BodyDetailsCanvas"));
}

TEST(Workshop, TellsWhatARecipeTakesAlsoWhenTheSectIsRich) {
  Builder game(
      {.level = 20, .buildings = {{"勘地司", 5}}, .items = {{"锻石", 40'000}, {"玄铁", 40'000}}, .halls = false});
  game.Enter(*game.Find("勘地司"));
  ASSERT_TRUE(Says("40000/105"));
  for (const auto* card : allInScene<FactoryDetailsCanvas::RecipeUnit>()) {
    // Both edges are compared in screen coordinates, because the text and the button lie in
    // different parents: the right edge of the text must not pass the left edge of the button.
    const Rect& button = *card->doWorkBtn->object().rect();
    for (Text* need : card->object().find("已解锁/材料")->allBelow<Text>()) {
      EXPECT_TRUE(need->block().fits());
      EXPECT_LE(need->rect().toScreen(need->rect().area().max).x, button.toScreen(button.area().min).x);
    }
  }
}

TEST(Workshop, NamesWhomItWaitsForAndCanStopWaiting) {
  Builder game({.level = 3, .buildings = {"灵树"}, .disciples = 2, .halls = false});
  Factory& tree = *game.Find<Factory>("灵树");
  Queue(tree);
  const auto away = game.Disciple(0)->characterData();
  // The disciple gets the place first and is sent to rest afterwards, so the tree keeps it for
  // somebody who does not come. Giving up the lock lets the second disciple take it.
  tree.Assign(0, *game.WorkerOf(0));
  Raising::SetWorking(away, false);
  game.Enter(tree);
  EXPECT_TRUE(Says(away->BodyName + "(休息中)"));
  game.Look("kept_place");
  game.Tap("解除锁定");
  EXPECT_TRUE(game.until([&] { return tree.WorkerOf(0); }, 20)) << "the other one";
}

TEST(Upgrade, IsPaidOnceAndOnlyWhenItBegins) {
  Builder game({.level = 3, .buildings = {"伙房"}, .items = {{"灵木", 10}}});
  Hold("灵石", 1300);
  // One short of the ten that the upgrade needs. The window stays open while the count changes,
  // and its button must follow within a tenth of a second.
  Hold("锻石", 9);
  Queue(*game.Find<Factory>("伙房"));
  game.Enter(*game.Find("伙房"));
  game.Tap("房子/升级");
  EXPECT_TRUE(Says("没做完的货会取消，材料退回"));
  game.Look("level_up");
  const auto buy = game.at("BuildingLevelUpCanvas/root/框/升级").get<Button>();
  EXPECT_FALSE(buy->interactable);
  Hold("锻石", 10);
  game.run(0.1);
  EXPECT_TRUE(buy->interactable) << "a harvest was still coming in";
  game.Tap("BuildingLevelUpCanvas/root/框/关闭");

  // What waits in it does not fit into the bag.
  game.Find<Factory>("伙房")->SpendWork(1000);
  // The bag is full of rice, so the finished dish, or what it brings, cannot be taken in. The
  // upgrade must refuse before it touches the 1300 stones.
  Hold("水稻", 1'000'000);
  game.Tap("房子/升级");
  EXPECT_FALSE(Says("没做完的货会取消，材料退回"));
  game.Tap("BuildingLevelUpCanvas/root/框/升级");
  EXPECT_EQ(game.told, Words{"仓库已满，产物收不进来，无法升级"});
  game.Look("refused");
  EXPECT_EQ(Held("灵石"), 1300);

  Hold("水稻", 0);
  // Two taps in a row on the same button: the price of 1200 may be taken once only, 1300 - 1200 =
  // 100.
  game.tap("BuildingLevelUpCanvas/root/框/升级");
  game.Tap("BuildingLevelUpCanvas/root/框/升级");
  EXPECT_EQ(Held("灵石"), 100);
  EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());

  // Thirteen stones are what PriceGrowsInThreeSteps expects for 100 seconds, and here they have to
  // cover the rest of the building time.
  Hold("补天石", 13);
  game.run(1);
  game.Look("countdown");
  game.Tap("building/Image");
  game.Tap("立刻完成");
  game.run(1);
  game.Look("finished");
  const Vec2 tick = game.place(game.at("完工"));
  game.tap(tick), game.run(0.2), game.tap(tick), game.run(1);
  EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow()) << "a double tap opens the new house";
  EXPECT_EQ(game.Find("伙房")->level(), 2);
  EXPECT_FALSE(game.find("工地"));
}

TEST(Site, AsksForItsMaterialsButNotForTheFirstPrice) {
  Builder game({.level = 3, .halls = false});
  BuildingESData record = BuildingESData::Finished("伙房", game.FreeSpot("伙房"), false);
  // The record is made as a finished house and then marked as unfinished, which makes TrySetBuild
  // return an AbandonedBuilding. With any other type the cast to a reference would throw.
  record.isUnderConstruction = true;
  auto& site = dynamic_cast<AbandonedBuilding&>(*Player::singleton()->TrySetBuild(record, true, false));
  Hold("灵石", 0), Hold("灵木", 8), Hold("锻石", 3);
  game.Enter(site);
  game.Tap("框/建造");
  game.Look("repair");
  // Here the need stands before the stock, five against three. The refused tap must leave the
  // eight pieces of wood alone.
  EXPECT_TRUE(Says("<color=red>5</color>/3") && Says("锻石不足"));
  EXPECT_EQ(Held("灵木"), 8);
  Hold("锻石", 5);
  game.run(1.1);
  EXPECT_TRUE(Says("5/5")) << "a letter has brought them";
  const AbandonedBuildCanvas& sign = *AbandonedBuildCanvas::singleton();
  for (const Image* part : sign.object().allBelow<Image>())
    EXPECT_FALSE(std::ranges::count(sign.缺材料Bubble, part->picture)) << "the paper is still red";
  game.Tap("框/建造");
  // Five of the eight pieces are paid now. The site begins although the player holds no 灵石 at all.
  EXPECT_EQ(Held("灵木"), 3);
  EXPECT_TRUE(site.esdata->unlock);
}

TEST(Site, DebrisIsClearedByADisciple) {
  Builder game({.disciples = 1, .halls = false});
  Player::singleton()->TrySetBuild(BuildingESData::Finished("清除枯木", game.FreeSpot("清除枯木", 2), false), true,
                                   false);
  const auto& debris = *game.Find<AbandonedBuilding>("清除枯木");
  game.Enter(debris);
  game.Look("debris");
  game.Tap("清理");
  // The disciple must walk there and do the work in game time, so the limit is generous.
  ASSERT_TRUE(game.until([&] { return debris.IsBuildOK(); }, 90));
  game.Tap("完工");
  EXPECT_EQ(game.Standing("清除枯木"), 0u);
}

TEST(Site, ItsTickIsNotCoveredByTheCountdownOfANeighbour) {
  // Runs with both orders of appearance, since whichever sign came later could lie on top: the
  // tick before the neighbour's countdown, and the countdown before the tick.
  for (bool doneFirst : {false, true}) {
    Builder game({.halls = false});
    const auto order = [&]() -> AbandonedBuilding& {
      const auto record = BuildingESData::Finished("清除枯木", game.FreeSpot("清除枯木"), false);
      auto& debris = dynamic_cast<AbandonedBuilding&>(*Player::singleton()->TrySetBuild(record, true, false));
      game.run(0.2);
      debris.BeginRepair();
      game.run(0.2);
      return debris;
    };
    AbandonedBuilding& first = order();
    if (doneFirst) first.SpeedUpBuilding(1000);
    AbandonedBuilding& second = order();
    if (!doneFirst) first.SpeedUpBuilding(1000);
    // Moves the second site on the screen to 40 left of and 70 below the first, which brings its
    // countdown over the first one's tick.
    second.object().setPosition(Camera::main()->screenToWorld(game.place(first.object()) - Vec2{40, 70}));
    game.run(0.5);
    game.Look("tick");
    game.Tap("完工");
    // One pile is left: the tap reached the tick of the finished one and was not swallowed by the
    // countdown.
    EXPECT_EQ(game.Standing("清除枯木"), 1u);
  }
}

TEST(SelfRunning, IsSwitchedAndEmptied) {
  Builder game({.level = 10, .buildings = {"聚灵阵"}});
  AutoFactory& spring = *game.Find<AutoFactory>("聚灵阵");
  const std::string& item = spring.currentConfig().产出物品->Name;
  // Puts four pieces in stock directly, so the harvest has a known size. Switching the production
  // off must not lock them in.
  spring.esData->生产数量 = 4;
  const int before = Held(item);
  game.Enter(spring);
  game.Look("self_running");
  game.Tap("开工/开关");
  EXPECT_FALSE(spring.esData->自动生产);
  const Button& harvest = Widget(game.at("AutoFactoryCanvas")).At<Button>("root/牌/按钮/收取");
  EXPECT_FALSE(harvest.dim);
  game.Tap(harvest);
  EXPECT_EQ(Held(item), before + 4);
  EXPECT_TRUE(harvest.dim);
  game.Tap("AutoFactoryCanvas/root/牌/按钮/升级");
  EXPECT_TRUE(game.find("BuildingLevelUpCanvas"));
}

TEST(Bubbles, OneTapHarvestsAllAlsoAfterATrip) {
  Builder game({.level = 3, .buildings = {"灵树", "锻石场"}});
  // Makes room in the queue for the seven jobs that follow.
  for (int i = 0; i < 4; ++i) game.Find<Factory>("灵树")->AddJobMaxCount();
  Finish(*game.Find<Factory>("灵树"), 7);
  Finish(*game.Find<Factory>("锻石场"), 1);
  // Leaving for another scene and coming back means that the bubbles must be set up again from the
  // saved workshops.
  game.Visit("Training");
  game.EnterMain();
  const int wood = Held("灵木"), stone = Held("锻石");
  const Building& tree = *game.Find("灵树");
  game.Aim(tree);
  game.run(1);
  game.Look("bubbles");
  // Seven jobs are done, but the bubble shows six icons at most here, while the harvest further
  // down still counts all seven.
  EXPECT_EQ(BubbleOf(tree).IconCount(), 6);

  int chimes = 0;
  SoundManager::OnPlaySound.add(&game, [&](AudioSource*) { ++chimes; });
  game.Tap(BubbleOf(tree).btn->object(), 0.25);
  EXPECT_EQ(chimes, 3) << "six pieces make a chord, not a din";
  game.run(0.25);
  game.Look("flight");
  game.run(4);
  // Seven jobs of three pieces each make 21. The quarry's three come in as well, though only the
  // tree's bubble was tapped.
  EXPECT_EQ(Held("灵木"), wood + 21);
  EXPECT_EQ(Held("锻石"), stone + 3);
  EXPECT_TRUE(allInScene<CollectHintUnitUI>().empty() && allInScene<CompletedUnitMove>().empty());
}

TEST(Bubbles, GoodsFlyToTheTreasureHouseAlsoWhileItIsBeingRaised) {
  Builder game({.level = 4, .buildings = {"灵树"}});
  Building* house = game.Find("藏宝阁");
  // Copied before the upgrade starts, so the comparison does not depend on what becomes of the
  // house object.
  const Vec3 place = house->object().position();
  Player::singleton()->LevelUpBuild(house);
  game.tap(RipeBubble(game, *game.Find("灵树")));
  EXPECT_EQ(CollectHintCanvas::singleton()->TargetPosition(), place);
}

TEST(Bubbles, AHarvestGoesOnBehindTheWindowOfAWorkshop) {
  Builder game({.level = 3, .buildings = {"灵树", "锻石场"}});
  Factory& quarry = *game.Find<Factory>("锻石场");
  Finish(quarry, 1);
  // The tap starts a harvest that goes on to the quarry. Its window is opened before the goods
  // there are taken, so it first shows them as done and must then drop the word.
  game.tap(RipeBubble(game, *game.Find("灵树")));
  game.Find("锻石场")->EnterInteraction();
  ASSERT_TRUE(game.until([] { return Says("已完成"); }));
  ASSERT_TRUE(game.until([&] { return !quarry.HasOutput(); }));
  game.run(0.1);
  EXPECT_FALSE(Says("已完成"));
}

TEST(Bubbles, ATapInAWorkshopCountsWhileAHarvestComesIn) {
  Builder game({.level = 3, .buildings = {"灵树", "农田"}});
  game.Find("农田")->EnterInteraction();  // it has more recipes: rows are left over, and take turns
  game.Await<FactoryDetailsCanvas>();
  game.CloseWindows();
  Factory& tree = *game.Find<Factory>("灵树");
  tree.EnterInteraction();
  game.Await<FactoryDetailsCanvas>();
  game.press(game.place(game.at("FactoryDetailsCanvas/root/框/配方/内容/配方/已解锁/制作")));
  game.run(0.1);
  // The window is redrawn between press and release. If the pressed row were handed to another
  // recipe meanwhile, the release would find a different button and the order would be lost.
  CanvasManager::singleton()->RefreshSoon();
  game.run(0.1);
  game.release();
  game.run(0.1);
  EXPECT_EQ(tree.esdata->jobs.size(), 1u);
}

// The first tap's tour reaches it just then.
TEST(Bubbles, WhoTapsTheNextOneTooSeesItsGoodsOnce) {
  Builder game({.level = 3, .buildings = {"灵树", "锻石场"}});
  for (const char* workshop : {"灵树", "锻石场"}) Finish(*game.Find<Factory>(workshop), 3);
  game.run(1);
  const auto inTheAir = [] {
    // Only active pieces count, as inactive ones may remain in the scene.
    return std::ranges::count_if(allInScene<CompletedUnitMove>(), [](auto* piece) { return piece->object().active(); });
  };
  EventSystem::click(BubbleOf(*game.Find("灵树")).btn->object());
  // One workshop gives three pieces, so a fourth in the air shows that the tour has reached the
  // quarry.
  ASSERT_TRUE(game.until([&] { return inTheAir() > 3; }));
  EventSystem::click(BubbleOf(*game.Find("锻石场")).btn->object());
  game.run(0.1);
  // Three from each workshop. Nine would mean that the quarry's goods had set off twice.
  EXPECT_EQ(inTheAir(), 6);
}

TEST(Bubbles, TheWordsOfAHarvestEndUnderAWindow) {
  Builder game({.buildings = {"灵树"}});
  Building& tree = *game.Find("灵树");
  game.tap(RipeBubble(game, tree));
  ASSERT_TRUE(game.until([] { return Says("灵木 +3"); }));
  tree.EnterInteraction();
  game.run(0.2);
  EXPECT_FALSE(Says("灵木 +3"));
}

TEST(Bubbles, OneTellsTheSumOfAllThatItHeld) {
  Builder game({.level = 3, .buildings = {{"农田", 2}}});
  Factory& field = *game.Find<Factory>("农田");
  // One job from each of the first two levels. RipeBubble adds another and finishes all three,
  // which makes two of rice and one of wheat: 2 * 3 = 6 and 3.
  for (size_t level : {0, 1}) field.AddJob(*field.levelConfig[level].factoryOutputList.outputSos[0]);
  game.tap(RipeBubble(game, field));
  EXPECT_TRUE(game.until([] { return Says("水稻 +6\n小麦 +3"); }));
  game.Look("harvest");
}

TEST(Bubbles, AHarvestIsAsLargeAsAllWindowsSay) {
  Builder game({.buildings = {"灵树"}});
  // Two extra pieces on top of the usual three make five, and the workshop, the sect overview, the
  // words over the bubble and the bag must all agree on it.
  SectBasilicaSystem::singleton()->GetNewHandlerOutputExtraCount("灵木")->SetValue(2);
  Building& tree = *game.Find("灵树");
  game.Enter(tree);
  EXPECT_TRUE(Says("x5"));
  game.Tap("FactoryDetailsCanvas/root/框/关闭");
  ZongMenMgrCanvas::Present(CanvasType::PopUpPanel);
  game.run(1);
  EXPECT_TRUE(Says("+5"));
  game.CloseWindows();

  const int wood = Held("灵木");
  game.tap(RipeBubble(game, tree));
  EXPECT_TRUE(game.until([] { return Says("灵木 +5"); }));
  EXPECT_EQ(Held("灵木"), wood + 5);
}

TEST(Bubbles, ResearchCountsDownAndThenWaitsOverTheHall) {
  Builder game({.level = 3});
  SectBasilicaSystem& research = *SectBasilicaSystem::singleton();
  const auto node =
      research.GetTechNodeNodeData(科技树类型::弟子培养, research.SectBasilicaSo->弟子培养科技树->rootNode.nodeName);
  research.BuildingTechNode(*node, node->NeedTime());
  CameraManager::singleton()->cameraFollowPoint->setPosition(game.Find("宗门大殿")->TopPosition());
  game.run(1.5);
  game.Look("research");
  EXPECT_TRUE(game.at("BuildingTimerHintCanvas/root").getBelow<Text>());
  // Passes the whole research time at once. The countdown then gives way to a single bubble, which
  // leads to the hall's window.
  research.CurrentBuildingTechTimeRight(node->NeedTime());
  game.run(0.5);
  game.Look("researched");
  EXPECT_FALSE(game.at("BuildingTimerHintCanvas/root").getBelow<Text>());
  ASSERT_EQ(allInScene<CollectHintUnitUI>().size(), 1u);
  game.Tap(game.at<CollectHintUnitUI>().btn->object());
  game.run(1);
  EXPECT_TRUE(game.find("SectBasilicaCanvas"));
}

TEST(Bubbles, ASiteThatNobodyComesToIsShortOfHands) {
  Builder game({.level = 3, .buildings = {"灵树", "修炼台"}, .disciples = 1});
  // The only disciple is tied to the tree, so nobody is free for the upgrade.
  game.Find("灵树")->Assign(0, *game.WorkerOf(0));
  Player::singleton()->LevelUpBuild(game.Find("修炼台"));
  // The complaint must not come too early: nothing after 8 seconds, but within the 5 that follow.
  // It goes again once the disciple is released and can reach the site.
  game.run(8);
  EXPECT_FALSE(Says("缺人手"));
  EXPECT_TRUE(game.until([] { return Says("缺人手"); }, 5));
  game.Find("灵树")->Release(0);
  EXPECT_TRUE(game.until([] { return !Says("缺人手"); }, 20));
}

TEST(Bubbles, OneBetweenTwoFingersLetsThemZoom) {
  Builder game({.buildings = {"灵树"}, .halls = false});
  CollectHintCanvas::Shown().Show(*game.Find("灵树"), 1, Resources::load<Picture>("items/灵木"));
  game.run(1);
  const Vec2 bubble = game.place(BubbleOf(*game.Find("灵树")).btn->object());
  const float before = CameraManager::singleton()->orthographicSize();
  // The fingers start 300 apart with the bubble in the middle and spread to 400. A smaller
  // orthographic size means the view has moved closer.
  for (int finger : {0, 1}) game.press(bubble + Vec2(finger ? 150 : -150, 0), finger);
  game.frame();
  for (int finger : {0, 1}) game.move(bubble + Vec2(finger ? 200 : -200, 0), finger);
  game.run(0.2);
  EXPECT_LT(CameraManager::singleton()->orthographicSize(), before);
}

TEST(Bubbles, ADoubleTapOnOneOpensNoHouseBehindIt) {
  Builder game({.buildings = {"灵树", "居所"}});
  const Vec2 at = game.place(RipeBubble(game, *game.Find("灵树")));
  Building& house = *game.Find("居所");
  const Vec3 middle = house.getBelow<Collider>()->bounds().center();
  // Shifts the house so that the middle of its collider lies exactly under the bubble; a tap that
  // gets past the bubble would enter it.
  house.object().setPosition(house.object().position() + Camera::main()->screenToWorld(at) - middle);
  game.tap(at), game.run(0.2), game.tap(at), game.run(1);
  EXPECT_TRUE(game.entered.empty());
  // The counter-check: after a pause the same spot does open the house, so it really was behind
  // the bubble.
  game.tap(at), game.run(1);
  EXPECT_EQ(game.entered.size(), 1u);
}

TEST(Bubbles, WhoeverDragsOneDragsTheMap) {
  Builder game({.buildings = {"灵树"}});
  Building& tree = *game.Find("灵树");
  const Vec2 from = game.place(RipeBubble(game, tree)), to = from + Vec2{60, -300};
  const Vec3 below = Camera::main()->screenToWorld(from);
  game.drag(from, to);
  // The piece of ground that was under the finger must have followed it to within 5 pixels.
  EXPECT_LT((Camera::main()->worldToScreen(below) - to).length(), 5);
  game.run(1);
  EXPECT_TRUE(BubbleOf(tree).object().active()) << "it was not tapped";
  const Vec2 at = game.place(BubbleOf(tree).btn->object());
  // Moves 45 pixels only and still counts as a tap, while the drag above, about 306 pixels long,
  // did not.
  game.drag(at, at + Vec2{45, 0});
  game.run(1);
  EXPECT_FALSE(BubbleOf(tree).object().active()) << "a tap of a trembling hand";
}

TEST(Bubbles, AfterAPinchTheMapKeepsPaceWithTheFingerThatBeganOnOne) {
  Builder game({.buildings = {"灵树"}});
  Building& tree = *game.Find("灵树");
  Vec2 at = game.place(RipeBubble(game, tree));
  game.press(at), game.frame();
  // The += inside the call moves the remembered finger position too, so each later step starts
  // from where the finger really is.
  game.move(at += Vec2{0, -100}), game.frame();
  game.press(at + Vec2{200, 300}, 1), game.frame();
  game.move(at += Vec2{-200, -200}), game.frame();
  game.release(1), game.run(0.5);
  // Taken only after the second finger has lifted and the view has settled. From here on the
  // ground must follow the first finger again, without a jump left over from the pinch.
  const Vec3 below = Camera::main()->screenToWorld(at);
  game.move(at += Vec2{100, 0}), game.frame();
  EXPECT_NEAR(Camera::main()->worldToScreen(below).x, at.x, 1);
}

TEST(Bubbles, OnePalesWhileWordsStandBehindIt) {
  Builder game({.buildings = {"灵树"}, .halls = false});
  Building& tree = *game.Find("灵树");
  CollectHintCanvas::Shown().Show(tree, 1, Resources::load<Picture>("items/灵木"));
  Body* master = KingdomManager::singleton()->kingdomBody;
  const auto alphaWithHimAt = [&](Vec3 offset) {
    RoleBubbleMgr::singleton()->Speak(master, "一二三四五六七八九十一二三四五六七八九十", true);
    game.run(0.35);
    // He is put back before each of the 20 frames, so that his own movement cannot carry the words
    // away while the bubble fades.
    for (int i = 0; i < 20; ++i) master->object().setPosition(tree.TopPosition() + offset), game.frame();
    return BubbleOf(tree).get<AlphaGroup>()->alpha;
  };
  EXPECT_LT(alphaWithHimAt({0, -1.8f}), 0.3f);
  // Called after the pale case, so it also shows that the bubble returns to full strength.
  EXPECT_EQ(alphaWithHimAt({0, -2.85f}), 1) << "they only reach its button";
  EXPECT_EQ(alphaWithHimAt({0, -6}), 1);
}

TEST(SpeedUp, NeverShowsSixtySeconds) {
  Builder game({.halls = false});
  // Rounding the seconds apart from the minutes would turn 119.6 into one minute and sixty
  // seconds. The whole time has to be rounded first, to 120.
  SpeedUpCanvas::Offer(nullptr, "建造加速", {&game, [] { return TimeLeft{119.6f, 300}; }}, {});
  game.run(0.5);
  EXPECT_TRUE(Says("2分0秒"));
}

// They lie behind the HUD, whose buttons can be pressed meanwhile.
TEST(Signs, MakeWayForTheEditBarAndStayInTheSect) {
  Builder game({.level = 3, .buildings = {"聚灵阵"}, .halls = false});
  Player::singleton()->TrySetBuild(BuildingESData::Finished("清除枯木", game.FreeSpot("清除枯木", 3), false), true,
                                   false);
  game.hand = Hand::slow;
  for (const auto& [name, sign] : {std::pair{"聚灵阵", "AutoFactoryCanvas"}, {"清除枯木", "AbandonedBuildCanvas"}}) {
    SCOPED_TRACE(name);
    const Vec2 at = game.AimPast(*game.Find(name));
    game.tap(at), game.run(0.5), game.tap(at), game.run(1);  // once too often: it has hardly shown
    ASSERT_TRUE(game.find(sign));
    game.Look(format("sign_{0}", sign));
    // Opened through the HUD while the sign is still up; the sign has to give way on its own.
    game.hud().OpenBuildingEditOnClick();
    game.run(1);
    EXPECT_FALSE(game.find(sign));
    game.CloseWindows();

    game.Enter(*game.Find(name));
    game.Visit("Training");
    game.run(1);
    EXPECT_FALSE(game.find(sign));
    game.EnterMain();
    game.CloseWindows();
  }
}

TEST(Signs, ASecondTapOnARuinLeavesItsPriceOpenAlsoWhereTheViewHasTakenIt) {
  Builder game({.level = 3, .halls = false});
  const Building& ruin = *game.Build("清除枯木");
  game.Aim(ruin);
  Object& view = *CameraManager::singleton()->cameraFollowPoint;
  // Moves the ruin away from the middle of the view, so that the first tap has a reason to move
  // the camera.
  view.setPosition(view.position() + Vec3{1.6f, 1.5f});
  game.frame();
  int heard = 0;
  SoundManager::OnPlaySound.add(&game, [&](AudioSource*) { ++heard; });
  for (int i = 0; i < 2; ++i) {
    // Worked out anew for each tap, because the view may have carried the ruin elsewhere on the
    // screen since the last one.
    game.tap(Camera::main()->worldToScreen(ruin.getBelow<Collider>()->bounds().center()));
    game.run(0.5);
  }
  EXPECT_TRUE(game.find("AbandonedBuildCanvas"));
  // One sound for two taps: the second neither closes the sign nor opens it again.
  EXPECT_EQ(heard, 1);
}

TEST(Map, AFieldIsTappedWhereItShowsBehindTheGate) {
  Builder game({.level = 3, .halls = false});
  const Building& gate = *game.Find("宗门大门");
  game.Aim(gate);
  const Building& field = *game.Build("农田");
  game.run(2);
  game.Look("gate_field");
  const Area picture = gate.getBelow<Collider>()->bounds();
  const auto hitAt = [&](Vec2 share) {
    // The share runs from the lower left corner of the gate's collider bounds, so {0.5, 0.72} is
    // the middle of its width at 72 percent of its height.
    const Vec2 point = Camera::main()->worldToScreen(picture.min + picture.size() * share);
    return MainCanvas::RaycastBuilding(PlayerInteractionManager::RaycastMousePosition(point)).get();
  };
  EXPECT_EQ(hitAt({0.2f, 0.65f}), &field);  // within the gate's outline
  EXPECT_EQ(hitAt({0.5f, 0.72f}), &gate);   // its roof hides the field
  EXPECT_EQ(hitAt({0.25f, 0.2f}), &gate);   // between its pillars, with nothing behind
}

TEST(Map, ATapOnTheMiddleOfDebrisReachesItBehindAHouseAndAllElseTheHouse) {
  Builder game({.level = 3, .halls = false});
  Building* house = game.Build("居所");
  // Far enough up to stand behind the house, near enough for the two to overlap on the screen.
  const Vec3 behind = house->object().position() + Vec3{0.2f, 0.9f};
  Building* debris = Player::singleton()->TrySetBuild(BuildingESData::Finished("清除枯草", behind, false), true, false);
  game.run(0.5);
  // Returns what was entered by one tap at an offset in pixels from the middle of the debris. The
  // list is cleared first and the windows are closed after, so the calls do not affect each other.
  const auto enteredBy = [&](Vec2 beside) {
    game.entered.clear();
    game.Tap(game.Aim(*debris) + beside, 1);
    game.CloseWindows();
    return game.entered;
  };
  EXPECT_EQ(enteredBy({}), std::vector{debris});
  EXPECT_EQ(enteredBy({-40, 0}), std::vector{house});
  // From now on only the house may be used, so even a tap on the middle of the debris, and the
  // long press below, must go to the house.
  game.hud().SetOnlyCanInteractionBuilding("居所", nullptr);
  EXPECT_EQ(enteredBy({}), std::vector{house});
  game.press(game.Aim(*debris));
  game.run(1.5);
  EXPECT_EQ(Builder::gizmo().hintBuild->buildName(), "居所");
}

TEST(Map, ABuildingWhoseWindowIsUnknownSaysSoAndFreesTheFinger) {
  Builder game({.buildings = {"石灯笼"}});
  game.expectError("石灯笼 has no row");
  // Set by hand to the state of a player who is inside a building. If the failed window left it
  // so, the map would stay blocked.
  MapInteraction::Set(InterationType::Buildinginteraction);
  BuildingEvents::entered(*game.Find("石灯笼"));
  game.run(0.1);
  EXPECT_TRUE(MapInteraction::Is(InterationType::None));
}

TEST(Shop, OffersWhatTheStoneHasGranted) {
  Builder game;
  // Completing the stone's levels 2 and 3 is what grants the two buildings, and each may then be
  // built once.
  for (int level : {2, 3}) game.Find("宗门守护石")->BuildComplete(level);
  for (const char* name : {"委托板", "交易阁"}) EXPECT_EQ(BuildESManager::singleton()->HasCount(name).buildingCount, 1);
}

TEST(Workshop, ExplainsItsGoodsAndHurriesNothingEarlyOn) {
  Builder game({.level = 3, .buildings = {"灵树"}, .halls = false});
  Hold("水稻", 1'000'000);  // a full bag is no matter while nothing is taken out
  game.Enter(*game.Find("灵树"));
  game.Tap("全做");
  // Puts the player at an early stage of the tutorial, where hurrying is not open yet: the tap
  // gives a message instead of the window.
  GameProcessData::SetProcessComplete(GameProcessFlag::教程对话1);
  game.Tap(Slot(0, "进度/时间条/加速"));
  EXPECT_EQ(game.told, Words{"暂未开放"});
  game.Tap(game.at<FactoryDetailsCanvas::RecipeUnit>().icon->object());
  game.Look("tooltip");
  EXPECT_TRUE(game.find("ShowMsgCanvas"));
}
