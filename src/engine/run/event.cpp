#include "engine/run/event.h"

namespace engine::detail {

uint64_t nextEventToken() {
  static uint64_t last = 0;
  return ++last;
}

}  // namespace engine::detail
