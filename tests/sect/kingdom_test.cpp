/*
 * Plays a sect through its growth: prosperity, reputation, refilling tokens, level missions, the
 * sect master, and saves that are false or lost. Tests act through the sect's own calls, then
 * leave, restart or kill the game to see which state comes back. Missions arrive with a sect
 * level, turn events into points and keep their count across scenes. New missions need a frame and
 * their first look at the sect a second, so the runs between steps matter.
 */
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/character_data.h"
#include "engine/files/files.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"
#include "sect.h"
#include "sect/sect_guardian_so.h"
#include "story/missions/mission_system.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

TEST(Prosperity, EachRewardIsPaidOnceAndItsBonusLasts) {
  SectGame game;
  const auto& rewards = Sect().繁荣度单例数据->繁荣度奖励列表;
  // Both rewards must feed the same bonus, or the sum of their values checked below would mean
  // nothing.
  ASSERT_EQ(rewards[0].奖励类型, rewards[5].奖励类型);
  Sect().添加宗门繁荣度(119000, false);
  EXPECT_FALSE(Sect().可领取繁荣度奖励(0));
  // Prosperity alone does not open the reward; the stage has to rise as well.
  Stage().AddStageNum(true);
  EXPECT_TRUE(Sect().可领取繁荣度奖励(0));

  const int before = Held(rewards[0].奖励材料->Name);
  game.expectError("已经领取了这个等级的繁荣度奖励？ 0");
  game.expectError("没有这个等级的繁荣度奖励 99");
  // The first 0 and the 5 pay; the second 0 and the 99 log the two expected errors and pay
  // nothing.
  for (int index : {0, 5, 0, 99}) Sect().领取繁荣度奖励(index);
  game.Restart();
  EXPECT_EQ(Sect().kingdomMgrData.已经领取奖励的繁荣度, (std::vector{0, 5}));
  EXPECT_EQ(Held(rewards[0].奖励材料->Name), before + rewards[0].奖励材料数量);
  EXPECT_EQ(Sect().获得繁荣度奖励数值(rewards[0].奖励类型), rewards[0].奖励值 + rewards[5].奖励值);
  EXPECT_EQ(Sect().获得繁荣度奖励数值(rewards[1].奖励类型), 0);
  EXPECT_GT(ProsperityFactor(rewards[0].奖励类型), 1) << "at work";
}

TEST(Prosperity, ComesWithEachNewDisciple) {
  SectGame game;
  BodyManager::GetPlayerHumanBody(BodyManager::CreateBodyCharacterData(), true);
  EXPECT_EQ(Sect().kingdomMgrData.宗门繁荣度, 10);
}

TEST(Reputation, GrowsInEverySceneAndNotBySpending) {
  SectGame game;
  std::vector<int> levelUps;
  Sect().kingdomMgrData.声望.OnLevelUp.add(unowned, [&](int level) { levelUps.push_back(level); });
  game.Leave();
  // Fills levels 1 and 2 exactly and leaves 7 over: the listener hears one call with the final
  // level 3, not one per level. Spending 5 of the item takes nothing from exp, which stays 7.
  PlayerItemData::AddCount("声望", ShengWang::GetLevelMaxExp(1) + ShengWang::GetLevelMaxExp(2) + 7);
  PlayerItemData::SubCount("声望", 5);
  game.Return();
  ShengWang& reputation = Sect().kingdomMgrData.声望;
  EXPECT_EQ(levelUps, std::vector{3});
  EXPECT_EQ(reputation.exp, 7);
  EXPECT_TRUE(reputation.GetShengWangAward(1));
  EXPECT_FALSE(reputation.GetShengWangAward(2));

  reputation.level = ShengWang::MaxLevel();
  // At the top level experience piles up on the 7 left from before instead of turning into a
  // level.
  reputation.AddExp(reputation.maxExp());
  EXPECT_EQ(reputation.level, ShengWang::MaxLevel());
  EXPECT_EQ(reputation.exp, reputation.maxExp() + 7);
}

