/*
 * Plays through the sect's hall and its guardian stone in a whole running sect: posts and the
 * strength they lend, research from payment to completion, and upgrades. Each case builds a
 * SectAtHand from a plan, enters a building by name and works mostly by taps on its windows, then
 * compares the stock, the saved data and what is shown. The helpers find widgets through the
 * hall's canvas and system singletons, so the hall has to be entered first. Cases that restart or
 * kill the game look up data and widgets again afterwards instead of keeping references.
 */
#include "data/items/player_item_data.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "sect_at_hand.h"
#include "ui/buildings/building_level_up_canvas.h"
#include "ui/buildings/collect_hint_canvas.h"
#include "ui/buildings/site_windows.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/sect/sect_guardian_stone_canvas.h"
#include "ui/sect/sect_tech_tree_panel.h"
#include "ui/sect/tech_node_canvases.h"
#include "world/player.h"
#include "world/units/body.h"

namespace {

// The panel is looked up at each call, so these work on the present hall. Rows and places count
// from 0.
SectPostPanel& Posts() { return *SectBasilicaCanvas::singleton()->getBelow<SectPostPanel>(true); }
SectPostBodyUnit& SeatAt(int row, int place) { return *Posts().lines[row]->units[place]; }

// Searches the cells of all trees and skips empty slots. An unknown name throws with that name in
// the message, so a misspelt node is easy to tell from a failed check.
SectTechTreeUnit& Cell(std::string_view name) {
  for (const auto& [tree, cells] : SectBasilicaSystem::singleton()->unitDic)
    for (const auto& cell : cells)
      if (cell && cell->esNodeData->nodeName == name) return *cell;
  throw std::out_of_range(std::string(name));
}

// The search starts at the tab bar, so the same words elsewhere in the window cannot take the tap.
void TapTab(SectAtHand& game, const char* tab) {
  game.Tap(SectBasilicaCanvas::singleton()->root()->find("框/页签"), tab);
}
void CloseHall(SectAtHand& game) { game.Tap("SectBasilicaCanvas/root/框/关闭"); }

// Tapping the name opens the node's popup, whose button pays and starts. The tab with that node
// has to be showing.
void StartResearch(SectAtHand& game, std::string_view name) {
  game.Tap(Cell(name).nameText);
  game.Tap("开始研究");
}

DiscipleRecord ChooseFirst(SectAtHand& game) {
  HumanChooseUnitUI& card = *HumanChooseCanvas::singleton()->RowAt(0);
  // The record is copied before the taps, since they lead away from the window that the card
  // belongs to.
  const DiscipleRecord chosen = card.characterData;
  game.Tap(card.btn);
  game.Tap("BodyDetailsCanvas/root/框/按钮/选人/选定");
  return chosen;
}

// Shared by the cases where prices should not get in the way.
const SectPlan stocked{.level = 3, .items = {{"灵石", 100000}, {"灵木", 500}, {"锻石", 500}, {"补天石", 5000}}};

}  // namespace

TEST(Posts, AnElderLendsHisAttackAlsoAfterARestart) {
  SectAtHand game({.level = 3, .disciples = 3, .traits = false});
  // All three get the same base attack, so it does not matter whom ChooseFirst makes the elder: he
  // lends 5 either way.
  for (int i = 0; i < 3; ++i) game.Disciple(i)->characterData()->SetBaseAttack(50);
  // Fetches the disciple anew each time, so it can also be used after the restart.
  const auto attack = [&] { return game.Disciple(2)->characterData()->Attack(); };
  const float before = attack();
  game.Enter("宗门大殿");
  // The first seat cannot be given to anyone by the player.
  EXPECT_FALSE(SeatAt(0, 0).chooseBtn->interactable);
  game.Tap(SeatAt(1, 0).chooseBtn);
  const std::string elder = ChooseFirst(game)->BodyName;
  EXPECT_EQ(SeatAt(1, 0).bodyName->text, elder);
  EXPECT_NEAR(attack() - before, 5, 0.01);

  game.Tap(SeatAt(1, 0).职位);
  EXPECT_TRUE(Posts().详情->get<Text>()->text.ends_with("(攻击+5.00)"));
  game.Look("posts");
  game.Tap(SeatAt(1, 3).职位);
  // A refresh must keep the side of the details that the last tap opened, not fall back to the
  // front.
  Posts().Show();  // a harvest comes in
  EXPECT_TRUE(Posts().详情反->active() && !Posts().详情->active());

  game.Restart();
  EXPECT_NEAR(attack() - before, 5, 0.01);
}

