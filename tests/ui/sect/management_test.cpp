/*
 * Opens the sect's management window through real taps and checks what its rows do to the
 * workshops behind them. The path runs from a tap on a row or on the quick plan's popup to the job
 * queue of a `Factory` and on to the player's bag, so the tests compare `QueueOf`, `Held` and the
 * messages told. Work is spent by hand with `SpendWork`, which brings a job to any stage without a
 * wait. Rows, popup and bag share one player and one set of singletons, so a step builds on what
 * the earlier steps left in the queue and the bag.
 */
#include "buildings/abandoned_building.h"
#include "buildings/factory.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "disciples/raising/raising.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "sect_at_hand.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/sect/fast_pop_canvas.h"
#include "ui/sect/zong_men_mgr_canvas.h"
#include "world/player.h"

namespace {

// The button is made visible first because a tap needs it on screen, and it gets time to settle
// before it is aimed at. The window is asked for only after the tap that opens it. Tests also call
// this again to reopen a window they have closed.
ZongMenMgrCanvas& Manage(SectAtHand& game) {
  game.hud().弟子活动按钮->setActive(true);
  game.Settle();
  game.Tap(game.hud().弟子活动按钮);
  return *ZongMenMgrCanvas::singleton();
}

// Names the jobs in the order in which they will be made, one entry for each job, so a repeated
// name means several jobs of one kind.
Words QueueOf(const Factory& factory) {
  Words names;
  for (const auto& job : factory.esdata->jobs) names.push_back(job->outputSOName);
  return names;
}

}  // namespace

TEST(Management, ARowQueuesCancelsHurriesHarvestsAndBuysPlaces) {
  SectAtHand game({.level = 5, .buildings = {{"伙房", 2}, {"灵树", 3}}, .items = {{"水稻", 7}, {"补天石", 5000}}});
  ZongMenMgrCanvas& window = Manage(game);
  ZongMenMgrLineUnit &row = *window.LineUnits.at(0), &tree = *window.LineUnits.at(1);
  Factory& kitchen = *row.factory;
  ASSERT_EQ(row.outputSoList.ShowCount(), 2);
  EXPECT_EQ(row.lastTimeText->text, "生产已完成");
  OutPutSoUnit& rice = *row.outputSoList[0];
  // A job of rice takes 2 水稻, so 7 allow 3 jobs and leave 1 over.
  EXPECT_EQ(rice.canAddMaxCountText->text, "x3");

  // An order that lacks its goods is refused with a message and leaves the queue empty, as the
  // count of exactly three jobs below shows.
  game.Tap(row.outputSoList[1]->button);
  EXPECT_EQ(game.LastTold(), "小麦不足");
  game.Tap(rice.button);
  game.Tap(rice.doAllWorkBtn);
  EXPECT_EQ(QueueOf(kitchen), Words(3, "焖米饭"));
  kitchen.SpendWork(0.5f);
  // Three jobs of 30 seconds make 90; less the half second spent that is 89.5, shown as 90.
  EXPECT_EQ(row.lastTimeText->text, "剩余:1分30秒") << "rounded up, as in its own window";
  // A tap on a waiting job cancels it and gives its goods back: the 1 left over and the 2 returned
  // make 3.
  game.Tap(row.units[2]->button);
  EXPECT_EQ(Held("水稻"), 3);

  const int owned = kitchen.esdata->jobMaxCount, gems = Held("补天石");
  game.Tap(row.units[owned]->解锁Btn);
  EXPECT_EQ(kitchen.esdata->jobMaxCount, owned + 1);
  // The price grows with the places already owned: with 3 of them the next costs 150 * 2 = 300,
  // which is why the old count is noted before the tap.
  EXPECT_EQ(Held("补天石"), gems - 150 * (owned - 1));

  // The first tap fills the tree's queue to its last place, so the single order after it has to be
  // refused.
  game.Tap(tree.outputSoList[2]->doAllWorkBtn);
  game.Tap(tree.outputSoList[0]->button);
  EXPECT_EQ(game.LastTold(), "生产队列已满");
  tree.factory->SpendWork(80);
  game.Tap(row.units[0]->speedUpBtn);
  game.Tap(SpeedUpCanvas::singleton()->补天石数量);
  game.Look("management");
  // Rows start ticked, so this tap takes the tree's tick away. The harvest button of the kitchen's
  // row then still brings in the tree's goods too.
  game.Tap(tree.选择框Btn);
  game.Tap(row.units[0]->getBtn);
  EXPECT_EQ(Held("米饭"), 1);
  EXPECT_EQ(Held("灵木"), 10);  // ticked or not
  EXPECT_EQ(rice.hasCountText->text, "1");

  // The strip is pushed to its far end and the window closed, so that only the reopening can bring
  // the offset back to 0.
  row.scrollRect->setOffset(row.scrollRect->range());
  ASSERT_GT(row.scrollRect->offset().x, 0);
  game.Tap("ZongMenMgrCanvas/root/框/关闭");
  Manage(game);
  EXPECT_EQ(row.scrollRect->offset().x, 0) << "what is being made is in view";
}

