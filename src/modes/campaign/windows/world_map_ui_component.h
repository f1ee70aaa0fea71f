// The plate at the top of a world map: the world's name, the choice of difficulty, its stars, and a chest for each third of
// them. It is a part of the main HUD.
#pragma once

#include "core/game.h"

class WorldMapUIComponent : public Component {
  CLASS(WorldMapUIComponent, Component)
 public:
  static Ref<WorldMapUIComponent> singleton();  // while it shows on a world map

  const Picture *defaultSprite = nullptr, *hardSprite = nullptr;
  Ref<Button> 难度Btn;
  Ref<Object> 难度选择展开, 难度选择Group;
  Ref<Text> levelName, hasStarCountText, maxStarCountText;
  Ref<Image> starFillImage;                           // none: no counts and no chests
  Ref<Text> defaultStarCountText, hardStarCountText;  // either may be none
  Ref<Text> oneThirdsText, twoThirdsText, allText;    // each with its chest below it

  void Refresh();
  void ShowWorldUI();
  void CountStar();
  void 星星收集领取奖励(int nowWorldId, int 领取记录);  // 1 to 3; pays once
  void Show难度选择();                                  // folds or unfolds it
  void Click难度选择(int selectNanDu);

  void onEnable() override;
  void onDisable() override;

 private:
  void ShowChest(Text& label, int tier);
  void ConfirmDifficulty();
};
