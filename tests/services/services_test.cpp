/*
 * Checks how gift codes, server time, rewarded videos, sign-in, leaderboards and the inbox behave
 * when their services answer, refuse, stay silent or come too late. Gift, time and plain requests
 * go to a LocalServer whose address is put into ServiceSettings; other tests choose a ServiceMood
 * there, or let the fake Network speak for the video service. Settings belong to the running game,
 * so each test makes its Driver first and changes them afterwards. Callbacks write into locals of
 * the test, which are looked at once enough frames have run.
 */
#include <atomic>
#include <thread>

#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/shortcuts.h"
#include "engine/files/saves.h"
#include "engine/testing/driver.h"
#include "engine/testing/local_server.h"
#include "engine/ui/event_system.h"
#include "engine/world/scenes.h"
#include "services/deadline.h"
#include "services/local_services_so.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "ui/kit/asking.h"

namespace {

// Each row pairs a raw answer with its outcome. The status line outranks the body: "success":true
// under a 500 is still a refusal. An unreadable body and silence have hints of their own, so the
// player is told something in every row that refuses.
TEST(Gifts, ReachOneOfTheTwoAnswersWhateverTheServiceSays) {
  struct Case {
    const char* reply;  // nullptr: silence
    const char* head;
    bool granted;
    // Entries left in content_obj after parsing: the first row sends three, of which two are to
    // remain.
    size_t items;
    // The service's own hint where it sent one, otherwise the text that the game puts in its
    // place; empty for a grant.
    const char* hint;
  } cases[] = {
      {R"({"success":true,"content_obj":[{"name":"灵石","number":5},{"name":"没有","number":1},{"name":"灵木","number":-3}]})",
       "200 OK", true, 2, ""},
      {R"({"success":false,"info":{"hint":"已经领过了"}})", "200 OK", false, 0, "已经领过了"},
      {R"({"success":false,"info":{"hint":"码不对"}})", "400 Bad Request", false, 0, "码不对"},
      {R"({"success":true})", "500 Internal Server Error", false, 0, "兑换失败"},
      {"<html>", "200 OK", false, 0, "兑换服务的回复无法识别"},
      {nullptr, "", false, 0, "兑换服务没有回应"},
  };
  for (const Case& c : cases) {
    std::string asked;
    // The handler writes to "asked", which is declared before the server and so outlives it. An
    // empty optional leaves the request without an answer.
    LocalServer server([&](const std::string&, const std::string& request) -> std::optional<std::string> {
      asked = request;
      return c.reply ? std::optional(LocalServer::reply(c.reply, c.head)) : std::nullopt;
    });
    Driver game;
    ServiceSettings& settings = ServiceSettings::Get();
    settings.giftHost = server.url();
    settings.clientId = "client";
    settings.giftNonce = "ABCDE";
    auto& platform = TapTapGameSDKManager::Instance();
    platform.account = PlatformAccount{"open", "union"};
    std::vector<GiftResponse> granted, refused;
    // The quotation mark inside the code shows whether the body is escaped: it has to arrive as \"
    // or the JSON would end early.
    platform.GiftRequest("玉米\"", {unowned, [&](const GiftResponse& r) { granted.push_back(r); }},
                         {unowned, [&](const GiftResponse& r) { refused.push_back(r); }});
    // With an answer the wait ends at the first callback. Silence has nothing to wait for but the
    // deadline, which 11 seconds outlast.
    if (c.reply)
      game.untilReally([&] { return !granted.empty() || !refused.empty(); });
    else
      game.run(11);
    // One callback in total, not one of each; the test stops here otherwise, because the next
    // lines take the first element of a list.
    ASSERT_EQ(granted.size() + refused.size(), 1u) << c.hint;
    EXPECT_EQ(!granted.empty(), c.granted);
    const GiftResponse& answer = c.granted ? granted[0] : refused[0];
    EXPECT_EQ(answer.content_obj.size(), c.items);
    EXPECT_EQ(answer.info.hint, c.hint);
    // A gift code is worth something to whoever reads it, so it must not get into the log.
    EXPECT_FALSE(game.logged("玉米"));
    if (!c.reply) continue;
    EXPECT_TRUE(asked.starts_with("POST /api/v1.0/cdk/game/submit-simple "));
    // The expected text breaks off after "timestamp": because that value changes with the clock.
    // Everything before it is compared literally, the order of the fields included.
    EXPECT_NE(
        asked.find(
            R"({"client_id":"client","gift_code":"玉米\"","character_id":"open","nonce_str":"ABCDE","timestamp":)"),
        std::string::npos);
  }
}

TEST(Gifts, ACodeIsPaidAlsoWhenTheAnswerComesTooLate) {
  // Atomic because the handler polls it while the test goes on running frames and sets it later.
  std::atomic<bool> answers = false;
  LocalServer server([&](const std::string&, const std::string&) {
    while (!answers) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return LocalServer::reply(R"({"success":true,"content_obj":[{"name":"灵石","number":5}]})");
  });
  Driver game;
  ServiceSettings::Get().giftHost = server.url();
  std::string told;
  TapTapGameSDKManager::Instance().GiftRequest("玉米", {unowned, [&](const GiftResponse&) { told += "granted"; }},
                                               {unowned, [&](const GiftResponse& r) { told += r.info.hint + ", "; }});
  // Passes the deadline while the handler still holds the answer back, so the refusal is told
  // first. The answer let go afterwards has to bring the grant all the same: here both callbacks
  // are called, in this order.
  game.run(11, 0.1);
  answers = true;
  game.untilReally([&] { return told.ends_with("granted"); }, 2);
  EXPECT_EQ(told, "兑换服务没有回应, granted");
}

TEST(Gifts, GoOverSafeAddressesOnly) {
  for (const char* fine : {"https://a.cn/x", "http://127.0.0.1:80/x", "http://localhost"})
    EXPECT_TRUE(SafeAddress(fine)) << fine;
  for (const char* bad :
       {"http://a.cn", "http://127.0.0.1.a.cn/", "http://127.0.0.1@a.cn/", "http://127.0.0.1:1@a.cn/", "ftp://a"})
    EXPECT_FALSE(SafeAddress(bad)) << bad;
}

// Fixed inputs with a fixed digest: a change in what is signed, or in its order, shows here
// instead of as a refusal by the service.
TEST(Gifts, AreSignedOverTimeNonceAndClient) {
  EXPECT_EQ(TapTapGameSDKManager::GetSign(1700000000, "ABCDE", "id"), "7364539c11f967006a78fb8461281e76e31c32ad");
}

// HasItemSO adds 1 for each name that has item data, so a sample entry renamed on one side only
// brings the sum below 7. No frame is run in between: runRoutine has to be through when it
// returns.
TEST(Gifts, TheSampleNamesRealItems) {
  Driver game;
  size_t known = 0;
  runRoutine(nullptr, TapTapGameSDKManager::Instance().SimulateGift({unowned, [&](const GiftResponse& gift) {
                                                                       for (const auto& item : gift.content_obj)
                                                                         known += PlayerItemData::HasItemSO(item.name);
                                                                     }}));
  EXPECT_EQ(known, 7u);
}

// The handler gives no date, so the expected one is what LocalServer::reply itself writes into the
// head. The result is read only after the task is done.
TEST(ServerTime, IsTheDateOfTheAnswer) {
  LocalServer server([](const std::string&, const std::string&) { return LocalServer::reply("{}"); });
  Driver game;
  ServiceSettings::Get().onlineHost = server.url();
  Task<std::string> time = UOSGameSDKManager::Instance().GetNetworkTime();
  ASSERT_TRUE(game.untilReally([&] { return time.done(); }));
  EXPECT_EQ(time.result(), "Mon, 06 Jan 2025 08:00:00 GMT");
}

TEST(Videos, AnswerEveryRequestExactlyOnce) {
  struct Case {
    const char* what;
    // Seconds that run before the test looks: 5.7 are enough for the reward, 1 is not.
    double watched;
    // Also serves as a number below: true is one answer before the closing, false is none.
    bool reward, sceneEnds = false;
  };
  for (Case c :
       {Case{"watched to the end", 5.7, true}, Case{"left early", 1, false}, Case{"its scene ended", 1, false, true}}) {
    Driver game;
    // This Driver is given no scene, so the EventSystem that the taps go through is made by hand.
    Object::create("EventSystem")->add<EventSystem>();
    ServiceSettings::Get().adPlacement = "b1f2a3";
    std::vector<bool> answers;
    auto answer = [&](bool watched) { answers.push_back(watched); };
    // Before Init there is no video, and the caller is told false at once, without a frame in
    // between.
    SDKManager::ShowAd({unowned, answer});
    EXPECT_EQ(answers, std::vector<bool>{false}) << "no video yet";
    SDKManager::singleton()->Init();
    // Time for a video to load. The early answer is then cleared, so that the counts below belong
    // to the second request alone.
    game.run(1);
    answers.clear();
    SDKManager::ShowAd({unowned, answer});
    game.run(c.watched);
    EXPECT_EQ(answers.size(), c.reward) << c.what << ": the reward does not wait for the closing";
    EXPECT_EQ(!game.find("LocalVideo"), c.reward) << c.what << ": what the reward brings is to be seen";
    EXPECT_EQ(EventSystem::isSecondTap({}), c.reward) << c.what << ": who reaches for its cross means nothing below";
    // Two ways to end a video without its reward: the scene goes away beneath it, or the player
    // taps its closing button. The rewarded one is gone by itself already.
    if (c.sceneEnds)
      Scenes::load("Loading");
    else if (!c.reward)
      game.tap(game.place(game.at("LocalVideo/关闭")));
    EXPECT_TRUE(EventSystem::isSecondTap({})) << c.what << ": nor does a double tap on it";
    game.run(1);
    // The list is compared as a whole, so a second answer at the closing, after a reward already
    // told, would fail here.
    EXPECT_EQ(answers, std::vector<bool>{c.reward}) << c.what;
    EXPECT_FALSE(game.logged("b1f2a3")) << c.what;
  }
}

// It says only what a test lets it say.
struct Network : VideoService {
  int shown = 0;
  bool ready = false;
  // The reference is taken before the pointer is moved; the object itself stays where it is.
  // TopOnSDK owns it from then on, so the reference holds until topOnSDK is replaced or destroyed.
  static Network& Join() {
    auto service = std::make_unique<Network>();
    Network& network = *service;
    SDKManager::singleton()->topOnSDK = std::make_unique<TopOnSDK>(std::move(service));
    SDKManager::singleton()->topOnSDK->Init();
    return network;
  }
  // Counts as a load that succeeds immediately; nothing else in this fake makes it ready again.
  void AddPlacement(const std::string&) override { ready = true; }
  void RemovePlacement(const std::string&) override {}
  bool Ready(const std::string&) const override { return ready; }
  // Counts the request and reports nothing: the tests call started, closed and rewarded
  // themselves, in whatever order they want to try.
  void Show(const std::string&) override { ++shown; }
};

// Some networks tell of the reward only after the closing, or begin when nobody waits any more.
TEST(Videos, AreRewardedAlsoAfterTheirFailure) {
  // In the first round the video begins and is closed without a reward, in the second it never
  // begins. Either way the caller hears false first, and the late reward still brings him a true.
  for (bool begins : {true, false}) {
    Driver game;
    Network& network = Network::Join();
    std::vector<bool> answers;
    SDKManager::ShowAd({unowned, [&](bool watched) { answers.push_back(watched); }});
    if (begins) network.started({});
    game.run(11, 0.1);
    if (begins) network.closed({});
    game.run(0.1);
    EXPECT_EQ(answers, std::vector{false});
    network.rewarded({});
    game.run(0.1);
    // The extra parentheses keep the comma between the braces from splitting the macro's
    // arguments.
    EXPECT_EQ(answers, (std::vector{false, true})) << begins;
  }
}

// Neither video is ever reported as closed or rewarded in its own round; 11 seconds have to be
// enough to let the next one through.
TEST(Videos, OneWhoseEndNobodyToldKeepsNobodyFromTheNext) {
  Driver game;
  Network& network = Network::Join();
  std::string paid;
  for (const char* round : {"first", "second"}) {
    // Two requests in one frame are a double tap. Four requests in two rounds therefore make two
    // videos, not four.
    for (int tap = 0; tap < 2; ++tap) AskForVideo({unowned, [&paid, round] { paid += round; }});
    network.started({});
    network.ready = false;
    game.run(11, 0.1);
  }
  EXPECT_EQ(network.shown, 2) << "a double tap asks once";
  // One reward after both rounds pays once and to the latest asker: "second", neither
  // "firstsecond" nor "secondsecond".
  network.rewarded({});
  game.run(0.1);
  EXPECT_EQ(paid, "second");
}

TEST(Videos, ComeAgainAfterALoadWentWrong) {
  // Init runs once, while the service is failing. After the mood changes nothing is called again,
  // so the video that is ready within 10 seconds comes from a retry of its own.
  for (ServiceMood mood : {ServiceMood::unreachable, ServiceMood::silent}) {
    Driver game;
    ServiceSettings::Get().video = mood;
    SDKManager::singleton()->Init();
    game.run(1, 0.1);
    const TopOnSDK& videos = *SDKManager::singleton()->topOnSDK;
    EXPECT_FALSE(videos.AutoLoadRewardedVideoReadyForPlacementID());
    ServiceSettings::Get().video = ServiceMood::works;
    game.run(10, 0.1);
    EXPECT_TRUE(videos.AutoLoadRewardedVideoReadyForPlacementID());
  }
}

// Fails at two seconds, one second after the limit that the test below sets.
Task<> FailLate() {
  co_await unscaledSeconds(2);
  throw std::runtime_error("too late");
}

TEST(Deadlines, AFailureThatComesTooLateIsNoSecondError) {
  Driver game;
  const Task<> call = Within(FailLate(), 1);
  // Three seconds cover both the deadline at one and the failure at two. The caller gets the
  // deadline's error; no expectError announces another.
  game.run(3, 0.1);
  EXPECT_THROW(call.result(), std::runtime_error);
}

TEST(SignOut, IsNotUndoneByALateAnswer) {
  Driver game;
  SDKManager& sdk = *SDKManager::singleton();
  sdk.Init();
  game.run(1);
  sdk.Login(nullptr, nullptr);
  ASSERT_TRUE(game.until([&] { return sdk.isTapTapLogin.value(); }));
  // Makes sure that Logout falls into the gap between the two sign-ins: the first is through, the
  // online one still under way. Its answer must then be dropped, yet leave a later Login working.
  ASSERT_FALSE(sdk.IsLoginUOS) << "the answer is on its way";
  sdk.Logout();
  game.run(2);
  EXPECT_FALSE(sdk.IsLoginUOS);
  sdk.Login(nullptr, nullptr);
  game.run(2);
  EXPECT_TRUE(sdk.IsLoginUOS);
}

TEST(Leaderboards, RankThePlayerAmongHisRivals) {
  // The player's scores are added up, so both gains have to arrive in full.
  GameWithContent game;  // of which the rivals' disciples are made
  SDKManager& sdk = *SDKManager::singleton();
  sdk.Init();
  game.run(1);
  sdk.Login(nullptr, nullptr);
  game.run(1);
  auto& online = UOSGameSDKManager::Instance();
  int tiers = 0, rank = 0, score = 0;
  online.GetLeaderboard("BattleRank", {unowned, [&](const Leaderboard& board) {
                                         tiers = static_cast<int>(board.tiers.size());
                                         EXPECT_EQ(board.resetSchedule, "@every 1464h");
                                       }});
  game.run(0.2);
  EXPECT_GT(tiers, 10);
  EXPECT_NE(UOSGameSDKManager::GetSlugNameVersion("BattleRank"), "-1");
  // 16,777,217 is 2^24 + 1, the first whole number that a float cannot hold; it would become
  // 16,777,216. With the gain of 2 the exact sum is 16,777,219.
  for (int gain : {16'777'217, 2}) {  // more than single precision can hold
    online.UpdateScoreResponse("BattleRank", gain,
                               {unowned, [&](const ScoreEntry& entry) { rank = static_cast<int>(entry.rank); }},
                               nullptr, {{"宗门名字", "青云宗"}});
    game.run(0.2);
  }
  EXPECT_EQ(rank, 1);
  online.GetScore("BattleRank", {unowned, [&](int, int best, const std::string&) { score = best; }});
  game.run(0.2);
  EXPECT_EQ(score, 16'777'219);
  size_t around = 0;
  // The 6 is not the number of entries told: 7 come.
  online.GetScores("BattleRank", {unowned, [&](const ScoreEntry&) { ++around; }}, nullptr, 6);
  game.run(0.2);
  EXPECT_EQ(around, 7u);
}

// The Driver is the first member, so it is made before the singletons are fetched and destroyed
// last. The references hold for one test, since each test gets a fixture of its own.
struct SignedIn : testing::Test {
  Driver game;
  SDKManager& sdk = *SDKManager::singleton();
  UOSGameSDKManager& online = UOSGameSDKManager::Instance();
  ServiceSettings& settings = ServiceSettings::Get();