// After a harvest the queue moves up, and the next job lies where the harvest button was. A second
// tap that follows quickly must do nothing there, while one after a pause is meant and cancels the
// job.
TEST(Management, ADoubleTapOnTheHarvestCancelsNoJob) {
  SectAtHand game({.level = 5, .buildings = {{"伙房", 2}}, .items = {{"水稻", 4}}});
  ZongMenMgrLineUnit& row = *Manage(game).LineUnits.at(0);
  game.Tap(row.outputSoList[0]->doAllWorkBtn);
  // At 30 for each job, 40 finishes the first and leaves the second 10 along.
  row.factory->SpendWork(40);
  const Vec2 finger = game.place(row.units[0]->getBtn->object());
  game.Tap(finger, 0.2);
  game.Tap(finger, 1);
  EXPECT_EQ(Held("米饭"), 1);
  EXPECT_EQ(QueueOf(*row.factory), Words{"焖米饭"}) << "the one at work has moved under the finger";
  game.Tap(finger);
  EXPECT_TRUE(QueueOf(*row.factory).empty());
}

TEST(Management, ADoubleTapThatHurriesAJobOrdersNoOther) {
  SectAtHand game({.level = 5, .buildings = {{"伙房", 5}}, .items = {{"水稻", 4}, {"灵鱼", 9}, {"补天石", 99}}});
  ZongMenMgrLineUnit& row = *Manage(game).LineUnits.at(0);
  game.Tap(row.outputSoList[0]->doAllWorkBtn);
  row.factory->SpendWork(40);
  game.Tap(row.units[1]->speedUpBtn);
  const Vec2 finger = game.place(game.at("立刻完成"));
  // The second tap falls on whatever lies under the popup once that has closed. Had it ordered
  // something, the finished rice would have been harvested first, so a count of 0 rice proves that
  // no order was made.
  game.Tap(finger, 0.3);
  game.Tap(finger);
  EXPECT_LT(Held("补天石"), 99);
  EXPECT_EQ(Held("米饭"), 0) << "an order harvests first";
}

TEST(Management, AFullBagIsToldOnce) {
  SectAtHand game({.level = 5, .buildings = {"农田", "灵树"}});
  ZongMenMgrCanvas& window = Manage(game);
  for (const auto& row : window.LineUnits) Queue(*row->factory), row->factory->SpendWork(1000);
  window.Refresh();
  // So much rice leaves no slot free, and none of the finished goods can be taken in.
  Hold("水稻", 1'000'000);
  game.told.clear();
  game.Tap(window.LineUnits[0]->units[0]->getBtn);
  EXPECT_EQ(game.told, Words{"仓库已满"});
  game.Tap(window.fastPlanBtn);
  game.Tap("开工", 1);
  // The list still holds the message from the harvest button, so two entries mean that the quick
  // plan added just one, though two workshops were refused.
  EXPECT_EQ(game.told, Words(2, "仓库已满"));
}

TEST(Management, ARowLeavesWithItsWorkshop) {
  SectAtHand game({.level = 5, .buildings = {"伙房", "灵树"}});
  ZongMenMgrCanvas& window = Manage(game);
  Player::singleton()->LevelUpBuild(window.LineUnits.at(0)->factory.get());
  game.run(0.1);
  EXPECT_FALSE(window.LineUnits[0]->effective());
  EXPECT_TRUE(window.LineUnits[1]->effective());
}

