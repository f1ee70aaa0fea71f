/*
 * Puts the question of price, consent or video before an action and lets the action go on only
 * through a return value or a callback.
 */
#include "ui/kit/asking.h"

#include "services/sdk_manager.h"
#include "ui/framework/general_dialogs.h"

bool CanPayOrTell(const Cost& cost, std::string_view refusal) {
  const auto lacking = cost.Lacking();
  if (lacking) TellPlayer(format(refusal, *lacking));
  return !lacking;
}

// The check comes first because it is what tells the player; TryPay then has the last word on the
// result.
bool PayOrTell(const Cost& cost, std::string_view refusal) { return CanPayOrTell(cost, refusal) && cost.TryPay(); }

void Confirm(std::string title, std::string hint, Callback<void()> yes, Callback<void()> no) {
  // GeneralSelectData takes the refusal before the consent, the reverse of this function's
  // parameters.
  GeneralSelectCanvas::Present(CanvasType::PopUpPanel,
                               GeneralSelectData{std::move(title), std::move(hint), std::move(no), std::move(yes)});
}

void AskForVideo(Callback<void()> watched, Callback<void()> notWatched) {
  const auto& videos = SDKManager::singleton()->topOnSDK;
  // Neither callback runs for a tap dropped here, so a caller must not wait for one of them.
  if (videos && videos->Opens()) return;
  SDKManager::ShowAd({unowned, [watched, notWatched](bool rewarded) { rewarded ? watched() : notWatched(); }});
}
