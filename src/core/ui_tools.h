// Small changes to widgets that hand the widget back, so that a line can go on with it.
//
//   UITools::RemoveAllListeners(*button).clicked.add(this, &Shop::Buy);
//   Functional::SetAlpha(*image, 0.5f).amount = 1;
#pragma once

#include "core/game.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"

namespace UITools {

inline Button& RemoveAllListeners(Button& button) {
  button.clicked.clear();
  return button;
}

}  // namespace UITools

namespace Functional {

template <std::derived_from<Graphic> T>
T& SetColor(T& graphic, Color color) {
  graphic.colour = color;
  return graphic;
}
template <std::derived_from<Graphic> T>
T& SetAlpha(T& graphic, float alpha) {
  graphic.colour.a = alpha;
  return graphic;
}
inline Object& Destroy(Object& object) {
  object.destroy();
  return object;
}

}  // namespace Functional