// The tick belongs to the kitchen and not to its row: it is taken away, then the kitchen is
// rebuilt a level higher and the game restarted, and the kitchen must still be missing from the
// ticked ones.
TEST(Management, TicksLastAndTheSecondPageListsTheDisciples) {
  SectAtHand game({.level = 3, .buildings = {"伙房", "灵树"}, .disciples = 5});
  game.Tap(Manage(game).LineUnits.at(0)->选择框Btn);
  Player::singleton()->LevelUpBuild(game.Find("伙房"));
  game.Find<AbandonedBuilding>("建造中的建筑")->GetBuildOnClickCallback();
  game.Restart();
  Player::singleton()->SetBodyToTravel(Roster().back(), true);
  ZongMenMgrCanvas& window = Manage(game);
  ASSERT_EQ(window.checkedFactoryList().size(), 1u);
  EXPECT_EQ(window.checkedFactoryList()[0]->buildName(), "灵树");

  game.Tap(window.弟子活动管理Btn);
  EXPECT_FALSE(window.fastPlanBtn->object().active());
  // Five disciples less the one who travels.
  ASSERT_EQ(window.humanChooseCanvas->characterDatas().size(), 4u);
  HumanChooseUnitUI& card = *window.humanChooseCanvas->RowAt(0);
  game.Tap(card.isWorkingImage);
  EXPECT_FALSE(card.inWork);
  game.Look("management_disciples");
  game.Tap(card.btn);
  game.Await<BodyDetailsCanvas>();
  Raising::Rename(*card.characterData, "新名");
  game.Recruit();
  // The details page has its cross where the window below has its own, so two taps on one point
  // close first the page and then the window.
  const Vec2 crosses = game.place(game.at("BodyDetailsCanvas/root/框/关闭"));
  game.Tap(crosses, 0.3);
  EXPECT_EQ(window.humanChooseCanvas->RowAt(0)->nameText->text, "新名");
  EXPECT_EQ(window.humanChooseCanvas->characterDatas().size(), 5u) << "somebody was recruited on a page over the list";
  game.Tap(crosses);
  EXPECT_FALSE(window.isOpen) << "a quick hand closes one window after another";
}

TEST(QuickPlan, FillsTheTickedQueuesByItsRule) {
  SectAtHand game({.level = 5, .buildings = {{"伙房", 3}, {"灵树", 3}, "锻石场"}, .items = {{"米饭", 9}, {"鱼汤", 1}}});
  ZongMenMgrCanvas& window = Manage(game);
  Factory &kitchen = *game.Find<Factory>("伙房"), &tree = *game.Find<Factory>("灵树");
  // Takes the tick from the third workshop, whose queue must still be empty after all three plans.
  window.OnUpdateFactoryList(*game.Find<Factory>("锻石场"), *window.LineUnits.at(2)->勾obj);
  for (auto [item, count] : {std::pair{"水稻", 20}, {"小麦", 3}, {"灵鱼", 4}}) PlayerItemData::AddCount(item, count);

  struct Case {
    const char* plan;
    Words kitchen;
    const char* tree;
  };
  // The first plan starts with the dish the sect has none of, goes on to the soup, of which it has
  // 1, and ends with rice, of which it has 9. What is in the bag limits each dish, so the later
  // places go to others.
  for (const Case& each : {Case{"缺啥补啥", {"扯面条", "炖鱼汤", "炖鱼汤", "焖米饭"}, "锯粗枝"},
                           Case{"手快有货", Words(4, "焖米饭"), "捡落枝"},
                           Case{"挂机睡觉", {"炖鱼汤", "炖鱼汤", "扯面条", "焖米饭"}, "锯粗枝"}}) {
    SCOPED_TRACE(each.plan);
    game.Tap(window.fastPlanBtn);
    game.Tap(each.plan);
    game.Look("quick_plan");
    game.tap("开工");
    // While the plan is at work the popup ignores `Close`; it goes by itself when the queues are
    // filled.
    FastPopCanvas::singleton()->Close();
    EXPECT_TRUE(IsOpen<FastPopCanvas>());
    game.frame();
    game.Look("quick_plan_running");
    game.run(1);
    EXPECT_FALSE(IsOpen<FastPopCanvas>());
    EXPECT_EQ(QueueOf(kitchen), each.kitchen);
    EXPECT_EQ(QueueOf(tree), Words(4, each.tree));
    EXPECT_EQ(game.TakeTold(), "") << "nobody asked for what does not fit";
    EXPECT_EQ(Held("水稻"), 20 - 2 * std::ranges::count(each.kitchen, "焖米饭"));
    // Takes the unfinished jobs out again and returns their goods, so each plan starts with 20 水稻.
    // Four jobs of rice leave 12, one leaves 18.
    for (Factory* factory : {&kitchen, &tree}) factory->RemoveCanNotHarvestJob();
  }
  EXPECT_TRUE(QueueOf(*game.Find<Factory>("锻石场")).empty());
}

