// Plays the account platform on this device: one account, and the gift codes of LocalServicesSO.
#include "engine/base/random.h"
#include "engine/files/json.h"
#include "engine/files/saves.h"
#include "services/account_service.h"
#include "services/local_services_so.h"
#include "services/service_settings.h"

namespace {

// The account, the signed-in flag and the used gift codes share this save. Logout clears only the
// flag, so the other two outlast it.
constexpr const char* file = "LocalAccount";

std::string Refusal(const std::string& hint) {
  return R"({"success":false,"error":1,"info":{"hint":)" + toJson(hint) + "}}";
}

std::string Granted(const LocalServicesSO::GiftCode& gift) {
  std::string items;
  // An empty items string marks the first entry, which gets no comma before it. A gift without
  // items still gives a valid, empty content_obj.
  for (const auto& item : gift.items)
    items += format("{0}{\"name\":{1},\"number\":{2}}", items.empty() ? "" : ",", toJson(item.name), item.count);
  return R"({"content_obj":[)" + items + R"(],"success":true,"error":0})";
}

class Local : public AccountService, public Tracked {
 public:
  Task<PlatformAccount> Login(std::vector<std::string>) override {
    co_await Behave(Mood());
    auto account = Saves::read<PlatformAccount>(file, "account");
    // Both ids are drawn once and saved. A later Login, also after a Logout, finds them again and
    // gives the same account.
    if (!account) {
      account = PlatformAccount{randomId(), randomId()};
      Saves::write(file, "account", *account);
    }
    Saves::write(file, "signedIn", true);
    co_return *account;
  }

  Task<std::optional<PlatformAccount>> StoredAccount() override {
    co_await Behave(Mood());
    if (!Saves::read(file, "signedIn", false)) co_return std::nullopt;
    co_return Saves::read<PlatformAccount>(file, "account");
  }

  void Logout() override {
    Saves::write(file, "signedIn", false);
    ++signOuts_;
  }

  // Returns before there is a verdict: Judge runs on by itself and reports through compliance.
  void StartCompliance(const std::string&) override { Judge(); }

  Task<std::string> RedeemGift(std::string giftCode) override {
    co_await Behave(Mood());
    giftCode = std::string(trim(giftCode));
    const auto& gifts = LocalServicesSO::Get().giftCodes;
    const auto gift = std::ranges::find(gifts, giftCode, &LocalServicesSO::GiftCode::code);
    // An unknown or used code is an answer with success false, whereas a failing Behave throws.
    if (gift == gifts.end()) co_return Refusal("兑换码不存在");
    auto used = Saves::read(file, "usedGiftCodes", std::vector<std::string>());
    if (std::ranges::count(used, giftCode) > 0) co_return Refusal("这个兑换码已经用过了");
    used.push_back(giftCode);
    Saves::write(file, "usedGiftCodes", used);
    co_return Granted(*gift);
  }

 private:
  static ServiceMood Mood() { return ServiceSettings::Get().account; }

  Task<> Judge() {
    // With one sign-out so far, before is 1. A Logout during the wait makes it 2, and the verdict
    // is dropped.
    const int before = signOuts_;
    int verdict = Verdict::admitted;
    try {
      co_await Behave(Mood());
    } catch (const Cancelled&) {
      co_return;
    } catch (const std::exception&) {
      // The mood is read again after the wait: refuses becomes tooYoung, every other failure
      // noNetwork.
      verdict = Mood() == ServiceMood::refuses ? Verdict::tooYoung : Verdict::noNetwork;
    }
    if (before == signOuts_) compliance(verdict, "");
  }

  int signOuts_ = 0;  // a verdict that began under another number is about who has left
};

}  // namespace

std::unique_ptr<AccountService> LocalAccountService() { return std::make_unique<Local>(); }
