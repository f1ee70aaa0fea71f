/*
 * Carries the game's calls to the online services: start, sign-in, leaderboards, inbox, inventory
 * and plain HTTP requests. Most leaderboard calls and the inbox view first pass
 * CheckExternalLogin, which starts the service if needed and signs in again when there is no
 * token. A failure reaches the caller through errorCallback, as an exception, or both, depending
 * on the method. Within limits how long a caller waits, while work whose late result matters runs
 * on behind it. Sign-outs are counted, so that an older sign-in cannot bring its token back.
 */
#include "services/uos_game_sdk_manager.h"

#include <cmath>
#include <unordered_map>

#include "core/per_game.h"
#include "engine/net/http.h"
#include "engine/net/url.h"
#include "services/deadline.h"
#include "services/net_debug.h"
#include "services/score_reader.h"
#include "services/sdk_manager.h"
#include "services/season_board.h"
#include "services/service_settings.h"
#include "services/tap_tap_game_sdk_manager.h"

namespace {

PerGame<UOSGameSDKManager> instance;
// Filled by SetSlugNameVersion, which GetLeaderboard calls; a slug that is missing here has an
// unknown season.
PerGame<std::unordered_map<std::string, std::string>> slugName2VersionId;  // of leaderboards, by slug

// Milliseconds to seconds; the .0 keeps fractions, so 1500 would give 1.5 and not 1.
constexpr double attemptTime = UOSGameSDKManager::TimeoutMilliseconds / 1000.0;
constexpr const char* scoresFailed = "更新排行榜数据失败";
constexpr int largestQuantity = 1'000'000;

UpdateScoreData BestOf(const std::string& slug, const std::vector<ScoreEntry>& entries) {
  UpdateScoreData best{.slugName = slug, .versionId = UOSGameSDKManager::GetSlugNameVersion(slug)};
  for (const ScoreEntry& entry : entries) {
    const int rank = ScoreReader::Rank(entry);
    // A negative best.rank means that nothing is chosen yet. With ranks 7, 3 and 5, 7 is taken
    // first, 3 replaces it and 5 is skipped; of two equal ranks the later entry wins.
    if (best.rank >= 0 && best.rank < rank) continue;
    best.rank = rank;
    best.score = ScoreReader::Score(entry);
    best.Tier = entry.tierName;
    logDebug("{0} {1} {2}", best.rank, best.score, best.Tier);
  }
  return best;
}

// A leaderboard call has failed, or the caller's own callback has.
void Tell(const char* what, const std::exception& failure, const Callback<void()>& errorCallback) {
  // The leaderboard calls catch every std::exception, so being cancelled ends up here too. It is
  // no answer of the server: no line, no errorCallback.
  if (dynamic_cast<const Cancelled*>(&failure)) return;
  logWarning("{0}： {1}", what, failure.what());
  errorCallback();
}

// Letters come from outside: attachments nobody could have sent are left out.
void Clean(InboxMessage& message) {
  std::erase_if(message.attachments,
                [](const InboxAttachment& item) { return item.quantity <= 0 || item.quantity > largestQuantity; });
}

// A failure leaves a line and still reaches whoever awaits the call.
template <class T>
Task<T> Noted(Task<T> call) {
  try {
    // Cancelled passes through without a line, as it is no failure of the service.
    co_return co_await Within(call);
  } catch (const Cancelled&) {
    throw;
  } catch (const std::exception& failure) {
    NetDebug::LogWarning(failure.what());
    throw;
  }
}

// These go on beyond the deadline: what the server has used up must be paid, however late it says so. What fails while
// paying is no failure of the server.
Task<> Claim(Task<> call, Callback<void()> success) {
  co_await call;
  guarded("邮件", success);
}
Task<> ClaimAll(Task<std::vector<InboxMessage>> call, Callback<void(const std::vector<InboxMessage>&)> success) {
  auto messages = co_await call;
  // Cleaned before success sees them, because that callback pays out what is attached.
  for (InboxMessage& message : messages) Clean(message);
  guarded("邮件", [&] { success(messages); });
}

// The secret itself never leaves the device.
void Authenticate(HttpRequest& request) {
  const ServiceSettings& settings = ServiceSettings::Get();
  // One text for both header and signature: the server can only repeat the hash with the very time
  // that was signed. Id "a", time 1700000000 and secret "s" are hashed as "a1700000000s".
  const std::string now = toText(Date::universalNow().toUnix());
  request.headers.insert(request.headers.end(), {{"X-App-Id", settings.appId},
                                                 {"X-Timestamp", now},
                                                 {"X-Sign", sha1(settings.appId + now + settings.appSecret)}});
}

void FailRequest(const HttpAnswer& answer) {
  // Always throws: with the transfer's own error if there is one, otherwise with the status, such
  // as "状态 503".
  throw std::runtime_error(answer.error.empty() ? format("状态 {0}", answer.status) : answer.error);
}

struct SharedOptions : HttpClientOptions {
  // The host is copied from the settings when the options are first used; later changes go through
  // options().
  SharedOptions() : HttpClientOptions{"shanmen", "1", ServiceSettings::Get().onlineHost, &Authenticate, &FailRequest} {}
};
PerGame<SharedOptions> sharedOptions;

struct RealmList {
  int total = 0;
  RECORD(RealmList, total)
};

}  // namespace