TEST(Tokens, WholePeriodsRefillUpToTheCap) {
  struct Case {
    std::string item;
    // month and forever are the cards held; minutes is the age of the stored refill time,
    // minutesLeft its age after the refill, the part of a period not yet used up.
    int month, forever, held, minutes, expected, minutesLeft;
  };
  SectGame game;
  // A 挑战令 takes 40 minutes: 700 are 17 periods and 20 over, and 85 + 17 stops at 100. Holding 120
  // loses nothing, yet its time moves on. A time 50 minutes ahead brings no token and is set back
  // two periods, to 30 minutes ago. A 比武令 period is 20 minutes, and the 7 periods in 145 minutes
  // bring 14 with both cards.
  for (const Case& c :
       {Case{"挑战令", 0, 0, 85, 700, 100, 20}, Case{"挑战令", 0, 0, 120, 90, 120, 10},
        Case{"挑战令", 0, 0, 3, -50, 3, 30}, Case{"比武令", 0, 0, 0, 45, 2, 5}, Case{"比武令", 0, 0, 0, 999, 10, 19},
        Case{"比武令", 1, 0, 0, 999, 12, 19}, Case{"比武令", 1, 1, 0, 145, 14, 5}}) {
    SCOPED_TRACE(format("{0} after {1} minutes", c.item, c.minutes));
    Hold("宗门月卡", c.month);
    Hold("宗门永久卡", c.forever);
    Hold(c.item, c.held);
    const Date now = NetworkTime::GetDateTime();
    PlayerData::ES3Save(c.item + "自动增加", now.plusSeconds(-60.0 * c.minutes));
    KingdomManager::刷新检测挑战令获取();
    KingdomManager::刷新检测比武令获取();
    EXPECT_EQ(Held(c.item), c.expected);
    EXPECT_NEAR(now.toUniversal() - *PlayerData::ES3Load<Date>(c.item + "自动增加"), 60.0 * c.minutesLeft, 1);
  }
}

TEST(Tokens, AreThereWhenThePlayerComesBack) {
  SectGame game;
  game.run(2);
  for (const char* landedIn : {"CST-8", "CET-1", "CST-8"}) {
    Hold("挑战令", 0);
    // In POSIX notation CST-8 is eight hours ahead of UTC and CET-1 one hour. Two hours away are
    // three periods of 40 minutes wherever the player lands; by local clocks the way back east
    // would look like nine hours and bring 13.
    setenv("TZ", landedIn, 1);
    game.away(3600 * 2);
    game.frame();
    EXPECT_EQ(Held("挑战令"), 3) << landedIn;
  }
}

TEST(SectLevel, BringsItsMissionsAFrameLater) {
  SectGame game;
  const auto& table = MissionSystem::singleton()->任务系统单例数据->任务列表;
  const auto added = [] { return static_cast<size_t>(MissionSystem::singleton()->archiveMissionActions.Count()); };
  EXPECT_EQ(Sect().王国限制等级(), 1);
  Sect().BuildComplete(2);
  EXPECT_EQ(Sect().王国限制等级(), 2);
  EXPECT_EQ(Sect().archiveMissionActions.Count(), 0);
  game.run(0.05);
  EXPECT_EQ(Sect().archiveMissionActions.Count(), std::ssize(Sect().宗门守护石单例数据->任务列表[1].lists));
  EXPECT_EQ(added(), table[2].任务列表.size());  // the tutorial still holds back the first two levels

  MissionSystem::singleton()->AddMission(0, nullptr, 1);
  GameProcessData::SetProcessComplete(GameProcessFlag::新手引导全部结束);
  // With the tutorial over, the refresh adds the two tables held back so far. The AddMission call
  // before it does not make the sum come out higher.
  MissionSystem::singleton()->刷新任务监听();
  EXPECT_EQ(added(), table[0].任务列表.size() + table[1].任务列表.size() + table[2].任务列表.size());

  const int top = static_cast<int>(Sect().宗门守护石单例数据->levelConfig.size());
  Sect().BuildComplete(top);
  game.Restart();
  EXPECT_EQ(Sect().kingdomMgrData.kingdomLevel, top);
  // The top level has no next one to work towards, so it lists no missions.
  EXPECT_EQ(Sect().archiveMissionActions.Count(), 0);
}

TEST(LevelMissions, CountInOtherScenesAndCompleteForTheNextVisit) {
  SectGame game;
  const MissionData& wood = MissionSystem::singleton()->FindMission(1, 1);
  EXPECT_EQ(wood.Title() + "|" + wood.Description(), "采集灵木|采集3份灵木");
  MissionSystem::singleton()->AddMission(wood, 1);
  game.Leave();
  ActionHandler::TriggerAction(ActionEnum::采集资源, {"灵木", 2});
  game.Return();

  std::vector<std::string> completed;
  MissionSystem::singleton()->OnArchiveMissionComplete.add(unowned,
                                                           [&](const auto& name) { completed.push_back(name); });
  // Adding the same mission again picks up the 2 counted in the other scene, so one more piece
  // makes the 3 it asks for.
  MissionSystem::singleton()->AddMission(wood, 1);
  ActionHandler::TriggerAction(ActionEnum::采集资源, {"灵木", 1});
  EXPECT_EQ(completed, std::vector{wood.任务名字});
}

