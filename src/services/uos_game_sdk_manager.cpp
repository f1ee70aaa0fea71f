#include "services/uos_game_sdk_manager.h"

#include <cmath>
#include <unordered_map>

#include "services/net_debug.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "services/tap_tap_game_sdk_manager.h"
#include "core/per_game.h"
#include "engine/net/http.h"
#include "engine/net/url.h"

namespace {

PerGame<UOSGameSDKManager> instance;
PerGame<std::unordered_map<std::string, std::string>> versions;  // of leaderboards, by slug

constexpr double attemptTime = 1;
constexpr int largestQuantity = 1'000'000;

int ToCount(double value) { return toInt(std::floor(value)); }

// Letters come from outside: attachments nobody could have sent are left out.
void Clean(InboxMessage& message) {
  std::erase_if(message.attachments,
                [](const InboxAttachment& item) { return item.quantity <= 0 || item.quantity > largestQuantity; });
}

}  // namespace

Event<void(const UpdateScoreData&)> UOSGameSDKManager::OnUpdateScoreCallback;

UOSGameSDKManager& UOSGameSDKManager::Instance() { return *instance; }

Task<> UOSGameSDKManager::InitOnce() {
  if (isInit) co_return;
  co_await service_->Initialize();
  isInit = true;
}

Task<> UOSGameSDKManager::Init(int count) {
  if (isInit) co_return;
  NetDebug::Log("UOS SDKManager Init");
  for (int attempt = 1; attempt <= count && !isInit; ++attempt) {
    Task<> starting = service_->Initialize();
    const double deadline = Time::unscaled() + attemptTime;
    co_await until([&] { return starting.done() || Time::unscaled() >= deadline; }).orQuit();
    std::string failure;
    try {
      if (!starting.done()) throw std::runtime_error("SDK初始化超时");
      starting.result();
      isInit = true;
      NetDebug::Log("UOS SDK 初始化完成");
      co_return;
    } catch (const std::exception& error) {
      failure = error.what();
    }
    logDebug("连接失败 {0}次失败: {1}", attempt, failure);
    co_await unscaledSeconds(attemptTime).orQuit();
  }
  if (count > 0 && !isInit) logWarning("联网服务没有启动，以本地方式继续");
}

Task<> UOSGameSDKManager::ExternalLogin(std::string user, Callback<void(const std::string&)> callback) {
  logDebug("外部账号登录中: {0}", Masked(user));
  userId = user;
  std::string answer = "0";
  std::exception_ptr failure;
  try {
    co_await service_->ExternalLogin(user);
  } catch (const std::exception& error) {
    answer = error.what();
    failure = std::current_exception();
    userId.clear();
  }
  if (callback) callback(answer);
  if (failure) std::rethrow_exception(failure);
}

Task<> UOSGameSDKManager::CheckExternalLogin() {
  logDebug("检测Token");
  if (!isInit) co_await Init(1);
  if (!(co_await service_->AccessToken()).empty()) {
    logDebug("已是登录状态");
    co_return;
  }
  SDKManager& sdk = *SDKManager::singleton();
  if (!sdk.isTapTap()) co_return;
  if (!sdk.taptapSDK->account) throw std::runtime_error("没有登录账号");
  logDebug("尝试再次外部登录 {0}", Masked(sdk.taptapSDK->account->unionId));
  co_await ExternalLogin(sdk.taptapSDK->account->unionId);
}

Task<std::string> UOSGameSDKManager::GetNetworkTime() {
  const ServiceSettings& settings = ServiceSettings::Get();
  if (settings.onlineHost.empty()) co_return co_await service_->ServerDate();
  const std::string path = "/v1/sdk/realms", url = joinUrl(settings.onlineHost, path);
  if (!SafeAddress(url)) throw std::runtime_error("联网服务只能通过 HTTPS 访问");
  logDebug("UOS Request GET {0}", path);
  HttpRequest request;
  request.url = url;
  request.timeout = 2;
  HttpAnswer answer = co_await http(std::move(request));
  if (!answer.ok()) throw std::runtime_error(answer.error.empty() ? format("状态 {0}", answer.status) : answer.error);
  co_return std::string(answer.header("Date"));
}

void UOSGameSDKManager::Logout() { service_->ClearToken(); }

std::string UOSGameSDKManager::GetSlugNameVersion(const std::string& slugName) {
  auto found = versions->find(slugName);
  return found == versions->end() ? "-1" : found->second;
}
void UOSGameSDKManager::SetSlugNameVersion(const std::string& slugName, const std::string& versionId) {
  (*versions)[slugName] = versionId;
}

// All leaderboard calls share this: a failure, also one of the caller's own callback, is logged and told.
Task<> UOSGameSDKManager::Guarded(const char* what, Task<> work, Callback<void()> errorCallback) {
  try {
    co_await work;
  } catch (const Cancelled&) {
  } catch (const std::exception& failure) {
    logWarning("{0}： {1}", what, failure.what());
    if (errorCallback) errorCallback();
  }
}

Task<> UOSGameSDKManager::UpdateScoreResponse(std::string slugName, int score,
                                              Callback<void(const ScoreEntry&)> successCallback,
                                              Callback<void()> errorCallback, ScoreProperties properties) {
  auto work = [](UOSGameSDKManager* self, std::string slug, int score, auto success, ScoreProperties properties) -> Task<> {
    co_await self->CheckExternalLogin();
    ScoreEntry result = co_await self->service_->UpdateScore(slug, score, std::move(properties));
    if (success) success(result);
    logDebug("更新排行榜数据成功： {0} , {1}", result.rank, result.score);
  };
  return Guarded("更新排行榜数据失败", work(this, slugName, score, successCallback, std::move(properties)), errorCallback);
}