Event<void(const UpdateScoreData&)> UOSGameSDKManager::OnUpdateScoreCallback;

UOSGameSDKManager& UOSGameSDKManager::Instance() { return *instance; }
HttpClientOptions& UOSGameSDKManager::options() { return *sharedOptions; }

// One try whose failure reaches the caller, unlike Init, which tries several times and swallows
// what went wrong.
Task<> UOSGameSDKManager::InitOnce() {
  if (isInit) co_return;
  co_await Noted(service_->Initialize());
  isInit = true;
}

// Returns normally even if every attempt failed, so callers have to look at isInit. Each failed
// attempt, the last one included, is followed by a pause of attemptTime: with 3 attempts of 5
// seconds this could take 30 seconds.
Task<> UOSGameSDKManager::Init(int count) {
  if (isInit) co_return;
  NetDebug::Log("UOS SDKManager Init");
  for (int attempt = 1; attempt <= count && !isInit; ++attempt) {
    std::string failure;
    try {
      co_await Within(service_->Initialize(), attemptTime, "SDK初始化超时");
      isInit = true;
      NetDebug::Log("UOS SDK 初始化完成");
      co_return;
    } catch (const Cancelled&) {
      throw;
    } catch (const std::exception& error) {
      // Only the text is carried out of the handler, since C++ allows no co_await inside a catch
      // block and the pause comes below.
      failure = error.what();
    }
    logDebug("连接失败 {0}次失败: {1}", attempt, failure);
    if (attempt == MaxRetryAttempts) logDebug("所有连接尝试都失败了，以本地方式继续: {0}", failure);
    co_await unscaledSeconds(attemptTime).orQuit();
  }
}

// Goes on beyond the deadline, so that even a very late token is thrown away.
Task<> UOSGameSDKManager::SignIn(std::string user) {
  const int before = signOuts_;
  // Says that a newer sign-in is under way, which the check after an older one's answer relies on.
  signedOut_ = false;
  co_await service_->ExternalLogin(user);
  if (before == signOuts_) co_return;
  // Suppose A signs in, signs out, and B signs in before A's answer comes. B has set signedOut_ to
  // false, so A's call fails but leaves the token alone. Without B the late token is cleared.
  if (signedOut_) service_->ClearToken();
  throw std::runtime_error("已经退出登录");
}