TEST(MissionPoints, GoByKindAndArguments) {
  using enum ActionEnum;
  struct Case {
    ActionEnum kind;
    std::string wanted;
    ActionArgs args;
    int points;
  };
  SectGame game;
  int row = 0;
  // An amount counts as a number behind the wanted name, so "30" as text yields nothing. 任意
  // accepts another beast's name but still needs a name. An empty wish is not met by an empty
  // name, and a pointer to something other than a building yields nothing.
  for (const Case& c : std::vector<Case>{{采集资源, "灵木", {"灵木", 30}, 30},
                                         {采集资源, "灵木", {"锻石", 30}, 0},
                                         {采集资源, "灵木", {"灵木", "30"}, 0},
                                         {科技解锁, "宗门管理", {"宗门管理"}, 1},
                                         {科技解锁, "", {""}, 0},
                                         {击败妖兽, "任意", {"野猪"}, 1},
                                         {击败妖兽, "任意", {}, 0},
                                         {击败妖兽, "赤狐", {"野猪"}, 0},
                                         {清理建筑, "碎石", {&Sect()}, 0},
                                         {蓬莱仙舟返航, "", {}, 1}})
    EXPECT_EQ(MissionDataEx::GetFunction({.任务类型 = c.kind, .字符串参数 = c.wanted})(c.args), c.points) << row++;
}

TEST(MissionPoints, LookAtTheBuildingsAndDisciplesOfTheSect) {
  GrownSect game({.buildings = {"农田"}, .disciples = 2});
  const MissionData farms{.任务类型 = ActionEnum::建筑完成, .字符串参数 = "农田", .整型参数 = 2, .整数参数2 = 1};
  // One farm of the two wanted gives 0; with the second it is 1, a single point for the whole
  // condition rather than one per farm.
  EXPECT_EQ(MissionDataEx::FirstCheck(farms), 0);
  game.Build("农田");
  EXPECT_EQ(MissionDataEx::FirstCheck(farms), 1);
  EXPECT_EQ(MissionDataEx::GetFunction(farms)({"农田", 1}), 1);
  EXPECT_EQ(MissionDataEx::GetFunction(farms)({"灵树", 1}), 0);

  const MissionData rubble{.任务类型 = ActionEnum::清理建筑, .字符串参数 = "碎石"};
  // The event hands over the building itself, and 清除小石头 counts as 碎石 although the names differ.
  EXPECT_EQ(MissionDataEx::GetFunction(rubble)({game.Build("清除小石头")}), 1);
  EXPECT_EQ(MissionDataEx::GetFunction(rubble)({game.Build("清除枯木桩")}), 0);

  const MissionData pupils{.任务类型 = ActionEnum::弟子升级, .整型参数 = 2, .整数参数2 = 2, .境界 = 境界::炼气期};
  const auto counted = MissionDataEx::Register(pupils, "两名弟子", 1, nullptr);
  for (int i : {0, 1}) {
    EXPECT_FALSE(counted->isComplete());
    Stage& stage = game.Disciple(i)->characterData()->stage;
    // One full bar of experience per disciple is enough. The mission is still open before the
    // second one rises and complete right after, without a frame in between.
    stage.AddExp(stage.maxExp(), true);
  }
  EXPECT_TRUE(counted->isComplete());

  const MissionData founder{.任务类型 = ActionEnum::弟子升级, .境界 = 境界::筑基期};
  const auto founded = MissionDataEx::Register(founder, "筑基有成", 1, nullptr);
  game.Disciple(0)->characterData()->stage.AddStageNum(true);
  EXPECT_TRUE(founded->isComplete()) << "a breakthrough counts, too";

  // The level's own mission for a farm finds one standing.
  game.Restart();
  // The first look at what already stands comes a second after a mission was added, so a shorter
  // run could find it open.
  game.run(1.1);
  const auto missions = MissionSystem::singleton();
  EXPECT_TRUE(missions->archiveMissionActions[MissionSystem::KeyOf(missions->FindMission(4, 1))]->isComplete());
}

TEST(SectMaster, ANewOneWaitsInsideTheGate) {
  SectGame game;
  // Without monsterData there is nobody to create, and the call returns empty.
  EXPECT_FALSE(Sect().创建主角(true));
  Sect().kingdomMgrData.monsterData = BodyManager::CreateBodyCharacterData();
  const Ref<Body> master = Sect().创建主角(true);
  game.run(8);
  EXPECT_TRUE(master->get<Worker>()->workerAI->relax);
  EXPECT_LT((master->footPosition() - Player::singleton()->GatePosition() - Vec3(-1.8f, 1.8f, 0)).length(), 0.01);
  // The master has a body, but it is not found among those of the disciples.
  EXPECT_FALSE(BodyManager::FindPlayerBody(master->OnlyID()));
}

