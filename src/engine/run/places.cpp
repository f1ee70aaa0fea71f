#include "engine/run/places.h"

namespace engine::places {

const char* const assets = GAME_ASSETS;
const char* const built = GAME_BUILT;

}  // namespace engine::places
