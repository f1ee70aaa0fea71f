#include "ui/framework/rare_widgets.h"

#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"

REFLECT(ButtonFlag) { AUTHORED(btnFlag); }
REFLECT(CusoutMaskUI) {}
REFLECT(ImageTimeToShader) {}
REFLECT(ScrollRectDragHandler) {}

void CusoutMaskUI::onEnable() {
  Image::onEnable();
  Mask* mask = object().parent() ? object().parent()->getAbove<Mask>().get() : nullptr;
  if (mask && mask->shape == MaskShape::picture) mask->shape = MaskShape::hole;
}

void ImageTimeToShader::onWake() {
  const auto image = get<Image>();
  if (!image->material) return;
  static_cast<Look&>(material) = *image->material;
  image->material = &material;
}

// Effects run on real time, set ahead by `time`.
void ImageTimeToShader::onFrame() { material.time = static_cast<float>(Time::game() - Time::unscaled()); }

// What the view beside it cannot follow is left to the one above.
bool ScrollRectDragHandler::drags(Vec2 movement) const {
  const auto view = get<ScrollView>();
  return !view || view->drags(movement);
}
