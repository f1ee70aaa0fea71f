// The choice of a world: one hanging picture for each, in two difficulties; those not yet reached are dim.
#pragma once

#include "ui/framework/base_canvas.h"

enum class 难度 : int;

class MainMapSelectCanvas : public SingleCanvas<MainMapSelectCanvas> {
  CLASS(MainMapSelectCanvas, BaseCanvas)
 public:
  Ref<Button> defaultBtn, difficultBtn, backBtn;
  Ref<ScrollView> scrollRect;
  Ref<Object> defaultMapParent, difficultMapParent;
  std::vector<Ref<Button>> defaultMaps, difficultMaps;  // from world 1 on, as are the labels
  std::vector<Ref<Text>> defaultStarCountList, difficultCountList;

  static bool 判断地图是否能开启(难度 i难度, int mapId, std::string& outStr);  // if not, `outStr` says why

  void Show();
  void SwitchDifficulty(int index);

  void onWake() override;

 private:
  const std::vector<Ref<Button>>& MapsOf(难度 difficulty) const;
  void ShowLocks(难度 difficulty);
  void 显示地图描边(难度 difficulty);
  void ShowMapStarCount(难度 difficulty, const std::vector<Ref<Text>>& labels);
  void Travel(难度 difficulty, int worldId);
};