TEST(Posts, HoldersAreChangedRemovedAndNeverOfferedTwice) {
  SectAtHand game({.level = 3, .disciples = 3});
  game.Enter("宗门大殿");
  SectPostBodyUnit& seat = SeatAt(1, 1);
  game.Tap(seat.chooseBtn);
  const auto first = ChooseFirst(game);

  game.Tap(seat, "人");
  EXPECT_TRUE(IsOpen<BodyDetailsCanvas>());
  BodyDetailsCanvas::singleton()->Back();
  game.Settle();

  // With a holder in the seat the same button opens a menu instead of the list of candidates.
  game.Tap(seat.chooseBtn);
  game.Tap("详情");
  EXPECT_TRUE(IsOpen<BodyDetailsCanvas>());
  BodyDetailsCanvas::singleton()->Back();
  game.Settle();

  game.Tap(seat.chooseBtn);
  game.Look("posts_menu");
  game.Tap("换人");
  // Three disciples less the one who holds the seat leave two to choose from.
  EXPECT_EQ(HumanChooseCanvas::singleton()->characterDatas().size(), 2u);
  EXPECT_NE(ChooseFirst(game), first);
  // The one who was replaced must be free again and hold no post at all.
  EXPECT_FALSE(SectBasilicaSystem::singleton()->HasPost(first->OnlyID));

  game.Tap(seat.chooseBtn);
  game.Tap("撤下");
  EXPECT_EQ(seat.bodyName->text, "未指派");

  game.Tap(seat.chooseBtn);
  const auto leaver = ChooseFirst(game);
  CloseHall(game);
  // The holder leaves the sect while the hall is closed. His post has to be vacated without the
  // window's help, so the seat reads 未指派 at the next visit.
  Player::singleton()->RemoveBody(leaver);
  game.run(1, 0.05);
  game.Enter("宗门大殿");
  EXPECT_EQ(seat.bodyName->text, "未指派");
}