  // Init gets a moment before Login, and Login half a second for its answers; whether it succeeded
  // is not checked here.
  SignedIn() {
    sdk.Init();
    game.run(0.2);
    sdk.Login(nullptr, nullptr);
    game.run(0.5);
  }
};

TEST_F(SignedIn, EveryCallToASilentServiceEndsAfterTenSeconds) {
  settings.online = ServiceMood::silent;
  int told = 0;
  // Shared by the seven calls that take it, hence told == 7 below. GetMemberHistoryScore counts
  // there and also returns a task that has to throw.
  const Callback<void()> error{unowned, [&] { ++told; }};
  online.UpdateScoreResponse("BattleRank", 1, nullptr, error, {});
  online.GetScore("BattleRank", nullptr, error);
  online.GetScores("BattleRank", nullptr, error, 6);
  online.ListLeaderboardScores("BattleRank", 0, nullptr, error);
  online.GetLeaderboard("BattleRank", nullptr, error);
  online.ViewBox(nullptr, error);
  const Task<> failing[] = {online.GetMemberHistoryScore("BattleRank", "1", nullptr, error),
                            online.InboxConsume("a", nullptr),
                            online.InboxConsumeAll(nullptr),
                            online.InboxDelete("a", nullptr),
                            online.InboxDeleteAll(nullptr),
                            online.InboxRead("a"),
                            online.ExternalLogin("somebody")};
  const Task<OnlineItems> items[] = {online.ListInventory(), online.DepositResources({}),
                                     online.ConsumeInventoryItems({})};
  // Brackets the limit: nothing is told by 9.5 seconds, everything by 10.5.
  game.run(9.5, 0.1);
  EXPECT_EQ(told, 0);
  game.run(1, 0.1);
  EXPECT_EQ(told, 7);
  for (const auto& task : failing) EXPECT_THROW(task.result(), std::runtime_error);
  for (const auto& task : items) {
    ASSERT_TRUE(task.done());
    EXPECT_THROW(task.result(), std::runtime_error);
  }
}

TEST_F(SignedIn, TheGamesClockIsTheDevices) {
  // The shift made here has to be gone after the fetch: the clock is to agree with the device's to
  // within 2 seconds.
  NetworkTime::AddHour(1);
  const Task<> asked = NetworkTime::FetchTimeFromSdk(nullptr, nullptr, 1);
  game.run(0.5);
  EXPECT_NEAR(NetworkTime::GetDateTime() - Date::now(), 0, 2);
}

TEST_F(SignedIn, TheGamesClockLandsWithThePlayer) {
  const Date departure = NetworkTime::GetDateTime();
  // In TZ strings the sign is reversed: CET-1 is one hour ahead of UTC, CST-8 eight. Flying from
  // +8 to +1 takes 7 hours off the local clock, so 12 hours away show as 5. Back at +8 the full 24
  // are seen.
  setenv("TZ", "CET-1", 1);
  game.away(12 * 3600);
  EXPECT_NEAR((NetworkTime::GetDateTime() - departure) / 3600, 12 - 7, 0.01);
  setenv("TZ", "CST-8", 1);
  game.away(12 * 3600);
  EXPECT_NEAR((NetworkTime::GetDateTime() - departure) / 3600, 24, 0.01);
}

TEST_F(SignedIn, NoAnswerOutlivesASignOut) {
  // Signs out after 0, 1 and 2 frames, so that each of the pending answers is once the one that
  // comes too late.
  for (int frames = 0; frames < 3; ++frames) {
    sdk.Login(nullptr, nullptr);  // then the account, the verdict and the token come, a frame apart
    sdk.IsLoginUOS = false;
    sdk.isTapTapLogin.SetValue(true);
    for (int i = 0; i < frames; ++i) game.frame();
    sdk.Logout();
    // Longer than the ten-second limit, so an answer or a timeout that still changed the state
    // would have done so by now.
    game.run(11, 0.1);
    EXPECT_FALSE(sdk.isTapTapLogin.value() || sdk.IsLoginUOS || sdk.hasCheckedCompliance || sdk.taptapSDK->account)
        << frames;
    bool refused = false;
    online.GetScore("BattleRank", nullptr, {unowned, [&] { refused = true; }});
    game.run(0.2);
    EXPECT_TRUE(refused) << "no token is left " << frames;
    // Signs in again, which shows that nothing stale is in the way and gives the next round the
    // same start.
    sdk.Login(nullptr, nullptr);
    game.run(0.5);
    ASSERT_TRUE(sdk.IsLoginUOS);
  }
}

TEST_F(SignedIn, AVerdictThatNeverComesIsANetworkError) {
  // The fixture had signed in, so isTapTapLogin has to fall from true to false here when the check
  // runs out of time.
  settings.account = ServiceMood::silent;
  sdk.taptapSDK->StartCheckCompliance("somebody");
  game.run(10.5, 0.1);
  EXPECT_FALSE(sdk.isTapTapLogin.value()) << "so the button for signing in is back";
  EXPECT_TRUE(game.logged("ComplianceCallback : 1200"));
}

TEST_F(SignedIn, WhoComesAfterARefusedAccountGetsHisOwnToken) {
  settings.account = ServiceMood::refuses;
  sdk.taptapSDK->StartCheckCompliance("a child");
  game.run(0.2);
  ASSERT_FALSE(sdk.isTapTapLogin.value());
  settings.account = ServiceMood::works;
  // Puts another account in the file that the next Login reads. Its second field is the one that
  // has to come back as online.userId, not the refused "a child".
  Saves::write("LocalAccount", "account", PlatformAccount{"open", "his father"});
  sdk.Login(nullptr, nullptr);
  game.run(0.5);
  EXPECT_TRUE(sdk.IsLoginUOS);
  EXPECT_EQ(online.userId, "his father");
}

TEST_F(SignedIn, TheGameMayGoOnWithoutOnlineServices) {
  sdk.Logout();
  // With this off, Login still has to call its listeners, while the online sign-in stays undone.
  sdk.需要登录UOS = false;
  int heard = 0;
  sdk.LoginInCallback.add(unowned, [&] { ++heard; });
  sdk.Login(nullptr, nullptr);
  game.run(0.5);
  EXPECT_GT(heard, 0);
  EXPECT_FALSE(sdk.IsLoginUOS);
}

// Capitals stand for a reward, small letters for none. "bA" means that the second caller is turned
// away at once and the first still gets his reward.
TEST_F(SignedIn, ASecondRequestDoesNotSpoilARunningVideo) {
  std::string answers;
  SDKManager::ShowAd({unowned, [&](bool watched) { answers += watched ? "A" : "a"; }});
  SDKManager::ShowAd({unowned, [&](bool watched) { answers += watched ? "B" : "b"; }});
  game.run(11, 0.1);
  EXPECT_EQ(answers, "bA");

  EXPECT_TRUE(sdk.topOnSDK->AutoLoadRewardedVideoReadyForPlacementID());
  // The next video was loaded by itself after the first. Removing it must also end that: 11
  // seconds later none has been loaded again.
  sdk.topOnSDK->Remove();
  game.run(11, 0.1);
  EXPECT_FALSE(sdk.topOnSDK->AutoLoadRewardedVideoReadyForPlacementID());
}

// Else a kill between the two frames would use the code up and grant nothing.
TEST_F(SignedIn, AGiftIsUsedUpInTheFrameOfItsAnswer) {
  bool granted = false;
  sdk.taptapSDK->GiftRequest(LocalServicesSO::Get().giftCodes.at(0).code,
                             {unowned, [&](const GiftResponse&) { granted = true; }}, nullptr);
  // until looks after each frame, and no frame is run before the next check, so the grant must
  // have come no later than the frame that stored the code as used.
  ASSERT_TRUE(game.until([] { return Saves::has("LocalAccount", "usedGiftCodes"); }));
  EXPECT_TRUE(granted);
}

TEST_F(SignedIn, AFaultInTheGrantOfAGiftIsNotToldAsARefusal) {
  bool refused = false;
  // The exception is expected in the log. It comes from the granting callback itself, so it must
  // not end up where a failed request calls the refusal.
  game.expectError("the grant failed");
  sdk.taptapSDK->GiftRequest(LocalServicesSO::Get().giftCodes.at(0).code,
                             {unowned, [](const GiftResponse&) { throw std::runtime_error("the grant failed"); }},
                             {unowned, [&](const GiftResponse&) { refused = true; }});
  game.run(1);
  EXPECT_FALSE(refused);
}

// Both calls are made before any ViewBox, so the game knows no letters yet; they must not shut out
// the ones that come later.
TEST_F(SignedIn, LettersStillComeAfterAllWereClaimedOrDeletedWithoutThem) {
  online.InboxConsumeAll(nullptr);
  online.InboxDeleteAll(nullptr);
  game.run(0.3);
  int letters = 0;
  online.ViewBox({unowned, [&](const InboxMessage&) { ++letters; }});
  game.run(0.3);
  EXPECT_GT(letters, 0);
}

TEST_F(SignedIn, AClaimedLetterHasStatusThree) {
  // Fetches the letters first, so that InboxConsumeAll has some to claim.
  online.ViewBox(nullptr);
  game.run(0.3);
  online.InboxConsumeAll(nullptr);
  game.run(0.3);
  std::vector<int> statuses;
  online.ViewBox({unowned, [&](const InboxMessage& letter) { statuses.push_back(static_cast<int>(letter.status)); }});
  game.run(0.3);
  // An empty list would equal the empty expectation below, which is as many threes as there are
  // letters.
  ASSERT_FALSE(statuses.empty());
  EXPECT_EQ(statuses, std::vector(statuses.size(), 3));
}

TEST(PlainRequests, BuildTheirAddressAndTellTheDateEvenWhenTheyFail) {
  std::string asked;
  LocalServer server([&](const std::string& path, const std::string& request) {
    asked = request;
    if (path == "/gone") return LocalServer::reply("{}", "404 Not Found");
    // The line break in the status text smuggles one more header into the answer. Its value has to
    // turn up in the log line checked at the end.
    return LocalServer::reply(path == "/junk" ? "<html>" : R"({"name":"灵石","number":3})",
                              "200 OK\r\nGrpc-Metadata-X-Trace-Id: t1");
  });
  Driver game;
  ServiceSettings::Get().onlineHost = server.url("/base/");
  ServiceSettings::Get().appSecret = "geheim";
  using Texts = std::vector<std::string>;
  // A value is percent-encoded, a parameter without a value is left out, and one with two values
  // is repeated.
  const std::vector<QueryParam> query{{"a", Texts{"x y"}}, {"b", std::nullopt}, {"c", Texts{"1", "2"}}};
  // A path with a leading slash replaces /base/, one without it is appended. When no parameter
  // remains, the question mark stays.
  EXPECT_EQ(UOSGameSDKManager::ConstructUrl("/v1", query), server.url("/v1?a=x%20y&c=1&c=2"));
  EXPECT_EQ(UOSGameSDKManager::ConstructUrl("v1", std::vector{query[1]}), server.url("/base/v1?"));

  for (const std::string path : {"/fine", "/gone", "/junk"}) {
    std::string date;
    const auto item = UOSGameSDKManager::Instance().Request<GiftResponse::ContentObj>(
        path, "POST", "hello", {unowned, [&](const RequestCallback& answer) { date = answer.date; }});
    ASSERT_TRUE(game.untilReally([&] { return item.done(); }));
    // The date is told for the 404 and the unreadable body too, although both make the result
    // throw.
    EXPECT_FALSE(date.empty()) << path;
    EXPECT_TRUE(asked.ends_with("hello"));
    EXPECT_EQ(asked.find("geheim"), asked.npos);
    if (path == "/fine")
      EXPECT_EQ(item.result().ToString(), "灵石:3");
    else
      EXPECT_THROW(item.result(), std::runtime_error) << path;
  }
  EXPECT_TRUE(game.logged("UOS Request: POST /fine, Response TraceId: t1"));
}

}  // namespace
