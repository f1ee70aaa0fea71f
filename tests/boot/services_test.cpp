#include "scenes/launcher.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "audio/sound_manager.h"
#include "data/player_daily_system.h"
#include "engine/files/preferences.h"
#include "engine/sound/audio_source.h"
#include "engine/testing/driver.h"
#include "engine/testing/local_server.h"
#include "engine/ui/event_system.h"
#include "engine/world/scenes.h"

namespace {

TEST(Gifts, ReachOneOfTheTwoAnswersWhateverTheServiceSays) {
  struct Case {
    const char* reply;  // nullptr: silence
    const char* head;
    bool granted;
    size_t items;
    const char* hint;
  } cases[] = {
      {R"({"success":true,"content_obj":[{"name":"灵石","number":5},{"name":"没有","number":1},{"name":"灵木","number":-3}]})",
       "200 OK", true, 1, ""},
      {R"({"success":false,"info":{"hint":"已经领过了"}})", "200 OK", false, 0, "已经领过了"},
      {R"({"success":false,"info":{"hint":"码不对"}})", "400 Bad Request", false, 0, "码不对"},
      {"<html>", "200 OK", false, 0, "礼包码服务的回复无法识别"},
      {nullptr, "", false, 0, "礼包码服务没有回应"},
  };
  for (const Case& c : cases) {
    std::string asked;
    // Returning no reply keeps the server silent, which is how the last case gets no answer at
    // all.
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
    // The quotation mark in the gift code would break the request's JSON if it were not escaped.
    platform.GiftRequest("玉米\"", {unowned, [&](const GiftResponse& r) { granted.push_back(r); }},
                         {unowned, [&](const GiftResponse& r) { refused.push_back(r); }});
    // A real answer has to be waited for in real time, while silence ends with a time limit that
    // 11 seconds of game time outlast.
    if (c.reply) game.untilReally([&] { return !granted.empty() || !refused.empty(); });
    else game.run(11);
    ASSERT_EQ(granted.size() + refused.size(), 1u) << c.hint;
    EXPECT_EQ(!granted.empty(), c.granted);
    const GiftResponse& answer = c.granted ? granted[0] : refused[0];
    // Of the three gifts in the first reply one is left: the unknown name and the negative number
    // are dropped.
    EXPECT_EQ(answer.content_obj.size(), c.items);
    EXPECT_EQ(answer.info.hint, c.hint);
    // The gift code must not turn up in the log.
    EXPECT_FALSE(game.logged("玉米"));
    if (!c.reply) continue;
    EXPECT_TRUE(asked.starts_with("POST /api/v1.0/cdk/game/submit-simple "));
    // The search stops before the timestamp's value, which differs with every run.
    EXPECT_NE(asked.find(R"({"client_id":"client","gift_code":"玉米\"","character_id":"open","nonce_str":"ABCDE","timestamp":)"),
              std::string::npos);
  }
}

TEST(Gifts, GoOverSafeAddressesOnly) {
  for (const char* fine : {"https://a.cn/x", "http://127.0.0.1:80/x", "http://localhost"}) EXPECT_TRUE(SafeAddress(fine)) << fine;
  // Plain http is for this machine only. These hosts merely begin like it: in the third and fourth
  // address, what stands before the @ is user information and the host is a.cn.
  for (const char* bad : {"http://a.cn", "http://127.0.0.1.a.cn/", "http://127.0.0.1@a.cn/", "http://127.0.0.1:1@a.cn/", "ftp://a"})
    EXPECT_FALSE(SafeAddress(bad)) << bad;
  EXPECT_EQ(TapTapGameSDKManager::GetSign(1700000000, "ABCDE", "id").size(), 40u);
}

TEST(ServerTime, IsTheDateOfTheAnswer) {
  LocalServer server([](const std::string&, const std::string&) { return LocalServer::reply("{}"); });
  Driver game;
  ServiceSettings::Get().onlineHost = server.url();
  Task<std::string> time = UOSGameSDKManager::Instance().GetNetworkTime();
  ASSERT_TRUE(game.untilReally([&] { return time.done(); }));
  // The body is an empty object, so the time has to come from the reply's head.
  EXPECT_EQ(time.result(), "Mon, 06 Jan 2025 08:00:00 GMT");
}

TEST(Videos, AnswerEveryRequestExactlyOnce) {
  struct Case {
    const char* what;
    double watched;
    bool reward, sceneEnds = false;
  };
  for (Case c : {Case{"watched to the end", 6, true}, Case{"left early", 1, false}, Case{"its scene ended", 1, false, true}}) {
    Driver game;
    Object::create("EventSystem")->add<EventSystem>();
    std::vector<bool> answers;
    auto answer = [&](bool watched) { answers.push_back(watched); };
    SDKManager::ShowAd({unowned, answer});
    // Before Init there is no video, and the request is refused within the call.
    EXPECT_EQ(answers, std::vector<bool>{false}) << "no video yet";
    SDKManager::singleton()->Init();
    game.run(1);
    answers.clear();
    SDKManager::ShowAd({unowned, answer});
    game.run(c.watched);
    // Even a video watched to its end gives no answer until it is closed.
    EXPECT_TRUE(answers.empty()) << c.what;
    // A new scene takes the video away without anyone closing it. The caller must still hear a
    // single no.
    if (c.sceneEnds) Scenes::load("Loading");
    else game.tap(game.place(*game.find("LocalVideo/关闭")));
    game.run(1);
    EXPECT_EQ(answers, std::vector<bool>{c.reward}) << c.what;
  }
}

TEST(SignOut, IsNotUndoneByALateAnswer) {
  Driver game;
  SDKManager& sdk = *SDKManager::singleton();
  sdk.Init();
  game.run(1);
  sdk.Login(nullptr, nullptr);
  ASSERT_TRUE(game.until([&] { return sdk.isTapTapLogin.value(); }));
  ASSERT_FALSE(sdk.IsLoginUOS) << "the answer is on its way";
  sdk.Logout();
  // Time enough for the answer to the first login to arrive, which must not sign the player in
  // again.
  game.run(2);
  EXPECT_FALSE(sdk.IsLoginUOS);
  // Signing out must not block a later login either.
  sdk.Login(nullptr, nullptr);
  game.run(2);
  EXPECT_TRUE(sdk.IsLoginUOS);
}

TEST(Leaderboards, RankThePlayerAmongHisRivals) {
  Driver game;
  SDKManager& sdk = *SDKManager::singleton();
  sdk.Init();
  game.run(1);
  sdk.Login(nullptr, nullptr);
  game.run(1);
  auto& online = UOSGameSDKManager::Instance();
  int version = 0, rank = 0, score = 0;
  online.GetLeaderboard("BattleRank", {unowned, [&](const Leaderboard& board) {
    version = static_cast<int>(board.tiers.size());
    EXPECT_EQ(board.resetSchedule, "@every 1464h");
  }});
  game.run(0.2);
  EXPECT_GT(version, 10);
  EXPECT_NE(UOSGameSDKManager::GetSlugNameVersion("BattleRank"), "-1");
  // The gains add up to 16777219. The first is 2^24 + 1, the smallest whole number a float cannot
  // hold, so a score that passes through one comes out wrong.
  for (int gain : {16'777'217, 2})  // more than single precision can hold
    online.UpdateScoreResponse("BattleRank", gain, {unowned, [&](const ScoreEntry& entry) { rank = static_cast<int>(entry.rank); }},
                               nullptr, {{"宗门名字", "青云宗"}}), game.run(0.2);
  EXPECT_EQ(rank, 1);
  online.GetScore("BattleRank", {unowned, [&](int, int best, const std::string&) { score = best; }});
  game.run(0.2);
  EXPECT_EQ(score, 16'777'219);
  size_t around = 0;
  online.GetScores("BattleRank", {unowned, [&](const ScoreEntry&) { ++around; }}, nullptr, 6);
  game.run(0.2);
  // Asking for 6 brings 7 entries: the rivals and the player himself.
  EXPECT_EQ(around, 7u);
}

TEST(Days, TurnOverOnceWithinASecond) {
  Driver game({.scene = "Start"});
  DailyTime& entries = PlayerDailySystem::GetEveryDayTime("entries", 2);
  // Takes both of the day's two entries, so none is left until the day turns.
  PlayerDailySystem::GetAward(entries, 2);
  game.run(1.5);
  EXPECT_FALSE(PlayerDailySystem::CanGetAward(entries));
  game.away(24 * 3600);
  game.run(1.5);
  EXPECT_TRUE(PlayerDailySystem::CanGetAward(entries));
  // Only the game's clock was moved on by 24 hours, so the stored day is one ahead of today.
  EXPECT_EQ(Date::parse(Preferences::getText("DayTime"))->date(), Date::now().plusDays(1).date());
}

TEST(Sounds, PlayFromThePoolAtThePlayersVolume) {
  Driver game;
  SoundManager::singleton()->soundVolume.ChangeValue(0.5f);
  AudioSource* source = SoundManager::PlaySound(SoundName::default_ui_确认);
  ASSERT_TRUE(source);
  EXPECT_EQ(source->volume, 0.5f);
  EXPECT_TRUE(source->object().active());
  // Longer than the sound, so its source has time to go back to the pool.
  game.run(5);
  EXPECT_FALSE(source->object().active()) << "back in the pool once it has ended";
  EXPECT_EQ(SoundManager::PlaySound(SoundName::Null), nullptr);
}

}  // namespace
