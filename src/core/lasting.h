// For managers that no scene holds: each is made at its first use, on an object of its own that outlives all scenes.
#pragma once

#include <string_view>

#include "core/game.h"
#include "engine/world/scenes.h"

template <class T>
T* MakeLasting(std::string_view name) {
  Object* host = Object::create(name);
  Scenes::keep(*host);
  return host->add<T>();
}
