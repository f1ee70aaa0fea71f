/*
 * Signs the player in at the account platform, has his age and real name checked, and redeems gift
 * codes. A sign-in, fresh or stored, fills account, tells its caller and then starts the check,
 * whose verdict passes through OnCompliance to the handler given to InitSDK; so InitSDK comes
 * first. Calls may overlap, and two counters tell stale answers apart: signOuts_ for accounts,
 * complianceSteps_ for verdicts.
 */
#include "services/tap_tap_game_sdk_manager.h"

#include "core/per_game.h"
#include "engine/base/date.h"
#include "engine/files/json.h"
#include "engine/net/http.h"
#include "engine/net/url.h"
#include "services/deadline.h"
#include "services/sdk_manager.h"
#include "services/service_settings.h"

namespace {
PerGame<TapTapGameSDKManager> instance;

// SimulateGift uses the parsed result unchecked, so this text must stay readable as a
// GiftResponse.
constexpr std::string_view sampleGift =
    R"({"activity_id":"SAMPLE","content_obj":[{"name":"灵石","number":500},{"name":"灵木","number":50},)"
    R"({"name":"玄铁","number":50},{"name":"招募令","number":1},{"name":"挑战令","number":1},)"
    R"({"name":"普通修为丹","number":5},{"name":"点券","number":10}],)"
    R"("nonce_str":"AAAAA","sign":"0","timestamp":1700000000,"success":true,"error":0,"c_sign":"0"})";

constexpr double longestWait = 60;  // seconds for a gift's answer; the player is told of a failure long before

// As the service reads it: members in this order.
struct GiftBody {
  std::string client_id, gift_code, character_id, nonce_str;
  int64_t timestamp = 0;
  std::string sign;
  RECORD(GiftBody, client_id, gift_code, character_id, nonce_str, timestamp, sign)
};

}  // namespace

TapTapGameSDKManager& TapTapGameSDKManager::Instance() { return *instance; }

TapTapGameSDKManager& TapTapGameSDKManager::InitSDK(Callback<void(int code)> complianceCallback) {
  if (std::exchange(hasInit, true)) return *this;
  logDebug("TapTapSDK Init");
  const ServiceSettings& settings = ServiceSettings::Get();
  service_->Init({settings.clientId, settings.clientToken, true, true});
  complianceCallback_ = std::move(complianceCallback);
  service_->compliance.add(this, [this](int code, const std::string&) { OnCompliance(code); });
  return *this;
}

void TapTapGameSDKManager::OnCompliance(int code) {
  logDebug("ComplianceCallback : {0}", code);
  if (!account) return;  // he has signed out meanwhile
  // Counted before anything else, so that the AwaitVerdict still running for this check finds its
  // step outdated and stays quiet.
  ++complianceSteps_;
  if (code == Verdict::signedOut || code == Verdict::switchesAccount || code == Verdict::stopped)
    Logout();
  else if (code != Verdict::admitted && code != Verdict::tooYoung && code != Verdict::noNetwork)
    logDebug("其他可选回调");
  // Comes after the Logout above: for the three verdicts that end the session the handler already
  // finds account empty.
  complianceCallback_(code);
}

void TapTapGameSDKManager::Login(Callback<void()> loginSuccessCallback, ErrorCallback errorCallback) {
  logDebug("TapTap 登录请求");
  SignIn(std::move(loginSuccessCallback), std::move(errorCallback));
}

// Without a deadline: the player takes as long as he likes.
Task<> TapTapGameSDKManager::SignIn(Callback<void()> success, ErrorCallback error) {
  const int before = signOuts_;
  try {
    const PlatformAccount answer = co_await service_->Login(std::vector<std::string>(1, "public_profile"));
    // The number has moved, so he signed out while the platform was still asking. Its session is
    // ended again, unless a newer sign-in has filled account meanwhile; that one must not be
    // thrown out by the older answer.
    if (before != signOuts_) {
      if (!account) service_->Logout();
      co_return;
    }
    // Set before success() runs, so that the callback can already read the account.
    account = answer;
    logDebug("TapTap登录成功，当前用户 ID：{0}", Masked(answer.unionId));
    success();
    StartCheckCompliance(answer.unionId);
  } catch (const Cancelled&) {
    // The platform's cancelling is an answer for the player; the same exception while the game
    // quits is not.
    if (!quitting() && before == signOuts_) error("用户取消登录");
  } catch (const std::exception& failure) {
    if (before == signOuts_) error(failure.what());
  }
}

Task<> TapTapGameSDKManager::CheckAccount(Callback<void()> isAccountCallback, ErrorCallback errorCallback) {
  // Both numbers are needed: a sign-out moves the first, and a sign-in that finishes meanwhile
  // moves the second through StartCheckCompliance.
  const int before = signOuts_, stepsBefore = complianceSteps_;
  std::optional<PlatformAccount> stored;
  std::exception_ptr failure;
  std::string message;
  try {
    stored = co_await Within(service_->StoredAccount());
  } catch (const Cancelled&) {
    throw;
  } catch (const std::exception& error) {
    // Kept for later, because the caller gets both: errorCallback with the message, then the
    // exception itself. If there simply is no stored account, errorCallback gets an empty message
    // and nothing is thrown.
    failure = std::current_exception();
    message = error.what();
  }
  if (before != signOuts_ || stepsBefore != complianceSteps_) co_return;  // he has signed out or in meanwhile
  // An account without a unionId counts as none, since the check below needs that id.
  if (stored && stored->unionId.empty()) stored.reset();
  account = stored;
  if (stored) {
    isAccountCallback();
    StartCheckCompliance(stored->unionId);
  } else {
    errorCallback(message);
  }
  if (failure) std::rethrow_exception(failure);
  logDebug("TapTap静默登录检测: {0}", stored ? Masked(stored->unionId) : "");
}

