/*
 * Raises events on the action bus and looks at what listeners hear and what missions count and
 * store. Events carry positional arguments, here a name and then an amount, which a mission turns
 * into points. Counted missions are found again by name, so a later owner or a restarted game
 * carries on with the earlier count. The last test covers the stored tutorial progress instead.
 */
#include "data/saves/player_data.h"
#include "engine/testing/driver.h"
#include "engine/world/scenes.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"

namespace {

constexpr ActionEnum harvest = ActionEnum::采集资源;

void Harvest(int count) { ActionHandler::TriggerAction(harvest, {"灵木", count}); }

// Owns one counted mission and notes what it hears of it.
struct Keeper : Tracked {
  explicit Keeper(int needNum, int firstCheck = 0) {
    // Reads argument 1 without a check, so events of this kind must carry a number there, as
    // Harvest's do.
    const auto points = [](const ActionArgs& args) { return *args.Get<int>(1); };
    mission = ActionHandler::AddArchiveMissionAction(nullptr, "伐木", harvest, 1, needNum, points, firstCheck,
                                                     {this, [this](bool complete) { heard.push_back(complete); }});
  }
  std::shared_ptr<ArchiveMissionAction> mission;
  std::vector<bool> heard;
};

TEST(MissionBus, AnEventReachesWhoListenedWhenItBegan) {
  Driver game;
  std::string calls;
  EventToken first, second;
  first = ActionHandler::RegisterAction(harvest, unowned, [&](const ActionArgs& args) {
    EXPECT_TRUE(args.Is(0, "灵木"));
    EXPECT_FALSE(args.Get<int>(0) || args.Get<int>(2));
    calls += "a";
    // Changes made during an event wait for the next one: the first harvest still reaches b and
    // not yet c, the second reaches c alone, hence "abc".
    ActionHandler::UnRegisterAction(harvest, first);
    ActionHandler::UnRegisterAction(harvest, second);
    ActionHandler::RegisterAction(harvest, unowned, [&](const ActionArgs&) { calls += "c"; });
  });
  second = ActionHandler::RegisterAction(harvest, unowned, [&](const ActionArgs&) { calls += "b"; });
  Harvest(1);
  ActionHandler::TriggerAction(ActionEnum::委托);
  Harvest(1);
  EXPECT_EQ(calls, "abc");
}

TEST(MissionBus, AOneShotMissionEndsWithItsFirstHit) {
  Driver game;
  int done = 0;
  const auto add = [&] {
    ActionHandler::AddMission("大丰收", 0, harvest, [](const ActionArgs& args) { return *args.Get<int>(1) > 5; },
                              {unowned, [&] { ++done; }});
  };
  add();
  game.expectError("MissionAction 已存在");
  // Refused, as the name is taken; had it been added, a 9 would raise done to 2.
  add();
  Harvest(1);
  EXPECT_EQ(done, 0);
  Harvest(9);
  Harvest(9);
  EXPECT_EQ(done, 1);
  EXPECT_FALSE(ActionHandler::HasMission("大丰收"));
}

TEST(CountedMission, CountDotAndClaimSurviveARestart) {
  Driver game;
  {
    Keeper keeper(25);
    // Yields no points and no report: the single false comes from the 10.
    Harvest(0);
    Harvest(10);
    EXPECT_EQ(keeper.heard, std::vector{false});
    EXPECT_TRUE(ArchiveMissionAction::GetMissionActionIsFirst("伐木"));
    ArchiveMissionAction::UpdateFirstOpenBd("伐木", false);
  }
  game.restart();
  {
    Keeper keeper(25);
    Harvest(30);
    // Arrives after completion and is ignored, so the count stays 10 + 30 = 40.
    Harvest(30);
    EXPECT_EQ(keeper.heard, std::vector{true});
    EXPECT_EQ(keeper.mission->completeNum(), 40);
    EXPECT_FALSE(keeper.mission->isGetAward());
    keeper.mission->SetGetAward();
  }
  game.restart();
  Keeper keeper(25, 1);
  Harvest(1);
  game.run(1.1);
  EXPECT_TRUE(keeper.heard.empty());
  EXPECT_TRUE(keeper.mission->isComplete() && keeper.mission->isGetAward());
  EXPECT_FALSE(ArchiveMissionAction::GetMissionActionIsFirst("伐木"));
}

TEST(CountedMission, WhatWasAchievedBeforeCountsAfterASecond) {
  for (int needNum : {1, 3}) {
    Driver game;
    Keeper keeper(needNum, 1);
    game.run(0.9);
    EXPECT_TRUE(keeper.heard.empty());
    // The initial point lands between 0.9 and 1.1 seconds: 1 of 1 completes and removes the
    // mission, 1 of 3 reports false and goes on.
    game.run(0.2);
    EXPECT_EQ(keeper.heard, std::vector{needNum == 1});
    EXPECT_EQ(ActionHandler::HasMission("伐木"), needNum != 1);
  }
}

TEST(CountedMission, CountsWithoutItsOwnerAndReportsToTheNextOne) {
  Driver game;
  std::make_unique<Keeper>(5).reset();
  // Nobody owns the mission now, yet it keeps these 2; the later 3 make 5, reported to the first
  // new owner.
  Harvest(2);
  Keeper next(5), third(5);
  Harvest(3);
  EXPECT_EQ(next.mission, third.mission);
  EXPECT_EQ(next.heard, std::vector{true});
  EXPECT_TRUE(third.heard.empty());
}

TEST(GameProcess, TheLastFlagStoredIsTheOneReadAfterARestart) {
  using enum GameProcessFlag;
  Driver game;
  // An unreadable value counts as the very beginning, so the first step is still to come.
  GameProcessData::JsonData().Value("主线教程") = "damaged";
  EXPECT_TRUE(GameProcessData::IsWillStartProcess(GameProcessData::GetProcessFlag(), 初次登录));
  GameProcessData::SetProcessComplete(教弟子清理碎石);
  GameProcessData::SetProcessComplete(教程对话1);
  game.restart();
  EXPECT_EQ(GameProcessData::JsonData().Value("主线教程"), "4");
  EXPECT_TRUE(GameProcessData::IsProcessComplete(教程对话1));
  EXPECT_FALSE(GameProcessData::IsProcessComplete(教程等待玩家抽取鸽笼弟子));
}

}  // namespace
