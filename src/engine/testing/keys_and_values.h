// A dictionary as templates and saves hold it, for tests and fuzzers of the readers.
#pragma once

#include <vector>

#include "engine/reflect/class.h"

namespace engine {

template <class K, class V>
struct KeysAndValues {
  std::vector<K> keys;
  std::vector<V> values;
  RECORD(KeysAndValues, keys, values)
};

}  // namespace engine