void TapTapGameSDKManager::StartCheckCompliance(const std::string& userId) {
  SDKManager::singleton()->hasCheckedCompliance = false;
  // The wait begins before the check, so that a verdict given at once already counts as a later
  // step and no network error follows it.
  AwaitVerdict();
  service_->StartCompliance(userId);
}

Task<> TapTapGameSDKManager::AwaitVerdict() {
  // For example, this wait takes step 1; a verdict raises the count to 2, 1 no longer matches, and
  // the wait ends without a word. A newer check outdates it in the same way.
  const int step = ++complianceSteps_;
  co_await unscaledSeconds(usualDeadline).orQuit();
  if (step == complianceSteps_ && account) OnCompliance(Verdict::noNetwork);
}

void TapTapGameSDKManager::Logout() {
  // Number and account change before the service is told, so a verdict it reports during the call
  // finds no account and is dropped.
  ++signOuts_;
  account.reset();
  service_->Logout();
}

std::string TapTapGameSDKManager::GetSign(int64_t timestamp, std::string_view nonceStr, std::string_view clientId) {
  // Joined without separators: 1700000000, "ab" and "xy" are hashed as "1700000000abxy".
  return sha1(format("{0}{1}{2}", timestamp, nonceStr, clientId));
}

Task<TapTapGameSDKManager::GiftReply> TapTapGameSDKManager::SendGift(std::string giftCode) {
  const ServiceSettings& settings = ServiceSettings::Get();
  if (settings.giftHost.empty()) co_return GiftReply{co_await service_->RedeemGift(giftCode), ""};
  const std::string apiUrl = joinUrl(settings.giftHost, "/api/v1.0/cdk/game/submit-simple");
  if (!SafeAddress(apiUrl)) throw std::runtime_error("礼包码服务只能通过 HTTPS 访问");

  GiftBody body{settings.clientId,
                giftCode,
                account ? account->openId : "",
                settings.giftNonce,
                Date::universalNow().toUnix(),
                ""};
  // Signs the very values the body carries; the time is taken once, or body and signature could
  // differ by a second.
  body.sign = GetSign(body.timestamp, body.nonce_str, body.client_id);
  HttpRequest request;
  request.url = apiUrl;
  request.method = "POST";
  request.headers.emplace_back("Content-Type", "application/json");
  request.body = toJson(body);
  request.timeout = longestWait;
  // request.body is finished text by now, so masking these members changes only the line that is
  // logged.
  for (std::string* secret : {&body.client_id, &body.gift_code, &body.character_id, &body.nonce_str, &body.sign})
    *secret = Masked(*secret);
  logDebug("发送请求: {0}", toJson(body));
  HttpAnswer answer = co_await http(std::move(request));
  // Only a failure without any text ends here. One with a body goes on to Redeem, which can still
  // read the service's hint for the player.
  if (answer.body.empty() && !answer.ok()) {
    logWarning("礼包码请求失败: {0} {1}", answer.status, answer.error);
    throw std::runtime_error("兑换服务没有回应");
  }
  // Redeem takes an empty error for a good transfer, so a bad status needs a text of its own, such
  // as "状态 404".
  if (!answer.ok() && answer.error.empty()) answer.error = format("状态 {0}", answer.status);
  co_return GiftReply{answer.body, answer.error};
}

// Goes on beyond the deadline: a code that is used up must be paid, however late the service says so.
Task<GiftResponse> TapTapGameSDKManager::Redeem(std::string giftCode,
                                                Callback<void(const GiftResponse&)> successCallback) {
  constexpr int most = 1'000'000;
  const GiftReply reply = co_await SendGift(std::move(giftCode));
  GiftResponse response;
  // The reply is foreign text and limited to 1 << 16 = 65536 bytes. An unreadable one leaves
  // success at false, with a hint that says so.
  if (auto read = fromJson<GiftResponse>(reply.body, {.bytes = 1 << 16, .foreign = true}))
    response = std::move(*read);
  else
    response.info.hint = "兑换服务的回复无法识别";
  std::erase_if(response.content_obj,
                [](const GiftResponse::ContentObj& item) { return item.number <= 0 || item.number > most; });
  // Both must agree: the service reports success, and the transfer brought no error.
  response.success &= reply.error.empty();
  if (response.success) {
    logDebug("礼包码请求成功： {0}", toJson(response.content_obj));
    guarded("礼包码", [&] { successCallback(response); });  // what fails in there is no refusal of the service
  } else {
    logDebug("礼包码请求失败: {0} {1}", reply.error, response.info.hint);
  }
  co_return response;
}

Task<> TapTapGameSDKManager::GiftRequest(std::string giftCode, Callback<void(const GiftResponse&)> successCallback,
                                         Callback<void(const GiftResponse&)> failedCallback) {
  GiftResponse response;
  try {
    // Within ends only the waiting. Redeem runs on and calls successCallback itself, which is why
    // success needs nothing more here, and why it can still come after failedCallback.
    response = co_await Within(Redeem(std::move(giftCode), successCallback), usualDeadline, "兑换服务没有回应");
  } catch (const Cancelled&) {
    co_return;
  } catch (const std::exception& failure) {
    response.info.hint = failure.what();
    logDebug("礼包码请求失败: {0}", failure.what());
  }
  if (response.success) co_return;
  if (response.info.hint.empty()) response.info.hint = "兑换失败";
  failedCallback(response);
}

Routine TapTapGameSDKManager::SimulateGift(Callback<void(const GiftResponse&)> successCallback) {
  logDebug("礼包码请求成功： {0}", sampleGift);
  successCallback(fromJson<GiftResponse>(sampleGift).value());
  co_await nextFrame();
}