Task<> UOSGameSDKManager::GetScore(std::string slugName,
                                   Callback<void(int, int, const std::string&)> successCallback,
                                   Callback<void()> errorCallback) {
  auto work = [](UOSGameSDKManager* self, std::string slug, auto success) -> Task<> {
    co_await self->CheckExternalLogin();
    auto entries = co_await self->service_->MemberScores(slug, 0);
    UpdateScoreData best{.slugName = slug, .versionId = GetSlugNameVersion(slug)};
    for (const ScoreEntry& entry : entries) {
      const int rank = toInt(static_cast<double>(entry.rank));
      if (best.rank >= 0 && best.rank < rank) continue;
      best.rank = rank, best.score = ToCount(entry.score), best.Tier = entry.tierName;
    }
    if (best.rank >= 0) {
      if (success) success(best.rank, best.score, best.Tier);
      logDebug("获得排行榜最好数据： {0} , {1} , {2}", best.rank, best.score, best.Tier);
    }
    OnUpdateScoreCallback(best);
  };
  return Guarded("更新排行榜数据失败", work(this, slugName, successCallback), errorCallback);
}

Task<> UOSGameSDKManager::GetScores(std::string slugName, Callback<void(const ScoreEntry&)> successCallback,
                                    Callback<void()> errorCallback, uint32_t range) {
  auto work = [](UOSGameSDKManager* self, std::string slug, auto success, uint32_t range) -> Task<> {
    co_await self->CheckExternalLogin();
    auto entries = co_await self->service_->MemberScores(slug, range);
    for (const ScoreEntry& entry : entries)
      if (success) success(entry);
  };
  return Guarded("更新排行榜数据失败", work(this, slugName, successCallback, range), errorCallback);
}

Task<> UOSGameSDKManager::ListLeaderboardScores(std::string slugName, uint32_t start,
                                                Callback<void(const ScoreList&)> successCallback,
                                                Callback<void()> errorCallback, uint32_t count, std::string tierName) {
  auto work = [](UOSGameSDKManager* self, std::string slug, uint32_t start, auto success, uint32_t count,
                 std::string tier) -> Task<> {
    co_await self->CheckExternalLogin();
    ScoreList list = co_await self->service_->ListScores(slug, tier, start, count);
    logDebug("查询总数: '{0}' {1}", tier, list.total);
    if (success) success(list);
  };
  return Guarded("更新排行榜数据失败", work(this, slugName, start, successCallback, count, tierName), errorCallback);
}

Task<> UOSGameSDKManager::GetMemberHistoryScore(std::string slugName, std::string versionId,
                                                Callback<void(const ScoreEntry&)> successCallback,
                                                Callback<void()> errorCallback) {
  auto work = [](UOSGameSDKManager* self, std::string slug, std::string version, auto success) -> Task<> {
    ScoreEntry entry = co_await self->service_->HistoryScore(slug, version);
    if (success) success(entry);
  };
  return Guarded("获取往期成绩失败", work(this, slugName, versionId, successCallback), errorCallback);
}

Task<> UOSGameSDKManager::GetLeaderboard(std::string slugName, Callback<void(const Leaderboard&)> successCallback,
                                         Callback<void()> errorCallback) {
  auto work = [](UOSGameSDKManager* self, std::string slug, auto success) -> Task<> {
    co_await self->CheckExternalLogin();
    Leaderboard board = co_await self->service_->GetLeaderboard(slug);
    logDebug("获取排行榜配置信息成功");
    SetSlugNameVersion(slug, board.versionId);
    if (success) success(board);
  };
  return Guarded("获取排行榜配置信息失败", work(this, slugName, successCallback), errorCallback);
}

Task<> UOSGameSDKManager::ViewBox(Callback<void(const InboxMessage&)> successCallback, Callback<void()> errorCallback) {
  constexpr int page = 20;
  try {
    co_await CheckExternalLogin();
    if (!inboxReceiveMessage_) co_await service_->ReceiveMessages();
    inboxReceiveMessage_ = true;
    auto messages = co_await service_->ViewInbox(0, page);
    for (InboxMessage& message : messages) {
      Clean(message);
      if (successCallback) successCallback(message);
    }
  } catch (const Cancelled&) {
  } catch (const std::exception&) {
    if (errorCallback) errorCallback();
  }
}

Task<> UOSGameSDKManager::InboxConsume(std::string id, Callback<void()> success) {
  co_await service_->ConsumeMessage(id);
  if (success) success();
}

Task<> UOSGameSDKManager::InboxConsumeAll(Callback<void(const std::vector<InboxMessage>&)> success) {
  auto messages = co_await service_->ConsumeAll();
  for (InboxMessage& message : messages) Clean(message);
  if (success) success(messages);
}

Task<> UOSGameSDKManager::InboxDeleteAll(Callback<void(int)> success) {
  const int count = co_await service_->DeleteAll();
  if (success) success(count);
}

Task<> UOSGameSDKManager::InboxDelete(std::string id, Callback<void()> success) {
  co_await service_->DeleteMessage(id);
  if (success) success();
}

Task<> UOSGameSDKManager::InboxRead(std::string id) { return service_->ReadMessage(id); }

Task<OnlineItems> UOSGameSDKManager::ListInventory() { return service_->ListInventory(); }

Task<OnlineItems> UOSGameSDKManager::DepositResources(std::vector<PendingDeposit> deposits) {
  return service_->DepositResources(std::move(deposits));
}

Task<OnlineItems> UOSGameSDKManager::ConsumeInventoryItems(Consumption consume) {
  return service_->ConsumeInventoryItems(std::move(consume));
}
