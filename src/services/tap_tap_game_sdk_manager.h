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
    std::string ToString() const { return format("{0}:{1}", name, number); }
  };
  struct CustomData {
    std::vector<std::string> seasons;
    RECORD(CustomData, seasons)
  };
  struct InfoData {
    std::string dev_message, hint;  // the hint is for the player
    RECORD(InfoData, dev_message, hint)
  };
  std::string activity_id, content;
  std::vector<ContentObj> content_obj;
  std::string nonce_str, sign;
  int64_t timestamp = 0;
  bool success = false;
  int error = 0;
  std::string c_sign;
  CustomData custom;
  InfoData info;
  RECORD(GiftResponse, activity_id, content, content_obj, nonce_str, sign, timestamp, success, error, c_sign, custom,
         info)
};

class TapTapGameSDKManager : public Tracked {
 public:
  using ErrorCallback = Callback<void(const std::string&)>;

  static TapTapGameSDKManager& Instance();

  // The handler hears every later verdict. A second call changes nothing.
  TapTapGameSDKManager& InitSDK(Callback<void(int code)> complianceCallback);
  void Login(Callback<void()> loginSuccessCallback, ErrorCallback errorCallback);
  Task<> CheckAccount(Callback<void()> isAccountCallback, ErrorCallback errorCallback);  // silently, at the start
  // No verdict in time counts as a network error. A later one is still heard: the player may be typing his name.
  void StartCheckCompliance(const std::string& userId);
  void Logout();  // answers that are under way no longer count
  void UpdateGame(Callback<void()> cancelCallback) { service_->UpdateGame(std::move(cancelCallback)); }

  // One of the two answers, in every case; a success may still follow the failure of having taken too long. Absurd
  // counts are left out.
  Task<> GiftRequest(std::string giftCode, Callback<void(const GiftResponse&)> successCallback,
                     Callback<void(const GiftResponse&)> failedCallback);
  Routine SimulateGift(Callback<void(const GiftResponse&)> successCallback);  // a sample, without any request
  static std::string GetSign(int64_t timestamp, std::string_view nonceStr, std::string_view clientId);

  std::optional<PlatformAccount> account;  // of who is signed in

 private:
  struct GiftReply {
    std::string body, error;  // no error: the transfer went well
  };
  void OnCompliance(int code);
  Task<> SignIn(Callback<void()> success, ErrorCallback error);
  Task<> AwaitVerdict();
  Task<GiftReply> SendGift(std::string giftCode);
  Task<GiftResponse> Redeem(std::string giftCode, Callback<void(const GiftResponse&)> successCallback);

  std::unique_ptr<AccountService> service_ = LocalAccountService();
  Callback<void(int)> complianceCallback_;
  bool hasInit = false;
  int signOuts_ = 0;         // an answer that began under another number is stale
  int complianceSteps_ = 0;  // checks begun and verdicts heard
};
