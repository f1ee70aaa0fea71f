#include "services/account_service.h"

#include "services/local_services_so.h"
#include "services/service_settings.h"
#include "engine/base/random.h"
#include "engine/assets/resources.h"
#include "engine/files/json.h"
#include "engine/files/saves.h"

REFLECT(LocalServicesSO) { AUTHORED(boards, rivals, letters, giftCodes); }

const LocalServicesSO& LocalServicesSO::Get() {
  static const LocalServicesSO none;
  const auto* found = Resources::load<LocalServicesSO>("Services/本地服务");
  return found ? *found : none;
}

namespace {

constexpr const char* file = "LocalAccount";

class Local : public AccountService {
 public:
  Task<PlatformAccount> Login(std::vector<std::string>) override {
    co_await Behave(ServiceSettings::Get().account);
    auto account = Saves::read<PlatformAccount>(file, "account");
    if (!account) {
      account = PlatformAccount{randomId(), randomId()};
      Saves::write(file, "account", *account);
    }
    Saves::write(file, "signedIn", true);
    co_return *account;
  }

  Task<std::optional<PlatformAccount>> StoredAccount() override {
    co_await Behave(ServiceSettings::Get().account);
    if (!Saves::read(file, "signedIn", false)) co_return std::nullopt;
    co_return Saves::read<PlatformAccount>(file, "account");
  }

  void Logout() override {
    Saves::write(file, "signedIn", false);
    living_ = std::make_shared<Local*>(this);  // verdicts under way were about who has left
  }

  void StartCompliance(const std::string&) override {
    [](std::weak_ptr<Local*> self) -> Task<> {
      int verdict = 500;
      try {
        co_await Behave(ServiceSettings::Get().account);
      } catch (const Cancelled&) {
        co_return;
      } catch (const std::exception&) {
        verdict = ServiceSettings::Get().account == ServiceMood::refuses ? 1100 : 1200;
      }
      if (auto living = self.lock()) (*living)->compliance(verdict, "");
    }(living_);
  }

  Task<std::string> RedeemGift(std::string giftCode) override {
    co_await Behave(ServiceSettings::Get().account);
    auto used = Saves::read(file, "usedGiftCodes", std::vector<std::string>());
    std::string hint = "礼包码不存在";
    for (const auto& gift : LocalServicesSO::Get().giftCodes) {
      if (gift.code != giftCode) continue;
      if (std::find(used.begin(), used.end(), giftCode) != used.end()) {
        hint = "这个礼包码已经用过了";
        continue;
      }
      used.push_back(giftCode);
      Saves::write(file, "usedGiftCodes", used);
      std::string items;
      for (const auto& item : gift.items)
        items += format("{0}{\"name\":{1},\"number\":{2}}", items.empty() ? "" : ",", toJson(item.name), item.count);
      co_return "{\"content_obj\":[" + items + "],\"success\":true,\"error\":0}";
    }
    co_return "{\"success\":false,\"error\":1,\"info\":{\"hint\":" + toJson(hint) + "}}";
  }

 private:
  std::shared_ptr<Local*> living_ = std::make_shared<Local*>(this);
};

}  // namespace

std::unique_ptr<AccountService> LocalAccountService() { return std::make_unique<Local>(); }
