/*
 * Checks calls that are put off to a later time or frame, on the game's clock and on the real one.
 * A node waits for its delay, runs beforeAction, reports progress to updateAction over its
 * timeLength and closes with afterAction. It can leave early through RemoveNode, through its team,
 * or with its owner or scene. The tests advance time by hand and read what ran from a log or a
 * counter, so variables captured by reference must outlive the pending calls.
 */
#include "core/time/update_ex.h"

#include "engine/testing/driver.h"
#include "engine/testing/two_scenes.h"
#include "engine/world/scenes.h"

namespace {

using Log = std::vector<std::string>;

TEST(UpdateEx, RunsDelayedCallsOnTheirClock) {
  Driver game;
  Log log;
  UpdateEx::DelayRun(unowned, 0.5f, [&] { log.push_back("game"); });
  UpdateEx::DelayRun(
      unowned, 0.5f, [&] { log.push_back("real"); }, UpdateEx::UpdateType::Default, UpdateEx::TimeType::Unscaled);
  game.run(0.4);
  EXPECT_TRUE(log.empty());
  Time::setScale(0);
  game.run(0.3);
  // The real clock stands at 0.7 seconds, the game's still at 0.4 because its scale is 0.
  EXPECT_EQ(log, Log{"real"});
  Time::setScale(1);
  // This brings the game's clock to 0.55, past the delay of 0.5.
  game.run(0.15);
  EXPECT_EQ(log, (Log{"real", "game"}));
  game.run(1);
  EXPECT_EQ(log.size(), 2u);
}

TEST(UpdateEx, NextFrameNeverRunsInThePassThatAskedForIt) {
  Driver game;
  // At 32400 seconds neighbouring floats lie about 0.002 apart.
  game.frame(9 * 3600);  // where single precision would have lost the millisecond
  for (auto type : {UpdateEx::UpdateType::Default, UpdateEx::UpdateType::Late, UpdateEx::UpdateType::Fixed}) {
    int runs = 0;
    std::function<void()> again = [&] {
      // If a call ran in the pass that asked for it, the chain would race to 20 at once. One call
      // per pass stays near 10.
      if (++runs < 20) UpdateEx::NextFrameRun(unowned, [&] { again(); }, type);
    };
    again();
    for (int i = 0; i < 10; ++i) game.frame(0.02);
    // One more or less is allowed, since the first call comes from outside and fixed steps need
    // not match frames.
    EXPECT_NEAR(runs, 10, 1) << int(type);
    // Lets the chain run out while the captured runs and again still exist.
    game.run(1);
  }
}

TEST(UpdateEx, ReportsProgressBetweenStartAndEnd) {
  Driver game;
  Log log;
  std::vector<float> progress;
  UpdateEx::Add({.owner = unowned,
                 .delay = 0.2f,
                 .timeLength = 0.4f,
                 .updateInterval = 0.15f,
                 .beforeAction = [&] { log.push_back("before"); },
                 .updateAction = [&](float p) { progress.push_back(p); },
                 .afterAction = [&] { log.push_back("after"); }});
  game.run(0.15, 0.05);
  EXPECT_TRUE(log.empty());
  // Now at 0.45 seconds: past the delay of 0.2, but before the end at 0.2 + 0.4 = 0.6.
  game.run(0.3, 0.05);
  EXPECT_EQ(log, Log{"before"});
  game.run(0.5, 0.05);
  EXPECT_EQ(log, (Log{"before", "after"}));
  ASSERT_EQ(progress.size(), 3u);  // at least 0.15 s apart, without catching up
  EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
  EXPECT_LT(progress.back(), 1.01f);
}

TEST(UpdateEx, AFailingCallEndsNothingElse) {
  Driver game;
  int after = 0;
  UpdateEx::Add(
      {.owner = unowned, .beforeAction = [] { throw std::runtime_error("broken"); }, .afterAction = [&] { ++after; }});
  UpdateEx::NextFrameRun(unowned, [&] { ++after; });
  game.expectError("broken");
  game.run(0.1);
  // The failed beforeAction neither stops the afterAction of its own node nor the other call.
  EXPECT_EQ(after, 2);
}

TEST(UpdateEx, CallsEndWithTheirOwnerAndTheirScene) {
  TwoScenes scenes;
  Driver game({.scene = "One", .assets = scenes.folder});
  Object* owner = Object::create("owner");
  int runs = 0;
  UpdateEx::DelayRun(owner->add<UpdateEx>(), 0.1f, [&] { ++runs; });
  UpdateEx::DelayRun(unowned, 5, [&] { ++runs; });
  // Adding 10 instead of 1 tells this call from the two that must not run.
  UpdateEx::DelayRun(unowned, 5, [&] { runs += 10; }, {}, {}, UpdateEx::InstanceType::DontDestroy);
  owner->destroy();
  game.run(1);
  EXPECT_EQ(runs, 0);
  Scenes::load("Two");
  game.run(10);
  EXPECT_EQ(runs, 10);
  // New calls work in the second scene too, after the nodes of the first have gone with it.
  UpdateEx::NextFrameRun(unowned, [&] { ++runs; });
  game.run(0.1);
  EXPECT_EQ(runs, 11);
}

TEST(UpdateEx, AnEndlessNodeLetsGoWhenItsOwnerEnds) {
  Driver game;
  Object* owner = Object::create("owner");
  const auto held = std::make_shared<int>();
  // The length is close to the largest float, so time won't end this node, only its owner. The
  // captured pointer shows by its use count when the node lets go of its functions.
  const auto node = UpdateEx::Add({.owner = owner, .timeLength = 3.4e38f, .updateAction = [held](float) { ++*held; }});
  game.run(0.1);
  EXPECT_TRUE(node.running());
  owner->destroy();
  game.run(0.1);
  EXPECT_FALSE(node.running());
  EXPECT_EQ(held.use_count(), 1);
}

TEST(UpdateEx, TakesBackSingleNodesAndTeams) {
  Driver game;
  Log log;
  auto say = [&](const char* word) { return [&log, word] { log.push_back(word); }; };
  auto one = UpdateEx::Add({.owner = unowned,
                            .timeLength = 9,
                            .updateAction = [&](float p) { log.push_back(toText(p)); },
                            .afterAction = say("end")});
  UpdateEx::Add({.owner = unowned, .delay = 0.1f, .afterAction = say("first"), .teamName = "mijinTeam"});
  UpdateEx::Add({.owner = unowned, .delay = 0.1f, .afterAction = say("second"), .teamName = "mijinTeam"});
  UpdateEx::DelayRun(unowned, 0.1f, say("other"));
  UpdateEx::RemoveNode(one, true, true);
  // The two flags ask for a last update at full progress and then for afterAction, though no frame
  // has passed.
  EXPECT_EQ(log, (Log{"1", "end"}));
  EXPECT_FALSE(one.running());
  UpdateEx::RemoveNode(one, true, true);
  // Without the flag the team leaves silently, so neither "first" nor "second" appears.
  UpdateEx::RemoveTeamNodes("mijinTeam");
  game.run(0.3);
  EXPECT_EQ(log, (Log{"1", "end", "other"}));

  // A node may take itself and its neighbours back while the list runs.
  log.clear();
  // Declared ahead, because the lambda refers to both handles and they are filled before it first
  // runs.
  UpdateEx::UpdateNode self, next;
  self = UpdateEx::Add({.owner = unowned,
                        .updateAction =
                            [&](float) {
                              UpdateEx::RemoveNode(self);
                              UpdateEx::RemoveNode(next);
                            },
                        .afterAction = say("self")});
  next = UpdateEx::NextFrameRun(unowned, say("next"));
  UpdateEx::NextFrameRun(unowned, say("last"));
  game.run(0.1);
  // Removing itself and the node behind it must not upset the walk: "last" still gets its turn,
  // and the removed nodes skip their afterAction.
  EXPECT_EQ(log, Log{"last"});
}

TEST(UpdateEx, ANodeMayCancelItselfInItsLastCalls) {
  Driver game;
  for (bool byItself : {true, false}) {
    int calls = 0;
    UpdateEx::UpdateNode self;
    const auto cancel = [&] {
      ++calls;
      // This asks for afterAction from inside afterAction. The count of 1 shows that it isn't
      // entered again, whether the node ended by time or with its team.
      UpdateEx::RemoveNode(self, true, true);
    };
    self = UpdateEx::Add({.owner = unowned, .delay = 0.05f, .afterAction = cancel, .teamName = "自己"});
    byItself ? game.run(0.1) : UpdateEx::RemoveTeamNodes("自己", true);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(self.running());
  }
}

TEST(UpdateEx, ADelayedCallLeavesWithItsTeam) {
  Driver game;
  Log log;
  // Here the last argument is the team's name, and only the call of the removed team is dropped.
  for (const char* team : {"秘境", "别的"}) UpdateEx::DelayRun(unowned, 1, [&log, team] { log.push_back(team); }, team);
  UpdateEx::RemoveTeamNodes("秘境");
  game.run(2);
  EXPECT_EQ(log, Log{"别的"});
}

}  // namespace
