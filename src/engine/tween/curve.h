// A number over time, as drawn by whoever authored it: <heightCurve><r time="0" value="0"/><r time="0.5" value="1"/>...
#pragma once

#include <vector>

#include "engine/reflect/class.h"

namespace engine {

struct Curve {
  struct Key {
    float time = 0, value = 0;
    RECORD(Key, time, value)
  };
  std::vector<Key> keys;  // by time

  // Smooth through all keys, never beyond its neighbours; the first and last value hold outside. Without keys: a soft
  // ease from (0, 0) to (1, 1).
  float at(float time) const;

  RECORD(Curve, keys)
};

}  // namespace engine
