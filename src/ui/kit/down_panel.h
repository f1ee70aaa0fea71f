// The bar of large buttons at the bottom of a page: the chosen one has another picture, and glows.
#pragma once

#include "core/game.h"

class DownPanel : public Component {
  CLASS(DownPanel, Component)
 public:
  const Picture *选中 = nullptr, *未选中 = nullptr;
  std::vector<Ref<Button>> 按钮图片;
  std::vector<Ref<Object>> 按钮选中闪光;

 protected:
  void Mark(int chosen) const;
};

// Hides all the others.
void ShowOnly(const std::vector<Ref<Object>>& parts, int chosen);
