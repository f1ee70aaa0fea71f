// A grown sect on a fixed day, with short ways to goods, counts and what the player was told.
#pragma once

#include "../../data/clock.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/grown_sect.h"
#include "economy/shops/dui_huan_system.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/stock.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/award_items_canvas.h"

inline int Held(std::string_view item) { return PlayerItemData::GetCount(item); }
inline void Hold(std::string_view item, int count) { PlayerItemData::AddCount(item, count - Held(item), true); }
inline ItemWithCount Of(std::string_view item, int count) { return {PlayerItemData::GetItemSO(item), count}; }
inline const DuiHuanSOData& Exchange(DuiHuanType type) { return *DuiHuanSystem::singleton()->GetDuiHuanSo(type); }

struct Market : GrownSect, Tracked {
  std::string told;

  explicit Market(const SectPlan& plan = {}) : GrownSect(plan) {
    playerMessages().add(this, [this](const std::string& text, float, bool) { told = text; });
    run(0.6);
  }

  void Tap(std::string_view pathOrText) {
    tap(pathOrText);
    run(0.5, 0.05);
  }
  void Tap(const Component& widget) {
    tap(place(widget.object()));
    run(0.5, 0.05);
  }
  // Closes the reward popup; answers its title, empty when there was none.
  std::string TakeReward() {
    const auto popup = AwardItemsCanvas::singleton();
    if (!popup || !popup->isShow()) return {};
    const std::string title = popup->titleText->text;
    run(1.5, 0.05);
    tap(Vec2{540, 60});
    run(0.5, 0.05);
    return title;
  }
  bool Reads(std::string_view words) const {
    return std::ranges::any_of(allInScene<Text>(), [&](const Text* text) { return text->text == words; });
  }
  // With LOOK set to a folder, the tests leave pictures there.
  void Look(const std::string& name) {
    if (const char* folder = std::getenv("LOOK")) picture(std::string(folder) + "/" + name + ".png");
  }
};
