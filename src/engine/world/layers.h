// The 32 layers of objects, by which rays and captures choose. An object's `layer` is a number or a name; names get
// their numbers when they are first used, from 31 downwards. No layer is layer 0.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

class Object;

using LayerMask = int32_t;  // bit n stands for layer n
constexpr LayerMask allLayers = -1;

class Layers {
 public:
  static constexpr int count = 32;

  static int number(std::string_view layer);  // throws when there is no room for it
  static LayerMask mask(std::string_view layer) { return LayerMask{1} << number(layer); }
  static bool holds(LayerMask layers, const Object& object);
};

}  // namespace engine
