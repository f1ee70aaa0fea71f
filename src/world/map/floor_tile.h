// The floors that players lay, by name. The library of building templates answers.
#pragma once

#include <functional>
#include <string_view>

namespace engine {
class Picture;
}

struct FloorTile {
  const engine::Picture* tile = nullptr;  // none: no floor of that name
  bool onWater = false;
};

inline std::function<FloorTile(std::string_view name)> findFloorTile = [](std::string_view) { return FloorTile{}; };
