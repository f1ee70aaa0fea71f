#include "engine/run/places.h"

#include <SDL_filesystem.h>

namespace engine::places {

static std::string taken(char* path) {
  std::string text = path ? path : "";
  SDL_free(path);
  return text;
}

std::string program() { return taken(SDL_GetBasePath()); }
std::string data(const char* game) { return taken(SDL_GetPrefPath("", game)); }

// A build keeps its programs in a folder of their own.
const std::string built = program() + "..", assets = built + "/assets";

}  // namespace engine::places
