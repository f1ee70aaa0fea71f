#include "services/tap_tap_game_sdk_manager.h"

#include "services/sdk_manager.h"
#include "services/service_settings.h"
#include "core/per_game.h"
#include "data/player_item_data.h"
#include "engine/base/date.h"
#include "engine/files/json.h"
#include "engine/net/http.h"
#include "engine/net/url.h"

namespace {
PerGame<TapTapGameSDKManager> instance;

// As the service reads it: members in this order.
struct GiftBody {
  std::string client_id, gift_code, character_id, nonce_str;
  int timestamp = 0;
  std::string sign;
  RECORD(GiftBody, client_id, gift_code, character_id, nonce_str, timestamp, sign)
};

}  // namespace

TapTapGameSDKManager& TapTapGameSDKManager::Instance() { return *instance; }

TapTapGameSDKManager& TapTapGameSDKManager::InitSDK(Callback<void(int code)> complianceCallback) {
  if (std::exchange(hasInit_, true)) return *this;
  logDebug("TapTapSDK Init");
  service_->compliance.add(this, [this, callback = std::move(complianceCallback)](int code, const std::string&) {
    logDebug("ComplianceCallback : {0}", code);
    if (code == 1000 || code == 1001 || code == 9002) Logout();
    if (callback) callback(code);
  });
  return *this;
}

void TapTapGameSDKManager::Login(Callback<void()> loginSuccessCallback, ErrorCallback errorCallback) {
  logDebug("TapTap 登录请求");
  [](TapTapGameSDKManager* self, Callback<void()> success, ErrorCallback error) -> Task<> {
    try {
      self->account = co_await self->service_->Login();
      logDebug("TapTap登录成功，当前用户 ID：{0}", Masked(self->account->unionId));
      if (success) success();
      self->StartCheckCompliance();
    } catch (const Cancelled&) {
      if (!quitting() && error) error("用户取消登录");
    } catch (const std::exception& failure) {
      if (error) error(failure.what());
    }
  }(this, std::move(loginSuccessCallback), std::move(errorCallback));
}

Task<> TapTapGameSDKManager::CheckAccount(Callback<void()> isAccountCallback, ErrorCallback errorCallback) {
  std::string failure;
  try {
    account = co_await service_->StoredAccount();
    if (account && account->unionId.empty()) account.reset();
  } catch (const Cancelled&) {
    throw;
  } catch (const std::exception& error) {
    account.reset();
    failure = error.what();
  }
  logDebug("TapTap静默登录检测: {0}", account ? Masked(account->unionId) : "");
  if (!account) {
    if (errorCallback) errorCallback(failure);
    co_return;
  }
  if (isAccountCallback) isAccountCallback();
  StartCheckCompliance();
}

void TapTapGameSDKManager::StartCheckCompliance() {
  SDKManager::singleton()->hasCheckedCompliance = false;
  service_->StartCompliance(account->unionId);
}

void TapTapGameSDKManager::Logout() {
  service_->Logout();
  account.reset();
}

std::string TapTapGameSDKManager::GetSign(int timestamp, std::string_view nonceStr, std::string_view clientId) {
  return sha1(format("{0}{1}{2}", timestamp, nonceStr, clientId));
}

Task<std::string> TapTapGameSDKManager::SendGift(std::string giftCode) {
  const ServiceSettings& settings = ServiceSettings::Get();
  if (settings.giftHost.empty()) co_return co_await service_->RedeemGift(giftCode);
  const std::string url = joinUrl(settings.giftHost, "/api/v1.0/cdk/game/submit-simple");
  if (!SafeAddress(url)) throw std::runtime_error("礼包码服务只能通过 HTTPS 访问");

  GiftBody body{settings.clientId, giftCode, account ? account->openId : "", settings.giftNonce,
         static_cast<int>(Date::universalNow().toUnix()), ""};
  body.sign = GetSign(body.timestamp, body.nonce_str, body.client_id);
  HttpRequest request;
  request.url = url;
  request.method = "POST";
  request.headers.emplace_back("Content-Type", "application/json");
  request.body = toJson(body);
  HttpAnswer answer = co_await http(std::move(request));
  if (answer.body.empty() && !answer.ok()) throw std::runtime_error(answer.error.empty() ? "礼包码服务没有回应" : answer.error);
  co_return answer.body;
}

Task<> TapTapGameSDKManager::GiftRequest(std::string giftCode, Callback<void(const GiftResponse&)> successCallback,
                                         Callback<void(const GiftResponse&)> failedCallback) {
  constexpr int most = 1'000'000;
  logDebug("发送请求: 礼包码 {0}", Masked(giftCode));
  GiftResponse response;
  try {
    Task<std::string> reply = SendGift(std::move(giftCode));
    const double deadline = Time::unscaled() + 10;
    co_await until([&] { return reply.done() || Time::unscaled() > deadline; }).orQuit();
    if (!reply.done()) throw std::runtime_error("礼包码服务没有回应");
    auto read = fromJson<GiftResponse>(reply.result(), {.bytes = 1 << 16, .foreign = true});
    if (read) response = std::move(*read);
    else response.info.hint = "礼包码服务的回复无法识别";
  } catch (const Cancelled&) {
    co_return;
  } catch (const std::exception& failure) {
    response.info.hint = failure.what();
  }
  std::erase_if(response.content_obj, [](const GiftResponse::ContentObj& item) {
    return item.number <= 0 || item.number > most || !PlayerItemData::HasItemSO(item.name);
  });
  logDebug(response.success ? "礼包码请求成功： {0}" : "礼包码请求失败: {0}", response.info.hint);
  auto& answer = response.success ? successCallback : failedCallback;
  if (answer) answer(response);
}
