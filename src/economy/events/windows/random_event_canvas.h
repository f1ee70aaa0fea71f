// What befell a disciple.
#pragma once

#include "ui/framework/base_canvas.h"

class CharacterData;

class RandomEventCanvas : public SingleCanvas<RandomEventCanvas> {
  CLASS(RandomEventCanvas, BaseCanvas)
 public:
  Ref<Figure> skeletonUI;
  Ref<Text> 任务名称, 描述Text;

  void Show(const std::shared_ptr<CharacterData>& characterData, const std::string& Title, const std::string& desc);

 private:
  // Lowers the flag that Show raises on the manager, so each way of closing has to pass through
  // here.
  void CloseNow(bool isManagerCommand) override;
};
