#include "ui/kit/asking.h"

#include "core/per_game.h"
#include "services/sdk_manager.h"
#include "ui/framework/general_dialogs.h"

namespace {

PerGame<bool> videoRuns;

}  // namespace

bool CanPayOrTell(const Cost& cost, std::string_view refusal) {
  const auto lacking = cost.Lacking();
  if (lacking) TellPlayer(format(refusal, *lacking));
  return !lacking;
}

bool PayOrTell(const Cost& cost, std::string_view refusal) { return CanPayOrTell(cost, refusal) && cost.TryPay(); }

void Confirm(std::string title, std::string hint, Callback<void()> yes, Callback<void()> no) {
  GeneralSelectCanvas::Present(CanvasType::PopUpPanel,
                               GeneralSelectData{std::move(title), std::move(hint), std::move(no), std::move(yes)});
}

void AskForVideo(Callback<void()> watched, Callback<void()> notWatched) {
  if (std::exchange(*videoRuns, true)) return;
  const auto ended = [watched, notWatched](bool rewarded) {
    *videoRuns = false;
    rewarded ? watched() : notWatched();
  };
  SDKManager::ShowAd({unowned, ended});
}
