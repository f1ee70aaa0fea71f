// A grown sect on a fixed day, with short ways to goods and exchanges.
#pragma once

#include "../../data/clock.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/played_sect.h"
#include "economy/shops/dui_huan_system.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/stock.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/award_items_canvas.h"

inline ItemWithCount Of(std::string_view item, int count) { return {PlayerItemData::GetItemSO(item), count}; }
inline const DuiHuanSOData& Exchange(DuiHuanType type) { return *DuiHuanSystem::singleton()->GetDuiHuanSo(type); }

struct Market : PlayedSect {
  explicit Market(const SectPlan& plan = {}) : PlayedSect(plan) { run(0.6); }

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
};