TEST(Research, ManagementIsPaidOnceAndGivesTheHudItsButton) {
  // One 灵木 short of the price of 宗门管理, which takes 500 灵石 and 3 灵木.
  SectAtHand game({.level = 3, .items = {{"灵石", 600}, {"灵木", 2}, {"锻石", 3}}});
  const int stones = Held("灵石");
  game.Enter("宗门大殿");
  TapTab(game, "宗门建设");
  game.Tap(Cell("灵木增产").detailsBtn);
  SectTechNodeCanvas& popup = *SectTechNodeCanvas::singleton();
  // A locked node hides its button and names the condition that is not met.
  EXPECT_FALSE(popup.buildBtnTrans->active());
  EXPECT_EQ(popup.chunkParentImage->picture, popup.YesOrNoSprite[1]);
  EXPECT_TRUE(Says("前一项研究至少1级"));
  game.Look("node_locked");
  game.Tap("SectTechNodeCanvas/root/框/关闭");

  game.Tap(Cell("宗门管理").detailsBtn);
  EXPECT_FALSE(Says("前一项研究至少1级"));
  game.Look("node");
  game.Tap(popup.时间图标Btn);
  EXPECT_EQ(game.LastTold(), "建造所需时间 10秒");
  game.Tap("开始研究");
  EXPECT_EQ(game.LastTold(), "灵木 不足");
  // The lack of 灵木 is found before anything is taken, so the 灵石 stay whole.
  EXPECT_EQ(Held("灵石"), stones);

  PlayerItemData::AddCount("灵木", 1);
  StartResearch(game, "宗门管理");
  EXPECT_EQ(Held("灵石"), stones - 500);
  EXPECT_EQ(Held("灵木"), 0);
  EXPECT_TRUE(Cell("宗门管理").研究中Text->active());
  game.Look("tree");
  game.Tap(Cell("宗门管理").detailsBtn);
  game.Look("node_running");
  EXPECT_FALSE(game.hud().弟子活动按钮->active());

  // The ten seconds run out with the popup open. It closes by itself, the completion window takes
  // its place, and the hud's button appears only now.
  game.run(10, 0.1);
  EXPECT_FALSE(popup.isOpen);
  ASSERT_TRUE(IsOpen<CompleteTechNodeCanvas>());
  // This node has a single level, so its first completion is also the last; another tap on it just
  // tells 满级.
  EXPECT_TRUE(CompleteTechNodeCanvas::singleton()->最高等级text->object().active());
  EXPECT_TRUE(game.hud().弟子活动按钮->active());
  game.Look("complete");
  game.Tap("CompleteTechNodeCanvas/root/关");
  game.Tap(Cell("宗门管理").detailsBtn);
  EXPECT_EQ(game.LastTold(), "满级");
  TapTab(game, "弟子培养");
  game.Look("tree_2");
  const SectTechTreeUnit& cell = Cell("金身不漏");  // below one node, and one of five that lead to the next
  EXPECT_FALSE(cell.upRight->active());
  EXPECT_TRUE(cell.downRight->active());
}

TEST(Research, WhatEndsWhileThePlayerIsAwayIsGrantedOnceFromTheBubble) {
  SectAtHand game(stocked);
  game.Enter("宗门大殿");
  TapTab(game, "宗门建设");
  StartResearch(game, "宗门管理");
  CloseHall(game);
  // A minute away is more than the ten seconds that the research takes, so it ends without the
  // player.
  game.away(60);
  game.Restart();
  game.Aim(*game.Find("宗门大殿"));
  game.Settle();
  game.Look("bubble");
  // The result waits in the bubble over the hall. Tapping it grants the level, opens the
  // completion window and puts the bubble out.
  game.Tap(CollectHintCanvas::singleton()->sectBasilicaUnitUI->btn);
  game.Settle();
  EXPECT_TRUE(IsOpen<CompleteTechNodeCanvas>());
  EXPECT_EQ(Cell("宗门管理").levelText->text, "1/1");
  EXPECT_FALSE(CollectHintCanvas::singleton()->sectBasilicaUnitUI->object().active());

  // After another restart the level is kept and the completion must not be presented again.
  game.Restart();
  game.Enter("宗门大殿");
  TapTab(game, "宗门建设");
  EXPECT_FALSE(IsOpen<CompleteTechNodeCanvas>());
  EXPECT_EQ(Cell("宗门管理").levelText->text, "1/1");
}

TEST(Research, NeitherADoubleTapNorAKillPaysOrGrantsTwice) {
  SectAtHand game(stocked);
  // Used at three delicate moments: just after paying, just after the time has run out, and while
  // the completion window is open.
  const auto kill = [&] {
    game.KillOnceSaved();
    game.Settle();
  };
  const auto prosperity = [] { return KingdomManager::singleton()->kingdomMgrData.宗门繁荣度; };
  const int stones = Held("灵石");
  const int64_t before = prosperity();
  game.Enter("宗门大殿");
  TapTab(game, "宗门建设");
  game.Tap(Cell("宗门管理").detailsBtn);
  // The point is noted once, so the second tap lands on the same spot even if the popup has
  // already begun to close.
  const Vec2 start = game.place(SectTechNodeCanvas::singleton()->buildingBtn->object());
  game.tap(start);
  game.tap(start);
  kill();
  EXPECT_EQ(Held("灵石"), stones - 500);
  game.run(10, 0.1);
  kill();
  game.Enter("宗门大殿");
  TapTab(game, "宗门建设");
  EXPECT_TRUE(IsOpen<CompleteTechNodeCanvas>());
  kill();
  // Two kills lie between the end of the research and this check, yet its 10000 prosperity may be
  // added only once.
  EXPECT_EQ(prosperity(), before + 10000);
  EXPECT_FALSE(SectBasilicaSystem::singleton()->esData().GetCurrentTechNode());
  EXPECT_TRUE(game.hud().弟子活动按钮->active());
}