TEST(QuickPlan, HarvestsWhatAFullBagHasRoomForOnceItsGoodsAreUsed) {
  SectAtHand game({.level = 5, .buildings = {"伙房", "灵树"}});
  Factory &kitchen = *game.Find<Factory>("伙房"), &tree = *game.Find<Factory>("灵树");
  for (Factory* factory : {&kitchen, &tree}) Queue(*factory), factory->SpendWork(1000);
  PlayerItemData::FlushItemBag();
  const int free = PlayerItemData::MaxBagSlot() - PlayerItemData::slotUseNum();
  // Fills the free slots to the last one, which gets only 2. With 10 free that is 9 full stacks
  // and 2 more: one job of rice uses those up, and the tree's goods find a slot.
  Hold("水稻", (free - 1) * PlayerItemData::GetItemSO("水稻")->GetStackCount() + 2);
  game.Tap(Manage(game).fastPlanBtn);
  game.Tap("开工", 1);
  EXPECT_EQ(game.told, Words{"仓库已满"});
  EXPECT_TRUE(kitchen.HasOutput());
  EXPECT_FALSE(tree.HasOutput());
  EXPECT_EQ(QueueOf(tree).size(), 4u);
}

TEST(QuickPlan, WhoTapsOnAPopupThatHasGoneCancelsNoJob) {
  SectAtHand game({.level = 5, .buildings = {"灵树"}});
  ZongMenMgrCanvas& window = Manage(game);
  game.Tap(window.fastPlanBtn);
  game.tap("开工");
  ASSERT_TRUE(game.until([] { return !IsOpen<FastPopCanvas>(); }));
  game.run(0.25);
  game.Tap(window.LineUnits.at(0)->units[1]->object());
  EXPECT_EQ(QueueOf(*game.Find<Factory>("灵树")).size(), 4u);
}

TEST(QuickPlan, IsNoSlowerOnSlowPhones) {
  SectAtHand game({.level = 5, .buildings = {{"灵树", 3}, "锻石场", "农田"}});
  game.Tap(Manage(game).fastPlanBtn);
  game.tap("开工");
  // These are about four frames. At one order a frame, three workshops could not be served in that
  // time.
  game.run(0.2, 1.0 / 20);
  EXPECT_EQ(QueueOf(*game.Find<Factory>("农田")).size(), 4u);
}

TEST(QuickPlan, AKillInItsMiddleLeavesEveryJobPaid) {
  SectAtHand game({.level = 5, .buildings = {"伙房"}, .items = {{"水稻", 20}}});
  game.run(1.1);
  game.Tap(Manage(game).fastPlanBtn);
  game.tap("开工");
  game.frame();
  game.Kill();
  const auto jobs = std::ssize(QueueOf(*game.Find<Factory>("伙房")));
  EXPECT_GT(jobs, 0);
  // Goods and job must be saved together: with 3 jobs stored, exactly 6 of the 20 are gone.
  EXPECT_EQ(Held("水稻"), 20 - 2 * jobs);
}

TEST(QuickPlan, RemembersItsChoiceUnlessThatIsNoPlan) {
  SectAtHand game;
  ZongMenMgrCanvas& window = Manage(game);
  // A stored number outside the list, such as 7 or -1, falls back to the first plan instead of
  // being used as an index.
  for (auto [stored, shown] : {std::pair{2, 2u}, {7, 0u}, {-1, 0u}}) {
    PlayerData::SavePrefsInt("FastPopCanvas", stored);
    game.Tap(window.fastPlanBtn);
    FastPopCanvas& popup = *FastPopCanvas::singleton();
    EXPECT_EQ(popup.descText->text, popup.fastPlanList[shown].desc);
    game.Tap("开工");
    EXPECT_FALSE(popup.isOpen);  // there is no workshop
  }
}
