/*
 * Marks the chosen button of a bar by its picture and by its glow.
 */
#include "ui/kit/down_panel.h"

#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "ui/kit/controls.h"

REFLECT(DownPanel) { AUTHORED(选中, 未选中, 按钮图片, 按钮选中闪光); }

void DownPanel::Mark(int chosen) const {
  MarkTab(按钮图片, chosen, 未选中, 选中);
  ShowOnly(按钮选中闪光, chosen);
}

void ShowOnly(const std::vector<Ref<Object>>& parts, int chosen) {
  // An index outside the list, such as -1, hides all parts.
  for (int index = 0; const Ref<Object>& part : parts) SetShown(part, index++ == chosen);
}
