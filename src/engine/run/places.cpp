#include "engine/run/places.h"

#include <SDL_filesystem.h>

namespace engine::places {

static std::string taken(char* path) {
  std::string text = path ? path : "";
  SDL_free(path);
  return text;
}

const char* const assets = GAME_ASSETS;
const char* const built = GAME_BUILT;

std::string program() { return taken(SDL_GetBasePath()); }
std::string data(const char* game) { return taken(SDL_GetPrefPath("", game)); }

}  // namespace engine::places
