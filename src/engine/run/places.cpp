#include "engine/run/places.h"

#include <SDL_filesystem.h>

#include <cstdlib>

namespace engine::places {

static std::string taken(char* path) {
  std::string text = path ? path : "";
  SDL_free(path);
  return text;
}

std::string program() { return taken(SDL_GetBasePath()); }

std::string data(const char* game) {
  // A folder that is not named from the root counts as none, or the saves would depend on where the game is started.
  if (const char* named = std::getenv("XDG_DATA_HOME"); named && *named != '/') unsetenv("XDG_DATA_HOME");
  return taken(SDL_GetPrefPath("", game));
}

// A build keeps its programs in a folder of their own.
const std::string built = program() + "..", assets = built + "/assets";

}  // namespace engine::places
