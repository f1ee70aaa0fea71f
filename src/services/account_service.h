// The account platform as the game needs it: who the player is, and whether age and real name allow him to play.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/run/task.h"

struct PlatformAccount {
  std::string openId, unionId;
  RECORD(PlatformAccount, openId, unionId)
};

struct AccountOptions {
  std::string clientId, clientToken;
  bool showSwitchAccount = false, useAgeRange = false;  // of the check of age and real name
};

// What the check of age and real name answers, in the platform's numbers.
namespace Verdict {
inline constexpr int admitted = 500;
inline constexpr int signedOut = 1000, switchesAccount = 1001;
inline constexpr int tooYoung = 1100;
inline constexpr int noNetwork = 1200;
inline constexpr int stopped = 9002;  // the check of the real name was broken off
}  // namespace Verdict

class AccountService {
 public:
  virtual ~AccountService() = default;

  virtual void Init(const AccountOptions&) {}
  virtual void UpdateGame(Callback<void()> /*cancelled*/) {}  // where the platform brings updates

  // Cancelled when the player changes his mind.
  virtual Task<PlatformAccount> Login(std::vector<std::string> scopes) = 0;
  virtual Task<std::optional<PlatformAccount>> StoredAccount() = 0;
  virtual void Logout() = 0;

  // The verdict comes later, and perhaps more than once.
  virtual void StartCompliance(const std::string& userId) = 0;
  Event<void(int code, const std::string& message)> compliance;

  // The reply to a signed gift-code request, as text.
  virtual Task<std::string> RedeemGift(std::string giftCode) = 0;
};

// One account on this device.
std::unique_ptr<AccountService> LocalAccountService();
