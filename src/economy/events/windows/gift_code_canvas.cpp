/*
 * Sends the typed code through the TapTap SDK and waits for one of two callbacks. One turns the
 * reply into granted items, the other shows the hint that came with the refusal. Both clear
 * wailback, which blocks a second request for as long as the first is under way.
 */
#include "economy/events/windows/gift_code_canvas.h"

#include "core/tell_player.h"
#include "data/items/item_list.h"
#include "data/items/player_item_data.h"
#include "engine/text/text.h"
#include "engine/ui/input_field.h"
#include "services/sdk_manager.h"
#include "ui/kit/award_items_canvas.h"

REFLECT(DuiHuanMaCanvas) {
  AUTHORED(inputField);
  METHODS(OnClick);
}

// An empty field shows "请输入兑换码" by itself, and the player has nothing to delete.
void DuiHuanMaCanvas::Show() { inputField->set(""); }

void DuiHuanMaCanvas::OnClick() {
  const std::string& code = inputField->value();
  if (wailback) return TellPlayer("正在发送礼包请求...");
  // The prompt counts as empty too, so a field that holds it as real text sends no request.
  if (code.empty() || code == "请输入兑换码") return TellPlayer("输入为空");
  if (!SDKManager::singleton()->isTapTap()) return TellPlayer("TapTap未登录");
  // Raised before the request goes out: an answer that came at once would otherwise clear it too
  // early, and it would then stay raised.
  wailback = true;
  SDKManager::singleton()->taptapSDK->GiftRequest(code, {this, &DuiHuanMaCanvas::GetGift},
                                                  {this, &DuiHuanMaCanvas::OnRefused});
}

void DuiHuanMaCanvas::GetGift(const GiftResponse& reply) {
  if (std::exchange(wailback, false)) Show();  // a late answer leaves the code that is being typed
  ItemList gifts;
  // An unknown name is logged and left out, so the other items of the code are still granted.
  for (const auto& [name, number] : reply.content_obj) {
    if (PlayerItemData::HasItemSO(name))
      gifts.Add(name, number);
    else
      logError("兑换物品 {0} 不存在", name);
  }
  AwardItemsCanvas::Grant("兑换礼包码", gifts);
}

void DuiHuanMaCanvas::OnRefused(const GiftResponse& reply) {
  wailback = false;
  TellPlayer(escapeText(reply.info.hint));
}
