// What the HUD shows of the campaign. It asks each time it needs to know, and the campaign answers.
#pragma once

#include <optional>

#include "data/item_so.h"

struct HudCampaign {
  struct Stamina {
    std::string item;
    int max = 0;
    float secondsToNext = 0;
    int addCount = 0, maxUpCount = 0;  // what a reputation level gives, and adds to the cap
    int boughtToday = 0, offersPerDay = 0;
  };
  struct StoryTask {
    std::string title, TaskDesc;
    const Picture* icon = nullptr;
    std::vector<ItemWithCount> awardList;
    bool complete = false;
    Callback<void()> receiveAward;
  };

  // Without an answer the counter shows no cap, and the rewards of reputation levels wait.
  // TODO: WorldSystem - answer from WorldLevelSo, GetXingDongLiMax, 回复速度 - 当前时间, GetBuyCount and 行动力购买列表
  static inline Event<std::optional<Stamina>()> onAskStamina;

  // TODO: WorldSystem - answer with GetNowWorldLevelTask, CheckWorldLevelTaskIsComplete and WorldLevelTaskReceiveAward
  static inline Event<std::optional<StoryTask>()> onAskStoryTask;
};