TEST(SectMaster, ComesBackWithEveryVisit) {
  GrownSect game;
  const std::string name = Sect().kingdomMgrData.monsterData->BodyName;
  Scenes::load("Start");
  game.frame();
  // The body goes with the scene, while the sect's data outlives it and still answers on the start
  // screen.
  EXPECT_FALSE(Sect().kingdomBody);
  EXPECT_EQ(Sect().获得宗门信息().at("宗门名字"), Sect().kingdomMgrData.kingdomName);
  game.EnterMain();
  ASSERT_TRUE(Sect().kingdomBody);
  EXPECT_EQ(Sect().kingdomBody->bodyName(), name);
  EXPECT_LT((Sect().kingdomBody->footPosition() - Player::singleton()->GatePosition()).length(), 4);
}

// Puts another number behind the first place that reads so.
void Falsify(std::string_view file, std::string_view before, int number) {
  std::string text = Files::read(file).value();
  // The text must occur in the file, as its position is used as found. What stands before the next
  // comma or bracket is replaced: "kingdomLevel":3, becomes "kingdomLevel":-1, for a number of -1.
  const size_t at = text.find(before) + before.size();
  text.replace(at, text.find_first_of(",}]", at) - at, toText(number));
  Files::write(file, text);
}

TEST(SectOfAFalseFile, BringsItsNumbersIntoRange) {
  for (int number : {-1, std::numeric_limits<int>::max()}) {
    SCOPED_TRACE(number);
    GrownSect game({.level = 3, .disciples = 1, .items = {{"灵木", 5}}});
    PlayerItemData::AddBagSlotMaxNum(0);
    game.run(1.1);
    const std::string roster = "ESMonoSaveManager_BodyManagerES_PlayerBodyManagerES.es3";
    Falsify("KingdomManagerData.es3", "\"kingdomLevel\":", number);
    Falsify("PlayerItemESDataLocal.es3", "\"MaxBagSlot\":", number);
    // Has to come before the next call, which overwrites the "stageNum":1 that this one finds its
    // place by.
    Falsify(roster, "\"stageNum\":1,\"level\":", number);
    Falsify(roster, "\"stageNum\":", number);
    Falsify(roster, "\"camp\":", number);
    Falsify("BuildESManager.es3", "\"worldPosition\":{\"x\":", number);
    BDictionary<std::string, int> counts;
    counts.Set("灵木", number);
    PlayerData::ES3Save("ItemData", counts, "ItemData_SaveData.es3");
    Files::flush();
    game.Kill();
    EXPECT_LE(Sect().kingdomMgrData.kingdomLevel, 20);
    EXPECT_GE(PlayerItemData::MaxBagSlot(), 50);
    EXPECT_LE(PlayerItemData::MaxBagSlot(), 10'000);
    // Spreads the items over slots; with the largest int of 灵木 this has to end at a bounded number
    // of them.
    PlayerItemData::FlushItemBag();
    EXPECT_LE(PlayerItemData::itemBagSlots().size(), 11'000u);
    const Stage& stage = game.Disciple(0)->characterData()->stage;
    EXPECT_NE(stage.LevelStr(), "");
    EXPECT_LE(stage.level, stage.currentStageMaxLevel());
    for (const Building* building : BuildManager::singleton()->All())
      EXPECT_LT(building->object().position().length(), 1000) << building->buildName();
  }
}

// Each of them is the only one to know something without which the next level is out of reach.
TEST(SectOfALostFile, CanBePlayedOn) {
  // Takes away one file per round; what it held has to be made up from what remains.
  for (std::string file :
       {"gameProcess.json", "BuildESManager.es3", "KingdomManagerData.es3", "PlayerItemESDataLocal.es3"}) {
    SCOPED_TRACE(file);
    GrownSect game({.level = 3, .buildings = {"灵树", "玄铁矿", "修炼台"}});
    game.run(1.1);
    Files::remove(file);
    game.KillOnceSaved();
    game.frame();
    EXPECT_TRUE(GameProcessData::IsProcessComplete(GameProcessFlag::新手引导全部结束));
    EXPECT_EQ(Sect().kingdomMgrData.kingdomLevel, 3);
    // The sect's data and the guardian stone each hold a level, and the two have to agree
    // whichever file was lost.
    EXPECT_EQ(game.Find("宗门守护石")->level(), 3);
    EXPECT_TRUE(game.Find("宗门大殿"));
    EXPECT_EQ(PlayerItemData::MaxBagSlot(), 100);
    // Plots to clear come back just when the building file was lost; in the other rounds none may
    // appear.
    EXPECT_EQ(game.Find("清除地块") != nullptr, file == "BuildESManager.es3") << "missions ask for land to be cleared";
    for (const char* building : {"灵树", "玄铁矿", "修炼台"})
      EXPECT_GT(BuildESManager::singleton()->HasCount(building).buildingCount, 0) << building;
  }
}

}  // namespace
