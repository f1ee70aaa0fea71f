// A window for measuring: its widgets, without the classes that would ask for a running game.
#pragma once

#include "engine/assets/resources.h"
#include "ui/framework/base_canvas.h"
#include "ui/hud/mission_strip.h"

inline Object& cloneBare(std::string_view path) {
  Object& holder = *Object::create("bare");
  holder.setActive(false);
  Resources::loadTemplate(path)->clone(&holder);
  for (BaseCanvas* window : holder.allBelow<BaseCanvas>(true)) window->destroyNow();
  if (const auto strip = holder.getBelow<MainCanvasMissionUIPanel>(true)) strip->destroyNow();
  holder.setActive(true);
  return holder;
}