Task<> UOSGameSDKManager::ExternalLogin(std::string user, Callback<void(const std::string&)> callback) {
  logDebug("外部账号登录中: {0}", Masked(user));
  userId = user;
  std::string answer = "0";
  std::exception_ptr failure;
  try {
    // The deadline applies to this wait only; SignIn runs on behind it and can still discard a
    // token that comes after a sign-out.
    co_await Noted(SignIn(user));
  } catch (const Cancelled&) {
    throw;
  } catch (const std::exception& error) {
    answer = error.what();
    failure = std::current_exception();
    userId.clear();
  }
  // The callback hears "0" or the error text before the exception goes on, so a caller that awaits
  // this and passes a callback learns of a failure twice. Cancelling skips the callback.
  callback(answer);
  if (failure) std::rethrow_exception(failure);
}

Task<> UOSGameSDKManager::CheckExternalLogin() {
  logDebug("检测Token");
  co_await nextFrame();  // nobody is answered on the spot: windows ask while they open
  // A failed start does not throw here; the question for the token follows in either case and
  // decides.
  if (!isInit) co_await Init(1);
  if (!(co_await Within(service_->AccessToken())).empty()) {
    logDebug("已是登录状态");
    co_return;
  }
  SDKManager& sdk = *SDKManager::singleton();
  // Without the account platform there is nobody to sign in again, so the call goes on without a
  // token.
  if (!sdk.isTapTap()) co_return;
  if (!sdk.taptapSDK->account) throw std::runtime_error("没有登录账号");
  logDebug("尝试再次外部登录 {0}", Masked(sdk.taptapSDK->account->unionId));
  co_await ExternalLogin(sdk.taptapSDK->account->unionId);
}

Task<std::string> UOSGameSDKManager::GetNetworkTime(Callback<void(const std::string&)> getTime) {
  co_await CheckExternalLogin();
  // Shared instead of captured by reference, so that the handler stays valid for as long as a copy
  // of it lives.
  const auto date = std::make_shared<std::string>();
  const Heard heard{this, [date, getTime](const RequestCallback& answer) { getTime(*date = answer.date); }};
  // Without a host the service's own date goes through the same handler. Otherwise a small request
  // is sent just for the Date header of its answer, which Send hands to heard; the list in the
  // body is not used.
  if (options().baseUrl.empty())
    heard({co_await Within(service_->ServerDate(), DefaultTimeout)});
  else
    co_await Get<RealmList>("/v1/sdk/realms", heard);
  co_return *date;
}

void UOSGameSDKManager::Logout() {
  // Outdates each SignIn still waiting for its answer; signedOut_ then tells it whether the token
  // it brings has to go.
  ++signOuts_;
  signedOut_ = true;
  service_->ClearToken();
}

std::string UOSGameSDKManager::ConstructUrl(std::string_view url, const QueryParams& queryParams) {
  std::string whole = options().baseUrl.empty() ? std::string(url) : joinUrl(options().baseUrl, url);
  if (!queryParams) return whole;
  whole += '?';
  bool first = true;
  for (const auto& [key, values] : *queryParams) {
    // A key without values is left out, and one with several is repeated: a with 1 and 2, b with
    // none, c with 3 give "?a=1&a=2&c=3".
    if (!values) continue;
    if (!std::exchange(first, false)) whole += '&';
    for (size_t i = 0; i < values->size(); ++i) whole += (i ? "&" : "") + key + "=" + escapeUrl((*values)[i]);
  }
  return whole;
}

