// The one door to the services outside the game: who the player is, whether he may play, the online services, and videos
// with a reward.
//
//   SDKManager::ShowAd({this, [this](bool watched) { if (watched) DrawAgain(); }});
#pragma once

#include "core/collections/multi_value.h"
#include "services/tap_tap_game_sdk_manager.h"
#include "services/top_on_sdk.h"
#include "services/uos_game_sdk_manager.h"

class SDKManager : public Component {
 public:
  CLASS(SDKManager, Component)

  static Ref<SDKManager> singleton();  // made by its first use; lives as long as the game

  TapTapGameSDKManager* taptapSDK = nullptr;  // none: no account platform
  UOSGameSDKManager* uosSDK = nullptr;
  std::unique_ptr<TopOnSDK> topOnSDK;
  bool isTapTap() const { return taptapSDK; }
  bool hasTopOn() const { return bool(topOnSDK); }

  bool isIOS = false;
  RefBool isTapTapLogin;              // signed in at the account platform; tells every setting
  bool hasCheckedCompliance = false;  // age and real name allow the player in
  bool IsLoginUOS = false;            // signed in to the online services
  bool 需要登录UOS = true;            // false: the game goes on without them
  bool isEnteGame = false;
  Event<void()> LoginInCallback, LoginUOSStart;

  // Starts all services, each within its time; what does not start is logged, and the game goes on.
  Task<> Init();
  Task<> CheckAccount(Callback<void()> isAccountCallback, Callback<void(const std::string&)> errorCallback);
  void Login(Callback<void()> loginSuccessCallback, Callback<void(const std::string&)> errorCallback);
  void Logout();
  void EnterGame() { isEnteGame = true; }

  // Signs in to the online services with the platform's account. The answer is "0" for signed in, "-999" for going on
  // without them, and otherwise what went wrong. None comes after a sign-out.
  Task<> TapToUOSExternalLogin(Callback<void(const std::string&)> loginUosCallback);
  void LoginIn(const std::string& code);

  static void ShowAd(Callback<void(bool)> OnAdvCallBack);

  void onQuit() override;

 private:
  void OnCompliance(int code);
  void OnLogin(bool loggedIn);
  void LeaveOnlineServices();

  bool started_ = false, signingIn_ = false;
  int signOuts_ = 0;
  static Ref<SDKManager> singleton_;
};
