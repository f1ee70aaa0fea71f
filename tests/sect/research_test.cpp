/*
 * Follows research in the hall from the start of a node to its effects. A node's timeRight counts
 * up while the work runs; once the needed time has passed, the node waits as 已研究 until
 * CompleteCurrentBuildingTech brings its level and effects. These must stay the same after
 * leaving, returning and restarting. Other tests look at which nodes are open, how the tree joins
 * nodes of one name, and what loading makes of odd saves.
 */
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "notices/action_handler.h"
#include "sect.h"
#include "sect/tech_nodes.h"
#include "story/missions/mission_data.h"

namespace {

TEST(Research, FinishesOnceWhileThePlayerIsAway) {
  SectGame game;
  Hall().BuildingTechNode(Node("灵木增产"), Node("灵木增产").NeedTime());
  game.run(0.5);
  EXPECT_NEAR(Node("灵木增产").timeRight, 0.5, 0.05);
  // Comes too early and has no effect, as the needed time has not passed.
  Hall().CompleteCurrentBuildingTech();
  EXPECT_EQ(Node("灵木增产").currentLevel, 0);

  // As if he had left a day ago.
  Hall().Save();
  // Switched off so that the backdated state written below is not saved over.
  Hall().activeSave = false;
  Hall().esData().lastSaveTicks -= Date::day;
  ESMonoSaveManager::SaveData(Hall().TypeStr(), Hall().OnlyIDStr(),
                              std::make_shared<SectBasilicaESData>(Hall().esData()));
  game.Restart();
  // A second restart must not finish the node again, which would pay the 10000 twice.
  game.Restart();
  EXPECT_EQ(Node("灵木增产").process, TechJobProcess::已研究);
  EXPECT_EQ(Sect().kingdomMgrData.宗门繁荣度, 10000);
  EXPECT_EQ(Hall().OutputExtraCount("灵木"), 0);

  int heard = 0;
  ActionHandler::RegisterAction(ActionEnum::科技解锁, unowned,
                                [&](const ActionArgs& args) { heard += args.Is(0, "灵木增产"); });
  Hall().CompleteCurrentBuildingTech();
  // Nothing is left to complete, so this call neither raises the level nor sends the event.
  Hall().CompleteCurrentBuildingTech();
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(Hall().OutputExtraCount("灵木"), 1);
  EXPECT_FALSE(Hall().esData().GetCurrentTechNode());
}

TEST(Research, EffectsCountOnceAfterLevelsVisitsAndRestarts) {
  SectGame game;
  const int stack = PlayerItemData::GetItemSO("灵木")->GetStackCount();
  for (auto name : {"灵木增产", "仓储扩充", "商路畅通", "研究心得", "委托捷径"}) Research(name, 2);
  Research("锻石增产");
  const auto check = [&] {
    // Gains add up per level, so level 2 gives twice the value. Were they added anew at each
    // visit, the sums would grow from one check to the next.
    const auto twice = [](auto name) { return 2 * Hall().GetBaseTechNode(name)->等级变化带来数值提升; };
    EXPECT_EQ(Hall().OutputExtraCount("灵木"), 2);
    EXPECT_EQ(Hall().OutputExtraCount("锻石"), 1);
    EXPECT_EQ(PlayerItemData::GetItemSO("灵木")->GetStackCount(), stack + twice("仓储扩充"));
    EXPECT_EQ(Hall().藏宝阁加工品堆叠数量增加.value(), 0);
    EXPECT_FLOAT_EQ(Hall().交易阁订单灵石奖励.value(), twice("商路畅通"));
    EXPECT_FLOAT_EQ(Hall().委托时间缩短.value(), twice("委托捷径"));
    // At level 2 the node's next step takes its time from needs[2], shortened by 研究心得.
    EXPECT_FLOAT_EQ(Node("灵木增产").NeedTime(), Hall().SectBasilicaSo->needs[2].needTime * (1 - twice("研究心得")));
    EXPECT_EQ(Node("宗门管理").NeedTime(), 10);
  };
  check();
  game.Leave();
  game.Return();
  check();
  game.Restart();
  check();
}

TEST(Research, KeepsItsPaceWhateverTheSpeedOfABattle) {
  SectGame game;
  Hall().BuildingTechNode(Node("灵木增产"), Node("灵木增产").NeedTime());
  game.Leave();
  // Double speed and a standstill both have to leave one second of progress per second run.
  for (float scale : {2.0f, 0.0f}) {
    Time::setScale(scale);
    const float before = Node("灵木增产").timeRight;
    game.run(1);
    EXPECT_NEAR(Node("灵木增产").timeRight - before, 1, 0.05) << scale;
  }
}

TEST(Research, HoursOfFramesAddUp) {
  SectGame game;
  Node("灵木增产").currentLevel = 4;
  Hall().BuildingTechNode(Node("灵木增产"), 0);
  Hall().CurrentBuildingTechTimeRight(40000);
  // Near 40000 a float moves in steps of 1/256, so a 1/60 added to one would shrink to 4/256, and
  // the 100 seconds to 93.75.
  for (int frame = 0; frame < 6000; ++frame) Hall().CurrentBuildingTechTimeRight(1.0f / 60);
  EXPECT_NEAR(Node("灵木增产").timeRight, 40100, 0.1);
}

TEST(Research, ANodeOpensWithItsParentAndTheHallsLevel) {
  SectGame game;
  EXPECT_TRUE(TechDataEx::ParentOK(Node("宗门管理")));
  EXPECT_FALSE(TechDataEx::ParentOK(Node("灵木增产")));
  Research("宗门管理");
  EXPECT_TRUE(TechDataEx::IsMaxLevel(Node("宗门管理")));
  EXPECT_TRUE(TechDataEx::ParentOK(Node("灵木增产")));
  EXPECT_FALSE(TechDataEx::LevelOK(Node("灵木增产"), 1));
  EXPECT_TRUE(TechDataEx::LevelOK(Node("灵木增产"), 2));

  Node("神游太虚").process = TechJobProcess::研究中;  // in a save from another tree
  // A node already in work counts as open, though its parent was not researched.
  EXPECT_TRUE(TechDataEx::ParentOK(Node("神游太虚")));

  TechTree diamond;
  diamond.rootNode = {"a", {{"b", {{"d", {{"e"}}}}}, {"c", {{"d"}}}, {"d"}}};
  // d is written three times but kept once, with a, b and c as its parents. Row 2, counted from
  // the root as 0, lists it once, too.
  EXPECT_EQ(diamond.Cache().at("d").selfParent.size(), 3u);
  EXPECT_EQ(diamond.depthCache().at(2).size(), 2u) << "d, and e below the d of the first row";
}

TEST(Research, AMissionAsksForTheNextLevelWhileThereIsOne) {
  SectGame game;
  const MissionData mission{.任务类型 = ActionEnum::科技解锁, .字符串参数 = "灵木增产"};
  Research("灵木增产", 4);
  EXPECT_FALSE(MissionDataEx::FirstCheck(mission));
  // The fifth level is the last, so with no next one to ask for the mission counts as done.
  Research("灵木增产");
  EXPECT_TRUE(MissionDataEx::FirstCheck(mission));
}

TEST(Research, TheLinesCanShowWhatLeadsWhere) {
  SectGame game;
  for (const 科技树类型 type : {科技树类型::宗门建设, 科技树类型::弟子培养}) {
    TechTree& tree = Hall().SectBasilicaSo->Tree(type);
    for (auto above = tree.depthCache().begin(), row = std::next(above); row != tree.depthCache().end(); ++above, ++row)
      for (size_t i = 0; i < row->second.size(); ++i) {
        // Rows of equal size are joined node by node; otherwise one of them has a single node,
        // tied to the whole other row. With 1 above 3, the three share that parent.
        const bool pairs = above->second.size() == row->second.size();
        EXPECT_TRUE(pairs || above->second.size() == 1 || row->second.size() == 1) << row->first;
        EXPECT_EQ(tree.Cache().at(row->second[i]->nodeName).selfParent,
                  pairs ? std::vector{above->second[i]} : above->second)
            << row->second[i]->nodeName;
      }
  }
}

TEST(Research, AnUnknownNodeInTheSaveHoldsNothingUp) {
  SectGame game;
  // Loading brings a level beyond the end back to the last: the output bonus below is 5, not 99.
  Node("灵木增产").currentLevel = 99;
  Hall().BuildingTechNode(Node("炼金术"), 1);
  game.expectError("炼金术");
  game.Restart();
  EXPECT_EQ(Hall().esData().currentTechNodeName, "");
  EXPECT_EQ(Hall().OutputExtraCount("灵木"), 5);
}

}  // namespace
