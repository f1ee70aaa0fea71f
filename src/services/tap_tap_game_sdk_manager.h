// The game's only contact with the account platform: signing in, the check of age and real name, gift codes.
#pragma once

#include <optional>
#include <vector>

#include "services/account_service.h"

struct GiftResponse {
  struct ContentObj {
    std::string name;
    int number = 0;
    RECORD(ContentObj, name, number)
  };
  struct InfoData {
    std::string dev_message, hint;  // the hint is for the player
    RECORD(InfoData, dev_message, hint)
  };
  std::vector<ContentObj> content_obj;
  bool success = false;
  int error = 0;
  InfoData info;
  RECORD(GiftResponse, content_obj, success, error, info)
};

class TapTapGameSDKManager : public Tracked {
 public:
  using ErrorCallback = Callback<void(const std::string&)>;

  static TapTapGameSDKManager& Instance();

  // The handler hears every later verdict. A second call changes nothing.
  TapTapGameSDKManager& InitSDK(Callback<void(int code)> complianceCallback);
  void Login(Callback<void()> loginSuccessCallback, ErrorCallback errorCallback);
  Task<> CheckAccount(Callback<void()> isAccountCallback, ErrorCallback errorCallback);  // silently, at the start
  void Logout();

  // One of the two answers, in every case. Unknown items and absurd counts are left out.
  Task<> GiftRequest(std::string giftCode, Callback<void(const GiftResponse&)> successCallback,
                     Callback<void(const GiftResponse&)> failedCallback);
  static std::string GetSign(int timestamp, std::string_view nonceStr, std::string_view clientId);

  std::optional<PlatformAccount> account;  // of who is signed in

 private:
  void StartCheckCompliance();
  Task<std::string> SendGift(std::string giftCode);

  std::unique_ptr<AccountService> service_ = LocalAccountService();
  bool hasInit_ = false;
};
