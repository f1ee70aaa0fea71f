// The bubble over a hall in which something waits for the player.
#pragma once

#include "buildings/building.h"
#include "engine/ui/image.h"

inline void ShowTaskBubble(Building& hall, bool shown, const Picture* icon, float height) {
  Object& bubble = hall.任务完成气泡();
  bubble.setActive(shown);
  if (!shown) return;
  bubble.find("Canvas/icon")->get<Image>()->picture = icon;
  bubble.setLocalPosition({0, height});
  bubble.setLocalScale({hall.flipX() ? -1.0f : 1.0f, 1, 1});  // mirrored twice, it reads the right way round
}