TEST(Research, PaidHasteOutlastsAKill) {
  SectAtHand game(stocked);
  Hold("1分钟加速符", 1);
  game.Enter("宗门大殿");
  TapTab(game, "弟子培养");
  TechNodeData& pills = *Cell("修为丹药提升效率提升").esNodeData;
  pills.currentLevel = 3;  // the further ones take hours
  // Started through the system itself, since only the time matters here and not the price or the
  // popup.
  SectBasilicaSystem::singleton()->BuildingTechNode(pills, pills.NeedTime());
  game.Tap(Cell(pills.nodeName).detailsBtn);
  game.Tap(SectTechNodeCanvas::singleton()->speedUpBtn);
  SpeedUpCanvas::singleton()->getBelow<SpeedUpUnit>()->UseOnClick(0);
  EXPECT_EQ(Held("1分钟加速符"), 0);
  game.KillOnceSaved();
  // The token is used up, so the minute it bought has to be in the save too; otherwise the player
  // would lose both.
  EXPECT_GE(SectBasilicaSystem::singleton()->esData().GetCurrentTechNode()->timeRight, 60);
}

TEST(Research, APopupOlderThanTheLastLevelSellsNoFurtherOne) {
  SectAtHand game(stocked);
  game.Enter("宗门大殿");
  TapTab(game, "宗门建设");
  StartResearch(game, "宗门管理");
  // Ten seconds are the whole research, so it is due at once. Opening the details right after
  // leaves a popup on the screen that was made before the level was granted.
  SectBasilicaSystem::singleton()->CurrentBuildingTechTimeRight(10);
  Cell("宗门管理").ShowDetails();
  game.run(1.5, 0.05);
  game.Tap("CompleteTechNodeCanvas/root/关");
  const int stones = Held("灵石");
  // The old popup still offers its button, but the node is at its top level, so the tap must not
  // take a price.
  game.Tap("开始研究");
  EXPECT_EQ(Held("灵石"), stones);
}

TEST(Research, AnOpenPopupLearnsThatTheOneBeforeItHasEnded) {
  SectAtHand game(stocked);
  // Raised so that the node before it is all that holds 灵木增产 back.
  game.Find("宗门大殿")->buildingESData.level = 2;
  game.Enter("宗门大殿");
  TapTab(game, "宗门建设");
  StartResearch(game, "宗门管理");
  game.Tap(Cell("灵木增产").detailsBtn);
  EXPECT_FALSE(SectTechNodeCanvas::singleton()->buildBtnTrans->active());
  // The popup stays open and is not built anew. It has to show its button once the other node
  // ends, or the tap below would find nothing.
  game.run(10, 0.1);
  game.Tap("CompleteTechNodeCanvas/root/关");
  game.Tap("开始研究");
  EXPECT_EQ(SectBasilicaSystem::singleton()->esData().currentTechNodeName, "灵木增产");
}

