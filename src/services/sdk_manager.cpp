/*
 * Joins two sign-ins into one: the platform account first, then the online services with that
 * account's id. A verdict of admitted sets isTapTapLogin, whose change starts
 * TapToUOSExternalLogin, and LoginIn takes the outcome. Leaving raises signOuts_, by which a
 * sign-in still under way notices that its answer is out of date. Init has to run before the rest
 * is of use, since it sets up the three services.
 */
#include "services/sdk_manager.h"

#include "core/lasting.h"
#include "core/tell_player.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "engine/files/json.h"
#include "services/service_settings.h"

REFLECT(SDKManager) {}

Ref<SDKManager> SDKManager::singleton_;

Ref<SDKManager> SDKManager::singleton() {
  if (!singleton_) {
    singleton_ = MakeLasting<SDKManager>("SDKManager");
    NetworkTime::askServer = [] { return UOSGameSDKManager::Instance().GetNetworkTime(); };
  }
  return singleton_;
}

Task<> SDKManager::Init() {
  logDebug("初始化SDK");
  if (!topOnSDK) {
    topOnSDK = std::make_unique<TopOnSDK>();
    topOnSDK->Init();
  }
  uosSDK = &UOSGameSDKManager::Instance();
  co_await uosSDK->Init(3);
  taptapSDK = &TapTapGameSDKManager::Instance().InitSDK({this, &SDKManager::OnCompliance});
  // Init may run again, but a second subscription would start every sign-in twice.
  if (!std::exchange(started_, true)) isTapTapLogin.onValueChange.add(this, &SDKManager::OnLogin);
  // Whoever is signed in already causes no change for OnLogin to hear, so the online sign-in is
  // started here.
  if (isTapTapLogin.value()) co_await TapToUOSExternalLogin({this, &SDKManager::LoginIn});
}

void SDKManager::OnLogin(bool loggedIn) {
  if (loggedIn) TapToUOSExternalLogin({this, &SDKManager::LoginIn});
}

void SDKManager::OnCompliance(int code) {
  if (code == Verdict::admitted) {
    logDebug("正常进入");
    hasCheckedCompliance = true;
    return isTapTapLogin.SetValue(true);
  }
  hasCheckedCompliance = false;
  if (!taptapSDK->account) LeaveOnlineServices();  // the next account must not inherit this one's token
  // Logout clears the flag itself and does nothing once it is false, so it has to come before the
  // SetValue below.
  if (code == Verdict::stopped) return Logout();
  if (code == Verdict::tooYoung)
    TellPlayer("因适龄显示无法进入游戏", 1, false);
  else if (code == Verdict::noNetwork)
    TellPlayer("请检查网络连接", 1, false);
  else if (code != Verdict::signedOut && code != Verdict::switchesAccount && code != 1300)
    logDebug("其他可选回调 {0}", code);
  isTapTapLogin.SetValue(false);
}

Task<> SDKManager::TapToUOSExternalLogin(Callback<void(const std::string&)> loginUosCallback) {
  // A refused account is never signed out, and another one may follow it.
  if (taptapSDK && taptapSDK->account && uosSDK->userId != taptapSDK->account->unionId) LeaveOnlineServices();
  // The codes for the callback: "0" is signed in, "-999" is no sign-in needed, anything else is
  // the text of a failure.
  if (IsLoginUOS) co_return loginUosCallback("0");
  // One sign-in at a time; a second request returns without calling back.
  if (signingIn_ || !taptapSDK || !taptapSDK->account) co_return;
  LoginUOSStart();
  if (!需要登录UOS) co_return loginUosCallback("-999");
  signingIn_ = true;
  const int before = signOuts_;
  std::string answer = "0";
  try {
    co_await uosSDK->ExternalLogin(taptapSDK->account->unionId);
  } catch (const Cancelled&) {
    co_return;
  } catch (const std::exception& failure) {
    answer = failure.what();
  }
  // Someone left during the wait, and LeaveOnlineServices has reset signingIn_. By now it may
  // belong to a newer sign-in, so it must not be touched here.
  if (before != signOuts_) co_return;
  signingIn_ = false;
  loginUosCallback(answer);
}

void SDKManager::LoginIn(const std::string& code) {
  if (code != "0" && code != "-999") {
    IsLoginUOS = false;
    return logWarning("登录失败：{0}", code);
  }
  // Runs for "-999" too, but only "0" sets IsLoginUOS, and only after the callback has returned.
  LoginInCallback();
  if (code == "0") IsLoginUOS = true;
}

Task<> SDKManager::CheckAccount(Callback<void()> isAccountCallback, Callback<void(const std::string&)> errorCallback) {
  logDebug("检测静默登录");
  // Without the platform's service the player counts as signed in at once, and neither callback is
  // called. The same silence meets one who is signed in already.
  if (!taptapSDK) {
    isTapTapLogin.SetValue(true);
    logDebug("非TapTap登录");
    co_return;
  }
  if (isTapTapLogin.value()) {
    logDebug("已经登录");
    co_return;
  }
  auto found = [this, isAccountCallback] {
    isAccountCallback();
    logDebug("Tap登录成功");
    isTapTapLogin.SetValue(true);
  };
  auto failed = [this, errorCallback](const std::string& failure) {
    errorCallback(failure);
    logDebug("Tap登录失败");
    isTapTapLogin.SetValue(false);
  };
  co_await taptapSDK->CheckAccount({this, found}, {this, failed});
}

void SDKManager::Login(Callback<void()> loginSuccessCallback, Callback<void(const std::string&)> errorCallback) {
  if (!taptapSDK) return isTapTapLogin.SetValue(true);
  auto signedIn = [this, loginSuccessCallback] {
    // The caller hears first and the flag changes after, so his callback still sees the old value.
    loginSuccessCallback();
    isTapTapLogin.SetValue(true);
  };
  auto failed = [this, errorCallback](const std::string& failure) {
    errorCallback(failure);
    hasCheckedCompliance = false;
    isTapTapLogin.SetValue(false);
  };
  taptapSDK->Login({this, signedIn}, {this, failed});
}

void SDKManager::Logout() {
  if (!isTapTapLogin.value()) return logDebug("未登录状态");
  if (taptapSDK) taptapSDK->Logout();
  LeaveOnlineServices();
  hasCheckedCompliance = false;
  logDebug("退出登录");
  // Comes last, so that listeners find both services left already.
  isTapTapLogin.SetValue(false);
}

void SDKManager::LeaveOnlineServices() {
  if (uosSDK) uosSDK->Logout();
  IsLoginUOS = signingIn_ = false;
  ++signOuts_;
}

void SDKManager::onQuit() {
  if (!IsLoginUOS) PlayerItemData::UOSSaveToLocal();
}

void SDKManager::ShowAd(Callback<void(bool)> answer) {
  TopOnSDK* videos = singleton()->topOnSDK.get();
  // The videos exist only after Init; before that the player reads that ads cannot be loaded,
  // later that none is ready. Both answer false at once.
  if (!videos || !videos->AutoLoadRewardedVideoReadyForPlacementID()) {
    TellPlayer(videos ? "广告还没准备好" : "无法加载广告");
    return answer(false);
  }
  videos->ShowAutoAd({unowned, [answer](const VideoEvent&) { answer(true); }},
                     {unowned, [answer](const VideoEvent& event) {
                        logDebug("广告加载失败：{0}", toJson(event));
                        answer(false);
                      }});
}
