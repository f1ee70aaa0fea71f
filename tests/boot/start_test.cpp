/*
 * Plays the way into the game through a Driver, as a player would: it taps, lets time pass,
 * restarts, and then looks at the active scene, the stored preferences and the objects found by
 * path. The start scene is followed from consent through signing in to the main scene, and other
 * tests cover the loading scene, the turn of the day and components that act once per game. A
 * parameterized suite repeats the way in with troubled services. Launcher, Scenes and the
 * preferences are reached through static members, so a test creates its Driver before it uses
 * them.
 */
#include "boot/first_start.h"
#include "data/saves/player_daily_system.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "engine/files/preferences.h"
#include "engine/run/app.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/world/scenes.h"
#include "scenes/launcher.h"
#include "scenes/loading.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "toolkit/scene_parts.h"

namespace {

constexpr const char* start = "首页/首页/开始/按钮";

TEST(Start, TheLaunchersFlagsEndWithTheGame) {
  {
    Driver game({.scene = "Start"});
    ASSERT_TRUE(game.until([] { return Launcher::loadAllPrefabEnd; }));
  }
  // The inner block has destroyed the Driver by now. Static flags outlive it, so without a reset a
  // second game in the same process would start with them set.
  EXPECT_FALSE(Launcher::isInit);
  EXPECT_FALSE(Launcher::loadAllPrefabEnd);
}

TEST(Start, LeadsFromTheFirstTouchIntoTheSect) {
  Driver game({.scene = "Start"});
  game.run(0.05);
  // This tap goes to a point on the screen, so the dialog on top catches it and the preference
  // stays false.
  game.tap(game.place(game.at("首页/首页/协议/勾选框")));
  EXPECT_FALSE(PrefBool("是否勾选已阅读用户协议与隐私政策").value) << "the agreement lies over the box from the start";
  game.run(0.3);
  EXPECT_FALSE(game.find(start)) << "not before the agreement";
  game.tapTwice(game.place(game.at("首页/弹窗/框/按钮/同意/按钮")));
  game.run(0.5);
  EXPECT_TRUE(game.find("首页/弹窗")) << "a double tap does not agree to the privacy policy unread";
  game.tap("同意");
  game.run(0.5);
  EXPECT_FALSE(game.find("首页/弹窗"));
  const Vec2 caption = game.place(game.at("已读"));
  // Two plain toggles would leave the box unticked again, so the pair has to count as one. The
  // single tap half a second later does untick it.
  game.tapTwice(caption);
  EXPECT_TRUE(PrefBool("是否勾选已阅读用户协议与隐私政策").value) << "a double tap on the box's caption ticks it";
  game.run(0.5);
  game.tap(caption);
  EXPECT_FALSE(PrefBool("是否勾选已阅读用户协议与隐私政策").value);
  game.tap("勾选同意，即可上山");
  EXPECT_TRUE(PrefBool("是否勾选已阅读用户协议与隐私政策").value) << "the sign belongs to the box";
  EXPECT_FALSE(game.find("首页/首页/协议/勾选框/指引"));
  ASSERT_TRUE(game.until([&] { return game.find("首页/首页/登录/按钮"); }));
  game.run(0.4);  // it lies where the sign was
  game.tap("登录");
  ASSERT_TRUE(game.until([&] { return game.find(start) && SDKManager::singleton()->hasCheckedCompliance; }));
  game.run(2.5);  // the server's time
  game.tap("开始游戏");

  int last = 0;
  auto climbs = [&] {
    // The scene is checked before the bar is read, because the bar belongs to the start scene and
    // at() needs it to be there.
    if (Scenes::active() != "Start") return true;
    // Adding 0.5 before the cast rounds to the nearest percent: an amount of 0.286 gives 28.6 +
    // 0.5 and so 29.
    const int now = static_cast<int>(game.at("首页/加载/进度条/fill").get<Image>()->amount * 100 + 0.5f);
    EXPECT_GE(now, last) << "the bar never jumps back";
    last = now;
    return false;
  };
  EXPECT_TRUE(game.until(climbs));
  // last still holds the final reading before the scene changed, so the bar must have been nearly
  // full when the player left.
  EXPECT_GE(last, 90);
  EXPECT_EQ(Scenes::active(), "Main");

  game.restart("Start");
  EXPECT_TRUE(game.until([&] { return game.find(start); })) << "who has agreed and signed in just starts";
}

TEST(Loading, TakesThePlayerAlongAndRunsTheActionOnce) {
  Driver game({.scene = "Start"});
  int arrived = 0;
  // Set before the load, so that the scale of 1 expected in the main scene can only come from the
  // change of scene.
  Time::setScale(0.2f);
  Loading::LoadScene("Main", {unowned, [&] { ++arrived; }});
  game.frame();
  EXPECT_EQ(Scenes::active(), "Loading");
  EXPECT_TRUE(game.find("赶路/画面/百分比"));
  ASSERT_TRUE(game.until([] { return Scenes::active() == "Main"; }));
  EXPECT_EQ(arrived, 1);
  EXPECT_EQ(Time::scale(), 1) << "slow motion ends with its scene";
  EXPECT_TRUE(Launcher::singleton()->isMainScene());

  game.expectError("no scene called Nowhere");
  Loading::LoadScene("Nowhere", {unowned, [&] { ++arrived; }});
  ASSERT_TRUE(game.until([] { return Scenes::active() == "Loading"; }));
  // A failed load falls back to the main scene but does not run its action, so arrived stays at 1.
  EXPECT_TRUE(game.until([] { return Scenes::active() == "Main"; })) << "nobody is left standing on the way";
  EXPECT_EQ(arrived, 1);
}

TEST(Loading, TheLastWishCounts) {
  // The second wish comes one to four frames after the first, so it meets the running load at
  // different stages.
  for (int frames = 1; frames < 5; ++frames) {
    Driver game({.scene = "Start"});
    std::vector<std::string> reached;
    Loading::LoadScene("Main");
    for (int i = 0; i < frames; ++i) game.frame();
    ASSERT_EQ(Scenes::active(), "Loading");
    // The listener joins when the first loading scene is already active. The Loading it records
    // therefore belongs to the second call, and Main must not appear at all.
    Scenes::loaded.add(Launcher::singleton(), [&](const std::string& scene) { reached.push_back(scene); });
    Loading::LoadScene("ControlGallery");
    game.run(1, 0.05);
    EXPECT_EQ(reached, (std::vector<std::string>{"Loading", "ControlGallery"})) << frames;
  }
}

TEST(Start, SaysNothingOfSigningInWhileItWaitsForThePlayer) {
  Driver game;
  // Agreed before the scene loads, so no dialog stands between the player and the login button.
  PrefBool("是否勾选已阅读用户协议与隐私政策").ChangeValue(true);
  Scenes::load("Start");
  ASSERT_TRUE(game.until([&] { return game.find("首页/首页/登录/按钮"); }));
  EXPECT_EQ(game.at<FirstStart>().在加载什么东西->text, "");
}

TEST(Start, AsksAgainWhenTheAcceptedTextsHaveChanged) {
  Driver game;
  // The first round is the control: with the tick alone no dialog appears, so in the second round
  // only the differing version text can have brought it back.
  for (bool changed : {false, true}) {
    PrefBool("是否勾选已阅读用户协议与隐私政策").ChangeValue(true);
    if (changed) Preferences::setText("用户协议与隐私政策的版本", "of last year");
    Scenes::load("Start");
    game.run(0.5);
    EXPECT_EQ(bool(game.find("首页/弹窗")), changed);
  }
}

TEST(Days, TurnOverOnceWithinASecond) {
  Driver game({.scene = "Main"});
  DailyTime& entries = PlayerDailySystem::GetEveryDayTime("entries", 2);
  // Uses up both entries of the day. The 1.5 seconds that follow show that passing time alone does
  // not give them back.
  PlayerDailySystem::GetAward(entries, 2);
  game.run(1.5);
  EXPECT_FALSE(PlayerDailySystem::CanGetAward(entries));
  game.away(24 * 3600);
  game.run(1.5);
  EXPECT_TRUE(PlayerDailySystem::CanGetAward(entries));
  // The stored text names the day after the current one. Only the dates are compared, so the hour
  // at which the test runs does not matter.
  EXPECT_EQ(Date::parse(Preferences::getText("DayTime"))->date(), Date::now().plusDays(1).date());
}

TEST(SceneParts, LoadOnceKeepAndComplain) {
  Driver game;
  Object* alone = Object::create("alone");
  alone->add<OnlySceneNeedObject>();
  // The tables are there at once and the prefabs arrive later, so the loading must not depend on
  // the object that asked for it.
  alone->destroy();  // as when its scene ends early
  EXPECT_GT(DataManager::StageConfigData.Count(), 0);
  EXPECT_TRUE(game.until([] { return Launcher::loadAllPrefabEnd; }));
  EXPECT_TRUE(PrefabManager::isLoadPrefab());
  // Clears the messages of the first load, so that a hit below could only come from the second
  // component.
  game.clearLog();
  Object::create("second")->add<OnlySceneNeedObject>();
  EXPECT_FALSE(game.logged("加载预制体"));

  // A Ref turns false when its object is destroyed, which is how the last line tells whether the
  // object outlived the change of scene.
  const Ref<Component> kept = Object::create("kept")->add<DoNotDestroyGameobject>();
  game.expectError("文件不存在: ");
  Object::create("text")->add<DotxLoad>();
  Scenes::load("Start");
  game.frame();
  EXPECT_TRUE(kept);
}

// One row of the table: how the two services behave, and whether the player reaches the main scene
// while they do so.
struct Mood {
  const char* what;
  ServiceMood account, online;
  bool enters;
};
class Services : public testing::TestWithParam<Mood> {};

TEST_P(Services, LeaveNoDeadEnd) {
  Driver game({.scene = "Start"});
  ServiceSettings& settings = ServiceSettings::Get();
  game.run(1.5);
  game.tap("同意");
  game.run(0.5);
  game.tap("同意");
  game.run(0.5);
  // The moods change only after consent and before the box is ticked, so it is signing in and
  // starting that meet the trouble.
  settings.account = GetParam().account;
  settings.online = GetParam().online;
  game.tap("首页/首页/协议/勾选框");
  game.run(11, 0.05);
  // Depending on the mood either button may be missing. That is no failure in itself; what counts
  // is the scene reached below.
  if (Object* login = game.find("首页/首页/登录/按钮")) game.tap(game.place(*login));
  game.run(8, 0.05);
  Object* button = game.find(start);
  if (button) game.tap(game.place(*button));
  // Compares instead of asserting true, so a row that must not enter fails if it does get in
  // within the wait.
  EXPECT_EQ(game.until([] { return Scenes::active() == "Main"; }, 5), GetParam().enters) << GetParam().what;
  if (GetParam().enters) return;
  // Only rows that were kept out come this far. They must get in by taps alone, without a restart.
  settings.account = settings.online = ServiceMood::works;  // the network is back
  game.run(1);
  if (Object* login = game.find("首页/首页/登录/按钮")) game.tap(game.place(*login));
  game.run(4);
  game.tap("开始游戏");
  EXPECT_TRUE(game.until([] { return Scenes::active() == "Main"; })) << GetParam().what;
}

// Trouble with the online services lets the player in, while trouble with the account keeps him
// out until it has passed.
INSTANTIATE_TEST_SUITE_P(
    Start, Services,
    testing::Values(Mood{"online services unreachable", ServiceMood::works, ServiceMood::unreachable, true},
                    Mood{"online services silent", ServiceMood::works, ServiceMood::silent, true},
                    Mood{"online services refuse", ServiceMood::works, ServiceMood::refuses, true},
                    Mood{"account silent", ServiceMood::silent, ServiceMood::works, false},
                    Mood{"account refused", ServiceMood::refuses, ServiceMood::works, false},
                    Mood{"account unreachable", ServiceMood::unreachable, ServiceMood::works, false}));

}  // namespace