TEST(Research, TheTimerLeadsToItsNodeWhereItCanBeSpedUp) {
  SectAtHand game(stocked);
  game.Find("宗门大殿")->buildingESData.level = 3;
  game.Enter("宗门大殿");
  TapTab(game, "弟子培养");
  const char* pills = "修为丹药提升效率提升";
  StartResearch(game, pills);
  TapTab(game, "宗门建设");
  // One research runs at a time across both trees; the second is refused and the message names the
  // one under way.
  StartResearch(game, "宗门管理");
  EXPECT_EQ(game.LastTold(), std::string(pills) + " 正在研究中");
  CloseHall(game);

  game.Tap(game.place(BuildingTimerHintCanvas::singleton()->getBelow<BuildingTimerHintUnitUI>()->timerHint->object()));
  ASSERT_TRUE(IsOpen<SectTechNodeCanvas>());
  // The other tab was open last, so the timer has to turn the hall to the tree that holds its
  // node.
  EXPECT_TRUE(Cell(pills).effective());
  game.Tap(SectTechNodeCanvas::singleton()->speedUpBtn);
  game.Look("speed_up");
  // Paying with 补天石 ends the research on the spot: the level is granted and both popups close.
  game.Tap(SpeedUpCanvas::singleton()->补天石数量);
  EXPECT_EQ(Cell(pills).esNodeData->currentLevel, 1);
  EXPECT_FALSE(IsOpen<SpeedUpCanvas>() || IsOpen<SectTechNodeCanvas>());
  // Further levels remain, so the window does not speak of the highest one. The node that follows
  // is unlocked all the same.
  EXPECT_FALSE(CompleteTechNodeCanvas::singleton()->最高等级text->object().active());
  EXPECT_FALSE(Cell("剑心通明").mask->active());
  game.Look("complete_2");
  game.Tap("CompleteTechNodeCanvas/root/关");
  game.Look("tree_3");
}

TEST(Research, OneThatIsFinishedDoesNotHoldUpTheOtherTree) {
  SectAtHand game(stocked);
  game.Find("宗门大殿")->buildingESData.level = 3;
  game.Enter("宗门大殿");
  TapTab(game, "弟子培养");
  StartResearch(game, "修为丹药提升效率提升");
  TapTab(game, "宗门建设");
  // Long enough for the first research to end while the other tree is showing. Its end has to free
  // the slot, or 宗门管理 would be refused.
  game.run(70, 0.1);
  StartResearch(game, "宗门管理");
  EXPECT_EQ(SectBasilicaSystem::singleton()->esData().currentTechNodeName, "宗门管理");
  EXPECT_TRUE(IsOpen<CompleteTechNodeCanvas>());
}

TEST(SectHall, ItsUpgradeClosesTheWindow) {
  SectAtHand game(stocked);
  game.Enter("宗门大殿");
  game.Tap("升级大殿");
  ASSERT_TRUE(IsOpen<BuildingLevelUpCanvas>());
  BuildingLevelUpCanvas::singleton()->BuyOnClick();
  game.Settle();
  EXPECT_FALSE(IsOpen<SectBasilicaCanvas>());
  // The map must be released as well, not just the window closed.
  EXPECT_TRUE(MapInteraction::Is(InterationType::None));
}

TEST(SectHall, TheDotOfItsUpgradeGoesOutWhenResearchSpendsThePrice) {
  // Covers the upgrade with little to spare. The research takes 500 灵石 and 3 灵木 from it, and the
  // dot has to go out while the hall stays open.
  SectAtHand game({.level = 3, .items = {{"灵石", 5000}, {"灵木", 40}, {"锻石", 40}}});
  game.Enter("宗门大殿");
  EXPECT_TRUE(game.find("SectBasilicaCanvas/root/框/大殿/牌/升级/红点"));
  TapTab(game, "宗门建设");
  StartResearch(game, "宗门管理");
  EXPECT_FALSE(game.find("SectBasilicaCanvas/root/框/大殿/牌/升级/红点"));
}