Task<std::string> UOSGameSDKManager::Send(std::string url, std::string method, std::string data, Heard callback,
                                          QueryParams queryParams, HttpHeaders headers, int timeout, bool logEnable) {
  HttpRequest request(ConstructUrl(url, queryParams));
  // Checked before the request is signed and sent, so nothing goes out to an address that is
  // refused.
  if (!SafeAddress(request.url)) throw std::runtime_error("联网服务只能通过 HTTPS 访问");
  request.method = method;
  request.body = std::move(data);
  request.timeout = timeout;
  request.headers = {{"X-Sdk-Name", options().sdkName}, {"X-Sdk-Version", options().sdkVersion}};
  options().authenticator(request);
  for (const auto& header : headers) {
    // The caller's header replaces one of the same name, even one set by the authenticator,
    // instead of being sent beside it.
    std::erase_if(request.headers, [&](const auto& known) { return known.first == header.first; });
    request.headers.push_back(header);
  }
  if (logEnable) logDebug("UOS Request {0} {1}", method, url);
  const HttpAnswer answer = co_await http(std::move(request));
  if (const auto trace = answer.header(TraceIdHeader); logEnable && !trace.empty())
    logDebug("UOS Request: {0} {1}, Response TraceId: {2}", method, url, trace);
  // Called before the status is looked at: a refused request also carries the server's date.
  callback({std::string(answer.header(DateHeader))});
  if (!answer.ok()) {
    if (!options().exceptionHandler) throw std::runtime_error(answer.body);
    // Expected to throw, as FailRequest does; if a handler returns, the body of the failed answer
    // is handed out like a good one.
    options().exceptionHandler(answer);
  }
  co_return answer.body;
}

std::string UOSGameSDKManager::GetSlugNameVersion(const std::string& slugName) {
  auto found = slugName2VersionId->find(slugName);
  return found == slugName2VersionId->end() ? unknownSeason : found->second;
}
void UOSGameSDKManager::SetSlugNameVersion(const std::string& slugName, const std::string& versionId) {
  (*slugName2VersionId)[slugName] = versionId;
}

Task<> UOSGameSDKManager::UpdateScoreResponse(std::string slugName, int64_t score,
                                              Callback<void(const ScoreEntry&)> successCallback,
                                              Callback<void()> errorCallback, ScoreProperties properties) {
  try {
    co_await CheckExternalLogin();
    const ScoreEntry result =
        co_await Within(service_->UpdateScore(slugName, static_cast<double>(score), std::move(properties)));
    successCallback(result);
    logDebug("更新排行榜数据成功： {0} , {1}", result.rank, result.score);
  } catch (const std::exception& failure) {
    Tell(scoresFailed, failure, errorCallback);
  }
}

Task<> UOSGameSDKManager::GetScore(std::string slugName, Callback<void(int, int, const std::string&)> successCallback,
                                   Callback<void()> errorCallback) {
  try {
    co_await CheckExternalLogin();
    const auto entries = co_await Within(service_->MemberScores(slugName, 0));
    const UpdateScoreData best = BestOf(slugName, entries);
    // Without an entry successCallback stays silent, but OnUpdateScoreCallback below still tells
    // its listeners, with a negative rank.
    if (best.rank >= 0) {
      successCallback(best.rank, best.score, best.Tier);
      logDebug("获得排行榜最好数据： {0} , {1} , {2}", best.rank, best.score, best.Tier);
    }
    OnUpdateScoreCallback(best);
  } catch (const std::exception& failure) {
    Tell(scoresFailed, failure, errorCallback);
  }
}

Task<> UOSGameSDKManager::GetScores(std::string slugName, Callback<void(const ScoreEntry&)> successCallback,
                                    Callback<void()> errorCallback, uint32_t range) {
  try {
    co_await CheckExternalLogin();
    const auto entries = co_await Within(service_->MemberScores(slugName, range));
    // One call for each entry: an empty list calls neither callback.
    for (const ScoreEntry& entry : entries) successCallback(entry);
  } catch (const std::exception& failure) {
    Tell(scoresFailed, failure, errorCallback);
  }
}

Task<> UOSGameSDKManager::ListLeaderboardScores(std::string slugName, uint32_t start,
                                                Callback<void(const ScoreList&)> successCallback,
                                                Callback<void()> errorCallback, uint32_t count, std::string tierName) {
  try {
    co_await CheckExternalLogin();
    const ScoreList list = co_await Within(service_->ListScores(slugName, tierName, start, count));
    logDebug("查询总数: '{0}' {1}", tierName, list.total);
    successCallback(list);
  } catch (const std::exception& failure) {
    Tell(scoresFailed, failure, errorCallback);
  }
}

