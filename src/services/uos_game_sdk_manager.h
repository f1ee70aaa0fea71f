// The game's one client of the online services: start, sign-in, server time, leaderboards, inbox.
//
//   UOSGameSDKManager::Instance().UpdateScoreResponse("BattleRank", score, Succeeded, Failed, team);
//
// Callbacks may be none. What fails is logged and told to the error callback; nothing is shown to the player here.
#pragma once

#include <optional>

#include "engine/files/json.h"
#include "engine/net/http.h"
#include "services/online_service.h"

// What all plain requests share.
struct HttpClientOptions {
  std::string sdkName, sdkVersion, baseUrl;
  Callback<void(HttpRequest&)> authenticator;
  Callback<void(const HttpAnswer&)> exceptionHandler;  // of a failed transfer; what it throws fails the request
};
struct QueryParam {
  std::string key;
  std::optional<std::vector<std::string>> values;  // none: left out
};
using QueryParams = std::optional<std::vector<QueryParam>>;
struct RequestCallback {
  std::string date;  // empty when the answer has no such header
};

// The player's standing, told to whoever listens after each GetScore.
struct UpdateScoreData {
  std::string slugName;
  int rank = -1;  // -1: no entry
  int64_t score = 0;
  std::string Tier = "无";
  std::string versionId = "-1";
};

class UOSGameSDKManager : public Tracked {
 public:
  static constexpr int MaxRetryAttempts = 3, TimeoutMilliseconds = 1000;  // of Init
  static constexpr int DefaultTimeout = 2;                                // seconds, of plain requests
  static constexpr std::string_view DateHeader = "Date", TraceIdHeader = "Grpc-Metadata-X-Trace-Id";

  static UOSGameSDKManager& Instance();
  static HttpClientOptions& options();

  bool isInit = false;
  std::string userId;  // of the last sign-in

  Task<> InitOnce();           // one patient attempt; fails when the start fails
  Task<> Init(int count = 3);  // so many attempts of a second each; never fails, isInit tells
  Task<> ExternalLogin(std::string userId, Callback<void(const std::string&)> callback = nullptr);  // "0": signed in
  Task<> CheckExternalLogin();  // before every online call
  // The Date header of the server. `getTime` hears it even when the request then fails.
  Task<std::string> GetNetworkTime(Callback<void(const std::string&)> getTime = nullptr);
  void Logout();  // sign-ins that are under way fail

  // Leaderboards
  static Event<void(const UpdateScoreData&)> OnUpdateScoreCallback;
  static std::string GetSlugNameVersion(const std::string& slugName);  // "-1" until GetLeaderboard has answered
  static void SetSlugNameVersion(const std::string& slugName, const std::string& versionId);

  Task<> UpdateScoreResponse(std::string slugName, int64_t score, Callback<void(const ScoreEntry&)> successCallback,
                             Callback<void()> errorCallback, ScoreProperties properties);
  Task<> GetScore(std::string slugName, Callback<void(int rank, int score, const std::string& tier)> successCallback,
                  Callback<void()> errorCallback = nullptr);
  Task<> GetScores(std::string slugName, Callback<void(const ScoreEntry&)> successCallback,
                   Callback<void()> errorCallback, uint32_t range);
  Task<> ListLeaderboardScores(std::string slugName, uint32_t start, Callback<void(const ScoreList&)> successCallback,
                               Callback<void()> errorCallback, uint32_t count = 50, std::string tierName = "");
  // Unlike the others it also fails its task.
  Task<> GetMemberHistoryScore(std::string slugName, std::string versionId,
                               Callback<void(const ScoreEntry&)> successCallback, Callback<void()> errorCallback);
  Task<> GetLeaderboard(std::string slugName, Callback<void(const Leaderboard&)> successCallback,
                        Callback<void()> errorCallback = nullptr);

  // Inbox
  Task<> ViewBox(Callback<void(const InboxMessage&)> successCallback, Callback<void()> errorCallback = nullptr);
  // Their task fails after the usual time, but a success that comes later is still told.
  Task<> InboxConsume(std::string id, Callback<void()> success);
  Task<> InboxConsumeAll(Callback<void(const std::vector<InboxMessage>&)> success);
  Task<> InboxDeleteAll(Callback<void(int)> success);
  Task<> InboxDelete(std::string id, Callback<void()> success);
  Task<> InboxRead(std::string id);

  // Items, for the inventory's mirror. A failure reaches whoever awaits them.
  Task<OnlineItems> ListInventory();
  Task<OnlineItems> DepositResources(std::vector<PendingDeposit> deposits);
  Task<OnlineItems> ConsumeInventoryItems(Consumption consume);

  // Plain requests, whose answer is read as JSON. The callback hears of every finished transfer, failed ones too.
  using Heard = Callback<void(const RequestCallback&)>;
  static std::string ConstructUrl(std::string_view url, const QueryParams& queryParams);
  template <class T>
  Task<T> Request(std::string url, std::string method, std::string data = "", Heard callback = nullptr,
                  QueryParams queryParams = {}, HttpHeaders headers = {}, int timeout = DefaultTimeout,
                  bool logEnable = true) {
    const std::string body = co_await Send(url, method, data, callback, queryParams, headers, timeout, logEnable);
    T value{};
    const std::string wrong = fromJson(body, valueType<T>(), &value, {.bytes = 1 << 20, .foreign = true});
    if (!wrong.empty()) throw std::runtime_error(wrong);
    co_return value;
  }
  template <class T>
  Task<T> Get(std::string url, Heard callback = nullptr, QueryParams queryParams = {}, HttpHeaders headers = {},
              int timeout = DefaultTimeout) {
    return Request<T>(std::move(url), "GET", "", std::move(callback), std::move(queryParams), std::move(headers),
                      timeout);
  }

 private:
  Task<std::string> Send(std::string url, std::string method, std::string data, Heard callback, QueryParams queryParams,
                         HttpHeaders headers, int timeout, bool logEnable);
  Task<> SignIn(std::string user);

  std::unique_ptr<OnlineService> service_ = LocalOnlineService();
  bool inboxReceiveMessage = false;
  int signOuts_ = 0;        // an answer that began under another number is stale
  bool signedOut_ = false;  // and no sign-in has begun since
};