TEST(GuardianStone, AsksForItsMissionsThenForItsMaterials) {
  SectAtHand game({.level = 3, .items = {{"灵石", 100000}, {"灵木", 500}}});
  game.Enter("宗门守护石");
  SectGuardianStoneCanvas& page = *SectGuardianStoneCanvas::singleton();
  EXPECT_FALSE(page.升级按钮->active());
  EXPECT_EQ(page.升级所需灵石头->text, "24000");
  game.Look("stone");
  // Gathers the rows about raised level limits by building, from visible entries only. The stone
  // itself must not be among them.
  std::map<std::string, std::string> caps;
  for (const auto& entry : page.object().allBelow<SectGuardianStoneAwardBuildUnitUI>())
    if (entry->effective() && entry->nameText->text == "等级上限提升") caps[entry->buildName] = entry->count->text;
  EXPECT_EQ(caps["哨阁"], "1->2");
  EXPECT_EQ(page.needResourcesUnitPrefab->countText->text, "<color=#2F7263>500/150</color>");
  // 99 is below the 150 needed, so the colour has to change along with the number while the page
  // is open.
  Hold("灵木", 99), game.Wait(0.5);
  EXPECT_EQ(page.needResourcesUnitPrefab->countText->text, "<color=#CB4A33>99/150</color>");
  Hold("灵木", 500);
  EXPECT_FALSE(caps.contains("宗门守护石"));
  // Noted before the hint opens, as a point to tap it away.
  const Vec2 beside = game.place(page.buildLevel->object());
  game.Tap(page.buildUnitPrefab);
  EXPECT_TRUE(game.find("GeneralTextCanvas"));
  game.Look("stone_hint");
  game.Tap(beside);
  game.Tap(page.needResourcesUnitPrefab->btn);
  EXPECT_TRUE(game.find("ShowWhereToGetItCanvas"));
  game.Tap("ShowWhereToGetItCanvas/root/框/关闭");
  // Filling the missions directly tells the page nothing; it has to notice by itself within the
  // wait below.
  for (auto [name, mission] : KingdomManager::singleton()->archiveMissionActions)
    mission->SetCompleteNum(mission->needNum);
  game.Wait(1.1);
  EXPECT_TRUE(page.升级按钮->active()) << "a harvest may finish the last one while the page is open";
  game.Tap("SectGuardianStoneCanvas/root/框/关闭");

  const Color affordable = page.升级所需灵石头->colour;
  // One short of the 24000 that the upgrade costs, so the colour must differ from the one noted
  // before.
  Hold("灵石", 23'999);
  game.Enter("宗门守护石");
  EXPECT_NE(page.升级所需灵石头->colour, affordable);
  game.Look("stone_poor");
  Hold("灵石", 100'000);
  game.Tap("升级守护石");
  // The 灵石 suffice now, but no 锻石 was given, and this is the lack that is told.
  EXPECT_EQ(game.LastTold(), "锻石数量不足");
  for (const char* item : {"锻石", "玄铁"}) PlayerItemData::AddCount(item, 150);
  game.Tap("升级守护石");
  ASSERT_TRUE(IsOpen<BuildingLevelUpCanvas>());
  BuildingLevelUpCanvas::singleton()->BuyOnClick();
  game.Settle();
  EXPECT_FALSE(page.isOpen);
  // 150 were given and the upgrade took 50; a second payment would leave less.
  EXPECT_EQ(Held("玄铁"), 100);
}

TEST(GuardianStone, SaysSoAtTheTopLevel) {
  SectAtHand game({.level = 20});
  game.Enter("宗门守护石");
  SectGuardianStoneCanvas& page = *SectGuardianStoneCanvas::singleton();
  EXPECT_EQ(page.buildLevel->text, "20/20");
  // At the top level the button for the missions stays and carries the words 已满级, while the one
  // for upgrading is hidden.
  EXPECT_TRUE(page.完成宗门任务按钮->active() && !page.升级按钮->active());
  EXPECT_EQ(page.完成宗门任务按钮文字->text, "已满级");
  game.Look("stone_top");
}