Task<> UOSGameSDKManager::GetMemberHistoryScore(std::string slugName, std::string versionId,
                                                Callback<void(const ScoreEntry&)> successCallback,
                                                Callback<void()> errorCallback) {
  try {
    // Unlike its neighbours it does not check the sign-in first, and a failure both calls
    // errorCallback and is thrown on to whoever awaits.
    successCallback(co_await Within(service_->HistoryScore(slugName, versionId)));
  } catch (const Cancelled&) {
    throw;
  } catch (const std::exception& failure) {
    errorCallback();
    logDebug("获取往期成绩失败： {0}", failure.what());
    throw;
  }
}

Task<> UOSGameSDKManager::GetLeaderboard(std::string slugName, Callback<void(const Leaderboard&)> successCallback,
                                         Callback<void()> errorCallback) {
  try {
    co_await CheckExternalLogin();
    const Leaderboard board = co_await Within(service_->GetLeaderboard(slugName));
    logDebug("获取排行榜配置信息成功");
    // Stored before the callback runs, so that GetSlugNameVersion already answers the new season
    // in there. A failed call leaves the earlier version standing.
    SetSlugNameVersion(slugName, board.versionId);
    successCallback(board);
  } catch (const std::exception& failure) {
    Tell("获取排行榜配置信息", failure, errorCallback);
  }
}

Task<> UOSGameSDKManager::ViewBox(Callback<void(const InboxMessage&)> successCallback, Callback<void()> errorCallback) {
  constexpr int page = 20;
  try {
    co_await CheckExternalLogin();
    // The flag is set only after the messages have been received, so a failure here is tried again
    // at the next opening.
    if (!inboxReceiveMessage) co_await Within(service_->ReceiveMessages());
    inboxReceiveMessage = true;
    // Only the first 20 messages are asked for, starting at 0; successCallback gets them one by
    // one, and an empty inbox calls nothing.
    auto messages = co_await Within(service_->ViewInbox(0, page));
    for (InboxMessage& message : messages) {
      Clean(message);
      successCallback(message);
    }
  } catch (const Cancelled&) {
  } catch (const std::exception&) {
    errorCallback();
  }
}

Task<> UOSGameSDKManager::InboxConsume(std::string id, Callback<void()> success) {
  // Success is called inside Claim and not after Noted, so that it still comes when the deadline
  // has already failed the caller.
  return Noted(Claim(service_->ConsumeMessage(id), std::move(success)));
}

Task<> UOSGameSDKManager::InboxConsumeAll(Callback<void(const std::vector<InboxMessage>&)> success) {
  return Noted(ClaimAll(service_->ConsumeAll(), std::move(success)));
}

Task<> UOSGameSDKManager::InboxDeleteAll(Callback<void(int)> success) {
  const int count = co_await Noted(service_->DeleteAll());
  // Here success waits behind the deadline: an answer that comes too late is not reported, which
  // costs the player nothing.
  success(count);
}

Task<> UOSGameSDKManager::InboxDelete(std::string id, Callback<void()> success) {
  co_await Noted(service_->DeleteMessage(id));
  success();
}

// Without Noted a failure leaves no warning line, here and in the inventory calls below; it only
// reaches whoever awaits.
Task<> UOSGameSDKManager::InboxRead(std::string id) { return Within(service_->ReadMessage(id)); }

Task<OnlineItems> UOSGameSDKManager::ListInventory() { return Within(service_->ListInventory()); }

Task<OnlineItems> UOSGameSDKManager::DepositResources(std::vector<PendingDeposit> deposits) {
  return Within(service_->DepositResources(std::move(deposits)));
}

Task<OnlineItems> UOSGameSDKManager::ConsumeInventoryItems(Consumption consume) {
  return Within(service_->ConsumeInventoryItems(std::move(consume)));
}
